// The geometry unit's commands by command word, and those direct calls that lie outside the models' drawing.

#include "vantic/gte.h"
#include "vantic/pgxp.h"

using namespace libgte;

namespace {

// IR0 is left out, as it serves as the factor and not as part of the vector. The result is a copy,
// so a command may overwrite the registers while still using it.
Triple _ir() {
    return {gte.ir[1], gte.ir[2], gte.ir[3]};
}

// Bit 19 selects a shift of 12, and bit 10 raises the lower bound for IR1 to IR3 from -32768 to 0.
// Word 0x0080001 gives {12, -32768}; 0x108041B has bit 10 as well and gives {12, 0}.
Form _form(u32 word) {
    return {word & 1u << 19 ? 12u : 0u, word & 1u << 10 ? 0 : -32768};
}

void NOOP(u32) {}
void RTPS(u32 word) {
    rtps(_form(word));
}
void RTPT(u32 word) {
    rtpt(_form(word));
}
void NCLIP_cmd(u32) {
    Vantic_GteNclip();
}
void AVSZ3_cmd(u32) {
    Vantic_GteAvsz3();
}
void AVSZ4_cmd(u32) {
    Vantic_GteAvsz4();
}

// Depth cue: a colour moves toward the far colour by IR0.

s32 _mixFar(Form form, s32 base, u32 row, u32& flag) {
    // The base carries 12 more fraction bits than the far colour, so the latter is scaled by 4096.
    // With shift 12, base 128 << 16, far 4080 and IR0 2048, the distance is 8323072, the step 2032
    // and the result 3064, midway between 2048 and 4080. The 64 bits are needed because a far
    // colour times 4096 can exceed 32.
    const s64 distance = s64(gte.l2.t[row]) * 4096 - base;
    checkSum(distance, row, flag);
    // The step is limited to the full signed range whatever form.lower says; that bound doesn't
    // enter into this stage.
    const s32 step = inside(distance >> form.shift, -32768, 32767);
    // The flags for IR1, IR2 and IR3 are neighbouring bits in falling order, so the row number
    // picks the bit.
    flag |= step != distance >> form.shift ? GTE_FLAG_IR1 >> row : 0;
    return s32(base + gte.ir[0] * step) >> form.shift;
}

void _pushMixed(Form form, Triple base, u32& flag) {
    storeColour(
        form,
        {_mixFar(form, base.x, 0, flag), _mixFar(form, base.y, 1, flag), _mixFar(form, base.z, 2, flag)},
        flag);
}

Triple _base(CVECTOR colour) {
    // Shifting by 16 is a factor of 16 times 4096, the scale that _mixFar expects of its base.
    return {colour.r << 16, colour.g << 16, colour.b << 16};
}

void DPCS(u32 word) {
    u32 flag = 0;
    _pushMixed(_form(word), _base(gte.rgbc), flag);
    finish(flag);
}

void DPCT(u32 word) {
    u32 flag = 0;
    for (s32 i = 0; i < 3; i++) {
        _pushMixed(_form(word), _base(gte.rgb[0]), flag); // pushing brings up the next
    }
    finish(flag);
}

void INTPL(u32 word) {
    const Triple ir = _ir();
    u32 flag = 0;
    // IR has no extra fraction bits, so the factor 4096 brings it to the scale of the base.
    _pushMixed(_form(word), {ir.x * 4096, ir.y * 4096, ir.z * 4096}, flag);
    finish(flag);
}

void DCPL(u32 word) {
    u32 flag = 0;
    _pushMixed(_form(word), lit(_ir()), flag);
    finish(flag);
}

// Light, on one normal or three: as it is (NC), on the colour RGBC (NCC), or on that with depth cue (NCD).

void _nc(Form form, const SVECTOR& normal, u32& flag) {
    const MacIr light = lightOn(form, normal, flag);
    storeMacIr(light.mac, light.ir);
    // The light itself becomes the colour; RGBC has no part in it here.
    pushColour(light.mac, flag);
}

void _ncd(Form form, const SVECTOR& normal, u32& flag) {
    _pushMixed(form, lit(lightOn(form, normal, flag).ir), flag);
}

template <void (*Light)(Form, const SVECTOR&, u32&)> void _single(u32 word) {
    u32 flag = 0;
    Light(_form(word), gte.v[0], flag);
    finish(flag);
}

template <void (*Light)(Form, const SVECTOR&, u32&)> void _triple(u32 word) {
    u32 flag = 0;
    // One flag word gathers the bits of all three normals, and finish() runs once at the end.
    // Calling it for each normal would split the command's flags.
    for (const SVECTOR& normal : gte.v) {
        Light(_form(word), normal, flag);
    }
    finish(flag);
}

constexpr auto NCS = _single<_nc>;
constexpr auto NCT = _triple<_nc>;
constexpr auto NCCS = _single<ncc>;
constexpr auto NCCT = _triple<ncc>;
constexpr auto NCDS = _single<_ncd>;
constexpr auto NCDT = _triple<_ncd>;

void CC(u32 word) {
    u32 flag = 0;
    // Starts from the light already in IR, where the NC commands first have to work it out from a
    // normal.
    pushLit(_form(word), lightFrom(_form(word), _ir(), flag).ir, flag);
    finish(flag);
}

void CDP(u32 word) {
    u32 flag = 0;
    _pushMixed(_form(word), lit(lightFrom(_form(word), _ir(), flag).ir), flag);
    finish(flag);
}

// Vectors.

void GPF(u32 word) {
    const Form form = _form(word);
    const Triple ir = _ir();
    const s32 factor = gte.ir[0];
    u32 flag = 0;
    // The products can't overflow: two 16-bit values give at most 2^30.
    storeColour(form, {factor * ir.x >> form.shift, factor * ir.y >> form.shift, factor * ir.z >> form.shift},
                flag);
    finish(flag);
}

s32 _accumulate(Form form, u32 row, u32& flag) {
    // MAC was stored after the shift, so it is shifted back up to the scale of the product. With
    // shift 12, MAC 100, IR0 2048 and IR 200, the sum is 409600 + 409600 and the result 200. A
    // 32-bit MAC shifted by 12 needs 44 bits, hence s64.
    const s64 sum = (s64(gte.mac[row + 1]) << form.shift) + gte.ir[0] * gte.ir[row + 1];
    // The test is of no use without the shift: no sum leaves 44 bits then.
    checkSum(sum, row, flag);
    return s32(sum >> form.shift);
}

void GPL(u32 word) {
    u32 flag = 0;
    // All three sums are finished before storeColour() runs, so they read the old MAC and IR.
    storeColour(_form(word),
                {_accumulate(_form(word), 0, flag), _accumulate(_form(word), 1, flag),
                 _accumulate(_form(word), 2, flag)},
                flag);
    finish(flag);
}

// For results that are vectors: they go to MAC and IR without pushing a colour, as storeColour()
// would.
void _storeVector(Form form, Triple mac) {
    u32 flag = 0;
    storeMacIr(mac, clampIr(mac, form.lower, flag));
    finish(flag);
}

void SQR(u32 word) {
    const Form form = _form(word);
    const Triple ir = _ir();
    _storeVector(form, {ir.x * ir.x >> form.shift, ir.y * ir.y >> form.shift, ir.z * ir.z >> form.shift});
}

void _outerProduct(Form form) {
    // The diagonal of the rotation matrix serves as the first vector of a cross product with IR.
    // With shift 12, diagonal (4096, 0, 0) and IR (0, 100, 0) give (0, 0, 100). The difference of
    // two such products still fits 32 bits.
    const Triple d{gte.m.m[0][0], gte.m.m[1][1], gte.m.m[2][2]};
    const Triple ir = _ir();
    _storeVector(form, {(d.y * ir.z - d.z * ir.y) >> form.shift, (d.z * ir.x - d.x * ir.z) >> form.shift,
                        (d.x * ir.y - d.y * ir.x) >> form.shift});
}

void OP(u32 word) {
    _outerProduct(_form(word));
}

// The flag argument carries in bits that MVMVA has raised already; the direct calls start from 0.
// The return value is the finished flag word, while the vector is left in MAC and IR.
s32 _transform(Form form, const MATRIX& matrix, Triple v, Triple translation, u32 flag = 0) {
    const MacIr result = mat_vec(form, matrix.m, v, translation, flag);
    storeMacIr(result.mac, result.ir);
    return finish(flag);
}

/// Any matrix, vector and translation of the unit.
void MVMVA(u32 word) {
    // The fourth matrix is what the console's unit happens to read.
    const s16 red = s16(gte.rgbc.r * 16), r13 = gte.m.m[0][2], r22 = gte.m.m[1][1];
    const MATRIX odd{{{s16(-red), red, gte.ir[0]}, {r13, r13, r13}, {r22, r22, r22}}, {}};
    const MATRIX* const matrices[] = {&gte.m, &gte.l1, &gte.l2, &odd};
    const Triple vectors[] = {triple(gte.v[0]), triple(gte.v[1]), triple(gte.v[2]), _ir()};
    const Triple translations[] = {triple(gte.m.t), triple(gte.l1.t), triple(gte.l2.t), NO_TRANSLATION};

    // Bits 17 and 18 choose the matrix, 15 and 16 the vector, 13 and 14 the translation. In
    // 0x049E012 these are 0, 3 and 3: the rotation matrix, IR and no translation, just what
    // Vantic_GteRtir computes.
    const MATRIX& matrix = *matrices[word >> 17 & 3];
    Triple v = vectors[word >> 15 & 3];
    u32 translation = word >> 13 & 3;
    u32 flag = 0;
    if (translation == 2) {
        // The far colour and the first column are summed, tested, and lost.
        const Triple far = translations[2];
        // These calls matter for their flag bits alone; the sums are dropped. With x set to 0 and
        // translation 3, only the second and third columns count: the unit matrix turns (1, 2, 3)
        // into (0, 2, 3) at shift 12.
        rowSum(matrix.m[0], {v.x, 0, 0}, far.x, 0, flag);
        rowSum(matrix.m[1], {v.x, 0, 0}, far.y, 1, flag);
        rowSum(matrix.m[2], {v.x, 0, 0}, far.z, 2, flag);
        v.x = 0;
        translation = 3;
    }
    _transform(_form(word), matrix, v, translations[translation], flag);
}

/// By the low six bits of the command word.
constexpr void (*gte_ops[64])(u32) = {
    // clang-format off
    RTPS, RTPS,  NOOP,  NOOP, NOOP, NOOP,      NCLIP_cmd, NOOP, // 0x00
    NOOP, NOOP,  NOOP,  NOOP, OP,   NOOP,      NOOP,      NOOP,
    DPCS, INTPL, MVMVA, NCDS, CDP,  NOOP,      NCDT,      NOOP, // 0x10
    NOOP, NOOP,  DCPL,  NCCS, CC,   NOOP,      NCS,       NOOP,
    NCT,  NOOP,  NOOP,  NOOP, NOOP, NOOP,      NOOP,      NOOP, // 0x20
    SQR,  DCPL,  DPCT,  NOOP, NOOP, AVSZ3_cmd, AVSZ4_cmd, NOOP,
    RTPT, NOOP,  NOOP,  NOOP, NOOP, NOOP,      NOOP,      NOOP, // 0x30
    NOOP, NOOP,  NOOP,  NOOP, NOOP, GPF,       GPL,       NCCT,
    // clang-format on
};

// The same index reads the rounded point and writes the precise one, so the screen points must be
// stored in gte.sxy before this runs.
void _record(Form form, u32 entry, const SVECTOR& v) {
    PgxpRecordVertex(&pgxp_fifo[entry], form.shift != 0, form.lower == 0, v.vx, v.vy, v.vz, gte.sxy[entry].vx,
                     gte.sxy[entry].vy);
}

} // namespace

