/*
 * Makes clips for a figure from nothing but its blocks and joints. The constructor finds legs,
 * head, arms and tails by where they are at rest, and the moves rely on these lists. Most moves
 * give a Pose of the trunk for each frame, from which `posture` works out all parts before
 * `bakedClip` stores them; `walk` takes its legs from `legPostures` instead. The way in is
 * `clipByItself`: it tries a person's gesture first, then looks for a model that fits the clip and
 * lets `byName` choose a move by words in the name.
 */
#include "discmake/content/figures/kit/creature_moves.h"

#include "discmake/content/figures/kit/person_gestures.h"

#include <algorithm>

namespace {

float _eased(float share) {
    // The clamp lets callers pass shares below 0 or above 1, as `strike` and `getUp` do to delay
    // or hold a motion.
    share = std::clamp(share, 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}
/// Up to 1 at `top`, and back to 0 at the end.
float _peak(float share, float top) {
    // `top` must lie between 0 and 1, as both it and the rest are divided by. Past the end the
    // result stays 0.
    return share < top ? _eased(share / top) : _eased((1 - share) / (1 - top));
}
/// The way of what is thrown, as a share of its height.
float _arc(float share) {
    share = std::clamp(share, 0.0f, 1.0f);
    // Highest at half the way, where it is 1. Before the start and after the landing it is 0.
    return 4 * share * (1 - share);
}
float _wave(float time) {
    // A whole number of rounds ends where it began, which is what closes the loops.
    return std::sin(2 * std::numbers::pi_v<float> * time);
}

Posture _atRest(const Figure& figure) {
    return {std::vector<Turn>(figure.size()), figure[bodyPart(figure)].at, 0};
}

} // namespace

// --- How it is built

CreatureMoves::CreatureMoves(const Figure& figure)
    : mFigure(figure), mPlaces(partPlaces(figure, _atRest(figure))) {
    Point low = {1e9f, 1e9f, 1e9f}, high = low * -1;
    for (u32 part = 0; part != mFigure.size(); part++) {
        for (const Face& face : mFigure[part].solid) {
            for (u32 i = 0; i != face.corners; i++) {
                const Point at = mPlaces[part] + face.at[i];
                low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
                high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
            }
        }
    }
    // A figure without blocks would have its limits the wrong way round, so the height is kept at
    // 1 or more.
    mHigh = std::max(high.y - low.y, 1.0f);
    mWide = high.x - low.x;
    mLong = high.z - low.z;
    // The order matters: `findLegs` measures by the height, and `findOthers` shares out what the
    // legs leave.
    findLegs();
    findOthers();
    // How it lies when it has fallen: an upright one on its back, a wide one turned over, any
    // other on its side. With two legs, 1000 high, 700 wide and 400 long it counts as upright,
    // since 1000 is more than 910.
    const bool isUpright = mLegs.size() <= 2 && mHigh > 1.3f * std::max(mWide, mLong);
    mFallen = isUpright ? Angles{86, 0, 0} : mWide > 1.1f * mHigh ? Angles{0, 0, 180} : Angles{0, 0, 84};
}

/// What comes down to the floor from the body, and stands below where it hangs.
void CreatureMoves::findLegs() {
    constexpr float NEAR_FLOOR = 0.12f, STEEPEST_REACH = 0.5f, FLATTEST = 1.7f;
    const u32 body = bodyPart(mFigure);
    float floor = -1e9f;
    // Parts without blocks keep this height far above all else, so they are never taken for feet.
    std::vector<Point> lowest(mFigure.size(), {0, -1e9f, 0});
    for (u32 part = 0; part != mFigure.size(); part++) {
        for (const Face& face : mFigure[part].solid) {
            for (u32 i = 0; i != face.corners; i++) {
                const Point at = mPlaces[part] + face.at[i];
                lowest[part] = at.y > lowest[part].y ? at : lowest[part];
            }
        }
        floor = std::max(floor, lowest[part].y);
    }
    std::vector<std::vector<u32>> chains;
    std::vector<u32> users(mFigure.size()); // how many feet hang from a part
    for (u32 part = 1; part != mFigure.size(); part++) {
        // The end of a limb: no other part with blocks hangs from it. The root is its own parent
        // and must not count as its own child.
        const bool isLast = std::ranges::none_of(mFigure, [&](const FigurePart& other) {
            return other.parent == part && !other.solid.empty() && &other != &mFigure[part];
        });
        if (part == body || !isLast || floor - lowest[part].y > NEAR_FLOOR * mHigh) {
            continue;
        }
        std::vector<u32> chain;
        // Collects the parts from the top down to the foot, without the body, and counts for each
        // how many feet hang from it.
        for (u32 at = part; at != body && mFigure[at].parent != at; at = mFigure[at].parent) {
            chain.insert(chain.begin(), at);
            users[at]++;
        }
        chains.push_back(chain);
    }
    for (std::vector<u32>& chain : chains) {
        const Point foot = lowest[chain.back()];
        // A part that several feet share, such as a hip piece, belongs to no single leg, and one
        // without blocks has nothing to show. Both are taken off the top, but one part stays.
        while (chain.size() > 1 && (users[chain[0]] > 1 || mFigure[chain[0]].solid.empty())) {
            chain.erase(chain.begin());
        }
        const Point top = mPlaces[chain[0]];
        // For a foot 400 below its top: less than 200 out makes a leg that can hold its place on
        // the floor, less than 680 one that is spread and rows instead, and more is no leg.
        const float down = foot.y - top.y, out = std::hypot(foot.x - top.x, foot.z - top.z);
        if (down > 0 && out < FLATTEST * down) {
            mLegs.push_back({.parts = chain,
                             .foot = {foot.x, foot.y, chain.size() > 2 ? mPlaces[chain[2]].z : foot.z},
                             .side = mPlaces[chain[0]].x < 0 ? -1.0f : 1.0f,
                             .reaches = out < STEEPEST_REACH * down});
        }
    }
    // From the front to the back, and crosswise
    std::ranges::sort(mLegs, std::greater<>(), [this](const Limb& leg) { return mPlaces[leg.parts[0]].z; });
    s32 count[2] = {};
    for (Limb& leg : mLegs) {
        // With two legs on each side the first on the left gets 0, the first on the right 0.5, and
        // the second row the reverse, so that legs across from each other step together.
        const s32 row = count[leg.side > 0]++;
        leg.phase = (row + (leg.side > 0)) % 2 ? 0.5f : 0;
        // Front legs bend their joint backward if there are more than three legs, all others
        // ahead.
        leg.joint = mLegs.size() > 3 && mPlaces[leg.parts[0]].z > 0 ? -1.0f : 1.0f;
    }
}

void CreatureMoves::findOthers() {
    std::vector<bool> isLeg(mFigure.size());
    for (const Limb& leg : mLegs) {
        for (const u32 part : leg.parts) {
            isLeg[part] = true;
        }
    }
    const u32 body = bodyPart(mFigure);
    float foremost = -1e9f;
    std::vector<u32> free;
    for (u32 part = 1; part != mFigure.size(); part++) {
        if (part == body || isLeg[part] || mFigure[part].solid.empty()) {
            continue;
        }
        free.push_back(part);
        const Point at = mPlaces[part] - mPlaces[body];
        // The head is the part furthest ahead and up, and being off the middle counts double
        // against it: 50 ahead, 100 up and 10 aside give 130. If none qualifies `mHead` stays 0,
        // the number of the root, which `posture` takes as no head.
        const float ahead = at.z - at.y - 2 * std::abs(at.x);
        if (ahead > foremost && at.z - at.y > 0) {
            foremost = ahead;
            mHead = part;
        }
    }
    for (const u32 part : free) {
        const Point at = mPlaces[part] - mPlaces[body];
        // What is off the middle by more than 4% of the height is an arm, and what is behind in
        // the middle is a tail. The rest is in no list and stays unturned against its parent.
        if (part != mHead && std::abs(at.x) > 0.04f * mHigh) {
            mArms.push_back(part);
        } else if (part != mHead && at.z < -0.1f * mLong) {
            mTails.push_back(part);
        }
    }
}

// --- A pose of the trunk, and what follows from it

Turn CreatureMoves::turnInRoom(const Posture& posture, u32 part) const {
    const u32 parent = mFigure[part].parent;
    // The root is its own parent, which ends the climb.
    return parent == part ? posture.turns[part] : turnInRoom(posture, parent) * posture.turns[part];
}

/// The foot stays where it is on the floor, wherever the trunk goes.
void CreatureMoves::reach(Posture& posture, const Limb& leg) const {
    // The trunk must already have its turn and place, since the leg is fitted between the hip as
    // it is now and the foot as it was at rest.
    const u32 upper = leg.parts[0];
    const Turn trunk = turnInRoom(posture, mFigure[upper].parent);
    const Point from = partPlaces(mFigure, posture)[upper];
    const Point ahead = trunk.front;
    if (leg.parts.size() == 1) {
        // A single piece has no joint to bend, so it can only point at the foot. The inverse turns
        // a direction in the room into one against the parent.
        posture.turns[upper] = trunk.inverse() * turnAlong(unit(leg.foot - from), ahead);
        return;
    }
    const u32 lower = leg.parts[1];
    // The lengths come from the figure at rest: from hip to joint, and from joint to the floor.
    const float first = length(mFigure[lower].at), second = length(leg.foot - mPlaces[lower]);
    const Bend bend = bendTo(from, leg.foot, first, second, ahead * leg.joint);
    const Turn thigh = turnAlong(bend.first, ahead), shin = turnAlong(bend.second, ahead);
    posture.turns[upper] = trunk.inverse() * thigh;
    posture.turns[lower] = thigh.inverse() * shin;
    if (leg.parts.size() > 2) {
        // Undoes all turns above it, so the foot stays level with the floor.
        posture.turns[leg.parts[2]] = shin.inverse() * turnOf({0, 0, 0});
    }
}

Posture CreatureMoves::posture(const Pose& pose, float time) const {
    Posture made = _atRest(mFigure);
    const u32 body = bodyPart(mFigure);
    // The trunk comes first, as `reach` builds on it, and the floor last, as it depends on where
    // all parts have ended up.
    made.turns[body] = turnOf(pose.trunk);
    made.body = made.body + pose.moved;
    if (mHead) {
        made.turns[mHead] = turnOf(pose.head);
    }
    float phase = time;
    for (const u32 arm : mArms) {
        // Each arm is a little further in its swing than the last, so they don't move as one. Time
        // is multiplied only by whole numbers, so time 1 gives the same pose as time 0.
        phase += 0.37f;
        const float swing = 4 * _wave(phase) + pose.kick * _wave(3 * phase);
        made.turns[arm] = turnOf({pose.arms + swing + 18 * pose.limp, 0, 0});
    }
    for (const u32 tail : mTails) {
        phase += 0.13f;
        made.turns[tail] = turnOf({-14 * pose.limp, 9 * _wave(phase) + pose.kick * _wave(2 * phase), 0});
    }
    for (const Limb& leg : mLegs) {
        if (pose.isStanding && leg.reaches) {
            reach(made, leg);
        } else {
            // On its back the knees are up and the feet on the floor.
            phase += 0.29f;
            const float first = leg.phase > 0 ? 20.0f : 8.0f, other = leg.phase > 0 ? 16.0f : -12.0f;
            // With the thigh up by 20 and the joint bent back by 40 the shin slopes down by 20
            // again, which brings the foot back to the floor. The legs of the other phase use 8
            // and 16, so the two don't look alike.
            const float swing = (mFallen.x > 0 ? first : other) * pose.limp + pose.kick * _wave(3 * phase);
            made.turns[leg.parts[0]] = turnOf({swing, 0, leg.reaches ? 0 : 8 * leg.side * pose.limp});
            if (leg.parts.size() > 1) {
                const float bend = mFallen.x > 0 ? 2 * first : 34;
                made.turns[leg.parts[1]] = turnOf({-leg.joint * bend * pose.limp, 0, 0});
            }
        }
    }
    // Because of this `moved.y` lowers the trunk only where legs reach the floor and bend; for a
    // figure that is stiff it is taken back here. Height above the floor is therefore given by
    // `offFloor`.
    made.body.y += clearance(mFigure, made) - pose.offFloor;
    return made;
}

template <typename PoseAt> RecordArrays CreatureMoves::made(u32 frames, ClipEnd end, PoseAt poseAt) const {
    // One posture more than `frames`, so that the share reaches both 0 and 1.
    frames = std::max(frames, 2u);
    std::vector<Posture> postures;
    for (u32 frame = 0; frame <= frames; frame++) {
        const float share = static_cast<float>(frame) / static_cast<float>(frames);
        postures.push_back(posture(poseAt(static_cast<float>(frame), share), share));
        // Each frame gets a record of the body, so that the number of a pose is the number of its
        // frame.
        postures.back().isKept = true;
    }
    return bakedClip(mFigure, postures, end);
}

// From standing at 0 to fallen at 1. The feet hold the floor only for the first fifth; after that
// the legs go limp along with the rest.
CreatureMoves::Pose CreatureMoves::lying(float share) const {
    return {.trunk = {mFallen.x * share, 0, mFallen.z * share},
            .head = {-12 * share, 10 * share, 0},
            .limp = share,
            .isStanding = share < 0.2f};
}

// --- What it does

RecordArrays CreatureMoves::rest(u32 frames) const {
    return made(frames, CLIP_LOOPS, [this](float, float share) {
        return Pose{.trunk = {1.5f * _wave(share), 0, 0},
                    .moved = {0, 0.012f * mHigh * (1 + _wave(share)), 0},
                    .head = {3 * _wave(share + 0.2f), 9 * _wave(share), 0}};
    });
}

RecordArrays CreatureMoves::walk(float speed, u32 frames) const {
    std::vector<Leg> legs;
    for (const Limb& leg : mLegs) {
        if (leg.reaches) {
            // The gait moves thigh and shin; a third part is set below.
            const size_t pieces = std::min<size_t>(leg.parts.size(), 2);
            legs.push_back(
                {{leg.parts.begin(), leg.parts.begin() + static_cast<s32>(pieces)}, leg.phase, leg.joint});
        }
    }
    std::vector<Posture> postures = legPostures(mFigure, legs, speed, frames);
    const u32 body = bodyPart(mFigure);
    for (u32 frame = 0; frame <= frames; frame++) {
        const float share = static_cast<float>(frame) / static_cast<float>(frames);
        // Made only for the swing of its arms and tails. Its legs and its place aren't used.
        const Posture upper = posture({.isStanding = false}, share);
        Posture& made = postures[frame];
        for (const Limb& leg : mLegs) {
            if (!leg.reaches) {
                // It rows: ahead through the air, back on the floor.
                const float ahead = _wave(share - leg.phase + 0.25f);
                // In a leg of phase 0 the lift is greatest at share 0.25, when `ahead` passes 0,
                // halfway between its ends. For the second half of the round the lift is 0 and the
                // leg goes the other way on the floor.
                const float lift = std::max(_wave(share - leg.phase), 0.0f);
                made.turns[leg.parts[0]] = turnOf({0, -17 * leg.side * ahead, -13 * leg.side * lift});
            } else if (leg.parts.size() > 2) {
                // The foot stays level for half of the way.
                const Turn shin = made.turns[leg.parts[0]] * made.turns[leg.parts[1]];
                // Takes back seven tenths of what thigh and shin turn together, so the foot keeps
                // a little of their slope.
                made.turns[leg.parts[2]] = between(Turn{}, shin.inverse(), 0.7f);
            }
        }
        for (const u32 part : mArms) {
            // On two legs the arms of both sides swing against each other. With more legs they
            // only get the slight swing of `posture`.
            const float swing = mPlaces[part].x > 0 ? 1.0f : -1.0f;
            made.turns[part] =
                mLegs.size() <= 2 ? turnOf({12 * swing * _wave(share), 0, 0}) : upper.turns[part];
        }
        for (const u32 part : mTails) {
            made.turns[part] = upper.turns[part];
        }
        made.turns[body] = turnOf({mLegs.empty() ? 5 * _wave(share) : 0, 0, 3 * _wave(share)});
        // Only now are all parts turned, so only now can the figure be set on the floor.
        made.body.y += clearance(mFigure, made);
        made.isKept = true;
    }
    return bakedClip(mFigure, postures, CLIP_LOOPS);
}

RecordArrays CreatureMoves::lie(u32 frames) const {
    return made(frames, CLIP_LOOPS, [this](float, float share) {
        Pose pose = lying(1);
        // A stir that is strongest at 0.3 and gone at both ends, so the loop closes.
        pose.kick = 9 * _peak(share, 0.3f);
        return pose;
    });
}

RecordArrays CreatureMoves::flinch(u32 frames) const {
    return made(frames, CLIP_HOLDS, [this](float, float share) {
        // Thrown back within the first quarter, then slowly to rest again: with 24 frames it is
        // furthest at frame 6.
        const float back = _peak(share, 0.25f);
        return Pose{.trunk = {13 * back, 10 * back, -7 * back},
                    .moved = {0, 0.05f * mHigh * back, -0.1f * std::max(mLong, 0.5f * mHigh) * back},
                    .head = {22 * back, -14 * back, 0},
                    .arms = 34 * back};
    });
}

RecordArrays CreatureMoves::strike(u32 hits, u32 frames) const {
    const float size = std::max(mLong, 0.6f * mHigh);
    return made(frames, CLIP_HOLDS, [=](float frame, float) {
        const float hit = static_cast<float>(hits);
        // With a hit at 20 of 60 frames it is drawn back furthest at frame 13, fully out at 20 and
        // at rest at 60. `out` stays 0 until 13, as the share below 0.65 is clamped.
        const float drawn = frame < hit ? _peak(frame / hit, 0.65f) : 0;
        const float out = frame < hit
                              ? _eased((frame / hit - 0.65f) / 0.35f)
                              : 1 - _eased((frame - hit) / std::max(static_cast<float>(frames) - hit, 1.0f));
        return Pose{.trunk = {16 * drawn - 12 * out, -12 * drawn + 8 * out, 0},
                    .moved = {0, 0, size * (0.22f * out - 0.12f * drawn)},
                    .head = {24 * drawn - 16 * out, 0, 0},
                    .arms = 110 * drawn + 62 * out};
    });
}

RecordArrays CreatureMoves::fall(u32 lands, u32 frames) const {
    return made(frames, CLIP_HOLDS, [=, this](float frame, float) {
        // Goes on past 1 after the landing. The lean and the arc are clamped and stay, while the
        // kick dies away from 26: after twice the time to the landing about 3.5 is left.
        const float share = frame / static_cast<float>(std::max(lands, 1u));
        Pose pose = lying(_eased(share));
        pose.offFloor = 0.3f * mHigh * _arc(share);
        pose.kick = share < 1 ? 26 * _eased(2 * share) : 26 * std::exp(2 * (1 - share));
        return pose;
    });
}

RecordArrays CreatureMoves::getUp(u32 stands, u32 frames) const {
    return made(frames, CLIP_HOLDS, [=, this](float frame, float) {
        const float share = frame / static_cast<float>(std::max(stands, 1u));
        Pose pose = lying(1 - _eased(share));
        pose.kick = 20 * _peak(std::min(share, 1.0f), 0.3f);
        // As soon as the feet hold, it is in a crouch of 14% of its height. With `stands` at 30 it
        // is still that low at frame 30 and straight at 45.
        pose.moved.y = pose.isStanding ? 0.14f * mHigh * _eased(3 - 2 * share) : 0;
        return pose;
    });
}

RecordArrays CreatureMoves::die(u32 lies, u32 frames) const {
    return made(frames, CLIP_HOLDS, [=, this](float frame, float) {
        const float share = frame / static_cast<float>(std::max(lies, 1u));
        // The first fifth passes before it gives way: with `lies` at 30 it starts to sink at frame
        // 6 and is down at 30.
        Pose pose = lying(_eased(1.25f * share - 0.25f));
        pose.kick = 14 * _peak(std::min(share, 1.0f), 0.4f);
        return pose;
    });
}

RecordArrays CreatureMoves::leap(u32 from, u32 to, float height, u32 frames) const {
    return made(frames, CLIP_HOLDS, [=, this](float frame, float) {
        // At least one frame in the air, as it is divided by.
        const float off = static_cast<float>(from), on = static_cast<float>(std::max(to, from + 1));
        // It crouches before the leap, deepest at 0.7 of that time, and again soon after landing.
        // Both are 0 at the moments of leaving and touching the floor.
        const float crouch = frame < off ? _peak(frame / off, 0.7f)
                             : frame > on
                                 ? _peak((frame - on) / std::max(static_cast<float>(frames) - on, 1.0f), 0.2f)
                                 : 0;
        const float air = (frame - off) / (on - off);
        const bool isFlying = air > 0 && air < 1;
        // In the air the legs don't reach for the floor but hang limp, most of all at the top of
        // the arc.
        return Pose{.trunk = {isFlying ? 18 - 34 * air : -6 * crouch, 0, 0},
                    .moved = {0, 0.2f * mHigh * crouch, 0},
                    .head = {10 * crouch, 0, 0},
                    .arms = isFlying ? 50 * _arc(air) : 0,
                    .limp = isFlying ? 0.8f * _arc(air) : 0,
                    .offFloor = isFlying ? height * _arc(air) : 0,
                    .isStanding = !isFlying};
    });
}

// --- By names

RecordArrays CreatureMoves::byName(std::string_view clip) const {
    // A word counts anywhere in the name, with its capital letter.
    const auto says = [clip](std::initializer_list<std::string_view> words) {
        return std::ranges::any_of(words,
                                   [clip](std::string_view word) { return clip.find(word) != clip.npos; });
    };
    constexpr u32 SHORT = 24, LONG = 60;
    // The first group that fits decides, so the order is part of the rule: FallDown falls, because
    // Fall is asked before Down. A name without any of the words gets the clip of resting.
    if (says({"GetUp", "Rise", "Recover", "StandUp", "Rises"})) {
        return getUp(LONG / 2, LONG);
    }
    if (says({"Death", "Die", "Dead", "Collapse", "Sink"})) {
        return die(LONG / 2, LONG);
    }
    if (says({"Fall", "Knock", "Overturn", "Stagger", "Thrown", "Blown"})) {
        return fall(SHORT / 2, LONG);
    }
    if (says({"Lie", "Down", "Sleep", "Dormant", "BuildupHold", "Stun"})) {
        return lie();
    }
    if (says({"Flinch", "Hurt", "Hit", "Damage", "Pain"})) {
        return flinch(SHORT);
    }
    if (says({"Run", "Charge", "Chase", "Dash"})) {
        return walk(0.05f * mHigh, 16);
    }
    if (says({"Walk", "Turn", "Crawl", "Creep", "Swim", "Fly", "BackOff"})) {
        return walk(0.02f * mHigh, 30);
    }
    if (says({"Leap", "Jump", "Hop", "Dodge", "Sidestep", "Land"})) {
        return leap(10, 26, 0.4f * mHigh, 40);
    }
    if (says({"Attack", "Bite", "Strike", "Claw", "Swipe", "Slash", "Butt", "Lunge", "Fire", "Throw", "Spit",
              "Punch", "Kick", "Grab", "Seize", "Shoot", "Swing"})) {
        return strike(LONG / 3, LONG);
    }
    return rest();
}

namespace {

std::string_view _folderOf(std::string_view key) {
    const size_t first = key.find('/');
    const size_t last = key.rfind('/');
    // What is between the first slash and the last: a/b/c gives b. With fewer than two slashes
    // there is none.
    return first == key.npos || first == last ? std::string_view() : key.substr(first + 1, last - first - 1);
}
std::string_view _nameOf(std::string_view key) {
    // Without a slash the search gives npos, and adding 1 makes that 0, so the whole key is the
    // name.
    return key.substr(key.rfind('/') + 1);
}

/// The module's own, or else one whose name begins alike.
const CyRecordBinding* _bodyFor(const CyRecordBinding& clip) {
    constexpr size_t ALIKE = 6; // "_gWolf"
    const CyRecordBinding* best = nullptr;
    size_t most = ALIKE - 1;
    for (const CyRecordBinding& model : cyRecordBindings()) {
        if (!model.key || model.kind != CY_RECORD_MODEL || model.parts != clip.parts) {
            continue;
        }
        const std::string_view name = _nameOf(model.key), own = _nameOf(clip.key);
        const size_t alike = static_cast<size_t>(std::ranges::mismatch(own, name).in1 - own.begin());
        const bool isOfModule = !_folderOf(clip.key).empty() && _folderOf(clip.key) == _folderOf(model.key);
        // _gWolfRun and _gWolfBody share 6 letters, just enough. The same folder adds 100, which
        // is enough by itself and outweighs common beginnings of ordinary length.
        const size_t worth = alike + (isOfModule ? 100 : 0);
        const bool isBefore =
            best && _folderOf(model.key) < _folderOf(best->key); // whatever the linker's order
        // Among equals the folder that sorts first wins.
        if (worth > most || (worth == most && isBefore)) {
            most = worth;
            best = &model;
        }
    }
    return best;
}

} // namespace

RecordArrays clipByItself(const CyRecordBinding& clip) {
    const std::string_view name = _nameOf(clip.key);
    // A person's gesture goes before all else, if one fits the name and the number of parts.
    if (const RecordArrays gesture = gestureByName(name, static_cast<u32>(clip.parts)); !gesture.empty()) {
        return gesture;
    }
    // A clip for one part gets no body. Without a body the figure is empty, and so is the result,
    // which tells the caller that nothing was made.
    const CyRecordBinding* const body = clip.parts > 1 ? _bodyFor(clip) : nullptr;
    const Figure figure = body ? figureOf(*body) : Figure();
    return figure.empty() ? RecordArrays() : CreatureMoves(figure).byName(name);
}
