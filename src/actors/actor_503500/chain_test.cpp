/*
 * Runs Oskvar's chains in a test room and checks their attacks, splitting, growth and deaths by
 * counting frames and reading hit points and busy flags. The torso is held, so the tests act in
 * its place: they write orders into a part's task, set the bearing by hand and mark a contact
 * record to fake a hit, and the next steps let the chains answer through their usual code. Thin
 * chains aren't there at first; a test has to spawn one and let it grow up before it can be
 * ordered to lunge.
 */
#include "actors/actor_503500/chain.h"

#include "actors/actor_503500/chain_links.h"
#include "actors/actor_503500/shot.h"
#include "actors/actor_503500/torso.h"
#include "actors/bosses.h"
#include "gameplay/areas/room_fixture.h"
#include "main/tasks/task.h"
#include "shared/kit/joints.h"

#include <algorithm>

namespace {

using namespace actor_503500;

constexpr s32 STAGGERS = 0x2012B; // attacks of hers
constexpr s32 POISONS = 0x20108, GRAZES = 0x20101;

/// The torso is held still at the test room's west wall, and gives no orders of its own.
class OskvarsChains : public RoomTest {
protected:
    OskvarsChains() {
        // The order matters: the torso needs a few frames to exist before it can be held, and the
        // longer run after that lets the parts settle in its new place.
        placeCreature(gActor503500EnemyTaskDescs, {.y = 1000});
        startRoom();
        step(2);
        holdTorso();
        step(60);
    }
    // Called again after a chain has died, since the torso's flinch takes it out of the held
    // state.
    static void holdTorso() {
        torso()->enter(IS_HELD, true);
        GfxCoord& root = rootOf(torsoTask());
        root.coord.t[0] = ROOM_WEST + 300; // else it goes where its chamber is
        root.coord.t[2] = ROOM_MIDDLE_Z;
        // The translation was changed behind the coordinate's back, so the stamp is cleared to
        // have its matrix composed anew.
        root.composeStamp = 0;
    }

    static Enemy* part(Slot slot) { return torso()->parts[slot]; }
    static Chain& chain(Slot slot) { return workOf<Chain>(part(slot)->task); }
    // Makes the part's record look like a contact that has just happened. Nothing comes of it
    // until the next step.
    static void hit(Slot slot, s32 key) {
        part(slot)->recs->flags |= WORLD_COLLISION_CONTACT_USED;
        part(slot)->recs->key = key;
    }
    // Stands in for the torso, so the order and the busy flag go together. The chain drops the
    // flag when it is done, and that is what the loops below wait for.
    static void order(Slot slot) {
        part(slot)->task->killCountdown = ORDER_ATTACK;
        setBusy(slot, true);
    }
    /// Until the chain is done; gives how many orbs it has thrown.
    s32 shotsOf(Slot slot) {
        // An orb stays in the task list for many frames. Remembering the last one seen keeps it
        // from being counted on each of them.
        const Task* last = nullptr;
        s32 shots = 0;
        // The limit keeps a chain that never finishes from hanging the test.
        for (s32 frame = 0; frame < 300 && torso()->isBusy[slot]; frame++) {
            step();
            for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
                if (task->callback == ballisticShotTask && task != last) {
                    last = task;
                    shots++;
                }
            }
        }
        return shots;
    }
    /// As a large chain does it that has split, with so much left; grown up.
    void unfold(Slot slot) {
        // Hit points and order have to be there before the first step, because the chain's
        // spawning reads both.
        spawnPart(slot)->hp = 50;
        part(slot)->task->killCountdown = ORDER_BECOME_TARGET;
        step();
        // Unfolding adds 16 a frame up to 4096, so it takes about 256 frames; fewer than 250 would
        // mean that the chain skipped its growth.
        ASSERT_GE(framesUntil(300, [&] { return chain(slot).state == CHAIN_IDLES; }), 250);
    }
};

/// How far a link's shape reaches back to the one before.
s32 _reachesBack(const Task* task, s32 link) {
    const TmdSource& source = *task->extra.tmd->source;
    s32 first = 0;
    // The vertices lie part after part, so the counts of the earlier parts add up to where this
    // one's begin.
    for (s32 part = 0; part != link; part++) {
        first += static_cast<s32>(source.partVertexCounts[part]);
    }
    const SVECTOR* const from = source.verts + first;
    // Back is towards negative z, so the lowest z, negated, is the reach: a lowest vertex at -200
    // gives 200.
    return -std::min_element(from, from + source.partVertexCounts[link],
                             [](const SVECTOR& a, const SVECTOR& b) { return a.vz < b.vz; })
                ->vz;
}

// An ASSERT in here leaves only this function. The test itself goes on and is still marked as
// failed.
void _expectNoGaps(const Task* task) {
    for (s32 link = 1; link != LINKS; link++) {
        constexpr s32 BONE = 150; // half of the one before
        // The joints may lie apart as far as the later link's shape reaches back plus half a bone
        // of the earlier one; beyond that a hole would show.
        const s32 gap = distanceBetween(jointPlace(partOf(task, link - 1)), jointPlace(partOf(task, link)));
        ASSERT_LE(gap, _reachesBack(task, link) + BONE) << "before link " << link;
    }
}

} // namespace

