// What people do: poses become the turns of their bones. Legs reach for the floor, hands for their places.
#include "discmake/content/figures/kit/person.h"
#include "gameplay/animation/animation_types.h"

#include <algorithm>
#include <array>
#include <bit>

namespace {

constexpr float ANKLE = 75;             // above the sole
// In the room, y runs downwards and z forwards, so -62 lies behind the ankle and whatever is
// higher has the smaller y.
constexpr float HEEL = -62, BALL = 110; // of the foot, from the ankle

const Figure& _bones() {
    static const Figure bones = person({});
    return bones;
}

struct Bone {
    Turn turn;
    Point at;
};

// Works from the hips outwards, since hang() reads the parent's finished Bone: a part solved
// before the one it hangs from would start from stale values.
class Solver {
public:
    explicit Solver(const PersonPose& pose) : mPosture{std::vector<Turn>(PERSON_PARTS), {}, 0} {
        mBones[PERSON_ROOT] = {};
        mPosture.body = _bones()[PERSON_HIPS].at + pose.hips;
        mBones[PERSON_HIPS] = {turnOf(pose.hipsTurn), mPosture.body};
        mPosture.turns[PERSON_HIPS] = mBones[PERSON_HIPS].turn;
        hang(PERSON_WAIST, turnOf(pose.waist));
        hang(PERSON_CHEST, turnOf(pose.chest));
        hang(PERSON_HEAD, turnOf(pose.head));
        setArm(PERSON_RIGHT_ARM, pose.right, 1);
        setArm(PERSON_LEFT_ARM, pose.left, -1);
        setLeg(PERSON_RIGHT_LEG, pose.rightFoot, 1);
        setLeg(PERSON_LEFT_LEG, pose.leftFoot, -1);
    }
    Posture take() { return std::move(mPosture); }

private:
    const Bone& parentOf(u32 part) const { return mBones[_bones()[part].parent]; }

    // Sets a part by its turn relative to the parent. The joint's place depends on the parent
    // alone, so a later call may replace the turn without shifting the joint.
    void hang(u32 part, const Turn& local) {
        const Bone& parent = parentOf(part);
        mPosture.turns[part] = local;
        mBones[part] = {parent.turn * local, parent.at + parent.turn * _bones()[part].at};
    }
    // Takes a turn in the room and undoes the parent's, because hang() multiplies that in again.
    void place(u32 part, const Turn& inRoom) { hang(part, parentOf(part).turn.inverse() * inRoom); }

    // Lets the arm hang by its angles first, then blends each bone, by the share `reach`, towards
    // a solution that brings the wrist to its place. At 0 only the angles count.
    void setArm(u32 arm, const ArmPose& pose, float side) {
        hang(arm, {});
        const Turn upper = turnOf({pose.forward, 0, -pose.out * side});
        hang(arm + 1, upper);
        if (pose.reach > 0) {
            const Point from = mBones[arm + 1].at;
            // Where the elbow should go: down, a little back, and further outwards the more the
            // arm is spread. An `out` of 9 gives 0.6 to the side, 45 gives 1.4.
            const Point elbow = {side * (0.4f + pose.out / 45), 1, -0.2f};
            const Bend bend = bendTo(from, pose.wrist, _bones()[arm + 2].at.y, _bones()[arm + 3].at.y, elbow);
            // The elbow's inner side looks to where the forearm goes.
            const Turn reached = turnAlong(bend.first, bend.second);
            place(arm + 1, between(mBones[arm + 1].turn, reached, pose.reach));
            // The upper arm has just turned, so the forearm must hang anew before it is blended
            // from where it is.
            hang(arm + 2, turnOf({pose.bend, 0, 0}));
            place(arm + 2,
                  between(mBones[arm + 2].turn, turnAlong(bend.second, bend.first * -1), pose.reach));
            hang(arm + 3, {});
            // The extra 90 degrees bring the hand from hanging down to pointing ahead, so a
            // `barrel` of zeros is level.
            place(arm + 3,
                  between(mBones[arm + 3].turn, turnOf(pose.barrel) * turnOf({90, 0, 0}), pose.reach));
        } else {
            hang(arm + 2, turnOf({pose.bend, 0, 0}));
            hang(arm + 3, {});
        }
    }

