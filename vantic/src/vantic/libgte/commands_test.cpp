// Every command against a slow model of its published formula, over random registers, and a few results known
// by hand.

#include "slow_unit_fixture.h"
#include "vantic/gte.h"
#include "vantic/libgte.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <cstring>
#include <random>

namespace {

// The seed is fixed, so a failure comes back at the same place in the next run. Each call
// continues the sequence, and adding a draw anywhere changes all the sets after it.
class RandomRegisters {
public:
    /// A third as a game sets them, a third of any bits, a third full of bounds.
    GteRegisters make() {
        GteRegisters r{};
        // The size of GteRegisters must be a multiple of 8; otherwise the array would be shorter
        // than the copy made from it.
        u64 words[sizeof(r) / 8];
        for (u64& word : words) {
            word = _random();
        }
        std::memcpy(&r, words, sizeof(r));
        // The offsets are narrowed before _tame() shifts them, which then leaves them between -256
        // and 255.
        r.ofx = s16(r.ofx);
        r.ofy = s16(r.ofy);
        // Kind 2 gets no further treatment and keeps its random bits.
        const u64 kind = _random() % 3;
        if (kind == 0) {
            _tame(r);
        } else if (kind == 1) {
            _bound(r);
        }
        return r;
    }
    u32 word() { return u32(_random()); }

private:
    std::mt19937_64 _random{1};

