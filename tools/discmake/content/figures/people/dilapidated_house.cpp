// What happens before and after the fight in the dilapidated house: what the woman, the golem and Kesra do
// there, and the wings that grow out of her. Clips of the fight itself are in ostrane_golem.cpp.
#include "discmake/content/figures/creatures/stranger_moves.h"
#include "discmake/content/figures/kit/person_gestures.h"
#include "discmake/content/figures/people/ostrane_moves.h"

namespace {

using namespace ostrane;

// --- The golem

/// Its blade in her back.
PersonPose _stabs(float depth) {
    // The body goes forward while the arm straightens: depth 0.4 gives hips at 36 and a bend of
    // 20, depth 1 gives 90 and 14.
    PersonPose pose = STANDS;
    pose.hips = {0, 60, 90 * depth};
    pose.waist = {-4, 0, 0};
    pose.right = {.forward = 36, .out = -2, .bend = 24 - 10 * depth};
    // Just Z is set, so the rest of the foot stays as in STANDS. It doesn't depend on the depth,
    // so the foot stays planted through the thrust.
    pose.rightFoot.at.z = 190;
    return pose;
}
PersonPose _looksDown() {
    PersonPose pose = STANDS;
    pose.waist = {-16, 0, 0};
    pose.head = {-26, 0, 0};
    return pose;
}
PersonPose _pointsBlade(float height) {
    PersonPose pose = STANDS;
    pose.chest = {-2, -18, 0};
    // Height scales the lift of the arm: 1 raises it by 80 degrees, 0.6 by 48.
    pose.right = {.forward = 80 * height, .out = 8, .bend = 14};
    return pose;
}
PersonPose _reachesOut(float tension) {
    PersonPose pose = STANDS;
    pose.hips = {0, 60, 60};
    pose.chest = {-6, 24, 0};
    pose.head = {8, -16, 0};
    // Tension bends and spreads the arm a little, from 8 and 14 at 0 to 18 and 18 at 1, so the
    // reaching hand strains instead of freezing.
    pose.left = {.forward = 74, .out = 14 + 4 * tension, .bend = 8 + 10 * tension};
    return pose;
}
PersonPose _kneels(float depth) {
    PersonPose pose = STANDS;
    // Depth 1 puts the hips at 520 and depth 0.3 at 184. Depth 0 still isn't STANDS, because hips
    // and right arm keep their own values, so a clip that rises needs STANDS as a key of its own.
    pose.hips = {0, 40 + 480 * depth, -40};
    pose.waist = {-20 * depth, 0, 0};
    pose.head = {-14 * depth, 0, 0};
    pose.right = {.forward = 50, .out = 20, .bend = 20};
    // The right foot slides back and tips onto its toes as the hips sink, while the left one goes
    // forward to carry the weight.
    pose.rightFoot = {{150, 0, -300 * depth}, -50 * depth, 10};
    pose.leftFoot.at.z = 90 + 120 * depth;
    return pose;
}

const ClipContent _gGolemsClips[] = {
    {"gGolemOstraneEvent22Clip",
     [] {
         // A thrust of 5 frames; the equal key after it keeps the blade in for 40 more. The next
         // clip begins with this same pose, so the two fit together.
         return holds({{0, _stabs(0.4f)}, {5, _stabs(1)}, {40, _stabs(1)}});
     }},
    {"gGolemOstraneEvent23Clip",
     [] {
         return holds({{0, _stabs(1)}, {14, _stabs(0.2f)}, {30, STANDS}});
     }},
    {"gGolemOstraneEvent24Clip",
     [] {
         return loops({{40, STANDS}, {34, breathes()}});
     }},
    {"gGolemOstraneEvent25Clip",
     [] {
         return holds({{0, STANDS}, {24, _pointsBlade(1)}, {60, _pointsBlade(0.95f)}});
     }},
    {"gGolemOstraneEvent26Clip",
     [] {
         return holds({{0, _pointsBlade(0.6f)}, {30, takesStance(0.8f)}, {90, takesStance(0.9f)}});
     }},
    {"gGolemOstraneEvent27Clip",
     [] {
         return holds({{0, raises(0.5f)}, {20, cuts(0.5f, 0.4f)}, {40, STANDS}});
     }},
    {"gGolemOstraneEvent28Clip",
     [] {
         return holds({{0, STANDS}, {18, _looksDown()}, {26, STANDS}});
     }},
    {"gGolemOstraneEvent29Clip",
     [] {
         // It begins at depth 1, the pose that the kneeling loop of Event34 starts from, and rises
         // by way of 0.3.
         return holds({{0, _kneels(1)}, {50, _kneels(0.3f)}, {26, STANDS}, {40, breathes()}});
     }},
    {"gGolemOstraneEvent30Clip",
     [] {
         return holds({{0, STANDS}, {22, _reachesOut(0)}, {20, _reachesOut(1)}, {20, _reachesOut(0.4f)}});
     }},
    {"gGolemOstraneEvent33Clip",
     [] {
         // From reeling it passes through the strangers' kneeling and lying poses, and the
         // repeated last key leaves it on the floor for 60 frames.
         return holds(
             {{0, reels(1.2f)}, {26, strangers::kneels()}, {24, strangers::lies()}, {60, strangers::lies()}});
     }},
    {"gGolemOstraneEvent34Clip",
     [] {
         // The hips move between 520 and about 491, which is enough to show that it breathes.
         return loops({{36, _kneels(1)}, {36, _kneels(0.94f)}});
     }},
    {"gGolemOstraneEvent35Clip",
     [] {
         // Three strengths with three different lengths, 30 frames in all, make the reeling look
         // uneven even though it repeats.
         return loops({{9, reels(1.3f)}, {11, reels(0.7f)}, {10, reels(1.1f)}});
     }},
};

// --- The woman

PersonPose _listensBack(float turn) {
    PersonPose pose;
    // The turn is shared between waist and head, since the head alone would have to twist too far:
    // 24 and 52 degrees at full turn.
    pose.waist = {0, -24 * turn, 0};
    pose.head = {6, -52 * turn, 0};
    pose.left = {.forward = 20, .out = 12, .bend = 60};
    return pose;
}
/// Off the blade, onto her face, so that her feet stay where they were.
PersonPose _fallsForwards() {
    // Starts from the kneeling pose, so whatever isn't set here stays as it was on her knees.
    PersonPose pose = strangers::kneels();
    pose.hips = {0, 520, 260};
    pose.hipsTurn = {-50, 0, 0};
    pose.waist = {-8, 0, 0};
    pose.right = {.forward = 60, .out = 20, .bend = 30};
    pose.left = {.forward = 30, .out = 24, .bend = 20};
    pose.rightFoot = {{100, 0, -160}, -76, 4};
    pose.leftFoot = {{-100, 0, -200}, -76, 4};
    return pose;
}
PersonPose _liesOnFace() {
    PersonPose pose;
    // The hips go on from 520 down to 790 and from 260 forward to 620, while the feet are set
    // further back to make up for it. These numbers belong together: move the hips alone and the
    // feet slide.
    pose.hips = {0, 790, 620};
    pose.hipsTurn = {-88, 0, 3};
    // The head is turned to the side, since the hips' turn of -88 would otherwise press her face
    // straight into the floor.
    pose.head = {18, 44, 16};
    pose.right = {.forward = 158, .out = 34, .bend = 20};
    pose.left = {.forward = 4, .out = 30, .bend = 8};
    pose.rightFoot = {{120, 0, -325}, -94, 16};
    pose.leftFoot = {{-100, 0, -355}, -94, 10};
    return pose;
}
const ClipContent _gWomansClips[] = {
    {"_gGolemOstraneZelkWomanAnim02Clip", gestures::stand},
    {"_gGolemOstraneZelkWomanAnim03Clip", gestures::talk},
    {"_gGolemOstraneZelkWomanAnim04Clip",
     [] {
         return personClip({{0, {}}, {24, _listensBack(1)}, {60, _listensBack(0.9f)}}, CLIP_HOLDS);
     }},
    {"_gGolemOstraneZelkWomanAnim10Clip",
     [] {
         // The steps get shorter, 12, 9 and then 7 frames, so she gathers speed as she drops. The
         // last key keeps her down for 200.
         return personClip({{0, {}},
                            {12, strangers::kneels()},
                            {9, _fallsForwards()},
                            {7, _liesOnFace()},
                            {200, _liesOnFace()}},
                           CLIP_HOLDS);
     }},
};

// --- Kesra

PersonPose _holdsHead(float pain) {
    PersonPose pose;
    // Pain bends her further: the waist is at -30 with 1 and at -20.4 with 0.4. The arms don't
    // depend on it, so the hands keep to her head while the strength changes.
    pose.hips = {0, 30 + 60 * pain, -20};
    pose.waist = {-14 - 16 * pain, 0, 0};
    pose.head = {-18, 10 * pain, 8 * pain};
    pose.right = {.forward = 96, .out = 26, .bend = 138};
    pose.left = {.forward = 96, .out = 26, .bend = 138};
    pose.rightFoot.at.z = 60;
    return pose;
}
/// Drawn up by what is behind her.
PersonPose _archesBack(float depth) {
    // Waist, chest and head each add to the arch, 39 degrees together at depth 1. The hips rise by
    // 10 and the toes tip with the depth, so she seems to be lifted.
    PersonPose pose;
    pose.hips = {0, -10, 30 * depth};
    pose.waist = {8 * depth, 0, 0};
    pose.chest = {9 * depth, 0, 0};
    pose.head = {22 * depth, 0, 0};
    pose.right = {.forward = -30 * depth, .out = 40 * depth + 8, .bend = 24};
    pose.left = {.forward = -34 * depth, .out = 44 * depth + 8, .bend = 20};
    pose.rightFoot.toes = pose.leftFoot.toes = -16 * depth;
    return pose;
}
PersonPose _shrinksBack() {
    PersonPose pose;
    pose.hips = {0, 60, -80};
    pose.waist = {6, 8, 0};
    pose.right = {.forward = 8, .out = 20, .bend = 40};
    pose.left = {.forward = 62, .out = 14, .bend = 14};
    pose.rightFoot.at.z = -190;
    return pose;
}
/// On her back, her arms on the floor.
PersonPose _lies() {
    // Legs and trunk are those of the strangers' lying pose; head and arms alone are laid out
    // anew.
    PersonPose pose = strangers::lies();
    pose.head = {-6, 24, 0};
    pose.right = {.forward = -2, .out = 56, .bend = 10};
    pose.left = {.forward = -2, .out = 30, .bend = 8};
    return pose;
}
PersonPose _beckons(float bend) {
    PersonPose pose;
    pose.left = {.forward = 58, .out = 14, .bend = bend};
    pose.head = {-2, -8, 0};
    return pose;
}

const ClipContent _gHerClips[] = {
    {"gGolemOstranePlayerEvent48Clip", gestures::lookRound},
    {"gGolemOstranePlayerEvent51Clip",
     [] {
         return personClip({{0, {}}, {9, _shrinksBack()}, {50, _shrinksBack()}}, CLIP_HOLDS);
     }},
    {"gGolemOstranePlayerEvent53Clip", gestures::talk},
    {"gGolemOstranePlayerEvent55Clip",
     [] {
         // The elbow goes from 30 to 70 and back for one beckoning, and the empty last key lets
         // the arm sink within 30 frames.
         return personClip({{0, {}}, {16, _beckons(30)}, {12, _beckons(70)}, {12, _beckons(30)}, {30, {}}},
                           CLIP_HOLDS);
     }},
    {"gGolemOstranePlayerEvent57Clip", gestures::stand},
    {"gGolemOstranePlayerEvent58Clip",
     [] {
         return personClip({{14, _holdsHead(1)}, {12, _holdsHead(0.6f)}}, CLIP_LOOPS);
     }},
    {"gGolemOstranePlayerEvent59Clip",
     [] {
         // The arch is reached in 20 frames and then grows just from 1 to 1.1 over 160, so that
         // she never stands quite still.
         return personClip({{0, _holdsHead(0.4f)}, {20, _archesBack(1)}, {160, _archesBack(1.1f)}},
                           CLIP_HOLDS);
     }},
    {"gGolemOstranePlayerEvent60Clip",
     [] {
         // It begins with a milder arch than the one that Event59 ends on, 0.4 against 1.1, and
         // then she drops to her knees and onto her back.
         return personClip({{0, _archesBack(0.4f)}, {22, strangers::kneels()}, {24, _lies()}, {160, _lies()}},
                           CLIP_HOLDS);
     }},
    {"gGolemOstranePlayerEvent61Clip", gestures::standUp},
};

// --- Her wings: five feathers each along an arm, and what holds them at her back

/// Corners that fold come first, and the game folds 32: six along each arm, and two at each feather's end.
Figure _wings() {
    constexpr u32 FEATHERS = 5;
    // The six points are the joints along the arm. Feather i hangs between point i and point i +
    // 1, so neighbours share a corner and stay attached to each other when the arm folds.
    constexpr Point ARM[FEATHERS + 1] = {{88, -176, -100},  {170, -300, -150}, {280, -410, -190},
                                         {400, -490, -215}, {520, -535, -230}, {640, -545, -235}};
    // The two lower corners of each feather. They belong to one feather alone, which leaves gaps
    // between the tips: the first ends at 262 and the second starts at 370.
    constexpr Point ENDS[FEATHERS][2] = {{{215, 60, -220}, {262, 40, -226}},
                                         {{370, 40, -262}, {420, 10, -266}},
                                         {{530, -40, -290}, {578, -80, -292}},
                                         {{690, -160, -300}, {728, -208, -300}},
                                         {{815, -330, -290}, {832, -388, -288}}};
    constexpr u32 LIGHT[] = {color(255, 226, 140), color(255, 240, 186)};
    Solid feathers;
    for (u32 i = 0; i != FEATHERS; i++) {
        // The colours alternate, so feathers that lie side by side can be told apart.
        const Solid feather = sheet(ARM[i], ARM[i + 1], ENDS[i][0], ENDS[i][1], LIGHT[i % 2]);
        feathers.insert(feathers.end(), feather.begin(), feather.end());
    }
    const Solid root = sheet({52, -196, -78}, {104, -204, -104}, {56, -112, -76}, {98, -126, -98}, LIGHT[1]);
    // A wing has 6 + 5 * 2 = 16 corners that fold, and both have 32. The feathers have to stay
    // ahead of the roots in this list, or root corners would take up places among those 32.
    return {{0, {}, joined({feathers, mirrored(feathers), root, mirrored(root)})}};
}
const FigureContent _gWings("saltreach_dilapidated_house_model_08794", _wings);

} // namespace
