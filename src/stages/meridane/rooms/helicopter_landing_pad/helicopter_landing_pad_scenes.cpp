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
#include "rooms/kit/scenes/disc_script.h"
#include "shared/kit/creature.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"

using namespace landing_pad;

namespace {

// --- What the disc tells of places and clips

#define LANDING_PAD(Record, name)                                                                            \
    ROOM_TABLE_OF("meridane_helicopter_landing_pad", Record, _gMeridaneHelicopterLandingPad##name)

LANDING_PAD(ActorTransform, SceneOriginPlacement);
LANDING_PAD(ActorTransform, EncounterPlayerPlacement);
LANDING_PAD(ActorTransform, EncounterPlayerTurnPlacement);
LANDING_PAD(ActorTransform, EncounterEndingActorPlacement);
LANDING_PAD(ActorTransform, DeparturePlayerPlacement);

LANDING_PAD(AnimationPlayRequest, PlayerClip1Request);
LANDING_PAD(AnimationPlayRequest, PlayerClip9Request);
LANDING_PAD(AnimationPlayRequest, EncounterActorClip1Request);
LANDING_PAD(AnimationPlayRequest, EncounterActorClip2Request);
LANDING_PAD(AnimationPlayRequest, EncounterActorClip3Request);
LANDING_PAD(AnimationPlayRequest, EncounterActorClip4Request);
LANDING_PAD(AnimationPlayRequest, EncounterActorClip5Request);
LANDING_PAD(AnimationPlayRequest, EncounterActorClip6Request);
LANDING_PAD(AnimationPlayRequest, LiftLowerRequest);
LANDING_PAD(AnimationPlayRequest, LiftParkLowerRequest);
LANDING_PAD(AnimationPlayRequest, DeparturePlayerClip48Request);
LANDING_PAD(AnimationPlayRequest, DeparturePlayerClip49Request);
LANDING_PAD(AnimationPlayRequest, DepartureActorClip1Request);
LANDING_PAD(AnimationPlayRequest, DepartureActorClip2Request);
LANDING_PAD(AnimationPlayRequest, DepartureActorClip3Request);
LANDING_PAD(AnimationPlayRequest, OrskClip2Request);
LANDING_PAD(AnimationPlayRequest, OrskClip3Request);
LANDING_PAD(ActorCommand, OrskShowPropCommand);

LANDING_PAD(EvsSceneKey, EncounterIntroSceneKey);
LANDING_PAD(EvsSceneKey, EncounterEndingSceneKey);
LANDING_PAD(EvsSceneKey, DepartureSceneKey);

PadScriptCmd _gMeridaneHelicopterLandingPadEncounterVibrationCommands[4];
PadScriptVibrationSegment _gMeridaneHelicopterLandingPadEncounterVibrationSegments[2];
ROOM_TABLE("meridane_helicopter_landing_pad", _gMeridaneHelicopterLandingPadEncounterVibrationCommands);
ROOM_TABLE("meridane_helicopter_landing_pad", _gMeridaneHelicopterLandingPadEncounterVibrationSegments);
/// Beside the place where he falls.
ROOM_TABLE_OF("meridane_helicopter_landing_pad", ActorTransform,
              gMeridaneHelicopterLandingPadPostEncounterPlayerPlacement);

// --- Her clips on the way home, which follow those that she has anyway: 48 and 49

CY_CLIP("helicopter_departure", _gMeridaneHelicopterLandingPadPlayerHelipadReportEscapeClip, KESRA_PARTS);
CY_CLIP("helicopter_departure", _gMeridaneHelicopterLandingPadPlayerHelipadDetonatorTalkClip, KESRA_PARTS);

const AnimationSet* _gMeridaneHelicopterLandingPadDeparturePlayerAnimationSets[SCENE_CLIP_SETS] = {
    nullptr,
    &_gMeridaneHelicopterLandingPadPlayerHelipadReportEscapeClip,
    &_gMeridaneHelicopterLandingPadPlayerHelipadDetonatorTalkClip,
};
AnimationBankCopyRequest _gMeridaneHelicopterLandingPadDeparturePlayerBankCopyRequest = {
    _gMeridaneHelicopterLandingPadDeparturePlayerAnimationSets};
ROOM_TABLE("meridane_helicopter_landing_pad", _gMeridaneHelicopterLandingPadDeparturePlayerBankCopyRequest);

// --- She turns where she stands

/// spawnArg1: the yaw that she turns to.
void _turnTask(Task* task) {
    constexpr s32 RATE = 256;
    const s32 goal = task->spawnArg1.value;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player) {
        taskKill(task);
        return;
    }
    s16& yaw = gameActorOf(player)->rotation.vy;
    yaw = static_cast<s16>(turnedYaw(yaw, goal, RATE));
    if (yawDifference(yaw, goal) == 0) {
        taskKill(task);
    }
}
TaskDesc _gTurnTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _turnTask);

