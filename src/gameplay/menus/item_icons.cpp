/*
 * Turns item ids into pictures and draws them with names, levels, markers and quantities.
 * _iconOf() picks the texels and the palette, itemMenuDrawItemIcon() makes a textured quad of
 * them, and the row functions put the other parts around it. Within one entry of the ordering
 * table the primitive added last is drawn first, so the order of the calls decides what lies on
 * top. Nothing is remembered from frame to frame; the look follows the item tables and what is
 * identified at that moment.
 */
#include "gameplay/menus/item_icons.h"

#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/panel_kit.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/text/text_draw.h"

namespace {

constexpr u16 UI_PAGE = 30;
constexpr u16 CLUT_LEVEL = 0x3C02;
constexpr s32 ICON_SIZE = 14;
constexpr u32 SLOT_COLOR = 0x102010;

constexpr s32 FIRST_POWER = INVENTORY_ITEM_PYROKINESIS_1;
constexpr s32 LEVELS_PER_POWER = 3;
constexpr bool _isPower(s32 itemId) {
    return itemId >= FIRST_POWER && itemId <= INVENTORY_ITEM_ENERGYBALL_3;
}

struct Icon {
    u8 u, v;
    u16 clut;
};

// --- Plain icons lie in a strip, the last one first

enum StripIcon : u8 {
    STRIP_WEAPON = 16,
    STRIP_CONSUMABLE = 32,
    STRIP_UNIDENTIFIED = 48,
    STRIP_ARMOR = 64,
    STRIP_MEDICINE = 80,
    STRIP_THING = 112,
    STRIP_KEY_ITEM = 128,
    STRIP_EMPTY = 144,
};
constexpr u16 gItemMenuIconPaletteCluts[12] = {15503, 15503, 15502, 15501, 15500, 15499,
                                               15498, 15497, 15488, 15491, 0,     0};

Icon _plain(StripIcon icon, s32 palette) {
    // The strip counts back from 256: STRIP_WEAPON gives u 240 and STRIP_EMPTY u 112. `palette` is
    // an index into the table of 12, not a clut.
    return {static_cast<u8>(256 - icon), 240, gItemMenuIconPaletteCluts[palette]};
}

/// Powers lie in a grid, an element a row.
Icon _power(s32 element, s32 power) {
    // Power 1 of element 1 lies at u 193, v 145 and has clut 15365.
    return {static_cast<u8>(177 + 16 * power), static_cast<u8>(129 + 16 * element),
            static_cast<u16>(15364 + element)};
}

s32 _classOf(s32 itemId) {
    // The class is in the low four bits: 0x21 gives 1.
    return itemDescriptor(itemId).classification & 0xF;
}

/// By calibre.
s32 _ammunitionPalette(s32 itemClass) {
    // The results are indices for _plain(): class 1 gives 3 and so clut 15501. Class 2 has no case
    // of its own and shares palette 2 with class 0.
    switch (itemClass) {
    case 1:
        return 3;
    case 3:
        return 4;
    case 4:
        return 7;
    case 5:
        return 5;
    case 6:
        return 6;
    default:
        return 2;
    }
}

s32 _weaponPalette(s32 itemId) {
    constexpr s32 CLASS_OF_SUPPLIES = 8, PALETTE_OF_SUPPLIES = 8;
    // A weapon has the colour of the first item it accepts as its primary load. 0 means that it
    // accepts none, which leads to class 0 and palette 2.
    const s32 accepted =
        gEquipmentWeaponPrimaryLoadOptions.rows[itemId - ITEM_FIRST_WEAPON].acceptedItemIds[0];
    const s32 itemClass = accepted ? _classOf(accepted) : 0;
    // Caught here because _ammunitionPalette() would give class 8 its default.
    return itemClass == CLASS_OF_SUPPLIES ? PALETTE_OF_SUPPLIES : _ammunitionPalette(itemClass);
}

s32 _thingPalette(s32 itemId) {
    switch (itemId) {
    case INVENTORY_ITEM_SMG_CLIP_HOLDER:
    case INVENTORY_ITEM_SNAIL_MAGAZINE:
        return 3;
    case INVENTORY_ITEM_RIFLE_CLIP_HOLDER:
    case INVENTORY_ITEM_HAMMER:
    case INVENTORY_ITEM_PYKE:
    case INVENTORY_ITEM_JAVELIN:
    case INVENTORY_ITEM_M203:
    case INVENTORY_ITEM_M9:
        return 6;
    default:
        return 9;
    }
}

Icon _iconOf(s32 itemId, bool isKnown) {
    constexpr s32 AFTER_POWER_TEXTS = ITEM_TEXT_PACKED_ID_FIRST + 0x40;
    constexpr s32 CLASS_MEDICINE = 1;
    // Packed text ids are sorted out first, before the item tables are asked about an id.
    if (itemId >= AFTER_POWER_TEXTS) {
        return {225, 65, 15499};
    }
    if (itemId >= ITEM_TEXT_PACKED_ID_FIRST) {
        // Bits 4 and 5 are the element, bits 2 and 3 the power: 0x16 past the first id gives 1 and
        // 1. This needs the first id to have its low six bits clear.
        return _power(itemId >> 4 & 3, itemId >> 2 & 3);
    }
    if (itemId == INVENTORY_ITEM_NONE) {
        return _plain(STRIP_EMPTY, 6);
    }
    // Stands before the tests by kind, so that an unknown item doesn't betray by its picture what
    // it is.
    if (!isKnown && !itemIsIdentified(itemId)) {
        return _plain(STRIP_UNIDENTIFIED, 2);
    }
    if (_isPower(itemId)) {
        // Three levels share a picture, and three powers make an element: the item 14 after the
        // first is power 4, drawn as power 1 of element 1.
        const s32 power = (itemId - FIRST_POWER) / LEVELS_PER_POWER;
        return _power(power / 3, power % 3);
    }
    if (itemId < ITEM_FIRST_ARMOR) {
        return _classOf(itemId) == CLASS_MEDICINE ? _plain(STRIP_MEDICINE, 1)
                                                  : _plain(STRIP_THING, _thingPalette(itemId));
    }
    return itemIsArmor(itemId)        ? _plain(STRIP_ARMOR, 9)
           : itemIsWeapon(itemId)     ? _plain(STRIP_WEAPON, _weaponPalette(itemId))
           : itemIsConsumable(itemId) ? _plain(STRIP_CONSUMABLE, _ammunitionPalette(_classOf(itemId)))
                                      : _plain(STRIP_KEY_ITEM, 1);
}

// --- The marker

bool _isLoaded(s32 weaponId) {
    const EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(weaponId);
    // A quantity alone isn't enough: the load counts while its ammunition is also found among the
    // carried items. Either load will do.
    return load && ((load->primaryQty > 0 && inventoryFindLastCarriedItemRow(load->primaryItemId)) ||
                    (load->secondaryQty > 0 && inventoryFindLastCarriedItemRow(load->secondaryItemId)));
}

} // namespace

