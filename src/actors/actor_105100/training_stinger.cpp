// The training room's stinger: a giant that never leaves its place. This is how it begins, the frame around
// all that it does, and what becomes of who shoots or touches it.
#include "actors/actor_105100/training_stinger.h"

#include "actors/actor_205200/yrel_and_stinger.h"
#include "actors/bosses.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/shelter_b6_training_room/training_room.h"
#include "shared/grips/knockback_clips.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/own_sounds.h"
#include "vantic/libgte.h"

#include <algorithm>

using namespace actor_105100;

namespace {

CY_MODEL("actor_100300", _gStingerBody, PARTS); // that of the other stingers

// 2.5 times as large. The fireballs copy this frame and with it the scale.
constexpr s32 SIZE = 10240; // 4096 is theirs

constexpr EnemyParams _gActor105100StingerParams = {
    .attacks = ATTACKS,
    .hpMax = 4000,
    .exp = 1000,
    .bp = 500,
    .mp = 100,
    .critChance = 200,
    .buildupSteps = 5,
    .damageOverTimeChance = 100,
    .damageOverTimeTicks = 4,
};

// The upper half of the key tells attacks what kind of body they met.
constexpr BodySpec _gHit = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                            .frame = CHEST,
                            .pos = {0, 500, 0, 0},
                            .radius = 800,
                            .key = WORLD_COLLISION_KIND_ENEMY << 16 | 0x33,
                            .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
constexpr BodySpec _gTouch = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                              .pos = {0, 0, -300, 0},
                              .radius = 1200,
                              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
constexpr BodySpec _gStrike = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .radius = 500, .attack = &ATTACKS[ATTACK_STRIKE]};

// --- Whoever touches it is thrown back

KNOCKBACK_CLIPS(_gActor105100PlayerAnimationSets, "actor_105100");
constexpr ThrowSpec _gThrow = pairedThrow(_gActor105100PlayerAnimationSets);

// Only the first contact counts, and all are cleared after it is read, so one touch isn't felt
// again in the next frame. Once her health is gone she isn't thrown.
void _feelTouch(const Task* task, Work& stinger) {
    const bool isTouched =
        stinger.touch.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER && gPlayerStatus.hp > 0;
    worldCollisionClearContacts(stinger.touch.contacts);
    if (isTouched) {
        throwHerBack(task, stinger.thrown, _gThrow, 10, EFFECT_SHELTER_B6_TRAINING_ROOM_HIT_FLASH);
    }
}

// Called while it lives and while it dies, so a throw that has begun is carried to its end.
void _throwOn(const Enemy* enemy, const Task* task, Work& stinger) {
    stinger.thrown.run(_gThrow);
    if (stinger.thrown.lands()) {
        enemySound(enemy, SOUND_SHE_FALLS, rootOf(task));
    }
}

// --- Hits

void _shield(const Enemy* enemy, const Task* task, CreatureHit& hit) {
    constexpr SVECTOR AHEAD = {0, 0, 200, 0};
    effectSpawn(EFFECT_SHELTER_B6_TRAINING_ROOM_HIT_FLASH, &partOf(task, CHEST), 0, &AHEAD);
    enemySound(enemy, SOUND_SHIELD, rootOf(task));
    // Halving drops the remainder: 45 becomes 22, and 1 becomes 0, which _takeHit handles like a
    // hit without effect.
    hit.damage = hit.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT ? 0 : hit.damage / 2; // no power comes through
}

/// Whether the attack staggers it, however little it hurts.
bool _isHeavy(const CreatureHit& hit) {
    // The low six bits of the key are the attack's row. Row 28 staggers others, but not this
    // giant.
    constexpr s32 ROW_MASK = 0x3F, ROW_OF_STINGS = 28;
    return hit.reaction == DAMAGE_PLAYER_REACTION_BURST ||
           (hit.reaction == DAMAGE_PLAYER_REACTION_STAGGER && (hit.key & ROW_MASK) != ROW_OF_STINGS);
}

void _takeHit(Enemy* enemy, const Task* task, Work& stinger, const WorldCollisionContact& contact) {
    constexpr s16 BEARS = 419, REMEMBERS_FRAMES = 188;
    GfxCoord& chest = partOf(task, CHEST);
    CreatureHit hit = readHit(enemy, contact);
    rollCriticalHit(enemy, hit, &chest);
    // After the critical roll, so the shield works on whatever damage the roll has left.
    if (stinger.isShielded) {
        _shield(enemy, task, hit);
    }
    // Leaves before anything is added up: a hit the shield swallows can't stagger it, however
    // heavy.
    if (hit.damage == 0) {
        hurtEnemy(enemy, 0); // she sees that it did nothing
        return;
    }
    if (!stinger.isShielded && hit.reaction != DAMAGE_PLAYER_REACTION_STAGGER) {
        startReaction(enemy, hit);
    }
    applyHit(enemy, hit);
    // Damage gathers over several hits. The cap of 420 is just enough to pass the limit: 300 and
    // then 150 make 450, kept as 420, and it staggers; 419 doesn't do it yet.
    stinger.damage = static_cast<s16>(std::min(stinger.damage + hit.damage, BEARS + 1));
    stinger.damageTimer = REMEMBERS_FRAMES;
    // Being beaten goes before staggering, so the last hit can't send it into the wrong action.
    if (enemy->hp <= 0) {
        stinger.enter(IS_BEATEN);
    } else if (stinger.damage > BEARS || _isHeavy(hit)) {
        // Starts the sum afresh, so the next stagger has to be earned again, and drops the charge
        // before the action changes.
        stinger.damage = stinger.damageTimer = 0;
        breakCharge(stinger);
        stinger.enter(STAGGERS);
    }
    showHit(stinger.hits, hit, &chest);
}

