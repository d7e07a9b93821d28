// The car park once she has been to the tower. Tobrin meets her there and talks at length, then twice more,
// and after that he also drives to the desert; Pell hands out the prizes. What happens in the scenes is told
// by the disc.
#include "gameplay/heroine/heroine_clips.h"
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
#include "rooms/kit/things/scenery.h"
#include "shared/figures/figure.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/brin_parking/brin_parking.h"
#include "stages/meridane/scene_records.h"
#include "vantic/libgte.h"

// Runs the car park after the tower: Tobrin's long talk, two shorter ones, his offer to drive, and
// Pell's prizes and shop. The scenes are scripts whose rows come from the disc; this code fills in
// the addresses of animations, places and functions by row number. A progress nibble carries the
// state: the arrival scripts raise it from 0, each short talk adds one, and at 3 Tobrin asks where
// to go. Pell's talk and the departure menu are records handed to the shared code, which calls
// back for her answers.
#define DISC_MODULE "brin_parking"
#define DISC_ROOM "BrinParking"

namespace {

// --- What the disc tells of places, commands and clips

DISC_RECORD(AnimationPlayRequest, PlayerConversationResetAnimation);
// Each record appears in the scripts below under its name with _g before it. The type has to fit
// what the row that takes it expects.
DISC_RECORD(AnimationPlayRequest, PlayerArrivalCueAnimation50);
DISC_RECORD(AnimationPlayRequest, PlayerCutsceneModelCueAnimation);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalClip52Request);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalClip53Request);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalClip54Request);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalClip55Request);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalClip56Request);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalClip57Request);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalTalkResetAnimation);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalClip60Request);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalClip61Request);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalClip63Request);
// Used in the arrival, both follow-up talks and the departure prompt, so a change shows in all of
// these.
DISC_RECORD(AnimationPlayRequest, PlayerTalkAnimation);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalClip66Request);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalClip67Request);
DISC_RECORD(AnimationPlayRequest, PlayerStayOrGalleryReplyAnimation);
DISC_RECORD(AnimationPlayRequest, PlayerDepartureReplyAnimation);
DISC_RECORD(AnimationPlayRequest, PlayerArrivalClip71Request);
DISC_RECORD(ActorTransform, PlayerArrivalAndDepartureTransform);
DISC_RECORD(ActorTransform, PlayerArrivalTalkTransform);
DISC_RECORD(ActorTransform, PlayerArrivalApproachTransform);
DISC_RECORD(ActorTransform, PlayerArrivalClosingTransform);
DISC_RECORD(ActorTransform, PlayerDeparturePromptTransform);

// His resting pose between lines. The arrival, the follow-up talks and the drive to the shooting
// gallery share it.
DISC_RECORD(AnimationPlayRequest, TobrinConversationRestAnimation);
DISC_RECORD(AnimationPlayRequest, TobrinDeparturePromptAnimation);
DISC_RECORD(AnimationPlayRequest, TobrinArrivalClosingAnimation);
DISC_RECORD(AnimationPlayRequest, TobrinFollowupTalkAnimation);
DISC_RECORD(AnimationPlayRequest, TobrinDepartureReplyAnimation);
DISC_RECORD(AnimationPlayRequest, TobrinArrivalClip17Request);
DISC_RECORD(AnimationPlayRequest, TobrinArrivalClip18Request);
DISC_RECORD(AnimationPlayRequest, TobrinArrivalClip19Request);
DISC_RECORD(AnimationPlayRequest, TobrinArrivalClip20Request);
DISC_RECORD(AnimationPlayRequest, TobrinArrivalClip27Request);
DISC_RECORD(AnimationPlayRequest, TobrinArrivalClip28Request);
DISC_RECORD(AnimationPlayRequest, TobrinArrivalClip29Request);
DISC_RECORD(AnimationPlayRequest, TobrinArrivalClip31Request);
DISC_RECORD(AnimationPlayRequest, TobrinArrivalClip34Request);
DISC_RECORD(ActorTransform, TobrinArrivalStartTransform);
DISC_RECORD(ActorTransform, TobrinArrivalTalkTransform);
DISC_RECORD(ActorTransform, TobrinPostArrivalTransform);
DISC_RECORD(ActorTransform, TobrinSaltreachDepartureTarget);
DISC_RECORD(ActorTransform, TobrinArrivalClosingTransform);
// Goes into a row together with a place: two addresses make him walk there with these clips. Where
// a row has the place alone, as in row 31 of the arrival, no walking clips are given.
DISC_RECORD(ActorMotionWalkAnim, TobrinPostArrivalWalkClips);
DISC_RECORD(ActorMotionWalkAnim, TobrinArrivalTalkWalkClips);
// These four go in pairs. What a script shows or aims has to be hidden or released later, also
// when the scene is skipped: the arrival shows the billboard in row 9 and hides it in row 66, aims
// his head in row 60 and releases it in row 146.
DISC_RECORD(ActorCommand, TobrinShowBillboardCommand);
DISC_RECORD(ActorCommand, TobrinHideBillboardCommand);
DISC_RECORD(ActorCommand, TobrinAimHeadCommand);
DISC_RECORD(ActorCommand, TobrinReleaseHeadCommand);

