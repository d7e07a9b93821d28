// Room 6 of the motel by day: Kesra finds that somebody has been here, and Darro stands before her.
#include "actors/town_scenes.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/light/lights.h"
#include "main/memory/objectives.h"
#include "main/sound/sound.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/figures/figure.h"
#include "shared/scene/conducted_figure.h"
#include "shared/scene/heroine.h"
#include "shared/scene/scene_task.h"
#include "shared/scene/screen_fade.h"

namespace {

// The model, the clip list and SceneWork's Figure all take this number of parts.
constexpr s32 DARRO_PARTS = 20;
CY_MODEL("actor_120500", CY_actors_actor_120500_actor_120500_gDarroBody, DARRO_PARTS);
CLIP_LIST(_gDarroClips, "actor_120500", DARRO_PARTS, _gSaltreachMotelRoom6DarroStandClip);
CLIP_LIST(_gPlayerClips, "actor_120500", KESRA_PARTS, //
          _gSaltreachMotelRoom6PlayerLookRoundClip, _gSaltreachMotelRoom6PlayerTurnClip,
          _gSaltreachMotelRoom6PlayerListenClip);
// Clips count from 1 in the order of _gPlayerClips, so the names here must follow that order.
enum PlayerClip : s32 { PLAYER_LOOKS_ROUND = 1, PLAYER_TURNS, PLAYER_LISTENS };
constinit SceneClips _gHerClips(_gPlayerClips);

// Angles have 4096 units to a turn: 2048 is half a turn, 3584 an eighth short of a whole one.
constexpr ActorTransform _gDuringMovie = {{6330, -3200, -4900, 0}, {0, 3584, 0, 0}},
                         _gAfterMovie = {{787, 0, 7000, 0}, {0, 3584, 0, 0}},
                         _gDarroInView = {{800, -12000, -2750, 0}, {0, 2048, 0, 0}};

constexpr s32 FADE_STEP = 8, CAPTIONS = 8, VIEW_AFTERWARDS = 5;
constexpr s32 SOUND_MOVIE = 0x521E0007;

// The script darkens the screen before it posts the movie, so the movie's end has to fade the
// picture in again. The sound started here is the one that _skipScene stops.
constexpr RoomMovie _gMovie = {.view = 100,
                               .end = [] { screenFadeStart(screenFadeInTask, FADE_STEP); },
                               .cue = [] { sndEvtRequestScriptStart(SOUND_MOVIE); }};

// --- What the script posts

enum Track : s32 { HERS, HIS, SCREEN };
// Cues are told apart by track and number together: HE_APPEARS and SCREEN_DARKENS are both 1.
// HE_LEAVES concerns Darro but is posted on her track, where it also takes the place of
// _keepHerAway.
enum HerCue : s32 { SHE_IS_AWAY = 2, SHE_IS_BACK, SHE_LISTENS, HE_LEAVES, SHE_RESTS };
enum HisCue : s32 { HE_APPEARS = 1 };
enum ScreenCue : s32 { SCREEN_DARKENS = 1, SCREEN_SHOWS_MOVIE };

/// Held there until the next cue: the movie's view looks elsewhere.
bool _keepHerAway(Task*, s32 frame) {
    if (frame == 0) {
        // Static, since its address is handed over and has to stay valid after this call. The
        // override lasts until _bringHerBack passes nullptr.
        static constexpr SVECTOR DIM = {2400, 2400, 2400, 0};
        worldCoordSetAmbientColorOverride(&DIM);
        scenePlayerPlays(_gHerClips, PLAYER_LOOKS_ROUND);
    }
    // Light and clip are set once, but the place is set again in every frame of the cue. Returning
    // true keeps the cue running.
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gDuringMovie);
    return true;
}

// Undoes what the cues did to her: the dim light of SHE_IS_AWAY, and the hiding by
// SCREEN_SHOWS_MOVIE. The cue SHE_IS_BACK and _skipScene both end here, with different clips.
void _bringHerBack(PlayerClip clip) {
    worldCoordSetAmbientColorOverride(nullptr);
    scenePlayerShow();
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gAfterMovie);
    scenePlayerPlays(_gHerClips, clip);
}

// Counterpart of HE_APPEARS. _skipScene calls it too, at a time when he may not have appeared yet.
void _hideDarro(Task* scene) {
    actorMsgSetDrawMode(scene, ACTOR_DRAW_RELEASE);
}

