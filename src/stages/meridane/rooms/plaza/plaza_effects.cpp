// The plaza's lights: sirens that turn and light whoever stands near, flares that turn and twinkle, and
// glows.
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_glow.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/light/lights.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "rooms/kit/lights/room_effects.h"
#include "stages/meridane/meridane_rooms.h"
#include "vantic/libgte.h"

#include <cstdlib>
#include <initializer_list>

namespace {

// The kinds below use the numbers 1 to 18, so entry 0 places no light.
SVECTOR _gMeridanePlazaAmbientLightPlacements[19]; // by number
ROOM_TABLE("meridane_plaza", _gMeridanePlazaAmbientLightPlacements);

// --- The lights by number: first the blue or white ones, then the red ones

struct LightKind {
    // A kind owns the numbers from first to last, both included, and those from firstRed on are
    // red. Sirens 1 to 4 are blue, for example, and 5 and 6 red.
    s32 effect;
    s32 first, firstRed, last;
};
constexpr LightKind _gGlows = {EffectRow::meridanePlazaLightGlowTask, 12, 16, 18},
                    _gFlares = {EffectRow::meridanePlazaLightFlareTask, 7, 9, 10},
                    _gSirens = {EffectRow::meridanePlazaSirenLightTask, 1, 5, 6};

bool _isRed(const Task* task, const LightKind& kind) {
    return task->spawnArg1.value >= kind.firstRed;
}

// The depth limit also protects the divisions by depth in _drawDisc and _drawStar, so this must be
// asked before either is called. Only the centre is tested against the edges.
bool _isSeen(const EffectPoint& at) {
    constexpr s32 NEAREST = 17, WIDTH = 192, HEIGHT = 152;
    return at.depth >= NEAREST && std::abs(at.x) < WIDTH && std::abs(at.y) < HEIGHT;
}

void _drawDisc(const EffectPoint& at, s32 size, const u8* rgb) {
    // The size shrinks with distance: 65536 at depth 1024 gives 64.
    glowAddDisc(at, size / at.depth, rgb, 16);
}

/// A random brightness from 128 to 255.
s32 _flicker() {
    // Setting the top bit lifts the lower half of the range: 5 becomes 133, and 133 stays as it
    // is.
    return (randomNext() & 0xFF) | 0x80;
}

// Red puts its own value into the first channel, blue into the last, and the middle one takes the
// value of the others. 200 and 100 make {200, 100, 100} or {100, 100, 200}. Values are cut to a
// byte, so callers must stay within 255.
struct LightColor {
    u8 rgb[3];

