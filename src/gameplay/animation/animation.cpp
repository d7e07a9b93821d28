// Binds contexts and starts clips on their slots: at once, or out of the pose that a slot shows.
#include "gameplay/animation/animation.h"

#include "gameplay/animation/animation_track.h"
#include "main/saves/savedata.h"
#include "port/assets/assets.h"

#include <cstdlib>

using namespace animation;

namespace {

/// The first record of a track; null without the set, or when it has fewer tracks.
const AnimationRecord* _firstRecord(AnimationSet* const* sets, s32 setIndex, s32 trackIndex, u16* index) {
    const AnimationSet* const set = sets ? sets[setIndex] : nullptr;
    // A byte count of 0 means that no size is known, and the track index then goes unchecked. A
    // table of 6 bytes holds 3 starts, so track 3 gives null and index 0.
    const u64 bytes = set ? cyAssetBindingBytes(set->trackStartIndices) : 0;
    const bool hasTrack = set && (!bytes || static_cast<u64>(trackIndex) < bytes / sizeof(u16));
    *index = hasTrack ? set->trackStartIndices[trackIndex] : 0;
    return hasTrack ? &set->records[*index] : nullptr;
}

// Puts a slot before the start of its track. With no time left, the first forward tick steps at
// once: the first record becomes the current pose and the one after it the next. The cached
// rotation may stay, since it is compared by its angles and not by its clip.
void _reset(const AnimationContext& context, AnimationSlot& slot, s32 setIndex, s32 trackIndex,
            s32 coordIndex) {
    u16 firstIndex;
    const AnimationRecord* const first = _firstRecord(context.sets, setIndex, trackIndex, &firstIndex);
    slot.rate = ANIMATION_RATE_ONE;
    slot.timeLeft = 0;
    slot.currentPose.indices = {static_cast<u16>(setIndex), 0};
    slot.nextPose.indices = {static_cast<u16>(setIndex), firstIndex};
    slot.coordIndex = static_cast<u8>(coordIndex);
    slot.trackIndex = static_cast<u8>(trackIndex);
    slot.sets = context.sets;
    slot.status.word = 0;
    slot.atEnd = 0;
    // Taken from the first record only, so all records of a track have to share one encoding. 0
    // means that the slot has no track.
    slot.poseEncoding = first ? first->flags & ENCODING_MASK : 0;
}

/// Whether the record lies inside a clip from the disc; others are trusted.
bool _reaches(const AnimationSet& set, s32 record) {
    const u64 bytes = cyAssetBindingBytes(set.records);
    return record >= 0 && (!bytes || static_cast<u64>(record) < bytes / sizeof(AnimationRecord));
}

// Captures the pose shown now and makes it the start of a blend into the wanted record. The
// capture is a full tick of the old clip, so the slot's time moves on by one. With a destination
// for the unpacked pose, that tick leaves the part itself alone.
void _startBlend(AnimationContext* context, s32 slotIndex, AnimationPose* unpackedDestination, s32 setIndex,
                 s32 trackRecordOffset, s32 blendFrames, AnimationSet** replacementSetTable) {
    AnimationSlot& slot = context->slots[slotIndex];
    if (!slot.sets) {
        slot.sets = context->sets;
    }
    AnimationSet** const sets = replacementSetTable ? replacementSetTable : slot.sets;
    const u16 wanted = static_cast<u16>(setIndex);
    u16 firstIndex;
    const AnimationRecord* const first = _firstRecord(sets, wanted, slot.trackIndex, &firstIndex);
    // Has to come before the tick below, which stores the captured pose in this encoding and would
    // store nothing for 0.
    if (first && slot.poseEncoding == 0) {
        slot.poseEncoding = first->flags & ENCODING_MASK; // never had a clip
    }

    // The old clip's last tick still needs the old table.
    animationTickSlotPose(context, slotIndex, unpackedDestination, context->poseBuffer[slotIndex]);
    // From here on the current pose is read from the context's pose buffer; its recordIndex no
    // longer means anything.
    slot.currentPose.indices.setIndex = ANIMATION_SET_CAPTURED;
    // Makes the next tick work out the turn between the two poses anew, also when one blend
    // interrupts another.
    slot.usesBufferedPose = 0;
    if (!first) {
        return;
    }
    if (replacementSetTable) {
        context->sets = slot.sets = replacementSetTable;
    }
    const AnimationSet& set = *sets[wanted];
    const s32 target = firstIndex + trackRecordOffset;
    // Within the same set, a target that is out of range or an end record falls back to the pose
    // already approached; in another set or table it falls back to the first record of the track.
    const bool isSameSet = slot.nextPose.indices.setIndex == wanted && !replacementSetTable;
    const u16 left = isSameSet ? slot.nextPose.indices.recordIndex : firstIndex;
    slot.nextPose.indices = {wanted, findKeyPose(set, _reaches(set, target) ? static_cast<u16>(target) : left,
                                                 left, &slot.status.fields.flags)};
    // Time left equals the span, so the blend starts wholly at the captured pose: 4 frames give 64
    // of 64. The field holds at most 2047 frames. With 0 frames the next tick goes straight to the
    // target.
    slot.timeLeft = static_cast<s16>(blendFrames * UNITS_PER_FRAME);
    slot.timeSpan = static_cast<u16>(slot.timeLeft);
}

/// Finds the array that a slot given by its address stands in.
void _bindSlotsOf(AnimationContext* context, AnimationSlot* slot) {
    // Holds only while trackIndex is also the slot's place in its array: a slot with trackIndex 1
    // has the array's start one slot before it.
    context->slots = slot - slot->trackIndex;
}

} // namespace

