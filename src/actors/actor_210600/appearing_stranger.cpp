// The grinning stranger that appears when a scene is over: it stands up once, and harms nobody.
#include "actors/strangers.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "shared/clips/cues.h"
#include "shared/figures/figure.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/joints.h"
#include "shared/moves/route_walker.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>

namespace {

constexpr s32 PARTS = 19, HIPS = 1;
CY_MODEL("actor_101900", _gStrangerGrinningBody, PARTS);
CLIP_LIST(_gClips, "actor_210600", PARTS, _gMeridaneCafeteriaGrinningStrangerAppearClip);
// Clips are counted from 1, and this is the only one in the list.
constexpr s16 APPEARS = 1;

struct Work {
    ModelLight light;
    ClipRig rig;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    s16 placedYaw;
    s32 pose;     // a frame ago
    bool isStill; // until somebody shows it
};

// --- What scripts tell it

s32 _show(Task* task, u32 mode) {
    // Hiding also stops the clip, because _update does nothing while isStill is set. Any other
    // mode lets it run on from where it stood.
    workOf<Work>(task).isStill = mode == ACTOR_DRAW_HIDE || mode == ACTOR_DRAW_RELEASE;
    // Modes above ACTOR_DRAW_SHOW_AS_IT_IS are treated as that one.
    actorSetVisibility(task, std::min<u32>(mode, ACTOR_DRAW_SHOW_AS_IT_IS));
    return 0;
}

// Starts the clip over, but only for command 1 with this room's key, which has the area in the
// high byte and the stage in the low one. It leaves visibility alone: a hidden stranger stays
// hidden until _show. The answer is 1 even when nothing matched.
s32 _obey(Task* task, const ActorCommand& command) {
    constexpr u16 IN_CAFETERIA = area::MeridaneCafeteria << 8 | STAGE_MERIDANE, APPEAR = 1;
    if (command.context.key == IN_CAFETERIA && command.command == APPEAR) {
        Work& stranger = workOf<Work>(task);
        stranger.rig.restart(APPEARS);
        stranger.isStill = false;
    }
    return 1;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_show>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceRecordYaw<Work>>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- The states of its task

void _begin(Enemy* enemy, Task* task, Work& stranger) {
    // The rig has to be bound before a clip can be started on it. The clip is then ready at its
    // beginning, but isStill holds it there and the model is hidden.
    clipRigBind(stranger.rig, _gClips, task, stranger.slots, stranger.poses);
    stranger.rig.restart(APPEARS);
    stranger.isStill = true;
    task->extra.tmd->flags = TMD_HIDDEN;
    task->msgTable = _gMessages;
    rootOf(task).parent = &gGfxViewCoord;
    relight(enemy, task);
}

/// Something tears as it straightens.
void _tear(const Task* task) {
    constexpr s32 WOUND = 0x1001; // as by this attack
    EffectSpawnArg look = {&rootOf(task), 256, 2};
    effectSpawnHit(damageGetPlayerAttackEffectId(WOUND), &partOf(task, HIPS), nullptr, &look);
}

void _update(Enemy* enemy, Task* task) {
    constexpr s32 TEARS_POSE = 7, SCALE = 3072, SHADOW = 288;
    constexpr s16 SHADE = 128;
    Work& stranger = workOf<Work>(task);
    if (stranger.isStill || gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    clipRigBegin(stranger.rig);
    clipRigTick(stranger.rig);
    GfxCoord& root = rootOf(task);
    // Rebuilds the root with the heading it already has, at 3072 of 4096, which is three quarters
    // of full size. It follows the tick so that the scale holds for the pose just set.
    faceScaled(root, headingOf(root.coord), SCALE);
    const s32 pose = clipPose(stranger.rig.context);
    // A pose can last several frames. Comparing it with the last frame's makes the tear happen
    // once: poses 6, 7, 7, 8 give one effect, at the first 7.
    if (pose == TEARS_POSE && pose != stranger.pose) {
        _tear(task);
    }
    stranger.pose = pose;
    relightAndShadow(enemy, task, SHADOW, SHADE);
}

constexpr EnemyTaskFunc _gTaskStates[] = {creatureSpawn<Work, _begin>, _update, enemyDestroy};

} // namespace

TaskDesc gActor210600GrinningStrangerTaskDesc =
    unseenAtFirst(creatureRow<_gTaskStates>(&_gStrangerGrinningBody));
