// A second geometry unit for the tests, written for plainness alone.
#pragma once

#include "vantic/gte_registers.h"

#include <cstring>

using Wide = __int128;

/// The unit by the book: one rule after the other, in numbers that can't overflow. It shares the registers'
/// layout with the real one and nothing else.
class SlowUnit {
public:
    // Works on a copy, so the caller's registers stay as they were; the results are read from r.
    explicit SlowUnit(const GteRegisters& registers) : r(registers) {}
    GteRegisters r;

    // Bit 19 asks for the shift by 12, bit 10 for a lower bound of 0, and the low six bits choose
    // the command. The steps gather their flags in _flag, which replaces FLAG only at the end. An
    // unknown command returns early and leaves the registers, FLAG included, unchanged.
    void run(u32 word) {
        _sf = word >> 19 & 1;
        _lm = word >> 10 & 1;
        _flag = 0;
        switch (word & 63) {
        case 0x00:
        case 0x01:
            // Both queues must move up before the new point takes their last places.
            _moveDepths();
            r.sxy[0] = r.sxy[1];
            r.sxy[1] = r.sxy[2];
            _project(0, 3, 2);
            break;
        case 0x06:
            _clip();
            break;
        case 0x0C:
            _outer();
            break;
        case 0x10:
            // A colour times 65536 is on the scale that _lit() gives for a light of 1.0, which is
            // 4096 * 16.
            _cue({Wide(r.rgbc.r) << 16, Wide(r.rgbc.g) << 16, Wide(r.rgbc.b) << 16});
            break;
        case 0x11:
            _cue({Wide(r.ir[1]) * 4096, Wide(r.ir[2]) * 4096, Wide(r.ir[3]) * 4096});
            break;
        case 0x12:
            _general(word >> 17 & 3, word >> 15 & 3, word >> 13 & 3);
            break;
        case 0x13:
            _light(0);
            _cueLit();
            break;
        case 0x14:
            _background();
            _cueLit();
            break;
        case 0x16:
            for (int i = 0; i < 3; i++) {
                _light(i);
                _cueLit();
            }
            break;
        case 0x1A:
        case 0x29:
            _cueLit();
            break;
        case 0x1B:
            _light(0);
            _colour();
            break;
        case 0x1C:
            _background();
            _colour();
            break;
        case 0x1E:
            _light(0);
            _push();
            break;
        case 0x20:
            for (int i = 0; i < 3; i++) {
                _light(i);
                _push();
            }
            break;
        case 0x28:
            _results({Wide(r.ir[1]) * r.ir[1], Wide(r.ir[2]) * r.ir[2], Wide(r.ir[3]) * r.ir[3]});
            break;
        case 0x2A:
            for (int i = 0; i < 3; i++) {
                // _push() moves the colours up, so rgb[0] is the next old colour on each pass.
                _cue({Wide(r.rgb[0].r) << 16, Wide(r.rgb[0].g) << 16, Wide(r.rgb[0].b) << 16});
            }
            break;
        case 0x2D:
            _average(Wide(r.zsf3) * (Wide(r.sz[1]) + r.sz[2] + r.sz[3]));
            break;
        case 0x2E:
            _average(Wide(r.zsf4) * (Wide(r.sz[0]) + r.sz[1] + r.sz[2] + r.sz[3]));
            break;
        case 0x30:
            // Three new depths push out all but the last old one.
            r.sz[0] = r.sz[3];
            for (int i = 0; i < 3; i++) {
                _project(i, i + 1, i);
            }
            break;
        case 0x3D:
            _results({Wide(r.ir[0]) * r.ir[1], Wide(r.ir[0]) * r.ir[2], Wide(r.ir[0]) * r.ir[3]});
            _push();
            break;
        case 0x3E: {
            Vector sums;
            for (int k = 1; k <= 3; k++) {
                sums[k] = Wide(r.mac[k]) * (_sf ? 4096 : 1) + Wide(r.ir[0]) * r.ir[k];
                // Without the shift the sum stays far below 44 bits, so there is nothing to test.
                if (_sf) {
                    _test44(sums[k], k);
                }
            }
            _results(sums);
            _push();
            break;
        }
        case 0x3F:
            for (int i = 0; i < 3; i++) {
                _light(i);
                _colour();
            }
            break;
        default:
            return;
        }
        // Bit 31 sums up bits 13 to 18 and 23 to 30. The bounds of IR3, the colours and IR0, bits
        // 22 to 19 and 12, do not count.
        for (int bit = 13; bit <= 30; bit++) {
            if ((bit >= 23 || bit <= 18) && _flag >> bit & 1) {
                _raise(31);
            }
        }
        r.flag = _flag;
    }

private:
    // Counts from 1 to 3 like MAC and IR, so that formulas keep the registers' numbers; 0 is out
    // of range.
    struct Vector {
        Wide at[3];
        Wide& operator[](int k) { return at[k - 1]; }
        Wide operator[](int k) const { return at[k - 1]; }
    };

    static constexpr u32 IR3_BIT = 1u << 22;
    int _sf = 0, _lm = 0;
    u32 _flag = 0;

