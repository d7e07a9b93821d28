/*
 * Builds the text of an item's page as one string in which the position of a line decides where it
 * stands. itemPageText puts together a fixed block of five lines, the description from the item
 * texts, and a last part that depends on the kind of item: what the buttons do, which weapons take
 * the ammunition, or what the armour's features do. The helpers return lists of lines, and blank
 * lines hold places open, so a change in the number of lines moves everything after it.
 */
#include "discmake/content/texts/item_pages.h"

#include "discmake/content/texts/item_texts.h"
#include "gameplay/items/equipment.h"

#include <algorithm>
#include <vector>

namespace {

using Lines = std::vector<std::string>;

/// In small letters, with its value in medium ones.
std::string _figure(const char* name, const std::string& value) {
    return std::string("\\Ss") + name + "\\B9\\Sm\\D2" + value;
}

// --- Weapons: what they load, and what the two attack buttons do

std::string _caliberOf(s32 ammunition) {
    struct Caliber {
        s32 last;
        const char* name;
    };
    // Each row covers the ids after the row above, up to and including its own `last`, so the rows
    // have to ascend. The id right after INVENTORY_ITEM_9MM_SPARTAN gives ".44Mag.". The last row
    // takes the rest; an id above ITEM_ROW_ID_LIMIT would find no row to read.
    constexpr Caliber CALIBERS[] = {
        {INVENTORY_ITEM_9MM_SPARTAN, "9mm"},  {INVENTORY_ITEM_44_POISON, ".44Mag."},
        {INVENTORY_ITEM_RIOT, "40mm"},        {INVENTORY_ITEM_R_SLUG, "12ga."},
        {INVENTORY_ITEM_FLASHBOMB, "5.56mm"}, {ITEM_ROW_ID_LIMIT, "built in"}};
    return std::ranges::lower_bound(CALIBERS, ammunition, {}, &Caliber::last)->name;
}

struct Operation {
    s32 weaponId;
    const char *first, *second;
};
constexpr Operation _gOperations[] = {
    {INVENTORY_ITEM_M93R, "Fires three rounds.", "Fires a single round."},
    {INVENTORY_ITEM_P229, "Fires.", "Blinds with a flash."},
    {INVENTORY_ITEM_M4A1_RIFLE, "Fires three rounds.", "Fires a single round."},
    {INVENTORY_ITEM_M4A1_PLUS_1, "Fires three rounds.", "Fires a single round."},
    {INVENTORY_ITEM_M4A1_PLUS_2, "Fires three rounds.", "Fires a single round."},
    {INVENTORY_ITEM_TONFA_BATON, "Strikes.", ""},
    {INVENTORY_ITEM_HYPERVELOCITY, "Fires when held for three seconds.", ""},
    {INVENTORY_ITEM_GUNBLADE, "Strikes.", "Fires a shell in the blow."},
    {INVENTORY_ITEM_M4A1_HAMMER, "Fires.", "Stuns whoever stands close."},
    {INVENTORY_ITEM_M4A1_BAYONET, "Fires.", "Stabs."},
    {INVENTORY_ITEM_M4A1_GRENADE, "Fires.", "Launches a grenade."},
    {INVENTORY_ITEM_M4A1_PYKE, "Fires.", "Throws flames."},
    {INVENTORY_ITEM_M4A1_JAVELIN, "Fires.", "Burns with a beam of light."},
    {INVENTORY_ITEM_MP5A5, "Fires.", "Blinds with a flash."},
    {INVENTORY_ITEM_MP5A5_PLUS_1, "Fires.", "Blinds with a flash."},
    {INVENTORY_ITEM_MP5A5_PLUS_2, "Fires.", "Blinds with a flash."},
};

Lines _loadsOf(s32 weaponId) {
    const auto& primary = gEquipmentWeaponPrimaryLoadOptions.rows[weaponId - ITEM_FIRST_WEAPON];
    const auto& secondary = gEquipmentWeaponSecondaryLoadOptions.rows[weaponId - ITEM_FIRST_WEAPON];
    Lines lines;
    // Zero as the first accepted id means that there is nothing to load here, and both lines are
    // left out. The first id alone names the calibre for all that the weapon accepts.
    if (primary.acceptedItemIds[0]) {
        lines.push_back(_figure("CALIBER", _caliberOf(primary.acceptedItemIds[0])));
        lines.push_back(_figure("CAPACITY", std::to_string(primary.capacity)));
    }
    if (secondary.acceptedItemIds[0]) {
        lines.push_back(_figure("SECOND", _caliberOf(secondary.acceptedItemIds[0])));
        lines.push_back(_figure("CAPACITY", std::to_string(secondary.capacity)));
    }
    return lines;
}

/// The game writes the buttons before them.
Lines _operationsOf(s32 weaponId) {
    constexpr const char* BEHIND_BUTTON = "       ";
    const auto* const row = std::ranges::find(_gOperations, weaponId, &Operation::weaponId);
    // A weapon without a row fires with the first button and has nothing on the second. Two lines
    // come back in any case.
    const bool isPlain = row == std::end(_gOperations);
    return {BEHIND_BUTTON + std::string(isPlain ? "Fires." : row->first),
            BEHIND_BUTTON + std::string(isPlain ? "" : row->second)};
}

// --- Ammunition: the weapons that take it

/// A weapon with parts added has the name of the plain one, and more.
Lines _weaponsFor(s32 consumableId) {
    std::vector<std::string> names;
    for (s32 weapon = ITEM_FIRST_WEAPON; weapon != ITEM_FIRST_CONSUMABLE; weapon++) {
        // Ids without a text are gaps in the range and have no name to show.
        if (itemTextOf(weapon, ITEM_TEXT_NAME) && (equipmentWeaponAccepts(weapon, 0, consumableId) ||
                                                   equipmentWeaponAccepts(weapon, 1, consumableId))) {
            names.emplace_back(itemTextOf(weapon, ITEM_TEXT_NAME));
        }
    }
    std::string line;
    for (const std::string& name : names) {
        // With "M4A1" in the list, "M4A1 +1" and "M4A1 Hammer" are dropped; without it they stay.
        // The added space keeps a name from matching itself, and from matching one that merely
        // begins with the same letters.
        const auto isPlain = [&name](const std::string& other) { return name.starts_with(other + " "); };
        if (std::ranges::none_of(names, isPlain)) {
            line += (line.empty() ? "" : ", ") + name;
        }
    }
    return {line};
}

// --- Armour: what its features do

struct Feature {
    s32 feature;
    const char* text;
};
constexpr Feature _gFeatures[] = {
    {ARMOR_FEATURE_MOTION_DETECTOR, "Shows who is near."},
    {ARMOR_FEATURE_RESIST_POISON, "Keeps poison away."},
    {ARMOR_FEATURE_MP_GENERATION, "Turns pain into MP."},
    {ARMOR_FEATURE_QUICK_FIRE, "Speeds her aim."},
    {ARMOR_FEATURE_RESIST_IMPACT, "She keeps her feet, whatever hits her."},
    {ARMOR_FEATURE_RESIST_SILENCE, "Keeps her voice."},
    {ARMOR_FEATURE_MEDICAL_INSPECTION, "Shows how her foes fare."},
    {ARMOR_FEATURE_MP_RECOVERY, "Returns MP after a battle."},
    {ARMOR_FEATURE_HP_RECOVERY, "Heals her after a battle."},
    {ARMOR_FEATURE_RESIST_CONFUSION, "Keeps her mind clear."},
    {ARMOR_FEATURE_RESIST_PARALYSIS, "Keeps her limbs moving."},
};

Lines _featuresOf(s32 armorId) {
    Lines lines;
    for (const Feature& row : _gFeatures) {
        // Features are bits of one mask, so an armour can give several lines, in the order of the
        // table.
        if (gEquipmentArmorStats[armorId - ITEM_FIRST_ARMOR].features & row.feature) {
            lines.emplace_back(row.text);
        }
    }
    return lines;
}

} // namespace

std::string itemPageText(s32 itemId) {
    constexpr size_t LINES_BESIDE_PICTURE = 5;
    Lines lines = itemIsWeapon(itemId) ? _loadsOf(itemId) : Lines();
    // Fills up with blank lines. A weapon with two loads brings four lines, so nothing is cut off,
    // and other items leave all five blank.
    lines.resize(LINES_BESIDE_PICTURE);
    for (const ItemTextField field : {ITEM_TEXT_DESCRIPTION_FIRST, ITEM_TEXT_DESCRIPTION_SECOND}) {
        if (const char* const line = itemTextOf(itemId, field)) {
            lines.emplace_back(line);
        }
    }
    const Lines more = itemIsWeapon(itemId)       ? _operationsOf(itemId)
                       : itemIsConsumable(itemId) ? _weaponsFor(itemId)
                       : itemIsArmor(itemId)      ? _featuresOf(itemId)
                                                  : Lines();
    if (!more.empty()) {
        // Only when something follows: an armour without features ends after its description.
        lines.resize(lines.size() + 2); // the game's own heading stands there
        lines.insert(lines.end(), more.begin(), more.end());
    }
    std::string text;
    for (const std::string& line : lines) {
        text.append(line).append("\n");
    }
    return text + "\\z";
}
