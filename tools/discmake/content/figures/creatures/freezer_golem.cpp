// Who walks past the control room's pane, and the two trays that slide out of its cabinet.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

/// Its front looks to the east.
Figure _tray() {
    constexpr u32 STEEL = metal(150, 160, 164), GLASS = color(96, 210, 226), DARK = color(40, 46, 52);
    return {{0,
             {},
             joined({box({26, 0, 0}, {10, 12, 70}, GLASS), box({12, 0, 0}, {12, 130, 150}, STEEL),
                     box({-150, 96, 0}, {150, 14, 130}, DARK)})}};
}

const FigureContent _gFigures[] = {
    {"_gGolemOstraneBody", [] { return figureNamed("_gGolemPawnBody"); }},
    {"_gFreezerPanel", _tray},
};
const ClipContent _gClips[] = {
    {"_gOstraneGolemIdleClip", [] { return clipContent("gGolemIdleClip"); }},
    {"_gOstraneGolemGestureClip", [] { return clipContent("_gGolemTurnClip"); }},
    {"_gOstraneGolemStanceEntryClip", [] { return clipContent("_gGolemListenClip"); }},
    {"_gOstraneGolemWalkClip", [] { return clipContent("gGolemWalkClip"); }},
};

} // namespace
