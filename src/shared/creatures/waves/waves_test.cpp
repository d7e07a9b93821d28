/*
 * Plays whole battles of five slots in a test room and checks who comes, in which frame, and what
 * she earns. Each test starts from a battle already spawned in phase 1, with phase 0 standing for
 * the battle that has to come before it. Slots are read as children of the battle's task,
 * creatures as children of the scene's, so the tests see what the game itself sees. One test
 * leaves this battle aside and runs the incinerator's row, to collect the spots that its first
 * slots draw.
 */
#include "shared/creatures/waves/waves.h"

#include "actors/strangers.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/scripts/script.h"
#include "main/memory/random.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/kit/creature.h"

#include <set>

namespace {

constexpr u16 COMES = 1;
// Five slots bring six creatures, two sucklercephs, three mad chasers and one slouch. The first
// three slots have one of each kind, so each waiting time can be seen at the opening.
constexpr WaveSlot _gSlots[] = {{WAVE_TWO_SUCKLERCEPHS, COMES},
                                {WAVE_MAD_CHASER, COMES},
                                {WAVE_SLOUCH, COMES},
                                {WAVE_MAD_CHASER, COMES},
                                {WAVE_MAD_CHASER, COMES}};
// Outside the fixture because `_gWaves` is constexpr and takes a plain function, which can't
// capture anything.
bool _gIsFireHere;
constexpr Waves _gWaves = {.slots = _gSlots,
                           .madChasers = gActor342400MadChaserTaskDescs,
                           .madChaserFrames = 46,
                           .phase = 1,
                           .isLeftBehind = [](const VECTOR3&) { return _gIsFireHere; }};
TaskDesc _gBattle = wavesRow<_gWaves>();

class WavesTest : public RoomTest {
protected:
    WavesTest() { begin(); }
    ~WavesTest() override { *gGameSession = {}; }

