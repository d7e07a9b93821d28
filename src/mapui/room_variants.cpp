// The states of rooms that change with the story.
#include "mapui/room_variants.h"

#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/areas.h"

namespace {

/// Rooms whose state is the flag's value + 1.
struct FlaggedRoom {
    u16 area, flag;
};
constexpr FlaggedRoom _gSaltreachFullRooms[] = {
    {area::SaltreachJunkYard, GAME_FLAG_NIGHT_JUNK_YARD_EVENT_SEEN}};
// A board not yet laid (0) gives the gorge state 1, a laid one (1) state 2.
constexpr FlaggedRoom _gShelterRooms[] = {
    {area::MineGorge, GAME_FLAG_MINE_GORGE_BOARD_LAID},
    {area::ShelterB3IncineratorControlRoom, GAME_FLAG_INCINERATOR_CONTROL_ROOM_STATE},
    {area::ShelterB4Reservoir, GAME_FLAG_B4_RESERVOIR_EVENT_DONE}};
constexpr FlaggedRoom _gVerdanceRooms[] = {
    {area::VerdanceObservatory, GAME_FLAG_OBSERVATORY_LIGHT_SCENE_SEEN},
    {area::VerdancePavilion, GAME_FLAG_ALTAR_SWITCH_ON},
    {area::VerdancePyramid, GAME_FLAG_ALTAR_SECOND_ORDER_SOLVED}};

// The array comes by reference so that its length is known. The first row with the area wins; a
// room without a row gets `otherwise`.
template <u32 COUNT>
s32 _stateOf(const FlaggedRoom (&rooms)[COUNT], const RoomEventMsg& request, s32 otherwise) {
    for (const FlaggedRoom& room : rooms) {
        if (room.area == request.areaId) {
            return gameFlagGetNibble(room.flag) + 1;
        }
    }
    return otherwise;
}

/// In the underpass and the water hole the first switch lights the lamps. After the underpass's event two
/// more states tell what has changed there.
s32 _underpassState() {
    const bool isLit = gameFlagGetNibble(GAME_FLAG_UNDERPASS_SWITCH_1);
    if (!gameFlagGetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN)) {
        return isLit ? 5 : 6;
    }
    // The store's switch chooses 1 or 2, and darkness adds 2: dark with the switch on is 4.
    return (gameFlagGetNibble(GAME_FLAG_GENERAL_STORE_SWITCH) ? 2 : 1) + (isLit ? 0 : 2);
}

// `asked` comes back only for areas without a case; the others take their state from flags,
// whatever was asked.
s32 _saltreachState(const RoomEventMsg& request, s32 asked) {
    const s32 chapter = gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER),
              afterFire = gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN) + 1;
    // The stage comes from the running session, not from the request.
    const bool isDay = gGameSession->location.stage == STAGE_SALTREACH;
    switch (request.areaId) {
    case area::SaltreachGasStation:
        // The order matters: without progress the state is 1 in any chapter. With progress it is 4
        // after the night chapter, and before that 2, or 3 once the balcony flag is 1.
        return !gameFlagGetNibble(GAME_FLAG_NIGHT_GAS_STATION_PROGRESS) ? 1
               : chapter > CHAPTER_NIGHT                                ? 4
                                                                        : afterFire + 1;
    case area::SaltreachMainStreet:
        return chapter > CHAPTER_NIGHT ? 3 : afterFire;
    case area::SaltreachWarehouse:
        // The event counts by day only; in any other stage the state is 1.
        return isDay && gameFlagGetNibble(GAME_FLAG_WAREHOUSE_EVENT_SEEN) ? 2 : 1;
    case area::SaltreachParkingLot:
    case area::SaltreachMotelRoom5:
        return afterFire;
    case area::SaltreachFactory:
        return gameFlagGetNibble(GAME_FLAG_FACTORY_BARRIER_CLEARED) ? 2 : 1;
    case area::SaltreachGarage:
        return chapter < CHAPTER_SHELTER ? 1 : 2;
    case area::SaltreachDriveway:
        // By day a progress of 0 or 1 still gives state 1.
        return !isDay ? afterFire : gameFlagGetNibble(GAME_FLAG_DRIVEWAY_PROGRESS) < 2 ? 1 : 2;
    case area::SaltreachMotelBalcony:
        return gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN) ? 3 : 1;
    case area::SaltreachMotelLoft:
        return gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_LOFT_STALKERS_SEEN) ? 2 : 1;
    case area::SaltreachWaterHole:
        // Here light chooses within a pair and the store's switch adds 2, the reverse of the
        // underpass: lit with the switch on is 3, dark with it on is 4.
        return (gameFlagGetNibble(GAME_FLAG_UNDERPASS_SWITCH_1) ? 1 : 2) +
               (gameFlagGetNibble(GAME_FLAG_GENERAL_STORE_SWITCH) ? 2 : 0);
    case area::SaltreachCellar:
        return gameFlagGetNibble(GAME_FLAG_UNDERPASS_SWITCH_2) ? 1 : 2;
    case area::SaltreachUnderpass:
        return _underpassState();
    default:
        return asked;
    }
}

