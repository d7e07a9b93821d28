// What both gluttons throw: wreckage and the remains of those that they have eaten.
#include "shared/creatures/glutton/glutton_missiles.h"

#include "gameplay/collision/geometry.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/joints.h"
#include "shared/moves/contact.h"

#include <cstdlib>

namespace glutton {

// Spawns the thrown pieces as child tasks of a glutton and runs them until they end. A piece's
// first tick allocates its work, places it and links its collision bodies; the state moves on
// after that, so the later ticks can rely on all three. Before anything else both tasks look at
// the thrower through throwerOf(), which reads the parent's work, and destroy the piece if the
// fight is over. Wreckage then flies a fixed course, while remains fall towards the place where
// she stood.
void relightMissile(Enemy* enemy, const Task* missile) {
    const VECTOR3 at = placeOf(rootOf(missile).coord);
    const VECTOR place = {at.vx, at.vy, at.vz, 0};
    worldCoordUpdateActorColor(enemy, &place, 0, 0);
}

// The root must be in room coordinates. Its height is dropped, so the shadow lies at y 0 however
// high the piece flies.
void drawMissileShadow(const GfxCoord& root, s32 size) {
    const VECTOR floor = collision::toView(gGfxViewCoord.workm, {root.coord.t[0], 0, root.coord.t[2], 0});
    const VECTOR3 under = {floor.vx, floor.vy, floor.vz};
    effectDrawGroundShadow(&under, size, gRoomEffectState->groundShadowShade);
}

namespace {

CY_MODEL("actor_403200", _gGluttonChunk, 1);

// --- Wreckage: one sees the dust that flies along, and its shadow

struct Wreckage {
    CreatureBody<1> strike;
    s16 frame;
};

void _launchWreckage(Enemy* enemy, Task* piece) {
    constexpr s32 ASIDE = 128;
    Wreckage* const work = enemyAllocWork<Wreckage>(enemy, piece);
    if (!work) {
        return;
    }
    GfxCoord& root = rootOf(piece);
    actorRenderPlaceCoordOffset(&partOf(throwerOf(piece).legs[RIGHT]->task, HIP), &root, nullptr);
    gfxRotMatrixY(&root.coord, ASIDE, 0);
    linkBody(piece, work->strike,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .radius = 916,
              .attack = &gGluttonAttacks[ATTACK_WRECKAGE],
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
    // Set last: _flyWreckage reads the work, and must not run for a piece that got none.
    piece->state = 1;
}

// Heights grow downwards. Frames 1 to 40 sink by 10 each, 400 in all; from frame 41 on the height
// is fixed at -1000. Frame 53 is the last, after 53 * 137 = 7261 units.
void _flyWreckage(Enemy* enemy, Task* piece) {
    constexpr s16 FRAMES = 52, LEVEL_FROM = 41, HEIGHT = 1000, SPEED = 137, SINKS = 10;
    constexpr s32 SHADOW = 384, GROWTH = 12;
    Wreckage& work = workOf<Wreckage>(piece);
    GfxCoord& root = rootOf(piece);
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        stepForward(root, SPEED);
        root.coord.t[1] = ++work.frame < LEVEL_FROM ? root.coord.t[1] + SINKS : -HEIGHT;
        // Contacts are dropped unread: whatever the piece meets, it flies on.
        worldCollisionClearContacts(work.strike.contacts);
    }
    // Drawn while the fight is paused, too. The frame stands still then, and so does the size: 396
    // at frame 1, 1020 at frame 53.
    drawMissileShadow(root, SHADOW + GROWTH * work.frame);
    if (work.frame > FRAMES) {
        enemyDestroy(enemy, piece);
    }
}

void _wreckageTask(Task* piece) {
    constexpr u32 STOPS = statesOf(POSES, BREAKS_DOWN, STANDS_ON_LIFT, FALLS_APART);
    const Work& glutton = throwerOf(piece);
    // Asked before the hidden check, so that a piece also ends while the actors are hidden.
    if (glutton.isOver || isIn(STOPS, glutton.state)) {
        enemyDestroy(enemyOf(piece), piece);
    } else if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_HIDDEN) {
        (piece->state ? _flyWreckage : _launchWreckage)(enemyOf(piece), piece);
    }
}

// --- Remains: they fall where she stands, slide on and burn

struct Remains {
    ModelLight light;
    CreatureBody<1> strike;
    CreatureBody<3> grid;
    // While it falls, the whole distance, of which a ninth is covered in a frame. Once it lies,
    // the step of one frame.
    VECTOR3 way; // to her, and then what is left of it
    s16 fall;    // a frame
    s16 frame;
};
enum RemainsState : s32 { REMAINS_BEGIN, REMAINS_FALL, REMAINS_LIE };
// Divides both the drop and the way, so that the piece lands about when it reaches her place.
constexpr s32 FALL_FRAMES = 9;
enum RemainsColor : s32 { REMAINS_BURNT = 1, REMAINS_CHARRED };

void _spitRemains(Enemy* enemy, Task* piece) {
    constexpr u16 RADIUS = 256;
    Remains* const work = enemyAllocWork<Remains>(enemy, piece);
    if (!work) {
        return;
    }
    takeChaserColors(piece);
    GfxCoord& root = rootOf(piece);
    // Her place is taken once. If she walks on, the piece doesn't follow.
    const VECTOR3 neck = jointPlace(partOf(piece->parent, NECK)), her = playerActorPlace();
    gfxRotMatrixY(&root.coord, randomNext() & 511, 1);
    root.parent = &gGfxViewCoord;
    placeAt(root.coord, neck);
    // From a neck at -900 it falls 100 a frame and lands on the ninth. The division loses 8 units
    // at most, fewer than the 50 by which GROUND lies above the floor.
    work->fall = static_cast<s16>(std::abs(neck.vy / FALL_FRAMES));
    work->way = {her.vx - neck.vx, 0, her.vz - neck.vz};
    linkBody(piece, work->strike,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .radius = RADIUS,
              .attack = &gGluttonAttacks[ATTACK_REMAINS],
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
    linkBody(piece, work->grid,
             {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
              .radius = RADIUS,
              .key = WORLD_COLLISION_KIND_ENEMY << 16 | 10,
              .flags = WORLD_COLLISION_BODY_GRID_ENABLED});
    sound(enemyOf(piece->parent), SOUND_FLIES, root);
    piece->state = REMAINS_FALL;
}

/// One unit farther than the wall wants, and not on through it.
void _bounce(GfxCoord& root, Remains& work) {
    SVECTOR push = {};
    if (pushOffWalls(root, work.grid, &push)) {
        // Adds the sign of the push: -37 gives -1, and 0 gives 0.
        root.coord.t[0] += (push.vx > 0) - (push.vx < 0);
        root.coord.t[2] += (push.vz > 0) - (push.vz < 0);
        work.way = {};
    }
}

void _fall(Task* piece, Remains& work) {
    constexpr s32 GROUND = -50;
    GfxCoord& root = rootOf(piece);
    root.coord.t[1] += work.fall;
    // Comes before the step sideways: at a wall the way is cleared, and the piece drops straight
    // down from this frame on.
    _bounce(root, work);
    root.coord.t[0] += work.way.vx / FALL_FRAMES;
    root.coord.t[2] += work.way.vz / FALL_FRAMES;
    if (root.coord.t[1] > GROUND) {
        root.coord.t[1] = GROUND;
        work.way = {work.way.vx / FALL_FRAMES, 0, work.way.vz / FALL_FRAMES};
        // Lying remains neither hit anyone nor ask for walls; they just slide out.
        setBodyOn(work.strike.body, false);
        setGridOn(work.grid.body, false);
        worldCoordSetActorColorMode(enemyOf(piece), REMAINS_BURNT);
        sound(enemyOf(piece->parent), SOUND_SPLASHES, root);
        piece->state = REMAINS_LIE;
    }
}

void _lie(Enemy* enemy, Task* piece, Remains& work) {
    constexpr s16 SLIDES = 7, FRAMES = 80, CHARS = 4;
    GfxCoord& root = rootOf(piece);
    const s16 frame = ++work.frame;
    if (frame <= SLIDES) {
        root.coord.t[0] += work.way.vx;
        root.coord.t[2] += work.way.vz;
        // Halved in whole numbers: a step of 100 slides 100, 50, 25, 12, 6, 3 and 1, 197 in all.
        work.way = {work.way.vx / 2, 0, work.way.vz / 2};
    }
    for (const s16 burns : {1, 2, 4, 8, 20}) {
        if (frame == burns) {
            effectSpawn(EFFECT_CORPSE_BURN, &root, 1, nullptr);
        }
    }
    if (frame == CHARS) {
        worldCoordSetActorColorMode(enemy, REMAINS_CHARRED);
    }
    if (frame > FRAMES) {
        enemyDestroy(enemy, piece);
    }
}

void _remainsTask(Task* piece) {
    constexpr s32 EAST_END = 19300;
    Enemy* const enemy = enemyOf(piece);
    if (throwerOf(piece).isOver) {
        enemyDestroy(enemy, piece);
        return;
    }
    if (piece->state == REMAINS_BEGIN) {
        _spitRemains(enemy, piece);
        return;
    }
    if (modelGate(piece, TMD_SEMI_TRANSPARENT) != CREATURE_RUNS) {
        return;
    }
    Remains& work = workOf<Remains>(piece);
    GfxCoord& root = rootOf(piece);
    // Past this x the piece stops moving along x, falling or sliding. Its z goes on.
    work.way.vx = root.coord.t[0] > EAST_END ? 0 : work.way.vx;
    root.composeStamp = 0;
    relightMissile(enemy, piece);
    if (piece->state == REMAINS_FALL) {
        _fall(piece, work);
    } else {
        _lie(enemy, piece, work);
    }
}

// In the order of MissileRow, which picks the row. Wreckage has a coordinate but no model.
TaskDesc _gMissiles[] = {taskRowWithCoord(TASK_PRIORITY_CREATURE, _wreckageTask),
                         taskRowWithModel(TASK_PRIORITY_CREATURE, _remainsTask, &_gGluttonChunk)};

} // namespace

void throwMissile(Enemy* glutton, MissileRow row) {
    enemySpawnFromTable(_gMissiles, row, 0, glutton);
}

} // namespace glutton
