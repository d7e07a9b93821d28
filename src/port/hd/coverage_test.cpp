// Which spans make a picture wide, and what becomes of them at doors and fades.
#include "platform/sdl3_gpu/gpu_fixture.h"
#include "port/hd/margins.h"
#include "vantic/video.h"

#include <utility>

using namespace host;

namespace {

// The row at which the second display buffer begins.
constexpr s32 SECOND = 272;

class CoverageTest : public GpuTest {
protected:
    void SetUp() override {
        GpuTest::SetUp();
        if (hasGpu()) {
            gGpu.display_size[0] = 320;
            // The swap keeps the engine's own routine in mCull, so the same swap in TearDown puts
            // it back.
            std::swap(gHd.engine.modelCullSetWide, mCull);
            cyBackgroundSetWidescreen(1);
        }
    }
    void TearDown() override {
        cyBackgroundSetWidescreen(0);
        std::swap(gHd.engine.modelCullSetWide, mCull);
        gGpu.display_size[0] = 256;
        GpuTest::TearDown();
    }

    // The span as the getter tells it, or the default one when it tells none. It starts as {1, 1},
    // which no test expects, so a getter that returned 1 without writing would show.
    static HdSpan shown(s32 row) {
        HdSpan span = {1, 1};
        return cyBackgroundGetCoverage(row, &span.start, &span.end) ? span : HdSpan{};
    }
    static bool gIsCulledWide;

private:
    // Stands in for the engine's culling and remembers what it was last told. It is static because
    // a plain function pointer can't carry the test object.
    s32 (*mCull)(s32) = [](s32 wide) -> s32 { return gIsCulledWide = wide != 0; };
};
bool CoverageTest::gIsCulledWide;

TEST_F(CoverageTest, APictureIsWideWhenItFillsTheScreen) {
    // Each limit is tried from both sides: 374 passes and 373 doesn't, -96 and 416 pass while -100
    // and 417 don't. Narrow rows follow wide ones, so switching back is tried as well.
    const struct {
        HdSpan span;
        bool isWide;
    } rows[] = {{{-54, 374}, true},  {{-48, 368}, false}, {{-100, 374}, false}, {{-96, 416}, true},
                {{-54, 373}, false}, {{0, 320}, false},   {{-96, 417}, false}};
    for (const auto& row : rows) {
        EXPECT_EQ(cyBackgroundSetCoverage(0, row.span.start, row.span.end), row.isWide) << row.span.start;
        EXPECT_EQ(Vantic_VideoGetWidescreen(), row.isWide);
        EXPECT_EQ(gIsCulledWide, row.isWide);
        EXPECT_EQ(shown(0), row.isWide ? row.span : HdSpan{}) << row.span.start;
    }
    // Without the wish for widescreen even the widest span that passed above is refused.
    cyBackgroundSetWidescreen(0);
    EXPECT_EQ(cyBackgroundSetCoverage(0, -96, 416), 0);
    EXPECT_EQ(gHd.coverage[0], HdSpan{});
    EXPECT_EQ(Vantic_VideoGetWidescreen(), 0);
}

TEST_F(CoverageTest, ADoorKeepsTheWidthOfTheRoomBefore) {
    // The first buffer still has its native span, which spills over on neither side, so there is
    // nothing to copy.
    EXPECT_EQ(cyBackgroundCopyDoorCoverage(0, SECOND), 0);
    cyBackgroundSetCoverage(0, -64, 384);
    EXPECT_EQ(cyBackgroundCopyDoorCoverage(0, SECOND), 1);
    EXPECT_EQ(shown(SECOND), (HdSpan{-64, 384}));
    EXPECT_EQ(cyBackgroundKeepDoorCoverage(1), 1);
    EXPECT_EQ(cyBackgroundKeepDoorCoverage(0), 0);
    // Asking again doesn't bring back a frame that was let go.
    EXPECT_EQ(cyBackgroundKeepDoorCoverage(1), 0);
    EXPECT_EQ(cyBackgroundCopyDoorCoverage(5, SECOND), 0) << "no display buffer";

    // The hold is taken anew, because the failed copy above has left it unset.
    cyBackgroundCopyDoorCoverage(0, SECOND);
    cyBackgroundSetCoverage(SECOND, 0, 320);
    EXPECT_EQ(cyBackgroundKeepDoorCoverage(1), 0) << "a narrow picture ends it";
}

TEST_F(CoverageTest, AnotherPackLeavesThePictureThatIsShownAsWide) {
    cyBackgroundSetCoverage(SECOND, -64, 384);
    // Configuring a pack must leave the spans alone: the picture on the screen was drawn with
    // them.
    ASSERT_TRUE(cyBackgroundConfigurePack("", 0));
    EXPECT_EQ(shown(SECOND), (HdSpan{-64, 384}));
    EXPECT_TRUE(Vantic_VideoGetWidescreen());
}

TEST(NativeFrameTest, CountsOnceForItsBuffer) {
    cyBackgroundRequestNativeFrame(1);
    // There are only buffers 0 and 1, so this request must leave no mark. Row 5 below belongs to
    // no buffer either.
    cyBackgroundRequestNativeFrame(2);
    EXPECT_EQ(cyBackgroundConsumeNativeFrame(0), 0);
    EXPECT_EQ(cyBackgroundConsumeNativeFrame(5), 0);
    EXPECT_EQ(cyBackgroundConsumeNativeFrame(SECOND), 1);
    EXPECT_EQ(cyBackgroundConsumeNativeFrame(SECOND), 0);
}

TEST(MarginsTest, FiguresReachThemInSomeScenes) {
    // Most rows differ from a neighbour in one number of the place, which shows that each number
    // counts. The last three share a place that gives false by itself, so the true among them
    // comes from its key alone.
    const struct {
        HdLocation at;
        u64 key;
        bool reach;
    } rows[] = {{{4, 33, 7, 1}, 1, true},
                {{4, 33, 8, 1}, 1, false},
                {{4, 33, 13, 1}, 1, true},
                {{4, 33, 7, 2}, 1, false},
                {{4, 31, 11, 1}, 1, false},
                {{4, 31, 12, 1}, 1, true},
                {{4, 45, 10, 3}, 1, true},
                {{3, 6, 2, 7}, 1, true},
                {{1, 1, 1, 1}, 1, false},
                {{1, 1, 1, 1}, 0xffc5e5b7cd49cc98, true},
                {{1, 1, 1, 1}, 0x1c6929d514001ea6, false}};
    // Set here so that the answers hang on key and place, not on what an earlier test left behind.
    gHd.foregroundAvailable = false;
    for (const auto& row : rows) {
        EXPECT_EQ(figuresReachMargins(row.key, row.at), row.reach)
            << row.at.stage << '/' << row.at.area << '/' << row.at.view;
    }
}

} // namespace
