// How the water tower's chasers move: round the tower to where she is, out of hiding while she runs, away
// again, and through the court within.
#include "actors/actor_421600/actor_421600.h"

#include "gameplay/views/view.h"
#include "main/models/angles.h"
#include "shared/kit/joints.h"

#include <algorithm>
#include <cstdlib>

namespace actor_421600 {

namespace {

// Turns the heroine's place into steps for the chasers, one call a frame, with isNew set on the
// first frame of a state. The states track, flee and comeBack share _followRing, which goes from
// cell to cell of the ring. The states of the run go from watching to rushing and on to fleeing,
// while those of the court start with getIn and stay in roamWithin until it pursues. Timer and
// counter belong to whichever state is running, so a state that needs them from zero has to clear
// them itself. Near the end of a frame most moves are corrected by keepOutside or keepInside,
// according to the side of the wall they belong to.
constexpr s32 BEHIND = 1537;
constexpr s32 WALK_STEP = 20, RUSH_STEP = 200;
constexpr s32 WALK_TURN = 32, RUN_TURN = 128;

/// Walks on with its eyes on the next point of the ring.
void _followRing(Enemy* enemy, Task* task, ChaserWork& chaser, const VECTOR3& point, s32 turnMost, s32 step) {
    GfxCoord& root = rootOf(task);
    chaserAnimate(enemy, task, chaser);
    // The head gets the whole angle, the waist and the heading only what one frame allows. With
    // 500 to turn and a limit of 32, it looks 500 aside and turns by 32.
    const s32 turn = turnTo(root, point), part = std::clamp(turn, -turnMost, turnMost);
    chaser.clips.lookTarget = static_cast<s16>(turn);
    chaser.clips.waistTarget = static_cast<s16>(part);
    faceYaw(root, headingOf(root.coord) + part);
    // While one clip blends into another it only turns, so that it doesn't slide over the ground.
    if (!chaser.clips.isMixing) {
        stepForward(root, step);
    }
    stepAside(root, chaser.front);
    root.composeStamp = 0;
}

// In the run each gets one attack and then has to flee; elsewhere it goes on with the state given.
s16 _afterAttack(const ChaserWork& chaser, s16 otherwise) {
    return isInRun(chaser) ? s16{STATE_FLEES} : otherwise;
}

} // namespace

/// The number of the clip came by message.
void playScene(Enemy* enemy, Task* task, ChaserWork& chaser) {
    ClipMixerState& clips = chaser.clips;
    if (chaser.isNew) {
        // The message left the number in main.clip, and it must be read before chaserTakeUp puts
        // the idle clip there.
        const s16 clip = clips.main.clip;
        chaserTakeUp(enemy, task, chaser, CHASER_IDLE);
        if (clip == CLIP_FIRST_OPENING) {
            clips.blendTo(clip);
        } else {
            clips.restart(clip);
        }
        clips.lookTarget = 0;
    }
    chaserAnimate(enemy, task, chaser);
    if (clips.hasLooped() && clips.main.clip == CLIP_FIRST_OPENING) {
        clips.blendTo(CHASER_IDLE);
    }
    // A clip that ended is animated once more in the same frame, so that the closing's second part
    // shows at once.
    if (clips.hasEnded()) {
        if (clips.main.clip == CLIP_FIRST_CLOSING) {
            clips.restart(CLIP_FIRST_CLOSING_END);
        }
        chaserAnimate(enemy, task, chaser);
    }
}

// --- Round the tower

namespace {

/// The cells from which it sees her in a cell of the ring. None from the corner where the ring begins.
constexpr struct {
    // The row is her cell, and both ends of the range count. With her in cell 3, a chaser in cells
    // 1 to 6 is near enough. A row of {1, 0} is empty, so there only her own cell will do.
    s8 first, last;
} _gNearCells[] = {{1, 0}, {1, 3},  {1, 3},  {1, 6},  {3, 6},   {3, 6}, {3, 9}, {6, 9},
                   {6, 9}, {6, 11}, {9, 11}, {9, 11}, {11, 15}, {1, 0}, {1, 0}, {1, 0}};

} // namespace

void track(Enemy* enemy, Task* task, ChaserWork& chaser) {
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_WALK);
        chaserAnimate(enemy, task, chaser);
        return;
    }
    // Her cell is looked up anew each frame, so the direction round the ring may change while she
    // moves.
    const s8 goal = heroineCell(), cell = cellAt(root);
    pushOffWalls(root, chaser.feet);
    if (cell == goal || (cell >= _gNearCells[goal].first && cell <= _gNearCells[goal].last)) {
        chaser.become(CHASER_ROAMS);
        return;
    }
    _followRing(enemy, task, chaser, ringPointTowards(cell, goal), WALK_TURN, WALK_STEP);
    keepOutside(root);
}

