// The sound library's reverb: ten presets with their work areas, delay and feedback of the echoes, and its
// volumes.
#include "vantic/libspu/spu_library.h"

#include "vantic/kernel.h"

#include <algorithm>

using namespace libspu;

s32 _spu_rev_flag;
s32 _spu_rev_reserve_wa;
// Counted in units of _spu_mem_mode_unit bytes, as in _spu_rev_startaddr.
u32 _spu_rev_offsetaddr;
SpuReverbAttr _spu_rev_attr;
// Null, or an array that ends with an entry whose end bit is set; the search below knows no other
// limit.
const SpuMemBlock* _spu_memList;
s32 _spu_AllocBlockNum;
s32 _spu_AllocLastNum;

// Every work area reaches from its start to the end of sound memory.
const u16 _spu_rev_startaddr[SPU_REVERB_MODES] = {
    0xFFFE, 0xFB28, 0xFC18, 0xF6F8, 0xF204, 0xEA44, 0xE128, 0xCFF8, 0xCFF8, 0xF880,
};

// clang-format off
const SpuReverbParam _spu_rev_param[SPU_REVERB_MODES] = {
    {},
    {.mask = 0, .registers = {
        0x007D, 0x005B, 0x6D80, 0x54B8, 0xBED0, 0x0000, 0x0000, 0xBA80,
        0x5800, 0x5300, 0x04D6, 0x0333, 0x03F0, 0x0227, 0x0374, 0x01EF,
        0x0334, 0x01B5, 0x0000, 0x0000, 0x0000, 0x0000, 0x0000, 0x0000,
        0x0000, 0x0000, 0x01B4, 0x0136, 0x00B8, 0x005C, 0x8000, 0x8000,
    }},
    {.mask = 0, .registers = {
        0x0033, 0x0025, 0x70F0, 0x4FA8, 0xBCE0, 0x4410, 0xC0F0, 0x9C00,
        0x5280, 0x4EC0, 0x03E4, 0x031B, 0x03A4, 0x02AF, 0x0372, 0x0266,
        0x031C, 0x025D, 0x025C, 0x018E, 0x022F, 0x0135, 0x01D2, 0x00B7,
        0x018F, 0x00B5, 0x00B4, 0x0080, 0x004C, 0x0026, 0x8000, 0x8000,
    }},
    {.mask = 0, .registers = {
        0x00B1, 0x007F, 0x70F0, 0x4FA8, 0xBCE0, 0x4510, 0xBEF0, 0xB4C0,
        0x5280, 0x4EC0, 0x0904, 0x076B, 0x0824, 0x065F, 0x07A2, 0x0616,
        0x076C, 0x05ED, 0x05EC, 0x042E, 0x050F, 0x0305, 0x0462, 0x02B7,
        0x042F, 0x0265, 0x0264, 0x01B2, 0x0100, 0x0080, 0x8000, 0x8000,
    }},
    {.mask = 0, .registers = {
        0x00E3, 0x00A9, 0x6F60, 0x4FA8, 0xBCE0, 0x4510, 0xBEF0, 0xA680,
        0x5680, 0x52C0, 0x0DFB, 0x0B58, 0x0D09, 0x0A3C, 0x0BD9, 0x0973,
        0x0B59, 0x08DA, 0x08D9, 0x05E9, 0x07EC, 0x04B0, 0x06EF, 0x03D2,
        0x05EA, 0x031D, 0x031C, 0x0238, 0x0154, 0x00AA, 0x8000, 0x8000,
    }},
    {.mask = 0, .registers = {
        0x01A5, 0x0139, 0x6000, 0x5000, 0x4C00, 0xB800, 0xBC00, 0xC000,
        0x6000, 0x5C00, 0x15BA, 0x11BB, 0x14C2, 0x10BD, 0x11BC, 0x0DC1,
        0x11C0, 0x0DC3, 0x0DC0, 0x09C1, 0x0BC4, 0x07C1, 0x0A00, 0x06CD,
        0x09C2, 0x05C1, 0x05C0, 0x041A, 0x0274, 0x013A, 0x8000, 0x8000,
    }},
    {.mask = 0, .registers = {
        0x033D, 0x0231, 0x7E00, 0x5000, 0xB400, 0xB000, 0x4C00, 0xB000,
        0x6000, 0x5400, 0x1ED6, 0x1A31, 0x1D14, 0x183B, 0x1BC2, 0x16B2,
        0x1A32, 0x15EF, 0x15EE, 0x1055, 0x1334, 0x0F2D, 0x11F6, 0x0C5D,
        0x1056, 0x0AE1, 0x0AE0, 0x07A2, 0x0464, 0x0232, 0x8000, 0x8000,
    }},
    {.mask = 0, .registers = {
        0x0001, 0x0001, 0x7FFF, 0x7FFF, 0x0000, 0x0000, 0x0000, 0x8100,
        0x0000, 0x0000, 0x1FFF, 0x0FFF, 0x1005, 0x0005, 0x0000, 0x0000,
        0x1005, 0x0005, 0x0000, 0x0000, 0x0000, 0x0000, 0x0000, 0x0000,
        0x0000, 0x0000, 0x1004, 0x1002, 0x0004, 0x0002, 0x8000, 0x8000,
    }},
    {.mask = 0, .registers = {
        0x0001, 0x0001, 0x7FFF, 0x7FFF, 0x0000, 0x0000, 0x0000, 0x0000,
        0x0000, 0x0000, 0x1FFF, 0x0FFF, 0x1005, 0x0005, 0x0000, 0x0000,
        0x1005, 0x0005, 0x0000, 0x0000, 0x0000, 0x0000, 0x0000, 0x0000,
        0x0000, 0x0000, 0x1004, 0x1002, 0x0004, 0x0002, 0x8000, 0x8000,
    }},
    {.mask = 0, .registers = {
        0x0017, 0x0013, 0x70F0, 0x4FA8, 0xBCE0, 0x4510, 0xBEF0, 0x8500,
        0x5F80, 0x54C0, 0x0371, 0x02AF, 0x02E5, 0x01DF, 0x02B0, 0x01D7,
        0x0358, 0x026A, 0x01D6, 0x011E, 0x012D, 0x00B1, 0x011F, 0x0059,
        0x01A0, 0x00E3, 0x0058, 0x0040, 0x0028, 0x0014, 0x8000, 0x8000,
    }},
};
// clang-format on

