// The patio's scenes: a stranger leaps at her, the wounded soldier warns her, and later two more leap down.
// What happens in them is told by the disc.
#include "gameplay/animation/head_aim.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/disc_script.h"
#include "shared/figures/figure.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/patio/patio.h"

#include <algorithm>

using namespace patio;

namespace {

// --- What the disc tells of places, commands and clips

#define PATIO(Record, name) ROOM_TABLE_OF("meridane_patio", Record, name)

PATIO(ActorTransform, _gMeridanePatioOpeningSwatPlacement);
PATIO(ActorTransform, _gMeridanePatioRestoredSwatPlacement);
PATIO(ActorTransform, _gMeridanePatioOpeningStrangerPlacement);
PATIO(ActorTransform, _gMeridanePatioRestoredStrangerPlacement);
PATIO(ActorTransform, _gMeridanePatioOpeningPlayerEndPlacement);
PATIO(ActorTransform, _gMeridanePatioFollowUpPlayerStartPlacement);
PATIO(ActorTransform, _gMeridanePatioFollowUpPlayerWalkDestination);
PATIO(ActorTransform, _gMeridanePatioFollowUpPlayerAnimationPlacement);
PATIO(ActorTransform, _gMeridanePatioFollowUpPlayerEndPlacement);
PATIO(ActorTransform, _gMeridanePatioAmbushPlayerStartPlacement);
PATIO(ActorTransform, _gMeridanePatioAmbushPlayerRunDestination);
PATIO(ActorTransform, _gMeridanePatioAmbushPlayerSkipPlacement);
PATIO(ActorTransform, _gMeridanePatioLeapingStranger1StartPlacement);
PATIO(ActorTransform, _gMeridanePatioLeapingStranger2StartPlacement);
PATIO(ActorTransform, _gMeridanePatioLeapingStranger1Launch);
PATIO(ActorTransform, _gMeridanePatioLeapingStranger2Launch);
PATIO(ActorTransform, _gMeridanePatioAmbushStranger1BattlePlacement);
PATIO(ActorTransform, _gMeridanePatioAmbushStranger2BattlePlacement);

PATIO(ActorCommand, _gMeridanePatioHideStrangerCommand);
PATIO(ActorCommand, _gMeridanePatioOpeningActorsStartCommand);
PATIO(ActorCommand, _gMeridanePatioSwatWarnCommand);
PATIO(ActorCommand, _gMeridanePatioSwatSlumpCommand);
PATIO(ActorCommand, _gMeridanePatioSwatRestCommand);
PATIO(ActorCommand, _gMeridanePatioLowerStrangerHeadWeightCommand);
PATIO(ActorCommand, _gMeridanePatioRaiseStrangerHeadWeightCommand);
PATIO(ActorCommand, _gMeridanePatioPrintStrangerTransformCommand);

PATIO(AnimationPlayRequest, _gMeridanePatioPlayerIdleAnimationRequest);
PATIO(AnimationPlayRequest, _gMeridanePatioFollowUpPlayerAnimation47Request);
PATIO(AnimationPlayRequest, _gMeridanePatioFollowUpPlayerAnimation49Request);
PATIO(AnimationPlayRequest, _gMeridanePatioFollowUpPlayerAnimation50Request);
PATIO(AnimationPlayRequest, _gMeridanePatioFollowUpPlayerAnimation51Request);
PATIO(AnimationPlayRequest, _gMeridanePatioFollowUpPlayerAnimation52Request);
PATIO(AnimationPlayRequest, _gMeridanePatioAmbushPlayerAnimation9Request);
PATIO(AnimationPlayRequest, _gMeridanePatioLeapingStranger1AnimationRequest);
PATIO(AnimationPlayRequest, _gMeridanePatioLeapingStranger2AnimationRequest);
PATIO(ActorMotionWalkAnim, _gMeridanePatioStrangerLeapAnimations);
PATIO(EvsSceneKey, _gMeridanePatioCafeteriaDoorSceneKey);

// --- Her clips in them, which follow those that she has anyway: from 47 on

#define PLAYER_CLIP(name) CY_CLIP("meridane_patio", name, KESRA_PARTS)
PLAYER_CLIP(_gShelterB1SterilizationRoomPlayerTalkStartClip);
PLAYER_CLIP(_gShelterB1SterilizationRoomPlayerTalkEndClip);
PLAYER_CLIP(_gShelterB1SterilizationRoomPlayerTalkClip);
PLAYER_CLIP(_gMeridanePatioFollowUpPlayerClip);
PLAYER_CLIP(_gShelterB1SterilizationRoomPlayerConversationArrivalClip);
PLAYER_CLIP(_gShelterB1SterilizationRoomPlayerSterilization17Clip);
PLAYER_CLIP(_gKesraStandClip);
PLAYER_CLIP(_gShelterR47PlayerLookAtMapClip);
PLAYER_CLIP(_gMeridanePatioAmbushPlayerClip);
PLAYER_CLIP(_gKesraExtendedAimAimEnterClip);

const AnimationSet* _gFollowUpPlayerSets[SCENE_CLIP_SETS] = {
    &_gShelterB1SterilizationRoomPlayerTalkStartClip,
    &_gShelterB1SterilizationRoomPlayerTalkEndClip,
    &_gShelterB1SterilizationRoomPlayerTalkClip,
    &_gMeridanePatioFollowUpPlayerClip,
    &_gShelterB1SterilizationRoomPlayerConversationArrivalClip,
    &_gShelterB1SterilizationRoomPlayerSterilization17Clip,
};
const AnimationSet* _gAmbushPlayerSets[SCENE_CLIP_SETS] = {
    nullptr,
    &_gKesraStandClip,
    &_gShelterR47PlayerLookAtMapClip,
    &_gMeridanePatioAmbushPlayerClip,
    &_gKesraExtendedAimAimEnterClip,
};
AnimationBankCopyRequest _gMeridanePatioFollowUpPlayerBankCopyRequest = {_gFollowUpPlayerSets},
                         _gMeridanePatioAmbushPlayerBankCopyRequest = {_gAmbushPlayerSets};
ROOM_TABLE("meridane_patio", _gMeridanePatioFollowUpPlayerBankCopyRequest);
ROOM_TABLE("meridane_patio", _gMeridanePatioAmbushPlayerBankCopyRequest);

// --- Her head and her turn

enum HeadAimState : s32 {
    HEAD_AIM_BEGINS,
    HEAD_AIM_RESTS,
    HEAD_AIM_AT_SOLDIER,
    HEAD_AIM_LEAVES_HIM,
    HEAD_AIM_WANDERS,
};

void _aimHeadAt(s32 z) {
    const GfxCoord point = {.coord = {.m = {}, .t = {-8000, 0, z}}};
    animationAimHeadAtPoint(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), &point, 512, 256, 4096);
}

