// The maggot: a caterpillar that also sprays.
#include "actors/beasts.h"
#include "shared/creatures/caterpillar/caterpillar.h"

namespace {

using namespace caterpillar;

CATERPILLAR_CLIPS("actor_102600");

// Found by position, so the order must stay as it is. An early bite costs her more than a late
// one: 20 against 14, or 24 against 16 while it burns.
constexpr DamageAttack _gAttacks[CATERPILLAR_ATTACKS] = {
    {.power = 14},                                             // its bite, late
    {.power = 20},                                             // and early
    {.power = 10, .reaction = GAME_ACTOR_REACTION_DARKNESS},   // a puff
    {.power = 16, .reaction = GAME_ACTOR_REACTION_BODY_BLAST}, // its bite while it burns, late
    {.power = 24, .reaction = GAME_ACTOR_REACTION_BODY_BLAST}, // and early
    {.power = 10},                                             // its fall
};
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 160,
    .exp = 16,
    .bp = 68,
    .mp = 1,
    .critChance = 100,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
    .damageOverTimeTicks = 5,
};

// Declared ahead because the two need each other: _gMaggot holds the address of these rows, and
// the first row is made from _gMaggot.
extern TaskDesc _gTasks[];

constexpr CaterpillarKind _gMaggot = {
    .params = &_gParams,
    .clips = _gClips,
    .tasks = _gTasks,
    .bodyId = 26,
    .sprays = true,
    .wakeRange = 2500,
    .pounceRange = 2500,
    .dropRange = 2000,
    .restFrames = {25, 10, 10, 10, 10, 10, 10, 35},
    .dropSpeeds = {100, 100, 180, 130, 100, 100, 100, 100},
    .crawlUnits = {1600, 2400, 2400, 2400, 2400, 2400, 2400, 1600},
};

TaskDesc _gTasks[] = {CATERPILLAR_BODY<_gMaggot>, CATERPILLAR_PUFF};

} // namespace

// Two separate rows made from the same _gMaggot, so a change to its numbers reaches both.
TaskDesc gActor02600MaggotCaterpillarBodyTask = CATERPILLAR_BODY<_gMaggot>;
TaskDesc gActor202600MaggotCaterpillarBodyTask = CATERPILLAR_BODY<_gMaggot>;
