// The heroine and her companions: one record serves both.
#pragma once

#include "gameplay/animation/animation.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/targets.h"
#include "gameplay/scripts/script.h"
#include "main/models/angles.h"
#include "main/tasks/task_types.h"

struct CompanionWork;

/// Of an actor's angles.
constexpr s32 ACTOR_TRANSFORM_ANGLE_TURN = FULL_TURN;

enum GameActorBody : s32 {
    GAME_ACTOR_BODY_ROOT = 0,
    GAME_ACTOR_BODY_PART4 = 1,
    GAME_ACTOR_BODY_PART1 = 2,
    GAME_ACTOR_BODY_WEAPON = 3,
    GAME_ACTOR_BODY_AIM = 4,
};
constexpr s16 GAME_ACTOR_NORMAL_ANIMATION_SLOTS = 19;
constexpr u16 PLAYER_ACTOR_DIRECT_ANIMATION_BANK = 32767;

enum GameActorMode : u16 {
    GAME_ACTOR_MODE_NORMAL = 0,
    GAME_ACTOR_MODE_DAMAGE = 1,
    GAME_ACTOR_MODE_SCRIPTED = 2
};

enum GameActorMovement : s16 {
    GAME_ACTOR_MOVEMENT_STOPPED = 0,
    GAME_ACTOR_MOVEMENT_WALK = 1,
    GAME_ACTOR_MOVEMENT_BACKWARD_WALK = 2,
    GAME_ACTOR_MOVEMENT_RUN = 3,
    GAME_ACTOR_MOVEMENT_CIRCLE = 4, // around the target
    GAME_ACTOR_MOVEMENT_COMPANION_WALK = 5,
    GAME_ACTOR_MOVEMENT_COMPANION_RUN = 6,
    GAME_ACTOR_MOVEMENT_SLOW_WALK = 7,
};

/// aimControl
constexpr u8 GAME_ACTOR_AIM_REQUEST_ENTER = 1;
constexpr u8 GAME_ACTOR_AIM_REQUEST_EXIT = 2;
constexpr u8 GAME_ACTOR_AIM_REQUEST_SCRIPTED = 4;
enum GameActorAimTracking : s8 {
    GAME_ACTOR_AIM_TRACKING_OFF = 0,
    GAME_ACTOR_AIM_TRACKING_DECAY = 1,
    GAME_ACTOR_AIM_TRACKING_TARGET = 2,
};
enum PlayerActorAttackButton : s8 {
    PLAYER_ACTOR_ATTACK_BUTTON_NONE = 0,
    PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY = 1,
    PLAYER_ACTOR_ATTACK_BUTTON_SECONDARY = 2,
};
/// pendingCollisionUpdates
constexpr u8 PLAYER_ACTOR_WORLD_COLLISION_ENABLE = 7;
constexpr u8 PLAYER_ACTOR_WORLD_COLLISION_DISABLE = 56;
constexpr s32 GAME_ACTOR_COLLISION_DISABLE_REQUEST_SHIFT = 3;

/// In its task's `work`. Angles: 4096 to the turn.
struct GameActor {
    VECTOR3 velocity;
    VECTOR3 previousPosition; // where the last collision pass left her
    VECTOR3 destination;      // of a scripted walk
    VECTOR pushbackDirection;
    VECTOR3 pendingDisplacement; // added at the start of the next frame
    SVECTOR rotation;            // vy is where she faces
    s16 part2Pitch, part2Roll, part3Pitch, part3Roll;
    s16 aimYaw;
    s16 part6Pitch;
    s16 directAimPitch; // unused here, as are the fields that say so below
    s16 jumpVariant;    // non-zero: the stairs lead down
    union {
        s16 targetYaw;
        s16 jumpSteps;
        s16 surfaceIndexBase; // unused
    } scriptMotion;

    WorldCollisionMotionContext collisionMotionContexts[3];
    WorldCollisionBody collisionBodies[5]; // by GameActorBody
    WorldCollisionCapsule weaponShape;
    WorldCollisionCapsule aimShape;              // unused
    WorldCollisionContact collisionContacts[18]; // of the three spheres
    WorldCollisionContact weaponContacts[6];
    WorldCollisionContact aimContacts[1]; // unused
    GfxCoord weaponCollisionCoord;

