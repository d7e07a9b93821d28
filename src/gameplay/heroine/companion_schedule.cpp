// Who goes with the heroine, by the story's plan, and with which weapon.
#include "gameplay/heroine/companion.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "stages/areas.h"

#include <span>

namespace {

/// While the companion's flag has this value he is in these areas of the stage.
struct Visit {
    u8 schedule, stage, firstArea;
    // A row with three values covers a single area.
    u8 lastArea = firstArea;
};
// Together they let one row cover a whole stage, as the soldier's first row does.
constexpr u8 FIRST_AREA = 1, LAST_AREA = 64;

// Several rows may have the same schedule value; their areas add up, and their order doesn't
// matter.
constexpr Visit _gSoldier[] = {
    {DARRO_NIGHT, STAGE_SALTREACH_NIGHT, FIRST_AREA, LAST_AREA},
    {DARRO_GAS_STATION, STAGE_SALTREACH_NIGHT, area::SaltreachGasStation},
    {DARRO_GARAGE, STAGE_SALTREACH_NIGHT, area::SaltreachGarage},
    {DARRO_MESA, STAGE_SHELTER, area::MineMesa},
    {DARRO_LIFT_AND_SEWERS, STAGE_SHELTER, area::ShelterB2Elevator},
    {DARRO_LIFT_AND_SEWERS, STAGE_SHELTER, area::ShelterB3IncineratorControlRoom, area::ShelterB4WaterSupply},
    {DARRO_SEWERS_AND_WATER_HOLE, STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole},
    {DARRO_SEWERS_AND_WATER_HOLE, STAGE_SHELTER, area::ShelterB2Elevator},
    {DARRO_SEWERS_AND_WATER_HOLE, STAGE_SHELTER, area::ShelterB3IncineratorControlRoom,
     area::ShelterB4WaterSupply},
    {DARRO_TERMINAL_ROOM, STAGE_SHELTER, area::ShelterR47},
    {DARRO_TERMINAL_ROOM_TO_CORRIDOR, STAGE_SHELTER, area::ShelterB1PodAccessTunnel},
    {DARRO_TERMINAL_ROOM_TO_CORRIDOR, STAGE_SHELTER, area::ShelterB2MainCorridor,
     area::ShelterB2PodAccessTunnel},
    {DARRO_TERMINAL_ROOM_TO_CORRIDOR, STAGE_SHELTER, area::ShelterR47},
    {DARRO_OBSERVATORY, STAGE_VERDANCE, area::VerdanceObservatory},
    {DARRO_LIFT_AND_SEWERS_AFTER_BURNER, STAGE_SHELTER, area::ShelterB2Elevator},
    {DARRO_LIFT_AND_SEWERS_AFTER_BURNER, STAGE_SHELTER, area::ShelterB3IncineratorControlRoom,
     area::ShelterB4WaterSupply},
};
constexpr Visit _gDog[] = {
    {BRASK_FACTORY_TO_JUNK_YARD, STAGE_SALTREACH, area::SaltreachFactory, area::SaltreachJunkYard},
    {BRASK_JUNK_YARD, STAGE_SALTREACH, area::SaltreachJunkYard},
    {BRASK_TRAILER_COACH, STAGE_SALTREACH, area::SaltreachTrailerCoach},
    {BRASK_DESERT_BY_NIGHT, STAGE_SALTREACH_NIGHT, area::SaltreachWaterTower},
    {BRASK_DESERT_BY_NIGHT, STAGE_SALTREACH_NIGHT, area::SaltreachBreezeway, area::SaltreachFactory},
    {BRASK_DESERT_BY_NIGHT, STAGE_SALTREACH_NIGHT, area::SaltreachDriveway},
    {BRASK_HELIPORT, STAGE_VERDANCE, area::Shelter1fHeliport},
    {BRASK_SHELTER_1F, STAGE_VERDANCE, area::Shelter1fParkingGarage, area::Shelter1fAirlock},
    {BRASK_SHELTER_B1, STAGE_SHELTER, area::ShelterB1MainCorridor, area::ShelterB1SterilizationRoom},
    {BRASK_SHELTER_B1, STAGE_SHELTER, area::ShelterB1AccessTunnel, area::ShelterB1UndergroundParking},
    {BRASK_SHELTER_B1, STAGE_SHELTER, area::ShelterB1TransferTunnel},
};
constexpr Visit _gGirl[] = {
    {1, STAGE_VERDANCE, area::ShelterB6Nursery, area::ShelterB6GrowthRoom},
};

struct Schedule {
    // The flag holds a nibble whose value is compared with the schedule of each visit.
    CompanionType companion;
    s32 flag;
    std::span<const Visit> visits;
};
// The order is a ranking: companionSelectForArea takes the first one who is due, so the soldier
// goes before the dog and the dog before the girl.
constexpr Schedule _gSchedules[] = {{COMPANION_SOLDIER, GAME_FLAG_COMPANION_1_SCHEDULE, _gSoldier},
                                    {COMPANION_DOG, GAME_FLAG_COMPANION_2_SCHEDULE, _gDog},
                                    {COMPANION_GIRL, GAME_FLAG_COMPANION_3_SCHEDULE, _gGirl}};

/// In the first stage the story has nobody along, and in the second one it leaves some areas out. Whoever has
/// a schedule comes there: in games of our own.
bool _isOutsideStory(const GameLocationKey& location) {
    // Both ends belong to the range: areas 35, 36 and 37.
    constexpr u8 FIRST_UNUSED = 35, LAST_UNUSED = 37;
    return location.stage == STAGE_MERIDANE ||
           (location.stage == STAGE_SALTREACH && location.area >= FIRST_UNUSED &&
            location.area <= LAST_UNUSED);
}

bool _isDue(const Schedule& schedule, const GameLocationKey& location) {
    const s32 value = gameFlagGetNibble(schedule.flag);
    // Outside the story a schedule other than 0 is enough, whatever areas its visits name.
    if (value && _isOutsideStory(location)) {
        return true;
    }
    for (const Visit& visit : schedule.visits) {
        // Schedule and stage must be equal, and both area bounds are included: a row from 1 to 64
        // still takes area 64.
        if (visit.schedule == value && visit.stage == location.stage && location.area >= visit.firstArea &&
            location.area <= visit.lastArea) {
            return true;
        }
    }
    return false;
}

/// The soldier's weapon.
constexpr s8 P229 = 1, MM1 = 2, M950 = 3, M4A1 = 4;
// Indexed by the soldier's schedule nibble: 0 to 3 give P229, 4 and 5 M950, 6 and 7 M4A1, 8 and 9
// MM1, and 10 M4A1 again. The entries from 11 on are 0.
constexpr s8 _gWeapons[16] = {P229, P229, P229, P229, M950, M950, M4A1, M4A1, MM1, MM1, M4A1};

constexpr s16 FIRST_HP = 100; // of one who never went with her before

} // namespace

