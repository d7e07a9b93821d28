// What the engine asks of the world behind it: the view, the player, the start of a session.
#pragma once

#include "vantic/types.h"

struct FileFeed;
struct HudState;

/// Where the packets of the view's sprites are queued.
enum ViewPacketList : s32 {
    VIEW_PACKETS_ON_ACTIVE_LIST = 0,
    VIEW_PACKETS_ON_DEFAULT_LIST = 1,
    VIEW_PACKETS_NOWHERE = 2
};
void viewQueueCurrentCamera(s32 packetListMode);
/// The sprites that stand in front of the characters: their packets are kept from frame to frame.
void viewAllocateSpritePackets();
void viewLinkSpritePackets();

/// Moves the player out of what she touches and forgets the contacts, for a pause in which no collision runs.
void playerActorSettleContacts();

void sceneResetCombatState();
/// Creatures and characters stand still until the combat state is reset.
void scenePauseActors();
/// A battle that runs counts as escaped, which costs points.
void sceneQueueBattleEscapeResult();
/// What a location needs besides its own files: those of its creatures, the player and her companion.
void areaListFiles(FileFeed& feed);
/// Spawns what a location consists of, in this order: player, companion, scene manager, objects, placed
/// actors, the room's own tasks. Its files are loaded, its first view is not.
void areaStartRoomRuntime();
/// What single rooms show as long as they are played; called in the first frame of play.
void sceneStartRoomTasks();

/// Publishes the pad's buttons as the player has laid them out.
void padInputUpdate();
void attachmentCancel();
void roomEffectRequestCancelAll();

/// What the display over the room keeps from frame to frame, in a block of its own. Null when memory is out.
[[nodiscard]] HudState* hudAllocState();
/// Reads the menus' buttons, follows battles and casts, and draws what stands before the room.
void hudUpdateAndDraw(HudState* hud);

/// The number of the current view's picture and camera, from 1; 0 for none.
u8 viewGetMappedIndex();
/// Health, energy and powers of a new game.
void playerSeedNewGameStatus();
/// Takes out of the game just loaded what would lead past the game's tables. False when she can't appear at
/// all.
[[nodiscard]] bool playerMendLoadedGame();

/// Non-zero while a caption is shown or waits for the player.
s32 capIsBusy();
