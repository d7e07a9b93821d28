// The console from which the shelter is ruled: five switches, each with a camera that shows what it is for.
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/hd/background.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/shelter_r47/terminals.h"
#include "vantic/libgte.h"
#include "vantic/video.h"

#include <algorithm>
#include <iterator>
#include <tuple>
#include <utility>

using namespace terminal_room;

namespace {

// --- Its switches

struct ConsoleSwitch {
    // Read into Console::isOn when the panel begins, and written back when it is left or the tour
    // ends. Between the two only the copy changes.
    s16 flag;
    u8 view;
};
// The index is the Row, so the order has to follow that enum. The assertion below checks the count
// and not the order.
constexpr ConsoleSwitch _gSwitches[] = {{GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED, VIEW_FIRST_SWITCH},
                                        {GAME_FLAG_TERMINAL_ROOM_SWITCH_2, VIEW_DEAD_CAMERA},
                                        {GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS, VIEW_PLATFORM_SWITCH},
                                        {GAME_FLAG_TERMINAL_ROOM_SWITCH_4, VIEW_SKY},
                                        {GAME_FLAG_SHELTER_WATCHERS_DISABLED, VIEW_WATCHERS}};
enum Row : s8 { ROW_FIRST_SWITCH, ROW_DEAD_CAMERA, ROW_PLATFORM, ROW_SKY, ROW_WATCHERS, ROWS };
static_assert(std::size(_gSwitches) == ROWS);

enum Caption : s32 {
    CAPTION_TOUR_BEGINS = 10, // then one for each switch that he shows
    CAPTION_TOUR_SAME_ROW = 15,
    CAPTION_TOUR_OTHER_ROW,
    CAPTION_HEADER = 43,
    CAPTION_FIRST_PRESS,
    CAPTION_LABEL,
    CAPTION_FIRST_ROW,
};

/// How much is taken from the picture, in its middle and at its rim.
struct Wipe {
    // Each level runs from 0, which takes nothing, to 255, which leaves that colour black.
    s32 red, green, blue, grey;
};
constexpr s32 BLACK = 255;

struct Console : PanelWork {
    // Where things stand at the moment. _drawConsole eases them towards their places frame by
    // frame, so a start beyond the rim makes them glide in.
    s16 rowX[ROWS];
    s16 labelX, headerX, buttonY, messageY;
    Wipe wipe;
    // Counted down by _drawConsole, so it stands still while the console isn't drawn.
    s16 buttonLit; // frames
    // 0 shows the day and DISPLAY_WIDTH the night.
    s16 skyShift;
    // An index into the message's list in _gStops. It must go back to 0 whenever another message
    // is shown, since the lists differ in length.
    u8 revealed; // how many stops of the message
    // The row before is needed while the view changes: its message and label stay until the
    // picture is black.
    s8 row, rowBefore;
    s8 tourStep; // from 1 on, the row that he shows next; 0 without him
    bool isOn[ROWS];
};
Console& _of(Task* panel) {
    return *static_cast<Console*>(panel->work);
}
// The step grows as a row is chosen, so it becomes 4 with the choice of ROW_SKY. Rows 1, 2 and 3
// have the captions 11, 12 and 13, and ROW_WATCHERS isn't part of the tour.
constexpr s8 TOUR_IS_OVER = 4;

// panelOpen takes nothing but the task's description, so the user is handed to _begin through
// this.
TerminalUser _gUser;
// Kept outside of Console to outlast the panel: the first try at a row or at the button gets a
// text once, until resetConsole.
bool _gHasChosenRow, _gHasPressedButton;

u8 _viewOf(const Console& console, s32 row) {
    return row == ROW_DEAD_CAMERA && console.isOn[row] ? u8{VIEW_DEAD_CAMERA_LIT} : _gSwitches[row].view;
}
/// Its pictures come with its view.
bool _isThere() {
    // Both views agree only when the change has been carried out. Until then neither the console
    // is drawn nor the wipe opened.
    const u8 view = gGameSession->location.view;
    return view == wantedView() && view >= VIEW_FIRST_SWITCH;
}

void _writeSwitches(const Console& console) {
    for (s32 row = 0; row != ROWS; row++) {
        gameFlagSetNibble(_gSwitches[row].flag, console.isOn[row]);
    }
}

/// The way to what has no power yet.
void _markMap(const Console& console) {
    // Only the row on show is marked, and only two rows have a mark. A switch that is off sets 2,
    // and pressing it on brings the mark back to 0.
    constexpr s32 MARKED = 2;
    const s32 mark = console.isOn[console.row] ? 0 : MARKED;
    if (console.row == ROW_FIRST_SWITCH) {
        gameFlagSetNibble(GAME_FLAG_MAP_MARK_B1_TRANSFER_TUNNEL, mark);
    } else if (console.row == ROW_PLATFORM) {
        gameFlagSetNibble(GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR, mark);
    }
}

// --- Its places

enum Place : s16 { BUTTON = ROWS, HEADER, LABEL };
enum Prompt : u8 { EXAMINE, PUSH };
constexpr s16 BUTTON_WIDTH = 72, ROW_TOP = -83, ROW_HEIGHT = 16;
// The id is the row itself. BUTTON and the other places begin at ROWS, which is 5, so an id below
// that is a row to _choose.
constexpr ActionPromptHotspot _row(s16 row) {
    return {124, static_cast<s16>(ROW_TOP + ROW_HEIGHT * row), 26, ROW_HEIGHT, row, PUSH};
}
// Not constant: _arrangePlaces changes the button's width and the prompts. HEADER and LABEL name
// no prompt and so keep EXAMINE, the first value.
ActionPromptHotspot _gPlaces[] = {{128, -104, 20, 20, LABEL},
                                  {-152, -104, 68, 20, HEADER},
                                  {-152, 72, BUTTON_WIDTH, 16, BUTTON, PUSH},
                                  _row(0),
                                  _row(1),
                                  _row(2),
                                  _row(3),
                                  _row(4)};

// While the dead camera is off it shows no button, so it can't be switched on from here. If it is
// on, it has one, which goes away once it is pressed.
bool _hasButton(const Console& console) {
    return _viewOf(console, console.row) != VIEW_DEAD_CAMERA;
}

/// What is new to her she can only examine, and one switch has no button.
void _arrangePlaces(const Console& console) {
    // A negative width leaves the place in the list but with no extent to point at.
    constexpr s16 NOWHERE = -1;
    const bool isAlone = !console.tourStep;
    for (ActionPromptHotspot& place : _gPlaces) {
        if (place.id == BUTTON) {
            place.w = _hasButton(console) ? BUTTON_WIDTH : NOWHERE;
            place.promptKind = isAlone && !_gHasPressedButton ? EXAMINE : PUSH;
        } else if (place.id < ROWS) {
            place.promptKind = isAlone && !_gHasChosenRow ? EXAMINE : PUSH;
        }
    }
}

// --- The picture closes from its rim, and opens from its middle

constexpr s32 WIPE_STEP = 32;

// A fan of 32 wedges about the middle of the screen, each shaded from the middle's level to the
// rim's and subtracted from the picture. The grey level lags behind the colours, so the side that
// gets it changes last: the middle while closing, the rim while opening.
void _drawWipe(const Wipe& wipe, bool closes) {
    constexpr s32 CORNERS = 32, RADIUS = 256, ENTRY = 11, SUBTRACT = 2;
    // rsin and rcos give 4096 for one, the same number as FULL_TURN, so the division leaves a
    // plain radius of 256. The screen's left edge is at -160, well inside.
    const auto rimAt = [](s32 angle) {
        return std::pair{static_cast<s16>(rsin(angle) * RADIUS / FULL_TURN),
                         static_cast<s16>(rcos(angle) * RADIUS / FULL_TURN)};
    };
    const Wipe grey = {wipe.grey, wipe.grey, wipe.grey, 0};
    const Wipe &middle = closes ? grey : wipe, &rim = closes ? wipe : grey;
    for (s32 corner = 0; corner != CORNERS; corner++) {
        POLY_G3* const wedge = allocPrim<POLY_G3>();
        SetPolyG3(wedge);
        SetSemiTrans(wedge, 1);
        wedge->x0 = wedge->y0 = 0;
        std::tie(wedge->x1, wedge->y1) = rimAt(corner * FULL_TURN / CORNERS);
        std::tie(wedge->x2, wedge->y2) = rimAt((corner + 1) * FULL_TURN / CORNERS);
        wedge->r0 = static_cast<u8>(middle.red);
        wedge->g0 = static_cast<u8>(middle.green);
        wedge->b0 = static_cast<u8>(middle.blue);
        wedge->r1 = wedge->r2 = static_cast<u8>(rim.red);
        wedge->g1 = wedge->g2 = static_cast<u8>(rim.green);
        wedge->b1 = wedge->b2 = static_cast<u8>(rim.blue);
        addPrim(otEntry(ENTRY), wedge);
    }
    // addPrim puts a primitive in front of those already in the entry. The page is added last and
    // so is drawn first, which sets subtraction for all wedges.
    DR_TPAGE* const page = allocPrim<DR_TPAGE>();
    SetDrawTPage(page, 0, 0, GetTPage(0, SUBTRACT, 640, 0));
    addPrim(otEntry(ENTRY), page);
}

/// True when all is black. Each colour follows the one before.
bool _close(Wipe& wipe) {
    // A colour starts in the frame in which the one before passes 96. From 0, red starts in frame
    // 1, blue in 4, green in 7 and grey in 10.
    constexpr s32 NEXT_FOLLOWS = 96;
    bool isBlack = false;
    for (s32* const level : {&wipe.red, &wipe.blue, &wipe.green, &wipe.grey}) {
        const s32 raised = *level + WIPE_STEP;
        *level = std::min(raised, BLACK);
        // The level before clamping is compared, as the clamped one never exceeds BLACK. Grey
        // raises to 256 in its eighth step, so the wipe is done in frame 17, when the others have
        // long been at 255.
        isBlack = level == &wipe.grey && raised > BLACK;
        if (raised <= NEXT_FOLLOWS) {
            break;
        }
    }
    _drawWipe(wipe, true);
    return isBlack;
}

/// True when nothing is left of it. It waits in the dark for its view.
bool _open(Wipe& wipe) {
    // From 255 a level falls below 160 in its third step, to 159, and lets the next one start in
    // that frame. Green starts in frame 1, blue in 3, red in 5 and grey in 7, which reaches 0 in
    // frame 14.
    constexpr s32 NEXT_FOLLOWS = 160;
    if (_isThere()) {
        for (s32* const level : {&wipe.green, &wipe.blue, &wipe.red, &wipe.grey}) {
            *level = std::max(*level - WIPE_STEP, 0);
            if (*level >= NEXT_FOLLOWS) {
                break;
            }
        }
    }
    _drawWipe(wipe, false);
    return wipe.grey == 0;
}

// --- What lies over the view

constexpr u16 PALETTES = 0x3FC0; // sixteen colours each, from row 255 on
// One nearer than the wipe's 11, while the sky lies at 12. So the wipe darkens the view and the
// sky but leaves the console's own sprites bright.
constexpr s32 ENTRY = 10;

struct ConsoleSprite {
    u8 u, v, width, height, palette;
};
// A lit button or switch has the same texels as the dark one and differs only in its palette.
constexpr ConsoleSprite SPRITE_HEADER = {120, 160, 72, 24, 2}, SPRITE_BUTTON = {0, 184, 72, 16, 6},
                        SPRITE_LIT_BUTTON = {0, 184, 72, 16, 8}, SPRITE_BAR = {72, 184, 48, 16, 3},
                        SPRITE_SWITCH = {120, 184, 40, 16, 5}, SPRITE_LIT_SWITCH = {120, 184, 40, 16, 7},
                        SPRITE_MARKER = {160, 184, 16, 16, 4};
constexpr ScreenCell _cellOf(const ConsoleSprite& sprite) {
    return {.u = sprite.u,
            .v = sprite.v,
            .width = sprite.width,
            .height = sprite.height,
            .clut = static_cast<u16>(PALETTES | sprite.palette),
            .page = 13};
}
void _draw(s32 x, s32 y, const ConsoleSprite& sprite) {
    screenCellDraw(x, y, _cellOf(sprite), ENTRY);
}

/// Where the message stops for a moment as it is written, by row and switch. Each list has an end.
constexpr u8 END = 255;
// Two lists for each row, first for off and then for on, in pixels from the message's left. The
// dead camera's list for on is empty, so that message stands there at once.
constexpr u8 _gStops[2 * ROWS][16] = {
    {0, 13, 20, 30, 39, 48, 57, END},
    {0, 13, 22, 30, 40, END},
    {0, 10, 14, 24, 33, 41, 50, 55, 59, 70, 79, END},
    {END},
    {0, 11, 14, 22, 30, 35, 39, 49, 58, 65, END},
    {0, 11, 14, 22, 30, 35, 39, 49, 58, END},
    {0, 11, 21, 32, 41, 50, 59, 63, 67, 76, 79, 90, 98, 107, END},
    {0, 11, 21, 32, 41, 50, 59, 63, 67, 76, 79, 90, 98, 107, END},
    {0, 12, 20, 30, 39, 49, 52, 60, 70, 74, 78, 88, 98, END},
    {0, 12, 20, 30, 39, 49, 52, 60, 70, 74, 78, 88, 96, 104, END},
};

void _drawMessage(Console& console, s32 row) {
    constexpr s32 LEFT = -152, TEXT_WIDTH = 255, MARKER_LEFT = -157, HIDDEN_LEFT = -150, HIDDEN_RIGHT = 105;
    // The platform's two messages lie the other way round in the texture: off at 80, on at 64.
    constexpr u8 ROWS_OF_TEXT[2 * ROWS] = {0, 16, 32, 48, 80, 64, 96, 112, 128, 144};
    const s32 message = 2 * row + console.isOn[row], y = console.messageY;
    const u8* const stops = _gStops[message];
    const u8 stop = stops[console.revealed];
    // What is drawn first lies on top.
    if (stop != END) {
        _draw(MARKER_LEFT + stop, y, SPRITE_MARKER);
        stretchedCellDraw({HIDDEN_LEFT + stop, y + 1, HIDDEN_RIGHT, y + 15},
                          {.u = 72, .v = 185, .width = 44, .height = 14, .clut = PALETTES | 3, .page = 13},
                          ENTRY);
        // One stop further in odd frames only. It is not raised at END, so the index stays within
        // the list.
        console.revealed += gDisplayState.animFrame & 1;
    } else if (!(gDisplayState.animFrame & 8)) {
        // When all is written the marker blinks, eight frames on and eight off, at the last stop.
        // An empty list has none, and puts it at -157 + 255 = 98, the right end.
        _draw(MARKER_LEFT + (console.revealed ? stops[console.revealed - 1] : END), y, SPRITE_MARKER);
    }
    _draw(LEFT, y, {0, ROWS_OF_TEXT[message], TEXT_WIDTH, 16, 0});
    _draw(LEFT + TEXT_WIDTH, y, SPRITE_BAR);
}

void _drawRow(const Console& console, s32 row, bool isChosen, const ConsoleSprite& sprite) {
    constexpr s32 MARKER = 24;
    const s32 x = console.rowX[row], y = ROW_TOP + ROW_HEIGHT * row;
    if (isChosen) {
        _draw(x + MARKER, y, SPRITE_MARKER);
    }
    _draw(x, y, sprite);
}

/// The island's sky, twice as wide as the screen: by day on the left, by night on the right.
void _drawSky(Console& console) {
    constexpr s16 SHIFT = DISPLAY_WIDTH;
    constexpr s32 BEHIND = 12;
    constexpr u32 FIRST_PIECE = 4000;
    // The pieces join without a gap: -160 + 256 is 96, 96 + 128 is 224, and the last one ends at
    // 480. That makes 640 in all.
    constexpr struct {
        s16 left, width, vramX, vramY, paletteY;
    } PIECES[] = {{-160, 256, 384, 256, 256}, {96, 128, 512, 256, 256}, {224, 256, 896, 0, 257}};
    // One pixel a frame, so a press on the switch lets the sky travel slowly. The clamp stops it
    // at either end.
    console.skyShift =
        static_cast<s16>(std::clamp(console.skyShift + (console.isOn[ROW_SKY] ? -1 : 1), 0, s32{SHIFT}));
    s32 shift = console.skyShift;
    if (Vantic_VideoGetWidescreen()) {
        // A wide screen shows more at each side, so the sky has less way to go: a shift of 0
        // becomes 54, and one of 320 becomes 266. The sky then reaches from -214 at one end to 214
        // at the other.
        shift = (shift * 212 + 160) / 320 + 54;
    }
    for (u32 number = 0; number != std::size(PIECES); number++) {
        const auto& piece = PIECES[number];
        struct SkyPiece {
            DR_TPAGE page;
            SPRT sprite;
        };
        SkyPiece* const sky = allocPrim<SkyPiece>();
        SetDrawTPage(&sky->page, 0, 0, GetTPage(TEXELS_8_BIT, 0, piece.vramX, piece.vramY));
        SPRT& sprite = sky->sprite;
        SetSprt(&sprite);
        SetShadeTex(&sprite, 1);
        sprite.x0 = static_cast<s16>(piece.left - shift);
        sprite.y0 = -DISPLAY_HEIGHT / 2;
        sprite.u0 = sprite.v0 = 0;
        sprite.w = piece.width;
        sprite.h = DISPLAY_HEIGHT;
        sprite.clut = GetClut(0, piece.paletteY);
        // A sprite has no texture page of its own. Merged with the page command, it can't be
        // parted from it in the ordering table.
        MargePrim(&sky->page, &sprite);
        addPrim(otEntry(BEHIND), &sky->page);
        cyForegroundRegister(otEntry(BEHIND), &sky->page, FIRST_PIECE + number);
    }
}

/// Switches stay, and all else glides out, as long as the view changes.
void _drawConsole(Console& console, bool changesView) {
    constexpr s32 OUT_LEFT = 170, OUT_STEP = 20, IN_LEFT = 120;
    if (gGameSession->location.view == VIEW_SKY) {
        _drawSky(console);
    }
    console.buttonLit = std::max<s16>(0, console.buttonLit - 1);
    ease(console.headerX, -152);
    ease(console.buttonY, changesView ? 128 : 72);
    ease(console.messageY, changesView ? 144 : 88);
    ease(console.labelX, 126);
    _draw(console.headerX, -104, SPRITE_HEADER);
    if (_hasButton(console)) {
        _draw(-152, console.buttonY, console.buttonLit ? SPRITE_LIT_BUTTON : SPRITE_BUTTON);
    }
    const s32 shown = changesView ? console.rowBefore : console.row;
    _drawMessage(console, shown);
    for (s32 row = 0; row != ROWS; row++) {
        const bool isChosen = row == console.row;
        // The further down a row is, the further out it goes: row 0 to 170, row 4 to 250. The
        // chosen one stays at 120.
        ease(console.rowX[row], changesView && !isChosen ? OUT_LEFT + OUT_STEP * row : IN_LEFT);
        _drawRow(console, row, isChosen, changesView && isChosen ? SPRITE_LIT_SWITCH : SPRITE_SWITCH);
    }
    _draw(console.labelX, -104, {static_cast<u8>(24 * shown), 160, 24, 24, 1});
}

// --- What it does

enum State : s32 { OPENS = PANEL_OWN_STATES, CHANGES_VIEW, SHOWS_ROW, BUTTON_IS_LIT, TOUR_ENDS, GROWS_DARK };

// Positions start where things glide out to, and the wipe starts black, so the console comes in as
// if after a change of view. The sky starts at its end and doesn't travel.
void _begin(Task* panel) {
    Console& console = _of(panel);
    for (s32 row = 0; row != ROWS; row++) {
        console.isOn[row] = gameFlagGetNibble(_gSwitches[row].flag) & 1;
        console.rowX[row] = static_cast<s16>(170 + 20 * row);
    }
    console.labelX = 176;
    console.headerX = -248;
    console.buttonY = 128;
    console.messageY = 144;
    console.skyShift = console.isOn[ROW_SKY] ? 0 : DISPLAY_WIDTH;
    console.wipe = {BLACK, BLACK, BLACK, BLACK};
    // True becomes step 1: row 0 is on show from the start, so row 1 is the first that he asks
    // for.
    console.tourStep = _gUser == SHE_IS_SHOWN;
    _arrangePlaces(console);
}

void _openFirst(Task* panel) {
    panelHidePointer();
    Console& console = _of(panel);
    if (_open(console.wipe)) {
        if (console.tourStep) {
            say(CAPTION_TOUR_BEGINS);
        }
        _markMap(console);
        panel->state = PANEL_SHOWS_POINTER;
    }
}

void _changeView(Task* panel) {
    panelHidePointer();
    Console& console = _of(panel);
    if (_close(console.wipe)) {
        // The view is asked for only in full black, so the cut isn't seen. _showRow then waits in
        // the dark until it has come.
        wantedView() = _viewOf(console, console.row);
        console.revealed = 0;
        panel->state = SHOWS_ROW;
    }
}

void _showRow(Task* panel) {
    panelHidePointer();
    Console& console = _of(panel);
    if (!_open(console.wipe)) {
        return;
    }
    if (console.tourStep) {
        say(CAPTION_TOUR_BEGINS + console.tourStep - 1);
    }
    _markMap(console);
    panel->state = console.tourStep == TOUR_IS_OVER ? s32{TOUR_ENDS} : s32{PANEL_IS_WORKED};
}

// Waits for the light to go out and for captions to end before another press is taken.
void _waitForButton(Task* panel) {
    panelHidePointer();
    if (!_of(panel).buttonLit && !capIsBusy()) {
        panel->state = PANEL_IS_WORKED;
    }
}

// _mayLeave refuses as long as there is a tour, so this is its way out, and it has to write the
// switches itself.
void _endTour(Task* panel) {
    panelHidePointer();
    if (!capIsBusy()) {
        _writeSwitches(_of(panel));
        darken();
        panel->state = GROWS_DARK;
    }
}

// The row on show is never chosen again. In the tour only the row he asks for is taken, and alone
// the first choice only brings a text. Whoever gets past these starts a change of view.
void _choose(Task* panel, s8 row) {
    Console& console = _of(panel);
    if (row == console.row) {
        if (console.tourStep) {
            say(CAPTION_TOUR_SAME_ROW);
        }
        return;
    }
    if (console.tourStep) {
        if (row != console.tourStep) {
            say(CAPTION_TOUR_OTHER_ROW, console.tourStep);
            return;
        }
        console.tourStep++;
    } else if (!_gHasChosenRow) {
        say(CAPTION_FIRST_ROW);
        _gHasChosenRow = true;
        return;
    }
    console.rowBefore = console.row;
    console.row = row;
    // _close counts up from what it finds, so the levels have to start at 0.
    console.wipe = {};
    panel->state = CHANGES_VIEW;
}

void _press(Task* panel) {
    constexpr s16 LIT_FRAMES = 16;
    if (!_gHasPressedButton) {
        say(CAPTION_FIRST_PRESS);
        _gHasPressedButton = true;
        return;
    }
    Console& console = _of(panel);
    console.isOn[console.row] ^= true;
    console.revealed = 0;
    console.buttonLit = LIT_FRAMES;
    // This matters for the dead camera, whose view depends on its switch. For the others the view
    // stays the same.
    wantedView() = _viewOf(console, console.row);
    _markMap(console);
    panel->state = BUTTON_IS_LIT;
}

void _answer(Task* panel, const ActionPromptHotspot& place, bool isConfirmed) {
    if (!isConfirmed) {
        return;
    }
    switch (place.id) {
    case BUTTON:
        _press(panel);
        break;
    case HEADER:
        say(CAPTION_HEADER);
        break;
    case LABEL:
        say(CAPTION_LABEL);
        break;
    default:
        _choose(panel, static_cast<s8>(place.id));
        break;
    }
    // An answer may have changed the row, the switch or what is new to her, and the places depend
    // on all three.
    _arrangePlaces(_of(panel));
}

// Being asked is also what saves: the switches are written before leaving is allowed.
bool _mayLeave(Task* panel) {
    const Console& console = _of(panel);
    if (console.tourStep) {
        return false;
    }
    _writeSwitches(console);
    return true;
}

void _drawAll(Task* panel) {
    if (panel->state != PANEL_OPENS && _isThere()) {
        _drawConsole(_of(panel), panel->state == CHANGES_VIEW);
    }
}

// In the order of State, whose first value is PANEL_OWN_STATES. A new state needs its function at
// the same place.
constexpr TaskFunc _gStates[] = {_openFirst, _changeView, _showRow, _waitForButton, _endTour, closeInTheDark};
constexpr RoomPanel _gPanel = {.view = VIEW_FIRST_SWITCH,
                               .places = _gPlaces,
                               .begin = _begin,
                               .firstState = OPENS,
                               .mayLeave = _mayLeave,
                               .answer = _answer,
                               .states = _gStates,
                               .draw = _drawAll};
TaskDesc _gConsoleTaskDesc = taskRow(TASK_PRIORITY_PROP, panelTask<Console, _gPanel>);

} // namespace

void terminal_room::openConsole(TerminalUser user) {
    // Has to be set before the panel opens, since _begin reads it to decide on the tour.
    _gUser = user;
    panelOpen(_gConsoleTaskDesc);
}

void terminal_room::resetConsole() {
    _gHasChosenRow = _gHasPressedButton = false;
}
