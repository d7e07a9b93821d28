// The dumping hole's glutton as she meets it: won from its saved game, lost, and each thing that it does.
#include "actors/actor_403200/hole_glutton.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "shared/creatures/glutton/glutton_fighter_fixture.h"
#include "shared/scene/heroine.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

namespace {

using namespace glutton;

// Holds what the tests below share. begin() puts her in the hole and starts the fight by a
// command; placeHer() moves her along x, and hasHer() and isFree() ask whether anything has a grip
// on her. The tests then force a state with becomeAnew() or wait for one, and let frames pass
// until the glutton's work or her health shows the outcome.
class HoleGlutton : public GluttonFighter {
protected:
    /// The fight alone, without its scenes.
    void begin() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB3DumpingHole, {.view = 24, .warp = 3, .variant = 10}));
        // The command goes to actors that are there, so the glutton must exist before it is told
        // anything.
        ASSERT_TRUE(holdUntil(0, [] { return it() != nullptr; }));
        tell(5);
        hold(0, 3);
    }
    static void tell(u16 command) {
        ActorCommand order = {.context = {}, .command = command};
        order.context.bytes[0] = STAGE_SHELTER;
        order.context.bytes[1] = area::ShelterB3DumpingHole;
        sceneCommandActors(order);
    }
    static void placeHer(s32 x) {
        // Only x is free: z stays at -6000, and she is turned by 3072 of 4096, three quarters of a
        // turn.
        const ActorTransform there = {{x, 0, -6000, 0}, {0, 3072, 0, 0}};
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &there);
    }
    static void heal() { gPlayerStatus.hp = gPlayerStatus.hpMax; }
    static bool hasHer() { return work().hold.isOn; }
    // A lump clears isInSlime before its own hold on her ends, so her mode is asked as well.
    static bool isFree() {
        return !hasHer() && !work().isInSlime && actor().mode != GAME_ACTOR_MODE_SCRIPTED;
    }
};

TEST_F(HoleGlutton, IsBeatenOnceAndForAll) {
    ASSERT_TRUE(continueGame("the dumping hole's glutton"));
    goTo(14300, -6000);
    hold(0, 60);
    press(PAD_START);
    ASSERT_TRUE(holdUntil(0, isInBattle));
    // Taken once the battle is on and before it is won, so that the difference is what the fight
    // itself pays.
    const s32 expBefore = gPlayerStatus.exp;
    ASSERT_TRUE(beatsGlutton(3));

    const auto isOpen = [] { return gameFlagGetNibble(GAME_FLAG_DUMPING_HOLE_EXIT_OPEN) == 1 && mayWalk(); };
    EXPECT_TRUE(pressUntil(PAD_CROSS, isOpen));
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    ASSERT_TRUE(holdUntil(0, [&] { return gPlayerStatus.exp > expBefore; }));
    hold(0, 60);
    for (const u16 button : {PAD_CROSS, PAD_CROSS, PAD_CIRCLE, PAD_CIRCLE, PAD_CIRCLE, PAD_CIRCLE}) {
        press(button); // she reads what it has brought, and leaves it
        hold(0, 40);
    }
    EXPECT_GE(gPlayerStatus.exp, expBefore + 500);
    EXPECT_LT(gPlayerStatus.exp, expBefore + 1000) << "it pays once, beside its chasers";
    EXPECT_TRUE(goTo(18700, -5950));
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return isAt(area::ShelterB3GarbageIncinerator); }));
    EXPECT_TRUE(pressUntil(PAD_START, isInBattle)) << "its brother comes at once";
    ASSERT_TRUE(it());
    EXPECT_GT(enemy().hp, 0);
    const s32 x = rootOf(it()).coord.t[0];
    EXPECT_TRUE(holdUntil(0, [x] { return rootOf(it()).coord.t[0] > x + 1000; }));
    press(PAD_CIRCLE); // she lowers her weapon
    EXPECT_TRUE(goTo(14000, -2500)) << "she can run from it";
}

