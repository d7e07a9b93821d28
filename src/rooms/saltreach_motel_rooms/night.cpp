// The guest rooms by night, each with its lamps lit. The master key opens them all.
#include "gameplay/areas/area.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/saltreach_motel_rooms/motel_rooms.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

// The shape is the same as by day, since both include one header; only the names differ, so the
// tables of the two don't clash.
#define ROOM_NAME SaltreachNightMotelRoom1
#define ROOM_MODULE "saltreach_night_motel_room_1"
#include "rooms/saltreach_motel_rooms/guest_room_tables.h"

#define ROOM_NAME SaltreachNightMotelRoom2
#define ROOM_MODULE "saltreach_night_motel_room_2"
#include "rooms/saltreach_motel_rooms/guest_room_tables.h"

#define ROOM_NAME SaltreachNightMotelRoom3
#define ROOM_MODULE "saltreach_night_motel_room_3"
#include "rooms/saltreach_motel_rooms/guest_room_tables.h"

#define ROOM_NAME SaltreachNightMotelRoom4
#define ROOM_MODULE "saltreach_night_motel_room_4"
#include "rooms/saltreach_motel_rooms/guest_room_tables.h"

// The burner's fire changes what one sees through its window.
#define ROOM_NAME SaltreachNightMotelRoom5
#define ROOM_MODULE "saltreach_night_motel_room_5"
// Two states that share the same tables. The other four rooms tell no states.
#define ROOM_STATES(same) same, same
#include "rooms/saltreach_motel_rooms/guest_room_tables.h"

namespace {

using namespace motel_rooms;

// --- Lamps: beside the bed, below the ceiling, and a smaller one in the bathroom

enum Lamp : u8 { AT_BED, BELOW_CEILING, IN_BATHROOM };
// Builds one row of a room's lamps. The point is an index into that room's own points, so a row
// only makes sense together with the array of the same room.
constexpr GlowRow _lamp(Lamp lamp, u8 point, ViewSet views) {
    // In the order of Lamp: 512 at the bed, 576 below the ceiling, 384 in the bathroom. A new lamp
    // needs its scale at the same position.
    constexpr s16 SCALES[] = {512, 576, 384};
    return {.views = views,
            .shape = GLOW_CLIPPED_FLARE,
            .point = point,
            .texture = static_cast<u8>(lamp == IN_BATHROOM ? 2 : 1),
            .scale = SCALES[lamp]};
}

// Height is negative upwards: the lamps at a bed are near -1000, those below a ceiling beyond
// -2100. The rows below name these points by position, so a new one belongs at the end, or the
// later numbers shift.
constexpr SVECTOR _gRoom1Points[] = {{1920, -970, 470, 0}, {2030, -2070, 6320, 0}},
                  _gRoom2Points[] = {{1660, -970, 470, 0}, {2480, -2160, 2030, 0}, {3270, -1840, 4060, 0}},
                  _gRoom3Points[] = {{510, -990, 3200, 0}, {2520, -2240, 2480, 0}, {1810, -1920, 6700, 0}},
                  _gRoom4Points[] = {{420, -990, 3200, 0},
                                     {2480, -2240, 2400, 0},
                                     {5200, -1920, 2890, 0},
                                     {6550, -1020, 410, 0}},
                  _gRoom5Points[] = {{400, -970, 1590, 0}, {3360, -2340, 2250, 0}, {4550, -1140, 5590, 0}};
// A lamp is listed with the views that show it, and a view may be in several rows: in room 2, view
// 2 has the lamp at the bed and the one below the ceiling. Room 4 has two lamps at beds, points 0
// and 3, each with its own views.
constexpr GlowRow _gRoom1Lamps[] = {_lamp(AT_BED, 0, viewSet(2, 3, 8, 9)),
                                    _lamp(IN_BATHROOM, 1, viewSet(5, 6))},
                  _gRoom2Lamps[] = {_lamp(AT_BED, 0, viewSet(2, 3)), _lamp(BELOW_CEILING, 1, viewSet(2, 3)),
                                    _lamp(IN_BATHROOM, 2, viewSet(5, 6))},
                  _gRoom3Lamps[] = {_lamp(BELOW_CEILING, 1, viewSet(3, 4)),
                                    _lamp(AT_BED, 0, viewSet(4, 10, 11)), _lamp(IN_BATHROOM, 2, viewSet(8))},
                  _gRoom4Lamps[] = {_lamp(AT_BED, 0, viewSet(2, 3, 5)),
                                    _lamp(BELOW_CEILING, 1, viewSet(2, 3)), _lamp(AT_BED, 3, viewSet(4)),
                                    _lamp(IN_BATHROOM, 2, viewSet(5))},
                  _gRoom5Lamps[] = {_lamp(BELOW_CEILING, 1, viewSet(2, 7)), _lamp(AT_BED, 0, viewSet(3, 8)),
                                    _lamp(AT_BED, 2, viewSet(4, 9))};

// Takes the rows and the points together, as neither is of use without the other, and has the
// glows chosen by view number.
constexpr RoomEffects _effects(GlowRows lamps, GlowPoints points) {
    return {.glows = lamps, .points = points, .glowViews = GLOWS_BY_VIEW_NUMBER};
}
// Room 1 is written out and leaves glowViews at its default, unlike the four that go through
// _effects. Putting it through _effects as well would change that.
constexpr RoomEffects _gRoom1Effects = {.glows = _gRoom1Lamps, .points = _gRoom1Points},
                      _gRoom2Effects = _effects(_gRoom2Lamps, _gRoom2Points),
                      _gRoom3Effects = _effects(_gRoom3Lamps, _gRoom3Points),
                      _gRoom4Effects = _effects(_gRoom4Lamps, _gRoom4Points),
                      _gRoom5Effects = _effects(_gRoom5Lamps, _gRoom5Points);

// --- Who has come to the light

auto _gRoom5Moths = placements({
    {.entryId = 8, .x = 3300, .y = -1800, .z = 2300},
    {.entryId = 8, .x = 2500, .y = -1600, .z = 1700, .yaw = 2048},
    {.entryId = 8, .x = 4200, .y = -1500, .z = 5200, .yaw = 1024},
});

// --- Who naps here

auto _gRoom3Sucklers = placements({suckler(3000, 3600, 2048), suckler(1200, 900, 1024)});
// All of these nap, because suckler() sets that variant itself; only place and yaw differ.
auto _gRoom4Sucklers = placements({suckler(3600, 4000, 2048), suckler(5900, 2300, 2048)});
auto _gRoom5Sucklers = placements({suckler(3900, 3900, 2048), suckler(2700, 3700, 1024)});
// The resources are those of rooms 1 and 2. That works because every suckler has the same entryId,
// whichever room it is in.
constexpr AreaVariant SUCKLERS_IN_3 = {_gRoom3Sucklers, sucklerResources},
                      SUCKLERS_IN_4 = {_gRoom4Sucklers, sucklerResources},
                      SUCKLERS_IN_5 = {_gRoom5Sucklers, sucklerResources};

} // namespace

