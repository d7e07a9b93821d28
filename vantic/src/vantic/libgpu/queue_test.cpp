/*
 * Builds small primitive lists by hand, sends them through the queue, and compares either the
 * recorded back-end operations or the raw queue entries with expected values. Drawing goes from
 * the list into queue_buf and from there through gDraw, where the recorder logs it as text. The
 * tests share queue_len and the draw table, so the fixture's recorder resets both around each
 * test. A test that calls GPU_Enqueue directly sees lengths that run on from call to call until
 * queue_len is set back.
 */
#include "vantic/libgpu.h"
#include "vantic/libgpu/queue.h"
#include "vantic/libgpu/recorded_drawing_fixture.h"
#include "vantic/pgxp.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

using Operations = std::vector<std::string>;

class GpuQueueTest : public testing::Test {
protected:
    // DrawSync(0) has to come before take(), or entries still waiting in the queue would be absent
    // from the log.
    static Operations drawn(void* list) {
        DrawOTag(list);
        DrawSync(0);
        return RecordedDrawing::take();
    }

    RecordedDrawing drawing_;
};

TEST_F(GpuQueueTest, AnOrderingTableIsDrawnFromItsFarEnd) {
    OT_TYPE table[8];
    ClearOTagR(table, 8);
    POLY_F3 near, far, behindFar;
    SetPolyF3(&near);
    SetPolyF3(&far);
    SetSemiTrans(&far, 1);
    SetPolyF3(&behindFar);
    SetShadeTex(&behindFar, 1);
    DR_TPAGE page;
    SetDrawTPage(&page, 0, 0, 3);
    // The walk starts at table[7] and goes down. Entry 6 holds two primitives, and the one added
    // last comes first, so behindFar (21) precedes far (22); then follow the page at entry 5 and
    // near (20) at entry 1.
    addPrim(&table[1], &near);
    AddPrim(&table[6], &far);
    AddPrim(&table[6], &behindFar);
    addPrim(&table[5], &page);
    EXPECT_EQ(drawn(&table[7]), (Operations{"draw 21", "draw 22", "page 003", "draw 20"}));
    EXPECT_EQ(drawn(ClearOTag(table, 8)), Operations{});
}

TEST_F(GpuQueueTest, DrawingWordsAreWidenedAndCommandsCopiedWhole) {
    POLY_F3 triangle;
    SetPolyF3(&triangle);
    triangle.r0 = 1, triangle.g0 = 2, triangle.b0 = 3;
    triangle.x0 = -1, triangle.y0 = 5;
    TermPrim(&triangle);
    EXPECT_EQ(GPU_Enqueue(&triangle), 4);
    // The command byte 20 is on top, with blue, green and red below it, so red 1 ends up in the
    // lowest byte.
    EXPECT_EQ(queue_buf[0], 0x20030201u);
    EXPECT_EQ(queue_buf[1], 0x0005FFFFu);

    const RECT rect = {1, 2, 3, 4};
    DR_MOVE move;
    SetDrawMove(&move, &rect, -1, 6);
    TermPrim(&move);
    // The result is the queue's total length: the triangle's 4 entries plus 5 for the move, which
    // therefore begins at entry 4.
    EXPECT_EQ(GPU_Enqueue(&move), 9);
    EXPECT_EQ(queue_buf[5], 0x80000000u);
    EXPECT_EQ(queue_buf[7], 0x0006FFFFu);
}

TEST_F(GpuQueueTest, APreciseVertexFollowsItsWord) {
    TILE_1 tile;
    SetTile1(&tile);
    tile.x0 = 3, tile.y0 = 4;
    TermPrim(&tile);
    const u32 word = 4 << 16 | 3;
    Vantic_PgxpSetActive(1);
    Vantic_GteStorePgxpVertex(&tile.x0, word, 3.25f, 4.5f, 100);
    GPU_Enqueue(&tile);
    float x = 0, y = 0, z = 0;
    // The vertex was stored under the address of tile.x0, yet it must be found under the entry its
    // word was copied to: entry 1, behind the colour word.
    EXPECT_EQ(Vantic_PgxpLookupVertex(&queue_buf[1], word, &x, &y, &z), 1);
    EXPECT_EQ(x, 3.25f);
    Vantic_PgxpSetActive(0);
}

TEST_F(GpuQueueTest, BrokenListsEnd) {
    POLY_F3 first, second;
    SetPolyF3(&first);
    SetPolyF3(&second);
    first.tag = 0;
    EXPECT_EQ(drawn(&first), Operations{"draw 20"});
    EXPECT_EQ(drawn(nullptr), Operations{});
    CatPrim(&first, &second);
    // The two primitives now link to each other. The walk must give up by count, here after 65536
    // packets, since no end mark will ever come.
    CatPrim(&second, &first);
    EXPECT_EQ(drawn(&first).size(), 65536u);
}

