// The terminal with the shelter's maps: five pages, on which those rooms blink in which somebody is. Tobrin
// shows them to her, and one of his scenes looks at the first page for a while.
#include "gameplay/areas/area.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/shelter_r47/map_pages.h"
#include "rooms/shelter_r47/terminals.h"
#include "shared/scene/fade.h"
#include "stages/shelter/shelter_rooms.h"

using namespace terminal_room;

namespace {

// Runs the map terminal as a panel task in three forms: worked by her alone, shown to her on a
// tour, or shown for a while in a scene. All three share one table of states and one drawing
// function, and differ in how they begin, in their first state and in which places can be picked.
// Turning a page folds the picture up, asks for the next view, and unfolds once that view is
// there. The states set the targets and the drawing moves the sizes, so each waits on what the
// other has done.
enum Caption : s32 {
    CAPTION_TOUR_BEGINS = 18,
    CAPTION_TOUR_ENDS,
    CAPTION_FIRST_PANEL = 29, // then one for each page
    CAPTION_TOUR_OTHER_WAY = 36,
    CAPTION_TOUR_STAYS,
    CAPTION_FIRST_TITLE = 47, // one for each page, too
    CAPTION_FIRST_NEXT = 52,
    CAPTION_FIRST_PREVIOUS,
};

enum MapSound : s32 { SOUND_SCREEN = 0x542F0003, SOUND_PAGE, SOUND_NO_DATA };
void _play(MapSound sound) {
    sndEvtRequestScriptStart(sound);
}
// Stopping is asked for on every way out of a page, without checking whether that page had the
// pulse at all.
void _endPulse() {
    sndEvtRequestScriptStop(SOUND_NO_DATA, 1);
}

struct Maps : PanelWork {
    s16 width, height, panelWidth, panelHeight, titleX;
    s16 openFor;  // frames, since the map is whole
    s16 shownFor; // in a scene
    s8 page, turnsBy;
    bool isMapOut, isPanelOut, hasPointer;
};
// The cast is unchecked. It holds because the three task rows below are made with panelTask<Maps,
// ...>; a panel with other work must not use these functions.
Maps& _of(Task* panel) {
    return *static_cast<Maps*>(panel->work);
}

// Outlives the panel's work, so every way of opening the maps has to set it first. The prompts,
// the answers and the end of the tour all read it.
bool _gIsTour;
// Whether each button has been explained. The first press outside the tour speaks a caption and
// sets the flag, and later presses turn the page.
bool _gHasUsedNext, _gHasUsedPrevious;

// --- Its places

enum Place : s16 { PANEL = 1, PREVIOUS, NEXT, TITLE };
enum Prompt : u8 { EXAMINE, PUSH };
// The tour offers this many entries from the front of _gPlaces, so PREVIOUS and NEXT must stay
// first. _arrangePlaces also reaches them as 0 and 1.
constexpr s16 BUTTONS = 2;
ActionPromptHotspot _gPlaces[] = {{-150, 63, 56, 14, PREVIOUS},
                                  {-144, 80, 56, 14, NEXT},
                                  {-156, -103, 78, 10, TITLE},
                                  {-155, -90, 68, 84, PANEL}};

// A button asks to be examined as long as pressing it would just explain it, and to be pushed
// afterwards. On the tour there is no explanation, so both start as PUSH. Call it again whenever
// one of the flags changes.
void _arrangePlaces() {
    _gPlaces[0].promptKind = _gIsTour || _gHasUsedPrevious ? PUSH : EXAMINE;
    _gPlaces[1].promptKind = _gIsTour || _gHasUsedNext ? PUSH : EXAMINE;
}

// --- What is seen

constexpr s16 PANEL_WIDTH = 80, PANEL_HEIGHT = 96, TITLE_IN = -156, TITLE_OUT = -260;
/// The last steps towards its size are too small to be made.
constexpr s16 WHOLE_WIDTH = MAP_WIDTH - 3;
// The low six bits of PALETTES are clear, so a small palette number can be put in with an or:
// 0x3FC0 | 7 gives 0x3FC7.
constexpr u16 PALETTES = 0x3FC0, ADDED = 1 << 5;
constexpr u16 MAP_PAGE = 13 | ADDED, PANEL_PAGE = 14 | ADDED, SIGNS_PAGE = 15 | ADDED,
              NO_DATA_PAGE = 0x16 | ADDED;
constexpr s32 MAP_ENTRY = 12, SCREEN_ENTRY = 11, MARKS_ENTRY = 10;

// _turn only asks for a view. Until the session's view has followed, this is false and _drawMaps
// neither draws nor lets anything grow.
bool _isThere(const Maps& maps) {
    return gGameSession->location.view == VIEW_FIRST_MAP + maps.page;
}
// Width alone decides, from 232 - 3 = 229 upwards. _drawMaps then sets both sides to full size, so
// the height may lag a little without harm.
bool _isWhole(const Maps& maps) {
    return maps.width >= WHOLE_WIDTH;
}

/// As the map in her menu has it.
bool _isMarked(const MapMark& mark) {
    const GameLocationKey key = {.view = 2, .roomState = 1, .area = mark.area, .stage = mark.stage};
    // The checks run from left to right, so a room without a record or without saved state is left
    // unmarked before its flags are read.
    const AreaRecord* const record = stageAreaRecord(mark.stage, mark.area);
    return record && record->savedState && record->savedState->spawnFlags & AREA_SPAWN_MAP_MARK &&
           !areaIsSavedPoseRestoreEnabled(&key);
}

/// Nobody has measured the island before its power plants are quiet.
bool _hasData(const Maps& maps) {
    // The other pages have data from the start. For this one the flag must be exactly 1; any other
    // value keeps the no-data picture.
    return maps.page != PAGE_VERDANCE || gameFlagGetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED) == 1;
}

