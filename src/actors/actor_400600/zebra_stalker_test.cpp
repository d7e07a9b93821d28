// What only zebra stalkers do: they crawl on their hands, hide while they are looked at, hold and bite, live
// on the ceiling, and come when their room calls them.
#include "actors/actor_400600/actor_400600.h"
#include "actors/beasts.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "shared/grips/hold_ends_fixture.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

using namespace actor_400600;

// Puts the creature into chosen situations in a test room and counts the frames until something
// happens. begin starts the room afresh with her in the north, and seizeHer and climb build on it
// to reach the grip and the ceiling. Several tests enter a behaviour directly instead of waiting
// for the random choice. A count below 0 means that it didn't happen in time, so lower bounds
// check both that it came and that it didn't come too early.
constexpr s16 CEILING = -2400;

class ZebraStalker : public HoldEndsTest {
protected:
    // Must equal the presses in the creature's bite data.
    ZebraStalker() { pressesToGetFree = 8; }

    static Work& zebra() { return workOf<Work>(creature()); }
    static VECTOR3 place() { return placeOf(rootOf(creature()).coord); }
    static void standAt(const VECTOR3& at) {
        s32(&root)[3] = rootOf(creature()).coord.t;
        root[0] = at.vx;
        root[1] = at.vy;
        root[2] = at.vz;
        // The position was written directly, so the stamp is cleared to have the matrix composed
        // again.
        rootOf(creature()).composeStamp = 0;
    }

    /// It waits in the south, she stands in the north and looks at it.
    void begin(s32 mode = 0, s32 yaw = 2048) {
        placeOnce({.mode = static_cast<u16>(mode), .x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 600});
        // Going to the second room and back gives each case a fresh creature.
        startRoom(ROOM_SECOND);
        startRoom();
        gPlayerStatus.hp = gPlayerStatus.hpMax = 500;
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 500, yaw);
        step(2);
    }
    s32 framesUntilIt(Behavior behavior, s32 most = 400) {
        return framesUntil(most, [behavior] { return zebra().behavior == behavior; });
    }
    void seizeHer() {
        begin();
        // 1100 is within the 1500 from which it would seize her by itself.
        placePlayer(place().vx, place().vz + 1100, 2048);
        zebra().enter(SEIZES);
        ASSERT_GE(framesUntil(60, [] { return !isFree(); }), 30);
    }
    void climb() {
        begin();
        // Set by hand, because _leapsUp, which normally does it before entering LEAPS_UP, is
        // passed over.
        zebra().ceilingY = CEILING;
        zebra().enter(LEAPS_UP);
        ASSERT_GE(framesUntil(100, [] { return zebra().isOnCeiling; }), 17);
    }
    void hit(s32 key) {
        // Cleared so that this hit counts even right after another one.
        zebra().hits.cooldown = 0;
        hitCreature(key);
        step();
    }

private:
    void placeOnce(const AreaPlacement& how) {
        if (!mIsPlaced) {
            placeCreature(&gActor400600ZebraStalkerTaskDesc, how);
            mIsPlaced = true;
        }
    }
    bool mIsPlaced = false;
};

} // namespace

TEST_F(ZebraStalker, CarriesItselfByItsHands) {
    begin(0, 0);
    ASSERT_GE(framesUntilIt(WALKS), 0);
    step(3);
    const s32 from = place().vz;
    for (s32 frame = 0; frame != 40; frame++) {
        // The left hand carries it in the first part of the clip and the right one from otherFrom
        // on. The choice is made for the frame about to be stepped, hence the - 1.
        const bool isFirst = zebra().clipFrames < CRAWL.otherFrom - 1;
        const VECTOR3 hand = jointPlace(partOf(creature(), isFirst ? LEFT_HAND : RIGHT_HAND));
        step();
        // Frames where the hands change over are left out, as neither is planted throughout them.
        if (zebra().clipFrames > 1 && zebra().clipFrames != CRAWL.otherFrom) {
            EXPECT_LT(groundDistanceTo(partOf(creature(), isFirst ? LEFT_HAND : RIGHT_HAND), hand), 60)
                << frame;
        }
    }
    EXPECT_GT(place().vz - from, 800);
}

TEST_F(ZebraStalker, HidesWhileTheyLookAtEachOther) {
    begin();
    ASSERT_GE(framesUntilIt(HIDES), 0);
    // The fade takes 18 frames, so it must not be hidden at once.
    EXPECT_GE(framesUntil(30, [] { return creature()->extra.tmd->flags & TMD_HIDDEN; }), 10);
    EXPECT_TRUE(enemy()->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE);
    EXPECT_GE(framesUntilIt(WALKS), 0);
    EXPECT_FALSE(creature()->extra.tmd->flags & TMD_HIDDEN);

    begin(0, 0); // her back is turned
    // 100 frames are longer than the longest pause before hiding, 93, so it is her turned back
    // that keeps it visible.
    EXPECT_LT(framesUntilIt(HIDES, 100), 0);
}

