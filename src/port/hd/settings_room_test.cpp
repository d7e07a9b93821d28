// The settings act at once: a frame looks as if the program had begun with them.
#include "port/hd/captured_run_fixture.h"
#include "port/settings/overlay_rows.h"
#include "port/settings/overlay_state.h"

#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "packmake/pack_maker.h"

using namespace host;

namespace {

struct Change {
    s32 page, row, direction;
};
// PACK undoes itself when it is made twice, while WIDER and NARROWER are opposite steps on the
// same row.
constexpr Change PACK = {PAGE_MODS, 0, 1}, WIDER = {PAGE_GRAPHICS, 1, -1}, NARROWER = {PAGE_GRAPHICS, 1, 1},
                 FINER = {PAGE_GRAPHICS, 0, 1};

// Four changes fall due at frames 180, 190, 200 and 210; the capture's frame count of 224 leaves
// the last one some frames to take effect.
constexpr u32 FIRST_CHANGE = 180, PAUSE = 10;
std::vector<Change> _gChanges;
s32 _gShake; // lines

// Makes at most one change a call. A change is due from its frame on, not only at it, so a skipped
// frame number delays it but doesn't lose it.
void _playerTask(Task*) {
    static size_t made;
    displaySetShakeY(_gShake);
    if (made < _gChanges.size() &&
        static_cast<u32>(gDisplayState.frameCount) >= FIRST_CHANGE + PAUSE * made) {
        const Change& change = _gChanges[made++];
        showOverlayPage(change.page);
        s_overlayState.row = change.row;
        changeRow(change.direction, false);
    }
}

TaskDesc _gPlayer[] = {taskRow(TASK_PRIORITY_EFFECT, _playerTask), TASK_ROW_END};

// Spawns the player once, then puts the real room's function in its own place and calls it at
// once, so that the room loses no turn to the set-up.
void _roomTask(Task* task) {
    taskSpawnFromTable(_gPlayer, 0, 0, 0);
    task->callback = meridaneFountainRoomTask;
    meridaneFountainRoomTask(task);
}

class SettingsInARoomTest : public CapturedRunTest {
protected:
    /// The frame that follows the last of the changes.
    std::string frameAfter(const std::string& settings, const std::vector<Change>& changes) const {
        write("config/settings.ini", settings + "hd_background_path=" + path("pack") + '\n');
        // Runs in the child process of EXPECT_EXIT: every run finds `made` at 0 and leaves no
        // state behind in the test, only files.
        const auto playWithChanges = [&] {
            _gChanges = changes;
            beginCourtWith(_roomTask);
            play({{"CY2_CAPTURE_OUTPUT", path("frame")},
                  {"CY2_CAPTURE_FRAME_COUNT", std::to_string(FIRST_CHANGE + 4 * PAUSE + 4)},
                  {"CY2_DUMP_BACKGROUNDS", path("seen")},
                  {"VANTIC_HEADLESS", "gpu"}});
        };
        EXPECT_EXIT(playWithChanges(), testing::ExitedWithCode(0), "captured");
        return read("frame/frame.ppm");
    }
};

TEST_F(SettingsInARoomTest, TheNextFramesShowThem) {
    std::filesystem::create_directories(path("config"));
    const std::string off = "scale=4\nhd_backgrounds=0\n", on = "scale=4\nhd_backgrounds=1\n";
    const std::string native = frameAfter(off, {});
    // The pack is made from the backgrounds that the run before has dumped, so a plain run must
    // come first. The span adds 64 columns on either side of the 320.
    ASSERT_TRUE(packMake(packReadSeen(path("seen")), path("pack"), {.spanStart = -64, .spanEnd = 384}));
    const std::string sharp = frameAfter(on, {});
    const std::string wide = frameAfter(on + "widescreen=1\n", {});
    const std::string wideNative = frameAfter(off + "widescreen=1\n", {});
    // If the pack changed nothing in the picture, the comparisons below would hold without any
    // change having acted.
    EXPECT_FALSE(sharp == native || wide == wideNative);

    EXPECT_TRUE(frameAfter(off, {PACK}) == sharp);
    EXPECT_TRUE(frameAfter(off, {WIDER, PACK}) == wide);
    // The two PACKs cancel out, which leaves WIDER alone.
    EXPECT_TRUE(frameAfter(off, {PACK, WIDER, PACK}) == wideNative);
    EXPECT_TRUE(frameAfter(off, {PACK, WIDER, PACK, NARROWER}) == native);
    EXPECT_TRUE(frameAfter("scale=3\nhd_backgrounds=1\nwidescreen=1\n", {FINER}) == wide);
}

/// How much of the second frame shows the first one so many lines further down, in per cent.
s32 _samePart(const std::string& still, const std::string& shaken, s32 lines) {
    s32 width = 0, height = 0, header = 0;
    // %n isn't counted in the result, hence 2. It gives the header's length up to "255"; one more
    // byte of white space comes before the pixels.
    EXPECT_EQ(std::sscanf(still.c_str(), "P6 %d %d 255%n", &width, &height, &header), 2);
    // Three bytes a pixel: 10 lines of a picture 640 wide are 19200 bytes.
    const size_t down = static_cast<size_t>(lines * width * 3), first = static_cast<size_t>(header) + 1;
    size_t same = 0;
    for (size_t at = first; at + down < shaken.size(); at++) {
        same += still[at] == shaken[at + down];
    }
    // The last lines of the first frame have no counterpart in the second, so they are left out of
    // the total too.
    return static_cast<s32>(100 * same / (shaken.size() - down - first));
}

TEST_F(SettingsInARoomTest, AShakenPictureStaysSharpAndWide) {
    std::filesystem::create_directories(path("config"));
    frameAfter("scale=2\n", {});
    ASSERT_TRUE(packMake(packReadSeen(path("seen")), path("pack"), {.spanStart = -64, .spanEnd = 384}));
    const std::string settings = "scale=2\nhd_backgrounds=1\nwidescreen=1\n";
    const std::string still = frameAfter(settings, {});
    for (const s32 shake : {5, -3}) {
        _gShake = shake;
        const std::string shaken = frameAfter(settings, {});
        _gShake = 0;
        // _samePart() takes its bounds from one picture and reads both.
        ASSERT_EQ(shaken.size(), still.size());
        // At scale 2 a shake of 5 moves the picture 10 lines down. A shake of -3 moves it up, so
        // the two change roles and the still one is the lower by 6 lines.
        EXPECT_GT(shake > 0 ? _samePart(still, shaken, 2 * shake) : _samePart(shaken, still, -2 * shake), 90)
            << shake << ": all but the panel moves";
    }
}

} // namespace
