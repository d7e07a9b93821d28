/*
 * Feeds made-up SDL events to the settings and checks what they change, both in memory and in
 * settings.ini. Events take one of three ways: open() queues them for settings() to fetch, some
 * tests hand them straight to processEvent(), and the event tests ask the filter in gOverlay. A
 * list for open() has to end with something that closes the settings, because settings() runs
 * until then. The base fixture puts shared state back to known values around each test; the
 * derived ones add sound without a device and a virtual gamepad.
 */
#include "platform/sdl3_common/hooks.h"
#include "port/settings/overlay_picture.h"
#include "port/settings/overlay_state.h"
#include "port/settings/settings_window.h"
#include "port/start/host_fixture.h"
#include "vantic/audio.h"
#include "vantic/os.h"
#include "vantic/pads.h"
#include "vantic/video.h"

#include <SDL3/SDL.h>
#include <gtest/gtest.h>
#include <thread>
#include <vector>

namespace {

using namespace host;

// Fields that aren't set here stay zero, the key code among them, so what reads this event has to
// go by the scancode.
SDL_Event _key(SDL_Scancode scancode, bool isRepeat = false) {
    SDL_Event event = {};
    event.type = SDL_EVENT_KEY_DOWN;
    event.key.scancode = scancode;
    event.key.repeat = isRepeat;
    return event;
}

// The gamepad's id stays 0; a test in which it matters fills in `which` itself, as opensBy() does.
SDL_Event _button(SDL_GamepadButton button) {
    SDL_Event event = {};
    event.type = SDL_EVENT_GAMEPAD_BUTTON_DOWN;
    event.gbutton.button = static_cast<u8>(button);
    return event;
}

/// A click at a place of the overlay's canvas, which a window of 820 lines shows pixel for unit.
SDL_Event _click(float x, float y) {
    SDL_Event event = {};
    event.type = SDL_EVENT_MOUSE_BUTTON_DOWN;
    event.button.button = SDL_BUTTON_LEFT;
    // An event counts from the window's corner but x and y from the canvas's, so the layout's
    // margins are added. The layout has to fit the window by then, which is why the mouse test
    // builds the picture before its first click.
    event.button.x = x + static_cast<float>(s_overlayLayout.left);
    event.button.y = y + static_cast<float>(s_overlayLayout.top);
    return event;
}

// A negative y scrolls down the list and a positive one back up towards the first row.
SDL_Event _wheel(float y) {
    SDL_Event event = {};
    event.type = SDL_EVENT_MOUSE_WHEEL;
    event.wheel.y = y;
    return event;
}

/// The settings are opened in a window of their own, which nobody sees, and get their events from SDL's
/// queue.
class SettingsWindowTest : public HostTest {
protected:
    SettingsWindowTest() {
        // SDL reads this hint when the video subsystem starts, so it has to be set before that.
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy");
        EXPECT_TRUE(SDL_InitSubSystem(SDL_INIT_VIDEO)) << SDL_GetError();
        // settings() takes whatever is queued, so events from the start of SDL or from an earlier
        // test would mix with the test's own.
        SDL_FlushEvents(SDL_EVENT_FIRST, SDL_EVENT_LAST);
        // HostTest renews gState only; page, row and scroll would otherwise carry over from the
        // test before.
        s_overlayState = {};
        resetSettings();
        // Bindings outlive a test, and the tests rebind keys, so the present ones are kept here
        // for the destructor to put back.
        for (u32 button = 0; button < PAD_BUTTONS; button++) {
            mKeys[button] = Vantic_GetKeyboardBinding_SDL3(button);
        }
    }
    // Runs before HostTest's destructor, so the configuration folder still exists here. The hint
    // goes last, once the subsystem that read it has been left.
    ~SettingsWindowTest() override {
        for (u32 button = 0; button < PAD_BUTTONS; button++) {
            Vantic_SetKeyboardBinding_SDL3(button, mKeys[button]);
        }
        resetSettings();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        SDL_ResetHint(SDL_HINT_VIDEO_DRIVER);
    }

    /// Opens the settings for these events. They must close them.
    static bool open(std::vector<SDL_Event> events) {
        // SDL copies an event into its queue, so the vector needn't outlive the call.
        for (SDL_Event& event : events) {
            EXPECT_TRUE(SDL_PushEvent(&event));
        }
        return settings();
    }

