// The angle tables that the library's files share. Angles are in 4096ths of a turn, 4096 is 1.0.
#pragma once

#include "vantic/types.h"

#include <array>

struct SineCosine {
    s16 sine, cosine;
};

extern const std::array<SineCosine, 4096> rcossin_tbl;

/// The table is exactly odd and even, so that negative angles need no case of their own.
inline SineCosine sineCosine(s32 angle) {
    return rcossin_tbl[angle & 0xFFF];
}
