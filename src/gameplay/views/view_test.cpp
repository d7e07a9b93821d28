/*
 * Tests how a view number becomes a picture, a camera and a set of sprites. The fixture puts small
 * tables of its own in place of one stage's, so that the tests can change location, cameras and
 * batches freely, and puts the old ones back at the end. The camera test composes frames directly,
 * while the sprite tests run the drawing task and look at the entries in which primitives arrive.
 * The last test uses a made room instead, to show that the same task draws the models.
 */
#include "gameplay/views/view.h"

#include "gameplay/areas/room_fixture.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/models/coord.h"
#include "main/models/model_fixture.h"
#include "main/models/model_object.h"
#include "main/tasks/task_rows.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>

namespace {

constexpr u8 STAGE = 2, AREA = 35, VARIANT = 2;
// 4096 is one. The camera's translation is added before the turn, which makes x = -z and z = x.
constexpr MATRIX FROM_THE_SIDE = {{{0, 0, -4096}, {0, 4096, 0}, {4096, 0, 0}}, {70, 0, 900}};

/// An area of three views, whose second room state shows two of them the other way round.
class ViewTest : public FrameTest {
protected:
    ViewTest() {
        std::ranges::fill(cameras, ViewCamera{IDENTITY, 512});
        // Picture 3 alone has another camera, so a wrong mapping is noticed.
        cameras[2] = {FROM_THE_SIDE, 333};
        camerasByArea[AREA - 1] = cameras;
        countsByArea[AREA - 1] = counts;
        mapsByArea[AREA - 1] = maps;
        spritesByArea[AREA - 1] = sprites;
        gViewCameraTables[STAGE - 1] = &cameraTable;
        gViewCountTables[STAGE - 1] = &countTable;
        gViewIndexTables[STAGE - 1] = &indexTable;
        gSpriteAreaTables[STAGE - 1] = spriteTables;
        gGameSession->location = {.view = 1, .roomState = 2, .area = AREA, .stage = STAGE};
        gGameSession->spriteVariant = VARIANT;
        gfxResetView();
    }
    ~ViewTest() override {
        gViewCameraTables[STAGE - 1] = cameraTableBefore;
        gViewCountTables[STAGE - 1] = countTableBefore;
        gViewIndexTables[STAGE - 1] = indexTableBefore;
        gSpriteAreaTables[STAGE - 1] = spriteTablesBefore;
        gfxResetView();
    }

    ViewCamera cameras[3];
    ViewCamera* camerasByArea[49] = {};
    ViewCameraTable cameraTable = {camerasByArea};
    s16 counts[2] = {3, 3};
    s16* countsByArea[49] = {};
    ViewCountTable countTable = {countsByArea};
    // By view - 1: view 1 shows picture 3, view 2 keeps its own and view 3 shows picture 1.
    u8 swapped[3] = {3, 2, 1};
    u8* maps[2] = {gViewIdentityMap, swapped};
    u8** mapsByArea[49] = {};
    ViewIndexTable indexTable = {mapsByArea};
    SpriteView sprites[3] = {};
    SpriteView* spritesByArea[49] = {};
    // The variant counts from 1, so variant 2 finds the second table.
    SpriteAreaTable spriteTables[VARIANT] = {{}, {spritesByArea}};

private:
    // Members are initialized before the constructor's body runs, so these hold the old tables
    // although the body replaces them.
    ViewCameraTable* const cameraTableBefore = gViewCameraTables[STAGE - 1];
    ViewCountTable* const countTableBefore = gViewCountTables[STAGE - 1];
    ViewIndexTable* const indexTableBefore = gViewIndexTables[STAGE - 1];
    SpriteAreaTable* const spriteTablesBefore = gSpriteAreaTables[STAGE - 1];
};

} // namespace

TEST_F(ViewTest, TheRoomStateSaysWhichPictureAViewShows) {
    EXPECT_EQ(viewGetMappedIndex(), 3);
    EXPECT_EQ(viewFindLogicalIndex(3), 1);
    // The search ends at the area's three views, and 0 says that none shows this picture.
    EXPECT_EQ(viewFindLogicalIndex(4), 0);
    EXPECT_EQ(viewGetMappedCamera(&gGameSession->location), &cameras[2]);
    gGameSession->location.roomState = 1;
    EXPECT_EQ(viewGetMappedIndex(), 1);
    EXPECT_EQ(viewFindLogicalIndex(3), 3);
}

TEST_F(ViewTest, AnAreaWithoutTablesShowsViewNForViewN) {
    gGameSession->location = {.view = 4, .roomState = 1, .area = 36, .stage = STAGE};
    EXPECT_EQ(viewGetMappedIndex(), 4);
    EXPECT_EQ(viewFindLogicalIndex(4), 0);
    // Applying a camera sets this stamp to 0, so a 7 that stays proves that none was applied.
    const u32 stamp = gGfxViewCoord.composeStamp = 7;
    viewApplyCurrentCamera();
    EXPECT_EQ(gGfxViewCoord.composeStamp, stamp) << "no camera: the last one stays";
    viewQueueCurrentCameraAndPackets();
    step();
    viewLinkSpritePackets();
    EXPECT_EQ(gGfxViewCoord.composeStamp, stamp);

    gGameSession->location = {.view = 1, .roomState = 1, .area = area::BrinR21, .stage = STAGE_MERIDANE};
    EXPECT_EQ(viewGetMappedIndex(), 0);
}

