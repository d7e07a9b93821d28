// Plays clips on a model: a slot for each part, ticked once a frame, writes the part's coordinate frame.
#pragma once

#include "gameplay/animation/animation_types.h"
#include "main/models/coord.h"
#include "main/models/tmd.h"

/// A key pose of a set, or the pose that the slot showed when it began to blend.
union AnimationPoseReference {
    u32 key;
    struct {
        u16 setIndex;
        u16 recordIndex;
    } indices;
};
static_assert(sizeof(AnimationPoseReference) == 4);
constexpr u16 ANIMATION_SET_CAPTURED = 0x7FFF;
/// The bits of a recordIndex that tell modules how far a clip has come.
constexpr u16 ANIMATION_POSE_CUE_INDEX_MASK = 0x3FF;

struct AnimationPose {
    SVECTOR translation;
    SVECTOR rotation;
};
static_assert(sizeof(AnimationPose) == 16);

constexpr s8 ANIMATION_RATE_ONE = 16; // of a slot: one frame a tick

/// status.fields.flags, made anew by each tick.
constexpr u16 ANIMATION_SLOT_REACHED_BOUNDARY = 0x1;
constexpr u16 ANIMATION_SLOT_FOLLOWED_JUMP = 0x2;
constexpr u16 ANIMATION_SLOT_SETTLED = 0x100;

struct AnimationSlot {
    AnimationPoseReference currentPose; // left
    AnimationPoseReference nextPose;    // approached
    s8 rate;                            // negative plays backwards
    u8 poseEncoding;                    // 1 translation and rotation, 4 packed rotation
    s16 timeLeft;                       // in sixteenths of a frame, like the span
    u16 timeSpan;
    union {
        u32 word;
        struct {
            u16 flags;
            u16 field_12;
        } fields;
    } status;
    u8 coordIndex; // the part that it drives
    u8 trackIndex; // the track that it plays, and its own place among the slots
    u8 atEnd;
    u8 usesBufferedPose;
    SVECTOR bufferedRotationDelta;
    AnimationSet** sets;

    /// The part's last rotation and the angles that it was made from: most parts of most clips stand still.
    SVECTOR turnedAngles;
    MATRIX turned;
    u8 hasTurned;
};

struct AnimationContext {
    AnimationSet** sets; // by number; any may be null
    GfxCoord* coords;
    u8 (*poseBuffer)[16]; // a captured pose for each slot
    AnimationSlot* slots;
    s32 partCount;
};

void animationInitContext(AnimationContext* context, AnimationSet** setTable, TmdObject* model,
                          u8 (*poseBuffer)[16], AnimationSlot* slots);
void animationBindContext(AnimationContext* context, AnimationSet** setTable, TmdObject* model,
                          u8 (*poseBuffer)[16], AnimationSlot* slots);
void animationBindModelContext(AnimationContext* context, AnimationSet** setTable, TmdObject* model,
                               u8 (*poseBuffer)[16]);

void animationResetSlot(AnimationContext* context, s32 slotIndex, s32 setIndex);
void animationResetRemappedSlot(AnimationContext* context, s32 slotIndex, s32 setIndex, s32 trackIndex,
                                s32 coordIndex);
void animationInitDirectSlot(AnimationContext* context, AnimationSlot* slot, s32 partIndex, s32 setIndex);
void animationStartDirectSlot(AnimationContext* context, AnimationSlot* directSlot, s32 partIndex,
                              s32 requestedSetIndex, s32 trackRecordOffset, s32 blendFrames);

void animationTickSlot(AnimationContext* context, s32 slotIndex);
void animationTickDirectSlot(AnimationContext* context, AnimationSlot* slot);
void animationTickPlayerSlot(AnimationContext* context, AnimationSlot* slot);
/// Ticks one slot. Its pose goes to the destinations that are given, else to the slot's part.
void animationTickSlotPose(AnimationContext* context, s32 slotIndex, AnimationPose* unpackedDestination,
                           void* encodedDestination);

/// Blends from the pose shown now into record `trackRecordOffset` of the slot's track in another set. A set
/// that is missing changes nothing but that the slot goes on from the pose shown now.
void animationSeekSlotWithBlend(AnimationContext* context, s32 slotIndex, s32 setIndex, s32 trackRecordOffset,
                                s32 blendFrames);
void animationCaptureSlotWithBlend(AnimationContext* context, s32 slotIndex,
                                   AnimationPose* unpackedDestination, s32 setIndex, s32 trackRecordOffset,
                                   s32 unused, s32 blendFrames);
void animationPlaySlotWithBlend(AnimationContext* context, s32 slotIndex, AnimationPose* unpackedDestination,
                                s32 setIndex, s32 trackRecordOffset, s32 unused, s32 blendFrames,
                                AnimationSet** replacementSetTable);

// Weights: 4096 is 1.0.
void animationApplyBlendedPose(AnimationContext* context, s32 slotIndex, const AnimationPose* firstPose,
                               const AnimationPose* secondPose, s32 firstWeight, s32 secondWeight);
void animationApplyPoseWithBlendedRotation(AnimationContext* context, s32 slotIndex,
                                           const AnimationPose* sourcePose, const AnimationPose* rotationPose,
                                           s32 sourceWeight, s32 rotationWeight);
/// Null while the slot leaves a captured pose.
const AnimationRecord* animationGetCurrentRecord(const AnimationContext* unused, const AnimationSlot* slot);
