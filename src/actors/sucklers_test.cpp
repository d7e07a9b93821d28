// The bone and the blood suckler: how they notice the heroine, hold her, and burst.
#include "actors/actor_04000/actor_04000.h"
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task_fixture.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <functional>

namespace {

using namespace suckler;
using actor_04000::BloodState;

// The tests take it that she enters the room with these hit points: BurstsNearHerAndSetsOffOthers
// compares against it without setting it first.
constexpr s32 HP = 100;

// Both kinds of suckler are driven the same way here. Creatures are placed before begin(), which
// starts the room around them; then a test either walks her into range with meets() or forces a
// state with become(), and lets frames pass with step(). Results are read straight from the
// creature's work, its root coordinate and the shared battle state.
class SucklerRoom : public RoomTest {
protected:
    void begin() {
        // Two starts in a row, so a test that calls begin() for each of its rows goes by way of
        // ROOM_SECOND before every one of them.
        startRoom(ROOM_SECOND);
        startRoom();
        // She waits in the corner opposite the bone suckler's usual place, so nothing notices her
        // before a test calls meets(). 2048 is half of the 4096 units in a full turn.
        placePlayer(ROOM_EAST - 300, ROOM_NORTH - 300, 2048);
        step(3);
    }
    static SucklerWork& suckler(s32 number = 0) { return workOf<SucklerWork>(creature(number)); }
    static GfxCoord& root(s32 number = 0) { return rootOf(creature(number)); }
    // Gives the number of frames it took, or -1 if the state did not come within `most` frames.
    // That is why callers compare with 0, or with a larger number when it must not come too soon.
    static s32 framesUntilIt(SucklerRoom& room, s16 state, s32 most = 400, s32 number = 0) {
        return room.framesUntil(most, [=] { return suckler(number).state == state; });
    }
    /// So far ahead of it.
    void meets(s32 distance, s32 number = 0) {
        // She is put on the line it is looking along and turned half a turn, so that the two face
        // each other. rsin and rcos give 4096 for 1.0, and the shift by 12 takes that out again:
        // at yaw 1024 and distance 900, x grows by 4096 * 900 >> 12 = 900 and z stays. It works
        // from where the creature is now, so it has to be called again after the creature moves.
        const s32 yaw = headingOf(root(number).coord);
        placePlayer(root(number).coord.t[0] + (rsin(yaw) * distance >> 12),
                    root(number).coord.t[2] + (rcos(yaw) * distance >> 12), yaw + 2048);
    }
    static s32 tell(s32 message, TaskMessageWord what = 0) {
        return taskMessageDispatch(creature(), message, what, 0);
    }
    // The order lives on the stack and travels as a pointer, so that pointer is good only until
    // tell() returns. Tests may check the new state right after it, without a step.
    static void command(u16 room, u16 number) {
        const ActorCommand order = {.context = {.key = room}, .command = number};
        tell(ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order));
    }
};

class BoneSuckler : public SucklerRoom {
protected:
    void place(u8 variant, s16 x = ROOM_WEST + 800, s16 z = ROOM_SOUTH + 800) {
        placeCreature(&gActor101200BoneSucklerTaskDesc, {.variant = variant, .x = x, .z = z});
    }
};

} // namespace

TEST_F(BoneSuckler, WakesWithinTwoThousandUnits) {
    place(1);
    begin();
    EXPECT_EQ(suckler().state, SUCKLER_SLEEPS);
    // 2040 and 1999 lie on either side of the limit. The first must leave it asleep even after two
    // frames, the second must wake it in one.
    meets(2040);
    step(2);
    EXPECT_EQ(suckler().state, SUCKLER_SLEEPS);
    EXPECT_FALSE(sceneIsBattleActive());
    meets(1999);
    step();
    EXPECT_EQ(suckler().state, SUCKLER_ROUSES);
    EXPECT_TRUE(sceneIsBattleActive());
    // Rousing has to take at least five frames. The -1 of a state that never comes fails this
    // check as well.
    EXPECT_GE(framesUntilIt(*this, SUCKLER_PATROLS), 5);
    EXPECT_GE(framesUntilIt(*this, SUCKLER_CHASES), 0);
}

