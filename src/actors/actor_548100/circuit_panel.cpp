// The circuit panel of the mine refuge: batteries go into four sockets, and a switch lets the current run
// along their wires to the mine's doors.
#include "actors/actor_548100/wiring.h"
#include "actors/shelter_scenes.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/kit/panels/screen_cell.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

using circuit::Circuit;
using circuit::Leg;
using circuit::Point;
using circuit::SOCKETS;
using circuit::Wire;
using circuit::Wiring;

namespace {

constexpr u8 VIEW_PANEL = 4, VIEW_ROOM = 3;

enum PanelSound : s32 {
    SOUND_SWITCH = 0x54060009,
    SOUND_CURRENT = 0x5406000A, // until it is stopped
    SOUND_BATTERY = 0x5406000B,
    SOUND_DOOR = 0x5406000E,
};
void _play(PanelSound sound) {
    sndEvtRequestScriptStart(sound);
}

// --- Its places

enum Place : s16 { SOCKET_1 = 1, SOCKET_4 = SOCKETS, SWITCH, BOX, WIRES, LABEL, OUTPUT_LAMPS };

// The first five rows of the table below must keep the order of their ids, 1 to 5: _drawParts
// finds the sockets and the switch by id - 1. After them an id may come more than once, as WIRES
// does with three boxes.
constexpr s16 SOCKET_SIZE = 14;
constexpr ActionPromptHotspot _gPlaces[] = {
    {-84, -87, SOCKET_SIZE, SOCKET_SIZE, SOCKET_1},
    {-71, -75, SOCKET_SIZE, SOCKET_SIZE, SOCKET_1 + 1},
    {-84, -63, SOCKET_SIZE, SOCKET_SIZE, SOCKET_1 + 2},
    {-71, -51, SOCKET_SIZE, SOCKET_SIZE, SOCKET_4},
    {-134, 0, 43, 88, SWITCH},
    {-134, -98, 44, 200, BOX},
    {63, 42, 44, 38, OUTPUT_LAMPS},
    {-58, -96, 189, 55, WIRES},
    {75, -46, 56, 117, WIRES},
    {-79, -1, 152, 93, WIRES},
    {-37, 92, 96, 20, LABEL},
};
bool _isSocket(s32 place) {
    return place >= SOCKET_1 && place <= SOCKET_4;
}

// --- Its batteries. A socket's flag holds their number here, from 1.

struct Battery {
    s32 item;
    s32 thing;  // of the room, shown while she takes it
    s32 taking; // the text that offers it
};
// A battery's number is its row here plus one, so the second is 2, and 0 is left for none. The
// numbers are kept in game flags, so another order would turn one battery into the other in a
// socket already filled.
constexpr Battery _gBatteries[] = {{INVENTORY_COLLECTION_ID_JUMPER_PLUG, 4, 2},
                                   {INVENTORY_COLLECTION_ID_JUMPER_PLUG_KEY_12C, 5, 5}};

s32 _numberOf(s32 item) {
    const Battery* const found = std::ranges::find(_gBatteries, item, &Battery::item);
    return found == std::end(_gBatteries) ? 0 : static_cast<s32>(found - _gBatteries) + 1;
}

s32 _batteryIn(s32 socket) {
    return gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_SOCKET_1 + socket - SOCKET_1);
}
void _fill(s32 socket, s32 battery) {
    gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_SOCKET_1 + socket - SOCKET_1, battery);
}
bool _isOn() {
    return gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON) != 0;
}

struct Panel : PanelWork {
    s32 offered;  // number of the battery that the menu has chosen
    // _examineSocket puts the battery's thing here, the number of the object in the room, not its
    // number in _gBatteries.
    s32 taken;    // and of the one that is shown for the taking
    s32 progress; // of the current, in pixels
    s32 pulse;
    bool pulseFalls;
};
Panel& _of(Task* panel) {
    return *static_cast<Panel*>(panel->work);
}

// Counted on from the panel kit's own states, in the order of _gStates; a new state needs its row
// there at the same place.
enum State : s32 { TAKES_BATTERY = PANEL_OWN_STATES, ASKS_FOR_SWITCH, CURRENT_RUNS };

// Texts of caption slot 6. The gap at 2, and 5 after the end, belong to Battery::taking, the
// offers of the two batteries.
enum SocketText : s32 {
    TEXT_EMPTY,
    TEXT_NOT_IN_WHILE_ON,
    TEXT_NOT_OUT_WHILE_ON = 3,
    TEXT_NOT_IN_TWICE,
};
void _saySocket(s32 text) {
    constexpr s32 CAPTION_SOCKET = 6;
    capStartSequenceSlot(CAPTION_SOCKET, CAP_PLAYBACK_IN_PLACE, text);
}

