// What hurts the heroine: contacts become hits, and hits the way she takes them.
#include "gameplay/heroine/player_hits.h"

#include "gameplay/collision/geometry.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "vantic/os.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 SOUND_PLAYER_STRUCK = 6, SOUND_PLAYER_STRUCK_LOW = 7;

// A contact of this kind has a hazard's number as its id, which picks the row in _gHazards.
constexpr u16 PLAYER_ACTOR_CONTACT_HAZARD_KIND = 5;
/// By hazard: those that strike her, and how.
constexpr struct {
    bool strikes;
    u8 reaction;
} _gHazards[] = {{},
                 {},
                 {true, GAME_ACTOR_REACTION_HIT_FLASHES},
                 {true, GAME_ACTOR_REACTION_ORDINARY},
                 {true, GAME_ACTOR_REACTION_HIT_FLASHES}};

/// The creatures that push her away; one walks through the others.
constexpr u16 _gPlayerActorPushingBodies[] = {3,  4,  5,  11, 13, 20, 22, 23, 32,
                                              34, 39, 42, 43, 49, 56, 57, 58};

// --- Contacts

void _recordHit(GameActor& actor, const WorldCollisionContact& contact) {
    // Bits 4 to 7 of a contact's flags are the index of her body that was touched: 0x30 gives 3.
    const u8 body = contact.flags >> 4 & 0xF;
    const s16 region =
        body == GAME_ACTOR_BODY_PART4 ? PLAYER_ACTOR_HIT_REGION_PART4 : PLAYER_ACTOR_HIT_REGION_OTHER_BODY;
    if (contact.parts.kind == PLAYER_ACTOR_CONTACT_HAZARD_KIND) {
        actor.hitBodyIndex = body;
        actor.pendingDamage =
            static_cast<s16>(damageGetHazardDamage(contact.key, DAMAGE_HAZARD_VICTIM_PLAYER));
        // A hazard that doesn't strike, or lies beyond the table, leaves hitRegion as it was, at
        // none. The damage noted above then begins no hit, and a later contact can still be the
        // one she takes.
        if (const u16 hazard = contact.parts.id; hazard < std::size(_gHazards) && _gHazards[hazard].strikes) {
            actor.hitRegion = region;
            actor.damageReaction = _gHazards[hazard].reaction;
        }
    } else if (contact.parts.kind == WORLD_COLLISION_KIND_ENEMY_ATTACK) {
        s32 reaction;
        actor.pendingDamage = static_cast<s16>(
            damageComputeReceived(contact.key, 0, &reaction, actor.companionWork != nullptr));
        actor.hitBodyIndex = body;
        actor.hitRegion = region;
        actor.damageReaction = static_cast<u8>(reaction);
    }
}

bool _pushes(const WorldCollisionContact& contact) {
    // The binary search needs the table in rising order; a new creature has to be put in its
    // place, not just at the end.
    return contact.parts.kind == WORLD_COLLISION_KIND_ENEMY &&
           std::ranges::binary_search(_gPlayerActorPushingBodies, contact.parts.id);
}

/// In the room's axes.
VECTOR _wayOut(const GameActor& actor, const WorldCollisionContact& contact) {
    VECTOR middle, way;
    worldCollisionGetBodyComposedPosition(&actor.collisionBodies[contact.flags >> 4 & 0xF], &middle);
    worldCollisionCalcContactWorldOffset(&middle, &contact, &way);
    return way;
}

/// A quarter of the way now; the frame's collision pass then keeps to its direction.
void _pushOut(GameActor& actor, GfxCoord& root, const VECTOR& way) {
    // `way` is in the axes of root.coord, but the direction is wanted in those of workm. She is
    // therefore moved the whole way once to measure it, then set to a quarter: a way of 400 in x
    // and -80 in z moves her by 100 and -20. Her height isn't changed.
    const s32 place[3] = {root.coord.t[0], root.coord.t[1], root.coord.t[2]};
    const auto moveTo = [&](s32 x, s32 z) {
        root.coord.t[0] = x;
        root.coord.t[2] = z;
        root.composeStamp = 0;
        actorRenderComposeCoord(&root);
        return VECTOR{root.workm.t[0], root.workm.t[1], root.workm.t[2], 0};
    };
    using collision::operator-;
    const VECTOR before = moveTo(place[0], place[2]);
    const VECTOR after = moveTo(place[0] + way.vx, place[2] + way.vz);
    actor.usesPushbackDirection = 1;
    actor.pushbackDirection = collision::wide(collision::unit(after - before));
    moveTo(place[0] + way.vx / 4, place[2] + way.vz / 4);
}

// --- The way she takes a hit

