// The square's panorama, over which the view slides when she arrives: two screens wide, in 256 colours.
#include "discmake/content/content.h"
#include "discmake/content/pictures/scenery.h"
#include "discmake/content/rooms/kept_pictures.h"
#include "discmake/content/rooms/room_plan.h"
#include "discmake/content/rooms/video_memory.h"
#include "discmake/content/tables/array_content.h"
#include "main/memory/places.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <span>
#include <string>

namespace {

constexpr s32 WIDTH = 2 * SCENERY_WIDTH, HEIGHT = SCENERY_HEIGHT;
constexpr s32 COLORS = 256;

const RoomPlan& _square() {
    return *std::ranges::find_if(roomPlans(), [](const RoomPlan& room) {
        return room.stage == STAGE_MERIDANE && room.area == area::MeridaneSquare;
    });
}

/// Narrow pieces of many pictures, each a little further round: one picture can't be as wide.
std::vector<u16> _photograph() {
    constexpr s32 PIECE = 40, ZOOM = 430;
    constexpr Point FROM = {2300, -1900, -4200};
    constexpr float NORTHWARD = 0.05f, FAR = 10000;
    const RoomPlan& room = _square();
    const Scene scene = roomScene(room);
    std::vector<u16> pixels(WIDTH * HEIGHT);
    for (s32 left = 0; left != WIDTH; left += PIECE) {
        const float angle = NORTHWARD + static_cast<float>(left + PIECE / 2 - WIDTH / 2) / ZOOM;
        const Point from = {FROM.x, FROM.y - room.floorAt, FROM.z};
        const ViewCamera camera =
            roomCamera({.number = 1,
                        .from = from,
                        .at = {from.x + FAR * std::sin(angle), from.y - 900, from.z + FAR * std::cos(angle)},
                        .zoom = ZOOM});
        const std::vector<u16> picture =
            scene.photograph({camera.transform, static_cast<s32>(camera.screenDistance)});
        for (s32 y = 0; y != HEIGHT; y++) {
            std::copy_n(picture.begin() + y * SCENERY_WIDTH + (SCENERY_WIDTH - PIECE) / 2, PIECE,
                        pixels.begin() + y * WIDTH + left);
        }
    }
    return pixels;
}

s32 _channel(u16 color, s32 number) {
    return color >> 5 * number & 31;
}

/// The colours that stand for all of `first` to `last`: halves them where they differ most.
void _choose(u16* first, u16* last, std::span<u16> chosen) {
    const std::span<u16> colors(first, last);
    if (chosen.size() == 1 || colors.size() < 2) {
        s32 sums[3] = {};
        for (const u16 color : colors) {
            for (s32 i = 0; i != 3; i++) {
                sums[i] += _channel(color, i);
            }
        }
        const s32 count = std::max<s32>(static_cast<s32>(colors.size()), 1);
        const auto mean = [&](s32 i) { return (sums[i] + count / 2) / count << 5 * i; };
        std::ranges::fill(chosen, static_cast<u16>(mean(0) | mean(1) | mean(2)));
        return;
    }
    s32 widest = 0, width = -1;
    for (s32 i = 0; i != 3; i++) {
        const auto [low, high] =
            std::ranges::minmax(colors, {}, [i](u16 color) { return _channel(color, i); });
        if (_channel(high, i) - _channel(low, i) > width) {
            width = _channel(high, i) - _channel(low, i);
            widest = i;
        }
    }
    u16* const middle = first + colors.size() / 2;
    std::nth_element(first, middle, last,
                     [widest](u16 a, u16 b) { return _channel(a, widest) < _channel(b, widest); });
    _choose(first, middle, chosen.first(chosen.size() / 2));
    _choose(middle, last, chosen.subspan(chosen.size() / 2));
}

u8 _nearest(std::span<const u16> colors, u16 color) {
    const auto distance = [color](u16 other) {
        s32 sum = 0;
        for (s32 i = 0; i != 3; i++) {
            const s32 way = _channel(color, i) - _channel(other, i);
            sum += way * way;
        }
        return sum;
    };
    return static_cast<u8>(std::ranges::min_element(colors, {}, distance) - colors.begin());
}

/// The colours, then the picture's words: two pixels each, in as many rows as video memory takes at once.
PictureBytes _paint() {
    constexpr s32 ROWS = 256, PER_WORD = 2;
    const std::vector<u16> pixels = _photograph();
    std::vector<u16> each = pixels;
    std::ranges::sort(each);
    each.erase(std::ranges::unique(each).begin(), each.end());
    std::array<u16, COLORS> colors = {};
    _choose(each.data(), each.data() + each.size(), colors);
    std::array<s32, 0x10000> known;
    known.fill(-1);
    std::vector<u16> words(WIDTH / PER_WORD * ROWS);
    for (size_t i = 0; i != pixels.size(); i++) {
        s32& number = known[pixels[i]];
        number = number < 0 ? _nearest(colors, pixels[i]) : number;
        words[i / PER_WORD] |= static_cast<u16>(number << i % PER_WORD * 8);
    }
    for (u16& color : colors) {
        color = std::max<u16>(color, 1); // 0 would let the room shine through
    }
    return {bytesOf(std::span<const u16>(colors)), bytesOf(words)};
}

std::vector<u16> _words(const std::vector<u8>& bytes) {
    std::vector<u16> words(bytes.size() / sizeof(u16));
    std::memcpy(words.data(), bytes.data(), bytes.size());
    return words;
}

void _addPanorama(DiscBuilder& discs) {
    constexpr DiscPlace SQUARE_FILE = {.archive = 1, .folder = 101, .file = 0};
    const RoomPlan& room = _square();
    const PictureBytes picture =
        keptPictures("meridane_square_panorama", std::to_string(roomScene(room).fingerprint()), _paint);
    discs.addChunk(SQUARE_FILE, paletteChunk(0, 255, COLORS, 1, _words(picture[0])));
    discs.addChunk(SQUARE_FILE, imageChunk(448, 256, WIDTH / 2, 256, _words(picture[1])));
}
const DiscContent _gPanorama(_addPanorama);

/// The windows mirror her once the panorama is over.
const SharedPlace _gMirrored({STAGE_MERIDANE, area::MeridaneSquare, {448, 256, 320, 256}});

} // namespace
