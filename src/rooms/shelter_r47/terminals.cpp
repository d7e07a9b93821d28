// What console and maps have in common.
#include "rooms/shelter_r47/terminals.h"

#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "rooms/kit/panels/panel.h"
#include "shared/scene/fade.h"

// Holds the small steps that console and maps share: captions, easing, the way out through black,
// and stretched pictures. To close, a panel calls darken() once and then stays in closeInTheDark()
// until the fade is over. Only then is the view restored, so the change isn't seen.
void terminal_room::say(s32 caption, s32 text) {
    capStartSequenceSlot(caption, CAP_PLAYBACK_IN_PLACE, text);
}

// The shift rounds down: from 0 to 100 it goes 25, 43, and comes to rest at 97, while from above
// it arrives exactly.
void terminal_room::ease(s16& at, s32 to) {
    at = static_cast<s16>(at + ((to - at) >> 2));
}

void terminal_room::darken() {
    static constexpr RoomFade TO_BLACK = {.from = 0, .to = 255, .step = 16};
    roomFadeStart(TO_BLACK, 0);
}

void terminal_room::closeInTheDark(Task* panel) {
    panelHidePointer();
    if (roomFadeIsOver()) {
        gCapRestoreView = wantedView();
        panel->state = PANEL_CLOSES;
    }
}

void terminal_room::stretchedCellDraw(const ScreenPlace& place, const ScreenCell& cell, s32 entry,
                                      s32 light) {
    POLY_FT4* const quad = allocPrim<POLY_FT4>();
    SetPolyFT4(quad);
    SetSemiTrans(quad, 1);
    // With its own colors the texture is drawn unshaded, and r0, g0 and b0 don't count.
    if (light == OWN_COLORS) {
        SetShadeTex(quad, 1);
    } else {
        quad->r0 = quad->g0 = quad->b0 = static_cast<u8>(light);
    }
    quad->x0 = quad->x2 = static_cast<s16>(place.left);
    quad->x1 = quad->x3 = static_cast<s16>(place.right);
    quad->y0 = quad->y1 = static_cast<s16>(place.top);
    quad->y2 = quad->y3 = static_cast<s16>(place.bottom);
    quad->u0 = quad->u2 = cell.u;
    quad->u1 = quad->u3 = static_cast<u8>(cell.u + cell.width);
    quad->v0 = quad->v1 = cell.v;
    quad->v2 = quad->v3 = static_cast<u8>(cell.v + cell.height);
    quad->clut = cell.clut;
    quad->tpage = cell.page;
    addPrim(otEntry(entry), quad);
}
