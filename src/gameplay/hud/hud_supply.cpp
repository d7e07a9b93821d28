/*
 * Draws a small panel with what the held weapon has loaded: a row for the first load and, where
 * the weapon has one, another for the second. Each row shows the button that fires it and the
 * quantity, and reports whether anything is left, which decides the style of the frame. The frame
 * is drawn after the rows for that reason.
 */
#include "gameplay/hud/hud_supply.h"

#include "gameplay/heroine/pad_input.h"
#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/equipment.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "main/text/text_draw.h"
#include "main/text/ui.h"

namespace {

constexpr s32 HUD_WEAPON_PROMPT_QUANTITY_RIGHT_EDGE_X = 148;

// The small font has the buttons' pictures.
constexpr const char* _gHudWeaponPrimaryButtonGlyphText = "%";
constexpr const char* _gHudWeaponSecondaryButtonGlyphText = "&";
constexpr const char* _gHudWeaponR1LabelText = "R1";
constexpr const char* _gHudWeaponR2LabelText = "R2";

/// The button that fires the load.
void _drawButton(s32 y, bool isSecond) {
    // Layout C is shown with the buttons' pictures, in a colour for each; the other layouts with
    // R1 and R2 in the usual text colour.
    if (gMcSaveData[0].state.buttonLayout == MEMORY_CARD_OPTION_BUTTON_LAYOUT_C) {
        const char* const glyph =
            isSecond ? _gHudWeaponSecondaryButtonGlyphText : _gHudWeaponPrimaryButtonGlyphText;
        hudDrawText(101, y, textBytes(glyph), 0, isSecond ? 0x506030 : 0x503060, 1);
    } else {
        const char* const label = isSecond ? _gHudWeaponR2LabelText : _gHudWeaponR1LabelText;
        hudDrawText(99, y, textBytes(label), 0, TEXT_COLOR, 1);
    }
}

/// Gives whether there is anything left.
bool _drawLoad(s32 y, bool isSecondButton, u8 itemId, s32 quantity) {
    _drawButton(y, isSecondButton);
    // Without an item the row keeps its button and its empty box, but has no number, and counts as
    // used up.
    if (itemId) {
        u8 digits[12];
        textItoaSigned(digits, quantity);
        hudDrawText(HUD_WEAPON_PROMPT_QUANTITY_RIGHT_EDGE_X, y, digits, 2);
    }
    UiPanel panel = {};
    panel.otIndex.s = HUD_CONTENT_ENTRY - 1;
    uiDrawRecessedRect(&panel, 121, y - 5, 27, 7, HUD_BOX_COLOR);
    return itemId && quantity;
}

bool _isHidden() {
    return gGameDebugState->hideHud || capIsBusy() || gGameSession->hideHud;
}

} // namespace

void _hudDrawWeaponSupplyPrompt() {
    const s32 weapon = heldWeapon();
    const EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(weapon);
    // Besides the switches that hide the display, a weapon without load data ends it here, before
    // `load` is read below.
    if (_isHidden() || !load || weapon == INVENTORY_ITEM_TONFA_BATON) {
        return;
    }
    const bool hasSecond = load->secondaryItemId != EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE;
    // A second row takes 10 more pixels, and the panel grows upwards. With an offset of 0, one row
    // stands at 109 - 14 = 95; two stand at 85 and 95. The lower edge is at 100 in both cases.
    const s16 height = hasSecond ? 24 : 14;
    const s32 bottom = gDisplayState.vramYOffset + height;
    // The gunblade fires its one load with the second button.
    bool hasSupply =
        _drawLoad(109 - bottom, weapon == INVENTORY_ITEM_GUNBLADE, load->primaryItemId, load->primaryQty);
    if (hasSecond) {
        hasSupply = _drawLoad(119 - bottom, true, load->secondaryItemId, load->secondaryQty);
    }
    RECT frame = {95, static_cast<s16>(100 - bottom), 57, height};
    uiDrawRectFrame(&frame, HUD_FRAME_ENTRY, hasSupply ? UI_STYLE_TITLED : UI_STYLE_PULSING, nullptr);
}
