// Caterpillar and maggot: eight segments in a row, head in front, as long as a man's leg.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

// 1 is its middle; three parts lead on to the head, and three to the end that spins.
enum CaterpillarPart : u32 { ROOT, TRUNK, CHEST, NECK, HEAD, BELLY, RUMP, TAIL };

constexpr u32 SKIN = hide(190, 176, 124), BAND = hide(112, 84, 60), SPOT = flesh(206, 118, 74),
              JAW = chitin(72, 46, 36), EYE = color(226, 60, 40);

/// A ring of skin with a band behind it, bristles, and short feet below.
Solid _segment(float size) {
    Solid solid = tube({{{0, 8, -92}, 0, 0},
                        {{0, 6, -84}, 78 * size, 70 * size, BAND},
                        {{0, 0, -50}, 104 * size, 94 * size},
                        {{0, 0, 20}, 110 * size, 100 * size},
                        {{0, 6, 76}, 80 * size, 72 * size},
                        {{0, 8, 84}, 0, 0}},
                       SKIN, {.sides = 10, .front = SPOT});
    for (const float side : {-1.0f, 1.0f}) {
        solid = joined(
            {limb({54 * side * size, 60 * size, 0}, {70 * side * size, 118 * size, 6}, 26, 16, SPOT, 5),
             limb({50 * side * size, -70 * size, -10}, {74 * side * size, -166 * size, -40}, 9, 0, JAW, 4),
             solid});
    }
    return solid;
}
Solid _head() {
    Solid head = ball({0, 4, 40}, {88, 80, 82}, BAND, 10);
    for (const float side : {-1.0f, 1.0f}) {
        head = joined({ball({44 * side, -26, 104}, {17, 17, 13}, EYE, 6),
                       limb({46 * side, 34, 96}, {14 * side, 52, 176}, 22, 0, JAW, 5), head});
    }
    return head;
}

Figure _caterpillar() {
    return {
        {ROOT, {}},
        {ROOT, {0, -118, 0}, _segment(1)},
        {TRUNK, {0, 0, 130}, _segment(1)},
        {CHEST, {0, 4, 126}, _segment(0.92f)},
        {NECK, {0, 2, 106}, _head()},
        {TRUNK, {0, 0, -130}, _segment(1)},
        {BELLY, {0, 4, -126}, _segment(0.92f)},
        {RUMP, {0, 10, -114}, joined({_segment(0.76f), limb({0, 0, -70}, {0, -20, -130}, 40, 8, SPOT, 6)})},
    };
}

const FigureContent _gBody("_gCrawlerBody", _caterpillar);
const FigureContent _gHusk("_gCrawlerHusk", [] {
    const Solid dry = tube({{{0, 20, -210}, 30, 20},
                            {{0, 0, -120}, 96, 60},
                            {{10, 10, 0}, 74, 44, BAND},
                            {{0, -10, 110}, 98, 64},
                            {{0, 20, 200}, 40, 20}},
                           hide(126, 104, 72), {.sides = 8, .isCapped = false});
    return Figure{{0, {}, dry}};
});

// --- Clips. The game counts their frames: the comments tell which ones matter.

/// `front` and `rear` lift its halves, `curl` bends it to the side, and with `sit` it sits up; the head keeps
/// looking ahead.
struct Pose {
    float frames;
    float front = 0, rear = 0, curl = 0, roll = 0;
    float up = 0, ahead = 0; // units
    float nod = 0, sit = 0;
};
std::vector<KeyPose> _keys(const std::vector<Pose>& poses, float pitch = 0) {
    std::vector<KeyPose> keys;
    for (const Pose& pose : poses) {
        keys.push_back({pose.frames,
                        {{TRUNK, {pitch + pose.sit, 0, pose.roll}},
                         {CHEST, {pose.front, pose.curl, 0}},
                         {NECK, {pose.front / 2, pose.curl, 0}},
                         {HEAD, {pose.nod - pose.sit - pose.front * 1.5f, pose.curl, 0}},
                         {BELLY, {-pose.sit - pose.rear, -pose.curl, 0}},
                         {RUMP, {pose.rear / 2, -pose.curl, 0}},
                         {TAIL, {pose.rear / 2, -pose.curl, 0}}},
                        {0, -pose.up, pose.ahead}});
    }
    return keys;
}
RecordArrays _clip(const std::vector<Pose>& poses, ClipEnd end = CLIP_HOLDS) {
    return keyClip(_caterpillar(), _keys(poses), end);
}
/// On its thread, head down: the end that spins is 850 units over its place.
RecordArrays _hanging(const std::vector<Pose>& poses, ClipEnd end) {
    return keyClip(_caterpillar(), _keys(poses, -90), end, false);
}
constexpr float HANGS = 300; // its middle, higher than on the floor

/// In an arc between two of its frames.
RecordArrays _leaps(const std::vector<Pose>& poses, u32 from, u32 to, float height) {
    std::vector<Posture> frames = keyPostures(_caterpillar(), _keys(poses), CLIP_HOLDS);
    for (u32 frame = from; frame <= to; frame++) {
        const float share = static_cast<float>(frame - from) / static_cast<float>(to - from);
        frames[frame].body.y -= height * 4 * share * (1 - share);
    }
    return bakedClip(_caterpillar(), frames, CLIP_HOLDS);
}

