// The incinerator's glutton. It drives the heroine along two corridors, stops four times to fight, and steps
// on the lift at last.
#include "actors/actor_444000/incinerator_glutton.h"
#include "actors/bosses.h"
#include "actors/strangers.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/creatures/glutton/glutton_states.h"
#include "shared/kit/joints.h"
#include "shared/moves/contact.h"
#include "shared/moves/steering.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

using namespace glutton;
using namespace actor_444000;

namespace {

// Fits the shared glutton to this room: the tables at the end hand its kit the values, messages,
// state steps and hooks defined here. Its course hangs on Work::phase, which _walk raises at a
// stop and once the corner is behind it, and which decides where walls stand, when it moves on and
// how its death is reported. From a stop it goes to CHOOSES, and from there to an attack, to
// healing or back to walking. _guard meanwhile moves the heroine's own coordinates to keep her
// ahead of it, and _judge turns lost hp into the falling apart.
constexpr EnemyParams _gActor444000GluttonHostParams = {
    .attacks = gGluttonAttacks, .hpMax = 3000, .exp = 700, .bp = 200, .mp = 100, .critChance = 100};

/// Work::phase: where it has stopped last. The second corridor leads towards lower z.
enum Phase : s16 {
    COMES_IN,
    AT_CORNER, // from its first stop on
    IS_ROUND_CORNER,
    AT_SECOND_STOP,
    AT_THIRD_STOP,
    AT_FOURTH_STOP, // before the pit
    ON_LIFT,
};

bool _roundsCorner(const Work& glutton) {
    return glutton.state == WALKS && glutton.phase == AT_CORNER;
}

constexpr u32 DEAD = statesOf(FALLS_APART, IS_MELTED);

// --- Where she may be

/// Each reaches from the last one's end.
struct Stretch {
    // z falls along the way, so toZ is the lower end and doesn't belong to the stretch itself. The
    // table must stay sorted by falling toZ, since the first match counts.
    s32 toZ, fromX, toX;
};
// At z = -6000 the first entry fails, as -6000 isn't above -5000, and the second holds: her x is
// kept within 9500 to 16500.
constexpr Stretch _gStretches[] = {{-5000, 0, 16500},      {-7000, 9500, 16500},   {-13200, 11500, 16500},
                                   {-14750, 11500, 17500}, {-21250, 11500, 16500}, {-22800, 11500, 17500},
                                   {-26000, 11500, 16500}};

void _keepInside(s32 (&her)[3]) {
    constexpr s32 SOUTH_END = -26000;
    // y grows downwards, so this keeps her from sinking below the floor at 0 but lets her be above
    // it.
    her[1] = std::min(her[1], 0);
    if (her[2] > 0) {
        her[2] = 0;
        return;
    }
    her[2] = std::max(her[2], SOUTH_END);
    const Stretch* const here =
        std::ranges::find_if(_gStretches, [&](const Stretch& stretch) { return her[2] > stretch.toZ; });
    // The test is strict, so at exactly SOUTH_END no stretch is found and her x stays as it is.
    if (here != std::end(_gStretches)) {
        her[0] = std::clamp(her[0], here->fromX, here->toX);
    }
}

/// She can't get past it.
void _driveHer(const Task* task, const Work& glutton, s32 (&her)[3]) {
    constexpr s32 CORNER_X = 11500, CORRIDOR_X = 9500, BEFORE_MOUTH = 2000, BEYOND_PIT = -21200;
    const VECTOR3 here = placeOf(rootOf(task).coord);
    // While it turns, its body points across both corridors, so its mouth sets the limit as well.
    // The limit on z further down applies too, and the stricter one wins.
    if (_roundsCorner(glutton)) {
        her[0] = std::max(her[0], CORNER_X);
        her[2] = std::min(her[2], jointPlace(partOf(task, MOUTH)).vz - BEFORE_MOUTH);
    }
    // In the first corridor it pushes her towards higher x, later towards lower z. With it at x =
    // 6000 and the wall 3400 ahead, she can't be below x = 9400.
    if (glutton.phase == COMES_IN || (glutton.phase == AT_CORNER && !_roundsCorner(glutton))) {
        her[0] = std::max(her[0], here.vx + glutton.wallDistance);
    } else {
        her[2] = std::min(her[2], here.vz - glutton.wallDistance);
    }
    if (glutton.phase == IS_ROUND_CORNER) {
        her[0] = std::max(her[0], CORRIDOR_X);
    } else if (glutton.phase == ON_LIFT) {
        // With it at z = -16900 and the wall 3400 ahead, the limit above would be -20300, which is
        // still short of this one.
        her[2] = std::min(her[2], BEYOND_PIT);
    }
}

/// What she doesn't see, ahead of it. In the corner there are two.
void _setWalls(const Task* task, const Work& glutton) {
    constexpr s32 HALF_WIDTH = 5000, ALONG_WALL = 7000;
    constexpr VECTOR3 CORNER = {11500, 0, -7000};
    const s32 ahead = glutton.wallDistance;
    if (_roundsCorner(glutton)) {
        // The walls meet at a point ahead of it: one runs there from the inner corner, the other
        // goes on from it towards higher x. So the gap stays shut on both sides as it turns.
        const VECTOR3 middle = pointAhead(task, ahead);
        setWalls(WALL, {CORNER, middle}, {middle, {middle.vx + ALONG_WALL, middle.vy, middle.vz}});
    } else {
        // A single wall across its way is enough on the straight. setWalls takes two, so it gets
        // the same one twice.
        const WallLine front = {pointAhead(task, ahead, HALF_WIDTH), pointAhead(task, ahead, -HALF_WIDTH)};
        setWalls(WALL, front, front);
    }
}

void _guard(Enemy*, Task* task, Work& glutton) {
    constexpr u32 NEEDS_NONE = statesOf(IS_HIDDEN, STANDS, HOLDS_HER), MOVES = statesOf(WALKS, COMES_BACK);
    constexpr s16 FAR = 5000, NEAR = 3400, WITHIN_REACH = 3000;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // The goal for the wall's distance: 3000 while it breathes, which lets her come closest, 5000
    // while it moves or hasn't reached its first stop, else 3400. Breathing is tested first and so
    // wins in any phase.
    moveWall(glutton, glutton.state == BREATHES                                 ? WITHIN_REACH
                      : isIn(MOVES, glutton.state) || glutton.phase == COMES_IN ? FAR
                                                                                : NEAR);
    // The dead states take neither branch: the walls stay where they last stood until melting.cpp
    // or COMMAND_LIE_MELTED lowers them, and she is no longer driven.
    if (isIn(NEEDS_NONE, glutton.state)) {
        lowerWalls(WALL);
    } else if (!isIn(DEAD, glutton.state)) {
        _setWalls(task, glutton);
        if (player) {
            _driveHer(task, glutton, rootOf(player).coord.t);
        }
    }
    // Comes after _driveHer, so the room's bounds have the last word if the glutton would push her
    // through a wall. It holds in every state, even while the glutton is hidden.
    if (player) {
        _keepInside(rootOf(player).coord.t);
    }
}

// --- Its way

/// Turns round a point ahead of it. True when it has turned.
bool _turnCorner(GfxCoord& root) {
    // Going 3050 ahead on the old heading and 3000 back on the new one swings it round a point
    // before it, and still gains about 50 a frame, its walking speed. Starting from a yaw of 1024,
    // it needs 78 frames: 1024 + 78 * 13 = 2038 is the first value to reach 2036.
    constexpr s32 STEP = 13, IS_ROUND = 2036, AHEAD = 3050, BACK = -3000;
    const s32 yaw = headingOf(root.coord);
    stepAlong(root, yaw, AHEAD);
    stepAlong(root, yaw + STEP, BACK);
    const bool isRound = yaw + STEP >= IS_ROUND;
    // The last step snaps to the exact heading, so that no leftover angle carries it sideways down
    // the second corridor.
    faceYaw(root, isRound ? FACING_SOUTH : yaw + STEP);
    return isRound;
}

/// True where it stops, or where the corner lies behind it.
bool _goOn(GfxCoord& root, s16 phase) {
    constexpr s32 SPEED = 50, CORNER_X = 8500, FIRST_STOP_X = 6000;
    // Indexed from IS_ROUND_CORNER on: that phase ends at -5000, AT_FOURTH_STOP at -16900. ON_LIFT
    // has no entry, and _wantsOn never sends it walking in that phase.
    constexpr s32 STOPS_Z[] = {-5000, -9500, -13000, -16900}; // the last one is the lift
    if (phase == AT_CORNER && root.coord.t[0] >= CORNER_X) {
        return _turnCorner(root);
    }
    stepForward(root, SPEED);
    if (phase <= AT_CORNER) {
        // AT_CORNER short of the corner also comes here and must go on, so only COMES_IN can stop
        // at x = 6000.
        return phase == COMES_IN && root.coord.t[0] >= FIRST_STOP_X;
    }
    return root.coord.t[2] <= STOPS_Z[phase - IS_ROUND_CORNER];
}

void _walk(Enemy* enemy, Task* task, Work& glutton) {
    if (glutton.isNew) {
        moveNeck(glutton, true, true);
        glutton.isOpen = false;
        play(glutton, CLIP_WALKS);
    }
    animate(task, glutton);
    walkHeavily(enemy, task, glutton);
    watchHer(task, glutton);
    if (!_goOn(rootOf(task), glutton.phase)) {
        return;
    }
    // Raised before the new state is chosen, as the tests below ask for the phase just reached.
    // IS_ROUND_CORNER is no stop: it stays in WALKS and goes straight on to -5000.
    glutton.phase++;
    if (glutton.phase == ON_LIFT) {
        become(glutton, STANDS_ON_LIFT);
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT,
                            GLUTTON_STEPS_ON_LIFT, 0);
    } else if (glutton.phase != IS_ROUND_CORNER) {
        become(glutton, CHOOSES);
    }
}

