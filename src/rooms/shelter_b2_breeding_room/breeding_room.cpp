// The breeding room of the shelter's second basement, where golems hide that nobody sees. Its first scene
// isn't built yet, nor who lived here before them.
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/effects.h"
#include "stages/shelter/rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB2BreedingRoom
#define ROOM_MODULE "shelter_b2_breeding_room"
#define ROOM_MESH "03B34"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 14
#define ROOM_ACTION_TRIGGERS 22
#define ROOM_OCCLUDERS 5
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard) silent(SilentSurface) heard(FloorSurface, FootstepSounds, 1, 2, 3, 4)
#define ROOM_POINT_LIGHTS 9
#define ROOM_AMBIENT_TABLE OWN(AmbientTable)
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8) view(9) view(10)
#include "rooms/kit/room_tables.h"

namespace {

// --- Who hides here, by variant

constexpr AreaPlacement LAST_PLACEMENT = {.entryId = AREA_ENTRY_END};
constexpr AreaResource LAST_RESOURCE = {.entryId = AREA_ENTRY_END};

AreaPlacement _gKnightPlacements[] = {{.entryId = 22}, LAST_PLACEMENT};
AreaResource _gKnightResources[] = {
    {.entryId = 22, .fileNumber = 22, .fileGroupIndex = 3, .taskTable = &gActor402200GolemTaskDesc},
    LAST_RESOURCE,
};
AreaPlacement _gBishopPlacements[] = {{.entryId = 39, .x = 3000, .z = 4400, .yaw = 3072}, LAST_PLACEMENT};
AreaResource _gBishopResources[] = {
    {.entryId = 39, .fileNumber = 39, .fileGroupIndex = 3, .taskTable = &gActor403900GolemTaskDesc},
    LAST_RESOURCE,
};

// --- Lamps

constexpr SVECTOR _gShelterB2BreedingRoomGlowPoints[] = {
    {3450, -2450, -2000, 0}, {3000, -2450, -2620, 0}, {880, -2450, -2740, 0},  {2410, -2450, -2740, 0},
    {-260, -2240, -1360, 0}, {-260, -2240, -660, 0},  {7470, -2160, 5560, 0},  {8200, -2160, 5560, 0},
    {8990, -2160, 5560, 0},  {9720, -2160, 5560, 0},  {12130, -1430, 6540, 0}, {12480, -1430, 6540, 0},
    {1410, -2350, 90, 0},    {1410, -2350, 1890, 0},  {1410, -2350, 3140, 0},  {1410, -2350, 4760, 0},
    {2650, -2350, 90, 0},    {2650, -2350, 1890, 0},  {2650, -2350, 3140, 0},  {2650, -2350, 4760, 0},
    {4340, -2350, 3830, 0},  {4340, -2350, 5060, 0},  {6780, -2350, 3830, 0},  {6780, -2350, 5060, 0},
    {9190, -2350, 3830, 0},  {9190, -2350, 5060, 0},  {11510, -2350, 3830, 0}, {11510, -2350, 5060, 0},
    {1210, -2350, -1890, 0}, {2450, -2350, -1890, 0}, {1400, -2350, 620, 0},   {2650, -2350, 620, 0},
};

constexpr GlowRow _disc(u8 view, u8 point, u16 color) {
    return {.view = view, .shape = GLOW_DISC, .point = point, .scale = 512, .color = color};
}
constexpr GlowRow _tube(u8 view, u8 point, s16 scale, u16 color) {
    return {.view = view, .shape = GLOW_CAPSULE, .point = point, .scale = scale, .color = color};
}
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
constexpr RoomEffectIds _gEffectIds = {FIREBALL_EFFECTS(shelterB2BreedingRoom)};
constexpr RoomEffects _gEffects = {
    .ids = &_gEffectIds, .glows = _gLamps, .points = _gShelterB2BreedingRoomGlowPoints};

} // namespace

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
AreaVariant gShelterB2BreedingRoomAreaVariants[22] = {
    {}, {}, {}, {}, {}, {}, {}, {_gKnightPlacements, _gKnightResources}, {}, {}, {}, {}, {}, {},
    {}, {}, {}, {}, {}, {}, {}, {_gBishopPlacements, _gBishopResources},
};
CY_LOCATION_TABLE(gShelterB2BreedingRoomAreaVariants);
