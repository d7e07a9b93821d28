// How a chaser fights: it patrols, circles her, winds up, leaps and catches; and how it lies when it fell.
#include "gameplay/light/lights.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "shared/creatures/desert_chaser/desert_chaser.h"
#include "shared/kit/joints.h"
#include "shared/moves/senses.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace desert_chaser {

namespace {

constexpr s16 LYING_POSE = 12; // of the stun's clip

constexpr s16 TURN_FRAMES = 30;
constexpr s32 TURN_ALIGNED = 32, TURN_ALIGNED_RIGHT = 128;

constexpr s16 WALK_PROBE = 620, LUNGE_PROBE = 800;
// STUCK_FRAMES counts only frames in which _walk was pushed back while on course.
constexpr s32 WALK_STEP = 20, WAYPOINT_RADIUS = 160, STUCK_FRAMES = 20;
constexpr u32 LOOK_INTERVAL = 15; // each looks in a frame of its own

constexpr s32 LUNGE_STEP = 200, LUNGE_STEP_AT_WALL = 85;
// Just over 135 degrees away from straight ahead.
constexpr s32 BEHIND = 1537;
constexpr s16 AIMED_FRAMES = 14;
// Upper limit that chaserThrow puts on the lunge distance it leaves behind.
constexpr s16 LUNGE_DISTANCE_MAX = 4000;

void _turnBy(GfxCoord& root, s32 turn) {
    faceYaw(root, headingOf(root.coord) + turn);
}

/// Moves it ahead on the level, also while the game holds its actors.
void _slide(GfxCoord& root, s32 distance) {
    // The matrix's third column is the forward direction in 4096ths, hence the shift.
    root.coord.t[0] += root.coord.m[0][2] * distance >> 12;
    root.coord.t[2] += root.coord.m[2][2] * distance >> 12;
}

// Spreads the costly looking about over 15 frames. The key shifted by 12 has to be 0 to 14, or the
// chaser's turn would not come.
bool _looksNow(const Enemy* enemy) {
    return gDisplayState.animFrame % LOOK_INTERVAL == static_cast<u32>(enemy->placeKey >> 12);
}

// The result is narrowed to 16 bits, so the point must lie within that range.
SVECTOR _ahead(const GfxCoord& root, s32 yaw, s32 distance) {
    return {static_cast<s16>(root.coord.t[0] + (rsin(yaw) * distance >> 12)), 0,
            static_cast<s16>(root.coord.t[2] + (rcos(yaw) * distance >> 12)), 0};
}

VECTOR3 _waypoint(const ChaserWork& chaser) {
    const SVECTOR& point = chaser.waypoints[chaser.waypoint];
    return {point.vx, 0, point.vz};
}
// A chaser that is stuck counts as having arrived, so that it takes the next point instead of
// pushing at the wall.
bool _isPast(const GfxCoord& root, const ChaserWork& chaser) {
    return groundDistanceTo(root, _waypoint(chaser)) < WAYPOINT_RADIUS || chaser.timer > STUCK_FRAMES;
}

/// One step of a walk. Somebody who faces his way and is pushed back by a wall is stuck.
void _walk(GfxCoord& root, ChaserWork& chaser, s32 offCourse, s32 facing) {
    // It stands still while a flinch is mixed in.
    if (!chaser.clips.isMixing) {
        stepForward(root, WALK_STEP);
    }
    stepAside(root, chaser.front);
    // pushOffWalls has to stay the first operand: it does the pushing, and must run even when the
    // chaser is off course. The timer isn't cleared by a free frame, only by the next waypoint.
    if (pushOffWalls(root, chaser.feet) && std::abs(offCourse) < facing) {
        chaser.timer++;
    }
    root.composeStamp = 0;
}

} // namespace

void chaserHide(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (chaser.isNew) {
        setLockable(enemy, false);
        setGridOn(chaser.feet.body, false);
        task->extra.tmd->flags |= TMD_HIDDEN;
    }
}

