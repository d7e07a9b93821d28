// The water supply in the shelter's fourth basement: two channels that meet in a bend. Its valve lets her
// down to the desert town's water hole, once the upper sewer has given the water a way there.
#include "rooms/shelter_b4_water_supply/water_supply.h"

#include "actors/beasts.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/water/pool.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB4WaterSupply
#define ROOM_MODULE "shelter_b4_water_supply"
#define ROOM_MESH "05D1C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 20
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_OCCLUDERS 4
// Each sound set named in ROOM_SURFACES has to be listed here as well.
#define ROOM_STEPS(steps) steps(FootstepSounds) steps(WaterFootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(FloorSurface, FootstepSounds, 1) heard(WaterSurface, WaterFootstepSounds, 2)
#define ROOM_POINT_LIGHTS 16
// Eleven views, numbered from 1; the beams' view sets below use these numbers.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9)
#define ROOM_WAYS_IN 3
#define ROOM_THINGS 3
#include "rooms/kit/room_tables.h"

namespace {

using namespace water_supply;

// --- Who lives here, by variant: a diver in the shallow water of the hall, or others on the eastern landing

auto _gDiverPlacements = placements({{.entryId = 4, .x = 7000, .y = -2080, .z = -1000, .yaw = 3072}});
// Serves variants 1 and 11 alike. The diver's y of -2080 is 420 below the water at -2500, since y
// grows downwards.
auto _gDiverResources = resources({{.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks}});
// At -3580 both stand 1080 above the water's surface. They share entryId 72 and so need only one
// resource.
auto _gStrangerPlacements = placements({
    {.entryId = 72, .x = 15000, .y = -3580, .z = -600, .yaw = 3072},
    {.entryId = 72, .x = 15500, .y = -3580, .z = -1400, .yaw = 3400},
});
auto _gVariant2Resources = resources({{.entryId = 72,
                                       .fileNumber = 72,
                                       .fileGroupIndex = 1,
                                       .taskTable = &gActor207200CreepingStrangerTaskDesc}});

// --- Its water

constexpr WaterSurface _gWaterSurfaces[] = {
    {.x = 9100, .z = -13900, .width = 1800, .depth = 12000, .strips = 16, .axis = WATER_ALONG_Z, .bands = 2},
    {.x = 4400, .z = -1900, .width = 8144, .depth = 1800, .strips = 16, .axis = WATER_ALONG_X, .bands = 2},
};
/// Blue-green at the walls
constexpr Pool _gPool = {.surfaces = _gWaterSurfaces,
                         .look = {.bands = {{.near = {128, 0, 0}, .far = {32, 32, 32}},
                                            {.near = {32, 32, 32}, .far = {128, 0, 0}}},
                                  .swing = 64},
                         .height = WATER_Y};

// --- The valve

void _goToWaterHole() {
    // The two switches choose the water hole's state, from 1 to 4. With the store's switch set and
    // the underpass switch at 0, both values are true: 1 + 2 + 1 = 4. With the store's switch at 0
    // and the other set, it is 1.
    const bool isChanged = gameFlagGetNibble(GAME_FLAG_GENERAL_STORE_SWITCH) != 0,
               isDark = gameFlagGetNibble(GAME_FLAG_UNDERPASS_SWITCH_1) == 0;
    roomDepart({.stage = STAGE_SALTREACH_NIGHT,
                .area = area::SaltreachWaterHole,
                .warp = 3,
                .roomState = static_cast<u8>(1 + 2 * isChanged + isDark),
                .facing = 1024,
                .sndEvent = 0x542E0003});
    // The schedule changes only if a companion is present and the flag for his parting is still 0,
    // so a later trip without him leaves it alone.
    if (gameGetTaskSlot(GAME_TASK_SLOT_COMPANION) && !gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PARTED)) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_SEWERS_AND_WATER_HOLE);
    }
}

// Lets the first turn of the valve be read to its end: it looks on each run whether the captions
// are still busy, then departs once and removes itself.
void _firstValveDepartureTask(Task* task) {
    if (!capIsBusy()) {
        _goToWaterHole();
        taskKill(task);
    }
}
TaskDesc _gFirstValveDepartureTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _firstValveDepartureTask);

// Both the action and its argument must match, or nothing happens. Then there are three cases: the
// route is shut, the valve is used for the first time, or it was used before. Only the last
// departs at once.
s32 _act(const DirectionActionRequest& action) {
    if (action.actionId != ACTION_USE || action.argument != VALVE) {
        return 0;
    }
    if (!gameFlagGetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN)) {
        capRunCommandWithTransition(CAPTION_VALVE_IS_STUCK);
        // The map keeps this mark until the hatch in the upper sewer is opened, which sets it back
        // to 0.
        gameFlagSetNibble(GAME_FLAG_MAP_MARK_WATER, MAP_MARK_SHUT);
    } else if (gameFlagGetNibble(GAME_FLAG_WATER_SUPPLY_VALVE_USED)) {
        _goToWaterHole();
    } else {
        // Written before she departs, so on later uses the caption and the waiting task are
        // skipped.
        gameFlagSetNibble(GAME_FLAG_WATER_SUPPLY_VALVE_USED, 1);
        playerActorSetScriptedControl(0);
        capRunCommandWithTransition(CAPTION_VALVE_TURNS);
        // The caption has to be started before this task first runs, because the task departs as
        // soon as it finds no caption busy.
        roomChildSpawn(_gFirstValveDepartureTaskDesc, 0, 0);
    }
    return 0;
}

