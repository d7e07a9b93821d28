// How odd strangers come at her: they run and dodge her aim, or follow her at a walk around all that hides
// her.
#include "main/memory/random.h"
#include "shared/creatures/stranger/odd.h"
#include "shared/kit/joints.h"
#include "shared/moves/senses.h"

#include <algorithm>
#include <cstdlib>

namespace stranger {

namespace {

// Moves an odd stranger for one frame while it chases, dodges or stalks. oddChase() and oddStalk()
// go the same way: out of walls or others, on with the clips, then the turn to her, the choice of
// the next state, and last the turn and step of the root. They share timer, counter and dodgeSide
// but use them differently: a chase delays its dodge by the timer and its roar by the counter,
// while a stalker times its detours by the timer and its stare by the counter.
constexpr s32 GRABS_WITHIN = 1100;
constexpr s32 GRAB_TURN_MAX = 512; // to its right; to its left it seizes her at any angle

/// It stands in front of her gun, but far enough away.
bool _isAimedAt(const GfxCoord& root, const StrangerWork& stranger, s32 turn) {
    constexpr s32 AIM = 67, FACING = 128, FAR = 1800;
    // The delay grows by a frame of the timer for every two in `dodges`: with dodgeDelay 20 and
    // dodges 5 the timer must be above 22.
    return std::abs(playerTurnTo(root)) <= AIM && std::abs(turn) < FACING &&
           stranger.timer > stranger.tuning.dodgeDelay + stranger.dodges / 2 && !isSheWithin(root, FAR);
}

bool _hasHerInReach(const GfxCoord& root, const StrangerWork& stranger, s32 turn) {
    return turn < GRAB_TURN_MAX && stranger.grabPause == 0 && isSheWithin(root, GRABS_WITHIN);
}

/// Other clips end before.
void _goOn(GfxCoord& root, StrangerWork& stranger, StrangerClip clip, s32 step, s32 flinchingStep) {
    // While another clip plays out it takes no step, so it doesn't glide in the wrong pose.
    if (stranger.clips.main.clip == clip) {
        strangerRun(root, stranger, step, flinchingStep);
    } else if (stranger.clips.hasEnded()) {
        stranger.clips.blendTo(clip);
    }
}

/// Moves it out of walls, or else out of others.
void _giveWay(Task* task, const StrangerWork& stranger) {
    if (!stranger.kind->odd->climbs) {
        // The body is tried only when the feet met nothing, and others push it only when neither
        // did.
        strangerGiveWay(task, stranger);
    } else if (!pushOffGrid(rootOf(task), stranger.feet, STRANGER_HEIGHTS) &&
               !pushOffWalls(rootOf(task), stranger.body)) {
        strangerYield(task, stranger);
    }
}

} // namespace

void oddChase(Enemy* enemy, Task* task, StrangerWork& stranger) {
    const OddTraits& odd = *stranger.kind->odd;
    GfxCoord& root = rootOf(task);
    // Asked before the first-frame setup, so one that stalks never starts the run clip.
    if (strangerStalks(task)) {
        stranger.become(STRANGER_STALKS);
        return;
    }
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_RUN, stranger.pace);
        strangerAnimate(enemy, task, stranger);
        // A change of state leaves these as they were, so old counts would bring the dodge or the
        // roar too early.
        stranger.laps = stranger.timer = stranger.counter = 0;
        return;
    }
    stranger.timer++;
    stranger.counter++;
    _giveWay(task, stranger);
    strangerAnimate(enemy, task, stranger);
    s32 turn = turnToHer(root);
    stranger.clips.lookTarget = static_cast<s16>(turn);
    if (!isSightBlocked(root)) {
        // A grab goes before a dodge. become() just names the next state, so the rest of this
        // frame still turns and steps it.
        if (_hasHerInReach(root, stranger, turn)) {
            stranger.become(STRANGER_ATTACKS);
        } else if (_isAimedAt(root, stranger, turn)) {
            stranger.become(STRANGER_DODGES);
        }
        stranger.timer += odd.runsRound; // twice as fast
    } else if (odd.runsRound) {
        // Out of sight the dodge delay starts over. The detour bends the way but not the look,
        // which was taken above.
        stranger.timer = 0;
        turn += stranger.dodgeSide == 1 ? odd.detour : -odd.detour;
    }
    strangerFace(task, stranger, headingOf(root.coord) + std::clamp<s32>(turn, -odd.runTurn, odd.runTurn));
    // Multiplied before it is divided, to lose less: pace 5 and runStep 10 give 70 / 3 = 23, and 5
    // in a flinch.
    const s32 step = (stranger.pace + 2) * odd.runStep / 3;
    _goOn(root, stranger, STRANGER_RUN, step, step / 4);
    strangerCoolDown(stranger);
    // Comes last, so it overrules an attack or dodge chosen above; 0 turns it off.
    if (odd.roarsAfter && stranger.counter >= odd.roarsAfter) {
        stranger.become(STRANGER_NOTICES);
    }
}

void oddDodge(Enemy* enemy, Task* task, StrangerWork& stranger) {
    if (strangerStalks(task)) {
        stranger.become(STRANGER_STALKS);
    } else {
        strangerDodge(enemy, task, stranger);
    }
}

namespace {

/// The turn that leads around what hides her, for a while on each side.
s32 _detour(StrangerWork& stranger, s32 turn) {
    constexpr s16 SIDE_FRAMES = 240;
    // She must be in sight without a break before it stares.
    stranger.counter = 0;
    stranger.timer++; // twice as fast
    if (stranger.dodgeSide == 0) {
        stranger.dodgeSide = randomNext() & 1 ? -1 : 1;
    }
    turn += stranger.dodgeSide * stranger.kind->odd->detour;
    // oddStalk() adds 1 and this adds 1, so the timer passes 240 at 242: 121 frames on one side.
    if (stranger.timer > SIDE_FRAMES) {
        stranger.timer = 0;
        stranger.dodgeSide = static_cast<s8>(-stranger.dodgeSide);
    }
    return turn;
}

} // namespace

void oddStalk(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 TURN = 32, FLINCHING_STEP = 5;
    constexpr s16 STARES_FRAME = 91; // with her in sight
    const OddTraits& odd = *stranger.kind->odd;
    GfxCoord& root = rootOf(task);
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_WALK, odd.stalkPace);
        strangerFight(task, stranger);
        setGridOn(stranger.body.body, stranger.isBroad);
        stranger.laps = stranger.timer = stranger.counter = 0;
    }
    stranger.timer++;
    stranger.counter++;
    if (!pushOffWalls(root, stranger.feet) && !pushOffWalls(root, stranger.body)) {
        strangerYield(task, stranger);
    }
    strangerAnimate(enemy, task, stranger);
    s32 turn = turnToHer(root);
    stranger.clips.lookTarget = static_cast<s16>(turn);
    if (isSightBlocked(root)) {
        turn = _detour(stranger, turn);
    } else {
        // Each time she hides, the side it tries gets its full time again.
        stranger.timer = 0;
        if (stranger.counter >= STARES_FRAME) {
            stranger.become(STRANGER_STARES);
        } else if (_hasHerInReach(root, stranger, turn)) {
            stranger.become(STRANGER_ATTACKS);
        }
    }
    strangerFace(task, stranger, headingOf(root.coord) + std::clamp(turn, -TURN, TURN));
    _goOn(root, stranger, STRANGER_WALK, odd.stalkStep, FLINCHING_STEP);
    strangerCoolDown(stranger);
}

} // namespace stranger
