// The walkway between the operating room and the breeding room. The operating room stays shut until she has
// its key, and the lamp over it tells so. On her first way through something waits under the ceiling.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/views.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b2_walkways/walkways.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB2NorthMaintenanceWalkway
// These macros are the input of room_tables.h, so they have to be defined before it is included
// further down.
#define ROOM_MODULE "shelter_b2_north_maintenance_walkway"
#define ROOM_MESH "06A5C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 3
#define ROOM_OCCLUDERS 2
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
// Views count from 1. The lamp rows below name views 2 to 6 and 8, and the card reader draws in 2
// and 7, so renumbering a view means changing those too.
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8)
#include "rooms/kit/room_tables.h"

namespace {

using namespace b2_walkways;

// The same number heads the row of ROOM_VARIANTS that places entry 100, whose task table shares
// the number 341300 with the scene's two scripts. The two have to agree.
constexpr u8 VARIANT_WITH_SCENE = 1;
constexpr u8 ACTION_SCENE = 1;

// The flag tells the first use from later ones: until it is set, a try at the door is answered
// with the caption and sound given here, and afterwards the door lets her straight through.
constexpr StagedDoor _gStagedDoors[] = {
    {.area = area::ShelterB2BreedingRoom,
     .seenFlag = GAME_FLAG_B2_NORTH_WALKWAY_TO_BREEDING_SCENE,
     .caption = 4,
     .sound = 0x541E0004},
};
// Without the card, a try shows caption 1, leaves the flag at 0 and she stays. With it, the try
// sets the flag, plays 0x541E0003 and then 0x541E0001, and takes her through. From then on the
// flag alone lets her pass, and _drawCardReader reads that same flag for its lamp.
constexpr GatedDoor _gGatedDoors[] = {{.area = area::ShelterB2OperatingRoom,
                                       .openFlag = GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED,
                                       .item = INVENTORY_COLLECTION_ID_HASKELS_CARD,
                                       .identifies = INVENTORY_COLLECTION_ID_HASKELS_CARD,
                                       .caption = 3,
                                       .lockedCaption = 1,
                                       .sounds = {0x541E0003, 0x541E0001},
                                       .refusesByCaption = true}};
constexpr RoomSound _gSounds[] = {{.cue = 7, .sound = 0x541E0007}};

// --- Who stands here, by variant

auto _gStingerPlacements =
    placements({{.entryId = 3, .variant = 1, .x = 2000, .z = -1200, .yaw = 2048}, {.entryId = 100}});
// Placements and resources meet by entryId, so each id placed above, 3 and 100, has its row here.
auto _gStingerResources = resources({
    {.entryId = 3, .fileNumber = 3, .taskTable = gActor00300Tasks},
    {.entryId = 100,
     .fileNumber = 413,
     .fileGroupIndex = 2,
     .taskIndex = 2, // for its file's sake: that task ends at once
     .taskTable = gActor341300ScriptTaskDescriptors},
});
// A full turn is 4096, so the first two, at 200 and 3900, are turned by nearly the same amount to
// either side of zero.
auto _gStrangerPlacements = placements({
    {.entryId = 70, .x = 1800, .z = -400, .yaw = 200},
    {.entryId = 70, .x = 2300, .z = -1700, .yaw = 3900},
    {.entryId = 72, .x = 1700, .z = 2100, .yaw = 300},
    {.entryId = 72, .x = 2450, .z = 800, .yaw = 3600},
    {.entryId = 72, .x = 1500, .z = -2800, .yaw = 3200},
});
auto _gStrangerResources = resources(
    {{.entryId = 70, .fileNumber = 70, .taskTable = gActor07000SlouchTaskDescs}, CREEPING_STRANGER});
auto _gMossbackPlacements = placements({
    {.entryId = 11, .variant = 2, .x = 2400, .z = 600, .yaw = 2200},
    {.entryId = 70, .x = 1000, .z = 4200, .yaw = 2600},
    {.entryId = 70, .x = 1500, .z = -500, .yaw = 300},
    {.entryId = 70, .x = 2300, .z = -2400, .yaw = 2300},
});
auto _gMossbackResources =
    resources({{.entryId = 11, .fileNumber = 11, .taskTable = gActor01100Tasks},
               {.entryId = 70, .fileNumber = 70, .taskTable = gActor07000SlouchTaskDescs}});
// The second chaser starts overhead: y grows downwards, so -2500 is above the floor at 0.
auto _gMadChaserPlacements =
    placements({{.entryId = 44, .x = 2300, .z = 3700, .yaw = 512},
                {.entryId = 44, .mode = 1, .x = 2050, .y = -2500, .z = 1050, .yaw = 3072},
                {.entryId = 72, .x = 2000, .z = -2300, .yaw = 1000},
                {.entryId = 72, .x = 2400, .z = -100, .yaw = 3900},
                {.entryId = 73, .mode = 1, .x = 800, .z = 4100, .yaw = 2100}});
// Ids 72 and 73 both load file 72 of group 1 and differ in their tasks, so each still needs a row
// of its own.
auto _gMadChaserResources = resources({MAD_CHASER, CREEPING_STRANGER, SKULL_STALKER});
auto _gGolemPlacements =
    placements({{.entryId = 21, .variant = 2, .x = -2900, .y = -2000, .z = 3800, .yaw = 1024, .rowIndex = 7},
                {.entryId = 21, .variant = 2, .x = -2900, .y = -2000, .z = 4500, .yaw = 1024, .rowIndex = 7},
                {.entryId = 20, .variant = 4, .mode = 1, .x = 2000, .z = -2000},
                {.entryId = 20, .x = 2000, .z = 4000, .yaw = 3072}});
auto _gGolemResources =
    resources({WATCHER, {.entryId = 20, .fileNumber = 20, .taskTable = gActor02000PawnGolemTasks}});

// --- Messages

/// What has changed in the basement when the scene is over.
constexpr auto _gSceneAreaUpdates =
    areaChanges(STAGE_SHELTER, {{area::ShelterB2NorthMaintenanceWalkway, 2},
                                {area::ShelterB2BreedingRoom, 2, WITH_USUAL_CREATURES | MARKS_MAP},
                                {area::ShelterB2BreedingRoom, 7, WITH_OTHER_CREATURES | MARKS_MAP},
                                {area::ShelterB2MainCorridor, 2, WITH_USUAL_CREATURES | MARKS_MAP},
                                {area::ShelterB2MainCorridor, 21, WITH_OTHER_CREATURES | MARKS_MAP},
                                {area::ShelterB2SepticTank, 2, WITH_USUAL_CREATURES | MARKS_MAP},
                                {area::ShelterB2SepticTank, 21, WITH_OTHER_CREATURES | MARKS_MAP}});

// Three things must hold before anything happens: the right action, variant 1, and the scene not
// yet seen. The answer is 0 either way, so the caller can't tell from it whether the scene began.
s32 _act(const DirectionActionRequest& action) {
    if (action.actionId != ACTION_SCENE || gGameSession->location.variant != VARIANT_WITH_SCENE ||
        gameFlagGetNibble(GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN)) {
        return 0;
    }
    // The flag, the objective and the area updates follow at once instead of waiting for the
    // script's end, so a skipped scene leaves the same changes behind as a watched one.
    evsStartScriptWithSkip(gActor341300WalkwaySceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor341300WalkwaySceneSkipScript);
    objectiveSet(OBJECTIVE_B2_WALKWAY_SCENE_SEEN);
    gameFlagSetNibble(GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN, 1);
    // This walkway's own row carries 2, which has no row in ROOM_VARIANTS. The other areas have
    // two rows each, one for the usual creatures and one for the others: the main corridor, for
    // instance, gets 2 or 21.
    areaApplySavedUpdates(_gSceneAreaUpdates);
    return 0;
}

// The tables are template arguments, which is why they are constexpr arrays at namespace scope:
// their addresses must be known when this is compiled.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter, _gStagedDoors, _gGatedDoors>>,
                              .action = onMessage<_act>,
                              .sound = onMessage<playCue<_gSounds>>};