DISC_RECORD(AnimationPlayRequest, PellTalkOpeningAnimation);
DISC_RECORD(AnimationPlayRequest, PellConversationRestAnimation);
DISC_RECORD(AnimationPlayRequest, PellTalkGreetingAnimation);
DISC_RECORD(AnimationPlayRequest, PellShopReplyAnimation);
DISC_RECORD(AnimationPlayRequest, PellShopReplyClosingAnimation);
DISC_RECORD(ActorTransform, PellShopTransform);

// --- Her clips in them, which follow those that she has anyway: from 48 on

CLIP_LIST(_gConversationPlayerClips, "brin_parking", KESRA_PARTS, //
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
// A clip's number comes from its place in the list, so the 24 of them take 48 to 71. Putting one
// in or taking one out shifts those behind it, and the animation requests and the table of looks
// below would then mean other clips.
AnimationBankCopyRequest gBrinParkingPlayerConversationBankCopy = scriptClipBank(_gConversationPlayerClips);
ROOM_TABLE("brin_parking", gBrinParkingPlayerConversationBankCopy);

/// By those clips, and one number before them: where she looks at Tobrin by herself.
constexpr u8 _gLooksInClip[] = {0, 1, 1, 1, 0, 0, 0, 0, 0, 0, 1, 1, 1, 0,
                                0, 0, 0, 0, 1, 1, 1, 0, 0, 0, 0, 1, 0, 0};
// Entry 0 of the table stands for clip 47, so clip 49 is entry 2, which is 1. The record refers to
// the table without copying it, so the table has to live as long as the aim does.
constexpr HeadAim _gToTobrin = car_park::headAimToTobrin(_gLooksInClip);

// Takes no argument, so that a script row can call it. The talks end the aim later through
// setHeadAim.
void _startPlayerHeadAim() {
    headAimStart(_gToTobrin);
}

// --- The tailgate that swings open. killCountdown: how far, 4096 to the turn.

CY_MODEL("brin_parking", gBrinParkingHingedPanelModel, 1);
DISC_RECORD(ActorTransform, CutsceneModelPlacement);

// Moves the panel one step in each run and writes its rotation anew. While the actors are paused
// it returns before doing anything, so the swing stands still and goes on later from the same
// angle.
void _panelTask(Task* task) {
    constexpr s16 SHUT = -120, STEP = 15, OPEN = 512; // it rests until it has come to 0
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    // A reference, so the angle is kept in the task from one run to the next.
    s16& pitch = task->killCountdown;
    if (task->state == 0) {
        // One step too low, because the line below adds a step in the same run: -135 becomes -120
        // in the first run. Eight runs later the angle is 0, and the visible swing begins with the
        // one after that.
        pitch = SHUT - STEP;
    }
    pitch = static_cast<s16>(pitch < OPEN ? pitch + STEP : OPEN);
    const ActorTransform& hinge = _gCutsceneModelPlacement;
    sceneryRun(task, {.place = hinge.pos});
    // A copy, so the shared record of the hinge keeps its own rotation.
    SVECTOR turn = hinge.rot;
    // Up to 0 the hinge's own angle from the disc holds, which makes the pause before the swing.
    // After that the pitch takes its place, and it comes to rest at 512, an eighth of a turn.
    if (pitch > 0) {
        turn.vx = pitch;
    }
    RotMatrixZYX(&turn, &task->extra.tmd->coords[0].coord);
}
TaskDesc _gPanelTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _panelTask, &gBrinParkingHingedPanelModel);

