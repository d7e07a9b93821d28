// The landing pad's scenes: Ostrane throws away his detonator, he falls, and a helicopter comes for her. What
// happens in them is told by the disc.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "port/assets/asset_rows.h"
#include "shared/figures/person_parts.h"
#include "shared/kit/creature.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"
#include "stages/meridane/scene_records.h"

using namespace landing_pad;

// Both names are defined ahead of the DISC_ macros that follow. A record declared there as
// SceneOriginPlacement is used below as _gSceneOriginPlacement.
#define DISC_MODULE "meridane_helicopter_landing_pad"
#define DISC_ROOM "MeridaneHelicopterLandingPad"

namespace {

// --- What the disc tells of places and clips

DISC_RECORD(ActorTransform, SceneOriginPlacement);
DISC_RECORD(ActorTransform, EncounterPlayerPlacement);
DISC_RECORD(ActorTransform, EncounterPlayerTurnPlacement);
DISC_RECORD(ActorTransform, EncounterEndingActorPlacement);
DISC_RECORD(ActorTransform, DeparturePlayerPlacement);

DISC_RECORD(AnimationPlayRequest, PlayerClip1Request);
DISC_RECORD(AnimationPlayRequest, PlayerClip9Request);
DISC_RECORD(AnimationPlayRequest, EncounterActorClip1Request);
DISC_RECORD(AnimationPlayRequest, EncounterActorClip2Request);
DISC_RECORD(AnimationPlayRequest, EncounterActorClip3Request);
DISC_RECORD(AnimationPlayRequest, EncounterActorClip4Request);
DISC_RECORD(AnimationPlayRequest, EncounterActorClip5Request);
DISC_RECORD(AnimationPlayRequest, EncounterActorClip6Request);
DISC_RECORD(AnimationPlayRequest, LiftLowerRequest);
DISC_RECORD(AnimationPlayRequest, LiftParkLowerRequest);
DISC_RECORD(AnimationPlayRequest, DeparturePlayerClip48Request);
DISC_RECORD(AnimationPlayRequest, DeparturePlayerClip49Request);
DISC_RECORD(AnimationPlayRequest, DepartureActorClip1Request);
DISC_RECORD(AnimationPlayRequest, DepartureActorClip2Request);
DISC_RECORD(AnimationPlayRequest, DepartureActorClip3Request);
DISC_RECORD(AnimationPlayRequest, OrskClip2Request);
DISC_RECORD(AnimationPlayRequest, OrskClip3Request);
DISC_RECORD(ActorCommand, OrskShowPropCommand);

DISC_RECORD(EvsSceneKey, EncounterIntroSceneKey);
DISC_RECORD(EvsSceneKey, EncounterEndingSceneKey);
DISC_RECORD(EvsSceneKey, DepartureSceneKey);

PadScriptCmd _gEncounterVibrationCommands[4];
PadScriptVibrationSegment _gEncounterVibrationSegments[2];
DISC_TABLE(EncounterVibrationCommands);
DISC_TABLE(EncounterVibrationSegments);
/// Beside the place where he falls.
ROOM_TABLE_OF("meridane_helicopter_landing_pad", ActorTransform,
              gMeridaneHelicopterLandingPadPostEncounterPlayerPlacement);

// --- Her clips on the way home, which follow those that she has anyway: 48 and 49

CY_CLIP("helicopter_departure", _gMeridaneHelicopterLandingPadPlayerHelipadReportEscapeClip, KESRA_PARTS);
CY_CLIP("helicopter_departure", _gMeridaneHelicopterLandingPadPlayerHelipadDetonatorTalkClip, KESRA_PARTS);

// The places count: the two clips stand at 1 and 2 behind an empty 0, and the requests for clips
// 48 and 49 depend on that. Places that are not listed are null.
const AnimationSet* _gDeparturePlayerAnimationSets[ANIMATION_BANK_EXTENSION_CAPACITY] = {
    nullptr,
    &_gMeridaneHelicopterLandingPadPlayerHelipadReportEscapeClip,
    &_gMeridaneHelicopterLandingPadPlayerHelipadDetonatorTalkClip,
};
// The departure script refers to this in row 0, ahead of rows 37 and 43, which ask for the two
// clips.
AnimationBankCopyRequest _gDeparturePlayerBankCopyRequest = {_gDeparturePlayerAnimationSets};
DISC_TABLE(DeparturePlayerBankCopyRequest);

// --- She turns where she stands

/// spawnArg1: the yaw that she turns to.
void _turnTask(Task* task) {
    // With 4096 units to a full turn, 256 a frame makes a quarter turn in 4 frames.
    constexpr s32 RATE = 256;
    const s32 goal = task->spawnArg1.value;
    // Looked up on every frame and not kept, so the task ends by itself if she is gone.
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player) {
        taskKill(task);
        return;
    }
    s16& yaw = gameActorOf(player)->rotation.vy;
    yaw = static_cast<s16>(turnedYaw(yaw, goal, RATE));
    // The task ends only when the yaw is exactly the goal, so the last step has to land on it and
    // not pass it.
    if (yawDifference(yaw, goal) == 0) {
        taskKill(task);
    }
}
TaskDesc _gTurnTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _turnTask);

