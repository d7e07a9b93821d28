// What the files of the underground parking share: its states, what is said there, its telephone, car and
// panel.
#pragma once

#include "gameplay/areas/room.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/session.h"

namespace underground_parking {

/// Which car stands where. Between the first state and the right car others come, or nothing.
enum RoomState : u8 { STATE_FIRST = 1, STATE_RIGHT_CAR = 5, STATE_AT_POST, STATE_AWAKE, STATE_GONE };
inline u8 state() {
    return gGameSession->location.roomState;
}

enum Caption : s32 {
    CAPTION_DEAD_PANEL = 1,
    CAPTION_WITHOUT_NOTE,
    CAPTION_GATE = 10,
    CAPTION_DRIVE,
    CAPTION_GET_IN,
    CAPTION_SAVES,
    CAPTION_PANEL_DONE = 16,
    CAPTION_WAKES,
    CAPTION_IS_RINGING = 30,
    CAPTION_CALL,
};
/// The room's second file of texts
constexpr s32 OTHER_TEXTS = scriptFileAndLetters(2, 768, 0);

// --- parking_telephone.cpp

constexpr u8 VIEW_CALL = 20;
/// When the room starts. In the last chapter it rings once, and nobody leaves before it is answered.
void startRinging();
void hearRinging();
bool isRinging();
void useTelephone();

// --- parking_car.cpp: in the lift, at its post, awake

void getIntoCar();
/// A scene that begins when the menu has closed.
RoomKeyItemUse wakeCar();
void useCar();

// --- parking_panel.cpp

/// What was entered at the panel is forgotten with the room.
void resetPanel();
void openPanel();

} // namespace underground_parking
