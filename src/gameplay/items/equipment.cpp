// What the heroine wears, what it adds to her hit points and energy, and against what it helps.
#include "gameplay/items/equipment.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"

#include <algorithm>
#include <iterator>

namespace {

// Adds nothing and helps against nothing. Its slots still have the default of 4, but the slot
// count is never read from here.
constexpr ArmorStats NO_ARMOR = {};

} // namespace

// By armour id, counted from ITEM_FIRST_ARMOR, so the order of the rows is fixed. What a row
// leaves out is 0, except the slots, which default to 4; that holds for the free ids at the end
// too.
constexpr ArmorStats gEquipmentArmorStats[ITEM_ARMORS] = {
    // leather jacket
    {.features = ARMOR_FEATURE_RESIST_PARALYSIS, .hpBonus = 10, .baseAttachmentSlots = 3},
    // tactical armour
    {.features = ARMOR_FEATURE_MOTION_DETECTOR | ARMOR_FEATURE_MEDICAL_INSPECTION,
     .hpBonus = 60,
     .baseAttachmentSlots = 8,
     .mpBonus = 30},
    // combat armour
    {.features = ARMOR_FEATURE_MOTION_DETECTOR | ARMOR_FEATURE_RESIST_SILENCE,
     .hpBonus = 40,
     .baseAttachmentSlots = 5,
     .mpBonus = 10},
    // assault suit
    {.features = ARMOR_FEATURE_RESIST_POISON, .baseAttachmentSlots = 5, .mpBonus = 10},
    // PASGT vest
    {.features = ARMOR_FEATURE_RESIST_POISON | ARMOR_FEATURE_HP_RECOVERY,
     .hpBonus = 20,
     .baseAttachmentSlots = 6},
    // tactical vest
    {.features = ARMOR_FEATURE_QUICK_FIRE | ARMOR_FEATURE_HP_RECOVERY,
     .hpBonus = 50,
     .baseAttachmentSlots = 7,
     .mpBonus = 10},
    // EOD suit
    {.features = ARMOR_FEATURE_RESIST_IMPACT | ARMOR_FEATURE_RESIST_PARALYSIS,
     .hpBonus = 100,
     .baseAttachmentSlots = 5},
    // turtle vest
    {.features = ARMOR_FEATURE_MP_RECOVERY | ARMOR_FEATURE_RESIST_PARALYSIS,
     .hpBonus = 5,
     .baseAttachmentSlots = 3,
     .mpBonus = 20},
    // chicken plate
    {.features = ARMOR_FEATURE_RESIST_IMPACT | ARMOR_FEATURE_HP_RECOVERY,
     .hpBonus = 60,
     .baseAttachmentSlots = 5},
    // NBC suit
    {.features = ARMOR_FEATURE_RESIST_POISON | ARMOR_FEATURE_RESIST_PARALYSIS,
     .hpBonus = 20,
     .baseAttachmentSlots = 6,
     .mpBonus = 20},
    // psy suit
    {.features = ARMOR_FEATURE_MEDICAL_INSPECTION | ARMOR_FEATURE_RESIST_CONFUSION,
     .baseAttachmentSlots = 4,
     .mpBonus = 50},
    // Kesra special
    {.features = ARMOR_FEATURE_QUICK_FIRE | ARMOR_FEATURE_MP_RECOVERY,
     .hpBonus = 30,
     .baseAttachmentSlots = 7,
     .mpBonus = 50},
    // shoulder holster
    {.features = ARMOR_FEATURE_QUICK_FIRE, .baseAttachmentSlots = 4, .mpBonus = 20},
    // monk robe
    {.features = ARMOR_FEATURE_MP_GENERATION | ARMOR_FEATURE_MP_RECOVERY,
     .baseAttachmentSlots = 10,
     .mpBonus = 100},
    // The other ids are free.
};

constexpr PlayerModeBaseStats gEquipmentModeBaseStats[] = {
    {.baseHp = {.hp = 100}, .baseMp = 30},
    {.baseHp = {.hp = 100}, .baseMp = 30},
    {.baseHp = {.hp = 100}, .baseMp = 10},
    {.baseHp = {.hp = 50}, .baseMp = 30},
};

