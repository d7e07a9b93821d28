// The glutton dies, and the hall with it: high above, a gantry breaks loose, splinters rain, and the wall at
// the east end gives way.
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/particles/splinter.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/shelter_b3_dumping_hole/dumping_hole.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/joints.h"
#include "shared/scene/room_child.h"
#include "shared/scene/scene_task.h"
#include "vantic/libgte.h"

using namespace dumping_hole;

namespace {

// The script, the cues and the payment all find the glutton by this placement number, so it must
// match the room's list.
constexpr s32 GLUTTON = 0; // placement
constexpr s32 CAPTIONS = 4;
constexpr EvsSceneKey _gCollapseSceneKey = {4, 18, 11};

// These index the model's parts through partOf, so their order is the model's own; PARTS comes
// last and is their count.
enum Part : u8 { BODY, FLAP, BLOCK, BRACE, PARTS };
CY_MODEL_FLAT("shelter_b3_dumping_hole_model_0BAC8", _gShelterB3DumpingHoleModel0BAC8, PARTS);

// One scene's shared state: the cues, the script's functions and the splinters all reach it
// through the scene's task. Nothing here sets isPaid or pitch before they are first read, so the
// work has to start as zeros.
struct CollapseWork {
    ModelLight light;
    ScenePhase phase;
    u8 viewBefore;
    bool isPaid;
    // Splinters read this from their parent, and clearing it ends those still in the air.
    bool shedsSplinters;
    s16 pitch;      // of its flap
    // It loses 10 a frame from frame 61 to 90, ending at 3796, about 93 percent of full width.
    s32 braceWidth; // 4096 is its own
    // Each narrowing starts from this copy. ScaleMatrix works on the matrix it is given, so
    // scaling the last result again would shrink the brace faster and faster.
    MATRIX brace;   // at rest
};

// --- Splinters fall out of the picture

void _splinterTask(Task* task) {
    // A splinter lives until the scene stops shedding or it falls out of the picture. Its parent
    // must be the scene, because the parent's work is read as CollapseWork.
    constexpr s16 GRAVITY = 4;
    if (!workOf<CollapseWork>(task->parent).shedsSplinters) {
        taskKill(task);
        return;
    }
    GfxCoord& frame = rootOf(task);
    splinterFall(frame, workOf<Splinter>(task), GRAVITY);
    EffectPoint middle;
    if (!findInPicture(frame, &middle)) {
        taskKill(task);
    }
}
TaskDesc _gSplinter = taskRowWithCoord(TASK_PRIORITY_PROP, _splinterTask);

// Ten splinters start from where the block is now. If one can't be made the burst ends there, and
// the scene goes on with fewer.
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
        placeAt(frame.coord, from);
        splinterBreakOff(*splinter);
        // This makes the scene the parent that _splinterTask looks to, so it has to happen before
        // the splinter first runs.
        taskReparent(scene, task);
    }
}

// --- The gantry

void _pose(Task* scene, s32 pitch) {
    // The place is fixed and only the pitch changes. With y growing downwards, -11500 is high
    // above the floor.
    const ActorTransform place = {{4500, -11500, -5450, 0}, {static_cast<s16>(pitch), 0, 0, 0}};
    actorMsgPlaceYawPitchRoll(scene, place);
}

// True for one count in sixteen. It goes by the display's counter and not the scene's frame, so
// the first beat may fall anywhere in the first sixteen frames.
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

// Frames 1 to 30 only sway. At 31 the block drops 32 at once, and from 61 it sinks 8 a frame while
// the brace narrows, which makes 272 in all by frame 90.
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
    // The two pitches lie 16 to either side of 341, the pose set in frame 0.
    _pose(scene, gDisplayState.animFrame & 1 ? STEEP : FLAT);
}