/// Some reactions have nothing that would end them: she gets over those as over a plain hit.
bool _hasOwnCourse(u8 reaction) {
    return reaction != GAME_ACTOR_REACTION_TINT && reaction <= GAME_ACTOR_REACTION_BERSERKER;
}

// --- Confusion

bool _chance(s32 bit) {
    // One set bit of the mask is enough, so 1 and 4 come true half the time and 3 three times in
    // four.
    return Vantic_Rand() & bit;
}

// Gives the directions that are added to the held ones until the next draw. With only left or only
// right held she gets up or down, unless she has one of them from before. With up or down held,
// half the draws take up and down out of the old directions, and the others give left or right
// instead. Otherwise the old ones stay.
u16 _drawConfusedDirections(u16 held, u16 before) {
    constexpr u16 AHEAD_OR_BACK = PAD_UP | PAD_DOWN;
    const u16 directions = held & (AHEAD_OR_BACK | PAD_LEFT | PAD_RIGHT);
    if (directions == PAD_LEFT || directions == PAD_RIGHT) {
        if (!(before & AHEAD_OR_BACK)) {
            return _chance(1) ? PAD_DOWN : PAD_UP;
        }
        return before;
    }
    if (!(directions & AHEAD_OR_BACK)) {
        return before;
    }
    if (_chance(4)) {
        return before & static_cast<u16>(~AHEAD_OR_BACK);
    }
    return _chance(1) ? PAD_LEFT : PAD_RIGHT;
}

/// She loses her target three times in four, and as often takes another one.
void _confuseAim(GameActor& actor, Task* task) {
    // One draw does only one of the two: she loses a target or finds one, but never swaps them at
    // once.
    if (actor.targetNode) {
        if (_chance(3)) {
            playerActorClearLockTarget(task);
        }
        return;
    }
    const bool canAim =
        actor.state == PLAYER_ACTOR_NORMAL_AIM_STATE && !(gPlayerStatus.statusFlags & PLAYER_STATUS_DARKNESS);
    if (!canAim || !_chance(3)) {
        return;
    }
    if (WorldTargetNode* const target = worldTargetFindLockNode(task)) {
        playerActorSetLockTarget(task, target);
        actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_TARGET;
    }
}

// --- What a hit shows on her body

constexpr s32 FLASHES = 3, FLASH_SIZE = 800, FLASH_DELAY = 5;
constexpr s16 PUFF_SIZE = 192, BLAST_SIZE = 192, BLAST_SIZE_STEP = 96;
constexpr s32 BLASTS = 3, BLAST_DELAY = 6;
/// Of a poisoned hit, in statePhase; the hit's clip leads from the second to the third.
enum PoisonHitPhase : u16 { POISON_HIT_BEGINS, POISON_HIT_WAITS, POISON_HIT_OVER };

void _spawnBodyHit(EffectHitKind kind, GfxCoord* coord, SVECTOR* offset, s16 size, s16 count) {
    gEffectPlayerHitSpawnArg = {coord, size, count};
    effectSpawnHit(kind, coord, offset, &gEffectPlayerHitSpawnArg);
}

/// Up her body, one after the other.
void effectPlayerBodyBlastTask(Task* task) {
    // `state` counts the blasts, extraState.value the frames still to wait. Six frames are waited
    // out between two blasts, so they come seven apart, at coordinates 2, 3 and 4. The task ends
    // early when she is gone.
    const Task* const heroine = gPlayerActorTasks[0];
    if (!heroine || task->state == BLASTS) {
        taskKill(task);
        return;
    }
    if (task->extraState.value > 0) {
        task->extraState.value--;
        return;
    }
    // Level 0 gives a size of 192 and a count of 1, level 1 gives 288 and 2.
    const s32 level = task->spawnArg1.value;
    _spawnBodyHit(EFFECT_HIT_KIND_BLAST, &heroine->extra.tmd->coords[2 + task->state], nullptr,
                  static_cast<s16>(BLAST_SIZE + BLAST_SIZE_STEP * level), static_cast<s16>(level + 1));
    task->state++;
    task->extraState.value = BLAST_DELAY;
}

void effectPlayerBodyPuffTask(Task* task) {
    if (const Task* const heroine = gPlayerActorTasks[0]) {
        _spawnBodyHit(EFFECT_HIT_KIND_TINTED_PUFF, &heroine->extra.tmd->coords[3], nullptr, PUFF_SIZE,
                      static_cast<s16>(task->spawnArg1.value + 1));
    }
    taskKill(task);
}

