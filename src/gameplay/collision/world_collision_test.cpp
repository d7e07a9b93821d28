/*
 * Puts spheres, capsules and a small mesh under the collision pass by hand, runs the pass a frame
 * at a time and reads the contacts it left on each body. A body takes part once it is linked into
 * a list and has its flags, and the pair of lists decides who may meet whom. Two tests skip the
 * pass and fill contact arrays themselves, to check the pushback sums and the search for a key.
 * The walk at the end joins both halves: move, clear the contacts, pass, resolve them into a push,
 * move back.
 */
#include "gameplay/collision/collision_fixture.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scenes/enemy.h"
#include "main/memory/mem.h"

#include <memory>

namespace {

// A key has the kind in its upper 16 bits and a number in the lower ones, so ATTACK | 3 is attack
// number 3. Numbers must stay below 0x10000, or they would change the kind.
constexpr s32 PLAYER = WORLD_COLLISION_KIND_PLAYER << 16, ATTACK = WORLD_COLLISION_KIND_PLAYER_ATTACK << 16;
constexpr s32 ENEMY = WORLD_COLLISION_KIND_ENEMY << 16;

class WorldCollision : public CollisionTest {
protected:
    WorldCollision() {
        // The pass does nothing while the player's slot is empty, so each test needs a task there.
        // Its callback can be idle, since no test relies on the task running.
        Task* const player = spawn(taskNoopCallback);
        player->work = memCalloc(sizeof(GameActor), false);
        gameSetTaskSlot(player, GAME_TASK_SLOT_PLAYER);
        actor = gameActorOf(player);
    }

    // The flags are added to the shape kind that the body already has. A caller's own flags
    // replace the default, so PAIR_ENABLED must be named again along with extra bits; the walk
    // leaves it out and meets only the mesh.
    static void link(MadeBody& made, s32 list, u16 flags = WORLD_COLLISION_BODY_PAIR_ENABLED) {
        worldCollisionLinkBody(list, &made.body);
        made.body.flags |= flags;
    }
    static void pass() { worldCollisionUpdateTask(nullptr); }

