// The car park once she has been to the tower. Tobrin meets her there and talks at length, then twice more,
// and after that he also drives to the desert; Pell hands out the prizes. What happens in the scenes is told
// by the disc.
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/menus/item_menu.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/coord_math.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/disc_script.h"
#include "rooms/kit/things/scenery.h"
#include "shared/figures/figure.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/brin_parking/brin_parking.h"
#include "vantic/libgte.h"

namespace {

// --- What the disc tells of places, commands and clips

#define TALKS(Record, name) ROOM_TABLE_OF("brin_parking", Record, name)

TALKS(AnimationPlayRequest, _gBrinParkingPlayerConversationResetAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalCueAnimation50);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerCutsceneModelCueAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalClip52Request);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalClip53Request);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalClip54Request);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalClip55Request);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalClip56Request);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalClip57Request);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalTalkResetAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalClip60Request);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalClip61Request);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalClip63Request);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerTalkAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalClip66Request);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalClip67Request);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerStayOrGalleryReplyAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerDepartureReplyAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingPlayerArrivalClip71Request);
TALKS(ActorTransform, _gBrinParkingPlayerArrivalAndDepartureTransform);
TALKS(ActorTransform, _gBrinParkingPlayerArrivalTalkTransform);
TALKS(ActorTransform, _gBrinParkingPlayerArrivalApproachTransform);
TALKS(ActorTransform, _gBrinParkingPlayerArrivalClosingTransform);
TALKS(ActorTransform, _gBrinParkingPlayerDeparturePromptTransform);

TALKS(AnimationPlayRequest, _gBrinParkingTobrinConversationRestAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinDeparturePromptAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinArrivalClosingAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinFollowupTalkAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinDepartureReplyAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinArrivalClip17Request);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinArrivalClip18Request);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinArrivalClip19Request);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinArrivalClip20Request);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinArrivalClip27Request);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinArrivalClip28Request);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinArrivalClip29Request);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinArrivalClip31Request);
TALKS(AnimationPlayRequest, _gBrinParkingTobrinArrivalClip34Request);
TALKS(ActorTransform, _gBrinParkingTobrinArrivalStartTransform);
TALKS(ActorTransform, _gBrinParkingTobrinArrivalTalkTransform);
TALKS(ActorTransform, _gBrinParkingTobrinPostArrivalTransform);
TALKS(ActorTransform, _gBrinParkingTobrinSaltreachDepartureTarget);
TALKS(ActorTransform, _gBrinParkingTobrinArrivalClosingTransform);
TALKS(ActorMotionWalkAnim, _gBrinParkingTobrinPostArrivalWalkClips);
TALKS(ActorMotionWalkAnim, _gBrinParkingTobrinArrivalTalkWalkClips);
TALKS(ActorCommand, _gBrinParkingTobrinShowBillboardCommand);
TALKS(ActorCommand, _gBrinParkingTobrinHideBillboardCommand);
TALKS(ActorCommand, _gBrinParkingTobrinAimHeadCommand);
TALKS(ActorCommand, _gBrinParkingTobrinReleaseHeadCommand);

TALKS(AnimationPlayRequest, _gBrinParkingPellTalkOpeningAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingPellConversationRestAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingPellTalkGreetingAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingPellShopReplyAnimation);
TALKS(AnimationPlayRequest, _gBrinParkingPellShopReplyClosingAnimation);
TALKS(ActorTransform, _gBrinParkingPellShopTransform);

// --- Her clips in them, which follow those that she has anyway: from 48 on

CLIP_LIST(_gConversationPlayerClips, "brin_parking", 19, //
          gBrinParkingKesraStandClip, gShelterR47PlayerLookAtMapClip,
          gShelterB3IncineratorControlRoomPlayerFlusteredClip, gBrinParkingPlayerConversationAnim04Clip,
          gBrinParkingPlayerConversationAnim05Clip, gBrinParkingPlayerConversationAnim06Clip,
          gBrinParkingPlayerConversationAnim07Clip, gBrinParkingPlayerConversationAnim08Clip,
          gBrinParkingPlayerConversationAnim09Clip, gBrinParkingPlayerConversationAnim10Clip,
          gBrinParkingKesraAnim07Clip, gBrinParkingKesraTalkClip, gShelterB6GrowthRoomPlayerChoiceStartClip,
          gKesraItsNothingClip, gBrinParkingPlayerConversationAnim15Clip, gKesraOnMyWayClip,
          gBrinParkingKesraTalkStartClip, gBrinParkingKesraTalkEndClip, gKesraReplyClip,
          gBrinParkingPlayerConversationAnim20Clip, gBrinParkingPlayerConversationAnim21Clip,
          gKesraTurnPaleClip, gShelterB1PodServiceGantryPlayerGantryScene7Clip, gKesraIntroduceHerselfClip);