// Moves the precise points along as the screen points move, with the newest at index 2. Skipping a
// call would pair later points with the wrong precise values.
void libgte::recordPoint(Form form) {
    pgxp_fifo[0] = pgxp_fifo[1];
    pgxp_fifo[1] = pgxp_fifo[2];
    _record(form, 2, gte.v[0]);
}

// Three new points replace the whole queue, so nothing needs to move up first.
void libgte::recordTriangle(Form form) {
    for (u32 i = 0; i < 3; i++) {
        _record(form, i, gte.v[i]);
    }
}

void Vantic_GteCommand(u32 word) {
    // The mask keeps the index within the table's 64 entries. Numbers without a command land on
    // NOOP, which changes no register, not even the flags.
    gte_ops[word & 63](word);
}

void Vantic_GteDpcs() {
    // DPCS takes nothing but its form from the word, so bit 19 alone is enough: shift 12 and the
    // full signed range.
    DPCS(1u << 19);
}
void Vantic_GteOp12() {
    _outerProduct(FRACTION);
}

s32 Vantic_GteRt() {
    return _transform(FRACTION, gte.m, triple(gte.v[0]), triple(gte.m.t));
}
s32 Vantic_GteRtv0() {
    return _transform(FRACTION, gte.m, triple(gte.v[0]), NO_TRANSLATION);
}
s32 Vantic_GteRtv1() {
    return _transform(FRACTION, gte.m, triple(gte.v[1]), NO_TRANSLATION);
}
s32 Vantic_GteRtv2() {
    return _transform(FRACTION, gte.m, triple(gte.v[2]), NO_TRANSLATION);
}
s32 Vantic_GteRtir() {
    // IR is both source and destination, so repeated calls apply the matrix again to the previous
    // result.
    return _transform(FRACTION, gte.m, _ir(), NO_TRANSLATION);
}
s32 Vantic_GteLcir() {
    return _transform(FRACTION, gte.l2, _ir(), NO_TRANSLATION);
}
