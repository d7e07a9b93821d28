/*
 * Builds small discs with generated movies and sounds, mounts them, and drives the streaming code
 * one field at a time through the command queue or by polling it directly. Pictures arrive through
 * the draw table in an array that serves as video memory, and sound through a capture callback, so
 * the checks compare real pixels and samples with what was put on the disc. A typical test calls
 * mountMovie(), then play(), then field() until the queue is idle. The draw table, the session and
 * the queue are globals, so the fixture sets up the first two before each test and stops the movie
 * afterwards.
 */
#include "main/disc/stream.h"

#include "discmake/content/content.h"
#include "discmake/movie.h"
#include "discmake/shared_disc_fixture.h"
#include "main/disc/disc_fixture.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/memory/mem.h"
#include "main/memory/random.h"
#include "main/pictures/mdec.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "stages/meridane/meridane_areas.h"
#include "vantic/audio.h"
#include "vantic/libcd.h"
#include "vantic/libgpu/draw_table.h"
#include "vantic/os.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr s32 WIDTH = 64, HEIGHT = 48, FRAMES = 12;
constexpr s32 X = 32, Y = 40;

/// Each frame has a level of red of its own.
u16 _level(s32 frame) {
    // Runs from 4 for the first frame to 26 for the last, so it fits the 5 bits of red and is
    // never 0, which the tests take as no picture.
    return static_cast<u16>(4 + frame * 2);
}
std::vector<u16> _paint(s32 frame) {
    return std::vector<u16>(WIDTH * HEIGHT, _level(frame));
}
double _listen(double seconds, bool) {
    // About 318 Hz at half amplitude, well above the loudness limits that the tests compare with.
    return 0.5 * std::sin(seconds * 2000);
}

u16 _gVram[VRAM_HEIGHT][VRAM_WIDTH];
// The largest absolute sample since the last listen().
s32 _gLoudest;

class Movies : public DiscTest {
protected:
    Movies() {
        std::fill_n(&_gVram[0][0], sizeof _gVram / 2, u16{0});
        // The source is packed, rect->w pixels a line, while the target lines are VRAM_WIDTH
        // apart.
        gDraw.loadImage = [](const RECT* rect, const u16* pixels) {
            for (s32 line = 0; line < rect->h; line++) {
                std::copy_n(pixels + line * rect->w, rect->w, &_gVram[rect->y + line][rect->x]);
            }
        };
        *gGameSession = {};
        // View 100 is the id that mountMovie() gives its movie; the slot search compares the two.
        gGameSession->location = {
            .view = 100, .roomState = 1, .area = area::BrinShootingGallery, .stage = STAGE_MERIDANE};
        gGameSession->spriteVariant = 1;
    }
    ~Movies() override {
        // Stopped first, while the draw handlers and the capture callback are still in place.
        streamPollMovieStop(1);
        gDraw = {};
        Vantic_AudioSetCaptureCallback(nullptr, nullptr);
    }

    /// A disc with one movie in the first area, which is then open.
    void mountMovie(bool hasSound, u16 frameLimit = FRAMES, u16 loopMode = 0) {
        DiscBuilder discs;
        addArea(discs);
        const DiscStream stream = {
            .id = 100, .data = {WIDTH, HEIGHT, X, Y, frameLimit, loopMode, 0, 0, 0, u16{hasSound}}};
        SectorRun sectors = movieSectors({WIDTH, HEIGHT, FRAMES, _paint, hasSound ? _listen : nullptr});
        // Whoever reads past the last frame finds empty sectors here, not another picture.
        sectors.addEmpty(40);
        discs.addStream(1, 2001, stream, sectors);
        mount(discs);
        openArea();
    }
    static void addArea(DiscBuilder& discs) {
        discs.addChunk(START_AREA_FILE, rawChunk(0, std::vector<u8>(16)));
    }
    void openArea(u8 area = 20) {
        gGameSession->location.area = area;
        // A failed assertion leaves only this helper; the test that called it goes on.
        ASSERT_TRUE(mountStage(1));
        ASSERT_TRUE(load({.fileIndex = 0, .fileIdHundreds = 1, .fileGroup = area, .stage = STAGE_MERIDANE}));
    }

