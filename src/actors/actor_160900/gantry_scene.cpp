// Above the pod: Darro's body is seen in beams of light, sparks drift through the hall, and the picture
// bends.
#include "actors/shelter_scenes.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_glow.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/views/wanted_view.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "main/tasks/task_children.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/figures/figure.h"
#include "shared/scene/fade.h"
#include "shared/scene/heroine.h"
#include "shared/scene/scene_task.h"
#include "shared/scene/screen_fade.h"
#include "shared/scene/screen_wave.h"
#include "vantic/libgpu.h"

#include <cstdlib>
#include <iterator>

namespace {

// Conducts a scripted scene around Darro's body. His figure task also carries the scene: _update
// poses and draws him, then lets sceneConduct run the script. The script sends cues on three
// tracks, for her, for him and for the sparks, and _gCues turns them into calls on that task.
// SceneWork holds what the cues share, while the beams of light are child tasks that _shine
// replaces as a set. The normal and the skipped script both lead up to _end, which hands over to
// the room and kills the task.
constexpr s32 PARTS = 20;
CY_MODEL("actor_160900", CY_actors_actor_160900_actor_160900_gDarroBody, PARTS);
CY_MODEL("actor_160900", _gDarroGun, 1);
CY_MODEL("actor_160900", CY_actors_actor_160900_actor_160900_gDarroHandLeft, 1);
CY_MODEL("actor_160900", CY_actors_actor_160900_actor_160900_gDarroHandRight, 1);
CLIP_LIST(_gDarroClips, "actor_160900", PARTS, //
          _gGantryDarroLieClip, _gGantryDarroStirClip);
enum DarroClip : s16 { LIES = 1, STIRS };
CLIP_LIST(_gPlayerClips, "actor_160900", KESRA_PARTS, //
          _gGantryPlayerStandClip, _gGantryPlayerLookUpClip, _gGantryPlayerReactClip, _gGantryPlayerTurnClip,
          _gGantryPlayerWalkClip, // 5
          _gGantryPlayerStareClip, _gGantryPlayerShakeHeadClip, _gGantryPlayerAskClip, _gGantryPlayerCallClip,
          _gGantryPlayerListenClip); // 10
// Numbers follow the order of _gPlayerClips from 1. LOOKS_UP, REACTS, TURNS and WALKS must stay
// neighbours, since _goOnPlaying reaches the next clip by adding one.
enum PlayerClip : s16 {
    STANDS = 1,
    LOOKS_UP,
    REACTS,
    TURNS,
    WALKS,
    STARES,
    SHAKES_HER_HEAD,
    ASKS,
    CALLS,
    LISTENS,
};
SceneClips _gHers(_gPlayerClips);

constexpr EvsSceneKey _gSceneKey = {6, 9, 11};
constexpr u8 ENTRY = 0x65; // the room's placement with Darro's textures
constexpr s32 HAND_JOINT = 8, FREE_HAND_JOINT = 12;
// Position, then angles, where 1024 is a quarter turn. She sets out and arrives at the same z and
// with the same heading, so her run is a straight 2000 units along x. He lies at x 6000, the plane
// in which the beams are drawn.
constexpr ActorTransform _gSheStands = {{3000, 0, 3000, 0}, {0, 1024, 0, 0}},
                         _gSheSetsOut = {{0, 0, 3200, 0}, {0, -1024, 0, 0}},
                         _gSheGoesTo = {{-2000, 0, 3200, 0}, {0, -1024, 0, 0}},
                         _gHeLies = {{6000, 0, 2700, 0}, {0, -1024, 0, 0}};

// The wave lives here because it outlasts the cue that starts it: _endWave, called later, writes
// its state in the same place.
struct SceneWork : Figure<PARTS> {
    ScenePhase phase;
    ScreenWave wave;
    // The clip last started through _play, or 0 once she runs off. _goOnPlaying decides by it
    // whether another clip follows.
    s16 herClip;
};

// --- Beams of light: each a quad that shines through the rest

struct LightQuad {
    s16 y, z;       // of its place, at 6000
    s16 fromZ, toZ; // around that
    s16 height;
    // White is only the line at this height, so far to both sides of the middle; from there it fades to
    // black, and the quads of a set join without an edge.
    s16 whiteY, whiteZ;
};
// The two quads of the first set meet at z 0, where their lower corners are white. The six of the
// reveal set form two rows of three that meet at height -500: the lower row is white at its top,
// the upper row at its base.
constexpr LightQuad _gLights[] = {
    {1000, 3000, 1000, 0, 1500, 1000, 0},
    {1000, 3000, 0, -1000, 1500, 1000, 0}, // at first
    {0, 3000, 1000, 0, 1500, 0, 0},
    {0, 3000, 0, -1000, 1500, 0, 0}, // as she walks
    {500, 2700, 500, -500, 1000, -500, 500},
    {500, 2700, 1000, 500, 1000, -500, 500},
    {500, 2700, -500, -1000, 1000, -500, 500},
    {-500, 2700, 500, -500, 1000, -500, 500},
    {-500, 2700, 1000, 500, 1000, -500, 500},
    {-500, 2700, -500, -1000, 1000, -500, 500},
};
enum LightSet : s32 { NO_LIGHTS, OPENING_LIGHTS, WALK_LIGHTS, REVEAL_LIGHTS };
// First row and the row after the last in _gLights, indexed by LightSet. {4, 10} takes rows 4 to
// 9, and {0, 0} takes none. A row put into _gLights moves these bounds.
constexpr s32 _gLightSets[][2] = {{0, 0}, {0, 2}, {2, 4}, {4, 10}};

// Draws one row of _gLights, chosen by the number given at the spawn. It places a coordinate in
// the view's space, projects the middle for the depth and then the four corners.
void _drawLightQuadTask(Task* task) {
    constexpr s32 X = 6000;
    const LightQuad& light = _gLights[task->spawnArg1.value];
    GfxCoord& root = *effectCoordOf(task);
    root.parent = &gGfxViewCoord;
    placeAt(root.coord, X, light.y, light.z);
    // The place has just been rewritten, so the stamp is cleared before composing. The corners
    // below are projected with the resulting workm.
    root.composeStamp = 0;
    actorRenderComposeCoord(&root);
    const s16 top = static_cast<s16>(-light.height);
    const SVECTOR corners[] = {
        {0, 0, light.fromZ, 0}, {0, 0, light.toZ, 0}, {0, top, light.fromZ, 0}, {0, top, light.toZ, 0}};
    static constexpr u8 WHITE[] = {255, 255, 255};
    EffectPoint middle;
    GlowCorner glows[4];
    // One failed projection ends the loop and drops the whole quad, so corners that were not
    // filled in are not read.
    bool isSeen = effectProject(&root, &middle);
    for (size_t i = 0; isSeen && i != std::size(glows); i++) {
        const SVECTOR& corner = corners[i];
        // Take the first row: its place is at y 1000 and its height 1500, so the corners lie at
        // 1000 and -500. White needs y 1000 and z 0, which fits just the lower corner at toZ. The
        // other three get no colour and stay black.
        const bool isWhite = light.y + corner.vy == light.whiteY && std::abs(corner.vz) <= light.whiteZ;
        glows[i].rgb = isWhite ? WHITE : nullptr;
        isSeen = effectProject(root.workm, &corner, &glows[i].place);
    }
    if (isSeen) {
        effectAddGlowQuad(glows[0], glows[1], glows[2], glows[3], middle.depth);
    }
}
TaskDesc _gLightQuad[] = {taskRowWithCoord(TASK_PRIORITY_PROP, _drawLightQuadTask), TASK_ROW_END};

/// In place of those that shine.
void _shine(s32 set) {
    Task* const scene = sceneConductor();
    if (!scene) {
        return;
    }
    // The search starts afresh after each kill, so the loop ends when no child with this task
    // function is left. Other children of the scene are not touched.
    while (Task* const light = taskChild(scene, _drawLightQuadTask)) {
        taskKill(light);
    }
    for (s32 i = _gLightSets[set][0]; i != _gLightSets[set][1]; i++) {
        // The row number travels as the first spawn argument, where _drawLightQuadTask reads it.
        // Making the light a child of the scene is what lets the loop above find it next time. A
        // failed spawn just leaves that quad out.
        if (Task* const light = taskSpawnFromTable(_gLightQuad, 0, i, 0)) {
            taskReparent(scene, light);
        }
    }
}

// --- Kesra

enum HerCue : s32 {
    SHE_LISTENS = 1,
    SHE_STANDS,
    SHE_WALKS_OFF,
    WAVE_BEGINS,
    WAVE_ENDS,
    SHE_LOOKS_UP,
    SHE_STARES,
    SHE_SHAKES_HER_HEAD,
    SHE_ASKS,
    SHE_CALLS,
};

// Clips of hers should be started here and not directly, or herClip no longer tells what she plays
// and _goOnPlaying follows up the wrong one.
void _play(Task* scene, s16 clip, s32 blendFrames) {
    workOf<SceneWork>(scene).herClip = clip;
    scenePlayerPlays(_gHers, clip, blendFrames);
}
// Turns a clip and its blend time into a plain function, which is what a row of _gCues takes.
template <s16 CLIP, s32 BLEND_FRAMES> void _plays(Task* scene) {
    _play(scene, CLIP, BLEND_FRAMES);
}

// Clearing herClip takes her out of the range that _goOnPlaying looks at, so no clip is started
// over her run.
void _walkOff(Task* scene) {
    workOf<SceneWork>(scene).herClip = 0;
    scenePlayerStands(0);
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gSheSetsOut);
    tellHeroine(GAME_ACTOR_MESSAGE_RUN_TO, &_gSheGoesTo);
}

