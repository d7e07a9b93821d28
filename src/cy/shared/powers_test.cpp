// What holds for every power.
#include "actors/beasts.h"
#include "cy/shared/power_fixture.h"
#include "gameplay/combat/attachment_tables.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/mem.h"

#include <algorithm>

namespace {

// Each entry is run through a battle of its own by the test below; a power that isn't listed isn't
// measured.
constexpr s32 POWERS[] = {
    ATTACHMENT_INDEX_PYROKINESIS, ATTACHMENT_INDEX_COMBUSTION, ATTACHMENT_INDEX_INFERNO,
    ATTACHMENT_INDEX_NECROSIS,    ATTACHMENT_INDEX_PLASMA,     ATTACHMENT_INDEX_APOBIOSIS,
    ATTACHMENT_INDEX_METABOLISM,  ATTACHMENT_INDEX_HEALING,    ATTACHMENT_INDEX_LIFEDRAIN,
    ATTACHMENT_INDEX_ANTIBODY,    ATTACHMENT_INDEX_ENERGYSHOT, ATTACHMENT_INDEX_ENERGYBALL,
};

class EveryPower : public PowerTest {};

} // namespace

// Whatever is beyond its half of the buffer overwrites the other half, which the screen shows.
TEST_F(EveryPower, AFrameHoldsTheBestLevelAndTenRats) {
    constexpr s32 RATS = 10, BEST_LEVEL = 3, FRAMES = 80;
    for (s32 i = 0; i < RATS; i++) {
        // Two rows of five: rat 7 stands at ROOM_WEST + 2300, ROOM_MIDDLE_Z + 300.
        placeCreature(&gActor300700RatTaskDesc, {.x = static_cast<s16>(ROOM_WEST + 1700 + 300 * (i % 5)),
                                                 .z = static_cast<s16>(ROOM_MIDDLE_Z - 300 + 600 * (i / 5))});
    }
    for (const s32 power : POWERS) {
        startBattle(ROOM_WEST + 700, ROOM_MIDDLE_Z, 1024);
        // Set anew in each round, so that what an earlier cast has cost doesn't carry over.
        gPlayerStatus.mp = 50;
        releasePower(power, BEST_LEVEL);
        size_t most = 0;
        for (s32 frame = 0; frame < FRAMES; frame++) {
            step();
            // Keeps the highest mark of the 80 frames, as a single frame beyond the half is enough
            // to do damage. The rats' own primitives count, too.
            most = std::max(most, static_cast<size_t>(gGpuPrimCursor - gGpuPrimitiveBufferBase));
        }
        EXPECT_LE(most, gGpuPrimitiveBufferBytes / 2) << "power " << power;
    }
}
