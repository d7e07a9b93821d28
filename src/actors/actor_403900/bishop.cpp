// The golem bishop: stronger than the knight, and hardly gone before it comes again.
#include "actors/golems.h"
#include "main/tasks/task_rows.h"
#include "shared/creatures/cloaked_golem/cloaked_golem_module.h"

namespace {

using namespace cloaked_golem;

CY_MODEL("actor_402200", _gGolemBody, golem::GOLEM_PARTS); // the knight's
// The clips are told apart by their place in this list, so their order matters.
CLOAKED_GOLEM_CLIPS("actor_403900", CY_actors_actor_403900_actor_403900_gGolemGrabKillClip,
                    CY_actors_actor_403900_actor_403900_gGolemIdleClip,
                    CY_actors_actor_403900_actor_403900_gGolemAdvanceClip,
                    CY_actors_actor_403900_actor_403900_gGolemStaggerClip,
                    CY_actors_actor_403900_actor_403900_gGolemPlayerGrabKillClip);

// Each row is known by its place alone. A row left out would not fail to build but leave an attack
// with power 0.
constexpr DamageAttack _gAttacks[ATTACKS] = {
    {.power = 10, .reaction = GAME_ACTOR_REACTION_CONFUSION}, // it squeezes her
    {.power = 45, .reaction = GAME_ACTOR_REACTION_PARALYSIS}, // its hands
    {.power = 58, .reaction = GAME_ACTOR_REACTION_PARALYSIS}, // it charges
    {.power = 999},
};
// Fields not named here are zero.
constexpr EnemyParams _gParams = {.attacks = _gAttacks,
                                  .hpMax = 800,
                                  .exp = 400,
                                  .bp = 2500,
                                  .mp = 7,
                                  .critChance = 100,
                                  .buildupSteps = 20};

} // namespace

// Ties the clips and numbers above to the behaviour shared by the cloaked golems. The first eight
// waits rise from 10 to 50, then 25, 30, 40, 50 come twice. `params` is kept as an address, so
// _gParams has to last as long as this does.
const Kind cloaked_golem::BISHOP = {
    .traits = traitsOf(39),
    .findHaunts = bishopsRoom,
    .clips = _gClips,
    .heldClips = _gHeldClips,
    .params = &_gParams,
    .breaksCharge = 250,
    .recoverFrames = 45,
    .attacksCounted = 8,
    .aimFrames = 10,
    .squeezePause = 20,
    .waits = {10, 15, 20, 20, 25, 30, 40, 50, 25, 30, 40, 50, 25, 30, 40, 50},
    .honestStrikes = 11,
    .counterHolds = 4,
};

// The kind is a template argument, so this task is bound to the bishop when it is built and needs
// no lookup as it runs.
TaskDesc gActor403900GolemTaskDesc = taskRowWithModel(TASK_PRIORITY_CREATURE, bodyTask<BISHOP>, &_gGolemBody);
