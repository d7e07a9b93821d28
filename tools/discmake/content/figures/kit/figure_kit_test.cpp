/*
 * Checks the rules that the kit's solids, postures and clips keep, mostly on one small hound. The
 * hound goes through legPostures() and keyPostures(), whose results are measured with partPlaces()
 * and clearance(), and through bakedClip(), whose records are read back from the raw arrays. The
 * two breath clips register themselves by name before the tests run, so that recordContent() can
 * find them.
 */
#include "discmake/content/figures/kit/figure_kit.h"

#include "gameplay/animation/animation_types.h"
#include "main/models/tmd_types.h"

#include <gtest/gtest.h>

namespace {

// Seen from outside, a face's corners run left to right, top to bottom, whichever way the solid was made.
TEST(Solids, ShowTheirFacesOutwards) {
    // The mirrored cone matters most: a mirror reverses the direction of the corners, so they have
    // to be put in order again.
    const Solid cone = limb({-9, 20, 5}, {40, -60, 70}, 30, 0, 1, 5);
    for (const Solid& solid : {box({}, {10, 20, 30}, 1), ball({}, {30, 20, 10}, 1), cone, mirrored(cone),
                               turned(box({}, {5, 9, 30}, 1), {40, 100, -70})}) {
        Point middle;
        float corners = 0;
        for (const Face& face : solid) {
            for (u32 i = 0; i < face.corners; i++, corners++) {
                middle = middle + face.at[i];
            }
        }
        for (const Face& face : solid) {
            // With x to the right, y down and z away from the viewer, this product of a face's
            // first edges points away from whoever sees it. All these solids bulge outwards, so
            // their middle is behind each face.
            const Point inwards = cross(face.at[1] - face.at[0], face.at[2] - face.at[0]);
            EXPECT_LT(dot(inwards, face.at[0] - middle * (1 / corners)), 0);
            EXPECT_LT(dot(inwards, face.normals[0]), 0);
        }
    }
}

// A hound: legs of two pieces, the front ones with elbows.
enum HoundPart : u32 { HOUND_BODY = 1, HOUND_FORELEG, HOUND_FOREPAW, HOUND_LEG, HOUND_PAW };
// The heights add up to the floor: -420 + 60 + 180 + 180 = 0, so the paws touch it at rest. Each
// lower piece directly follows its upper one, which footOf() relies on.
Figure _hound() {
    return {
        {0, {}},
        {0, {0, -420, 0}, box({}, {90, 80, 300}, 1)},
        {HOUND_BODY, {70, 60, 220}, limb({}, {0, 180, 0}, 40, 25, 1)},
        {HOUND_FORELEG, {0, 180, 0}, limb({}, {0, 180, 0}, 25, 20, 1)},
        {HOUND_BODY, {-70, 60, -220}, limb({}, {0, 180, 0}, 40, 25, 1)},
        {HOUND_LEG, {0, 180, 0}, limb({}, {0, 180, 0}, 25, 20, 1)},
    };
}

TEST(LegPostures, TheFeetGoWithTheFloor) {
    constexpr u32 FRAMES = 16;
    constexpr float SPEED = 30;
    const Figure hound = _hound();
    const auto postures = legPostures(
        hound, {{{HOUND_FORELEG, HOUND_FOREPAW}, 0, -1}, {{HOUND_LEG, HOUND_PAW}, 0.5f}}, SPEED, FRAMES);
    // The extra posture closes the gait, so that the last frame also has a next one to compare
    // with.
    ASSERT_EQ(postures.size(), FRAMES + 1);
    // Leaves out the body's turn, so it fits only postures in which the body is not turned.
    const auto footOf = [&](const Posture& posture, u32 upper) {
        const Turn turn = posture.turns[upper] * posture.turns[upper + 1];
        return partPlaces(hound, posture)[upper + 1] + turn * Point{0, 180, 0};
    };
    for (u32 frame = 0; frame < FRAMES; frame++) {
        EXPECT_NEAR(clearance(hound, postures[frame]), 0, 0.1f);
        // Phase 0 puts the foreleg down for frames 0 to 7, and phase 0.5 the other leg for 8 to
        // 15.
        const u32 standing = frame < FRAMES / 2 ? HOUND_FORELEG : HOUND_LEG;
        const Point before = footOf(postures[frame], standing), after = footOf(postures[frame + 1], standing);
        EXPECT_NEAR(before.z - after.z, SPEED, 0.5f) << frame;
        EXPECT_NEAR(after.y, 0, 15) << frame;
    }
}

// What stands is on the floor, but for poses that tell how high it is in the air.
TEST(KeyPostures, StandOrLeap) {
    const Figure hound = _hound();
    const auto frames =
        keyPostures(hound, {{0}, {5, {{HOUND_BODY, {30, 0, 0}}}, {}, 0, 170}, {5}}, CLIP_HOLDS);
    // The first pose, then five frames to each of the other two: 1 + 5 + 5.
    ASSERT_EQ(frames.size(), 11u);
    EXPECT_NEAR(clearance(hound, frames[0]), 0, 0.1f);
    EXPECT_NEAR(clearance(hound, frames[5]), 170, 0.1f);
    EXPECT_NEAR(clearance(hound, frames[10]), 0, 0.1f);
}

// Clips of one name belong to the folder that is told with them, else to all.
const ClipContent _gBreath("_gHoundBreathClip", [] { return keyClip(_hound(), {{5}, {5}}, CLIP_LOOPS); });
const ClipContent _gOldBreath("actor_999900/_gHoundBreathClip", [] {
    return keyClip(_hound(), {{9}, {9}}, CLIP_LOOPS);
});
TEST(RecordContent, TellsClipsOfOneNameApart) {
    const auto clipOf = [](const char* key) {
        CyRecordBinding clip = {};
        clip.key = key;
        clip.kind = CY_RECORD_CLIP;
        // As many as _hound() has; with another number both lookups would come out empty.
        clip.parts = 6;
        return recordContent(clip);
    };
    EXPECT_EQ(clipOf("clip/actor_999900/_gHoundBreathClip"), clipContent("actor_999900/_gHoundBreathClip"));
    // No clip was registered for this folder, so the plain name answers.
    EXPECT_EQ(clipOf("clip/actor_100100/_gHoundBreathClip"), clipContent("_gHoundBreathClip"));
    EXPECT_NE(clipContent("actor_999900/_gHoundBreathClip"), clipContent("_gHoundBreathClip"));
}

// A line between two keys needs no records; a loop's last frame is its first.
TEST(BakedClip, KeepsWhatALineDoesNotGive) {
    const Figure hound = _hound();
    std::vector<Posture> frames;
    for (s32 frame = 0; frame <= 20; frame++) {
        Posture posture = {std::vector<Turn>(hound.size()), hound[HOUND_BODY].at, 0};
        // Rises by 4 degrees a frame to 44 at frame 11, falls to 0 at frame 12 and stays there.
        const float angle = static_cast<float>(frame < 12 ? frame : 0) * 4;
        posture.turns[HOUND_LEG] = turnOf({angle, 0, 0});
        frames.push_back(posture);
    }
    const RecordArrays clip = bakedClip(hound, frames, CLIP_LOOPS);
    const auto* const starts = reinterpret_cast<const u16*>(clip[CY_CLIP_TRACK_STARTS].data());
    const auto* const leg =
        reinterpret_cast<const AnimationRecord*>(clip[CY_CLIP_RECORDS].data()) + starts[HOUND_LEG];
    // Each duration is the way to that record's pose: 8 frames from 12 to the loop's end, which is
    // also its start, then 11 up to the peak and 1 down, 20 in all. The last record leads back to
    // the leg's first.
    const AnimationRecord expected[] = {{0, 8, 4}, {0, 11, 4}, {0, 1, 4}, {starts[HOUND_LEG], 0, 0x80}};
    for (size_t i = 0; i < std::size(expected); i++) {
        EXPECT_EQ(leg[i].durationFrames, expected[i].durationFrames) << i;
        EXPECT_EQ(leg[i].flags, expected[i].flags) << i;
    }
    EXPECT_EQ(leg[3].wordOffset, expected[3].wordOffset);
}

} // namespace
