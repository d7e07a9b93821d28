// A picture that is shown already gets the mask bit, and one that is still packed stays as it is.
#include "shared/scene/picture_mask.h"

#include "main/disc/fs.h"
#include "main/frame/frame_fixture.h"

#include <algorithm>
#include <span>

namespace {

class PictureMask : public FrameTest {};

TEST_F(PictureMask, CoversWhatIsShownAndWhatComes) {
    const std::span pixels(reinterpret_cast<u16*>(gFsImageWorkspacePtr), DISPLAY_PICTURE_BYTES / 2);
    for (const bool isPacked : {true, false}) {
        SCOPED_TRACE(isPacked);
        std::ranges::fill(pixels, u16{0x1234});
        gCdCmdQueue.imageMdecMode = 0;
        gCdCmdQueue.imageDecodePending = isPacked;
        pictureMaskStart();
        EXPECT_EQ(gCdCmdQueue.imageMdecMode, 2);
        EXPECT_EQ(std::ranges::count(pixels, isPacked ? 0x1234 : 0x9234), std::ssize(pixels));
    }
    gCdCmdQueue.imageMdecMode = 0;
}

} // namespace
