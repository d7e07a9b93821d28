// The lesser stranger: stands in the way, sways, flinches when it is hit, and burns. Nobody gets past while
// it lives: it bars the fire escape's mesh.
#include "enemies/stranger/lesser/lesser_stranger.h"

#include "gameplay/combat/damage.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "port/assets/assets.h"
#include "shared/clips/clip_table.h"
#include "shared/hits/death.h"
#include "shared/kit/joints.h"
#include "stages/meridane/meridane_rooms.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("lesser_stranger", _gMeridaneCafeteriaBossStrangerBody, PARTS);
CREATURE_CLIPS("lesser_stranger", PARTS,            //
               (IDLE, _gStrangerLesserIdleClip, 0), //
               (HIT, _gStrangerDownBackClip, 10));

// What bars the way: one wall, in the room's axes.
SVECTOR _gLesserStrangerBarrierPatchNormals[1], _gLesserStrangerBarrierPatchVerts[4];
WorldCollisionGridFace _gLesserStrangerBarrierPatchFaces[1];
CY_ARRAY("lesser_stranger_collision_074DC", _gLesserStrangerBarrierPatchNormals);
CY_ARRAY("lesser_stranger_collision_074E4", _gLesserStrangerBarrierPatchVerts);
CY_ARRAY("lesser_stranger_collision_07504", _gLesserStrangerBarrierPatchFaces);

// --- Its numbers. Times are in frames.

constexpr s8 REPLAY_RATE = 2 * ANIMATION_RATE_ONE;

// The second sound follows the first, so SOUND_DEATH is 0x400A0008.
enum Sound : s32 { SOUND_HURT = 0x400A0007, SOUND_DEATH };

/// It never uses them.
constexpr DamageAttack _gAttacks[] = {{.power = 18, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                      {.power = 18}};
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 30,
    .exp = 42,
    .bp = 82,
    .mp = 4,
    .critChance = 250,
    .damageOverTimeChance = 100,
};
// Written over the 30 of _gParams once enemyBegin() has run.
constexpr s16 HP = 50; // more than its kind
constexpr s32 CRITICAL_FACTOR = 5;

constexpr s32 CHEST = 2; // what is aimed at and hit
// One sphere around the chest. The key has the kind in its upper half and 10 in its lower.
constexpr BodySpec _gHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = CHEST,
    .radius = 400,
    .key = WORLD_COLLISION_KIND_ENEMY << 16 | 10,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};

constexpr s16 PAUSE_FRAMES = 32;
// After two sways it has to pause, which sets the count back to 0.
constexpr s16 REPLAYS_MAX = 2; // in a row

// Frames since its death.
constexpr s16 SINKS_FROM = 6, LIES_UNTIL = 260;
constexpr CorpseFire _gFire = {.begins = 10, .ends = 80, .size = 3, .part = CHEST};
// The height of the body in 4096ths: 4236 at frame 6, full size at frame 20, and 1696 at frame
// 260.
constexpr s32 DEATH_HEIGHT = 4296, SINK_PER_FRAME = 10;

// --- What it remembers

enum TaskState : s32 { TASK_SPAWN, TASK_IDLE, TASK_HIT, TASK_DEATH, TASK_DONE };
// IdleStep and HitStep share Work::step, and _enter() sets that to 0, so the first step of each
// must stay the one to begin with.
enum IdleStep : s16 { IDLE_CHOOSE, IDLE_PAUSE, IDLE_REPLAY };
enum HitStep : s16 { HIT_BEGIN, HIT_PLAY };

struct Work {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureBody<1> hit;
    EffectSpawnArg hitEffect;
    s32 lastHitKey;
    // The timer counts the frames of a pause, and after death the frames since then.
    s16 step, timer;
    s16 replays;
    bool isPresent; // and bars the way
};

// Leaves `replays` alone, so a flinch doesn't give it more sways in a row.
void _enter(Task* task, Work& stranger, TaskState state) {
    task->state = state;
    stranger.step = stranger.timer = 0;
}

// --- The barrier

/// A mesh without data has no room for it.
bool _canBar(const WorldCollisionGrid& mesh) {
    // All three arrays must be large enough, as _barWay() writes to them without asking again.
    return cyAssetBindingBytes(mesh.normals) >= sizeof _gLesserStrangerBarrierPatchNormals &&
           cyAssetBindingBytes(mesh.vertices) >= sizeof _gLesserStrangerBarrierPatchVerts &&
           cyAssetBindingBytes(mesh.faces) >= sizeof _gLesserStrangerBarrierPatchFaces;
}

