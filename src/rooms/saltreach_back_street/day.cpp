// The back street by day: backs of houses, and the wind that comes in at its open end.
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "gameplay/views/view.h"
#include "rooms/kit/ambience.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_back_street/back_street.h"
#include "stages/saltreach/rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachBackStreet
#define ROOM_MODULE "saltreach_back_street"
#define ROOM_MESH "02CC4"
#include "rooms/saltreach_back_street/street_tables.h"

namespace {

// --- The wind

AmbienceLevel _gHeard;

AmbienceLevel _loudnessIn(u8 view) {
    constexpr s32 PERCENT_IN_VIEW_3 = 30, PERCENT_IN_VIEW_4 = 50;
    switch (view) {
    case 3:
        return ambiencePercent(PERCENT_IN_VIEW_3, 4);
    case 4:
        return ambiencePercent(PERCENT_IN_VIEW_4, -8);
    case 5:
        return ambiencePercent(100, -12);
    default:
        return {};
    }
}

void _hearWind(Task*) {
    ambienceHear(back_street::SOUND_WIND, _gHeard, _loudnessIn(viewGetMappedIndex()));
}

constexpr RoomLogic _gSaltreachBackStreet = {
    .doors = onMessage<back_street::resolveDoor>, .start = [](Task*) { _gHeard = {}; }, .update = _hearWind};

constexpr RoomEffectIds _gEffectIds = {GOLEM_EFFECTS(saltreachBackStreet)};
constexpr RoomEffects _gEffects = {.ids = &_gEffectIds, .dustViews = ALL_VIEWS};

// --- Who stands here, by variant

AreaPlacement _gChaserPlacements[] = {
    {.entryId = 1, .x = 8700, .z = 2000, .yaw = 3072},
    {.entryId = 1, .x = 8900, .z = 9800, .yaw = 2048},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gChaserResources[] = {
    {.entryId = 1, .fileNumber = 1, .taskTable = &gActor00100DesertChaserTaskDesc},
    {.entryId = AREA_ENTRY_END},
};
AreaPlacement _gGolemPlacements[] = {
    {.entryId = 20, .x = 8700, .z = 2000, .yaw = 3072},
    {.entryId = 56, .x = 8900, .z = 9800, .yaw = 2048},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gGolemResources[] = {
    {.entryId = 20, .fileNumber = 20, .taskTable = gActor02000PawnGolemTasks},
    {.entryId = 56, .fileNumber = 56, .taskTable = gActor05600PawnGolemTasks},
    {.entryId = AREA_ENTRY_END},
};
AreaPlacement _gSucklerPlacements[] = {
    {.entryId = 15, .x = 5200, .y = -1700, .z = 3400, .yaw = 2048},
    {.entryId = 15, .x = 10500, .y = -1700, .z = 8000, .yaw = 3072},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gSucklerResources[] = {
    {.entryId = 15, .fileNumber = 15, .taskTable = &gActor01500MindSucklerTaskDesc},
    {.entryId = AREA_ENTRY_END},
};

} // namespace

ROOM_LOGIC(saltreachBackStreetRoomTask, _gSaltreachBackStreet);

ROOM_EFFECTS(saltreachBackStreetConfigureEffectsTask, _gEffects);

// --- What the stage's tables name

AreaVariant gSaltreachBackStreetAreaVariants[13] = {
    {},
    {_gChaserPlacements, _gChaserResources},
    {},
    {},
    {},
    {},
    {},
    {_gGolemPlacements, _gGolemResources},
    {},
    {},
    {_gSucklerPlacements, _gSucklerResources},
};
CY_LOCATION_TABLE(gSaltreachBackStreetAreaVariants);
