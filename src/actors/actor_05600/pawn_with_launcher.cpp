// The pawn golem with a grenade launcher.
#include "actors/golems.h"
#include "shared/creatures/golem/golem_clips.h"
#include "shared/kit/attach.h"

namespace {

using namespace golem;

CY_MODEL("actor_105600", _gGolemPawnBody, GOLEM_PARTS);
CY_MODEL("actor_105600", _gGolemGrenadeLauncher, 1);
CY_MODEL("actor_105600", gGolemGrenade, 1);

GOLEM_CLIPS("actor_105600", GOLEM_CLIPS_OF_ALL(_gGolemIdleClip, _gGolemWalkClip), GOLEM_CLIPS_OF_LAUNCHERS);

// Keep the order, as an attack has no other mark than its place. The third takes no hit points
// itself and only silences.
constexpr DamageAttack _gAttacks[] = {
    {.power = 30, .reaction = GAME_ACTOR_REACTION_HIT_FLASHES},     //
    {.power = 20, .reaction = GAME_ACTOR_REACTION_HIT_FLASHES},     //
    {.power = 0, .reaction = GAME_ACTOR_REACTION_SILENCE},          //
    {.power = 18, .reaction = GAME_ACTOR_REACTION_DARKNESS},        // its grenade
    {.power = 30, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}, // its blow
};
constexpr EnemyParams _gParams = golemPawnParams(_gAttacks);

// The kind and its task list point at each other: BODY runs golemBodyTask for this kind, and the
// kind holds the address of the list that begins with BODY.
constexpr GolemKind _gPawn = {.traits = golemTraits(56),
                              .clips = _gClips.sets,
                              .params = &_gParams,
                              .tasks = gActor05600PawnGolemTasks,
                              .hasLauncher = true};

constexpr TaskDesc BODY = taskRowWithModel(TASK_PRIORITY_CREATURE, golemBodyTask<_gPawn>, &_gGolemPawnBody);
// A model of its own that only follows the body; it takes no decisions.
constexpr TaskDesc LAUNCHER =
    taskRowWithModel(TASK_PRIORITY_CREATURE, attachedPartFollow, &_gGolemGrenadeLauncher);
constexpr TaskDesc GRENADE = taskRowWithModel(TASK_PRIORITY_CREATURE, golemGrenadeTask, &gGolemGrenade);

} // namespace

// The disc has it several times.
TaskDesc gActor05600PawnGolemTasks[] = {BODY, LAUNCHER, GRENADE};
// The same three rows in the same order, but the kind names the first list alone.
TaskDesc gActor105600PawnGolemTasks[] = {BODY, LAUNCHER, GRENADE};
TaskDesc gActor205600PawnGolemTasks[] = {BODY, LAUNCHER, GRENADE};
