// How many energy balls fly, how they end, and the hum that goes with them.
#include "actors/beasts.h"
#include "cy/shared/power_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scenes/enemy.h"

#include <algorithm>

namespace {

// The tests cast through the fixture, step the game frame by frame and compare the ball count with
// the sounds heard on the way. The hum's id differs by level, which lets a test tell whose hum
// started or stopped. Sounds pile up over a whole test, so one that repeats a scenario has to
// clear its list in between.
constexpr s32 HUM_1 = static_cast<s32>(0xE02B0002), HUM_3 = static_cast<s32>(0xE0310002);
constexpr s32 IMPACT_3 = static_cast<s32>(0xE0310001);

class Energyball : public PowerTest {
protected:
    void cast(s32 level) {
        releasePower(ATTACHMENT_INDEX_ENERGYBALL, level);
        // Gives the cast task time to spawn the balls and the balls time to count themselves.
        run(4);
    }
    /// Collects what is heard.
    void run(s32 frames) {
        for (s32 i = 0; i < frames; i++) {
            step();
            // Gathered after each step, so that a sound in the middle of a long run is counted
            // too.
            mStarted.insert(mStarted.end(), soundsStarted.begin(), soundsStarted.end());
            mStopped.insert(mStopped.end(), soundsStopped.begin(), soundsStopped.end());
        }
    }
    static auto count(const std::vector<s32>& sounds, s32 sound) {
        return std::count(sounds.begin(), sounds.end(), sound);
    }

    std::vector<s32> mStarted, mStopped;
};

} // namespace

TEST_F(Energyball, NeverMoreThanThreeFlyAndOneHums) {
    startBattle();
    cast(1);
    EXPECT_EQ(gEnergyBallInFlightCount, 1);
    cast(3);
    // One ball was up, so only two of the three join it. As the count never fell to zero, the
    // level 3 hum must not start.
    EXPECT_EQ(gEnergyBallInFlightCount, 3);
    EXPECT_EQ(count(mStarted, HUM_1), 1);
    EXPECT_EQ(count(mStarted, HUM_3), 0);
}

TEST_F(Energyball, EveryEndLowersTheCountAndTheLastStopsTheHum) {
    const struct {
        const char* how;
        void (*end)();
        // Cut-offs kill the balls at once. When the battle ends they fizzle: one frame to notice,
        // then sixteen steps from 1280 down to 0, which fits in 20.
        s32 frames;
    } rows[] = {
        {"another power",
         [] {
             releasePower(ATTACHMENT_INDEX_PLASMA, 1), gAttachmentState.effectPhase = ATTACHMENT_PHASE_ARMED;
         },
         1},
        {"a cancel", roomEffectRequestCancelCy, 1},
        {"the battle ends", [] { gSceneCombatState.signals.parts.battlePhase = 0; }, 20},
    };
    for (const auto& row : rows) {
        startBattle();
        cast(3);
        // Longer than the sixteen frames of growth, so the balls are flying when the end comes.
        run(30);
        EXPECT_EQ(gEnergyBallInFlightCount, 3) << row.how;
        EXPECT_EQ(count(mStopped, HUM_3), 0) << row.how;
        row.end();
        run(row.frames);
        EXPECT_EQ(gEnergyBallInFlightCount, 0) << row.how;
        EXPECT_EQ(count(mStopped, HUM_3), 1) << row.how;
        // Without this the next row would find the stop of this one.
        mStopped.clear();
    }
}

TEST_F(Energyball, BurstsOnACreature) {
    placeCreature(&gActor300700RatTaskDesc, {.x = ROOM_MIDDLE_X + 300, .z = ROOM_MIDDLE_Z + 200});
    startBattle();
    cast(3);
    s32 frame = 0;
    // The creature may be gone after its death, so it's asked for before its hit points are read.
    while (creature() && enemy()->hp > 0 && frame++ < 900) {
        run(1);
    }
    EXPECT_LT(frame, 900);
    EXPECT_EQ(count(mStarted, IMPACT_3), 1);
}