// By night no guest room has an action or a start of its own, room 1 included, so looking at
// things there never sets off the ambush.
ROOM_LOGIC(saltreachNightMotelRoom1RoomTask, QUIET_ROOM);
ROOM_LOGIC(saltreachNightMotelRoom2RoomTask, QUIET_ROOM);
ROOM_LOGIC(saltreachNightMotelRoom3RoomTask, QUIET_ROOM);
ROOM_LOGIC(saltreachNightMotelRoom4RoomTask, QUIET_ROOM);
ROOM_LOGIC(saltreachNightMotelRoom5RoomTask, QUIET_ROOM);

// Each room has to be given its own effects here: with those of another room, the lamps would glow
// at the wrong points and in the wrong views.
ROOM_EFFECTS(saltreachNightMotelRoom1DrawGlowsTask, _gRoom1Effects);
ROOM_EFFECTS(saltreachNightMotelRoom2DrawFlaresTask, _gRoom2Effects);
ROOM_EFFECTS(saltreachNightMotelRoom3DrawFlaresTask, _gRoom3Effects);
ROOM_EFFECTS(saltreachNightMotelRoom4DrawFlaresTask, _gRoom4Effects);
ROOM_EFFECTS(saltreachNightMotelRoom5DrawFlareTask, _gRoom5Effects);

// Variant 2 is the one in which all five rooms have their sucklers. Rooms 1, 3 and 4 have them in
// variant 1 too, room 2 in variant 3.
ROOM_VARIANTS(gSaltreachNightMotelRoom1AreaVariants, {1, SUCKLERS_IN_1}, {2, SUCKLERS_IN_1});
ROOM_VARIANTS(gSaltreachNightMotelRoom2AreaVariants, {2, SUCKLERS_IN_2}, {3, SUCKLERS_IN_2});
ROOM_VARIANTS(gSaltreachNightMotelRoom3AreaVariants, {1, SUCKLERS_IN_3}, {2, SUCKLERS_IN_3});
ROOM_VARIANTS(gSaltreachNightMotelRoom4AreaVariants, {1, SUCKLERS_IN_4}, {2, SUCKLERS_IN_4});
// The moths are given as placements and files, the sucklers as a ready AreaVariant; the list takes
// either. In variant 1 the moths are here in place of the sucklers.
ROOM_VARIANTS(gSaltreachNightMotelRoom5AreaVariants, {1, _gRoom5Moths, gFilesOf<TOWN_MOTH>},
              {2, SUCKLERS_IN_5});
