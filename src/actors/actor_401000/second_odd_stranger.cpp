// The second odd stranger: it runs nearly twice as fast as the first, around what hides the heroine, and
// roars again and again. What both do stands in shared/creatures/stranger.
#include "actors/strangers.h"
#include "main/models/gfx.h"
#include "shared/creatures/stranger/odd.h"
#include "shared/kit/joints.h"

#include <algorithm>
#include <cstdlib>

namespace {

using namespace stranger;

// Each model stays in a constant of its own because the tables below point at it, and the burst
// hand comes from another actor's assets.
CY_MODEL("lesser_stranger", _gMeridaneCafeteriaBossStrangerBody, ODD_PARTS);
CY_MODEL("actor_401000", _gStrangerOddBBurstHead, 1);
CY_MODEL("actor_401000", _gStrangerOddBBurstLeg, 1);
CY_MODEL("actor_401000", _gStrangerOddBBurstTorso, 1);
CY_MODEL("actor_101900", _gStrangerBurstHand, 3);

ODD_STRANGER_CLIPS("actor_401000", _gStrangerOddBWalkClip, _gStrangerOddBRunClip, _gStrangerOddBRiseBackClip);

constexpr auto _gBlends = oddBlends({
    {STRANGER_RUN, STRANGER_WALK, 4},
    {ODD_REACHES, STRANGER_WALK, 3},
    {ODD_PULLS, STRANGER_WALK, 3},
    {STRANGER_RISE, STRANGER_WALK, 5},
    {STRANGER_WATCH, STRANGER_WALK, 10},
    {STRANGER_NOTICE, STRANGER_RUN, 5},
    {STRANGER_RUN, STRANGER_WATCH, 3},
});
constexpr auto _gCues = oddCues(27, 17);

constexpr BodyPiece _gPieces[] = {
    {.frame = 2, .model = &_gStrangerOddBBurstHead, .joint = 9, .at = {0, 0, 100, 0}},
    {.frame = 5, .model = &_gStrangerOddBBurstLeg, .joint = 12},
    {.frame = 7, .model = &_gStrangerBurstHand, .joint = STRANGER_HIPS},
    {.frame = 8, .model = &_gStrangerOddBBurstTorso, .joint = 3},
};
// No leg bursts off here. Against _gPieces the head goes a frame later, at 3, and the hand and
// torso two frames earlier, at 5 and 6.
constexpr BodyPiece _gUpperPieces[] = {
    {.frame = 3, .model = &_gStrangerOddBBurstHead, .joint = 9, .at = {0, 0, 100, 0}},
    {.frame = 5, .model = &_gStrangerBurstHand, .joint = STRANGER_HIPS},
    {.frame = 6, .model = &_gStrangerOddBBurstTorso, .joint = 3},
};

constexpr DamageAttack _gAttacks[] = {{.power = 20, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                      {.power = 18}};
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 180,
    .exp = 42,
    .bp = 82,
    .mp = 4,
    .critChance = 100,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
};

constexpr StrangerTuning _gTunings[] = {
    {.liesFor = 10, .dodgeAngle = 800, .dodgeDelay = 12, .noticesWithin = 2500},
    {.liesFor = 0, .dodgeAngle = 500, .dodgeDelay = 12, .noticesWithin = 3000},
    {.liesFor = 20, .dodgeAngle = 900, .dodgeDelay = 12, .noticesWithin = 2000},
};

// --- What it does otherwise

/// `frames` is how long it has been awake.
void _bend(const Task* task, s32 frames) {
    static constexpr struct {
        s32 joint, pitch;
    } BENDS[] = {{6, 64}, {STRANGER_HEAD, 128}, {4, 128}, {3, 128}, {STRANGER_CHEST, 256}};
    // Every four frames awake halve the bend. The division binds before the shift: the chest has
    // 256 for frames 0 to 3, 128 for 4 to 7, and 2 at frame 30, the last that _rouse can reach.
    constexpr s32 HALVES_EACH = 4;
    for (const auto& [part, pitch] : BENDS) {
        GfxCoord& joint = partOf(task, part);
        gfxRotMatrixX(&joint.coord, pitch >> frames / HALVES_EACH, 0);
        joint.composeStamp = 0;
    }
}

/// It stands bent in its corner. Then it straightens, turns to her and runs.
void _rouse(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s8 RATE = 8;
    constexpr s32 LOOK_RATE = 40, TURN = 36, FACING = 35;
    constexpr s16 BENT_FRAMES = 49, LAST_FRAME = 78;
    ClipMixerState& clips = stranger.clips;
    // The new frame runs on through the rest of the method, so the timer already stands at 1 when
    // it ends.
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_WATCH, RATE);
        clips.restart(STRANGER_WATCH);
        clips.look = clips.lookTarget = 0;
        stranger.timer = stranger.counter = 0;
        strangerAnimate(enemy, task, stranger);
    }
    GfxCoord& root = rootOf(task);
    const s32 turn = turnToHer(root);
    // The look follows her by 40 a frame at most, even while the body is still bent: with her at
    // 100 it goes 0, 40, 80, 100.
    clips.lookTarget =
        static_cast<s16>(clips.lookTarget + std::clamp(turn - clips.lookTarget, -LOOK_RATE, LOOK_RATE));
    // The body holds its heading for 49 frames and turns from the 50th on.
    if (++stranger.timer > BENT_FRAMES) {
        strangerFace(task, stranger, headingOf(root.coord) + std::clamp(turn, -TURN, TURN));
        // FACING is one less than TURN, so the step just made has closed the whole gap when this
        // holds. If she keeps circling, frame 79 ends it anyway, after 30 turns of at most 36.
        if (std::abs(turn) <= FACING || stranger.timer > LAST_FRAME) {
            stranger.become(STRANGER_CHASES);
        }
    }
    strangerAnimate(enemy, task, stranger);
    // Held at 0 while it stands bent: a negative count would make _bend shift by a negative
    // number. The bend is laid on after strangerAnimate, on each frame anew.
    _bend(task, std::max(stranger.timer - BENT_FRAMES, 0));
    root.composeStamp = 0;
}

