// The geometry unit's registers by number, and their values at start.

#include "vantic/gte.h"
#include "vantic/libgte.h"

#include <bit>
#include <cstring>

GteRegisters gte;

namespace {

s32 _word(DVECTOR point) {
    return std::bit_cast<s32>(point);
}
DVECTOR _point(u32 word) {
    return std::bit_cast<DVECTOR>(word);
}

/// Control registers 0 to 23 are the words of three matrices: nine elements in five words, then three of the
/// vector.
char* _matrixWord(u32 reg) {
    // Register 13, for example, is word 5 of the second matrix, at byte 20: the nine elements take
    // 18 bytes and two of padding follow, so this is the first word of its vector.
    MATRIX* const matrices[] = {&gte.m, &gte.l1, &gte.l2};
    return reinterpret_cast<char*>(matrices[reg / 8]) + reg % 8 * 4;
}
constexpr u32 MATRIX_REGISTERS = 24;
// The fifth word of a matrix holds the ninth element alone, beside the padding, and needs care
// when read or written.
constexpr u32 MATRIX_LAST_ELEMENT = 4;

} // namespace

// Gives the register as a 32-bit word; 28, 29 and numbers above 31 read as 0.
s32 Vantic_GteDataRead(u32 reg) {
    switch (reg) {
    case 0:
    case 2:
    case 4:
        // Two 16-bit halves share the word, x in the low one and y in the high one.
        return _word({gte.v[reg / 2].vx, gte.v[reg / 2].vy});
    case 1:
    case 3:
    case 5:
        return gte.v[reg / 2].vz;
    case 6:
        return std::bit_cast<s32>(gte.rgbc);
    case 7:
        return gte.otz;
    case 8:
    case 9:
    case 10:
    case 11:
        return gte.ir[reg - 8];
    case 12:
    case 13:
    case 14:
        return _word(gte.sxy[reg - 12]);
    case 15:
        return _word(gte.sxyp);
    case 16:
    case 17:
    case 18:
    case 19:
        return gte.sz[reg - 16];
    case 20:
    case 21:
    case 22:
        return std::bit_cast<s32>(gte.rgb[reg - 20]);
    case 23:
        return s32(gte.res1);
    case 24:
    case 25:
    case 26:
    case 27:
        return gte.mac[reg - 24];
    case 30:
        return gte.lzcs;
    case 31:
        return gte.lzcr;
    default:
        return 0;
    }
}

// Values are cut to the width of their field. Registers 28, 29, 31 and numbers above 31 ignore the
// write.
void Vantic_GteDataWrite(u32 reg, u32 value) {
    switch (reg) {
    case 0:
    case 2:
    case 4:
        gte.v[reg / 2].vx = _point(value).vx;
        gte.v[reg / 2].vy = _point(value).vy;
        break;
    case 1:
    case 3:
    case 5:
        gte.v[reg / 2].vz = s16(value);
        break;
    case 6:
        gte.rgbc = std::bit_cast<CVECTOR>(value);
        break;
    case 7:
        gte.otz = u16(value);
        break;
    case 8:
    case 9:
    case 10:
    case 11:
        gte.ir[reg - 8] = s16(value);
        break;
    case 12:
    case 13:
    case 14:
        gte.sxy[reg - 12] = _point(value);
        break;
    case 15:
        gte.sxyp = _point(value);
        break;
    case 16:
    case 17:
    case 18:
    case 19:
        gte.sz[reg - 16] = u16(value);
        break;
    case 20:
    case 21:
    case 22:
        gte.rgb[reg - 20] = std::bit_cast<CVECTOR>(value);
        break;
    case 23:
        gte.res1 = value;
        break;
    case 24:
    case 25:
    case 26:
    case 27:
        gte.mac[reg - 24] = s32(value);
        break;
    case 30:
        // Writing 30 also sets 31, which cannot be written itself. A value of 1 gives 31, and both
        // 0 and 0xFFFFFFFF give 32.
        gte.lzcs = s32(value);
        // The number of leading bits that equal the sign.
        gte.lzcr = std::countl_zero(s32(value) < 0 ? ~value : value);
        break;
    default:
        break;
    }
}

s32 Vantic_GteCtrlRead(u32 reg) {
    if (reg < MATRIX_REGISTERS) {
        s32 word;
        std::memcpy(&word, _matrixWord(reg), sizeof(word));
        // The upper half of this word is padding, so the element's sign is extended over it.
        return reg % 8 == MATRIX_LAST_ELEMENT ? s16(word) : word;
    }
    switch (reg) {
    case 24:
        // Only whole pixels are kept, so a fraction that was written does not come back:
        // 0x00018000 reads as 0x00010000.
        return gte.ofx << 16;
    case 25:
        return gte.ofy << 16;
    case 26:
        return gte.h;
    case 27:
        return gte.dqa;
    case 28:
        return gte.dqb;
    case 29:
        return gte.zsf3;
    case 30:
        return gte.zsf4;
    case 31:
        return s32(gte.flag);
    default:
        return 0;
    }
}

void Vantic_GteCtrlWrite(u32 reg, u32 value) {
    if (reg < MATRIX_REGISTERS) {
        // For the ninth element only two bytes are written, which leaves the padding alone.
        std::memcpy(_matrixWord(reg), &value, reg % 8 == MATRIX_LAST_ELEMENT ? sizeof(s16) : sizeof(value));
        return;
    }
    switch (reg) {
    case 24:
        // The signed shift drops the fraction by rounding down, so -0.5, written as 0xFFFF8000,
        // becomes -1.
        gte.ofx = s32(value) >> 16;
        break;
    case 25:
        gte.ofy = s32(value) >> 16;
        break;
    case 26:
        gte.h = u16(value);
        break;
    case 27:
        gte.dqa = s16(value);
        break;
    case 28:
        gte.dqb = s32(value);
        break;
    case 29:
        gte.zsf3 = s16(value);
        break;
    case 30:
        gte.zsf4 = s16(value);
        break;
    case 31:
        gte.flag = value;
        break;
    default:
        break;
    }
}

// Sets the projection and the depth averages only; the matrices, vectors and colours keep what
// they hold.
void InitGeom() {
    gte.zsf3 = 341; // a third and a quarter, so that OTZ is the mean depth / 4
    // Four depths of 1000 give 4000 * 256 >> 12 = 250, and three give 3000 * 341 >> 12 = 249,
    // since 341 is slightly less than a third of 1024.
    gte.zsf4 = 256;
    gte.h = 1000;
    gte.dqa = -4194;
    gte.dqb = 320;
    gte.ofx = 0;
    gte.ofy = 0;
}

// Adds a black far colour to the defaults of InitGeom. The result is 0 in every case.
s32 gte_init() {
    InitGeom();
    SetFarColor(0, 0, 0);
    return 0;
}