TEST_F(OskvarsChains, ALargeOneThrowsAnOrbDownOnWhoeverStandsBesideIt) {
    placePlayer(2500, -500);
    order(SLOT_LARGE_CHAIN_RIGHT);
    for (s32 frame = 0; frame != 60; frame++) {
        step();
        _expectNoGaps(part(SLOT_LARGE_CHAIN_RIGHT)->task);
    }
    // Taken before the count, as the orb may already land while shotsOf still waits for the chain.
    const s32 hp = gPlayerStatus.hp;
    EXPECT_EQ(shotsOf(SLOT_LARGE_CHAIN_RIGHT), 1);
    EXPECT_GE(framesUntil(90, [&] { return gPlayerStatus.hp < hp; }), 0);

    // A hit that makes it stagger breaks it off.
    order(SLOT_LARGE_CHAIN_RIGHT);
    // Early enough that the orb hasn't left yet, so a broken attack has to show none at all.
    step(5);
    hit(SLOT_LARGE_CHAIN_RIGHT, STAGGERS);
    EXPECT_EQ(shotsOf(SLOT_LARGE_CHAIN_RIGHT), 0);
}

/// Poison that still works in it doesn't call it back, to split a second time.
TEST_F(OskvarsChains, HalfDeadALargeOneSplitsOnce) {
    for (const bool isPoisoned : {false, true}) {
        const Slot whole = isPoisoned ? SLOT_LARGE_CHAIN_LEFT : SLOT_LARGE_CHAIN_RIGHT;
        const Slot first = isPoisoned ? SLOT_LUNGING_CHAIN_LEFT_1 : SLOT_LUNGING_CHAIN_RIGHT_1;
        const Slot second = isPoisoned ? SLOT_LUNGING_CHAIN_LEFT_2 : SLOT_LUNGING_CHAIN_RIGHT_2;
        // 241 / 2 is 120, which is what each half must have when nothing else wears the chain
        // down. Poison goes on taking some until the split, so there anything from 40 to 120 will
        // do.
        part(whole)->hp = 241;
        if (isPoisoned) {
            hit(whole, POISONS);
        }
        const s32 split = framesUntil(400, [&] { return isSlotEmpty(whole); });
        EXPECT_GE(split, 128);
        EXPECT_LE(split, 170);
        ASSERT_TRUE(part(first) && part(second));
        EXPECT_EQ(part(first)->hp, part(second)->hp);
        EXPECT_LE(part(first)->hp, 120);
        EXPECT_GE(part(first)->hp, isPoisoned ? 40 : 120);
        // A little more than the 256 frames that unfolding takes.
        step(260);
        EXPECT_EQ(chain(first).state, CHAIN_IDLES);
        EXPECT_EQ(chain(second).state, CHAIN_IDLES);
        _expectNoGaps(part(first)->task);
    }
}

/// It droops, comes off, sinks and burns. The torso flinches, unless it changes its phase or is beaten.
TEST_F(OskvarsChains, OneThatDiesComesOffAndBurns) {
    // This slot is empty at the start, unlike that of the large chain.
    unfold(SLOT_LUNGING_CHAIN_LEFT_1);
    for (const Slot slot : {SLOT_LARGE_CHAIN_RIGHT, SLOT_LUNGING_CHAIN_LEFT_1}) {
        // Kept from before the death: the slot is emptied at once, while the task lives on to
        // droop and burn.
        const Task* const task = part(slot)->task;
        part(slot)->hp = 1;
        hit(slot, STAGGERS);
        step(2);
        EXPECT_TRUE(isSlotEmpty(slot));
        holdTorso();
        // Looks for the address in the list and never reads through it, because the task may be
        // gone by then.
        const auto isThere = [&] {
            const Task* other = gTaskDefaultList.next;
            while (other && other != task) {
                other = other->node.next;
            }
            return other;
        };
        // It hangs from the torso until it comes off; then its root belongs to the view itself. At
        // least 30 frames of drooping come before that.
        EXPECT_GE(framesUntil(400, [&] { return rootOf(task).parent == &gGfxViewCoord; }), 30);
        const s32 burnt = framesUntil(600, [&] { return !isThere(); });
        EXPECT_GE(burnt, 40);
    }
}

