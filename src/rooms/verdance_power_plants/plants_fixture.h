// For tests that break the machines of the island's power plants: first the life support, then the generator.
#pragma once

#include "actors/actor_105300/generator.h"
#include "actors/bosses.h"
#include "gameplay/combat/combat.h"
#include "main/models/angles.h"
#include "main/tasks/task_children.h"
#include "shared/kit/others.h"
#include "tour/story_player.h"

#include <algorithm>
#include <initializer_list>

// The base is virtual, so a test class that joins this with other helpers built on StoryPlayer
// still has a single player.
class PlantBreaker : public virtual StoryPlayer {
protected:
    /// From the door on.
    void breakPlant1() {
        // The result of goTo is not checked, as the scene may stop her before she arrives. The
        // next line waits for what counts: the battle has been entered and she may walk again.
        goTo(7250, -11200); // the generator is shown on the way
        ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_POWER_PLANT_1_BATTLE_ENTERED) && mayWalk(); }));
        ASSERT_TRUE(walk({{7250, -11200}, {1200, -11000}, {1865, -6200}}));
        shootSupport(gActor105400GeneratorTasks, GAME_FLAG_POWER_PLANT_1_LIFE_SUPPORT_DOWN, FACING_NORTH);
        ASSERT_TRUE(walk({{1200, -11000}, {3700, -11000}}));
        shootGenerator(FACING_NORTH);
    }
    void breakPlant2() {
        ASSERT_TRUE(walk({{4500, -1900}, {6800, -2500}, {6140, -6600}}));
        shootSupport(gActor105300GeneratorTasks, GAME_FLAG_POWER_PLANT_2_LIFE_SUPPORT_DOWN, FACING_SOUTH);
        ASSERT_TRUE(walk({{8440, -6400}}));
        shootGenerator(FACING_SOUTH);
    }

private:
    /// Each time it is pressed, she aims at another one.
    bool shootsDown(Enemy* foe) {
        constexpr s32 TARGETS = 6, BURSTS = 200;
        // The foe is held through creatureKeep and looked up afresh each time, because it may be
        // gone after a hit. A foe that is no longer found counts as down, just like one with no hp
        // left.
        const auto isDown = [kept = creatureKeep(foe)] {
            const Enemy* const enemy = creatureIfAlive(kept);
            return !enemy || enemy->hp <= 0;
        };
        // At most six presses are spent on finding the target. The empty hold releases the button,
        // so that the next press is a new one.
        for (s32 i = 0; i != TARGETS && actor().targetNode != &foe->node; i++) {
            hold(PAD_SQUARE, 8);
            hold(0);
        }
        fillWeapon(); // whoever was in the garden may have few rounds left
        // The check comes before each burst, so no shot is fired at a foe already down, and 200
        // bursts bound the loop if it never falls.
        for (s32 i = 0; i != BURSTS && !isDown(); i++) {
            hold(PAD_R1, 12);
            hold(0);
        }
        return isDown();
    }
    bool walk(std::initializer_list<PlanPoint> corners) {
        // Corners are walked in order, and the first one she cannot reach ends the walk with
        // false.
        return std::ranges::all_of(corners, [this](const PlanPoint& at) {
            return goTo(static_cast<s32>(at.x), static_cast<s32>(at.z), PAD_CIRCLE, 200);
        });
    }
    void shootSupport(TaskDesc* tasks, s32 isDown, s32 yaw) {
        Enemy* const generator = nearestEnemy();
        ASSERT_TRUE(generator);
        // The support is no enemy found by distance: it is picked out among the children of the
        // generator's task by its callback. The same row index is used for the task tables of both
        // plants.
        Task* const support = taskChild(generator->task, tasks[actor_105300::ROW_LIFE_SUPPORT].callback);
        ASSERT_TRUE(support);
        ASSERT_TRUE(turnTo(yaw));
        EXPECT_TRUE(shootsDown(enemyOf(support)));
        // Full hp shows that the shots went into the support and not into the generator beside it.
        EXPECT_EQ(generator->hp, generator->hpMax);
        press(PAD_CIRCLE); // she lowers her weapon
        hold(0, 2);
        EXPECT_EQ(flag(isDown), 1);
    }
    void shootGenerator(s32 yaw) {
        ASSERT_TRUE(turnTo(yaw));
        ASSERT_TRUE(nearestEnemy());
        EXPECT_TRUE(shootsDown(nearestEnemy()));
        // Falling is not yet the end. The clearing scene has to be over and the battle let go of
        // before the 150 frames are counted, after which no enemy may be left.
        EXPECT_TRUE(
            goOnUntil([] { return mayWalk() && !gSceneCombatState.battleRefs && !sceneIsBattleActive(); }));
        hold(0, 150);
        EXPECT_FALSE(nearestEnemy());
    }
};