void flee(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s8 REFUGES[] = {11, 1}, FAR_SIDE = 6;
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_LUNGE);
        // The refuge is chosen once, by where she is as the flight begins: with her in cell 3 it
        // is 11, with her in cell 8 it is 1. It is kept in Work, so her later moves don't turn the
        // chaser about.
        tower(chaser).refuge = REFUGES[heroineCell() > FAR_SIDE];
    }
    const s8 cell = cellAt(rootOf(task)), refuge = tower(chaser).refuge;
    if (cell == refuge) {
        chaser.become(CHASER_IS_HIDDEN);
        return;
    }
    // The way goes by cell numbers: from 2 to 11 it passes 3, 4 and so on, as the ring isn't
    // closed between 11 and 0.
    _followRing(enemy, task, chaser, ringPointTowards(cell, refuge), RUN_TURN, RUSH_STEP);
}

void comeBack(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_LUNGE);
        setLockable(enemy, false);
    }
    const s8 cell = cellAt(rootOf(task));
    // From its return spot the first chaser starts in cell 3 and has two cells to go, by 4 to 5.
    // The second starts in 11 and comes down through 10, 9, 8, 7 and 6, so it has the longer way.
    if (cell == CELL_ENTRY) {
        chaser.become(STATE_GETS_IN);
        return;
    }
    _followRing(enemy, task, chaser, ringPointTowards(cell, CELL_ENTRY), RUN_TURN, RUSH_STEP);
}

// --- While she runs

void watchHerRun(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s16 VIEWS[] = {3, 8}; // in which each of them sees her
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_WINDUP);
        chaserAnimate(enemy, task, chaser);
        chaser.timer = 0;
    }
    chaserStand(task, chaser);
    // The angle for the head is taken before the body turns; after faceYaw there would be nothing
    // left of it.
    chaser.clips.lookTarget = static_cast<s16>(turnToHer(root));
    faceYaw(root, yawTo(root, playerActorPlace()));
    chaserAnimate(enemy, task, chaser);
    // NEITHER has to be ruled out first, as VIEWS holds a place for the two chasers only.
    if (const Chaser which = whichOf(enemy); which != NEITHER && viewGetMappedIndex() == VIEWS[which]) {
        chaser.become(STATE_RUSHES);
    }
}

void rush(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s32 PRESSES_TO_GET_FREE = 8;
    constexpr s16 STUCK_FRAMES = 11;
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_LUNGE);
        chaserAnimate(enemy, task, chaser);
        chaser.timer = chaser.counter = chaser.lungeDistance = 0;
        sceneEngageBattle();
        enemySound(enemy, CHASER_SOUND_LUNGE, root);
    }
    chaser.timer++;
    // Walls touched in the first ten frames don't count, which gives it time to come clear of its
    // hiding place. From the eleventh on, a push means that it is stuck.
    if (pushOffWalls(root, chaser.feet) && chaser.timer >= STUCK_FRAMES) {
        chaser.become(STATE_FLEES);
    }
    const VECTOR3 heroine = playerActorPlace();
    // The catch is tried only on a touch. Half a turn is added to the direction towards her, which
    // gives the direction from her back to the chaser.
    const bool isCaught = stepAside(root, chaser.front) == TOUCHED_HEROINE &&
                          chaserCatch(enemy, chaser, yawTo(root, heroine) + HALF_TURN, PRESSES_TO_GET_FREE);
    // With 4096 to a full turn, 1537 is about 135 degrees: she is well behind it, and the rush has
    // missed.
    if (!isCaught && std::abs(turnTo(root, heroine)) >= BEHIND) {
        chaser.become(CHASER_ENDS_LUNGE);
    }
    chaserAnimate(enemy, task, chaser);
    chaserRushOn(task, chaser, RUSH_STEP);
}