    GameActor* actor;
};

// The two spheres are 200 apart and their radii add up to 210, so they overlap in each row and
// only the lists decide. The expected count is 1 even for a list paired with itself: neither body
// may be reported twice.
TEST_F(WorldCollision, BodiesMeetByTheirListsOnceAFrame) {
    constexpr struct {
        s32 list1, list2, contacts;
    } ROWS[] = {
        {WORLD_COLLISION_LIST_PLAYER_BODIES, WORLD_COLLISION_LIST_PLAYER_BODIES, 1},
        {WORLD_COLLISION_LIST_PLAYER_BODIES, WORLD_COLLISION_LIST_ENEMY_ATTACKS, 1},
        {WORLD_COLLISION_LIST_PLAYER_BODIES, WORLD_COLLISION_LIST_PLAYER_ATTACKS, 0},
        {WORLD_COLLISION_LIST_PLAYER_ATTACKS, WORLD_COLLISION_LIST_ENEMY_BODIES, 1},
        {WORLD_COLLISION_LIST_PLAYER_ATTACKS, WORLD_COLLISION_LIST_6, 1},
        {WORLD_COLLISION_LIST_ENEMY_BODIES, WORLD_COLLISION_LIST_ENEMY_BODIES, 1},
        {WORLD_COLLISION_LIST_ENEMY_BODIES, WORLD_COLLISION_LIST_ENEMY_ATTACKS, 0},
        {WORLD_COLLISION_LIST_PROPS, WORLD_COLLISION_LIST_PROPS, 0},
        {WORLD_COLLISION_LIST_PROPS, WORLD_COLLISION_LIST_BLASTS, 1},
        {WORLD_COLLISION_LIST_ENEMY_BODIES, WORLD_COLLISION_LIST_GRID_ONLY, 0},
    };
    for (const auto& row : ROWS) {
        MadeBody one(WORLD_COLLISION_BODY_SPHERE, {100, 0, 0}, 150, 0x30001);
        MadeBody two(WORLD_COLLISION_BODY_MOTION_SPHERE, {300, 0, 0}, 60, 0x40002);
        // 0x50 stands for bits of the body's own that must come back in its contact; the check
        // below expects them together with 1, as 0x51.
        link(one, row.list1, WORLD_COLLISION_BODY_PAIR_ENABLED | 0x50);
        link(two, row.list2);
        pass();
        EXPECT_EQ(one.used(), row.contacts) << row.list1 << " " << row.list2;
        EXPECT_EQ(two.used(), row.contacts) << row.list1 << " " << row.list2;
        if (row.contacts) {
            EXPECT_EQ(one.contacts[0].flags, 0x51);
            EXPECT_EQ(one.contacts[0].key, 0x40002);
            // The distance is the reach of both spheres, 150 + 60, and not the 200 between their
            // centres. The point is the centre of the other body, hence 300 for one and 100 for
            // two.
            EXPECT_EQ(one.contacts[0].distance, 210);
            EXPECT_EQ(one.contacts[0].point.vx, 300);
            EXPECT_EQ(two.contacts[0].point.vx, 100);
        }
        worldCollisionUnlinkBody(&one.body);
        worldCollisionUnlinkBody(&two.body);
        // Unlinking leaves only the shape kind, so a body that is linked again needs its pair flag
        // again.
        EXPECT_EQ(one.body.flags, WORLD_COLLISION_BODY_SPHERE);
    }
}

TEST_F(WorldCollision, AWeaponFindsTheSphereOfACreature) {
    MadeBody weapon(WORLD_COLLISION_BODY_SPHERE, {100, 0, 0}, 150, ATTACK | 3);
    link(weapon, WORLD_COLLISION_LIST_PLAYER_ATTACKS);
    // Radius 0 would miss: the centres are 200 apart and the weapon reaches 150. Binding gives the
    // sphere its radius of 60, its number 32 and two contacts, and also links it, which is why
    // link() is not called for it.
    MadeBody creature(WORLD_COLLISION_BODY_SPHERE, {300, 0, 0}, 0);
    worldCollisionBindEnemySphere(&creature.coord, &creature.body, creature.contacts, 2, 32, 60);
    pass();
    EXPECT_EQ(creature.contacts[0].key, ATTACK | 3);
    // The end mark alone means that the second contact is unused and closes the array.
    EXPECT_EQ(creature.contacts[1].flags, WORLD_COLLISION_CONTACT_LAST);
    EXPECT_EQ(weapon.contacts[0].key, ENEMY | 32);
    worldCollisionUnlinkBody(&creature.body);
    worldCollisionUnlinkBody(&weapon.body);
}

TEST_F(WorldCollision, NothingMeetsWithoutThePlayerOrAKey) {
    // Both spheres lie at the origin, so only the key differs. A body with key 0 still receives
    // contacts but leaves none on others: one learns of two, and two learns nothing.
    MadeBody one(WORLD_COLLISION_BODY_SPHERE, {}, 100, 0),
        two(WORLD_COLLISION_BODY_SPHERE, {}, 100, ENEMY | 7);
    link(one, WORLD_COLLISION_LIST_ENEMY_BODIES);
    link(two, WORLD_COLLISION_LIST_ENEMY_BODIES);
    pass();
    EXPECT_EQ(one.used(), 1);
    EXPECT_EQ(two.used(), 0);
    worldCollisionClearContacts(one.contacts);
    gameSetTaskSlot(nullptr, GAME_TASK_SLOT_PLAYER);
    pass();
    EXPECT_EQ(one.used(), 0);
}

// The capsule runs from end 1 at x = 0 to end 0 at x = 1000, and the sphere's radius is 50. Beside
// equal ends the reach is 100 + 50, so z = 140 touches and 160 does not. The ends are flat: beyond
// them only the sphere's own 50 counts, so 40 past end 0 touches and 60 behind end 1 does not.
// With radii 300 and 100 the width at x = 900 is 280, which reaches 330 and touches at 310; at x =
// 200 it is 140, which reaches only 190.
TEST_F(WorldCollision, CapsulesAndCones) {
    constexpr struct {
        s16 end0Radius, end1Radius;
        VECTOR sphere;
        s32 touches;
    } ROWS[] = {
        {100, 100, {500, 0, 140}, 1}, {100, 100, {500, 0, 160}, 0}, {100, 100, {1040, 0, 0}, 1},
        {100, 100, {-60, 0, 0}, 0}, // behind end 1, by more than the sphere's radius
        {300, 100, {900, 0, 310}, 1}, {300, 100, {200, 0, 310}, 0}, // wide at end 0 only
    };
    for (const auto& row : ROWS) {
        MadeBody capsule(WORLD_COLLISION_BODY_CAPSULE, {}, 0, ATTACK | 5);
        capsule.capsule = {{{1000, 0, 0}, {0, 0, 0}}, row.end0Radius, row.end1Radius, capsule.contacts};
        MadeBody sphere(WORLD_COLLISION_BODY_SPHERE, row.sphere, 50, ENEMY | 9);
        link(capsule, WORLD_COLLISION_LIST_PLAYER_ATTACKS);
        link(sphere, WORLD_COLLISION_LIST_ENEMY_BODIES);
        pass();
        EXPECT_EQ(sphere.used(), row.touches) << row.sphere.vx << " " << row.sphere.vz;
        EXPECT_EQ(capsule.used(), row.touches);
        if (row.touches) {
            // 4096 is one in these directions. The sphere is told the capsule's axis, from end 1
            // towards end 0, and not the way out of its side; the capsule gets no direction.
            EXPECT_EQ(sphere.contacts[0].response.direction.vx, 4096);
            EXPECT_EQ(capsule.contacts[0].response.whole, 0u);
        }
        // The bodies are locals of this loop, so the lists must let go of them before the next
        // row.
        worldCollisionResetListsAndGrid();
    }
}

/// Such a capsule names whom it touched, and takes back what it left there.
TEST_F(WorldCollision, ASingleContactFollowsTheLastBodyUntilThatIsGone) {
    MadeBody capsule(WORLD_COLLISION_BODY_CAPSULE, {}, 0, ATTACK | 5);
    capsule.capsule = {{{1000, 0, 0}, {0, 0, 0}}, 100, 100, capsule.contacts};
    MadeBody far(WORLD_COLLISION_BODY_SPHERE, {900, 0, 0}, 50, ENEMY | 1);
    auto near = std::make_unique<MadeBody>(WORLD_COLLISION_BODY_SPHERE, VECTOR{300, 0, 0}, 50, ENEMY | 2);
    // Both spheres lie inside the capsule's reach. Without SINGLE_CONTACT both would be hit; with
    // it only near keeps a contact, and response.body points at it.
    link(capsule, WORLD_COLLISION_LIST_PLAYER_ATTACKS,
         WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_SINGLE_CONTACT);
    link(far, WORLD_COLLISION_LIST_ENEMY_BODIES);
    link(*near, WORLD_COLLISION_LIST_ENEMY_BODIES);
    pass();
    EXPECT_EQ(far.used(), 0);
    EXPECT_EQ(near->used(), 1);
    EXPECT_EQ(capsule.used(), 1);
    EXPECT_EQ(capsule.contacts[0].response.body, &near->body);
    // Only near is cleared. The capsule still holds its contact from the frame before, and that
    // must not keep it from reporting the same body again.
    worldCollisionClearContacts(near->contacts);
    pass();
    EXPECT_EQ(near->used(), 1); // in each frame anew

    // Unlink before freeing: the list and the capsule's response.body both point at this body.
    // Afterwards the capsule's pointer is null and can't be followed into freed memory.
    worldCollisionUnlinkBody(&near->body);
    near.reset();
    EXPECT_EQ(capsule.contacts[0].response.body, nullptr);
    capsule.contacts[0].point = {950, 0, 0, 0};
    pass();
    EXPECT_EQ(far.used(), 1);
    EXPECT_EQ(capsule.contacts[0].response.body, &far.body);
}

/// Creatures are composed after this pass, so at a cut they still have their places before the old camera.
TEST_F(WorldCollision, ACutOfTheCameraMovesNobody) {
    // The centres are 100 apart and the radii add up to 200, so the two overlap in the room
    // whatever the camera does.
    MadeBody enemy(WORLD_COLLISION_BODY_SPHERE, {700, 0, 300}, 100, ENEMY | 1);
    MadeBody player(WORLD_COLLISION_BODY_SPHERE, {600, 0, 300}, 100, PLAYER | 1);
    link(enemy, WORLD_COLLISION_LIST_ENEMY_BODIES);
    link(player, WORLD_COLLISION_LIST_PLAYER_BODIES);
    pass();
    EXPECT_EQ(enemy.used(), 1);
    worldCollisionClearContacts(enemy.contacts);

    for (const bool isAskedForAnew : {false, true}) { // as the views do with all that is drawn
        // The player is moved after the new view is set, while the enemy is left as it was
        // composed under the old one. Comparing the two composed places as they stand would put
        // them far apart and lose the contact. The second round also sets the enemy's stamp to 0,
        // which must make no difference.
        setView({0, 1024, 0, 0}, {4000, 200, isAskedForAnew ? 5000 : -3000, 0});
        enemy.coord.composeStamp = isAskedForAnew ? 0 : enemy.coord.composeStamp;
        player.moveTo({600, 0, 300, 0});
        pass();
        EXPECT_EQ(enemy.used(), 1) << isAskedForAnew;
        worldCollisionClearContacts(enemy.contacts);
    }
}

TEST_F(WorldCollision, PushesOutOfWallsAndFloors) {
    constexpr SVECTOR EAST = {4096, 0, 0, 0}, WEST = {-4096, 0, 0, 0}, NORTH = {0, 0, 4096, 0};
    constexpr SVECTOR UP = {0, -4096, 0, 0};
    constexpr s32 SUPPRESSED = 6;
    struct Grid {
        s32 type, surfaceClass;
        s16 distance;
        SVECTOR normal;
    };
    // Pushes along different axes stay apart, and opposite ones subtract: 30 east and 20 west give
    // 10. Two floors of 30 and 50 give their mean, 40, in the plain pushback, but the deeper 50 by
    // type. By type, only one of two contacts of type 2 counts, and beside a wall of type 0 such a
    // contact adds nothing. A suppressed surface is still a hit, but doesn't push.
    const struct {
        std::vector<Grid> contacts;
        s32 result, x, y, z; // of the plain pushback
        s32 byTypeX, byTypeY, byTypeZ;
    } ROWS[] = {
        {{{0, 1, 30, EAST}, {0, 2, 50, NORTH}}, WORLD_COLLISION_PUSHBACK_GRID_HIT, 30, 0, 50, 30, 0, 50},
        {{{0, 1, 30, EAST}, {0, 1, 20, WEST}}, WORLD_COLLISION_PUSHBACK_OPPOSED, 10, 0, 0, 10, 0, 0},
        {{{1, 1, 30, UP}, {1, 1, 50, UP}}, WORLD_COLLISION_PUSHBACK_GRID_HIT, 0, -40, 0, 0, -50, 0},
        {{{0, SUPPRESSED, 30, EAST}}, WORLD_COLLISION_PUSHBACK_GRID_HIT, 0, 0, 0, 0, 0, 0},
        {{{2, 1, 30, EAST}, {2, 1, 20, NORTH}}, WORLD_COLLISION_PUSHBACK_GRID_HIT, 30, 0, 20, 0, 0, 20},
        {{{2, 1, 30, EAST}, {0, 1, 20, NORTH}}, WORLD_COLLISION_PUSHBACK_GRID_HIT, 30, 0, 20, 0, 0, 20},
        {{}, WORLD_COLLISION_PUSHBACK_NO_GRID_HIT, 0, 0, 0, 0, 0, 0},
    };
    gWorldCollisionSurfacePushbackSuppression[SUPPRESSED] = 1;
    for (const auto& row : ROWS) {
        WorldCollisionContact contacts[4];
        // The rows fill two contacts at most, and the fourth is changed with |= so that it keeps
        // its end mark. It has no FACE bit in its key, so the empty row must still give
        // NO_GRID_HIT.
        worldCollisionInitContacts(contacts, 4, 0);
        contacts[3].flags |= WORLD_COLLISION_CONTACT_USED; // a creature pushes in another way
        contacts[3].key = ENEMY;
        s32 expectedMask = 0;
        for (size_t i = 0; i < row.contacts.size(); i++) {
            const Grid& grid = row.contacts[i];
            contacts[i] = {.flags = WORLD_COLLISION_CONTACT_USED, .distance = grid.distance};
            contacts[i].key = WORLD_COLLISION_CONTACT_FACE | grid.type << 8 | grid.surfaceClass;
            contacts[i].response.direction = grid.normal;
            // The mask has one bit for each surface class touched: classes 1 and 2 give 6. A
            // suppressed class is in it too.
            expectedMask |= 1 << grid.surfaceClass;
        }
        const auto index = &row - ROWS;
        WorldCollisionDelta delta;
        s32 mask;
        EXPECT_EQ(worldCollisionResolvePushback(contacts, &delta, 4, &mask), row.result) << index;
        EXPECT_EQ(mask, expectedMask) << index;
        // The delta is in 16.16 fixed point, so 30 units are 30 * 0x10000. The checks by type read
        // the whole part alone.
        EXPECT_EQ(delta.fixed.vx.value, row.x * 0x10000) << index;
        EXPECT_EQ(delta.fixed.vy.value, row.y * 0x10000) << index;
        EXPECT_EQ(delta.fixed.vz.value, row.z * 0x10000) << index;
        EXPECT_EQ(worldCollisionResolveResponsePushback(contacts, &delta, 4, nullptr), row.result) << index;
        EXPECT_EQ(delta.fixed.vx.parts.whole, row.byTypeX) << index;
        EXPECT_EQ(delta.fixed.vy.parts.whole, row.byTypeY) << index;
        EXPECT_EQ(delta.fixed.vz.parts.whole, row.byTypeZ) << index;
    }
}

TEST_F(WorldCollision, FindsAndCountsContacts) {
    WorldCollisionContact contacts[3];
    worldCollisionInitContacts(contacts, 3, 0);
    // The index counts from 1, so that 0 can mean none. Key 0 asks for the first used contact,
    // whatever its key.
    EXPECT_EQ(worldCollisionFindContactIndex(contacts, 0), 0);
    Enemy enemy = {};
    EXPECT_EQ(attachmentAddTargetContact(&enemy, 5), nullptr);
    enemy.recs = contacts;
    const u8 targets = gSceneCombatState.cyTargetCount;
    for (s32 key : {ENEMY | 4, PLAYER | 4, ENEMY | 4, ENEMY | 5}) { // the last takes the place of the third
        attachmentAddTargetContact(&enemy, key);
    }
    // All four calls count as targets, including the one that found the array full and overwrote
    // the last contact.
    EXPECT_EQ(gSceneCombatState.cyTargetCount - targets, 4);
    EXPECT_EQ(worldCollisionFindContactIndex(contacts, ENEMY | 5), 3);
    EXPECT_EQ(worldCollisionFindContactIndex(contacts, 0), 1);
    EXPECT_EQ(worldCollisionCountContactsByKind(contacts, ENEMY), 2);
    contacts[2].key = ENEMY | 4;
    // The first contact has this key as well, but the later match wins: 3, not 1.
    EXPECT_EQ(worldCollisionFindContactIndex(contacts, ENEMY | 4), 3);
    worldCollisionClearContacts(contacts);
    EXPECT_EQ(worldCollisionFindContactIndex(contacts, 0), 0);
    EXPECT_EQ(contacts[2].flags, WORLD_COLLISION_CONTACT_LAST);
}

/// The view is turned; what pushes moves a root in the room.
TEST_F(WorldCollision, OverlapSeparatesInTheRoomsAxes) {
    setView({0, 1024, 0, 0}, {});
    MadeBody one(WORLD_COLLISION_BODY_SPHERE, {100, 0, 0}, 150, ENEMY | 1);
    MadeBody two(WORLD_COLLISION_BODY_SPHERE, {300, 0, 0}, 90, ENEMY | 2);
    link(one, WORLD_COLLISION_LIST_ENEMY_BODIES);
    link(two, WORLD_COLLISION_LIST_ENEMY_BODIES);
    pass();
    VECTOR place, offset;
    worldCollisionGetBodyComposedPosition(&one.body, &place);
    // The centres are 200 apart and the radii add up to 240, so one must give way by 40, away from
    // two. With the view turned, an offset left in the view's axes would not come out as a plain
    // -40 along x.
    worldCollisionCalcContactWorldOffset(&place, one.contacts, &offset);
    EXPECT_EQ(offset.vx, -40);
    EXPECT_EQ(offset.vz, 0);
}

/// As the heroine moves: she sinks a little for the pass, then what she touched puts her back.
TEST_F(WorldCollision, WalksOnTheFloorUpAStepAndStopsAtAWall) {
    // Negative y is up. The floor lies at y = 0, the step begins at x = 300 and is 80 high, and
    // the wall stands at x = 1500, facing back towards the start.
    mesh.add({-1500, 0, -1000, 0}, {3500, 0, 0, 0}, {0, 0, 3000, 0}, 1);
    mesh.add({300, -80, -1000, 0}, {2000, 0, 0, 0}, {0, 0, 3000, 0}, 2);
    mesh.add({1500, -900, -1000, 0}, {0, 0, 3000, 0}, {0, 1800, 0, 0}, 4);
    mesh.normals = {{0, -4096, 0, 0}, {0, -4096, 0, 0}, {-4096, 0, 0, 0}};
    useMesh();
    MadeBody root(WORLD_COLLISION_BODY_MOTION_SPHERE, {-900, 0, 640}, 300, PLAYER | 1);
    // The centre sits one radius above the root, so the sphere just touches the floor when the
    // root is at y = 0.
    root.body.pos = {0, -300, 0, 0};
    link(root, WORLD_COLLISION_LIST_PLAYER_BODIES,
         WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY);
    // This points into the live coordinate, so after the move below it already reads the sunken
    // place, and the push is added to that.
    s32* const place = root.coord.coord.t;
    for (s32 frame = 0; frame < 100; frame++) {
        // The camera jumps every 20 frames, so the walk must come out the same from five views.
        setView({static_cast<s16>(300 + frame / 20 * 40), static_cast<s16>(frame / 20 * 700), 0, 0},
                {-2000, 900, 4000 + frame / 20 * 300, 0});
        root.moveTo({place[0] + 50, place[1] + 128, place[2], 0});
        worldCollisionClearContacts(root.contacts);
        // The motion is along the room's x axis, given in the view's axes by the first column of
        // the composed matrix. It must be read after the view is set and the root has moved, or it
        // would belong to the frame before.
        root.motion.motionDirection = {root.coord.workm.m[0][0], root.coord.workm.m[1][0],
                                       root.coord.workm.m[2][0], 0};
        pass();
        WorldCollisionDelta delta;
        worldCollisionResolveResponsePushback(root.contacts, &delta, MadeBody::CONTACTS, nullptr);
        root.moveTo(
            {place[0] + delta.fixed.vx.parts.whole, place[1] + delta.fixed.vy.parts.whole, place[2], 0});
        // Near the edge of the step the sphere rolls over it, so any height between floor and step
        // is accepted there: 80 + 4. Elsewhere 4 units are allowed.
        EXPECT_NEAR(place[1], place[0] < 295 ? 0 : -80, place[0] < 305 && place[0] > 285 ? 84 : 4) << frame;
    }
    // The wall at 1500 less the radius of 300. A hundred steps of 50 would lead far beyond it.
    EXPECT_NEAR(place[0], 1200, 4);
    EXPECT_EQ(place[2], 640);
}

} // namespace
