// How she is and what she has on her, beside the commands of the main screen. These panels only draw.
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/panel_art.h"
#include "main/frame/display.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"

#include <iterator>

namespace {

constexpr s8 FONT_NUMBER = 0, FONT_LABEL = 5;
constexpr u32 METER_COLOR = 0x01741F;
constexpr u32 SLOT_COLOR = 0x102010;
constexpr u16 CLUT_LABELS = 0x3C02;

void _drawLabel(const UiPanel* panel, s32 x, s32 y, const char* text) {
    panelDrawText(panel, x, y, textBytes(text), TEXT_COLOR, FONT_LABEL);
}

void _drawNumber(const UiPanel* panel, s32 x, s32 y, s32 number) {
    panelDrawNumber(panel, x, y, number, TEXT_COLOR, FONT_NUMBER);
}

/// Places count from the labels' left edge and the numbers' baseline.
void _drawVital(UiPanel* panel, s32 left, s32 y, const char* label, s32 shown, s32 max) {
    // The row is laid out from two places: the labels hang on left, the numbers on y. The current
    // value goes to left + 29, the slash is centred on left + 56 and the maximum goes to left +
    // 61, so all three share one line.
    _drawNumber(panel, left + 29, y, shown);
    panelDrawText(panel, left + 56, y, textBytes("/"), TEXT_COLOR, FONT_NUMBER, PANEL_TEXT_CENTRED, 3);
    _drawNumber(panel, left + 61, y, max);
    // The label takes y - 2 where the numbers take y, since it is written in another font; the EXP
    // and BP labels of itemMenuDrawPlayerStats() keep the same difference.
    _drawLabel(panel, left + 2, y - 2, label);
    // A larger maximum has a longer meter.
    itemMenuDrawMeter(panel, left + 6, left + 7 + 37 * (max - 1) / 64, y + 5, max, shown, METER_COLOR);
}

} // namespace

// Drawing also moves the shown values: each call brings HP and MP in gHudDisplayedVitals one point
// up towards gPlayerStatus. With 40 shown and 43 in the status, three calls catch up; a second
// call in the same frame would double the speed. A shown value that is above the real one is left
// as it is.
void itemMenuDrawPlayerStats(UiPanel* panel, s32 topOffset) {
    const PlayerStatus& player = gPlayerStatus;
    HudHpMp& shown = gHudDisplayedVitals;
    // The comparison counts as 0 or 1, so the shown value stops exactly at the real one.
    shown.hp += shown.hp < player.hp;
    shown.mp += shown.mp < player.mp;
    const s32 left = panel->contentLeft.s, y = panel->contentTop.s + topOffset + 8;
    // The maximum also sets how long the meter is. With 65 its right end is left + 7 + 37 * 64 /
    // 64 = left + 44, with 1 it is left + 7; the multiplication comes first, so little is lost in
    // the division.
    _drawVital(panel, left, y, "HP", shown.hp, player.hpMax);
    _drawVital(panel, left, y + 18, "MP", shown.mp, player.mpMax);
    _drawNumber(panel, left + 29, y + 36, player.exp);
    _drawLabel(panel, left + 2, y + 34, "EXP");
    _drawNumber(panel, left + 114, y + 36, player.bp);
    _drawLabel(panel, left + 87, y + 34, "BP");
}

// Besides drawing, this starts the chain of panels: it opens the weapon summary, whose task in
// turn opens the armour and the powers.
void itemMenuPlayerSummaryTask(Task* task) {
    constexpr s32 PORTRAIT_WIDTH = 49, PORTRAIT_HEIGHT = 62;
    constexpr PanelArt NAME = {56, 96, 64, 8, CLUT_LABELS},
                       PORTRAIT = {0, 128, PORTRAIT_WIDTH, PORTRAIT_HEIGHT, 0x3C40};
    constexpr u16 PAGE_OF_256_COLORS = 0x9E;
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    // While panelShow() fails, the state stays 0 and the next run tries again. Once it has worked,
    // neither the panel nor the vitals are asked for a second time.
    if (task->state == 0 && panelShow(object, ITEM_MENU_PANEL_WEAPON_SUMMARY, 0, 0)) {
        task->state = 1;
        hudShowVitalsAtOnce();
    }
    const s32 left = panel->contentLeft.s, right = panel->contentRight.s, top = panel->contentTop.s;
    // These two stand in the frame, not in the content.
    const s32 frameRight = panel->bounds.x + panel->bounds.w - panel->contentOriginX.s;
    // Bounds count from the same origin as contentOrigin, while the drawing calls count from the
    // content. The subtraction turns one into the other.
    const s32 frameTop = panel->bounds.y - panel->contentOriginY.s;
    panelDrawArt(panel, right - 114, frameTop + 3, NAME, TEXT_COLOR);
    // Target and source are both 49 x 62, so nothing is scaled. Unlike panelDrawArt(), this call
    // is also given the texture page.
    panelDrawStretchedArt(panel,
                          {static_cast<s16>(frameRight - PORTRAIT_WIDTH - 1), static_cast<s16>(frameTop + 2),
                           PORTRAIT_WIDTH, PORTRAIT_HEIGHT},
                          PORTRAIT, PAGE_OF_256_COLORS);
    // Both lines meet at right - 50, which keeps the column of the portrait free.
    uiDrawVerticalSeparator(panel, top - 3, panel->contentBottom.s + 2, right - 50);
    uiDrawHorizontalSeparator(panel, left - 2, right - 50, top + 8);
    itemMenuDrawPlayerStats(panel, 11);
}