// --- It has fallen

bool chaserLieOn(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (chaser.isNew) {
        // Up to 15 random frames on top, so that several fallen chasers don't rise in step.
        chaser.timer = static_cast<s16>((randomNext() & 15) + chaser.tuning.liesFor);
    }
    chaserAnimate(enemy, task, chaser);
    // The first call counts down too: from 30 it is the 31st call that returns true.
    return --chaser.timer < 0;
}

// The order is the priority: death before stun, and stun before what the caller wanted.
s16 chaserAfterFall(const Enemy* enemy, ChaserState otherwise) {
    return enemy->hp <= 0                                  ? CHASER_DIES
           : enemy->reactionFlags & ENEMY_REACTION_BUILDUP ? CHASER_IS_STUNNED
                                                           : otherwise;
}

// Holds it in the lying part of the stun clip, playing back and forth there, until the stun is
// over.
void chaserStunned(Enemy* enemy, Task* task, ChaserWork& chaser) {
    ClipMixerState& clips = chaser.clips;
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_STUN);
        clips.restart(CHASER_STUN);
        clips.rate = ANIMATION_RATE_ONE;
        // Winds the clip forward to the lying pose within a single frame. The two other conditions
        // stop the loop if that pose is never met.
        do { // it lies already
            chaserAnimate(enemy, task, chaser);
        } while (clipPose(clips.main.context) != LYING_POSE && !clips.hasEnded() && !clips.hasLooped());
        clips.rate = 2 * ANIMATION_RATE_ONE;
        return;
    }
    rootOf(task).composeStamp = 0;
    // It twitches.
    const s32 rate = clips.rate / 2;
    // The rate is halved each frame. When it would reach 1 it jumps to full speed backwards, and
    // when it would reach -1 to full speed forwards, so each jerk starts fast and dies away.
    clips.rate = static_cast<s8>(rate == 1 ? -ANIMATION_RATE_ONE : rate == -1 ? ANIMATION_RATE_ONE : rate);
    chaserAnimate(enemy, task, chaser);
    if (isStunOver(enemy)) {
        chaser.become(CHASER_RISES);
    }
}

namespace {

/// True when the clip is over.
bool _fall(Enemy* enemy, Task* task, ChaserWork& chaser, ChaserClip clip, s8 rate) {
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, clip);
        chaser.clips.rate = rate;
        chaser.clips.lookTarget = 0;
        // A fatal fall alerts the scene as it starts, not when the body has come to rest.
        if (enemy->hp <= 0) {
            sceneSetEnemyAlert(1);
        }
    }
    chaserAnimate(enemy, task, chaser);
    return chaser.clips.hasEnded();
}

} // namespace

// After a stagger it rises directly, while after a knock-down it lies for a time first.
void chaserStagger(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (_fall(enemy, task, chaser, CHASER_STAGGER, ANIMATION_RATE_ONE)) {
        chaser.become(chaserAfterFall(enemy, CHASER_RISES));
    }
}

// For death by damage over time while standing. It can't be locked on to from the first frame of
// the fall.
void chaserCollapse(Enemy* enemy, Task* task, ChaserWork& chaser) {
    const bool isOver = _fall(enemy, task, chaser, CHASER_DEATH, ANIMATION_RATE_ONE);
    setLockable(enemy, false);
    if (isOver) {
        chaser.become(CHASER_DIES);
    }
}

void chaserKnockDown(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (chaser.isNew) {
        // Sets the look itself straight, where _fall only sets the target.
        chaser.clips.look = 0;
    }
    // _isOpen reads this timer to tell when the falling chaser takes double damage.
    chaser.timer++;
    if (_fall(enemy, task, chaser, CHASER_KNOCK_DOWN, chaser.pace)) {
        chaser.become(chaserAfterFall(enemy, CHASER_LIES));
    }
}

