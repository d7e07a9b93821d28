// The states of rooms that change with the story.
#include "mapui/room_variants.h"

#include "main/memory/gameflags.h"

namespace {

/// Rooms whose state is the flag's value + 1.
struct FlaggedRoom {
    u16 area, flag;
};
constexpr FlaggedRoom _gSaltreachFullRooms[] = {{26, 159}};
constexpr FlaggedRoom _gShelterRooms[] = {{5, 164}, {41, 182}, {45, 183}};
constexpr FlaggedRoom _gVerdanceRooms[] = {{7, 225}, {13, 217}, {32, 221}};

template <u32 COUNT>
s32 _stateOf(const FlaggedRoom (&rooms)[COUNT], const RoomEventMsg& request, s32 otherwise) {
    for (const FlaggedRoom& room : rooms) {
        if (room.area == request.areaId) {
            return gameFlagGetNibble(room.flag) + 1;
        }
    }
    return otherwise;
}

s32 _shelterState(const RoomEventMsg& request, s32 asked) {
    constexpr s32 UNDERGROUND_PARKING[] = {1, 6, 7, 8};
    switch (request.areaId) {
    case 2:
        return gameFlagGetNibble(282) > 1 ? 3 : gameFlagGetNibble(271) ? 2 : asked;
    case 16:
        return gameFlagGetNibble(122) > 5 ? 3 : asked;
    case 20: {
        const s32 step = gameFlagGetNibble(244);
        return step < 4 ? UNDERGROUND_PARKING[step] : 1;
    }
    default:
        return _stateOf(_gShelterRooms, request, asked);
    }
}

s32 _verdanceState(const RoomEventMsg& request, s32 asked) {
    switch (request.areaId) {
    case 20:
        return !gameFlagGetNibble(221) ? 1 : gameFlagGetNibble(220) ? 3 : 2;
    case 21:
        return gameFlagGetNibble(233) ? 4 : 1;
    default:
        return _stateOf(_gVerdanceRooms, request, asked);
    }
}

void _setState(const RoomEventMsg& request, RoomEventMsg& reply, s32 state) {
    if (!request.queryOnly) {
        reply.roomState = static_cast<s8>(state);
    }
}

} // namespace

s32 mapSaltreachFullResolveRoomVariant(const RoomEventMsg* request, RoomEventMsg* reply) {
    _setState(*request, *reply, _stateOf(_gSaltreachFullRooms, *request, reply->roomState));
    return 1;
}

s32 mapShelterRoomVariantResolve(const RoomEventMsg* request, RoomEventMsg* reply) {
    _setState(*request, *reply, _shelterState(*request, reply->roomState));
    return 1;
}

s32 mapVerdanceResolveRoomVariant(const RoomEventMsg* request, RoomEventMsg* reply) {
    _setState(*request, *reply, _verdanceState(*request, reply->roomState));
    return 1;
}