// --- The weapon

namespace {

// An empty load still gets its row, but no quantity beside it.
void _drawLoad(UiObject* object, s32 x, s32 y, s32 itemId, s32 quantity) {
    itemMenuDrawItemSlotRow(object, x, y, itemId, TEXT_COLOR, 0);
    if (itemId != INVENTORY_ITEM_NONE) {
        itemMenuDrawQuantity(object, x, y, quantity, TEXT_COLOR);
    }
}

} // namespace

// Shared by the panel of the main screen and the one beside the quick panel, so the caller gives
// the place. The held weapon takes the first row and its loads follow 26 and 42 below it.
void itemMenuDrawWeaponSummary(UiObject* object, s32 x, s32 rowY) {
    const UiPanel* const panel = &object->panel;
    const s32 weapon = heldWeapon();
    itemMenuDrawItemRow(object, x, rowY, weapon, TEXT_COLOR, 0);
    panelDrawSeparator(panel, 17);
    _drawLabel(panel, x, rowY + 9, "AMMO");
    const EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(weapon);
    // The baton stops here even if it has a load record: the "AMMO" caption stays with nothing
    // below it.
    if (!load || weapon == INVENTORY_ITEM_TONFA_BATON) {
        return;
    }
    _drawLoad(object, x, rowY + 26, load->primaryItemId, load->primaryQty);
    // "Unavailable" is not the same as empty: a weapon without a second load gets no second row,
    // while one whose second load is INVENTORY_ITEM_NONE gets an empty row.
    if (load->secondaryItemId != EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE) {
        _drawLoad(object, x, rowY + 42, load->secondaryItemId, load->secondaryQty);
    }
}

void itemMenuWeaponSummaryTask(Task* task) {
    UiObject* const object = panelBegin(task);
    constexpr ItemMenuPanel BESIDE[] = {ITEM_MENU_PANEL_ARMOR_SUMMARY, ITEM_MENU_PANEL_POWER_SUMMARY};
    // The state counts the panels opened so far and is the index of the next one. One is opened in
    // a run, a failed one is tried again, and at 2 the first condition keeps BESIDE from being
    // read past its end.
    if (task->state < std::ssize(BESIDE) && panelShow(object, BESIDE[task->state], 0, 0)) {
        task->state++;
    }
    uiDrawTitle(&object->panel, "Weapon");
    itemMenuDrawWeaponSummary(object, object->panel.contentLeft.s + 2, object->panel.contentTop.s + 15);
}

namespace {

constexpr RECT QUICK_WEAPON_BOUNDS = {-152, 28, 152, 72};

/// Beside the quick panel, above the room: it stays where it is while the screen shakes.
void itemMenuAttachmentUseWeaponPanelTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    UiPanel* const panel = &object->panel;
    // Counted from the constant and not from the present bounds, or the offset would add up from
    // run to run. With an offset of 3 the panel lies at 28 - 3 = 25.
    panel->bounds.y = static_cast<s16>(QUICK_WEAPON_BOUNDS.y - gDisplayState.vramYOffset);
    // The content must follow the moved bounds before its edges are read below.
    uiUpdatePanelContentLayout(panel, nullptr, nullptr, 0);
    itemMenuDrawWeaponSummary(object, panel->contentLeft.s + 2, panel->contentTop.s + 15);
    uiDrawPanelLabel(panel, "Weapon");
}

} // namespace

constexpr UiObjectDesc gItemMenuAttachmentUseWeaponPanelDesc =
    uiPanelRow(UI_STYLE_TITLED, QUICK_WEAPON_BOUNDS, 60, itemMenuAttachmentUseWeaponPanelTask);

// --- The armour

