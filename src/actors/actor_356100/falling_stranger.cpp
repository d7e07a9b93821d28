// The horned stranger that falls out of the forest's trees, in a scene. Whoever fights her there is another
// one: actor_401300.
#include "actors/strangers.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/scripts/pad_script.h"
#include "main/tasks/task_banks.h"
#include "shared/figures/figure.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/joints.h"
#include "shared/moves/route_walker.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>

namespace {

constexpr s32 PARTS = 21, HIPS = 1, CHEST = 2;
// The body is that of actor_401300, while the clip is this actor's own. Both are declared with the
// same 21 parts, and so are the slots and poses in `Work`.
CY_MODEL("actor_401300", _gStrangerHornedBody, PARTS);
CLIP_LIST(_gClips, "actor_356100", PARTS, _gVerdanceForestZoneHornedStrangerScriptedDeathClip);
constexpr s16 CLIP_FALLS = 1;

// `_update` takes whatever is neither `IS_HIDDEN` nor `FALLS` as standing. `STANDS` is what the
// visibility message is given below.
enum State : s16 { IS_HIDDEN = 0, STANDS = 24, FALLS = 30 };

struct Work {
    ModelLight light;
    ClipRig rig;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    // `_update` compares the two to find the first frame of a state.
    s16 state, previousState; // State
    s16 placedYaw;
    s16 frame; // of its fall
    s16 leaves;
};

constexpr EnemyParams _gParams = {.hpMax = 420, .exp = 115, .bp = 200, .mp = 5};

// --- Its fall

/// What is heard and felt, by frame.
constexpr struct {
    s16 frame;
    s32 sound;
    u8 shakesFor, from, to; // the pad; 0 for not at all
} _gCues[] = {
    {0, 0x550B0007, 0, 0, 0},      // it rustles above her
    {49, 0x550B0008, 6, 255, 128}, // it lands
    {77, 0x400D0002, 8, 127, 48},  // one foot
    {88, 0x400D0001, 6, 127, 48},  // the other
    {206, 0x550B0009, 0, 0, 0},    // it roars
};

// The match is exact. As the frame rises by one each time, a cue is heard once in a fall; a frame
// left out would lose its sound and its shake.
void _cue(const Enemy* enemy, const Task* task, s16 frame) {
    const auto cue = std::ranges::find(_gCues, frame, [](const auto& row) { return row.frame; });
    if (cue == std::end(_gCues)) {
        return;
    }
    enemySound(enemy, cue->sound, rootOf(task));
    if (cue->shakesFor) {
        padScriptSpawnVariableMotorRamp(cue->shakesFor, cue->from, cue->to);
    }
}

/// All over its body: three in each frame in which it breaks through the branches, then those that follow.
void _dropLeaves(const Task* task, Work& stranger) {
    // Frames 41 to 45 give 15 leaves and 46 to 48 give 6 more, so the limit of 22 leaves one for
    // frame 49. They start from parts 1 to 15 in turn, and the last seven from parts 1 to 7 again.
    constexpr s16 BREAKS = 41, FOLLOW = 46, LAST = 49, LEAVES = 22, BODY = 15;
    if (stranger.frame < BREAKS || stranger.frame > LAST) {
        return;
    }
    const s32 count = stranger.frame < FOLLOW ? 3 : 2;
    for (s32 i = 0; i < count && stranger.leaves < LEAVES; i++) {
        effectSpawn(EffectRow::verdanceForestZoneLeafFallTask, &partOf(task, HIPS + stranger.leaves++ % BODY),
                    0, nullptr);
    }
}

/// The clip tells its places from elsewhere.
void _moveHips(const Task* task, s32 times) {
    // `times` is 1 to put the offset on and -1 to take it off. Clearing the stamp keeps a matrix
    // composed before the move from being taken as still good.
    constexpr s32 DOWN = 4164, AHEAD = 1194;
    GfxCoord& hips = partOf(task, HIPS);
    hips.coord.t[1] += DOWN * times;
    hips.coord.t[2] += AHEAD * times;
    hips.composeStamp = 0;
}

// Only x and z of the root are set to 0; its height stays as it was placed.
void _beginFall(Task* task, Work& stranger) {
    task->extra.tmd->flags = 0;
    tmdAllocPrimitiveBuffer(task->extra.tmd);
    stranger.rig.restart(CLIP_FALLS);
    stranger.frame = stranger.leaves = 0;
    GfxCoord& root = rootOf(task);
    root.coord.t[0] = root.coord.t[2] = 0;
    faceScaled(root, FACING_SOUTH, ONE);
}

// The offset is taken off before the clip runs and put on again after it. Otherwise it would add
// up frame by frame whenever the clip leaves the hips alone. Sounds, leaves, light and shadow come
// after that, so they go by the pose of this frame.
void _fall(Enemy* enemy, Task* task, Work& stranger, bool isNew) {
    constexpr s32 SHADOW = 640;
    if (isNew) {
        _beginFall(task, stranger);
    } else {
        task->extra.tmd->flags = 0; // the scene may have hidden it
        _moveHips(task, -1);        // without a clip nothing else does
        // The sum is an int, so it can be held at 0x7FFF. Without the limit the s16 would turn
        // negative and in time come past the cues again.
        stranger.frame = static_cast<s16>(std::min(stranger.frame + 1, 0x7FFF));
    }
    clipRigBegin(stranger.rig);
    clipRigTick(stranger.rig);
    _moveHips(task, 1);
    _cue(enemy, task, stranger.frame);
    _dropLeaves(task, stranger);
    relight(enemy, task);
    GfxCoord& chest = partOf(task, CHEST);
    // The hips have just moved, so the chest is composed anew before the shadow is laid below it.
    actorRenderComposeCoord(&chest);
    shadowBelow(chest, SHADOW, gRoomEffectState->groundShadowShade);
}

// --- What scripts tell it

s32 _obey(Task* task, const ActorCommand& command) {
    // The stage is in the low byte of the key and the area in the high one. An order for another
    // scene, or with a number above 2, changes nothing and answers 0. Command 1 starts the fall; 0
    // and 2 hide it.
    constexpr u16 IN_FOREST = area::VerdanceForestZone << 8 | STAGE_VERDANCE;
    constexpr State ORDERS[] = {IS_HIDDEN, FALLS, IS_HIDDEN};
    if (command.context.key != IN_FOREST || command.command >= std::size(ORDERS)) {
        return 0;
    }
    Work& stranger = workOf<Work>(task);
    stranger.state = ORDERS[command.command];
    // No state is -1, so even a second order to fall, in the middle of a fall, starts from frame
    // 0.
    stranger.previousState = -1; // it begins anew
    return 1;
}

s32 _ignore() {
    return 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_ignore>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<actorMsgSetVisibility<Work, STANDS>>},
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<actorMsgIsPresent>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceRecordYaw<Work>>},
    {ACTOR_MESSAGE_RELEASE_HOLD, onMessage<actorMsgReleaseHold<Work>>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- The states of its task

void _begin(Enemy* enemy, Task* task, Work& stranger) {
    enemyBegin(enemy, task, _gParams,
               {.frame = CHEST, .lockState = WORLD_TARGET_NOT_LOCKABLE, .isOutOfBattle = true});
    // The rig works on slots and poses that lie in the work, so they must last as long as it does.
    clipRigBind(stranger.rig, _gClips, task, stranger.slots, stranger.poses);
    task->msgTable = _gMessages;
    rootOf(task).parent = &gGfxViewCoord;
    task->extra.tmd->flags = TMD_HIDDEN;
}

void _update(Enemy* enemy, Task* task) {
    Work& stranger = workOf<Work>(task);
    const u8 control = gSceneCombatState.actorControl;
    // While the actors are held the fall doesn't advance, and goes on later from the same frame.
    // `previousState` isn't touched either, so an order that comes meanwhile still counts as new.
    if (control != SCENE_COMBAT_ACTORS_RUNNING) {
        task->extra.tmd->flags |= control == SCENE_COMBAT_ACTORS_HIDDEN ? TMD_HIDDEN : 0;
        return;
    }
    const bool isNew = stranger.state != stranger.previousState;
    stranger.previousState = stranger.state;
    if (stranger.state == FALLS) {
        _fall(enemy, task, stranger, isNew);
    } else if (stranger.state == IS_HIDDEN) {
        task->extra.tmd->flags |= TMD_HIDDEN;
    } else {
        task->extra.tmd->flags = 0; // the scene may have hidden it
        relightAndShadow(enemy, task, 448, gRoomEffectState->groundShadowShade);
    }
}

constexpr EnemyTaskFunc _gTaskStates[] = {creatureSpawn<Work, _begin>, _update, enemyDestroy};

} // namespace

TaskDesc gActor356100HornedStrangerTaskDesc = unseenAtFirst(creatureRow<_gTaskStates>(&_gStrangerHornedBody));
