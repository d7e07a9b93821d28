// She only watches: two scenes with a movie between them, and then she is on her way back.
#include "gameplay/tour/player_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"

namespace {

class GantryPlayed : public PlayerTest {};

TEST_F(GantryPlayed, LeadsFromTheChainsBackToTheTunnel) {
    constexpr s32 DARRO_IS_FOUND = 30;
    startProgramWithBothDiscs();
    newGame("4,9,7,1,4,1");
    const s16 hp = gPlayerStatus.hp;
    enter(placeIn(STAGE_SHELTER, area::ShelterB1PodServiceGantry));
    const auto isLeaving = [] {
        return gMcSaveData[0].state.location.area == area::ShelterB1PodAccessTunnel;
    };
    EXPECT_TRUE(pressUntil(PAD_START, [] { return gameFlagGetNibble(GAME_FLAG_POD_GANTRY_PROGRESS) == 1; }));
    EXPECT_EQ(gPlayerStatus.hp, hp - 50);
    EXPECT_FALSE(isLeaving());
    EXPECT_TRUE(holdUntil(0, [] { return gGameSession->eventState != 0; }));
    while (!isLeaving() && framesPlayed < 20000) {
        hold(framesPlayed % 30 ? 0 : PAD_START);
    }
    EXPECT_TRUE(isLeaving());
    EXPECT_EQ(gMcSaveData[0].state.sceneEvent, DARRO_IS_FOUND);
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 2);
}

} // namespace
