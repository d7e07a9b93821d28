// What the promenade shows by itself: two twinkling stars over a patch of light, its lamps, and water that
// runs down the camera.
#include "gameplay/effects/effect_cells.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/streaks.h"
#include "stages/meridane/rooms.h"

namespace {

constexpr s32 NEAREST = 17;
constexpr u8 VIEW_WITHOUT_EFFECTS = 7;

// --- What the disc fills. A mask's lowest bit is view 1.

SVECTOR _gMeridanePromenadeGlowPositions[3]; // of a disc, then of the stars
SVECTOR _gMeridanePromenadeGroundGlowPosition;
SVECTOR _gMeridanePromenadeLampGlowPositions[12];
u16 _gMeridanePromenadeGlowViewMask, _gMeridanePromenadeDripViewMask;
u16 _gMeridanePromenadeLampGlowViewMasks[12];
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeGlowPositions);
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeGroundGlowPosition);
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeLampGlowPositions);
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeGlowViewMask);
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeDripViewMask);
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeLampGlowViewMasks);

// --- Pictures, on the room's page of effects

constexpr EffectStrip TWINKLE = {704, 0, 0, 16, 16, 6, 6};
constexpr EffectStrip FLARE = {704, 0, 16, 40, 40, 1, 1};
constexpr EffectStrip LAMPS = {704, 40, 16, 40, 40, 3, 3};
constexpr u16 PALETTE_TWINKLE = 0x4380, PALETTE_FLARE = 0x4381, PALETTE_LAMPS = 0x4382;

constexpr EffectCell _gFlare = effectCell(FLARE, 0, PALETTE_FLARE, EFFECT_BLEND_ADD);

// --- Each frame

constexpr GlowRow _gDisc = {.shape = GLOW_TINTED_DISC, .point = 0, .scale = 256, .color = 0xC40};

constexpr EffectCell _gLampCells[] = {effectCell(LAMPS, 0, PALETTE_LAMPS, EFFECT_BLEND_ADD),
                                      effectCell(LAMPS, 1, PALETTE_LAMPS + 1, EFFECT_BLEND_ADD),
                                      effectCell(LAMPS, 2, PALETTE_LAMPS + 2, EFFECT_BLEND_ADD)};
constexpr GlowRow _lamp(u8 point, u8 level, u8 flicker, const EffectCell& cell) {
    return {.shape = GLOW_CLIPPED_FLARE,
            .point = point,
            .scale = 640,
            .level = level,
            .flicker = flicker,
            .cell = &cell};
}
constexpr GlowRow _dim(u8 point) {
    return _lamp(point, 32, 8, _gLampCells[0]);
}
constexpr GlowRow _bright(u8 point) {
    return _lamp(point, 96, 16, _gLampCells[1]);
}
constexpr GlowRow _faint(u8 point) {
    return _lamp(point, 32, 12, _gLampCells[2]);
}
constexpr GlowRow _gLamps[] = {_dim(0),   _dim(1),    _dim(2),    _bright(3), _bright(4), _faint(5),
                               _faint(6), _bright(7), _bright(8), _faint(9),  _faint(10), _bright(11)};

void _spawnGlows(GfxCoord* frame, s32 age) {
    for (s32 star = 1; star <= 2; star++) {
        effectSpawn(EffectRow::meridanePromenadeGlowStarTask | EFFECT_WITHOUT_LIMIT, frame, age,
                    &_gMeridanePromenadeGlowPositions[star]);
    }
    effectSpawn(EffectRow::meridanePromenadeGroundGlowTask, frame, age,
                &_gMeridanePromenadeGroundGlowPosition);
    glowDraw(_gDisc, _gMeridanePromenadeGlowPositions);
}

void _spawnDrips(GfxCoord* frame, u8 view, bool isNewView) {
    constexpr s32 BURST = 40, STEADY = 2;
    for (s32 drip = isNewView ? BURST : STEADY; drip > 0; drip--) {
        effectSpawn(EffectRow::meridanePromenadeScreenDripTask, frame, s32{view}, nullptr);
    }
}

void _update(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    if (gRoomEffectState->effectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
        return;
    }
    work.age++;
    GfxCoord* const frame = effectCoordOf(task);
    if (isViewIn(_gMeridanePromenadeGlowViewMask)) {
        _spawnGlows(frame, work.age);
    }
    const u8 view = viewGetMappedIndex();
    s16& lastView = work.scale;
    if (isViewIn(_gMeridanePromenadeDripViewMask)) {
        _spawnDrips(frame, view, view != lastView);
    }
    lastView = view;
}

} // namespace

void meridanePromenadeRoomEffectTask(Task* task) {
    constexpr RoomEffects NOTHING = {};
    constexpr RoomEffects PROMENADE = {.glows = _gLamps,
                                       .points = _gMeridanePromenadeLampGlowPositions,
                                       .pointViews = _gMeridanePromenadeLampGlowViewMasks,
                                       .update = _update};
    roomEffectsRun(task, viewGetMappedIndex() == VIEW_WITHOUT_EFFECTS ? NOTHING : PROMENADE);
}

/// Lives for one frame, as the next one.
void meridanePromenadeGlowStarTask(Task* task) {
    constexpr s32 TWINKLE_HALF_SIDE = 5760, FLARE_HALF_DIAGONAL = 15000; // over its depth
    const s32 time = task->spawnArg1.value;
    EffectPoint centre;
    effectProject(effectCoordOf(task), &centre);
    if (centre.depth >= NEAREST) {
        effectAddUprightSprite(centre, TWINKLE_HALF_SIDE / centre.depth,
                               effectCell(TWINKLE, time % TWINKLE.count, PALETTE_TWINKLE, EFFECT_BLEND_ADD),
                               nullptr);
        const u8 level = static_cast<u8>(32 + randomNext() % 96);
        const u8 rgb[3] = {level, level, level};
        effectAddSprite(centre, FLARE_HALF_DIAGONAL / centre.depth,
                        time + static_cast<s32>(gDisplayState.animFrame), _gFlare, rgb);
    }
    effectKillTask(effectWorkOf(task), task);
}

void meridanePromenadeGroundGlowTask(Task* task) {
    constexpr s32 HALF_SIDE = 768;
    const u8 level = static_cast<u8>(randomNext() & 15);
    const u8 rgb[3] = {level, level, level};
    effectAddGroundSprite(effectCoordOf(task)->workm, HALF_SIDE, _gFlare, rgb);
    effectKillTask(effectWorkOf(task), task);
}

/// Water on the camera, in the lower part of the picture.
void meridanePromenadeScreenDripTask(Task* task) {
    constexpr StreakKind DRIP = {
        .start = []() -> StreakPlace {
            const s32 x = randomNext() % 240, y = 176 + (randomNext() & 63);
            return {static_cast<s16>(x), static_cast<s16>(y)};
        },
        .entryOf = [](s32 line) { return (3040 - 10 * line) / 16; },
    };
    streakRun(task, DRIP);
}