TEST_F(GpuQueueTest, ATooLongPacketIsLeftOut) {
    struct {
        OT_TYPE header;
        u_long words[256];
    } packet = {};
    POLY_F3 triangle;
    SetPolyF3(&triangle);
    TermPrim(&triangle);
    CatPrim(&packet, &triangle);
    const struct {
        u_long len;
        // 255 words pass and give 255 + 4 = 259 entries. From 256 on the packet is skipped but its
        // link is still followed, so the triangle's 4 remain. The largest u_long checks that no
        // size calculation wraps.
        s32 queued;
    } cases[] = {{255, 259}, {256, 4}, {~u_long{0}, 4}};
    for (const auto& row : cases) {
        packet.header.len = row.len;
        EXPECT_EQ(GPU_Enqueue(&packet), row.queued) << row.len;
        queue_len = 0;
    }
}

TEST_F(GpuQueueTest, AListLongerThanTheQueueIsDrawnWhole) {
    std::vector<POLY_F3> triangles(5000);
    OT_TYPE table[1];
    ClearOTagR(table, 1);
    for (POLY_F3& triangle : triangles) {
        SetPolyF3(&triangle);
        addPrim(table, &triangle);
    }
    // The log hears of it once a run, not in every frame.
    testing::internal::CaptureStderr();
    // 5000 triangles of 4 words need 20000 entries and the queue has 16384, so part of the list
    // must be drawn before the rest is queued.
    EXPECT_EQ(drawn(table), Operations(5000, "draw 20"));
    EXPECT_EQ(drawn(table), Operations(5000, "draw 20"));
    const std::string log = testing::internal::GetCapturedStderr();
    // The first and the last position are equal as long as the text doesn't occur twice.
    EXPECT_EQ(log.find("queue full"), log.rfind("queue full")) << log;
}

TEST_F(GpuQueueTest, SingleWordsStopAtTheQueuesEnd) {
    queue_len = GPU_QUEUE_ENTRIES - 1;
    // A successful write returns the index it used. The next one finds no room, returns -1 and
    // must leave the last entry as it was.
    EXPECT_EQ(Vantic_GpuWriteGP0(7), GPU_QUEUE_ENTRIES - 1);
    EXPECT_EQ(Vantic_GpuWriteGP0(8), -1);
    EXPECT_EQ(queue_buf[GPU_QUEUE_ENTRIES - 1], 7u);
    queue_len = 0;
}

TEST_F(GpuQueueTest, ADirectPrimitiveComesAfterWhatIsQueued) {
    TILE_1 queued, direct;
    SetTile1(&queued);
    TermPrim(&queued);
    SetTile1(&direct);
    SetSemiTrans(&direct, 1);
    DrawOTag(&queued);
    DrawPrim(&direct);
    EXPECT_EQ(drawing_.take(), (Operations{"draw 68", "draw 6A"}));
}

TEST_F(GpuQueueTest, TransfersComeAfterWhatIsQueued) {
    u16 pixels[4] = {};
    RECT rect = {16, 8, 2, 2};
    EXPECT_EQ(MoveImage(&rect, 4, 5), 0);
    EXPECT_EQ(LoadImage(&rect, pixels), 0);
    EXPECT_EQ(StoreImage(&rect, pixels), 0);
    EXPECT_EQ(drawing_.take(), (Operations{"move 16,8 2x2 to 4,5", "load 16,8 2x2", "store 16,8 2x2"}));
    // The recorder reports failure from x 1024 on, which stands for a back end that couldn't read.
    rect.x = 1024;
    EXPECT_EQ(StoreImage(&rect, pixels), -1) << "a failed read must not pass for pixels";
    rect.w = 0;
    EXPECT_EQ(MoveImage(&rect, 4, 5), -1);
}

TEST_F(GpuQueueTest, AClearLimitsTheCallersRectangle) {
    RECT rect = {4, 6, 2000, -5};
    ClearImage(&rect, 1, 2, 3);
    DrawSync(0);
    // The limits are written back to the caller's own rectangle: width 2000 becomes 1023 and
    // height -5 becomes 0.
    EXPECT_EQ(rect.w, 1023);
    EXPECT_EQ(rect.h, 0);
    EXPECT_EQ(drawing_.take(), (Operations{"mask 0,0", "clear 4,6 1023x0 010203"}));
}

} // namespace
