/*
 * Lets smoke rise from two fixed points, each by its own chance of one in four per call, and does
 * nothing while effectControl is set.
 */
#include "rooms/verdance_garden/chimneys.h"

#include "gameplay/effects/effect.h"
#include "main/memory/random.h"

namespace {

constexpr SVECTOR _gChimneys[] = {{1000, -1800, -20900, 0}, {1000, -2100, -22600, 0}};

} // namespace

void substationSmokes() {
    constexpr s32 SOMETIMES = 3, RISES = 0x22200, SIZES = 0x11FF;
    if (gRoomEffectState->effectControl) {
        return;
    }
    for (const SVECTOR& chimney : _gChimneys) {
        if ((randomNext() & SOMETIMES) == 0) {
            // The two masks share no bit, so the result runs from 0x22200 to 0x233FF.
            effectSpawn(EFFECT_SMOKE_PUFF, nullptr, RISES | (randomNext() & SIZES), &chimney);
        }
    }
}