const ClipContent _gClips[] = {
    {"_gCrawlerIdleClip",
     [] {
         return _clip({{14, 8, 0, 4}, {12, 14, 0, -5, 0, 0, 0, 6}, {14, 6, 0, 0, 0, 0, 0, -6}}, CLIP_LOOPS);
     }},
    // A round of 30 frames, as the game counts it.
    {"_gCrawlerCrawlClip",
     [] {
         return _clip({{8, 14, 4}, {7, -10, -26}, {8, -16, -38, 0, 0, 20}, {7, 4, -14}}, CLIP_LOOPS);
     }},
    // It begins after 8 frames of blending, as the next one does: it sprays from frame 35 to 41, and goes on
    // in 60.
    {"_gCrawlerSprayClip",
     [] {
         return _clip({{0},
                       {16, 18, 0, 0, 0, 0, -30, 0, 40},
                       {12, 26, 0, 0, 0, 0, -60, 16, 52},
                       {5, 16, 0, 0, 0, 0, 0, 0, 52},
                       {9, 16, 0, 3, 0, 0, 0, 0, 52},
                       {20}});
     }},
    // In the air from frame 13 to 30, and done in frame 42.
    {"_gCrawlerPounceClip",
     [] {
         return _leaps({{0},
                        {7, -8, -30, 0, 0, 0, -60},
                        {5, -12, -44, 0, 0, 0, -90},
                        {4, 20, 10, 0, 0, 0, 0, 20},
                        {8, 6, -6, 0, 0, 0, 0, 24},
                        {7, -10, 8},
                        {4, -16, -10},
                        {8}},
                       12, 31, 520);
     }},
    // Until frame 18 the game moves its place ahead, and back all at once: its body bounces off evenly.
    {"_gCrawlerReboundClip",
     [] {
         constexpr float PLACES[] = {0,   250, 500, 750, 760,  730,  700,  645,  590,  510,
                                     430, 130, 33,  -64, -161, -216, -271, -281, -291, -301};
         std::vector<Posture> frames = keyPostures(
             _caterpillar(), _keys({{0}, {2, -30, -20}, {7, 30, 30, 8, 60}, {6, -10}, {5}}), CLIP_HOLDS);
         for (u32 frame = 1; frame != std::size(PLACES); frame++) {
             const float share = static_cast<float>(frame) / (std::size(PLACES) - 1);
             frames[frame].body.z += share * PLACES[std::size(PLACES) - 1] - PLACES[frame];
             frames[frame].body.y -= 240 * 4 * share * (1 - share);
         }
         return bakedClip(_caterpillar(), frames, CLIP_HOLDS);
     }},
    {"_gCrawlerHangClip",
     [] {
         return _hanging({{20, 6, 6, 4, 0, HANGS}, {20, -4, -6, -4, 8, HANGS}, {16, 2, 2, 3, -8, HANGS}},
                         CLIP_LOOPS);
     }},
    {"_gCrawlerDropClip",
     [] {
         return _hanging({{4, 20, 10, 0, 0, HANGS}, {4, -16, -8, 8, 20, HANGS}, {4, 14, 8, -8, -20, HANGS}},
                         CLIP_LOOPS);
     }},
    // It turns over until frame 12, and falls then.
    {"_gCrawlerLandClip",
     [] {
         std::vector<KeyPose> keys = _keys({{0, 0, 0, 0, 0, HANGS}}, -90);
         for (const KeyPose& key : _keys({{12, 20, 20, 0, 0, 120}, {8, 26, 26, 0, 0, 40}})) {
             keys.push_back(key);
         }
         return keyClip(_caterpillar(), keys, CLIP_HOLDS, false);
     }},
    // It goes on in frame 30.
    {"_gCrawlerGetUpClip",
     [] {
         return _clip({{0, 26, 26}, {5, -14, -14}, {8, 10, 0, 14}, {9, 16, 0, -14}, {9}});
     }},
    {"_gCrawlerHurtClip",
     [] {
         return _clip({{0}, {4, 40, 10, 20, 24, 0, -70}, {6, 20, -20, -24, -14, 0, -50}, {12}});
     }},
    {"_gCrawlerDormantClip",
     [] {
         return _clip({{26, -4, 0, 34}, {26, 0, 4, 37}}, CLIP_LOOPS);
     }},
    // It creeps ahead from frame 11 to 60, and goes on in frame 74.
    {"_gCrawlerWakeClip",
     [] {
         return _clip({{0, -4, 0, 34},
                       {11, 4, 0, 20},
                       {12, 24, -20, -8},
                       {12, -8, -30, 8},
                       {12, 20, -10, -6},
                       {12, -6, -26, 4},
                       {17}});
     }},
    {"_gCrawlerStunClip",
     [] {
         return _clip({{6, 10, 10, 24, 84}, {5, -14, -10, 12, 100}, {9, 8, 6, 28, 90}}, CLIP_LOOPS);
     }},
};

} // namespace
