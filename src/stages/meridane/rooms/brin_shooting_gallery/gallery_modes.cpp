// Whoever has finished the game chooses a mode for the next one, before it begins in the gallery. Each mode
// leaves her another part of her experience and BP.
#include "gameplay/items/equipment.h"
#include "gameplay/menus/menu_mode.h"
#include "gameplay/menus/panel_text.h"
#include "gameplay/scenes/room_quiet.h"
#include "main/flow/stagemode.h"
#include "main/frame/displaymode.h"
#include "main/saves/mcsave.h"
#include "main/tasks/session.h"
#include "main/text/panel_row.h"
#include "main/text/ui_frame.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"

#include <algorithm>

namespace {

// --- The modes

enum GameMode : s32 { MODE_REPLAY, MODE_BOUNTY, MODE_SCAVENGER, MODE_NIGHTMARE, MODES };

// The word is shown as it stands; the level picks the gauge beside it and must stay within the
// gauge table of the data panel.
struct Rating {
    const char* name;
    u8 level; // 1 to 5
};
// The headings and the ratings of each mode are both read by this order, so a new row has to be
// added to all of them at the same place.
enum RatingRow : s32 { RATING_MISSION, RATING_CONDITION, RATING_ENEMIES, RATING_SUPPLIES, RATINGS };
constexpr const char* _gRatingHeadings[RATINGS] = {"MISSION LEVEL", "CONDITION", "ENEMY LEVEL",
                                                   "SUPPLY LEVEL"};

struct ModeTraits {
    const char *name, *description;
    Rating ratings[RATINGS];
    s32 keeps; // one part in so many of her experience and BP; 0 for nothing
};
// Indexed by the saved game mode, so the entries must stay in the order of GameMode.
constexpr ModeTraits _gModes[MODES] = {
    {.name = "Replay Mode",
     .description = "Replay mode\nCollect bonus items each time you\nclear the game in replay mode!",
     .ratings = {{"EASY", 2}, {"GOOD", 5}, {"EASY", 2}, {"RICH", 4}},
     .keeps = 10},
    {.name = "Bounty Mode",
     .description = "Bounty mode\nFind the hidden GOLEM soldiers\nand strive for a BP high score!",
     .ratings = {{"NORMAL", 3}, {"GOOD", 5}, {"STRONG", 4}, {"NORMAL", 3}},
     .keeps = 20},
    {.name = "Scavenger Mode",
     .description = "Scavenger mode\nShops are bare, and pickings are\nslim. Use your wits, not your ammo!",
     .ratings = {{"HARD", 4}, {"EXHAUSTED", 4}, {"NORMAL", 3}, {"VERY POOR", 1}},
     .keeps = 100},
    {.name = "Nightmare Mode",
     .description = "Nightmare mode\nYou start off sick and things get\nworse in this most difficult mode.",
     .ratings = {{"VERY HARD", 5}, {"SICK", 1}, {"VERY STRONG", 5}, {"POOR", 2}},
     .keeps = 0},
};

// The number comes from the save data and is used as an index, so it is forced into the tables: -1
// becomes 0, 7 becomes 3.
s32 _mode() {
    return std::clamp<s32>(gMcSaveData[0].state.gameMode, 0, MODES - 1);
}

// What she had when the choice began
s32 _gUnscaledExp, _gUnscaledBp;

// Whole division, then a ceiling. In Bounty Mode 345678 points leave 17283, and 99999999 would
// leave 4999999 but are cut to 999999. A part of 0 has to be caught first, since it would be a
// division by zero.
s32 _kept(s32 points) {
    constexpr s32 POINTS_MAX = 999999;
    const s32 part = _gModes[_mode()].keeps;
    return part ? std::min(points / part, POINTS_MAX) : 0;
}

// --- What is told of the mode under the cursor

constexpr u32 WARNING_COLOR = 0x0D287F;

// A value below the usual one is drawn in the warning colour. EXP and BP are given a usual value
// of 0, so losing them all is not marked.
void _drawStatusRow(const UiPanel* panel, s32 row, const char* heading, s32 value, s32 usual) {
    const s32 y = 13 + row * ui::LINE_HEIGHT;
    panelDrawHeading(panel, 2, y, heading);
    panelDrawFigure(panel, panelContentWidth(panel) - 2, y, value, PANEL_TEXT_RIGHT,
                    value < usual ? WARNING_COLOR : TEXT_COLOR);
}

void _modeStatusPanelTask(Task* task) {
    constexpr s32 ROWS = 4, USUAL_HP = 100, USUAL_MP = 30;
    UiPanel* const panel = &panelBegin(task)->panel;
    if (panelIsNew(task)) {
        uiSetPanelContentSize(panel, 0, uiGetTextRowsHeight(ROWS));
    }
    uiDrawTitle(panel, "STATUS");
    // Read anew in each call, so the figures change as soon as the cursor moves to another mode.
    const PlayerModeBaseStats& stats = gEquipmentModeBaseStats[_mode()];
    _drawStatusRow(panel, 0, "HP", stats.baseHp.hp, USUAL_HP);
    _drawStatusRow(panel, 1, "MP", stats.baseMp, USUAL_MP);
    _drawStatusRow(panel, 2, "EXP", _kept(_gUnscaledExp), 0);
    _drawStatusRow(panel, 3, "BP", _kept(_gUnscaledBp), 0);
}

void _modeHelpPanelTask(Task* task) {
    constexpr s32 LINES = 3, BOTTOM = 104;
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    if (panelIsNew(task)) {
        uiSetPanelContentSize(panel, 0, uiGetTextRowsHeight(LINES) + 1);
        // The lower edge stays at 104: the top is worked out from the height, which is why the
        // size is set before. The layout is then renewed because the text below is placed by the
        // content's edges.
        panel->bounds.y = static_cast<s16>(BOTTOM - panel->bounds.h);
        uiUpdatePanelContentLayout(panel, nullptr, nullptr, 0);
    }
    textDrawUiLines(object, panel->contentLeft.s + 2, panel->contentTop.s + 15,
                    textBytes(_gModes[_mode()].description), TEXT_COLOR, 1, PANEL_TEXT_LEFT);
}

void _modeDataPanelTask(Task* task) {
    // One sign for each level, indexed directly by the rating. The entry for 0 only fills the
    // place, as ratings begin at 1.
    constexpr const char* GAUGES[] = {"{", "{", "{{", "{{{", "{{{{", "{{{{{"};
    constexpr s32 ROW_HEIGHT = 15, NAME_X = 100, GAUGE_X = 70;
    UiPanel* const panel = &panelBegin(task)->panel;
    uiDrawTitle(panel, "DATA");
    for (s32 row = 0; row != RATINGS; row++) {
        const Rating& rating = _gModes[_mode()].ratings[row];
        const s32 y = 10 + row * ROW_HEIGHT;
        panelDrawHeading(panel, 2, y, _gRatingHeadings[row]);
        panelDrawText(panel, panel->contentLeft.s + NAME_X, panel->contentTop.s + y, textBytes(rating.name),
                      TEXT_COLOR, 0);
        // The gauge's x is taken as it is, while the name's counts from the content's left edge.
        // Moving the panel sideways would shift the names but not the gauges.
        panelDrawText(panel, GAUGE_X, panel->contentTop.s + y, textBytes(GAUGES[rating.level]),
                      ITEM_MENU_HIGHLIGHT_COLOR, 0);
        if (row) {
            // A line above each row but the first. For row 1, y is 25 and the line is drawn at 14,
            // between the rows at 10 and 25.
            panelDrawSeparator(panel, y - ROW_HEIGHT + 4);
        }
    }
}

// Spawned by the selection panel as its children. They are told nothing by it: they read the mode
// from the save data, where the list writes it.
constexpr UiObjectDesc _gModeChildPanelDescs[] = {
    uiPanelRow(UI_STYLE_TITLED, {32, -96, 112, 128}, 28, _modeStatusPanelTask),
    uiPanelRow(3, {-144, 32, 288, 48}, 24, _modeHelpPanelTask),
    uiPanelRow(UI_STYLE_TITLED, {-144, -22, 288, 73}, 20, _modeDataPanelTask),
};

// --- The list

/// The saved mode is always that under the cursor, so that the other panels show it.
void _modeRow(UiList* list, UiPanel* panel, s32 row) {
    textDrawUiLine(uiObjectOf(panel), list->rowTextX.s, list->rowTextY.s, textBytes(_gModes[row].name),
                   list->colorRgb, 1, PANEL_TEXT_LEFT);
    // This writes before anything is confirmed. The row number is stored as the mode, so the list
    // can only ever offer the first modes in order, without gaps.
    if (isSelectedRow(list, panel)) {
        gMcSaveData[0].state.gameMode = static_cast<s8>(row);
    }
    if (rowIsConfirmed(list)) {
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
        uiObjectOf(panel)->result = UI_RESULT_CONFIRMED;
    }
}
UiListRowCallback _gRows[] = {_modeRow};
UiList _gModeList;

/// Each game that was finished well offers one more.
u8 _offeredModes() {
    constexpr s8 DEMO_WITH_ALL = 1;
    constexpr s32 ALWAYS = 2;
    const McSaveState& game = gMcSaveData[0].state;
    return static_cast<u8>(game.demoScene == DEMO_WITH_ALL
                               ? s32{MODES}
                               : std::clamp<s32>(ALWAYS + game.replayRank, ALWAYS, MODES));
}

void _modeSelectPanelTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    if (panelIsNew(task)) {
        const u8 modes = _offeredModes();
        // The list outlives the menu, so it is set up afresh each time the panel opens. As many
        // rows are visible as there are modes, so nothing has to scroll.
        _gModeList = {.rowCallbacks = _gRows,
                      .itemCount = modes,
                      .visibleRowCount = {modes},
                      .rowHeight = ui::LINE_HEIGHT};
        uiFitPanelToList(&_gModeList, panel);
        // A single callback draws all rows and tells them apart by their number.
        _gModeList.flags = UI_LIST_ONE_CALLBACK;
        for (const UiObjectDesc& child : _gModeChildPanelDescs) {
            uiSpawnObject(&child, 0, 0, 1, object);
        }
    }
    uiDrawPanelLabel(panel, "SELECT");
    uiUpdateList(&_gModeList, panel);
}
constexpr UiObjectDesc _gModeSelectPanelDesc =
    uiPanelRow(UI_STYLE_TITLED, {-144, -96, 176, 64}, 32, _modeSelectPanelTask);

