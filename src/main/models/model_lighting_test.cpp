/*
 * Draws a single lit triangle through the real drawing task and reads the finished packets back
 * from `drawn`. The fixture sets up view, lights and model; each draw() sets the model's fade and
 * the global layer strength, then steps one frame. The tests compare colours, positions and
 * texture fields of body and layer with values worked out by hand. A last test blends palettes
 * without drawing.
 */
#include "main/models/model_lighting.h"

#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/models/gfx.h"
#include "main/models/model_fixture.h"
#include "main/models/model_object.h"
#include "main/models/model_textures.h"
#include "stages/saltreach/saltreach_areas.h"
#include "vantic/libgte.h"

#include <cstring>

namespace {

constexpr s32 DISTANCE = 1000; // one unit is one pixel there
constexpr u32 OPAQUE = 0x34, TRANSLUCENT = 0x36;

// One corner as it lies in a packet. Only the first corner's `code` is the drawing command;
// `attribute` is the palette for corner 0 and the texture page for corner 1.
struct CornerWords {
    u8 r, g, b, code;
    DVECTOR point;
    u8 u, v;
    u16 attribute;
};
static_assert(sizeof(CornerWords) == 12);

CornerWords _corner(const DrawnPrim& drawn, u32 i) {
    CornerWords corner;
    // The corners begin 16 bytes into the packet and follow each other every 12 bytes.
    std::memcpy(&corner, reinterpret_cast<const u8*>(drawn.prim) + 16 + i * sizeof(corner), sizeof(corner));
    return corner;
}

/// One triangle, a little to the right of the screen's middle; its normals lean left, and the last up too.
class ModelLayers : public FrameTest {
protected:
    ModelLayers() {
        gfxResetView();
        gfxResetDefaultLights();
        gGfxViewOffsetCoord.coord.t[2] = DISTANCE;
        // With the projection distance equal to the depth, x * 1000 / 1000 keeps the model's units
        // as pixels.
        SetGeomScreen(DISTANCE);
        made.skeleton = {{.local = IDENTITY, .parentIndex = 0}};
        made.partVertexCounts = {3};
        made.verts = {{10, -40, 0, 0}, {110, -40, 0, 0}, {10, 40, 0, 0}};
        made.normals = {{0, 0, -4096, 0}, {-2900, 0, -2900, 0}, {0, -4096, 0, 0}};
    }
    // The layer strength is global and would otherwise leak into the next test.
    ~ModelLayers() override { modelLightingSetLayerMaterials(0); }

    void make(u32 kind) {
        constexpr u32 TEXTURE0 = 0x12340201, TEXTURE1 = 0x00050403, TEXTURE2 = 0x0605;
        if (kind & TMD_KIND_PRE_TRANSFORMED) {
            // Corner i lies at 4 (the console's header) + 12 i: its colour, then its point.
            made.add(
                0x40C8,
                {{0 | 0 << 16, 8 | 4 << 16}, {8 | 8 << 16, 20 | 16 << 16}, {16 | 16 << 16, 32 | 28 << 16}});
            made.add(kind, {{0 | 8 << 16, 16, TEXTURE0, TEXTURE1, TEXTURE2}});
        } else {
            // Three vertex offsets, then three normal offsets, in steps of 8 because an SVECTOR
            // has 8 bytes.
            made.add(kind, {{0 | 8 << 16, 16 | 0 << 16, 8 | 16 << 16, TEXTURE0, TEXTURE1, TEXTURE2}});
        }
        model = modelObjectAttachTmd(&owner, made.finish());
        model->flags = 0;
        Task* const drawing = spawn(modelObjectDrawTemporaryListsTask);
        drawing->priority = 0xFF;
    }
    void draw(s32 shading, s32 layer) {
        model->shading.word = static_cast<u32>(shading);
        modelLightingSetLayerMaterials(layer);
        step();
    }

    // The model's source points into these vectors, so they must live as long as it is drawn.
    MadeModel made;
    Task owner = {};
    TmdObject* model = nullptr;
};

// Both kinds must give the same picture, whether the record transforms its corners itself or finds
// them already transformed.
class LayeredKind : public ModelLayers, public testing::WithParamInterface<u32> {};
INSTANTIATE_TEST_SUITE_P(Model, LayeredKind, testing::Values(0x4038, 0x4039));

} // namespace

