// Ostrane's way round the pad, and the table of all that he does.
#include "gameplay/effects/room_effect_ids.h"
#include "main/tasks/task_children.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane_steps.h"

#include <cstdlib>

namespace landing_pad_ostrane {

namespace {

// Places on his lap
constexpr s32 LAST_ATTACK_AT = 44700, LAST_BLOW_AT = 46200;

constexpr s16 WALK_SPEED = 29, RUN_SPEED = 160;
// Lengths along the lap, not frames: _walkOn takes off 29 in each frame, so 2000 lasts 69 frames.
// WAITS below does count frames.
constexpr Choices WALKS = {2000, 2100, 2200, 2300, 2400, 2500, 2600, 2700,
                           2800, 2900, 3000, 3200, 3400, 3600, 3800, 4000};
constexpr Choices WAITS = {14, 16, 18, 20, 22, 24, 26, 28, 30, 32, 35, 40, 45, 50, 55, 60};

/// A grenade frightens him: he walks on behind his sword while she aims one at him.
bool _isWary(const Enemy* enemy) {
    constexpr u8 FIRST_GRENADE = 10, LAST_GRENADE = 12;
    return enemy->node.state.parts.targeted == 1 &&
           isBetween(gPlayerStatus.weaponSlotItem, FIRST_GRENADE, LAST_GRENADE);
}

bool _facesAsSheDoes(const Task* task) {
    const PlayerHold her = {};
    if (!her.whom()) {
        return false;
    }
    const MATRIX &his = rootOf(task).coord, &hers = rootOf(her.whom()).coord;
    // The product of their forward axes on the ground: 0 or more when their headings are at most a
    // quarter turn apart.
    return his.m[2][2] * hers.m[2][2] + his.m[0][2] * hers.m[0][2] >= 0;
}

/// The transformers hang where he passes. He strikes one of them down, wherever she is.
s16 _transformerBeside(s32 lap) {
    // The result is 1 or 2 for a transformer, so that 0 can mean none. The reach itself doesn't
    // count: the first is beside him from lap 18913 to 19487.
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
    // The cases are tried in order. Below 2800 he slashes. If both face the same way, three random
    // bits below 5 mean a throw, otherwise a dash. Else he lunges below 3800, by an even chance
    // below 4800, and throws from there on; but while a grenade task of his is still running, he
    // gives up that far throw and walks.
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
        go(ostrane, PATROL_RAISES_GUARD, CLIP_GUARD_BEGINS);
        enemySound(enemy, SOUND_GUARD, rootOf(task));
        return;
    }
    go(ostrane, PATROL_SETS_OUT, CLIP_WALK_BEGINS);
    // Until PATROL_SETS_OUT is over, the timer is no count but a flag: 1 to shoot, 0 to walk only.
    // That step then replaces it with a distance.
    ostrane.timer = !isNearCorner; // he shoots on the way
}

void _choose(const Enemy* enemy, const Task* task, Work& ostrane) {
    // A transformer comes before everything else, but only while slashed is 0.
    if (const s16 transformer = ostrane.slashed ? s16{0} : _transformerBeside(ostrane.lap)) {
        ostrane.slashed = transformer;
        become(ostrane, SLASHES, CLIP_RAISES_SWORD);
    } else if (ostrane.lap >= LAST_BLOW_AT) {
        become(ostrane, KILLS, CLIP_LIGHTS_SWORD);
    } else if (ostrane.lap > LAST_ATTACK_AT || ostrane.herSide != ostrane.side ||
               !_chooseAttack(task, ostrane)) {
        // Also reached past lap 44700 or with her on another side: the || then stops before
        // _chooseAttack, which would already have changed his state.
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
    // He fires when the count is exactly 0: at the 29th call after he has set out, then at every
    // 40th.
    if (--ostrane.shotTimer != 0) {
        return;
    }
    landingPadSpawnEffect(task, EFFECT_OSTRANE_MUZZLE_FLASH | EFFECT_WITHOUT_LIMIT,
                          &partOf(task, OSTRANE_RIGHT_HAND));
    ostrane.shotTimer = PAUSE;
    enemySound(enemy, SOUND_FIRE, rootOf(task));
}

/// Runs after her, along the side on which she isn't.
void _run(Work& ostrane) {
    constexpr s16 SETS_OUT = 8;
    go(ostrane, PATROL_RUNS, CLIP_RUN);
    ostrane.speed = ostrane.rig.frame >= SETS_OUT ? RUN_SPEED : s16{0};
}

void _stepBack(const Enemy* enemy, const Task* task, Work& ostrane) {
    constexpr s16 LEAPS = 11, LANDS = 23, SOUNDS = 25, ENDS = 50, SPEED = -167;
    const bool isInAir = isBetween(ostrane.rig.frame, LEAPS, LANDS);
    ostrane.speed = isInAir && canStepBack(ostrane) ? SPEED : s16{0};
    soundAt(enemy, task, ostrane, SOUNDS, SOUND_BACKSTEP);
    if (ostrane.rig.frame >= ENDS) {
        // With 0, PATROL_WAITS chooses again in the very next frame.
        waitFor(ostrane, 0);
    }
}

void _patrol(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s32 RUNS_BEFORE = 2999, HAS_RUN = 1499, GUARD_REACH = 1000;
    constexpr s16 HAS_SET_OUT = 13, GUARD_IS_UP = 15, FIRST_SHOT = 29;
    const s16 frame = ostrane.rig.frame;
    const bool isAtEnd = ostrane.lap >= LAST_BLOW_AT;
    // Any step but the backstep is broken off for a run. It starts only with more than 2999 of the
    // side left, but then goes on in PATROL_RUNS until 1499 or less are left, even if she has come
    // to his side; so it doesn't start anew as soon as it has ended.
    if (ostrane.step != PATROL_STEPS_BACK && ostrane.herSide != ostrane.side &&
        ostrane.sideLeft > RUNS_BEFORE && !isAtEnd) {
        _run(ostrane);
        return;
    }
    switch (ostrane.step) {
    case PATROL_WAITS:
        ostrane.speed = 0;
        // Whatever he chooses next starts with no hit on her recorded.
        ostrane.hasHitHer = false;
        if (--ostrane.timer < 1) {
            _choose(enemy, task, ostrane);
        }
        break;
    case PATROL_SETS_OUT:
        ostrane.speed = 0;
        if (frame >= HAS_SET_OUT) {
            const bool shoots = ostrane.timer != 0;
            go(ostrane, shoots ? PATROL_WALKS_AND_SHOOTS : PATROL_WALKS,
               shoots ? CLIP_WALK_AND_SHOOT : CLIP_WALK);
            ostrane.shotTimer = FIRST_SHOT;
            ostrane.timer = oneOf(WALKS);
        }
        break;
    case PATROL_WALKS:
        if (_walkOn(ostrane)) {
            waitFor(ostrane, WAITS);
        }
        break;
    case PATROL_WALKS_AND_SHOOTS: {
        const bool hasArrived = _walkOn(ostrane);
        _shoot(enemy, task, ostrane);
        // The timer is kept, so behind his guard he walks the rest of the same distance. If that
        // was used up in this very frame, waitFor below overrides the guard.
        if (_isWary(enemy)) {
            go(ostrane, PATROL_WALKS_GUARDED, CLIP_GUARDED_WALK);
            enemySound(enemy, SOUND_GUARD, rootOf(task));
        }
        if (hasArrived) {
            waitFor(ostrane, WAITS);
        }
        break;
    }
    case PATROL_RUNS:
        _run(ostrane);
        // The last side needs isAtEnd: at lap 46200 there are still 6600 left of it, so sideLeft
        // alone wouldn't stop him.
        if (ostrane.sideLeft <= HAS_RUN || isAtEnd) {
            waitFor(ostrane, 0);
        }
        break;
    case PATROL_RAISES_GUARD:
        if (frame >= GUARD_IS_UP) {
            go(ostrane, PATROL_WALKS_GUARDED, CLIP_GUARDED_WALK);
            ostrane.timer = oneOf(WALKS);
        }
        break;
    case PATROL_WALKS_GUARDED: {
        const bool meetsHer =
            !_isNearCorner(ostrane) && ostrane.lap <= LAST_ATTACK_AT && ostrane.distance < GUARD_REACH;
        // _walkOn stands first so that speed and timer are set even when he meets her.
        if (_walkOn(ostrane) || meetsHer) {
            go(ostrane, PATROL_LOWERS_GUARD, CLIP_GUARD_ENDS);
        }
        break;
    }
    case PATROL_LOWERS_GUARD:
        ostrane.speed = 0;
        if (frame >= HAS_SET_OUT) {
            waitFor(ostrane, WAITS);
        }
        break;
    case PATROL_STEPS_BACK:
        _stepBack(enemy, task, ostrane);
        break;
    }
}

} // namespace

// In the order of State, by which fight picks the function: a state added there needs its function
// at the same place here.
StateFunc* const STATE_FUNCS[STATES] = {openFight, _patrol, slash,  lunge, throwGrenade, dash, kill,
                                        stun,      flinch,  recoil, shock, shockLong,    die};

} // namespace landing_pad_ostrane
