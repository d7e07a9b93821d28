/*
 * Checks the room's rules without playing it: which variant a door leads to, and what becomes of
 * the radio state and the card when she leaves. Each test sets the flags by hand, tries a door or
 * an action on the room's task, and reads the flags back.
 */
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

constexpr u16 PROMENADE = 11, ROOF_GARDEN = 13;
constexpr s32 CARD_KEY = 19;

class Sanctuary : public RoomRulesTest {
protected:
    Sanctuary() : RoomRulesTest(meridaneSanctuaryRoomTask) {
        // Saved and running location are set alike, so it does not matter which of them a rule
        // reads.
        gMcSaveData[0].state.location =
            gGameSession->location = {.area = area::MeridaneSanctuary, .stage = STAGE_MERIDANE, .warp = 1};
        areaSetCurrentObjectState(CARD_KEY, AREA_OBJECT_PRESENT);
    }
};

TEST_F(Sanctuary, WhoGoesBackBeforeTheRadioNeverGetsTheCard) {
    struct Case {
        u16 area;
        s32 bridge, radio;
        s32 roomState, radioAfter, card;
    };
    // The order counts: the last case takes the card, and nothing in the loop puts it back. Only
    // leaving for the promenade with bridge 2 and radio 0 takes it and sets the radio to 2; with
    // radio 1 both stay as they are.
    for (const Case& door : {
             Case{ROOF_GARDEN, 2, 0, 1, 0, AREA_OBJECT_PRESENT},
             Case{PROMENADE, 2, 1, 2, 1, AREA_OBJECT_PRESENT},
             Case{PROMENADE, 0, 1, 1, 1, AREA_OBJECT_PRESENT},
             Case{PROMENADE, 2, 0, 2, 2, AREA_OBJECT_TAKEN},
         }) {
        SCOPED_TRACE("to area " + std::to_string(door.area) + ", radio " + std::to_string(door.radio));
        gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, door.bridge);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, door.radio);
        EXPECT_EQ(tryDoor(door.area), (Passage{ROOM_VARIANT_TRANSITION_DIRECT, door.roomState}));
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE), door.radioAfter);
        EXPECT_EQ(areaGetCurrentObjectState(CARD_KEY), door.card);
    }
}

TEST_F(Sanctuary, TheRadioCallsNobodyWhoHasMissedIt) {
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, 2);
    act(1);
    // Area 0 means that no way out was requested.
    EXPECT_EQ(leave().area, 0);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE), 2);
}

} // namespace
