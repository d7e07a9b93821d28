/*
 * Fades the picture behind a window into another by scaling two colour palettes in opposite
 * directions. observatoryBackdropChange spawns a task whose first run copies both source palettes
 * out of video memory. From its next run on it links the sprites and, while the fade lasts,
 * uploads the scaled palettes; the light beams rise along with it. Once the fade is over it keeps
 * drawing the second picture alone until view 8 is wanted, which kills it.
 */
#include "actors/actor_450200/observatory_backdrop.h"

#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/screen_overlay.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/room_child.h"
#include "stages/verdance/verdance_rooms.h"
#include "vantic/libgpu.h"

#include <algorithm>

namespace {

constexpr s32 COLORS = 256;
constexpr s32 FADE_LENGTH = 128, FADE_STEP = 4;

/// Both pictures lie side by side in video memory, each with a palette that stays and one that fades.
struct Backdrop {
    s16 palette, fadedPalette; // their lines
    u16 colors[COLORS];
};
Backdrop _gBefore = {.palette = 247, .fadedPalette = 249}, _gAfter = {.palette = 248, .fadedPalette = 250};

RECT _paletteAt(s16 line) {
    return {0, line, COLORS, 1};
}

void _fadePalette(Backdrop& backdrop, s32 share) {
    constexpr u16 DRAWN = 0x8000; // even where it is black
    u16 faded[COLORS];
    std::ranges::transform(backdrop.colors, faded, [share](u16 color) {
        // Each channel of five bits is scaled on its own and rounded down: 24 at a share of 64
        // gives 24 * 64 / 128 = 12.
        const auto scaled = [=](s32 shift) { return (color >> shift & 31) * share / FADE_LENGTH << shift; };
        return static_cast<u16>(DRAWN | scaled(0) | scaled(5) | scaled(10));
    });
    const RECT place = _paletteAt(backdrop.fadedPalette);
    LoadImage(&place, faded);
}

/// What is linked later is drawn earlier.
void _draw(const Backdrop& backdrop, bool isAdded) {
    constexpr s32 DEPTH = 1022, VRAM_X = 448, VRAM_Y = 256, PAGE = 256;
    const s32 first = &backdrop == &_gAfter ? DISPLAY_WIDTH : 0, end = first + DISPLAY_WIDTH;
    // Pieces end at page borders because a sprite's u is one byte. With a width of 320 the second
    // picture starts at 320 and becomes 192 texels from u 64 and 128 from u 0.
    for (s32 left = first; left < end; left = (left / PAGE + 1) * PAGE) {
        SPRT* const piece = allocPrim<SPRT>();
        SetSprt(piece);
        SetShadeTex(piece, 1);
        SetSemiTrans(piece, isAdded);
        piece->x0 = static_cast<s16>(left - first - DISPLAY_WIDTH / 2);
        piece->y0 = -DISPLAY_HEIGHT / 2;
        piece->u0 = static_cast<u8>(left % PAGE);
        piece->v0 = 0;
        piece->w = static_cast<s16>(std::min(PAGE - left % PAGE, end - left));
        piece->h = DISPLAY_HEIGHT;
        piece->clut = GetClut(0, backdrop.fadedPalette);
        addPrim(otEntry(DEPTH), piece);
        DR_TPAGE* const page = allocPrim<DR_TPAGE>();
        SetDrawTPage(page, 0, 0, GetTPage(TEXELS_8_BIT, BLEND_ADD, VRAM_X + left / PAGE * PAGE / 2, VRAM_Y));
        addPrim(otEntry(DEPTH), page);
    }
}

/// Until the camera turns away from the window. spawnArg1: what is left of the picture before.
void _crossfadeTask(Task* task) {
    constexpr u8 AWAY_FROM_WINDOW = 8;
    constexpr s32 BEAMS = 160;
    if (wantedView() == AWAY_FROM_WINDOW) {
        taskKill(task);
        return;
    }
    s32& left = task->spawnArg1.value;
    if (task->state == 0) {
        for (Backdrop* const backdrop : {&_gBefore, &_gAfter}) {
            const RECT place = _paletteAt(backdrop->palette);
            StoreImage(&place, backdrop->colors);
        }
        left = FADE_LENGTH;
        task->state = 1;
        return;
    }
    const bool isFading = left >= 0;
    // Linked first, the second picture is drawn last and adds its light to the opaque first one.
    _draw(_gAfter, isFading);
    if (isFading) {
        _draw(_gBefore, false);
        _fadePalette(_gBefore, left);
        _fadePalette(_gAfter, FADE_LENGTH - left);
    }
    // While left falls from 128 to 0, the beams rise from 32 to 160.
    verdanceObservatorySetLightBeamIntensity(std::min(BEAMS - left, BEAMS));
    // Stops at -4, the settled state: no longer fading, yet still drawn.
    left = std::max(left - FADE_STEP, -FADE_STEP);
}
TaskDesc _gCrossfade = taskRow(TASK_PRIORITY_PROP, _crossfadeTask);

} // namespace

void observatoryBackdropChange() {
    roomChildSpawn(_gCrossfade, 0, 0);
}