TEST_F(ZebraStalker, LetsHerGoHoweverItEnds) {
    endInEachWay([this] { seizeHer(); }, {{"it has bitten often enough",
                                           [this](auto&) {
                                               const s16 hp = gPlayerStatus.hp;
                                               // Three rounds of 26 frames each, 78 at least.
                                               EXPECT_GE(framesUntil(200, [] { return zebra().rounds == 3; }),
                                                         3 * 26);
                                               EXPECT_LT(gPlayerStatus.hp, hp - 30);
                                           },
                                           false},
                                          {"it is killed",
                                           [this](auto&) {
                                               hit(hits::DEADLY);
                                               // Even a deadly hit doesn't free her at once; she is
                                               // let go as it falls.
                                               EXPECT_GE(framesUntil(100, isFree), 30);
                                               EXPECT_GE(framesUntil(400, [] { return !creature(); }), 150);
                                           },
                                           true}});
}

TEST_F(ZebraStalker, KillsHerInItsGrip) {
    seizeHer();
    gPlayerStatus.hp = 1;
    EXPECT_GE(framesUntil(60, [] { return gPlayerStatus.hp <= 0; }), 0);
    step(60);
    // Her death doesn't open the grip: she is still held 60 frames later.
    EXPECT_FALSE(isFree());
}

TEST_F(ZebraStalker, CrawlsUnderTheCeilingAndDropsOffIt) {
    climb();
    EXPECT_EQ(place().vy, CEILING);
    // 4096 stands for 1, so a value near -4096 means that its up axis points down.
    EXPECT_GT(rootOf(creature()).coord.m[1][1], -4097);
    EXPECT_LT(rootOf(creature()).coord.m[1][1], -4000); // upside down
    ASSERT_GE(framesUntilIt(WALKS), 20);
    const VECTOR3 from = place();
    step(20);
    EXPECT_GT(distanceBetween(place(), from), 200);
    EXPECT_EQ(place().vy, CEILING);

    const VECTOR3 hung = {ROOM_MIDDLE_X, CEILING, ROOM_MIDDLE_Z - 300};
    standAt(hung);
    zebra().enter(DROPS);
    ASSERT_GE(framesUntil(60, [] { return !zebra().isOnCeiling; }), 15);
    // It comes straight down, without any drift.
    EXPECT_EQ(groundDistanceTo(rootOf(creature()), hung), 0);
    EXPECT_EQ(place().vy, 0);
    EXPECT_GT(rootOf(creature()).coord.m[1][1], 4000);
}

/// As far as the wall behind it lets it.
TEST_F(ZebraStalker, LeapsBackWhereThereIsRoom) {
    constexpr struct {
        // behind is the room to the west wall; the other two bound how far it gets. With 1200 it
        // doesn't move at all, but must still go back to walking.
        s32 behind, least, most;
    } LEAPS[] = {{1200, 0, 0}, {2400, 1950, 2150}, {3600, 2800, 2900}};
    for (const auto& leap : LEAPS) {
        SCOPED_TRACE(leap.behind);
        begin();
        standAt({ROOM_WEST + leap.behind, 0, ROOM_MIDDLE_Z});
        // A quarter turn makes it face east, so a leap back lowers x.
        zebra().angles.vy = 1024;
        step();
        const VECTOR3 from = place();
        zebra().enter(LEAPS_BACK);
        ASSERT_GE(framesUntilIt(WALKS), 1);
        EXPECT_GE(from.vx - place().vx, leap.least);
        EXPECT_LE(from.vx - place().vx, leap.most);
        EXPECT_EQ(place().vy, 0);
    }
}

struct Death {
    const char* name;
    bool isOnCeiling;
    s32 attack;
    s16 lastClip; // 0 when it bursts
};

TEST_F(ZebraStalker, DiesOnceWhereverItIs) {
    constexpr Death DEATHS[] = {{"on the floor", false, hits::DEADLY, CLIP_KNOCKDOWN},
                                {"on the ceiling", true, hits::DEADLY, CLIP_KNOCKDOWN_ON_BACK},
                                {"by a blast", false, hits::GRENADE, 0},
                                {"by a blast on the ceiling", true, hits::GRENADE, 0}};
    for (const Death& death : DEATHS) {
        SCOPED_TRACE(death.name);
        if (death.isOnCeiling) {
            climb();
        } else {
            // Her back is turned, so it doesn't hide before the hit.
            begin(0, 0);
            ASSERT_GE(framesUntilIt(WALKS), 0);
        }
        gSceneCombatState.expReward = 0;
        // One hit of either kind is then enough to kill it.
        enemy()->hp = 1;
        hit(death.attack);
        if (death.lastClip) {
            // On the ceiling it has to fall first, and the last clip is the one named in
            // diesFallen.
            ASSERT_GE(framesUntil(150, [&] { return zebra().clips.clip == death.lastClip; }), 0);
            EXPECT_EQ(place().vy, 0);
        } else {
            EXPECT_GE(framesUntil(5, [] { return effectsLiving(EFFECT_BODY_CHUNK) == 4; }), 0);
        }
        EXPECT_GE(framesUntil(400, [] { return !creature(); }), 150);
        // Given exactly once: a second death would make it 212.
        EXPECT_EQ(gSceneCombatState.expReward, 106);
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        EXPECT_TRUE(gSceneCombatState.zebraStalkerDeathAlert) << "the others wake";
    }
}

