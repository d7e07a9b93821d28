/*
 * Turns a room's plan into the chunks that each of its cameras needs: a background, the texels of
 * the sprites drawn over it, and the covers. viewFiles asks CoverSearch for a key per view, gets
 * an album through keptPictures, with _takePictures as the means to make it, and deals it out by
 * camera number. The album is flat, with a fixed number of entries per view, and holds nothing
 * that depends on the camera's number, because views with equal keys share their contents. That
 * number is written in only at the end.
 */
#include "discmake/content/rooms/view_files.h"

#include "discmake/bytes.h"
#include "discmake/content/pictures/scenery.h"
#include "discmake/content/rooms/kept_pictures.h"
#include "discmake/content/rooms/painted_views.h"
#include "discmake/content/rooms/picture_covers.h"
#include "discmake/content/rooms/room_module.h"
#include "discmake/content/tables/array_content.h"
#include "discmake/picture_encode.h"
#include "gameplay/views/picture_covers.h"
#include "main/pictures/mdec.h"

#include <algorithm>
#include <iterator>
#include <mutex>
#include <sstream>
#include <stdexcept>

namespace {

constexpr size_t PICTURE_BYTES_MAX = 48 * 1024;

std::vector<u8> _encode(const std::vector<u16>& pixels) {
    return pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, pixels, PICTURE_BYTES_MAX);
}

/// As the game shows it: pieces that are drawn over the picture must have its very colours.
std::vector<u16> _asShown(const std::vector<u8>& encoded) {
    // The decoder leaves the picture as upright strips of 16 pixels, one after another. Pixel 35
    // of row 2 is in strip 2, at (2 * SCENERY_HEIGHT + 2) * 16 + 3. The width must be a multiple
    // of 16, or the last strip would reach past the end.
    constexpr size_t STRIP = 16;
    static std::mutex decoder; // the game's own has one picture at a time
    std::vector<u16> strips(SCENERY_WIDTH * SCENERY_HEIGHT), pixels;
    const std::lock_guard lock(decoder);
    if (!mdecDecodePicture(encoded.data(), static_cast<u32>(encoded.size()), SCENERY_WIDTH, SCENERY_HEIGHT,
                           MDEC_IMAGE_MODE_RGB16, strips.data())) {
        throw std::logic_error("a picture can't be read back");
    }
    for (size_t y = 0; y != SCENERY_HEIGHT; y++) {
        for (size_t x = 0; x != SCENERY_WIDTH; x++) {
            pixels.push_back(strips[(x / STRIP * SCENERY_HEIGHT + y) * STRIP + x % STRIP]);
        }
    }
    return pixels;
}

/// A view's entries in the album.
enum Part : size_t { PICTURE, TEXELS, COVERS, PARTS };

std::vector<u8> _coversFile(const RoomPlan& room, std::span<const RoomSprite> sprites) {
    // Only sprites of the batch PICTURE_COVER count here. The rest of the head stays zero until
    // viewFiles fills it in. Without covers the file is still a head with count 0, not empty, so
    // such a view gets its chunk as well.
    std::vector<SpriteSource> covers;
    for (const RoomSprite& sprite : sprites) {
        if (sprite.batch == PICTURE_COVER) {
            covers.push_back(sprite.source);
        }
    }
    if (covers.size() > PICTURE_COVERS_MAX) {
        throw std::length_error(room.module + ": a view has more covers than the game has places for");
    }
    std::vector<u8> bytes(sizeof(PictureCoversHead) + covers.size() * sizeof(SpriteSource));
    putLe32(bytes, offsetof(PictureCoversHead, count), static_cast<u32>(covers.size()));
    std::ranges::copy(bytesOf(covers), bytes.begin() + sizeof(PictureCoversHead));
    return bytes;
}

