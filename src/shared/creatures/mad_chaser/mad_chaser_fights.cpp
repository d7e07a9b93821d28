// How mad chasers fight: they walk at whoever is nearest, faster from afar, and leap; they cry for the
// others; and what hits do to them. Replays count the random numbers: each is drawn only where it stands.
#include "gameplay/scenes/scene.h"
#include "main/memory/random.h"
#include "shared/creatures/mad_chaser/mad_chaser.h"
#include "shared/hits/death.h"
#include "shared/kit/joints.h"

#include <algorithm>
#include <cstdlib>

namespace mad_chaser {

namespace {

// Runs the fighting actions, one call a frame, with chaser.step as the place within an action.
// After its first hit it hesitates, cries, walks and leaps, then walks again or, when it missed,
// lurks. Hits are read after the action, so isHit and answer come from the frame before;
// _answersHit turns them into an action by this table. mayNotPause is set in stretches that must
// run to their end, and whoever sets it has to clear it. A pull by the room replaces all this and
// ends in the state LEAVES.
constexpr Action _gAnswers[] = {ACTIONS, FLINCHES, RECOILS, IS_STUNNED, RECOILS, IS_FELLED}; // by HitAnswer

/// True when a hit ends what it does.
bool _answersHit(Work& chaser) {
    if (!chaser.isHit) {
        return false;
    }
    // ANSWER_NONE has to be kept from the table: its entry is ACTIONS, one past the last function.
    // Such a hit still returns true, so a walker loses a frame by it.
    if (chaser.answer != ANSWER_NONE) {
        chaser.enter(_gAnswers[chaser.answer]);
        chaser.answer = ANSWER_NONE;
    }
    return true;
}

s16 _someLeapPause() {
    // From 90 to 217 frames, which _fight counts down.
    return static_cast<s16>(90 + (randomNext() & 127));
}

/// Not for a small difference.
void _turnFrom(SVECTOR& angles, s32 yaw, s32 step) {
    constexpr s32 GOOD_ENOUGH = 256;
    // Off by 300 it turns by one step; off by 200 it keeps its yaw. This keeps it from swinging to
    // and fro about its aim.
    const s32 turn = yawDifference(angles.vy, yaw);
    angles.vy = static_cast<s16>(angles.vy + (turn < -GOOD_ENOUGH ? -step : turn > GOOD_ENOUGH ? step : 0));
}

} // namespace

/// Waits for a frame, before it cries.
void hesitate(Enemy*, Task*, Work& chaser) {
    chaser.enter(CRIES);
}

// --- It walks

namespace {

struct Pace {
    s8 rate;
    s16 turnStep;
};
Pace _paceFor(s32 distance) {
    constexpr s32 BANDS = 5, BAND = 1000;
    // The rate is both the speed of the clip and the way per frame. At 2500 the band is 2, which
    // gives rate 24 and turn 20; from 5000 on it runs at 64 and 32.
    const s32 band = distance / BAND;
    return band < BANDS ? Pace{static_cast<s8>(16 + 4 * band), static_cast<s16>(16 + 2 * band)}
                        : Pace{64, 32};
}

void _beginWalk(const Enemy* enemy, const Task* task, Work& chaser) {
    enemySound(enemy, SOUND_STEP, rootOf(task));
    // Drawn anew for each walk: it will leap from somewhere within 2000 to 4047.
    chaser.leapsWithin = static_cast<s16>(2000 + (randomNext() & 2047));
    const Pace pace = _paceFor(chaser.distance);
    chaser.blendTo(CLIP_WALK, 8, pace.rate);
    chaser.turnStep = pace.turnStep;
}

bool _mayLeap(const Work& chaser) {
    constexpr s32 CLOSE = 1500, AHEAD = 512;
    // Under 1500 the pause doesn't count: at 1400 it leaps with 50 frames of pause left, at 1800
    // it waits for them. The target must also be within 512, an eighth of a turn, to either side.
    return chaser.distance < chaser.leapsWithin && (chaser.distance < CLOSE || chaser.leapPause == 0) &&
           std::abs(chaser.targetTurn()) < AHEAD;
}

void _approach(const Enemy* enemy, const Task* task, Work& chaser) {
    const Pace pace = _paceFor(chaser.distance);
    // It only speeds up. One that started from afar keeps its pace when it comes near.
    if (chaser.rate < pace.rate) {
        chaser.rate = pace.rate;
        chaser.turnStep = pace.turnStep;
    }
    _turnFrom(chaser.angles, chaser.targetYaw + HALF_TURN, chaser.turnStep);
    stepAhead(rootOf(task), chaser.angles.vy, chaser.rate);
    if (chaser.hasEnded()) {
        enemySound(enemy, SOUND_STEP, rootOf(task));
    }
    // Moves on to LAST_STEPS in the frame in which a leap becomes possible.
    chaser.step += _mayLeap(chaser);
}

} // namespace

void walkToHer(Enemy* enemy, Task* task, Work& chaser) {
    enum { BEGINS, APPROACHES, LAST_STEPS };
    if (_answersHit(chaser)) {
        return;
    }
    switch (chaser.step) {
    case BEGINS:
        _beginWalk(enemy, task, chaser);
        chaser.step = APPROACHES;
        break;
    case APPROACHES:
        _approach(enemy, task, chaser);
        break;
    default:
        // The leap waits for the end of the walking clip, and until then it turns by no more than
        // 16 a frame.
        _turnFrom(chaser.angles, chaser.targetYaw + HALF_TURN, 16);
        stepAhead(rootOf(task), chaser.angles.vy, chaser.rate);
        if (chaser.hasEnded()) {
            chaser.enter(LEAPS);
        }
    }
}

// --- It leaps

namespace {

enum LeapStep : s16 { LEAP_BEGINS, LEAP_FLIES, LEAP_MISSES, LEAP_REBOUNDS, LEAP_ENDS };
// Frames of its clip
constexpr s16 CANNOT_STOP = 40, GRIPS = 43, CHOOSES = 45, PUSHES_OFF = 46, RISES_FROM = 47, REACHES_TO = 48,
              STRIKES_TO = 53;

void _crouch(const Enemy* enemy, const Task* task, Work& chaser) {
    constexpr s32 CAN_TURN = 768;
    // From here a death that isn't by a blast, and a pull, have to wait until it is down.
    chaser.mayNotPause = true;
    if (chaser.timer == GRIPS) {
        // Taken before isGripping is set below, as hold pins the joint to this place later in the
        // same frame.
        chaser.grip = jointPlace(partOf(task, GRIP));
    } else if (chaser.timer == CHOOSES) {
        const s32 turn = chaser.targetTurn();
        // The direction is fixed here for the whole leap. At yaw 1000, a target 300 aside makes it
        // 1300; one that is 900 aside is out of reach, and it leaps straight on at 1000.
        chaser.leapYaw =
            static_cast<s16>(chaser.angles.vy + (turn >= -CAN_TURN && turn < CAN_TURN ? turn : 0));
    } else if (chaser.timer == PUSHES_OFF) {
        enemySound(enemy, SOUND_LEAPS, rootOf(task));
    }
    chaser.isGripping = chaser.timer >= GRIPS && chaser.timer <= PUSHES_OFF;
}

/// True when it is down again.
bool _arc(GfxCoord& root, Work& chaser, s16 gravity, Clip landing) {
    // Up is negative. The fall itself grows: with speed -300 and gravity 30 it moves -300, -270,
    // -210, -120, 0, 150 and so on. It is 900 up at its highest and down again in the eighth
    // frame.
    root.coord.t[1] += chaser.speed;
    chaser.grid.body.pos.vy += chaser.speed; // what it leaps over doesn't stop it
    chaser.faster += gravity;
    chaser.speed += chaser.faster;
    root.composeStamp = 0;
    if (root.coord.t[1] < chaser.floorY) {
        return false;
    }
    // The last step goes past the floor, so the height is set and not added to. The timer starts
    // again at 0 because the landing steps make their sound by it.
    root.coord.t[1] = chaser.floorY;
    chaser.grid.body.pos.vy = 0;
    chaser.timer = 0;
    chaser.blendTo(landing, 2);
    return true;
}

void _fly(const Enemy* enemy, const Task* task, Work& chaser) {
    constexpr s32 TOUCHES = 368;
    // A hit can break it off up to frame 39. Later ones do their damage but don't change the
    // action.
    if (chaser.timer + 1 < CANNOT_STOP && _answersHit(chaser)) {
        return;
    }
    GfxCoord& root = rootOf(task);
    chaser.timer++;
    if (chaser.timer >= CANNOT_STOP) {
        _crouch(enemy, task, chaser);
    }
    const bool isStriking = chaser.timer >= CHOOSES && chaser.timer <= STRIKES_TO;
    // Set in every frame of the flight, so the body goes off by itself after frame 53, or when
    // hasStruck says that the blow has landed.
    setBodyOn(chaser.leap.body, isStriking && !chaser.hasStruck);
    if (isStriking) {
        // Nine frames of 250 carry it 2250 if it meets nobody.
        stepAhead(root, chaser.leapYaw, 250);
        // Near enough in frames 45 to 48, it bounces off. Speed and faster are set afresh, since
        // from frame 47 on the arc has already changed them.
        if (chaser.timer <= REACHES_TO && chaser.distance <= TOUCHES) {
            chaser.faster = 0;
            chaser.speed = -200;
            chaser.blendTo(CLIP_REBOUND, 2);
            chaser.isGripping = false;
            setBodyOn(chaser.leap.body, false);
            chaser.step = LEAP_REBOUNDS;
            return;
        }
    }
    // The arc begins in frame 47, so a full leap lands in frame 54, right after the last striking
    // one.
    if (chaser.timer >= RISES_FROM && _arc(root, chaser, 30, CLIP_LAND)) {
        setBodyOn(chaser.leap.body, false);
        chaser.step = LEAP_MISSES;
    }
}

/// It has lost her, and lurks again.
void _miss(const Enemy* enemy, Task* task, Work& chaser) {
    if (chaser.timer++ == 0) {
        enemySound(enemy, SOUND_LANDS, rootOf(task));
    }
    if (chaser.hasEnded()) {
        // Here the flag is cleared at the end of the landing clip, while _endLeap does so in its
        // first frame.
        chaser.mayNotPause = false;
        chaser.leapPause = _someLeapPause();
        // The yaw jumps half a turn in the very frame in which the turning clip starts without a
        // blend. One without the other would show it snapping round.
        chaser.angles.vy = static_cast<s16>((chaser.angles.vy + HALF_TURN) & YAW_MASK);
        chaser.restart(CLIP_TURN_AROUND);
        enter(task, chaser, LURKS);
    }
}

void _endLeap(const Enemy* enemy, const Task* task, Work& chaser) {
    chaser.mayNotPause = false;
    if (chaser.timer++ == 0) {
        enemySound(enemy, SOUND_LANDS, rootOf(task));
    }
    if (chaser.hasEnded()) {
        chaser.leapPause = _someLeapPause();
        chaser.enter(WALKS);
    }
}

} // namespace

void leap(Enemy* enemy, Task* task, Work& chaser) {
    GfxCoord& root = rootOf(task);
    switch (chaser.step) {
    case LEAP_BEGINS:
        // _arc needs the height from which it leaps, both to know when it is down and to put it
        // back there.
        chaser.floorY = static_cast<s16>(root.coord.t[1]);
        chaser.blendTo(CLIP_LEAP, 8);
        chaser.timer = chaser.faster = 0;
        chaser.speed = -300;
        // mayNotPause stays off through the run-up, so until frame 40 it can still be killed or
        // called away.
        chaser.mayNotPause = chaser.isGripping = chaser.hasStruck = false;
        chaser.step = LEAP_FLIES;
        break;
    case LEAP_FLIES:
        _fly(enemy, task, chaser);
        break;
    case LEAP_MISSES:
        _miss(enemy, task, chaser);
        break;
    case LEAP_REBOUNDS:
        // Backwards, away from what it touched. From the floor the arc with gravity 14 takes ten
        // frames, which makes 2000.
        stepAhead(root, chaser.leapYaw, -200);
        if (_arc(root, chaser, 14, CLIP_LAND_REBOUND)) {
            chaser.step = LEAP_ENDS;
        }
        break;
    default:
        _endLeap(enemy, task, chaser);
    }
}

// --- It cries, and all who lurk come. Hits don't stop it.

void cry(Enemy* enemy, Task* task, Work& chaser) {
    enum { BEGINS, CRIES_ON, ENDS, TURNS, STEPS_ASIDE };
    constexpr s16 FRAMES = 80;
    switch (chaser.step) {
    case BEGINS:
        chaser.blendTo(CLIP_CRY, 4);
        chaser.timer = 0;
        chaser.step++;
        // With no hp left it goes through the clip but calls nobody.
        if (enemy->hp > 0) {
            callOthers(enemy);
            enemySound(enemy, SOUND_CRY, rootOf(task));
        }
        break;
    case CRIES_ON:
        // Goes on after the timer has passed 80, then waits for the end of the clip. The room
        // stays alarmed until endCall there.
        chaser.step += chaser.timer++ > FRAMES;
        break;
    case ENDS:
        if (chaser.hasEnded()) {
            endCall(enemy);
            chaser.blendTo(CLIP_RISE, 8);
            chaser.step++;
        }
        break;
    case TURNS:
        if (chaser.hasEnded()) {
            // The step aside is finished whatever the room wants, and the flag is cleared before
            // it walks.
            chaser.mayNotPause = true;
            chaser.timer = 0;
            chaser.blendTo(CLIP_STEP_RIGHT, 4);
            chaser.step++;
        }
        break;
    default:
        stepSideways(rootOf(task), chaser, STEPS_RIGHT_FROM, RIGHT);
        if (chaser.hasEnded()) {
            chaser.mayNotPause = false;
            chaser.enter(WALKS);
        }
    }
}

// --- What hits do to it. On its belly it cries afterwards.

namespace {

void _recover(Work& chaser) {
    if (chaser.hasEnded()) {
        chaser.enter(chaser.isUpright ? WALKS : CRIES);
    }
}

void _beginRecoil(const Enemy* enemy, const Task* task, Work& chaser, Clip upright, s32 blendFrames) {
    // Read before blendTo, because isStanding goes by the clip that is playing. _recover needs it
    // when the new clip has ended.
    chaser.isUpright = isStanding(chaser);
    if (chaser.isUpright) {
        chaser.blendTo(upright, blendFrames);
        silenceAll();
    } else {
        chaser.blendTo(CLIP_RECOIL_LOW, 8);
    }
    enemySound(enemy, SOUND_GRUNTS, rootOf(task));
    chaser.step = 1;
}

} // namespace

void flinch(Enemy* enemy, Task* task, Work& chaser) {
    // On its feet, another light hit restarts the clip at double rate, and a heavier one leads to
    // its own action. On its belly it takes hits but plays the clip to its end.
    if (chaser.step == 0) {
        _beginRecoil(enemy, task, chaser, CLIP_FLINCH, 8);
    } else if (chaser.isUpright && chaser.isHit && chaser.answer == ANSWER_FLINCH) {
        chaser.restart(CLIP_FLINCH, 2 * ANIMATION_RATE_ONE);
    } else if (!chaser.isUpright || !_answersHit(chaser)) {
        _recover(chaser);
    }
}

void recoil(Enemy* enemy, Task* task, Work& chaser) {
    if (chaser.step == 0) {
        _beginRecoil(enemy, task, chaser, CLIP_RECOIL, 2);
    } else {
        _recover(chaser);
    }
}

void stayStunned(Enemy* enemy, Task*, Work& chaser) {
    if (chaser.step == 0) {
        chaser.blendTo(CLIP_RECOIL, 8);
        chaser.step = 1;
        return;
    }
    // The flinching clip is begun again whenever a clip ends, for as long as the stun lasts. The
    // stun may end in the middle of one.
    if (chaser.hasEnded()) {
        chaser.blendTo(CLIP_FLINCH, 4);
    }
    if (isStunOver(enemy)) {
        chaser.enter(WALKS);
    }
}

void fall(Enemy*, Task*, Work& chaser) {
    enum { BEGINS, LIES, GETS_UP };
    switch (chaser.step) {
    case BEGINS:
        // Kept for the whole fall: it picks the clip here, the blend for getting up, and whether
        // it walks or cries afterwards.
        chaser.isUpright = isStanding(chaser);
        chaser.blendTo(chaser.isUpright ? CLIP_COLLAPSE : CLIP_SINK, 6);
        chaser.step = LIES;
        break;
    case LIES:
        if (chaser.hasEnded()) {
            chaser.blendTo(chaser.isUpright ? CLIP_WALK : CLIP_IDLE, chaser.isUpright ? 50 : 30);
            chaser.step = GETS_UP;
        }
        break;
    default:
        if (chaser.hasEnded()) {
            chaser.enter(chaser.isUpright ? WALKS : CRIES);
        }
    }
    // On its feet, a new stun or fall takes over at once, even while it lies. Other answers are
    // dropped, so they don't wait for it when it is up.
    if (chaser.isUpright && chaser.isHit) {
        if (chaser.answer == ANSWER_STUN || chaser.answer == ANSWER_FALL) {
            chaser.enter(_gAnswers[chaser.answer]);
        }
        chaser.answer = ANSWER_NONE;
    }
}

// --- Something in the room draws it in: it struggles on its feet, or goes limp.

namespace {

enum PullStep : s16 { PULL_BEGINS, PULL_ANSWERS, PULL_STRUGGLES, PULL_LIMP, PULL_ENDS };
constexpr s32 IS_IN = 800, IS_CLOSE = 3000;
constexpr s16 LET_GO = 120, LIMP_LIFTS = 90;

void _beginPull(Work& chaser) {
    constexpr s32 MOUTH = 3;
    silenceAll();
    chaser.timer = chaser.speed = chaser.faster = 0;
    const Task* const ruler = sceneFindPlacedActor(0);
    // Part 3 can be read only when the ruler has a model of more than three parts. Otherwise the
    // pull goes towards the zero point.
    const bool hasMouth = ruler && ruler->bodyKind == TASK_BODY_MODEL && ruler->extra.tmd->partCount > MOUTH;
    chaser.pull = hasMouth ? jointPlace(partOf(ruler, MOUTH)) : VECTOR3{};
    chaser.step = PULL_ANSWERS;
}

void _answerPull(const Enemy* enemy, const Task* task, Work& chaser) {
    chaser.isUpright = isStanding(chaser);
    if (chaser.isUpright) {
        chaser.blendTo(CLIP_WALK, 8);
        // The shift by 2 in _struggle makes this a rate of 16 to begin with.
        chaser.struggle = 64;
        chaser.step = PULL_STRUGGLES;
    } else {
        chaser.blendTo(CLIP_CRY, 4);
        enemySound(enemy, SOUND_CRY, rootOf(task));
        chaser.step = PULL_LIMP;
    }
}

/// Across the floor, faster and faster. Gives how far it still is.
s32 _drag(GfxCoord& root, Work& chaser, s32 part) {
    // After n frames speed is n * (n + 1) / 2: 1, 3, 6 and so on. A shift of 6 turns the 1830 of
    // frame 60 into 28, a shift of 5 into 57.
    chaser.speed += ++chaser.faster;
    // The minus undoes the one in stepAhead, so this goes towards the pull.
    stepAhead(root, yawTo(root, chaser.pull), -(chaser.speed >> part));
    return distanceTo(root, chaser.pull);
}
void _lift(GfxCoord& root, const Work& chaser, s32 part) {
    // A part of the rest each frame, so it slows as it nears the height: with 640 to go, a shift
    // of 5 gives 20 and a shift of 4 gives 40.
    root.coord.t[1] += (chaser.pull.vy - root.coord.t[1]) >> part;
}

/// The dead are drawn in, too, unless a blast has torn them apart.
void _hangLimp(Work& chaser) {
    // After a blast the flag goes off, which lets _fight end it. Otherwise it stays on, and the
    // clip test keeps settle from starting over in each frame.
    chaser.mayNotPause = chaser.answer != ANSWER_BLAST;
    if (chaser.mayNotPause && chaser.clips.clip != CLIP_COLLAPSE && chaser.clips.clip != CLIP_SINK) {
        settle(chaser);
    }
}

void _struggle(const Enemy* enemy, const Task* task, Work& chaser) {
    constexpr s16 MOST = 128;
    GfxCoord& root = rootOf(task);
    chaser.timer++;
    if (enemy->hp > 0) {
        // The rate climbs from 16 to 31, then jumps to 64. Even that loses to the drag from the
        // 91st frame on, where 4186 >> 6 is 65.
        chaser.rate = static_cast<s8>(chaser.struggle < MOST ? chaser.struggle >> 2 : 64);
        chaser.struggle += chaser.struggle < MOST;
        _turnFrom(chaser.angles, yawTo(root, chaser.pull), 24); // away from it
        stepAhead(root, chaser.angles.vy, chaser.rate);
    }
    const s32 distance = _drag(root, chaser, 6);
    // Up to here it stays on the floor and a living one can still be killed in the usual way. Then
    // it lifts off, twice as fast within 3000.
    if (chaser.timer > LET_GO) {
        chaser.mayNotPause = true;
        _lift(root, chaser, distance > IS_CLOSE ? 5 : 4);
    } else if (enemy->hp <= 0) {
        // A dead one no longer walks against the pull, and rises without waiting for LET_GO.
        _lift(root, chaser, 5);
    } else if (chaser.hasEnded()) {
        enemySound(enemy, SOUND_STEP, root);
    }
    if (distance < IS_IN) {
        chaser.step = PULL_ENDS;
    }
    if (enemy->hp <= 0) {
        _hangLimp(chaser);
    }
}

void _hang(const Enemy* enemy, const Task* task, Work& chaser) {
    GfxCoord& root = rootOf(task);
    const bool isLifted = ++chaser.timer >= LIMP_LIFTS;
    // From frame 90 on the smaller shift doubles the drag, in the same frame in which it begins to
    // rise.
    const s32 distance = _drag(root, chaser, isLifted ? 5 : 6);
    if (isLifted) {
        chaser.mayNotPause = true;
        _lift(root, chaser, 4);
    }
    if (distance < IS_IN) {
        chaser.step = PULL_ENDS;
    }
    if (enemy->hp <= 0) {
        // It began to cry in _answerPull, and the sound must not outlast it.
        silenceAll();
        _hangLimp(chaser);
    }
}

} // namespace

void bePulled(Enemy* enemy, Task* task, Work& chaser) {
    switch (chaser.step) {
    case PULL_BEGINS:
        _beginPull(chaser);
        break;
    case PULL_ANSWERS:
        _answerPull(enemy, task, chaser);
        break;
    case PULL_STRUGGLES:
        _struggle(enemy, task, chaser);
        break;
    case PULL_LIMP:
        _hang(enemy, task, chaser);
        break;
    default:
        enemySound(enemy, SOUND_GRUNTS, rootOf(task));
        endCall(enemy);
        creatureFall(enemy, task, chaser, {.keepsColor = true});
        // Hidden at once, while LEAVES still counts its frames before the task is destroyed.
        chaser.modelFlags = TMD_HIDDEN;
        enter(task, chaser, LEAVES);
        tellRuler(EVENT_PULLED_IN);
    }
}

} // namespace mad_chaser