void _comeBack(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s16 GROWLS = 10;
    if (glutton.isNew) {
        moveNeck(glutton, false, false);
        glutton.isOpen = false;
        restart(glutton, CLIP_PUSHES_THROUGH);
        sceneEngageBattle();
    }
    if (glutton.frame == GROWLS) {
        sound(enemy, SOUND_GROWLS, rootOf(task));
    }
    animate(task, glutton);
    if (glutton.hasEnded) {
        become(glutton, WALKS);
    }
}

/// It looks from side to side, until something hurts.
void _standOnLift(Enemy*, Task* task, Work& glutton) {
    constexpr s16 LOOKS_EACH = 60, RIGHT_YAW = 690, LEFT_YAW = -418;
    constexpr s8 BEHIND_BODY = 2;
    if (glutton.isNew) {
        moveNeck(glutton, true, true);
        glutton.isOpen = false;
        glutton.toHeal = 0;
        play(glutton, CLIP_STANDS);
        // The legs get their own offset in the drawing order here, so that they are sorted behind
        // the body.
        for (const Enemy* const leg : glutton.legs) {
            leg->task->extra.tmd->otOffset = BEHIND_BODY;
        }
        shelterB3GarbageIncineratorSetLiftCollisionWalls();
    }
    animate(task, glutton);
    // Frame 0 turns the neck right, 60 left, 120 right again. In between the goal is left alone.
    if (glutton.frame % LOOKS_EACH == 0) {
        glutton.neckYawGoal = glutton.frame % (2 * LOOKS_EACH) == 0 ? RIGHT_YAW : LEFT_YAW;
    }
}

