// Keyboard and gamepads as the console's two controller ports. The keyboard drives the first port only;
// gamepads take the ports in the order in which they were connected.
#include "hooks.h"
#include "vantic/log.h"
#include "vantic/pads.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <array>
#include <cstring>

u8 pads_sampled;

namespace {

constexpr const char* LOG_SOURCE = "vantic\\src\\platform\\sdl3_common";

constexpr u32 PORTS = 2;
constexpr u32 POSITIONS = 4;

// Gamepad bindings are SDL's button numbers and, behind them, the two triggers.
constexpr s32 CONTROL_LEFT_TRIGGER = 26;
constexpr s32 CONTROL_RIGHT_TRIGGER = 27;
constexpr s16 TRIGGER_SLACK = 8000; // of 32767

constexpr u16 STICK_PRESSES = 1 << 9 | 1 << 10;

using PadFrame = std::array<u8, PAD_FRAME_BYTES>;

struct PadPort {
    PadFrame frame;
    s32 kinds[POSITIONS]; // one a multitap position; only the first is ever read
};

struct GamepadSlot {
    SDL_JoystickID id; // 0: free
    SDL_Gamepad* gamepad;
};

PadPort ports[PORTS] = {
    {.frame = {}, .kinds = {PAD_KIND_DIGITAL, PAD_KIND_NONE, PAD_KIND_NONE, PAD_KIND_NONE}},
    {.frame = {}, .kinds = {PAD_KIND_DIGITAL, PAD_KIND_NONE, PAD_KIND_NONE, PAD_KIND_NONE}},
};

// The oldest gamepad comes first, and free slots last: slot n feeds port n.
std::array<GamepadSlot, 16> gamepads;
bool is_pads_init;

// Both tables follow the console's button numbers.
s32 keyb_p1[PAD_BUTTONS] = {
    SDL_SCANCODE_W,         SDL_SCANCODE_E,     SDL_SCANCODE_Q,    SDL_SCANCODE_R,
    SDL_SCANCODE_S,         SDL_SCANCODE_D,     SDL_SCANCODE_X,    SDL_SCANCODE_Z,
    SDL_SCANCODE_BACKSPACE, SDL_SCANCODE_1,     SDL_SCANCODE_2,    SDL_SCANCODE_RETURN,
    SDL_SCANCODE_UP,        SDL_SCANCODE_RIGHT, SDL_SCANCODE_DOWN, SDL_SCANCODE_LEFT,
};
s32 gamepad_p1[PAD_BUTTONS] = {
    CONTROL_LEFT_TRIGGER,
    CONTROL_RIGHT_TRIGGER,
    SDL_GAMEPAD_BUTTON_LEFT_SHOULDER,
    SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER,
    SDL_GAMEPAD_BUTTON_NORTH,
    SDL_GAMEPAD_BUTTON_EAST,
    SDL_GAMEPAD_BUTTON_SOUTH,
    SDL_GAMEPAD_BUTTON_WEST,
    SDL_GAMEPAD_BUTTON_BACK,
    SDL_GAMEPAD_BUTTON_LEFT_STICK,
    SDL_GAMEPAD_BUTTON_RIGHT_STICK,
    SDL_GAMEPAD_BUTTON_START,
    SDL_GAMEPAD_BUTTON_DPAD_UP,
    SDL_GAMEPAD_BUTTON_DPAD_RIGHT,
    SDL_GAMEPAD_BUTTON_DPAD_DOWN,
    SDL_GAMEPAD_BUTTON_DPAD_LEFT,
};

/// The buttons whose keys are down, and those of them that were pressed together with Alt.
struct KeyButtons {
    u16 down, withAlt;
};
KeyButtons key_buttons;

// Without a window SDL knows of no keyboard; the game would then pause for a missing controller for ever.
bool _hasKeyboard() {
    return SDL_HasKeyboard() || envGet("VANTIC_HEADLESS");
}

bool _isHeld(SDL_Gamepad* gamepad, s32 control) {
    switch (control) {
    case CONTROL_LEFT_TRIGGER:
        return SDL_GetGamepadAxis(gamepad, SDL_GAMEPAD_AXIS_LEFT_TRIGGER) > TRIGGER_SLACK;
    case CONTROL_RIGHT_TRIGGER:
        return SDL_GetGamepadAxis(gamepad, SDL_GAMEPAD_AXIS_RIGHT_TRIGGER) > TRIGGER_SLACK;
    default:
        return SDL_GetGamepadButton(gamepad, static_cast<SDL_GamepadButton>(control));
    }
}

/// An Alt key that is itself a button's has no other meaning.
bool _isAltHeld(const bool* keys) {
    return std::ranges::any_of(std::array{SDL_SCANCODE_LALT, SDL_SCANCODE_RALT}, [keys](s32 alt) {
        return keys[alt] && std::ranges::find(keyb_p1, alt) == std::end(keyb_p1);
    });
}

/// Alt+Enter and its like are meant for the window: such a key is no button until it is let go, since Alt
/// often goes first.
u16 _heldKeys() {
    const bool* keys = SDL_GetKeyboardState(nullptr);
    u16 down = 0;
    for (s32 button = 0; button < PAD_BUTTONS; button++) {
        down |= keys[keyb_p1[button]] << button;
    }
    const u16 pressed = _isAltHeld(keys) ? down & ~key_buttons.down : 0;
    key_buttons = {.down = down, .withAlt = static_cast<u16>((key_buttons.withAlt | pressed) & down)};
    return down & ~key_buttons.withAlt;
}

u16 _heldButtons(bool hasKeyboard, SDL_Gamepad* gamepad) {
    u16 held = hasKeyboard ? _heldKeys() : 0;
    for (s32 button = 0; gamepad && button < PAD_BUTTONS; button++) {
        held |= _isHeld(gamepad, gamepad_p1[button]) << button;
    }
    return held;
}

// 0 to 255 with 128 at rest.
u8 _stick(SDL_Gamepad* gamepad, SDL_GamepadAxis axis) {
    return gamepad ? (SDL_GetGamepadAxis(gamepad, axis) >> 8) ^ 0x80 : 0x80;
}

void SinglePadRead(PadFrame& frame, s32 kind, bool hasKeyboard, SDL_Gamepad* gamepad) {
    u16 held = 0;
    if (is_pads_init) {
        held = _heldButtons(hasKeyboard, gamepad);
    } else {
        LOG(VANTIC_WARN, "PadInit not called");
    }
    if (kind == PAD_KIND_STICK) {
        held &= ~STICK_PRESSES;
    }
    frame[2] = ~held >> 8;
    frame[3] = ~held;
    if (kind != PAD_KIND_DIGITAL) {
        frame[4] = _stick(gamepad, SDL_GAMEPAD_AXIS_RIGHTX);
        frame[5] = _stick(gamepad, SDL_GAMEPAD_AXIS_RIGHTY);
        frame[6] = _stick(gamepad, SDL_GAMEPAD_AXIS_LEFTX);
        frame[7] = _stick(gamepad, SDL_GAMEPAD_AXIS_LEFTY);
    }
}

PadFrame BuildPadFrame(u32 port) {
    PadFrame frame = {};
    const s32 kind = ports[port].kinds[0];
    const bool hasKeyboard = port == 0 && _hasKeyboard();
    SDL_Gamepad* gamepad = gamepads[port].gamepad;
    if (kind == PAD_KIND_NONE || (!gamepad && !hasKeyboard)) {
        frame.fill(0xFF);
        return frame;
    }
    frame[1] = kind;
    switch (kind) {
    case PAD_KIND_DIGITAL:
    case PAD_KIND_STICK:
    case PAD_KIND_ANALOG:
        SinglePadRead(frame, kind, hasKeyboard, gamepad);
        break;
    case PAD_KIND_MOUSE: // at rest, no button held
        frame[2] = 0xFF;
        frame[3] = 0xFC;
        break;
    case PAD_KIND_HEADER_ONLY:
        break;
    default:
        LOG(VANTIC_WARN, "unknown controller kind 0x%02X", kind);
    }
    return frame;
}

} // namespace

