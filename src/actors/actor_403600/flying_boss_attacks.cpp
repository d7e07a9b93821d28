// The flying boss's attacks in the air: it slams down into the middle, fires, swoops across, calls its
// double, drains her energy, and swipes at whoever is near.
#include "actors/actor_403600/flying_boss.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/scripts/pad_script.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "rooms/shelter_b2_pod_bottom/pod_bottom.h"
#include "shared/kit/joints.h"

#include <algorithm>

namespace actor_403600 {

namespace {

// Runs the flying boss's air attacks as small state machines: boss.step says which part of an
// attack is under way, and each call works on that part until it moves the step on or sets another
// boss.action. Frame numbers returned by boss.play() time much of this, so startCounting() goes
// with changes that must count afresh. Slam and swoop end by leaving the boss open, then go
// through recharge() and restRecharged(); fire, summon, drain and swipe set CHOOSES themselves.
// The attacks share target, timer and counter, so each must set what it uses before relying on it.
// Heights are negative upwards.
constexpr SVECTOR BELOW_MIDDLE = {0, 1200, 0, 0};
constexpr VECTOR3 HIGH_ABOVE = {8256, -25000, 6883};
constexpr s16 FOLDED = 19, UNFOLDED = 38; // frames of its clips
constexpr s16 CLIMBS = 1200, SWOOPS_AT = 800;
constexpr s8 FAST = 2 * ANIMATION_RATE_ONE;
constexpr s32 OVER_HER = 600;

/// It folds up and looks to where it dives. True when it does.
bool _folds(Boss& boss, s16 speed) {
    // These values are written again on each call, so speed and climb stay fixed for the whole
    // fold while flyerTurn() keeps turning it.
    boss.isDiving = true;
    boss.clipRate = FAST;
    boss.speed = speed;
    boss.climb = 0;
    const s16 frame = boss.play(CLIP_FOLDS);
    flyerTurn(boss);
    if (frame < FOLDED) {
        return false;
    }
    // Double rate is for the fold alone. It goes back to normal before the caller moves on to its
    // next clip.
    boss.clipRate = ANIMATION_RATE_ONE;
    boss.startCounting();
    return true;
}
/// High above the middle.
bool _climbs(const Enemy* enemy, Boss& boss) {
    // The target and aim must be in place before _folds(), which already turns the boss towards
    // them. slam() and fire() both begin this way.
    boss.target = HIGH_ABOVE;
    boss.aim = AIM_AT_TARGET;
    if (!_folds(boss, 20)) {
        return false;
    }
    flyerSound(enemy, boss, SOUND_CLIMBS);
    boss.turnRate = 128;
    return true;
}

/// After a dive it hangs there, and can be hurt.
void _open(Boss& boss) {
    boss.isOpen = true;
    // Damage counts from zero for each opening. isOpen stays set through the unfolding, and
    // recharge() clears it.
    boss.damageTaken = 0;
}
// Last step of both dives. Before frame turnsFrom it does not turn to her: slam() passes 10, so it
// lies still at first, while swoop() leaves 0 and turns from the start.
void _unfold(Boss& boss, s16 turnsFrom = 0) {
    boss.climb = 0;
    const s16 frame = boss.play(CLIP_UNFOLDS);
    if (frame >= turnsFrom) {
        boss.aim = AIM_AT_HER_LEVEL;
        flyerTurn(boss);
    }
    if (frame >= UNFOLDED) {
        // The action is set after reset(), so RECHARGES stands whatever reset() leaves there.
        reset(boss);
        boss.action = RECHARGES;
    }
}

/// Per axis, since it stays at its goal in the one while it still has a way to go in the other.
bool _arrives(Boss& boss) {
    constexpr s32 NEAR = 500;
    constexpr s16 SPEED = 300;
    boss.aim = AIM_AT_TARGET;
    flyerTurnLevel(boss, 160);
    boss.speed = SPEED;
    // A reference to the body's own coordinates, so writing to place moves the boss.
    s32(&place)[3] = boss.frame.coord.t;
    const s32 goal[] = {boss.target.vx, boss.target.vy, boss.target.vz};
    const s32 before[] = {boss.before.vx, boss.before.vy, boss.before.vz};
    s32 arrived = 0;
    for (s32 axis = 0; axis != 3; axis++) {
        // Within 500 of the goal, this axis goes back to where it was before, which cancels its
        // movement while the others carry on. With a goal of 8000, a place of 7600 counts as
        // arrived and one of 7500 does not. All three axes must be near in the same call.
        if (std::abs(goal[axis] - place[axis]) < NEAR) {
            place[axis] = before[axis];
            arrived++;
        } else if (axis == 1) {
            // Only height needs a climb of its own, as speed covers the level axes. For a goal of
            // -9000 from -6000 the climb is -300, upwards, and it hovers as well. Once the height
            // is reached the climb keeps its last value, so callers must clear it when this
            // returns true.
            boss.climb = goal[axis] < place[axis] ? s16{-SPEED} : SPEED;
            if (boss.climb < 0) {
                flyerHover(boss, 8, 6);
            }
        }
    }
    return arrived == 3;
}

} // namespace

void showShockRings(const Task* task, const Boss& boss) {
    constexpr s32 UPSIDE_DOWN = 2048;
    // Rings come only on even frames, three at a time.
    if (boss.rig.frame % 2 == 0) {
        flyerEffect(task, EFFECT_SHELTER_B2_POD_BOTTOM_SHOCK_RING, 0, MIDDLE, &BELOW_MIDDLE);
        flyerEffect(task, EFFECT_SHELTER_B2_POD_BOTTOM_SHOCK_RING, UPSIDE_DOWN, LEFT_LIMB);
        flyerEffect(task, EFFECT_SHELTER_B2_POD_BOTTOM_SHOCK_RING, UPSIDE_DOWN, RIGHT_LIMB);
    }
}

// Picks the one of seven fixed points that is nearest to her and returns it at 600 above her. Each
// point is measured at her own height, so only the level distance decides; on a tie the earlier
// point wins.
VECTOR3 flightTarget() {
    constexpr struct {
        s32 x, z;
    } POINTS[] = {{4740, 3740},   {4220, 7030},  {8100, 3060}, {8380, 7030},
                  {11320, 10070}, {12100, 7000}, {7940, 11000}};
    const VECTOR3 her = playerActorPlace();
    const auto wayTo = [&her](const auto& point) { return distanceBetween(her, {point.x, her.vy, point.z}); };
    const auto& nearest = *std::ranges::min_element(POINTS, {}, wayTo);
    return {nearest.x, her.vy - OVER_HER, nearest.z};
}

// --- After a dive it recharges: sparks run over it.

void recharge(Enemy* enemy, Task* task, Boss& boss) {
    constexpr s16 BEGINS = 20, IS_OVER = 45;
    boss.halt();
    const s16 frame = boss.play(CLIP_RECHARGES);
    if (frame == BEGINS) {
        flyerSound(enemy, boss, SOUND_RECHARGES);
    }
    // Sparks run from frame 20 to the end of this clip and go on into restRecharged() until its
    // frame 11, so the two clips look like one recharge.
    if (frame >= BEGINS) {
        shelterB2PodBottomSpawnJointFlash(task);
    }
    if (frame >= IS_OVER) {
        reset(boss);
        boss.action = IS_RECHARGED;
        boss.isOpen = false;
    }
}

void restRecharged(Enemy*, Task* task, Boss& boss) {
    constexpr s16 SPARKS_FOR = 11, IS_SILENT = 10, IS_OVER = 30;
    const s16 frame = boss.play(CLIP_IS_RECHARGED);
    if (frame <= SPARKS_FOR) {
        shelterB2PodBottomSpawnJointFlash(task);
    }
    if (frame == IS_SILENT) {
        // The sound was started in recharge() and is stopped here, so leaving out this clip would
        // leave it without its stop.
        sndEvtRequestScriptStop(SOUND_RECHARGES, 20);
    } else if (frame >= IS_OVER) {
        reset(boss);
    }
}

// --- It climbs high above the middle, and slams down. On the walkway one is thrown by it, or worse.

namespace {

enum SlamStep : s16 { SLAM_FOLDS, SLAM_CLIMBS, SLAM_FALLS, SLAM_SLIDES_BACK, SLAM_UNFOLDS };

/// Far away it only hurts.
void _shakeHer(s32 power) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    GameActor* const her = player ? gameActorOf(player) : nullptr;
    // A hit that is already recorded on her is left alone, and so is any mode but the normal one.
    if (her && her->mode == GAME_ACTOR_MODE_NORMAL && her->hitRegion == PLAYER_ACTOR_HIT_REGION_NONE) {
        her->hitRegion = PLAYER_ACTOR_HIT_REGION_OTHER_BODY;
        her->pendingDamage = static_cast<s16>(power);
        her->damageReaction = 0;
    }
}

// The harm falls off with level distance: up to 2499 full power, up to 3999 half, up to 6000 a
// quarter without a throw. With a power of 100, a distance of 3000 costs her 50 and one of 5000
// costs 25. Below the walkway, where her height is greater than -3900, nothing happens at all.
void _slamHer(const Enemy* enemy, Boss& boss) {
    constexpr s32 ON_WALKWAY = -3900, NEAR = 2499, AWAY = 3999, FAR = 6000, AHEAD = 1024;
    const s32 power = attacks[ATTACK_SLAM].power;
    const VECTOR3 her = playerActorPlace();
    const s32 distance = groundDistanceTo(boss.frame, her);
    if (her.vy > ON_WALKWAY || distance > FAR) {
        return;
    }
    if (distance > AWAY) {
        _shakeHer(power / 4);
    } else if (distance <= NEAR) {
        throwAcross(enemy, boss, {.power = static_cast<u16>(power)},
                    {.fall = Victim::FLIES_FAR, .speed = -400});
    } else {
        // A full turn is 4096, so 1024 either way means the boss is in the half before her. She is
        // then thrown back, otherwise ahead, which is away from it in both cases.
        const bool isAhead = std::abs(playerTurnTo(boss.frame)) <= AHEAD;
        throwAcross(enemy, boss, {.power = static_cast<u16>(power / 2)},
                    isAhead ? Throw{.fall = Victim::THROWN_BACK, .speed = -100}
                            : Throw{.fall = Victim::THROWN_AHEAD, .speed = 100});
    }
}

void _land(const Enemy* enemy, const Task* task, Boss& boss) {
    padScriptSpawnVariableMotorRamp(10, 255, 80);
    _slamHer(enemy, boss);
    flyerSound(enemy, boss, SOUND_LANDS);
    flyerEffect(task, EFFECT_SHELTER_B2_POD_BOTTOM_ARC_FLASH, 0, MIDDLE, &BELOW_MIDDLE);
    boss.shakeFrames = 50;
    boss.startCounting();
    // A negative speed makes it slide backwards; SLAM_SLIDES_BACK brakes this to zero.
    boss.speed = -100;
    boss.roll = 0;
    boss.isVulnerable = false;
    boss.step = SLAM_SLIDES_BACK;
}

void _fallDown(const Enemy* enemy, const Task* task, Boss& boss) {
    constexpr s32 IS_HEARD = -9000, LANDS = -5000;
    const s32 height = boss.frame.coord.t[1];
    if (boss.timer > 0) {
        boss.timer--; // it hangs up there for a moment
        return;
    }
    showShockRings(task, boss);
    boss.play(CLIP_DIVES);
    boss.speed = SWOOPS_AT;
    boss.climb = 0;
    flyerRoll(boss, 20);
    // The counter serves as a flag here, so the sound of the fall starts once, when it comes below
    // -9000. slam() clears it before the fall.
    if (height > IS_HEARD && !boss.counter) {
        boss.counter = 1;
        flyerSound(enemy, boss, SOUND_FALLS);
    }
    // Landing is judged by height alone, 1000 above the target on the walkway.
    if (height > LANDS) {
        _land(enemy, task, boss);
    }
}

} // namespace

