// Stands in for the engine's modules that are not built yet: each function does the least its callers can
// live with. A module's own definition takes the place of the weak one here, whose lines can then go.
#include "gameplay/hud/hud_state.h"
#include "main/flow/loadscreen.h"
#include "main/flow/room_hooks.h"
#include "main/sound/midi.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"

#define STUB [[gnu::weak]]

// clang-format off

// Sound
STUB s32 mapVerdanceUpdateMusicVolume(s32 fullVolume, s32, const LinInterp* ramp) {
    return linInterpApply(ramp, fullVolume * midiGetMasterVolume() / 127);
}

// The world behind the engine
STUB u8 viewGetMappedIndex() { return gGameSession->location.view; }
STUB void viewQueueCurrentCamera(s32) {}
STUB void viewAllocateSpritePackets() {}
STUB void viewLinkSpritePackets() {}
STUB void playerActorSettleContacts() {}
STUB void sceneResetCombatState() {}
STUB void scenePauseActors() {}
STUB void sceneQueueBattleEscapeResult() {}
STUB void areaStartRoomRuntime() {}
STUB void padInputUpdate() {}
STUB void attachmentCancel() {}
STUB void roomEffectRequestCancelAll() {}
STUB void hudUpdateAndDraw(HudState*) {}
STUB void playerSeedNewGameStatus() {}
STUB void loadingEnqueueEquippedWeaponResources() {}
STUB void loadingEnqueueCharacterResources(s32) {}
STUB s32 capIsBusy() { return 0; }
