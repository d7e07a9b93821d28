// The geometry library's calls that project, average, clip and light with the geometry unit.

#include "vantic/gte.h"
#include "vantic/libgte.h"
#include "vantic/pgxp.h"

#include <cstring>

namespace {

// Command words that keep whole results, without the shift by 12.
constexpr u32 WHOLE_DPCS = 0x10;
constexpr u32 WHOLE_NCDS = 0x13;
constexpr u32 WHOLE_NCCS = 0x1B;

/// Gives a stored point its precise vertex, if effects keep them.
void _keepPrecise(const void* sxy, u32 entry) {
    if (pgxp_active && pgxp_effect_mode) {
        // entry is the point's place in SXY, as these records move along with the unit's screen
        // points.
        PgxpStoreAddr(sxy, pgxp_fifo[entry]);
    }
}

void _storeTriangle(void* sxy0, void* sxy1, void* sxy2) {
    Vantic_GteStsxy3(sxy0, sxy1, sxy2);
    _keepPrecise(sxy0, 0);
    _keepPrecise(sxy1, 1);
    _keepPrecise(sxy2, 2);
}

/// Projects a triangle; its area is positive where its front is seen.
s32 _projectedArea(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, s32* flag) {
    Vantic_GteLdv3(v0, v1, v2);
    Vantic_GteRtpt();
    *flag = Vantic_GteReadflg();
    // This replaces FLAG, so the projection's flags had to be read first. MAC0 then holds twice
    // the area.
    Vantic_GteNclip();
    return gte.mac[0];
}

// The new point moves the others along and lands in the last entry, 2, so the triangle must be
// stored before this.
void _projectFourth(const SVECTOR* v, void* sxy) {
    Vantic_GteLdv0(v);
    Vantic_GteRtps();
    Vantic_GteStsxy(sxy);
    _keepPrecise(sxy, 2);
}

} // namespace

s32 SetGeomOffset(s32 ofx, s32 ofy) {
    // Both offsets wrap to 16 bits, 0x12345 to 0x2345, and the return value is the wrapped ofy.
    gte.ofx = s16(ofx);
    gte.ofy = s16(ofy);
    return gte.ofy;
}

void SetGeomScreen(s32 h) {
    gte.h = u16(h);
}

void SetLightMatrix(const MATRIX* m) {
    // Copies the nine entries alone, since l1.t holds the background colour and must survive.
    std::memcpy(gte.l1.m, m->m, sizeof(m->m));
}
void SetColorMatrix(const MATRIX* m) {
    std::memcpy(gte.l2.m, m->m, sizeof(m->m));
}

void SetBackColor(s32 r, s32 g, s32 b) {
    // Colours are kept 16 times as large, 255 as 4080, since the unit divides by 16 when it makes
    // bytes.
    gte.l1.t[0] = r * 16;
    gte.l1.t[1] = g * 16;
    gte.l1.t[2] = b * 16;
}

void SetFarColor(s32 r, s32 g, s32 b) {
    gte.l2.t[0] = r * 16;
    gte.l2.t[1] = g * 16;
    gte.l2.t[2] = b * 16;
}

void SetFogNear(s32, s32) {}

s32 RotTrans(const SVECTOR* v, VECTOR* out, s32* flag) {
    Vantic_GteLdv0(v);
    *flag = Vantic_GteRt();
    Vantic_GteStlvnl(out);
    return *flag;
}

VECTOR* ApplyMatrix(const MATRIX* m, const SVECTOR* v, VECTOR* out) {
    // Worked out without the unit, so its registers keep their values. Three products of 32767
    // squared exceed an s32, hence the 64-bit sum; the shift rounds down, and m's translation is
    // ignored.
    const auto row = [v](const s16(&r)[3]) {
        return s32((s64(r[0]) * v->vx + s64(r[1]) * v->vy + s64(r[2]) * v->vz) >> 12);
    };
    out->vx = row(m->m[0]);
    out->vy = row(m->m[1]);
    out->vz = row(m->m[2]);
    return out;
}

VECTOR* ApplyRotMatrix(const SVECTOR* v, VECTOR* out) {
    return ApplyMatrix(&gte.m, v, out);
}

// Returns a quarter of the depth, 1000 as 250. The point gets no precise vertex here.
s32 RotTransPers(const SVECTOR* v, void* sxy, s32* p, s32* flag) {
    Vantic_GteLdv0(v);
    *p = Vantic_GteRtps();
    *flag = Vantic_GteReadflg();
    Vantic_GteStsxy(sxy);
    return gte.sz[3] >> 2;
}

