// The boss chamber's platform: two halves of a steel disc, each with its straight edge at the place of the
// figure, and the ways on which they slide together.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/tables/array_content.h"

#include <cmath>
#include <numbers>

namespace {

constexpr u32 DECK = metal(112, 118, 126), RIM = metal(70, 74, 82), EDGE = metal(176, 146, 52),
              BOLT = metal(150, 156, 164);
constexpr float RADIUS = 2600, THICK = 220;
constexpr s32 PIECES = 8;

Point _onRing(float radius, s32 piece, float y) {
    const float angle = static_cast<float>(piece) * std::numbers::pi_v<float> / PIECES;
    return {radius * std::cos(angle), y, radius * std::sin(angle)};
}

/// `isToothed` alternates: the teeth of one half fit between those of the other.
Figure _half(bool isToothed) {
    constexpr float INNER = 1250, TOOTH = 160;
    std::vector<Solid> solids;
    for (s32 tooth = 0; tooth != 12; tooth++) {
        if ((tooth % 2 == 0) == isToothed) {
            const float x = -RADIUS + 260 + 430 * static_cast<float>(tooth);
            if (std::abs(x) < RADIUS - 200) {
                solids.push_back(box({x, THICK / 2, -TOOTH / 2}, {190, THICK / 2, TOOTH / 2}, EDGE));
            }
        }
    }
    for (s32 piece = 0; piece != PIECES; piece++) {
        const auto plate = [piece](float from, float to, float y, u32 color) {
            return sheet(_onRing(to, piece + 1, y), _onRing(to, piece, y), _onRing(from, piece + 1, y),
                         _onRing(from, piece, y), color);
        };
        const Point middle = _onRing(RADIUS - 240, piece, 0);
        solids.push_back(box({middle.x, -24, middle.z + 60}, {46, 24, 46}, BOLT));
        solids.push_back(plate(RADIUS - 90, RADIUS, -30, RIM));
        solids.push_back(plate(INNER, RADIUS, 0, piece % 2 ? DECK : shaded(DECK, 88)));
        solids.push_back(plate(0, INNER, 0, shaded(DECK, 104)));
        solids.push_back(sheet(_onRing(RADIUS, piece + 1, -30), _onRing(RADIUS, piece, -30),
                               _onRing(RADIUS, piece + 1, THICK), _onRing(RADIUS, piece, THICK), RIM));
    }
    solids.push_back(sheet({-RADIUS, 0, 0}, {RADIUS, 0, 0}, {-RADIUS, THICK, 0}, {RADIUS, THICK, 0}, RIM));
    return {{0, {}, joined(solids)}};
}

const FigureContent _gHalves[] = {
    {"actor_503500_model_14DA0", [] { return _half(true); }},
    {"actor_503500_model_15820", [] { return _half(false); }},
};

// --- Their ways

constexpr s32 FRAMES = 360;

/// Out of the wall to the chamber's middle, where they meet with a jolt.
template <s16 FROM_X, s16 FROM_Z> std::vector<u8> _way() {
    constexpr float MIDDLE_X = 7960, MIDDLE_Z = 7040, STARTS = 50;
    std::vector<s16> places;
    for (s32 frame = 0; frame != FRAMES; frame++) {
        // Faster and faster, then evenly
        const float time = static_cast<float>(frame), whole = FRAMES - 1 - STARTS / 2;
        const float way = (time < STARTS ? time * time / (2 * STARTS) : time - STARTS / 2) / whole;
        places.push_back(static_cast<s16>(std::lround(FROM_X + (MIDDLE_X - FROM_X) * way)));
        places.push_back(static_cast<s16>(std::lround(FROM_Z + (MIDDLE_Z - FROM_Z) * way)));
    }
    return bytesOf(places);
}

const ArrayContent _gWays[] = {
    {"actor_503500_motion_15F70", _way<3350, 11650>},
    {"actor_503500_motion_16510", _way<12570, 2430>},
};

} // namespace
