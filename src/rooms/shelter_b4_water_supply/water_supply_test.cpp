// The water supply's ways out, and a visit to the desert town by its valve.
#include "rooms/shelter_b4_water_supply/water_supply.h"

#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

#include <algorithm>

namespace {

using namespace water_supply;

// Runs the room's task by itself, so flags and messages are set by hand and nobody has to walk to
// the valve.
class WaterSupply : public RoomRulesTest {
protected:
    WaterSupply() : RoomRulesTest(shelterB4WaterSupplyRoomTask) {}

    // Sends the action straight to the task in the room's slot. The request is a local whose
    // address is passed on, so it has to be dealt with before the dispatch returns.
    static void use(u8 action, u8 argument) {
        const DirectionActionRequest request = {.actionId = action, .argument = argument};
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), DIRECTION_MESSAGE_ROOM_ACTION,
                            taskMessageWord(&request), 0);
    }
};

TEST_F(WaterSupply, SheIsAskedBeforeSheSwimsToTheUpperSewer) {
    EXPECT_EQ(tryDoor(area::ShelterB4LowerSewer), Passage{});
    // She makes the same choice both times; the order of the answers decides what it means. With
    // 10:Yes first she swims, with 12:No first she stays.
    for (const bool swims : {false, true}) {
        // Four empty entries come first because the question is caption 4, CAPTION_TO_UPPER_SEWER.
        load({{}, {}, {}, {}, {.texts = {{.text = swims ? "?\n[10:Yes][12:No]" : "?\n[12:No][10:Yes]"}}}});
        // Refused for either answer, since the departure comes from the question and not from the
        // door.
        EXPECT_EQ(tryDoor(area::ShelterB4UpperSewer), Passage{ROOM_VARIANT_TRANSITION_REFUSED});
        std::vector<s32> heard;
        // Area 0 means that she did not leave.
        EXPECT_EQ(leave(&heard).area, swims ? area::ShelterB4UpperSewer : 0);
        EXPECT_EQ(std::ranges::count(heard, 0x542E0005), swims);
    }
}

TEST_F(WaterSupply, ItsValveLeadsToTheWaterHoleOnceTheUpperSewerLetsIt) {
    // Each of these two calls has one value wrong. The map mark staying 0 shows that neither got
    // as far as the valve.
    use(ACTION_USE, VALVE + 1);
    use(ACTION_USE + 1, VALVE);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_WATER), 0);
    use(ACTION_USE, VALVE);
    EXPECT_EQ(read(), "Caption 1");
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_WATER), 2);
    EXPECT_EQ(leave().area, 0);

    // Does by hand what opening the hatch does.
    gameFlagSetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN, 1);
    // The first row has to stay first: only then is the valve unused, so only it brings caption 3.
    // The state is 1, plus 2 if changed, plus 1 without light, so light 0 and changed 1 give 4.
    const struct {
        s32 light, changed, state;
        std::string_view said;
    } rows[] = {{0, 0, 2, "Caption 3"}, {1, 0, 1, ""}, {0, 1, 4, ""}, {1, 1, 3, ""}};
    for (const auto& row : rows) {
        gameFlagSetNibble(GAME_FLAG_UNDERPASS_SWITCH_1, row.light);
        gameFlagSetNibble(GAME_FLAG_GENERAL_STORE_SWITCH, row.changed);
        use(ACTION_USE, VALVE);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_WATER_SUPPLY_VALVE_USED), 1);
        EXPECT_EQ(read(), row.said);
        const GameLocationKey there = leave();
        EXPECT_EQ(there.stage, STAGE_SALTREACH_NIGHT);
        EXPECT_EQ(there.area, area::SaltreachWaterHole);
        EXPECT_EQ(there.warp, 3);
        EXPECT_EQ(there.roomState, row.state);
    }
}

class WaterSupplyPlayed : public Guide {};

// One long visit whose steps build on each other, which is why they are asserted: if one fails,
// the rest would start from the wrong place.
TEST_F(WaterSupplyPlayed, ShePassesFromTheSewerToTheWaterHoleAndBack) {
    constexpr s32 HATCH = 2;
    ASSERT_TRUE(continueGame("the water supply"));
    ASSERT_TRUE(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) << "Darro is with her";
    constexpr s32 GALLERY = 2;
    ASSERT_TRUE(useCaption(GALLERY));
    EXPECT_TRUE(capIsBusy());
    // This spot lies in the second water surface, which spans x 4400 to 12544 and z -1900 to -100.
    ASSERT_TRUE(walkInto({.middle = {7000, -1000}, .width = 400, .depth = 400}));
    s32 ripples = 0;
    for (s32 frame = 0; frame != 100; frame++) {
        hold(PAD_UP);
        // A ripple is counted again in each frame that it lives, so the sum is not a number of
        // ripples and only its being above 0 is checked.
        ripples += effectsLiving(EffectRow::waterRippleTask);
    }
    EXPECT_GT(ripples, 0) << "she wades";

    constexpr auto DARRO_PARTS_THERE = areaChanges(STAGE_SALTREACH_NIGHT, {{area::SaltreachWaterHole, 10}});
    areaApplySavedUpdates(DARRO_PARTS_THERE); // as the reservoir does
    ASSERT_TRUE(useAction(ACTION_USE));
    ASSERT_TRUE(goOnUntil([] { return isIn(area::SaltreachDriveway); }));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PARTED), 2);
    // The valve may set this schedule on departure; by the time she reaches the driveway it has to
    // be back at 0.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE), 0);

    enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, {.view = 5, .warp = 3, .variant = 2}));
    ASSERT_TRUE(useCaption(HATCH));
    ASSERT_TRUE(goOnUntil([] { return isIn(area::ShelterB4WaterSupply); }));
    // There and back, so the question is met once from each side of the flooded passage.
    ASSERT_TRUE(goThroughDoor(area::ShelterB4UpperSewer));
    ASSERT_TRUE(goThroughDoor(area::ShelterB4WaterSupply));
}

} // namespace
