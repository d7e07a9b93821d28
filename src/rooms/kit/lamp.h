// Lamps whose pictures lie on a room's own page of effects. Each flickers where it hangs, as an effect that
// lives as long as the room:
//
//     constexpr RoomLamps _gLamps = {.levels = {80, 48}, .views = _gCellarLampViewMasks};
//
//     void cellarLampTask(Task* task) {
//         lampRun(task, _gLamps);
//     }
//
//     effectSpawn(EffectRow::cellarLampTask, frame, lampArgument(3, 1, 512), &_gCellarLampPlaces[3]);
#pragma once

#include "vantic/types.h"

struct GfxCoord;
struct Task;

struct RoomLamps {
    u8 levels[4];     // how bright each picture is
    const u16* views; // of each lamp: a bit a view
};
/// `size` 0 is the usual one.
constexpr s32 lampArgument(s32 number, s32 picture, s32 size = 0) {
    return size << 16 | picture << 8 | number;
}
void lampRun(Task* task, const RoomLamps& room);

/// By a bit for each view's own number, whatever picture it shows.
bool lampIsInView(u16 views);
/// The pictures lie side by side, each with a palette of its own.
void lampDraw(GfxCoord* frame, s32 size, s32 picture, u8 level);
