// The diver in water: it makes its rounds and looks about, until one of them has seen somebody. From then on
// it comes up here and there, and spits.
#include "actors/actor_00400/actor_00400.h"

#include "actors/actor_00400/diver_water.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"

#include <algorithm>

namespace actor_00400 {

namespace {

constexpr s32 SPEED = 96;
constexpr s32 TURN_DEAD_BAND = 256;
// The bearing has 4096 to the turn, so AHEAD allows 192 to either side, about 17 degrees. Both
// limits are read by _isInSight() alone, which decideInWater() and comeUp() ask.
constexpr s32 SPITS_WITHIN = 10000, AHEAD = 192;
constexpr s16 AFLOAT_DEPTH = 100;
constexpr s16 STAYS_DOWN_FOR = 90;

VECTOR3 _placeOf(const SVECTOR& point) {
    return {point.vx, point.vy, point.vz};
}
const SVECTOR& _waypoint(const Work& diver) {
    return diver.waypoints[diver.waypoint];
}
// The height of a waypoint counts from the surface, not from the room's origin, so the depth
// follows waterY. Heights grow downwards: a larger vy swims deeper.
s16 _depth(const Work& diver) {
    return static_cast<s16>(diver.waterY + _waypoint(diver).vy);
}

/// Where nobody else comes up. When all places are taken it keeps its own.
s16 _nearestSpot(const Task* task, const Work& diver) {
    // Zero means that nothing was found yet. That is why the search starts at 1, and entry 0 is
    // never chosen. The row ends at the entry whose pad is DIVER_SPOTS_END, so each row needs one.
    s16 nearest = 0;
    s32 least = 0;
    for (s16 i = 1; diver.spots[i].pad != DIVER_SPOTS_END; i++) {
        // Measured from the target, not from the diver: it wants to come up close to her, however
        // far it has to swim.
        const s32 distance = groundDistanceBetween(diver.target, _placeOf(diver.spots[i]));
        if ((!nearest || distance < least) && !isSpotTaken(task, i)) {
            nearest = i;
            least = distance;
        }
    }
    // One that has no spot yet holds 0 and gets 1, even if another is there.
    return nearest ? nearest : std::max<s16>(diver.spot, 1);
}

void _swim(const Enemy* enemy, const Task* task, Work& diver, const SVECTOR& to, s16 turnRate) {
    turnTowards(task, diver, _placeOf(to), turnRate, TURN_DEAD_BAND);
    advance(task, diver, SPEED);
    // A stroke sounds on each frame whose low four bits are zero. beginSwimming() starts the count
    // at a random number, so several divers are not heard in step.
    if ((diver.frames & 15) == 0) {
        sound(enemy, task, SOUND_STROKE);
    }
}

/// Its head breaks through the surface.
void _soundSurfacing(const Enemy* enemy, const Task* task, Work& diver) {
    constexpr s16 ROARS = 8, SPLASHES = 12, IS_UP = 20;
    // The cases compare for equality, so the caller must set the timer to zero first and then add
    // one before each call. A skipped number would lose its sound or its splash.
    switch (diver.timer) {
    case ROARS:
        diver.isNeckDrawnIn = false;
        sound(enemy, task, SOUND_ROARS);
        break;
    case SPLASHES:
        splash(task, diver);
        break;
    case IS_UP:
        sound(enemy, task, SOUND_SPLASHES);
        break;
    }
}
constexpr s16 IS_UP_AFTER = 20;

// Starts the clip whose end the diving steps of patrol() and dive() wait for, so it must run once
// as such a step is entered, not on each frame.
void _submerge(const Enemy* enemy, const Task* task, Work& diver) {
    splash(task, diver);
    sound(enemy, task, SOUND_DIVES);
    diver.play(CLIP_AFLOAT, 4);
}

bool _isInSight(const Work& diver) {
    // Straight ahead is 0 and the bearing wraps, so there are two ends to test: 191 and 3905 are
    // in sight, 192 and 3904 are not.
    return diver.targetDistance < SPITS_WITHIN &&
           (diver.targetBearing < AHEAD || diver.targetBearing > YAW_MASK + 1 - AHEAD);
}

/// After two shots in a row it dives.
void _spitOrDive(Work& diver) {
    const State next = decide(diver, SPITS, APPROACHES);
    if (next == APPROACHES) {
        // _swimToSpot() does not let it surface before this delay is zero. Without it a diver that
        // is already at its spot would come up again at once.
        diver.surfaceDelay = STAYS_DOWN_FOR;
    }
    diver.become(next);
}

} // namespace

void claimSpot(const Task* task, Work& diver) {
    diver.spot = _nearestSpot(task, diver);
}

void splash(const Task* task, const Work& diver) {
    constexpr s32 DROPS = 16, BELOW = 250;
    GfxCoord& root = rootOf(task);
    // The height is wanted in the root's frame, so the root's own height is taken off. With the
    // water at 0 and the root at 100 it is 0 - 100 + 250 = 150, which is below the surface.
    diverSplash(root, DROPS, diver.waterY - root.coord.t[1] + BELOW);
}

// --- It has seen nobody yet

void beginSwimming(Enemy*, Task* task, Work& diver) {
    joinBattle(diver);
    // Random starts for both counters keep divers that begin in the same frame from moving alike.
    diver.bob = static_cast<s16>(randomNext());
    diver.frames = static_cast<s16>(randomNext());
    diver.restart(CLIP_AFLOAT);
    // It starts with its own height as the goal, so it stays level until patrol() sets another.
    diver.goalY = static_cast<s16>(rootOf(task).coord.t[1]);
    diver.become(WATCHES);
}

namespace {

enum PatrolStep : s16 { PATROL_BEGINS, PATROL_SWIMS, PATROL_LOOKS, PATROL_DIVES };

void _swimRound(Enemy* enemy, const Task* task, Work& diver) {
    constexpr s32 ARRIVES_WITHIN = 400;
    // True on the first frame of each leg, since looking about and submerging leave another clip
    // behind. So the clip and the black colour are set once a leg.
    if (diver.rig.clip != CLIP_SWIM) {
        diver.play(CLIP_SWIM, 14);
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
    }
    diver.goalY = _depth(diver);
    // Distance on the ground only: it arrives even if it has not reached the waypoint's depth yet.
    if (groundDistanceBetween(placeOf(rootOf(task).coord), _placeOf(_waypoint(diver))) >= ARRIVES_WITHIN) {
        _swim(enemy, task, diver, _waypoint(diver), 44);
        diver.isNeckDrawnIn = true;
        return;
    }
    // Moved on before it looks about, because _lookAbout() already turns to the next waypoint and
    // then dives to that one's depth. After the last comes 0 again.
    diver.waypoint = (diver.waypoint + 1) % DIVER_WAYPOINTS;
    diver.play(CLIP_LOOK_ABOUT, 16);
    diver.goalY = diver.waterY;
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_PLAIN);
    diver.timer = 0;
    diver.step = PATROL_LOOKS;
}

void _lookAbout(const Enemy* enemy, const Task* task, Work& diver) {
    diver.timer++;
    // It can't notice anybody in its first 19 frames up. When it does, it leaves before the turn
    // and the sounds of that frame.
    if (diver.timer >= IS_UP_AFTER && noticesTarget(diver)) {
        callAll();
        diver.become(APPROACHES);
        return;
    }
    turnTowards(task, diver, _placeOf(_waypoint(diver)), 32, 48);
    _soundSurfacing(enemy, task, diver);
    if (diver.isClipOver()) {
        _submerge(enemy, task, diver);
        diver.goalY = _depth(diver);
        diver.step = PATROL_DIVES;
    }
}

} // namespace

