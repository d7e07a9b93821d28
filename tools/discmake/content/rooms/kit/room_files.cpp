// The folders of the rooms, which the engine opens with their file 0: what the room says, and the glyphs for
// it. File n beside it is the picture of view n.
#include "discmake/content/content.h"
#include "discmake/content/rooms/kit/room_resources.h"
#include "discmake/content/rooms/kit/views/view_files.h"
#include "gameplay/scripts/caption_text.h"

#include <algorithm>
#include <map>
#include <utility>

namespace {

constexpr u32 LOAD_ADDRESS = 0x80010000;

DiscPlace _placeOf(const RoomPlan& room, s32 file) {
    return {.archive = room.stage, .folder = room.area * 100 + 1, .file = file};
}

/// All rooms' pictures, once, however many discs are made.
const std::vector<ViewFiles>& _viewFiles() {
    static const std::vector<ViewFiles> files = viewFiles(roomPlans());
    return files;
}

/// By their place: most rooms have them at the same one.
using Letters = std::map<std::pair<u16, u16>, std::vector<Chunk>>;

void _addCaptions(DiscBuilder& discs, const RoomPlan& room, Letters& letters) {
    constexpr u8 CAPTIONS = 3;
    std::vector<BundleResource> resources = {{CAPTIONS, captionFile(room.captions)}};
    std::vector<PlanTexels> places = {{CAP_CAPTION_PAGE_X, CAP_CAPTION_PAGE_Y}};
    for (const PlanCaptionFile& file : room.captionFiles) {
        resources.push_back({CAPTIONS, captionFile(file.captions)});
        if (!std::ranges::count(places, file.lettersAt)) {
            places.push_back(file.lettersAt);
        }
    }
    addRoomResources(resources, room.stage, room.area);
    discs.addChunk(_placeOf(room, 0), bundleChunk(LOAD_ADDRESS, resources));
    for (const PlanTexels& at : places) {
        std::vector<Chunk>& made = letters[{at.x, at.y}];
        if (made.empty()) {
            made = captionGraphics(at.x, at.y);
        }
        for (const Chunk& chunk : made) {
            discs.addChunk(_placeOf(room, 0), chunk);
        }
    }
}

void _addRooms(DiscBuilder& discs) {
    Letters letters;
    for (size_t i = 0; i != roomPlans().size(); i++) {
        _addCaptions(discs, roomPlans()[i], letters);
        const ViewFiles& files = _viewFiles()[i];
        for (size_t number = 0; number != files.size(); number++) {
            for (const Chunk& chunk : files[number]) {
                discs.addChunk(_placeOf(roomPlans()[i], static_cast<s32>(number)), chunk);
            }
        }
    }
}
const DiscContent _gRooms(_addRooms);

} // namespace
