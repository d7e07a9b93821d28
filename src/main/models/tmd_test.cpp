/*
 * Draws small models built in memory through whole frames and checks the packets that arrive in
 * the ordering table. A fixture sets up a view in which a square of known size lands on known
 * pixels, so that expected points, entries and buffer offsets can be worked out by hand. Most
 * cases add records to the square, finish it into a source, show it through a task and step a
 * frame; `drawn` then lists what was linked. Others hand damaged sources to the decoder and to
 * tmdCreateModel, or follow buffers as they are freed and restored. The last one reads back the
 * pixels of a whole figure.
 */
#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/frame/ordering_tables.h"
#include "main/models/gfx.h"
#include "main/models/model_fixture.h"
#include "main/models/model_object.h"
#include "main/models/tmd_stream.h"
#include "main/tasks/task_rows.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstring>

namespace {

constexpr s32 CENTER_X = 160, CENTER_Y = 120;
constexpr s32 DISTANCE = 1000; // one unit is one pixel there
// The depth is a quarter of the distance, 250 here, and tmdLinkPacket drops four more bits when
// the shift is 0: 250 / 16 gives entry 15.
constexpr s32 ENTRY = DISTANCE / 4 / 16;
// Three different bytes, none of them 0x80, so that swapped components or the neutral colour can't
// pass for it.
constexpr u32 ELEMENT_COLOR = 0x102030;
constexpr u32 TEXTURE[] = {0x11110201, 0x22220403, 0x08070605};

// Packs two halves into a word, the low one first: _pair(110, 80) is 0x0050006E. `low` must fit in
// 16 bits, or it spills into the other half.
u32 _pair(u32 low, u32 high) {
    return low | high << 16;
}

class ModelTest : public FrameTest {
protected:
    ModelTest() {
        gfxResetView();
        gfxResetDefaultLights();
        gGfxViewOffsetCoord.coord.t[2] = DISTANCE;
        SetGeomOffset(CENTER_X, CENTER_Y);
        SetGeomScreen(DISTANCE);
        square.skeleton = {{.local = IDENTITY, .parentIndex = 0}};
        square.partVertexCounts = {4};
        // Around the centre at 160, 120 these corners land on x 110 and 210 and on y 80 and 160.
        // The corners run in rows, as a quad's packet wants them, and the only normal points at
        // the camera.
        square.verts = {{-50, -40, 0, 0}, {50, -40, 0, 0}, {-50, 40, 0, 0}, {50, 40, 0, 0}};
        square.normals = {{0, 0, -4096, 0}};
    }

    /// Spawns a task with a visible model, which is drawn in every frame.
    TmdObject* show(TmdSource* source) {
        TaskDesc desc = taskRowWithModel(TASK_PRIORITY_CREATURE, taskNoopCallback, source);
        Task* task = _taskSpawnFromDesc(&desc, 0, 0, &gTaskDefaultList);
        if (!task) {
            return nullptr;
        }
        // tmdCreateModel makes each model hidden, and tmdDrawActiveModels would pass over it.
        task->extra.tmd->flags = 0;
        return task->extra.tmd;
    }

    void draw() {
        // The drawing task is spawned once and kept, so that later calls only step the frame and
        // don't link the models twice.
        if (!mDrawTask) {
            mDrawTask = spawn(modelObjectDrawTemporaryListsTask);
            mDrawTask->priority = 0xFF;
        }
        step();
    }

