/*
 * Checks action triggers, view boundaries, occluders and the direction matrix against small
 * records with known answers. `Triggers` sets up a player task with a `GameActor` and one motion
 * sphere; `stand` places that sphere and runs a whole collision pass, after which a test reads the
 * hits. Trigger records have to be linked before `stand`, because the pass walks the linked lists.
 * Most cases are rows of a table, and a failing row prints its index or its starting x.
 */
#include "gameplay/collision/collision_fixture.h"
#include "gameplay/heroine/game_actor.h"
#include "main/memory/mem.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"

namespace {

// Half the side of the square: from its origin it reaches 900 each way.
constexpr s16 SIZE = 900;

/// A square on the ground, 3000 units east of the room's middle, that is touched from above.
WorldCollisionTrigger _mat(u8 flags) {
    // The radius has to cover the corners, which lie about 1273 from the origin. A smaller one
    // would refuse a body near a corner before the square itself is tested.
    return {.origin = {3000, 0, 0, 0},
            .vertices = {{-SIZE, 0, -SIZE, 0}, {SIZE, 0, -SIZE, 0}, {-SIZE, 0, SIZE, 0}, {SIZE, 0, SIZE, 0}},
            .normal = {0, 4096, 0, 0},
            .facingNormal = {0, 0, -4096, 0},
            .radius = 1300,
            .control = 0x8005,
            .parameter0 = 3,
            .parameter1 = 4,
            .flags = flags};
}

class Triggers : public CollisionTest {
protected:
    Triggers() {
        // The camera stands off the room's origin, so a mix-up of room and view coordinates shows
        // in the results.
        setView({300, 700, -200, 0}, {500, 900, 4000, 0});
        // The pass returns at once when the player's slot is empty, and the boundary scan also
        // needs the task's `work`.
        Task* const player = spawn(taskNoopCallback);
        player->work = memCalloc(sizeof(GameActor), false);
        gameSetTaskSlot(player, GAME_TASK_SLOT_PLAYER);
        actor = gameActorOf(player);
        worldCollisionLinkBody(WORLD_COLLISION_LIST_PLAYER_BODIES, &root.body);
        // The scans compare these flags together with the body's kind; without them the pass would
        // skip the sphere.
        root.body.flags |= WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_TOUCHES_ACTIONS |
                           WORLD_COLLISION_BODY_CROSSES_VIEWS;
    }

    void stand(VECTOR place, s32 yaw = 0) {
        gfxRotMatrixY(&root.coord.coord, yaw, 1);
        root.moveTo(place);
        worldCollisionUpdateTask(nullptr);
    }

    GameActor* actor;
    // A radius of 300 is why a height of 200 above the mat touches it and 400 does not.
    MadeBody root{WORLD_COLLISION_BODY_MOTION_SPHERE, {}, 300};
};

TEST_F(Triggers, ActionsAreTouchedFromTheRightPlaceAndSide) {
    // The square ends at x 3900, so 3890 is on it and 3910 is off. For kind 4, the place 800 to
    // the side is beyond the 500 units within which facing is not asked for, so there the yaw
    // decides.
    constexpr struct {
        u8 kind;
        VECTOR place;
        s32 yaw, hit;
    } ROWS[] = {
        {1, {3000, -200, 0}, FACING_SOUTH, 1},   {1, {3000, 100, 0}, FACING_SOUTH, 0}, // below it
        {1, {3000, -400, 0}, FACING_SOUTH, 0},                                         // too high
        {1, {3890, -200, 0}, FACING_SOUTH, 1},   {1, {3910, -200, 0}, FACING_SOUTH, 0},
        {2, {3000, -200, 0}, FACING_NORTH, 1},   {2, {3000, -200, 0}, FACING_WEST, 0},
        {4, {3000, -200, 400}, FACING_NORTH, 1}, // near enough to look anywhere
        {4, {3800, -200, 0}, FACING_WEST, 1},    {4, {3800, -200, 0}, FACING_NORTH, 0},
    };
    for (const auto& row : ROWS) {
        // A fresh record for each row, so that no hit is carried over. The last flag is there to
        // see that it outlives linking and clearing.
        WorldCollisionTrigger mat = _mat(row.kind | WORLD_COLLISION_TRIGGER_LAST);
        worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_ACTION, &mat);
        stand(row.place, row.yaw);
        EXPECT_EQ(mat.hit, row.hit) << &row - ROWS;
        worldCollisionClearTriggerList(WORLD_COLLISION_TRIGGERS_ACTION);
        // Clearing the list must leave the flags as they were before linking.
        EXPECT_EQ(mat.flags, row.kind | WORLD_COLLISION_TRIGGER_LAST);
        EXPECT_EQ(gWorldCollisionActionTriggerListHead, nullptr);
    }
}