/// The first clips follow one another.
void _goOnPlaying(Task* scene) {
    constexpr s32 BLEND_FRAMES = 10;
    const s16 clip = workOf<SceneWork>(scene).herClip;
    // When LOOKS_UP (2) has ended, 3 follows, then 4, then 5. WALKS (5) lies outside the range, so
    // the chain stops there. A cue such as SHE_STARES breaks it off earlier by setting a clip
    // beyond it.
    if (clip >= LOOKS_UP && clip <= TURNS && !tellHeroine(ANIMATION_MESSAGE_IS_PLAYING)) {
        _play(scene, static_cast<s16>(clip + 1), BLEND_FRAMES);
    }
}

void _beginWave(Task* scene) {
    ScreenWave& wave = workOf<SceneWork>(scene).wave;
    // Assigning the whole struct also resets the state that _endWave may have left.
    wave = {.span = 8, .scale = 128};
    screenWaveStart(scene, wave, SCREEN_WAVE_FINE);
}
void _endWave(Task* scene) {
    workOf<SceneWork>(scene).wave.state = SCREEN_WAVE_ENDS;
}

// --- Darro

enum DarroCue : s32 { HE_IS_PLACED = 1, HE_IS_SEEN, HE_STIRS, HE_GLOWS };

void _glow(Task* scene) {
    effectSpawn(EffectRow::effectSpriteTask46, &rootOf(scene), 0, nullptr);
}
// He gets his place while hidden, and HE_IS_SEEN brings him out later together with the reveal
// lights.
void _placeHim(Task* scene) {
    figureSetDrawMode(scene, ACTOR_DRAW_HIDE);
    actorMsgPlaceYawPitchRoll(scene, _gHeLies);
}
void _showHim(Task* scene) {
    figureSetDrawMode(scene, ACTOR_DRAW_SHOW);
    _glow(scene);
}

