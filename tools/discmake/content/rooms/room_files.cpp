// The folders of the rooms, which the engine opens with their file 0: what the room says, and the glyphs for
// it. File n beside it is the picture of view n.
#include "discmake/content/all_cores.h"
#include "discmake/content/content.h"
#include "discmake/content/pictures/scenery.h"
#include "discmake/content/rooms/kept_pictures.h"
#include "discmake/content/rooms/painted_views.h"
#include "discmake/content/rooms/room_module.h"
#include "discmake/content/rooms/room_resources.h"
#include "discmake/content/rooms/room_sprites.h"
#include "discmake/content/tables/array_content.h"
#include "discmake/picture_encode.h"
#include "gameplay/scripts/caption_text.h"

#include <algorithm>
#include <cstring>
#include <sstream>

namespace {

constexpr u32 LOAD_ADDRESS = 0x80010000;
constexpr size_t PICTURE_BYTES_MAX = 48 * 1024;

// Area 3 has folder 301.
DiscPlace _placeOf(const RoomPlan& room, s32 file) {
    return {.archive = room.stage, .folder = room.area * 100 + 1, .file = file};
}

std::vector<u8> _encode(const std::vector<u16>& pixels) {
    return pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, pixels, PICTURE_BYTES_MAX);
}

/// By view, and then the texels of what covers figures, if anything does.
PictureBytes _takePictures(const RoomPlan& room) {
    RoomScenes scenes(room);
    const std::vector<RoomSprite> sprites = roomSprites(room);
    std::vector<u16> page(sprites.empty() ? 0 : SPRITE_PAGE_WIDTH * SPRITE_PAGE_HEIGHT);
    PictureBytes pictures;
    for (const PlanView& view : room.views) {
        const std::vector<u16> pixels = scenes.photograph(view);
        scenes.copyTexels(view, pixels, sprites, page);
        pictures.push_back(_encode(pixels));
    }
    // Goes in even when it is empty, so that _addPictures can rely on the last entry being the
    // page and not a view.
    pictures.push_back(bytesOf(page));
    return pictures;
}

/// All that its pictures come from.
std::string _keyOf(const RoomPlan& room) {
    std::ostringstream key;
    RoomScenes scenes(room);
    const std::vector<RoomSprite> sprites = roomSprites(room);
    // Writes floats exactly. With the usual six digits, 1234.567 and 1234.568 would give the same
    // key although the camera has moved.
    key << std::hexfloat;
    if (const u16 width = spritePageWidth(room); width != SPRITE_PAGE_WIDTH) {
        key << " page " << width; // the texels lie elsewhere on it
    }
    for (const PlanView& view : room.views) {
        const Point from = view.from, at = view.at;
        key << ' ' << int{view.number} << ' ' << view.zoom << ' ' << scenes.of(view).fingerprint();
        key << ' ' << from.x << ' ' << from.y << ' ' << from.z << ' ' << at.x << ' ' << at.y << ' ' << at.z;
        for (const RoomSprite& sprite : sprites) {
            if (sprite.view == view.number) {
                key << ' ' << scenes.of(view, sprite.batch).fingerprint();
                key << ' ' << sprite.x << ' ' << sprite.y << ' ' << sprite.source.w << ' ' << sprite.source.h;
            }
        }
    }
    return key.str();
}

/// All rooms' pictures, once, however many discs are made.
const std::vector<PictureBytes>& _albums() {
    static const std::vector<PictureBytes> albums = [] {
        const std::vector<RoomPlan>& rooms = roomPlans();
        std::vector<PictureBytes> all(rooms.size());
        onAllCores(all.size(), [&](size_t i) {
            all[i] = keptPictures(rooms[i].module, _keyOf(rooms[i]), [&] { return _takePictures(rooms[i]); });
        });
        return all;
    }();
    return albums;
}

/// A view that the plan doesn't tell has the first one's, as it has its camera.
void _addPictures(DiscBuilder& discs, const RoomPlan& room, const PictureBytes& pictures) {
    const size_t count = roomModule(room.stage, room.area)->cameras.size();
    for (size_t number = 1; number <= count; number++) {
        const auto view = std::ranges::find(room.views, number, &PlanView::number);
        const size_t shown = view == room.views.end() ? 0 : static_cast<size_t>(view - room.views.begin());
        const PaintView paint = paintOfView(room.stage, room.area, static_cast<s32>(number));
        // A painted view takes the place of the photograph.
        discs.addChunk(_placeOf(room, static_cast<s32>(number)),
                       {ChunkType::BACKGROUND, paint ? _encode(paint()) : pictures[shown]});
    }
    std::vector<u16> page(pictures.back().size() / sizeof(u16));
    if (!page.empty()) {
        std::memcpy(page.data(), pictures.back().data(), pictures.back().size());
        const u16 width = spritePageWidth(room);
        // Closes the rows up in place when the room uses only part of the page's width. Row n
        // moves from n * SPRITE_PAGE_WIDTH to n * width, which is never farther back, so going
        // from the first row on overwrites nothing that is still to be read. width must not exceed
        // SPRITE_PAGE_WIDTH.
        for (size_t row = 0; row != SPRITE_PAGE_HEIGHT; row++) {
            std::copy_n(page.begin() + row * SPRITE_PAGE_WIDTH, width, page.begin() + row * width);
        }
        page.resize(size_t{width} * SPRITE_PAGE_HEIGHT);
        discs.addChunk(_placeOf(room, 0),
                       imageChunk(room.spritesAt.x, room.spritesAt.y, width, SPRITE_PAGE_HEIGHT, page));
    }
}

// The room's own captions come first among the resources, then the other files in the plan's
// order. Glyphs go once to each place in the picture memory, however many caption files share it.
void _addCaptions(DiscBuilder& discs, const RoomPlan& room) {
    constexpr u8 CAPTIONS = 3;
    std::vector<BundleResource> resources = {{CAPTIONS, captionFile(room.captions)}};
    std::vector<PlanTexels> letters = {{CAP_CAPTION_PAGE_X, CAP_CAPTION_PAGE_Y}};
    for (const PlanCaptionFile& file : room.captionFiles) {
        resources.push_back({CAPTIONS, captionFile(file.captions)});
        if (!std::ranges::count(letters, file.lettersAt)) {
            letters.push_back(file.lettersAt);
        }
    }
    addRoomResources(resources, room.stage, room.area);
    discs.addChunk(_placeOf(room, 0), bundleChunk(LOAD_ADDRESS, resources));
    for (const PlanTexels& at : letters) {
        for (Chunk& chunk : captionGraphics(at.x, at.y)) {
            discs.addChunk(_placeOf(room, 0), std::move(chunk));
        }
    }
}

void _addRooms(DiscBuilder& discs) {
    // Captions go first, so file 0 begins with the bundle, followed by the glyphs and then the
    // sprites' page, if there is one.
    for (size_t i = 0; i != roomPlans().size(); i++) {
        _addCaptions(discs, roomPlans()[i]);
        _addPictures(discs, roomPlans()[i], _albums()[i]);
    }
}
const DiscContent _gRooms(_addRooms);

} // namespace
