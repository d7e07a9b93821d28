/*
 * Lets the heroine die and counts the frames in which the logo is drawn until the game asks for a
 * restart, once undisturbed and once with Start. On the way watch also tallies the starts of the
 * song and the requests for the logo's file, so that a second one would be noticed.
 */
#include "gameplay/areas/room_fixture.h"
#include "main/pads/pad.h"
#include "main/tasks/task_banks.h"

#include <algorithm>

namespace {

constexpr u8 TEXTURED = 0x2D;
constexpr u16 LOGO_COLORS = 255 << 6;

/// She dies in the test room, whose play clock runs.
class GameOver : public RoomTest {
protected:
    GameOver() {
        startRoom();
        spawn(_gTaskSystemDescs.rows[SYSTEM_TASK_PLAY_CLOCK].callback);
        step(3);
    }
    ~GameOver() override { gPadStates[0] = {}; }

    bool showsLogo() const {
        return std::ranges::any_of(drawn, [](const DrawnPrim& entry) {
            // The code is compared before the cast, since only a textured quad has its palette
            // there.
            return entry.prim->len && entry.prim->code == TEXTURED &&
                   reinterpret_cast<const POLY_FT4*>(entry.prim)->clut == LOGO_COLORS;
        });
    }
    /// Frames in which the logo is seen until the game begins anew. Start is pressed in one of them.
    s32 watch(s32 startFrame = -1) {
        s32 frames = 0;
        for (s32 frame = 0; frame < 1200 && gDisplayState.gameMode != DISPLAY_GAME_RESTART; frame++) {
            gPadStates[0].pressedButtons = frames == startFrame ? PAD_START : 0;
            FrameTest::step();
            mSongs += std::ranges::count(musicStarted, 98);
            for (const CdCmdEntry& entry : discWork) {
                mLogoFiles += entry.fileGroup == 2 && entry.args.file.fileIdHundreds == 9;
            }
            frames += showsLogo();
        }
        return frames;
    }

    s32 mSongs = 0;
    s32 mLogoFiles = 0;
};

} // namespace

TEST_F(GameOver, FollowsHerDeathAndLeadsToTheTitle) {
    gPlayerStatus.hp = 0;
    constexpr s32 ENTER = 1, REVEAL = 64, HOLD = 781, DARKEN = 31;
    // That is 877 frames. The 32nd step of darkening reaches black and draws no logo.
    EXPECT_EQ(watch(), ENTER + REVEAL + HOLD + DARKEN);
    EXPECT_EQ(gDisplayState.gameMode, DISPLAY_GAME_RESTART);
    EXPECT_EQ(mSongs, 1);
    EXPECT_EQ(mLogoFiles, 1);
}

TEST_F(GameOver, IsCutShortByStart) {
    gPlayerStatus.hp = 0;
    // Frame 200 lies in the hold, which begins after 65 frames. Frames 0 to 200 show the logo,
    // then 31 darkening ones: 232.
    EXPECT_EQ(watch(200), 200 + 1 + 31);
}
