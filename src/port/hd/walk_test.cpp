// The walk through an ordering table, and the capture's target.
#include "port/hd/capture.h"

#include <gtest/gtest.h>
#include <vector>

using namespace host;

namespace {

using Words = std::vector<u32>;

// Copies the state, as the walk goes on changing the one that it hands to the callback.
struct Visited {
    u32 code, count;
    GpuState state;
};

void _note(const void*, u32, const u32* words, u32 count, const GpuState& state, void* context) {
    static_cast<std::vector<Visited>*>(context)->push_back({words[0] >> 24, count, state});
}

bool _walk(const Words& words) {
    GpuState state = {};
    return cyGpuWalkWords(state, words.data(), static_cast<u32>(words.size()), nullptr, nullptr, nullptr);
}

TEST(GpuWalk, KnowsEachCommandsLength) {
    const struct {
        u32 code, count;
    } cases[] = {{0x00, 1}, {0x02, 3}, {0x20, 4},  {0x24, 7}, {0x28, 5}, {0x2C, 9}, {0x30, 6},
                 {0x34, 9}, {0x38, 8}, {0x3C, 12}, {0x40, 3}, {0x50, 4}, {0x60, 3}, {0x64, 4},
                 {0x68, 2}, {0x7C, 3}, {0x80, 4},  {0xC0, 3}, {0xE3, 1}, {0xF8, 3}};
    for (const auto& row : cases) {
        // The filler words are zeros, which pass as one-word commands of code 0; a length taken
        // too small thus shows only in the last check, with a word missing.
        Words words(row.count);
        words[0] = row.code << 24;
        EXPECT_TRUE(_walk(words)) << std::hex << row.code;
        words.push_back(0xA0000000); // whatever takes it for its own word passes over it
        EXPECT_FALSE(_walk(words)) << std::hex << row.code;
        words.resize(row.count - 1);
        // One-word commands leave an empty list here, and a walk over nothing succeeds.
        EXPECT_EQ(_walk(words), words.empty()) << std::hex << row.code;
    }
}

TEST(GpuWalk, FindsTheEndOfALine) {
    EXPECT_TRUE(_walk({0x48000000, 1, 2, 3, 4, 0x55555555, 0xE1000000}));
    EXPECT_FALSE(_walk({0x48000000, 1, 2, 3, 4}));
    // Places 4 and 6 are tested in a shaded line, so the mark in place 5 counts as a point and the
    // one in place 6 ends the line after 7 words.
    EXPECT_TRUE(_walk({0x58000000, 1, 2, 3, 4, 0x50005000, 0x50005000})) << "a point is no end";
    EXPECT_FALSE(_walk({0x58000000, 1, 2, 3, 4, 0x50005000}));
}

TEST(GpuWalk, TellsTheStateThatEachPacketOfATableMeets) {
    DRAWENV environment;
    SetDefDrawEnv(&environment, 0, 272, 320, 240);
    environment.ofs[0] = 160;
    environment.ofs[1] = 272 + 120;

    struct {
        DR_TPAGE drawMode;
        SPRT sprite;
    } joined = {};
    SetDrawTPage(&joined.drawMode, 0, 1, 0x96);
    SetSprt(&joined.sprite);
    MargePrim(&joined.drawMode, &joined.sprite);
    POLY_GT3 triangle = {};
    SetPolyGT3(&triangle);
    triangle.tpage = 0x1B;
    SPRT_8 last = {};
    SetSprt8(&last);
    OT_TYPE table[2];
    ClearOTagR(table, 2);
    // AddPrim() puts each primitive in front of those already in the entry, and the reversed table
    // runs from entry 1 to entry 0. The walk thus meets `joined`, `triangle`, `last`.
    AddPrim(&table[0], &last);
    AddPrim(&table[0], &triangle);
    AddPrim(&table[1], &joined);

    GpuState state;
    ASSERT_TRUE(cyGpuStateFromEnv(state, environment));
    EXPECT_EQ((std::vector{state.clipX0, state.clipY0, state.clipX1, state.clipY1}),
              (std::vector{0, 272, 319, 511}));
    EXPECT_EQ((std::vector{state.offsetX, state.offsetY}), (std::vector{160, 392}));

    std::vector<Visited> visited;
    ASSERT_TRUE(cyGpuWalkOt(state, &table[1], _note, &visited));
    // Leaves the draw mode, the sprite, the triangle and the small sprite, in places 0 to 3.
    std::erase_if(visited, [](const Visited& command) { return command.code == 0; });
    ASSERT_EQ(visited.size(), 4u);
    EXPECT_EQ(visited[1].code, 0x64u);
    EXPECT_EQ(visited[1].state.drawMode, 0xE1000296u);
    EXPECT_EQ(visited[3].code, 0x74u);
    // Only the page bits change from 0xE1000296: 0x96 gives way to 0x1B, and 0x200 stays.
    EXPECT_EQ(visited[3].state.drawMode, 0xE100021Bu) << "the triangle's page stays in force";
    EXPECT_EQ(visited[3].state.clipY1, 511);
}

TEST(GpuWalk, ReadsOffsetsWithTheirSign) {
    GpuState state = {};
    // Both fields are 11 bits wide: -3 is packed as 0x7FD, and -1024, packed as 0x400, is the
    // lowest value.
    const Words words = {0xE5000000 | (0x7FF & -3) | (0x7FF & -1024) << 11};
    ASSERT_TRUE(cyGpuWalkWords(state, words.data(), 1, nullptr, nullptr, nullptr));
    EXPECT_EQ(state.offsetX, -3);
    EXPECT_EQ(state.offsetY, -1024);
}

TEST(CaptureTarget, IsAViewAndAKey) {
    CaptureTarget target;
    ASSERT_TRUE(cyBackgroundParseCaptureTarget("4,47,20,2:00c6EBfa46d15695", &target));
    EXPECT_EQ(target.location, (HdLocation{4, 47, 20, 2}));
    EXPECT_EQ(target.key, 0x00c6ebfa46d15695u);
    // Refused are a key of a lone 0, a first number of 6, a blank after the key, only three
    // numbers, an area of 256, a third number of 51 and an empty text.
    for (const char* text :
         {"1,1,15,1:0", "6,1,1,1:ff", "1,1,1,1:ff ", "1,1,1:ff", "1,256,1,1:ff", "1,1,51,1:ff", ""}) {
        EXPECT_FALSE(cyBackgroundParseCaptureTarget(text, &target)) << text;
    }
}

} // namespace
