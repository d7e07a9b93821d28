// The mad chasers of the dumping hole. What all of them do stands in shared/creatures/mad_chaser.
#include "shared/creatures/mad_chaser/mad_chaser.h"

#include "actors/strangers.h"
#include "main/tasks/task.h"

using namespace mad_chaser;

namespace {

MAD_CHASER_CLIPS("actor_341700");
constexpr MadChaserKind _gMadChaser = madChaserWith(_gClips);

} // namespace

TaskDesc gActor341700MadChaserTaskDescs[] = {
    madChaserRow<_gMadChaser>(&gChaserMadBody),
    madChaserHiddenRow<_gMadChaser>(&gChaserMadBody, false),
    taskRowWithCoord(TASK_PRIORITY_CREATURE, taskKill), // its file alone
    madChaserHiddenRow<_gMadChaser>(&gChaserMadBody, true),
};
