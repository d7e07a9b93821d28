/*
 * Chooses and plays a room's captions. captionAnswer takes the first row whose command and
 * conditions fit, and captionSay starts it: through captionPlay when it stops all, else as an
 * event.
 */
#include "rooms/kit/captions.h"

#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"

namespace {

// A flag or thing below 0 and an item of 0 ask for nothing; flag 0 is tested like the others.
bool _holds(const RoomCaption& row) {
    return (row.flag < 0 || gameFlagGetNibble(row.flag) >= row.flagFrom) &&
           (row.thing < 0 || areaGetCurrentObjectState(row.thing) == row.thingState) &&
           (!row.item || inventoryHasCollectedBit(row.item));
}

} // namespace

bool captionAnswer(const RoomCaption* rows, s32 count, s32 command) {
    for (const RoomCaption* row = rows; row != rows + count; row++) {
        if (row->command == command && _holds(*row)) {
            // With command 5 and caption 0, caption 5 is said.
            captionSay(row->caption ? row->caption : row->command, row->way);
            return true;
        }
    }
    return false;
}

void captionSay(s32 caption, CaptionWay way) {
    if (way == CAPTION_STOPS_ALL) {
        captionPlay(caption, CAP_PLAYBACK_DISPLAY_TRANSITION);
    } else {
        capSpawnEventIfIdle(caption, way);
    }
}

s32 captionPlay(s32 caption, CapPlaybackMode playback, s32 text) {
    const CapCommandHead* const head = capFindCommand(caption);
    return head && head->kind == CAP_COMMAND_ROOM ? capStartSequenceSlot(caption, playback, text)
                                                  : capRunCommand(caption, playback);
}
