// Who lives in several rooms of the desert, in its town and in the mine. Where such a room would list the
// files of its creatures it names the creatures:
//
//     ROOM_VARIANTS(gMineTunnelAreaVariants, {2, _gScavengerPlacements, gFilesOf<SCAVENGER>},
//                   {4, _gVerminPlacements, gFilesOf<SCORPION, BAT>});
//
// Its placements name them by `entryId`.
#pragma once

#include "actors/beasts.h"
#include "actors/golems.h"
#include "actors/strangers.h"
#include "rooms/kit/who_is_there.h"

/// One for each source that names it: so it lies in that source's own data, which a restart puts back.
template <const AreaResource&... CREATURES>
static constinit AreaList<AreaResource, sizeof...(CREATURES)> gFilesOf = resources({CREATURES...});

inline constexpr AreaResource //
    DESERT_CHASER = {.entryId = 1, .fileNumber = 1, .taskTable = &gActor00100DesertChaserTaskDesc},
    STINGER = {.entryId = 3, .fileNumber = 3, .taskTable = gActor00300Tasks},
    GRAY_STALKER = {.entryId = 5, .fileNumber = 5, .fileGroupIndex = 3, .taskTable = &gActor400500TaskDesc},
    ZEBRA_STALKER = {.entryId = 6,
                     .fileNumber = 6,
                     .fileGroupIndex = 3,
                     .taskTable = &gActor400600ZebraStalkerTaskDesc},
    RAT = {.entryId = 7, .fileNumber = 7, .fileGroupIndex = 2, .taskTable = &gActor300700RatTaskDesc},
    MINE_MOTH = {.entryId = 7, .fileNumber = 7, .taskTable = &gActor00700MothTaskDesc},
    TOWN_MOTH = {.entryId = 8, .fileNumber = 7, .fileGroupIndex = 2, .taskTable = &gActor300700MothTaskDesc},
    MIND_SUCKLER = {.entryId = 15, .fileNumber = 15, .taskTable = &gActor01500MindSucklerTaskDesc},
    SCAVENGER = {.entryId = 16, .fileNumber = 16, .taskTable = &gActor01600ScavengerTaskDesc},
    SCORPION = {.entryId = 25, .fileNumber = 25, .taskTable = gActor02500Tasks},
    BAT = {.entryId = 37, .fileNumber = 37, .taskTable = &gActor03700BatTaskDesc},
    BLOOD_SUCKLER = {.entryId = 40, .fileNumber = 40, .taskTable = &gActor04000BloodSucklerTaskDesc};

/// The first two have a beam sword.
inline constexpr AreaResource //
    PAWN = {.entryId = 20, .fileNumber = 20, .taskTable = gActor02000PawnGolemTasks},
    ROOK = {.entryId = 23, .fileNumber = 23, .taskTable = gActor02300RookGolemTasks},
    PAWN_WITH_LAUNCHER = {.entryId = 56, .fileNumber = 56, .taskTable = gActor05600PawnGolemTasks},
    ROOK_WITH_LAUNCHER = {.entryId = 57,
                          .fileNumber = 57,
                          .fileGroupIndex = 1,
                          .taskTable = gActor05700RookGolemTasks},
    KNIGHT = {.entryId = 22, .fileNumber = 22, .fileGroupIndex = 3, .taskTable = &gActor402200GolemTaskDesc},
    BISHOP = {.entryId = 39, .fileNumber = 39, .fileGroupIndex = 3, .taskTable = &gActor403900GolemTaskDesc};
