// What all strangers do alike: they patrol, notice her, dodge, circle her, fall, lie and rise. How they wait
// for her stands in stranger_waits.cpp.
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "shared/creatures/stranger/stranger.h"
#include "shared/kit/joints.h"
#include "shared/moves/senses.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace stranger {

namespace {

/// It takes up a clip where it stands.
void _play(Enemy* enemy, Task* task, StrangerWork& stranger, StrangerClip clip,
           s8 rate = ANIMATION_RATE_ONE) {
    strangerTakeUp(enemy, task, stranger, clip, rate);
    stranger.clips.restart(clip);
    // These clips play on the spot, with no strangerStep after them, so the feet needn't meet the
    // walls.
    setGridOn(stranger.feet.body, false);
}

/// Plays a clip over and over, for scripts.
void _perform(Enemy* enemy, Task* task, StrangerWork& stranger, StrangerClip clip) {
    if (stranger.isNew) {
        _play(enemy, task, stranger, clip);
    }
    strangerAnimate(enemy, task, stranger);
}

} // namespace

void strangerPlayWalk(Enemy* enemy, Task* task, StrangerWork& stranger) {
    _perform(enemy, task, stranger, STRANGER_WALK);
}
void strangerPlayRun(Enemy* enemy, Task* task, StrangerWork& stranger) {
    _perform(enemy, task, stranger, STRANGER_RUN);
}
void strangerPlayDown(Enemy* enemy, Task* task, StrangerWork& stranger) {
    _perform(enemy, task, stranger, STRANGER_DOWN);
}

void strangerFlinch(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s8 RATE = 18;
    if (stranger.isNew) {
        _play(enemy, task, stranger, STRANGER_FLINCH, RATE);
    }
    strangerAnimate(enemy, task, stranger);
    if (stranger.clips.hasEnded()) {
        stranger.become(STRANGER_CHASES);
    }
}

// --- It notices her

void strangerNotice(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 TURN = 16;
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_NOTICE);
        setGridOn(stranger.feet.body, false);
        // The first frame poses it and returns, so the test for the clip's end isn't made until
        // the next frame.
        strangerAnimate(enemy, task, stranger);
        strangerFight(task, stranger);
        return;
    }
    if (stranger.clips.hasEnded()) {
        stranger.become(STRANGER_CHASES);
    }
    strangerTurnToHer(task, stranger, TURN);
    strangerAnimate(enemy, task, stranger);
}

namespace {

constexpr s32 WAYPOINT_RADIUS = 160, STUCK_FRAMES = 20;
constexpr s32 SIGHT = 4000, SIGHT_ANGLE = 768;

// Walks between two waypoints. The timer counts frames spent against a wall, not time: past
// STUCK_FRAMES it gives up the waypoint and makes for the other, so a blocked path can't hold it
// for good.
void _walkRound(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 OFF_COURSE = 128;
    const StrangerKind& kind = *stranger.kind;
    GfxCoord& root = rootOf(task);
    // Looks the index up at each call, so the turn below already aims at the new waypoint in the
    // frame of the switch.
    const auto waypoint = [&stranger]() -> VECTOR3 {
        const SVECTOR& point = stranger.waypoints[stranger.waypoint];
        return {point.vx, 0, point.vz};
    };
    if (groundDistanceTo(root, waypoint()) < WAYPOINT_RADIUS || stranger.timer > STUCK_FRAMES) {
        // Flips between 0 and 1, the two entries that are used.
        stranger.waypoint ^= 1;
        stranger.timer = 0;
    }
    strangerAnimate(enemy, task, stranger);
    const s32 turn = turnTo(root, waypoint());
    stranger.clips.lookTarget = static_cast<s16>(turn);
    // Turns by walkTurn at most: with a walkTurn of 32, a turn of 300 gives 32 in this frame and a
    // turn of -20 gives all of -20.
    strangerFace(task, stranger,
                 headingOf(root.coord) + std::clamp<s32>(turn, -kind.walkTurn, kind.walkTurn));
    // While the walk is still being blended in, it turns but doesn't step.
    if (!stranger.clips.isMixing) {
        strangerStep(root, stranger, kind.walkStep);
    }
    // The body is tested only for a broad one, and only when strangerLeaveWalls has found nothing.
    const bool isAtWall =
        strangerLeaveWalls(task, stranger) || (stranger.isBroad && pushOffWalls(root, stranger.body));
    // Just frames in which it heads for the waypoint, within about 11 degrees, count as stuck; at
    // a wrong angle it may still turn free. They needn't follow one another, since a free frame
    // doesn't clear the timer.
    if (isAtWall && std::abs(turn) < OFF_COURSE) {
        stranger.timer++;
    } else {
        strangerYield(task, stranger);
    }
}

} // namespace

