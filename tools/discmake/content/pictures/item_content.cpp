// The files of the items: a picture on dark felt, which the game shows when one is taken or chosen, and a
// text.
#include "discmake/content/all_cores.h"
#include "discmake/content/content.h"
#include "discmake/content/kept.h"
#include "discmake/content/pictures/item_looks.h"
#include "discmake/content/pictures/painted_scene.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/texts/item_pages.h"
#include "gameplay/items/item_ids.h"
#include "relief_code.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <numeric>
#include <span>
#include <string>

namespace {

constexpr s32 WIDTH = 128, HEIGHT = 96;
constexpr u16 PALETTE_LINE = 253;
constexpr s32 CHANNEL_SHIFTS[] = {0, 5, 10};

s32 _channel(u16 color, s32 shift) {
    return color >> shift & 31;
}

/// The photograph's middle at half its size.
std::vector<u16> _reduced(const std::vector<u16>& photograph) {
    std::vector<u16> picture;
    for (s32 y = 0; y != HEIGHT; y++) {
        for (s32 x = 0; x != WIDTH; x++) {
            // A photograph is 320 pixels wide, and 256 by 192 of them are used, from column 32 and
            // row 24. Each channel is averaged by itself over two by two pixels, so that no carry
            // gets into the next one: 10, 11, 11 and 12 give (44 + 2) / 4 = 11.
            const u16* const at = &photograph[static_cast<size_t>((y * 2 + 24) * 320 + x * 2 + 32)];
            s32 color = 0;
            for (const s32 shift : CHANNEL_SHIFTS) {
                const s32 sum = _channel(at[0], shift) + _channel(at[1], shift) + _channel(at[320], shift) +
                                _channel(at[321], shift);
                color |= (sum + 2) / 4 << shift;
            }
            picture.push_back(static_cast<u16>(color));
        }
    }
    return picture;
}

// --- Few colours: those that fill the most of colour space are split, again and again

using Pixels = std::span<u32>; // by number

struct Spread {
    s32 width = -1, shift = 0;
};
// Finds the channel that varies most, and by how much. As the width starts at -1, pixels of a
// single colour still give a result, with width 0. On a tie the lower channel stays. There must be
// at least one pixel.
Spread _widest(const std::vector<u16>& picture, Pixels pixels) {
    Spread widest;
    for (const s32 shift : CHANNEL_SHIFTS) {
        const auto level = [&](u32 pixel) { return _channel(picture[pixel], shift); };
        const auto [low, high] = std::ranges::minmax(pixels, {}, level);
        if (level(high) - level(low) > widest.width) {
            widest = {level(high) - level(low), shift};
        }
    }
    return widest;
}

// Rounds to the nearest level: 3, 4 and 4 give (11 + 1) / 3 = 4. An empty group would divide by 0.
u16 _average(const std::vector<u16>& picture, Pixels pixels) {
    s32 color = 0;
    for (const s32 shift : CHANNEL_SHIFTS) {
        s32 sum = 0;
        for (const u32 pixel : pixels) {
            sum += _channel(picture[pixel], shift);
        }
        const s32 count = static_cast<s32>(pixels.size());
        color |= (sum + count / 2) / count << shift;
    }
    return static_cast<u16>(std::max(color, 1)); // 0 would not be drawn
}

// The pixels are a part of the caller's `order`, not a copy, so that vector has to outlive the
// groups and keep its size. The spread is stored so that a split has to measure only the two new
// halves.
struct Group {
    Pixels pixels;
    Spread spread;
};
// Begins with all pixels in one group and halves the one with the widest channel until there are
// `count`. The numbers in `order` are rearranged in place, so that each group stays one unbroken
// stretch of it.
std::vector<Group> _groups(const std::vector<u16>& picture, std::vector<u32>& order, size_t count) {
    std::vector<Group> groups = {{order, _widest(picture, order)}};
    while (groups.size() < count) {
        Group& widest =
            *std::ranges::max_element(groups, {}, [](const Group& group) { return group.spread.width; });
        const auto [width, shift] = widest.spread;
        // Every group has a single colour by now, so there may be fewer than `count`.
        if (width == 0) {
            break;
        }
        // The split is by number of pixels, not by level: levels 1, 1, 1 and 9 become 1, 1 and 1,
        // 9. A width above 0 means at least two pixels, so neither half is empty.
        const size_t half = widest.pixels.size() / 2;
        std::ranges::nth_element(widest.pixels, widest.pixels.begin() + static_cast<std::ptrdiff_t>(half), {},
                                 [&picture, by = shift](u32 pixel) { return _channel(picture[pixel], by); });
        const Pixels upper = widest.pixels.subspan(half);
        const Pixels lower = widest.pixels.first(half);
        // Has to come before push_back, which may move the groups and leave this reference
        // dangling.
        widest = {lower, _widest(picture, lower)};
        groups.push_back({upper, _widest(picture, upper)});
    }
    return groups;
}

constexpr size_t COLORS_MAX = 256;

struct ItemPicture {
    std::vector<u16> words = std::vector<u16>(WIDTH * HEIGHT / 2); // two pixels each
    std::array<u16, COLORS_MAX> colors = {};
};
// `count` may be COLORS_MAX at most, for the size of the palette and because a pixel's number has
// one byte. Colours without a group stay 0.
ItemPicture _reduceColors(const std::vector<u16>& picture, size_t count) {
    std::vector<u32> order(picture.size());
    std::iota(order.begin(), order.end(), 0u);
    ItemPicture reduced;
    size_t number = 0;
    for (const Group& group : _groups(picture, order, count)) {
        reduced.colors[number] = _average(picture, group.pixels);
        for (const u32 pixel : group.pixels) {
            u16& word = reduced.words[pixel / 2];
            // Each pixel is in just one group and the words begin at 0, so OR is enough. Even
            // pixels take the low byte.
            word = static_cast<u16>(word | number << pixel % 2 * 8);
        }
        number++;
    }
    return reduced;
}

// --- Files

/// Category 2 of the common archive: hundreds for each kind, and the item's number within it.
s32 _fileOf(s32 itemId) {
    // The first consumable gets 20401 and the first weapon 20101, but the first key item 20200.
    // Other items below the key items add their whole id to 20300.
    return itemIsConsumable(itemId)       ? 20401 + itemId - ITEM_FIRST_CONSUMABLE
           : itemIsWeapon(itemId)         ? 20101 + itemId - ITEM_FIRST_WEAPON
           : itemIsArmor(itemId)          ? 20501 + itemId - ITEM_FIRST_ARMOR
           : itemId < ITEM_FIRST_KEY_ITEM ? 20300 + itemId
                                          : 20200 + itemId - ITEM_FIRST_KEY_ITEM;
}

/// The data of its image and of its palette.
KeptParts _packed(const ItemPicture& picture) {
    // Only the data is kept, without the chunks' types, so _addFile relies on this order: image,
    // then palette.
    return {imageChunk(960, 0, WIDTH / 2, HEIGHT, picture.words).data,
            paletteChunk(0, PALETTE_LINE, COLORS_MAX, 1, picture.colors).data};
}

void _addFile(DiscBuilder& discs, s32 file, const KeptParts& picture, s32 itemId) {
    const DiscPlace place = {.archive = 0, .file = file};
    discs.addChunk(place, {ChunkType::IMAGE, picture[0]});
    discs.addChunk(place, {ChunkType::PALETTE, picture[1]});
    const std::string text = itemPageText(itemId);
    discs.addChunk(place, {.type = ChunkType::TEXT, .data = {text.begin(), text.end()}});
}

void _addItems(DiscBuilder& discs) {
    constexpr size_t COLORS = 96;
    struct File {
        s32 number, itemId;
        Relief relief;
        KeptParts picture = {};
    };
    std::vector<File> files = {{20100, INVENTORY_ITEM_NONE, optionsRelief(WIDTH, HEIGHT)}};
// The blue key is left out because _addBlueKey makes its file from a photograph.
#define ITEM(id, constant, name)                                                                             \
    if (id != INVENTORY_COLLECTION_ID_BLUE_KEY) {                                                            \
        files.push_back({_fileOf(id), id, itemRelief(id, WIDTH, HEIGHT)});                                   \
    }
#include "gameplay/items/items.def"
#undef ITEM
    for (s32 power = INVENTORY_ITEM_PYROKINESIS_1; power <= INVENTORY_ITEM_ENERGYBALL_3; power++) {
        files.push_back(
            {20701 + power - INVENTORY_ITEM_PYROKINESIS_1, power, powerAreaRelief(power, WIDTH, HEIGHT)});
    }
    // Each call changes only its own element and the list no longer grows, so the cores don't
    // disturb one another. The files are added afterwards, one by one, in an order that doesn't
    // depend on which picture is ready first.
    onAllCores(files.size(), [&files](size_t i) {
        File& file = files[i];
        const std::string key = RELIEF_CODE + (' ' + std::to_string(file.relief.fingerprint()));
        file.picture = kept("item_" + std::to_string(file.number), key,
                            [&file] { return _packed(_reduceColors(file.relief.paint(), COLORS)); });
    });
    for (const File& file : files) {
        _addFile(discs, file.number, file.picture, file.itemId);
    }
}
const DiscContent _gItems(_addItems);

// --- Still lifes. What lies on the felt is a few units thick.

using Things = std::vector<SceneSolid>;

/// A bent wire, as round as the beads it is made of.
void _addRing(Things& things, Point middle, float radius, float thick, const Finish& finish) {
    // The beads are about a third of `thick`, their radius, apart: a ring of radius 26 and thick 7
    // gets 70. It lies flat, with all beads at the same y.
    const s32 beads = static_cast<s32>(radius * 2 * std::numbers::pi_v<float> / thick * 3);
    for (s32 i = 0; i != beads; i++) {
        const float angle = static_cast<float>(i) * 2 * std::numbers::pi_v<float> / static_cast<float>(beads);
        things.push_back(
            {.form = SceneForm::BALL,
             .middle = {middle.x + radius * std::sin(angle), middle.y, middle.z + radius * std::cos(angle)},
             .half = {thick, thick, thick},
             .finish = finish});
    }
}

void _addRod(Things& things, Point from, Point to, float thick, const Finish& finish) {
    // Steps of about a quarter of `thick`, with a bead at both ends: 6 units at thick 10 give 2
    // steps and three beads. The ends have to be at least one such step apart, or `beads` is 0 and
    // the place of the bead becomes 0 / 0.
    const s32 beads = static_cast<s32>(length(to - from) / thick * 4);
    for (s32 i = 0; i <= beads; i++) {
        things.push_back({.form = SceneForm::BALL,
                          .middle = between(from, to, static_cast<float>(i) / static_cast<float>(beads)),
                          .half = {thick, thick, thick},
                          .finish = finish});
    }
}

/// As large as a room, since light is computed for places a hand's breadth apart.
std::vector<u16> _photograph(Things things) {
    constexpr float SCALE = 12;
    constexpr Finish FELT = {.color = color(58, 70, 64), .size = 900};
    // Only the things are scaled. The felt and the window are already in the larger units, as are
    // lamps and camera, so those two have to be added after this loop.
    for (SceneSolid& thing : things) {
        thing.middle = thing.middle * SCALE;
        thing.half = thing.half * SCALE;
    }
    // Up is negative y: the top of the felt is at 0, and what lies on it has a y below that.
    things.push_back({.middle = {0, 100, 0}, .half = {9000, 100, 9000}, .finish = FELT});
    // What shines on metal: a window, behind the camera.
    things.push_back({.middle = {-1500, -7500, 4200},
                      .half = {2600, 60, 1300},
                      .finish = {.pattern = Pattern::GLOW, .color = color(255, 250, 235)}});
    const std::vector<SceneLamp> lamps = {{.at = {-2600, -4200, 2000},
                                           .light = {2.1f, 1.95f, 1.7f},
                                           .inner = 3600,
                                           .outer = 9000,
                                           .radius = 400},
                                          {.at = {3400, -2600, -1200},
                                           .light = {0.6f, 0.75f, 1.0f},
                                           .inner = 2400,
                                           .outer = 8000,
                                           .radius = 600}};
    const ViewCamera camera =
        roomCamera({.number = 1, .from = {0, -3900, -2500}, .at = {-80, 0, -250}, .zoom = 390});
    return _reduced(Scene(std::move(things), lamps, {0.12f, 0.13f, 0.16f})
                        .photograph({camera.transform, static_cast<s32>(camera.screenDistance)}));
}

void _addBlueKey(DiscBuilder& discs) {
    constexpr Finish BLUE = {.color = color(44, 96, 232), .gloss = 0.4f};
    constexpr Finish CARD = {.color = color(226, 214, 172)}, BAND = {.color = color(40, 80, 190)};
    constexpr Finish STEEL = {.color = color(170, 172, 176), .gloss = 0.4f};
    Things things;
    _addRing(things, {-66, -8, 0}, 26, 7, BLUE);
    _addRod(things, {-40, -8, 0}, {84, -8, 0}, 7, BLUE);
    _addRod(things, {-30, -8, 0}, {-24, -8, 0}, 10, BLUE);
    things.push_back({.middle = {74, -8, -18}, .half = {6, 5, 16}, .finish = BLUE});
    things.push_back({.middle = {54, -8, -14}, .half = {6, 5, 12}, .finish = BLUE});
    _addRing(things, {-94, -12, -14}, 17, 2, STEEL);
    things.push_back({.middle = {-66, -3, -62}, .half = {38, 2, 20}, .yaw = 0.35f, .finish = CARD});
    // Turned like the card and half sunk into it, so that it shows as a stripe: the card's top is
    // at -5, the band's at -6.
    things.push_back({.middle = {-66, -5, -62}, .half = {38, 1, 4}, .yaw = 0.35f, .finish = BAND});
    constexpr s32 ITEM = INVENTORY_COLLECTION_ID_BLUE_KEY;
    // The photograph may use all 256 colours, where the reliefs get 96.
    _addFile(discs, _fileOf(ITEM), _packed(_reduceColors(_photograph(std::move(things)), COLORS_MAX)), ITEM);
}
const DiscContent _gBlueKey(_addBlueKey);

} // namespace
