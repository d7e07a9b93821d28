// The modes between which a battle runs: the grey picture at its start, and the panel that counts what it
// brought.
#pragma once

#include "main/tasks/task_types.h"

/// The second spawn argument is the HudState.
extern TaskDesc gSceneBattleStartTransitionTaskDesc[];
void sceneBattleStartTransitionTask(Task* task);

enum SceneBattleOutcome : s32 { SCENE_BATTLE_WON = 0, SCENE_BATTLE_ESCAPED = 1 };
/// The first spawn argument is a SceneBattleOutcome, the second the HudState, or null when the room is left.
extern TaskDesc gSceneBattleResultTaskDesc[];
/// The content of the panel. It answers with UI_RESULT_CONFIRMED.
void itemMenuBattleResultTask(Task* task);

/// True in the shooting gallery, whose battles are courses with rules and results of their own.
bool sceneIsInShootingGallery();
