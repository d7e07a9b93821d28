// The patio's scenes: a stranger leaps at her, the wounded soldier warns her, and later two more leap down.
// The disc tells what happens in them: ours has it from tools/discmake/content/rooms/patio.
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
#include "shared/figures/figure.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/patio/patio.h"
#include "stages/meridane/scene_records.h"

#include <algorithm>

using namespace patio;

// The DISC_ macros below are expanded with these two names, so they have to be defined first.
#define DISC_MODULE "meridane_patio"
#define DISC_ROOM "MeridanePatio"

namespace {

// --- What the disc tells of places, commands and clips

DISC_RECORD(ActorTransform, OpeningSwatPlacement);
// Each of these records is used below with _g before its name. The restored placements are where
// the figures stand after a scene, and placeFigures uses them again when she comes back.
DISC_RECORD(ActorTransform, RestoredSwatPlacement);
DISC_RECORD(ActorTransform, OpeningStrangerPlacement);
DISC_RECORD(ActorTransform, RestoredStrangerPlacement);
DISC_RECORD(ActorTransform, OpeningPlayerEndPlacement);
DISC_RECORD(ActorTransform, FollowUpPlayerStartPlacement);
DISC_RECORD(ActorTransform, FollowUpPlayerWalkDestination);
DISC_RECORD(ActorTransform, FollowUpPlayerAnimationPlacement);
DISC_RECORD(ActorTransform, FollowUpPlayerEndPlacement);
DISC_RECORD(ActorTransform, AmbushPlayerStartPlacement);
DISC_RECORD(ActorTransform, AmbushPlayerRunDestination);
DISC_RECORD(ActorTransform, AmbushPlayerSkipPlacement);
DISC_RECORD(ActorTransform, LeapingStranger1StartPlacement);
DISC_RECORD(ActorTransform, LeapingStranger2StartPlacement);
// The two launches go into the ambush's script together with StrangerLeapAnimations, which both
// strangers share.
DISC_RECORD(ActorTransform, LeapingStranger1Launch);
DISC_RECORD(ActorTransform, LeapingStranger2Launch);
DISC_RECORD(ActorTransform, AmbushStranger1BattlePlacement);
DISC_RECORD(ActorTransform, AmbushStranger2BattlePlacement);

DISC_RECORD(ActorCommand, HideStrangerCommand);
DISC_RECORD(ActorCommand, OpeningActorsStartCommand);
DISC_RECORD(ActorCommand, SwatWarnCommand);
DISC_RECORD(ActorCommand, SwatSlumpCommand);
DISC_RECORD(ActorCommand, SwatRestCommand);
DISC_RECORD(ActorCommand, LowerStrangerHeadWeightCommand);
DISC_RECORD(ActorCommand, RaiseStrangerHeadWeightCommand);
DISC_RECORD(ActorCommand, PrintStrangerTransformCommand);

DISC_RECORD(AnimationPlayRequest, PlayerIdleAnimationRequest);
DISC_RECORD(AnimationPlayRequest, FollowUpPlayerAnimation47Request);
DISC_RECORD(AnimationPlayRequest, FollowUpPlayerAnimation49Request);
DISC_RECORD(AnimationPlayRequest, FollowUpPlayerAnimation50Request);
DISC_RECORD(AnimationPlayRequest, FollowUpPlayerAnimation51Request);
DISC_RECORD(AnimationPlayRequest, FollowUpPlayerAnimation52Request);
DISC_RECORD(AnimationPlayRequest, AmbushPlayerAnimation9Request);
DISC_RECORD(AnimationPlayRequest, LeapingStranger1AnimationRequest);
DISC_RECORD(AnimationPlayRequest, LeapingStranger2AnimationRequest);
DISC_RECORD(ActorMotionWalkAnim, StrangerLeapAnimations);
DISC_RECORD(EvsSceneKey, CafeteriaDoorSceneKey);

// --- Her clips in them, which follow those that she has anyway: from 47 on

#define PLAYER_CLIP(name) CY_CLIP("meridane_patio", name, KESRA_PARTS)
PLAYER_CLIP(_gShelterB1SterilizationRoomPlayerTalkStartClip);
PLAYER_CLIP(_gShelterB1SterilizationRoomPlayerTalkEndClip);
PLAYER_CLIP(_gShelterB1SterilizationRoomPlayerTalkClip);
DISC_CLIP(FollowUpPlayerClip, KESRA_PARTS);
PLAYER_CLIP(_gShelterB1SterilizationRoomPlayerConversationArrivalClip);
PLAYER_CLIP(_gShelterB1SterilizationRoomPlayerSterilization17Clip);
PLAYER_CLIP(_gKesraStandClip);
PLAYER_CLIP(_gShelterR47PlayerLookAtMapClip);
DISC_CLIP(AmbushPlayerClip, KESRA_PARTS);
PLAYER_CLIP(_gKesraExtendedAimAimEnterClip);

// The position is the clip's number: the first is 47, the third 49, the fourth 50. The follow-up
// asks for them by number, so another order would play other clips. Slots that aren't named stay
// null.
const AnimationSet* _gFollowUpPlayerSets[ANIMATION_BANK_EXTENSION_CAPACITY] = {
    &_gShelterB1SterilizationRoomPlayerTalkStartClip,
    &_gShelterB1SterilizationRoomPlayerTalkEndClip,
    &_gShelterB1SterilizationRoomPlayerTalkClip,
    &_gFollowUpPlayerClip,
    &_gShelterB1SterilizationRoomPlayerConversationArrivalClip,
    &_gShelterB1SterilizationRoomPlayerSterilization17Clip,
};
// The first slot is left empty, so 47 has no clip here and the stand clip is 48. Without the
// nullptr all the others would move down by one.
const AnimationSet* _gAmbushPlayerSets[ANIMATION_BANK_EXTENSION_CAPACITY] = {
    nullptr,
    &_gKesraStandClip,
    &_gShelterR47PlayerLookAtMapClip,
    &_gAmbushPlayerClip,
    &_gKesraExtendedAimAimEnterClip,
};
// These requests only point to the lists above. Each script sends its own before it asks for one
// of the added clips.
AnimationBankCopyRequest _gFollowUpPlayerBankCopyRequest = {_gFollowUpPlayerSets},
                         _gAmbushPlayerBankCopyRequest = {_gAmbushPlayerSets};
DISC_TABLE(FollowUpPlayerBankCopyRequest);
DISC_TABLE(AmbushPlayerBankCopyRequest);

// --- Her head and her turn

enum HeadAimState : s32 {
    // The scripts hand these over as plain numbers through _setPlayerHeadAimState, so the order is
    // fixed: 2 looks at the soldier, 3 lets go of him.
    HEAD_AIM_BEGINS,
    // The switch has no case for it: nothing is aimed, and her head is left to the clips.
    HEAD_AIM_RESTS,
    HEAD_AIM_AT_SOLDIER,
    // Lasts for one frame, in which the way is set back to 0.
    HEAD_AIM_LEAVES_HIM,
    HEAD_AIM_WANDERS,
};

// Only z varies; the point slides along a line at x = -8000. It lives on the stack, so it is built
// anew for each call.
void _aimHeadAt(s32 z) {
    const GfxCoord point = {.coord = {.m = {}, .t = {-8000, 0, z}}};
    animationAimHeadAtPoint(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), &point, 512, 256, 4096);
}

