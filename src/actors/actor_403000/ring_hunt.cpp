// How the blizzard chaser hunts through the cavern: two long corridors, joined at both ends, of which it
// knows ten points. It goes to the corner farthest from the heroine, waits, creeps, comes for her, or hides
// above.
#include "actors/actor_403000/actor_403000.h"
#include "main/models/angles.h"

#include "main/memory/random.h"
#include "shared/kit/joints.h"

#include <cstdlib>

namespace actor_403000 {

// --- The ring

namespace {

// Places on the ring are reduced to cell numbers: 0 to 4 run down one corridor, 5 to 9 come back
// up the other, and 9 adjoins 0, so a direction is simply 1 or -1. The moving states steer for the
// point of the next cell and ask seesHer whether to attack. While isNew holds, a state sets up its
// clip and its way; after that it runs once a frame. A call of become does not leave the function,
// so the rest of that frame's work still happens. The fields patrolWay, watchWay and turnWay carry
// a direction from one state to another.
constexpr struct {
    s16 x, z;
} _gRingPoints[CELLS] = {
    {17500, 2100}, {13250, 2100}, {8900, 2100}, {5100, 2100},  {500, 2100},
    {500, 6700},   {5100, 6700},  {8900, 6700}, {13250, 6700}, {17500, 6700},
};
constexpr s16 POINT_Y = 2;

/// By her cell: the corner opposite.
constexpr s8 _gPatrolGoals[CELLS] = {5, 5, 5, 9, 9, 0, 0, 0, 4, 4};

// Packs cell numbers into a bit mask: _cells(0, 1, 2, 3, 9) gives 1 + 2 + 4 + 8 + 512 = 527. A u16
// holds the ten cells; more than sixteen would be cut off by the cast.
constexpr u16 _cells(auto... cells) {
    return static_cast<u16>((0 | ... | (1 << cells)));
}
/// The cells in line with each.
constexpr u16 _gCellsInLine[CELLS] = {
    _cells(0, 1, 2, 3, 9), _cells(0, 1, 2, 3, 4), _cells(0, 1, 2, 3, 4), _cells(0, 1, 2, 3, 4),
    _cells(1, 2, 3, 4, 5), _cells(4, 5, 6, 7, 8), _cells(5, 6, 7, 8, 9), _cells(5, 6, 7, 8, 9),
    _cells(5, 6, 7, 8, 9), _cells(0, 6, 7, 8, 9),
};

s8 _cellOf(const Task* task) {
    return cellOf(placeOf(rootOf(task).coord));
}

} // namespace

// Columns count from high x to low, and the second corridor is numbered backwards: x 5100 gives
// column 3, so z 2100 is cell 3 and z 6700 is cell 9 - 3 = 6. A place outside the corridors still
// gets a cell from 0 to 9, so the result can index the tables here.
s8 cellOf(const VECTOR3& place) {
    const s32 column = place.vx < 3400    ? 4
                       : place.vx < 6800  ? 3
                       : place.vx < 11000 ? 2
                       : place.vx < 15500 ? 1
                                          : 0;
    return static_cast<s8>(place.vz < 4200 ? column : CELLS - 1 - column);
}

s8 heroineCell() {
    return cellOf(playerActorPlace());
}

s8 neighbourOf(s8 cell, RingWay way) {
    // CELLS is added first because way may be -1 and a negative remainder would be no cell: from 0
    // it gives (0 - 1 + 10) % 10 = 9.
    return static_cast<s8>((cell + way + CELLS) % CELLS);
}

VECTOR3 ringPoint(s8 cell) {
    return {_gRingPoints[cell].x, POINT_Y, _gRingPoints[cell].z};
}

RingWay wayFromHer(const Task* task) {
    const s32 ahead = _cellOf(task) - heroineCell();
    // The difference has to be read around the ring. With the chaser in 1 and her in 9 it is -8,
    // which means two cells ahead of her across the join, so 1 leads away. In the same cell the
    // answer is 1, and exactly opposite, at 5 or -5, it is -1.
    return (ahead >= 0 && ahead <= 4) || ahead <= -6 ? 1 : -1;
}

RingWay wayAhead(const GfxCoord& root) {
    const s8 next = neighbourOf(cellOf(placeOf(root.coord)), 1);
    return turnTo(root, ringPoint(next)) >= QUARTER_TURN ? -1 : 1;
}

bool seesHer(const Task* task) {
    constexpr s32 IN_FRONT = 512;
    const s8 here = _cellOf(task), there = heroineCell();
    // In her own cell it notices her whichever way it faces. Otherwise her cell's bit must be set
    // and she must be less than 512 to either side of straight ahead. The mask leaves out the far
    // corner of a corridor: from 0 it reaches 3, but not 4.
    return here == there ||
           (_gCellsInLine[here] >> there & 1 && std::abs(turnToHer(rootOf(task))) < IN_FRONT);
}

// --- Along it

namespace {

constexpr s32 WALK_STEP = 300;

void _begin(Enemy* enemy, Task* task, Work& chaser, Clip clip) {
    constexpr s16 LOOKS_AHEAD = 800;
    takeUp(task, chaser, clip);
    animate(enemy, task, chaser);
    chaser.frame = 0;
    chaser.probe.shape.ends[1].vz = LOOKS_AHEAD;
}

void _goOn(Enemy* enemy, Task* task, Work& chaser, RingWay way, s32 turnMost, s32 step) {
    GfxCoord& root = rootOf(task);
    // The target is the next cell's point, so it changes as soon as a cell border is crossed.
    // Going 1 from cell 3 it heads for x 500, but below x 3400 it is in cell 4 and already turns
    // for point 5, which rounds the corner.
    const s32 toPoint = turnTo(root, ringPoint(neighbourOf(_cellOf(task), way)));
    chaser.clips.lookTarget = static_cast<s16>(toPoint);
    animate(enemy, task, chaser);
    // The eyes get the whole angle at once, while the body turns by at most turnMost a frame.
    turnBy(root, toPoint, turnMost);
    stepForward(root, step);
}

/// What it does at the corner. One that has burnt before attacks more often.
State _afterPatrol(const Task* task, Work& chaser) {
    if (chaser.wantsAmbush) {
        return LIES_IN_AMBUSH;
    }
    // Of sixteen equal chances, an unburnt one watches on 0 to 6, hides on 7 to 10 and approaches
    // on 11 to 15. A burnt one watches on 0 alone, hides on 1 to 6 and approaches on the other
    // nine.
    const s32 random = randomNext() & 15;
    const bool isBurnt = task->extra.tmd->texturePageOffset == BURNT_PAGE;
    if (random <= (isBurnt ? 0 : 6)) {
        return WATCHES;
    }
    return random <= (isBurnt ? 6 : 10) ? LIES_IN_AMBUSH : APPROACHES;
}

} // namespace

void patrol(Enemy* enemy, Task* task, Work& chaser) {
    if (chaser.isNew) {
        _begin(enemy, task, chaser, CLIP_WALK);
        // Chosen once from where she is now; the goal stays the same if she moves during the
        // patrol.
        chaser.goal = _gPatrolGoals[heroineCell()];
        // A way that is already set is kept, such as the one watch hands over; 0 means none, and
        // then it goes away from her.
        chaser.patrolWay = chaser.patrolWay ? chaser.patrolWay : wayFromHer(task);
    }
    chaser.frame++;
    pushOffWalls(rootOf(task), chaser.feet);
    if (_cellOf(task) == chaser.goal) {
        chaser.become(_afterPatrol(task, chaser));
    }
    _goOn(enemy, task, chaser, chaser.patrolWay, 64, WALK_STEP);
}

void retreat(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 AT_LEAST = 60;
    if (chaser.isNew) {
        _begin(enemy, task, chaser, CLIP_WALK);
        // In her cell there is no side to flee to, so it reverses its last way instead.
        chaser.seekWay =
            _cellOf(task) == heroineCell() ? static_cast<RingWay>(-chaser.seekWay) : wayFromHer(task);
    }
    chaser.frame++;
    pushOffWalls(rootOf(task), chaser.feet);
    // For the first 60 frames sight is ignored. Without that, a retreat begun in her cell would
    // end at once, since seesHer is true there.
    if (chaser.frame > AT_LEAST && seesHer(task)) {
        chaser.become(CHASES);
    }
    _goOn(enemy, task, chaser, chaser.seekWay, 64, WALK_STEP);
}

void approach(Enemy* enemy, Task* task, Work& chaser) {
    if (chaser.isNew) {
        _begin(enemy, task, chaser, CLIP_WALK);
        // The opposite of the way from her is the shorter way round to her.
        chaser.seekWay = static_cast<RingWay>(-wayFromHer(task));
    }
    pushOffWalls(rootOf(task), chaser.feet);
    if (seesHer(task)) {
        chaser.become(CHASES);
    }
    _goOn(enemy, task, chaser, chaser.seekWay, 48, WALK_STEP);
}

void prowl(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s32 STEP = 22;
    if (chaser.isNew) {
        _begin(enemy, task, chaser, CLIP_PROWL);
        chaser.seekWay = wayAhead(rootOf(task));
    }
    pushOffWalls(rootOf(task), chaser.feet);
    if (seesHer(task)) {
        chaser.become(CHASES);
    }
    _goOn(enemy, task, chaser, chaser.seekWay, 8, STEP);
}

/// It stands at the point of its cell, with its eyes along the corridor.
void watch(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 AT_LEAST = 60, AT_MOST = 300;
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        _begin(enemy, task, chaser, CLIP_STAND);
        const s8 cell = _cellOf(task);
        const VECTOR3 here = ringPoint(cell);
        placeAt(root.coord, here);
        // A watchWay of 0, not yet set, is looked along as if it were -1.
        faceYaw(root, yawTo(root, ringPoint(neighbourOf(cell, chaser.watchWay == 1 ? 1 : -1))));
        chaser.clips.lookTarget = 0;
    }
    chaser.frame++;
    animate(enemy, task, chaser);
    if (chaser.frame > AT_MOST) {
        chaser.become(PROWLS);
    } else if (_cellOf(task) == heroineCell()) {
        // Her cell is tested before sight and without the 60 frames of grace. If sight came first,
        // it would win from frame 61 on, as seesHer is also true in a shared cell.
        chaser.become(PATROLS);
        chaser.patrolWay = chaser.watchWay;
        chaser.watchWay = static_cast<RingWay>(-chaser.watchWay); // next time it looks the other way
    } else if (chaser.frame > AT_LEAST && seesHer(task)) {
        chaser.become(CHASES);
    }
}

