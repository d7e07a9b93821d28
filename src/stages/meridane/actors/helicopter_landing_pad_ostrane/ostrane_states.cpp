// What Ostrane does on his way round the pad. Times are frames of the clip that the step plays.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/light/lights.h"
#include "gameplay/models/model_textures.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_children.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane.h"

#include <cstdlib>

namespace landing_pad_ostrane {

namespace {

// Places on his lap
constexpr s32 LAST_ATTACK_AT = 44700, LAST_BLOW_AT = 46200;

constexpr s16 WALK_SPEED = 29, RUN_SPEED = 160, DASH_SPEED = 132;

// By sixteen numbers that may be drawn: how far he walks, and how many frames he waits.
using Choices = s16[16];
constexpr Choices _gWalks = {2000, 2100, 2200, 2300, 2400, 2500, 2600, 2700,
                             2800, 2900, 3000, 3200, 3400, 3600, 3800, 4000};
constexpr Choices _gWaits = {14, 16, 18, 20, 22, 24, 26, 28, 30, 32, 35, 40, 45, 50, 55, 60};
constexpr Choices _gWaitsAfterAttack = {5, 5, 5, 5, 10, 10, 10, 10, 15, 15, 15, 15, 20, 20, 30, 30};
constexpr Choices _gWaitsAfterHit = {15, 15, 15, 15, 25, 25, 25, 25, 35, 35, 35, 35, 45, 45, 45, 45};

s16 _draw(const Choices& choices) {
    return choices[randomNext() & 15];
}

enum PatrolStep : s16 {
    PATROL_WAITS,
    PATROL_SETS_OUT,
    PATROL_WALKS,
    PATROL_WALKS_AND_SHOOTS,
    PATROL_RUNS,
    PATROL_RAISES_GUARD,
    PATROL_WALKS_GUARDED,
    PATROL_LOWERS_GUARD,
    PATROL_STEPS_BACK,
};

void _go(Work& ostrane, s16 step, Clip clip) {
    ostrane.step = step;
    ostrane.rig.clip = clip;
}
void _wait(Work& ostrane, s16 frames) {
    become(ostrane, PATROLS, CLIP_STANDS, PATROL_WAITS);
    ostrane.timer = frames;
}
/// For what an attack or a hit leads to.
void _waitFor(Work& ostrane, const Choices& frames) {
    _wait(ostrane, _draw(frames));
}

constexpr bool _isBetween(s32 frame, s32 first, s32 last) {
    return frame >= first && frame <= last;
}
void _soundAt(const Enemy* enemy, const Task* task, const Work& ostrane, s16 frame, Sound sound) {
    if (ostrane.rig.frame == frame) {
        enemySound(enemy, sound, rootOf(task));
    }
}

/// She is on his side of the pad, and he has room behind him.
bool _canStepBack(const Work& ostrane) {
    constexpr s32 ROOM = 200;
    return ostrane.herSide == ostrane.side && ostrane.sidePassed >= ROOM;
}

// --- Slashes: forwards, and back again

struct Swing {
    s16 sounds, steps, stands, ends;
};
constexpr Swing _gSlash = {.sounds = 10, .steps = 9, .stands = 27, .ends = 29},
                _gBackhand = {.sounds = 6, .steps = 5, .stands = 23, .ends = 39};

/// Gives whether it is over.
bool _swing(const Enemy* enemy, const Task* task, Work& ostrane, const Swing& swing) {
    constexpr s16 SPEED = 56;
    const s16 frame = ostrane.rig.frame;
    ostrane.speed = _isBetween(frame, swing.steps, swing.stands) && !ostrane.hasHitHer ? SPEED : s16{0};
    _soundAt(enemy, task, ostrane, swing.sounds, SOUND_SLASH);
    return frame >= swing.ends;
}

enum SlashStep : s16 { SLASH_WINDS_UP, SLASH_FORWARDS, SLASH_BACK, SLASH_RECOVERS };

/// Once he has hit her.
void _recover(Work& ostrane) {
    become(ostrane, SLASHES, CLIP_SLASH_ENDS, SLASH_RECOVERS);
    ostrane.hasHitHer = false;
    disarm(ostrane);
}

/// After each swing he goes on less often; the fourth is the last.
bool _swingsOn(const Work& ostrane) {
    constexpr s32 CHANCES[] = {15, 13, 11, 0}; // of 16
    return (randomNext() & 15) < CHANCES[ostrane.timer];
}

void _slash(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 RAISED = 20, CUTS_CABLE = 8, STRIKES = 9, RECOVERY_SOUNDS = 45, HAS_RECOVERED = 90;
    const s16 frame = ostrane.rig.frame;
    if (ostrane.step == SLASH_WINDS_UP) {
        ostrane.speed = 0;
        if (frame >= RAISED) {
            _go(ostrane, SLASH_FORWARDS, CLIP_SLASH);
            ostrane.timer = 0;
        }
        return;
    }
    if (ostrane.step == SLASH_RECOVERS) {
        _soundAt(enemy, task, ostrane, RECOVERY_SOUNDS, SOUND_SLASH_ENDS);
        if (frame >= HAS_RECOVERED) {
            _waitFor(ostrane, _gWaitsAfterAttack);
        }
        return;
    }
    const bool isForwards = ostrane.step == SLASH_FORWARDS;
    if (isForwards && frame == CUTS_CABLE && ostrane.slashed > 0) {
        ostrane.hasSlashed = true;
    } else if (isForwards && frame == STRIKES) {
        arm(enemy, ostrane, ATTACK_SLASH);
    }
    if (!_swing(enemy, task, ostrane, isForwards ? _gSlash : _gBackhand)) {
        return;
    }
    if (ostrane.hasHitHer) {
        _recover(ostrane);
    } else if (_swingsOn(ostrane)) {
        ostrane.timer++;
        _go(ostrane, isForwards ? SLASH_BACK : SLASH_FORWARDS, isForwards ? CLIP_BACKHAND : CLIP_SLASH);
    } else {
        disarm(ostrane);
        _waitFor(ostrane, _gWaitsAfterAttack);
    }
}

// --- A lunge with the burning sword

enum LungeStep : s16 { LUNGE_LIGHTS_SWORD, LUNGE_CHARGES };
constexpr s16 LIGHTS = 57, IS_LIT = 90; // in CLIP_LIGHTS_SWORD

/// To just before her; backwards when she stands too near.
s16 _lungeSpeed(s32 distance) {
    constexpr s32 FARTHEST = 5000, BEFORE_HER = 1200, FRAMES = 24;
    constexpr s16 FASTEST = 158;
    return distance > FARTHEST ? FASTEST : static_cast<s16>((distance - BEFORE_HER) / FRAMES);
}

void _charge(const Enemy* enemy, const Task* task, Work& ostrane) {
    constexpr s16 AIMS = 14, LEAPS = 23, STRIKES = 25, LANDS = 47, ENDS = 70;
    const s16 frame = ostrane.rig.frame;
    if (frame == AIMS) {
        ostrane.timer = _lungeSpeed(ostrane.distance);
    } else if (frame == STRIKES) {
        arm(enemy, ostrane, ATTACK_LUNGE);
    }
    ostrane.speed = _isBetween(frame, LEAPS, LANDS) ? ostrane.timer : s16{0};
    _soundAt(enemy, task, ostrane, STRIKES, SOUND_HEAVY);
    _soundAt(enemy, task, ostrane, LANDS, SOUND_BACKSTEP);
    if (frame < ENDS) {
        return;
    }
    disarm(ostrane);
    if (ostrane.hasHitHer) {
        ostrane.hasHitHer = false;
        become(ostrane, PATROLS, CLIP_BACKSTEP, PATROL_STEPS_BACK);
    } else {
        _waitFor(ostrane, _gWaitsAfterAttack);
    }
}

void _lunge(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 BURNS_FOR = 85, WINDS_UP = 65;
    if (ostrane.step == LUNGE_CHARGES) {
        _charge(enemy, task, ostrane);
        return;
    }
    ostrane.speed = 0;
    if (ostrane.rig.frame == LIGHTS) {
        lightSword(enemy, task, ostrane, BURNS_FOR);
    }
    _soundAt(enemy, task, ostrane, WINDS_UP, SOUND_WINDS_UP);
    if (ostrane.rig.frame >= IS_LIT) {
        _go(ostrane, LUNGE_CHARGES, CLIP_LUNGE);
    }
}

// --- How he begins: two slashes, and a lunge

enum OpeningStep : s16 {
    OPENING_POSES,
    OPENING_RAISES_SWORD,
    OPENING_SLASHES,
    OPENING_SLASHES_BACK,
    OPENING_LUNGES
};

/// Gives whether the swing is over and has missed.
bool _openingSwing(const Enemy* enemy, const Task* task, Work& ostrane, const Swing& swing) {
    if (!_swing(enemy, task, ostrane, swing)) {
        return false;
    }
    if (!ostrane.hasHitHer) {
        return true;
    }
    _recover(ostrane);
    ostrane.flameFrames = 0;
    return false;
}

void _open(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 WINDS_UP = 10, HAS_POSED = 100, RAISED = 20;
    const s16 frame = ostrane.rig.frame;
    switch (ostrane.step) {
    case OPENING_POSES:
        _soundAt(enemy, task, ostrane, WINDS_UP, SOUND_WINDS_UP);
        if (frame >= HAS_POSED) {
            _go(ostrane, OPENING_RAISES_SWORD, CLIP_RAISES_SWORD);
        }
        break;
    case OPENING_RAISES_SWORD:
        if (frame >= RAISED) {
            _go(ostrane, OPENING_SLASHES, CLIP_SLASH);
            arm(enemy, ostrane, ATTACK_SLASH);
        }
        break;
    case OPENING_SLASHES:
        if (_openingSwing(enemy, task, ostrane, _gSlash)) {
            _go(ostrane, OPENING_SLASHES_BACK, CLIP_BACKHAND);
        }
        break;
    case OPENING_SLASHES_BACK:
        if (_openingSwing(enemy, task, ostrane, _gBackhand)) {
            ostrane.step = OPENING_LUNGES;
        }
        break;
    case OPENING_LUNGES:
        become(ostrane, LUNGES, CLIP_LUNGE, LUNGE_CHARGES);
        break;
    }
}

// --- He throws a grenade, and may run after it

void _spawnGrenade(Enemy* enemy, const Task* task) {
    const Enemy* const grenade =
        enemySpawnFromTable(gHelicopterLandingPadOstraneTaskDescriptors, ROW_GRENADE, 0, enemy);
    if (grenade && grenade->task->bodyKind == TASK_BODY_MODEL) {
        const TmdObject& body = *task->extra.tmd;
        tmdSetTextureOffsets(grenade->task->extra.tmd, body.texturePageOffset, body.clutRowOffset);
    }
}

void _throw(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 LETS_GO = 20, ENDS = 70;
    constexpr s32 NEAR_HER = 3750, DASHES_NOT = 12; // of bits
    ostrane.speed = 0;
    if (ostrane.rig.frame == LETS_GO) {
        _spawnGrenade(enemy, task);
        enemySound(enemy, SOUND_THROW, rootOf(task));
    }
    if (ostrane.rig.frame < ENDS) {
        return;
    }
    if (ostrane.distance <= NEAR_HER || (randomNext() & DASHES_NOT) == DASHES_NOT) {
        _waitFor(ostrane, _gWaitsAfterAttack);
    } else {
        become(ostrane, DASHES, CLIP_DASH_BEGINS);
    }
}

enum DashStep : s16 { DASH_BEGINS, DASH_RUNS, DASH_STRIKES };

void _dash(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 SETS_OUT = 71, SOUNDS = 74, RUNS = 82, STRIKES = 14, HAS_STRUCK = 59, FARTHEST = 3750;
    constexpr s32 REACH = 1300, NEAR_CORNER = 900;
    const s16 frame = ostrane.rig.frame;
    switch (ostrane.step) {
    case DASH_BEGINS:
        ostrane.speed = frame >= SETS_OUT ? DASH_SPEED : s16{0};
        _soundAt(enemy, task, ostrane, SOUNDS, SOUND_DASH);
        if (frame >= RUNS) {
            _go(ostrane, DASH_RUNS, CLIP_DASH);
            ostrane.timer = FARTHEST;
        }
        break;
    case DASH_RUNS:
        ostrane.speed = DASH_SPEED;
        if (ostrane.distance < REACH) {
            _go(ostrane, DASH_STRIKES, CLIP_DASH_ENDS);
            arm(enemy, ostrane, ATTACK_DASH);
            break;
        }
        ostrane.timer -= DASH_SPEED;
        if (ostrane.timer < 0 || ostrane.sideLeft < NEAR_CORNER) {
            disarm(ostrane);
            _waitFor(ostrane, _gWaitsAfterAttack);
        }
        break;
    case DASH_STRIKES:
        ostrane.speed = 0;
        _soundAt(enemy, task, ostrane, STRIKES, SOUND_STRIKE);
        if (frame >= HAS_STRUCK) {
            disarm(ostrane);
            become(ostrane, PATROLS, CLIP_BACKSTEP, PATROL_STEPS_BACK);
        }
        break;
    }
}

// --- The last blow, at the end of his lap

enum KillStep : s16 { KILL_LIGHTS_SWORD, KILL_POSES, KILL_STRIKES, KILL_HAS_STRUCK };

/// Her death waits until it has been seen.
void _strikeLast(const Enemy* enemy, Work& ostrane) {
    constexpr s16 RESTART_DELAY = 128, CRY_HOLDS_MUSIC = 127;
    ostrane.lastBlow = LAST_BLOW_STRIKES;
    arm(enemy, ostrane, ATTACK_LAST_BLOW);
    gGameSession->deathRestartDelay = RESTART_DELAY;
    gGameSession->deathSoundCountdown = CRY_HOLDS_MUSIC;
}

/// He steps forwards to her, and back again at `backSpeed`.
s16 _lastBlowSpeed(s16 frame, s16 backSpeed) {
    constexpr s16 SPEED = 60;
    return _isBetween(frame, 75, 90) ? SPEED : _isBetween(frame, 143, 157) ? backSpeed : s16{0};
}

void _fallOnHer(const Enemy* enemy, const Task* task, Work& ostrane) {
    constexpr s16 STRIKES = 80, COUNTS = 81, SOUNDS = 83, SHAKES = 88, HAS_STRUCK = 96, ENDS = 179,
                  BACK = -64;
    const s16 frame = ostrane.rig.frame;
    ostrane.speed = _lastBlowSpeed(frame, BACK);
    if (frame == STRIKES) {
        _strikeLast(enemy, ostrane);
    } else if (frame == SHAKES) {
        padScriptSpawn(gMeridaneHelicopterLandingPadLethalStrikeVibrationCommands,
                       gMeridaneHelicopterLandingPadLethalStrikeVibrationSegment);
    } else if (frame == HAS_STRUCK) {
        disarm(ostrane);
    }
    _soundAt(enemy, task, ostrane, SOUNDS,
             ostrane.flame == FLAME_BURNS ? SOUND_BURNING_STRIKE : SOUND_STRIKE);
    if (frame < COUNTS) {
        ostrane.hasHitHer = false;
    } else if (ostrane.hasHitHer) {
        ostrane.hasHitHer = false;
        ostrane.step = KILL_HAS_STRUCK;
        ostrane.cry = golem::GRIP_LOADS_CRY;
        gPlayerStatus.hp = 0;
        roomEffectRequestCancelCy();
    } else if (frame >= ENDS) {
        _waitFor(ostrane, _gWaitsAfterAttack);
    }
}

/// She bleeds as long as the game lets her lie there.
void _standOverHer(Work& ostrane) {
    constexpr s16 BACK = -16, RECOVERS = 170, BLEEDS_EVERY = 6;
    constexpr s32 NECK = 4;
    if (ostrane.rig.clip == CLIP_LAST_BLOW) {
        ostrane.speed = _lastBlowSpeed(ostrane.rig.frame, BACK);
        if (ostrane.rig.frame >= RECOVERS) {
            ostrane.rig.clip = CLIP_SLASH_ENDS;
        }
    }
    const PlayerHold her = {};
    if (++ostrane.timer >= BLEEDS_EVERY && her.whom()) {
        ostrane.timer = 0;
        EffectSpawnArg blood = {.coord = &rootOf(her.whom()), .spawnArgLo = 300, .spawnArgHi = 1};
        effectSpawnHit(EFFECT_HIT_KIND_SPLATTER, &partOf(her.whom(), NECK), nullptr, &blood);
    }
    golem::golemCloseFist(ostrane.cry, her, 0);
}

void _kill(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 BURNS_FOR = 270, WINDS_UP = 10, HAS_POSED = 100;
    switch (ostrane.step) {
    case KILL_LIGHTS_SWORD:
        ostrane.lastBlow = LAST_BLOW_WINDS_UP;
        ostrane.speed = 0;
        if (ostrane.rig.frame == LIGHTS) {
            lightSword(enemy, task, ostrane, BURNS_FOR);
        } else if (ostrane.rig.frame >= IS_LIT) {
            _go(ostrane, KILL_POSES, CLIP_FIGHT_BEGINS);
        }
        break;
    case KILL_POSES:
        _soundAt(enemy, task, ostrane, WINDS_UP, SOUND_WINDS_UP);
        if (ostrane.rig.frame >= HAS_POSED) {
            _go(ostrane, KILL_STRIKES, CLIP_LAST_BLOW);
        }
        break;
    case KILL_STRIKES:
        _fallOnHer(enemy, task, ostrane);
        break;
    case KILL_HAS_STRUCK:
        _standOverHer(ostrane);
        break;
    }
}

// --- His way

/// A grenade frightens him: he walks on behind his sword while she aims one at him.
bool _isWary(const Enemy* enemy) {
    constexpr u8 FIRST_GRENADE = 10, LAST_GRENADE = 12;
    return enemy->node.state.parts.targeted == 1 &&
           _isBetween(gPlayerStatus.weaponSlotItem, FIRST_GRENADE, LAST_GRENADE);
}

bool _facesAsSheDoes(const Task* task) {
    const PlayerHold her = {};
    if (!her.whom()) {
        return false;
    }
    const MATRIX &his = rootOf(task).coord, &hers = rootOf(her.whom()).coord;
    return his.m[2][2] * hers.m[2][2] + his.m[0][2] * hers.m[0][2] >= 0;
}

/// The transformers hang where he passes. He strikes one of them down, wherever she is.
s16 _transformerBeside(s32 lap) {
    constexpr s32 PLACES[] = {19200, 32512}, REACH = 288;
    for (s16 number = 0; number != 2; number++) {
        if (std::abs(lap - PLACES[number]) < REACH) {
            return static_cast<s16>(number + 1);
        }
    }
    return 0;
}

/// False when he would rather walk on.
bool _chooseAttack(const Task* task, Work& ostrane) {
    constexpr s32 SLASH_REACH = 2800, LUNGE_REACH = 3800, MIXED_REACH = 4800, GRENADES = 5; // of 8
    if (ostrane.distance < SLASH_REACH) {
        become(ostrane, SLASHES, CLIP_RAISES_SWORD);
        return true;
    }
    if (_facesAsSheDoes(task)) {
        const bool throws = (randomNext() >> 1 & 7) < GRENADES;
        become(ostrane, throws ? THROWS : DASHES, throws ? CLIP_THROW : CLIP_DASH_BEGINS);
        return true;
    }
    if (ostrane.distance >= MIXED_REACH && taskChild(task, grenadeTask)) {
        return false;
    }
    const bool lunges =
        ostrane.distance < LUNGE_REACH || (ostrane.distance < MIXED_REACH && randomNext() & 1);
    become(ostrane, lunges ? LUNGES : THROWS, lunges ? CLIP_LIGHTS_SWORD : CLIP_THROW);
    return true;
}

/// There he only walks on.
bool _isNearCorner(const Work& ostrane) {
    constexpr s32 WITHIN = 2000;
    return ostrane.sideLeft < WITHIN;
}

void _setOut(const Enemy* enemy, const Task* task, Work& ostrane) {
    const bool isNearCorner = _isNearCorner(ostrane);
    if (!isNearCorner && _isWary(enemy)) {
        _go(ostrane, PATROL_RAISES_GUARD, CLIP_GUARD_BEGINS);
        enemySound(enemy, SOUND_GUARD, rootOf(task));
        return;
    }
    _go(ostrane, PATROL_SETS_OUT, CLIP_WALK_BEGINS);
    ostrane.timer = !isNearCorner; // he shoots on the way
}

void _choose(const Enemy* enemy, const Task* task, Work& ostrane) {
    if (const s16 transformer = ostrane.slashed ? s16{0} : _transformerBeside(ostrane.lap)) {
        ostrane.slashed = transformer;
        become(ostrane, SLASHES, CLIP_RAISES_SWORD);
    } else if (ostrane.lap >= LAST_BLOW_AT) {
        become(ostrane, KILLS, CLIP_LIGHTS_SWORD);
    } else if (ostrane.lap > LAST_ATTACK_AT || ostrane.herSide != ostrane.side ||
               !_chooseAttack(task, ostrane)) {
        _setOut(enemy, task, ostrane);
    }
}

/// Gives whether he has walked far enough, or his lap ends.
bool _walkOn(Work& ostrane) {
    ostrane.speed = WALK_SPEED;
    ostrane.timer -= WALK_SPEED;
    return ostrane.timer < 1 || ostrane.lap > LAST_BLOW_AT;
}

void _shoot(const Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 PAUSE = 40;
    if (--ostrane.shotTimer != 0) {
        return;
    }
    landingPadSpawnEffect(task, EFFECT_OSTRANE_MUZZLE_FLASH | EFFECT_WITHOUT_LIMIT,
                          &partOf(task, OSTRANE_RIGHT_HAND));
    ostrane.shotTimer = PAUSE;
    enemySound(enemy, SOUND_FIRE, rootOf(task));
}

/// After her, along the side on which she isn't.
void _run(Work& ostrane) {
    constexpr s16 SETS_OUT = 8;
    _go(ostrane, PATROL_RUNS, CLIP_RUN);
    ostrane.speed = ostrane.rig.frame >= SETS_OUT ? RUN_SPEED : s16{0};
}

void _stepBack(const Enemy* enemy, const Task* task, Work& ostrane) {
    constexpr s16 LEAPS = 11, LANDS = 23, SOUNDS = 25, ENDS = 50, SPEED = -167;
    const bool isInAir = _isBetween(ostrane.rig.frame, LEAPS, LANDS);
    ostrane.speed = isInAir && _canStepBack(ostrane) ? SPEED : s16{0};
    _soundAt(enemy, task, ostrane, SOUNDS, SOUND_BACKSTEP);
    if (ostrane.rig.frame >= ENDS) {
        _wait(ostrane, 0);
    }
}

void _patrol(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s32 RUNS_BEFORE = 2999, HAS_RUN = 1499, GUARD_REACH = 1000;
    constexpr s16 HAS_SET_OUT = 13, GUARD_IS_UP = 15, FIRST_SHOT = 29;
    const s16 frame = ostrane.rig.frame;
    const bool isAtEnd = ostrane.lap >= LAST_BLOW_AT;
    if (ostrane.step != PATROL_STEPS_BACK && ostrane.herSide != ostrane.side &&
        ostrane.sideLeft > RUNS_BEFORE && !isAtEnd) {
        _run(ostrane);
        return;
    }
    switch (ostrane.step) {
    case PATROL_WAITS:
        ostrane.speed = 0;
        ostrane.hasHitHer = false;
        if (--ostrane.timer < 1) {
            _choose(enemy, task, ostrane);
        }
        break;
    case PATROL_SETS_OUT:
        ostrane.speed = 0;
        if (frame >= HAS_SET_OUT) {
            const bool shoots = ostrane.timer != 0;
            _go(ostrane, shoots ? PATROL_WALKS_AND_SHOOTS : PATROL_WALKS,
                shoots ? CLIP_WALK_AND_SHOOT : CLIP_WALK);
            ostrane.shotTimer = FIRST_SHOT;
            ostrane.timer = _draw(_gWalks);
        }
        break;
    case PATROL_WALKS:
        if (_walkOn(ostrane)) {
            _waitFor(ostrane, _gWaits);
        }
        break;
    case PATROL_WALKS_AND_SHOOTS: {
        const bool hasArrived = _walkOn(ostrane);
        _shoot(enemy, task, ostrane);
        if (_isWary(enemy)) {
            _go(ostrane, PATROL_WALKS_GUARDED, CLIP_GUARDED_WALK);
            enemySound(enemy, SOUND_GUARD, rootOf(task));
        }
        if (hasArrived) {
            _waitFor(ostrane, _gWaits);
        }
        break;
    }
    case PATROL_RUNS:
        _run(ostrane);
        if (ostrane.sideLeft <= HAS_RUN || isAtEnd) {
            _wait(ostrane, 0);
        }
        break;
    case PATROL_RAISES_GUARD:
        if (frame >= GUARD_IS_UP) {
            _go(ostrane, PATROL_WALKS_GUARDED, CLIP_GUARDED_WALK);
            ostrane.timer = _draw(_gWalks);
        }
        break;
    case PATROL_WALKS_GUARDED: {
        const bool meetsHer =
            !_isNearCorner(ostrane) && ostrane.lap <= LAST_ATTACK_AT && ostrane.distance < GUARD_REACH;
        if (_walkOn(ostrane) || meetsHer) {
            _go(ostrane, PATROL_LOWERS_GUARD, CLIP_GUARD_ENDS);
        }
        break;
    }
    case PATROL_LOWERS_GUARD:
        ostrane.speed = 0;
        if (frame >= HAS_SET_OUT) {
            _waitFor(ostrane, _gWaits);
        }
        break;
    case PATROL_STEPS_BACK:
        _stepBack(enemy, task, ostrane);
        break;
    }
}

// --- What hits do to him. Each begins with a step in which he takes up its clip.

constexpr s16 STUN_CLIP_ENDS = 59;

/// Gives whether the reaction has just begun.
bool _begins(Work& ostrane, Clip clip) {
    if (ostrane.step != 0) {
        return false;
    }
    ostrane.speed = 0;
    _go(ostrane, 1, clip);
    return true;
}

void _goOn(const Enemy* enemy, Work& ostrane) {
    if (enemy->hp > 0) {
        _waitFor(ostrane, _gWaitsAfterHit);
    } else {
        become(ostrane, DIES, CLIP_DEATH);
    }
}

void _stun(Enemy* enemy, Task*, Work& ostrane) {
    if (ostrane.step == STUN_LASTS) {
        ostrane.speed = 0;
        ostrane.rig.clip = CLIP_STUNNED;
        if (isStunOver(enemy)) {
            _go(ostrane, STUN_ENDS, CLIP_STUN_ENDS);
        }
    } else if (ostrane.rig.frame >= STUN_CLIP_ENDS) {
        _waitFor(ostrane, _gWaitsAfterHit);
    }
}

void _flinch(Enemy* enemy, Task*, Work& ostrane) {
    constexpr s16 ENDS = 80;
    if (!_begins(ostrane, CLIP_FLINCH) && ostrane.rig.frame >= ENDS) {
        _goOn(enemy, ostrane);
    }
}

void _recoil(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 ENDS = 83, FAST = -44, SLOW = -30;
    const s16 frame = ostrane.rig.frame;
    if (_begins(ostrane, CLIP_RECOIL)) {
        enemySound(enemy, SOUND_RECOIL, rootOf(task));
        return;
    }
    ostrane.speed = !_canStepBack(ostrane)      ? s16{0}
                    : _isBetween(frame, 3, 12)  ? FAST
                    : _isBetween(frame, 18, 38) ? SLOW
                                                : s16{0};
    if (frame >= ENDS) {
        _goOn(enemy, ostrane);
    }
}

/// Sparks leap over him, at any height.
void _spark(const Task* task, Work& ostrane) {
    constexpr s32 SIZE = 256, HIGHEST = 1664, HEIGHTS = 0x2FF;
    constexpr s16 MOVES_SOUND_EVERY = 3;
    GfxCoord& root = rootOf(task);
    if (ostrane.rig.frame & 1) {
        const SVECTOR above = {0, static_cast<s16>((randomNext() & HEIGHTS) - HIGHEST), 0, 0};
        effectSpawn(EFFECT_FLASH_BURST, &root, SIZE, &above);
    }
    if (++ostrane.timer >= MOVES_SOUND_EVERY && ostrane.shockLoop) {
        ostrane.timer = 0;
        sndEvtRequestScriptMix(ostrane.shockLoop, worldCoordGetOriginAudioPan(&root),
                               worldCoordGetOriginAudioDepth(&root));
    }
}

bool _beginsShock(const Enemy* enemy, const Task* task, Work& ostrane, Clip clip) {
    if (!_begins(ostrane, clip)) {
        return false;
    }
    ostrane.timer = 0;
    startLoop(enemy, task, ostrane.shockLoop, SOUND_SHOCK_LOOP);
    return true;
}

void _shock(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 STAGGERS = 71, STANDS = 77, ENDS = 81, SPEED = -83;
    if (_beginsShock(enemy, task, ostrane, CLIP_SHOCK)) {
        return;
    }
    _spark(task, ostrane);
    const bool staggers = _isBetween(ostrane.rig.frame, STAGGERS, STANDS) && _canStepBack(ostrane);
    ostrane.speed = staggers ? SPEED : s16{0};
    if (ostrane.rig.frame >= ENDS) {
        stopLoop(ostrane.shockLoop);
        _goOn(enemy, ostrane);
    }
}

void _shockLong(Enemy* enemy, Task* task, Work& ostrane) {
    enum : s16 { SHOCK_BEGINS, SHOCK_LASTS, SHOCK_ENDS };
    constexpr s16 LASTS = 30;
    if (_beginsShock(enemy, task, ostrane, CLIP_STUNNED)) {
        return;
    }
    if (ostrane.step == SHOCK_LASTS) {
        _spark(task, ostrane);
        if (ostrane.rig.frame >= LASTS) {
            stopLoop(ostrane.shockLoop);
            _go(ostrane, SHOCK_ENDS, CLIP_STUN_ENDS);
        }
    } else if (ostrane.rig.frame >= STUN_CLIP_ENDS) {
        _goOn(enemy, ostrane);
    }
}

/// Should she die as well, he gets up again.
void _die(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 FALLS = 112;
    if (gPlayerStatus.hp < 1) {
        enemy->hp = 1;
        _waitFor(ostrane, _gWaitsAfterHit);
        return;
    }
    if (ostrane.flame != FLAME_OFF) {
        ostrane.flame = FLAME_DIES;
    }
    ostrane.flameFrames = 0;
    ostrane.speed = 0;
    stopLoops(ostrane);
    enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
    _soundAt(enemy, task, ostrane, FALLS, SOUND_HEAVY);
    gAttachmentState.flags &= ATTACHMENT_FLAG_INTERRUPT;
    ostrane.isBeaten = true;
}

} // namespace

StateFunc* const STATE_FUNCS[STATES] = {_open, _patrol, _slash,  _lunge, _throw,     _dash, _kill,
                                        _stun, _flinch, _recoil, _shock, _shockLong, _die};

} // namespace landing_pad_ostrane
