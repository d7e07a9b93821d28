/*
 * Checks that pictures taken once come back unchanged without being taken again, and that an album
 * forgets those not used for long.
 */
#include "discmake/content/rooms/kept_pictures.h"

#include "picture_code.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {

TEST(KeptPicturesTest, PicturesOfAnEarlierBuildAreNotTakenAgain) {
    const std::string name = "kept_pictures_test_" + std::to_string(getpid());
    s32 taken = 0;
    const auto pictureOf = [&](u8 scene) {
        const PictureBytes pictures = keptPictures(name, std::to_string(scene), [&] {
            taken++;
            // An empty picture and a line break among the bytes show that sizes and contents
            // survive the file's text header.
            return PictureBytes{{}, {scene, '\n'}};
        });
        return pictures == PictureBytes{{}, {scene, '\n'}};
    };
    EXPECT_TRUE(pictureOf(1));
    EXPECT_TRUE(pictureOf(2));
    EXPECT_EQ(taken, 2);
    EXPECT_TRUE(pictureOf(1)) << "as after a change that was taken back";
    EXPECT_TRUE(pictureOf(2));
    EXPECT_EQ(taken, 2);
    // Seven new scenes make nine taken and push out scene 1, so asking for it again makes ten.
    for (u8 scene = 3; scene != 10; scene++) {
        EXPECT_TRUE(pictureOf(scene));
    }
    EXPECT_TRUE(pictureOf(1));
    EXPECT_EQ(taken, 10) << "not all are kept for ever";
    std::filesystem::remove_all(std::filesystem::path(PICTURE_ALBUMS) / (name + ".album"));
}

} // namespace