AnimationBankCopyRequest gBrinParkingPlayerConversationBankCopy = scriptClipBank(_gConversationPlayerClips);
ROOM_TABLE("brin_parking", gBrinParkingPlayerConversationBankCopy);

/// By those clips, and one number before them: where she looks at Tobrin by herself.
constexpr u8 _gLooksInClip[] = {0, 1, 1, 1, 0, 0, 0, 0, 0, 0, 1, 1, 1, 0,
                                0, 0, 0, 0, 1, 1, 1, 0, 0, 0, 0, 1, 0, 0};
constexpr HeadAim _gToTobrin = car_park::headAimToTobrin(_gLooksInClip);

void _brinParkingStartPlayerHeadAim() {
    headAimStart(_gToTobrin);
}

// --- The tailgate that swings open. killCountdown: how far, 4096 to the turn.

CY_MODEL("brin_parking", gBrinParkingHingedPanelModel, 1);
TALKS(ActorTransform, _gBrinParkingCutsceneModelPlacement);

void _panelTask(Task* task) {
    constexpr s16 SHUT = -120, STEP = 15, OPEN = 512; // it rests until it has come to 0
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    s16& pitch = task->killCountdown;
    if (task->state == 0) {
        pitch = SHUT - STEP;
    }
    pitch = static_cast<s16>(pitch < OPEN ? pitch + STEP : OPEN);
    const ActorTransform& hinge = _gBrinParkingCutsceneModelPlacement;
    sceneryRun(task, {.place = hinge.pos});
    SVECTOR turn = hinge.rot;
    if (pitch > 0) {
        turn.vx = pitch;
    }
    RotMatrixZYX(&turn, &task->extra.tmd->coords[0].coord);
}
TaskDesc _gPanelTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _panelTask, &gBrinParkingHingedPanelModel);

constexpr s32 PANEL = 0;
void _brinParkingSpawnCutsceneModel(s32 model) {
    if (model == PANEL && !roomChild(_panelTask)) {
        roomChildSpawn(_gPanelTaskDesc, 0, 0);
    }
}
void _brinParkingReleaseCutsceneModel(s32 model) {
    Task* const panel = model == PANEL ? roomChild(_panelTask) : nullptr;
    if (panel) {
        taskKill(panel);
    }
}

// --- What else the scripts call

constexpr s32 PROGRESS_ARRIVED = 1, PROGRESS_READY = 3; // two talks lie between them

void _brinParkingSetConversationProgress(s32 progress) {
    gameFlagSetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE, progress);
}

void _brinParkingStartPackedDialogue(s32 captionAndText) {
    capStartSequenceSlot(captionAndText >> 16, CAP_PLAYBACK_IN_PLACE, captionAndText & 0xFFFF);
}

// --- The scripts

#define SCRIPT(name, count, ...) ROOM_SCRIPT("brin_parking", name, count, __VA_ARGS__)