void _playerHeadAimTask(Task* task) {
    constexpr s32 SOLDIER_Z = 900, WANDERS_FROM_Z = 850, STEP = 50, FARTHEST = 4046;
    // The spawn argument serves as the task's memory: it holds how far the look has wandered from
    // one frame to the next.
    s32& way = task->spawnArg1.value;
    switch (task->state) {
    case HEAD_AIM_BEGINS:
        // A new task turns to rest by itself and waits there until a script sets another state.
        task->state = HEAD_AIM_RESTS;
        break;
    case HEAD_AIM_AT_SOLDIER:
        _aimHeadAt(SOLDIER_Z);
        break;
    case HEAD_AIM_LEAVES_HIM:
        way = 0;
        // She looks at him once more in this frame, so no frame goes without an aim. The next ones
        // look at 850, 800, 750 and so on.
        _aimHeadAt(SOLDIER_Z);
        task->state = HEAD_AIM_WANDERS;
        break;
    case HEAD_AIM_WANDERS:
        // Held before it is used: the way goes 0, 50, up to 4000, and then 4050 becomes 4046. The
        // look stops at 850 - 4046 = -3196 and stays there, as each further step is cut back
        // again.
        way = std::min(way, FARTHEST);
        _aimHeadAt(WANDERS_FROM_Z - way);
        way += STEP;
        break;
    }
}
/// After her clips, which set the head anew in each frame.
TaskDesc _gPlayerHeadAimTaskDesc = taskRow(TASK_PRIORITY_CREATURE + 1, _playerHeadAimTask);