/// One lights up after the other.
void _drawMarks(const Maps& maps, s32 light) {
    constexpr s16 HALF = 4, MARK_TEXELS = 8;
    constexpr s32 LATER = 48;
    constexpr MapMark DEVICE = {0, 0, 124, -71};
    const auto draw = [&light](const MapMark& at, u8 u, u16 palette) {
        // The light is captured by reference and grows with each mark drawn, not with each mark in
        // the table. At openFor 16 the base is 64, so the first mark gets 112, the second 160 and
        // the third 208; the 255 mask wraps what goes beyond.
        light += LATER;
        stretchedCellDraw({at.x - HALF, at.y - HALF, at.x + HALF, at.y + HALF},
                          {.u = u,
                           .v = 32,
                           .width = MARK_TEXELS,
                           .height = MARK_TEXELS,
                           .clut = static_cast<u16>(PALETTES | palette),
                           .page = SIGNS_PAGE},
                          MARKS_ENTRY, light & 255);
    };
    // hasPointer is set once the map can be worked and stays unset in a scene, so it tells the two
    // apart. The device's mark is therefore left out of scenes.
    const bool isInScene = !maps.hasPointer;
    if (maps.page == PAGE_B1 && !isInScene &&
        inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_MICRO_DEVICE_IDENTIFIED)) {
        draw(DEVICE, 88, 7);
    }
    for (const MapMark& mark : MAP_MARKS[maps.page]) {
        if (_isMarked(mark)) {
            draw(mark, 80, 6);
        }
    }
}

void _drawContents(Maps& maps) {
    constexpr s32 PULSE = 64;
    // One pulse takes 64 frames: openFor runs from 0 to 63 and the light from 0 to 252 in steps of
    // 4, then both start over.
    const s32 light = maps.openFor * 4 & 255;
    if (_hasData(maps)) {
        _drawMarks(maps, light);
    } else {
        if (maps.openFor % PULSE == 0) {
            _play(SOUND_NO_DATA);
        }
        stretchedCellDraw({MAP_LEFT, MAP_TOP, MAP_LEFT + MAP_WIDTH, MAP_TOP + MAP_HEIGHT},
                          {.width = MAP_WIDTH, .height = MAP_HEIGHT, .clut = 0x4000, .page = NO_DATA_PAGE},
                          SCREEN_ENTRY, light);
    }
    // Wrapping here keeps the counter small and brings it back to 0, where the sound is played
    // again. The counter is also 0 when a page has just become whole, so the sound begins with the
    // picture.
    maps.openFor = static_cast<s16>((maps.openFor + 1) % PULSE);
}

