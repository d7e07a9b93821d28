// Unit vectors and outer products. Components of a VECTOR count with their low 16 bits.
#include "vantic/gte.h"
#include "vantic/libgte.h"

#include <array>
#include <bit>

namespace {

// 32768 divided by the square root of 64 to 255, rounded down.
constexpr std::array<s16, 192> s_rsqrt_table = [] {
    std::array<s16, 192> table{};
    // The roots only fall as i grows, so one root walks down through all the entries, from 4096
    // for 64 to 2052 for 255.
    s32 root = 4096;
    for (s32 i = 0; i < 192; ++i) {
        while (root * root > (1 << 30) / (i + 64)) {
            --root;
        }
        table[i] = s16(root);
    }
    return table;
}();

libgte::Triple _low16(const VECTOR* v) {
    return {s16(v->vx), s16(v->vy), s16(v->vz)};
}

// Brings v to length 4096, within one part in 128, and gives its squared length.
s32 _normalise(libgte::Triple& v) {
    // Unsigned, since the longest vectors need bit 31.
    const u32 squared = u32(v.x * v.x) + u32(v.y * v.y) + u32(v.z * v.z);
    // A zero vector stays as it is and gives 0. It has no leading bit, and its index would lie
    // below the table.
    if (squared != 0) {
        // An even count lets the root be undone by a whole shift. 10000 has 18 zeros, so mantissa
        // 156, factor 2623 and shift 6, and a component of 100 becomes 262300 >> 6 = 4098.
        const s32 zeros = std::countl_zero(squared) & ~1;
        const u32 mantissa = zeros >= 24 ? squared << (zeros - 24) : squared >> (24 - zeros);
        const s32 factor = s_rsqrt_table[mantissa - 64];
        const s32 shift = (30 - zeros) / 2;
        v = {v.x * factor >> shift, v.y * factor >> shift, v.z * factor >> shift};
    }
    // Negative as an s32 once the squared length reaches 2^31.
    return s32(squared);
}

VECTOR* _outerProduct(const VECTOR* a, const VECTOR* b, VECTOR* out, u32 shift) {
    const auto [ax, ay, az] = _low16(a);
    const auto [bx, by, bz] = _low16(b);
    // Even with components of -32768 each difference fits 32 bits.
    const libgte::Triple product = {(ay * bz - az * by) >> shift, (az * bx - ax * bz) >> shift,
                                    (ax * by - ay * bx) >> shift};
    u32 flag = 0;
    libgte::storeMacIr(product, libgte::clampIr(product, libgte::FRACTION.lower, flag));
    libgte::finish(flag);
    // out takes the MACs, which keep what the clamped IRs lose. It is written last, so it may be a
    // or b.
    Vantic_GteStlvnl(out);
    return out;
}

} // namespace

s32 VectorNormal(const VECTOR* v, VECTOR* out) {
    libgte::Triple unit = _low16(v);
    const s32 squared = _normalise(unit);
    // The components were copied first, so out may be v.
    out->vx = unit.x;
    out->vy = unit.y;
    out->vz = unit.z;
    return squared;
}

s32 VectorNormalS(const VECTOR* v, SVECTOR* out) {
    libgte::Triple unit = _low16(v);
    const s32 squared = _normalise(unit);
    out->vx = s16(unit.x);
    out->vy = s16(unit.y);
    out->vz = s16(unit.z);
    return squared;
}

s32 VectorNormalSS(const SVECTOR* v, SVECTOR* out) {
    const VECTOR wide = {v->vx, v->vy, v->vz, 0};
    return VectorNormalS(&wide, out);
}

VECTOR* OuterProduct0(const VECTOR* a, const VECTOR* b, VECTOR* out) {
    return _outerProduct(a, b, out, 0);
}

VECTOR* OuterProduct12(const VECTOR* a, const VECTOR* b, VECTOR* out) {
    return _outerProduct(a, b, out, 12);
}
