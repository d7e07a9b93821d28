// The walkway from the storeroom to the sleeping quarters. Both of its doors play a scene when they are first
// used. Later a stinger waits here, and once it is dead she has something to say.
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/after_battle.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b1_walkways/walkway_residents.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB1NorthMaintenanceWalkway
// These are read by room_tables.h, so they have to stand before its include. A value defined after
// it would come too late.
#define ROOM_MODULE "shelter_b1_north_maintenance_walkway"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 3
#define ROOM_OCCLUDERS 2
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 6
// The header hands in what is to be made of a view, and this list applies it to each of the six.
// The first has only its number, the others carry two more values. The numbers are the ones that
// the lamps' view sets use further down.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

using namespace b1_residents;

// The number under which the stinger's tables stand in ROOM_VARIANTS at the end. The two have to
// change together, or she speaks of a stinger where another creature lives.
constexpr u8 VARIANT_STINGER = 2;
constexpr s32 CAPTION_IT_IS_DEAD = 1, CAPTION_IT_WAITS = 4;

// Each door has a flag of its own, so using one leaves the other's scene unplayed. The table is a
// template argument below and therefore has to stay a constant at namespace level.
constexpr StagedDoor _gStagedDoors[] = {
    {.area = area::ShelterB1Storeroom,
     .seenFlag = GAME_FLAG_B1_NORTH_WALKWAY_TO_STOREROOM_SCENE,
     .caption = 3,
     .sound = 0x540C0001},
    {.area = area::ShelterB1SleepingQuarters,
     .seenFlag = GAME_FLAG_B1_NORTH_WALKWAY_TO_QUARTERS_SCENE,
     .caption = 2,
     .sound = 0x540C0003},
};

// --- Who lives here, by variant

auto _gAmoebaPlacements =
    placements({{.entryId = 21, .variant = 1, .x = -2900, .y = -2000, .z = 4900, .yaw = 1024},
                {.entryId = 21, .variant = 1, .x = -2900, .y = -2000, .z = 4000, .yaw = 1024},
                {.entryId = 24, .x = 1500, .z = 2900, .yaw = 800},
                {.entryId = 24, .x = 2500, .z = 2100, .yaw = 2300},
                {.entryId = 24, .x = 1500, .z = -1200, .yaw = 1900}});
// Every entryId among the placements needs its row in the resources of the same room variant: here
// two rows serve the five placements with 21 and 24.
auto _gAmoebaResources = resources({WATCHER, OTHER_AMOEBA});
auto _gStingerPlacements = placements({{.entryId = 3, .x = 2000, .z = 4000, .yaw = 3072}});
auto _gStingerResources = resources({STINGER});
// What a row leaves out is zero, so all nine of these stand at height 0. Three ids are used, and
// each has its row in the resources below.
auto _gSlouchPlacements = placements({
    {.entryId = 70, .x = 1750, .z = -1050, .yaw = 2400},
    {.entryId = 70, .x = 2300, .z = 3600, .yaw = 3600},
    {.entryId = 46, .x = 2550, .z = 4500, .yaw = 500},
    {.entryId = 46, .x = 500, .z = 3600, .yaw = 3300},
    {.entryId = 46, .x = 1850, .z = 2050, .yaw = 1500},
    {.entryId = 47, .x = -1800, .z = 4500, .yaw = 2100},
    {.entryId = 47, .x = -350, .z = 3900, .yaw = 3050},
    {.entryId = 47, .x = 1550, .z = -2000, .yaw = 1800},
    {.entryId = 47, .x = 2550, .z = -2400, .yaw = 2500},
});
// 46 and 47 come from the same file, number 46, and differ only in the task they run. The entryId
// is what ties a placement to its row, not the file's number.
auto _gSlouchResources = resources(
    {{.entryId = 70, .fileNumber = 70, .taskTable = gActor107000SlouchTaskDescs},
     {.entryId = 46, .fileNumber = 46, .fileGroupIndex = 1, .taskTable = &gActor204600SucklercephTaskDesc},
     {.entryId = 47, .fileNumber = 46, .fileGroupIndex = 1, .taskTable = &gActor204600SkullStalkerTaskDesc}});
auto _gMossbackPlacements = placements({{.entryId = 11, .x = 2000, .z = 1600}});
auto _gMossbackResources = resources({MOSSBACK});
// The first two stand exactly where they do in the first variant. The 1 in .variant belongs to the
// creature and not to the room: this table is used for the room's variant 11.
auto _gRookPlacements =
    placements({{.entryId = 21, .variant = 1, .x = -2900, .y = -2000, .z = 4900, .yaw = 1024},
                {.entryId = 21, .variant = 1, .x = -2900, .y = -2000, .z = 4000, .yaw = 1024},
                {.entryId = 21, .variant = 1, .x = 2000, .y = -1900, .z = 5100, .yaw = 2048},
                {.entryId = 21, .variant = 1, .x = 3200, .y = -1900, .z = 4000, .yaw = 3072},
                {.entryId = 57, .x = -500, .z = 4000, .yaw = 1024}});
auto _gRookResources = resources({WATCHER, ROOK_GUNNER});

// --- What has changed since she was here

