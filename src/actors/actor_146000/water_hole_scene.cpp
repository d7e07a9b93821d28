// Kesra and Darro at the water hole by night, before they part or after the burner. Both talks lead on to the
// same place.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/scene_clips.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// These names and his share one scope, hence SHE_NODS and HE_NODS for the clip that both have.
SCENE_CLIPS(_gHers, HerClip, 48, "actor_146000", KESRA_PARTS,     //
            (ASKS, _gSaltreachNightWaterHolePlayerAskClip),       //
            (LISTENS, _gSaltreachNightWaterHolePlayerListenClip), //
            (ANSWERS, _gSaltreachNightWaterHolePlayerAnswerClip), //
            (SHE_NODS, _gSaltreachNightWaterHolePlayerNodClip));
SCENE_CLIPS(_gHis, HisClip, 48, "actor_146000", 20,                //
            (TALKS, _gSaltreachNightWaterHoleDarroTalkClip),       //
            (POINTS, _gSaltreachNightWaterHoleDarroPointClip),     //
            (EXPLAINS, _gSaltreachNightWaterHoleDarroExplainClip), //
            (HE_NODS, _gSaltreachNightWaterHoleDarroNodClip));

constexpr u8 WARP_AFTER_TALK = 4, WARP_AFTER_BURNER = 2;
/// From now on somebody waits at the water tank, and nobody in the driveway, where Brask finds her.
constexpr auto _gAreaUpdates =
    areaChanges(STAGE_SALTREACH_NIGHT, {{area::SaltreachWaterTank, 10}, {area::SaltreachDriveway, 10}});
// Each talk selects its captions in the row after the first fade, while the picture is still dark.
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
// Built like the longer talk, with only two clips. Weapons come back after the closing fade has
// been waited out, and skipping ends before scriptLeadsOn, so that the skip script cannot lead on
// a second time.
EvsCommand _gAfterBurner[] = {
    scriptFadeOut(1), scriptCaptions(CAPTIONS_AFTER_BURNER), scriptHideWeapons(SCRIPT_BOTH),
    scriptAddClips(PLAYER, &_gHers), scriptAddClips(COMPANION, &_gHis), scriptAt(PLAYER, &_gSheStands),
    scriptPause(), scriptFadeBack(60),
    he(POINTS), scriptPause(), she(SHE_NODS), scriptPause(),
    scriptFadeOut(60), scriptWait(60), scriptRestoreWeapons(SCRIPT_BOTH), scriptEndSkipping(),
    scriptLeadsOn(), scriptWait(30), scriptEnd(),
};
// Serves both talks, so it holds only what they have in common. No row lifts the black again,
// because the room is left from here.
EvsCommand _gSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptRestoreWeapons(SCRIPT_BOTH), scriptLeadsOn(),
    scriptWait(30), scriptEnd(),
};
// clang-format on

void _begin() {
    // A reference into the saved location: what is assigned below stays there until _sceneTask
    // reads it at the end of the scene.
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

// Starts the scene in its first call and then looks once a call whether it is over. What changes
// in the world waits until then, so it is the same for a talk that was watched and one that was
// skipped.
void _sceneTask(Task* task) {
    if (task->state == 0) {
        // Set before anything else, so the script is started once only. The event state is first
        // looked at in the next call, when the script has been started.
        task->state = 1;
        _begin();
    } else if (gGameSession->eventState != 1) {
        // The schedule and the area changes are written before the room is left, so that they are
        // already in place when the next area is entered.
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, 0);
        areaApplySavedUpdates(_gAreaUpdates);
        // The area is the same after both talks; only the warp, chosen when the scene began,
        // differs.
        roomLeave(
            {.roomState = 2, .area = area::SaltreachDriveway, .warp = gMcSaveData[0].state.location.warp});
        // Without this the next call would find the scene over once more and leave the room again.
        taskKill(task);
    }
}

} // namespace

// The scene is row 1. A task started from row 0 only ends itself.
TaskDesc gActor146000WaterHoleSceneTasks[] = {taskRow(TASK_PRIORITY_PROP, taskKill),
                                              taskRow(TASK_PRIORITY_PROP, _sceneTask), TASK_ROW_END};