/// For an image's chunk: whole columns of 64, as many as are used.
std::vector<u8> _texelsFile(const RoomPlan& room, std::span<const RoomSprite> sprites,
                            std::span<const u16> page) {
    constexpr s32 COLUMN = 64;
    s32 width = 0;
    for (const RoomSprite& sprite : sprites) {
        // Rounds the right edge up: a sprite at 10 that is 60 wide ends at 70, and (70 + 63) / 64
        // * 64 gives 128. Without sprites the width stays 0, and viewFiles leaves the image out.
        width = std::max(width, (sprite.source.u0 + sprite.source.w + COLUMN - 1) / COLUMN * COLUMN);
    }
    if (width == 0) {
        return {};
    }
    std::vector<u16> texels;
    // The page is stored row by row, and only the left part of each is kept. Its size must be a
    // whole number of rows, or the loop would miss its end.
    for (size_t row = 0; row != page.size(); row += SPRITE_PAGE_WIDTH) {
        const std::span<const u16> used = page.subspan(row, static_cast<size_t>(width));
        texels.insert(texels.end(), used.begin(), used.end());
    }
    return imageChunk(room.spritesAt.x, room.spritesAt.y, static_cast<u16>(width), SPRITE_PAGE_HEIGHT, texels)
        .data;
}

/// All parts of each view. Those that come from the same are taken once.
PictureBytes _takePictures(const RoomPlan& room, CoverSearch& search, const std::vector<std::string>& keys) {
    PictureBytes album(keys.size() * PARTS);
    for (size_t i = 0; i != keys.size(); i++) {
        const PlanView& view = room.views[i];
        const auto part = album.begin() + static_cast<std::ptrdiff_t>(i * PARTS);
        // Finds i itself at the latest. With keys a, b, a the third view finds 0 and copies
        // entries 0 to 2 to 6 to 8; an earlier view is always finished by then.
        const auto first = std::ranges::find(keys, keys[i]) - keys.begin();
        if (static_cast<size_t>(first) != i) {
            std::copy_n(album.begin() + first * static_cast<std::ptrdiff_t>(PARTS), PARTS, part);
            continue;
        }
        const std::vector<RoomSprite> sprites = search.sprites(view);
        part[PICTURE] = _encode(search.scenes().photograph(view));
        // Needs the encoded picture, so that must be in its place first: encoding changes the
        // colours, and sprites cut from the photograph itself would stand out.
        const std::vector<u16> page = search.scenes().spritePage(view, _asShown(part[PICTURE]), sprites);
        part[TEXELS] = _texelsFile(room, sprites, page);
        part[COVERS] = _coversFile(room, sprites);
    }
    return album;
}

} // namespace

ViewFiles viewFiles(const RoomPlan& room) {
    CoverSearch search(room);
    std::vector<std::string> keys;
    for (const PlanView& view : room.views) {
        keys.push_back(search.key(view));
    }
    std::ostringstream key;
    // The image chunk has its place in it, so a change of that place must change the key too, even
    // when no view looks different.
    key << "page " << room.spritesAt.x << ' ' << room.spritesAt.y << ' ' << room.spritesWidth;
    std::ranges::copy(keys, std::ostream_iterator<std::string>(key, ","));
    const PictureBytes album =
        keptPictures(room.module, key.str(), [&] { return _takePictures(room, search, keys); });
    // Counts the room's cameras, not the plan's views. Camera numbers begin at 1, so files[0]
    // stays empty.
    ViewFiles files(roomModule(room.stage, room.area)->cameras.size() + 1);
    for (size_t number = 1; number != files.size(); number++) {
        // A painted view comes before the plan's own and gets a background only, without sprites
        // or covers.
        if (const PaintView paint = paintOfView(room.stage, room.area, static_cast<s32>(number))) {
            files[number].push_back({ChunkType::BACKGROUND, _encode(paint())});
            continue;
        }
        const auto view = std::ranges::find(room.views, number, &PlanView::number);
        // The place in the list, not the number, leads to the album. A number the plan lacks shows
        // the first view, so a plan needs at least one unless all its cameras are painted.
        const size_t shown = view == room.views.end() ? 0 : static_cast<size_t>(view - room.views.begin());
        const auto partOf = [&](Part part) { return album[shown * PARTS + part]; };
        files[number].push_back({ChunkType::BACKGROUND, partOf(PICTURE)});
        if (!partOf(TEXELS).empty()) {
            files[number].push_back({ChunkType::IMAGE, partOf(TEXELS)});
        }
        // A copy, since the same album entry may serve several cameras and each stamps its own
        // number on it.
        if (std::vector<u8> covers = partOf(COVERS); !covers.empty()) {
            covers[offsetof(PictureCoversHead, stage)] = room.stage;
            covers[offsetof(PictureCoversHead, area)] = room.area;
            covers[offsetof(PictureCoversHead, picture)] = static_cast<u8>(number);
            files[number].push_back(rawChunk(PICTURE_COVERS_ADDRESS, covers));
        }
    }
    return files;
}