/// Titles and buttons.
void _drawSign(s32 x, s32 y, const ScreenCell& cell) {
    stretchedCellDraw({x, y, x + cell.width, y + cell.height}, cell, SCREEN_ENTRY);
}
void _drawSigns(const Maps& maps) {
    constexpr u8 TITLES[MAP_PAGES] = {10, 20, 30, 40, 0};
    // The names of the pages before and behind it
    constexpr u8 NEIGHBOURS[MAP_PAGES][2] = {{56, 72}, {64, 80}, {72, 88}, {80, 56}, {88, 64}};
    const auto cell = [](u8 u, u8 v, u8 width, u8 height, u16 palette) {
        return ScreenCell{.u = u,
                          .v = v,
                          .width = width,
                          .height = height,
                          .clut = static_cast<u16>(PALETTES | palette),
                          .page = SIGNS_PAGE};
    };
    // The two buttons are drawn at the corners that _gPlaces gives PREVIOUS and NEXT. Move both
    // together, or she will point beside them.
    _drawSign(-150, 63, cell(80, 0, 56, 16, 4));
    _drawSign(-144, 80, cell(80, 16, 56, 16, 5));
    _drawSign(maps.titleX, MAP_TOP, cell(0, TITLES[maps.page], 80, 10, 2));
    // The neighbours' names lie 8 rows apart, beginning at 56 with the first floor, then B1, B2,
    // B3 and Verdance. On B1 the pair is 56 and 72, first floor and B2, which agrees with how
    // _turn wraps. A change in the order of pages must be made in both.
    _drawSign(maps.titleX, 53, cell(0, NEIGHBOURS[maps.page][0], 80, 8, 3));
    _drawSign(maps.titleX, 96, cell(0, NEIGHBOURS[maps.page][1], 80, 8, 3));
}

/// It waits for the page's pictures.
void _drawMaps(Task* panel) {
    Maps& maps = _of(panel);
    if (panel->state == PANEL_OPENS || !_isThere(maps)) {
        return;
    }
    ease(maps.width, maps.isMapOut ? MAP_WIDTH : 0);
    ease(maps.height, maps.isMapOut ? MAP_HEIGHT : 0);
    // This also runs while the map folds up, so the first step down from 232 has to be larger than
    // 3. A smaller one would leave the width at 229 or more and be undone here.
    if (_isWhole(maps)) {
        maps.width = MAP_WIDTH;
        maps.height = MAP_HEIGHT;
        _drawContents(maps);
    } else {
        maps.openFor = 0;
    }
    // The whole picture is squeezed into a rectangle that grows from its upper left corner. The
    // marks sit at fixed pixels and would not fit a squeezed map, which is why they wait until it
    // is whole.
    stretchedCellDraw({MAP_LEFT, MAP_TOP, MAP_LEFT + maps.width, MAP_TOP + maps.height},
                      {.width = MAP_WIDTH, .height = MAP_HEIGHT, .clut = PALETTES, .page = MAP_PAGE},
                      MAP_ENTRY);
    ease(maps.panelWidth, maps.isPanelOut ? PANEL_WIDTH : 0);
    ease(maps.panelHeight, maps.isPanelOut ? PANEL_HEIGHT : 0);
    if (maps.panelWidth >= PANEL_WIDTH - 3 && maps.panelHeight >= PANEL_HEIGHT - 3) {
        maps.panelWidth = PANEL_WIDTH; // else its letters are squeezed
        maps.panelHeight = PANEL_HEIGHT;
    }
    stretchedCellDraw(
        {-156, -91, maps.panelWidth - 156, maps.panelHeight - 91},
        {.width = PANEL_WIDTH, .height = PANEL_HEIGHT, .clut = PALETTES | 1, .page = PANEL_PAGE},
        SCREEN_ENTRY);
    ease(maps.titleX, maps.isMapOut ? TITLE_IN : TITLE_OUT);
    _drawSigns(maps);
}

// --- What it does

enum State : s32 {
    // These follow the panel's own states and must stay in the order of _gStates, one function for
    // each.
    OPENS = PANEL_OWN_STATES,
    TURNS,
    TOUR_BEGINS,
    TOUR_ENDS,
    GROWS_DARK,
    IS_SHOWN,
    SCENE_DARKENS
};

