// The first time she comes here: she falters, the picture turns grey, and a girl walks through the tunnel.
// Something flies past her; then one looks up a shaft that isn't there, and the girl stands above.
#include "actors/shelter_scenes.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/views/view.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/grey_picture.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/shelter_b1_pod_access_tunnel/pod_access_tunnel.h"
#include "shared/clips/scene_clips.h"
#include "shared/figures/figure.h"
#include "shared/scene/room_child.h"
#include "vantic/libgpu.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

constexpr s32 GIRL = 0; // her placement
// Both the moving picture and the camera's pan begin only while the shaft's view is on. If the
// script changes view, this number has to go with it.
constexpr u8 VIEW_SHAFT = 11, VIEW_AFTERWARDS = 2;

// --- The picture: one pushes another down, 240 lines in so many frames

/// The disc brings both, in 256 colours each.
struct ScenePicture {
    // The place in video memory. Across it is counted in 16-bit words, each of which holds two of
    // the picture's texels.
    s16 x, y;
    u16 palette;
};
constexpr ScenePicture UPPER = {832, 0, 0x3FC0}, LOWER = {576, 256, 0x4000};

/// Rows `from` on, so many of them, `top` from the screen's middle.
void _drawRows(const ScenePicture& picture, s32 from, s32 rows, s32 top) {
    // A sprite's texture coordinates are bytes, so one piece can be 256 texels wide at most. The
    // screen's width is cut into such pieces, and the last one takes what is left over. With no
    // rows to show nothing is drawn.
    constexpr s32 PAGE = 256;
    for (s32 left = 0; left < DISPLAY_WIDTH && rows > 0; left += PAGE) {
        SPRT* const piece = allocPrim<SPRT>();
        SetSprt(piece);
        SetShadeTex(piece, 1);
        piece->x0 = static_cast<s16>(left - DISPLAY_WIDTH / 2);
        piece->y0 = static_cast<s16>(top);
        piece->u0 = 0;
        piece->v0 = static_cast<u8>(from);
        piece->w = static_cast<s16>(std::min(PAGE, DISPLAY_WIDTH - left));
        piece->h = static_cast<s16>(rows);
        piece->clut = picture.palette;
        addPrim(otEntry(OT_LAST_ENTRY), piece);
        DR_TPAGE* const page = allocPrim<DR_TPAGE>();
        // Two texels share a word, so 256 pixels further right on the screen are only 128 further
        // in video memory: the second piece of UPPER begins at 832 + 128 = 960.
        SetDrawTPage(page, 0, 1, GetTPage(TEXELS_8_BIT, 0, picture.x + left / 2, picture.y));
        // addPrim puts each new entry in front of the earlier ones. The page is added after its
        // sprite and so takes effect before it, which the sprite needs to find its texture.
        addPrim(otEntry(OT_LAST_ENTRY), page);
    }
}

/// spawnArg1: in how many frames. killCountdown counts them; extraState is how far it is, in 65536ths.
void _imageScrollTask(Task* task) {
    constexpr s32 LINES = DISPLAY_HEIGHT, FIXED_ONE = 0x10000, TOP = -DISPLAY_HEIGHT / 2;
    constexpr s16 HOLDS = 46;
    // Until its first run the task wants the shaft's view. After that it ignores the view's number
    // and stays until the next view is ready or the event is over, so that no gap shows at the
    // change.
    const bool isOver = task->state ? gGameSession->viewReady || !gGameSession->eventState
                                    : gGameSession->location.view != VIEW_SHAFT;
    // The number of frames is a divisor further down, so zero or less has to end the task here.
    if (isOver || task->spawnArg1.value <= 0) {
        taskKill(task);
        return;
    }
    task->state = 1;
    s32& offset = task->extraState.value;
    // The lower picture stands still for 46 frames first. After that 240 lines in 240 frames make
    // 65536 a frame, exactly one line; other lengths keep their fractions, and the limit stops the
    // picture at its full height.
    if (task->killCountdown < HOLDS) {
        task->killCountdown++;
    } else {
        offset = std::min(offset + LINES * FIXED_ONE / task->spawnArg1.value, LINES * FIXED_ONE);
    }
    const s32 seam = offset / FIXED_ONE;
    _drawRows(UPPER, std::max(LINES - 1 - seam, 0), std::min(seam + 1, LINES), TOP);
    _drawRows(LOWER, 0, LINES - seam, TOP + seam);
}
TaskDesc _gImageScrollTaskDesc = taskRow(TASK_PRIORITY_PROP, _imageScrollTask);
void _startImageScroll(s32 frames) {
    roomChildSpawn(_gImageScrollTaskDesc, frames, 0);
}

