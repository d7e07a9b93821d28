// The pawn golem with a beam sword.
#include "actors/golems.h"
#include "shared/creatures/golem/golem_clips.h"

namespace {

using namespace golem;

CY_MODEL("actor_102000", _gGolemPawnBody, GOLEM_PARTS);
CY_MODEL("actor_102000", _gGolemBeamSword, 1);

// Also defines _gClips, from which the kind below takes its sets.
GOLEM_CLIPS("actor_102000", GOLEM_CLIPS_OF_ALL(gGolemIdleClip, gGolemWalkClip),
            (GOLEM_CLIP_WIND_UP, gGolemPawnBeamSwordChargeWindupClip),
            (GOLEM_CLIP_CHARGE, gGolemPawnBeamSwordChargeRunClip), //
            (GOLEM_CLIP_SLASH, gGolemPawnBeamSwordChargeSlashClip), (GOLEM_CLIP_SWING, gGolemSwordSwingClip),
            (GOLEM_CLIP_SWING_END, gGolemSwingRecoverClip));

constexpr EnemyParams _gParams = golemPawnParams(GOLEM_SWORD_ATTACKS);

// Names the task table that is defined further down, so the header has to declare it.
constexpr GolemKind _gPawn = {.traits = golemTraits(20),
                              .clips = _gClips.sets,
                              .params = &_gParams,
                              .tasks = gActor02000PawnGolemTasks};

// The kind is a template argument, which is why it has to be a constant with a fixed address.
constexpr TaskDesc BODY = taskRowWithModel(TASK_PRIORITY_CREATURE, golemBodyTask<_gPawn>, &_gGolemPawnBody);
constexpr TaskDesc SWORD = taskRowWithModel(TASK_PRIORITY_CREATURE, golemSwordTask, &_gGolemBeamSword);

} // namespace

// The disc has it several times.
TaskDesc gActor02000PawnGolemTasks[] = {BODY, SWORD};
// The kind refers to the first table only, whichever copy is used. Keep the rows of all four equal
// and in the same order, the body before the sword.
TaskDesc gActor102000PawnGolemTasks[] = {BODY, SWORD};
TaskDesc gActor202000PawnGolemTasks[] = {BODY, SWORD};
TaskDesc gActor302000PawnGolemTasks[] = {BODY, SWORD};
