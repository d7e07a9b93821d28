/*
 * Drives the window code with events pushed into SDL's queue and watches the shared flags and
 * counters. Key and quit events take effect in PollEvents(), whereas lifecycle events act during
 * the push, through the event watch. The fixture swaps the quit handler for one that counts,
 * because the default would end the test program. There is no window here, so full screen is
 * tested only for its refusal.
 */
#include "hooks.h"
#include "platform/backend.h"
#include "platform/sdl3_gpu/gpu_state.h"
#include "vantic/video.h"

#include <SDL3/SDL.h>
#include <gtest/gtest.h>
#include <string>

namespace {

s32 quits;
s32 events_seen;

/// Events go through SDL's queue, as the window system's do.
class WindowTest : public testing::Test {
protected:
    WindowTest() {
        EXPECT_TRUE(InitPlatform());
        Vantic_SetQuitHandler([] { quits++; });
        quits = events_seen = 0;
        gGpu.debug_show_vram = false;
    }
    ~WindowTest() override {
        Vantic_SetQuitHandler(nullptr);
        // With the default handler back, a flag left set would make the next PollEvents() exit the
        // program.
        gAppSignals.quit_requested = false;
        gGpu.debug_show_vram = false;
    }

    static void press(SDL_Scancode scancode, bool isRepeat = false) {
        SDL_Event event = {};
        event.type = SDL_EVENT_KEY_DOWN;
        event.key.scancode = scancode;
        event.key.repeat = isRepeat;
        SDL_PushEvent(&event);
    }
};

TEST_F(WindowTest, EscapeAndTheCloseButtonEndTheProgram) {
    // Empties the queue first, so that the counts below come from this test's events alone.
    PollEvents();
    EXPECT_EQ(quits, 0);
    press(SDL_SCANCODE_ESCAPE);
    PollEvents();
    EXPECT_EQ(quits, 1);
    // PollEvents() leaves the flag set, which would spoil the check after Vantic_RequestQuit().
    gAppSignals.quit_requested = false;
    Vantic_RequestQuit();
    EXPECT_EQ(Vantic_QuitRequested(), 0) << "the overlay may still close first";
    PollEvents();
    EXPECT_EQ(Vantic_QuitRequested(), 1);
    EXPECT_EQ(quits, 2);
}

TEST_F(WindowTest, AConsumedEventHasNoOtherEffect) {
    const auto oldFilter = Vantic_SetOverlayEventFilter_SDL3(
        [](const SDL_Event* event) { return event->key.scancode == SDL_SCANCODE_ESCAPE; });
    const auto oldCallback = Vantic_OverlayEvent_SDL3(
        [](const SDL_Event* event) { events_seen += event->type == SDL_EVENT_KEY_DOWN; });
    press(SDL_SCANCODE_ESCAPE);
    press(SDL_SCANCODE_F6);
    PollEvents();
    EXPECT_EQ(quits, 0);
    // Two keys were pressed, but the filter kept Escape from the callback and from the quit flag;
    // only F6 came through.
    EXPECT_EQ(events_seen, 1);
    EXPECT_TRUE(gGpu.debug_show_vram);
    press(SDL_SCANCODE_F6, true);
    PollEvents();
    EXPECT_FALSE(gGpu.debug_show_vram) << "repeats of F6 count";
    Vantic_SetOverlayEventFilter_SDL3(oldFilter);
    Vantic_OverlayEvent_SDL3(oldCallback);
}

TEST_F(WindowTest, WithoutAWindowOnlyWindowedModeCanBeHad) {
    EXPECT_TRUE(Vantic_SetFullscreen_SDL3(false));
    EXPECT_FALSE(Vantic_SetFullscreen_SDL3(true));
    EXPECT_EQ(Vantic_VideoGetDisplaySize(), 0u);
}

TEST_F(WindowTest, ALongTitleIsCut) {
    const std::string before = gGpu.window_title;
    Vantic_SetTitle(std::string(300, 'a').c_str());
    // 255 characters and the terminator fill the title's buffer.
    EXPECT_EQ(std::string(gGpu.window_title), std::string(255, 'a'));
    Vantic_SetTitle(before.c_str());
}

TEST_F(WindowTest, TheApplicationWaitsInTheBackground) {
    const auto push = [](u32 type) {
        SDL_Event event = {};
        event.type = type;
        SDL_PushEvent(&event);
    };
    // No PollEvents() is needed: SDL calls the watch from within SDL_PushEvent().
    push(SDL_EVENT_WILL_ENTER_BACKGROUND);
    push(SDL_EVENT_DID_ENTER_BACKGROUND);
    EXPECT_TRUE(gAppSignals.in_background);
    push(SDL_EVENT_DID_ENTER_FOREGROUND);
    EXPECT_FALSE(gAppSignals.in_background);
    EXPECT_TRUE(gAppSignals.timing_reset_requested);
    // Merely reading the count is enough to carry out the requested reset.
    Vantic_VideoVSync(-1);
    EXPECT_FALSE(gAppSignals.timing_reset_requested);
}

} // namespace