void slam(Enemy* enemy, Task* task, Boss& boss) {
    constexpr VECTOR3 MIDDLE_OF_WALKWAY = {8000, -4000, 6600};
    constexpr s16 STILL_LIES = 10;
    switch (boss.step) {
    case SLAM_FOLDS:
        if (_climbs(enemy, boss)) {
            boss.isVulnerable = true;
            boss.step = SLAM_CLIMBS;
        }
        return;
    case SLAM_CLIMBS:
        boss.play(CLIP_DIVES);
        boss.speed = CLIMBS;
        flyerTurn(boss);
        // It has climbed past the top, so it is put exactly there. The fall then starts from the
        // same place each time, over the middle of the walkway.
        if (boss.frame.coord.t[1] < HIGH_ABOVE.vy) {
            flyerPlace(boss, HIGH_ABOVE);
            boss.target = MIDDLE_OF_WALKWAY;
            // Turned at once, it already faces down while it hangs for the 40 frames of the timer;
            // _fallDown() does not turn it towards the target any more.
            boss.aim = AIM_AT_TARGET_AT_ONCE;
            flyerTurn(boss);
            boss.passesWalls = true;
            boss.startCounting();
            boss.speed = boss.counter = 0;
            boss.timer = 40;
            boss.step = SLAM_FALLS;
        }
        return;
    case SLAM_FALLS:
        return _fallDown(enemy, task, boss);
    case SLAM_SLIDES_BACK:
        boss.play(CLIP_DIVES);
        boss.climb = 0;
        // Bit 8 is set in 8 of every 16 frame numbers, so it brakes in bursts. From -100 it takes
        // 20 steps of 5, and the minimum with 0 keeps it from sliding forwards.
        if (boss.rig.frame & 8) {
            boss.speed = std::min<s16>(boss.speed + 5, 0);
        }
        if (boss.speed == 0) {
            _open(boss);
            boss.startCounting();
            boss.step = SLAM_UNFOLDS;
        }
        return;
    case SLAM_UNFOLDS:
        return _unfold(boss, STILL_LIES);
    }
}

