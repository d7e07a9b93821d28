// The underpass by night. The stalker is there again for who has fled from it; later others hide there.
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_underpass/underpass.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachNightUnderpass
#define ROOM_MODULE "saltreach_night_underpass"
#define ROOM_MESH "02A84"
#define ROOM_THINGS 3 // As by day
#include "rooms/saltreach_underpass/underpass_tables.h"

namespace {

// By night it hangs over the turning to the niche, near x 5300, and not at the far end as by day.
// Variant 1 alone uses it.
auto _gGrayStalkerPlacements = placements({{.entryId = 5, .x = 5280, .y = -4000, .z = -8350}});
// The three are spread along the whole passage, from x 16900 down to 1500, and the first looks the
// opposite way to the other two. They belong to variant 3.
auto _gScavengerPlacements = placements({{.entryId = 16, .x = 16900, .y = -1000, .z = -8900, .yaw = 3072},
                                         {.entryId = 16, .x = 9800, .y = -1000, .z = -8000, .yaw = 1024},
                                         {.entryId = 16, .x = 1500, .y = -1000, .z = -9100, .yaw = 1024}});
// Variants 2 and 7 share this single placement.
auto _gKnightPlacements = placements({{.entryId = 22, .x = 16500, .y = -1000, .z = -9000, .yaw = 0}});

// No action is handled here, so the stalker of the night gets no commands from the room and no
// script. The niche must still be forgotten at the start, since day and night share that one
// variable.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .command = onMessage<underpass::useSwitch>,
                              .sound = onMessage<underpass::cue>,
                              .start = [](Task*) { underpass::forgetNiche(); },
                              .update = [](Task*) { underpass::watchNiche(); }};

} // namespace

ROOM_LOGIC(saltreachNightUnderpassRoomTask, _gRoom);

void saltreachNightUnderpassDrawFlaresTask(Task* task) {
    underpass::drawFlares(task);
}

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightUnderpassAreaVariants,
              {1, _gGrayStalkerPlacements, gFilesOf<GRAY_STALKER, SCAVENGER>},
              {2, _gKnightPlacements, gFilesOf<KNIGHT>},
              {3, _gScavengerPlacements, gFilesOf<GRAY_STALKER, SCAVENGER>},
              {7, _gKnightPlacements, gFilesOf<KNIGHT>});
