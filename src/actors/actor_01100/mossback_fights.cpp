// What mossbacks do by themselves, and with the heroine: they swell a shoulder, and punch with an arm three
// times as long.
#include "actors/actor_01100/actor_01100.h"

#include "gameplay/combat/damage.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/tasks/task.h"
#include "shared/kit/joints.h"
#include "shared/moves/contact.h"
#include "vantic/os.h"

#include <cstdlib>

namespace actor_01100 {

namespace {

constexpr s32 TURN_RATE = 16; // of its body, in a frame
constexpr s32 PUNCHES_WITHIN = 3300, SPITS_WITHIN = 3000, STOPS_WITHIN = 1400;
constexpr s32 LOOKS_ASIDE = 768, LOOKS_FAR_ASIDE = 1536;
// Angles count 4096 to a full turn, so this is a little over 11 degrees to either side.
constexpr s32 FACES_WITHIN = 128;

/// Its body turns after her.
void _turnToHer(Task* task, Work& mossback) {
    // The bearing is taken before the body turns, so it still holds this frame's turn: at 100 the
    // body turns by 16, and the bearing stays 100 until the next call.
    mossback.bearing = static_cast<s16>(turnToHer(rootOf(task)));
    turnBody(task, mossback, std::clamp<s32>(mossback.bearing, -TURN_RATE, TURN_RATE));
}

bool _isFacingHer(const Work& mossback) {
    return std::abs(mossback.bearing) < FACES_WITHIN;
}

// Whatever calls this must see to it that dropHands follows. The walls are turned on too, because
// _swing ends its blow at anything the hand touches.
void _handOn(Enemy* enemy, MossbackArm& arm, MossbackAttack attack) {
    setBlowOn(arm.hand.body, enemy->param->attacks, attack);
    setWallsOn(arm.hand.body, true);
}

// --- Alone. Replays count the random numbers of both generators: each is drawn only where it stands.

struct Swing {
    MossbackClip clip;
    MossbackAttack attack;
    // A pointer to a member, so that one routine can serve either arm.
    MossbackArm Work::*arm;
    Part hand;
};

// The blow is on from frame 26 to 55, or until the hand first touches something. begins() leaves
// the step at 1, which is SWINGS. The timer starts at 1 and is raised at once, so the first frame
// counts as 2.
void _swing(Enemy* enemy, Work& mossback, const Swing& swing) {
    constexpr s16 HITS = 26, IS_OVER = 55;
    constexpr s8 SWINGS = 1, HAS_HIT = 2;
    MossbackArm& arm = mossback.*swing.arm;
    if (mossback.begins()) {
        mossback.rig.clip = swing.clip;
        mossback.timer = 1;
    }
    const s16 frame = ++mossback.timer;
    if (frame == HITS) {
        _handOn(enemy, arm, swing.attack);
    } else if (frame > HITS && frame < IS_OVER && mossback.step == SWINGS && touchesAnything(arm.hand)) {
        dropHands(mossback);
        mossback.step = HAS_HIT;
    } else if (frame == IS_OVER) {
        dropHands(mossback);
    }
    mossback.wettest = swing.hand;
    if (mossback.isClipOver) {
        mossback.become(IDLES);
    }
}

} // namespace

void idle(Enemy*, Task*, Work& mossback) {
    if (mossback.begins()) {
        const s32 chance = randomNext() & 15;
        // Of sixteen draws, four give 2 frames, four give 60, six give 120 and two give 180.
        mossback.timer = chance < 4 ? 2 : chance < 8 ? 60 : chance < 14 ? 120 : 180;
        mossback.rig.clip = CLIP_IDLE;
    }
    if (--mossback.timer <= 0) {
        // Drawn when the wait is over, not in each frame. Three in sixteen swing left, three swing
        // right, eight turn about and two rest.
        const s32 chance = randomNext() & 15;
        mossback.become(chance < 3    ? SWINGS_LEFT
                        : chance < 6  ? SWINGS_RIGHT
                        : chance < 14 ? TURNS_ABOUT
                                      : RESTS);
    }
}

void swingLeft(Enemy* enemy, Task*, Work& mossback) {
    _swing(enemy, mossback, {CLIP_SWING_LEFT, ATTACK_SWING_LEFT, &Work::left, LEFT_HAND});
}
void swingRight(Enemy* enemy, Task*, Work& mossback) {
    _swing(enemy, mossback, {CLIP_SWING_RIGHT, ATTACK_SWING_RIGHT, &Work::right, RIGHT_HAND});
}

void turnAbout(Enemy*, Task* task, Work& mossback) {
    // Each angle has to be a multiple of TURN_RATE, for the turn ends when exactly 0 is left. 512
    // takes 32 frames and 1536 takes 96; 500 would come down to 4 and then change between -12 and
    // 4 without an end.
    constexpr s16 TURNS[] = {512,  512,   512,   -512,  -512, -512, 1024,  1024,
                             1024, -1024, -1024, -1024, 1536, 1536, -1536, -1536};
    if (mossback.begins()) {
        mossback.timer = TURNS[randomNext() & 15];
        mossback.rig.clip = CLIP_TURN;
    }
    const s32 turn = mossback.timer > 0 ? TURN_RATE : -TURN_RATE;
    turnBody(task, mossback, turn);
    mossback.timer = static_cast<s16>(mossback.timer - turn);
    if (mossback.timer == 0) {
        mossback.become(IDLES);
    }
}

void rest(Enemy* enemy, Task* task, Work& mossback) {
    if (mossback.begins()) {
        mossback.rig.clip = CLIP_REST;
        mossback.timer = 100;
    }
    // The first test keeps the timer at 0 afterwards, so the sound comes once, in the hundredth
    // frame.
    if (mossback.timer > 0 && --mossback.timer == 0) {
        mossbackSound(enemy, task, SOUND_RESTS);
    }
    // Both hands are down, and wade watches one part at a time, so they take turns.
    mossback.wettest = gDisplayState.animFrame & 1 ? RIGHT_HAND : LEFT_HAND;
    if (mossback.isClipOver) {
        mossback.become(IDLES);
    }
}

// --- It notices her

namespace {

/// One that lies in wait punches or spits at once; others come nearer first.
State _answer(const Task* task, const Work& mossback) {
    // Any habit but 0 counts here, and only then is a random number drawn.
    if (mossback.habit) {
        constexpr State ANSWERS[] = {PUNCHES_LEFT, PUNCHES_RIGHT, SPITS};
        return ANSWERS[randomNext() % 3];
    }
    // She is nearly straight ahead by now, so the sign of the small bearing that is left picks the
    // arm on her side.
    return distanceToHer(task) >= PUNCHES_WITHIN ? ADVANCES
           : mossback.bearing < 0                ? PUNCHES_LEFT
                                                 : PUNCHES_RIGHT;
}

} // namespace

void notice(Enemy*, Task* task, Work& mossback) {
    // Its head turns first, then it waits, and then its body follows. The first step is 1 because
    // begins() has just raised it from 0.
    enum Step : s8 { LOOKS = 1, WAITS, TURNS };
    if (mossback.begins()) {
        mossback.rig.clip = CLIP_IDLE;
        // Taken once for the first two steps, so the head turns to where she was when it noticed
        // her. In TURNS the bearing is renewed in each frame.
        mossback.bearing = static_cast<s16>(turnToHer(rootOf(task)));
        // From 2 to 33 frames, so that several don't all turn at the same moment.
        mossback.timer = static_cast<s16>((randomNext() & 31) + 2);
    }
    switch (mossback.step) {
    case LOOKS:
        if (lookAtHer(mossback, LOOKS_FAR_ASIDE)) {
            sceneEngageBattle();
            mossback.step = WAITS;
        }
        break;
    case WAITS:
        if (--mossback.timer <= 0) {
            mossback.rig.clip = CLIP_TURN;
            mossback.step = TURNS;
        }
        break;
    case TURNS:
        _turnToHer(task, mossback);
        lookAtHer(mossback, LOOKS_FAR_ASIDE);
        if (_isFacingHer(mossback)) {
            mossback.become(_answer(task, mossback));
        }
        break;
    }
}

// --- It spits

void spit(Enemy*, Task* task, Work& mossback) {
    constexpr s16 LEAVES = 32, SWELLS_BY = 64, SHRINKS_BY = 128, LARGEST = 2048;
    if (mossback.begins()) {
        mossback.rig.clip = CLIP_SPIT;
        mossback.timer = 1;
    }
    mossback.bearing = static_cast<s16>(turnToHer(rootOf(task)));
    const s16 frame = ++mossback.timer;
    if (frame < LEAVES) {
        // The left shoulder decides for both, which keeps them alike. Frames 2 to 31 add 64 each,
        // so from 0 they reach 1920, just short of the limit, and shrink again within 15 frames.
        const s16 more = mossback.left.swell < LARGEST ? SWELLS_BY : s16{0};
        mossback.left.swell += more;
        mossback.right.swell += more;
    } else {
        mossback.left.drawBack(0, SHRINKS_BY);
        mossback.right.drawBack(0, SHRINKS_BY);
    }
    // An exact frame, so that it spits once in each clip.
    if (frame == LEAVES) {
        mossback.kind->spitsClouds ? spitClouds(task) : spitGlobs(task, mossback);
    }
    lookAtHer(mossback, LOOKS_ASIDE);
    if (mossback.isClipOver) {
        mossback.become(ADVANCES);
    }
}

// --- It punches

namespace {

/// Frames
struct Punch {
    MossbackClip clip;
    MossbackAttack attack;
    MossbackArm Work::*arm;
    // The arm is measured from upperArm, and hand is the part that wade watches.
    Part upperArm, hand;
    s16 shoulder; // the point in its arm from which it measures how far away she is
    // These have to rise from handOn to drawsBack, since _punch and _stretch work with the spans
    // between them. The left arm stretches in frames 30 to 43, the right in 41 to 59.
    s16 handOn, stretches, sounds, drawsBack;
};
constexpr Punch _gLeftPunch = {.clip = CLIP_PUNCH_LEFT,
                               .attack = ATTACK_PUNCH_LEFT,
                               .arm = &Work::left,
                               .upperArm = LEFT_ARM,
                               .hand = LEFT_HAND,
                               .shoulder = 300,
                               .handOn = 22,
                               .stretches = 30,
                               .sounds = 32,
                               .drawsBack = 44};
constexpr Punch _gRightPunch = {.clip = CLIP_PUNCH_RIGHT,
                                .attack = ATTACK_PUNCH_RIGHT,
                                .arm = &Work::right,
                                .upperArm = RIGHT_ARM,
                                .hand = RIGHT_HAND,
                                .shoulder = -300,
                                .handOn = 35,
                                .stretches = 41,
                                .sounds = 45,
                                .drawsBack = 60};

void _aim(const Task* task, ArmStretch& arm, const Punch& punch) {
    // Without a player the target stays 0. The distance is measured once, as the punch begins, so
    // she can still step out of its reach, although the body keeps turning after her.
    arm.target = 0;
    if (const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        const VECTOR3 from = jointPlace(partOf(task, punch.upperArm), {punch.shoulder, 0, 0, 0});
        arm.aimAt(distanceBetween(from, jointPlace(partOf(player, 1))));
    }
}

/// Its shoulder swells, then all of that goes into the arm.
void _stretch(MossbackArm& arm, const Punch& punch, s16 frame) {
    // From 0 the left shoulder swells to 1856 in its 29 frames, and the right reaches the limit of
    // 2048 after 32 of its 40. At 256 a frame either is gone after 8 frames, while the arm grows.
    constexpr s16 SWELLS_BY = 64, SHRINKS_BY = 256, LARGEST = 2048, DRAWS_BACK_BY = 512;
    if (frame < punch.stretches) {
        arm.swell += arm.swell < LARGEST ? SWELLS_BY : s16{0};
    } else if (frame < punch.drawsBack) {
        arm.drawBack(0, SHRINKS_BY);
        arm.stretch.grow();
    } else {
        arm.drawBack(DRAWS_BACK_BY, SHRINKS_BY);
    }
}

// Unlike _swing, it counts its first frame as 1, and a hit does not drop the hand: the blow stays
// on until the arm draws back, and the hit is just remembered for the end of the clip.
void _punch(Enemy* enemy, Task* task, Work& mossback, const Punch& punch) {
    enum Step : s8 { PUNCHES = 1, HAS_HIT };
    MossbackArm& arm = mossback.*punch.arm;
    if (mossback.begins()) {
        mossback.rig.clip = punch.clip;
        mossback.timer = 0;
        _aim(task, arm.stretch, punch);
    }
    const s16 frame = ++mossback.timer;
    _turnToHer(task, mossback);
    lookAtHer(mossback, LOOKS_ASIDE);
    if (frame == punch.sounds) {
        mossbackSound(enemy, task, SOUND_PUNCHES);
    }
    if (frame == punch.handOn) {
        _handOn(enemy, arm, punch.attack);
    } else if (frame == punch.drawsBack) {
        dropHands(mossback);
    } else if (frame > punch.handOn && frame < punch.drawsBack && mossback.step == PUNCHES &&
               worldCollisionCountContactsByKind(arm.hand.contacts, WORLD_COLLISION_KIND_PLAYER << 16)) {
        mossback.step = HAS_HIT;
    }
    _stretch(arm, punch, frame);
    mossback.wettest = punch.hand;
    if (!mossback.isClipOver) {
        return;
    }
    // What has worked is mostly tried again.
    if (mossback.step == HAS_HIT && randomNext() & 3) {
        // Starts the same punch again without become: the cleared playing makes playClips restart
        // the clip, and step 0 makes begins() true, so that the arm is aimed anew.
        mossback.rig.playing = 0;
        mossback.step = 0;
    } else {
        mossback.become(ADVANCES);
    }
}

} // namespace

void punchLeft(Enemy* enemy, Task* task, Work& mossback) {
    _punch(enemy, task, mossback, _gLeftPunch);
}
void punchRight(Enemy* enemy, Task* task, Work& mossback) {
    _punch(enemy, task, mossback, _gRightPunch);
    if (mossback.isClipOver) {
        // Whatever length the right arm has not yet drawn back when its clip ends is cut off here.
        mossback.right.stretch.length = 0;
    }
}

// --- It comes nearer, a stride at a time

namespace {

constexpr s16 STRIDE_FRAMES = 46;

// Goes by the clip that the BODY slot holds, not by the one asked for. When the clip jumps back
// the count falls to -1, then comes 0, and the next stride starts at 1.
void _countStride(Work& mossback) {
    const AnimationSlot& body = mossback.rig.slots[BODY];
    const bool isWalking = body.currentPose.indices.setIndex == CLIP_WALK &&
                           !(body.status.fields.flags & ANIMATION_SLOT_FOLLOWED_JUMP);
    mossback.stride = isWalking ? static_cast<s16>(mossback.stride + 1) : s16{-1};
}

/// What it does after a stride: mostly it walks on.
State _afterStride(const Task* task, const Work& mossback) {
    constexpr u8 GIVES_UP_AFTER = 10; // frames at a wall
    // One time in eight it walks on without a look at walls, angle or distance.
    if ((Vantic_Rand() & 7) == 0) {
        return ADVANCES;
    }
    const s32 distance = distanceToHer(task);
    // At a wall, or with her too far to the side, another stride would not help.
    if (mossback.blockedFrames > GIVES_UP_AFTER || std::abs(mossback.bearing) > LOOKS_ASIDE) {
        return distance < SPITS_WITHIN ? SPITS : FACES_HER;
    }
    if (distance >= PUNCHES_WITHIN) {
        return ADVANCES;
    }
    const bool isOtherArm = (Vantic_Rand() & 7) == 0;
    // The comparison swaps the arms when isOtherArm is set: at a bearing of -50 it punches with
    // the left seven times in eight and with the right otherwise.
    return (mossback.bearing < 0) != isOtherArm ? PUNCHES_LEFT : PUNCHES_RIGHT;
}

} // namespace

void advance(Enemy* enemy, Task* task, Work& mossback) {
    constexpr s32 STRIDE = 900;
    if (mossback.begins()) {
        const s32 distance = distanceToHer(task);
        // Without a habit it stops for her at 3300 already; the others come on until she is within
        // 1400.
        const bool isNear = !mossback.habit && distance < PUNCHES_WITHIN;
        if (isNear) {
            // The number is thrown away on purpose. It is drawn to keep the count that replays
            // depend on.
            Vantic_Rand();
        }
        if (isNear || distance < STOPS_WITHIN) {
            return mossback.become(FACES_HER);
        }
        mossback.rig.clip = CLIP_WALK;
        mossback.stride = -1;
    }
    _countStride(mossback);
    // Renewed between strides as well, so its head goes on following her while its body stands
    // still.
    mossback.bearing = static_cast<s16>(turnToHer(rootOf(task)));
    lookAtHer(mossback, LOOKS_ASIDE);
    const s16 frame = mossback.stride;
    if (frame < 1 || frame > STRIDE_FRAMES) {
        return;
    }
    _turnToHer(task, mossback);
    // Each half is rounded by itself, so a step is the difference between two rounded places, 27
    // or 28, and no fraction gets lost over the stride. Frame 16 gives 81 - 54 = 27, and frame 17
    // gives 109 - 81 = 28. All 46 frames together come to 1254.
    stepForward(rootOf(task), STRIDE * (frame - 13) / 33 + STRIDE * (14 - frame) / 33);
    if (frame == 1) {
        mossbackSound(enemy, task, SOUND_STRIDE_BEGINS);
    } else if (frame == STRIDE_FRAMES) {
        mossbackSound(enemy, task, SOUND_STRIDE_ENDS);
        // To walk on, it just stays in the state. Becoming ADVANCES again would run the beginning
        // anew, with its test of distance.
        if (const State next = _afterStride(task, mossback); next != ADVANCES) {
            mossback.become(next);
        }
    }
}

// Turns on the spot until she is in front, then punches with either arm at even odds. If she
// stands still at a bearing of 1000, an ordinary mossback faces her in the 56th frame, before its
// wait of 60 is over; a brute's wait is over in the 10th, and it spits if she is within 1500.
void faceHer(Enemy*, Task* task, Work& mossback) {
    if (mossback.begins()) {
        mossback.rig.clip = CLIP_TURN;
        mossback.timer = mossback.kind->spitWait;
    }
    _turnToHer(task, mossback);
    lookAtHer(mossback, LOOKS_ASIDE);
    if (_isFacingHer(mossback)) {
        sceneEngageBattle();
        mossback.become(randomNext() & 4 ? PUNCHES_LEFT : PUNCHES_RIGHT);
    } else if (--mossback.timer <= 0) {
        // The wait starts again even when she is too far away to spit at, so the distance is
        // looked at once in each wait.
        mossback.timer = mossback.kind->spitWait;
        if (distanceToHer(task) < mossback.kind->spitsWithin) {
            sceneEngageBattle();
            mossback.become(SPITS);
        }
    }
}

} // namespace actor_01100