void _suffer(Enemy* enemy, Task* task, Work& stinger) {
    takeReaction(enemy, ENEMY_REACTION_STAGGERED);
    // Not while it is stunned already, or the stun would begin again each time.
    if (enemy->reactionFlags & ENEMY_REACTION_BUILDUP && stinger.action != IS_STUNNED) {
        stinger.enter(IS_STUNNED);
    }
    constexpr s32 FEELS_A_QUARTER = 4;
    // This damage doesn't ask about the shield, and it staggers the giant whenever it takes
    // effect.
    if (takeDamageOverTime(enemy, FEELS_A_QUARTER)) {
        stinger.enter(enemy->hp <= 0 ? IS_BEATEN : STAGGERS);
    }
    takeHits<_takeHit>(enemy, task, stinger);
    worldCollisionClearContacts(stinger.hit.contacts);
    // Each hit that hurts sets the timer again, so the sum is forgotten only after a long enough
    // pause. Without a hit the timer is put back to 0 and can't run away below it.
    if (--stinger.damageTimer <= 0) {
        stinger.damage = stinger.damageTimer = 0;
    }
}

// --- The masked Yrel heals it, and it feels when she flinches

void _heal(Enemy* enemy, const Task* task) {
    constexpr s32 HEALED = 80;
    // Negative damage heals. The next line holds it to the maximum: 3950 and 80 make 4030, kept as
    // 4000.
    hurtEnemy(enemy, -HEALED);
    enemy->hp = std::min<s16>(enemy->hp, _gActor105100StingerParams.hpMax);
    effectSpawn(EFFECT_SHELTER_B6_TRAINING_ROOM_HEAL_SPIRAL, nullptr, 0, nullptr);
    enemySound(enemy, SOUND_IS_HEALED, rootOf(task));
}

// --- Its states

void _release(Task* task) {
    // Everything here reads the work, so creatureRelease comes last. Throw, ring, loop and muted
    // sounds reach beyond this task and would otherwise outlast it.
    Work& stinger = workOf<Work>(task);
    stinger.thrown.end();
    endRing(stinger);
    stopLoop(stinger);
    muteSounds(SOUNDS_OF_CREATURES, stinger.isMuted, false);
    creatureRelease<Work>(task);
}

void _begin(Enemy* enemy, Task* task, Work& stinger) {
    constexpr VECTOR LARGE = {SIZE, SIZE, SIZE, 0};
    task->release = _release;
    enemyBegin(enemy, task, _gActor105100StingerParams,
               {.frame = CHEST,
                .middle = {0, 100, 0},
                .contacts = stinger.hit.contacts,
                .lockState = WORLD_TARGET_HIDE_HP});
    // Scales the root, so the whole body grows with it.
    ScaleMatrix(&rootOf(task).coord, &LARGE);
    stinger.hits.effect = {.coord = &partOf(task, CHEST), .spawnArgLo = 0x500, .spawnArgHi = 3};
    linkBody(task, stinger.hit, _gHit);
    linkBody(task, stinger.touch, _gTouch);
    linkBody(task, stinger.strike, _gStrike);
    beginClips(task, stinger);
    stinger.isShielded = true;
    stinger.untilBattle = 15;
    stinger.timer = 150;
}

void _update(Enemy* enemy, Task* task) {
    Work& stinger = workOf<Work>(task);
    const CreatureGate gate = creatureGate(enemy, task);
    // Before the return below, so the sounds are muted while it is hidden as well as while it is
    // paused.
    muteSounds(SOUNDS_OF_CREATURES, stinger.isMuted, gate != CREATURE_RUNS);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        // Hits and touches come before act, so an action they enter is already played in this
        // frame.
        _suffer(enemy, task, stinger);
        _feelTouch(task, stinger);
        // The flinch takes the shield away and staggers it, unless it is beaten already.
        if (hearPairedSignal(SCENE_COMBAT_PAIRED_RESET_REQUEST) && enemy->hp > 0) {
            stinger.isShielded = false;
            stinger.enter(STAGGERS);
        }
        act(enemy, task, stinger);
        if (hearPairedSignal(SCENE_COMBAT_PAIRED_HEAL_READY) && enemy->hp > 0) {
            _heal(enemy, task);
        }
        stinger.shieldPause = std::max<s16>(stinger.shieldPause - 1, 0);
        _throwOn(enemy, task, stinger);
        stepClips(enemy, task, stinger);
        if (stinger.isShielded) {
            shelterB6TrainingRoomSpawnShieldArcs(task);
        }
    }
    // Also while paused, as the model is still seen then.
    relightAndShadow(enemy, task, 2500, 128);
}

void _die(Enemy* enemy, Task* task) {
    Work& stinger = workOf<Work>(task);
    const CreatureGate gate = modelGate(task, stinger.look);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        _throwOn(enemy, task, stinger);
        // While dieOn returns false, nothing more is done with the task, not even the lighting.
        if (!dieOn(enemy, task, stinger)) {
            return;
        }
    }
    relight(enemy, task);
}

// The last state is a death of its own, played over many frames, where the beam and the fireball
// are destroyed at once.
constexpr EnemyTaskFunc _gActor105100TaskStates[] = {creatureSpawn<Work, _begin>, _update, _die};

} // namespace

// Only the giant has a model; the other two get a bare frame and draw themselves. Both read their
// parent's work as the stinger's, so they must be started as its children.
TaskDesc gActor105100TaskDescriptors[] = {
    creatureRow<_gActor105100TaskStates>(&_gStingerBody),
    taskRowWithCoord(TASK_PRIORITY_CREATURE, fireballTask),
    taskRowWithCoord(TASK_PRIORITY_CREATURE, beamTask),
};