// Returns at once; the turning is done by the new task over the following frames.
void _turnHer(s32 yaw) {
    roomChildSpawn(_gTurnTaskDesc, yaw, 0);
}

// --- She bows for a moment

enum Bow : s32 { BOW_IS_OVER, BOW_BENDS, BOW_RISES };

/// `extraState` is how far she is bent: 4096 is as deep as she goes.
void _bowTask(Task* task) {
    // Bending takes 11 frames: 11 * 400 = 4400 passes 4096, is cut back to it, and the state
    // changes to rising. Rising takes 11 more, as 4096 - 10 * 400 = 96 is still above 0. The
    // deepest angle is 96 of 4096 units, a little over 8 degrees.
    constexpr s32 STEP = 400, DEEPEST = 96;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player || task->state == BOW_IS_OVER) {
        taskKill(task);
        return;
    }
    s32& weight = task->extraState.value;
    GfxCoord& head = partOf(player, PERSON_HEAD);
    gfxRotMatrixX(&head.coord, -weight * DEEPEST / ONE, 0);
    // The head's matrix has just been changed, so its stamp is cleared and it is composed again at
    // once; otherwise the bend would not show in this frame.
    head.composeStamp = 0;
    actorRenderComposeCoord(&head);
    weight += task->state == BOW_BENDS ? STEP : -STEP;
    if (weight > ONE) {
        weight = ONE;
        task->state = BOW_RISES;
    } else if (weight < 0) {
        // The task is killed on its next turn, by the test at the top.
        task->state = BOW_IS_OVER;
    }
}
/// After her own clips have moved her.
TaskDesc _gBowTaskDesc = taskRow(TASK_PRIORITY_CREATURE + 1, _bowTask);

void _setBow(s32 state) {
    // There is one bow at a time: a second call changes the state of the running task, which goes
    // on from the bend it has reached. BOW_IS_OVER never spawns a task, and it ends a running one
    // without letting her rise first.
    Task* bow = roomChild(_bowTask);
    if (!bow && state != BOW_IS_OVER) {
        bow = roomChildSpawn(_gBowTaskDesc, 0, 0);
    }
    if (bow) {
        bow->state = state;
    }
}

// --- What else the scripts call

void _goToHelicopter() {
    constexpr ActorTransform GOAL = {.pos = {-3496, -2871, -1283}};
    constexpr GameActorMoveAnim CLIPS = {.approachAnimId = 12, .arrivalAnimId = 9};
    // If there is no player, nothing is sent.
    if (Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        taskMessageDispatch(player, GAME_ACTOR_MESSAGE_MOVE_TO, taskMessageWord(&GOAL),
                            taskMessageWord(&CLIPS));
    }
}

// The scripts call _makeWay without telling it anything, so playEnding leaves the answer here
// before it starts them.
bool _gIsInTheWay;

// Called by the ending and by its skip script, so she is moved aside whether or not the scene is
// watched.
void _makeWay() {
    if (_gIsInTheWay) {
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &gMeridaneHelicopterLandingPadPostEncounterPlayerPlacement);
    }
}

// Closes the battle whether or not Ostrane is still there. Both ending scripts call it, so
// skipping the scene cannot leave the battle running.
void _endBattle() {
    constexpr u8 SOON = 3; // frames until its end is told
    if (Task* const ostrane = sceneFindPlacedActor(OSTRANE)) {
        sceneReleaseBattleRefWithRewards(ostrane, 0);
    } else {
        // Who is missing has brought nothing, but his battle ends, too.
        gSceneCombatState.battleRefs = 1;
        // Takes away the one reference that was just set, which leaves 0, the number at which no
        // one keeps the battle going.
        sceneReleaseBattleRef(nullptr, 0);
    }
    // Written after the release, so this delay holds whichever way the battle was ended.
    gSceneCombatState.signals.parts.endDelayFrames = SOON;
}

// --- The scripts