/// After 21 frames near her. Its blow hurts her once, and its wave sets off the other one.
TEST_F(BoneSuckler, BurstsNearHerAndSetsOffOthers) {
    place(0);
    // 600 units east of the first one, near enough for the wave of its burst.
    place(0, ROOM_WEST + 1400);
    begin();
    suckler(1).become(SUCKLER_SETTLES);
    suckler().become(SUCKLER_CHASES);
    step();
    // It walks towards her in every step, so she is set back to 900 each frame. The loop makes 20
    // frames near her, in which it must go on chasing; the step after the loop is the 21st and
    // makes it swell.
    meets(900);
    for (s32 frame = 0; frame < 20; frame++) {
        meets(900);
        step();
    }
    EXPECT_EQ(suckler().state, SUCKLER_CHASES);
    meets(900);
    step();
    EXPECT_EQ(suckler().state, SUCKLER_SWELLS);
    // Brought closer while it swells, so that the blow is sure to reach her.
    meets(600);
    EXPECT_EQ(gPlayerStatus.hp, HP);
    EXPECT_EQ(framesUntil(60, [] { return gPlayerStatus.hp < HP; }), SUCKLER_GOES_OFF + 4);
    // Kept to show at the end that neither the rest of this burst nor the other one's takes
    // anything more from her.
    const s16 hp = gPlayerStatus.hp;
    EXPECT_GE(framesUntilIt(*this, SUCKLER_DIES, 6, 1), 0) << "the other one";
    // Out of reach before the second burst, which would otherwise spoil the comparison of her hit
    // points.
    placePlayer(ROOM_EAST - 300, ROOM_NORTH - 300);
    EXPECT_GE(framesUntil(90, [] { return gSceneCombatState.battleRefs == 0; }), 30);
    // Two creatures at 6 each; StaysAwayOnceItHasBurst shows the 6 for a single one.
    EXPECT_EQ(gSceneCombatState.expReward, 12);
    EXPECT_EQ(gPlayerStatus.hp, hp);
}

/// Hidden in the middle of its burst it pays, and never comes back.
TEST_F(BoneSuckler, StaysAwayOnceItHasBurst) {
    constexpr u16 MOTEL_ROOM = 0x0B02;
    place(0);
    begin();
    // Number 0 hides it but leaves its battle reference standing, and number 3 brings it back as a
    // chaser. This is the hiding from which it may return, unlike the one after its death below.
    command(MOTEL_ROOM, 0);
    step(2);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1) << "it waits";
    command(MOTEL_ROOM, 3);
    EXPECT_EQ(suckler().state, SUCKLER_CHASES);
    step();
    hitCreature(hits::SHOT);
    hitCreature(hits::SHOT);
    step(5);
    EXPECT_EQ(suckler().state, SUCKLER_DIES);
    // Asking for the model to be drawn must not pull it out of its death. Only the 0 that follows
    // cuts the burst short, and one frame later its battle reference is gone.
    tell(ACTOR_MESSAGE_SET_MODEL_DRAW, 1);
    EXPECT_EQ(suckler().state, SUCKLER_DIES);
    tell(ACTOR_MESSAGE_SET_MODEL_DRAW, 0);
    step();
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    // Each way of showing it again is tried, together with the command that worked before the
    // burst. A creature that came back could pay a second time, and the reward would pass 6.
    for (const u32 mode : {1u, 0u, 3u}) {
        tell(ACTOR_MESSAGE_SET_MODEL_DRAW, mode);
        command(MOTEL_ROOM, 3);
        step(3);
        EXPECT_EQ(suckler().state, SUCKLER_IS_HIDDEN);
        EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    }
    EXPECT_EQ(gSceneCombatState.expReward, 6) << "once";
}

// --- The blood suckler

namespace {

class BloodSuckler : public SucklerRoom {
protected:
    // Creature 0 exists before the body of any test runs, so a test that needs more of them counts
    // on from 1.
    BloodSuckler() {
        placeCreature(&gActor104000BloodSucklerTaskDesc, {.x = ROOM_MIDDLE_X, .z = ROOM_MIDDLE_Z});
    }