    void play() {
        gCdCmdQueue.movieFrame = 1;
        // The slot travels as one byte, so the -1 of a failed search would arrive as 255.
        const u8 args[4] = {static_cast<u8>(streamFindMovieSlot(&gGameSession->location, 0, 0))};
        cdCmdEnqueue(CD_CMD_PLAY_MOVIE, nullptr, args);
        listen();
    }
    static void listen() {
        _gLoudest = 0;
        Vantic_AudioSetCaptureCallback(
            [](const s16* frames, s32 count, void*) {
                // Each frame is a stereo pair, hence twice the count. The sample is widened before
                // abs() so that -32768 has a positive counterpart.
                for (s32 i = 0; i != 2 * count; i++) {
                    _gLoudest = std::max(_gLoudest, std::abs(s32{frames[i]}));
                }
            },
            nullptr);
    }
    /// One field of the game's loop, with what it shows of the movie.
    s32 field() {
        // The queue runs before the blank and the picture is presented after it, so the pixel read
        // at the end, (64, 64) in the middle of the movie, belongs to this field.
        cdCmdService();
        VSync(0);
        PutDrawEnv(&gDisplayState.drawEnv[0]);
        streamPresentMovieFrame();
        return _gVram[Y + HEIGHT / 2][X + WIDTH / 2] & 31;
    }
};

} // namespace

TEST_F(Movies, EveryPictureIsShownInTimeWithItsSound) {
    for (const bool hasSound : {true, false}) {
        SCOPED_TRACE(hasSound);
        mountMovie(hasSound);
        play();
        std::vector<s32> levels;
        s32 fields = 0;
        // The limit turns a movie that never ends into a failed test instead of a hang.
        while (!cdCmdIsIdle() && fields < 600) {
            const s32 level = field();
            fields++;
            EXPECT_TRUE(gCdCmdQueue.blockGamePause || cdCmdIsIdle());
            // A picture stays for several fields, so only a change of level counts as a new one.
            // movieFrame counts from 1 and must equal the number of levels seen so far.
            if (level && (levels.empty() || levels.back() != level)) {
                levels.push_back(level);
                EXPECT_EQ(gCdCmdQueue.movieFrame, levels.size());
            }
        }
        ASSERT_EQ(levels.size(), FRAMES);
        for (s32 i = 0; i != FRAMES; i++) {
            // Picture compression may shift a level by one; neighbouring frames are two apart.
            EXPECT_NEAR(levels[static_cast<size_t>(i)], _level(i), 1) << i;
        }
        // Twelve frames of four fields make 48, so 40 to 56 fields pass.
        EXPECT_NEAR(fields, FRAMES * 4, 8) << "15 a second";
        EXPECT_EQ(_gLoudest > 8000, hasSound);
        EXPECT_FALSE(gCdCmdQueue.blockGamePause);
        EXPECT_FALSE(gCdCmdQueue.movieFrameAvailable) << "the room is back";
    }
}

TEST_F(Movies, AMovieEndsWhateverBecomesOfIt) {
    const struct {
        const char* what;
        u16 frameLimit;
        void (*disturb)();
    } cases[] = {
        {"cancelled", FRAMES, [] { cdCmdRequestCancel(); }},
        {"the data ends first", 400, [] {}},
        {"the disc is gone", FRAMES, [] { Vantic_CdSetDiskPath(nullptr); }},
    };
    for (const auto& [what, frameLimit, disturb] : cases) {
        SCOPED_TRACE(what);
        mountMovie(true, frameLimit);
        play();
        // Twenty fields are about five frames, so the movie is well under way when it is
        // disturbed.
        for (s32 i = 0; i != 20; i++) {
            field();
        }
        ASSERT_TRUE(gCdCmdQueue.movieReady);
        disturb();
        const s32 rest = finishRequests();
        EXPECT_GE(rest, 0);
        // A cancel has to work within 20 fields; running out of data or losing the disc may take
        // longer to notice.
        EXPECT_LE(rest, std::string_view(what) == "cancelled" ? 20 : 200);
        EXPECT_EQ(gCdCmdQueue.movieStep, 0);
    }
}

TEST_F(Movies, ARepeatedMovieGoesOnUntilItIsCancelled) {
    mountMovie(true, FRAMES, 1);
    play();
    s32 beginnings = 0;
    u16 before = 0;
    // 120 fields at 48 a pass are two and a half passes, so the frame number falls back exactly
    // twice.
    for (s32 i = 0; i != 5 * FRAMES * 4 / 2; i++) {
        field();
        beginnings += gCdCmdQueue.movieFrame < before;
        before = gCdCmdQueue.movieFrame;
    }
    EXPECT_EQ(beginnings, 2);
    cdCmdRequestCancel();
    EXPECT_LE(finishRequests(), 20);
}

