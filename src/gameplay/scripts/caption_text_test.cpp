/*
 * Draws one caption through a task, as the game would, and compares the primitives of the frame
 * with places worked out by hand. The caption is a global because both the test and the task need
 * it; it is laid out before the task first runs. Later frames follow the caret through its delay
 * and its pulse.
 */
#include "gameplay/scripts/caption_text.h"

#include "main/frame/frame_fixture.h"

#include <algorithm>

namespace {

// The GPU's codes with their flags: the box is a shaded quad (0x38) with blending (2), a glyph a
// textured one (0x3C) with blending and raw texture (3), the caret a plain shaded triangle.
constexpr u8 CODE_BOX = 0x3A, CODE_GLYPH = 0x3F, CODE_CARET = 0x30;

CapCaption _gCaption;
void _drawTask(Task*) {
    capCaptionDraw(&_gCaption);
}

class CaptionText : public FrameTest {
protected:
    /// In the order in which they were added.
    template <typename Prim> std::vector<const Prim*> find(u8 code) const {
        std::vector<const Prim*> found;
        for (const DrawnPrim& entry : drawn) {
            if (entry.prim->code == code) {
                // Frames are listed in drawing order, where the last one added comes first;
                // inserting at the front turns that round.
                found.insert(found.begin(), reinterpret_cast<const Prim*>(entry.prim));
            }
        }
        return found;
    }
};

TEST_F(CaptionText, IsCentredInItsBox) {
    constexpr TextGlyphCell GLYPHS[] = {{0, 0, 11, 9}, {11, 0, 6, 14}};
    constexpr u16 TEXT[] = {0,
                            CAP_CAPTION_TEXT_SPACER,
                            0x0C01, // palette 3
                            CAP_CAPTION_TEXT_LINE_BREAK,
                            0,
                            CAP_CAPTION_TEXT_LINE_BREAK,
                            CAP_CAPTION_TEXT_END};
    const CapSequenceRecord record = {.textRef = {.text = TEXT}};
    _gCaption = {.glyphs = GLYPHS, .texturePageX = 384, .texturePageY = 0};
    capCaptionSelect(&_gCaption, &record, 208);
    gDisplayState.vramYOffset = 2;
    spawn(_drawTask);
    step();

    const auto boxes = find<POLY_G4>(CODE_BOX);
    // The lines are 16 and 11 high, so the top is 208 - 27 - 120 + 1 = 62, less a shake of 2.
    ASSERT_EQ(boxes.size(), 2u);
    EXPECT_EQ(boxes[0]->x0, -21);
    EXPECT_EQ(boxes[0]->y0, 60);
    EXPECT_EQ(boxes[0]->x3, 25);
    EXPECT_EQ(boxes[0]->y3, 87);

    const auto glyphs = find<POLY_GT4>(CODE_GLYPH);
    ASSERT_EQ(glyphs.size(), 6u) << "each twice";
    const struct {
        s16 left, bottom;
        u16 clut, tpage;
    } expected[] = {{-14, 75, 0x3D50, 0x26}, {-14, 75, 0x3D50, 0x46}, {-1, 75, 0x3D53, 0x26},
                    {-1, 75, 0x3D53, 0x46},  {-10, 86, 0x3D50, 0x26}, {-10, 86, 0x3D50, 0x46}};
    for (size_t i = 0; i != glyphs.size(); i++) {
        EXPECT_EQ(glyphs[i]->x0, expected[i].left) << i;
        EXPECT_EQ(glyphs[i]->y3, expected[i].bottom) << i;
        EXPECT_EQ(glyphs[i]->clut, expected[i].clut) << i;
        EXPECT_EQ(glyphs[i]->tpage, expected[i].tpage) << i;
    }

    // With the step above these make 30 draws, the whole delay.
    step(29);
    EXPECT_TRUE(find<POLY_G3>(CODE_CARET).empty());
    std::vector<s32> greys;
    for (s32 i = 0; i != 16; i++) {
        step();
        const auto carets = find<POLY_G3>(CODE_CARET);
        ASSERT_EQ(carets.size(), 1u);
        EXPECT_EQ(carets[0]->x0, 7);
        EXPECT_EQ(carets[0]->y0, 86);
        // Undoes the scaling of the tip's grey, rounding up what the division cut off: 68 is level
        // 8 again.
        greys.push_back((carets[0]->r0 * 15 + 127) / 128);
    }
    EXPECT_EQ(greys, (std::vector<s32>{8, 9, 10, 11, 12, 13, 14, 15, 14, 13, 12, 11, 10, 9, 8, 9}));
}

} // namespace
