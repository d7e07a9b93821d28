#include "rooms/kit/panels/crossfade.h"

#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/saves/mcsave.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/hd/background.h"
#include "vantic/libgpu.h"

namespace {

constexpr s32 OVER_FIGURES = 8; // entry of the ordering table
constexpr s16 OPAQUE = 128, FADE_PER_FRAME = 8;
constexpr CrossfadePlace LEFT = {832, 0};

/// The picture doesn't fit into one texture page.
struct Part {
    s16 left, width;
};
constexpr Part LEFT_PART = {0, 192}, RIGHT_PART = {192, 128};

enum CrossfadeState : s32 { CROSSFADE_KEEPS, CROSSFADE_WAITS, CROSSFADE_FADES };

template <typename Prim, typename Set> void _link(Set set) {
    Prim* const prim = allocPrim<Prim>();
    set(prim);
    addPrim(otEntry(OVER_FIGURES), prim);
}

void _drawInto(const RECT& area, s32 middleX, s32 middleY) {
    const u16 middle[] = {static_cast<u16>(area.x + middleX), static_cast<u16>(area.y + middleY)};
    _link<DR_OFFSET>([&](DR_OFFSET* prim) { SetDrawOffset(prim, middle); });
    _link<DR_AREA>([&](DR_AREA* prim) { SetDrawArea(prim, &area); });
}

/// What is put in last is drawn first. Only texels with the mask bit let light through later on, and a copy
/// has that of the picture: nothing is added to it, with the bit.
void _keep(const Part& part, const CrossfadePlace& place) {
    constexpr s32 ADD = 1;
    constexpr s16 SECOND_BUFFER = 272;
    const s16 top = gDisplayState.drawBuffer ? SECOND_BUFFER : s16{0};
    const RECT picture = {0, top, DISPLAY_WIDTH, DISPLAY_HEIGHT},
               from = {part.left, top, part.width, DISPLAY_HEIGHT},
               kept = {place.x, place.y, part.width, DISPLAY_HEIGHT};
    _drawInto(picture, DISPLAY_WIDTH / 2, DISPLAY_HEIGHT / 2);
    _link<DR_STP>([](DR_STP* prim) { SetDrawStp(prim, 0); });
    _link<TILE>([&](TILE* prim) {
        SetTile(prim);
        SetSemiTrans(prim, 1);
        prim->r0 = prim->g0 = prim->b0 = 0;
        prim->x0 = prim->y0 = 0;
        prim->w = kept.w;
        prim->h = kept.h;
    });
    _link<DR_TPAGE>([](DR_TPAGE* prim) { SetDrawTPage(prim, 1, 0, GetTPage(0, ADD, 0, 0)); });
    _link<DR_STP>([](DR_STP* prim) { SetDrawStp(prim, 1); });
    _drawInto(kept, 0, 0);
    _link<DR_MOVE>([&](DR_MOVE* prim) { SetDrawMove(prim, &from, place.x, place.y); });
}

void _draw(const Part& part, const CrossfadePlace& page, s32 firstRow, s32 shade, bool isAdded) {
    constexpr s32 ADD = 1;
    _link<SPRT>([&](SPRT* prim) {
        SetSprt(prim);
        SetSemiTrans(prim, isAdded);
        prim->r0 = prim->g0 = prim->b0 = static_cast<u8>(shade);
        prim->x0 = static_cast<s16>(part.left - DISPLAY_WIDTH / 2);
        prim->y0 = -DISPLAY_HEIGHT / 2;
        prim->w = part.width;
        prim->h = DISPLAY_HEIGHT;
        prim->u0 = 0;
        prim->v0 = static_cast<u8>(firstRow);
        prim->clut = 0;
    });
    _link<DR_TPAGE>(
        [&](DR_TPAGE* prim) { SetDrawTPage(prim, 1, 0, GetTPage(TEXELS_15_BIT, ADD, page.x, page.y)); });
}

/// The new picture is darkened where it lies, and what is left of the old one added.
void _mix(const Crossfade& crossfade, s32 shade) {
    constexpr s32 ROWS_TO_SECOND_BUFFER = 16; // within its texture page
    const s32 buffer = gDisplayState.drawBuffer ? 1 : 0;
    const s16 page = static_cast<s16>(256 * buffer);
    _draw(LEFT_PART, LEFT, 0, shade, true);
    _draw(RIGHT_PART, crossfade.right, 0, shade, true);
    _draw(LEFT_PART, {LEFT_PART.left, page}, ROWS_TO_SECOND_BUFFER * buffer, OPAQUE - shade, false);
    _draw(RIGHT_PART, {RIGHT_PART.left, page}, ROWS_TO_SECOND_BUFFER * buffer, OPAQUE - shade, false);
}

} // namespace

/// killCountdown: how much is left of the old picture, 128 for all.
void crossfadeRun(Task* task, const Crossfade& crossfade) {
    s16& shade = task->killCountdown;
    cyBackgroundRequestNativeFrame(gDisplayState.drawBuffer);
    if (task->state == CROSSFADE_KEEPS) {
        _keep(LEFT_PART, LEFT);
        _keep(RIGHT_PART, crossfade.right);
        shade = OPAQUE;
        task->state = CROSSFADE_WAITS;
        return;
    }
    _mix(crossfade, shade); // also while it waits: the new picture is shown a little earlier than it is ready
    // The view that was asked for: the session has it only when its picture comes.
    const bool isReady = gGameSession->viewReady || wantedView() != crossfade.view;
    if (task->state == CROSSFADE_WAITS && !isReady) {
        return;
    }
    task->state = CROSSFADE_FADES;
    if (shade == 0) {
        taskKill(task);
    }
    shade = static_cast<s16>(shade - FADE_PER_FRAME);
}
