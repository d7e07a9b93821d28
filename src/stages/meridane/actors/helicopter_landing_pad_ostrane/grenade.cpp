// Ostrane's grenade: it flies in an arc, and its cloud stuns whoever it reaches until she has pressed buttons
// often enough.
#include "gameplay/combat/damage.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "port/assets/asset_rows.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace landing_pad_ostrane {

namespace {

CY_CLIP("helicopter_landing_pad_ostrane", _gGolemOstraneHelipadPlayerGrenadeStunClip, KESRA_PARTS);
CY_CLIP("helicopter_landing_pad_ostrane", _gGolemOstraneHelipadPlayerGrenadeRecoverClip, KESRA_PARTS);
// Indexes into the bank below, whose set 0 is empty; hence they begin at 1.
enum HerClip : s32 { SHE_IS_STUNNED = 1, SHE_RECOVERS };
AnimationSet* _gHerClips[KESRA_BANK_SETS] = {nullptr, &_gGolemOstraneHelipadPlayerGrenadeStunClip,
                                             &_gGolemOstraneHelipadPlayerGrenadeRecoverClip};

// The order counts: _linger takes all steps below CLOUD_HAS_HER as a cloud that has not caught
// her.
enum CloudStep : s16 { CLOUD_SPREADS, CLOUD_CATCHES, CLOUD_HAS_HER, CLOUD_ENDS };
// HOLD_BEGINS is 0 and _spawn does not set it, nor frames or hasPeaked, so the work has to start
// out zeroed.
enum HoldStep : s16 { HOLD_BEGINS, HOLD_LASTS, HOLD_ENDS };

struct Grenade {
    ModelLight light;
    CreatureBody<1> strike;
    CreatureCapsule<1> sweep; // downwards, for floors and walls
    PlayerHold hold;
    s16 frames;
    s16 counter; // how steeply it turns down in flight; from there on it counts the frames of the hold
    bool hasPeaked;
    CloudStep cloud;
    HoldStep holdStep;
};

constexpr u16 IN_FLIGHT = 200, IN_CLOUD = 600; // its reach
// Two bodies share the work: this one is paired with other bodies and finds her, while the sweep
// is tested against the grid.
constexpr BodySpec _gStrike = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                               .radius = IN_FLIGHT,
                               .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
constexpr CapsuleSpec _gSweep = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                                 .ends = {{}, {0, 500, 0, 0}},
                                 .radii = {1, 1},
                                 .flags = WORLD_COLLISION_BODY_GRID_ENABLED};

void _pitch(GfxCoord& root, s16 by) {
    gfxRotMatrixX(&root.coord, -by, 0);
    root.composeStamp = 0;
}

bool _touchesHer(const Grenade& grenade) {
    return grenade.strike.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER;
}

/// A scene takes her over, and sees to it that she is free again.
void _yieldToScene(Grenade& grenade) {
    // The hold is dropped without being ended, because ending it would take her out of the scene's
    // hands.
    if (gGameSession->eventState && grenade.hold.isOn) {
        grenade.hold.isOn = false;
        grenade.cloud = CLOUD_ENDS;
    }
}

void _release(Task* task) {
    Grenade& grenade = workOf<Grenade>(task);
    // Comes before end, so that a hold which a scene has taken over is already off by then.
    _yieldToScene(grenade);
    grenade.hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
    creatureRelease<Grenade>(task);
}

void _spawn(Enemy* enemy, Task* task) {
    constexpr SVECTOR HAND = {-165, -565, 160, 0}; // from his chest
    constexpr s16 UPWARDS = 352;
    constexpr s32 BY_DISTANCE = 1000;
    constexpr s16 FALLS[] = {25, 20, 15, 12, 10, 9, 8, 7, 6, 5, 5, 5}; // the farther, the longer it flies
    Grenade* const grenade = enemyAllocWork<Grenade>(enemy, task);
    if (!grenade) {
        return;
    }
    task->release = _release;
    task->extra.tmd->flags = 0;
    GfxCoord& root = rootOf(task);
    // His chest as it stands in the room, because the grenade hangs from gGfxViewCoord afterwards
    // and no longer follows him.
    root.coord = inRoom(partOf(task->parent, OSTRANE_CHEST));
    VECTOR hand;
    // ApplyMatrix turns the offset without adding the matrix's own place; moveBy adds the result
    // to where the chest is.
    ApplyMatrix(&root.coord, &HAND, &hand);
    moveBy(root.coord, hand);
    root.parent = &gGfxViewCoord;
    _pitch(root, UPWARDS);
    const s32 distance = groundDistanceToHer(root);
    // One entry for each 1000 units: at 3400 it is entry 3, a turn of 12 a frame, and from 11000
    // on the last one, 5. The smaller the turn, the later it comes down.
    grenade->counter = FALLS[std::min<s32>(distance / BY_DISTANCE, std::ssize(FALLS) - 1)];
    linkBody(task, grenade->strike, _gStrike);
    linkCapsule(task, grenade->sweep, _gSweep);
    task->state = 1;
}