void patrol(Enemy* enemy, Task* task, Work& diver) {
    // Asked before the step is looked at, so a hit breaks off the round at any point of it, and
    // the battle begins even if it has seen nobody.
    if (reacts(diver)) {
        sceneEngageBattle();
        return;
    }
    // Somebody else has raised the alarm: it attacks without having noticed the target itself.
    if (gSceneCombatState.signals.parts.enemyAlert) {
        diver.become(APPROACHES);
        return;
    }
    switch (diver.step) {
    case PATROL_BEGINS:
        diver.waypoint = 0;
        diver.step = PATROL_SWIMS;
        break;
    case PATROL_SWIMS:
        _swimRound(enemy, task, diver);
        break;
    case PATROL_LOOKS:
        _lookAbout(enemy, task, diver);
        break;
    case PATROL_DIVES:
        diver.isNeckDrawnIn = true;
        if (diver.isClipOver()) {
            diver.step = PATROL_SWIMS;
        }
        break;
    }
}

// --- It attacks

void decideInWater(Enemy*, Task*, Work& diver) {
    if (reacts(diver)) {
        return;
    }
    if (!_isInSight(diver)) {
        // Both choices are the same, so it swims on whatever decide() answers. No delay is set
        // here, unlike in the other ways down: it may surface as soon as it is near a spot.
        diver.become(decide(diver, APPROACHES, APPROACHES));
    } else if (randomNext() & 1) {
        _spitOrDive(diver);
    } else {
        diver.surfaceDelay = STAYS_DOWN_FOR;
        diver.become(APPROACHES);
    }
}