/// The girl stays behind with the picture. The room's own camera stays where it is.
ViewCamera _gPannedCamera;
// The pan ends after its frames, or earlier if the view changes or the place has no camera.
void _panSceneCameraTask(Task* task) {
    constexpr s32 STEP = 16;
    s32& frame = task->extraState.value;
    const ViewCamera* const camera = viewGetMappedCamera(&gGameSession->location);
    if (frame >= task->spawnArg1.value || gGameSession->location.view != VIEW_SHAFT || !camera) {
        taskKill(task);
        return;
    }
    frame++;
    // Each frame starts afresh from the room's camera and shifts the copy by 16 times the frame's
    // number. So nothing adds up from frame to frame: the shift is 16 in the first one and 2400 in
    // the 150th.
    _gPannedCamera = *camera;
    const VECTOR down = {0, STEP * frame, 0, 0};
    VECTOR way;
    ApplyTransposeMatrixLV(&_gPannedCamera.transform, &down, &way);
    moveBy(_gPannedCamera.transform, way);
    viewQueueCamera(&_gPannedCamera);
}
TaskDesc _gPanSceneCameraTaskDesc = taskRow(TASK_PRIORITY_PROP, _panSceneCameraTask);
// The script starts this 44 frames after the picture, so the pan sets in about when the picture's
// 46 frames of standing still are over.
void _startSceneCameraPan(s32 frames) {
    roomChildSpawn(_gPanSceneCameraTaskDesc, frames, 0);
}

void _startFlightController() {
    taskSpawnFromTable(gActor141000FlightTasks, 0, 0, 0);
}

// --- Her clips in it, from 48 on, and the girl's

SCENE_CLIPS(_gPlayerSceneAnimationSets, PlayerClip, 48, "shelter_b1_pod_access_tunnel", KESRA_PARTS, //
            (SHE_STANDS, _gShelterB1PodAccessTunnelStandClip),                                       //
            (SHE_FALTERS, _gShelterB1PodAccessTunnelFalterClip),                                     //
            (SHE_KNEELS, _gShelterB1PodAccessTunnelKneelClip),                                       //
            (SHE_RISES, _gShelterB1PodAccessTunnelRiseClip),                                         //
            (SHE_SHAKES_HER_HEAD, _gShelterB1PodAccessTunnelShakeHeadClip),                          //
            (SHE_LOOKS_ROUND, _gShelterB1PodAccessTunnelLookRoundClip),                              //
            (SHE_LISTENS, _gShelterB1PodAccessTunnelListenClip));
// The numbers are those of the girl's own clips, not of the heroine's set above. From 4 on they
// count up to 10 for walking, so a name put in between would make her play the wrong clips.
enum GirlClip : s32 {
    GIRL_RUNS = 2,
    GIRL_CALLS = 4,
    GIRL_LISTENS,
    GIRL_NODS,
    GIRL_POINTS,
    GIRL_TURNS,
    GIRL_SHAKES_HER_HEAD,
    GIRL_WALKS,
    GIRL_STANDS = 1,
};
constexpr EvsCommand _girl(GirlClip clip) {
    return scriptActorPlays(GIRL, scriptClip(clip));
}

// A place, then a turn, in which 4096 is the full circle. She walks towards smaller z with 2048,
// half a turn, and runs back with none. Up is negative: above the shaft she stands at the same x
// and z, 3410 higher.
constexpr ActorTransform _gSheComesIn = {{1740, 0, -5750, 0}, {}}, _gSheFalters = {{1740, 0, -5400, 0}, {}},
                         _gSheIsBack = {{1740, 0, -5480, 0}, {}},
                         _gGirlWalksFrom = {{1740, 0, -1500, 0}, {0, 2048, 0, 0}},
                         _gGirlWalksTo = {{1740, 0, -3300, 0}, {0, 2048, 0, 0}},
                         _gGirlIsPassed = {{1500, 0, -3300, 0}, {0, 1500, 0, 0}},
                         _gGirlRunsFrom = {{1600, 0, -3200, 0}, {}}, _gGirlRunsTo = {{1740, 0, -1300, 0}, {}},
                         _gGirlInShaft = {{3620, 0, -1744, 0}, {0, 1024, 0, 0}},
                         _gGirlAbove = {{3620, -3410, -1744, 0}, {0, 1024, 0, 0}};