/// Turns her half round.
void _playerTurnLeftTask(Task* task) {
    // 16 frames of 128 make 2048, half of a full turn of 4096.
    constexpr s16 FRAMES = 16, TURN_PER_FRAME = 128;
    if (task->state == 0) {
        // Set in the first frame, which already turns her too, so there are exactly 16 turns.
        task->killCountdown = FRAMES;
        task->state = 1;
    }
    // If she isn't there nothing is turned, but the countdown below still ends the task.
    if (Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        s16& yaw = gameActorOf(player)->rotation.vy;
        // Reckoned in 32 bits and brought back into the range before it is stored: from -2000 it
        // comes to -2128, which becomes 1968.
        const s32 turned = yaw - TURN_PER_FRAME;
        yaw = static_cast<s16>(turned < -HALF_TURN ? turned + FULL_TURN : turned);
    }
    if (--task->killCountdown == 0) {
        taskKill(task);
    }
}
TaskDesc _gPlayerTurnLeftTaskDesc = taskRow(TASK_PRIORITY_PROP, _playerTurnLeftTask);

// --- What the scripts call

/// Nothing in a room where she doesn't meet the soldier.
void _setPlayerHeadAimState(s32 state) {
    // The task is a child of the room and exists only if placeFigures has spawned it.
    if (Task* const aim = roomChild(_playerHeadAimTask)) {
        aim->state = state;
    }
}

void _enterPostSwatState() {
    constexpr u8 SOLDIER_HAS_SLUMPED = 2;
    // Both the follow-up and its skip script come here, so the room ends in the same state whether
    // or not she watches.
    roomSetState(SOLDIER_HAS_SLUMPED);
}

void _setActorControl(u8 value) {
    // The script's own number is stored as it is, unlike in _setBattleActive, which chooses
    // between two named values.
    gSceneCombatState.actorControl = value;
}

void _spawnPlayerTurnLeft() {
    roomChildSpawn(_gPlayerTurnLeftTaskDesc, 0, 0);
}

void _setBattleActive(s32 isActive) {
    // The actors are set running before the battle is engaged. With 0 they are only paused; a
    // battle that has begun isn't ended here.
    _setActorControl(isActive ? SCENE_COMBAT_ACTORS_RUNNING : SCENE_COMBAT_ACTORS_PAUSED);
    if (isActive) {
        sceneEngageBattle();
    }
}

// --- The scripts

DISC_SCRIPT(OpeningScript, 23, //
            {1, &_gPlayerIdleAnimationRequest}, {6, &_gOpeningActorsStartCommand},
            {7, &_gOpeningStrangerPlacement}, {8, &_gOpeningSwatPlacement}, {9, &_gOpeningActorsStartCommand},
            {16, &_gRestoredSwatPlacement}, {17, &_gSwatRestCommand}, {18, &_gOpeningPlayerEndPlacement},
            {19, &_gRestoredStrangerPlacement});
