/*
 * Draws a halo at one part of the creature that flickers between two shades, and in about one
 * frame of four spawns a spark at a random part, but only while room effects run.
 */
#include "rooms/kit/lights/yrel_glow.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "shared/kit/creature.h"

void yrelGlowDraw(const Task* yrel) {
    constexpr s32 HIPS = 1, FIRST_PART = 3, SMALL_SPARK = 0x10080;
    if (gRoomEffectState->effectControl != ROOM_EFFECT_CONTROL_RUNNING) {
        return;
    }
    const u8 shade = gDisplayState.animFrame & 1 ? 80 : 64;
    const u8 rgb[3] = {shade, shade, static_cast<u8>(shade / 2)};
    effectDrawHalo(&partOf(yrel, HIPS), 512, rgb);
    if ((randomNext() & 3) == 0) {
        // Parts 3 to 18, so the creature needs at least 19.
        effectSpawn(EFFECT_FLASH_BURST, &partOf(yrel, FIRST_PART + (randomNext() & 15)), SMALL_SPARK,
                    nullptr);
    }
}