// --- It flies to where it sees her, and fires three times.

namespace {

enum FireStep : s16 { FIRE_FOLDS, FIRE_CLIMBS, FIRE_COMES_NEAR, FIRE_UNFOLDS, FIRE_CHARGES, FIRE_RESTS };

// Serves two steps. First it flies towards the point high above the middle, and within 2000 of
// that it takes flightTarget() as its new goal. The distance just measured belongs to the old
// goal, so it returns and measures again on the next call.
void _flyNear(const Enemy* enemy, Boss& boss) {
    constexpr s32 NEAR = 2000;
    boss.play(CLIP_DIVES);
    boss.speed = CLIMBS;
    boss.climb = 0;
    boss.aim = AIM_AT_TARGET;
    if (boss.step == FIRE_COMES_NEAR) {
        // Only the height follows her; the point chosen on the level stays as it was.
        boss.target.vy = playerActorPlace().vy - OVER_HER;
    }
    if (flyerTurn(boss) > NEAR) {
        return;
    }
    if (boss.step == FIRE_CLIMBS) {
        boss.target = flightTarget();
        boss.step = FIRE_COMES_NEAR;
        return;
    }
    boss.halt();
    flyerSound(enemy, boss, SOUND_CLIMBS);
    boss.step = FIRE_UNFOLDS;
}

/// A row of the shots' attacks.
u8 _chooseShot() {
    // Sixteen equal chances: row 0 gets 2, row 2 gets 3, row 1 gets 5 and row 3 gets 6. A 7, for
    // example, gives row 1.
    const s32 dice = randomNext() & 15;
    return dice <= 1 ? 0 : dice <= 4 ? 2 : dice <= 9 ? 1 : 3;
}

void _shoot(const Enemy* enemy, Task* task, Boss& boss) {
    constexpr s16 CHOOSES_SHOT = 1, FIRST = 39, SECOND = 44, THIRD = 49, IS_OVER = 50;
    // Marks the first shot of the three. The rows end at 3, so this bit never clashes with them:
    // row 2 is sent as 18, then as 2 twice.
    constexpr s32 IS_FIRST = 16;
    const s16 frame = boss.play(CLIP_CHARGES);
    if (frame == CHOOSES_SHOT) {
        // Chosen once for the whole salvo, so all three shots use the same row.
        boss.shot = _chooseShot();
    } else if (frame == FIRST) {
        flyerSound(enemy, boss, SOUND_FIRES);
        spawnChild(task, CHILD_SHOT, boss.shot | IS_FIRST);
    } else if (frame == SECOND || frame == THIRD) {
        spawnChild(task, CHILD_SHOT, boss.shot);
    } else if (frame >= IS_OVER) {
        sndEvtRequestScriptStop(SOUND_FIRES, 1);
        boss.step = FIRE_RESTS;
    }
}

} // namespace

