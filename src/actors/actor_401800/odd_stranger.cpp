// The odd stranger: its data, and how it takes hits. What all strangers do stands in
// shared/creatures/stranger, how this one hunts in odd_moves.cpp, and how it seizes her in odd_grab.cpp.
#include "actors/actor_401800/actor_401800.h"

#include "actors/actors.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "port/assets/asset_rows.h"
#include "shared/actor/senses.h"

#include <cstdlib>

namespace actor_401800 {

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_401800", _gStrangerOddBody, PARTS);
CY_MODEL("actor_401800", _gStrangerOddBurstArm, 1);
CY_MODEL("actor_401800", _gStrangerOddBurstLeg, 1);
CY_MODEL("actor_401800", _gStrangerOddBurstHead, 1);

#define CLIP_ROW(name) CY_CLIP("actor_401800", name##Clip, PARTS);
CLIP_ROW(_gStrangerOddWalk)
CLIP_ROW(_gStrangerOddRun)
CLIP_ROW(_gStrangerOddGrabReach)
CLIP_ROW(_gStrangerOddGrabPull)
CLIP_ROW(_gStrangerOddGrabStrike)
CLIP_ROW(_gStrangerOddGrabRelease)
CLIP_ROW(_gStrangerOddRiseBack)
CLIP_ROW(_gStrangerOddAlert)
CLIP_ROW(_gStrangerOddFallBack)
CLIP_ROW(_gStrangerDownBack)
CLIP_ROW(_gStrangerOddDownFront)
CLIP_ROW(_gStrangerOddFlinch)
CLIP_ROW(_gStrangerOddDormant)
CLIP_ROW(_gStrangerOddDormantFidget)
CLIP_ROW(_gStrangerOddScriptedDormant)
CLIP_ROW(_gStrangerOddBackOff)
CLIP_ROW(_gStrangerOddSlide)
CLIP_ROW(_gStrangerOddAmbush)
CLIP_ROW(_gStrangerOddSidestepNegative)
CLIP_ROW(_gStrangerOddSidestepPositive)
CLIP_ROW(_gStrangerOddRiseFront)
CLIP_ROW(_gStrangerOddRefallFront)
CLIP_ROW(_gStrangerBurstCollapse)
#undef CLIP_ROW

constexpr auto _gClips = strangerClips<CLIPS>({
    {STRANGER_WALK, &_gStrangerOddWalkClip},
    {STRANGER_RUN, &_gStrangerOddRunClip},
    {CLIP_REACH, &_gStrangerOddGrabReachClip},
    {CLIP_PULL, &_gStrangerOddGrabPullClip},
    {STRANGER_STRIKE, &_gStrangerOddGrabStrikeClip},
    {STRANGER_STEP_BACK, &_gStrangerOddGrabReleaseClip},
    {STRANGER_RISE, &_gStrangerOddRiseBackClip},
    {STRANGER_NOTICE, &_gStrangerOddAlertClip},
    {STRANGER_FALL, &_gStrangerOddFallBackClip},
    {STRANGER_DOWN, &_gStrangerDownBackClip},
    {STRANGER_DOWN_ON_FACE, &_gStrangerOddDownFrontClip},
    {STRANGER_FLINCH, &_gStrangerOddFlinchClip},
    {STRANGER_LURK, &_gStrangerOddDormantClip},
    {STRANGER_STIR, &_gStrangerOddDormantFidgetClip},
    {STRANGER_SLEEP, &_gStrangerOddScriptedDormantClip},
    {STRANGER_BACK_OFF, &_gStrangerOddBackOffClip},
    {STRANGER_SLIDE, &_gStrangerOddSlideClip},
    {STRANGER_WATCH, &_gStrangerOddAmbushClip},
    {STRANGER_DODGE_LEFT, &_gStrangerOddSidestepNegativeClip},
    {STRANGER_DODGE_RIGHT, &_gStrangerOddSidestepPositiveClip},
    {STRANGER_RISE_FROM_FACE, &_gStrangerOddRiseFrontClip},
    {STRANGER_TWITCH, &_gStrangerDownBackClip},
    {STRANGER_TWITCH_ON_FACE, &_gStrangerOddDownFrontClip},
    {STRANGER_AGAIN_ON_FACE, &_gStrangerOddRefallFrontClip},
    {STRANGER_COLLAPSE, &_gStrangerBurstCollapseClip},
});

constexpr ClipBlend _gBlends[] = {
    {STRANGER_NOTICE, STRANGER_WALK, 10},
    {STRANGER_FALL, STRANGER_WALK, 3},
    {STRANGER_DOWN, STRANGER_WALK, 3},
    {STRANGER_TWITCH, STRANGER_WALK, 5},
    {STRANGER_DODGE_RIGHT, STRANGER_WALK, 12},
    {ANY_CLIP, STRANGER_WALK, 5},
    {STRANGER_WALK, STRANGER_RUN, 4},
    {STRANGER_WALK, CLIP_REACH, 4},
    {STRANGER_WALK, CLIP_PULL, 4},
    {STRANGER_WALK, STRANGER_BACK_OFF, 6},
    {STRANGER_WALK, STRANGER_DODGE_LEFT, 3},
    {STRANGER_WALK, STRANGER_DODGE_RIGHT, 3},
    {STRANGER_RUN, CLIP_PULL, 4},
    {STRANGER_RUN, STRANGER_NOTICE, 5},
    {STRANGER_RUN, STRANGER_BACK_OFF, 5},
    {STRANGER_RUN, STRANGER_SLIDE, 3},
    {STRANGER_RUN, STRANGER_DODGE_LEFT, 3},
    {STRANGER_RUN, STRANGER_DODGE_RIGHT, 3},
    {CLIP_REACH, STRANGER_RUN, 3},
    {CLIP_PULL, STRANGER_RUN, 3},
    {STRANGER_STRIKE, STRANGER_RUN, 5},
    {STRANGER_RISE, STRANGER_RUN, 5},
    {STRANGER_NOTICE, STRANGER_RUN, 10},
    {STRANGER_NOTICE, STRANGER_BACK_OFF, 3},
    {STRANGER_FALL, STRANGER_RUN, 3},
    {STRANGER_DOWN, STRANGER_RUN, 3},
    {STRANGER_DOWN_ON_FACE, STRANGER_BACK_OFF, 5},
    {STRANGER_STIR, STRANGER_RUN, 4},
    {STRANGER_SLEEP, STRANGER_RUN, 4},
    {STRANGER_BACK_OFF, STRANGER_RUN, 5},
    {STRANGER_BACK_OFF, STRANGER_LURK, 3},
    {STRANGER_SLIDE, STRANGER_RUN, 6},
    {STRANGER_WATCH, STRANGER_RUN, 3},
    {STRANGER_WATCH, CLIP_REACH, 6},
    {STRANGER_DODGE_LEFT, STRANGER_DODGE_RIGHT, 10},
    {STRANGER_DODGE_RIGHT, STRANGER_RUN, 12},
    {STRANGER_DODGE_RIGHT, CLIP_REACH, 3},
    {STRANGER_DODGE_RIGHT, CLIP_PULL, 3},
    {STRANGER_RISE_FROM_FACE, STRANGER_RUN, 8},
};

constexpr PoseCue _gCues[] = {
    {.clip = STRANGER_WALK, .pose = 22, .sound = STRANGER_SOUND_STEP_1},
    {.clip = STRANGER_WALK, .pose = 16, .sound = STRANGER_SOUND_STEP_2},
    {.clip = STRANGER_RUN, .pose = 19, .sound = STRANGER_SOUND_RUNS_1},
    {.clip = STRANGER_RUN, .pose = 26, .sound = STRANGER_SOUND_RUNS_2},
    {.clip = CLIP_REACH, .pose = 18, .sound = STRANGER_SOUND_STEP_2},
    {.clip = CLIP_REACH, .pose = 10, .sound = STRANGER_SOUND_RUNS_2},
    {.clip = CLIP_PULL, .pose = 9, .sound = STRANGER_SOUND_GRIPS},
    {.clip = STRANGER_STRIKE, .pose = 19, .sound = STRANGER_SOUND_STRIKES},
    {.clip = STRANGER_STRIKE, .pose = 9, .sound = STRANGER_SOUND_GRIPS},
    {.clip = STRANGER_STEP_BACK, .pose = 22, .sound = STRANGER_SOUND_RUNS_1},
    {.clip = STRANGER_NOTICE, .pose = 4, .sound = STRANGER_SOUND_NOTICES},
    {.clip = STRANGER_DOWN, .pose = 4, .sound = STRANGER_SOUND_LANDS},
    {.clip = STRANGER_DOWN_ON_FACE, .pose = 7, .sound = STRANGER_SOUND_LANDS},
    {.clip = STRANGER_DODGE_LEFT, .pose = 16, .sound = STRANGER_SOUND_LANDS_FROM_LEAP},
    {.clip = STRANGER_DODGE_LEFT, .pose = 7, .sound = STRANGER_SOUND_LEAPS},
    {.clip = STRANGER_DODGE_RIGHT, .pose = 16, .sound = STRANGER_SOUND_LANDS_FROM_LEAP},
    {.clip = STRANGER_DODGE_RIGHT, .pose = 7, .sound = STRANGER_SOUND_LEAPS},
};

constexpr BodyPiece _gPieces[] = {
    {.frame = 3, .model = &_gStrangerOddBurstArm, .joint = 9, .at = {0, 0, 100, 0}},
    {.frame = 5, .model = &_gStrangerOddBurstLeg, .joint = 12},
    {.frame = 7, .model = &_gStrangerOddBurstArm, .joint = STRANGER_HIPS},
    {.frame = 9, .model = &_gStrangerOddBurstHead, .joint = 3},
};
constexpr BodyPiece _gUpperPieces[] = {
    {.frame = 3, .model = &_gStrangerOddBurstArm, .joint = 9, .at = {0, 0, 100, 0}},
    {.frame = 5, .model = &_gStrangerOddBurstArm, .joint = STRANGER_HIPS},
    {.frame = 6, .model = &_gStrangerOddBurstHead, .joint = 3},
};

constexpr DamageAttack _gAttacks[] = {{.power = 26, .reaction = 7}, {.power = 18, .reaction = 7}};
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 180,
    .exp = 34,
    .bp = 34,
    .mp = 3,
    .critChance = 100,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
};

