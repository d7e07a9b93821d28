// How the horned stranger runs into her: it charges until it meets her or a wall, or leaps at her from afar.
// Either way she is carried off her feet, falls, and gets up again.
#include "actors/actor_401300/actor_401300.h"

#include "gameplay/heroine/player_script.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/models/angles.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/grips/knockback_clips.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace actor_401300 {

// --- She is carried off her feet

namespace {

/// Each fall has its way up two numbers on.
enum HeldClip : s32 { HELD_FALLS_BACK = 1, HELD_FALLS_FORWARD, HELD_GETS_UP };
KNOCKBACK_CLIPS(_gActor401300PlayerAnimationSets, "actor_401300");

void _land(const Task* player) {
    constexpr s32 HIPS = 1;
    worldCoordPlaySound(&rootOf(player), isInBrook(player) ? SOUND_SPLASH : SOUND_SHE_LANDS);
    spawnDust(player, {HIPS, {}, 0x80003A00});
}

/// Pushes her on until a wall stops her; later more and more slowly.
void _slide(PlayerHold& hold, s16 timer) {
    constexpr u16 SLOWS_FROM = 10;
    VECTOR& push = hold.push.displacement;
    // Once stopped she stays so: halving a push of 0 below leaves 0.
    if (hold.move()) {
        push = {};
    }
    // The timer is the creature's, which _recoil sets back to 0, so after a ram she slides at full
    // speed for some frames first. From 10 on the push halves on every frame: 100, 50, 25, 12, 6,
    // 3, 1, 0.
    if (static_cast<u16>(timer) >= SLOWS_FROM) {
        push = {push.vx / 2, 0, push.vz / 2, 0};
    }
}

} // namespace

bool knockHerDown(Enemy* enemy, StrangerWork& stranger, const VECTOR3& from, s32 speed, Attack attack) {
    constexpr s32 PRESSES = 127; // they don't free her
    PlayerHold& hold = stranger.hold;
    // She is seized only if she is free. When either fails, nothing has been changed yet, and the
    // caller goes on as if it had missed.
    if (!isHeroineFree() || !hold.seize(PRESSES)) {
        return false;
    }
    padScriptSpawnVariableMotorRamp(16, 8, 255);
    // She faces it, or turns her back to it.
    Task* const player = hold.whom();
    const s32 towardsIt = yawTo(rootOf(player), from);
    // Taken before she is turned, as both the row of the attack and her fall depend on how she
    // stood.
    const bool isFromBehind = std::abs(turnTo(rootOf(player), from)) >= QUARTER_TURN;
    // From behind the next row counts: 5 instead of 4 for a charge, 3 instead of 2 for a leap.
    hold.hurtInGrip(enemy, attack + isFromBehind);
    hold.turnHer(towardsIt + (isFromBehind ? HALF_TURN : 0));
    hold.play(_gActor401300PlayerAnimationSets, isFromBehind ? HELD_FALLS_FORWARD : HELD_FALLS_BACK);
    // Sine and cosine have 4096 for one, hence the shift. The signs point away from the place:
    // with it at yaw 0 and a speed of 100, she is pushed by -100 along z.
    hold.push = {.displacement = {-rsin(towardsIt) * speed >> 12, 0, -rcos(towardsIt) * speed >> 12, 0},
                 .collisionRequests = PLAYER_ACTOR_WORLD_COLLISION_ENABLE,
                 .keepControl = 1};
    return true;
}

void carryHer(const Task* task, StrangerWork& stranger) {
    constexpr s32 STEP_MAX = 800; // she is kept at its height
    constexpr s16 LANDS_FRAMES[] = {15, 13};
    PlayerHold& hold = stranger.hold;
    Task* const player = hold.whom();
    if (!hold.isOn || !player) {
        return;
    }
    s32& height = rootOf(player).coord.t[1];
    const s32 ground = rootOf(task).coord.t[1];
    // Beyond 800 up or down she is put at its own height, but not once it is out of play.
    if (!stranger.isOutOfPlay() && std::abs(height - ground) > STEP_MAX) {
        height = ground;
        rootOf(player).composeStamp = 0;
    }
    hold.frames++;
    const s32 clip = hold.clip.animationId;
    if (clip < HELD_GETS_UP) {
        // Compared for equality after the count has gone up, so she lands once: at frame 15 when
        // falling back, at 13 when falling forward.
        if (hold.frames == LANDS_FRAMES[clip - HELD_FALLS_BACK]) {
            _land(player);
        }
        _slide(hold, stranger.timer);
    }
    // With no health left she stays in her fall: she neither gets up nor is let go here.
    if (gPlayerStatus.hp <= 0 || hold.isPlaying()) {
        return;
    }
    if (clip < HELD_GETS_UP) {
        // From 1 to 3 or from 2 to 4, the way up that belongs to her fall.
        hold.play(_gActor401300PlayerAnimationSets, clip + 2);
    } else {
        hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
    }
}