    // Solved back from the foot, whose place is in the room: the hips can sink or shift while the
    // sole stays, and the knee takes up the difference.
    void setLeg(u32 leg, const FootPose& pose, float side) {
        const Turn flat = turnOf({0, pose.outwards * side, 0});
        const Turn foot = flat * turnOf({pose.toes, 0, 0});
        // It rolls over the heel or the ball, which stays where it is on the floor.
        const Point pivot = {0, ANKLE, pose.toes > 0 ? HEEL : BALL};
        const Point ankle = pose.at + Point{0, -ANKLE, 0} + flat * pivot - foot * pivot;
        hang(leg, {});
        // The knee looks between where the foot and the hips face, and slightly outwards. Thigh
        // and shin share this front, so the knee bends like a hinge.
        const Point knee = foot.front * 0.5f + mBones[PERSON_HIPS].turn.front + Point{side * 0.08f, 0, 0};
        const Bend bend = bendTo(mBones[leg].at, ankle, _bones()[leg + 1].at.y, _bones()[leg + 2].at.y,
                                 across(knee, {0, 1, 0}));
        place(leg, turnAlong(bend.first, knee));
        place(leg + 1, turnAlong(bend.second, knee));
        place(leg + 2, foot);
    }

    Posture mPosture;
    std::array<Bone, PERSON_PARTS> mBones;
};

using Numbers = std::array<float, sizeof(PersonPose) / sizeof(float)>;

// Blends every float of the pose, so PersonPose may hold nothing but floats. Angles go as plain
// numbers: from 350 to 10 leads through 180. As the legs are solved afterwards, a foot that both
// poses have in one place stays there.
PersonPose _between(const PersonPose& from, const PersonPose& to, float share) {
    Numbers numbers = std::bit_cast<Numbers>(from);
    const Numbers ends = std::bit_cast<Numbers>(to);
    for (size_t i = 0; i < numbers.size(); i++) {
        numbers[i] += (ends[i] - numbers[i]) * share;
    }
    return std::bit_cast<PersonPose>(numbers);
}

float _eased(float share) {
    return share * share * (3 - 2 * share);
}

/// From one value at `from` to another at `to`, eased.
float _ramp(float at, float from, float to, float first, float last) {
    return first + (last - first) * _eased(std::clamp((at - from) / (to - from), 0.0f, 1.0f));
}

/// `phase` 0 is when the foot comes down.
FootPose _steppingFoot(const Gait& gait, float phase, float side) {
    const float onFloor = gait.speed * static_cast<float>(gait.frames) * gait.stance;
    const bool isRunning = gait.stance < 0.5f;
    const float strike = isRunning ? 6 : 16;
    FootPose foot = {{(isRunning ? 55 : 70) * side, 0, 0}, 0, 5};
    if (phase < gait.stance) {
        const float share = phase / gait.stance;
        // Goes back by `speed` each frame, as the floor does. With speed 20, 30 frames and stance
        // 0.6, `onFloor` is 360 and the foot goes from 180 to -180 in 18 frames.
        foot.at.z = onFloor * (0.5f - share);
        foot.toes = share < 0.5f ? _ramp(share, 0, 0.2f, strike, 0) : _ramp(share, 0.5f, 1, 0, -gait.heel);
    } else {
        // Ends as fast as the floor moves, so that the foot neither jerks nor slips.
        const float share = (phase - gait.stance) / (1 - gait.stance);
        // The slope of the stance, measured in shares of the swing: in that example -360 / 0.6 *
        // 0.4 = -240, at both ends of a cubic from -180 to 180.
        const float speed = -onFloor / gait.stance * (1 - gait.stance);
        const float s2 = share * share, s3 = s2 * share;
        foot.at.z = -onFloor / 2 * (2 * s3 - 3 * s2 + 1) + speed * (s3 - 2 * s2 + share) +
                    onFloor / 2 * (3 * s2 - 2 * s3) + speed * (s3 - s2);
        foot.at.y = -gait.lift * std::pow(std::sin(share * std::numbers::pi_v<float>), 2.0f);
        foot.toes = share < 0.3f ? _ramp(share, 0, 0.3f, -gait.heel, -gait.heel * 1.25f)
                                 : _ramp(share, 0.3f, 0.9f, -gait.heel * 1.25f, strike);
    }
    return foot;
}

/// How much lower the hips must be for the leg to reach its foot.
float _missing(const PersonPose& pose, bool isLeft) {
    PersonPose high = pose;
    high.hips.y = 0;
    const Posture posture = personPosture(high);
    const FootPose& foot = isLeft ? pose.leftFoot : pose.rightFoot;
    const Figure& bones = _bones();
    const u32 leg = isLeft ? PERSON_LEFT_LEG : PERSON_RIGHT_LEG;
    const Turn tip = turnOf({foot.toes, 0, 0});
    const Point pivot = {0, ANKLE, foot.toes > 0 ? HEEL : BALL};
    const Point ankle = foot.at + Point{0, -ANKLE, 0} + pivot - tip * pivot;
    const Point hip = posture.body + posture.turns[PERSON_HIPS] * bones[leg].at;
    const float reach = 0.985f * (bones[leg + 1].at.y + bones[leg + 2].at.y);
    const Point way = ankle - hip;
    const float high2 = reach * reach - way.x * way.x - way.z * way.z;
    // Pythagoras gives the height the leg can span. With reach 500, a foot 300 away and 450 below
    // needs 450 - 400 = 50; slack gives a negative result. The 0 stands for a foot too far away,
    // where the root would have no value.
    return way.y - std::sqrt(std::max(high2, 0.0f));
}

} // namespace

