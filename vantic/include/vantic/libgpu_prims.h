// The records that are linked into ordering tables: a 16-byte header, then the console's own packet words.
#pragma once

#include "vantic/types.h"

/// Ends a list when it stands in `tag`.
constexpr u_long OT_END = 0xFFFFFF;

/// The header of every record; `len` counts the packet words behind it. Write it whole: the queue reads all 64 bits.
struct OT_TYPE {
    // Holds the next record's address as a full 64-bit integer, or OT_END on the last one. An
    // entry must hold one of the two before addPrim() uses it, because its value is copied into
    // the new record.
    u_long tag;
    u_long len;
};
using GsOT_TAG = OT_TYPE;
// Lists mix records of different types, so the link and length must sit at the same offsets in
// each of them.
static_assert(sizeof(OT_TYPE) == 16);

// A view of a record's header plus its first packet word, for reaching colour and code without
// knowing the exact type; `addr` lies where the others have `tag`.
struct P_TAG {
    u_long addr;
    u_long len;
    u8 r0, g0, b0, code;
};

// clang-format off
struct POLY_F3  { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0, x1, y1, x2, y2; };
struct POLY_F4  { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0, x1, y1, x2, y2, x3, y3; };
// The palette and texture page fill the upper halves of the first two texture-coordinate words.
// The packet is 7 words, 28 bytes, so the data ends at 44 and alignment to 8 rounds the record up
// to 48: don't derive `len` from sizeof.
struct POLY_FT3 { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; u8 u0, v0; u16 clut; s16 x1, y1; u8 u1, v1; u16 tpage;
                  s16 x2, y2; u8 u2, v2; u16 pad1; };
struct POLY_FT4 { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; u8 u0, v0; u16 clut; s16 x1, y1; u8 u1, v1; u16 tpage;
                  s16 x2, y2; u8 u2, v2; u16 pad1; s16 x3, y3; u8 u3, v3; u16 pad2; };
// `p1` and `p2` fill the byte that `code` takes in the first colour word, which keeps each later
// colour one whole word.
struct POLY_G3  { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; u8 r1, g1, b1, p1; s16 x1, y1; u8 r2, g2, b2, p2; s16 x2, y2; };
struct POLY_G4  { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; u8 r1, g1, b1, p1; s16 x1, y1; u8 r2, g2, b2, p2; s16 x2, y2;
                  u8 r3, g3, b3, p3; s16 x3, y3; };
struct POLY_GT3 { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; u8 u0, v0; u16 clut;
                  u8 r1, g1, b1, p1; s16 x1, y1; u8 u1, v1; u16 tpage;
                  u8 r2, g2, b2, p2; s16 x2, y2; u8 u2, v2; u16 pad2; };
struct POLY_GT4 { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; u8 u0, v0; u16 clut;
                  u8 r1, g1, b1, p1; s16 x1, y1; u8 u1, v1; u16 tpage;
                  u8 r2, g2, b2, p2; s16 x2, y2; u8 u2, v2; u16 pad2;
                  u8 r3, g3, b3, p3; s16 x3, y3; u8 u3, v3; u16 pad3; };
struct LINE_F2  { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0, x1, y1; };
struct LINE_G2  { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; u8 r1, g1, b1, p1; s16 x1, y1; };
struct LINE_F3  { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0, x1, y1, x2, y2; u_long pad; };
struct LINE_G3  { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; u8 r1, g1, b1, p1; s16 x1, y1; u8 r2, g2, b2, p2; s16 x2, y2; u_long pad; };
// The last point ends at byte 36; `gap` spells out the 4 bytes that bring `pad` to its 8-byte
// boundary at 40.
struct LINE_F4  { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0, x1, y1, x2, y2, x3, y3; u32 gap; u_long pad; };
struct LINE_G4  { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; u8 r1, g1, b1, p1; s16 x1, y1; u8 r2, g2, b2, p2; s16 x2, y2;
                  u8 r3, g3, b3, p3; s16 x3, y3; u_long pad; };
struct SPRT     { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; u8 u0, v0; u16 clut; s16 w, h; };
// Has no width or height fields, unlike SPRT; three packet words end at byte 28 and are rounded up
// to 32.
struct SPRT_8   { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; u8 u0, v0; u16 clut; };
struct SPRT_16  { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; u8 u0, v0; u16 clut; };
struct TILE     { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; s16 w, h; };
struct TILE_1   { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; };
struct TILE_8   { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; };
struct TILE_16  { u_long tag, len; u8 r0, g0, b0, code; s16 x0, y0; };

// Command records: one GP0 word in the low half of each entry, the upper half 0.
struct DR_ENV    { u_long tag, len; u_long code[15]; };
struct DR_MOVE   { u_long tag, len; u_long code[5]; };
struct DR_AREA   { u_long tag, len; u_long code[2]; };
struct DR_OFFSET { u_long tag, len; u_long code[2]; };
struct DR_MODE   { u_long tag, len; u_long code[2]; };
struct DR_TWIN   { u_long tag, len; u_long code[2]; };
struct DR_STP    { u_long tag, len; u_long code[2]; };
struct DR_PRIO   { u_long tag, len; u_long code[2]; };
struct DR_TPAGE  { u_long tag, len; u_long code[1]; };
struct DR_LOAD   { u_long tag, len; u_long code[17]; };
// clang-format on

static_assert(sizeof(POLY_F3) == 32 && sizeof(POLY_FT3) == 48 && sizeof(POLY_G3) == 40 && sizeof(POLY_GT3) == 56);
static_assert(sizeof(POLY_F4) == 40 && sizeof(POLY_FT4) == 56 && sizeof(POLY_G4) == 48 && sizeof(POLY_GT4) == 64);
static_assert(sizeof(LINE_F2) == 32 && sizeof(LINE_G2) == 32 && sizeof(LINE_F3) == 40 && sizeof(LINE_G3) == 48);
static_assert(sizeof(LINE_F4) == 48 && sizeof(LINE_G4) == 56);
static_assert(sizeof(SPRT) == 32 && sizeof(SPRT_8) == 32 && sizeof(SPRT_16) == 32);
static_assert(sizeof(TILE) == 32 && sizeof(TILE_1) == 24 && sizeof(TILE_8) == 24 && sizeof(TILE_16) == 24);
// Each entry takes 8 bytes although its command word has 4: DR_MOVE is 16 + 5 * 8 = 56, DR_ENV 16
// + 15 * 8 = 136.
static_assert(sizeof(DR_TPAGE) == 24 && sizeof(DR_AREA) == 32 && sizeof(DR_MOVE) == 56 && sizeof(DR_ENV) == 136);

/// Links a record into a list. Touches `tag` only.
template <typename Entry, typename Prim> inline void addPrim(Entry* ot, Prim* prim) {
    // The old link must be saved before the next line overwrites it, or the rest of the list is
    // lost.
    prim->tag = ot->tag;
    // The newest record comes first: adding A, then B gives entry, B, A, then the former list.
    // Only the address is kept, so the record must stay in place until the list has been read.
    // Adding the same record twice in a row would link it to itself and the list would never end.
    ot->tag = reinterpret_cast<u_long>(prim);
}
