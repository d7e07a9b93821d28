// What the heroine has when a game begins, when the story sends her back to headquarters, and in the shooting
// gallery; and what a save notes of her.
#pragma once

#include "vantic/types.h"

/// gPlayerStatus.resourceVariant: her costume.
enum PlayerActorResource : u8 {
    PLAYER_ACTOR_RESOURCE_MERIDANE = 1,
    PLAYER_ACTOR_RESOURCE_SALTREACH = 2,
    INVENTORY_STARTER_CHARACTER_VARIANT = 3,
    PLAYER_ACTOR_RESOURCE_TRAINING = 4,
};

void inventoryInitializeNewGame();
/// Her old gear is stored away.
void inventoryInitializeStarterLoadout();
void inventoryInitializeShootingGalleryLoadout();
/// Back from the gallery's kit to her own.
void inventoryRestoreCarriedLoadout();

/// Gives the number of the held weapon; 0 without an M93R; or what loading it gave.
s32 equipmentEnsureM93rEquipped();
s32 playerActorPrepareMeridaneLoadout();
s32 playerActorPrepareSaltreachLoadout();

/// Where she stands and what she has earned, before the save dialog opens.
void playerCaptureSaveState();
