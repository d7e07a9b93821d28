// What a stinger does: it walks its round until it notices the heroine, then keeps near her, throws fireballs
// and drains her energy, which it needs for both its fire and its wounds. Replays count the random numbers:
// each is drawn only where it stands.
#include "actors/actor_00300/actor_00300.h"
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_children.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_00300 {

namespace {

// --- Its rounds

struct PatrolRoom {
    // One row serves one room, found by stage and area. Both rounds share pointCount, so a round
    // between two places in a four-point room lists its pair twice.
    u8 stage, area;
    u8 modes; // of placements: each has a round of its own
    u8 pointCount;
    // Rows that give fewer rounds or points leave the rest at zero; modes and pointCount keep
    // those from being walked to.
    PatrolPoint rounds[2][4];
};
// choosePatrol searches this whole table, and a later row for the same room would win over an
// earlier one. As it stands, no stage and area pair comes twice.
constexpr PatrolRoom _gPatrolRooms[] = {
    {4,
     2,
     2,
     4,
     {{{16700, 1500}, {16700, 7600}, {1800, 7600}, {1800, 1500}},
      {{10000, 6000}, {7800, 6000}, {10000, 6000}, {7800, 6000}}}},
    {4, 8, 2, 2, {{{1500, 10000}, {1500, 3500}}, {{3000, 3500}, {10500, 3500}}}},
    {4, 9, 2, 2, {{{-9000, 0}, {-2000, 0}}, {{7500, 0}, {-1000, 0}}}},
    {4, 11, 2, 2, {{{-1000, 1300}, {4000, 1300}}, {{4000, -1300}, {-1000, -1300}}}},
    {4, 12, 1, 4, {{{2000, -3500}, {2000, 4000}, {-2000, 4000}, {2000, 4000}}}},
    {4, 15, 2, 2, {{{0, -8000}, {0, -2000}}, {{-2000, -10000}, {2000, -10000}}}},
    {4, 24, 1, 2, {{{1000, 80}, {6000, 80}}}},
    {4, 27, 2, 2, {{{6500, 0}, {6500, 3300}}, {{4000, 0}, {-4000, 0}}}},
    {4, 35, 1, 4, {{{1700, -1700}, {4500, -1700}, {1700, -1700}, {1700, -7000}}}},
    {4, 42, 2, 2, {{{0, -2000}, {-5000, -2000}}, {{1000, -2000}, {6000, -2000}}}},
    {4, 44, 1, 2, {{{-6500, 9000}, {1000, 9000}}}},
    {5, 10, 2, 2, {{{10000, 11500}, {4500, 11500}}, {{11300, 10000}, {11300, 4500}}}},
    {2,
     29,
     2,
     4,
     {{{-6000, -4000}, {-6000, 2000}, {-11500, 2000}, {-6000, 2000}},
      {{-6000, 4500}, {-6000, 10500}, {-1000, 10500}, {-6000, 10500}}}},
    {3, 2, 2, 2, {{{-2100, -2100}, {-1600, 4000}}, {{-4700, 1750}, {-1000, 6300}}}},
};

// --- Its numbers. Angles have 4096 to the turn, times are in frames.

constexpr s16 WALK_SPEED = 25, WALK_TURN_RATE = 40, PURSUIT_TURN_RATE = 60, CHARGE_TURN_RATE = 15;
constexpr s32 CLOSE_RANGE = 3000;
// 256 is a sixteenth of a turn, 22.5 degrees, and 128 is half that. The fireball can take the
// wider one because it goes on turning while it charges; the drain stops turning once aimed.
constexpr s32 FACES_HER = 256, AIMS_AT_HER = 128;

constexpr s16 HEAL_COST = 20, HEAL_AMOUNT = 100, FIREBALL_COST = 5, RECHARGE_GAIN = 5;
constexpr s32 HEALS_BELOW = 50; // percent
// Sixteen entries for a draw of 0 to 15: attack 1 comes up four times in sixteen, 2 six times, 3
// five times, and 0, which means no fireball, once.
constexpr s16 _gFireballDraws[] = {0, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3};
// Indexed by the attack drawn above. Entry 0 only fills the place, since a draw of 0 goes back to
// pursuit.
constexpr s16 _gFireballChargeFrames[] = {0, 98, 150, 120};
constexpr s16 HALO_FRAME = 51, HALO_FRAMES_LESS = 50;
constexpr s16 HEAL_HALO_FRAMES = 19;
constexpr s32 HEAL_HALO = 0x10014;

constexpr s32 MOTES_OF_FIRE = 0x20101200, MOTES_OF_HEALING = 0x20100200, MOTES_OF_RECHARGE = 0x20103200;
constexpr s32 MOTE_SPAWN_MASK = 3, MOTE_ANGLE_MASK = 0xF80;
constexpr SVECTOR ABOVE_ITS_HEAD = {0, -1500, 800, 0};

// The arm grows by 256 on each of the frames 16 to 35, twenty steps in all, so its full length is
// 5120. It already strikes at 32, before it is fully out.
constexpr s16 ARM_STEP = 256, ARM_GROWS = 16, ARM_STRIKES = 32, ARM_IS_LONG = 35, ARM_SHRINKS = 51,
              ARM_IS_BACK = 55;

// No step is given, so pursuit begins with its wait, and frames is how long that lasts. Actions
// that end normally come back through here; a flinch, a fall or a stun uses _resumePursuit
// instead.
void _pursue(Work& stinger, s16 frames) {
    stinger.enter(ACTION_PURSUE);
    stinger.timer = frames;
}

// Only sets the goal. How fast it turns there depends on the turnRate the caller has chosen, and
// turnLeft() is measured against this new goal, so call this first.
void _faceHer(const GfxCoord& root, Work& stinger) {
    stinger.gait.targetYaw = yawTo(root, playerActorPlace());
}
bool _isClose(const GfxCoord& root) {
    return groundDistanceToHer(root) < CLOSE_RANGE;
}

/// About its feet, in one frame out of four.
void _spawnMotes(GfxCoord& root, s32 look) {
    // The order of the two tests matters: while room effects are not running, no random number is
    // drawn at all. Otherwise one is drawn, and a second for the angle only when a mote does
    // appear.
    if (gRoomEffectState->effectControl != ROOM_EFFECT_CONTROL_RUNNING || randomNext() & MOTE_SPAWN_MASK) {
        return;
    }
    // The mask keeps multiples of 128, which gives 32 directions around the turn.
    const s32 angle = randomNext() & MOTE_ANGLE_MASK;
    // rcos and rsin give 4096 for one, so the motes lie on a circle of radius 4096 * 5 / 32 = 640.
    // Angle 0 gives (640, 0, 0).
    const SVECTOR at = {static_cast<s16>(rcos(angle) * 5 >> 5), 0, static_cast<s16>(rsin(angle) * 5 >> 5), 0};
    effectSpawn(gRoomEffectMoteId, &root, look, &at);
}

// --- The halo over its head while it charges. It ends by itself, and with the stinger.

constexpr s32 HALO_RELEASE_STATE = 3, SOUND_SCRIPT_STOP_KEEP_RELEASE = 1;

// The halo becomes a child of the stinger's task, which is how it ends with it and how stopCharge
// finds it again. A chargeEffectTimer above zero means that a halo may still need stopping, so it
// is set only when one was spawned.
void _startCharge(const Enemy* enemy, Task* task, Work& stinger, s32 look, s16 frames) {
    if (const EffectWork* const halo = effectSpawn(gRoomEffectHaloId, &rootOf(task), look, &ABOVE_ITS_HEAD)) {
        taskReparent(task, halo->task);
        stinger.chargeEffectTimer = frames;
    }
    enemySound(enemy, SOUND_CHARGE, rootOf(task));
}

void _countCharge(Work& stinger) {
    stinger.chargeEffectTimer = std::max<s16>(stinger.chargeEffectTimer - 1, 0);
}

// --- It walks its round

enum PatrolStep : s16 { PATROL_WAIT, PATROL_TURN, PATROL_WALK };

// Needs a round: patrolPoints is read on entry in each step, and patrolPointCount must not be
// zero. It waits once, then alternates between turning and walking without pausing at the points.
// The alarm is checked last, in whichever step it is.
void _patrol(Enemy*, Task* task, Work& stinger) {
    GfxCoord& root = rootOf(task);
    const PatrolPoint& point = stinger.patrolPoints[stinger.patrolPoint];
    // The point takes the stinger's own height, since rounds are given on the ground only.
    const VECTOR3 place = {point.x, root.coord.t[1], point.z};
    if (stinger.step == PATROL_WAIT) {
        stinger.gait.stand();
        stinger.rig.clip = CLIP_STAND;
        if (--stinger.timer <= 0) {
            stinger.gait.targetYaw = yawTo(root, place);
            // Already facing the point, it skips the turn. Otherwise the turn lasts until the yaw
            // equals the goal exactly, not merely closely.
            stinger.step = stinger.gait.targetYaw == stinger.gait.yaw ? PATROL_WALK : PATROL_TURN;
            stinger.timer = 0;
        }
    } else {
        const bool isWalking = stinger.step == PATROL_WALK;
        stinger.rig.clip = isWalking ? CLIP_MOVE : CLIP_TURN;
        stinger.gait.speed = isWalking ? WALK_SPEED : s16{0};
        stinger.gait.turnRate = WALK_TURN_RATE;
        stinger.gait.targetYaw = yawTo(root, place);
        if (!isWalking) {
            stinger.step = stinger.gait.targetYaw == stinger.gait.yaw ? PATROL_WALK : PATROL_TURN;
        } else if (groundDistanceTo(root, place) <= stinger.gait.speed) {
            root.coord.t[0] = point.x;
            root.coord.t[2] = point.z;
            stinger.gait.speed = 0;
            // Wraps to the start: with four points, 3 is followed by 0.
            stinger.patrolPoint = static_cast<s16>((stinger.patrolPoint + 1) % stinger.patrolPointCount);
            stinger.step = PATROL_TURN;
        }
    }
    // Three things rouse it: its own sight, through _look, a stinger elsewhere that has just aimed
    // a fireball, or damage it has taken. The alert timer is filled because pursuit drops back to
    // the round as soon as it finds zero there.
    if (stinger.alertTimer || gSceneCombatState.actor00300AttackAlert || stinger.hitDamage) {
        stinger.enter(ACTION_PURSUE);
        stinger.alertTimer = ALERT_FRAMES;
        sceneEngageBattle();
        gSceneCombatState.actor00300AttackAlert = 0;
    }
}

// --- It keeps near her, and chooses

enum PursuitStep : s16 { PURSUIT_WAIT, PURSUIT_MOVE };

/// After a fall or a stun it comes for her at once.
void _resumePursuit(Work& stinger) {
    stinger.enter(ACTION_PURSUE, PURSUIT_MOVE);
    stinger.timer = randomUpTo(31);
}

// The energy is spent before the draw, so even a draw of 0 costs 5. Both random numbers are drawn
// in either case and in this order; moving the second into a branch would shift every later draw
// in a replay.
void _chooseFireball(Work& stinger) {
    stinger.mp -= FIREBALL_COST;
    stinger.fireballAttack = _gFireballDraws[randomNext() & 15];
    const s16 frames = randomUpTo(31);
    if (stinger.fireballAttack) {
        stinger.enter(ACTION_FIREBALL);
        // The time _aim gets to turn towards her before it gives up.
        stinger.timer = frames + 60;
    } else {
        _pursue(stinger, frames); // it has thought better of it
    }
}

// The order is the priority: healing when below half health, then fire, and only with less than 5
// energy the two ways of getting more. From 40 energy it can pay for eight fireballs before it
// must drain or recharge. hpMax must not be zero.
void _chooseAttack(const Enemy* enemy, const GfxCoord& root, Work& stinger) {
    // Whole-number percent: of 400 health, 200 gives 50 and does not heal, while 199 gives 49 and
    // does.
    if (enemy->hp * 100 / enemy->hpMax < HEALS_BELOW && stinger.mp >= HEAL_COST) {
        stinger.mp -= HEAL_COST;
        // _healItself waits for frame 51 in its first step without choosing a clip, so the charge
        // clip has to be set here.
        stinger.rig.clip = CLIP_CHARGE;
        stinger.enter(ACTION_HEAL);
    } else if (stinger.mp >= FIREBALL_COST) {
        _chooseFireball(stinger);
    } else if (_isClose(root)) {
        stinger.enter(ACTION_DRAIN);
        stinger.timer = randomUpTo(31) + 60;
    } else {
        stinger.enter(ACTION_RECHARGE);
    }
}

// Two clocks run here. timer paces the change between standing and walking, while attackTimer
// counts down in both steps and leads to an attack. The step is handled first, so a new action's
// timer overwrites the one drawn for the step.
void _keepNear(Enemy* enemy, Task* task, Work& stinger) {
    const GfxCoord& root = rootOf(task);
    if (stinger.step == PURSUIT_WAIT) {
        stinger.gait.stand();
        stinger.rig.clip = CLIP_STAND;
        if (--stinger.timer <= 0) {
            _faceHer(root, stinger);
            // It stays put only when she is both near and roughly ahead. Either way a new wait is
            // drawn, which becomes the longest time it will walk if it sets off.
            if (!_isClose(root) || stinger.gait.turnLeft() >= FACES_HER) {
                stinger.step = PURSUIT_MOVE;
            }
            stinger.timer = randomUpTo(31) + 30;
        }
    } else {
        stinger.gait.speed = WALK_SPEED;
        stinger.gait.turnRate = PURSUIT_TURN_RATE;
        stinger.rig.clip = CLIP_MOVE;
        _faceHer(root, stinger);
        if (--stinger.timer <= 0 || (_isClose(root) && stinger.gait.turnLeft() < FACES_HER)) {
            stinger.step = PURSUIT_WAIT;
            stinger.timer = randomUpTo(31);
        }
    }
    // _look runs this timer down while she is out of sight and empties it when a wall hides her.
    if (!stinger.alertTimer) {
        stinger.enter(ACTION_PATROL);
        // Patrol takes any damage left here, or a raised alert, as an alarm; without clearing both
        // it would be back in pursuit on the next frame.
        stinger.hitDamage = 0;
        gSceneCombatState.actor00300AttackAlert = 0;
        stinger.timer = 10;
    } else if (--stinger.attackTimer <= 0) {
        // Drawn whether or not she is in sight, so an attack that can't be made is put off rather
        // than kept ready.
        stinger.attackTimer = randomUpTo(63) + 60;
        if (stinger.playerSeen) {
            _chooseAttack(enemy, root, stinger);
        }
    }
}

// --- It throws a fireball

/// True when it faces her. It doesn't try for ever.
bool _aim(const GfxCoord& root, Work& stinger, s32 precision) {
    stinger.gait.speed = 0;
    stinger.gait.turnRate = PURSUIT_TURN_RATE;
    stinger.rig.clip = CLIP_TURN;
    _faceHer(root, stinger);
    if (stinger.gait.turnLeft() < precision) {
        return true;
    }
    if (--stinger.timer <= 0) {
        _pursue(stinger, randomUpTo(15));
    }
    return false;
}

// The steps run in this order. Only the aim can give up by itself; a hit or a stun can end any of
// them from outside, which is why the halo has its own cleanup in stopCharge.
enum FireballStep : s16 { FIREBALL_AIM, FIREBALL_CHARGE, FIREBALL_RELEASE, FIREBALL_RECOVER };

void _chargeFireball(const Enemy* enemy, Task* task, Work& stinger) {
    GfxCoord& root = rootOf(task);
    const s16 chargeTicks = _gFireballChargeFrames[stinger.fireballAttack];
    // Raised at the end of the aim, the alert stands just until this stinger acts again.
    gSceneCombatState.actor00300AttackAlert = 0;
    // It still follows her, but at a quarter of the speed it aimed with, 15 instead of 60.
    stinger.gait.turnRate = CHARGE_TURN_RATE;
    _faceHer(root, stinger);
    _spawnMotes(root, MOTES_OF_FIRE);
    // An equality, because this step goes on for many frames after the halo has started. It relies
    // on the clip showing frame 51 exactly once.
    if (stinger.rig.frame == HALO_FRAME) {
        const s16 frames = chargeTicks - HALO_FRAMES_LESS;
        enemySound(enemy, SOUND_FIREBALL_CHARGE, root);
        // The same number sets the halo's look and its countdown. For a charge of 98 frames it is
        // 48, and counting from frame 51 to 98 inclusive brings it to zero just as the release
        // begins.
        _startCharge(enemy, task, stinger, frames, frames);
    }
    if (stinger.rig.frame >= chargeTicks) {
        stinger.step = FIREBALL_RELEASE;
        stinger.rig.clip = CLIP_RELEASE;
        // From here on the direction is fixed.
        stinger.gait.turnRate = 0;
    }
    _countCharge(stinger);
}

// The motes go on until frame 14, where the fireball leaves; that test must hit the frame exactly
// once or it would throw none or several. The frames after it only play out the clip.
void _releaseFireball(Enemy* enemy, Task* task, Work& stinger) {
    constexpr s16 LEAVES = 14, IS_OVER = 19;
    if (stinger.rig.frame < LEAVES) {
        _spawnMotes(rootOf(task), MOTES_OF_FIRE);
    } else if (stinger.rig.frame == LEAVES) {
        enemySpawnFromTable(gActor00300Tasks, ROW_FIREBALL, 0, enemy);
        enemySound(enemy, SOUND_FIREBALL, rootOf(task));
    } else if (stinger.rig.frame >= IS_OVER) {
        stinger.step = FIREBALL_RECOVER;
        stinger.rig.clip = CLIP_RECOVER;
    }
    _countCharge(stinger);
}

void _throwFireball(Enemy* enemy, Task* task, Work& stinger) {
    switch (stinger.step) {
    case FIREBALL_AIM:
        if (_aim(rootOf(task), stinger, FACES_HER)) {
            stinger.step = FIREBALL_CHARGE;
            stinger.rig.clip = CLIP_CHARGE;
            gSceneCombatState.actor00300AttackAlert = 1; // others who walk their rounds join in
        }
        return;
    case FIREBALL_CHARGE:
        return _chargeFireball(enemy, task, stinger);
    case FIREBALL_RELEASE:
        return _releaseFireball(enemy, task, stinger);
    case FIREBALL_RECOVER:
        if (stinger.rig.frame >= 20) {
            _pursue(stinger, randomUpTo(31));
        }
        return;
    }
}

// --- It drains her

void _drain(Enemy* enemy, Task* task, Work& stinger) {
    if (stinger.step == 0) {
        if (_aim(rootOf(task), stinger, AIMS_AT_HER)) {
            stinger.step = 1;
            stinger.gait.turnRate = 0;
            stinger.rig.clip = CLIP_DRAIN;
        }
        return;
    }
    const s16 frame = stinger.rig.frame;
    if (frame >= ARM_GROWS && frame <= ARM_IS_LONG) {
        stinger.drainScaleY += ARM_STEP;
    } else if (frame >= ARM_SHRINKS) {
        // Four steps take it from 5120 to 4096 by frame 54, and the frame after sets it to zero
        // outright.
        stinger.drainScaleY -= ARM_STEP;
    }
    if (frame == ARM_STRIKES) {
        // The body stays on until the arm is back. Being hurt or stunned can cut the strike short,
        // so both switch it off as well.
        setBodyOn(stinger.drain.body, true);
        enemySound(enemy, SOUND_DRAIN, rootOf(task));
    }
    if (frame >= ARM_IS_BACK) {
        stinger.drainScaleY = 0;
        _pursue(stinger, randomUpTo(31));
        setBodyOn(stinger.drain.body, false);
    }
}

// --- It heals and recharges itself

enum HealStep : s16 { HEAL_CHARGE, HEAL_RELEASE, HEAL_RECOVER };

// Healing is damage with the sign turned: 199 health becomes 299. The 20 energy was paid when the
// heal was chosen, so a hit that breaks in before this point loses the energy and brings no
// health.
void _heal(Enemy* enemy, Task* task, Work& stinger) {
    GfxCoord& root = rootOf(task);
    stinger.step = HEAL_RECOVER;
    // Tells stopCharge that there is no charge left to break off.
    stinger.chargeEffectTimer = 0;
    stinger.rig.clip = CLIP_RECOVER;
    hurtEnemy(enemy, -HEAL_AMOUNT);
    if (const EffectWork* const sparks = effectSpawn(gRoomEffectSparkEmitterId, &root, 0, nullptr)) {
        taskReparent(task, sparks->task);
    }
    enemySound(enemy, SOUND_RESTORE, root);
}

void _healItself(Enemy* enemy, Task* task, Work& stinger) {
    GfxCoord& root = rootOf(task);
    switch (stinger.step) {
    case HEAL_CHARGE:
        stinger.gait.stand();
        _spawnMotes(root, MOTES_OF_HEALING);
        // Unlike the fireball's halo this may test with >=, because the step changes at once and
        // the halo can't start twice.
        if (stinger.rig.frame >= HALO_FRAME) {
            stinger.step = HEAL_RELEASE;
            stinger.rig.clip = CLIP_RELEASE;
            _startCharge(enemy, task, stinger, HEAL_HALO, HEAL_HALO_FRAMES);
        }
        return;
    case HEAL_RELEASE:
        _countCharge(stinger);
        _spawnMotes(root, MOTES_OF_HEALING);
        if (stinger.rig.frame >= 19) {
            _heal(enemy, task, stinger);
        }
        return;
    case HEAL_RECOVER:
        if (stinger.rig.frame >= 15) {
            _pursue(stinger, randomUpTo(31));
        }
        return;
    }
}

// Here timer counts up. The gain of 5 comes only at the 91st frame and pays for exactly one
// fireball; broken off earlier, it gives nothing.
void _rechargeItself(Enemy* enemy, Task* task, Work& stinger) {
    constexpr s16 RECHARGE_FRAMES = 91;
    GfxCoord& root = rootOf(task);
    if (stinger.step == 0) {
        stinger.step = 1;
        stinger.timer = 0;
        stinger.gait.stand();
        stinger.rig.clip = CLIP_TURN;
        return;
    }
    _spawnMotes(root, MOTES_OF_RECHARGE);
    if (++stinger.timer >= RECHARGE_FRAMES) {
        stinger.mp += RECHARGE_GAIN;
        _pursue(stinger, randomUpTo(31));
        enemySound(enemy, SOUND_RESTORE, root);
    }
}

// --- It is hurt

void _fall(Work& stinger) {
    stinger.rig.clip = stinger.hitFromFront ? CLIP_KNOCK_DOWN_FRONT : CLIP_KNOCK_DOWN_BACK;
    // Not a countdown: while it is hurt, timer holds the clip frame at which the step ends.
    stinger.timer = stinger.hitFromFront ? 34 : 32;
    stinger.step = HURT_DOWN;
}

/// Walls now stop its chest, which lies where it falls.
void _fallForGood(Enemy* enemy, Work& stinger) {
    _fall(stinger);
    stinger.isFalling = true;
    // takeStatus reads these flags every time; left set, a lasting effect could start the reaction
    // again in the middle of the last fall.
    enemy->reactionFlags = 0;
    stinger.hit.body.pos = {0, 0, 400, 0};
    stinger.hit.body.flags |= WORLD_COLLISION_BODY_GRID_ENABLED;
    stinger.grid.body.flags &= static_cast<u16>(~WORLD_COLLISION_BODY_GRID_ENABLED);
}

// Any action may have been broken off, so whatever it could have left running is stopped first:
// the halo and its sound, the walk and the striking arm. Then lost health outranks a knock-down,
// and a knock-down outranks a flinch.
void _beginHurt(Enemy* enemy, Task* task, Work& stinger) {
    constexpr s16 KNOCK_DOWN_DAMAGE = 120;
    stopCharge(enemy, task, stinger);
    stinger.gait.stand();
    setBodyOn(stinger.drain.body, false);
    if (enemy->hp <= 0) {
        _fallForGood(enemy, stinger);
        return;
    }
    // Damage from 120 fells it, and so does a staggering hit however weak. A hit of 100 without
    // stagger makes it flinch.
    if (stinger.hitDamage >= KNOCK_DOWN_DAMAGE || stinger.knockDown) {
        _fall(stinger);
    } else {
        stinger.rig.clip = stinger.hitFromFront ? CLIP_FLINCH_FRONT : CLIP_FLINCH_BACK;
        stinger.timer = stinger.hitFromFront ? 51 : 53;
        stinger.step = HURT_FLINCH;
        stinger.blendsReaction = true;
    }
    enemySound(enemy, SOUND_HURT, rootOf(task));
}

// knockDown stays set from the hit until here; kept any longer, the next flinch would become a
// fall. The alert is refilled because it may have run out meanwhile, which would send it back to
// its round.
void _recover(Work& stinger) {
    stinger.knockDown = stinger.blendsReaction = false;
    stinger.alertTimer = ALERT_FRAMES;
    _resumePursuit(stinger);
}

// The knock-down clip tells which way it fell and stays on through this step, so it also picks the
// landing frame, 13 or 18, and the way up.
void _lie(const Enemy* enemy, Task* task, Work& stinger) {
    const bool isOnBack = stinger.rig.clip == CLIP_KNOCK_DOWN_BACK;
    stinger.isLying |= stinger.isFalling;
    if (stinger.rig.frame == (isOnBack ? 13 : 18)) {
        enemySound(enemy, SOUND_KNOCK_DOWN, rootOf(task));
    }
    if (stinger.rig.frame < stinger.timer) {
        return;
    }
    // Health is read again at the end, because a hit taken while lying may have killed it; then it
    // doesn't get up.
    if (enemy->hp <= 0) {
        stinger.enter(ACTION_DEAD);
        task->state = TASK_DEATH;
    } else {
        stinger.step = HURT_GET_UP;
        stinger.rig.clip = isOnBack ? CLIP_GET_UP_BACK : CLIP_GET_UP_FRONT;
        stinger.blendsReaction = true;
    }
}

void _suffer(Enemy* enemy, Task* task, Work& stinger) {
    switch (stinger.step) {
    case HURT_BEGIN:
        return _beginHurt(enemy, task, stinger);
    case HURT_FLINCH:
        if (stinger.rig.frame == (stinger.rig.clip == CLIP_FLINCH_FRONT ? 12 : 10)) {
            enemySound(enemy, SOUND_FLINCH, rootOf(task));
        }
        if (stinger.rig.frame >= stinger.timer) {
            _recover(stinger);
        }
        return;
    case HURT_DOWN:
        return _lie(enemy, task, stinger);
    case HURT_GET_UP:
        if (stinger.rig.frame >= 43) {
            _recover(stinger);
        }
        return;
    }
}

void _lieStunned(Enemy* enemy, Task* task, Work& stinger) {
    // This step repeats on each stunned frame, so all it calls must bear repeating. stopCharge
    // does: after the first time it finds its timer at zero and returns.
    if (stinger.step == 0) {
        stinger.gait.speed = 0;
        stinger.rig.clip = CLIP_BUILDUP;
        stopCharge(enemy, task, stinger);
        setBodyOn(stinger.drain.body, false); // else the arm would strike unseen when it is back
        if (isStunOver(enemy)) {
            stinger.rig.clip = CLIP_BUILDUP_END;
            stinger.step = 1;
        }
    } else if (stinger.rig.frame >= 11) {
        _resumePursuit(stinger);
    }
}

void _doNothing(Enemy*, Task*, Work&) {}

// Indexed by the action without a check, so the order must follow Action and no entry may be
// missing. The last one lets a dead stinger be run without effect.
constexpr CreatureFunc<Work> _gActions[ACTIONS] = {
    _patrol, _keepNear,   _throwFireball,  _drain,     _healItself,
    _suffer, _lieStunned, _rechargeItself, _doNothing,
};

} // namespace

// An enemy without a placement takes mode 0. If no row fits, for example mode 1 in a room with a
// single round, the stinger's round is left as it was. The points are not copied; they belong to
// the table.
void choosePatrol(const Enemy* enemy, Work& stinger) {
    const GameLocationKey& here = gGameSession->location;
    const s32 mode = enemy->place ? enemy->place->mode : 0;
    for (const PatrolRoom& room : _gPatrolRooms) {
        if (room.stage == here.stage && room.area == here.area && mode < room.modes) {
            stinger.patrolPoints = room.rounds[mode];
            stinger.patrolPointCount = room.pointCount;
        }
    }
}

// Can be called at any time, as nothing happens unless a charge is counting. The stinger keeps no
// pointer to its halo, so the child is recognised by the callback of the halo's task description.
// It may be gone already, and then only the sound is stopped.
void stopCharge(const Enemy* enemy, const Task* task, Work& stinger) {
    if (!stinger.chargeEffectTimer) {
        return;
    }
    stinger.chargeEffectTimer = 0;
    const TaskDesc* const halo =
        taskGetDesc(gRoomEffectHaloId >> EFFECT_SPAWN_BANK_SHIFT & EFFECT_SPAWN_BANK_MASK,
                    gRoomEffectHaloId & EFFECT_SPAWN_TYPE_MASK);
    if (Task* const effect = taskChild(task, halo->callback)) {
        effect->state = HALO_RELEASE_STATE;
    }
    // The shifts come before the OR: a placeKey of 0x3000 adds 0x300 to the sound, so the request
    // carries the number of this placement.
    sndEvtRequestScriptStop(SOUND_CHARGE | enemy->placeKey >> 12 << 8, SOUND_SCRIPT_STOP_KEEP_RELEASE);
}

// The action is read again after it has run, since it may have changed. If a drain was broken off,
// the arm shrinks here by 256 a frame, so from 5120 it is gone after twenty.
void act(Enemy* enemy, Task* task, Work& stinger) {
    _gActions[stinger.action](enemy, task, stinger);
    if (stinger.action != ACTION_DRAIN) {
        stinger.drainScaleY = std::max<s16>(stinger.drainScaleY - ARM_STEP, 0);
    }
}

} // namespace actor_00300
