// The glutton dies, and the hall with it: high above, a gantry breaks loose, splinters rain, and the wall at
// the east end gives way.
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_shapes.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/scene.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/room_child.h"
#include "rooms/kit/scene.h"
#include "rooms/shelter_b3_dumping_hole/dumping_hole.h"
#include "shared/actor/creature.h"
#include "shared/actor/joints.h"
#include "shared/actor/messages.h"
#include "shared/scene/scene_task.h"
#include "vantic/libgte.h"

#include <algorithm>

using namespace dumping_hole;

namespace {

constexpr GameTaskSlot PLAYER = GAME_TASK_SLOT_PLAYER;
constexpr s32 GLUTTON = 0; // placement
constexpr s32 CAPTIONS = 4;
constexpr EvsSceneKey _gShelterB3DumpingHoleCollapseSceneKey = {4, 18, 11};

enum Part : u8 { BODY, FLAP, BLOCK, BRACE, PARTS };
CY_MODEL_FLAT("shelter_b3_dumping_hole_model_0BAC8", _gShelterB3DumpingHoleModel0BAC8, PARTS);

struct CollapseWork {
    ModelLight light;
    ScenePhase phase;
    u8 viewBefore;
    bool isPaid;
    bool shedsSplinters;
    s16 pitch;      // of its flap
    s32 braceWidth; // 4096 is its own
    MATRIX brace;   // at rest
};

// --- Splinters: one triangle each, which spins and falls out of the picture

struct Splinter {
    SVECTOR rotation, spin, speed;
    SVECTOR corners[3];
};

/// Draws the side first.
s16 _toEitherSide(s32 most) {
    const bool isPositive = randomNext() & 1;
    const s32 amount = randomNext() & most;
    return static_cast<s16>(isPositive ? amount : -amount);
}
s16 _spin() {
    constexpr s16 LEAST = 100;
    const s16 spin = _toEitherSide(127);
    return static_cast<s16>(spin > 0 ? spin + LEAST : spin - LEAST);
}

/// Replays count the draws: the order of these lines matters.
void _shape(Splinter& splinter) {
    constexpr s32 RADIUS = 20;
    const auto odd = [] { return randomNext() & 1 ? RADIUS / 10 : 0; };
    const s32 wide = rsin(682) * RADIUS / 4096, high = rsin(341) * RADIUS / 4096;
    splinter.speed = {_toEitherSide(31), _toEitherSide(31), _toEitherSide(31), 0};
    splinter.spin = {_spin(), _spin(), _spin(), 0};
    splinter.corners[0].vy = static_cast<s16>(RADIUS + odd());
    splinter.corners[1].vx = static_cast<s16>(wide + odd());
    splinter.corners[1].vy = static_cast<s16>(-high - odd());
    splinter.corners[2].vx = static_cast<s16>(-wide - odd());
    splinter.corners[2].vy = static_cast<s16>(-high - odd());
}

void _draw(const GfxCoord& frame, const Splinter& splinter) {
    EffectPoint points[3];
    for (s32 i = 0; i != 3; i++) {
        if (!effectProject(frame.workm, &splinter.corners[i], &points[i])) {
            return;
        }
    }
    POLY_G3* const triangle = allocPrim<POLY_G3>();
    SetPolyG3(triangle);
    triangle->r0 = triangle->g0 = triangle->b0 = 16;
    triangle->r1 = triangle->g1 = triangle->b1 = 64;
    triangle->r2 = triangle->g2 = triangle->b2 = 128;
    triangle->x0 = points[0].x;
    triangle->y0 = points[0].y;
    triangle->x1 = points[1].x;
    triangle->y1 = points[1].y;
    triangle->x2 = points[2].x;
    triangle->y2 = points[2].y;
    addPrim(otEntryAtDepth(points[2].depth), triangle);
}

bool _isInPicture(const GfxCoord& frame) {
    constexpr s32 HALF_WIDTH = 160, HALF_HEIGHT = 120;
    EffectPoint middle;
    return effectProject(&frame, &middle) && std::abs(middle.x) <= HALF_WIDTH &&
           std::abs(middle.y) <= HALF_HEIGHT;
}

void _splinterTask(Task* task) {
    constexpr s16 GRAVITY = 4;
    if (!workOf<CollapseWork>(task->parent).shedsSplinters) {
        taskKill(task);
        return;
    }
    Splinter& splinter = workOf<Splinter>(task);
    GfxCoord& frame = rootOf(task);
    splinter.speed.vy += GRAVITY;
    frame.coord.t[0] += splinter.speed.vx;
    frame.coord.t[1] += splinter.speed.vy;
    frame.coord.t[2] += splinter.speed.vz;
    frame.composeStamp = 0;
    actorRenderComposeCoord(&frame);
    if (!_isInPicture(frame)) {
        taskKill(task);
        return;
    }
    _draw(frame, splinter);
    splinter.rotation = {static_cast<s16>(splinter.rotation.vx + splinter.spin.vx),
                         static_cast<s16>(splinter.rotation.vy + splinter.spin.vy),
                         static_cast<s16>(splinter.rotation.vz + splinter.spin.vz), 0};
    gfxRotMatrixYXZ(&frame.coord, &splinter.rotation, 1);
}
TaskDesc _gSplinter = taskRowWithCoord(TASK_PRIORITY_PROP, _splinterTask);

void _shed(Task* scene) {
    constexpr s32 COUNT = 10;
    const VECTOR3 from = jointPlace(partOf(scene, BLOCK));
    for (s32 i = 0; i != COUNT; i++) {
        Task* const task = taskSpawnFromTable(&_gSplinter, 0, 0, nullptr);
        Splinter* const splinter = task ? enemyAllocWork<Splinter>(nullptr, task) : nullptr;
        if (!splinter) {
            return;
        }
        GfxCoord& frame = rootOf(task);
        frame.parent = &gGfxViewCoord;
        frame.coord.t[0] = from.vx;
        frame.coord.t[1] = from.vy;
        frame.coord.t[2] = from.vz;
        _shape(*splinter);
        taskReparent(scene, task);
    }
}

// --- The gantry

void _pose(Task* scene, s32 pitch) {
    const ActorTransform place = {{4500, -11500, -5450, 0}, {static_cast<s16>(pitch), 0, 0, 0}};
    actorMsgPlaceYawPitchRoll(scene, place);
}

bool _isBeat() {
    return (gDisplayState.animFrame & 15) == 0;
}

/// Sparks or smoke beside its block.
void _puff(Task* scene, s32 effect, s32 look) {
    for (const s16 z : {-200, -800}) {
        const SVECTOR at = {200, 400, z, 0};
        effectSpawn(effect, &partOf(scene, BODY), look, &at);
    }
}

void _shakes(Task* scene, CollapseWork& work, s32 frame) {
    constexpr s32 SINKS_FROM = 31, GIVES_FROM = 61, STEEP = 357, FLAT = 325, FLASH = 0x200;
    GfxCoord& block = partOf(scene, BLOCK);
    if (frame == SINKS_FROM) {
        block.coord.t[1] += 32;
    } else if (frame >= GIVES_FROM) {
        block.coord.t[1] += 8;
        work.braceWidth -= 10;
        const VECTOR narrow = {work.braceWidth, 4096, work.braceWidth, 0};
        partOf(scene, BRACE).coord = work.brace;
        ScaleMatrix(&partOf(scene, BRACE).coord, &narrow);
        partOf(scene, BRACE).composeStamp = 0;
    }
    if (frame >= SINKS_FROM && _isBeat()) {
        _puff(scene, EFFECT_FLASH_BURST, FLASH);
    }
    block.composeStamp = 0;
    _pose(scene, gDisplayState.animFrame & 1 ? STEEP : FLAT);
}

void _falls(Task* scene, CollapseWork& work, s32 frame) {
    constexpr s32 TIPS_FROM = 6, SPEED = 400, HALFWAY = -340, FLASH = 0x200;
    constexpr SVECTOR AT_FLAP = {-400, 400, 400, 0};
    GfxCoord &flap = partOf(scene, FLAP), &block = partOf(scene, BLOCK);
    if (_isBeat()) {
        effectSpawn(EFFECT_FLASH_BURST, &flap, FLASH, &AT_FLAP);
    }
    if (frame >= TIPS_FROM) {
        work.pitch = static_cast<s16>(work.pitch - (work.pitch >= HALFWAY ? 8 : 1));
        gfxRotMatrixX(&flap.coord, work.pitch, 1);
        flap.composeStamp = 0;
    }
    block.coord.t[1] += SPEED;
    block.composeStamp = 0;
}

/// Until the next cue.
bool _breakLoose(Task* scene, s32 frame) {
    constexpr s32 SHAKES = 90, SMOKE = 0x608;
    constexpr SVECTOR DIM = {2048, 2048, 2048, 0};
    CollapseWork& work = workOf<CollapseWork>(scene);
    if (frame == 0) {
        scenePlayerHide();
        worldCoordSetAmbientColorOverride(&DIM);
        sceneSetPlacedActorDrawMode(GLUTTON, ACTOR_DRAW_HIDE);
        scene->extra.tmd->flags = 0;
        work.shedsSplinters = true;
        work.braceWidth = 4096;
        work.brace = partOf(scene, BRACE).coord;
        _pose(scene, 341);
        return true;
    }
    if (_isBeat() && frame <= SHAKES) {
        _shed(scene);
    }
    if (frame <= SHAKES) {
        _shakes(scene, work, frame);
    } else {
        if (frame == SHAKES + 1) {
            _puff(scene, EFFECT_SMOKE_PUFF, SMOKE);
        }
        _falls(scene, work, frame - SHAKES);
    }
    displaySetShakeY(gDisplayState.animFrame & 1 ? 1 : -1);
    return true;
}

/// All is as it was, but for the gantry.
void _clearUp(Task* scene) {
    worldCoordSetAmbientColorOverride(nullptr);
    scenePlayerShow();
    sceneSetPlacedActorDrawMode(GLUTTON, ACTOR_DRAW_SHOW);
    scene->extra.tmd->flags = TMD_HIDDEN;
    workOf<CollapseWork>(scene).shedsSplinters = false;
    roomEffectRequestCancelAll();
    displaySetShakeY(0);
}

void _settle(Task* scene) {
    _clearUp(scene);
    tellActors(CUE_GLUTTON_FALLS_ON);
}

/// The wall is there and not there, and then it has a hole.
bool _breakWall(Task*, s32 frame) {
    constexpr s32 FLICKERS = 6, BREAKS = 24;
    if (frame < FLICKERS) {
        showWall(frame % 2 ? WALL_IS_WHOLE : WALL_FLICKERS);
    } else if (frame == BREAKS) {
        showWall(WALL_IS_BROKEN);
    }
    return frame < BREAKS;
}

void _goBack(Task* scene) {
    gMcSaveData[0].state.location.view = workOf<CollapseWork>(scene).viewBefore;
    scenePlayerShow();
    roomEffectRequestCancelAll();
    tellActors(CUE_GLUTTON_LIES);
}

constexpr SceneCue _gCues[] = {{0, 2, _breakLoose}, {0, 3, _settle}, {0, 5, _goBack}, {0, 6, _breakWall}};

// --- The script

/// Watched or skipped, it pays once.
void _pay() {
    Task* const scene = sceneConductor();
    if (!scene || workOf<CollapseWork>(scene).isPaid) {
        return;
    }
    workOf<CollapseWork>(scene).isPaid = true;
    if (Task* const glutton = sceneFindPlacedActor(GLUTTON)) {
        sceneReleaseBattleRefWithRewards(glutton, 0);
    }
    gSceneCombatState.battleRefs = 0;
    gGameSession->flowFlags |= GAME_SESSION_FLOW_REEQUIP_WEAPON;
}

void _skip() {
    sceneDropCues();
    if (Task* const scene = sceneConductor()) {
        _clearUp(scene);
        gMcSaveData[0].state.location.view = workOf<CollapseWork>(scene).viewBefore;
    }
    showWall(WALL_IS_BROKEN);
    tellActors(CUE_GLUTTON_LIES_AT_ONCE);
}

constexpr EvsCommand _gSheStands = scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_IDLE, 10>);
constexpr EvsCommand _gSheAims = scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_AIM_IDLE, 10>);

