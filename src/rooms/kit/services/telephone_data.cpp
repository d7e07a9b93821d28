// The telephone's statistics: the game in figures, and how often each weapon and power was used.
#include "rooms/kit/services/telephone_data.h"

#include "gameplay/combat/attachment_tables.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/panel_kit.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/gameflags.h"
#include "main/memory/mem.h"
#include "main/memory/story_flags.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"

#include <algorithm>
#include <iterator>

namespace {

using ValueText = u8[24];

// --- The help below both pages

void _telephonePromptTaskExit(Task* task) {
    // Another help may have registered itself since. Clearing the pointer unchecked would take
    // that one away.
    if (gUiPromptObject == uiObjectOf(task)) {
        gUiPromptObject = nullptr;
    }
    // This callback stands in for the usual exit of an object, so it has to call it itself.
    uiObjectTaskExit(task);
}

void _telephonePromptTask(Task* task) {
    UiObject* const object = panelBegin(task);
    if (panelIsNew(task)) {
        // Registered on the first run, so that the prompts of the page's rows have an object to
        // appear in.
        gUiPromptObject = object;
        task->exitCallback = _telephonePromptTaskExit;
    }
    itemMenuDrawTaskPrompt(object, task);
}

constexpr UiObjectDesc _gTelephoneHelpPanelDescriptor =
    uiPanelRow(3, {-144, 64, 288, 40}, 56, _telephonePromptTask);

// The text is set from the right edge, with the row's left margin negated as its distance. The
// const_cast is there just to reach the object that holds the panel.
void _drawValue(const UiList* list, const UiPanel* panel, const ValueText& text) {
    textDrawUiLine(uiObjectOf(const_cast<UiPanel*>(panel)), -list->rowTextX.s, list->rowTextY.s, text,
                   list->colorRgb, 1, PANEL_TEXT_RIGHT);
}

// --- Shares, in hundredths of a percent

constexpr s32 WHOLE = 10000;

// A share of 5003 becomes 50 and 03, written "50.03%". Without the padding to two digits it would
// read "50.3%". The share must not be negative, because the remainder is turned into an unsigned
// number.
void _writeShare(ValueText& text, s32 share) {
    u8 digits[12];
    textItoaPadded(digits, static_cast<u32>(share % 100), 2);
    textItoaSigned(text, share / 100);
    textAppendString(text, textBytes("."));
    textAppendString(text, digits);
    textAppendString(text, textBytes("%"));
}

s32 _battlesWonShare(const McSaveState& game) {
    // Three won and one escaped give 30000 / 4 = 7500, or 75.00%. The test for 0 also keeps a game
    // without battles from dividing by zero.
    return game.battlesWon ? game.battlesWon * WHOLE / (game.battlesWon + game.battlesEscaped) : 0;
}

/// More come back again and again, so it can be more than all.
s32 _exterminatedShare(const McSaveState& game) {
    constexpr s32 CREATURES = 326;
    // The roamers are counted in game flags, apart from battlesWon. A sum of 163 gives 5000, or
    // 50.00%, and 489 gives 15000, or 150.00%.
    const s32 killed = game.battlesWon + gameFlagGetNibble(GAME_FLAG_FOREST_ROAMERS_KILLED) +
                       gameFlagGetNibble(GAME_FLAG_WOODLAND_ROAMERS_KILLED);
    return killed * WHOLE / CREATURES;
}

// --- "Play Data"

void _writeTimes(ValueText& text, s32 times) {
    textItoaSigned(text, times);
    textAppendString(text, textBytes(" times"));
}

// One line of the page: its label, the help shown for it and the function that turns the save into
// its value.
struct PlayDataRow {
    const char *label, *help;
    void (*write)(ValueText& text, const McSaveState& game);
};
// The order counts: rows 0 to 5 concern this game and rows 6 to 8 all games, and
// LAST_ROW_OF_THIS_GAME marks the border by index. The list takes its length from this table, so a
// new row needs no other count changed.
constexpr PlayDataRow _gPlayDataRows[] = {
    {"Time", "Total amount of\ntime spent for this game.",
     [](ValueText& text, const McSaveState& game) { textFormatPlayTime(text, game.playTime); }},
    {"Saved", "Number of saves\nused in this game.",
     [](ValueText& text, const McSaveState& game) { _writeTimes(text, game.saveCount); }},
    {"Won", "Total number of enemies\ndefeated in this game.",
     [](ValueText& text, const McSaveState& game) { _writeTimes(text, game.battlesWon); }},
    {"Escaped", "Total number of escapes\nfrom battle in this game.",
     [](ValueText& text, const McSaveState& game) { _writeTimes(text, game.battlesEscaped); }},
    {"Battles won", "Current percent of total\nbattles won in this game.",
     [](ValueText& text, const McSaveState& game) { _writeShare(text, _battlesWonShare(game)); }},
    {"Exterminated", "Current percent of total\nenemies defeated in this game.",
     [](ValueText& text, const McSaveState& game) { _writeShare(text, _exterminatedShare(game)); }},
    {"Cleared", "Number of times you have\ncleared the game so far.",
     [](ValueText& text, const McSaveState& game) { _writeTimes(text, game.clearCount); }},
    {"Max EXP", "Greatest amount of EXP gathered\nby the end of the game.",
     [](ValueText& text, const McSaveState& game) { textItoaSigned(text, game.maxExp); }},
    {"Max BP", "Greatest amount of BP gathered\nby the end of the game.",
     [](ValueText& text, const McSaveState& game) { textItoaSigned(text, game.maxBp); }},
};
/// The rows below tell of all games.
constexpr s32 LAST_ROW_OF_THIS_GAME = 5, GAP = 5;

// Serves all rows of the page, with the number picking the entry. The rows open nothing, so they
// make no sound and the answer of commandRow is dropped.
void _telephoneDrawPlayDataRow(UiList* list, UiPanel* panel, s32 number) {
    const PlayDataRow& row = _gPlayDataRows[number];
    ValueText text;
    row.write(text, gMcSaveData[0].state);
    commandRow(list, panel, {.label = row.label, .prompt = row.help, .sound = ITEM_MENU_SOUND_NONE});
    _drawValue(list, panel, text);
    if (number == LAST_ROW_OF_THIS_GAME) {
        uiDrawHorizontalSeparator(panel, panel->contentLeft.s, panel->contentRight.s, list->rowTextY.s + 3);
        // Moves the list's own text position, so the rows still to come sit lower too. The page is
        // made taller by the same GAP when it opens.
        list->rowTextY.s += GAP;
    }
}

// A single callback for nine rows works because UI_LIST_ONE_CALLBACK is set when the page opens.
UiListRowCallback _gPlayDataRow[] = {_telephoneDrawPlayDataRow};
UiList _gTelephonePlayDataList = {.rowCallbacks = _gPlayDataRow,
                                  .itemCount = std::size(_gPlayDataRows),
                                  .visibleRowCount = {std::size(_gPlayDataRows)},
                                  .rowHeight = ui::LINE_HEIGHT};

/// False until there is room for the help.
bool _openHelp(Task* task, UiObject* object) {
    // A state other than 0 means that the help was opened on an earlier run, so it is not spawned
    // twice.
    return task->state || uiSpawnObject(&_gTelephoneHelpPanelDescriptor, 0, 0, 1, object);
}

void _telephonePlayDataTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    UiList* const list = &_gTelephonePlayDataList;
    uiDrawPanelLabel(panel, "Play Data");
    // Must come before the first-run setup: while the help cannot be spawned the page stays new,
    // and the setup waits with it.
    if (!_openHelp(task, object)) {
        return;
    }
    if (panelIsNew(task)) {
        uiFitPanelToList(list, panel);
        // Fitting sets the height for evenly spaced rows, so the gap is added after it. The
        // content layout is then worked out from the final height.
        panel->bounds.h = static_cast<s16>(panel->bounds.h + GAP);
        uiUpdatePanelContentLayout(panel, nullptr, nullptr, 0);
        list->flags = UI_LIST_ONE_CALLBACK | UI_LIST_SYSTEM_SOUND;
    }
    uiUpdateList(list, panel);
    if (panelIsPressed(panel, gPadCancelButtonMask)) {
        // Leaving a page counts as confirmed: the telephone then closes it and shows its menu
        // again. Any other answer would hang up.
        object->result = UI_RESULT_CONFIRMED;
    }
}

