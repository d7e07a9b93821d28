// What creeps and lurks: the sucklerceph, the skull stalker, the slouch.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

// --- The sucklerceph: a bladder on a wreath of feelers, with a sucker in front.

enum SucklercephPart : u32 { ROOT, BLADDER, FEELERS };

// These colours serve the sucklerceph alone, but `HOLE` of the next group also paints the slouch's
// mouth.
constexpr u32 SKIN = flesh(176, 96, 108), VEIN = flesh(120, 48, 78), PALE = flesh(216, 170, 150),
              GUM = flesh(160, 40, 52);

// Each row of the returned figure gives a part's parent, its offset from that parent and its
// solid. The enum's values are the indices of these rows, so both must keep the same order. Up is
// negative y, ahead is positive z.
Figure _sucklerceph() {
    // The sucker's last ring lies at z 190, 10 behind the one before it, and is far narrower (20
    // by 18 after 54 by 46), so its mouth caves in. In the body, the ring with radii of 0 closes
    // the top.
    const Solid bladder = joined({
        ball({58, -86, 150}, {20, 20, 14}, color(238, 208, 90), 6),
        ball({-58, -86, 150}, {20, 20, 14}, color(238, 208, 90), 6),
        tube({{{0, -20, 120}, 70, 60, PALE}, {{0, 4, 200}, 54, 46, GUM}, {{0, 8, 190}, 20, 18}}, PALE),
        tube({{{0, 60, 0}, 150, 150, VEIN},
              {{0, 0, 0}, 186, 180, SKIN},
              {{0, -110, -10}, 170, 164, SKIN},
              {{0, -190, -30}, 100, 96, VEIN},
              {{0, -226, -40}, 0, 0}},
             SKIN, {.sides = 12}),
    });
    Solid feelers;
    for (s32 i = 0; i < 8; i++) {
        // The feelers stand 45 degrees apart, from 22 to 337. The 22 keeps them from pointing
        // straight ahead, below the sucker.
        const float turn = static_cast<float>(i) * 45 + 22;
        // The outer limb starts where the inner one ends, with the same radius of 24, so that no
        // step shows at the bend.
        const Solid feeler = joined({limb({0, 0, 130}, {0, -16, 270}, 38, 24, SKIN, 5),
                                     limb({0, -16, 270}, {0, 34, 390}, 24, 4, VEIN, 5)});
        feelers = joined({feelers, turned(feeler, {0, turn, 0})});
    }
    // The feelers' joint is 110 - 76 = 34 above the root, and their tips droop by 34, down to the
    // root's height. As children of the bladder they follow its turns, which is why the clips turn
    // them back.
    return {{ROOT, {}}, {ROOT, {0, -110, 0}, bladder}, {BLADDER, {0, 76, 0}, feelers}};
}

// --- The skull stalker: a horned skull without a neck, as high as a man's knee.

enum SkullPart : u32 { SKULL = 1, JAW };

constexpr u32 BONE = hide(214, 204, 176), OLD_BONE = hide(150, 134, 108), HOLE = color(16, 8, 12),
              EMBER = color(255, 120, 40);

Figure _skull() {
    Solid skull = joined({
        patch({0, 10, 152}, 16, 22, HOLE),
        tube({{{0, 70, 60}, 84, 70, OLD_BONE},
              {{0, 10, 40}, 112, 108},
              {{0, -70, 10}, 138, 146},
              {{0, -140, -20}, 104, 116},
              {{0, -176, -30}, 0, 0}},
             BONE, {.sides = 12}),
    });
    for (const float side : {-1.0f, 1.0f}) {
        // The ember reaches to z 142 + 8 = 150 and its socket to 126 + 20 = 146, so the eye stands
        // out by 4 instead of drowning in the hole. The two limbs of a horn share their meeting
        // point and its radius of 20.
        skull = joined({ball({50 * side, -34, 142}, {10, 10, 8}, EMBER, 6),
                        ball({50 * side, -34, 126}, {34, 30, 20}, HOLE),
                        limb({96 * side, -110, 0}, {190 * side, -190, -40}, 30, 20, OLD_BONE),
                        limb({190 * side, -190, -40}, {200 * side, -310, 20}, 20, 0, OLD_BONE), skull});
        for (const float out : {14.0f, 40.0f}) {
            skull = joined({box({out * side, 76, 118}, {9, 18, 6}, BONE), skull});
        }
    }
    // The jaw begins at its own origin, which is the joint that it turns about. A negative x turn
    // lowers its front, and so opens the mouth.
    Solid jaw = tube({{{0, 0, 0}, 80, 26}, {{0, 14, 70}, 70, 24}, {{0, 20, 126}, 36, 18}}, OLD_BONE);
    for (const float x : {-36.0f, -13.0f, 13.0f, 36.0f}) {
        jaw = joined({box({x, -12, 112}, {8, 16, 6}, BONE), jaw});
    }
    // `ROOT` is the sucklerceph's 0, used again here; the enum of this figure therefore starts at
    // 1.
    return {{ROOT, {}}, {ROOT, {0, -250, 0}, skull}, {SKULL, {0, 100, 10}, jaw}};
}

