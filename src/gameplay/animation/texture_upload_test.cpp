/*
 * Uploads a list of one-texel pictures and reads video memory back, to show that only the first is
 * moved to the actor's textures and that the end row isn't drawn.
 */
#include "gameplay/animation/texture_upload.h"
#include "main/models/tmd.h"
#include "main/tasks/task_types.h"
#include "vantic/libgpu.h"

#include <gtest/gtest.h>

namespace {

TEST(TextureUpload, PutsPicturesAmongTheActorsOwnTextures) {
    TmdObject model = {.texturePageOffset = 2};
    Task actor = {.bodyKind = TASK_BODY_MODEL, .extra = {.tmd = &model}};
    u16 pixels[2] = {0x1234, 0x5678};
    GpuImageUpload uploads[] = {{.pixels = &pixels[0]},
                                {.destination = {700, 300, 1, 1}, .pixels = &pixels[1]},
                                {.operation = 3, .destination = {701, 300, 1, 1}, .pixels = &pixels[1]}};
    // Texel 41 becomes halfword (41 + 1) / 2 = 21, and page 2 adds 128.
    const RECT texture = {41, 30, 1, 1};
    EXPECT_EQ(actorRenderUploadTexture(&actor, nullptr, &texture), 1);
    EXPECT_EQ(actorRenderUploadTexture(&actor, uploads, &texture), 0);
    const auto wordAt = [](s16 x, s16 y) {
        const RECT place = {x, y, 1, 1};
        u16 word = 0;
        StoreImage(&place, &word);
        // StoreImage is only queued; word is filled once the queue has drained.
        DrawSync(0);
        return word;
    };
    EXPECT_EQ(wordAt(384 + 128 + 21, 256 + 30), 0x1234);
    EXPECT_EQ(wordAt(700, 300), 0x5678);
    EXPECT_NE(wordAt(701, 300), 0x5678);
}

} // namespace
