// The woodland path, from the forest to the pyramid. It fords a brook, and strangers lie in wait on both
// sides.
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_cells.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/leaf.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/ambush_pool.h"
#include "rooms/kit/water/island_water.h"
#include "rooms/kit/water/water.h"
#include "rooms/kit/who_is_there.h"
#include "shared/moves/steering.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME VerdanceWoodlandPath
#define ROOM_MODULE "verdance_woodland_path"
#define ROOM_MESH "0479C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 16
#define ROOM_ACTION_TRIGGERS 10
#define ROOM_OCCLUDERS 4
// The step lists named here are the ones that ROOM_SURFACES refers to, so a name has to be changed
// in both.
#define ROOM_STEPS(steps) steps(GroundFootstepSounds) steps(BrookFootstepSounds)
// The silent surface names no step list; each of the others is joined to one of those above.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SolidSurface) heard(GroundSurface, GroundFootstepSounds, 2)                                       \
        heard(BrookSurface, BrookFootstepSounds, 3)
#define ROOM_DIRECTIONAL_LIGHTS 2
#define ROOM_POINT_LIGHTS 7
#define ROOM_AMBIENT_TABLE _gVerdanceWoodlandPathAmbientTable
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9, 160, 9) view(10, 160, 9)
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 3 // Medicine and rounds
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant

constexpr u8 UNTIL_CALLED = 2;
// Its place is also the second of the ambush spots below. Variant 2 sets it apart from the
// strangers of _gStrangerPlacements, who leave that field at its default.
constexpr AreaPlacement WAITS = {.entryId = 13, .variant = UNTIL_CALLED, .x = 379, .z = 7700};

// The same row twice gives two strangers to draw on. Area variants 1 to 3 use this table, variant
// 4 the next one.
auto _gAmbushPlacements = placements({WAITS, WAITS});
auto _gStrangerPlacements = placements(
    {{.entryId = 13, .x = 4700, .z = 5900, .yaw = 3072}, {.entryId = 13, .x = 4800, .z = -4200, .yaw = 0}});
// Joined to the placements by entryId 13, so this one row serves both tables.
auto _gStrangerResources = resources({{.entryId = 13,
                                       .fileNumber = 13,
                                       .fileGroupIndex = 3,
                                       .taskTable = &gActor401300HornedStrangerTaskDesc}});

// --- Who lies in wait. Those who get away here come again.

constexpr AmbushSpot _gRoamerPoolASpawnPoints[] = {{-2000, 8977, -1024}, {379, 7700, 2048},
                                                   {7950, 4650, -1024},  {7950, -4650, -1024},
                                                   {-633, -1000, 2048},  {-2280, -6378, -1024}};
// Kept apart from the pool, which is constexpr and can't change: the pool holds only a pointer to
// this.
AmbushMemory _gMemory;
// Ties the spots to this area and to the three story flags in which the room's ambushes are
// recorded. The flags belong to the saved story, while _gMemory is ordinary memory of the program.
constexpr AmbushPool _gAmbushes = {.area = area::VerdanceWoodlandPath,
                                   .leftFlag = GAME_FLAG_WOODLAND_ROAMERS_LEFT,
                                   .variantFlag = GAME_FLAG_WOODLAND_ROAMERS_VARIANT,
                                   .killedFlag = GAME_FLAG_WOODLAND_ROAMERS_KILLED,
                                   .comeWith = {0, 3, 2, 4},
                                   .spots = _gRoamerPoolASpawnPoints,
                                   .savesUp = true,
                                   .memory = &_gMemory};

// --- Messages

constexpr s16 WATER_Y = 200, BED_Y = 300; // below it she is in the brook

// The handlers in _gRoom aren't given a pool, so it has to be handed over here before the first
// message reaches them. The water height is set anew at each start because it belongs to the
// session and not to the room.
void _start(Task*) {
    gGameSession->waterY = WATER_Y;
    ambushBegin(_gAmbushes);
}

// An ambush passes through three of these: start makes the pool known, an action at one of the
// room's places calls ambushAt, and an actor's event goes to ambushEscaped.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>,
                              .action = onMessage<ambushAt>,
                              .actorEvent = onMessage<ambushEscaped>,
                              .start = _start};

// --- The brook

/// Her feet raise dust on dry ground, and drops in the water.
void _watchHer(Task*) {
    // A larger y is lower. At y 0 she raises dust; from 17 on she doesn't; from 300 on she also
    // wades. Between 17 and 299 there is neither dust nor wading, which covers the slope down to
    // the bed.
    constexpr s32 DRY_Y = 17;
    const s32 y = playerActorPlace().vy;
    // Written in every update, both ways, so the dust comes back by itself when she climbs out of
    // the brook.
    gRoomEffectState->roomEffectMode = y < DRY_Y ? ROOM_EFFECT_VIEW_ENABLED : ROOM_EFFECT_VIEW_DISABLED;
    // The bed itself counts as water: the comparison includes 300, the height at which she stands
    // on it.
    if (y >= BED_Y) {
        waterWade();
    }
}

// The feet are watched from the start on, and _watchHer then decides in each update. The lambda is
// there only because start hands over a task that waterWatchFeet doesn't take.
constexpr RoomEffects _gEffects = {
    .has = WATER_EFFECTS, .start = [](Task*) { waterWatchFeet(); }, .update = _watchHer};

} // namespace

ROOM_LOGIC(verdanceWoodlandPathRoomTask, _gRoom);

ROOM_EFFECTS(verdanceWoodlandPathPlayerWaterSplashTask, _gEffects);

TaskDesc gVerdanceWoodlandPathWaterRefractionTaskDesc[] = {WATER_REFRACTION_ROW};

// Has a task of its own, apart from the room's logic and its effects, so the leaves share no state
// with them in this code.
void verdanceWoodlandPathLeafFallTask(Task* task) {
    leafRun(task, ISLAND_LEAF, 9);
}

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceWoodlandPathAreaVariants, {1, _gAmbushPlacements, _gStrangerResources},
              {2, _gAmbushPlacements, _gStrangerResources}, {3, _gAmbushPlacements, _gStrangerResources},
              {4, _gStrangerPlacements, _gStrangerResources});
