// The software rasterizer's picture sheet, which is also what a GPU must draw.
#include "picture_sheet/picture_sheet_fixture.h"

#include <gtest/gtest.h>

TEST(SoftwarePicture, SheetIsTheExpectedOne) {
    const SheetPixels sheet = drawPictureSheet(softwareDrawing());
    u32 checksum = 2166136261;
    for (u16 pixel : sheet) {
        checksum = (checksum ^ pixel) * 16777619;
    }
    if (checksum != 0x4fa57339) {
        const std::string path = testing::TempDir() + "picture_sheet.png";
        EXPECT_TRUE(savePictureSheet(path, sheet));
        ADD_FAILURE() << std::hex << "The sheet has changed, its checksum is now 0x" << checksum
                      << ". Look at it: " << path;
    }
    SoftwareRasterizer_Reset();
}