// Running into a wall hurts it and knocks it over. The damage is dealt once, in the first frame.
void chaserMeetWall(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_KNOCK_DOWN);
        chaserAnimate(enemy, task, chaser);
        enemySound(enemy, CHASER_SOUND_WALL, rootOf(task));
        hurtEnemy(enemy, CHASER_WALL_DAMAGE);
        // The wall alone can't kill: hp is put back to 1, and the sound of the light hit is left
        // out.
        if (enemy->hp <= 0) {
            enemy->hp = 1;
        } else {
            enemySound(enemy, CHASER_SOUND_LIGHT_HIT, rootOf(task));
        }
    }
    chaserStand(task, chaser);
    chaserAnimate(enemy, task, chaser);
    if (chaser.clips.hasEnded()) {
        chaser.become(chaserAfterFall(enemy, CHASER_LIES));
    }
}

// --- It turns towards her

namespace {

void _beginTurn(Enemy* enemy, Task* task, ChaserWork& chaser, ChaserClip clip) {
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, clip);
        chaser.clips.rate = ANIMATION_RATE_ONE;
        chaser.timer = 0;
    }
    // Already 1 in the first frame, which _turnOn relies on for its division.
    chaser.timer++;
    chaserAnimate(enemy, task, chaser);
}

/// Its share of what is left. Whoever takes too long turns away again.
void _turnOn(GfxCoord& root, const ChaserWork& chaser, s32 turn) {
    // With 580 left at timer 1 it turns 580 / 29 = 20. At timer 29 it takes all that is left, and
    // at 30 the divisor would be zero, hence the replacement by 1.
    const s32 framesLeft = TURN_FRAMES - chaser.timer;
    _turnBy(root, turn / (framesLeft ? framesLeft : 1));
}

// Ends when she is nearly ahead or the clip runs out. The new pursuit measures the angle again and
// may order another turn.
void _endTurn(ChaserWork& chaser, s32 turn, s32 aligned) {
    if (std::abs(turn) < aligned || chaser.clips.hasEnded()) {
        chaser.become(CHASER_PURSUES);
    }
}

} // namespace

void chaserTurnRight(Enemy* enemy, Task* task, ChaserWork& chaser) {
    GfxCoord& root = rootOf(task);
    _beginTurn(enemy, task, chaser, CHASER_TURN_RIGHT);
    s32 turn = turnToHer(root);
    // Keeps it turning to the right when she is far round on the left: -1500 becomes 548.
    turn += turn < -QUARTER_TURN ? HALF_TURN : 0;
    chaser.clips.lookTarget = static_cast<s16>(turn);
    _turnOn(root, chaser, turn);
    _slide(root, -26);
    stepForward(root, -8);
    _endTurn(chaser, turn, TURN_ALIGNED_RIGHT);
}

void chaserTurnLeft(Enemy* enemy, Task* task, ChaserWork& chaser) {
    GfxCoord& root = rootOf(task);
    _beginTurn(enemy, task, chaser, CHASER_TURN_LEFT);
    s32 turn = turnToHer(root);
    // The mirror of the right turn: 1500 becomes -548, so it goes on to the left.
    turn -= turn > QUARTER_TURN ? HALF_TURN : 0;
    chaser.clips.lookTarget = static_cast<s16>(turn);
    _turnOn(root, chaser, turn);
    _slide(root, 26);
    stepForward(root, -8);
    pushOffWalls(root, chaser.feet);
    _endTurn(chaser, turn, TURN_ALIGNED);
}

// --- It walks

void chaserWalkRound(Enemy* enemy, Task* task, ChaserWork& chaser) {
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_WALK);
        chaserAnimate(enemy, task, chaser);
        chaserAnimate(enemy, task, chaser);
        chaser.timer = 0;
        chaserProbe(chaser, WALK_PROBE);
    }
    // There are two waypoints, 0 and 1, and it goes to and fro between them.
    if (_isPast(root, chaser)) {
        chaser.waypoint ^= 1;
        chaser.timer = 0;
    }
    chaserAnimate(enemy, task, chaser);
    // At most 16 a frame, so a bend of 160 takes ten frames. The look follows the full angle, and
    // the waist only the step.
    const s32 turn = turnTo(root, _waypoint(chaser)), step = std::clamp(turn, -16, 16);
    chaser.clips.lookTarget = static_cast<s16>(turn);
    chaser.clips.waistTarget = static_cast<s16>(step);
    _turnBy(root, step);
    _walk(root, chaser, turn, 128);
}

