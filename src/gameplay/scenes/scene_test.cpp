/*
 * Starts a room with four guards that log the messages they hear, then checks how the scene passes
 * messages on, finds its actors and lets them go. The guards share two globals: the log, and the
 * number of a victim that a listener ends in mid-broadcast. A guard takes its message table and
 * joins the target list on its first run, so the room must step before a test speaks. The tests
 * then compare the log, the lookups or the length of the target list.
 */
#include "gameplay/scenes/scene.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/targets.h"
#include "main/tasks/task_banks.h"

#include <vector>

namespace {

std::vector<s32> _gHeard;

/// Whoever hears 2014 ends the actor of this number, or nobody.
s32 _gVictim;

s32 _listen(Task* task, s32 messageId, TaskMessageWord payload, TaskMessageWord) {
    _gHeard.push_back(enemyOf(task)->placeKey >> 12);
    // Only the guard whose number is the payload acts, so the victim goes while the broadcast is
    // still under way.
    if (messageId == ACTOR_MESSAGE_RELEASE_HOLD && payload == _gHeard.back()) {
        if (Task* const victim = sceneFindPlacedActor(_gVictim)) {
            taskCallExit(victim);
        }
    }
    return 0;
}
constexpr TaskMessageEntry _gMessages[] = {{ACTOR_MESSAGE_RELEASE_HOLD, _listen},
                                           {ACTOR_MESSAGE_SET_MODEL_DRAW, _listen},
                                           {TASK_MESSAGE_TABLE_END, nullptr}};

void _guardTask(Task* task) {
    if (task->state == 0) {
        task->msgTable = _gMessages;
        worldTargetLinkNode(&enemyOf(task)->node);
        task->state = 1;
    }
}
TaskDesc _gGuardTasks[] = {taskRow(TASK_PRIORITY_CREATURE, _guardTask)};

class Scene : public RoomTest {
protected:
    Scene() {
        for (s32 i = 0; i < GUARDS; i++) {
            placeCreature(_gGuardTasks);
        }
        startRoom();
        step(2);
        _gHeard.clear();
    }
    static s32 tellScene(s32 messageId, TaskMessageWord first = 0, TaskMessageWord second = 0) {
        return taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), messageId, first, second);
    }
    static s32 targets() {
        s32 count = 0;
        for (const WorldTargetNode* node = gWorldTargetListHead; node; node = node->next) {
            count++;
        }
        return count;
    }

    static constexpr s32 GUARDS = 4;
};

TEST_F(Scene, ABroadcastReachesWhoeverIsLeft) {
    constexpr struct {
        s32 speaker, victim;
        // A function, because a constexpr row can't hold a vector with heap memory.
        std::vector<s32> (*heard)();
    } ROWS[] = {
        {0, 0,
         [] {
             return std::vector{0, 1, 2, 3};
         }}, // the first one leaves
        {1, 2,
         [] {
             return std::vector{1, 3};
         }},
        {3, 1,
         [] {
             return std::vector{1, 3};
         }},
    };
    // The rows build on one another: the first ends 0, the second ends 2 before its turn, and in
    // the third 1 has already heard when 3 ends it.
    for (const auto& row : ROWS) {
        _gHeard.clear();
        _gVictim = row.victim;
        tellScene(SCENE_MESSAGE_BROADCAST_TO_ACTORS, row.speaker, ACTOR_MESSAGE_RELEASE_HOLD);
        EXPECT_EQ(_gHeard, row.heard()) << row.speaker;
        step();
    }
    EXPECT_TRUE(creature(3));
    EXPECT_FALSE(creature(0) || creature(1) || creature(2));
}

TEST_F(Scene, FindsPlacedActorsByKeyAndOthersByTheirNumber) {
    Enemy* const other = enemySpawnFromTable(_gGuardTasks, 0, 7, nullptr);
    // Shares the key of creature 1, so once that is killed the key must lead here.
    other->placeKey = enemy(1)->placeKey;
    Enemy* const part = enemySpawnFromTable(_gGuardTasks, 0, 8, other);
    part->placeKey = 99;
    taskKill(creature(1));
    EXPECT_EQ(sceneFindPlacedActor(1), nullptr);
    // 16 has the low four bits of 0, so a number cut to four bits would find creature 0, which
    // still lives.
    EXPECT_EQ(sceneFindPlacedActor(16), nullptr) << "not the first one again";
    EXPECT_EQ(sceneFindEnemyByPlaceKey(other->placeKey), other);

    Task* found = nullptr;
    EXPECT_EQ(tellScene(SCENE_MESSAGE_FIND_OTHER_CHILD, ROOM_FIRST, taskMessageWord(&found)), 0);
    EXPECT_EQ(found, other->task);
    EXPECT_EQ(tellScene(SCENE_MESSAGE_FIND_OTHER_CHILD, 99, taskMessageWord(&found)), -1)
        << "a child of its owner";
    // A failed search clears the result, which still held the task found before.
    EXPECT_EQ(found, nullptr);

    sceneSetPlacedActorDrawMode(2, 1);
    EXPECT_EQ(_gHeard, std::vector{2});
    tellScene(SCENE_MESSAGE_EXIT_PLACED_ACTORS);
    for (s32 i = 0; i < GUARDS; i++) {
        EXPECT_EQ(sceneFindPlacedActor(i), nullptr);
    }
    EXPECT_EQ(sceneFindEnemyByPlaceKey(99), nullptr);
    EXPECT_EQ(sceneFindEnemyByPlaceKey(other->placeKey), other);
}

/// However a creature ends, nobody can aim at it any more.
TEST_F(Scene, ARecordEndsWithItsTaskUnlessItIsHandedOver) {
    EXPECT_EQ(targets(), 4);
    taskKill(creature(0));
    EXPECT_EQ(targets(), 3);
    taskCallExit(creature(1));
    enemyDestroy(enemy(2), creature(2));
    EXPECT_EQ(targets(), 1);

    Task* const last = creature(3);
    // The teardown must have the record before the task is killed. The record then stays a target
    // for 120 steps and is gone by 123.
    taskSpawnOnDefaultList(TASK_BANK_OBJECT, OBJECT_TASK_ENEMY_TEARDOWN, 0, enemyOf(last));
    taskKill(last);
    step(120);
    EXPECT_EQ(targets(), 1);
    step(3);
    EXPECT_EQ(targets(), 0);
}

} // namespace
