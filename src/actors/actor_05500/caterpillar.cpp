// The caterpillar that only bites.
#include "shared/creatures/caterpillar/caterpillar.h"
#include "actors/beasts.h"

namespace {

using namespace caterpillar;

CATERPILLAR_CLIPS("actor_105500");

// Keep the order, which alone tells the attacks apart. An early bite does 6 more than a late one,
// burning or not. The length is fixed, so a row left out at the end would become an attack without
// power.
constexpr DamageAttack _gAttacks[CATERPILLAR_ATTACKS] = {
    {.power = 10},                                             // its bite, late
    {.power = 16},                                             // and early
    {.power = 8, .reaction = GAME_ACTOR_REACTION_DARKNESS},    //
    {.power = 12, .reaction = GAME_ACTOR_REACTION_BODY_BLAST}, // its bite while it burns, late
    {.power = 18, .reaction = GAME_ACTOR_REACTION_BODY_BLAST}, // and early
    {.power = 8},                                              // its fall
};
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 80,
    .exp = 6,
    .bp = 28,
    .mp = 1,
    .critChance = 100,
    .buildupSteps = 20,
    .damageOverTimeChance = 100,
};

// The last three tables have eight steps each, from sluggish to fierce: rests shrink from 40
// frames to 5 while drop speed grows from 100 to 170.
constexpr CaterpillarKind _gCaterpillar = {
    .params = &_gParams,
    .clips = _gClips,
    .tasks = gActor05500MaggotCaterpillarTasks,
    .bodyId = 55,
    .wakeRange = 2000,
    .pounceRange = 2300,
    .dropRange = 1500,
    .restFrames = {40, 35, 30, 25, 20, 15, 10, 5},
    .dropSpeeds = {100, 110, 120, 130, 140, 150, 160, 170},
    .crawlUnits = {1600, 1800, 2000, 2100, 2200, 2300, 2400, 2500},
};

} // namespace

// One name for each disc overlay.
TaskDesc gActor05500MaggotCaterpillarTasks[] = {CATERPILLAR_BODY<_gCaterpillar>, CATERPILLAR_PUFF};
// Its rows run the same _gCaterpillar, whose tasks field names the first list.
TaskDesc gActor105500MaggotCaterpillarTasks[] = {CATERPILLAR_BODY<_gCaterpillar>, CATERPILLAR_PUFF};
TaskDesc gActor205500MaggotCaterpillarTasks[] = {CATERPILLAR_BODY<_gCaterpillar>, CATERPILLAR_PUFF};
