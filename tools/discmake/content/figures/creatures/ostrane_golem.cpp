// The Ostrane golem with its gunblade, and what it does to the heroine: where its clips have her in its left
// hand, hers beside them have the same times and places. The woman who goes before it.
#include "discmake/content/figures/creatures/stranger_moves.h"
#include "discmake/content/figures/people/ostrane_moves.h"

#include <algorithm>

namespace {

using namespace ostrane;

constexpr u32 STEEL = metal(196, 204, 214), EDGE = metal(236, 240, 244), DARK = metal(70, 72, 80),
              BRASS = metal(214, 172, 92);

/// The game has its blade lie across the hand, towards the thumb.
Figure _gunblade() {
    return {
        {0,
         {},
         joined({limb({70, 84, 0}, {-80, 96, 0}, 24, 26, DARK, 6),
                 limb({-90, 96, 0}, {-230, 96, 0}, 54, 54, BRASS, 6), box({-250, 96, 0}, {18, 84, 26}, DARK),
                 box({-540, 82, 0}, {290, 40, 12}, STEEL), box({-520, 132, 0}, {270, 14, 5}, EDGE),
                 limb({-820, 90, 0}, {-930, 110, 0}, 40, 2, EDGE, 4),
                 limb({-240, 40, 0}, {-720, 40, 0}, 18, 16, DARK, 6)})}};
}
Figure _woman() {
    return person({.skin = flesh(214, 182, 166),
                   .hair = hair(58, 42, 40),
                   .coat = cloth(120, 44, 52),
                   .shirt = cloth(196, 186, 178),
                   .trousers = cloth(52, 48, 58),
                   .shoes = hide(40, 32, 32),
                   .cut = HAIR_LONG,
                   .isWoman = true,
                   .width = 0.95f});
}
const FigureContent _gFigures[] = {{"_gGolemOstraneGunblade", _gunblade}, {"_gZelkWoman3Body", _woman}};

// --- Clips of the golem

/// Its left hand, and there her neck: ahead of it, off the floor.
constexpr Point FIST = {-60, -1620, 600};
PersonPose _grips(Point hand, float squeeze = 0) {
    PersonPose pose = STANDS;
    pose.hips = {0, 60, 30};
    pose.chest = {-4, hand.x / 20 - 12, 0};
    pose.head = {10, -hand.x / 30 + 8, 0};
    pose.left = {.out = 30 + squeeze, .reach = 1, .wrist = hand};
    pose.right = {.forward = -18, .out = 34, .bend = 40};
    pose.leftFoot.at.z = 170;
    return pose;
}
/// It swings her to its left, and throws her to its right.
constexpr Point BACK_SWING = {-560, -1420, 420}, LETS_GO = {420, -1460, 560};

/// Off the floor with both feet: however far the game moves it then, they don't slide.
PersonPose _leaps(PersonPose pose, float height) {
    pose.hips.y -= height;
    pose.rightFoot = {{140, -height - 110, 230}, 14, 12};
    pose.leftFoot = {{-130, -height, -210}, -40, 8};
    return pose;
}

/// It has lost its face.
PersonPose _clutchesHead(float depth) {
    PersonPose pose = reels(1 + 0.4f * depth);
    pose.left = {.forward = 120, .out = 20, .bend = 130};
    pose.head = {34, 20, -20};
    return pose;
}

const ClipContent _gGolemClips[] = {
    {"actor_521100/gGolemIdleClip",
     [] {
         return loops({{34, STANDS}, {34, breathes()}});
     }},
    {"actor_521100/gGolemWalkClip",
     [] {
         constexpr u32 FRAMES = 44;
         std::vector<Posture> frames = gaitPostures({.speed = 20,
                                                     .frames = FRAMES,
                                                     .lift = 80,
                                                     .lean = 6,
                                                     .sway = 8,
                                                     .armSwing = 7,
                                                     .upper = STANDS});
         frames[2].cue = CUE_RIGHT_STEP;
         frames[FRAMES / 2 + 2].cue = CUE_LEFT_STEP;
         return clip(frames, CLIP_LOOPS);
     }},
    // Below the floor, until its scene begins.
    {"gGolemOstraneSpawnClip",
     [] {
         std::vector<Posture> frames = personPostures({{30, STANDS}, {30, STANDS}}, CLIP_LOOPS);
         for (Posture& frame : frames) {
             frame.body.y += 9000;
         }
         return clip(frames, CLIP_LOOPS);
     }},
    // It strikes in frames 28 to 40, and stands again in frame 122.
    {"gGolemOstraneSlashClip",
     [] {
         return holds({{0, STANDS},
                       {12, raises()},
                       {8, _leaps(raises(1.1f), 110)},
                       {6, _leaps(raises(1.1f), 60)},
                       {6, cuts(0.3f)},
                       {8, cuts(1)},
                       {30, cuts(1.1f)},
                       {52, STANDS}});
     }},
    // It strikes in frames 35 to 45 with a long step, and stands again in frame 144.
    {"gGolemOstraneLongSlashClip",
     [] {
         return holds({{0, STANDS},
                       {20, takesStance(0.8f)},
                       {7, _leaps(raises(), 100)},
                       {6, _leaps(raises(), 60)},
                       {6, cuts(0.2f, 1.5f)},
                       {6, cuts(1, 1.6f)},
                       {40, cuts(1.1f, 1.5f)},
                       {59, STANDS}});
     }},
    {"gGolemOstraneStanceEnterClip",
     [] {
         return holds({{0, STANDS}, {40, takesStance(1)}, {16, takesStance(1.05f)}});
     }},
    {"gGolemOstraneStanceHoldClip",
     [] {
         return loops({{12, takesStance(1.05f)}, {12, takesStance(1.1f)}});
     }},
    // It strikes in frames 32 to 39.
    {"actor_521100/gGolemSwordSwingClip",
     [] {
         return holds({{0, takesStance(1.05f)},
                       {17, takesStance(1.3f)},
                       {6, _leaps(takesStance(1.3f), 40)},
                       {5, _leaps(takesStance(1.2f), 30)},
                       {5, cuts(0.2f)},
                       {6, cuts(1.1f)}});
     }},
    {"actor_521100/gGolemSwingRecoverClip",
     [] {
         return holds({{0, cuts(1.1f)}, {44, cuts(1)}, {50, STANDS}});
     }},
    {"gGolemOstraneGuardStartClip",
     [] {
         return holds({{0, STANDS}, {3, guards(0)}, {2, guards(1)}});
     }},
    {"actor_521100/gGolemScreamReleaseClip",
     [] {
         return holds({{0, guards(1)}, {10, guards(0)}, {28, STANDS}});
     }},
    {"actor_521100/gGolemStaggerClip",
     [] {
         return holds({{0, STANDS}, {7, reels(1.3f)}, {18, reels(1)}, {30, STANDS}});
     }},
    {"gGolemOstraneFlinchClip",
     [] {
         return holds({{0, STANDS}, {6, reels(0.5f)}, {18, reels(0.4f)}, {40, STANDS}});
     }},
    // It reaches her in frame 12, and has her up in frame 43.
    {"gGolemOstraneGrabSeizeClip",
     [] {
         return holds({{0, STANDS}, {12, _grips({-40, -1360, 860})}, {31, _grips(FIST)}});
     }},
    {"gGolemOstraneGrabHoldClip",
     [] {
         return loops({{16, _grips(FIST)}, {16, _grips(FIST, 16)}});
     }},
    {"actor_521100/gGolemGrabKillClip",
     [] {
         return holds(
             {{0, _grips(FIST)}, {22, _grips(FIST, 10)}, {4, _grips(FIST, 44)}, {70, _grips(FIST, 30)}});
     }},
    {"gGolemOstraneThrowClip",
     [] {
         return holds({{0, _grips(FIST)},
                       {28, _grips(BACK_SWING)},
                       {5, _grips(LETS_GO)},
                       {12, _grips({700, -1300, 300})},
                       {40, STANDS},
                       {79, STANDS}});
     }},
    // She fires in frame 0. It lets go of her, and is dead in frame 100.
    {"gGolemOstraneCounterDeathClip",
     [] {
         return holds({{0, _grips(FIST)},
                       {5, _clutchesHead(0.6f)},
                       {20, _clutchesHead(1)},
                       {16, _clutchesHead(0.7f)},
                       {24, strangers::kneels()},
                       {14, strangers::kneels()},
                       {16, strangers::lies()},
                       {20, strangers::lies()}});
     }},
};

// --- Hers. She is told as she faces; the game turns her as the golem stands, so where they face each other
// her clips turn her about.

constexpr float DISTANCE = 1250, NECK = 1420;
enum Side { FROM_AHEAD, FROM_BEHIND };

using YawAt = float(float frame);
RecordArrays _heroine(const std::vector<PersonKey>& keys, ClipEnd end, YawAt* yawAt) {
    std::vector<Posture> frames = personPostures(keys, end);
    float number = 0;
    for (Posture& frame : frames) {
        const Turn about = turnOf({0, yawAt(number++), 0});
        frame.turns[PERSON_HIPS] = about * frame.turns[PERSON_HIPS];
        frame.body = about * frame.body;
    }
    return bakedClip(person({}), frames, end);
}
template <Side SIDE> float _stays(float) {
    return SIDE == FROM_AHEAD ? 180 : 0;
}
/// In the air she is turned about, so that all of them get up in the same way.
float _isTurned(float frame) {
    return 180 * std::clamp((frame - 30) / 16, 0.0f, 1.0f);
}

/// How far her body is from where she stood, with her neck in a place before the golem.
template <Side SIDE> Point _away(Point fist) {
    const float way = SIDE == FROM_AHEAD ? -1 : 1;
    return {way * fist.x, fist.y + NECK, way * (fist.z - DISTANCE)};
}
PersonPose _hangs(Point moved, float kick) {
    PersonPose pose;
    pose.hips = moved;
    pose.hipsTurn = {4, 0, 5 * kick};
    pose.head = {22, 10 * kick, 0};
    pose.right = {.forward = 150, .out = 30, .bend = 128};
    pose.left = {.forward = 150, .out = 32, .bend = 128};
    pose.rightFoot = {moved + Point{80, -20, 70 * kick}, -30, 4};
    pose.leftFoot = {moved + Point{-80, -20, -70 * kick}, -30, 4};
    return pose;
}
PersonPose _hangsLimp(Point moved) {
    PersonPose pose = _hangs(moved, 0);
    pose.head = {-50, 20, 20};
    pose.right = pose.left = {.forward = 4, .out = 6, .bend = 8};
    return pose;
}
/// One hand stays at her throat, the other one is before its face.
PersonPose _points(Point moved, float recoil) {
    PersonPose pose = _hangs(moved, 0.3f);
    pose.head = {4, 0, 0};
    pose.left = {.out = 20, .reach = 1, .wrist = moved + Point{-70, -1440, 400 - 90 * recoil}};
    return pose;
}
PersonPose _liesHurt() {
    PersonPose pose = strangers::lies();
    pose.hips.y += 30;
    return pose;
}
PersonPose _crouches() {
    PersonPose pose;
    pose.hips = {0, 430, 0};
    pose.waist = {-24, 0, 0};
    pose.head = {-14, 0, 0};
    pose.right = {.forward = 40, .out = 12, .bend = 30};
    pose.left = {.forward = 30, .out = 12, .bend = 40};
    pose.rightFoot = {{100, 0, -220}, -50, 6};
    pose.leftFoot = {{-90, 0, 80}, 0, 6};
    return pose;
}

template <Side SIDE> RecordArrays _isSeized() {
    const Point up = _away<SIDE>(FIST);
    return _heroine({{0, {}}, {5, _hangs({up.x * 0.3f, -10, up.z * 0.3f}, 0.6f)}, {26, _hangs(up, 1)}},
                    CLIP_HOLDS, _stays<SIDE>);
}
template <Side SIDE> RecordArrays _struggles() {
    const Point up = _away<SIDE>(FIST);
    return _heroine({{8, _hangs(up, 1)}, {8, _hangs(up, -1)}}, CLIP_LOOPS, _stays<SIDE>);
}
template <Side SIDE> RecordArrays _dies() {
    const Point up = _away<SIDE>(FIST);
    return _heroine({{0, _hangs(up, 1)},
                     {12, _hangs(up, -1)},
                     {13, _hangs(up, 1)},
                     {3, _hangsLimp(up)},
                     {70, _hangsLimp(up)}},
                    CLIP_HOLDS, _stays<SIDE>);
}
/// She leaves its hand with frame 33, and lies from frame 57 on.
template <Side SIDE> RecordArrays _isThrown() {
    const Point up = _away<SIDE>(FIST), back = _away<SIDE>(BACK_SWING), away = _away<SIDE>(LETS_GO);
    PersonPose flies = _liesHurt();
    flies.hips.y -= 560;
    flies.rightFoot.at.y -= 700;
    flies.leftFoot.at.y -= 640;
    return _heroine({{0, _hangs(up, 1)},
                     {28, _hangs(back, -1)},
                     {5, _hangsLimp(away)},
                     {9, flies},
                     {15, _liesHurt()},
                     {12, _liesHurt()}},
                    CLIP_HOLDS, SIDE == FROM_AHEAD ? _stays<FROM_AHEAD> : _isTurned);
}

const ClipContent _gHerClips[] = {
    {"gGolemOstranePlayerSeizeFrontClip", _isSeized<FROM_AHEAD>},
    {"gGolemOstranePlayerSeizeBackClip", _isSeized<FROM_BEHIND>},
    {"gGolemOstranePlayerHoldFrontClip", _struggles<FROM_AHEAD>},
    {"gGolemOstranePlayerHoldBackClip", _struggles<FROM_BEHIND>},
    {"gGolemOstranePlayerKillFrontClip", _dies<FROM_AHEAD>},
    {"actor_521100/gGolemPlayerGrabKillClip", _dies<FROM_BEHIND>},
    {"gGolemOstranePlayerThrowFrontClip", _isThrown<FROM_AHEAD>},
    {"gGolemOstranePlayerThrowBackClip", _isThrown<FROM_BEHIND>},
    // She stands again in frame 41.
    {"gGolemOstranePlayerReleasedClip",
     [] {
         return _heroine({{0, _liesHurt()}, {18, _crouches()}, {23, {}}}, CLIP_HOLDS, _stays<FROM_AHEAD>);
     }},
    // Her hand is there in frame 32.
    {"gGolemOstranePlayerCounterClip",
     [] {
         const Point up = _away<FROM_AHEAD>(FIST);
         return _heroine({{0, _hangs(up, 1)}, {18, _points(up, 0)}, {20, _points(up, 0)}}, CLIP_HOLDS,
                         _stays<FROM_AHEAD>);
     }},
    {"gGolemOstranePlayerCounterFinishClip",
     [] {
         const Point up = _away<FROM_AHEAD>(FIST);
         PersonPose lands = _crouches();
         lands.hips.z = up.z / 2;
         lands.rightFoot.at.z += up.z / 2;
         lands.leftFoot.at.z += up.z / 2;
         PersonPose stands = {.hips = {0, 0, up.z / 2}, .right = {.forward = 20, .out = 10, .bend = 40}};
         stands.rightFoot.at.z = stands.leftFoot.at.z = up.z / 2;
         return _heroine({{0, _points(up, 0)}, {4, _points(up, 1)}, {12, lands}, {30, lands}, {40, stands}},
                         CLIP_HOLDS, _stays<FROM_AHEAD>);
     }},
};

// --- The woman walks in, sees it, and falls.

const ClipContent _gWomansClips[] = {
    {"_gGolemOstraneZelkWomanWalkClip",
     [] { return gaitClip({.speed = 20, .frames = 34, .lift = 40, .armSwing = 16}); }},
};

} // namespace
