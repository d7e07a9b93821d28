// The folders of the rooms, which the engine opens with their file 0: what the room says, and the glyphs for
// it. File n beside it is the picture of view n.
#include "discmake/content/content.h"
#include "discmake/content/pictures/scenery.h"
#include "discmake/content/rooms/room_sprites.h"
#include "discmake/picture_encode.h"
#include "gameplay/scripts/caption_text.h"

#include <atomic>
#include <mutex>
#include <optional>
#include <thread>

namespace {

constexpr u32 LOAD_ADDRESS = 0x80010000;
constexpr size_t PICTURE_BYTES_MAX = 48 * 1024;

DiscPlace _placeOf(const RoomPlan& room, s32 file) {
    return {.archive = room.stage, .folder = room.area * 100 + 1, .file = file};
}

/// Its scene is there only while its pictures are taken.
struct Sitting {
    const RoomPlan* room;
    std::once_flag start;
    std::optional<Scene> scene;
    std::atomic<size_t> left;
    std::vector<RoomSprite> sprites;
    std::vector<u16> spritePage; // empty without sprites
};

struct Shot {
    Sitting* sitting;
    const PlanView* view;
    std::vector<u8> picture;
};

void _take(Shot& shot) {
    Sitting& sitting = *shot.sitting;
    std::call_once(sitting.start, [&sitting] {
        sitting.scene.emplace(roomScene(*sitting.room));
        sitting.sprites = roomSprites(*sitting.room);
        sitting.spritePage.resize(sitting.sprites.empty() ? 0 : SPRITE_PAGE_WIDTH * SPRITE_PAGE_HEIGHT);
    });
    const ViewCamera camera = roomCamera(*shot.view);
    const std::vector<u16> pixels =
        sitting.scene->photograph({camera.transform, static_cast<s32>(camera.screenDistance)});
    for (const RoomSprite& sprite : sitting.sprites) {
        if (sprite.view == shot.view->number) {
            sprite.copyTexels(pixels, sitting.spritePage);
        }
    }
    shot.picture = pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, pixels, PICTURE_BYTES_MAX);
    if (--sitting.left == 0) {
        sitting.scene.reset();
    }
}

/// On all cores; once, however many discs are made.
const std::vector<Shot>& _shots() {
    static std::vector<Sitting> sittings(roomPlans().size());
    static const std::vector<Shot> shots = [] {
        std::vector<Shot> all;
        for (size_t i = 0; i != sittings.size(); i++) {
            const RoomPlan& room = roomPlans()[i];
            sittings[i].room = &room;
            sittings[i].left = room.views.size();
            for (const PlanView& view : room.views) {
                all.push_back({&sittings[i], &view, {}});
            }
        }
        std::atomic<size_t> next = 0;
        const auto work = [&] {
            for (size_t i = next++; i < all.size(); i = next++) {
                _take(all[i]);
            }
        };
        std::vector<std::jthread> helpers;
        for (u32 i = 1; i < std::thread::hardware_concurrency(); i++) {
            helpers.emplace_back(work);
        }
        work();
        helpers.clear();
        return all;
    }();
    return shots;
}

void _addBundle(DiscBuilder& discs, const DiscPlace& place, const std::vector<CaptionCommand>& captions,
                const std::vector<CaptionCommand>& calls = {}) {
    constexpr u8 CAPTIONS = 3;
    std::vector<BundleResource> resources = {{CAPTIONS, captionFile(captions)}};
    if (!calls.empty()) {
        resources.resize(3, {CAPTIONS, captionFile(calls)}); // of the early and the later chapters
    }
    discs.addChunk(place, bundleChunk(LOAD_ADDRESS, resources));
}

void _addGlyphs(DiscBuilder& discs, const RoomPlan& room) {
    std::vector<u16> pages = {CAP_CAPTION_PAGE_X};
    if (!room.calls.empty()) {
        pages.insert(pages.end(), {896, 960}); // by night and by day
    }
    for (const u16 page : pages) {
        for (Chunk& chunk : captionGraphics(page)) {
            discs.addChunk(_placeOf(room, 0), std::move(chunk));
        }
    }
}

void _addRooms(DiscBuilder& discs) {
    _addBundle(discs, START_AREA_FILE, {}); // no room has a plan there yet
    for (const RoomPlan& room : roomPlans()) {
        _addBundle(discs, _placeOf(room, 0), room.captions, room.calls);
        _addGlyphs(discs, room);
    }
    for (const Shot& shot : _shots()) {
        const Sitting& sitting = *shot.sitting;
        discs.addChunk(_placeOf(*sitting.room, shot.view->number), {ChunkType::BACKGROUND, shot.picture});
        if (shot.view == &sitting.room->views.front() && !sitting.spritePage.empty()) {
            discs.addChunk(_placeOf(*sitting.room, 0),
                           imageChunk(SPRITE_PAGE_X, SPRITE_PAGE_Y, SPRITE_PAGE_WIDTH, SPRITE_PAGE_HEIGHT,
                                      sitting.spritePage));
        }
    }
}
const DiscContent _gRooms(_addRooms);

} // namespace
