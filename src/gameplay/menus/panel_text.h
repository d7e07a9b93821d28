// Small text and figures whose places count from the top left corner of a panel's content.
#pragma once

#include "gameplay/menus/panel_kit.h"
#include "main/text/text_draw.h"

inline void panelDrawHeading(const UiPanel* panel, s32 x, s32 y, const char* text,
                             PanelTextAlignment alignment = PANEL_TEXT_LEFT) {
    panelDrawText(panel, panel->contentLeft.s + x, panel->contentTop.s + y, textBytes(text), TEXT_COLOR,
                  FONT_SMALL, alignment);
}

inline void panelDrawFigure(const UiPanel* panel, s32 x, s32 y, s32 figure,
                            PanelTextAlignment alignment = PANEL_TEXT_LEFT, u32 colorRgb = TEXT_COLOR) {
    panelDrawNumber(panel, panel->contentLeft.s + x, panel->contentTop.s + y, figure, colorRgb, 0, alignment);
}

/// At a list's right edge, where its arrows stand when it scrolls: a column of figures ends before them.
constexpr s32 PANEL_LIST_ARROW_WIDTH = 11;

/// The width of the content: where text ends that stands at its right edge.
inline s32 panelContentWidth(const UiPanel* panel) {
    return panel->contentRight.s - panel->contentLeft.s;
}
