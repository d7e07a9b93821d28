// The story's beginning, from the plaza to the call after the cafeteria, through seven rooms: once with all
// scenes watched, once with all skipped. Both times she comes to the same flags.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/tour/reader_fixture.h"
#include "main/memory/gameflags.h"
#include "stages/meridane/rooms/cafeteria/cafeteria.h"
#include "stages/meridane/rooms/plaza/plaza_fixture.h"

namespace {

enum Area : u8 { SQUARE = 1, EAST_HALL = 2, PATIO = 3, CAFETERIA = 4, WEST_HALL = 17 };
constexpr s32 NORTH = 0, EAST = 1024;

class TowerStory : public Reader<PlazaTest>, public testing::WithParamInterface<bool> {
protected:
    TowerStory() { skips = GetParam(); }

    static bool isIn(u8 area) { return gGameSession->location.area == area && mayWalk(); }
    struct Flag {
        s32 number, value;
    };
    /// What the story has come to.
    static void expect(std::initializer_list<Flag> flags) {
        for (const Flag& flag : flags) {
            EXPECT_EQ(gameFlagGetNibble(flag.number), flag.value) << "flag " << flag.number;
        }
    }

    void goThroughDoor(s32 x, s32 z, s32 yaw, u8 behind) {
        ASSERT_TRUE(goTo(x, z)) << "to the door of area " << s32{behind};
        ASSERT_TRUE(turnTo(yaw));
        press(PAD_CROSS);
        ASSERT_TRUE(goOnUntil([behind] { return isIn(behind); })) << "area " << s32{behind};
    }
    /// She walks there, and something begins on her way.
    template <typename Condition> void meetUntil(s32 x, s32 z, Condition isMet) {
        goTo(x, z);
        ASSERT_TRUE(goOnUntil([isMet] { return isMet() && mayWalk(); })) << x << ", " << z;
    }
    static auto isAt(s32 flag, s32 value) {
        return [=] { return gameFlagGetNibble(flag) == value; };
    }
    /// She begins each fight unhurt: this is about the story.
    void fight() {
        playerStateRestoreFullHpMp();
        ASSERT_TRUE(shootAll());
        ASSERT_TRUE(goOnUntil(mayWalk));
    }

public: // its steps
    void enterTower() {
        const u16 button = static_cast<u16>(skips ? PAD_START : PAD_CROSS);
        meet(16000, 3300, button);
        goTo(9500, 6300, 0);
        meet(5500, 8500, PAD_CROSS);
        goTo(1300, 13600, 0);
        ASSERT_TRUE(leaveBy(button));
        ASSERT_TRUE(goOnUntil([] { return isIn(WEST_HALL) && gameFlagGetNibble(341); }));
        expect({{122, 1}, {341, 1}});
    }
    void crossSquare() {
        goTo(3900, 900);
        goThroughDoor(3900, 1700, NORTH, SQUARE);
        ASSERT_TRUE(goTo(1200, 2500));
        ASSERT_TRUE(holdUntil(PAD_UP, isAt(31, 1)));
        ASSERT_TRUE(holdUntil(0, mayWalk));
        expect({{33, 1}, {31, 1}});
        ASSERT_TRUE(goTo(1700, 3600));
        goThroughDoor(1700, 4550, NORTH, PATIO);
    }
    void meetSoldier() {
        meetUntil(-3250, 200, isAt(33, 3));
        fight();
        meetUntil(-4800, 200, isAt(33, 4));
        tryCafeteria();
        ASSERT_TRUE(goOnUntil([] { return isIn(PATIO); }));
        expect({{0, 0}, {33, 4}, {8, 1}});
    }
    void tryCafeteria() {
        ASSERT_TRUE(goTo(-2500, 400));
        ASSERT_TRUE(goTo(-2500, 1850));
        ASSERT_TRUE(turnTo(NORTH));
        press(PAD_CROSS);
        hold(0, 30);
    }
    /// A fight may have ended behind a tree or a table.
    void goBackToSquare() {
        constexpr s32 WAYS_ROUND[][2] = {{-1700, 300}, {-4300, 0}, {-1700, -3300}, {-300, -1500}};
        bool isThere = goTo(-600, -300);
        for (const auto& [x, z] : WAYS_ROUND) {
            isThere = isThere || (goTo(x, z) && goTo(-600, -300));
        }
        ASSERT_TRUE(isThere) << "from " << place()[0] << ", " << place()[2]
                             << "; she may walk: " << mayWalk();
        goThroughDoor(50, -600, EAST, SQUARE);
        ASSERT_TRUE(goTo(1700, 3500));
    }
    void fetchKey() {
        constexpr u16 KEY = 0x101;
        goBackToSquare();
        ASSERT_TRUE(goTo(5600, 3700));
        goThroughDoor(5600, 4550, NORTH, EAST_HALL);
        ASSERT_TRUE(goTo(-4000, 400));
        meetUntil(-1700, 400, isAt(0, 1));
        expect({{0, 1}, {8, 2}});
        EXPECT_TRUE(inventoryHasCollectedBit(KEY) ||
                    inventoryGetItemQuantity(&gMcSaveData[0].state.carriedItems, KEY) > 0);
        ASSERT_TRUE(goTo(-4000, 400));
        goThroughDoor(-4000, 1800, NORTH, SQUARE);
        ASSERT_TRUE(goTo(5600, 3600));
        ASSERT_TRUE(goTo(1700, 3600));
        goThroughDoor(1700, 4550, NORTH, PATIO);
    }
    void fightInCafeteria() {
        constexpr s32 JOURNAL = 3;
        tryCafeteria();
        ASSERT_TRUE(goOnUntil([] { return isIn(CAFETERIA); }));
        expect({{8, 3}});
        goTo(-1900, 0);
        ASSERT_TRUE(goOnUntil([] { return sceneIsBattleActive() && !evsIsScriptRunning(); }));
        playerStateRestoreFullHpMp();
        ASSERT_TRUE(shootAll());
        ASSERT_TRUE(goOnUntil([] { return cafeteria::gProgress == cafeteria::FIGHT_WON && mayWalk(); }));
        ASSERT_TRUE(goTo(-2550, 1000));
        ASSERT_TRUE(turnTo(NORTH));
        ASSERT_TRUE(
            pressUntil(PAD_CROSS, [] { return areaGetCurrentObjectState(JOURNAL) == AREA_OBJECT_TAKEN; }));
        ASSERT_TRUE(goOnUntil([] { return isIn(PATIO); }));
        expect({{0, 2}, {14, 1}});
    }
    void call() {
        goTo(-1500, 200);
        ASSERT_TRUE(holdUntil(0, isAt(38, 1)));
        ASSERT_TRUE(goOnUntil([] { return sceneIsBattleActive() && !evsIsScriptRunning(); }));
        fight();
        goBackToSquare();
        ASSERT_TRUE(goTo(4700, 2270));
        ASSERT_TRUE(goTo(5600, 2270));
        ASSERT_TRUE(turnTo(EAST));
        ASSERT_TRUE(pressUntil(PAD_CROSS, isAt(0, 3), 80));
        expect({{0, 3}, {14, 4}, {8, 3}, {33, 4}, {38, 1}, {122, 1}});
    }
};

} // namespace

TEST_P(TowerStory, LeadsFromThePlazaToTheCall) {
    const struct {
        const char* name;
        void (TowerStory::*play)();
    } steps[] = {
        {"the plaza", &TowerStory::enterTower},           {"the square", &TowerStory::crossSquare},
        {"the patio", &TowerStory::meetSoldier},          {"the key", &TowerStory::fetchKey},
        {"the cafeteria", &TowerStory::fightInCafeteria}, {"the ambush and the call", &TowerStory::call}};
    for (const auto& step : steps) {
        SCOPED_TRACE(step.name);
        (this->*step.play)();
        if (HasFatalFailure()) {
            return;
        }
    }
}
INSTANTIATE_TEST_SUITE_P(All, TowerStory, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});
