// How the grinning stranger comes at her: it runs, dodges her aim, strikes once and steps back.
#include "actors/actor_01900/actor_01900.h"

#include "gameplay/views/view.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "main/tasks/is_here.h"
#include "shared/kit/joints.h"
#include "shared/moves/senses.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <cstdlib>

namespace actor_01900 {

namespace {

// Shared by two decisions: a chase turns into a blow within this distance, and when the blow is
// over it tells whether she is near enough to step back from.
constexpr s32 STRIKES_WITHIN = 700;
constexpr s32 RUN_STEP = 40;

} // namespace

// --- It lies until she comes near

namespace {

constexpr s16 BLEEDS_POSE = 5, MOANS_POSE = 15;

/// On the forked road she hears it from everywhere.
void _moan() {
    // One call in three picks the first sound, the others the second. Pan and depth depend on the
    // view alone, not on where the creature lies.
    constexpr s32 MOAN = 0x51090008, OTHER_MOAN = 0x51090009;
    struct Ear {
        u8 view;
        s32 pan, depth;
    };
    static constexpr Ear EARS[] = {{3, 80, 31}, {2, 100, 0}};
    const bool isFirst = randomNext() % 3 == 0;
    // What holds for a view without a row in EARS. View 3 gives pan 80 and depth 31, while view 5,
    // say, keeps 64 and 76.
    Ear ear = {0, 64, 76};
    for (const Ear& row : EARS) {
        ear = row.view == viewGetMappedIndex() ? row : ear;
    }
    sndEvtRequestScriptStart(isFirst ? MOAN : OTHER_MOAN, ear.pan, ear.depth);
}

} // namespace

// Moaning needs the forked road, so elsewhere pose 15 passes in silence. Bleeding happens in every
// place, except on the patio while view 16 shows it.
void dream(const Task* task, s32 pose) {
    constexpr u8 VIEW_TOO_NEAR = 16;
    if (pose == MOANS_POSE && isHere(STAGE_MERIDANE, area::MeridaneForkedRoad)) {
        _moan();
    } else if (pose == BLEEDS_POSE &&
               (!isHere(STAGE_MERIDANE, area::MeridanePatio) || viewGetMappedIndex() != VIEW_TOO_NEAR)) {
        strangerBleed(task);
    }
}

// --- It runs at her

namespace {

/// It stands in front of her gun, but far enough away.
bool _isAimedAt(const GfxCoord& root, const StrangerWork& stranger) {
    // The wait grows by one for every two dodges: a delay of 12 after 5 dodges makes 14, so the
    // timer must have reached 15.
    constexpr s32 AIM = 67, FACING = 128, FAR = 1800;
    return std::abs(playerTurnTo(root)) <= AIM &&
           stranger.timer > stranger.tuning.dodgeDelay + stranger.dodges / 2 &&
           std::abs(turnToHer(root)) < FACING && !isSheWithin(root, FAR);
}

/// The turn that leads around what stands between them, always on the same side.
s32 _detour(StrangerWork& stranger, s32 turn) {
    constexpr s32 ANGLE = 768;
    // Both counts start over while something stands between them, so only an unbroken stretch of
    // clear sight leads to a dodge or a stare.
    stranger.timer = stranger.counter = 0;
    // Zero means that no side is chosen yet. Once drawn it is kept, or it would waver before the
    // obstacle from frame to frame.
    if (stranger.dodgeSide == 0) {
        stranger.dodgeSide = randomNext() & 1 ? -1 : 1;
    }
    return turn + stranger.dodgeSide * ANGLE;
}

void _chooseAttack(const GfxCoord& root, StrangerWork& stranger, s32 turn) {
    constexpr s32 FAR_RIGHT = 512;
    constexpr s16 STARES_FRAME = 90;
    // The second step of the timer in a frame, after the one in chase. With clear sight _isAimedAt
    // therefore sees 1, 3, 5 and so on, and a delay of 12 without dodges has passed in the seventh
    // frame after the set-up.
    stranger.timer++;
    if (turn < FAR_RIGHT && isSheWithin(root, STRIKES_WITHIN)) {
        stranger.become(STRANGER_ATTACKS);
    }
    if (stranger.counter > STARES_FRAME) {
        stranger.become(STRANGER_STARES);
    }
}

} // namespace

// The first frame only sets up and returns. Later ones push it out of obstacles first and measure
// the turn afterwards, so that aim, sight and distance are judged from the corrected place.
void chase(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s8 RATE = 66;
    constexpr s32 TURN = 48, FLINCHING_STEP = 10;
    GfxCoord& root = rootOf(task);
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_RUN, RATE);
        strangerAnimate(enemy, task, stranger);
        strangerFight(task, stranger);
        stranger.laps = stranger.timer = stranger.counter = 0;
        setGridOn(stranger.body.body, stranger.isBroad);
        return;
    }
    stranger.timer++;
    stranger.counter++;
    // Each step runs only if the one before it reported nothing: walls are tried when the grid
    // didn't push, and it yields when neither did.
    if (!pushOffGrid(root, stranger.feet, STRANGER_HEIGHTS) && !pushOffWalls(root, stranger.body)) {
        strangerYield(task, stranger);
    }
    strangerAnimate(enemy, task, stranger);
    s32 turn = turnToHer(root);
    // Stored before a detour alters the turn, so it holds the true direction to her even while the
    // creature runs around something.
    stranger.clips.lookTarget = static_cast<s16>(turn);
    if (_isAimedAt(root, stranger)) {
        stranger.become(STRANGER_DODGES);
    }
    if (isSightBlocked(root)) {
        turn = _detour(stranger, turn);
    } else {
        _chooseAttack(root, stranger, turn);
    }
    // A detour of 768 is far more than one frame allows. A turn of 100 with side -1 becomes -668
    // and is cut to -48.
    strangerFace(task, stranger, headingOf(root.coord) + std::clamp(turn, -TURN, TURN));
    // It gains ground only once the run is its main clip. Another clip plays to its end first and
    // is then blended into the run.
    if (stranger.clips.main.clip == STRANGER_RUN) {
        strangerRun(root, stranger, RUN_STEP, FLINCHING_STEP);
    } else if (stranger.clips.hasEnded()) {
        stranger.clips.blendTo(STRANGER_RUN);
    }
}

