// The light in the dilapidated house: three windows, and what falls through them onto the floor.
#include "rooms/saltreach_dilapidated_house/dilapidated_house.h"

#include "gameplay/effects/effect.h"
#include "main/models/gfx.h"

namespace {

/// Four corners of the window, then those of the patch on the floor.
constexpr SVECTOR _gWindows[dilapidated_house::WINDOWS][8] = {
    {{-5500, -2250, -3030, 0},
     {-4500, -2250, -3030, 0},
     {-4500, -1030, -3030, 0},
     {-5500, -1030, -3030, 0},
     {-5780, 0, -180, 0},
     {-5000, 0, -180, 0},
     {-4770, 0, -1660, 0},
     {-5660, 0, -1660, 0}},
    {{-3000, -2250, -3030, 0},
     {-2000, -2250, -3030, 0},
     {-2000, -1030, -3030, 0},
     {-3000, -1030, -3030, 0},
     {-3370, 0, -180, 0},
     {-2500, 0, -180, 0},
     {-2770, 0, -1660, 0},
     {-3140, 0, -1660, 0}},
    {{-500, -2250, -3030, 0},
     {500, -2250, -3030, 0},
     {500, -1030, -3030, 0},
     {-500, -1030, -3030, 0},
     {-870, 0, -180, 0},
     {0, 0, -180, 0},
     {230, 0, -1660, 0},
     {-650, 0, -1660, 0}},
};

} // namespace

void dilapidated_house::drawWindowLight(Task* effects, const ViewSet (&views)[WINDOWS], u8 view,
                                        GlowPrism light) {
    GfxCoord* const room = effectCoordOf(effects);
    actorRenderComposeCoord(room);
    for (s32 window = 0; window != WINDOWS; window++) {
        if (hasView(views[window], view)) {
            glowDrawPrism(room, _gWindows[window], light);
        }
    }
}
