// When she has gone far enough into the hole, the garbage heaves, and a glutton bursts out of it. Wreckage
// flies at the camera. Then the fight begins.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/shelter_b3_dumping_hole/dumping_hole.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/fade.h"
#include "shared/scene/heroine.h"
#include "shared/scene/scene_task.h"
#include "vantic/libgte.h"

using namespace dumping_hole;

namespace {

// KESRA_PARTS is the same part count for all five clips here, so a clip made for another skeleton
// can't simply be added to this set.
CY_CLIP_FLAT("shelter_b3_dumping_hole_animation_0AAB4", _gShelterB3DumpingHoleAnimation0AAB4, KESRA_PARTS);
CY_CLIP_FLAT("actor_403200_animation_2CF64", _gActor403200Animation2CF64, KESRA_PARTS);
CY_CLIP_FLAT("actor_403200_animation_2D1D0", _gActor403200Animation2D1D0, KESRA_PARTS);
CY_CLIP_FLAT("actor_403200_animation_2D928", _gActor403200Animation2D928, KESRA_PARTS);
CY_CLIP_FLAT("actor_403200_animation_2CDE0", _gActor403200Animation2CDE0, KESRA_PARTS);
// Five sets for the five ids of HerClip. The count in _gClips is written by hand, so a set added
// here has to be counted there and given an id in the enum.
const AnimationSet* _gDebrisPlayerAnimationSets[] = {
    &_gShelterB3DumpingHoleAnimation0AAB4, &_gActor403200Animation2CF64, &_gActor403200Animation2D1D0,
    &_gActor403200Animation2D928, &_gActor403200Animation2CDE0};
constexpr AnimationBankCopyRequest _gClips = {_gDebrisPlayerAnimationSets, 5};
constexpr s32 DOUBLE_SPEED = 2 * ANIMATION_RATE_ONE;
// Ids run on from 47, so the last one is 51. The script can play them once _begin has copied the
// bank extension to her.
enum HerClip : s32 { SHE_LOOKS_ABOUT = 47, SHE_STARTS, SHE_STEPS_BACK, SHE_SHIELDS_HERSELF, SHE_STUMBLES };

// Angles count 4096 to a full turn. She walks 2510 units along x, from 8000 to 10510, with a yaw
// of 1024. For the fight she stands on the same spot with 3072, which is 1024 + 2048, a half turn,
// so she looks back the way she came.
constexpr ActorTransform _gSheComes = {{8000, 0, -6000, 0}, {0, 1024, 0, 0}},
                         _gSheStops = {{10510, 0, -6000, 0}, {0, 1024, 0, 0}},
                         _gSheFaces = {{10510, 0, -6000, 0}, {0, 3072, 0, 0}},
                         _gGarbageLies = {{5000, 1800, -6000, 0}, {}};
constexpr s32 GLUTTON = 0, GARBAGE = 1; // placements
constexpr s32 CAPTIONS = 3, VIEW_OF_FIGHT = 3;
constexpr EvsSceneKey _gDebrisSceneKey = {4, 17, 11};

// A cue is found by its track and its number together. Number 1 stands on both tracks, so
// scriptCue(HER, 1) runs _walkIn and scriptCue(STAGE, 1) runs _burstOut.
enum Track : s32 { HER, STAGE };

// --- Wreckage: it hangs where the film leaves it, and flies on to all sides

CY_MODEL_FLAT("shelter_b3_dumping_hole_model_0A0CC", gShelterB3DumpingHoleModel0A0CC, 1);
CY_MODEL_FLAT("shelter_b3_dumping_hole_model_0A348", gShelterB3DumpingHoleModel0A348, 1);
CY_MODEL_FLAT("shelter_b3_dumping_hole_model_0A5EC", gShelterB3DumpingHoleModel0A5EC, 1);

struct PiecePlace {
    SVECTOR at;
    bool isDusty;
};
// The piece tasks keep pointers into these tables, so they must be static data. Y grows downward:
// -2900 hangs higher than -1000.
constexpr SVECTOR _gDebrisModel0Placements[] = {
    {9000, -1000, -1500, 0}, {8900, -1600, -5100, 0}, {8200, -2300, -5300, 0}, {8800, -1800, -5800, 0},
    {8400, -1800, -6900, 0}, {9100, -1200, -5800, 0}, {9000, -1200, -7000, 0}, {9000, -800, -5700, 0},
    {8400, -2100, -6000, 0}, {7900, -2900, -5500, 0}};
constexpr SVECTOR _gDebrisModel1Placements[] = {
    {8800, -1000, -5900, 0}, {8800, -2400, -6200, 0}, {8800, -1400, -7200, 0}, {8800, -1500, -6700, 0},
    {9100, -1100, -6100, 0}, {9000, -1400, -5800, 0}, {8900, -900, -5400, 0},  {8800, -1100, -4900, 0},
    {8800, -1300, -4400, 0}, {8800, -1700, -4700, 0}, {8900, -2000, -5100, 0}, {8600, -2300, -4400, 0},
    {8400, -2900, -5000, 0}, {8400, -2000, -7000, 0}, {8800, -2200, -7600, 0}, {8800, -1300, -7600, 0},
    {9100, -800, -7200, 0},  {9000, -700, -4600, 0}};
/// Each in dust, but for the seventh.
constexpr SVECTOR _gDebrisModel2Placements[] = {
    {8300, -2900, -5600, 0}, {9000, -1200, -6700, 0}, {8600, -2700, -7000, 0}, {8600, -2300, -6700, 0},
    {8600, -1800, -5500, 0}, {8800, -1500, -5400, 0}, {8900, -1000, -7700, 0}, {8800, -1900, -6300, 0},
    {8300, -2300, -4800, 0}, {8700, -1700, -4400, 0}, {8500, -1800, -7700, 0}, {8700, -2300, -5600, 0}};
// Counted from zero, so index 6 is the row {8900, -1000, -7700}. Inserting a row before it moves
// the exception to another piece.
constexpr s32 WITHOUT_DUST = 6;

// The work of one flying piece. fall is kept apart from speed.vy, so that the throw stays constant
// while gravity adds up.
struct Piece {
    ModelLight light;
    SVECTOR rotation, speed, spin;
    s16 fall;
};
// The states go in this order, one step a call. PIECE_IS_THROWN has no test of its own in
// _pieceTask: it is what remains when the piece neither hangs nor flies, and it lasts one call,
// since _throw either sends the piece off or the task is killed.
enum PieceState : s32 { PIECE_APPEARS, PIECE_HANGS, PIECE_IS_THROWN, PIECE_FLIES };

// Belongs to the scene's task and is shared with its children: the pieces read it through
// task->parent.
struct SceneWork {
    ScenePhase phase;
    // Once true it stays true for the life of the task.
    bool isCalled; // she has gone far enough
    // Cleared by _hangUpWreckage, set by _burstOut. It is a lasting state and not a signal, so a
    // piece that gets its memory late still sees it and flies.
    bool isThrown;
};

/// Away from the middle of the picture. False when it isn't in there.
bool _throw(const Task* task, Piece& piece) {
    GfxCoord& root = rootOf(task);
    // Clearing the stamp makes the next line compose the matrix afresh, so that the piece is
    // looked up in the picture where it is now.
    root.composeStamp = 0;
    actorRenderComposeCoord(&root);
    EffectPoint middle;
    // Leaves before a speed is set. The caller kills such a piece, as it would fly unseen.
    if (!findInPicture(root, &middle)) {
        return false;
    }
    // The angle from the picture's middle to the piece, 4096 to a full turn. What hangs to the
    // right flies right, what hangs high flies up.
    const s32 way = ratan2(middle.y, middle.x);
    // rcos gives 4096 for one, and the division comes after the product so that the fraction isn't
    // lost. A piece level with the middle on its right has the angle 0 and gets 17 to 24 here and
    // nothing in y.
    piece.speed.vz = static_cast<s16>((17 + (randomNext() & 7)) * rcos(way) / 4096);
    // The same direction with a smaller strength, 5 to 12, so the wreckage spreads more to the
    // sides than up and down.
    piece.speed.vy = static_cast<s16>((5 + (randomNext() & 7)) * rsin(way) / 4096);
    // spawnArg1 is the model's number, as _hangUp passes it. Model 0 gets 50 to 81 along x, model
    // 1 gets 40 to 71 and model 2 gets 30 to 61.
    piece.speed.vx = static_cast<s16>((randomNext() & 31) - 10 * task->spawnArg1.value + 50);
    for (s16* const spin : {&piece.spin.vx, &piece.spin.vy, &piece.spin.vz}) {
        // The amount is 0 to 127 and its sign comes from a second draw, so the spin lies between
        // -127 and 127 on each axis.
        const s32 amount = randomNext() & 127;
        *spin = static_cast<s16>(randomNext() & 0x8000 ? -amount : amount);
    }
    return true;
}

// One frame of flight. The fall grows before the piece moves: starting from 0 it is 5, 10 and 15
// in the first three frames, which takes the piece 30 units lower than its throw alone would.
void _flyOn(Task* task, Piece& piece) {
    constexpr s16 GRAVITY = 5;
    GfxCoord& root = rootOf(task);
    piece.fall += GRAVITY;
    // The sums are cut back to 16 bits. That does no harm to the angle, because 65536 is sixteen
    // whole turns of 4096.
    piece.rotation = {static_cast<s16>(piece.rotation.vx + piece.spin.vx),
                      static_cast<s16>(piece.rotation.vy + piece.spin.vy), 0, 0};
    moveBy(root.coord, piece.speed.vx, piece.speed.vy + piece.fall, piece.speed.vz);
    gfxRotMatrixYXZ(&root.coord, &piece.rotation, 1);
    // The matrix has changed, so the composed one is out of date.
    root.composeStamp = 0;
}

// A throw takes several calls: one sees isThrown, the next picks the speeds, and the one after
// that moves the piece for the first time.
void _pieceTask(Task* task) {
    if (task->state == PIECE_APPEARS) {
        // Without memory the state stays as it is and the next call tries again. No other state is
        // reached without work, so workOf below can rely on it.
        if (enemyAllocWork<Piece>(nullptr, task)) {
            GfxCoord& root = rootOf(task);
            root.parent = &gGfxViewCoord;
            const auto* const at = static_cast<const SVECTOR*>(task->spawnArg2.pointer);
            placeAt(root.coord, *at);
            task->extra.tmd->flags = 0;
            const VECTOR place = {at->vx, at->vy, at->vz, 0};
            // The light is worked out for the place where the piece hangs. This task doesn't
            // repeat it in flight.
            worldCoordSetModelLighting(task->extra.tmd, &place, 0, 3);
            task->state = PIECE_HANGS;
        }
        return;
    }
    Piece& piece = workOf<Piece>(task);
    if (task->state == PIECE_HANGS) {
        // Takes the parent's work to be a SceneWork, so a piece must hang under the scene's task,
        // as _hangUp sees to.
        task->state = workOf<SceneWork>(task->parent).isThrown ? PIECE_IS_THROWN : PIECE_HANGS;
    } else if (task->state == PIECE_FLIES) {
        _flyOn(task, piece);
    } else if (_throw(task, piece)) {
        task->state = PIECE_FLIES;
    } else {
        taskKill(task);
    }
}
// The row is the model's number, and _hangUp uses that number as the index.
TaskDesc _gPieces[] = {taskRowWithModel(TASK_PRIORITY_PROP, _pieceTask, &gShelterB3DumpingHoleModel0A0CC),
                       taskRowWithModel(TASK_PRIORITY_PROP, _pieceTask, &gShelterB3DumpingHoleModel0A348),
                       taskRowWithModel(TASK_PRIORITY_PROP, _pieceTask, &gShelterB3DumpingHoleModel0A5EC)};

// The length comes from the array's type, so a table can grow without a count being changed here.
template <size_t COUNT> void _hangUp(Task* scene, s32 model, const SVECTOR (&places)[COUNT]) {
    for (const SVECTOR& place : places) {
        // The model goes in twice: first as the row to spawn, then as the argument that _throw
        // reads. If no task is to be had, that one piece is left out and the rest still hang.
        if (Task* const piece = taskSpawnFromTable(_gPieces, model, model, &place)) {
            // Needed for two things: the piece reads isThrown from its parent, and _removeWreckage
            // finds it among the scene's children.
            taskReparent(scene, piece);
        }
    }
}

// Hangs up 10 + 18 + 12 = 40 pieces, and raises dust at five points around each of 11 places.
void _hangUpWreckage(Task* scene) {
    constexpr s32 ASIDE = 200;
    settleDust(DUST_OF_GARBAGE);
    // Must be false before the pieces look at it, or they would fly off without waiting for
    // _burstOut.
    workOf<SceneWork>(scene).isThrown = false;
    _hangUp(scene, 0, _gDebrisModel0Placements);
    _hangUp(scene, 1, _gDebrisModel1Placements);
    _hangUp(scene, 2, _gDebrisModel2Placements);
    for (const SVECTOR& place : _gDebrisModel2Placements) {
        // The distance from the table's start is the index. It needs the loop to run by reference,
        // as a copy would have another address.
        if (&place - _gDebrisModel2Placements == WITHOUT_DUST) {
            continue;
        }
        raiseDust(DUST_OF_WRECKAGE, {place.vx, place.vy, place.vz});
        // Four more puffs at the corners of a square across x. Around {8300, -2900, -5600} they
        // lie at y -2700 and -3100, each with z -5400 and -5800.
        for (const s32 y : {ASIDE, -ASIDE}) {
            for (const s32 z : {ASIDE, -ASIDE}) {
                raiseDust(DUST_OF_WRECKAGE, {place.vx, place.vy + y, place.vz + z});
            }
        }
    }
}

void _removeWreckage(Task* scene) {
    // Reads firstChild anew each time, because a killed child leaves the list. All of the scene's
    // children go, so anything else parented to the scene would go with the wreckage.
    while (scene->firstChild) {
        taskKill(scene->firstChild);
    }
    settleDust(DUST_OF_WRECKAGE);
}

// --- What she does

bool _walkIn(Task*, s32 frame) {
    // The result tells whether the cue goes on. She is placed first, since the walk starts from
    // where she stands, and the later frames wait until she has arrived.
    if (frame == 0) {
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gSheComes);
        tellHeroine(GAME_ACTOR_MESSAGE_MOVE_TO, &_gSheStops);
    } else if (!isHeroineOnHerWay()) {
        const AnimationPlayRequest looks = {.source = {},
                                            .animationId = SHE_LOOKS_ABOUT,
                                            .blend = ANIMATION_BLEND_INTERPOLATE,
                                            .blendFrames = 10,
                                            .enableWorldCollision = 0};
        AnimationPlayRequest hers = looks;
        s32 bank;
        // The bank depends on the weapon she holds, so it can't stand in the constant request. A
        // copy is filled in and sent.
        playerActorWriteWeaponAnimationBankIndex(&bank);
        hers.source.index = bank;
        tellHeroine(ANIMATION_MESSAGE_PLAY, &hers);
        return false;
    }
    return true;
}

