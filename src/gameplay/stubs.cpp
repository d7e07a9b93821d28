// Stands in for the game's modules that are not built yet: each function does the least its callers can live
// with. A module's own definition takes the place of the weak one here, whose line can then go.
#include "gameplay/areas/area.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/targets.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/cap_player.h"
#include "kesra/clips.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"

#define STUB [[gnu::weak]]

// clang-format off

// The heroine's aim
STUB void _playerActorNormalState1(Task*) {}
STUB void _playerActorNormalState2(Task*) {}
STUB void _playerActorUpdateAimExit(Task*) {}
STUB void playerActorEnterAim(Task*, s32) {}
STUB void _playerActorEnterAimLocomotion(Task*, s32) {}
STUB void playerActorClearLockTarget(Task*) {}

// The heroine's weapon
STUB void _playerActorNormalState4(Task*) {}
STUB void _playerActorNormalState5(Task*) {}
STUB void playerActorUpdateWeaponCollisionKey() {}
STUB Task* playerActorSpawnAttachment(Task*, s32, s32, s32) { return nullptr; }
STUB void playerActorResetWeaponAttack(Task*, s32) {}
STUB void worldCoordPlaySound(const GfxCoord* coord, s32 sound, s32) {
    sndEvtRequestScriptStart(sound, worldCoordGetOriginAudioPan(coord), worldCoordGetOriginAudioDepth(coord));
}
STUB s32 _playerActorEnterScriptedAttack(Task*, s32, TaskMessageWord, TaskMessageWord) { return 0; }
STUB void _playerActorTickScriptedAttack(Task*) {}
#define BANK gM93rPlayerAnimationBank
#define BANKS BANK, BANK, BANK, BANK, BANK, BANK, BANK, BANK
STUB AnimationSet** gPlayerActorWeaponAnimationBanks[] = {BANKS, BANKS, BANKS, BANKS, BANK, BANK};

// The heroine under a script's control
STUB void playerActorScriptedState0(Task*) {}
STUB void playerActorTickScriptedAnimation(Task*) {}
STUB void playerActorMode2State2(Task*) {}
STUB void _playerActorTickScriptedStairClimb(Task*) {}
STUB void playerActorTickScriptedMoveTo(Task*) {}
STUB void _playerActorTickScriptedWalkSteps(Task*) {}
STUB void playerActorMode2State6(Task*) {}
STUB void _playerActorTickScriptedPresentation(Task*) {}
STUB void _playerActorTickScriptedRunTo(Task*) {}
STUB void _playerActorScriptedState9(Task*) {}
STUB void _playerActorTickScriptedItemUse(Task*) {}
#define ANSWER(name) STUB s32 name(Task*, s32, TaskMessageWord, TaskMessageWord) { return 0; }
ANSWER(_playerActorPlayScriptedAnimation)
ANSWER(playerActorPlace)
ANSWER(playerActorTurnToYaw)
ANSWER(_playerActorClimbStairs)
ANSWER(playerActorIsScriptedMotionPending)
ANSWER(playerActorEndScripted)
ANSWER(playerActorMoveTo)
ANSWER(playerActorInstallScriptedAnimation)
ANSWER(playerActorAttachToCoord)
ANSWER(playerActorWalkSteps)
ANSWER(_animationCopyPlayerBankExtension)
ANSWER(_playerActorAwaitButtonPresses)
ANSWER(_playerActorEnterScriptedPresentation)
ANSWER(_playerActorRunTo)
ANSWER(_playerActorSetRunMovement)
ANSWER(playerActorSetAnimationRate)
ANSWER(playerActorMoveBy)
ANSWER(_playerActorReplaceAnimation)
ANSWER(_playerActorEnterItemUse)

// What hurts the heroine
STUB s32 damageComputeReceived(s32, s32, s32*, s32) { return 0; }
STUB s32 playerStateApplyHpDamage(s16) { return 0; }
STUB void playerStateApplyReactionEffect(Task*, s32) {}
STUB void playerStateTickStatusEffects(Task*) {}
STUB void playerActorCheckContactDamage(Task*) {}
STUB void playerActorClearPendingHit(Task*) {}
STUB void playerActorEnterStoppedPose(Task*, s32) {}
STUB void playerActorFinishDamageReaction(Task*) {}
STUB void playerActorTickHitFlashes(Task*) {}
STUB void playerActorTickPoisonHit(Task*) {}
STUB void playerActorApplyConfusionInput(Task*) {}

// The heroine, her companions and the things to take
STUB Task* companionSpawnActor(const ActorSpawnTransform*, u16, s32, ActorSpawnOptions*) { return nullptr; }
STUB void companionSelectForArea() {}
STUB void areaSpawnRoomObjects(const GameLocationKey*) {}

// The heroine and her companions, for scripts
STUB extern const u16 gCompanionAnimationBankBases[4] = {1, 6, 7, 0};
STUB Task* playerActorRestoreEquipment() { return nullptr; }
STUB s32 playerActorRemoveEquipment() { return 0; }
STUB Task* companionRestoreEquipment() { return nullptr; }
STUB void companionRemoveEquipment(Task*) {}

STUB void playerStateSetStatusEffects(s32, s32) {}

// The things to take
void areaSeedStageObjectStates(s32 stage);
STUB void areaSeedStageObjectStates(s32) {}
s32 areaGetCurrentObjectState(s32 flagIndex);
STUB s32 areaGetCurrentObjectState(s32 flagIndex) {
    const u32* const states = gAreaObjectStages[gGameSession->location.stage].objectStates;
    return states && flagIndex < 64 ? states[flagIndex / 16] >> flagIndex % 16 * 2 & 3 : 0;
}