    // Gives the value of a key in settings.ini, or "(missing)", which tells an absent key from an
    // empty value. The line break put before the text lets the first line match like the others,
    // and keeps a key from matching the end of a longer one.
    std::string saved(const std::string& key) const {
        const std::string file = '\n' + read("settings.ini");
        const size_t start = file.find('\n' + key + '=');
        if (start == std::string::npos) {
            return "(missing)";
        }
        // Skips the line break and the '='. In "\nscale=2\n" the match is at 0, so the value
        // begins at 0 + 5 + 2 = 7 and ends before the break at 8. Without a break at the end, the
        // count is larger than what is left and substr() stops at the end of the text.
        const size_t value = start + key.size() + 2;
        return file.substr(value, file.find('\n', value) - value);
    }

private:
    // Covers the values that live outside gState and s_overlayState. Tests count on them: volume
    // steps start from 100, and that is also what a file saved without changes holds.
    static void resetSettings() {
        setWidescreen(false);
        setScreenRelative(false);
        Vantic_VideoSetInternalResolution(1);
        Vantic_VideoSetAspectMode(0);
        Vantic_VideoSetDitheringMode(0);
        Vantic_AudioSetOutputVolume(100);
    }

    s32 mKeys[PAD_BUTTONS];
};

// One visit to the settings that mixes keyboard and gamepad, since both have to drive the same
// rows. Up from the first row of the Controls page wraps to its last one, which is how the row for
// Square is reached. Two tabs lead from Audio past Discs to Mods.
TEST_F(SettingsWindowTest, RowsChangeTheSettingsAndTheFileKeepsThem) {
    // clang-format off
    EXPECT_TRUE(open({
        // Graphics: detail up to 2, then widescreen backwards from the classic aspect
        _key(SDL_SCANCODE_RIGHT),
        _key(SDL_SCANCODE_DOWN), _key(SDL_SCANCODE_LEFT),
        _key(SDL_SCANCODE_UP), _key(SDL_SCANCODE_LEFT), // widescreen needs the 2
        _key(SDL_SCANCODE_DOWN), _key(SDL_SCANCODE_DOWN), _key(SDL_SCANCODE_RETURN),
        // Controls: Square on "K"
        _key(SDL_SCANCODE_TAB), _key(SDL_SCANCODE_RIGHT),
        _button(SDL_GAMEPAD_BUTTON_DPAD_UP), _button(SDL_GAMEPAD_BUTTON_SOUTH), _key(SDL_SCANCODE_K),
        // Audio
        _button(SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER),
        _button(SDL_GAMEPAD_BUTTON_DPAD_LEFT), _button(SDL_GAMEPAD_BUTTON_DPAD_LEFT),
        // Mods
        _key(SDL_SCANCODE_TAB), _key(SDL_SCANCODE_TAB), _key(SDL_SCANCODE_RIGHT),
        _key(SDL_SCANCODE_ESCAPE),
    }));
    // clang-format on
    const std::pair<const char*, const char*> expected[] = {
        {"scale", "2"},  {"aspect", "0"},         {"widescreen", "1"},
        {"dither", "1"}, {"volume", "90"},        {"screen_relative_movement", "1"},
        {"key15", "14"}, {"hd_backgrounds", "0"},
    };
    // Two steps of 5 bring the volume from 100 to 90, and 14 is SDL's scancode for K. Detail stays
    // at 2 although Left was pressed on it, because widescreen was on by then.
    for (const auto& [key, value] : expected) {
        EXPECT_EQ(saved(key), value) << key;
    }
    EXPECT_EQ(Vantic_PadsSetKind(0, 0, 0), PAD_KIND_ANALOG) << "only that has a stick to steer with";
}

// The Controls page has 17 rows, 0 to 16, of which 8 fit. Row 7 is thus the last that needs no
// scrolling, and row 9 needs 9 - 7 = 2.
TEST_F(SettingsWindowTest, SelectionWrapsAndStaysVisible) {
    showOverlayPage(PAGE_CONTROLS);
    // Sends the event `times` times and gives the row and scroll after the last one.
    const auto press = [](const SDL_Event& event, s32 times = 1) {
        for (; times; times--) {
            processEvent(event);
        }
        return std::pair(s_overlayState.row, s_overlayState.scroll);
    };
    EXPECT_EQ(press(_key(SDL_SCANCODE_DOWN), 7), std::pair(7, 0));
    EXPECT_EQ(press(_key(SDL_SCANCODE_DOWN), 2), std::pair(9, 2));
    EXPECT_EQ(press(_key(SDL_SCANCODE_DOWN), 7), std::pair(16, 9));
    // At scroll 9 the rows 9 to 16 fill the list, so the wheel can't go further down. It moves the
    // view only: the twenty steps up stop at 0 and leave row 16 selected, out of sight.
    EXPECT_EQ(press(_wheel(-1)), std::pair(16, 9));
    EXPECT_EQ(press(_wheel(1), 20), std::pair(16, 0));
    keepRowVisible();
    EXPECT_EQ(s_overlayState.scroll, 9) << "the next picture shows the selected row again";
    EXPECT_EQ(press(_key(SDL_SCANCODE_DOWN)), std::pair(0, 0));
    // Were a held key counted, Up would wrap from row 0 to row 16.
    EXPECT_EQ(press(_key(SDL_SCANCODE_UP, true)), std::pair(0, 0)) << "repeats don't count";

    // From Controls back to Graphics, then around to the last page, whose list is short enough
    // that the wheel doesn't move it.
    processEvent(_button(SDL_GAMEPAD_BUTTON_LEFT_SHOULDER));
    processEvent(_button(SDL_GAMEPAD_BUTTON_LEFT_SHOULDER));
    EXPECT_EQ(s_overlayState.page, PAGE_MODS);
    EXPECT_EQ(press(_wheel(-1)), std::pair(0, 0));
}

TEST_F(SettingsWindowTest, TheMouseSelectsAndChanges) {
    SDL_Window* window = SDL_CreateWindow("", 1000, 820, 0);
    ASSERT_TRUE(window);
    // settings() isn't running here, so the test provides the window itself. It has to be null
    // again before the window is destroyed, or the pointer would dangle.
    uiWindow = window;
    ASSERT_TRUE(buildOverlayPicture(1000, 820));
    processEvent(_click(300, 80));
    EXPECT_EQ(s_overlayState.page, PAGE_AUDIO);
    // The row is split at x = 500: left of it a click lowers the volume, from there on it raises
    // it, each by 5.
    processEvent(_click(499, 120));
    EXPECT_EQ(Vantic_AudioGetOutputVolume(), 95);
    processEvent(_click(500, 120));
    EXPECT_EQ(Vantic_AudioGetOutputVolume(), 100);
    processEvent(_click(100, 160)); // no such row

    processEvent(_click(160, 80));
    // Scrolls the list by one, so the topmost place shows row 1. A click that ignored the scroll
    // would land on row 0 instead.
    processEvent(_wheel(-1));
    processEvent(_click(600, 102));
    EXPECT_EQ(s_overlayState.capture, 1) << "the first row that is shown";
    uiWindow = nullptr;
    SDL_DestroyWindow(window);
}

// Escape during a wait ends just the wait, so a second Return can begin another, and Start then
// closes the settings in the middle of it. When they open again, K must be an ordinary key: if the
// wait had survived, it would be bound to button 0.
TEST_F(SettingsWindowTest, AWaitForAKeyEndsWithEscapeOrWithTheSettings) {
    showOverlayPage(PAGE_CONTROLS);
    const s32 before = Vantic_GetKeyboardBinding_SDL3(0);
    EXPECT_TRUE(open({_key(SDL_SCANCODE_DOWN), _key(SDL_SCANCODE_RETURN), _key(SDL_SCANCODE_ESCAPE),
                      _key(SDL_SCANCODE_RETURN), _button(SDL_GAMEPAD_BUTTON_START)}));
    EXPECT_TRUE(open({_key(SDL_SCANCODE_K), _key(SDL_SCANCODE_ESCAPE)}));
    EXPECT_EQ(Vantic_GetKeyboardBinding_SDL3(0), before);
}

// Quitting still saves the settings, and the event has to be in the queue afterwards for the game
// to find. The test then removes it, so that it goes no further.
TEST_F(SettingsWindowTest, AQuitClosesSavesAndGoesOnToTheGame) {
    SDL_Event quit = {};
    quit.type = SDL_EVENT_QUIT;
    EXPECT_FALSE(open({quit}));
    EXPECT_EQ(saved("volume"), "100");
    EXPECT_TRUE(SDL_HasEvent(SDL_EVENT_QUIT));
    SDL_FlushEvent(SDL_EVENT_QUIT);
}

// A number out of range goes to the nearest page: 9 to the last and -3 to the first.
TEST_F(SettingsWindowTest, TheEnvironmentChoosesThePage) {
    const std::pair<const char*, s32> rows[] = {{"9", PAGE_MODS}, {"-3", PAGE_GRAPHICS}, {"3", PAGE_DISCS}};
    for (const auto& [text, page] : rows) {
        setenv("CY2_MENU_PAGE", text, 1);
        open({_key(SDL_SCANCODE_ESCAPE)});
        EXPECT_EQ(s_overlayState.page, page);
    }
    unsetenv("CY2_MENU_PAGE");
}

// Changing the page clears the status text, except while requiredDisc is set: the player still has
// to read which disc is wanted.
TEST_F(SettingsWindowTest, AMessageGoesWithItsPageUnlessItAsksForADisc) {
    gState.requiredDisc = 2;
    setStatus("Please select USA Disc 2.");
    processEvent(_key(SDL_SCANCODE_TAB));
    EXPECT_STREQ(gState.statusText, "Please select USA Disc 2.");
    gState.requiredDisc = 0;
    processEvent(_key(SDL_SCANCODE_TAB));
    EXPECT_STREQ(gState.statusText, "");
}

/// Sound that begins anew, on a machine without a device or in step with the picture.
class SettingsSoundTest : public SettingsWindowTest {
protected:
    // Sound is stopped before the hint and the clock go back, and all of this happens before the
    // base fixture leaves video.
    ~SettingsSoundTest() override {
        stop();
        SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        envSet("VANTIC_AUDIO_CLOCK", "video");
    }
    // With a driver name that SDL doesn't know, no device can be opened. The clock "video" needs
    // none, so the start gives 0; with an empty one it gives -1. Hint and variable have to be set
    // before Vantic_AudioInit().
    void start(const char* clock, s32 expected) {
        stop();
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "no such driver");
        envSet("VANTIC_AUDIO_CLOCK", clock);
        ASSERT_EQ(Vantic_AudioInit(), expected);
        Vantic_AudioUnpause();
    }
    /// How many frames are mixed in about four blanks.
    static s32 mixed() {
        // The callback is a plain function pointer and can't capture, so the sum travels through
        // its user pointer. It points to a local, hence the callback is removed before returning.
        // The 60 ms between the blanks are 3.6 blanks at 60 a second.
        s32 frames = 0;
        Vantic_AudioSetCaptureCallback(
            [](const s16*, s32 count, void* sum) { *static_cast<s32*>(sum) += count; }, &frames);
        Sdl3Audio_VBlank(0);
        SDL_Delay(60);
        Sdl3Audio_VBlank(0);
        Vantic_AudioSetCaptureCallback(nullptr, nullptr);
        return frames;
    }

private:
    // SDL's audio subsystem is left too, so that the next start reads the driver hint afresh.
    static void stop() {
        Vantic_AudioDestroy();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
};

TEST_F(SettingsSoundTest, CdAudioGoesOnAfterThemWithoutADevice) {
    Vantic_VideoSetVsyncMode(0); // another test's run may count frames instead of time
    start("", -1);
    EXPECT_TRUE(open({_key(SDL_SCANCODE_ESCAPE)}));
    EXPECT_GT(mixed(), 0);
}

// Checks both directions: sound that ran before the settings runs after them, and paused sound
// stays paused. Simply unpausing on the way out would fail the second half.
TEST_F(SettingsSoundTest, TheyLeavePausedSoundPaused) {
    start("video", 0);
    EXPECT_TRUE(open({_key(SDL_SCANCODE_ESCAPE)}));
    EXPECT_GT(mixed(), 0);
    Vantic_AudioPause();
    EXPECT_TRUE(open({_key(SDL_SCANCODE_ESCAPE)}));
    EXPECT_EQ(mixed(), 0);
    Vantic_AudioUnpause();
}

/// Also has the filter that the game window asks about each event, and a gamepad.
class SettingsEventTest : public SettingsWindowTest {
protected:
    SettingsEventTest() {
        installSettings();
        EXPECT_TRUE(SDL_InitSubSystem(SDL_INIT_GAMEPAD));
        SDL_VirtualJoystickDesc description;
        // Clears the description and records its size, by which SDL tells the structure's version;
        // it has to come before the fields are set.
        SDL_INIT_INTERFACE(&description);
        description.type = SDL_JOYSTICK_TYPE_GAMEPAD;
        description.naxes = SDL_GAMEPAD_AXIS_COUNT;
        description.nbuttons = SDL_GAMEPAD_BUTTON_COUNT;
        mId = SDL_AttachVirtualJoystick(&description);
        mGamepad = SDL_OpenGamepad(mId);
    }
    ~SettingsEventTest() override {
        SDL_CloseGamepad(mGamepad);
        SDL_DetachVirtualJoystick(mId);
        SDL_QuitSubSystem(SDL_INIT_GAMEPAD);
    }

