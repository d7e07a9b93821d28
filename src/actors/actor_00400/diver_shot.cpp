// What the diver leaves behind: the ball of energy that it spits, and the stain under one that lies wounded.
#include "actors/actor_00400/diver_shot.h"

#include "actors/actor_00400/actor_00400.h"
#include "actors/beasts.h"
#include "gameplay/effects/effect_cells.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/water/water.h"
#include "shared/kit/joints.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "vantic/libgte.h"

namespace {

/// In any direction. Draws three times.
SVECTOR _aside() {
    constexpr s32 DISTANCE = 64;
    const auto part = [] { return static_cast<s16>((randomNext() & 255) - 128); };
    const SVECTOR any = {part(), part(), part(), 0};
    SVECTOR way;
    VectorNormalSS(&any, &way);
    return shortVector(way.vx * DISTANCE >> 12, way.vy * DISTANCE >> 12, way.vz * DISTANCE >> 12);
}

void _flash(GfxCoord& at) {
    constexpr s32 SIZE = 768;
    const SVECTOR aside = _aside();
    effectSpawn(EFFECT_FLASH_BURST, &at, SIZE, &aside);
}

void _spray(GfxCoord& at, u32 launch, s32 look) {
    if (gRoomEffectWaterSprayId) {
        effectSpawn(gRoomEffectWaterSprayId, &at, static_cast<s32>(launch) | look, nullptr);
    }
}

} // namespace

void diverDrawSpark(GfxCoord& at, s32 picture, s32 size) {
    constexpr s32 TEXELS = 39;
    actorRenderComposeCoord(&at);
    EffectPoint point;
    if (effectProject(&at, &point) && point.depth > 0) {
        effectAddSprite(point, size * TEXELS / point.depth, 0,
                        effectCell(EFFECT_CELLS_CLOUD, picture, EFFECT_PALETTE_SHARD, BLEND_ADD), nullptr);
    }
}

void diverBurst(GfxCoord& at, s32 frame, DiverBurst kind, s32 spray) {
    constexpr s32 SMALL = 768, LARGE = 1024;
    constexpr s32 SIZE_MASK = 0xFFF;
    const s32 picture = frame / 2 % 6;
    const s16 control = gRoomEffectState->effectControl;
    if (control) {
        diverDrawSpark(at, picture, LARGE);
        if (control >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
            return;
        }
    }
    switch (kind) {
    case DIVER_BURST_HITS:
        diverDrawSpark(at, picture, SMALL);
        _spray(at, WATER_IS_UPRIGHT, spray);
        for (s32 i = 0; i < 4; i++) {
            _spray(at, WATER_LAUNCH_ANY_WAY, spray);
            _flash(at);
        }
        break;
    case DIVER_BURST_TRAIL:
        diverDrawSpark(at, picture, SMALL);
        if (frame % 2 == 0) {
            _spray(at, WATER_LAUNCH_SPRAY, spray & SIZE_MASK);
        }
        if (frame % 8 == 0) {
            _flash(at);
        }
        break;
    case DIVER_BURST_LEAVES:
        _spray(at, WATER_IS_UPRIGHT | WATER_LAUNCH_FALL, spray);
        break;
    }
}

// --- What a shot meets

namespace {

/// The surfaces of the room that are water, a bit a class: a shot passes them.
s32 _waterSurfaces() {
    constexpr s32 USUAL = 1 << 1, OF_GALLERY = 1 << 3;
    const GameLocationKey& here = gGameSession->location;
    const auto isAmong = [&here](auto... areas) { return ((here.area == areas) || ...); };
    if (here.stage == STAGE_VERDANCE) {
        return isAmong(area::VerdancePavilion, area::VerdanceIsland, area::VerdanceBridge) ? USUAL
               : isAmong(area::VerdanceSubmarineGallery)                                   ? OF_GALLERY
                                                                                           : 0;
    }
    return here.stage == STAGE_SHELTER &&
                   isAmong(area::ShelterB2MainCorridor, area::ShelterB2SepticTank, area::ShelterB4LowerSewer,
                           area::ShelterB4UpperSewer, area::ShelterB4Reservoir)
               ? USUAL
               : 0;
}

/// Whether it has met somebody, or a surface that isn't water. Leaves its contacts.
bool _hasHit(const CreatureBody<2>& strike) {
    for (const WorldCollisionContact& contact : strike.contacts) {
        const u16 kind = contact.parts.kind;
        if (kind == WORLD_COLLISION_KIND_PLAYER || kind == WORLD_COLLISION_KIND_ENEMY ||
            kind == WORLD_COLLISION_KIND_HAZARD) {
            return true;
        }
    }
    WorldCollisionDelta push = {};
    s32 surfaces = 0;
    return worldCollisionResolvePushback(strike.contacts, &push, 2, &surfaces) !=
               WORLD_COLLISION_PUSHBACK_NO_GRID_HIT &&
           !(surfaces & _waterSurfaces());
}

// --- The shot

enum ShotState : s32 { SHOT_LEAVES, SHOT_FLIES, SHOT_LINGERS };

struct Shot {
    CreatureBody<2> strike;
    SVECTOR velocity;
    s16 frames;
};

void _fly(Task* task, Shot& shot, const DiverShotKind& kind) {
    constexpr s16 GRAVITY = 2;
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    GfxCoord& root = rootOf(task);
    shot.frames++;
    shot.velocity.vy += GRAVITY;
    moveBy(root.coord, shot.velocity);
    root.composeStamp = 0;
    const bool bursts =
        _hasHit(shot.strike) || shot.frames > kind.lifetime || (kind.isCalledOff && kind.isCalledOff());
    worldCollisionClearContacts(shot.strike.contacts);
    kind.show(root, shot.frames, bursts ? DIVER_BURST_HITS : DIVER_BURST_TRAIL);
    if (bursts) {
        unlinkBodiesIn(&shot, sizeof shot);
        shot.frames = 0;
        task->state = SHOT_LINGERS;
    }
}

} // namespace

