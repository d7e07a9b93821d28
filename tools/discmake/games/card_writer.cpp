// Has the engine begin each saved game, equips the heroine, and writes the files of the memory cards.
#include "discmake/games/chronicle.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/items/starter_inventory.h"
#include "kesra/ending/awards.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "port/assets/assets.h"
#include "port/disc/disc.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

/// By stage, the first telephone that she passes there.
constexpr u8 _gSavePoints[] = {0, 1, 4, 4, 8, 16};
constexpr ItemId ARMOR = INVENTORY_ITEM_TACTICAL_ARMOR;
/// As long as a fight's rewards still find room.
constexpr ItemId USUALLY_CARRIED[] = {INVENTORY_ITEM_RECOVERY_3,   INVENTORY_ITEM_GPS,
                                      INVENTORY_ITEM_MP_BOOST_2,   INVENTORY_ITEM_FLARE,
                                      INVENTORY_ITEM_PEPPER_SPRAY, INVENTORY_ITEM_COMBAT_LIGHT};

/// Into the armour's next slot, while there is one.
void _carry(s32 itemId, s32 quantity, s32& slots) {
    // Key items take neither a row nor a slot: a bit says that she has them.
    if (itemId >= ITEM_FIRST_KEY_ITEM) {
        inventorySetCollectedBit(itemId);
        return;
    }
    InventoryItemRow* const row = inventoryGiveItem(inventoryCarriedRange(), itemId, quantity);
    // `slots` is the number of slots in use, shared by all calls of one _equip(). With three
    // slots, the first three rows get 1, 2 and 3, and a fourth item is carried without one.
    if (row && slots != equipmentGetArmorAttachmentSlotCount(ARMOR)) {
        row->attachSlot = static_cast<s8>(++slots);
    }
}

