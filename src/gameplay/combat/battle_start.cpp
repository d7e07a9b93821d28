// A battle begins: the room stands still in grey while the battle's song is loaded.
#include "gameplay/areas/area.h"
#include "gameplay/combat/battle_result.h"
#include "gameplay/hud/hud_state.h"
#include "gameplay/scripts/pad_script.h"
#include "main/flow/stagemode.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "stages/shelter/shelter_areas.h"

namespace {

constexpr s32 SOUND_AREA_EXIT = 11;
constexpr u8 MUSIC_IS_LOADED = 255;

constexpr s16 GREY_FRAMES = 30, LONG_GREY_FRAMES = 90;

enum StartState : s32 { START_BEGIN, START_MUSIC, START_WAIT };

// Moves the battle on to the fight in the HudState, so that the room goes on with that step once
// the mode has left.
void _begin(Task* task) {
    static_cast<HudState*>(task->spawnArg2.pointer)->battleStep = HUD_BATTLE_STEP_FIGHT;
    gGameSession->battleResetPending = 0;
    const GameLocationKey& location = gGameSession->location;
    task->killCountdown = isAt(location, STAGE_SHELTER, area::ShelterR48) ? LONG_GREY_FRAMES : GREY_FRAMES;
    sndEvtRequestScriptStart(SOUND_AREA_EXIT);
    padScriptSpawn(gPadScriptTransitionCommands, gPadScriptTransitionSegments);
    areaSetCurrentMapMark();
}

// When the song is to be skipped no task is spawned that could report it as loaded, so the state
// is set here; the mode would otherwise wait on it without end.
void _startMusic() {
    const u8 flags = gGameSession->flowFlags;
    if (flags & GAME_SESSION_FLOW_SKIP_ENDING_MUSIC) {
        gStageMusicLoadState = MUSIC_IS_LOADED;
        return;
    }
    gStageMusicParams = {};
    taskSpawnFromTable(gStageMusicTaskDesc, 0,
                       flags & GAME_SESSION_FLOW_LOAD_ENDING_MUSIC_ONLY ? STAGE_MUSIC_REQUEST_LOAD_ONLY
                                                                        : STAGE_MUSIC_REQUEST_COUNTDOWN,
                       0);
}

} // namespace

// Leaves when the countdown has run out and the song is loaded, whichever comes later: with 30
// grey frames and a song ready in frame 45, it leaves in frame 45. The countdown runs on below
// zero meanwhile, hence the comparison with <=. As it starts at 30 or more, a state left at loaded
// by an earlier song cannot end the mode before _startMusic() has run in the second frame.
void sceneBattleStartTransitionTask(Task* task) {
    if (task->state == START_BEGIN) {
        _begin(task);
        task->state = START_MUSIC;
    } else if (task->state == START_MUSIC) {
        _startMusic();
        task->state = START_WAIT;
    }
    task->killCountdown--;
    if (task->killCountdown <= 0 && gStageMusicLoadState == MUSIC_IS_LOADED) {
        taskKill(task);
        stageRequestModeTaskExit();
    }
}

TaskDesc gSceneBattleStartTransitionTaskDesc[] = {
    taskRow(TASK_PRIORITY_PROP, sceneBattleStartTransitionTask)};
