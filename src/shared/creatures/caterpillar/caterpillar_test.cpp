#include "shared/creatures/caterpillar/caterpillar.h"

#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/heroine/player_status.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"

#include <cstdlib>

namespace {

using namespace caterpillar;

constexpr u16 SLEEPS = 0, LEADS = 2, FOLLOWS = 3, LEAPS_IN = 10;
constexpr s16 CEILING = -2900, PLACE_Z = ROOM_SOUTH + 500;

/// The first attack of hers that sets something on fire.
s32 _incendiaryKey() {
    for (s32 key = 0x21300; key < 0x21380; key++) {
        if (damageGetPlayerAttackReaction(key) == DAMAGE_PLAYER_REACTION_INCENDIARY) {
            return key;
        }
    }
    return 0;
}

class Caterpillar : public RoomTest {
protected:
    void begin(s32 distance) {
        startRoom();
        placePlayer(ROOM_MIDDLE_X, PLACE_Z + distance, 2048);
        step(2);
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    }
    static CaterpillarWork& worm(s32 number = 0) { return workOf<CaterpillarWork>(creature(number)); }
    static const MATRIX& root(s32 number = 0) { return rootOf(creature(number)).coord; }
    static bool isBurning(s32 number) { return worm(number).isBurning; }
};

} // namespace

TEST_F(Caterpillar, WakesCrawlsUpPouncesAndBouncesOffHer) {
    placeCreature(gActor05500MaggotCaterpillarTasks, {.x = ROOM_MIDDLE_X, .z = PLACE_Z});
    begin(2600);
    step(60);
    EXPECT_FALSE(sceneIsBattleActive()) << "she is too far away";
    placePlayer(ROOM_MIDDLE_X, PLACE_Z + 1900);
    step(2);
    EXPECT_TRUE(sceneIsBattleActive());
    const s32 woken = framesUntil(600, [] { return worm().isInAir; });
    EXPECT_GE(woken, 74) << "it wakes, rests and crawls first";
    EXPECT_GE(framesUntil(20, [] { return gPlayerStatus.hp == 999 - 16; }), 1);
    const s32 z = root().t[2];
    EXPECT_GE(framesUntil(30, [] { return worm().mode == CATERPILLAR_ROAMS; }), 15);
    EXPECT_LT(root().t[2], z - 250);
    EXPECT_EQ(gPlayerStatus.hp, 999 - 16) << "a bite lands once";
}

/// As when another one pushes it through a wall.
TEST_F(Caterpillar, OneThatFallsOutOfTheRoomIsBackInIt) {
    constexpr s32 FALLS_FOR = 300;
    placeCreature(gActor05500MaggotCaterpillarTasks, {.x = ROOM_MIDDLE_X, .z = PLACE_Z});
    begin(1900);
    GfxCoord& frame = rootOf(creature(0));
    frame.coord.t[0] += 50000;
    EXPECT_GE(framesUntil(FALLS_FOR, [] { return root().t[1] > 3000; }), 1);
    EXPECT_GE(framesUntil(FALLS_FOR, [] { return std::abs(root().t[0] - ROOM_MIDDLE_X) < 1000; }), 1);
    step(30);
    EXPECT_LT(root().t[1], 500) << "on the floor";
}

TEST_F(Caterpillar, FollowersDropWithTheirLeader) {
    placeCreature(gActor05500MaggotCaterpillarTasks,
                  {.mode = FOLLOWS, .x = 1100, .y = CEILING, .z = PLACE_Z});
    placeCreature(gActor05500MaggotCaterpillarTasks, {.mode = LEADS, .x = -900, .y = CEILING, .z = PLACE_Z});
    begin(2600);
    placePlayer(1100, PLACE_Z + 100); // below the follower, far from the leader
    step(60);
    EXPECT_EQ(root(0).t[1], CEILING + 1000);
    EXPECT_FALSE(sceneIsBattleActive());
    placePlayer(-300, PLACE_Z + 900);
    EXPECT_GE(framesUntil(120, [] { return worm(0).mode == CATERPILLAR_ROAMS; }), 20);
    EXPECT_GE(framesUntil(30, [] { return worm(1).mode == CATERPILLAR_ROAMS; }), 0);
    EXPECT_NEAR(root(0).t[1], 0, 150);
}

TEST_F(Caterpillar, OneShotOffItsThreadDiesOnTheFloor) {
    placeCreature(gActor05500MaggotCaterpillarTasks,
                  {.mode = FOLLOWS, .x = ROOM_MIDDLE_X, .y = CEILING, .z = PLACE_Z});
    begin(2600);
    enemy()->hp = 1;
    hitCreature(hits::GRENADE);
    step(3);
    EXPECT_LE(enemy()->hp, 0);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    EXPECT_GE(framesUntil(200, [] { return gSceneCombatState.battleRefs == 0; }), 30);
    EXPECT_NEAR(root().t[1], 0, 150);
    EXPECT_GE(framesUntil(90, [] { return !creature(); }), 40);
}

