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
#include "main/disc/cdqueue.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/creature.h"

#include <cstdlib>
#include <iterator>

using namespace actor_341300;

namespace {

constexpr s32 STINGER = 0; // its placement

CY_CLIP("actor_341300", CY_actors_actor_341300_actor_341300_gKesraStandClip, KESRA_PARTS);
CY_CLIP("actor_341300", _gShelterB2NorthMaintenanceWalkwayPlayerHitByStingerClip, KESRA_PARTS);
CY_CLIP("actor_341300", _gShelterB2NorthMaintenanceWalkwayPlayerStingerCue5Clip, KESRA_PARTS);
CY_CLIP("actor_341300", _gShelterB2NorthMaintenanceWalkwayPlayerHearStingerSpeakClip, KESRA_PARTS);
CY_CLIP("actor_341300", _gShelterB2NorthMaintenanceWalkwayPlayerTurnToStingerClip, KESRA_PARTS);

/// They follow the 47 clips that she has anyway.
enum PlayerClip : s32 {
    PLAYER_STANDS = 48,
    PLAYER_IS_HIT,
    PLAYER_LOOKS_AFTER_IT,
    PLAYER_HEARS_IT,
    PLAYER_TURNS_TO_IT,
};
const AnimationSet* _gActor341300PlayerAnimationExtensionCopy[] = {
    nullptr,
    &CY_actors_actor_341300_actor_341300_gKesraStandClip,
    &_gShelterB2NorthMaintenanceWalkwayPlayerHitByStingerClip,
    &_gShelterB2NorthMaintenanceWalkwayPlayerStingerCue5Clip,
    &_gShelterB2NorthMaintenanceWalkwayPlayerHearStingerSpeakClip,
    &_gShelterB2NorthMaintenanceWalkwayPlayerTurnToStingerClip,
};
constexpr AnimationBankCopyRequest _gPlayerBank = {_gActor341300PlayerAnimationExtensionCopy,
                                                   std::size(_gActor341300PlayerAnimationExtensionCopy)};

constexpr AnimationPlayRequest _gPlayerStands = scriptRequest(PLAYER_STANDS, 0, true),
                               _gPlayerIsHit = scriptRequest(PLAYER_IS_HIT, 0, true),
                               _gPlayerLooksAfterIt = scriptRequest(PLAYER_LOOKS_AFTER_IT, 0, true),
                               _gPlayerHearsIt = scriptRequest(PLAYER_HEARS_IT, 0, true),
                               _gPlayerTurnsToIt = scriptRequest(PLAYER_TURNS_TO_IT, 10, true);

constexpr ActorTransform _gStingerPlace = {{2090, -3480, 1440, 0}, {0, 0, 2047, 0}}; // upside down
constexpr ActorTransform _gPlayerScenePlace = {{2000, 0, 2250, 0}, {0, 2047, 0, 0}};
constexpr ActorTransform _gPlayerEndPlace = {{2000, 0, 4000, 0}, {0, 2047, 0, 0}};
constexpr EvsSceneKey _gSceneKey = {4, 13, 11};
constexpr ActorCommand _gStingerExit = {.context = {.bytes = {4, 30}}, .command = 1};

constexpr s32 CAPTIONS = 2, SOUND_CEILING = 0x541E0006;
constexpr s32 VIEW_OF_CEILING = 4, MUSIC_FADE = 60;
constexpr s32 SCENE_EVENT_AFTERWARDS = 12;

// --- What the script calls

/// She keeps her eyes on the place where the stinger hangs.
void _actor341300TurnPlayerTowardScenePlacementTask(Task* task) {
    constexpr s32 TURN_RATE = 128;
    const GameLocationKey& here = gGameSession->location;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player || !gGameSession->eventState ||
        !sceneFindEnemyByPlaceKey(static_cast<u16>(here.stage << 8 | here.area))) {
        taskKill(task);
        return;
    }
    s16& yaw = gameActorOf(player)->rotation.vy;
    const s32 turn =
        yawDifference(yaw, yawTo(rootOf(player), {_gStingerPlace.pos.vx, 0, _gStingerPlace.pos.vz}));
    if (std::abs(turn) > TURN_RATE) {
        yaw = static_cast<s16>(yaw + (turn > 0 ? TURN_RATE : -TURN_RATE));
    } else {
        yaw = static_cast<s16>(yaw + turn);
        taskKill(task);
    }
}

enum ScriptTask : s32 { SCRIPT_TASK_PATCHES, SCRIPT_TASK_TURN_PLAYER };

void _startScriptTask(s32 row) {
    Task* const room = gameGetTaskSlot(GAME_TASK_SLOT_ROOM);
    if (Task* const task =
            room ? taskSpawnFromTable(gActor341300ScriptTaskDescriptors, row, 0, 0) : nullptr) {
        taskReparent(room, task);
    }
}

void _actor341300SpawnPlayerHitPuffs(s32) {
    constexpr s32 CHEST = 2;
    constexpr SVECTOR AT = {100, -200, -100, 0};
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    for (const s32 look : {0x10013300, 0x10112280, 0x10112280, 0x10112280}) {
        if (player) {
            effectSpawn(0x60055, &partOf(player, CHEST), look, &AT);
        }
    }
}

void _actor341300SetSceneEvent(s32 sceneEvent) {
    gMcSaveData[0].state.sceneEvent = static_cast<s8>(sceneEvent);
}

void _actor341300CancelScene(s32) {
    cdCmdCancelScene();
}

