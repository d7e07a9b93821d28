/*
 * Builds a long-limbed creature that goes on all fours, and the clips it moves by, from the
 * measures and colours of a StalkerBuild. A move tells its poses as shifts of hips, hands and feet
 * and as angles of the trunk. clip() blends from pose to pose, posture() works out the turns of
 * the parts, and bakedClip gets one posture for each frame; walk and crawlOnBack compute their
 * frames themselves. Limbs are solved backwards from where hands and feet shall be, so they stay
 * planted while the trunk moves. The height y grows downwards, and the numbers in Part must agree
 * with the order in which stalkerFigure adds its parts.
 */
#include "discmake/content/figures/creatures/stalker_moves.h"

#include <algorithm>

namespace {

// The right arm has 6 to 8, the left one 9 to 11, the right leg 12 to 14 and the left one 15 to
// 17. posture() finds a limb's parts by counting on from ARMS or LEGS.
enum Part : u32 { ROOT, HIPS, SPINE, CHEST, NECK, HEAD, ARMS, LEGS = 12, PARTS = 18 };
constexpr u32 LIMB = 3; // parts of each

constexpr float HIGH = 560; // the hips, over the floor
// Together they must be longer than the way from hip to ankle. At a trunk of 1 that way is about
// 661 when it stands, against 1010 of leg, which leaves the knee well bent.
constexpr float THIGH = 450, SHIN = 560;
constexpr float WRIST = 46, ANKLE = 60; // over the floor
// Measured from the chest and from the hips, and told for the side where x is positive, as are the
// two places below. _sided makes the right one of them.
constexpr Point SHOULDER = {150, 10, 30}, HIP = {110, 20, 0};
constexpr Point STANDS_HAND = {500, 0, 330}, STANDS_FOOT = {460, 0, -760}; // from the root

/// The right side comes first, and lies where x is below 0.
constexpr float _side(u32 number) {
    return number == 0 ? -1.0f : 1.0f;
}
constexpr Point _sided(Point at, float side) {
    return {at.x * side, at.y, at.z};
}

/// Striped from end to end, thick in the middle.
Solid _bone(Point from, Point to, float thickFrom, float thickTo, const StalkerBuild& build, u32 stripes) {
    std::vector<Ring> rings;
    // Rings with an odd number carry the stripe, so 3 stripes need 7 rings. There must be at least
    // one stripe, or the share below is divided by 0.
    for (u32 i = 0; i <= 2 * stripes; i++) {
        const float share = static_cast<float>(i) / static_cast<float>(2 * stripes);
        // The sine is over at two thirds of the length, so the bulge is greatest at one third and
        // gone towards the far joint. From 54 to 34 thick, that adds 18.9 to 47.3 at one third.
        const float bulge =
            0.35f * std::max(thickFrom, thickTo) * std::sin(3.14f * std::min(share * 1.5f, 1.0f));
        const float thick = std::lerp(thickFrom, thickTo, share) + bulge;
        rings.push_back({between(from, to, share), thick, thick, i % 2 ? build.stripe : build.skin});
    }
    return tube(rings, build.skin, {.sides = 6});
}

// The side goes into each x and into the turn of each finger, so the right hand is the mirror
// image of the left one. The hand runs along x, like the arm it ends.
Solid _hand(const StalkerBuild& build, float side) {
    Solid hand = limb({}, {90 * side, 4, 0}, 30, 42, build.stripe);
    for (const float turn : {-34.0f, -6.0f, 24.0f}) {
        const Solid finger = joined({limb({}, {100 * side, -16, 0}, 20, 15, build.skin, 5),
                                     limb({100 * side, -16, 0}, {190 * side, 34, 0}, 16, 0, build.claw, 5)});
        // Turned first, while its root is still at the origin, and then moved out to the palm. The
        // other way round, the finger would swing about the wrist.
        hand = joined({hand, moved(turned(finger, {0, turn * side, 0}), {70 * side, 4, 0})});
    }
    return hand;
}
Solid _foot(const StalkerBuild& build) {
    Solid foot = limb({0, 0, -30}, {0, 26, 110}, 44, 40, build.skin);
    for (const float turn : {-24.0f, 0.0f, 24.0f}) {
        foot = joined(
            {foot, moved(turned(limb({}, {0, 26, 130}, 24, 0, build.claw, 5), {0, turn, 0}), {0, 24, 90})});
    }
    return foot;
}

Solid _head(const StalkerBuild& build) {
    constexpr u32 HOLE = color(20, 8, 14), EYE = color(240, 214, 120);
    Solid head = joined({
        tube({{{0, -6, -40}, 74, 70, build.stripe},
              {{0, -14, 60}, 96, 84, build.skin},
              {{0, 0, 170}, 70, 58, build.stripe},
              {{0, 14, 250}, 40, 30, build.skin},
              {{0, 20, 276}, 0, 0}},
             build.skin, {.sides = 8}),
        // its jaw hangs open
        tube({{{0, 60, 20}, 60, 18}, {{0, 84, 140}, 46, 16}, {{0, 84, 224}, 20, 10}}, build.stripe,
             {.sides = 6}),
    });
    for (const float side : {-1.0f, 1.0f}) {
        // The eye is set a little further out and ahead than the dark ball around it, so it looks
        // out of its socket.
        head = joined({ball({66 * side, -34, 128}, {14, 12, 16}, EYE, 6),
                       ball({60 * side, -34, 116}, {24, 22, 26}, HOLE, 6), head});
        // Three teeth on each side hang from the upper jaw, from a height of 36 down to 74, into
        // the gap above the open lower one.
        for (const float along : {150.0f, 186.0f, 220.0f}) {
            head =
                joined({head, limb({26 * side, 36, along}, {24 * side, 74, along + 6}, 9, 0, build.claw, 4)});
        }
    }
    return head;
}

/// With a spike of its spine.
Solid _trunkPart(const StalkerBuild& build, float ahead, float wide, float high, float toWide, float toHigh) {
    // The part begins 30 before its joint and ends 20 beyond its length. Neighbours overlap by
    // this, so no gap shows where the spine bends.
    std::vector<Ring> rings = {{{0, 0, -30}, wide * 0.8f, high * 0.8f, build.skin}};
    for (const auto& [share, color] :
         {std::pair{0.0f, build.stripe}, {0.3f, build.skin}, {0.62f, build.stripe}, {0.86f, build.skin}}) {
        rings.push_back(
            {{0, 0, ahead * share}, std::lerp(wide, toWide, share), std::lerp(high, toHigh, share), color});
    }
    rings.push_back({{0, 0, ahead + 20}, toWide * 0.85f, toHigh * 0.85f});
    // The mean height of both ends, upwards. The spike begins at nine tenths of it, under the
    // skin, and leans back as it rises: for 100 and 78 it goes from about -80 to -156.
    const float top = -(high + toHigh) / 2;
    return joined(
        {limb({0, top * 0.9f, ahead * 0.6f}, {0, top * 1.75f, ahead * 0.2f}, 0.24f * high, 0, build.claw, 4),
         tube(rings, build.skin, {.sides = 8})});
}

// Slow at both ends and fast in the middle, for shares from 0 to 1: a quarter of the time makes
// about 0.16 of the way, half of it makes half.
float _eased(float share) {
    return share * share * (3 - 2 * share);
}
// Each angle is blended as a plain number and takes no short way round: from 170 to -170 it would
// go through 0. Poses that follow each other must therefore be written with angles that lie close.
Angles _between(Angles a, Angles b, float share) {
    return {std::lerp(a.x, b.x, share), std::lerp(a.y, b.y, share), std::lerp(a.z, b.z, share)};
}
StalkerPose _between(const StalkerPose& a, const StalkerPose& b, float share) {
    // Whatever is not blended below, such as the frames, comes from the later pose.
    StalkerPose pose = b;
    pose.hips = between(a.hips, b.hips, share);
    pose.trunk = _between(a.trunk, b.trunk, share);
    pose.chest = _between(a.chest, b.chest, share);
    pose.head = _between(a.head, b.head, share);
    for (u32 i = 0; i != 2; i++) {
        pose.hands[i] = between(a.hands[i], b.hands[i], share);
        pose.feet[i] = between(a.feet[i], b.feet[i], share);
    }
    pose.inAir = std::lerp(a.inAir, b.inAir, share);
    return pose;
}

/// An arm's: it points to its side of x.
Turn _armTurn(Point along, Point front, float side) {
    Turn turn;
    // A right arm is built towards negative x, so its direction is turned round to give the axis
    // to its right. That way one rule serves both arms, and each bone comes to lie along its
    // direction.
    turn.right = unit(along) * side;
    turn.front = across(front, turn.right);
    turn.down = cross(turn.front, turn.right);
    return turn;
}

} // namespace

