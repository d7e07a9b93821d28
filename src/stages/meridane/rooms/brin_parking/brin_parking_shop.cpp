// The car park before she has been to the tower. Pell greets her, names the prizes that wait and sells;
// Tobrin drives to the tower or back to the shooting gallery. What happens in the scenes is told by the disc.
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/menus/item_menu.h"
#include "stages/meridane/rooms/brin_parking/brin_parking.h"
#include "stages/meridane/scene_records.h"

// DISC_RECORD and DISC_SCRIPT name no module in their arguments, as ROOM_TABLE does, so both names
// have to be defined above their first use.
#define DISC_MODULE "brin_parking"
#define DISC_ROOM "BrinParking"

namespace {

// --- What the disc tells of commands and clips

ROOM_TABLE_OF("brin_parking", AnimationPlayRequest, gBrinParkingPlayerShopTalkAnimation);
// The macro puts _g before the name: this record is _gPlayerDepartureMenuAnimation in the scripts
// below.
DISC_RECORD(AnimationPlayRequest, PlayerDepartureMenuAnimation);
DISC_RECORD(AnimationPlayRequest, PlayerStayAnimation);
DISC_RECORD(AnimationPlayRequest, TobrinDepartureMenuAnimation);
DISC_RECORD(AnimationPlayRequest, ShopTobrinDepartureReplyAnimation);
DISC_RECORD(ActorCommand, ShopTobrinAimHeadCommand);
DISC_RECORD(ActorCommand, ShopTobrinReleaseHeadCommand);
ROOM_TABLE_OF("brin_parking", AnimationPlayRequest, gBrinParkingPellIdleAnimation);
ROOM_TABLE_OF("brin_parking", AnimationPlayRequest, gBrinParkingPellGreetingAnimation);
ROOM_TABLE_OF("brin_parking", AnimationPlayRequest, gBrinParkingPellReplyAnimation);
ROOM_TABLE_OF("brin_parking", AnimationPlayRequest, gBrinParkingPellReplyEndAnimation);
ROOM_TABLE_OF("brin_parking", AnimationPlayRequest, gBrinParkingPellShopExitAnimation);

// --- Her clips in them, which follow those that she has anyway: from 48 on

CY_CLIP("brin_parking", gBrinParkingStandCopyClip, KESRA_PARTS);
CY_CLIP("brin_parking", gBrinParkingTalkStartCopyClip, KESRA_PARTS);
CY_CLIP("brin_parking", gBrinParkingPlayerConversationAnim21CopyClip, KESRA_PARTS);
// Place 0 stays null and her three clips take places 1 to 3. Their order is what the disc's
// requests count on, so a new clip belongs at the end.
const AnimationSet* _gShopPlayerAnimationSets[] = {nullptr, &gBrinParkingStandCopyClip,
                                                   &gBrinParkingTalkStartCopyClip,
                                                   &gBrinParkingPlayerConversationAnim21CopyClip};
// The 4 counts the null place as well: one empty and three clips. It has to grow with the list.
AnimationBankCopyRequest gBrinParkingShopPlayerAnimationBankCopy = {_gShopPlayerAnimationSets, 4};
ROOM_TABLE("brin_parking", gBrinParkingShopPlayerAnimationBankCopy);

/// In the first two she looks at Tobrin by herself.
constexpr u8 _gLooksInClip[] = {0, 1, 1};
// Other than car_park::setHeadAim, which passes an empty list, this aim knows the clips that turn
// her head already.
constexpr HeadAim _gToTobrin = car_park::headAimToTobrin(_gLooksInClip);

void _startShopPlayerHeadAim() {
    headAimStart(_gToTobrin);
}

// --- The scripts

ROOM_SCRIPT("brin_parking", gBrinParkingPellShopTalkScript, 8, //
            {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, &gBrinParkingPlayerShopTalkAnimation},
            {2, &gBrinParkingPellIdleAnimation}, {4, &gBrinParkingPellGreetingAnimation},
            {6, &gBrinParkingPellIdleAnimation});
// The shop is opened by command 1 and the clips of the talk stand behind it, so that they are
// there for the time after the trade.
ROOM_SCRIPT("brin_parking", gBrinParkingPellOpenShopScript, 10, //
            {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, shopOpenSession},
            {3, &gBrinParkingPlayerShopTalkAnimation}, {4, &gBrinParkingPellReplyAnimation},
            {6, &gBrinParkingPellReplyEndAnimation}, {8, &gBrinParkingPellShopExitAnimation});
// Ends in Pell's idle clip, so the talk can go on from here.
ROOM_SCRIPT("brin_parking", gBrinParkingPellShopReplyScript, 8, //
            {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, &gBrinParkingPlayerShopTalkAnimation},
            {2, &gBrinParkingPellReplyAnimation}, {4, &gBrinParkingPellReplyEndAnimation},
            {6, &gBrinParkingPellIdleAnimation});
// Differs from the reply script in command 6 alone: Pell's exit clip stands where the idle one
// was, since nothing follows a farewell.
ROOM_SCRIPT("brin_parking", gBrinParkingPellShopFarewellScript, 8, //
            {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, &gBrinParkingPlayerShopTalkAnimation},
            {2, &gBrinParkingPellReplyAnimation}, {4, &gBrinParkingPellReplyEndAnimation},
            {6, &gBrinParkingPellShopExitAnimation});

DISC_SCRIPT(ShopDepartureMenuScript, 10, //
            {0, _startShopPlayerHeadAim}, {1, &gBrinParkingShopPlayerAnimationBankCopy},
            {2, &_gShopTobrinAimHeadCommand}, {5, &_gPlayerDepartureMenuAnimation},
            {6, &_gTobrinDepartureMenuAnimation});
// Of the three replies only this one releases Tobrin's head, which command 2 of the menu's script
// had set to aim. The other two leave the room, and he with it.
DISC_SCRIPT(ShopStayScript, 12, //
            {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, car_park::say}, {2, &_gPlayerStayAnimation},
            {4, &_gShopTobrinDepartureReplyAnimation}, {6, car_park::setHeadAim}, {7, &_gPlayerStayAnimation},
            {8, &_gShopTobrinReleaseHeadCommand});
// The order matters. The picture stands still in 8, before the texts change in 12; selectTexts
// also resets the captions, so the line said in 1 has to be over by then. The movie follows in 14,
// and the room is left in 16.
DISC_SCRIPT(ShopDepartForMeridaneScript, 18, //
            {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, car_park::say},
            {3, &_gShopTobrinDepartureReplyAnimation}, {8, car_park::standStill}, {12, car_park::selectTexts},
            {14, car_park::playDepartureMovie}, {16, car_park::leaveForTower});
// Has no movie: from the still picture it goes straight to leaveForArea, which gets its area from
// the script's command.
DISC_SCRIPT(ShopDepartForShootingGalleryScript, 12, //
            {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, car_park::say},
            {3, &_gShopTobrinDepartureReplyAnimation}, {8, car_park::standStill},
            {10, car_park::leaveForArea});

// --- Pell

bool _gHasDealt; // traded, talked or heard of her prizes: then Pell has another word for her

// Whatever it is asked, it hands nothing over and answers with caption 3.
s32 _settlePrizes(s32) {
    constexpr s32 CAPTION_LATER = 3;
    return CAPTION_LATER;
}

// Counts on from 6, so to talk is 7 and to leave is 8. These are the numbers that _takeWish gets
// from the talk, so they have to agree with its menu.
enum Wish : s32 { WISH_SHOP = 6, WISH_TALK, WISH_LEAVE };

// Starts the scene that belongs to the wish and returns the caption that goes with it.
s32 _takeWish(s32 wish) {
    constexpr s32 CAPTION_THANKS = 7, CAPTION_NEWS = 8, CAPTION_ALREADY = 10;
    // Noted before the switch and not cleared by a later wish. To trade (6) and then leave (8)
    // gives caption 7; to leave at once, with no prize waiting, gives caption 10.
    _gHasDealt |= wish == WISH_SHOP || wish == WISH_TALK;
    switch (wish) {
    case WISH_SHOP:
        car_park::play(gBrinParkingPellOpenShopScript);
        return CAPTION_THANKS;
    case WISH_TALK:
        car_park::play(gBrinParkingPellShopReplyScript);
        return CAPTION_NEWS;
    default:
        // An answer that is none of the three wishes also gets the farewell, but with caption 0.
        car_park::play(gBrinParkingPellShopFarewellScript);
        return wish != WISH_LEAVE ? 0 : _gHasDealt ? CAPTION_THANKS : CAPTION_ALREADY;
    }
}

// The captions that the two functions return belong to the file named in texts; with another file
// the same numbers would mean other lines.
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

constexpr car_park::DepartureMenu _gWhereTo = {.texts = car_park::TEXTS_BEFORE_TOWER,
                                               .firstAnswer = 1,
                                               .question = _gShopDepartureMenuScript.commands,
                                               .replies = {_gShopStayScript.commands,
                                                           _gShopDepartForMeridaneScript.commands,
                                                           _gShopDepartForShootingGalleryScript.commands}};

} // namespace

void car_park::talkToPell() {
    // Set anew for each talk, else the farewell would still go by what she did in the last one. A
    // waiting prize counts as dealt from the start.
    _gHasDealt = hasPrizeWaiting();
    beginPellTalk(_gPell);
}

// The menu's first answer is 1, so keys 1, 2 and 3 mean to stay, the tower and the gallery. The
// stay script has to remain the first reply, as the menu gives control back on answer 0 only.
void car_park::talkToTobrin() {
    askWhereTo(_gWhereTo);
}
