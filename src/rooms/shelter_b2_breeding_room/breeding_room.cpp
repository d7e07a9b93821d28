// The breeding room of the shelter's second basement. She looks at what has hatched, and takes the log about
// it. Later golems hide here that nobody sees.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/models/model_hidden.h"
#include "main/models/tmd.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/things/placed_thing.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b2_breeding_room/breeding_room_residents.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB2BreedingRoom
#define ROOM_MODULE "shelter_b2_breeding_room"
#define ROOM_MESH "03B34"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 14
#define ROOM_ACTION_TRIGGERS 22
#define ROOM_OCCLUDERS 5
#define ROOM_STEPS(steps) steps(FootstepSounds)
// FootstepSounds must be the name given in ROOM_STEPS above. A further heard surface would need
// its sounds listed there too.
#define ROOM_SURFACES(silent, heard) silent(SilentSurface) heard(FloorSurface, FootstepSounds, 1, 2, 3, 4)
#define ROOM_POINT_LIGHTS 9
#define ROOM_AMBIENT_TABLE OWN(AmbientTable)
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8) view(9) view(10)
#define ROOM_THINGS 2 // The log
#include "rooms/kit/room_tables.h"

namespace {

// --- The log, until she takes it

CY_MODEL_FLAT("shelter_b2_breeding_room_model_02E04", gShelterB2BreedingRoomModel02E04, 1);

constexpr u8 PRIORITY_OF_THINGS = 0x62;

// The hidden state is set anew from the record of taken things on each run, not just at the moment
// of taking. So a log taken on an earlier visit is hidden again when the room is built afresh,
// with no other code to see to it.
void _logTask(Task* log) {
    modelSetHidden(*log->extra.tmd, isThingTaken(log));
}

// --- Messages

/// The tank that has burst.
constexpr s32 COMMAND_LOOK = 22;

s32 _obey(s32 command) {
    constexpr s32 SCENE_TEXTS = scriptFileAndLetters(1, 320, 256), CAPTION_FIRST_LOOK = 1;
    // Any other command is left alone, without touching the flag, the goal or the captions.
    if (command != COMMAND_LOOK) {
        return 0;
    }
    // From the second look on there is just a remark. The caption has the same number as the
    // command, 22, so the constant serves for both.
    if (gameFlagGetNibble(GAME_FLAG_BREEDING_ROOM_FIRST_SCENE_SEEN)) {
        captionSay(COMMAND_LOOK, CAPTION_STOPS_ALL);
        return 0;
    }
    // Marked as seen before the scene starts, not when it ends. A further look while it still runs
    // would therefore take the branch above and not start the scene again.
    gameFlagSetNibble(GAME_FLAG_BREEDING_ROOM_FIRST_SCENE_SEEN, 1);
    // The goal moves on only from exactly this one. If she comes here with another goal, earlier
    // or later in the story, the scene plays all the same but her goal stays, so it can't be set
    // back.
    if (objectiveNow() == OBJECTIVE_B1_POD_TUNNEL_REACHED) {
        objectiveSet(OBJECTIVE_B2_BREEDING_ROOM_REACHED);
    }
    // The first look takes its text from SCENE_TEXTS, with a numbering of its own: caption 1 here
    // is not looked up in the way caption 22 is above.
    captionSayFrom(SCENE_TEXTS, CAPTION_FIRST_LOOK);
    return 0;
}

/// The second one when text 4 is over.
constexpr RoomSound _gSounds[] = {{.cue = 7, .sound = 0x54200007}, {.cue = 104, .sound = 0x54200008}};

// Sounds are asked for by cue: cue 7 plays 0x54200007 and cue 104 plays 0x54200008. The start hook
// spawns nobody; it just switches the completion sounds on whenever the room starts.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = [](Task*) { gCapRoomCompletionSoundsEnabled = 1; }};

// --- Who lives here, by variant

using namespace b2_residents;

auto _gCaterpillarPlacements = placements({
    {.entryId = 26, .mode = 1, .x = 6500, .z = 2300, .yaw = 3900},
    {.entryId = 26, .x = 6200, .z = 50, .yaw = 1500},
    {.entryId = 26, .mode = 1, .x = 10500, .z = 2000},
    {.entryId = 26, .x = 11900, .z = 300, .yaw = 300},
});
// Id 26 is the only one placed above, so one resource is enough and it can keep the usual place
// for its pictures.
auto _gCaterpillarResources = resources({CATERPILLAR});

// The amoebas go through besideOthers, which sets their texture page offset to 2 and their clut
// row offset to 4. The caterpillars keep the usual place, so the two kinds don't draw with each
// other's pictures.
auto _gAmoebaPlacements =
    placements({{.entryId = 26, .x = 8400, .z = 3400, .yaw = 1000},
                {.entryId = 26, .x = 6400, .z = 5200, .yaw = 700},
                {.entryId = 26, .x = 2300, .z = 2400, .yaw = 2900},
                besideOthers(AreaPlacement{.entryId = 24, .x = 7500, .z = 300, .yaw = 3800}),
                besideOthers(AreaPlacement{.entryId = 24, .x = 11000, .z = 900, .yaw = 4000})});
// The other half of the same arrangement: this besideOthers gives the amoeba's resource group
// index 1, the file whose pictures lie where the placements' offsets point. Use both or neither;
// one alone would pair the offsets with the wrong file.
auto _gAmoebaResources = resources({CATERPILLAR, besideOthers(AMOEBA)});

auto _gSlouchPlacements =
    placements({{.entryId = 44, .mode = 1, .x = 6800, .y = -2350, .z = 4800, .yaw = 3072},
                {.entryId = 44, .mode = 1, .x = 2400, .y = -2900, .z = 4700},
                {.entryId = 70, .x = 6500, .z = 1600},
                {.entryId = 71, .mode = 1, .x = 10600, .z = 1250},
                {.entryId = 71, .mode = 1, .x = 11900, .z = 200, .yaw = 3650}});
// Three kinds are placed, ids 44, 70 and 71, and each has its resource here. Adding a placement
// with a new id means adding a resource as well.
auto _gSlouchResources = resources({MAD_CHASER, SLOUCH, SUCKLERCEPH});

auto _gStrangerPlacements = placements({
    {.entryId = 44, .x = 1800, .z = 2600, .yaw = 1024},
    {.entryId = 44, .x = 8750, .z = 4000, .yaw = 2048},
    {.entryId = 72, .x = 6250, .yaw = 1024},
    {.entryId = 73, .mode = 1, .x = 900, .z = -350, .yaw = 2750},
});
auto _gStrangerResources = resources({MAD_CHASER, CREEPING_STRANGER, SKULL_STALKER});

// No position is given, so the knight stands at the room's origin with yaw 0.
auto _gKnightPlacements = placements({{.entryId = 22}});
auto _gKnightResources = resources(
    {{.entryId = 22, .fileNumber = 22, .fileGroupIndex = 3, .taskTable = &gActor402200GolemTaskDesc}});

// The two caterpillars take row 1, unlike those of the earlier variants, which leave the row unset
// though they use the same CATERPILLAR resource.
auto _gBeetlePlacements = placements({
    {.entryId = 26, .x = 11900, .z = 150, .yaw = 500, .rowIndex = 1},
    {.entryId = 26, .x = 12100, .z = 1950, .yaw = 450, .rowIndex = 1},
    {.entryId = 38, .x = 6300, .z = 50, .yaw = 3000},
    {.entryId = 38, .x = 6400, .z = 1100, .yaw = 1024},
    {.entryId = 38, .x = 7300, .z = 1100},
    {.entryId = 38, .x = 8000, .z = 2000, .yaw = 2050},
});
auto _gBeetleResources =
    resources({CATERPILLAR, {.entryId = 38, .fileNumber = 38, .taskTable = &gActor03800BlackBeetleTaskDesc}});

auto _gBishopPlacements = placements({{.entryId = 39, .x = 3000, .z = 4400, .yaw = 3072}});
auto _gBishopResources = resources(
    {{.entryId = 39, .fileNumber = 39, .fileGroupIndex = 3, .taskTable = &gActor403900GolemTaskDesc}});

// --- Lamps

constexpr SVECTOR _gGlowPoints[] = {
    {3450, -2450, -2000, 0}, {3000, -2450, -2620, 0}, {880, -2450, -2740, 0},  {2410, -2450, -2740, 0},
    {-260, -2240, -1360, 0}, {-260, -2240, -660, 0},  {7470, -2160, 5560, 0},  {8200, -2160, 5560, 0},
    {8990, -2160, 5560, 0},  {9720, -2160, 5560, 0},  {12130, -1430, 6540, 0}, {12480, -1430, 6540, 0},
    {1410, -2350, 90, 0},    {1410, -2350, 1890, 0},  {1410, -2350, 3140, 0},  {1410, -2350, 4760, 0},
    {2650, -2350, 90, 0},    {2650, -2350, 1890, 0},  {2650, -2350, 3140, 0},  {2650, -2350, 4760, 0},
    {4340, -2350, 3830, 0},  {4340, -2350, 5060, 0},  {6780, -2350, 3830, 0},  {6780, -2350, 5060, 0},
    {9190, -2350, 3830, 0},  {9190, -2350, 5060, 0},  {11510, -2350, 3830, 0}, {11510, -2350, 5060, 0},
    {1210, -2350, -1890, 0}, {2450, -2350, -1890, 0}, {1400, -2350, 620, 0},   {2650, -2350, 620, 0},
};

// The lamps below are written with a plain view number, which viewSet turns into the set of views
// a disc's row holds. Discs share one scale, 512, so rows differ in view, point and colour alone.
constexpr GlowRow _disc(u8 view, u8 point, u16 color) {
    return discLamp(viewSet(view), point, 512, color);
}
constexpr GlowRow _tube(u8 view, u8 point, s16 scale, u16 color) {
    return {.view = view, .shape = GLOW_CAPSULE, .point = point, .scale = scale, .color = color};
}
// Points are indices into _gGlowPoints, which has 32 of them, so 31 is the last that may be named.
// One point can have a row in several views, each with its own colour: disc 14 is 0x444 in view 4
// and 0x111 in view 5.
constexpr GlowRow _gLamps[] = {
    _tube(2, 4, 256, 0x142),  _disc(2, 28, 0x444),     _disc(2, 29, 0x444),     _disc(2, 30, 0x444),
    _disc(2, 31, 0x444),      _disc(3, 0, 0x222),      _disc(3, 1, 0x222),      _tube(3, 2, 512, 0x222),
    _disc(3, 12, 0x333),      _disc(3, 13, 0x444),     _disc(3, 16, 0x333),     _disc(3, 17, 0x444),
    _disc(4, 14, 0x444),      _disc(4, 15, 0x444),     _disc(4, 18, 0x444),     _disc(4, 19, 0x444),
    _disc(4, 21, 0x444),      _tube(5, 6, 256, 0x444), _disc(5, 14, 0x111),     _disc(5, 15, 0x111),
    _disc(5, 18, 0x222),      _disc(5, 19, 0x222),     _disc(5, 20, 0x333),     _disc(5, 21, 0x333),
    _disc(5, 22, 0x444),      _disc(5, 23, 0x444),     _tube(6, 6, 256, 0x444), _tube(6, 8, 256, 0x444),
    _tube(6, 10, 256, 0x142), _disc(6, 22, 0x444),     _disc(6, 23, 0x444),     _disc(6, 24, 0x222),
    _disc(6, 25, 0x222),      _disc(6, 26, 0x111),     _disc(6, 27, 0x111),
};
constexpr RoomEffects _gEffects = {.has = FIREBALL_EFFECTS, .glows = _gLamps, .points = _gGlowPoints};

} // namespace