TEST_P(LayeredKind, ACloakShowsThePictureBehindIt) {
    make(GetParam());
    draw(4096, 0);
    ASSERT_EQ(drawn.size(), 1u) << "the body alone";
    const CornerWords lit = _corner(drawn[0], 0);
    EXPECT_EQ(lit.code, OPAQUE);
    EXPECT_EQ(lit.attribute, 0x1234);
    EXPECT_GT(lit.r, 40);

    // Strength 100 gives the body 127 - 100 / 2 = 77 of 128, and the captured picture (100 + 1) /
    // 2 = 50.
    draw(4096, 100);
    ASSERT_EQ(drawn.size(), 2u);
    EXPECT_NEAR(_corner(drawn[0], 0).r, lit.r * 77 / 128, 1);
    // The bend bits in the last colour byte are cleared once they have been used.
    EXPECT_EQ(_corner(drawn[0], 1).code, 0);
    const CornerWords first = _corner(drawn[1], 0), second = _corner(drawn[1], 1),
                      third = _corner(drawn[1], 2);
    EXPECT_EQ(first.code, TRANSLUCENT);
    EXPECT_EQ(first.r, 50);
    EXPECT_EQ(first.point.vx, 10);
    EXPECT_EQ(second.point.vx, 110);
    // The capture begins 160 pixels left of the middle. Right of 256 its second page is used, 64 further on.
    EXPECT_EQ(first.u, 160 + 10 - 64);
    EXPECT_EQ(first.v, 120 - 40);
    // The normal's x of -2900 gives -2900 * 7 / 4096, which is cut to -4 pixels.
    EXPECT_EQ(second.u, 160 + 110 - 64 - 4) << "bent by the normal";
    // This normal points fully up, so it bends by the whole 7 pixels.
    EXPECT_EQ(third.v, 120 + 40 - 7);
    // Page column 8 is 512 / 64, the second page of the capture; the other bits are the lower half
    // of video memory, additive blending and direct colour.
    EXPECT_EQ(second.attribute, (512 / 64 | 1 << 4 | 1 << 5 | 2 << 7));

    // At full strength the body's share is 127 - 127 = 0 and the picture's is 128 whatever the
    // fade, so half opacity only halves the bend.
    draw(2048, 255);
    ASSERT_EQ(drawn.size(), 2u);
    EXPECT_EQ(_corner(drawn[0], 0).r, 0);
    EXPECT_EQ(_corner(drawn[1], 0).r, 128);
    draw(0, 255);
    EXPECT_TRUE(drawn.empty()) << "gone";
}

TEST_F(ModelLayers, OneRoomsFigureTurnsIntoItsOtherTexture) {
    // The room has to be set before make(), which settles the kind of layer.
    gGameSession->location.stage = STAGE_SALTREACH;
    gGameSession->location.area = area::SaltreachToilet;
    make(0x4038);
    gGameSession->location.area = 3; // the choice stays
    model->layerTexturePageOffset = 2;
    model->layerClutRowOffset = 4;
    // Called after the layer's own offsets are set, so that a rebuild of the packets finds all
    // four.
    tmdSetTextureOffsets(model, 1, 2);
    draw(4096, 0);
    ASSERT_EQ(drawn.size(), 1u);
    const CornerWords lit = _corner(drawn[0], 0);
    // A palette row counts 64 in the attribute, a texture page counts 1.
    EXPECT_EQ(lit.attribute, 0x1234 + 2 * 64);
    EXPECT_EQ(_corner(drawn[0], 1).attribute, 5 + 1);
    // An opacity of 1024 leaves the body a quarter of its light and gives the layer the other
    // three.
    draw(1024, 0);
    ASSERT_EQ(drawn.size(), 2u);
    EXPECT_EQ(_corner(drawn[0], 0).r, lit.r / 4);
    EXPECT_EQ(_corner(drawn[1], 0).r, lit.r * 3 / 4);
    EXPECT_EQ(_corner(drawn[1], 0).attribute, 0x1234 + 4 * 64);
    EXPECT_EQ(_corner(drawn[1], 1).attribute, (5 + 2) | 1 << 5);
}

TEST(ModelTextures, PalettesBlendByChannel) {
    u16 first[16] = {0x7FFF, 0x8000 | 20 << 10 | 4}, second[16] = {0, 4 << 10 | 12 << 5 | 8}, mixed[16];
    gpuBlendRgb555ClutRow(first, second, 1024, mixed);
    // 31 * 1024 / 4096 is 7.75, and the fraction is dropped.
    EXPECT_EQ(mixed[0], 7 << 10 | 7 << 5 | 7);
    // Blue is 5 + 3, green 0 + 9 and red 1 + 6; the top bit comes from `first` alone.
    EXPECT_EQ(mixed[1], 0x8000 | 8 << 10 | 9 << 5 | 7);
    gpuBlendRgb555ClutRow(first, second, 4096, mixed);
    EXPECT_EQ(mixed[0], 0x7FFF);
}
