// Strangers that lie in wait for her: a room has two of them placed out of sight, and a few more in reserve.
// When she comes to one of the room's places, one leaps out where the place says. Who is killed doesn't come
// back; a new variant of the room brings more. The placements' first two are actor_401300 with variant 2.
//
//     AmbushMemory _gMemory;
//     constexpr AmbushPool _gPool = {.area = area::VerdanceForestZone, ..., .memory = &_gMemory};
//
//     constexpr RoomLogic _gRoom = {.action = onMessage<ambushAt>,
//                                   .actorEvent = onMessage<ambushEscaped>,
//                                   .start = [](Task*) { ambushBegin(_gPool); }};
#pragma once

#include "gameplay/areas/room.h"
#include "rooms/kit/constant_rows.h"

/// On the island, where the ground is level.
struct AmbushSpot {
    s16 x, z, yaw;
};

struct AmbushMemory {
    s16 armed;    // how many of the reserves are for this visit
    s16 cooldown; // frames; below 0 nobody comes until the next visit
    u8 lastPlace; // stays from visit to visit
    u8 place;     // where she has come to in this frame, from 1 on
    u16 refsBefore;
    bool owesRelease; // who has leaped away is still counted into the fight
};

struct AmbushPool {
    u8 area;
    s16 leftFlag, variantFlag, killedFlag; // how many are left, since which variant, and how many are dead
    u8 comeWith[4];                        // more of them, by variant; there are none beyond 3
    ConstantRows<AmbushSpot> spots;        // by place; the last one is that of all others, too
    bool savesUp = false;                  // who leaps away comes again, a little stronger
    bool isLogged = false;
    AmbushMemory* memory;
};

void ambushBegin(const AmbushPool& pool);
/// Holds all back until ambushNow().
void ambushHold();
/// The first one is there at once, without a leap: for a scene.
void ambushNow(const AmbushSpot& spot);

/// She has come to this place. -1 without a pool.
s32 ambushAt(const DirectionActionRequest& place);
/// One has leaped away, and has `hp` hit points left.
s32 ambushEscaped(s32 hp);
