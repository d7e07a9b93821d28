// Kesra comes round the hatch, and somebody shoots at what stands beside her. It is Darro, who begs her
// pardon and shows her the town.
#include "gameplay/areas/area.h"
#include "gameplay/areas/room_records.h"
#include "gameplay/heroine/player_actor.h"
#include "main/models/angles.h"
#include "main/sound/sound.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/saltreach_water_tank/water_tank.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "shared/scene/scene_task.h"
#include "shared/scene/screen_fade.h"

namespace {

// Heights grow downward: the roof in water_tank.cpp lies at -14400, 2400 above this deck.
constexpr s32 DECK = -12000;
constexpr ActorTransform _at(s32 x, s32 z, s16 yaw) {
    return {{x, DECK, z, 0}, {0, yaw, 0, 0}};
}
// Both tasks hand it to sceneConduct and it outlives them, so _play sets it back to SCENE_WAITS
// before each spawn; a scene would otherwise begin with the phase that the last one left.
ScenePhase _gPhase; // only one of the two plays

// --- The shot

constexpr s32 CAPTIONS_SHOT = 2, VIEW_EAST = 5;
constexpr s32 SOUND_WIND = 0x52150009, SOUND_SHOT = 0x52150006, SOUND_GLASS = 0x52150007;
// _gLooksSouth has only a yaw and its position stays zero, so it goes to scriptTurnTo and is no
// place for scriptAt.
constexpr ActorTransform _gAfterMovie = _at(2600, -450, 512), _gLooksSouth = {.rot = {.vy = FACING_SOUTH}};

/// Also for whoever has cut it short.
void _endMovie() {
    constexpr s32 FADE_FRAMES = 30, FADE_STEP = 8;
    sndEvtRequestStageScriptStop(SOUND_SHOT, FADE_FRAMES);
    sndEvtRequestStageScriptStop(SOUND_GLASS, FADE_FRAMES);
    // The movie's start has stopped the wind, so it has to be started anew here, or the deck would
    // stay without it after the scene.
    sndEvtRequestStageScriptStart(SOUND_WIND, 0, 0);
    screenFadeStart(screenFadeInTask, FADE_STEP);
}
constexpr RoomMovie _gMovie = {.view = 100,
                               .start = [] { sndEvtRequestStageScriptStop(SOUND_WIND, 60); },
                               .end = _endMovie,
                               .cue =
                                   [] {
                                       sndEvtRequestStageScriptStart(SOUND_SHOT, 0, 0);
                                       sndEvtRequestStageScriptStart(SOUND_GLASS, 0, 0);
                                   },
                               .cueFrame = 60}; // when our own disc's film shows the shot

// The wait is as long as the fade-out, so the screen is dark before the movie begins. Her new
// place and the view are set before scriptFadeBack, so that her jump to (2600, -450) is not seen.
EvsCommand _gShotScript[] = {
    she(PLAYER_ANIMATION_IDLE),
    scriptCaptions(CAPTIONS_SHOT),
    scriptPause(),
    scriptTurnTo(GAME_TASK_SLOT_PLAYER, &_gLooksSouth),
    scriptPause(),
    scriptFadeOut(30),
    scriptWait(30),
    scriptRun([] { roomMoviePlay(_gMovie); }),
    scriptWait(3),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gAfterMovie),
    sheIdles(),
    scriptView(VIEW_EAST),
    scriptFadeBack(1),
    scriptPause(),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
// A skip has to leave things as the full script does: she stands idle at _gAfterMovie, in
// VIEW_EAST, and is let go. A change to the end of one script belongs in the other too.
EvsCommand _gShotSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gAfterMovie),
    sheIdles(),
    scriptViewAnew(VIEW_EAST),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};
constexpr ConductedScene _gShot = {.script = _gShotScript, .skipScript = _gShotSkipScript};

// --- The two ways along which he leads her

constexpr s32 STEPS = 52;
// One position for each frame of a leg. _walk stops by STEPS, so both tables must have that
// length.
SVECTOR _gSaltreachWaterTankPlayerFirstLegPositions[STEPS],
    _gSaltreachWaterTankPlayerSecondLegPositions[STEPS];
ROOM_TABLE("saltreach_water_tank", _gSaltreachWaterTankPlayerFirstLegPositions);
ROOM_TABLE("saltreach_water_tank", _gSaltreachWaterTankPlayerSecondLegPositions);

// Moves her along one leg, a table entry per frame, and returns whether another follows. With 52
// entries, frame 50 returns true; frame 51 still places her, then ends the walk animation that the
// script began, and returns false. The frame is not checked, so it has to stay within 0 to 51.
template <const auto& POSITIONS, s16 YAW> bool _walk(Task*, s32 frame) {
    constexpr s32 BLEND_FRAMES = 8;
    const SVECTOR& at = POSITIONS[frame];
    const ActorTransform place = {{at.vx, at.vy, at.vz, 0}, {0, YAW, 0, 0}};
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &place);
    const bool goesOn = frame + 1 < STEPS;
    if (!goesOn) {
        scenePlayerStands(BLEND_FRAMES);
    }
    return goesOn;
}

enum Track : s32 { HERS };
enum Leg : s32 { FIRST_LEG = 1, SECOND_LEG };
constexpr SceneCue _gCues[] = {
    {HERS, FIRST_LEG, _walk<_gSaltreachWaterTankPlayerFirstLegPositions, -2047>},
    {HERS, SECOND_LEG, _walk<_gSaltreachWaterTankPlayerSecondLegPositions, FACING_EAST>},
};