TEST_F(Caterpillar, FireSpreadsFromOneToTheNext) {
    const s32 incendiary = _incendiaryKey();
    ASSERT_TRUE(incendiary);
    placeCreature(gActor05500MaggotCaterpillarTasks, {.mode = SLEEPS, .x = ROOM_MIDDLE_X, .z = PLACE_Z});
    placeCreature(&gActor02600MaggotCaterpillarBodyTask, {.mode = SLEEPS, .x = 1300, .z = PLACE_Z});
    placeCreature(&gActor02600MaggotCaterpillarBodyTask, {.mode = SLEEPS, .x = 2500, .z = ROOM_NORTH - 300});
    begin(2900);
    enemy(0)->hp = enemy(1)->hp = enemy(2)->hp = 900;
    hitCreature(incendiary, 0);
    EXPECT_GE(framesUntil(20, [] { return isBurning(1); }), 1);
    EXPECT_FALSE(isBurning(2));
    EXPECT_NE(worm(1).mode, CATERPILLAR_IS_HURT) << "it only burns";
    const s16 hp = enemy(1)->hp;
    step(80);
    EXPECT_EQ(enemy(1)->hp, hp - 10);
    EXPECT_EQ(gPlayerStatus.hp, 999);
}

namespace {

struct Attack {
    const char* name;
    TaskDesc* task;
    s32 distance;
    bool isInTheDark, sprays;
};
class CaterpillarAttacks : public Caterpillar, public testing::WithParamInterface<Attack> {};

} // namespace

TEST_P(CaterpillarAttacks, OnlyMaggotsSprayAndOnlyWhoIsClose) {
    const auto& [name, task, distance, isInTheDark, sprays] = GetParam();
    placeCreature(task, {.x = ROOM_MIDDLE_X, .z = PLACE_Z});
    begin(distance);
    gPlayerStatus.statusFlags = isInTheDark ? PLAYER_STATUS_DARKNESS : 0;
    actor().effectTimer.darknessTicks = 900;
    const auto attacks = [] {
        return worm().mode == CATERPILLAR_SPRAYS || worm().mode == CATERPILLAR_POUNCES;
    };
    ASSERT_GE(framesUntil(400, attacks), 80);
    EXPECT_EQ(worm().mode == CATERPILLAR_SPRAYS, sprays);
    const s32 hurt = framesUntil(70, [] { return gPlayerStatus.hp < 999; });
    EXPECT_EQ(hurt >= 43, sprays);
    EXPECT_GE(hurt, 21);
}
INSTANTIATE_TEST_SUITE_P(
    Of, CaterpillarAttacks,
    testing::Values(Attack{"AMaggot", &gActor02600MaggotCaterpillarBodyTask, 1200, false, true},
                    Attack{"AMaggotInTheDark", &gActor02600MaggotCaterpillarBodyTask, 1200, true, false},
                    Attack{"AMaggotFartherAway", &gActor02600MaggotCaterpillarBodyTask, 1900, false, false},
                    Attack{"ACaterpillar", gActor05500MaggotCaterpillarTasks, 1200, false, false}),
    [](const auto& row) { return row.param.name; });

TEST_F(Caterpillar, ComesInWhenItsRoomCalls) {
    placeCreature(gActor05500MaggotCaterpillarTasks,
                  {.variant = 3, .mode = LEAPS_IN, .x = ROOM_MIDDLE_X, .z = PLACE_Z});
    begin(2600);
    step(30);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    EXPECT_TRUE(enemy()->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE);
    gSceneCombatState.maggotCaterpillarEntranceReady = 1;
    EXPECT_GE(framesUntil(30, [] { return worm().isInAir; }), 26);
    EXPECT_GE(framesUntil(60, [] { return worm().mode == CATERPILLAR_ROAMS; }), 25);
    EXPECT_NEAR(root().t[0], -2000, 10);
    EXPECT_NEAR(root().t[2], -1600, 10);

    gameFlagSetNibble(GAME_FLAG_MERIDANE_FORKED_ROAD_AMBUSH_SEEN, 1);
    startRoom();
    step(2);
    EXPECT_EQ(worm().mode, CATERPILLAR_SLEEPS) << "it has come in before";
    EXPECT_EQ(root().t[0], -2000);
    gameFlagSetNibble(GAME_FLAG_MERIDANE_FORKED_ROAD_AMBUSH_SEEN, 0);
}