void itemMenuDrawItemIcon(UiObject* object, s32 x, s32 y, s32 itemId, s32 flags) {
    const Icon icon = _iconOf(itemId, flags & ITEM_ICON_IDENTIFIED);
    const UiPanel& panel = object->panel;
    // Enlarging adds 2 pixels on each side, so the middle stays in place: 14 becomes 18, while the
    // texels remain 14 by 14.
    const s32 margin = flags & ITEM_ICON_ENLARGED ? 2 : 0;
    const s32 left = panel.contentOriginX.s + x - margin, bottom = panel.contentOriginY.s + y + margin;
    const s32 size = ICON_SIZE + 2 * margin;

    POLY_FT4* const quad = allocPrim<POLY_FT4>();
    SetPolyFT4(quad);
    // Shading is off unless the icon is dimmed. The colour below therefore has no effect on a
    // plain icon, and halves the brightness of a dimmed one.
    SetShadeTex(quad, !(flags & ITEM_ICON_DIMMED));
    setPrimColor(quad, 0x404040);
    setPrimCorners(quad, left, bottom - size, left + size, bottom);
    setPrimTexels(quad, icon.u, icon.v, icon.u + ICON_SIZE, icon.v + ICON_SIZE);
    quad->clut = icon.clut;
    quad->tpage = UI_PAGE;
    addPrim(otEntry(panel.otIndex.s + 1), quad);

    // Added to the same entry after the picture, so it is drawn beneath it. It reaches one pixel
    // beyond on each side: 16 by 16 for a picture of 14.
    if (flags & ITEM_ICON_MARKED) {
        TILE* const ground = allocPrim<TILE>();
        SetTile(ground);
        setPrimColor(ground, 0xC0C0C0);
        ground->x0 = static_cast<s16>(left - 1);
        ground->y0 = static_cast<s16>(bottom - size - 1);
        ground->w = ground->h = static_cast<s16>(size + 2);
        addPrim(otEntry(panel.otIndex.s + 1), ground);
    }
}

