/*
 * Spawns panels, lists and option dialogs as tasks and steps the frame fixture to see how they
 * open, take input and close. The base fixture puts the save record, the pad and the run counter
 * into a known state for each test. A second fixture adds a list whose update runs from its
 * panel's content callback, so a press takes effect in the step that follows it. The tests then
 * read state and results straight from the UI objects.
 */
#include "main/text/ui.h"

#include "main/frame/frame_fixture.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/tasks/task_rows.h"

#include <cstring>

namespace {

// Global because the content callback is a plain function pointer, and a lambda turned into one
// can capture nothing.
s32 _gContentRuns;

class Ui : public FrameTest {
protected:
    Ui() {
        gMcSaveData[0] = {};
        gPadStates[0] = {.inputFormat = 0x41};
        gPadConfirmButtonMask = PAD_CROSS;
        _gContentRuns = 0;
    }
    ~Ui() override { gPadStates[0] = {.inputFormat = 0x41}; }

    // A delay of -1 keeps the panel hidden until its control is set; the other delays count ticks
    // before the opening begins.
    static UiObject* open(s32 delay = 0, UiObject* parent = nullptr, s32 control = 1) {
        const UiObjectDesc descriptor = {.style = 0,
                                         .bounds = {-50, -40, 100, 52},
                                         .otIndexSeed = 18,
                                         .taskPriority = TASK_PRIORITY_PROP,
                                         .contentCallback = [](Task*) { _gContentRuns++; }};
        return uiSpawnObject(&descriptor, 0, control, delay, parent);
    }
    // The buttons are down for one step and cleared after it, so two calls in a row count as two
    // presses and a later step() sees none.
    void press(u16 buttons) {
        gPadStates[0].buttons = gPadStates[0].pressedButtons = buttons;
        step();
        gPadStates[0].buttons = gPadStates[0].pressedButtons = 0;
    }
    // Panels are told from other tasks by their callback; the comparison adds 1 for a match and 0
    // otherwise.
    static s32 panelsAlive() {
        s32 count = 0;
        for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            count += task->callback == _uiDispatchPanelLifecycle;
        }
        return count;
    }
};

TEST_F(Ui, APanelOpensInNineTicksAfterItsDelay) {
    for (const s32 delay : {0, 1, 5}) {
        SCOPED_TRACE(delay);
        const UiObject* object = open(delay);
        EXPECT_EQ(object->panel.otIndex.u, 16) << "panels own four entries each";
        // With a delay of 5 the panel is still opening after 13 steps and open after the 14th.
        step(delay + 8);
        EXPECT_EQ(object->panel.state, UI_PANEL_OPENING);
        step();
        EXPECT_EQ(object->panel.state, UI_PANEL_OPEN);
        EXPECT_EQ(object->panel.control, 1);
    }
}

TEST_F(Ui, AnEndlesslyHiddenPanelWaitsForItsControl) {
    UiObject* object = open(-1, nullptr, 0);
    step(100);
    EXPECT_TRUE(uiIsPanelHidingOrHidden(object));
    EXPECT_EQ(_gContentRuns, 100) << "its content runs unseen";
    object->panel.control = 1;
    step(2);
    EXPECT_EQ(object->panel.state, UI_PANEL_OPENING);
}

TEST_F(Ui, ClosingTakesAllPanelsBelowAndNothingElse) {
    UiObject* root = open();
    UiObject* child = open(0, root);
    open(0, child);
    // Not a panel: what its argument points to is no panel's object.
    static s32 number;
    number = 7;
    // The plain task hangs below the root like a panel would, but its argument points to a number.
    // The number is static, so the pointer outlives the test body.
    taskReparent(root->owner, spawn([](Task*) {}, 0, &number));
    // Four steps are fewer than the nine an opening takes, so the closing begins on panels that
    // are still growing.
    step(4);
    uiStartTreeClosing(root, root->owner);
    EXPECT_EQ(panelsAlive(), 3) << "each shrinks first";
    step(10);
    EXPECT_EQ(panelsAlive(), 0);
    EXPECT_EQ(number, 7);
}

// --- Lists

constexpr s16 ANSWER_MOVE = 35;
// -1 matches no row, since items count from 0.
s32 _gSkippedItem;

// A skipped row answers 65 before the pad is looked at, so it cannot be confirmed. Other rows hand
// back their own index with the answer.
void _row(UiList* list, UiPanel*, s32 item) {
    if (!list->rowInputEnabled) {
        return;
    }
    if (item == _gSkippedItem) {
        list->actionResult = 65;
    } else if (padIsPressed(gPadConfirmButtonMask)) {
        list->commandResult.s = static_cast<s16>(item);
        list->actionResult = ANSWER_MOVE;
    }
}