Posture personPosture(const PersonPose& pose) {
    return Solver(pose).take();
}

// `keys` must not be empty. A key's `frames` is the time to reach it from the one before, so the
// first key's counts only in a loop, for the way back.
std::vector<Posture> personPostures(const std::vector<PersonKey>& keys, ClipEnd end) {
    std::vector<Posture> frames = {personPosture(keys[0].pose)};
    frames[0].cue = keys[0].cue;
    // A loop has one way more, from the last key to the first, and so ends on the pose it began
    // with: keys of 16, 18, 14 and 20 frames make 1 + 68 postures.
    const size_t ways = keys.size() - (end == CLIP_LOOPS ? 0 : 1);
    for (size_t i = 0; i < ways; i++) {
        const PersonKey& next = keys[(i + 1) % keys.size()];
        const u32 count = std::max(static_cast<u32>(next.frames), 1u);
        for (u32 frame = 1; frame <= count; frame++) {
            const float share = static_cast<float>(frame) / static_cast<float>(count);
            frames.push_back(personPosture(_between(keys[i].pose, next.pose, _eased(share))));
            frames.back().cue = frame == count ? next.cue : u8{0};
        }
    }
    return frames;
}

RecordArrays personClip(const std::vector<PersonKey>& keys, ClipEnd end) {
    return bakedClip(_bones(), personPostures(keys, end), end);
}