// A type without a row, such as COMPANION_NONE, gets 0, the same as a companion whose flag is 0.
s32 companionSchedule(s32 companionType) {
    for (const Schedule& schedule : _gSchedules) {
        if (schedule.companion == companionType) {
            return gameFlagGetNibble(schedule.flag);
        }
    }
    return 0;
}

// Reads the session's location, which must already name the area to be entered. The type is
// settled first, because weapon and health below depend on it.
void companionSelectForArea() {
    McSaveState& state = gMcSaveData[0].state;
    const GameLocationKey& location = gGameSession->location;
    // Cleared before the search, so that nobody stays along from the last area when no schedule is
    // due.
    state.companionType = COMPANION_NONE;
    for (const Schedule& schedule : _gSchedules) {
        if (_isDue(schedule, location)) {
            state.companionType = schedule.companion;
            break;
        }
    }
    // The session gets its own copy of the choice, and the two must agree.
    gGameSession->companionType = state.companionType;
    if (state.companionType != COMPANION_SOLDIER) {
        // The variant is the soldier's weapon here, so it goes back to 0 for dog, girl and nobody.
        state.companionVariant = 0;
    } else if (state.companionVariant == 0 || !_isOutsideStory(location)) {
        // Within the story the schedule sets the weapon anew at each call. Outside it a weapon
        // that he already has stays, and this row is reached only when the variant is 0.
        state.companionVariant = _gWeapons[companionSchedule(COMPANION_SOLDIER) & 15];
    }
    // A maximum of 0 marks one whose health was never set up; he begins with 100 of 100.
    if (state.companionType && state.companionHpMax == 0) {
        state.companionHp = state.companionHpMax = FIRST_HP;
    } else if (state.companionType && state.companionHp <= 0) {
        // A quarter in whole numbers: with a maximum of 80 he goes on with 20, with 50 he has 12.
        state.companionHp = static_cast<s16>(state.companionHpMax / 4); // he has fallen in the last room
    }
}