// --- How it is built

Figure stalkerFigure(const StalkerBuild& build) {
    // This scales trunk and legs and the places where limbs are joined on. The lengths of the arms
    // come from the build as they are, and head, hands and feet keep their size.
    const float size = build.trunk;
    Figure figure = {
        {ROOT, {}},
        {ROOT, Point{0, -HIGH, -470} * size,
         _trunkPart(build, 190 * size, 120 * size, 100 * size, 84 * size, 78 * size)},
        {HIPS, Point{0, -30, 200} * size,
         _trunkPart(build, 190 * size, 86 * size, 80 * size, 120 * size, 110 * size)},
        {SPINE, Point{0, -20, 210} * size,
         _trunkPart(build, 160 * size, 140 * size, 124 * size, 96 * size, 90 * size)},
        {CHEST, Point{0, -10, 170} * size,
         _trunkPart(build, 120 * size, 70 * size, 64 * size, 56 * size, 52 * size)},
        {NECK, Point{0, -6, 130} * size, _head(build)},
    };
    for (const float side : {-1.0f, 1.0f}) {
        // Taken before the upper arm is added, so it is that arm's own number, and the forearm and
        // the hand can name what they hang on. The right side must come first here and for the
        // legs, as posture() counts them that way.
        const u32 upper = static_cast<u32>(figure.size());
        figure.push_back(
            {CHEST, _sided(SHOULDER, side) * size, _bone({}, {build.arm * side, 0, 0}, 54, 34, build, 3)});
        figure.push_back(
            {upper, {build.arm * side, 0, 0}, _bone({}, {build.forearm * side, 0, 0}, 40, 26, build, 4)});
        figure.push_back({upper + 1, {build.forearm * side, 0, 0}, _hand(build, side)});
    }
    for (const float side : {-1.0f, 1.0f}) {
        const u32 upper = static_cast<u32>(figure.size());
        figure.push_back(
            {HIPS, _sided(HIP, side) * size, _bone({}, Point{0, THIGH, 0} * size, 62, 36, build, 3)});
        figure.push_back(
            {upper, Point{0, THIGH, 0} * size, _bone({}, Point{0, SHIN, 0} * size, 42, 24, build, 3)});
        figure.push_back({upper + 1, Point{0, SHIN, 0} * size, _foot(build)});
    }
    return figure;
}

