// Where a model's textures lie in video memory, and palettes between two others.
#include "main/models/model_textures.h"
#include "main/models/angles.h"

namespace {

constexpr s32 CLUT_COLORS = 16;
constexpr u16 BLENDS = 0x8000;

} // namespace

void tmdSetTextureOffsets(TmdObject* model, s32 texturePageOffset, s32 clutRowOffset) {
    // Offsets are kept in 8 bits with a sign, so they must lie between -128 and 127.
    model->texturePageOffset = static_cast<s8>(texturePageOffset);
    model->clutRowOffset = static_cast<s8>(clutRowOffset);
    if (model->buffer) {
        // One call builds one half of the buffer, hence two.
        tmdBuildBufferHalf(model);
        tmdBuildBufferHalf(model);
    }
}

void gpuBlendRgb555ClutRow(const u16* first, const u16* second, s32 firstWeight, u16* destination) {
    for (s32 i = 0; i < CLUT_COLORS; i++) {
        s32 color = (first[i] | second[i]) & BLENDS;
        for (s32 shift = 0; shift < 15; shift += 5) {
            const s32 a = first[i] >> shift & 31, b = second[i] >> shift & 31;
            // Weights must stay within 0 to 4096, or a channel would spill into its neighbours.
            // The division drops fractions: 20 and 4 at weight 1024 give 8.
            color |= (a * firstWeight + b * (ONE - firstWeight)) / ONE << shift;
        }
        destination[i] = static_cast<u16>(color);
    }
}
