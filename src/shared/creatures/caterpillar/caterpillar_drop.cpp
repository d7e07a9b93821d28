// How a caterpillar comes upon the heroine: from the ceiling on its thread, or with a leap into the room.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_shapes.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "main/tasks/is_here.h"
#include "shared/creatures/caterpillar/caterpillar.h"
#include "stages/verdance/verdance_areas.h"
#include "vantic/libgpu.h"

#include <algorithm>

namespace caterpillar {

namespace {

constexpr s32 SOUND_LANDS = 0x401A0002;

// --- Spots where rooms call them in, by the variant of their placement

struct Spot {
    s16 x, z, yaw;
    u8 delay;
};
constexpr Spot _gLeapIn[] = {
    {-3000, -600, 0, 0}, {-3000, -1600, 1024, 2}, {-2000, -600, 2048, 4}, {-2000, -1600, 3072, 6}};
constexpr Spot _gDropIn[] = {
    {-7000, -7600, 600, 5}, {-5600, -7500, 1024, 10}, {-4700, -6500, 2048, 15}, {-5600, -5600, 1800, 20}};

enum Entrance : s32 { ENTRANCE_LEAP, ENTRANCE_DROP };

void _standAt(GfxCoord& root, const Spot& spot, s32 ahead = 0) {
    gfxRotMatrixY(&root.coord, spot.yaw, 1);
    root.coord.t[0] = spot.x + (root.coord.m[0][2] * ahead >> 12);
    root.coord.t[2] = spot.z + (root.coord.m[2][2] * ahead >> 12);
    root.composeStamp = 0;
}

/// Once the room has called, each has its own delay.
bool _isTime(CaterpillarWork& worm, const Spot& spot) {
    return gSceneCombatState.maggotCaterpillarEntranceReady && worm.timer++ >= spot.delay;
}

// --- On its thread

constexpr s32 HANGS_BELOW = 1000; // the ceiling
constexpr s32 THREAD_END = -850;  // where it is spun
constexpr s16 THREAD_FADES = 45;
constexpr s32 THREAD_NEAREST = 30;
constexpr s32 OVER_HER = 1000;

constexpr s32 SOUND_PARK_DROPS = 0x55200006;

enum HangStep : s16 { HANGS, FALLS, TURNS_OVER, GETS_UP };

bool _isCalled(const GfxCoord& root, CaterpillarWork& worm) {
    switch (worm.caller) {
    case CATERPILLAR_CALLED_BY_HER:
        return gSceneCombatState.maggotCaterpillarAmbushReady ||
               gSceneCombatState.maggotCaterpillarEntranceReady ||
               groundDistanceToHer(root) < worm.kind->dropRange;
    case CATERPILLAR_CALLED_BY_LEADER:
        return gSceneCombatState.maggotCaterpillarAmbushReady;
    default:
        return _isTime(worm, _gDropIn[worm.entrance]);
    }
}

void _turnOver(CaterpillarWork& worm) {
    worm.become(CATERPILLAR_HANGS, CATERPILLAR_CLIP_LAND, TURNS_OVER);
    worm.fallSpeed = 0;
    worm.threadFrames = THREAD_FADES;
}

/// Its whole body strikes as it falls.
void _letGo(const Enemy* enemy, GfxCoord& root, CaterpillarWork& worm) {
    if (worm.caller == CATERPILLAR_CALLED_BY_HER) {
        gSceneCombatState.maggotCaterpillarAmbushReady = 1;
    }
    worm.strike.body.coord = &root;
    worm.strike.body.pos.vy = -300;
    caterpillarArm(worm, CATERPILLAR_ATTACK_DROP);
    if (isHere(STAGE_VERDANCE, area::VerdancePyramid)) {
        worldCoordPlaySound(&root, SOUND_PARK_DROPS);
    }
    if (worm.isStruck) {
        return _turnOver(worm);
    }
    sceneEngageBattle();
    worm.become(CATERPILLAR_HANGS, CATERPILLAR_CLIP_DROP, FALLS);
    worm.fallSpeed = worm.kind->dropSpeeds[placementRow(enemy)];
}

void _getUp(const Enemy* enemy, Task* task, CaterpillarWork& worm) {
    if (worm.rig.frame < 30) {
        return;
    }
    sceneEngageBattle();
    worm.strike.body.coord = &partOf(task, CATERPILLAR_HEAD);
    worm.strike.body.pos.vy = 0;
    if (caterpillarSettle(enemy, task, worm)) {
        caterpillarRest(enemy, worm);
    }
}

} // namespace

void caterpillarBeginHanging(GfxCoord& root, CaterpillarWork& worm, CaterpillarCaller caller) {
    worm.become(CATERPILLAR_HANGS, CATERPILLAR_CLIP_HANG);
    worm.caller = caller;
    worm.isCommitted = true;
    worm.fallSpeed = 0;
    worm.threadTop = static_cast<s16>(root.coord.t[1]);
    root.coord.t[1] += HANGS_BELOW;
}

void caterpillarHang(Enemy* enemy, Task* task, CaterpillarWork& worm) {
    GfxCoord& root = rootOf(task);
    worm.threadFrames = std::max<s16>(worm.threadFrames - 1, 0);
    switch (worm.step) {
    case HANGS:
        if (worm.isStruck || _isCalled(root, worm)) {
            _letGo(enemy, root, worm);
        }
        return;
    case FALLS:
        if (worm.isStruck || worm.isBlocked || worm.touchesRoom ||
            playerActorPlace().vy - root.coord.t[1] < OVER_HER) {
            _turnOver(worm);
        }
        return;
    case TURNS_OVER:
        if (worm.rig.frame >= 12) {
            worm.fallSpeed = CATERPILLAR_FALL;
        }
        if (worm.touchesRoom) {
            worm.become(CATERPILLAR_HANGS, CATERPILLAR_CLIP_GET_UP, GETS_UP);
            worm.fallSpeed = CATERPILLAR_FALL;
            setBodyOn(worm.strike.body, false);
            enemySound(enemy, SOUND_LANDS, root);
        }
        return;
    case GETS_UP:
        return _getUp(enemy, task, worm);
    }
}

void caterpillarDrawThread(const GfxCoord& root, const CaterpillarWork& worm) {
    if (worm.mode != CATERPILLAR_HANGS || (worm.step > FALLS && worm.threadFrames == 0)) {
        return;
    }
    const SVECTOR ends[] = {{0, static_cast<s16>(worm.threadTop - root.coord.t[1]), 0, 0},
                            {0, THREAD_END, 0, 0}};
    EffectPoint points[2];
    const s32 light = worm.step > FALLS ? worm.threadFrames : THREAD_FADES;
    if (!effectProject(root.workm, &ends[0], &points[0]) ||
        !effectProject(root.workm, &ends[1], &points[1]) ||
        std::min(points[0].depth, points[1].depth) < THREAD_NEAREST) {
        return;
    }
    LINE_G2* const line = allocPrim<LINE_G2>();
    SetLineG2(line);
    line->r0 = line->g0 = line->b0 = static_cast<u8>(128 * light / THREAD_FADES);
    line->r1 = line->g1 = line->b1 = static_cast<u8>(192 * light / THREAD_FADES);
    line->x0 = points[0].x, line->y0 = points[0].y;
    line->x1 = points[1].x, line->y1 = points[1].y;
    addPrim(otEntryAtDepth(points[1].depth), line);
    gpuSetPrimitiveBlendMode(line, BLEND_ADD, points[1].depth);
}

// --- With a leap

namespace {

void _shakeLeaves(GfxCoord& root) {
    for (s32 leaf = 0; leaf < 3; leaf++) {
        const s16 x = static_cast<s16>(randomSwing(511));
        const s16 y = static_cast<s16>(-600 - (randomNext() & 511));
        const SVECTOR place = {x, y, static_cast<s16>(randomSwing(511)), 0};
        effectSpawn(EffectRow::meridaneForkedRoadLeafFallTask, &root, 0, &place);
    }
}

} // namespace

void caterpillarBeginEntrance(GfxCoord& root, CaterpillarWork& worm, s32 kind) {
    constexpr s32 LEAPT_IN = 1, DROPPED_IN = 2;
    const Spot& spot = kind == ENTRANCE_LEAP ? _gLeapIn[worm.entrance] : _gDropIn[worm.entrance];
    const bool isOver =
        kind == ENTRANCE_LEAP
            ? gameFlagGetNibble(GAME_FLAG_MERIDANE_FORKED_ROAD_AMBUSH_SEEN) == LEAPT_IN
            : gameFlagGetNibble(GAME_FLAG_MERIDANE_ROOF_GARDEN_ENEMY_DROP_STATE) == DROPPED_IN;
    worm.become(CATERPILLAR_SLEEPS, CATERPILLAR_CLIP_DORMANT);
    if (kind > ENTRANCE_DROP) {
        return;
    }
    if (isOver) {
        root.coord.t[1] = 0;
        return _standAt(root, spot);
    }
    if (kind == ENTRANCE_DROP) {
        _standAt(root, spot);
        return caterpillarBeginHanging(root, worm, CATERPILLAR_CALLED_BY_ROOM);
    }
    worm.become(CATERPILLAR_LEAPS_IN, CATERPILLAR_CLIP_IDLE);
    worm.isCommitted = true;
    worm.fallSpeed = 0;
    setBodyOn(worm.hit.body, false);
    setGridOn(worm.grid.body, false);
}

/// From behind the wall, through what grows there.
void caterpillarLeapIn(Enemy* enemy, Task* task, CaterpillarWork& worm) {
    enum Step : s16 { WAITS, LEAPS };
    constexpr s32 WAY = 3000;
    constexpr s16 STARTS = 21, LANDS = 39;
    GfxCoord& root = rootOf(task);
    const Spot& spot = _gLeapIn[worm.entrance];
    if (worm.step == WAITS) {
        task->extra.tmd->flags = TMD_HIDDEN;
        setLockable(enemy, false);
        if (_isTime(worm, spot)) {
            root.coord.t[1] = 0;
            _standAt(root, spot, -WAY);
            worm.become(CATERPILLAR_LEAPS_IN, CATERPILLAR_CLIP_POUNCE, LEAPS);
            setBodyOn(worm.hit.body, true);
        }
        return;
    }
    caterpillarStride(worm);
    if (worm.rig.frame == STARTS) {
        worm.isInAir = true;
        _shakeLeaves(root);
    } else if (worm.rig.frame >= LANDS) {
        worm.fallSpeed = CATERPILLAR_FALL;
        setGridOn(worm.grid.body, true);
        if (caterpillarSettle(enemy, task, worm)) {
            worm.become(CATERPILLAR_POUNCES, CATERPILLAR_CLIP_POUNCE);
        }
    }
}

} // namespace caterpillar
