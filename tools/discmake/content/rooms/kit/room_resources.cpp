/*
 * Static objects put their resources into one shared list, and addRoomResources later copies those
 * of one stage and area into the slots that their numbers name.
 */
#include "discmake/content/rooms/kit/room_resources.h"

#include "main/disc/fs.h"

#include <algorithm>

namespace {

// The list is built on first use, so static objects in other source files can register in whatever
// order they are initialised.
std::vector<RoomResource>& _resources() {
    static std::vector<RoomResource> all;
    return all;
}

} // namespace

RoomResourceContent::RoomResourceContent(const RoomResource& resource) {
    _resources().push_back(resource);
}

void addRoomResources(std::vector<BundleResource>& resources, u8 stage, u8 area) {
    for (const RoomResource& own : _resources()) {
        if (own.stage == stage && own.area == area) {
            // The number is an index: number 5 in a list of 3 makes it 6 long, with empty entries
            // at 3 and 4. A longer list keeps its length, and an entry already there is replaced.
            resources.resize(std::max<size_t>(resources.size(), own.number + 1u));
            resources[own.number] = {FILE_SYSTEM_RESOURCE_IMAGE, own.make().data};
        }
    }
}