/// A chain base has it grow, and has given it what it has left.
TEST_F(OskvarsChains, AThinOneGrowsOutOfItsRoot) {
    constexpr Slot SLOT = SLOT_LUNGING_CHAIN_RIGHT_2;
    spawnPart(SLOT)->hp = 3;
    part(SLOT)->task->killCountdown = ORDER_REGROW;
    step(2);
    // From root to tip. It starts near nothing because a regrowing chain has its links all lying
    // on its root.
    const auto length = [] {
        return distanceBetween(jointPlace(rootOf(part(SLOT)->task)),
                               jointPlace(partOf(part(SLOT)->task, TIP)));
    };
    EXPECT_LT(length(), 200);
    // Not to be targeted before it is grown.
    EXPECT_FALSE(part(SLOT)->node.state.parts.onList);
    // Regrowing adds 32 a frame, and 4096 / 32 is 128.
    EXPECT_NEAR(framesUntil(200, [] { return chain(SLOT).state == CHAIN_IDLES; }), 128, 4);
    EXPECT_GT(length(), 1500);
    EXPECT_EQ(part(SLOT)->hp, 3);
    EXPECT_TRUE(part(SLOT)->node.state.parts.onList);

    // Any hit breaks off its lunge.
    torso()->bearing = 2000;
    // Its 3 points might not outlast the hit, and this is about the lunge, not about dying.
    part(SLOT)->hp = 100;
    order(SLOT);
    step(5);
    EXPECT_EQ(chain(SLOT).state, CHAIN_ATTACKS);
    hit(SLOT, GRAZES);
    step();
    EXPECT_EQ(chain(SLOT).state, CHAIN_IDLES);
}

TEST_F(OskvarsChains, AThinOneStrikesWhereSheStoodAndOnce) {
    const Slot slot = SLOT_LUNGING_CHAIN_RIGHT_1;
    unfold(slot);
    for (const bool stays : {true, false}) {
        placePlayer(1690, -940);
        // The held torso doesn't follow the player, so the bearing is set to suit the outer
        // chain's 1001 to 1699.
        torso()->bearing = 1300;
        gPlayerStatus.hp = 100;
        order(slot);
        // Step 2 is the throw. From there on neither her bearing nor the time calls the lunge off.
        ASSERT_GE(framesUntil(200, [&] { return chain(slot).step >= 2; }), 10);
        if (!stays) {
            // The chain has aimed already, so it must come down where she was and miss.
            placePlayer(-1500, 2000);
        }
        while (torso()->isBusy[slot]) {
            step();
            _expectNoGaps(part(slot)->task);
        }
        EXPECT_EQ(gPlayerStatus.hp < 100, stays);
        // A single strike takes no more than 40, so falling below 60 would need a second one.
        EXPECT_GE(gPlayerStatus.hp, 60) << "more than once";
    }
}

/// Those of a side share what lies beside and behind the torso. One that is alone has it all.
TEST_F(OskvarsChains, AThinOneLeavesTheRestToItsPartner) {
    // The bearings sit on both sides of each limit. Left chains see theirs mirrored, -1001 as
    // 1001; for the second right one -1901 wraps to 2195, just inside, and -1900 to 2196, just
    // outside.
    constexpr struct {
        Slot slot;
        s16 bearing;
        bool withPartner, alone;
    } ROWS[] = {
        {SLOT_LUNGING_CHAIN_RIGHT_1, 1000, false, false}, {SLOT_LUNGING_CHAIN_RIGHT_1, 1699, true, true},
        {SLOT_LUNGING_CHAIN_RIGHT_1, 1700, false, true},  {SLOT_LUNGING_CHAIN_RIGHT_2, 1700, true, true},
        {SLOT_LUNGING_CHAIN_RIGHT_2, -1901, true, true},  {SLOT_LUNGING_CHAIN_RIGHT_2, -1900, false, false},
        {SLOT_LUNGING_CHAIN_LEFT_1, -1700, true, true},   {SLOT_LUNGING_CHAIN_LEFT_1, -1699, false, true},
        {SLOT_LUNGING_CHAIN_LEFT_2, -1001, true, true},   {SLOT_LUNGING_CHAIN_LEFT_2, -1000, false, false},
    };
    // Relies on the thin chains having the last slots.
    for (s32 slot = SLOT_LUNGING_CHAIN_RIGHT_1; slot != SLOTS; slot++) {
        unfold(static_cast<Slot>(slot));
    }
    for (const auto& row : ROWS) {
        // Counted from the first thin slot, flipping the lowest bit swaps 0 with 1 and 2 with 3,
        // the two of each side.
        const s32 partner = ((row.slot - SLOT_LUNGING_CHAIN_RIGHT_1) ^ 1) + SLOT_LUNGING_CHAIN_RIGHT_1;
        Enemy* const other = torso()->parts[partner];
        for (const bool isAlone : {false, true}) {
            // Only the torso's entry is taken away, which is enough for the chain to think itself
            // alone. The partner lives on and is put back after the row.
            torso()->parts[partner] = isAlone ? nullptr : other;
            torso()->bearing = row.bearing;
            order(row.slot);
            // Long enough for the order to be taken and for a lunge out of reach to be given up,
            // which drops the busy flag.
            step(3);
            EXPECT_EQ(torso()->isBusy[row.slot], isAlone ? row.alone : row.withPartner)
                << row.slot << " at " << row.bearing << (isAlone ? " alone" : "");
            // Ends a lunge that was accepted, so that the next try starts from idling.
            chainBecome(part(row.slot)->task, chain(row.slot), CHAIN_IDLES);
            step();
        }
        torso()->parts[partner] = other;
    }
}