    AnimationContext animationContext;
    AnimationSlot animationSlots[20];
    u8 poseBuffer[20][16];

    WorldTargetNode* targetNode;  // what she aims at
    CompanionWork* companionWork; // null for the heroine
    Task* weaponEffectTask;
    Task* equipmentTasks[2];  // [1] is the weapon
    Task* attachmentTasks[2]; // the hands
    AnimationSet** animationSets;
    const AnimationRecord* lastCueRecord;
    s32 surfaceClass;
    s32 stateTimer;
    s16 animationSlotCount;
    u16 animationBankIndex;
    u16 actionArgument;
    s16 actionValue;
    union {
        s16 cooldownTicks;
        s16 targetVariant;
    } attackControl;
    s16 idleTicks;
    union {
        s16 darknessTicks;
        s16 waterDripTicks;
    } effectTimer;
    s16 paralysisTicks, poisonTicks, silenceTicks, status20Ticks, confusionTicks, berserkerTicks;
    s16 gunbladeSpinTicks;

    u16 mode;  // GameActorMode
    u16 state; // within the mode
    s16 movementMode;
    u16 turnRateIndex;
    u16 animationState;
    u16 statePhase, stateAux;
    u16 padHeld, previousPadHeld, padPressed, padReleased; // logical buttons
    u16 actionPadMask;                                     // what ends an attack's cancel window
    s16 hitRegion, pendingDamage, confusionDirections;
    u8 damageReaction;
    s8 movementSign, previousMovementSign, turnSign, previousTurnSign;
    s8 runButtonHeld, previousRunButtonHeld;
    s8 attackCancelTicks;
    u8 recoveryTicks;
    s8 movementInputDisabled;
    s8 aimTransitionPending;
    u8 aimControl;
    s8 aimTrackingState;
    s8 attackButton;
    s8 rumblePosted;
    s8 scriptedMotionPending;
    u8 pendingCollisionUpdates;
    u8 collisionEnableMask; // bit 0: the root meets the room's mesh; bit 1: part 1
    u8 animationRate;
    s8 usesPushbackDirection;
    u8 textureSequenceA, textureDelayA, textureFrameA; // eyes
    u8 textureSequenceB, textureDelayB, textureFrameB; // mouth
    u8 poisonDamageTicks, paralysisProgress, confusionDirectionTicks;
    s8 reloadEffectSuppressed;
    s8 restrictRunAndAim;
    u8 gridResponse; // WorldCollisionPush
    u8 hitBodyIndex;
};

inline GameActor* gameActorOf(const Task* task) {
    return static_cast<GameActor*>(task->work);
}

struct ActorSpawnOptions {
    u16 initialAnimationId;
    u8 startScripted;
};

Task* playerActorSpawn(const ActorSpawnTransform* spawnTransform, u16 characterId, s32 spawnArg,
                       ActorSpawnOptions* options);
void playerActorWorkTask(Task* task);
/// Moves her by one frame. The collision pass calls it before anything collides.
void playerActorUpdateMove();
/// Gives her weapon back into her hand, with its clips: after a scene or a menu.
Task* playerActorRestoreEquipment();
s32 playerActorRemoveEquipment();

Task* companionSpawnActor(const ActorSpawnTransform* spawnTransform, u16 companionType, s32 scheduleIndex,
                          ActorSpawnOptions* options);
void companionSelectForArea();
Task* companionRestoreEquipment();
void companionRemoveEquipment(Task* task);

/// The heroine and her companion while they live.
extern Task* gPlayerActorTasks[2];
extern u8 gPlayerActorStateTickHeld;

/// The first animation bank of each character, then of each kind of companion; both count from 1.
extern const u16 gPlayerActorWeaponAnimationBankBases[2];
extern const u16 gCompanionAnimationBankBases[4];

// What the messages of message_ids.h carry.
struct GameActorMoveAnim {
    s32 approachAnimId, arrivalAnimId;
};
struct GameActorWalkSteps {
    u16 stepCount;
    s32 second;
};
struct GameActorMoveBy {
    VECTOR displacement;
    s16 collisionRequests;
    u8 keepControl;
};
struct GameActorStairClimb {
    s32 descend, stepCount;
};
struct GameActorButtonPressHold {
    AnimationPlayRequest animation;
    s32 pressCount;
};