constexpr s32 PANEL = 0;
void _spawnCutsceneModel(s32 model) {
    // Asks for a running panel first, so calling it twice leaves one. Other model numbers do
    // nothing.
    if (model == PANEL && !roomChild(_panelTask)) {
        roomChildSpawn(_gPanelTaskDesc, 0, 0);
    }
}
// Does nothing when no panel runs. The skip script needs that, as she may skip before the panel
// was made or after row 18 of the arrival has removed it.
void _releaseCutsceneModel(s32 model) {
    Task* const panel = model == PANEL ? roomChild(_panelTask) : nullptr;
    if (panel) {
        taskKill(panel);
    }
}

// --- What else the scripts call

constexpr s32 PROGRESS_ARRIVED = 1, PROGRESS_READY = 3; // two talks lie between them

// The room's start reads the same nibble and plays no arrival once it is above 0, so a script that
// ends the arrival has to call this.
void _setConversationProgress(s32 progress) {
    gameFlagSetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE, progress);
}

// A script row carries one value, so two numbers share it: 0x00050002 starts caption 5 with text
// 2. The upper half has to stay below 0x8000, or the shift would give a negative caption.
void _startPackedDialogue(s32 captionAndText) {
    capStartSequenceSlot(captionAndText >> 16, CAP_PLAYBACK_IN_PLACE, captionAndText & 0xFFFF);
}

// --- The scripts

ROOM_SCRIPT("brin_parking", gBrinParkingArrivalConversationScript, 155, //
            {1, _startPlayerHeadAim}, {3, &gBrinParkingPlayerConversationBankCopy},
            {4, &_gPlayerArrivalAndDepartureTransform}, {6, &_gTobrinArrivalStartTransform},
            {8, &_gPellShopTransform}, {9, &_gTobrinShowBillboardCommand},
            {10, &_gPellConversationRestAnimation}, {14, _spawnCutsceneModel},
            {15, &_gPlayerCutsceneModelCueAnimation}, {18, _releaseCutsceneModel},
            {19, &_gPlayerArrivalApproachTransform}, {20, &_gPlayerArrivalClip52Request},
            {22, &_gTobrinArrivalTalkTransform, &_gTobrinArrivalTalkWalkClips},
            {25, &_gPlayerArrivalClip53Request}, {29, &_gPlayerArrivalClip54Request},
            {30, &_gTobrinArrivalClip28Request}, {31, &_gTobrinArrivalTalkTransform},
            {36, &_gPlayerArrivalClip55Request}, {40, &_gTobrinArrivalClip27Request},
            {42, &_gTobrinArrivalClip34Request}, {44, &_gPlayerArrivalClip56Request},
            {49, &_gPlayerArrivalTalkTransform}, {50, &_gPlayerArrivalTalkResetAnimation},
            {51, &_gTobrinArrivalClip17Request}, {56, &_gPlayerArrivalTalkTransform},
            {57, &_gTobrinArrivalClip18Request}, {59, &_gPlayerArrivalClip57Request},
            {60, &_gTobrinAimHeadCommand}, {66, &_gTobrinHideBillboardCommand}, {70, &_gPlayerTalkAnimation},
            {71, &_gTobrinArrivalClip20Request}, {73, &_gPlayerArrivalTalkResetAnimation},
            {74, &_gTobrinConversationRestAnimation}, {76, &_gPlayerArrivalClip66Request},
            {77, &_gTobrinArrivalClip27Request}, {79, &_gPlayerArrivalCueAnimation50},
            {81, &_gPlayerArrivalClip67Request}, {82, &_gTobrinArrivalClip29Request},
            {84, &_gPlayerTalkAnimation}, {85, &_gTobrinArrivalClip31Request},
            {88, &_gPlayerArrivalClip66Request}, {90, &_gTobrinArrivalClip27Request},
            {93, &_gPlayerArrivalClip60Request}, {95, &_gTobrinConversationRestAnimation},
            {97, &_gPlayerArrivalClip61Request}, {99, &_gTobrinArrivalClip34Request},
            {101, &_gPlayerArrivalClip67Request}, {103, &_gPlayerArrivalClosingTransform},
            {104, &_gPlayerTalkAnimation}, {105, &_gTobrinArrivalClip19Request},
            {107, &_gPlayerArrivalTalkResetAnimation}, {109, &_gPlayerArrivalClip67Request},
            {112, &_gTobrinArrivalClosingTransform}, {113, &_gTobrinConversationRestAnimation},
            {115, &_gTobrinArrivalClosingAnimation}, {117, &_gTobrinConversationRestAnimation},
            {120, &_gPlayerArrivalTalkTransform}, {121, &_gPlayerDepartureReplyAnimation},
            {122, &_gTobrinArrivalTalkTransform}, {124, &_gPlayerArrivalClip71Request},
            {126, &_gPlayerConversationResetAnimation}, {127, &_gTobrinArrivalClosingAnimation},
            {129, &_gPlayerConversationResetAnimation}, {131, &_gPlayerArrivalClip67Request},
            {133, &_gTobrinConversationRestAnimation}, {135, &_gPlayerArrivalClip63Request},
            {137, car_park::setHeadAim}, {143, car_park::setHeadAim},
            {144, brinParkingSetTobrinCollisionPatchLowered},
            {145, &_gTobrinPostArrivalTransform, &_gTobrinPostArrivalWalkClips},
            {146, &_gTobrinReleaseHeadCommand}, {153, _setConversationProgress});
