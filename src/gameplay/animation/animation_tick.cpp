// One tick of a slot: time goes on along the track, and the part gets the pose between two key poses.
#include "gameplay/animation/animation_track.h"

#include "main/memory/scratch.h"
#include "main/models/angles.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <iterator>

using namespace animation;

namespace {

constexpr u8 RECORD_JUMP = 0x80;
constexpr u8 RECORD_END = 0xC0;
/// More records in a row without a frame between them are a fault of the data.
constexpr s32 STEPS_MAX = 256;

enum PoseEncoding : u8 { POSE_MOVE_AND_TURN = 1, POSE_UNSUPPORTED = 2, POSE_PACKED_TURN = 4 };

struct Weights {
    s32 current, next;
};

const AnimationSet* _setOf(const AnimationSlot& slot, AnimationPoseReference pose) {
    const u16 index = pose.indices.setIndex;
    return slot.sets && index != ANIMATION_SET_CAPTURED ? slot.sets[index] : nullptr;
}

/// What can't go on stays where it is and counts as ended, so that nobody waits for it.
void _hold(AnimationSlot& slot) {
    slot.currentPose = slot.nextPose;
    // One unit of one keeps the slot inside its span: neither walk starts, and the weights never
    // divide by zero.
    slot.timeLeft = 1;
    slot.timeSpan = 1;
    slot.status.fields.flags |= ANIMATION_SLOT_REACHED_BOUNDARY;
}

// Goes back over as many records as the time left exceeds the span. With 72 left of 64, the slot
// enters the span before with 8 left. At the track's first record both poses become that record,
// which marks the boundary.
void _walkBackward(AnimationSlot& slot) {
    const AnimationSet* const set = _setOf(slot, slot.currentPose);
    if (!set) {
        slot.timeLeft = static_cast<s16>(slot.timeSpan); // back at the captured pose
        return;
    }
    // A slot without an encoding has found no track of its own in the clip.
    const u16 first = slot.poseEncoding ? set->trackStartIndices[slot.trackIndex] : u16{0};
    s32 left = slot.timeLeft;
    while (left > slot.timeSpan) {
        left -= slot.timeSpan;
        slot.nextPose = slot.currentPose;
        u16& record = slot.currentPose.indices.recordIndex;
        // Still the record just left, which is now the next pose: a duration belongs to the way
        // towards its record.
        slot.timeSpan = static_cast<u16>(set->records[record].durationFrames * UNITS_PER_FRAME);
        if (record > first) {
            record--;
            continue;
        }
        record = first;
        slot.status.fields.flags |= ANIMATION_SLOT_REACHED_BOUNDARY;
        // Without time in the first record the loop would subtract 0 for ever.
        if (slot.timeSpan == 0) {
            _hold(slot);
            return;
        }
    }
    slot.timeLeft = static_cast<s16>(left);
}

// Moves on by whole records until some time is left. The overshoot is kept, so no time is lost
// between records: -8 left and a new record of 64 units give 56.
void _walkForward(AnimationSlot& slot) {
    const AnimationSet* const set = _setOf(slot, slot.nextPose);
    if (!set) {
        _hold(slot);
        return;
    }
    s32 left = slot.timeLeft;
    s32 stepsLeft = STEPS_MAX;
    do {
        slot.currentPose = slot.nextPose;
        const u16 current = slot.currentPose.indices.recordIndex;
        const u16 next = findKeyPose(*set, static_cast<u16>(current + 1), current, &slot.status.fields.flags);
        slot.nextPose.indices.recordIndex = next;
        slot.timeSpan = static_cast<u16>(set->records[next].durationFrames * UNITS_PER_FRAME);
        left += slot.timeSpan;
        if (slot.timeSpan != 0) {
            // The count limits only unbroken runs of records without time, so a long tick over
            // many short records isn't cut off.
            stepsLeft = STEPS_MAX;
        } else if (--stepsLeft == 0 || next == current) {
            _hold(slot);
            return;
        }
    } while (left <= 0);
    slot.timeLeft = static_cast<s16>(left);
}

// Moves the time and walks only when it leaves the range from 1 to the span. Time left counts down
// when playing forwards, so a rate of 16 takes 16 off and a negative rate adds. While deathVariant
// is set, the step is halved.
void _advance(AnimationSlot& slot) {
    u16& flags = slot.status.fields.flags;
    flags = 0;
    if (slot.atEnd != 1) {
        const s32 step = -slot.rate;
        slot.timeLeft = static_cast<s16>(slot.timeLeft + (gGameSession->deathVariant ? step >> 1 : step));
    } else if (slot.currentPose.key == slot.nextPose.key) {
        // Time stands still at an end, and the pose is held.
        flags = ANIMATION_SLOT_SETTLED;
    } else {
        // The poses differ again because a blend was started after the end. This tick only wakes
        // the slot, without taking time from the blend.
        slot.atEnd = 0;
    }

    if (slot.timeLeft <= 0) {
        _walkForward(slot);
    } else if (slot.timeLeft > slot.timeSpan) {
        _walkBackward(slot);
    } else {
        return;
    }
    // Reached only after a walk, so a tick within a span leaves atEnd as it was.
    slot.atEnd = flags & ANIMATION_SLOT_REACHED_BOUNDARY ? 1 : 0;
    flags |= slot.atEnd ? ANIMATION_SLOT_SETTLED : 0;
}

/// Null when the clip has no such pose.
const void* _findPose(const AnimationContext& context, s32 slotIndex, const AnimationSlot& slot,
                      AnimationPoseReference pose) {
    if (pose.indices.setIndex == ANIMATION_SET_CAPTURED) {
        // One buffer for each slot, not for each part, since two slots may drive the same part.
        return context.poseBuffer[slotIndex];
    }
    const AnimationSet* const set = _setOf(slot, pose);
    const void* const bank =
        set && slot.poseEncoding < std::size(set->poseBanks) ? set->poseBanks[slot.poseEncoding] : nullptr;
    // Offsets count words of 32 bits in every encoding.
    return bank ? static_cast<const u32*>(bank) + set->records[pose.indices.recordIndex].wordOffset : nullptr;
}

/// A packed rotation keeps 11, 10 and 11 bits of its angles, without their lowest three.
SVECTOR _unpack(u32 word) {
    // Each field is shifted to the top of the word and back down as a signed number, which
    // restores its sign: y bits of -125 come back as -1000.
    return shortVector((static_cast<s32>(word << 21) >> 21) * 8, (static_cast<s32>(word << 11) >> 22) * 8,
                       (static_cast<s32>(word) >> 21) * 8);
}

u32 _pack(const SVECTOR& angles) {
    // The shift rounds down to a multiple of 8: 403 becomes 400, and -1001 becomes -1008.
    return (angles.vx >> 3 & 0x7FFu) | (angles.vy >> 3 & 0x3FFu) << 11 | (angles.vz >> 3 & 0x7FFu) << 21;
}

AnimationPose _decode(u8 encoding, const void* data) {
    // Starts at zero, so a packed pose has no translation.
    AnimationPose pose = {};
    if (encoding == POSE_MOVE_AND_TURN) {
        std::memcpy(&pose.translation, data, 3 * sizeof(s16));
        std::memcpy(&pose.rotation, static_cast<const s16*>(data) + 3, 3 * sizeof(s16));
    } else {
        u32 word;
        std::memcpy(&word, data, sizeof(word));
        pose.rotation = _unpack(word);
    }
    return pose;
}

void _encode(u8 encoding, const AnimationPose& pose, void* data) {
    // Uses 12 of the 16 bytes of a pose buffer. Encodings other than these two write nothing.
    if (encoding == POSE_MOVE_AND_TURN) {
        std::memcpy(data, &pose.translation, 3 * sizeof(s16));
        std::memcpy(static_cast<s16*>(data) + 3, &pose.rotation, 3 * sizeof(s16));
    } else if (encoding == POSE_PACKED_TURN) {
        const u32 word = _pack(pose.rotation);
        std::memcpy(data, &word, sizeof(word));
    }
}

// Mixes angles as plain numbers, without taking a shorter way round: halfway from 0 to 4000 is
// 2000. The weights normally add up to 4096, so 3072 and 1024 of 0 and 400 give 100.
SVECTOR _mix(const SVECTOR& a, const SVECTOR& b, Weights weights) {
    const auto mix = [weights](s16 x, s16 y) {
        return static_cast<s16>((weights.current * x + weights.next * y) >> 12);
    };
    return {mix(a.vx, b.vx), mix(a.vy, b.vy), mix(a.vz, b.vz), 0};
}

void _move(GfxCoord& part, const SVECTOR& place) {
    placeAt(part.coord, place);
    part.composeStamp = 0;
}

void _turn(GfxCoord& part, const MATRIX& rotation) {
    // Copies the rotation only; the part's place stays.
    std::memcpy(part.coord.m, rotation.m, sizeof(part.coord.m));
    part.composeStamp = 0;
}

// Makes the matrix anew only when an angle has changed. hasTurned is needed because a zeroed slot
// would otherwise match the angles 0, 0, 0 and give the part a matrix of zeros.
void _turnTo(AnimationSlot& slot, GfxCoord& part, const SVECTOR& angles) {
    const SVECTOR& made = slot.turnedAngles;
    if (!slot.hasTurned || made.vx != angles.vx || made.vy != angles.vy || made.vz != angles.vz) {
        RotMatrix(&angles, &slot.turned);
        slot.turnedAngles = angles;
        slot.hasTurned = 1;
    }
    // Written in every tick: modules turn heads and arms after it.
    _turn(part, slot.turned);
}

/// Out of a captured pose the part turns by a growing share of the whole difference, which is made once.
void _turnFromCaptured(AnimationSlot& slot, const SVECTOR& current, const SVECTOR& next, s32 nextWeight,
                       bool isNew, MATRIX* out) {
    struct Rotations {
        MATRIX current, next, delta;
    };
    ScratchBlock<Rotations> scratch;
    RotMatrix(&current, &scratch->current);
    // The transpose of a rotation is its inverse, so next times the transposed current is the turn
    // that leads from one to the other. It is kept in the slot as angles for the later ticks of
    // the blend.
    if (isNew) {
        RotMatrix(&next, &scratch->next);
        TransposeMatrix(&scratch->current, &scratch->delta);
        MulMatrix(&scratch->next, &scratch->delta);
        gfxExtractSmallestEuler(&slot.bufferedRotationDelta, &scratch->next);
    }
    // Scaled by the weight and put before the current rotation: from 400 to -1000 the whole turn
    // is -1400, a quarter of it -350, which shows 50. At full weight the next pose is reached.
    const SVECTOR delta = _mix({}, slot.bufferedRotationDelta, {0, nextWeight});
    RotMatrix(&delta, &scratch->delta);
    MulMatrix0(&scratch->delta, &scratch->current, out);
}

/// What the part shows stands in for a pose that the clip doesn't have.
void _giveShown(const AnimationSlot& slot, const GfxCoord& part, AnimationPose* unpacked, void* encoded) {
    const s32* const t = part.coord.t;
    AnimationPose shown = {shortVector(t[0], t[1], t[2]), {}};
    gfxMatrixToEuler(&part.coord, &shown.rotation);
    if (unpacked) {
        *unpacked = shown;
    }
    if (encoded) {
        _encode(slot.poseEncoding, shown, encoded);
    }
}

} // namespace