void _turnHer(s32 yaw) {
    roomChildSpawn(_gTurnTaskDesc, yaw, 0);
}

// --- She bows for a moment

enum Bow : s32 { BOW_IS_OVER, BOW_BENDS, BOW_RISES };

/// `extraState` is how far she is bent: 4096 is as deep as she goes.
void _bowTask(Task* task) {
    constexpr s32 STEP = 400, DEEPEST = 96, HEAD = 4;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player || task->state == BOW_IS_OVER) {
        taskKill(task);
        return;
    }
    s32& weight = task->extraState.value;
    GfxCoord& head = partOf(player, HEAD);
    gfxRotMatrixX(&head.coord, -weight * DEEPEST / ONE, 0);
    head.composeStamp = 0;
    actorRenderComposeCoord(&head);
    weight += task->state == BOW_BENDS ? STEP : -STEP;
    if (weight > ONE) {
        weight = ONE;
        task->state = BOW_RISES;
    } else if (weight < 0) {
        task->state = BOW_IS_OVER;
    }
}
/// After her own clips have moved her.
TaskDesc _gBowTaskDesc = taskRow(TASK_PRIORITY_CREATURE + 1, _bowTask);

void _setBow(s32 state) {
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
    if (Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        taskMessageDispatch(player, GAME_ACTOR_MESSAGE_MOVE_TO, taskMessageWord(&GOAL),
                            taskMessageWord(&CLIPS));
    }
}

bool _gIsInTheWay;

void _makeWay() {
    if (_gIsInTheWay) {
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &gMeridaneHelicopterLandingPadPostEncounterPlayerPlacement);
    }
}

void _endBattle() {
    constexpr u8 SOON = 3; // frames until its end is told
    if (Task* const ostrane = sceneFindPlacedActor(OSTRANE)) {
        sceneReleaseBattleRefWithRewards(ostrane, 0);
    } else {
        // Who is missing has brought nothing, but his battle ends, too.
        gSceneCombatState.battleRefs = 1;
        sceneReleaseBattleRef(nullptr, 0);
    }
    gSceneCombatState.signals.parts.endDelayFrames = SOON;
}

// --- The scripts