void strangerPatrol(Enemy* enemy, Task* task, StrangerWork& stranger) {
    const GfxCoord& root = rootOf(task);
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_WALK);
        strangerAnimate(enemy, task, stranger);
        stranger.timer = 0;
        // Has to agree with _walkRound, which pushes the body off walls for broad ones alone.
        setGridOn(stranger.body.body, stranger.isBroad);
        return;
    }
    _walkRound(enemy, task, stranger);
    const bool isAhead = std::abs(turnToHer(root)) < SIGHT_ANGLE;
    // Close by, she is noticed from any side. Farther off, up to SIGHT, she must be within 768 of
    // its front, which is 67.5 degrees to either side. The test for walls comes last and is
    // skipped when she is out of view.
    const bool isInView =
        isSheWithin(root, stranger.tuning.noticesWithin) || (isAhead && isSheWithin(root, SIGHT));
    if (isInView && (stranger.kind->seesThroughWalls || !isSightBlocked(root))) {
        strangerMeetHer(task, stranger);
    }
    // Asked whether or not she is in view, so an attack can rouse it with its back turned.
    if (hears(SCENE_COMBAT_ACTION_ATTACK_MASK)) {
        stranger.become(STRANGER_NOTICES);
    }
}

// --- It evades her

void strangerBackOff(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s8 RATE = 22;
    constexpr s32 FACING = 128, TURN_RIGHT = 64, TURN_LEFT = 128;
    constexpr s32 STEP = -16, VEER = 1200;
    constexpr s16 FRAMES = 18;
    GfxCoord& root = rootOf(task);
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_WALK, RATE);
        strangerAnimate(enemy, task, stranger);
        return;
    }
    strangerAnimate(enemy, task, stranger);
    const s32 turn = turnToHer(root);
    stranger.clips.lookTarget = static_cast<s16>(turn);
    if (std::abs(turn) <= FACING && stranger.clips.main.clip == STRANGER_WALK) {
        stranger.clips.blendTo(STRANGER_BACK_OFF);
        // The frames of backing off count from here, so the time spent turning doesn't shorten
        // them.
        stranger.timer = 0;
        strangerAnimate(enemy, task, stranger);
    }
    // Within FACING it halves what is left, for a soft end: 100 gives 50, then 25 if she stands
    // still. Outside, it turns left twice as fast as right.
    const s32 step = turn > FACING ? TURN_RIGHT : turn < -FACING ? -TURN_LEFT : turn >> 1;
    strangerFace(task, stranger, headingOf(root.coord) + step);
    if (stranger.clips.main.clip != STRANGER_BACK_OFF) {
        return;
    }
    strangerStep(root, stranger, STEP);
    strangerGiveWay(task, stranger);
    if (++stranger.timer > FRAMES) {
        // Ends by swinging about 105 degrees away from the side she is on: with her to the right,
        // turn is above 0 and the swing goes left.
        strangerFace(task, stranger, headingOf(root.coord) + (turn > 0 ? -VEER : VEER));
        stranger.become(STRANGER_CHASES);
    }
}

namespace {

constexpr s32 DODGE_STEP = 222, FIRST_DODGE_ANGLE = 369;
// The leap covers frames 12 to 21, both included. Ten steps of 222 make 2220 at most, less when a
// wall or a blend shortens them.
constexpr s16 LEAPS_FROM = 12, LEAPS_TO = 21, DODGE_FRAMES = 29;

/// Past her on one side, then on the other.
void _beginDodge(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s8 RATE = 12;
    constexpr s32 RIGHT_BIT = 1;
    // 0 means that no side has been chosen yet. Chance decides just once; after that the stored
    // side is flipped at each dodge.
    if (stranger.dodgeSide == 0) {
        stranger.dodgeSide = randomNext() & RIGHT_BIT ? 1 : -1;
    }
    const s32 side = stranger.dodgeSide;
    // The first dodge swings 369 wider, about 32 degrees. With a dodgeAngle of 300 it passes her
    // at 669 on one side, and the next at 300 on the other.
    const s32 angle = stranger.tuning.dodgeAngle + (stranger.dodges == 0 ? FIRST_DODGE_ANGLE : 0);
    const s32 yaw = yawTo(rootOf(task), playerActorPlace()) + side * angle;
    strangerTakeUp(enemy, task, stranger, side > 0 ? STRANGER_DODGE_RIGHT : STRANGER_DODGE_LEFT, RATE);
    stranger.body.body.radius = static_cast<u16>(stranger.kind->narrowRadius);
    strangerAnimate(enemy, task, stranger);
    // The way is fixed here as a direction of length 4096, so the leap stays straight even if she
    // moves or it turns.
    stranger.dodgeWay = {static_cast<s16>(rsin(yaw)), 0, static_cast<s16>(rcos(yaw)), 0};
    stranger.dodgeStep = DODGE_STEP;
    stranger.dodgeSide = static_cast<s8>(-side);
    stranger.dodges++;
    stranger.timer = 0;
}

} // namespace

