// The program collects pictures and captures frames as the environment tells it.
#include "port/hd/captured_run_fixture.h"

namespace {

class FrameCaptureTest : public CapturedRunTest {};

TEST_F(FrameCaptureTest, ASurveyFindsTheViewThatARunHasSeen) {
    // Every room's frame takes two counts; this number alone never comes.
    EXPECT_EXIT(play({{"CY2_DUMP_BACKGROUNDS", path("seen")},
                      {"CY2_CAPTURE_OUTPUT", path("frame")},
                      {"CY2_CAPTURE_FRAME_COUNT", "801"},
                      {"CY2_DUMP_GPU_STATE", "1"}}),
                testing::ExitedWithCode(0), "\\[survey\\] captured 1/8/1 room 1 key ");
    // The key is only known once the first run has chosen its picture, so it is read back from
    // that run's report. play runs in a child process, and only what it left on the disk reaches
    // this test.
    const std::string key = find("frame/report.json", "\"key\":\"([0-9a-f]{16})\"");
    const std::string place = "\",\"stage\":1,\"area\":8,\"view\":1,";
    EXPECT_NE(read("seen/observations.jsonl").find(key + place), std::string::npos);
    // Two bytes a pixel: 320 * 240 * 2 = 153600.
    EXPECT_EQ(std::filesystem::file_size(path("seen/" + key + ".rgb555")), 153600u);
    EXPECT_EQ(std::filesystem::file_size(path("frame/vram.bin")), 1024u * 512 * 2);
    // The header is "P6", "320 240" and "255", each with its line end: 3 + 8 + 4 = 15 bytes. Three
    // bytes for each pixel follow.
    EXPECT_EQ(std::filesystem::file_size(path("frame/frame.ppm")), 15u + 320 * 240 * 3);

    EXPECT_EQ(find("frame/gpu-state.json", "\"complete\":([a-z]+),"), "true");

    // The second run is given the first one's place and key, and has to end at the same picture.
    EXPECT_EXIT(play({{"CY2_SURVEY_TARGET", "1,8,1,1:" + key}, {"CY2_SURVEY_OUTPUT", path("survey")}}),
                testing::ExitedWithCode(0), "\\[survey\\] captured 1/8/1 room 1 key " + key);
    EXPECT_EQ(find("survey/report.json", "\"matched_frames\":([0-9]+),"), "30");
    EXPECT_EQ(find("survey/report.json", "\"format\":\"([^\"]*)\""), "cy2-static-view-survey-v3");
}

TEST_F(FrameCaptureTest, AFolderThatCantBeMadeEndsTheProgramWithItsCode) {
    // A plain file stands where the parent folder would have to be, so no folder can be made below
    // it.
    write("file", "in the way");
    EXPECT_EXIT(play({{"CY2_CAPTURE_OUTPUT", path("file/frame")}, {"CY2_CAPTURE_FRAME_COUNT", "400"}}),
                testing::ExitedWithCode(2), "");
}

} // namespace
