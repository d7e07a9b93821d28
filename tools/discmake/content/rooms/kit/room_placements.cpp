/*
 * Turns a list of kinds into the two tables that a variant needs, placements and resources, and
 * puts them into the room's plan under their keys. A shared entry number ties each place to its
 * kind.
 */
#include "discmake/content/rooms/kit/room_placements.h"

#include "discmake/content/rooms/kit/disc_records.h"

void placeInCity(RoomPlan& room, const std::string& module, const std::string& name, s32 variant,
                 const std::vector<PlacedKind>& kinds) {
    std::vector<AreaPlacement> placements;
    std::vector<AreaResource> resources;
    for (const PlacedKind& kind : kinds) {
        // Counted from 1: places of the second kind get entry 2, whatever entryId the caller
        // wrote.
        const u8 entry = static_cast<u8>(resources.size() + 1);
        resources.push_back(kind.file);
        resources.back().entryId = entry;
        for (AreaPlacement place : kind.places) {
            place.entryId = entry;
            placements.push_back(place);
        }
    }
    placements.push_back({.entryId = AREA_ENTRY_END});
    resources.push_back({.entryId = AREA_ENTRY_END});
    const std::string list = name + "Variant" + std::to_string(variant);
    room.tables["room/meridane_stage/gMeridaneStage" + list + "Placements"] = discRecords(placements);
    room.tables["room/" + module + "/_gMeridane" + list + "Resources"] = discRecords(resources);
}