    // The same creature as suckler(), seen through the type that also has the hold and the count
    // of missed lunges.
    static actor_04000::Work& blood() { return workOf<actor_04000::Work>(creature()); }
    /// From the left or from the right.
    bool latches(s32 herYaw = 1024) {
        // Every call starts the room anew, so it can be used once per row whatever the row before
        // did to the creature.
        begin();
        suckler().become(SUCKLER_CHASES);
        step();
        meets(560);
        // meets() has turned her to face it; here she keeps her place and only her heading
        // changes. 1024 and 3072 are half a turn apart, so the two values offer it opposite sides.
        placePlayer(playerActorPlace().vx, playerActorPlace().vz, herYaw);
        return framesUntilIt(*this, actor_04000::DRINKS, 20) >= 0;
    }
    static bool isFree() { return actor().mode != GAME_ACTOR_MODE_SCRIPTED; }
};

} // namespace

TEST_F(BloodSuckler, DrinksAtHerSide) {
    for (const s32 yaw : {1024, 3072}) {
        SCOPED_TRACE(yaw);
        ASSERT_TRUE(latches(yaw));
        // Read after it has latched on, so that only what is lost during the next 12 frames
        // counts.
        const s16 hp = gPlayerStatus.hp;
        step(12);
        EXPECT_LT(gPlayerStatus.hp, hp);
        EXPECT_FALSE(isFree());
        const VECTOR3 body = jointPlace(partOf(creature(), SUCKLER_TRUNK)), her = playerActorPlace();
        EXPECT_LT(std::abs(body.vx - her.vx) + std::abs(body.vz - her.vz), 420) << "it hangs on her";
    }
}

/// Whatever ends the hold: she can walk, the battle ends, and she can be held again.
TEST_F(BloodSuckler, LetsHerGoHoweverItEnds) {
    // Each row ends the hold in its own way and gives the time she may need to get free. A 0
    // stands for ways that must work at once, without any clip being played out first.
    const struct {
        const char* what;
        std::function<void()> happens;
        s32 frames; // at most, until she is free
    } ROWS[] = {
        {"she presses buttons", [this] { struggle(12); }, 40},
        {"time", [] {}, 41 + SUCKLER_GOES_OFF + 2},
        {"her clip ends", [] { blood().hold.play(blood().hold.clip.source.sets, 2); }, 25},
        {"it is shot", [] { hitCreature(hits::SHOT); }, 3},
        {"a script hides it", [] { tell(ACTOR_MESSAGE_SET_MODEL_DRAW, 0); }, 0},
        {"a command", [] { command(0x1203, 0); }, 0},
        {"it is removed",
         [] {
             taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_EXIT_PLACED_ACTORS, 0,
                                 0);
         },
         0},
    };
    for (const auto& [what, happens, frames] : ROWS) {
        SCOPED_TRACE(what);
        ASSERT_TRUE(latches());
        // Filled up for every row, since the drinking in one row would otherwise count towards the
        // check that she survives the next.
        gPlayerStatus.hp = HP;
        step(3);
        ASSERT_FALSE(isFree());
        happens();
        EXPECT_GE(framesUntil(frames + 1, isFree), 0);
        // Here -1 is the wanted answer: in 150 frames she is not seized again.
        EXPECT_EQ(framesUntil(150, [] { return !isFree(); }), -1) << "for good";
        const VECTOR3 from = playerActorPlace();
        gGameSession->padHeld = PAD_UP;
        step(20);
        // Let go before the next row, or she would walk during its latches().
        gGameSession->padHeld = 0;
        EXPECT_GT(distanceBetween(from, playerActorPlace()), 50) << "she walks";
        EXPECT_GT(gPlayerStatus.hp, 0);
    }
}

TEST_F(BloodSuckler, BurstsAfterFourMisses) {
    begin();
    suckler().become(SUCKLER_CHASES);
    step();
    s32 misses = 0;
    for (s32 frame = 0; frame < 2000 && suckler().state != SUCKLER_SWELLS; frame++) {
        // She leaps aside whenever it lunges.
        const bool isLunging = suckler().state == actor_04000::LUNGES;
        // 550 is close enough to tempt it, and 900 is beyond the reach of the lunge. Moving her
        // only during the lunge makes every one of them miss.
        meets(isLunging ? 900 : 550);
        misses += suckler().state == actor_04000::RECOVERS && suckler().isNew;
        step();
    }
    EXPECT_EQ(suckler().state, SUCKLER_SWELLS);
    EXPECT_EQ(blood().missedLunges, 4);
}

