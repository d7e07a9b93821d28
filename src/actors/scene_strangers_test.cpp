// The strangers that only play a scene: one appears, one falls out of a tree.
#include "actors/strangers.h"
#include "shared/clips/cues.h"
#include "shared/figures/figure_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>

namespace {

class SceneStrangers : public FigureTest {
protected:
    void begin(TaskDesc& who) {
        placeCreature(&who);
        startRoom();
        step(2);
    }
    // An order names the stage and area it is meant for along with its number. The answer is 1
    // when the stranger takes it and 0 when it doesn't.
    static s32 obey(u8 stage, u8 area, u16 number) {
        const ActorCommand order = {.context = {.bytes = {stage, area}}, .command = number};
        return tell(ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order));
    }
    static const GfxCoord& hips() { return creature()->extra.tmd->coords[1]; }
};

} // namespace

TEST_F(SceneStrangers, OneStandsUpWhenItIsShown) {
    begin(gActor210600GrinningStrangerTaskDesc);
    const auto height = [] { return hips().coord.t[1]; };
    EXPECT_FALSE(isSeen(creature()));
    EXPECT_EQ(obey(STAGE_MERIDANE, area::MeridaneCafeteria, 1), 1);
    show(ACTOR_DRAW_HIDE);
    // These 60 frames pass while it is hidden, and must not use up its rising.
    step(60);
    show(ACTOR_DRAW_SHOW);
    step(2);
    EXPECT_TRUE(isSeen(creature()));
    const s32 low = height();
    step(60);
    // Heights grow downwards, so standing up makes the number smaller: from low it has to fall by
    // more than 200.
    EXPECT_LT(height(), low - 200) << "it has waited for that";
    // The same order again starts the clip anew, so the hips are back near their low place.
    EXPECT_EQ(obey(STAGE_MERIDANE, area::MeridaneCafeteria, 1), 1);
    step(2);
    EXPECT_GT(height(), low - 100) << "once more";
}

TEST_F(SceneStrangers, OneFallsOutOfItsTree) {
    constexpr struct {
        s32 frame, sound;
    } HEARD[] = {{0, 0x550B0007}, {49, 0x550B0008}, {77, 0x400D0002}, {88, 0x400D0001}, {206, 0x550B0009}};
    begin(gActor356100HornedStrangerTaskDesc);
    EXPECT_FALSE(isSeen(creature()));
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    // The same number for another room has to be refused.
    EXPECT_EQ(obey(STAGE_MERIDANE, area::MeridanePatio, 1), 0);
    EXPECT_EQ(obey(STAGE_VERDANCE, area::VerdanceForestZone, 1), 1);
    s32 highest = 0;
    for (s32 frame = 0; frame <= 210; frame++) {
        soundsStarted.clear();
        step();
        // The highest point is the smallest number, hence min().
        highest = std::min(highest, hips().coord.t[1]);
        const auto row = std::ranges::find(HEARD, frame, [](const auto& heard) { return heard.frame; });
        for (const auto& [at, sound] : HEARD) {
            // Each sound must start once in its own frame and not at all in others. In frame 49
            // the second is counted once and the other four not; in frame 50 no row is found, and
            // all five must be silent.
            EXPECT_EQ(std::ranges::count(soundsStarted, sound), row != std::end(HEARD) && row->frame == at)
                << frame;
        }
    }
    EXPECT_TRUE(isSeen(creature()));
    EXPECT_LT(highest, -5000);
    EXPECT_NEAR(hips().coord.t[1], -850, 250) << "it stands on the floor";
    EXPECT_EQ(obey(STAGE_VERDANCE, area::VerdanceForestZone, 2), 1);
    step();
    EXPECT_FALSE(isSeen(creature()));
}
