// Clips: postures frame by frame, made of key poses, and stored as few records as their lines allow.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/tables/array_content.h"
#include "gameplay/animation/animation_types.h"

#include <algorithm>

namespace {

constexpr u8 ENCODING_MOVE_AND_TURN = 1, ENCODING_TURN = 4;
constexpr u8 RECORD_JUMP = 0x80, RECORD_END = 0xFF;
// A full turn has 4096 units, so 90 degrees are 1024.
constexpr float UNITS_A_DEGREE = 4096.0f / 360;
constexpr float TOLERANCE = 0.5f; // degrees
// The length of a record is stored in one byte, so this must stay below 256.
constexpr u32 LONGEST = 200;      // frames between two records

struct Sample {
    Angles angles;
    Point at; // only of the part that moves about
};

// Tells whether the line from `a` to `b` passes close enough to `wanted` at this share of the way:
// less than 3 units off in place, and at most TOLERANCE on each axis.
bool _isNear(const Sample& a, const Sample& b, float share, const Sample& wanted) {
    const Point at = between(a.at, b.at, share) - wanted.at;
    const auto isOff = [share](float from, float to, float value) {
        return std::abs(from + (to - from) * share - value) > TOLERANCE;
    };
    return length(at) < 3 && !isOff(a.angles.x, b.angles.x, wanted.angles.x) &&
           !isOff(a.angles.y, b.angles.y, wanted.angles.y) && !isOff(a.angles.z, b.angles.z, wanted.angles.z);
}

/// The frames that must be kept: each as far behind the last one as a line reaches.
std::vector<u32> _kept(const std::vector<Sample>& samples, const std::vector<u32>& wanted) {
    // Needs at least one sample. The result ascends and has both the first and the last frame: a
    // part that rests for 21 frames keeps just 0 and 20.
    const u32 last = static_cast<u32>(samples.size()) - 1;
    std::vector<u32> kept = {0};
    while (kept.back() < last) {
        const u32 from = kept.back();
        // The next frame can always be reached, as nothing lies between. So each round gets ahead,
        // however wild the motion.
        u32 to = from + 1;
        const auto isLine = [&](u32 end) {
            for (u32 i = from + 1; i < end; i++) {
                const float share = static_cast<float>(i - from) / static_cast<float>(end - from);
                if (!_isNear(samples[from], samples[end], share, samples[i])) {
                    return false;
                }
            }
            return true;
        };
        // The line grows by a frame as long as all frames under it stay near. A wanted frame ends
        // it even if it could go on. `wanted` must ascend for the search.
        while (to < last && to - from < LONGEST && !std::binary_search(wanted.begin(), wanted.end(), to) &&
               isLine(to + 1)) {
            to++;
        }
        kept.push_back(to);
    }
    return kept;
}

s16 _units(float degrees) {
    return static_cast<s16>(std::lround(degrees * UNITS_A_DEGREE));
}

// Three angles in one word, in steps of 8 units or 512 a turn: x in the low 11 bits, y in the next
// 10, z in the top 11. 90 degrees become 128, and -90 become 1920 in x. The masks cut off only
// whole turns, since 1024 and 2048 steps are two and four of them.
u32 _packed(const Angles& angles) {
    const auto eighths = [](float degrees) {
        return static_cast<u32>(std::lround(degrees * UNITS_A_DEGREE / 8));
    };
    return (eighths(angles.x) & 0x7FF) | (eighths(angles.y) & 0x3FF) << 11 |
           (eighths(angles.z) & 0x7FF) << 21;
}

/// As the samples of one part, with angles that go on from one to the next.
std::vector<Sample> _samplesOf(const std::vector<Posture>& frames, u32 part) {
    std::vector<Sample> samples;
    Angles near;
    for (const Posture& frame : frames) {
        // The last angles are handed on, so that a part which turns past 180 degrees goes on to
        // 181 and not to -179. Lines between records are drawn through the plain numbers and would
        // else spin it the long way round.
        near = anglesOf(frame.turns[part], near);
        samples.push_back({near, {}});
    }
    return samples;
}

} // namespace