// --- Sparks

enum SparkCue : s32 { NEAR_HER = 1, IN_THE_HALL, FROM_ABOVE, FROM_BELOW, EVERYWHERE };
constexpr u32 SPARK_LOOK = 0x81203400;

// The width spreads the sparks along both x and z, the height along y.
struct Cloud {
    VECTOR3 middle;
    s16 wide, high;
    s32 points;
};
// In the order of SparkCue, which starts at 1, so _drift takes one off. FROM_ABOVE is 3 and gives
// the third cloud: a single spark at a time, at y -1800 over the spot where Darro lies.
constexpr Cloud _gClouds[] = {
    {{3000, -700, 3000}, 900, 600, 17},   {{4500, -900, 3000}, 1600, 800, 26},
    {{6000, -1800, 2700}, 300, 0, 1},     {{6000, -200, 2700}, 300, 0, 1},
    {{5000, -1000, 3000}, 2200, 900, 27},
};

/// Every eighth frame, a few around the middle.
template <SparkCue CUE> bool _drift(Task*, s32 frame) {
    const Cloud& cloud = _gClouds[CUE - 1];
    // The frame test sits in the loop condition, so on the other frames the loop does not run at
    // all. NEAR_HER sends out 17 sparks on frame 0, 17 more on frame 8, and so on.
    for (s32 i = 0; frame % 8 == 0 && i != cloud.points; i++) {
        // A cloud without height leaves randomSwing out for y, and its sparks start at exactly
        // that level.
        const SVECTOR place = {static_cast<s16>(cloud.middle.vx + randomSwing(cloud.wide)),
                               static_cast<s16>(cloud.middle.vy + (cloud.high ? randomSwing(cloud.high) : 0)),
                               static_cast<s16>(cloud.middle.vz + randomSwing(cloud.wide)), 0};
        effectSpawn(EffectRow::shelterB1PodServiceGantrySpriteDriftTask, nullptr, SPARK_LOOK, &place);
    }
    return true;
}

