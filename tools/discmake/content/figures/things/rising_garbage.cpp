// What heaves up out of the dumping hole: a ridge of crushed scrap, as long as a lorry, in eleven lumps.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/tables/array_content.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr u32 DIRT = hide(66, 56, 44), RUST = metal(104, 58, 38), IRON = metal(66, 66, 68),
              TIN = metal(126, 124, 114), PAINT = metal(58, 84, 82), SACK = cloth(46, 48, 56);

/// A lump with two plates and two rods that stick out of it, and a sack between them. `turn` makes each
/// another one.
Solid _lump(Point half, float turn) {
    constexpr u32 PLATES[] = {TIN, PAINT, RUST, IRON};
    std::vector<Solid> scrap;
    for (s32 i = 0; i != 2; i++) {
        const float angle = turn + static_cast<float>(i) * 2.6f;
        const Point at = {std::cos(angle) * half.x * 0.66f, -half.y * 0.7f, std::sin(angle) * half.z * 0.7f};
        const Solid plate = box({}, {half.x * 0.5f, 34, half.z * 0.46f}, PLATES[static_cast<s32>(angle) & 3]);
        scrap.push_back(moved(turned(plate, {std::cos(angle) * 50, turn * 40, std::sin(angle) * 40}), at));
        scrap.push_back(limb(at, {at.x * 1.5f, at.y - half.y * 0.7f, at.z * 1.2f}, 34, 24, IRON, 3));
    }
    const Point sack = {std::cos(turn + 4) * half.x * 0.6f, -half.y * 0.68f,
                        std::sin(turn + 4) * half.z * 0.6f};
    scrap.push_back(ball(sack, {half.x * 0.34f, half.y * 0.36f, half.z * 0.3f}, SACK, 5));
    scrap.push_back(ball({}, half, DIRT, 7));
    return joined(scrap);
}

/// It reaches 2600 to either side along z. Part 7 is the rim that it lifts.
Figure _thing() {
    return {
        {0, {}},
        {0, {0, -900, 0}, _lump({1150, 1000, 900}, 0.3f)},
        {1, {60, 120, 950}, _lump({1050, 820, 620}, 1.1f)},
        {1, {-60, 60, -950}, _lump({1080, 900, 640}, 2.3f)},
        {2, {-40, 160, 720}, _lump({860, 640, 520}, 3.4f)},
        {4, {50, 160, 560}, _lump({640, 480, 420}, 4.2f)},
        {5, {0, 140, 420}, _lump({420, 320, 340}, 5.5f)},
        {1, {0, 700, 0}, _lump({1600, 300, 1500}, 0.9f)},
        {3, {40, 140, -740}, _lump({900, 700, 540}, 1.9f)},
        {8, {-40, 180, -580}, _lump({660, 500, 440}, 2.9f)},
        {9, {0, 160, -440}, _lump({420, 330, 350}, 4.9f)},
    };
}
const FigureContent _gThing("actor_341700_model_13558", _thing);

/// From its middle outwards, more and more: numbers 1 to 13 lie on it, the first at its front end.
std::vector<u8> _throws() {
    constexpr s32 FRAMES = 150, EACH = 3, MIDDLE = 7, REACH = 6;
    std::vector<u8> rows(FRAMES * 4);
    for (s32 frame = 0; frame < FRAMES; frame += EACH) {
        const s32 away = std::min(REACH, frame / EACH / 3 + frame / EACH % 2);
        u8* const row = &rows[static_cast<size_t>(frame) * 4];
        row[0] = static_cast<u8>(MIDDLE - away);
        row[1] = static_cast<u8>(away ? MIDDLE + away : 0);
    }
    return rows;
}
const ArrayContent _gThrows("actor_341700_motion_142DC", _throws);

} // namespace