void _playerHeadAimTask(Task* task) {
    constexpr s32 SOLDIER_Z = 900, WANDERS_FROM_Z = 850, STEP = 50, FARTHEST = 4046;
    s32& way = task->spawnArg1.value;
    switch (task->state) {
    case HEAD_AIM_BEGINS:
        task->state = HEAD_AIM_RESTS;
        break;
    case HEAD_AIM_AT_SOLDIER:
        _aimHeadAt(SOLDIER_Z);
        break;
    case HEAD_AIM_LEAVES_HIM:
        way = 0;
        _aimHeadAt(SOLDIER_Z);
        task->state = HEAD_AIM_WANDERS;
        break;
    case HEAD_AIM_WANDERS:
        way = std::min(way, FARTHEST);
        _aimHeadAt(WANDERS_FROM_Z - way);
        way += STEP;
        break;
    }
}
/// After her clips, which set the head anew in each frame.
TaskDesc _gPlayerHeadAimTaskDesc = taskRow(TASK_PRIORITY_CREATURE + 1, _playerHeadAimTask);

/// Half a turn.
void _playerTurnLeftTask(Task* task) {
    constexpr s16 FRAMES = 16, TURN_PER_FRAME = 128;
    if (task->state == 0) {
        task->killCountdown = FRAMES;
        task->state = 1;
    }
    if (Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        s16& yaw = gameActorOf(player)->rotation.vy;
        const s32 turned = yaw - TURN_PER_FRAME;
        yaw = static_cast<s16>(turned < -HALF_TURN ? turned + ACTOR_TRANSFORM_ANGLE_TURN : turned);
    }
    if (--task->killCountdown == 0) {
        taskKill(task);
    }
}
TaskDesc _gPlayerTurnLeftTaskDesc = taskRow(TASK_PRIORITY_PROP, _playerTurnLeftTask);

// --- What the scripts call