// --- What it does next

/// It leaves its last stops only when it is hurt, and she is far enough ahead.
bool _wantsOn(const Enemy* enemy, s16 phase) {
    struct Condition {
        s32 z, hp; // below
    };
    // Both limits must be undercut, and INT16_MAX stands for no limit. At AT_THIRD_STOP with her
    // at z = -16000 it stays with 2600 hp and leaves with 2499.
    constexpr Condition CONDITIONS[] = {{INT16_MAX, INT16_MAX}, {-7500, INT16_MAX},
                                        {INT16_MAX, INT16_MAX}, {-12500, INT16_MAX},
                                        {-15800, 2500},         {-17000, 2000}}; // by phase
    // The phase is tested first because ON_LIFT would read past the table's end.
    return phase < ON_LIFT && playerActorPlace().vz < CONDITIONS[phase].z && enemy->hp < CONDITIONS[phase].hp;
}

/// Takes a random number when she is near enough.
s16 _chooseAttack(const Task* task) {
    constexpr s32 FAR = 9000, CLOSE = 3800;
    const VECTOR3 her = playerActorPlace();
    const s32 distance = distanceTo(rootOf(task), {her.vx - 1311, her.vy - 250, her.vz + 607});
    // Returns before randomNext, so from beyond 9000 the choice is fixed and the random sequence
    // doesn't advance.
    if (distance > FAR) {
        return BREATHES;
    }
    const bool isSecond = randomNext() & 1;
    if (distance <= CLOSE) {
        return isSecond ? BREATHES : SWIPES;
    }
    return isSecond ? SLINGS : BREATHES;
}

