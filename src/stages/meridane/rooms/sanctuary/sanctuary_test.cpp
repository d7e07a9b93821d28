#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/rooms.h"

namespace {

constexpr u16 PROMENADE = 11, ROOF_GARDEN = 13;
constexpr s32 FLAG_BRIDGE = 2, FLAG_RADIO = 7, CARD_KEY = 19;

class Sanctuary : public RoomRulesTest {
protected:
    Sanctuary() : RoomRulesTest(meridaneSanctuaryRoomTask) {
        gMcSaveData[0].state.location = gGameSession->location = {.area = 12, .stage = 1, .warp = 1};
        areaSetCurrentObjectState(CARD_KEY, AREA_OBJECT_PRESENT);
    }
};

TEST_F(Sanctuary, WhoGoesBackBeforeTheRadioNeverGetsTheCard) {
    struct Case {
        u16 area;
        s32 bridge, radio;
        s32 roomState, radioAfter, card;
    };
    for (const Case& door : {
             Case{ROOF_GARDEN, 2, 0, 1, 0, AREA_OBJECT_PRESENT},
             Case{PROMENADE, 2, 1, 2, 1, AREA_OBJECT_PRESENT},
             Case{PROMENADE, 0, 1, 1, 1, AREA_OBJECT_PRESENT},
             Case{PROMENADE, 2, 0, 2, 2, AREA_OBJECT_TAKEN},
         }) {
        SCOPED_TRACE("to area " + std::to_string(door.area) + ", radio " + std::to_string(door.radio));
        gameFlagSetNibble(FLAG_BRIDGE, door.bridge);
        gameFlagSetNibble(FLAG_RADIO, door.radio);
        EXPECT_EQ(tryDoor(door.area), (Passage{ROOM_VARIANT_TRANSITION_DIRECT, door.roomState}));
        EXPECT_EQ(gameFlagGetNibble(FLAG_RADIO), door.radioAfter);
        EXPECT_EQ(areaGetCurrentObjectState(CARD_KEY), door.card);
    }
}

TEST_F(Sanctuary, TheRadioCallsNobodyWhoHasMissedIt) {
    gameFlagSetNibble(FLAG_RADIO, 2);
    act(1);
    EXPECT_EQ(leave().area, 0);
    EXPECT_EQ(gameFlagGetNibble(FLAG_RADIO), 2);
}

} // namespace