// --- What the others do

bool _burstOut(Task* scene, s32 frame) {
    // The wreckage gets a head start: it is let loose in frame 0 and the glutton is shown in frame
    // 3, which is also the cue's last, as 3 < 3 is false.
    constexpr s32 SHOWS = 3;
    if (frame == 0) {
        workOf<SceneWork>(scene).isThrown = true;
        releaseDust(DUST_OF_WRECKAGE);
    } else if (frame == SHOWS) {
        sceneSetPlacedActorDrawMode(GLUTTON, ACTOR_DRAW_SHOW);
        tellActors(CUE_GLUTTON_BURSTS_OUT);
    }
    return frame < SHOWS;
}

constexpr SceneCue _gCues[] = {
    {HER, 1, _walkIn},
    {STAGE, 1, _burstOut},
    {STAGE, 6, _hangUpWreckage},
    {STAGE, 7, _removeWreckage},
};

// Going from 255 by 9 takes 29 steps, the last one shorter: 28 steps cover 252.
constexpr RoomFade _gFromBlack = {.from = 255, .to = 0, .step = 9};
void _comeIn() {
    roomFadeStart(_gFromBlack, 0);
}

// Both scripts end up here. The reference is taken when nobody holds one yet, so that it isn't
// counted twice.
void _beginFight() {
    if (!gSceneCombatState.battleRefs) {
        sceneAcquireBattleRef(0);
    }
    sceneEngageBattle();
}