void itemMenuArmorSummaryTask(Task* task) {
    constexpr s32 SLOTS_PER_ROW = 5, SLOT_SIZE = 14, SLOT_DISTANCE = 16;
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    // Separator and title come before the check for armour, so the panel has them even when she
    // wears none.
    panelDrawSeparator(panel, 17);
    uiDrawTitle(panel, "Armor");
    const s32 armor = wornArmor();
    if (armor == INVENTORY_ITEM_NONE) {
        return;
    }
    const s32 left = panel->contentLeft.s, top = panel->contentTop.s;
    const s32 middle = left + 2 + (panel->contentRight.s - left - 2) / 2;
    // The table begins with the first armour, so the id must be that of an armour;
    // INVENTORY_ITEM_NONE has been turned away above.
    const ArmorStats& stats = gEquipmentArmorStats[armor - ITEM_FIRST_ARMOR];
    itemMenuDrawItemRow(object, left + 2, top + 15, armor, TEXT_COLOR, 0);
    panelDrawBonus(panel, left + 34, top + 29, stats.hpBonus, TEXT_COLOR);
    panelDrawBonus(panel, middle + 30, top + 29, stats.mpBonus, TEXT_COLOR);
    _drawLabel(panel, left + 4, top + 27, "HP");
    _drawLabel(panel, middle, top + 27, "MP");
    _drawLabel(panel, left + 4, top + 44, "Attachments");
    const s32 slots = equipmentGetArmorAttachmentSlotCount(armor);
    // Slots fill rows of five, 16 apart. Slot 7 has column 2 and row 1, hence x = left + 36 and y
    // = top + 63.
    for (s32 slot = 0; slot < slots; slot++) {
        const s32 x = left + 4 + SLOT_DISTANCE * (slot % SLOTS_PER_ROW);
        const s32 y = top + 47 + SLOT_DISTANCE * (slot / SLOTS_PER_ROW);
        // Slots count from 0 here but from 1 in the inventory. The icon is placed by the lower
        // edge of its slot, and a slot without an attachment still gets its recess.
        if (const InventoryItemRow* const row = inventoryFindAttachedRow(slot + 1)) {
            itemMenuDrawDefaultItemIcon(object, x, y + SLOT_SIZE, row->itemId);
        }
        uiDrawRecessedRect(panel, x, y, SLOT_SIZE, SLOT_SIZE, SLOT_COLOR);
    }
}

// --- The powers

namespace {

constexpr s32 ELEMENTS = 4, POWERS_PER_ELEMENT = 3;

struct ElementCaption {
    PanelArt art;
    s32 xOffset;
};
constexpr ElementCaption gItemMenuCindralEnergyCaptions[ELEMENTS] = {
    {{16, 88, 24, 8, 0x3C85}, 0},
    {{40, 88, 32, 8, 0x3C86}, 0},
    {{72, 88, 32, 8, 0x3C86}, 0},
    {{120, 80, 32, 8, 0x3C85}, 0},
};

/// An element's last power is a secret until the others are mastered.
bool _isShown(const u8* levels, s32 power) {
    // levels must point at the first of the element's three powers, not at the start of the whole
    // table. A last power that has been learned stays visible whatever the other two are.
    return power != POWERS_PER_ELEMENT - 1 || levels[power] != 0 ||
           (levels[0] == ATTACHMENT_LEVELS && levels[1] == ATTACHMENT_LEVELS);
}

} // namespace

void itemMenuCindralEnergySummaryTask(Task* task) {
    constexpr s32 LINE_HEIGHT = 9;
    constexpr PanelArt LEVEL = {168, 136, 8, 8, CLUT_LABELS};
    const UiPanel* const panel = &panelBegin(task)->panel;
    uiDrawTitle(&uiObjectOf(task)->panel, "C.Energy");
    const s32 left = panel->contentLeft.s, bottom = panel->contentBottom.s;
    const s32 width = (panel->contentRight.s - left) / ELEMENTS;
    for (s32 element = 0; element != ELEMENTS; element++) {
        // The levels lie element by element, three to each: element 2 begins at index 6.
        const u8* const levels = attachmentGetLearnedLevels() + element * POWERS_PER_ELEMENT;
        const ElementCaption& caption = gItemMenuCindralEnergyCaptions[element];
        const s32 x = left + element * width;
        panelDrawArt(panel, x + 3 + caption.xOffset, bottom - 35, caption.art, TEXT_COLOR);
        for (s32 power = 0; power != POWERS_PER_ELEMENT; power++) {
            if (_isShown(levels, power)) {
                // Each power has a fixed line: the numbers lie at bottom - 20, - 11 and - 2. A
                // hidden power leaves its line blank.
                const s32 y = bottom + LINE_HEIGHT * power;
                _drawNumber(panel, x + 15, y - 20, levels[power]);
                panelDrawArt(panel, x + 3, y - 24, LEVEL, TEXT_COLOR);
            }
        }
    }
}
