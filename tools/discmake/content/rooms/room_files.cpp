// The folders of the rooms, which the engine opens with their file 0: what the room says, and the glyphs for
// it. File n beside it is the picture of view n.
#include "discmake/content/all_cores.h"
#include "discmake/content/content.h"
#include "discmake/content/pictures/scenery.h"
#include "discmake/content/rooms/room_sprites.h"
#include "discmake/picture_encode.h"
#include "gameplay/scripts/caption_text.h"
#include "picture_code.h"

#include <filesystem>
#include <fstream>
#include <sstream>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr u32 LOAD_ADDRESS = 0x80010000;
constexpr size_t PICTURE_BYTES_MAX = 48 * 1024;

DiscPlace _placeOf(const RoomPlan& room, s32 file) {
    return {.archive = room.stage, .folder = room.area * 100 + 1, .file = file};
}

template <typename Element> void _write(std::ostream& out, const std::vector<Element>& array) {
    const u64 count = array.size();
    out.write(reinterpret_cast<const char*>(&count), sizeof count);
    out.write(reinterpret_cast<const char*>(array.data()),
              static_cast<std::streamsize>(count * sizeof(Element)));
}
template <typename Element> void _read(std::istream& in, std::vector<Element>& array) {
    u64 count = 0;
    in.read(reinterpret_cast<char*>(&count), sizeof count);
    array.resize(in ? count : 0);
    in.read(reinterpret_cast<char*>(array.data()),
            static_cast<std::streamsize>(array.size() * sizeof(Element)));
}

/// A room's pictures as they are on the disc.
struct Album {
    const RoomPlan* room;
    std::vector<std::vector<u8>> pictures; // by view
    std::vector<u16> spritePage;           // empty without sprites
};

void _takePictures(Album& album) {
    const RoomPlan& room = *album.room;
    const Scene scene = roomScene(room);
    const std::vector<RoomSprite> sprites = roomSprites(room);
    album.spritePage.resize(sprites.empty() ? 0 : SPRITE_PAGE_WIDTH * SPRITE_PAGE_HEIGHT);
    for (const PlanView& view : room.views) {
        const ViewCamera camera = roomCamera(view);
        const std::vector<u16> pixels =
            scene.photograph({camera.transform, static_cast<s32>(camera.screenDistance)});
        for (const RoomSprite& sprite : sprites) {
            if (sprite.view == view.number) {
                sprite.copyTexels(pixels, album.spritePage);
            }
        }
        album.pictures.push_back(pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, pixels, PICTURE_BYTES_MAX));
    }
}

/// All that its pictures come from.
std::string _keyOf(const RoomPlan& room) {
    std::ostringstream key;
    key << PICTURE_CODE << ' ' << roomScene(room).fingerprint() << std::hexfloat;
    for (const PlanView& view : room.views) {
        const Point from = view.from, at = view.at;
        key << ' ' << int{view.number} << ' ' << view.zoom;
        key << ' ' << from.x << ' ' << from.y << ' ' << from.z << ' ' << at.x << ' ' << at.y << ' ' << at.z;
    }
    for (const RoomSprite& sprite : roomSprites(room)) {
        key << ' ' << sprite.x << ' ' << sprite.y << ' ' << sprite.source.w << ' ' << sprite.source.h;
    }
    return key.str();
}

/// Pictures take long, so they are kept from one build to the next: a file a room, which begins with its key.
void _fill(Album& album) {
    const fs::path file = fs::path(PICTURE_ALBUMS) / album.room->module;
    const std::string key = _keyOf(*album.room);
    std::ifstream in(file, std::ios::binary);
    std::string line;
    if (std::getline(in, line) && line == key) {
        album.pictures.resize(album.room->views.size());
        for (std::vector<u8>& picture : album.pictures) {
            _read(in, picture);
        }
        _read(in, album.spritePage);
        if (in) {
            return;
        }
        album.pictures.clear();
    }
    _takePictures(album);
    fs::create_directories(PICTURE_ALBUMS);
    const fs::path begun = file.string() + '.' + std::to_string(getpid()); // others may write it, too
    std::ofstream out(begun, std::ios::binary);
    out << key << '\n';
    for (const std::vector<u8>& picture : album.pictures) {
        _write(out, picture);
    }
    _write(out, album.spritePage);
    out.close();
    fs::rename(begun, file);
}

/// Once, however many discs are made.
const std::vector<Album>& _albums() {
    static const std::vector<Album> albums = [] {
        std::vector<Album> all;
        for (const RoomPlan& room : roomPlans()) {
            all.push_back({&room, {}, {}});
        }
        onAllCores(all.size(), [&all](size_t i) { _fill(all[i]); });
        return all;
    }();
    return albums;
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
    for (const Album& album : _albums()) {
        for (size_t i = 0; i != album.pictures.size(); i++) {
            discs.addChunk(_placeOf(*album.room, album.room->views[i].number),
                           {ChunkType::BACKGROUND, album.pictures[i]});
        }
        if (!album.spritePage.empty()) {
            discs.addChunk(_placeOf(*album.room, 0),
                           imageChunk(SPRITE_PAGE_X, SPRITE_PAGE_Y, SPRITE_PAGE_WIDTH, SPRITE_PAGE_HEIGHT,
                                      album.spritePage));
        }
    }
}
const DiscContent _gRooms(_addRooms);

} // namespace