// clang-format off
EvsCommand _gShelterB3DumpingHoleCollapseEventScript[] = {
    scriptCaptions(CAPTIONS), scriptNoEffects(), _gSheAims, scriptRun(tellActors, CUE_GLUTTON_BREAKS_DOWN),
    sceneSelect(&_gShelterB3DumpingHoleCollapseSceneKey), scriptWait(2), sceneLoadSound(), scriptPause(),
    scriptWait(2), scenePlay(), scriptPause(),
    scriptCue(0, 2), scriptPause(), scriptPause(), scriptCue(0, 3), scriptPause(), scriptPause(),
    scriptActorShown(GLUTTON, ACTOR_DRAW_HIDE), scriptHideBriefly(PLAYER), scriptPause(),
    scriptMusicStop(30), scriptPause(), scriptCue(0, 6), scriptPause(),
    sceneFinish(), sceneCancel(), scriptCue(0, 5), scriptShow(PLAYER), _gSheStands, scriptWait(1),
    scriptPause(), scriptWait(3), scriptRun(_pay), scriptWait(1), scriptLetGo(), scriptEnd(),
};
EvsCommand _gShelterB3DumpingHoleCollapseEventSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptRun(_skip), sceneCancel(), scriptShow(PLAYER), _gSheStands,
    scriptWait(2), scriptCleanUp(), scriptBlackBack(), scriptWait(8), scriptMusicStop(10), scriptRun(_pay),
    scriptWait(1), scriptLetGo(), scriptEnd(),
};
// clang-format on

