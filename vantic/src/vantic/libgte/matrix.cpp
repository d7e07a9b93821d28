// Rotation matrices: the one that the unit holds, with its stack, and those built from angles or from each
// other. The order of the shifts is the console's, so that results agree to the last bit.
#include "tables.h"
#include "vantic/gte.h"
#include "vantic/libgte.h"
#include "vantic/log.h"

#include <cstring>

namespace {

constexpr const char* LOG_SOURCE = "vantic\\src\\vantic\\libgte";

constexpr s32 MATRIX_STACK_ENTRIES = 20;
// The depth counts the entries in use, so it is also the index of the next free one. An entry is
// the whole of gte.m, translation included.
MATRIX s_matrixStack[MATRIX_STACK_ENTRIES];
s32 s_matrixStackDepth;

// Multiplies two numbers in which 4096 stands for 1. The shift rounds down, so the place of a
// minus sign matters: _times(-1, 1) is -1, while -_times(1, 1) is 0. The callers' signs must stay
// where they are.
constexpr s32 _times(s32 a, s32 b) {
    return (a * b) >> 12;
}

MATRIX* _storeRotation(const s32 (&rows)[3][3], MATRIX* m) {
    for (s32 i = 0; i < 3; ++i) {
        for (s32 j = 0; j < 3; ++j) {
            m->m[i][j] = s16(rows[i][j]);
        }
    }
    return m;
}

// Turns row a towards row b.
MATRIX* _turnRows(MATRIX* m, s32 a, s32 b, s32 angle) {
    const auto [sine, cosine] = sineCosine(angle);
    for (s32 j = 0; j < 3; ++j) {
        // Both elements are read before either is written, since each result needs both.
        const s32 first = m->m[a][j];
        const s32 second = m->m[b][j];
        // The two products are added before the one shift, whereas RotMatrix shifts each product
        // by itself. The last bits of the two ways can therefore differ.
        m->m[a][j] = s16((first * cosine - second * sine) >> 12);
        m->m[b][j] = s16((first * sine + second * cosine) >> 12);
    }
    return m;
}

// A vector turned by a matrix as the unit does it, which keeps the vector and the results.
libgte::Triple _turnVector(const MATRIX* m, SVECTOR v) {
    u32 flag = 0;
    const auto [mac, ir] =
        libgte::mat_vec(libgte::FRACTION, m->m, libgte::triple(v), libgte::NO_TRANSLATION, flag);
    libgte::storeMacIr(mac, ir);
    libgte::finish(flag);
    gte.v[0] = v;
    // The wide sums go back to the caller, which CompMatrix needs for its translation. The
    // elements of a product take the limited results instead.
    return mac;
}

// Column j of the product is m0 times column j of m1. The unit is left with the last column in V0
// and with that column's results and flag.
void _multiplyRotations(const MATRIX* m0, const MATRIX* m1, MATRIX* out) {
    MATRIX product;
    for (s32 j = 0; j < 3; ++j) {
        _turnVector(m0, {m1->m[0][j], m1->m[1][j], m1->m[2][j], 0});
        Vantic_GteStClmv(&product.m[0][j]);
    }
    // The product is gathered apart because out may be m0, which is read for all three columns.
    // Only the rotation is copied, so out keeps its translation.
    std::memcpy(out->m, product.m, sizeof(out->m));
}

// Makes each of the two rows, in this order, the outer product of the others.
s32 _orthonormalise(const MATRIX* m, MATRIX* out, s32 first, s32 second) {
    VECTOR rows[3];
    for (s32 i = 0; i < 3; ++i) {
        rows[i] = {m->m[i][0], m->m[i][1], m->m[i][2], 0};
    }
    // The second product already uses the row made by the first. With 2 and 0, row 2 becomes row 0
    // x row 1, then row 0 becomes row 1 x the new row 2, and row 1 keeps its direction.
    for (const s32 i : {first, second}) {
        OuterProduct12(&rows[(i + 1) % 3], &rows[(i + 2) % 3], &rows[i]);
    }
    for (s32 i = 0; i < 3; ++i) {
        // Lengths are set right only here, after both products. The rows are copies, so out may be
        // m.
        VectorNormal(&rows[i], &rows[i]);
        out->m[i][0] = s16(rows[i].vx);
        out->m[i][1] = s16(rows[i].vy);
        out->m[i][2] = s16(rows[i].vz);
    }
    return out->m[2][2];
}

} // namespace

// Replaces the rotation alone; the unit's translation stays until SetTransMatrix or
// SetTransVector.
void SetRotMatrix(const MATRIX* m) {
    std::memcpy(gte.m.m, m->m, sizeof(gte.m.m));
}

void SetTransMatrix(const MATRIX* m) {
    std::memcpy(gte.m.t, m->t, sizeof(gte.m.t));
}

void SetTransVector(const VECTOR* v) {
    TransMatrix(&gte.m, v);
}

// Copies the translation as well as the rotation.
MATRIX* ReadRotMatrix(MATRIX* out) {
    *out = gte.m;
    return out;
}

void PushMatrix() {
    if (s_matrixStackDepth == MATRIX_STACK_ENTRIES) {
        // A push that finds the stack full stores nothing, so a later pop yields the entry of an
        // earlier push.
        LOG(VANTIC_ERROR, "Can't push matrix,stack(max 20) is full!");
        return;
    }
    s_matrixStack[s_matrixStackDepth++] = gte.m;
}

void PopMatrix() {
    if (s_matrixStackDepth == 0) {
        LOG(VANTIC_ERROR, "Can't pop matrix,stack is empty!");
        return;
    }
    gte.m = s_matrixStack[--s_matrixStackDepth];
}