SCRIPT(gBrinParkingArrivalConversationScript, 155, //
       {1, _brinParkingStartPlayerHeadAim}, {3, &gBrinParkingPlayerConversationBankCopy},
       {4, &_gBrinParkingPlayerArrivalAndDepartureTransform}, {6, &_gBrinParkingTobrinArrivalStartTransform},
       {8, &_gBrinParkingPellShopTransform}, {9, &_gBrinParkingTobrinShowBillboardCommand},
       {10, &_gBrinParkingPellConversationRestAnimation}, {14, _brinParkingSpawnCutsceneModel},
       {15, &_gBrinParkingPlayerCutsceneModelCueAnimation}, {18, _brinParkingReleaseCutsceneModel},
       {19, &_gBrinParkingPlayerArrivalApproachTransform}, {20, &_gBrinParkingPlayerArrivalClip52Request},
       {22, &_gBrinParkingTobrinArrivalTalkTransform, &_gBrinParkingTobrinArrivalTalkWalkClips},
       {25, &_gBrinParkingPlayerArrivalClip53Request}, {29, &_gBrinParkingPlayerArrivalClip54Request},
       {30, &_gBrinParkingTobrinArrivalClip28Request}, {31, &_gBrinParkingTobrinArrivalTalkTransform},
       {36, &_gBrinParkingPlayerArrivalClip55Request}, {40, &_gBrinParkingTobrinArrivalClip27Request},
       {42, &_gBrinParkingTobrinArrivalClip34Request}, {44, &_gBrinParkingPlayerArrivalClip56Request},
       {49, &_gBrinParkingPlayerArrivalTalkTransform}, {50, &_gBrinParkingPlayerArrivalTalkResetAnimation},
       {51, &_gBrinParkingTobrinArrivalClip17Request}, {56, &_gBrinParkingPlayerArrivalTalkTransform},
       {57, &_gBrinParkingTobrinArrivalClip18Request}, {59, &_gBrinParkingPlayerArrivalClip57Request},
       {60, &_gBrinParkingTobrinAimHeadCommand}, {66, &_gBrinParkingTobrinHideBillboardCommand},
       {70, &_gBrinParkingPlayerTalkAnimation}, {71, &_gBrinParkingTobrinArrivalClip20Request},
       {73, &_gBrinParkingPlayerArrivalTalkResetAnimation},
       {74, &_gBrinParkingTobrinConversationRestAnimation}, {76, &_gBrinParkingPlayerArrivalClip66Request},
       {77, &_gBrinParkingTobrinArrivalClip27Request}, {79, &_gBrinParkingPlayerArrivalCueAnimation50},
       {81, &_gBrinParkingPlayerArrivalClip67Request}, {82, &_gBrinParkingTobrinArrivalClip29Request},
       {84, &_gBrinParkingPlayerTalkAnimation}, {85, &_gBrinParkingTobrinArrivalClip31Request},
       {88, &_gBrinParkingPlayerArrivalClip66Request}, {90, &_gBrinParkingTobrinArrivalClip27Request},
       {93, &_gBrinParkingPlayerArrivalClip60Request}, {95, &_gBrinParkingTobrinConversationRestAnimation},
       {97, &_gBrinParkingPlayerArrivalClip61Request}, {99, &_gBrinParkingTobrinArrivalClip34Request},
       {101, &_gBrinParkingPlayerArrivalClip67Request}, {103, &_gBrinParkingPlayerArrivalClosingTransform},
       {104, &_gBrinParkingPlayerTalkAnimation}, {105, &_gBrinParkingTobrinArrivalClip19Request},
       {107, &_gBrinParkingPlayerArrivalTalkResetAnimation}, {109, &_gBrinParkingPlayerArrivalClip67Request},
       {112, &_gBrinParkingTobrinArrivalClosingTransform},
       {113, &_gBrinParkingTobrinConversationRestAnimation},
       {115, &_gBrinParkingTobrinArrivalClosingAnimation},
       {117, &_gBrinParkingTobrinConversationRestAnimation}, {120, &_gBrinParkingPlayerArrivalTalkTransform},
       {121, &_gBrinParkingPlayerDepartureReplyAnimation}, {122, &_gBrinParkingTobrinArrivalTalkTransform},
       {124, &_gBrinParkingPlayerArrivalClip71Request}, {126, &_gBrinParkingPlayerConversationResetAnimation},
       {127, &_gBrinParkingTobrinArrivalClosingAnimation},
       {129, &_gBrinParkingPlayerConversationResetAnimation}, {131, &_gBrinParkingPlayerArrivalClip67Request},
       {133, &_gBrinParkingTobrinConversationRestAnimation}, {135, &_gBrinParkingPlayerArrivalClip63Request},
       {137, car_park::setHeadAim}, {143, car_park::setHeadAim},
       {144, brinParkingSetTobrinCollisionPatchLowered},
       {145, &_gBrinParkingTobrinPostArrivalTransform, &_gBrinParkingTobrinPostArrivalWalkClips},
       {146, &_gBrinParkingTobrinReleaseHeadCommand}, {153, _brinParkingSetConversationProgress});
SCRIPT(gBrinParkingArrivalSkipScript, 23, //
       {4, _brinParkingReleaseCutsceneModel}, {5, car_park::setHeadAim},
       {6, brinParkingSetTobrinCollisionPatchLowered}, {8, &_gBrinParkingPlayerArrivalTalkTransform},
       {11, &_gBrinParkingTobrinArrivalTalkTransform}, {12, &_gBrinParkingTobrinHideBillboardCommand},
       {14, &_gBrinParkingTobrinPostArrivalTransform, &_gBrinParkingTobrinPostArrivalWalkClips},
       {15, &_gBrinParkingTobrinReleaseHeadCommand}, {21, _brinParkingSetConversationProgress});
