// The golem knight: unseen, it waits long between its attacks, and mostly shows a decoy first.
#include "actors/golems.h"
#include "main/tasks/task_rows.h"
#include "shared/creatures/cloaked_golem/cloaked_golem_module.h"

namespace {

using namespace cloaked_golem;

CY_MODEL("actor_402200", _gGolemBody, golem::GOLEM_PARTS);
CLOAKED_GOLEM_CLIPS("actor_402200", gGolemGrabKillClip, gActor402200GolemIdleClip,
                    CY_actors_actor_402200_actor_402200_gGolemAdvanceClip, gActor402200GolemStaggerClip,
                    gGolemPlayerGrabKillClip);

// Sized by ATTACKS: a row too many doesn't compile, but one too few would silently become an
// attack without power.
constexpr DamageAttack _gAttacks[ATTACKS] = {
    {.power = 10, .reaction = GAME_ACTOR_REACTION_POISON}, // it squeezes her
    {.power = 36, .reaction = GAME_ACTOR_REACTION_POISON}, // its hands
    {.power = 50, .reaction = GAME_ACTOR_REACTION_POISON}, // it charges
    {.power = 999},
};
constexpr EnemyParams _gParams = {.attacks = _gAttacks,
                                  .hpMax = 600,
                                  .exp = 300,
                                  .bp = 1000,
                                  .mp = 6,
                                  .critChance = 100,
                                  .buildupSteps = 20};

} // namespace

// bodyTask takes this object itself as its template argument, so it needs a name with linkage and
// can't move into the unnamed namespace above. Being defined under its qualified name, it also has
// to be declared in the header first.
const Kind cloaked_golem::KNIGHT = {
    .traits = traitsOf(22),
    .findHaunts = knightsRoom,
    .clips = _gClips,
    .heldClips = _gHeldClips,
    .params = &_gParams,
    .breaksCharge = 160,
    .recoverFrames = 75,
    .attacksCounted = 12,
    .aimFrames = 20,
    .squeezePause = 30,
    .waits = {50, 60, 70, 80, 90, 90, 95, 95, 100, 100, 105, 105, 110, 110, 120, 130},
    .honestStrikes = 5,
    .counterHolds = 12,
};

// The kind is bound at compile time, so the task needs no field that tells which golem it is.
TaskDesc gActor402200GolemTaskDesc = taskRowWithModel(TASK_PRIORITY_CREATURE, bodyTask<KNIGHT>, &_gGolemBody);
