// What the cafeteria's files share.
#pragma once

#include "main/tasks/task_types.h"

namespace cafeteria {

/// The numbers of their placements. When the fight begins, the woman's place is another's.
enum Figure : int { STRANGER = 0, WOMAN = 1, ORSK = 2 };

enum Progress : s32 { BEFORE_FIGHT, FIGHT_RUNS, FIGHT_WON };
/// It isn't saved: she can't reach a telephone before all is over.
extern s32 gProgress;

// --- What happens there: cafeteria_fight.cpp

void startFight();
/// She looks at the journal. When she takes it, Orsk comes.
void startFollowUp();

// --- Its scenes: cafeteria_scenes.cpp

/// When she comes in, everybody is where the story has left him.
void placeFigures();
void playOpening();
void playFightBegins();
void playFightIsOver();
void playFollowUp();
/// Where Orsk's last shot throws the stranger.
void layDownStranger(Task* stranger);
// Nothing in the room begins these two.
void playShaking();
void playAppearance();

} // namespace cafeteria

/// The picture is black for two seconds. Nothing in the room begins it.
void meridaneCafeteriaBlackoutTask(Task* task);
/// The fight, the follow-up, and the stranger that settles after Orsk's last shot.
extern TaskDesc gMeridaneCafeteriaSceneTasks[];
