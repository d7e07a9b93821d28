// The balcony's doors, by day and by night: guest rooms open with their keys.
#include "rooms/kit/doors.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "rooms/kit/sounds.h"
#include "rooms/saltreach_motel_balcony/motel_balcony.h"
#include "rooms/saltreach_motel_rooms/motel_rooms.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Answers the balcony's door requests from a table of three locked doors, and its captions' cues
// from a table of two sounds. Each door names the flag that remembers it as open, the key it
// needs, a caption for either case and what else happens on opening. Room 5 and the loft share the
// master key, whose use drops the other keys; room 6 moves the story on instead.
void _useMasterKey() {
    motel_rooms::dropOtherKeys();
    itemSetIdentified(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY, 1);
}
void _openRoom6() {
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_FACTORY_DOOR_LOCKED, 1);
    gMcSaveData[0].state.sceneEvent = 3;
    objectiveSet(OBJECTIVE_MOTEL_ROOM_6_OPENED);
}

constexpr u16 ROOM_KEY = INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY,
              ROOM_6_KEY = INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY;
constexpr GatedDoor _lockedDoor(u16 area, s16 openFlag, u16 key, s32 caption, s32 lockedCaption,
                                void (*opens)()) {
    constexpr s32 SOUND_KEY = 0x521D000A, SOUND_OPENS = 0x521D0001;
    return {.area = area,
            .openFlag = openFlag,
            .item = key,
            .caption = caption,
            .lockedCaption = lockedCaption,
            .sounds = {SOUND_KEY, SOUND_OPENS},
            .refusesByCaption = true,
            .opens = opens};
}
// The doors share a key but not a flag, so opening room 5 leaves the loft locked. Room 6 shows
// caption 3 without its key and 6 with it.
constexpr GatedDoor _gDoors[] = {
    _lockedDoor(area::SaltreachMotelRoom5, GAME_FLAG_MOTEL_ROOM_5_UNLOCKED, ROOM_KEY, 7, 4, _useMasterKey),
    _lockedDoor(area::SaltreachMotelLoft, GAME_FLAG_MOTEL_LOFT_UNLOCKED, ROOM_KEY, 5, 2, _useMasterKey),
    _lockedDoor(area::SaltreachMotelRoom6, GAME_FLAG_MOTEL_ROOM_6_UNLOCKED, ROOM_6_KEY, 6, 3, _openRoom6),
};

constexpr RoomSound _gSounds[] = {{.cue = 8, .sound = 0x521D0008}, {.cue = 9, .sound = 0x521D0009}};

} // namespace

// A door that isn't in the table, such as the one to the car park, lets her through without a
// caption.
s32 motel_balcony::resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    return openDoors<resolveInSaltreach, _gDoors>(request, reply);
}

s32 motel_balcony::cue(s32 number) {
    return playCue<_gSounds>(number);
}