constexpr SceneCue _gCues[] = {
    {HERS, SHE_IS_AWAY, _keepHerAway},
    {HERS, SHE_IS_BACK,
     [](Task*) {
         screenFadeStart(screenFadeInTask, FADE_STEP);
         _bringHerBack(PLAYER_TURNS);
     }},
    {HERS, SHE_LISTENS, [](Task*) { scenePlayerPlays(_gHerClips, PLAYER_LISTENS, 8); }},
    {HERS, HE_LEAVES, _hideDarro},
    {HERS, SHE_RESTS, [](Task*) { scenePlayerStands(0); }},
    {HIS, HE_APPEARS,
     [](Task* scene) {
         // The buffer is what makes him visible, as _begin has already cleared his flags. Until
         // this cue his task runs unseen.
         tmdAllocPrimitiveBuffer(scene->extra.tmd);
         screenFadeStart(screenFadeInTask, FADE_STEP);
         actorMsgPlaceInView(scene, _gDarroInView);
     }},
    {SCREEN, SCREEN_DARKENS, [](Task*) { screenFadeStart(screenFadeOutTask, FADE_STEP); }},
    {SCREEN, SCREEN_SHOWS_MOVIE,
     [](Task*) {
         // She is hidden before the movie starts and stays so until _bringHerBack shows her.
         scenePlayerHide();
         roomMoviePlay(_gMovie);
     }},
};

// --- The script

EvsCommand _gScript[] = {
    scriptCaptions(CAPTIONS),
    scriptCue(HERS, SHE_IS_AWAY),
    scriptPause(),
    scriptPause(),
    scriptPause(),
    scriptCue(SCREEN, SCREEN_DARKENS),
    scriptPause(),
    scriptCue(SCREEN, SCREEN_SHOWS_MOVIE),
    scriptWait(3),
    scriptPause(),
    scriptCue(HIS, HE_APPEARS),
    scriptPause(),
    scriptCue(SCREEN, SCREEN_DARKENS),
    scriptPause(),
    scriptCue(HERS, HE_LEAVES),
    scriptPause(),
    scriptCue(HERS, SHE_IS_BACK),
    scriptPause(),
    scriptCue(HERS, SHE_LISTENS),
    scriptPause(),
    scriptCue(HERS, SHE_RESTS),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};

// Brings about the state in which the full script would have left the room. The cues are dropped
// first, or _keepHerAway could put her back into the movie's place and SCREEN_DARKENS or
// HE_APPEARS could still change the picture.
void _skipScene() {
    sndEvtRequestScriptStop(SOUND_MOVIE, 10);
    sceneDropCues();
    // There may be no conductor at this moment; then there is no Darro to hide, but she still has
    // to be brought back.
    if (Task* const scene = sceneConductor()) {
        _hideDarro(scene);
    }
    _bringHerBack(PLAYER_LISTENS);
}

// The screen goes black and gets 8 frames before _skipScene moves anybody, so the jump isn't seen.
// The view is set and the scene cleaned up before the black is taken back.
EvsCommand _gSkipScript[] = {
    scriptBlack(), scriptWait(8),   scriptRun(_skipScene), scriptView(VIEW_AFTERWARDS),
    scriptWait(2), scriptCleanUp(), scriptBlackBack(),     scriptWait(8),
    scriptLetGo(), scriptEnd(),
};

// --- Its task has Darro's body. The room spawns it, and waits for its end.

constexpr ConductedScene _gScene = {
    .script = _gScript,
    .skipScript = _gSkipScript,
    .cues = _gCues,
    .begin =
        [](Task*) {
            scenePlayerStands(10);
            // Set at the start, so it doesn't depend on whether the scene is watched to its end.
            objectiveSet(OBJECTIVE_MOTEL_ROOM_6_DARRO_SEEN);
        },
    .end = [](Task* scene) { taskRequestKill(scene, 0); },
};

// Figure comes first as the base, so the figure's code finds its own fields; figureConduct keeps
// its progress in phase.
struct SceneWork : Figure<DARRO_PARTS> {
    ScenePhase phase;
};

// Hangs him under the view's coordinates and puts him into clip 1, the only one in his list.
void _begin(Task* scene) {
    rootOf(scene).parent = &gGfxViewCoord;
    scene->extra.tmd->flags = 0; // he is seen when he gets a buffer
    figurePlay(scene, *scriptPose(1));
}

constexpr auto _gMessages = messageTable({
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<actorMsgSetDrawMode>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceInView>},
});
constexpr FigureSpec _gDarro = {
    .clips = _gDarroClips, .messages = _gMessages, .middle = 0, .isLitAlways = true};

} // namespace

// Row 0 ends its task as soon as it runs; the scene itself is row 1.
TaskDesc gActor120500EmptyPlacementTaskDesc[] = {
    taskRow(TASK_PRIORITY_PROP, taskKill),
    figureRow(figureTask<SceneWork, _gDarro, figureConduct<SceneWork, _gScene>, _begin>,
              &CY_actors_actor_120500_actor_120500_gDarroBody),
    TASK_ROW_END,
};