// Has to leave the room as the full scene does, from wherever it was broken off: the tailgate
// gone, the barrier and her head seen to, both of them in their places, his billboard hidden and
// his head released, and the progress written. Whatever is added to the arrival and outlasts it
// belongs here too.
ROOM_SCRIPT("brin_parking", gBrinParkingArrivalSkipScript, 23, //
            {4, _releaseCutsceneModel}, {5, car_park::setHeadAim},
            {6, brinParkingSetTobrinCollisionPatchLowered}, {8, &_gPlayerArrivalTalkTransform},
            {11, &_gTobrinArrivalTalkTransform}, {12, &_gTobrinHideBillboardCommand},
            {14, &_gTobrinPostArrivalTransform, &_gTobrinPostArrivalWalkClips},
            {15, &_gTobrinReleaseHeadCommand}, {21, _setConversationProgress});
// For a return while the long talk is still ahead. It puts Tobrin and Pell in their places and
// leaves the progress at 0, so Tobrin does not answer yet.
ROOM_SCRIPT("brin_parking", gBrinParkingArrivalRoomEntryScript, 8, //
            {1, &_gTobrinArrivalTalkTransform}, {2, &_gTobrinHideBillboardCommand},
            {3, &_gTobrinPostArrivalTransform, &_gTobrinPostArrivalWalkClips}, {5, &_gPellShopTransform},
            {6, &_gPellConversationRestAnimation});

// Both short talks take the same addresses in the same rows; what is said differs by the values on
// the disc. Her clips are copied in row 1, before her animation in row 3 needs them, and Tobrin
// goes back to rest in row 8.
#define FOLLOW_UP(name)                                                                                      \
    ROOM_SCRIPT("brin_parking", name, 10, {0, _startPlayerHeadAim},                                          \
                {1, &gBrinParkingPlayerConversationBankCopy}, {2, _startPackedDialogue},                     \
                {3, &_gPlayerTalkAnimation}, {4, &_gTobrinFollowupTalkAnimation}, {6, car_park::setHeadAim}, \
                {8, &_gTobrinConversationRestAnimation})