namespace {

// The two modes whose delay and feedback can be set.
constexpr s32 MODE_ECHO = 7;
constexpr s32 MODE_DELAY = 8;
// The top value for feedback as well as for delay.
constexpr s32 LONGEST_DELAY = 127;

// Mode 0 has no work area worth the name: clearing it clears the last 16 units.
constexpr u32 NO_AREA_START = SPU_RAM_BYTES / _spu_mem_mode_unit - 16;

// Longer areas are cleared in pieces of this size.
constexpr u8 _spu_zerobuf[1024] = {};

// The parameter registers that delay and feedback change, by their number.
enum Param : u32 {
    // The numbers index SpuReverbParam::registers and are also the bit positions in its mask.
    D_APF1 = 0,
    D_APF2 = 1,
    V_WALL = 7,
    M_LSAME = 10,
    M_RSAME = 11,
    M_LCOMB1 = 12,
    M_RCOMB1 = 13,
    D_LSAME = 16,
    D_RSAME = 17,
    M_LAPF1 = 26,
    M_RAPF1 = 27,
    M_LAPF2 = 28,
    M_RAPF2 = 29,
};

constexpr u32 ALL_PARAMS = 0xFFFFFFFF;
// Has to name the same registers that _setDelay changes, or a new delay would reach the unit only
// in part.
constexpr u32 DELAY_PARAMS =
    1 << M_LSAME | 1 << M_RSAME | 1 << M_LCOMB1 | 1 << D_LSAME | 1 << M_LAPF1 | 1 << M_RAPF1;
constexpr u32 FEEDBACK_PARAMS = 1 << V_WALL;

void _setDelay(u16 (&registers)[32], s32 delay) {
    // At 127 half is 0x1000 and whole 0x2000, which gives back the values of the two presets:
    // 0x2000 - 1 = 0x1FFF and 5 + 0x1000 = 0x1005. A delay of 64 gives 0x810 and 0x1020.
    const u16 half = s64(delay) * 0x1000 / LONGEST_DELAY;
    const u16 whole = s64(delay) * 0x2000 / LONGEST_DELAY;
    // Each result builds on a register that this function leaves alone, so the order of these
    // lines does not matter.
    registers[M_LSAME] = whole - registers[D_APF1];
    registers[M_RSAME] = half - registers[D_APF2];
    registers[M_LCOMB1] = registers[M_RCOMB1] + half;
    registers[D_LSAME] = registers[D_RSAME] + half;
    registers[M_LAPF1] = registers[M_LAPF2] + half;
    registers[M_RAPF1] = registers[M_RAPF2] + half;
}

void _setDepth(SpuVolume depth, bool left, bool right) {
    if (left) {
        // The kept copy and the register change together, each side on its own.
        _spu_rev_attr.depth.left = depth.left;
        Vantic_SpuWrite(REVERB_VOLUME, depth.left);
    }
    if (right) {
        _spu_rev_attr.depth.right = depth.right;
        Vantic_SpuWrite(REVERB_VOLUME + 2, depth.right);
    }
}

bool _isMode(s32 mode) {
    return mode >= 0 && mode < SPU_REVERB_MODES;
}

} // namespace