/// Always to its right, however far that is.
void turn(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s32 FRAMES = 36, ASIDE = 27, BACK = 41;
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        takeUp(task, chaser, CLIP_TURN);
        const s32 way = turnTo(root, ringPoint(neighbourOf(_cellOf(task), chaser.turnWay)));
        if (std::abs(way) < QUARTER_TURN) {
            chaser.become(PATROLS);
        }
        const auto& m = root.coord.m;
        // The matrix holds 4096 for one, hence the shifts. The drift is 27 along its own x axis
        // and 41 backwards along its z axis, taken once from the first heading, so it slides in a
        // straight line while it turns.
        chaser.turnDrift = shortVector((m[0][0] * ASIDE >> 12) - (m[0][2] * BACK >> 12),
                                       (m[1][0] * ASIDE >> 12) - (m[1][2] * BACK >> 12),
                                       (m[2][0] * ASIDE >> 12) - (m[2][2] * BACK >> 12));
        // A negative angle becomes the long way round, which keeps the step positive: with 4096 to
        // a full turn, -1024 becomes 3072 and the step 85. The division drops a remainder of up to
        // 35.
        chaser.turnStep = static_cast<s16>((way < 0 ? way + FULL_TURN : way) / FRAMES);
        chaser.isStiff = true;
    }
    pushOffWalls(root, chaser.feet);
    faceYaw(root, headingOf(root.coord) + chaser.turnStep);
    moveBy(root.coord, chaser.turnDrift);
    animate(enemy, task, chaser);
    if (chaser.clips.hasEnded()) {
        chaser.become(PATROLS);
    }
}

