// What the forked road shows by itself, and has for its creatures: lamps on the walls that flicker, and
// leaves.
#include "gameplay/effects/effect_cells.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/leaf.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

constexpr s32 LAMPS = 14;
SVECTOR _gMeridaneForkedRoadWallLampPositions[LAMPS];
u16 _gMeridaneForkedRoadWallLampViewMasks[LAMPS];
ROOM_TABLE("meridane_forked_road", _gMeridaneForkedRoadWallLampPositions);
ROOM_TABLE("meridane_forked_road", _gMeridaneForkedRoadWallLampViewMasks);

/// Each kind has a picture of its own.
enum Lamp : u8 { LAMP_BRIGHT, LAMP_DIM, LAMP_FAINT };
// The kind picks both the picture and the level, so LEVELS needs one entry for each value of Lamp,
// in the same order: LAMP_DIM takes texture 1 and level 48.
constexpr GlowRow _lamp(u8 point, Lamp kind, s16 scale) {
    constexpr u8 LEVELS[] = {80, 48, 16};
    return {
        .shape = GLOW_CLIPPED_FLARE, .point = point, .texture = kind, .scale = scale, .level = LEVELS[kind]};
}
// The first argument is an index into the positions and view masks, which have LAMPS entries like
// this array. Points 0 to 3 are bright, 4 to 11 dim, 12 and 13 faint. To add or remove a lamp,
// change LAMPS, this list and both tables together.
constexpr GlowRow _gLamps[LAMPS] = {
    _lamp(0, LAMP_BRIGHT, 512), _lamp(1, LAMP_BRIGHT, 512), _lamp(2, LAMP_BRIGHT, 768),
    _lamp(3, LAMP_BRIGHT, 768), _lamp(4, LAMP_DIM, 512),    _lamp(5, LAMP_DIM, 512),
    _lamp(6, LAMP_DIM, 512),    _lamp(7, LAMP_DIM, 512),    _lamp(8, LAMP_DIM, 512),
    _lamp(9, LAMP_DIM, 512),    _lamp(10, LAMP_DIM, 512),   _lamp(11, LAMP_DIM, 512),
    _lamp(12, LAMP_FAINT, 640), _lamp(13, LAMP_FAINT, 640),
};

constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS,
                                   .glows = _gLamps,
                                   .points = _gMeridaneForkedRoadWallLampPositions,
                                   .pointViews = _gMeridaneForkedRoadWallLampViewMasks,
                                   .glowViews = GLOWS_BY_VIEW_NUMBER};

} // namespace

ROOM_EFFECTS(meridaneForkedRoadInitializeRoomEffectsTask, _gEffects);

void meridaneForkedRoadLeafFallTask(Task* task) {
    constexpr EffectStrip LEAF = {704, 0, 232, 8, 8, 1, 1};
    // The leaf test picks the leaf out of the drawn quads by this palette, so the two values must
    // agree.
    constexpr u16 PALETTE = 0x4390;
    constexpr EffectCell CELL = effectCell(LEAF, 0, PALETTE, BLEND_ADD);
    leafRun(task, CELL);
}
