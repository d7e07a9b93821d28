/*
 * Steps the flying boss and its ripple through a test room frame by frame and checks the state
 * they reach. The boss tests write modes, actions and health straight into the live creature, then
 * wait for a condition within a bounded number of frames. The ripple tests need no boss: one ticks
 * a bare struct, the other draws it from a spawned task and counts the quads that turn up in the
 * frame.
 */
#include "actors/actor_403600/flying_boss.h"
#include "actors/actor_403600/ripple.h"
#include "actors/bosses.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/heroine/player_status.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"

#include <algorithm>
#include <map>

namespace {

using namespace actor_403600;

// The helpers are static, so lambdas without captures can call them and still turn into plain
// function pointers. The boss is looked up anew on each call, which matters where a test starts
// the room again.
class FlyingBoss : public RoomTest {
protected:
    FlyingBoss() {
        placeCreature(gActor403600TaskTable);
        startRoom();
        step(2);
        order(7);
    }
    static Boss& boss() { return workOf<Boss>(creature()); }
    static void order(u16 command) {
        const ActorCommand order = {.context = {}, .command = command};
        taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order), 0);
    }
    // Fixes the geometry for an attack: the target lies 3000 away in z and 1000 in y. The action
    // is written after fightOn(), so it replaces whatever that call leaves there.
    static void attack(Action action) {
        fightOn(boss());
        flyerPlace(boss(), {ROOM_MIDDLE_X, -7000, ROOM_MIDDLE_Z + 3000});
        boss().action = action;
        boss().target = {ROOM_MIDDLE_X, -6000, ROOM_MIDDLE_Z};
        boss().chargeFrames = 40;
    }
    static bool canStrike() { return boss().strike.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED; }
    /// The least of several, since some hits are critical.
    s32 lossOfHit(bool isOpen) {
        s32 least = INT32_MAX;
        for (s32 i = 0; i != 6; i++) {
            fightOn(boss());
            boss().isOpen = isOpen;
            // The loss is taken against the health just before this hit, so what earlier rounds
            // took away doesn't count.
            const s32 before = enemy()->hp;
            hitCreature(hits::SHOT);
            step();
            least = std::min(least, before - enemy()->hp);
            step(30);
        }
        return least;
    }
};

} // namespace

/// Whatever breaks off an attack, in any of its steps: it fights on, nothing of the attack stays, and she is
/// free.
TEST_F(FlyingBoss, FightsOnWhereverItIsInterrupted) {
    leaveDrawingOut();
    const struct {
        const char* what;
        void (*begins)();
    } interruptions[] = {{"staggered", [] { damageStartEnemyStagger(enemy()); }},
                         {"stunned", [] { enemy()->reactionFlags |= ENEMY_REACTION_BUILDUP; }},
                         {"weakened", [] {
                              become(boss(), WEAKENS);
                              boss().rig.restart(CLIP_STAGGERS);
                          }}};
    // Six attacks, six steps and three interruptions give at most 108 rounds. A step that an
    // attack doesn't have is skipped, not failed.
    constexpr s32 STEPS_MAX = 6, FRAMES = 900;
    s32 interrupted = 0;
    for (const Action action : {SLAMS, FIRES, SWOOPS, SUMMONS, DRAINS, SWIPES}) {
        for (s16 step = 0; step != STEPS_MAX; step++) {
            for (const auto& [what, begins] : interruptions) {
                // Earlier rounds may have hurt her or left the boss weakened, and both would carry
                // over into this one.
                gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
                boss().weakness = NOT_WEAK;
                attack(action);
                // A change of action ends the wait too. Otherwise a step that never comes would
                // cost all 900 frames.
                const auto isThere = [=] { return boss().step == step || boss().action != action; };
                if (framesUntil(FRAMES, isThere) < 0 || boss().action != action) {
                    continue; // it has fewer, or only goes on near her
                }
                SCOPED_TRACE(std::string(what) + " in step " + std::to_string(step) + " of attack " +
                             std::to_string(action));
                interrupted++;
                // The loop variable hides the fixture's step(), hence `this->`.
                this->step(3);
                begins();
                this->step(2);
                // Shows that the interruption took hold. Without this the wait below could succeed
                // at once, with nothing broken off.
                EXPECT_NE(boss().mode, FIGHTS);
                ASSERT_GE(framesUntil(FRAMES, [] { return boss().mode == FIGHTS; }), 0);
                EXPECT_EQ(boss().action, CHOOSES);
                EXPECT_FALSE(canStrike() || boss().isDiving || boss().passesWalls || boss().isBelow);
                EXPECT_EQ(boss().distortion + boss().look, 0);
                EXPECT_GE(framesUntil(FRAMES, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }), 0);
            }
        }
    }
    // Guards against rounds being skipped unnoticed: were every step passed over by the
    // `continue`, the checks above would never run.
    EXPECT_GE(interrupted, 45);
}

