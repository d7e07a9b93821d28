// What flies by itself once it is thrown: shots that fall and burst, and orbs that glide, hang in the air and
// fade.
#include "actors/actor_503500/shot.h"

#include "actors/actor_503500/attack.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace actor_503500 {

namespace {

/// In 16.16
VECTOR _placeOf(const GfxCoord& frame) {
    // The shift leaves 16 bits for the whole units, sign included, so coordinates must stay within
    // -32768 to 32767. The far wall at 14000 fits well.
    const s32* const t = frame.coord.t;
    return {t[0] << 16, t[1] << 16, t[2] << 16, 0};
}
void _put(GfxCoord& frame, const VECTOR& place) {
    // Only whole units reach the frame, rounded down: -1.5 becomes -2. The fraction stays in
    // `place`, so slow movement still adds up over the frames.
    placeAt(frame, place.vx >> 16, place.vy >> 16, place.vz >> 16);
}
// The step along the frame's own z axis, in the fixed point of `speed`. The matrix only turns the
// vector; its translation is not added. It takes the 32-bit call because even 16 << 16 would not
// fit into an SVECTOR.
VECTOR _ahead(const GfxCoord& frame, s32 speed) {
    const VECTOR ahead = {0, 0, speed, 0};
    VECTOR step;
    ApplyMatrixLV(&frame.coord, &ahead, &step);
    return step;
}

/// Its effect may have ended by itself.
void _tellOrb(const AttackWork& shot, OrbPhase phase) {
    // The phase is handed over in the orb's first spawn argument, so it may be written only while
    // that task is alive.
    if (const EffectWork* const orb = effectIfAlive(shot.effect)) {
        orb->task->spawnArg1 = phase;
    }
}

} // namespace

// Takes a null task, so a spawn that failed can be passed straight on. It must run before the
// shot's own first frame, because the spawn functions below read their starting place and
// direction from this frame.
void launchShot(Task* shot, const GfxCoord& from, const Launch& launch) {
    if (!shot) {
        return;
    }
    const MATRIX body = inRoom(from);
    MATRIX turn;
    RotMatrixZYX(&launch.turn, &turn);
    SVECTOR at;
    ApplyMatrixSV(&body, &launch.at, &at);
    GfxCoord& frame = rootOf(shot);
    // With the room as its parent the shot no longer follows the body that threw it. `at` and
    // `turn` are given in that body's frame, so both go through its matrix first.
    frame.parent = &gGfxViewCoord;
    MulMatrix0(&body, &turn, &frame.coord);
    placeAt(frame, body.t[0] + at.vx, body.t[1] + at.vy, body.t[2] + at.vz);
}

// --- Shots that fall. They burst on walls and floor, and end at whom they hit.

namespace {

// The spawn sets neither the flight nor the frame count, so FLIES has to remain 0, the value in
// zeroed work.
enum Flight : u8 { FLIES, BURSTS, ENDS };

// `start` is kept for _meetsRoom(). `frames` counts the flight first, and from _burst() on the
// burst.
struct BallisticShot : AttackWork {
    CreatureBody<4> body;
    VECTOR place, start, speed; // 16.16
    Flight flight;
    s16 frames; // of it
};

// The first spawn argument picks the row of the attack table, the second is the speed in 16.16.
void _spawnBallistic(Task* task) {
    constexpr u16 RADIUS = 300;
    BallisticShot* const shot = allocAttack<BallisticShot>(task);
    if (!shot) {
        return;
    }
    const s32 kind = task->spawnArg1.value, speed = task->spawnArg2.value;
    GfxCoord& frame = rootOf(task);
    shot->place = shot->start = _placeOf(frame);
    if (speed) {
        shot->speed = _ahead(frame, speed);
    } else {
        // Without a speed it has no direction to keep: it drops straight down under gravity alone.
        gfxRotMatrixY(&frame.coord, 0, 1);
    }
    if (!attackBegins(task, *shot,
                      {.effect = EFFECT_OSKVAR_SMALL_ORB,
                       .cost = 1,
                       .sound = SOUND_BALLISTIC_SHOT,
                       .isHeardOut = true})) {
        return;
    }
    // The grid flag is what lets it meet walls and floor; the lingering orbs go without it. The
    // body is linked only once the attack has begun, so a refused shot cannot hit.
    linkBody(task, shot->body,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .radius = RADIUS,
              .attack = &BALLISTIC_SHOT_ATTACKS[kind],
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED});
    task->state = 1;
}