Figure stalkerBlade(const StalkerBuild& build, bool isRight) {
    // In an arm's frame the right arm runs to negative x. A right blade with 1 thus points back
    // towards the elbow, which is how folded ones lie, and with -1 it goes on beyond the hand. For
    // the left arm the signs are swapped.
    const float side = isRight == build.foldsBlades ? 1.0f : -1.0f, reach = build.blade;
    // It is broad where it begins, and bends a little.
    const float bend = build.foldsBlades ? -1.0f : 1.0f;
    const Solid blade = joined({
        tube({{{0, -30, 0}, 22, 34, build.stripe},
              {{reach * 0.4f * side, -50, 20 * bend}, 14, 56, build.claw},
              {{reach * 0.8f * side, -40, 50 * bend}, 8, 36},
              {{reach * side, -20, 100 * bend}, 0, 0}},
             build.claw, {.sides = 4}),
        ball({0, -26, 0}, {34, 34, 34}, build.skin, 6),
    });
    return {{ROOT, {}, blade}};
}

// This piece and the two below take only colours from the build. Their sizes are fixed, whatever
// the trunk or the arms measure.
Figure stalkerHeadPiece(const StalkerBuild& build) {
    return {{ROOT, {}, _head(build)}};
}
Figure stalkerLimbPiece(const StalkerBuild& build) {
    return {{ROOT,
             {},
             joined({_bone({}, {260, 40, 0}, 50, 34, build, 2), moved(_hand(build, 1), {260, 40, 0})})}};
}
Figure stalkerTrunkPiece(const StalkerBuild& build) {
    return {{ROOT, {}, _trunkPart(build, 200, 90, 80, 120, 110)}};
}

// --- How it stands

StalkerMoves::StalkerMoves(const StalkerBuild& build) : mBuild(build), mFigure(stalkerFigure(build)) {}

