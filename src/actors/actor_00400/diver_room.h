// What a room with divers tells them. Each room defines the tables of its name.
#pragma once

#include "vantic/gte_types.h"

/// Rounds of eight places each; y is the depth below the surface, but in the tunnel the height itself. A
/// placement tells its own by `mode` >> 4.
constexpr s32 DIVER_ROUNDS = 4, DIVER_WAYPOINTS = 8;
using DiverRounds = const SVECTOR* const[DIVER_ROUNDS];
/// Where they come up, from the second entry on; the last one has this `pad`. Heights don't count.
constexpr s16 DIVER_SPOTS_END = -1;

extern DiverRounds gShelterB2MainCorridorDiverPatrolWaypointSets, gShelterB2SepticTankDiverPatrolRings,
    gShelterB4LowerSewerDiverPatrolRings, gShelterB4UpperSewerDiverPatrolRings,
    gShelterB4ReservoirDiverPatrolRings, gVerdanceSubmarineTunnelDiverWaypointSets,
    gVerdancePavilionDiverPatrolRings, gVerdanceIslandDiverPatrolRings, gVerdanceBridgeDiverPatrolRings,
    gVerdanceSubmarineGalleryDiverPatrolRings;
extern const SVECTOR gShelterB2MainCorridorDiverSurfaceSpots[], gShelterB2SepticTankDiverSurfaceSpots[],
    gShelterB4LowerSewerDiverSurfaceSpots[], gShelterB4UpperSewerDiverSurfaceSpots[],
    gShelterB4ReservoirDiverSurfaceSpots[], gVerdancePavilionDiverSurfaceSpots[],
    gVerdanceIslandDiverSurfaceSpots[], gVerdanceBridgeDiverSurfaceSpots[],
    gVerdanceSubmarineGalleryDiverSurfaceSpots[];
/// The height of the surface.
extern s16 gShelterB2MainCorridorWaterY, gShelterB2SepticTankWaterY, gShelterB4LowerSewerWaterY,
    gShelterB4UpperSewerWaterY, gShelterB4ReservoirMainWaterY, gVerdanceSubmarineTunnelDiverWaterY,
    gVerdancePavilionDiverWaterY, gVerdanceIslandDiverWaterY, gVerdanceBridgeDiverWaterY,
    gVerdanceSubmarineGalleryDiverWaterY;