// --- The scene

enum Track : s32 { HER, DARRO, SPARKS };
// Cue numbers are counted separately in each track: 1 means SHE_LISTENS, HE_IS_PLACED or NEAR_HER,
// depending on the track beside it.
constexpr SceneCue _gCues[] = {
    {HER, SHE_LISTENS,
     [](Task* scene) {
         tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gSheStands);
         _play(scene, LISTENS, 0);
     }},
    {HER, SHE_STANDS, _plays<STANDS, 0>},
    {HER, SHE_WALKS_OFF, _walkOff},
    {HER, WAVE_BEGINS, _beginWave},
    {HER, WAVE_ENDS, _endWave},
    {HER, SHE_LOOKS_UP, _plays<LOOKS_UP, 0>},
    {HER, SHE_STARES, _plays<STARES, 10>},
    {HER, SHE_SHAKES_HER_HEAD, _plays<SHAKES_HER_HEAD, 10>},
    {HER, SHE_ASKS, _plays<ASKS, 10>},
    {HER, SHE_CALLS, _plays<CALLS, 10>},
    {DARRO, HE_IS_PLACED, _placeHim},
    {DARRO, HE_IS_SEEN, _showHim},
    {DARRO, HE_STIRS, [](Task* scene) { figurePlay(scene, gScriptRequest<STIRS, 10>); }},
    {DARRO, HE_GLOWS, _glow},
    {SPARKS, NEAR_HER, _drift<NEAR_HER>},
    {SPARKS, IN_THE_HALL, _drift<IN_THE_HALL>},
    {SPARKS, FROM_ABOVE, _drift<FROM_ABOVE>},
    {SPARKS, FROM_BELOW, _drift<FROM_BELOW>},
    {SPARKS, EVERYWHERE, _drift<EVERYWHERE>},
};

// Can come at any point of the script. Pending cues go first, so that none starts something anew
// after the clearing up. The display is switched on because the script begins by switching it off,
// and a skip before its fade in would leave it so.
void _skip() {
    sceneDropCues();
    if (Task* const scene = sceneConductor()) {
        _endWave(scene);
    }
    SetDispMask(1);
}

// clang-format off
EvsCommand _gScript[] = {
    scriptCaptionFile(3, 384, 0), scriptCaptions(1), scriptRun(SetDispMask, 0), scriptCue(HER, SHE_LISTENS),
    scriptCue(DARRO, HE_IS_PLACED), scriptCue(SPARKS, NEAR_HER), sceneSelect(&_gSceneKey),
    sceneLoadSound(), scriptPause(), scriptRun(_shine, OPENING_LIGHTS), scriptWait(2), scenePlay(),
    scriptPause(), scriptFade<screenFadeInFromOffTask>(3), scriptPause(), scriptCue(HER, SHE_STANDS),
    scriptPause(), scriptCue(SPARKS, IN_THE_HALL), scriptPause(),

    scriptRun(_shine, REVEAL_LIGHTS), scriptCue(DARRO, HE_IS_SEEN), scriptCue(HER, SHE_LOOKS_UP),
    scriptPause(), scriptCue(HER, SHE_STARES), scriptPause(), scriptCue(HER, SHE_CALLS), scriptPause(),
    scriptCue(HER, SHE_SHAKES_HER_HEAD), scriptPause(), scriptCue(HER, SHE_ASKS), scriptPause(),
    scriptCue(SPARKS, FROM_ABOVE), scriptPause(), scriptPause(),

    scriptRun(_shine, WALK_LIGHTS), scriptCue(HER, SHE_WALKS_OFF), scriptPause(), scriptCue(HER, WAVE_BEGINS),
    scriptCue(SPARKS, FROM_BELOW), scriptPause(), scriptRun(_shine, NO_LIGHTS), scriptCue(HER, WAVE_ENDS),
    scriptCue(DARRO, HE_STIRS), scriptCue(SPARKS, EVERYWHERE), scriptPause(), scriptNoEffects(),
    scriptFade<screenFadeOutTask>(2), scriptCue(DARRO, HE_GLOWS), scriptWait(128), sceneFinish(),
    scriptWait(3), scriptEnd(),
};
// The screen is made black before _skip runs, since _skip switches the display on and the
// half-finished scene would show.
EvsCommand _gSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptRun(_skip), sceneCancel(), scriptCleanUp(), scriptView(43),
    scriptWait(3), scriptEnd(),
};
// clang-format on

