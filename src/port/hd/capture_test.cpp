// The program collects pictures and captures frames as the environment tells it.
#include "port/start/host_fixture.h"
#include "port/start/startup.h"

#include "discmake/shared_disc_fixture.h"

#include <map>
#include <regex>

namespace {

using Environment = std::map<const char*, std::string>;

/// The fountain's court, soon after the start.
constexpr const char* WARP = "60:1,8,1,1,1,0";

class FrameCaptureTest : public HostTest {
protected:
    /// Plays on its own until a frame was captured; for a test's child process.
    [[noreturn]] void play(Environment environment) const {
        environment.insert({{"CY2_CONFIG_DIR", path("config")},
                            {"CY2_MEMORY_CARD_DIR", path("cards")},
                            {"CY2_WARP", WARP},
                            {"VANTIC_AUDIO_CLOCK", "video"},
                            {"VANTIC_RASTER_CLOCK", "virtual"}});
        for (const auto& [name, value] : environment) {
            setenv(name, value.c_str(), 1);
        }
        char name[] = "kesra";
        std::string disc = ownDisc() + "/disc1.cue";
        char* argv[] = {name, disc.data(), nullptr};
        constexpr u32 SECONDS_AT_MOST = 20;
        alarm(SECONDS_AT_MOST);
        cyHostShutdown(host::run(2, argv));
    }

    /// The first match of the pattern's group in a file.
    std::string find(const std::string& file, const char* pattern) const {
        const std::string text = read(file);
        std::smatch match;
        return std::regex_search(text, match, std::regex(pattern)) ? match[1].str() : "nothing in " + text;
    }
};

TEST_F(FrameCaptureTest, ASurveyFindsTheViewThatARunHasSeen) {
    // Every room's frame takes two counts; this number alone never comes.
    EXPECT_EXIT(play({{"CY2_DUMP_BACKGROUNDS", path("seen")},
                      {"CY2_CAPTURE_OUTPUT", path("frame")},
                      {"CY2_CAPTURE_FRAME_COUNT", "801"},
                      {"CY2_DUMP_GPU_STATE", "1"}}),
                testing::ExitedWithCode(0), "\\[survey\\] captured 1/8/1 room 1 key ");
    const std::string key = find("frame/report.json", "\"key\":\"([0-9a-f]{16})\"");
    const std::string place = "\",\"stage\":1,\"area\":8,\"view\":1,";
    EXPECT_NE(read("seen/observations.jsonl").find(key + place), std::string::npos);
    EXPECT_EQ(std::filesystem::file_size(path("seen/" + key + ".rgb555")), 153600u);
    EXPECT_EQ(std::filesystem::file_size(path("frame/vram.bin")), 1024u * 512 * 2);
    EXPECT_EQ(std::filesystem::file_size(path("frame/frame.ppm")), 15u + 320 * 240 * 3);

    EXPECT_EQ(find("frame/gpu-state.json", "\"complete\":([a-z]+),"), "true");

    EXPECT_EXIT(play({{"CY2_SURVEY_TARGET", "1,8,1,1:" + key}, {"CY2_SURVEY_OUTPUT", path("survey")}}),
                testing::ExitedWithCode(0), "\\[survey\\] captured 1/8/1 room 1 key " + key);
    EXPECT_EQ(find("survey/report.json", "\"matched_frames\":([0-9]+),"), "30");
    EXPECT_EQ(find("survey/report.json", "\"format\":\"([^\"]*)\""), "cy2-static-view-survey-v3");
}

TEST_F(FrameCaptureTest, AFolderThatCantBeMadeEndsTheProgramWithItsCode) {
    write("file", "in the way");
    EXPECT_EXIT(play({{"CY2_CAPTURE_OUTPUT", path("file/frame")}, {"CY2_CAPTURE_FRAME_COUNT", "400"}}),
                testing::ExitedWithCode(2), "");
}

} // namespace
