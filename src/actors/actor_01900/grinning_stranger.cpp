// The grinning stranger: its data, how it takes hits, and what scripts may tell it. What all strangers do
// stands in shared/creatures/stranger, how this one fights in grinning_moves.cpp.
#include "actors/actor_01900/actor_01900.h"

#include "actors/strangers.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/heroine/game_actor.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"

#include <cstdlib>

namespace actor_01900 {

namespace {

// The body and all clips below are declared with this one count, so they have to change together.
constexpr s32 PARTS = 19;
CY_MODEL("actor_101900", _gStrangerGrinningBody, PARTS);
CY_MODEL("actor_101900", _gStrangerBurstHand, 3);

// Appends Clip to the name, which is how the table below refers to each of them.
#define CLIP_ROW(name) CY_CLIP("actor_101900", name##Clip, PARTS);
CLIP_ROW(_gStrangerGrinningWalk)
CLIP_ROW(_gStrangerGrinningStrike)
CLIP_ROW(_gStrangerGrinningStepBack)
CLIP_ROW(_gStrangerGrinningRise)
CLIP_ROW(_gStrangerGrinningAlert)
CLIP_ROW(_gStrangerGrinningFall)
CLIP_ROW(_gStrangerGrinningDown)
CLIP_ROW(_gStrangerGrinningFlinch)
CLIP_ROW(_gStrangerGrinningScriptedDormant)
CLIP_ROW(_gStrangerGrinningBackOff)
CLIP_ROW(_gStrangerGrinningSidestepNegative)
CLIP_ROW(_gStrangerGrinningSidestepPositive)
CLIP_ROW(_gStrangerBurstCollapse)
#undef CLIP_ROW

constexpr auto _gClips = strangerClips({
    {STRANGER_WALK, &_gStrangerGrinningWalkClip},
    {STRANGER_RUN, &_gStrangerGrinningWalkClip}, // faster
    {STRANGER_STRIKE, &_gStrangerGrinningStrikeClip},
    {STRANGER_STEP_BACK, &_gStrangerGrinningStepBackClip},
    {STRANGER_RISE, &_gStrangerGrinningRiseClip},
    {STRANGER_NOTICE, &_gStrangerGrinningAlertClip},
    {STRANGER_FALL, &_gStrangerGrinningFallClip},
    {STRANGER_DOWN, &_gStrangerGrinningDownClip},
    {STRANGER_FLINCH, &_gStrangerGrinningFlinchClip},
    {STRANGER_SLEEP, &_gStrangerGrinningScriptedDormantClip},
    {STRANGER_BACK_OFF, &_gStrangerGrinningBackOffClip},
    {STRANGER_WATCH, &_gStrangerGrinningAlertClip},
    {STRANGER_DODGE_LEFT, &_gStrangerGrinningSidestepNegativeClip},
    {STRANGER_DODGE_RIGHT, &_gStrangerGrinningSidestepPositiveClip},
    {STRANGER_TWITCH, &_gStrangerGrinningDownClip},
    {STRANGER_COLLAPSE, &_gStrangerBurstCollapseClip},
});

// A row holds for one direction only: from strike to run there is one, from run to strike there is
// none.
constexpr ClipBlend _gBlends[] = {
    {STRANGER_WALK, STRANGER_RUN, 4},
    {STRANGER_WALK, STRANGER_STRIKE, 4},
    {STRANGER_WALK, STRANGER_BACK_OFF, 6},
    {STRANGER_WALK, STRANGER_DODGE_LEFT, 3},
    {STRANGER_WALK, STRANGER_DODGE_RIGHT, 3},
    {STRANGER_RUN, STRANGER_WALK, 4},
    {STRANGER_RUN, STRANGER_NOTICE, 5},
    {STRANGER_RUN, STRANGER_BACK_OFF, 5},
    {STRANGER_RUN, STRANGER_SLIDE, 3},
    {STRANGER_RUN, STRANGER_WATCH, 3},
    {STRANGER_RUN, STRANGER_DODGE_LEFT, 3},
    {STRANGER_RUN, STRANGER_DODGE_RIGHT, 3},
    {STRANGER_STRIKE, STRANGER_WALK, 3},
    {STRANGER_STRIKE, STRANGER_RUN, 3},
    {STRANGER_STEP_BACK, STRANGER_DODGE_LEFT, 2},
    {STRANGER_STEP_BACK, STRANGER_DODGE_RIGHT, 2},
    {STRANGER_RISE, STRANGER_WALK, 5},
    {STRANGER_RISE, STRANGER_RUN, 5},
    {STRANGER_NOTICE, STRANGER_RUN, 5},
    {STRANGER_NOTICE, STRANGER_BACK_OFF, 3},
    {STRANGER_FALL, STRANGER_WALK, 3},
    {STRANGER_FALL, STRANGER_RUN, 3},
    {STRANGER_DOWN, STRANGER_WALK, 3},
    {STRANGER_DOWN, STRANGER_RUN, 3},
    {STRANGER_SLEEP, STRANGER_RUN, 4},
    {STRANGER_BACK_OFF, STRANGER_RUN, 5},
    {STRANGER_SLIDE, STRANGER_RUN, 6},
    {STRANGER_WATCH, STRANGER_RUN, 3},
    {STRANGER_WATCH, STRANGER_STRIKE, 6},
    {STRANGER_DODGE_RIGHT, STRANGER_WALK, 12},
    {STRANGER_DODGE_RIGHT, STRANGER_RUN, 12},
    {STRANGER_DODGE_RIGHT, STRANGER_STRIKE, 3},
};

// Walk and run play the same clip and so share the poses of their steps, but each needs rows of
// its own because a cue is found by the clip's number.
constexpr PoseCue _gCues[] = {
    {.clip = STRANGER_WALK, .pose = 44, .sound = STRANGER_SOUND_STEP_1},
    {.clip = STRANGER_WALK, .pose = 36, .sound = STRANGER_SOUND_STEP_2},
    {.clip = STRANGER_RUN, .pose = 44, .sound = STRANGER_SOUND_STEP_1},
    {.clip = STRANGER_RUN, .pose = 36, .sound = STRANGER_SOUND_STEP_2},
    {.clip = STRANGER_STRIKE, .pose = 12, .sound = STRANGER_SOUND_STRIKES},
    {.clip = STRANGER_STEP_BACK, .pose = 20, .sound = STRANGER_SOUND_LANDS_FROM_LEAP},
    {.clip = STRANGER_STEP_BACK, .pose = 15, .sound = STRANGER_SOUND_LEAPS},
    {.clip = STRANGER_NOTICE, .pose = 4, .sound = STRANGER_SOUND_NOTICES},
    {.clip = STRANGER_DOWN, .pose = 4, .sound = STRANGER_SOUND_LANDS},
    {.clip = STRANGER_DODGE_LEFT, .pose = 16, .sound = STRANGER_SOUND_LANDS_FROM_LEAP},
    {.clip = STRANGER_DODGE_LEFT, .pose = 7, .sound = STRANGER_SOUND_LEAPS},
    {.clip = STRANGER_DODGE_RIGHT, .pose = 16, .sound = STRANGER_SOUND_LANDS_FROM_LEAP},
    {.clip = STRANGER_DODGE_RIGHT, .pose = 7, .sound = STRANGER_SOUND_LEAPS},
};

constexpr BodyPiece _gPieces[] = {
    {.frame = 3, .model = &_gStrangerBurstHand, .joint = 9, .at = {0, 0, 100, 0}},
    {.frame = 4, .model = &_gStrangerBurstHand, .joint = 12},
};
// Differs from the pieces above in the second row alone, which sits at the hips and comes a frame
// later.
constexpr BodyPiece _gUpperPieces[] = {
    {.frame = 3, .model = &_gStrangerBurstHand, .joint = 9, .at = {0, 0, 100, 0}},
    {.frame = 5, .model = &_gStrangerBurstHand, .joint = STRANGER_HIPS},
};

// The striking arm points at the first row, so a blow has power 16.
constexpr DamageAttack _gAttacks[] = {{.power = 16, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                      {.power = 22}};
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 160,
    .exp = 42,
    .bp = 48,
    .mp = 4,
    .critChance = 100,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
};

// _isAimedAt reads dodgeDelay from the row in use. Before any dodge, the timer has to exceed 12, 7
// or 8.
constexpr StrangerTuning _gTunings[] = {
    {.liesFor = 0, .dodgeAngle = 300, .dodgeDelay = 12, .noticesWithin = 2500},
    {.liesFor = 0, .dodgeAngle = 200, .dodgeDelay = 7, .noticesWithin = 3000},
    {.liesFor = 15, .dodgeAngle = 400, .dodgeDelay = 8, .noticesWithin = 2000},
};

// Place, command and the state that follows. The same number means different things in different
// places, and a pair without a row is turned down.
constexpr StrangerOrder _gOrders[] = {
    {STRANGER_ON_PATIO, 0, STRANGER_IS_HIDDEN},
    {STRANGER_ON_PATIO, 1, STRANGER_SLEEPS},
    {STRANGER_IN_TOILET, 0, STRANGER_IS_HIDDEN},
    {STRANGER_IN_TOILET, 2, STRANGER_WATCHES},
};

// --- It is hit

void _wakeUp(StrangerWork& stranger) {
    // Only these two states count as unaware. In any other one the call changes nothing, so it can
    // be made on every hit.
    if (stranger.isIn(STRANGER_SLEEPS, STRANGER_PATROLS)) {
        stranger.become(STRANGER_NOTICES);
    }
}

// Waking comes first, so that even a graze rouses it. A creature on the floor just twitches.
// Otherwise damage decides: 75 in a short time still makes it flinch, 76 or a critical hit fells
// it.
void _takeLightHit(StrangerWork& stranger, const StrangerHit& hit) {
    constexpr s16 FELLING_DAMAGE = 75;
    _wakeUp(stranger);
    if (stranger.isIn(STRANGER_IS_STUNNED, STRANGER_RISES, STRANGER_LIES, STRANGER_FALLS)) {
        stranger.clips.mix(STRANGER_DOWN);
    } else if (stranger.recentDamage <= FELLING_DAMAGE && !hit.isCritical) {
        stranger.clips.mix(STRANGER_FLINCH);
    } else {
        setBodyOn(stranger.strike.body, false);
        // It is on its way down already, so a heavy hit only ends its blow and doesn't start the
        // fall over.
        if (stranger.state != STRANGER_FALLS_AGAIN) {
            strangerFell(stranger, hit.turn);
        }
    }
}

// Light reactions return early and leave everything to _takeLightHit. The others only decide
// whether it falls and then share the end, which switches its arm off before the fall starts. Both
// flags are taken before the switch, since some cases change the state.
void _takeHit(Enemy* enemy, StrangerWork& stranger, const StrangerHit& hit) {
    constexpr s32 IN_FRONT = 1280;
    const bool isFalling = stranger.isIn(STRANGER_LIES, STRANGER_FALLS, STRANGER_FALLS_AGAIN);
    const bool isDown = isFalling || stranger.state == STRANGER_IS_STUNNED;
    bool isFelled = false;
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_NONE:
    case DAMAGE_PLAYER_REACTION_PIERCING:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        _takeLightHit(stranger, hit);
        return;
    case DAMAGE_PLAYER_REACTION_STAGGER:
        takeReaction(enemy, ENEMY_REACTION_STAGGERED);
        isFelled = !isDown;
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        damageStartEnemyBuildup(enemy, hit.key, 0);
        // Stunned or lying, it is stunned anew where it is. In any other state, even in the middle
        // of a fall, it is felled.
        isFelled = !stranger.isIn(STRANGER_IS_STUNNED, STRANGER_LIES);
        if (!isFelled) {
            stranger.become(STRANGER_IS_STUNNED);
        }
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        _wakeUp(stranger);
        damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_BURST:
        // A stunned one can be thrown down by this, unlike by a stagger, because only the falling
        // and lying states hold it back.
        isFelled = !isFalling;
        break;
    case DAMAGE_PLAYER_REACTION_REPEL:
        // With 4096 to a full turn, 1280 is 112.5 degrees to either side. A hit from further
        // behind doesn't fell it, but still ends its blow.
        isFelled = !isDown && std::abs(hit.turn) <= IN_FRONT;
        break;
    case DAMAGE_PLAYER_REACTION_FLASH:
        // It also fells one that is stunned or falling again, so the list here is shorter than
        // isFalling.
        isFelled = !stranger.isIn(STRANGER_LIES, STRANGER_FALLS);
        break;
    // An unlisted reaction returns before the shared end, so a blow under way goes on.
    default:
        return;
    }
    setBodyOn(stranger.strike.body, false);
    if (isFelled) {
        strangerFell(stranger, hit.turn);
    }
}

// The blow ends in every case. Moving or staring, it goes into a flinch of its own, and a stun
// starts over. While it rises nothing more happens, and in the remaining states a movement is
// merely mixed into the clip.
void _suffer(StrangerWork& stranger) {
    setBodyOn(stranger.strike.body, false);
    if (stranger.isIn(STRANGER_CHASES, STRANGER_ATTACKS, STRANGER_APPROACHES, STRANGER_STARES)) {
        stranger.become(STRANGER_FLINCHES);
    } else if (stranger.state == STRANGER_IS_STUNNED) {
        stranger.restart(STRANGER_IS_STUNNED);
    } else if (stranger.state != STRANGER_RISES) {
        stranger.clips.mix(stranger.isIn(STRANGER_LIES, STRANGER_FALLS) ? STRANGER_DOWN : STRANGER_FLINCH);
    }
}

// The hit may be null and is only tested, not read. A stunned creature falls again if a hit killed
// it, and without one it is felled with turn 0. One that falls or lies already is left alone, so
// that its fall isn't repeated.
void _die(StrangerWork& stranger, const StrangerHit* hit) {
    if (hit && stranger.state == STRANGER_IS_STUNNED) {
        stranger.become(STRANGER_FALLS_AGAIN);
    } else if (!stranger.isIn(STRANGER_LIES, STRANGER_FALLS, STRANGER_FALLS_AGAIN)) {
        strangerFell(stranger, 0);
    }
}

// --- Its kind

bool _mayFight(const Task* task, const StrangerWork& stranger) {
    // After an order given on the patio it doesn't fight, wherever the player stands. Otherwise
    // the rule for noticing her decides.
    return stranger.lastCommand.context.key != STRANGER_ON_PATIO && mayNotice(task);
}

/// Each of them is compared by itself.
bool _diesUnheard(const StrangerWork& stranger) {
    // The key holds the stage in its low byte and the area in its high one. One match is enough:
    // an order from another area of the same stage will do, and so will command 2 from anywhere.
    constexpr u8 STAGE = STRANGER_ON_PATIO & 0xFF, AREA = STRANGER_ON_PATIO >> 8, COMMAND = 2;
    const ActorCommand& last = stranger.lastCommand;
    return last.context.bytes[0] == STAGE || last.context.bytes[1] == AREA || last.command == COMMAND;
}

constexpr auto _gStates = strangerStates({
    {STRANGER_CHASES, chase},
    {STRANGER_ATTACKS, strike},
    {STRANGER_APPROACHES, approach},
    {STRANGER_STEPS_BACK, stepBack},
});

// Feet, body, striking arm and shadow all take this radius, so changing it also changes how far
// the arm reaches.
constexpr u16 BODY_RADIUS = 384;

// Ties the tables and functions above to what all strangers share. It is a constant that holds
// their addresses, so they have to be static and stand before it.
constexpr StrangerKind _gGrinning = {
    .clips = strangerMixer(_gClips.values, _gBlends),
    .cues = _gCues,
    .params = &_gParams,
    .states = _gStates.values,
    .tunings = _gTunings,
    .orders = _gOrders,
    .asleep = STRANGER_SLEEPS,
    .takeHit = _takeHit,
    .suffer = _suffer,
    .die = _die,
    .feet = strangerFeet(-256, BODY_RADIUS, 0x13),
    .body = strangerBody(BODY_RADIUS),
    .strike = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
               .frame = STRANGER_STRIKING_ARM,
               .radius = BODY_RADIUS,
               .attack = _gAttacks},
    .narrowRadius = 192,
    .yields = {192, 2},
    .shadow = BODY_RADIUS,
    .scale = 4500,
    .sinksBy = 11,
    .hitPush = 100,
    .nextPush = 25,
    .walkStep = 10,
    .walkTurn = 32,
    .risesFor = {12},
    .liesLonger = 15,
    .liesStill = true,
    .wokenBy = SCENE_COMBAT_ACTION_NOISE | SCENE_COMBAT_ACTION_CY_CAST_OTHER,
    .pieces = _gPieces,
    .upperPieces = _gUpperPieces,
    .dream = dream,
    .mayNotice = mayNotice,
    .mayFight = _mayFight,
    .diesUnheard = _diesUnheard,
};

