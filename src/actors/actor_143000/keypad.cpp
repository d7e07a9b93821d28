// The laboratory's keypad: she types a code of ten characters on a keyboard with three rows. The right one
// leads to the terminal. Once it was accepted, the keyboard remembers it.
#include "actors/shelter_scenes.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/kit/panels/screen_cell.h"
#include "shared/kit/creature.h"
#include "vantic/os.h"

#include <algorithm>
#include <iterator>
#include <string_view>

namespace {

constexpr u8 VIEW = 11;

// --- The code

/// "-" takes the last character away, "#" all of them.
constexpr std::string_view _gKeys[] = {"0123456789-# ", "ABCDEFGHIJKLM", "NOPQRSTUVWXYZ"};
// DEMO_CODE counts only while a demo scene is set, see _isRight.
constexpr std::string_view CODE = "R7KT2WQN5H", DEMO_CODE = "GOQ";
constexpr s32 LENGTH_MAX = 20;

// The terminal raises the same nibble to 2 once its questions are answered; from then on the
// keyboard no longer types by itself.
constexpr s32 CODE_IS_KNOWN = 1;

// --- Its places

enum Place : s16 { STATUS_LINE = 1, FRAME, ENTER_KEY, CODE_LINE, KEYBOARD };

constexpr s16 KEY = 16; // pixels
constexpr s16 KEYBOARD_X = -128, KEYBOARD_Y = 32, ENTER_X = 88, ENTER_Y = 64;

/// By its whole width and height.
constexpr ActionPromptHotspot _place(s16 x, s16 y, s16 width, s16 height, Place id, u8 promptKind = 0) {
    // The right and bottom edges belong to the place, hence the 1 taken off. The keyboard is 13 *
    // 16 = 208 pixels wide and stored as 207, so its last pixel is 79 and lies on key (79 + 128) /
    // 16 = 12, the last of its row. An edge at 80 would give 13, past the row's end.
    return {x, y, static_cast<s16>(width - 1), static_cast<s16>(height - 1), id, promptKind};
}
constexpr ActionPromptHotspot _gPlaces[] = {
    _place(KEYBOARD_X, KEYBOARD_Y, 13 * KEY, 3 * KEY, KEYBOARD),
    _place(-133, 11, 266, 17, CODE_LINE),
    _place(-160, -120, 27, 240, FRAME),
    _place(133, -120, 27, 240, FRAME),
    _place(-160, -120, 320, 48, FRAME),
    _place(-160, -55, 320, 66, FRAME),
    _place(-160, 84, 320, 36, FRAME),
    _place(-120, -72, 266, 17, STATUS_LINE),
    _place(ENTER_X, ENTER_Y, 40, KEY, ENTER_KEY, 1),
};

// --- What its screen says

enum Banner : u8 { BANNER_NONE, BANNER_ACCEPTED, BANNER_REFUSED };

// A row of a timed list: it takes effect when the check's timer equals its frame and stays until
// another row replaces it.
struct Message {
    s16 frame; // of the check
    u8 line;   // of the messages' texts, from 1
    u8 width;  // in pixels; dots appear one by one
    Banner banner = BANNER_NONE;
};
constexpr u8 WHOLE = 254;
constexpr Message READY = {0, 1, WHOLE};
constexpr Message _gCheck[] = {{0, 2, WHOLE}, {60, 3, 124}, {70, 3, 131}, {80, 3, 138}, {90, 3, WHOLE}};
constexpr Message _gAccepted[] = {{120, 3, WHOLE, BANNER_ACCEPTED}, {150, 4, WHOLE}, {240, 5, WHOLE}};
// A row without a banner takes the banner away, so REFUSED blinks: on at 120, off at 150, on at
// 210, off at 240.
constexpr Message _gRefused[] = {
    {120, 3, WHOLE, BANNER_REFUSED}, {150, 6, 124},  {160, 6, 131}, {170, 6, 138}, {180, 6, WHOLE},
    {210, 6, WHOLE, BANNER_REFUSED}, {240, 7, WHOLE}};
// ANSWER_FRAME has to equal the first frame of _gAccepted and _gRefused, so that sound and banner
// come together. LAST_FRAME leaves the last text, from frame 240, standing for 90 frames.
constexpr s16 ANSWER_FRAME = 120, LAST_FRAME = 330;

// --- What it remembers while it is open

constexpr s16 DOG_RIGHT = 2560, DOG_LEFT = -3328; // 1/16 pixel
constexpr s16 DOG_WALKS = 16, DOG_RUNS = 48;      // the same, each frame

// _begin sets just the fields that do not start at zero; the length, the flags and the counters
// rely on zeroed memory.
struct Keypad : PanelWork {
    char code[LENGTH_MAX];
    s16 length;
    bool isExamined, isAccepted;
    Message message;
    // Used in three ways, one state at a time: frames until the next key while it types by itself,
    // frames since ENTER during the check, and frames left while it darkens.
    s16 timer;
    s32 frames;
    s16 dogX, dogSpeed;
    s32 dogPhase;

