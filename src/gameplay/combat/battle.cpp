// The state of a room's battle, and what a won one brings.
#include "gameplay/areas/disc_list.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/battle_result.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/hud/hud_state.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scenes/enemy.h"
#include "main/flow/room_hooks.h"
#include "main/flow/stagemode.h"
#include "main/flow/victory_hook.h"
#include "main/frame/displaymode.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"

#include <algorithm>
#include <iterator>

SceneCombatState gSceneCombatState;

namespace {

constexpr s32 MUSIC_FADE_TICKS = 180;

/// Of a replay whose battles are no harder than the first game's.
constexpr s8 GAME_MODE_EASY_REPLAY = 0x2;
constexpr u8 DIFFICULTY_LATER_GAME = 4;

/// Gives whether the battle has ended with it.
bool _release() {
    // References are counted down to 1 without effect, and the step from 1 to 0 ends the battle. A
    // release at 0 changes nothing, so the end can't be announced twice.
    SceneCombatState& state = gSceneCombatState;
    if (state.battleRefs == 0 || --state.battleRefs != 0) {
        return false;
    }
    // Assigning all the parts also clears the action flags and the enemy alert. The delay keeps
    // attachmentIsBattleActive true for some moments.
    state.signals.parts = {.battlePhase = SCENE_COMBAT_BATTLE_FINISHED,
                           .endDelayFrames = SCENE_COMBAT_END_DELAY_FRAMES};
    if (!(gGameSession->flowFlags & GAME_SESSION_FLOW_KEEP_AREA_MUSIC)) {
        sndEvtRequestMidiStop(0, MUSIC_FADE_TICKS);
    }
    return true;
}

u8 _difficulty() {
    const McSaveState& save = gMcSaveData[0].state;
    if (attachmentIsTrainingMode()) {
        return 0;
    }
    // A mode other than 0 is the difficulty itself. Mode 0 becomes DIFFICULTY_LATER_GAME once the
    // game has been cleared.
    return save.gameMode == 0 && save.clearCount != 0 ? DIFFICULTY_LATER_GAME
                                                      : static_cast<u8>(save.gameMode);
}

const InventoryBattleReward* _findReward() {
    const GameLocationKey& location = gGameSession->location;
    // Masks out the easy replay's bit: modes 0 and 2 count as easy, 1 and 3 as hard.
    const bool isHard = gMcSaveData[0].state.gameMode & ~GAME_MODE_EASY_REPLAY;
    if (location.stage >= std::size(gInventoryBattleRewardLists)) {
        return nullptr;
    }
    // One byte each for stage, area and variant, the lowest left 0: stage 2, area 5, variant 1 is
    // 0x02050100.
    const s32 key = location.stage << 24 | location.area << 16 | location.variant << 8;
    for (const InventoryBattleReward& row :
         discList((isHard ? gInventoryHardBattleRewardLists : gInventoryBattleRewardLists)[location.stage])) {
        if (row.areaLayoutKey == key) {
            return &row;
        }
    }
    return nullptr;
}

// Gives whether an item was handed out; 0 marks an empty place in the reward row.
bool _give(InventoryItemRange* range, u16 itemId) {
    if (itemId == 0 || inventoryIsItemLimitReached(itemId)) {
        return false;
    }
    inventoryGiveItem(range, itemId, -1);
    return true;
}

} // namespace

void sceneResetCombatState() {
    // Whatever isn't named here becomes 0, including references, phase and rewards, so creatures
    // must take their references after this.
    gSceneCombatState = {.difficulty = _difficulty()};
}

void scenePauseActors() {
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
}

void sceneEngageBattle() {
    u8& phase = gSceneCombatState.signals.parts.battlePhase;
    // Starts from idle only: a finished battle isn't engaged again by this.
    if (phase == SCENE_COMBAT_BATTLE_IDLE) {
        phase = SCENE_COMBAT_BATTLE_ENGAGED;
    }
}

