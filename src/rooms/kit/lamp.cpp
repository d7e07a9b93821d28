/*
 * Draws flickering lamps as upright sprites, one lamp for each task. A task's argument packs the
 * lamp's number, picture and size; the room's record adds brightness and views.
 */
#include "rooms/kit/lamp.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_shapes.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"

bool lampIsInView(u16 views) {
    const u8 view = gGameSession->location.view;
    // View 1 is bit 0, so a mask of 5 means views 1 and 3. View 0 is ruled out before it can shift
    // by -1.
    return view >= 1 && views >> (view - 1) & 1;
}

void lampDraw(GfxCoord* frame, s32 size, s32 picture, u8 level) {
    constexpr s32 NEAREST = 17, TEXELS = 40;
    constexpr u16 PAGE = 0x2B, FIRST_PALETTE = 0x4380;
    constexpr u8 FLICKER = 16;
    EffectPoint point;
    actorRenderComposeCoord(frame);
    if (!effectProject(frame, &point) || point.depth < NEAREST) {
        return;
    }
    const EffectCell cell = {.page = PAGE,
                             .clut = static_cast<u16>(FIRST_PALETTE + picture),
                             .u = static_cast<u8>(TEXELS * picture),
                             .v = 0,
                             .span = TEXELS - 1};
    // Level 80 alternates between 80 and 96. Levels above 239 would wrap around to dark in odd
    // frames.
    const u8 now = static_cast<u8>(level + (gDisplayState.animFrame & 1 ? FLICKER : 0));
    const u8 rgb[3] = {now, now, now};
    // Size 640 at depth 1000 gives 640 * 39 / 1000 = 24. The nearest depth of 17 also keeps the
    // divisor from 0.
    effectAddUprightSprite(point, size * (TEXELS - 1) / point.depth, cell, rgb);
}

void lampRun(Task* task, const RoomLamps& room) {
    constexpr s32 USUAL_SIZE = 640;
    const u32 argument = task->spawnArg1.unsignedValue;
    // Undoes `lampArgument`: (3, 1, 512) comes back as lamp 3, picture 1, size 512.
    const u32 number = argument & 0xF, picture = argument >> 8 & 3, size = argument >> 16 & 0xFFF;
    if (gRoomEffectState->effectControl < ROOM_EFFECT_CONTROL_CANCEL_MIN &&
        lampIsInView(room.views[number])) {
        lampDraw(effectCoordOf(task), size ? static_cast<s32>(size) : USUAL_SIZE, static_cast<s32>(picture),
                 room.levels[picture]);
    }
}
