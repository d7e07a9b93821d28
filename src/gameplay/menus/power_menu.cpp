// The screen of the Cindral powers: four elements with three powers each, which EXP revives and strengthens.
#include "gameplay/menus/power_menu.h"

#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/equipment.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_information.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/panel_art.h"
#include "gameplay/menus/panel_text.h"
#include "main/disc/cdqueue.h"
#include "main/pads/pad.h"
#include "main/tasks/task.h"
#include "main/text/panel_row.h"
#include "main/text/ui_frame.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 ELEMENTS = 4, POWERS_PER_ELEMENT = 3;
// Indexed by element number, as are the panel descriptors, the lists and the saved levels, so the
// order can't change in one place alone.
constexpr const char* gItemMenuCyElementTitles[ELEMENTS] = {"Fire", "Wind", "Water", "Earth"};

constexpr s32 _powerOf(s32 abilityId) {
    // An ability id holds the level in bits 0 and 1, the power within its element in bits 2 and 3,
    // and the element in bits 4 and 5. Id 0x26 is element 2, power 1, level 2, which gives power 3
    // * 2 + 1 = 7. Adding 1 to an id gives the next level only below level 3; from there it
    // carries into the power's bits.
    return POWERS_PER_ELEMENT * (abilityId >> 4 & 3) + (abilityId >> 2 & 3);
}
constexpr s32 _levelOf(s32 abilityId) {
    return abilityId & 3;
}
u8& _learnedLevel(s32 power) {
    // 0 means that the power hasn't been revived yet. The reference goes straight into the saved
    // state, so writing through it changes the game's progress.
    return gMcSaveData[0].state.attachLevels[power];
}

/// Later games sell the powers cheaper.
s32 _chargedExp(s32 cost) {
    const McSaveState& game = gMcSaveData[0].state;
    // The game mode is asked first, so the larger discount needs mode 0. A cost of 1000 becomes
    // 800 with a mode above 0, 400 in mode 0 after a clear, and else stays 1000. Division rounds
    // down: 99 at four fifths is 79.
    return game.gameMode > 0 ? cost * 4 / 5 : game.clearCount > 0 ? cost * 2 / 5 : cost;
}

} // namespace

s32 attachmentGetPackedLevelValue(s32 abilityId, s32 column) {
    // Rows are counted through all powers, ATTACHMENT_LEVELS for each. Level 0 of a power
    // therefore falls on the same row as the highest level of the power before it, so callers
    // should ask for level 1 and up.
    const s32 value =
        gAttachmentLevelTable[ATTACHMENT_LEVELS * _powerOf(abilityId) + _levelOf(abilityId)].value[column];
    // The discount is applied here, so the price that the upgrade panel shows is the one that
    // _learnNextLevel() takes.
    return column == ATTACHMENT_COLUMN_EXP_COST ? _chargedExp(value) : value;
}

void attachmentLearn(s32 power, s32 level) {
    // Never lowers a level: learning level 1 of a power that stands at 2 leaves it at 2.
    _learnedLevel(power) = static_cast<u8>(std::max<s32>(_learnedLevel(power), level));
    // The maximum has to be brought up to date before mp is filled from it. The displayed value is
    // set as well, so that the HUD has no difference to catch up with. MP is refilled even when
    // the level didn't rise.
    equipmentRecalculateMaxMp();
    gPlayerStatus.mp = gPlayerStatus.mpMax;
    gHudDisplayedVitals.mp = gPlayerStatus.mp;
}

// --- What a power is good for

