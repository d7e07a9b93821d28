/*
 * Checks clips by the height of the part that carries the body, read back from the finished
 * arrays. A small four-legged figure leaps, falls and gets up, and its heights are compared at
 * chosen frames. The last test asks for clips by key alone, once for a figure that exists and once
 * for an actor that has none.
 */
#include "discmake/content/figures/kit/creature_moves.h"

#include "gameplay/animation/animation_types.h"

#include <gtest/gtest.h>

namespace {

constexpr s32 HIPS = 1;

/// How high the part that moves about is with each of its records.
std::vector<s32> _heights(const RecordArrays& clip) {
    const auto* const starts = reinterpret_cast<const u16*>(clip[CY_CLIP_TRACK_STARTS].data());
    const auto* const moves = reinterpret_cast<const s16*>(clip[CY_CLIP_BANK1].data());
    // Track starts count whole records, not bytes.
    const auto* record =
        reinterpret_cast<const AnimationRecord*>(clip[CY_CLIP_RECORDS].data()) + starts[HIPS];
    std::vector<s32> heights;
    // Flags of 0x80 or more end the track. The second value of a pair is y, which points down,
    // hence the minus.
    for (; record->flags < 0x80; record++) {
        heights.push_back(-moves[2 * record->wordOffset + 1]);
    }
    return heights;
}

Figure _hound() {
    // Legs of 400 under a trunk 400 up: the height it has when standing.
    const Solid leg = limb({}, {0, 400, 0}, 40, 25, 1);
    return {{0, {}},
            {0, {0, -400, 0}, box({}, {90, 80, 300}, 1)},
            {HIPS, {70, 0, 220}, leg},
            {HIPS, {-70, 0, 220}, leg},
            {HIPS, {70, 0, -220}, leg},
            {HIPS, {-70, 0, -220}, leg}};
}

TEST(CreatureMoves, EachFrameIsAPoseAndWhatLeapsIsOffTheFloor) {
    const std::vector<s32> leap = _heights(CreatureMoves(_hound()).leap(6, 16, 350, 24));
    ASSERT_EQ(leap.size(), 25u);
    EXPECT_NEAR(leap[0], 400, 5);
    // Halfway between frames 6 and 16, near the top at 400 + 350 = 750.
    EXPECT_GT(leap[11], 700);
    EXPECT_NEAR(leap[24], 400, 5);
}

TEST(CreatureMoves, WhatFallsLiesAndGetsUp) {
    const CreatureMoves hound(_hound());
    const std::vector<s32> fall = _heights(hound.fall(9, 30)), rise = _heights(hound.getUp(18, 30));
    EXPECT_LT(fall.back(), 200) << "it still stands";
    EXPECT_NEAR(rise.front(), fall.back(), 40);
    EXPECT_NEAR(rise.back(), 400, 5);
}

// Nobody tells these clips; the rat's figure and their names do.
TEST(CreatureMoves, ComeByTheNamesOfClips) {
    const auto made = [](const char* key, s32 parts) {
        CyRecordBinding clip = {};
        clip.key = key;
        clip.kind = CY_RECORD_CLIP;
        clip.parts = parts;
        return clipByItself(clip);
    };
    const RecordArrays death = made("clip/actor_100700/_gRatAndMothRatLonelyDeathClip", 7);
    ASSERT_FALSE(death.empty());
    EXPECT_EQ(death[CY_CLIP_TRACK_STARTS].size(), 7 * sizeof(u16));
    EXPECT_LT(_heights(death).back(), _heights(death).front());
    EXPECT_TRUE(made("clip/actor_999900/_gUnknownWalkClip", 7).empty());
}

} // namespace
