// Stands in for the game's modules that are not built yet: each function does the least its callers can live
// with. A module's own definition takes the place of the weak one here, whose line can then go.
#include "gameplay/areas/area.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/targets.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/cap_player.h"
#include "kesra/clips.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"

#define STUB [[gnu::weak]]

// clang-format off

// The soldier who goes with her
STUB void actor800100EnterReload(Task*, s32) {}

// The heroine, her companions and the things to take
STUB Task* companionSpawnActor(const ActorSpawnTransform*, u16, s32, ActorSpawnOptions*) { return nullptr; }
STUB void companionSelectForArea() {}
STUB void areaSpawnRoomObjects(const GameLocationKey*) {}

// The heroine and her companions, for scripts
STUB extern const u16 gCompanionAnimationBankBases[4] = {1, 6, 7, 0};
STUB Task* companionRestoreEquipment() { return nullptr; }
STUB void companionRemoveEquipment(Task*) {}

// The things to take
void areaSeedStageObjectStates(s32 stage);
STUB void areaSeedStageObjectStates(s32) {}
s32 areaGetCurrentObjectState(s32 flagIndex);
STUB s32 areaGetCurrentObjectState(s32 flagIndex) {
    const u32* const states = gAreaObjectStages[gGameSession->location.stage].objectStates;
    return states && flagIndex < 64 ? states[flagIndex / 16] >> flagIndex % 16 * 2 & 3 : 0;
}
