// The patio's soldier: a stranger has hurt him. He warns the heroine, slumps and stays where he is.
#include "actors/tower_scenes.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/view.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_rig.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"

namespace {

constexpr s32 SOLDIER_PARTS = 19;
CY_MODEL("patio_swat_member", _gSwatMember1Body, SOLDIER_PARTS);
CY_CLIP("patio_swat_member", _gMeridanePatioSwatDormantClip, SOLDIER_PARTS);
CY_CLIP("patio_swat_member", _gMeridanePatioSwatWarnClip, SOLDIER_PARTS);
CY_CLIP("patio_swat_member", _gMeridanePatioSwatSlumpClip, SOLDIER_PARTS);
CY_CLIP("patio_swat_member", _gMeridanePatioSwatRestClip, SOLDIER_PARTS);

/// By command.
AnimationSet* const _gClips[] = {
    nullptr,
    &_gMeridanePatioSwatDormantClip,
    &_gMeridanePatioSwatWarnClip,
    &_gMeridanePatioSwatSlumpClip,
    &_gMeridanePatioSwatRestClip,
};
// The first and the last number that stand for a clip; 2 and 3 lie between them. A command's
// number is also its clip's index in _gClips.
enum SoldierCommand : u16 { SOLDIER_LIES = 1, SOLDIER_RESTS = 4 };
// That is 3 * 256 + 1 = 769, with the stage in the low byte.
constexpr u16 PATIO = 3 << 8 | 1; // the context of his commands: area and stage

constexpr s32 SOUND_GROAN = 0x51030008;
constexpr u8 VIEW_OF_HIM = 16;

constexpr s32 HIPS = 2, CHEST = 3;
constexpr BodySpec _gBody = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = CHEST,
    .radius = 384,
    .key = WORLD_COLLISION_KIND_ENEMY << 16 | 10,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};

enum SoldierMode : s16 { SOLDIER_HAS_NO_MODE = -1, SOLDIER_WAITS, SOLDIER_OBEYS };

struct SoldierWork {
    ModelLight light;
    ClipRig rig;
    AnimationSlot slots[SOLDIER_PARTS];
    u8 poses[SOLDIER_PARTS][16];
    CreatureBody<3> body;
    SoldierMode mode, lastMode;
    // The last command's number, kept because the groan depends on it.
    u16 command;
};

// Begin and tick together give him the pose of a new clip at once.
void _play(SoldierWork& soldier) {
    clipRigBegin(soldier.rig);
    clipRigTick(soldier.rig);
}

// --- Messages

/// Whoever shows him leaves him as he lies.
s32 _setDrawMode(Task* task, u32 mode) {
    // A mode that hides him also sends him back to waiting, so the next _update switches his
    // collision body off. Showing changes no mode; for that a command has to come.
    if (actorSetVisibility(task, mode) && mode != ACTOR_DRAW_SHOW) {
        workOf<SoldierWork>(task).mode = SOLDIER_WAITS;
    }
    return 0;
}

s32 _obey(Task* task, const ActorCommand& command) {
    SoldierWork& soldier = workOf<SoldierWork>(task);
    // Mode and number are taken over from commands of other contexts, too. Only the choice of a
    // clip is kept to the patio's own numbers from 1 to 4.
    soldier.mode = SOLDIER_OBEYS;
    soldier.command = command.command;
    if (command.context.key != PATIO || command.command < SOLDIER_LIES || command.command > SOLDIER_RESTS) {
        return 1;
    }
    const s16 clip = static_cast<s16>(command.command);
    // The first clip is started afresh, while the others go on from the pose he has.
    if (clip == SOLDIER_LIES) {
        soldier.rig.restart(clip);
    } else {
        soldier.rig.blendTo(clip, 0);
    }
    return 1;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setDrawMode>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlacePitchYawRoll>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- States

void _begin(Enemy* enemy, Task* task, SoldierWork& soldier) {
    enemy->field_4 = &rootOf(task).coord;
    enemy->coord = &partOf(task, HIPS);
    // He is in the list of targets although he can't be locked on to. The node lies in his own
    // memory, so it must leave the list before that memory goes.
    worldTargetLinkNode(&enemy->node);
    enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;

    // The rig works on the slots and poses in his work, so it has to be bound before a clip is
    // started.
    clipRigBind(soldier.rig, _gClips, task, soldier.slots, soldier.poses);
    soldier.rig.restart(SOLDIER_LIES);
    _play(soldier);
    linkBody(task, soldier.body, _gBody);
    // This value is none that mode can take in play, so the first _update sees a change and hides
    // him if no command has come.
    soldier.lastMode = SOLDIER_HAS_NO_MODE;
    rootOf(task).parent = &gGfxViewCoord;
    lightModelAt(task->extra.tmd, rootOf(task));
    task->msgTable = _gMessages;
}

/// Until a command comes nobody sees or meets him.
void _update(Enemy* enemy, Task* task) {
    // A change of mode during a pause isn't lost: lastMode stays as it was, and the first running
    // frame finds the difference.
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    SoldierWork& soldier = workOf<SoldierWork>(task);
    const bool isNew = soldier.mode != soldier.lastMode;
    soldier.lastMode = soldier.mode;
    if (soldier.mode == SOLDIER_OBEYS) {
        // On the change to obeying, the clip that _obey chose starts from its beginning and is
        // ticked twice in this frame. Later commands find the mode unchanged and go on with what
        // _obey did to the rig. Nothing here makes him visible; that takes
        // ACTOR_MESSAGE_SET_MODEL_DRAW.
        if (isNew) {
            soldier.rig.restart(soldier.rig.clip);
            _play(soldier);
        }
        _play(soldier);
    } else if (isNew) {
        task->extra.tmd->flags |= TMD_HIDDEN;
        setBodyOn(soldier.body.body, false);
    }
    // Nothing here acts on a contact. They are just emptied so that old ones don't pile up.
    if (soldier.body.contacts[0].key) {
        worldCollisionClearContacts(soldier.body.contacts);
    }
    if (gGameSession->viewReady) {
        rootOf(task).composeStamp = 0;
        lightModelAt(task->extra.tmd, rootOf(task));
        // The sound is asked for in each running frame in which his view is shown and the last
        // command was 1. Any other command ends it.
        if (viewGetMappedIndex() == VIEW_OF_HIM && soldier.command == SOLDIER_LIES) {
            enemySound(enemy, SOUND_GROAN, rootOf(task));
        }
    }
}

// Indexed by the task's state: set up, run, leave.
constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<SoldierWork, _begin>, _update, enemyDestroy};

} // namespace

TaskDesc gPatioSwatMemberTaskDesc = creatureRow<_gStates>(&_gSwatMember1Body);
