// The geometry unit's commands as direct calls. Those that draw models are written out here, so that the
// compiler can put them into their callers; the others are in libgte/commands.cpp.
#pragma once

#include "vantic/gte_registers.h"

#include <bit>

extern u8 pgxp_active;

namespace libgte {

/// How a command word wants its results: the right shift, 0 or 12, and the lower bound of IR1 to IR3.
struct Form {
    u32 shift;
    s32 lower;
};
constexpr Form FRACTION{12, -32768};
constexpr Form FRACTION_POSITIVE{12, 0};

/// Components 1 to 3 of a register group.
struct Triple {
    s32 x, y, z;
};
constexpr Triple NO_TRANSLATION{0, 0, 0};

/// A result before and after it is limited to 16 bits.
struct MacIr {
    Triple mac, ir;
};

inline Triple triple(const SVECTOR& v) {
    return {v.vx, v.vy, v.vz};
}
inline Triple triple(const s32 (&t)[3]) {
    return {t[0], t[1], t[2]};
}

// Most modules include this file: a clamp of its own spares them <algorithm>.
constexpr s32 inside(s64 value, s32 lower, s32 upper) {
    return value < lower ? lower : value > upper ? upper : s32(value);
}

/// The reciprocals of 256 to 512, less 257: the first guess of the projection's division.
struct ReciprocalTable {
    u8 rows[257];
};
constexpr ReciprocalTable makeReciprocals() {
    ReciprocalTable table{};
    for (s32 i = 0; i < 257; i++) {
        table.rows[i] = u8(inside((0x40000 / (i + 0x100) + 1) / 2 - 0x101, 0, 255));
    }
    return table;
}
inline constexpr ReciprocalTable unr_table = makeReciprocals();

/// Most values lie inside, so that a branch is cheaper here than arithmetic without one.
inline s32 clampTo(s32 value, s32 lower, s32 upper, u32 bit, u32& flag) {
    if (value < lower || value > upper) [[unlikely]] {
        flag |= bit;
        return value < lower ? lower : upper;
    }
    return value;
}

/// Flags a sum that is too large for the 44 bits of its accumulator. `row` is 0 to 2.
inline void checkSum(s64 sum, u32 row, u32& flag) {
    if ((u64(sum) + (u64(1) << 43)) >> 44) [[unlikely]] {
        flag |= (sum < 0 ? GTE_FLAG_MAC1_NEGATIVE : GTE_FLAG_MAC1_POSITIVE) >> row;
    }
}

inline void checkMac0(s64 value, u32& flag) {
    if (value != s32(value)) [[unlikely]] {
        flag |= value < 0 ? GTE_FLAG_MAC0_NEGATIVE : GTE_FLAG_MAC0_POSITIVE;
    }
}

inline s64 rowSum(const s16 (&row)[3], Triple v, s32 translation, u32 index, u32& flag) {
    const s64 sum = s64(translation) * 4096 + s64(row[0]) * v.x + s64(row[1]) * v.y + s64(row[2]) * v.z;
    checkSum(sum, index, flag);
    return sum;
}

inline Triple clampIr(Triple mac, s32 lower, u32& flag) {
    return {clampTo(mac.x, lower, 32767, GTE_FLAG_IR1, flag),
            clampTo(mac.y, lower, 32767, GTE_FLAG_IR1 >> 1, flag),
            clampTo(mac.z, lower, 32767, GTE_FLAG_IR1 >> 2, flag)};
}

/// Matrix times vector, with the shift of `form`.
inline Triple multiply(Form form, const s16 (&m)[3][3], Triple v, Triple translation, u32& flag) {
    return {s32(rowSum(m[0], v, translation.x, 0, flag) >> form.shift),
            s32(rowSum(m[1], v, translation.y, 1, flag) >> form.shift),
            s32(rowSum(m[2], v, translation.z, 2, flag) >> form.shift)};
}

inline MacIr mat_vec(Form form, const s16 (&m)[3][3], Triple v, Triple translation, u32& flag) {
    const Triple mac = multiply(form, m, v, translation, flag);
    return {mac, clampIr(mac, form.lower, flag)};
}

inline void storeMacIr(Triple mac, Triple ir) {
    gte.mac[1] = mac.x;
    gte.mac[2] = mac.y;
    gte.mac[3] = mac.z;
    gte.ir[1] = s16(ir.x);
    gte.ir[2] = s16(ir.y);
    gte.ir[3] = s16(ir.z);
}

/// Every command ends with this.
inline s32 finish(u32 flag) {
    gte.flag = flag | (flag & GTE_FLAG_ERRORS ? GTE_FLAG_ERROR : 0);
    return s32(gte.flag);
}

/// h / z in 1.16 fixed point, from a table and two steps of approximation, as the console divides.
inline u32 divide(u32 h, u32 z, u32& flag) {
    if (h >= 2 * z) {
        flag |= GTE_FLAG_DIVIDE;
        return 0x1FFFF;
    }
    const u32 shift = u32(std::countl_zero(z)) - 16;
    const u32 d = z << shift;
    const u32 guess = unr_table.rows[(d - 0x7FC0) >> 7] + 0x101u;
    const u32 correction = (0x2000080 - d * guess) >> 8;
    const u32 reciprocal = (correction * guess + 0x80) >> 8;
    return u32(inside((s64(h << shift) * reciprocal + 0x8000) >> 16, 0, 0x1FFFF));
}

inline s16 screenCoordinate(u32 quotient, s32 ir, s32 offset, u32 bit, u32& flag) {
    const s32 value = s32((s64(quotient) * ir) >> 16) + offset;
    if (value != s16(value)) [[unlikely]] {
        flag |= value < 0 ? GTE_FLAG_MAC0_NEGATIVE : GTE_FLAG_MAC0_POSITIVE;
    }
    return s16(clampTo(value, -1024, 1023, bit, flag));
}

struct Projection {
    MacIr camera;
    u32 quotient;
    u16 z;
    DVECTOR sxy;
};

inline Projection project(Form form, const SVECTOR& vector, u32& flag) {
    const Triple v = triple(vector);
    const s64 x = rowSum(gte.m.m[0], v, gte.m.t[0], 0, flag);
    const s64 y = rowSum(gte.m.m[1], v, gte.m.t[1], 1, flag);
    const s64 z = rowSum(gte.m.m[2], v, gte.m.t[2], 2, flag);
    const s64 depth = z >> 12;

    Projection p;
    Triple& mac = p.camera.mac;
    mac = {s32(x >> form.shift), s32(y >> form.shift), s32(z >> form.shift)};
    // IR3's bit tells of the depth in whole units, whether or not IR3 holds that.
    p.camera.ir = {clampTo(mac.x, form.lower, 32767, GTE_FLAG_IR1, flag),
                   clampTo(mac.y, form.lower, 32767, GTE_FLAG_IR1 >> 1, flag),
                   inside(mac.z, form.lower, 32767)};
    flag |= depth != s16(depth) ? GTE_FLAG_IR1 >> 2 : 0;
    p.z = u16(inside(depth, 0, 65535));
    flag |= depth != p.z ? GTE_FLAG_DEPTH : 0;

    p.quotient = divide(gte.h, p.z, flag);
    p.sxy.vx = screenCoordinate(p.quotient, p.camera.ir.x, gte.ofx, GTE_FLAG_SX, flag);
    p.sxy.vy = screenCoordinate(p.quotient, p.camera.ir.y, gte.ofy, GTE_FLAG_SY, flag);
    return p;
}

/// Stores what stays of the last vertex projected, with its depth cue.
inline s32 finishProjection(const Projection& p, u32 flag) {
    storeMacIr(p.camera.mac, p.camera.ir);
    const s64 cue = s64(p.quotient) * gte.dqa + gte.dqb;
    checkMac0(cue, flag);
    flag |= u64(cue) > 0x1000000 ? GTE_FLAG_IR0 : 0;
    gte.mac[0] = s32(cue);
    gte.ir[0] = s16(inside(cue >> 12, 0, 4096));
    finish(flag);
    return gte.ir[0];
}

// They note the precise vertices of what was just projected: one point, which moves the earlier ones up, or
// all three.
void recordPoint(Form form);
void recordTriangle(Form form);

inline s32 rtps(Form form) {
    u32 flag = 0;
    const Projection p = project(form, gte.v[0], flag);
    gte.sz[0] = gte.sz[1];
    gte.sz[1] = gte.sz[2];
    gte.sz[2] = gte.sz[3];
    gte.sz[3] = p.z;
    gte.sxy[0] = gte.sxy[1];
    gte.sxy[1] = gte.sxy[2];
    gte.sxy[2] = gte.sxyp = p.sxy;
    if (pgxp_active) [[unlikely]] {
        recordPoint(form);
    }
    return finishProjection(p, flag);
}

inline s32 rtpt(Form form) {
    u32 flag = 0;
    const Projection a = project(form, gte.v[0], flag);
    const Projection b = project(form, gte.v[1], flag);
    const Projection c = project(form, gte.v[2], flag);
    gte.sz[0] = gte.sz[3];
    gte.sz[1] = a.z;
    gte.sz[2] = b.z;
    gte.sz[3] = c.z;
    gte.sxy[0] = a.sxy;
    gte.sxy[1] = b.sxy;
    gte.sxy[2] = gte.sxyp = c.sxy;
    if (pgxp_active) [[unlikely]] {
        recordTriangle(form);
    }
    return finishProjection(c, flag);
}

inline u8 colourByte(s32 mac, u32 bit, u32& flag) {
    return u8(clampTo(mac >> 4, 0, 255, bit, flag));
}

inline void pushColour(Triple mac, u32& flag) {
    gte.rgb[0] = gte.rgb[1];
    gte.rgb[1] = gte.rgb[2];
    gte.rgb[2] = {colourByte(mac.x, GTE_FLAG_RED, flag), colourByte(mac.y, GTE_FLAG_RED >> 1, flag),
                  colourByte(mac.z, GTE_FLAG_RED >> 2, flag), gte.rgbc.cd};
}

/// The light that arrives from three lamps, of which the surface faces each by `facing`, and the background.
inline MacIr lightFrom(Form form, Triple facing, u32& flag) {
    return mat_vec(form, gte.l2.m, facing, triple(gte.l1.t), flag);
}

inline MacIr lightOn(Form form, const SVECTOR& normal, u32& flag) {
    return lightFrom(form, mat_vec(form, gte.l1.m, triple(normal), NO_TRANSLATION, flag).ir, flag);
}

/// The colour RGBC under a light.
inline Triple lit(Triple light) {
    return {light.x * gte.rgbc.r * 16, light.y * gte.rgbc.g * 16, light.z * gte.rgbc.b * 16};
}

inline void storeColour(Form form, Triple mac, u32& flag) {
    storeMacIr(mac, clampIr(mac, form.lower, flag));
    pushColour(mac, flag);
}

inline void pushLit(Form form, Triple light, u32& flag) {
    const Triple colour = lit(light);
    storeColour(form, {colour.x >> form.shift, colour.y >> form.shift, colour.z >> form.shift}, flag);
}

inline void ncc(Form form, const SVECTOR& normal, u32& flag) {
    pushLit(form, lightOn(form, normal, flag).ir, flag);
}

inline s32 averageDepth(s16 factor, u32 sum) {
    gte.mac[0] = s32(u32(s32(factor)) * sum);
    u32 flag = 0;
    gte.otz = u16(clampTo(gte.mac[0] >> 12, 0, 65535, GTE_FLAG_DEPTH, flag));
    finish(flag);
    return gte.otz;
}

} // namespace libgte