namespace {

const PlayerModeBaseStats& _baseStats() {
    // The mask keeps the index within the four rows whatever the save holds.
    return gEquipmentModeBaseStats[gMcSaveData[0].state.gameMode & 3];
}

const ArmorStats& _wornArmor() {
    const s32 armor = wornArmor();
    // Nothing worn, or an id that is no armour, falls back to the empty stats, so callers can add
    // the bonuses without asking first.
    return itemIsArmor(armor) ? gEquipmentArmorStats[armor - ITEM_FIRST_ARMOR] : NO_ARMOR;
}

// Lowers the value to a smaller maximum but never raises it. With 150 of 160 and a new maximum of
// 110 she has 110; when the maximum is 160 again she still has 110. The limit of 250 also keeps
// the sum within an s16.
void _setMaximum(s16& value, s16& maximum, s32 newMaximum) {
    maximum = static_cast<s16>(std::min(newMaximum, PLAYER_STATUS_STAT_MAX));
    value = std::min(value, maximum);
}

void _recalculate() {
    equipmentRecalculateMaxHp();
    equipmentRecalculateMaxMp();
}

/// What keeps an effect away: powers that last, the armour, and up to one item in its slots.
struct Protection {
    s32 selector;
    // Which lasting power helps: one for the body, one for the mind, or none.
    enum Ward : u8 { NO_WARD, BODY, MIND } ward;
    // Bits of ArmorFeature, of which one is enough; 0 matches no armour.
    s32 features;
    s32 itemId;
};
// Searched by selector from the top, so each selector may have only one row. A selector without a
// row is never protected. The motion detector has two: one asks for the armour alone, the other
// also accepts the GPS.
constexpr Protection _gProtections[] = {
    {EQUIPMENT_EFFECT_RESIST_DARKNESS, Protection::BODY, 0, INVENTORY_ITEM_HUNTER_GOGGLES},
    {EQUIPMENT_EFFECT_RESIST_PARALYSIS, Protection::BODY, ARMOR_FEATURE_RESIST_PARALYSIS, 0},
    {EQUIPMENT_EFFECT_RESIST_POISON, Protection::BODY, ARMOR_FEATURE_RESIST_POISON, 0},
    {EQUIPMENT_EFFECT_RESIST_SILENCE, Protection::MIND, ARMOR_FEATURE_RESIST_SILENCE,
     INVENTORY_ITEM_LIPSTICK},
    {EQUIPMENT_EFFECT_RESIST_CONFUSION, Protection::MIND, ARMOR_FEATURE_RESIST_CONFUSION,
     INVENTORY_ITEM_MD_PLAYER},
    {EQUIPMENT_EFFECT_RESIST_BERSERKER, Protection::MIND, 0, INVENTORY_ITEM_MD_PLAYER},
    {EQUIPMENT_EFFECT_RESIST_IMPACT, Protection::NO_WARD, ARMOR_FEATURE_RESIST_IMPACT, 0},
    {EQUIPMENT_EFFECT_ARMOR_MOTION_DETECTOR, Protection::NO_WARD, ARMOR_FEATURE_MOTION_DETECTOR, 0},
    {EQUIPMENT_EFFECT_MP_GENERATION, Protection::NO_WARD, ARMOR_FEATURE_MP_GENERATION, 0},
    {EQUIPMENT_EFFECT_HP_RECOVERY, Protection::NO_WARD, ARMOR_FEATURE_HP_RECOVERY, 0},
    {EQUIPMENT_EFFECT_QUICK_FIRE, Protection::NO_WARD, ARMOR_FEATURE_QUICK_FIRE, 0},
    {EQUIPMENT_EFFECT_MEDICAL_INSPECTION, Protection::NO_WARD, ARMOR_FEATURE_MEDICAL_INSPECTION, 0},
    {EQUIPMENT_EFFECT_MP_RECOVERY, Protection::NO_WARD, ARMOR_FEATURE_MP_RECOVERY, 0},
    {EQUIPMENT_EFFECT_SKULL_CRYSTAL, Protection::NO_WARD, 0, INVENTORY_ITEM_SKULL_CRYSTAL},
    {EQUIPMENT_EFFECT_OFUDA, Protection::NO_WARD, 0, INVENTORY_ITEM_OFUDA},
    {EQUIPMENT_EFFECT_HOLY_WATER, Protection::NO_WARD, 0, INVENTORY_ITEM_HOLY_WATER},
    {EQUIPMENT_EFFECT_MEDICINE_WHEEL, Protection::NO_WARD, 0, INVENTORY_ITEM_MEDICINE_WHEEL},
    {EQUIPMENT_EFFECT_MOTION_DETECTOR, Protection::NO_WARD, ARMOR_FEATURE_MOTION_DETECTOR,
     INVENTORY_ITEM_GPS},
};

bool _isWarded(Protection::Ward ward) {
    const AttachmentState& powers = gAttachmentState;
    // The metabolism power covers body and mind alike while its time runs; the other two each
    // cover their own kind.
    return ward != Protection::NO_WARD &&
           (powers.metabolismTicks > 0 || (ward == Protection::BODY ? powers.bodyWard : powers.mindWard));
}

} // namespace

