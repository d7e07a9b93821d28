// What comes and goes on the landing pad: a lift, a helicopter, and those who wait for it.
#include "discmake/content/figures/kit/moved_people.h"
#include "discmake/content/figures/kit/person_gestures.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace gestures;

namespace {

// FLASHES is or-ed into the colour itself, so a lamp needs no more than RED to carry it.
constexpr u32 HULL = metal(58, 66, 62), DARK = metal(34, 36, 40), STEEL = metal(120, 126, 132),
              GLASS = color(66, 96, 112), RED = FLASHES | color(220, 44, 36), LIGHT = color(255, 250, 224);

/// Its nose looks to the north: the tail is 5800 behind.
Figure _hull() {
    // Rings from the nose at z 3000 to the tail at -6000, each with its middle, half its width and
    // half its height. The first has no size and so closes the nose; where a ring names no colour,
    // HULL holds.
    const Solid cabin = tube({{{0, 260, 3000}, 0, 0},
                              {{0, 200, 2700}, 420, 330, GLASS},
                              {{0, 60, 2000}, 760, 700, HULL},
                              {{0, 0, 900}, 900, 980},
                              {{0, -30, -600}, 860, 900},
                              {{0, -160, -1700}, 460, 480},
                              {{0, -230, -5300}, 170, 190},
                              {{0, -260, -6000}, 60, 120}},
                             HULL, {.sides = 10});
    // y grows downwards, so the skids at 1500 lie beneath the cabin. Parts reach into it to leave
    // no gaps: the struts end at 700 inside the hull, and the box on the roof goes down to -840
    // while the roof is near -980.
    return {
        {0,
         {},
         joined({ball({0, 860, 1900}, {90, 90, 90}, RED), ball({0, -1150, -6050}, {90, 90, 90}, RED),
                 ball({-840, 400, 900}, {80, 80, 80}, RED), ball({840, 400, 900}, {80, 80, 80}, RED),
                 box({915, -60, 500}, {20, 380, 560}, GLASS), box({-915, -60, 500}, {20, 380, 560}, GLASS),
                 sheet({0, -300, -5200}, {0, -1150, -6050}, {0, -200, -6100}, {0, -300, -6100}, DARK),
                 limb({-720, 1500, 1900}, {-720, 1500, -1400}, 50, 50, STEEL, 6),
                 limb({720, 1500, 1900}, {720, 1500, -1400}, 50, 50, STEEL, 6),
                 limb({-720, 1500, 1000}, {-500, 700, 900}, 40, 40, STEEL, 5),
                 limb({720, 1500, 1000}, {500, 700, 900}, 40, 40, STEEL, 5),
                 limb({-720, 1500, -700}, {-500, 700, -600}, 40, 40, STEEL, 5),
                 limb({720, 1500, -700}, {500, 700, -600}, 40, 40, STEEL, 5),
                 box({0, -1020, 700}, {360, 180, 1100}, DARK), cabin})}};
}

/// Blades round the y axis, with their hub.
Figure _rotor() {
    constexpr s32 BLADES = 4;
    constexpr float LENGTH = 4600, WIDTH = 150;
    std::vector<Solid> parts = {limb({0, 260, 0}, {0, -90, 0}, 90, 70, STEEL, 6)};
    for (s32 blade = 0; blade != BLADES; blade++) {
        // Blade 0 points along z, blade 1 a quarter turn on along x, and so forth.
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(blade) / BLADES;
        const float x = std::sin(angle), z = std::cos(angle);
        // `out` runs along the blade and `aside` across it, at a right angle. For blade 1 the call
        // at(4600, -150) gives x 4600 and z 150; y is about -137, so the tip is some 77 higher
        // than the root.
        const auto at = [=](float out, float aside) {
            return Point{x * out + z * aside, -60 - out / 60, z * out - x * aside};
        };
        // The corners go in two rows, root and tip on one edge, then root and tip on the other,
        // not round the rim.
        parts.push_back(sheet(at(120, -WIDTH), at(LENGTH, -WIDTH), at(120, WIDTH), at(LENGTH, WIDTH), DARK));
    }
    return {{0, {}, joined(parts)}};
}
/// Round the x axis.
Figure _tailRotor() {
    // Two strips crossed in one plane make four blades, each 760 long from the middle.
    return {{0,
             {},
             joined({sheet({20, -760, -70}, {20, 760, -70}, {20, -760, 70}, {20, 760, 70}, DARK),
                     sheet({20, -70, -760}, {20, -70, 760}, {20, 70, -760}, {20, 70, 760}, DARK)})}};
}
Figure _searchlight() {
    // The bright disc shows because it is wider than the housing there: at z 190 the dark ball has
    // narrowed to about 96, and the disc measures 130.
    return {
        {0, {}, joined({ball({0, 0, 190}, {130, 130, 40}, LIGHT), ball({0, 0, 0}, {170, 170, 230}, DARK)})}};
}

/// One stands on it 60 above its middle.
Figure _lift() {
    constexpr u32 PLATE = metal(96, 100, 104), WARNING = color(206, 164, 36);
    // The plate reaches 20 above its middle at -40, which gives the height of 60 one stands at.
    std::vector<Solid> parts = {box({0, -40, 0}, {640, 20, 640}, PLATE)};
    // Each side adds two edge strips, which overlap the plate by 10 and rise 4 above it, and one
    // post. Both posts are at x -620, so the handrail below runs along that edge only.
    for (const float side : {-1.0f, 1.0f}) {
        parts.push_back(box({0, -34, side * 650}, {660, 30, 20}, WARNING));
        parts.push_back(box({side * 650, -34, 0}, {20, 30, 660}, WARNING));
        parts.push_back(limb({-620, -60, side * 620}, {-620, -1000, side * 620}, 22, 22, STEEL, 6));
    }
    parts.push_back(limb({-620, -1000, -620}, {-620, -1000, 620}, 22, 22, STEEL, 6));
    // Its top at -20 meets the underside of the plate.
    parts.push_back(box({0, 40, 0}, {500, 60, 500}, DARK));
    return {{0, {}, joined(parts)}};
}
Figure _ammunition() {
    // The box stands on y 0. Its lid juts out by 4 and sinks 2 into the body, so no slit is seen
    // between them.
    return {{0, {}, joined({box({0, -90, 0}, {90, 12, 60}, DARK), box({0, -40, 0}, {86, 40, 56}, HULL)})}};
}

const FigureContent _gFigures[] = {
    {"_gHelicopterDepartureHelicopterHullModel", _hull},
    {"_gMeridaneHelicopterLandingPadMainRotor", _rotor},
    {"_gMeridaneHelicopterLandingPadTailRotor", _tailRotor},
    {"_gMeridaneHelicopterLandingPadSearchlight", _searchlight},
    {"_gMeridaneHelicopterLandingPadLiftModel", _lift},
    {"_gMeridaneHelicopterLandingPadAmmunitionPickupModel", _ammunition},
    {"_gOrskBody2", [] { return figureNamed("_gOrskBody"); }},
    {"_gOrskRadio", [] { return figureNamed("_gGolemOstraneRadio"); }},
};

// --- What they do

/// He draws as he turns to what leaps away behind him, fires in the 16th frame, and turns back.
RecordArrays _shootOnce() {
    // Frames: he has turned after 12, begins to turn back at 95 and is round again at 107, before
    // the clip of 119 frames ends.
    constexpr float BEHIND_HIM = -116, TURNS = 12, TURNS_BACK = 95;
    constexpr PersonPose AIMS = {.chest = {0, -10, 0},
                                 .head = {6, 14, 0},
                                 .right = {.forward = 102, .out = 2, .bend = 6},
                                 .left = {.forward = 30, .out = 8, .bend = 96}};
    PersonPose recoils = AIMS;
    recoils.right.forward = 124;
    // The postures are made frame by frame instead of as a finished clip, because each is still to
    // be turned with the whole body. 11 and 5 frames of aiming put the shot at frame 16.
    std::vector<Posture> frames = personPostures(
        {{0, {}}, {11, AIMS}, {5, AIMS}, {3, recoils}, {10, AIMS}, {60, AIMS}, {30, {}}}, CLIP_HOLDS);
    for (size_t frame = 0; frame != frames.size(); frame++) {
        const float time = static_cast<float>(frame);
        // The smaller of the time since the start and the time left until 107, over 12: frame 6
        // gives 0.5, frames 12 to 95 give 1, frame 101 gives 0.5 again. The clamp keeps it at 0
        // after 107.
        const float share = std::clamp(std::min(time, TURNS_BACK + TURNS - time) / TURNS, 0.0f, 1.0f);
        frames[frame] = movedTo(std::move(frames[frame]), {.turn = BEHIND_HIM * share});
    }
    return withStillPart(bakedClip(person({}), frames, CLIP_HOLDS));
}

/// It is in his left hand.
RecordArrays _talkIntoRadio() {
    constexpr ArmPose DOWN = {.out = 8, .bend = 18}, AT_MOUTH = {.forward = 44, .out = 10, .bend = 116};
    // Both poses hold the arms alike, so while he speaks only chest and head move and the radio
    // stays at his mouth.
    constexpr PersonPose TALKS = {.head = {-4, -8, 0}, .right = DOWN, .left = AT_MOUTH},
                         INSISTS = {.chest = {-5, 0, 0}, .head = {5, -4, 0}, .right = DOWN, .left = AT_MOUTH};
    return withStillPart(personClip({{0, {.right = DOWN, .left = DOWN}},
                                     {14, TALKS},
                                     {16, INSISTS},
                                     {16, TALKS},
                                     {14, INSISTS},
                                     {20, TALKS}},
                                    CLIP_HOLDS));
}

// Three clips share this pose: the standoff holds it, rising starts from it and the leap passes
// through it. Change it for all of them at once, or the body jumps where the first two meet.
constexpr PersonPose CROUCHES = {.hips = {0, 300, -60},
                                 .waist = {-30, 0, 0},
                                 .chest = {-18, 0, 0},
                                 .head = {24, 0, 0},
                                 .right = {.forward = 20, .out = 18, .bend = 60},
                                 .left = {.forward = 14, .out = 20, .bend = 70}};
/// It is gone after 98 frames.
RecordArrays _leapAway() {
    PersonPose flies = CROUCHES;
    // Up is negative y and backwards is negative z. He then covers another 6000 backwards in 60
    // frames, about 100 a frame, while he sinks by 500.
    flies.hips = {0, -2600, -3800};
    flies.right.forward = flies.left.forward = -40;
    PersonPose farAway = flies;
    farAway.hips = {0, -2100, -9800};
    return personClip({{0, {}}, {16, CROUCHES}, {30, flies}, {60, farAway}}, CLIP_HOLDS);
}
RecordArrays _riseUp() {
    // He needs 50 frames to stand up, and stands for 30 more.
    return personClip({{0, CROUCHES}, {50, {}}, {30, {}}}, CLIP_HOLDS);
}
template <RecordArrays (*MAKE)()> RecordArrays _still() {
    return withStillPart(MAKE());
}

const ClipContent _gClips[] = {
    {"_gMeridaneHelicopterLandingPadOrskShootClip", _shootOnce},
    {"_gMeridaneHelicopterLandingPadOrskArriveClip", _still<restAndLook>},
    {"_gMeridaneHelicopterLandingPadOrskDetonatorTalkClip", _talkIntoRadio},
    {"_gMeridaneHelicopterLandingPadOstraneStandoffClip",
     [] {
         return personClip({{0, CROUCHES}, {80, CROUCHES}}, CLIP_HOLDS);
     }},
    {"_gMeridaneHelicopterLandingPadOstraneTimesUpClip", _riseUp},
    {"_gMeridaneHelicopterLandingPadOstraneLeapAwayClip", _leapAway},
    {"_gMeridaneHelicopterLandingPadPlayerHelipadReportEscapeClip", point},
    {"_gMeridaneHelicopterLandingPadPlayerHelipadDetonatorTalkClip", talk},
};

} // namespace