Posture StalkerMoves::posture(const StalkerPose& pose) const {
    const float size = mBuild.trunk;
    // The body's place is that of the hips. They move by the pose alone, without any effect on
    // where planted hands and feet are.
    Posture made = {std::vector<Turn>(PARTS), mFigure[HIPS].at + pose.hips, 0};
    const auto share = [](Angles angles, float part) {
        return turnOf({angles.x * part, angles.y * part, angles.z * part});
    };
    const Turn trunk = turnOf(pose.trunk);
    made.turns[HIPS] = trunk;
    // Two joints share the bend, half each: a chest pitched by 8 turns spine and chest by 4.
    made.turns[SPINE] = made.turns[CHEST] = share(pose.chest, 0.5f);
    made.turns[NECK] = made.turns[HEAD] = share(pose.head, 0.5f);
    const Turn chest = trunk * made.turns[SPINE] * made.turns[CHEST];
    // Shoulders and hip joints are needed before the limbs can be solved. They depend only on the
    // trunk's turns, which must therefore all be set by now.
    const std::vector<Point> places = partPlaces(mFigure, made);
    // Blades swing that way.
    const Point ahead = trunk.front * (mBuild.foldsBlades ? -1.0f : 1.0f);

    /// On the floor, or where the trunk carries it.
    const auto reached = [&](Point standing, Point moved, float over) {
        // On the floor a hand's place counts from the root, so the trunk can sink or turn above
        // it. In the air the same place is taken from the hips at rest and turned with the trunk.
        // Poses between the two blend both.
        const Point onFloor = standing + moved - Point{0, over, 0};
        const Point inAir = made.body + trunk * (standing + moved - mFigure[HIPS].at);
        return between(onFloor, inAir, pose.inAir);
    };
    for (u32 i = 0; i != 2; i++) {
        const float side = _side(i);
        const u32 arm = ARMS + LIMB * i, leg = LEGS + LIMB * i;
        // Whichever way up it is.
        const float outwards = places[arm].x > made.body.x ? 0.55f : -0.55f;
        // Elbows and knees point outwards, up and a little back. Outwards is read from where the
        // joint really is: on its back the right shoulder lies at positive x, and going by the
        // side alone would fold the limb under the body.
        const Point joints = {outwards, -1, -0.1f};

        const Point wrist = reached(_sided(STANDS_HAND, side) * size, pose.hands[i], WRIST);
        const Bend elbow = bendTo(places[arm], wrist, mBuild.arm, mBuild.forearm, joints);
        const Turn upper = _armTurn(elbow.first, ahead, side);
        const Turn lower = _armTurn(elbow.second, ahead, side);
        // A hand lies flat on the floor; in the air it goes with the arm.
        const Point flat = unit(Point{elbow.second.x, 0, elbow.second.z + 0.7f});
        // For a forearm that goes along (-0.6, 0.8, 0), the flat direction is about (-0.65, 0,
        // 0.76): level, and turned ahead.
        const Turn hand = _armTurn(between(flat, elbow.second, pose.inAir), ahead, side);
        // All turns so far are in the frame of the root, but a part's own turn adds to that of its
        // parent. The parent's is taken out here, or it would count twice down the limb.
        made.turns[arm] = chest.inverse() * upper;
        made.turns[arm + 1] = upper.inverse() * lower;
        made.turns[arm + 2] = lower.inverse() * hand;

        const Point ankle = reached(_sided(STANDS_FOOT, side) * size, pose.feet[i], ANKLE);
        // The legs' lengths are scaled with the trunk, as in stalkerFigure. The added 0.5 makes
        // the knees point ahead, where the elbows point slightly back.
        const Bend knee = bendTo(places[leg], ankle, THIGH * size, SHIN * size, joints + Point{0, 0, 0.5f});
        const Turn thigh = turnAlong(knee.first, trunk.front), shin = turnAlong(knee.second, trunk.front);
        // This switches at half way and does not blend. A standing foot is level and turned out by
        // 24 degrees, whatever the shin does.
        const Turn foot = pose.inAir > 0.5f ? shin : turnOf({0, 24 * side, 0});
        made.turns[leg] = trunk.inverse() * thigh;
        made.turns[leg + 1] = thigh.inverse() * shin;
        made.turns[leg + 2] = shin.inverse() * foot;
    }
    return made;
}

RecordArrays StalkerMoves::clip(const std::vector<StalkerPose>& keys, ClipEnd end) const {
    std::vector<Posture> frames = {posture(keys[0])};
    // A loop has one more way, from the last key back to the first, and the first key's frames are
    // its length. In a clip that holds its end those frames are not used. Such a clip needs at
    // least two keys, as the last record but one is marked below.
    const size_t ways = keys.size() - (end == CLIP_LOOPS ? 0 : 1);
    for (size_t i = 0; i != ways; i++) {
        const StalkerPose& next = keys[(i + 1) % keys.size()];
        // At least one frame for each way, so that a later key with 0 frames still gets its record
        // and the share is never divided by 0.
        const u32 count = std::max(static_cast<u32>(next.frames), 1u);
        for (u32 frame = 1; frame <= count; frame++) {
            const float share = static_cast<float>(frame) / static_cast<float>(count);
            frames.push_back(posture(_between(keys[i], next, _eased(share))));
        }
    }
    // By its last record the game knows that a round is over.
    frames[frames.size() - 2].isKept = true;
    return bakedClip(mFigure, frames, end);
}

// --- What it does. Degrees and units; the first of two hands is the right one.

