/*
 * Raises mounts through shootingGalleryTargetsRaise in a simulated room and steps it frame by
 * frame, checking what the mount and its child board have come to. The fixture keeps the mount
 * raised last and finds the board, its state and its collision body through it afresh at each
 * call, so a test has to raise first and step before it asks. Hits are written straight into the
 * board's contacts, and the next step acts on them.
 */
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/memory/random.h"
#include "shared/kit/others.h"
#include "stages/meridane/actors/shooting_gallery_targets/boards.h"

#include <algorithm>

namespace {

using namespace shooting_gallery_targets;

constexpr s32 SOUND_FALLS = 0x51140011;

class Boards : public RoomTest {
protected:
    Boards() {
        startRoom();
        placePlayer(ROOM_WEST + 300, ROOM_MIDDLE_Z, 1024);
        step();
    }
    void raise(const MountOrder& order, const VECTOR3& place = {2000, 0, ROOM_MIDDLE_Z}) {
        // The order goes through word(), so its packing is tested as well. A failed ASSERT ends
        // only this helper, not the test that called it.
        mMount = creatureKeep(enemyOf(shootingGalleryTargetsRaise(order.word(), place)));
        ASSERT_TRUE(mMount.enemy);
    }
    /// Null when it has gone.
    Mount* mount() const {
        // The work is there only once the mount's spawn state has run, so this is null right after
        // raise() as well.
        const Enemy* const enemy = creatureIfAlive(mMount);
        return enemy && enemy->task->work ? &workOf<Mount>(enemy->task) : nullptr;
    }
    Enemy* board() const {
        const Enemy* const enemy = creatureIfAlive(mMount);
        return enemy && enemy->task->firstChild ? enemyOf(enemy->task->firstChild) : nullptr;
    }
    bool is(BoardState state) const { return mount() && mount()->board == state; }
    s32 framesUntilItIs(BoardState state, s32 most = 120) {
        return framesUntil(most, [&] { return is(state); });
    }
    s32 framesUntilItHasGone(s32 most = 400) {
        return framesUntil(most, [&] { return !creatureIfAlive(mMount); });
    }
    // Needs a living board. Step afterwards, or the board has not read the contact yet.
    void hit(s32 key) const {
        WorldCollisionContact* const contacts = board()->recs;
        ASSERT_TRUE(contacts);
        contacts[0].flags = WORLD_COLLISION_CONTACT_USED;
        contacts[0].key = key;
    }
    bool canBeHit() const {
        const WorldCollisionBody* body = gWorldCollisionEnemyBodyListHead;
        // A body is recognised by the coordinate it hangs on; having none at all counts as not to
        // be hit.
        while (body && body->coord != &rootOf(board()->task)) {
            body = body->next;
        }
        return body && body->flags & WORLD_COLLISION_BODY_PAIR_ENABLED;
    }

private:
    KeptCreature mMount = {};
};

} // namespace

TEST_F(Boards, RiseStandForAWhileAndGo) {
    raise({.kind = 3, .holdSeconds = 2});
    step(3);
    ASSERT_TRUE(board());
    EXPECT_FALSE(canBeHit());
    EXPECT_TRUE(board()->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE);
    // The mount alone takes 13 frames to grow and 3 to settle, a few of them spent in step(3);
    // only then may the board rise.
    const s32 rises = framesUntilItIs(BOARD_STANDS);
    EXPECT_GT(rises, 25);
    EXPECT_TRUE(canBeHit());
    EXPECT_EQ(board()->hp, 12);
    const s32 leaves = framesUntilItIs(BOARD_LEAVES);
    // 2 seconds at 30 frames are 60; the rest is for mount and board to notice each other's state.
    EXPECT_GE(leaves, 60);
    EXPECT_LE(leaves, 63);
    EXPECT_FALSE(canBeHit());
    EXPECT_GT(framesUntilItHasGone(), 20);
    EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
}

TEST_F(Boards, RockWhenTheyAreHitAndFallAtLast) {
    raise({.kind = 1}); // a bear: it stays until it falls
    ASSERT_GT(framesUntilItIs(BOARD_STANDS), 0);
    // Ten seconds: with holdSeconds 0 the mount's timer never runs, so it does not send the board
    // away.
    step(300);
    ASSERT_TRUE(is(BOARD_STANDS));
    hit(hits::GRAZE);
    step();
    const s16 hp = board()->hp;
    EXPECT_LT(hp, 24);
    EXPECT_GT(hp, 0);
    s16 farthest = 0;
    for (s32 frame = 0; frame < 6; frame++) {
        step();
        farthest = std::max(farthest, rootOf(board()->task).coord.m[2][1]);
    }
    // This entry is the sine of the lean, with 4096 as 1: 40 is about half a degree, and the 90
    // below a little over one.
    EXPECT_GT(farthest, 40) << "it leans back";
    step(10);
    EXPECT_LT(std::abs(rootOf(board()->task).coord.m[2][1]), 90) << "and stands again";

    hit(hits::SHOT);
    step();
    EXPECT_EQ(board()->hp, 0);
    EXPECT_TRUE(is(BOARD_LEAVES));
    EXPECT_EQ(framesUntil(3, [this] { return std::ranges::count(soundsStarted, SOUND_FALLS) != 0; }), 1);
    EXPECT_EQ(rootOf(board()->task).parent, &gGfxViewCoord) << "off its mount";
    EXPECT_GT(framesUntilItHasGone(60), 10);
}

