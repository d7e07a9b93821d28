// The lamps of the underground parking. The telephone's light beats faster while it rings.
#include "rooms/shelter_b1_underground_parking/underground_parking.h"

#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"

using namespace underground_parking;

namespace {

// Indices into _gGlowPoints, so both have to keep the same order. The hall's five tubes take 1 to
// 10, the panel's starts at 11, the post's at 13, the lift's two at 15, and the telephone has 19,
// the last of the twenty points.
enum GlowPoint : u8 {
    POINT_PANEL,
    POINT_TUBES, // two points a tube
    POINT_PANEL_TUBE = POINT_TUBES + 10,
    POINT_POST_TUBE = POINT_PANEL_TUBE + 2,
    POINT_LIFT_TUBES = POINT_POST_TUBE + 2,
    POINT_TELEPHONE = POINT_LIFT_TUBES + 4,
};
constexpr SVECTOR _gGlowPoints[] = {
    {4160, -1790, 1500, 0},                           // the panel's
    {700, -1300, -4150, 0},  {700, -2300, -4150, 0},  // beside the way out
    {3300, -1300, -4150, 0}, {3300, -2300, -4150, 0}, //
    {4200, -2500, -4150, 0}, {3600, -2500, -4150, 0}, // along the south wall
    {400, -2500, -4150, 0},  {-200, -2500, -4150, 0}, //
    {1700, -2600, -4150, 0}, {2300, -2600, -4150, 0}, //
    {4150, -2500, 900, 0},   {4150, -2500, 2100, 0},  // over the panel
    {-1120, -1330, -160, 0}, {-1480, -1330, -160, 0}, // the post's
    {3550, -2500, 2750, 0},  {3550, -1500, 2750, 0},  // beside the lift
    {850, -2500, 2750, 0},   {850, -1500, 2750, 0},   //
    {4135, -1285, -520, 0},                           // the telephone's
};

// Views 8 and 13 are in two sets, so the post's tube is drawn there along with the hall's.
constexpr ViewSet PANEL_VIEWS = viewSet(2, 3, 7, 10, 11, 12), POST_VIEWS = viewSet(8, 13),
                  HALL_VIEWS = viewSet(4, 8, 13, 14), LIFT_VIEWS = viewSet(9, 15, 22, 24);
// Along the south wall the turn goes with the order of a tube's points: 2048 where the second has
// the lower x, 0 for the last, which runs from 1700 to 2300.
constexpr GlowRow _gLamps[] = {
    {.views = PANEL_VIEWS | viewSet(16),
     .shape = GLOW_FACTOR_DISC,
     .point = POINT_PANEL,
     .scale = 768,
     .color = 0x011},
    beamTube(PANEL_VIEWS, POINT_PANEL_TUBE, 0),
    beamTube(POST_VIEWS, POINT_POST_TUBE, 0, 0x210),
    beamTube(HALL_VIEWS, POINT_TUBES, -1024),
    beamTube(HALL_VIEWS, POINT_TUBES + 2, -1024),
    beamTube(HALL_VIEWS, POINT_TUBES + 4, 2048),
    beamTube(HALL_VIEWS, POINT_TUBES + 6, 2048),
    beamTube(HALL_VIEWS, POINT_TUBES + 8, 0),
    beamTube(LIFT_VIEWS, POINT_LIFT_TUBES, 0),
    beamTube(LIFT_VIEWS, POINT_LIFT_TUBES + 2, 2048),
};

// The telephone has no row among the lamps because its pulse and shape change: ringing makes the
// pulse four times as fast, 384 for 96, and the call's view swaps the diamond for a smaller disc.
// In views that are in neither set nothing is drawn.
void _drawTelephonesLight(Task*) {
    constexpr s16 PULSE = 96, FAST_PULSE = 384;
    GlowRow light = {.shape = GLOW_DIAMOND,
                     .point = POINT_TELEPHONE,
                     .scale = 192,
                     .pulse = isRinging() ? FAST_PULSE : PULSE};
    if (isViewIn(viewSet(VIEW_CALL))) {
        light.shape = GLOW_PULSING_DISC;
        light.scale = 128;
    } else if (!isViewIn(PANEL_VIEWS | viewSet(18))) {
        return;
    }
    glowDraw(light, _gGlowPoints);
}

constexpr RoomEffects _gEffects = {.glows = _gLamps, .points = _gGlowPoints, .update = _drawTelephonesLight};

} // namespace

ROOM_EFFECTS(shelterB1UndergroundParkingDrawGlowsTask, _gEffects);