// --- "Weapon Data" and "CY Data": what was used most stands first

struct UsageRow {
    s32 itemId, uses;
    // In hundredths of a percent, so at most 10000, which fits 16 bits. This and the gauge stay 0
    // until _measureUses, as they depend on the complete list.
    s16 share;
    s16 gauge; // of the first row's, in 4096ths
};
// Belongs to the page's task. Weapons and powers share the array, so there must not be more powers
// than ITEM_WEAPONS.
struct _TelephoneUsageWork {
    UsageRow rows[ITEM_WEAPONS];
    s32 count;
};

// Inserts in falling order of uses. With 9, 5, 5 listed, a 7 goes behind the 9, and another 5 goes
// last, because equals keep the order in which they were added. Unused entries are dropped, so a
// list that is not empty has a first row above 0, and _measureUses can divide by it.
void _addRow(_TelephoneUsageWork* work, s32 itemId, s32 uses) {
    if (uses <= 0) {
        return;
    }
    UsageRow* const end = work->rows + work->count++;
    UsageRow* const at =
        std::find_if(work->rows, end, [=](const UsageRow& listed) { return listed.uses < uses; });
    // The ranges overlap by all but one row, so the copy has to run from the back. It moves the
    // rows from the insertion point on by one.
    std::copy_backward(at, end, end + 1);
    *at = {.itemId = itemId, .uses = uses};
}

