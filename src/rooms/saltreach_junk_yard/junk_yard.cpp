/*
 * Picks a caption for two things in the yard, by story flags and by what still lies there: the
 * rope asks whether driveway progress is still 0, and other command numbers do nothing.
 */
#include "rooms/saltreach_junk_yard/junk_yard.h"

#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"

namespace {

/// Each also has a caption of its number.
constexpr s32 COMMAND_ROPE = 6, COMMAND_WRECK = 8;
constexpr s32 CAPTION_WRECK_EMPTY = 9, CAPTION_ROPE_NOT_HERS = 12;

// Whether the thing is still there is asked first, so an emptied wreck gives caption 9 whatever
// the flags say. Otherwise both flags must agree for command 8 to run directly.
void _lookIntoWreck() {
    constexpr s32 THING = 28, FIRST_TEXT = 0;
    if (areaGetCurrentObjectState(THING) != AREA_OBJECT_PRESENT) {
        capRunCommandWithTransition(CAPTION_WRECK_EMPTY);
    } else if (!gameFlagGetNibble(GAME_FLAG_BURNER_DEFEATED) &&
               gameFlagGetNibble(GAME_FLAG_NIGHT_MAIN_STREET_CUTSCENE_SEEN)) {
        capRunCommandWithTransition(COMMAND_WRECK);
    } else {
        capStartSequenceSlot(COMMAND_WRECK, CAP_PLAYBACK_DISPLAY_TRANSITION, FIRST_TEXT);
    }
}

} // namespace

s32 junk_yard::command(s32 number) {
    if (number == COMMAND_WRECK) {
        _lookIntoWreck();
    } else if (number == COMMAND_ROPE) {
        capRunCommandWithTransition(gameFlagGetNibble(GAME_FLAG_DRIVEWAY_PROGRESS) ? COMMAND_ROPE
                                                                                   : CAPTION_ROPE_NOT_HERS);
    }
    return 0;
}