void _choose(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s16 WAITS = 40;
    if (glutton.isNew) {
        moveNeck(glutton, true, true);
        glutton.isOpen = false;
        play(glutton, CLIP_STANDS);
    }
    watchHer(task, glutton);
    drawLimbIn(glutton);
    animate(task, glutton);
    if (glutton.frame < WAITS) {
        return;
    }
    // The order is a ranking. As long as any it called are counted, it only breathes and neither
    // walks on nor heals; walking on comes before healing, and an attack is what remains.
    if (countCalled(glutton) > 0) {
        become(glutton, BREATHES);
    } else if (_wantsOn(enemy, glutton.phase)) {
        become(glutton, WALKS);
    } else if (glutton.toHeal > 0) {
        become(glutton, HEALS);
    } else {
        become(glutton, glutton.phase == ON_LIFT ? s16{SLINGS} : _chooseAttack(task));
    }
}

// --- Those that it calls

bool _mayCall(const Work& glutton) {
    return glutton.phase != COMES_IN;
}
bool _mayFlinch(const Work& glutton) {
    return !isIn(statesOf(BREATHES, WALKS), glutton.state);
}

/// Out of the walls beside it, by one of three leaps.
u16 _chooseSpot(const Work& glutton, s32 slot) {
    // The row is half the phase, the column is the slot, which must be 0 or 1, and the lowest bit
    // of the draw picks one of two spots. In phase 3 with slot 1 and a draw of 5 that is spot 14
    // and leap 5 % 3 = 2, packed as 0xE21.
    constexpr u8 SPOTS[][2][2] = {{{3, 4}, {5, 6}}, {{13, 8}, {7, 14}}, {{15, 9}, {9, 15}}};
    const s32 draw = randomNext();
    return static_cast<u16>(SPOTS[glutton.phase / 2][slot][draw & 1] << 8 | draw % 3 << 4 | 1);
}

// --- Its end

void _stopLoops(const Enemy* enemy) {
    stopSound(enemy, SOUND_BREATH);
    stopSound(enemy, SOUND_SLINGS);
}

/// Who dies with it has lost.
void _judge(Enemy* enemy, Task*, Work& glutton) {
    constexpr s16 FALLS = 3;
    // deadFrames runs from 0 to 3 and stops at 4, after which this does nothing more. So the
    // chasers and the room are each told once.
    if (enemy->hp > 0 || glutton.state == IS_HIDDEN || glutton.deadFrames > FALLS) {
        return;
    }
    // Looked at again in each of these frames: if her hp runs out before it falls apart, it gets 1
    // hp back and lives on.
    glutton.isOver = gPlayerStatus.hp > 0;
    if (!glutton.isOver) {
        enemy->hp = 1;
        return;
    }
    if (glutton.deadFrames == 0) {
        tellChasers(CHASERS_VANISH);
    } else if (glutton.deadFrames == FALLS) {
        _stopLoops(enemy);
        become(glutton, FALLS_APART);
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT,
                            glutton.phase == ON_LIFT ? GLUTTON_DIES_ON_LIFT : GLUTTON_DIES_ON_ITS_WAY, 0);
    }
    glutton.deadFrames++;
}

// --- Its messages

enum Command : u16 { COMMAND_HIDE = 0, COMMAND_COME_IN = 1, COMMAND_LIE_MELTED = 19 };