// Gives each part a track of its own records. The arrays are, in this order, the places and turns
// of the body, the packed turns that the other parts share, the records of all tracks, and the
// first record of each track. Needs at least one frame, and two for a loop.
RecordArrays bakedClip(const Figure& figure, const std::vector<Posture>& frames, ClipEnd end) {
    std::vector<s16> moves;
    std::vector<u32> turns;
    std::vector<AnimationRecord> records;
    std::vector<u16> starts;
    const u32 body = bodyPart(figure);
    // Frames with a cue, or marked as kept, must have a record. That holds for the body's track
    // alone, which is also the one that carries the cues.
    std::vector<u32> wanted;
    for (u32 frame = 0; frame < frames.size(); frame++) {
        if (frames[frame].cue || frames[frame].isKept) {
            wanted.push_back(frame);
        }
    }
    for (u32 part = 0; part < figure.size(); part++) {
        std::vector<Sample> samples = _samplesOf(frames, part);
        for (u32 frame = 0; part == body && frame < frames.size(); frame++) {
            samples[frame].at = frames[frame].body;
        }
        const u16 first = static_cast<u16>(records.size());
        starts.push_back(first);
        u32 before = 0;
        // A loop's last frame is its first one again, and the way there is that of the first record.
        const u32 count = static_cast<u32>(frames.size());
        std::vector<u32> kept = _kept(samples, part == body ? wanted : std::vector<u32>());
        u8 closing = 1;
        if (end == CLIP_LOOPS) {
            kept.pop_back();
            // With 41 frames and records at 0, 20 and 40, the one at 40 goes and the first gets 40
            // - 20 = 20 as its length.
            closing = static_cast<u8>(count - 1 - kept.back());
        }
        for (const u32 frame : kept) {
            // A record's length is the way to it from the one before, not the time until the next.
            AnimationRecord record = {0, frame == 0 ? closing : static_cast<u8>(frame - before),
                                      ENCODING_TURN};
            before = frame;
            const Sample& sample = samples[frame];
            if (part == body) {
                record.flags = ENCODING_MOVE_AND_TURN | frames[frame].cue;
                // Offsets count words of four bytes. A record of the body takes six values of two
                // bytes, so its offsets are 0, 3, 6 and so on.
                record.wordOffset = static_cast<u16>(moves.size() / 2);
                for (const float value : {sample.at.x, sample.at.y, sample.at.z}) {
                    moves.push_back(static_cast<s16>(std::lround(value)));
                }
                for (const float value : {sample.angles.x, sample.angles.y, sample.angles.z}) {
                    moves.push_back(_units(value));
                }
            } else {
                const u32 turn = _packed(sample.angles);
                const auto same = std::find(turns.begin(), turns.end(), turn);
                // If the turn is new, this is the index that it gets with the push below. It must
                // be taken first, since the push can make the iterator invalid.
                record.wordOffset = static_cast<u16>(same - turns.begin());
                if (same == turns.end()) {
                    turns.push_back(turn);
                }
            }
            records.push_back(record);
        }
        // A jump names the first record of its own track, so each part loops by itself.
        records.push_back(end == CLIP_LOOPS ? AnimationRecord{first, 0, RECORD_JUMP}
                                            : AnimationRecord{0, 0, RECORD_END});
    }
    return {bytesOf(moves), bytesOf(turns), bytesOf(records), bytesOf(starts)};
}

