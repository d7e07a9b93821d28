/*
 * Turns a person's keys into postures, moves these to a place on the stage and bakes them into a
 * clip. All clips are baked on the bones of one default person, made on first use.
 */
#include "discmake/content/figures/kit/moved_people.h"

#include <algorithm>

namespace {

RecordArrays _baked(const std::vector<Posture>& frames, ClipEnd end) {
    static const Figure BONES = person({});
    return bakedClip(BONES, frames, end);
}

} // namespace

Posture movedTo(Posture posture, const StagePlace& place) {
    const Turn turn = turnOf({0, place.turn, 0});
    posture.turns[PERSON_HIPS] = turn * posture.turns[PERSON_HIPS];
    // The body is turned about the origin first and moved after, so the place itself isn't turned.
    posture.body = turn * posture.body + place.at;
    return posture;
}

RecordArrays movedClip(const std::vector<PersonKey>& keys, const StagePlace& place, ClipEnd end) {
    std::vector<Posture> frames = personPostures(keys, end);
    for (Posture& frame : frames) {
        frame = movedTo(std::move(frame), place);
    }
    return _baked(frames, end);
}

RecordArrays runThereClip(const std::vector<PersonKey>& keys, const StagePlace& place) {
    constexpr Gait RUN = {.speed = 64, .frames = 20, .stance = 0.4f, .lean = 8, .armSwing = 36};
    const std::vector<Posture> steps = gaitPostures(RUN);
    // Rounded down: 700 units take 10 steps of 70. The way must be at least 64 long, or the
    // division below has a zero.
    const u32 count = static_cast<u32>(length(place.at) / RUN.speed);
    std::vector<Posture> frames;
    for (u32 frame = 0; frame <= count; frame++) {
        const float way = static_cast<float>(frame) / static_cast<float>(count);
        frames.push_back(movedTo(steps[frame % RUN.frames], {place.at * way}));
    }
    const std::vector<Posture> after = personPostures(keys, CLIP_HOLDS);
    // Frame 0 is left out, as the run has already arrived. The turn spreads over the frames of the
    // second key, so there must be two keys.
    for (size_t frame = 1; frame != after.size(); frame++) {
        const float share = std::min(static_cast<float>(frame) / keys[1].frames, 1.0f);
        frames.push_back(movedTo(after[frame], {place.at, place.turn * share}));
    }
    return _baked(frames, CLIP_HOLDS);
}
