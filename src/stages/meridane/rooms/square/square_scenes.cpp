// She arrives: the view slides along the tower.
#include "gameplay/scripts/script.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/tasks/task_rows.h"
#include "port/hd/background.h"
#include "rooms/kit/scenes/disc_script.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/square/square.h"
#include "vantic/libgpu.h"
#include "vantic/video.h"

namespace {

// --- The panorama: two screens wide, and the picture goes from its right half to its left one.

enum PanoramaState : s32 {
    // The order is that of the run. PANORAMA_HAS_SLID has no case of its own in _step() and is
    // handled by the default.
    PANORAMA_BEGINS,
    PANORAMA_HOLDS,
    PANORAMA_SLIDES,
    PANORAMA_HAS_SLID,
    PANORAMA_ENDS,
};

struct Panorama {
    s16 x, frames;
};

// Draws the picture in strips of 256, 256 and 128 pixels, 640 together, because a texture page is
// at most 256 texels wide. At x = 0 its left half fills the screen, at -DISPLAY_WIDTH its right
// half.
void _draw(s32 x) {
    constexpr s32 ENTRY = 8, STRIPS = 3, PAGE = 256, VRAM_X = 448, VRAM_Y = 256;
    constexpr s32 PALETTE_Y = 255;
    if (Vantic_VideoGetWidescreen()) {
        // A wide screen shows more at once, so the slide is shorter. With a width of 320, x from
        // -320 to 0 becomes -266 to -54, which is 212 pixels of travel instead of 320.
        x = (160 - 212 * x) / -DISPLAY_WIDTH - 54;
    }
    for (s32 strip = 0; strip != STRIPS; strip++) {
        SPRT* const piece = allocPrim<SPRT>();
        SetSprt(piece);
        SetShadeTex(piece, 1);
        piece->x0 = static_cast<s16>(x - DISPLAY_WIDTH / 2 + strip * PAGE);
        piece->y0 = -DISPLAY_HEIGHT / 2;
        piece->u0 = piece->v0 = 0;
        piece->w = strip == STRIPS - 1 ? PAGE / 2 : PAGE;
        piece->h = DISPLAY_HEIGHT;
        piece->clut = GetClut(0, PALETTE_Y);
        addPrim(otEntry(ENTRY), piece);
        cyForegroundRegisterStrip(gGpuCurrentOt, piece, static_cast<u32>(strip));
        DR_TPAGE* const page = allocPrim<DR_TPAGE>();
        // Two 8-bit texels share one word of video memory, so a strip of 256 advances by 128: the
        // pages lie at 448, 576 and 704.
        SetDrawTPage(page, 0, 1, GetTPage(TEXELS_8_BIT, 0, VRAM_X + strip * PAGE / 2, VRAM_Y));
        // addPrim puts a primitive at the head of its entry. The page is added after the sprite so
        // that it takes effect before the sprite is drawn.
        addPrim(otEntry(ENTRY), page);
    }
}

Panorama _gPanorama;

// Returns the next state. The first hold lasts 46 calls, as the counter is compared before it
// grows; the slide takes one call per pixel, and the second hold 31.
s32 _step(s32 state) {
    constexpr s16 HOLD = 45, HOLD_AFTERWARDS = 30;
    Panorama& panorama = _gPanorama;
    switch (state) {
    case PANORAMA_BEGINS:
        panorama = {.x = -DISPLAY_WIDTH, .frames = 0};
        return PANORAMA_HOLDS;
    case PANORAMA_HOLDS:
        return panorama.frames++ >= HOLD ? PANORAMA_SLIDES : PANORAMA_HOLDS;
    case PANORAMA_SLIDES:
        // Cleared during the slide so that the hold afterwards counts from 0 again.
        panorama.frames = 0;
        return ++panorama.x == 0 ? PANORAMA_HAS_SLID : PANORAMA_SLIDES;
    default:
        return panorama.frames++ >= HOLD_AFTERWARDS ? PANORAMA_ENDS : PANORAMA_HAS_SLID;
    }
}

void _scrollingBackdropTask(Task* task) {
    constexpr u8 VIEW_OF_HER = 13;
    if (task->state == PANORAMA_ENDS) {
        // Asked for only when the panorama has run its course. If a script ends it early, this
        // line isn't reached.
        wantedView() = VIEW_OF_HER;
        taskKill(task);
    } else {
        task->state = _step(task->state);
    }
    // Runs in the last frame too, after taskKill(), so that the panorama covers the screen until
    // the task is gone. It needs the static position alone, nothing of the task's.
    _draw(_gPanorama.x);
}
TaskDesc _gScrollingBackdropTaskDesc = taskRow(TASK_PRIORITY_PROP, _scrollingBackdropTask);

void _controlScrollingBackdrop(s32 action) {
    constexpr s32 BEGIN = 0, END = 1;
    if (action == BEGIN) {
        roomChildSpawn(_gScrollingBackdropTaskDesc, 0, 0);
    } else if (Task* const backdrop = roomChild(_scrollingBackdropTask); backdrop && action == END) {
        // Nothing happens if the backdrop has already ended by itself, since roomChild() then
        // finds none.
        taskKill(backdrop);
    }
}

} // namespace

ROOM_TABLE_OF("meridane_square", AnimationPlayRequest, _gMeridaneSquareArrivalWeaponAnimation);
ROOM_SCRIPT("meridane_square", _gMeridaneSquareArrivalEventScript, 8,
            {2, &_gMeridaneSquareArrivalWeaponAnimation}, {3, _controlScrollingBackdrop});
// The skip script gets the backdrop's control at the same index as the full one, so it can take
// the panorama away as well.
ROOM_SCRIPT("meridane_square", _gMeridaneSquareArrivalSkipScript, 9, {3, _controlScrollingBackdrop});

void square::playArrival() {
    evsStartScriptWithSkip(_gMeridaneSquareArrivalEventScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gMeridaneSquareArrivalSkipScript);
}
