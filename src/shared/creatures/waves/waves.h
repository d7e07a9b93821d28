// A battle in waves: creatures leap from the tops of a room's walls, at its encounter spots, and never more
// than three live at a time. A room tells in a record who comes, and has a row that conducts the battle:
//
//     constexpr Waves _gWaves = {.slots = _gSlots, .madChasers = gActor342400MadChaserTaskDescs, ...};
//     TaskDesc gActor342400EncounterTaskDescs[] = {wavesRow<_gWaves>(), TASK_ROW_END};
//
// It also places a mad chaser, a slouch and a sucklerceph that only bring their files (gWaveResources), with
// their textures where waves.cpp looks for them. Command 4 stops a battle for good: the room burns.
#pragma once

#include "gameplay/areas/area.h"
#include "main/models/coord.h"
#include "main/tasks/task_rows.h"

#include <span>

enum WaveGuests : u8 { WAVE_MAD_CHASER, WAVE_SLOUCH, WAVE_TWO_SUCKLERCEPHS, WAVE_NOBODY };

struct WaveSlot {
    WaveGuests guests;
    u16 command; // that calls them out: 1, how a mad chaser leaps × 16, the spot × 256
};

struct Waves {
    std::span<const WaveSlot> slots; // up to WAVE_SLOTS_MAX, in their order
    TaskDesc* madChasers;
    s16 madChaserFrames;           // until one leaps
    u8 phase;                      // its place in GameSession::spawnPhase. The one before it must have begun
    s32 (*chooseSpot)() = nullptr; // null when the commands name it
    bool (*isLeftBehind)(const VECTOR3& place) = nullptr; // sends creatures away; null for never
};
constexpr size_t WAVE_SLOTS_MAX = 17;

/// For the room's variant with the battle.
enum WaveEntry : u8 {
    WAVE_ENTRY_MAD_CHASERS = 44,
    WAVE_ENTRY_SLOUCHES = 70,
    WAVE_ENTRY_SUCKLERCEPHS = 71,
};
extern AreaResource gWaveResources[4];

void wavesConduct(Task* task, const Waves& waves);

template <const Waves& WAVES> void wavesTask(Task* task) {
    static_assert(WAVES.slots.size() <= WAVE_SLOTS_MAX);
    wavesConduct(task, WAVES);
}
template <const Waves& WAVES> constexpr TaskDesc wavesRow() {
    return taskRow(TASK_PRIORITY_CONTROLLER, wavesTask<WAVES>);
}