/// As much of everything that it takes as she can carry; the first kind is loaded.
void _supply(s32 weaponId, const EquipmentWeaponLoadOptionsTable& options, s32& slots) {
    // The table's rows start with the first weapon, so `weaponId` has to be a weapon's id.
    const auto& accepted = options.rows[weaponId - ITEM_FIRST_WEAPON].acceptedItemIds;
    // When the table of supplies pairs this weapon with a kind that it accepts, nothing is carried
    // for it here; _equip() calls equipmentInitializeWeaponSupplies() afterwards.
    const bool isBuiltIn = std::ranges::any_of(gEquipmentWeaponSupplies, [&](const auto& supply) {
        return supply.weaponItemId == weaponId && std::ranges::count(accepted, supply.supplyItemId);
    });
    // The list of kinds ends at its first 0, or at the array's size when it is full.
    for (s32 i = 0; i != std::ssize(accepted) && accepted[i] && !isBuiltIn; i++) {
        _carry(accepted[i], INVENTORY_GIVE_FULL_STACK, slots);
        if (i == 0) {
            equipmentLoadWeaponConsumable(inventoryCarriedRange(), weaponId, accepted[i],
                                          EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
        }
    }
}

// The order decides who gets the armour's slots: first what the weapon takes, then the saved
// game's own items, then the usual ones. Armour and weapon are given before they are equipped, and
// the armour comes on before _carry() hands out slots.
void _equip(const SavedGame& saved) {
    s32 slots = 0;
    inventoryClearItems(inventoryCarriedRange());
    // Nothing may stay equipped from the loadout or from the game written before, as its row has
    // just been cleared.
    gPlayerStatus.weapon = gPlayerStatus.armor = 0;
    for (const s32 itemId : {ARMOR, saved.weapon}) {
        inventoryGiveItem(inventoryCarriedRange(), itemId, 1);
    }
    equipmentEquipCarriedArmor(ARMOR);
    equipmentEquipCarriedWeapon(saved.weapon);
    _supply(saved.weapon, gEquipmentWeaponPrimaryLoadOptions, slots);
    _supply(saved.weapon, gEquipmentWeaponSecondaryLoadOptions, slots);
    equipmentInitializeWeaponSupplies();
    for (const ItemId itemId : saved.items) {
        _carry(itemId, 1, slots);
    }
    constexpr s32 FOR_REWARDS = std::size(gInventoryBattleRewardRows);
    for (const ItemId itemId : USUALLY_CARRIED) {
        const InventoryItemRange& bag = *inventoryCarriedRange();
        // Counted anew for each item, since the one before may have taken a row. With 20 rows and
        // 3 kept for rewards, items are added while fewer than 17 are occupied.
        if (inventoryCountOccupiedRows(&bag) < bag.rowCount - FOR_REWARDS) {
            _carry(itemId, 1, slots);
        }
    }
    // Powers first, then the maximum of MP, then the refill, so that the refill comes after all
    // that is set here.
    std::fill_n(gMcSaveData[0].state.attachLevels, ATTACHMENT_POWERS, saved.powers);
    equipmentRecalculateMaxMp();
    equipmentRestoreHpMp();
}

// The totals are counted from the collected list, and the cleared save is prepared last. _play()
// has to set location and costume again after this.
void _clear() {
    u16 items[64];
    const s32 count = endingCollectItems(items, std::ssize(items));
    endingCountTotals(items, count);
    endingPrepareClearedSave();
}

// The checks go from the special to the general. The gallery counts as training just when she
// arrives by the new game's warp; with another warp it is judged by its area number like the other
// rooms of the stage.
u8 _costumeAt(const GameLocationKey& place) {
    constexpr s32 AGENCY_AREA_FIRST = area::BrinR18, WARP_NEW_GAME = 7;
    if (place.stage != STAGE_MERIDANE) {
        return PLAYER_ACTOR_RESOURCE_SALTREACH;
    }
    if (place.area == area::BrinShootingGallery && place.warp == WARP_NEW_GAME) {
        return PLAYER_ACTOR_RESOURCE_TRAINING;
    }
    return place.area < AGENCY_AREA_FIRST ? PLAYER_ACTOR_RESOURCE_MERIDANE
                                          : INVENTORY_STARTER_CHARACTER_VARIANT;
}

void _setFlag(s32 number, s32 value) {
    constexpr s32 NIBBLE_MAX = 15;
    // A nibble ends at 15, so 16 needs a packed byte. The objective is packed even when its value
    // is small, so that it has one form throughout.
    const bool isPacked = number == GAME_FLAG_CURRENT_OBJECTIVE || value > NIBBLE_MAX;
    (isPacked ? gameFlagSetPackedByte : gameFlagSetNibble)(number, value);
}

/// As if she had come there and saved.
void _play(const SavedGame& saved) {
    // Later steps overrule earlier ones. The reset clears the game before, the story's facts come
    // next, and the saved game's own rooms, items and flags follow, so that they win where they
    // differ from the story.
    mcResetSaveData();
    inventoryRestoreCarriedLoadout(); // a new game begins with the gallery's
    McSaveState& game = gMcSaveData[0].state;
    std::ranges::for_each(storyBefore(saved).facts, chronicleTell);
    game.location = saved.location;
    areaSetPlacementVariant(&game.location, saved.location.variant, 1);
    for (const GameLocationKey& room : saved.changedRooms) {
        areaSetPlacementVariant(&room, room.variant, 1);
    }
    game.savePoint = _gSavePoints[saved.location.stage];
    game.companionVariant = saved.companionVariant;
    gPlayerStatus.resourceVariant = _costumeAt(saved.location);
    // Experience and BP stand both in the player's status and in the saved state; the two have to
    // agree.
    gPlayerStatus.exp = game.playerExp = saved.exp;
    gPlayerStatus.bp = game.playerBp = saved.bp;
    _equip(saved);
    for (const StoryFlag& flag : saved.flags) {
        _setFlag(flag.number, flag.value);
    }
    if (saved.isCleared) {
        _clear();
        game.location = saved.location; // developers may have chosen another one for new games
        gPlayerStatus.resourceVariant = _costumeAt(saved.location);
    }
}

/// Of a card: its games are numbered by them.
using Previews = std::vector<McSavePreview>;

bool _writeFile(const fs::path& path, const void* bytes, size_t size) {
    std::ofstream file(path, std::ios::binary);
    file.write(static_cast<const char*>(bytes), static_cast<std::streamsize>(size));
    file.close();
    return !file.fail();
}

/// Dialogs list the games of a card by name, and so by place.
std::string _nameOnCard(size_t place) {
    // Place 0 gives the letter A, and place 14, the last on a card, gives O.
    return std::string("card0/BASLUS-07386") + static_cast<char>('A' + place) + "0000000";
}

constexpr size_t CARD_GAMES = 15;

/// The folder of its card, and its place there.
struct CardPlace {
    std::string card;
    size_t place;
};
// `saved` must be an element of savedGames() itself, not a copy, because its address ends the
// range that is counted. With 15 games of the same card before it, a game goes to the folder with
// "_2" at place 0; with 31 before it, to "_3" at place 1.
CardPlace _placeOf(const SavedGame& saved) {
    const size_t before =
        static_cast<size_t>(std::ranges::count(savedGames().data(), &saved, saved.card, &SavedGame::card));
    const std::string more = before < CARD_GAMES ? "" : "_" + std::to_string(before / CARD_GAMES + 1);
    return {saved.card + more, before % CARD_GAMES};
}

// Packs the game with the previews of those already on its card, and only then adds its own, taken
// out of the finished file image. The next game on the card is packed with it.
bool _save(const SavedGame& saved, const fs::path& file, Previews& previews) {
    _play(saved);
    mcPackGame(previews.data(), static_cast<s32>(previews.size()));
    std::memcpy(&previews.emplace_back(), gMcFileImage + MC_PREVIEW_OFFSET, sizeof(McSavePreview));
    // Not looked at: without the folder, writing the file fails and reports it.
    std::error_code failure;
    fs::create_directories(file.parent_path(), failure);
    return _writeFile(file, gMcFileImage, sizeof gMcFileImage);
}

bool _loadArrays(const std::string& discs) {
    CyDisc* const disc = cyDiscOpen((discs + "/disc1.cue").c_str());
    const bool isLoaded = disc && cyAssetsLoad(disc) >= 0;
    // The disc is closed whether or not the arrays could be loaded.
    if (disc) {
        cyDiscClose(disc);
    }
    return isLoaded;
}

/// The story can be played on from there.
bool _carriesOn(const SavedGame& saved) {
    const StorySoFar story = storyBefore(saved);
    // A cleared game needs no room in the story. Others need one, with nothing there that differs
    // from what they want.
    return saved.isCleared || (story.hasRoom && !story.differences);
}

/// As CY2_START_LOCATION has it.
std::string _startOf(const GameLocationKey& location) {
    std::string text;
    for (const u8 number : {location.stage, location.area, location.view, location.roomState, location.warp,
                            location.variant}) {
        text += (text.empty() ? "" : ",") + std::to_string(number);
    }
    return text;
}

} // namespace