namespace {

/// A limb's place on the other side: whoever lies on its back has its right hand there.
constexpr Point _crossed(Point standing, float side, Point moved) {
    // The shift first cancels the limb's standing place twice, which puts it on the other side.
    // For the right hand, standing at -500, it is 60 + 1000 = 1060, so the hand comes to 560. A
    // negative x in what is given therefore means further out.
    return {moved.x * side - 2 * standing.x * side, moved.y, moved.z};
}
/// Upside down: its limbs hold it from below, and its head still points ahead.
constexpr StalkerPose ON_BACK = {
    .hips = {0, 380, 0},
    .trunk = {0, 0, 180},
    .head = {-24, 0, 0},
    .hands = {_crossed(STANDS_HAND, -1, {-60, 0, 60}), _crossed(STANDS_HAND, 1, {-60, 0, 60})},
    .feet = {_crossed(STANDS_FOOT, -1, {-40, 0, 260}), _crossed(STANDS_FOOT, 1, {-40, 0, 260})}};
constexpr StalkerPose STANDS = {};

// The frames are the length of the way that leads to this pose, not the time it stays there. To
// hold a pose, clips give it twice.
StalkerPose _after(float frames, StalkerPose pose) {
    pose.frames = frames;
    return pose;
}
const StalkerPose& _lying(bool isOnBack) {
    return isOnBack ? ON_BACK : STANDS;
}
/// All four limbs, from where they are: outwards and upwards where they reach out.
StalkerPose _limbs(StalkerPose pose, Point right, Point left, Point rightFoot, Point leftFoot) {
    pose.hands[0] = pose.hands[0] + right;
    pose.hands[1] = pose.hands[1] + left;
    pose.feet[0] = pose.feet[0] + rightFoot;
    pose.feet[1] = pose.feet[1] + leftFoot;
    return pose;
}
/// Of what has happened to the trunk while its limbs stay.
StalkerPose _bent(float frames, StalkerPose pose, Point hips, Angles trunk, Angles chest, Angles head) {
    // Hips, trunk and head are added to what the pose has, but the chest replaces it. Hands and
    // feet are left alone, so posture() keeps them planted and bends the limbs instead.
    pose.frames = frames;
    pose.hips = pose.hips + hips;
    pose.trunk = {pose.trunk.x + trunk.x, pose.trunk.y + trunk.y, pose.trunk.z + trunk.z};
    pose.chest = chest;
    pose.head = {pose.head.x + head.x, pose.head.y + head.y, pose.head.z + head.z};
    return pose;
}

/// A planted hand or foot goes back by `stride` in its share of a round; then it swings forwards.
Point _step(float time, float stride, float standing, float lift) {
    // Brings any time into 0 to 1, also a negative one: -0.1 becomes 0.9. Callers can so subtract
    // the moment when a limb comes down.
    time -= std::floor(time);
    if (time < standing) {
        // From half a stride ahead to half a stride behind, at an even pace. The swing begins and
        // ends at these same places, so the limb never jumps. The standing share must be below 1,
        // or no time is left to swing.
        return {0, 0, stride * (0.5f - time / standing)};
    }
    const float share = (time - standing) / (1 - standing);
    return {0, -lift * std::sin(3.14159f * share), stride * (_eased(share) - 0.5f)};
}

} // namespace

RecordArrays StalkerMoves::rest() const {
    return clip({_after(26, STANDS), _bent(24, STANDS, {0, 26, -14}, {3, 0, 0}, {-4, 0, 0}, {8, 16, 4}),
                 _after(22, STANDS), _bent(24, STANDS, {0, 26, 10}, {3, 0, 0}, {-4, 0, 0}, {8, -16, -4})},
                CLIP_LOOPS);
}

// The left hand stands from frame 20 to 12, the right one from 10 to 22.
RecordArrays StalkerMoves::walk() const {
    constexpr u32 FRAMES = 22;
    // Each limb stands for 15 of 22 frames and swings for 7. A start of -2 is the same as frame 20
    // of the round before.
    constexpr float STANDING = 15.0f / FRAMES, LEFT_FROM = -2.0f / FRAMES, RIGHT_FROM = 9.5f / FRAMES;
    // A standing limb goes back by 390 / 15 = 26 units a frame at a trunk of 1. The creature must
    // be moved ahead as fast, or its hands slide over the floor.
    const float stride = 390 * mBuild.trunk;
    std::vector<Posture> frames;
    // One record more than there are frames: the last one, at time 1, repeats the pose of the
    // first and closes the loop.
    for (u32 frame = 0; frame <= FRAMES; frame++) {
        const float time = static_cast<float>(frame) / FRAMES;
        const float swing = std::sin(2 * 3.14159f * time);
        StalkerPose pose = {.hips = {22 * swing, 14 * std::sin(4 * 3.14159f * time), 0},
                            .trunk = {-3, 4 * swing, 4 * swing},
                            .chest = {4, -9 * swing, -5 * swing},
                            .head = {6, 6 * swing, 0}};
        pose.hands[0] = _step(time - RIGHT_FROM, stride, STANDING, 170);
        pose.hands[1] = _step(time - LEFT_FROM, stride, STANDING, 170);
        // The right foot keeps the time of the left hand, and the left foot that of the right one,
        // so two limbs across from each other carry it at a time.
        pose.feet[0] = _step(time - LEFT_FROM, stride, STANDING, 110);
        pose.feet[1] = _step(time - RIGHT_FROM, stride, STANDING, 110);
        frames.push_back(posture(pose));
    }
    frames[FRAMES - 1].isKept = true;
    return bakedClip(mFigure, frames, CLIP_LOOPS);
}

