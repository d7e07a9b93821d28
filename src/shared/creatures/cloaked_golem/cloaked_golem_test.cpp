// What only cloaked golems do: they come out of thin air, have her in their fist, and are gone.
#include "shared/creatures/cloaked_golem/cloaked_golem.h"

#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"
#include "shared/creatures/cloaked_golem/cloaked_golem_fixture.h"
#include "shared/grips/hold_ends_fixture.h"
#include "shared/kit/joints.h"

namespace {

using namespace cloaked_golem;
using namespace golem;

constexpr s32 HP = 500;

// One kind of golem. squeezePause repeats what its Kind says, as the frames expected between two
// squeezes.
struct Row {
    const char* name;
    TaskDesc* task;
    s32 squeezePause;
};

class CloakedGolem : public HoldEndsTest, public testing::WithParamInterface<Row> {
protected:
    // Has to equal PRESSES in the hold's _begin, or the shared tests would press too seldom or too
    // often.
    CloakedGolem() { pressesToGetFree = 25; }

    static Work& golem() { return workOf<Work>(creature()); }
    static GfxCoord& root() { return rootOf(creature()); }
    static bool isUnseen() { return creature()->extra.tmd->flags & TMD_HIDDEN; }

    // Outside the box along the north wall, which is 700 deep, but within the round haunt: here
    // she is seized. The charging tests start her 400 from that wall, inside the box.
    static constexpr s32 Z = ROOM_NORTH - 900;
    /// She looks north, with the room behind her.
    void begin(s32 z = Z) {
        // Leaving for the second room and coming back starts the room afresh, so begin() can be
        // called several times in one test.
        areaRequestSavedPoseReset(&gGameSession->location);
        startRoom(ROOM_SECOND);
        startRoom();
        placePlayer(ROOM_MIDDLE_X, z);
        gPlayerStatus.hp = gPlayerStatus.hpMax = HP;
        step();
    }
    s32 framesUntilIt(Behavior behavior, s32 most = 400) {
        return framesUntil(most, [behavior] { return golem().behavior == behavior; });
    }
    /// She hangs in its fist.
    void seizeHer() {
        begin();
        // _lift doesn't let go of its clip before frame 41, so fewer frames would mean she was
        // never lifted.
        ASSERT_GE(framesUntil(200, [] { return golem().rig.clip == CLIP_HOLD; }), 41);
    }
    void hit(s32 key) {
        // Without this a hit soon after another could fall into the cooldown and do nothing.
        golem().hits.cooldown = 0;
        hitCreature(key);
        step();
    }
    /// With a random number that makes it a decoy, or not.
    void strikesWith(bool decoy) {
        do {
            begin();
            // Set by hand, in place of what it would have chosen: 1200 south of her. _beginStrike
            // turns the heading of 2048 round to 0, towards her.
            golem().comesTo = {ROOM_MIDDLE_X, 0, Z - 1200};
            golem().comesFacing = 2048;
            golem().enter(STRIKES);
            // Moves the random state on by a fixed step, so that a retry doesn't draw the same
            // number again and loop without end.
            gRandomLcgState += 0x12345678;
            step();
        } while (golem().isDecoy != decoy);
    }
};

} // namespace

TEST_P(CloakedGolem, SeizesHerFromBehind) {
    placeCreature(GetParam().task);
    begin();
    EXPECT_TRUE(isUnseen());
    EXPECT_FALSE(sceneIsBattleActive());
    ASSERT_GE(framesUntil(10, [] { return !isFree(); }), 0);
    const VECTOR3 her = playerActorPlace();
    // The DISTANCE of the hold: it stands that far south of her and faces north, as she does.
    EXPECT_NEAR(root().coord.t[2], her.vz - 1450, 2);
    EXPECT_NEAR(headingOf(root().coord), 0, 2);
    ASSERT_GE(framesUntil(60, [] { return golem().rig.clip == CLIP_HOLD; }), 35);
    EXPECT_FALSE(isUnseen());
    step();
    EXPECT_TRUE(sceneIsBattleActive());

    const auto isHurt = [hp = gPlayerStatus.hp] { return gPlayerStatus.hp < hp; };
    // The grace of 30 frames, then the first squeeze at once.
    EXPECT_NEAR(framesUntil(60, isHurt), 30, 2);
    const s16 hp = gPlayerStatus.hp;
    // The second squeeze can't kill her: she has far more than half her hit points, which makes
    // the chance negative.
    EXPECT_NEAR(framesUntil(60, [hp] { return gPlayerStatus.hp < hp; }), GetParam().squeezePause, 1);
    EXPECT_FALSE(isFree());
}

