// The diver's body: its clips, whom it is after and where it looks, how it discharges, and how hits tell on
// it.
#include "actors/actor_00400/actor_00400.h"

#include "actors/actor_00400/diver_hits.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace actor_00400 {

namespace {

constexpr s32 COMPANION = 0x80; // a key of his

} // namespace

void stepClips(Work& diver) {
    diver.clipFrames = clipRigBegin(diver.rig) ? s16{0} : static_cast<s16>(diver.clipFrames + 1);
    clipRigTick(diver.rig, diver.clipRate);
}

void sound(const Enemy* enemy, const Task* task, s32 id) {
    enemySound(enemy, id, rootOf(task));
}

// --- Whom it is after, and how it gets there

void findTarget(const Task* task, Work& diver) {
    if (!gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        return;
    }
    const VECTOR3 own = jointPlace(partOf(task, TRUNK));
    const VECTOR3 heroine = playerActorPlace(), companion = playerActorPlace(COMPANION);
    const s32 toHeroine = groundDistanceBetween(own, heroine),
              toCompanion = groundDistanceBetween(own, companion);
    diver.target = toCompanion < toHeroine ? companion : heroine;
    diver.targetDistance = std::min(toHeroine, toCompanion);
    diver.targetBearing = (ratan2(diver.target.vx - own.vx, diver.target.vz - own.vz) - diver.yaw) & YAW_MASK;
}

bool noticesTarget(const Work& diver) {
    constexpr s32 RANGE = 3500, BEHIND_FROM = 1536, BEHIND_TO = 2560;
    return diver.targetDistance < RANGE &&
           (diver.targetBearing < BEHIND_FROM || diver.targetBearing >= BEHIND_TO);
}

void callAll() {
    sceneSetEnemyAlert(1);
    sceneEngageBattle();
}

void joinBattle(Work& diver) {
    if (!diver.fights) {
        diver.fights = true;
        sceneAcquireBattleRef(0);
    }
}

void turnTowards(const Task* task, Work& diver, const VECTOR3& place, s16 rate, s32 deadBand) {
    const s32 turn = yawDifference(diver.yaw, yawTo(rootOf(task), place));
    if (std::abs(turn) > deadBand) {
        diver.yaw = static_cast<s16>((diver.yaw + (turn > 0 ? rate : -rate)) & YAW_MASK);
    }
}

void advance(const Task* task, const Work& diver, s32 distance) {
    const VECTOR3 place = placeOf(rootOf(task).coord);
    placeAt(rootOf(task), alongYaw(place, diver.yaw, distance));
}

State decide(Work& diver, State wanted, State instead) {
    State& decision = diver.decisions[diver.nextDecision];
    decision = wanted;
    if (std::ranges::count(diver.decisions, wanted) == std::ssize(diver.decisions)) {
        decision = instead;
    }
    diver.nextDecision = static_cast<u8>((diver.nextDecision + 1) % std::size(diver.decisions));
    return decision;
}

// --- It discharges. In water this hurts nobody.

void stepDischarge(const Enemy* enemy, const Task* task, Work& diver) {
    constexpr s16 STRIKES_FROM = 22;
    if (!diver.dischargeFrames) {
        return;
    }
    if ((diver.dischargeFrames & 7) == 0) {
        sound(enemy, task, SOUND_CRACKLES);
    }
    if (diver.dischargeFrames == 48 || diver.dischargeFrames == 24) {
        effectSpawnHit(EFFECT_HIT_KIND_SPARK_BURST, &partOf(task, TRUNK), nullptr, &diver.hits.effect);
    }
    if (diver.dischargeFrames == STRIKES_FROM && task->state == IS_STRANDED) {
        setBodyOn(diver.discharge.body, true);
    }
    if (--diver.dischargeFrames == 0) {
        setBodyOn(diver.discharge.body, false);
    }
}

// --- Its neck and its head, after the clips' tick

