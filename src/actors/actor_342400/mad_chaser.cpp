// The mad chasers of the garbage incinerator. What all of them do stands in shared/creatures/mad_chaser.
#include "shared/creatures/mad_chaser/mad_chaser.h"

#include "actors/strangers.h"

using namespace mad_chaser;

namespace {

MAD_CHASER_CLIPS("actor_342400");
constexpr MadChaserKind _gMadChaser = madChaserWith(_gClips);

} // namespace

TaskDesc gActor342400MadChaserTaskDescs[] = {
    madChaserRow<_gMadChaser>(&gChaserMadBody),
    madChaserHiddenRow<_gMadChaser>(&gChaserMadBody, false),
};
