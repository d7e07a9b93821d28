/*
 * Checks that the setters give primitives the right packet length and that MargePrim() joins
 * neighbours without losing a command. Lengths are compared with the word count the recording back
 * end expects for the same command. Joined packets are also sent through DrawOTag() and
 * DrawSync(), so the recorded operations show whether the queue still reads them properly.
 */
#include "vantic/libgpu.h"
#include "vantic/libgpu/recorded_drawing_fixture.h"

#include <cstring>
#include <gtest/gtest.h>

namespace {

using Operations = std::vector<std::string>;

// The 0xEE filling makes a word the setter should have written, such as a line's end, stand out
// instead of being zero by chance.
template <typename Prim> Prim _made(void (*set)(Prim*)) {
    Prim prim;
    std::memset(&prim, 0xEE, sizeof prim);
    set(&prim);
    return prim;
}

// The packet must hold as many words as the unit will read for its command.
template <typename Prim> void _expectWholePacket(void (*set)(Prim*), const char* name) {
    const Prim prim = _made(set);
    u32 words[16];
    std::memcpy(words, reinterpret_cast<const u8*>(&prim) + sizeof(OT_TYPE), sizeof prim - sizeof(OT_TYPE));
    EXPECT_EQ(prim.len, static_cast<u_long>(RecordedDrawing::primitiveWords(words[0]))) << name;
    // Matches lines with more than two points: 0x48, 0x4C, 0x58 and 0x5C pass, 0x40 and 0x50 do
    // not.
    if ((words[0] & 0xE8000000) == 0x48000000) {
        EXPECT_EQ(words[prim.len - 1], 0x55555555u) << name << " must end its line";
    }
}
// Builds the setter's name and the label for failures from one word.
#define EXPECT_WHOLE_PACKET(name) _expectWholePacket(Set##name, #name)

TEST(LibgpuPrims, PacketsAreAsLongAsTheirCommand) {
    EXPECT_WHOLE_PACKET(PolyF3);
    EXPECT_WHOLE_PACKET(PolyFT3);
    EXPECT_WHOLE_PACKET(PolyG3);
    EXPECT_WHOLE_PACKET(PolyGT3);
    EXPECT_WHOLE_PACKET(PolyF4);
    EXPECT_WHOLE_PACKET(PolyFT4);
    EXPECT_WHOLE_PACKET(PolyG4);
    EXPECT_WHOLE_PACKET(PolyGT4);
    EXPECT_WHOLE_PACKET(Sprt8);
    EXPECT_WHOLE_PACKET(Sprt16);
    EXPECT_WHOLE_PACKET(Sprt);
    EXPECT_WHOLE_PACKET(Tile1);
    EXPECT_WHOLE_PACKET(Tile8);
    EXPECT_WHOLE_PACKET(Tile16);
    EXPECT_WHOLE_PACKET(Tile);
    EXPECT_WHOLE_PACKET(LineF2);
    EXPECT_WHOLE_PACKET(LineG2);
    EXPECT_WHOLE_PACKET(LineF3);
    EXPECT_WHOLE_PACKET(LineG3);
    EXPECT_WHOLE_PACKET(LineF4);
    EXPECT_WHOLE_PACKET(LineG4);
}

TEST(LibgpuPrims, TwoTrianglesBecomeOnePacket) {
    // A POLY_F3 takes 32 bytes, 16 of them header, so the second starts right behind the first.
    alignas(8) u8 memory[64];
    auto* first = reinterpret_cast<POLY_F3*>(memory);
    auto* second = reinterpret_cast<POLY_F3*>(memory + 32);
    SetPolyF3(first);
    SetPolyF3(second);
    // Wrong order and a distance that is no multiple of four bytes are both refused before
    // anything is written, so the records are still whole for the real merge.
    EXPECT_EQ(MargePrim(second, first), -1);
    EXPECT_EQ(MargePrim(first, memory + 33), -1);
    ASSERT_EQ(MargePrim(first, second), 0);
    EXPECT_EQ(first->len, 12u);
    u32 words[12];
    std::memcpy(words, memory + sizeof(OT_TYPE), sizeof words);
    // These four words were the second record's header.
    EXPECT_EQ((std::vector(words + 4, words + 8)), (std::vector<u32>{0, 0, 0, GPU_MERGE_MARKER}));

    RecordedDrawing drawing;
    // The setters leave the link alone, so the list needs its end before it is drawn.
    TermPrim(first);
    DrawOTag(first);
    DrawSync(0);
    EXPECT_EQ(drawing.take(), (Operations{"draw 20", "draw 20"}));
}

// Both entries of the draw mode must survive, before a sprite and behind it.
TEST(LibgpuPrims, ADrawModeIsMergedWhole) {
    // One struct keeps the three records in ascending order and close together, as merging
    // requires.
    struct {
        DR_MODE before;
        SPRT_8 sprite;
        DR_MODE after;
    } list;
    const RECT window = {8, 16, 8, 16};
    SetDrawMode(&list.before, 0, 0, 5, &window);
    SetSprt8(&list.sprite);
    SetDrawMode(&list.after, 0, 1, 6, &window);
    ASSERT_EQ(MargePrim(&list.before, &list.sprite), 0);
    // The first record is already a joined one here. Its marker keeps the length from being
    // doubled as if it still held 64-bit entries.
    ASSERT_EQ(MargePrim(&list.before, &list.after), 0);

    RecordedDrawing drawing;
    TermPrim(&list.before);
    DrawOTag(&list.before);
    DrawSync(0);
    EXPECT_EQ(drawing.take(),
              (Operations{"page 005", "window 31,30 1,2", "draw 74", "page 206", "window 31,30 1,2"}));
}

TEST(LibgpuPrims, PacketsTooFarApartStayAlone) {
    static struct {
        POLY_F3 first;
        // 8 words of the first record and 244 of gap make a distance of 252; with the second
        // packet's 4 words that is 256, one more than allowed.
        u32 gap[244];
        POLY_F3 second;
    } list;
    SetPolyF3(&list.first);
    SetPolyF3(&list.second);
    EXPECT_EQ(MargePrim(&list.first, &list.second), -1);
    // A refused merge leaves the length as it was.
    EXPECT_EQ(list.first.len, 4u);
}

} // namespace
