// What scenes of the shelter change in other rooms, for areaApplySavedUpdates(). The scenes lie with their
// actors, and read these lists also while their own rooms are missing.
#pragma once

#include "gameplay/areas/area.h"
#include "main/memory/places.h"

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