// --- Lamps

enum GlowPoint : u8 {
    // Each group starts at an even index and takes two points a tube, so the three western tubes
    // fill 0 to 5 and the eastern ones begin at 6.
    POINT_WEST_TUBES = 0, // two points a tube, from the middle to the south and then the north
    POINT_EAST_TUBES = 6,
    POINT_ARM_TUBES = 12,
    RED_LAMP = 18,
    POINT_DOOR_OPEN,
    // It must directly follow POINT_DOOR_OPEN, because drawCardReader reaches it by adding one: 19
    // when open, 20 when locked.
    POINT_DOOR_LOCKED,
};
// Position is identity here: the enum and the lamp rows both index this list, so a point put in
// the middle shifts all behind it. tube(2, 0, 0) runs from point 0 to point 1, z -2271 to -3102.
constexpr SVECTOR _gGlowPoints[] = {
    {894, -197, -2271, 0},   {894, -197, -3102, 0},  {894, -197, 376, 0},    {894, -197, -396, 0},
    {894, -197, 2648, 0},    {894, -197, 2036, 0},   {3106, -197, -2271, 0}, {3106, -197, -3102, 0},
    {3106, -197, 376, 0},    {3106, -197, -396, 0},  {3106, -197, 2648, 0},  {3106, -197, 2036, 0},
    {653, -197, 2896, 0},    {-31, -197, 2896, 0},   {-42, -197, 5113, 0},   {597, -197, 5113, 0},
    {-1562, -197, 5113, 0},  {-2493, -197, 5113, 0}, {749, -1283, 2310, 0},  {1107, -1181, -4935, 0},
    {1107, -1125, -4900, 0},
};