/// Nothing in a room where she doesn't meet the soldier.
void _setPlayerHeadAimState(s32 state) {
    if (Task* const aim = roomChild(_playerHeadAimTask)) {
        aim->state = state;
    }
}

void _enterPostSwatState() {
    constexpr u8 SOLDIER_HAS_SLUMPED = 2;
    roomSetState(SOLDIER_HAS_SLUMPED);
}

void _setActorControl(u8 value) {
    gSceneCombatState.actorControl = value;
}

void _spawnPlayerTurnLeft() {
    roomChildSpawn(_gPlayerTurnLeftTaskDesc, 0, 0);
}

void _setBattleActive(s32 isActive) {
    _setActorControl(isActive ? SCENE_COMBAT_ACTORS_RUNNING : SCENE_COMBAT_ACTORS_PAUSED);
    if (isActive) {
        sceneEngageBattle();
    }
}

// --- The scripts

ROOM_SCRIPT("meridane_patio", _gMeridanePatioOpeningScript, 23, //
            {1, &_gMeridanePatioPlayerIdleAnimationRequest}, {6, &_gMeridanePatioOpeningActorsStartCommand},
            {7, &_gMeridanePatioOpeningStrangerPlacement}, {8, &_gMeridanePatioOpeningSwatPlacement},
            {9, &_gMeridanePatioOpeningActorsStartCommand}, {16, &_gMeridanePatioRestoredSwatPlacement},
            {17, &_gMeridanePatioSwatRestCommand}, {18, &_gMeridanePatioOpeningPlayerEndPlacement},
            {19, &_gMeridanePatioRestoredStrangerPlacement});
ROOM_SCRIPT("meridane_patio", _gMeridanePatioOpeningSkipScript, 16, //
            {2, &_gMeridanePatioPlayerIdleAnimationRequest}, {3, &_gMeridanePatioRestoredSwatPlacement},
            {4, &_gMeridanePatioSwatRestCommand}, {5, &_gMeridanePatioOpeningPlayerEndPlacement},
            {6, &_gMeridanePatioRestoredStrangerPlacement});

ROOM_SCRIPT("meridane_patio", _gMeridanePatioFollowUpScript, 45, //
            {0, &_gMeridanePatioPlayerIdleAnimationRequest},
            {4, &_gMeridanePatioFollowUpPlayerBankCopyRequest}, {6, _setPlayerHeadAimState},
            {8, &_gMeridanePatioOpeningSwatPlacement}, {9, &_gMeridanePatioSwatRestCommand},
            {10, &_gMeridanePatioFollowUpPlayerStartPlacement},
            {11, &_gMeridanePatioFollowUpPlayerWalkDestination}, {16, &_gMeridanePatioSwatWarnCommand},
            {17, &_gMeridanePatioFollowUpPlayerAnimationPlacement},
            {18, &_gMeridanePatioFollowUpPlayerAnimation51Request},
            {20, &_gMeridanePatioFollowUpPlayerAnimation47Request},
            {22, &_gMeridanePatioFollowUpPlayerAnimation49Request},
            {24, &_gMeridanePatioFollowUpPlayerAnimation50Request}, {27, &_gMeridanePatioSwatSlumpCommand},
            {31, _setPlayerHeadAimState}, {32, _enterPostSwatState},
            {35, &_gMeridanePatioFollowUpPlayerEndPlacement}, {36, &_gMeridanePatioRestoredSwatPlacement},
            {38, _setPlayerHeadAimState}, {39, &_gMeridanePatioFollowUpPlayerAnimation52Request});
ROOM_SCRIPT("meridane_patio", _gMeridanePatioFollowUpSkipScript, 16, //
            {2, &_gMeridanePatioPlayerIdleAnimationRequest}, {3, &_gMeridanePatioFollowUpPlayerEndPlacement},
            {4, _enterPostSwatState}, {7, _setPlayerHeadAimState});

ROOM_SCRIPT("meridane_patio", _gMeridanePatioCafeteriaDoorScript, 10, //
            {0, &_gMeridanePatioPlayerIdleAnimationRequest}, {2, &_gMeridanePatioCafeteriaDoorSceneKey},
            {4, _setActorControl}, {7, _setActorControl});
ROOM_SCRIPT("meridane_patio", _gMeridanePatioCafeteriaDoorSkipScript, 9, //
            {2, &_gMeridanePatioPlayerIdleAnimationRequest}, {7, _setActorControl});