void drawNeckIn(const Task* task, Work& diver) {
    constexpr MATRIX STRAIGHT = {{{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, {}};
    constexpr s32 FULLY = 4096;
    diver.neck =
        static_cast<s16>(diver.isNeckDrawnIn ? FULLY - (FULLY - diver.neck) * 7 / 8 : diver.neck / 2);
    if (!diver.neck) {
        return;
    }
    for (const Part part : {LOWER_NECK, UPPER_NECK}) {
        MATRIX turn = {};
        gfxBlendOrthonormalRotation(&partOf(task, part).coord, &STRAIGHT, &turn, diver.neck);
        setTurn(partOf(task, part), turn);
    }
}

void lookAtTarget(const Task* task, Work& diver) {
    constexpr s32 LIMIT = 1536, RATE = 24, CLOSE_ENOUGH = 32;
    const VECTOR3 head = jointPlace(partOf(task, HEAD));
    const s32 wanted = yawDifference(diver.yaw, ratan2(diver.target.vx - head.vx, diver.target.vz - head.vz));
    if (diver.looksAhead || std::abs(wanted) >= LIMIT) {
        diver.gaze = static_cast<s16>(diver.gaze - diver.gaze / (diver.looksAhead ? 8 : 16));
    } else if (std::abs(wanted - diver.gaze) > CLOSE_ENOUGH) {
        diver.gaze = static_cast<s16>(diver.gaze + (wanted > diver.gaze ? RATE : -RATE));
    }
    // The neck keeps its pitch alone, and each of its joints takes a third of the turn.
    for (const Part part : {LOWER_NECK, UPPER_NECK}) {
        GfxCoord& joint = partOf(task, part);
        SVECTOR angles;
        gfxExtractEulerAngles(&joint.coord, &angles);
        gfxRotMatrixX(&joint.coord, angles.vx, 1);
        turnJointInRoom(joint, diver.gaze / 3);
    }
    // Its head stays upright.
    MATRIX neck, back, upright = {}, turn;
    SVECTOR unused;
    gfxComposeNodeWorldTransform(&partOf(task, UPPER_NECK), &neck, &unused);
    MatrixNormal(&neck, &neck);
    TransposeMatrix(&neck, &back);
    gfxRotMatrixY(&upright, diver.yaw + diver.gaze, 1);
    MulMatrix0(&back, &upright, &turn);
    setTurn(partOf(task, HEAD), turn);
}

void drawShadows(const Task* task, s16 shade) {
    constexpr LimbShadow LIMBS[] = {{1, 2, 600}, {2, 3, 300},  {3, 4, 300},  {4, 5, 500},   {1, 6, 800},
                                    {6, 7, 300}, {7, 8, 300},  {1, 12, 300}, {12, 13, 300}, {13, 14, 300},
                                    {1, 9, 300}, {9, 10, 300}, {10, 11, 300}};
    drawLimbShadows(task, LIMBS, rootOf(task).coord.t[1], static_cast<u8>(shade));
}

// --- Hits

namespace {

Reaction _reactionTo(const CreatureHit& hit, s32 damage) {
    constexpr s32 HEAVY_FROM = 60;
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_PIERCING:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        return HEAVY_HIT;
    case DAMAGE_PLAYER_REACTION_FLASH:
        return LIGHT_HIT;
    case DAMAGE_PLAYER_REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
        return BLAST;
    case DAMAGE_PLAYER_REACTION_REPEL:
        return NO_REACTION;
    default:
        return damage < HEAVY_FROM ? GRAZE : HEAVY_HIT;
    }
}

void _takeHit(Enemy* enemy, Work& diver, const WorldCollisionContact& attack) {
    CreatureHit hit = readHit(attack, diver.targetDistance);
    const bool burns = hit.reaction == DAMAGE_PLAYER_REACTION_INCENDIARY;
    rollCriticalHit(enemy, hit, enemy->coord,
                    {.flash = burns ? HIT_FLASH_NONE : HIT_FLASH_CRITICAL, .chance = diver.critChance});
    showHit(diver.hits, hit, enemy->coord);
    diver.reaction = _reactionTo(hit, hit.damage);
    diver.isHit = hit.reaction != DAMAGE_PLAYER_REACTION_REPEL;
    startReaction(enemy, hit);
    if (burns) {
        multiplyHit(hit, 2, HIT_FLASH_WEAKNESS, enemy->coord);
    }
    if (diverIsStung(hit.key)) {
        takeReaction(enemy, ENEMY_REACTION_STAGGERED);
        diver.reaction = GRAZE;
    }
    applyHit(enemy, hit);
}

/// Where its hands hold on moves along.
void _leaveWalls(const Task* task, Work& diver) {
    GfxCoord& root = rootOf(task);
    WorldCollisionDelta push = {};
    const s32 result = worldCollisionResolvePushback(diver.walls.contacts, &push, 6, nullptr);
    if (result == WORLD_COLLISION_PUSHBACK_OPPOSED) {
        placeAt(rootOf(task), {diver.before.vx, root.coord.t[1], diver.before.vz});
    } else if (result == WORLD_COLLISION_PUSHBACK_GRID_HIT) {
        const s32 x = push.fixed.vx.parts.whole, z = push.fixed.vz.parts.whole;
        diver.hands.vx += x;
        diver.hands.vz += z;
        placeAt(rootOf(task), {root.coord.t[0] + x, root.coord.t[1], root.coord.t[2] + z});
    }
    worldCollisionClearContacts(diver.walls.contacts);
}

} // namespace

void suffer(Enemy* enemy, Task* task, Work& diver) {
    diver.isHit = false;
    diver.reaction = NO_REACTION;
    if (diver.fights) {
        takeHits(diver.hits, diver, [&](const WorldCollisionContact& contact) {
            _takeHit(enemy, diver, contact);
            return diver.isHit;
        });
    } else {
        beginHits(diver.hits);
    }
    worldCollisionClearContacts(diver.contacts);
    if (takeReaction(enemy, ENEMY_REACTION_STAGGERED)) {
        diver.reaction = HEAVY_HIT;
    }
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
        diver.reaction = STUN;
    }
    diver.isHit |= takeDamageOverTime(enemy);
    enemy->hp = std::max<s16>(enemy->hp, 0);
    _leaveWalls(task, diver);
}

bool reacts(Work& diver) {
    constexpr s16 SHAKES_FOR = 10;
    if (!diver.isHit) {
        return false;
    }
    switch (diver.reaction) {
    case LIGHT_HIT:
        diver.become(FLINCHES);
        return true;
    case HEAVY_HIT:
    case BLAST:
        diver.become(RECOILS);
        return true;
    case STUN:
        diver.become(IS_STUNNED);
        return true;
    case GRAZE:
        callAll();
        diver.shakeFrames = SHAKES_FOR;
        return false;
    case NO_REACTION:
        return false;
    }
    return false;
}

} // namespace actor_00400
