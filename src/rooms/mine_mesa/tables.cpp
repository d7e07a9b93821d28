// The mine mesa's tables: its ground, views and lights, who stands there, and the ways in.
#include "gameplay/areas/area.h"
#include "rooms/mine_mesa/mine_mesa.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME MineMesa
// These macros are the input of room_tables.h, so they must all stand before its include.
#define ROOM_MODULE "mine_mesa"
#define ROOM_MESH "09A4C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 19
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SolidSurface) heard(GroundSurface, FootstepSounds, 2) heard(EdgeSurface, FootstepSounds, 3)       \
        silent(OpenSurface, 4)
#define ROOM_POINT_LIGHTS 6
#define ROOM_AMBIENT_TABLE _gMineMesaRoomAmbient
// The scenes ask for views by number: 7 for the first talk, 6 for the farewell and 8 after it.
// Renumbering here means changing scenes.cpp as well.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 6, 2) view(3, 4, 2) view(4, 6, 2) view(5, 9, 2) view(6) view(7) view(8, 2, 2) view(9)    \
        view(10) view(11)
#include "rooms/kit/room_tables.h"

// --- What else the disc fills; pointers stand in the code

namespace mine_mesa {

// It has a name outside this file, unlike the placements below, so other files of the room can
// declare and use it.
WorldCollisionGrid _gMineMesaSceneBox;
CY_COLLISION("mine_mesa_collision_08EE4", _gMineMesaSceneBox);

} // namespace mine_mesa

namespace {

using namespace mine_mesa;

// --- Who stands here, by variant

auto _gChaserPlacements = placements({{.entryId = 1, .variant = 1, .x = 2000, .z = 3960, .yaw = 3072}});
auto _gScavengerPlacements = placements({
    {.entryId = 16, .x = 1800, .z = 6900, .yaw = 1400},
    {.entryId = 16, .x = 2900, .z = 7300, .yaw = 2300},
    {.entryId = 16, .x = 9900, .z = 6300, .yaw = 2900},
    {.entryId = 16, .x = 10800, .z = 2000, .yaw = 3300},
});
// entryId 25 is the scorpion, the one creature this list shares with that of variant 11, whose
// files also name SCORPION. The others, 15, belong to MIND_SUCKLER. They have a y of their own,
// around -1500, while the scorpions are given none.
auto _gScorpionAndSucklerPlacements =
    placements({{.entryId = 25, .x = 2300, .z = 1500, .yaw = 700},
                {.entryId = 25, .x = 9700, .z = 5400, .yaw = 2700},
                {.entryId = 15, .x = 4400, .y = -1500, .z = 7900, .yaw = 0},
                {.entryId = 15, .x = 7300, .y = -1700, .z = 7900, .yaw = 0},
                {.entryId = 15, .x = 10100, .y = -1400, .z = 7900, .yaw = 0},
                {.entryId = 15, .x = 300, .y = -1600, .z = 5600, .yaw = 3072}});
auto _gMoreScorpionsPlacements = placements({
    {.entryId = 25, .x = 1900, .z = 5700, .yaw = 1200},
    {.entryId = 25, .x = 6100, .z = 6600, .yaw = 2100},
    {.entryId = 25, .x = 10600, .z = 1500, .yaw = 3500},
    {.entryId = 15, .x = 3400, .y = -1700, .z = 7900, .yaw = 0},
    {.entryId = 15, .x = 8800, .y = -1500, .z = 7900, .yaw = 0},
    {.entryId = 15, .x = 300, .y = -1600, .z = 1300, .yaw = 3072},
});
auto _gGolemPlacements = placements({
    {.entryId = 20, .x = 2300, .z = 6900, .yaw = 1900},
    {.entryId = 57, .x = 10300, .z = 5900, .yaw = 2900},
});
// The bats, 37, are placed with a y of about -2000. The scorpions leave y out.
auto _gScorpionAndBatPlacements =
    placements({{.entryId = 25, .x = 2100, .z = 1300, .yaw = 600},
                {.entryId = 25, .x = 5900, .z = 6900, .yaw = 1800},
                {.entryId = 25, .x = 10400, .z = 4700, .yaw = 3000},
                {.entryId = 37, .x = 3300, .y = -1900, .z = 5900, .yaw = 2500},
                {.entryId = 37, .x = 7700, .y = -2100, .z = 6900, .yaw = 1700},
                {.entryId = 37, .x = 10900, .y = -2000, .z = 3300, .yaw = 3200}});

} // namespace

// --- What the stage's tables name

// Where she gets out of the car, and from the tunnel entrance
DirectionWarpEntry gMineMesaWarpEntries[2] = {
    {.player = {.yaw = 2048, .x = 7060, .z = 2570},
     .companion = {.yaw = 2048, .x = 6172, .z = 2800},
     .initialView = 2},
    {.player = {.yaw = 1024, .x = 315, .z = 3562},
     .companion = {.yaw = 1024, .x = 315, .z = 3562},
     .arrivalSound = 0x54010002,
     .departureSound = 0x54010001,
     .initialView = 5},
};
// The first way in puts the companion beside her, at x 6172 against her 7060. The second puts both
// on one spot and has a sound for each direction.
CY_LOCATION_TABLE(gMineMesaWarpEntries);
// Each row joins a variant's number, its placements and the files of the creatures in them, so a
// new kind of creature in a list needs its files here too. Numbers without a row, such as 5 and 6,
// have no placements from this table. The first placement of the current variant also lends its
// texture offsets to the chasers of the wave, so in variant 1 a chaser has to stay first.
ROOM_VARIANTS(gMineMesaAreaVariants, {1, _gChaserPlacements, gFilesOf<DESERT_CHASER>},
              {2, _gScavengerPlacements, gFilesOf<SCAVENGER>},
              {3, _gScorpionAndSucklerPlacements, gFilesOf<SCORPION, MIND_SUCKLER>},
              {4, _gMoreScorpionsPlacements, gFilesOf<SCORPION, MIND_SUCKLER>},
              {7, _gGolemPlacements, gFilesOf<PAWN, ROOK_WITH_LAUNCHER>},
              {11, _gScorpionAndBatPlacements, gFilesOf<SCORPION, BAT>});