void diverShotSpawn(TaskDesc* tasks, s32 row, const VECTOR3& from, const SVECTOR& velocity) {
    Task* const task = taskSpawnFromTable(tasks, row, 0, nullptr);
    if (!task) {
        return;
    }
    Shot* const shot = static_cast<Shot*>(memCalloc(sizeof(Shot), false));
    if (!shot) {
        taskKill(task);
        return;
    }
    task->work = shot;
    task->release = [](Task* ended) { creatureLetGo(ended, ended->work, sizeof(Shot)); };
    shot->velocity = velocity;
    rootOf(task).parent = &gGfxViewCoord;
    placeAt(rootOf(task), from);
}

void diverShotTask(Task* task, const DiverShotKind& kind) {
    constexpr s16 LINGERS_FOR = 12; // its burst still plays at its frame
    Shot& shot = workOf<Shot>(task);
    if (task->state == SHOT_LEAVES) {
        linkBody(task, shot.strike, kind.strike);
        kind.show(rootOf(task), 0, DIVER_BURST_LEAVES);
        task->state = SHOT_FLIES;
    } else if (task->state == SHOT_FLIES) {
        _fly(task, shot, kind);
    } else if (++shot.frames >= LINGERS_FOR) {
        taskKill(task);
    }
}

namespace actor_00400 {

namespace {

constexpr DiverShotKind _gShot = {
    .strike = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
               .radius = 256,
               .attack = &ATTACKS[ATTACK_SHOT],
               .flags = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED},
    .lifetime = 60,
    .show = [](GfxCoord& at, s16 frame, DiverBurst burst) { diverBurst(at, frame, burst); },
    .isCalledOff = isAnyHidden,
};

/// By the row of its placement.
constexpr s16 _gActor00400ShotSpeeds[] = {190, 200, 210, 220, 230, 250, 270, 290};

} // namespace

void shoot(const Enemy* enemy, const Task* task) {
    constexpr s16 RISES_BY = 20;
    const GfxCoord& head = partOf(task, HEAD);
    const VECTOR3 from = jointPlace(head),
                  to = jointPlace(head, {0, 0, _gActor00400ShotSpeeds[placementRow(enemy)], 0});
    diverShotSpawn(gActor00400Tasks, ROW_SHOT, jointPlace(partOf(task, JAW)),
                   {static_cast<s16>(to.vx - from.vx), -RISES_BY, static_cast<s16>(to.vz - from.vz), 0});
}

void shotTask(Task* task) {
    diverShotTask(task, _gShot);
}

// --- The stain. It fades when the diver above it has died.

void stainTask(Task* stain) {
    constexpr s16 HALF_SIDE = 1500;
    constexpr u16 PALETTE = 0x4283;
    constexpr s32 DARKEST = 255;
    if (!stain->parent) {
        taskKill(stain);
        return;
    }
    const s32 shade = DARKEST - stain->state;
    const VECTOR3 middle = placeOf(rootOf(stain).coord);
    const auto corner = [&middle](s16 x, s16 z) {
        return shortVector(middle.vx + x, middle.vy, middle.vz + z);
    };
    const SVECTOR corners[4] = {corner(-HALF_SIDE, -HALF_SIDE), corner(HALF_SIDE, -HALF_SIDE),
                                corner(-HALF_SIDE, HALF_SIDE), corner(HALF_SIDE, HALF_SIDE)};
    // Less red is taken away than green and blue.
    const u8 rgb[3] = {static_cast<u8>(shade / 2), static_cast<u8>(shade), static_cast<u8>(shade)};
    gGfxViewCoord.composeStamp = 0;
    actorRenderComposeCoord(&gGfxViewCoord);
    effectAddQuad(gGfxViewCoord.workm, corners, effectCell(EFFECT_CELLS_BLOT, 0, PALETTE, BLEND_SUBTRACT),
                  rgb);
    if (enemyOf(stain->parent)->hp <= 0 && ++stain->state == DARKEST) {
        taskKill(stain);
    }
}

} // namespace actor_00400
