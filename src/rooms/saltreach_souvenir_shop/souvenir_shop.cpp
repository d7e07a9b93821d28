/*
 * Holds what the souvenir shop's two hours share: logic that answers door messages, and the light
 * through two windows. The caller names the kind of light, so one set of corners serves sun and
 * moon.
 */
#include "rooms/saltreach_souvenir_shop/souvenir_shop.h"

#include "gameplay/effects/effect.h"
#include "main/models/gfx.h"
#include "rooms/kit/doors.h"

namespace {

/// Two windows: their corners, and those of what shines through them onto the floor.
constexpr SVECTOR _gGlowPrismCorners[][8] = {
    {{2315, -1960, -3930, 0},
     {1685, -1960, -3930, 0},
     {1680, -1000, -3930, 0},
     {2315, -1000, -3930, 0},
     {1530, 0, -1970, 0},
     {900, 0, -1970, 0},
     {1290, 0, -2935, 0},
     {1920, 0, -2935, 0}},
    {{5255, -2085, -4020, 0},
     {3745, -2085, -4020, 0},
     {3745, -545, -4020, 0},
     {5255, -545, -4020, 0},
     {4420, 0, -1935, 0},
     {2910, 0, -1935, 0},
     {3530, 0, -3475, 0},
     {5040, 0, -3475, 0}},
};

} // namespace

// A constexpr constant is private to its file unless declared extern before. The header does that,
// and so the day and night rooms can link to it.
constexpr RoomLogic souvenir_shop::ROOM = {.doors = onMessage<openDoors<resolveInSaltreach>>};

void souvenir_shop::drawWindowLight(Task* effects, GlowPrism light) {
    GfxCoord* const room = effectCoordOf(effects);
    // Composed once ahead of the loop, as both prisms are drawn in the room's frame.
    actorRenderComposeCoord(room);
    for (const SVECTOR* const window : {_gGlowPrismCorners[0], _gGlowPrismCorners[1]}) {
        glowDrawPrism(room, window, light);
    }
}
