// A blow that throws the heroine down: for a moment she hangs in the clip's first pose, falls, gets up and is
// free. Lies in a creature's work, whose release function calls end().
#pragma once

#include "shared/grips/hold.h"

struct PlayerBlow {
    PlayerHold hold;
    s16 stillFrames;
    u8 step;

    bool isOn() const { return hold.isOn; }
    /// Throws her down. It takes a table of clips as PlayerHold does.
    void strike(AnimationSet** clips, s32 number, s32 framesStill);
    /// Goes on for a frame. Whom it has killed stays as she is.
    void run();
    /// Leaves her to somebody else, who has her from now on.
    void handOver() { hold.isOn = false; }
    void end() { hold.end(); }
};