    // True means that the event was taken and the game mustn't see it. When the event opens the
    // settings, the call returns only after they are closed, so a closing event must be queued
    // beforehand.
    static bool consumes(const SDL_Event& event) { return gOverlay.filter(&event); }

    // Changes the virtual device only; SDL's gamepad state follows at the next update.
    void press(SDL_GamepadButton button, bool down) const {
        SDL_SetJoystickVirtualButton(SDL_GetGamepadJoystick(mGamepad), button, down);
    }
    /// Presses the button; tells whether the settings were opened, and closes them.
    bool opensBy(SDL_GamepadButton button) const {
        // The button isn't released afterwards, so buttons add up over several calls. The update
        // lets the filter see the held ones but also queues events of its own, which are flushed
        // lest the settings take them.
        press(button, true);
        SDL_UpdateGamepads();
        SDL_FlushEvents(SDL_EVENT_FIRST, SDL_EVENT_LAST);
        SDL_Event event = _button(button), close = _key(SDL_SCANCODE_ESCAPE);
        event.gbutton.which = mId;
        SDL_PushEvent(&close);
        const bool opened = consumes(event);
        // If the settings didn't open, the Escape is still queued and would reach the next call.
        SDL_FlushEvent(SDL_EVENT_KEY_DOWN);
        return opened;
    }

