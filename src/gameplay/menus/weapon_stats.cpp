// What weapons, ammunition and armour are good for, in figures: beside what is equipped, where the player
// chooses, and in the panel of what is equipped.
#include "gameplay/combat/damage_tables.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/menus/carried_items.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/panel_art.h"
#include "main/disc/cdqueue.h"
#include "main/text/text_draw.h"

namespace {

// The most figures a class has; the readers fill such an array from the front, and a class with
// fewer leaves the rest at 0.
constexpr s32 FIGURES = 3;
using Figures = s32[FIGURES];

// --- Weapons

struct WeaponComparison {
    s32 itemId;
    // The order here is that of the labels. The M4A1 rows share range 500 and rate 85, so only
    // their weight, 254 to 488, tells them apart.
    u16 range, rate, weight;
};
// clang-format off
constexpr WeaponComparison _gWeaponComparisons[] = {
    {INVENTORY_ITEM_P08_SNAIL_MAGAZINE, 70, 80, 100},
    {INVENTORY_ITEM_M93R, 50, 110, 117},
    {INVENTORY_ITEM_M950, 40, 90, 227},
    {INVENTORY_ITEM_P08, 70, 80, 87},
    {INVENTORY_ITEM_P229, 120, 90, 92},
    {INVENTORY_ITEM_MONGOOSE, 60, 70, 168},
    {INVENTORY_ITEM_GRENADE_PISTOL, 350, 1, 260},
    {INVENTORY_ITEM_MM1, 350, 12, 900},
    {INVENTORY_ITEM_PA3, 30, 2, 270},
    {INVENTORY_ITEM_SP12, 40, 24, 420},
    {INVENTORY_ITEM_AS12, 50, 36, 550},
    {INVENTORY_ITEM_M4A1_RIFLE, 500, 85, 254},
    {INVENTORY_ITEM_M249, 400, 100, 685},
    {INVENTORY_ITEM_TONFA_BATON, 1, 5, 68},
    {INVENTORY_ITEM_M4A1_PLUS_1, 500, 85, 274},
    {INVENTORY_ITEM_M4A1_PLUS_2, 500, 85, 294},
    {INVENTORY_ITEM_HYPERVELOCITY, 1000, 7, 881},
    {INVENTORY_ITEM_GUNBLADE, 100, 36, 579},
    {INVENTORY_ITEM_M4A1_HAMMER, 500, 85, 339},
    {INVENTORY_ITEM_M4A1_BAYONET, 500, 85, 284},
    {INVENTORY_ITEM_M4A1_GRENADE, 500, 85, 390},
    {INVENTORY_ITEM_M4A1_PYKE, 500, 85, 437},
    {INVENTORY_ITEM_M4A1_JAVELIN, 500, 85, 488},
    {INVENTORY_ITEM_MP5A5, 55, 80, 288},
    {INVENTORY_ITEM_MP5A5_PLUS_1, 55, 80, 306},
    {INVENTORY_ITEM_MP5A5_PLUS_2, 55, 80, 324},
};
// clang-format on

void _readWeapon(s32 itemId, Figures& figures) {
    // An item without a row, such as an empty hand, leaves the figures as they came in, so the
    // caller has to clear them first.
    for (const WeaponComparison& row : _gWeaponComparisons) {
        if (row.itemId == itemId) {
            figures[0] = row.range;
            figures[1] = row.rate;
            figures[2] = row.weight;
        }
    }
}

// --- Ammunition

void _readAmmunition(s32 itemId, Figures& figures) {
    // Only the first figure is set, since ammunition shows power and nothing else. The amount
    // comes from the attack's row in the combat table.
    figures[0] = gWeaponAttackRows[attackOfConsumable(itemId)].amount;
}

/// In the load that the choice is for.
s32 _loadedAmmunition() {
    const EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(heldWeapon());
    // With no load to look into, the candidate is compared with no ammunition at all.
    if (!load) {
        return INVENTORY_ITEM_NONE;
    }
    return gItemMenuWeaponLoadSelection == ITEM_MENU_LOAD_SECONDARY ? load->secondaryItemId
                                                                    : load->primaryItemId;
}

// --- Armour

void _readArmor(s32 itemId, Figures& figures) {
    // The id becomes an index counted from the first armour, so anything else, such as nothing
    // worn, has to be kept from reaching the table.
    if (itemIsArmor(itemId)) {
        const ArmorStats& stats = gEquipmentArmorStats[itemId - ITEM_FIRST_ARMOR];
        figures[0] = stats.hpBonus;
        figures[1] = stats.mpBonus;
        figures[2] = equipmentGetArmorAttachmentSlotCount(itemId);
    }
}

// --- What is shown of each class

struct StatKind {
    // Labels, figures and the two numbers at the end go by the same index, 0 at the top.
    const char* labels[FIGURES];
    s32 count;
    // Used twice for a comparison: on the candidate, and on what the next function returns.
    void (*read)(s32 itemId, Figures& figures);
    s32 (*equipped)();
    s32 bonuses = 0;       // how many of the first ones have a sign
    // The default of -1 matches no index, so for such a class more is better throughout.
    s32 lessIsBetter = -1; // the number of one
};
// Index 2 is the weight, where the lighter weapon wins.
constexpr StatKind _gWeaponStats = {.labels = {"Range", "Rate", "Weight"},
                                    .count = 3,
                                    .read = _readWeapon,
                                    .equipped = heldWeapon,
                                    .lessIsBetter = 2};
constexpr StatKind _gAmmunitionStats = {
    .labels = {"Power"}, .count = 1, .read = _readAmmunition, .equipped = _loadedAmmunition};
// HP and MP are additions and get a sign; the number of attachment slots at index 2 is a plain
// count.
constexpr StatKind _gArmorStats = {.labels = {"ADD HP", "ADD MP", "Attach."},
                                   .count = 3,
                                   .read = _readArmor,
                                   .equipped = wornArmor,
                                   .bonuses = 2};

// Null for items of no class, such as a flare; nothing is drawn for those.
const StatKind* _kindOf(s32 itemId) {
    return itemIsWeapon(itemId)       ? &_gWeaponStats
           : itemIsConsumable(itemId) ? &_gAmmunitionStats
           : itemIsArmor(itemId)      ? &_gArmorStats
                                      : nullptr;
}

// Red is in the low byte: 0x01741F is mostly green, 0x0D287F mostly red.
constexpr u32 COLOR_BETTER = 0x01741F, COLOR_WORSE = 0x0D287F;

/// More, less or as much as the equipped one has.
struct Comparison {
    // Texture column of the arrow: 48 points up, 160 down, 120 is the sign for equal.
    u8 u;
    s8 raised; // pixels
    u32 color;
};
// The arrow tells which way the figure goes, the colour whether that is good. For weight the two
// part: a lighter weapon gets an arrow down in the better colour.
Comparison _compare(s32 candidate, s32 equipped, bool isLessBetter) {
    if (candidate == equipped) {
        return {120, 0, TEXT_COLOR};
    }
    // Equal figures have left already, so not less means more. Weight 227 against 117 gives false
    // == true, which is worse; range 120 against 50 gives false == false, which is better.
    const u32 color = (candidate < equipped) == isLessBetter ? COLOR_BETTER : COLOR_WORSE;
    return candidate > equipped ? Comparison{48, 0, color} : Comparison{160, 1, color};
}

} // namespace