void itemMenuDrawCindralEnergyLevel(UiObject* object, s32 x, s32 y, s32 level, u32 colorRgb) {
    const UiPanel& panel = object->panel;
    panelDrawNumber(&panel, x + 124, y - 3, level, colorRgb, 0, PANEL_TEXT_RIGHT);
    SPRT_8* const plate = allocPrim<SPRT_8>();
    SetSprt8(plate);
    setPrimColor(plate, colorRgb);
    plate->x0 = static_cast<s16>(panel.contentOriginX.s + x + 108);
    plate->y0 = static_cast<s16>(panel.contentOriginY.s + y - 7);
    plate->u0 = 168;
    plate->v0 = 136;
    plate->clut = CLUT_LEVEL;
    addPrim(otEntry(panel.otIndex.s + 1), plate);
    // A sprite carries no texture page of its own. Queued after it in the same entry, the page is
    // set before the sprite is drawn.
    uiQueueTexturePage(panel.otIndex.s + 1, 0);
}

void itemMenuDrawEquipmentMarker(UiObject* object, s32 x, s32 y, s32 itemId, s32 attachmentState) {
    const char* marker = nullptr;
    // One letter at most, by rank: a weapon that is both in use and loaded shows "E".
    if (equipmentIsInUse(itemId)) {
        marker = "E";
    } else if (itemIsWeapon(itemId) && _isLoaded(itemId)) {
        marker = "L";
    } else if (attachmentState == ITEM_ATTACHMENT_IN_SLOT) {
        marker = "A";
    }
    if (marker) {
        panelDrawText(&object->panel, x - 1, y - 2, textBytes(marker), TEXT_COLOR, 5, PANEL_TEXT_LEFT, 2);
    }
}

void itemMenuDrawItemRow(UiObject* object, s32 x, s32 y, s32 itemId, u32 colorRgb, s32 attachmentState) {
    if (object->panel.state == UI_PANEL_HIDDEN) {
        return;
    }
    // What is added first is drawn last: the marker lies over the picture.
    if (attachmentState) {
        itemMenuDrawEquipmentMarker(object, x, y, itemId, attachmentState);
    }
    panelDrawText(&object->panel, x + 17, y - 6, itemGetText(itemId, ITEM_TEXT_NAME, 0), colorRgb, 0);
    if (_isPower(itemId)) {
        // The level is the place within the power, from 1: 14 past the first item gives 14 % 3 + 1
        // = 3.
        itemMenuDrawCindralEnergyLevel(object, x, y, (itemId - FIRST_POWER) % LEVELS_PER_POWER + 1, colorRgb);
    }
    itemMenuDrawItemIcon(object, x, y, itemId, 0);
}

void _gpDrawItemName(const UiList* list, UiObject* object, s32 itemId, s32 attachmentState) {
    itemMenuDrawItemRow(object, list->rowTextX.s, list->rowTextY.s, itemId, list->colorRgb, attachmentState);
}

void itemMenuDrawItemSlotRow(UiObject* object, s32 x, s32 y, s32 itemId, u32 colorRgb, s32 attachmentState) {
    if (itemId != INVENTORY_ITEM_NONE) {
        itemMenuDrawItemRow(object, x, y, itemId, colorRgb, attachmentState);
    }
    // Comes after the row, so that the box lies behind the picture. y is the picture's lower edge
    // and the box starts at its top, hence the subtraction.
    uiDrawRecessedRect(&object->panel, x, y - ICON_SIZE, ICON_SIZE, ICON_SIZE,
                       itemId == INVENTORY_ITEM_NONE ? SLOT_COLOR : 0);
}

void itemMenuDrawQuantity(UiObject* object, s32 x, s32 y, s32 quantity, u32 colorRgb) {
    // The number comes before its box for the same reason: the box must not cover it.
    panelDrawNumber(&object->panel, x + 132, y - 3, quantity, colorRgb, 5, PANEL_TEXT_RIGHT, 0);
    uiDrawRecessedRect(&object->panel, x + 105, y - 8, 27, 7, SLOT_COLOR);
}

void itemMenuDrawUnloadedConsumableQuantity(UiObject* object, s32 x, s32 y, const InventoryItemRow* row,
                                            u32 colorRgb) {
    if (itemIsConsumable(row->itemId)) {
        // A row of 30 with 12 of them loaded shows 18.
        const s32 loaded = equipmentGetLoadedConsumableQuantity(inventoryCarriedRange(), row->itemId);
        itemMenuDrawQuantity(object, x, y, row->qty - loaded, colorRgb);
    }
}