constexpr StrangerTuning _gTunings[] = {
    {.liesFor = 20, .dodgeAngle = 400, .dodgeDelay = 9, .noticesWithin = 2500},
    {.liesFor = 0, .dodgeAngle = 600, .dodgeDelay = 5, .noticesWithin = 3000},
    {.liesFor = 40, .dodgeAngle = 400, .dodgeDelay = 7, .noticesWithin = 2000},
};

constexpr StrangerOrder _gOrders[] = {
    {STRANGER_ON_PATIO, 1, STRANGER_SLEEPS},
    {STRANGER_IN_TOILET, 0, STRANGER_IS_HIDDEN},
    {STRANGER_IN_TOILET, 2, STRANGER_WATCHES},
};

// --- It is hit

bool _isFalling(const StrangerWork& stranger) {
    return stranger.isIn(STRANGER_LIES, STRANGER_FALLS, STRANGER_FALLS_ON_FACE);
}
bool _fallsAgain(const StrangerWork& stranger) {
    return stranger.isIn(STRANGER_FALLS_AGAIN, STRANGER_FALLS_AGAIN_ON_FACE);
}

/// On top of the clip that runs.
void _twitch(StrangerWork& stranger) {
    const bool isOnFloor =
        _isFalling(stranger) || stranger.isIn(STRANGER_IS_STUNNED, STRANGER_RISES, STRANGER_RISES_FROM_FACE);
    const bool isOnBack = stranger.isInClip(STRANGER_RISE, STRANGER_FALL, STRANGER_DOWN, STRANGER_TWITCH);
    stranger.clips.mix(!isOnFloor ? STRANGER_FLINCH : isOnBack ? STRANGER_DOWN : STRANGER_AGAIN_ON_FACE);
}

