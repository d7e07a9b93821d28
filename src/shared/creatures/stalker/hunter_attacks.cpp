// How hunting stalkers strike, leap back, and seize the heroine.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/pad_script.h"
#include "main/models/angles.h"
#include "shared/creatures/stalker/hunter.h"

namespace stalker {

namespace {

// Runs the attacks of a hunting stalker as steps, one call a frame: blade strikes, the leap
// backwards, and the grip in which it bites. `step` and `frames` in the Hunter hold the progress,
// and enter() ends an attack by choosing the next behaviour. The leap and the grip ask the room in
// one step and read the answer in the next. Both set `mayNotDie` while it is in the air or holds
// her, and must clear it on their way out. They share the code for flying back and landing.
constexpr s16 CROUCHES = 16; // frames before it leaves the ground: hits still stop it
constexpr s16 SURFACE = -420;

// --- A strike with a blade

/// Light hits don't end every kind's strike.
bool _isStopped(Hunter& hunter) {
    // The flinch is thrown away, not put off, so it doesn't come after the strike either. Its
    // damage has been taken already, and stronger answers still end the strike.
    if (hunter.isHit && hunter.answer == ANSWER_FLINCH && !hunter.rules->flinchesStriking) {
        hunter.answer = ANSWER_NONE;
    }
    return takeHitAnswer(hunter);
}

void _strike(Enemy* enemy, Task* task, Hunter& hunter, Side side) {
    constexpr s16 STRIKES_UNTIL = 28;
    constexpr s32 NEAR = 1400;
    if (_isStopped(hunter)) {
        return;
    }
    if (hunter.step == 0) {
        hunter.blendTo(side == LEFT ? CLIP_STRIKE_LEFT : CLIP_STRIKE_RIGHT, 8);
        hunter.frames = 0;
        hunter.isOut[side] = true;
        hunter.rules->show(enemy, task, hunter);
        hunter.step++;
        return;
    }
    hunter.frames++;
    // With `bladeOnAt` 12 the blade hurts from frame 12 to 27. A value of 28 would take this
    // branch in place of the one that switches it off.
    if (hunter.frames == hunter.rules->bladeOnAt) {
        sound(enemy, task, hunter, SOUND_STRIKES);
        setBladeOn(hunter, side, true);
    } else if (hunter.frames == STRIKES_UNTIL) {
        setBladeOn(hunter, side, false);
    }
    if (!hunter.hasEnded()) {
        return;
    }
    if (hunter.rules->strikePause) {
        // The longer wait is for kinds with a `strikePause`; the others may attack again at once.
        pauseAttacks(hunter, hunter.rules->strikePause);
    } else {
        hunter.pause = 0;
    }
    hunter.foldBlades();
    // Leaps away only from someone near, when both face each other, each within 512 to either
    // side. On the ceiling it just walks on.
    const bool isFaced =
        !hunter.isOnCeiling && hunter.distance < NEAR && isAhead(hunter.turn) && isAhead(hunter.herTurn);
    hunter.enter(isFaced ? LEAPS_BACK : WALKS);
}

// --- It leaps backwards

/// False when there is no room for it.
bool _aimBack(const Task* task, Hunter& hunter) {
    constexpr s32 LEAST = 1257, BEFORE_WALL = 256;
    constexpr s16 STEPS = 20;
    const s32 behind = askedFor(task, hunter);
    const s32 most = hunter.rules->landsSoftly ? INT32_MAX : hunter.rules->leapsBack;
    // 0 means no wall, and then there is room for the whole leap. A kind that lands softly takes
    // any wall from 1257 on: one at 1500 gives a way of 1244. The others also refuse a wall
    // farther off than their usual leap.
    if (behind && (behind < LEAST || behind > most)) {
        return false;
    }
    const s32 way = behind ? behind - BEFORE_WALL : hunter.rules->leapsBack;
    const VECTOR3 goal = alongYaw({}, hunter.angles.vy + HALF_TURN, way);
    const VECTOR3 root = placeOf(rootOf(task).coord);
    // `leap` holds a place in the room for a soft landing, but a step per frame otherwise: a way
    // of 2000 gives 100 a frame. _flyBack() must be told which of them it is.
    hunter.leap = hunter.rules->landsSoftly ? VECTOR3{root.vx + goal.vx, 0, root.vz + goal.vz}
                                            : VECTOR3{goal.vx / STEPS, 0, goal.vz / STEPS};
    return true;
}

void _flyBack(const Task* task, Hunter& hunter, bool isSoft) {
    s32(&at)[3] = rootOf(task).coord.t;
    // A sixteenth of what is left in each frame, so it slows down as it nears the place.
    at[0] += isSoft ? (hunter.leap.vx - at[0]) >> 4 : hunter.leap.vx;
    at[2] += isSoft ? (hunter.leap.vz - at[2]) >> 4 : hunter.leap.vz;
}

/// True when it has come down, and its landing begins.
bool _lands(const Enemy* enemy, Task* task, Hunter& hunter, s16 pull) {
    GfxCoord& root = rootOf(task);
    fall(task, hunter, pull);
    // Smaller is higher: it is still in the air. Once it has passed the floor it is put exactly on
    // it.
    if (root.coord.t[1] < hunter.floorY) {
        return false;
    }
    root.coord.t[1] = hunter.floorY;
    if (hunter.isInWater) {
        splash(task, SURFACE);
    }
    sound(enemy, task, hunter, SOUND_LANDS);
    hunter.blendTo(CLIP_LAND, 2);
    return true;
}

constexpr s16 LEAP_RISES = -42, LEAP_PULL = 6;

// --- It seizes her

enum SeizeStep : s16 {
    // Must stay 0, where enter() begins.
    SEIZE_WINDS_UP,
    SEIZE_CROUCHES,
    SEIZE_WAITS,
    SEIZE_LOOKS,
    SEIZE_TRIES,
    SEIZE_BITES,
    SEIZE_COMES_DOWN,
    SEIZE_LETS_GO,
};

const Task* _heroine() {
    return gPlayerActorTasks[0];
}

void _windUp(Enemy* enemy, Task* task, Hunter& hunter) {
    const s16 frames = hunter.rules->bite.windUp;
    if (takeHitAnswer(hunter)) {
        return;
    }
    // The first call only begins the idle clip. Then it waits twice, each time until the count has
    // passed `windUp`: with 20 frames each wait takes 21 calls. The leap clip begins between the
    // two. A hit can stop it all this time.
    if (hunter.step == SEIZE_WINDS_UP) {
        hunter.rules->show(enemy, task, hunter);
        hunter.blendTo(CLIP_IDLE, 4);
    } else if (++hunter.frames <= frames) {
        return;
    } else if (hunter.step == SEIZE_CROUCHES) {
        hunter.blendTo(CLIP_LEAP, 4);
    }
    hunter.frames = 0;
    hunter.step++;
}

void _look(Enemy* enemy, Task* task, Hunter& hunter) {
    ask(task, hunter, PROBE_TARGET);
    // Cleared before the grip, or a release that came earlier would end the new one at once.
    hunter.isFree = false;
    // Without a wind-up the first three steps are skipped, so it comes out of its cloak here, and
    // keeps its gait while the probe works.
    if (hunter.rules->bite.windUp == 0) {
        hunter.rules->show(enemy, task, hunter);
        stepOn(enemy, task, hunter, hunter.walkRate);
    }
    hunter.step = SEIZE_TRIES;
}

void _try(const Enemy* enemy, const Task* task, Hunter& hunter) {
    constexpr s32 REACHES = 2000;
    constexpr s16 HOP = 3000 / 20;
    const BiteSpec& bite = hunter.rules->bite;
    const bool isOutOfReach = bite.onlyAhead && (hunter.distance >= REACHES || !isAhead(hunter.turn));
    // Anything in between ends the try, as does a heroine who is missing or already in a scripted
    // scene. Reach and facing count only for kinds with `onlyAhead`.
    if (askedFor(task, hunter) || isOutOfReach || !_heroine() ||
        gameActorOf(_heroine())->mode == GAME_ACTOR_MODE_SCRIPTED) {
        hunter.enter(WALKS);
        stepOn(enemy, task, hunter, hunter.walkRate);
        return;
    }
    // The hold itself may refuse. Up to here nothing of the grip has been set, so there is nothing
    // to undo.
    if (!hunter.hold.seize(bite.presses)) {
        hunter.enter(hunter.isOnCeiling ? DROPS : WALKS);
        return;
    }
    hunter.shadowY = hunter.floorY;
    hunter.isOnCeiling = hunter.hasKilled = false;
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    // Stays set until _finish(). The steps of its death don't end the hold, so it has to let go of
    // her first, even with no hit points left.
    hunter.mayNotDie = true;
    hunter.hold.passesWalls = true; // else those behind her push her out of its arms
    hunter.hold.play(bite.clips, bite.held);
    // Off while it closes in on her and bites; _comeDown() switches both on again.
    setBodyOn(hunter.hit.body, false);
    setWallsOn(*hunter.walls, false);
    hunter.blendTo(bite.bites, 4);
    // A step of 150 a frame, used only by kinds that hop off.
    hunter.leap = alongYaw({}, hunter.angles.vy + HALF_TURN, HOP);
    hunter.frames = hunter.holdFrames = hunter.rounds = 0;
    sound(enemy, task, hunter, SOUND_CRIES);
    hunter.step = SEIZE_BITES;
}

void _straighten(Hunter& hunter) {
    hunter.angles.vz = static_cast<s16>(hunter.angles.vz + (-hunter.angles.vz >> 2));
}

void _comeNearer(const Task* task, const Hunter& hunter) {
    GfxCoord& root = rootOf(task);
    const VECTOR3 her = playerActorPlace();
    const s32 goal[] = {her.vx, her.vy - hunter.rules->bite.above, her.vz};
    for (s32 axis = 0; axis != 3; axis++) {
        // A quarter of the way on each axis, in each frame of the grip, so it follows her if she
        // is moved.
        root.coord.t[axis] += (goal[axis] - root.coord.t[axis]) >> 2;
    }
    root.composeStamp = 0;
}

void _bite(const Enemy* enemy, const Task* task, Hunter& hunter) {
    constexpr SVECTOR THROAT = {0, -200, 0, 0};
    constexpr s32 SPRAY = 0x10100, NECK_OF_HERS = 4;
    padScriptSpawnVariableMotorRamp(10, 192, 8);
    sound(enemy, task, hunter, SOUND_BITES);
    // Gathered over all bites: a later one can't take back that she was killed.
    hunter.hasKilled |= hunter.hold.hurt(enemy, hunter.rules->bite.attack);
    effectSpawn(EFFECT_HIT_SPLATTER_SPRAY, &partOf(_heroine(), NECK_OF_HERS), SPRAY, &THROAT);
}

void _letGo(Hunter& hunter) {
    const BiteSpec& bite = hunter.rules->bite;
    // If it has killed her, her release clip isn't played.
    if (!hunter.hasKilled) {
        hunter.hold.playWithoutPresses(bite.clips, bite.released, 8);
    }
    hunter.isFree = false;
    hunter.blendTo(bite.letsGo, 8);
    hunter.faster = bite.hopsOff ? LEAP_RISES : s16{0};
    hunter.speed = hunter.frames = 0;
    hunter.step = SEIZE_COMES_DOWN;
}

void _holdAndBite(const Enemy* enemy, const Task* task, Hunter& hunter) {
    constexpr s16 SHE_CRIES = 8;
    const BiteSpec& bite = hunter.rules->bite;
    _straighten(hunter);
    _comeNearer(task, hunter);
    hunter.frames++;
    // This count runs through the whole grip, while `frames` starts anew each round, so she cries
    // once and not in each round.
    if (++hunter.holdFrames == SHE_CRIES) {
        enemySound(enemy, SOUND_OF_WHOM_IT_HOLDS, rootOf(task));
    }
    // Asked before any bite of this frame, so she isn't bitten again once she is free. Its own
    // death comes here too, as `mayNotDie` holds that back.
    if (hunter.isFree || hunter.hasKilled || enemy->hp <= 0 || hunter.rounds >= bite.rounds || !_heroine()) {
        return _letGo(hunter);
    }
    // Frames count from the start of a round, so each round bites at the same ones.
    for (const s16 frame : bite.frames) {
        if (frame && hunter.frames == frame) {
            _bite(enemy, task, hunter);
        }
    }
    if (hunter.hasEnded()) {
        hunter.frames = 0;
        hunter.rounds++;
    }
}

void _comeDown(const Enemy* enemy, Task* task, Hunter& hunter) {
    constexpr s16 HANGS_ON = 8;
    const bool hops = hunter.rules->bite.hopsOff;
    _straighten(hunter);
    // Hangs on for seven frames and moves from the eighth, with its body and walls switched on
    // again.
    if (++hunter.frames < HANGS_ON) {
        return;
    }
    setBodyOn(hunter.hit.body, true);
    setWallsOn(*hunter.walls, true);
    if (hops) {
        _flyBack(task, hunter, false);
    }
    if (_lands(enemy, task, hunter, hops ? LEAP_PULL : s16{2})) {
        hunter.step = SEIZE_LETS_GO;
    }
}

void _finish(Hunter& hunter) {
    constexpr s16 RESTS = 60;
    _straighten(hunter);
    // Waits for her clip to end before it gives her back. If she is gone there is nothing to wait
    // for.
    if (_heroine() && hunter.hold.isPlaying()) {
        return;
    }
    hunter.hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
    pauseAttacks(hunter, RESTS);
    hunter.angles.vz = 0;
    // If its hit points are gone, _act() now lets it die at the end of this same frame.
    hunter.mayNotDie = false;
    hunter.enter(WALKS);
}

} // namespace

// --- In water

void ripple(const Task* task, s32 size, s16 height) {
    if (gRoomEffectWaterRippleId) {
        const SVECTOR at = {0, height, 0, 0};
        effectSpawn(gRoomEffectWaterRippleId, &rootOf(task), size, &at);
    }
}

void splash(const Task* task, s16 height) {
    constexpr s32 RIPPLE = 64, SPRAY = 0x1202148, SPRAYS = 16;
    ripple(task, RIPPLE, 0);
    for (s32 i = 0; gRoomEffectWaterSprayId && i != SPRAYS; i++) {
        // Spreads the spray evenly on a circle of radius 512: drop 4 of 16 is a quarter turn from
        // drop 0. Multiplying before dividing keeps the angles exact.
        const VECTOR3 at = alongYaw({}, i * (YAW_MASK + 1) / SPRAYS, 512);
        const SVECTOR drops = {static_cast<s16>(at.vx), height, static_cast<s16>(at.vz), 0};
        effectSpawn(gRoomEffectWaterSprayId, &rootOf(task), SPRAY, &drops);
    }
}

// --- Behaviours

void strikeLeft(Enemy* enemy, Task* task, Hunter& hunter) {
    _strike(enemy, task, hunter, LEFT);
}
void strikeRight(Enemy* enemy, Task* task, Hunter& hunter) {
    _strike(enemy, task, hunter, RIGHT);
}

void leapBack(Enemy* enemy, Task* task, Hunter& hunter) {
    hunter.foldBlades();
    switch (hunter.step) {
    case 0:
        ask(task, hunter, PROBE_BEHIND);
        hunter.step++;
        return;
    case 1:
        if (!_aimBack(task, hunter)) {
            hunter.enter(WALKS);
            return;
        }
        hunter.blendTo(CLIP_LEAP, 4);
        hunter.faster = LEAP_RISES;
        hunter.speed = hunter.frames = 0;
        hunter.step++;
        return;
    case 2:
        // In the crouch a hit may still enter another behaviour, so this returns either way.
        if (++hunter.frames <= CROUCHES) {
            takeHitAnswer(hunter);
            return;
        }
        if (hunter.frames == CROUCHES + 1) {
            // An answer left from before the leap is dropped, so whatever is found on landing came
            // in the air. `mayNotDie` keeps it from dying up there.
            hunter.answer = ANSWER_NONE;
            hunter.mayNotDie = true;
        }
        _flyBack(task, hunter, hunter.rules->landsSoftly);
        if (_lands(enemy, task, hunter, LEAP_PULL)) {
            hunter.mayNotDie = false;
            hunter.step++;
        }
        return;
    default:
        // takeAnswer(), not takeHitAnswer(): the hit may have come some frames ago, in flight,
        // when `isHit` was set for one frame only.
        if (!takeAnswer(hunter) && hunter.hasEnded()) {
            hunter.enter(WALKS);
        }
    }
}

void seize(Enemy* enemy, Task* task, Hunter& hunter) {
    hunter.foldBlades();
    switch (hunter.step) {
    case SEIZE_WINDS_UP:
    case SEIZE_CROUCHES:
    case SEIZE_WAITS:
        // With no wind-up, step 0 looks at once, and _look() goes straight on to the try.
        if (hunter.rules->bite.windUp) {
            return _windUp(enemy, task, hunter);
        }
        [[fallthrough]];
    case SEIZE_LOOKS:
        return _look(enemy, task, hunter);
    case SEIZE_TRIES:
        return _try(enemy, task, hunter);
    case SEIZE_BITES:
        return _holdAndBite(enemy, task, hunter);
    case SEIZE_COMES_DOWN:
        return _comeDown(enemy, task, hunter);
    case SEIZE_LETS_GO:
        return _finish(hunter);
    }
}

} // namespace stalker