/// Projects V0; gives the depth cue, IR0.
inline s32 Vantic_GteRtps() {
    return libgte::rtps(libgte::FRACTION);
}
/// Projects V0 to V2; gives the depth cue of V2.
inline s32 Vantic_GteRtpt() {
    return libgte::rtpt(libgte::FRACTION);
}

/// MAC0 = twice the area of the three screen points: positive when they run clockwise.
inline void Vantic_GteNclip() {
    const auto& [a, b, c] = gte.sxy;
    const s64 part = s64(a.vx) * (b.vy - c.vy) + s64(b.vx) * (c.vy - a.vy);
    const s64 area = part + s64(c.vx) * (a.vy - b.vy);
    u32 flag = 0;
    libgte::checkMac0(part, flag);
    libgte::checkMac0(area, flag);
    gte.mac[0] = s32(area);
    libgte::finish(flag);
}

/// OTZ = the last three depths, summed and times ZSF3.
inline s32 Vantic_GteAvsz3() {
    return libgte::averageDepth(gte.zsf3, gte.sz[1] + gte.sz[2] + gte.sz[3]);
}
/// OTZ = all four depths, summed and times ZSF4.
inline s32 Vantic_GteAvsz4() {
    return libgte::averageDepth(gte.zsf4, gte.sz[0] + gte.sz[1] + gte.sz[2] + gte.sz[3]);
}

/// Lights the normal V0 into one colour.
inline void Vantic_GteNccs() {
    u32 flag = 0;
    libgte::ncc(libgte::FRACTION_POSITIVE, gte.v[0], flag);
    libgte::finish(flag);
}
/// Lights the normals V0 to V2 into three colours.
inline void Vantic_GteNcct() {
    u32 flag = 0;
    libgte::ncc(libgte::FRACTION_POSITIVE, gte.v[0], flag);
    libgte::ncc(libgte::FRACTION_POSITIVE, gte.v[1], flag);
    libgte::ncc(libgte::FRACTION_POSITIVE, gte.v[2], flag);
    libgte::finish(flag);
}

/// Mixes the colour RGBC with the far colour by IR0.
void Vantic_GteDpcs();
/// The outer product of the rotation's diagonal and IR1 to IR3.
void Vantic_GteOp12();

// Rotations without projection, into MAC1 to MAC3 and IR1 to IR3. They give FLAG.
s32 Vantic_GteRt(); // V0, with the translation
s32 Vantic_GteRtv0();
s32 Vantic_GteRtv1();
s32 Vantic_GteRtv2();
s32 Vantic_GteRtir();
s32 Vantic_GteLcir(); // by the light colours
