// The creeping stranger: what hits do to its head and to the rest of it, and how it lives on without one.
#include "actors/actors.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_status.h"

namespace {

constexpr s32 SHOT = 0x21307, BURSTING = 0x2130A; // of hers
constexpr s32 HEAD = 3;
constexpr s16 PLACE_Z = ROOM_SOUTH + 600;

class CreepingStranger : public RoomTest {
protected:
    CreepingStranger() {
        placeCreature(&gActor207200CreepingStrangerTaskDesc, {.x = ROOM_MIDDLE_X, .z = PLACE_Z});
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, 2048);
        step(2);
    }
    static const MATRIX& root() { return creature()->extra.tmd->coords->coord; }
    static bool hasHead() { return creature()->extra.tmd->coords[HEAD].coord.m[1][1] != 0; }
    void shootOffHead() {
        for (s32 shots = 0; shots < 20 && hasHead(); shots++) {
            hitCreature(SHOT);
            step(12);
        }
        ASSERT_FALSE(hasHead());
    }
    /// Between its shoulders, as a blast would.
    static void hitTrunk() {
        for (WorldCollisionBody* body = gWorldCollisionEnemyBodyListHead; body; body = body->next) {
            if (body->coord == creature()->extra.tmd->coords &&
                body->flags & WORLD_COLLISION_BODY_PAIR_ENABLED) {
                body->context.contacts[0].key = SHOT;
                body->context.contacts[0].flags |= WORLD_COLLISION_CONTACT_USED;
            }
        }
    }
};

} // namespace

TEST_F(CreepingStranger, OnlyItsHeadCanBeHurt) {
    EXPECT_FALSE(sceneIsBattleActive());
    hitTrunk();
    step();
    EXPECT_EQ(enemy()->hp, 250);
    EXPECT_NEAR(framesUntil(200, sceneIsBattleActive), 106, 2) << "it recoils, then it comes";
    hitCreature(SHOT);
    step();
    EXPECT_LT(enemy()->hp, 250);
}

TEST_F(CreepingStranger, LivesOnWithoutItsHead) {
    shootOffHead();
    EXPECT_EQ(enemy()->hp, 1);
    placePlayer(ROOM_MIDDLE_X, root().t[2] + 700, 2048);
    step(400);
    EXPECT_EQ(gPlayerStatus.hp, 100) << "and does no harm";
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    hitCreature(SHOT);
    step(2);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}

TEST_F(CreepingStranger, TheShotAfterTheLastOneDoesNothing) {
    while (hasHead()) {
        hitCreature(SHOT);
        step();
    }
    hitCreature(SHOT);
    step(15);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
}

TEST_F(CreepingStranger, ABlastTearsItApart) {
    hitCreature(BURSTING);
    step(2);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(effectsLiving(EFFECT_BURST_BODY_PART_BANK8), 1);
    step(5);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
}

TEST_F(CreepingStranger, CreepsUpAndLashesAtWhoeverTouchesItsSide) {
    constexpr s32 AT_ITS_SIDE = 380;
    placePlayer(ROOM_MIDDLE_X, PLACE_Z + 1800, 2048);
    ASSERT_GE(framesUntil(300, [] { return root().t[2] > PLACE_Z + 200; }), 25);
    const s32 z = root().t[2] - 150;
    EXPECT_GE(framesUntil(150,
                          [z] {
                              placePlayer(ROOM_MIDDLE_X + AT_ITS_SIDE, z, 2048);
                              return gPlayerStatus.hp < 100;
                          }),
              30);
}