FOLLOW_UP(gBrinParkingFirstFollowupScript);
FOLLOW_UP(gBrinParkingSecondFollowupScript);

// Aims both heads and leaves them so, since an answer follows. The reply scripts end that, so a
// new reply has to do it as well.
DISC_SCRIPT(DeparturePromptScript, 13, //
            {0, _startPlayerHeadAim}, {1, &gBrinParkingPlayerConversationBankCopy},
            {2, &_gTobrinAimHeadCommand}, {3, car_park::selectTexts}, {7, &_gPlayerDeparturePromptTransform},
            {8, &_gPlayerTalkAnimation}, {9, &_gTobrinDeparturePromptAnimation});
// Ends what the prompt began: the head aim in row 6, Tobrin's in row 8. It is played from the menu
// and also by brinParkingContinueDepartureChoiceTask.
DISC_SCRIPT(StayReplyScript, 13, //
            {0, &gBrinParkingPlayerConversationBankCopy}, {1, _startPackedDialogue},
            {2, &_gPlayerStayOrGalleryReplyAnimation}, {4, &_gTobrinDepartureReplyAnimation},
            {6, car_park::setHeadAim}, {7, &_gPlayerStayOrGalleryReplyAnimation},
            {8, &_gTobrinReleaseHeadCommand}, {10, car_park::selectTexts});
// The order of the end matters: the picture is held in row 14, the texts are changed in row 18,
// the movie plays in row 20, and she leaves for the desert in row 22, when the movie has had its
// turn.
DISC_SCRIPT(SaltreachDepartureScript, 24, //
            {0, &gBrinParkingPlayerConversationBankCopy}, {1, _startPackedDialogue},
            {2, &_gPlayerDepartureReplyAnimation}, {4, &_gTobrinDepartureReplyAnimation},
            {6, car_park::setHeadAim}, {7, &_gPlayerArrivalAndDepartureTransform},
            {8, &_gTobrinSaltreachDepartureTarget}, {9, &_gTobrinReleaseHeadCommand},
            {14, car_park::standStill}, {18, car_park::selectTexts}, {20, car_park::playDepartureMovie},
            {22, car_park::leaveForDesert});
// Has no movie: after the picture is held she is led straight to another room of the city.
DISC_SCRIPT(ShootingGalleryDepartureScript, 16, //
            {0, &gBrinParkingPlayerConversationBankCopy}, {1, _startPackedDialogue},
            {2, &_gPlayerStayOrGalleryReplyAnimation}, {3, &_gTobrinConversationRestAnimation},
            {5, &_gTobrinDepartureReplyAnimation}, {9, car_park::setHeadAim}, {11, car_park::standStill},
            {13, car_park::leaveForArea}, {14, car_park::selectTexts});

// Played while Pell greets her. It copies her clips first, as do the two scripts below, so each of
// the three can be played by itself.
DISC_SCRIPT(PellTalkPoseScript, 7, //
            {0, &gBrinParkingPlayerConversationBankCopy}, {1, &_gPlayerConversationResetAnimation},
            {2, &_gPellTalkOpeningAnimation}, {4, &_gPellTalkGreetingAnimation});
// The shop opens in row 1, and the animations for the end of the talk follow it.
DISC_SCRIPT(PellShopSessionScript, 10, //
            {0, &gBrinParkingPlayerConversationBankCopy}, {1, shopOpenSession},
            {3, &_gPlayerConversationResetAnimation}, {4, &_gPellShopReplyAnimation},
            {6, &_gPellShopReplyClosingAnimation}, {8, &_gPellConversationRestAnimation});
// The same four animations as after the shop, two rows earlier, since nothing is opened.
DISC_SCRIPT(PellShopDeclineScript, 8, //
            {0, &gBrinParkingPlayerConversationBankCopy}, {1, &_gPlayerConversationResetAnimation},
            {2, &_gPellShopReplyAnimation}, {4, &_gPellShopReplyClosingAnimation},
            {6, &_gPellConversationRestAnimation});

// --- Pell