// With a displayMode other than 0 each figure gets an arrow and a colour against what is equipped;
// with 0 the figures stand alone in the text colour.
void itemMenuDrawEquipmentStats(UiObject* object, s32 itemId, s32 displayMode) {
    constexpr s32 LINE_HEIGHT = 24;
    constexpr u16 CLUT_ARROWS = 0x3C09;
    const UiPanel* const panel = &object->panel;
    const StatKind* const kind = _kindOf(itemId);
    if (!kind) {
        return;
    }
    // Zeroed because the readers may leave figures untouched; an empty hand or no armour then
    // counts as 0 in each line.
    Figures candidate = {}, equipped = {};
    kind->read(itemId, candidate);
    kind->read(kind->equipped(), equipped);
    const s32 left = panel->contentLeft.s, right = panel->contentRight.s;
    // Without the comparison the lines start lower, at 28, 52 and 76, which leaves room for the
    // item's row and the separator that the detail panel draws above them.
    s32 y = panel->contentTop.s + (displayMode ? 8 : 28);
    for (s32 i = 0; i != kind->count; i++, y += LINE_HEIGHT) {
        u32 color = TEXT_COLOR;
        if (displayMode) {
            const Comparison result = _compare(candidate[i], equipped[i], i == kind->lessIsBetter);
            color = result.color;
            panelDrawArt(panel, left + 96, y + 5 - result.raised, {result.u, 96, 8, 8, CLUT_ARROWS}, color);
        }
        panelDrawText(panel, left + 86, y, textBytes(kind->labels[i]), TEXT_COLOR, 5);
        if (i < kind->bonuses) {
            panelDrawBonus(panel, right - 2, y + 11, candidate[i], color, PANEL_TEXT_RIGHT);
        } else {
            panelDrawNumber(panel, right - 2, y + 11, candidate[i], color, 0, PANEL_TEXT_RIGHT);
        }
    }
}