TEST_F(BloodSuckler, ComesFromTheCeilingTwoAtATime) {
    for (s32 number = 1; number < 4; number++) {
        placeCreature(&gActor104000BloodSucklerTaskDesc, {.x = ROOM_MIDDLE_X, .z = ROOM_MIDDLE_Z});
    }
    begin();
    taskSpawnFromTable(&gActor04000HangingPoolTaskDesc, 0, 0, nullptr);
    step(3);
    for (s32 number = 0; number < 4; number++) {
        EXPECT_EQ(suckler(number).state, actor_04000::HANGS);
        // Up is negative here: the floor is 0, so it hangs 3000 units above it.
        EXPECT_EQ(root(number).coord.t[1], -3000);
        // The matrix holds 4096 for 1.0, so this entry is near -4096 when it is upside down and
        // near 4096 when upright. The limit of 4000 leaves room for a slight tilt.
        EXPECT_LT(root(number).coord.m[1][1], -4000) << "upside down";
        EXPECT_TRUE(enemy(number)->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE);
    }
    // RUNNING comes last on purpose: the rest of the test needs them moving.
    for (const SceneCombatActorControl control : {SCENE_COMBAT_ACTORS_HIDDEN, SCENE_COMBAT_ACTORS_RUNNING}) {
        gSceneCombatState.actorControl = control;
        step();
        EXPECT_EQ(creature()->extra.tmd->flags & TMD_HIDDEN,
                  control == SCENE_COMBAT_ACTORS_HIDDEN ? TMD_HIDDEN : 0);
    }
    gMcSaveData[0].state.location.view = 5;
    placePlayer(300, -900); // hooks 1, 0, 2, 3 lie ever nearer
    step(3);
    EXPECT_TRUE(sceneIsBattleActive());
    // One bit for each creature that no longer hangs. Numbers 0 and 1 give 1 | 2 = 0b0011. A dead
    // one keeps its bit, because it does not hang any more either.
    const auto dropped = [] {
        s32 count = 0;
        for (s32 number = 0; number < 4; number++) {
            count |= (suckler(number).state != actor_04000::HANGS) << number;
        }
        return count;
    };
    EXPECT_EQ(dropped(), 0b0011);
    EXPECT_GE(framesUntilIt(*this, SUCKLER_ROUSES, 80), 50);
    EXPECT_EQ(root().coord.t[1], 0);
    EXPECT_GT(root().coord.m[1][1], 4000) << "on its feet";
    // Hitting one of the two on the floor makes room for number 2, while number 3 has to go on
    // waiting.
    hitCreature(hits::SHOT);
    step(3);
    EXPECT_EQ(dropped(), 0b0111) << "the next one";
}

/// The drop-in of the town's scenes ends on the floor, ready to fight.
TEST_F(BloodSuckler, LeapsDownInScenes) {
    constexpr u16 SALOON = 0x1203, STORE = 0x0302;
    // Both values are made s16 so that the braces form a list of one type.
    for (const s16 state : {s16{actor_04000::FALLS_IN}, s16{actor_04000::LEAPS_IN}}) {
        SCOPED_TRACE(state);
        begin();
        // Lifted off the floor by hand, because the scene that would do it does not run here.
        root().coord.t[1] = -900;
        suckler().become(state);
        EXPECT_GE(framesUntilIt(*this, SUCKLER_CHASES, 200), 40);
        EXPECT_EQ(root().coord.t[1], 0);
        EXPECT_FALSE(suckler().isAirborne);
    }
    begin();
    command(SALOON, 1);
    step(2);
    // Addresses are compared, not positions: during the scene its hit body hangs on the view, and
    // once it patrols it must be back on the head.
    EXPECT_EQ(suckler().hit.body.coord, &gGfxViewCoord) << "it is hit wherever it flings itself";
    EXPECT_TRUE(sceneIsBattleActive());
    command(STORE, 0);
    step(2);
    EXPECT_EQ(suckler().state, SUCKLER_PATROLS) << "the battle is on";
    step();
    EXPECT_EQ(suckler().hit.body.coord, &partOf(creature(), SUCKLER_HEAD));
}