// --- It charges

namespace {

void _beginRun(Enemy* enemy, Task* task, StrangerWork& stranger, s16 clip) {
    strangerTakeUp(enemy, task, stranger, clip);
    strangerAnimate(enemy, task, stranger);
    stranger.clips.lookTarget = 0;
    stranger.timer = stranger.counter = 0;
}

// This and _recoil set the timer back, so it counts the frames of the present clip and not those
// of the whole charge.
void _goOn(StrangerWork& stranger, s16 clip) {
    stranger.clips.blendTo(clip);
    stranger.timer = 0;
}
void _recoil(StrangerWork& stranger) {
    stranger.clips.restart(CLIP_RECOIL);
    stranger.timer = 0;
}

/// A wall stops it after a while. Else it tells whom it has touched.
bool _isStopped(Task* task, StrangerWork& stranger, TouchedPlayer& touched) {
    constexpr s16 STARTS_FRAMES = 20, WALL_FRAMES = 7;
    // Set first, so that callers may read it whichever way this returns. At a wall it stays so,
    // and she can't be rammed there.
    touched = TOUCHED_NOBODY;
    const bool isAtWall = strangerLeaveWalls(task, stranger);
    if (isAtWall && stranger.timer > STARTS_FRAMES) {
        // Seven frames at the wall in a row are needed; one frame off it, or a clip not yet past
        // frame 20, starts the count again.
        return ++stranger.counter == WALL_FRAMES;
    }
    stranger.counter = 0;
    if (!isAtWall) {
        touched = strangerYield(task, stranger);
    }
    return false;
}

void _run(Task* task, StrangerWork& stranger) {
    constexpr s32 TURN = 6, STEP = 112;
    constexpr s32 RAMS_WITHIN = 2000, IN_FRONT = 512;
    constexpr s16 RAMS_FROM = 11;
    TouchedPlayer touched;
    if (_isStopped(task, stranger, touched)) {
        _recoil(stranger);
        return;
    }
    GfxCoord& root = rootOf(task);
    const s32 turn = turnToHer(root);
    const bool isClose =
        stranger.timer >= RAMS_FROM && std::abs(turn) < IN_FRONT && isSheWithin(root, RAMS_WITHIN);
    // Passing her ends the run as well, so it can't circle after her. The turn and step below are
    // still made on this frame.
    if (isClose || std::abs(turn) > QUARTER_TURN) {
        _goOn(stranger, CLIP_RAM); // also past her
    }
    // So small a turn hardly steers: 30 frames bend its way by 180 at most, and she can step
    // aside.
    strangerFace(task, stranger, headingOf(root.coord) + std::clamp(turn, -TURN, TURN));
    strangerStep(root, stranger, STEP);
}

void _ram(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 STEP = 168, SPEED = 100, IN_FRONT = 256;
    GfxCoord& root = rootOf(task);
    TouchedPlayer touched;
    if (_isStopped(task, stranger, touched)) {
        _recoil(stranger);
        return;
    }
    // The ram goes over into slowing down on the spot, yet it may still knock her over on this
    // frame and later ones while it is in CLIP_RAM.
    if (stranger.clips.hasEnded()) {
        stranger.clips.restart(CLIP_SLOW_DOWN);
        stranger.timer = 0;
    }
    // The front is half as wide as that in _run. knockHerDown comes last, because it seizes her
    // and all else must hold before that.
    if (touched == TOUCHED_HEROINE && std::abs(turnToHer(root)) < IN_FRONT && !stranger.isDead &&
        knockHerDown(enemy, stranger, placeOf(root.coord), SPEED, ATTACK_CHARGE)) {
        _recoil(stranger);
    }
    strangerStep(root, stranger, STEP);
}

void _stagger(Task* task, StrangerWork& stranger) {
    constexpr s32 STEP = -121, SLOW_STEP = -25;
    constexpr s16 STEPS = 7, SLOW_STEPS = 13;
    strangerGiveWay(task, stranger);
    if (stranger.timer <= SLOW_STEPS) {
        // Negative steps take it backwards: seven of 121, then six of 25, 997 in all.
        strangerStep(rootOf(task), stranger, stranger.timer <= STEPS ? STEP : SLOW_STEP);
    }
}

} // namespace

void charge(Enemy* enemy, Task* task, StrangerWork& stranger) {
    setBodyOn(stranger.feet.body, false);
    if (stranger.isNew) {
        _beginRun(enemy, task, stranger, CLIP_CHARGE);
        return;
    }
    stranger.timer++;
    strangerAnimate(enemy, task, stranger);
    // Read once after the clip has moved on. A clip begun by _run or _ram gets its own branch on
    // the next frame.
    const s16 clip = stranger.clips.main.clip;
    if (clip == CLIP_CHARGE) {
        _run(task, stranger);
    } else if (clip == CLIP_RAM) {
        _ram(enemy, task, stranger);
    } else {
        // What is left is slowing down and recoiling; both lead back to STRANGER_NOTICES.
        if (clip == CLIP_RECOIL) {
            _stagger(task, stranger);
        }
        if (stranger.clips.hasEnded()) {
            stranger.become(STRANGER_NOTICES);
        }
    }
}

