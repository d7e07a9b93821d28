/*
 * Checks the texture words of models in two ways. The first test fills a room, lets it run a few
 * steps and walks the game's list of models, adding each model's own offsets to the page and
 * palette that its faces name. The second builds one figure with many faces and looks at which
 * records of its stream are textured.
 */
#include "actors/beasts.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/heroine/companion_fixture.h"
#include "main/models/model_fixture.h"
#include "main/models/tmd_stream.h"

namespace {

/// The grain's page and the one behind it, each with a row of palettes.
constexpr u32 GRAIN_PAGE = 768 / 64 | 256 / 256 << 4, GRAIN_PALETTE = 245 << 6 | 224 / 16;

class FigurePaint : public RoomTest {
protected:
    // A page or palette counts only after the model's offsets are added. A palette's row begins at
    // bit 6, so one row adds 64. Page 28 goes with palette row 245 and page 29 with row 246; a
    // mixed pair fails.
    static void expectGrain(const TmdObject& model) {
        tmdVisitRecords(model.source->stream, [&model](const u32* record) {
            const TmdElement shape = tmdElement(*record);
            const u32* element = record + TMD_RECORD_HEADER_WORDS;
            for (u32 left = tmdRecordCount(record); left > 0; left--, element += tmdRecordStride(record)) {
                const u32* const texture = element + shape.placeWord;
                const s32 page = static_cast<s32>(texture[1] >> 16) + model.texturePageOffset;
                const s32 palette = static_cast<s32>(texture[0] >> 16) + model.clutRowOffset * 64;
                const s32 second = page - s32{GRAIN_PAGE};
                EXPECT_TRUE(second == 0 || second == 1) << page;
                EXPECT_EQ(palette, s32{GRAIN_PALETTE} + second * 64);

                // A face keeps to its material's field of 128 by 64 texels.
                const u32 places[] = {texture[0], texture[1], texture[2], texture[2] >> 16};
                // Bit 7 of u picks the half, and the top two bits of v pick one of four rows,
                // which gives a field from 0 to 7. The page or palette in the upper half of a word
                // is masked away.
                const auto fieldOf = [](u32 place) { return (place >> 7 & 1) | (place >> 14 & 3) << 1; };
                for (u32 corner = 1; corner < shape.corners; corner++) {
                    EXPECT_EQ(fieldOf(places[corner]), fieldOf(places[0]));
                }
            }
            return !HasFailure();
        });
    }
};

// The game moves the textures of the heroine, of her companion and of the second of two creatures in a file.
TEST_F(FigurePaint, EverybodyFindsTheGrain) {
    placeCreature(&gActor300700RatTaskDesc, {.x = 900, .z = 900});
    placeCreature(&gActor300700MothTaskDesc, {.x = -900, .z = 900});
    TestCompanion::join();
    startRoom();
    step(3);
    s32 models = 0;
    for (TmdListNode* node = gTmdList.next; node && !HasFailure(); node = node->next) {
        const TmdObject& model = *reinterpret_cast<TmdObject*>(node);
        expectGrain(model);
        // Models of a single part are checked too, but not counted. The count keeps the test from
        // passing on an empty list.
        models += model.source->partCount > 1;
    }
    EXPECT_EQ(models, 4);
}

// A model's packets have 64 KB, and textured ones are larger.
TEST_F(FigurePaint, OfManyFacesTheLittleOnesAreSmooth) {
    Figure figure = {{0, {}, box({}, {300, 300, 300}, hide(90, 80, 70))}};
    for (s32 i = 0; i != 40; i++) {
        figure.push_back(
            {0, {100.0f * static_cast<float>(i), 0, 0}, ball({}, {40, 40, 40}, hide(90, 80, 70))});
    }
    MadeModel made = madeModel(figureArrays(figure));
    TmdObject* const model = tmdCreateModel(made.finish(), 1);
    ASSERT_TRUE(model);
    EXPECT_TRUE(made.stream[0] & TMD_KIND_TEXTURED) << "the large box";
    u32 smoothFaces = 0;
    tmdVisitRecords(model->source->stream, [&smoothFaces](const u32* record) {
        // Only records without texture add their faces.
        smoothFaces += *record & TMD_KIND_TEXTURED ? 0 : tmdRecordCount(record);
        return true;
    });
    EXPECT_GT(smoothFaces, 0u);
}

} // namespace
