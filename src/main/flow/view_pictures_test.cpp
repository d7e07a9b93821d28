/*
 * Puts one white picture on a made-up disc and counts its pixels in the image workspace to see
 * when the view's picture is loaded again. gCdCmdViewSeekPending links the steps: loading a
 * display resource sets it, and queueing the view's picture clears it. The stage must be mounted
 * and the session placed at view 3 before the first request.
 */
#include "main/flow/view_pictures.h"

#include "discmake/content/content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/picture_encode.h"
#include "main/disc/disc_fixture.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <cstring>

namespace {

class ViewPictures : public DiscTest {
protected:
    static const u16* picture() { return reinterpret_cast<const u16*>(gFsImageWorkspacePtr); }
};

/// Sits in the folder of the first area, as the picture of its view 3.
DiscPlace _viewPlace() {
    DiscPlace place = START_AREA_FILE;
    place.file = 3;
    return place;
}

} // namespace

TEST_F(ViewPictures, ComeBackOnlyAfterSomethingReplacedThem) {
    DiscBuilder discs;
    discs.addChunk(START_AREA_FILE, rawChunk(0, std::vector<u8>(16)));
    const std::vector<u16> white(SCENERY_WIDTH * SCENERY_HEIGHT, 0x7FFF);
    discs.addChunk(_viewPlace(),
                   {ChunkType::BACKGROUND, pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, white, 10000)});
    // Group 2, kind 1 and index 5 make 2 * 10000 + 1 * 100 + 5, the file that the request with
    // profile 2 asks for.
    discs.addChunk({.archive = 0, .file = 20105}, rawChunk(0, std::vector<u8>(16)));
    mount(discs);
    *gGameSession = {};
    gGameSession->location = {
        .view = 3, .roomState = 1, .area = area::BrinShootingGallery, .stage = STAGE_MERIDANE};
    gGameSession->spriteVariant = 1;
    ASSERT_TRUE(mountStage(1));
    ASSERT_TRUE(load({.fileIndex = 0, .fileIdHundreds = 1, .fileGroup = 20, .stage = STAGE_MERIDANE}));
    std::memset(gFsImageWorkspacePtr, 0, DISPLAY_PICTURE_BYTES);

    gCdCmdViewSeekPending = 0;
    cdCmdEnqueueDisplayResource(0, 0, DISPLAY_PROFILE_VIEW);
    EXPECT_TRUE(cdCmdIsIdle());
    cdCmdEnqueueDisplayResource(1, 5, 2);
    ASSERT_GE(finishRequests(), 0);
    EXPECT_FALSE(gFsReadFailed);

    for (const u16 mask : {0, 0x8000}) { // as the game asks for it at that time
        gCdCmdQueue.imageMdecMode = mask ? 2 : 0;
        // Queueing the picture clears the flag, so without this the second pass would load
        // nothing.
        gCdCmdViewSeekPending = 1;
        cdCmdEnqueueDisplayResource(0, 0, DISPLAY_PROFILE_VIEW);
        ASSERT_GE(finishRequests(), 0);
        // The second pass expects 0xFFFF for the same white, 0x7FFF with the top bit set.
        EXPECT_EQ(std::ranges::count(picture(), picture() + white.size(), 0x7FFF | mask),
                  static_cast<s64>(white.size()));
    }
    EXPECT_EQ(gDisplayImageLayout, DISPLAY_IMAGE_STRIPS);
    cdCmdEnqueueDisplayResource(0, 0, DISPLAY_PROFILE_VIEW);
    EXPECT_TRUE(cdCmdIsIdle());
}