void chronicleTell(const ChronicleEvent& fact) {
    // Only the variant's case uses it; for other kinds `number` is no room, and the cast may cut
    // it.
    const GameLocationKey room = {.area = static_cast<u8>(fact.number), .stage = fact.stage};
    switch (fact.kind) {
    case CHRONICLE_ENTERS:
        // Areas count from 1 and have 32 bits to a word: area 1 is bit 0 of word 0, area 33 is bit
        // 0 of word 1. A number of 0 has no place here.
        gGameFlagStageHeaders[fact.stage]->visitedAreas[(fact.number - 1) / 32] |=
            static_cast<s32>(1u << (fact.number - 1) % 32);
        break;
    case CHRONICLE_FLAG:
        _setFlag(fact.number, fact.value);
        break;
    case CHRONICLE_KEY:
        (fact.value ? inventorySetCollectedBit : inventoryClearCollectedBit)(fact.number);
        break;
    case CHRONICLE_VARIANT:
        areaSetPlacementVariant(&room, fact.value, 1);
        break;
    case CHRONICLE_THING:
        areaSetObjectState(fact.number, fact.value, fact.stage);
        break;
    case CHRONICLE_EVENT:
        gMcSaveData[0].state.sceneEvent = static_cast<s8>(fact.value);
        break;
    }
}

std::string savedGamePath(const SavedGame& saved) {
    const auto [card, place] = _placeOf(saved);
    return card + "/" + _nameOnCard(place);
}

bool savedGamesWrite(const std::string& discs, const std::string& folder, std::string& error) {
    if (!_loadArrays(discs)) {
        error = "can't read the disc in " + discs;
        return false;
    }
    Previews previews;
    std::string list, card;
    for (const SavedGame& saved : savedGames()) {
        // A new folder starts without previews, so the games of one card have to stand together in
        // savedGames().
        if (const std::string its = _placeOf(saved).card; card != its) {
            card = its;
            previews.clear();
            list += "CY2_MEMORY_CARD_DIR=" + folder + "/" + card + "\n";
        }
        const std::string file = folder + "/" + savedGamePath(saved);
        // Stops at the first failure; files written until then stay, but the list isn't written.
        if (!_save(saved, file, previews)) {
            error = "can't write the saved game " + file;
            return false;
        }
        list += "  (" + std::to_string(previews.back().saveNumber) + ") " + saved.name +
                (_carriesOn(saved) ? "" : ", for its room alone") +
                "; CY2_START_LOCATION=" + _startOf(saved.location) + "\n";
    }
    if (!_writeFile(fs::path(folder) / "games.txt", list.data(), list.size())) {
        error = "can't write the list of saved games";
        return false;
    }
    return true;
}

bool savedGameInsert(const std::string& discs, const std::string& name, const std::string& folder) {
    const auto saved = std::ranges::find(savedGames(), name, &SavedGame::name);
    Previews previews;
    // An unknown name ends here before the disc is opened. The game goes to place 0 of card0
    // wherever it stands among the saved games, and is packed as the first on its card.
    return saved != savedGames().end() && _loadArrays(discs) &&
           _save(*saved, fs::path(folder) / _nameOnCard(0), previews);
}