SCRIPT(gBrinParkingArrivalRoomEntryScript, 8, //
       {1, &_gBrinParkingTobrinArrivalTalkTransform}, {2, &_gBrinParkingTobrinHideBillboardCommand},
       {3, &_gBrinParkingTobrinPostArrivalTransform, &_gBrinParkingTobrinPostArrivalWalkClips},
       {5, &_gBrinParkingPellShopTransform}, {6, &_gBrinParkingPellConversationRestAnimation});

#define FOLLOW_UP(name)                                                                                      \
    SCRIPT(name, 10, {0, _brinParkingStartPlayerHeadAim}, {1, &gBrinParkingPlayerConversationBankCopy},      \
           {2, _brinParkingStartPackedDialogue}, {3, &_gBrinParkingPlayerTalkAnimation},                     \
           {4, &_gBrinParkingTobrinFollowupTalkAnimation}, {6, car_park::setHeadAim},                        \
           {8, &_gBrinParkingTobrinConversationRestAnimation})
FOLLOW_UP(gBrinParkingFirstFollowupScript);
FOLLOW_UP(gBrinParkingSecondFollowupScript);

SCRIPT(_gBrinParkingDeparturePromptScript, 13, //
       {0, _brinParkingStartPlayerHeadAim}, {1, &gBrinParkingPlayerConversationBankCopy},
       {2, &_gBrinParkingTobrinAimHeadCommand}, {3, car_park::selectTexts},
       {7, &_gBrinParkingPlayerDeparturePromptTransform}, {8, &_gBrinParkingPlayerTalkAnimation},
       {9, &_gBrinParkingTobrinDeparturePromptAnimation});
SCRIPT(_gBrinParkingStayReplyScript, 13, //
       {0, &gBrinParkingPlayerConversationBankCopy}, {1, _brinParkingStartPackedDialogue},
       {2, &_gBrinParkingPlayerStayOrGalleryReplyAnimation}, {4, &_gBrinParkingTobrinDepartureReplyAnimation},
       {6, car_park::setHeadAim}, {7, &_gBrinParkingPlayerStayOrGalleryReplyAnimation},
       {8, &_gBrinParkingTobrinReleaseHeadCommand}, {10, car_park::selectTexts});
SCRIPT(_gBrinParkingSaltreachDepartureScript, 24, //
       {0, &gBrinParkingPlayerConversationBankCopy}, {1, _brinParkingStartPackedDialogue},
       {2, &_gBrinParkingPlayerDepartureReplyAnimation}, {4, &_gBrinParkingTobrinDepartureReplyAnimation},
       {6, car_park::setHeadAim}, {7, &_gBrinParkingPlayerArrivalAndDepartureTransform},
       {8, &_gBrinParkingTobrinSaltreachDepartureTarget}, {9, &_gBrinParkingTobrinReleaseHeadCommand},
       {14, car_park::standStill}, {18, car_park::selectTexts}, {20, car_park::playDepartureMovie},
       {22, car_park::leaveForDesert});
SCRIPT(_gBrinParkingShootingGalleryDepartureScript, 16, //
       {0, &gBrinParkingPlayerConversationBankCopy}, {1, _brinParkingStartPackedDialogue},
       {2, &_gBrinParkingPlayerStayOrGalleryReplyAnimation},
       {3, &_gBrinParkingTobrinConversationRestAnimation}, {5, &_gBrinParkingTobrinDepartureReplyAnimation},
       {9, car_park::setHeadAim}, {11, car_park::standStill}, {13, car_park::leaveForArea},
       {14, car_park::selectTexts});

SCRIPT(_gBrinParkingPellTalkPoseScript, 7, //
       {0, &gBrinParkingPlayerConversationBankCopy}, {1, &_gBrinParkingPlayerConversationResetAnimation},
       {2, &_gBrinParkingPellTalkOpeningAnimation}, {4, &_gBrinParkingPellTalkGreetingAnimation});
SCRIPT(_gBrinParkingPellShopSessionScript, 10, //
       {0, &gBrinParkingPlayerConversationBankCopy}, {1, shopOpenSession},
       {3, &_gBrinParkingPlayerConversationResetAnimation}, {4, &_gBrinParkingPellShopReplyAnimation},
       {6, &_gBrinParkingPellShopReplyClosingAnimation}, {8, &_gBrinParkingPellConversationRestAnimation});
SCRIPT(_gBrinParkingPellShopDeclineScript, 8, //
       {0, &gBrinParkingPlayerConversationBankCopy}, {1, &_gBrinParkingPlayerConversationResetAnimation},
       {2, &_gBrinParkingPellShopReplyAnimation}, {4, &_gBrinParkingPellShopReplyClosingAnimation},
       {6, &_gBrinParkingPellConversationRestAnimation});

