/*
 * Drives the vibration tasks frame by frame and reads the requests they post for the first pad,
 * motor 0 being the on-off one and motor 1 the one with levels. feel() turns them into a list of
 * levels, which the tests compare with ramps and loops worked out by hand.
 */
#include "gameplay/scripts/pad_script.h"

#include "gameplay/combat/combat.h"
#include "main/frame/frame_fixture.h"
#include "main/pads/pad.h"

#include <algorithm>

namespace {

using Levels = std::vector<s32>;

class PadScript : public FrameTest {
protected:
    PadScript() {
        // Pausing and halting are global state that would otherwise leak from one test into the
        // next.
        gSceneCombatState = {};
        padScriptClearHalt();
    }

    /// What one motor was asked for in each of the next frames; 0 for nothing.
    Levels feel(s32 motor, s32 frames) {
        Levels levels;
        while (frames--) {
            // Old requests are cleared before the step, so a level counts only if it was posted in
            // this very frame.
            padClearVibrationRequests(0);
            step();
            s32 level = 0;
            for (const PadVibrationRequest& request : gPadStates[0].vibrationRequests[motor]) {
                level = request.active ? request.intensity : level;
            }
            levels.push_back(level);
        }
        return levels;
    }
};

constexpr PadScriptLane END = {PAD_SCRIPT_END, 0};

TEST_F(PadScript, ARampGoesFromOneLevelToTheOther) {
    padScriptSpawnVariableMotorRamp(0, 90, 90);
    // A ramp of 0 frames is never spawned.
    EXPECT_EQ(feel(1, 1), Levels{0});
    padScriptSpawnVariableMotorRamp(4, 200, 40);
    EXPECT_EQ(feel(1, 5), (Levels{200, 160, 120, 80, 0}));
    EXPECT_EQ(gGameSession->padScriptFlags, 0);
}

TEST_F(PadScript, LanesLoopAndWeakenWithDepth) {
    PadScriptVibrationSegment segments[] = {{200, 40, 4, 0}, {0, 0, 1, 0}};
    PadScriptCmd commands[] = {{{PAD_SCRIPT_PLAY, 1}, {PAD_SCRIPT_PLAY, 0}},
                               {{PAD_SCRIPT_WAIT, 1}, END},
                               {{PAD_SCRIPT_LOOP, 2}, END},
                               {{PAD_SCRIPT_JUMP, 0}, END},
                               {END, END}};
    padScriptSpawnDepthScaled(commands, segments, 16);
    const Levels ramp = feel(1, 6);
    // Depth 16 halves segment 0 to 100 and 20, which makes 20 less a frame.
    EXPECT_EQ(ramp, (Levels{100, 80, 60, 40, 0, 0}));

    padScriptSpawn(commands, segments);
    const Levels pulses = feel(0, 40);
    // LOOP 2 plays the one-frame segment once and repeats it twice.
    EXPECT_EQ(std::count(pulses.begin(), pulses.end(), 1), 3);
}

TEST_F(PadScript, StopsWithTheSceneAndWhenHalted) {
    padScriptSpawnVariableMotorRamp(9, 90, 90);
    feel(1, 1);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    EXPECT_EQ(feel(1, 2), (Levels{0, 0}));
    gGameSession->padScriptFlags |= PAD_SCRIPT_WHILE_PAUSED;
    // The flag lets the ramp go on although the actors are still paused.
    EXPECT_EQ(feel(1, 1), Levels{90});
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    padScriptHalt();
    EXPECT_EQ(feel(1, 1), Levels{0});
    padScriptClearHalt();
    // The frame felt during the halt has already killed the task.
    EXPECT_EQ(feel(1, 2), (Levels{0, 0})) << "it has ended meanwhile";
}

TEST_F(PadScript, ACommandThatJumpsToItselfHoldsNothingUp) {
    PadScriptVibrationSegment segments[1] = {};
    // The count stays at 5, so the jump is always taken and only the limit of steps ends the
    // frame.
    PadScriptCmd commands[] = {{{PAD_SCRIPT_LOOP, 5}, END}, {{PAD_SCRIPT_JUMP, 1}, END}};
    padScriptSpawn(commands, segments);
    EXPECT_EQ(feel(0, 3), (Levels{0, 0, 0}));
}

} // namespace
