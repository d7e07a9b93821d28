// The range for gluttons and divers, each in a room of its own.
#include "actors/actor_206100/sea_diver.h"
#include "actors/range_visit_fixture.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "shared/creatures/glutton/glutton_states.h"
#include "shared/kit/creature.h"
#include "stages/shelter/shelter_areas.h"

namespace {

class RangeOfGluttons : public RangeVisit {
protected:
    /// Whom they have drawn into their mouth is dead.
    static void letGo(Task* task) {
        // Given to both gluttons as tell. Going back to CHOOSES lets it attack again, so that one
        // catch doesn't end the measuring.
        auto& it = workOf<glutton::Work>(task);
        if (it.state == glutton::HOLDS_HER) {
            glutton::letHerGo(it);
            glutton::becomeAnew(it, glutton::CHOOSES);
        }
    }
};

class RangeOfDivers : public RangeVisit {
protected:
    // Found among the enemies by its 2000 hit points at most, and null as long as it isn't there.
    // SeaDiver also passes this as the creature to be watched.
    static Task* seaDiver() {
        constexpr u16 HIT_POINTS = 2000;
        for (const Enemy* const enemy : enemies()) {
            if (enemy->hpMax == HIT_POINTS) {
                return enemy->task;
            }
        }
        return nullptr;
    }
    /// It comes itself when those that it has sent are dead.
    static bool killSmallOnes() {
        for (Enemy* const enemy : enemies()) {
            // Sets all but the sea diver to 0 hit points; those with 1 or less are left as they
            // are.
            enemy->hp = enemy->task != seaDiver() && enemy->hp > 1 ? s16{0} : enemy->hp;
        }
        // The condition for holdUntil(): true once the sea diver is there and fights, not merely
        // when the others are dead.
        return seaDiver() && seaDiver()->state == actor_206100::FIGHTS;
    }
};

} // namespace

TEST_F(RangeOfGluttons, DumpingHole) {
    begin(placeIn(STAGE_SHELTER, area::ShelterB3DumpingHole, {.view = 24, .warp = 3, .variant = 10}));
    ActorCommand fights = {.context = {}, .command = 5};
    // The command's context names the place, the stage in byte 0 and the area in byte 1; both must
    // be those of begin() above.
    fights.context.bytes[0] = STAGE_SHELTER;
    fights.context.bytes[1] = area::ShelterB3DumpingHole;
    sceneCommandActors(fights);
    hold(0, 3);
    // The swipe switches no blow on for the range to see, so it is listed as a grab, here and in
    // the incinerator.
    measure({.name = "HoleGlutton",
             .posts = {{8000, -6000}, {8700, -6000}, {10500, -6000}, {12000, -6000}, {15000, -6000}},
             .grabs = {"GluttonSwipe"},
             .tell = letGo});
}

TEST_F(RangeOfGluttons, Incinerator) {
    begin(placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator, {.view = 2, .warp = 3, .variant = 10}));
    measure({.name = "IncineratorGlutton",
             .posts = {{14000, -4400}, {14000, -6000}, {14000, -8500}},
             .grabs = {"GluttonSwipe"},
             .tell = letGo});
}

TEST_F(RangeOfDivers, Diver) {
    begin(placeIn(STAGE_SHELTER, area::ShelterB2MainCorridor, {.view = 2}));
    // No grabs: the diver is judged by its blows, from three posts 3000 apart.
    measure({.name = "Diver", .posts = {{0, -10000}, {0, -7000}, {0, -4000}}});
}

TEST_F(RangeOfDivers, SeaDiver) {
    constexpr s32 ABOVE_POOL = 4000;
    ASSERT_TRUE(continueGame("the submarine gallery"));
    // Set before the wait and taken back after measure(), so that it holds for both.
    countsSummoned = true;
    ASSERT_TRUE(holdUntil(0, killSmallOnes, 2000));
    // The posts lie around the origin at about the same distance: 2120 on both axes makes 2998,
    // beside the 3000 of the others. All are at the height of ABOVE_POOL.
    measure({.name = "SeaDiver",
             .posts = {{0, 3000, ABOVE_POOL},
                       {2120, 2120, ABOVE_POOL},
                       {3000, 0, ABOVE_POOL},
                       {0, -3000, ABOVE_POOL},
                       {-3000, 0, ABOVE_POOL}},
             .creature = seaDiver});
    countsSummoned = false;
}
