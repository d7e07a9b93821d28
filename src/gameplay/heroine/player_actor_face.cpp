// How the heroine's model shows: her eyes and mouth, and whether it is drawn at all.
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_actor_states.h"
#include "main/saves/savedata.h"

namespace {

/// Pictures shown one after the other, up to a null.
using FaceFrames = GpuImageUpload* const*;

// By sequence, then costume; both count from 1. The pictures come with the costumes' files, which don't name
// them: until somebody finds them there, she keeps one face.
FaceFrames _gPlayerActorEyeTextureSequences[16];
// Eight entries hold two sequences for four costumes; _framesOf answers null for a higher
// sequence.
FaceFrames _gPlayerActorMouthTextureSequences[8];

constexpr PlayerActorFacePart _gEyes = {.place = {0, 78, 25, 16}, .frameTicks = 4};
constexpr PlayerActorFacePart _gMouth = {.place = {12, 104, 14, 20}, .frameTicks = 8};

// The costumes of a sequence lie next to each other: sequence 2 with costume 3 gives row 1 * 4 + 2
// = 6. Sequence 0, a costume out of range or a row past the end gives null.
template <size_t COUNT> FaceFrames _framesOf(const FaceFrames (&sequences)[COUNT], u8 sequence) {
    const s32 costume = gPlayerStatus.resourceVariant - 1;
    const s32 row = (sequence - 1) * PLAYER_ACTOR_COSTUMES + costume;
    const bool isThere = sequence && costume >= 0 && costume < PLAYER_ACTOR_COSTUMES && row < s32{COUNT};
    return isThere ? sequences[row] : nullptr;
}

// The kind is tested first, since only a task with a model has a TMD to write to.
void _copyDrawFlags(const Task* task, u16 flags) {
    if (task && task->bodyKind == TASK_BODY_MODEL) {
        task->extra.tmd->flags = flags;
    }
}

} // namespace

// Shows the next picture when the delay has run out: a delay of 4 holds back three calls and lets
// the fourth through. A null picture or a null list ends the sequence by setting it to 0, and the
// last picture stays uploaded.
void playerActorTickFacePart(Task* task, const PlayerActorFacePart& part, GpuImageUpload* const* pictures,
                             u8& sequence, u8& delay, u8& frame) {
    if (sequence == 0 || (delay > 0 && --delay > 0)) {
        return;
    }
    if (GpuImageUpload* const picture = pictures ? pictures[frame] : nullptr) {
        actorRenderUploadTexture(task, picture, &part.place);
        delay = part.frameTicks;
        frame++;
    } else {
        sequence = 0;
    }
}

void playerActorTickFaceTextures(Task* task) {
    GameActor& actor = *gameActorOf(task);
    playerActorTickFacePart(task, _gEyes, _framesOf(_gPlayerActorEyeTextureSequences, actor.textureSequenceA),
                            actor.textureSequenceA, actor.textureDelayA, actor.textureFrameA);
    playerActorTickFacePart(task, _gMouth,
                            _framesOf(_gPlayerActorMouthTextureSequences, actor.textureSequenceB),
                            actor.textureSequenceB, actor.textureDelayB, actor.textureFrameB);
}

// With delay and frame at 0, the first picture is due at the next tick. Number 0 starts sequence 1
// of the eyes and 2 of the mouth; number 3 starts the eyes' 4, and number 5 the mouth's 2.
s32 playerActorSetTextureSequence(Task* task, s32, TaskMessageWord sequence, TaskMessageWord) {
    GameActor& actor = *gameActorOf(task);
    const u8 number = static_cast<u8>(sequence);
    if (number < 4) {
        actor.textureSequenceA = static_cast<u8>(number + 1);
        actor.textureDelayA = actor.textureFrameA = 0;
    }
    if (number == 0 || number >= 4) {
        actor.textureSequenceB = number == 0 ? 2 : static_cast<u8>(number - 3);
        actor.textureDelayB = actor.textureFrameB = 0;
    }
    return 0;
}

// Once the model's own flags are set, the whole word is copied to her hands and weapon. Only her
// own model's buffer is allocated or freed here, and an unknown mode just passes on the present
// flags.
s32 playerActorSetModelDraw(Task* task, s32, TaskMessageWord drawMode, TaskMessageWord) {
    constexpr u16 NOT_DRAWN = TMD_HIDDEN | TMD_NO_BUFFER;
    TmdObject* const model = task->extra.tmd;
    switch (drawMode) {
    case PLAYER_ACTOR_MODEL_DRAW_HIDE_ALLOCATE:
        model->flags = static_cast<u16>((model->flags & ~NOT_DRAWN) | TMD_HIDDEN);
        tmdAllocPrimitiveBuffer(model);
        break;
    case PLAYER_ACTOR_MODEL_DRAW_SHOW_AUTO:
        model->flags &= static_cast<u16>(~NOT_DRAWN);
        break;
    case PLAYER_ACTOR_MODEL_DRAW_HIDE_RELEASE:
        model->flags |= NOT_DRAWN;
        tmdFreePrimitiveBuffer(model);
        break;
    case PLAYER_ACTOR_MODEL_DRAW_HIDE_KEEP:
        model->flags |= NOT_DRAWN;
        break;
    case PLAYER_ACTOR_MODEL_DRAW_SHOW_ALLOCATE:
        model->flags &= static_cast<u16>(~NOT_DRAWN);
        tmdAllocPrimitiveBuffer(model);
        break;
    }

    const GameActor& actor = *gameActorOf(task);
    _copyDrawFlags(actor.attachmentTasks[0], model->flags);
    _copyDrawFlags(actor.attachmentTasks[1], model->flags);
    const Task* const weapon = actor.equipmentTasks[1];
    _copyDrawFlags(weapon, model->flags);
    // The siblings form a ring, so the walk ends when it is back at the first child.
    if (const Task* const first = weapon ? weapon->firstChild : nullptr) {
        const Task* child = first;
        do {
            _copyDrawFlags(child, model->flags);
            child = child->nextSibling;
        } while (child != first);
    }
    return 0;
}
