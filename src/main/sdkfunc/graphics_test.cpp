/*
 * Links two mask packets, draws them and expects both on record once BreakDraw() has returned; the
 * 5 shows that any nonzero argument switches the mask on.
 */
#include "vantic/libgpu.h"
#include "vantic/libgpu/recorded_drawing_fixture.h"

#include <gtest/gtest.h>

TEST(SdkGraphics, TheMaskSwitchIsDrawnBeforeABreakEnds) {
    RecordedDrawing drawing;
    DR_STP on, off;
    SetDrawStp(&on, 5);
    SetDrawStp(&off, 0);
    CatPrim(&on, &off);
    TermPrim(&off);
    DrawOTag(&on);
    EXPECT_EQ(BreakDraw(), 1);
    EXPECT_EQ(drawing.take(), (std::vector<std::string>{"mask 1,0", "mask 0,0"}));
}