// It sees twice as far within 67.5 degrees of straight ahead as to the sides and behind.
bool chaserNotices(const GfxCoord& root) {
    const bool isAhead = std::abs(turnToHer(root)) < 768;
    return isSheWithin(root, isAhead ? 4000 : 2000);
}

void chaserPatrol(Enemy* enemy, Task* task, ChaserWork& chaser) {
    const GfxCoord& root = rootOf(task);
    chaserWalkRound(enemy, task, chaser);
    // With something in between it neither sees nor hears her.
    if (isSightBlocked(root)) {
        return;
    }
    if (_looksNow(enemy) && chaserNotices(root)) {
        sceneEngageBattle();
        chaser.become(CHASER_ROAMS);
    }
    // Noise is noticed in any frame, while looking waits for the chaser's own frame.
    if (hears(SCENE_COMBAT_ACTION_NOISE)) {
        chaser.become(CHASER_ROAMS);
    }
}

namespace {

/// Leads it in a zigzag about her.
void _chooseWaypoint(const Task* task, ChaserWork& chaser) {
    // The first point lies 1000 away, well to one side of her. Later ones lie 2000 away, 750 to
    // one side for waypoint 0 and to the other for waypoint 1, so it nears her in a zigzag. Only
    // the current waypoint is rewritten.
    const GfxCoord& root = rootOf(task);
    const s32 toHer = yawTo(root, playerActorPlace());
    chaser.waypoints[chaser.waypoint] = chaser.isNew
                                            ? _ahead(root, toHer + 1000, 1000)
                                            : _ahead(root, toHer + (chaser.waypoint ? -750 : 750), 2000);
}

// When the point is nearly behind it and she is on the other side, it turns the long way so as to
// pass her with its front. With turn 1800 and look -500 the result is -2296, which the caller
// limits to -32.
s32 _roamingTurn(s32 turn, s32 look) {
    const bool goesTheLongWay = std::abs(turn) >= 1537 && std::abs(look) >= 257 && (turn < 0) != (look < 0);
    return !goesTheLongWay ? turn : turn < 0 ? turn + FULL_TURN : turn - FULL_TURN;
}

} // namespace

bool chaserIsUnseen(const GfxCoord& root) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const VECTOR3 heroine = playerActorPlace();
    const s32 toIt = ratan2(root.coord.t[0] - heroine.vx, root.coord.t[2] - heroine.vz);
    const s32 facing = player ? headingOf(modelObjectFrameOf(player)->coord) : 0;
    return std::abs(toIt - facing) > 1536;
}

// Eager when she is within 1500, or when it has strolled for over 450 frames, she is within 8000
// and it roughly faces its waypoint.
bool chaserIsEager(const GfxCoord& root, const ChaserWork& chaser) {
    const bool isTired =
        chaser.counter > 450 && isSheWithin(root, 8000) && std::abs(turnTo(root, _waypoint(chaser))) <= 768;
    return isTired || isSheWithin(root, 1500);
}