/// She uses a key item at the place that she has chosen. What the menu can't tell, a text does afterwards.
s32 _useBattery(Task* task, s32 item) {
    // Nothing is put in yet: this only notes the battery and answers the menu, and _answer does
    // the rest. The number stays noted even if the socket is full or the switch is on, so that
    // _putIn can say why not.
    Panel& panel = _of(task);
    const s32 place = panel.chosen ? panel.chosen->id : 0;
    panel.offered = _isSocket(place) ? _numberOf(item) : 0;
    if (!panel.offered) {
        return ROOM_KEY_ITEM_USE_REFUSED;
    }
    return _batteryIn(place) || _isOn() ? ROOM_KEY_ITEM_USE_NO_NOTICE : ROOM_KEY_ITEM_USE_SHOW_USED_NOTICE;
}

// A filled socket is looked at before the switch, so with both she gets the text of the filled
// one. The offer is dropped in each case; left standing, it would make _answer put the battery in
// again. The item leaves the inventory only when the socket takes it.
void _putIn(Panel& panel, s32 socket) {
    if (_batteryIn(socket)) {
        _saySocket(TEXT_NOT_IN_TWICE);
    } else if (_isOn()) {
        _saySocket(TEXT_NOT_IN_WHILE_ON);
    } else {
        _play(SOUND_BATTERY);
        _fill(socket, panel.offered);
        inventoryClearCollectedBit(_gBatteries[panel.offered - 1].item);
    }
    panel.offered = 0;
}

void _examineSocket(Task* task, s32 socket) {
    const s32 number = _batteryIn(socket);
    if (!number) {
        _saySocket(TEXT_EMPTY);
    } else if (_isOn()) {
        _saySocket(TEXT_NOT_OUT_WHILE_ON);
    } else {
        // A number beyond the table counts as the last battery: 7 becomes 2, so row 1. It can't be
        // 0 here, so the row is not negative.
        const Battery& battery = _gBatteries[std::min<s32>(number, std::size(_gBatteries)) - 1];
        areaSetCurrentObjectState(battery.thing, AREA_OBJECT_PRESENT);
        _saySocket(battery.taking);
        _of(task).taken = battery.thing;
        task->state = TAKES_BATTERY;
    }
}

// Waits for the captions to end; then the state of the room's object tells the answer.
// AREA_OBJECT_TAKEN empties the socket, anything else sets the object back to 0 and leaves the
// socket's flag alone. The chosen place must still be the socket that was examined.
void _takeBattery(Task* task) {
    if (capIsBusy()) {
        return;
    }
    const Panel& panel = _of(task);
    if (areaGetCurrentObjectState(panel.taken) == AREA_OBJECT_TAKEN) {
        _fill(panel.chosen->id, 0);
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_PLUG_TAKEN, 1);
        _play(SOUND_BATTERY);
    } else {
        areaSetCurrentObjectState(panel.taken, 0); // it stays in its socket
    }
    task->state = PANEL_IS_WORKED;
}

// --- Its current

Circuit _circuit() {
    // One bit for each filled socket, whichever battery it holds: sockets 1 and 4 give 1 + 8 = 9.
    // Stage 2 takes the second wiring, any other stage the first.
    u32 batteries = 0;
    for (s32 socket = 0; socket != SOCKETS; socket++) {
        batteries |= _batteryIn(SOCKET_1 + socket) ? 1u << socket : 0;
    }
    return circuitOf(circuit::gWirings[gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE) == 2], batteries);
}

void _askForSwitch(Task* task) {
    enum Answer : s32 { ANSWER_ON = 11, ANSWER_OFF = 21 };
    if (capIsBusy()) {
        return;
    }
    // Set before the answer is read, so an answer other than these two leaves the switch as it is
    // and the panel workable.
    task->state = PANEL_IS_WORKED;
    if (capGetVariantKey() == ANSWER_OFF) {
        _play(SOUND_SWITCH);
        // From the next _draw on the circuit is empty, which also takes the power from the doors.
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON, 0);
    } else if (capGetVariantKey() == ANSWER_ON) {
        // Set by _takeBattery once she has had a battery out of a socket. Both kinds are then
        // identified, whichever are plugged in.
        if (gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_PLUG_TAKEN)) {
            for (const Battery& battery : _gBatteries) {
                itemSetIdentified(battery.item, 1);
            }
        }
        _play(SOUND_SWITCH);
        _play(SOUND_CURRENT);
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON, 1);
        // A count left from the last run would let the current arrive too early.
        _of(task).progress = 0;
        task->state = CURRENT_RUNS;
    }
}