    // The characters have no terminator; the length alone says which of them count. The view
    // points into the keypad and changes with it.
    std::string_view typed() const { return {code, static_cast<size_t>(length)}; }
};

// In the order of _gStates, which begins at PANEL_OWN_STATES.
enum State : s32 { CHECKS_CODE = PANEL_OWN_STATES, TYPES_BY_ITSELF, DARKENS };

enum KeypadSound : s32 {
    SOUND_ENTER = 0x541F0010,
    SOUND_ACCEPTED = 0x541F0011,
    SOUND_REFUSED = 0x541F0012,
    SOUND_KEY = 0x541F0013,
};
void _play(KeypadSound sound) {
    sndEvtRequestScriptStart(sound);
}

void _begin(Task* panel) {
    Keypad& keypad = workOf<Keypad>(panel);
    keypad.message = READY;
    keypad.dogX = DOG_RIGHT;
    keypad.dogSpeed = DOG_WALKS;
}

// --- Typing

s32 _keyBelow(ActionPromptCursorPos at, s32* row) {
    *row = (at.y - KEYBOARD_Y) / KEY;
    // Only valid for a point on the keyboard, since the results index _gKeys unchecked. At (-70,
    // 50) the column is 58 / 16 = 3 and the row 18 / 16 = 1, which is "D".
    return (at.x - KEYBOARD_X) / KEY;
}

// Clearing and deleting only shorten the length. Deleting from an empty line leaves it empty, and
// a character beyond the twentieth is dropped, though the dog runs for that key as well.
void _type(Keypad& keypad, char key) {
    if (key == '#') {
        keypad.length = 0;
    } else if (key == '-') {
        keypad.length = std::max<s16>(static_cast<s16>(keypad.length - 1), 0);
    } else if (keypad.length < LENGTH_MAX) {
        keypad.code[keypad.length++] = key;
    }
    keypad.dogSpeed = DOG_RUNS;
}

bool _press(Task* panel, const ActionPromptHotspot& place) {
    Keypad& keypad = workOf<Keypad>(panel);
    // Keys work only after _answer has marked the keyboard as examined. Otherwise false tells the
    // panel that the press was not used here.
    if (place.id != KEYBOARD || !keypad.isExamined) {
        return false;
    }
    _play(SOUND_KEY);
    s32 row;
    const s32 column = _keyBelow(gActionPromptSlots[0].screen, &row);
    _type(keypad, _gKeys[row][static_cast<size_t>(column)]);
    return true;
}

void _typeByItself(Task* panel) {
    Keypad& keypad = workOf<Keypad>(panel);
    // The timer stands still while a caption runs. Starting from 10, the tenth call after that
    // types the first character.
    if (capIsBusy() || keypad.timer-- > 1) {
        return;
    }
    // Setting bit 3 keeps the number between 8 and 15, so the keys come at uneven intervals but
    // never in a rush.
    keypad.timer = static_cast<s16>((Vantic_Rand() >> 12 & 15) | 8);
    _play(SOUND_KEY);
    // The length is also the index of the next character. That works because no key can be typed
    // before the first examination, which starts this state with an empty line.
    keypad.code[keypad.length] = CODE[static_cast<size_t>(keypad.length)];
    // After the tenth character the keyboard is hers again; she still has to press ENTER.
    if (++keypad.length == static_cast<s16>(CODE.size())) {
        panel->state = PANEL_IS_WORKED;
    }
}

// --- What can be done at its places

void _answer(Task* panel, const ActionPromptHotspot& place, bool isConfirmed) {
    // Indexed by Place, so it has to follow that enum. The zeros are never played: no place has
    // the number 0, and ENTER_KEY returns before.
    constexpr s16 CAPTIONS[] = {0, 8, 7, 0, 9, 10}; // by place
    Keypad& keypad = workOf<Keypad>(panel);
    if (!isConfirmed) {
        return;
    }
    if (place.id == ENTER_KEY) {
        _play(SOUND_ENTER);
        // _checkCode judges the code in the frame in which the timer is 0.
        keypad.timer = 0;
        panel->state = CHECKS_CODE;
        return;
    }
    capRunCommand(CAPTIONS[place.id], CAP_PLAYBACK_IN_PLACE);
    if (place.id == KEYBOARD) {
        keypad.isExamined = true;
        if (gameFlagGetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS) == CODE_IS_KNOWN) {
            keypad.timer = 10;
            panel->state = TYPES_BY_ITSELF;
        }
    }
}