// --- The session

bool _gHasMode;

UiObject* _open(Task*) {
    // Copies are taken before anything is scaled. The status panel previews from them and
    // _takeMode computes from them, so moving the cursor back and forth never divides twice.
    _gUnscaledExp = gPlayerStatus.exp;
    _gUnscaledBp = gPlayerStatus.bp;
    return uiSpawnObject(&_gModeSelectPanelDesc, 0, 1, 1, nullptr);
}

// The maxima are worked out for the chosen mode before HP and MP are restored. Setting _gHasMode
// last lets brinShootingGalleryAskMode answer true from then on.
void _takeMode(Task*, UiObject*) {
    equipmentRecalculateMaxHp();
    equipmentRecalculateMaxMp();
    gPlayerStatus.exp = _kept(_gUnscaledExp);
    gPlayerStatus.bp = _kept(_gUnscaledBp);
    equipmentRestoreHpMp();
    gUiPromptObject = nullptr;
    _gHasMode = true;
}

constexpr MenuMode _gSession = {.open = _open, .closingFrames = 10, .close = _takeMode};
TaskDesc _gCarryoverModeSessionDesc =
    taskRow(TASK_PRIORITY_CONTROLLER, [](Task* task) { menuModeTask(task, _gSession); });

} // namespace

void brinShootingGalleryForgetMode() {
    _gHasMode = false;
}

// While a mode is needed the answer is false, even in the call that queues the menu; true comes
// only in a call after _takeMode. If the room is not quiet nothing is queued, and the caller has
// to try again.
bool brinShootingGalleryAskMode() {
    const bool isNeeded = !_gHasMode && gMcSaveData[0].state.clearCount > 0;
    if (isNeeded && roomIsQuiet()) {
        displayQueueModeTask(&_gCarryoverModeSessionDesc, 0, nullptr, STAGE_ENTRY_RELOAD);
    }
    return !isNeeded;
}

// Asks only where the game was entered by the new-game warp. The answer is dropped, so the caller
// does not learn from this whether a mode has been chosen.
void brinShootingGalleryOpenCarryoverModeMenu() {
    constexpr u8 WARP_NEW_GAME = 7;
    if (gGameSession->location.warp == WARP_NEW_GAME) {
        brinShootingGalleryAskMode();
    }
}
