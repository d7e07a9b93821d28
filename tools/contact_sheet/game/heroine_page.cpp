// The heroine in the test room, led by the pad.
#include "contact_sheet/room_shot.h"
#include "main/pads/pad.h"

namespace {

// Shows the heroine in the room, runs one step, then sets her place, yaw and buttons, so that the
// given number of frames starts from the middle with the buttons already down.
ContactShot _led(const char* name, s32 yaw, u16 buttons, s32 frame) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        room.lookAt({ROOM_MIDDLE_X, -700, ROOM_MIDDLE_Z, 0}, 3400);
        room.showPlayer();
        room.step();
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, yaw);
        gGameSession->padHeld = buttons;
    });
}

// "walks" and "walks on" have the same yaw and button and differ only in the frame, 9 and 18, so
// they are two moments of one walk.
const ContactPage _gHeroine("heroine", {
                                           _led("stands", 2600, 0, 20),
                                           _led("walks", 600, PAD_UP, 9),
                                           _led("walks on", 600, PAD_UP, 18),
                                           _led("runs", 2200, PAD_UP | PAD_CROSS, 14),
                                           _led("walks back", 2600, PAD_DOWN, 14),
                                           _led("turns", 2600, PAD_RIGHT, 9),
                                           _led("at the wall", 0, PAD_UP | PAD_CROSS, 40),
                                       });

} // namespace
