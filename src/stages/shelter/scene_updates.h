// What scenes of the shelter change in other rooms, for areaApplySavedUpdates(). The scenes lie with their
// actors.
#pragma once

#include "gameplay/areas/area.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"

/// Without them the scene would play, and lead her out, at each visit.
inline constexpr AreaApplyRec gShelterB1ControlRoomFreezerSceneAreaUpdates[] = {
    {.stage = STAGE_SHELTER, .area = area::ShelterB1ControlRoom, .variant = 12, .policy = 0}, {.stage = 255}};

inline constexpr AreaApplyRec gShelterB2ElevatorSceneSavedAreaUpdates[] = {
    {.stage = STAGE_SHELTER, .area = area::ShelterB4UpperSewer, .variant = 4, .policy = 1}, {.stage = 255}};

inline constexpr AreaApplyRec gShelterB2LaboratoryQuizCompletionAreaUpdates[] = {
    {.stage = STAGE_SHELTER, .area = area::MineSecretPassage, .variant = 3, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB1NorthMaintenanceWalkway, .variant = 3, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB2ElevatorHall, .variant = 3, .policy = 1},
    {.stage = STAGE_SALTREACH_NIGHT, .area = area::SaltreachWaterTank, .variant = 12, .policy = 0},
    {.stage = 255}};
/// Only when Tobrin isn't there.
inline constexpr AreaApplyRec gShelterB2LaboratoryPodTunnelAreaUpdates[] = {
    {.stage = STAGE_SHELTER, .area = area::ShelterR47, .variant = 2, .policy = 0}, {.stage = 255}};

/// Once the incinerator's glutton is gone, others live in the mine and in the shelter.
inline constexpr AreaApplyRec gShelterB3GarbageIncineratorDescentAreaUpdates[] = {
    {.stage = STAGE_SHELTER, .area = area::MineMesa, .variant = 3, .policy = 0x11},
    {.stage = STAGE_SHELTER, .area = area::MineMesa, .variant = 7, .policy = 0x21},
    {.stage = STAGE_SHELTER, .area = area::MineCavern, .variant = 2, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::MineTunnelEntrance, .variant = 3, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::MineTunnel, .variant = 3, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::MineGorge, .variant = 3, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::MineForkedTunnel, .variant = 3, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB1ElevatorHall, .variant = 2, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB1SouthMaintenanceWalkway, .variant = 2, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB1Storeroom, .variant = 2, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB1NorthMaintenanceWalkway, .variant = 2, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB1SleepingQuarters, .variant = 2, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB1MainCorridor, .variant = 2, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB1PodAccessTunnel, .variant = 3, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB1ControlRoomAccessTunnel, .variant = 2, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB2NorthMaintenanceWalkway, .variant = 3, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB2BreedingRoom, .variant = 3, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB2MainCorridor, .variant = 3, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB2SepticTank, .variant = 3, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB2PodAccessTunnel, .variant = 3, .policy = 1},
    {.stage = STAGE_SHELTER, .area = area::ShelterB3DumpingHole, .variant = 2, .policy = 0},
    {.stage = STAGE_SHELTER, .area = area::ShelterB3GarbageIncinerator, .variant = 2, .policy = 0},
    {.stage = 255}};