constexpr EvsCommand _startDebris(s32 emitter) {
    return scriptRun(_actor341300StartDebrisEmitterCallback, emitter);
}
constexpr EvsCommand _stopDebris(s32 emitter) {
    return scriptRun(_actor341300StopDebrisEmitterCallback, emitter);
}
constexpr EvsCommand _playerAt(const ActorTransform& place) {
    return scriptTellPlayer(GAME_ACTOR_MESSAGE_PLACE, scriptRecord(&place));
}

} // namespace

TaskDesc gActor341300ScriptTaskDescriptors[3] = {
    taskRow(TASK_PRIORITY_PROP, _actor341300TexturedQuadsTask),
    taskRow(TASK_PRIORITY_PROP, _actor341300TurnPlayerTowardScenePlacementTask),
    taskRow(TASK_PRIORITY_PROP, enemyTaskExit), // the room places it for the sake of its file
};

EvsCommand gActor341300WalkwaySceneScript[] = {
    {EVENT_SCRIPT_OPCODE_STOP_AREA_MUSIC, MUSIC_FADE},
    scriptTellPlayer(ANIMATION_MESSAGE_COPY_BANK_EXTENSION, scriptRecord(&_gPlayerBank)),
    scriptTellPlayer(GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, 1),
    scriptTellActor(STINGER, ACTOR_MESSAGE_SET_MODEL_DRAW, 1),
    {EVENT_SCRIPT_OPCODE_SET_VIEW, VIEW_OF_CEILING},
    scriptTellActor(STINGER, ACTOR_MESSAGE_PLACE, scriptRecord(&_gStingerPlace)),
    scriptActorPlays(STINGER, scriptPose(0)),
    scriptPlayerPlays(&_gPlayerTurnsToIt),
    scriptRun(_startScriptTask, SCRIPT_TASK_TURN_PLAYER),
    _startDebris(2),
    scriptSound(SOUND_CEILING),
    scriptCaptions(CAPTIONS),
    scriptPause(),
    scriptPause(),
    {EVENT_SCRIPT_OPCODE_SELECT_SCENE, &_gSceneKey},
    {EVENT_SCRIPT_OPCODE_START_SCENE_AUDIO},
    scriptPause(),
    _playerAt(_gPlayerScenePlace),
    scriptPlayerPlays(&_gPlayerIsHit),
    scriptActorPlays(STINGER, scriptPose(1)),
    scriptWait(0),
    {EVENT_SCRIPT_OPCODE_PLAY_SCENE_AUDIO},
    scriptWait(5),
    scriptRun(_actor341300SpawnPlayerHitPuffs),
    scriptPause(),
    scriptActorPlays(STINGER, scriptPose(2)),
    _startDebris(0),
    scriptPause(),
    _stopDebris(0),
    scriptPlayerPlays(&_gPlayerLooksAfterIt),
    scriptTellActor(STINGER, ACTOR_MESSAGE_SET_MODEL_DRAW, 0),
    _startDebris(1),
    scriptPause(),
    _stopDebris(1),
    scriptRun(_startScriptTask, SCRIPT_TASK_PATCHES),
    scriptPlayerPlays(&_gPlayerHearsIt),
    scriptPause(),
    scriptRun(_actor341300RequestTexturedQuadsExit),
    scriptPause(),
    scriptPause(),
    scriptFadeOut(30),
    scriptWait(30),
    scriptFadeBack(0),
    scriptPlayerPlays(&_gPlayerStands),
    _playerAt(_gPlayerEndPlace),
    scriptTellPlayer(GAME_ACTOR_MESSAGE_END_SCRIPTED),
    scriptTellActor(STINGER, ACTOR_COMMAND_MESSAGE_APPLY, scriptRecord(&_gStingerExit)),
    {EVENT_SCRIPT_OPCODE_FINISH_SCENE_STREAM},
    {EVENT_SCRIPT_OPCODE_RESTORE_VIEW},
    {EVENT_SCRIPT_OPCODE_START_AREA_MUSIC, MUSIC_FADE},
    scriptRun(_actor341300SetSceneEvent, SCENE_EVENT_AFTERWARDS),
    scriptEnd(),
};

EvsCommand gActor341300WalkwaySceneSkipScript[] = {
    {EVENT_SCRIPT_OPCODE_START_PRIMARY_FADE, SCREEN_FADE_SUBTRACT, 0},
    {EVENT_SCRIPT_OPCODE_STOP_AREA_MUSIC, 0}, // it can't begin again while it still fades
    scriptWait(8),
    scriptTellPlayer(GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, 1),
    _playerAt(_gPlayerEndPlace),
    scriptTellPlayer(ANIMATION_MESSAGE_COPY_BANK_EXTENSION, scriptRecord(&_gPlayerBank)),
    scriptPlayerPlays(&_gPlayerStands),
    scriptTellPlayer(GAME_ACTOR_MESSAGE_END_SCRIPTED),
    scriptTellActor(STINGER, ACTOR_COMMAND_MESSAGE_APPLY, scriptRecord(&_gStingerExit)),
    _stopDebris(0),
    _stopDebris(1),
    _stopDebris(2),
    scriptRun(_actor341300RequestTexturedQuadsExit),
    scriptRun(_actor341300CancelScene),
    scriptWait(0),
    {EVENT_SCRIPT_OPCODE_SET_DIRTY_VIEW, VIEW_OF_CEILING},
    {EVENT_SCRIPT_OPCODE_START_AREA_MUSIC, MUSIC_FADE},
    scriptRun(_actor341300SetSceneEvent, SCENE_EVENT_AFTERWARDS),
    {EVENT_SCRIPT_OPCODE_CLEANUP_SCENE},
    {EVENT_SCRIPT_OPCODE_RETURN_PRIMARY_FADE},
    scriptWait(3),
    scriptEnd(),
};
