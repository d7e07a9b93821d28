// Where a creature is fought before its own rooms are there: a bare floor with four walls. No way leads here
// but a saved game and a start that a developer chooses.
#pragma once

#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/place_in.h"

#include <span>

/// An area that the story leaves unused.
constexpr GameLocationKey PROVING_GROUND = placeIn(STAGE_SALTREACH, area::SaltreachR33);

struct ProvenCreature {
    const char* name;
    TaskDesc* task;
    u32 file;
    ItemId weapon;
    AreaPlacement placement;
};
/// Row n stands there in variant n + 1.
std::span<const ProvenCreature> provenCreatures();
