// The tower's cap: it breaks loose far above, hangs over the court for a while, and comes down.
#include "gameplay/areas/room_records.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "main/models/gfx.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/things/scenery.h"
#include "rooms/saltreach_water_tower/run.h"
#include "shared/kit/creature.h"
#include "shared/scene/room_child.h"

using namespace water_tower;

// _move takes it from falling to hanging and from dropping to lying; CAP_FALLS and CAP_DROPS have
// to be set from outside. It outlives the task, so a new task puts the cap where this says.
CapPlace water_tower::gCap;

namespace {

CY_MODEL("saltreach_water_tower", _gSaltreachWaterTowerModel03D14, 1);

constexpr s32 YAW = 3072, SHADOW = 768;
constexpr VECTOR UP = {-2900, -8000, 0, 0}, HANGING = {-2900, -4000, 0, 0}, DROPS_FROM = {-2500, -4000, 0, 0},
                 GROUND = {-2500, -200, 0, 0};
constexpr s32 SOUND_COMES_DOWN = 0x5214000B, SOUND_LANDS = 0x52140010;

// --- Where it lies nobody can stand.

SVECTOR _gSaltreachWaterTowerCollision04550[2], _gSaltreachWaterTowerCollision045A0[8];
WorldCollisionGridFace _gSaltreachWaterTowerCollision045E0[2];
ROOM_TABLE("saltreach_water_tower", _gSaltreachWaterTowerCollision04550);
ROOM_TABLE("saltreach_water_tower", _gSaltreachWaterTowerCollision045A0);
ROOM_TABLE("saltreach_water_tower", _gSaltreachWaterTowerCollision045E0);
// Covers normals 2 and 3, vertices 8 to 15, and faces 2 and 3 of the grid; the counts must match
// the tables above.
constexpr GridPatch _gLyingCap = {.normals = _gSaltreachWaterTowerCollision04550,
                                  .vertices = _gSaltreachWaterTowerCollision045A0,
                                  .faces = _gSaltreachWaterTowerCollision045E0,
                                  .firstNormal = 2,
                                  .normalCount = 2,
                                  .firstVertex = 8,
                                  .vertexCount = 8,
                                  .firstFace = 2,
                                  .faceCount = 2};

// --- Its way

struct Cap {
    CapPlace last;
    s16 speed;
    s16 settles;
};
Cap _gWay;

void _land(GfxCoord& root) {
    constexpr u32 DUST = 0x80002700;
    constexpr SVECTOR SIDES[] = {{-200, 0, 0, 0}, {200, 0, 0, 0}};
    sndEvtRequestStageScriptStop(SOUND_COMES_DOWN, 0);
    sndEvtRequestStageScriptStart(SOUND_LANDS, 0, 0);
    for (const SVECTOR& side : SIDES) {
        effectSpawn(EFFECT_DUST_PUFF, &root, DUST, &side);
    }
}

/// Where it begins each part of its way.
void _enter(GfxCoord& root) {
    // Indexed by gCap, so the order must follow CapPlace. The first two places both begin at UP.
    const VECTOR* const places[] = {&UP, &UP, &HANGING, &DROPS_FROM, &GROUND};
    placeAt(root.coord, *places[gCap]);
    // Speed and settles go back to zero here; a drop needs that, as _move takes a settles other
    // than 0 for a cap that has landed.
    _gWay = {.last = gCap};
    if (gCap == CAP_LIES) {
        gridPatchApply(_gLyingCap, {});
    }
}

void _move(GfxCoord& root) {
    constexpr s32 GAINS = 4, DROP_SPEED = 300, SETTLES = 10;
    s32& y = root.coord.t[1];
    if (gCap == CAP_FALLS) {
        // The speed grows 4, 8, 12, so after 45 frames the cap has come down 4140 and passed the
        // 4000 between UP and HANGING. In the next frame _enter puts it exactly at HANGING.
        _gWay.speed += GAINS;
        y += _gWay.speed;
        if (y > HANGING.vy) {
            gCap = CAP_HANGS;
        }
    } else if (gCap == CAP_DROPS && _gWay.settles == 0) {
        // Thirteen steps of 300 lead from -4000 to -100, past the resting height of -200, so the
        // cap is set back to GROUND before it lands.
        y += DROP_SPEED;
        if (y > GROUND.vy) {
            placeAt(root.coord, GROUND);
            _land(root);
            _gWay.settles = SETTLES;
        }
    } else if (gCap == CAP_DROPS) {
        // It shakes for ten frames between z = -10 and 10; then _enter brings it back to 0.
        root.coord.t[2] = GROUND.vz + (_gWay.settles & 1 ? 10 : -10);
        if (--_gWay.settles == 0) {
            gCap = CAP_LIES;
        }
    }
}

void _capTask(Task* task) {
    constexpr RoomScenery CAP = {.place = UP, .hiddenIn = BEHIND_WALLS | viewSet(6, 8, 14), .isLit = true};
    GfxCoord& root = rootOf(task);
    const bool isNew = task->state == 0;
    sceneryRun(task, CAP);
    if (isNew) {
        gfxRotMatrixY(&root.coord, YAW, 1);
    }
    // The comparison alone would not do: _gWay outlives the task, so last may equal gCap from an
    // earlier visit while the new root still has to be placed.
    if (isNew || gCap != _gWay.last) {
        _enter(root);
    }
    if (!gGameSession->sceneUpdatesPaused) {
        _move(root);
    }
    // Relies on CAP_DROPS and CAP_LIES being the last of CapPlace. The offset of 200 makes up for
    // the cap's root resting at -200, so the shadow lies at height 0.
    if (gCap >= CAP_DROPS) {
        constexpr SVECTOR ON_GROUND = {0, -GROUND.vy, 0, 0};
        actorRenderDrawGroundShadow(&root, SHADOW, &ON_GROUND);
    }
}
TaskDesc _gCapTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _capTask, &_gSaltreachWaterTowerModel03D14);

} // namespace

void water_tower::spawnCap() {
    roomChildSpawn(_gCapTaskDesc, 0, 0);
}