void _begin(Task* scene) {
    workOf<CollapseWork>(scene).viewBefore = gMcSaveData[0].state.location.view;
    playerActorSetScriptedControl(false);
}
void _end(Task* scene) {
    gameFlagSetNibble(GAME_FLAG_DUMPING_HOLE_EXIT_OPEN, 1);
    taskKill(scene);
}
constexpr ConductedScene _gScene = {.script = _gShelterB3DumpingHoleCollapseEventScript,
                                    .skipScript = _gShelterB3DumpingHoleCollapseEventSkipScript,
                                    .cues = _gCues,
                                    .begin = _begin,
                                    .end = _end};

void _collapseTask(Task* task) {
    if (task->state == 0) {
        if (enemyAllocWork<CollapseWork>(nullptr, task)) {
            rootOf(task).parent = &gGfxViewCoord;
            task->extra.tmd->flags = TMD_HIDDEN;
            task->state = 1;
        }
        return;
    }
    const s32* const t = rootOf(task).coord.t;
    const VECTOR place = {t[0], t[1], t[2], 0};
    worldCoordSetModelLighting(task->extra.tmd, &place, 0, 3);
    sceneConduct(task, workOf<CollapseWork>(task).phase, _gScene);
}
TaskDesc gShelterB3DumpingHoleCollapseTaskDescriptor =
    taskRowWithModel(TASK_PRIORITY_PROP, _collapseTask, &_gShelterB3DumpingHoleModel0BAC8);

} // namespace

void dumping_hole::showWall(WallLook look) {
    constexpr s32 VIEWS[] = {13, 24, 29, 30}, RUBBLE = 1, HOLE = 2;
    for (const s32 view : VIEWS) {
        sceneHideSprite(view, HOLE, look == WALL_IS_WHOLE);
        sceneHideSprite(view, RUBBLE, look != WALL_IS_BROKEN);
    }
}

void dumping_hole::startCollapse() {
    roomChildSpawn(gShelterB3DumpingHoleCollapseTaskDescriptor, 0, 0);
}