s32 _shelterState(const RoomEventMsg& request, s32 asked) {
    // By the flag's value: 0 gives 1, 1 gives 6, 2 gives 7 and 3 gives 8.
    constexpr s32 UNDERGROUND_PARKING[] = {1, 6, 7, 8};
    switch (request.areaId) {
    case area::MineCavern:
        // The passage is asked first, so a progress of 2 gives 3 even if the intro flag is not
        // set. A progress of 1 is not enough and leaves the choice to the intro.
        return gameFlagGetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS) > 1 ? 3
               : gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_INTRO_SEEN)         ? 2
                                                                             : asked;
    case area::ShelterB1SterilizationRoom:
        return gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) > CHAPTER_ISLAND ? 3 : asked;
    case area::ShelterB1UndergroundParking: {
        const s32 step = gameFlagGetNibble(GAME_FLAG_UNDERGROUND_PARKING_STATE);
        // The test keeps the index inside the table; from 4 on the room is back in state 1.
        return step < 4 ? UNDERGROUND_PARKING[step] : 1;
    }
    default:
        return _stateOf(_gShelterRooms, request, asked);
    }
}

s32 _verdanceState(const RoomEventMsg& request, s32 asked) {
    switch (request.areaId) {
    case area::VerdanceAltar:
        // The second order decides first: the first one alone still gives 1, the second alone 2,
        // both together 3.
        return !gameFlagGetNibble(GAME_FLAG_ALTAR_SECOND_ORDER_SOLVED) ? 1
               : gameFlagGetNibble(GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED) ? 3
                                                                       : 2;
    case area::VerdanceShrine:
        return gameFlagGetNibble(GAME_FLAG_SHRINE_SECOND_THING_FALLEN) ? 4 : 1;
    default:
        return _stateOf(_gVerdanceRooms, request, asked);
    }
}

// The state has been worked out by the time this is called, also for a query; that reads flags and
// changes nothing.
void _setState(const RoomEventMsg& request, RoomEventMsg& reply, s32 state) {
    if (!request.queryOnly) {
        reply.roomState = static_cast<s8>(state);
    }
}

} // namespace

s32 mapSaltreachResolveRoomVariant(const RoomEventMsg* request, RoomEventMsg* reply) {
    // The fallback is the reply's own state. A room without a rule is therefore written back with
    // the value it came with.
    _setState(*request, *reply, _saltreachState(*request, reply->roomState));
    return 1;
}

s32 mapSaltreachFullResolveRoomVariant(const RoomEventMsg* request, RoomEventMsg* reply) {
    // By night the junk yard is the one room with a rule here; all others keep the state they were
    // asked with.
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
