// A panel that fills the screen: a keypad, a fuse box, a terminal. She works it with a pointer, and nobody is
// seen meanwhile. A panel is its places, what they do, and perhaps something that it draws:
//
//     constexpr ActionPromptHotspot _gPlaces[] = {{-84, -87, 14, 14, SOCKET}, {-134, 0, 43, 88, SWITCH}};
//
//     struct FuseBox : PanelWork {
//         s16 fuse;
//     };
//     void _answer(Task* panel, const ActionPromptHotspot& place, bool isConfirmed); // captions, flags
//
//     constexpr RoomPanel _gPanel = {.view = 4, .places = _gPlaces, .answer = _answer};
//     TaskDesc gFuseBoxTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, panelTask<FuseBox, _gPanel>);
//
// Whoever spawns it asks with taskPollKill() whether it is over; panelOpen() does both. Cancel leaves it,
// with the result 0, unless the panel refuses.
#pragma once

#include "main/tasks/messages.h"
#include "main/tasks/task_types.h"
#include "rooms/kit/panels/cursor.h"

#include <span>

/// A place that can be pressed, in pixels from the screen's centre. Its right and lower edge belong to it, so
/// it is a pixel wider and higher than it says.
struct ActionPromptHotspot {
    s16 x, y, w, h;
    s16 id;
    u8 promptKind = 0; // what the menu offers there: 0 "Examine", 1 "Push"
};

/// The first one there, or null.
const ActionPromptHotspot* actionPromptHitTest(std::span<const ActionPromptHotspot> places,
                                               ActionPromptCursorPos at);

/// What the work of each panel begins with.
struct PanelWork {
    const ActionPromptHotspot* chosen;
};

/// Task::state. A panel may go to each of them, and to its own.
enum PanelState : s32 {
    PANEL_OPENS,
    PANEL_SHOWS_POINTER,
    PANEL_IS_WORKED,
    PANEL_ASKS, // the menu offers what can be done at the place
    PANEL_ANSWERS,
    PANEL_CLOSES,
    PANEL_OWN_STATES, // from here on those of RoomPanel::states
};

struct RoomPanel {
    u8 view;
    u8 viewAfter = 0; // 0 for the one from before
    std::span<const ActionPromptHotspot> places;
    const TaskMessageEntry* messages = nullptr; // key items that the room passes on
    void (*begin)(Task* panel) = nullptr;
    /// Or one of its own, for what is shown before anything can be pressed.
    s32 firstState = PANEL_SHOWS_POINTER;
    /// True when the press has done something already, and there is nothing to ask.
    bool (*press)(Task* panel, const ActionPromptHotspot& place) = nullptr;
    /// In each frame in which the pointer is there.
    void (*hover)(const ActionPromptHotspot& place) = nullptr;
    /// Whether Cancel leaves it; null when it always does.
    bool (*mayLeave)(Task* panel) = nullptr;
    /// After the menu. The panel is worked again, unless this goes to another state.
    void (*answer)(Task* panel, const ActionPromptHotspot& place, bool isConfirmed);
    std::span<const TaskFunc> states = {};
    void (*draw)(Task* panel) = nullptr; // in each frame, the last one too
};

void panelRun(Task* panel, const RoomPanel& what, u32 workBytes);

template <typename Work, const RoomPanel& PANEL> void panelTask(Task* panel) {
    panelRun(panel, PANEL, sizeof(Work));
}

/// For a room that need not know its result.
void panelOpen(TaskDesc& panel);
/// Hands the key item that she uses to the open panel. Without one it is refused.
s32 panelUseKeyItem(s32 item);

/// For states of its own in which nothing can be pressed.
void panelHidePointer();
/// Ends it, but she stays hidden and held, and its view stays: something follows that sees to them.
void panelHandOver(Task* panel, s32 result);