// The first call only sets up the clip and the timer. Later ones draw it to its spot, turn it to
// the target from frame 21 and choose what comes next from frame 31. While no choice leads away,
// it stays in this state and asks again on the next frame.
void comeUp(Enemy* enemy, Task* task, Work& diver) {
    constexpr s16 LOOKS_FROM = 30;
    constexpr s32 TOO_FAR = 3500;
    if (reacts(diver)) {
        return;
    }
    const bool isNew = diver.step == 0;
    const VECTOR3 place = placeOf(rootOf(task).coord);
    const SVECTOR& spot = diver.spots[diver.spot];
    // A quarter of the way at once, then a sixteenth of what is left each frame. From 800 away it
    // goes 200, then 600 / 16 = 37. The division cuts off, so it rests once less than 16 are left.
    // Height is left to goalY.
    const s32 share = isNew ? 4 : 16;
    placeAt(rootOf(task),
            {place.vx + (spot.vx - place.vx) / share, place.vy, place.vz + (spot.vz - place.vz) / share});
    if (isNew) {
        diver.timer = 0;
        diver.play(CLIP_AFLOAT, 10);
        diver.step = 1;
        return;
    }
    diver.timer++;
    diver.goalY = diver.waterY + AFLOAT_DEPTH;
    _soundSurfacing(enemy, task, diver);
    if (diver.timer > IS_UP_AFTER) {
        turnTowards(task, diver, diver.target, 24, 48);
    }
    if (diver.timer <= LOOKS_FROM) {
        return;
    }
    if (_isInSight(diver)) {
        _spitOrDive(diver);
        return;
    }
    // The nearest free spot is searched anew, as the target may have moved. If that lies 3500 or
    // more from where the diver is, it dives and goes there, otherwise it waits here.
    const bool isElsewhere =
        groundDistanceBetween(place, _placeOf(diver.spots[_nearestSpot(task, diver)])) >= TOO_FAR;
    const State next = isElsewhere ? APPROACHES : COMES_UP;
    decide(diver, next, next);
    if (isElsewhere) {
        claimSpot(task, diver);
        diver.become(APPROACHES);
    }
}

namespace {

enum DiveStep : s16 { DIVE_BEGINS, DIVE_SUBMERGES, DIVE_SWIMS };

void _swimToSpot(Enemy* enemy, const Task* task, Work& diver) {
    constexpr s32 ARRIVES_WITHIN = 800;
    // Claimed anew on each frame, so that it follows the target while it swims and others see
    // which spot is meant.
    claimSpot(task, diver);
    const SVECTOR& spot = diver.spots[diver.spot];
    diver.goalY = _depth(diver);
    // Being near is not enough: until the delay has run out it keeps swimming about the spot.
    if (!diver.surfaceDelay &&
        groundDistanceBetween(placeOf(rootOf(task).coord), _placeOf(spot)) < ARRIVES_WITHIN) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_PLAIN);
        diver.become(COMES_UP);
        return;
    }
    if (diver.rig.clip != CLIP_SWIM) {
        diver.play(CLIP_SWIM, 10);
    }
    _swim(enemy, task, diver, spot, 48);
}

} // namespace

void dive(Enemy* enemy, Task* task, Work& diver) {
    switch (diver.step) {
    case DIVE_BEGINS:
        diver.isNeckDrawnIn = true;
        diver.goalY = _depth(diver);
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
        // One that swims already has nothing to submerge from and goes on directly. Otherwise the
        // step is overwritten below, and the clip that _submerge() starts is waited for first.
        diver.step = DIVE_SWIMS;
        if (diver.rig.clip != CLIP_SWIM) {
            _submerge(enemy, task, diver);
            diver.step = DIVE_SUBMERGES;
        }
        break;
    case DIVE_SUBMERGES:
        if (diver.isClipOver()) {
            diver.step = DIVE_SWIMS;
        }
        break;
    case DIVE_SWIMS:
        _swimToSpot(enemy, task, diver);
        break;
    }
}