    void _raise(int bit) { _flag |= u32(1) << bit; }

    // Rounds down, where plain division rounds towards zero: -1 shifted by 12 bits has a remainder
    // of 4095 and gives -1, not 0.
    static Wide _floorShift(Wide value, int bits) {
        const Wide unit = Wide(1) << bits;
        return (value - ((value % unit) + unit) % unit) / unit;
    }
    Wide _shifted(Wide value) const { return _sf ? _floorShift(value, 12) : value; }
    static s32 _cut(Wide value) { return s32(u32(value & 0xFFFFFFFF)); }

    Wide _limit(Wide value, Wide low, Wide high, int bit) {
        if (value < low) {
            _raise(bit);
            return low;
        }
        if (value > high) {
            _raise(bit);
            return high;
        }
        return value;
    }
    // Flags a sum outside -2^43 to 2^43 - 1, with bits 30 to 28 for too high and 27 to 25 for too
    // low. The sum itself goes on unchanged.
    void _test44(Wide sum, int k) {
        const Wide limit = Wide(1) << 43;
        if (sum >= limit) {
            _raise(31 - k);
        } else if (sum < -limit) {
            _raise(28 - k);
        }
    }
    void _test32(Wide value) {
        if (value > 0x7FFFFFFF) {
            _raise(16);
        } else if (value < -Wide(0x80000000)) {
            _raise(15);
        }
    }

    // IR comes from the cut MAC, not from the wide sum: an unshifted 0x80000000 wraps to a
    // negative MAC and ends as -32768, or as 0 with _lm.
    void _results(Vector sums) {
        for (int k = 1; k <= 3; k++) {
            r.mac[k] = _cut(_shifted(sums[k]));
            r.ir[k] = s16(_limit(r.mac[k], _lm ? 0 : -32768, 32767, 25 - k));
        }
    }

    // Makes bytes from MAC, 16 to a step: 15 gives 0, 4095 gives 255, and 4096 gives 255 with a
    // flag. The code byte is RGBC's.
    void _push() {
        u8 bytes[3];
        for (int k = 1; k <= 3; k++) {
            const Wide mac = r.mac[k];
            if (mac < 0 || mac > 4095) {
                _raise(22 - k);
            }
            bytes[k - 1] = mac < 16 ? 0 : mac >= 4080 ? 255 : u8(mac / 16);
        }
        r.rgb[0] = r.rgb[1];
        r.rgb[1] = r.rgb[2];
        r.rgb[2] = {bytes[0], bytes[1], bytes[2], r.rgbc.cd};
    }

    // The translation is scaled by 4096 to match the products, and null stands for none. The
    // vector is a copy, so it may come from the IR that _results() overwrites.
    void _product(const s16 (&m)[3][3], Vector v, const s32* translation) {
        Vector sums;
        for (int k = 1; k <= 3; k++) {
            sums[k] = translation ? Wide(translation[k - 1]) * 4096 : 0;
            for (int c = 1; c <= 3; c++) {
                sums[k] += m[k - 1][c - 1] * v[c];
            }
            _test44(sums[k], k);
        }
        _results(sums);
    }

    Vector _ir() const { return {r.ir[1], r.ir[2], r.ir[3]}; }
    Vector _v(int i) const { return {r.v[i].vx, r.v[i].vy, r.v[i].vz}; }

    void _background() { _product(r.l2.m, _ir(), r.l1.t); }
    void _light(int i) {
        _product(r.l1.m, _v(i), nullptr);
        _background();
    }
    Vector _lit() const {
        return {Wide(r.rgbc.r) * r.ir[1] * 16, Wide(r.rgbc.g) * r.ir[2] * 16, Wide(r.rgbc.b) * r.ir[3] * 16};
    }
    void _colour() {
        _results(_lit());
        _push();
    }
    void _cueLit() { _cue(_lit()); }
    // Moves base towards the far colour by IR0, where 4096 goes all the way. With the shift, a
    // base of 0 and a far colour of 4080, the distance is 4080, MAC becomes 4080 and the byte 255.
    // The distance may be negative even with _lm set, so its lower bound is fixed.
    void _cue(Vector base) {
        for (int k = 1; k <= 3; k++) {
            const Wide distance = Wide(r.l2.t[k - 1]) * 4096 - base[k];
            _test44(distance, k);
            base[k] += r.ir[0] * _limit(_shifted(distance), -32768, 32767, 25 - k);
        }
        _results(base);
        _push();
    }

    void _outer() {
        const Wide d1 = r.m.m[0][0], d2 = r.m.m[1][1], d3 = r.m.m[2][2];
        _results({d2 * r.ir[3] - d3 * r.ir[2], d3 * r.ir[1] - d1 * r.ir[3], d1 * r.ir[2] - d2 * r.ir[1]});
    }

