// The end of the story, from her last dream to the title: which of the three endings follows is told by what
// she has done before. The game that she has won is saved, for the next one.
#pragma once

#include "gameplay/areas/area.h"
#include "main/frame/display.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/story_player.h"

class EndingsChapter : public virtual StoryPlayer {
public:
    void play() {
        playStory<EndingsChapter>(*this, {{"the dream", &EndingsChapter::dream},
                                          {"the president", &EndingsChapter::hearPresident},
                                          {"the sea", &EndingsChapter::seeTheSea},
                                          {"the credits", &EndingsChapter::readCredits},
                                          {"what she keeps", &EndingsChapter::saveWonGame}});
    }

private: // its steps
    static bool isOver() { return gGameSession->restartMode == GAME_SESSION_RESTART_ENDING; }
    /// Whether the president's office comes next: by `warp` its first scene or its second.
    static bool isOfficeNext(u8 warp) {
        const GameLocationKey& next = gMcSaveData[0].state.location;
        return next.stage == STAGE_SHELTER && next.area == area::ShelterR36 && next.warp == warp;
    }
    static bool isTobrinFound() { return flag(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS) != 0; }

    void dream() {
        ASSERT_EQ(gGameSession->location.area, area::VerdanceR31);
        const bool goesOn = flag(GAME_FLAG_MEMO_CALL_MADE) || isTobrinFound();
        ASSERT_TRUE(goOnUntil([] { return isOver() || isOfficeNext(1); }));
        EXPECT_EQ(isOver(), !goesOn);
    }
    void hearPresident() {
        ASSERT_TRUE(goOnUntil([] { return isOver() || isOfficeNext(2); }));
        EXPECT_EQ(isOver(), !isTobrinFound());
    }
    void seeTheSea() {
        constexpr s32 LONG = 1500;
        if (isOver()) {
            return;
        }
        ASSERT_TRUE(holdUntil(
            0, [] { return gCdCmdQueue.movieReady != 0; }, LONG));
        ASSERT_TRUE(skips ? goOnUntil(isOver) : holdUntil(0, isOver, LONG));
    }
    void readCredits() {
        constexpr s32 LONG = 12000;
        ASSERT_TRUE(holdUntil(0, [] { return gDisplayState.height == 480; })) << "they have the screen";
        hold(0, 60);
        if (skips) {
            press(PAD_START);
        }
        ASSERT_TRUE(holdUntil(
            0, [] { return gGameSession->uiOpen != 0; }, LONG));
    }
    void saveWonGame() {
        constexpr s32 ANSWERS = 100, TITLE_FRAMES = 250;
        const auto isTitleNext = [] { return !gDisplayState.gameRunning; };
        for (s32 answers = 0; answers != ANSWERS && !isTitleNext(); answers++) {
            press(PAD_UP); // from "No" to "Yes", where an older game would be lost
            press(PAD_CROSS);
            holdUntil(0, isTitleNext, 30);
        }
        ASSERT_TRUE(isTitleNext());
        hold(0, TITLE_FRAMES);
        hasWon = true;
    }
};
