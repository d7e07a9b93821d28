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
/// Gives her what she begins with at headquarters. Her old gear is stored away.
void inventoryInitializeStarterLoadout();
void inventoryInitializeShootingGalleryLoadout();
/// Gives her own gear back, after the gallery's kit.
void inventoryRestoreCarriedLoadout();

/// Puts her M93R into her hand. Gives the number of the held weapon; 0 without an M93R; or what loading it
/// gave.
s32 equipmentEnsureM93rEquipped();
s32 playerActorPrepareMeridaneLoadout();
s32 playerActorPrepareSaltreachLoadout();

/// Notes where she stands and what she has earned, before the save dialog opens.
void playerCaptureSaveState();
