// What the gluttons do. Body and legs play a clip together, and the game waits for poses by their number, of
// trunk, belly and neck: they are counted through all parts.
#include "discmake/content/figures/creatures/gluttons.h"
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/figures/people/heroine_falls.h"
#include "discmake/content/tables/array_content.h"
#include "port/assets/asset_records.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

using namespace gluttons;

namespace {

// --- How a clip is told

/// Degrees; 1 opens the mouth. Feet are moved from where they stand.
struct Mood {
    Angles trunk;
    // Down is positive: a foot is lifted by a negative y.
    Point moved;
    float neck = 0, mouth = 0; // up
    float open = 0.06f;
    Point right, left;
    float rightYaw = 0; // its right leg swings by that, and scoops, instead of standing
    float scoop = 0;
};
struct Key {
    // The first key's frames count only in a loop, where they lead back to it from the last key.
    float frames; // that lead to it
    Mood mood;
};
/// In this frame the part leaves the pose of this number.
struct Cue {
    // The number is an index into the records of the whole clip, in which the closing record of
    // each earlier part counts as well.
    u32 part, pose, frame;
};
// Cues must be sorted by part, and within a part by pose and frame: Recorder goes through them
// once, in this order.
struct Script {
    ClipEnd end;
    std::vector<Key> keys;
    std::vector<Cue> cues = {};
};

// --- Postures

Posture _bodyPosture(const Figure& figure, const Mood& mood) {
    constexpr float LID_OPENS = 118, JAW_OPENS = 92;
    Posture posture = {std::vector<Turn>(figure.size()), figure[TRUNK].at + mood.moved};
    posture.turns[TRUNK] = turnOf(mood.trunk);
    // The belly turns back half of the trunk's pitch and roll: -8 degrees there give 4 here.
    posture.turns[BELLY] = turnOf({-0.5f * mood.trunk.x, 0, -0.5f * mood.trunk.z});
    posture.turns[NECK] = turnOf({mood.neck, 0, 0});
    posture.turns[MOUTH] = turnOf({mood.mouth, 0, 0});
    // Lid and jaw swing apart: the usual 0.06 is about 7 and 5.5 degrees, and 1 is 118 and 92.
    posture.turns[LID] = turnOf({LID_OPENS * mood.open, 0, 0});
    posture.turns[JAW] = turnOf({-JAW_OPENS * mood.open, 0, 0});
    posture.turns[HUMP] = turnOf({mood.trunk.x * -0.7f, 0, 0});
    return posture;
}

/// The shortest turn from one direction to another.
Turn _arc(Point from, Point to) {
    const Point axis = cross(from, to);
    const float cosine = dot(from, to);
    const auto turn = [&](Point p) {
        return p * cosine + cross(axis, p) + axis * (dot(axis, p) / (1 + cosine));
    };
    return {turn({1, 0, 0}), turn({0, 1, 0}), turn({0, 0, 1})};
}

/// Its foot stays level.
Posture _legPosture(const Figure& figure, const Mood& mood, bool isLeft) {
    constexpr u32 HIP = 1, KNEE = 2, FOOT = 3;
    Posture posture = {std::vector<Turn>(figure.size()), figure[HIP].at};
    // Any scoop but 0 turns the joints directly and ignores the foot's goal. A clip that digs must
    // therefore keep a little of it even at rest, or the leg would change to the other way of
    // posing.
    if (!isLeft && mood.scoop != 0) {
        posture.turns[HIP] = turnOf({0, mood.rightYaw, 0});
        posture.turns[KNEE] = turnOf({mood.scoop, 0, 0});
        posture.turns[FOOT] = turnOf({mood.scoop * 0.6f, 0, 0});
        return posture;
    }
    const Point upper = figure[KNEE].at, lower = figure[FOOT].at;
    // The foot's place at rest, moved by the mood. The body's own shift isn't in it, so the feet
    // stay put while the trunk sways.
    const Point goal = figure[HIP].at + upper + lower + (isLeft ? mood.left : mood.right);
    const Bend bend =
        bendTo(figure[HIP].at, goal, length(upper), length(lower), {isLeft ? -1.0f : 1.0f, -0.3f, 0.2f});
    // The turns that bring thigh and shin from their directions at rest to the ones that reach the
    // goal, both seen from the model.
    const Turn first = _arc(unit(upper), unit(bend.first)), second = _arc(unit(lower), unit(bend.second));
    posture.turns[HIP] = first;
    // A joint's turn is told relative to its parent, so the hip's is taken out of the knee's, and
    // the foot undoes what both add up to.
    posture.turns[KNEE] = first.inverse() * second;
    posture.turns[FOOT] = second.inverse();
    return posture;
}

enum Model : u8 { BODY, RIGHT_LEG, LEFT_LEG };

Posture _posture(const Figure& figure, const Mood& mood, Model model) {
    return model == BODY ? _bodyPosture(figure, mood) : _legPosture(figure, mood, model == LEFT_LEG);
}

/// Eased from key to key; a loop leads back to the first one.
std::vector<Posture> _postures(const Figure& figure, const Script& script, Model model) {
    const std::vector<Key>& keys = script.keys;
    std::vector<Posture> frames = {_posture(figure, keys[0].mood, model)};
    // A loop has one way more, from the last key to the first, so its last frame equals frame 0.
    // Standing has 40 + 40 ways' frames and the first: 81.
    const size_t ways = keys.size() - (script.end == CLIP_LOOPS ? 0 : 1);
    for (size_t i = 0; i != ways; i++) {
        const Key& next = keys[(i + 1) % keys.size()];
        // Copies, not references: the list grows below and may move its postures.
        const Posture from = frames.back(), to = _posture(figure, next.mood, model);
        // At least one frame, so that the next key is reached even if its time is 0.
        const auto count = static_cast<u32>(std::max(next.frames, 1.0f));
        for (u32 frame = 1; frame <= count; frame++) {
            const float time = static_cast<float>(frame) / static_cast<float>(count);
            // Slow at both ends: a quarter of the time gives 0.16 of the way, half gives half.
            const float share = time * time * (3 - 2 * time);
            Posture posture = {{}, between(from.body, to.body, share)};
            for (size_t part = 0; part != figure.size(); part++) {
                posture.turns.push_back(between(from.turns[part], to.turns[part], share));
            }
            frames.push_back(std::move(posture));
        }
    }
    return frames;
}

// --- Records: as many before each cue as its number wants

constexpr u32 LONGEST = 250, USUAL = 12; // frames between two records

// Turns the frames of one model into the game's arrays. It keeps references to the figure and the
// script, which must outlive it, and arrays() may be called once, as it adds to the lists.
class Recorder {
public:
    Recorder(const Figure& figure, std::vector<Posture> frames, const Script& script)
        : mFigure(figure), mFrames(std::move(frames)), mScript(script) {}