/// The mesh keeps its first face free for the barrier, with its corners and its normal.
void _barWay(Work& stranger, bool isBarred) {
    const WorldCollisionGrid& mesh = *gMeridaneFireEscapeCollisionRoomResources[0].grid;
    // Set before the mesh is checked, so that the creature counts as present even where it can't
    // bar anything.
    stranger.isPresent = isBarred;
    if (!_canBar(mesh)) {
        return;
    }
    if (isBarred) {
        std::ranges::copy(_gLesserStrangerBarrierPatchNormals, mesh.normals);
        std::ranges::copy(_gLesserStrangerBarrierPatchVerts, mesh.vertices);
        std::ranges::copy(_gLesserStrangerBarrierPatchFaces, mesh.faces);
    } else {
        // The places were free before, so they are emptied rather than restored; a face of zeros
        // leaves no wall.
        std::fill_n(mesh.normals, std::size(_gLesserStrangerBarrierPatchNormals), SVECTOR{});
        std::fill_n(mesh.vertices, std::size(_gLesserStrangerBarrierPatchVerts), SVECTOR{});
        std::fill_n(mesh.faces, std::size(_gLesserStrangerBarrierPatchFaces), WorldCollisionGridFace{});
    }
}

/// The room keeps its mesh when she leaves.
void _release(Task* task) {
    // If it has died, the way is open already. The check comes before creatureRelease(), since it
    // reads the Work.
    if (Work& stranger = workOf<Work>(task); stranger.isPresent) {
        _barWay(stranger, false);
    }
    creatureRelease<Work>(task);
}

// --- It is hit

/// Gives the low half of the attack's key. An attack whose half is 0 hurts, but doesn't make it flinch.
s32 _takeHit(Enemy* enemy, Task* task, Work& stranger) {
    // Copied, because the contact is cleared at once. It is cleared whatever it was, so that
    // nothing but an attack can linger there either.
    const WorldCollisionContact contact = stranger.hit.contacts[0];
    worldCollisionClearContacts(stranger.hit.contacts);
    if (contact.parts.kind != WORLD_COLLISION_KIND_PLAYER_ATTACK) {
        return 0;
    }
    // Remembered for _flinch(), which picks the effect of the wound by it.
    stranger.lastHitKey = contact.key;
    CreatureHit hit = readHit(contact, 0); // from any distance
    rollCriticalHit(enemy, hit, &rootOf(task), {.factor = CRITICAL_FACTOR});
    hurtEnemy(enemy, hit.damage);
    return contact.parts.id;
}

enum Flinch { FLINCHES, RECOVERED, DIES };

// The first call after HIT_BEGIN starts the clip and shows the wound, and only then looks at the
// health: a fatal blow is seen, too. DIES leaves the step at HIT_BEGIN. Later calls play on until
// the clip has ended.
Flinch _flinch(const Enemy* enemy, Task* task, Work& stranger) {
    if (stranger.step == HIT_PLAY) {
        stranger.rig.step(_gBlendFrames);
        return stranger.rig.hasEnded() ? RECOVERED : FLINCHES;
    }
    stranger.rig.restart(CLIP_HIT);
    stranger.rig.step(_gBlendFrames);
    constexpr SVECTOR WOUND = {60, -12, 30, 0};
    effectSpawnHit(damageGetPlayerAttackEffectId(stranger.lastHitKey), &partOf(task, CHEST), &WOUND,
                   &stranger.hitEffect);
    if (enemy->hp <= 0) {
        return DIES;
    }
    stranger.step = HIT_PLAY;
    return FLINCHES;
}

// --- It sways

void _choose(Task* task, Work& stranger) {
    const bool wantsToSway = !(randomNext() & 1); // drawn even when it may not: replays count the draws
    // Half of the draws choose to sway. After two sways in a row the third choice is a pause,
    // whatever was drawn.
    if (wantsToSway && stranger.replays < REPLAYS_MAX) {
        stranger.rig.start(_gClips, task, CLIP_IDLE);
        stranger.rig.setRate(REPLAY_RATE);
        stranger.step = IDLE_REPLAY;
    } else {
        stranger.step = IDLE_PAUSE;
    }
    stranger.timer = 0;
}

void _sway(Task* task, Work& stranger) {
    switch (stranger.step) {
    case IDLE_CHOOSE:
        return _choose(task, stranger);
    case IDLE_PAUSE:
        // The timer starts at 0 in _choose(), so the pause takes 32 calls; the next choice falls
        // in the frame after.
        if (++stranger.timer == PAUSE_FRAMES) {
            stranger.replays = 0;
            stranger.step = IDLE_CHOOSE;
        }
        return;
    case IDLE_REPLAY:
        stranger.rig.step(_gBlendFrames);
        if (stranger.rig.hasEnded()) {
            stranger.replays++;
            stranger.step = IDLE_CHOOSE;
        }
        return;
    }
}

// --- It burns