TEST_P(CloakedGolem, LetsHerGoHoweverItEnds) {
    placeCreature(GetParam().task);
    endInEachWay([this] { seizeHer(); },
                 {{"a shot", [this](auto&) { hit(hits::SHOT); }, false},
                  {"a deadly shot", [this](auto&) { hit(hits::DEADLY); }, false},
                  {"a shot saves her from a fatal grip",
                   [this](auto&) {
                       gPlayerStatus.hp = 1;
                       ASSERT_GE(framesUntil(60, [] { return golem().rig.clip == CLIP_CLOSE_FIST; }), 0);
                       // Well within the first 25 frames of the closing fist, in which a break
                       // still frees her.
                       step(10);
                       hit(hits::DEADLY);
                       EXPECT_GE(framesUntil(100, [] { return creature()->state == TASK_LIES_DEAD; }), 40);
                   },
                   false}});
}

/// It is killed while it lifts her, and she gets free before it has noticed.
TEST_P(CloakedGolem, DiesThoughSheFreesHerself) {
    placeCreature(GetParam().task);
    begin();
    ASSERT_GE(framesUntil(10, [] { return !isFree(); }), 0);
    // A break isn't looked at before SEIZE_SQUEEZES, so the hit and the presses are both in by the
    // time the golem answers.
    hit(hits::DEADLY);
    struggle(pressesToGetFree);
    EXPECT_GE(framesUntil(200, [] { return creature()->state == TASK_LIES_DEAD; }), 0);
    EXPECT_GE(framesUntil(200, isFree), 0);
}

TEST_P(CloakedGolem, KillsWhoeverIsWeak) {
    placeCreature(GetParam().task);
    seizeHer();
    gPlayerStatus.hp = 5;
    // The first squeeze is 30 frames away and closes the fist instead of hurting her; the rest is
    // the time the fist takes.
    ASSERT_GE(framesUntil(100, [] { return gPlayerStatus.hp == 0; }), 50);
    EXPECT_EQ(golem().rig.clip, CLIP_CLOSE_FIST);
    EXPECT_EQ(gGameSession->deathRestartDelay, 90);
}

/// It comes anew from behind her, wherever she is then.
TEST_P(CloakedGolem, WaitsUntilAScriptIsDoneWithHer) {
    placeCreature(GetParam().task);
    begin();
    // _begin sends it back to WAITS as long as a script has her, so 300 frames pass without a hold
    // and she stays where she was put.
    playerActorEnterScripted(player());
    step(5);
    placePlayer(ROOM_MIDDLE_X + 900, Z - 100);
    step(300);
    EXPECT_EQ(golem().holdState, HOLD_NONE);
    EXPECT_NEAR(playerActorPlace().vx, ROOM_MIDDLE_X + 900, 2);
}

TEST_P(CloakedGolem, StrikesBesideHer) {
    placeCreature(GetParam().task);
    strikesWith(false);
    EXPECT_TRUE(isUnseen());
    // At the soonest 30 frames to appear, no wait at all, and the right hand on frame 20 of the
    // clip.
    ASSERT_GE(framesUntil(200, [] { return gPlayerStatus.hp < HP; }), 50);
    EXPECT_EQ(golem().rig.clip, CLIP_STRIKE);
    ASSERT_GE(framesUntilIt(WAITS), 20);
    step(2);
    EXPECT_TRUE(isUnseen());
    EXPECT_EQ(enemy()->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE, WORLD_TARGET_NOT_LOCKABLE);
}

/// Whoever shoots it wastes the shot, and is attacked at once.
TEST_P(CloakedGolem, ShowsADecoy) {
    placeCreature(GetParam().task);
    strikesWith(true);
    // A decoy takes at most 30 frames to appear and then stands for at least 60, so after 40 it is
    // there to be shot.
    step(40);
    EXPECT_FALSE(isUnseen());
    const s16 hp = enemy()->hp;
    hit(hits::DEADLY);
    EXPECT_EQ(enemy()->hp, hp);
    // The torn decoy takes 8 frames to go before the golem waits again.
    ASSERT_GE(framesUntil(20, [] { return golem().isCountering; }), 5);
    EXPECT_TRUE(isUnseen());
    EXPECT_GE(framesUntil(5, [] { return golem().behavior != WAITS; }), 0);
}

