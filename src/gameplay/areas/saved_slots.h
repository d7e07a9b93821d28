// Where the saved game keeps the areas' states.
#pragma once

#include "gameplay/areas/area.h"
#include "stages/saltreach/saltreach_areas.h"

/// For the stages' tables. The banks have fewer places than the stages have areas; an area without one has
/// variant 1 and remembers nothing.
constexpr AreaSavedState* areaSavedSlot(u32 stage, u32 area) {
    const auto slotOf = [area]<typename Bank>(Bank& bank, u32 tailArea) -> AreaSavedState* {
        const u32 slots = sizeof bank.areas / sizeof bank.areas[0];
        return area == tailArea             ? &bank.tail.state
               : area >= 1 && area <= slots ? &bank.areas[area - 1].state
                                            : nullptr;
    };
    switch (stage) {
    case STAGE_MERIDANE:
        return slotOf(gGameFlagMeridaneBanks[0], 19);
    case STAGE_SALTREACH:
    case STAGE_SALTREACH_NIGHT: // the same town by night: nobody comes back to the day
        return area == area::SaltreachUnderpass ? &gGameFlagSaltreachNightBanks[0].tail.state
               : area >= 1 && area <= 36        ? &gGameFlagSaltreachBanks[0].areas[area - 1].state
                                                : nullptr;
    case STAGE_SHELTER:
        return slotOf(gGameFlagMineShelterBanks[0], 49);
    case STAGE_VERDANCE:
        return slotOf(gGameFlagVerdanceBanks[0], 33);
    default:
        return nullptr;
    }
}
