// The car park before she has been to the tower. Pell greets her, names the prizes that wait and sells;
// Tobrin drives to the tower or back to the shooting gallery. What happens in the scenes is told by the disc.
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/menus/item_menu.h"
#include "rooms/kit/scenes/disc_script.h"
#include "stages/meridane/rooms/brin_parking/brin_parking.h"

namespace {

// --- What the disc tells of commands and clips

#define SHOP(Record, name) ROOM_TABLE_OF("brin_parking", Record, name)

SHOP(AnimationPlayRequest, gBrinParkingPlayerShopTalkAnimation);
SHOP(AnimationPlayRequest, _gBrinParkingPlayerDepartureMenuAnimation);
SHOP(AnimationPlayRequest, _gBrinParkingPlayerStayAnimation);
SHOP(AnimationPlayRequest, _gBrinParkingTobrinDepartureMenuAnimation);
SHOP(AnimationPlayRequest, _gBrinParkingShopTobrinDepartureReplyAnimation);
SHOP(ActorCommand, _gBrinParkingShopTobrinAimHeadCommand);
SHOP(ActorCommand, _gBrinParkingShopTobrinReleaseHeadCommand);
SHOP(AnimationPlayRequest, gBrinParkingPellIdleAnimation);
SHOP(AnimationPlayRequest, gBrinParkingPellGreetingAnimation);
SHOP(AnimationPlayRequest, gBrinParkingPellReplyAnimation);
SHOP(AnimationPlayRequest, gBrinParkingPellReplyEndAnimation);
SHOP(AnimationPlayRequest, gBrinParkingPellShopExitAnimation);

// --- Her clips in them, which follow those that she has anyway: from 48 on

CY_CLIP("brin_parking", gBrinParkingStandCopyClip, KESRA_PARTS);
CY_CLIP("brin_parking", gBrinParkingTalkStartCopyClip, KESRA_PARTS);
CY_CLIP("brin_parking", gBrinParkingPlayerConversationAnim21CopyClip, KESRA_PARTS);
const AnimationSet* _gBrinParkingShopPlayerAnimationSets[] = {nullptr, &gBrinParkingStandCopyClip,
                                                              &gBrinParkingTalkStartCopyClip,
                                                              &gBrinParkingPlayerConversationAnim21CopyClip};
AnimationBankCopyRequest gBrinParkingShopPlayerAnimationBankCopy = {_gBrinParkingShopPlayerAnimationSets, 4};
ROOM_TABLE("brin_parking", gBrinParkingShopPlayerAnimationBankCopy);

/// In the first two she looks at Tobrin by herself.
constexpr u8 _gLooksInClip[] = {0, 1, 1};
constexpr HeadAim _gToTobrin = car_park::headAimToTobrin(_gLooksInClip);

void _brinParkingStartShopPlayerHeadAim() {
    headAimStart(_gToTobrin);
}

// --- The scripts

#define SCRIPT(name, count, ...) ROOM_SCRIPT("brin_parking", name, count, __VA_ARGS__)

SCRIPT(gBrinParkingPellShopTalkScript, 8, //
       {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, &gBrinParkingPlayerShopTalkAnimation},
       {2, &gBrinParkingPellIdleAnimation}, {4, &gBrinParkingPellGreetingAnimation},
       {6, &gBrinParkingPellIdleAnimation});
SCRIPT(gBrinParkingPellOpenShopScript, 10, //
       {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, shopOpenSession},
       {3, &gBrinParkingPlayerShopTalkAnimation}, {4, &gBrinParkingPellReplyAnimation},
       {6, &gBrinParkingPellReplyEndAnimation}, {8, &gBrinParkingPellShopExitAnimation});
SCRIPT(gBrinParkingPellShopReplyScript, 8, //
       {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, &gBrinParkingPlayerShopTalkAnimation},
       {2, &gBrinParkingPellReplyAnimation}, {4, &gBrinParkingPellReplyEndAnimation},
       {6, &gBrinParkingPellIdleAnimation});
SCRIPT(gBrinParkingPellShopFarewellScript, 8, //
       {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, &gBrinParkingPlayerShopTalkAnimation},
       {2, &gBrinParkingPellReplyAnimation}, {4, &gBrinParkingPellReplyEndAnimation},
       {6, &gBrinParkingPellShopExitAnimation});

SCRIPT(_gBrinParkingShopDepartureMenuScript, 10, //
       {0, _brinParkingStartShopPlayerHeadAim}, {1, &gBrinParkingShopPlayerAnimationBankCopy},
       {2, &_gBrinParkingShopTobrinAimHeadCommand}, {5, &_gBrinParkingPlayerDepartureMenuAnimation},
       {6, &_gBrinParkingTobrinDepartureMenuAnimation});
SCRIPT(_gBrinParkingShopStayScript, 12, //
       {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, car_park::say},
       {2, &_gBrinParkingPlayerStayAnimation}, {4, &_gBrinParkingShopTobrinDepartureReplyAnimation},
       {6, car_park::setHeadAim}, {7, &_gBrinParkingPlayerStayAnimation},
       {8, &_gBrinParkingShopTobrinReleaseHeadCommand});
SCRIPT(_gBrinParkingShopDepartForMeridaneScript, 18, //
       {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, car_park::say},
       {3, &_gBrinParkingShopTobrinDepartureReplyAnimation}, {8, car_park::standStill},
       {12, car_park::selectTexts}, {14, car_park::playDepartureMovie}, {16, car_park::leaveForTower});
SCRIPT(_gBrinParkingShopDepartForShootingGalleryScript, 12, //
       {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, car_park::say},
       {3, &_gBrinParkingShopTobrinDepartureReplyAnimation}, {8, car_park::standStill},
       {10, car_park::leaveForArea});

// --- Pell

bool _gHasDealt; // traded, talked or heard of her prizes: then Pell has another word for her

s32 _settlePrizes(s32) {
    constexpr s32 CAPTION_LATER = 3;
    return CAPTION_LATER;
}

enum Wish : s32 { WISH_SHOP = 6, WISH_TALK, WISH_LEAVE };

s32 _takeWish(s32 wish) {
    constexpr s32 CAPTION_THANKS = 7, CAPTION_NEWS = 8, CAPTION_ALREADY = 10;
    _gHasDealt |= wish == WISH_SHOP || wish == WISH_TALK;
    switch (wish) {
    case WISH_SHOP:
        car_park::play(gBrinParkingPellOpenShopScript);
        return CAPTION_THANKS;
    case WISH_TALK:
        car_park::play(gBrinParkingPellShopReplyScript);
        return CAPTION_NEWS;
    default:
        car_park::play(gBrinParkingPellShopFarewellScript);
        return wish != WISH_LEAVE ? 0 : _gHasDealt ? CAPTION_THANKS : CAPTION_ALREADY;
    }
}

constexpr car_park::PellTalk _gPell = {
    .pose = gBrinParkingPellShopTalkScript.commands,
    .texts = car_park::TEXTS_BEFORE_TOWER,
    .greeting = 6,
    .question = 9,
    .prizesWait = 1,
    .settlePrizes = _settlePrizes,
    .takeAnswer = _takeWish,
    .asksAgainAfter = WISH_TALK,
    .pauseFrames = 10,
};

// --- Tobrin

constexpr car_park::DepartureMenu _gWhereTo = {
    .texts = car_park::TEXTS_BEFORE_TOWER,
    .firstAnswer = 1,
    .question = _gBrinParkingShopDepartureMenuScript.commands,
    .replies = {_gBrinParkingShopStayScript.commands, _gBrinParkingShopDepartForMeridaneScript.commands,
                _gBrinParkingShopDepartForShootingGalleryScript.commands}};

} // namespace

void car_park::talkToPell() {
    _gHasDealt = hasPrizeWaiting();
    beginPellTalk(_gPell);
}

void car_park::talkToTobrin() {
    askWhereTo(_gWhereTo);
}