// The right hand pulls from frame 26 to 14, the left one from 12 to 28.
RecordArrays StalkerMoves::crawlOnBack() const {
    constexpr u32 FRAMES = 28;
    constexpr float STANDING = 18.0f / FRAMES, RIGHT_FROM = -2.0f / FRAMES, LEFT_FROM = 11.5f / FRAMES;
    const float stride = 320 * mBuild.trunk;
    std::vector<Posture> frames;
    for (u32 frame = 0; frame <= FRAMES; frame++) {
        const float time = static_cast<float>(frame) / FRAMES;
        const float swing = std::sin(2 * 3.14159f * time);
        StalkerPose pose = _bent(0, ON_BACK, {16 * swing, 0, 0}, {0, 6 * swing, 5 * swing},
                                 {0, -8 * swing, 0}, {6, 14 * swing, 0});
        // Added, where walk sets it: on its back the hands already have a shift that puts them on
        // the other side, and it must not be lost.
        pose.hands[0] = pose.hands[0] + _step(time - RIGHT_FROM, stride, STANDING, 200);
        pose.hands[1] = pose.hands[1] + _step(time - LEFT_FROM, stride, STANDING, 200);
        pose.feet[0] = pose.feet[0] + _step(time - LEFT_FROM, stride, STANDING, 130);
        pose.feet[1] = pose.feet[1] + _step(time - RIGHT_FROM, stride, STANDING, 130);
        frames.push_back(posture(pose));
    }
    frames[FRAMES - 1].isKept = true;
    return bakedClip(mFigure, frames, CLIP_LOOPS);
}

RecordArrays StalkerMoves::strike(s32 side) const {
    // Anything above 0 strikes with the right arm, 0 and below with the left.
    const u32 arm = side > 0 ? 0 : 1;
    const float out = _side(arm);
    const auto reaching = [&](float frames, Point hand, Point hips, float pitch, float twist) {
        // Told for the left arm and mirrored for the right one. The head turns against the trunk's
        // pitch and the chest's twist, so it keeps looking ahead while the body winds up.
        StalkerPose pose = _bent(frames, STANDS, hips, {pitch, 0, 0}, {pitch / 2, -twist * out, 0},
                                 {-pitch, twist * out, 0});
        pose.hands[arm] = _sided(hand, out);
        return pose;
    };
    // Drawn back and up, then across to what is ahead.
    std::vector<StalkerPose> keys = {reaching(0, {}, {}, 0, 0),
                                     reaching(7, {300, -820, -260}, {0, -30, -130}, 14, -34),
                                     reaching(3, {320, -860, -280}, {0, -30, -140}, 15, -36)};
    // Both ways take 11 frames from here, so the clip lasts 47 either way. The lunge carries the
    // hips 340 ahead, the other strike 150.
    if (mBuild.lunges) {
        keys.insert(keys.end(), {reaching(3, {560, -480, -40}, {0, 0, 60}, 0, -20),
                                 reaching(4, {100, -440, 800}, {0, 0, 320}, -6, 20),
                                 reaching(4, {-540, -400, 900}, {0, 10, 340}, -8, 44)});
    } else {
        keys.insert(keys.end(), {reaching(3, {-120, -560, 620}, {0, 0, 130}, -4, 26),
                                 reaching(8, {-420, -330, 520}, {0, 10, 150}, -6, 44)});
    }
    keys.insert(keys.end(), {reaching(10, {-260, -160, 240}, {0, 0, 50}, 0, 16), reaching(16, {}, {}, 0, 0)});
    return clip(keys, CLIP_HOLDS);
}

RecordArrays StalkerMoves::flinch(bool isOnBack) const {
    const StalkerPose& lies = _lying(isOnBack);
    return clip({_after(0, lies), _bent(5, lies, {10, 70, -70}, {8, 8, 8}, {10, -14, 0}, {26, -24, 10}),
                 _bent(9, lies, {-6, 40, -30}, {2, -4, -4}, {4, 8, 0}, {10, 16, 0}), _after(14, lies)},
                CLIP_HOLDS);
}

RecordArrays StalkerMoves::recoil(bool isOnBack) const {
    const StalkerPose& lies = _lying(isOnBack);
    StalkerPose struck = _bent(5, lies, {20, 120, -190}, {20, 14, 14}, {22, -20, 0}, {34, -30, 16});
    // Only the left hand is thrown up; the other three limbs stay planted. The pose is then given
    // twice, which holds it for 6 frames.
    struck.hands[1] = struck.hands[1] + Point{80, isOnBack ? -260.0f : -420.0f, -160};
    return clip({_after(0, lies), struck, _after(6, struck),
                 _bent(14, lies, {-20, 170, -90}, {-6, -8, -8}, {-8, 14, 0}, {-26, 16, 0}),
                 _bent(14, lies, {0, 120, -40}, {2, 0, 0}, {-4, 0, 0}, {-20, -8, 0}), _after(16, lies)},
                CLIP_HOLDS);
}

