// The sound unit's reverb: reflections, combs and all-pass stages over delay lines in sound memory.

#include "spu_state.h"

#include <algorithm>

namespace vantic_spu {
namespace {

/// The 32 parameters: addresses in 8-byte units and signed gains. Of a left and a right one, this is the
/// left.
enum ReverbRegister : u32 {
    dAPF1 = 0x1C0,
    dAPF2 = 0x1C2,
    vIIR = 0x1C4,
    vCOMB1 = 0x1C6,
    vCOMB2 = 0x1C8,
    vCOMB3 = 0x1CA,
    vCOMB4 = 0x1CC,
    vWALL = 0x1CE,
    vAPF1 = 0x1D0,
    vAPF2 = 0x1D2,
    mSAME = 0x1D4,
    mCOMB1 = 0x1D8,
    mCOMB2 = 0x1DC,
    dSAME = 0x1E0,
    mDIFF = 0x1E4,
    mCOMB3 = 0x1E8,
    mCOMB4 = 0x1EC,
    dDIFF = 0x1F0,
    mAPF1 = 0x1F4,
    mAPF2 = 0x1F8,
    vIN = 0x1FC,
};

/// A half-band low-pass: every second tap is 0, but for the middle one. The leading 0 rounds its length up to
/// what processors add up at once.
constexpr s16 reverb_fir[REVERB_TAPS] = {
    0,     -1,    0, 2,     0, -10,  0, 35,   0, -103, 0, 266,  0, -616, 0, 1332, 0, -2960, 0, 10246, //
    16384, 10246, 0, -2960, 0, 1332, 0, -616, 0, 266,  0, -103, 0, 35,   0, -10,  0, 2,     0, -1,
};
constexpr s32 MIDDLE_TAP = 19; // samples back

/// The filter over the samples up to `newest`, in 1/32768.
s32 _filter(const s16* newest) {
    const s16* window = newest + 1 - REVERB_TAPS;
    s32 sum = 0;
    for (s32 tap = 0; tap < REVERB_TAPS; ++tap) {
        sum += reverb_fir[tap] * window[tap];
    }
    return sum;
}

/// The registers, read once a chunk. Offsets from the current address are in bytes; of a pair, 0 is left.
struct Parameters {
    struct Side {
        u32 sameFrom, crossFrom; // where reflections come from
        u32 same, cross;         // and where they go
        u32 combs[4];
        u32 pass1, pass2;
        u32 delayed1, delayed2; // what leaves the all-pass stages
        s32 input;
    };