#define LANDING_PAD_SCRIPT(name, count, ...)                                                                 \
    ROOM_SCRIPT("meridane_helicopter_landing_pad", gMeridaneHelicopterLandingPad##name, count, __VA_ARGS__)

LANDING_PAD_SCRIPT(AmbientSoundScript, 2);
LANDING_PAD_SCRIPT(EncounterIntroScript, 58, //
                   {5, &_gMeridaneHelicopterLandingPadEncounterIntroSceneKey},
                   {8, &_gMeridaneHelicopterLandingPadSceneOriginPlacement},
                   {9, &_gMeridaneHelicopterLandingPadEncounterActorClip1Request},
                   {11, _gMeridaneHelicopterLandingPadEncounterVibrationCommands,
                    _gMeridaneHelicopterLandingPadEncounterVibrationSegments},
                   {13, &_gMeridaneHelicopterLandingPadPlayerClip1Request},
                   {16, &_gMeridaneHelicopterLandingPadPlayerClip9Request}, {17, _turnHer},
                   {25, &_gMeridaneHelicopterLandingPadEncounterActorClip2Request},
                   {26, &_gMeridaneHelicopterLandingPadEncounterPlayerTurnPlacement},
                   {27, &_gMeridaneHelicopterLandingPadPlayerClip9Request},
                   {35, &_gMeridaneHelicopterLandingPadEncounterActorClip3Request},
                   {37, &_gMeridaneHelicopterLandingPadEncounterActorClip4Request},
                   {44, &_gMeridaneHelicopterLandingPadEncounterActorClip5Request},
                   {45, &_gMeridaneHelicopterLandingPadEncounterPlayerPlacement}, {48, sceneEngageBattle});
LANDING_PAD_SCRIPT(EncounterIntroSkipScript, 16, //
                   {7, &_gMeridaneHelicopterLandingPadEncounterPlayerPlacement},
                   {8, &_gMeridaneHelicopterLandingPadPlayerClip9Request}, {12, sceneEngageBattle});
LANDING_PAD_SCRIPT(EncounterEndingScript, 38, //
                   {0, &_gMeridaneHelicopterLandingPadPlayerClip1Request},
                   {4, &_gMeridaneHelicopterLandingPadEncounterEndingSceneKey},
                   {8, &_gMeridaneHelicopterLandingPadEncounterEndingActorPlacement}, {11, scriptEndEffects},
                   {13, &_gMeridaneHelicopterLandingPadSceneOriginPlacement},
                   {14, &_gMeridaneHelicopterLandingPadEncounterActorClip6Request}, {16, _makeWay},
                   {21, &_gMeridaneHelicopterLandingPadLiftLowerRequest}, {34, _endBattle});
LANDING_PAD_SCRIPT(EncounterEndingSkipScript, 19, //
                   {5, &_gMeridaneHelicopterLandingPadPlayerClip1Request},
                   {6, &_gMeridaneHelicopterLandingPadLiftParkLowerRequest}, {8, _makeWay}, {15, _endBattle});
LANDING_PAD_SCRIPT(DepartureScript, 69, //
                   {0, &_gMeridaneHelicopterLandingPadDeparturePlayerBankCopyRequest},
                   {3, &_gMeridaneHelicopterLandingPadDepartureSceneKey},
                   {6, &_gMeridaneHelicopterLandingPadPlayerClip9Request}, {7, &gGfxViewCoord},
                   {8, &_gMeridaneHelicopterLandingPadDeparturePlayerPlacement}, {9, _goToHelicopter},
                   {10, &_gMeridaneHelicopterLandingPadSceneOriginPlacement},
                   {11, &_gMeridaneHelicopterLandingPadDepartureActorClip1Request}, {18, _setBow},
                   {20, _setBow}, {26, &_gMeridaneHelicopterLandingPadDepartureActorClip2Request},
                   {28, &_gMeridaneHelicopterLandingPadDepartureActorClip3Request},
                   {35, &_gMeridaneHelicopterLandingPadSceneOriginPlacement},
                   {36, &_gMeridaneHelicopterLandingPadSceneOriginPlacement},
                   {37, &_gMeridaneHelicopterLandingPadDeparturePlayerClip48Request},
                   {38, &_gMeridaneHelicopterLandingPadOrskShowPropCommand},
                   {39, &_gMeridaneHelicopterLandingPadSceneOriginPlacement},
                   {40, &_gMeridaneHelicopterLandingPadOrskClip2Request},
                   {43, &_gMeridaneHelicopterLandingPadDeparturePlayerClip49Request},
                   {44, &_gMeridaneHelicopterLandingPadOrskClip3Request}, {48, shakeForDeparture},
                   {66, returnToAgency});
LANDING_PAD_SCRIPT(DepartureSkipScript, 7, {5, returnToAgency});

} // namespace

void landing_pad::playAmbience() {
    evsStartScript(gMeridaneHelicopterLandingPadAmbientSoundScript, EVENT_SCRIPT_HUD_KEEP);
}
void landing_pad::playIntro() {
    evsStartScriptWithSkip(gMeridaneHelicopterLandingPadEncounterIntroScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gMeridaneHelicopterLandingPadEncounterIntroSkipScript);
}
void landing_pad::playEnding(bool isInTheWay) {
    _gIsInTheWay = isInTheWay;
    evsStartScriptWithSkip(gMeridaneHelicopterLandingPadEncounterEndingScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gMeridaneHelicopterLandingPadEncounterEndingSkipScript);
}
void landing_pad::playDeparture() {
    evsStartScriptWithSkip(gMeridaneHelicopterLandingPadDepartureScript, EVENT_SCRIPT_HUD_KEEP,
                           gMeridaneHelicopterLandingPadDepartureSkipScript);
}