/// Between walls that face each other it begins anew.
bool _meetsRoom(BallisticShot& shot) {
    WorldCollisionDelta push = {};
    const s32 result =
        worldCollisionResolvePushback(shot.body.contacts, &push, std::size(shot.body.contacts), nullptr);
    // Pushed from opposite sides it has no way out, so it goes back to where it was thrown. That
    // still counts as meeting the room, and _fly() makes it burst there.
    if (result == WORLD_COLLISION_PUSHBACK_OPPOSED) {
        shot.place = shot.start;
    } else if (result == WORLD_COLLISION_PUSHBACK_GRID_HIT) {
        shot.place.vx += push.vector.vx;
        shot.place.vy += push.vector.vy;
        shot.place.vz += push.vector.vz;
    }
    return result != WORLD_COLLISION_PUSHBACK_NO_GRID_HIT;
}

// Doubles the reach from 300 to 600 and takes away the speed, so the burst stays in place. The
// count starts again for its own few frames.
void _burst(BallisticShot& shot) {
    constexpr u16 RADIUS = 600;
    shot.body.body.radius = RADIUS;
    shot.speed = {};
    shot.frames = 0;
    shot.flight = BURSTS;
}

void _fly(BallisticShot& shot, bool meetsRoom) {
    // Adds 9.8 units a frame to the downward speed: after 10 frames it falls at 98 units a frame
    // and has dropped about 539.
    constexpr double GRAVITY = 9.8 * 65536;
    constexpr s16 LONGEST = 60;
    shot.speed.vy = static_cast<s32>(shot.speed.vy + GRAVITY);
    if (meetsRoom) {
        _burst(shot);
    } else if (++shot.frames > LONGEST) {
        // On the 61st frame in the air it ends without a burst.
        shot.flight = ENDS;
    }
}

void _updateBallistic(Task* task) {
    constexpr s16 BURSTS_FOR = 5;
    BallisticShot& shot = workOf<BallisticShot>(task);
    if (shot.flight == ENDS) {
        taskKill(task);
        return;
    }
    // Both questions read the contacts, so they come before the clearing. The room is asked only
    // in flight, or a burst would be pushed about by the wall that caused it.
    const bool meetsRoom = shot.flight == FLIES && _meetsRoom(shot);
    const bool hitsHer = touchesPlayer(shot.body);
    worldCollisionClearContacts(shot.body.contacts);
    // Hitting her goes before meeting a wall in the same frame: the shot ends and does not burst
    // as well.
    if (hitsHer) {
        _tellOrb(shot, ORB_ARRIVES);
        shot.flight = ENDS;
    } else if (shot.flight == FLIES) {
        _fly(shot, meetsRoom);
    } else if (++shot.frames > BURSTS_FOR) {
        // The sixth frame of the burst switches the body off; the task itself is killed a frame
        // later, at the top.
        _tellOrb(shot, ORB_ARRIVES);
        setBodyOn(shot.body.body, false);
        shot.flight = ENDS;
    }
    shot.place.vx += shot.speed.vx;
    shot.place.vy += shot.speed.vy;
    shot.place.vz += shot.speed.vz;
    _put(rootOf(task), shot.place);
}

// --- Orbs that stay

enum Gliding : u8 { GLIDES, LINGERS, FADES };

// The speed is a single number because the direction stays in the frame, which is not turned after
// the spawn.
struct LingeringShot : AttackWork {
    CreatureBody<4> body;
    VECTOR place; // 16.16
    s32 speed;
    Gliding gliding;
    s16 frames; // since it has stopped
};