/// Whatever was still flying.
void _skip() {
    // Comes first, so that a cue still running can't throw or show anything after the clearing
    // below.
    sceneDropCues();
    roomFadeEnd();
    sceneSetPlacedActorDrawMode(GARBAGE, ACTOR_DRAW_HIDE);
    settleDust(DUST_OF_GARBAGE);
    // The skip may come when no scene is being conducted. Then there are no children to remove.
    if (Task* const scene = sceneConductor()) {
        _removeWreckage(scene);
    }
}

// Each pair of clip and frame count gets a request of its own with a lasting address, which the
// command in the script points to.
template <HerClip CLIP, s32 FRAMES = 10>
constexpr EvsCommand _she = scriptPlayerPlays(&gScriptRequest<CLIP, FRAMES>);
constexpr EvsCommand _gSheAims = scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_AIM_IDLE>);

// clang-format off
EvsCommand _gDebrisEventScript[] = {
    scriptCaptions(CAPTIONS), scriptRun(_comeIn), scriptCue(HER, 1), scriptActorAt(GARBAGE, &_gGarbageLies),
    scriptHideActor(GLUTTON), scriptHideActor(GARBAGE),
    sceneSelect(&_gDebrisSceneKey), sceneLoadSound(), scriptPause(), scriptWait(2),
    scenePlay(), scriptPause(),
    scriptShowActor(GARBAGE), scriptRun(tellActors, CUE_GARBAGE_RISES), scriptPause(),
    scriptWait(16), _she<SHE_STARTS>, scriptPause(),
    _she<SHE_STUMBLES>, scriptTellPlayer(ANIMATION_MESSAGE_SET_RATE, DOUBLE_SPEED), scriptPause(),
    _she<SHE_STEPS_BACK>, scriptPause(),
    scriptMusic(10), scriptPause(), _she<SHE_SHIELDS_HERSELF, 0>, scriptPause(),
    scriptHideBriefly(PLAYER), scriptHideActor(GARBAGE), scriptCue(STAGE, 6), scriptPause(),
    scriptCue(STAGE, 1), scriptPause(),
    scriptShow(PLAYER), scriptAt(PLAYER, &_gSheFaces), _gSheAims, scriptCue(STAGE, 7), scriptPause(),
    scriptRun(tellActors, CUE_GLUTTON_COMES), scriptPause(),
    sceneFinish(), sceneCancel(), scriptRun(_beginFight), scriptPause(),
    scriptRun(tellActors, CUE_FIGHT), scriptView(VIEW_OF_FIGHT), scriptWait(3), scriptLetGo(PLAYER, 2),
    scriptEnd(),
};
// Has to reach the same end as the full script from any point of it: she is shown again in case
// she was hidden, stands at _gSheFaces and aims, the wreckage is gone and the fight is on. The
// picture is black for 8 frames before _skip clears up, so the change isn't seen.
EvsCommand _gDebrisEventSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptRun(_skip), sceneCancel(), scriptShow(PLAYER),
    scriptAt(PLAYER, &_gSheFaces), _gSheAims, scriptWait(2), scriptViewAnew(VIEW_OF_FIGHT), scriptCleanUp(),
    scriptBlackBack(), scriptRun(tellActors, CUE_FIGHT), scriptWait(8), scriptRun(_beginFight),
    scriptLetGo(PLAYER, 2), scriptWait(3), scriptEnd(),
};
// clang-format on