// --- The panel of what is equipped

namespace {

// The state follows the picture alone; name and figures are drawn in each of them.
enum DetailState : s32 { DETAIL_BEGIN, DETAIL_READY, DETAIL_LOADING };

struct DetailKind {
    const char* label;
    s32 (*item)();
};
// The task's spawn argument is the index, so it must be 0 to 3 and the order has to stay in step
// with the EQUIPMENT_DETAIL constants.
constexpr DetailKind _gDetailKinds[] = {
    {"Weapon", heldWeapon},
    {"AMMO", _loadedAmmunition},
    {"Armor", wornArmor},
    {"Attachments", [] { return itemIdOf(gItemMenuSelectedRow); }},
};

} // namespace

// Looks up the equipped item anew each frame, so a change of equipment shows at once and only the
// picture has to catch up.
void itemMenuEquipmentDetailTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    const s32 kind = task->spawnArg1.value;
    const s32 itemId = _gDetailKinds[kind].item();
    s32& shownItem = task->extraState.value;
    uiDrawPanelLabel(panel, _gDetailKinds[kind].label);
    // The first frame always asks for a picture, whatever the remembered id happens to be. Later
    // only another item does, even while the last one is still loading.
    if (task->state == DETAIL_BEGIN || itemId != shownItem) {
        itemMenuSetPreviewItem(itemId, 0);
        shownItem = itemId;
        task->state = DETAIL_LOADING;
    }
    gItemMenuEquipmentDetailOpen = panel->state != UI_PANEL_CLOSING;
    if (itemId != INVENTORY_ITEM_NONE) {
        itemMenuDrawItemRow(object, panel->contentLeft.s + 2, panel->contentTop.s + 15, itemId,
                            uiGetTextColor(object, 1), ITEM_ATTACHMENT_LOOSE);
    }
    panelDrawSeparator(panel, 17);
    // The selected row may be an item of any kind, and its panel shows only name and picture.
    if (kind != EQUIPMENT_DETAIL_SELECTED_ROW) {
        itemMenuDrawEquipmentStats(object, itemId, 0);
    }
    // Until the disc is done, and for an empty place, only the frame is drawn, so the previous
    // item's picture doesn't appear under the new name.
    const bool isReady = itemId != INVENTORY_ITEM_NONE && task->state == DETAIL_READY;
    itemMenuDrawPreview(object, 2, 22, ITEM_PREVIEW_SMALLER | (isReady ? 0 : ITEM_PREVIEW_FRAME_ONLY));
    // Comes after the drawing, so the picture appears a frame after the disc is found idle.
    if (task->state == DETAIL_LOADING && cdCmdIsIdle()) {
        task->state = DETAIL_READY;
    }
}