// The feed and the wires from the sockets run at the same time, so the longer one decides: 120 and
// 90 pixels at 4 a frame take 30 frames.
bool _hasArrived(const Panel& panel, const Circuit& circuit) {
    return panel.progress >= std::max(circuit.length(), circuit.feed.length);
}

void _runCurrent(Task* task) {
    constexpr s32 PIXELS = 4, CAPTION_DOOR = 12, QUICK = 0;
    Panel& panel = _of(task);
    const Circuit circuit = _circuit();
    panel.progress += PIXELS;
    if (!_hasArrived(panel, circuit)) {
        return;
    }
    sndEvtRequestScriptStop(SOUND_CURRENT, QUICK);
    if (circuit.isFed[circuit::OUTPUT_DOOR]) {
        _play(SOUND_DOOR);
        capRunCommand(CAPTION_DOOR, CAP_PLAYBACK_IN_PLACE);
    }
    task->state = PANEL_IS_WORKED;
}

// --- What can be done at its places

void _begin(Task* task) {
    constexpr s32 FIRST_WIRING = 1, FIRST_BATTERY = 1;
    // Stage 0 is a panel not yet opened. Moving it to 1 makes this happen once, so the battery in
    // socket 4 doesn't come back after she has taken it.
    if (!gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE)) {
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE, FIRST_WIRING);
        _fill(SOCKET_4, FIRST_BATTERY);
    }
    _of(task).pulse = 16;
}

void _answer(Task* task, const ActionPromptHotspot& place, bool isConfirmed) {
    // Read at id - SWITCH, so the order follows Place: 5 for the switch, 4 for the box, 7 for the
    // wires, 9 for the label, 8 for the lamps.
    constexpr s32 CAPTIONS[] = {5, 4, 7, 9, 8}; // from the switch on
    Panel& panel = _of(task);
    if (panel.offered) { // whatever else she chose then
        _putIn(panel, place.id);
    } else if (!isConfirmed) {
        return;
    } else if (_isSocket(place.id)) {
        _examineSocket(task, place.id);
    } else {
        capRunCommand(CAPTIONS[place.id - SWITCH], CAP_PLAYBACK_IN_PLACE);
        // Only a caption that has really started can bring an answer; otherwise _askForSwitch
        // would at once read a key left from before.
        if (place.id == SWITCH && capIsBusy()) {
            task->state = ASKS_FOR_SWITCH;
        }
    }
}

// --- Its picture

constexpr s32 ON_PICTURE = 1022, ON_WIRES = 1021;

struct Color {
    s32 red, green, blue;
};
struct Colors {
    Color flowing, idle, other; // the last one for the wiring that isn't in use
};
// At the highest pulse, 32, flowing is {16, 165, 98}, and at 16 it is {8, 82, 49}. From a pulse of
// 50 on its green would pass 255 and be cut to a byte in _drawTile.
Colors _colorsOf(s32 pulse) {
    return {.flowing = {pulse / 2, 165 * pulse / 32, 98 * pulse / 32},
            .idle = {5 * pulse, pulse / 2, pulse},
            .other = {60 * pulse / 32, 60 * pulse / 32, pulse / 2}};
}

// Climbs to 32, turns, falls to 16 and turns again, 32 frames for the round. pulseFalls is set at
// the top and held until the bottom.
void _stepPulse(Panel& panel) {
    constexpr s32 LOWEST = 16, HIGHEST = 32;
    panel.pulse += panel.pulseFalls ? -1 : 1;
    panel.pulseFalls = panel.pulse == HIGHEST || (panel.pulseFalls && panel.pulse != LOWEST);
}

/// What is drawn first lies in front.
void _drawTile(s32 x, s32 y, s32 width, s32 height, const Color& color) {
    TILE* const tile = allocPrim<TILE>();
    SetTile(tile);
    tile->r0 = static_cast<u8>(color.red);
    tile->g0 = static_cast<u8>(color.green);
    tile->b0 = static_cast<u8>(color.blue);
    tile->x0 = static_cast<s16>(x);
    tile->y0 = static_cast<s16>(y);
    tile->w = static_cast<s16>(width);
    tile->h = static_cast<s16>(height);
    // addPrim links at the head of its entry, so a tile added later is drawn earlier and lies
    // beneath. _draw relies on this for its order.
    addPrim(otEntry(ON_PICTURE), tile);
}

constexpr s32 THICKNESS = 2;