// A lamp glows just in the views that list it, and its angle belongs to the view: the tube at
// point 14 has 2048 in views 3, 4 and 6 but 1024 in view 5.
constexpr GlowRow _gLamps[] = {
    tube(2, 0, 0),        tube(2, 6, -1024),                                                           //
    redLamp(3, RED_LAMP), tube(3, 0, 0),     tube(3, 2, 0),     tube(3, 4, 0),                         //
    tube(3, 6, 1024),     tube(3, 8, 1024),  tube(3, 10, 1024), tube(3, 14, 2048),                     //
    redLamp(4, RED_LAMP), tube(4, 4, 0),     tube(4, 10, 1024), tube(4, 14, 2048),                     //
    redLamp(5, RED_LAMP), tube(5, 4, 0),     tube(5, 12, 2048), tube(5, 14, 1024), tube(5, 16, -1024), //
    redLamp(6, RED_LAMP), tube(6, 4, 0),     tube(6, 14, 2048), tube(6, 16, 0),                        //
    tube(8, 4, 1024),
};

// The reader can't be a row of _gLamps, since its colour and point depend on the flag. Reading the
// flag at each update changes the lamp as soon as the door is unlocked.
void _drawCardReader(Task*) {
    if (isViewIn(viewSet(2, 7))) {
        drawCardReader(gameFlagGetNibble(GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED), _gGlowPoints,
                       POINT_DOOR_OPEN);
    }
}

constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS | HALO_EFFECTS, .glows = _gLamps, .points = _gGlowPoints, .update = _drawCardReader};

} // namespace

// It stands outside the unnamed namespace because other files, the tests among them, name this
// task.
ROOM_LOGIC(shelterB2NorthMaintenanceWalkwayRoomTask, _gRoom);

ROOM_EFFECTS(shelterB2NorthMaintenanceWalkwayGlowTask, _gEffects);

// --- What the stage's tables name

DirectionWarpEntry gShelterB2NorthMaintenanceWalkwayWarpEntries[2] = {
    {.player = {.yaw = 0, .x = 2000, .z = -4500},
     .companion = {.yaw = 0, .x = 2000, .z = -4500},
     .arrivalSound = 0x541E0002,
     .departureSound = 0x541E0001,
     .blockedSound = 0x541E0007,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_OPERATING_ROOM_NORTH},
    {.player = {.yaw = 0, .x = -1839, .z = 3660},
     .companion = {.yaw = 0, .x = -1839, .z = 3660},
     .arrivalSound = 0x541E0005,
     .departureSound = 0x541E0004,
     .initialView = 5},
};
CY_LOCATION_TABLE(gShelterB2NorthMaintenanceWalkwayWarpEntries);
// Variant numbers are sparse and are matched by value, not by position. Variant 2 has no row, so
// none of these creatures is placed in it.
ROOM_VARIANTS(gShelterB2NorthMaintenanceWalkwayAreaVariants, {1, _gStingerPlacements, _gStingerResources},
              {3, _gStrangerPlacements, _gStrangerResources}, {4, _gMossbackPlacements, _gMossbackResources},
              {11, _gMadChaserPlacements, _gMadChaserResources}, {21, _gGolemPlacements, _gGolemResources});
