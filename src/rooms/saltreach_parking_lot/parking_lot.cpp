/*
 * Answers for the car park's doors and sounds, by day and by night alike. Both rooms pass their
 * door requests to resolveDoor and their sound cues to cue, which hand them to the kit together
 * with the tables here. Opening the lobby's door also changes the story, through _leaveCoach.
 */
#include "rooms/saltreach_parking_lot/parking_lot.h"

#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/sounds.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

constexpr s32 SOUND_UNLOCKS = 0x520F000B, SOUND_OPENS = 0x520F0007;

/// Dunmo goes back to his garage.
constexpr auto _gDunmoMoves = areaChanges(STAGE_SALTREACH_NIGHT, {{area::SaltreachGarage, 2}});

// Runs as the lobby door's .opens. It only stores fixed values, so running it again changes
// nothing more.
void _leaveCoach() {
    areaApplySavedUpdates(_gDunmoMoves);
    gameFlagSetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_SHUT, 1);
    gameFlagSetNibble(GAME_FLAG_NIGHT_GARAGE_CAR_TEXT, 1);
}

// Only doors with a lock are listed. Both have a flag, a key and two captions; the lobby's alone
// refuses by caption and has something to run.
constexpr GatedDoor _gDoors[] = {{.area = area::SaltreachSaloonGR,
                                  .openFlag = GAME_FLAG_SALOON_PARKING_LOT_DOOR_UNLOCKED,
                                  .item = INVENTORY_COLLECTION_ID_SALOON_KEY,
                                  .identifies = INVENTORY_COLLECTION_ID_SALOON_KEY,
                                  .caption = 3,
                                  .lockedCaption = 2,
                                  .sounds = {SOUND_UNLOCKS, SOUND_OPENS}},
                                 {.area = area::SaltreachMotelLobby,
                                  .openFlag = GAME_FLAG_MOTEL_LOBBY_DOOR_UNLOCKED,
                                  .item = INVENTORY_COLLECTION_ID_LOBBY_KEY,
                                  .caption = 6,
                                  .lockedCaption = 1,
                                  .sounds = {SOUND_UNLOCKS, SOUND_OPENS},
                                  .refusesByCaption = true,
                                  .opens = _leaveCoach}};

// The cue numbers are what the room is asked for, so they have to stay as they are even if the
// sounds change.
constexpr RoomSound _gSounds[] = {{.cue = 9, .sound = 0x520F0009}, {.cue = 10, .sound = 0x520F000A}};

} // namespace

s32 parking_lot::resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // The gated doors are looked up in the table given here, and resolveInSaltreach serves for the
    // town's ways in general.
    return openDoors<resolveInSaltreach, _gDoors>(request, reply);
}

s32 parking_lot::cue(s32 number) {
    return playCue<_gSounds>(number);
}