// --- The slouch: a heap of flesh on folded legs, whose one arm is longer than itself. Its body's frame lies
// on its back, with the head's side up, and so do those of all that hangs from it; the arm points to its
// left.

enum SlouchPart : u32 { TRUNK = 1, BELLY, HEAD, LEG, ARM, HAND };

constexpr u32 FLABBY = flesh(150, 138, 112), SORE = flesh(170, 92, 82), SHADE = flesh(98, 90, 78),
              CLAW = chitin(60, 48, 40);
// The trunk's turn about x at rest. Solids and offsets are tilted by the opposite angle
// beforehand, so that both together come out upright.
constexpr float LIES = -90;
// The arm's limbs, the hand's joint and the burst arm are all derived from this length, so they
// stay connected when it changes.
constexpr float UPPER_ARM = 430;

/// From what stands upright.
Point _laid(Point at) {
    // A quarter turn about x, written out: the belly's {0, 60, 140} becomes {0, -140, 60}, and the
    // trunk's -90 turns it back again.
    return {at.x, -at.z, at.y};
}
// Must be the same quarter turn as the one for points, or the solids would no longer fit their
// joints.
Solid _laid(const Solid& solid) {
    return turned(solid, {-LIES, 0, 0});
}

Solid _slouchLeg() {
    // The last limb starts at y 180, 10 above the end of the one before it, so that they overlap
    // at the ankle.
    return joined({limb({0, 0, 0}, {70, -70, 190}, 86, 60, FLABBY),
                   limb({70, -70, 190}, {90, 190, 170}, 56, 36, SHADE),
                   limb({90, 180, 170}, {100, 200, 290}, 40, 18, SHADE)});
}
// It runs along x, the axis that `_laid` turns about. That is why `_slouch` can take the arm, the
// hand and the hand's offset as they are.
Solid _slouchArm() {
    return joined({limb({0, 0, 0}, {-UPPER_ARM / 2, -12, 0}, 74, 50, FLABBY, 8),
                   limb({-UPPER_ARM / 2, -12, 0}, {-UPPER_ARM, 0, 0}, 46, 40, SORE, 8)});
}
Solid _slouchHand() {
    Solid hand = limb({0, 0, 0}, {-220, 0, 0}, 42, 54, FLABBY, 8);
    for (const float turn : {-26.0f, 0.0f, 26.0f}) {
        // Each claw is turned about its own root before it is moved. In the other order the 26
        // degrees would swing it about the elbow, away from the limb. Its root at 200 is buried in
        // the limb, which ends at 220.
        hand = joined(
            {hand, moved(turned(limb({0, 0, 0}, {-170, 0, 0}, 24, 0, CLAW), {0, 0, turn}), {-200, 0, 0})});
    }
    return hand;
}

