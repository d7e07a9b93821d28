// The odd stranger: its data. What it does stands in shared/creatures/stranger.
#include "actors/strangers.h"
#include "shared/creatures/stranger/odd.h"

namespace {

using namespace stranger;

CY_MODEL("actor_401800", _gStrangerOddBody, ODD_PARTS);
CY_MODEL("actor_401800", _gStrangerOddBurstArm, 1);
CY_MODEL("actor_401800", _gStrangerOddBurstLeg, 1);
CY_MODEL("actor_401800", _gStrangerOddBurstHead, 1);

ODD_STRANGER_CLIPS("actor_401800", _gStrangerOddWalkClip, _gStrangerOddRunClip, _gStrangerOddRiseBackClip);

constexpr auto _gBlends = oddBlends({
    {STRANGER_NOTICE, STRANGER_WALK, 10},
    {ANY_CLIP, STRANGER_WALK, 5},
    {STRANGER_NOTICE, STRANGER_RUN, 10},
});
constexpr auto _gCues = oddCues(22, 16);

// In order of their frames. The arm's model serves twice, at joint 9 and at the hips, so a change
// to it shows in both places.
constexpr BodyPiece _gPieces[] = {
    {.frame = 3, .model = &_gStrangerOddBurstArm, .joint = 9, .at = {0, 0, 100, 0}},
    {.frame = 5, .model = &_gStrangerOddBurstLeg, .joint = 12},
    {.frame = 7, .model = &_gStrangerOddBurstArm, .joint = STRANGER_HIPS},
    {.frame = 9, .model = &_gStrangerOddBurstHead, .joint = 3},
};
// As above without the leg, and done by frame 6 instead of 9.
constexpr BodyPiece _gUpperPieces[] = {
    {.frame = 3, .model = &_gStrangerOddBurstArm, .joint = 9, .at = {0, 0, 100, 0}},
    {.frame = 5, .model = &_gStrangerOddBurstArm, .joint = STRANGER_HIPS},
    {.frame = 6, .model = &_gStrangerOddBurstHead, .joint = 3},
};

// The first row is what its hold costs her: from 100 hit points she is left with 74.
constexpr DamageAttack _gAttacks[] = {{.power = 26, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                      {.power = 18, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}};
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 180,
    .exp = 34,
    .bp = 34,
    .mp = 3,
    .critChance = 100,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
};

// With the first row it lies for 20 frames, and liesLonger below is 7; the test allows 19 to 28.
// Its dodgeDelay of 9 makes it dodge in the tenth frame of her aim.
constexpr StrangerTuning _gTunings[] = {
    {.liesFor = 20, .dodgeAngle = 400, .dodgeDelay = 9, .noticesWithin = 2500},
    {.liesFor = 0, .dodgeAngle = 600, .dodgeDelay = 5, .noticesWithin = 3000},
    {.liesFor = 40, .dodgeAngle = 400, .dodgeDelay = 7, .noticesWithin = 2000},
};

// stalkStep is its way in one frame of stalking: 50 frames take it about 1050 units.
constexpr OddTraits _gTraits = {
    .heldClips = _gHeldClips,
    .runStep = 11,
    .runTurn = 48,
    .catchAngle = 31,
    .catchWithin = 1500,
    .stalkPace = 48,
    .stalkStep = 21,
    .detour = 1024,
    .felledAbove = 55,
    .wokenByGrazes = true,
};
constexpr auto _gStates = strangerStates(ODD_STATES);
// Starts as a copy of ODD_KIND, so whatever isn't set here stays as all odd strangers have it.
// Feet, body and narrowRadius hang on BODY_RADIUS: 300 makes the narrow one 150.
constexpr StrangerKind _gOdd = [] {
    constexpr u16 BODY_RADIUS = 300;
    StrangerKind kind = ODD_KIND;
    kind.clips = strangerMixer(_gClips.values, _gBlends.rows);
    kind.cues = _gCues.rows;
    kind.params = &_gParams;
    kind.states = _gStates.values;
    kind.tunings = _gTunings;
    kind.odd = &_gTraits;
    kind.feet = strangerFeet(-172, BODY_RADIUS, 0x12);
    kind.body = strangerBody(BODY_RADIUS);
    kind.feetTakeHits = true;
    kind.narrowRadius = BODY_RADIUS / 2;
    kind.yields = {150, 2};
    kind.walkStep = 7;
    kind.walkTurn = 24;
    kind.liesLonger = 7;
    kind.pieces = _gPieces;
    kind.upperPieces = _gUpperPieces;
    return kind;
}();

// --- The states of its task

void _spawn(Enemy* enemy, Task* task) {
    constexpr s8 FAST = 17, STEADY = 15;
    constexpr u16 ODD_ROW = 0x1000; // of its placement
    // The task goes on to strangerUpdate only when there is a work to update.
    if (StrangerWork* const stranger = strangerSpawn(enemy, task, _gOdd)) {
        // Bit 12 of the key decides: 0x1205 gives a pace of 17, 0x0205 one of 15.
        stranger->pace = enemy->placeKey & ODD_ROW ? FAST : STEADY;
        task->state++;
    }
}

// By the task's state: _spawn raises it from 0 to 1, so the update has to stay second.
constexpr EnemyTaskFunc _gTaskStates[] = {_spawn, strangerUpdate, enemyDestroy};

} // namespace

TaskDesc gActor401800OddStrangerTaskDesc = unseenAtFirst(creatureRow<_gTaskStates>(&_gStrangerOddBody));
