// The power plants' generators: a casing of steel round something that has grown in it. It has burst the
// front, and its heart glows there between four ribs that open and close with its beat.
#include "discmake/content/figures/kit/figure_kit.h"

#include <cmath>

namespace {

enum GeneratorPart : u32 {
    CASING = 1,
    HEART,
    UPPER_RIGHT,
    UPPER_LEFT,
    LOWER_RIGHT,
    LOWER_LEFT,
    HOSES,
    CHIMNEYS,
    TAIL
};

constexpr u32 FLESH = hide(178, 66, 58), DARK_FLESH = hide(112, 40, 44), BONE = chitin(206, 190, 156),
              IRON = metal(84, 86, 92), BRASS = metal(176, 130, 62), RUBBER = chitin(40, 38, 44),
              EMBER = color(255, 112, 40), GLOW = color(255, 206, 112);

struct Kind {
    float heartAbove, heartAhead; // from the floor, and from the middle
    u32 casing;
};

constexpr float MIDDLE = 1000; // of its casing, above the floor

/// What has pushed its way out, `y` below the casing's middle: flesh between bent plates, and sinews that
/// hold on to the steel.
Solid _growth(float y) {
    std::vector<Solid> parts;
    for (s32 i = 0; i != 10; i++) {
        const float turn = radians(36.0f * static_cast<float>(i) + 18), x = std::cos(turn),
                    up = std::sin(turn);
        const bool isPlate = i % 2 == 0;
        const Point rim = {700 * x, y - 500 * up, 800};
        parts.push_back(isPlate
                            ? limb(rim, {980 * x, y - 720 * up, 1180}, 170, 20, IRON, 3)
                            : limb(rim, {1060 * x, y - 880 * up, 880 - 420 * std::abs(x)}, 130, 34, FLESH));
    }
    parts.push_back(ball({0, y, 640}, {880, 600, 420}, DARK_FLESH, 10));
    return joined(parts);
}

/// A block with cut corners between two collars, and cooling ribs on its sides.
Solid _casing(const Kind& kind) {
    std::vector<Solid> parts = {_growth(MIDDLE - kind.heartAbove)};
    for (const float side : {-1.0f, 1.0f}) {
        for (const float z : {-560.0f, -190.0f, 180.0f}) {
            parts.push_back(box({1130 * side, -60, z}, {110, 760, 60}, IRON));
        }
    }
    parts.push_back(tube({{{0, 1000, 0}, 1220, 1040},
                          {{0, 760, 0}, 1220, 1040, kind.casing},
                          {{0, 700, 0}, 1080, 920},
                          {{0, -900, 0}, 1080, 920, IRON},
                          {{0, -960, 0}, 1180, 1000},
                          {{0, -1120, 0}, 1180, 1000}},
                         IRON, {.sides = 8}));
    return joined(parts);
}

/// It begins deep in the flesh, and curves round the heart.
Solid _rib(float side, float up) {
    const Point root = {-40 * side, 30 * up, -260}, knuckle = {130 * side, -100 * up, 90},
                bend = {230 * side, -180 * up, 380}, beyond = {70 * side, -160 * up, 640},
                tip = {-230 * side, -50 * up, 800};
    return joined({limb(beyond, tip, 62, 10, BONE), limb(bend, beyond, 88, 66, BONE),
                   limb(knuckle, bend, 112, 90, BONE), limb(root, knuckle, 190, 130, FLESH)});
}

/// Brightest in front, where it is thinnest. Its veins glow, too.
Solid _heart(float back) {
    const auto layer = [](float z, Point half, u32 color) { // round as one sees it from the front
        return moved(turned(ball({}, {half.x, half.z, half.y}, color, 10), {90, 0, 0}), {0, -10, z});
    };
    std::vector<Solid> parts = {layer(262, {180, 170, 226}, GLOW), layer(132, {320, 300, 326}, EMBER)};
    for (s32 i = 0; i != 7; i++) {
        const float turn = radians(51.4f * static_cast<float>(i) + 12), x = std::cos(turn),
                    y = std::sin(turn);
        parts.push_back(limb({290 * x, 270 * y, 290}, {432 * x, 402 * y, 40}, 44, 18, EMBER, 4));
    }
    parts.push_back(layer(0, {430, 400, 420}, FLESH));
    parts.push_back(limb({}, {0, 0, back}, 330, 420, DARK_FLESH, 7));
    return joined(parts);
}

Figure _generator(const Kind& kind) {
    constexpr float ASIDE = 560, APART = 330;
    const float y = MIDDLE - kind.heartAbove, z = kind.heartAhead - 420;
    const Point heart = {0, y, z};
    const auto ribAt = [&](float side, float up) { return Point{ASIDE * side, y - APART * up, z - 160}; };
    // From its top into the floor
    std::vector<Solid> hoses;
    for (const float side : {-1.0f, 1.0f}) {
        for (const float back : {0.0f, 420.0f}) {
            const Point bend = {1380 * side, -880, 260 - back};
            hoses.push_back(limb({760 * side, -1180, 200 - back}, bend, 110, 110, RUBBER));
            hoses.push_back(limb(bend, {1460 * side, 980, 380 - back}, 110, 130, RUBBER));
        }
    }
    std::vector<Solid> chimneys;
    for (const float x : {-460.0f, 0.0f, 460.0f}) {
        chimneys.push_back(
            tube({{{x, 0, 0}, 150, 150}, {{x, -520, 0}, 130, 130, DARK_FLESH}, {{x, -640, 0}, 170, 170}},
                 BRASS, {.sides = 7}));
    }
    return {
        {0, {}},
        {0, {0, -MIDDLE, 0}, _casing(kind)},
        {1, heart, _heart(200 - z)},
        {1, ribAt(1, 1), _rib(1, 1)},
        {1, ribAt(-1, 1), _rib(-1, 1)},
        {1, ribAt(1, -1), _rib(1, -1)},
        {1, ribAt(-1, -1), _rib(-1, -1)},
        {1, {}, joined(hoses)},
        {1, {0, -1120, -100}, joined(chimneys)},
        {1, {0, 300, -900}, limb({}, {0, 640, -420}, 260, 150, RUBBER)},
    };
}
constexpr Kind BETA = {.heartAbove = 620, .heartAhead = 1350, .casing = metal(92, 112, 132)},
               PROTO = {.heartAbove = 1000, .heartAhead = 1500, .casing = metal(104, 110, 92)};
const FigureContent _gBeta("_gVerdancePowerPlant2BetaGeneratorBody", [] { return _generator(BETA); });
const FigureContent _gProto("_gVerdancePowerPlant1ProtoGeneratorBody", [] { return _generator(PROTO); });

// --- Its clips. Degrees

KeyPose _beats(float frames, float opens, float heart = 0, float chimneys = 0) {
    return {frames,
            {{HEART, {heart, 0, 0}},
             {UPPER_RIGHT, {opens / 2, opens, 0}},
             {UPPER_LEFT, {opens / 2, -opens, 0}},
             {LOWER_RIGHT, {-opens / 2, opens, 0}},
             {LOWER_LEFT, {-opens / 2, -opens, 0}},
             {CHIMNEYS, {chimneys, 0, -chimneys}}}};
}

RecordArrays _idle(const Figure& figure) {
    return keyClip(figure, {_beats(16, 0), _beats(7, 16, 3, 4), _beats(7, 4), _beats(7, 12, 2, 3)},
                   CLIP_LOOPS, false);
}
RecordArrays _hit(const Figure& figure) {
    return keyClip(figure,
                   {_beats(0, 0), _beats(4, -24, -10, 5), _beats(6, 26, 8, -4), _beats(8, -12, -4, 2),
                    _beats(10, 10), _beats(12, 0)},
                   CLIP_HOLDS, false);
}
/// Its ribs fall open, and its heart hangs down.
RecordArrays _die(const Figure& figure) {
    return keyClip(figure,
                   {_beats(0, 0), _beats(6, -26, -12, 5), _beats(14, 44, 10, -6), _beats(30, 62, 16, -9)},
                   CLIP_HOLDS, false);
}

const ClipContent _gClips[] = {
    {"_gVerdancePowerPlant2GeneratorIdleClip", [] { return _idle(_generator(BETA)); }},
    {"_gVerdancePowerPlant2GeneratorHitClip", [] { return _hit(_generator(BETA)); }},
    {"_gVerdancePowerPlant2GeneratorDeathClip", [] { return _die(_generator(BETA)); }},
    {"_gVerdancePowerPlant1GeneratorIdleClip", [] { return _idle(_generator(PROTO)); }},
    {"_gVerdancePowerPlant1GeneratorHitClip", [] { return _hit(_generator(PROTO)); }},
    {"_gVerdancePowerPlant1GeneratorDeathClip", [] { return _die(_generator(PROTO)); }},
};

} // namespace
