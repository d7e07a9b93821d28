// What a build of the desert chaser tells of its clips: most of it is the same for all.
#pragma once

#include "shared/creatures/desert_chaser/desert_chaser.h"

#include <iterator>

namespace desert_chaser {

// By ChaserClip
// clang-format off
#define CHASER_CLIP_LIST(CLIP)                                                                               \
    CLIP(Walk) CLIP(Idle) CLIP(Windup) CLIP(Lunge) CLIP(LungeEnd) CLIP(Throw) CLIP(LeapBack) CLIP(Steer)      \
    CLIP(ResumePursuit) CLIP(FlinchLight) CLIP(KnockDown) CLIP(Anim11) CLIP(Rise)
// Only fits behind the first list with a gap between them: by ChaserClip the first covers 0 to 12
// and this one 15 to 19. An array indexed by clip therefore needs entries for CHASER_LEAP and
// CHASER_FALL in between, and for CHASER_DOWNED_HIT and CHASER_STUN at the end, or later clips
// shift.
#define CHASER_HIT_CLIP_LIST(CLIP)                                                                           \
    CLIP(Flinch) CLIP(Stagger) CLIP(TurnRight) CLIP(TurnLeft) CLIP(Death)
// clang-format on
#define CHASER_CLIP_POINTER(name) &_gChaserDesert##name##Clip,

// The rows into turns must stay last, so that a build can leave them off by passing a shorter
// span.
constexpr ClipBlend CHASER_BLENDS[] = {
    {CHASER_WALK, CHASER_WINDUP, 5},
    {CHASER_IDLE, CHASER_WINDUP, 5},
    {CHASER_WINDUP, CHASER_LUNGE, 3},
    {CHASER_LUNGE_END, CHASER_WALK, 5},
    {CHASER_THROW, CHASER_WALK, 5},
    {CHASER_THROW, CHASER_THROW, 6},
    {CHASER_THROW, CHASER_LEAP_BACK, 6},
    {CHASER_LEAP_BACK, CHASER_WALK, 5},
    {CHASER_LEAP_BACK, CHASER_WINDUP, 5},
    {CHASER_LEAP_BACK, CHASER_THROW, 6},
    {CHASER_LEAP_BACK, CHASER_LEAP_BACK, 6},
    {CHASER_RESUME_PURSUIT, CHASER_WALK, 5},
    {CHASER_RESUME_PURSUIT, CHASER_WINDUP, 5},
    {CHASER_RISE, CHASER_WALK, 5},
    // Not all builds blend into their turns.
    {CHASER_WALK, CHASER_TURN_RIGHT, 4},
    {CHASER_WALK, CHASER_TURN_LEFT, 4},
};
// Must match the number of turn rows that end CHASER_BLENDS: of its 16 rows, 14 remain without
// them.
constexpr size_t CHASER_BLENDS_OF_TURNS = 2;

// The look is spread over three joints, so that the head doesn't turn alone.
constexpr TurnedJoint CHASER_LOOKING_JOINTS[] = {{CHASER_CHEST, 3}, {CHASER_NECK, 3}, {CHASER_HEAD, 2}};
constexpr TurnedJoint CHASER_WAIST_JOINTS[] = {{CHASER_WAIST, -1}};

/// `mixed` tells how much of a flinch each part shows, from the root on.
constexpr MixerSpec chaserMixer(std::span<AnimationSet* const> clips, std::span<const ClipBlend> blends,
                                std::span<const s16> mixed) {
    // Builds differ only in the three spans. These own nothing, so the arrays behind them have to
    // last as long as the spec is in use.
    return {.clips = clips,
            .blends = blends,
            .mixed = mixed,
            .slowdown = 3,
            .look = {.joints = CHASER_LOOKING_JOINTS, .limit = 1280, .rate = 113},
            .waist = {.joints = CHASER_WAIST_JOINTS, .limit = 512, .rate = 12}};
}

// --- Steps

/// Dust below a hand and below a foot.
constexpr CueDust chaserHand(u8 joint, u32 look = 0x80003200) {
    return {joint, {0, 700, 0, 0}, look};
}
// Differs from chaserHand() only in its offset, 600 instead of 700.
constexpr CueDust chaserFoot(u8 joint, u32 look = 0x80003200) {
    return {joint, {0, 600, 0, 0}, look};
}

// The rows below pick by index: 0 is the left hand, 1 the right. At pose 10 of a right turn,
// CHASER_HANDS[1] goes with the right foot.
constexpr CueDust CHASER_HANDS[] = {chaserHand(CHASER_LEFT_HAND), chaserHand(CHASER_RIGHT_HAND)};
// Walking steps choose looks of their own, while turns keep the default one. Cues without dust
// only sound.
constexpr PoseCue CHASER_CUES[] = {
    {.clip = CHASER_WALK,
     .pose = 6,
     .dust = {chaserFoot(CHASER_RIGHT_FOOT, 0x80002220), chaserHand(CHASER_RIGHT_HAND, 0x80002120)},
     .sound = CHASER_SOUND_STEP_1},
    {.clip = CHASER_WALK,
     .pose = 9,
     .dust = {chaserFoot(CHASER_LEFT_FOOT, 0x80002280), chaserHand(CHASER_LEFT_HAND, 0x80002120)},
     .sound = CHASER_SOUND_STEP_2},
    {.clip = CHASER_LUNGE, .pose = 8, .sound = CHASER_SOUND_CUE_3},
    {.clip = CHASER_LUNGE, .pose = 12, .sound = CHASER_SOUND_CUE_4},
    {.clip = CHASER_LEAP_BACK,
     .pose = 12,
     .dust = {chaserFoot(CHASER_LEFT_FOOT, 0x80004480), chaserFoot(CHASER_RIGHT_FOOT, 0x80004480)},
     .sound = CHASER_SOUND_CUE_11},
    {.clip = CHASER_KNOCK_DOWN, .pose = 10, .dust = {{0, {}, 0x80004A00}}, .sound = CHASER_SOUND_CUE_5},
    {.clip = CHASER_TURN_RIGHT,
     .pose = 6,
     .dust = {CHASER_HANDS[0], CHASER_HANDS[1]},
     .sound = CHASER_SOUND_STEP_1},
    {.clip = CHASER_TURN_RIGHT,
     .pose = 10,
     .dust = {CHASER_HANDS[1], chaserFoot(CHASER_RIGHT_FOOT)},
     .sound = CHASER_SOUND_STEP_1},
    {.clip = CHASER_TURN_RIGHT,
     .pose = 14,
     .dust = {chaserFoot(CHASER_RIGHT_FOOT), chaserFoot(CHASER_LEFT_FOOT)},
     .sound = CHASER_SOUND_STEP_2},
    {.clip = CHASER_TURN_LEFT,
     .pose = 6,
     .dust = {CHASER_HANDS[0], CHASER_HANDS[1]},
     .sound = CHASER_SOUND_STEP_1},
    {.clip = CHASER_TURN_LEFT,
     .pose = 9,
     .dust = {CHASER_HANDS[0], chaserFoot(CHASER_LEFT_FOOT)},
     .sound = CHASER_SOUND_STEP_1},
    {.clip = CHASER_TURN_LEFT,
     .pose = 14,
     .dust = {chaserFoot(CHASER_RIGHT_FOOT), chaserFoot(CHASER_LEFT_FOOT)},
     .sound = CHASER_SOUND_STEP_2},
};

/// Those, and the build's own.
template <size_t OWN> struct ChaserCues { PoseCue rows[std::size(CHASER_CUES) + OWN]; };
// Returns a struct because a function can't return an array. OWN is deduced from the argument,
// which needs at least one row, as C++ has no empty arrays.
template <size_t OWN> consteval ChaserCues<OWN> chaserCues(const PoseCue (&own)[OWN]) {
    ChaserCues<OWN> cues = {};
    for (size_t i = 0; i != std::size(CHASER_CUES) + OWN; i++) {
        // Shared rows come first. With 12 of them and 3 of the build's own, row 11 is the last
        // shared one, row 12 takes own[0] and row 14 own[2].
        cues.rows[i] = i < std::size(CHASER_CUES) ? CHASER_CUES[i] : own[i - std::size(CHASER_CUES)];
    }
    return cues;
}

} // namespace desert_chaser
