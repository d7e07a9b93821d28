// Effects of the fight in the dilapidated house: the streak of the golem's gunblade, and the fire that she
// throws into its face.
#include "cy/shared/flames.h"
#include "cy/shared/power_draw.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/memory/random.h"
#include "rooms/kit/lights/effect_shade.h"
#include "weapons/shared/swing_trail.h"

/// The argument is the number of its frames.
void saltreachDilapidatedHouseTwinTrailTask(Task* task) {
    constexpr SwingTrail GUNBLADE = {.edges = {{-128, 96, 0, 0}, {-896, 96, 0, 0}}, .color = {2, 1, 0}};
    stepCreatureSwingTrail(task, GUNBLADE);
}

// --- A blast of fire. `angle` is its radius, `period` how its flickering picture is turned.

namespace {

constexpr s16 BRIGHTNESS = 192;

void _flicker(const EffectWork& blast, const GfxCoord* frame) {
    // Odd ages show cell 0 dimmed, even ages cell 1 in the hot palette with no dimming. The task
    // counts the age up before it draws, so the first frame is drawn at age 1 and is a dim one.
    constexpr u8 DIMMER[3] = {192, 96, 64};
    const bool isOdd = blast.age & 1;
    const EffectCell cell = effectCell(EFFECT_CELLS_FLARE, !isOdd,
                                       isOdd ? EFFECT_PALETTE_FLARE : EFFECT_PALETTE_FLARE_HOT, BLEND_ADD);
    drawSpriteQuad(frame, blast.angle, blast.period, cell, isOdd ? DIMMER : nullptr);
}

void _glow(const GfxCoord* frame, s32 radius) {
    effectDrawGouraudDisc(frame, radius, EffectColor(SHADE_ORANGE, BRIGHTNESS / 2).rgb);
}

void _burst(EffectWork& blast, GfxCoord* frame) {
    constexpr s32 LIGHT = 2, LIGHT_FRAMES = 4, RINGS = 3, TILT = 682;
    constexpr u8 SCREEN_TINT[3] = {255, 127, 63};
    constexpr s16 FIRST_RADIUS = 1280, RADIUS = 896;
    // The first frame is drawn at 1280, and then the radius drops back to 896 for the next one.
    // From there it grows by 64 a turn up to 1408, which gives nine more frames before the task
    // ends.
    blast.angle = FIRST_RADIUS;
    blast.period = static_cast<s16>(randomNext() & 0xFFF);
    effectSpawn(EFFECT_SALTREACH_DILAPIDATED_HOUSE_FLAME_CONE, frame, 0, nullptr);
    effectDrawScreenTint(SCREEN_TINT, BLEND_ADD);
    // Red comes out as one of eight steps from 2048 to 3840. Green and blue are derived from it,
    // so the light varies in strength but keeps its hue: 2048 goes with 1024 and 512.
    const s16 red = static_cast<s16>((randomNext() & 0x700) | 0x800);
    effectLightRoom(LIGHT, frame, LIGHT_FRAMES,
                    {red, static_cast<s16>(red / 2), static_cast<s16>(red / 4), 512, 8192});
    _flicker(blast, frame);
    _glow(frame, blast.angle);
    blast.angle = RADIUS;
    // The rings get 0, 682 and 1364 as their argument. With 4096 to a full turn these lie about 60
    // degrees apart.
    for (s32 i = 0; i != RINGS; i++) {
        effectSpawn(EFFECT_DILAPIDATED_HOUSE_FLAME_RING, frame, TILT * i, nullptr);
    }
}

} // namespace

void saltreachDilapidatedHouseFireBlastTask(Task* task) {
    constexpr s16 GROWTH = 64, LARGEST = 1408;
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& blast = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    if (blast.age++ == 0) {
        _burst(blast, frame);
        return;
    }
    _flicker(blast, frame);
    _glow(frame, blast.angle);
    _glow(frame, 2 * blast.angle);
    blast.angle += GROWTH;
    // Tested after drawing, so the frame at 1408 is still seen, and the step to 1472 ends the
    // blast.
    if (blast.angle > LARGEST) {
        effectKillTask(&blast, task);
    }
}

void saltreachDilapidatedHouseFlameConeTask(Task* task) {
    if (effectTakeTurn(task) == EFFECT_TURN_MOVES) {
        stepFlameCone(task);
    }
}

void saltreachDilapidatedHouseFlameRingTask(Task* task) {
    if (effectTakeTurn(task) == EFFECT_TURN_MOVES) {
        stepFlameRing(task);
    }
}
