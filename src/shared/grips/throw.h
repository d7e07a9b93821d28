// A creature throws the heroine: she flies, lies for a moment, gets up and is free. Lies in its work, whose
// release function calls end().
//
//     constexpr ThrowSpec _gThrow = {.clips = _gThrownClips, .falls = {1, 2}, .getsUp = {3, 4},
//                                    .speed = 100, .flies = 16, .lies = {16, 14}};
//
//     if (touchesAnything(work.touch) && work.thrown.away(_gThrow, placeOf(rootOf(task).coord))) { ... }
//     ...
//     work.thrown.run(_gThrow); // once a frame
#pragma once

#include "shared/grips/hold.h"

/// Of two numbers, the second is for one who had her back to it.
struct ThrowSpec {
    AnimationSet** clips; // as PlayerHold takes them
    s16 falls[2], getsUp[2];
    s16 speed;         // a frame
    s16 slowdown;      // of that a frame: she flies until she stops, or a wall stops her
    s16 flies;         // else so many frames
    s16 lies[2];       // frames
    bool raisesWeapon; // before she is free
};

struct PlayerThrow {
    PlayerHold hold;
    s16 speed, frames; // since she began to fly, lie or get up
    s16 yaw;           // along which she flies
    u8 step;
    bool isFromBehind;

    bool isOn() const { return hold.isOn; }
    /// Throws her away from a place; she faces it, or turns her back to it. False when something else has
    /// her, or she is dead: who seizes her before with `hold` may throw her.
    bool away(const ThrowSpec& how, const VECTOR3& from);
    /// Throws her another way. She faces as before.
    bool along(const ThrowSpec& how, const VECTOR3& from, s32 way);
    /// Goes on for a frame. The dead fly, and lie there.
    void run(const ThrowSpec& how);
    /// True in the frame in which she touches the ground.
    bool lands() const;
    void end() { hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT); }
};
