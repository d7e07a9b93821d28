// Panels with frames and open/close animation, and the lists and dialogs inside them.
// Screen coordinates are centred: x from -160, y from -120.
#pragma once

#include "main/tasks/task_types.h"
#include "vantic/types.h"

/// For fields that are read both signed and unsigned.
union UiHalf {
    u16 u;
    s16 s;
};
union UiByte {
    u8 u;
    s8 s;
};

// The numbers index the table of state handlers. A new object starts at 0, so UI_PANEL_INITIAL has
// to keep that value.
enum UiPanelState : s32 {
    UI_PANEL_INITIAL = 0,
    UI_PANEL_OPENING = 1,
    UI_PANEL_OPEN = 2,
    UI_PANEL_CLOSING = 3,
    UI_PANEL_HIDING = 4,
    UI_PANEL_HIDDEN = 5,
};

constexpr s32 UI_STYLE_TITLED = 2;
constexpr s32 UI_STYLE_PULSING = 4;
constexpr s32 UI_STYLE_TRANSLUCENT = 1 << 16;
constexpr s32 UI_STYLE_DIM_SCREEN = 1 << 17;

// State that the panel's task and its content share. The content reads `control` and may write it
// to ask for a mode; the dispatcher renews the content fields from `bounds` and `style` before
// each run.
struct UiPanel {
    union {
        s32 control; // 0 inactive, 1 active, others are commands to the content
        struct {
            // The low half of `control`. It reads 0 while the panel is suspended, because the mode
            // is then shifted into `suspended`.
            s16 current;
            s16 suspended;
        } modes;
    };
    // The low bits and those from 16 up are the UI_STYLE flags; bits 4 to 7 choose how the frame
    // grows. Negative draws no panel.
    s32 style;
    s32 state;
    // The outer size, with frame and title.
    RECT bounds;
    // A multiple of four; the panel uses this entry and the three after it.
    UiHalf otIndex;
    // Falls to 0 while opening and rises while closing or hiding. In a hidden panel it is the time
    // left plus the length of the animation, or negative for no time limit.
    s16 animationTicks;
    // Edges relative to the content's origin, so top and left are zero or negative in a panel of
    // normal size.
    UiHalf contentTop, contentBottom, contentLeft, contentRight;
    UiHalf contentOriginX, contentOriginY;
    // Runs while the panel is hidden or animated too, but then sees no active mode. May be null.
    TaskFunc contentCallback;
};

/// What content code leaves for its caller.
constexpr s16 UI_RESULT_CANCELLED = -1;
constexpr s16 UI_RESULT_CONFIRMED = 6;

struct UiObject {
    UiPanel panel;
    Task* owner;
    s16 resultValue;
    s16 result;
};
// With 8-byte pointers the panel takes 48 bytes, the owner 8 and the results 4; the rest is
// padding.
static_assert(sizeof(UiObject) == 64);

/// The panel whose content task this is.
inline UiObject* uiObjectOf(const Task* task) {
    return static_cast<UiObject*>(task->spawnArg2.pointer);
}
/// A panel is the first member of its object.
inline UiObject* uiObjectOf(UiPanel* panel) {
    // Valid only for a panel that lies inside a UiObject, not for a separate UiPanel.
    return reinterpret_cast<UiObject*>(panel);
}

struct UiObjectDesc {
    s32 style;
    RECT bounds;
    // The low two bits are dropped.
    u16 otIndexSeed;
    u16 field_E;
    u16 taskFlags;
    u16 taskPriority;
    TaskFunc contentCallback;
    s32 taskDataValue;
};

// A delay of 0 opens the panel at once, and a negative one keeps it hidden until its control
// becomes 1. Gives null if the task or the object cannot be made. The object belongs to its task
// and is freed when that exits.
UiObject* uiSpawnObject(const UiObjectDesc* descriptor, TaskSpawnArg contentArg, s32 controlMode,
                        s32 openingDelayTicks, UiObject* parent);
// Takes all panels below the object along. The object stays valid until its animation has ended.
void uiStartTreeClosing(UiObject* object, Task* unused);
// Unlike closing, this keeps the object, and the panels below it are not told.
void uiStartPanelHiding(UiObject* object, Task* unused);
void uiStartPanelOpening(UiPanel* panel, Task* task);
// A delay of 0 opens at once, as does any delay if the panel is not hidden.
void uiLimitHiddenDelayOrOpen(UiPanel* panel, Task* task, s32 delayTicks);
s32 uiIsPanelHidingOrHidden(const UiObject* object);
void uiObjectTaskExit(Task* task);
void _uiDispatchPanelLifecycle(Task* task);
// Takes the size without frame and title; a value of zero or less leaves that dimension as it is.
void uiSetPanelContentSize(UiPanel* panel, s32 contentWidth, s32 contentHeight);
// Also moves the panel to the centre, so a position set earlier is lost.
void uiSizePanelForText(UiPanel* panel, const u8* text, s32 extraWidthPixels, s32 extraHeightPixels);
void uiSizePanelForTextDefault(UiPanel* panel, const u8* text);
void uiSizePanelForTextWide(UiPanel* panel, const u8* text);
// `innerRect` is written only when `outerRect` is given, and must not be null then.
s32 uiUpdatePanelContentLayout(UiPanel* panel, const RECT* outerRect, RECT* innerRect, s32 unused);
void uiDrawPanelLabel(UiPanel* panel, const char* label);
void uiDrawPanelLabelWithChildFocus(UiPanel* panel, const char* label);
void uiDrawTitle(UiPanel* panel, const char* title);
void uiDrawBeveledRect(const UiPanel* panel, s32 left, s32 top, s32 width, s32 height, u32 colorWord,
                       s32 raisedBevel);
