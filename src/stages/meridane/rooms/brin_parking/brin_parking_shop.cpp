// The car park before she has been to the tower. Pell greets her, names the prizes that wait and sells;
// Tobrin drives to the tower or back to the shooting gallery. What happens in the scenes is told by the disc.
#include "gameplay/menus/item_menu.h"
#include "gameplay/scripts/cap_player.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/disc_script.h"
#include "rooms/kit/head_aim.h"
#include "rooms/kit/room_child.h"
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

constexpr s32 PLAYER_TRACKS = 19;
CY_CLIP("brin_parking", gBrinParkingStandCopyClip, PLAYER_TRACKS);
CY_CLIP("brin_parking", gBrinParkingTalkStartCopyClip, PLAYER_TRACKS);
CY_CLIP("brin_parking", gBrinParkingPlayerConversationAnim21CopyClip, PLAYER_TRACKS);
const AnimationSet* _gBrinParkingShopPlayerAnimationSets[] = {nullptr, &gBrinParkingStandCopyClip,
                                                              &gBrinParkingTalkStartCopyClip,
                                                              &gBrinParkingPlayerConversationAnim21CopyClip};
AnimationBankCopyRequest gBrinParkingShopPlayerAnimationBankCopy = {_gBrinParkingShopPlayerAnimationSets, 4};
ROOM_TABLE("brin_parking", gBrinParkingShopPlayerAnimationBankCopy);

/// In the first two she looks at Tobrin by herself.
constexpr u8 _gLooksInClip[] = {0, 1, 1};
constexpr HeadAim _gToTobrin = {.who = GAME_TASK_SLOT_PLAYER,
                                .whom = GAME_TASK_SLOT_SCENE,
                                .placement = 0,
                                .yawLimit = 512,
                                .pitchLimit = 256,
                                .ownClips = _gLooksInClip};

void _brinParkingStartShopPlayerHeadAim() {
    headAimStart(_gToTobrin);
}
void _brinParkingControlShopPlayerHeadAim(s32 mode) {
    headAimSet(_gToTobrin, mode);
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
       {6, _brinParkingControlShopPlayerHeadAim}, {7, &_gBrinParkingPlayerStayAnimation},
       {8, &_gBrinParkingShopTobrinReleaseHeadCommand});
SCRIPT(_gBrinParkingShopDepartForMeridaneScript, 18, //
       {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, car_park::say},
       {3, &_gBrinParkingShopTobrinDepartureReplyAnimation}, {8, car_park::standStill},
       {12, car_park::selectTexts}, {14, car_park::playDepartureMovie}, {16, car_park::leaveForTower});
SCRIPT(_gBrinParkingShopDepartForShootingGalleryScript, 12, //
       {0, &gBrinParkingShopPlayerAnimationBankCopy}, {1, car_park::say},
       {3, &_gBrinParkingShopTobrinDepartureReplyAnimation}, {8, car_park::standStill},
       {10, car_park::leaveForArea});

// --- Pell. Both files of texts have numbers of their own.

constexpr s32 TEXTS_MENU = 1, TEXTS_PRIZES = 2;

enum PellStep : s32 {
    PELL_GREETS,
    PELL_HAS_GREETED,
    PELL_ASKS_ABOUT_PRIZES,
    PELL_WAITS_ABOUT_PRIZES,
    PELL_NAMES_PRIZES,
    PELL_ENDS_PRIZES,
    PELL_ASKS,
    PELL_WAITS,
    PELL_IS_ANSWERED,
    PELL_ANSWERS,
    PELL_ENDS,
};
/// spawnArg1 of her talk: what the heroine wants.
enum Wish : s32 { WISH_SHOP = 6, WISH_TALK, WISH_LEAVE };

struct ShopTalk {
    car_park::PrizeRound prizes;
    s16 closingCaption; // of the prizes
    bool hasTraded;     // or talked: then she leaves with another word
};
ShopTalk _gTalk;

constexpr s16 PAUSE_FRAMES = 10; // before she speaks on; killCountdown counts them

PellStep _askAboutPrizes() {
    constexpr s32 CAPTION_PRIZES_WAIT = 1;
    car_park::selectTexts(TEXTS_PRIZES);
    car_park::play(gBrinParkingPellShopTalkScript);
    car_park::say(CAPTION_PRIZES_WAIT);
    _gTalk.hasTraded = true;
    return PELL_WAITS_ABOUT_PRIZES;
}