// Follows jumps from the candidate to a record that holds a pose. An end, or 256 jumps in a row,
// gives back the current record and marks the boundary. Flags are only added, so the caller clears
// them beforehand.
u16 animation::findKeyPose(const AnimationSet& set, u16 candidate, u16 current, u16* flags) {
    for (s32 stepsLeft = STEPS_MAX; stepsLeft > 0; stepsLeft--) {
        const AnimationRecord& record = set.records[candidate];
        if (record.flags < RECORD_JUMP) {
            return candidate;
        }
        if (record.flags >= RECORD_END) {
            break;
        }
        // In a jump this field is the index of a record, not an offset into the poses.
        candidate = record.wordOffset;
        *flags |= candidate == current ? ANIMATION_SLOT_FOLLOWED_JUMP | ANIMATION_SLOT_REACHED_BOUNDARY
                                       : ANIMATION_SLOT_FOLLOWED_JUMP;
    }
    *flags |= ANIMATION_SLOT_REACHED_BOUNDARY;
    return current;
}

void animationTickSlotPose(AnimationContext* context, s32 slotIndex, AnimationPose* unpackedDestination,
                           void* encodedDestination) {
    AnimationSlot& slot = context->slots[slotIndex];
    GfxCoord& part = context->coords[slot.coordIndex];
    _advance(slot);

    const void* const currentData = _findPose(*context, slotIndex, slot, slot.currentPose);
    const void* const nextData = _findPose(*context, slotIndex, slot, slot.nextPose);
    // Read before it is overwritten: a change from 0 to 1 is what tells that the blend is new.
    const bool hadCaptured = slot.usesBufferedPose;
    slot.usesBufferedPose = slot.currentPose.indices.setIndex == ANIMATION_SET_CAPTURED ||
                            slot.nextPose.indices.setIndex == ANIMATION_SET_CAPTURED;
    const u8 encoding = slot.poseEncoding;
    if (encoding == POSE_UNSUPPORTED) {
        std::puts("ERROR: ex_pdriver_2");
    }
    // Nothing can be shown, so the part keeps its frame and the destinations get what it shows.
    // This also keeps the division below from a span of 0.
    if (!currentData || !nextData || slot.timeSpan == 0 ||
        (encoding != POSE_MOVE_AND_TURN && encoding != POSE_PACKED_TURN)) {
        if (unpackedDestination || encodedDestination) {
            _giveShown(slot, part, unpackedDestination, encodedDestination);
        }
        return;
    }

    // Time left is the share of the current pose: 48 of 64 gives 3072 for it and 1024 for the
    // next. When both are the same data, one decoding is enough.
    const s32 currentWeight = currentData == nextData ? 0 : slot.timeLeft * ONE / slot.timeSpan;
    const Weights weights = {currentWeight, ONE - currentWeight};
    const AnimationPose next = _decode(encoding, nextData);
    const AnimationPose current = currentData == nextData ? next : _decode(encoding, currentData);

    AnimationPose shown;
    shown.translation = _mix(current.translation, next.translation, weights);
    if (encoding == POSE_MOVE_AND_TURN) {
        // An unpacked destination takes the pose in place of the part; an encoded one gets a copy,
        // and the part still moves.
        if (unpackedDestination) {
            unpackedDestination->translation = shown.translation;
        } else {
            _move(part, shown.translation);
        }
    }
    if (slot.usesBufferedPose) {
        MATRIX rotation;
        _turnFromCaptured(slot, current.rotation, next.rotation, weights.next, !hadCaptured, &rotation);
        if (!unpackedDestination) {
            _turn(part, rotation);
        }
        // Angles are taken back out of the matrix only when a destination asks for them.
        if (unpackedDestination || encodedDestination) {
            gfxMatrixToEuler(&rotation, &shown.rotation);
        }
    } else {
        shown.rotation = _mix(current.rotation, next.rotation, weights);
        if (!unpackedDestination) {
            _turnTo(slot, part, shown.rotation);
        }
    }
    if (unpackedDestination) {
        unpackedDestination->rotation = shown.rotation;
    }
    // Has to come last: the destination may be the same pose buffer that the current pose was read
    // from, as when a blend interrupts a blend.
    if (encodedDestination) {
        _encode(encoding, shown, encodedDestination);
    }
}

