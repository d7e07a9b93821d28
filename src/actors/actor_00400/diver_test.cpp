/*
 * Plays a diver's life in a plain test room, from its spawn in each mode to its death, and checks
 * what others can observe: states, battle references, rewards, sounds and damage. begin() places
 * the heroine and one diver, whose first frame runs with the location set to the shelter, because
 * that decides how it lives. Then a test hits it, sends it commands or lets frames pass. Tests
 * that go through several rows call remove() between them, so that no diver is left for the next.
 */
#include "actors/actor_00400/actor_00400.h"
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>

namespace {

using namespace actor_00400;

// The order counts: DiesAndIsPaidForOnce takes the modes from LIES on for the weak ones with 30
// hp.
enum Mode : s32 { STRANDED, ON_ROUNDS, IN_TUNNEL, RISES, ENTERS, AWAITS, LIES, FLOATS, NONE };
// A bit above the modes, to be combined with one. A diver spawned with it is expected to be gone
// after its first frame.
constexpr s32 ABSENT = 1 << 16;

/// Divers live in some rooms only: they believe to be there as they come.
class Diver : public RoomTest {
protected:
    Diver() { startRoom(); }

    Enemy* add(s32 mode, u8 area = area::ShelterB2MainCorridor) {
        Enemy* const enemy = enemySpawnFromTable(gActor00400Tasks, 0, mode, nullptr);
        Task* const task = enemy->task;
        // No rotation, with 4096 for one. It has to stand in its place before its first frame,
        // which runIn() gives it below.
        rootOf(task).coord = {{{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}},
                              {ROOM_MIDDLE_X, 0, ROOM_SOUTH + 500}};
        runIn(area, task);
        return enemy;
    }
    /// One frame of it alone.
    static void runIn(u8 area, Task* task, u8 view = 1) {
        // Only the diver may believe to be in the shelter, so the location is put back as soon as
        // its callback returns. The rest of the room is not run.
        const GameLocationKey here = gGameSession->location;
        gGameSession->location.stage = STAGE_SHELTER;
        gGameSession->location.area = area;
        gGameSession->location.view = view;
        task->callback(task);
        gGameSession->location = here;
    }
    // Asking takes a frame: the flag is worked out by the diver's own callback, so it also moves
    // on by one.
    bool isSeenFrom(u8 view) const {
        runIn(area::ShelterB2MainCorridor, mTask, view);
        return !(mTask->extra.tmd->flags & TMD_HIDDEN);
    }
    /// It looks to the north. She stands there.
    void begin(s32 mode, u8 area = area::ShelterB2MainCorridor) {
        step(2);
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 500, 2048);
        // A round number to measure damage from, high enough that she lives through what the tests
        // do to her.
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
        mEnemy = add(mode, area);
        mTask = mEnemy->task;
    }
    Work& diver() const { return workOf<Work>(mTask); }
    void tell(u16 command) const {
        // The request lives on the stack, so it can be read only while the dispatch lasts.
        const ActorCommand request = {.command = command};
        taskMessageDispatch(mTask, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&request), 0);
    }
    void hit(s32 key) const { attachmentAddTargetContact(mEnemy, key); }
    /// Its record goes with it.
    bool isGone() const {
        // The list is searched for the pointer, and mTask itself is not read, because its record
        // may be freed by now. A task that is listed without a release function counts as gone
        // too.
        const Task* task = gTaskDefaultList.next;
        while (task && (task != mTask || !task->release)) {
            task = task->node.next;
        }
        return !task;
    }
    void remove() {
        // A diver that has died or never came has destroyed itself already and must not be
        // destroyed twice.
        if (!isGone()) {
            enemyDestroy(mEnemy, mTask);
        }
        step(3);
    }

    Enemy* mEnemy = nullptr;
    Task* mTask = nullptr;
};

} // namespace