void strangerDodge(Enemy* enemy, Task* task, StrangerWork& stranger) {
    GfxCoord& root = rootOf(task);
    if (stranger.isNew) {
        _beginDodge(enemy, task, stranger);
    }
    strangerAnimate(enemy, task, stranger);
    if (stranger.timer >= LEAPS_FROM && stranger.timer <= LEAPS_TO) {
        const s32 step = stranger.clips.isMixing ? stranger.dodgeStep / 2 : stranger.dodgeStep;
        root.coord.t[0] += stranger.dodgeWay.vx * step >> 12;
        root.coord.t[2] += stranger.dodgeWay.vz * step >> 12;
        if (strangerLeaveWalls(task, stranger)) {
            // Each frame against a wall halves the rest of the leap: 222, 111, 55 and so on.
            stranger.dodgeStep /= 2;
        }
    }
    root.composeStamp = 0;
    // The timer starts at 0, so the dodge takes 30 frames, the first included.
    if (++stranger.timer > DODGE_FRAMES) {
        stranger.restart(STRANGER_CHASES);
    }
}

// --- It circles her: runs around, slides to a halt, turns around

namespace {

constexpr s32 CIRCLE_SIDE = 1000, CIRCLE_TURN = 96; // she stays so far to its side
constexpr s16 WALL_FRAMES = 6;
constexpr s32 RUN_STEP = 40, FLINCHING_STEP = 20;

/// Faster, then a little slower, then as it is. True when it looks whether she has seen it.
bool _pace(StrangerWork& stranger) {
    constexpr s8 FAST = 23, STEADY = 18;
    constexpr s16 SPEEDS_UP = 8, SLOWS_DOWN = -1, LOOKS_FRAME = 5;
    const s8 rate = stranger.clips.rate;
    bool looks = false;
    if (stranger.rateStep == SPEEDS_UP && rate > FAST) {
        stranger.rateStep = SLOWS_DOWN;
    } else if (stranger.rateStep == SLOWS_DOWN && rate == STEADY) {
        stranger.rateStep = 0;
        stranger.timer = 1;
    } else if (stranger.rateStep == 0) {
        looks = ++stranger.timer == LOOKS_FRAME;
    }
    stranger.clips.rate = static_cast<s8>(rate + stranger.rateStep);
    return looks;
}

// mayGrab is optional: a kind without it doesn't grab from here.
bool _mayGrab(const Task* task, const StrangerWork& stranger) {
    return stranger.kind->mayGrab && stranger.kind->mayGrab(task, stranger);
}

} // namespace