namespace {

constexpr u32 COLOR_BETTER = 0x01741F, COLOR_WORSE = 0x0D287F, COLOR_MORE = 0x1A50FE, COLOR_LESS = 1;
constexpr s32 BAR_HEIGHT = 3;

/// `column` has the value that fills the room between `x` and the content's right edge.
s32 _barLength(const UiPanel* panel, s32 x, s32 value, s32 column) {
    // Multiplied before dividing, as value / 60 alone would be 0 for anything smaller. With 96
    // pixels of room a casting cost of 30 gives 96 * 30 / 60 = 48. The length isn't limited here,
    // so the scale has to cover the largest value of its column.
    return (panelContentWidth(panel) - x) * value / (column == ATTACHMENT_COLUMN_CAST_COST ? 60 : 95);
}

void _drawBar(const UiPanel* panel, s32 x, s32 y, s32 length, u32 color) {
    // Small values can round down to no length at all, and then no bar is drawn.
    if (length > 0) {
        uiDrawRaisedRect(panel, panel->contentLeft.s + x, panel->contentTop.s + y, length, BAR_HEIGHT, color);
    }
}

// Which picture of the arrow strip is drawn, and how far it is lifted to line up with the figure.
struct Arrow {
    u8 u;
    s8 raised; // pixels
};
constexpr Arrow ARROW_MORE = {160, 1}, ARROW_LESS = {48, 0}, ARROW_SAME = {120, 0};

void _drawChange(const UiPanel* panel, s32 x, s32 y, Arrow arrow, s32 value, u32 color) {
    constexpr u16 CLUT_ARROWS = 0x3C09;
    // panelDrawArt() gets places with the content's corner added, while panelDrawFigure() adds it
    // itself; hence the two ways of giving x and y. The offsets of 20 and 30 leave room for the
    // old figure at `x`.
    panelDrawArt(panel, panel->contentLeft.s + x + 20, panel->contentTop.s + y - 12 - arrow.raised,
                 {arrow.u, 96, 8, 8, CLUT_ARROWS}, color);
    panelDrawFigure(panel, x + 30, y - 6, value, PANEL_TEXT_LEFT, color);
}

// Draws one value as a figure with a bar above the text line. `abilityId` is the level to be
// shown; for a comparison the old value is that of the id before it, which must be a level of the
// same power, so the shown level has to be at least 2.
void _itemMenuDrawAbilityParameterBar(UiObject* object, s32 abilityId, s32 comparePreviousLevel, s32 barX,
                                      s32 valueY, s32 column) {
    const UiPanel* const panel = &object->panel;
    const s32 value = attachmentGetPackedLevelValue(abilityId, column);
    const s32 length = _barLength(panel, barX, value, column), barY = valueY - 3;
    if (!comparePreviousLevel) {
        panelDrawFigure(panel, barX, valueY - 6, value);
        _drawBar(panel, barX, barY, length, COLOR_BETTER);
        return;
    }
    const s32 old = attachmentGetPackedLevelValue(abilityId - 1, column);
    const s32 oldLength = _barLength(panel, barX, old, column);
    // The old figure stands at the left, and the new one follows behind the arrow.
    panelDrawFigure(panel, barX, valueY - 6, old);
    // The shorter bar lies over the longer one: what is added first is drawn last.
    const auto fill = [&](s32 shorter) {
        uiFillRectInterior(panel, panel->contentLeft.s + barX, panel->contentTop.s + barY, shorter,
                           BAR_HEIGHT, COLOR_BETTER);
    };
    // With 96 pixels and a scale of 60, going from 20 to 30 gives bars of 32 and 48: the last 16
    // pixels stay in COLOR_MORE. A higher value counts as worse here, so its figure gets
    // COLOR_WORSE.
    if (old < value) {
        fill(oldLength);
        _drawBar(panel, barX, barY, length, COLOR_MORE);
        _drawChange(panel, barX, valueY, ARROW_MORE, value, COLOR_WORSE);
    } else if (value < old) {
        // The other way round: the old bar is the longer one, and what sticks out behind the new
        // one is the saving.
        fill(length);
        _drawBar(panel, barX, barY, oldLength, COLOR_LESS);
        _drawChange(panel, barX, valueY, ARROW_LESS, value, COLOR_BETTER);
    } else {
        _drawBar(panel, barX, barY, length, COLOR_BETTER);
        _drawChange(panel, barX, valueY, ARROW_SAME, value, TEXT_COLOR);
    }
}

/// With `nextLevel`, that of the level above, beside this one.
void _itemMenuDrawCySpecifications(UiObject* object, s32 abilityId, s32 nextLevel) {
    constexpr s32 COLUMN_X = 85;
    const UiPanel* const panel = &object->panel;
    // Works because the level fills the lowest bits of the id. With `nextLevel` the power must
    // stand below its highest level.
    const s32 shown = abilityId + nextLevel;
    const s32 x = panel->contentLeft.s + 2, y = panel->contentTop.s + 15;
    itemMenuDrawItemRow(object, x, y, shown, TEXT_COLOR, 0);
    if (_levelOf(shown)) {
        itemMenuDrawCindralEnergyLevel(object, x, y, _levelOf(shown), TEXT_COLOR);
    }
    panelDrawHeading(panel, 2, 28, "Area of Effect");
    // While the disc is still busy only the frame is drawn, as the picture may not have arrived.
    itemMenuDrawPreview(object, 2, 33,
                        ITEM_PREVIEW_SMALL_PICTURE | (cdCmdIsIdle() ? 0 : ITEM_PREVIEW_FRAME_ONLY));
    // A power that isn't revived has no values to compare with, so its first level is shown alone.
    const s32 isCompared = nextLevel && _levelOf(abilityId);
    panelDrawHeading(panel, COLUMN_X, 36, "Casting Cost");
    _itemMenuDrawAbilityParameterBar(object, shown, isCompared, COLUMN_X - 1, 54,
                                     ATTACHMENT_COLUMN_CAST_COST);
    panelDrawHeading(panel, COLUMN_X, 70, "ATP Loss");
    _itemMenuDrawAbilityParameterBar(object, shown, isCompared, COLUMN_X - 1, 88, ATTACHMENT_COLUMN_ATP_LOSS);
}

void _drawDescription(const UiObject* object, s32 abilityId, s32 firstLineY) {
    for (const s32 line : {0, 1}) {
        // `firstLineY` is a place in the panel and not below the content's top, so callers add
        // contentTop or contentBottom themselves.
        textDrawUiLine(object, object->panel.contentLeft.s + 2, firstLineY + line * ui::LINE_HEIGHT,
                       itemGetText(abilityId, ITEM_TEXT_DESCRIPTION_FIRST + line, 1), TEXT_COLOR, 1, 0);
    }
}

void itemMenuCySpecificationsTask(Task* task) {
    /// From the middle of the content: below the picture.
    constexpr s32 TEXT_Y = 20, HEADER_LINES = 5;
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    const s32 abilityId = task->spawnArg1.value;
    uiDrawPanelLabel(panel, "Specifications");
    // Level 0 has no values of its own, so for a power not yet revived the first level is shown.
    _itemMenuDrawCySpecifications(object, abilityId + (_levelOf(abilityId) == 0), 0);
    // Null while no text is loaded; the panel then goes without it and asks again in the next
    // frame.
    if (const u8* const text = itemMenuLoadedText()) {
        textDrawUiLines(object, panel->contentLeft.s + 2, TEXT_Y, textSkipLines(text, HEADER_LINES),
                        TEXT_COLOR, 1, 0);
    }
    if (panelIsPressed(panel, gPadConfirmButtonMask | PAD_TRIANGLE)) {
        itemMenuPlay(ITEM_MENU_SOUND_CANCEL);
        // UI_RESULT_CONFIRMED is what makes the element's panelTakeAnswers() close this panel and
        // take the focus back, so leaving counts as confirming. panelAnswerButtons() below finds
        // the answer and adds no second one.
        object->result = UI_RESULT_CONFIRMED;
    }
    panelAnswerButtons(object, UI_RESULT_CONFIRMED);
}

void itemMenuCyNextLevelTask(Task* task) {
    UiObject* const object = panelBegin(task);
    const s32 abilityId = task->spawnArg1.value;
    // It never has the focus, but belongs to the panel that has it.
    const s32 control = object->panel.control;
    // Set just for drawing the label, so that it looks like that of the panel with the focus. It
    // has to be put back at once, or this panel would count as one that takes input.
    object->panel.control = 1;
    uiDrawPanelLabel(&object->panel, "Next Level");
    object->panel.control = control;
    _itemMenuDrawCySpecifications(object, abilityId, 1);
    _drawDescription(object, abilityId + 1, object->panel.contentBottom.s - ui::LINE_HEIGHT);
}

// The depths follow the order of opening: these panels at 8 and 12 lie in front of the commands at
// 20, which lie in front of the upgrade at 264 and the elements from 280.
constexpr UiObjectDesc gItemMenuCySpecificationsPanelDesc =
    uiPanelRow(UI_STYLE_TITLED, {-96, -104, 192, 208}, 8, itemMenuCySpecificationsTask);
constexpr UiObjectDesc gItemMenuCyAuxiliaryPanelDescs[] = {
    uiPanelRow(UI_STYLE_TITLED, {-128, -80, 192, 144}, 12, itemMenuCyNextLevelTask),
};

// --- One level more

enum UpgradeState : s32 { UPGRADE_OPEN, UPGRADE_ASK, UPGRADE_DONE };

// Opens the panel of the next level and then the question. It is called in each frame until both
// are there, so it must be able to go on from a half-finished try.
void _openUpgrade(Task* task, UiObject* object) {
    constexpr s16 QUESTION_EARLIER = 8, QUESTION_LOWER = 4;
    uiSetPanelContentSize(&object->panel, 0, uiGetTextRowsHeight(2) + 1);
    void*& nextLevel = task->extraState.pointer;
    // The pointer is kept in the task: if the question finds no room, the next try doesn't open
    // this panel a second time.
    if (!nextLevel) {
        nextLevel = uiSpawnObject(&gItemMenuCyAuxiliaryPanelDescs[0], task->spawnArg1, 0, 1, object);
    }
    UiObject* const question = nextLevel ? itemMenuSpawnYesNoMenu(object) : nullptr;
    if (question) {
        UiPanel& panel = question->panel;
        // Ties the question's opening to the progress of this panel, so the two appear as one
        // movement.
        panel.animationTicks = static_cast<s16>(object->panel.animationTicks - QUESTION_EARLIER);
        panel.bounds.y = static_cast<s16>(panel.bounds.y + QUESTION_LOWER);
        // Reached only with both panels open; otherwise the state stays and the next frame tries
        // again.
        task->state = UPGRADE_ASK;
    }
}

/// False when she lacks the EXP.
bool _learnNextLevel(s32 abilityId) {
    // The price is that of the level to be learned. `abilityId` must stand below the highest
    // level, else the sum is an id of another power.
    const s32 cost = attachmentGetPackedLevelValue(abilityId + 1, ATTACHMENT_COLUMN_EXP_COST);
    // Nothing has changed on this way out. EXP equal to the price is enough.
    if (gPlayerStatus.exp < cost) {
        return false;
    }
    gPlayerStatus.exp -= cost;
    attachmentLearn(_powerOf(abilityId), _levelOf(abilityId) + 1);
    return true;
}

// Handles the answers of both the question and the notice that may follow it, one after the other
// in the same state.
void _readUpgradeAnswer(Task* task, UiObject* object) {
    UiObject* const child = itemMenuAnsweringChild(task);
    if (!child) {
        return;
    }
    const bool isQuestion = child->result == UI_RESULT_CONFIRMED;
    // The order of the conditions matters, as _learnNextLevel() pays and learns: it may run only
    // after a Yes to the question.
    if (isQuestion && child->resultValue == ITEM_MENU_ANSWER_YES && !_learnNextLevel(task->spawnArg1.value)) {
        uiStartTreeClosing(child, child->owner);
        if (itemMenuSpawnNotice(object, ITEM_MENU_NOTICE_NO_EXP, 0, 0)) {
            // The state stays UPGRADE_ASK, so a later frame reads the notice's answer here and
            // then ends the panel.
            return;
        }
    }
    // Yes, No and a notice that was read all end as ITEM_MENU_RESULT_COMMAND_DONE, which the
    // command panel turns into UI_RESULT_CONFIRMED, so that it closes too. Only cancelling the
    // whole menu is passed on as it is.
    object->result =
        child->result == UI_RESULT_CANCELLED ? UI_RESULT_CANCELLED : ITEM_MENU_RESULT_COMMAND_DONE;
    // An answer stays in its panel until that has closed, but counts once.
    task->state = UPGRADE_DONE;
}

void itemMenuCyUpgradeTask(Task* task) {
    constexpr s32 UNIT_X = 2, NAME_X = 32, VALUE_X = 80;
    UiObject* const object = panelBegin(task);
    const s32 nextLevel = task->spawnArg1.value + 1;
    // Unlike the other panels this one doesn't use panelIsNew(): that would move the state from 0
    // to 1, which is UPGRADE_ASK, before the question exists.
    if (task->state == UPGRADE_OPEN) {
        _openUpgrade(task, object);
    }
    struct Line {
        const char *first, *second;
        s32 y, column;
    };
    for (const Line& line : {Line{"EXP", "COST", 15, ATTACHMENT_COLUMN_EXP_COST},
                             Line{"BONUS", "MP", 30, ATTACHMENT_COLUMN_MP_BONUS}}) {
        panelDrawHeading(&object->panel, UNIT_X, line.y - 5, line.first);
        panelDrawHeading(&object->panel, NAME_X, line.y - 5, line.second);
        // Right-aligned, so the digits of cost and bonus end in the same column.
        panelDrawFigure(&object->panel, VALUE_X, line.y - 3,
                        attachmentGetPackedLevelValue(nextLevel, line.column), PANEL_TEXT_RIGHT);
    }
    if (task->state == UPGRADE_ASK) {
        _readUpgradeAnswer(task, object);
    }
}

constexpr UiObjectDesc gItemMenuCyUpgradePanelDesc =
    uiPanelRow(0, {-128, 64, 256, 32}, 264, itemMenuCyUpgradeTask);

// --- The commands of a power

void itemMenuDrawCyUpgradeRow(UiList* list, UiPanel* panel, s32) {
    constexpr s32 OPENING_DELAY = 10;
    UiObject* const object = uiObjectOf(panel);
    const s32 abilityId = object->owner->spawnArg1.value;
    const s32 level = _levelOf(abilityId);
    // The row has no answer of its own, so confirming it leaves the command panel open as parent
    // of what opens next.
    if (!commandRow(list, panel, {.label = level ? "Strengthen" : "Revive"})) {
        return;
    }
    // At the highest level there is nothing to open: the id plus 1 would belong to another power.
    if (level == ATTACHMENT_LEVELS) {
        itemMenuSpawnNotice(object, ITEM_MENU_NOTICE_MAX_LEVEL, 0, 0);
    } else {
        panelOpen(object, gItemMenuCyUpgradePanelDesc, abilityId, OPENING_DELAY);
    }
}

void itemMenuDrawCyCancelRow(UiList* list, UiPanel* panel, s32) {
    // Ends the command panel alone: the element reads UI_RESULT_CONFIRMED, closes it and has the
    // focus again.
    commandRow(list, panel, {.label = "Cancel", .answer = UI_RESULT_CONFIRMED});
}

UiListRowCallback _gItemMenuCyCommandRowCallbacks[] = {itemMenuDrawCyUpgradeRow, itemMenuDrawCyCancelRow};

UiList gItemMenuCyCommandList = {.rowCallbacks = _gItemMenuCyCommandRowCallbacks,
                                 .itemCount = std::size(_gItemMenuCyCommandRowCallbacks),
                                 .visibleRowCount = {std::size(_gItemMenuCyCommandRowCallbacks)},
                                 .rowHeight = ui::LINE_HEIGHT};

void itemMenuCyCommandTask(Task* task) {
    UiObject* const object = panelBegin(task);
    const s32 abilityId = task->spawnArg1.value;
    if (panelIsNew(task)) {
        uiFitPanelToList(&gItemMenuCyCommandList, &object->panel);
        // The preview changes to the next level, which the upgrade compares with. At the highest
        // level the one chosen by the element's row stays.
        if (_levelOf(abilityId) != ATTACHMENT_LEVELS) {
            itemMenuSetPreviewItem(abilityId + 1, 0);
        }
    }
    // Rows run first, so that an answer of theirs stands when the buttons are asked. The panels
    // below come last, and their finished command ends this panel as well.
    uiUpdateList(&gItemMenuCyCommandList, &object->panel);
    panelAnswerButtons(object, UI_RESULT_CONFIRMED);
    panelTakeAnswers(object, UI_RESULT_CONFIRMED);
}

constexpr UiObjectDesc gItemMenuCyCommandPanelDesc =
    uiPanelRow(3, {-136, -50, 70, 80}, 20, itemMenuCyCommandTask);

// --- The elements. Fire and Wind stand on the left, Water and Earth on the right.

void itemMenuDrawCyAbilityRow(UiList* list, UiPanel* panel, s32 row) {
    UiObject* const object = uiObjectOf(panel);
    // Numbers the powers as _powerOf() does: row 1 of Water, element 2, is power 7.
    const s32 power = POWERS_PER_ELEMENT * object->owner->spawnArg1.value + row;
    const s32 level = _learnedLevel(power), abilityId = attachmentAbilityId(power, level);
    const s32 x = list->rowTextX.s, y = list->rowTextY.s;
    if (level) {
        itemMenuDrawCindralEnergyLevel(object, x, y, level, list->colorRgb);
    }
    // A power that isn't revived is drawn in another colour but isn't barred: it has to be
    // confirmed to be revived.
    itemMenuDrawItemRow(object, x, y, abilityId, level ? list->colorRgb : uiGetTextColor(object, 2), 0);
    if (isSelectedRow(list, panel)) {
        uiSetPromptCyItem(abilityId, 0, 0);
    }
    // From here on only the row under the cursor of the panel with the input goes on, so one press
    // can't open panels for several rows.
    if (!list->rowInputEnabled) {
        return;
    }
    itemMenuSetPreviewItem(abilityId, 0);
    UiObject* opened = nullptr;
    if (rowIsConfirmed(list)) {
        opened = panelOpen(object, gItemMenuCyCommandPanelDesc, abilityId);
        if (opened) {
            // Replaces the place given in the descriptor, so that the commands appear at the
            // chosen row.
            uiPositionRowDialog(&opened->panel, list, panel);
        }
    } else if (panelIsPressed(panel, PAD_TRIANGLE)) {
        opened = panelOpen(object, gItemMenuCySpecificationsPanelDesc, abilityId);
    }
    // panelOpen() gives null when there is no room; the press then makes no sound, and can be
    // repeated.
    if (opened) {
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    }
}

UiListRowCallback gItemMenuCyAbilityRowCallbacks[] = {itemMenuDrawCyAbilityRow};
UiList gItemMenuCyElementLists[ELEMENTS];
// Lets an element reach its neighbours to pass the focus. Filled by
// itemMenuCindralEnergyListTask(); an entry is null until its panel could be opened.
UiObject* _gElementPanels[ELEMENTS];

void _openElement(UiPanel* panel, UiList* list) {
    *list = {.rowCallbacks = gItemMenuCyAbilityRowCallbacks,
             .itemCount = POWERS_PER_ELEMENT,
             .visibleRowCount = {POWERS_PER_ELEMENT},
             .rowHeight = ui::LINE_HEIGHT};
    uiFitPanelToList(list, panel);
    // One callback draws all three rows and tells them apart by its `row`; without the flag the
    // list would need an entry for each row.
    list->flags = UI_LIST_ONE_CALLBACK;
}

void _passFocus(s32 from, s32 to, s32 row) {
    // The row is chosen before the focus arrives, so the neighbour's cursor already stands there
    // in its first frame with input.
    gItemMenuCyElementLists[to].selectedItemIndex = row;
    passFocus(_gElementPanels[from], _gElementPanels[to], panelCursorY());
}

// The element's number is its place: bit 0 is set for the lower two, bit 1 for the right two.
// Moving clears, sets or flips one bit, such as Fire 0 to Wind 1 or to Water 2.
void _moveBetweenElements(const UiPanel* panel, s32 element) {
    constexpr s32 LOWER = 1, RIGHT = 2; // bits of an element's number
    const UiList& list = gItemMenuCyElementLists[element];
    if (!panelHasFocus(panel)) {
        return;
    }
    // Going up from the first row of Wind leads to the last row of Fire, row 2. The upper elements
    // have nothing above them, so a bump at their top does nothing.
    if (element & LOWER && list.actionResult == UI_LIST_BUMPED_TOP) {
        _passFocus(element, element & ~LOWER, POWERS_PER_ELEMENT - 1);
    } else if (!(element & LOWER) && list.actionResult == UI_LIST_BUMPED_BOTTOM) {
        _passFocus(element, element | LOWER, 0);
    } else if (!padIsHeld(PAD_UP | PAD_DOWN) && padIsPressed(element & RIGHT ? PAD_LEFT : PAD_RIGHT)) {
        _passFocus(element, element ^ RIGHT, list.selectedItemIndex);
    }
}

void itemMenuCyElementTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    const s32 element = task->spawnArg1.value;
    UiList* const list = &gItemMenuCyElementLists[element];
    if (panelIsNew(task)) {
        _openElement(panel, list);
    }
    uiDrawPanelLabel(panel, gItemMenuCyElementTitles[element]);
    // Has to run before _moveBetweenElements(), which reads from the list whether the cursor has
    // bumped against an end in this frame.
    uiUpdateList(list, panel);
    // A press that closes the menu or the screen doesn't move the focus as well.
    if (!panelAnswerButtons(object, UI_RESULT_CONFIRMED)) {
        _moveBetweenElements(panel, element);
    }
    panelTakeAnswers(object);
    s32 fromTop; // the row is chosen already
    // Stays last, so that a press which moved the focus here isn't used a second time by this
    // panel's list.
    panelTakesFocus(object, &fromTop);
}

