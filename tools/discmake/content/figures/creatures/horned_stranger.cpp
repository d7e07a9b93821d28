// The horned stranger: a bull of a man with two horns that grow from his shoulders. They lie back as he walks
// and rise when he is angry. He runs with his head down.
#include "discmake/content/figures/creatures/stranger_moves.h"

#include <cstring>

namespace {

// Builds a figure of 21 parts out of a person's, and clips to go with it. The poses are written
// for an ordinary person; they become clips in the order that strangers share, and _horned then
// picks and reorders the tracks for this body. The fall from the tree goes another way: _whole
// sorts the turns by part and bakes them against the body itself. The table of parts, the fixed
// part numbers in _makeBody and the track list in _horned depend on each other, so a part that
// moves in one must move in all of them.
constexpr u32 FLESH = hide(112, 78, 70), RAW = hide(134, 44, 38), PALE = flesh(168, 128, 110),
              HORN = chitin(86, 74, 60), TIP = color(206, 192, 156), EYE = color(238, 120, 40),
              MAW = color(34, 8, 10);

// --- Its figure

/// Forward over the head when it stands upright.
Solid _horn() {
    // Each limb starts a little before the end of the last one and with the same radius, 46, 32
    // and then 17, so no gap shows at the bends. The raw ball covers the root, where the horn
    // leaves the body.
    return joined({limb({0, 20, 0}, {0, -150, -46}, 60, 46, HORN, 8),
                   limb({0, -138, -44}, {6, -300, -10}, 46, 32, HORN, 8),
                   limb({6, -290, -14}, {0, -410, 86}, 32, 17, HORN, 7),
                   limb({0, -402, 78}, {-12, -470, 210}, 17, 0, TIP, 5),
                   ball({0, 10, 4}, {84, 60, 84}, RAW)});
}
/// Low between the shoulders, all jaw.
Solid _head() {
    Solid head = joined({tube({{{0, 30, 40}, 62, 52},
                               {{0, -20, 66}, 86, 78},
                               {{0, -84, 46}, 82, 92, PALE},
                               {{0, -146, 10}, 66, 78},
                               {{0, -170, -6}, 0, 0}},
                              FLESH, {.sides = 10, .back = RAW}),
                         patch({0, -4, 146}, 52, 22, MAW)});
    for (const float side : {-1.0f, 1.0f}) {
        // Besides the eye, each side gets a tusk: it starts low at the jaw, at y 14, and rises to
        // a point at y -58, since y grows downward.
        head = joined({ball({42 * side, -74, 122}, {13, 10, 14}, EYE, 6),
                       limb({40 * side, 14, 138}, {48 * side, -58, 162}, 13, 0, TIP, 4), head});
    }
    return head;
}
Solid _fist() {
    Solid hand = ball({0, 50, 0}, {46, 66, 56}, RAW);
    for (s32 finger = -1; finger <= 1; finger++) {
        const float z = 36 * static_cast<float>(finger);
        // The claws spread toward their tips, from 36 to about 47 on either side of the middle
        // one. All bend toward negative x, which is why the left hand needs the mirrored solid.
        hand = joined({hand, limb({0, 90, z}, {-30, 176, z * 1.3f}, 22, 4, HORN, 5)});
    }
    return hand;
}
Solid _back() {
    Solid spines = ball({0, 0, 0}, {170, 120, 96}, FLESH);
    // From the lowest spine, at y 84, to the highest, at y -90. Each points up and back, and each
    // reaches 12 farther back than the one below: from -176 to -212.
    for (s32 i = 0; i < 4; i++) {
        const float y = 84 - 58 * static_cast<float>(i);
        spines = joined(
            {spines, limb({0, y, -50}, {0, y - 50, -176 - 12 * static_cast<float>(i)}, 26, 0, HORN, 5)});
    }
    return spines;
}

Figure _person() {
    Figure figure = person({.skin = FLESH,
                            .coat = FLESH,
                            .shirt = RAW,
                            .trousers = cloth(48, 42, 40),
                            .shoes = FLESH,
                            .cut = HAIR_NONE,
                            .width = 1.3f});
    figure[PERSON_HEAD].solid = _head();
    figure[PERSON_RIGHT_HAND].solid = _fist();
    figure[PERSON_LEFT_HAND].solid = mirrored(_fist());
    return figure;
}

// CHEST is a position in the table below, not a person's part number. It has to stay the place
// where PERSON_CHEST stands there.
constexpr u32 CHEST = 3, PARTS = 21;
/// Of its parts, those of a person. 7 and 8 are the horns, 19 the back and 20 a lip.
constexpr u32 NOBODYS = PERSON_PARTS;
// The position is the part's number in this figure, and the value is the person's part it is
// copied from. The first parts of both arms are left out; _makeBody makes up for them.
constexpr u32 _gPersonParts[PARTS] = {
    PERSON_ROOT,
    PERSON_HIPS,
    PERSON_WAIST,
    PERSON_CHEST,
    PERSON_RIGHT_ARM + 1,
    PERSON_HEAD,
    PERSON_RIGHT_ARM + 2,
    NOBODYS,
    NOBODYS,
    PERSON_LEFT_ARM + 1,
    PERSON_RIGHT_HAND,
    PERSON_LEFT_ARM + 2,
    PERSON_LEFT_HAND,
    PERSON_RIGHT_LEG,
    PERSON_RIGHT_LEG + 1,
    PERSON_RIGHT_LEG + 2,
    PERSON_LEFT_LEG,
    PERSON_LEFT_LEG + 1,
    PERSON_LEFT_LEG + 2,
    NOBODYS,
    NOBODYS,
};

Figure _makeBody() {
    const Figure bones = _person();
    Figure figure;
    for (const u32 part : _gPersonParts) {
        if (part == NOBODYS) {
            // An empty part holds the place, so that the parts after it get the right numbers. All
            // four such places are filled in after the loop.
            figure.push_back({CHEST, {}});
            continue;
        }
        FigurePart copy = bones[part];
        // It has no collarbones: the arms hang from the chest.
        if (copy.parent == PERSON_RIGHT_ARM || copy.parent == PERSON_LEFT_ARM) {
            // The place of the part left out is added to the arm's own, so the shoulder stays
            // where it was. The new parent is still a person's number here, because the loop below
            // translates it: PERSON_CHEST becomes 3.
            copy.at = copy.at + bones[copy.parent].at;
            copy.parent = PERSON_CHEST;
        }
        for (u32 parent = 0; parent < PARTS; parent++) {
            if (_gPersonParts[parent] == copy.parent) {
                // From here on the parent is a number of this figure. Without the break, the
                // search would go on with the new number, and could find it in the table as a
                // person's part and translate it a second time.
                copy.parent = parent;
                break;
            }
        }
        figure.push_back(copy);
    }
    figure[7] = {CHEST, {104, -300, -40}, _horn()};
    figure[8] = {CHEST, {-104, -300, -40}, mirrored(_horn())};
    figure[19] = {CHEST, {0, -190, -96}, _back()};
    // The lip hangs from part 5, the head, and not from the chest as the horns and the back do, so
    // it goes along when the head turns.
    figure[20] = {5, {0, 26, 110}, limb({-50, 0, 0}, {50, 0, 0}, 20, 20, RAW, 6)};
    return figure;
}

const FigureContent _gFigures[] = {
    {"_gStrangerHornedBody", _makeBody},
    {"_gStrangerHornedBurstArm",
     [] {
         // In the body, the forearm and the hand are two parts. Here they are joined into one
         // solid, with the fist moved 235 down to the forearm's end.
         return Figure{{0, {}, joined({_person()[PERSON_RIGHT_ARM + 2].solid, moved(_fist(), {0, 235, 0})})}};
     }},
    {"_gStrangerHornedBurstHead",
     [] {
         return Figure{{0, {}, _head()}};
     }},
    {"_gStrangerHornedBurstFragment",
     [] {
         return Figure{{0, {}, _horn()}};
     }},
};

// --- Its clips. The comments tell the poses that the game waits for.

using namespace strangers;

/// Its clips have a track for each part but the horns and what never moves.
RecordArrays _horned(RecordArrays clip) {
    constexpr u16 TRACKS[] = {0,  1,  2,  3,  7,  5,  4,  9, 8,
                              11, 12, 13, 14, 15, 16, 17, 18}; // of other strangers
    // Only the table of starts is rewritten: the tracks themselves stay where they are, so their
    // starts still hold. An entry is two bytes, and both are moved together. The result has 17
    // entries, one for each part that comes from a person; tracks 6 and 10 of the others are
    // dropped. Run this just once on a clip: it reads entries up to 18, which its own result no
    // longer has.
    std::vector<u8>& starts = clip[CY_CLIP_TRACK_STARTS];
    // This has to be a copy, since starts is cleared and filled again from it.
    const std::vector<u8> theirs = starts;
    starts.clear();
    for (const u16 track : TRACKS) {
        starts.insert(starts.end(), {theirs[track * 2], theirs[track * 2 + 1]});
    }
    return clip;
}
// For keys posed on a person. Clips that come from elsewhere, such as gaits or other strangers'
// clips, have to be passed to _horned by their callers.
RecordArrays _clip(const std::vector<PersonKey>& keys, u32 step, ClipEnd end = CLIP_HOLDS) {
    return _horned(clip(keys, step, end));
}

// The pose at rest, which the other poses change and many clips begin or end with. Changing it
// moves nearly all of this stranger's clips.
constexpr PersonPose LOOMS = {
    .hips = {0, 90, -30},
    .hipsTurn = {-6, 0, 0},
    .waist = {-12, 0, 0},
    .chest = {-16, 0, 0},
    .head = {26, 0, 0},
    .right = {.forward = 30, .out = 34, .bend = 30},
    .left = {.forward = 30, .out = 34, .bend = 30},
    .rightFoot = {{150, 0, 50}, 0, 22},
    .leftFoot = {{-150, 0, -60}, 0, 22},
};
/// At a run: from almost upright to the head at her height.
PersonPose _lowered(float bow) {
    // Bow 0 is almost LOOMS, and 1 is the full charge: the waist goes from -12 to -28 and the
    // chest from -16 to -30. The head is raised by only 12 against these 30, so it still comes
    // down. Values above 1 are fine, and _rams uses 1.4.
    PersonPose pose = LOOMS;
    pose.hips = {0, 90 + 30 * bow, 0};
    pose.hipsTurn = {};
    pose.waist.x -= 16 * bow;
    pose.chest.x -= 14 * bow;
    pose.head.x += 12 * bow;
    pose.right = {.forward = 10 - 30 * bow, .out = 30, .bend = 70};
    pose.left = pose.right;
    return pose;
}
PersonPose _rams() {
    PersonPose pose = _lowered(1.4f);
    pose.hips = {0, 200, 120};
    pose.rightFoot = {{150, 0, 330}, 0, 16};
    pose.leftFoot = {{-150, 0, -330}, -40, 16};
    return pose;
}
/// One arm back and up, or across in front.
PersonPose _swings(float side, bool isDone) {
    PersonPose pose = LOOMS;
    // A side above 0 means the right arm, below 0 the left; the other arm stays as in LOOMS. The
    // waist and chest turn with it: for the right arm, from -26 and -22 together to 30 and 26, a
    // swing of 104 in all.
    const ArmPose arm = isDone ? ArmPose{.forward = 80, .out = -20, .bend = 10}
                               : ArmPose{.forward = 130, .out = 70, .bend = 70};
    (side > 0 ? pose.right : pose.left) = arm;
    pose.waist.y = (isDone ? 30.0f : -26.0f) * side;
    pose.chest.y = (isDone ? 26.0f : -22.0f) * side;
    // It lunges, a step farther than it reaches.
    pose.hips = isDone ? Point{0, 210, 330} : Point{0, 90, -60};
    pose.waist.x -= isDone ? 14.0f : 0.0f;
    (side > 0 ? pose.rightFoot : pose.leftFoot).at.z = isDone ? 560 : -60;
    return pose;
}
PersonPose _crouches(float depth) {
    PersonPose pose = LOOMS;
    // The depth sets the height of the hips outright and doesn't add to that of LOOMS. So 0.3
    // gives 99, just below the 90 of LOOMS, and a depth under about 0.27 would make it rise
    // instead. The arms go from 30 in front to 40 behind at depth 1.
    pose.hips = {0, 330 * depth, -40};
    pose.waist.x -= 20 * depth;
    pose.right.forward = pose.left.forward = 30 - 70 * depth;
    return pose;
}
/// Flat over the ground: its hips are as high as hers.
PersonPose _sails() {
    PersonPose pose = LOOMS;
    pose.hips = {0, 270, 60};
    pose.hipsTurn = {-40, 0, 0};
    pose.head = {50, 0, 0};
    pose.right = {.forward = 130, .out = 50, .bend = 40};
    pose.left = {.forward = 130, .out = 50, .bend = 40};
    pose.rightFoot = {{130, -260, -520}, -70, 12};
    pose.leftFoot = {{-130, -200, -600}, -70, 12};
    return pose;
}
PersonPose _reels() {
    PersonPose pose = LOOMS;
    pose.hips = {0, 120, -160};
    pose.waist = {18, 16, 0};
    pose.chest = {14, 10, 0};
    pose.head = {20, -30, 10};
    pose.right = {.forward = 90, .out = 70, .bend = 30};
    pose.left = {.forward = 60, .out = 80, .bend = 40};
    pose.rightFoot.at.z = -260;
    return pose;
}

// The name has to be a string literal: it is glued to the actor's prefix for this stranger's clip,
// and used without the prefix to fetch the other strangers' clip, whose tracks are then reordered.
#define LIKE_OTHERS(name)                                                                                    \
    {                                                                                                        \
        "actor_401300/" name, [] { return _horned(clipContent(name)); }                                      \
    }

const ClipContent _gClips[] = {
    // Its left foot comes down with the later pose.
    {"actor_401300/_gStrangerOddBWalkClip",
     [] {
         return _horned(gaitHeard(
             {.speed = 6.4f, .frames = 84, .lift = 50, .sway = 12, .armSwing = 16, .upper = _lowered(0)}, 26,
             17));
     }},
    {"_gStrangerHornedRunClip",
     [] {
         return _horned(gaitHeard({.speed = 28,
                                   .frames = 40,
                                   .stance = 0.4f,
                                   .lift = 110,
                                   .lean = 10,
                                   .sway = 10,
                                   .bounce = 40,
                                   .armSwing = 34,
                                   .upper = _lowered(0.4f)},
                                  21, 15));
     }},
    {"_gStrangerHornedChargeRunClip",
     [] {
         return _horned(gaitHeard({.speed = 70,
                                   .frames = 26,
                                   .stance = 0.3f,
                                   .lift = 130,
                                   .heel = 50,
                                   .lean = 12,
                                   .bounce = 50,
                                   .armSwing = 20,
                                   .upper = _lowered(1)},
                                  20, 14));
     }},
    // A last step with pose 18
    {"_gStrangerHornedChargeCloseClip",
     [] {
         // It begins bowed as in the charge run, and ends in _rams, where both the finish and the
         // recoil begin. Change that pose in one of them, and the charge jumps as it passes on.
         return _clip({{0, _lowered(1)}, {7, _rams()}, {8, _lowered(1.4f)}, {7, _rams()}}, 1);
     }},
    // Four steps until pose 20
    {"_gStrangerHornedChargeFinishClip",
     [] {
         return _clip({{0, _rams()}, {10, _lowered(0.6f)}, {12, _crouches(0.3f)}, {16, LOOMS}}, 2);
     }},
    // It is heard with pose 9.
    {"_gStrangerHornedChargeRecoilClip",
     [] {
         return _clip({{0, _rams()}, {5, _reels()}, {12, _crouches(0.5f)}, {16, LOOMS}}, 2);
     }},
    {"actor_401300/_gStrangerLeapCrouchClip",
     [] {
         // Crouch, leap and landing are one movement in three clips: this one ends at depth 1,
         // where the leap starts, and the leap ends at 0.4, where the landing starts.
         return _clip({{0, LOOMS}, {9, _crouches(1)}, {6, _crouches(1)}}, 2);
     }},
    // It roars with pose 11.
    {"actor_401300/_gStrangerLeapStartClip",
     [] {
         return _clip({{0, _crouches(1)}, {5, _sails()}, {8, _sails()}, {5, _crouches(0.4f)}}, 1);
     }},
    // The floor shakes with pose 13.
    {"_gStrangerHornedLandClip",
     [] {
         return _clip({{0, _crouches(0.4f)}, {10, _crouches(1.1f)}, {8, _crouches(1)}, {12, LOOMS}}, 1);
     }},
    // It strikes with pose 11, and its foot comes down with pose 14.
    {"actor_401300/_gStrangerStrikeClip",
     [] {
         // The keys fall on frames 0, 20, 27, 36 and 48, with two frames to a record. Pose 11 is
         // frame 22, early in the swing, and pose 14 is frame 28, just after the foot has reached
         // its place in front.
         return _clip(
             {{0, LOOMS}, {20, _swings(1, false)}, {7, _swings(1, true)}, {9, _swings(1, true)}, {12, LOOMS}},
             2);
     }},
    {"actor_401300/_gMeridanePatioStrangerWait1Clip",
     [] {
         return _clip({{0, LOOMS},
                       {16, _swings(-1, false)},
                       {7, _swings(-1, true)},
                       {9, _swings(-1, true)},
                       {12, LOOMS}},
                      2);
     }},
    {"actor_401300/_gStrangerOddBRiseBackClip",
     [] { return _horned(clipContent("_gStrangerGrinningRiseClip")); }},
    // It bellows with pose 7.
    {"actor_401300/_gStrangerOddAlertClip",
     [] {
         // The bellow is held from frame 12 to frame 26, and pose 7, at three frames to a record,
         // is frame 21.
         PersonPose bellows = LOOMS;
         bellows.hips = {0, 40, -40};
         bellows.waist = {10, 0, 0};
         bellows.chest = {16, 0, 0};
         bellows.head = {34, 0, 0};
         bellows.right = {.forward = -10, .out = 70, .bend = 60};
         bellows.left = bellows.right;
         return _clip({{0, LOOMS}, {12, bellows}, {14, bellows}, {10, LOOMS}}, 3);
     }},
    {"actor_401300/_gStrangerDownBackClip",
     [] { return _horned(clipContent("_gStrangerGrinningDownClip")); }},
    LIKE_OTHERS("_gStrangerOddFallBackClip"),
    LIKE_OTHERS("_gStrangerOddDownFrontClip"),
    LIKE_OTHERS("_gStrangerOddFlinchClip"),
    LIKE_OTHERS("_gStrangerOddDormantClip"),
    LIKE_OTHERS("_gStrangerOddDormantFidgetClip"),
    LIKE_OTHERS("_gStrangerOddScriptedDormantClip"),
    LIKE_OTHERS("_gStrangerOddBackOffClip"),
    LIKE_OTHERS("_gStrangerOddSlideClip"),
    LIKE_OTHERS("_gStrangerOddAmbushClip"),
    LIKE_OTHERS("_gStrangerOddRiseFrontClip"),
    LIKE_OTHERS("_gStrangerOddRefallFrontClip"),
    LIKE_OTHERS("_gStrangerBurstCollapseClip"),
};
#undef LIKE_OTHERS

// --- The one that falls out of the forest's trees

/// With a track for each of its parts.
RecordArrays _whole(const std::vector<Posture>& people) {
    std::vector<Posture> frames;
    for (const Posture& posture : people) {
        Posture& frame = frames.emplace_back(Posture{{}, posture.body});
        for (const u32 part : _gPersonParts) {
            // The horns, the back and the lip get a turn of zero. They need an entry all the same,
            // because turns go by position: a missing one would shift the turns of the parts after
            // it.
            frame.turns.push_back(part == NOBODYS ? Turn{} : posture.turns[part]);
        }
    }
    return bakedClip(_makeBody(), frames, CLIP_HOLDS);
}

/// It breaks through the branches from frame 41 on, lands in frame 49, sets its feet down in frames 77 and 88
/// and roars in frame 206.
RecordArrays _fallsFromTree() {
    // The keys add up to frames 0, 44, 49, 65, 77, 88, 148, 188, 206, 232 and 250. The fall below
    // counts in the same frames, so LANDS has to stay the frame of the deepest crouch, 49.
    PersonPose steps = _lowered(0.3f), stands = LOOMS, roars = LOOMS;
    steps.rightFoot.at.z = 260;
    roars.hips = {0, 40, -40};
    roars.waist = {10, 0, 0};
    roars.chest = {16, 0, 0};
    roars.head = {34, 0, 0};
    roars.right = roars.left = {.forward = -10, .out = 70, .bend = 60};
    std::vector<Posture> frames = personPostures({{0, _sails()},
                                                  {44, _sails()},
                                                  {5, _crouches(1.2f)},
                                                  {16, _crouches(1)},
                                                  {12, steps},
                                                  {11, stands},
                                                  {60, _lowered(0.2f)},
                                                  {40, _crouches(0.4f)},
                                                  {18, roars},
                                                  {26, roars},
                                                  {18, LOOMS}},
                                                 CLIP_HOLDS);
    // The game's code adds this to its place.
    constexpr Point ADDED = {0, 4164, 1194};
    constexpr float TREE = 6400, FALLS_FROM = 24, LANDS = 49;
    for (size_t i = 0; i != frames.size(); i++) {
        const float frame = static_cast<float>(i);
        // The share runs from 0 to 1 over the 25 frames of the fall, and is held at either end
        // outside them.
        const float share = frame < FALLS_FROM ? 0
                            : frame > LANDS    ? 1
                                               : (frame - FALLS_FROM) / (LANDS - FALLS_FROM);
        // Squaring the share makes it fall faster and faster. In frame 41 the share is 17 / 25, so
        // about 54 percent of the height is left, some 3440. ADDED is taken off because the game
        // puts it back on, and the pose's own place is kept, so the crouch still lowers the body.
        frames[i].body = frames[i].body + Point{0, -TREE * (1 - share * share), 800} + ADDED * -1.0f;
    }
    return _whole(frames);
}
const ClipContent _gFall("_gVerdanceForestZoneHornedStrangerScriptedDeathClip", _fallsFromTree);

} // namespace
