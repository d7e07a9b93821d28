// The burner takes her in its fist, lifts her to its face and squeezes her. She struggles; whenever she has
// pressed enough she can fire for a while. If that has hurt it, it breathes fire at her. Then it throws her.
#include "actors/actor_403100/actor_403100.h"

#include "gameplay/heroine/player_hits.h"
#include "gameplay/scripts/pad_script.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/panels/screen_cell.h"
#include "shared/scene/heroine.h"

namespace actor_403100 {

namespace {

// Asked of the hold in full each time it takes her anew; _hold and _askHer both pass it to seize.
constexpr s32 PRESSES = 40;
constexpr VECTOR3 BEFORE_HER = {-1100, -5000, 10000}, ON_GROUND = {-1100, 0, 6000};
constexpr s32 YAW_BEFORE_HER = 2560, YAW_ON_GROUND = 3072;
constexpr u8 VIEW_LIFTED = 24, VIEW_SQUEEZED = 11, VIEW_THROW = 12, VIEW_THROWN = 23, VIEW_AFTER = 6;

// --- Its arm, which no clip moves while it holds her

struct ArmPose {
    // Angles of the arm, kept in Work as armPitch and armYaw.
    s16 pitch, yaw;
    SVECTOR forearm;
    // Not an angle but the x translation of the forearm part. It is written straight into that
    // part's matrix, so the part itself holds the current value and Work has no copy.
    s32 forearmX;
};
constexpr ArmPose ARM_AT_REST = {0, 0, {}, -2167}, OPEN = {208, -848, {-272, 656, 96, 0}, -2944},
                  CLOSED = {48, -208, {-336, 624, -160, 0}, -4480};

// Gives a reference into the part's own matrix, so _setArm and _moveArm write through it and
// _stroke reads the same number to see how far the fist has come.
s32& _forearmX(const Task* task) {
    return partOf(task, FOREARM).coord.t[0];
}
void _setArm(const Task* task, Work& burner, const ArmPose& pose) {
    burner.armPitch = pose.pitch;
    burner.armYaw = pose.yaw;
    burner.forearmTurn = pose.forearm;
    _forearmX(task) = pose.forearmX;
}
/// Moves its arm towards a pose. The shifts are shares of the way: 1 is a half, 2 a quarter, 3 an eighth.
void _moveArm(const Task* task, Work& burner, const ArmPose& pose, s32 turnShift, s32 shift) {
    // Turns share turnShift, while the forearm's x below uses its own shift, so the fist can close
    // at another pace than the arm swings.
    const auto ease = [turnShift](s16& value, s32 target) {
        value = static_cast<s16>(eased(value, target, turnShift));
    };
    ease(burner.armPitch, pose.pitch);
    ease(burner.armYaw, pose.yaw);
    ease(burner.forearmTurn.vx, pose.forearm.vx);
    ease(burner.forearmTurn.vy, pose.forearm.vy);
    ease(burner.forearmTurn.vz, pose.forearm.vz);
    _forearmX(task) = eased(_forearmX(task), pose.forearmX, shift);
}

// --- Its fingers, close to the camera

void _drawFingers(s32 x, s32 y) {
    constexpr u16 PAGE = 0x8E, PALETTE = 0x3FC0;
    constexpr s32 DEPTH = 2250;
    constexpr ScreenCell LOWER = {
        .u = 104, .v = 184, .width = 151, .height = 64, .clut = PALETTE, .page = PAGE};
    constexpr ScreenCell UPPER = {
        .u = 88, .v = 0, .width = 167, .height = 184, .clut = PALETTE, .page = PAGE};
    // Pointer difference: the cells are drawn by index into the ordering table, counted from its
    // entry 0.
    const s32 entry = static_cast<s32>(otEntryAtDepth(DEPTH) - otEntry(0));
    // The two cells join into one picture. From (0, 0) the upper one spans x -160 to 7 and y -64
    // to 120, the lower one starts at x 8 and ends at the same y, 56 + 64 = 120. Changing one
    // offset alone tears the hand apart.
    screenCellDraw(x + 8, y + 56, LOWER, entry);
    screenCellDraw(x - 160, y - 64, UPPER, entry);
}
// Draws before it moves, so the first picture stands exactly where the caller's last reset put it:
// (0, 0) after _lift, (0, 60) after _breathe. Ten calls later it is 10 to the left and 60 lower.
void _slideFingers(Work& burner) {
    _drawFingers(burner.overlayX, burner.overlayY);
    burner.overlayX--;
    burner.overlayY += 6;
}

/// Brings it down to where it stands.
void _lower(Task* task) {
    // Takes off a 64th of what is left: from -5000 it gains 78 and comes to -4922. Below 64 the
    // shift yields 0, so it can stop up to 63 short; placeAt with ON_GROUND makes up the rest.
    s32& height = rootOf(task).coord.t[1];
    height += -height >> 6;
}

// --- It reaches for her

enum SqueezeStep : u8 {
    // The values index the step table at the end, so both must keep the same order. nextStep leads
    // from one to the next, except that _reach jumps to SQUEEZE_MISSES and _throw to
    // SQUEEZE_THROWS. The miss stands last because no step runs into it by itself.
    SQUEEZE_BEGINS,
    SQUEEZE_REACHES,
    SQUEEZE_LIFTS,
    SQUEEZE_SHOWS_HER,
    SQUEEZE_HOLDS,
    SQUEEZE_INHALES,
    SQUEEZE_BREATHES,
    SQUEEZE_LOWERS,
    SQUEEZE_THROWS,
    SQUEEZE_WAITS,
    SQUEEZE_MISSES,
};

// While something interrupts it, this returns without nextStep and is tried again. Touches are
// cleared here so that an old one can't count as a catch in _reach.
void _begin(Enemy*, Task* task, Work& burner) {
    if (isInterrupted(burner)) {
        return;
    }
    task->extra.tmd->otOffset = 0;
    burner.isTouched = burner.isForearmTouched = false;
    burner.walkSpeed = 64;
    burner.walk = WALK_GOES;
    burner.aim = AIM_AS_CLIP;
    burner.armPitch = burner.armYaw = 0;
    restart(burner, CLIP_GRAB_REACH);
    nextStep(burner);
}

// Three ways out: the hand touches her and the hold takes her, the forearm touches her instead, or
// the clip ends with neither. If the hand touches her but seizeHer fails, the other two are still
// tried.
void _reach(Enemy*, Task* task, Work& burner) {
    constexpr s32 GIVES_UP = 256;
    burner.frame++;
    if (isInterrupted(burner)) {
        return;
    }
    // Through frame 256 it follows her; from 257 on the clip plays out without tracking, which
    // leaves her a chance to get away.
    burner.aim = burner.frame <= GIVES_UP ? AIM_TRACKS : AIM_AS_CLIP;
    if (burner.frame <= GIVES_UP) {
        reachForHer(task, burner);
    }
    if (burner.isTouched && seizeHer(burner, HELD_IN_FIST)) {
        herSound(SOUND_SHE_CRIES);
        nextStep(burner);
    } else if (burner.isForearmTouched) {
        // A negative rate plays the reach backwards, so the arm needs no clip of its own for
        // drawing back.
        burner.rate = -ANIMATION_RATE_ONE;
        nextStep(burner);
        // Has to follow nextStep, which would otherwise leave it at SQUEEZE_LIFTS.
        burner.step = SQUEEZE_MISSES;
    } else if (burner.hasEnded) {
        become(burner, FIGHT_APPROACHES);
    }
}

/// Its arm goes back the way it came.
void _miss(Enemy*, Task*, Work& burner) {
    // The postfix increment makes the test fail while frame is 0, so hasEnded counts only from the
    // next call on.
    if (burner.frame++ && burner.hasEnded) {
        become(burner, FIGHT_APPROACHES);
    }
}

// --- It has her

void _lift(Enemy*, Task* task, Work& burner) {
    // Runs once: sets the scene for the lift and hands over at once. The overlay starts from 0
    // here because _showHer lets it slide on each frame.
    burner.walk = WALK_STANDS;
    placeAt(task, burner, BEFORE_HER, YAW_BEFORE_HER);
    restart(burner, CLIP_HELD_LIFT);
    burner.isInFist = true;
    burner.overlayX = burner.overlayY = 0;
    setView(VIEW_LIFTED);
    nextStep(burner);
}

/// From now on her presses count.
void _askHer(Work& burner) {
    // Cleared before the new hold, so a release she won earlier can't free her again. Whether
    // seize worked is kept in isAsked, and _hold goes on trying while it is false.
    burner.isSetFree = false;
    burner.hold.play(gActor403100PlayerAnimationSets, HELD_IN_FIST);
    burner.isAsked = burner.hold.seize(PRESSES);
}

void _showHer(Enemy* enemy, Task* task, Work& burner) {
    constexpr u16 HEAD_RADIUS = 1280;
    _slideFingers(burner);
    _lower(task);
    burner.yaw = YAW_BEFORE_HER;
    // Until the lifting clip ends, only the fingers, the height and the yaw change. Then
    // everything the squeeze needs is set in one go.
    if (!burner.hasEnded) {
        return;
    }
    sound(enemy, task, SOUND_SQUEEZES, JAW);
    setView(VIEW_SQUEEZED);
    placeAt(task, burner, ON_GROUND, YAW_ON_GROUND);
    restart(burner, CLIP_SQUEEZE);
    _setArm(task, burner, CLOSED);
    burner.head.body.radius = HEAD_RADIUS;
    burner.jaw.offset = 0;
    burner.squeezedFrames = burner.pauseFrames = 0;
    // What _hold compares with later to tell how much she has hurt it during this squeeze.
    burner.hpAtSqueeze = enemy->hp;
    _askHer(burner);
    nextStep(burner);
}

/// Its fist opens and closes. True at the end of each stroke.
bool _stroke(const Task* task, Work& burner) {
    // The limits lie just before the poses, -3024 before -2944 and -4384 before -4480. Easing
    // slows down towards its goal, so waiting for the exact pose would take too long.
    constexpr s32 FRAMES = 32, OPENS_TO = -3024, CLOSES_TO = -4384;
    constexpr struct {
        const ArmPose& pose;
        s32 turnShift, shift;
    } STROKES[] = {{OPEN, 1, 3}, {CLOSED, 2, 2}, {OPEN, 2, 2}, {CLOSED, 1, 2}};
    // Each stroke gets 32 counts and the four repeat: 70 / 32 is 2, the second opening, and 128 /
    // 32 is 4, which the mask turns into 0 again.
    const s32 number = burner.squeezedFrames / FRAMES & 3;
    const auto& stroke = STROKES[number];
    _moveArm(task, burner, stroke.pose, stroke.turnShift, stroke.shift);
    // Odd strokes close and even ones open, so this is true after a finished opening as well, and
    // stays true until the next stroke begins.
    return number & 1 ? _forearmX(task) <= CLOSES_TO : _forearmX(task) >= OPENS_TO;
}

void _hurtHer(const Enemy* enemy, Work& burner) {
    // Only two of four are given; the rest are zero and make no sound, so she is silent about half
    // the time.
    constexpr Sound GROANS[4] = {SOUND_SHE_GROANS, SOUND_SHE_CRIES};
    if (burner.hold.hurt(enemy, ATTACK_SQUEEZE)) {
        herSound(SOUND_SHE_DIES);
        letHerDie(burner, HELD_DIES_IN_FIST);
        return;
    }
    padScriptSpawnVariableMotorRamp(10, 192, 32);
    if (const Sound groan = GROANS[randomNext() & 3]) {
        herSound(groan);
    }
}

/// She hangs there, and the game may notice after a while.
void _holdDead(Work& burner, Voice voice) {
    // Counts calls since her death. At 60 it kicks once with the given voice; from 121 on death
    // checks are let through again.
    constexpr s16 CRIES = 60, NOTICED = 121;
    if (++burner.deadFrames == CRIES) {
        kick(burner, voice);
    }
    if (burner.deadFrames >= NOTICED) {
        gGameSession->suppressDeathChecks = 0;
    }
}

// Shared by _hold, which skips the breath this way, and _lowerHer. The step is set after nextStep,
// since from _hold the following step would be SQUEEZE_INHALES.
void _throw(Task* task, Work& burner) {
    restart(burner, CLIP_THROW, ANIMATION_RATE_ONE / 2);
    setView(VIEW_THROW);
    placeAt(task, burner, ON_GROUND, YAW_ON_GROUND);
    _setArm(task, burner, ARM_AT_REST);
    nextStep(burner);
    burner.step = SQUEEZE_THROWS;
}

void _showHits(Work& burner) {
    // A further hit doesn't restart a hit clip that is still running, and the jaw is only kicked
    // when it is at rest. Without hits, the squeeze clip is started over whenever one ends.
    if (burner.isHit && burner.rig.clip != CLIP_SQUEEZE_HIT) {
        restart(burner, CLIP_SQUEEZE_HIT);
        if (!burner.jaw.phase) {
            burner.jaw.phase = KICK_BEGINS;
            burner.voice = VOICE_HIT;
        }
    } else if (!burner.isHit && burner.hasEnded) {
        restart(burner, CLIP_SQUEEZE);
    }
}

void _letHerFire(Work& burner) {
    // Cleared first, so one release lets her fire once. Her scripted state has to end before the
    // attack one is entered.
    burner.isSetFree = false;
    tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED, PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
    tellHeroine(PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_ATTACK);
}

// Has two modes: with pauseFrames at 0 it squeezes her, otherwise she fires and it waits. Once the
// squeeze is over, the hp it has lost since _showHer decides between the breath and the throw. If
// she dies, neither follows: the step stays here and only _holdDead runs.
void _hold(Enemy* enemy, Task* task, Work& burner) {
    constexpr s32 HURTS_EACH = 60, LONGEST = 450, PROVOKED_BY = 60, LEAST_PAUSE = 60;
    burner.frame++;
    burner.yaw = YAW_ON_GROUND;
    _showHits(burner);
    if (burner.isDead) {
        _holdDead(burner, VOICE_ATTACK);
        return;
    }
    const bool isLate = burner.frame >= LONGEST;
    bool isOver = enemy->hp <= 0;
    if (burner.pauseFrames) {
        isOver = isOver || isLate;
        // A pause that runs out also ends the squeeze, so she gets at most one per squeeze. She is
        // held again first, since _letHerFire had let her out of the scripted state.
        if (--burner.pauseFrames == 0) {
            _askHer(burner);
            isOver = true;
        }
    } else {
        burner.isAsked = burner.isAsked || burner.hold.seize(PRESSES); // she may have been hit just before
        burner.squeezedFrames++;
        const bool hasClosed = _stroke(task, burner);
        // Counted up just before, so the first hurt comes at 60, then 120, and time spent in a
        // pause doesn't count.
        if (burner.squeezedFrames % HURTS_EACH == 0) {
            _hurtHer(enemy, burner);
        }
        // _hurtHer may have killed her just now; a dead heroine must not be set free to fire.
        if (burner.isDead) {
            return;
        }
        if (burner.isSetFree && hasClosed) { // after a while it has had enough of her
            // 60 to 91 frames.
            burner.pauseFrames = static_cast<s16>(LEAST_PAUSE + (randomNext() & 31));
            _letHerFire(burner);
        }
        // While squeezing, lateness has to wait for the end of a stroke, so the arm isn't cut off
        // halfway; in a pause it counts at once.
        isOver = isOver || (hasClosed && isLate);
    }
    if (!isOver) {
        return;
    }
    // From 500 hp down to 440 is 60 and brings the breath; at 441 it just throws her. With no hp
    // left it throws her, too.
    if (enemy->hp > 0 && burner.hpAtSqueeze - enemy->hp >= PROVOKED_BY) {
        nextStep(burner);
    } else {
        burner.hold.playWithoutPresses(gActor403100PlayerAnimationSets, HELD_IN_FIST);
        _throw(task, burner);
    }
}

// --- It breathes fire into her face

void _inhale(Enemy*, Task* task, Work& burner) {
    constexpr ArmPose BEFORE_FACE = {-736, 16, {-336, 640, 320, 0}, -3040};
    constexpr s32 FRAMES = 30;
    _moveArm(task, burner, BEFORE_FACE, 3, 3);
    burner.yaw = YAW_ON_GROUND;
    // Through frame 30 the arm eases to the face; at 31 the view, place, arm and clip all change
    // together, so the jump is hidden by the cut.
    if (++burner.frame <= FRAMES) {
        return;
    }
    setView(VIEW_LIFTED);
    placeAt(task, burner, BEFORE_HER, YAW_BEFORE_HER);
    _setArm(task, burner, ARM_AT_REST);
    burner.jaw.offset = 0;
    burner.aim = AIM_TRACKS;
    burner.headAngles = {0, 512, 0, 0};
    restart(burner, CLIP_FLAME_BREATH);
    endBreath(burner);
    burner.flameFrames = 20;
    nextStep(burner);
}

void _burnHer(const Enemy* enemy, Work& burner) {
    effectSpawnPlayerBodyHit(0, 3);
    burner.hold.playWithoutPresses(gActor403100PlayerAnimationSets, HELD_IN_FIST);
    burner.hold.hurt(enemy, ATTACK_HELD_FLAME);
    // Death is read from her hp after the damage, not from what hurt returns as in _hurtHer.
    if (gPlayerStatus.hp > 0) {
        herSound(SOUND_SHE_CRIES);
    } else {
        herSound(SOUND_SHE_DIES);
        letHerDie(burner, HELD_DIES_IN_FIST);
    }
}

void _breathe(Enemy* enemy, Task* task, Work& burner) {
    constexpr ArmPose BEFORE_MOUTH = {-32, 1104, {656, 528, -352, 0}, -3623};
    constexpr SVECTOR AHEAD = {0, -32, 224, 0};
    // Her presses still count during the breath, so she can win another chance to fire here.
    if (!burner.isDead && burner.isSetFree) {
        _letHerFire(burner);
    }
    // Set anew each frame, so the fingers stay still; _lowerHer then slides them on from here.
    burner.overlayX = 0;
    burner.overlayY = 60;
    _drawFingers(burner.overlayX, burner.overlayY);
    const s32 frame = ++burner.frame;
    blowFlames(enemy, task, burner, AHEAD);
    if (frame == 100) {
        _burnHer(enemy, burner);
    } else if (frame == 128) {
        sound(enemy, task, SOUND_HELD_BREATH, JAW);
    } else if (frame == 201) {
        sound(enemy, task, SOUND_HELD_BREATH_ENDS, TRUNK);
        quake(burner, 18, 18);
    }
    _setArm(task, burner, BEFORE_MOUTH);
    placeAt(task, burner, BEFORE_HER, YAW_BEFORE_HER);
    // Once she is dead the clip's end no longer matters: the step never moves on.
    if (burner.isDead) {
        _holdDead(burner, VOICE_NONE);
    } else if (burner.hasEnded) {
        burner.hold.playWithoutPresses(gActor403100PlayerAnimationSets, HELD_IN_FIST);
        burner.aim = AIM_TRACKS;
        nextStep(burner);
    }
}

// After 30 frames of sinking and turning the arm away, _throw puts it on the ground and the arm at
// rest, whatever was reached.
void _lowerHer(Enemy*, Task* task, Work& burner) {
    constexpr ArmPose AWAY = {-272, 1248, {576, -464, 736, 0}, -2055};
    constexpr s32 FRAMES = 30;
    _slideFingers(burner);
    _lower(task);
    _moveArm(task, burner, AWAY, 3, 3);
    if (++burner.frame > FRAMES) {
        _throw(task, burner);
    }
}

// --- It throws her

void _throwHer(Enemy* enemy, Task* task, Work& burner) {
    constexpr VECTOR3 ON_WALKWAY = {-7100, -3200, -1200};
    constexpr s32 WHIRLS = 60, LETS_GO = 68, TO_HOUSE = 1024;
    burner.yaw = YAW_ON_GROUND;
    // The sound comes 8 frames before she is let go, at 68.
    if (++burner.frame == WHIRLS) {
        sound(enemy, task, SOUND_THROWS, CLAW);
    } else if (burner.frame >= LETS_GO) {
        blendTo(burner, CLIP_ARM_RECOVERY, 20);
        setView(VIEW_THROWN);
        burner.isInFist = false;
        placeHer(ON_WALKWAY, TO_HOUSE);
        if (burner.hold.hurt(enemy, ATTACK_THROW)) {
            letHerDie(burner, HELD_DIES_THROWN);
            // If the throw kills her while it has no hp left either, it is given some back, so
            // that the two don't die together.
            enemy->hp = enemy->hp > 0 ? enemy->hp : LIVES_ON_WITH;
        } else {
            burner.hold.playWithoutPresses(gActor403100PlayerAnimationSets, HELD_IS_THROWN);
        }
        nextStep(burner);
    }
}

void _wait(Enemy* enemy, Task*, Work& burner) {
    constexpr s32 SECTION = 1, LANDS = 11, GETS_UP = 28, NOTICED = 30;
    const s32 frame = ++burner.frame;
    if (frame == LANDS) {
        breakSection(burner, SECTION);
        quake(burner, 8, 8);
        herSound(SOUND_SHE_LANDS);
    } else if (frame == GETS_UP) {
        herSound(SOUND_SHE_GETS_UP);
    }
    if (burner.isDead) {
        // Her death stays hidden through frame 29, while she falls and lands, and is let through
        // from 30 on.
        gGameSession->suppressDeathChecks = frame < NOTICED;
    } else if (frame > 1 && !burner.hold.isPlaying()) {
        // Reached only when the thrown clip no longer plays, and not on frame 1, before that clip
        // is sure to have begun.
        letGo(burner, enemy->hp > 0 ? VIEW_AFTER : VIEW_THROWN);
        become(burner, FIGHT_APPROACHES);
    }
}

// By SqueezeStep
constexpr Step* _gActor403100GrabAndSqueezeSteps[] = {
    _begin, _reach, _lift, _showHer, _hold, _inhale, _breathe, _lowerHer, _throwHer, _wait, _miss};

} // namespace

// Runs one step per call, the one burner.step names. The fight state stays the same until a step
// calls become, as _reach, _miss and _wait do.
void squeeze(Enemy* enemy, Task* task, Work& burner) {
    runSteps<_gActor403100GrabAndSqueezeSteps>(enemy, task, burner);
}

} // namespace actor_403100