void fire(Enemy* enemy, Task* task, Boss& boss) {
    constexpr s16 IS_OVER = 51;
    switch (boss.step) {
    case FIRE_FOLDS:
        if (_climbs(enemy, boss)) {
            boss.passesWalls = true;
            boss.step = FIRE_CLIMBS;
        }
        return;
    case FIRE_CLIMBS:
    case FIRE_COMES_NEAR:
        return _flyNear(enemy, boss);
    case FIRE_UNFOLDS: {
        boss.turnRate = 160;
        boss.halt();
        boss.aim = AIM_AT_HER_LEVEL;
        const s16 frame = boss.play(CLIP_UNFOLDS);
        flyerTurn(boss);
        if (frame >= UNFOLDED) {
            boss.turnRate = 128;
            // This attack ends without reset(), so what _folds() and the climb switched on is
            // switched off here.
            boss.isDiving = boss.passesWalls = false;
            boss.step = FIRE_CHARGES;
        }
        return;
    }
    case FIRE_CHARGES:
        return _shoot(enemy, task, boss);
    case FIRE_RESTS:
        if (boss.play(CLIP_HAS_FIRED) >= IS_OVER) {
            boss.aim = AIM_AT_HER;
            boss.action = CHOOSES;
            boss.startCounting();
        }
        return;
    }
}

