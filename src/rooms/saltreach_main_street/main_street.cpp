/*
 * Answers the street's three kinds of room message: a try at a door, a numbered command and a
 * sound cue. A door request first goes through the rules for the whole town, and the door's own
 * rule then works on that reply to let her pass, refuse her or show a caption. The ice machine
 * takes two calls: the command puts the ice out and starts the question, and the cue that follows
 * the caption reads her answer. What must last between calls is kept in game flags and the
 * inventory.
 */
#include "rooms/saltreach_main_street/main_street.h"

#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/sounds.h"
#include "rooms/saltreach_motel_rooms/motel_rooms.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

enum Caption : s32 { CAPTION_ICE = 1, CAPTION_DRIVEWAY_BURNS = 19, CAPTION_NO_NEED = 20 };
constexpr s32 SOUND_KEY = 0x5202000A, SOUND_DOOR_OPENS = 0x52020005, SOUND_ICE = 0x5202000D;

// --- Doors

constexpr ShutDoor _gDriveway = {.area = area::SaltreachDriveway,
                                 .shutFlag = GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN,
                                 .caption = CAPTION_DRIVEWAY_BURNS};

// The first try shows the caption, and she goes in with the door's sound when it is over. Later
// tries pass at once, because the seen flag is set.
constexpr StagedDoor _gRoom1 = {
    .seenFlag = GAME_FLAG_MOTEL_ROOM_1_DOOR_SCENE_SEEN, .caption = 3, .sound = SOUND_DOOR_OPENS};
constexpr StagedDoor _gRoom2 = {
    .seenFlag = GAME_FLAG_MOTEL_ROOM_2_DOOR_SCENE_SEEN, .caption = 4, .sound = SOUND_DOOR_OPENS};

// Until openFlag is set, a try without the master key shows lockedCaption and leads nowhere. With
// the key it shows caption, plays both sounds, lets her in and drops the other motel keys.
constexpr GatedDoor _lockedDoor(s16 openFlag, s32 caption, s32 lockedCaption) {
    return {.openFlag = openFlag,
            .item = INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY,
            .identifies = INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY,
            .caption = caption,
            .lockedCaption = lockedCaption,
            .sounds = {SOUND_KEY, SOUND_DOOR_OPENS},
            .refusesByCaption = true,
            .opens = motel_rooms::dropOtherKeys};
}
constexpr GatedDoor _gRoom3 = _lockedDoor(GAME_FLAG_MOTEL_ROOM_3_UNLOCKED, 10, 5),
                    _gRoom4 = _lockedDoor(GAME_FLAG_MOTEL_ROOM_4_UNLOCKED, 11, 6);

/// The map marks the door once she has read what it says.
s32 _passLockedDoor(const GatedDoor& door, const RoomEventMsg& passage) {
    const s32 answer = passDoor(door, passage);
    const s32 timesRead = passage.areaId == area::SaltreachMotelRoom3
                              ? gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_3_TEXT_SEEN)
                              : gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_4_TEXT_SEEN);
    // A query must change nothing, so only a real try writes the flag, and only while the text
    // count is still 0.
    if (!passage.queryOnly && !timesRead) {
        gameFlagSetNibbleIfPresent(passage.flagId, 0);
    }
    return answer;
}

// --- The ice machine. She takes a bag at a time, and it melts.

constexpr s32 THING_ICE = 27, FIRST_BAG = 2, TAKES_ICE = 1;

void _offerIce() {
    // Melting comes first: an expired bag would otherwise still count as held, and no new ice
    // would be put out.
    inventoryMeltIceBagIfExpired();
    if (!inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_ICE_BAG)) {
        areaSetCurrentObjectState(THING_ICE, AREA_OBJECT_PRESENT);
    }
    capSpawnEventIfIdle(CAPTION_ICE, CAP_EVENT_PAUSE_ACTORS);
}

void _closeMachine() {
    if (capGetVariantKey() == TAKES_ICE) {
        inventoryResetIceBagTimer();
    }
    // This looks at what she holds, not at her answer, so it must wait until the caption has had
    // its chance to give the bag.
    if (inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_ICE_BAG)) {
        inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_BAG_OF_WATER);
    }
}

// --- Sounds. The room hears 100 more than its number when a caption is over.

constexpr s32 CUE_ICE_OFFERED = 100 + CAPTION_ICE, CUE_NO_NEED = 100 + CAPTION_NO_NEED;
constexpr RoomSound _gSounds[] = {
    {.cue = 8, .sound = 0x52020008},
    {.cue = 9, .sound = 0x52020009},
    {.cue = 9, .sound = 0x5202000C},
    {.cue = 12, .sound = 0x5202000C},
    {.cue = CUE_ICE_OFFERED, .sound = SOUND_ICE},
    {.cue = CUE_NO_NEED, .sound = SOUND_ICE},
};

} // namespace

s32 main_street::resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // This must come first: the rules below read and change the reply, and _passLockedDoor picks
    // its text flag by the reply's area. Doors without a rule here keep what it sets.
    resolveInSaltreach(request, reply);
    switch (request.areaId) {
    case area::SaltreachDriveway:
        // Refused in words: she doesn't turn to it.
        return passDoor(_gDriveway, reply) == ROOM_VARIANT_TRANSITION_REFUSED
                   ? ROOM_VARIANT_TRANSITION_HANDLED
                   : ROOM_VARIANT_TRANSITION_DIRECT;
    case area::SaltreachMotelRoom1:
        return passDoor(_gRoom1, reply);
    case area::SaltreachMotelRoom2:
        return passDoor(_gRoom2, reply);
    case area::SaltreachMotelRoom3:
        return _passLockedDoor(_gRoom3, reply);
    case area::SaltreachMotelRoom4:
        return _passLockedDoor(_gRoom4, reply);
    default:
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
}

s32 main_street::command(s32 number) {
    if (number != CAPTION_ICE) {
        return 0;
    }
    // At 0 or 1 she only remarks that she needs none; from 2 on the ice is offered.
    if (gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS) < FIRST_BAG) {
        capSpawnEventIfIdle(CAPTION_NO_NEED, CAP_EVENT_PAUSE_ACTORS);
    } else {
        _offerIce();
    }
    return 0;
}

s32 main_street::cue(s32 number) {
    const s32 answer = capGetVariantKey();
    if (number == CUE_ICE_OFFERED) {
        _closeMachine();
    }
    // Cue 101 sounds only after answer 1, and cue 120 only after answer 0. Other cues go straight
    // to the table.
    const bool isSilent =
        (number == CUE_ICE_OFFERED && answer != TAKES_ICE) || (number == CUE_NO_NEED && answer != 0);
    return isSilent ? 0 : playCue<_gSounds>(number);
}