TEST_F(Diver, LivesWhereItCan) {
    const struct {
        s32 mode;
        u8 area;
        s32 life; // or SPAWNS for nowhere
    } ROWS[] = {{ON_ROUNDS, area::ShelterB2MainCorridor, SWIMS},
                {ON_ROUNDS, area::ShelterB1Storeroom, SPAWNS},
                {ON_ROUNDS | ABSENT, area::ShelterB2MainCorridor, SPAWNS},
                {NONE, area::ShelterB2MainCorridor, SPAWNS},
                {ON_ROUNDS, area::ShelterB4WaterSupply, IS_STRANDED}, // nowhere to swim to
                {IN_TUNNEL, area::ShelterB4WaterSupply, IS_STRANDED}};
    for (const auto& row : ROWS) {
        SCOPED_TRACE(testing::Message() << row.mode << " in " << int{row.area});
        begin(row.mode, row.area);
        EXPECT_EQ(isGone(), row.life == SPAWNS);
        if (!isGone()) {
            EXPECT_EQ(mTask->state, row.life);
            step(4);
        }
        remove();
    }
}

/// The reservoir's water runs into the sewers, once and for all.
TEST_F(Diver, LiesOnTheGroundWhereThereIsNoWater) {
    // Any height but 0 would do: the ground is at 0, so a diver found there has been moved by its
    // first frame.
    constexpr s32 UNDER_WATER = 1000;
    const struct {
        u8 area;
        bool isDryAtFirst, isDryLater;
    } ROWS[] = {{area::ShelterB4Reservoir, false, true},
                {area::ShelterB4UpperSewer, true, false},
                {area::ShelterB4LowerSewer, true, false},
                {area::ShelterB2SepticTank, false, false}};
    for (const auto& row : ROWS) {
        // Each room is tried before and after the event. The reservoir turns from wet to dry, the
        // two sewers from dry to wet, and the septic tank is wet both times.
        for (const bool isDrained : {false, true}) {
            SCOPED_TRACE(testing::Message() << int{row.area} << ' ' << isDrained);
            gameFlagSetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE, isDrained);
            // Not by add(), which would run the first frame before the height could be set.
            Task* const task = enemySpawnFromTable(gActor00400Tasks, 0, ON_ROUNDS, nullptr)->task;
            rootOf(task).coord.t[1] = UNDER_WATER;
            runIn(row.area, task);
            EXPECT_EQ(rootOf(task).coord.t[1] == 0, isDrained ? row.isDryLater : row.isDryAtFirst);
            taskKill(task);
        }
    }
}

TEST_F(Diver, CrawlsUpToHerAndDischarges) {
    begin(STRANDED);
    step(2);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    const s32 from = rootOf(mTask).coord.t[2];
    // The lower bound matters as well: she may not be hurt before it has had time to crawl.
    EXPECT_GE(framesUntil(900, [] { return gPlayerStatus.hp < 999; }), 30);
    EXPECT_GT(rootOf(mTask).coord.t[2] - from, 300) << "its hands pull it";
    EXPECT_TRUE(sceneIsBattleActive());
}

/// It comes up elsewhere than the other, turns to her, and spits.
TEST_F(Diver, ComesUpAndSpits) {
    begin(RISES);
    Enemy* const other = add(RISES);
    EXPECT_EQ(gSceneCombatState.battleRefs, 2);
    // Spot 0 stands for none, so a claimed one is above it.
    EXPECT_GT(diver().spot, 0);
    EXPECT_NE(diver().spot, workOf<Work>(other->task).spot);
    // Its places are far from this room: it is there already.
    const VECTOR3 there = {ROOM_MIDDLE_X, diver().waterY, ROOM_SOUTH + 500};
    placeAt(rootOf(mTask), there);
    diver().become(SPITS);
    diver().play(CLIP_AFLOAT, 1);
    // A fixed seed, so that the frames counted below come out alike on each run.
    gRandomLcgState = 7;
    const auto isHeard = [&] { return std::ranges::count(soundsStarted, SOUND_SPITS) != 0; };
    // It gathers until its timer passes 35, which takes 36 frames, and the sound comes 41 frames
    // into the clip: 77 in all, with 3 to spare.
    EXPECT_NEAR(framesUntil(200, isHeard), 36 + 41, 3);
    EXPECT_GE(framesUntil(60, [] { return gPlayerStatus.hp < 999; }), 1);
    EXPECT_NEAR(gPlayerStatus.hp, 999 - 24, 3);
    EXPECT_EQ(gSceneCombatState.battleRefs, 2);
    // The spot of one that has died is free again.
    const s16 spot = workOf<Work>(other->task).spot;
    EXPECT_TRUE(isSpotTaken(mTask, spot));
    // No hp is enough to free the spot. Its death need not have been played.
    other->hp = 0;
    EXPECT_FALSE(isSpotTaken(mTask, spot));
}

