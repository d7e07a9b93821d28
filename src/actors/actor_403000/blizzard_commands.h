// What the mine cavern's scenes tell the blizzard chaser.
#pragma once

#include "gameplay/scripts/script.h"

enum BlizzardChaserCommand : u16 {
    BLIZZARD_CHASER_HIDES = 0,
    // It plays a clip of a scene, and has all its hit points again.
    BLIZZARD_CHASER_PLAYS_24 = 1,
    BLIZZARD_CHASER_PLAYS_25 = 2,
    BLIZZARD_CHASER_PLAYS_26_STRONGER = 3,
    BLIZZARD_CHASER_PLAYS_25_STRONGER = 6,
    // It plays one, and its hit points stay.
    BLIZZARD_CHASER_PLAYS_27 = 4,
    BLIZZARD_CHASER_PLAYS_24_IN_THE_DARK = 10,
    // From now on it looks burnt.
    BLIZZARD_CHASER_BURNS = 5,
    BLIZZARD_CHASER_DISSOLVES = 7,
    BLIZZARD_CHASER_DISSOLVES_SOONER = 12,
    BLIZZARD_CHASER_SMOULDERS = 13,
    BLIZZARD_CHASER_HUNTS = 11, // stronger, once it has burnt
};
/// For sceneCommandActors().
constexpr ActorCommand blizzardChaserCommand(BlizzardChaserCommand command) {
    return {.context = {.bytes = {4, 2}}, .command = command};
}
