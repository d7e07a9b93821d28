/*
 * Runs scavengers in a fixture room, frame by frame, and checks how they wake, seize, take hits,
 * come in waves, play in scenes and die. A test first registers placements, then enters the room,
 * which sets the player at a chosen distance with 999 HP, and then steps frames until a state, a
 * hold or a loss of HP shows up. The checks read the creature's work data, the player's actor and
 * status, and the shared combat state of the scene. Several tests write that shared state
 * themselves, to stand in for a scene or a room. Placements have to come before the room starts,
 * and they serve for repeated starts within a test.
 */
#include "actors/actor_01600/actor_01600.h"

#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/areas/room_reports_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/scripts/script.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace actor_01600;

constexpr s16 FROM = ROOM_SOUTH + 500;

class Scavenger : public RoomTest {
public:
    using RoomTest::framesUntil, RoomTest::step;

protected:
    // An x of zero means the middle of the room, so zero itself can't be asked for. Whatever z the
    // caller gives is replaced by FROM.
    void placeOne(const AreaPlacement& how = {}) {
        AreaPlacement place = how;
        place.x = place.x ? place.x : s16{ROOM_MIDDLE_X};
        place.z = FROM;
        placeCreature(&gActor01600ScavengerTaskDesc, place);
    }
    /// They look to the north. She stands there.
    void begin(s32 distance = 900) {
        // Passes through the second room first, so that the tested room is entered anew even when
        // a test calls this again.
        startRoom(ROOM_SECOND);
        startRoom();
        placePlayer(ROOM_MIDDLE_X, FROM + distance, 2048);
        step(2);
        // Set after the first two frames, as the tests measure every bite against exactly 999.
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    }
    static Work& scavenger(s32 number = 0) { return workOf<Work>(creature(number)); }
    /// In her own clips, and the pad moves her.
    static bool isFree() { return actor().mode == GAME_ACTOR_MODE_NORMAL; }
    // An ASSERT that fails in here ends only this helper, not the test that called it, which then
    // runs on.
    void getSeized() {
        begin();
        ASSERT_GE(framesUntil(600, [] { return scavenger().state == HOLDS; }), 0);
        step(5);
        ASSERT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
        // One bite within the five frames: between 984 and 990 HP are accepted.
        EXPECT_NEAR(gPlayerStatus.hp, 999 - 12, 3);
    }
};

} // namespace

TEST_F(Scavenger, SleepsUntilItHearsSomething) {
    // Raises the noise signal once and ends itself in the same run, so there is a single noise to
    // hear.
    static TaskDesc noise = taskRow(TASK_PRIORITY_PLAYER, [](Task* task) {
        sceneLatchActionSignal(SCENE_COMBAT_ACTION_SIGNAL_NOISE);
        taskKill(task);
    });
    placeOne();
    // Far beyond the usual 900, so that her being there doesn't wake it during the hundred quiet
    // frames.
    begin(2800);
    step(100);
    EXPECT_EQ(scavenger().state, SLEEPS);
    EXPECT_FALSE(sceneIsBattleActive());
    taskSpawnFromTable(&noise, 0, 0, nullptr);
    // The lower bound of 1 refuses a count of zero as well as the -1 that stands for running out
    // of frames.
    EXPECT_GE(framesUntil(40, [] { return scavenger().state == WAKES; }), 1);
    EXPECT_GE(framesUntil(900, [] { return gPlayerStatus.hp < 999; }), 60);
}

// Each row ends the same hold in another way. Afterwards she has to be free with her own clips,
// and isGone tells whether the creature itself must have disappeared too.
TEST_F(Scavenger, HerHoldEndsHoweverItDoes) {
    struct {
        const char* name;
        void (*happens)(Scavenger&);
        bool isGone;
    } static constexpr ENDS[] = {
        {"she presses enough buttons",
         [](Scavenger& test) {
             // A frame without the button follows each one with it, which makes twelve separate
             // presses over 24 frames instead of one long one.
             for (s32 i = 0; i < 12; i++) {
                 gGameSession->padHeld = PAD_CROSS;
                 test.step();
                 gGameSession->padHeld = 0;
                 test.step();
             }
         },
         false},
        {"it has bitten enough", [](Scavenger&) {}, false},
        {"a heavy hit", [](Scavenger&) { hitCreature(hits::HEAVY); }, false},
        {"it is killed",
         [](Scavenger&) {
             // With a single HP left even the weakest hit used here kills, so death is tested
             // apart from the heavy hit.
             enemy()->hp = 1;
             hitCreature(hits::GRAZE);
         },
         true},
        {"a script removes it", [](Scavenger&) { enemyDestroy(enemy(), creature()); }, true},
        {"a script removes all",
         [](Scavenger&) {
             taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_EXIT_PLACED_ACTORS, 0,
                                 0);
         },
         true},
    };
    placeOne();
    for (const auto& [name, happens, isGone] : ENDS) {
        SCOPED_TRACE(name);
        // Starts the room again, so a row that removed the creature doesn't spoil the next one.
        getSeized();
        happens(*this);
        EXPECT_GE(framesUntil(250, isFree), 0);
        // The check before looks at the mode alone; her clips could still be those of the hold.
        EXPECT_EQ(actor().animationSets, playerWeaponClips()) << "she moves as before";
        // Compared both ways: a creature that should be gone must vanish within 200 frames, and
        // one that should survive must still be there after them.
        EXPECT_EQ(framesUntil(200, [] { return !creature(); }) >= 0, isGone);
    }
    getSeized();
    leaveBy();
    step(30);
    EXPECT_TRUE(isFree()) << "she leaves the room";
}