// --- The room's task

constexpr WayOut _gToUpperSewer = {.caption = CAPTION_TO_UPPER_SEWER,
                                   .sound = 0x542E0005,
                                   .quietFrames = 30,
                                   .rearmUpdates = 10,
                                   .leaving = ROOM_LEAVING_KEEPS_SOUNDS};

// Only the way to the upper sewer is put as a question. It answers REFUSED whatever she chooses,
// and a yes then departs through wayOutAsk. A query gets the same answer but no question.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInShelter(request, reply);
    if (request.areaId != area::ShelterB4UpperSewer) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    if (!reply.queryOnly) {
        wayOutAsk(_gToUpperSewer, reply);
    }
    return ROOM_VARIANT_TRANSITION_REFUSED;
}

// This cue needs nothing but a sound, so a table read by playCue is enough.
constexpr RoomSound _gSounds[] = {{.cue = CUE_VALVE_TURNS, .sound = 0x542E0006}};

// The pool is filled once, at the start. Its two surfaces meet without overlapping: the first
// begins at z -13900 and is 12000 deep, so it ends at -1900, where the second begins.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = [](Task*) { poolFill(_gPool); }};

// --- Beams of light, two points each, by the wall on which they are

enum Beam : u8 {
    // The values are the numbers of the pairs in _gLightBeamEndpoints. A beam added or moved here
    // needs its pair at the same place there.
    BEAM_IN_BEND,
    BEAM_ON_LANDING,
    BEAM_EAST,
    BEAM_AT_VALVE,
    BEAM_WEST,
    BEAM_ON_STEPS,
    BEAM_SOUTH
};
constexpr SVECTOR _gLightBeamEndpoints[] = {
    {10480, -3840, -100, 0},   {9500, -3750, -100, 0},    //
    {1990, -5790, -80, 0},     {1000, -5790, -80, 0},     //
    {10920, -3790, -3560, 0},  {10920, -3790, -4550, 0},  //
    {10920, -3790, -11570, 0}, {10920, -3790, -12550, 0}, //
    {9130, -3790, -7950, 0},   {9130, -3790, -6970, 0},   //
    {14020, -5130, -1910, 0},  {13180, -4540, -1910, 0},  //
    {6520, -3790, -1910, 0},   {5500, -3790, -1910, 0},   //
};
// A beam's first point is twice its number: BEAM_AT_VALVE is 3 and starts at point 6, the fourth
// pair. The largest, BEAM_SOUTH, gives 12, so the cast to u8 loses nothing.
constexpr GlowRow _beam(Beam beam, ViewSet views, s16 angle) {
    return {.views = views,
            .shape = GLOW_DIM_CAPSULE,
            .point = static_cast<u8>(2 * beam),
            .scale = 512,
            .angle = angle};
}
// A beam is drawn only in the views of its set, so a new view needs its number added to each beam
// that can be seen from it.
constexpr GlowRow _gBeams[] = {
    _beam(BEAM_IN_BEND, viewSet(4, 8), 0),  _beam(BEAM_ON_LANDING, viewSet(6, 7), 0),
    _beam(BEAM_EAST, viewSet(4, 8), 2048),  _beam(BEAM_AT_VALVE, viewSet(9, 10, 11), 2048),
    _beam(BEAM_WEST, viewSet(9), 2048),     _beam(BEAM_ON_STEPS, viewSet(2, 3, 4), 2048),
    _beam(BEAM_SOUTH, viewSet(5, 6), 2048),
};

// waterWatchFeet runs once at the start and waterWade on each update. The water itself is not
// drawn from here; the pool in _gRoom sees to that.
constexpr RoomEffects _gEffects = {.has = FIREBALL_EFFECTS | WATER_EFFECTS,
                                   .glows = _gBeams,
                                   .points = _gLightBeamEndpoints,
                                   .start = [](Task*) { waterWatchFeet(); },
                                   .update = [](Task*) { waterWade(); }};

} // namespace

// Kept outside the unnamed namespace: the test builds its fixture on this task by name.
ROOM_LOGIC(shelterB4WaterSupplyRoomTask, _gRoom);

ROOM_EFFECTS(shelterB4WaterSupplySplashAndLightBeamsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB4WaterSupplyAreaVariants, {1, _gDiverPlacements, _gDiverResources},
              {2, _gStrangerPlacements, _gVariant2Resources}, {11, _gDiverPlacements, _gDiverResources});
