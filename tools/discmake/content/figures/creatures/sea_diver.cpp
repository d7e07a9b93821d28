// The sea diver is the small one's figure, nearly twice as large. In the pool its neck stands up like a
// swan's, rears back before each volley.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

enum SeaDiverPart : u32 {
    TRUNK = 1,
    LOWER_NECK,
    UPPER_NECK,
    JAW = 5,
    TAIL,
    TAIL_END,
    FIN,
    RIGHT_ARM,
    LEFT_ARM = 12,
};

/// Degrees. Its head follows whom it is after: no clip moves it.
struct Pose {
    float frames;
    float lower, upper; // its neck, up
    float sways = 0;    // to its right
    float jaw = 0;
    float rears = 20; // its body, up
};

RecordArrays _clip(const std::vector<Pose>& poses, ClipEnd end) {
    constexpr float SINKS = 110, ARMS = 20;
    std::vector<KeyPose> keys;
    float roll = 1.5f; // the end of a clip is read from its trunk, which never keeps quite still
    for (const Pose& pose : poses) {
        keys.push_back({pose.frames,
                        {{TRUNK, {pose.rears, 0, roll}},
                         {LOWER_NECK, {pose.lower, 0, 0}},
                         {UPPER_NECK, {pose.upper, 0, 0}},
                         {JAW, {-pose.jaw, 0, 0}},
                         {TAIL, {0, pose.sways, 0}},
                         {TAIL_END, {0, pose.sways, 0}},
                         {FIN, {0, pose.sways, 0}},
                         {RIGHT_ARM, {0, ARMS + pose.sways, ARMS}},
                         {LEFT_ARM, {0, pose.sways - ARMS, -ARMS}}},
                        {0, SINKS, 0}});
        roll = -roll;
    }
    return keyClip(figureNamed("_gDiverBody"), keys, end, false);
}

const ClipContent _gClips[] = {
    {"actor_206100/_gDiverSurfaceClip",
     [] {
         return _clip({{26, 66, -34, 12}, {26, 58, -22, -12}}, CLIP_LOOPS);
     }},
    // At half speed: it rears until frame 38, and spits from frame 41 to 59.
    {"actor_206100/_gDiverDischargeClip",
     [] {
         return _clip({{0, 62, -28},
                       {22, 84, -6, 8, 0, 30},
                       {16, 88, 0, -8, 20, 32},
                       {6, 80, -22, 0, 40, 20},
                       {18, 76, -20, 6, 36, 20},
                       {14, 62, -28}},
                      CLIP_HOLDS);
     }},
    {"actor_206100/_gDiverSwimRecoilLightClip",
     [] {
         return _clip({{0, 62, -28}, {5, 96, 18, 24, 44, 40}, {20, 62, -28}}, CLIP_HOLDS);
     }},
};

} // namespace