// Makes the boss choose 60 times at a fixed share of its health and counts the choices. In full
// health it may only rush or drain, at half it must not summon yet, and at 30 percent summoning
// has to come up exactly 10 times.
TEST_F(FlyingBoss, DoesNothingThreeTimesRunningAndSavesTheWorst) {
    leaveDrawingOut();
    const auto choicesAt = [this](s32 percent) {
        enemy()->hp = static_cast<s16>(enemy()->hpMax * percent / 100);
        std::map<Action, s32> times;
        Action last = CHOOSES;
        for (s32 i = 0, running = 1; i != 60; i++) {
            fightOn(boss());
            flyerPlace(boss(), {8000, -7000, 6400});
            EXPECT_GE(framesUntil(300, [] { return boss().action != CHOOSES; }), 0);
            // Choices A, A, B count 1, 2, 1. The first always counts 1, because `last` starts as
            // CHOOSES, which the wait above rules out.
            running = boss().action == last ? running + 1 : 1;
            EXPECT_LE(running, 2);
            times[last = boss().action]++;
        }
        return times;
    };
    const auto whole = choicesAt(100);
    EXPECT_EQ(whole.size(), 2U);
    EXPECT_TRUE(whole.contains(RUSHES) && whole.contains(DRAINS));
    EXPECT_FALSE(choicesAt(50).contains(SUMMONS));
    const auto late = choicesAt(30);
    EXPECT_TRUE(late.contains(FIRES) && late.contains(SWOOPS));
    EXPECT_EQ(late.at(SUMMONS), 10) << "in a whole fight";
}

TEST_F(FlyingBoss, IsHurtTwiceAsMuchAfterItsDive) {
    const s32 loss = lossOfHit(false);
    // Needed for the next check to mean anything: with no loss at all, 0 would equal twice 0.
    EXPECT_GT(loss, 0);
    EXPECT_EQ(lossOfHit(true), 2 * loss);
}

// The blow of 20000 is far more than the boss has. With her health at 0 it is left with 10 and
// fights on; with her at 1 the same blow kills it.
TEST_F(FlyingBoss, OutlivesHerWhenSheHasFallen) {
    gPlayerStatus.hp = 0;
    hurtBoss(enemy(), creature(), boss(), 20000);
    EXPECT_EQ(enemy()->hp, 10);
    EXPECT_EQ(boss().mode, FIGHTS);
    gPlayerStatus.hp = 1;
    hurtBoss(enemy(), creature(), boss(), 20000);
    EXPECT_EQ(boss().mode, DIES);
}

/// Or it would stay pale and the picture white for the whole fight.
TEST_F(FlyingBoss, HasRecoveredEvenWhenThatIsBrokenOff) {
    become(boss(), WEAKENS);
    step(60);
    EXPECT_EQ(boss().weakness, IS_WEAK);
    become(boss(), RECOVERS);
    step(55);
    // The stagger has to fall while the picture is still whitened, or finding 0 afterwards would
    // prove nothing.
    EXPECT_GT(boss().whiteout, 0);
    damageStartEnemyStagger(enemy());
    step(2);
    EXPECT_EQ(boss().mode, STAGGERS);
    EXPECT_EQ(boss().weakness, NOT_WEAK);
    EXPECT_EQ(boss().whiteout, 0);
}

