// Who goes with the heroine, by the story's plan, and with which weapon.
#include "gameplay/heroine/companion.h"
#include "main/memory/gameflags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"

#include <span>

namespace {

/// While the companion's flag has this value he is in these areas of the stage.
struct Visit {
    u8 schedule, stage, firstArea, lastArea;
};
constexpr u8 LAST_AREA = 64;

constexpr Visit _gSoldier[] = {{1, 3, 1, LAST_AREA}, {2, 3, 1, 1},   {3, 3, 24, 24},  {4, 4, 1, 1},
                               {5, 4, 26, 26},       {5, 4, 41, 46}, {6, 3, 32, 32},  {6, 4, 26, 26},
                               {6, 4, 41, 46},       {7, 4, 47, 47}, {8, 4, 17, 17},  {8, 4, 33, 35},
                               {8, 4, 47, 47},       {9, 5, 7, 7},   {10, 4, 26, 26}, {10, 4, 41, 46}};
constexpr Visit _gDog[] = {{1, 2, 23, 26},  {3, 2, 26, 26},  {4, 2, 27, 27}, {7, 3, 20, 20},
                           {7, 3, 22, 23},  {7, 3, 25, 25},  {8, 5, 4, 4},   {9, 5, 1, 5},
                           {10, 4, 15, 16}, {10, 4, 19, 20}, {10, 4, 24, 24}};
constexpr Visit _gGirl[] = {{1, 5, 22, 23}};

struct Schedule {
    CompanionType companion;
    s32 flag;
    std::span<const Visit> visits;
};
constexpr Schedule _gSchedules[] = {
    {COMPANION_SOLDIER, 76, _gSoldier}, {COMPANION_DOG, 75, _gDog}, {COMPANION_GIRL, 77, _gGirl}};

/// In the first stage the story has nobody along, and the second one's last areas are none of its own.
/// Whoever has a schedule comes there: in games of our own.
bool _isOutsideStory(const GameLocationKey& location) {
    constexpr u8 FIRST_STAGE = 1, SECOND_STAGE = 2, UNUSED_AREAS = 33;
    return location.stage == FIRST_STAGE || (location.stage == SECOND_STAGE && location.area >= UNUSED_AREAS);
}

bool _isDue(const Schedule& schedule, const GameLocationKey& location) {
    const s32 value = gameFlagGetNibble(schedule.flag);
    if (value && _isOutsideStory(location)) {
        return true;
    }
    for (const Visit& visit : schedule.visits) {
        if (visit.schedule == value && visit.stage == location.stage && location.area >= visit.firstArea &&
            location.area <= visit.lastArea) {
            return true;
        }
    }
    return false;
}

/// The soldier's weapon.
constexpr s8 P229 = 1, MM1 = 2, M950 = 3, M4A1 = 4;
constexpr s8 _gWeapons[16] = {P229, P229, P229, P229, M950, M950, M4A1, M4A1, MM1, MM1, M4A1};

constexpr s16 FIRST_HP = 100; // of one who never went with her before

} // namespace

s32 companionSchedule(s32 companionType) {
    for (const Schedule& schedule : _gSchedules) {
        if (schedule.companion == companionType) {
            return gameFlagGetNibble(schedule.flag);
        }
    }
    return 0;
}

void companionSelectForArea() {
    McSaveState& state = gMcSaveData[0].state;
    const GameLocationKey& location = gGameSession->location;
    state.companionType = COMPANION_NONE;
    for (const Schedule& schedule : _gSchedules) {
        if (_isDue(schedule, location)) {
            state.companionType = schedule.companion;
            break;
        }
    }
    gGameSession->companionType = state.companionType;
    if (state.companionType != COMPANION_SOLDIER) {
        state.companionVariant = 0;
    } else if (state.companionVariant == 0 || !_isOutsideStory(location)) {
        state.companionVariant = _gWeapons[companionSchedule(COMPANION_SOLDIER) & 15];
    }
    if (state.companionType && state.companionHpMax == 0) {
        state.companionHp = state.companionHpMax = FIRST_HP;
    } else if (state.companionType && state.companionHp <= 0) {
        state.companionHp = static_cast<s16>(state.companionHpMax / 4); // he has fallen in the last room
    }
}