constexpr AfterBattle _gAfterStinger = {.scene = [] { captionSay(CAPTION_IT_IS_DEAD, CAPTION_STOPS_NOBODY); },
                                        .flowFlags = GAME_SESSION_FLOW_HIDE_REEQUIPPED_WEAPON |
                                                     GAME_SESSION_FLOW_REEQUIP_WEAPON};

/// Something has come out of the vent, once another has hung from the ceiling two floors below.
void _showVent() {
    constexpr u8 VIEW = 3, BATCH = 2;
    // Despite its name this is more than yes or no. 0 hides the sprite, 1 shows it, and from 2 on
    // the sprite is left as it is.
    const s32 hasSeen = gameFlagGetNibble(GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN);
    if (hasSeen <= 1) {
        sceneHideSprite(VIEW, BATCH, !hasSeen);
    }
}

void _start(Task*) {
    if (gGameSession->location.variant == VARIANT_STINGER) {
        // Asked for at every start with this variant, not only at the first. If she leaves while
        // the stinger lives and comes back, its death still gets its line.
        afterBattle(_gAfterStinger);
        if (!gameFlagGetNibble(GAME_FLAG_NORTH_MAINTENANCE_WALKWAY_SCENE)) {
            // The flag is set as the line begins, so the line counts as said even if she walks out
            // in the middle of it.
            gameFlagSetNibble(GAME_FLAG_NORTH_MAINTENANCE_WALKWAY_SCENE, 1);
            captionSay(CAPTION_IT_WAITS, CAPTION_STOPS_NOBODY);
        }
    }
    // Outside the condition, because the vent has to be right whichever variant is there.
    _showVent();
}

// Two entries are enough for this room: what happens at its doors, driven by the table of staged
// doors, and what is done once when it starts.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter, _gStagedDoors>>,
                              .start = _start};

// --- Lamps

constexpr u8 POINT_RED_LAMP = 18;
/// Two points a tube.
constexpr SVECTOR _gGlowPoints[] = {
    {894, -197, -2271, 0},  {894, -197, -3102, 0},  {894, -197, 376, 0},    {894, -197, -396, 0},
    {894, -197, 2648, 0},   {894, -197, 2036, 0},   {3106, -197, -2271, 0}, {3106, -197, -3102, 0},
    {3106, -197, 376, 0},   {3106, -197, -396, 0},  {3106, -197, 2648, 0},  {3106, -197, 2036, 0},
    {653, -197, 2896, 0},   {-31, -197, 2896, 0},   {-42, -197, 5113, 0},   {597, -197, 5113, 0},
    {-1562, -197, 5113, 0}, {-2493, -197, 5113, 0}, {749, -1283, 2310, 0},
};

// Views 4 and 6, not all from 4 to 6: viewSet takes a list. That is why view 5 is added by hand to
// the two tubes that show there.
constexpr ViewSet WHOLE_LENGTH = viewSet(4, 6);
// A tube is named by the first of its two points, so the numbers are even: 0 means points 0 and 1,
// 16 means 16 and 17. The red lamp has the single point 18, the last one. Points put in before the
// end would shift all that follow, and the rows with them. Tube 10 has two rows because view 3
// needs another last value than the long views. View 1 shows no lamp at all.
constexpr GlowRow _gLamps[] = {
    {.views = WHOLE_LENGTH, .shape = GLOW_RED_DISC, .point = POINT_RED_LAMP, .scale = 512},
    dimTube(WHOLE_LENGTH | viewSet(5), 0, 0),
    dimTube(WHOLE_LENGTH, 2, 0),
    dimTube(WHOLE_LENGTH, 4, 0),
    dimTube(WHOLE_LENGTH | viewSet(5), 6, -1024),
    dimTube(WHOLE_LENGTH, 8, -1024),
    dimTube(WHOLE_LENGTH, 10, -1024),
    dimTube(viewSet(3), 10, 2048),
    dimTube(WHOLE_LENGTH | viewSet(2, 3), 12, 2048),
    dimTube(viewSet(3), 14, -1024),
    dimTube(viewSet(2), 16, -1024),
};

// The rows hold only indices into the points, so the two tables have to be handed over together.
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS | FIREBALL_EFFECTS | HALO_EFFECTS,
                                   .glows = _gLamps,
                                   .points = _gGlowPoints,
                                   .glowViews = GLOWS_BY_VIEW_NUMBER};

} // namespace

// This name has to be visible outside, unlike all above: the stage's tables use it, and the tests
// spawn the room by it.
ROOM_LOGIC(shelterB1NorthMaintenanceWalkwayRoomTask, _gRoom);

// The lamps are drawn by a task of their own, apart from the room's logic. Nothing in the logic
// above switches them.
ROOM_EFFECTS(shelterB1NorthMaintenanceWalkwayDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1NorthMaintenanceWalkwayAreaVariants, {1, _gAmoebaPlacements, _gAmoebaResources},
              {2, _gStingerPlacements, _gStingerResources}, {3, _gSlouchPlacements, _gSlouchResources},
              {4, _gMossbackPlacements, _gMossbackResources}, {11, _gRookPlacements, _gRookResources});