void equipmentEquipCarriedArmor(s32 armorId) {
    if (armorId == INVENTORY_ITEM_NONE) {
        _recalculate();
        hudShowVitalsAtOnce();
        return;
    }
    // Read before the status changes below, since wornArmor() works from it.
    const s32 previous = wornArmor();
    InventoryItemRow* const row = inventoryFindLastCarriedItemRow(armorId);
    // All refusals come before the first change, so a call that fails leaves the old armour on.
    // Armour has to be carried to be worn.
    if (!itemIsArmor(armorId) || armorId == previous || !row) {
        return;
    }
    // The old armour may no longer be among the carried items; then there is no row to release.
    InventoryItemRow* const previousRow =
        previous != INVENTORY_ITEM_NONE ? inventoryFindLastCarriedItemRow(previous) : nullptr;
    if (previousRow) {
        previousRow->attachSlot = INVENTORY_ATTACHMENT_NONE;
    }
    row->attachSlot = INVENTORY_ATTACHMENT_EQUIPPED_ARMOR;
    // Stored counting from 1, because 0 stands for no armour: the first armour becomes 1, and
    // wornArmor() turns it back into its id.
    gPlayerStatus.armor = static_cast<u8>(armorId - ITEM_FIRST_ARMOR + 1);
    // Has to follow the line above, as both maxima look up the armour in the status.
    _recalculate();
    const InventoryItemRange* const carried = inventoryCarriedRange();
    // Slots don't carry over from one armour to the next: the monk robe has 10 and the leather
    // jacket 3, so what filled the former might find no place.
    for (s32 i = 0; i != carried->rowCount; i++) {
        inventoryDetachItem(inventoryGetRow(carried, i));
    }
    itemSetIdentified(armorId, 1);
    hudShowVitalsAtOnce();
}

// Base of the game mode, lasting bonus and armour. In mode 0 without a lasting bonus the EOD suit
// gives 100 + 0 + 100 = 200; with a bonus of 60 it would be 260, and the limit makes it 250.
void equipmentRecalculateMaxHp() {
    _setMaximum(gPlayerStatus.hp, gPlayerStatus.hpMax,
                _baseStats().baseHp.hp + gMcSaveData[0].state.hpBonus + _wornArmor().hpBonus);
}

void equipmentRecalculateMaxMp() {
    const McSaveState& game = gMcSaveData[0].state;
    s32 maximum = _baseStats().baseMp + game.mpBonus + _wornArmor().mpBonus;
    for (s32 power = 0; power != ATTACHMENT_POWERS; power++) {
        // Each level learnt adds its own bonus, so a power at level 3 brings those of levels 1, 2
        // and 3. The limit keeps a saved level that is too high from reading the next power's
        // rows.
        for (s32 level = 1; level <= std::min<s32>(game.attachLevels[power], ATTACHMENT_LEVELS); level++) {
            // Levels count from 1, so row 0 is skipped: power 0 begins at row 1 and power 1 at
            // ATTACHMENT_LEVELS + 1.
            maximum += gAttachmentLevelTable[ATTACHMENT_LEVELS * power + level].mpBonus;
        }
    }
    _setMaximum(gPlayerStatus.mp, gPlayerStatus.mpMax, maximum);
}

void equipmentRestoreHpMp() {
    playerStateRestoreFullHpMp();
}

s32 equipmentGetArmorAttachmentSlotCount(s32 armorId) {
    if (!itemIsArmor(armorId)) {
        return 0;
    }
    const s32 armor = armorId - ITEM_FIRST_ARMOR;
    // The leather jacket with a bonus of 2 has 3 + 2 = 5 slots; the monk robe already has 10 and
    // stays there whatever its bonus.
    return std::min(gEquipmentArmorStats[armor].baseAttachmentSlots +
                        gMcSaveData[0].state.itemLevelBonus[armor],
                    ARMOR_ATTACHMENT_SLOT_MAX);
}

bool equipmentIsInUse(s32 itemId) {
    const s32 weapon = heldWeapon();
    if (itemIsConsumable(itemId)) {
        const EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(weapon);
        // Either load counts, whether or not it has rounds left. There is no load to ask when she
        // holds no weapon.
        return load && (load->primaryItemId == itemId || load->secondaryItemId == itemId);
    }
    // The first test matters because an empty hand and no armour are given as INVENTORY_ITEM_NONE
    // too, which would then count as in use.
    return itemId != INVENTORY_ITEM_NONE && (itemId == weapon || itemId == wornArmor());
}

s32 equipmentHasEffect(s32 selector) {
    const auto row = std::ranges::find(_gProtections, selector, &Protection::selector);
    // Any one source is enough. With the leather jacket on, a question about paralysis finds its
    // feature bit and gives 1, without a power or an item. The item is looked for only if the row
    // names one, since 0 means that none helps.
    return row != std::end(_gProtections) &&
           (_isWarded(row->ward) || (_wornArmor().features & row->features) ||
            (row->itemId && inventoryHasAttachedItem(row->itemId)));
}