// --- The task

constexpr u32 PLACE_OF_FALL = 8; // of the room's actions

// Must come before the script plays her clips, whose ids lie in this extension.
void _begin(Task*) {
    tellHeroine(ANIMATION_MESSAGE_COPY_BANK_EXTENSION, &_gClips);
}
// Ends the scene's task together with its work, so nothing may use the SceneWork after this.
void _end(Task* scene) {
    roomSetPlaceOn(PLACE_OF_FALL, false);
    taskKill(scene);
}
constexpr ConductedScene _gScene = {.script = _gDebrisEventScript,
                                    .skipScript = _gDebrisEventSkipScript,
                                    .cues = _gCues,
                                    .begin = _begin,
                                    .end = _end};

} // namespace

void dumping_hole::wreckageTask(Task* task) {
    constexpr s32 FAR_ENOUGH = 14001;
    constexpr s8 SCENE_EVENT = 12;
    constexpr u8 SONG_OF_FIGHT = 3;
    if (task->state == 0) {
        // Until there is memory the state stays 0, and the event and the song are not set either.
        if (enemyAllocWork<SceneWork>(nullptr, task)) {
            gMcSaveData[0].state.sceneEvent = SCENE_EVENT;
            gStageCountdownMusicEntry = SONG_OF_FIGHT;
            task->state = 1;
        }
        return;
    }
    SceneWork& work = workOf<SceneWork>(task);
    // The condition is latched, because the scene itself breaks it: _walkIn puts her at x 8000,
    // far below 14001. An event or a caption that is running holds the start back, and it comes
    // later if she is still far enough in.
    work.isCalled |= !gGameSession->eventState && !capIsBusy() && playerActorPlace().vx >= FAR_ENOUGH;
    if (work.isCalled) {
        // The last thing done here, since conducting may call _end, which kills this task. The
        // phase lives in the work so that the next frame goes on from it.
        sceneConduct(task, work.phase, _gScene);
    }
}
