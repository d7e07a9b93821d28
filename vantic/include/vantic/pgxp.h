// Precise vertices: a floating-point copy of each projected point, kept by the address of the screen word
// that carries it. Model and effect code stores screen words with Vantic_GteStoreSxyTo() and copies them with
// Vantic_GteCopyPgxpSxy(); a plain store draws the same picture at whole pixels.
#pragma once

#include "vantic/types.h"

struct PgxpVertex {
    u32 word;       // the whole-pixel point: y in the high half, x in the low half
    u32 generation; // the frame that it belongs to; 0 for none
    u32 mode;       // 0 a model's, 1 an effect's
    float x, y;     // pixels, with the screen offset
    float z;        // view depth, at least 1
};

/// Test it before any of the calls below in a hot loop: they do nothing while it is 0.
extern u8 pgxp_active;
/// While it is set, new vertices count as an effect's, and the library's projecting functions note those of
/// the words that they write.
extern u8 pgxp_effect_mode;
/// Mirrors the unit's last three screen points.
extern PgxpVertex pgxp_fifo[3];

/// Repeats the unit's projection of (vx, vy, vz) in floating point; (x, y) is its whole-pixel result.
void PgxpRecordVertex(PgxpVertex* out, u32 sf, u32 lm, s32 vx, s32 vy, s32 vz, s32 x, s32 y);
void PgxpStoreAddr(const void* address, const PgxpVertex& vertex);

s32 Vantic_PgxpSetActive(s32 on);
void Vantic_PgxpSetCulling(s32 on);
void Vantic_PgxpSetEffectEnabled(s32 on);
s32 Vantic_GteSetPgxpEffectMode(s32 on);
void Vantic_PgxpNextFrame();
void Vantic_GteSetPgxpMatrix(const double rotation[9], const double translation[3]);
void Vantic_GteClearPgxpMatrix();

/// Stores screen word 12, 13 or 14 of the unit (the last three projected points).
void Vantic_GteStoreSxyTo(u32 reg, void* destination);
void Vantic_GteCopyPgxpSxy(const void* source, void* destination, u32 word);
void Vantic_GteCopyQueuedPgxpSxy(const void* source, void* destination, u32 word);
void Vantic_GteStorePgxpVertex(void* destination, u32 word, float x, float y, float z);
void Vantic_GteProjectFloatVertex(double x, double y, double z, void* destination, u32 word);
s32 Vantic_GteGetLastPgxpVertex(float* x, float* y, float* z);
/// 0 not known, 1 a model's vertex, 2 an effect's.
s32 Vantic_PgxpLookupVertex(const void* address, u32 word, float* x, float* y, float* z);
s32 Vantic_GtePgxpNclip3(const void* a0, u32 w0, const void* a1, u32 w1, const void* a2, u32 w2, s32 result);
s32 Vantic_GtePgxpNclip4(const void* a0, u32 w0, const void* a1, u32 w1, const void* a2, u32 w2,
                         const void* a3, u32 w3, s32 result);
