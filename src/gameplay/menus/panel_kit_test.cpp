/*
 * Runs small made-up panels under the menu fixture and checks how they answer, pass the focus,
 * draw their rows and close. A test opens a panel whose content function is a template argument,
 * steps frames or presses buttons, and then reads the panel's fields. Content functions can't
 * capture anything, so they share file-wide variables with the tests, which have to be set before
 * the frame that reads them. Panels opened inside a loop are closed at the end of the round, so
 * that the next one starts without them.
 */
#include "gameplay/menus/panel_kit.h"

#include "gameplay/menus/choice.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/menu_fixture.h"
#include "gameplay/menus/menu_mode.h"
#include "main/flow/stagemode.h"
#include "main/frame/displaymode.h"
#include "main/frame/frame_pacing.h"
#include "main/text/panel_row.h"

namespace {

// An answer that panelTakeAnswers() has no rule for: it must come back to the caller, without
// closing the child or becoming the parent's result.
constexpr s16 ANSWER_OWN = 36;

/// A panel that does what the test tells it.
template <void (*CONTENT)(UiObject*, Task*)> constexpr UiObjectDesc _panel() {
    // CONTENT is a template argument, so the lambda captures nothing and still converts to the
    // plain function pointer a descriptor holds. panelBegin() clears the last answer first, so a
    // content function has to give its answer anew in each frame.
    return uiPanelRow(UI_STYLE_TITLED, {-60, -70, 144, 90}, 40,
                      [](Task* task) { CONTENT(panelBegin(task), task); });
}

class PanelKit : public MenuTest {};

// --- Children

s16 _gChildAnswer, _gRead;
void _parent(UiObject* object, Task*) {
    // Written in each frame: once the child closes, 0 replaces the answer that was read before.
    _gRead = panelTakeAnswers(object, UI_RESULT_CONFIRMED);
}
void _child(UiObject* object, Task*) {
    // 0 counts as no answer, so the child stays silent until the test sets one.
    object->result = _gChildAnswer;
    object->resultValue = 52;
}

TEST_F(PanelKit, AParentMakesTheMostOfAnAnswer) {
    struct Case {
        s16 answer, result;
        bool closes;
    };
    for (const Case& c :
         {Case{UI_RESULT_CONFIRMED, 0, true}, Case{ITEM_MENU_RESULT_MOVE, 0, true},
          Case{ITEM_MENU_RESULT_COMMAND_DONE, UI_RESULT_CONFIRMED, false},
          Case{UI_RESULT_CANCELLED, UI_RESULT_CANCELLED, false}, Case{ANSWER_OWN, 0, false}}) {
        SCOPED_TRACE(c.answer);
        // Left over from the round before, an answer would be given while the new child still
        // opens.
        _gChildAnswer = 0;
        UiObject* const parent = open(_panel<_parent>());
        UiObject* const child = panelOpen(parent, _panel<_child>(), 0);
        EXPECT_EQ(parent->panel.control, 0);
        step(OPENING_FRAMES);
        _gChildAnswer = c.answer;
        step(3);
        EXPECT_EQ(parent->result, c.result);
        EXPECT_EQ(child->panel.state == UI_PANEL_CLOSING, c.closes);
        // The bool compares as 0 or 1: the parent has the focus back just when the child closes.
        EXPECT_EQ(parent->panel.control, c.closes);
        EXPECT_EQ(_gRead, c.closes ? 0 : c.answer) << "a closing panel has nothing to say";
        uiStartTreeClosing(parent, parent->owner);
        step(OPENING_FRAMES);
    }
}

// --- Notices

Notice _gNotice;
void _notice(UiObject* object, Task* task) {
    if (panelIsNew(task)) {
        noticeStart(task, 40);
    }
    itemMenuDrawLine(object, 15, "Full.");
    noticeUpdate(task, _gNotice);
}

TEST_F(PanelKit, ANoticeStaysForItsTimeOrUntilItIsRead) {
    // With two ticks a frame the clocks differ: 40 ticks are over after 20 frames.
    gDisplayState.frameTicks = 2;
    // Gives the frame in which the notice answers, counted on from OPENING_FRAMES. The loop gives
    // up at 60, which stands for a notice that never answered, and the result must then still be
    // 0.
    const auto framesOf = [this](Notice notice, u16 buttons, s32 control) {
        _gNotice = notice;
        UiObject* const panel = open(_panel<_notice>());
        panel->panel.control = control;
        s32 frames = OPENING_FRAMES;
        while (!panel->result && frames < 60) {
            press(buttons);
            frames++;
        }
        EXPECT_EQ(panel->result, frames == 60           ? 0
                                 : buttons == PAD_START ? UI_RESULT_CANCELLED
                                                        : ITEM_MENU_RESULT_COMMAND_DONE);
        uiStartTreeClosing(panel, panel->owner);
        step(OPENING_FRAMES);
        return frames;
    };
    EXPECT_EQ(framesOf({}, 0, 1), 40);
    EXPECT_EQ(framesOf({.clock = NOTICE_CLOCK_TICKS}, 0, 1), 20);
    EXPECT_EQ(framesOf({}, 0, 0), 60) << "it waits for the focus";
    // The first press after the opening ends it, long before the 40 frames are over.
    EXPECT_EQ(framesOf({}, PAD_CIRCLE, 1), OPENING_FRAMES + 1);
    EXPECT_EQ(framesOf({}, PAD_START, 1), OPENING_FRAMES + 1);
    // Cross is pressed in each counted frame and must not shorten the time.
    EXPECT_EQ(framesOf({.endsWithButtons = false}, PAD_CROSS, 1), 40);
}

// --- Rows

void _drawSell(UiList* list, UiPanel* panel, s32) {
    commandRow(list, panel,
               {.label = "Sell", .prompt = "For BP.", .answer = UI_RESULT_CONFIRMED, .value = 12});
}
void _drawKnife(UiList* list, UiPanel* panel, s32) {
    showSelected(list, panel, INVENTORY_ITEM_GPS);
    // Only the row with the input may open the information, else one Triangle would count for rows
    // the cursor isn't on.
    if (list->rowInputEnabled) {
        openInfo(uiObjectOf(panel), INVENTORY_ITEM_GPS);
    }
}
UiListRowCallback _gRows[] = {_drawKnife, _drawSell};
UiList _gList = {.rowCallbacks = _gRows, .itemCount = 2, .rowHeight = 15};
void _list(UiObject* object, Task* task) {
    if (panelIsNew(task)) {
        uiFitPanelToList(&_gList, &object->panel);
    }
    uiUpdateList(&_gList, &object->panel);
    // Comes after the list: a row that was confirmed has set its answer by then, and
    // panelAnswerButtons() leaves an existing answer alone.
    panelAnswerButtons(object, ITEM_MENU_RESULT_COMMAND_DONE);
}

TEST_F(PanelKit, RowsTellWhatTheyAreAndAct) {
    ItemDesc& item = gItemDescriptors[INVENTORY_ITEM_GPS];
    // The descriptor is a global, so the copy is put back at the end for other tests.
    const ItemDesc before = item;
    item.textFields = textBytes("GPS\nShows the way.\n\n\n\n\n");
    itemSetIdentified(INVENTORY_ITEM_GPS, 1);
    // No content function is needed: the test reads the prompt from the task's argument, not from
    // what is drawn.
    UiObject* const prompt = open(uiPanelRow(0, {0, 90, 90, 20}, 20, nullptr));
    gUiPromptObject = prompt;
    const auto promptText = [prompt] {
        const auto* const text = static_cast<const char*>(prompt->owner->spawnArg1.pointer);
        return std::string(text, strcspn(text, "\n"));
    };
    UiObject* const panel = open(_panel<_list>());
    EXPECT_EQ(promptText(), "Shows the way.");
    EXPECT_EQ(itemMenuGetPrimaryPreviewItem(), INVENTORY_ITEM_GPS);

    gItemMenuDestinationSelectionMode = 1;
    // The first row draws no text of its own, so the command is all there is to read.
    EXPECT_EQ(read(), "Sell\n");
    EXPECT_EQ(promptText(), "Select destination.");
    gItemMenuDestinationSelectionMode = 0;

    press(PAD_DOWN);
    step();
    EXPECT_EQ(promptText(), "For BP.");
    press(PAD_CROSS);
    EXPECT_EQ(panel->result, UI_RESULT_CONFIRMED);
    EXPECT_EQ(panel->resultValue, 12);
    EXPECT_EQ(soundsStarted, std::vector<s32>{ITEM_MENU_SOUND_CONFIRM});
    step();
    // The answer lasted one frame: panelBegin() has cleared it.
    EXPECT_EQ(panel->result, 0);
    press(PAD_CIRCLE);
    EXPECT_EQ(panel->result, ITEM_MENU_RESULT_COMMAND_DONE);
    // Pressed together, the menu button wins over cancel.
    press(PAD_START | PAD_CIRCLE);
    EXPECT_EQ(panel->result, UI_RESULT_CANCELLED);
    item = before;
}

// --- Neighbours

s32 _gArrivedAt;
void _neighbour(UiObject* object, Task*) {
    panelTakesFocus(object, &_gArrivedAt);
}

TEST_F(PanelKit, TheFocusArrivesAtTheCursorsHeight) {
    UiObject* const left = open(_panel<_neighbour>());
    UiObject* const right = open(_panel<_neighbour>());
    // Both panels were opened with the focus; it is taken from the right one by hand, so that it
    // can arrive there.
    right->panel.control = 0;
    // The height goes over in screen coordinates, so the panel's origin and content top are added
    // here and must be gone again from what arrives.
    passFocus(left, right, right->panel.contentOriginY.s + right->panel.contentTop.s + 37);
    step();
    EXPECT_EQ(_gArrivedAt, 37);
    EXPECT_EQ(left->panel.control, 0);
    EXPECT_EQ(right->panel.control, 1);
}

// --- Choices

constexpr Choice CHOICE = {.title = "Select",
                           .detail = EQUIPMENT_DETAIL_ARMOR,
                           .hasFigures = false,
                           .itemAt = [](s32 row) -> s32 { return INVENTORY_ITEM_LEATHER_JACKET + row; }};
UiListRowCallback _gChoiceRow[] = {[](UiList* list, UiPanel* panel, s32) {
    commandRow(list, panel, {.label = "Coat", .answer = ITEM_MENU_RESULT_COMMAND_DONE});
}};
// Five rows with room for four, so that the height and the drawn text show the visible rows and
// not the whole list.
UiList _gChoiceList = {
    .rowCallbacks = _gChoiceRow, .itemCount = 5, .visibleRowCount = {.u = 4}, .rowHeight = 15};
void _choice(UiObject* object, Task* task) {
    if (panelIsNew(task)) {
        choiceOpen(CHOICE, &_gChoiceList, object);
    }
    choiceUpdate(CHOICE, &_gChoiceList, object);
}

TEST_F(PanelKit, AChoiceCoversItsParentUntilSomethingIsChosen) {
    // Choosing and cancelling must end alike: both answer UI_RESULT_CONFIRMED, although the row
    // itself gives ITEM_MENU_RESULT_COMMAND_DONE, and so the parent closes the choice and takes
    // the focus back.
    for (const u16 button : {PAD_CROSS, PAD_CIRCLE}) {
        UiObject* const parent = open(_panel<_parent>());
        UiObject* const choice = panelOpen(parent, _panel<_choice>(), 0);
        const std::string text = read(30);
        // "Coat" has one "o", so the count is that of the rows drawn.
        EXPECT_EQ(std::ranges::count(text, 'o'), 4) << text;
        EXPECT_TRUE(uiIsPanelHidingOrHidden(parent));
        EXPECT_EQ(choice->panel.bounds.h, 4 * 15 + 76 + 14);
        press(PAD_DOWN);
        step();
        EXPECT_EQ(gItemMenuRoomRestorePending, 1) << "the picture lies where the room's were";
        press(button);
        EXPECT_EQ(choice->result, UI_RESULT_CONFIRMED);
        step(30);
        EXPECT_EQ(parent->panel.state, UI_PANEL_OPEN);
        EXPECT_EQ(parent->panel.control, 1);
        uiStartTreeClosing(parent, parent->owner);
        step(OPENING_FRAMES);
    }
}

// --- Modes

UiObject* _gModePanel;
// The task's argument counts the failures to come. Started with 2, the calls see 2, 1 and 0: two
// give null, the third opens the panel.
constexpr MenuMode MODE = {.open = [](Task* task) -> UiObject* {
                               const UiObjectDesc descriptor = _panel<_child>();
                               return task->spawnArg1.value-- > 0
                                          ? nullptr
                                          : _gModePanel = uiSpawnObject(&descriptor, 0, 1, 1, nullptr);
                           },
                           .closingFrames = 9,
                           .close = nullptr};

TEST_F(PanelKit, AModeGivesTheRoomBack) {
    // Another test may have left an answer here, which would end the mode as soon as its panel
    // runs.
    _gChildAnswer = 0;
    _gStageTransitionStorage = {};
    s32 reported = 0;
    const s32 inRoom = displayRoomPrimitiveArena(&reported).bytes;
    spawn([](Task* task) { menuModeTask(task, MODE); }, 2);
    step(2);
    EXPECT_EQ(gGameSession->uiOpen, 0) << "there was no room for it";
    step(OPENING_FRAMES);
    EXPECT_EQ(gGameSession->uiOpen, 1);
    EXPECT_GT(displayRoomPrimitiveArena(&reported).bytes, inRoom) << "menus are full of text";
    _gChildAnswer = UI_RESULT_CANCELLED;
    step(2);
    s32 frames = 0;
    // The limit of 20 ends the loop even if the mode never closes; the count then differs from
    // closingFrames.
    for (; gGameSession->uiOpen && frames < 20; frames++) {
        step();
    }
    EXPECT_EQ(frames, MODE.closingFrames);
    EXPECT_EQ(_gStageTransitionStorage.requestFlags, STAGE_REQUEST_EXIT);
    EXPECT_EQ(displayRoomPrimitiveArena(&reported).bytes, inRoom);
}

} // namespace