ROOM_SCRIPT(
    "meridane_patio", _gMeridanePatioAmbushScript, 41, //
    {0, &_gMeridanePatioAmbushPlayerBankCopyRequest}, {3, &_gMeridanePatioAmbushPlayerStartPlacement},
    {8, &_gMeridanePatioLeapingStranger1StartPlacement}, {9, &_gMeridanePatioLeapingStranger2StartPlacement},
    {10, &_gMeridanePatioLeapingStranger1AnimationRequest},
    {11, &_gMeridanePatioLeapingStranger2AnimationRequest}, {13, &_gMeridanePatioAmbushPlayerRunDestination},
    {14, &_gMeridanePatioRaiseStrangerHeadWeightCommand},
    {15, &_gMeridanePatioRaiseStrangerHeadWeightCommand},
    {17, &_gMeridanePatioLeapingStranger1Launch, &_gMeridanePatioStrangerLeapAnimations},
    {19, &_gMeridanePatioLeapingStranger2Launch, &_gMeridanePatioStrangerLeapAnimations},
    {20, &_gMeridanePatioLowerStrangerHeadWeightCommand},
    {21, &_gMeridanePatioLowerStrangerHeadWeightCommand}, {23, &_gMeridanePatioAmbushPlayerAnimation9Request},
    {25, _spawnPlayerTurnLeft}, {27, _setBattleActive}, {34, &_gMeridanePatioAmbushStranger1BattlePlacement},
    {35, &_gMeridanePatioAmbushStranger2BattlePlacement}, {38, &_gMeridanePatioPrintStrangerTransformCommand},
    {39, &_gMeridanePatioPrintStrangerTransformCommand});
ROOM_SCRIPT("meridane_patio", _gMeridanePatioAmbushSkipScript, 21, //
            {0, _setBattleActive}, {8, &_gMeridanePatioAmbushStranger1BattlePlacement},
            {9, &_gMeridanePatioAmbushStranger2BattlePlacement},
            {11, &_gMeridanePatioAmbushPlayerSkipPlacement},
            {12, &_gMeridanePatioAmbushPlayerAnimation9Request}, {17, _setBattleActive});

template <typename Record> void _tell(s32 figure, s32 messageId, const Record& record) {
    if (Task* const actor = sceneFindPlacedActor(figure)) {
        taskMessageDispatch(actor, messageId, taskMessageWord(&record), 0);
    }
}

} // namespace

void patio::placeFigures() {
    constexpr ActorCommand HIDE = {.context = {.bytes = {1, 3}}, .command = 0};
    const u8 variant = gGameSession->location.variant;
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) <= 1) {
        if (gMcSaveData[0].state.location.roomState == 1) {
            _tell(SOLDIER, ACTOR_MESSAGE_PLACE, _gMeridanePatioRestoredSwatPlacement);
            _tell(SOLDIER, ACTOR_COMMAND_MESSAGE_APPLY, _gMeridanePatioSwatSlumpCommand);
            sceneSetPlacedActorDrawMode(SOLDIER, ACTOR_DRAW_SHOW);
            roomChildSpawn(_gPlayerHeadAimTaskDesc, 0, 0);
        }
        _tell(STRANGER, ACTOR_MESSAGE_PLACE, _gMeridanePatioRestoredStrangerPlacement);
    }
    if (variant == 1 && gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS) <= 1) {
        _tell(STRANGER, ACTOR_COMMAND_MESSAGE_APPLY, _gMeridanePatioHideStrangerCommand);
    }
    if (variant == 2 && !gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN)) {
        _tell(FIRST_HIDDEN_STRANGER, ACTOR_COMMAND_MESSAGE_APPLY, HIDE);
        _tell(LAST_HIDDEN_STRANGER, ACTOR_COMMAND_MESSAGE_APPLY, HIDE);
    }
}

void patio::playOpening() {
    evsStartScriptWithSkip(_gMeridanePatioOpeningScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gMeridanePatioOpeningSkipScript);
}
void patio::playFollowUp() {
    evsStartScriptWithSkip(_gMeridanePatioFollowUpScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gMeridanePatioFollowUpSkipScript);
}
void patio::playAmbush() {
    evsStartScriptWithSkip(_gMeridanePatioAmbushScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gMeridanePatioAmbushSkipScript);
}
void patio::playCafeteriaDoor() {
    evsStartScriptWithSkip(_gMeridanePatioCafeteriaDoorScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gMeridanePatioCafeteriaDoorSkipScript);
}
