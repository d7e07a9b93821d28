// Movies in the room's place and inside it, and rides on them, through the whole frame loop and from our own
// disc.
#include "rooms/kit/scenes/room_movie.h"

#include "discmake/shared_disc_fixture.h"
#include "main/disc/disc_fixture.h"
#include "main/flow/quiet_game_fixture.h"
#include "main/frame/display.h"
#include "main/frame/present.h"
#include "main/models/gfx.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/view_movie.h"
#include "rooms/kit/scenes/view_movie_fixture.h"
#include "vantic/libcd.h"
#include "vantic/pads.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <vector>

namespace {

// Our disc has the first for this area and lacks the second.
constexpr u8 MOVIE = 100, MISSING = 103;
// Globals, because the record's callbacks are plain function pointers and can't capture.
s32 _gStarts, _gEnds, _gCues;

/// A game in the area that has a movie.
class RoomMovies : public DiscTest {
public:
    // The disc is mounted before the launch task runs. The tests begin only once the view is ready
    // and 30 more frames have passed, with the display on.
    RoomMovies() {
        mountShared(ownDisc());
        mcResetSaveData();
        spawn(quietGameLaunchTask);
        EXPECT_TRUE(runUntil([] { return gGameSession->viewReady != 0; }));
        run(30);
        SetDispMask(1);
    }
    ~RoomMovies() override {
        // SDL's key state outlives the test, so Start is let go here.
        holdStart(false);
        *gGameSession = {};
        mcResetSaveData();
    }

    using DiscTest::run;
    // Checks before each frame, so a condition that holds already costs none. False means that
    // framesMax is used up.
    template <typename Condition> bool runUntil(Condition isMet, s32 framesMax = 600) {
        for (; !isMet() && framesMax > 0; framesMax--) {
            run();
        }
        return framesMax > 0;
    }
    static void holdStart(bool isHeld) {
        // The bit's number in the pad's mask, which the assertion below ties to PAD_START.
        constexpr u32 START = 11;
        static_assert(PAD_START == 1 << START);
        // Writes into SDL's own key state, so that the press takes the same way as one on the
        // keyboard.
        const_cast<bool*>(SDL_GetKeyboardState(nullptr))[Vantic_GetKeyboardBinding_SDL3(START)] = isHeld;
    }
};

TEST_F(RoomMovies, LeaveTheRoomAsItWas) {
    // A missing movie must not wait for its `after`: 200 frames are over 3 seconds, more than the
    // 1 second with 1.5 of tolerance that its case allows.
    static const RoomMovie whole = {.view = MOVIE, .after = 61, .cueFrame = 60},
                           twice = {.view = MOVIE, .secondView = MOVIE},
                           missing = {.view = MISSING, .before = 31, .after = 200};
    const auto nothing = [](RoomMovies&) {};
    const auto start = [](RoomMovies& test) {
        test.run(20);
        // Held for three frames, then let go, so that one press has to end both parts.
        holdStart(true);
        test.run(3);
        holdStart(false);
    };
    const auto ejectForAWhile = [](RoomMovies& test) {
        test.run(30);
        Vantic_CdSetDiskPath(nullptr);
        // At 60 frames a second the disc is out for two seconds.
        test.run(120);
        EXPECT_EQ(Vantic_CdSetDiskPath((ownDisc() + "/disc1.cue").c_str()), 0);
    };
    const struct {
        const char* what;
        const RoomMovie& movie;
        void (*during)(RoomMovies&);
        s32 seconds;
    } cases[] = {
        {"seen to its end, then black", whole, nothing, 6},
        {"Start ends both", twice, start, 1},
        {"two", twice, nothing, 10},
        {"the disc has none", missing, nothing, 1},
        {"the disc is out for a while", whole, ejectForAWhile, 7},
    };
    const std::vector<u16> before = shown();
    // At least two colours, or the comparisons with `before` below would prove little.
    ASSERT_NE(std::ranges::count(before, before[0]), std::ssize(before)) << "a picture is there";
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const GameLocationKey place = gGameSession->location;
    for (const auto& [what, movie, during, seconds] : cases) {
        SCOPED_TRACE(what);
        // A copy that takes the counting callbacks. The movie's task keeps a pointer to it, so the
        // round waits below until nothing owns the display.
        RoomMovie told = movie;
        told.start = [] { _gStarts++; };
        told.end = [] { _gEnds++; };
        told.cue = [] { _gCues++; };
        _gStarts = _gEnds = _gCues = 0;
        roomMoviePlay(told);
        ASSERT_TRUE(runUntil([] { return _gStarts != 0; }));
        // Taken when `start` has been called, so the black frames of `before` don't count towards
        // the seconds.
        const s32 blank = VSync(-1);
        during(*this);
        ASSERT_TRUE(runUntil([] { return !gDisplayState.displayOwner; }, 1200));
        EXPECT_NEAR((VSync(-1) - blank) / 60.0, seconds, 1.5);
        EXPECT_EQ(_gStarts, 1);
        EXPECT_EQ(_gEnds, 1);
        // Holds for skipped and missing movies as well: a cue that hasn't come by then is made up
        // for when the game is restored.
        EXPECT_EQ(_gCues, 1);
        const std::vector<u16> black(before.size());
        for (s32 i = 0; i < 6; i++) {
            // The first three frames may still be black; from the fourth on the old picture has to
            // be there. Anything else would be left over from the movie.
            EXPECT_TRUE(shown() == before || (i < 3 && shown() == black)) << i << ": no picture of the movie";
            run();
        }
        EXPECT_TRUE(gpuExtIsDisplayEnabled());
        // The same task as before: the room stood still and wasn't built anew.
        EXPECT_EQ(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), player);
        EXPECT_EQ(gGameSession->location.view, place.view);
        EXPECT_FALSE(gGameSession->hideHud);
    }
}