// --- From a corner high above it swoops through the middle, or down into a corner at the floor.

namespace {

enum SwoopStep : s16 { SWOOP_GOES_UP, SWOOP_RISES, SWOOP_TURNS, SWOOP_FOLDS, SWOOP_DIVES, SWOOP_UNFOLDS };

// When she is in the middle it crosses to the corner opposite its start: from the first,
// swoopsFromSecond is false and ACROSS[1] is taken. Otherwise it goes to the low corner that
// _beginSwoop() found nearer to her.
VECTOR3 _swoopGoal(const Boss& boss) {
    constexpr VECTOR3 ACROSS[] = {{1376, -5000, 13632}, {14432, -5000, 480}};
    constexpr VECTOR3 LOW[] = {{2400, -1000, 1370}, {13600, -1000, 12600}};
    return boss.zone == IN_THE_MIDDLE ? ACROSS[!boss.swoopsFromSecond] : LOW[boss.swoopsToSecond];
}

void _swoopDown(const Enemy* enemy, const Task* task, Boss& boss) {
    constexpr s32 NEAR_HER = 1900, IS_THERE = 1000;
    boss.play(CLIP_DIVES);
    boss.speed = SWOOPS_AT;
    boss.turnRate = 160;
    showShockRings(task, boss);
    boss.aim = AIM_AT_TARGET;
    const s32 left = flyerTurn(boss);
    // She is thrown only while the victim is free. The test comes before the one for arrival, so
    // she can still be caught on the frame that ends the dive.
    if (isFree(boss.victim) && flyerWayToHer(boss) <= NEAR_HER) {
        padScriptSpawnVariableMotorRamp(20, 255, 80);
        throwAway(enemy, boss, ATTACK_SWOOP);
    }
    if (left <= IS_THERE) {
        boss.halt();
        boss.isVulnerable = false;
        boss.turnRate = 64;
        _open(boss);
        boss.step = SWOOP_UNFOLDS;
    }
}

} // namespace

