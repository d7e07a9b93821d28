// The power plants as they are played: first the life support, then the generator, and what changes outside.
#include "gameplay/areas/area.h"
#include "gameplay/areas/saved_slots.h"
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "rooms/verdance_power_plants/plants_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"

namespace {

// Each TEST_P here runs twice, because the bool goes into the fixture's skips in the constructor:
// once with the scenes watched and once with them skipped, and both runs must end with the same
// flags and variants. These tests continue a saved game, break a plant through the base fixture,
// and then look up the other areas in their saved slots without going there. The last test puts
// her straight into a plant in a chosen variant and counts the creatures.
class PowerPlants : public PlantBreaker, public testing::WithParamInterface<bool> {
protected:
    PowerPlants() { skips = GetParam(); }

    static s32 variantOf(s32 stage, u8 area) { return areaSavedSlot(stage, area)->variant; }
};

TEST_P(PowerPlants, TheFirstOpensTheNorth) {
    ASSERT_TRUE(continueGame("the first power plant"));
    hold(0, 10);         // the room begins
    sceneEngageBattle(); // as when she aims at something
    EXPECT_FALSE(sceneIsBattleActive()) << "she hasn't seen it yet";
    breakPlant1();
    for (const s32 flag : {GAME_FLAG_POWER_PLANT_1_CLEARED, GAME_FLAG_NORTH_PROMENADE_FOREST_OPEN}) {
        EXPECT_EQ(gameFlagGetNibble(flag), 1);
    }
    EXPECT_EQ(variantOf(STAGE_VERDANCE, area::VerdanceSavannaZone), 2);
    EXPECT_EQ(variantOf(STAGE_VERDANCE, area::VerdanceSouthPromenade), 4);
    // Out and in again, so that the check for enemies is made on a new visit and not in the room
    // where the fight has just ended.
    ASSERT_TRUE(goThroughDoor(area::VerdanceShrine));
    ASSERT_TRUE(goThroughDoor(area::VerdancePowerPlant1));
    EXPECT_FALSE(nearestEnemy());
}

TEST_P(PowerPlants, TheSecondLetsTheLastLiftGoDown) {
    ASSERT_TRUE(continueGame("the substation"));
    ASSERT_TRUE(goThroughDoor(area::VerdancePowerPlant2));
    breakPlant2();
    for (const s32 flag : {GAME_FLAG_POWER_PLANT_2_CLEARED, GAME_FLAG_YREL_ACCESS_TUNNEL_ELEVATOR_ENABLED}) {
        EXPECT_EQ(gameFlagGetNibble(flag), 1);
    }
    EXPECT_EQ(objectiveNow(), OBJECTIVE_POWER_PLANT_2_CLEARED);
    EXPECT_EQ(variantOf(STAGE_VERDANCE, area::VerdanceYrelAccessTunnel), 11);
    EXPECT_EQ(variantOf(STAGE_VERDANCE, area::VerdanceIsland), 2);
    EXPECT_EQ(variantOf(STAGE_SHELTER, area::ShelterB1ControlRoom), 11);
}

class EmptyPowerPlants : public PlayerTest {};

TEST_F(EmptyPowerPlants, AreNotEmptyForLong) {
    constexpr struct {
        area::Area area;
        u8 variant;
        s32 creatures;
    } ROWS[] = {{area::VerdancePowerPlant1, 2, 2},
                {area::VerdancePowerPlant1, 11, 1},
                {area::VerdancePowerPlant2, 11, 1},
                {area::VerdancePowerPlant2, 17, 1}};
    ASSERT_TRUE(continueGame("the substation"));
    // Set once before the loop, so it holds for all four rows, those of the first plant too.
    gameFlagSetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED, 1);
    for (const auto& [area, variant, creatures] : ROWS) {
        SCOPED_TRACE(testing::Message() << "area " << s32{area} << ", variant " << s32{variant});
        // A failed arrival ends the whole test, while a wrong count below is noted and the next
        // row still runs.
        ASSERT_TRUE(arrive(placeIn(STAGE_VERDANCE, area, {.view = 2, .variant = variant})));
        hold(0, 60);
        EXPECT_EQ(enemies().size(), static_cast<size_t>(creatures));
    }
}

// Without these names the two runs would be told apart only by number.
INSTANTIATE_TEST_SUITE_P(All, PowerPlants, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});

} // namespace
