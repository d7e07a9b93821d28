// The vehicular airlock, between the garage and the bulwark. Two golems guard it. Its gate stays shut until
// somebody in the guardroom opens it: then the lights over it pulse.
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/things/placed_thing.h"
#include "rooms/kit/who_is_there.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"
#include "vantic/libgte.h"

// --- Its tables

#define ROOM_NAME Shelter1fVehicularAirlock
// These have to be defined before room_tables.h is included, which builds the room's tables from
// them.
#define ROOM_MODULE "shelter_1f_vehicular_airlock"
#define ROOM_MESH "04E78"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 2
#define ROOM_ACTION_TRIGGERS 7
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 5
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9)
#define ROOM_THINGS 3
#include "rooms/kit/room_tables.h"

// The model that the bear's spawn row at the end points to.
CY_MODEL_KEYED("shelter_1f_vehicular_airlock_model_03A58", gShelter1fVehicularAirlockModel03A58, 1);

namespace {

// --- Messages

constexpr ShutDoor _gShutDoors[] = {
    {.area = area::Shelter1fBulwark, .openFlag = GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED, .caption = 2}};
// The bulwark's door is in both tables: it stays shut with caption 2 until its flag is set, and
// its first passage after that is staged with caption 4. The airlock's door is only staged.
constexpr StagedDoor _gStagedDoors[] = {{.area = area::Shelter1fBulwark,
                                         .seenFlag = GAME_FLAG_VEHICULAR_AIRLOCK_TO_BULWARK_SCENE,
                                         .caption = 4,
                                         .sound = 0x55020003},
                                        {.area = area::Shelter1fAirlock,
                                         .seenFlag = GAME_FLAG_VEHICULAR_AIRLOCK_TO_AIRLOCK_SCENE,
                                         .caption = 6,
                                         .sound = 0x55020001}};

/// The golems' crates. Once she has emptied them, the soldiers of the last chapter have carried them off.
constexpr s16 THING_IN_CRATES = 6;
// Both rows answer command 3. The first asks for the last chapter and for thing 6 to be taken
// already; the second has no condition and covers the rest, so it stands behind.
constexpr RoomCaption _gCaptions[] = {
    {.command = 3,
     .caption = 5,
     .way = CAPTION_STOPS_NOBODY,
     .flag = GAME_FLAG_STORY_CHAPTER,
     .flagFrom = CHAPTER_WAY_OUT,
     .thing = THING_IN_CRATES,
     .thingState = AREA_OBJECT_TAKEN},
    {.command = 3, .way = CAPTION_STOPS_NOBODY},
};

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance, _gShutDoors, _gStagedDoors>>,
                              .command = onMessage<sayCaption<_gCaptions>>};

// --- Lamps

constexpr SVECTOR _gLightPoints[] = {
    {-10100, -3090, 1790, 0},  {-8900, -3090, 1790, 0},  // 0: two rows of tubes
    {-6600, -3090, 1790, 0},   {-5400, -3090, 1790, 0},  //
    {-3100, -3090, 1790, 0},   {-1900, -3090, 1790, 0},  //
    {-10100, -3090, -1790, 0}, {-8900, -3090, -1790, 0}, //
    {-6600, -3090, -1790, 0},  {-5400, -3090, -1790, 0}, //
    {-3100, -3090, -1790, 0},  {-1900, -3090, -1790, 0}, //
    {-9400, -1960, -2250, 0},  {-8600, -1960, -2250, 0}, // 6: over the guardroom's door
    {-5000, -2130, 2240, 0},                             // over the airlock's door
    {-10410, -3490, 100, 0},   {-10370, -3610, 900, 0},  {-10370, -3610, -900, 0}, // over the gate
};

// Tube n begins at point 2n, so _tube(3, 4, SOUTHERN) begins at point 8, {-6600, -3090, -1790}.
// Number 6 isn't in the rows: it is the lamp over the guardroom's door, at points 12 and 13, with
// a colour of its own.
constexpr GlowRow _tube(u8 view, u8 number, s16 angle, u16 color = 0x210) {
    return beamTube(viewSet(view), 2 * number, angle, color);
}
// Half a turn, of 4096 parts, lies between the row at z 1790 and the row at z -1790.
constexpr s16 NORTHERN = 2048, SOUTHERN = 0;
constexpr GlowRow _gLamps[] = {
    _tube(3, 0, NORTHERN),
    _tube(3, 1, NORTHERN),
    _tube(3, 3, SOUTHERN),
    _tube(3, 4, SOUTHERN),
    _tube(3, 6, SOUTHERN, 0x111),
    _tube(2, 1, NORTHERN),
    _tube(2, 2, NORTHERN),
    _tube(2, 4, SOUTHERN),
    _tube(2, 5, SOUTHERN),
    {.view = 2, .shape = GLOW_FACTOR_DISC, .point = 14, .scale = 512, .color = 0x200},
};

// --- The gate's three lights. They are steady while it is shut.

struct GateLight {
    u8 point;
    // scale and pulse are used while the gate is open, steadyScale while it is shut.
    s16 scale, steadyScale, pulse;
    u16 color; // as for a beam
};
// The points are the last three of _gLightPoints. The pulses 192 and -192 give opposite sines, so
// one of the two side lights brightens while the other dims. 2052 is half a turn and 4 parts, so
// the middle light changes sides on each frame: near frame 256 it goes from full at 256 to almost
// dark at 257.
constexpr GateLight _gGateLights[] = {
    {15, 320, 384, 2052, 0x021}, {16, 288, 320, 192, 0x210}, {17, 288, 320, -192, 0x210}};

