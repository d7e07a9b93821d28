// A creature that bursts: pieces of it fly off, each at its frame.
//
//     constexpr BodyPiece _gChaserPieces[] = {{.frame = 2, .model = &_gChaserBurstTorso, .joint = 1}};
//     throwPieces(task, _gChaserPieces, EFFECT_BURST_BODY_PART_BANK10, frame);
#pragma once

#include "main/models/tmd_types.h"
#include "vantic/gte_types.h"
#include "vantic/types.h"

#include <span>

struct Task;

struct BodyPiece {
    s16 frame;
    TmdSource* model; // of one part
    u8 joint;         // of the body
    SVECTOR at;       // in its frame
};

/// Where textures lie that aren't the body's own.
struct PieceTextures {
    s8 page, clut;
};
/// Throws the pieces of this frame. `effect` is one of the pieces of a body in effect_ids.h; `pieces` must
/// outlive them.
void throwPieces(const Task* body, std::span<const BodyPiece> pieces, s32 effect, s32 frame);
void throwPieces(const Task* body, std::span<const BodyPiece> pieces, s32 effect, s32 frame,
                 const PieceTextures& textures);