void animationApplyBlendedPose(AnimationContext* context, s32 slotIndex, const AnimationPose* firstPose,
                               const AnimationPose* secondPose, s32 firstWeight, s32 secondWeight) {
    AnimationPose mixed = *firstPose;
    // The rotation stays that of the first pose, because the call below mixes the second one in.
    mixed.translation = _mix(firstPose->translation, secondPose->translation, {firstWeight, secondWeight});
    animationApplyPoseWithBlendedRotation(context, slotIndex, &mixed, secondPose, firstWeight, secondWeight);
}

void animationApplyPoseWithBlendedRotation(AnimationContext* context, s32 slotIndex,
                                           const AnimationPose* sourcePose, const AnimationPose* rotationPose,
                                           s32 sourceWeight, s32 rotationWeight) {
    AnimationSlot& slot = context->slots[slotIndex];
    GfxCoord& part = context->coords[slot.coordIndex];
    // Parts with packed poses keep their own place, as in a tick.
    if (slot.poseEncoding == POSE_MOVE_AND_TURN) {
        _move(part, sourcePose->translation);
    }
    // Goes through the slot's cached matrix, which the next tick compares with its own angles.
    _turnTo(slot, part, _mix(sourcePose->rotation, rotationPose->rotation, {sourceWeight, rotationWeight}));
}
