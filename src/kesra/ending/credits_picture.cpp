// The pictures of the credits: one is decoded beside the roll, then the old one fades into it.
#include "kesra/ending/credits.h"
#include "main/disc/fs.h"
#include "main/memory/mem.h"
#include "main/pictures/mdec.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/captions.h"
#include "vantic/libgpu.h"

using namespace credits;

EndingPicturePhase _gEndingCreditsPicturePhase;
s32 _gEndingCreditsPicturePageIndex;
s32 _gEndingCreditsCrossFadeFrames;

namespace {

// --- Decoding

constexpr s32 STRIP_COLUMNS = 16;
constexpr s32 STRIPS = ENDING_PICTURE_WIDTH / STRIP_COLUMNS;
/// The last one is left out: those 16 columns stay black.
constexpr s32 STRIPS_SHOWN = STRIPS - 1;

struct PictureWork {
    s32 frames;
    u16 strips[STRIPS][STRIP_COLUMNS * ENDING_PICTURE_HEIGHT];
};

void _endingUploadPictureStrip(const EndingPictureDecode& request, const PictureWork& work, s32 strip) {
    const RECT place = {static_cast<s16>(request.vramX + strip * STRIP_COLUMNS),
                        static_cast<s16>(request.vramY), STRIP_COLUMNS, static_cast<s16>(request.height)};
    LoadImage(&place, work.strips[strip]);
}

bool _decode(const EndingPictureDecode& request, PictureWork& work) {
    if (request.resourceIndex >= FS_RESOURCE_SLOTS || !gFsResourceSlots[request.resourceIndex].data) {
        return false;
    }
    const u32 bytes = static_cast<u32>(cyCapGetResourceSize(request.resourceIndex));
    return mdecDecodePicture(gFsResourceSlots[request.resourceIndex].data, bytes, request.width,
                             request.height, MDEC_IMAGE_MODE_RGB16_MASK_BIT, work.strips);
}

/// Answers whether the picture is in video memory. The roll is timed for a decoder that takes a frame for
/// each strip, and one more to upload it.
void endingDecodePictureTask(Task* task) {
    const EndingPictureDecode& request = *static_cast<EndingPictureDecode*>(task->spawnArg2.pointer);
    if (!task->work) {
        task->work = memCalloc(sizeof(PictureWork), false);
        if (!task->work || !_decode(request, *static_cast<PictureWork*>(task->work))) {
            taskRequestKill(task, false);
            return;
        }
    }
    PictureWork& work = *static_cast<PictureWork*>(task->work);
    const s32 strip = work.frames++ - STRIPS;
    if (strip == STRIPS_SHOWN) {
        taskRequestKill(task, true);
    } else if (strip >= 0) {
        _endingUploadPictureStrip(request, work, strip);
    }
}
TaskDesc _gEndingPictureDecoderTaskDescriptor[] = {taskRow(TASK_PRIORITY_PROP, endingDecodePictureTask)};

/// Into the page that isn't shown. One request at a time.
EndingPictureDecode _gRequest;

bool _begin(Task* task) {
    if (_gEndingCreditsPicturePhase != ENDING_PICTURE_IDLE) {
        return false;
    }
    _gRequest = {.resourceIndex = static_cast<u16>(task->spawnArg1.value),
                 .vramX = ENDING_PICTURE_VRAM_X,
                 .vramY = static_cast<u16>((_gEndingCreditsPicturePageIndex ^ 1) * PICTURE_PAGE_LINES),
                 .width = ENDING_PICTURE_WIDTH,
                 .height = ENDING_PICTURE_HEIGHT};
    Task* const decoder = taskSpawnFromTable(_gEndingPictureDecoderTaskDescriptor, 0, 0, &_gRequest);
    if (!decoder) {
        return false;
    }
    taskSetParentReference(task, decoder);
    _gEndingCreditsPicturePhase = ENDING_PICTURE_DECODING;
    return true;
}

void _crossFade() {
    _gEndingCreditsCrossFadeFrames = ENDING_PICTURE_CROSS_FADE_FRAMES;
    _gEndingCreditsPicturePageIndex ^= 1;
    _gEndingCreditsPicturePhase = ENDING_PICTURE_CROSS_FADING;
}

} // namespace

/// Its argument is the picture's resource slot.
void _endingStartCreditsPictureTask(Task* task) {
    if (task->state == 0) {
        task->state = 1;
        if (!_begin(task)) {
            taskKill(task);
        }
        return;
    }
    s32 isThere = false;
    if (task->parent && !taskPollKill(task->parent, &isThere)) {
        return;
    }
    if (isThere) {
        _crossFade();
    } else {
        _gEndingCreditsPicturePhase = ENDING_PICTURE_IDLE;
    }
    taskKill(task);
}