Figure _slouch() {
    const Solid trunk = tube({{{0, 130, -10}, 190, 170, SHADE},
                              {{0, 20, -20}, 230, 210, FLABBY},
                              {{0, -120, 0}, 190, 180, SORE},
                              {{0, -230, 40}, 120, 110, FLABBY},
                              {{0, -260, 50}, 0, 0}},
                             FLABBY, {.sides = 12, .front = SORE});
    const Solid belly = ball({0, 0, 0}, {170, 130, 110}, SORE, 10);
    Solid head = joined({tube({{{0, 50, 60}, 60, 40, SORE},
                               {{0, 0, 60}, 96, 90},
                               {{0, -80, 40}, 84, 90},
                               {{0, -130, 20}, 0, 0}},
                              FLABBY, {.sides = 10}),
                         limb({0, 40, -60}, {0, 0, 40}, 80, 70, FLABBY)});
    for (const float side : {-1.0f, 1.0f}) {
        head = joined({ball({38 * side, -36, 132}, {16, 12, 12}, color(240, 226, 120), 6), head});
    }
    head = joined({ball({0, 26, 138}, {44, 22, 16}, HOLE, 6), head});
    // Both legs are one part: the mirrored copy is shifted by -260, from the joint at x 130 to
    // -130, so a turn of `LEG` moves the two together. Offsets below the trunk go through `_laid`
    // as well, since they are measured in its lying frame.
    return {
        {ROOT, {}},
        {ROOT, {0, -230, 0}, _laid(trunk)},
        {TRUNK, _laid(Point{0, 60, 140}), _laid(belly)},
        {TRUNK, _laid(Point{0, -230, 110}), _laid(head)},
        {TRUNK, _laid(Point{130, 20, 40}),
         _laid(joined({_slouchLeg(), moved(mirrored(_slouchLeg()), {-260, 0, 0})}))},
        {TRUNK, _laid(Point{-150, -130, 40}), _slouchArm()},
        {ARM, {-UPPER_ARM, 0, 0}, _slouchHand()},
    };
}

Figure _slouchBurstLeg() {
    // Not laid, unlike in `_slouch`: here no trunk turns it back upright.
    return {{0, {}, _slouchLeg()}};
}
Figure _slouchBurstArm() {
    // With a single part there is no joint, so the hand is moved by the offset that its joint has
    // in `_slouch`.
    return {{0, {}, joined({_slouchArm(), moved(_slouchHand(), {-UPPER_ARM, 0, 0})})}};
}
Figure _slouchPoison() {
    return {{0, {}, ball({}, {110, 90, 110}, flesh(110, 150, 60), 8)}};
}

// The entries below `actor_207000/` share their builders with those above, so a change of shape
// reaches both.
const FigureContent _gFigures[] = {
    {"_gMeridaneForkedRoadSucklercephBody", _sucklerceph},
    {"_gMeridaneForkedRoadSkullStalkerBody", _skull},
    {"_gSucklercephAndSlouchSlouchBody", _slouch},
    {"_gSucklercephAndSlouchSlouchBurstLeg", _slouchBurstLeg},
    {"_gSucklercephAndSlouchSlouchBurstArm", _slouchBurstArm},
    {"_gSucklercephAndSlouchSlouchPoison", _slouchPoison},
    // As they come in waves
    {"actor_207000/_gMeridaneForkedRoadSucklercephBody", _sucklerceph, OF_WAVE_SUCKLERCEPH},
    {"actor_207000/_gSucklercephAndSlouchSlouchBody", _slouch, OF_WAVE_SLOUCH},
    {"actor_207000/_gSucklercephAndSlouchSlouchBurstLeg", _slouchBurstLeg, OF_WAVE_SLOUCH},
    {"actor_207000/_gSucklercephAndSlouchSlouchBurstArm", _slouchBurstArm, OF_WAVE_SLOUCH},
    {"actor_207000/_gSucklercephAndSlouchSlouchPoison", _slouchPoison, OF_WAVE_SLOUCH},
};

// --- Clips. The game counts their frames: the comments tell which ones matter.

/// Its arm lies around it; `lean` bends its trunk back, `curl` the arm.
struct SlouchPose {
    // Clips fill these fields by position: {26, 5, 3, 4, 34, -27, 90} is 26 frames, lean 5, head
    // 3, nod 4, reach 34, dip -27, curl 90. Inserting or moving a field would silently shift every
    // clip. Whatever a pose leaves out is at rest, so {20} means back to rest within 20 frames.
    float frames;
    float lean = 0, head = 0, nod = 0;
    // `reach` and `curl` turn about the lying frame's z, which is the vertical once the trunk is
    // up; a negative `dip` lowers the arm.
    float reach = 30, dip = -26, curl = 95; // 90 is straight ahead, 0 is level and stretched out
};
RecordArrays _slouchClip(const std::vector<SlouchPose>& poses, ClipEnd end) {
    std::vector<KeyPose> keys;
    for (const SlouchPose& pose : poses) {
        // The head and the legs hang from the trunk, so they take its lean back out. With lean 14
        // and nod 16 the trunk gets -76, the belly 7, the head 2 and the legs -14, which keeps the
        // legs level on the floor.
        keys.push_back({pose.frames,
                        {{TRUNK, {LIES + pose.lean, 0, 0}},
                         {BELLY, {pose.lean / 2, 0, 0}},
                         {HEAD, {pose.nod - pose.lean, 0, pose.head}},
                         {LEG, {-pose.lean, 0, 0}},
                         {ARM, {0, -pose.dip, pose.reach}},
                         {HAND, {0, 0, pose.curl}}}});
    }
    return keyClip(_slouch(), keys, end, false);
}

