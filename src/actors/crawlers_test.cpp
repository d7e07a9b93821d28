// The sucklerceph, the skull stalker, and those that a room drops in from above.
#include "actors/actors.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/scripts/script.h"
#include "main/memory/random.h"
#include "main/models/tmd_types.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "shared/actor/creature.h"

#include <algorithm>

namespace {

// Attacks of hers, on the farthest-reaching row of distances.
constexpr s32 SHOT = 0x21307;

class Crawlers : public RoomTest {
protected:
    void begin(TaskDesc* tasks, s32 distance, AreaPlacement how = {}, u8 row = 0) {
        how.z = how.z ? how.z : ROOM_SOUTH + 300;
        placeCreature(tasks, how, row);
        startRoom();
        placePlayer(ROOM_MIDDLE_X, how.z + distance, 2048);
        step(2);
    }
    static bool isSeen() { return creature() && !(creature()->extra.tmd->flags & TMD_HIDDEN); }
    s32 framesUntilHeard(s32 sound, s32 most = 300) {
        return framesUntil(most, [&] { return std::ranges::count(soundsStarted, sound) != 0; });
    }
};

} // namespace

// --- The sucklerceph

TEST_F(Crawlers, ASucklercephCrawlsUpAndBursts) {
    constexpr s32 BURST = 0x402E0003, SLUMP = 0x402E0004;
    placeCreature(&gActor04600SucklercephTaskDesc, {.x = ROOM_WEST + 700, .z = ROOM_NORTH - 700});
    begin(&gActor104600SucklercephTaskDesc, 2700);
    s32 bursts = 0, slumps = 0;
    for (s32 visit = 0; visit < 12; visit++) {
        startRoom(ROOM_SECOND);
        gPlayerStatus.hp = 100;
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 3000, 2048);
        gRandomLcgState = static_cast<u32>(visit) * 77777777;
        step(2);
        const s32 crawls = framesUntil(300, [] { return enemy(1)->hp == 0; });
        ASSERT_GE(crawls, 60);
        const bool hasBurst = std::ranges::count(soundsStarted, BURST) != 0;
        EXPECT_NE(hasBurst, std::ranges::count(soundsStarted, SLUMP) != 0);
        (hasBurst ? bursts : slumps)++;
        const s16 others = enemy(0)->hp;
        step(8);
        EXPECT_EQ(gPlayerStatus.hp, hasBurst ? 70 : 100) << "once";
        EXPECT_EQ(enemy(0)->hp, others) << "it is too far away";
    }
    EXPECT_GE(bursts, 2);
    EXPECT_GE(slumps, 2);
}

TEST_F(Crawlers, ASucklercephLivesOnWithNothingLeft) {
    begin(&gActor04600SucklercephTaskDesc, 3100);
    hurtEnemy(enemy(), enemy()->hp);
    step(10);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    hitCreature(SHOT);
    EXPECT_GE(framesUntil(10, [] { return gSceneCombatState.battleRefs == 0; }), 4);
}

// --- The skull stalker

TEST_F(Crawlers, ASkullComesAndGoes) {
    begin(&gActor207200SkullStalkerTaskDesc, 3300, {.yaw = 2048});
    EXPECT_FALSE(isSeen());
    EXPECT_EQ(enemy()->node.state.parts.flags, WORLD_TARGET_NOT_LOCKABLE);
    const s32 hidden = framesUntil(300, isSeen);
    EXPECT_GE(hidden, 95);
    EXPECT_LT(hidden, 170);
    EXPECT_EQ(enemy()->node.state.parts.flags, 0);
    const s32 shown = framesUntil(300, [] { return !isSeen(); });
    EXPECT_GE(shown, 18 + 18);
    EXPECT_LT(shown, 18 + 18 + 35);
    EXPECT_FALSE(sceneIsBattleActive());
}

/// Also when it has just begun to fade, or something has driven it away.
TEST_F(Crawlers, ASkullThatHasNoticedHerStaysInSight) {
    constexpr s32 CRIES = 0x402E0007;
    begin(&gActor04600SkullStalkerTaskDesc, 3300, {.yaw = 2048});
    ASSERT_GE(framesUntil(300, isSeen), 0);
    ASSERT_GE(framesUntil(300, [] { return creature()->extra.tmd->flags == 0; }), 0);
    ASSERT_GE(framesUntil(300, [] { return creature()->extra.tmd->flags == TMD_SEMI_TRANSPARENT; }), 0);
    placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 1800, 2048);
    ASSERT_GE(framesUntilHeard(CRIES, 10), 0);
    EXPECT_TRUE(sceneIsBattleActive());
    step();
    EXPECT_NEAR(framesUntilHeard(CRIES, 60), 40, 1);
    step(20);
    EXPECT_TRUE(isSeen());
    EXPECT_EQ(enemy()->node.state.parts.flags, 0);
}

