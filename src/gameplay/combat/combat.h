// The battle of a room: who takes part, how far it is, and what it will pay.
#pragma once

#include "main/saves/savedata.h"
#include "vantic/gte_types.h"

struct Task;

/// GameActor::damageReaction
enum GameActorReaction : u16 {
    GAME_ACTOR_REACTION_ORDINARY = 0,
    GAME_ACTOR_REACTION_DARKNESS = 1,
    GAME_ACTOR_REACTION_PARALYSIS = 2,
    GAME_ACTOR_REACTION_POISON = 3,
    GAME_ACTOR_REACTION_TINT = 4,
    GAME_ACTOR_REACTION_HIT_FLASHES = 5,
    GAME_ACTOR_REACTION_BODY_BLAST = 6,
    GAME_ACTOR_REACTION_SPARK_AND_PUFFS = 7,
    GAME_ACTOR_REACTION_SILENCE = 8,
    GAME_ACTOR_REACTION_STATUS20 = 9,
    GAME_ACTOR_REACTION_CONFUSION = 10,
    GAME_ACTOR_REACTION_BERSERKER = 11,
};

struct DamageAttack {
    u16 power;
    GameActorReaction reaction;
};
static_assert(sizeof(DamageAttack) == 4);

enum SceneCombatBattlePhase : u8 {
    SCENE_COMBAT_BATTLE_IDLE = 0,
    SCENE_COMBAT_BATTLE_ENGAGED = 1,
    SCENE_COMBAT_BATTLE_FINISHED = 2,
    SCENE_COMBAT_BATTLE_RESUMED = 3,
};
constexpr u8 SCENE_COMBAT_END_DELAY_FRAMES = 60;

/// What creatures can hear of the player, as sceneLatchActionSignal() takes it.
enum SceneCombatActionSignal : s32 {
    SCENE_COMBAT_ACTION_SIGNAL_NOISE = 1, // a shot, or whatever else is loud
    SCENE_COMBAT_ACTION_SIGNAL_CY_ACTIVE = 2,
    SCENE_COMBAT_ACTION_SIGNAL_CY_CAST_OTHER = 3,
    SCENE_COMBAT_ACTION_SIGNAL_CY_CAST_300_TO_600 = 4,
    SCENE_COMBAT_ACTION_SIGNAL_FOOTSTEP = 5, // of somebody who runs
};
/// SceneCombatActionSignal as signals.parts.actionFlags has them: a bit each.
constexpr u8 SCENE_COMBAT_ACTION_NOISE = 0x1;
constexpr u8 SCENE_COMBAT_ACTION_CY_ACTIVE = 0x2;
constexpr u8 SCENE_COMBAT_ACTION_CY_CAST_OTHER = 0x4;
constexpr u8 SCENE_COMBAT_ACTION_CY_CAST_300_TO_600 = 0x8;
constexpr u8 SCENE_COMBAT_ACTION_FOOTSTEP = 0x10;
constexpr u8 SCENE_COMBAT_ACTION_ATTACK_MASK =
    SCENE_COMBAT_ACTION_NOISE | SCENE_COMBAT_ACTION_CY_CAST_OTHER | SCENE_COMBAT_ACTION_CY_CAST_300_TO_600;

enum SceneCombatActorControl : u8 {
    SCENE_COMBAT_ACTORS_RUNNING = 0,
    SCENE_COMBAT_ACTORS_PAUSED = 1, // drawn, but nobody moves
    SCENE_COMBAT_ACTORS_HIDDEN = 2,
};

/// How the shelter's last stinger, the masked Yrel who heals it, and her machines tell each other: a bit each
/// in pairedEnemySignals, which whoever answers it takes away.
constexpr u8 SCENE_COMBAT_PAIRED_CHARGE_REQUEST = 0x1; // a machine broke: Yrel flinches
constexpr u8 SCENE_COMBAT_PAIRED_HEAL_REQUEST = 0x2;   // the stinger is hurt
constexpr u8 SCENE_COMBAT_PAIRED_HEAL_READY = 0x4;     // she has healed it
constexpr u8 SCENE_COMBAT_PAIRED_RESET_REQUEST = 0x8;  // she has flinched: it staggers

struct SceneCombatState {
    union {
        u32 word;
        struct {
            u8 battlePhase;
            u8 endDelayFrames;
            u8 actionFlags;
            u8 enemyAlert;
        } parts;
    } signals;
    u8 actorControl;
    u8 cyTargetCount;
    u16 battleRefs; // creatures that keep the battle going
    s32 expReward, bpReward, mpReward;
    s32 lifeDrainHp;

    // How the creatures of one kind tell each other.
    u8 madChaserAlertOwner;
    u8 enemySoundBankQueued;
    u8 generatorDeathStarted;
    u8 actor00300AttackAlert; // stingers
    u8 actor02400Alert;       // amoebas
    u8 actor03700Wave;        // bats
    u8 actor03700Flags;
    u8 actor01600Wave;          // scavengers
    u8 actor00700DeathAlert;    // moths
    u8 actor02500EntranceReady; // scorpions
    u8 maggotCaterpillarEntranceReady;
    u8 maggotCaterpillarAmbushReady;
    u8 golemPawnRookDeathAlert;
    u8 zebraStalkerDeathAlert;
    u8 zebraStalkerGroupPhase;
    u8 pairedEnemySignals;
    u8 shrineEnemyPhase;

    u8 difficulty;
};
extern SceneCombatState gSceneCombatState;
inline bool sceneActorsRun() {
    return gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING;
}

void sceneResetCombatState();
void sceneEngageBattle();
/// Lets the creatures hear a SceneCombatActionSignal; 0 does nothing.
void sceneLatchActionSignal(s32 actionSignal);
void sceneSetEnemyAlert(s32 alertClass);
s32 sceneIsBattleActive();

// A creature that fights holds a reference; the last release ends the battle.
void sceneAcquireBattleRef(s32 unused);
void sceneReleaseBattleRef(Task* enemyTask, s32 unused);
/// Releases the creature's reference, and gives the energy that it pays.
s32 sceneReleaseBattleRefWithRewards(Task* enemyTask, s32 unused);
void sceneReleaseBattleRefAndClearRewards(Task* enemyTask, s32 unused);

struct InventoryBattleReward {
    s32 areaLayoutKey; // stage << 24 | area << 16 | variant << 8; -1 ends a list
    u16 items[4];
};
static_assert(sizeof(InventoryBattleReward) == 12);
constexpr bool isListEnd(const InventoryBattleReward& row) {
    return row.areaLayoutKey == -1;
}
/// Puts what the battle has brought into the range. 0 for nothing, 1 for the room's items, 2 when the bonus
/// item came, too.
u8 inventoryGrantBattleRewards(InventoryItemRange* range);
// By stage.
extern InventoryBattleReward* gInventoryBattleRewardLists[6];
extern InventoryBattleReward* gInventoryHardBattleRewardLists[6];
