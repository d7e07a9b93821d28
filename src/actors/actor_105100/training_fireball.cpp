// A fireball of the training room's stinger: it gathers with others over its head, rises over it, turns to
// the heroine, dives and bursts.
#include "actors/actor_105100/training_stinger.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/missiles/glow.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

namespace actor_105100 {

namespace {

// A fireball goes through these in order. _begin sets no flight, so HOVERS must stay zero, the
// value of cleared work.
enum Flight : s16 { HOVERS, RISES, AIMS, DIVES, BURNS };

struct Fireball {
    CreatureBody<1> fire;
    CreatureCapsule<1> probe; // back to where it was in the frame before
    s32 drift[3];             // how far it has hovered away
    Flight flight;
    // The timer counts down while it hovers and burns, and up while it rises, aims and dives.
    s16 timer, speed;
};

constexpr s32 GLOW = 400;

/// From the stinger, in the room: three in a row, and one below.
constexpr s32 _gPlaces[][3] = {
    {0, -4000, -2000}, {-500, -4000, -2000}, {500, -4000, -2000}, {0, -3500, -2000}};

void _become(Fireball& ball, Flight next, s16 timer = 0) {
    ball.flight = next;
    ball.timer = timer;
}

void _begin(Enemy*, Task* task, Fireball& ball) {
    constexpr s32 SCATTER = 127;
    const Task* const stinger = task->parent;
    GfxCoord& frame = rootOf(task);
    frame.parent = &gGfxViewCoord;
    frame.coord = rootOf(stinger).coord; // as large: until it aims it flies faster than its speed says
    // The stinger's count starts at 1 and the places at 0. A count beyond the table takes the last
    // place: 6 becomes 4, then index 3.
    const s32 number = std::clamp<s32>(workOf<Work>(stinger).called, 1, std::size(_gPlaces)) - 1;
    for (s32 axis = 0; axis != 3; axis++) {
        frame.coord.t[axis] += _gPlaces[number][axis] + randomSwing(SCATTER);
    }
    frame.composeStamp = 0;
    // Neither body is given its enabling flag here; _dive sets them, so a hovering fireball harms
    // nobody.
    linkBody(
        task, ball.fire,
        {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .radius = 200, .attack = &ATTACKS[ATTACK_FIREBALL]});
    linkCapsule(task, ball.probe,
                {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .ends = {{}, {0, 0, -400, 0}}, .radii = {1, 1}});
    // Together 0 to 22 frames, with the middle likelier than the ends. _hover waits that long
    // after the call to leave, so the fireballs don't rise all at once.
    ball.timer = static_cast<s16>(randomNext() & 15);
    ball.timer = static_cast<s16>(ball.timer + (randomNext() & 7));
}

// Moves it along its own z axis, doubling the speed first: from 1 it goes 2, 4, 8 up to the limit.
// A speed of zero would stay zero, which is why each flight starts it at 1. The matrix counts 4096
// as one, so a frame scaled to 10240 turns a speed of 50 into 125.
void _advance(GfxCoord& frame, Fireball& ball, s32 fastest) {
    ball.speed = static_cast<s16>(std::min(2 * ball.speed, fastest));
    for (s32 axis = 0; axis != 3; axis++) {
        frame.coord.t[axis] += frame.coord.m[axis][2] * ball.speed >> 12;
    }
}

void _hover(Task* task, GfxCoord& frame, Fireball& ball) {
    constexpr s32 STEP = 63, FARTHEST = 499;
    for (s32 axis = 0; axis != 3; axis++) {
        const s32 step = randomSwing(STEP);
        // A step that would leave the range is dropped for this axis, not shortened, so the drift
        // stays within 499 each way.
        if (std::abs(ball.drift[axis] + step) <= FARTHEST) {
            ball.drift[axis] += step;
            frame.coord.t[axis] += step;
        }
    }
    // The call is looked at only here: once it rises, breaking off the call no longer stops it.
    const Call call = workOf<Work>(task->parent).call;
    if (call == NO_CALL) {
        task->state = TASK_DEATH; // its call was broken off
    } else if (call == FIREBALLS_LEAVE && --ball.timer <= 0) {
        ball.speed = 1;
        _become(ball, RISES);
    }
}

void _rise(GfxCoord& frame, Fireball& ball) {
    constexpr s32 PITCH = 32, FASTEST = 50;
    constexpr s16 FRAMES = 16;
    // 16 frames of 32 make 512, an eighth of a turn, so its path bends as it rises.
    gfxRotMatrixX(&frame.coord, PITCH, 0);
    _advance(frame, ball, FASTEST);
    if (++ball.timer >= FRAMES) {
        _become(ball, AIMS);
    }
}

void _aim(GfxCoord& frame, Fireball& ball) {
    constexpr s16 FRAMES = 3;
    // It stands still for two frames and turns in the third.
    if (++ball.timer < FRAMES) {
        return;
    }
    const VECTOR3 her = playerActorPlace();
    const s32* const own = frame.coord.t;
    const VECTOR way = {her.vx - own[0], her.vy - own[1], her.vz - own[2], 0};
    // Her place is taken once. The dive doesn't correct its course, so she can step aside.
    gfxBuildDirectionRotation(&way, &frame.coord, 0);
    ball.speed = 1;
    _become(ball, DIVES);
}

void _burst(const Enemy* enemy, GfxCoord& frame, Fireball& ball) {
    constexpr s16 BURNS_FOR = 30;
    constexpr u16 REACH = 500;
    // The probe has done its work. The fire's body stays as it is and becomes the burst, with
    // another attack and a radius of 500 instead of 200.
    ball.probe.body.flags &= static_cast<u16>(~WORLD_COLLISION_BODY_GRID_ENABLED);
    ball.fire.body.key = damagePackAttackKey(ATTACKS, ATTACK_BURST);
    ball.fire.body.radius = REACH;
    effectSpawn(EFFECT_SHELTER_B6_TRAINING_ROOM_ORANGE_BURST, &frame, 0, nullptr);
    enemySound(enemy, SOUND_FIREBALL_BURSTS, frame);
    _become(ball, BURNS, BURNS_FOR);
}

/// High above the floor it touches nothing.
void _dive(const Enemy* enemy, GfxCoord& frame, Fireball& ball) {
    // y grows downwards, so a greater value is nearer to the floor.
    constexpr s32 LOWEST_HARMLESS = -4000, FASTEST = 300;
    constexpr s16 IS_HEARD = 4, LONGEST = 25;
    if (++ball.timer == IS_HEARD) {
        enemySound(enemy, SOUND_FIREBALL_DIVES, frame);
    }
    if (frame.coord.t[1] > LOWEST_HARMLESS) {
        setBodyOn(ball.fire.body, true);
        ball.probe.body.flags |= WORLD_COLLISION_BODY_GRID_ENABLED;
    }
    // The speed reaches 300 in the ninth frame. The dive lasts 26 frames at most, which is about
    // 5900 units, and then it bursts even in the open.
    _advance(frame, ball, FASTEST);
    effectRecompose(&frame);
    fireballDrawGlow(frame, GLOW);
    if (touchesAnything(ball.fire) || touchesAnything(ball.probe) || ball.timer > LONGEST) {
        _burst(enemy, frame, ball);
    }
}

/// Its burst shows the fire.
void _burn(Task* task, Fireball& ball) {
    constexpr s16 IS_HARMLESS = 20;
    // From 30 down to 21 the burst still hurts, ten frames in all; the other twenty only let it
    // fade.
    if (ball.timer == IS_HARMLESS) {
        setBodyOn(ball.fire.body, false);
    }
    if (--ball.timer <= 0) {
        task->state = TASK_DEATH;
    }
}

void _update(Enemy* enemy, Task* task) {
    Fireball& ball = workOf<Fireball>(task);
    GfxCoord& frame = rootOf(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        switch (ball.flight) {
        case HOVERS:
            _hover(task, frame, ball);
            break;
        case RISES:
            _rise(frame, ball);
            break;
        case AIMS:
            _aim(frame, ball);
            break;
        case DIVES:
            // The dive draws its own glow, before it may burst, so it must not reach the drawing
            // below.
            return _dive(enemy, frame, ball);
        case BURNS:
            return _burn(task, ball);
        }
    }
    // Reached while paused too, so a fireball that is held still remains visible.
    if (ball.flight != BURNS) {
        effectRecompose(&frame);
        fireballDrawGlow(frame, GLOW);
    }
}

constexpr EnemyTaskFunc _gActor105100FireballTaskStates[] = {creatureSpawn<Fireball, _begin>, _update,
                                                             enemyDestroy};

} // namespace

void fireballTask(Task* task) {
    enemyTask<_gActor105100FireballTaskStates>(task);
}

} // namespace actor_105100
