/*
 * Checks that the registered games load and are what their entries say. One test writes them all
 * to cards in a child process and loads file after file, comparing the engine's global save data
 * with the entry. The other continues a single game and reads in its crash report where it stood.
 * A further 140 games, registered here, join the list to fill more than one card.
 */
#include "discmake/games/saved_games.h"

#include "discmake/content/sounds/ambience.h"
#include "discmake/games/continued_game_fixture.h"
#include "discmake/shared_disc_fixture.h"
#include "gameplay/areas/area.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "main/sound/stagemusic.h"
#include "port/crash/crash.h"
#include "port/start/host_fixture.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <csignal>
#include <map>
#include <set>
#include <sstream>
#include <tuple>
#include <utility>

namespace fs = std::filesystem;

namespace {

/// More than the engine has numbers for, and than a card has room for.
std::vector<SavedGame> _makeMany() {
    // With 15 games to a card, as _loadAll checks, these take ten: nine full ones with 135 games
    // and a last one with 5.
    std::vector<SavedGame> many(140,
                                {.card = "many", .location = placeIn(STAGE_MERIDANE, area::MeridaneHallway)});
    for (size_t i = 0; i != many.size(); i++) {
        many[i].name = "number " + std::to_string(i);
    }
    return many;
}
const SavedGameContent _gMany(_makeMany);

class SavedGames : public HostTest {};

/// Where a room has an ambience, its songs begin with the second column.
bool _hasSong(const GameLocationKey& place) {
    constexpr s32 FIRST_EVENTS[] = {0, 9, 8, 12, 9, 20}; // by stage
    const std::vector<u8> areas = areasWithAmbience(place.stage);
    // A room without ambience passes at once. For the others the scene event comes from the save
    // data, so the game has to be loaded before.
    return std::ranges::find(areas, place.area) == areas.end() ||
           stageMusicSelectColumn(place.stage, gMcSaveData[0].state.sceneEvent, FIRST_EVENTS[place.stage]);
}

/// Loads a file as the dialog does, and tells what is wrong with the game.
std::string _load(const fs::path& path, const SavedGame& saved) {
    std::ifstream file(path, std::ios::binary);
    if (!file.read(reinterpret_cast<char*>(gMcFileImage), sizeof gMcFileImage) || !mcUnpackGame()) {
        return "it can't be loaded";
    }
    GameLocationKey place = gMcSaveData[0].state.location;
    areaSyncLocationVariant(&place); // as the room does
    if (place.area != saved.location.area || place.variant != saved.location.variant) {
        return "it leads into another room or variant";
    }
    for (GameLocationKey room : saved.changedRooms) {
        // Cleared first, so that the sync has to supply the variant itself; left in place, it
        // would match even if nothing had set it.
        const u8 variant = std::exchange(room.variant, u8{0});
        areaSyncLocationVariant(&room);
        if (room.variant != variant) {
            return "a room that the story has changed is as before";
        }
    }
    if (!_hasSong(place)) {
        return "its room has no song yet";
    }
    for (const StoryFlag& flag : saved.flags) {
        // One flag holds 0 to 15, so a value such as 20 is read as a byte. The objective is read
        // that way even when it is small.
        const bool isPacked = flag.value > 15 || flag.number == GAME_FLAG_CURRENT_OBJECTIVE;
        const s32 value = (isPacked ? gameFlagGetPackedByte : gameFlagGetNibble)(flag.number);
        if (value != flag.value) {
            return "flag " + std::to_string(flag.number) + " is " + std::to_string(value);
        }
    }
    for (const ItemId itemId : saved.items) {
        if (itemId >= ITEM_FIRST_KEY_ITEM && !inventoryHasCollectedBit(itemId)) {
            return "she lacks a key item";
        }
    }
    constexpr s32 FOR_REWARDS = 5;
    const InventoryItemRange& bag = *inventoryCarriedRange();
    // At least five rows must be free. A cleared game is let off this and the check of the weapon.
    if (!saved.isCleared && (bag.rowCount != INVENTORY_INITIAL_CARRIED_ROWS ||
                             inventoryCountOccupiedRows(&bag) > bag.rowCount - FOR_REWARDS)) {
        return "her bag has no room for what a fight brings";
    }
    const s32 weapon = heldWeapon();
    if (!saved.isCleared && weapon != saved.weapon) {
        return "she holds item " + std::to_string(weapon);
    }
    const EquipmentWeaponLoad& load = *equipmentGetWeaponLoad(weapon);
    // A weapon whose first accepted item is 0 takes no rounds and passes without a full load.
    const bool takesRounds =
        gEquipmentWeaponPrimaryLoadOptions.rows[weapon - ITEM_FIRST_WEAPON].acceptedItemIds[0];
    return takesRounds && load.primaryQty != equipmentGetWeaponLoadCapacity(weapon, 0) ? "its load isn't full"
                                                                                       : "";
}

[[noreturn]] void _loadAll(const std::string& folder) {
    std::string error;
    // A failed writing counts as one problem, and the loop still runs to report the others.
    s32 problems = !savedGamesWrite(ownDisc(), folder, error);
    std::map<fs::path, s32> gamesOnCard;
    std::set<std::tuple<fs::path, u8, s8>> numbers; // each save point counts its own
    for (const SavedGame& saved : savedGames()) {
        const fs::path file = fs::path(folder) / savedGamePath(saved);
        if (const std::string problem = _load(file, saved); !problem.empty()) {
            std::fprintf(stderr, "%s: %s\n", saved.name.c_str(), problem.c_str());
            problems++;
        }
        const McSaveState& game = gMcSaveData[0].state;
        const bool isNumbered = numbers.emplace(file.parent_path(), game.savePoint, game.saveNumber).second;
        // Only a game with a valid number of its own is counted; the 15th in a folder passes, the
        // 16th is reported.
        if (!isNumbered || game.saveNumber < 1 || ++gamesOnCard[file.parent_path()] > 15) {
            std::fprintf(stderr, "%s: there is no room for it, or no number\n", saved.name.c_str());
            problems++;
        }
    }
    // Leaves out the exit handlers and static destructors that the child has inherited from the
    // test process.
    _exit(problems != 0);
}

// In a process of its own: the other tests find the disc's tables empty.
TEST_F(SavedGames, AllLoadWithFullWeapons) {
    GTEST_FLAG_SET(death_test_style, "fast");
    EXPECT_EXIT(_loadAll(path("")), testing::ExitedWithCode(0), "");
}

TEST_F(SavedGames, ContinueLeadsIntoTheHallway) {
    ContinuedGame game("M4A1", path("config"));
    // The abort is intended: it makes the game leave a report. "M4A1" starts in HALLWAY, which the
    // report has as stage 1, area 7.
    EXPECT_EQ(WTERMSIG(game.end(SIGABRT)), SIGABRT);
    char report[CY_PATH_BYTES];
    ASSERT_TRUE(cyCrashTakePreviousReport(path("config").c_str(), report, sizeof report));
    std::stringstream text;
    text << std::ifstream(report).rdbuf();
    EXPECT_NE(text.str().find("\n  stage: 1\n  area: 7\n"), std::string::npos) << text.str();
}

} // namespace