TEST_F(Crawlers, ASkullDiesAtATouch) {
    begin(&gActor04600SkullStalkerTaskDesc, 150);
    EXPECT_GE(framesUntil(10, [] { return gSceneCombatState.battleRefs == 0; }), 3);
    EXPECT_EQ(gSceneCombatState.bpReward, 32);
    EXPECT_EQ(gPlayerStatus.hp, 100);
}

// --- From above

namespace {

struct Dropper {
    const char* name;
    TaskDesc* tasks;
    u8 row;
    s32 lands; // how it sounds
};

class Drops : public Crawlers, public testing::WithParamInterface<Dropper> {
protected:
    Drops() {
        begin(GetParam().tasks, 2600, {.x = ROOM_MIDDLE_X, .y = -2000}, GetParam().row);
        placePlayer(ROOM_EAST - 400, ROOM_NORTH - 400);
        step(10);
    }
    /// As the garbage incinerator would.
    static void command(u16 what, u8 area = 40) {
        const ActorCommand request = {.context = {}, .command = what};
        const GameLocationKey here = gGameSession->location;
        gGameSession->location.stage = 4;
        gGameSession->location.area = area;
        taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&request), 0);
        gGameSession->location = here;
    }
    s32 framesUntilItLands() { return framesUntilHeard(GetParam().lands, 100); }
    static const MATRIX& root() { return rootOf(creature()).coord; }
};

} // namespace

TEST_P(Drops, WaitUnseenAndFallFromASpot) {
    EXPECT_FALSE(isSeen());
    EXPECT_EQ(enemy()->node.state.parts.flags, WORLD_TARGET_NOT_LOCKABLE);
    EXPECT_EQ(root().t[1], -2000);

    command(0x0001);
    EXPECT_EQ(root().t[0], 2000);
    EXPECT_EQ(root().t[1], -2500);
    EXPECT_TRUE(isSeen());
    const s32 falls = framesUntilItLands();
    EXPECT_GE(falls, 12);
    EXPECT_EQ(root().t[1], 0);
    EXPECT_LT(root().t[2], 300) << "into the room";
    EXPECT_GE(root().t[2], ROOM_SOUTH);
    const MATRIX lies = root();
    command(0x0101);
    step(30);
    EXPECT_NEAR(root().t[1], 0, 200) << "it is there already";
    EXPECT_NEAR(root().t[0], lies.t[0], 700);

    command(0x0003);
    step(2);
    EXPECT_FALSE(isSeen());
    for (const u8 area : {u8{39}, u8{40}}) {
        command(0xC801, area); // no room has as many spots
        EXPECT_EQ(root().t[0], 0);
        EXPECT_GE(framesUntilItLands(), 0);
        command(0x0003);
    }
}

/// One that was left behind goes, and the battle ends without it, even if it was told so in the air.
TEST_P(Drops, AreSentAway) {
    for (const bool isInTheAir : {false, true}) {
        SCOPED_TRACE(isInTheAir);
        startRoom(ROOM_SECOND);
        startRoom();
        step(5);
        command(0x0001);
        step(2);
        if (!isInTheAir) {
            ASSERT_GE(framesUntilItLands(), 0);
        }
        command(0x0005);
        EXPECT_GE(framesUntil(200, [] { return gSceneCombatState.battleRefs == 0; }), 40);
        step(130);
        EXPECT_EQ(creature(), nullptr);
        EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
    }
}

TEST_P(Drops, CanBeRemovedAtAnyMoment) {
    for (const s32 frames : {0, 5, 40}) {
        startRoom(ROOM_SECOND);
        startRoom();
        step(5);
        command(0x0001);
        step(frames);
        enemyDestroy(enemy(), creature());
        step(2);
        EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
        EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
    }
}

INSTANTIATE_TEST_SUITE_P(Kinds, Drops,
                         testing::Values(Dropper{"Sucklerceph", gActor07000SucklercephTaskDescs, 1,
                                                 0x402C0008},
                                         Dropper{"Slouch", gActor07000SlouchTaskDescs, 2, 0x402C0009}),
                         [](const auto& kind) { return kind.param.name; });