// One timer serves two phases. It gathers until the timer passes 35, then starts again at zero
// with the clip, which sounds at 41 and lets the shot go at 43. CLIP_SPIT must last until then, or
// the state ends without a shot.
void spit(Enemy* enemy, Task* task, Work& diver) {
    enum SpitStep : s16 { SPIT_BEGINS, SPIT_GATHERS, SPIT_LEAVES };
    constexpr s16 GATHERS_FOR = 35, IS_HEARD = 41, FLIES = 43;
    if (reacts(diver)) {
        return;
    }
    if (diver.step == SPIT_BEGINS) {
        diver.isNeckDrawnIn = false;
        diver.timer = 0;
        diver.goalY = diver.waterY + AFLOAT_DEPTH;
        diver.step = SPIT_GATHERS;
        return;
    }
    diver.timer++;
    turnTowards(task, diver, diver.target, 16, 32);
    if (diver.step == SPIT_GATHERS) {
        if (diver.timer == 1) {
            diver.dischargeFrames = 24;
        } else if (diver.timer > GATHERS_FOR) {
            diver.timer = 0;
            diver.play(CLIP_SPIT, 8);
            diver.step = SPIT_LEAVES;
        }
        return;
    }
    if (diver.timer == IS_HEARD) {
        sound(enemy, task, SOUND_SPITS);
    } else if (diver.timer == FLIES) {
        shoot(enemy, task);
    }
    if (diver.isClipOver()) {
        diver.become(DECIDES);
    }
}

// --- What hits do to it

void flinchInWater(Enemy* enemy, Task* task, Work& diver) {
    constexpr s8 FAST = 32;
    if (diver.step == 0) {
        diver.play(CLIP_FLINCH_AFLOAT, 6);
        sound(enemy, task, SOUND_HURT);
        // A light hit is taken before reacts() is asked, so it starts the flinch over. Other hits
        // go to reacts(), and only when that declines can the end of the clip lead on.
        diver.step = 1;
    } else if (diver.isHit && diver.reaction == LIGHT_HIT) {
        diver.restart(CLIP_FLINCH_AFLOAT, FAST);
        sound(enemy, task, SOUND_HURT);
    } else if (!reacts(diver) && diver.isClipOver()) {
        diver.become(DECIDES);
    }
}

void recoilInWater(Enemy* enemy, Task* task, Work& diver) {
    // Only a stun or a heavy hit breaks off a recoil. Anything lighter is heard further down but
    // changes neither clip nor state.
    if (diver.isHit && (diver.reaction == STUN || diver.reaction == HEAVY_HIT)) {
        reacts(diver);
        return;
    }
    if (diver.step == 0) {
        diver.play(CLIP_RECOIL_AFLOAT, 3);
        sound(enemy, task, SOUND_HURT);
        splash(task, diver);
        sound(enemy, task, SOUND_DIVES);
        diver.step = 1;
        return;
    }
    if (diver.isHit) {
        sound(enemy, task, SOUND_HURT);
    }
    if (diver.isClipOver()) {
        diver.become(DECIDES);
    }
}

// There is no call of reacts() here: hits jolt it, but the way out is damageTickEnemyBuildup().
// What is opened on the first frame, critChance and aim, has to be put back there, or it would
// stay open in the fight.
void floatStunned(Enemy* enemy, Task*, Work& diver) {
    constexpr s16 OPEN = 100;
    if (diver.step == 0) {
        diver.play(CLIP_STUNNED_AFLOAT, 8);
        diver.goalY = diver.waterY + AFLOAT_DEPTH;
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_PLAIN);
        diver.critChance = OPEN;
        diver.aim = TRUNK;
        diver.step = 1;
        return;
    }
    if (diver.isHit) {
        diver.play(CLIP_JOLT_AFLOAT, 2);
    } else if (diver.isClipOver()) {
        diver.play(CLIP_DRIFT, 8);
    }
    if (damageTickEnemyBuildup(enemy)) {
        diver.critChance = 0;
        diver.aim = HEAD;
        diver.become(APPROACHES);
    }
}

} // namespace actor_00400