// Its frames count from 1 again, at the scene's frame 91. The block drops 400 a frame with no
// floor to stop it; the next cue takes the gantry out of sight.
void _falls(Task* scene, CollapseWork& work, s32 frame) {
    constexpr s32 TIPS_FROM = 6, SPEED = 400, HALFWAY = -340, FLASH = 0x200;
    constexpr SVECTOR AT_FLAP = {-400, 400, 400, 0};
    GfxCoord &flap = partOf(scene, FLAP), &block = partOf(scene, BLOCK);
    if (_isBeat()) {
        effectSpawn(EFFECT_FLASH_BURST, &flap, FLASH, &AT_FLAP);
    }
    if (frame >= TIPS_FROM) {
        // The flap swings by 8 a frame until it passes -340, which happens at -344 after 43 steps,
        // and then creeps on by 1.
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
    // Frame 0 only sets the stage, and all it changes is undone in _clearUp; whatever is added
    // here needs its counterpart there.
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
    // It doesn't end by itself: the script's cue 3 takes over from it.
    return true;
}

/// All is as it was, but for the gantry.
void _clearUp(Task* scene) {
    // Both the watched and the skipped scene come through here. It only sets fixed values, so it
    // does no harm when the gantry has not been shown yet.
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

/// The wall is there and not there, and then it has a hole. The script lets one picture melt into the other.
bool _breakWall(Task*, s32 frame) {
    // Frames 0, 2 and 4 flicker and 1, 3 and 5 are whole, so the wall stays whole from 5 until it
    // breaks at 24. The script turns blending on 17 frames after the cue, ahead of that change.
    constexpr s32 FLICKERS = 6, BREAKS = 24;
    if (frame < FLICKERS) {
        showWall(frame % 2 ? WALL_IS_WHOLE : WALL_FLICKERS);
    } else if (frame == BREAKS) {
        showWall(WALL_IS_BROKEN);
    }
    return frame < BREAKS;
}

// The view was stored in _begin, before the script could change it.
void _goBack(Task* scene) {
    wantedView() = workOf<CollapseWork>(scene).viewBefore;
    scenePlayerShow();
    roomEffectRequestCancelAll();
    tellActors(CUE_GLUTTON_LIES);
}

// The two numbers are what scriptCue sends, so a cue renumbered here must be renumbered in the
// script. The wall's cue is 6 but plays before 5.
constexpr SceneCue _gCues[] = {{0, 2, _breakLoose}, {0, 3, _settle}, {0, 5, _goBack}, {0, 6, _breakWall}};

// --- The script

/// Watched or skipped, it pays once.
void _pay() {
    // Both scripts call this, and a skip can come after the full one has paid. The mark is set
    // before the reward is given, so a second call finds it and leaves.
    Task* const scene = sceneConductor();
    if (!scene || workOf<CollapseWork>(scene).isPaid) {
        return;
    }
    workOf<CollapseWork>(scene).isPaid = true;
    if (Task* const glutton = sceneFindPlacedActor(GLUTTON)) {
        sceneReleaseBattleRefWithRewards(glutton, 0);
    }
    // The count is cleared even if the glutton was not found, so the fight can't be left open.
    gSceneCombatState.battleRefs = 0;
    gGameSession->flowFlags |= GAME_SESSION_FLOW_REEQUIP_WEAPON;
}

// The cues are dropped first, or a running one could shake the picture or change the wall again
// after the tidying. The wall and the glutton are seen to even without a conductor.
void _skip() {
    sceneDropCues();
    if (Task* const scene = sceneConductor()) {
        _clearUp(scene);
        wantedView() = workOf<CollapseWork>(scene).viewBefore;
    }
    showWall(WALL_IS_BROKEN);
    tellActors(CUE_GLUTTON_LIES_AT_ONCE);
}

constexpr EvsCommand _gSheStands = scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_IDLE, 10>);
constexpr EvsCommand _gSheAims = scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_AIM_IDLE, 10>);

// clang-format off
EvsCommand _gCollapseEventScript[] = {
    scriptCaptions(CAPTIONS), scriptNoEffects(), _gSheAims, scriptRun(tellActors, CUE_GLUTTON_BREAKS_DOWN),
    sceneSelect(&_gCollapseSceneKey), scriptWait(2), sceneLoadSound(), scriptPause(),
    scriptWait(2), scenePlay(), scriptPause(),
    scriptCue(0, 2), scriptPause(), scriptPause(), scriptCue(0, 3), scriptPause(), scriptPause(),
    scriptHideActor(GLUTTON), scriptHideBriefly(PLAYER), scriptPause(),
    scriptMusicStop(30), scriptPause(),
    scriptCue(0, 6), scriptWait(17), scriptBlendPictures(true), scriptPause(),
    sceneFinish(), sceneCancel(), scriptCue(0, 5), scriptShow(PLAYER), _gSheStands,
    scriptBlendPictures(false), scriptWait(1), scriptPause(), scriptWait(3), scriptRun(_pay), scriptWait(1),
    scriptLetGo(), scriptEnd(),
};
// The picture is black before _skip changes view, wall and actors, and comes back only after the
// clean-up, so none of it is seen.
EvsCommand _gCollapseEventSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptBlendPictures(false), scriptRun(_skip), sceneCancel(),
    scriptShow(PLAYER), _gSheStands, scriptWait(2), scriptCleanUp(), scriptBlackBack(), scriptWait(8),
    scriptMusicStop(10), scriptRun(_pay), scriptWait(1), scriptLetGo(), scriptEnd(),
};
// clang-format on

void _begin(Task* scene) {
    workOf<CollapseWork>(scene).viewBefore = wantedView();
    playerActorSetScriptedControl(false);
}
// The exit opens here and not in a script, which keeps it apart from how the scene was watched.
void _end(Task* scene) {
    gameFlagSetNibble(GAME_FLAG_DUMPING_HOLE_EXIT_OPEN, 1);
    taskKill(scene);
}
constexpr ConductedScene _gScene = {.script = _gCollapseEventScript,
                                    .skipScript = _gCollapseEventSkipScript,
                                    .cues = _gCues,
                                    .begin = _begin,
                                    .end = _end};

// The first turn only gets the work and hides the model; if there is no memory the state stays 0
// and the next turn tries again. After that each turn lights the gantry at its present place and
// then runs the scene.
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
TaskDesc _gCollapseTaskDesc =
    taskRowWithModel(TASK_PRIORITY_PROP, _collapseTask, &_gShelterB3DumpingHoleModel0BAC8);

} // namespace

// The last argument hides a sprite when true. A whole wall shows neither hole nor rubble, a
// flickering one the hole alone, and a broken one both. All four views are set together, so a cut
// between them can't show two states of the wall.
void dumping_hole::showWall(WallLook look) {
    constexpr s32 VIEWS[] = {13, 24, 29, 30}, RUBBLE = 1, HOLE = 2;
    for (const s32 view : VIEWS) {
        sceneHideSprite(view, HOLE, look == WALL_IS_WHOLE);
        sceneHideSprite(view, RUBBLE, look != WALL_IS_BROKEN);
    }
}

// This only spawns the task and returns; the scene starts on the task's own turns.
void dumping_hole::startCollapse() {
    roomChildSpawn(_gCollapseTaskDesc, 0, 0);
}
