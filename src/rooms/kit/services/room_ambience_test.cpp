// Loops that are heard from a place of the room.
#include "rooms/kit/services/room_ambience.h"

#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/sound/sound.h"
#include "vantic/libgte.h"

namespace {

constexpr s32 SOUND = 0x52050006;

class Ambiences : public FrameTest {
protected:
    // The view and the screen distance are fixed here, so that pan and depth don't depend on what
    // an earlier test left behind.
    Ambiences() {
        gfxResetView();
        SetGeomScreen(320);
        gDisplayState.screenDistance = 320;
    }
};

TEST_F(Ambiences, AreLouderNearByAndOnTheirSide) {
    // Left and right mirror each other at the same depth of 2000, so only their pan may differ.
    // The third place is ten times as deep and has to be quieter.
    const AmbienceLevel left = ambienceFrom({-400, 0, 2000, 0}), right = ambienceFrom({400, 0, 2000, 0}),
                        far = ambienceFrom({0, 0, 20000, 0});
    EXPECT_LT(left.pan, 0);
    EXPECT_GT(right.pan, 0);
    EXPECT_EQ(left.loudness, right.loudness);
    EXPECT_LT(far.loudness, left.loudness);
}

TEST_F(Ambiences, PlayWhileTheyAreHeard) {
    // Static because the lambda below captures nothing and can still reach them.
    static AmbienceLevel heard, level;
    heard = {};
    // Counts are for one frame each. A repeated level and a change from 30 to 100 percent start
    // nothing, and a new pan during silence stops nothing.
    struct {
        AmbienceLevel level;
        size_t started, stopped;
    } const frames[] = {{ambiencePercent(0), 0, 0},      {ambiencePercent(30, 4), 1, 0},
                        {ambiencePercent(30, 4), 0, 0},  {ambiencePercent(100, -12), 0, 0},
                        {ambiencePercent(0, -12), 0, 1}, {ambiencePercent(0), 0, 0},
                        {ambiencePercent(50), 1, 0}};
    for (const auto& frame : frames) {
        SCOPED_TRACE(&frame - frames);
        level = frame.level;
        spawn([](Task* task) {
            ambienceHear(SOUND, heard, level);
            taskKill(task);
        });
        step();
        EXPECT_EQ(soundsStarted.size(), frame.started);
        EXPECT_EQ(soundsStopped.size(), frame.stopped);
    }
}

} // namespace