void _wakeUp(StrangerWork& stranger) {
    if (stranger.isIn(STRANGER_LURKS, STRANGER_SLEEPS, STRANGER_PATROLS)) {
        stranger.become(STRANGER_NOTICES);
    }
}

/// Whether it knocks it off its feet.
bool _isFelledLightly(StrangerWork& stranger, const StrangerHit& hit) {
    constexpr s16 FELLING_DAMAGE = 55;
    _wakeUp(stranger);
    const bool isOnFloor =
        _isFalling(stranger) || stranger.isIn(STRANGER_IS_STUNNED, STRANGER_RISES, STRANGER_RISES_FROM_FACE);
    if (!isOnFloor && (stranger.recentDamage > FELLING_DAMAGE || hit.isCritical)) {
        return true;
    }
    _twitch(stranger);
    return false;
}

bool _isFelled(Enemy* enemy, StrangerWork& stranger, const StrangerHit& hit) {
    constexpr s32 IN_FRONT = 1280;
    const bool isFalling = _isFalling(stranger) || _fallsAgain(stranger);
    const bool isDown = isFalling || stranger.state == STRANGER_IS_STUNNED;
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_NONE:
    case 5:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        return _isFelledLightly(stranger, hit);
    case DAMAGE_PLAYER_REACTION_STAGGER:
        takeReaction(enemy, ENEMY_REACTION_STAGGERED);
        return !isDown;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        damageStartEnemyBuildup(enemy, hit.key, 0);
        if (stranger.state == STRANGER_LIES) {
            stranger.become(STRANGER_IS_STUNNED);
        }
        return stranger.state != STRANGER_IS_STUNNED;
    case DAMAGE_PLAYER_REACTION_POISON:
        _wakeUp(stranger);
        damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        return false;
    case DAMAGE_PLAYER_REACTION_BURST:
        return !isFalling;
    case DAMAGE_PLAYER_REACTION_REPEL:
        return !isDown && std::abs(hit.turn) <= IN_FRONT;
    case HIT_REACTION_HEAVY_STAGGER:
        return !isDown;
    default:
        return false;
    }
}