// The camera changes in the middle of a frame, between two that compose the same hand.
TEST_F(ViewTest, WhatWasComposedBeforeFollowsTheNewCamera) {
    GfxCoord hand = {.coord = IDENTITY}, arm = {.coord = IDENTITY};
    arm.parent = &gGfxViewCoord;
    arm.coord.t[0] = 200;
    hand.parent = &arm;
    // The arm is in the list that a change of camera walks through; the hand is in none and has to
    // follow by way of its parent.
    ModelObjectCoordBody body = {.coord = &arm};
    gModelObjectCoordBodyList = {&body.link, &body.link};
    for (const bool isDrawnBefore : {true, false}) {
        // Stamps are compared by parity, so both odd and even numbers of changes have to be tried.
        for (const s32 changes : {1, 2, 3}) {
            SCOPED_TRACE(testing::Message() << changes << " changes, drawn before: " << isDrawnBefore);
            viewApplyCamera(&cameras[0]);
            actorRenderComposeCoord(&hand);
            EXPECT_EQ(hand.workm.t[2], 0);
            if (isDrawnBefore) {
                actorRenderComposeAndDrawActiveModels(nullptr);
            }
            for (s32 change = 0; change < changes; change++) {
                viewApplyCamera(&cameras[2]);
            }
            actorRenderComposeCoord(&hand);
            // The arm's 200 and the camera's (70, 0, 900) add up to (270, 0, 900), which the turn
            // makes (-900, 0, 270).
            EXPECT_EQ(hand.workm.t[0], -900);
            EXPECT_EQ(hand.workm.t[2], 200 + 70);
            EXPECT_EQ(gDisplayState.screenDistance, 333);
        }
    }
    // The body is on the stack, so the list must let go of it before the test returns.
    gModelObjectCoordBodyList = {};
}

TEST_F(ViewTest, SpritesStandAtTheirDepthUntilTheRoomHidesThem) {
    SpriteSource sources[5] = {
        {.tpage = 0x8E, .clut = 0x4000, .w = 16, .h = 48, .x0 = -20, .y0 = 5, .depth = 160, .codeFlags = 1},
        {.w = 8, .h = 8, .depth = 320, .r0 = 9},
        {.w = 8, .h = 8, .depth = 480},
        {.w = 8, .h = 8, .depth = 640},
    };
    // The third batch is skipped, so source 3 with its depth of 640 never shows up at entry 40.
    // 0xFFFF ends the list.
    SpriteBatch batches[] = {
        {0, 2}, {2, 1}, {.firstSprite = 3, .spriteCount = 1, .skipCachedPackets = 1}, {0xFFFF}};
    SpriteDrawArea areas[] = {{{10, 20, 100, 80}, 176}};
    sprites[2] = {sources, batches, areas};
    taskSpawnFromTable(gViewDrawTaskDesc, 0, 0, 0);
    gDisplayState.drawBuffer = 1;
    gDisplayState.drawEnv[1].clip = {0, 272, 320, 240};

    const auto entries = [&] {
        std::vector<s32> found;
        for (const DrawnPrim& prim : drawn) {
            found.push_back(prim.entry);
        }
        return found;
    };
    step();
    // An entry is the depth divided by 16: 480, 320 and 160 give 30, 20 and 10. The clip is set at
    // 1055, before them all, and lifted at 11 (176 / 16), so the sprite at 10 is drawn in the
    // whole buffer.
    EXPECT_EQ(entries(), (std::vector<s32>{1055, 30, 20, 11, 10}));
    DR_AREA clip;
    const RECT inBuffer = {10, 292, 100, 80};
    SetDrawArea(&clip, &inBuffer);
    EXPECT_EQ(reinterpret_cast<const DR_AREA*>(drawn[0].prim)->code[0], clip.code[0]);
    const SPRT& sprite = *reinterpret_cast<const SPRT*>(reinterpret_cast<const DR_TPAGE*>(drawn[4].prim) + 1);
    // 0x64 is a textured sprite of free size; the source's flag adds 1 for the raw texture.
    EXPECT_EQ(sprite.code, 0x65);
    EXPECT_EQ(sprite.x0, -20);
    EXPECT_EQ(sprite.h, 48);

    batches[0].hidden = 1;
    step();
    // Both sprites of the batch are gone, while the clip and its end stay.
    EXPECT_EQ(entries(), (std::vector<s32>{1055, 30, 11}));

    // Another view, whose packets are to be built first.
    gGameSession->location.view = 3;
    // In this room state view 3 shows picture 1. Its numbers start one source later, so sprite 0
    // is now the one of depth 320, at entry 20.
    sprites[0] = {sources + 1, batches + 1, nullptr};
    batches[1] = {0, 1};
    viewQueueCurrentCameraAndPackets();
    step();
    step();
    EXPECT_EQ(entries(), (std::vector<s32>{20}));
    EXPECT_EQ(spriteGetViewDrawAreas(), nullptr);
}

TEST_F(RoomTest, ARoomDrawsItsModels) {
    MadeModel figure = madeFigure(3, 0x4060A0);
    TaskDesc tasks[] = {taskRowWithModel(TASK_PRIORITY_CREATURE, taskNoopCallback, figure.finish()),
                        TASK_ROW_END};
    placeCreature(tasks);
    startRoom();
    creature()->extra.tmd->flags = 0;
    step();
    const size_t withModels = drawn.size();
    // Ends the drawing task alone; what the next frame lacks is what that task drew.
    taskCallExitForPriority(&gTaskDefaultList, VIEW_DRAW_PRIORITY);
    step();
    EXPECT_GT(withModels, drawn.size());
}