// --- The check

ScreenFade gActor143000CodeAcceptedFade; // the terminal ends it

bool _isRight(std::string_view typed) {
    // Whole texts are compared, so a code that is too short or has something behind it is refused.
    return typed == CODE || (gMcSaveData[0].state.demoScene && typed == DEMO_CODE);
}

template <size_t ROWS> void _showMessage(Keypad& keypad, const Message (&messages)[ROWS]) {
    for (const Message& message : messages) {
        // Compares for equality, so it has to be called in each frame of the check; a skipped
        // frame would lose its row.
        if (message.frame == keypad.timer) {
            keypad.message = message;
        }
    }
}

void _endCheck(Task* panel) {
    constexpr s16 FADE_FRAMES = 15;
    Keypad& keypad = workOf<Keypad>(panel);
    // After a refusal she starts over with an empty line, and the keyboard stays examined.
    if (!keypad.isAccepted) {
        keypad.message = READY;
        keypad.length = 0;
        panel->state = PANEL_IS_WORKED;
        return;
    }
    // Lies outside the panel's work because it outlasts the panel: the terminal gets its address
    // and sets it to return.
    gActor143000CodeAcceptedFade = {.blend = SCREEN_FADE_SUBTRACT, .rampFrames = FADE_FRAMES};
    taskSpawnOnDefaultList(TASK_BANK_OBJECT, OBJECT_TASK_SCREEN_FADE, 0, &gActor143000CodeAcceptedFade);
    // As long as the fade's ramp, so _darken hands over when the picture is dark.
    keypad.timer = FADE_FRAMES;
    panel->state = DARKENS;
}

void _checkCode(Task* panel) {
    Keypad& keypad = workOf<Keypad>(panel);
    // Judged once. The messages up to frame 90 are the same for either result, so nothing gives it
    // away before ANSWER_FRAME.
    if (keypad.timer == 0) {
        keypad.isAccepted = _isRight(keypad.typed());
    }
    _showMessage(keypad, _gCheck);
    if (keypad.isAccepted) {
        _showMessage(keypad, _gAccepted);
    } else {
        _showMessage(keypad, _gRefused);
    }
    if (keypad.timer == ANSWER_FRAME) {
        _play(keypad.isAccepted ? SOUND_ACCEPTED : SOUND_REFUSED);
    }
    // The timer is counted up before _endCheck runs, so the 15 that _endCheck may put there stays
    // intact.
    if (keypad.timer++ == LAST_FRAME) {
        _endCheck(panel);
    }
}

void _darken(Task* panel) {
    constexpr s32 TERMINAL = 1; // of the module's tasks
    if (workOf<Keypad>(panel).timer-- > 0) {
        return;
    }
    // The panel gives way first, with 1 as its result; then row 1 of the terminal's table, its
    // session, is spawned with the fade.
    panelHandOver(panel, 1);
    taskSpawnFromTableOnDefaultList(gActor143000TerminalTasks, TERMINAL, 0, &gActor143000CodeAcceptedFade);
}

// --- Its picture

constexpr s32 ON_PICTURE = 1022;
constexpr u16 PAGE = 0x16;
constexpr u16 _clut(s32 number) {
    return static_cast<u16>(0x3DC0 + number);
}

void _drawHover(const ActionPromptHotspot& place) {
    if (place.id == ENTER_KEY) {
        screenCellDraw(ENTER_X, ENTER_Y, {48, 184, 40, KEY, _clut(1), PAGE}, ON_PICTURE);
    } else if (place.id == KEYBOARD) {
        s32 row;
        const s32 u = _keyBelow(gActionPromptSlots[0].screen, &row) * KEY, v = row * KEY;
        screenCellDraw(KEYBOARD_X + u, KEYBOARD_Y + v,
                       {static_cast<u8>(u), static_cast<u8>(112 + v), KEY, KEY, _clut(1), PAGE}, ON_PICTURE);
    }
}

