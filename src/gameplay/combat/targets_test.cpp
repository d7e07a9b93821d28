/*
 * Checks choosing, locking and drawing over targets in a running room, with four creatures around
 * a player at (500, 0). The fixture links them and refreshes their positions relative to the
 * player, which the scans rate. The tests then move the lock by pad or by call, put a wall in
 * between, or unlink a creature, and look at the node returned or at the primitives of the last
 * frame. Numbers and cursor show up only after a step(), since that is what draws.
 */
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/targets.h"
#include "main/models/gfx.h"
#include "main/pads/pad.h"

#include <algorithm>

namespace {

struct Target {
    GfxCoord frame = {.parent = &gGfxViewCoord};
    // Y points down, so the aim point is 700 above the creature's feet.
    Enemy enemy = {.coord = &frame, .bodyPos = {0, -700, 0}};

    void stand(s32 x, s32 z) {
        gfxRotMatrixY(&frame.coord, 0, 1);
        frame.coord.t[0] = x;
        frame.coord.t[2] = z;
        // Asks for a new composition; otherwise worldTargetFrame() would go on using the matrix of
        // the old place.
        frame.composeStamp = 0;
        worldTargetLinkNode(&enemy.node);
    }
};

class Targets : public RoomTest {
protected:
    Targets() {
        startRoom();
        step();
        placePlayer(500, 0);
        near.stand(900, 900);
        left.stand(-300, 1300);
        right.stand(1700, 1100);
        behind.stand(400, -900);
        // Needed after placing: the scans read the stored relative positions and not the frames.
        worldTargetUpdatePlayerRelativePositions();
    }
    // The pad state is global and would carry a held button into the next test.
    ~Targets() override { gPadStates[0].buttons = 0; }

    WorldTargetNode* find(u16 button = 0) {
        gPadStates[0].buttons = button;
        return worldTargetFindLockNodeFromPad(player());
    }
    /// What the last frame drew over everything else.
    s64 drawnFrames() {
        // -10 is the entry that the overlay uses for both digits and boxes.
        return std::ranges::count_if(drawn, [](const DrawnPrim& prim) { return prim.entry == -10; });
    }

