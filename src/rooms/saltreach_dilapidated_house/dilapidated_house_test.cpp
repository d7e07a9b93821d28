/*
 * Checks how the house answers at its doors by day: who gets through, to which room state, and
 * which caption is read on refusal. The fixture runs the room's own task in this area; each test
 * sets flags or the battle phase, tries a door and compares the answer. The combat state is
 * global, so it is cleared when a test is done.
 */
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

class HouseByDay : public RoomRulesTest {
protected:
    HouseByDay() : RoomRulesTest(saltreachDilapidatedHouseRoomTask) {
        gGameSession->location = {.area = area::SaltreachDilapidatedHouse, .stage = STAGE_SALTREACH};
    }
    ~HouseByDay() override { gSceneCombatState = {}; }
};

TEST_F(HouseByDay, ItsDoors) {
    constexpr Passage REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED};
    const struct {
        area::Area door;
        bool isFight;
        s32 repaired; // the warehouse's machine
        Passage passage;
        const char* caption = "";
    } rows[] = {
        {area::SaltreachBackStreet, false, 0, REFUSED, "Caption 19"},
        {area::SaltreachWarehouse, false, 0, {}},
        {area::SaltreachWarehouse, false, 1, {.roomState = 2}},
        {area::SaltreachWarehouse, true, 1, {ROOM_VARIANT_TRANSITION_REFUSED, 2}, "Caption 20"},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        // This flag alone picks the warehouse's room state: 1 gives 2, and the refusal during a
        // fight still carries that 2.
        gameFlagSetNibble(GAME_FLAG_WAREHOUSE_EVENT_SEEN, row.repaired);
        gSceneCombatState.signals.parts.battlePhase = row.isFight ? SCENE_COMBAT_BATTLE_ENGAGED : 0;
        EXPECT_EQ(tryDoor(row.door), row.passage);
        if (*row.caption) {
            EXPECT_EQ(read(), row.caption);
        }
    }
}

TEST_F(HouseByDay, BoltedDoorIsNotMarkedOnMap) {
    RoomEventMsg door = {.areaId = area::SaltreachBackStreet, .flagId = GAME_FLAG_MAP_MARK_BACK_STREET_HOUSE};
    // One message is both request and reply. It names a map mark, which has to be 0 still after
    // the refusal.
    EXPECT_EQ(taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_EVENT_MESSAGE_RESOLVE,
                                  taskMessageWord(&door), taskMessageWord(&door)),
              ROOM_VARIANT_TRANSITION_REFUSED);
    EXPECT_EQ(read(), "Caption 19");
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_BACK_STREET_HOUSE), 0);
}

} // namespace
