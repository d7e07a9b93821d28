/*
 * Turns the plans of rooms into the chunks of each view's file: the encoded picture, the texels of
 * the pieces drawn over it, and the table of covers. Work goes in three passes over all cores:
 * jobs and their keys are made, then one job for each different key in a room is taken, then the
 * files are put together from the taken jobs. Each pass needs the one before to be complete. A
 * room's jobs share one CoverSearch, which goes away with the last job that holds it.
 */
#include "discmake/content/rooms/kit/views/view_files.h"

#include "discmake/bytes.h"
#include "discmake/content/all_cores.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/room_module.h"
#include "discmake/content/rooms/kit/views/cover_maker.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "discmake/content/tables/array_content.h"
#include "discmake/picture_encode.h"
#include "gameplay/views/picture_covers.h"
#include "main/pictures/mdec.h"

#include <algorithm>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <utility>

namespace {

constexpr size_t PICTURE_BYTES_MAX = 48 * 1024;

std::vector<u8> _encode(const std::vector<u16>& pixels) {
    return pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, pixels, PICTURE_BYTES_MAX);
}

/// As the game shows it: pieces that are drawn over the picture must have its very colours.
std::vector<u16> _asShown(const std::vector<u8>& encoded) {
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
            // The decoder writes upright strips, 16 wide and as high as the picture, one after the
            // other. The pixel at (20, 3) lies in strip 1, column 4, so it is read from
            // (SCENERY_HEIGHT + 3) * 16 + 4.
            pixels.push_back(strips[(x / STRIP * SCENERY_HEIGHT + y) * STRIP + x % STRIP]);
        }
    }
    return pixels;
}

// A head with the count, then the sources of those sprites that are picture covers. Stage, area
// and picture number stay zero here and are filled in by fileOf, so that several views can use the
// same bytes. Without covers there is still a head, with a count of 0.
std::vector<u8> _coversFile(const RoomPlan& room, std::span<const RoomSprite> sprites) {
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
        // Rounds the right edge up to whole columns: u0 60 and w 10 end at 70, and (70 + 63) / 64
        // * 64 gives 128. All sprites count here, not just the covers.
        width = std::max(width, (sprite.source.u0 + sprite.source.w + COLUMN - 1) / COLUMN * COLUMN);
    }
    if (width == 0) {
        return {};
    }
    std::vector<u16> texels;
    // Keeps the left part of each row of the page, so the texels are packed at the image's own
    // width and not at the page's.
    for (size_t row = 0; row != page.size(); row += SPRITE_PAGE_WIDTH) {
        const std::span<const u16> used = page.subspan(row, static_cast<size_t>(width));
        texels.insert(texels.end(), used.begin(), used.end());
    }
    return imageChunk(room.spritesAt.x, room.spritesAt.y, static_cast<u16>(width), SPRITE_PAGE_HEIGHT, texels)
        .data;
}

/// One view of a room, taken by itself.
struct ViewJob {
    // Both refer into the plans given to viewFiles, which have to stay in place until the files
    // are made.
    const RoomPlan& room;
    const PlanView& view;
    std::shared_ptr<CoverSearch> search; // the room's last job frees its scenes
    std::string key;
    std::vector<u8> picture = {}, texels = {}, covers = {};

    void take() {
        // Takes the job's share out of the member, so that it ends with this call and not with the
        // list of jobs, which lives until all files are made.
        const std::shared_ptr<CoverSearch> mine = std::exchange(search, nullptr);
        RoomScenes& scenes = mine->scenes();
        const std::string name = room.module + "_view_" + std::to_string(view.number);
        // The picture's key has only the camera and the scene's fingerprint. A change that merely
        // moves covers leaves it alone, and the picture isn't encoded again.
        const std::string sight = cameraKey(view) + ' ' + std::to_string(scenes.of(view).fingerprint());
        picture =
            keptPictures(name, sight, [&] { return PictureBytes{_encode(scenes.photograph(view))}; })[0];
        // This has to come after the picture, whose decoded colours go into the sprite page. The
        // covers are kept under the job's own key, apart from the picture.
        const PictureBytes before = keptPictures(name + "_covers", key, [&] {
            const std::vector<RoomSprite> sprites = mine->sprites(view);
            const std::vector<u16> page = scenes.spritePage(view, _asShown(picture), sprites);
            return PictureBytes{_texelsFile(room, sprites, page), _coversFile(room, sprites)};
        });
        texels = before[0];
        covers = before[1];
    }