// --- In the court within

void getIn(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr Spot MIDDLE = {}, LANDS = {-820, -1220, 1024};
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_WALK);
        // The clip itself has to show the way in, as the root stays at the origin until it ends.
        // Only then does the root jump to LANDS, in the same frame in which the walk begins.
        chaser.clips.restart(CLIP_ENTRY);
        moveTo(root, MIDDLE);
        root.coord.t[1] = 0;
    }
    chaserAnimate(enemy, task, chaser);
    if (chaser.clips.hasEnded()) {
        moveTo(root, LANDS);
        chaser.clips.restart(CHASER_WALK);
        chaserAnimate(enemy, task, chaser);
        chaserAnimate(enemy, task, chaser);
        chaser.become(STATE_ROAMS_WITHIN);
    }
}

namespace {

struct RoutePoint {
    s16 x, z;
};
/// By the quarter of the court in which she is, and for each of them.
constexpr RoutePoint _gRoutes[4][2][2] = {
    {{{-1720, 538}, {-1343, 2373}}, {{908, -2166}, {2236, -1744}}},
    {{{721, 751}, {449, 2219}}, {{557, 2329}, {1756, -1175}}},
    {{{-1720, 538}, {-1343, 2373}}, {{583, 2114}, {2114, 1445}}},
    {{{-2116, 1553}, {-1060, 1606}}, {{1113, -2449}, {1737, -1147}}},
};

void _chooseRoute(const Task* task, ChaserWork& chaser) {
    const VECTOR3 heroine = playerActorPlace();
    // Bit 1 is set for the south and bit 0 for the west, zero counting as both. With her at (500,
    // -800) the quarter is 2, and the second chaser gets (583, 2114) and (2114, 1445).
    const s32 quarter = (heroine.vz <= 0 ? 2 : 0) + (heroine.vx > 0 ? 0 : 1);
    const auto& route = _gRoutes[quarter][whichOf(enemyOf(task)) != FIRST];
    for (s32 i = 0; i < 2; i++) {
        chaser.waypoints[i] = {route[i].x, 0, route[i].z, 0};
    }
}

/// It has looked about for so long. Others may have told it to hold off.
void _chooseToPursue(const Task* task, ChaserWork& chaser, s16 patience, bool isUnwatched) {
    if (chaser.isNew || chaser.counter <= patience) {
        return;
    }
    // The hold-off runs down only once the patience is spent. A value of 3 costs three more
    // frames, and it may pursue in the fourth at the earliest.
    if (chaser.holdOff > 0) {
        chaser.holdOff--;
    } else if (isUnwatched || chaserIsEager(rootOf(task), chaser)) {
        chaser.become(CHASER_PURSUES);
    }
}

} // namespace

void roamWithin(Enemy* enemy, Task* task, ChaserWork& chaser) {
    GfxCoord& root = rootOf(task);
    // Drops a blend left over from the state before, on the first frame only; later ones run on.
    chaser.clips.isMixing &= !chaser.isNew;
    chaserStroll(enemy, task, chaser, _chooseRoute);
    // Within the court it also counts as unwatched when she has no lock on it, so it attacks more
    // readily here than in the ring.
    const bool isUnwatched = chaserIsUnseen(root) || !worldTargetGetActorLockMask(&enemy->node);
    _chooseToPursue(task, chaser, chaser.tuning.windsUpFor, isUnwatched);
    keepInside(root);
}

// --- What all of them do, as it is done here