// The order is that of the kinds given to effectSpawnPlayerBodyHit: 0 for the blasts, 1 for the
// puff.
TaskDesc gEffectPlayerBodyHitTaskDescriptors[] = {
    taskRow(TASK_PRIORITY_EFFECT, effectPlayerBodyBlastTask),
    taskRow(TASK_PRIORITY_EFFECT, effectPlayerBodyPuffTask),
    TASK_ROW_END,
};

} // namespace

// `contacts` must have as many entries as collisionContacts. The first contact that counts as a
// hit is the one she takes. Pushes are looked for in the later ones too, but only the longest way
// out is followed.
void playerActorResolveBodyContacts(Task* task, const WorldCollisionContact* contacts) {
    GameActor& actor = *gameActorOf(task);
    VECTOR deepest = {};
    for (size_t i = 0; i < std::size(actor.collisionContacts); i++) {
        const WorldCollisionContact& contact = contacts[i];
        if (!(contact.flags & WORLD_COLLISION_CONTACT_USED)) {
            continue;
        }
        if (actor.hitRegion == PLAYER_ACTOR_HIT_REGION_NONE) {
            _recordHit(actor, contact);
        }
        // When the room's mesh has already pushed her, the creatures don't.
        if (actor.gridResponse == WORLD_COLLISION_PUSHBACK_NO_GRID_HIT && _pushes(contact)) {
            const VECTOR way = _wayOut(actor, contact);
            deepest = collision::squaredLength(way) > collision::squaredLength(deepest) ? way : deepest;
        }
    }
    if (collision::squaredLength(deepest) > 0) {
        _pushOut(actor, playerActorRoot(task), deepest);
    }
}

void playerActorEnterPendingHit(Task* task) {
    GameActor& actor = *gameActorOf(task);
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    playerActorResetWeaponAttack(task, gPlayerStatus.weapon);
    // Her health is looked at before the damage is taken off, so a fatal hit still goes through
    // here. _playerActorTickNormal then finds no health left at the end of the same frame and puts
    // her into the stopped pose.
    if (gPlayerStatus.hp > 0) {
        actor.mode = GAME_ACTOR_MODE_DAMAGE;
        actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
        actor.turnRateIndex = PLAYER_ACTOR_TURN_NONE;
        actor.animationState = PLAYER_ACTOR_ANIMATION_HIT;
        actor.statePhase = 0;
        actor.movementSign = 0;
        playerStateApplyHpDamage(actor.pendingDamage);
        playerActorDisarmWeaponBody(actor);
        if (actor.aimTrackingState == GAME_ACTOR_AIM_TRACKING_TARGET) {
            actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
        }
        // Has to be given the reaction as it came, before the ordinary one may replace it below.
        playerStateApplyReactionEffect(task, actor.damageReaction);
        if (!_hasOwnCourse(actor.damageReaction)) {
            actor.damageReaction = GAME_ACTOR_REACTION_ORDINARY;
        }
    }
    playerActorPlayChildSlotsWithBlend(task,
                                       actor.hitRegion == PLAYER_ACTOR_HIT_REGION_PART4
                                           ? PLAYER_ANIMATION_HIT_HIGH
                                           : PLAYER_ANIMATION_HIT_LOW,
                                       0, 3);
}

void playerActorCheckContactDamage(Task* task) {
    const GameActor& actor = *gameActorOf(task);
    // While she recovers her contacts aren't looked at, so creatures don't push her either.
    if (gMcSaveData[0].state.cheatMode || actor.recoveryTicks) {
        return;
    }
    playerActorResolveBodyContacts(task, actor.collisionContacts);
    if (actor.hitRegion == PLAYER_ACTOR_HIT_REGION_NONE) {
        return;
    }
    // hitRegion stays set after this: it chooses the sound below, and on the next frames the
    // handler in damage mode.
    playerActorEnterPendingHit(task);
    const GfxCoord& root = playerActorRoot(task);
    sndEvtRequestScriptStart(actor.hitRegion == PLAYER_ACTOR_HIT_REGION_PART4 ? SOUND_PLAYER_STRUCK
                                                                              : SOUND_PLAYER_STRUCK_LOW,
                             static_cast<s8>(worldCoordGetOriginAudioPan(&root)),
                             static_cast<s8>(worldCoordGetOriginAudioDepth(&root)));
}

// hitRegion must go back to none, or playerActorResolveBodyContacts would record no further hit.
void playerActorClearPendingHit(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.hitRegion = PLAYER_ACTOR_HIT_REGION_NONE;
    actor.pendingDamage = 0;
    actor.damageReaction = GAME_ACTOR_REACTION_ORDINARY;
}