// The walk shared by strolling states, with the choice of points left to the caller. The first
// frame only sets up: timer, counter and waypoint must be zero before choose runs, since it writes
// to the current waypoint.
void chaserStroll(Enemy* enemy, Task* task, ChaserWork& chaser, ChaserWaypointFunc choose) {
    GfxCoord& root = rootOf(task);
    const s32 look = turnToHer(root);
    chaser.clips.lookTarget = static_cast<s16>(look);
    if (chaser.isNew) {
        // Carried across chaserTakeUp, so the bend of the waist continues from the state before.
        const s16 waist = chaser.clips.waistTarget;
        chaserTakeUp(enemy, task, chaser, CHASER_WALK);
        chaser.clips.waistTarget = waist;
        chaserAnimate(enemy, task, chaser);
        chaserAnimate(enemy, task, chaser);
        chaser.timer = chaser.counter = chaser.waypoint = 0;
        choose(task, chaser);
        chaserProbe(chaser, WALK_PROBE);
        return;
    }
    // Frames spent in this stroll, which chaserRoam and chaserIsEager measure their patience by.
    chaser.counter++;
    if (_isPast(root, chaser)) {
        // Switched before choose is called, so that the new point goes into the other slot.
        chaser.waypoint ^= 1;
        chaser.timer = 0;
        choose(task, chaser);
    }
    chaserAnimate(enemy, task, chaser);
    const s32 turn = turnTo(root, _waypoint(chaser)), step = std::clamp(_roamingTurn(turn, look), -32, 32);
    // The waist bends sixteen times the step, at most 512 to either side.
    chaser.clips.waistTarget = static_cast<s16>(step * 16);
    _turnBy(root, step);
    _walk(root, chaser, turn, 32);
}

void chaserZigzag(Enemy* enemy, Task* task, ChaserWork& chaser) {
    chaserStroll(enemy, task, chaser, _chooseWaypoint);
}

void chaserRoam(Enemy* enemy, Task* task, ChaserWork& chaser) {
    const GfxCoord& root = rootOf(task);
    chaserZigzag(enemy, task, chaser);
    if (chaser.isNew || chaser.holdOff > 0) {
        return;
    }
    // It attacks only after roaming for its set time, with a clear sight and in its own looking
    // frame.
    const bool isLooking =
        !isSightBlocked(root) && chaser.counter > chaser.tuning.roamsFor && _looksNow(enemy);
    // Any of three reasons will do: it is eager, it is behind her, or its lock mask is empty.
    if (isLooking &&
        (chaserIsEager(root, chaser) || chaserIsUnseen(root) || !worldTargetGetActorLockMask(&enemy->node))) {
        chaser.become(CHASER_PURSUES);
    }
    // This sound starts the pursuit even if the sight is blocked or the roaming time isn't up.
    if (hears(SCENE_COMBAT_ACTION_CY_ACTIVE)) {
        chaser.become(CHASER_PURSUES);
    }
}

// --- It leaps at her

