// The underpass by night. The stalker is there again for who has fled from it; later others hide there.
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_underpass/underpass.h"
#include "stages/saltreach/rooms.h"

#define ROOM_NAME SaltreachNightUnderpass
#define ROOM_MODULE "saltreach_night_underpass"
#define ROOM_MESH "02A84"
#include "rooms/saltreach_underpass/underpass_tables.h"

namespace {

AreaPlacement _gSaltreachNightUnderpassGrayStalkerPlacements[] = {
    {.entryId = 5, .x = 5280, .y = -4000, .z = -8350}, {.entryId = AREA_ENTRY_END}};
AreaPlacement _gSaltreachNightUnderpassScavengerPlacements[] = {
    {.entryId = 16, .x = 16900, .y = -1000, .z = -8900, .yaw = 3072},
    {.entryId = 16, .x = 9800, .y = -1000, .z = -8000, .yaw = 1024},
    {.entryId = 16, .x = 1500, .y = -1000, .z = -9100, .yaw = 1024},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gSaltreachNightUnderpassGrayStalkerResources[] = {
    {.entryId = 5, .fileNumber = 5, .fileGroupIndex = 3, .taskTable = &gActor400500TaskDesc},
    {.entryId = 16, .fileNumber = 16, .taskTable = &gActor01600ScavengerTaskDesc},
    {.entryId = AREA_ENTRY_END},
};
AreaPlacement _gSaltreachNightUnderpassKnightPlacements[] = {
    {.entryId = 22, .x = 16500, .y = -1000, .z = -9000, .yaw = 0}, {.entryId = AREA_ENTRY_END}};
AreaResource _gSaltreachNightUnderpassKnightResources[] = {
    {.entryId = 22, .fileNumber = 22, .fileGroupIndex = 3, .taskTable = &gActor402200GolemTaskDesc},
    {.entryId = AREA_ENTRY_END},
};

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

AreaVariant gSaltreachNightUnderpassAreaVariants[] = {
    {},
    {_gSaltreachNightUnderpassGrayStalkerPlacements, _gSaltreachNightUnderpassGrayStalkerResources},
    {_gSaltreachNightUnderpassKnightPlacements, _gSaltreachNightUnderpassKnightResources},
    {_gSaltreachNightUnderpassScavengerPlacements, _gSaltreachNightUnderpassGrayStalkerResources},
    {},
    {},
    {},
    {_gSaltreachNightUnderpassKnightPlacements, _gSaltreachNightUnderpassKnightResources},
};
CY_LOCATION_TABLE(gSaltreachNightUnderpassAreaVariants);
/// As by day
AreaObjectPlace gSaltreachNightUnderpassObjectPlaces[3];
ROOM_TABLE("saltreach_night_underpass", gSaltreachNightUnderpassObjectPlaces);