void swoop(Enemy* enemy, Task* task, Boss& boss) {
    constexpr s32 HEIGHT = -6000;
    constexpr s16 LOOKS_FOR = 40, SLOWEST = 9;
    switch (boss.step) {
    case SWOOP_GOES_UP:
        boss.play(CLIP_FLIES);
        if (_arrives(boss)) {
            boss.climb = 0;
            boss.target = _swoopGoal(boss);
            boss.step = SWOOP_RISES;
        }
        return;
    case SWOOP_RISES:
        boss.play(CLIP_HANGS);
        boss.speed = 0;
        // From the high corner this goes down, not up, and slows as it nears -6000. At -9000 the
        // climb is 3000 / 25 = 120; at -6240 it is 9, and it stops. Already being lower gives a
        // negative value, which stops it too.
        boss.climb = static_cast<s16>((HEIGHT - boss.frame.coord.t[1]) / 25);
        if (boss.climb <= SLOWEST) {
            boss.climb = 0;
            boss.startCounting();
            boss.step = SWOOP_TURNS;
        }
        return;
    case SWOOP_TURNS:
        boss.aim = AIM_AT_TARGET;
        flyerTurnLevel(boss, 32);
        if (boss.rig.frame >= LOOKS_FOR) {
            boss.turnRate = 160;
            boss.step = SWOOP_FOLDS;
        }
        return;
    case SWOOP_FOLDS:
        if (_folds(boss, 0)) {
            flyerSound(enemy, boss, SOUND_DIVES);
            // Walls were ignored on the way to the high corner, and count again for the dive.
            boss.passesWalls = false;
            boss.isVulnerable = true;
            boss.step = SWOOP_DIVES;
        }
        return;
    case SWOOP_DIVES:
        return _swoopDown(enemy, task, boss);
    case SWOOP_UNFOLDS:
        return _unfold(boss);
    }
}

// --- It calls its double, and backs away.

namespace {

enum SummonStep : s16 { SUMMON_COMES_NEAR, SUMMON_CHARGES, SUMMON_BACKS_AWAY };

} // namespace

void summon(Enemy* enemy, Task* task, Boss& boss) {
    constexpr s32 NEAR = 5000;
    constexpr s16 IS_THERE = 1, IS_OVER = 30, SPEED = 300;
    switch (boss.step) {
    case SUMMON_COMES_NEAR:
        boss.play(CLIP_FLIES);
        boss.aim = AIM_AT_HER;
        boss.speed = SPEED;
        boss.climb = flyerClimbToHer(boss, 500);
        // A climb above 300 means it still has far to sink, so it waits for that. Upward climbs
        // are negative and never hold it back.
        if (flyerTurnLevel(boss, 160) <= NEAR && boss.climb <= SPEED) {
            boss.halt();
            flyerEffect(task, EFFECT_SHELTER_B2_POD_BOTTOM_CHARGE_BURST, boss.chargeFrames);
            boss.step = SUMMON_CHARGES;
        }
        return;
    case SUMMON_CHARGES: {
        boss.halt();
        const s16 frame = boss.play(CLIP_CHARGES);
        if (frame == 1) {
            flyerSound(enemy, boss, SOUND_BURSTS);
        } else if (frame >= boss.chargeFrames) {
            boss.step = SUMMON_BACKS_AWAY;
        }
        return;
    }
    case SUMMON_BACKS_AWAY: {
        const s16 frame = boss.play(CLIP_SUMMONS);
        // Tested on one frame only, and a double that is still alive is not replaced.
        if (frame == IS_THERE && !creatureIfAlive(boss.summoned)) {
            boss.summoned = summonDouble(enemy, boss);
        }
        boss.speed = -20;
        boss.climb = -30;
        if (frame >= IS_OVER) {
            boss.halt();
            boss.action = CHOOSES;
            boss.startCounting();
            // Shorter than the usual pause of 10, so the next attack follows sooner.
            boss.pause = 5;
        }
        return;
    }
    }
}

// --- It fills her with energy, and takes it all. Who hurts it enough meanwhile breaks that.