    Target near, left, right, behind;
};

TEST_F(Targets, ArePlacedAsThePlayerSeesThem) {
    // A quarter turn. The creature at (900, 900) is 400 east and 900 north of the player, so
    // facing east it lies 400 ahead and 900 to the left.
    placePlayer(500, 0, 1024); // facing east
    worldTargetUpdatePlayerRelativePositions();
    EXPECT_NEAR(near.enemy.playerRelPos.vx, -900, 2);
    EXPECT_NEAR(near.enemy.playerRelPos.vy, -700, 2);
    EXPECT_NEAR(near.enemy.playerRelPos.vz, 400, 2);
    VECTOR3 place;
    worldTargetGetBodyPosition(&near.enemy.node, &place);
    // Places in the room do not depend on where the player faces; the tolerance is for fixed-point
    // rounding.
    EXPECT_NEAR(place.vx, 900, 2);
    EXPECT_NEAR(place.vy, -700, 2);
    EXPECT_NEAR(place.vz, 900, 2);
}

TEST_F(Targets, TheNearestAheadIsTakenThenThoseBesideIt) {
    // Near, left and right all score 0, being less than a quarter turn away, and near has the
    // smallest distance. The one behind scores 1.
    EXPECT_EQ(worldTargetFindLockNode(player()), &near.enemy.node);
    worldTargetSetPlayerLock(&near.enemy.node);
    EXPECT_EQ(near.enemy.node.state.parts.targeted, 1);
    EXPECT_EQ(worldTargetGetActorLockMask(&near.enemy.node), 1);
    // Clockwise from near, right comes after about 268 units, behind after 1848 and left after
    // 3464. Hence right is next on one side and left on the other.
    EXPECT_EQ(find(PAD_LEFT), &left.enemy.node);
    EXPECT_EQ(find(PAD_RIGHT), &right.enemy.node);
    EXPECT_EQ(find(), &left.enemy.node) << "without a direction the next one ahead";

    worldTargetSetPlayerLock(&right.enemy.node);
    EXPECT_EQ(near.enemy.node.state.parts.targeted, 0);
    // Clockwise from right the one behind comes first, after about 1580 units, then left and near.
    EXPECT_EQ(find(PAD_RIGHT), &behind.enemy.node);
    worldTargetDisableNodeLockOn(&right.enemy.node);
    EXPECT_EQ(actor().targetNode, nullptr);

    // The last one stays.
    worldTargetUnlinkNode(&left.enemy.node);
    worldTargetUnlinkNode(&behind.enemy.node);
    worldTargetSetPlayerLock(&near.enemy.node);
    // Right can no longer be locked and the others are unlinked, so near wins in spite of the
    // penalty for the current target.
    EXPECT_EQ(find(PAD_LEFT), &near.enemy.node);
    EXPECT_EQ(find(PAD_RIGHT), &near.enemy.node);
}

TEST_F(Targets, NobodyIsSeenThroughAWall) {
    WorldCollisionOccluder wall = {
        .origin = {900, -900, 500, 0},
        .vertices = {{-300, -900, 0, 0}, {300, -900, 0, 0}, {-300, 900, 0, 0}, {300, 900, 0, 0}},
        .normal = {0, 0, -4096, 0},
        .radius = 1400};
    for (const s16 side : {-4096, 4096}) {
        // The wall crosses the line from the eye to near but not the one to left, so only near can
        // be hidden by it.
        wall.normal.vz = side;
        worldCollisionLinkRoomOccluder(&wall);
        const WorldTargetNode* const found = worldTargetFindLockNode(player());
        EXPECT_EQ(found, side < 0 ? &left.enemy.node : &near.enemy.node) << "walls hide from one side";
        // The wall is a local variable, so the list must let go of it before the test ends.
        worldCollisionClearOccluderList();
    }
}

TEST_F(Targets, NumbersStayAfterTheirTargetHasGone) {
    worldTargetAddReadoutAmount(&near.enemy.node, 30, 0);
    worldTargetAddReadoutAmount(&near.enemy.node, -10, 0);
    step();
    // One damage and one healing: the signs differ, so they are two numbers.
    const s64 two = drawnFrames();
    worldTargetAddReadoutAmount(&near.enemy.node, 30, 0); // joins the first
    step();
    EXPECT_EQ(drawnFrames(), two);
    EXPECT_GT(two, 0);

    // A new creature at the same address starts without numbers.
    worldTargetUnlinkNode(&near.enemy.node);
    worldTargetLinkNode(&near.enemy.node);
    worldTargetAddReadoutAmount(&near.enemy.node, 5, 0);
    step();
    EXPECT_GT(drawnFrames(), two);
    // The step before was the first of 20 passes for the new number, so these 19 end with its last
    // one. The older numbers have run out by then.
    step(19);
    EXPECT_GT(drawnFrames(), 0);
    step();
    EXPECT_EQ(drawnFrames(), 0);
}

TEST_F(Targets, ACursorGlidesToTheNextTarget) {
    const auto cursor = [this] {
        for (const DrawnPrim& drawnPrim : drawn) {
            const auto* const quad = reinterpret_cast<const POLY_FT4*>(drawnPrim.prim);
            // Picks the cursor out of entry 0 by its kind, a see-through textured quad without
            // shading, and by its texture page. The width tells its state: 32 on the target, 16
            // while gliding.
            if (drawnPrim.entry == 0 && quad->code == 0x2F && quad->tpage == 0x3E) {
                return quad->x1 - quad->x0;
            }
        }
        return 0;
    };
    step();
    EXPECT_EQ(cursor(), 0);
    worldTargetSetPlayerLock(&near.enemy.node);
    step();
    EXPECT_EQ(cursor(), 32) << "the first lock snaps";
    // Unlinking forgets the cursor's node but not that there was a cursor, so the next lock
    // glides.
    worldTargetUnlinkNode(&near.enemy.node);
    worldTargetSetPlayerLock(&left.enemy.node);
    step();
    EXPECT_EQ(cursor(), 16);
    // Four more passes finish the glide and the one after snaps, so six are enough.
    step(6);
    EXPECT_EQ(cursor(), 32);
    gGameSession->hideHud = 1;
    step();
    EXPECT_EQ(cursor(), 0);
}

} // namespace
