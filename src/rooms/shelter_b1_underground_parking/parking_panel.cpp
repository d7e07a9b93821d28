// The panel of the underground parking: four keys make a pattern, the chart shows its bay, and "enter" has
// the lift bring what stands there.
#include "rooms/shelter_b1_underground_parking/underground_parking.h"

#include "gameplay/areas/room_records.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/lights/glows.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/kit/room_state.h"

#include <algorithm>

namespace {

constexpr u8 VIEW_PANEL = 21, VIEW_AFTERWARDS = 2;

constexpr s32 PATTERNS = 16;
constexpr u8 NOTHING_ENTERED = 255;
u8 _gPendingPattern;
u8 _gCommittedPattern = NOTHING_ENTERED;

/// The room's state that each pattern brings about.
constexpr u8 STATE_NOTHING_CAME = 3;
u8 _gShelterB1UndergroundParkingPanelRoomsByPattern[PATTERNS];
ROOM_TABLE("shelter_b1_underground_parking", _gShelterB1UndergroundParkingPanelRoomsByPattern);

u8 _stateAfter(s32 pattern) {
    const u8 state = _gShelterB1UndergroundParkingPanelRoomsByPattern[pattern] & 15;
    return state ? state : STATE_NOTHING_CAME;
}

// --- Its places: a key is the bit that it turns

constexpr u8 PUSH = 1;
constexpr s16 KEY_SIZE = 16, ENTER = 16;
constexpr ActionPromptHotspot _gPlaces[] = {
    {-78, 77, KEY_SIZE, KEY_SIZE, 8, PUSH}, {-48, 77, KEY_SIZE, KEY_SIZE, 4, PUSH},
    {-21, 77, KEY_SIZE, KEY_SIZE, 2, PUSH}, {3, 77, KEY_SIZE, KEY_SIZE, 1, PUSH},
    {34, 77, 40, KEY_SIZE, ENTER, PUSH},
};

enum PanelSound : s32 {
    SOUND_KEY = 0x54140004,
    SOUND_LIFT_GOES,
    SOUND_LIFT_WAKES, // when it goes for the first time
};

// --- Its lamps

void _drawLamp(s16 x, s16 y, s32 radius, u16 color) {
    constexpr s32 RINGS = 3, FLICKER = 12, CORNERS = 16, BEFORE_PICTURE = 64;
    const s32 more = gDisplayState.animFrame & 1 ? FLICKER : 0;
    const auto channel = [=](s32 shift) { return static_cast<u8>((color >> shift & 15) * 16 | more); };
    u8 rgb[] = {channel(8), channel(4), channel(0)};
    for (s32 ring = 0; ring != RINGS; ring++) {
        glowAddDisc({x, y, BEFORE_PICTURE}, radius, rgb, CORNERS);
        radius *= 2;
        for (u8& level : rgb) {
            level /= 2;
        }
    }
}

/// The chart's cells, by the pattern's lower and its upper two bits.
constexpr s16 _gColumns[] = {-66, -26, 14, 62}, _gRows[] = {-62, -27, 9, 41};
void _drawCell(s32 pattern, s32 radius, u16 color) {
    _drawLamp(_gColumns[pattern & 3], _gRows[pattern >> 2], radius, color);
}

/// Over each key that is on, dimly in each bay that isn't empty, and in the one that is chosen.
void _drawPanelIndicators(Task*) {
    constexpr s32 SMALL = 7, LARGE = 10;
    constexpr u16 GREEN = 0x0F0, DIM = 0x111;
    constexpr s16 ABOVE_KEYS = 84;
    constexpr struct {
        u8 bit;
        s16 x;
        u16 color;
    } KEYS[] = {{8, -70, 0xF00}, {4, -40, GREEN}, {2, -14, 0x00F}, {1, 12, 0xFF0}};
    if (gGameSession->location.view != VIEW_PANEL) {
        return;
    }
    const u8 chosen = _gPendingPattern;
    for (const auto& [bit, x, color] : KEYS) {
        if (chosen & bit) {
            _drawLamp(x, ABOVE_KEYS, SMALL, color);
        }
    }
    for (s32 pattern = 0; pattern != PATTERNS; pattern++) {
        if (_stateAfter(pattern) != STATE_NOTHING_CAME) {
            _drawCell(pattern, LARGE, DIM);
        }
    }
    _drawCell(chosen, SMALL, GREEN);
}

// --- What it does

struct ParkingPanel : PanelWork {
    s16 darkness;
};
enum State : s32 { GROWS_DARK = PANEL_OWN_STATES };

void _begin(Task*) {
    constexpr s32 CAPTION_WITHOUT_NOTE = 2, CAPTION_NOTE = 3;
    capRunCommand(gameFlagGetNibble(GAME_FLAG_UNDERGROUND_PARKING_PATTERN_KNOWN) ? CAPTION_NOTE
                                                                                 : CAPTION_WITHOUT_NOTE,
                  CAP_PLAYBACK_IN_PLACE);
}

/// Nothing moves when the pattern is entered once more.
void _enter(Task* panel) {
    const u8 chosen = _gPendingPattern;
    if (_gCommittedPattern == chosen) {
        return;
    }
    const bool isFirst = gGameSession->location.roomState == 1;
    sndEvtRequestScriptStart(isFirst ? SOUND_LIFT_WAKES : SOUND_LIFT_GOES);
    _gCommittedPattern = chosen;
    roomSetState(_stateAfter(chosen));
    panel->state = GROWS_DARK;
}

void _answer(Task* panel, const ActionPromptHotspot& place, bool isConfirmed) {
    if (!isConfirmed) {
        return;
    }
    sndEvtRequestScriptStart(SOUND_KEY);
    if (place.id == ENTER) {
        _enter(panel);
    } else {
        _gPendingPattern ^= static_cast<u8>(place.id);
    }
}

/// It stays dark until the room is there again.
void _growDark(Task* task) {
    constexpr s32 STEP = 6, BLACK = 255;
    panelHidePointer();
    s16& darkness = static_cast<ParkingPanel*>(task->work)->darkness;
    darkness = static_cast<s16>(std::min(darkness + STEP, BLACK));
    const u32 level = static_cast<u32>(darkness);
    fadeDrawDark(level);
    if (darkness == BLACK) {
        wantedView() = VIEW_AFTERWARDS;
        if (gGameSession->location.view == VIEW_AFTERWARDS) {
            task->state = PANEL_CLOSES;
        }
    }
}

constexpr TaskFunc _gStates[] = {_growDark};
constexpr RoomPanel _gPanel = {.view = VIEW_PANEL,
                               .viewAfter = VIEW_AFTERWARDS,
                               .places = _gPlaces,
                               .begin = _begin,
                               .answer = _answer,
                               .states = _gStates,
                               .draw = _drawPanelIndicators};
TaskDesc _gPanelTaskDesc = taskRow(TASK_PRIORITY_PROP, panelTask<ParkingPanel, _gPanel>);

} // namespace

void underground_parking::resetPanel() {
    _gPendingPattern = 0;
    _gCommittedPattern = NOTHING_ENTERED;
}

void underground_parking::openPanel() {
    panelOpen(_gPanelTaskDesc);
}