std::vector<Posture> gaitPostures(const Gait& gait) {
    const Gait forwards = [&gait] {
        Gait copy = gait;
        copy.speed = std::abs(gait.speed);
        return copy;
    }();
    const float cycle = static_cast<float>(gait.frames);
    std::vector<PersonPose> poses;
    for (u32 frame = 0; frame < gait.frames; frame++) {
        const float phase = static_cast<float>(frame) / cycle;
        const float turn = 2 * std::numbers::pi_v<float> * phase;
        PersonPose pose = gait.upper;
        pose.rightFoot = _steppingFoot(forwards, phase, 1);
        pose.leftFoot = _steppingFoot(forwards, phase < 0.5f ? phase + 0.5f : phase - 0.5f, -1);
        // The right foot is in front at 0: the right hip goes with it, and the left arm.
        const float ahead = std::cos(turn);
        const float onRight = std::sin(turn + 0.5f);
        pose.hips.x += 12 * onRight;
        // Replaces the turn in `upper`, while the lines below add to theirs. Turns add up along
        // the spine: with sway 6 and the right foot ahead, hips are at about -6, waist at 0, chest
        // at 6 and head at 0, so the face stays forwards.
        pose.hipsTurn = {-gait.lean * 0.4f, -gait.sway * ahead, -gait.sway * 0.5f * onRight};
        pose.waist.x -= gait.lean * 0.3f;
        pose.waist.y += gait.sway * ahead;
        pose.waist.z += gait.sway * 0.5f * onRight;
        pose.chest.x -= gait.lean * 0.3f;
        pose.chest.y += gait.sway * ahead;
        pose.head.x += gait.lean * 0.8f;
        pose.head.y -= gait.sway * ahead;
        pose.right.forward -= gait.armSwing * ahead;
        pose.left.forward += gait.armSwing * ahead;
        pose.right.bend -= gait.armSwing * 0.35f * ahead;
        pose.left.bend += gait.armSwing * 0.35f * ahead;
        poses.push_back(pose);
    }
    // The hips are as high as both legs allow, without a jolt from frame to frame.
    std::vector<float> drops;
    for (const PersonPose& pose : poses) {
        drops.push_back(std::max({0.0f, _missing(pose, false), _missing(pose, true)}));
    }
    std::vector<Posture> frames;
    for (u32 frame = 0; frame <= gait.frames; frame++) {
        PersonPose pose = poses[frame % gait.frames];
        float drop = 0;
        for (u32 near = 0; near < 5; near++) {
            // The mean of two frames before to two after, round the loop. Adding `gait.frames`
            // first keeps the unsigned index from passing below 0: for frame 0 of 30 it starts at
            // 28.
            drop += drops[(frame + gait.frames + near - 2) % gait.frames] / 5;
        }
        const float phase = static_cast<float>(frame) / cycle;
        pose.hips.y +=
            drop + gait.bounce * std::cos(4 * std::numbers::pi_v<float> * (phase - gait.stance / 2));
        frames.push_back(personPosture(pose));
    }
    if (gait.speed < 0) {
        std::reverse(frames.begin(), frames.end());
    }
    // Set after the reversal, which would otherwise carry the cues along with the frames.
    frames[0].cue = frames.back().cue = CUE_RIGHT_STEP;
    frames[gait.frames / 2].cue = CUE_LEFT_STEP;
    return frames;
}

RecordArrays gaitClip(const Gait& gait) {
    return bakedClip(_bones(), gaitPostures(gait), CLIP_LOOPS);
}

// Gives the clip one more track, with a single zero turn, at index PERSON_STILL_PART; tracks from
// there on move up by one. The clip must already have at least that many tracks.
RecordArrays withStillPart(RecordArrays clip) {
    const auto insert = [](std::vector<u8>& array, size_t at, const auto& value) {
        const u8* const bytes = reinterpret_cast<const u8*>(&value);
        array.insert(array.begin() + static_cast<std::ptrdiff_t>(at), bytes, bytes + sizeof value);
    };
    const auto append = [&insert](std::vector<u8>& array, const auto& value) {
        insert(array, array.size(), value);
    };
    // Both indexes are taken before anything is appended, so they name the new entries.
    const u16 turn = static_cast<u16>(clip[CY_CLIP_BANK4].size() / sizeof(u32));
    const u16 start = static_cast<u16>(clip[CY_CLIP_RECORDS].size() / sizeof(AnimationRecord));
    append(clip[CY_CLIP_BANK4], u32{0});
    append(clip[CY_CLIP_RECORDS], AnimationRecord{turn, 1, 4});
    append(clip[CY_CLIP_RECORDS], AnimationRecord{0, 0, 0xFF});
    insert(clip[CY_CLIP_TRACK_STARTS], PERSON_STILL_PART * sizeof start, start);
    return clip;
}