/// Nobody shall read it: each character looks alike.
void _drawCode(const Keypad& keypad, bool hasCaret) {
    constexpr s32 LEFT = -72, TOP = 16, CELL = 8;
    for (s32 i = 0; i != keypad.length; i++) {
        screenCellDraw(LEFT + i * CELL, TOP, {88, 184, CELL, CELL, _clut(5), PAGE}, ON_PICTURE);
    }
    // The caret shows for 16 frames, then hides for 16. A full line has no cell left for it.
    if (hasCaret && keypad.length != LENGTH_MAX && keypad.frames & 16) {
        screenCellDraw(LEFT + keypad.length * CELL, TOP, {96, 184, CELL, CELL, _clut(6), PAGE}, ON_PICTURE);
    }
}

void _drawMessage(const Message& message) {
    screenCellDraw(-120, -72,
                   {0, static_cast<u8>(16 * (message.line - 1)), message.width, 16, _clut(0), PAGE},
                   ON_PICTURE);
    if (message.banner != BANNER_NONE) {
        const bool isAccepted = message.banner == BANNER_ACCEPTED;
        screenCellDraw(-40, -40,
                       {static_cast<u8>(isAccepted ? 112 : 48), 160, 64, 24, _clut(isAccepted ? 3 : 4), PAGE},
                       ON_PICTURE);
    }
}

void _drawDog(Keypad& keypad, bool isOnItsWay) {
    constexpr u8 PICTURES[] = {0, 0, 0, 0, 0, 1, 1, 1, 1, 2, 2, 2, 2, 2, 1, 1};
    constexpr u8 HEIGHT = 24;
    // Walking advances the phase by 16, one entry a frame; running by 48, three entries. The legs
    // thus keep pace with the speed.
    const u8 picture = PICTURES[keypad.dogPhase / 16 % 16];
    screenCellDraw(keypad.dogX / 16, -96,
                   {0, static_cast<u8>(160 + HEIGHT * picture), 48, HEIGHT, _clut(7), PAGE}, ON_PICTURE);
    keypad.dogPhase += keypad.dogSpeed;
    // During the check and the darkening it moves its legs on the spot.
    if (isOnItsWay) {
        keypad.dogX = static_cast<s16>(keypad.dogX - keypad.dogSpeed);
        // -3328 / 16 is -208: its 48 pixels have then just passed the left edge at -160, and it
        // comes in again from the right.
        if (keypad.dogX < DOG_LEFT) {
            keypad.dogX = DOG_RIGHT;
        }
    }
    // Each key sets 48, and this wears it down by 4 a frame, so after 8 frames it walks again.
    keypad.dogSpeed = std::max<s16>(static_cast<s16>(keypad.dogSpeed - 4), DOG_WALKS);
}

/// For demonstrations that show what their makers see.
void _drawOutlines() {
    constexpr s8 DEMO_WITH_OUTLINES = 9;
    if (gMcSaveData[0].state.demoScene != DEMO_WITH_OUTLINES) {
        return;
    }
    for (const auto& [x, y, w, h, id, promptKind] : _gPlaces) {
        const s16 right = static_cast<s16>(x + w), bottom = static_cast<s16>(y + h);
        // The first corner is repeated at the end, so five points give the four sides.
        const ActionPromptCursorPos corners[] = {{x, y}, {right, y}, {right, bottom}, {x, bottom}, {x, y}};
        for (size_t i = 1; i != std::size(corners); i++) {
            LINE_F2* const line = allocPrim<LINE_F2>();
            SetLineF2(line);
            line->r0 = line->b0 = 0;
            line->g0 = 255;
            line->x0 = corners[i - 1].x, line->y0 = corners[i - 1].y;
            line->x1 = corners[i].x, line->y1 = corners[i].y;
            addPrim(otEntry(1), line);
        }
    }
}

void _draw(Task* panel) {
    Keypad& keypad = workOf<Keypad>(panel);
    const bool isChecking = panel->state == CHECKS_CODE;
    // No caret during the check, when nothing can be typed.
    _drawCode(keypad, !isChecking);
    _drawMessage(keypad.message);
    _drawDog(keypad, !isChecking && panel->state != DARKENS);
    _drawOutlines();
    keypad.frames++;
}

constexpr TaskFunc _gStates[] = {_checkCode, _typeByItself, _darken};
constexpr RoomPanel _gPanel = {.view = VIEW,
                               .places = _gPlaces,
                               .begin = _begin,
                               .press = _press,
                               .hover = _drawHover,
                               .answer = _answer,
                               .states = _gStates,
                               .draw = _draw};

} // namespace

TaskDesc gActor143000KeypadTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, panelTask<Keypad, _gPanel>);
