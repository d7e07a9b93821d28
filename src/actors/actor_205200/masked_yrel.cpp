// The masked Yrel in the sixth basement: nobody can hurt her, and she throws back whoever comes too near. She
// heals the training room's stinger when it asks her to. Only a machine of hers that breaks makes her flinch,
// or a blow that makes others stagger.
#include "actors/actor_205200/yrel_and_stinger.h"
#include "actors/bosses.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/memory/random.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "rooms/shelter_b6_corridor/corridor.h"
#include "rooms/shelter_b6_training_room/training_room.h"
#include "shared/clips/clip_table.h"
#include "shared/grips/knockback_clips.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/joints.h"

namespace {

constexpr s32 PARTS = 19, CHEST = 3;
CY_MODEL("actor_205200", _gYrelMaskedBody, PARTS);
CREATURE_CLIPS("actor_205200", PARTS,                    //
               (IDLE, _gYrelHelmetIdleClip, 8),          //
               (HEAL, _gYrelHelmetHealClip, 8),          //
               (FLINCH, _gYrelHelmetHitReactionClip, 8), //
               (FIDGET, _gYrelHelmetFidgetClip, 8));

enum Sound : s32 {
    SOUND_SHE_FALLS_IN_CORRIDOR = 0x55180002,
    SOUND_SHE_FALLS_IN_TRAINING_ROOM = 0x55190003,
};

/// By her placement's mode.
struct Place {
    // Measured along her heading. In the corridor the middle lies 3500 behind her and the radius
    // is 4000, so the ball reaches about 500 in front of her.
    s16 touchZ; // in the corridor it is a ball behind her, as wide as the way
    u16 touchRadius;
    s32 flash, fallSound;
    void (*drawGlow)(Task*);
};
constexpr Place _gPlaces[] = {
    {-3500, 4000, EFFECT_SHELTER_B6_CORRIDOR_PLAYER_HIT_RING, SOUND_SHE_FALLS_IN_CORRIDOR,
     shelterB6CorridorDrawBodyGlow},
    {0, 700, EFFECT_SHELTER_B6_TRAINING_ROOM_HIT_FLASH, SOUND_SHE_FALLS_IN_TRAINING_ROOM,
     shelterB6TrainingRoomDrawBodyGlow},
};

// The order is that of _gModes, which is indexed by it; MODES is the size of that table.
enum Mode : s16 { WAITS, HEALS, RESTS, FIDGETS, FLINCHES, MODES };

// Two bodies, since they answer different questions: `hit` gathers the attacks that reach her, up
// to three a frame, and `touch` notices Kesra herself, for which one contact is enough.
struct Work {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureBody<3> hit;
    CreatureBody<1> touch;
    HitMemory hits;
    PlayerThrow thrown;
    const Place* place;
    Mode mode;
    // Counts down in RESTS alone, so a fidget in between makes the wait longer.
    s16 untilReady;  // frames before she can heal again
    s16 untilFidget; // frames before she may fidget
    bool isDismissed;
};

// --- What she does

constexpr s16 READY_AFTER = 600;

// Both healing and flinching end here. A flinch therefore also costs her the full 600 frames
// before she can heal again.
void _rest(Work& yrel) {
    yrel.rig.clip = CLIP_IDLE;
    yrel.untilReady = READY_AFTER;
    yrel.mode = RESTS;
}

/// Whatever she is doing. The stinger feels it.
void _startFlinching(Work& yrel) {
    // No clip is chosen here: _flinch asks for it when the mode runs. A healing that is broken off
    // before its frame 60 never gives its signal.
    yrel.mode = FLINCHES;
    gSceneCombatState.pairedEnemySignals |= SCENE_COMBAT_PAIRED_RESET_REQUEST;
}

// A try comes every 15 to 46 frames and succeeds one time in eight, so she fidgets about every 244
// frames while she waits or rests.
void _maybeFidget(Work& yrel) {
    constexpr s32 CHANCE = 8;
    if (--yrel.untilFidget > 0) {
        return;
    }
    yrel.untilFidget = static_cast<s16>(15 + (randomNext() & 31));
    if (randomNext() % CHANCE == 0) {
        yrel.rig.clip = CLIP_FIDGET;
        yrel.mode = FIDGETS; // even when she has just been asked to heal
    }
}

void _wait(Work& yrel) {
    // The request is heard in this mode alone; one given while she rests stays set until she waits
    // again. Hearing it clears it, so when the fidget below wins, the stinger has to ask once
    // more.
    if (hearPairedSignal(SCENE_COMBAT_PAIRED_HEAL_REQUEST)) {
        yrel.mode = HEALS;
    }
    _maybeFidget(yrel);
}

void _heal(Work& yrel) {
    constexpr s16 HAS_HEALED = 60, ENDS = 84;
    const s16 frame = yrel.rig.play(CLIP_HEAL);
    // Compared for equality, so that the signal is given at one frame of the clip and not on all
    // that follow.
    if (frame == HAS_HEALED) {
        gSceneCombatState.pairedEnemySignals |= SCENE_COMBAT_PAIRED_HEAL_READY;
    } else if (frame >= ENDS) {
        _rest(yrel);
    }
}

// The fidget may replace the WAITS set just above it. Nothing is lost by that, since _fidget looks
// at untilReady to find the way back.
void _restOn(Work& yrel) {
    if (--yrel.untilReady <= 0) {
        yrel.mode = WAITS;
    }
    _maybeFidget(yrel);
}

// The clip was already chosen by _maybeFidget, so only its frame is watched. With 200 frames still
// to rest she goes back to RESTS with the same 200.
void _fidget(Work& yrel) {
    constexpr s16 ENDS = 64;
    if (yrel.rig.frame >= ENDS) {
        yrel.rig.clip = CLIP_IDLE;
        yrel.mode = yrel.untilReady > 0 ? RESTS : WAITS;
    }
}

void _flinch(Work& yrel) {
    constexpr s16 ENDS = 35;
    if (yrel.rig.play(CLIP_FLINCH) >= ENDS) {
        _rest(yrel);
    }
}

using ModeFunc = void(Work&);
constexpr ModeFunc* _gModes[MODES] = {_wait, _heal, _restOn, _fidget, _flinch};

// --- Nothing hurts her

/// Each attack shows that it did nothing. One that doesn't make her flinch hides those behind it.
void _feelHits(Enemy* enemy, const Task* task, Work& yrel) {
    beginHits(yrel.hits);
    // Read once before the loop, so whatever showHit does to the memory can't shut out the other
    // contacts of this frame.
    const bool isOpen = yrel.hits.cooldown == 0;
    bool flinches = false;
    for (const WorldCollisionContact& contact : yrel.hit.contacts) {
        if (!isOpen || contact.parts.kind != WORLD_COLLISION_KIND_PLAYER_ATTACK) {
            continue;
        }
        hurtEnemy(enemy, 0);
        // Once a staggering blow has been met this stays true. Heavy then light: both are gone
        // through. Light then heavy: the loop ends at the light one, and she doesn't flinch.
        flinches |= damageGetPlayerAttackReaction(contact.key) == DAMAGE_PLAYER_REACTION_STAGGER;
        if (!flinches) {
            break;
        }
        _startFlinching(yrel);
        showHit(yrel.hits, {.key = contact.key}, &partOf(task, CHEST));
    }
    // Cleared even when the attacks were ignored, so that they aren't taken for new ones in the
    // next frame.
    worldCollisionClearContacts(yrel.hit.contacts);
}

// --- Whoever comes too near is thrown back

KNOCKBACK_CLIPS(_gActor205200PlayerKnockbackAnimationSets, "actor_205200");
constexpr ThrowSpec _gThrow = pairedThrow(_gActor205200PlayerKnockbackAnimationSets);

/// While the view changes, the two bodies may have been placed by different cameras: they touch from afar.
bool _isNear(const MATRIX& root, const Place& place) {
    constexpr s32 HER_SIZE = 1000;
    const VECTOR3 middle = alongYaw(placeOf(root), headingOf(root), place.touchZ);
    return distanceBetween(middle, playerActorPlace()) < place.touchRadius + HER_SIZE;
}

void _feelTouch(const Task* task, Work& yrel) {
    // Once Kesra has no health left she is no longer thrown. The contact is cleared whether it
    // counts or not.
    const bool isTouched = yrel.touch.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER &&
                           gPlayerStatus.hp > 0 && _isNear(rootOf(task).coord, *yrel.place);
    worldCollisionClearContacts(yrel.touch.contacts);
    if (isTouched) {
        throwHerBack(task, yrel.thrown, _gThrow, 15, yrel.place->flash);
    }
}

// Runs every frame and right after _feelTouch, so a throw begins to move in the frame of the
// touch. The sound belongs to the moment of landing.
void _throwOn(const Enemy* enemy, const Task* task, Work& yrel) {
    yrel.thrown.run(_gThrow);
    if (yrel.thrown.lands()) {
        enemySound(enemy, yrel.place->fallSound, rootOf(task));
    }
}

// --- What scenes tell her

s32 _dismiss(Task* task, const ActorCommand& command) {
    // A command of 0 doesn't take an earlier dismissal back. She leaves in _update, once no event
    // is running.
    workOf<Work>(task).isDismissed |= command.command != 0;
    return 0;
}
constexpr TaskMessageEntry _gActor205200BodyMessages[] = {
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<actorMsgShow>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_dismiss>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- Her states

void _release(Task* task) {
    // The throw is ended first, while the work that holds it is still there; otherwise Kesra would
    // stay held when Yrel is removed in mid-flight.
    workOf<Work>(task).thrown.end();
    creatureRelease<Work>(task);
}

void _begin(Enemy* enemy, Task* task, Work& yrel) {
    static constexpr EnemyParams CANNOT_BE_HURT = {};
    task->release = _release;
    task->msgTable = _gActor205200BodyMessages;
    // The condition is used as the index: no placement or mode 0 means the corridor, and every
    // other mode the training room.
    yrel.place = &_gPlaces[enemy->place && enemy->place->mode];
    enemyBegin(enemy, task, CANNOT_BE_HURT,
               {.frame = CHEST,
                .contacts = yrel.hit.contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE | WORLD_TARGET_KEEP_SCANNED,
                .isOutOfBattle = true});
    yrel.hits.effect = {.coord = &partOf(task, CHEST), .spawnArgLo = 512, .spawnArgHi = 1};
    linkBody(task, yrel.hit,
             {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
              .pos = {0, -300, 0, 0},
              .radius = 300,
              .key = WORLD_COLLISION_KIND_ENEMY << 16 | 0x3C,
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
    linkBody(task, yrel.touch,
             {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
              .pos = {0, -700, yrel.place->touchZ, 0},
              .radius = yrel.place->touchRadius,
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
    yrel.rig.start(_gClips, task, CLIP_IDLE);
}

// The event is looked at before the dismissal, so she stays until the scene is over. When her gate
// neither hides her nor lets her run, she is still lit and casts her shadow, but nothing about her
// moves.
void _update(Enemy* enemy, Task* task) {
    Work& yrel = workOf<Work>(task);
    if (gGameSession->eventState) {
        return;
    }
    if (yrel.isDismissed) {
        task->state = TASK_DEATH;
        return;
    }
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        // Hits and signals come before the mode, so a flinch starts in the very frame of its
        // cause. The rig steps last, with the clip the mode has settled on.
        _feelHits(enemy, task, yrel);
        _feelTouch(task, yrel);
        // A machine of hers gives this signal as it breaks. It is heard in every mode, healing
        // included.
        if (hearPairedSignal(SCENE_COMBAT_PAIRED_CHARGE_REQUEST)) {
            _startFlinching(yrel);
        }
        _gModes[yrel.mode](yrel);
        yrel.place->drawGlow(task);
        _throwOn(enemy, task, yrel);
        yrel.rig.step(_gBlendFrames);
        rootOf(task).composeStamp = 0;
    }
    relightAndShadow(enemy, task, 384, 128);
}

// Indexed by the task's state.
constexpr EnemyTaskFunc _gActor205200BodyTaskStates[] = {creatureSpawn<Work, _begin>, _update, enemyDestroy};

} // namespace

TaskDesc gActor205200BodyTaskDesc = creatureRow<_gActor205200BodyTaskStates>(&_gYrelMaskedBody);