void MyPadInit() {
    if (!SDL_WasInit(SDL_INIT_GAMEPAD) && !SDL_InitSubSystem(SDL_INIT_GAMEPAD)) {
        LOG(VANTIC_ERROR, "failed to initialize SDL_INIT_GAMEPAD");
        return;
    }
    s32 count = 0;
    SDL_JoystickID* connected = SDL_GetGamepads(&count);
    for (s32 n = 0; connected && n < count; n++) {
        AddGamepad(connected[n]);
    }
    SDL_free(connected);
    is_pads_init = true;
}

void AddGamepad(u32 joystickId) {
    if (std::ranges::find(gamepads, joystickId, &GamepadSlot::id) != gamepads.end()) {
        return;
    }
    const auto slot = std::ranges::find(gamepads, 0u, &GamepadSlot::id);
    if (slot == gamepads.end()) {
        LOG(VANTIC_ERROR, "too many gamepads connected");
        return;
    }
    SDL_Gamepad* gamepad = SDL_OpenGamepad(joystickId);
    if (!gamepad) {
        LOG(VANTIC_ERROR, "failed to open gamepad %u", joystickId);
        return;
    }
    *slot = {joystickId, gamepad};
    const char* name = SDL_GetGamepadName(gamepad);
    LOG(VANTIC_INFO, "connected %s", name ? name : "a gamepad without a name");
}