// p and the returned depth belong to v2, the last vertex, while flag covers all three.
s32 RotTransPers3(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, void* sxy0, void* sxy1, void* sxy2,
                  s32* p, s32* flag) {
    Vantic_GteLdv3(v0, v1, v2);
    *p = Vantic_GteRtpt();
    *flag = Vantic_GteReadflg();
    _storeTriangle(sxy0, sxy1, sxy2);
    return gte.sz[3] >> 2;
}

s32 RotTransPers4(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, const SVECTOR* v3, void* sxy0,
                  void* sxy1, void* sxy2, void* sxy3, s32* p, s32* flag) {
    RotTransPers3(v0, v1, v2, sxy0, sxy1, sxy2, p, flag);
    // The triangle is already stored, so its points may move. p is then replaced by the fourth
    // point's value, while the flags are added to the earlier ones.
    _projectFourth(v3, sxy3);
    *p = gte.ir[0];
    *flag |= Vantic_GteReadflg();
    return gte.sz[3] >> 2;
}

s32 RotAverage3(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, void* sxy0, void* sxy1, void* sxy2,
                s32* p, s32* flag) {
    RotTransPers3(v0, v1, v2, sxy0, sxy1, sxy2, p, flag);
    return Vantic_GteAvsz3();
}

s32 RotAverage4(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, const SVECTOR* v3, void* sxy0,
                void* sxy1, void* sxy2, void* sxy3, s32* p, s32* flag) {
    RotTransPers4(v0, v1, v2, v3, sxy0, sxy1, sxy2, sxy3, p, flag);
    // The fourth projection moved the depths along, so all four are in place for the average.
    return Vantic_GteAvsz4();
}

s32 RotAverageNclip3(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, void* sxy0, void* sxy1,
                     void* sxy2, s32* p, s32* otz, s32* flag) {
    const s32 area = _projectedArea(v0, v1, v2, flag);
    // An area of 0 counts as turned away, and flag is then the only output written.
    if (area > 0) {
        _storeTriangle(sxy0, sxy1, sxy2);
        *p = gte.ir[0];
        *otz = Vantic_GteAvsz3();
    }
    return area;
}

s32 RotAverageNclip4(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, const SVECTOR* v3, void* sxy0,
                     void* sxy1, void* sxy2, void* sxy3, s32* p, s32* otz, s32* flag) {
    const s32 area = _projectedArea(v0, v1, v2, flag);
    // The fourth vertex is projected for a visible face alone; otherwise flag covers just the
    // first three.
    if (area > 0) {
        _storeTriangle(sxy0, sxy1, sxy2);
        _projectFourth(v3, sxy3);
        *p = gte.ir[0];
        *flag |= Vantic_GteReadflg();
        *otz = Vantic_GteAvsz4();
    }
    return area;
}

s32 NormalClip(s32 sxy0, s32 sxy1, s32 sxy2) {
    // Each argument packs y above x. The result is twice the area: 400 for a right angle with
    // sides of 20.
    Vantic_GteDataWrite(12, u32(sxy0));
    Vantic_GteDataWrite(13, u32(sxy1));
    Vantic_GteDataWrite(14, u32(sxy2));
    Vantic_GteNclip();
    return gte.mac[0];
}

// Unlike OTZ, what these two give is not limited to 16 bits.
s32 AverageZ3(s32 z0, s32 z1, s32 z2) {
    Vantic_GteLdSz3(z0, z1, z2);
    Vantic_GteAvsz3();
    return gte.mac[0] >> 12;
}

s32 AverageZ4(s32 z0, s32 z1, s32 z2, s32 z3) {
    Vantic_GteLdSz4(z0, z1, z2, z3);
    Vantic_GteAvsz4();
    // With zsf4 at -4096 and depths that sum to 10, this gives -10 where OTZ stops at 0.
    return gte.mac[0] >> 12;
}

void NormalColorCol(const SVECTOR* n, const CVECTOR* c, CVECTOR* out) {
    Vantic_GteLdv0(n);
    Vantic_GteLdRgb(c);
    Vantic_GteCommand(WHOLE_NCCS);
    Vantic_GteStRgb(out);
}

void NormalColorDpq(const SVECTOR* n, const CVECTOR* c, s32 p, CVECTOR* out) {
    Vantic_GteLdv0(n);
    Vantic_GteLdRgb(c);
    // p weighs the step towards the far colour, so it must be loaded before the command runs.
    Vantic_GteLdDp(p);
    Vantic_GteCommand(WHOLE_NCDS);
    Vantic_GteStRgb(out);
}

CVECTOR* DpqColor(const CVECTOR* c, s32 p, CVECTOR* out) {
    Vantic_GteLdRgb(c);
    Vantic_GteLdDp(p);
    Vantic_GteCommand(WHOLE_DPCS);
    Vantic_GteStRgb(out);
    return out;
}