    RecordArrays arrays() {
        for (u32 part = 0; part != mFigure.size(); part++) {
            // A part begins at this record; addPart puts its records and the closing one behind
            // it.
            mStarts.push_back(static_cast<u16>(mRecords.size()));
            addPart(part, framesOf(part));
        }
        return {bytesOf(mMoves), bytesOf(mTurns), bytesOf(mRecords), bytesOf(mStarts)};
    }

private:
    /// The frames in which a part has a record.
    std::vector<u32> framesOf(u32 part) const {
        const auto first = static_cast<u32>(mRecords.size()), last = static_cast<u32>(mFrames.size()) - 1;
        std::vector<u32> kept = {0};
        // Spreads count new records evenly from the last kept frame up to and including the given
        // one.
        const auto fill = [&kept](u32 to, u32 count) {
            const u32 from = kept.back();
            // Refuses a cue that comes too late. A number already passed gives a count of 0, or
            // one that wraps around to a huge value, and both end here, as do two records in one
            // frame.
            if (count == 0 || to - from < count || (to - from) / count > LONGEST) {
                throw std::logic_error("a glutton's clip has no place for the poses that are counted");
            }
            for (u32 i = 1; i <= count; i++) {
                kept.push_back(from + (to - from) * i / count);
            }
        };
        u32 later = UINT32_MAX, parts = 1; // the next part with a number, and how many share the way there
        for (const Cue& cue : mScript.cues) {
            if (cue.part == part) {
                // As many as bring this frame's record to the wanted index. With no records before
                // the part, pose 9 in frame 90 asks for 9 after frame 0: frames 10, 20 and so on
                // to 90. Pose 10 in frame 105 then asks for one.
                fill(cue.frame, cue.pose - first - static_cast<u32>(kept.size()) + 1);
            } else if (cue.part > part && later == UINT32_MAX) {
                later = cue.pose;
                // The parts from this one up to the one before the cue's: they divide the free
                // numbers.
                parts = cue.part - part;
            }
        }
        // The fewest records that keep within LONGEST, rounded up: 80 frames need one, 251 need
        // two.
        const u32 left = last - kept.back(), least = (left + LONGEST - 1) / LONGEST;
        // Part 0 is kept sparse, which leaves numbers for the parts after it. Others get a record
        // about every 12 frames.
        u32 count = part == 0 ? least : (left + USUAL - 1) / USUAL;
        if (later != UINT32_MAX) {
            constexpr u32 BEFORE_CUE = 3;
            // Records so far, with this part's closing one. Three more are left for the cue's own
            // part.
            const u32 used = first + static_cast<u32>(kept.size()) + 1;
            const u32 room = later > used + BEFORE_CUE ? (later - used - BEFORE_CUE) / parts : 0;
            // When several parts share the room, each gives one up for a closing record. For a cue
            // at 51 with 2 used and two parts, (51 - 2 - 3) / 2 is 23, which leaves 22.
            count = std::min(count, room > 1 ? room - (parts > 1) : room);
        }
        // The least goes before the room. If that takes too many numbers, the later part's cue
        // throws. This also needs a frame after the last cue, or no way is left to fill.
        fill(last, std::max({count, least, 1u}));
        return kept;
    }

