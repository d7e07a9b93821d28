// The underpass by night. The stalker is there again for who has fled from it; later others hide there.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_underpass/underpass.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachNightUnderpass
#define ROOM_MODULE "saltreach_night_underpass"
#define ROOM_MESH "02A84"
#define ROOM_THINGS 3 // As by day
#include "rooms/saltreach_underpass/underpass_tables.h"

namespace {

auto _gSaltreachNightUnderpassGrayStalkerPlacements =
    placements({{.entryId = 5, .x = 5280, .y = -4000, .z = -8350}});
auto _gSaltreachNightUnderpassScavengerPlacements =
    placements({{.entryId = 16, .x = 16900, .y = -1000, .z = -8900, .yaw = 3072},
                {.entryId = 16, .x = 9800, .y = -1000, .z = -8000, .yaw = 1024},
                {.entryId = 16, .x = 1500, .y = -1000, .z = -9100, .yaw = 1024}});
auto _gSaltreachNightUnderpassGrayStalkerResources =
    resources({{.entryId = 5, .fileNumber = 5, .fileGroupIndex = 3, .taskTable = &gActor400500TaskDesc},
               {.entryId = 16, .fileNumber = 16, .taskTable = &gActor01600ScavengerTaskDesc}});
auto _gSaltreachNightUnderpassKnightPlacements =
    placements({{.entryId = 22, .x = 16500, .y = -1000, .z = -9000, .yaw = 0}});
auto _gSaltreachNightUnderpassKnightResources = resources(
    {{.entryId = 22, .fileNumber = 22, .fileGroupIndex = 3, .taskTable = &gActor402200GolemTaskDesc}});

constexpr RoomLogic _gSaltreachNightUnderpass = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                                                 .command = onMessage<underpass::useSwitch>,
                                                 .sound = onMessage<underpass::cue>,
                                                 .start = [](Task*) { underpass::forgetNiche(); },
                                                 .update = [](Task*) { underpass::watchNiche(); }};

} // namespace

ROOM_LOGIC(saltreachNightUnderpassRoomTask, _gSaltreachNightUnderpass);

void saltreachNightUnderpassDrawFlaresTask(Task* task) {
    underpass::drawFlares(task);
}

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightUnderpassAreaVariants,
              {1, _gSaltreachNightUnderpassGrayStalkerPlacements,
               _gSaltreachNightUnderpassGrayStalkerResources},
              {2, _gSaltreachNightUnderpassKnightPlacements, _gSaltreachNightUnderpassKnightResources},
              {3, _gSaltreachNightUnderpassScavengerPlacements,
               _gSaltreachNightUnderpassGrayStalkerResources},
              {7, _gSaltreachNightUnderpassKnightPlacements, _gSaltreachNightUnderpassKnightResources});
