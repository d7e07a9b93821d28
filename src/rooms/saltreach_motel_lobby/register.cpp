// The lobby's cash register: she looks at it, switches it on and types the year in which the motel opened.
// Then its drawer springs open.
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/kit/panels/screen_cell.h"
#include "rooms/kit/room_captions.h"
#include "rooms/saltreach_motel_lobby/motel_lobby.h"
#include "rooms/saltreach_motel_lobby/register_display.h"
#include "stages/saltreach/saltreach_areas.h"

using namespace motel_lobby;

namespace {

// Kept as text because the display compares it digit by digit from the right and also checks the
// length.
constexpr std::string_view CODE = "1958"; // as the photograph beside it says

constexpr u8 VIEW_KEYS = 6, VIEW_OPEN = 7, VIEW_AFTERWARDS = 4;
// The lobby's night.cpp has its own CAPTION_DRAWER with the same number, for looking into the
// drawer later. Both have to name the same caption.
constexpr s32 CAPTION_DRAWER = 8, CAPTION_EXAMINED = 9;
constexpr s32 SOUND_KEY = 0x53110007, SOUND_OPENS = 0x53110008, SOUND_REFUSES = 0x53110009;

// Gives the place of a key from its column and row, 28 apart both ways. Key 6 in column 2, row 1
// starts at x = -48 + 56 = 8 and y = -62 + 28 = -34.
constexpr ActionPromptHotspot _key(s16 column, s16 row, s16 id) {
    constexpr s16 LEFT = -48, TOP = -62, STEP = 28;
    return {static_cast<s16>(LEFT + column * STEP), static_cast<s16>(TOP + row * STEP), 20, 22, id};
}
// The ids of the digit keys are the digits themselves, since _type passes them on to the display
// unchanged. The last two keys are wider and lie outside the grid.
constexpr ActionPromptHotspot _gKeys[] = {
    _key(0, 0, 7),
    _key(1, 0, 8),
    _key(2, 0, 9),
    _key(0, 1, 4),
    _key(1, 1, 5),
    _key(2, 1, 6),
    _key(0, 2, 1),
    _key(1, 2, 2),
    _key(2, 2, 3),
    _key(0, 3, 0),
    _key(1, 3, KEY_DOUBLE_ZERO),
    _key(2, 3, KEY_CLEAR),
    {-20, 50, 50, 22, KEY_CLEAR_WIDE},
    {42, 50, 50, 22, KEY_ENTER},
};

/// What has changed in town once the master key is out.
constexpr auto _gTownChanges =
    areaChanges(STAGE_SALTREACH_NIGHT, {{area::SaltreachGasStation, 2},
                                        {area::SaltreachGeneralStore, 2, MARKS_MAP},
                                        {area::SaltreachBackStreet, 4, MARKS_MAP},
                                        {area::SaltreachDilapidatedHouse, 4, MARKS_MAP},
                                        {area::SaltreachJunkYard, 4, WITH_USUAL_CREATURES | MARKS_MAP},
                                        {area::SaltreachJunkYard, 7, WITH_OTHER_CREATURES | MARKS_MAP},
                                        {area::SaltreachMotelBalcony, 3, MARKS_MAP}});

// The state of one opened panel. It goes in one direction: examined, then switched on, then open.
// Only the display is set back and forth in between.
struct CashRegister : PanelWork {
    RegisterDisplay display;
    bool isExamined, isOn, isOpen;
    bool blinks; // it shows nothing for a moment after each Clear
};
// The cast holds only for a task made by panelTask<CashRegister, _gPanel>, which is the one that
// these functions are given to.
CashRegister& _registerOf(Task* panel) {
    return *static_cast<CashRegister*>(panel->work);
}

// Numbered from the first state that the panel leaves free, and in the order of _gStates, which
// holds the function for each.
enum State : s32 { OPENS = PANEL_OWN_STATES, IS_READ };

void _play(s32 sound) {
    sndEvtRequestScriptStart(sound);
}

void _begin(Task* panel) {
    _registerOf(panel).display = {};
}

void _type(CashRegister& work, s32 key) {
    _play(SOUND_KEY);
    work.display.press(key);
    work.blinks = key == KEY_CLEAR || key == KEY_CLEAR_WIDE;
}

// Handles a press on a key. False means that it wasn't taken as typing, which is the case until
// _answer has marked the register as examined; afterwards even a key without effect counts as
// handled.
bool _press(Task* panel, const ActionPromptHotspot& place) {
    CashRegister& work = _registerOf(panel);
    if (!work.isExamined) {
        return false;
    }
    if (!work.isOn) {
        // The wide Clear doesn't switch it on, only the one in the grid. The same press is also
        // typed, so the display goes from blank to a single 0.
        if (place.id == KEY_CLEAR) {
            work.isOn = true;
            _type(work, place.id);
        }
    } else if (place.id != KEY_ENTER) {
        _type(work, place.id);
    } else if (work.display.shows(CODE)) {
        wantedView() = VIEW_OPEN;
        panel->state = OPENS;
    } else {
        // The digits stay as they are after a refusal. She has to press Clear before she can try
        // another code, as further digits would only be added.
        _play(SOUND_REFUSES);
    }
    return true;
}

void _answer(Task* panel, const ActionPromptHotspot&, bool isConfirmed) {
    if (isConfirmed) {
        _registerOf(panel).isExamined = true;
        capStartSequenceSlot(CAPTION_EXAMINED, CAP_PLAYBACK_IN_PLACE, 0);
    }
}

// Runs for a single update, because it moves on to IS_READ itself. The flag and the town changes
// are thus set as soon as the code is accepted, before the caption has been read.
void _open(Task* panel) {
    panelHidePointer();
    _registerOf(panel).isOpen = true;
    areaApplySavedUpdates(_gTownChanges);
    gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_LOBBY_REGISTER_OPENED, 1);
    _play(SOUND_OPENS);
    captionPlay(CAPTION_DRAWER, CAP_PLAYBACK_IN_PLACE);
    panel->state = IS_READ;
}

