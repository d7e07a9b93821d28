// What the promenade shows by itself: two twinkling stars over a patch of light, its lamps, and water that
// runs down the camera.
#include "main/memory/random.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/streaks.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/riverside.h"

namespace {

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

// --- Each frame

constexpr GlowRow _gDisc = {.shape = GLOW_TINTED_DISC, .point = 0, .scale = 256, .color = 0xC40};

// The number in each row is an index into the lamps' positions and view masks, both of 12 entries.
// A lamp added here needs an entry in each of them.
constexpr GlowRow _gLamps[] = {
    riverLamp(0, RIVER_LAMP_DIM),    riverLamp(1, RIVER_LAMP_DIM),    riverLamp(2, RIVER_LAMP_DIM),
    riverLamp(3, RIVER_LAMP_BRIGHT), riverLamp(4, RIVER_LAMP_BRIGHT), riverLamp(5, RIVER_LAMP_FAINT),
    riverLamp(6, RIVER_LAMP_FAINT),  riverLamp(7, RIVER_LAMP_BRIGHT), riverLamp(8, RIVER_LAMP_BRIGHT),
    riverLamp(9, RIVER_LAMP_FAINT),  riverLamp(10, RIVER_LAMP_FAINT), riverLamp(11, RIVER_LAMP_BRIGHT)};

// Runs each frame in the views of the glow mask. Stars and ground glow are spawned as effects and
// get the age, while the disc is drawn at once.
void _spawnGlows(GfxCoord* frame, s32 age) {
    // Starts at 1 because place 0 belongs to the disc, which reads it from the same array through
    // its row's point.
    for (s32 star = 1; star <= 2; star++) {
        effectSpawn(EffectRow::meridanePromenadeGlowStarTask | EFFECT_WITHOUT_LIMIT, frame, age,
                    &_gMeridanePromenadeGlowPositions[star]);
    }
    effectSpawn(EffectRow::meridanePromenadeGroundGlowTask, frame, age,
                &_gMeridanePromenadeGroundGlowPosition);
    glowDraw(_gDisc, _gMeridanePromenadeGlowPositions);
}

// A view just cut to gets 40 drips at once, so that it looks wet from its first frame. After that,
// 2 a frame make up for those that dry. The view goes along because a drip shows in its own view
// alone.
void _spawnDrips(GfxCoord* frame, u8 view, bool isNewView) {
    constexpr s32 BURST = 40, STEADY = 2;
    for (s32 drip = isNewView ? BURST : STEADY; drip > 0; drip--) {
        effectSpawn(EffectRow::meridanePromenadeScreenDripTask, frame, s32{view}, nullptr);
    }
}

void _update(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    // Leaves before the age and the last view are touched, so both stand still while effects are
    // cancelled.
    if (gRoomEffectState->effectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
        return;
    }
    work.age++;
    GfxCoord* const frame = effectCoordOf(task);
    if (isViewIn(_gMeridanePromenadeGlowViewMask)) {
        _spawnGlows(frame, work.age);
    }
    const u8 view = viewGetMappedIndex();
    // The work's scale field serves as the memory of the last view, so nothing else may use it in
    // this task.
    s16& lastView = work.scale;
    if (isViewIn(_gMeridanePromenadeDripViewMask)) {
        _spawnDrips(frame, view, view != lastView);
    }
    // Noted in views without drips as well. Going from a wet view to a dry one and back therefore
    // counts as a new view and brings the burst of 40 again.
    lastView = view;
}

} // namespace

void meridanePromenadeRoomEffectTask(Task* task) {
    constexpr RoomEffects NOTHING = {};
    constexpr RoomEffects PROMENADE = {.glows = _gLamps,
                                       .points = _gMeridanePromenadeLampGlowPositions,
                                       .pointViews = _gMeridanePromenadeLampGlowViewMasks,
                                       .update = _update};
    // NOTHING has no update either, so in view 7 the age and the last view stay as they were.
    roomEffectsRun(task, viewGetMappedIndex() == VIEW_WITHOUT_EFFECTS ? NOTHING : PROMENADE);
}

void meridanePromenadeGlowStarTask(Task* task) {
    riverStarRun(task, 15000);
}

void meridanePromenadeGroundGlowTask(Task* task) {
    riverGroundGlowRun(task);
}

/// Water on the camera, in the lower part of the picture.
void meridanePromenadeScreenDripTask(Task* task) {
    constexpr StreakKind DRIP = {
        .start = []() -> StreakPlace {
            // The mask leaves 0 to 63, so y lies between 176 and 239.
            const s32 x = randomNext() % 240, y = 176 + (randomNext() & 63);
            return {static_cast<s16>(x), static_cast<s16>(y)};
        },
        .entryOf = [](s32 line) { return (3040 - 10 * line) / 16; },
    };
    streakRun(task, DRIP);
}
