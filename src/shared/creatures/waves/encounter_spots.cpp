// The spots at which creatures come into the shelter's third basement.
#include "shared/creatures/waves/encounter_spots.h"

#include "main/tasks/is_here.h"
#include "stages/shelter/shelter_areas.h"

#include <span>

namespace {

constexpr s32 SOUND_DUMPING_HOLE = 0x54270006;

// In other rooms the list is empty, so `encounterSpot` has null for each number there.
std::span<const EncounterSpot> _spotsHere() {
    if (isHere(STAGE_SHELTER, area::ShelterB3DumpingHole)) {
        return gShelterB3DumpingHoleEncounterSpots;
    }
    if (isHere(STAGE_SHELTER, area::ShelterB3GarbageIncinerator)) {
        return gShelterB3GarbageIncineratorEncounterSpots;
    }
    return {};
}

} // namespace

// Two rows of six, 3000 apart. Number n and n + 6 face each other across the room: 0 and 6 share x
// 1500, with yaws 2048 and 0, half a turn apart.
const EncounterSpot gShelterB3DumpingHoleEncounterSpots[] = {
    {1500, -3950, -550, 2048},  {4500, -3950, -550, 2048},  {7500, -3950, -550, 2048},
    {10500, -3950, -550, 2048}, {13500, -3950, -550, 2048}, {16500, -3950, -550, 2048},
    {1500, -3950, -12450, 0},   {4500, -3950, -12450, 0},   {7500, -3950, -12450, 0},
    {10500, -3950, -12450, 0},  {13500, -3950, -12450, 0},  {16500, -3950, -12450, 0},
};
// The numbers follow the walls: 0 to 4 at z 300, 5 to 9 at x 16800, 10 to 12 at z -5300, 13 to 15
// at x 11200. The drawing of spots ahead of her depends on this order.
const EncounterSpot gShelterB3GarbageIncineratorEncounterSpots[] = {
    {2000, -2500, 300, 2048},     {5000, -2500, 300, 2048},    {8000, -2500, 300, 2048},
    {11000, -2500, 300, 2048},    {14000, -2500, 300, 2048},   {16800, -2500, -2500, 3072},
    {16800, -2500, -5500, 3072},  {16800, -2500, -8500, 3072}, {16800, -2500, -11500, 3072},
    {16800, -2500, -24500, 3072}, {2000, -2500, -5300, 0},     {5000, -2500, -5300, 0},
    {8000, -2500, -5300, 0},      {11200, -2500, -8500, 1024}, {11200, -2500, -11500, 1024},
    {11200, -2500, -24500, 1024},
};

const EncounterSpot* encounterSpot(s32 number) {
    const std::span<const EncounterSpot> spots = _spotsHere();
    // In the dumping hole 11 is the last; 12 or -1 gives null, and `dropBegin` then lets the
    // creature fall from where it is.
    return number >= 0 && number < static_cast<s32>(spots.size()) ? &spots[static_cast<size_t>(number)]
                                                                  : nullptr;
}

s32 encounterSpotSound() {
    return isHere(STAGE_SHELTER, area::ShelterB3DumpingHole) ? SOUND_DUMPING_HOLE : 0;
}