    static void _tameMatrix(MATRIX& matrix, s32 bits) {
        for (auto& row : matrix.m) {
            for (s16& element : row) {
                // Leaves -4096 to 4095, about -1 to 1 in the matrices' scale of 4096.
                element >>= 3;
            }
        }
        for (s32& t : matrix.t) {
            // Keeps the given number of bits with the sign: 13 bits leave -4096 to 4095.
            t >>= 32 - bits;
        }
    }
    static void _tame(GteRegisters& r) {
        _tameMatrix(r.m, 13);
        _tameMatrix(r.l1, 13);
        _tameMatrix(r.l2, 13);
        // Puts the depth between 500 and 33267, so that most points lie in front of the viewer.
        r.m.t[2] = (r.m.t[2] & 0x7FFF) + 500;
        for (SVECTOR& v : r.v) {
            v = {s16(v.vx >> 5), s16(v.vy >> 5), s16(v.vz >> 5), v.pad};
        }
        for (s16& ir : r.ir) {
            ir >>= 3;
        }
        for (DVECTOR& point : r.sxy) {
            point = {s16(point.vx >> 6), s16(point.vy >> 6)};
        }
        for (s32 i = 0; i < 4; i++) {
            r.sz[i] >>= 2;
            r.mac[i] >>= 18;
        }
        r.h >>= 6;
        r.ofx >>= 7;
        r.ofy >>= 7;
        // Three depths times 341 and four times 256 both come to about 1024 times the average, so
        // after the division by 4096 either command yields about a quarter of the average depth.
        r.zsf3 = 341;
        r.zsf4 = 256;
        r.dqa >>= 3;
        r.dqb >>= 8;
    }
    /// Puts bounds in place of about half of the 16-bit halves, whatever register they belong to.
    void _bound(GteRegisters& r) {
        constexpr u16 BOUNDS[] = {0, 1, 0x7FFF, 0x8000, 0x8001, 0xFFFF, 0x0FFF, 0x1000};
        u16 halves[sizeof(r) / 2];
        std::memcpy(halves, &r, sizeof(r));
        u64 random = 0;
        for (u32 i = 0; i < std::size(halves); i++, random >>= 4) {
            // One 64-bit number serves 16 halves with four bits each, then a new one is drawn. The
            // highest of the four decides whether to replace and the other three choose the bound:
            // 0xA puts in 0x7FFF, anything below 8 leaves the half alone.
            random = i % 16 ? random : _random();
            halves[i] = random & 8 ? BOUNDS[random & 7] : halves[i];
        }
        std::memcpy(&r, halves, sizeof(r));
        // The loop may have overwritten either half of the offsets, so they are narrowed again.
        r.ofx = s16(r.ofx);
        r.ofy = s16(r.ofy);
    }
};

/// VANTIC_GTE_TEST_SETS asks for more register sets a command than a quick run takes.
s32 registerSets() {
    const char* sets = std::getenv("VANTIC_GTE_TEST_SETS");
    // Text that isn't a number reads as 0. No command would run then, and the check for flag bits
    // never met would fail.
    return sets ? std::atoi(sets) : 20000;
}

testing::AssertionResult unitHolds(const GteRegisters& expected) {
    if (!std::memcmp(&expected, &gte, sizeof(expected))) {
        return testing::AssertionSuccess();
    }
    // Read by number, through the unit itself.
    const GteRegisters actual = gte;
    testing::AssertionResult result = testing::AssertionFailure() << std::hex;
    for (u32 reg = 0; reg < 64; reg++) {
        const auto read = [reg](const GteRegisters& registers) {
            gte = registers;
            return reg < 32 ? u32(Vantic_GteDataRead(reg)) : u32(Vantic_GteCtrlRead(reg - 32));
        };
        // Lists just the registers that read differently. A difference that no read shows still
        // fails the comparison, but with an empty list.
        if (read(expected) != read(actual)) {
            result << (reg < 32 ? " data " : " control ") << std::dec << reg % 32 << std::hex << ": "
                   << read(actual) << " for " << read(expected);
        }
    }
    return result;
}

TEST(GteCommands, AgreeWithTheSlowModel) {
    RandomRegisters random;
    u32 seen = 0;
    for (u32 index = 0; index < 64; index++) {
        for (s32 i = 0; i < registerSets(); i++) {
            SlowUnit slow(random.make());
            // The low six bits select the command under test; the random bits above them vary its
            // form, matrix, vector and translation.
            const u32 word = (random.word() & ~63u) | index;
            // Must come before slow.run(), which changes slow.r in place into the expected result.
            gte = slow.r;
            Vantic_GteCommand(word);
            slow.run(word);
            ASSERT_TRUE(unitHolds(slow.r)) << " after command " << std::hex << word;
            seen |= gte.flag;
        }
    }
    // The top 20 flag bits must each have been raised at least once, which shows that the random
    // sets really reach the limits. Far fewer sets may miss some.
    EXPECT_EQ(seen & 0xFFFFF000, 0xFFFFF000) << "some bounds were never met";
}

// Gives calls without a result the same type as the others, so that one table can hold both; the
// flag word stands in as their result.
template <void (*Call)()> s32 thenFlag() {
    Call();
    return Vantic_GteReadflg();
}

TEST(GteCommands, DirectCallsEqualTheirCommandWords) {
    // Numbers below 32 are data registers, those from 32 on are control registers. Each row names
    // the register that its call should return.
    constexpr u32 IR0 = 8, OTZ = 7, FLAG = 32 + 31;
    const struct {
        s32 (*call)();
        u32 result;
        u32 word;
    } rows[] = {
        {Vantic_GteRtps, IR0, 0x0080001},
        {Vantic_GteRtpt, IR0, 0x0080030},
        {thenFlag<Vantic_GteNclip>, FLAG, 0x06},
        {Vantic_GteAvsz3, OTZ, 0x2D},
        {Vantic_GteAvsz4, OTZ, 0x2E},
        {thenFlag<Vantic_GteDpcs>, FLAG, 0x0780010},
        {thenFlag<Vantic_GteNccs>, FLAG, 0x108041B},
        {thenFlag<Vantic_GteNcct>, FLAG, 0x118043F},
        {thenFlag<Vantic_GteOp12>, FLAG, 0x008000C},
        {Vantic_GteRt, FLAG, 0x0480012},
        {Vantic_GteRtv0, FLAG, 0x0486012},
        {Vantic_GteRtv1, FLAG, 0x048E012},
        {Vantic_GteRtv2, FLAG, 0x0496012},
        {Vantic_GteRtir, FLAG, 0x049E012},
        {Vantic_GteLcir, FLAG, 0x04DE012},
    };
    RandomRegisters random;
    for (const auto& row : rows) {
        for (s32 i = 0; i < 1000; i++) {
            SlowUnit slow(random.make());
            gte = slow.r;
            const u32 result = u32(row.call());
            slow.run(row.word);
            ASSERT_TRUE(unitHolds(slow.r)) << " after " << std::hex << row.word;
            ASSERT_EQ(result, row.result < 32 ? u32(Vantic_GteDataRead(row.result)) : gte.flag);
        }
    }
}

/// Looks along z without turning, at 1000 units from the picture.
void lookAhead(s32 x, s32 y, s32 z) {
    gte = {};
    InitGeom();
    // The matrix is the unit matrix, 4096 being 1. The vector stays at zero from the clearing
    // above, so the translation alone is the point that gets projected.
    gte.m = {{{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, {x, y, z}};
}

TEST(GteCommands, ProjectionAtItsBounds) {
    // At depth 501 the factor 1000 / 501 still fits and 100 lands on 199. At 500 it reaches 2, is
    // limited to just below that, and raises bit 17. Depth 70000 is cut to 65535, and screen x
    // stays within -1024 to 1023. Bit 31 sums up the errors.
    const struct {
        s32 x, z;
        s32 screenX;
        u16 depth;
        u32 flag;
    } rows[] = {
        {100, 1000, 100, 1000, 0},
        {100, 501, 199, 501, 0},
        {100, 500, 199, 500, 0x80020000},
        {0, 0, 0, 0, 0x80020000},
        {0, -1, 0, 0, 0x80060000},
        {0, 70000, 0, 65535, 0x80440000},
        {1500, 1000, 1023, 1000, 0x80004000},
        {-1500, 1000, -1024, 1000, 0x80004000},
        {20100, 501, 1023, 501, 0x80014000},
    };
    for (const auto& row : rows) {
        lookAhead(row.x, 0, row.z);
        // Without this factor the depth cue can't add flag bits of its own to the expected ones.
        gte.dqa = 0;
        Vantic_GteRtps();
        EXPECT_EQ(gte.sxy[2].vx, row.screenX) << row.x << " at " << row.z;
        EXPECT_EQ(gte.sz[3], row.depth) << row.x << " at " << row.z;
        EXPECT_EQ(gte.flag, row.flag) << row.x << " at " << row.z;
    }
}

TEST(GteCommands, WholeDepthMayLeaveIr3WithoutABit) {
    lookAhead(0, 0, 9);
    gte.dqa = 0;
    // Bit 19 is clear, so nothing is shifted: depth 9 becomes 9 * 4096 = 0x9000 in MAC3, and IR3
    // is limited to 32767. The flag for IR3 goes by the shifted depth, which is 9 and within
    // bounds, so bit 22 stays clear.
    Vantic_GteCommand(0x01);
    EXPECT_EQ(gte.mac[3], 0x9000);
    EXPECT_EQ(gte.ir[3], 32767);
    EXPECT_EQ(gte.flag & 1u << 22, 0u);
}

} // namespace
