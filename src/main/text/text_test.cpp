/*
 * Checks number formatting, line drawing, line measuring and the caption stream. The number tests
 * call the functions directly on one small buffer. The drawing tests spawn a task that draws a
 * line and ends itself, step the frame, and then read the sprites back from the list of drawn
 * primitives. Letters are told apart by their texture coordinates, and colours by the sprites' own
 * colour bytes.
 */
#include "main/text/text_fonts.h"

#include "main/frame/frame_fixture.h"

#include <algorithm>
#include <cstring>
#include <string>

namespace {

const u8* _text(const char* text) {
    return reinterpret_cast<const u8*>(text);
}
const char* _chars(const u8* text) {
    return reinterpret_cast<const char*>(text);
}

TEST(TextNumbers, AreWrittenWithinTheirLimits) {
    u8 buffer[12];
    EXPECT_STREQ(_chars(textItoaUnsigned(buffer, 0)), "0");
    // Nine digits are the most that is written, so the larger value shows as nine nines.
    EXPECT_STREQ(_chars(textItoaUnsigned(buffer, 4'000'000'000u)), "999999999");
    EXPECT_STREQ(_chars(textItoaSigned(buffer, -5)), "-5");
    // The magnitude of this value does not fit in an s32, so it is the hardest case for the sign
    // handling.
    EXPECT_STREQ(_chars(textItoaSigned(buffer, INT32_MIN)), "-99999999");
    EXPECT_STREQ(_chars(textItoaSignPrefixed(buffer, 12)), "+12");
    EXPECT_STREQ(_chars(textItoaPadded(buffer, 7, 3)), "007");
    EXPECT_STREQ(_chars(textItoaPadded(buffer, 1234, 3)), "999");
    EXPECT_STREQ(_chars(textFormatPlayTime(buffer, 59)), "0:59");
    EXPECT_STREQ(_chars(textFormatPlayTime(buffer, 61)), "1:01");
    EXPECT_STREQ(_chars(textFormatPlayTime(buffer, 65535)), "999:59");
    EXPECT_STREQ(_chars(textSkipLines(_text("one\\Ntwo\nthree"), 2)), "three");
}

class Text : public FrameTest {
protected:
    /// The glyphs of a line, from left to right.
    std::vector<const SPRT*> draw(const char* text) {
        // The spawned function captures nothing, so the text and the request reach it through
        // static members. The request also stays readable after the task has ended.
        sText = text;
        spawn([](Task* task) {
            sRequest = {.x = 0, .y = 0, .otIndex = 8, .colorRgb = 0x112233, .glyphTable = 4};
            textDrawString(&sRequest, _text(sText));
            taskKill(task);
        });
        step();
        std::vector<const SPRT*> glyphs;
        for (const DrawnPrim& prim : drawn) {
            // Other primitives may share the frame; the length of a sprite and the request's own
            // table entry pick out the letters.
            if (prim.prim->len == 4 && prim.entry == 8) {
                glyphs.push_back(reinterpret_cast<const SPRT*>(prim.prim));
            }
        }
        // The order in the table need not be the order along the line, so the sprites are sorted
        // by x.
        std::ranges::sort(glyphs, {}, &SPRT::x0);
        return glyphs;
    }
    static inline const char* sText;
    static inline TextDrawReq sRequest;
};

TEST_F(Text, EscapesNeverShowAndNeverRunPastTheEnd) {
    struct Case {
        const char* text;
        const char* shown;
    };
    // An unknown escape loses only its backslash, an unknown colour letter is swallowed, and a
    // line break ends the drawing. The last texts stop in the middle of an escape.
    for (const Case& test : {Case{"A\\CRB", "AB"}, Case{"\\CxA", "A"}, Case{"\\QA", "QA"}, Case{"A\\nB", "A"},
                             Case{"A\r\nB", "A"}, Case{"AB\\", "AB"}, Case{"AB\\C", "AB"}, Case{"", ""}}) {
        SCOPED_TRACE(test.text);
        const std::vector<const SPRT*> glyphs = draw(test.text);
        ASSERT_EQ(glyphs.size(), std::strlen(test.shown));
        for (size_t i = 0; i != glyphs.size(); ++i) {
            EXPECT_EQ(glyphs[i]->u0, _gFontGlyphsLarge.glyphs[test.shown[i] - FONT_FIRST_CODE].u);
        }
    }
}

TEST_F(Text, EscapesChangeColorFontAndStyle) {
    const std::vector<const SPRT*> glyphs = draw("A\\CRB\\SSC\\W1D");
    ASSERT_EQ(glyphs.size(), 4u);
    // Red is the lowest byte of the colour, so 0x112233 gives 0x33.
    EXPECT_EQ(glyphs[0]->r0, 0x33);
    EXPECT_EQ(glyphs[1]->r0, 0x66);
    EXPECT_EQ(glyphs[1]->b0, 0);
    EXPECT_GE(glyphs[1]->v0, FONT_LARGE_ROW);
    EXPECT_LT(glyphs[2]->v0, FONT_MEDIUM_ROW);
    EXPECT_EQ(sRequest.drawMode, 1) << "the style stays with the request";
}

TEST_F(Text, LinesAreMeasuredAsTheyAreDrawn) {
    const u32 size = textMeasureUiTextSize(_text("I\\NMore text\r\nII"));
    // "\r\n" counts as one break, so these are three lines.
    EXPECT_EQ(size >> 16, 45u);
    EXPECT_EQ(static_cast<s32>(size & 0xFFFF), textMeasureLineWidth(_text("More text")));

    TextDrawReq request = {.x = 100, .glyphTable = 4, .alignment = 1};
    textAlignLine(&request, _text("More text"));
    EXPECT_EQ(request.x, 100 - textMeasureLineWidth(_text("More text")) / 2);

    const std::string endless(5000, 'x');
    EXPECT_GT(textMeasureUiTextSize(_text(endless.c_str())), 0u);
}

TEST_F(Text, CaptionsAppearAtTheirPaceAndThenEnd) {
    struct Case {
        s16 charDelay;
        std::vector<s32> results;
    };
    for (const Case& test : {Case{-1, {0, 0, 0, -1, 0, 1}}, Case{1, {0, 0, 0, 0, -1, 0, 0, 0, 0, 1}}}) {
        SCOPED_TRACE(test.charDelay);
        u8 chars[] = {1, 127, 255};
        TextStream stream = {.tpageX = 960,
                             .tpageY = 256,
                             .charDelay = test.charDelay,
                             .chars = chars,
                             .glyphs = gTextCaptionGlyphCells,
                             .delayReload = 2};
        u8 phase = 0;
        s16 framesLeft = 0;
        std::vector<s32> results;
        // The limit of 20 calls makes a stream that never ends fail the comparison instead of
        // hanging the test.
        while (results.size() < 20 && (results.empty() || results.back() != 1)) {
            step();
            results.push_back(textDrawStream(&stream, &phase, &framesLeft, 0));
        }
        EXPECT_EQ(results, test.results);
    }
}

} // namespace
