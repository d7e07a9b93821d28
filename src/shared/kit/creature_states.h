// The states of a creature's task. What all creatures do alike in them stands here; a module brings functions
// that take its work, and names them:
//
//     constexpr WalkingLife<Work> _gLife = {.react = _reactions, .touch = _contacts, .modes = _gModes, ...};
//     constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, creatureWalk<Work, _gLife>,
//                                           creatureDeath<Work, _gLife>};
//     TaskDesc gRatTaskDesc = creatureRow<_gStates>(&_gRatBody);
//
// One that flies, hangs or sits has creatureLive<Work, _live> as its second state.
#pragma once

#include "main/tasks/task_rows.h"
#include "shared/hits/death.h"

/// In the order of the states. A module's own ones come behind them.
enum CreatureTaskState : s32 { TASK_SPAWN, TASK_UPDATE, TASK_DEATH };

template <typename Work> using CreatureFunc = void (*)(Enemy* enemy, Task* task, Work& work);

/// Gives the creature its memory, and lets it begin. Without memory it is gone.
template <typename Work, CreatureFunc<Work> BEGIN> void creatureSpawn(Enemy* enemy, Task* task) {
    if (Work* const work = enemyAllocWork<Work>(enemy, task)) {
        task->state = TASK_UPDATE;
        BEGIN(enemy, task, *work);
    }
}

template <typename Work> void creatureRelight(Enemy* enemy, Task* task, Work&) {
    relight(enemy, task);
}
/// Calls `LIVE` unless the scene stops the creature, then `SHOW` unless the scene hides it.
template <typename Work, CreatureFunc<Work> LIVE, CreatureFunc<Work> SHOW = creatureRelight<Work>>
void creatureLive(Enemy* enemy, Task* task) {
    Work& work = workOf<Work>(task);
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_RUNS) {
        LIVE(enemy, task, work);
    }
    if (gate != CREATURE_HIDDEN) {
        SHOW(enemy, task, work);
    }
}

// --- Creatures that walk

/// What each of them remembers: its work is one of these, with what is its own.
template <s32 PARTS, s32 HIT_CONTACTS = 3, s32 GRID_CONTACTS = 4> struct WalkingCreature {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureBody<HIT_CONTACTS> hit;
    CreatureBody<GRID_CONTACTS> grid;
    HitMemory hits;
    CreatureDeath death;
    CreatureGait gait;
    GroundTouch ground; // in this frame
    s16 mode, step, timer;

    void enter(s16 nextMode, s16 nextStep = 0) {
        mode = nextMode;
        step = nextStep;
    }
};

/// What it does in a frame, in this order, and how it dies.
template <typename Work> struct WalkingLife {
    CreatureFunc<Work> react;        // to what earlier hits have left
    CreatureFunc<Work> touch;        // out of walls and floor already: new hits, pushes, its blow, its sensor
    const CreatureFunc<Work>* modes; // by the work's `mode`
    CreatureFunc<Work> move;         // null for one that walks as its gait says
    const u8* blendFrames;           // of its clips
    CreatureFunc<Work> show;         // null for one that is lit, with a shadow
    s32 shadow;                      // half its side
    DeathSpec death;
    s16 lastClip;
};

template <typename Work> void creatureWalkOn(Enemy* enemy, Task* task, const WalkingLife<Work>& life) {
    constexpr s16 SHADE = 128;
    Work& work = workOf<Work>(task);
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        life.react(enemy, task, work);
        work.ground = settleOnGrid(rootOf(task), work.grid, work.gait.previousPosition);
        life.touch(enemy, task, work);
        life.modes[work.mode](enemy, task, work);
        if (life.move) {
            life.move(enemy, task, work);
        } else {
            walk(rootOf(task), work.gait);
        }
        work.rig.step(life.blendFrames);
    }
    if (life.show) {
        life.show(enemy, task, work);
    } else {
        relightAndShadow(enemy, task, life.shadow, SHADE);
    }
}
/// The second state of a creature that walks.
template <typename Work, const WalkingLife<Work>& LIFE> void creatureWalk(Enemy* enemy, Task* task) {
    creatureWalkOn(enemy, task, LIFE);
}
/// The third one: it burns, or flies into pieces.
template <typename Work, const WalkingLife<Work>& LIFE> void creatureDeath(Enemy* enemy, Task* task) {
    creatureDeathState<Work>(enemy, task, LIFE.death, LIFE.lastClip, LIFE.blendFrames);
}

// --- Its row in the module's table

template <const auto& STATES> constexpr TaskDesc creatureRow(TmdSource* model) {
    return taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<STATES>, model);
}
/// For one that begins unseen: who shows it allocates what it is drawn with.
constexpr TaskDesc unseenAtFirst(TaskDesc row) {
    row.header.fields.flags |= TASK_DESC_SKIP_AUTO_MODEL_BUFFER;
    return row;
}