// Uses damage mode, but with a hit region of its own, for which no reaction runs that could bring
// her back to her feet. With 0 blendFrames the clip is set without a blend.
void playerActorEnterStoppedPose(Task* task, s32 blendFrames) {
    GameActor& actor = *gameActorOf(task);
    actor.mode = GAME_ACTOR_MODE_DAMAGE;
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = PLAYER_ACTOR_TURN_NONE;
    actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
    actor.statePhase = 0;
    actor.hitRegion = PLAYER_ACTOR_HIT_REGION_STOPPED;
    if (blendFrames) {
        playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_DEATH, 0, blendFrames);
    } else {
        playerActorResetChildSlots(task, PLAYER_ANIMATION_DEATH);
    }
    playerActorClearLockTarget(task);
    actor.pendingCollisionUpdates |= 3 << GAME_ACTOR_COLLISION_DISABLE_REQUEST_SHIFT;
}

// Leaving damage mode is up to the two functions that enter the next state. From whatever state
// other than locomotion she was hit in, she comes back aiming. The recovery ticks keep
// playerActorCheckContactDamage from striking her again meanwhile.
void playerActorResumeAfterHit(Task* task) {
    GameActor& actor = *gameActorOf(task);
    playerActorClearPendingHit(task);
    actor.recoveryTicks = PLAYER_ACTOR_HIT_RECOVERY_TICKS;
    if (actor.state == PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE) {
        playerActorEnterLocomotion(task, 0);
    } else {
        playerActorEnterAim(task, 12);
    }
}

void playerActorFinishDamageReaction(Task* task) {
    if (gameActorOf(task)->statePhase == 1) {
        playerActorResumeAfterHit(task);
    }
}

// stateTimer is the wait, actionValue the number of flashes so far. The first comes at once and
// the other two six frames apart, at coordinates 3, 2 and 1; with the last she is handed back in
// the same frame.
void playerActorTickHitFlashes(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (actor.statePhase == 0) {
        actor.statePhase = 1;
        actor.stateTimer = 0;
        actor.actionValue = 0;
    }
    if (actor.stateTimer > 0) {
        actor.stateTimer--;
        return;
    }
    actor.actionValue++;
    effectSpawn(EFFECT_FLASH_BURST, &task->extra.tmd->coords[1 + FLASHES - actor.actionValue], FLASH_SIZE,
                nullptr);
    if (actor.actionValue == FLASHES) {
        playerActorResumeAfterHit(task);
    } else {
        actor.stateTimer = FLASH_DELAY;
    }
}

void playerActorTickPoisonHit(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // The phase moves on at once, so the puff is made only once. The last phase isn't set here but
    // waited for.
    if (actor.statePhase == POISON_HIT_BEGINS) {
        actor.statePhase = POISON_HIT_WAITS;
        // The y axis points down, so the puff sits 400 higher when her root body was hit.
        SVECTOR offset = {0, static_cast<s16>(actor.hitBodyIndex == GAME_ACTOR_BODY_ROOT ? -400 : 0), 0, 0};
        _spawnBodyHit(EFFECT_HIT_KIND_TINTED_PUFF, actor.collisionBodies[actor.hitBodyIndex].coord, &offset,
                      PUFF_SIZE, 2);
    } else if (actor.statePhase == POISON_HIT_OVER) {
        playerActorResumeAfterHit(task);
    }
}

// Gives 10 to 41 and never 0, as playerActorApplyConfusionInput counts down before it compares
// with 0.
u8 playerActorDrawConfusionTicks() {
    return static_cast<u8>((Vantic_Rand() & 31) + 10);
}

void playerActorApplyConfusionInput(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (--actor.confusionDirectionTicks == 0) {
        actor.confusionDirectionTicks = playerActorDrawConfusionTicks();
        // padHeld was read afresh this frame, so the draw goes by what is really held, not by what
        // confusion added last time.
        actor.confusionDirections = static_cast<s16>(
            _drawConfusedDirections(actor.padHeld, static_cast<u16>(actor.confusionDirections)));
        if (sceneIsBattleActive()) {
            _confuseAim(actor, task);
        }
    }
    // True when a bit from PAD_UP upwards is held on the real pad. Otherwise nothing is added, so
    // confusion alone doesn't set her walking.
    if (gGameSession->padHeld >= PAD_UP) {
        // The directions join the held ones instead of replacing them. Where they contradict each
        // other _sign decides: right held and left added turns her left.
        actor.padHeld |= static_cast<u16>(actor.confusionDirections);
    }
}

// `effectArgument` is the level from which the tasks work out their counts, and the blasts their
// size too.
void effectSpawnPlayerBodyHit(s32 effectKind, s32 effectArgument) {
    taskSpawnFromTable(gEffectPlayerBodyHitTaskDescriptors, effectKind, effectArgument, 0);
}