void _listWeapons(_TelephoneUsageWork* work) {
    for (s32 i = 0; i != ITEM_WEAPONS; i++) {
        const s32 weaponId = ITEM_FIRST_WEAPON + i, uses = gMcSaveData[0].state.weaponUseCounts[i];
        const u8 firstLetter = *itemGetText(weaponId, ITEM_TEXT_NAME, 1);
        // A weapon whose name is empty or starts with a line break is left out, even if it was
        // used.
        if (firstLetter && firstLetter != '\n' && uses > 0) {
            // Opening the page has a lasting effect: the weapons it lists count as identified from
            // then on.
            itemSetIdentified(weaponId, 1);
            _addRow(work, weaponId, uses);
        }
    }
}

void _listPowers(_TelephoneUsageWork* work) {
    const McSaveState& game = gMcSaveData[0].state;
    for (s32 power = 0; power != ATTACHMENT_POWERS; power++) {
        // A power still at level 0 is shown as its level 1. If there were three levels to a power,
        // power 1 at level 0 would otherwise give offset 2, the last level of power 0, instead of
        // 3.
        const s32 level = std::max<s32>(game.attachLevels[power], 1);
        _addRow(work, INVENTORY_ITEM_PYROKINESIS_1 + ATTACHMENT_LEVELS * power + level - 1,
                game.attachUseCounts[power]);
    }
}

// Expects the list complete and sorted. An empty one passes through without a division.
void _measureUses(_TelephoneUsageWork* work) {
    s64 total = 0;
    for (s32 i = 0; i != work->count; i++) {
        total += work->rows[i].uses;
    }
    for (s32 i = 0; i != work->count; i++) {
        UsageRow& row = work->rows[i];
        // Doubling, adding 1 and halving rounds to the nearest hundredth: of 3 uses, 2 give (13333
        // + 1) / 2 = 6667, not 6666. The 64 bits are needed because uses times 20000 leaves 32
        // bits above 107374. Rounded shares need not add up to WHOLE: three equal ones make 9999.
        row.share = static_cast<s16>((s64{row.uses} * 2 * WHOLE / total + 1) / 2);
        // The first row has the most uses, so its gauge is 4096, and a weapon used half as often
        // gets 2048.
        row.gauge = static_cast<s16>(s64{row.uses} * 4096 / work->rows[0].uses);
    }
}

/// Its right end is fixed, and glows towards the left.
void _drawGauge(const UiPanel* panel, s32 rowY, s32 fraction) {
    constexpr s32 ROOM_FOR_TEXTS = 202, RIGHT = 74, HEIGHT = 9;
    // In a content area 282 wide, a full gauge is 80 long and a fraction of 2048 makes it 40. The
    // frame then starts 116 from the right edge and is 42 wide, so it ends 74 from it whatever the
    // length.
    const s32 length = fraction * (panel->contentRight.s - panel->contentLeft.s - ROOM_FOR_TEXTS) / 4096;
    const s32 left = panel->contentRight.s - RIGHT - length - 2;
    // The primitive needs screen coordinates, so the content origin is added, while the frame
    // below is given relative to the panel. The extra 1 leaves room for the frame's left border.
    const s32 x = panel->contentOriginX.s + left + 1, y = panel->contentOriginY.s + rowY;
    POLY_G4* const glow = allocPrim<POLY_G4>();
    SetPolyG4(glow);
    // Corners 0 and 2 are the left ones, 1 and 3 the right: the red fades out to the right.
    glow->r0 = glow->r2 = 176;
    glow->r1 = glow->r3 = 0;
    glow->g0 = glow->g1 = glow->g2 = glow->g3 = 0;
    glow->b0 = glow->b1 = glow->b2 = glow->b3 = 1;
    glow->x0 = glow->x2 = static_cast<s16>(x);
    glow->x1 = glow->x3 = static_cast<s16>(x + length);
    glow->y0 = glow->y1 = static_cast<s16>(y - 11);
    glow->y2 = glow->y3 = static_cast<s16>(y - 3);
    addPrim(otEntry(panel->otIndex.s + 1), glow);
    uiDrawRecessedRect(panel, left, rowY - 12, length + 2, HEIGHT, 0);
}

