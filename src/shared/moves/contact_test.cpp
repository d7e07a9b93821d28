/*
 * Checks how a creature gives way to bodies, walls and floor, and how reach, distance and turning
 * are measured in the room. Most cases lay out contacts by hand, call one of the moves on a shared
 * root, and compare its place with numbers that can be worked out on paper. The root begins each
 * test at x 100, z 200, facing along z. Within a test its changes carry over, so the order of the
 * calls matters unless the root is set anew.
 */
#include "shared/moves/contact.h"

#include "gameplay/areas/room_fixture.h"
#include "shared/kit/joints.h"
#include "shared/moves/senses.h"
#include "shared/moves/steering.h"
#include "vantic/libgte.h"

namespace {

constexpr MATRIX UPRIGHT = {{{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, {100, 0, 200}};

// The upper half of the key is the kind of what is touched; the lower half holds the rest, such as
// the companion's bit.
WorldCollisionContact _touch(s32 key, s16 x, s16 z) {
    return {.flags = WORLD_COLLISION_CONTACT_USED, .key = key, .point = {x, 0, z, 0}};
}

class Contact : public RoomTest {
protected:
    Contact() {
        startRoom();
        step(2);
    }
    // The composed matrix equals the own one, so functions that read either agree without
    // composing first.
    GfxCoord root = {.composeStamp = 7, .coord = UPRIGHT, .workm = UPRIGHT};
};

} // namespace

TEST_F(Contact, StepsAwayFromWhomItTouches) {
    constexpr s32 HEROINE = 0x10000, COMPANION = 0x10080, OTHER = 0x30005;
    // The body is 500 ahead, so the step of ten goes straight back, from 200 to 190. The empty
    // contact ends the list.
    const WorldCollisionContact north[] = {_touch(COMPANION, 100, 700), {}};
    EXPECT_EQ(stepAside(root, north, 2), TOUCHED_COMPANION);
    EXPECT_EQ(root.coord.t[2], 190);
    EXPECT_EQ(root.coord.t[0], 100);

    // One body is ahead and one behind, so they cancel. If the other creature were passed over,
    // the heroine alone would push the root to 180.
    const WorldCollisionContact between[] = {_touch(HEROINE, 100, 700), _touch(OTHER, 100, -700), {}};
    EXPECT_EQ(stepAside(root, between, 3), TOUCHED_HEROINE) << "even when nobody moves";
    EXPECT_EQ(root.coord.t[2], 190);
}

TEST_F(Contact, AStepFollowsTheWayItFaces) {
    stepForward(root, -30);
    EXPECT_EQ(root.coord.t[2], 170);
    // Set after the first step, so the second shows that a held creature stays at 170.
    gMcSaveData[0].state.actorsFrozen = 1;
    stepForward(root, 30);
    EXPECT_EQ(root.coord.t[2], 170);
}

TEST_F(Contact, ReachesHerAheadOrBehind) {
    struct {
        s32 x, z, ahead;
        bool isOut;
    } const rows[] = {
        {100, 600, 200, false},   {100, 1000, 200, true}, {100, -100, 200, true},
        {100, -100, -200, false}, {500, 200, 0, false}, // exactly beside it
    };
    // From the root the player is 400 ahead, 800 ahead, 300 behind twice, and 400 to the side. The
    // third and fourth rows differ only in the sign of `ahead`.
    for (const auto& row : rows) {
        placePlayer(row.x, row.z);
        EXPECT_EQ(isOutOfReach(root, row.ahead, 500), row.isOut) << row.x << ' ' << row.z << ' ' << row.ahead;
    }
}

/// It looks along its own axis, however large its model is drawn.
TEST_F(Contact, ALargeCreatureReachesNoFarther) {
    for (s16(&row)[3] : root.coord.m) {
        row[0] *= 2, row[1] *= 2, row[2] *= 2;
    }
    // She is 1300 ahead. From a point 500 ahead 800 remain, more than 700; if the doubled axis
    // counted, the point would lie at 1000 and leave only 300.
    placePlayer(100, 1500);
    EXPECT_TRUE(isOutOfReach(root, 500, 700));
}

/// On a lift, or under a ceiling that its own record holds.
TEST_F(Contact, WhatHangsOnSomethingIsWhereItIsSeen) {
    // The lift is turned by a quarter: the root's z of 200 becomes x 1000 + 200, and its x of 100
    // becomes z -100.
    GfxCoord lift = {.coord = {{{0, 0, 4096}, {0, 4096, 0}, {-4096, 0, 0}}, {1000, -50, 0}},
                     .parent = &gGfxViewCoord};
    root.parent = &lift;
    const VECTOR3 own = placeOf(inRoom(root));
    EXPECT_NEAR(own.vx, 1200, 1);
    EXPECT_NEAR(own.vz, -100, 1);
    placePlayer(1200, 400);
    // She is 500 away on the level and the lift is 50 up, so the straight distance is a little
    // over 502.
    EXPECT_NEAR(distanceTo(root, playerActorPlace()), 502, 2);
    EXPECT_NEAR(groundDistanceToHer(root), 500, 2);
    EXPECT_EQ(yawTo(root, playerActorPlace()), 0);
    EXPECT_NEAR(turnToHer(root), -1024, 4) << "it faces the east";
}

/// Whatever the joints above it do.
TEST_F(Contact, AJointTurnsInTheRoom) {
    // The body is rolled by a quarter and the joint rolled back, so together they stand upright
    // before the turn.
    GfxCoord body = {.coord = {{{0, -4096, 0}, {4096, 0, 0}, {0, 0, 4096}}, {}}, .parent = &gGfxViewCoord};
    GfxCoord joint = {.coord = {{{0, 4096, 0}, {-4096, 0, 0}, {0, 0, 4096}}, {0, 50, 0}}, .parent = &body};
    turnJointInRoom(joint, 1024);
    EXPECT_EQ(joint.coord.t[1], 50);
    joint.parent = &gGfxViewCoord;
    MATRIX inRoom;
    MulMatrix0(&body.coord, &joint.coord, &inRoom);
    EXPECT_NEAR(headingOf(inRoom), 1024, 4);

    // The joint's place depends on the body again: its offset of 50 in y becomes x -50, and after
    // the turn its own z points along the room's x, which adds 300.
    joint.parent = &body;
    const VECTOR3 fingers = jointPlace(joint, {0, 0, 300, 0});
    EXPECT_NEAR(fingers.vx, -50 + 300, 2);
    EXPECT_NEAR(fingers.vy, 0, 2);
    EXPECT_NEAR(fingers.vz, 0, 2);
}

/// The root stands on the floor though its body reaches below; walls push it by half the radius at most.
TEST_F(Contact, StandsOnTheFloorAndLeavesWalls) {
    constexpr s32 FLOOR = WORLD_COLLISION_CONTACT_FACE, RADIUS = 384;
    // Both contacts have the same key; only the directions set below make one a floor and the
    // other a wall.
    WorldCollisionContact touched[] = {{.flags = WORLD_COLLISION_CONTACT_USED, .distance = 128, .key = FLOOR},
                                       {.flags = WORLD_COLLISION_CONTACT_USED, .distance = 300, .key = FLOOR},
                                       {}};
    touched[0].response.direction = {0, -4096, 0, 0};
    touched[1].response.direction = {4096, 0, 0, 0};
    const WorldCollisionBody body = {
        .context = {.contacts = touched}, .pos = {0, -256, 0, 0}, .radius = RADIUS};
    EXPECT_TRUE(pushOffGrid(root, body, 2, {}));
    // The wall asks for 300, but half of the radius is 192.
    EXPECT_NEAR(root.coord.t[0], 100 + RADIUS / 2, 1);
    EXPECT_EQ(root.coord.t[1], 0);

    const HeightRange here[] = {{ROOM_STAGE, ROOM_FIRST, -300, 0}};
    pushOffGrid(root, body, 2, here);
    // The push of -128 lies within the limits, and the sinking adds 96, which gives -32.
    EXPECT_EQ(root.coord.t[1], -128 + RADIUS / 4);
    // Without contacts nothing pushes, yet the limits still hold: -900 is brought to -300 and then
    // sinks by 96.
    touched[0] = touched[1] = {};
    root.coord.t[1] = -900;
    EXPECT_FALSE(pushOffGrid(root, body, 2, here));
    EXPECT_EQ(root.coord.t[1], -300 + RADIUS / 4);
}

/// Between walls that face each other it gets no nearer to either, and knows it; along them it goes on.
TEST_F(Contact, KnowsThatItIsStuck) {
    constexpr VECTOR3 BEFORE = {60, 0, 170};
    constexpr s16 EAST = 4096, WEST = -4096;
    const auto wall = [](s16 way) {
        WorldCollisionContact contact = _touch(WORLD_COLLISION_KIND_GRID << 16 | 2, 0, 0);
        contact.distance = 30;
        contact.response.direction = {way, 0, 0, 0};
        return contact;
    };
    // Two walls that push the same way add up, from 100 to 160. Two that face each other bring x
    // back to the 60 of the frame before, while z stays at 200.
    for (const s16 other : {EAST, WEST}) {
        const bool isStuck = other == WEST;
        CreatureBody<3> body = {.contacts = {wall(EAST), wall(other), {}}};
        body.contacts[2].flags = WORLD_COLLISION_CONTACT_LAST;
        // Without this flag keepOffWalls() would return at once.
        body.body.flags = WORLD_COLLISION_BODY_GRID_ENABLED;
        // keepOffWalls() finds the contacts through this pointer, settleOnGrid() takes them from
        // the body itself.
        body.body.context.contacts = body.contacts;
        root.coord = UPRIGHT;
        // Must come before settleOnGrid(), which clears the contacts that both need.
        EXPECT_EQ(keepOffWalls(root, body, BEFORE), isStuck);
        EXPECT_EQ(root.coord.t[0], isStuck ? 60 : 160);
        root.coord = UPRIGHT;
        const GroundTouch touch = settleOnGrid(root, body, BEFORE);
        EXPECT_EQ(touch.isStuck, isStuck);
        EXPECT_TRUE(touch.wall);
        EXPECT_EQ(root.coord.t[2], 200);
    }
}