void _begin(Task* panel) {
    Maps& maps = _of(panel);
    maps.titleX = TITLE_OUT;
    maps.isMapOut = maps.isPanelOut = true;
    _arrangePlaces();
    _play(SOUND_SCREEN);
}

/// All of it is there at once, in the dark.
void _beginShown(Task* panel) {
    static constexpr RoomFade FROM_BLACK = {.from = 255, .to = 0, .step = 8};
    Maps& maps = _of(panel);
    // Whatever is not named becomes zero, in the PanelWork part too. So the page is the first one,
    // no pointer is out and both counters start at 0.
    maps = {.width = MAP_WIDTH,
            .height = MAP_HEIGHT,
            .panelWidth = PANEL_WIDTH,
            .panelHeight = PANEL_HEIGHT,
            .titleX = TITLE_IN,
            .isMapOut = true,
            .isPanelOut = true};
    _arrangePlaces();
    roomFadeStart(FROM_BLACK, 0);
}

// Waits for the map to unfold. After a turn the side panel is still folded and is let out once the
// width has passed 180; at the first opening _begin has already let it out.
void _open(Task* panel) {
    constexpr s16 PANEL_FOLLOWS = 180;
    panelHidePointer();
    Maps& maps = _of(panel);
    if (!maps.isPanelOut && maps.width > PANEL_FOLLOWS) {
        maps.isPanelOut = true;
        _play(SOUND_SCREEN);
    }
    if (!_isWhole(maps)) {
        return;
    }
    // The tour can only go forward, so it gets here after three turns, from B1 over B2 and B3. She
    // gets no pointer on this page, and the panel closes itself.
    if (_gIsTour && maps.page == PAGE_VERDANCE) {
        say(CAPTION_TOUR_ENDS);
        panel->state = TOUR_ENDS;
        return;
    }
    // The pointer is brought in once for the panel. After a later turn it goes straight back to
    // being worked.
    panel->state = maps.hasPointer ? PANEL_IS_WORKED : PANEL_SHOWS_POINTER;
    maps.hasPointer = true;
}

void _turn(Task* panel) {
    panelHidePointer();
    Maps& maps = _of(panel);
    if (maps.width > 0) {
        return;
    }
    // Adding MAP_PAGES keeps the remainder from being negative: back from page 0 gives (0 - 1 + 5)
    // % 5 = 4, and on from page 4 gives 10 % 5 = 0.
    maps.page = static_cast<s8>((maps.page + maps.turnsBy + MAP_PAGES) % MAP_PAGES);
    wantedView() = static_cast<u8>(VIEW_FIRST_MAP + maps.page);
    // Just the map is let out here. isPanelOut stays false so that _open can let the panel follow.
    maps.isMapOut = true;
    panel->state = OPENS;
}

void _beginTour(Task* panel) {
    panelHidePointer();
    if (roomFadeIsOver()) {
        say(CAPTION_TOUR_BEGINS);
        _of(panel).hasPointer = true;
        panel->state = PANEL_SHOWS_POINTER;
    }
}

// The closing caption must be over before the picture goes dark. GROWS_DARK then leaves the rest
// to closeInTheDark.
void _endTour(Task* panel) {
    panelHidePointer();
    if (!capIsBusy()) {
        _endPulse();
        darken();
        panel->state = GROWS_DARK;
    }
}

// Only sets the targets and the direction; _turn changes the page when the map has folded up
// completely. Changing it here would put the new page's title and marks on the old picture.
void _startTurning(Task* panel, s8 by) {
    Maps& maps = _of(panel);
    maps.turnsBy = by;
    maps.isMapOut = maps.isPanelOut = false;
    _play(SOUND_PAGE);
    _endPulse();
    panel->state = TURNS;
}