namespace {

enum DrainStep : s16 { DRAIN_ARRIVES, DRAIN_FILLS, DRAIN_STRIKES };

constexpr s16 FILLS_FOR = 210, STRIKES = 35, CANT_BE_BROKEN = 50, IS_DRAINED = 68;
constexpr s16 PUFFS_ALWAYS = -1;

/// Faster and faster.
void _fillHer(Boss& boss) {
    // The timer counts the frames to the next point and the counter holds the length of the wait.
    // From 20 and 19 the waits are 20, 18, 17 and so on down to 1, after which each call adds a
    // point, up to her maximum.
    if (--boss.timer >= 1) {
        return;
    }
    gPlayerStatus.mp = std::min<s16>(gPlayerStatus.mp + 1, gPlayerStatus.mpMax);
    boss.counter = std::max<s16>(boss.counter - 1, 0);
    boss.timer = std::max<s16>(boss.counter, 1);
}

void _puffOnHer(s32 part, s32 size) {
    if (const Task* const her = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        effectSpawn(EFFECT_ADDITIVE_PUFF, &partOf(her, part), size, nullptr);
    }
}
void _showDrain(Boss& boss) {
    constexpr s32 LARGEST = 1024;
    constexpr s16 EACH = 3, SHORTEST = 2, SHORTER = 8, SHORT = 10;
    boss.puffFrames++;
    if (boss.puffPause == PUFFS_ALWAYS) {
        if (boss.puffFrames >= EACH) {
            boss.puffFrames = 0;
            // After the strike, every part but part 0 gets a puff of full size, every third frame.
            for (s32 part = 1; part != KESRA_PARTS; part++) {
                _puffOnHer(part, LARGEST);
            }
        }
    } else if (boss.puffFrames >= boss.puffPause) {
        boss.puffFrames = 0;
        // The pause shrinks from 50 to 42, 34, 26, 18, 10 and then 2, where it stays. Each puff is
        // also one larger than the last, from 257 on.
        boss.puffPause = static_cast<s16>(boss.puffPause > SHORT ? boss.puffPause - SHORTER : SHORTEST);
        boss.puffSize = std::min<s16>(boss.puffSize + 1, LARGEST);
        _puffOnHer(randomNext() % KESRA_PARTS, boss.puffSize);
    }
}

bool _isBroken(Boss& boss) {
    constexpr s16 BY_DAMAGE = 200;
    if (boss.damageTaken < BY_DAMAGE) {
        return false;
    }
    // More than a test: when it returns true the drain has been stopped and the action is CHOOSES,
    // so the caller must not move the step on.
    stopDraining(boss);
    boss.halt();
    boss.action = CHOOSES;
    boss.startCounting();
    return true;
}

void _takeAll(const Enemy* enemy, Boss& boss) {
    constexpr s32 TAKES = 251;
    padScriptSpawnVariableMotorRamp(10, 255, 255);
    boss.distortion = 4096;
    boss.puffPause = PUFFS_ALWAYS;
    throwHer(enemy, boss, attacks[ATTACK_DRAIN], {.fall = Victim::THROWN_AHEAD, .speed = 40});
    // Takes 251 points at most and stops at zero: 300 leaves 49, and 100 leaves none.
    gPlayerStatus.mp = static_cast<s16>(std::max(gPlayerStatus.mp - TAKES, 0));
    soundOfHer(enemy, SOUND_DRAIN_STRIKES);
    sndEvtRequestScriptStop(SOUND_DRAINS, 1);
}

void _widenDistortion(Boss& boss) {
    // In whole numbers 3072 / 210 is 14, added on each call up to 4096.
    boss.distortion = std::min<s16>(boss.distortion + 3072 / FILLS_FOR, 4096);
}

void _fill(Boss& boss) {
    constexpr s16 BEGINS = 45, IS_HEARD = 48;
    const s16 frame = boss.play(CLIP_CHARGES);
    if (frame >= BEGINS) {
        _fillHer(boss);
        _widenDistortion(boss);
    }
    if (frame == IS_HEARD) {
        padScriptSpawnVariableMotorRamp(FILLS_FOR - 13, 64, 255);
        sndEvtRequestScriptStart(SOUND_DRAINS);
    }
    _showDrain(boss);
    // The break is tested first and on every frame, so enough damage on the last frame still
    // prevents the strike.
    if (!_isBroken(boss) && frame >= FILLS_FOR) {
        boss.step = DRAIN_STRIKES;
    }
}

void _strikeDrained(const Enemy* enemy, Boss& boss) {
    const s16 frame = boss.play(CLIP_DRAINS);
    _showDrain(boss);
    if (frame < STRIKES) {
        _fillHer(boss);
    } else if (frame == STRIKES) {
        _takeAll(enemy, boss);
    }
    _widenDistortion(boss);
    // From frame 50 on, _isBroken() is not even called. A break on frames 35 to 49 ends the attack
    // early, but her energy has been taken by then.
    if (frame < CANT_BE_BROKEN && _isBroken(boss)) {
        return;
    }
    if (frame > IS_DRAINED) {
        boss.distortion = 0;
        boss.action = CHOOSES;
        boss.startCounting();
    }
}

} // namespace

