// What a room and the world around it say to each other.
#pragma once

#include "gameplay/areas/area_tables.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"

/// A door asks the room first, then acts: a query changes nothing. Request and reply may be the same record.
struct RoomEventMsg {
    u16 areaId; // the destination, as the next two; the room may choose another state of it
    u8 warp;
    s8 roomState;
    u8 field_4;
    u8 queryOnly;
    u16 flagId; // the door's mark on the map
};
static_assert(sizeof(RoomEventMsg) == 8);

enum RoomVariantTransition : s32 {
    ROOM_VARIANT_TRANSITION_REFUSED = 0,
    ROOM_VARIANT_TRANSITION_DIRECT = 1,
    ROOM_VARIANT_TRANSITION_HANDLED = 2, // by a scene of the room's own
};

enum RoomKeyItemUse : s32 {
    ROOM_KEY_ITEM_USE_REFUSED = 0,
    ROOM_KEY_ITEM_USE_SHOW_USED_NOTICE = 1,
    ROOM_KEY_ITEM_USE_NO_NOTICE = 2,
};

struct DirectionActionRequest {
    u16 control;
    u8 actionId;
    u8 argument;
};
static_assert(sizeof(DirectionActionRequest) == 4);

/// A locked door with a scene in which it opens.
struct RoomEventReq {
    s32 capCmd;
    s32 missingCapCmd; // when the key is missing
    s32 firstSnd, secondSnd;
    s16 flagId; // remembers the open door; below 0 the flag's 0 means open
    s16 collectedBit;
};

struct RoomLatchedEvent {
    s32 capCmd;
    s32 stageSnd;
    s16 flagId;
    u8 fade;
};

/// A way out that no door shows.
struct RoomDeparture {
    u8 stage, area, warp, roomState;
    s16 facing; // the player turns there first, or WITHOUT_TURN
    s32 sndEvent;
};
constexpr s16 WITHOUT_TURN = -1;

/// The room that is played, for the messages of message_ids.h.
void objectTaskRoomTask(Task* task);
/// The stages' tables of room tasks, by stage; a row's number is stage x 10000 + area x 100 (+ room state).
extern TaskDesc* _gObjectTaskStageRoomTables[6];

enum DirectionActionKind : u8 {
    DIRECTION_ACTION_WARP = WORLD_COLLISION_ACTION_WARP,
    DIRECTION_ACTION_STAIR = 1,
    DIRECTION_ACTION_CAPTION = 2,
    DIRECTION_ACTION_CALLBACK = 3,
    DIRECTION_ACTION_CLEAR = 4,
    DIRECTION_ACTION_ROOM = 5,
    DIRECTION_ACTION_WEAPON_CAPTION = 6,
    DIRECTION_ACTION_NONE = 255,
};
/// Bits of a trigger's control above its kind.
constexpr u16 DIRECTION_CONTROL_OUTSIDE_BATTLE = 0x4000;
constexpr u16 DIRECTION_CONTROL_WITHOUT_BUTTON = 0x8000;

/// Counts down while no trigger fires.
extern s16 gDirectionInteractionRearmUpdates;
extern u8 gDirectionActionActive;
