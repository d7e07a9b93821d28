// The garbage incinerator's battle: seventeen times somebody leaps from the walls ahead of Kesra. When the
// fire comes nearer, whoever she has left behind is sent away.
#include "actors/strangers.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"
#include "shared/creatures/waves/waves.h"
#include "shared/moves/steering.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr u16 LEAPS = 1, LEAPS_BACKWARDS = 0x11, LEAPS_HIGH = 0x21;

constexpr WaveSlot _gSlots[] = {
    {WAVE_SLOUCH, LEAPS},           {WAVE_MAD_CHASER, LEAPS},       {WAVE_TWO_SUCKLERCEPHS, LEAPS},
    {WAVE_TWO_SUCKLERCEPHS, LEAPS}, {WAVE_SLOUCH, LEAPS},           {WAVE_MAD_CHASER, LEAPS_BACKWARDS},
    {WAVE_MAD_CHASER, LEAPS_HIGH},  {WAVE_TWO_SUCKLERCEPHS, LEAPS}, {WAVE_MAD_CHASER, LEAPS},
    {WAVE_TWO_SUCKLERCEPHS, LEAPS}, {WAVE_MAD_CHASER, LEAPS},       {WAVE_SLOUCH, LEAPS},
    {WAVE_TWO_SUCKLERCEPHS, LEAPS}, {WAVE_SLOUCH, LEAPS},           {WAVE_MAD_CHASER, LEAPS_BACKWARDS},
    {WAVE_MAD_CHASER, LEAPS_HIGH},  {WAVE_TWO_SUCKLERCEPHS, LEAPS},
};

/// The first row that has her. She comes from the west, and turns to the south at the end.
struct SpotChoice {
    s32 east, south; // as far as that
    u8 spots[4];
};
constexpr SpotChoice _gSpotChoices[] = {
    {5000, INT16_MIN, {2, 3, 11, 12}},  {8000, INT16_MIN, {3, 4, 12, 5}},
    {11000, INT16_MIN, {5, 6, 7, 13}},  {INT16_MAX, -5500, {7, 8, 13, 14}},
    {INT16_MAX, -8500, {8, 9, 14, 15}}, {INT16_MAX, INT32_MIN, {9, 15, 9, 15}},
};

s32 _chooseSpot() {
    const VECTOR3 her = playerActorPlace();
    const SpotChoice* const choice = std::ranges::find_if(
        _gSpotChoices, [&her](const SpotChoice& row) { return her.vx <= row.east && her.vz >= row.south; });
    return choice->spots[randomNext() & 3];
}

/// By the room's cull zone: how far the fire has come, first along x, then along z.
constexpr s32 _gFireAt[] = {0,      1295,   2700,   4300,   5700,   7295,   8700,   -7800, -9210,
                            -10805, -12210, -15760, -17170, -18825, -20235, -23800, -25205};
constexpr s32 LAST_ZONE_ALONG_X = 6;

bool _isLeftBehind(const VECTOR3& place) {
    const s32 zone = gGameSession->enemyCullZone;
    if (zone < 1 || zone >= std::ssize(_gFireAt)) {
        return false;
    }
    return zone <= LAST_ZONE_ALONG_X ? place.vx < _gFireAt[zone] : place.vz >= _gFireAt[zone];
}

constexpr Waves _gWaves = {
    .slots = _gSlots,
    .madChasers = gActor342400MadChaserTaskDescs,
    .madChaserFrames = 61,
    .phase = 1,
    .chooseSpot = _chooseSpot,
    .isLeftBehind = _isLeftBehind,
};

} // namespace

TaskDesc gActor342400EncounterTaskDescs[] = {wavesRow<_gWaves>(), TASK_ROW_END};