/// She comes out of the first breath alive where the scene leaves her, but not out of the next one.
TEST_F(HoleGlutton, SwallowsWhoStandsStill) {
    begin();
    placeHer(10510);
    ASSERT_TRUE(holdUntil(0, [] { return work().state == BREATHES; }));
    ASSERT_TRUE(holdUntil(0, [] { return work().state != BREATHES; }));
    EXPECT_FALSE(hasHer());
    ASSERT_TRUE(holdUntil(
        0,
        [] {
            // Healed until it has her, so that no other blow ends the wait; from then on her
            // health is left alone, and can run out.
            gPlayerStatus.hp = hasHer() ? gPlayerStatus.hp : gPlayerStatus.hpMax;
            return hasHer();
        },
        1500));
    EXPECT_TRUE(holdUntil(0, [] { return gPlayerStatus.hp <= 0; }));
}

TEST_F(HoleGlutton, LetsHerGoWhateverItDoesMeanwhile) {
    begin();
    for (const State next : {SWIPES, DRAWS_BACK, CALLS}) {
        SCOPED_TRACE(static_cast<s32>(next));
        heal();
        placeHer(8700);
        becomeAnew(work(), SWIPES);
        ASSERT_TRUE(holdUntil(0, hasHer));
        EXPECT_LT(gPlayerStatus.hp, gPlayerStatus.hpMax);
        // SWIPES runs its course undisturbed; the other two states break in while it has hold of
        // her.
        if (next != SWIPES) {
            becomeAnew(work(), next);
        }
        EXPECT_TRUE(holdUntil(0, isFree, 300));
        EXPECT_GT(gPlayerStatus.hp, 0);
    }
}

TEST_F(HoleGlutton, ItsSlimeHoldsHerUntilSheHasPressedEnough) {
    begin();
    struct Case {
        bool presses;
        s32 from, to; // frames
    };
    // A lump catches her at its frame 7 and lets go at 201, thus after 194 frames, or sooner after
    // 40 presses. At two frames a press that makes 80.
    for (const Case& c : {Case{false, 195, 205}, Case{true, 75, 90}}) {
        SCOPED_TRACE(c.presses);
        placeHer(11000);
        becomeAnew(work(), SPITS);
        ASSERT_TRUE(holdUntil(0, [] {
            heal();
            return work().isInSlime;
        }));
        const s32 begun = framesPlayed;
        // A press counts anew only once the button was up, hence one hold with it and one without.
        // The limit of 400 ends the loop if she never gets out.
        while (work().isInSlime && framesPlayed - begun < 400) {
            hold(c.presses ? PAD_CROSS : 0);
            hold(0);
        }
        EXPECT_GE(framesPlayed - begun, c.from);
        EXPECT_LE(framesPlayed - begun, c.to);
        EXPECT_TRUE(holdUntil(0, isFree));
    }
}

/// Those that it calls are drawn into its mouth, and it feeds on them.
TEST_F(HoleGlutton, FeedsOnThoseThatItCalls) {
    begin();
    placeHer(13000);
    enemy().hp = 2000;
    becomeAnew(work(), CALLS);
    ASSERT_TRUE(holdUntil(0, [] { return countCalled(work()) == 2; }));

    enemy().hp = 0;
    hold(0, 50);
    EXPECT_EQ(enemy().hp, 1) << "while they live, it does";
    EXPECT_FALSE(work().isOver);

    enemy().hp = 2000;
    EXPECT_TRUE(holdUntil(
        0,
        [] {
            heal();
            return enemy().hp > 2000;
        },
        1500));
    // It started from 2000, so a remainder would mean that it heals by something other than whole
    // hundreds.
    EXPECT_EQ(enemy().hp % 100, 0);
    EXPECT_TRUE(holdUntil(
        0, [] { return countCalled(work()) < 2; }, 60));

    for (const KeptCreature& called : work().called) {
        if (Enemy* const chaser = creatureIfAlive(called)) {
            chaser->hp = 0;
        }
    }
    // Its health is set to 0 again each frame, since it goes back to 1 for as long as one of the
    // called still lives.
    EXPECT_TRUE(holdUntil(0, [] {
        enemy().hp = 0;
        heal();
        return work().isOver;
    }));
}

} // namespace
