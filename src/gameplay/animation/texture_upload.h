// Pictures that replace parts of a model's textures while playing.
#pragma once

#include "vantic/types.h"

struct Task;

struct GpuImageUpload {
    u16 operation; // anything but 0 ends a list
    u16 unknown_2;
    RECT destination;
    void* pixels;
};
constexpr bool isListEnd(const GpuImageUpload& row) {
    return row.operation != 0;
}

void gpuUploadImages(const GpuImageUpload* uploads);
/// Puts the first picture at a place of the actor's own textures, in their texels. 1 without a list, else 0.
s32 actorRenderUploadTexture(Task* actor, GpuImageUpload* uploads, const RECT* textureRect);
