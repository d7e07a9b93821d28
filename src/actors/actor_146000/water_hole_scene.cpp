// Kesra and Darro at the water hole by night, before they part or after the burner. Both talks lead on to the
// same place.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/clip_list.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

constexpr GameTaskSlot PLAYER = GAME_TASK_SLOT_PLAYER, COMPANION = GAME_TASK_SLOT_COMPANION;

CLIP_LIST(_gPlayerClips, "actor_146000", KESRA_PARTS, //
          _gSaltreachNightWaterHolePlayerAskClip, _gSaltreachNightWaterHolePlayerListenClip,
          _gSaltreachNightWaterHolePlayerAnswerClip, _gSaltreachNightWaterHolePlayerNodClip);
CLIP_LIST(_gDarroClips, "actor_146000", 20, //
          _gSaltreachNightWaterHoleDarroTalkClip, _gSaltreachNightWaterHoleDarroPointClip,
          _gSaltreachNightWaterHoleDarroExplainClip, _gSaltreachNightWaterHoleDarroNodClip);
constexpr AnimationBankCopyRequest _gHers = scriptClipBank(_gPlayerClips),
                                   _gHis = scriptClipBank(_gDarroClips);
enum Clip : s32 { ASKS = 48, LISTENS, ANSWERS, SHE_NODS, TALKS = 48, POINTS, EXPLAINS, HE_NODS };

constexpr u8 WARP_AFTER_TALK = 4, WARP_AFTER_BURNER = 2;
/// From now on somebody waits at the water tank, and nobody in the driveway, where Brask finds her.
constexpr AreaApplyRec _gAreaUpdates[] = {
    {.stage = STAGE_SALTREACH_NIGHT, .area = area::SaltreachWaterTank, .variant = 10},
    {.stage = STAGE_SALTREACH_NIGHT, .area = area::SaltreachDriveway, .variant = 10},
    {.stage = 255}};
constexpr s32 CAPTIONS_TALK = 1, CAPTIONS_AFTER_BURNER = 3; // the hatch has the second

/// Farther apart than the way in leaves them: he speaks with his hands.
constexpr ActorTransform _gSheStands = {{11000, 0, -2700, 0}, {0, 1024, 0, 0}};

// clang-format off
EvsCommand _gTalk[] = {
    scriptFadeOut(1), scriptCaptions(CAPTIONS_TALK), scriptHideWeapons(SCRIPT_BOTH),
    scriptAddClips(PLAYER, &_gHers), scriptAddClips(COMPANION, &_gHis), scriptAt(PLAYER, &_gSheStands),
    scriptPause(), scriptFadeBack(60),
    he(TALKS), scriptPause(), she(ASKS), scriptPause(), he(EXPLAINS), scriptPause(),
    she(LISTENS), scriptPause(), he(POINTS), scriptPause(), she(ANSWERS), scriptPause(),
    he(HE_NODS), scriptPause(), she(SHE_NODS), scriptPause(),
    scriptFadeOut(60), scriptWait(60), scriptRestoreWeapons(SCRIPT_BOTH), scriptEndSkipping(),
    scriptLeadsOn(), scriptWait(30), scriptEnd(),
};
EvsCommand _gAfterBurner[] = {
    scriptFadeOut(1), scriptCaptions(CAPTIONS_AFTER_BURNER), scriptHideWeapons(SCRIPT_BOTH),
    scriptAddClips(PLAYER, &_gHers), scriptAddClips(COMPANION, &_gHis), scriptAt(PLAYER, &_gSheStands),
    scriptPause(), scriptFadeBack(60),
    he(POINTS), scriptPause(), she(SHE_NODS), scriptPause(),
    scriptFadeOut(60), scriptWait(60), scriptRestoreWeapons(SCRIPT_BOTH), scriptEndSkipping(),
    scriptLeadsOn(), scriptWait(30), scriptEnd(),
};
EvsCommand _gSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptRestoreWeapons(SCRIPT_BOTH), scriptLeadsOn(),
    scriptWait(30), scriptEnd(),
};
// clang-format on

void _begin() {
    u8& warp = gMcSaveData[0].state.location.warp;
    if (gameFlagGetNibble(GAME_FLAG_BURNER_DEFEATED)) {
        evsStartScriptWithSkip(_gTalk, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gSkipScript);
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_DESERT_BY_NIGHT);
        warp = WARP_AFTER_TALK;
    } else {
        evsStartScriptWithSkip(_gAfterBurner, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gSkipScript);
        warp = WARP_AFTER_BURNER;
    }
}

void _sceneTask(Task* task) {
    if (task->state == 0) {
        task->state = 1;
        _begin();
    } else if (gGameSession->eventState != 1) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, 0);
        areaApplySavedUpdates(_gAreaUpdates);
        roomLeave(
            {.roomState = 2, .area = area::SaltreachDriveway, .warp = gMcSaveData[0].state.location.warp});
        taskKill(task);
    }
}

} // namespace

TaskDesc gActor146000WaterHoleSceneTasks[] = {taskRow(TASK_PRIORITY_PROP, taskKill),
                                              taskRow(TASK_PRIORITY_PROP, _sceneTask), TASK_ROW_END};
