/*
 * Judges the room from the player's hit points, the attachment mode and the display's pending
 * mode.
 */
#include "gameplay/scenes/room_quiet.h"

#include "gameplay/combat/attachment_state.h"
#include "main/frame/display.h"
#include "main/saves/savedata.h"

bool roomIsQuiet() {
    return gPlayerStatus.hp > 0 && gAttachmentState.mode != ATTACHMENT_MODE_WHEEL_OPEN &&
           !gDisplayState.pendingMode;
}
