// A cloud of a maggot's spray: it flies from the head, slows down and thins out, and hurts whoever it
// touches.
#include "gameplay/effects/effect_shapes.h"
#include "main/memory/random.h"
#include "shared/creatures/caterpillar/caterpillar.h"

#include <algorithm>

namespace caterpillar {

namespace {

constexpr s16 LIFETIME = 15, FIRST_SPEED = 192, TOUCH_PERIOD = 4;
constexpr s32 RADIUS = 256, NEAREST = 20, SCREEN = 768;
constexpr u16 TOUCHES = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED;

/// Half its side, by age.
constexpr u8 _gSizes[LIFETIME] = {8, 12, 16, 20, 24, 28, 32, 32, 32, 36, 36, 36, 40, 0, 1};

struct Work {
    CreatureBody<1> touch;
    EffectCell cell;
    s16 age, speed;
};

/// The texture lies with the maggot's own.
EffectCell _cellOf(const TmdObject& maggot) {
    return {.page = static_cast<u16>(((maggot.texturePageOffset + 6) & 15) | 0xB0),
            .clut = static_cast<u16>(0x3D40 + 64 * maggot.clutRowOffset),
            .span = 31};
}

void _draw(GfxCoord& frame, const Work& puff) {
    actorRenderComposeCoord(&frame);
    EffectPoint centre;
    if (!effectProject(&frame, &centre) || centre.depth < NEAREST) {
        return;
    }
    EffectCell cell = puff.cell;
    const s32 number = puff.age / 2;
    cell.u = static_cast<u8>(number % 4 * 32);
    cell.v = static_cast<u8>(number / 4 * 32);
    effectAddUprightSprite(centre, _gSizes[puff.age] * SCREEN / centre.depth, cell, nullptr);
}

void _begin(Enemy*, Task* task, Work& puff) {
    const Task* const maggot = task->parent;
    GfxCoord& frame = rootOf(task);
    frame.parent = &gGfxViewCoord;
    frame.coord = inRoom(partOf(maggot, CATERPILLAR_HEAD));
    frame.composeStamp = 0;
    puff.cell = _cellOf(*maggot->extra.tmd);
    puff.speed = FIRST_SPEED;
    const DamageAttack* const attacks = workOf<CaterpillarWork>(maggot).kind->params->attacks;
    linkBody(task, puff.touch,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .radius = RADIUS,
              .attack = &attacks[CATERPILLAR_ATTACK_PUFF],
              .flags = TOUCHES});
}

void _fly(GfxCoord& frame, Work& puff) {
    worldCollisionClearContacts(puff.touch.contacts);
    u16& flags = puff.touch.body.flags;
    flags = static_cast<u16>(puff.age % TOUCH_PERIOD ? flags & ~TOUCHES : flags | TOUCHES);
    for (s32 axis = 0; axis < 3; axis++) {
        frame.coord.t[axis] += frame.coord.m[axis][2] * puff.speed >> 12;
    }
    frame.composeStamp = 0;
}

void _update(Enemy* enemy, Task* task) {
    Work& puff = workOf<Work>(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_PAUSED) {
        return _draw(rootOf(task), puff);
    }
    if (puff.touch.contacts[0].parts.kind == WORLD_COLLISION_KIND_GRID) {
        return enemyDestroy(enemy, task);
    }
    _fly(rootOf(task), puff);
    _draw(rootOf(task), puff);
    if (++puff.age == LIFETIME) {
        return enemyDestroy(enemy, task);
    }
    puff.speed = std::max<s16>(puff.speed - (randomNext() & 31), 0);
}

constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, _update};

} // namespace

void caterpillarPuffTask(Task* puff) {
    enemyTask<_gStates>(puff);
}

} // namespace caterpillar
