// Hands out room in the transfer buffers, so that a frame's many small uploads share one.
#include "drawing.h"
#include "vantic/log.h"

#include <cstring>

namespace {

constexpr u32 SHARED_BYTES = 2 * sizeof gGpu.vertex_buf + sizeof gGpu.index_buf;
constexpr u32 ALIGNMENT = 16;

// The first free byte of vtx_transfer, kept at a multiple of ALIGNMENT.
u32 _gUsed;

} // namespace

// When data isn't null the buffer is mapped, and the caller has to unmap it before the copy, as
// UploadToTexture and UploadToBuffer do. A null data means that nothing is mapped.
Upload BeginUpload(u32 bytes, const char* function) {
    Upload upload = {gGpu.vtx_transfer, 0, nullptr};
    bool isFresh = true;
    if (bytes > SHARED_BYTES) {
        upload.buffer = gGpu.tex_upload_transfer;
    } else {
        // What was handed out before may still be waiting for the GPU: a full buffer is left to it.
        isFresh = _gUsed + bytes > SHARED_BYTES;
        upload.offset = isFresh ? 0 : _gUsed;
        // Rounds up to the next multiple of 16: 20 bytes at offset 32 leave (32 + 20 + 15) / 16 *
        // 16 = 64.
        _gUsed = (upload.offset + bytes + ALIGNMENT - 1) / ALIGNMENT * ALIGNMENT;
    }
    // The last argument lets SDL swap in other storage if the GPU still needs the old. Without it,
    // the new bytes go beside the earlier ones, which stay valid.
    auto* data = static_cast<u8*>(SDL_MapGPUTransferBuffer(gGpu.device, upload.buffer, isFresh));
    if (!data) {
        LOG_AS(function, VANTIC_ERROR, "SDL_MapGPUTransferBuffer: %s", SDL_GetError());
        return upload;
    }
    upload.data = data + upload.offset;
    return upload;
}

void UploadToTexture(const Upload& upload, SDL_GPUCommandBuffer* commands, SDL_GPUTexture* texture, s32 x,
                     s32 y, s32 w, s32 h) {
    SDL_UnmapGPUTransferBuffer(gGpu.device, upload.buffer);
    SDL_GPUTextureTransferInfo source = {};
    source.transfer_buffer = upload.buffer;
    source.offset = upload.offset;
    const SDL_GPUTextureRegion target = TextureRegion(BlitRegion(texture, x, y, w, h));
    SDL_GPUCopyPass* copy = SDL_BeginGPUCopyPass(commands);
    // No cycling here, since the rest of the texture has to keep its contents.
    SDL_UploadToGPUTexture(copy, &source, &target, false);
    SDL_EndGPUCopyPass(copy);
}

bool UploadToBuffer(SDL_GPUBuffer* buffer, const void* data, u32 bytes, const char* function) {
    // Asked for before the buffer is mapped, so that a failure leaves nothing mapped.
    SDL_GPUCommandBuffer* commands = AcquireCmd();
    if (!commands) {
        return false;
    }
    const Upload upload = BeginUpload(bytes, function);
    if (!upload.data) {
        return false;
    }
    std::memcpy(upload.data, data, bytes);
    SDL_UnmapGPUTransferBuffer(gGpu.device, upload.buffer);
    const SDL_GPUTransferBufferLocation source = {upload.buffer, upload.offset};
    const SDL_GPUBufferRegion target = {buffer, 0, bytes};
    SDL_GPUCopyPass* copy = SDL_BeginGPUCopyPass(commands);
    SDL_UploadToGPUBuffer(copy, &source, &target, false);
    SDL_EndGPUCopyPass(copy);
    return true;
}
