// Moves between memory and the geometry unit's registers. They compute nothing and raise no status bit.
//
// Screen points and colours are 32-bit words wherever they lie: in a word of the caller's, or from `x0` or
// `r0` on in a primitive. A point stored here carries no precise vertex; Vantic_GteStoreSxyTo() does that.
#pragma once

#include "vantic/gte_registers.h"
#include "vantic/libgpu_prims.h"

#include <cstring>

// Vectors.
inline void Vantic_GteLdv0(const SVECTOR* v) {
    gte.v[0] = *v;
}
inline void Vantic_GteLdv3(const SVECTOR* a, const SVECTOR* b, const SVECTOR* c) {
    gte.v[0] = *a;
    gte.v[1] = *b;
    gte.v[2] = *c;
}
inline void Vantic_GteLdv01c(const SVECTOR* v) {
    gte.v[0] = v[0];
    gte.v[1] = v[1];
}
inline void Vantic_GteLdv3c(const SVECTOR* v) {
    Vantic_GteLdv3(v, v + 1, v + 2);
}
inline void Vantic_GteLdlv0(const VECTOR* v) {
    gte.v[0] = {s16(v->vx), s16(v->vy), s16(v->vz), 0};
}
inline void Vantic_GteStlvl(VECTOR* v) {
    v->vx = gte.ir[1];
    v->vy = gte.ir[2];
    v->vz = gte.ir[3];
}
inline void Vantic_GteStlvnl(VECTOR* v) {
    v->vx = gte.mac[1];
    v->vy = gte.mac[2];
    v->vz = gte.mac[3];
}

// One column of a matrix: `column` is the address of m[0][i], and the other two elements follow three apart.
inline void Vantic_GteLdClmv(const s16* column) {
    gte.ir[1] = column[0];
    gte.ir[2] = column[3];
    gte.ir[3] = column[6];
}
inline void Vantic_GteStClmv(s16* column) {
    column[0] = gte.ir[1];
    column[3] = gte.ir[2];
    column[6] = gte.ir[3];
}

// The translation, the interpolation factor and the operands of the outer product.
inline void Vantic_GteLdTx(s32 x) {
    gte.m.t[0] = x;
}
inline void Vantic_GteLdTy(s32 y) {
    gte.m.t[1] = y;
}
inline void Vantic_GteLdTz(s32 z) {
    gte.m.t[2] = z;
}
inline void Vantic_GteLdTr(s32 x, s32 y, s32 z) {
    Vantic_GteLdTx(x);
    Vantic_GteLdTy(y);
    Vantic_GteLdTz(z);
}
inline void Vantic_GteLdDp(s32 p) {
    gte.ir[0] = s16(p);
}
/// The product takes its first operand from the rotation's diagonal; each word also fills the element behind
/// it.
inline void Vantic_GteLdopv1(const VECTOR* v) {
    gte.m.m[0][0] = s16(v->vx);
    gte.m.m[0][1] = s16(v->vx >> 16);
    gte.m.m[1][1] = s16(v->vy);
    gte.m.m[1][2] = s16(v->vy >> 16);
    gte.m.m[2][2] = s16(v->vz);
}
inline void Vantic_GteLdopv2(const VECTOR* v) {
    gte.ir[1] = s16(v->vx);
    gte.ir[2] = s16(v->vy);
    gte.ir[3] = s16(v->vz);
}

// Colours.
inline void Vantic_GteLdRgb(const void* colour) {
    std::memcpy(&gte.rgbc, colour, 4);
}
inline void Vantic_GteLdRgb3(const void* a, const void* b, const void* c) {
    std::memcpy(&gte.rgb[0], a, 4);
    std::memcpy(&gte.rgb[1], b, 4);
    std::memcpy(&gte.rgb[2], c, 4);
    gte.rgbc = gte.rgb[2];
}
inline void Vantic_GteLdRgb3c(const void* colours) {
    std::memcpy(gte.rgb, colours, 12);
    gte.rgbc = gte.rgb[2];
}
inline void Vantic_GteStRgb(void* colour) {
    std::memcpy(colour, &gte.rgb[2], 4);
}
inline void Vantic_GteStRgb3(void* a, void* b, void* c) {
    std::memcpy(a, &gte.rgb[0], 4);
    std::memcpy(b, &gte.rgb[1], 4);
    std::memcpy(c, &gte.rgb[2], 4);
}
// The first three colours of a primitive, its code byte included.
inline void Vantic_GteStRgb3G3(POLY_G3* p) {
    Vantic_GteStRgb3(&p->r0, &p->r1, &p->r2);
}
inline void Vantic_GteStRgb3Gt3(POLY_GT3* p) {
    Vantic_GteStRgb3(&p->r0, &p->r1, &p->r2);
}
inline void Vantic_GteStRgb3G4(POLY_G4* p) {
    Vantic_GteStRgb3(&p->r0, &p->r1, &p->r2);
}
inline void Vantic_GteStRgb3Gt4(POLY_GT4* p) {
    Vantic_GteStRgb3(&p->r0, &p->r1, &p->r2);
}

// Screen points.
inline void Vantic_GteStsxy(void* point) {
    std::memcpy(point, &gte.sxyp, 4);
}
inline void Vantic_GteStsxy3(void* a, void* b, void* c) {
    std::memcpy(a, &gte.sxy[0], 4);
    std::memcpy(b, &gte.sxy[1], 4);
    std::memcpy(c, &gte.sxy[2], 4);
}
inline void Vantic_GteStsxy01c(void* points) {
    std::memcpy(points, gte.sxy, 8);
}
inline void Vantic_GteStsxy3G3(POLY_G3* p) {
    Vantic_GteStsxy3(&p->x0, &p->x1, &p->x2);
}
inline void Vantic_GteStsxy3Gt3(POLY_GT3* p) {
    Vantic_GteStsxy3(&p->x0, &p->x1, &p->x2);
}

// Depths, the normal clip's result and the status word.
inline void Vantic_GteLdSz3(s32 a, s32 b, s32 c) {
    gte.sz[1] = u16(a);
    gte.sz[2] = u16(b);
    gte.sz[3] = u16(c);
}
inline void Vantic_GteLdSz4(s32 a, s32 b, s32 c, s32 d) {
    gte.sz[0] = u16(a);
    Vantic_GteLdSz3(b, c, d);
}
inline void Vantic_GteStsz(s32* z) {
    *z = gte.sz[3];
}
inline void Vantic_GteStsz3(s32* a, s32* b, s32* c) {
    *a = gte.sz[1];
    *b = gte.sz[2];
    *c = gte.sz[3];
}
inline void Vantic_GteStsz4(s32* a, s32* b, s32* c, s32* d) {
    *a = gte.sz[0];
    Vantic_GteStsz3(b, c, d);
}
inline void Vantic_GteStsz3c(s32* z) {
    Vantic_GteStsz3(z, z + 1, z + 2);
}
inline void Vantic_GteStsz4c(s32* z) {
    Vantic_GteStsz4(z, z + 1, z + 2, z + 3);
}
/// The newest depth as an index into an ordering table.
inline s32 Vantic_GteStszotz(s32* z) {
    return *z = gte.sz[3] >> 2;
}
inline void Vantic_GteStotz(s32* z) {
    *z = gte.otz;
}
inline void Vantic_GteStopz(s32* area) {
    *area = gte.mac[0];
}
/// Negative when the last command went out of its bounds.
inline s32 Vantic_GteReadflg() {
    return s32(gte.flag);
}