s32 SpuSetReverb(s32 onOff) {
    // The work area must be free of allocated blocks unless it was reserved. If it is not, asking
    // for on turns reverb off, which the returned flag tells.
    if (onOff == SPU_ON && (_spu_rev_reserve_wa == 1 || !_SpuIsInAllocateArea_(_spu_rev_offsetaddr))) {
        _spu_rev_flag = 1;
        change(CONTROL, CONTROL_REVERB_WRITES, CONTROL_REVERB_WRITES);
    } else if (onOff == SPU_ON || onOff == SPU_OFF) {
        _spu_rev_flag = 0;
        change(CONTROL, CONTROL_REVERB_WRITES, 0);
    }
    // Any other argument changes nothing and just returns the current flag.
    return _spu_rev_flag;
}

s32 SpuSetReverbDepth(const SpuReverbAttr* attr) {
    // A mask of 0 selects both sides.
    _setDepth(attr->depth, attr->mask == 0 || (attr->mask & SPU_REVERB_DEPTH_LEFT) != 0,
              attr->mask == 0 || (attr->mask & SPU_REVERB_DEPTH_RIGHT) != 0);
    return 0;
}

void SpuSetReverbModeDepth(s16 left, s16 right) {
    writePair(REVERB_VOLUME, left, right);
}

s32 SpuSetReverbModeType(s32 mode) {
    SpuReverbAttr attr = {};
    // Only the mode is named, so delay and feedback take the defaults of that mode, and the depth
    // becomes 0.
    attr.mask = SPU_REVERB_MODE;
    attr.mode = mode;
    return SpuSetReverbModeParam(&attr);
}