TEST_F(Movies, AHeldMovieKeepsItsPictureAndGoesOnFromThere) {
    mountMovie(true);
    const s32 slot = streamFindMovieSlot(&gGameSession->location, 0, 0);
    // Polls without the queue, as a caller would that steps the movie itself.
    const auto playUntilIdle = [&](s32 offset) {
        streamInitMoviePlayback(slot);
        s32 fields = 0;
        while (!streamPollMoviePlayback(0, offset) && fields++ < 300) {
            VSync(0);
        }
        EXPECT_LT(fields, 300);
    };
    gCdCmdQueue.continueMovie = 0;
    // An offset of three frames lands on the fourth, as frames count from 1. With continueMovie at
    // 0 playback holds there.
    playUntilIdle(3 * CD_SECTORS_PER_MOVIE_FRAME);
    EXPECT_EQ(gCdCmdQueue.sceneFrame, 4);
    EXPECT_FALSE(gCdCmdQueue.movieAtEnd);
    EXPECT_NEAR(field(), _level(3), 1);
    gCdCmdQueue.continueMovie = 1;
    gCdCmdQueue.reverseSceneFrames = 1;
    // movieFrame is 4 here and counts from 1, so as an offset it names the fifth frame, the one
    // after the picture that was held.
    playUntilIdle(gCdCmdQueue.movieFrame * CD_SECTORS_PER_MOVIE_FRAME);
    EXPECT_EQ(gCdCmdQueue.movieFrame, FRAMES);
    EXPECT_EQ(gCdCmdQueue.sceneFrame, 1) << "counted from the other end";
    EXPECT_TRUE(gCdCmdQueue.movieAtEnd);
    EXPECT_NEAR(field(), _level(FRAMES - 1), 1);

    // Whoever stops before the last frame holds on it, and must not go on into the next movie.
    gCdCmdQueue.continueMovie = 0;
    // Eleven frames in is the twelfth and last, so the end is reported although only one picture
    // was asked for.
    playUntilIdle((FRAMES - 1) * CD_SECTORS_PER_MOVIE_FRAME);
    EXPECT_EQ(gCdCmdQueue.movieFrame, FRAMES);
    EXPECT_TRUE(gCdCmdQueue.movieAtEnd);
}

TEST_F(Movies, ASuspendedMovieGoesOnWhereItWas) {
    mountMovie(true);
    play();
    while (gCdCmdQueue.movieFrame != 5) {
        field();
    }
    ASSERT_TRUE(cdCmdRequestSuspend());
    EXPECT_GE(finishRequests(), 0);
    const s32 first = streamGetSlot(streamFindMovieSlot(&gGameSession->location, 0, 0))->startSector;
    // The resume point is the first sector of the frame that was held: frame 5, for instance,
    // begins four frames behind the start.
    EXPECT_EQ(gCdCmdQueue.activeRequest.resumeSector,
              first + (gCdCmdQueue.movieFrame - 1) * CD_SECTORS_PER_MOVIE_FRAME);
    const u16 held = gCdCmdQueue.movieFrame; // its sound has faded out
    EXPECT_LE(held, 9);
    while (!cdCmdResumeSuspendedMovie()) {
        field();
    }
    // Resuming may already have moved on by one frame.
    EXPECT_NEAR(gCdCmdQueue.movieFrame, held, 1);
    finishRequests();
    EXPECT_EQ(gCdCmdQueue.movieFrame, FRAMES);
}

TEST_F(Movies, OurOwnDiscsMovieFillsADisplayTasksScreen) {
    mountShared(ownDisc());
    fsScanIsoDirectory(1);
    mdecStepImageDecode();
    constexpr s32 CENTRE = 10 * 16 * DISPLAY_HEIGHT + 120 * 16; // in strips
    EXPECT_GT(reinterpret_cast<const u16*>(gFsImageWorkspacePtr)[CENTRE] & 31, 20) << "the start-up picture";
    ASSERT_TRUE(readHeader());
    constexpr u8 CAR_PARK = 19;
    openArea(CAR_PARK); // its drive is lit from the first picture on
    static s32 pictures;
    pictures = 0;
    // The callback is empty, so the task itself draws nothing over the movie.
    TaskDesc row = taskRow(0, [](Task*) {});
    ASSERT_TRUE(displaySpawnTaskFromTable(&row, 0, 0, nullptr));
    displaySetTaskDrawMode(DISPLAY_DRAW_ON_BLACK);
    play();
    u16 last = 0;
    s32 frames = 0;
    for (; !cdCmdIsIdle() && frames < 600; frames++) {
        run();
        // Counts changes of the frame number, which shows whether frames were skipped.
        pictures += gCdCmdQueue.movieFrame != last;
        last = gCdCmdQueue.movieFrame;
        if (gCdCmdQueue.movieReady && gDisplayState.mdecActive) {
            // What is shown is the picture, not the buffer that is being drawn.
            const s32 row0 = gDisplayState.dispEnv[gDisplayState.frameBuffer].disp.y;
            ASSERT_NE(_gVram[row0 + 200][160], 0);
        }
    }
    EXPECT_EQ(last, 90);
    // Up to two of the 90 frames may be skipped, while the length must still come to about four
    // fields a frame.
    EXPECT_GE(pictures, 88);
    EXPECT_NEAR(frames, 360, 20);
    EXPECT_GT(_gLoudest, 5000);
    EXPECT_FALSE(gDisplayState.mdecActive);
    displayResumeGameLoop();
}