// It has to leave everything as the full script does: it uses the same records for her, the
// soldier and the stranger as steps 16 to 19 there. Change one script's end and the other must
// follow.
DISC_SCRIPT(OpeningSkipScript, 16, //
            {2, &_gPlayerIdleAnimationRequest}, {3, &_gRestoredSwatPlacement}, {4, &_gSwatRestCommand},
            {5, &_gOpeningPlayerEndPlacement}, {6, &_gRestoredStrangerPlacement});

// The first number of a row is the step that gets the record or function. The clips are added at
// step 4, well before the first of them is asked for at 18. Her head's state is set three times,
// at 6, 31 and 38, and the room's state at 32.
DISC_SCRIPT(FollowUpScript, 45, //
            {0, &_gPlayerIdleAnimationRequest}, {4, &_gFollowUpPlayerBankCopyRequest},
            {6, _setPlayerHeadAimState}, {8, &_gOpeningSwatPlacement}, {9, &_gSwatRestCommand},
            {10, &_gFollowUpPlayerStartPlacement}, {11, &_gFollowUpPlayerWalkDestination},
            {16, &_gSwatWarnCommand}, {17, &_gFollowUpPlayerAnimationPlacement},
            {18, &_gFollowUpPlayerAnimation51Request}, {20, &_gFollowUpPlayerAnimation47Request},
            {22, &_gFollowUpPlayerAnimation49Request}, {24, &_gFollowUpPlayerAnimation50Request},
            {27, &_gSwatSlumpCommand}, {31, _setPlayerHeadAimState}, {32, _enterPostSwatState},
            {35, &_gFollowUpPlayerEndPlacement}, {36, &_gRestoredSwatPlacement}, {38, _setPlayerHeadAimState},
            {39, &_gFollowUpPlayerAnimation52Request});
// Besides her place it must set the room's state and her head's state, or a skipped scene would
// leave both as they were in the middle of it.
DISC_SCRIPT(FollowUpSkipScript, 16, //
            {2, &_gPlayerIdleAnimationRequest}, {3, &_gFollowUpPlayerEndPlacement}, {4, _enterPostSwatState},
            {7, _setPlayerHeadAimState});

DISC_SCRIPT(CafeteriaDoorScript, 10, //
            {0, &_gPlayerIdleAnimationRequest}, {2, &_gCafeteriaDoorSceneKey}, {4, _setActorControl},
            {7, _setActorControl});
// The full script sets the actors' control at 4 and again at 7. This one sets it too, so a skip in
// between doesn't leave them with the first value.
DISC_SCRIPT(CafeteriaDoorSkipScript, 9, //
            {2, &_gPlayerIdleAnimationRequest}, {7, _setActorControl});

// The strangers get their places and first clips at 8 to 11, before she runs at 13. They leap at
// 17 and 19, she turns about at 25, and the battle's state is set at 27. Steps 34 and 35 then put
// both where they fight.
DISC_SCRIPT(AmbushScript, 41, //
            {0, &_gAmbushPlayerBankCopyRequest}, {3, &_gAmbushPlayerStartPlacement},
            {8, &_gLeapingStranger1StartPlacement}, {9, &_gLeapingStranger2StartPlacement},
            {10, &_gLeapingStranger1AnimationRequest}, {11, &_gLeapingStranger2AnimationRequest},
            {13, &_gAmbushPlayerRunDestination}, {14, &_gRaiseStrangerHeadWeightCommand},
            {15, &_gRaiseStrangerHeadWeightCommand},
            {17, &_gLeapingStranger1Launch, &_gStrangerLeapAnimations},
            {19, &_gLeapingStranger2Launch, &_gStrangerLeapAnimations},
            {20, &_gLowerStrangerHeadWeightCommand}, {21, &_gLowerStrangerHeadWeightCommand},
            {23, &_gAmbushPlayerAnimation9Request}, {25, _spawnPlayerTurnLeft}, {27, _setBattleActive},
            {34, &_gAmbushStranger1BattlePlacement}, {35, &_gAmbushStranger2BattlePlacement},
            {38, &_gPrintStrangerTransformCommand}, {39, &_gPrintStrangerTransformCommand});
