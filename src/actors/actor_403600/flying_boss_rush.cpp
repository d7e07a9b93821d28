// The flying boss rushes through the place, dives into the floor and comes up again somewhere else. The last
// time it comes straight up in the middle.
#include "actors/actor_403600/flying_boss.h"
#include "gameplay/scripts/pad_script.h"
#include "main/models/angles.h"
#include "main/sound/sound.h"
#include "rooms/shelter_b2_pod_bottom/pod_bottom.h"
#include "vantic/libgte.h"

namespace actor_403600 {

namespace {

// Runs the rush as a chain of steps, one call at a time: reach a spot, look at her, gather, fold,
// then alternate between flying a pass and travelling below the floor. What _checkPass finds ends
// a pass, and _placePass sets up the next one while the boss is down. `pass` counts them until it
// equals `lastPass`, or a hit sets it so, and the next is then the climb in the middle. That one
// ends in unfolding and hands over to recharging. `timer` carries the length of the coming stay
// below into `counter`.
enum Step : s16 { ARRIVES, LOOKS, GATHERS, FOLDS, RUSHES_ON, IS_DOWN, UNFOLDS };

// LAST_PASS is a mark stored in `pass` itself, so the counted passes have to stay below 255.
constexpr s16 LAST_PASS = 255, SPEED = 800;
constexpr VECTOR3 MIDDLE_OF_ROOM = {8256, 0, 6883};
constexpr s32 CIRCLE = 8117, OVER_HER = 1000;

VECTOR3 _overHer() {
    const VECTOR3 her = playerActorPlace();
    return {her.vx, her.vy - OVER_HER, her.vz};
}

// --- Passes

enum PassEnd : u8 { GOES_ON, MEETS_EDGE, TOUCHES_FLOOR, IS_HIGH };

PassEnd _checkPass(Boss& boss) {
    constexpr s32 WATER = 3, HIGH = -6000, TOO_HIGH = -25000;
    constexpr s32 WEST = 257, EAST = 15615, SOUTH = -127, NORTH = 14335;
    for (const WorldCollisionContact& contact : boss.floorProbe.contacts) {
        // Only the first grid contact of a pass counts, and it gives a splash only on water. The
        // return skips the clearing below, but the flag keeps those contacts from counting again.
        if (!boss.hasTouchedFloor && contact.flags & WORLD_COLLISION_CONTACT_USED &&
            contact.parts.kind == WORLD_COLLISION_KIND_GRID) {
            boss.hasTouchedFloor = true;
            if (worldCollisionSurfaceClassFromKey(contact.key) == WATER) {
                return TOUCHES_FLOOR;
            }
        }
    }
    worldCollisionClearContacts(boss.floorProbe.contacts);
    const MATRIX& frame = boss.frame.coord;
    // Column 2 is its z axis, where 4096 stands for 1, and 4096 * 375 / 512 is 3000. So the edge
    // is tested 3000 units ahead of it, not at its centre.
    const s32 x = frame.t[0] + frame.m[0][2] * 375 / 512, z = frame.t[2] + frame.m[2][2] * 375 / 512;
    const bool isOutside = x < WEST || x > EAST || z < SOUTH || z > NORTH;
    // Height is negative upwards: 0 or more is at or under the floor.
    if (isOutside || frame.t[1] >= 0 || frame.t[1] < TOO_HIGH) {
        return MEETS_EDGE;
    }
    return frame.t[1] <= HIGH ? IS_HIGH : GOES_ON;
}

/// Leads the pass below her, or on a circle round the place, there and back.
void _placePass(Boss& boss) {
    const VECTOR3 her = playerActorPlace();
    // The climb starts at -2400 with its target right above at -8000, which makes it go straight
    // up.
    if (boss.pass == boss.lastPass) {
        flyerPlace(boss, {MIDDLE_OF_ROOM.vx, -2400, MIDDLE_OF_ROOM.vz});
        boss.target = {MIDDLE_OF_ROOM.vx, -8000, MIDDLE_OF_ROOM.vz};
        boss.pass = LAST_PASS;
        return;
    }
    // Passes come in pairs. An even one picks angle and target from where she is; the odd one
    // after it starts from the opposite side of the circle and keeps the target. The timers set
    // here apply to the next dive: 10 between the two of a pair, 150 after it.
    if (boss.pass % 2 == 0) {
        const bool isInside = her.vx >= 3500 && her.vx <= 12000 && her.vz >= 2000 && her.vz <= 12000;
        const s32 yaw = ratan2(her.vx - MIDDLE_OF_ROOM.vx, her.vz - MIDDLE_OF_ROOM.vz);
        boss.passYaw = static_cast<s16>(isInside ? -yaw : yaw);
        boss.target =
            isInside ? _overHer() : VECTOR3{MIDDLE_OF_ROOM.vx, her.vy - OVER_HER, MIDDLE_OF_ROOM.vz};
        boss.timer = 10;
    } else {
        boss.passYaw = static_cast<s16>(boss.passYaw + HALF_TURN);
        boss.timer = 150;
    }
    VECTOR3 place = alongYaw(MIDDLE_OF_ROOM, boss.passYaw, CIRCLE);
    place.vy = her.vy - OVER_HER;
    flyerPlace(boss, place);
    boss.pass++;
}

void _strikeHer(const Enemy* enemy, Boss& boss) {
    constexpr s32 NEAR = 1500;
    if (!isFree(boss.victim) || groundDistanceToHer(boss.frame) > NEAR) {
        return;
    }
    if (boss.pass == LAST_PASS) {
        padScriptSpawnVariableMotorRamp(10, 255, 80);
        throwAcross(enemy, boss,
                    {.power = attacks[ATTACK_RUSH].power, .reaction = GAME_ACTOR_REACTION_CONFUSION},
                    {.fall = Victim::FLIES_FAR, .speed = -400});
    } else {
        padScriptSpawnVariableMotorRamp(20, 176, 80);
        throwAway(enemy, boss, ATTACK_RUSH);
        // _placePass compares these two first, so the remaining passes are dropped and the climb
        // comes next.
        boss.pass = boss.lastPass; // the next one is the last
    }
    // Replaces the short wait of 10 an even pass may have set, so after a hit it stays below for
    // the long time.
    boss.timer = 150;
}

void _dive(Enemy* enemy, Task* task, Boss& boss) {
    worldTargetDisableNodeLockOn(&enemy->node);
    boss.isVulnerable = false;
    boss.isBelow = true;
    soundOfHer(enemy, SOUND_BREAKS_FLOOR);
    spawnChild(task, CHILD_RIPPLE, RIPPLE_SINKS);
    setGridOn(boss.floorProbe.body, false);
    boss.startCounting();
    boss.pause = 0;
    // A copy is needed because _placePass changes `timer` for the next dive while this stay is
    // still being counted.
    boss.counter = boss.timer;
    boss.step = IS_DOWN;
}

void _rushOn(Enemy* enemy, Task* task, Boss& boss) {
    boss.play(CLIP_DIVES);
    if (boss.pass != LAST_PASS) {
        showShockRings(task, boss);
    }
    flyerRoll(boss, 10);
    // Comes before the check, so a hit in the very call that dives still sets the timer _dive
    // copies.
    _strikeHer(enemy, boss);
    switch (_checkPass(boss)) {
    case GOES_ON:
        return;
    case MEETS_EDGE:
        return _dive(enemy, task, boss);
    case TOUCHES_FLOOR:
        return spawnChild(task, CHILD_RIPPLE, RIPPLE_SPLASH);
    case IS_HIGH:
        // Height ends only the climb; on other passes it is ignored and the boss flies on to an
        // edge.
        if (boss.pass == LAST_PASS) {
            boss.step = UNFOLDS;
            boss.isVulnerable = false;
            boss.roll = 0;
            boss.isOpen = true;
            boss.damageTaken = 0;
        }
        return;
    }
}

/// The ground shakes where it is.
void _rumbleBelowHer(const Boss& boss) {
    constexpr s16 EACH = 8;
    const s32 distance = flyerWayToHer(boss);
    // Pulses on every eighth call and only within 3000. At a distance of 1500 the strength is 128.
    if (boss.pause % EACH == 0 && distance <= 3000) {
        const s32 strength = distance <= 1000 ? 176 : distance <= 2000 ? 128 : 80;
        padScriptSpawnVariableMotorRamp(5, strength, strength);
    }
}

void _goOnBelow(Task* task, Boss& boss) {
    constexpr s16 STOPS = 8, COMES_UP = 30;
    flyerRoll(boss, 10);
    boss.pause++;
    if (boss.pause == STOPS) {
        boss.speed = 0;
    }
    // With a `counter` of 10 it is placed at 10 and comes up at 40. `pause` is raised before this
    // test, so a counter of 0 would never match and no pass would be placed.
    if (boss.pause == boss.counter) {
        sndEvtRequestScriptStart(SOUND_IS_BELOW);
        _placePass(boss);
        // It must face its new target before it comes up, so the turn is made at once.
        boss.aim = AIM_AT_TARGET_AT_ONCE;
        flyerTurn(boss);
        spawnChild(task, CHILD_RIPPLE, RIPPLE_RISES);
    }
    _rumbleBelowHer(boss);
    if (boss.pause >= boss.counter + COMES_UP) {
        sndEvtRequestScriptStop(SOUND_IS_BELOW, 1);
        sndEvtRequestScriptStart(SOUND_COMES_UP);
        boss.turnRate = 160;
        boss.startCounting();
        boss.speed = SPEED;
        // Clearing the flag lets the next pass splash again.
        boss.hasTouchedFloor = boss.isBelow = false;
        boss.isVulnerable = true;
        boss.step = RUSHES_ON;
    }
}

} // namespace

VECTOR3 rushTarget() {
    constexpr VECTOR3 POINTS[] = {{4740, 0, 3740}, {4220, 0, 7030}},
                      BESIDE[] = {{6080, 0, 4896}, {10048, 0, 8736}};
    const VECTOR3 her = playerActorPlace();
    const auto wayTo = [&her](const VECTOR3& place) { return distanceBetween({her.vx, 0, her.vz}, place); };
    // The comparison is the index: if she is nearer to the first place beside, or equally near, it
    // picks the second point. At x 6000, z 5000 that gives {4220, 7030}. Heights are left out by
    // setting hers to 0.
    const VECTOR3& from = POINTS[wayTo(BESIDE[1]) >= wayTo(BESIDE[0])];
    return {from.vx, her.vy - 600, from.vz};
}

void rush(Enemy* enemy, Task* task, Boss& boss) {
    constexpr s32 IS_THERE = 1000;
    constexpr s16 LOOKS_FOR = 50, FOLLOWS_HER_FOR = 19, IS_HEARD = 25, IS_READY = 50, FOLDED = 19,
                  UNFOLDED = 38;
    switch (boss.step) {
    case ARRIVES:
        // This step doesn't set the target, so it has to be there before the rush begins.
        boss.aim = AIM_AT_TARGET;
        boss.speed = 200;
        boss.climb = flyerClimbToHer(boss, 500);
        if (flyerTurnLevel(boss, 176) <= IS_THERE) {
            boss.halt();
            boss.startCounting();
            boss.step = LOOKS;
        }
        return;
    case LOOKS:
        boss.aim = AIM_AT_HER;
        flyerTurnLevel(boss, 32);
        boss.halt();
        if (boss.rig.frame >= LOOKS_FOR) {
            boss.step = GATHERS;
        }
        return;
    case GATHERS: {
        shelterB2PodBottomSpawnJointEnergySparks(task);
        const s16 frame = boss.play(CLIP_GATHERS);
        if (frame == IS_HEARD) {
            flyerSound(enemy, boss, SOUND_GATHERS);
        }
        // The target follows her up to frame 19 and then stays, so she can leave the spot while
        // the clip runs on to frame 50.
        if (frame <= FOLLOWS_HER_FOR) {
            boss.target = _overHer();
        } else if (frame >= IS_READY) {
            boss.aim = AIM_AT_TARGET;
            // Double speed is for the folding clip alone; the rate is put back when that is done.
            boss.clipRate = 2 * ANIMATION_RATE_ONE;
            boss.turnRate = 160;
            boss.step = FOLDS;
        }
        return;
    }
    case FOLDS: {
        boss.isDiving = true;
        boss.halt();
        const s16 frame = boss.play(CLIP_FOLDS);
        flyerTurn(boss);
        if (frame >= FOLDED) {
            boss.clipRate = ANIMATION_RATE_ONE;
            // 0x7000 / 4096 is 7, so _swingLimbs adds seven times its backward pull of 512 against
            // a downward pull of 512, and the limbs trail behind.
            boss.sweep = 0x7000;
            boss.speed = SPEED;
            boss.pass = boss.roll = 0;
            boss.timer = 150;
            boss.hasTouchedFloor = false;
            boss.isVulnerable = true;
            boss.step = RUSHES_ON;
            flyerSound(enemy, boss, SOUND_DIVES);
        }
        return;
    }
    case RUSHES_ON:
        return _rushOn(enemy, task, boss);
    case IS_DOWN:
        return _goOnBelow(task, boss);
    case UNFOLDS: {
        boss.sweep = boss.speed = 0;
        boss.aim = AIM_AT_HER_LEVEL;
        const s16 frame = boss.play(CLIP_UNFOLDS);
        flyerTurn(boss);
        if (frame >= UNFOLDED) {
            reset(boss);
            // Has to follow reset, so that the action chosen here is the one that remains.
            boss.action = RECHARGES;
        }
        return;
    }
    }
}

} // namespace actor_403600
