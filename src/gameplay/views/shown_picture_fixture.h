// Looks at what the player sees: each frame is drawn on the software rasterizer, over a picture of one
// colour.
#pragma once

#include "main/frame/frame_fixture.h"
#include "main/frame/gamemain.h"
#include "main/frame/ordering_tables.h"
#include "picture_sheet/picture_sheet_fixture.h"

class ShownPictureTest : public FrameTest {
protected:
    ShownPictureTest() {
        gDraw = softwareDrawing();
        ResetGraph(0);
        for (s16 i = 0; i < 2; i++) {
            DRAWENV& env = gDisplayState.drawEnv[i];
            SetDefDrawEnv(&env, 0, i * 272, DISPLAY_WIDTH, DISPLAY_HEIGHT);
            env.ofs[0] = DISPLAY_WIDTH / 2;
            env.ofs[1] = static_cast<s16>(env.clip.y + DISPLAY_HEIGHT / 2);
        }
    }
    ~ShownPictureTest() override { gDraw = {}; }

    /// The next frame: its pixels, row after row.
    std::vector<u16> showOver(u16 color) {
        gDisplayState.drawBuffer ^= 1;
        const RECT buffer = gDisplayState.drawEnv[gDisplayState.drawBuffer].clip;
        std::vector<u16> picture(DISPLAY_WIDTH * DISPLAY_HEIGHT, color);
        LoadImage(&buffer, picture.data());
        step();
        PutDrawEnv(&gDisplayState.drawEnv[gDisplayState.drawBuffer]);
        DrawOTag(&gGpuFrameOtTags[0][GPU_OT_ENTRIES - 1]);
        DrawSync(0);
        StoreImage(&buffer, picture.data());
        return picture;
    }
};
