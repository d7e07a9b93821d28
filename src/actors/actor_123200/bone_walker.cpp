// The bone sucklers that are seen coming in the motel's scene. They only walk: nobody can aim at them, and
// they hurt nobody. Those that fight afterwards are actor_01200.
#include "actors/actors.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/scripts/script.h"
#include "main/memory/places.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/actor/clip_list.h"
#include "shared/actor/clip_rig.h"
#include "shared/actor/contact.h"
#include "shared/actor/cues.h"
#include "shared/actor/messages.h"
#include "shared/actor/on_message.h"
#include "vantic/libgte.h"

namespace {

constexpr s32 PARTS = 6, HEAD = 2;
CY_MODEL("actor_101200", _gSucklerBoneBody, PARTS);
CLIP_LIST(_gClips, "actor_123200", PARTS, //
          _gSucklerBoneHangClip, _gSucklerBoneWalkClip, _gSucklerBoneRunClip, _gSucklerBoneSettleClip,
          _gSucklerBoneSleepClip, _gSucklerBoneRouseClip, _gSucklerBoneAnim07Clip, _gSucklerBoneAnim08Clip,
          _gSucklerBoneAnim09Clip, _gSucklerBoneBurstClip);
enum WalkerClip : s16 { CLIP_HANG = 1, CLIP_WALK };

constexpr DamageAttack _gAttacks[] = {{.power = 24, .reaction = 7}};
constexpr EnemyParams _gParams = {.attacks = _gAttacks,
                                  .hpMax = 1,
                                  .exp = 6,
                                  .bp = 20,
                                  .mp = 3,
                                  .critChance = 100,
                                  .damageOverTimeChance = 100};

constexpr s32 STEP = 5, SHADOW = 384;
constexpr s16 BRIGHT = 4096, IN_THE_DARK = 1024;
constexpr PoseCue _gSteps[] = {{.clip = CLIP_WALK, .pose = 17, .dust = {}, .sound = 0x400C0001},
                               {.clip = CLIP_WALK, .pose = 21, .dust = {}, .sound = 0x400C0001}};

enum WalkerState : s16 { IS_HIDDEN, WALKS, WALKS_FIRST };

struct Work {
    ClipRig clips;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    CueLatch steps;
    ModelLight light;
    s16 state, previousState;
    s16 brightness; // of the room's light
    s8 rate;
};

// --- What it does

void _hide(Enemy* enemy, Task* task) {
    setLockable(enemy, false);
    task->extra.tmd->flags = TMD_HIDDEN;
}

void _walk(Enemy* enemy, Task* task, Work& walker, bool isNew) {
    GfxCoord& root = rootOf(task);
    if (isNew) {
        actorSetVisibility(task, ACTOR_DRAW_SHOW);
        walker.clips.restart(CLIP_WALK);
        clipRigBegin(walker.clips);
        walker.steps = {};
    }
    stepForward(root, STEP);
    clipRigTick(walker.clips, walker.rate);
    root.composeStamp = 0;
    playCues(enemy, task, _gSteps, walker.clips.playing, walker.clips.context, walker.steps);
}

void _lightUp(Enemy* enemy, Task* task, Work& walker) {
    relight(enemy, task);
    if (walker.brightness != BRIGHT) {
        const VECTOR scale = {walker.brightness, walker.brightness, walker.brightness, 0};
        ScaleMatrix(&walker.light.directions, &scale);
    }
}

void _update(Enemy* enemy, Task* task) {
    Work& walker = workOf<Work>(task);
    _lightUp(enemy, task, walker);
    const u8 control = gSceneCombatState.actorControl;
    if (control == SCENE_COMBAT_ACTORS_HIDDEN) {
        task->extra.tmd->flags = TMD_HIDDEN;
        return;
    }
    if (walker.state != IS_HIDDEN) {
        task->extra.tmd->flags = 0;
        const VECTOR3 place = placeOf(rootOf(task).workm);
        effectDrawGroundShadow(&place, SHADOW, gRoomEffectState->groundShadowShade);
    }
    if (control == SCENE_COMBAT_ACTORS_PAUSED) {
        return;
    }
    const bool isNew = walker.state != walker.previousState;
    walker.previousState = walker.state;
    if (walker.state != IS_HIDDEN) {
        _walk(enemy, task, walker, isNew);
    } else if (isNew) {
        _hide(enemy, task);
    }
}

// --- What the scene tells it

s32 _setVisibility(Task* task, u32 mode) {
    constexpr u32 AS_IT_IS_TOO = 4;
    if (actorSetVisibility(task, mode == AS_IT_IS_TOO ? ACTOR_DRAW_SHOW_AS_IT_IS : mode)) {
        workOf<Work>(task).state = mode <= ACTOR_DRAW_SHOW ? WALKS : IS_HIDDEN;
    }
    return 0;
}

s32 _obey(Task* task, const ActorCommand& command) {
    constexpr ActorCommand ROOM = {.context = {.bytes = {STAGE_SALTREACH, area::SaltreachMotelRoom1}},
                                   .command = 0};
    enum : u16 { COMES_FIRST = 1, COMES_ON = 2, GIVES_WAY = 3 };
    if (command.context.key != ROOM.context.key) {
        return 0;
    }
    Work& walker = workOf<Work>(task);
    const bool isSecond = enemyOf(task)->placeKey >> 12 == 1;
    switch (command.command) {
    case COMES_FIRST:
        walker.brightness = isSecond ? BRIGHT : IN_THE_DARK;
        walker.state = WALKS_FIRST;
        break;
    case COMES_ON:
        walker.brightness = BRIGHT;
        walker.state = WALKS;
        break;
    case GIVES_WAY:
        walker.state = IS_HIDDEN;
        break;
    default:
        break;
    }
    return 0;
}
constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setVisibility>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceRotMatrix>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- Its task

void _spawn(Enemy* enemy, Task* task) {
    Work* const walker = enemyAllocWork<Work>(enemy, task);
    if (!walker) {
        return;
    }
    enemyBegin(enemy, task, _gParams,
               {.frame = HEAD, .lockState = WORLD_TARGET_NOT_LOCKABLE, .isOutOfBattle = true});
    enemy->hp = 0; // nothing is to be won by it
    enemy->hpMax = 0;
    task->msgTable = _gMessages;
    rootOf(task).parent = &gGfxViewCoord;
    // Two never walk in step.
    const s32 number = enemy->placeKey >> 12;
    walker->rate = static_cast<s8>(ANIMATION_RATE_ONE + (number & 1 ? number : -number / 2));
    walker->previousState = -1;
    clipRigBind(walker->clips, _gClips, task, walker->slots, walker->poses);
    walker->clips.restart(CLIP_HANG);
    clipRigBegin(walker->clips);
    clipRigTick(walker->clips);
    task->state++;
}

constexpr EnemyTaskFunc _gStateHandlers[] = {_spawn, _update, enemyDestroy};

} // namespace

TaskDesc gActor123200BoneSucklerTaskDesc =
    taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gStateHandlers>, &_gSucklerBoneBody);