RecordArrays numberedClip(const Figure& figure, std::vector<Posture> frames, const std::vector<u32>& records,
                          ClipEnd end) {
    // `records` holds frame numbers that ascend from 0 and stay below the last frame. Between them
    // the body is put on straight lines, so that `bakedClip` has little cause to add records,
    // which would shift the numbers of all that follow.
    const u32 body = bodyPart(figure);
    for (Posture& frame : frames) {
        // A cue would get a record of its own and shift the numbers too.
        frame.cue = 0;
    }
    for (size_t i = 0; i < records.size(); i++) {
        const u32 from = records[i];
        const u32 to = i + 1 < records.size() ? records[i + 1] : static_cast<u32>(frames.size()) - 1;
        const Posture first = frames[from], last = frames[to];
        for (u32 frame = from + 1; frame < to; frame++) {
            const float share = static_cast<float>(frame - from) / static_cast<float>(to - from);
            frames[frame].body = between(first.body, last.body, share);
            // Only the body is changed. The other parts have tracks of their own and keep their
            // motion.
            frames[frame].turns[body] = between(first.turns[body], last.turns[body], share);
        }
        frames[from].isKept = true;
    }
    return bakedClip(figure, frames, end);
}

std::vector<u32> recordsEach(u32 step, const std::vector<Posture>& frames) {
    std::vector<u32> records;
    // The last frame is left out: `bakedClip` keeps it by itself, or drops it in a loop. With 21
    // frames and a step of 6 this gives 0, 6, 12 and 18. The step must not be 0.
    for (u32 frame = 0; frame + 1 < frames.size(); frame += step) {
        records.push_back(frame);
    }
    return records;
}

std::vector<Posture> keyPostures(const Figure& figure, const std::vector<KeyPose>& keys, ClipEnd end,
                                 bool stands) {
    const u32 body = bodyPart(figure);
    const auto postureOf = [&](const KeyPose& key) {
        // The key's place is added to that of the body at rest, and parts that the key doesn't
        // name stay unturned.
        Posture posture = {std::vector<Turn>(figure.size()), figure[body].at + key.body, 0};
        for (const auto& [part, angles] : key.turns) {
            posture.turns[part] = turnOf(angles);
        }
        return posture;
    };
    std::vector<Posture> frames;
    std::vector<float> offFloor = {keys[0].offFloor};
    // A loop has one way more, from the last key to the first. Two keys of 26 frames give 53
    // postures, of which the last is the first again.
    const size_t ways = keys.size() - (end == CLIP_LOOPS ? 0 : 1);
    frames.push_back(postureOf(keys[0]));
    frames[0].cue = keys[0].cue;
    for (size_t i = 0; i < ways; i++) {
        const KeyPose& next = keys[(i + 1) % keys.size()];
        const Posture from = postureOf(keys[i]), to = postureOf(next);
        // At least one frame, as the share is divided by it.
        const u32 count = std::max(static_cast<u32>(next.frames), 1u);
        for (u32 frame = 1; frame <= count; frame++) {
            const float share = static_cast<float>(frame) / static_cast<float>(count);
            // Slow at both ends: a quarter of the time gives about 0.16 of the way.
            const float eased = share * share * (3 - 2 * share);
            Posture posture = {{}, between(from.body, to.body, eased), frame == count ? next.cue : u8{0}};
            for (u32 part = 0; part < figure.size(); part++) {
                posture.turns.push_back(between(from.turns[part], to.turns[part], eased));
            }
            frames.push_back(posture);
            offFloor.push_back(std::lerp(keys[i].offFloor, next.offFloor, eased));
        }
    }
    for (size_t i = 0; stands && i != frames.size(); i++) {
        // `offFloor` has an entry for each frame. Heights grow downward, so adding the clearance
        // sets the figure on the floor, and taking off `offFloor` lifts it again.
        frames[i].body.y += clearance(figure, frames[i]) - offFloor[i];
    }
    return frames;
}

RecordArrays keyClip(const Figure& figure, const std::vector<KeyPose>& keys, ClipEnd end, bool stands) {
    return bakedClip(figure, keyPostures(figure, keys, end, stands), end);
}