class UiLists : public Ui {
protected:
    UiLists() {
        _gSkippedItem = -1;
        // The content callback is replaced before the first step, so the counting one from open()
        // does not run here.
        sObject = open();
        sObject->panel.contentCallback = [](Task*) {
            // As menus do whose rows come and go.
            uiRefreshListViewport(&sList, &sObject->panel);
            sList.flags |= 1;
            uiUpdateList(&sList, &sObject->panel);
        };
        sList = {.rowCallbacks = sRows, .itemCount = 5, .rowHeight = 15};
        uiUpdatePanelContentLayout(&sObject->panel, nullptr, nullptr, 0);
        uiInitList(&sList, &sObject->panel);
        sList.flags |= 1;
        // Nine ticks open a panel without delay, so the tests start with an open one.
        step(9);
    }
    // Static because the callback above captures nothing; the constructor sets the list and the
    // object anew for each test.
    static inline UiListRowCallback sRows[] = {_row};
    static inline UiList sList;
    static inline UiObject* sObject;
};

TEST_F(UiLists, TheViewFollowsTheSelection) {
    EXPECT_EQ(sList.visibleRowCount.u, 3);
    press(PAD_DOWN);
    press(PAD_DOWN);
    EXPECT_EQ(soundsStarted, std::vector{2});
    // Rows 0 to 2 are in view, so item 3 needs the view to move down by one, which takes some
    // steps.
    press(PAD_DOWN);
    EXPECT_EQ(sList.selectedItemIndex, 3);
    EXPECT_EQ(sList.firstVisibleItemIndex.u, 0) << "still on its way";
    step(8);
    EXPECT_EQ(sList.firstVisibleItemIndex.u, 1);
    press(PAD_DOWN);
    step(8);

    // Item 4 is the last of five: the press moves nothing, answers 3 and makes no sound.
    press(PAD_DOWN);
    EXPECT_EQ(sList.selectedItemIndex, 4);
    EXPECT_EQ(sList.actionResult, 3);
    EXPECT_TRUE(soundsStarted.empty());

    step();
    press(PAD_L1);
    EXPECT_EQ(sList.firstVisibleItemIndex.u, 0);
    EXPECT_EQ(sList.selectedItemIndex, 2);
}

TEST_F(UiLists, ARowCanBeSteppedOver) {
    _gSkippedItem = 1;
    press(PAD_DOWN);
    // The press lands on item 1, whose row answers 65; the further step lets the list go on in the
    // same direction to item 2.
    step();
    EXPECT_EQ(sList.selectedItemIndex, 2);
    press(PAD_UP);
    step();
    EXPECT_EQ(sList.selectedItemIndex, 0);
}

TEST_F(UiLists, AWrappingListHasNoEnd) {
    sList.wrapNavigation = 1;
    press(PAD_UP);
    EXPECT_EQ(sList.selectedItemIndex, 4);
    // An end stop would answer 3, as in the list that does not wrap.
    EXPECT_EQ(sList.actionResult, 0);
    step(8);
    EXPECT_EQ(sList.firstVisibleItemIndex.u, 4) << "the view turns with it";
    press(PAD_CROSS);
    EXPECT_EQ(sList.actionResult, ANSWER_MOVE);
    EXPECT_EQ(sList.commandResult.s, 4);
    press(PAD_DOWN);
    EXPECT_EQ(sList.actionResult, 0) << "an answer is given once";
    EXPECT_EQ(sList.selectedItemIndex, 0);
}

TEST_F(UiLists, AnEmptyListStandsStill) {
    sList.itemCount = 0;
    uiInitList(&sList, &sObject->panel);
    press(PAD_DOWN);
    EXPECT_EQ(sList.selectedItemIndex, 0);
}

TEST_F(Ui, AnOptionDialogAnswersWithTheOptionsNumber) {
    UiDialogOption no = {"No", nullptr};
    // The options are a chain, so "Yes" is number 1 and "No" number 2. A result of 0 means that
    // nothing has been chosen yet.
    UiDialogOption yes = {"Yes", &no};
    const UiOptionDialogRequest asked = {.optionCount = 2, .options = &yes, .title = "SAVE"};
    UiOptionDialogRequest request = asked;
    const s16 titled = uiSpawnOptionDialog(&request, 0, 0, 0)->panel.bounds.h;
    step(12);
    press(PAD_DOWN);
    EXPECT_EQ(request.result, 0);
    press(PAD_CROSS);
    EXPECT_EQ(request.result, 2);
    // Who asked may free the request while the panel still closes.
    std::memset(&request, 0xFF, sizeof request);
    // The panel runs its whole closing over a request full of 0xFF bytes, so a read of it would
    // meet garbage.
    step(12);
    EXPECT_EQ(panelsAlive(), 0);

    request = asked;
    request.title = nullptr;
    EXPECT_EQ(uiSpawnOptionDialog(&request, 0, 0, 0)->panel.bounds.h, titled - 7);
    // Without options no dialog is made, and the caller gets null.
    request.optionCount = 0;
    EXPECT_EQ(uiSpawnOptionDialog(&request, 0, 0, 0), nullptr);
}

} // namespace
