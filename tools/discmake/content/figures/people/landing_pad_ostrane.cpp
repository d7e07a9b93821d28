// Ostrane on the landing pad: his sword, what else he carries, his clips and hers, and the transformers on
// their cables. The game counts his clips' frames; those that take over slowly begin as much later.
#include "discmake/content/figures/creatures/stranger_moves.h"
#include "discmake/content/figures/people/ostrane_moves.h"

namespace {

using namespace ostrane;

constexpr u32 STEEL = metal(186, 192, 202), DARK = metal(64, 66, 76), BRASS = metal(206, 164, 88),
              RED = metal(210, 52, 40), CORE = metal(120, 190, 220),
              YELLOW = color(206, 160, 30); // the red lamps turn grey to pink

// --- Figures

Figure _chestPiece() {
    return {{0,
             {},
             joined({box({0, -150, 190}, {120, 60, 26}, DARK), ball({0, -150, 214}, {46, 46, 24}, CORE, 8),
                     limb({-110, -210, 150}, {-60, -120, 200}, 16, 16, BRASS, 6),
                     limb({110, -210, 150}, {60, -120, 200}, 16, 16, BRASS, 6)})}};
}
/// A grip with a button, in the left hand: large enough to be seen from below.
Figure _detonator() {
    return {{0,
             {},
             joined({limb({0, 70, -110}, {0, 120, 100}, 46, 46, STEEL, 8),
                     limb({0, 120, 100}, {0, 136, 164}, 38, 28, RED, 8),
                     limb({0, 90, -60}, {70, -60, -50}, 8, 5, STEEL, 4)})}};
}

// The bracket counts as part 0, parts 1 to 9 are links, and part 10 is the transformer.
// _cableClip() names parts by number, so a new count affects its folds and swings too.
constexpr s32 CABLE_PARTS = 11;
// A measure rather than a length: a link runs 104.5 to the side and 38 down, which makes it about
// 111 long.
constexpr float LINK = 190;
/// It hangs out over the pad from a bracket, and ends in the transformer.
Figure _cable() {
    Figure cable = {{0, {}, box({0, -40, 0}, {60, 40, 60}, DARK)}};
    for (u32 part = 1; part != CABLE_PARTS; part++) {
        const bool isEnd = part == CABLE_PARTS - 1;
        // The shift equals the far end of the limb below, so each link hinges where the one before
        // it stops, and turning one carries along what follows. The first starts at the bracket
        // itself.
        const Point at = part == 1 ? Point{} : Point{-LINK * 0.55f, LINK * 0.2f, 0};
        const Solid piece = isEnd ? joined({box({-200, 0, 0}, {130, 150, 110}, YELLOW),
                                            box({-200, -160, 0}, {90, 20, 80}, DARK),
                                            limb({-260, -160, 0}, {-260, -240, 0}, 22, 16, BRASS, 8),
                                            limb({-140, -160, 0}, {-140, -240, 0}, 22, 16, BRASS, 8)})
                                  : limb({}, {-LINK * 0.55f, LINK * 0.2f, 0}, 16, 16, DARK, 6);
        cable.push_back({part - 1, at, piece});
    }
    return cable;
}

constexpr TextureShift BELOW_HIS = {0, 2}; // the game looks for its palette there
const FigureContent _gFigures[] = {
    {"_gGolemOstraneMeridaneSword", [] { return figureNamed("_gGolemOstraneGunblade"); }},
    {"_gGolemOstraneMeridaneChestPiece", _chestPiece},
    {"_gGolemOstraneMeridaneProp", _detonator, BELOW_HIS},
    {"_gGolemGrenade", [] { return figureNamed("gGolemGrenade"); }},
    {"_gHelicopterLandingPadOstraneTransformerCableModel", _cable},
};

/// It is coiled up under its bracket. Once it has snapped it swings down to where he passes.
RecordArrays _cableClip(bool breaks) {
    constexpr float FOLDED = 164;
    KeyPose coiled;
    // Even parts turn by 164 and odd ones by -164, so the links lie in a zigzag. Parts 2 to 9 make
    // four turns of each sign, which cancel out and leave the transformer level; an odd number of
    // folds would tilt it by 164 degrees.
    for (u32 part = 2; part != CABLE_PARTS - 1; part++) {
        coiled.turns.push_back({part, {0, 0, part % 2 ? -FOLDED : FOLDED}});
    }
    std::vector<KeyPose> keys = {coiled};
    if (breaks) {
        // Each swing takes 9 frames, and after the first they miss the final 82 by less and less:
        // 96, 74, 88. Part 6 bends back by a third, about 27 degrees at the end, which puts a
        // curve in the cable. These keys carry none of the folds, so it opens out on the way to
        // the first.
        for (const float swing : {40.0f, 96.0f, 74.0f, 88.0f, 82.0f}) {
            keys.push_back({9, {{1, {0, 0, -swing}}, {6, {0, 0, swing / 3}}}});
        }
    } else {
        keys.push_back(coiled);
        keys[0].frames = keys[1].frames = 60;
        // Part 1 isn't among the folds, so this adds a turn and doesn't double one. The coil sways
        // by 2 degrees and back in 120 frames.
        keys[1].turns.push_back({1, {0, 0, 2}});
    }
    // The clip is built on the same _cable() as the model, so that the part numbers in its turns
    // fit both.
    return keyClip(_cable(), keys, breaks ? CLIP_HOLDS : CLIP_LOOPS, false);
}

// --- How he stands and moves

/// The blade ahead, as a rifle.
PersonPose _aims(float kick = 0) {
    PersonPose pose = STANDS;
    // Chest and head turn by 14 degrees in opposite ways, so he still faces ahead with his
    // shoulders turned.
    pose.chest = {0, 14, 0};
    pose.head = {2, -14, 0};
    pose.right = {.forward = 76 + 16 * kick, .out = 8, .bend = 18 + 14 * kick};
    pose.left = {.forward = 58, .out = -10, .bend = 70};
    return pose;
}
/// The blade upright, before his face.
PersonPose _salutes() {
    PersonPose pose = STANDS;
    pose.right = {.forward = 66, .out = -10, .bend = 112};
    pose.head = {-6, 0, 0};
    return pose;
}
PersonPose _crouches(float depth) {
    PersonPose pose = takesStance(0.4f);
    // Hips and waist of the stance are replaced, while its turned hips, chest, head and feet stay.
    // Depth 1 sinks him to 280, and 0.4 to 148.
    pose.hips = {0, 60 + 220 * depth, -40};
    pose.waist = {-16 * depth, 0, 0};
    return pose;
}
/// With both feet off the floor.
PersonPose _leaps(float height) {
    PersonPose pose = raises(1.1f);
    pose.hips = {0, 60 - height, 0};
    // Feet have places of their own and don't follow the hips: unless they are raised too, the
    // legs would still reach for the floor. The left one trails, and rises by 182 when the height
    // is 260.
    pose.rightFoot.at.y -= height;
    pose.leftFoot.at.y -= height * 0.7f;
    return pose;
}
/// The grenade flies the way in which his chest points: he leans far ahead as it leaves his hand.
PersonPose _throws(float through) {
    constexpr float LEAN = 44;
    PersonPose pose = STANDS;
    pose.hips.z = 60 * through;
    // Negative x leans forwards. Waist and chest share the lean, 22 degrees each at 1, and the
    // head takes back 30.8 of the 44, so he doesn't stare at the floor. Values above 1 follow
    // through: 1.1 brings the arm down to 93.
    pose.waist = {-LEAN / 2 * through, 0, 0};
    pose.chest = {-LEAN / 2 * through, -30 + 30 * through, 0};
    pose.head = {LEAN * 0.7f * through, 30 - 30 * through, 0};
    pose.left = {.forward = 170 - 70 * through, .out = 26, .bend = 80 - 60 * through};
    pose.leftFoot.at.z = 90 + 150 * through;
    return pose;
}
/// Out to his side, where it is seen.
PersonPose _showsHand(float height) {
    PersonPose pose = STANDS;
    pose.left = {.forward = 44 + height, .out = 30, .bend = 76};
    pose.head = {-6, 24, 0};
    return pose;
}

RecordArrays _gait(float speed, u32 frames, const PersonPose& upper, float lean) {
    // The clips here walk at 29 and run at 132 or 160, so 60 parts the two: a run lifts the feet
    // twice as high and swings the arms more.
    std::vector<Posture> postures = gaitPostures({.speed = speed,
                                                  .frames = frames,
                                                  .stance = speed > 60 ? 0.4f : 0.6f,
                                                  .lift = speed > 60 ? 160.0f : 80.0f,
                                                  .lean = lean,
                                                  .armSwing = speed > 60 ? 18.0f : 4.0f,
                                                  .upper = upper});
    // The steps lie half a cycle apart: a gait of 40 frames sounds them in postures 2 and 22, one
    // of 20 in 2 and 12. With fewer than 5 frames the second index would pass the end.
    postures[2].cue = CUE_RIGHT_STEP;
    postures[frames / 2 + 2].cue = CUE_LEFT_STEP;
    return clip(postures, CLIP_LOOPS);
}

// clang-format off
const ClipContent _gClips[] = {
    {"_gGolemOstraneHelipadPatrolIdleClip", [] { return loops({{34, STANDS}, {34, breathes()}}); }},
    {"_gGolemOstraneHelipadWalkStartClip", [] { return holds({{0, STANDS}, {5, _aims()}}); }},
    {"_gGolemOstraneHelipadWalkClip", [] { return _gait(29, 40, STANDS, 6); }},
    {"_gGolemOstraneHelipadWalkFireClip", [] { return _gait(29, 40, _aims(), 2); }},
    {"_gGolemOstraneHelipadBackstepClip", [] {
         return holds({{0, STANDS}, {10, _crouches(1)}, {6, _leaps(260)}, {8, _crouches(1)}, {26, STANDS}});
     }},
    {"_gGolemAdvanceClip", [] { return _gait(160, 20, takesStance(0.7f), 24); }},
    // He steps forwards in frame 75, strikes in frame 80, and goes back in frame 143.
    {"_gGolemOstraneHelipadLethalStrikeClip", [] {
         // Counts add up from key to key: 40, 74, 83, 89, 143, 157, 179. Step and strike thus fall
         // between the second raise and the first cut, and the 54 keeps him in the lunge until he
         // goes back. Whoever changes one count must make up for it in another.
         return holds({{0, _salutes()}, {40, raises(1)}, {34, raises(1.3f)}, {9, cuts(0.4f, 1.6f)},
                       {6, cuts(1.2f, 1.7f)}, {54, cuts(1.2f, 1.6f)}, {14, _crouches(0.4f)}, {22, STANDS}});
     }},
    {"_gGolemOstraneHelipadSlashFirstClip", [] {
         return holds({{0, raises()}, {8, raises(1.1f)}, {5, cuts(0.5f)}, {7, cuts(1.1f)}, {9, cuts(1.2f)}});
     }},
    {"_gGolemOstraneHelipadSlashSecondClip", [] {
         // It begins with cuts(1.2f), where the first slash ends, and finishes with raises(),
         // where that one begins, so the two can follow each other without a jump. The recovery
         // sets out from the same cut.
         return holds({{0, cuts(1.2f)}, {4, takesStance(0.8f)}, {8, cuts(0.1f, 1.3f)}, {12, raises(0.6f)},
                       {15, raises()}});
     }},
    {"_gGolemOstraneHelipadSlashWindupClip", [] { return holds({{0, STANDS}, {14, raises()}, {6, raises()}}); }},
    {"_gGolemPawnBeamSwordChargeWindupClip", [] {
         return holds({{0, STANDS}, {30, takesStance(1)}, {40, takesStance(1.1f)}, {12, takesStance(0.8f)}});
     }},
    {"_gGolemPawnBeamSwordChargeRunClip", [] { return _gait(132, 20, takesStance(0.8f), 26); }},
    {"_gGolemPawnBeamSwordChargeSlashClip", [] {
         // Windup, run and slash meet in takesStance(0.8f): the windup ends with it, the run wears
         // it above the legs, and this begins with it.
         return holds({{0, takesStance(0.8f)}, {11, raises()}, {4, cuts(0.6f, 1.4f)}, {6, cuts(1.2f, 1.4f)},
                       {20, cuts(1.2f)}, {18, STANDS}});
     }},
    // The blade catches fire in frame 57.
    {"_gGolemOstraneHelipadFlameWindupClip", [] {
         // The salute is held from frame 36 to 53, and frame 57 lies midway in the 8 frames that
         // take the blade out of it.
         return holds({{0, STANDS}, {36, _salutes()}, {17, _salutes()}, {8, raises(0.8f)}, {25, takesStance(1)}});
     }},
    {"_gGolemOstraneHelipadFlameLungeClip", [] {
         return holds({{0, takesStance(1)}, {18, _crouches(1)}, {8, _leaps(300)}, {12, _leaps(340)},
                       {6, cuts(0.8f, 1.6f)}, {4, cuts(1.2f, 1.6f)}, {18, STANDS}});
     }},
    {"_gGolemOstraneHelipadRecoilClip", [] {
         return holds({{0, STANDS}, {9, reels(1.5f)}, {14, reels(1.1f)}, {16, reels(1.4f)}, {20, _crouches(0.6f)},
                       {21, STANDS}});
     }},
    {"_gGolemRecoilFrontClip", [] { return holds({{0, STANDS}, {8, reels(1)}, {30, reels(0.8f)}, {39, STANDS}}); }},
    {"_gGolemScreamRecoverClip", [] {
         return holds({{0, reels(0.6f)}, {5, reels(1.2f)}, {5, reels(0.5f)}, {5, reels(1.3f)}, {5, reels(0.6f)},
                       {20, reels(1.2f)}, {28, _crouches(0.8f)}, {10, STANDS}});
     }},
    {"_gGolemBuildupClip", [] { return loops({{6, _crouches(1)}, {6, _crouches(0.86f)}}); }},
    {"_gGolemRecoilBehindClip", [] { return holds({{0, _crouches(1)}, {24, _crouches(0.8f)}, {35, STANDS}}); }},
    {"_gGolemOstraneHelipadShotgunResponseStartClip", [] { return holds({{0, STANDS}, {7, guards(0)}}); }},
    {"_gGolemOstraneHelipadShotgunResponseWalkClip", [] { return _gait(29, 44, guards(0.3f), 4); }},
    {"_gGolemOstraneHelipadShotgunResponseEndClip", [] { return holds({{0, guards(0)}, {9, STANDS}}); }},
    // He falls in frame 112.
    {"_gGolemOstraneHelipadDeathClip", [] {
         // Two equal poses in a row make a pause: he lies still from frame 104 to 134.
         return holds({{0, reels(1)}, {20, reels(1.4f)}, {30, _crouches(1)}, {34, strangers::kneels()},
                       {20, strangers::lies()}, {30, strangers::lies()}});
     }},
    {"_gGolemOstraneHelipadSlashRecoverClip", [] {
         return holds({{0, cuts(1.2f)}, {30, cuts(0.9f)}, {20, _salutes()}, {32, STANDS}});
     }},
    {"_gGolemOstraneHelipadFightStartClip", [] {
         return holds({{0, STANDS}, {12, _salutes()}, {40, _salutes()}, {30, takesStance(0.8f)}, {18, STANDS}});
     }},
    // It leaves his hand in frame 20.
    {"_gGolemOstraneHelipadGrenadeThrowClip", [] {
         return holds({{0, STANDS}, {14, _throws(0)}, {6, _throws(1)}, {8, _throws(1.1f)}, {42, STANDS}});
     }},
    {"_gGolemOstraneHelipadEvent1Clip", [] { return loops({{40, STANDS}, {40, breathes()}}); }},
    {"_gGolemOstraneHelipadEvent2Clip", [] { return _gait(29, 40, STANDS, 6); }},
    {"_gGolemOstraneHelipadPropRevealClip", [] {
         return holds({{0, STANDS}, {190, breathes()}, {20, _showsHand(0)}, {60, _showsHand(4)}});
     }},
    // His hand throws in frames 15 and 55, and catches in frames 39 and 79.
    {"_gGolemOstraneHelipadPropTossClip", [] {
         // The hand dips to -8, flicks up to 12 within 4 frames, and is back at 0 for the catch:
         // keys at 12, 16 and 39, then at 52, 56 and 80. The big throw comes only after the second
         // catch.
         return holds({{0, _showsHand(0)}, {12, _showsHand(-8)}, {4, _showsHand(12)}, {23, _showsHand(0)},
                       {13, _showsHand(-8)}, {4, _showsHand(12)}, {24, _showsHand(0)}, {40, _throws(1)}});
     }},
    // The blade catches fire in frame 210.
    {"_gGolemOstraneHelipadEvent5Clip", [] {
         return holds({{0, STANDS}, {150, breathes()}, {40, _salutes()}, {20, _salutes()}, {60, takesStance(0.8f)}});
     }},
    {"_gGolemOstraneHelipadEvent6Clip", [] {
         return holds({{0, strangers::kneels()}, {60, strangers::kneels()}, {40, strangers::lies()},
                       {20, strangers::lies()}});
     }},

    {"_gGolemOstraneHelipadCableIntactClip", [] { return _cableClip(false); }},
    {"_gGolemOstraneHelipadCableBreakClip", [] { return _cableClip(true); }},
};
// clang-format on

// --- She holds her head, and shakes it off.

PersonPose _isDazed(float sway) {
    PersonPose pose;
    pose.hips = {30 * sway, 150, 0};
    pose.waist = {-20, 8 * sway, 6 * sway};
    pose.head = {-24, 10 * sway, 0};
    pose.right = {.forward = 120, .out = 30, .bend = 130};
    pose.left = {.forward = 120, .out = 30, .bend = 130};
    return pose;
}
const ClipContent _gHerClips[] = {
    {"_gGolemOstraneHelipadPlayerGrenadeStunClip",
     [] {
         // The sway changes sign every 14 frames, which takes the hips from 30 to -30 and back.
         // The clip stops in _isDazed(1), where the recovery begins.
         return personClip({{0, {}}, {8, _isDazed(1)}, {14, _isDazed(-1)}, {14, _isDazed(1)}}, CLIP_HOLDS);
     }},
    {"_gGolemOstraneHelipadPlayerGrenadeRecoverClip",
     [] {
         return personClip({{0, _isDazed(1)}, {8, _isDazed(-0.5f)}, {14, {}}}, CLIP_HOLDS);
     }},
};

} // namespace
