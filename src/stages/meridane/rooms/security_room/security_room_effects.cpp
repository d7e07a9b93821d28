// What the security room shows by itself: the lamps of the two locks, a line that runs down the monitors, and
// leaves before the cameras.
#include "gameplay/animation/texture_upload.h"
#include "gameplay/areas/room_records.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_glow.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/models/model_textures.h"
#include "main/tasks/session.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/leaf.h"
#include "stages/meridane/rooms/security_room/security_room.h"

using namespace security_room;

namespace {

constexpr s32 NEAREST = 17;

// --- The lamps: for each lock one that tells it locked, and one released

constexpr s32 LAMPS = 4, PALETTE_ROW = 16, PALETTE = 256;

// What the disc fills
u16 _gLeftLockedPalette[PALETTE], _gLeftReleasedPalette[PALETTE], _gRightLockedPalette[PALETTE],
    _gRightReleasedPalette[PALETTE];
SVECTOR _gMeridaneSecurityRoomLockIndicatorGlowOffsets[LAMPS];
CY_ARRAY("rooms/meridane/security_room/lamp_left_locked", _gLeftLockedPalette);
CY_ARRAY("rooms/meridane/security_room/lamp_left_released", _gLeftReleasedPalette);
CY_ARRAY("rooms/meridane/security_room/lamp_right_locked", _gRightLockedPalette);
CY_ARRAY("rooms/meridane/security_room/lamp_right_released", _gRightReleasedPalette);
ROOM_TABLE("meridane_security_room", _gMeridaneSecurityRoomLockIndicatorGlowOffsets);

struct Lamp {
    const u16* palette;
    s16 paletteY; // where it lies in video memory, as bright as the lamp is now
    u8 u, v;
    s16 x, y;      // its middle on the screen, in the view of the locks
    u8 red, green; // of its glow in the other views
};
constexpr Lamp _gLamps[LAMPS] = {
    {_gLeftLockedPalette, 270, 0, 0, -89, -14, 1, 1},
    {_gLeftReleasedPalette, 271, 0, 128, -21, -13, 0, 1},
    {_gRightLockedPalette, 263, 128, 0, 29, -13, 1, 1},
    {_gRightReleasedPalette, 264, 128, 128, 100, -15, 1, 0},
};

bool _isLit(s32 lamp) {
    const bool isReleased = gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS) >> lamp / 2 & 1;
    return isReleased == (lamp & 1);
}

/// A lamp is as bright as its palette.
void _setBrightness(const Lamp& lamp, s32 brightness) {
    constexpr u16 DARK[PALETTE_ROW] = {};
    u16 colors[PALETTE];
    for (s32 row = 0; row != PALETTE; row += PALETTE_ROW) {
        gpuBlendRgb555ClutRow(lamp.palette + row, DARK, brightness, colors + row);
    }
    const GpuImageUpload upload[] = {{.destination = {0, lamp.paletteY, PALETTE, 1}, .pixels = colors},
                                     {.operation = 255}};
    gpuUploadImages(upload);
}

void _drawLamp(const Lamp& lamp) {
    constexpr s16 HALF_SIDE = 64;
    constexpr u8 LAST_TEXEL = 2 * HALF_SIDE - 1;
    constexpr u16 PAGE = 171; // 8 bits a texel, adds to the picture
    constexpr s32 DEPTH = 3;
    POLY_FT4* const picture = allocPrim<POLY_FT4>();
    SetPolyFT4(picture);
    SetSemiTrans(picture, 1);
    SetShadeTex(picture, 1);
    picture->tpage = PAGE;
    picture->clut = GetClut(0, lamp.paletteY);
    picture->x0 = picture->x2 = static_cast<s16>(lamp.x - HALF_SIDE);
    picture->x1 = picture->x3 = static_cast<s16>(lamp.x + HALF_SIDE - 1);
    picture->y0 = picture->y1 = static_cast<s16>(lamp.y - HALF_SIDE);
    picture->y2 = picture->y3 = static_cast<s16>(lamp.y + HALF_SIDE - 1);
    picture->u0 = picture->u2 = lamp.u;
    picture->u1 = picture->u3 = static_cast<u8>(lamp.u + LAST_TEXEL);
    picture->v0 = picture->v1 = lamp.v;
    picture->v2 = picture->v3 = static_cast<u8>(lamp.v + LAST_TEXEL);
    addPrim(otEntryAtDepth(DEPTH), picture);
}

