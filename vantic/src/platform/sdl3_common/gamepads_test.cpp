/*
 * Tests how keys, gamepads and bindings end up in the frames of the two controller ports. Input is
 * faked at SDL's level, with virtual joysticks or by writing into its keyboard state, then poll()
 * has a new frame built and the tests look at its bytes. Slots, bindings, controller kinds and the
 * memory of held keys are globals that outlive a test, so what a test changes has to be put back.
 */
#include "hooks.h"
#include "vantic/os.h"
#include "vantic/pads.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <array>
#include <gtest/gtest.h>
#include <vector>

namespace {

using Frame = std::array<u8, PAD_FRAME_BYTES>;

// Button numbers serve both as indices into the binding tables and as bit positions in the frame's
// 16-bit button word.
constexpr u32 L2 = 0, L3 = 9, CROSS = 6, START = 11, UP = 12;

/// SDL's virtual gamepads, connected in order. The headless run counts as having a keyboard.
class GamepadsTest : public testing::Test {
protected:
    GamepadsTest() {
        // The variable makes port 0 count as having a keyboard even without a window. Until
        // MyPadInit() has succeeded, frames report no button as held.
        envSet("VANTIC_HEADLESS", "1");
        MyPadInit();
    }
    // A test may have removed a gamepad itself, and a refused one was never opened, so only those
    // still open are removed. That closes them and frees their slots before the joysticks vanish.
    ~GamepadsTest() override {
        for (const SDL_JoystickID id : _ids) {
            if (SDL_GetGamepadFromID(id)) {
                RemoveGamepad(id);
            }
            SDL_DetachVirtualJoystick(id);
        }
        Vantic_PadsSetKind(0, 0, PAD_KIND_DIGITAL);
    }

    // The macro clears the description and fills in its version, so it must come before the other
    // fields. The gamepad is added directly, without waiting for a connection event.
    SDL_JoystickID connect() {
        SDL_VirtualJoystickDesc description;
        SDL_INIT_INTERFACE(&description);
        description.type = SDL_JOYSTICK_TYPE_GAMEPAD;
        description.naxes = SDL_GAMEPAD_AXIS_COUNT;
        description.nbuttons = SDL_GAMEPAD_BUTTON_COUNT;
        const SDL_JoystickID id = SDL_AttachVirtualJoystick(&description);
        EXPECT_NE(id, 0u) << SDL_GetError();
        AddGamepad(id);
        _ids.push_back(id);
        return id;
    }

    static SDL_Joystick* joystick(SDL_JoystickID id) { return SDL_GetJoystickFromID(id); }

    // SDL_UpdateJoysticks() brings in the virtual values. Without clearing pads_sampled,
    // Vantic_PadsGet() would hand out the stored frame instead of polling. Each call polls both
    // ports and also advances the memory of keys pressed with Alt.
    static Frame poll(u32 port) {
        SDL_UpdateJoysticks();
        pads_sampled = 0;
        Frame frame;
        Vantic_PadsGet(port, frame.data(), frame.size());
        return frame;
    }

    // A held button is a 0 bit, high byte first: button 9 is bit 1 of frame[2], so 0xFD there
    // means held.
    static bool isHeld(const Frame& frame, u32 button) {
        return ((frame[2] << 8 | frame[3]) >> button & 1) == 0;
    }

