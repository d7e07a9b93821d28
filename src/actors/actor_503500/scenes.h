// Oskvar's scenes, which his chamber starts.
#pragma once

#include "gameplay/scripts/script.h"
#include "main/tasks/task_types.h"

/// Story flag GAME_FLAG_BOSS_CHAMBER_SCENE_STEP
enum OskvarScene : s32 {
    OSKVAR_SCENE_NONE,
    OSKVAR_SCENE_INTRO,
    OSKVAR_SCENE_PHASE,
    OSKVAR_SCENE_DEFEAT,
    OSKVAR_SCENE_STAFF_CARD,
};

/// Each with the script to which Start skips; the change of phase has none.
extern EvsCommand gActor503500BossIntroScript[], gActor503500BossIntroSkipScript[];
extern EvsCommand gActor503500BossPhaseTransitionScript[];
extern EvsCommand gActor503500BossDefeatScript[], gActor503500BossDefeatSkipScript[];
extern TaskDesc gActor503500StaffCardSceneTaskDesc;

/// Clouds that rise at one of four places of the water, as long as the scene wants them.
extern TaskDesc gActor503500DriftEmitterTaskDesc;
