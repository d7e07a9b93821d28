// Stands in for the game's modules that are not built yet: each function does the least its callers can live
// with. A module's own definition takes the place of the weak one here, whose line can then go.
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/menus/item_menu.h"

#define STUB [[gnu::weak]]

// clang-format off

// The soldier who goes with her
STUB void actor800100EnterReload(Task*, s32) {}

// Screens of the item menu (item_menu.h tells which file has each)
STUB void itemMenuDrawAbilityDescription(UiObject*, s32) {}
STUB void itemMenuDrawMeter(UiPanel*, s32, s32, s32, s32, s32, u32) {}
STUB void itemMenuUpdateSelectionPreview(UiList*, UiObject*, s32, s32) {}
STUB void itemMenuSizeUnequippedArmorList(UiList*, UiObject*) {}
STUB void itemMenuDrawPlayerStats(UiPanel*, s32) {}
STUB void itemMenuDrawWeaponSummary(UiObject*, s32, s32) {}
STUB void itemMenuDrawEquipmentStats(UiObject*, s32, s32) {}
STUB void itemMenuDrawSortRow(UiList*, UiPanel*, s32) {}
STUB void itemMenuDrawLoadRow(UiList*, UiPanel*, s32) {}
STUB void itemMenuDrawUseRow(UiList*, UiPanel*, s32) {}
STUB extern const UiObjectDesc gItemMenuPreviewPanelDesc, gItemMenuAttachmentUseWeaponPanelDesc,
    gItemMenuArmorAttachmentPanelDesc, gMenuMapPanelDesc, gItemMenuTransferPanelDescriptors[11];
const UiObjectDesc gItemMenuPreviewPanelDesc = {};
const UiObjectDesc gItemMenuAttachmentUseWeaponPanelDesc = {};
const UiObjectDesc gItemMenuArmorAttachmentPanelDesc = {};
const UiObjectDesc gItemMenuTransferPanelDescriptors[11] = {};
const UiObjectDesc gMenuMapPanelDesc = {};
