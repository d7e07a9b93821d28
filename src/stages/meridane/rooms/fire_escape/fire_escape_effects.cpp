// The fire escape's lights: a lamp that flickers and buzzes, and the signals on the towers around.
#include "gameplay/effects/effect_glow.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "rooms/kit/lights/room_effects.h"

namespace {

// --- The lamp

constexpr s32 BRIGHTEST = 48; // also what a random brightness is made of, in steps of 16

enum Flicker : s16 { FLICKER_WILD, FLICKER_SLOWER, FLICKER_STEADY, FLICKER_DIM };

/// What the effect's record holds of the lamp.
struct Lamp {
    s16 &flicker, &brightness;
};

/// Replays count the random numbers: each is drawn only where it stands.
s32 _nextBrightness(const Lamp& lamp) {
    switch (lamp.flicker) {
    case FLICKER_WILD:
        return randomNext() & BRIGHTEST;
    case FLICKER_SLOWER:
        return gDisplayState.animFrame & 1 ? randomNext() & BRIGHTEST : lamp.brightness;
    case FLICKER_DIM:
        return randomNext() & 16;
    default:
        return BRIGHTEST;
    }
}

void _flicker(const Lamp& lamp, const GfxCoord& place) {
    constexpr s32 SOUND_BUZZ = 0x510F0006;
    constexpr s32 DARK = 16, LIT = 32;
    constexpr u32 FRAMES_A_FLICKER = 32;
    if (gDisplayState.animFrame % FRAMES_A_FLICKER == 0) {
        lamp.flicker = static_cast<s16>(randomNext() & 3);
    }
    const s32 brightness = _nextBrightness(lamp);
    if (lamp.brightness <= DARK && brightness >= LIT) {
        worldCoordPlaySound(&place, SOUND_BUZZ);
    }
    lamp.brightness = static_cast<s16>(brightness);
}

void _drawLamp(const EffectPoint& centre, s32 brightness) {
    constexpr s32 RADIUS = 49152; // over its depth
    const s32 radius = RADIUS / centre.depth;
    const auto addDisc = [&](s32 reach, s32 level) {
        const u8 grey = static_cast<u8>(level);
        const u8 rgb[3] = {grey, grey, grey};
        glowAddDisc(centre, reach, rgb, 16);
    };
    addDisc(radius, brightness / 2);
    addDisc(radius / 2, brightness);
    addDisc(radius / 8, 4 * brightness);
}

/// It rests while nobody sees it.
void _updateLamp(Task* task) {
    constexpr ViewSet VIEWS = viewSet(2, 3, 7);
    constexpr s32 DEPTH_MIN = 50, DEPTH_SHIFT = 33; // it is drawn so far before its place
    if (gRoomEffectState->effectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN || !isViewIn(VIEWS)) {
        return;
    }
    GfxCoord place = {.coord = {.m = {{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, .t = {2904, -2082, -229}},
                      .parent = effectCoordOf(task)};
    actorRenderComposeCoord(&place);
    EffectPoint centre;
    effectProject(&place, &centre);
    if (centre.depth < DEPTH_MIN) {
        return;
    }
    centre.depth -= DEPTH_SHIFT;
    EffectWork& work = *effectWorkOf(task);
    _flicker({work.index, work.scale}, place);
    _drawLamp(centre, work.scale);
}

// --- The signals, as near as each view shows them

constexpr SVECTOR _gSignalPlaces[] = {{1167, -913, 1670, 0}, {-3103, -3344, 2272, 0}};
constexpr u16 CYAN = 0x0FF;
constexpr GlowRow _gSignals[] = {
    {.view = 3, .shape = GLOW_SIGNAL, .point = 0, .scale = 96, .pulse = 14},
    {.view = 8, .shape = GLOW_SIGNAL_DISC, .point = 0, .scale = 48, .pulse = 14},
    {.view = 6, .shape = GLOW_SIGNAL, .point = 1, .scale = 64, .pulse = 8, .color = CYAN},
    {.view = 9, .shape = GLOW_SIGNAL_DISC, .point = 1, .scale = 32, .pulse = 8, .color = CYAN},
};
constexpr RoomEffects _gEffects = {.glows = _gSignals, .points = _gSignalPlaces, .update = _updateLamp};

} // namespace

ROOM_EFFECTS(meridaneFireEscapeLightEmitterTask, _gEffects);