TEST_F(Diver, DiesAndIsPaidForOnce) {
    const struct {
        s32 mode, attack;
    } ROWS[] = {{STRANDED, hits::SHOT},     {STRANDED, hits::GRENADE}, {ON_ROUNDS, hits::SHOT},
                {ON_ROUNDS, hits::GRENADE}, {LIES, hits::SHOT},        {FLOATS, hits::SHOT}};
    for (const auto& row : ROWS) {
        SCOPED_TRACE(testing::Message() << row.mode << " by " << row.attack);
        begin(row.mode);
        step(2);
        // Set back in each row, or the reward of the row before would be counted again.
        gSceneCombatState.expReward = 0;
        EXPECT_EQ(gSceneCombatState.battleRefs, 1);
        EXPECT_EQ(mEnemy->hp, row.mode >= LIES ? 30 : 240);
        // With 5 left, one hit of either sort kills it, whatever it began with.
        mEnemy->hp = 5;
        hit(row.attack);
        step(3);
        // The battle lets go of it within three frames, while the body stays for 300 or more. The
        // reward is read after all of that, so that a second payment on the way would show.
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        const s32 frames = framesUntil(600, [&] { return isGone(); });
        EXPECT_GE(frames, 300);
        EXPECT_EQ(gSceneCombatState.expReward, 70);
        step(4);
        EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
        EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
    }
}

TEST_F(Diver, RecoilsByHowItIsHit) {
    begin(STRANDED);
    step(2);
    hit(hits::SHOT);
    step(2);
    EXPECT_EQ(diver().shakeFrames, 10) << "a graze only shakes it";
    EXPECT_NEAR(240 - mEnemy->hp, 40, 10);
    EXPECT_TRUE(sceneIsBattleActive());
    // Enough to survive the grenade, as a dead diver would not recoil.
    mEnemy->hp = 2000;
    hit(hits::GRENADE);
    step(2);
    EXPECT_EQ(diver().state, RECOILS);
    EXPECT_GE(framesUntil(200, [&] { return diver().state != RECOILS; }), 5);
}

