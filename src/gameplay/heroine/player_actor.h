// The heroine's frame: her modes and states, and the clips that the parts of her model play together. The
// companions use it, too.
#pragma once

#include "gameplay/heroine/game_actor.h"
#include "main/tasks/messages.h"

/// PlayerStatus::resourceVariant counts them from 1.
constexpr u8 PLAYER_ACTOR_COSTUMES = 4;

/// GameActor::state in GAME_ACTOR_MODE_NORMAL.
enum PlayerActorNormalState : u16 {
    PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE = 0,
    PLAYER_ACTOR_NORMAL_AIM_ENTRY_STATE = 1,
    PLAYER_ACTOR_NORMAL_AIM_STATE = 2,
    PLAYER_ACTOR_NORMAL_AIM_EXIT_STATE = 3,
    PLAYER_ACTOR_NORMAL_ATTACK_STATE = 4,
    PLAYER_ACTOR_NORMAL_RELOAD_STATE = 5,
    PLAYER_ACTOR_NORMAL_CY_STATE = 6, // she casts a power
    PLAYER_ACTOR_NORMAL_PARALYSIS_STATE = 7,
};

/// GameActor::animationState: what follows when the clip has run out.
enum PlayerActorAnimationState : u16 {
    PLAYER_ACTOR_ANIMATION_FREE = 0,
    PLAYER_ACTOR_ANIMATION_AIM_ENTRY = 2, // the weapon is up: statePhase becomes 1
    PLAYER_ACTOR_ANIMATION_AIM_EXIT = 4,  // back to locomotion
    PLAYER_ACTOR_ANIMATION_RELOAD = 5,    // back to the aim stance
    PLAYER_ACTOR_ANIMATION_HIT = 7,       // on to the next statePhase
    PLAYER_ACTOR_ANIMATION_TO_LOCOMOTION = 8,
    PLAYER_ACTOR_ANIMATION_CY = 9,                 // on to the next statePhase
    PLAYER_ACTOR_ANIMATION_BATTLE_END_RELOAD = 10, // she is done: statePhase becomes 1000
};

/// The sets of her banks, one bank a weapon.
enum PlayerAnimation : s32 {
    PLAYER_ANIMATION_IDLE = 1,
    PLAYER_ANIMATION_WALK = 2,
    PLAYER_ANIMATION_BACKWARD_WALK = 3,
    PLAYER_ANIMATION_RUN = 4,
    PLAYER_ANIMATION_TURN_LEFT = 5,
    PLAYER_ANIMATION_TURN_RIGHT = 6,
    PLAYER_ANIMATION_AIM_ENTER = 7,
    PLAYER_ANIMATION_AIM_EXIT = 8,
    PLAYER_ANIMATION_AIM_IDLE = 9,
    PLAYER_ANIMATION_AIM_FORWARD = 12,
    PLAYER_ANIMATION_AIM_BACKWARD = 13, // and turning
    PLAYER_ANIMATION_RELOAD = 14,
    PLAYER_ANIMATION_SECONDARY_RELOAD = 15,
    PLAYER_ANIMATION_HIT_HIGH = 16,
    PLAYER_ANIMATION_HIT_LOW = 17,
    PLAYER_ANIMATION_DEATH = 18,
    PLAYER_ANIMATION_UNARMED_WALK = 19,
    PLAYER_ANIMATION_RELOAD_BATTLE_END = 20,
    PLAYER_ANIMATION_HIGH_HEALTH_IDLE = 23,
    PLAYER_ANIMATION_MID_HEALTH_IDLE = 24,
    PLAYER_ANIMATION_LOW_HEALTH_IDLE = 25,
    PLAYER_ANIMATION_CINDRAL_ENERGY_BEGIN_0 = 26,
    PLAYER_ANIMATION_CINDRAL_ENERGY_CHARGE_0 = 27,
    PLAYER_ANIMATION_CINDRAL_ENERGY_CAST_0 = 28,
    PLAYER_ANIMATION_CINDRAL_ENERGY_BEGIN_1 = 29,
    PLAYER_ANIMATION_EXAMINE_ENTER = 32,
    PLAYER_ANIMATION_EXAMINE_EXIT = 33,
    PLAYER_ANIMATION_STAIR_ASCENT = 36,
    PLAYER_ANIMATION_STAIR_DESCENT = 37,
    PLAYER_ANIMATION_STAIR_ASCENT_FINISH_EVEN = 38,
    PLAYER_ANIMATION_STAIR_ASCENT_FINISH_ODD = 39,
    PLAYER_ANIMATION_ITEM_USE = 40,
    PLAYER_ANIMATION_CINDRAL_ENERGY_BEGIN_2 = 42,
};

/// The frame that places her in the room; modelObjectFrameOf() for a task that has its model.
inline GfxCoord& playerActorRoot(const Task* task) {
    return task->extra.tmd->coords[0];
}

// Her clips. All parts but the root play the same set.
void playerActorPlayChildSlots(Task* task, s32 setIndex);
void playerActorPlayChildSlotsWithBlend(Task* task, s32 setIndex, s32 unused, s32 blendFrames);
void playerActorResetChildSlots(Task* task, s32 setIndex);
void playerActorTickChildSlots(Task* task);
/// 0 once the slot's clip has come to its end or begun anew.
s32 playerActorIsSlotAdvancingLinearly(Task* task, s32 slot, s32 unused0, s32 unused1);
/// The record of her clip that she shows. Null while she still leaves another pose, and without clips.
const AnimationRecord* playerActorCurrentRecord(const GameActor& actor);
/// The cues of a clip's record, each given once: when the record becomes the current one.
u8 playerActorTakeCue(GameActor& actor);
void playerActorTickAnimationState(Task* task);

/// Chooses her clips with the weapon that she holds. The slots go on with the old ones until the next call.
void playerActorSelectWeaponBank(GameActor& actor);
/// Makes her slots play from `animationSets`. They have to be reset then.
void playerActorInitAnimationContext(Task* task);

/// The weapon hits nobody until its attack arms it again.
inline void playerActorDisarmWeaponBody(GameActor& actor) {
    actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].flags &=
        static_cast<u16>(~(WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_PAIR_ENABLED));
}

// Messages of message_ids.h that belong to no other part of her.
s32 playerActorIsAnimationPlaying(Task* task, s32 messageId, TaskMessageWord unused0,
                                  TaskMessageWord unused1);
/// `sequence` 0 begins those of eyes and mouth anew; 1 to 3 are the eyes', from 4 on the mouth's.
s32 playerActorSetTextureSequence(Task* task, s32 messageId, TaskMessageWord sequence,
                                  TaskMessageWord unused);

/// GAME_ACTOR_MESSAGE_SET_MODEL_DRAW; her hands and her weapon follow.
enum PlayerActorModelDraw : s32 {
    PLAYER_ACTOR_MODEL_DRAW_HIDE_ALLOCATE = 0,
    PLAYER_ACTOR_MODEL_DRAW_SHOW_AUTO = 1,
    PLAYER_ACTOR_MODEL_DRAW_HIDE_RELEASE = 2,
    PLAYER_ACTOR_MODEL_DRAW_HIDE_KEEP = 3,
    PLAYER_ACTOR_MODEL_DRAW_SHOW_ALLOCATE = 4,
};
s32 playerActorSetModelDraw(Task* task, s32 messageId, TaskMessageWord drawMode, TaskMessageWord unused);
