// What Ostrane's attacks, his way and his reactions have alike. Times are frames of the clip that a step
// plays.
#pragma once

#include "main/memory/random.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane.h"

namespace landing_pad_ostrane {

/// One of them is taken by chance: how far he walks, or how many frames he waits.
using Choices = s16[16];
/// Takes one random number.
inline s16 oneOf(const Choices& choices) {
    return choices[randomNext() & 15];
}

enum PatrolStep : s16 {
    PATROL_WAITS,
    PATROL_SETS_OUT,
    PATROL_WALKS,
    PATROL_WALKS_AND_SHOOTS,
    PATROL_RUNS,
    PATROL_RAISES_GUARD,
    PATROL_WALKS_GUARDED,
    PATROL_LOWERS_GUARD,
    PATROL_STEPS_BACK,
};

/// The next step of the same state.
inline void go(Work& ostrane, s16 step, Clip clip) {
    ostrane.step = step;
    ostrane.rig.clip = clip;
}
/// Whatever he did, he stands for so many frames, and goes on along his way.
inline void waitFor(Work& ostrane, s16 frames) {
    become(ostrane, PATROLS, CLIP_STANDS, PATROL_WAITS);
    ostrane.timer = frames;
}
inline void waitFor(Work& ostrane, const Choices& frames) {
    waitFor(ostrane, oneOf(frames));
}

constexpr bool isBetween(s32 frame, s32 first, s32 last) {
    return frame >= first && frame <= last;
}
/// In this frame of his clip alone.
inline void soundAt(const Enemy* enemy, const Task* task, const Work& ostrane, s16 frame, Sound sound) {
    if (ostrane.rig.frame == frame) {
        enemySound(enemy, sound, rootOf(task));
    }
}

/// She is on his side of the pad, and he has room behind him.
inline bool canStepBack(const Work& ostrane) {
    constexpr s32 ROOM = 200;
    return ostrane.herSide == ostrane.side && ostrane.sidePassed >= ROOM;
}

// What he does, by State
StateFunc openFight, slash, lunge, throwGrenade, dash, kill;
StateFunc stun, flinch, recoil, shock, shockLong, die;

} // namespace landing_pad_ostrane
