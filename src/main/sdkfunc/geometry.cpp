// Geometry functions that the engine adds to the console's library. They leave the geometry unit alone.
#include "main/sdkfunc/unit_vector.h"
#include "vantic/libgte.h"

#include <cmath>
#include <cstring>

namespace {

// Holds a value at the ends of the s16 range, where a bare cast would wrap: 40000 becomes 32767,
// not -25536.
s16 _clampToShort(s32 value) {
    return value < -32768 ? -32768 : value > 32767 ? 32767 : static_cast<s16>(value);
}

SVECTOR _clampToShort(const VECTOR& v) {
    return {_clampToShort(v.vx), _clampToShort(v.vy), _clampToShort(v.vz), 0};
}

// Adds the three products in 64 bits and shifts once at the end, so large coordinates don't
// overflow and fractions are dropped only once. The shift rounds down, also below zero.
s32 _rowTimes(const s16* row, const VECTOR& v) {
    return static_cast<s32>((s64{row[0]} * v.vx + s64{row[1]} * v.vy + s64{row[2]} * v.vz) >> 12);
}

} // namespace

// For (3, 4, 0) the length is 5 and the scale 819.2, which gives 2458, 3277 and 0. A zero vector
// gets scale 0 instead of a division by zero.
void unitVector(double x, double y, double z, s16* components) {
    const double length = std::sqrt(x * x + y * y + z * z);
    const double scale = length == 0 ? 0 : 4096 / length;
    components[0] = static_cast<s16>(std::lround(x * scale));
    components[1] = static_cast<s16>(std::lround(y * scale));
    components[2] = static_cast<s16>(std::lround(z * scale));
}

// The row goes to unitVector() by value before anything is written, so m and out may be the same
// matrix. The translation of out is not touched.
s32 MatrixNormal(const MATRIX* m, MATRIX* out) {
    for (s32 i = 0; i < 3; i++) {
        unitVector(m->m[i][0], m->m[i][1], m->m[i][2], out->m[i]);
    }
    return out->m[2][2];
}

// The product is gathered in a local matrix because out may be a or b, whose elements are still
// needed for later rows. Only the rotation part is copied, so out keeps its translation.
MATRIX* MulMatrix0(const MATRIX* a, const MATRIX* b, MATRIX* out) {
    MATRIX product;
    for (s32 i = 0; i < 3; i++) {
        for (s32 j = 0; j < 3; j++) {
            const s64 sum =
                s64{a->m[i][0]} * b->m[0][j] + s64{a->m[i][1]} * b->m[1][j] + s64{a->m[i][2]} * b->m[2][j];
            product.m[i][j] = _clampToShort(static_cast<s32>(sum >> 12));
        }
    }
    memcpy(out->m, product.m, sizeof(out->m));
    return out;
}

// The rotation loaded in the geometry unit is the left factor, so m's own turn acts on a vector
// first.
MATRIX* MulRotMatrix(MATRIX* m) {
    MATRIX loaded;
    return MulMatrix0(ReadRotMatrix(&loaded), m, m);
}

// Builds the Y turn, then puts X and Z in front of it: a vector is turned about Y first and Z
// last.
MATRIX* RotMatrixZXY(const SVECTOR* r, MATRIX* m) {
    const SVECTOR y = {0, r->vy, 0, 0};
    return RotMatrixZ(r->vz, RotMatrixX(r->vx, RotMatrix(&y, m)));
}

MATRIX* RotMatrix_gte(const SVECTOR* r, MATRIX* m) {
    return RotMatrix(r, m);
}

// Factor i scales the whole of row i. Results are narrowed without clamping, so they have to fit
// an s16.
MATRIX* ScaleMatrixL(MATRIX* m, const VECTOR* s) {
    const s32 factors[3] = {s->vx, s->vy, s->vz};
    for (s32 i = 0; i < 3; i++) {
        for (s16& element : m->m[i]) {
            element = static_cast<s16>(s64{element} * factors[i] >> 12);
        }
    }
    return m;
}

// Works from a copy of v, since out may be the same vector and vx is overwritten before the other
// rows read it.
VECTOR* ApplyMatrixLV(const MATRIX* m, const VECTOR* v, VECTOR* out) {
    const VECTOR in = *v;
    out->vx = _rowTimes(m->m[0], in);
    out->vy = _rowTimes(m->m[1], in);
    out->vz = _rowTimes(m->m[2], in);
    return out;
}

// The transpose of a pure rotation is its inverse, so this undoes ApplyMatrixLV() for such a
// matrix.
VECTOR* ApplyTransposeMatrixLV(const MATRIX* m, const VECTOR* v, VECTOR* out) {
    MATRIX transposed;
    return ApplyMatrixLV(TransposeMatrix(m, &transposed), v, out);
}

SVECTOR* ApplyMatrixSV(const MATRIX* m, const SVECTOR* v, SVECTOR* out) {
    VECTOR turned = {v->vx, v->vy, v->vz, 0};
    *out = _clampToShort(*ApplyMatrixLV(m, &turned, &turned));
    return out;
}

// RotTrans() gets a place for its flag even if the caller passes null. The long result is clamped
// only afterwards.
s32 RotTransSV(const SVECTOR* v, SVECTOR* out, s32* flag) {
    VECTOR moved;
    s32 unused;
    const s32 result = RotTrans(v, &moved, flag ? flag : &unused);
    *out = _clampToShort(moved);
    return result;
}

// Weights are parts of 4096 and should add up to no more than that, as the sum is cut to a byte
// without clamping.
void LoadAverageCol(const u8* a, const u8* b, s32 wa, s32 wb, u8* out) {
    for (s32 i = 0; i < 3; i++) {
        out[i] = static_cast<u8>((a[i] * wa + b[i] * wb) >> 12);
    }
}

// Moves each vertex by weight / 4096 of its delta and leaves pad alone. The shift rounds down: at
// weight 2048 a delta of 1 adds 0, but -1 adds -1.
void gteMIMefunc(SVECTOR* vertices, const SVECTOR* deltas, s32 count, s32 weight) {
    for (s32 i = 0; i < count; i++) {
        vertices[i].vx += deltas[i].vx * weight >> 12;
        vertices[i].vy += deltas[i].vy * weight >> 12;
        vertices[i].vz += deltas[i].vz * weight >> 12;
    }
}