// --- It flies

/// Only its cloud is left.
void _vanish(Task* task, Grenade& grenade, CloudStep next) {
    setBodyOn(grenade.strike.body, false);
    worldCollisionClearContacts(grenade.strike.contacts);
    worldCollisionUnlinkBody(&grenade.sweep.body);
    // Flight used this count for its smoke; the cloud's steps need it from 0.
    grenade.frames = 0;
    grenade.cloud = next;
    task->extra.tmd->flags = TMD_HIDDEN;
    task->state = 2;
}

void _burst(Task* task, Grenade& grenade) {
    constexpr u32 EXPLOSION = 0x10002200, SMOKE = 0xC1001200;
    GfxCoord& root = rootOf(task);
    effectSpawn(EFFECT_EXPLOSION, &root, EXPLOSION, nullptr);
    effectSpawn(EFFECT_SMOKE_PUFF, &root, SMOKE, nullptr);
    landingPadSpawnEffect(task, EFFECT_HELICOPTER_LANDING_PAD_OSTRANE_IMPACT_BURST | EFFECT_WITHOUT_LIMIT,
                          &root);
    // She is looked for before _vanish runs, as the argument is worked out first and _vanish
    // clears the contacts. A direct hit skips the spreading and the catching.
    _vanish(task, grenade, _touchesHer(grenade) ? CLOUD_HAS_HER : CLOUD_SPREADS);
    worldCoordPlaySound(&root, SOUND_GRENADE_BURSTS);
}

void _move(GfxCoord& root) {
    constexpr s32 SPEED = 150;
    for (s32 axis = 0; axis != 3; axis++) {
        // It flies along its own negative y axis, column 1 of the matrix, where 4096 stands for 1:
        // upright it climbs 150 a frame, and each further pitch tips that way over.
        root.coord.t[axis] += root.coord.m[axis][1] * -SPEED >> 12;
    }
    root.composeStamp = 0;
}

/// Whether it has hit something, or has come down again, a little above the floor.
bool _hasArrived(const GfxCoord& root, Grenade& grenade) {
    constexpr s32 HIGH = -1300;
    const s32 height = root.coord.t[1];
    // Heights are negative. Thrown from -900 it has not peaked, so it doesn't burst at once; at
    // -1350 it has, and when it sinks back to -1250 it arrives. Being at or below the floor counts
    // as a peak too, but not as an arrival.
    grenade.hasPeaked |= height < HIGH || height >= 0;
    return (grenade.hasPeaked && height > HIGH && height < 0) || _touchesHer(grenade) ||
           touchesAnything(grenade.sweep);
}

void _fly(Enemy* enemy, Task* task) {
    constexpr SVECTOR BEHIND = {0, 100, 0, 0};
    constexpr s32 SMOKE = 0x1001600, SMOKES_EVERY = 3;
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_PAUSED) {
        // Held still, it is lit all the same, since it remains in view.
        relight(enemy, task);
        return;
    }
    Grenade& grenade = workOf<Grenade>(task);
    GfxCoord& root = rootOf(task);
    // The turn comes before the move, so each step already follows the new direction.
    _pitch(root, grenade.counter);
    _move(root);
    if (++grenade.frames >= SMOKES_EVERY) {
        effectSpawn(EFFECT_SMOKE_PUFF, &root, SMOKE, &BEHIND);
        grenade.frames = 0;
    }
    relight(enemy, task);
    // Tested first: once he is beaten it disappears without a burst, even if it arrives in the
    // same frame.
    if (workOf<Work>(task->parent).isBeaten) {
        _vanish(task, grenade, CLOUD_ENDS);
    } else if (_hasArrived(root, grenade)) {
        _burst(task, grenade);
    }
    // Last, after the tests that read them, so that the next frame sees only new contacts.
    worldCollisionClearContacts(grenade.strike.contacts);
}

