// Oskvar's chains: vertebrae on a cord, which shows where the code draws them apart. It lays each link away
// from the one before, so a link's cord lies behind it, and is as long as the widest gap.
#include "discmake/content/figures/kit/figure_kit.h"

#include <cmath>

namespace {

constexpr u32 LINKS = 8; // behind the root; the last one is the tip
constexpr u32 BONE = chitin(150, 132, 116), SPUR = chitin(196, 180, 156), CORD = hide(134, 58, 62),
              MAW = flesh(176, 44, 52), SHARD = chitin(214, 206, 190);

struct Links {
    float thick;
    float gaps[LINKS - 1]; // in front of each, when the chain is at its longest
    float step;            // from link to link, as it lies stretched out
};
constexpr Links LARGE = {330, {1290, 1200, 1370, 1270, 910, 370, 250}, 520},
                THIN = {170, {820, 1100, 1280, 1340, 1270, 1070, 740}, 520};

/// One is shorter where the links behind it are close.
Solid _vertebra(float thick, float gap, u32 sides) {
    const float half = std::min(thick, gap * 0.4f);
    const Solid bone = tube({{{0, 0, half * 0.9f}, thick * 0.5f, thick * 0.46f},
                             {{0, 0, half * 0.2f}, thick, thick * 0.9f},
                             {{0, 0, -half}, thick * 0.7f, thick * 0.62f}},
                            BONE, {.sides = sides});
    const Solid cord = tube(
        {{{0, 0, -half * 0.6f}, thick * 0.46f, thick * 0.46f}, {{0, 0, -gap}, thick * 0.4f, thick * 0.4f}},
        CORD, {.sides = sides - 1, .isCapped = false});
    // On its back
    const Solid spur =
        limb({0, -thick * 0.7f, half * 0.2f}, {0, -thick * 1.55f, -half * 0.9f}, thick * 0.3f, 0, SPUR, 4);
    return joined({spur, bone, cord});
}

/// What holds it to the torso.
Solid _root(float thick) {
    return joined({ball({}, {thick * 1.3f, thick * 1.3f, thick * 1.1f}, CORD, 7),
                   tube({{{}, thick * 0.6f, thick * 0.6f}, {{0, 0, 400}, thick * 0.45f, thick * 0.45f}}, CORD,
                        {.sides = 6, .isCapped = false})});
}

Figure _chain(const Links& links, float aside, const Solid& tip) {
    Figure figure = {{0, {}, _root(links.thick)}};
    for (u32 link = 1; link <= LINKS; link++) {
        const float thick = links.thick * (1 - 0.05f * static_cast<float>(link));
        figure.push_back({link - 1,
                          {link == 1 ? aside : 0, 0, links.step},
                          link == LINKS ? tip : _vertebra(thick, links.gaps[link - 1], 6)});
    }
    return figure;
}

/// Three jaws around a mouth, out of which the orbs come.
Solid _maw() {
    constexpr float THICK = 300;
    Solid maw =
        joined({ball({0, 0, 520}, {190, 190, 240}, MAW, 8), tube({{{0, 0, -320}, 150, 150},
                                                                  {{0, 0, -40}, THICK * 0.8f, THICK * 0.76f},
                                                                  {{0, 0, 330}, THICK * 1.35f, THICK * 1.3f},
                                                                  {{0, 0, 640}, THICK, THICK, MAW},
                                                                  {{0, 0, 560}, THICK * 0.6f, THICK * 0.6f}},
                                                                 BONE, {.sides = 9, .isCapped = false})});
    for (const float turn : {0.0f, 120.0f, 240.0f}) {
        const Solid jaw = joined({limb({0, -THICK * 1.15f, 380}, {0, -THICK * 1.5f, 860}, 120, 84, SPUR, 5),
                                  limb({0, -THICK * 1.5f, 840}, {0, -THICK * 0.4f, 1420}, 86, 0, SHARD, 5)});
        maw = joined({turned(jaw, {0, 0, turn}), maw});
    }
    return maw;
}
/// A hooked blade.
Solid _blade() {
    return joined(
        {limb({0, 0, 120}, {0, 60, 900}, 120, 0, SHARD, 4),
         limb({0, -70, 60}, {0, -330, -160}, 70, 0, SPUR, 4),
         limb({90, 40, 80}, {250, 150, 330}, 56, 0, SPUR, 4),
         limb({-90, 40, 80}, {-250, 150, 330}, 56, 0, SPUR, 4),
         tube({{{0, 0, -290}, 60, 60}, {{0, 0, -20}, 150, 136}, {{0, 0, 220}, 96, 90}}, BONE, {.sides = 6})});
}

Figure _large() {
    return _chain(LARGE, 0, _maw());
}
/// Two lie side by side where a large one was.
template <s32 ASIDE> Figure _thin() {
    return _chain(THIN, ASIDE, _blade());
}

const FigureContent _gChains[] = {
    {"_gOskvarLargeChainRight", _large},        {"_gOskvarLargeChainLeft", _large},
    {"_gOskvarLungingChainRight1", _thin<160>}, {"_gOskvarLungingChainRight2", _thin<-160>},
    {"_gOskvarLungingChainLeft1", _thin<160>},  {"_gOskvarLungingChainLeft2", _thin<-160>},
};

// --- What is left of him in the end: the tentacle lashes out, and sinks.

constexpr u32 TENTACLE_LINKS = 18;

KeyPose _bent(float frames, float root, float tip, float swing, float phase) {
    KeyPose pose = {frames};
    for (u32 link = 1; link <= TENTACLE_LINKS; link++) {
        const float along = static_cast<float>(link) / TENTACLE_LINKS;
        pose.turns.push_back(
            {link, {root + (tip - root) * along, 0, swing * std::sin(phase + along * 6.3f)}});
    }
    return pose;
}
RecordArrays _tentacleClip(const std::vector<KeyPose>& poses, ClipEnd end) {
    return keyClip(figureNamed("_gOskvarTentacle"), poses, end, false);
}

const ClipContent _gLashes("_gOskvarTentacleMoveClip", [] {
    return _tentacleClip({_bent(0, -2, -14, 3, 0), _bent(10, 1, -10, 5, 1.6f), _bent(8, 5, 6, 4, 3.1f),
                          _bent(5, 6, 13, 3, 4.7f), _bent(20, 5, 11, 4, 6.3f)},
                         CLIP_HOLDS);
});
const ClipContent _gSinks("_gOskvarTentacleCollapseClip", [] {
    return _tentacleClip({_bent(0, 5, 11, 4, 0), _bent(14, 2, 20, 9, 1.6f), _bent(18, 8, 4, 7, 3.1f),
                          _bent(30, 11, 16, 3, 4.7f), _bent(90, 13, 22, 1, 6.3f)},
                         CLIP_HOLDS);
});

} // namespace