void RemoveGamepad(u32 joystickId) {
    const auto slot = std::ranges::find(gamepads, joystickId, &GamepadSlot::id);
    if (joystickId == 0 || slot == gamepads.end()) {
        LOG(VANTIC_WARN, "gamepad already removed");
        return;
    }
    SDL_CloseGamepad(slot->gamepad);
    std::move(slot + 1, gamepads.end(), slot);
    gamepads.back() = {};
}

void Vantic_PadsPoll() {
    PollEvents();
    for (u32 port = 0; port < PORTS; port++) {
        const PadFrame frame = BuildPadFrame(port);
        Vantic_PadsSet(port, frame.data(), frame.size());
    }
}

void Vantic_PadsSet(u32 port, const void* source, s32 length) {
    if (port < PORTS && source && length > 0) {
        std::memcpy(ports[port].frame.data(), source, std::min(length, PAD_FRAME_BYTES));
        pads_sampled = 1;
    }
}

void Vantic_PadsGet(u32 port, void* destination, s32 length) {
    if (port >= PORTS || !destination || length <= 0) {
        return;
    }
    if (!pads_sampled) {
        pads_sampled = 1;
        Vantic_PadsPoll();
    }
    std::memcpy(destination, ports[port].frame.data(), std::min(length, PAD_FRAME_BYTES));
}

s32 Vantic_PadsSetKind(u32 port, u32 position, s32 kind) {
    if (port >= PORTS || position >= POSITIONS) {
        return 0;
    }
    s32& current = ports[port].kinds[position];
    const s32 previous = current;
    if (kind != 0) {
        current = kind;
    }
    return previous;
}

s32 Vantic_GetKeyboardBinding_SDL3(u32 button) {
    return button < PAD_BUTTONS ? keyb_p1[button] : -1;
}

s32 Vantic_SetKeyboardBinding_SDL3(u32 button, s32 scancode) {
    // Escape opens the settings overlay.
    if (button >= PAD_BUTTONS || scancode < 1 || scancode >= SDL_SCANCODE_COUNT ||
        scancode == SDL_SCANCODE_ESCAPE) {
        return -1;
    }
    keyb_p1[button] = scancode;
    return 0;
}

s32 Vantic_GetGamepadBinding_SDL3(u32 button) {
    return button < PAD_BUTTONS ? gamepad_p1[button] : -1;
}

s32 Vantic_SetGamepadBinding_SDL3(u32 button, s32 control) {
    if (button >= PAD_BUTTONS || control < 0 || control > CONTROL_RIGHT_TRIGGER) {
        return -1;
    }
    gamepad_p1[button] = control;
    return 0;
}
