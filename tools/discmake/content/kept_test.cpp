/*
 * Counts how often the maker runs while keys are asked for again, first while their files are
 * still there and then after newer ones have pushed them out. The part holding a line break shows
 * that sizes, not lines, separate the parts.
 */
#include "discmake/content/kept.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {

TEST(KeptTest, WhatAnEarlierBuildMadeIsNotMadeAgain) {
    const std::string name = "kept_test_" + std::to_string(getpid());
    s32 taken = 0;
    const auto pictureOf = [&](u8 scene) {
        const KeptParts pictures = kept(name, std::to_string(scene), [&] {
            taken++;
            return KeptParts{{}, {scene, '\n'}};
        });
        return pictures == KeptParts{{}, {scene, '\n'}};
    };
    EXPECT_TRUE(pictureOf(1));
    EXPECT_TRUE(pictureOf(2));
    EXPECT_EQ(taken, 2);
    EXPECT_TRUE(pictureOf(1)) << "as after a change that was taken back";
    EXPECT_TRUE(pictureOf(2));
    EXPECT_EQ(taken, 2);
    for (u8 scene = 3; scene != 10; scene++) {
        EXPECT_TRUE(pictureOf(scene));
    }
    // Keys 3 to 9 bring the count to 9 and leave only 6 to 9 stored, so key 1 is made a tenth
    // time.
    EXPECT_TRUE(pictureOf(1));
    EXPECT_EQ(taken, 10) << "not all are kept for ever";
    std::filesystem::remove_all(keptFolder(name));
}

} // namespace
