// The power plants as they are played: first the life support, then the generator.
#include "actors/actor_105300/generator.h"
#include "actors/actors.h"
#include "gameplay/combat/combat.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task_children.h"
#include "shared/actor/others.h"

namespace {

using namespace actor_105300;

struct PlantRow {
    const char* game;
    TaskDesc* tasks;
    s32 flag;
    s32 atSupport[2], atGenerator[2];
};
void PrintTo(const PlantRow& row, std::ostream* out) {
    *out << row.game;
}

class PowerPlants : public Reader<PlayerTest>, public testing::WithParamInterface<PlantRow> {
protected:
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
        press(PAD_CIRCLE); // she lowers her weapon
        return isDown();
    }
};

TEST_P(PowerPlants, TheGeneratorDiesAfterItsLifeSupport) {
    const auto& [game, tasks, flag, atSupport, atGenerator] = GetParam();
    ASSERT_TRUE(continueGame(game));
    Enemy* const generator = nearestEnemy();
    ASSERT_TRUE(generator);
    Task* const support = taskChild(generator->task, tasks[ROW_LIFE_SUPPORT].callback);
    ASSERT_TRUE(support);
    ASSERT_TRUE(goTo(atSupport[0], atSupport[1]));
    ASSERT_TRUE(turnTo(0));
    EXPECT_TRUE(shootsDown(enemyOf(support)));
    EXPECT_EQ(generator->hp, generator->hpMax);
    hold(0, 2);
    EXPECT_EQ(gameFlagGetNibble(flag), 1);

    ASSERT_TRUE(goTo(atGenerator[0], atGenerator[1]));
    ASSERT_TRUE(turnTo(0));
    EXPECT_TRUE(shootsDown(generator));
    EXPECT_TRUE(
        goOnUntil([] { return mayWalk() && !gSceneCombatState.battleRefs && !sceneIsBattleActive(); }));
}

INSTANTIATE_TEST_SUITE_P(Both, PowerPlants,
                         testing::Values(PlantRow{"the first power plant",
                                                  gActor105400GeneratorTasks,
                                                  GAME_FLAG_POWER_PLANT_1_LIFE_SUPPORT_DOWN,
                                                  {1865, -6200},
                                                  {3700, -11000}},
                                         PlantRow{"the second power plant",
                                                  gActor105300GeneratorTasks,
                                                  GAME_FLAG_POWER_PLANT_2_LIFE_SUPPORT_DOWN,
                                                  {6140, -10000},
                                                  {8440, -11900}}),
                         [](const auto& row) { return row.index ? "Second" : "First"; });

} // namespace