    MadeModel square;

private:
    Task* mDrawTask = nullptr;
};

u32 _wordAt(const void* packet, u32 at) {
    u32 word;
    std::memcpy(&word, static_cast<const u8*>(packet) + at, sizeof(word));
    return word;
}

/// Names the vertices, the first normal for each corner, then colours and textures.
std::vector<u32> _element(u32 kind, std::initializer_list<u32> vertices) {
    // Builds the element from the shape that the kind tells. For 0x38 that is three vertices and
    // three normals in words 0 to 2, no colour, and textures in words 3 to 5. Normals are left at
    // 0, the offset of the first one.
    const TmdElement shape = tmdElement(kind);
    std::vector<u32> element(shape.words);
    u16* const references = reinterpret_cast<u16*>(element.data());
    // References are byte offsets, so vertex 3 becomes 24. A triangle takes just the first three
    // of the vertices given.
    std::transform(vertices.begin(), vertices.begin() + shape.corners, references,
                   [](u32 vertex) { return static_cast<u16>(vertex * sizeof(SVECTOR)); });
    std::fill_n(element.begin() + shape.colorWord, shape.colors, ELEMENT_COLOR);
    if (kind & TMD_KIND_TEXTURED) {
        std::copy_n(TEXTURE, 3, element.begin() + shape.placeWord);
    }
    return element;
}
std::vector<u32> _front(u32 kind) {
    return _element(kind, {0, 1, 2, 3});
}
std::vector<u32> _back(u32 kind) {
    // Swapping neighbours turns the winding round while the face covers the same area, so the two
    // elements differ only in the side they show.
    return kind & TMD_KIND_QUAD ? _element(kind, {1, 0, 3, 2}) : _element(kind, {1, 0, 2});
}

enum Color { LIT, OWN, NEUTRAL };
// `packetBytes` is what one element takes up in the buffer, so a layered kind counts two packets:
// 112 for 0x4038 is twice 56. `packetWords` is the length of a single packet without its header.
struct KindCase {
    u32 kind, elementWords;
    u8 code;
    u32 packetBytes, packetWords;
    Color color;
};
void PrintTo(const KindCase& row, std::ostream* out) {
    *out << "kind " << std::hex << row.kind;
}

class ModelKind : public ModelTest, public testing::WithParamInterface<KindCase> {};

// For 0x1E, unlit and neutral make the polygon flat, texture adds 4 and the semi-transparent bit
// 2, which gives 0x26. Its 3 corners of 2 words and one colour are 7 words, and 16 + 28 bytes
// round up to 48. 0x22 and 0x156 carry the semi-transparent bit and yet stay opaque.
constexpr KindCase _gKindCases[] = {
    {0x00, 3, 0x30, 40, 6, LIT},    {0x04, 3, 0x20, 32, 4, OWN},   {0x22, 4, 0x30, 40, 6, LIT},
    {0x120, 6, 0x30, 40, 6, LIT},   {0x18, 5, 0x34, 56, 9, LIT},   {0x1E, 5, 0x26, 48, 7, NEUTRAL},
    {0x30, 7, 0x34, 56, 9, LIT},    {0x38, 6, 0x34, 56, 9, LIT},   {0x130, 9, 0x34, 56, 9, LIT},
    {0x40, 4, 0x38, 48, 8, LIT},    {0x44, 3, 0x28, 40, 5, OWN},   {0x60, 5, 0x38, 48, 8, LIT},
    {0x162, 8, 0x3A, 48, 8, LIT},   {0x5A, 6, 0x3E, 64, 12, LIT},  {0x5C, 5, 0x2C, 56, 9, NEUTRAL},
    {0x78, 7, 0x3C, 64, 12, LIT},   {0x156, 9, 0x3C, 64, 12, OWN}, {0x170, 11, 0x3C, 64, 12, LIT},
    {0x4038, 6, 0x34, 112, 9, LIT},
};
INSTANTIATE_TEST_SUITE_P(Tmd, ModelKind, testing::ValuesIn(_gKindCases));

TEST_P(ModelKind, DrawsFrontFacesIntoTheirOwnPackets) {
    const KindCase& row = GetParam();
    // The back comes first on purpose: the front's packet lies at the right offset only if the
    // element that isn't drawn moved the write position on, too.
    square.add(row.kind, {_back(row.kind), _front(row.kind)});
    EXPECT_EQ(square.stream[2] & 0xFFFF, row.elementWords);
    TmdObject* const model = show(square.finish());
    ASSERT_TRUE(model);
    model->clutRowOffset = 1;
    model->texturePageOffset = 2;
    model->shading.word = 4096; // layered kinds are drawn whole
    // Texture offsets go into the packets when a half is built, and show() has built both already.
    // Two more calls bring them up to date and leave the first half as the next one to draw.
    tmdBuildBufferHalf(model);
    tmdBuildBufferHalf(model);
    draw();
    ASSERT_EQ(drawn.size(), 1u);
    EXPECT_EQ(drawn[0].entry, ENTRY);

    // The element that shows its back keeps its place.
    const u8* const packet = reinterpret_cast<const u8*>(drawn[0].prim);
    EXPECT_EQ(packet, static_cast<u8*>(model->buffer) + row.packetBytes);
    EXPECT_EQ(drawn[0].prim->len, row.packetWords);
    EXPECT_EQ(drawn[0].prim->code, row.code);
    const u32 step = polygonPacket(row.code).cornerBytes;
    EXPECT_EQ(_wordAt(packet, 20), _pair(110, 80));
    EXPECT_EQ(_wordAt(packet, 20 + 2 * step), _pair(110, 160));
    // The top byte of the first colour word is the command, so it is masked off. For lit kinds the
    // exact shade isn't fixed here, only that it is neither black nor one of the unlit colours.
    const u32 color = _wordAt(packet, 16) & 0xFFFFFF;
    if (row.color == LIT) {
        EXPECT_TRUE(color != 0 && color != ELEMENT_COLOR && color != 0x808080) << std::hex << color;
    } else {
        EXPECT_EQ(color, row.color == OWN ? ELEMENT_COLOR : 0x808080);
    }
    if (row.kind & TMD_KIND_TEXTURED) {
        // The row offset of 1 counts as 64 in the upper half of the first texture word, hence
        // 0x400000; the page offset of 2 goes into the upper half of the second.
        EXPECT_EQ(_wordAt(packet, 24), TEXTURE[0] + 0x400000);
        EXPECT_EQ(_wordAt(packet, 24 + step), TEXTURE[1] + 0x20000);
        EXPECT_EQ(_wordAt(packet, 24 + 2 * step) & 0xFFFF, 0x0605u);
    }

    // Turned inside out it shows the other element, in the other half of the buffer.
    model->flags = TMD_REVERSED;
    draw();
    ASSERT_EQ(drawn.size(), 1u);
    EXPECT_EQ(reinterpret_cast<const u8*>(drawn[0].prim),
              static_cast<u8*>(model->buffer) + model->bufferHalfBytes);

    // Only textured models can be faded as a whole.
    model->flags = TMD_SEMI_TRANSPARENT;
    draw();
    ASSERT_EQ(drawn.size(), 1u);
    // The third drawing is back in the first half. Codes that have the bit already, such as 0x3E,
    // stay the same.
    EXPECT_EQ(drawn[0].prim->code, row.code | (row.kind & TMD_KIND_TEXTURED ? POLYGON_SEMI_TRANSPARENT : 0));
}

TEST_F(ModelTest, SharedVerticesReachThePolygonsThatNameThem) {
    // Console positions in the packet of the quad: corner i has its colour at 4 + 12 i, its point 4 behind.
    std::vector<std::vector<u32>> vertices;
    for (u32 corner = 0; corner < 4; corner++) {
        // An element of kind 0xC8 is the vertex's offset and then two positions, the point's in
        // the low half and the colour's in the high one. For corner 1 they are 20 and 16.
        vertices.push_back({corner * u32{sizeof(SVECTOR)}, _pair(8 + 12 * corner, 4 + 12 * corner)});
    }
    square.add(0xC8, vertices);
    // The model has a single part, so the second group has none of its own, and tmdDrawModelStream
    // goes on with the matrix it loaded for the first.
    square.endGroup();
    square.add(0x79, {_element(0x79, {0, 1, 2, 3})});
    square.add(0x78, {_front(0x78)});
    TmdSource* const source = square.finish();
    TmdObject* const model = show(source);
    ASSERT_TRUE(model);
    // The sizes are now those of the host: a textured quad takes 52 bytes on the console but 64
    // here, and the half holds two of them.
    EXPECT_EQ(source->preXformRegionBytes, 64);
    EXPECT_EQ(source->bufferHalfBytes, 128);

    draw();
    ASSERT_EQ(drawn.size(), 2u);
    // Both quads are the same one, so that all their words agree.
    const u8* const placed = reinterpret_cast<const u8*>(drawn[1].prim);
    EXPECT_EQ(placed, model->buffer);
    EXPECT_TRUE(std::equal(placed + 16, placed + 18, reinterpret_cast<const u8*>(drawn[0].prim) + 16));
    for (u32 at = 16; at < 64; at += 4) {
        // Skips bytes that carry nothing: the top byte of the colours at 28, 40 and 52, as only
        // the one at 16 holds the command, and the upper half of the last texture word at 60.
        const u32 mask = at % 12 == 4 && at > 16 ? 0xFFFFFF : at > 48 && at % 12 == 0 ? 0xFFFF : 0xFFFFFFFF;
        EXPECT_EQ(_wordAt(placed, at) & mask, _wordAt(drawn[0].prim, at) & mask) << at;
    }

    // A vertex behind the camera takes the polygon with it.
    square.verts[3].vz = -DISTANCE - 1;
    draw();
    EXPECT_TRUE(drawn.empty());
    taskResetDefaultList();
}

TEST_F(ModelTest, RecordsThatAreNotDrawnKeepTheirPlace) {
    constexpr u32 LAYERED_GOURAUD = 0x4020;
    // No code draws this kind, but its element still takes two packets of 40 bytes. It is told of
    // by kind and isn't counted among the records left out.
    square.add(LAYERED_GOURAUD, {{0, 0, 0, 0}});
    square.add(0x38, {{0, 0}}); // too short for its textures
    square.add(0x38, {_front(0x38)});
    testing::internal::CaptureStderr();
    TmdObject* const model = show(square.finish());
    EXPECT_NE(testing::internal::GetCapturedStderr().find(", 1 left out"), std::string::npos);
    ASSERT_TRUE(model);
    draw();
    ASSERT_EQ(drawn.size(), 1u);
    const u8* const packet = reinterpret_cast<const u8*>(drawn[0].prim);
    // The drawn packet lies at 136: two of 40 bytes for the layered element, then 56 for the
    // record that was too short.
    EXPECT_EQ(packet, static_cast<u8*>(model->buffer) + 2 * 40 + 56);
    EXPECT_EQ(_wordAt(packet, 24), TEXTURE[0]);
}

TEST_F(ModelTest, BadModelsAreNotMade) {
    const auto isMade = [this](auto change) {
        // Each case starts from a fresh copy and is changed only after finish(), so that exactly
        // one thing is wrong with an otherwise whole model.
        MadeModel model = square;
        model.add(0xC8, {{0, _pair(8, 4)}});
        model.add(0x39, {_element(0x39, {0, 1, 2})});
        model.finish();
        change(model);
        TmdObject* const object = tmdCreateModel(&model.source, 0);
        const bool made = object;
        if (object) {
            modelObjectFreeTmd(object);
        } else {
            EXPECT_EQ(model.source.handlersResolved, TMD_AS_STORED);
            // Word 4 holds the positions of the first vertex as the console counts them. A refused
            // model must still have them, which means that everything is checked before anything
            // is rewritten.
            EXPECT_EQ(model.stream[4], _pair(8, 4)) << "no half-moved positions";
        }
        return made;
    };
    EXPECT_TRUE(isMade([](MadeModel&) {}));
    EXPECT_FALSE(tmdCreateModel(nullptr, 0));
    EXPECT_FALSE(isMade([](MadeModel& m) { m.source.stream = nullptr; }));
    // The one packet of kind 0x39 takes 40 bytes on the console, and it is all that a half holds:
    // 36 cuts it off, and 44 is more than the half has.
    EXPECT_FALSE(isMade([](MadeModel& m) { m.source.preXformRegionBytes = 36; })) << "too small";
    EXPECT_FALSE(isMade([](MadeModel& m) { m.source.preXformRegionBytes = 44; })) << "beyond the half";
    EXPECT_FALSE(isMade([](MadeModel& m) { m.source.bufferHalfBytes = 65536; }));
    EXPECT_FALSE(isMade([](MadeModel& m) { m.skeleton[0].parentIndex = 1; })) << "a parent that isn't there";
    // With 0xC0 a vertex also has a normal and a colour, which makes three words, but the elements
    // here have two.
    EXPECT_FALSE(isMade([](MadeModel& m) { m.stream[0] = 0xC0; })) << "elements too short for a position";
    EXPECT_FALSE(isMade([](MadeModel& m) {
        // The bad block comes after a good one, whose positions must stay unmoved all the same.
        // Position 40 is the first byte behind the packet of 40 bytes.
        m.stream.insert(m.stream.end() - 1, {0xC8, 0, _pair(2, 1), 0, _pair(8, 40)});
        // The insertion may have moved the vector's storage, so the source has to be pointed at it
        // again.
        m.source.stream = m.stream.data();
    })) << "a position outside the packets";
}

TEST(TmdSource, IsDecodedOnlyWhenWhole) {
    constexpr u32 BASE = 0x80100000;
    struct Blob {
        // Addresses in the header count from BASE and follow the members below: 36 for the counts,
        // 44 for the vertex, 52 for the normal, 60 for two bones of 36 bytes each, and 132 for the
        // stream.
        u32 header[9] = {0, 80, 40, 2, BASE + 36, BASE + 44, BASE + 52, BASE + 60, BASE + 132};
        u32 partVertexCounts[2] = {};
        SVECTOR vertex = {1, 2, 3, 0}, normal = {};
        TmdBone bones[2] = {{IDENTITY, 0}, {IDENTITY, 0}};
        u32 stream[6] = {0x20, 0, 1 << 16 | 1, 0, TMD_STREAM_GROUP_END, TMD_STREAM_END};
    };
    const auto decode = [](auto change) {
        Blob blob;
        change(blob);
        TmdSource source;
        return cyTmdDecodeSource(&source, reinterpret_cast<const u8*>(&blob), sizeof(blob), BASE, 0);
    };
    Blob blob;
    TmdSource source;
    const u8* const bytes = reinterpret_cast<const u8*>(&blob);
    ASSERT_EQ(cyTmdDecodeSource(&source, bytes, sizeof(blob), BASE, 0), 0);
    EXPECT_EQ(source.partCount, 2);
    EXPECT_EQ(source.verts, &blob.vertex);
    EXPECT_EQ(source.stream, blob.stream);
    // From offset 128 the header's 36 bytes would end at 164, but the blob has only 156.
    EXPECT_EQ(cyTmdDecodeSource(&source, bytes, sizeof(blob), BASE, 128), -1);
    EXPECT_EQ(cyTmdDecodeSource(&source, bytes, sizeof(blob), 0xFFFFFFF0, 0), -1);

    EXPECT_EQ(decode([](Blob& b) { b.stream[0] = TMD_STREAM_END; }), 0) << "nothing to draw";
    // The first region can't be larger than the half of 80 bytes that contains it.
    EXPECT_EQ(decode([](Blob& b) { b.header[2] = 81; }), -1);
    EXPECT_EQ(decode([](Blob& b) { b.header[3] = 257; }), -1);
    EXPECT_EQ(decode([](Blob& b) { b.header[7] += 60; }), -1) << "bones past the end";
    EXPECT_EQ(decode([](Blob& b) { b.header[5] = BASE - 8; }), -1);
    // Bone 1 already hangs from bone 0, so this closes the ring. Bone 0 naming itself is no ring
    // but the mark of a root.
    EXPECT_EQ(decode([](Blob& b) { b.bones[0].parentIndex = 1; }), -1) << "a ring of parents";
    // A stride and a count of 65535 each would carry the walk far past the end of the blob.
    EXPECT_EQ(decode([](Blob& b) { b.stream[2] = 0xFFFFFFFF; }), -1);
    EXPECT_EQ(decode([](Blob& b) { b.stream[4] = 0; }), -1) << "the group has no end";
}

TEST(TmdRecord, NamesOnlyVerticesAndNormalsThatExist) {
    const std::vector<u32> element = _element(0x38, {0, 1, 2});
    MadeModel model;
    model.add(0x38, {element, element});
    const u32* const record = model.stream.data();
    EXPECT_TRUE(tmdReferencesFit(record, 3 * sizeof(SVECTOR), sizeof(SVECTOR)));
    // Vertex 2 starts at byte 16 and ends at 24, so 23 bytes are one too few.
    EXPECT_FALSE(tmdReferencesFit(record, 3 * sizeof(SVECTOR) - 1, sizeof(SVECTOR)));
    EXPECT_FALSE(tmdReferencesFit(record, 3 * sizeof(SVECTOR), 0));
    // Moves the second reference from 8 to 9. Its eight bytes still end inside the array, so only
    // the odd offset can be the reason for the refusal.
    reinterpret_cast<u16*>(model.stream.data() + TMD_RECORD_HEADER_WORDS)[1]++;
    EXPECT_FALSE(tmdReferencesFit(record, 3 * sizeof(SVECTOR), sizeof(SVECTOR))) << "between two numbers";
}

TEST_F(ModelTest, FacesThatNobodyCanDrawAreToldOfOnce) {
    square.add(0x60, {_front(0x60)});
    square.add(0x63, {_front(0x63)});
    square.add(0x63, {_front(0x63)});
    testing::internal::CaptureStderr();
    show(square.finish());
    const std::string log = testing::internal::GetCapturedStderr();
    // The kinds already told of are remembered for as long as the program runs, so no other test
    // may use 0x63 before this one. The comparison is exact: 0x60 must not be told of at all.
    EXPECT_EQ(log, "[models] no code draws faces of kind 0x63: they are left out\n");
    draw();
    EXPECT_EQ(drawn.size(), 1u);
}

TEST_F(ModelTest, BuffersComeAndGo) {
    square.add(0x60, {_front(0x60)});
    TmdSource* const source = square.finish();
    TmdObject* const usual = show(source);
    Task owner = {};
    TmdObject* const without = modelObjectAttachTmdWithBufferFlags(&owner, source, 1);
    ASSERT_TRUE(usual->buffer && !without->buffer);
    EXPECT_EQ(owner.bodyKind, TASK_BODY_MODEL);
    // It has its buffer already, so nothing is made and the result is 0.
    EXPECT_EQ(tmdAllocPrimitiveBuffer(usual), 0);

    Task* const release = spawn(tmdReleaseAttachedBuffersTask);
    step();
    EXPECT_TRUE(usual->flags & TMD_HIDDEN && usual->buffer);
    step();
    EXPECT_FALSE(usual->buffer);
    EXPECT_EQ(release->state, 2);
    step();

    tmdResetAuxHeapAndRestoreBuffers();
    // The reset gives the buffer back but leaves the model hidden; showing it again is the
    // restoring task's part.
    EXPECT_TRUE(usual->buffer && usual->flags & TMD_HIDDEN);
    EXPECT_FALSE(without->buffer) << "it was made without one";
    spawn(tmdRestoreAttachedBuffersTask);
    step();
    // This one had no buffer, so the task makes one and shows it, although it was created without.
    EXPECT_TRUE(without->buffer && !(without->flags & TMD_HIDDEN));

    gpuResetAndInvalidateModelBuffers();
    EXPECT_FALSE(usual->buffer);
    draw();
    EXPECT_TRUE(drawn.empty());

    // It is the last node, so the list's `prev` has to go back to the model before it. Unlinking
    // comes before freeing, or the list would still lead to freed memory.
    modelObjectUnlinkTmd(&without->link);
    EXPECT_EQ(gTmdList.prev, &usual->link);
    EXPECT_EQ(usual->link.next, nullptr);
    modelObjectFreeTmd(without);
}

TEST_F(ModelTest, WidePicturesHideWhatStandsBesideTheNarrowOne) {
    DRAWENV env;
    SetDefDrawEnv(&env, 0, 0, DISPLAY_WIDTH, DISPLAY_HEIGHT);
    // cyModelCullBegin asks for the current drawing environment, so one with the console's picture
    // at 0 has to be in force.
    PutDrawEnv(&env);
    square.add(0x60, {_front(0x60)});
    TmdObject* const model = show(square.finish());
    const auto isDrawnAt = [&](s32 x, s32 wide) {
        cyModelCullSetWide(wide);
        // `x` is where the square's centre lands on the screen. At 370 its left edge is at 320,
        // just outside; at -50 its right edge is at 0, just inside.
        model->coords[0].coord.t[0] = x - CENTER_X;
        model->coords[0].composeStamp = 0;
        draw();
        // The setting outlives the test, so it is put back before the next drawing.
        cyModelCullSetWide(0);
        return !drawn.empty();
    };
    EXPECT_TRUE(isDrawnAt(370, 0));
    EXPECT_FALSE(isDrawnAt(370, 1)) << "from 320 on";
    EXPECT_TRUE(isDrawnAt(369, 1));
    EXPECT_TRUE(isDrawnAt(-50, 1));
    EXPECT_FALSE(isDrawnAt(-51, 1));
}

TEST_F(ModelTest, AFigureStandsInThePicture) {
    DRAWENV env;
    SetDefDrawEnv(&env, 0, 0, DISPLAY_WIDTH, DISPLAY_HEIGHT);
    PutDrawEnv(&env);
    RECT screen = {0, 0, DISPLAY_WIDTH, DISPLAY_HEIGHT};
    ClearImage(&screen, 0, 0, 0);

    MadeModel figure = madeFigure(19, 0x4060F0);
    TmdObject* const model = show(figure.finish());
    ASSERT_TRUE(model);
    gfxRotMatrixY(&model->coords[0].coord, 400, 1);
    model->coords[0].coord.t[1] = 900;
    model->coords[0].coord.t[2] = 9 * DISTANCE;
    // With a shift of 2 an entry spans 4 steps of depth instead of 16, so the figure's parts are
    // sorted more finely.
    gDisplayState.otDepthShift = 2;
    draw();
    EXPECT_GT(drawn.size(), 40u);
    // Starts at the last entry, the farthest one, so that nearer polygons are drawn over those
    // behind them. The pixels may be read only after the drawing is done.
    DrawOTag(gGpuFrameOtTags[0] + GPU_OT_ENTRIES - 1);
    DrawSync(0);

    static u16 pixels[DISPLAY_HEIGHT][DISPLAY_WIDTH];
    ASSERT_EQ(StoreImage(&screen, pixels), 0);
    const auto isDrawn = [](u16 pixel) { return pixel != 0; };
    std::vector<s32> widths;
    for (const auto& line : pixels) {
        const s32 width = static_cast<s32>(std::count_if(line, std::end(line), isDrawn));
        if (width > 0) {
            // Empty lines are left out, so the first width belongs to the top of the head and the
            // number of widths is the figure's height in pixels.
            widths.push_back(width);
        }
    }
    // From head to feet, some 1,700 units at a tenth of their size; the shoulders are the widest.
    EXPECT_NEAR(widths.size(), 168, 10);
    const size_t widest =
        static_cast<size_t>(std::max_element(widths.begin(), widths.end()) - widths.begin());
    EXPECT_TRUE(widest > 15 && widest < 80) << widest;
    // The side that turns away from the lamps is darker.
    EXPECT_GT(pixels[55][153] & 31, 2 * (pixels[55][168] & 31));
    // An empty pixel would pass the comparison above as well, so the dark side must be shown to be
    // drawn at all.
    EXPECT_GT(pixels[55][168] & 31, 0);
}

} // namespace