    void begin(s16 dumpingHole = 1, s16 here = 0) {
        // A test may call this more than once; going through another room leaves the former battle
        // behind.
        startRoom(ROOM_SECOND);
        startRoom();
        step(2);
        gPlayerStatus.hp = gPlayerStatus.hpMax = 30000;
        _gIsFireHere = false;
        // Far above the 60 frames at which the battle stops filling slots.
        gGameSession->sceneClock = 8850;
        gGameSession->spawnPhase[0] = dumpingHole;
        gGameSession->spawnPhase[1] = here;
        taskSpawnFromTable(&_gBattle, 0, 0, 0);
    }
    // Found by its callback; null once it has ended or killed itself, which the tests take as the
    // end of the battle.
    static Task* battle() {
        Task* task = gTaskDefaultList.next;
        while (task && task->callback != _gBattle.callback) {
            task = task->node.next;
        }
        return task;
    }
    static std::vector<Task*> slots() {
        std::vector<Task*> tasks;
        const Task* const parent = battle();
        Task* const first = parent ? parent->firstChild : nullptr;
        // The siblings form a ring, so the walk ends when the next one would be the first again.
        for (Task* task = first; task; task = task->nextSibling == first ? nullptr : task->nextSibling) {
            tasks.push_back(task);
        }
        return tasks;
    }
    /// Who has come out.
    static std::vector<Enemy*> creatures() {
        std::vector<Enemy*> living;
        const Task* const scene = gameGetTaskSlot(GAME_TASK_SLOT_SCENE);
        const Task* const first = scene->firstChild;
        for (const Task* task = first; task;
             task = task->nextSibling == first ? nullptr : task->nextSibling) {
            // Those who still wait unseen haven't got this work type yet; `_callOut` gives it to
            // them.
            if (Enemy* const enemy = enemyOf(task); enemy->workType == ENEMY_WORK_PLACED && enemy->hp > 0) {
                living.push_back(enemy);
            }
        }
        return living;
    }
    /// As a poison would, once they are in the fight.
    void killAll() {
        for (Enemy* const enemy : creatures()) {
            WorldCollisionContact& hit = enemy->recs[0];
            // With 1 left the hit surely kills, and they die through their own code, so that the
            // reward is counted as in play.
            enemy->hp = 1;
            hit.flags |= WORLD_COLLISION_CONTACT_USED;
            hit.key = hits::GRENADE;
        }
        step(5);
    }
};

TEST_F(WavesTest, ThreeAtATimeAndSheIsPaidForAll) {
    std::set<s32> numbers;
    size_t most = 0;
    // The limit only keeps a battle that never ends from hanging the test.
    for (s32 frame = 0; frame != 6000 && battle(); frame++) {
        for (const Task* const slot : slots()) {
            numbers.insert(slot->spawnArg1.halves.high);
        }
        most = std::max(most, slots().size());
        // Every 100 frames is late enough for a slot's second sucklerceph, which comes after 63.
        if (frame % 100 == 99) {
            killAll();
        }
        step();
    }
    ASSERT_FALSE(battle());
    EXPECT_EQ(numbers.size(), std::size(_gSlots));
    EXPECT_EQ(most, 3u);
    EXPECT_EQ(gGameSession->spawnPhase[1], 2);
    EXPECT_GE(framesUntil(300, [] { return gSceneCombatState.battleRefs == 0; }), 0);
    // Three mad chasers at 20, a slouch at 12 and two sucklercephs at 6: 84 in all.
    EXPECT_EQ(gSceneCombatState.expReward, 3 * 20 + 12 + 2 * 6);
    EXPECT_FALSE(sceneIsBattleActive());
}

TEST_F(WavesTest, ComeOutInTheirTime) {
    placePlayer(ROOM_EAST - 200, ROOM_NORTH - 200);
    step(2); // the slots are filled
    // Each wait goes on from where the last one ended, so the expected values are differences
    // between the frames 2, 15, 46, 61 and 63.
    const auto framesUntilThereAre = [this](size_t count) {
        return framesUntil(100, [count] { return creatures().size() == count; });
    };
    EXPECT_EQ(framesUntilThereAre(1), 2);
    EXPECT_EQ(framesUntil(100, [] { return sceneIsBattleActive() != 0; }), 15 - 2);
    EXPECT_EQ(gGameSession->spawnPhase[1], 1);
    EXPECT_EQ(framesUntilThereAre(2), 46 - 15) << "the mad chaser";
    EXPECT_EQ(framesUntilThereAre(3), 61 - 46) << "the slouch";
    EXPECT_EQ(framesUntilThereAre(4), 2) << "the other sucklerceph";
}

TEST_F(WavesTest, BeginAfterTheOnesBeforeAndOnlyOnce) {
    // In turn: the one before hasn't begun; it has; this one was already fighting and begins
    // again; this one is over.
    for (const auto& [before, here, begins] :
         {std::tuple<s16, s16, bool>{0, 0, false}, {1, 0, true}, {2, 1, true}, {1, 2, false}}) {
        begin(before, here);
        step(4);
        EXPECT_EQ(battle() != nullptr, begins) << before << ", " << here;
        EXPECT_EQ(gSceneCombatState.battleRefs != 0, begins);
    }
}

TEST_F(WavesTest, NobodyComesAnyMoreWhenTheRoomBurns) {
    // 120 frames bring out all of the first three slots. After they are killed, 60 more would be
    // enough to fill the next ones, so slots still found are new ones.
    const auto killsFirst = [this] {
        step(120);
        killAll();
        step(60);
        return slots().size();
    };
    // Exactly at the limit, as the clock must be greater than 60 to fill a slot. Three of five
    // slots are done then, so the battle can't end either.
    gGameSession->sceneClock = 60;
    EXPECT_EQ(killsFirst(), 0u);
    EXPECT_TRUE(battle()) << "it stays open";

    begin();
    // The battle takes messages only after its first frame, in which `_begin` sets its table.
    step(5);
    const ActorCommand stop = {.context = {.key = 0x2C00}, .command = 4};
    taskMessageDispatch(battle(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&stop), 0);
    EXPECT_EQ(killsFirst(), 0u);
    EXPECT_TRUE(battle());
    EXPECT_TRUE(sceneIsBattleActive());
}

/// The mad chasers without paying.
TEST_F(WavesTest, WhoIsLeftBehindIsSentAway) {
    // By now all four of the first slots' creatures are out, the last at 63, so they are sent away
    // in the midst of the fight.
    step(90);
    _gIsFireHere = true;
    ASSERT_GE(framesUntil(1500, [] { return !battle(); }), 0);
    EXPECT_GE(framesUntil(600, [] { return gSceneCombatState.battleRefs == 0; }), 0);
    // 24 and not 84: the 60 for the three mad chasers is missing.
    EXPECT_EQ(gSceneCombatState.expReward, 12 + 2 * 6);
    EXPECT_EQ(gGameSession->spawnPhase[1], 2);
}

TEST_F(WavesTest, NobodyStaysHiddenWhomASceneStoppedAsItCame) {
    // Only the first sucklerceph is out at this point. The times of the other three, 46, 61 and
    // 63, pass while the scene hides the actors.
    step(20);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_HIDDEN;
    _gIsFireHere = true;
    step(100);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    ASSERT_GE(framesUntil(1500, [] { return !battle(); }), 0);
    EXPECT_GE(framesUntil(600, [] { return gSceneCombatState.battleRefs == 0; }), 0);
}

// --- The incinerator's

/// Ahead of her, in one of four places.
TEST_F(WavesTest, LeapFromTheWallsAheadOfHer) {
    struct Row {
        s32 x, z;
        std::set<s32> spots;
    };
    // The rows lie in pairs on both sides of a border: x 5000 and 5001, or z -5500 and -5501, give
    // different spots.
    for (const Row& row : {Row{5000, -2000, {2, 3, 11, 12}},
                           {5001, -2000, {3, 4, 5, 12}},
                           {8001, -2000, {5, 6, 7, 13}},
                           {11001, -5500, {7, 8, 13, 14}},
                           {11001, -5501, {8, 9, 14, 15}},
                           {14000, -8501, {9, 15}}}) {
        std::set<s32> spots;
        for (u32 seed = 0; seed != 12; seed++) {
            // With phase 0 not begun the fixture's own battle kills itself in the next step, and
            // leaves the room to the incinerator's.
            begin(0);
            step();
            gGameSession->spawnPhase[0] = 1;
            placePlayer(row.x, row.z);
            gRandomLcgState = seed << 16;
            Task* const incinerator = taskSpawnFromTable(gActor342400EncounterTaskDescs, 0, 0, 0);
            // Called by hand, once to begin and once to open, which fills three slots. Their tasks
            // don't run, so nothing is spawned and only the drawn spots are read.
            incinerator->callback(incinerator);
            incinerator->callback(incinerator);
            const Task* slot = incinerator->firstChild;
            for (s32 i = 0; i != 3; i++, slot = slot->nextSibling) {
                spots.insert(slot->spawnArg1.halves.low >> 8);
            }
            taskKill(incinerator);
        }
        EXPECT_EQ(spots, row.spots) << row.x << ", " << row.z;
    }
}

} // namespace