TEST_F(Scavenger, OnlyOneHoldsSomebody) {
    for (const s16 x : {ROOM_MIDDLE_X - 200, ROOM_MIDDLE_X + 200}) {
        placeOne({.x = x});
    }
    begin();
    s32 holds = 0;
    for (s32 frame = 0; frame < 900; frame++) {
        step();
        // Both flags count as 0 or 1, so a sum of 2 would mean two holds at the same time.
        ASSERT_LE(scavenger(0).hold.isOn + scavenger(1).hold.isOn, 1);
        holds += scavenger(0).hold.isOn || scavenger(1).hold.isOn;
    }
    // Without this the test would also pass if neither of them ever seized her.
    EXPECT_GE(holds, 60);
}

TEST_F(Scavenger, SeizesHerCompanionToo) {
    placeOne();
    TestCompanion::join();
    for (const s16 hp : {60, 1}) {
        SCOPED_TRACE(hp);
        // She stands 2900 away and her companion only 900, so the companion is the nearer one to
        // seize.
        begin(2900);
        TestCompanion::standAt(ROOM_MIDDLE_X, FROM + 900, 2048);
        gMcSaveData[0].state.companionHpMax = 60;
        gMcSaveData[0].state.companionHp = hp;
        // With 60 HP the hold itself is awaited, with 1 HP the state SETTLES instead.
        const State next = hp == 1 ? SETTLES : HOLDS;
        EXPECT_GE(framesUntil(600, [next] { return scavenger().state == next; }), 0);
        EXPECT_TRUE(isFree());
        EXPECT_GE(framesUntil(300, [] { return !scavenger().hold.isOn; }), 0);
        step(3);
        EXPECT_NE(TestCompanion::actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    }
}

TEST_F(Scavenger, MindsHeavyHitsMore) {
    placeOne();
    begin(2800);
    hitCreature(hits::GRAZE);
    step();
    EXPECT_EQ(scavenger().state, IS_STARTLED);
    begin(2800);
    hitCreature(hits::HEAVY);
    step(2);
    EXPECT_EQ(scavenger().state, STAGGERS);
    // Twice as much while it rises to her
    begin(2800);
    // The loss from a graze on the ground, counted from the 85 HP it starts with; the hit in the
    // air is measured against it.
    const s32 grazed = [this] {
        hitCreature(hits::GRAZE);
        step();
        return 85 - enemy()->hp;
    }();
    begin(2800);
    // Forced into the lunge, so that the test needn't wait for it to choose one. The hit must land
    // only once it is in the air.
    scavenger().become(LUNGES);
    ASSERT_GE(framesUntil(30, [] { return scavenger().isInAir; }), 8);
    hitCreature(hits::GRAZE);
    step();
    // Five HP of slack on the doubled loss: if a graze cost 10 on the ground, at least 15 would be
    // asked for here.
    EXPECT_GE(85 - enemy()->hp, 2 * grazed - 5);
    EXPECT_EQ(scavenger().state, IS_KNOCKED_BACK);
}

/// Two leap out of hiding at once, the others follow.
TEST_F(Scavenger, AnAmbushBringsAllFive) {
    for (s16 i = 0; i < 5; i++) {
        const bool isFirst = i < 2;
        placeOne({.variant = isFirst,
                  .mode = static_cast<u16>(isFirst ? 1 : 2),
                  .x = static_cast<s16>(ROOM_WEST + 500 + 800 * i)});
    }
    begin(2300);
    step(60);
    // Counts those that are both active and drawn, as a creature could be one without the other.
    const auto come = [](s32 from, s32 to) {
        s32 count = 0;
        for (s32 i = from; i < to; i++) {
            count += scavenger(i).isActive && !(creature(i)->extra.tmd->flags & TMD_HIDDEN);
        }
        return count;
    };
    EXPECT_EQ(come(0, 5), 0);
    gSceneCombatState.actor01600Wave = 1;
    step(2);
    EXPECT_EQ(come(0, 2), 2);
    // The first two are there after two frames, but not yet all five; the rest get 33 more frames.
    EXPECT_LT(come(0, 5), 5);
    step(33);
    EXPECT_EQ(come(0, 5), 5);
    EXPECT_GE(framesUntil(600, [] { return gPlayerStatus.hp < 999; }), 0);
}

/// As soon as it is below the edge.
TEST_F(Scavenger, ItsShadowStaysOnTheMesa) {
    constexpr s32 FALLS = 128; // in each frame; the floor lifts it again
    placeOne();
    begin(2800);
    Work& hopping = scavenger();
    GfxCoord& root = rootOf(creature());
    const GameLocationKey here = gGameSession->location;
    // Only the recorded location changes. The room that is loaded, with its floor, stays that of
    // the fixture.
    gGameSession->location.stage = STAGE_SHELTER;
    gGameSession->location.area = area::MineMesa;
    hopping.hasHeard = true;
    // Here -1 is the wanted result: in 300 frames of hopping the shadow is never hidden.
    EXPECT_EQ(framesUntil(300, [&] { return hopping.hidesShadow; }), -1) << "it hops about";
    root.coord.t[1] = FALLS + 50;
    step();
    EXPECT_TRUE(hopping.hidesShadow);
    // The session outlives this test. With only EXPECTs above, the location is put back even when
    // a check fails.
    gGameSession->location = here;
}

/// Whoever comes out of hiding doesn't hurt her with that leap.
TEST_F(Scavenger, LeapsInWithoutABite) {
    placeOne({.mode = 2});
    begin(1200);
    gSceneCombatState.actor01600Wave = 1;
    ASSERT_GE(framesUntil(60, [] { return scavenger().state == LEAPS; }), 0);
    // The leap must last at least 20 frames, so that the HP is compared after a real leap and not
    // a broken-off one.
    ASSERT_GE(framesUntil(60, [] { return scavenger().state != LEAPS; }), 20);
    EXPECT_EQ(gPlayerStatus.hp, 999);
}

/// Its shot hits the one in front, and the others turn.
TEST_F(Scavenger, PlaysItsPartInAScene) {
    // These numbers are COMMAND_APPEAR and COMMAND_TURN, whose names are local to the file that
    // obeys them.
    constexpr ActorCommand APPEAR = {.command = 3}, TURN = {.command = 4};
    placeOne({.variant = 1, .mode = 3, .x = ROOM_MIDDLE_X - 900});
    placeOne({.variant = 4, .mode = 3, .x = ROOM_MIDDLE_X + 900});
    begin(2300);
    sceneCommandActors(APPEAR);
    step(5);
    EXPECT_FALSE(creature(0)->extra.tmd->flags & TMD_HIDDEN);
    sceneCommandActors(TURN);
    const s16 yaw = scavenger(1).yaw;
    // The shot one breaks in its second frame after the command, so three frames are enough.
    step(3);
    EXPECT_EQ(effectsLiving(EFFECT_CRITICAL_HIT), 1);
    EXPECT_EQ(effectsLiving(EFFECT_BURST_BODY_PART_BANK8), 1);
    EXPECT_TRUE(creature(0)->extra.tmd->flags & TMD_HIDDEN);
    step(40);
    // It turns by 50 in each of the clip's frames 4 to 20, which are 17 frames and 850 in all. The
    // mask keeps the difference right when the yaw wraps round.
    EXPECT_EQ((scavenger(1).yaw - yaw) & YAW_MASK, 17 * 50);
}

/// Once a scene has begun the fight: also when another one runs as the last of them dies.
TEST_F(Scavenger, TheLastDeathIsToldOnce) {
    useRoomTask(roomThatCounts);
    placeOne({.variant = 2, .mode = 3, .x = ROOM_MIDDLE_X - 900});
    placeOne({.variant = 4, .mode = 3, .x = ROOM_MIDDLE_X + 900});
    for (const u8 sceneRuns : {0, 1}) {
        SCOPED_TRACE(sceneRuns);
        begin(2300);
        gRoomReports = 0;
        gSceneCombatState.expReward = 0;
        // Sets the wave directly, where a scene would send the command to fight.
        gSceneCombatState.actor01600Wave = 3;
        ASSERT_GE(framesUntil(60, [] { return scavenger(0).isActive && scavenger(1).isActive; }), 0);
        step(80);
        for (const s32 number : {0, 1}) {
            // Set only once both are active, so that the running scene affects the deaths and not
            // their arrival.
            gGameSession->eventState = sceneRuns;
            // Checked before each hit: the first death mustn't be reported while the other one
            // lives.
            EXPECT_EQ(gRoomReports, 0);
            enemy(number)->hp = 1;
            hitCreature(hits::GRAZE, number);
            step(150);
        }
        // While a scene runs the report is put off, not dropped; it has to arrive once eventState
        // is cleared below.
        EXPECT_EQ(gRoomReports, sceneRuns ? 0 : 1);
        gGameSession->eventState = 0;
        step(60);
        EXPECT_EQ(gRoomReports, 1);
        EXPECT_EQ(gSceneCombatState.battleRefs, 1) << "until the room ends it";
        constexpr ActorCommand END = {.context = {}, .command = 8};
        // COMMAND_END. It releases the battle reference that the last one kept after its death.
        sceneCommandActors(END);
        step(70);
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        EXPECT_EQ(gSceneCombatState.expReward, 20);
    }
}