RecordArrays StalkerMoves::stun(bool isOnBack) const {
    const StalkerPose& lies = _lying(isOnBack);
    std::vector<StalkerPose> keys = {_after(0, lies),
                                     _bent(8, lies, {0, 200, -60}, {-4, 0, 6}, {-8, 0, 0}, {-30, 0, 0})};
    // Eight jerks of 6 frames around one slumped pose. recover() begins in the middle of them,
    // with the same numbers and no shake, so the two clips fit together.
    for (u32 i = 0; i != 8; i++) {
        const float shake = i % 2 ? 1.0f : -1.0f;
        keys.push_back(_bent(6, lies, {12 * shake, 215, -60}, {-4, 4 * shake, 6 + 3 * shake},
                             {-8, 8 * shake, 0}, {-30 + 8 * shake, 14 * shake, 0}));
    }
    return clip(keys, CLIP_HOLDS);
}

RecordArrays StalkerMoves::recover(bool isOnBack) const {
    const StalkerPose& lies = _lying(isOnBack);
    return clip({_bent(0, lies, {0, 215, -60}, {-4, 0, 6}, {-8, 0, 0}, {-30, 0, 0}),
                 _bent(18, lies, {0, 90, -20}, {6, 0, -4}, {6, 12, 0}, {16, 20, 0}),
                 _bent(10, lies, {0, 30, 0}, {4, 0, 2}, {4, -10, 0}, {14, -20, 0}), _after(18, lies)},
                CLIP_HOLDS);
}

/// Its limbs give way, and it moves no more.
RecordArrays StalkerMoves::collapse(bool isOnBack) const {
    const StalkerPose& lies = _lying(isOnBack);
    const float right = isOnBack ? 1.0f : -1.0f; // the side on which its right limbs are
    // The hips sink by 420 from 560, to 140 over the floor at a trunk of 1. On its back they
    // already lie low, and only 20 are needed.
    const StalkerPose limp =
        _limbs(_bent(12, lies, {30, isOnBack ? 20.0f : 420.0f, -40}, {-3, 6, isOnBack ? 4.0f : 8.0f},
                     {-6, 14, 0}, {isOnBack ? 20.0f : -14.0f, 26, 12}),
               {170 * right, 0, 130}, {-150 * right, 0, -160}, {90 * right, 0, -160}, {-130 * right, 0, 60});
    const StalkerPose thrown = _limbs(
        _bent(6, lies, {-20, isOnBack ? -60.0f : 60.0f, -140}, {22, 0, -12}, {16, -14, 0}, {30, -20, 0}),
        {60 * right, -420, 60}, {}, {}, {});
    StalkerPose still = limp;
    still.head.x -= 8;
    return clip({_after(0, lies), thrown, limp, _after(10, still), _after(18, limp)}, CLIP_HOLDS);
}

RecordArrays StalkerMoves::landOnBack(bool isDead) const {
    // All four limbs begin high above where they will rest. As the first key of a clip that holds,
    // this pose needs no frames of its own.
    StalkerPose falls = _limbs(ON_BACK, {60, -560, 60}, {-60, -620, 0}, {20, -420, -60}, {-20, -480, -20});
    falls.hips.y -= 60;
    const auto kicking = [&](float frames, float height) {
        StalkerPose pose = falls;
        pose.frames = frames;
        pose.hips.y += 90;
        // The height goes to the right hand and the left foot, and what is left of it to the other
        // two, so one pair sinks while the other rises.
        pose.hands[0].y += height;
        pose.hands[1].y += 300 - height;
        pose.feet[0].y += 250 - height;
        pose.feet[1].y += height;
        return pose;
    };
    const StalkerPose limp = _limbs(_bent(12, ON_BACK, {20, 20, 0}, {0, 5, 6}, {0, 10, 0}, {24, 26, 8}),
                                    {170, 0, 100}, {-130, 0, -120}, {60, 0, -90}, {-90, 0, 40});
    return clip({falls, kicking(4, 120), kicking(8, 260), kicking(8, 60), kicking(8, 240),
                 _after(16, isDead ? limp : ON_BACK), _after(12, isDead ? limp : ON_BACK)},
                CLIP_HOLDS);
}

RecordArrays StalkerMoves::restOnBack() const {
    return clip({_after(0, ON_BACK), _bent(16, ON_BACK, {0, -26, 0}, {0, 0, 4}, {0, 8, 0}, {10, 16, 0}),
                 _bent(16, ON_BACK, {0, 10, 0}, {0, 0, -4}, {0, -8, 0}, {10, -16, 0}), _after(18, ON_BACK)},
                CLIP_HOLDS);
}