    SDL_JoystickID mId;
    SDL_Gamepad* mGamepad;
};

TEST_F(SettingsEventTest, OnlyAFreshEscapeOpensThemAndNoneGoesFurther) {
    EXPECT_TRUE(consumes(_key(SDL_SCANCODE_ESCAPE, true))) << "an Escape that nobody takes ends the program";
    EXPECT_FALSE(consumes(_key(SDL_SCANCODE_A)));
    // The file is written when the settings close, so its absence shows that they weren't opened.
    EXPECT_EQ(saved("volume"), "(missing)");

    SDL_Event close = _key(SDL_SCANCODE_ESCAPE);
    SDL_PushEvent(&close);
    EXPECT_TRUE(consumes(_key(SDL_SCANCODE_ESCAPE)));
    EXPECT_EQ(saved("volume"), "100");
}

// The left stick button stays down from the first call on, so the second shows that another button
// doesn't complete the pair, and the third that the right one does.
TEST_F(SettingsEventTest, BothStickButtonsOpenThem) {
    EXPECT_FALSE(opensBy(SDL_GAMEPAD_BUTTON_LEFT_STICK));
    EXPECT_FALSE(opensBy(SDL_GAMEPAD_BUTTON_SOUTH));
    EXPECT_TRUE(opensBy(SDL_GAMEPAD_BUTTON_RIGHT_STICK));
}

TEST_F(SettingsEventTest, TheGameNeverSeesTheButtonThatClosesThem) {
    press(SDL_GAMEPAD_BUTTON_START, true);
    // Lets go of Start 50 ms after the settings got it. They have to wait for that before
    // returning, or the button would still read as down in the check below.
    std::thread player([this] {
        SDL_Delay(50);
        press(SDL_GAMEPAD_BUTTON_START, false);
    });
    open({_button(SDL_GAMEPAD_BUTTON_START)});
    EXPECT_FALSE(SDL_GetGamepadButton(mGamepad, SDL_GAMEPAD_BUTTON_START));
    // A thread that is destroyed without being joined ends the program.
    player.join();
}

TEST_F(SettingsEventTest, AGamepadCanBeConnectedWhileTheyAreOpen) {
    // Set by hand in place of a running settings(). Keys are then kept from the game, but a new
    // gamepad's event has to pass.
    s_overlayState.open = true;
    SDL_Event added = {};
    added.type = SDL_EVENT_GAMEPAD_ADDED;
    EXPECT_FALSE(consumes(added));
    EXPECT_TRUE(consumes(_key(SDL_SCANCODE_A)));
    s_overlayState.open = false;
}

} // namespace
