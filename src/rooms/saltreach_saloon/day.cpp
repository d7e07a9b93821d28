// The saloon by day. Nobody is there, but its lamps burn.
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_saloon/saloon.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachSaloonGR
#define ROOM_MODULE "saltreach_saloon_g_r"
#define ROOM_MESH "04E10"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 32
#define ROOM_ACTION_TRIGGERS 16
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 12
// clang-format off
#define ROOM_VIEWS(view) \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) \
    view(7, 160, 9) view(8) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12, 160, 9)
// clang-format on
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 5 // The magnet on the bar, rounds and medicine behind it
#include "rooms/kit/room_tables.h"

namespace {

using namespace saloon;

// By day the jukebox command leads to a caption; by night the same command starts a task that
// opens the jukebox.
constexpr RoomCaption _gCaptions[] = {{.command = COMMAND_JUKEBOX}};

// The door resolver is the one the night room uses too, so a door unlocked at one time of day
// follows the same flag at the other.
constexpr RoomLogic _gRoom = {.doors = onMessage<resolveDoor>, .command = onMessage<sayCaption<_gCaptions>>};

constexpr s16 ON_WALL = 512;
// The first number of a flare picks its place in LIGHTS, and the set names the views it shows in.
// Views 1, 6 and 8 to 12 have no row, so no lamp glows there by day.
constexpr GlowRow _gLamps[] = {
    flare(0, viewSet(7), 0, ON_WALL),    flare(1, viewSet(2, 3), 0, ON_WALL),
    flare(2, viewSet(2), 0, ON_WALL),    flare(3, viewSet(3), 0, ON_WALL),
    flare(4, viewSet(4, 5), 0, ON_WALL), flare(5, viewSet(4, 5), 0, ON_WALL),
    flare(6, viewSet(4, 7), 2, ON_WALL), flare(7, viewSet(4, 7), 2, ON_WALL),
    flare(8, viewSet(7), 2, ON_WALL),    flare(9, viewSet(7), 2, ON_WALL),
    flare(10, viewSet(7), 2, ON_WALL),   sign(viewSet(4, 7)),
};
// The table light isn't a row of _gLamps because it is made of quads and flickers, so it is drawn
// anew on each update, and only in views 4 and 5.
constexpr RoomEffects _gEffects = {
    .glows = _gLamps, .points = LIGHTS, .glowViews = GLOWS_BY_VIEW_NUMBER, .update = [](Task*) {
        if (isViewIn(viewSet(4, 5))) {
            drawTableLight();
        }
    }};

} // namespace

ROOM_LOGIC(saltreachSaloonGRRoomTask, _gRoom);

ROOM_EFFECTS(saltreachSaloonGRDrawLightEffectsTask, _gEffects);

// --- What the stage's tables name

/// Nobody else comes here.
EMPTY_ROOM(gSaltreachSaloonGRAreaVariants);