void animationInitContext(AnimationContext* context, AnimationSet** setTable, TmdObject* model,
                          u8 (*poseBuffer)[16], AnimationSlot* slots) {
    animationBindModelContext(context, setTable, model, poseBuffer);
    context->slots = slots;
}

void animationBindContext(AnimationContext* context, AnimationSet** setTable, TmdObject* model,
                          u8 (*poseBuffer)[16], AnimationSlot* slots) {
    animationInitContext(context, setTable, model, poseBuffer, slots);
}

// Leaves the context's slots as they were; direct slots set them when they are ticked.
void animationBindModelContext(AnimationContext* context, AnimationSet** setTable, TmdObject* model,
                               u8 (*poseBuffer)[16]) {
    context->sets = setTable;
    context->coords = model->coords;
    context->poseBuffer = poseBuffer;
    context->partCount = model->partCount;
}

void animationResetSlot(AnimationContext* context, s32 slotIndex, s32 setIndex) {
    animationResetRemappedSlot(context, slotIndex, setIndex, slotIndex, slotIndex);
}

// Lets a slot play another slot's track or drive another part. Such a slot must be ticked by its
// index when trackIndex differs from its place, because the direct calls find the array through
// trackIndex.
void animationResetRemappedSlot(AnimationContext* context, s32 slotIndex, s32 setIndex, s32 trackIndex,
                                s32 coordIndex) {
    _reset(*context, context->slots[slotIndex], setIndex, trackIndex, coordIndex);
}

// Takes set 0 as 1 and a negative number by its size, so -3 plays set 3.
void animationInitDirectSlot(AnimationContext* context, AnimationSlot* slot, s32 partIndex, s32 setIndex) {
    _reset(*context, *slot, setIndex == 0 ? 1 : std::abs(setIndex), partIndex, partIndex);
    // Lets animationGetCurrentRecord give the first record of the track even before the first
    // tick.
    slot->currentPose = slot->nextPose;
}

// Outside demo scenes the clip starts at its first record, and both the offset and the blend
// length are ignored. In a demo the slot must have been initialised before, since its trackIndex
// is used to find the array and to choose the track.
void animationStartDirectSlot(AnimationContext* context, AnimationSlot* directSlot, s32 partIndex,
                              s32 requestedSetIndex, s32 trackRecordOffset, s32 blendFrames) {
    if (gMcSaveData[0].state.demoScene != 1) {
        animationInitDirectSlot(context, directSlot, partIndex, requestedSetIndex);
        return;
    }
    _bindSlotsOf(context, directSlot);
    directSlot->coordIndex = static_cast<u8>(partIndex);
    animationSeekSlotWithBlend(context, directSlot->trackIndex, requestedSetIndex, trackRecordOffset,
                               blendFrames);
}

void animationTickSlot(AnimationContext* context, s32 slotIndex) {
    animationTickSlotPose(context, slotIndex, nullptr, nullptr);
}

// The context is pointed at this slot's array and stays so after the call.
void animationTickDirectSlot(AnimationContext* context, AnimationSlot* slot) {
    _bindSlotsOf(context, slot);
    animationTickSlot(context, slot->trackIndex);
}

void animationTickPlayerSlot(AnimationContext* context, AnimationSlot* slot) {
    animationTickDirectSlot(context, slot);
}

// Without a destination for the pose, the tick inside moves the part.
void animationSeekSlotWithBlend(AnimationContext* context, s32 slotIndex, s32 setIndex, s32 trackRecordOffset,
                                s32 blendFrames) {
    _startBlend(context, slotIndex, nullptr, setIndex, trackRecordOffset, blendFrames, nullptr);
}

void animationCaptureSlotWithBlend(AnimationContext* context, s32 slotIndex,
                                   AnimationPose* unpackedDestination, s32 setIndex, s32 trackRecordOffset,
                                   s32, s32 blendFrames) {
    _startBlend(context, slotIndex, unpackedDestination, setIndex, trackRecordOffset, blendFrames, nullptr);
}

// The new table also replaces the context's, so slots reset later read from it, while other slots
// keep the table they already hold.
void animationPlaySlotWithBlend(AnimationContext* context, s32 slotIndex, AnimationPose* unpackedDestination,
                                s32 setIndex, s32 trackRecordOffset, s32, s32 blendFrames,
                                AnimationSet** replacementSetTable) {
    _startBlend(context, slotIndex, unpackedDestination, setIndex, trackRecordOffset, blendFrames,
                replacementSetTable);
}

const AnimationRecord* animationGetCurrentRecord(const AnimationContext*, const AnimationSlot* slot) {
    const auto [setIndex, recordIndex] = slot->currentPose.indices;
    const AnimationSet* const set =
        setIndex != ANIMATION_SET_CAPTURED && slot->sets ? slot->sets[setIndex] : nullptr;
    return set ? &set->records[recordIndex] : nullptr;
}