/// From near by. A lamp that is lit comes up in eight frames, then flickers.
void _drawLamps(EffectWork& work) {
    constexpr s16 STEP = 512;
    const s16 limit = gDisplayState.animFrame & 1 ? ONE - STEP : ONE;
    s16* const brightness[LAMPS] = {&work.scale, &work.angle, &work.period, &work.step};
    for (s32 i = 0; i != LAMPS; i++) {
        s16& now = *brightness[i];
        now = !_isLit(i) ? 0 : now >= limit ? limit : static_cast<s16>(now + STEP);
        _setBrightness(_gLamps[i], now);
        _drawLamp(_gLamps[i]);
    }
}

void _drawGlows(const GfxCoord& frame) {
    constexpr s32 RADIUS = 3072; // over its depth
    for (s32 i = 0; i != LAMPS; i++) {
        EffectPoint centre;
        if (!_isLit(i)) {
            continue;
        }
        effectProject(frame.workm, &_gMeridaneSecurityRoomLockIndicatorGlowOffsets[i], &centre);
        if (centre.depth < NEAREST) {
            continue;
        }
        const s32 level = 64 + (randomNext() & 0x70), radius = RADIUS / centre.depth;
        const u8 rgb[3] = {static_cast<u8>(level * _gLamps[i].red), static_cast<u8>(level * _gLamps[i].green),
                           0};
        glowAddDiamond(centre, radius, rgb, false);
        effectAddGlowRay(centre, -radius, -radius, rgb);
        effectAddGlowRay(centre, radius, -2 * radius, rgb);
    }
}

// --- The monitors as the room shows them

void _drawScanline(const GfxCoord& frame) {
    constexpr s16 LEFT = -1063, RIGHT = -496, TOP = -2509, Z = 2479;
    constexpr s32 HEIGHT = 406, SPEED = 6;
    constexpr u8 LEVEL = 16;
    const s16 y = static_cast<s16>(SPEED * gDisplayState.animFrame % HEIGHT + TOP);
    const SVECTOR ends[2] = {{LEFT, y, Z, 0}, {RIGHT, y, Z, 0}};
    EffectPoint from, to;
    effectProject(frame.workm, &ends[0], &from);
    effectProject(frame.workm, &ends[1], &to);
    if (to.depth < NEAREST) {
        return;
    }
    LINE_F2* const line = allocPrim<LINE_F2>();
    SetLineF2(line);
    line->r0 = line->g0 = line->b0 = LEVEL;
    line->x0 = from.x, line->y0 = from.y;
    line->x1 = to.x, line->y1 = to.y;
    addPrim(otEntryAtDepth(to.depth), line);
    gpuSetPrimitiveBlendMode(line, BLEND_SUBTRACT, to.depth);
}

// --- The task

void _start(Task*) {
    for (const Lamp& lamp : _gLamps) {
        _setBrightness(lamp, 0);
    }
}

void _update(Task* task) {
    constexpr ViewSet VIEWS_OF_ROOM = viewSet(1, 2, 3, 4, 7, 15); // the others are screens and other places
    GfxCoord* const frame = effectCoordOf(task);
    actorRenderComposeCoord(frame);
    if (isViewIn(viewSet(VIEW_LOCKS))) {
        _drawLamps(*effectWorkOf(task));
    } else if (isViewIn(VIEWS_OF_ROOM)) {
        _drawGlows(*frame);
    }
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS) <= ROUTE_ESCALATOR_UNLOCKED &&
        hasView(viewSet(VIEW_ROOM_AFTER_LOCKS, VIEW_ROOM_AFTER_MONITORS), gGameSession->location.view)) {
        _drawScanline(*frame);
    }
}
constexpr RoomEffects _gEffects = {.start = _start, .update = _update};

} // namespace

ROOM_EFFECTS(meridaneSecurityRoomLockLampsTask, _gEffects);

/// A leaf that lies where it has fallen, until the view changes.
void meridaneSecurityRoomFallingQuadTask(Task* task) {
    enum LeafState : s32 { FALLS, LIES };
    constexpr EffectCell LEAF = {.page = 45, .clut = 0x4390, .u = 0, .v = 0, .span = 7};
    constexpr s32 GROUND = -420;
    leafDraw(task, LEAF);
    if (task->state == FALLS && !leafFall(task, GROUND)) {
        task->state = LIES;
    }
    if (gGameSession->location.view != VIEW_LEAVES) {
        effectKillTask(effectWorkOf(task), task);
    }
}