TEST_F(Diver, HearsItsRoom) {
    begin(AWAITS);
    step(20);
    // Waiting costs the room nothing: it holds no battle reference until it is told to fight.
    EXPECT_EQ(diver().state, AWAITS_FIGHT);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    tell(COMMAND_FIGHT);
    step();
    EXPECT_EQ(diver().state, APPROACHES);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    taskMessageDispatch(mTask, ACTOR_MESSAGE_SET_MODEL_DRAW, 0, 0);
    EXPECT_TRUE(isAnyHidden());
    step(3);
    // Hidden must last: the frames that run in between may not show it again.
    EXPECT_TRUE(mTask->extra.tmd->flags & TMD_HIDDEN);
    taskMessageDispatch(mTask, ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
    tell(COMMAND_STRAND);
    step();
    EXPECT_EQ(mTask->state, IS_STRANDED);
    EXPECT_EQ(rootOf(mTask).coord.t[1], 0);
    EXPECT_FALSE(mTask->extra.tmd->flags & TMD_HIDDEN);
}

/// A room can call it at any time, and its death ends the battle of nobody else.
TEST_F(Diver, FightsOnceItIsCalled) {
    for (const s32 mode : {IN_TUNNEL, ENTERS, AWAITS}) {
        SCOPED_TRACE(mode);
        begin(mode);
        // With a reference of somebody else's the right count after its death is 1. If it released
        // one too many, that would be 0.
        sceneAcquireBattleRef(0); // somebody else's
        gSceneCombatState.expReward = 0;
        mEnemy->hp = 5;
        hit(hits::GRENADE);
        step(3);
        EXPECT_EQ(mEnemy->hp, 5) << "nothing hurts it before";
        // Told twice on purpose. The count must be 2 and not 3, so the second command may not take
        // another reference.
        tell(COMMAND_STRAND);
        tell(COMMAND_STRAND);
        EXPECT_EQ(gSceneCombatState.battleRefs, 2);
        step(2);
        hit(hits::GRENADE);
        step(3);
        EXPECT_EQ(mEnemy->hp, 0);
        EXPECT_EQ(gSceneCombatState.battleRefs, 1);
        EXPECT_EQ(gSceneCombatState.expReward, 70);
        remove();
        sceneReleaseBattleRef(nullptr, 0);
    }
}

TEST_F(Diver, ComesUpForAFightThatBeginsAtOnce) {
    begin(ENTERS);
    step(2);
    tell(COMMAND_SWIM_IN);
    step(60);
    // Both commands come in the same frame, while it is still under water. The fight has to wait
    // until it is up, hence at least 60 frames before the battle counts it.
    tell(COMMAND_SURFACE);
    tell(COMMAND_FIGHT);
    EXPECT_GE(framesUntil(120, [] { return gSceneCombatState.battleRefs == 1; }), 60);
    EXPECT_EQ(diver().state, APPROACHES);
}

/// Two views of the corridor show niches: nothing that swims is seen through their walls, dead or alive.
TEST_F(Diver, IsNotSeenThroughWalls) {
    begin(ON_ROUNDS);
    step(2);
    for (const bool isDead : {false, true}) {
        if (isDead) {
            // It dies without a hit here, which leads to the death in water by its hp alone.
            mEnemy->hp = 0;
            step(3);
            ASSERT_EQ(mTask->state, DIES_IN_WATER);
        }
        for (const u8 view : {9, 10}) {
            // From where it swims it is seen in view 9 and hidden in view 10, and death must not
            // change that.
            EXPECT_EQ(isSeenFrom(view), view == 9) << int{view} << (isDead ? ", dead" : "");
        }
    }
}

/// Its rounds lead past the room's south end. She is seen, and then it comes up again and again.
TEST_F(Diver, MakesItsRoundsUntilItSeesHer) {
    begin(ON_ROUNDS);
    placePlayer(ROOM_DOOR_X, ROOM_SOUTH + 300);
    const auto isHeard = [this](s32 sound) { return std::ranges::count(soundsStarted, sound) != 0; };
    // The roar belongs to its surfacing to look about. It comes before it has noticed her, so
    // there is no battle yet.
    EXPECT_GE(framesUntil(400, [&] { return isHeard(SOUND_ROARS); }), 20);
    EXPECT_FALSE(sceneIsBattleActive());
    EXPECT_GE(framesUntil(900, [] { return sceneIsBattleActive() != 0; }), 10);
    for (s32 shots = 0; shots < 3; shots++) {
        EXPECT_GE(framesUntil(1800, [&] { return isHeard(SOUND_SPITS); }), 30) << shots;
        // Moves past the spit just heard. If that were found again, the next wait would end before
        // its 30 frames.
        step(5);
    }
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    leaveBy();
    step(5);
    EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr) << "its shot stays behind";
}

TEST_F(Diver, DoesNotStrikeWhileHidden) {
    begin(STRANDED);
    placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 1300, 2048);
    // Waits until the discharge is under way, with 20 frames left of it, so that there is
    // something to switch off.
    ASSERT_GE(framesUntil(600, [&] { return diver().dischargeFrames == 20; }), 1);
    gPlayerStatus.hp = 999;
    taskMessageDispatch(mTask, ACTOR_MESSAGE_SET_MODEL_DRAW, 0, 0);
    // Read before another frame runs: the message itself must switch the body off, not the diver's
    // next update.
    const u16 strikes = diver().discharge.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED;
    EXPECT_EQ(strikes, 0);
    step(90);
    EXPECT_GE(gPlayerStatus.hp, 999 - 18) << "but for what had touched her already";
}