    /// The light's own channel, and the two others.
    LightColor(bool isRed, s32 own, s32 others)
        : rgb{static_cast<u8>(isRed ? own : others), static_cast<u8>(others),
              static_cast<u8>(isRed ? others : own)} {}
};

// --- What turns

/// `angle` of its record is the way it shines.
GfxCoord& _turn(Task* task) {
    // A full turn is 4096, so the light comes round in 32 frames.
    constexpr s32 STEP = 128;
    EffectWork& light = *effectWorkOf(task);
    GfxCoord& frame = *effectCoordOf(task);
    if (task->state == 0) {
        task->state = 1;
        // Odd numbers begin half a turn away from even ones, so neighbours shine in opposite
        // directions.
        light.angle = task->spawnArg1.value & 1 ? HALF_TURN : 0;
    } else {
        // The mask wraps the angle below zero: 0 - 128 becomes 3968. The sirens' and flares'
        // comparisons count on 0 to 4095.
        light.angle = static_cast<s16>((light.angle - STEP) & (FULL_TURN - 1));
    }
    const SVECTOR way = {0, light.angle, 0, 0};
    RotMatrix(&way, &frame.coord);
    // Cleared after each change of the matrix and before composing. The callers project through
    // workm, so they need the composed frame.
    frame.composeStamp = 0;
    actorRenderComposeCoord(&frame);
    return frame;
}

s32 _lightOf(s32 siren) {
    // Sirens 1 to 6 each get a slot of their own. Numbers eight apart would share one.
    return siren & 7;
}

/// Where the light falls on something far ahead of it.
void _drawFarGlow(const GfxCoord& frame, s32 aside, bool isRed) {
    constexpr SVECTOR AHEAD = {0, 0, 3584, 0};
    constexpr s32 SIZE = 65536;
    const s32 flicker = _flicker();
    EffectPoint at;
    effectProject(frame.workm, &AHEAD, &at);
    // aside is the angle's distance from half a turn, from 0 to 2048. Red shows below 1280 and
    // blue above 768, so at an angle of 1024 both do.
    if ((isRed ? aside < 1280 : aside > 768) && _isSeen(at)) {
        _drawDisc(at, SIZE, LightColor(isRed, flicker / 4, flicker / 16).rgb);
    }
}

/// Each siren has one of the room's passing lights.
void _shine(const GfxCoord& frame, s32 number, const u8* rgb, s32 farther) {
    constexpr s32 INNER = 1536, BRIGHTER = 16, FRAMES = 2;
    // Sixteen times a byte is at most 4080, which fits the s16.
    const auto level = [rgb](s32 channel) { return static_cast<s16>(rgb[channel] * BRIGHTER); };
    effectLightRoom(_lightOf(number), &frame, FRAMES, {level(0), level(1), level(2), INNER, INNER + farther});
}

void _drawBeam(const GfxCoord& frame, const EffectPoint& centre, s32 reach, const u8* rgb, const u8* half) {
    enum : u8 { FAR_LEFT, FAR_RIGHT, SIDE_LEFT, SIDE_RIGHT, NEAR_LEFT, NEAR_RIGHT, CORNERS };
    const s16 ahead = static_cast<s16>(reach);
    const SVECTOR corners[CORNERS] = {{-512, 0, ahead, 0}, {512, 0, ahead, 0}, {-1024, 0, 1024, 0},
                                      {1024, 0, 1024, 0},  {-512, 0, 256, 0},  {512, 0, 256, 0}};
    EffectPoint at[CORNERS];
    for (s32 i = 0; i != CORNERS; i++) {
        if (!effectProject(frame.workm, &corners[i], &at[i])) {
            return; // it reaches behind the camera
        }
    }
    // Dividing first rounds down: 255 gives 63 * 3 = 189.
    const u8 middle[3] = {static_cast<u8>(rgb[0] / 4 * 3), static_cast<u8>(rgb[1] / 4 * 3),
                          static_cast<u8>(rgb[2] / 4 * 3)};
    // The far right corner is given twice, which makes this quad a triangle. In all three quads
    // only the centre has a colour, and all are sorted by its depth.
    effectAddGlowQuad({centre, middle}, {at[FAR_LEFT]}, {at[FAR_RIGHT]}, {at[FAR_RIGHT]}, centre.depth);
    effectAddGlowQuad({at[FAR_LEFT]}, {centre, half}, {at[SIDE_LEFT]}, {at[NEAR_LEFT]}, centre.depth);
    effectAddGlowQuad({at[FAR_RIGHT]}, {centre, half}, {at[SIDE_RIGHT]}, {at[NEAR_RIGHT]}, centre.depth);
}

void _drawStar(const EffectPoint& at, const u8* rgb) {
    constexpr s32 STEP = FULL_TURN / 16, LONG = 0x8000, WIDE = 6144;
    const s32 length = LONG / at.depth, width = WIDE / at.depth;
    // A ray has its tip along `way`, its sides a quarter turn to either hand, and the colour at
    // the centre alone. At depth 1024 length is 32 and width 6, so a ray of size 2 reaches 64 out
    // and 12 to each side.
    const auto ray = [&](s32 way, s32 size) {
        effectAddGlowQuad({effectAround(at, size * width, way + FULL_TURN / 4)},
                          {effectAround(at, size * length, way)}, {at, rgb},
                          {effectAround(at, size * width, way - FULL_TURN / 4)}, at.depth);
    };
    for (const s32 way : {STEP, STEP + HALF_TURN}) {
        ray(way, 2);
        ray(way - FULL_TURN / 4, 1);
    }
}

} // namespace

/// Spawns them once: the lights end with the room.
void meridanePlazaSpawnAmbientLightsTask(Task* task) {
    if (task->state) {
        return;
    }
    task->state = 1;
    // The number goes along as the spawn argument, from which each light later takes its colour
    // and, where it has them, its starting angle, its phase or its slot.
    for (const LightKind* const kind : {&_gGlows, &_gFlares, &_gSirens}) {
        for (s32 number = kind->first; number <= kind->last; number++) {
            effectSpawn(kind->effect, effectCoordOf(task), number,
                        &_gMeridanePlazaAmbientLightPlacements[number]);
        }
    }
}

