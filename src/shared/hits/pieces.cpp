// Throws pieces of a body.
#include "shared/hits/pieces.h"

#include "gameplay/effects/effect.h"
#include "main/models/model_textures.h"
#include "main/tasks/task.h"

namespace {

// Spawns an effect for each piece whose frame has come, at its joint of the body. The shorter
// throwPieces() passes on the body's own texture offsets to the longer one, which does the work.
constexpr s32 PIECE_SIZE = 0x200;

} // namespace

void throwPieces(const Task* body, std::span<const BodyPiece> pieces, s32 effect, s32 frame) {
    const TmdObject& model = *body->extra.tmd;
    throwPieces(body, pieces, effect, frame, {model.texturePageOffset, model.clutRowOffset});
}

void throwPieces(const Task* body, std::span<const BodyPiece> pieces, s32 effect, s32 frame,
                 const PieceTextures& textures) {
    TaskDesc& row = gTaskDescBanks[effect >> EFFECT_SPAWN_BANK_SHIFT & EFFECT_SPAWN_BANK_MASK]
                                  [effect & EFFECT_SPAWN_TYPE_MASK];
    for (const BodyPiece& piece : pieces) {
        if (piece.frame != frame) {
            continue;
        }
        // The table row is shared by all spawns of this effect, so the model must be set right
        // before each one. The row keeps the last model afterwards.
        row.data.model = piece.model;
        if (const EffectWork* const thrown =
                effectSpawn(effect, &body->extra.tmd->coords[piece.joint], PIECE_SIZE, &piece.at)) {
            tmdSetTextureOffsets(thrown->task->extra.tmd, textures.page, textures.clut);
        }
    }
}