// The order is that of the element numbers, and the bounds must agree with the bits in
// _moveBetweenElements(): first the left column from top to bottom, then the right.
constexpr UiObjectDesc gItemMenuCyElementPanelDescs[ELEMENTS] = {
    uiPanelRow(UI_STYLE_TITLED, {-144, -80, 144, 72}, 292, itemMenuCyElementTask),
    uiPanelRow(UI_STYLE_TITLED, {-144, -8, 144, 72}, 288, itemMenuCyElementTask),
    uiPanelRow(UI_STYLE_TITLED, {0, -80, 144, 72}, 284, itemMenuCyElementTask),
    uiPanelRow(UI_STYLE_TITLED, {0, -8, 144, 72}, 280, itemMenuCyElementTask),
};

} // namespace

void itemMenuCindralEnergyListTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    if (panelIsNew(task)) {
        // The pointers outlive the screen; those of an earlier opening would keep the loop below
        // from opening new panels.
        std::ranges::fill(_gElementPanels, nullptr);
    }
    for (s32 element = 0; element != ELEMENTS; element++) {
        // An element that found no room is tried again in the next frame, while those already open
        // are left alone. Only Fire starts with the focus.
        if (!_gElementPanels[element]) {
            _gElementPanels[element] =
                uiSpawnObject(&gItemMenuCyElementPanelDescs[element], element, element == 0, 1, object);
        }
    }
    uiDrawTitle(panel, "CY LIST");
    panelDrawHeading(panel, 34, 6, "EXP", PANEL_TEXT_RIGHT);
    panelDrawFigure(panel, 44, 8, gPlayerStatus.exp);
    panelDrawHeading(panel, 122, 6, "MP", PANEL_TEXT_RIGHT);
    panelDrawFigure(panel, 132, 8, gPlayerStatus.mp);
    panelDrawText(panel, panel->contentLeft.s + 159, panel->contentTop.s + 8, textBytes("/"), TEXT_COLOR, 0,
                  PANEL_TEXT_CENTRED, 3);
    panelDrawFigure(panel, 164, 8, gPlayerStatus.mpMax);
    // Reads the answer without panelTakeAnswers(), which would close just the one element that
    // gave it. The result goes up instead, with the main panel as its value, and the four elements
    // stay as they are.
    if (const UiObject* const element = itemMenuAnsweringChild(task)) {
        object->result = element->result;
        object->resultValue = ITEM_MENU_PANEL_MAIN;
    }
}

void itemMenuDrawAbilityDescription(UiObject* object, s32 abilityId) {
    const UiPanel* const panel = &object->panel;
    /// Of the right part, from the content's left edge. It begins right of the middle.
    const s32 x = 52 - panel->contentLeft.s;
    _drawDescription(object, abilityId, panel->contentTop.s + ui::LINE_HEIGHT);
    uiDrawVerticalSeparator(panel, panel->contentTop.s, panel->contentBottom.s, 47);
    // A power that isn't revived has no casting cost to show.
    if (_levelOf(abilityId)) {
        // `x` was made by taking contentLeft away, and panelDrawHeading() adds it again, so the
        // text stands at 52 from the middle, five right of the separator.
        panelDrawHeading(panel, x, 9, "Casting Cost");
        _itemMenuDrawAbilityParameterBar(object, abilityId, 0, x, 26, ATTACHMENT_COLUMN_CAST_COST);
    }
}
