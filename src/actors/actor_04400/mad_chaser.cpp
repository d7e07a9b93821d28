// The mad chaser of most of the shelter. What all of them do stands in shared/creatures/mad_chaser.
#include "shared/creatures/mad_chaser/mad_chaser.h"

#include "actors/strangers.h"
#include "main/tasks/task.h"

using namespace mad_chaser;

CY_MODEL_KEYED("model/actor_104400/_gChaserMadBody", gChaserMadBody, PARTS);
CY_MODEL_KEYED("model/actor_104400/_gChaserMadBurstHead", gChaserMadBurstHead, 1);
CY_MODEL_KEYED("model/actor_104400/_gChaserMadBurstArm", gChaserMadBurstArm, 1);
CY_MODEL_KEYED("model/actor_104400/_gChaserMadBurstTail", gChaserMadBurstTail, 1);

namespace {

MAD_CHASER_CLIPS("actor_104400");

constexpr MadChaserKind _gMadChaser = madChaserWith(_gClips);

} // namespace

TaskDesc gActor04400MadChaserTaskDescs[] = {
    madChaserRow<_gMadChaser>(&gChaserMadBody),
    madChaserHiddenRow<_gMadChaser>(&gChaserMadBody, false),
    taskRowWithCoord(TASK_PRIORITY_CREATURE, taskKill), // its file alone
    madChaserHiddenRow<_gMadChaser>(&gChaserMadBody, true),
};
