// The dilapidated house as it is played: she comes to the gap in the wall, the golem wakes, follows her round
// that wall, and is beaten. Then the day is over, and she dreams.
#include "actors/actor_521100/actor_521100.h"
#include "gameplay/areas/map_marks_fixture.h"
#include "gameplay/items/equipment.h"
#include "gameplay/scenes/scene.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"

namespace {

using namespace actor_521100;

class DilapidatedHousePlayed : public PlayerTest {
protected:
    static Task* golem() { return sceneFindPlacedActor(0); }
    static Work& work() { return workOf<Work>(golem()); }

    /// As far as the fight.
    void comeIn(u16 button) {
        goTo(-4700, -2200);
        goTo(-3000, -2200);
        ASSERT_TRUE(gGameSession->eventState) << "a scene";
        for (s32 frame = 0; gGameSession->eventState && frame != 1800; frame++) {
            hold(frame % 30 ? 0 : button);
        }
        ASSERT_FALSE(gGameSession->eventState);
        hold(0, 3);
        ASSERT_TRUE(work().isAwake);
        ASSERT_TRUE(sceneIsBattleActive());
    }
    void beatIt() {
        enemyOf(golem())->hp = 1;
        for (s32 bursts = 0; bursts != 200 && !work().isBeaten; bursts++) {
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            equipmentGetWeaponLoad(heldWeapon())->primaryQty = 20;
            hold(PAD_SQUARE, 8);
            hold(PAD_R1, 12);
        }
        ASSERT_TRUE(work().isBeaten);
        ASSERT_TRUE(holdUntil(0, [] { return gGameSession->eventState != 0; }));
    }
    static bool isIn(s32 stage, s32 area) {
        return gGameSession->location.stage == stage && gGameSession->location.area == area;
    }
};

TEST_F(DilapidatedHousePlayed, TheGolemIsFoughtAndTheNightBegins) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachDilapidatedHouse, {.view = 2}));
    ASSERT_TRUE(golem());
    EXPECT_FALSE(sceneIsBattleActive());
    comeIn(PAD_START);

    // Behind the wall it finds her by a way of its own.
    gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    goTo(-4700, -2300);
    goTo(-5300, 900);
    EXPECT_EQ(gGameSession->location.view, 2);
    EXPECT_TRUE(holdUntil(0, [] { return work().behavior == WALKS_ITS_WAY; }));
    EXPECT_TRUE(holdUntil(
        0, [] { return rootOf(golem()).coord.t[0] < -4300; }, 1500))
        << "it comes";
    goTo(-4700, -2300);
    goTo(-2600, -1900);
    beatIt();

    // Skipped or not: she reads what the fight has brought, and the town is another one.
    hold(0, 40);
    press(PAD_START);
    ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return isIn(STAGE_SALTREACH, area::SaltreachR08); }));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE), DARRO_NIGHT);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_GAS_STATION_MAIN_STREET_BLOCKED), 1);
    EXPECT_EQ(gPlayerStatus.hp, gPlayerStatus.hpMax);
    EXPECT_EQ(gDisplayState.skipDraw, 0) << "no negative is left";
    EXPECT_GE(expectCreaturesWhereMarked(STAGE_SALTREACH_NIGHT), 20);
}

/// Nobody presses anything but to read the fight's result.
TEST_F(DilapidatedHousePlayed, BothScenesAreWatched) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachDilapidatedHouse, {.view = 2}));
    mayBeUnseen = true;
    comeIn(0);
    gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    beatIt();
    s32 negatives = 0;
    for (s32 frame = 0; gGameSession->eventState == 1 && frame != 1800; frame++) {
        const u16 wasStill = gDisplayState.skipDraw;
        hold(0);
        negatives += gDisplayState.skipDraw && !wasStill;
    }
    EXPECT_EQ(negatives, 5);
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return isIn(STAGE_SALTREACH, area::SaltreachR08); }));
}

} // namespace