    u32 start = spuRegister(REVERB_START) * ADDRESS_UNIT;
    bool writable = spuRegister(CONTROL) & CONTROL_REVERB_WRITES;
    s32 wall = spuSigned(vWALL);
    s32 reflection = spuSigned(vIIR);
    s32 combs[4] = {spuSigned(vCOMB1), spuSigned(vCOMB2), spuSigned(vCOMB3), spuSigned(vCOMB4)};
    s32 pass1 = spuSigned(vAPF1);
    s32 pass2 = spuSigned(vAPF2);
    Side sides[2] = {_side(0), _side(1)};

private:
    static Side _side(u32 side) {
        const auto offset = [](u32 parameter, u32 of, u32 delay = 0) -> u32 {
            const u32 units = spuRegister(parameter + 2 * of) - delay;
            return static_cast<u16>(units) * ADDRESS_UNIT;
        };
        return {
            .sameFrom = offset(dSAME, side),
            .crossFrom = offset(dDIFF, 1 - side),
            .same = offset(mSAME, side),
            .cross = offset(mDIFF, side),
            .combs = {offset(mCOMB1, side), offset(mCOMB2, side), offset(mCOMB3, side), offset(mCOMB4, side)},
            .pass1 = offset(mAPF1, side),
            .pass2 = offset(mAPF2, side),
            .delayed1 = offset(mAPF1, side, spuRegister(dAPF1)),
            .delayed2 = offset(mAPF2, side, spuRegister(dAPF2)),
            .input = spuSigned(vIN + 2 * side),
        };
    }
};

/// The delay lines lie in a work area that ends where sound memory ends.
u32 _address(u32 start, u32 current, u32 offset) {
    const u32 address = (current + offset) & ADDRESS_MASK;
    return address >= start ? address : (address + start) & ADDRESS_MASK;
}

s32 _negated(s32 gain) {
    return gain == -32768 ? 32767 : -gain;
}

/// What a reflection keeps of the sample before it, doubled.
s32 _kept(s32 gain, s32 sample) {
    if (gain == -32768) {
        return sample == -32768 ? 0 : -4 * sample;
    }
    return ((0x8000 - gain) * sample) >> 14;
}

/// One step of the network for one side, with the work area's current address at `current`.
s32 _reflect(const Parameters& all, const Parameters::Side& own, u32 current, s32 input) {
    const auto load = [&](u32 offset) -> s32 { return spuLoad(_address(all.start, current, offset)); };
    const auto store = [&](u32 offset, s32 sample) {
        if (all.writable) {
            spuStore(_address(all.start, current, offset), sample);
        }
    };

    const s32 in = (input * own.input) >> 14;
    const s32 sameIn = spuSaturate((((load(own.sameFrom) * all.wall) >> 14) + in) >> 1);
    const s32 crossIn = spuSaturate((((load(own.crossFrom) * all.wall) >> 14) + in) >> 1);
    const s32 same =
        spuSaturate((((sameIn * all.reflection) >> 14) + _kept(all.reflection, load(own.same - 2))) >> 1);
    const s32 cross =
        spuSaturate((((crossIn * all.reflection) >> 14) + _kept(all.reflection, load(own.cross - 2))) >> 1);
    store(own.same, same);
    store(own.cross, cross);

    s32 combs = 0;
    for (u32 comb = 0; comb < 4; ++comb) {
        combs += (load(own.combs[comb]) * all.combs[comb]) >> 14;
    }

    const s32 delayed1 = load(own.delayed1);
    const s32 delayed2 = load(own.delayed2);
    const s32 pass1 = spuSaturate((((delayed1 * _negated(all.pass1)) >> 14) + combs) >> 1);
    const s32 pass2 = spuSaturate(
        delayed1 + ((((pass1 * all.pass1) >> 14) + ((delayed2 * _negated(all.pass2)) >> 14)) >> 1));
    store(own.pass1, pass1);
    store(own.pass2, pass2);
    return spuSaturate(delayed2 + ((pass2 * all.pass2) >> 15));
}

} // namespace

void spuReverb(s16 signal[2][CHUNK_FRAMES], s32 count) {
    const Parameters parameters;
    s16* in[2] = {spu.reverb_in[0] + REVERB_TAPS, spu.reverb_in[1] + REVERB_TAPS};
    s16* out[2] = {spu.reverb_out[0] + REVERB_TAPS, spu.reverb_out[1] + REVERB_TAPS};
    for (u32 side = 0; side < 2; ++side) {
        std::copy_n(signal[side], count, in[side]);
    }
    // The sides take turns, each at half the output's rate: left, then right, at the same address.
    const auto turn = [first = spu.reverb_pos](s32 frame) { return (first + frame) & 1 ? 0 : 1; };
    u32 current = spu.reverb_addr;
    for (s32 frame = 0; frame < count; ++frame) {
        const s32 side = turn(frame);
        const s32 input = spuSaturate(_filter(in[side] + frame) >> 15);
        out[side][frame] = static_cast<s16>(_reflect(parameters, parameters.sides[side], current, input));
        out[1 - side][frame] = 0;
        if (side == 1) {
            current = std::max((current + 2) & ADDRESS_MASK, parameters.start);
        }
    }
    spu.reverb_addr = current;
    for (s32 frame = 0; frame < count; ++frame) {
        // Twice the gain, since every second sample is 0. Between two samples the middle tap alone meets one.
        const s32 side = turn(frame);
        signal[side][frame] = static_cast<s16>(spuSaturate(_filter(out[side] + frame) >> 14));
        signal[1 - side][frame] = out[1 - side][frame - MIDDLE_TAP];
    }
    spu.reverb_pos += static_cast<u32>(count);
    for (u32 side = 0; side < 2; ++side) {
        std::copy_n(spu.reverb_in[side] + count, REVERB_TAPS, spu.reverb_in[side]);
        std::copy_n(spu.reverb_out[side] + count, REVERB_TAPS, spu.reverb_out[side]);
    }
}

} // namespace vantic_spu