// The macro makes the task under the name by which others reach the room; the test hands this same
// name to its fixture.
ROOM_LOGIC(shelterB2BreedingRoomRoomTask, _gRoom);

ROOM_EFFECTS(shelterB2BreedingRoomDrawGlowsTask, _gEffects);

// --- What the stage's tables name

DirectionWarpEntry gShelterB2BreedingRoomWarpEntries[2] = {
    {.player = {.yaw = 1024, .x = 100, .z = -900},
     .companion = {.yaw = 1024, .x = 100, .z = -900},
     .arrivalSound = 0x54200004,
     .departureSound = 0x54200003,
     .initialView = 2},
    {.player = {.yaw = 2048, .x = 11934, .z = 5960},
     .companion = {.yaw = 2048, .x = 11934, .z = 5960},
     .arrivalSound = 0x54200002,
     .departureSound = 0x54200001,
     .initialView = 6},
};
CY_LOCATION_TABLE(gShelterB2BreedingRoomWarpEntries);
// The numbers are names, not positions, and may have gaps: there is no row for 5, which the test
// uses to find the room empty. Placements and resources must stay paired, since each set of
// resources covers just the ids of its own placements.
ROOM_VARIANTS(gShelterB2BreedingRoomAreaVariants, {1, _gCaterpillarPlacements, _gCaterpillarResources},
              {2, _gAmoebaPlacements, _gAmoebaResources}, {3, _gSlouchPlacements, _gSlouchResources},
              {4, _gStrangerPlacements, _gStrangerResources}, {7, _gKnightPlacements, _gKnightResources},
              {11, _gBeetlePlacements, _gBeetleResources}, {21, _gBishopPlacements, _gBishopResources});
// The log is known by its item id, which is also what the test takes it by. Its row ties _logTask
// to the model, so the task finds that model in its extra data. A new thing goes in before
// AREA_OBJECT_END, which closes the list.
AreaObjectSpawn gShelterB2BreedingRoomObjectSpawns[] = {
    {.kind = INVENTORY_COLLECTION_ID_BREEDING_LOG,
     .taskDesc = taskRowWithModel(PRIORITY_OF_THINGS, _logTask, &gShelterB2BreedingRoomModel02E04)},
    {.kind = AREA_OBJECT_END},
};
CY_LOCATION_TABLE(gShelterB2BreedingRoomObjectSpawns);
