/*
 * Turns the sequence numbers that a companion's GameActor holds into lists of pictures and gives
 * them to playerActorTickFacePart(): the eyes with the actor's A fields, then the mouth with its B
 * fields. The lists are built anew in each call, so only the number, delay and frame in the actor
 * last from one frame to the next.
 */
#include "shared/companion/face.h"

namespace {

enum EyeSequence : u8 { EYES_STILL, EYES_OPEN, EYES_CLOSE, EYES_OPEN_AGAIN, EYES_BLINK };
enum MouthSequence : u8 { MOUTH_STILL, MOUTH_OPENS, MOUTH_CLOSES };

// A blink needs five pictures, and the sixth place stays null.
constexpr s32 LONGEST_SEQUENCE = 6; // with the null at its end
struct Pictures {
    GpuImageUpload* list[LONGEST_SEQUENCE];
};

// Places not named are null, and an unknown number gives a list that is empty from its start.
Pictures _eyesOf(const CompanionFace& face, u8 sequence) {
    GpuImageUpload* const open = face.eyesOpen;
    GpuImageUpload* const half = face.eyesHalfClosed;
    GpuImageUpload* const closed = face.eyesClosed;
    switch (sequence) {
    case EYES_OPEN:
        return {{open}};
    case EYES_CLOSE:
        return {{open, half, closed}};
    case EYES_OPEN_AGAIN:
        return {{closed, half, open}};
    case EYES_BLINK:
        return {{open, half, closed, half, open}};
    default:
        return {};
    }
}

Pictures _mouthOf(const CompanionFace& face, u8 sequence) {
    return {{sequence == MOUTH_OPENS    ? face.mouthOpen
             : sequence == MOUTH_CLOSES ? face.mouthClosed
                                        : nullptr}};
}

} // namespace

void companionTickFace(Task* task, const CompanionFace& face) {
    GameActor& actor = *gameActorOf(task);
    playerActorTickFacePart(task, face.eyes, _eyesOf(face, actor.textureSequenceA).list,
                            actor.textureSequenceA, actor.textureDelayA, actor.textureFrameA);
    playerActorTickFacePart(task, face.mouth, _mouthOf(face, actor.textureSequenceB).list,
                            actor.textureSequenceB, actor.textureDelayB, actor.textureFrameB);
}
