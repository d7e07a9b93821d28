// What the heroine holds and wears: the loads of her weapons, the slots of her armour, and what both do for
// her.
#pragma once

#include "gameplay/items/item_ids.h"
#include "main/saves/savedata.h"

// --- What she holds and wears, as items; INVENTORY_ITEM_NONE for none

inline s32 heldWeapon() {
    return gPlayerStatus.weapon ? ITEM_FIRST_WEAPON - 1 + gPlayerStatus.weapon : INVENTORY_ITEM_NONE;
}
inline s32 wornArmor() {
    return gPlayerStatus.armor ? ITEM_FIRST_ARMOR - 1 + gPlayerStatus.armor : INVENTORY_ITEM_NONE;
}

// --- The loads of weapons. A selection of 0 is the primary load, any other the secondary. What is loaded
// stays in its stack: the stack's rest is free.

/// EquipmentWeaponLoad::secondaryItemId of a weapon without a second load.
constexpr u8 EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE = 0xFF;

struct EquipmentWeaponLoadOptions {
    u8 capacity;
    u8 acceptedItemIds[3];
};
struct EquipmentWeaponLoadOptionsTable {
    EquipmentWeaponLoadOptions rows[ITEM_WEAPONS]; // by weapon, from the first
};
extern const EquipmentWeaponLoadOptionsTable gEquipmentWeaponPrimaryLoadOptions;
extern const EquipmentWeaponLoadOptionsTable gEquipmentWeaponSecondaryLoadOptions;

/// Null for what is no weapon.
EquipmentWeaponLoad* equipmentGetWeaponLoad(s32 weaponId);
s32 equipmentGetWeaponLoadCapacity(s32 weaponId, s32 selection);
bool equipmentWeaponAccepts(s32 weaponId, s32 selection, s32 consumableId);

/// Quantities to load.
constexpr s32 EQUIPMENT_WEAPON_LOAD_TO_CAPACITY = -1;
constexpr s32 EQUIPMENT_WEAPON_LOAD_CHECK_ONLY = 0;
constexpr s32 EQUIPMENT_WEAPON_LOAD_FAILED = -1;
/// These give the amount loaded, or EQUIPMENT_WEAPON_LOAD_FAILED. The first chooses the load by what it
/// takes.
s32 equipmentLoadWeaponConsumable(const InventoryItemRange* range, s32 weaponId, s32 consumableId,
                                  s32 quantity);
s32 equipmentLoadCarriedWeaponConsumable(s32 selection, s32 weaponId, s32 consumableId, s32 quantity);
/// Fills the load up with what is in it.
s32 equipmentReloadSelectedWeaponConsumable(s32 weaponId, s32 selection);
s32 equipmentCanReloadSelectedWeaponConsumable(s32 weaponId, s32 selection);

/// What to spend and which load to ask for.
enum EquipmentWeaponLoadRequest : s32 {
    EQUIPMENT_WEAPON_LOAD_QUERY_PRIMARY = 0,
    EQUIPMENT_WEAPON_LOAD_CONSUME_PRIMARY = 1,
    EQUIPMENT_WEAPON_LOAD_SECONDARY_MASK = 256,
    EQUIPMENT_WEAPON_LOAD_QUERY_SECONDARY = 256,
    EQUIPMENT_WEAPON_LOAD_CONSUME_SECONDARY = 257,
};
/// Gives what is left in the load.
s32 equipmentConsumeWeaponLoad(s32 weaponId, s32 request);
/// How much of it the weapons of this range have loaded.
s32 equipmentGetLoadedConsumableQuantity(const InventoryItemRange* range, s32 consumableId);

enum EquipmentClearLoad : s32 {
    EQUIPMENT_CLEAR_LOAD_BOTH = 0,
    EQUIPMENT_CLEAR_LOAD_PRIMARY = 1,
    EQUIPMENT_CLEAR_LOAD_SECONDARY = 2,
};
/// A weapon's supply stays in it.
void equipmentClearRemovableLoads(s32 weaponId);
void equipmentClearSelectedRemovableLoads(s32 weaponId, s32 selection);

/// Batteries and fuel: built into the weapon, and refilled in shops and between the game's parts.
constexpr u8 EQUIPMENT_WEAPON_SUPPLY_PRIMARY = 0;
constexpr u8 EQUIPMENT_WEAPON_SUPPLY_SECONDARY = 1;
constexpr s32 EQUIPMENT_WEAPON_SUPPLIES = 8;
struct EquipmentWeaponSupply {
    u8 supplyLoad;
    u8 weaponItemId;
    u8 supplyItemId;
    u8 reserved;
};
extern const EquipmentWeaponSupply gEquipmentWeaponSupplies[EQUIPMENT_WEAPON_SUPPLIES];
void equipmentInitializeWeaponSupplies();
const EquipmentWeaponSupply* equipmentGetWeaponSupply(s32 index);
/// The next carried weapon with a supply, from `first` on, or -1.
s32 equipmentFindNextCarriedWeaponSupply(s32 first);
s32 equipmentHasCarriedWeaponSupply();

