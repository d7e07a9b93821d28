/*
 * Pins the generator's first draw and shows that a saved state resumes the sequence.
 */
#include "vantic/os.h"

#include <gtest/gtest.h>

TEST(Random, GivesTheConsolesSequence) {
    Vantic_Srand(1);
    EXPECT_EQ(Vantic_Rand(), 16838);
    u32 state = Vantic_RandState();
    EXPECT_EQ(state, 1103527590u);
    s32 next = Vantic_Rand();
    Vantic_Srand(state);
    EXPECT_EQ(Vantic_Rand(), next);
}