// --- Pell

/// By course.
constexpr struct {
    u8 item, count;
    bool isUnique;
} _gPrizes[car_park::SHOOTING_PRIZES] = {{INVENTORY_ITEM_9MM_HYDRA, 50, false},
                                         {INVENTORY_ITEM_RINGERS_SOLUTION, 1, false},
                                         {INVENTORY_ITEM_HUNTER_GOGGLES, 1, false},
                                         {INVENTORY_ITEM_LIPSTICK, 1, false},
                                         {INVENTORY_ITEM_SHOULDER_HOLSTER, 1, true}};

/// Into her locker. What finds no room there waits on.
void _givePrizes() {
    constexpr s32 LOCKER = 3;
    for (s32 i = 0; i != car_park::SHOOTING_PRIZES; i++) {
        const auto& prize = _gPrizes[i];
        if (car_park::prizeState(i) == car_park::PRIZE_WAITS &&
            !(prize.isUnique && inventoryIsItemLimitReached(prize.item)) &&
            inventoryGiveItem(&gInventoryContainerRanges[LOCKER], prize.item, prize.count)) {
            car_park::setPrizeState(i, car_park::PRIZE_CLOSED);
            areaSetCurrentObjectState(car_park::FIRST_PRIZE_THING + i, AREA_OBJECT_TAKEN);
        }
    }
}
void _leavePrizes() {
    for (s32 i = 0; i != car_park::SHOOTING_PRIZES; i++) {
        if (car_park::prizeState(i) == car_park::PRIZE_WAITS) {
            car_park::setPrizeState(i, car_park::PRIZE_CLOSED);
        }
    }
}

s32 _settlePrizes(s32 answer) {
    enum : s32 { TAKE = 3, LEAVE = 4 };
    constexpr s32 CAPTION_TAKEN = 4, CAPTION_LEFT = 8;
    switch (answer) {
    case TAKE:
        _givePrizes();
        return CAPTION_TAKEN;
    case LEAVE:
        _leavePrizes();
        return CAPTION_LEFT;
    default:
        return 0; // they wait on
    }
}

s32 _takeAnswer(s32 answer) {
    constexpr s32 WANTS_TO_BUY = 1, CAPTION_FAREWELL = 3;
    car_park::play(answer == WANTS_TO_BUY ? _gBrinParkingPellShopSessionScript
                                          : _gBrinParkingPellShopDeclineScript);
    return CAPTION_FAREWELL;
}

constexpr car_park::PellTalk _gPell = {
    .pose = _gBrinParkingPellTalkPoseScript.commands,
    .texts = car_park::TEXTS_ROOM,
    .greeting = 2,
    .question = 4,
    .prizesWait = 6,
    .settlePrizes = _settlePrizes,
    .takeAnswer = _takeAnswer,
    .pauseFrames = 12,
};

// --- Tobrin

constexpr car_park::DepartureMenu _gWhereTo = {
    .texts = car_park::TEXTS_ROOM,
    .firstAnswer = 4,
    .question = _gBrinParkingDeparturePromptScript.commands,
    .replies = {_gBrinParkingStayReplyScript.commands, _gBrinParkingSaltreachDepartureScript.commands,
                _gBrinParkingShootingGalleryDepartureScript.commands}};

} // namespace

void car_park::playArrival() {
    evsStartScriptWithSkip(gBrinParkingArrivalConversationScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gBrinParkingArrivalSkipScript);
}
void car_park::playReturn() {
    play(gBrinParkingArrivalRoomEntryScript);
}

void car_park::talkToPellAgain() {
    beginPellTalk(_gPell);
}

/// Two talks, then he is ready to drive.
void car_park::talkToTobrinAgain() {
    const s32 progress = gameFlagGetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE);
    if (progress < PROGRESS_ARRIVED) {
        return;
    }
    if (progress >= PROGRESS_READY) {
        askWhereTo(_gWhereTo);
        return;
    }
    playerActorSetScriptedControl(false);
    play(progress == PROGRESS_ARRIVED ? gBrinParkingFirstFollowupScript : gBrinParkingSecondFollowupScript);
    gameFlagSetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE, progress + 1);
}

/// By its number among the effects: when he has asked in another way, and she stays.
void brinParkingContinueDepartureChoiceTask(Task* task) {
    if (car_park::isTold()) {
        car_park::play(_gBrinParkingStayReplyScript);
        taskKill(task);
    }
}
