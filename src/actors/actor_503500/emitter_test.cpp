/*
 * Checks the boss's emitters from outside, frame by frame: the tests order attacks, kill parts or
 * plant contacts, then count the attack tasks, states and effects that follow. They work on the
 * live torso and the global combat state through the OskvarsParts fixture, so what one round of a
 * loop leaves behind can show in the next. A chain base and the yellow emitter need openBase and
 * exposeYellow first, before they take an attack order.
 */
#include "actors/actor_503500/emitter.h"

#include "actors/actor_503500/emitter_kind.h"
#include "actors/actor_503500/flash.h"
#include "actors/actor_503500/parts_fixture.h"
#include "actors/actor_503500/shot.h"

#include <algorithm>

namespace {

using namespace actor_503500;

class OskvarsEmitters : public OskvarsParts {
protected:
    // Fits only slots whose task keeps an Emitter as its work, and the slot must be filled:
    // part(slot) is dereferenced.
    static Emitter& emitter(Slot slot) { return workOf<Emitter>(part(slot)->task); }
    /// Without chains the base lies open.
    void openBase(Slot base) {
        const bool isOnLeft = isLeft(base);
        taskKill(part(isOnLeft ? SLOT_LARGE_CHAIN_LEFT : SLOT_LARGE_CHAIN_RIGHT)->task);
        step(2);
        ASSERT_EQ(emitter(base).state, EMITTER_RESTS);
    }
    /// As the torso does it once the pink one is gone.
    void exposeYellow() {
        // A failed ASSERT leaves just this helper; the test that called it goes on.
        ASSERT_TRUE(spawnPart(SLOT_YELLOW_FLASH_EMITTER));
        order(SLOT_YELLOW_FLASH_EMITTER, ORDER_BECOME_TARGET);
        step(2);
        ASSERT_FALSE(torso()->isBusy[SLOT_YELLOW_FLASH_EMITTER]);
    }
};

/// From each side, and whether it ends or is broken off, nothing stays behind.
TEST_F(OskvarsEmitters, EachAttackThrowsWhatItShouldAndEnds) {
    // The counts follow from the throwing code: a bearing of 1024 lies in both ranges of the right
    // shoulder, 2040 on the left is past 1324 and so only from behind, and the belly has six
    // entries in its fan.
    constexpr struct {
        Slot slot;
        TaskFunc attack;
        s32 bearing, count;
    } ROWS[] = {
        {SLOT_CHAIN_BASE_LEFT, lingeringShotTask, -1700, 1}, // while it lies open
        {SLOT_LARGE_ORB_EMITTER_RIGHT, lingeringShotTask, 0, 1},
        {SLOT_LARGE_ORB_EMITTER_RIGHT, lingeringShotTask, 1024, 2}, // from before the shoulder and behind it
        {SLOT_LARGE_ORB_EMITTER_LEFT, lingeringShotTask, -1024, 2},
        {SLOT_LARGE_ORB_EMITTER_LEFT, lingeringShotTask, 2040, 1},
        {SLOT_SMALL_ORB_EMITTER, ballisticShotTask, 0, 6},
        {SLOT_PINK_FLASH_EMITTER, pinkFlashTask, 0, 2},
        {SLOT_YELLOW_FLASH_EMITTER, yellowFlashTask, 0, 1},
    };
    openBase(SLOT_CHAIN_BASE_LEFT);
    exposeYellow();
    for (const auto& row : ROWS) {
        SCOPED_TRACE(testing::Message() << "slot " << row.slot << " at " << row.bearing);
        turnAway(row.bearing);
        const auto isBusy = [&] { return torso()->isBusy[row.slot]; };
        order(row.slot);
        EXPECT_EQ(spawnedWhile(row.attack, 900, isBusy), row.count);
        EXPECT_FALSE(isBusy());
        // The thrown shots outlive the attack, so they have to be gone before the effects are
        // expected at zero.
        EXPECT_GE(framesUntil(400, [&] { return tasksRunning(row.attack) == 0; }), 0);
        EXPECT_EQ(shownEffects(), 0);

        order(row.slot);
        step(2);
        // This makes isInterrupted() true, as the loss of a real part would.
        torso()->enter(LOST_A_PART, true);
        step(2);
        EXPECT_FALSE(isBusy()) << "the torso flinches";
        hold();
        // 160 frames are more than the 128 counts a large orb waits and the 71 of the fan, so a
        // throw that was only delayed would show.
        EXPECT_EQ(spawnedWhile(row.attack, 160, [] { return true; }), 0);
    }
}

/// It pays, the torso flinches, and nobody can hit it twice.
TEST_F(OskvarsEmitters, EachDiesWhereItHangs) {
    exposeYellow();
    openBase(SLOT_CHAIN_BASE_RIGHT);
    for (const Slot slot : {SLOT_LARGE_ORB_EMITTER_RIGHT, SLOT_LARGE_ORB_EMITTER_LEFT, SLOT_REAR_PART,
                            SLOT_CHAIN_BASE_RIGHT, SLOT_SMALL_ORB_EMITTER, SLOT_YELLOW_FLASH_EMITTER}) {
        SCOPED_TRACE(slot);
        // Kept from before the kill: the slot is empty two frames later, while the task burns on
        // for 30 or more.
        const Task* const task = part(slot)->task;
        const s32 exp = gSceneCombatState.expReward;
        kill(slot);
        step(2);
        EXPECT_TRUE(isSlotEmpty(slot));
        EXPECT_EQ(torso()->state, LOST_A_PART);
        EXPECT_EQ(gSceneCombatState.expReward - exp, PARAMS[slot].exp);
        EXPECT_GT(shownEffects(), 0);
        const s32 frames = framesUntil(60, [&] { return !isThere(task); });
        EXPECT_GE(frames, 30);
        EXPECT_EQ(shownEffects(), 0);
        hold();
    }
    EXPECT_EQ(torso()->rearScale.vz, 1988);
}

/// What was behind it can be hit when the torso says so.
TEST_F(OskvarsEmitters, ThePinkOneFallsAndBaresTheYellowOne) {
    const Task* const mask = part(SLOT_PINK_FLASH_EMITTER)->task;
    kill(SLOT_PINK_FLASH_EMITTER);
    step();
    // The step above ran IS_HIT. HANGS takes one frame and TIPS 31, which makes 32.
    EXPECT_EQ(framesUntil(60, [] { return !isSlotEmpty(SLOT_YELLOW_FLASH_EMITTER); }), 32);
    EXPECT_EQ(rootOf(mask).parent, &gGfxViewCoord);
    const s32 height = rootOf(mask).coord.t[1];
    step(2);
    const WorldCollisionBody& flesh = emitter(SLOT_YELLOW_FLASH_EMITTER).body.body;
    EXPECT_FALSE(flesh.flags & WORLD_COLLISION_BODY_PAIR_ENABLED);
    hold();
    order(SLOT_YELLOW_FLASH_EMITTER, ORDER_BECOME_TARGET);
    step();
    EXPECT_TRUE(flesh.flags & WORLD_COLLISION_BODY_PAIR_ENABLED);
    step(40);
    // y grows downward, so the larger value means that it fell.
    EXPECT_GT(rootOf(mask).coord.t[1], height + 300);
    EXPECT_TRUE(mask->extra.tmd->flags & TMD_SEMI_TRANSPARENT);

    // A menu hides it, but not for good.
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_HIDDEN;
    step();
    EXPECT_TRUE(mask->extra.tmd->flags & TMD_HIDDEN);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    step();
    EXPECT_FALSE(mask->extra.tmd->flags & TMD_HIDDEN);
    EXPECT_GE(framesUntil(60, [&] { return !isThere(mask); }), 10);
    EXPECT_EQ(shownEffects(), 0);
}

/// She has twenty seconds. Then thin chains grow from it, the weaker the more she has hurt it.
TEST_F(OskvarsEmitters, AChainBaseLiesOpenForAWhile) {
    openBase(SLOT_CHAIN_BASE_LEFT);
    part(SLOT_CHAIN_BASE_LEFT)->hp = 403;
    EXPECT_NEAR(framesUntil(700, [] { return !isSlotEmpty(SLOT_LUNGING_CHAIN_LEFT_2); }), 600, 3);
    EXPECT_EQ(part(SLOT_LUNGING_CHAIN_LEFT_1)->hp, 80);
    EXPECT_EQ(emitter(SLOT_CHAIN_BASE_LEFT).state, EMITTER_IS_COVERED);
    EXPECT_TRUE(torso()->isBusy[SLOT_CHAIN_BASE_LEFT]);
    taskKill(part(SLOT_LUNGING_CHAIN_LEFT_1)->task);
    step(3);
    EXPECT_EQ(emitter(SLOT_CHAIN_BASE_LEFT).state, EMITTER_IS_COVERED) << "one is still there";
}

/// Two contacts of one attack hurt once, also right in the middle of it.
TEST_F(OskvarsEmitters, AnAttackCountsOnceAFrame) {
    const Slot slot = SLOT_SMALL_ORB_EMITTER;
    const s32 key = attackOfWhich([](s32 each) { return !damageGetPlayerAttackHitCooldown(each); });
    constexpr s16 MUCH = 30000, TRIES = 12; // some hits are critical
    s16 costs[2] = {MUCH, MUCH};
    for (s32 i = 0; i != 2 * TRIES; i++) {
        const s32 contacts = 1 + i % 2;
        part(slot)->hp = MUCH;
        // Without this an earlier try could shield the later ones.
        emitter(slot).hits.cooldown = 0;
        for (s32 number = 0; number != contacts; number++) {
            WorldCollisionContact& contact = part(slot)->recs[number];
            const s32* const t = rootOf(part(slot)->task).workm.t;
            contact.flags |= WORLD_COLLISION_CONTACT_USED;
            contact.key = key;
            contact.point = shortVector(t[0], t[1], t[2]);
        }
        step();
        s16& least = costs[contacts - 1];
        least = std::min(least, static_cast<s16>(MUCH - part(slot)->hp));
    }
    EXPECT_GT(costs[0], 0);
    // Taking the least of twelve tries keeps critical hits out. If one contact costs 100, two
    // counted ones would cost about 200, beyond the 150 allowed.
    EXPECT_LT(costs[1], costs[0] * 3 / 2);
}

} // namespace