    void addPart(u32 part, std::vector<u32> kept) {
        const auto first = static_cast<u16>(mRecords.size());
        const auto last = static_cast<u32>(mFrames.size()) - 1;
        u8 closing = 1;
        // The last frame is the first one again, so its record is dropped, and the time to it goes
        // to the record of frame 0, where the jump leads. Kept frames 0, 40 and 80 become 0 and
        // 40, with 40 frames for the first.
        if (mScript.end == CLIP_LOOPS) {
            kept.pop_back();
            closing = static_cast<u8>(last - kept.back());
        }
        Angles near;
        u32 before = 0;
        for (const u32 frame : kept) {
            // Each search starts from the angles of the record before, since one turn can be
            // written with different angles.
            near = anglesOf(mFrames[frame].turns[part], near);
            AnimationRecord record = {0, frame == 0 ? closing : static_cast<u8>(frame - before), TURNS};
            before = frame;
            if (part == bodyPart(mFigure)) {
                record.flags = MOVES_AND_TURNS;
                // An offset in words of 32 bits. A record adds six halves, three for the place and
                // three for the angles, so the second one starts at 3.
                record.wordOffset = static_cast<u16>(mMoves.size() / 2);
                const Point at = mFrames[frame].body;
                for (const float value : {at.x, at.y, at.z}) {
                    mMoves.push_back(static_cast<s16>(std::lround(value)));
                }
                for (const float value : {near.x, near.y, near.z}) {
                    mMoves.push_back(static_cast<s16>(std::lround(value * UNITS_A_DEGREE)));
                }
            } else {
                // One word for each record that only turns, so the index is the offset.
                record.wordOffset = static_cast<u16>(mTurns.size());
                mTurns.push_back(packed(near));
            }
            mRecords.push_back(record);
        }
        // A loop goes back to the part's first record by its index. This closing record takes a
        // number too, which framesOf allows for.
        mRecords.push_back(mScript.end == CLIP_LOOPS ? AnimationRecord{first, 0, JUMPS}
                                                     : AnimationRecord{0, 0, ENDS});
    }

