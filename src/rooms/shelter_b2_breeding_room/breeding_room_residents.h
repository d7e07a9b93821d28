// Who lives in the breeding room and in the operating room. Some also live in the walkways between them.
#pragma once

#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b2_walkways/walkways.h"

namespace b2_residents {

using b2_walkways::CREEPING_STRANGER, b2_walkways::MAD_CHASER, b2_walkways::SKULL_STALKER;
constexpr AreaResource AMOEBA = {.entryId = 24, .fileNumber = 24, .taskTable = gActor02400Tasks};
constexpr AreaResource CATERPILLAR = {
    .entryId = 26, .fileNumber = 26, .taskTable = &gActor02600MaggotCaterpillarBodyTask};
constexpr AreaResource SLOUCH = {.entryId = 70, .fileNumber = 70, .taskTable = gActor07000SlouchTaskDescs};
constexpr AreaResource SUCKLERCEPH = {
    .entryId = 71, .fileNumber = 71, .taskTable = gActor07000SucklercephTaskDescs};

/// For those whose pictures would lie where others have theirs: they bring a file of their own, and lie
/// beside them.
constexpr AreaResource besideOthers(AreaResource resource) {
    resource.fileGroupIndex = 1;
    return resource;
}
constexpr AreaPlacement besideOthers(AreaPlacement placement) {
    placement.texturePageOffset = 2;
    placement.clutRowOffset = 4;
    return placement;
}

} // namespace b2_residents