/// As far as `length` pixels from its beginning.
void _drawWire(Wire wire, s32 length, const Color& color) {
    for (size_t i = 1; i < wire.size() && length > 0; i++) {
        const Point &from = wire[i - 1], &to = wire[i];
        // The larger difference is the exact length of a level or upright line. From (10, 20) to
        // (50, 20) with 15 pixels left, drawn is 15, x is 25, and the tile is 17 wide and 2 high.
        // Neighbouring points must differ, or whole would be 0 and the division fail.
        const s32 whole = std::max(std::abs(to.x - from.x), std::abs(to.y - from.y));
        const s32 drawn = std::min(whole, length);
        const s32 x = from.x + (to.x - from.x) * drawn / whole, y = from.y + (to.y - from.y) * drawn / whole;
        _drawTile(std::min<s32>(from.x, x), std::min<s32>(from.y, y), std::abs(x - from.x) + THICKNESS,
                  std::abs(y - from.y) + THICKNESS, color);
        length -= whole;
    }
}

void _drawWiring(const Wiring& wiring, const Color& color) {
    constexpr s32 DOT = 4, END = 10;
    for (s32 i = 0; i != SOCKETS; i++) {
        const auto& [wire, output] = wiring.sockets[i];
        _drawWire(wire, circuit::lengthOf(wire), color);
        const Point &last = wire.back(), &before = wire[wire.size() - 2];
        if (output == circuit::OUTPUT_NONE) {
            // A wire that leads to no output gets a bar of 10 across its end. On a level wire it
            // starts 4 above, which centres it on the wire's 2 pixels.
            const bool isLevel = last.y == before.y;
            _drawTile(last.x - (isLevel ? 0 : END / 2 - 1), last.y - (isLevel ? END / 2 - 1 : 0),
                      isLevel ? THICKNESS : END, isLevel ? END : THICKNESS, color);
        }
        for (s32 other = 0; other != i; other++) {
            if (const Point* const meeting = circuit::meetingOf(wire, wiring.sockets[other].wire)) {
                _drawTile(meeting->x - 1, meeting->y - 1, DOT, DOT, color);
            }
        }
    }
    _drawWire(wiring.feed.wire, circuit::lengthOf(wiring.feed.wire), color);
}

/// Both currents from the sockets arrive together.
void _drawCurrent(const Circuit& circuit, s32 progress, const Color& color) {
    for (const Leg& leg : circuit.sockets) {
        // Each leg covers the share progress / length() of its own length: with a length() of 120,
        // after 40 a leg of 60 has 20 lit. The 1 keeps an empty circuit from dividing by zero.
        _drawWire(leg.wire, leg.length * std::min(progress, circuit.length()) / std::max(circuit.length(), 1),
                  color);
    }
    _drawWire(circuit.feed.wire, std::min(progress, circuit.feed.length), color);
}

/// A lit bar with light around it.
void _drawLamp(s32 top, const Color& color) {
    constexpr s32 LEFT = 67, RIGHT = 104, HEIGHT = 11, GLOW = 12;
    const s32 bottom = top + HEIGHT;
    const Color glow = {color.red / 2, color.green / 2, color.blue / 2};
    // First the bar itself, then four slopes above, below, left and right of it, from half the
    // colour at the bar to black 12 pixels out. Corners go in the order of POLY_G4: upper left,
    // upper right, lower left, lower right.
    const struct {
        s32 x[4], y[4];
        bool isLit[4];
    } quads[] = {
        {{LEFT, RIGHT, LEFT, RIGHT}, {top, top, bottom, bottom}, {true, true, true, true}},
        {{LEFT - GLOW, RIGHT + GLOW, LEFT, RIGHT},
         {top - GLOW, top - GLOW, top, top},
         {false, false, true, true}},
        {{LEFT, RIGHT, LEFT - GLOW, RIGHT + GLOW},
         {bottom, bottom, bottom + GLOW, bottom + GLOW},
         {true, true, false, false}},
        {{LEFT - GLOW, LEFT, LEFT - GLOW, LEFT},
         {top - GLOW, top, bottom + GLOW, bottom},
         {false, true, false, true}},
        {{RIGHT, RIGHT + GLOW, RIGHT, RIGHT + GLOW},
         {top, top - GLOW, bottom, bottom + GLOW},
         {true, false, true, false}},
    };
    for (const auto& [x, y, isLit] : quads) {
        // Works because x is a reference into quads; with a copy the addresses would not agree.
        const bool isBar = &x == &quads[0].x;
        const auto colorAt = [&](s32 corner) { return !isLit[corner] ? Color{} : isBar ? color : glow; };
        POLY_G4* const quad = allocPrim<POLY_G4>();
        SetPolyG4(quad);
        SetSemiTrans(quad, 1);
        const auto set = [&](s32 corner, s16& toX, s16& toY, u8& red, u8& green, u8& blue) {
            const Color light = colorAt(corner);
            toX = static_cast<s16>(x[corner]);
            toY = static_cast<s16>(y[corner]);
            red = static_cast<u8>(light.red);
            green = static_cast<u8>(light.green);
            blue = static_cast<u8>(light.blue);
        };
        set(0, quad->x0, quad->y0, quad->r0, quad->g0, quad->b0);
        set(1, quad->x1, quad->y1, quad->r1, quad->g1, quad->b1);
        set(2, quad->x2, quad->y2, quad->r2, quad->g2, quad->b2);
        set(3, quad->x3, quad->y3, quad->r3, quad->g3, quad->b3);
        addPrim(otEntry(ON_WIRES), quad);
    }
}