s32 _gFramesAfter;
// Never ends by itself, so the count goes on for as long as the task is alive.
TaskDesc _gAfterTaskDesc = taskRow(TASK_PRIORITY_PROP, [](Task*) { _gFramesAfter++; });

TEST_F(RoomMovies, WhatBeginsAtTheEndIsTheRooms) {
    // On the second disc, 103 + 100 - 103 gives view 100, the one that our disc has.
    static const RoomMovie movie = {.view = MISSING, .viewOnSecondDisc = MOVIE, .end = [] {
                                        taskSpawnFromTable(&_gAfterTaskDesc, 0, 0, 0);
                                    }};
    _gFramesAfter = 0;
    // Changes only the number that the game remembers; the mounted disc stays the same. The old
    // number is put back at the end.
    const u8 disc = std::exchange(gGameMainPersistentState.discNumber, u8{2});
    const s32 blank = VSync(-1);
    roomMoviePlay(movie);
    EXPECT_TRUE(runUntil([] { return _gFramesAfter != 0; }));
    // A missing movie would be over much sooner, so the time shows that one has played.
    EXPECT_GT(VSync(-1) - blank, 200) << "the second disc has another number for it";
    run(20);
    // The movie's task is gone by now; over 15 counts in about 20 frames show that what `end`
    // spawned lives on in the room's list.
    EXPECT_GT(_gFramesAfter, 15);
    gGameMainPersistentState.discNumber = disc;
}

// Here the movie plays within the view: no mode takes the display, yet the picture changes.
TEST_F(RoomMovies, PlayInsideTheRoom) {
    putMovieIntoView();
    const std::vector<u16> before = shown();
    // A refused number must leave nothing playing, which the next line checks.
    EXPECT_FALSE(viewMovieStart(7)) << "of another number";
    EXPECT_TRUE(viewMovieIsOver());
    ASSERT_TRUE(viewMovieStart());
    EXPECT_TRUE(runUntil([] { return gCdCmdQueue.movieFrame == 20; }));
    EXPECT_FALSE(viewMovieIsOver());
    EXPECT_FALSE(gDisplayState.displayOwner) << "the game goes on";
    EXPECT_FALSE(shown() == before);
    EXPECT_TRUE(runUntil(viewMovieIsOver));
}

} // namespace
