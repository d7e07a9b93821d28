// How Ostrane attacks. Times are frames of the clip that the step plays.
#include "main/models/model_textures.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane_steps.h"

namespace landing_pad_ostrane {

namespace {

/// How long he waits afterwards.
constexpr Choices WAITS_AFTER_ATTACK = {5, 5, 5, 5, 10, 10, 10, 10, 15, 15, 15, 15, 20, 20, 30, 30};
// Shared by `lunge` and `kill`, which both light the sword with this clip: the fire starts at
// frame 57, and the step ends at 90.
constexpr s16 LIGHTS = 57, IS_LIT = 90; // in CLIP_LIGHTS_SWORD
constexpr s16 DASH_SPEED = 132;

} // namespace

// --- Slashes: forwards, and back again

namespace {

struct Swing {
    // Frames of the swing's clip: when it is heard, between which two he moves forwards, and when
    // it is over.
    s16 sounds, steps, stands, ends;
};
constexpr Swing _gSlash = {.sounds = 10, .steps = 9, .stands = 27, .ends = 29},
                _gBackhand = {.sounds = 6, .steps = 5, .stands = 23, .ends = 39};

/// Gives whether it is over.
bool _swing(const Enemy* enemy, const Task* task, Work& ostrane, const Swing& swing) {
    // The speed is set anew on each frame, so a hit stops him at once, though the swing still
    // plays to its end.
    constexpr s16 SPEED = 56;
    const s16 frame = ostrane.rig.frame;
    ostrane.speed = isBetween(frame, swing.steps, swing.stands) && !ostrane.hasHitHer ? SPEED : s16{0};
    soundAt(enemy, task, ostrane, swing.sounds, SOUND_SLASH);
    return frame >= swing.ends;
}

// The wind-up leads to forward and back swings in turn. A hit leads from either to SLASH_RECOVERS,
// a miss to another swing or to the wait. SLASH_WINDS_UP is 0, the step that `become` starts with
// when none is given.
enum SlashStep : s16 { SLASH_WINDS_UP, SLASH_FORWARDS, SLASH_BACK, SLASH_RECOVERS };

/// Once he has hit her.
void _recover(Work& ostrane) {
    // The opening calls this too, so it names the state as well as the step: from OPENS he passes
    // into SLASHES, and `slash` plays the recovery.
    become(ostrane, SLASHES, CLIP_SLASH_ENDS, SLASH_RECOVERS);
    ostrane.hasHitHer = false;
    disarm(ostrane);
}

/// After each swing he goes on less often; the fourth is the last.
bool _swingsOn(const Work& ostrane) {
    // The timer counts the swings before this one. 15, 13 and 11 of 16 let him go on after the
    // first three, so a series of misses reaches the fourth in 2145 of 4096 cases, about half. The
    // 0 at the end also keeps the timer from running past the table.
    constexpr s32 CHANCES[] = {15, 13, 11, 0}; // of 16
    return (randomNext() & 15) < CHANCES[ostrane.timer];
}

} // namespace

void slash(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 RAISED = 20, CUTS_CABLE = 8, STRIKES = 9, RECOVERY_SOUNDS = 45, HAS_RECOVERED = 90;
    // Read once, before `go` can change the clip, so all comparisons below belong to the same
    // frame.
    const s16 frame = ostrane.rig.frame;
    if (ostrane.step == SLASH_WINDS_UP) {
        ostrane.speed = 0;
        if (frame >= RAISED) {
            go(ostrane, SLASH_FORWARDS, CLIP_SLASH);
            ostrane.timer = 0;
        }
        return;
    }
    if (ostrane.step == SLASH_RECOVERS) {
        soundAt(enemy, task, ostrane, RECOVERY_SOUNDS, SOUND_SLASH_ENDS);
        if (frame >= HAS_RECOVERED) {
            waitFor(ostrane, WAITS_AFTER_ATTACK);
        }
        return;
    }
    const bool isForwards = ostrane.step == SLASH_FORWARDS;
    // One frame before the sword is armed, and on the forward swing alone: `slashed` names a
    // transformer from 1 on, while 0 and -1 leave nothing to cut. `hasSlashed` passes the blow on.
    if (isForwards && frame == CUTS_CABLE && ostrane.slashed > 0) {
        ostrane.hasSlashed = true;
    } else if (isForwards && frame == STRIKES) {
        // The backhand isn't armed separately: the weapons stay armed from the forward swing until
        // he recovers or waits.
        arm(enemy, ostrane, ATTACK_SLASH);
    }
    if (!_swing(enemy, task, ostrane, isForwards ? _gSlash : _gBackhand)) {
        return;
    }
    // Looked at when the swing has ended, so a hit early in it still lets the clip play out. A hit
    // goes before the draw for another swing.
    if (ostrane.hasHitHer) {
        _recover(ostrane);
    } else if (_swingsOn(ostrane)) {
        ostrane.timer++;
        go(ostrane, isForwards ? SLASH_BACK : SLASH_FORWARDS, isForwards ? CLIP_BACKHAND : CLIP_SLASH);
    } else {
        disarm(ostrane);
        waitFor(ostrane, WAITS_AFTER_ATTACK);
    }
}

// --- A lunge with the burning sword

namespace {

enum LungeStep : s16 { LUNGE_LIGHTS_SWORD, LUNGE_CHARGES };

/// To just before her; backwards when she stands too near.
s16 _lungeSpeed(s32 distance) {
    // The way to a point 1200 before her, spread over the 24 frames of the leap. From 3600 away it
    // is 2400 / 24 = 100 a frame; at 5000 it is 158, which is also the limit beyond; from 600 it
    // is -25, and he goes back.
    constexpr s32 FARTHEST = 5000, BEFORE_HER = 1200, FRAMES = 24;
    constexpr s16 FASTEST = 158;
    return distance > FARTHEST ? FASTEST : static_cast<s16>((distance - BEFORE_HER) / FRAMES);
}

void _charge(const Enemy* enemy, const Task* task, Work& ostrane) {
    constexpr s16 AIMS = 14, LEAPS = 23, STRIKES = 25, LANDS = 47, ENDS = 70;
    const s16 frame = ostrane.rig.frame;
    if (frame == AIMS) {
        // The timer holds a speed here, not a count. It is fixed nine frames before the leap, so
        // he doesn't follow her if she moves after that.
        ostrane.timer = _lungeSpeed(ostrane.distance);
    } else if (frame == STRIKES) {
        arm(enemy, ostrane, ATTACK_LUNGE);
    }
    ostrane.speed = isBetween(frame, LEAPS, LANDS) ? ostrane.timer : s16{0};
    soundAt(enemy, task, ostrane, STRIKES, SOUND_HEAVY);
    soundAt(enemy, task, ostrane, LANDS, SOUND_BACKSTEP);
    if (frame < ENDS) {
        return;
    }
    disarm(ostrane);
    // The mark is cleared before he steps back, so that the next attack doesn't take this hit for
    // its own.
    if (ostrane.hasHitHer) {
        ostrane.hasHitHer = false;
        become(ostrane, PATROLS, CLIP_BACKSTEP, PATROL_STEPS_BACK);
    } else {
        waitFor(ostrane, WAITS_AFTER_ATTACK);
    }
}

} // namespace

// Lit at frame 57, the sword has burnt 33 of its 85 frames when the step ends at 90. The other 52
// last past the strike at frame 25 of the charge and the landing at 47.
void lunge(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 BURNS_FOR = 85, WINDS_UP = 65;
    if (ostrane.step == LUNGE_CHARGES) {
        _charge(enemy, task, ostrane);
        return;
    }
    ostrane.speed = 0;
    if (ostrane.rig.frame == LIGHTS) {
        lightSword(enemy, task, ostrane, BURNS_FOR);
    }
    soundAt(enemy, task, ostrane, WINDS_UP, SOUND_WINDS_UP);
    if (ostrane.rig.frame >= IS_LIT) {
        go(ostrane, LUNGE_CHARGES, CLIP_LUNGE);
    }
}

// --- How he begins: two slashes, and a lunge

namespace {

// Passed through in this order as long as he misses. A hit by either slash leaves the opening by
// way of `_recover`.
enum OpeningStep : s16 {
    OPENING_POSES,
    OPENING_RAISES_SWORD,
    OPENING_SLASHES,
    OPENING_SLASHES_BACK,
    OPENING_LUNGES
};

/// Gives whether the swing is over and has missed.
bool _openingSwing(const Enemy* enemy, const Task* task, Work& ostrane, const Swing& swing) {
    // False has two meanings: the swing still runs, or it has hit her. In the second case the
    // state has already changed to SLASHES, so the caller must leave state and step alone.
    if (!_swing(enemy, task, ostrane, swing)) {
        return false;
    }
    if (!ostrane.hasHitHer) {
        return true;
    }
    _recover(ostrane);
    // The flame was meant to last until the lunge, which doesn't come after a hit; without frames
    // left it ends early.
    ostrane.flameFrames = 0;
    return false;
}

} // namespace

// Pose, wind-up and both swings take 100 + 20 + 29 + 39 = 188 frames. Of the 240 for which
// `_beginFight` lights the sword, some 50 remain for the lunge, enough for its strike at frame 25.
void openFight(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 WINDS_UP = 10, HAS_POSED = 100, RAISED = 20;
    const s16 frame = ostrane.rig.frame;
    switch (ostrane.step) {
    case OPENING_POSES:
        soundAt(enemy, task, ostrane, WINDS_UP, SOUND_WINDS_UP);
        if (frame >= HAS_POSED) {
            go(ostrane, OPENING_RAISES_SWORD, CLIP_RAISES_SWORD);
        }
        break;
    case OPENING_RAISES_SWORD:
        if (frame >= RAISED) {
            go(ostrane, OPENING_SLASHES, CLIP_SLASH);
            // Armed as the clip starts, not at its ninth frame as in `slash`, and left so for the
            // backhand.
            arm(enemy, ostrane, ATTACK_SLASH);
        }
        break;
    case OPENING_SLASHES:
        if (_openingSwing(enemy, task, ostrane, _gSlash)) {
            go(ostrane, OPENING_SLASHES_BACK, CLIP_BACKHAND);
        }
        break;
    case OPENING_SLASHES_BACK:
        if (_openingSwing(enemy, task, ostrane, _gBackhand)) {
            ostrane.step = OPENING_LUNGES;
        }
        break;
    case OPENING_LUNGES:
        // Enters the lunge at its second step, since the sword needs no lighting here.
        become(ostrane, LUNGES, CLIP_LUNGE, LUNGE_CHARGES);
        break;
    }
}

// --- He throws a grenade

namespace {

void _spawnGrenade(Enemy* enemy, const Task* task) {
    const Enemy* const grenade =
        enemySpawnFromTable(gHelicopterLandingPadOstraneTaskDescriptors, ROW_GRENADE, 0, enemy);
    // The spawn can fail, and extra.tmd is a model just when bodyKind says so. The grenade then
    // takes over his texture page and palette row.
    if (grenade && grenade->task->bodyKind == TASK_BODY_MODEL) {
        const TmdObject& body = *task->extra.tmd;
        tmdSetTextureOffsets(grenade->task->extra.tmd, body.texturePageOffset, body.clutRowOffset);
    }
}

} // namespace

void throwGrenade(Enemy* enemy, Task* task, Work& ostrane) {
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
    // Up to 3750 away he stays and waits. Farther off he stays when bits 2 and 3 of the random
    // number are both set, one time in four, and otherwise runs after the grenade.
    if (ostrane.distance <= NEAR_HER || (randomNext() & DASHES_NOT) == DASHES_NOT) {
        waitFor(ostrane, WAITS_AFTER_ATTACK);
    } else {
        become(ostrane, DASHES, CLIP_DASH_BEGINS);
    }
}

// --- He runs after it

void dash(Enemy* enemy, Task* task, Work& ostrane) {
    // He sets out at frame 71 of the wind-up, before the running clip takes over at 82, so the two
    // join without a stop.
    enum : s16 { DASH_BEGINS, DASH_RUNS, DASH_STRIKES };
    constexpr s16 SETS_OUT = 71, SOUNDS = 74, RUNS = 82, STRIKES = 14, HAS_STRUCK = 59, FARTHEST = 3750;
    constexpr s32 REACH = 1300, NEAR_CORNER = 900;
    const s16 frame = ostrane.rig.frame;
    switch (ostrane.step) {
    case DASH_BEGINS:
        ostrane.speed = frame >= SETS_OUT ? DASH_SPEED : s16{0};
        soundAt(enemy, task, ostrane, SOUNDS, SOUND_DASH);
        if (frame >= RUNS) {
            go(ostrane, DASH_RUNS, CLIP_DASH);
            // Counts distance here: 132 goes off on each frame, and the 29th brings 3750 down to
            // -78 and ends the run.
            ostrane.timer = FARTHEST;
        }
        break;
    case DASH_RUNS:
        ostrane.speed = DASH_SPEED;
        // Reaching her goes before giving up, so he still strikes when the corner or the end of
        // the run comes on the same frame.
        if (ostrane.distance < REACH) {
            go(ostrane, DASH_STRIKES, CLIP_DASH_ENDS);
            arm(enemy, ostrane, ATTACK_DASH);
            break;
        }
        ostrane.timer -= DASH_SPEED;
        // He breaks off less than 900 before the end of a side, so the dash doesn't carry him
        // round a corner.
        if (ostrane.timer < 0 || ostrane.sideLeft < NEAR_CORNER) {
            disarm(ostrane);
            waitFor(ostrane, WAITS_AFTER_ATTACK);
        }
        break;
    case DASH_STRIKES:
        ostrane.speed = 0;
        soundAt(enemy, task, ostrane, STRIKES, SOUND_STRIKE);
        if (frame >= HAS_STRUCK) {
            disarm(ostrane);
            become(ostrane, PATROLS, CLIP_BACKSTEP, PATROL_STEPS_BACK);
        }
        break;
    }
}

// --- The last blow, at the end of his lap

namespace {

enum KillStep : s16 { KILL_LIGHTS_SWORD, KILL_POSES, KILL_STRIKES, KILL_HAS_STRUCK };

/// Her death waits until it has been seen.
void _strikeLast(const Enemy* enemy, Work& ostrane) {
    // Both delays are set on the frame that arms the blow, before a hit can count, so they are in
    // place when she dies.
    constexpr s16 RESTART_DELAY = 128, CRY_HOLDS_MUSIC = 127;
    ostrane.lastBlow = LAST_BLOW_STRIKES;
    arm(enemy, ostrane, ATTACK_LAST_BLOW);
    gGameSession->deathRestartDelay = RESTART_DELAY;
    gGameSession->deathSoundCountdown = CRY_HOLDS_MUSIC;
}

/// He steps forwards to her, and back again at `backSpeed`.
s16 _lastBlowSpeed(s16 frame, s16 backSpeed) {
    // Forwards at 60 around frames 75 to 90, back around 143 to 157, and still otherwise.
    // `backSpeed` is -64 after a miss and -16 when she lies before him.
    constexpr s16 SPEED = 60;
    return isBetween(frame, 75, 90) ? SPEED : isBetween(frame, 143, 157) ? backSpeed : s16{0};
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
    soundAt(enemy, task, ostrane, SOUNDS, ostrane.flame == FLAME_BURNS ? SOUND_BURNING_STRIKE : SOUND_STRIKE);
    // Up to frame 80 any earlier touch is thrown away, so that what counts from 81 on is the armed
    // blow.
    if (frame < COUNTS) {
        ostrane.hasHitHer = false;
    } else if (ostrane.hasHitHer) {
        ostrane.hasHitHer = false;
        // The step alone is changed, without `go`, so the clip runs on from this frame and
        // `_standOverHer` takes over in the middle of it. Her health is set to 0 outright,
        // whatever the blow's damage left.
        ostrane.step = KILL_HAS_STRUCK;
        ostrane.cry = golem::GRIP_LOADS_CRY;
        gPlayerStatus.hp = 0;
        roomEffectRequestCancelCy();
    } else if (frame >= ENDS) {
        waitFor(ostrane, WAITS_AFTER_ATTACK);
    }
}

/// She bleeds as long as the game lets her lie there.
void _standOverHer(Work& ostrane) {
    constexpr s16 BACK = -16, RECOVERS = 170, BLEEDS_EVERY = 6;
    constexpr s32 NECK = 4;
    // This part ends itself: at frame 170 the clip changes, and the condition fails from then on.
    // His speed is 0 by that time, as the steps back are over at 157.
    if (ostrane.rig.clip == CLIP_LAST_BLOW) {
        ostrane.speed = _lastBlowSpeed(ostrane.rig.frame, BACK);
        if (ostrane.rig.frame >= RECOVERS) {
            ostrane.rig.clip = CLIP_SLASH_ENDS;
        }
    }
    const PlayerHold her = {};
    // Counted in frames, with blood on every sixth. If there is nobody to bleed, the count just
    // goes on.
    if (++ostrane.timer >= BLEEDS_EVERY && her.whom()) {
        ostrane.timer = 0;
        EffectSpawnArg blood = {.coord = &rootOf(her.whom()), .spawnArgLo = 300, .spawnArgHi = 1};
        effectSpawnHit(EFFECT_HIT_KIND_SPLATTER, &partOf(her.whom(), NECK), nullptr, &blood);
    }
    golem::golemCloseFist(ostrane.cry, her, 0);
}

} // namespace

// The sword is lit for 270 frames, of which 33 pass in the first step and 100 in the pose. It
// therefore still burns at frame 83 of the blow, 216 frames after it was lit, and
// SOUND_BURNING_STRIKE is heard unless something has put it out.
void kill(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 BURNS_FOR = 270, WINDS_UP = 10, HAS_POSED = 100;
    switch (ostrane.step) {
    case KILL_LIGHTS_SWORD:
        // Set again on each frame of this step, and kept through the pose until `_strikeLast`
        // replaces it.
        ostrane.lastBlow = LAST_BLOW_WINDS_UP;
        ostrane.speed = 0;
        if (ostrane.rig.frame == LIGHTS) {
            lightSword(enemy, task, ostrane, BURNS_FOR);
        } else if (ostrane.rig.frame >= IS_LIT) {
            // The pose is the clip of the opening, with the same times, 10 for the sound and 100
            // for the end.
            go(ostrane, KILL_POSES, CLIP_FIGHT_BEGINS);
        }
        break;
    case KILL_POSES:
        soundAt(enemy, task, ostrane, WINDS_UP, SOUND_WINDS_UP);
        if (ostrane.rig.frame >= HAS_POSED) {
            go(ostrane, KILL_STRIKES, CLIP_LAST_BLOW);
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

} // namespace landing_pad_ostrane
