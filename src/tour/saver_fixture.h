// A player who saves at telephones, dies, and goes on from there: what she had saved is there again, and what
// came after isn't.
#pragma once

#include "main/frame/display.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "tour/story_fixture.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <vector>

/// `Player` is a Guide.
template <typename Player> class Saver : public Player {
protected:
    /// Saves at the telephone of the room where she is.
    testing::AssertionResult save() {
        constexpr s32 ANSWERS = 40;
        constexpr auto isTelephone = [](const AreaObjectPlace& thing) { return thing.kind >> 8 == 8; };
        const auto things = Player::thingsHere();
        const auto telephone = std::ranges::find_if(things, isTelephone);
        if (telephone == things.end()) {
            return testing::AssertionFailure() << "no telephone is here";
        }
        if (const testing::AssertionResult isReached = Player::useThing(*telephone); !isReached) {
            return isReached;
        }
        const auto isSaved = [saves = gMcSaveData[0].state.saveCount] {
            return gMcSaveData[0].state.saveCount != saves;
        };
        const bool hasMenu = gMcSaveData[0].state.clearCount > 0; // whose first row saves
        if (hasMenu) {
            Player::goOnUntil([] { return gGameSession->uiOpen != 0; });
            Player::hold(0, 40);
            Player::press(PAD_CROSS);
            Player::hold(0, 40);
        }
        for (s32 answers = 0; answers != ANSWERS && !isSaved(); answers++) {
            if (gGameSession->uiOpen) {
                Player::press(PAD_UP); // from "No" to "Yes"
            }
            Player::press(PAD_CROSS);
            Player::holdUntil(0, isSaved, 40);
        }
        mSaved = StoryState::now();
        if (hasMenu) {
            Player::hold(0, 60);
            Player::pressUntil(PAD_CIRCLE, [] { return !gGameSession->uiOpen; });
        }
        const bool isFree = Player::beFree();
        if (const char* const folder = std::getenv("CY_KEEP_CARDS")) {
            const std::string card =
                std::string(folder) + "/" + std::to_string(mSaved.stage) + "-" + std::to_string(mSaved.area);
            std::filesystem::remove_all(card);
            std::filesystem::create_directories(card);
            std::filesystem::copy(Player::cards.path(""), card);
        }
        return isSaved() && isFree ? testing::AssertionSuccess()
                                   : testing::AssertionFailure() << "she can't save";
    }

    void dieAndContinue() {
        ASSERT_NE(StoryState::now(), mSaved) << "she has lost nothing";
        gPlayerStatus.hp = 0;
        ASSERT_TRUE(Player::holdUntil(0, [] { return !gameGetTaskSlot(GAME_TASK_SLOT_PLAYER); }));
        ASSERT_TRUE(Player::pressUntil(PAD_START, [] { return !gDisplayState.gameRunning; }));
        Player::hold(0, 60);
        ASSERT_NO_FATAL_FAILURE(continueLast());
        EXPECT_EQ(StoryState::now(), mSaved);
    }

    /// Goes on from the title with the last game of a card that CY_KEEP_CARDS has kept.
    void continueFrom(const std::string& card) {
        const auto isOlder = [](const auto& a, const auto& b) {
            return a.last_write_time() < b.last_write_time();
        };
        const std::filesystem::directory_iterator games(card), end;
        const std::vector<std::filesystem::directory_entry> all(games, end);
        const std::filesystem::path last = std::ranges::max_element(all, isOlder)->path();
        std::filesystem::create_directories(Player::cards.path(""));
        std::filesystem::copy(last, Player::cards.path(""));
        continueLast();
        mSaved = StoryState::now();
    }

private:
    void continueLast() {
        if (!gMcSaveData[0].state.saveNumber) {
            Player::press(PAD_DOWN); // "Continue", which the title marks by itself after a saved game
        }
        ASSERT_TRUE(Player::pressUntil(PAD_CROSS, Player::mayWalk));
    }

    StoryState mSaved;
};