/// What its room tells it, and where it is when it can be fought.
struct Call {
    u8 entrance;
    u16 command;
    VECTOR3 at;
    bool waits; // there, unseen; else it comes before her eyes
};

TEST_F(ZebraStalker, ComesWhenItsRoomCalls) {
    constexpr Call CALLS[] = {
        {1, 0, {17800, 0, -3000}, false}, {1, 1, {15000, 0, -3000}, false}, {1, 2, {11000, 0, -1000}, true},
        {1, 3, {15000, 0, -3000}, true},  {2, 0, {3300, 0, 0}, false},      {2, 1, {-1700, 0, -1300}, true},
        {3, 0, {16565, 0, 3560}, false},  {3, 2, {12994, 0, 2400}, true},   {4, 1, {7252, 0, 3797}, false},
        {4, 2, {1600, 0, 2170}, true},
    };
    for (const Call& call : CALLS) {
        SCOPED_TRACE(testing::Message() << "entrance " << int{call.entrance} << ", command " << call.command);
        begin();
        // Sets the state that _spawn would pick for this entrance, since the placement's mode
        // can't be changed between the calls.
        creature()->state = TASK_COMES_OVER_WALL + call.entrance - 1;
        zebra().step = 0;
        step(5);
        // Until it can be fought, its body doesn't collide with others.
        EXPECT_FALSE(zebra().hit.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED);
        const auto tell = [](u16 number) {
            const ActorCommand command = {.command = number};
            taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command), 0);
        };
        // An unknown command must leave it where it is, still waiting for the right one.
        tell(4); // nobody knows this one
        step(5);
        EXPECT_NE(creature()->state, TASK_LIVES);
        tell(call.command);
        // One that waits may be there at once; one that comes before her eyes takes at least 40
        // frames.
        ASSERT_GE(framesUntil(250, [] { return creature()->state == TASK_LIVES; }), call.waits ? 0 : 40);
        EXPECT_NEAR(place().vx, call.at.vx, 100);
        EXPECT_EQ(place().vy, 0);
        EXPECT_NEAR(place().vz, call.at.vz, 130);
        EXPECT_EQ(zebra().behavior, call.waits ? WAITS : WALKS);
        EXPECT_TRUE(zebra().hit.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED);
    }
}

TEST_F(ZebraStalker, FollowsTheOneThatHasDroppedIn) {
    // 0x50 is entrance 5, the one that follows.
    begin(0x50);
    step(50);
    EXPECT_EQ(creature()->state, TASK_FOLLOWS);
    // Nothing happened in the 50 frames before; this change of phase is what sends it in, about 24
    // frames later.
    gSceneCombatState.zebraStalkerGroupPhase = 1;
    EXPECT_NEAR(framesUntil(60, [] { return creature()->state == TASK_LIVES; }), 24, 5);
}

/// By night the water tower has a core with one gap in its east.
TEST_F(ZebraStalker, FindsItsWayRoundTheWaterTower) {
    struct Way {
        VECTOR3 its, hers, goal;
    };
    // The first four follow one way from the west into the court, zone by zone. In the sixth both
    // are in the east, so the goal is her own place.
    constexpr Way WAYS[] = {
        {{-4500, 0, 0}, {0, 0, 0}, {-4700, 0, -4500}},
        {{0, 0, -4500}, {0, 0, 0}, {4500, 0, -4500}},
        {{4500, 0, -4500}, {0, 0, 0}, {4500, 0, 0}},
        {{4500, 0, 0}, {0, 0, 0}, {0, 0, 0}},
        {{0, 0, 0}, {4500, 0, -4500}, {4500, 0, 0}},
        {{4500, 0, -3000}, {4500, 0, -4500}, {4500, 0, -4500}},
        {{0, 0, 4500}, {4500, 0, 3000}, {-4500, 0, 4500}},
    };
    begin();
    const GameLocationKey here = gGameSession->location;
    const Task* const task = creature();
    for (const Way& way : WAYS) {
        placePlayer(way.hers.vx, way.hers.vz);
        standAt(way.its);
        // The water tower is only pretended, for the one call that asks where it is, and the real
        // location is put back before anything else runs.
        gGameSession->location.stage = STAGE_SALTREACH_NIGHT;
        gGameSession->location.area = area::SaltreachWaterTower;
        const VECTOR3 goal = findTarget(task, workOf<Work>(task));
        gGameSession->location = here;
        EXPECT_EQ(distanceBetween(goal, way.goal), 0) << way.its.vx << ", " << way.its.vz;
    }
}