// Builds X * Y * Z: a vector is turned about Z first, then Y, then X. Like its two siblings it
// leaves the translation of m alone.
MATRIX* RotMatrix(const SVECTOR* r, MATRIX* m) {
    const auto [s0, c0] = sineCosine(r->vx);
    const auto [s1, c1] = sineCosine(r->vy);
    const auto [s2, c2] = sineCosine(r->vz);
    // The sign goes into the product before the shift, and t and u are rounded once here and again
    // where they are used. Folding them into the rows would change the last bits.
    const s32 t = _times(c2, -s1);
    const s32 u = _times(-s1, s2);
    return _storeRotation({{_times(c1, c2), _times(-c1, s2), s1},
                           {_times(c0, s2) - _times(t, s0), _times(c0, c2) + _times(u, s0), _times(-s0, c1)},
                           {_times(s0, s2) + _times(t, c0), _times(s0, c2) - _times(u, c0), _times(c0, c1)}},
                          m);
}

// Builds Y * X * Z, so the turn about Z comes first and the one about Y last.
MATRIX* RotMatrixYXZ(const SVECTOR* r, MATRIX* m) {
    const auto [s0, c0] = sineCosine(r->vx);
    const auto [s1, c1] = sineCosine(r->vy);
    const auto [s2, c2] = sineCosine(r->vz);
    const s32 t = _times(s0, s1);
    const s32 u = _times(s0, c1);
    return _storeRotation({{_times(c1, c2) + _times(s2, t), _times(c2, t) - _times(c1, s2), _times(s1, c0)},
                           {_times(c0, s2), _times(c0, c2), -s0},
                           {_times(s2, u) - _times(s1, c2), _times(s1, s2) + _times(c2, u), _times(c0, c1)}},
                          m);
}

// Builds Z * Y * X, so the turn about X comes first and the one about Z last.
MATRIX* RotMatrixZYX(const SVECTOR* r, MATRIX* m) {
    const auto [s0, c0] = sineCosine(r->vx);
    const auto [s1, c1] = sineCosine(r->vy);
    const auto [s2, c2] = sineCosine(r->vz);
    const s32 t = _times(s0, s1);
    const s32 u = _times(s1, c0);
    return _storeRotation({{_times(c1, c2), _times(c2, t) - _times(c0, s2), _times(c2, u) + _times(s0, s2)},
                           {_times(c1, s2), _times(s2, t) + _times(c0, c2), _times(s2, u) - _times(s0, c2)},
                           {-s1, _times(s0, c1), _times(c0, c1)}},
                          m);
}

// Multiplies the turn from the left onto what m holds, so it acts after the turns already there.
MATRIX* RotMatrixX(s32 angle, MATRIX* m) {
    return _turnRows(m, 1, 2, angle);
}

MATRIX* RotMatrixY(s32 angle, MATRIX* m) {
    // The pair is 2, 0 and not 0, 2: swapping the rows would turn the other way.
    return _turnRows(m, 2, 0, angle);
}

MATRIX* RotMatrixZ(s32 angle, MATRIX* m) {
    return _turnRows(m, 0, 1, angle);
}

MATRIX* TransMatrix(MATRIX* m, const VECTOR* v) {
    m->t[0] = v->vx;
    m->t[1] = v->vy;
    m->t[2] = v->vz;
    return m;
}

// Scales columns, which means that a vector is scaled before it is turned. The products need 64
// bits, and the result keeps its low 16 bits without a limit.
MATRIX* ScaleMatrix(MATRIX* m, const VECTOR* s) {
    for (auto& row : m->m) {
        row[0] = s16(s64{row[0]} * s->vx >> 12);
        row[1] = s16(s64{row[1]} * s->vy >> 12);
        row[2] = s16(s64{row[2]} * s->vz >> 12);
    }
    return m;
}

MATRIX* MulMatrix(MATRIX* m0, const MATRIX* m1) {
    _multiplyRotations(m0, m1, m0);
    return m0;
}

MATRIX* CompMatrix(const MATRIX* m0, const MATRIX* m1, MATRIX* out) {
    MATRIX product;
    _multiplyRotations(m0, m1, &product);
    // The unit takes 16-bit vectors, so only the low half of each word counts: 0x10005 is used as
    // 5.
    const SVECTOR u = {s16(m1->t[0]), s16(m1->t[1]), s16(m1->t[2]), 0};
    const libgte::Triple turned = _turnVector(m0, u);
    // Unsigned addition lets the sum wrap, where a signed overflow would be undefined.
    product.t[0] = s32(u32(m0->t[0]) + turned.x);
    product.t[1] = s32(u32(m0->t[1]) + turned.y);
    product.t[2] = s32(u32(m0->t[2]) + turned.z);
    *out = product;
    return out;
}

MATRIX* TransposeMatrix(const MATRIX* m, MATRIX* out) {
    const MATRIX copy = *m;
    for (s32 i = 0; i < 3; ++i) {
        for (s32 j = 0; j < 3; ++j) {
            out->m[i][j] = copy.m[j][i];
        }
    }
    return out;
}

s32 MatrixNormal_0(const MATRIX* m, MATRIX* out) {
    return _orthonormalise(m, out, 2, 0);
}

s32 MatrixNormal_1(const MATRIX* m, MATRIX* out) {
    return _orthonormalise(m, out, 0, 2);
}

s32 MatrixNormal_2(const MATRIX* m, MATRIX* out) {
    return _orthonormalise(m, out, 1, 0);
}
