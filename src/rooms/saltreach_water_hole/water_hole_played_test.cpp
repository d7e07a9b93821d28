// The water hole as it is played: from one bank through the water to the other, with a look at the hatch.
// Later the water is gone, and the hatch opens.
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/memory/flag_values.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "shared/kit/creature.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"

#include <cmath>

namespace {

// Heights grow downwards. The bank at -480 is 60 above the water at -420, and the pool's bed at 0
// is 420 below it.
constexpr s32 BANK = -480;

class WaterHolePlayed : public PlayerTest {
protected:
    // Sums over frames and not numbers of events: a ring that lives for ten frames adds ten. Only
    // whether a sum is 0 says something, which is what `isWet` asks.
    struct Trail {
        s32 ripples, splashes;

        bool isWet() const { return ripples || splashes; }
    };
    /// What is seen and heard of her in so many frames.
    Trail walk(s32 frames) {
        Trail trail = {};
        for (; frames > 0; frames--) {
            hold(PAD_UP);
            trail.ripples += effectsLiving(EffectRow::waterRippleTask);
            // The four sounds of a step in water. Each one that is active in a frame adds 1, so
            // the sum doesn't depend on which of them is chosen.
            for (const s32 step : {0x10000089, 0x1000008A, 0x1000008B, 0x1000008C}) {
                trail.splashes += sndScriptHasActiveId(step) != 0;
            }
        }
        return trail;
    }
};

TEST_F(WaterHolePlayed, SheWadesFromBankToBank) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachWaterHole, {.view = 8})); // by the driveway's door
    EXPECT_NEAR(place()[1], BANK, 40);
    // The dry bank comes first, to show that the counts stay at 0 without water and that the later
    // ones come from the pool.
    EXPECT_FALSE(walk(30).isWet());

    EXPECT_TRUE(goTo(18000, -3000));
    EXPECT_NEAR(place()[1], 0, 40) << "she stands in the pool";
    const Trail trail = walk(100);
    EXPECT_GT(trail.ripples, 0);
    EXPECT_GT(trail.splashes, 0);

    EXPECT_TRUE(goTo(10700, -3000));
    EXPECT_TRUE(turnTo(FACING_WEST));
    press(PAD_CROSS);
    EXPECT_TRUE(capIsBusy()) << "the hatch stays shut";
    // The mark for a shut way, set by `tryHatch` along with the caption.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_WATER), 2);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));

    EXPECT_TRUE(goTo(11000, -1000));
    EXPECT_TRUE(goTo(3400, -1000));
    EXPECT_NEAR(place()[1], BANK, 40);
    EXPECT_EQ(gGameSession->location.view, 1);
    // Rings outlive the step that made them. Without this pause the walk on the bank would count
    // those left from the pool.
    hold(0, 60); // the last rings fade
    EXPECT_FALSE(walk(30).isWet());
}

TEST_F(WaterHolePlayed, WithoutWaterTheHatchOpens) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, {.view = 8}));
    // The room reads this flag for its ground and its pool when it starts, so she has to enter
    // again after it is set. Variant 2 brings neither the stalker's scene nor the companion's.
    gameFlagSetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN, 1);
    enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, {.view = 8, .variant = 2}));
    EXPECT_TRUE(goTo(18000, -3000));
    EXPECT_FALSE(walk(100).isWet());
    EXPECT_TRUE(goTo(10700, -3000));
    EXPECT_TRUE(turnTo(FACING_WEST));
    press(PAD_CROSS);
    // No button is held: the one press at the hatch must be enough to take her out of the stage.
    EXPECT_TRUE(holdUntil(0, [] { return gMcSaveData[0].state.location.stage == STAGE_SHELTER; }))
        << "to the shelter";
}

TEST_F(WaterHolePlayed, DarroPartsFromHerFaceToFace) {
    constexpr s32 ARM = 400;
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, {.view = 8}));
    // Gives her Darro as companion before she enters. The room's start spawns the scene in variant
    // 10 only if a companion's task is there.
    gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_SEWERS_AND_WATER_HOLE);
    enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, {.warp = 3, .variant = 10}));
    ASSERT_TRUE(holdUntil(0, [] { return capIsBusy() && evsIsScriptRunning(); }));
    Task* const darro = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    ASSERT_TRUE(darro);
    // A reference to the position in his model's root, so it is read where he stands at the check.
    const s32(&his)[3] = rootOf(darro).coord.t;
    // Measured on the ground, by x and z; a difference in height doesn't count.
    EXPECT_GT(std::hypot(his[0] - place()[0], his[2] - place()[2]), ARM) << "he stands inside her";
    EXPECT_TRUE(pressUntil(
        PAD_CROSS, [] { return gGameSession->location.area != area::SaltreachWaterHole; }, 4000));
}

} // namespace