/// A hit waits to be read; from then on it lasts as long as she stands there.
TEST_F(Triggers, AHitIsReadOnce) {
    WorldCollisionTrigger mat = _mat(1);
    worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_ACTION, &mat);
    stand({3000, -200, 0, 0});
    // She has left, yet nobody has read the hit, so this pass must not remove it.
    stand({0, -200, 0, 0});
    s16 control = 0;
    u8 parameters[2] = {};
    ASSERT_EQ(worldCollisionReadActionHit(&control, &parameters[0], &parameters[1]), 1);
    EXPECT_EQ(static_cast<u16>(control), 0x8005);
    // Folds both parameters into one number: 3 * 10 + 4.
    EXPECT_EQ(parameters[0] * 10 + parameters[1], 34);
    // The read has switched the clearing on, so this pass drops the old hit and, with her away
    // from the mat, finds no new one.
    stand({0, -200, 0, 0});
    EXPECT_EQ(worldCollisionReadActionHit(&control, &parameters[0], &parameters[1]), 0);
}

/// A room's records outlast its lists: on the second visit they must work as on the first.
TEST_F(Triggers, WorkAgainAfterARoomChange) {
    // Two records, so that the links between them are rebuilt on each visit as well.
    WorldCollisionTrigger mats[2] = {_mat(1), _mat(1)};
    for (s32 visit = 0; visit < 3; visit++) {
        for (WorldCollisionTrigger& mat : mats) {
            worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_ACTION, &mat);
        }
        stand({3000, -200, 0, 0});
        EXPECT_EQ(mats[0].hit + mats[1].hit, 2);
        worldCollisionResetListsAndGrid();
        // Starts from the bare kind, so that nothing left in the flags from the last visit can
        // help the body through.
        root.body.flags = WORLD_COLLISION_BODY_MOTION_SPHERE;
        worldCollisionLinkBody(WORLD_COLLISION_LIST_PLAYER_BODIES, &root.body);
        root.body.flags |= 0xB000;
    }
}