void roam(Enemy* enemy, Task* task, ChaserWork& chaser) {
    chaserZigzag(enemy, task, chaser);
    _chooseToPursue(task, chaser, chaser.tuning.roamsFor, chaserIsUnseen(rootOf(task)));
    keepOutside(rootOf(task));
}

void patrol(Enemy* enemy, Task* task, ChaserWork& chaser) {
    chaserWalkRound(enemy, task, chaser);
    if (chaserNotices(rootOf(task))) {
        chaser.become(CHASER_PURSUES);
    }
}

void turnRight(Enemy* enemy, Task* task, ChaserWork& chaser) {
    chaserTurnRight(enemy, task, chaser);
    pushOffWalls(rootOf(task), chaser.feet);
}

void throwHer(Enemy* enemy, Task* task, ChaserWork& chaser) {
    chaserThrow(enemy, task, chaser);
    // The helper moves on to CHASER_LEAPS_BACK when the throw is over, and only then may the run
    // replace that by the flight.
    if (chaser.state == CHASER_LEAPS_BACK) {
        chaser.become(_afterAttack(chaser, CHASER_LEAPS_BACK));
    }
}

void catchClose(Enemy* enemy, Task* task, ChaserWork& chaser) {
    chaserCloseCatch(enemy, task, chaser);
    // No particular state is awaited here: in the run it flees after the first call, and otherwise
    // the state the helper left is kept.
    chaser.become(_afterAttack(chaser, chaser.state));
}

void endLunge(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (chaserPlays(enemy, task, chaser, CHASER_LUNGE_END)) {
        chaser.become(_afterAttack(chaser, STATE_TRACKS));
    }
}

void leapBack(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s16 PROBE_BEHIND = -800, PUSHES_MAX = 4, TAKES_OFF = 9, LANDS = 24;
    constexpr s32 STEP = -200, STEP_AT_WALL = -85;
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        chaser.timer = chaser.counter = 0;
        chaserProbe(chaser, PROBE_BEHIND);
    }
    chaser.timer++;
    if (chaserPlays(enemy, task, chaser, CHASER_LEAP_BACK)) {
        chaser.become(STATE_TRACKS);
    }
    // It moves in frames 9 to 24, sixteen steps or 3200 at most. The fifth frame with a push from
    // a wall ends the movement, though the clip plays on.
    const bool isInAir = chaser.timer >= TAKES_OFF && chaser.timer <= LANDS && chaser.counter <= PUSHES_MAX;
    const bool isPushed = pushOffWalls(root, chaser.feet);
    if (isInAir) {
        chaser.counter += isPushed;
        stepForward(root, chaserProbeTouches(chaser) ? STEP_AT_WALL : STEP);
    }
    root.composeStamp = 0;
}

void resumePursuit(Enemy* enemy, Task* task, ChaserWork& chaser) {
    chaserStand(task, chaser);
    if (chaserPlays(enemy, task, chaser, CHASER_RESUME_PURSUIT)) {
        chaser.become(CHASER_PURSUES);
    }
}

void meetWall(Enemy* enemy, Task* task, ChaserWork& chaser) {
    GfxCoord& root = rootOf(task);
    // Read before chaserMeetWall, as the damage of the wall would hide whether this was the blow
    // that killed it.
    const s16 before = enemy->hp;
    chaserMeetWall(enemy, task, chaser);
    if (chaser.isNew && before > 0 && before <= CHASER_WALL_DAMAGE) { // then it hasn't cried yet
        enemySound(enemy, CHASER_SOUND_LIGHT_HIT, root);
    }
    pushOffWalls(root, chaser.front);
    // The order tells on which side of the wall it belongs; the wrong choice would carry it
    // through.
    if (isInLastBattle(chaser)) {
        keepInside(root);
    } else {
        keepOutside(root);
    }
}

void rise(Enemy* enemy, Task* task, ChaserWork& chaser) {
    // The count is read by _stagger, which treats the first ten frames of rising differently from
    // the rest.
    chaser.timer++;
    if (chaserPlays(enemy, task, chaser, CHASER_RISE)) {
        chaser.become(STATE_TRACKS);
    }
}

} // namespace actor_421600