// --- Its cloud

void _spread(Grenade& grenade) {
    constexpr s16 FRAMES = 16;
    // After 16 frames the body comes back with three times the reach it had in flight, 600 for
    // 200.
    if (++grenade.frames == FRAMES) {
        grenade.frames = 0;
        grenade.strike.body.radius = IN_CLOUD;
        setBodyOn(grenade.strike.body, true);
        grenade.cloud = CLOUD_CATCHES;
    }
}

void _catch(Grenade& grenade) {
    constexpr s16 FRAMES = 31;
    if (_touchesHer(grenade)) {
        grenade.cloud = CLOUD_HAS_HER;
        // Off at once, so that one cloud catches her only once.
        setBodyOn(grenade.strike.body, false);
    } else if (++grenade.frames == FRAMES) {
        grenade.frames = 0;
        grenade.cloud = CLOUD_ENDS;
    }
    worldCollisionClearContacts(grenade.strike.contacts);
}

/// While something else has her it waits.
void _seize(Grenade& grenade, Work& ostrane) {
    constexpr s32 PRESSES = 12;
    const Task* const her = grenade.hold.whom();
    if (!her || ostrane.isBeaten) {
        grenade.cloud = CLOUD_ENDS;
        return;
    }
    if (gameActorOf(her)->mode == GAME_ACTOR_MODE_SCRIPTED) {
        // holdStep stays at HOLD_BEGINS, so this is tried again in the next frame.
        return;
    }
    if (!grenade.hold.seize(PRESSES)) {
        grenade.cloud = CLOUD_ENDS;
        return;
    }
    // Cleared before the hold lasts, or what an earlier hold left there would free her at once.
    ostrane.isSheFree = false;
    grenade.hold.hurt(damagePackAttackKey(ATTACKS, ATTACK_GRENADE));
    grenade.hold.play(_gHerClips, SHE_IS_STUNNED);
    grenade.holdStep = HOLD_LASTS;
    worldCoordPlaySound(&rootOf(her), SOUND_SHE_IS_STUNNED);
}

void _hold(Grenade& grenade, Work& ostrane) {
    // counter goes on from the turn that _spawn chose, 5 to 25. A hold that nothing cuts short
    // therefore lasts 56 frames after a far throw and 36 after a near one.
    constexpr s16 LONGEST = 60, SHORTEST = 20;
    if (grenade.holdStep == HOLD_BEGINS) {
        _seize(grenade, ostrane);
        return;
    }
    grenade.counter++;
    if (grenade.holdStep == HOLD_LASTS) {
        // His defeat frees her through the same recovery as her own presses do.
        if (grenade.counter > LONGEST || ostrane.isSheFree || ostrane.isBeaten) {
            ostrane.isSheFree = false;
            grenade.hold.play(_gHerClips, SHE_RECOVERS);
            grenade.holdStep = HOLD_ENDS;
        }
    } else if (grenade.counter > SHORTEST && !grenade.hold.isPlaying()) {
        // She is let go once the clip has played out, and not before the count has passed 20, even
        // if she got free early.
        grenade.hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
        grenade.cloud = CLOUD_ENDS;
    }
}

void _linger(Enemy* enemy, Task* task) {
    constexpr s16 ENDS = 30;
    Grenade& grenade = workOf<Grenade>(task);
    // Before the check for paused actors, because a scene may need her while they stand still.
    _yieldToScene(grenade);
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    Work& ostrane = workOf<Work>(task->parent);
    // A cloud that already has her is left to _hold, which must let her recover first.
    if (ostrane.isBeaten && grenade.cloud < CLOUD_HAS_HER) {
        _vanish(task, grenade, CLOUD_ENDS);
    }
    switch (grenade.cloud) {
    case CLOUD_SPREADS:
        _spread(grenade);
        break;
    case CLOUD_CATCHES:
        _catch(grenade);
        break;
    case CLOUD_HAS_HER:
        _hold(grenade, ostrane);
        break;
    case CLOUD_ENDS:
        if (++grenade.frames > ENDS) {
            enemyDestroy(enemy, task);
        }
        break;
    }
}

// Indexed by task->state: _spawn sets 1 and _vanish sets 2.
constexpr EnemyTaskFunc _gStates[] = {_spawn, _fly, _linger};

} // namespace

void grenadeTask(Task* task) {
    enemyTask<_gStates>(task);
}

} // namespace landing_pad_ostrane
