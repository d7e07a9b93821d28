// The rook golem with a grenade launcher and a shield.
#include "actors/golems.h"
#include "shared/creatures/golem/golem_clips.h"
#include "shared/kit/attach.h"

namespace {

using namespace golem;

CY_MODEL("actor_105700", _gGolemRookBody, GOLEM_PARTS);
CY_MODEL("actor_105700", _gGolemRookShield, 1);
CY_MODEL("actor_105700", _gGolemGrenadeLauncher, 1);
CY_MODEL("actor_105700", gGolemGrenade, 1);

GOLEM_CLIPS("actor_105700", GOLEM_CLIPS_OF_ALL(_gGolemIdleClip, _gGolemWalkClip), GOLEM_CLIPS_OF_LAUNCHERS,
            GOLEM_CLIPS_OF_ROOKS);

// Same order as the pawn's table. Only the grenade differs: 20 instead of 18, and it paralyses
// where the pawn's darkens.
constexpr DamageAttack _gAttacks[] = {
    {.power = 30, .reaction = GAME_ACTOR_REACTION_HIT_FLASHES},     //
    {.power = 20, .reaction = GAME_ACTOR_REACTION_HIT_FLASHES},     //
    {.power = 0, .reaction = GAME_ACTOR_REACTION_SILENCE},          //
    {.power = 20, .reaction = GAME_ACTOR_REACTION_PARALYSIS},       // its grenade
    {.power = 30, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}, // its blow
};
constexpr EnemyParams _gParams = golemRookParams(_gAttacks);

// The place of SHIELD in gActor05700RookGolemTasks, counted from 0. A row put in before it has to
// raise this number.
enum Row : u8 { ROW_SHIELD = 3 };

// What sets the rook apart is shieldRow, through which the shared golem code learns which row of
// tasks is the shield.
constexpr GolemKind _gRook = {.traits = golemTraits(57),
                              .clips = _gClips.sets,
                              .params = &_gParams,
                              .tasks = gActor05700RookGolemTasks,
                              .shieldRow = ROW_SHIELD,
                              .hasLauncher = true};

constexpr TaskDesc BODY = taskRowWithModel(TASK_PRIORITY_CREATURE, golemBodyTask<_gRook>, &_gGolemRookBody);
constexpr TaskDesc LAUNCHER =
    taskRowWithModel(TASK_PRIORITY_CREATURE, attachedPartFollow, &_gGolemGrenadeLauncher);
constexpr TaskDesc GRENADE = taskRowWithModel(TASK_PRIORITY_CREATURE, golemGrenadeTask, &gGolemGrenade);
constexpr TaskDesc SHIELD = taskRowWithModel(TASK_PRIORITY_CREATURE, golemShieldTask, &_gGolemRookShield);

} // namespace

// Body 0, launcher 1, grenade 2, shield 3. The last must agree with ROW_SHIELD, and new rows are
// best added behind it.
TaskDesc gActor05700RookGolemTasks[] = {BODY, LAUNCHER, GRENADE, SHIELD};