TEST_F(Movies, AScenePlaysItsSoundAndLeavesTheRandomNumbersAlone) {
    DiscBuilder discs;
    addArea(discs);
    SectorRun sound = soundSectors(0.5, _listen);
    discs.addStream(1, 2001, {.kind = 2, .group = 4, .id = 7, .subId = 11}, sound);
    // Lies right behind the first scene with sound of its own, so playing on too far would
    // lengthen the count below.
    discs.addStream(1, 2001, {.kind = 2, .group = 4, .id = 8, .subId = 11}, sound);
    mount(discs);
    openArea();
    EXPECT_LT(cdCmdSelectScene(4, 9, 11), 0);
    ASSERT_GE(cdCmdSelectScene(4, 7, 11), 0);
    gRandomLcgState = 1234;
    Vantic_Srand(99);
    cdCmdEnqueueSceneAudioStart();
    ASSERT_GE(finishRequests(), 0);
    // Both generators are disturbed after the start request; streamFinishScene() must bring back
    // the values they had before it.
    gRandomLcgState = 1;
    Vantic_Rand();
    listen();
    cdCmdEnqueueScenePlayback();
    EXPECT_NEAR(finishRequests(), 30, 8) << "and not into the next scene";
    EXPECT_GT(_gLoudest, 8000);
    streamFinishScene();
    EXPECT_EQ(gRandomLcgState, 1234u);
    EXPECT_EQ(Vantic_RandState(), 99u);

    // The same scene plays again without being selected anew, and is cancelled after one step of
    // the queue.
    cdCmdEnqueueScenePlayback();
    cdCmdService();
    cdCmdCancelScene();
    EXPECT_LE(finishRequests(), 3);
}

TEST_F(Movies, OnlySomeStagesKeepMemoryForThem) {
    mountMovie(false);
    for (const u8 stage : {2, 3, 4, 5}) {
        // Only the session's stage changes; the mounted disc stays as it is.
        gGameSession->location.stage = stage;
        void* const workspace = cdCmdReservePlaybackBuffers();
        EXPECT_EQ(workspace != nullptr, stage == STAGE_SALTREACH || stage == STAGE_VERDANCE) << s32{stage};
        memFreeFromHeap(workspace, true);
    }
}

TEST_F(Movies, TheRoomsVideoMemoryComesBackAfterAMovie) {
    gDraw.moveImage = [](const RECT* from, s32 x, s32 y) {
        for (s32 line = 0; line < from->h; line++) {
            std::copy_n(&_gVram[from->y + line][from->x], from->w, &_gVram[y + line][x]);
        }
    };
    // The first pixel of the first saved part and the last of the second, so a wrong offset or
    // size at either end shows.
    _gVram[0][320] = 1;
    _gVram[511][479] = 2;
    streamPrepareMovieWorkspace(1);
    EXPECT_TRUE(gStreamMovieWorkspace);
    EXPECT_TRUE(gCdCmdQueue.blockGamePause);
    // The copies must be finished before the originals are overwritten.
    DrawSync(0);
    _gVram[0][320] = _gVram[511][479] = 9;
    streamResetGameRestore();
    // Starts at 1 because the loop counts only the calls that return 0. The first call restores,
    // and the second finds the queue idle.
    s32 steps = 1;
    while (!streamPollGameRestore(0, 0) && steps < 10) {
        steps++;
    }
    EXPECT_EQ(steps, 2);
    // Once done, further calls keep returning 1.
    EXPECT_EQ(streamPollGameRestore(0, 0), 1);
    DrawSync(0);
    EXPECT_EQ(_gVram[0][320], 1);
    EXPECT_EQ(_gVram[511][479], 2);
    EXPECT_FALSE(gCdCmdQueue.blockGamePause);
}
