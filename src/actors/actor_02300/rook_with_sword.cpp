// The rook golem with a beam sword and a shield.
#include "actors/golems.h"
#include "shared/creatures/golem/golem_clips.h"

namespace {

using namespace golem;

CY_MODEL("actor_102300", _gGolemRookBody, GOLEM_PARTS);
CY_MODEL("actor_102300", _gGolemRookShield, 1);
// The sword's model comes from another set of data than the body and the shield.
CY_MODEL("actor_102000", _gGolemBeamSword, 1);

GOLEM_CLIPS("actor_102300", GOLEM_CLIPS_OF_ALL(gGolemIdleClip, gGolemWalkClip),
            (GOLEM_CLIP_WIND_UP, _gGolemRookBeamSwordChargeWindupClip),
            (GOLEM_CLIP_CHARGE, _gGolemRookBeamSwordChargeRunClip), //
            (GOLEM_CLIP_SLASH, _gGolemRookBeamSwordChargeSlashClip), (GOLEM_CLIP_SWING, gGolemSwordSwingClip),
            (GOLEM_CLIP_SWING_END, gGolemSwingRecoverClip), GOLEM_CLIPS_OF_ROOKS);

constexpr EnemyParams _gParams = golemRookParams(GOLEM_SWORD_ATTACKS);

// The place of SHIELD in the tables of tasks at the end: whoever reorders those has to change
// this, too.
enum Row : u8 { ROW_SHIELD = 2 };

// The kind names the first table of tasks, whichever of the three the rook itself came from, so
// shieldRow counts in that one.
constexpr GolemKind _gRook = {.traits = golemTraits(23),
                              .clips = _gClips.sets,
                              .params = &_gParams,
                              .tasks = gActor02300RookGolemTasks,
                              .shieldRow = ROW_SHIELD};

constexpr TaskDesc BODY = taskRowWithModel(TASK_PRIORITY_CREATURE, golemBodyTask<_gRook>, &_gGolemRookBody);
constexpr TaskDesc SWORD = taskRowWithModel(TASK_PRIORITY_CREATURE, golemSwordTask, &_gGolemBeamSword);
constexpr TaskDesc SHIELD = taskRowWithModel(TASK_PRIORITY_CREATURE, golemShieldTask, &_gGolemRookShield);

} // namespace

// The disc has it several times.
TaskDesc gActor02300RookGolemTasks[] = {BODY, SWORD, SHIELD};
// These have to keep the order of the first table, so that the rows mean the same in all three.
TaskDesc gActor102300RookGolemTasks[] = {BODY, SWORD, SHIELD};
TaskDesc gActor202300RookGolemTasks[] = {BODY, SWORD, SHIELD};