// Nothing in here leaves the state, so whoever enters it must also end it.
void approach(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s8 RATE = 8;
    constexpr s32 TURN = 64, FLINCHING_STEP = 20;
    GfxCoord& root = rootOf(task);
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_RUN, RATE);
        strangerAnimate(enemy, task, stranger);
        stranger.laps = 0;
        return;
    }
    strangerGiveWay(task, stranger);
    strangerAnimate(enemy, task, stranger);
    strangerTurnToHer(task, stranger, TURN);
    strangerRun(root, stranger, RUN_STEP, FLINCHING_STEP);
}

// --- It strikes

void strike(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s16 AIMS_FRAMES = 14, HURTS_FROM = 22, HURTS_TO = 29;
    constexpr s32 TURN = 48;
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_STRIKE);
        strangerAnimate(enemy, task, stranger);
        strangerFight(task, stranger);
        stranger.laps = stranger.timer = stranger.counter = 0;
        return;
    }
    stranger.timer++;
    // The arm hurts while the timer goes from 22 to 28. Because it is switched on at exactly 22, a
    // contact that switches it off keeps it off for the rest of the blow.
    if (stranger.timer == HURTS_FROM || stranger.timer == HURTS_TO) {
        setBodyOn(stranger.strike.body, stranger.timer == HURTS_FROM);
    }
    if (worldCollisionCountContactsByKind(stranger.strike.contacts, WORLD_COLLISION_KIND_PLAYER << 16)) {
        setBodyOn(stranger.strike.body, false); // once is enough
    }
    strangerAnimate(enemy, task, stranger);
    // It follows her only up to timer 13. The heading then stays as it is, which leaves her some
    // frames to step aside before 22.
    if (stranger.timer < AIMS_FRAMES) {
        strangerTurnToHer(task, stranger, TURN);
    }
    rootOf(task).composeStamp = 0;
    if (stranger.clips.hasEnded()) {
        stranger.become(isSheWithin(rootOf(task), STRIKES_WITHIN) ? STRANGER_STEPS_BACK : STRANGER_NOTICES);
    }
}

void stepBack(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 STEP = -120, IN_AIR_FROM = 16, IN_AIR_TO = 22;
    // Without a return here, the first frame already animates.
    if (stranger.isNew) {
        stranger.clips.restart(STRANGER_STEP_BACK);
        stranger.clips.rate = ANIMATION_RATE_ONE;
        stranger.timer = 0;
    }
    strangerAnimate(enemy, task, stranger);
    const s32 pose = clipPose(stranger.clips.main.context);
    // The negative step moves it backwards, and only in the poses in which it is off the ground.
    // Walls are checked after each such step, since it leaps without looking.
    if (pose >= IN_AIR_FROM && pose <= IN_AIR_TO) {
        stepForward(rootOf(task), STEP);
        pushOffWalls(rootOf(task), stranger.feet);
    }
    if (stranger.clips.hasEnded()) {
        stranger.become(enemy->node.state.parts.targeted == 1 ? STRANGER_DODGES : STRANGER_NOTICES);
    }
}

} // namespace actor_01900