    void _general(int matrix, int vector, int translation) {
        s16 m[3][3];
        std::memcpy(m, matrix == 0 ? r.m.m : matrix == 1 ? r.l1.m : r.l2.m, sizeof(m));
        if (matrix == 3) {
            const s16 odd[3][3] = {{s16(-16 * r.rgbc.r), s16(16 * r.rgbc.r), r.ir[0]},
                                   {r.m.m[0][2], r.m.m[0][2], r.m.m[0][2]},
                                   {r.m.m[1][1], r.m.m[1][1], r.m.m[1][1]}};
            std::memcpy(m, odd, sizeof(m));
        }
        Vector v = vector == 3 ? _ir() : _v(vector);
        // Here the translation and the first column count for flags alone; the result has just the
        // other two columns.
        if (translation == 2) {
            for (int k = 1; k <= 3; k++) {
                _test44(Wide(r.l2.t[k - 1]) * 4096 + m[k - 1][0] * v[1], k);
            }
            v[1] = 0;
        }
        _product(m, v, translation == 0 ? r.m.t : translation == 1 ? r.l1.t : nullptr);
    }

    void _moveDepths() {
        for (int i = 0; i < 3; i++) {
            r.sz[i] = r.sz[i + 1];
        }
    }

    // Gives h / z with 16 bits of fraction, by a rough reciprocal and one correction. With both at
    // 1000, n and d become 64000, u is 262, d2 is 67109 and the result 65536, or 1.0. A z of 0
    // takes the early return, without which the doubling would never end.
    Wide _quotient(Wide z) {
        if (r.h >= 2 * z) {
            _raise(17);
            return 0x1FFFF;
        }
        Wide n = r.h, d = z;
        while (d < 0x8000) {
            d *= 2;
            n *= 2;
        }
        const Wide i = (d - 0x7FC0) / 128;
        // i runs from 0 to 256; the last entry comes out as -1 and is raised to 0.
        const Wide entry = (0x40000 / (i + 0x100) + 1) / 2 - 0x101;
        const Wide u = (entry < 0 ? 0 : entry) + 0x101;
        const Wide d1 = (0x2000080 - d * u) / 256;
        const Wide d2 = (0x80 + d1 * u) / 256;
        const Wide q = (n * d2 + 0x8000) / 65536;
        return q > 0x1FFFF ? 0x1FFFF : q;
    }

    s16 _screen(Wide quotient, s16 ir, s32 offset, int bit) {
        // The offset is whole, so a 32-bit sum with 16 bits of fraction overflows just where this
        // whole part leaves 16 bits.
        const Wide value = _floorShift(quotient * ir, 16) + offset;
        if (value > 32767) {
            _raise(16);
        } else if (value < -32768) {
            _raise(15);
        }
        return s16(_limit(value, -1024, 1023, bit));
    }

    void _project(int vertex, int depth, int point) {
        Vector sums;
        for (int k = 1; k <= 3; k++) {
            sums[k] = Wide(r.m.t[k - 1]) * 4096 + Wide(r.m.m[k - 1][0]) * r.v[vertex].vx +
                      Wide(r.m.m[k - 1][1]) * r.v[vertex].vy + Wide(r.m.m[k - 1][2]) * r.v[vertex].vz;
            _test44(sums[k], k);
        }
        // IR3's own bit does not count here, only the depth's.
        const u32 before = _flag;
        _results(sums);
        _flag = (_flag & ~IR3_BIT) | (before & IR3_BIT);
        // The depth is shifted whatever _sf says.
        const Wide z = _floorShift(sums[3], 12);
        if (z < -32768 || z > 32767) {
            _flag |= IR3_BIT;
        }
        r.sz[depth] = u16(_limit(z, 0, 65535, 18));
        const Wide q = _quotient(r.sz[depth]);
        r.sxy[point] = {_screen(q, r.ir[1], r.ofx, 14), _screen(q, r.ir[2], r.ofy, 13)};
        r.sxyp = r.sxy[point];
        // Only the last point of a command sets IR0. With q at 65536, dqa at 128 and dqb at 0, cue
        // is 8388608 and IR0 2048.
        if (vertex == 2 || depth == 3) {
            const Wide cue = q * r.dqa + r.dqb;
            _test32(cue);
            r.mac[0] = _cut(cue);
            if (cue < 0 || cue > 0x1000000) {
                _raise(12);
            }
            const Wide ir0 = _floorShift(cue, 12);
            r.ir[0] = s16(ir0 < 0 ? 0 : ir0 > 4096 ? 4096 : ir0);
        }
    }

    void _clip() {
        const DVECTOR* p = r.sxy;
        // The sum after two terms is tested too, as it can overflow where the area does not.
        const Wide two = Wide(p[0].vx) * (p[1].vy - p[2].vy) + Wide(p[1].vx) * (p[2].vy - p[0].vy);
        const Wide area = two + Wide(p[2].vx) * (p[0].vy - p[1].vy);
        _test32(two);
        _test32(area);
        r.mac[0] = _cut(area);
    }

    void _average(Wide sum) {
        r.mac[0] = _cut(sum);
        // A negative average gives 0 and raises bit 18.
        r.otz = u16(_limit(_floorShift(r.mac[0], 12), 0, 65535, 18));
    }
};