// Neither the run nor the leaps are made up for: she and both strangers are put straight where
// they end. The battle's state is set first and again near the end, round the placing.
DISC_SCRIPT(AmbushSkipScript, 21, //
            {0, _setBattleActive}, {8, &_gAmbushStranger1BattlePlacement},
            {9, &_gAmbushStranger2BattlePlacement}, {11, &_gAmbushPlayerSkipPlacement},
            {12, &_gAmbushPlayerAnimation9Request}, {17, _setBattleActive});

// Sends nothing if no such figure is found, so placeFigures needn't ask first. The record goes as
// an address, so it must be alive while the message is handled.
template <typename Record> void _tell(s32 figure, s32 messageId, const Record& record) {
    if (Task* const actor = sceneFindPlacedActor(figure)) {
        taskMessageDispatch(actor, messageId, taskMessageWord(&record), 0);
    }
}

} // namespace

// The room's start calls this once its figures can be found. The three conditions don't exclude
// each other, and the order counts: a figure is put in its place first and hidden afterwards.
void patio::placeFigures() {
    constexpr ActorCommand HIDE = {.context = {.bytes = {1, 3}}, .command = 0};
    const u8 variant = gGameSession->location.variant;
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) <= 1) {
        // Only in the first room state does the soldier sit slumped in view, and only then is the
        // task for her head spawned. In other states the scripts' calls for her head do nothing.
        if (gMcSaveData[0].state.location.roomState == 1) {
            _tell(SOLDIER, ACTOR_MESSAGE_PLACE, _gRestoredSwatPlacement);
            _tell(SOLDIER, ACTOR_COMMAND_MESSAGE_APPLY, _gSwatSlumpCommand);
            sceneSetPlacedActorDrawMode(SOLDIER, ACTOR_DRAW_SHOW);
            roomChildSpawn(_gPlayerHeadAimTaskDesc, 0, 0);
        }
        // Outside the inner condition: the stranger is placed in any room state while the story
        // stands at 0 or 1.
        _tell(STRANGER, ACTOR_MESSAGE_PLACE, _gRestoredStrangerPlacement);
    }
    // The same bound as in the action that opens the scene: the stranger stays hidden as long as
    // the opening can still play. Afterwards this is passed over.
    if (variant == 1 && gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS) <= 1) {
        _tell(STRANGER, ACTOR_COMMAND_MESSAGE_APPLY, _gHideStrangerCommand);
    }
    // These two stay hidden until the ambush, whose flag is written as it starts.
    if (variant == 2 && !gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN)) {
        _tell(FIRST_HIDDEN_STRANGER, ACTOR_COMMAND_MESSAGE_APPLY, HIDE);
        _tell(LAST_HIDDEN_STRANGER, ACTOR_COMMAND_MESSAGE_APPLY, HIDE);
    }
}

// Like the three below, it starts its script without asking whether it may. Whoever calls it must
// check and write the story's flags first. The second script is the one for when she skips the
// scene.
void patio::playOpening() {
    evsStartScriptWithSkip(_gOpeningScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gOpeningSkipScript);
}
void patio::playFollowUp() {
    evsStartScriptWithSkip(_gFollowUpScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gFollowUpSkipScript);
}
void patio::playAmbush() {
    evsStartScriptWithSkip(_gAmbushScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gAmbushSkipScript);
}
// That it plays once is the doing of the seen flag in _passCafeteria; a second call would play it
// again.
void patio::playCafeteriaDoor() {
    evsStartScriptWithSkip(_gCafeteriaDoorScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gCafeteriaDoorSkipScript);
}