void strangerCircle(Enemy* enemy, Task* task, StrangerWork& stranger) {
    GfxCoord& root = rootOf(task);
    if (stranger.isNew) {
        // Keeps the rate it came with; _pace takes it from there.
        strangerTakeUp(enemy, task, stranger, STRANGER_RUN, stranger.clips.rate);
        stranger.body.body.radius = static_cast<u16>(stranger.kind->narrowRadius);
        strangerAnimate(enemy, task, stranger);
        stranger.rateStep = 8;
        stranger.timer = stranger.counter = 0;
        // strangerTurnAround wants more than one lap before it attacks, and a hit sets the count
        // back to 0.
        stranger.laps++;
        return;
    }
    strangerAnimate(enemy, task, stranger);
    // Adds up the frames in which it had to give way. Nothing lowers the count during the run, so
    // after the first contact it creeps at a speed of 2, and on the seventh it slides.
    stranger.counter += strangerGiveWay(task, stranger);
    if (stranger.counter > WALL_FRAMES) {
        stranger.become(STRANGER_SLIDES);
    }
    const s32 turn = turnToHer(root), side = turn >= 0 ? 1 : -1;
    const s32 off = turn - side * CIRCLE_SIDE;
    // Steers so that she ends up 1000 to one side, a little less than a quarter turn. With turn
    // 1050, off is 50 and is taken whole. With 300 she is too far ahead, so it turns 96 away from
    // her and she moves to 396. With 1500 it turns 96 towards her, leaving 1404.
    const s32 step = std::abs(off) < CIRCLE_TURN    ? off
                     : std::abs(turn) < CIRCLE_SIDE ? -side * CIRCLE_TURN
                                                    : side * CIRCLE_TURN;
    strangerFace(task, stranger, headingOf(root.coord) + step);
    stranger.clips.lookTarget = static_cast<s16>(turnToHer(root));
    const s32 speed = stranger.clips.rate * 8;
    // At the steady rate of 18 this is 144 a frame, or 72 while blending. It is kept in the work
    // because strangerSlide brakes from it.
    stranger.speed = static_cast<s16>(stranger.counter ? 2 : stranger.clips.isMixing ? speed / 2 : speed);
    strangerStep(root, stranger, stranger.speed);
    if (_pace(stranger)) {
        // Asks whether she faces it, not whether it faces her: within a quarter turn of her front
        // it counts as seen.
        const bool isSeen = std::abs(playerTurnTo(root)) <= QUARTER_TURN;
        if (!isSeen && _mayGrab(task, stranger)) {
            stranger.become(STRANGER_ATTACKS);
        } else if (isSeen || stranger.kind->mayGrab) {
            stranger.restart(STRANGER_SLIDES);
        }
    }
    strangerCoolDown(stranger);
}

void strangerSlide(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s8 RATE = 30;
    constexpr s32 TURN = 64;
    constexpr s16 BRAKES = 10;
    if (stranger.isNew) {
        strangerAppear(enemy, task, stranger);
        stranger.clips.blendTo(STRANGER_SLIDE);
        stranger.clips.rate = RATE;
        stranger.clips.look = 0;
    }
    strangerTurnToHer(task, stranger, TURN);
    strangerGiveWay(task, stranger);
    strangerStep(rootOf(task), stranger, stranger.speed);
    // From 144 it takes 15 frames to lose all speed, each step being made before the braking. If
    // the clip ends sooner, the slide does too.
    stranger.speed = std::max<s16>(static_cast<s16>(stranger.speed - BRAKES), 0);
    strangerAnimate(enemy, task, stranger);
    if (stranger.clips.hasEnded() || stranger.speed == 0) {
        stranger.become(STRANGER_TURNS_AROUND);
    }
}

/// Twice as far as it takes to face her.
void strangerTurnAround(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 TURN = 137, CLOSE = 900;
    GfxCoord& root = rootOf(task);
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_RUN);
        stranger.clips.lookTarget = 0;
        strangerAnimate(enemy, task, stranger);
        const s32 yaw = headingOf(root.coord);
        stranger.yaw = static_cast<s16>(yaw);
        // Overshoots on purpose: with her 500 to the right it turns by 1000, which leaves her 500
        // to the left if neither moves, so the next circle goes the other way round.
        stranger.targetYaw = static_cast<s16>(yaw + 2 * turnToHer(root));
        return;
    }
    strangerAnimate(enemy, task, stranger);
    // An exact match is sure to come, since yaw is kept as a number of its own and the last
    // clamped step is just what is left. 1000 takes seven steps of 137 and one of 41.
    if (stranger.yaw == stranger.targetYaw) {
        const bool isClose = stranger.laps > 1 && isSheWithin(root, CLOSE);
        if (isClose && _mayGrab(task, stranger)) {
            stranger.become(STRANGER_ATTACKS);
        } else if (!isClose || stranger.kind->mayGrab) {
            stranger.become(STRANGER_CIRCLES);
        }
    }
    const s32 left = stranger.targetYaw - stranger.yaw;
    stranger.yaw = static_cast<s16>(stranger.yaw + std::clamp(left, -TURN, TURN));
    strangerFace(task, stranger, stranger.yaw);
    strangerRun(root, stranger, RUN_STEP, FLINCHING_STEP);
    strangerGiveWay(task, stranger);
    strangerCoolDown(stranger);
}

