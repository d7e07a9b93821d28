// The guest rooms by day. The first two open onto the street; into the others nobody gets yet.
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_motel_rooms/motel_rooms.h"
#include "stages/saltreach/saltreach_rooms.h"

// The two names are told anew before each include, and the rest of the shape comes from the
// header, so a change there reaches all five rooms.
#define ROOM_NAME SaltreachMotelRoom1
#define ROOM_MODULE "saltreach_motel_room_1"
#include "rooms/saltreach_motel_rooms/guest_room_tables.h"

#define ROOM_NAME SaltreachMotelRoom2
#define ROOM_MODULE "saltreach_motel_room_2"
#include "rooms/saltreach_motel_rooms/guest_room_tables.h"

#define ROOM_NAME SaltreachMotelRoom3
#define ROOM_MODULE "saltreach_motel_room_3"
#include "rooms/saltreach_motel_rooms/guest_room_tables.h"

#define ROOM_NAME SaltreachMotelRoom4
#define ROOM_MODULE "saltreach_motel_room_4"
#include "rooms/saltreach_motel_rooms/guest_room_tables.h"

#define ROOM_NAME SaltreachMotelRoom5
#define ROOM_MODULE "saltreach_motel_room_5"
#include "rooms/saltreach_motel_rooms/guest_room_tables.h"

// --- Room 1, whose guest has left a breakfast

namespace {

using motel_rooms::SUCKLERS_IN_1, motel_rooms::SUCKLERS_IN_2;

// The variant must be the one that AMBUSH has in the room's list of variants below, or the scene
// would look for actors that aren't placed.
constexpr u8 VARIANT_AMBUSH = 3, ACTION_BREAKFAST = 1;

// Two that are seen coming, and two that fight
auto _gAmbushPlacements = placements({
    {.entryId = 112, .x = -3473, .z = 993},
    {.entryId = 112, .x = -3473, .z = 993},
    {.entryId = 12, .x = 500, .z = 2800},
    {.entryId = 12, .x = 1000, .z = 3200},
});
// Each entryId among the placements needs its row here: 112 for the two that are seen, 12 for the
// two that fight. The first two share one spot, since the scene gives them their places later.
auto _gAmbushResources =
    resources({{.entryId = 112, .fileNumber = 232, .taskTable = &gActor123200BoneSucklerTaskDesc},
               {.entryId = 12, .fileNumber = 12, .taskTable = &gActor101200BoneSucklerTaskDesc}});
constexpr AreaVariant AMBUSH = {_gAmbushPlacements, _gAmbushResources};

// Asked both when the room starts and when she looks, so the actors are told to keep away in just
// those cases in which the scene can still come.
bool _isAmbushDue() {
    return gGameSession->location.variant == VARIANT_AMBUSH &&
           !gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_1_AMBUSH_SEEN);
}

void _start(Task*) {
    if (_isAmbushDue()) {
        motel_rooms::awaitAmbush();
    }
}

s32 _act(const DirectionActionRequest& action) {
    if (action.actionId == ACTION_BREAKFAST && _isAmbushDue()) {
        // Set before the scene begins and not at its end, so that a second look finds nothing due
        // and can't start it again.
        gameFlagSetNibble(GAME_FLAG_MOTEL_ROOM_1_AMBUSH_SEEN, 1);
        motel_rooms::startAmbush();
    }
    return 0;
}

// This is the only day room with an action and a start of its own; the others have QUIET_ROOM,
// which just answers for the doors.
constexpr RoomLogic _gRoom = {
    .doors = onMessage<openDoors<resolveInSaltreach>>, .action = onMessage<_act>, .start = _start};

constexpr RoomEffects _gNoEffects = {};

} // namespace

ROOM_LOGIC(saltreachMotelRoom1Task, _gRoom);
ROOM_EFFECTS(saltreachMotelRoom1NoOpEffectTask, _gNoEffects);

// Variants 2 and 7 have the napping pair, 3 the ambush. Another variant, such as 1, has no row and
// so places nobody from here.
ROOM_VARIANTS(gSaltreachMotelRoom1AreaVariants, {2, SUCKLERS_IN_1}, {3, AMBUSH}, {7, SUCKLERS_IN_1});

// --- The others

ROOM_LOGIC(saltreachMotelRoom2Task, motel_rooms::QUIET_ROOM);
ROOM_LOGIC(saltreachMotelRoom3Task, motel_rooms::QUIET_ROOM);
ROOM_LOGIC(saltreachMotelRoom4Task, motel_rooms::QUIET_ROOM);
ROOM_LOGIC(saltreachMotelRoom5Task, motel_rooms::QUIET_ROOM);
ROOM_EFFECTS(saltreachMotelRoom2EffectNoopTaskCA, _gNoEffects);

// The same variants as the sucklers of room 1, but without a 3: the ambush is for room 1 alone.
ROOM_VARIANTS(gSaltreachMotelRoom2AreaVariants, {2, SUCKLERS_IN_2}, {7, SUCKLERS_IN_2});
EMPTY_ROOM(gSaltreachMotelRoom3AreaVariants);
EMPTY_ROOM(gSaltreachMotelRoom4AreaVariants);
EMPTY_ROOM(gSaltreachMotelRoom5AreaVariants);