/// Puts a carried weapon into her hand. Her model follows when the files are loaded.
void equipmentEquipCarriedWeapon(s32 weaponId);
/// The held weapon strikes as what is loaded.
void equipmentSyncPrimaryAttackSelector();

// --- Armour, hit points and energy

/// ArmorStats::features, in the order of the menu's panel.
enum ArmorFeature : s32 {
    ARMOR_FEATURE_MOTION_DETECTOR = 0x1,
    ARMOR_FEATURE_RESIST_POISON = 0x2,
    ARMOR_FEATURE_MP_GENERATION = 0x4,
    ARMOR_FEATURE_QUICK_FIRE = 0x8,
    ARMOR_FEATURE_RESIST_IMPACT = 0x10,
    ARMOR_FEATURE_RESIST_SILENCE = 0x20,
    ARMOR_FEATURE_MEDICAL_INSPECTION = 0x40,
    ARMOR_FEATURE_MP_RECOVERY = 0x80,
    ARMOR_FEATURE_HP_RECOVERY = 0x100,
    ARMOR_FEATURE_RESIST_CONFUSION = 0x200,
    ARMOR_FEATURE_RESIST_PARALYSIS = 0x1000,
};
struct ArmorStats {
    s32 features;
    u8 hpBonus;
    u8 baseAttachmentSlots = 4;
    u8 mpBonus;
    u8 reserved;
};
extern const ArmorStats gEquipmentArmorStats[ITEM_ARMORS];

union PlayerModeBaseHp {
    u16 hp;
    u32 hpWord;
};
struct PlayerModeBaseStats {
    PlayerModeBaseHp baseHp;
    s32 baseMp;
};
extern const PlayerModeBaseStats gEquipmentModeBaseStats[4]; // by gameMode

constexpr s32 PLAYER_STATUS_STAT_MAX = 250;
constexpr s32 ARMOR_ATTACHMENT_SLOT_MAX = 10;

/// 0 only works out her maxima anew. What was in the slots of the old armour is loose.
void equipmentEquipCarriedArmor(s32 armorId);
void equipmentRecalculateMaxHp();
void equipmentRecalculateMaxMp();
void equipmentRestoreHpMp();
s32 equipmentGetArmorAttachmentSlotCount(s32 armorId);

/// True for what is in her hand or on her body, and for the ammunition of what she holds.
bool equipmentIsInUse(s32 itemId);

/// What equipmentHasEffect() is asked for. The resistances are 0x100 and the bit of their ailment.
enum EquipmentEffect : s32 {
    EQUIPMENT_EFFECT_RESIST_DARKNESS = 0x101,
    EQUIPMENT_EFFECT_RESIST_PARALYSIS = 0x102,
    EQUIPMENT_EFFECT_RESIST_POISON = 0x104,
    EQUIPMENT_EFFECT_RESIST_SILENCE = 0x108,
    EQUIPMENT_EFFECT_RESIST_TIMED_STATUS_20 = 0x110, // nothing helps
    EQUIPMENT_EFFECT_RESIST_CONFUSION = 0x120,
    EQUIPMENT_EFFECT_RESIST_BERSERKER = 0x140,
    EQUIPMENT_EFFECT_RESIST_IMPACT = 0x200,
    EQUIPMENT_EFFECT_ARMOR_MOTION_DETECTOR = 0x400,
    EQUIPMENT_EFFECT_MP_GENERATION = 0x800,
    EQUIPMENT_EFFECT_HP_RECOVERY = 0x1000,
    EQUIPMENT_EFFECT_QUICK_FIRE = 0x2000,
    EQUIPMENT_EFFECT_MEDICAL_INSPECTION = 0x4000,
    EQUIPMENT_EFFECT_MP_RECOVERY = 0x8000,
    EQUIPMENT_EFFECT_SKULL_CRYSTAL = 0x10000,
    EQUIPMENT_EFFECT_OFUDA = 0x20000,
    EQUIPMENT_EFFECT_HOLY_WATER = 0x40000,
    EQUIPMENT_EFFECT_MEDICINE_WHEEL = 0x80000, // one more reward after a battle
    EQUIPMENT_EFFECT_MOTION_DETECTOR = 0x100000,
};
s32 equipmentHasEffect(s32 selector);
