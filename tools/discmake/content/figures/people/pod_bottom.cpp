// The bottom of the pod shaft: a tentacle, the girl that it takes, and what Kesra does meanwhile.
#include "discmake/content/figures/kit/moved_people.h"

#include <cmath>

namespace {

// --- The tentacle: a chain that grows out of the water

constexpr u32 LINKS = 18; // behind the place
// The distance from one joint to the next. With 18 links the chain is 18 * 520 = 9360 units long
// when it is straight.
constexpr float LINK = 520;

// Part 0 is an empty root, and part n is link n, hung on link n - 1. _curled addresses the links
// by these same numbers, so adding or reordering parts here would bend the wrong ones.
Figure _tentacle() {
    constexpr u32 SKIN = hide(126, 92, 112), BELLY = hide(206, 168, 160), SUCKER = color(226, 196, 180);
    Figure figure = {{0, {}}};
    for (u32 link = 1; link <= LINKS; link++) {
        // Tapers by 20 a link: link 1 goes from 380 to 360, link 2 from 360 to 340, and the last
        // from 40 to 20. As each link ends as thick as the next begins, the skin shows no step at
        // a joint.
        const float thick = 360.0f * static_cast<float>(LINKS + 2 - link) / LINKS;
        const float next = thick - 360.0f / LINKS;
        // The tube starts 40 below its own joint, inside the link before it, so that no gap opens
        // on the outer side when the chain bends. Up is negative y. Only the last link gets a cap,
        // since the others end within their neighbour.
        Solid solid = tube({{{0, 40, 0}, thick, thick}, {{0, -LINK, 0}, next, next}}, SKIN,
                           {.sides = 8, .front = BELLY, .isCapped = link == LINKS});
        // Two suckers a link, at a quarter and three quarters of its length, so their spacing
        // stays 260 across the joints too. They sit at 0.95 of the thickness, half sunk into the
        // belly, and shrink with it.
        for (const float at : {-0.25f, -0.75f}) {
            solid = joined(
                {ball({0, at * LINK, thick * 0.95f}, {thick * 0.3f, thick * 0.3f, thick * 0.14f}, SUCKER, 6),
                 solid});
        }
        // Places are relative to the parent: the first link starts at the root, each later one at
        // the upper end of the link before.
        figure.push_back({link - 1, {0, link == 1 ? 0 : -LINK, 0}, solid});
    }
    return figure;
}

/// `curl` by link in degrees forwards, from the root to the tip, with a swing to the side that runs along.
KeyPose _curled(float frames, float root, float tip, float swing, float phase) {
    // The root part gets no turn, so the foot of the chain stays where the scene puts it.
    KeyPose pose = {frames};
    for (u32 link = 1; link <= LINKS; link++) {
        // Each link turns against its parent, so the bends add up. With root 0 and tip 4, link 9
        // turns by 2 degrees, but the tip has turned by 38 in all. Small changes to the arguments
        // therefore move the tip a long way.
        const float along = static_cast<float>(link) / LINKS;
        // 6.3 is about a full circle in radians, so the chain always shows one whole wave. Another
        // phase shifts that wave along it.
        const float aside = swing * std::sin(phase + along * 6.3f);
        pose.turns.push_back({link, {root + (tip - root) * along, 0, aside}});
    }
    return pose;
}
// The bends are template arguments because ClipContent takes a function without parameters. They
// are whole degrees, and the halfway bend is an integer division: 14 and 4 give 9.
template <s32 ROOT, s32 TIP, s32 TO_TIP> RecordArrays _strike() {
    // Each key's frames count from the key before, so the strike lasts 12 + 14 + 20 = 46. The curl
    // is done after 26, and in the last 20 only the swing goes on. The phase grows by about a
    // quarter turn from key to key.
    return keyClip(_tentacle(),
                   {_curled(0, ROOT, TIP, 4, 0), _curled(12, ROOT, (TIP + TO_TIP) / 2, 5, 1.6f),
                    _curled(14, ROOT, TO_TIP, 5, 3.1f), _curled(20, ROOT, TO_TIP, 4, 4.7f)},
                   CLIP_HOLDS, false);
}

const FigureContent _gTentacle("_gOskvarTentacle", _tentacle);
// The one strike that straightens: its tip bend falls from 14 to 4, while the other two curl up.
const ClipContent _gEmerges("_gShelterB2PodBottomTentacleEmergeClip", _strike<0, 14, 4>);
// Ends with a tip bend of 16, the one with which the grab starts. Change both together, or the
// tentacle jumps between the clips.
const ClipContent _gReaches("_gShelterB2PodBottomTentacleReachForYrelClip", _strike<1, 6, 16>);
const ClipContent _gGrabs("_gShelterB2PodBottomTentacleGrabYrelClip", _strike<2, 16, 30>);

// --- Yrel

/// Not as tall as Kesra yet. Her legs are as long, since the clips tell how high the hips are.
const FigureContent _gYrel("_gYrelBody", [] {
    constexpr float SHORTER = 0.78f;
    Figure girl = person({.skin = color(236, 204, 184),
                          .hair = color(214, 206, 196),
                          .coat = color(216, 220, 226),
                          .shirt = color(216, 220, 226),
                          .trousers = color(196, 200, 210),
                          .shoes = color(236, 204, 184),
                          .cut = HAIR_LONG,
                          .isWoman = true,
                          .width = 0.82f});
    // Relies on the order of the person's parts: everything from the waist up to the right leg is
    // upper body. Joints are relative to their parents, so scaling each once shortens the whole
    // without adding up.
    for (u32 part = PERSON_WAIST; part != PERSON_RIGHT_LEG; part++) {
        girl[part].at.y *= SHORTER;
        for (Face& face : girl[part].solid) {
            for (Point& at : face.at) {
                // The head keeps its size and only its joint comes down. The mask in
                // story_people.cpp is fitted to this unscaled head.
                at.y *= part == PERSON_HEAD ? 1 : SHORTER;
            }
        }
    }
    return girl;
});

constexpr PersonPose STANDING = {.right = {.out = 8, .bend = 18}, .left = {.out = 8, .bend = 18}};
constexpr PersonPose HELD = {.waist = {10, 0, 8},
                             .chest = {14, 0, 6},
                             .head = {22, 14, 0},
                             .right = {.forward = 10, .out = 60, .bend = 40},
                             .left = {.forward = -10, .out = 66, .bend = 30},
                             .rightFoot = {{60, 60, -90}, -40, 6},
                             .leftFoot = {{-60, 110, -160}, -40, 6}};
// Waist and chest lean to the other side than in HELD, so going between the two throws her from
// side to side.
constexpr PersonPose STRUGGLING = {.waist = {-6, 0, -8},
                                   .chest = {-8, 0, -8},
                                   .head = {-12, -20, 0},
                                   .right = {.forward = 50, .out = 70, .bend = 60},
                                   .left = {.forward = 40, .out = 40, .bend = 80},
                                   .rightFoot = {{70, 150, 90}, -20, 6},
                                   .leftFoot = {{-60, 50, -60}, -40, 6}};
constexpr PersonPose REACHING = {.chest = {-6, 0, 0},
                                 .head = {-6, 0, 0},
                                 .right = {.forward = 6, .out = 14, .bend = 24}, // with the gun
                                 .left = {.forward = 84, .out = 10, .bend = 8}};
constexpr PersonPose LOOKING_UP = {.chest = {12, 0, 0},
                                   .head = {26, 0, 0},
                                   .right = {.forward = 12, .out = 20, .bend = 34},
                                   .left = {.forward = 12, .out = 20, .bend = 34}};
constexpr PersonPose BRACED = {.hips = {0, 90, 0},
                               .waist = {-10, 0, 0},
                               .chest = {-6, 0, 0},
                               .right = {.forward = 54, .out = 20, .bend = 60},
                               .left = {.forward = 54, .out = 20, .bend = 60},
                               .rightFoot = {{150, 0, 120}, 0, 14},
                               .leftFoot = {{-150, 0, -120}, 0, 14}};

/// She hangs on a cable under the ceiling, lower than the scene puts her, and looks down to the east, where
/// Kesra stands.
constexpr StagePlace ON_CABLE = {{0, 1250, 0}, 82};
// `high` is counted upwards from her place, hence the minus. `side` is 1 for the right hand and -1
// for the left, which puts the wrists 48 apart, close around the cable.
constexpr ArmPose _onCable(float side, float high) {
    return {.out = 20, .reach = 1, .wrist = {24 * side, -high, 70}, .barrel = {80, 0, 0}};
}
// The left hand holds the cable in every pose, 80 above where the right one grips, and the caller
// decides what the right arm does. The feet trail the hips: a sway of 5 puts the right foot at z
// -100, one of -5 at -20.
constexpr PersonPose _hanging(float sway, Angles head, ArmPose right) {
    return {.hipsTurn = {sway, 0, sway / 2},
            .head = head,
            .right = right,
            .left = _onCable(-1, 1820),
            .rightFoot = {{50, 60, -60 - 8 * sway}, -50, 6},
            .leftFoot = {{-60, 110, -20 - 8 * sway}, -50, 6}};
}
constexpr PersonPose SWINGS = _hanging(5, {-30, 0, 0}, _onCable(1, 1740)),
                     SWINGS_BACK = _hanging(-5, {-24, 8, 0}, _onCable(1, 1740)),
                     REACHES_DOWN = _hanging(3, {-32, 0, 6}, {.forward = 66, .out = 14, .bend = 8});

RecordArrays _held() {
    return personClip({{22, HELD}, {18, STRUGGLING}}, CLIP_LOOPS);
}
RecordArrays _stand() {
    return personClip({{30, STANDING}, {30, LOOKING_UP}}, CLIP_LOOPS);
}
RecordArrays _reach() {
    return personClip({{0, STANDING}, {14, REACHING}, {30, REACHING}}, CLIP_HOLDS);
}
RecordArrays _lookUp() {
    return personClip({{0, STANDING}, {12, LOOKING_UP}, {30, LOOKING_UP}}, CLIP_HOLDS);
}
// Starts in the pose in which _lookUp ends, so that it can follow that clip without a jump.
RecordArrays _brace() {
    return personClip({{0, LOOKING_UP}, {10, BRACED}, {30, BRACED}}, CLIP_HOLDS);
}

const ClipContent _gHeld("_gShelterB2PodBottomYrelHeldByTentacleClip", _held);
const ClipContent _gAppears("_gShelterB2PodBottomYrelAppearClip", [] {
    return movedClip({{34, SWINGS}, {34, SWINGS_BACK}}, ON_CABLE, CLIP_LOOPS);
});
// The same 68 frames as the clip before, so she goes on swinging when the scene changes from one
// to the other.
const ClipContent _gAppeared("_gShelterB2PodBottomYrelAfterAppearClip", [] {
    return movedClip({{34, SWINGS}, {34, SWINGS_BACK}}, ON_CABLE, CLIP_LOOPS);
});
// Begins and ends in SWINGS, a key of both loops above, so that it fits between them. The repeated
// key keeps her arm stretched out for 40 frames.
const ClipContent _gCalls("_gShelterB2PodBottomYrelCallKesraClip", [] {
    return movedClip({{0, SWINGS}, {16, REACHES_DOWN}, {40, REACHES_DOWN}, {16, SWINGS}}, ON_CABLE);
});

// --- Kesra

const ClipContent _gStands("CY_actors_actor_361100_actor_361100_gKesraStandClip", _stand);
const ClipContent _gSeesYrel("_gShelterB2PodBottomPlayerPodCue4Clip", _lookUp);
const ClipContent _gSeesIt("_gShelterB2PodBottomPlayerReactToTentacleClip", _brace);
const ClipContent _gCallsYrel("_gShelterB2PodBottomPlayerCallYrelClip", _reach);
const ClipContent _gLooksAfter("_gShelterB2PodBottomPlayerPodCue9Clip", _stand);
const ClipContent _gStops("_gShelterB2PodBottomPlayerPodCue1Clip", _lookUp);
// With a stance of 0.4 each foot is on the ground for 8 of the 20 frames. That is less than half,
// so there are moments with both in the air, which makes it a run.
const ClipContent _gRuns("_gShelterB2PodBottomPlayerRunToYrelClip", [] {
    return gaitClip({.speed = 64, .frames = 20, .stance = 0.4f, .lean = 8, .armSwing = 40});
});
const ClipContent _gBraces("_gKesraBraceForFightClip", _brace);

} // namespace