PellStep _hearAboutPrizes() {
    constexpr s32 WANTS_TO_HEAR = 1, CAPTION_HEAR = 7;
    constexpr s16 CAPTION_HEARD = 2, CAPTION_LATER = 3;
    if (capGetVariantKey() != WANTS_TO_HEAR) {
        _gTalk.closingCaption = CAPTION_LATER;
        return PELL_ENDS_PRIZES;
    }
    car_park::say(CAPTION_HEAR);
    _gTalk.closingCaption = CAPTION_HEARD;
    car_park::beginPrizeRound(_gTalk.prizes);
    return PELL_NAMES_PRIZES;
}

PellStep _ask(Task* task) {
    constexpr s32 CAPTION_QUESTION = 9;
    if (++task->killCountdown != PAUSE_FRAMES) {
        return PELL_ASKS;
    }
    task->killCountdown = 0;
    car_park::selectTexts(TEXTS_MENU);
    car_park::say(CAPTION_QUESTION);
    return PELL_WAITS;
}

PellStep _takeAnswer(Task* task) {
    const s32 wish = capGetVariantKey();
    task->spawnArg1 = wish;
    car_park::play(wish == WISH_SHOP   ? gBrinParkingPellOpenShopScript
                   : wish == WISH_TALK ? gBrinParkingPellShopReplyScript
                                       : gBrinParkingPellShopFarewellScript);
    _gTalk.hasTraded |= wish == WISH_SHOP || wish == WISH_TALK;
    return PELL_ANSWERS;
}

PellStep _answer(Task* task) {
    constexpr s32 CAPTION_THANKS = 7, CAPTION_NEWS = 8, CAPTION_ALREADY = 10;
    const s32 wish = task->spawnArg1.value;
    if (++task->killCountdown == PAUSE_FRAMES && wish >= WISH_SHOP && wish <= WISH_LEAVE) {
        car_park::say(wish == WISH_TALK                       ? CAPTION_NEWS
                      : wish == WISH_SHOP || _gTalk.hasTraded ? CAPTION_THANKS
                                                              : CAPTION_ALREADY);
    }
    if (!car_park::isTold()) {
        return PELL_ANSWERS;
    }
    task->killCountdown = 0;
    return wish == WISH_TALK ? PELL_ASKS : PELL_ENDS;
}

PellStep _talkOn(Task* task) {
    constexpr s32 CAPTION_GREETING = 6;
    const PellStep step = static_cast<PellStep>(task->state);
    switch (step) {
    case PELL_GREETS:
        _gTalk = {};
        car_park::selectTexts(TEXTS_MENU);
        car_park::play(gBrinParkingPellShopTalkScript);
        car_park::say(CAPTION_GREETING);
        return PELL_HAS_GREETED;
    case PELL_HAS_GREETED:
        return !car_park::isTold() ? step : car_park::hasPrizeWaiting() ? PELL_ASKS_ABOUT_PRIZES : PELL_ASKS;
    case PELL_ASKS_ABOUT_PRIZES:
        return _askAboutPrizes();
    case PELL_WAITS_ABOUT_PRIZES:
        return car_park::isTold() ? _hearAboutPrizes() : step;
    case PELL_NAMES_PRIZES:
        return car_park::namePrizes(_gTalk.prizes) ? PELL_ENDS_PRIZES : step;
    case PELL_ENDS_PRIZES:
        car_park::play(gBrinParkingPellShopTalkScript);
        car_park::say(_gTalk.closingCaption);
        return PELL_ASKS;
    case PELL_ASKS:
        return car_park::isTold() ? _ask(task) : step;
    case PELL_WAITS:
        return capIsBusy() ? step : PELL_IS_ANSWERED;
    case PELL_IS_ANSWERED:
        return _takeAnswer(task);
    case PELL_ANSWERS:
        return _answer(task);
    default:
        return PELL_ENDS;
    }
}

void _pellShopTalkTask(Task* task) {
    if (task->state == PELL_ENDS) {
        playerActorSetScriptedControl(true);
        capReset();
        taskKill(task);
    } else {
        task->state = _talkOn(task);
    }
}
TaskDesc _gPellShopTalkTaskDesc = taskRow(TASK_PRIORITY_PROP, _pellShopTalkTask);

// --- Tobrin

constexpr car_park::DepartureMenu _gWhereTo = {
    .texts = TEXTS_MENU,
    .firstAnswer = 1,
    .question = _gBrinParkingShopDepartureMenuScript.commands,
    .replies = {_gBrinParkingShopStayScript.commands, _gBrinParkingShopDepartForMeridaneScript.commands,
                _gBrinParkingShopDepartForShootingGalleryScript.commands}};

} // namespace

void car_park::talkToPell() {
    playerActorSetScriptedControl(false);
    roomChildSpawn(_gPellShopTalkTaskDesc, 0, 0);
}

void car_park::talkToTobrin() {
    askWhereTo(_gWhereTo);
}
