// The scene of the shelter's north walkway: a stinger hangs from the ceiling, strikes the heroine and drops
// away.
#include "actors/actor_341300/actor_341300.h"

#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/clips/scene_clips.h"
#include "shared/kit/creature.h"
#include "shared/scene/room_child.h"

#include <cstdlib>

using namespace actor_341300;

namespace {

constexpr s32 STINGER = 0; // its placement
// The script passes these numbers to scriptPose().
enum StingerClip : s32 { HANGS, STRIKES, DROPS };

// Each name becomes the number of its clip, which _she takes as a template argument.
SCENE_CLIPS(_gHers, PlayerClip, 48, "actor_341300", KESRA_PARTS,                           //
            (SHE_STANDS, CY_actors_actor_341300_actor_341300_gKesraStandClip),             //
            (SHE_IS_HIT, _gShelterB2NorthMaintenanceWalkwayPlayerHitByStingerClip),        //
            (SHE_LOOKS_AFTER_IT, _gShelterB2NorthMaintenanceWalkwayPlayerStingerCue5Clip), //
            (SHE_HEARS_IT, _gShelterB2NorthMaintenanceWalkwayPlayerHearStingerSpeakClip),  //
            (SHE_TURNS_TO_IT, _gShelterB2NorthMaintenanceWalkwayPlayerTurnToStingerClip));
// Clip and blend are template arguments, so each pair has a request of its own with a fixed
// address, and the command can be a constant in the script's table. Without a second argument she
// changes clips with no blend.
template <PlayerClip CLIP, s32 BLEND_FRAMES = 0>
constexpr EvsCommand _she = scriptPlayerPlays(&gScriptRequest<CLIP, BLEND_FRAMES, true>);

// A full turn is 4096, so 2047 about Z is half a turn. X and Z are those of the first shard point
// in walkway_debris.cpp, and stones from there fall out of the same spot.
constexpr ActorTransform _gStingerPlace = {{2090, -3480, 1440, 0}, {0, 0, 2047, 0}}; // upside down
constexpr ActorTransform _gPlayerScenePlace = {{2000, 0, 2250, 0}, {0, 2047, 0, 0}};
// She faces as she did in the scene, 1750 further along Z. Both scripts leave her here.
constexpr ActorTransform _gPlayerEndPlace = {{2000, 0, 4000, 0}, {0, 2047, 0, 0}};
constexpr EvsSceneKey _gSceneKey = {4, 13, 11};
// Sent at the end of both scripts, so the stinger gets the same order whether the scene is played
// or skipped.
constexpr const ActorCommand* DROPS_AWAY = &gScriptCommand<4, 30, 1>;

constexpr s32 CAPTIONS = 2, SOUND_CEILING = 0x541E0006;
constexpr s32 VIEW_OF_CEILING = 4, MUSIC_FADE = 60;
// Both scripts report this event, so what follows doesn't depend on whether the player watched.
constexpr s32 SCENE_EVENT_AFTERWARDS = 12;

// --- What the script calls

/// She keeps her eyes on the place where the stinger hangs.
void _turnPlayerTask(Task* task) {
    // 4096 is a full turn, so this is 11.25 degrees a frame, and half a turn takes 16 frames.
    constexpr s32 TURN_RATE = 128;
    const GameLocationKey& here = gGameSession->location;
    const Task* const player = gameGetTaskSlot(PLAYER);
    // The task ends itself when the player is gone, the event is over or no enemy is found for
    // this place. The key has the stage in its high byte and the area in the low one: 4 and 13
    // give 0x040D.
    if (!player || !gGameSession->eventState ||
        !sceneFindEnemyByPlaceKey(static_cast<u16>(here.stage << 8 | here.area))) {
        taskKill(task);
        return;
    }
    s16& yaw = gameActorOf(player)->rotation.vy;
    // The turn is signed and worked out anew each frame, so it still holds if she is moved
    // meanwhile. Only X and Z matter for a yaw, hence the height of 0.
    const s32 turn =
        yawDifference(yaw, yawTo(rootOf(player), {_gStingerPlace.pos.vx, 0, _gStingerPlace.pos.vz}));
    // A turn of 300 takes three frames: 128, 128 and then the last 44. Full steps to the end would
    // carry her past the mark and back again.
    if (std::abs(turn) > TURN_RATE) {
        yaw = static_cast<s16>(yaw + (turn > 0 ? TURN_RATE : -TURN_RATE));
    } else {
        yaw = static_cast<s16>(yaw + turn);
        taskKill(task);
    }
}

// These are indices into gActor341300ScriptTaskDescriptors and must keep the order of its rows.
enum ScriptTask : s32 { SCRIPT_TASK_PATCHES, SCRIPT_TASK_TURN_PLAYER };

// The script can pass a number but no descriptor, so the row is looked up here.
void _startScriptTask(s32 row) {
    roomChildSpawn(gActor341300ScriptTaskDescriptors[row], 0, 0);
}

// Spawns four puffs at one spot by her chest, the first with a look of its own and the other three
// alike. Without a player nothing is shown.
void _showHit() {
    constexpr s32 CHEST = 2, LOOKS[] = {0x10013300, 0x10112280, 0x10112280, 0x10112280};
    constexpr SVECTOR AT = {100, -200, -100, 0};
    const Task* const player = gameGetTaskSlot(PLAYER);
    for (const s32 look : LOOKS) {
        if (player) {
            effectSpawn(EFFECT_HIT_PUFF, &partOf(player, CHEST), look, &AT);
        }
    }
}

} // namespace

