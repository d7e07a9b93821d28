// What flies in the gantry's scenes: sparks, drops where a chain snaps, and the light at the chains' tips.
#include "actors/actor_560800/actor_560800.h"
#include "gameplay/effects/effect_glow.h"
#include "main/memory/random.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/drift.h"
#include "rooms/kit/particles/rising_sprite.h"
#include "rooms/kit/water/water.h"
#include "rooms/shelter_b1_pod_service_gantry/pod_service_gantry.h"

#include <algorithm>

namespace {

constexpr s32 CHAINS = 8;
u8 _gGlowFlickerOffsets[CHAINS];

/// What sprays there has pictures of its own.
void _begin(Task*) {
    gRoomEffectWaterSprayId = EffectRow::shelterB1PodServiceGantryWaterDriftTaskU16;
    // Only the lowest bit of each number counts when the glow is drawn. It decides whether a chain
    // lights up on the even ticks or on the odd ones, so they don't all flicker together.
    std::ranges::generate(_gGlowFlickerOffsets, [] { return static_cast<u8>(randomNext()); });
}
constexpr RoomEffects _gEffects = {.has = WATER_SPRAY, .start = _begin};

} // namespace

ROOM_EFFECTS(shelterB1PodServiceGantryInitEffectsTask, _gEffects);

void shelterB1PodServiceGantryWaterDriftTaskU16(Task* task) {
    waterDriftRun(task, WATER_PICTURES_ASIDE);
}

void shelterB1PodServiceGantrySpriteDriftTask(Task* task) {
    spriteDriftRun(task);
}

void shelterB1PodServiceGantryEffectSpriteRiseTask(Task* task) {
    risingSpriteRun(task);
}

// The colour has four nibbles: the first says how strong the flicker is, the others are red, green
// and blue in steps of 16. 0x3421 gives 64, 32, 16, and 8 more of each on every other tick. A
// channel of 15 bears a first nibble of 3 at most, 240 + 8; with 4 it would reach 256 and wrap to
// 0.
void shelterB1PodServiceGantryDrawChainGlow(const GfxCoord* tip, s32 chain, s16 radius, s16 color) {
    constexpr SVECTOR END = {0, -196, 0, 0};
    constexpr s32 WEDGES = 4, HALF_WIDTH = 512;
    EffectPoint centre;
    // When the tip can't be projected there is nothing to draw.
    if (!effectProject(tip->workm, &END, &centre)) {
        return;
    }
    const s32 beat = _gGlowFlickerOffsets[chain % CHAINS] + gActor560800ChainGlowTick;
    const s32 flicker = (beat & 1) << (color >> 12 & 15);
    const auto channel = [=](s32 shift) { return static_cast<u8>((color >> shift & 15) * 16 + flicker); };
    const u8 rgb[3] = {channel(8), channel(4), channel(0)};
    // Each wedge reaches 512 to both sides of its middle, and the middles are 1024 apart, so four
    // of them close the circle of 4096. The radius shrinks with the depth.
    for (s32 wedge = 0; wedge != WEDGES; wedge++) {
        effectAddGlowWedge(centre, radius * 64 / centre.depth, wedge * 2 * HALF_WIDTH, HALF_WIDTH, rgb);
    }
}