// Backing out of a place does nothing. On the tour PREVIOUS just speaks and NEXT turns at once;
// alone, the first press of each explains it.
void _answer(Task* panel, const ActionPromptHotspot& place, bool isConfirmed) {
    if (!isConfirmed) {
        return;
    }
    const s32 page = _of(panel).page;
    switch (place.id) {
    case PANEL:
        say(CAPTION_FIRST_PANEL + page);
        break;
    case TITLE:
        say(CAPTION_FIRST_TITLE + page);
        break;
    case PREVIOUS:
        if (_gIsTour) {
            say(CAPTION_TOUR_OTHER_WAY);
        } else if (!_gHasUsedPrevious) {
            _gHasUsedPrevious = true;
            say(CAPTION_FIRST_PREVIOUS);
        } else {
            _startTurning(panel, -1);
        }
        break;
    case NEXT:
        if (!_gIsTour && !_gHasUsedNext) {
            _gHasUsedNext = true;
            say(CAPTION_FIRST_NEXT);
        } else {
            _startTurning(panel, 1);
        }
        break;
    }
    // The flags may just have changed, and with them the prompts.
    _arrangePlaces();
}

// The tour holds her until it ends by itself. Otherwise the pulse is stopped before leave is
// given, since it would have nobody to stop it afterwards.
bool _mayLeave(Task*) {
    if (_gIsTour) {
        say(CAPTION_TOUR_STAYS);
        return false;
    }
    _endPulse();
    return true;
}

// --- In a scene

void _show(Task* panel) {
    constexpr s16 FRAMES = 300;
    panelHidePointer();
    // The count stands first so that it goes up in each frame. The equality is enough because the
    // state changes in the same frame.
    if (++_of(panel).shownFor == FRAMES || gGameSession->evtSkipped) {
        darken();
        panel->state = SCENE_DARKENS;
    }
}

/// The scene has its own dark by now, and sees to whoever is in it.
void _endShow(Task* panel) {
    panelHidePointer();
    if (roomFadeIsOver()) {
        roomFadeEnd();
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
        panelHandOver(panel, 0);
    }
}

constexpr TaskFunc _gStates[] = {_open, _turn, _beginTour, _endTour, closeInTheDark, _show, _endShow};

constexpr RoomPanel _gPanel = {.view = VIEW_FIRST_MAP,
                               .places = _gPlaces,
                               .begin = _begin,
                               .firstState = OPENS,
                               .mayLeave = _mayLeave,
                               .answer = _answer,
                               .states = _gStates,
                               .draw = _drawMaps};
// Offers the two buttons alone, without title and panel, and starts in the dark instead of
// unfolding.
constexpr RoomPanel _gTourPanel = {.view = VIEW_FIRST_MAP,
                                   .places = {_gPlaces, BUTTONS},
                                   .begin = _beginShown,
                                   .firstState = TOUR_BEGINS,
                                   .mayLeave = _mayLeave,
                                   .answer = _answer,
                                   .states = _gStates,
                                   .draw = _drawMaps};
// Has no places and no mayLeave: the scene's time or a skip ends it, not she.
constexpr RoomPanel _gScenePanel = {.view = VIEW_FIRST_MAP,
                                    .begin = _beginShown,
                                    .firstState = IS_SHOWN,
                                    .answer = _answer,
                                    .states = _gStates,
                                    .draw = _drawMaps};
TaskDesc _gPanelTaskDesc = taskRow(TASK_PRIORITY_PROP, panelTask<Maps, _gPanel>),
         _gTourTaskDesc = taskRow(TASK_PRIORITY_PROP, panelTask<Maps, _gTourPanel>),
         _gSceneTaskDesc = taskRow(TASK_PRIORITY_PROP, panelTask<Maps, _gScenePanel>);

// Lets a scene open the maps by starting a task. It clears the tour flag, which may be left from
// an earlier use, opens the panel and ends in the same call.
void _showMapTask(Task* task) {
    _gIsTour = false;
    panelOpen(_gSceneTaskDesc);
    taskKill(task);
}

} // namespace

TaskDesc gShelterR47MapTerminalTaskDesc[] = {taskRow(TASK_PRIORITY_CONTROLLER, _showMapTask)};

void terminal_room::openMaps(TerminalUser user) {
    // Must be set before the panel opens, since the begin functions arrange the prompts by it.
    _gIsTour = user == SHE_IS_SHOWN;
    panelOpen(_gIsTour ? _gTourTaskDesc : _gPanelTaskDesc);
}

// The room calls this when it starts, so the buttons explain themselves again on each visit.
void terminal_room::resetMaps() {
    _gHasUsedNext = _gHasUsedPrevious = false;
}
