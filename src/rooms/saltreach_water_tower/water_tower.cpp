/*
 * Decides what each door at the foot of the water tower answers, and drops an unfinished run when
 * she goes. resolveDoor has the stage fill in the reply first, leaves the kitchen's door to the
 * kit, and answers for the others from the stage and the story flags. A mere query skips the flag
 * writes and the caption here, but gets the same answer as a real try. The sounds of the room's
 * cues come from a table of their own.
 */
#include "rooms/saltreach_water_tower/water_tower.h"

#include "gameplay/items/item_ids.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/sounds.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

constexpr GatedDoor _gKitchenDoor = {.openFlag = GAME_FLAG_KITCHEN_WATER_TOWER_DOOR_UNLOCKED,
                                     .item = INVENTORY_COLLECTION_ID_SALOON_KEY,
                                     .identifies = INVENTORY_COLLECTION_ID_SALOON_KEY,
                                     .caption = 10,
                                     .lockedCaption = 6,
                                     .sounds = {0x5214000E, 0x52140003},
                                     .refusesByCaption = true};
constexpr RoomSound _gSounds[] = {{.cue = 8, .sound = 0x52140008}, {.cue = 13, .sound = 0x5214000D}};

} // namespace

s32 water_tower::resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInSaltreach(request, reply);
    if (request.areaId == area::SaltreachGRKitchen) {
        return passDoor(_gKitchenDoor, reply);
    }
    const bool leaves = !reply.queryOnly, leadsUp = request.areaId == area::SaltreachWaterTank;
    // BLOCK_STAYS_OUT is a different value and outlasts her leaving.
    if (leaves && gameFlagGetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE) == BLOCK_IS_OUT) {
        gameFlagSetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE, BLOCK_IS_BACK);
    }
    if (leaves && leadsUp && gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE) == BRASK_DESERT_BY_NIGHT) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, 0);
    }
    // By day the way up needs RUN_MADE; by night it opens whatever the progress. The other doors
    // that get this far are open at once.
    const bool isOpen = !leadsUp || gGameSession->location.stage == STAGE_SALTREACH_NIGHT ||
                        gameFlagGetNibble(GAME_FLAG_WATER_TOWER_PROGRESS) == RUN_MADE;
    if (leaves && !isOpen) {
        constexpr s32 CAPTION_NOT_YET = 40; // of our own disc: other files end before it
        capRunCommandWithTransition(CAPTION_NOT_YET);
    }
    return isOpen ? ROOM_VARIANT_TRANSITION_DIRECT : ROOM_VARIANT_TRANSITION_REFUSED;
}

s32 water_tower::cue(s32 number) {
    return playCue<_gSounds>(number);
}