void _takeHit(Enemy* enemy, StrangerWork& stranger, const StrangerHit& hit) {
    if (_isFelled(enemy, stranger, hit)) {
        strangerFell(stranger, hit.turn);
    }
}

void _suffer(StrangerWork& stranger) {
    if (stranger.isIn(STRANGER_CHASES, STRANGER_ATTACKS, STRANGER_STARES, STRANGER_STALKS)) {
        stranger.become(STRANGER_FLINCHES);
    } else {
        _twitch(stranger);
    }
}

void _die(StrangerWork& stranger, const StrangerHit* hit) {
    constexpr s32 ON_ITS_FACE = 2048;
    if (!_isFalling(stranger) && (hit || !_fallsAgain(stranger))) {
        strangerFell(stranger, hit ? hit->turn : ON_ITS_FACE);
    }
}

// --- Its kind

bool _mayGrab(const Task* task, const StrangerWork& stranger) {
    return stranger.grabPause == 0 && !isSightBlocked(rootOf(task));
}

constexpr auto _gStates = strangerStates({
    {STRANGER_CHASES, chase},
    {STRANGER_STALKS, stalk},
    {STRANGER_DODGES, dodge},
    {STRANGER_ATTACKS, reachOut},
    {STRANGER_PULLS_HER_IN, pullHerIn},
    {STRANGER_STRIKES_HER, strikeHer},
    {STRANGER_LETS_HER_GO, letHerGo},
});

constexpr u16 BODY_RADIUS = 300;

constexpr StrangerKind _gOdd = {
    .clips = strangerMixer(_gClips.values, _gBlends),
    .cues = _gCues,
    .params = &_gParams,
    .states = _gStates.values,
    .tunings = _gTunings,
    .orders = _gOrders,
    .asleep = STRANGER_LURKS,
    .staysDown = true,
    .takeHit = _takeHit,
    .suffer = _suffer,
    .die = _die,
    .feet = strangerFeet(-172, BODY_RADIUS, 0x12),
    .body = strangerBody(BODY_RADIUS),
    .strike = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .frame = 6, .radius = 384}, // it never uses it
    .feetTakeHits = true,
    .narrowRadius = 150,
    .yields = {150, 2},
    .reach = 450,
    .shadow = 384,
    .scale = 4500,
    .sinksBy = 11,
    .hitPush = 100,
    .nextPush = 25,
    .walkStep = 7,
    .walkTurn = 24,
    .fallsOnFace = true,
    .risesFor = {12, 33},
    .liesLonger = 7,
    .wokenBy = SCENE_COMBAT_ACTION_NOISE | SCENE_COMBAT_ACTION_CY_CAST_OTHER,
    .moans = true,
    .pieces = _gPieces,
    .upperPieces = _gUpperPieces,
    .dream = strangerDream,
    .mayGrab = _mayGrab,
};

// --- The states of its task

void _spawn(Enemy* enemy, Task* task) {
    constexpr s8 FAST = 17, STEADY = 15;
    constexpr u16 ODD_ROW = 0x1000; // of its placement
    if (StrangerWork* const stranger = strangerSpawn(enemy, task, _gOdd)) {
        stranger->pace = enemy->placeKey & ODD_ROW ? FAST : STEADY;
        task->state++;
    }
}

constexpr EnemyTaskFunc _gTaskStates[] = {_spawn, strangerUpdate, enemyDestroy};

} // namespace

} // namespace actor_401800

TaskDesc gActor401800OddStrangerTaskDesc =
    stranger::strangerRow(enemyTask<actor_401800::_gTaskStates>, &actor_401800::_gStrangerOddBody);