namespace {

// A puff for each hand and foot, at the pose of the lunge clip given first.
constexpr struct {
    s16 pose;
    CueDust dust;
} _gLungeDust[] = {
    {5, {CHASER_RIGHT_HAND, {0, 700, 0, 0}, 0x80004300}},
    {8, {CHASER_LEFT_HAND, {0, 700, 0, 0}, 0x80003500}},
    {10, {CHASER_RIGHT_FOOT, {0, 600, 0, 0}, 0x80005A00}},
    {13, {CHASER_LEFT_FOOT, {0, 600, 0, 0}, 0x80004800}},
};

// Takes aim, tells the others and starts the wind-up. If she is more than 768 to either side, a
// turn replaces the pursuit, which begins anew after it.
void _beginPursuit(Enemy* enemy, Task* task, ChaserWork& chaser) {
    const GfxCoord& root = rootOf(task);
    const s32 turn = turnToHer(root);
    chaserTakeUp(enemy, task, chaser, CHASER_WINDUP);
    chaserAnimate(enemy, task, chaser);
    chaserProbe(chaser, LUNGE_PROBE);
    chaser.timer = chaser.counter = chaser.lungeDistance = 0;
    chaser.clips.lookTarget = 0;
    chaser.aim = playerActorPlace();
    chaserTellAll(CHASER_COMMAND_PURSUIT);
    if (turn > 768) {
        chaser.become(CHASER_TURNS_RIGHT);
    } else if (turn <= -769) {
        chaser.become(CHASER_TURNS_LEFT);
    }
}

/// A wall ahead fells it, but over an edge it falls.
void _meetWall(const GfxCoord& root, ChaserWork& chaser, const SVECTOR& push) {
    // The push points away from the wall, so a push nearly opposite to the heading means the wall
    // is ahead.
    const s32 heading = headingOf(root.coord);
    const bool isAhead = std::abs(yawDifference(heading, ratan2(push.vx, push.vz))) >= BEHIND;
    // A push of 60 units or less is just a graze: (36, 48) gives 1296 + 2304 = 3600 and is
    // ignored.
    if (!isAhead || push.vx * push.vx + push.vz * push.vz <= 3600) {
        return;
    }
    const ChaserBuild& build = *chaser.build;
    const VECTOR3 place = placeOf(root.coord);
    if (!build.isAtEdge || !build.isAtEdge(place)) {
        chaser.become(CHASER_MEETS_WALL);
    } else {
        chaser.become(build.leadsOverEdge(place, heading) ? CHASER_FALLS_OFF : CHASER_ENDS_LUNGE);
    }
}

void _windUp(Task* task, ChaserWork& chaser, s32 turn) {
    GfxCoord& root = rootOf(task);
    // Turns towards the stored aim, not towards where she is now.
    _turnBy(root, std::clamp(turnTo(root, chaser.aim), -64, 64));
    const bool isReady = ++chaser.counter > chaser.tuning.windsUpFor;
    // It leaps once the wind-up has lasted long enough and she is nearly ahead. The end of the
    // clip forces the leap even if she isn't.
    if (isReady && (std::abs(turn) < 128 || chaser.clips.hasEnded())) {
        // The running clip is the mark of a lunge: chaserPursue tests for it, so the rush itself
        // starts with the next frame.
        chaser.clips.restart(CHASER_LUNGE);
        worldCoordPlaySound(&root, CHASER_SOUND_LUNGE);
        if (chaser.build->callsOthers) {
            chaserTellAll(CHASER_COMMAND_ATTACK);
        }
    } else if (chaser.counter <= AIMED_FRAMES || std::abs(turn) >= 129) {
        chaser.aim = playerActorPlace(); // whoever steps aside later is missed
    }
}

} // namespace

void chaserRushOn(Task* task, ChaserWork& chaser, s32 step) {
    stepForward(rootOf(task), step);
    // chaserCatch decides by this sum whether she is thrown or only pushed back.
    chaser.lungeDistance = static_cast<s16>(chaser.lungeDistance + step);
    for (const auto& [pose, dust] : _gLungeDust) {
        if (clipPose(chaser.clips.main.context) == pose) {
            spawnDust(task, dust);
        }
    }
}

// Winding up and lunging are one state, told apart by the clip. Walls come first, then touching
// and catching her, then passing her, and the step ahead is last.
void chaserPursue(Enemy* enemy, Task* task, ChaserWork& chaser) {
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        _beginPursuit(enemy, task, chaser);
        return;
    }
    const bool isLunging = chaser.clips.main.clip == CHASER_LUNGE;
    // Counts frames of the lunge only, so for the first ten of them a wall doesn't stop it.
    chaser.timer += isLunging;
    SVECTOR push;
    if (pushOffWalls(root, chaser.feet, &push) && chaser.timer > 10) {
        _meetWall(root, chaser, push);
    }
    // Called in the wind-up too, because it also keeps the two bodies apart; touching her matters
    // only in a lunge.
    const bool isTouched = stepAside(root, chaser.front) == TOUCHED_HEROINE;
    const bool isCaught = isLunging && isTouched && chaserTryCatch(enemy, task, chaser);
    const s32 turn = turnToHer(root);
    // The state is tested again so that a wall met above in the same frame isn't overruled by
    // having passed her.
    if (isLunging && !isCaught && std::abs(turn) >= BEHIND && chaser.state == CHASER_PURSUES) {
        chaser.become(CHASER_ENDS_LUNGE);
    }
    root.composeStamp = 0;
    chaserAnimate(enemy, task, chaser);
    if (isLunging) {
        // Near a wall it covers 85 instead of 200 a frame, and the lunge distance grows as slowly.
        chaserRushOn(task, chaser, chaserProbeTouches(chaser) ? LUNGE_STEP_AT_WALL : LUNGE_STEP);
    } else {
        _windUp(task, chaser, turn);
    }
}