void _read(Task* panel) {
    // Set again on each update, so the HUD stays hidden and the event goes on until the caption
    // has ended. Then the panel is told to close.
    gGameSession->hideHud = gGameSession->eventState = 1;
    if (!capIsBusy()) {
        panel->state = PANEL_CLOSES;
    }
}

void _draw(Task* panel) {
    constexpr s32 RIGHT = 60, TOP = -96, ENTRY = 10;
    constexpr u8 SIDE = 24;
    constexpr u16 PALETTE = 0x4000, PAGE = 14;
    CashRegister& work = _registerOf(panel);
    // After a Clear one drawing is left out and the mark taken back, so the digits vanish briefly
    // even if the display shows 0 before and after. Once the drawer is open they aren't drawn at
    // all.
    if (work.isOpen || work.blinks) {
        work.blinks = false;
        return;
    }
    for (s32 i = 0; i != RegisterDisplay::CELLS; i++) {
        const u8 digit = work.display.cells[i];
        const bool isBlank = digit == RegisterDisplay::BLANK;
        // The digits lie side by side in the texture, 24 wide: 7 starts at u = 168, and 9 at 216,
        // which still fits a u8. The blank cell is the first one of the row below, at v = 24.
        const u8 u = static_cast<u8>(isBlank ? 0 : SIDE * digit), v = isBlank ? SIDE : 0;
        // Cell 0 is drawn at x = 60 and each further one 24 to the left, so cell 6 ends up at -84.
        screenCellDraw(RIGHT - SIDE * i, TOP, {u, v, SIDE, SIDE, PALETTE, PAGE}, ENTRY);
    }
}

constexpr TaskFunc _gStates[] = {_open, _read};
constexpr RoomPanel _gPanel = {.view = VIEW_KEYS,
                               .viewAfter = VIEW_AFTERWARDS,
                               .places = _gKeys,
                               .begin = _begin,
                               .press = _press,
                               .answer = _answer,
                               .states = _gStates,
                               .draw = _draw};
TaskDesc _gRegisterTaskDesc = taskRow(TASK_PRIORITY_PROP, panelTask<CashRegister, _gPanel>);

} // namespace

void motel_lobby::openRegister() {
    panelOpen(_gRegisterTaskDesc);
}