s32 _obey(Task* task, const ActorCommand& request) {
    constexpr VECTOR3 BEHIND_DOORS = {-3000, 0, -2450};
    Work& glutton = workOf<Work>(task);
    Enemy* const enemy = enemyOf(task);
    // A command for another room is answered with 1 as well, but changes nothing.
    if (request.context.bytes[0] != STAGE_SHELTER ||
        request.context.bytes[1] != area::ShelterB3GarbageIncinerator) {
        return 1;
    }
    switch (request.command) {
    case COMMAND_HIDE:
        _stopLoops(enemy);
        becomeAnew(glutton, IS_HIDDEN);
        break;
    case COMMAND_COME_IN:
        _stopLoops(enemy);
        placeAt(rootOf(task), BEHIND_DOORS);
        becomeAnew(glutton, COMES_BACK);
        break;
    case COMMAND_LIE_MELTED:
        // _melt stops this sound and lowers the walls only late in its count. A skipped scene
        // comes here earlier, so both are done at once.
        setColors(enemy, glutton, 2);
        stopSound(enemy, SOUND_MELTS);
        lowerWalls(WALL);
        becomeAnew(glutton, IS_MELTED);
        break;
    }
    return 1;
}

/// What melts stays as flat as it is, wherever the lift takes it.
s32 _place(Task* task, const ActorTransform& place) {
    // Only the position is taken over. Applying the whole transform would replace the flattened
    // matrix too.
    if (!isIn(DEAD, workOf<Work>(task).state)) {
        return msgPlace(task, place);
    }
    placeAt(rootOf(task), {place.pos.vx, place.pos.vy, place.pos.vz});
    return 1;
}

/// What melts can be seen, and is gone all the same.
s32 _isAlive(Task* task) {
    return enemyOf(task)->hp > 0;
}

s32 _hide(Task* task) {
    become(workOf<Work>(task), IS_HIDDEN);
    return 1;
}

constexpr auto _gActor444000GluttonMessages =
    messageTable({{ACTOR_MESSAGE_IS_PRESENT, onMessage<_isAlive>},
                  {ACTOR_MESSAGE_PLACE, onMessage<_place>},
                  {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
                  {SCENE_MESSAGE_EXIT_PLACED_ACTORS, onMessage<_hide>}},
                 ANSWERS);

// --- What it is

/// It pays at once: its fight may end without its death.
void _begin(Enemy*, Task* task, Work& glutton) {
    constexpr u16 NEVER_ENDS_BY_ITSELF = 10;
    constexpr u16 CHASERS_HIDE = 0;
    constexpr s16 WALL_DISTANCE = 4000;
    become(glutton, STANDS);
    glutton.wallDistance = WALL_DISTANCE;
    tellChasers(CHASERS_HIDE);
    // Has to precede the release below, which pays the rewards and gives up a reference: with 10
    // set, the battle goes on until the stage ends it.
    gSceneCombatState.battleRefs = NEVER_ENDS_BY_ITSELF;
    sceneReleaseBattleRefWithRewards(task, 0);
}

// Indexed by state number, so the order must follow the states of the shared glutton. Those with
// nullptr have no step here and mustn't be entered.
constexpr Step* _gActor444000GluttonStateHandlers[STATES] = {
    hide,    stand, nullptr, breathe, nullptr, nullptr, nullptr,      sling,     drawBack,  _walk,
    _choose, swipe, nullptr, holdHer, call,    heal,    _standOnLift, _comeBack, fallApart, lieMelted};

constexpr GluttonKind _gGlutton = {
    .params = &_gActor444000GluttonHostParams,
    .messages = _gActor444000GluttonMessages,
    .states = _gActor444000GluttonStateHandlers,
    .begin = _begin,
    .guard = _guard,
    .judge = _judge,
    .unseenIn = {9},
    .lashDepth = -1,
    .thud = 143,
    .aimless = DEAD | statesOf(IS_HIDDEN, STANDS),
    .untouchable = DEAD | statesOf(IS_HIDDEN),
    .coverAim = {0, 0, 1300},
    .mouthFlash = {0, 400, 500, 0},
    .legFlash = {0, 0, 600, 0},
    .legPools = {120, 120},
    .calmsLeft = true,
    .mayCall = _mayCall,
    .mayFlinch = _mayFlinch,
    .chasers = gActor04400MadChaserTaskDescs,
    .chooseSpot = _chooseSpot,
    .rumbleEach = {25, 17, 14, 14, 14, 14, 14},
    .pull = {0, 5, 10, 15, 15, 15, 0},
    .tameFrom = ON_LIFT,
    .slinging = {.puffEach = 5, .puff = EFFECT_196, .puffLook = 0x27A0D600, .pieceEach = 10, .pieceAt = 4}};

} // namespace

TaskDesc gActor444000GluttonHostTaskDesc = gluttonRow<_gGlutton>();