/// The lamps, and what the mine's doors hear of it.
void _setOutputs(const Circuit& circuit, const Color& color) {
    // Called from _draw, so these flags are written anew with each picture and stay 0 until the
    // current has arrived. A fed passage gets 2 in stage 1 and 3 in stage 2.
    const bool hasDoor = circuit.isFed[circuit::OUTPUT_DOOR],
               hasPassage = circuit.isFed[circuit::OUTPUT_PASSAGE];
    gameFlagSetNibble(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED, hasDoor);
    gameFlagSetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_STATE,
                      hasPassage ? gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE) + 1 : 0);
    if (hasDoor) {
        _drawLamp(46, color);
    }
    if (hasPassage) {
        _drawLamp(66, color);
    }
    // Added after the lamps and so drawn before them: the blending mode must be set when their
    // half-transparent quads come.
    DR_TPAGE* const mode = allocPrim<DR_TPAGE>();
    SetDrawTPage(mode, 0, 1, GetTPage(0, 1, 0, 0)); // light adds to the picture
    addPrim(otEntry(ON_WIRES), mode);
}

/// Pictures that the panel's file brings.
constexpr u16 PAGE = 0x16, CLUT = 0x3DC0;
constexpr ScreenCell BATTERY = {0, 0, SOCKET_SIZE, SOCKET_SIZE, CLUT, PAGE},
                     LEVER_ON = {16, 0, 43, 88, CLUT + 1, PAGE};

void _drawParts() {
    for (s32 socket = SOCKET_1; socket <= SOCKET_4; socket++) {
        if (_batteryIn(socket)) {
            const ActionPromptHotspot& place = _gPlaces[socket - SOCKET_1];
            screenCellDraw(place.x, place.y, BATTERY, ON_PICTURE);
        }
    }
    if (_isOn()) {
        const ActionPromptHotspot& place = _gPlaces[SWITCH - SOCKET_1];
        screenCellDraw(place.x, place.y, LEVER_ON, ON_PICTURE);
    }
}

void _draw(Task* task) {
    Panel& panel = _of(task);
    const Colors colors = _colorsOf(panel.pulse);
    const Circuit circuit = _isOn() ? _circuit() : Circuit{};
    const bool isRunning = task->state == CURRENT_RUNS;
    const bool isWhole = !isRunning || _hasArrived(panel, circuit);
    // The order of these calls is the depth: batteries and lever in front, then the current, the
    // wiring in use, and the other wiring at the back.
    _drawParts();
    _setOutputs(isWhole ? circuit : Circuit{}, colors.flowing);
    // When nothing is running, the sum of both lengths is enough to fill the sockets' wires and
    // the feed to their ends.
    _drawCurrent(circuit, isRunning ? panel.progress : circuit.length() + circuit.feed.length,
                 colors.flowing);
    const bool isSecond = gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE) == 2;
    _drawWiring(circuit::gWirings[isSecond], colors.idle);
    _drawWiring(circuit::gWirings[!isSecond], colors.other);
    _stepPulse(panel);
}

constexpr TaskMessageEntry _gMessages[] = {
    {ROOM_MESSAGE_USE_KEY_ITEM, onMessage<_useBattery>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr TaskFunc _gStates[] = {_takeBattery, _askForSwitch, _runCurrent};
constexpr RoomPanel _gPanel = {.view = VIEW_PANEL,
                               .viewAfter = VIEW_ROOM,
                               .places = _gPlaces,
                               .messages = _gMessages,
                               .begin = _begin,
                               .answer = _answer,
                               .states = _gStates,
                               .draw = _draw};

} // namespace

TaskDesc gActor548100PanelTaskDesc[] = {
    taskRow(TASK_PRIORITY_CONTROLLER, panelTask<Panel, _gPanel>),
    TASK_ROW_END,
};
