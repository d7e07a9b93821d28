// A blow that throws the heroine down: for a moment she hangs in the clip's first pose, falls, gets up and is
// free. Lies in a creature's work, whose release function calls end().
#pragma once

#include "shared/grips/hold.h"

struct PlayerBlow {
    PlayerHold hold;
    s16 stillFrames;
    u8 step;

    bool isOn() const { return hold.isOn; }
    /// A table of clips as PlayerHold takes it.
    void strike(AnimationSet** clips, s32 number, s32 framesStill);
    /// Once a frame. Whom it has killed stays as she is.
    void run();
    /// Somebody else has her from now on.
    void handOver() { hold.isOn = false; }
    void end() { hold.end(); }
};