void uiDrawRaisedRect(const UiPanel* panel, s32 left, s32 top, s32 width, s32 height, u32 colorWord);
void uiDrawRecessedRect(const UiPanel* panel, s32 left, s32 top, s32 width, s32 height, u32 colorWord);
void uiFillRectInterior(const UiPanel* panel, s32 left, s32 top, s32 width, s32 height, u32 colorWord);
void uiDrawHorizontalSeparator(const UiPanel* panel, s32 left, s32 right, s32 centerY);
void uiDrawVerticalSeparator(const UiPanel* panel, s32 top, s32 bottom, s32 centerX);
void uiDrawFlatCaret(const UiPanel* panel, s32 tipX, s32 tipY, u32 colorRgb, s32 pointsDown);
void uiQueueTexturePage(s32 otIndex, s32 blendMode);
s32 uiGetTextRowsHeight(s32 rowCount);
void uiDrawRectFrame(RECT* rect, s32 otIndex, s32 style, const char* title);

struct UiList;
using UiListRowCallback = void (*)(UiList* list, UiPanel* panel, s32 itemIndex);

/// flags
constexpr u8 UI_LIST_ONE_CALLBACK = 1; // every row uses callback 0
constexpr u8 UI_LIST_SYSTEM_SOUND = 2;
/// actionResult
constexpr s16 UI_LIST_BUMPED_TOP = 2;
constexpr s16 UI_LIST_BUMPED_BOTTOM = 3;
constexpr s16 UI_LIST_STEP_OVER_ROW = 65; // written by a row: the selection moves on

// One list's settings, selection and scroll position, together with the results that its rows and
// its caller exchange.
struct UiList {
    UiListRowCallback* rowCallbacks;
    u8 itemCount;
    UiByte visibleRowCount;
    s8 wrapNavigation;
    s8 rowHeight; // 0 means 10; 46 a list without highlight bar and cursor
    s8 currentItemIndex;
    UiByte firstVisibleItemIndex;
    u8 flags;
    s8 navigationStep;
    s32 rowInputEnabled;
    s32 selectedItemIndex;
    s16 scrollPixelsRemaining;
    s8 scrollDirection;
    s8 topInset;
    UiHalf rowTextX, rowTextY;
    u32 colorRgb;
    UiHalf commandResult;
    // Holds one of the UI_LIST values above; a row can write UI_LIST_STEP_OVER_ROW here.
    s16 actionResult;
};

void uiInitList(UiList* list, const UiPanel* panel);
void uiRefreshListViewport(UiList* list, const UiPanel* panel);
void uiFitPanelToList(UiList* list, UiPanel* panel);
void uiUpdateList(UiList* list, UiPanel* panel);
void uiSetListSystemCursorSound(UiList* list, s32 enabled);
void uiEaseAndDrawCursor(const UiPanel* panel, s32 contentX, s32 contentY);
s32 uiGetCursorPositionWord();
/// 0 orange, 1 white, 2 dim grey.
u32 uiGetTextColor(const UiObject* unused, s32 colorIndex);
void uiPositionRowDialog(UiPanel* dialogPanel, const UiList* list, const UiPanel* listPanel);

// The options form a chain through `next`, in addition to being counted in the request.
struct UiDialogOption {
    const char* text;
    UiDialogOption* next;
};

// The answer comes back in `result`, so the request has to stay in place for as long as the dialog
// is open.
struct UiOptionDialogRequest {
    s16 optionCount;
    s16 result; // 0 while open, then the option's number from 1, or -1
    UiDialogOption* options;
    const char* title;
    u8 flags; // bit 0: may be cancelled
};

UiObject* uiSpawnOptionDialog(UiOptionDialogRequest* request, s32 unused1, s32 unused2, s32 unused3);
void uiSetPromptText(const u8* text, s32 unused1, s32 unused2);
void uiSetPromptCyItem(s32 cyItemId, s32 unused1, s32 unused2);
void uiUpdateOptionsAfterLoadTask(Task* owningTask);
extern UiObject* gUiPromptObject;
