/*
 * Checks the caption writer against the game's own reader: captionFile() makes the bytes,
 * cyCapDecode() turns them into a CapFile, and the tests compare what they find there with what
 * went in. A sequence is walked as an array, with the head at 0, then the texts, then the end
 * record. The decoded file is the test's to release with cyCapFree().
 */
#include "discmake/content/texts/caption_file.h"

#include "gameplay/scripts/caption_text.h"

#include <gtest/gtest.h>

TEST(CaptionFile, TheGameReadsWhatIsWritten) {
    const std::vector<u8> file = captionFile({{.head = {.kind = CAP_COMMAND_COUNTED,
                                                        .flags = 5,
                                                        .maximum = 3,
                                                        .flagLow = 44,
                                                        .flagHigh = 1,
                                                        .nextCommand = 2},
                                               .texts = {{.text = "A{2}\n[11:b]",
                                                          .key = 6,
                                                          .speaker = CAPTION_KESRA,
                                                          .cue = 9,
                                                          .view = 4,
                                                          .minFrames = 70},
                                                         {.text = "", .key = 7, .actionId = 33}}},
                                              {},
                                              {.texts = {{.text = "!"}}}});
    CapFile* const decoded = cyCapDecode(file.data(), file.size());
    ASSERT_TRUE(decoded);
    ASSERT_EQ(decoded->commands->count, 3);
    // The command without texts has no sequence, yet it keeps its place, so the third command is
    // still entry 2.
    EXPECT_FALSE(decoded->commands->entries[1]);

    const CapSequenceRecord* const first = decoded->commands->entries[0];
    const CapCommandHead& head = reinterpret_cast<const CapCommandHead&>(*first);
    EXPECT_EQ(head.kind, CAP_COMMAND_COUNTED);
    EXPECT_EQ(head.maximum, 3);
    // The two bytes are halves of one number: 44 + 1 * 256 = 300.
    EXPECT_EQ(head.flagLow | head.flagHigh << 8, 300);
    EXPECT_EQ(head.nextCommand, 2);

    // The icon and the choice carry their number in the low byte, 2 and 0x0B for 11. The brackets
    // leave no code, and the last line break is the one that the writer adds.
    const std::vector<u16> text = {'A' - ' ',
                                   0x8402,
                                   CAP_CAPTION_TEXT_LINE_BREAK,
                                   CAP_CAPTION_TEXT_SPACER,
                                   CAP_CAPTION_TEXT_SPACER,
                                   CAP_CAPTION_TEXT_SPACER,
                                   CAP_CAPTION_TEXT_SPACER,
                                   0x850B,
                                   'b' - ' ',
                                   CAP_CAPTION_TEXT_LINE_BREAK,
                                   CAP_CAPTION_TEXT_END};
    const CapSequenceRecord& record = first[1];
    EXPECT_EQ(std::vector<u16>(record.textRef.text, record.textRef.text + text.size()), text);
    EXPECT_EQ(record.key, 6);
    EXPECT_EQ(record.trigger, 9 << 1 | 1);
    EXPECT_EQ(record.minDisplayFrames, 70);
    EXPECT_EQ(record.control.bytes[1], 4);
    // Titles count from 1, so 96 for CAPTION_KESRA leads to cell 95. A width beyond three letters
    // shows that it is a whole name.
    const TextGlyphCell &name = decoded->glyphs[record.control.text.title - 1],
                        &letter = decoded->glyphs['A' - ' '];
    EXPECT_GT(name.width, 3 * letter.width);
    EXPECT_EQ(first[2].actionId, 33);
    EXPECT_EQ(first[2].textRef.text[0], CAP_CAPTION_TEXT_END);
    // The end record comes after the head and two texts.
    EXPECT_TRUE(capCaptionIsEnd(first + 3));
    cyCapFree(decoded);
}

// Without commands there are still the header, the glyph cells and two empty tables: 20 + 424 + 4
// + 4 = 452 bytes.
TEST(CaptionFile, ARoomMayHaveNothingToSay) {
    const std::vector<u8> file = captionFile({});
    CapFile* const decoded = cyCapDecode(file.data(), file.size());
    ASSERT_TRUE(decoded);
    EXPECT_EQ(decoded->commands->count, 0);
    cyCapFree(decoded);
}
