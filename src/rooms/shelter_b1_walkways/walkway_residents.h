// Who lives in the shelter's first basement.
#pragma once

#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b2_walkways/walkways.h"

namespace b1_residents {

constexpr AreaResource WATCHER = {.entryId = 21, .fileNumber = 21, .taskTable = &gActor102100WatcherTaskDesc};
constexpr AreaResource STINGER = {.entryId = 3, .fileNumber = 3, .taskTable = gActor100300Tasks};
constexpr AreaResource MOSSBACK = {.entryId = 11, .fileNumber = 11, .taskTable = gActor101100Tasks};
constexpr AreaResource AMOEBA = {.entryId = 24, .fileNumber = 24, .taskTable = gActor102400Tasks};
/// As those above, with pictures of their own, for rooms where others take their place.
constexpr AreaResource OTHER_STINGER = {
    .entryId = 3, .fileNumber = 3, .fileGroupIndex = 1, .taskTable = gActor200300Tasks};
constexpr AreaResource OTHER_MOSSBACK = {
    .entryId = 11, .fileNumber = 11, .fileGroupIndex = 1, .taskTable = gActor201100Tasks};
constexpr AreaResource OTHER_AMOEBA = {
    .entryId = 24, .fileNumber = 24, .fileGroupIndex = 1, .taskTable = gActor202400Tasks};

// Golems: a pawn with its sword, one with a launcher, and their larger brothers
constexpr AreaResource PAWN = {.entryId = 20, .fileNumber = 20, .taskTable = gActor102000PawnGolemTasks};
constexpr AreaResource OTHER_PAWN = {
    .entryId = 20, .fileNumber = 20, .fileGroupIndex = 1, .taskTable = gActor202000PawnGolemTasks};
constexpr AreaResource GUNNER = {.entryId = 56, .fileNumber = 56, .taskTable = gActor105600PawnGolemTasks};
constexpr AreaResource OTHER_GUNNER = {
    .entryId = 56, .fileNumber = 56, .fileGroupIndex = 1, .taskTable = gActor205600PawnGolemTasks};
constexpr AreaResource ROOK = {
    .entryId = 23, .fileNumber = 23, .fileGroupIndex = 1, .taskTable = gActor202300RookGolemTasks};
constexpr AreaResource ROOK_GUNNER = {
    .entryId = 57, .fileNumber = 57, .taskTable = gActor05700RookGolemTasks};
constexpr AreaResource KNIGHT = {
    .entryId = 22, .fileNumber = 22, .fileGroupIndex = 3, .taskTable = &gActor402200GolemTaskDesc};

} // namespace b1_residents
