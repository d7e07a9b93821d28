#include "rooms/saltreach_parking_lot/parking_lot.h"

#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/sounds.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

constexpr s32 SOUND_UNLOCKS = 0x520F000B, SOUND_OPENS = 0x520F0007;

constexpr GatedDoor _gSaloonDoor = {.openFlag = GAME_FLAG_SALOON_PARKING_LOT_DOOR_UNLOCKED,
                                    .item = INVENTORY_COLLECTION_ID_SALOON_KEY,
                                    .identifies = INVENTORY_COLLECTION_ID_SALOON_KEY,
                                    .caption = 3,
                                    .lockedCaption = 2,
                                    .sounds = {SOUND_UNLOCKS, SOUND_OPENS}};

/// Dunmo goes back to his garage.
constexpr AreaApplyRec _gLobbyUnlockAreaUpdates[] = {
    {.stage = STAGE_SALTREACH_NIGHT, .area = area::SaltreachGarage, .variant = 2}, {.stage = 255}};

void _leaveCoach() {
    areaApplySavedUpdates(_gLobbyUnlockAreaUpdates);
    gameFlagSetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_SHUT, 1);
    gameFlagSetNibble(GAME_FLAG_NIGHT_GARAGE_CAR_TEXT, 1);
}
constexpr GatedDoor _gLobbyDoor = {.openFlag = GAME_FLAG_MOTEL_LOBBY_DOOR_UNLOCKED,
                                   .item = INVENTORY_COLLECTION_ID_LOBBY_KEY,
                                   .caption = 6,
                                   .lockedCaption = 1,
                                   .sounds = {SOUND_UNLOCKS, SOUND_OPENS},
                                   .refusesByCaption = true,
                                   .opens = _leaveCoach};

constexpr RoomSound _gSounds[] = {{.cue = 9, .sound = 0x520F0009}, {.cue = 10, .sound = 0x520F000A}};

} // namespace

s32 parking_lot::resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInSaltreach(request, reply);
    switch (request.areaId) {
    case area::SaltreachSaloonGR:
        return passGatedDoor(_gSaloonDoor, reply);
    case area::SaltreachMotelLobby:
        return passGatedDoor(_gLobbyDoor, reply);
    default:
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
}

s32 parking_lot::cue(s32 number) {
    return playCue<_gSounds>(number);
}