    static Frame nothingConnected() {
        Frame frame;
        frame.fill(0xFF);
        return frame;
    }

private:
    std::vector<SDL_JoystickID> _ids;
};

TEST_F(GamepadsTest, TheKeyboardDrivesTheFirstPort) {
    // SDL has no call that presses a key.
    bool* keys = const_cast<bool*>(SDL_GetKeyboardState(nullptr));
    keys[SDL_SCANCODE_X] = keys[SDL_SCANCODE_K] = true;
    EXPECT_EQ(Vantic_SetKeyboardBinding_SDL3(L2, SDL_SCANCODE_K), 0);
    // Bits 6 and 0 make 0x41, and 0xFF ^ 0x41 is 0xBE. The stick bytes stay 0, since a digital pad
    // doesn't fill them.
    Frame expected = {0, PAD_KIND_DIGITAL, 0xFF, 0xFF ^ (1 << CROSS | 1 << L2)};
    EXPECT_EQ(poll(0), expected);
    EXPECT_EQ(poll(1), nothingConnected());

    Vantic_PadsSetKind(0, 0, PAD_KIND_ANALOG);
    expected = {0, PAD_KIND_ANALOG, 0xFF, 0xFF ^ (1 << CROSS | 1 << L2), 128, 128, 128, 128};
    EXPECT_EQ(poll(0), expected);
    Vantic_PadsSetKind(0, 0, PAD_KIND_NONE);
    EXPECT_EQ(poll(0), nothingConnected());

    keys[SDL_SCANCODE_X] = keys[SDL_SCANCODE_K] = false;
    Vantic_SetKeyboardBinding_SDL3(L2, SDL_SCANCODE_W);
}

TEST_F(GamepadsTest, AKeyPressedWithAltIsNoButton) {
    bool* keys = const_cast<bool*>(SDL_GetKeyboardState(nullptr));
    const struct {
        bool up, enter, alt;
        bool upHeld, startHeld;
    } polls[] = {
        {true, false, false, true, false}, {true, true, true, true, false}, // Alt+Enter while she walks
        {true, true, false, true, false},                                   // Alt is let go first
        {true, false, false, true, false}, {true, true, false, true, true},
    };
    // The rows depend on their order. Enter goes down with Alt in the second and stays masked in
    // the third, though Alt is up; its release in the fourth clears the mask, so the fifth counts
    // as START. Up was down before Alt and is never masked.
    for (const auto& poll : polls) {
        keys[SDL_SCANCODE_UP] = poll.up;
        keys[SDL_SCANCODE_RETURN] = poll.enter;
        keys[SDL_SCANCODE_LALT] = poll.alt;
        // Qualified because the loop variable hides the method's name.
        const Frame frame = GamepadsTest::poll(0);
        EXPECT_EQ(isHeld(frame, UP), poll.upHeld) << &poll - polls;
        EXPECT_EQ(isHeld(frame, START), poll.startHeld) << &poll - polls;
    }
    keys[SDL_SCANCODE_UP] = keys[SDL_SCANCODE_RETURN] = false;
}

TEST_F(GamepadsTest, ButtonsTriggersAndSticksReachThePort) {
    SDL_Joystick* pad = joystick(connect());
    SDL_SetJoystickVirtualButton(pad, SDL_GAMEPAD_BUTTON_LEFT_STICK, true);
    SDL_SetJoystickVirtualAxis(pad, SDL_GAMEPAD_AXIS_LEFTX, -32768);
    SDL_SetJoystickVirtualAxis(pad, SDL_GAMEPAD_AXIS_RIGHTY, 32767);
    Vantic_PadsSetKind(0, 0, PAD_KIND_ANALOG);
    // Sticks are reduced to (value >> 8) ^ 0x80: -32768 gives 0, 0 gives 128 and 32767 gives 255.
    const Frame frame = poll(0);
    EXPECT_TRUE(isHeld(frame, L3));
    EXPECT_FALSE(isHeld(frame, CROSS));
    EXPECT_EQ(frame[4], 128);
    EXPECT_EQ(frame[5], 255);
    EXPECT_EQ(frame[6], 0);
    EXPECT_EQ(frame[7], 128);

    Vantic_PadsSetKind(0, 0, PAD_KIND_STICK);
    EXPECT_FALSE(isHeld(poll(0), L3)) << "that controller has no such button";
}

TEST_F(GamepadsTest, ATriggerIsHeldBeyondItsSlack) {
    SDL_Joystick* pad = joystick(connect());
    // A virtual trigger's whole axis is mapped to 0 to 32767.
    s32 highestReleased = 0, lowestHeld = 32767;
    // About two raw steps make one mapped step, and 8000 lies near raw -16768, so this stretch
    // meets every value around the limit.
    for (s32 raw = -17000; raw < -16000; raw++) {
        SDL_SetJoystickVirtualAxis(pad, SDL_GAMEPAD_AXIS_LEFT_TRIGGER, raw);
        const bool held = isHeld(poll(0), L2);
        const s32 pulled =
            SDL_GetGamepadAxis(SDL_GetGamepadFromID(SDL_GetJoystickID(pad)), SDL_GAMEPAD_AXIS_LEFT_TRIGGER);
        (held ? lowestHeld : highestReleased) =
            held ? std::min(lowestHeld, pulled) : std::max(highestReleased, pulled);
    }
    EXPECT_EQ(highestReleased, 8000);
    EXPECT_EQ(lowestHeld, 8001);
}

TEST_F(GamepadsTest, PortsFollowTheOrderOfConnection) {
    const SDL_JoystickID first = connect(), second = connect();
    AddGamepad(first); // again: changes nothing
    SDL_SetJoystickVirtualButton(joystick(second), SDL_GAMEPAD_BUTTON_SOUTH, true);
    EXPECT_FALSE(isHeld(poll(0), CROSS));
    EXPECT_TRUE(isHeld(poll(1), CROSS));
    RemoveGamepad(first);
    // Removal moves the later slots down, so the second gamepad now feeds port 0 with its button
    // still pressed.
    EXPECT_TRUE(isHeld(poll(0), CROSS));
    EXPECT_EQ(poll(1), nothingConnected());
}

TEST_F(GamepadsTest, ASeventeenthGamepadIsRefused) {
    std::vector<SDL_JoystickID> ids;
    for (s32 n = 0; n < 17; n++) {
        ids.push_back(connect());
    }
    EXPECT_NE(SDL_GetGamepadFromID(ids[15]), nullptr);
    // With all 16 slots taken, AddGamepad() returns before it opens the device, so SDL knows no
    // open gamepad by this id.
    EXPECT_EQ(SDL_GetGamepadFromID(ids[16]), nullptr);
}

TEST(PadBindingsTest, RefuseWhatCannotBeBound) {
    const s32 key = Vantic_GetKeyboardBinding_SDL3(15);
    // Escape, the two values just outside the range, and a negative one; each must leave the old
    // binding alone.
    for (const s32 scancode : {41, 0, 512, -1}) {
        EXPECT_EQ(Vantic_SetKeyboardBinding_SDL3(15, scancode), -1) << scancode;
        EXPECT_EQ(Vantic_GetKeyboardBinding_SDL3(15), key);
    }
    // The lowest and highest scancodes allowed, then the original key, which restores the binding.
    for (const s32 scancode : {1, 511, key}) {
        EXPECT_EQ(Vantic_SetKeyboardBinding_SDL3(15, scancode), 0) << scancode;
        EXPECT_EQ(Vantic_GetKeyboardBinding_SDL3(15), scancode);
    }
    EXPECT_EQ(Vantic_SetKeyboardBinding_SDL3(16, 4), -1);
    EXPECT_EQ(Vantic_GetKeyboardBinding_SDL3(16), -1);
    // 27, the right trigger, is the highest control; the refused 28 leaves the left trigger, 26,
    // in place.
    EXPECT_EQ(Vantic_SetGamepadBinding_SDL3(0, 28), -1);
    EXPECT_EQ(Vantic_GetGamepadBinding_SDL3(0), 26);
    EXPECT_EQ(Vantic_GetGamepadBinding_SDL3(16), -1);
}

} // namespace