    // Turns are rougher here than in the moves: 512 steps to a circle, so 90 degrees are 128. A
    // negative angle keeps its low bits: -90 becomes 1920 in the 11 bits of x. The middle angle
    // has only 10 bits.
    static u32 packed(const Angles& angles) {
        const auto eighths = [](float degrees) {
            return static_cast<u32>(std::lround(degrees * UNITS_A_DEGREE / 8));
        };
        return (eighths(angles.x) & 0x7FF) | (eighths(angles.y) & 0x3FF) << 11 |
               (eighths(angles.z) & 0x7FF) << 21;
    }

    static constexpr u8 MOVES_AND_TURNS = 1, TURNS = 4, JUMPS = 0x80, ENDS = 0xFF;
    static constexpr float UNITS_A_DEGREE = 4096.0f / 360;

    const Figure& mFigure;
    std::vector<Posture> mFrames;
    const Script& mScript;
    std::vector<s16> mMoves;
    std::vector<u32> mTurns;
    std::vector<AnimationRecord> mRecords;
    std::vector<u16> mStarts;
};

// Body and legs take their frames from the same keys, so the three clips are equally long and stay
// together.
template <Model MODEL> RecordArrays _clip(Script (*script)()) {
    const Figure figure = MODEL == BODY ? body() : leg(MODEL == LEFT_LEG);
    Script told = script();
    std::vector<Posture> frames = _postures(figure, told, MODEL);
    // Cues name parts of the body. The legs have other parts under these numbers and must not be
    // bound by them.
    if (MODEL != BODY) {
        told.cues.clear();
    }
    return Recorder(figure, std::move(frames), told).arrays();
}

// --- What it does

constexpr Mood RESTS = {}, BREATHES_IN = {.trunk = {2, 0, 0}, .moved = {0, -60, 40}, .neck = 3, .open = 0.1f};
constexpr Mood GAPES = {.trunk = {-4, 0, 0}, .moved = {0, 80, 420}, .open = 1};
// The mouth may go past 1: at 1.08 the lid stands at 127 degrees.
constexpr Mood GAPES_WIDER = {.trunk = {-6, 0, 0}, .moved = {0, 120, 480}, .neck = 4, .open = 1.08f};
constexpr Mood HANGS_OPEN = {.trunk = {4, 6, 4}, .moved = {60, 60, 120}, .neck = 12, .mouth = 8, .open = 1};

Script _stand() {
    return {CLIP_LOOPS, {{40, RESTS}, {40, BREATHES_IN}}};
}
/// Its feet come down with poses 18 and 24 of its belly.
Script _walk() {
    // The foot behind is pushed back by 280, 0.4 of the stride, while the other reaches 700
    // forward.
    constexpr float STRIDE = 700, LIFT = -420;
    constexpr Mood RIGHT = {.trunk = {-2, 0, 3},
                            .moved = {90, 40, 60},
                            .right = {0, 0, STRIDE},
                            .left = {0, 0, -STRIDE * 0.4f}},
                   LEFT = {.trunk = {-2, 0, -3},
                           .moved = {-90, 40, 60},
                           .right = {0, 0, -STRIDE * 0.4f},
                           .left = {0, 0, STRIDE}};
    constexpr Mood LIFTS_LEFT = {.moved = {60, -40, 0},
                                 .right = {0, 0, STRIDE * 0.3f},
                                 .left = {0, LIFT, 200}},
                   LIFTS_RIGHT = {
                       .moved = {-60, -40, 0}, .right = {0, LIFT, 200}, .left = {0, 0, STRIDE * 0.3f}};
    // RIGHT is reached in frame 20 and LEFT in frame 60, the frames of the two cues. The first
    // key's 20 frames close the loop at 80.
    return {CLIP_LOOPS,
            {{20, LIFTS_RIGHT}, {20, RIGHT}, {20, LIFTS_LEFT}, {20, LEFT}},
            {{BELLY, 18, 20}, {BELLY, 24, 60}}};
}
/// It draws from pose 9 on, hardest from 11 to 15, and lets go after 20.
Script _breathe() {
    constexpr Mood REARS = {.trunk = {7, 0, 0}, .moved = {0, -120, -260}, .neck = 10, .open = 0.12f},
                   ROARS = {.trunk = {3, 0, 0}, .moved = {0, 0, -60}, .neck = 6, .open = 0.5f};
    // The mouth is wide open from frame 90, pose 9, and begins to close in frame 243, pose 20. The
    // cues between are 15 frames apart up to 195 and then 12, one record each.
    return {CLIP_HOLDS,
            {{0, RESTS},
             {40, REARS},
             {22, ROARS},
             {28, GAPES},
             {40, GAPES_WIDER},
             {40, GAPES},
             {35, GAPES_WIDER},
             {38, GAPES},
             {19, RESTS}},
            {{TRUNK, 9, 90},
             {TRUNK, 10, 105},
             {TRUNK, 11, 120},
             {TRUNK, 12, 135},
             {TRUNK, 13, 150},
             {TRUNK, 14, 165},
             {TRUNK, 15, 180},
             {TRUNK, 16, 195},
             {TRUNK, 17, 207},
             {TRUNK, 18, 219},
             {TRUNK, 19, 231},
             {TRUNK, 20, 243}}};
}
/// Lumps shoot out of its back while it heaves.
Script _rain() {
    constexpr Mood HEAVES = {.trunk = {-9, 0, 0}, .moved = {0, 260, 60}, .neck = -6, .open = 0},
                   BULGES = {.trunk = {8, 0, 0}, .moved = {0, -240, -120}, .neck = 8, .open = 0};
    // It bulges in frames 26, 54 and 80, after a heave each time.
    return {CLIP_HOLDS,
            {{0, RESTS},
             {14, HEAVES},
             {12, BULGES},
             {16, HEAVES},
             {12, BULGES},
             {16, HEAVES},
             {10, BULGES},
             {50, RESTS}}};
}

constexpr Mood RAISES_LIMB = {.trunk = {9, 0, 0},
                              .moved = {0, -160, -200},
                              .neck = 22,
                              .mouth = 12,
                              .open = 0.9f},
               STRIKES = {.trunk = {-7, 0, 0}, .moved = {0, 160, 260}, .neck = -16, .mouth = -10, .open = 1};
Script _swipe() {
    // The same mood twice holds it still: raised from frame 22 to 42. The blow lands in frame 50,
    // where pose 12 is due.
    return {CLIP_HOLDS,
            {{0, RESTS}, {22, RAISES_LIMB}, {20, RAISES_LIMB}, {8, STRIKES}, {40, STRIKES}},
            {{TRUNK, 12, 50}}};
}
// It takes over from the mood in which _swipe ends, so the two clips join without a jump.
Script _endSwipe() {
    constexpr Mood PULLS = {.trunk = {2, 0, 0}, .moved = {0, 40, 60}, .neck = -8, .mouth = -6, .open = 0.9f};
    return {
        CLIP_HOLDS, {{0, STRIKES}, {30, STRIKES}, {60, PULLS}, {40, PULLS}, {30, RESTS}}, {{BELLY, 28, 120}}};
}

constexpr Mood DIPS_IN = {.trunk = {-3, -6, -4}, .moved = {-80, 40, 0}, .left = {100, 60, 260}},
               FLINGS = {.trunk = {4, 10, 5}, .moved = {60, -30, 0}, .left = {-200, -1050, 620}};
Script _spit() {
    return {CLIP_HOLDS, {{0, RESTS}, {44, DIPS_IN}, {13, FLINGS}, {20, RESTS}}};
}
Script _spitAgain() {
    return {CLIP_HOLDS, {{0, DIPS_IN}, {6, FLINGS}, {16, FLINGS}, {34, RESTS}}};
}
/// Its right leg digs from frame 59 on, and swings across the room meanwhile.
Script _sling() {
    // A scoop of 0.1 and not 0 at both ends keeps the right leg in the branch of _legPosture that
    // digs.
    std::vector<Key> keys = {{0, {.scoop = 0.1f}}, {40, {.trunk = {-3, 6, 3}, .rightYaw = 6, .scoop = 30}}};
    constexpr s32 SCOOPS = 12;
    // Thirteen strokes of 10 frames, the first with a longer way in. The yaw goes from 2 to -48
    // degrees, and the trunk follows by a fifth of it, from 4.4 to -5.6.
    for (s32 i = 0; i <= SCOOPS; i++) {
        const float yaw = 2 - 50 * static_cast<float>(i) / SCOOPS;
        keys.push_back({i ? 5.0f : 18.0f, {.trunk = {-3, 4 + yaw * 0.2f, 3}, .rightYaw = yaw, .scoop = -22}});
        keys.push_back({5, {.trunk = {-1, 4 + yaw * 0.2f, 2}, .rightYaw = yaw, .scoop = 34}});
    }
    keys.push_back({24, {.scoop = 0.1f}});
    return {CLIP_HOLDS, keys};
}
/// Struck where it hurts: for a while it only gapes.
Script _drawBack() {
    constexpr Mood JERKS = {
        .trunk = {12, -8, -5}, .moved = {0, -120, -300}, .neck = 26, .mouth = 10, .open = 1};
    // It hangs open from frame 35, with pose 21, to frame 95, and only then recovers.
    return {CLIP_HOLDS,
            {{0, RESTS}, {12, JERKS}, {23, HANGS_OPEN}, {60, HANGS_OPEN}, {24, RESTS}},
            {{BELLY, 21, 35}}};
}
Script _call() {
    constexpr Mood CRIES = {.trunk = {8, 0, 0}, .moved = {0, -120, -100}, .neck = 16, .mouth = 12, .open = 1};
    // Pose 12 falls on frame 150, where the last gape ends, and pose 13 on 166, while the mouth is
    // closing.
    return {CLIP_HOLDS,
            {{0, RESTS}, {40, CRIES}, {20, GAPES}, {40, CRIES}, {50, GAPES}, {30, RESTS}},
            {{TRUNK, 4, 40}, {TRUNK, 12, 150}, {TRUNK, 13, 166}}};
}

constexpr Mood SNAPS = {.trunk = {-8, 0, 0}, .moved = {0, 260, 520}, .neck = -20, .mouth = 24, .open = 1};
// The end of _swallow and the start of _chew: a change here has to suit both.
constexpr Mood HAS_HER = {.trunk = {6, 0, 0}, .moved = {0, -60, 160}, .neck = 10, .mouth = 16, .open = 0.34f};
Script _swallow() {
    return {
        CLIP_HOLDS, {{0, GAPES}, {16, SNAPS}, {34, SNAPS}, {12, HAS_HER}, {34, HAS_HER}}, {{NECK, 25, 58}}};
}
Script _chew() {
    constexpr Mood BITES = {.trunk = {2, 0, 0}, .moved = {0, 0, 120}, .neck = 6, .mouth = 10, .open = 0.04f};
    // The bites close in frames 16, 52 and 96. The first key's 24 frames lead back from the last
    // bite, which makes the loop 120 frames long.
    return {CLIP_LOOPS,
            {{24, HAS_HER}, {16, BITES}, {20, HAS_HER}, {16, BITES}, {24, HAS_HER}, {20, BITES}},
            {{NECK, 29, 16}, {NECK, 30, 36}, {NECK, 35, 60}, {NECK, 39, 96}}};
}
Script _retch() {
    constexpr Mood HEAVES = {.trunk = {-8, 0, 0}, .moved = {0, 200, 100}, .neck = -8, .open = 0},
                   SPEWS = {.trunk = {6, 0, 0}, .moved = {0, -60, 200}, .neck = 14, .mouth = 10, .open = 1};
    return {
        CLIP_HOLDS,
        {{0, RESTS}, {30, HEAVES}, {16, BREATHES_IN}, {18, HEAVES}, {8, SPEWS}, {12, SPEWS}, {20, RESTS}}};
}

// Shared by _lurk and _pushThrough, so that the second can follow the first.
constexpr Mood LIES_LOW = {.trunk = {-4, 0, 0}, .moved = {0, 500, -200}, .neck = -8, .open = 0};
Script _lurk() {
    return {CLIP_LOOPS,
            {{50, LIES_LOW}, {50, {.trunk = {-2, 0, 0}, .moved = {0, 440, -160}, .neck = -6, .open = 0}}}};
}
Script _pushThrough() {
    constexpr Mood PUSHES = {.trunk = {-10, 0, 0}, .moved = {0, 260, 300}, .neck = -10, .open = 0.2f};
    return {CLIP_HOLDS,
            {{0, LIES_LOW}, {30, PUSHES}, {20, LIES_LOW}, {24, PUSHES}, {20, GAPES}, {30, RESTS}}};
}
/// Out of the garbage with pose 52.
Script _burstOut() {
    constexpr Mood BELOW = {.trunk = {24, 0, 0}, .moved = {0, 3600, -600}, .open = 0},
                   OUT = {.trunk = {14, 0, 0}, .moved = {0, -300, -200}, .neck = 20, .mouth = 10, .open = 1};
    // It is out in frame 100. Pose 52 there makes the trunk's records dense, about one for every
    // two frames if none come before them.
    return {CLIP_HOLDS,
            {{0, BELOW}, {100, OUT}, {60, GAPES}, {40, GAPES_WIDER}, {30, RESTS}},
            {{TRUNK, 52, 100}}};
}
/// Bit by bit: parts come off in frames 130, 330 and 476.
Script _breakDown() {
    constexpr Mood REELS = {.trunk = {14, 10, 8},
                            .moved = {200, -200, -300},
                            .neck = 30,
                            .mouth = 12,
                            .open = 1},
                   FALLS = {.trunk = {-12, 6, -6}, .moved = {-100, 500, 200}, .neck = -18, .open = 0.8f},
                   SAGS = {.trunk = {-10, 4, -10},
                           .moved = {-200, 800, 260},
                           .neck = -26,
                           .mouth = -6,
                           .open = 0.9f,
                           .right = {300, 0, 300},
                           .left = {-400, 0, 100}},
                   SINKS = {.trunk = {-12, 4, -12},
                            .moved = {-240, 1050, 300},
                            .neck = -32,
                            .mouth = -10,
                            .open = 0.7f,
                            .right = {420, 0, 420},
                            .left = {-520, 0, 180}},
                   LIES = {.trunk = {-14, 4, -14},
                           .moved = {-260, 1250, 300},
                           .neck = -36,
                           .mouth = -12,
                           .open = 0.6f,
                           .right = {480, 0, 480},
                           .left = {-560, 0, 200}};
    // It begins as it hangs in _drawBack and sinks in stages: 500, 800, 1050 and 1250 down. The
    // holds end in frames 130, 330 and 476, where a cue of the neck stands each time.
    return {CLIP_HOLDS,
            {{0, HANGS_OPEN},
             {36, REELS},
             {24, FALLS},
             {70, FALLS},
             {40, SAGS},
             {160, SAGS},
             {40, SINKS},
             {106, SINKS},
             {40, LIES},
             {24, LIES}},
            {{BELLY, 28, 60}, {NECK, 51, 64}, {NECK, 61, 130}, {NECK, 78, 330}, {NECK, 113, 476}}};
}

// One script makes three entries. "Walk" gives _gGluttonWalkClip, _gGluttonRightLegWalkClip and
// _gGluttonLeftLegWalkClip. The braces are split so that the list's own comma can follow the last.
#define GLUTTON_CLIP(name, script)                                                                           \
    {"_gGlutton" name "Clip", [] { return _clip<BODY>(script); }},                                           \
        {"_gGluttonRightLeg" name "Clip", [] { return _clip<RIGHT_LEG>(script); }}, {                        \
        "_gGluttonLeftLeg" name "Clip", [] { return _clip<LEFT_LEG>(script); }                               \
    }

const ClipContent _gClips[] = {
    GLUTTON_CLIP("Stand", _stand),       GLUTTON_CLIP("Walk", _walk),
    GLUTTON_CLIP("Breath", _breathe),    GLUTTON_CLIP("Rain", _rain),
    GLUTTON_CLIP("Swipe", _swipe),       GLUTTON_CLIP("SwipeEnd", _endSwipe),
    GLUTTON_CLIP("Spit", _spit),         GLUTTON_CLIP("SpitAgain", _spitAgain),
    GLUTTON_CLIP("Sling", _sling),       GLUTTON_CLIP("DrawBack", _drawBack),
    GLUTTON_CLIP("Call", _call),         GLUTTON_CLIP("Swallow", _swallow),
    GLUTTON_CLIP("Chew", _chew),         GLUTTON_CLIP("Retch", _retch),
    GLUTTON_CLIP("Lurk", _lurk),         GLUTTON_CLIP("PushThrough", _pushThrough),
    GLUTTON_CLIP("BurstOut", _burstOut), GLUTTON_CLIP("BreakDown", _breakDown),
};

// --- The heroine in its grip

/// She is drawn off her feet, into what opens before her or behind her.
RecordArrays _isSwallowed(float side) {
    // The side is 1 or -1 and turns the way along z around; heights stay the same for both.
    PersonPose slips = heroineLies(side);
    slips.hips = {0, 120, 240 * side};
    PersonPose flies = heroineLies(side);
    flies.hips = {0, -760, 760 * side};
    flies.right = flies.left = {.forward = 150, .out = 24, .bend = 10};
    PersonPose inside = flies;
    inside.hips = {0, -900, 1180 * side};
    PersonPose kicks = inside;
    // Differs from the pose inside by the right foot alone, 160 higher, so going back and forth
    // makes her kick.
    kicks.rightFoot.at.y -= 160;
    return personClip(
        {{0, {}}, {8, slips}, {8, flies}, {10, inside}, {12, kicks}, {12, inside}, {14, kicks}, {20, inside}},
        CLIP_HOLDS);
}
PersonPose _struggles(float side) {
    PersonPose pose = heroineKneels();
    pose.waist = {-14, 12 * side, 0};
    // The arms change places with the side: 60 and 20 degrees forward for 1, 20 and 60 for -1. A
    // loop between both makes her writhe.
    pose.right = {.forward = 40 + 20 * side, .out = 44, .bend = 40};
    pose.left = {.forward = 40 - 20 * side, .out = 44, .bend = 40};
    return pose;
}

const ClipContent _gHerClips[] = {
    {"actor_403200_animation_25B98", [] { return _isSwallowed(1); }},
    {"actor_403200_animation_24FFC", [] { return _isSwallowed(-1); }},
    {"actor_403200_animation_2BE50", // under the limb
     [] {
         // The second pose is given twice to keep her down for 24 frames before she gets to her
         // knees.
         return personClip({{0, heroineLies()},
                            {6, heroineLies(-1)},
                            {24, heroineLies(-1)},
                            {18, heroineKneels()},
                            {12, {}}},
                           CLIP_HOLDS);
     }},
    {"actor_403200_animation_2B644", // in slime
     [] {
         return personClip({{12, _struggles(1)}, {12, _struggles(-1)}}, CLIP_LOOPS);
     }},
};

} // namespace