// --- Darro

constexpr s32 DARRO = 0; // his placement
enum DarroClip : s32 {
    INTRODUCES_HIMSELF = 3,
    GREETS = 5,
    LISTENS = 8,
    TALKS = 10,
    RESTS = 14,
    WAS_AFRAID_TO_HIT = 18,
    APOLOGIZES = 19,
    IS_A_DETECTIVE = 20,
    ASKS_WHO_SENT_HER = 21,
    POINTS_AT_SHELTER = 22,
    PROPOSES = 24,
    EXPLAINS = 26,
};
constexpr EvsCommand _he(DarroClip clip) {
    return scriptActorPlays(DARRO, scriptClip(clip));
}

constexpr s32 CAPTIONS_DARRO = 3, VIEW_SOUTH = 2;
/// Less than half a turn from the east, so that he turns past the camera and not away from it.
constexpr s16 WEST_BY_SOUTH = FACING_WEST - 40;
// They face each other along z = -2750, he at x = 800 and she at 1900. Each leg has a start and an
// end for him: from z = -1000 to -2000, then from x = -200 to 1700.
constexpr ActorTransform _gBeforeHim = _at(1900, -2750, FACING_WEST),
                         _gHeTurns = _at(800, -2750, FACING_EAST),
                         _gHeLeads = _at(-2900, -1000, FACING_SOUTH),
                         _gHeHasLed = _at(-2900, -2000, FACING_SOUTH),
                         _gHeLeadsBack = _at(-200, -2950, FACING_EAST),
                         _gHeIsBack = _at(1700, -2950, WEST_BY_SOUTH),
                         _gSheIsBack = _at(760, -2750, FACING_EAST), _gHeLeaves = _at(3100, -1700, 512);

// On each leg both walk at once: scriptActorWalksTo moves him, while she needs two commands, one
// for the animation and a cue for the way itself. sceneDropCues comes before her last placing, so
// that no cue can move her off it again.
EvsCommand _gDarroScript[] = {
    {EVENT_SCRIPT_OPCODE_SET_CAP_DIRECT_VIEW_IDS, 1},
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gBeforeHim),
    sheIdles(),
    scriptActorAt(DARRO, &_gHeTurns),
    scriptShowActor(DARRO),
    _he(RESTS),
    scriptCaptions(CAPTIONS_DARRO),
    // He greets her, and explains the shot.
    scriptPause(),
    _he(GREETS),
    scriptPause(),
    _he(LISTENS),
    scriptPause(),
    _he(WAS_AFRAID_TO_HIT),
    scriptPause(),
    _he(APOLOGIZES),
    scriptPause(),
    _he(ASKS_WHO_SENT_HER),
    scriptPause(),
    _he(LISTENS),
    scriptPause(),
    _he(IS_A_DETECTIVE),
    // Along the railing in the west, and back in the south
    scriptPause(),
    scriptActorAt(DARRO, &_gHeLeads),
    scriptActorWalksTo(DARRO, &_gHeHasLed),
    she(PLAYER_ANIMATION_WALK),
    scriptCue(HERS, FIRST_LEG),
    scriptPause(),
    _he(POINTS_AT_SHELTER),
    scriptPause(),
    scriptActorAt(DARRO, &_gHeLeadsBack),
    scriptActorWalksTo(DARRO, &_gHeIsBack),
    she(PLAYER_ANIMATION_WALK),
    scriptCue(HERS, SECOND_LEG),
    scriptPause(),
    _he(EXPLAINS),
    scriptPause(),
    _he(PROPOSES),
    scriptPause(),
    scriptActorWalksTo(DARRO, &_gHeLeaves),
    scriptPause(),
    scriptRun(sceneDropCues),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gSheIsBack),
    sheIdles(),
    scriptActorShown(DARRO, ACTOR_DRAW_RELEASE),
    scriptView(VIEW_SOUTH),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
// A skip may come in the middle of a leg. The cues are dropped before scriptAt, as _walk would
// otherwise go on placing her from its table. The end is that of the full script: she is at
// _gSheIsBack, he is released, and the view is VIEW_SOUTH.
EvsCommand _gDarroSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptRun(sceneDropCues),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gSheIsBack),
    sheIdles(),
    scriptActorShown(DARRO, ACTOR_DRAW_RELEASE),
    scriptViewAnew(VIEW_SOUTH),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};
constexpr ConductedScene _gDarro = {.script = _gDarroScript, .skipScript = _gDarroSkipScript, .cues = _gCues};

// --- Their tasks

template <const ConductedScene& SCENE> void _conductTask(Task* task) {
    sceneConduct(task, _gPhase, SCENE);
}
TaskDesc _gShotTaskDesc = taskRow(TASK_PRIORITY_PROP, _conductTask<_gShot>);
TaskDesc _gDarroTaskDesc = taskRow(TASK_PRIORITY_PROP, _conductTask<_gDarro>);

void _play(TaskDesc& scene) {
    playerActorSetScriptedControl(false);
    _gPhase = SCENE_WAITS;
    roomChildSpawn(scene, 0, 0);
}

} // namespace

void water_tank::playShot() {
    _play(_gShotTaskDesc);
}
void water_tank::playDarro() {
    _play(_gDarroTaskDesc);
}