TEST_F(Triggers, AViewChangesWhenItsBoundaryIsCrossedInItsDirection) {
    constexpr s16 HEIGHT = 1000;
    // A wall across x 1000 whose normal points to positive x, so it is crossed by going toward
    // negative x.
    WorldCollisionTrigger boundary = {.origin = {1000, 0, 0, 0},
                                      .vertices = {{0, -HEIGHT, -SIZE, 0},
                                                   {0, -HEIGHT, SIZE, 0},
                                                   {0, HEIGHT, -SIZE, 0},
                                                   {0, HEIGHT, SIZE, 0}},
                                      .normal = {4096, 0, 0, 0},
                                      .radius = 1400,
                                      .parameter0 = 2,
                                      .parameter1 = 5};
    worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_VIEW_BOUNDARY, &boundary);
    u8& savedView = gMcSaveData[0].state.location.view;
    // Both must start at 2: the session's view is compared with the boundary, while the change
    // arrives in the saved one.
    savedView = gGameSession->location.view = 2;
    // She ends at x 900 each time, 100 behind the boundary and within her radius. Coming from 700
    // is the wrong direction, 900 is no movement, and 1200 is right but suppressed in the first of
    // its two rows. The saved view is not reset between rows, so the row that changes it comes
    // last.
    constexpr struct {
        s32 previousX;
        u8 suppressed, view;
    } ROWS[] = {{700, 0, 2}, {900, 0, 2}, {1200, 1, 2}, {1200, 0, 5}};
    for (const auto& row : ROWS) {
        actor->previousPosition = {row.previousX, 0, 0};
        gGameSession->suppressViewTriggers = row.suppressed;
        stand({900, -100, 0, 0});
        worldCollisionConsumeViewBoundaryHits();
        EXPECT_EQ(savedView, row.view) << row.previousX;
    }
    // Who is carried past it touches it nowhere.
    constexpr struct {
        VECTOR3 from, to;
        u8 view;
    } CARRIED[] = {{{1900, 0, 0}, {1100, 0, 0}, 2},
                   {{100, 0, 0}, {1900, 0, 0}, 2},
                   {{1900, 0, 2 * SIZE}, {100, 0, 2 * SIZE}, 2},
                   {{1900, 0, 0}, {100, 0, 0}, 5}};
    for (const auto& row : CARRIED) {
        savedView = 2;
        worldCollisionFollowAcrossViews(row.from, row.to);
        EXPECT_EQ(savedView, row.view) << &row - CARRIED;
    }
    savedView = 0;
}

TEST_F(Triggers, OccludersBlockSightInTheirDirection) {
    WorldCollisionOccluder wall = {
        .origin = {0, 0, 500, 0},
        .vertices = {{-SIZE, -SIZE, 0, 0}, {SIZE, -SIZE, 0, 0}, {-SIZE, SIZE, 0, 0}, {SIZE, SIZE, 0, 0}},
        .normal = {0, 0, 4096, 0}};
    worldCollisionLinkRoomOccluder(&wall);
    // The wall stands at z 500 and reaches 900 to each side. The second row looks from the other
    // side, the third ends before the wall, the fourth passes beyond its edge, and the last at 880
    // is just within it.
    constexpr struct {
        VECTOR from, to;
        s32 blocked;
    } ROWS[] = {
        {{100, 0, -800}, {200, 50, 1500}, 1}, {{200, 50, 1500}, {100, 0, -800}, 0},
        {{100, 0, -800}, {200, 50, 400}, 0},  {{1100, 0, -800}, {1200, 50, 1500}, 0},
        {{880, 0, -800}, {880, 0, 1500}, 1},
    };
    for (const auto& row : ROWS) {
        SVECTOR ends[2];
        for (s32 i = 0; i < 2; i++) {
            MadeBody place(WORLD_COLLISION_BODY_SPHERE, i ? row.to : row.from, 0);
            // The occlusion test expects view coordinates, so a body is placed in the room and its
            // composed translation is taken.
            ends[i] = shortVector(place.coord.workm.t[0], place.coord.workm.t[1], place.coord.workm.t[2]);
        }
        EXPECT_EQ(worldCollisionSegmentOccluded(&ends[0], &ends[1]), row.blocked) << &row - ROWS;
    }
    wall.flags &= static_cast<u8>(~WORLD_COLLISION_TRIGGER_ENABLED);
    const SVECTOR start = {0, 0, -800, 0}, end = {0, 0, 1500, 0};
    EXPECT_EQ(worldCollisionSegmentOccluded(&start, &end), 0);
}

TEST_F(Triggers, ADirectionBecomesARotation) {
    const VECTOR direction = {3000, -2000, 1000, 0};
    MATRIX turned = {};
    // The roll of 300 must not show in the column checked below. The direction is about 3742 long,
    // so its x becomes 3000 * 4096 / 3742, about 3284.
    gfxBuildDirectionRotation(&direction, &turned, 300);
    EXPECT_NEAR(turned.m[0][2], 3284, 8); // the direction at length 4096
    EXPECT_NEAR(turned.m[1][2], -2189, 8);
    EXPECT_NEAR(turned.m[2][2], 1095, 8);
}

} // namespace