void meridanePlazaSirenLightTask(Task* task) {
    constexpr s32 FAR = 2048, NEAR = 512, GLOW = 0xC000;
    const GfxCoord& frame = _turn(task);
    const s32 number = task->spawnArg1.value, yaw = effectWorkOf(task)->angle,
              aside = std::abs(yaw - HALF_TURN);
    const bool isRed = _isRed(task, _gSirens);
    // Puts out the light of the last frame first. _shine sets it again only while the siren is
    // seen, so a hidden one doesn't linger.
    gWorldCoordTransientPointLights[_lightOf(number)].framesLeft = 0;
    EffectPoint at;
    effectProject(&frame, &at);
    if (_isSeen(at)) {
        const s32 flicker = _flicker();
        const LightColor color(isRed, flicker, flicker / 2);
        const bool reachesFar = isRed ? aside < 1536 : aside > 512;
        // This is four times aside: 0 at half a turn, 4096 at an angle of 1024.
        _shine(frame, number, color.rgb, reachesFar ? std::abs(2 * FULL_TURN - 4 * yaw) : 0);
        const u8 half[3] = {static_cast<u8>(color.rgb[0] / 4 * 2), static_cast<u8>(color.rgb[1] / 4 * 2),
                            static_cast<u8>(color.rgb[2] / 4 * 2)};
        _drawBeam(frame, at, reachesFar ? FAR : NEAR, color.rgb, half);
        _drawDisc(at, GLOW, half);
    }
    // Stands outside the test because the place it falls on may be in view when the siren isn't.
    _drawFarGlow(frame, aside, isRed);
}

void meridanePlazaLightFlareTask(Task* task) {
    constexpr s32 GLOW = 0xA000, PHASE = 192, SPEED = 8;
    const GfxCoord& frame = _turn(task);
    const bool isRed = _isRed(task, _gFlares);
    EffectPoint at;
    effectProject(&frame, &at);
    if (_isSeen(at)) {
        // 192 for each number shifts the four flares by quarters of the 256 steps, so no two pulse
        // together. A pulse lasts 256 / 8 = 32 frames.
        const s32 time = PHASE * task->spawnArg1.value + SPEED * static_cast<s32>(gDisplayState.animFrame);
        // Bit 0x80 chooses the falling half, where the exclusive or mirrors the value: 0x40 gives
        // 64, 0xC0 gives 63. The peak is 127, so twice the pulse still fits a byte.
        const s32 pulse = (time & 0x78) ^ (time & 0x80 ? 0x7F : 0);
        _drawDisc(at, GLOW, LightColor(isRed, pulse, pulse / 4).rgb);
        _drawStar(at, LightColor(isRed, 2 * pulse, pulse / 4 * 2).rgb);
    }
    _drawFarGlow(frame, std::abs(effectWorkOf(task)->angle - HALF_TURN), isRed);
}

void meridanePlazaLightGlowTask(Task* task) {
    constexpr s32 SMALL = 0x8000, LARGE = 0xC000, SPEED = 6;
    GfxCoord& frame = *effectCoordOf(task);
    actorRenderComposeCoord(&frame);
    EffectPoint at;
    effectProject(&frame, &at);
    if (!_isSeen(at)) {
        return;
    }
    if (_isRed(task, _gGlows)) {
        // No number enters here, so the red glows pulse in step, while the yellow ones below
        // flicker each by its own random value from 128 to 191.
        const s32 time = SPEED * static_cast<s32>(gDisplayState.animFrame);
        const s32 pulse = (time & 0x7E) ^ (time & 0x80 ? 0x7F : 0);
        _drawDisc(at, SMALL, LightColor(true, pulse, pulse / 4).rgb);
    } else {
        const s32 flicker = (randomNext() & 0x3F) | 0x80;
        const u8 yellow[3] = {static_cast<u8>(flicker / 2), static_cast<u8>(flicker / 2),
                              static_cast<u8>(flicker / 4)};
        _drawDisc(at, LARGE, yellow);
    }
}