void _telephoneDrawUsageRow(UiList* list, UiPanel* panel, s32 number) {
    UiObject* const object = uiObjectOf(panel);
    // The rows belong to the task that owns the panel, so that task must have its work before the
    // list is updated.
    const UsageRow& row = static_cast<_TelephoneUsageWork*>(object->owner->work)->rows[number];
    if (panel->state != UI_PANEL_HIDDEN) {
        ValueText text;
        const s32 x = list->rowTextX.s, y = list->rowTextY.s;
        // _writeShare would make "100.00%", one character longer than "99.99%". A lone row gets
        // here, but so does rounding: 20000 uses against 1 also come to 10000.
        if (row.share >= WHOLE) {
            // Appending looks for the end of the text, so the fresh buffer has to be made empty
            // first.
            text[0] = 0;
            textAppendString(text, textBytes("100.0%"));
        } else {
            _writeShare(text, row.share);
        }
        panelDrawText(panel, x + 17, y - 6, itemGetText(row.itemId, ITEM_TEXT_NAME, 1), list->colorRgb, 0);
        itemMenuDrawDefaultItemIcon(object, x, y, row.itemId);
        _drawValue(list, panel, text);
        _drawGauge(panel, y, row.gauge);
    }
    // Runs for a hidden panel as well, as the selection goes on while nothing is drawn.
    showSelected(list, panel, row.itemId);
    if (list->rowInputEnabled) {
        openInfo(object, row.itemId);
    }
}

UiListRowCallback _gUsageRow[] = {_telephoneDrawUsageRow};
// Shared by the weapon and the power page and filled anew at each opening, so the two cannot be
// open together.
UiList _gTelephoneUsageList;

void _openUsage(UiPanel* panel, _TelephoneUsageWork* work, s32 kind) {
    (kind == TELEPHONE_USAGE_WEAPONS ? _listWeapons : _listPowers)(work);
    _measureUses(work);
    // Assigning the whole list clears what the last opening left in it, the flags included, which
    // is why they are set again below.
    _gTelephoneUsageList = {
        .rowCallbacks = _gUsageRow, .itemCount = static_cast<u8>(work->count), .rowHeight = ui::LINE_HEIGHT};
    uiInitList(&_gTelephoneUsageList, panel);
    _gTelephoneUsageList.flags = UI_LIST_ONE_CALLBACK | UI_LIST_SYSTEM_SOUND;
}

void _telephoneUsageTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    // The argument that the telephone's menu row passed when it opened the page.
    const s32 kind = task->spawnArg1.value;
    uiDrawPanelLabel(panel, kind == TELEPHONE_USAGE_WEAPONS ? "Weapon Data" : "CY Data");
    if (!task->work) {
        // Comes zeroed, so the count starts at 0 as _addRow needs. If the help has to wait, the
        // memory is kept and not asked for again on the next run.
        task->work = memCalloc(sizeof(_TelephoneUsageWork), false);
    }
    if (!task->work || !_openHelp(task, object)) {
        return; // until there is room for both
    }
    if (panelIsNew(task)) {
        _openUsage(panel, static_cast<_TelephoneUsageWork*>(task->work), kind);
    }
    uiUpdateList(&_gTelephoneUsageList, panel);
    if (panelIsPressed(panel, gPadCancelButtonMask)) {
        object->result = UI_RESULT_CONFIRMED;
    }
    // The info on an item is a child of this page. Once it answers it is closed, and the page
    // takes the buttons back.
    if (UiObject* const info = itemMenuAnsweringChild(task)) {
        uiStartTreeClosing(info, info->owner);
        panel->control = 1;
    }
}

} // namespace

// These two stand outside the unnamed namespace because the telephone's menu opens them. The
// height here is just a start, as the page is fitted to its rows.
constexpr UiObjectDesc _gTelephonePlayDataPanelDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-144, -104, 288, 120}, 40, _telephonePlayDataTask);
// This page keeps its height: from -104 it reaches down 168 to 64, exactly where the help begins.
constexpr UiObjectDesc _gTelephoneUsagePanelDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-144, -104, 288, 168}, 40, _telephoneUsageTask);
