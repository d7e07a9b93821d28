// Whoever a room places: it fights the heroine, and when it is shot down the battle ends, pays once, and
// leaves nothing of it in a list. A new creature is a new row.
#include "actors/actor_105300/generator_fixture.h"
#include "actors/actor_206100/sea_diver_fixture.h"
#include "actors/actor_400500/gray_stalker_fixture.h"
#include "actors/actor_405800/ivory_stalker_fixture.h"
#include "actors/beasts.h"
#include "actors/bosses.h"
#include "actors/golems.h"
#include "actors/strangers.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/combat/targets.h"
#include "gameplay/heroine/player_status.h"
#include "main/tasks/task_rows.h"
#include "shared/creatures/cloaked_golem/cloaked_golem_fixture.h"
#include "shared/kit/creature.h"

#include <algorithm>

namespace {

// Runs the same fight for each row: the creature is placed in the test room, has to start a battle
// or hurt the heroine, and is then shot until it dies. A row holds both what to place and what to
// expect, so one test body serves all kinds. The room is begun twice, once to watch the creature
// attack and once to kill it, so the first half leaves no mark on the second. At the end the
// reward must match exactly, and the collision lists must be as they were.
struct Row {
    const char* name;
    TaskDesc* task;
    s32 exp;
    bool isHarmless = false; // or may be
    // Its task is still there 500 frames after the battle has ended, as with a golem's corpse.
    bool staysLying = false;
    // Holds only for rows that leave place out. A row with .place = {} gets the defaults of
    // AreaPlacement instead, without this z.
    AreaPlacement place = {.z = ROOM_SOUTH + 500};
    // Names the field that begin sets to 1; null for those who come unasked.
    u8 SceneCombatState::*call = nullptr; // for those who wait for one
    s16 hp = 0; // in place of its own, for those who bear more than a test has time for
};

class Creatures : public RoomTest, public testing::WithParamInterface<Row> {
protected:
    // Serves both halves of the test. The call is raised on each start, or a creature that waits
    // for one might not come the second time.
    void begin() {
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 500, 2048);
        step(2);
        if (GetParam().call) {
            gSceneCombatState.*GetParam().call = 1;
        }
    }
    // False both when the enemy is gone and when it is there with no health left, so the shooting
    // stops in either case.
    static bool isAlive() { return enemy() && enemy()->hp > 0; }
};

} // namespace

TEST_P(Creatures, FightAndDieOnce) {
    // Signals an action whenever it runs, at the player's priority, for those who must notice
    // something before they attack.
    static constexpr TaskDesc NOISE = taskRow(TASK_PRIORITY_PLAYER, [](Task*) { sceneLatchActionSignal(1); });
    placeCreature(GetParam().task, GetParam().place);
    begin();
    ASSERT_TRUE(creature());
    // The reference is held from the moment of placing, before any fight has begun.
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    TaskDesc noise = NOISE;
    taskSpawnFromTable(&noise, 0, 0, nullptr);
    const s16 hp = gPlayerStatus.hp;
    const bool isHarmless = GetParam().isHarmless;
    // Most must take health from her within 1500 frames. For a harmless one it is enough that the
    // battle begins. A wait that runs out gives a negative number.
    EXPECT_GE(framesUntil(1500, [&] { return isHarmless ? sceneIsBattleActive() : gPlayerStatus.hp < hp; }),
              0);
    EXPECT_TRUE(sceneIsBattleActive());

    begin();
    step(3);
    // y grows downwards, so a larger number would be below the floor; 5 is let pass.
    EXPECT_LE(rootOf(creature()).coord.t[1], 5) << "it stands in the floor";
    // Her own list need not be empty, so its head is remembered and compared at the end, where the
    // enemy lists must be null.
    const WorldCollisionBody* const hers = gWorldCollisionPlayerAttackListHead;
    // From zero, so that the check below sees this one death: a Scorpion paid twice would show 40
    // instead of 20.
    gSceneCombatState.expReward = 0;
    enemy()->hp = GetParam().hp ? GetParam().hp : enemy()->hp;
    for (s32 shots = 0; shots < 60 && isAlive(); shots++) {
        // Without recs there is nothing to hit yet. The round still counts, so a creature has 60 *
        // 12 = 720 frames to come out and die.
        if (enemy()->recs) {
            hitCreature(hits::SHOT);
        }
        step(12);
    }
    ASSERT_FALSE(isAlive());
    EXPECT_GE(framesUntil(200, [] { return gSceneCombatState.battleRefs == 0; }), 0);
    // The wait is negative when the creature outlasts it, which is right for those that stay lying
    // and wrong for the others.
    EXPECT_EQ(framesUntil(500, [] { return !creature(); }) < 0, GetParam().staysLying);
    EXPECT_EQ(gSceneCombatState.expReward, GetParam().exp);
    EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
    EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
    EXPECT_EQ(gWorldCollisionBlastListHead, nullptr);
    EXPECT_EQ(gWorldCollisionPlayerAttackListHead, hers);
}