/// So does whoever runs into it.
TEST_P(CloakedGolem, LosesItsDecoyWhenSheTouchesIt) {
    placeCreature(GetParam().task);
    strikesWith(true);
    step(40);
    ASSERT_EQ(golem().behavior, STRIKES);
    const VECTOR3 decoy = placeOf(root().coord);
    // Right on top of the decoy, so that her body touches it without any hit.
    placePlayer(decoy.vx, decoy.vz);
    ASSERT_GE(framesUntil(20, [] { return golem().isCountering; }), 5);
    EXPECT_TRUE(isUnseen());
}

TEST_P(CloakedGolem, ChargesAtHer) {
    placeCreature(GetParam().task);
    for (const bool stepsAside : {true, false}) {
        SCOPED_TRACE(stepsAside);
        // Inside the northern box, whose golem comes from the south end of the room.
        begin(ROOM_NORTH - 400);
        ASSERT_GE(framesUntilIt(CHARGES, 5), 0);
        step(3);
        EXPECT_FALSE(isUnseen());
        EXPECT_NEAR(root().coord.t[2], ROOM_SOUTH + 500, 3);
        if (stepsAside) {
            // Far enough to the side to pass the 384 by which she may be off its heading, so the
            // walk ends without a blow.
            placePlayer(ROOM_EAST - 300, ROOM_NORTH - 300);
        }
        const s32 frames = framesUntil(200, [] { return gPlayerStatus.hp < HP || isUnseen(); });
        EXPECT_GE(frames, 40);
        EXPECT_EQ(gPlayerStatus.hp < HP, !stepsAside);
    }
}

/// Furniture may stand between them.
TEST_P(CloakedGolem, GivesUpAChargeThatGetsNowhere) {
    placeCreature(GetParam().task);
    begin(ROOM_NORTH - 400);
    ASSERT_GE(framesUntilIt(CHARGES, 5), 0);
    step(2);
    EXPECT_NEAR(framesUntil(300,
                            [] {
                                // Put back on each frame, it never gets nearer, and its clip runs
                                // past LONGEST_WAY.
                                root().coord.t[2] = ROOM_SOUTH + 500;
                                return golem().behavior == WAITS;
                            }),
                150, 5);
    EXPECT_EQ(gPlayerStatus.hp, HP);
}

/// With a tenth of its hit points left it falls, and lies there until it is killed; also when she comes
/// again.
TEST_P(CloakedGolem, FallsForGood) {
    placeCreature(GetParam().task);
    strikesWith(false);
    step(60);
    // Just above a tenth, so that it is the shot that takes it below. It is in the midst of an
    // attack by now, which doesn't keep it up.
    enemy()->hp = static_cast<s16>(enemy()->hpMax / 10 + 20);
    hit(hits::SHOT);
    ASSERT_EQ(golem().behavior, LIES);
    ASSERT_GE(framesUntil(100, [] { return golem().lyingStep == GOLEM_LIES; }), 45);
    step(400);
    EXPECT_GT(enemy()->hp, 0);
    EXPECT_EQ(golem().behavior, LIES);
    hit(hits::DEADLY);
    ASSERT_GE(framesUntil(60, [] { return creature()->state == TASK_LIES_DEAD; }), 10);
    step(60);
    EXPECT_EQ(golem().cloak.glass, 0) << "all of it is seen";
    const VECTOR3 lies = placeOf(root().coord);
    // With the victory remembered, coming back finds it lying dead in the same place, in full
    // sight and with no battle going on.
    areaRememberVictory(gGameSession->location);
    startRoom(ROOM_SECOND);
    step(2);
    startRoom();
    step(3);
    ASSERT_TRUE(creature());
    EXPECT_EQ(creature()->state, TASK_LIES_DEAD);
    EXPECT_FALSE(isUnseen());
    EXPECT_EQ(placeOf(root().coord).vz, lies.vz);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}

// Every test above runs once for each kind. The numbers are the pauses between squeezes.
INSTANTIATE_TEST_SUITE_P(Kinds, CloakedGolem,
                         testing::Values(Row{"Knight", &gTestRoomKnight, 30},
                                         Row{"Bishop", &gTestRoomBishop, 20}),
                         [](const auto& kind) { return kind.param.name; });

class CloakedGolemElsewhere : public RoomTest {};

TEST_F(CloakedGolemElsewhere, IsNotThere) {
    // The description as it is, without the haunts the fixture gives it. In a room it doesn't
    // haunt the golem exists but stays hidden, with no battle, no collision bodies and nothing to
    // aim at.
    placeCreature(&gActor402200GolemTaskDesc);
    startRoom();
    step(200);
    ASSERT_TRUE(creature());
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
    EXPECT_EQ(enemy()->recs, nullptr);
}