constexpr ActorMotionWalkAnim _gWalk = {GIRL_WALKS, GIRL_STANDS}, _gRun = {GIRL_RUNS, GIRL_STANDS};
// The two differ only in the command: 1 is sent before she walks, 2 before she runs.
constexpr ActorCommand _gSlowly = {.context = {.bytes = {4, 17}}, .command = 1},
                       _gFast = {.context = {.bytes = {4, 17}}, .command = 2};

constexpr EvsSceneKey _gEntrySceneKey = {4, 10, 11};
// This number is missing from the room's own list of captions, and has to stay free there.
constexpr s32 CAPTIONS_VISION = 2;

// clang-format off
EvsCommand _gEntrySceneScript[] = {
    scriptAddClips(PLAYER, &_gPlayerSceneAnimationSets), scriptLight(100),
    scriptMusicStop(0), scriptHideActor(GIRL), scriptCaptions(CAPTIONS_VISION),
    sceneSelect(&_gEntrySceneKey), sceneLoadSound(), scriptPause(),

    she(SHE_LISTENS), scriptAt(PLAYER, &_gSheComesIn), scriptWait(0), scenePlay(), scriptPause(),
    she(SHE_FALTERS), scriptAt(PLAYER, &_gSheFalters), scriptWait(4), scriptRun(roomShowGrey, 12),
    scriptPause(), scriptFadeOut(30), scriptPause(), scriptFadeBack(30),

    scriptHide(PLAYER), scriptShowActor(GIRL), scriptCommand(GIRL, &_gSlowly),
    scriptActorAt(GIRL, &_gGirlWalksFrom), scriptActorWalksTo(GIRL, &_gGirlWalksTo, &_gWalk), scriptWait(110),
    _girl(GIRL_CALLS), scriptWait(6), _girl(GIRL_LISTENS), scriptPause(), scriptPause(), scriptPause(),
    scriptRun(_startFlightController), scriptPause(),

    _girl(GIRL_NODS), scriptActorAt(GIRL, &_gGirlIsPassed), scriptPause(),
    scriptCommand(GIRL, &_gFast), scriptActorAt(GIRL, &_gGirlRunsFrom),
    scriptActorWalksTo(GIRL, &_gGirlRunsTo, &_gRun), scriptWait(20), scriptFadeOut(30), scriptWait(30),
    scriptPause(), scriptWait(30), _girl(GIRL_POINTS), scriptActorAt(GIRL, &_gGirlInShaft), scriptFadeBack(30),

    scriptRun(_startImageScroll, 240), scriptWait(44),
    scriptRun(_startSceneCameraPan, 150), scriptPause(),
    _girl(GIRL_TURNS), scriptActorAt(GIRL, &_gGirlAbove), scriptPause(),
    _girl(GIRL_SHAKES_HER_HEAD), scriptPause(), scriptFadeOut(30), scriptWait(30), scriptPause(),

    scriptShow(PLAYER), scriptHideActor(GIRL), she(SHE_KNEELS), scriptAt(PLAYER, &_gSheIsBack),
    scriptFadeBack(30), scriptWait(30), scriptBlendPictures(true), scriptWait(35), scriptBlendPictures(false),
    she(SHE_RISES), scriptPause(), she(SHE_SHAKES_HER_HEAD), scriptPause(),
    she(SHE_LOOKS_ROUND), scriptWait(30), she(SHE_STANDS), scriptPause(),
    scriptLetGo(), scriptLightBack(), sceneFinish(), scriptMusic(0), scriptView(VIEW_AFTERWARDS),
    scriptWait(3), scriptEnd(),
};
// A skip can come at any moment, so this brings about everything the full scene leaves behind: the
// heroine shown at the same spot, the girl hidden, light and music back, and view 2. The screen is
// black first and comes back last, so that none of these jumps is seen. The effects are cancelled
// because something may still be flying.
EvsCommand _gEntrySceneSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptAt(PLAYER, &_gSheIsBack), scriptLetGo(), scriptShow(PLAYER),
    scriptHideActor(GIRL), scriptLightBack(), sceneCancel(), scriptMusic(0), scriptWait(0),
    scriptViewAnew(VIEW_AFTERWARDS), scriptWait(2), scriptRun(roomEffectRequestCancelAll), scriptCleanUp(),
    scriptBlackBack(), scriptWait(8), scriptEnd(),
};
// clang-format on

} // namespace

// This only starts the scene. The room notes it as seen right afterwards, so it doesn't come again
// even if she skips it.
void pod_access_tunnel::playVision() {
    evsStartScriptWithSkip(_gEntrySceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gEntrySceneSkipScript);
}