void _sink(GfxCoord& root, s32 frame) {
    // Turning writes the whole rotation, the height included, so it has to come before the height
    // is set. Starting from the heading each time also keeps the shrinking from adding up.
    gfxRotMatrixY(&root.coord, headingOf(root.coord), 1);
    root.coord.m[1][1] = static_cast<s16>(DEATH_HEIGHT - SINK_PER_FRAME * frame);
    // Without this the frame could pass for composed already and keep its old matrix.
    root.composeStamp = 0;
}

// _enter() has set the timer to 0, so sound and fall happen once, in the first call. In the call
// for frame 260 the state changes, but the fire and the sinking still get that frame.
void _burn(Enemy* enemy, Task* task, Work& stranger) {
    const s16 frame = stranger.timer++;
    if (frame == 0) {
        enemySound(enemy, SOUND_DEATH, rootOf(task));
        creatureFall(enemy, task, stranger, {.keepsColor = true});
    } else if (frame == LIES_UNTIL) {
        task->state = TASK_DONE;
    }
    burnCorpse(enemy, task, frame, _gFire);
    if (frame >= SINKS_FROM) {
        _sink(rootOf(task), frame);
    }
}

// --- The states of its task

s32 _isPresent(Task* task, s32, u32* answer) {
    const bool isPresent = workOf<Work>(task).isPresent;
    // The asker may pass no place for the answer; the result is returned as well.
    if (answer) {
        *answer = isPresent;
    }
    return isPresent;
}
constexpr TaskMessageEntry _gLesserStrangerMessages[] = {
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<_isPresent>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _spawn(Enemy* enemy, Task* task) {
    // The state stays TASK_SPAWN, so this is tried again in the next frame, as it is when there is
    // no memory for the Work.
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    Work* const stranger = enemyAllocWork<Work>(enemy, task);
    if (!stranger) {
        return;
    }
    // Set once there is a Work to read and before the way is barred, so that the barrier goes with
    // the task however early it ends.
    task->release = _release;
    _barWay(*stranger, true);
    enemyBegin(enemy, task, _gParams, {.frame = CHEST, .contacts = stranger->hit.contacts});
    enemy->hp = HP;
    enemy->hpMax = HP;
    linkBody(task, stranger->hit, _gHit);
    stranger->hitEffect = {.coord = &partOf(task, CHEST), .spawnArgLo = 256, .spawnArgHi = 2};
    task->msgTable = _gLesserStrangerMessages;
    stranger->rig.start(_gClips, task, CLIP_IDLE);
    stranger->rig.step(_gBlendFrames);
    _enter(task, *stranger, TASK_IDLE);
    relight(enemy, task);
}

void _idle(Enemy* enemy, Task* task) {
    Work& stranger = workOf<Work>(task);
    if (creatureGate(enemy, task) == CREATURE_RUNS) {
        _sway(task, stranger);
        // The flinch itself begins in the next frame, from HIT_BEGIN, as _enter() sets the step to
        // 0.
        if (_takeHit(enemy, task, stranger)) {
            enemySound(enemy, SOUND_HURT, rootOf(task));
            _enter(task, stranger, TASK_HIT);
        }
    }
    relight(enemy, task);
}

/// Its flinch plays twice as fast as its clip.
void _hit(Enemy* enemy, Task* task) {
    Work& stranger = workOf<Work>(task);
    if (creatureGate(enemy, task) == CREATURE_RUNS) {
        if (_takeHit(enemy, task, stranger)) {
            // Another hit during the flinch starts it over, with a new wound.
            stranger.step = HIT_BEGIN;
        }
        // Unless the first call gives RECOVERED, _flinch() runs a second time in the same frame,
        // and this is what doubles the speed. Keeping the first result in a variable would halve
        // it. A fatal blow gives DIES in both calls, because the step is still HIT_BEGIN.
        if (_flinch(enemy, task, stranger) == RECOVERED) {
            _enter(task, stranger, TASK_IDLE);
        } else if (_flinch(enemy, task, stranger) == DIES) {
            // The way opens when it starts to die, not when it has burnt down.
            _barWay(stranger, false);
            _enter(task, stranger, TASK_DEATH);
        }
    }
    relight(enemy, task);
}

void _death(Enemy* enemy, Task* task) {
    // While the gate holds it, the timer stands still, so fire and sinking wait as well; only the
    // light is kept up.
    if (creatureGate(enemy, task) == CREATURE_RUNS) {
        _burn(enemy, task, workOf<Work>(task));
    }
    relight(enemy, task);
}

/// Its record stays: the room asks whether it is still there.
void _done(Enemy*, Task*) {}

// In the order of TaskState, whose values choose the handler.
constexpr EnemyTaskFunc _gStateHandlers[] = {_spawn, _idle, _hit, _death, _done};

} // namespace

TaskDesc gLesserStrangerTaskDesc = taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gStateHandlers>,
                                                    &_gMeridaneCafeteriaBossStrangerBody);
