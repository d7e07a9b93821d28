// Pieces of the menus' picture page, as panels show them. Places count from the middle of the panel's
// content.
#pragma once

#include "gameplay/menus/panel_kit.h"

/// In texels.
struct PanelArt {
    u8 u, v, width, height;
    u16 clut;
};
void panelDrawArt(const UiPanel* panel, s32 x, s32 y, const PanelArt& art, u32 colorRgb);
/// Fills `place`, in the picture's own colours. `tpage` may be another one, or have 256 colours.
void panelDrawStretchedArt(const UiPanel* panel, const RECT& place, const PanelArt& art, u16 tpage);

/// With a sign also where it is above 0.
void panelDrawBonus(const UiPanel* panel, s32 x, s32 y, s32 bonus, u32 colorRgb,
                    PanelTextAlignment alignment = PANEL_TEXT_LEFT);
