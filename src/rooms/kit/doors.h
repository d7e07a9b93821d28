// Doors that ask for more than a push. A room has a table for each kind:
//
//     constexpr ShutDoor _gShutDoors[] = {
//         {.area = area::MineGorge, .openFlag = GAME_FLAG_..., .caption = 3}};
//     constexpr StagedDoor _gStagedDoors[] = {
//         {.area = area::MineTunnel, .seenFlag = GAME_FLAG_..., .caption = 5, .sound = 0x54080001}};
//
//     constexpr RoomLogic _gRoom = {
//         .doors = onMessage<openDoors<resolveInShelter, _gShutDoors, _gStagedDoors>>};
//
// A room that decides more has an answer of its own, in which a query changes nothing:
//
//     s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
//         resolveInShelter(request, reply);
//         return _isRinging() ? sayWhyNot(CAPTION_IS_RINGING, reply) : passDoors(_gShutDoors, reply);
//     }
#pragma once

#include "gameplay/areas/room.h"
#include "rooms/kit/room_captions.h"

/// What the map shows at a door.
enum MapMark : s32 { MAP_MARK_NONE = 0, MAP_MARK_SHUT = 2 };

/// Copy the request, then choose the state of the room behind the door by the story.
void resolveInSaltreach(const RoomEventMsg& request, RoomEventMsg& reply);
void resolveInShelter(const RoomEventMsg& request, RoomEventMsg& reply);
void resolveInVerdance(const RoomEventMsg& request, RoomEventMsg& reply);
/// Copies the request alone, where the story chooses no state.
void resolveNothing(const RoomEventMsg& request, RoomEventMsg& reply);

/// She doesn't want to go there, or can't for now: a caption tells why, and the map marks nothing.
s32 sayWhyNot(s32 caption, const RoomEventMsg& passage, s32 answer = ROOM_VARIANT_TRANSITION_HANDLED);
/// For a door that the room keeps shut by a rule of its own: the caption tells why, and the map marks it.
s32 refuseDoor(s32 caption, const RoomEventMsg& passage, CaptionWay way = CAPTION_STOPS_ALL);
/// For one that the room opens by such a rule: the map forgets its mark. The doors below see to that
/// themselves.
s32 openDoor(const RoomEventMsg& passage);
/// For a way without power: the caption says so, and the map shows it as shut once she has read that.
void sayWithoutPower(s32 caption, s32 mapMark);

/// Stays shut until the story sets its flag.
struct ShutDoor {
    u16 area; // behind it
    s16 openFlag;
    s16 shutFlag; // in place of that one: keeps the door shut while it is set
    s32 caption;
    CaptionWay way = CAPTION_STOPS_ALL;
    u8 openFrom = 1; // the flag's value
};
s32 passDoor(const ShutDoor& door, const RoomEventMsg& passage);

/// Opens in a scene, for good: a caption and two sounds, one after the other. May need a key item.
struct GatedDoor {
    u16 area = 0;   // behind it, in a table
    s16 openFlag;   // set once it is open
    s16 shutFlag;   // in place of that one: set until it is open
    u16 item;       // 0 for none
    u16 identifies; // what becomes known when it opens, 0 for none
    s32 caption;
    s32 lockedCaption; // when she lacks the item
    s32 sounds[2];     // of the room, by day as by night; 0 for none
    /// When she lacks the item she only reads why: she doesn't turn to the door, and it makes no sound.
    bool refusesByCaption = false;
    void (*opens)() = nullptr; // what else changes when it opens: other flags, keys that have done their work
};
s32 passDoor(const GatedDoor& door, const RoomEventMsg& passage);

/// Shows something when it is first used: a caption that is read to its end, then a sound.
struct StagedDoor {
    u16 area = 0; // behind it, in a table
    s16 seenFlag; // 0 when it shows it each time
    bool fades;   // behind the caption
    s32 caption;
    s32 sound; // 0 for none
};
s32 passDoor(const StagedDoor& door, const RoomEventMsg& passage);

/// The first row for the area behind the door answers. Doors without a row are open.
template <typename Door, s32 ROWS> s32 passDoors(const Door (&doors)[ROWS], const RoomEventMsg& passage) {
    for (const Door& door : doors) {
        if (door.area == passage.areaId) {
            return passDoor(door, passage);
        }
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

/// A room's whole answer: the first of its tables that doesn't open the door decides. Without tables all of
/// its doors are open.
template <void (*RESOLVE)(const RoomEventMsg& request, RoomEventMsg& reply), const auto&... TABLES>
s32 openDoors(const RoomEventMsg& request, RoomEventMsg& reply) {
    RESOLVE(request, reply);
    s32 answer = ROOM_VARIANT_TRANSITION_DIRECT;
    static_cast<void>((... && ((answer = passDoors(TABLES, reply)) == ROOM_VARIANT_TRANSITION_DIRECT)));
    return answer;
}

/// She turns, a sound is heard to its end, and she is gone. For ways out that are no doors.
void roomDepart(const RoomDeparture& departure);
