// Oskvar is one body with sixteen parts, each an enemy of its own. This is what the torso and its parts know
// of each other. oskvar.cpp has it; what all parts do alike stands in part.h and part_life.h, and each
// kind has a header that declares its task.
#pragma once

#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_hits.h"
#include "main/tasks/task_types.h"
#include "vantic/gte_types.h"

struct Enemy;
struct EnemyParams;

namespace actor_503500 {

/// Each part has its place with the torso. It is the row of gActor503500EnemyTaskDescs, too, and the part's
/// first spawn argument. Right is where Oskvar's right hand is: positive x, and positive bearings.
enum Slot : s32 {
    SLOT_BODY,
    SLOT_PINK_FLASH_EMITTER,
    SLOT_LARGE_CHAIN_RIGHT,
    SLOT_LARGE_CHAIN_LEFT,
    SLOT_LARGE_ORB_EMITTER_RIGHT,
    SLOT_LARGE_ORB_EMITTER_LEFT,
    SLOT_REAR_PART,
    SLOT_CHAIN_BASE_RIGHT,
    SLOT_CHAIN_BASE_LEFT,
    SLOT_SMALL_ORB_EMITTER,
    SLOT_ARM_RIGHT,
    SLOT_ARM_LEFT,
    SLOT_YELLOW_FLASH_EMITTER, // from when the pink one comes off
    SLOT_LUNGING_CHAIN_RIGHT_1,
    SLOT_LUNGING_CHAIN_RIGHT_2,
    SLOT_LUNGING_CHAIN_LEFT_1,
    SLOT_LUNGING_CHAIN_LEFT_2,
    SLOTS
};
inline Slot slotOf(const Task* part) {
    return static_cast<Slot>(part->spawnArg1.value);
}
constexpr bool isLeft(Slot slot) {
    return slot == SLOT_LARGE_CHAIN_LEFT || slot == SLOT_LARGE_ORB_EMITTER_LEFT ||
           slot == SLOT_CHAIN_BASE_LEFT || slot == SLOT_ARM_LEFT || slot == SLOT_LUNGING_CHAIN_LEFT_1 ||
           slot == SLOT_LUNGING_CHAIN_LEFT_2;
}

/// What a part bears and pays.
extern const EnemyParams PARAMS[SLOTS];

// --- Orders. They stand in the part's killCountdown until the part reads them: one that comes too early
// waits. Whoever spawns a part writes its first order before the part's first step.

enum Order : s16 { NO_ORDER = 0, ORDER_ATTACK = 2, ORDER_BECOME_TARGET = 8, ORDER_REGROW = 9 };
/// Reads it off.
inline bool takeOrder(Task* part, Order order) {
    if (part->killCountdown != order) {
        return false;
    }
    part->killCountdown = NO_ORDER;
    return true;
}
inline void dropOrder(Task* part) {
    part->killCountdown = NO_ORDER;
}

// --- What parts tell the torso, and ask it. All of it is safe without a torso: nobody is there then.

/// Null when there is none.
Task* torsoTask();
/// A part is busy from an order until it is done. The torso's attack waits as long.
void setBusy(Slot slot, bool isBusy);
/// A part that is gone isn't waited for.
void emptySlot(Slot slot);
/// As emptySlot(), unless another part has taken the place of this one.
void forgetPart(Slot slot, const Task* part);
bool isSlotEmpty(Slot slot);
/// Null when it could not be made. Hangs from its joint, with the torso's textures and light.
Enemy* spawnPart(Slot slot);
/// A part has just died: the torso flinches, and stops whatever it was ordering.
void tellPartLost();
/// Attacks end early while the torso flinches, is stunned or has fallen.
bool isInterrupted();
/// From then on nothing hurts a part.
bool isDefeated();
/// From where the torso faces to the heroine, -2048 to 2047, positive to its right. As of this frame's update
/// of the torso while it attacks.
s16 playerBearing();
/// As playerBearing(), but measured now, from any frame that turns with its task.
s16 measurePlayerBearing(const Task* task);

/// The torso's clips, by the number that playTorso() takes.
enum TorsoClip : s32 {
    TORSO_STANDS_AT_ONCE, // CLIP_IDLE without a blend
    TORSO_STANDS,
    TORSO_STRIKES_LEFT,
    TORSO_STRIKES_RIGHT,
    TORSO_ORANGE_WINDS_UP,
    TORSO_ORANGE_CHARGES,
    TORSO_ORANGE_STRIKES,
    TORSO_ORANGE_RECOVERS,
    TORSO_ORANGE_ENDS,
    TORSO_LARGE_ORBS,
    TORSO_CHAIN_BASES,
    TORSO_SMALL_ORBS,
    TORSO_YELLOW_FLASH,
    TORSO_YELLOW_RECOVERS,
    TORSO_RECOILS,
    TORSO_PINK_FLASH,
    TORSO_PINK_RECOVERS,
    TORSO_CHAIN_SHOOTS, // stands, too
    TORSO_CHAIN_LUNGES,
    TORSO_CHANGES, // its phase
    TORSO_CLIPS
};
/// Plays a clip, at so many sixteenths of a frame a frame.
void playTorso(TorsoClip clip, s8 rate = 16);
/// Whether this clip has ended, or another one is played by now.
bool isTorsoClipOver(TorsoClip clip);
/// Shrinks or stretches joint 5, 11 or 16 with all that hangs from it, from now on. 4096 is its own size.
void scaleTorsoJoint(s32 joint, const SVECTOR& scale);

// --- All together show no more than 8 effects at a time.

/// Whether so many may show. They are kept for the slot then, in place of those it had before.
bool reserveEffects(Slot slot, s32 count);
void releaseEffects(Slot slot);
/// Shots show in any case, and the parts' own effects thin out. Each shot gives back what it took.
void takeShotEffects(s32 count);
void giveBackShotEffects(s32 count);
/// How many effects torso, parts and shots show together.
s32 shownEffects();

// --- Attacks that are tasks of their own, with a frame that whoever spawns them places.

enum Attack : s32 {
    ATTACK_BALLISTIC_SHOT,
    ATTACK_LINGERING_SHOT,
    ATTACK_PINK_FLASH,
    ATTACK_YELLOW_FLASH,
    ATTACK_ORANGE_FLASH,
    ATTACKS
};
/// Null when it could not be made.
Task* spawnAttack(Attack attack, TaskSpawnArg kind, TaskSpawnArg speed = 0);

inline constexpr DamageAttack ARM_ATTACKS[] = {
    {.power = 45, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}};
inline constexpr DamageAttack LUNGING_CHAIN_ATTACKS[] = {
    {.power = 25, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}};
/// The chains' and the small orb emitter's.
inline constexpr DamageAttack BALLISTIC_SHOT_ATTACKS[] = {
    {.power = 20, .reaction = GAME_ACTOR_REACTION_PARALYSIS},
    {.power = 25, .reaction = GAME_ACTOR_REACTION_PARALYSIS}};
/// The large orbs', and the chain bases'.
inline constexpr DamageAttack LINGERING_SHOT_ATTACKS[] = {
    {.power = 15, .reaction = GAME_ACTOR_REACTION_POISON},
    {.power = 15, .reaction = GAME_ACTOR_REACTION_PARALYSIS}};
inline constexpr DamageAttack PINK_FLASH_ATTACKS[] = {
    {.power = 40, .reaction = GAME_ACTOR_REACTION_BODY_BLAST}};
inline constexpr DamageAttack YELLOW_FLASH_ATTACKS[] = {
    {.power = 30, .reaction = GAME_ACTOR_REACTION_DARKNESS}};
inline constexpr DamageAttack ORANGE_FLASH_ATTACKS[] = {
    {.power = 120, .reaction = GAME_ACTOR_REACTION_BODY_BLAST}};

// --- Sounds

enum Sound : s32 {
    SOUND_BURNS = 13, // every creature's
    SOUND_PART_DIES = 0x40230004,
    SOUND_BALLISTIC_SHOT,
    SOUND_CHAIN_PROJECTILE = 0x40230007,
    SOUND_LARGE_ORB,
    SOUND_ARM_STRIKES,
    SOUND_PINK_CHARGES,
    SOUND_PINK_SWEEPS,
    SOUND_YELLOW_CHARGES,
    SOUND_ORANGE_CHARGES = 0x4023000E,
    SOUND_ORANGE_STRIKES,
    SOUND_DIES, // as long as it does
    SOUND_SPRAYS = 0x40230012,
    SOUND_ORANGE_CHARGES_IN_SCENE,
    SOUND_SHE_FALLS = 0x54300002, // of the room
};
/// Plays a sound from a frame. It is heard from twice as far as others.
void soundFrom(s32 sound, const GfxCoord& frame);

} // namespace actor_503500
