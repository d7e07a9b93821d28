// The east elevator hall's lights: red ones far off in the city. Floor and panes mirror her.
#include "gameplay/effects/effect_cells.h"
#include "main/frame/ordering_tables.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/reflections/reflection.h"
#include "rooms/kit/reflections/reflection_places.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

// The first place is zero here and is bound by name to the room's asset just below, so the array
// can't be constant. The other five are written out.
SVECTOR _gBeaconPlaces[] = {{},
                            {5632, -2437, 85, 0},
                            {5632, -2689, -458, 0},
                            {5632, -2707, -1564, 0},
                            {5632, -1120, -417, 0},
                            {5632, -1097, -1589, 0}};
CY_ARRAY("room/meridane_east_elevator_hall/_gMeridaneEastElevatorHallFirstBeaconOffset", _gBeaconPlaces[0]);

// Fixes view and shape for all six beacons, which leaves the place, size and pulse to each row.
constexpr GlowRow _beacon(u8 point, s16 scale, s16 pulse) {
    return {.view = 2, .shape = GLOW_BEACON, .point = point, .scale = scale, .pulse = pulse};
}
// The first argument is an index into _gBeaconPlaces, so 0 to 5 cover its six entries. The first
// two are smaller, 192 against 288, and have pulse 3 instead of 4. A new beacon needs a place and
// a row.
constexpr GlowRow _gBeacons[] = {_beacon(0, 192, 3), _beacon(1, 192, 3), _beacon(2, 288, 4),
                                 _beacon(3, 288, 4), _beacon(4, 288, 4), _beacon(5, 288, 4)};

// The reflections are spawned once, when the effects start, and not with each frame.
constexpr RoomEffects _gEffects = {
    .glows = _gBeacons, .points = _gBeaconPlaces, .start = [](Task*) { planarReflectionsSpawn(); }};

// --- On the floor and in the panes

constexpr MirrorPlace _gPanes[] = {
    {.views = viewSet(2), .normal = {-4096, 0, 0, 0}, .point = {5900, 0, 0, 0}},
    {.views = viewSet(3), .normal = {-100, 0, -900, 0}, .point = {0, 0, -1600, 0}},
    {.views = viewSet(4), .normal = {-4096, 0, 0, 0}, .point = {-5700, 0, 0, 0}},
    {.views = viewSet(5), .normal = {-4096, 0, 0, 0}, .point = {5900, 0, 0, 0}, .isMixedAtHead = true},
};
// Each pane belongs to one view, from 2 to 5. The floor's mirror is hidden in views 5 and 7.
constexpr RoomReflections _gReflections = {
    .mirrors = _gPanes, .floor = {.hiddenIn = viewSet(5, 7), .wideIn = viewSet(5), .drop = 105}};
ROOM_REFLECTIONS(STAGE_MERIDANE, area::MeridaneEastElevatorHall, _gReflections);

} // namespace

ROOM_EFFECTS(meridaneEastElevatorHallReflectionsAndBeaconsTask, _gEffects);

void meridaneEastElevatorHallPlayerReflectionTask(Task* task) {
    planarReflectionRun(task);
}

/// A grey speck, for one frame.
void meridaneEastElevatorHallPointTileTask(Task* task) {
    constexpr s32 NEAREST = 17;
    constexpr u8 GREY = 128;
    // The frame has to be composed before it is projected, as the projection reads its result.
    GfxCoord* const frame = effectCoordOf(task);
    actorRenderComposeCoord(frame);
    EffectPoint at;
    // Nothing is drawn if the projection fails or the depth is below 17: 16 is left out, 17 is
    // drawn.
    if (effectProject(frame, &at) && at.depth >= NEAREST) {
        TILE_1* const speck = allocPrim<TILE_1>();
        SetTile1(speck);
        speck->r0 = speck->g0 = speck->b0 = GREY;
        speck->x0 = at.x;
        speck->y0 = at.y;
        addPrim(otEntryAtDepth(at.depth), speck);
        // Takes the same depth as the ordering table entry above, so that speck and blend mode
        // belong together.
        gpuSetPrimitiveBlendMode(speck, BLEND_ADD, at.depth);
    }
    // Stands outside the condition, so the task also ends when its speck could not be drawn.
    effectKillTask(effectWorkOf(task), task);
}