    // `number` may differ from the view's own, since other views can borrow this job. That is why
    // the head is filled in on a copy.
    std::vector<Chunk> fileOf(u8 number) const {
        std::vector<Chunk> file = {{ChunkType::BACKGROUND, picture}};
        if (!texels.empty()) {
            file.push_back({ChunkType::IMAGE, texels});
        }
        if (!covers.empty()) {
            std::vector<u8> bytes = covers;
            bytes[offsetof(PictureCoversHead, stage)] = room.stage;
            bytes[offsetof(PictureCoversHead, area)] = room.area;
            bytes[offsetof(PictureCoversHead, picture)] = number;
            file.push_back(rawChunk(PICTURE_COVERS_ADDRESS, bytes));
        }
        return file;
    }
};

/// `jobs` are those of the room's views.
ViewFiles _filesOf(const RoomPlan& room, const std::vector<ViewJob>& jobs) {
    // One more than the room has cameras, since views count from 1 and place 0 stays empty.
    ViewFiles files(roomModule(room.stage, room.area)->cameras.size() + 1);
    for (size_t number = 1; number != files.size(); number++) {
        // A painted view goes before whatever the plan says of that number, and has neither texels
        // nor covers.
        if (const PaintView paint = paintOfView(room.stage, room.area, static_cast<s32>(number))) {
            files[number].push_back({ChunkType::BACKGROUND, _encode(paint())});
            continue;
        }
        const auto view = std::ranges::find(room.views, number, &PlanView::number);
        // The jobs lie in the order of the plan's views, so the index fits both. A number that the
        // plan lacks falls back to index 0, so a room with such a camera that isn't painted needs
        // at least one view.
        const size_t shown = view == room.views.end() ? 0 : static_cast<size_t>(view - room.views.begin());
        // Finds the first job with this key, which is the one that was taken; later ones with the
        // same key have empty bytes.
        const auto taken = std::ranges::find(jobs, jobs[shown].key, &ViewJob::key);
        files[number] = taken->fileOf(static_cast<u8>(number));
    }
    return files;
}

} // namespace

std::vector<ViewFiles> viewFiles(const std::vector<RoomPlan>& rooms) {
    std::vector<std::vector<ViewJob>> jobs(rooms.size());
    onAllCores(rooms.size(), [&](size_t i) {
        const auto search = std::make_shared<CoverSearch>(rooms[i]);
        for (const PlanView& view : rooms[i].views) {
            // Each call fills only its own room's list, so the cores need no lock here.
            jobs[i].push_back({.room = rooms[i], .view = view, .search = search, .key = search->key(view)});
        }
    });
    // Views of a room that show the same are taken once.
    std::vector<ViewJob*> waiting;
    for (std::vector<ViewJob>& ofRoom : jobs) {
        for (ViewJob& job : ofRoom) {
            // Only the first job with a key waits: of keys A, B, A the third is left out. It gives
            // up its share of the search at once, or the room's scenes would stay in memory to the
            // end. The pointers hold because the lists don't grow any more.
            if (&*std::ranges::find(ofRoom, job.key, &ViewJob::key) == &job) {
                waiting.push_back(&job);
            } else {
                job.search.reset();
            }
        }
    }
    onAllCores(waiting.size(), [&](size_t i) { waiting[i]->take(); });
    std::vector<ViewFiles> files(rooms.size());
    onAllCores(rooms.size(), [&](size_t i) { files[i] = _filesOf(rooms[i], jobs[i]); });
    return files;
}