/// By course.
constexpr struct {
    // The place in the table is the number of the prize, and car_park::prizeState and the things
    // in the room count the same way. Reordering the rows would give the wrong prize for a course.
    // isUnique marks what is not given once she has reached its limit.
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
        // The order keeps the items right: giving comes last and happens just for a prize that
        // waits and is not barred by its limit. If it fails, the state stays PRIZE_WAITS and the
        // thing stays as it is, so she can ask again.
        if (car_park::prizeState(i) == car_park::PRIZE_WAITS &&
            !(prize.isUnique && inventoryIsItemLimitReached(prize.item)) &&
            inventoryGiveItem(&gInventoryContainerRanges[LOCKER], prize.item, prize.count)) {
            car_park::setPrizeState(i, car_park::PRIZE_CLOSED);
            // The things follow one another from 32 on, so the goggles, prize 2, are thing 34. It
            // is marked as taken just when the item has been given.
            areaSetCurrentObjectState(car_park::FIRST_PRIZE_THING + i, AREA_OBJECT_TAKEN);
        }
    }
}
// Closes the waiting prizes without giving them. Unlike _givePrizes it does not mark the things in
// the room as taken.
void _leavePrizes() {
    for (s32 i = 0; i != car_park::SHOOTING_PRIZES; i++) {
        if (car_park::prizeState(i) == car_park::PRIZE_WAITS) {
            car_park::setPrizeState(i, car_park::PRIZE_CLOSED);
        }
    }
}

// Called with her answer about the prizes. The result is the caption that Pell says last on them;
// 0 means none, and the prizes are then still there at the next talk.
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

// Any answer but 1 declines the shop. Both ways end with the same farewell, which the shared talk
// then says.
s32 _takeAnswer(s32 answer) {
    constexpr s32 WANTS_TO_BUY = 1, CAPTION_FAREWELL = 3;
    car_park::play(answer == WANTS_TO_BUY ? _gPellShopSessionScript : _gPellShopDeclineScript);
    return CAPTION_FAREWELL;
}

// asksAgainAfter is left out and so is 0: no answer brings the question back. The record lasts for
// the whole program, as beginPellTalk needs it until the last reply is read.
constexpr car_park::PellTalk _gPell = {
    .pose = _gPellTalkPoseScript.commands,
    .texts = car_park::TEXTS_ROOM,
    .greeting = 2,
    .question = 4,
    .prizesWait = 6,
    .settlePrizes = _settlePrizes,
    .takeAnswer = _takeAnswer,
    .pauseFrames = 12,
};

// --- Tobrin

constexpr car_park::DepartureMenu _gWhereTo = {.texts = car_park::TEXTS_ROOM,
                                               .firstAnswer = 4,
                                               .question = _gDeparturePromptScript.commands,
                                               .replies = {_gStayReplyScript.commands,
                                                           _gSaltreachDepartureScript.commands,
                                                           _gShootingGalleryDepartureScript.commands}};

} // namespace

void car_park::playArrival() {
    // Two scripts go in together: the scene, and the one that is run instead of its rest when she
    // skips it.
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
    // Without the arrival there is nothing to follow up, so Tobrin stays silent.
    if (progress < PROGRESS_ARRIVED) {
        return;
    }
    if (progress >= PROGRESS_READY) {
        // Her three answers are 4, 5 and 6, in the order of the replies: stay, the desert, the
        // shooting gallery. The progress is left as it is, so he asks again the next time.
        askWhereTo(_gWhereTo);
        return;
    }
    playerActorSetScriptedControl(false);
    play(progress == PROGRESS_ARRIVED ? gBrinParkingFirstFollowupScript : gBrinParkingSecondFollowupScript);
    // Written as soon as the talk has started, not at its end. With 1 the first talk plays and 2
    // is stored; with 2 the second plays and 3 is stored, and from then on the menu comes.
    gameFlagSetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE, progress + 1);
}

/// Scripts start it by its number among the effects, when he has asked in another way and she stays.
void brinParkingContinueDepartureChoiceTask(Task* task) {
    if (car_park::isTold()) {
        car_park::play(_gStayReplyScript);
        taskKill(task);
    }
}