// --- The states of its task

void _spawn(Enemy* enemy, Task* task) {
    // The state moves on only after success. Until then the task stays here and spawning is tried
    // again.
    if (strangerSpawn(enemy, task, _gGrinning)) {
        task->state++;
    }
}

void _wait(Enemy*, Task* task) {
    constexpr s16 FRAMES = 2;
    // The timer is counted before it is compared, so from 0 the third call is the one that moves
    // on.
    if (++workOf<StrangerWork>(task).timer > FRAMES) {
        task->state++;
    }
}

// The task's state is the index into this table and the functions above advance it by one, so the
// order of the rows is the order of its life.
constexpr EnemyTaskFunc _gTaskStates[] = {_spawn, _wait, strangerUpdate, enemyDestroy};

} // namespace

// Without a player the answer is no, and that is tested before her actor is read. Heights must
// differ by less than 500, so exactly 500 is too much. The distance across the floor plays no
// part.
bool mayNotice(const Task* task) {
    constexpr s32 HEIGHT = 500;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    return player && gameActorOf(player)->mode != GAME_ACTOR_MODE_SCRIPTED &&
           std::abs(rootOf(task).coord.t[1] - playerActorPlace().vy) < HEIGHT;
}

constexpr TaskDesc ROW = unseenAtFirst(creatureRow<_gTaskStates>(&_gStrangerGrinningBody));

} // namespace actor_01900

// Three separate objects with equal contents. They aren't constant, so a change to one at run time
// wouldn't reach the others.
TaskDesc gActor01900GrinningStrangerTaskDesc = actor_01900::ROW;
TaskDesc gActor101900GrinningStrangerTaskDesc = actor_01900::ROW;
TaskDesc gActor301900GrinningStrangerTaskDesc = actor_01900::ROW;
