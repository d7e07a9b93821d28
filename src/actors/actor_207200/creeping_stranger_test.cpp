// The creeping stranger: what hits do to its head and to the rest of it, and how it lives on without one.
#include "actors/strangers.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_status.h"
#include "shared/kit/creature.h"

#include <algorithm>

namespace {

// Joint whose matrix tells whether the head is still on.
constexpr s32 HEAD = 3;
constexpr s32 SNAPS = 0x40480002, JAWS_CLOSE = 12; // a sound, and how many frames later
constexpr s16 PLACE_Z = ROOM_SOUTH + 600;

class CreepingStranger : public RoomTest {
protected:
    // She starts at the other end of the room, so that each test decides when she comes near.
    CreepingStranger() {
        placeCreature(&gActor207200CreepingStrangerTaskDesc, {.x = ROOM_MIDDLE_X, .z = PLACE_Z});
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, 2048);
        step(2);
    }
    static const MATRIX& root() { return rootOf(creature()).coord; }
    // A lost head keeps its joint, but with a flattened matrix, so a zero here means it is gone.
    static bool hasHead() { return creature()->extra.tmd->coords[HEAD].coord.m[1][1] != 0; }
    void shootOffHead() {
        // Twelve frames pass between shots, and the limit of 20 ends the loop even if the head
        // never goes.
        for (s32 shots = 0; shots < 20 && hasHead(); shots++) {
            hitCreature(hits::SHOT);
            step(12);
        }
        ASSERT_FALSE(hasHead());
    }
    /// It is about to bite, and she has just got out of its reach.
    void letItSnap() {
        standBeforeIt();
        // The sound comes before the harm, which leaves time to move her away. A failed assertion
        // leaves only this helper, and the calling test goes on.
        ASSERT_GE(framesUntil(900, [this] { return std::ranges::count(soundsStarted, SNAPS) != 0; }), 30);
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, 2048);
    }
    static void standBeforeIt() { placePlayer(ROOM_MIDDLE_X, root().t[2] + 700, 2048); }
    /// Between its shoulders, as a blast would.
    static void hitTrunk() {
        // Fills in contact 0 as if collision had found a hit, for the next step to read. The body
        // wanted hangs from the model's first coord and has its pair tests enabled.
        for (WorldCollisionBody* body = gWorldCollisionEnemyBodyListHead; body; body = body->next) {
            if (body->coord == creature()->extra.tmd->coords &&
                body->flags & WORLD_COLLISION_BODY_PAIR_ENABLED) {
                body->context.contacts[0].key = hits::SHOT;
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
    hitCreature(hits::SHOT);
    step();
    EXPECT_LT(enemy()->hp, 250);
}

TEST_F(CreepingStranger, LivesOnWithoutItsHead) {
    shootOffHead();
    // Losing the head leaves one point, not none, so the battle still counts it until the shot
    // below takes battleRefs from 1 to 0.
    EXPECT_EQ(enemy()->hp, 1);
    placePlayer(ROOM_MIDDLE_X, root().t[2] + 700, 2048);
    step(400);
    EXPECT_EQ(gPlayerStatus.hp, 100) << "and does no harm";
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    hitCreature(hits::SHOT);
    step(2);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}

TEST_F(CreepingStranger, BitesWhoeverStandsBeforeIt) {
    letItSnap();
    standBeforeIt();
    // The harm comes with the closing jaws, 10 to 14 frames after the sound, and costs 25 points
    // of her 100.
    EXPECT_NEAR(framesUntil(30, [] { return gPlayerStatus.hp < 100; }), JAWS_CLOSE, 2);
    EXPECT_EQ(gPlayerStatus.hp, 75);
}

/// Whatever stops it in the middle of a bite, its jaws do no harm any more.
TEST_F(CreepingStranger, ABiteEndsWithAStunOrItsHead) {
    // Both rounds use the same creature, so the one that costs it its head has to come last.
    for (const bool losesHead : {false, true}) {
        SCOPED_TRACE(losesHead);
        letItSnap();
        // The head goes after 3 frames, well before the jaws would close at about 12, and the 30
        // frames below run past that. The stun comes just about when they close.
        step(losesHead ? 3 : JAWS_CLOSE);
        if (losesHead) {
            enemy()->hp = 1;
            hitCreature(hits::SHOT);
        } else {
            enemy()->reactionFlags |= ENEMY_REACTION_BUILDUP;
        }
        step();
        standBeforeIt();
        step(30);
        EXPECT_EQ(gPlayerStatus.hp, 100);
    }
}

/// Where it doesn't get on it turns aside, and tries again.
TEST_F(CreepingStranger, TurnsAwayFromWhereItIsStuck) {
    WorldCollisionBody* grid = gWorldCollisionEnemyBodyListHead;
    while (grid->coord != &rootOf(creature()) || !(grid->flags & WORLD_COLLISION_BODY_GRID_ENABLED)) {
        grid = grid->next;
    }
    // Asking also acts: each call writes the two walls into contacts 3 and 4 again, so it stays
    // stuck for as long as framesUntil keeps asking. The limit of 3400 out of 4096 is the cosine
    // of about 34 degrees.
    const auto isTurned = [grid] {
        constexpr SVECTOR WALLS[] = {{0, 0, 4096, 0}, {0, 0, -4096, 0}}; // ahead and behind, in each frame
        WorldCollisionContact* contact = grid->context.contacts + 3;
        for (const SVECTOR& wall : WALLS) {
            *contact = {.flags = WORLD_COLLISION_CONTACT_USED, .distance = 30};
            contact->key = WORLD_COLLISION_CONTACT_FACE;
            contact++->response.direction = wall;
        }
        return root().m[2][2] < 3400;
    };
    placePlayer(ROOM_MIDDLE_X, PLACE_Z + 1800, 2048);
    EXPECT_GE(framesUntil(400, isTurned), 75) << "she is straight ahead";
    EXPECT_NEAR(root().t[2], PLACE_Z, 30);
}

// Here only one frame separates the shots, so the extra one lands right after the head has gone.
// It must not finish the creature, as a shot does much later in LivesOnWithoutItsHead.
TEST_F(CreepingStranger, TheShotAfterTheLastOneDoesNothing) {
    while (hasHead()) {
        hitCreature(hits::SHOT);
        step();
    }
    hitCreature(hits::SHOT);
    step(15);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
}

TEST_F(CreepingStranger, ABlastTearsItApart) {
    hitCreature(hits::GRENADE);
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
    // Fixed once, 150 behind where its root is now. She is put back on this spot at every check,
    // so nothing can push her out of its reach while it turns on her.
    const s32 z = root().t[2] - 150;
    EXPECT_GE(framesUntil(150,
                          [z] {
                              placePlayer(ROOM_MIDDLE_X + AT_ITS_SIDE, z, 2048);
                              return gPlayerStatus.hp < 100;
                          }),
              30);
}