// --- It leaps

namespace {

constexpr s16 LEAP_FRAMES = 18;

/// Beyond her, but not too far.
s32 _leapDistance(s32 distance) {
    constexpr s32 SHORT = 3000, LONG = 5000;
    // The pieces meet without a jump: 2000 gives 3000 and 4000 gives 5000, with 2500 giving 3500
    // in between.
    return distance > 4000 ? LONG : distance >= 2000 ? distance + 1000 : SHORT;
}

void _crouch(Task* task, StrangerWork& stranger) {
    constexpr s16 FRAMES = 10, ARMS_STEP = 32;
    constexpr s32 TURN = 16;
    GfxCoord& root = rootOf(task);
    strangerGiveWay(task, stranger);
    const s32 turn = turnToHer(root);
    // With her behind it, the leap is given up for the chase.
    if (std::abs(turn) > QUARTER_TURN) {
        stranger.become(STRANGER_CHASES);
    } else if (stranger.timer > FRAMES) {
        _goOn(stranger, CLIP_LEAP);
        Work& horned = workOf<Work>(task);
        // Fixed at the take-off, so she can still get out of its way. A leap of 3500 makes 194 a
        // frame, the remainder being dropped.
        horned.leapStep = static_cast<s16>(_leapDistance(distanceTo(root, playerActorPlace())) / LEAP_FRAMES);
        // _chooseSwing leaves this alone, because the row of STATE_LEAPS has equal target and
        // back. The arms go from 512 to spread in 16 frames.
        horned.armsTarget = 0;
        horned.armsStep = ARMS_STEP;
    }
    strangerFace(task, stranger, headingOf(root.coord) + std::clamp(turn, -TURN, TURN));
}

void _fly(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 SPEED = 70, SOUND_SHE_IS_STRUCK = 6;
    constexpr s16 MISSES_FRAMES = 7;
    const Work& horned = workOf<Work>(task);
    // Kept narrow through the flight; leap() gives the full radius back when it has landed.
    stranger.body.body.radius = static_cast<u16>(stranger.kind->narrowRadius);
    strangerLeaveWalls(task, stranger);
    if (stranger.clips.hasEnded()) {
        stranger.clips.restart(CLIP_LAND);
        // With the timer back at 0, the test for more than 7 frames below fails, so she can't be
        // struck on the frame it lands.
        stranger.timer = 0;
    }
    // strangerYield comes first, as it has to run on every frame of the flight, whether or not she
    // can be struck. She is pushed away from where it took off, and so along the leap.
    if (strangerYield(task, stranger) == TOUCHED_HEROINE && stranger.timer > MISSES_FRAMES &&
        !stranger.isDead && knockHerDown(enemy, stranger, horned.leapFrom, SPEED, ATTACK_LEAP)) {
        worldCoordPlaySound(&rootOf(stranger.hold.whom()), SOUND_SHE_IS_STRUCK, 0);
    }
    // Checked after the hit, so it stops in the air on the very frame it strikes her.
    if (!stranger.hold.isOn) {
        stepForward(rootOf(task), horned.leapStep);
    }
}

} // namespace

void slideOut(Task* task, StrangerWork& stranger) {
    constexpr s32 STEP = 84;
    constexpr s16 FRAMES = 16;
    if (stranger.timer <= FRAMES && !stranger.hold.isOn) {
        // Slows evenly to a halt: 79 on frame 1, 42 on frame 8, 0 on frame 16. It doesn't slide
        // while it has her.
        strangerStep(rootOf(task), stranger, STEP - STEP * stranger.timer / FRAMES);
    }
    if (stranger.clips.hasEnded()) {
        stranger.become(STRANGER_NOTICES);
    }
}

void leap(Enemy* enemy, Task* task, StrangerWork& stranger) {
    setBodyOn(stranger.feet.body, false);
    if (stranger.isNew) {
        _beginRun(enemy, task, stranger, CLIP_CROUCH);
        // Noted before it moves, as _fly needs the place of the take-off later.
        workOf<Work>(task).leapFrom = placeOf(rootOf(task).coord);
        return;
    }
    stranger.timer++;
    strangerAnimate(enemy, task, stranger);
    const s16 clip = stranger.clips.main.clip;
    if (clip == CLIP_CROUCH) {
        _crouch(task, stranger);
    } else if (clip == CLIP_LEAP) {
        _fly(enemy, task, stranger);
    } else {
        stranger.body.body.radius = stranger.kind->body.radius;
        strangerGiveWay(task, stranger);
        slideOut(task, stranger);
    }
}

} // namespace actor_401300
