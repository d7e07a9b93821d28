// What becomes of the heroine whom a creature throws.
#include "shared/grips/throw.h"

#include "gameplay/heroine/player_actor.h"
#include "main/models/angles.h"
#include "main/models/model_object.h"
#include "main/saves/savedata.h"
#include "shared/kit/joints.h"
#include "shared/moves/steering.h"

#include <cstdlib>

namespace {

enum ThrowStep : u8 { THROW_FLIES, THROW_LIES, THROW_GETS_UP, THROW_RAISES_WEAPON };

constexpr s32 BLEND_FRAMES = 3;

// run() counts before it looks at the step, so the first run of a step sees `frames` at 1.
void _enter(PlayerThrow& thrown, ThrowStep step) {
    thrown.step = step;
    thrown.frames = 0;
}

// Pushes her once and decides whether the flight is over. At speed 100 for 16 frames she goes
// 1600. At speed 256 with a slowdown of 3 the 85th push leaves 256 - 255 = 1, which is below 3,
// and she lies.
void _fly(PlayerThrow& thrown, const ThrowSpec& how) {
    const VECTOR3 way = alongYaw({}, thrown.yaw, thrown.speed);
    thrown.hold.push = {.displacement = {way.vx, 0, way.vz, 0},
                        .collisionRequests = PLAYER_ACTOR_WORLD_COLLISION_ENABLE,
                        .keepControl = 1};
    // move() has to stand first: the other way round, a throw without slowdown would not move her
    // at all. Such a throw flies its full count of frames even against a wall.
    const bool isStopped = thrown.hold.move() && how.slowdown;
    thrown.speed = static_cast<s16>(isStopped ? 0 : thrown.speed - how.slowdown);
    if (how.slowdown ? thrown.speed < how.slowdown : thrown.frames >= how.flies) {
        _enter(thrown, THROW_LIES);
    }
}

} // namespace

bool PlayerThrow::along(const ThrowSpec& how, const VECTOR3& from, s32 way) {
    const Task* const player = hold.whom();
    // Scripted without this hold being on means that something else has her. If this hold has
    // seized her before, the throw may take over.
    if (!player || (!hold.isOn && gameActorOf(player)->mode == GAME_ACTOR_MODE_SCRIPTED)) {
        return false;
    }
    // Measured before anything turns her; it picks her fall, how long she lies and how she gets
    // up.
    isFromBehind = std::abs(turnTo(*modelObjectFrameOf(player), from)) > QUARTER_TURN;
    if (!hold.playWithoutPresses(how.clips, how.falls[isFromBehind])) {
        return false;
    }
    yaw = static_cast<s16>(way);
    speed = how.speed;
    _enter(*this, THROW_FLIES);
    return true;
}

bool PlayerThrow::away(const ThrowSpec& how, const VECTOR3& from) {
    const Task* const player = hold.whom();
    // The 0 is harmless, since along() refuses when nobody is there.
    const s32 towards = player ? yawTo(*modelObjectFrameOf(player), from) : 0;
    if (!along(how, from, towards + HALF_TURN)) {
        return false;
    }
    // Turning her before along() would spoil its test of front and back. With the thrower at yaw
    // 1024 she flies along 3072, and faces 1024, or 3072 if she had her back to it.
    hold.turnHer((towards + (isFromBehind ? HALF_TURN : 0)) & YAW_MASK);
    return true;
}

void PlayerThrow::run(const ThrowSpec& how) {
    if (!isOn()) {
        return;
    }
    frames++;
    switch (step) {
    case THROW_FLIES:
        return _fly(*this, how);
    case THROW_LIES:
        // The dead don't get past this step, so the throw stays on until its owner ends it.
        if (gPlayerStatus.hp > 0 && frames >= how.lies[isFromBehind] && !hold.isPlaying()) {
            hold.play(how.clips, how.getsUp[isFromBehind], BLEND_FRAMES);
            _enter(*this, THROW_GETS_UP);
        }
        return;
    case THROW_GETS_UP:
        // The first run after a new clip doesn't ask yet whether it has ended.
        if (frames > 1 && !hold.isPlaying()) {
            if (!how.raisesWeapon) {
                return end();
            }
            hold.play(playerWeaponClips(), PLAYER_ANIMATION_AIM_ENTER, BLEND_FRAMES);
            _enter(*this, THROW_RAISES_WEAPON);
        }
        return;
    case THROW_RAISES_WEAPON:
        if (frames > 1 && !hold.isPlaying()) {
            hold.end();
        }
        return;
    }
}

// The flight ends with `frames` at 0, so this is true after the next run(), and for that one only.
// Ask after run(), once a frame.
bool PlayerThrow::lands() const {
    return isOn() && step == THROW_LIES && frames == 1;
}