// The room is left and entered again after the sum changes, and the boss found there has 7500
// instead of 6000. The sum belongs to the session, so it is put back to 0 at the end.
TEST_F(FlyingBoss, TakesWhatOskvarsPartsHaveLeft) {
    EXPECT_EQ(enemy()->hpMax, 6000);
    gGameSession->bossPartsHpSum = 2000;
    startRoom(ROOM_SECOND);
    startRoom(ROOM_FIRST);
    step(2);
    EXPECT_EQ(enemy()->hpMax, 7500);
    gGameSession->bossPartsHpSum = 0;
}

namespace {

// The ripple and the number of copies are static because drawTask() is a plain task function
// without a fixture. They outlive a test, so each test assigns a fresh ripple first.
class RippleTest : public RoomTest {
protected:
    static inline Actor403600Ripple ripple;
    static inline s32 copies;
    static void drawTask(Task* task) {
        for (s32 i = 0; i != copies; i++) {
            actor403600DrawRipple(ripple, *modelObjectFrameOf(task));
        }
    }
    // Sets how often the task draws the ripple and runs one frame. The mask drops the two lowest
    // bits of the primitive code, which hold semi-transparency and raw texture, so a textured quad
    // counts with either.
    size_t drawnFor(s32 number) {
        copies = number;
        step();
        return static_cast<size_t>(std::ranges::count_if(drawn, [](const DrawnPrim& found) {
            return (reinterpret_cast<const POLY_FT4*>(found.prim)->code & 0xFC) == 0x2C;
        }));
    }
};

TaskDesc _gDraws;

} // namespace

TEST_F(RippleTest, GrowsRunsOutAndFades) {
    ripple = {.emitting = 1};
    actor403600TickRipple(ripple);
    EXPECT_EQ(ripple.strength[ripple.head], 512);
    // Ten ticks of 512 would make 5120, but the strength stops at 4096, which it reaches on the
    // eighth.
    for (s32 i = 0; i != 9; i++) {
        actor403600TickRipple(ripple);
    }
    EXPECT_EQ(ripple.strength[ripple.head], 4096);
    ripple.emitting = 0;
    // Fading by 128 from 4096, the 31st tick still stores 128 and the 32nd stores 0. That last
    // faint sample is overwritten RIPPLE_SAMPLES ticks after it was stored, so something remains
    // until tick 63.
    for (s32 i = 0; i != 31 + RIPPLE_SAMPLES; i++) {
        EXPECT_TRUE(std::ranges::any_of(ripple.strength, [](s16 strength) { return strength != 0; })) << i;
        actor403600TickRipple(ripple);
    }
    EXPECT_TRUE(std::ranges::none_of(ripple.strength, [](s16 strength) { return strength != 0; }));
}

/// There is room for so many in a frame.
TEST_F(RippleTest, ShowsSixAtOnce) {
    ripple = {.emitting = 1};
    for (s32 i = 0; i != RIPPLE_SAMPLES; i++) {
        actor403600TickRipple(ripple);
    }
    _gDraws = taskRowWithCoord(TASK_PRIORITY_PROP, drawTask);
    startRoom();
    step(2);
    // What the room draws by itself, counted before the task exists and subtracted from each later
    // count.
    const size_t without = drawnFor(0);
    Task* const task = taskSpawnFromTable(&_gDraws, 0, 0, 0);
    *modelObjectFrameOf(task) = {.parent = &gGfxViewCoord};
    modelObjectFrameOf(task)->coord = {.m = {{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}},
                                       .t = {ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z}};
    const size_t one = drawnFor(1) - without;
    EXPECT_GT(one, 20U);
    EXPECT_EQ(drawnFor(6) - without, 6 * one);
    // The seventh and eighth copies get no pieces, so the count stays that of six.
    EXPECT_EQ(drawnFor(8) - without, 6 * one);
}
