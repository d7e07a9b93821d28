// A beam of the training room's stinger: it comes out of the ring, and its end sweeps the floor.
#include "actors/actor_105100/training_stinger.h"
#include "main/tasks/task.h"
#include "rooms/shelter_b6_training_room/training_room.h"
#include "shared/kit/joints.h"

#include <algorithm>

namespace actor_105100 {

namespace {

/// Where it sweeps the training room's floor, a place after the other.
struct Route {
    s16 startX; // beside the stinger
    VECTOR3 first, second;
};
// The first index is the stinger's pattern, the second the number of beams already called. Rows
// with fewer than three routes are filled up with zeros, so BEAM_COUNTS must not allow more beams
// than a row has routes.
constexpr Route _gRoutes[][3] = {
    {{-1000, {0, 0, 6000}, {5000, 0, 0}}, {1000, {5000, 0, 6000}, {0, 0, 0}}},
    {{0, {2500, 0, 0}, {2500, 0, 0}}, {1000, {5000, 0, 0}, {5000, 0, 0}}, {-1000, {0, 0, 0}, {0, 0, 0}}},
    {{0, {}, {}}}, // after her
};

struct Beam {
    CreatureBody<1> end;
    BeamPattern pattern;
    VECTOR3 second;
    s16 untilSecond; // frames
    s16 framesLeft;
    s32 yaw, speed;
};

/// It is so fast that it reaches its last place when its time is over.
void _setOut(const GfxCoord& frame, Beam& beam, const Route& route) {
    // The seeker keeps its heading and has no places to reach; untilSecond and second stay unset,
    // as _sweep doesn't read them for it.
    constexpr s32 SEEKER_SPEED = 60;
    if (beam.pattern == BEAM_SEEKER) {
        beam.yaw = headingOf(frame.coord);
        beam.speed = SEEKER_SPEED;
        return;
    }
    const s32 first = groundDistanceTo(frame, route.first);
    const s32 second = distanceBetween(route.first, route.second);
    beam.yaw = yawTo(frame, route.first);
    // Needs framesLeft set beforehand. With 2000 to the first place, 7810 between the two and 100
    // frames, the speed is 98 and the turn comes after 20 frames. At least 1, because the next
    // line divides by it.
    beam.speed = std::max((first + second) / beam.framesLeft, 1);
    beam.untilSecond = static_cast<s16>(first / beam.speed);
    beam.second = route.second;
}

void _spawn(Enemy* enemy, Task* task) {
    constexpr s32 ABOVE = -100, AHEAD = -1200;
    Work& stinger = workOf<Work>(task->parent);
    const BeamCount& count = BEAM_COUNTS[stinger.pattern];
    // The stinger's count of beams is shared: it goes up here and down when a beam ends. A surplus
    // task goes before it has any work.
    if (stinger.called >= count.beams) {
        enemyDestroy(enemy, task);
        return;
    }
    Beam* const beam = enemyAllocWork<Beam>(enemy, task);
    if (!beam) {
        return;
    }
    // Counted up only once the work is there, so a failed allocation uses up no route.
    const Route& route = _gRoutes[stinger.pattern][stinger.called++];
    beam->pattern = stinger.pattern;
    beam->framesLeft = count.frames;
    GfxCoord& frame = rootOf(task);
    frame.parent = &gGfxViewCoord;
    frame.coord = rootOf(task->parent).coord;
    moveBy(frame.coord, route.startX, ABOVE, AHEAD);
    frame.composeStamp = 0;
    _setOut(frame, *beam, route);
    // The attack is found by adding the pattern, so the beam rows of ATTACKS must keep the order
    // of BeamPattern.
    linkBody(task, beam->end,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .radius = 200,
              .attack = &ATTACKS[s32{ATTACK_BEAM} + stinger.pattern],
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
    task->state = TASK_UPDATE;
}

void _sweep(GfxCoord& frame, Beam& beam) {
    constexpr s32 TURN_RATE = 80;
    if (beam.pattern == BEAM_SEEKER) {
        // 80 of 4096 is about 7 degrees a frame, so she can outrun its turning when she is near.
        beam.yaw = turnedYaw(beam.yaw, yawTo(frame, playerActorPlace()), TURN_RATE);
    }
    stepAlong(frame, beam.yaw, beam.speed);
    // The count meets zero once and then runs on below it, so the beam turns a single time.
    if (beam.pattern != BEAM_SEEKER && --beam.untilSecond == 0) {
        beam.yaw = yawTo(frame, beam.second);
    }
}

void _draw(Task* task, const Beam& beam) {
    constexpr s16 THICKNESS = 128, FADES_EACH = 5, BRIGHTEST = 3;
    // Full color down to 16 frames left; then 15 to 11 give 2, 10 to 6 give 1, and the last five
    // give 0.
    const s32 color = std::clamp((beam.framesLeft - 1) / FADES_EACH, 0, s32{BRIGHTEST});
    actorRenderComposeCoord(&rootOf(task));
    shelterB6TrainingRoomDrawSummonBeam(&rootOf(task), THICKNESS, static_cast<u16>(color));
}

void _update(Enemy*, Task* task) {
    Beam& beam = workOf<Beam>(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_PAUSED) {
        // While paused it stays visible, but neither moves nor ages.
        return _draw(task, beam);
    }
    _sweep(rootOf(task), beam);
    _draw(task, beam);
    Work& stinger = workOf<Work>(task->parent);
    // The countdown stands first, so it runs whatever the other two conditions say. A beam also
    // ends when it touches something or its call is broken off.
    if (--beam.framesLeft <= 0 || touchesAnything(beam.end) || stinger.call == NO_CALL) {
        stinger.called--;
        task->state = TASK_DEATH;
    }
}

constexpr EnemyTaskFunc _gActor105100BeamStates[] = {_spawn, _update, enemyDestroy};

} // namespace

void beamTask(Task* task) {
    enemyTask<_gActor105100BeamStates>(task);
}

} // namespace actor_105100
