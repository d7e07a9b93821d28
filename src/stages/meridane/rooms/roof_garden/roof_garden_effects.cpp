// The roof garden's lamps, the red light on the bomb, and leaves that are shaken from the trees.
#include "gameplay/effects/effect_cells.h"
#include "main/tasks/session.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/leaf.h"
#include "stages/meridane/meridane_rooms.h"

#include <algorithm>

namespace {

// Sizes the positions, the view masks and the rows alike, which have to match entry by entry.
constexpr s32 LAMPS = 10;
SVECTOR _gMeridaneRoofGardenLightOffsets[LAMPS];
u16 _gMeridaneRoofGardenLightViewMasks[LAMPS]; // the lowest bit is view 1
ROOM_TABLE("meridane_roof_garden", _gMeridaneRoofGardenLightOffsets);
ROOM_TABLE("meridane_roof_garden", _gMeridaneRoofGardenLightViewMasks);

constexpr GlowRow _lamp(u8 point, s16 scale, u8 texture, u8 level) {
    return {.shape = GLOW_CLIPPED_FLARE, .point = point, .texture = texture, .scale = scale, .level = level};
}
constexpr GlowRow _small(u8 point) {
    return _lamp(point, 640, 2, 16);
}
// Each row's point equals its own index. Three lamps have their own size and light, the other
// seven share those of _small.
constexpr GlowRow _gLamps[LAMPS] = {_lamp(0, 512, 0, 64),
                                    _lamp(1, 512, 0, 64),
                                    _lamp(2, 1024, 2, 16),
                                    _small(3),
                                    _small(4),
                                    _small(5),
                                    _small(6),
                                    _small(7),
                                    _small(8),
                                    _small(9)};

constexpr SVECTOR _gFlarePlace[] = {{-4770, -220, -3865, 0}};
// The two sets of views don't overlap, so at most one of the flares is drawn. Neither names a
// point, so both use entry 0, the single place above.
constexpr GlowRow _gFlares[] = {{.views = viewSet(5, 6), .shape = GLOW_SIGNAL, .scale = 96, .pulse = 14},
                                {.views = viewSet(7), .shape = GLOW_SIGNAL_DISC, .scale = 48, .pulse = 14}};

void _drawFlare(Task*) {
    for (const GlowRow& flare : _gFlares) {
        // The flare has to check this itself, because it is drawn from the update, which runs even
        // when the lamps are left out.
        if (gRoomEffectState->effectControl < ROOM_EFFECT_CONTROL_CANCEL_MIN &&
            hasView(flare.views, gGameSession->location.view)) {
            glowDraw(flare, _gFlarePlace);
        }
    }
}

} // namespace

/// The lamps are hidden with all other effects, the flare only ends with them.
void meridaneRoofGardenAmbientEffectsTask(Task* task) {
    constexpr RoomEffects ALL = {.glows = _gLamps,
                                 .points = _gMeridaneRoofGardenLightOffsets,
                                 .pointViews = _gMeridaneRoofGardenLightViewMasks,
                                 .glowViews = GLOWS_BY_VIEW_NUMBER,
                                 .update = _drawFlare};
    constexpr RoomEffects WITHOUT_LAMPS = {.update = _drawFlare};
    // Up to the paused state everything shows. Above it the lamps go but the update still runs, so
    // the flare stays until _drawFlare finds the state at ROOM_EFFECT_CONTROL_CANCEL_MIN.
    roomEffectsRun(task, gRoomEffectState->effectControl <= ROOM_EFFECT_CONTROL_PAUSED ? ALL : WITHOUT_LAMPS);
}

/// On the ground it shines up once more, and is gone.
void meridaneRoofGardenLeafFallTask(Task* task) {
    // The states follow each other in this order. The change to the next one takes effect in the
    // frame after, and the leaf is still drawn in the frame of the change.
    enum State : s32 { FALLS, SHINES, FADES };
    constexpr s16 BRIGHTEST = 128, STEP = 16;
    constexpr EffectStrip LEAF = {704, 0, 232, 8, 8, 1, 1};
    constexpr EffectCell CELL = effectCell(LEAF, 0, 0x4390, BLEND_ADD);
    // Kept in the work's angle field, so it carries over from one frame and one state to the next.
    s16& brightness = effectWorkOf(task)->angle;
    if (task->state == FALLS) {
        if (!leafFall(task, 0)) {
            task->state = SHINES;
        }
    } else if (task->state == SHINES) {
        // Rises by 16 a frame and is cut at 128: 100 goes to 116, then to 128 instead of 132. The
        // cut makes the test for equality below certain to be met.
        brightness = std::min<s16>(brightness + STEP, BRIGHTEST);
        if (brightness == BRIGHTEST) {
            task->state = FADES;
        }
    } else if (brightness <= 2 * STEP) {
        // From 128 it takes six frames down to 32, and the seventh ends the task. It has to return
        // here, since the leaf must not be drawn from a task that was killed.
        effectKillTask(effectWorkOf(task), task);
        return;
    } else {
        brightness -= STEP;
    }
    leafDraw(task, CELL, static_cast<u8>(brightness));
}
