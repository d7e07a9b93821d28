/*
 * Checks in which views Tobrin is seen and his console heard, by running his task in a room.
 * look() writes the view into the save data and steps with viewReady set, since his update takes
 * up a view just then. That data is global, so it is reset after each test.
 */
#include "actors/shelter_scenes.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "shared/figures/figure.h"
#include "shared/figures/figure_fixture.h"

#include <algorithm>

namespace {

class ConsoleTobrin : public FigureTest {
protected:
    static constexpr s32 SOUND = 0x542F0001;

    void SetUp() override {
        placeCreature(gActor443500TobrinTaskDescs);
        startRoom();
        step(2);
    }
    ~ConsoleTobrin() override { mcResetSaveData(); }

    void look(u8 view, s32 frames = 1) {
        gMcSaveData[0].state.location.view = view;
        for (s32 frame = 0; frame != frames; frame++) {
            gGameSession->viewReady = 1;
            step();
        }
    }
};

TEST_F(ConsoleTobrin, IsSeenAtHisConsoleAlone) {
    constexpr s32 GLASSES = 4;
    for (u8 view = 0; view <= 5; view++) {
        look(view);
        EXPECT_FALSE(isSeen(creature())) << "he hasn't come yet; view " << int{view};
    }
    gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND, 1);
    for (u8 view = 0; view <= 5; view++) {
        look(view, 2);
        EXPECT_EQ(isSeen(creature()), view >= 4) << int{view};
        EXPECT_EQ(isPartSeen(GLASSES), view >= 4) << int{view};
    }
    EXPECT_EQ(show(4), 1) << "there is no such way to show him";
    EXPECT_TRUE(isSeen(creature()));

    // View 0 would hide him, but during an event his update leaves the draw mode alone.
    gGameSession->eventState = 1; // a scene tells whether he is seen
    look(0);
    EXPECT_TRUE(isSeen(creature()));
    gGameSession->eventState = 0;
}

TEST_F(ConsoleTobrin, IsHeardWhereHeWorks) {
    const auto startsIn = [this](s32 frames) {
        s32 starts = 0;
        for (s32 frame = 0; frame != frames; frame++) {
            look(4);
            starts += std::ranges::count(soundsStarted, SOUND);
        }
        return starts;
    };
    const AnimationRecord records[] = {{0, 1, 4}, {0, 60, 4}, {0, 60, 4}, {0, 0, 0x80}};
    const u16 starts[20] = {};
    const u32 turns[] = {0};
    const AnimationSet clip = {records, starts, {nullptr, nullptr, nullptr, nullptr, turns}};
    // One clip stands in all 36 places, so 28 and 15 differ by number alone.
    const AnimationSet* clips[36];
    std::ranges::fill(clips, &clip);
    workOf<FigureWork>(creature()).rig.context.sets = const_cast<AnimationSet**>(clips);
    gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND, 1);
    play(28);
    // The count of worked frames hasn't reached 15 yet; in the next two it does, once.
    EXPECT_EQ(startsIn(14), 0);
    EXPECT_EQ(startsIn(2), 1);
    look(3);
    EXPECT_EQ(std::ranges::count(soundsStopped, SOUND), 1);
    // Clip 15 isn't the working clip, so the count stays 0.
    play(15);
    EXPECT_EQ(startsIn(20), 0) << "he talks";
}

} // namespace