// --- It has her

void chaserThrow(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s32 THROW_SPEED = 133, SOUND_SHE_IS_STRUCK = 7;
    static constexpr CueDust LANDS = {1, {}, 0x80003A00};
    static_assert(CHASER_BACK == 1);
    const GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_THROW);
        chaserAnimate(enemy, task, chaser);
        // Restarts the hold's frame count together with the push, since the slide and the edge
        // test both go by it.
        chaser.hold.frames = chaser.timer = 0;
        chaser.lungeDistance = std::min(chaser.lungeDistance, LUNGE_DISTANCE_MAX);
        // She flies the way the chaser is heading. The hold's own _slide spends this push frame by
        // frame.
        chaser.hold.push.displacement = {root.coord.m[0][2] * THROW_SPEED >> 12, 0,
                                         root.coord.m[2][2] * THROW_SPEED >> 12, 0};
        worldCoordPlaySound(&root, SOUND_SHE_IS_STRUCK);
        padScriptSpawnVariableMotorRamp(8, 255, 8);
    }
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // The landing. If she went over the edge, collision is disabled by now, and there is neither
    // thud nor dust.
    if (++chaser.timer == 15 && player &&
        chaser.hold.push.collisionRequests == PLAYER_ACTOR_WORLD_COLLISION_ENABLE) {
        enemySound(enemy, CHASER_SOUND_THROWN, root);
        spawnDust(player, LANDS);
    }
    chaserAnimate(enemy, task, chaser);
    if (chaser.clips.hasEnded()) {
        chaser.become(CHASER_LEAPS_BACK);
    }
}

// The blow after a short lunge. She is pushed from the chaser towards her own place, not along its
// heading, and _pushBack uses the push only in the first frames.
void chaserCloseCatch(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s32 PUSH_SPEED = 32;
    const GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_THROW);
        chaser.hold.frames = chaser.timer = 0;
        const s32 yaw = yawTo(root, playerActorPlace());
        chaser.hold.push.displacement = {rsin(yaw) * PUSH_SPEED >> 12, 0, rcos(yaw) * PUSH_SPEED >> 12, 0};
        chaserProbe(chaser, LUNGE_PROBE);
        padScriptSpawnVariableMotorRamp(3, 255, 8);
    }
    chaser.timer++;
    chaserAnimate(enemy, task, chaser);
    if (chaser.clips.hasEnded()) {
        // Leaps back only if she is still close; otherwise it has room enough and roams.
        chaser.become(isSheWithin(root, 2000) ? CHASER_LEAPS_BACK : CHASER_ROAMS);
    }
}

// Lets the steering clip run until the chaser touches somebody or comes within the build's
// distance of her. A hit ends it as well, through _wakeUp or _fell.
void chaserSteer(Enemy* enemy, Task* task, ChaserWork& chaser) {
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_STEER);
        chaser.clips.restart(CHASER_STEER);
        chaserAnimate(enemy, task, chaser);
    }
    chaserAnimate(enemy, task, chaser);
    // The rear is tried only when the front touched nobody.
    const bool isTouched =
        stepAside(root, chaser.front) != TOUCHED_NOBODY || stepAside(root, chaser.rear) != TOUCHED_NOBODY;
    if (isTouched || isSheWithin(root, chaser.build->steersUntil)) {
        chaser.become(CHASER_RESUMES);
    }
    root.composeStamp = 0;
}

} // namespace desert_chaser
