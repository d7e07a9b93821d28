// What mossbacks spit: three globs to her side, or two clouds that stay in the air, and hurt her once.
#include "actors/actor_01100/actor_01100.h"

#include "actors/beasts.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/missiles/spit.h"
#include "vantic/libgte.h"

namespace actor_01100 {

namespace {

// These are rows of gActor01100Tasks, handed to spitLaunch, so they have to keep step with that
// table.
enum Row : s32 { ROW_GLOB = 1, ROW_CLOUD };
constexpr s16 ASIDE = 300; // of its mouth

/// With the voice of the one that spat.
void _sound(const Task* spit, s32 sound) {
    // The voice is the parent's and the place is the spit's own, so the spit must still hang from
    // the mossback that made it.
    enemySound(enemyOf(spit->parent), mossbackSoundId(sound), rootOf(spit));
}

// --- Globs fly up from its head, and forward.

SVECTOR _aimGlob(s32 bearing) {
    // Up is negative. The sideways part has length 4096 and the lift runs from 8192 to 8703, so a
    // glob leaves at more than two up for one forward, and three sent together spread a little.
    return shortVector(rsin(bearing), -8192 - (randomNext() & 511), rcos(bearing));
}
void _soundGlob(const Task* glob, SpitSound sound) {
    _sound(glob, sound == SPIT_LEAVES ? SOUND_SPITS : SOUND_SPIT_BURSTS);
}
constexpr DamageAttack _gGlobAttack = {.power = 10, .reaction = GAME_ACTOR_REACTION_POISON};
constexpr SpitKind _gGlob = {
    .aim = _aimGlob, .sound = _soundGlob, .slowest = 40, .attack = &_gGlobAttack, .lifetime = 90};

// --- A cloud

struct Cloud {
    CreatureBody<1> strike;
    s16 timer;
};
// Counted down from 90: the cloud can hurt from 90 to 21, which is 70 frames, and just fades from
// 20 on.
constexpr s16 CLOUD_FRAMES = 90, HARMLESS_FRAMES = 20;

void _smoke(Task* cloud) {
    constexpr s32 LOOK = static_cast<s32>(0xC0031FFF);
    // An effect may fail to spawn; the cloud then goes without that puff. One that did spawn is
    // hung under the cloud.
    if (const EffectWork* const smoke = effectSpawn(EFFECT_SMOKE_PUFF, &rootOf(cloud), LOOK, nullptr)) {
        taskReparent(cloud, smoke->task);
    }
}

/// False when there is no memory: it is gone then.
bool _beginCloud(Task* task) {
    Cloud* const cloud = static_cast<Cloud*>(memCalloc(sizeof(Cloud), false));
    // The caller leaves on false, before it touches the work that isn't there.
    if (!cloud) {
        taskKill(task);
        return false;
    }
    task->work = cloud;
    // The size must match the one allocated above, since the block is given back with it.
    task->release = [](Task* ended) { creatureLetGo(ended, ended->work, sizeof(Cloud)); };
    _sound(task, SOUND_CLOUD);
    _smoke(task);
    GfxCoord& root = rootOf(task);
    gfxRotMatrixY(&root.coord, 0, 1);
    // Down is positive, so the cloud sits 48 lower than where it was launched.
    root.coord.t[1] += 48;
    root.composeStamp = 0;
    linkBody(task, cloud->strike,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .radius = 750,
              .key = damagePackEnemyAttackKey(enemyOf(task->parent), ATTACK_SPIT),
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
    cloud->timer = CLOUD_FRAMES;
    // Leaving state 0 keeps the next frame from setting up a second cloud on the same task.
    task->state = 1;
    return true;
}

} // namespace

void spitGlobs(Task* task, const Work& mossback) {
    // A bearing of exactly 0 goes to the positive side. The globs share start and bearing and
    // differ by their random lift.
    const s16 side = mossback.bearing < 0 ? -ASIDE : ASIDE;
    for (s32 i = 0; i < 3; i++) {
        spitLaunch(task, gActor01100Tasks, ROW_GLOB, HEAD, {side, 0, 0, 0}, mossback.bearing);
    }
}

void spitClouds(Task* task) {
    for (const s16 side : {-ASIDE, +ASIDE}) {
        spitLaunch(task, gActor01100Tasks, ROW_CLOUD, HEAD, {side, 0, 0, 0}, 0);
        mossbackSound(enemyOf(task), task, SOUND_SPITS);
    }
}

void spitGlobTask(Task* spit) {
    spitStep(spit, _gGlob);
}

void spitCloudTask(Task* task) {
    // The gate comes first, so nothing is allocated while the model isn't running.
    if (modelGate(task) != CREATURE_RUNS || (task->state == 0 && !_beginCloud(task))) {
        return;
    }
    Cloud& cloud = workOf<Cloud>(task);
    if (cloud.timer > HARMLESS_FRAMES) {
        // Even counts puff, so the first frame has two: one from _beginCloud and one here at 90.
        if (cloud.timer % 2 == 0) {
            _smoke(task);
        }
        if (worldCollisionCountContactsByKind(cloud.strike.contacts, WORLD_COLLISION_KIND_PLAYER << 16)) {
            // The first touch turns the body off, which is what limits a cloud to one hit; its
            // smoke lasts until the timer ends.
            setBodyOn(cloud.strike.body, false);
        }
    } else {
        setBodyOn(cloud.strike.body, false);
    }
    if (--cloud.timer <= 0) {
        taskKill(task);
    }
}

} // namespace actor_01100