// --- It falls, lies and rises

namespace {

// The clip is the only record of which way it fell, so states that lie must keep to clips of the
// same side until it rises.
bool _liesOnFace(const StrangerWork& stranger) {
    return stranger.isInClip(STRANGER_DOWN_ON_FACE, STRANGER_AGAIN_ON_FACE, STRANGER_TWITCH_ON_FACE);
}

// The body meets the walls for the length of the fall; _endFall turns that off again. `isHeard`
// merely allows the alert, which also needs a fatal blow: hp below 0, or exactly 0 for kinds with
// isHeardAtZero.
void _beginFall(Enemy* enemy, Task* task, StrangerWork& stranger, bool isHeard) {
    strangerAppear(enemy, task, stranger);
    stranger.clips.rate = ANIMATION_RATE_ONE;
    stranger.clips.look = stranger.clips.lookTarget = 0;
    setGridOn(stranger.body.body, true);
    if (isHeard && (enemy->hp < 0 || (enemy->hp == 0 && stranger.kind->isHeardAtZero))) {
        sceneSetEnemyAlert(1);
    }
}

void _slideOn(Enemy* enemy, Task* task, StrangerWork& stranger) {
    strangerAnimate(enemy, task, stranger);
    pushOffWalls(rootOf(task), stranger.body);
    strangerLeaveWalls(task, stranger);
    // The walls may have moved the root, so its composed matrix has to be built anew.
    rootOf(task).composeStamp = 0;
}

// Death comes before the stun: a dead one burns even when the buildup flag is set. Without either
// it lies.
void _endFall(const Enemy* enemy, StrangerWork& stranger) {
    setGridOn(stranger.body.body, false);
    stranger.become(enemy->hp <= 0                                  ? STRANGER_BURNS
                    : enemy->reactionFlags & ENEMY_REACTION_BUILDUP ? STRANGER_IS_STUNNED
                                                                    : STRANGER_LIES);
}

// A kind without diesUnheard is heard.
bool _isHeardFalling(const StrangerWork& stranger) {
    const auto diesUnheard = stranger.kind->diesUnheard;
    return !diesUnheard || !diesUnheard(stranger);
}

// The second fall plays a single clip on the spot and is always open to the alert, without asking
// diesUnheard.
void _fallAgain(Enemy* enemy, Task* task, StrangerWork& stranger, StrangerClip clip) {
    if (stranger.isNew) {
        _beginFall(enemy, task, stranger, true);
        stranger.clips.restart(clip);
    }
    _slideOn(enemy, task, stranger);
    if (stranger.clips.hasEnded()) {
        _endFall(enemy, stranger);
    }
}

void _rise(Enemy* enemy, Task* task, StrangerWork& stranger, StrangerClip clip) {
    if (stranger.isNew) {
        strangerAppear(enemy, task, stranger);
        stranger.clips.restart(clip);
        stranger.clips.rate = stranger.pace;
        stranger.clips.look = stranger.clips.lookTarget = 0;
    }
    strangerAnimate(enemy, task, stranger);
    if (stranger.clips.hasEnded()) {
        stranger.become(STRANGER_CHASES);
    }
}

} // namespace

// Two clips make up this fall: STRANGER_FALL, in which it is thrown 87 back a frame, then
// STRANGER_DOWN, in which it no longer steps by itself. The state ends with the second.
void strangerFall(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 STEP = -87;
    ClipMixerState& clips = stranger.clips;
    if (stranger.isNew) {
        _beginFall(enemy, task, stranger, _isHeardFalling(stranger));
        clips.blendTo(STRANGER_FALL);
        clips.isMixing = false;
    }
    if (clips.main.clip == STRANGER_FALL) {
        strangerStep(rootOf(task), stranger, STEP);
    }
    _slideOn(enemy, task, stranger);
    if (clips.main.clip == STRANGER_FALL && clips.hasEnded()) {
        clips.restart(STRANGER_DOWN);
        // Animates once more so that this frame already takes its pose from the new clip.
        strangerAnimate(enemy, task, stranger);
    }
    if (clips.main.clip == STRANGER_DOWN && clips.hasEnded()) {
        _endFall(enemy, stranger);
    }
}