/// The room goes on from this event, and ends the dark.
void _end(Task* scene) {
    // From and to are equal, so this fade holds full black instead of changing it.
    static constexpr RoomFade BLACK = {.from = 255, .to = 255};
    constexpr s32 EVENT = 30;
    roomFadeStart(BLACK, 0);
    scriptUseCaptionFile(0);
    scriptSetSceneEvent(EVENT);
    taskKill(scene);
}

constexpr ConductedScene _gScene = {
    .script = _gScript, .skipScript = _gSkipScript, .cues = _gCues, .end = _end};

// With the view as parent, his place is measured in the same space as the beams and the sparks.
void _begin(Task* scene) {
    rootOf(scene).parent = &gGfxViewCoord;
    sceneShiftTextures(scene, ENTRY);
    figureSetDrawMode(scene, ACTOR_DRAW_HIDE);
    figurePlay(scene, *scriptPose(LIES));
}
/// The view from behind would show this part's wrong side.
void _turnPart(Task* scene) {
    constexpr s32 PART = 18, LEANS = 1948;
    constexpr u8 VIEW_FROM_BEHIND = 46;
    // The matrix is written anew on every update, because figureMove has just posed the parts.
    GfxCoord& part = partOf(scene, PART);
    if (wantedView() == VIEW_FROM_BEHIND) {
        gfxRotMatrixZ(&part.coord, HALF_TURN, 0);
    } else {
        gfxRotMatrixX(&part.coord, LEANS, 0);
    }
    part.composeStamp = 0;
}
// The order counts: pose, then the correction of one part, then drawing. Conducting comes last
// because _end kills this task, and nothing after it may touch the scene.
void _update(Task* scene) {
    figureMove(scene);
    _turnPart(scene);
    figureShow(scene);
    _goOnPlaying(scene);
    sceneConduct(scene, workOf<SceneWork>(scene).phase, _gScene); // it may end here
}

// Rows are counted in gActor160900TaskDescriptors after the body. The gun and one hand share a
// joint and so move together.
constexpr AttachedPart _gParts[] = {
    {.row = 1, .joint = HAND_JOINT, .depth = 0, .hasOwnTextures = true},
    {.row = 2, .joint = HAND_JOINT, .depth = 0},
    {.row = 3, .joint = FREE_HAND_JOINT, .depth = 0},
};
constexpr FigureSpec _gDarro = {.clips = _gDarroClips,
                                .parts = _gParts,
                                .partTasks = gActor160900TaskDescriptors,
                                .startsHidden = true,
                                .isLitAlways = true};

} // namespace

// The body's row runs the whole scene, with SceneWork as its work area. The other rows are the
// parts that _gParts names by number, so their order must be kept.
TaskDesc gActor160900TaskDescriptors[] = {
    figureRow(figureTask<SceneWork, _gDarro, _update, _begin>,
              &CY_actors_actor_160900_actor_160900_gDarroBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDarroGun),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow,
                     &CY_actors_actor_160900_actor_160900_gDarroHandLeft),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow,
                     &CY_actors_actor_160900_actor_160900_gDarroHandRight),
    TASK_ROW_END,
};