const ClipContent _gClips[] = {
    // It rocks forwards until frame 41, and back from 51 to 91.
    {"_gMeridaneForkedRoadSucklercephIdleClip",
     [] {
         // In a looping clip the first pose stands at frame 0, and its own frames are the way back
         // to it from the last one. So the poses fall on 0, 20, 42, 62 and 91, and the 8 completes
         // a round of 99. The feelers undo the bladder's x turn and stay level.
         return keyClip(_sucklerceph(),
                        {{8},
                         {20, {{BLADDER, {-14, 0, 4}}, {FEELERS, {14, 14, -4}}}},
                         {22, {{BLADDER, {-4, 0, 0}}, {FEELERS, {4, 6, 0}}}},
                         {20, {{BLADDER, {14, 0, -4}}, {FEELERS, {-14, -14, 4}}}},
                         {29, {{BLADDER, {3, 0, 0}}, {FEELERS, {-3, -4, 0}}}}},
                        CLIP_LOOPS, false);
     }},
    {"_gMeridaneForkedRoadSucklercephCrawlClip",
     [] {
         // A round of 7 + 7 + 7 + 8 = 29 frames holds two pushes, one to each side. The body rises
         // by 26 between them.
         return keyClip(_sucklerceph(),
                        {{7, {{BLADDER, {-12, 8, 8}}, {FEELERS, {12, 16, -8}}}},
                         {7, {{BLADDER, {6, 0, 0}}, {FEELERS, {-6, 0, 0}}}, {0, -26, 0}},
                         {7, {{BLADDER, {-12, -8, -8}}, {FEELERS, {12, -16, 8}}}},
                         {8, {{BLADDER, {6, 0, 0}}, {FEELERS, {-6, 0, 0}}}, {0, -26, 0}}},
                        CLIP_LOOPS, false);
     }},
    {"_gMeridaneForkedRoadSkullStalkerIdleClip",
     [] {
         // It rises by 40 with each tilt and opens its jaw by 8 degrees when it sinks, in a round
         // of 4 * 24 = 96 frames.
         return keyClip(_skull(),
                        {{24, {{SKULL, {4, 10, 5}}}, {0, -40, 0}},
                         {24, {{SKULL, {-4, 0, 0}}, {JAW, {-8, 0, 0}}}},
                         {24, {{SKULL, {4, -10, -5}}}, {0, -40, 0}},
                         {24, {{SKULL, {-4, 0, 0}}, {JAW, {-8, 0, 0}}}}},
                        CLIP_LOOPS, false);
     }},
    // It cries every 40 frames.
    {"_gMeridaneForkedRoadSkullStalkerAlertClip",
     [] {
         // 14 + 8 + 6 + 12 make the 40 frames of one cry, so a longer pose needs a shorter one
         // elsewhere. The jaw wavers between 42, 30 and 44 degrees while it is open.
         return keyClip(_skull(),
                        {{14, {{SKULL, {-6, 0, 0}}}},
                         {8, {{SKULL, {24, 0, 8}}, {JAW, {-42, 0, 0}}}, {0, -60, 0}},
                         {6, {{SKULL, {18, 0, -8}}, {JAW, {-30, 0, 0}}}, {0, -60, 0}},
                         {12, {{SKULL, {22, 0, 6}}, {JAW, {-44, 0, 0}}}, {0, -50, 0}}},
                        CLIP_LOOPS, false);
     }},
    {"_gSucklercephAndSlouchSlouchIdleClip",
     [] {
         return _slouchClip({{26}, {26, 5, 3, 4, 34, -27, 90}}, CLIP_LOOPS);
     }},
    {"_gSucklercephAndSlouchSlouchFidgetClip",
     [] {
         // A clip that holds starts with a pose of 0 frames, here the rest pose, and the last one
         // returns to it.
         return _slouchClip({{0},
                             {14, -8, -24, -10},
                             {20, 6, 20, 12, 46, -20, 70},
                             {16, -4, 26, -6, 20, -26, 110},
                             {24, 8, -18, 14, 50, -18, 80},
                             {20, -4, -8, -10},
                             {20}},
                            CLIP_HOLDS);
     }},
    // It looks up from frame 18 on.
    {"_gSucklercephAndSlouchSlouchWatchClip",
     [] {
         // There is no way back to rest: the clip ends, and stays, with the head raised.
         return _slouchClip({{0},
                             {18, 14, 0, 16, 40, -22, 80},
                             {30, 16, 22, 16, 42, -22, 76},
                             {34, 14, -22, 18, 40, -22, 82},
                             {30, 16, 0, 16, 42, -22, 78}},
                            CLIP_HOLDS);
     }},
    // Its arm reaches out from frame 32 to 41.
    {"_gSucklercephAndSlouchSlouchStrikeClip",
     [] {
         // The poses fall on 24, 32 and 43. After drawing back to -50, the arm swings through 138
         // degrees in 8 frames, and `curl` drops to 4, which straightens it: 430 + 200 + 170 = 800
         // from shoulder to claw tips.
         return _slouchClip({{0},
                             {24, 18, 0, 10, -50, 14, 40},
                             {8, -6, 0, 4, 88, 0, 4},
                             {11, -12, 0, 0, 90, 0, 0},
                             {10, 0, 0, 4, 80, -8, 40},
                             {12}},
                            CLIP_HOLDS);
     }},
    // It spits in frame 48, the blend before this clip included: 8 frames.
    {"_gSucklercephAndSlouchSlouchSpitClip",
     [] {
         // The trunk is thrown from 20 back to 30 forwards within 4 frames, and arrives at 26 + 9
         // + 4 = 39. With the blend's 8 that is 47, right before the spit.
         return _slouchClip({{0},
                             {26, 16, 0, 10, 10, -20, 100},
                             {9, 20, 0, 12, 10, -20, 104},
                             {4, -30, 0, 8, 40, -26, 80},
                             {16, -26, 0, 6, 40, -26, 80},
                             {28}},
                            CLIP_HOLDS);
     }},
    {"_gSucklercephAndSlouchSlouchStatusFlinchClip",
     [] {
         return _slouchClip({{0}, {4, 14, 14, 20, 44, -20, 70}, {6, -4, -12, -8}, {12}}, CLIP_HOLDS);
     }},
    {"_gSucklercephAndSlouchSlouchFlinchClip",
     [] {
         return _slouchClip({{0}, {5, 30, 18, 24, 0, -10, 60}, {14, 20, 10, 10, 10, -20, 90}, {20, -6}, {18}},
                            CLIP_HOLDS);
     }},
    // It spits in frame 2, and its arm reaches out from 25 to 34.
    {"_gSucklercephAndSlouchSlouchRecoilClip",
     [] {
         // The blow comes at 4 + 14 + 7 = 25, with the same two poses of the outstretched arm as
         // in the strike, though held for 10 frames instead of 11.
         return _slouchClip({{0},
                             {4, 30, 0, 30, -30, 0, 60},
                             {14, 22, 0, 14, -50, 10, 40},
                             {7, -6, 0, 4, 88, 0, 4},
                             {10, -12, 0, 0, 90, 0, 0},
                             {13}},
                            CLIP_HOLDS);
     }},
    {"_gSucklercephAndSlouchSlouchDeathClip",
     [] {
         // In the last pose nod and lean are both -34, so the head's own turn is 0 and it sinks
         // along with the trunk. Nothing leads back to rest.
         return _slouchClip({{0},
                             {10, 24, 20, 30, 0, -20, 40},
                             {16, -30, 10, -30, 30, -34, 30},
                             {40, -34, 12, -34, 30, -34, 20}},
                            CLIP_HOLDS);
     }},
};

} // namespace
