// Square roots from a table: exact to about one part in 128.
#include "vantic/libgte.h"
#include "vantic/log.h"

#include <array>
#include <bit>

namespace {

constexpr const char* LOG_SOURCE = "vantic\\src\\vantic\\libgte_sw_sqrt";

// 512 times the square root of 64 to 255, rounded down.
constexpr std::array<s16, 192> SQRT = [] {
    std::array<s16, 192> table{};
    s32 root = 4096;
    for (s32 i = 0; i < 192; ++i) {
        while ((root + 1) * (root + 1) <= (i + 64) << 18) {
            ++root;
        }
        table[i] = s16(root);
    }
    return table;
}();

struct RootKind {
    const char* name;
    const char* function;
    u32 fractionShift;
};
constexpr RootKind ROOT_0 = {"SquareRoot0", "SquareRoot0_impl", 12};
constexpr RootKind ROOT_12 = {"SquareRoot12", "SquareRoot12_impl", 6};

s32 _squareRoot(s32 a, const RootKind& kind) {
    if (a == 0) {
        return 0;
    }
    if (a < 0) {
        LOG_AS(kind.function, VANTIC_WARN, "%s(%d) negative value", kind.name, a);
    }
    // An even shift brings the leading bits into 64 to 255, so that the root's own shift is a whole number.
    const s32 zeros = std::countl_zero(u32(a < 0 ? ~a : a)) & ~1;
    s32 index = (zeros >= 24 ? s32(u32(a) << (zeros - 24)) : a >> (24 - zeros)) - 64;
    if (index < 0 || index >= s32(SQRT.size())) {
        LOG_AS(kind.function, VANTIC_WARN, "%s(%d) out of bounds", kind.name, a);
        index = (index % 192 + 192) % 192;
    }
    return s32((u32(SQRT[index]) << ((30 - zeros) / 2 & 31)) >> kind.fractionShift);
}

} // namespace

s32 SquareRoot0(s32 a) {
    return _squareRoot(a, ROOT_0);
}

s32 SquareRoot12(s32 a) {
    return _squareRoot(a, ROOT_12);
}
