// Pictures that replace parts of a model's textures while playing.
#include "gameplay/animation/texture_upload.h"

#include "gameplay/areas/disc_list.h"
#include "main/models/tmd.h"
#include "main/tasks/task_types.h"
#include "vantic/libgpu.h"

void gpuUploadImages(const GpuImageUpload* uploads) {
    for (const GpuImageUpload& upload : discList(uploads)) {
        if (upload.pixels) {
            LoadImage(&upload.destination, upload.pixels);
        }
    }
}

s32 actorRenderUploadTexture(Task* actor, GpuImageUpload* uploads, const RECT* textureRect) {
    // Where the textures of characters begin; two of their texels share a halfword of video memory.
    constexpr s32 CHARACTER_X = 384, CHARACTER_Y = 256, PAGE_WIDTH = 64;
    if (!uploads) {
        return 1;
    }
    const s32 page = actor->bodyKind == TASK_BODY_MODEL ? actor->extra.tmd->texturePageOffset : 0;
    uploads->destination = {static_cast<s16>((textureRect->x + 1) / 2 + PAGE_WIDTH * page + CHARACTER_X),
                            static_cast<s16>(textureRect->y + CHARACTER_Y), textureRect->w, textureRect->h};
    gpuUploadImages(uploads);
    return 0;
}
