// The power plants as they are played: first the life support, then the generator, and what changes outside.
#include "actors/actor_105300/generator.h"
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/tour/guide_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task_children.h"
#include "shared/actor/others.h"

namespace {

using namespace actor_105300;

class PowerPlants : public Guide<Reader<PlayerTest>>, public testing::WithParamInterface<bool> {
protected:
    PowerPlants() { skips = GetParam(); }

    /// Each time it is pressed, she aims at another one.
    bool shootsDown(Enemy* foe) {
        constexpr s32 TARGETS = 6, BURSTS = 200;
        const auto isDown = [kept = creatureKeep(foe)] {
            const Enemy* const enemy = creatureIfAlive(kept);
            return !enemy || enemy->hp <= 0;
        };
        for (s32 i = 0; i != TARGETS && actor().targetNode != &foe->node; i++) {
            hold(PAD_SQUARE, 8);
            hold(0);
        }
        for (s32 i = 0; i != BURSTS && !isDown(); i++) {
            hold(PAD_R1, 12);
            hold(0);
        }
        return isDown();
    }
    bool walk(std::initializer_list<PlanPoint> way) {
        return std::ranges::all_of(way, [this](const PlanPoint& at) {
            return goTo(static_cast<s32>(at.x), static_cast<s32>(at.z), PAD_CIRCLE, 200);
        });
    }
    void shootSupport(TaskDesc* tasks, s32 flag, s32 yaw) {
        Enemy* const generator = nearestEnemy();
        ASSERT_TRUE(generator);
        Task* const support = taskChild(generator->task, tasks[ROW_LIFE_SUPPORT].callback);
        ASSERT_TRUE(support);
        ASSERT_TRUE(turnTo(yaw));
        EXPECT_TRUE(shootsDown(enemyOf(support)));
        EXPECT_EQ(generator->hp, generator->hpMax);
        press(PAD_CIRCLE); // she lowers her weapon
        hold(0, 2);
        EXPECT_EQ(gameFlagGetNibble(flag), 1);
    }
    void shootGenerator(s32 yaw) {
        ASSERT_TRUE(turnTo(yaw));
        ASSERT_TRUE(nearestEnemy());
        EXPECT_TRUE(shootsDown(nearestEnemy()));
        EXPECT_TRUE(
            goOnUntil([] { return mayWalk() && !gSceneCombatState.battleRefs && !sceneIsBattleActive(); }));
        hold(0, 150);
        EXPECT_FALSE(nearestEnemy());
    }
    static s32 variantOf(s32 stage, u8 area) { return areaSavedSlot(stage, area)->variant; }
};

TEST_P(PowerPlants, TheFirstOpensTheNorth) {
    ASSERT_TRUE(continueGame("the first power plant"));
    hold(0, 10);         // the room begins
    sceneEngageBattle(); // as when she aims at something
    EXPECT_FALSE(sceneIsBattleActive()) << "she hasn't seen it yet";
    goTo(7250, -11200);
    EXPECT_TRUE(
        goOnUntil([] { return gameFlagGetNibble(GAME_FLAG_POWER_PLANT_1_BATTLE_ENTERED) && mayWalk(); }));

    ASSERT_TRUE(walk({{7250, -11200}, {1200, -11000}, {1865, -6200}}));
    shootSupport(gActor105400GeneratorTasks, GAME_FLAG_POWER_PLANT_1_LIFE_SUPPORT_DOWN, 0);
    ASSERT_TRUE(walk({{1200, -11000}, {3700, -11000}}));
    shootGenerator(0);
    for (const s32 flag : {GAME_FLAG_POWER_PLANT_1_CLEARED, GAME_FLAG_NORTH_PROMENADE_FOREST_OPEN}) {
        EXPECT_EQ(gameFlagGetNibble(flag), 1);
    }
    EXPECT_EQ(variantOf(STAGE_VERDANCE, area::VerdanceSavannaZone), 2);
    EXPECT_EQ(variantOf(STAGE_VERDANCE, area::VerdanceSouthPromenade), 4);
    ASSERT_TRUE(goThroughDoor(area::VerdanceShrine));
    ASSERT_TRUE(goThroughDoor(area::VerdancePowerPlant1));
    EXPECT_FALSE(nearestEnemy());
}

TEST_P(PowerPlants, TheSecondLetsTheLastLiftGoDown) {
    ASSERT_TRUE(continueGame("the substation"));
    ASSERT_TRUE(goThroughDoor(area::VerdancePowerPlant2));
    ASSERT_TRUE(walk({{4500, -1900}, {6800, -2500}, {6140, -6600}}));
    shootSupport(gActor105300GeneratorTasks, GAME_FLAG_POWER_PLANT_2_LIFE_SUPPORT_DOWN, 2048);
    ASSERT_TRUE(walk({{8440, -6400}}));
    shootGenerator(2048);
    for (const s32 flag : {GAME_FLAG_POWER_PLANT_2_CLEARED, GAME_FLAG_YREL_ACCESS_TUNNEL_ELEVATOR_ENABLED}) {
        EXPECT_EQ(gameFlagGetNibble(flag), 1);
    }
    EXPECT_EQ(gameFlagGetPackedByte(GAME_FLAG_CURRENT_OBJECTIVE), OBJECTIVE_POWER_PLANT_2_CLEARED);
    EXPECT_EQ(variantOf(STAGE_VERDANCE, area::VerdanceYrelAccessTunnel), 11);
    EXPECT_EQ(variantOf(STAGE_VERDANCE, area::VerdanceIsland), 2);
    EXPECT_EQ(variantOf(STAGE_SHELTER, area::ShelterB1ControlRoom), 11);
}

class EmptyPowerPlants : public PlayerTest {};

TEST_F(EmptyPowerPlants, AreNotEmptyForLong) {
    constexpr struct {
        area::Area area;
        u8 variant;
        s32 creatures;
    } ROWS[] = {{area::VerdancePowerPlant1, 2, 2},
                {area::VerdancePowerPlant1, 11, 1},
                {area::VerdancePowerPlant2, 11, 1},
                {area::VerdancePowerPlant2, 17, 1}};
    ASSERT_TRUE(continueGame("the substation"));
    gameFlagSetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED, 1);
    for (const auto& [area, variant, creatures] : ROWS) {
        SCOPED_TRACE(testing::Message() << "area " << s32{area} << ", variant " << s32{variant});
        ASSERT_TRUE(arrive(placeIn(STAGE_VERDANCE, area, {.view = 2, .variant = variant})));
        hold(0, 60);
        EXPECT_EQ(enemies().size(), static_cast<size_t>(creatures));
    }
}

INSTANTIATE_TEST_SUITE_P(All, PowerPlants, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});

} // namespace
