// What the water tower's room and its two chasers know of each other. They have a few lives in common, and
// their room tells them by command when to come.
#pragma once

#include "gameplay/scripts/script.h"
#include "vantic/types.h"

enum SaltreachWaterTowerChaserCommand : u16 {
    SALTREACH_WATER_TOWER_CHASER_COMMAND_START_BATTLE = 0, // one comes, and the other one when it dies
    SALTREACH_WATER_TOWER_CHASER_COMMAND_START_RUN = 1,    // they lie in wait along her way
    SALTREACH_WATER_TOWER_CHASER_COMMAND_START_FINAL_BATTLE = 2,
    SALTREACH_WATER_TOWER_CHASER_COMMAND_END_RUN = 3, // they flee
    SALTREACH_WATER_TOWER_CHASER_COMMAND_HIDE = 9,
};
/// For sceneCommandActors().
constexpr ActorCommand waterTowerCommand(SaltreachWaterTowerChaserCommand command) {
    return {.context = {.bytes = {2, 20}}, .command = command};
}

/// Of both together. In the last battle the room hears ROOM_MESSAGE_ACTOR_EVENT when none is left.
extern s16 gActor421600RemainingLives;