void strangerFallOnFace(Enemy* enemy, Task* task, StrangerWork& stranger) {
    if (stranger.isNew) {
        _beginFall(enemy, task, stranger, _isHeardFalling(stranger));
        stranger.clips.blendTo(STRANGER_DOWN_ON_FACE);
        stranger.clips.isMixing = false;
    }
    _slideOn(enemy, task, stranger);
    if (stranger.clips.hasEnded()) {
        _endFall(enemy, stranger);
    }
}

void strangerFallAgain(Enemy* enemy, Task* task, StrangerWork& stranger) {
    _fallAgain(enemy, task, stranger, STRANGER_DOWN);
}
void strangerFallAgainOnFace(Enemy* enemy, Task* task, StrangerWork& stranger) {
    _fallAgain(enemy, task, stranger, STRANGER_AGAIN_ON_FACE);
}

// Plays the clip to and fro with fading strength. The rate halves at each call, and where it would
// reach 1 or -1 it starts again at full rate the other way: 8 goes to 4, 2, then
// -ANIMATION_RATE_ONE. A rate of 0 would stay at 0.
void strangerShiver(StrangerWork& stranger) {
    s8& rate = stranger.clips.rate;
    rate = static_cast<s8>(rate / 2);
    rate = rate == 1 ? -ANIMATION_RATE_ONE : rate == -1 ? ANIMATION_RATE_ONE : rate;
}

void strangerStunned(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 LYING_POSE = 6, LYING_POSE_ON_FACE = 9;
    ClipMixerState& clips = stranger.clips;
    if (stranger.isNew) {
        strangerAppear(enemy, task, stranger);
        // Read before the restart below replaces the clip. The twitch for its face is itself one
        // that _liesOnFace knows, so strangerLie can still tell the side afterwards.
        const bool isOnFace = _liesOnFace(stranger);
        const s32 pose = isOnFace ? LYING_POSE_ON_FACE : LYING_POSE;
        clips.restart(isOnFace ? STRANGER_TWITCH_ON_FACE : STRANGER_TWITCH);
        clips.rate = ANIMATION_RATE_ONE;
        do { // it lies already
            strangerAnimate(enemy, task, stranger);
        } while (clipPose(clips.main.context) < pose && !clips.hasEnded() && !clips.hasLooped());
        // Starting rate for strangerShiver, which halves it from the next frame on.
        clips.rate = 2 * ANIMATION_RATE_ONE;
        return;
    }
    rootOf(task).composeStamp = 0;
    strangerShiver(stranger);
    strangerAnimate(enemy, task, stranger);
    // A dead one also goes through STRANGER_LIES, which sends it on to burn.
    if (isStunOver(enemy) || enemy->hp <= 0) {
        stranger.become(STRANGER_LIES);
    }
}

void strangerLie(Enemy* enemy, Task* task, StrangerWork& stranger) {
    const StrangerKind& kind = *stranger.kind;
    if (stranger.isNew) {
        setBodyOn(stranger.strike.body, false); // a script may lay it down in the middle of a blow
        // liesLonger is a bit mask for the random part. With 31 and a liesFor of 40 the timer
        // starts between 39 and 70, and since it must fall below 0, it lies for 40 to 71 frames
        // after this one.
        stranger.timer = static_cast<s16>((randomNext() & kind.liesLonger) + stranger.tuning.liesFor - 1);
    } else if (stranger.timer >= 0) {
        // Stops at -1, so one that staysDown can wait without end and rises as soon as that is
        // cleared.
        stranger.timer--;
    }
    if (enemy->hp <= 0) {
        stranger.become(STRANGER_BURNS);
    } else if (stranger.timer < 0 && !stranger.staysDown) {
        stranger.become(_liesOnFace(stranger) ? STRANGER_RISES_FROM_FACE : STRANGER_RISES);
    }
    if (!kind.liesStill) {
        strangerAnimate(enemy, task, stranger);
    }
}

/// The timer goes on from where it lay: however late a blow comes, it falls again.
void strangerRise(Enemy* enemy, Task* task, StrangerWork& stranger) {
    _rise(enemy, task, stranger, STRANGER_RISE);
}

void strangerRiseFromFace(Enemy* enemy, Task* task, StrangerWork& stranger) {
    // Counts from 1, unlike the rise from its back, so here the limit risesFor[1] in strangerFell
    // does run out: a later blow topples it afresh.
    stranger.timer = static_cast<s16>(stranger.isNew ? 1 : stranger.timer + 1);
    _rise(enemy, task, stranger, STRANGER_RISE_FROM_FACE);
}

} // namespace stranger