void _drawPulsingLight(const GateLight& light) {
    constexpr s32 SIZE = 32, BASE = 60, DIVISOR = 68, DEPTH_MIN = 17;
    EffectPoint at;
    // The view's matrix has to be composed first, as the projection below reads workm.
    actorRenderComposeCoord(&gGfxViewCoord);
    // Besides what can't be projected, this drops points nearer than 17, which also keeps the
    // division by the depth below away from zero.
    if (!effectProject(gGfxViewCoord.workm, &_gLightPoints[light.point], &at) || at.depth < DEPTH_MIN) {
        return;
    }
    // The mask doesn't disturb the pulse, because 4096 frames times a whole number are whole
    // turns. It keeps the product small: at most 2052 * 4095, about 8.4 million, which fits in 32
    // bits.
    const s32 frame = gDisplayState.animFrame & 4095; // a turn's parts: it may run for days
    // rsin gives -4096 to 4096, and 4096 / 68 is 60 in whole numbers, so the level runs from 0 to
    // 120 and never below zero.
    const s32 level = rsin(light.pulse * frame) / DIVISOR + BASE;
    // Takes two bits of a colour digit times the level: 0x210 at level 120 gives 240, 120, 0. A
    // digit of 3 would give 360, more than a u8 holds, so the table's digits go no higher than 2.
    const auto channel = [=](s32 shift) { return static_cast<u8>((light.color >> shift & 3) * level); };
    const u8 rgb[] = {channel(8), channel(4), channel(0)};
    // The size shrinks with distance: scale 288 at depth 512 gives 288 * 32 / 512 = 18.
    glowAddDiamond(at, light.scale * SIZE / at.depth, rgb, true);
}

void _drawGateLights(Task*) {
    constexpr ViewSet VIEWS = viewSet(3);
    if (!isViewIn(VIEWS)) {
        return;
    }
    // The same flag unlocks the bulwark's door in _gShutDoors, so the lights change together with
    // the door.
    const bool isOpen = gameFlagGetNibble(GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED) == 1;
    for (const GateLight& light : _gGateLights) {
        if (isOpen) {
            _drawPulsingLight(light);
        } else {
            glowDraw({.shape = GLOW_FACTOR_DISC,
                      .point = light.point,
                      .scale = light.steadyScale,
                      .color = light.color},
                     _gLightPoints);
        }
    }
}

// The fixed lamps are in the table; the gate's lights depend on a flag and on the frame, so they
// are drawn by the update function instead.
constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS, .glows = _gLamps, .points = _gLightPoints, .update = _drawGateLights};

// --- Who guards it

auto _gGolemPlacements = placements({
    {.entryId = 20, .x = -2600, .z = -700, .yaw = 1024},
    {.entryId = 57, .mode = 1, .x = -8600, .z = -300, .yaw = 3072},
});
// The entryIds 20 and 57 join these files and tasks to the placements above and have to match
// them.
auto _gActorResources = resources(
    {{.entryId = 20, .fileNumber = 20, .taskTable = gActor02000PawnGolemTasks},
     {.entryId = 57, .fileNumber = 57, .fileGroupIndex = 1, .taskTable = gActor05700RookGolemTasks}});

} // namespace

ROOM_LOGIC(shelter1fVehicularAirlockRoomTask, _gRoom);

ROOM_EFFECTS(shelter1fVehicularAirlockDrawLightsTask, _gEffects);

/// The bear
void shelter1fVehicularAirlockUpdatePlacedModelVisibilityTask(Task* task) {
    // Sets the visibility from the taken state on each run, so the bear disappears once it has
    // been picked up.
    showThing(task, !isThingTaken(task));
}

// --- What the stage's tables name

// From the airlock, the guardroom and the bulwark
DirectionWarpEntry gShelter1fVehicularAirlockWarpEntries[3] = {
    {.player = {.yaw = 2048, .x = -5000, .z = 1570},
     .companion = {.yaw = 2048, .x = -4960, .z = 1380},
     .arrivalSound = 0x55020002,
     .departureSound = 0x55020001,
     .initialView = 2},
    {.player = {.x = -8900, .z = -1730},
     .companion = {.yaw = 2048, .x = -4960, .z = 1380},
     .arrivalSound = 0x55020002,
     .departureSound = 0x55020001,
     .initialView = 3},
    {.player = {.yaw = 1024, .x = -10000},
     .companion = {.yaw = 1024, .x = -10000},
     .arrivalSound = 0x55020004,
     .departureSound = 0x55020003,
     .initialView = 3,
     .mapFlagId = GAME_FLAG_MAP_MARK_BULWARK},
};
CY_LOCATION_TABLE(gShelter1fVehicularAirlockWarpEntries);
ROOM_VARIANTS(gShelter1fVehicularAirlockAreaVariants, {1, _gGolemPlacements, _gActorResources});
// The row with AREA_OBJECT_END closes the list and has to stay last.
AreaObjectSpawn gShelter1fVehicularAirlockObjectSpawns[] = {
    {.kind = INVENTORY_COLLECTION_ID_TEDDY_BEAR,
     .taskDesc = taskRowWithModel(0x62, shelter1fVehicularAirlockUpdatePlacedModelVisibilityTask,
                                  &gShelter1fVehicularAirlockModel03A58)},
    {.kind = AREA_OBJECT_END},
};
CY_LOCATION_TABLE(gShelter1fVehicularAirlockObjectSpawns);
