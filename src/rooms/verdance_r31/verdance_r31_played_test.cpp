// The last dream, as a player has it: from the flying boss's end to whatever the story has earned.
#include "gameplay/items/item_inventory.h"
#include "gameplay/scenes/scene.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

#include <map>

namespace {

// Plays the end of the game with the pad and checks where it leads, then checks the dream's double
// picture on the screen. The first test continues a fight, sets the story's flags, ends the boss
// and goes through the dream, watched or skipped, until the credits or the next room is due. The
// second begins in the dream's room and compares the pixels shown with the shift the room reports.
constexpr s32 TOBRINS_THANKS = 47, SOLDIERS_THANKS = 48;

struct Story {
    const char* name;
    s32 memo, tobrin, soldier;
    bool goesOn;
};
// A memo read or Tobrin met is enough to go on. A saved soldier alone is not, as the second row
// shows: that earns only his thanks.
constexpr Story _gStories[] = {{"Alone", 0, 0, 0, false},
                               {"ASoldierWasSaved", 0, 0, 2, false},
                               {"TheMemoWasRead", 1, 0, 1, true},
                               {"TobrinWasMet", 0, 5, 2, true}};

class LastDream : public Reader {
protected:
    static bool isDreaming() {
        return gGameSession->location.stage == STAGE_VERDANCE && isAt(area::VerdanceR31) &&
               evsIsScriptRunning();
    }
    /// Asks in each frame: the next room may be left at once.
    template <typename Condition> bool dreamUntil(Condition isMet) {
        constexpr s32 FRAMES_MAX = 2000, EVERY = 12, PRESSED = 3;
        for (s32 frame = 0; !isMet() && frame != FRAMES_MAX; frame++) {
            // Start is down in frames 0 to 2 of every 12 and up in the other 9, so a press that
            // comes too early is made again. Once the skip is taken, the pad is left alone.
            const bool presses = skips && !gGameSession->evtSkipped && frame % EVERY < PRESSED;
            hold(presses ? PAD_START : 0);
        }
        return isMet();
    }
    static bool isCreditsNext() { return gGameSession->restartMode == GAME_SESSION_RESTART_ENDING; }
    static bool isRoom36Next() {
        const GameLocationKey& next = gMcSaveData[0].state.location;
        return next.stage == STAGE_SHELTER && next.area == area::ShelterR36 && next.warp == 1;
    }
};

class LastDreamEnds : public LastDream, public testing::WithParamInterface<std::tuple<Story, bool>> {};

TEST_P(LastDreamEnds, LeadsWhereTheStoryHasEarned) {
    const Story& story = std::get<0>(GetParam());
    skips = std::get<1>(GetParam());
    ASSERT_TRUE(continueGame("the pod bottom: the fight"));
    mayBeUnseen = true; // it throws her about
    hold(0, 20);
    // Set after the game is continued and before the boss dies, so that what follows the fight
    // finds them.
    gameFlagSetNibble(GAME_FLAG_MEMO_CALL_MADE, story.memo);
    gameFlagSetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, story.tobrin);
    gameFlagSetNibble(GAME_FLAG_STERILIZATION_SOLDIER_SCENE, story.soldier);
    enemyOf(sceneFindPlacedActor(0))->hp = 0;
    ASSERT_TRUE(goOnUntil(isDreaming)) << "the shaft";
    // Either ending stops the wait, so a wrong one fails in the checks below and not by running
    // out of frames.
    EXPECT_TRUE(dreamUntil([] { return isCreditsNext() || isRoom36Next(); })) << "the dream";
    EXPECT_EQ(gGameSession->evtSkipped != 0, skips);
    EXPECT_EQ(isRoom36Next(), story.goesOn);
    EXPECT_EQ(isCreditsNext(), !story.goesOn);
    EXPECT_EQ(inventoryHasCollectedBit(TOBRINS_THANKS) != 0, story.tobrin != 0);
    // Only the value 2 earns the soldier's thanks; the third story has 1 and must go without.
    EXPECT_EQ(inventoryHasCollectedBit(SOLDIERS_THANKS) != 0, story.soldier == 2);
}
INSTANTIATE_TEST_SUITE_P(All, LastDreamEnds, testing::Combine(testing::ValuesIn(_gStories), testing::Bool()),
                         [](const testing::TestParamInfo<std::tuple<Story, bool>>& ending) {
                             return std::get<0>(ending.param).name +
                                    std::string(std::get<1>(ending.param) ? "Skipped" : "Watched");
                         });

/// A white post in the room stands there twice, and once when Yrel lies beside her.
TEST_F(LastDream, IsSeenTwice) {
    constexpr s32 POST_X = 200, ROW = 60, DREAMS = 300, IS_OVER = 1060;
    watch();
    startProgramWithBothDiscs();
    beginGame(placeIn(STAGE_VERDANCE, area::VerdanceR31));
    spawn([](Task*) {
        constexpr s32 BEHIND = 900;
        TILE* const post = allocPrim<TILE>();
        SetTile(post);
        post->r0 = post->g0 = post->b0 = 255;
        // Primitives count from the middle of the screen and pixels from its left edge, hence the
        // half width taken off.
        post->x0 = POST_X - DISPLAY_WIDTH / 2;
        post->y0 = -DISPLAY_HEIGHT / 2;
        post->w = 1;
        post->h = DISPLAY_HEIGHT;
        addPrim(otEntry(BEHIND), post);
    });
    using Shades = std::map<s32, s32>; // of all that is bright there, by column
    const auto posts = [] {
        constexpr s32 BRIGHT = 12, NEAR = 12;
        Shades found;
        const std::vector<u16> pixels = shown();
        // Looks at columns 188 to 211, so a shift of more than 12 pixels would not be found.
        for (s32 x = POST_X - NEAR; x != POST_X + NEAR; x++) {
            const s32 red = pixels[static_cast<size_t>(ROW * DISPLAY_WIDTH + x)] & 31;
            if (red > BRIGHT) {
                found[x] = red;
            }
        }
        return found;
    };
    hold(0, DREAMS);
    const s32 apart = gVerdanceR31FramebufferShiftPixels;
    EXPECT_GE(apart, 3);
    const Shades both = posts();
    // The second picture lies to the left of the first, and nearly equal reds show that both are
    // blended evenly.
    ASSERT_TRUE(both.size() == 2 && both.contains(POST_X - apart) && both.contains(POST_X));
    EXPECT_NEAR(both.at(POST_X - apart), both.at(POST_X), 2) << "one isn't transparent";
    hold(0, IS_OVER - DREAMS);
    // A shift below zero goes with a single picture.
    EXPECT_LT(gVerdanceR31FramebufferShiftPixels, 0);
    const Shades alone = posts();
    EXPECT_TRUE(alone.size() == 1 && alone.contains(POST_X));
}

} // namespace