// The short rows give name, task, exp, isHarmless and staysLying in that order: 125, false, true
// is a golem that hurts her, pays 125 and stays lying. Several rows share a task and differ by
// place alone: the mossback pays 152, and 204 with entryId 49. Rows with a call name the field
// that their mode waits for.
INSTANTIATE_TEST_SUITE_P(
    Kinds, Creatures,
    testing::Values(
        Row{"PawnWithSword", gActor02000PawnGolemTasks, 125, false, true},
        Row{"RookWithSword", gActor02300RookGolemTasks, 250, false, true},
        Row{"PawnWithLauncher", gActor05600PawnGolemTasks, 125, false, true},
        Row{"RookWithLauncher", gActor05700RookGolemTasks, 250, false, true},
        Row{"GolemKnight", &gTestRoomKnight, 300, false, true},
        Row{"GolemBishop", &gTestRoomBishop, 400, false, true},
        Row{"Sucklerceph", &gActor04600SucklercephTaskDesc, 6, true},
        Row{"SkullStalker", &gActor04600SkullStalkerTaskDesc, 2, true},
        Row{"Slouch", gActor07000SlouchTaskDescs, 12},
        Row{.name = "CreepingStranger",
            .task = &gActor207200CreepingStrangerTaskDesc,
            .exp = 15,
            .place = {}},
        Row{.name = "Mossback", .task = gActor01100Tasks, .exp = 152, .place = {}},
        Row{.name = "BruteMossback", .task = gActor01100Tasks, .exp = 204, .place = {.entryId = 49}},
        Row{.name = "Scavenger", .task = &gActor01600ScavengerTaskDesc, .exp = 10, .place = {}},
        Row{.name = "ScavengerOfAWave",
            .task = &gActor01600ScavengerTaskDesc,
            .exp = 10,
            .place = {.mode = 2},
            .call = &SceneCombatState::actor01600Wave},
        Row{"BoneSuckler", &gActor01200BoneSucklerTaskDesc, 6, false, true},
        Row{"BloodSuckler", &gActor04000BloodSucklerTaskDesc, 8, false, true},
        Row{"MindSuckler", &gActor01500MindSucklerTaskDesc, 12},
        Row{.name = "Caterpillar", .task = gActor05500MaggotCaterpillarTasks, .exp = 6, .place = {}},
        Row{.name = "CaterpillarOnItsThread",
            .task = gActor05500MaggotCaterpillarTasks,
            .exp = 6,
            .place = {.mode = 2, .y = -2900}},
        Row{.name = "CaterpillarThatFollows",
            .task = gActor05500MaggotCaterpillarTasks,
            .exp = 6,
            .place = {.mode = 3, .y = -2900},
            .call = &SceneCombatState::maggotCaterpillarAmbushReady},
        Row{.name = "Maggot", .task = &gActor02600MaggotCaterpillarBodyTask, .exp = 16, .place = {}},
        Row{.name = "Scorpion", .task = gActor02500Tasks, .exp = 20, .place = {}},
        Row{.name = "BuriedScorpion", .task = gActor02500Tasks, .exp = 20, .place = {.mode = 1}},
        Row{.name = "BuriedScorpionThatFollows",
            .task = gActor02500Tasks,
            .exp = 20,
            .place = {.mode = 2},
            .call = &SceneCombatState::actor02500EntranceReady},
        Row{.name = "Bat", .task = &gActor03700BatTaskDesc, .exp = 5, .place = {.y = -1500}},
        Row{.name = "BatUnderTheCeiling",
            .task = &gActor03700BatTaskDesc,
            .exp = 5,
            .place = {.mode = 1, .y = -2200}},
        Row{.name = "BatOnAWall",
            .task = &gActor03700BatTaskDesc,
            .exp = 5,
            .place = {.mode = 2, .y = -1800}},
        Row{.name = "BatOfAWave",
            .task = &gActor03700BatTaskDesc,
            .exp = 5,
            .place = {.mode = 10},
            .call = &SceneCombatState::actor03700Wave},
        Row{.name = "MadChaser", .task = gActor04400MadChaserTaskDescs, .exp = 20, .place = {}},
        Row{.name = "ZebraStalker", .task = &gActor400600ZebraStalkerTaskDesc, .exp = 106, .place = {}},
        Row{.name = "IvoryStalker", .task = &gTestRoomIvoryStalker, .exp = 600, .place = {}},
        Row{"GrayStalker", &gTestRoomGrayStalker, 500},
        Row{.name = "TrainingStinger",
            .task = gActor105100TaskDescriptors,
            .exp = 1000,
            .place = {.z = ROOM_SOUTH + 500},
            .hp = 400},
        Row{.name = "SeaDiver", .task = &gTestRoomSeaDiver, .exp = 400, .place = {}},
        Row{"Generator", &gTestRoomGenerator, 400, true},
        Row{.name = "Watcher", .task = &gActor02100WatcherTaskDesc, .exp = 15, .place = {.y = -900}}),
    [](const auto& kind) { return kind.param.name; });