void sceneLatchActionSignal(s32 actionSignal) {
    if (actionSignal) {
        // Signals count from 1, signal 3 sets 0x04, and 0 means none. The bits gather until the
        // signals are written anew.
        gSceneCombatState.signals.parts.actionFlags |= static_cast<u8>(1 << (actionSignal - 1));
    }
}

void sceneSetEnemyAlert(s32 alertClass) {
    gSceneCombatState.signals.parts.enemyAlert = static_cast<u8>(alertClass);
}

s32 sceneIsBattleActive() {
    return gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_ENGAGED;
}

void sceneAcquireBattleRef(s32) {
    // Needs exactly one of the three releases later; a missing one would keep the battle from
    // ending.
    gSceneCombatState.battleRefs++;
}

void sceneReleaseBattleRef(Task*, s32) {
    _release();
}

s32 sceneReleaseBattleRefWithRewards(Task* enemyTask, s32) {
    SceneCombatState& state = gSceneCombatState;
    if (state.battleRefs == 0) {
        return 0;
    }
    // Comes before the sums, so with the last creature the battle is finished already while its
    // rewards are still being added.
    _release();
    u16& defeated = gMcSaveData[0].state.battlesWon; // creatures, whatever its name says
    // Stops at 65535 instead of wrapping to 0. A creature without parameters is counted too but
    // brings nothing.
    defeated = static_cast<u16>(std::min(defeated + 1, 0xFFFF));
    const Enemy* const enemy = enemyOf(enemyTask);
    if (!enemy || !enemy->param) {
        return 0;
    }
    state.expReward += enemy->param->exp;
    state.bpReward += enemy->param->bp;
    state.mpReward += enemy->param->mp;
    return enemy->param->mp;
}

void sceneReleaseBattleRefAndClearRewards(Task*, s32) {
    // Only the last release clears them, and then what creatures beaten earlier have brought goes
    // as well.
    if (_release()) {
        gSceneCombatState.expReward = gSceneCombatState.bpReward = gSceneCombatState.mpReward = 0;
    }
}

void sceneQueueBattleEscapeResult() {
    // A resumed battle counts, too.
    const u8 phase = gSceneCombatState.signals.parts.battlePhase & ~SCENE_COMBAT_BATTLE_FINISHED;
    // She was quicker than the display, which would have told of it in the room.
    const bool isWon = hudHasVictoryToTell() && !sceneIsInShootingGallery();
    // battleResetPending means that a result has been dealt with already, which keeps a second one
    // from being queued.
    if ((phase != SCENE_COMBAT_BATTLE_ENGAGED && !isWon) || gGameSession->battleResetPending) {
        return;
    }
    playerStateSetStatusEffects(1, PLAYER_STATUS_ALL_EFFECTS);
    attachmentCancel();
    roomEffectRequestCancelCy();
    displayQueueModeTask(gSceneBattleResultTaskDesc, isWon ? SCENE_BATTLE_WON : SCENE_BATTLE_ESCAPED, nullptr,
                         STAGE_ENTRY_RELOAD);
}

void sceneQueueVictoryResult() {
    // Without this check a battle still engaged would be queued as an escape.
    if (hudHasVictoryToTell()) {
        sceneQueueBattleEscapeResult();
    }
}

u8 inventoryGrantBattleRewards(InventoryItemRange* range) {
    const InventoryBattleReward* const reward = _findReward();
    if (!reward) {
        return 0;
    }
    u8 result = 0;
    for (s32 i = 0; i < 3; i++) {
        // All three are tried even if one fails. The result is 1 when at least one was given, and
        // 2 when the medicine wheel's extra item was.
        result |= _give(range, reward->items[i]);
    }
    if (equipmentHasEffect(EQUIPMENT_EFFECT_MEDICINE_WHEEL) && _give(range, reward->items[3])) {
        result = 2;
    }
    return result;
}