// The first two rows are picked by ScriptTask; a row put before them would make the script start
// the wrong task.
TaskDesc gActor341300ScriptTaskDescriptors[3] = {
    taskRow(TASK_PRIORITY_PROP, patchesTask), taskRow(TASK_PRIORITY_PROP, _turnPlayerTask),
    taskRow(TASK_PRIORITY_PROP, enemyTaskExit), // the room places it for the sake of its file
};

// clang-format off
EvsCommand gActor341300WalkwaySceneScript[] = {
    scriptMusicStop(MUSIC_FADE), scriptAddClips(PLAYER, &_gHers), scriptShow(PLAYER),
    scriptShowActor(STINGER), scriptView(VIEW_OF_CEILING), scriptActorAt(STINGER, &_gStingerPlace),
    scriptActorPlays(STINGER, scriptPose(HANGS)), _she<SHE_TURNS_TO_IT, 10>,
    scriptRun(_startScriptTask, SCRIPT_TASK_TURN_PLAYER), scriptRun(startDebris, 2),
    scriptSound(SOUND_CEILING), scriptCaptions(CAPTIONS), scriptPause(), scriptPause(),
    sceneSelect(&_gSceneKey), sceneLoadSound(), scriptPause(),

    scriptAt(PLAYER, &_gPlayerScenePlace), _she<SHE_IS_HIT>, scriptActorPlays(STINGER, scriptPose(STRIKES)),
    scriptWait(0), scenePlay(), scriptWait(5), scriptRun(_showHit), scriptPause(),
    scriptActorPlays(STINGER, scriptPose(DROPS)), scriptRun(startDebris, 0), scriptPause(),
    scriptRun(stopDebris, 0), _she<SHE_LOOKS_AFTER_IT>, scriptHideActor(STINGER), scriptRun(startDebris, 1),
    scriptPause(), scriptRun(stopDebris, 1), scriptRun(_startScriptTask, SCRIPT_TASK_PATCHES),
    _she<SHE_HEARS_IT>, scriptPause(), scriptRun(endPatches), scriptPause(), scriptPause(),

    scriptFadeOut(30), scriptWait(30), scriptFadeBack(0), _she<SHE_STANDS>,
    scriptAt(PLAYER, &_gPlayerEndPlace), scriptLetGo(), scriptCommand(STINGER, DROPS_AWAY), sceneFinish(),
    scriptViewBack(), scriptMusic(MUSIC_FADE), scriptSceneEvent(SCENE_EVENT_AFTERWARDS), scriptEnd(),
};
// A skip can come at any point of the scene, so this clears up whatever may be running:
// stopDebris() and endPatches() do nothing when there is nothing to end. It then leaves what the
// full script leaves: Kesra standing at her end place, the stinger's last command sent, the music
// back and the same scene event.
EvsCommand gActor341300WalkwaySceneSkipScript[] = {
    scriptBlack(), scriptMusicStop(0), // it can't begin again while it still fades
    scriptWait(8), scriptShow(PLAYER), scriptAt(PLAYER, &_gPlayerEndPlace), scriptAddClips(PLAYER, &_gHers),
    _she<SHE_STANDS>, scriptLetGo(), scriptCommand(STINGER, DROPS_AWAY), scriptRun(stopDebris, 0),
    scriptRun(stopDebris, 1), scriptRun(stopDebris, 2), scriptRun(endPatches), sceneCancel(), scriptWait(0),
    scriptViewAnew(VIEW_OF_CEILING), scriptMusic(MUSIC_FADE), scriptSceneEvent(SCENE_EVENT_AFTERWARDS),
    scriptCleanUp(), scriptBlackBack(), scriptWait(3), scriptEnd(),
};
// clang-format on
