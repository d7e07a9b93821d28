// What scenes of the shelter change in other rooms, for areaApplySavedUpdates(). The scenes lie with their
// actors.
#pragma once

#include "gameplay/areas/area_changes.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"

/// Without them the scene would play, and lead her out, at each visit.
inline constexpr auto gShelterB1ControlRoomFreezerSceneAreaUpdates =
    areaChanges(STAGE_SHELTER, {{area::ShelterB1ControlRoom, 12}});

// One stage holds for the whole list, so a row needs only area, number and flags. The area is a
// constant made from the shelter's room list, so it follows if a room moves to another number
// there. As an inline constant the list is one object, however many sources include this header.
inline constexpr auto gShelterB2ElevatorSceneSavedAreaUpdates =
    areaChanges(STAGE_SHELTER, {{area::ShelterB4UpperSewer, 4, MARKS_MAP}});

// Written out row by row, because areaChanges() takes one stage for all its rows and this list
// reaches into two. Saltreach has a single constant for each room, by day and by night alike:
// area::SaltreachWaterTank alone doesn't tell which is meant, and only the stage beside it picks
// the night's. That row also goes without MARKS_MAP, unlike the three of the shelter. The last row
// names no area; its stage of 255 ends the list, so new rows belong above it.
inline constexpr AreaApplyRec gShelterB2LaboratoryQuizCompletionAreaUpdates[] = {
    {STAGE_SHELTER, area::MineSecretPassage, 3, MARKS_MAP},
    {STAGE_SHELTER, area::ShelterB1NorthMaintenanceWalkway, 3, MARKS_MAP},
    {STAGE_SHELTER, area::ShelterB2ElevatorHall, 3, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachWaterTank, 12},
    {.stage = 255}};
/// Only when Tobrin isn't there.
inline constexpr auto gShelterB2LaboratoryPodTunnelAreaUpdates =
    areaChanges(STAGE_SHELTER, {{area::ShelterR47, 2}});

/// Once the incinerator's glutton is gone, others live in the mine and in the shelter.
inline constexpr auto gShelterB3GarbageIncineratorDescentAreaUpdates =
    areaChanges(STAGE_SHELTER, {{area::MineMesa, 3, WITH_USUAL_CREATURES | MARKS_MAP},
                                {area::MineMesa, 7, WITH_OTHER_CREATURES | MARKS_MAP},
                                {area::MineCavern, 2, MARKS_MAP},
                                {area::MineTunnelEntrance, 3, MARKS_MAP},
                                {area::MineTunnel, 3, MARKS_MAP},
                                {area::MineGorge, 3, MARKS_MAP},
                                {area::MineForkedTunnel, 3, MARKS_MAP},
                                {area::ShelterB1ElevatorHall, 2, MARKS_MAP},
                                {area::ShelterB1SouthMaintenanceWalkway, 2, MARKS_MAP},
                                {area::ShelterB1Storeroom, 2, MARKS_MAP},
                                {area::ShelterB1NorthMaintenanceWalkway, 2, MARKS_MAP},
                                {area::ShelterB1SleepingQuarters, 2, MARKS_MAP},
                                {area::ShelterB1MainCorridor, 2, MARKS_MAP},
                                {area::ShelterB1PodAccessTunnel, 3, MARKS_MAP},
                                {area::ShelterB1ControlRoomAccessTunnel, 2, MARKS_MAP},
                                {area::ShelterB2NorthMaintenanceWalkway, 3, MARKS_MAP},
                                {area::ShelterB2BreedingRoom, 3, MARKS_MAP},
                                {area::ShelterB2MainCorridor, 3, MARKS_MAP},
                                {area::ShelterB2SepticTank, 3, MARKS_MAP},
                                {area::ShelterB2PodAccessTunnel, 3, MARKS_MAP},
                                {area::ShelterB3DumpingHole, 2},
                                {area::ShelterB3GarbageIncinerator, 2}});