/// Who hits it early makes it fall again from there, later anew.
void _rise(Enemy* enemy, Task* task, StrangerWork& stranger) {
    // Counted before strangerRise runs, so that it finds 0 on the first frame and the frames risen
    // so far on later ones.
    stranger.timer = static_cast<s16>(stranger.isNew ? 0 : stranger.timer + 1);
    strangerRise(enemy, task, stranger);
}

// --- Its kind

constexpr OddTraits _gTraits = {
    .heldClips = _gHeldClips,
    .runStep = 20,
    .runTurn = 64,
    .catchAngle = 15,
    .catchWithin = 1100,
    .roarsAfter = 76,
    .runsRound = true,
    .climbs = true,
    .stalkPace = 36,
    .stalkStep = 22,
    .detour = 768,
    .felledAbove = 75,
    .fallsAgain = true,
    .staysStunned = true,
};
// Takes the shared table of the odd kind and replaces just two rows; the others stay as ODD_STATES
// has them. It is built at compile time.
constexpr auto _gStates = [] {
    auto states = strangerStates(ODD_STATES);
    states.values[STRANGER_WATCHES] = _rouse;
    states.values[STRANGER_RISES] = _rise;
    return states;
}();
// Starts from ODD_KIND, so a field not set here keeps the shared value. The kind points into the
// tables above, which must therefore outlive it, as constants of the file do.
constexpr StrangerKind _gSecondOdd = [] {
    constexpr u16 FEET_RADIUS = 300, BODY_RADIUS = 430;
    StrangerKind kind = ODD_KIND;
    kind.clips = strangerMixer(_gClips.values, _gBlends.rows);
    kind.cues = _gCues.rows;
    kind.params = &_gParams;
    kind.states = _gStates.values;
    kind.tunings = _gTunings;
    kind.odd = &_gTraits;
    kind.feet = strangerFeet(-172, FEET_RADIUS, 0);
    kind.body = strangerBody(BODY_RADIUS);
    kind.isHitAsItWatches = true;
    // Half of 430 gives 215.
    kind.narrowRadius = BODY_RADIUS / 2;
    kind.yields = {107, 4};
    kind.walkStep = 10;
    kind.walkTurn = 32;
    kind.liesLonger = 15;
    kind.staresIn = STRANGER_WATCH;
    kind.pieces = _gPieces;
    kind.upperPieces = _gUpperPieces;
    return kind;
}();

// --- The states of its task

void _spawn(Enemy* enemy, Task* task) {
    // The bits of the key from 12 up choose the pace, wrapped to the five rows: a key of 0x3000
    // gives 18, and 0x7000 gives row 2, which is 16.
    constexpr s8 PACES[] = {17, 15, 16, 18, 14}; // by its placement
    // When no work comes back, neither the pace nor the task's state is touched, so the task
    // doesn't move on to its update.
    if (StrangerWork* const stranger = strangerSpawn(enemy, task, _gSecondOdd)) {
        stranger->pace = PACES[(enemy->placeKey >> 12) % std::size(PACES)];
        task->state++;
    }
}

// The order counts: state++ in _spawn relies on strangerUpdate standing right behind it.
constexpr EnemyTaskFunc _gTaskStates[] = {_spawn, strangerUpdate, enemyDestroy};

} // namespace

TaskDesc gActor401000StrangerTaskDesc =
    unseenAtFirst(creatureRow<_gTaskStates>(&_gMeridaneCafeteriaBossStrangerBody));
