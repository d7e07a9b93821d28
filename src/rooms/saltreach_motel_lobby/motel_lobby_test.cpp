/*
 * Checks the register's display by itself and the rules of the lobby by night without playing the
 * game. The display is fed with strings of keys, and what its cells hold is compared as text,
 * together with whether it accepts the code. The room's rules run on a fixture that has the night
 * lobby's task and location: flags and inventory are changed between steps, and then the door's
 * passage or the objective is read.
 */
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/saltreach_motel_lobby/register_display.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

#include <string>

namespace {

using namespace motel_lobby;

/// One letter a key: digits, "d" for the double zero, "c" and "w" for both ways to clear.
std::string _shownAfter(std::string_view keys) {
    constexpr std::string_view OTHERS = "dcw";
    RegisterDisplay display;
    for (const char key : keys) {
        // The letters stand in the order of the key numbers, so the place of a letter is added to
        // KEY_DOUBLE_ZERO: d gives 10, c 11 and w 12.
        const size_t other = OTHERS.find(key);
        display.press(other == OTHERS.npos ? key - '0' : KEY_DOUBLE_ZERO + static_cast<s32>(other));
    }
    std::string shown;
    // Cell 0 is the rightmost, so the text is put together from the last cell down. Blanks add
    // nothing, which keeps an untouched display apart from one that shows 0.
    for (s32 i = RegisterDisplay::CELLS - 1; i >= 0; i--) {
        const u8 cell = display.cells[i];
        shown += cell == RegisterDisplay::BLANK ? "" : std::to_string(cell);
    }
    return shown + (display.shows("1958") ? ", right" : "");
}

TEST(CashRegister, ShowsWhatIsTyped) {
    // Zeros before the first digit aren't counted, so c001958 is still right. The eighth digit is
    // dropped, and after six digits a double zero only has room for its first 0: c123456d shows
    // 1234560.
    constexpr struct {
        std::string_view keys, shown;
    } rows[] = {
        {"", ""},
        {"c", "0"},
        {"c0d", "0"},
        {"c5", "5"},
        {"c5d", "500"},
        {"c1234567", "1234567"},
        {"c12345678d0", "1234567"},
        {"c123456d", "1234560"},
        {"c1234567c", "0"},
        {"c12w", "0"},
        {"c1958", "1958, right"},
        {"c001958", "1958, right"},
        {"c19580", "19580"},
        {"c11958", "11958"},
        {"c8591", "8591"},
        {"c19c1958", "1958, right"},
    };
    for (const auto& row : rows) {
        EXPECT_EQ(_shownAfter(row.keys), row.shown) << "after " << row.keys;
    }
}

class LobbyByNight : public RoomRulesTest {
protected:
    LobbyByNight() : RoomRulesTest(saltreachNightMotelLobbyRoomTask) {
        gGameSession->location = {
            .view = 2, .area = area::SaltreachMotelLobby, .stage = STAGE_SALTREACH_NIGHT, .variant = 1};
    }
    static s32 objective() { return objectiveNow(); }
};

TEST_F(LobbyByNight, LeadsToTheCarParkAsItIsNow) {
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT);
    EXPECT_EQ(tryDoor(area::SaltreachParkingLot), (Passage{.roomState = 1}));
    // The same door leads to another state of the car park once the balcony's scene has been seen,
    // without the lobby being entered anew.
    gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1);
    EXPECT_EQ(tryDoor(area::SaltreachParkingLot), (Passage{.roomState = 2}));
}

TEST_F(LobbyByNight, OnlyAKeyThatSheFindsHereIsANewGoal) {
    // The room starts as though she already had the key. These steps without it clear that, so
    // that the key given next counts as found here.
    step(2);
    EXPECT_EQ(objective(), 0);
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY);
    step(1);
    EXPECT_EQ(objective(), OBJECTIVE_NIGHT_MASTER_KEY_TAKEN);
    // The goal is wiped while she still has the key. It must not come back, since only the moment
    // of getting the key sets it.
    objectiveSet(0);
    step(2);
    EXPECT_EQ(objective(), 0);
}

} // namespace