void drain(Enemy* enemy, Task*, Boss& boss) {
    constexpr VECTOR3 FROM = {8000, -7000, 6400};
    switch (boss.step) {
    case DRAIN_ARRIVES:
        boss.play(CLIP_FLIES);
        boss.target = FROM;
        if (_arrives(boss)) {
            boss.halt();
            boss.puffFrames = 0;
            boss.puffSize = 256;
            boss.puffPause = 50;
            // Only damage from here on counts towards the 200 that break the drain.
            boss.damageTaken = 0;
            boss.timer = 20;
            boss.counter = 19;
            boss.step = DRAIN_FILLS;
        }
        return;
    case DRAIN_FILLS:
        return _fill(boss);
    case DRAIN_STRIKES:
        return _strikeDrained(enemy, boss);
    }
}

// --- It comes up to her and swipes, twice when she stays.

namespace {

enum SwipeStep : s16 { SWIPE_COMES_NEAR, SWIPE_FIRST, SWIPE_SECOND };

void _endSwiping(Boss& boss) {
    boss.cutsToClip = false;
    boss.speed = 0;
    boss.action = CHOOSES;
    boss.startCounting();
}

// Within 2000 it stops moving forward but goes on turning and climbing until she is in reach,
// ahead and nearly level. It gives up after 90 frames or once she is 4000 away.
void _comeNear(Boss& boss) {
    constexpr s32 NEAR = 2000, FAR = 4000, AHEAD = 511;
    constexpr s16 SPEED = 80, LEVEL = 39, FRAMES_MAX = 90;
    boss.play(CLIP_FLIES);
    boss.aim = AIM_AT_HER;
    const s32 distance = flyerTurnLevel(boss, 32);
    boss.speed = distance <= NEAR ? s16{0} : SPEED;
    boss.climb = flyerClimbToHer(boss, -1000);
    if (flyerReachesHer(boss, NEAR, AHEAD) && std::abs(boss.climb) <= LEVEL) {
        boss.halt();
        boss.cutsToClip = true;
        boss.step = SWIPE_FIRST;
    } else if (++boss.timer >= FRAMES_MAX || distance >= FAR) {
        _endSwiping(boss);
        // Keeps choose() from starting another swipe at once; the flag is cleared when a different
        // attack begins.
        boss.hasGivenUpSwiping = true;
    }
}

} // namespace

void swipe(Enemy* enemy, Task*, Boss& boss) {
    constexpr s32 STILL_NEAR = 2000;
    if (boss.step == SWIPE_COMES_NEAR) {
        _comeNear(boss);
        return;
    }
    const bool isFirst = boss.step == SWIPE_FIRST;
    const s16 frame = boss.play(isFirst ? CLIP_SWIPES : CLIP_SWIPES_AGAIN);
    flyerSwipe(enemy, boss, frame, isFirst ? FIRST_SWIPE : SECOND_SWIPE);
    if (frame < (isFirst ? FIRST_SWIPE_ENDS : SECOND_SWIPE_ENDS)) {
        return;
    }
    boss.speed = 0;
    // Her distance is measured again after the first swipe, so stepping 2000 away spares her the
    // second.
    if (isFirst && groundDistanceToHer(boss.frame) < STILL_NEAR) {
        boss.step = SWIPE_SECOND;
    } else {
        _endSwiping(boss);
    }
}

} // namespace actor_403600