TEST_F(Boards, HangFromTheCeilingAndFaceHer) {
    raise({.kind = 10, .behaviour = MOUNT_HANGING, .holdSeconds = 3}, {2000, HANGING_MOUNT_Y, ROOM_MIDDLE_Z});
    ASSERT_GT(framesUntilItIs(BOARD_STANDS), 0);
    const MATRIX board = inRoom(rootOf(this->board()->task));
    EXPECT_GT(board.t[1], HANGING_MOUNT_Y + 300) << "below the ceiling";
    // The limit is not near -4096 because a mount at its full height is scaled to 4000.
    EXPECT_LT(board.m[1][1], -3900) << "head down";
    EXPECT_LT(board.m[0][2], -3900) << "its front looks west";
}

TEST_F(Boards, TravelAndStopAtTheNextCorner) {
    raise({.kind = 3, .path = 13}, {2000, 0, 0}); // to x 1500, then to 4500
    ASSERT_GT(framesUntilItIs(BOARD_STANDS), 0);
    const MATRIX& place = rootOf(board()->task->parent).coord;
    EXPECT_GE(framesUntil(40, [&] { return place.t[0] == 1500; }), 10);
    EXPECT_EQ(place.t[2], 0);
    hit(hits::SHOT);
    step(30);
    ASSERT_TRUE(mount());
    // It leaves only at a corner, and the leg from 1500 to 4500 is still under way.
    EXPECT_EQ(mount()->step, MOUNT_TRAVELS) << "without its board, but not at a corner yet";
    EXPECT_GT(framesUntilItHasGone(100), 20);
}

/// Neither keeps a course waiting.
TEST_F(Boards, DontComeWhereTheyCant) {
    // The first number past the table, whose last path is 61.
    raise({.kind = 3, .path = 62});
    step(2);
    EXPECT_FALSE(mount());
    // 500 units from where the mount comes up, well within the 1024 it keeps clear.
    placePlayer(1500, ROOM_MIDDLE_Z);
    raise({.kind = 3});
    step(2);
    EXPECT_FALSE(mount()) << "in her way";
    raise({.kind = 3, .comesAnywhere = true});
    step(2);
    ASSERT_TRUE(mount());
    // Without a child the mount ends at once; sinking would have taken it 13 frames.
    enemyDestroy(board(), board()->task);
    EXPECT_LE(framesUntilItHasGone(), 3) << "its board has gone";
}

/// The random numbers that replays count: one as it begins, three as it falls.
TEST_F(Boards, DrawTheirNumbersInOrder) {
    const auto numbersSince = [](u32 from) {
        // Rewinds the generator and draws until it is back at the present state, so counting
        // leaves it as it was. The limit of 100 stops a search that would not meet it.
        const u32 now = std::exchange(gRandomLcgState, from);
        s32 count = 0;
        for (; gRandomLcgState != now && count < 100; count++) {
            randomNext();
        }
        return count;
    };
    u32 before = gRandomLcgState;
    raise({.kind = 3});
    ASSERT_GT(framesUntilItIs(BOARD_STANDS), 0);
    EXPECT_EQ(numbersSince(before), 1);
    before = gRandomLcgState;
    hit(hits::SHOT);
    step(8);
    EXPECT_EQ(numbersSince(before), 4) << "one for the damage";
}

TEST_F(Boards, MayBeForShow) {
    raise({.kind = 13, .behaviour = MOUNT_FIXED});
    step(3);
    ASSERT_TRUE(board());
    EXPECT_FALSE(canBeHit());
    // A fixed mount starts at full height, so there is no rise to wait for.
    EXPECT_GT(rootOf(board()->task).coord.m[1][1], 4000) << "it stands at once";
    EXPECT_GT(framesUntilItHasGone(60), 15);
}

TEST_F(Boards, FireAtHerUntilTheyFall) {
    raise({.kind = 3, .attacks = true});
    ASSERT_GT(framesUntilItIs(BOARD_STANDS), 0);
    EXPECT_GE(framesUntil(230, [] { return gPlayerStatus.hp < 100; }), 200);
    EXPECT_EQ(gPlayerStatus.hp, 90);
    gPlayerStatus.hp = 10;
    // As many frames as the first shot was allowed to take.
    step(230);
    EXPECT_EQ(gPlayerStatus.hp, 10) << "never the last ones";
}