#define LANDING_PAD_SCRIPT(name, count, ...)                                                                 \
    ROOM_SCRIPT("meridane_helicopter_landing_pad", gMeridaneHelicopterLandingPad##name, count, __VA_ARGS__)

// In these lists the number after the name is how many rows the script has. Each group then gives
// a row, counted from 0, and what that row refers to: a record, a table or a function. If rows are
// added or moved in a script, the numbers here have to follow. This one refers to nothing.
LANDING_PAD_SCRIPT(AmbientSoundScript, 2);
LANDING_PAD_SCRIPT(EncounterIntroScript, 58, //
                   {5, &_gEncounterIntroSceneKey}, {8, &_gSceneOriginPlacement},
                   {9, &_gEncounterActorClip1Request},
                   {11, _gEncounterVibrationCommands, _gEncounterVibrationSegments},
                   {13, &_gPlayerClip1Request}, {16, &_gPlayerClip9Request}, {17, _turnHer},
                   {25, &_gEncounterActorClip2Request}, {26, &_gEncounterPlayerTurnPlacement},
                   {27, &_gPlayerClip9Request}, {35, &_gEncounterActorClip3Request},
                   {37, &_gEncounterActorClip4Request}, {44, &_gEncounterActorClip5Request},
                   {45, &_gEncounterPlayerPlacement}, {48, sceneEngageBattle});
// A skip script has to leave the room as the watched scene would. This one places her, gives her
// clip 9 and starts the battle; without row 12, skipping the intro would leave her with no fight.
LANDING_PAD_SCRIPT(EncounterIntroSkipScript, 16, //
                   {7, &_gEncounterPlayerPlacement}, {8, &_gPlayerClip9Request}, {12, sceneEngageBattle});
// Ostrane's last clip, the lift's descent, her stepping aside and the end of the battle hang on
// these rows. _makeWay and _endBattle must also stay in the skip script.
LANDING_PAD_SCRIPT(EncounterEndingScript, 38, //
                   {0, &_gPlayerClip1Request}, {4, &_gEncounterEndingSceneKey},
                   {8, &_gEncounterEndingActorPlacement}, {11, scriptEndEffects},
                   {13, &_gSceneOriginPlacement}, {14, &_gEncounterActorClip6Request}, {16, _makeWay},
                   {21, &_gLiftLowerRequest}, {34, _endBattle});
// The lift is given another request here than in the watched scene, one that parks it below
// instead of running it down.
LANDING_PAD_SCRIPT(EncounterEndingSkipScript, 19, //
                   {5, &_gPlayerClip1Request}, {6, &_gLiftParkLowerRequest}, {8, _makeWay}, {15, _endBattle});
// The clips 48 and 49 are played in rows 37 and 43, so the bank copy has to stay ahead of them.
// The two _setBow rows steer the same bow.
LANDING_PAD_SCRIPT(DepartureScript, 69, //
                   {0, &_gDeparturePlayerBankCopyRequest}, {3, &_gDepartureSceneKey},
                   {6, &_gPlayerClip9Request}, {7, &gGfxViewCoord}, {8, &_gDeparturePlayerPlacement},
                   {9, _goToHelicopter}, {10, &_gSceneOriginPlacement}, {11, &_gDepartureActorClip1Request},
                   {18, _setBow}, {20, _setBow}, {26, &_gDepartureActorClip2Request},
                   {28, &_gDepartureActorClip3Request}, {35, &_gSceneOriginPlacement},
                   {36, &_gSceneOriginPlacement}, {37, &_gDeparturePlayerClip48Request},
                   {38, &_gOrskShowPropCommand}, {39, &_gSceneOriginPlacement}, {40, &_gOrskClip2Request},
                   {43, &_gDeparturePlayerClip49Request}, {44, &_gOrskClip3Request}, {48, shakeForDeparture},
                   {66, returnToAgency});
// Its only reference is returnToAgency, the one that also closes the watched scene: she leaves the
// room, so nothing else of the scene is caught up with.
LANDING_PAD_SCRIPT(DepartureSkipScript, 7, {5, returnToAgency});

} // namespace

// Unlike the scenes below, this is started without a skip script.
void landing_pad::playAmbience() {
    evsStartScript(gMeridaneHelicopterLandingPadAmbientSoundScript, EVENT_SCRIPT_HUD_KEEP);
}
void landing_pad::playIntro() {
    evsStartScriptWithSkip(gMeridaneHelicopterLandingPadEncounterIntroScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gMeridaneHelicopterLandingPadEncounterIntroSkipScript);
}
void landing_pad::playEnding(bool isInTheWay) {
    // Has to be set before the script starts, since _makeWay reads it while the script runs.
    _gIsInTheWay = isInTheWay;
    evsStartScriptWithSkip(gMeridaneHelicopterLandingPadEncounterEndingScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gMeridaneHelicopterLandingPadEncounterEndingSkipScript);
}
void landing_pad::playDeparture() {
    evsStartScriptWithSkip(gMeridaneHelicopterLandingPadDepartureScript, EVENT_SCRIPT_HUD_KEEP,
                           gMeridaneHelicopterLandingPadDepartureSkipScript);
}