/// It sits up and over its feet: its head ends where they were, and half a turn lies between this and how it
/// stands.
RecordArrays StalkerMoves::rightItself() const {
    const auto turnedRound = [](StalkerPose pose) {
        // Seen from the other side, its right hand is where the left one was, and ahead is behind.
        constexpr Point HAND = STANDS_HAND, FOOT = STANDS_FOOT;
        // Each shift takes a limb to the opposite of where it stands, across and along. At a trunk
        // of 1 the right hand goes from (-500, 330) to (500, -330); the height stays as it was
        // told.
        for (u32 i = 0; i != 2; i++) {
            const float side = _side(i);
            pose.hands[i] = {-2 * HAND.x * side, pose.hands[i].y, -2 * HAND.z};
            pose.feet[i] = {-2 * FOOT.x * side, pose.feet[i].y, -2 * FOOT.z};
        }
        return pose;
    };
    // The hips lie behind the root, so twice that way puts them as far ahead of it.
    const Point behind = {0, 0, -2 * mFigure[HIPS].at.z};
    // Half a turn of pitch on top of half a turn of roll is the same as facing the other way.
    // Written so, only the pitch changes from ON_BACK on, through 70 and 140 to 180, and the blend
    // sits up and over instead of spinning.
    const StalkerPose over = turnedRound({.frames = 16, .hips = behind, .trunk = {180, 0, 180}});
    StalkerPose sits = _limbs(ON_BACK, {0, -700, 40}, {0, -700, 40}, {}, {});
    sits.frames = 16;
    sits.hips = {0, 200, 160};
    sits.trunk.x = 70;
    StalkerPose falls =
        turnedRound({.frames = 12, .hips = behind * 0.7f + Point{0, -60, 0}, .trunk = {140, 0, 180}});
    falls.hands[0].y = falls.hands[1].y = -300;
    return clip({_after(0, ON_BACK), sits, falls, over, _after(6, over)}, CLIP_HOLDS);
}

// It crouches until frame 8, and is off the ground from 12 on.
RecordArrays StalkerMoves::leap() const {
    // The way into the air takes 5 frames after the crouch, and inAir is blended along with the
    // rest. From 1 on, hands and feet go with the trunk and no longer hold to the floor.
    StalkerPose flies = _bent(5, STANDS, {0, -60, 90}, {16, 0, 0}, {8, 0, 0}, {10, 0, 0});
    flies.inAir = 1;
    flies.hands[0] = {80, 60, 420};
    flies.hands[1] = {-80, 60, 420};
    flies.feet[0] = {160, 120, -260};
    flies.feet[1] = {-160, 120, -260};
    StalkerPose spread = flies;
    spread.hands[0] = {-100, 0, 260};
    spread.hands[1] = {100, 0, 260};
    return clip({_after(0, STANDS), _bent(8, STANDS, {0, 300, -110}, {6, 0, 0}, {4, 0, 0}, {16, 0, 0}), flies,
                 _after(14, spread), _after(10, spread)},
                CLIP_HOLDS);
}

RecordArrays StalkerMoves::land() const {
    // It begins planted, with inAir at 0, and is lowest at frame 4: 390 down leaves the hips 170
    // over the floor at a trunk of 1.
    return clip({_bent(0, STANDS, {0, 60, 0}, {-4, 0, 0}, {}, {10, 0, 0}),
                 _bent(4, STANDS, {0, 390, 20}, {-6, 0, 0}, {-6, 0, 0}, {24, 0, 0}),
                 _bent(12, STANDS, {0, 300, 0}, {-2, 0, 4}, {-4, 8, 0}, {16, 18, 0}),
                 _bent(14, STANDS, {0, 120, 0}, {2, 0, -3}, {0, -8, 0}, {10, -18, 0}), _after(16, STANDS)},
                CLIP_HOLDS);
}

// Its hands let go first. It falls from frame 8 on, and turns over by itself.
RecordArrays StalkerMoves::drop() const {
    StalkerPose hangs = _bent(7, STANDS, {0, -80, -40}, {-26, 0, 0}, {-10, 0, 0}, {-20, 0, 0});
    hangs.hands[0] = {60, -420, 160};
    hangs.hands[1] = {-60, -420, 160};
    // The trunk stays level here and the last 20 frames repeat this pose, so the clip itself does
    // not roll the body over.
    StalkerPose falls = _bent(8, STANDS, {0, -40, 0}, {}, {}, {8, 0, 0});
    falls.inAir = 1;
    falls.hands[0] = {40, -80, 60};
    falls.hands[1] = {-40, -80, 60};
    falls.feet[0] = {100, -60, 200};
    falls.feet[1] = {-100, -60, 200};
    return clip({_after(0, STANDS), hangs, falls, _after(20, falls)}, CLIP_HOLDS);
}