// The first spawn argument must be 0 or 1: it picks the look, the attack and how long the orb
// lasts.
void _spawnLingering(Task* task) {
    constexpr s32 SLOW = 16 << 16;
    constexpr u16 RADIUS = 2200;
    constexpr AttackLook LOOKS[] = {
        {.effect = EFFECT_OSKVAR_LARGE_ORB, .cost = 3, .sound = SOUND_LARGE_ORB},
        {.effect = EFFECT_OSKVAR_PROJECTILE, .cost = 3, .sound = SOUND_CHAIN_PROJECTILE}};
    LingeringShot* const shot = allocAttack<LingeringShot>(task);
    if (!shot) {
        return;
    }
    const s32 kind = task->spawnArg1.value;
    GfxCoord& frame = rootOf(task);
    shot->place = _placeOf(frame);
    shot->speed = task->spawnArg2.value;
    if (shot->speed == 0) {
        gfxRotMatrixY(&frame.coord, 0, 1);
        shot->speed = SLOW;
    }
    if (!attackBegins(task, *shot, LOOKS[kind])) {
        return;
    }
    linkBody(task, shot->body,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .radius = RADIUS,
              .attack = &LINGERING_SHOT_ATTACKS[kind],
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
    task->state = 1;
}

/// It rises a little all the time, and never leaves the chamber.
void _glide(GfxCoord& frame, LingeringShot& shot) {
    // Up is negative y, so one unit a frame is taken off, even while it hangs still: 180 frames
    // lift it by 180 units. The step ahead counts double, so speed 16 moves it 32 units. With no
    // grid flag on its body, the clamp is what keeps it between the walls.
    constexpr s32 RISES_BY = 1 << 16;
    constexpr s32 WEST = 2000 << 16, EAST = 14000 << 16, NORTH = 1000 << 16, SOUTH = 13000 << 16;
    const VECTOR step = _ahead(frame, shot.speed);
    shot.place.vx = std::clamp(shot.place.vx + 2 * step.vx, WEST, EAST);
    shot.place.vy += 2 * step.vy - RISES_BY;
    shot.place.vz = std::clamp(shot.place.vz + 2 * step.vz, NORTH, SOUTH);
    _put(frame, shot.place);
}

void _updateLingering(Task* task) {
    constexpr s32 SLOWS_BY = 8 << 16, STOPS_BELOW = 16 << 16;
    constexpr s16 LASTS[] = {180, 150};
    LingeringShot& shot = workOf<LingeringShot>(task);
    // Cleared without being read: touching her does not end the orb.
    worldCollisionClearContacts(shot.body.contacts);
    switch (shot.gliding) {
    case GLIDES:
        // Tested before the speed drops. From 40 it goes 32, 24, 16, 8, and the next frame finds
        // 8, begins to linger and leaves 0. Starting speeds have to be multiples of 8 units to
        // come to rest: 20 would end at 4 and creep on.
        if (shot.speed < STOPS_BELOW) {
            _tellOrb(shot, ORB_ARRIVES);
            shot.gliding = LINGERS;
        }
        shot.speed -= SLOWS_BY;
        break;
    case LINGERS:
        // Kind 0 stays harmful for 180 frames and kind 1 for 150. On the next one the body goes
        // off, and a frame later the task ends.
        if (++shot.frames > LASTS[task->spawnArg1.value]) {
            setBodyOn(shot.body.body, false);
            shot.gliding = FADES;
        }
        break;
    case FADES:
        taskKill(task);
        return;
    }
    _glide(rootOf(task), shot);
}

} // namespace

// The spawn does not wait for sceneActorsRun(), only the movement does, so a shot thrown just
// before a pause is set up and then hangs still.
void ballisticShotTask(Task* task) {
    if (task->state == 0) {
        _spawnBallistic(task);
    } else if (sceneActorsRun()) {
        _updateBallistic(task);
    }
}
void lingeringShotTask(Task* task) {
    if (task->state == 0) {
        _spawnLingering(task);
    } else if (sceneActorsRun()) {
        _updateLingering(task);
    }
}

} // namespace actor_503500
