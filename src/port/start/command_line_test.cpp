/*
 * Runs readCommandLine() on short argument lists and checks either the message it prints on
 * refusal or the fields it fills in.
 */
#include "port/start/startup.h"

#include <gtest/gtest.h>
#include <string>
#include <vector>

namespace {

// The program's name goes first because reading starts at index 1 and the usage text prints index
// 0. The casts only fit the type of main()'s arguments.
bool _read(std::vector<const char*> arguments, host::CommandLine& line) {
    arguments.insert(arguments.begin(), "kesra");
    return host::readCommandLine(static_cast<s32>(arguments.size()), const_cast<char**>(arguments.data()),
                                 line);
}

// Each row gives arguments and the beginning of the expected message, which also tells which check
// refused them. The HD options conflict in either order, but the message is that of the later one.
TEST(CommandLineTest, RefusesWhatItCannotMean) {
    const struct {
        std::vector<const char*> arguments;
        const char* message;
    } rows[] = {
        {{"a.cue", "b.cue"}, "usage: kesra "},
        {{"--disc", "a.cue", "b.cue"}, "usage: kesra "},
        {{"--disc"}, "usage: kesra "},
        {{"--download-hd", "a.cue"}, "usage: kesra "},
        {{"--widescreen"}, "Missing, invalid or duplicate --widescreen"},
        {{"--widescreen", "2"}, "Missing, invalid or duplicate --widescreen"},
        {{"--widescreen", "1", "--widescreen", "1"}, "Missing, invalid or duplicate --widescreen"},
        {{"--hd-backgrounds", "-x"}, "Missing, invalid or duplicate --hd-backgrounds"},
        {{"--hd-backgrounds", "a\nb"}, "Missing, invalid or duplicate --hd-backgrounds"},
        {{"--no-hd-backgrounds", "--hd-backgrounds", "a"}, "Missing, invalid or duplicate --hd-backgrounds"},
        {{"--hd-backgrounds", "a", "--no-hd-backgrounds"}, "Duplicate or conflicting HD background options."},
    };
    for (const auto& row : rows) {
        // A fresh line for each row, or options of the row before would count as duplicates.
        host::CommandLine line{};
        testing::internal::CaptureStderr();
        EXPECT_FALSE(_read(row.arguments, line)) << row.arguments[0];
        const std::string printed = testing::internal::GetCapturedStderr();
        EXPECT_TRUE(printed.starts_with(row.message)) << printed;
    }
}

// The second disc is set beforehand and has to survive, as no --disc2 is given. The lone image
// gives way to the later --disc.
TEST(CommandLineTest, TakesItsOptions) {
    host::CommandLine line{.discs = {nullptr, "environment.cue"}};
    ASSERT_TRUE(_read({"a.cue", "--disc", "b.cue", "--widescreen", "0", "--hd-backgrounds", "packs"}, line));
    EXPECT_STREQ(line.discs[0], "b.cue");
    EXPECT_STREQ(line.discs[1], "environment.cue");
    EXPECT_EQ(line.widescreen, false);
    EXPECT_EQ(line.hdBackgrounds, true);
    EXPECT_STREQ(line.hdPackPath, "packs");
    EXPECT_FALSE(line.hostMenu || line.validateDiscs);
}

} // namespace