s32 SpuSetReverbModeParam(const SpuReverbAttr* attr) {
    // An empty mask stands for all fields, here including the mode.
    const auto has = [attr](SpuReverbMask bit) { return attr->mask == 0 || (attr->mask & bit) != 0; };
    const bool setsMode = has(SPU_REVERB_MODE);
    SpuReverbAttr& kept = _spu_rev_attr;

    if (setsMode) {
        // The clearing flag travels in the mode and has to go before the range check and the table
        // lookup.
        const s32 mode = attr->mode & ~SPU_REVERB_CLEAR_WORK_AREA;
        // Refused before anything is stored, so a failure leaves the old mode as it was.
        if (!_isMode(mode) || _SpuIsInAllocateArea_(_spu_rev_startaddr[mode])) {
            return -1;
        }
        kept.mode = mode;
        // These match the presets, which hold delay 127 for both modes and full feedback for the
        // echo alone, so the kept values are right even if the caller names neither.
        kept.delay = mode == MODE_ECHO || mode == MODE_DELAY ? LONGEST_DELAY : 0;
        kept.feedback = mode == MODE_ECHO ? LONGEST_DELAY : 0;
        _spu_rev_offsetaddr = _spu_rev_startaddr[mode];
    }

    // A copy of the preset, of which only the registers named in the mask reach the unit. Changing
    // the feedback alone thus writes one register and leaves an earlier delay in place.
    SpuReverbParam param = _spu_rev_param[kept.mode];
    param.mask = setsMode ? ALL_PARAMS : 0;
    // In the other modes delay and feedback are ignored without an error.
    if (kept.mode == MODE_ECHO || kept.mode == MODE_DELAY) {
        if (has(SPU_REVERB_DELAY)) {
            kept.delay = attr->delay;
            _setDelay(param.registers, attr->delay);
            param.mask |= DELAY_PARAMS;
        }
        if (has(SPU_REVERB_FEEDBACK)) {
            kept.feedback = attr->feedback;
            // 127 gives 0x8100, the echo preset's own value, and 64 gives 0x4102.
            param.registers[V_WALL] = s64(attr->feedback) * 0x8100 / LONGEST_DELAY;
            param.mask |= FEEDBACK_PARAMS;
        }
    }

    // A new mode is loaded in silence; its caller sets the depth afterwards.
    const bool wasOn = (Vantic_SpuRead(CONTROL) & CONTROL_REVERB_WRITES) != 0;
    if (setsMode) {
        // Off while registers and work area change, so that the unit does not write echoes into
        // memory that is being cleared.
        change(CONTROL, CONTROL_REVERB_WRITES, 0);
        _setDepth({}, true, true);
    } else {
        _setDepth(attr->depth, has(SPU_REVERB_DEPTH_LEFT), has(SPU_REVERB_DEPTH_RIGHT));
    }
    // An empty mask would mean all registers to _spu_setReverbAttr, so a call that changes none
    // must not reach it.
    if (param.mask != 0) {
        _spu_setReverbAttr(&param);
    }
    if (setsMode) {
        if ((attr->mode & SPU_REVERB_CLEAR_WORK_AREA) != 0) {
            SpuClearReverbWorkArea(kept.mode);
        }
        // The start is written only after the area is cleared, and writes come back last, if they
        // were on before.
        Vantic_SpuWrite(REVERB_START, _spu_rev_offsetaddr);
        change(CONTROL, CONTROL_REVERB_WRITES, wasOn ? CONTROL_REVERB_WRITES : 0);
    }
    return 0;
}

s32 SpuClearReverbWorkArea(s32 mode) {
    if (!_isMode(mode) || _SpuIsInAllocateArea_(_spu_rev_startaddr[mode])) {
        return -1;
    }
    u32 address = (mode == 0 ? NO_AREA_START : _spu_rev_startaddr[mode]) * _spu_mem_mode_unit;
    while (address < SPU_RAM_BYTES) {
        // The last piece may be shorter, so that nothing is written past the end of sound memory.
        const u32 bytes = std::min<u32>(sizeof _spu_zerobuf, SPU_RAM_BYTES - address);
        _spu_FsetRXX(TRANSFER_ADDRESS / 2, address, true);
        Vantic_SpuMemWrite(address, _spu_zerobuf, bytes);
        // Delivered at once and taken back without waiting: inside a callback a queued event would never
        // arrive. The transfer callback belongs to the game's own transfers.
        DeliverEvent(EVENT_SPU, EVENT_SPEC_TRANSFER_END);
        TestEvent(_spu_EVdma);
        address += bytes;
    }
    return 0;
}

void _spu_setReverbAttr(const SpuReverbParam* param) {
    for (s32 k = 0; k < 32; k++) {
        // A mask of 0 writes all 32.
        if (param->mask == 0 || (param->mask >> k & 1) != 0) {
            // Register numbers count 16-bit registers, so the byte offset is halved.
            _spu_FsetRXX(REVERB_PARAMS / 2 + k, param->registers[k], false);
        }
    }
}

s32 _SpuIsInAllocateArea(u32 address) {
    // Rounds down to a whole unit.
    return _SpuIsInAllocateArea_(address / _spu_mem_mode_unit);
}

// A work area runs to the end of memory, so whatever ends behind its start is in its way.
s32 _SpuIsInAllocateArea_(u32 addressInUnits) {
    constexpr u32 FREE = 0x80000000, END = 0x40000000, START = 0x0FFFFFFF;
    const u32 address = addressInUnits * _spu_mem_mode_unit;
    for (const SpuMemBlock* block = _spu_memList; block; block++) {
        // Free blocks hold nothing that clearing or echoes could damage.
        if ((block->start & FREE) != 0) {
            continue;
        }
        if ((block->start & END) != 0) {
            return 0;
        }
        const u32 start = block->start & START;
        // A block that ends exactly at the start does not conflict: with address 0x2000, one of
        // 0x1000 bytes at 0x1000 passes, while one byte more is in the way.
        if (start >= address || start + block->size > address) {
            return 1;
        }
    }
    return 0;
}