// --- It has seen her

void chase(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 LOOKS_AHEAD = 900;
    constexpr s32 TURN_MOST = 64, ALIGNED = 128, IN_FRONT = 512, LOST = 769;
    constexpr s32 LUNGES_FROM = 6500, GIVE_OR_TAKE = 500, GRABS_WITHIN = 6000;
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        takeUp(task, chaser, CLIP_STAND);
        chaser.frame = 0;
        chaser.probe.shape.ends[1].vz = LOOKS_AHEAD;
    }
    animate(enemy, task, chaser);
    if (chaser.clips.main.clip == CLIP_STAND) {
        const s32 way = turnToHer(rootOf(task));
        chaser.clips.lookTarget = static_cast<s16>(way);
        turnBy(root, way, TURN_MOST);
        if (std::abs(way) < ALIGNED) {
            chaser.clips.blendTo(CLIP_WALK);
        }
        pushOffWalls(root, chaser.feet);
    }
    // The attacks and steps below wait until the walk is the main clip; while it still stands and
    // turns, the frame ends here.
    if (chaser.clips.main.clip != CLIP_WALK) {
        return;
    }
    pushOffWalls(root, chaser.feet);
    const s32 way = turnToHer(rootOf(task));
    chaser.clips.lookTarget = static_cast<s16>(way);
    stepForward(root, WALK_STEP);
    const s32 distance = groundDistanceToHer(root);
    const bool isAhead = std::abs(way) < IN_FRONT;
    // The two attacks exclude each other by distance: 6001 to 6999 lunges, below 6000 grabs, and
    // exactly 6000 does neither.
    if (isAhead && std::abs(distance - LUNGES_FROM) < GIVE_OR_TAKE) {
        chaser.become(LUNGES);
    }
    if (isAhead && distance < GRABS_WITHIN) {
        chaser.become(GRABS);
    }
    // From 512 to 768 off its line she is safe from both attacks, but it keeps walking and turning
    // after her. From 769 on it gives up the chase.
    if (std::abs(way) >= LOST) {
        chaser.become(TURNS);
        chaser.watchWay = chaser.turnWay = wayFromHer(task);
    }
    turnBy(root, way, TURN_MOST);
}

// --- It waits above

void hangAboveHer(GfxCoord& root) {
    // The spot lies between the corridors, whose points are at z 2100 and 6700, and just its
    // height depends on her. Up is towards smaller y, so HEIGHT is subtracted.
    constexpr s32 X = 8500, Z = 4500, HEIGHT = 5400;
    placeAt(root, X, playerActorPlace().vy - HEIGHT, Z);
}

void lieInAmbush(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 FRAMES = 61;
    constexpr u8 DROP_DELAY = 20;
    if (chaser.isNew) {
        chaser.wantsAmbush = false;
        hangAboveHer(rootOf(task));
        chaser.keepsLock = true;
        chaser.clips.restart(CLIP_DROP);
        // With rate 0 the drop clip is held at its start while it hangs there.
        chaser.clips.rate = 0;
        chaser.clips.isMixing = false;
        chaser.frame = 0;
        animate(enemy, task, chaser);
    }
    if (chaser.frame >= FRAMES) {
        chaser.dropDelay = DROP_DELAY;
        enemySound(enemy, SOUND_IS_ABOVE, rootOf(task));
        chaser.become(DROPS);
    }
    chaser.frame++;
}

} // namespace actor_403000
