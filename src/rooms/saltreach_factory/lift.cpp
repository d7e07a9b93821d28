// The factory's lift: a platform that rises and turns, and jolts back when it is turned while it is down. A
// hatch lies on its end.
#include "gameplay/collision/grid_patch.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/models/tmd.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/things/scenery.h"
#include "rooms/saltreach_factory/factory.h"
#include "shared/kit/creature.h"
#include "shared/scene/room_child.h"

using namespace factory;

namespace {

CY_MODEL("saltreach_factory", _gSaltreachFactoryModel06604, 1);
CY_MODEL("saltreach_factory", _gSaltreachFactoryModel093E4, 1);

constexpr ViewSet CLOSE_UPS = viewSet(5, 11, 12);

// --- Motion: a machine goes faster and faster past its end, and comes back to it. All of it in 1/65536, of a
// unit or of an angle's.

constexpr s32 UNIT = 0x10000;

/// A frame adds so much speed, up to the top one. Past its end it brakes by so much, and then returns.
struct Drive {
    s32 acceleration, topSpeed;
    s32 braking, returnSpeed;
};
// turnsBackAt is where braking sets in and must lie ahead in the direction of way. stopsAt may be
// the same place, or the one it set out from when the move is in vain.
struct Course {
    s32 way; // 1 or -1
    s32 turnsBackAt, stopsAt;
};

// A motion goes through these in order and back to AT_REST; the lid leaves out IS_HEARD. AT_REST
// is 0, so a Motion built with nothing but .at stands still.
enum Phase : u8 { AT_REST, BEGINS, IS_HEARD, GOES, COMES_BACK };

struct Motion {
    s32 at, speed;
    Phase phase;

    s32 whole() const { return at >> 16; }
};

/// One frame of the last two phases. True when it has come to its end; it may stand a little beyond.
bool _drive(Motion& motion, const Drive& drive, const Course& course) {
    // Times way, speeds and distances count positive towards the end, so both directions share the
    // comparisons below. The sign is put back before the speed is stored.
    s32 speed = motion.speed * course.way;
    if (motion.phase == GOES) {
        speed = speed >= drive.topSpeed - drive.acceleration ? drive.topSpeed : speed + drive.acceleration;
    } else {
        speed = speed <= drive.braking - drive.returnSpeed ? -drive.returnSpeed : speed - drive.braking;
    }
    motion.speed = speed * course.way;
    motion.at += motion.speed;
    if (motion.phase == COMES_BACK) {
        return (motion.at - course.stopsAt) * course.way <= 0;
    }
    // It must be past the place, not on it. The hoist, at 3 a frame on its way to 570, gets to
    // 568.5 and then 571.5; braking from the next frame on, it drifts out to 576 and returns at
    // 0.75 a frame.
    if ((motion.at - course.turnsBackAt) * course.way > 0) {
        motion.phase = COMES_BACK;
    }
    return false;
}

void _hear(s32 sound, const GfxCoord& from) {
    sndEvtRequestStageScriptStart(sound, worldCoordGetOriginAudioPan(&from),
                                  worldCoordGetOriginAudioDepth(&from));
}

// --- The lift

constexpr s32 RAISED_AT = -570 * UNIT, TURNED_BY = 1024 * UNIT, GIVES_WAY = 128 * UNIT;

constexpr Drive
    HOIST = {.acceleration = 0xC000, .topSpeed = 0x30000, .braking = 0xC000, .returnSpeed = 0xC000},
    TURNTABLE = {.acceleration = 0x18000, .topSpeed = 0x40000, .braking = 0x8000, .returnSpeed = 0x20000},
    BLOCKED_TURNTABLE = {
        .acceleration = 0x18000, .topSpeed = 0x40000, .braking = 0xC000, .returnSpeed = 0x20000};

struct MachineSounds {
    s32 moves, stops;
};
constexpr MachineSounds HOIST_SOUNDS = {0x52170008, 0x52170010}, TURNTABLE_SOUNDS = {0x5217000F, 0x52170011};
constexpr s32 SOUND_JOLT = 0x52170012;

constexpr PadScriptCmd _gJoltCommands[] = {
    {{PAD_SCRIPT_PLAY, 2}, {PAD_SCRIPT_PLAY, 0}}, {{}, {PAD_SCRIPT_PLAY, 1}}, {}};
constexpr PadScriptVibrationSegment _gJoltSegments[] = {{255, 255, 8, 1}, {150, 80, 20, 1}, {0, 0, 5, 0}};

// position is the order the lift has taken up, not where it stands; height and turn tell that.
// _hearOrder compares it with the flag to find a new order.
struct Lift {
    s32 position; // that it goes to, in bits
    Motion height, turn;
    u16 framesSinceOrder;
};
Lift _gLift;

s32 _ordered() {
    return gameFlagGetNibble(GAME_FLAG_FACTORY_LIFT_POSITION);
}

/// One frame. True when it stops, by itself or by Start.
bool _move(Motion& motion, const Drive& drive, const Course& course, const MachineSounds& sounds,
           const GfxCoord& root) {
    constexpr u16 NOT_AT_ONCE = 10; // frames
    bool hasStopped = false;
    switch (motion.phase) {
    case AT_REST:
        return false;
    case BEGINS:
        // An order can arrive in the middle of a move; without this the old speed would carry over
        // into the new direction.
        motion.speed = 0;
        motion.phase = IS_HEARD;
        break;
    case IS_HEARD:
        _hear(sounds.moves, root);
        motion.phase = GOES;
        break;
    default:
        hasStopped = _drive(motion, drive, course);
    }
    // Start puts the motion at its end at once, from the eleventh frame after the order on.
    // Raising and turning both read the button, so one press ends both.
    if (!hasStopped && _gLift.framesSinceOrder > NOT_AT_ONCE && padIsPressed(PAD_START)) {
        motion.at = course.stopsAt;
        hasStopped = true;
    }
    if (hasStopped) {
        constexpr s32 BY_ITSELF = 1;
        sndEvtRequestStageScriptStop(sounds.moves, BY_ITSELF);
        _hear(sounds.stops, root);
        motion.phase = AT_REST;
    }
    return hasStopped;
}

// The end needs no correction: the hoist comes back from 576 in steps of 0.75 and stands on
// exactly 570 after eight of them. The way down is as long and ends on 0 alike.
void _raise(const GfxCoord& root) {
    const bool isUp = _gLift.position & LIFT_IS_RAISED;
    const s32 end = isUp ? RAISED_AT : 0;
    _move(_gLift.height, HOIST, {.way = isUp ? -1 : 1, .turnsBackAt = end, .stopsAt = end}, HOIST_SOUNDS,
          root);
}

/// Down there something is in its way: it jolts, and swings back to where it was.
void _turnInVain(const GfxCoord& root) {
    // _hearOrder has already taken up the new bit, so it tells where the lift was sent, and before
    // is the opposite end. Sent from 0 to 1024, it gets a little beyond 128 and swings back to 0.
    const bool isTurning = _gLift.position & LIFT_IS_TURNED;
    const s32 way = isTurning ? 1 : -1, before = isTurning ? 0 : TURNED_BY;
    Motion& turn = _gLift.turn;
    // _move may change the phase, so the old one is kept: the jolt comes in the one frame in which
    // GOES becomes COMES_BACK, and not when Start ends the move.
    const bool wentOn = turn.phase == GOES;
    const bool hasStopped = _move(turn, BLOCKED_TURNTABLE,
                                  {.way = way, .turnsBackAt = before + way * GIVES_WAY, .stopsAt = before},
                                  TURNTABLE_SOUNDS, root);
    if (wentOn && turn.phase == COMES_BACK) {
        _hear(SOUND_JOLT, root);
        padScriptSpawn(_gJoltCommands, _gJoltSegments);
    }
    if (hasStopped) {
        turn.at = before;
        // The order is taken back in both places. Were just one changed, _hearOrder would see a
        // difference in the next frame and begin another turn.
        _gLift.position ^= LIFT_IS_TURNED;
        gameFlagSetNibble(GAME_FLAG_FACTORY_LIFT_POSITION, _gLift.position);
    }
}

void _turn(const GfxCoord& root) {
    if (!(_gLift.position & LIFT_IS_RAISED)) {
        _turnInVain(root);
        return;
    }
    const bool isTurning = _gLift.position & LIFT_IS_TURNED;
    const s32 end = isTurning ? TURNED_BY : 0;
    if (_move(_gLift.turn, TURNTABLE, {.way = isTurning ? 1 : -1, .turnsBackAt = end, .stopsAt = end},
              TURNTABLE_SOUNDS, root)) {
        // Coming back in steps of 2, the turntable runs past its end: sent from 0 to 1024 it stops
        // at 1023.5, which whole() would cut to 1023.
        _gLift.turn.at = end;
    }
}

void _hearOrder() {
    const s32 changed = _ordered() ^ _gLift.position;
    if (!changed) {
        return;
    }
    if (changed & LIFT_IS_TURNED) {
        _gLift.turn.phase = BEGINS;
    }
    if (changed & LIFT_IS_RAISED) {
        _gLift.height.phase = BEGINS;
    }
    _gLift.position = _ordered();
    _gLift.framesSinceOrder = 0;
}

// --- Its walls. Turned, it reaches as far as the winch: nobody gets between them.

constexpr s16 HALF_WIDTH = 750, HIGH = -1100;
// The sizes of the patch in placeBarrier, which takes the first entries; the lift's walls follow
// at normal 2, corner 8 and face 2. They must change together with that patch, or the two would
// overlap.
constexpr u8 BARRIER_NORMALS = 2, BARRIER_CORNERS = 8, BARRIER_FACES = 2;
constexpr SVECTOR _gSides[] = {{-ONE, 0, 0, 0}, {0, 0, -ONE, 0}, {ONE, 0, 0, 0}, {0, 0, ONE, 0}};
// Four corners, then the number of the side's normal. They count from the lift's own first entry,
// as .countsFromItself tells: corner 0 here is entry 8 of the whole.
constexpr WorldCollisionGridFace _gFaces[] = {
    {{1, 2, 0, 3}, 0, 0}, {{2, 4, 3, 5}, 1, 0}, {{4, 6, 5, 7}, 2, 0}, {{6, 1, 7, 0}, 3, 0}};

struct LiftCorners {
    SVECTOR list[8];

    constexpr LiftCorners(s16 from, s16 to)
        : list{{-HALF_WIDTH, 0, to, 0},   {-HALF_WIDTH, HIGH, to, 0},  {-HALF_WIDTH, HIGH, from, 0},
               {-HALF_WIDTH, 0, from, 0}, {HALF_WIDTH, HIGH, from, 0}, {HALF_WIDTH, 0, from, 0},
               {HALF_WIDTH, HIGH, to, 0}, {HALF_WIDTH, 0, to, 0}} {}
};
// Both reach along the lift's own z, before it is rotated: 4141 long as it is, 5000 when turned,
// with the far end moved from 1950 to 3050.
constexpr LiftCorners _gCorners(-2191, 1950), _gTurnedCorners(-1950, 3050);

void _placeWalls(const MATRIX& place) {
    const bool isTurned = _gLift.position & LIFT_IS_TURNED;
    gridPatchApplyAround({.normals = _gSides,
                          .vertices = isTurned ? _gTurnedCorners.list : _gCorners.list,
                          .faces = _gFaces,
                          .firstNormal = BARRIER_NORMALS,
                          .normalCount = 4,
                          .firstVertex = BARRIER_CORNERS,
                          .vertexCount = 8,
                          .firstFace = BARRIER_FACES,
                          .faceCount = 4,
                          .countsFromItself = true},
                         place);
}

// --- Its hatch

struct Hatch {
    bool isOpen; // or opens
    Motion lid;
};
Hatch _gHatch;

constexpr s32 LID_OPEN_AT = -768 * UNIT;

void _moveLid(const GfxCoord& root) {
    // Opening, the lid swings past -768 to -1075 and comes back in steps of 16, the last of which
    // takes it to -763; hence it is set to its end afterwards. FALLS needs no braking or return,
    // as the fall is over once it has passed 0.
    constexpr Drive OPENS = {.acceleration = 0x28000,
                             .topSpeed = 0x300000,
                             .braking = 0x40000,
                             .returnSpeed = 0x100000},
                    FALLS = {.acceleration = 0x20000, .topSpeed = 0x700000, .braking = 0, .returnSpeed = 0};
    constexpr s32 SOUND_OPENS = 0x5217000D, SOUND_SHUT = 0x5217000E;
    auto& [isOpen, lid] = _gHatch;
    switch (lid.phase) {
    case AT_REST:
        // The flag is looked at only at rest, so a change during a swing waits until the lid has
        // finished.
        if (isOpen != (gameFlagGetNibble(GAME_FLAG_FACTORY_HATCH_OPEN) != 0)) {
            isOpen = !isOpen;
            lid.phase = BEGINS;
        }
        break;
    case BEGINS:
        lid.speed = 0;
        lid.phase = GOES;
        if (isOpen) {
            _hear(SOUND_OPENS, root);
        }
        break;
    default:
        if (isOpen && _drive(lid, OPENS, {.way = -1, .turnsBackAt = LID_OPEN_AT, .stopsAt = LID_OPEN_AT})) {
            lid.at = LID_OPEN_AT;
            lid.phase = AT_REST;
        } else if (!isOpen) {
            _drive(lid, FALLS, {.way = 1, .turnsBackAt = 0, .stopsAt = 0});
            if (lid.phase == COMES_BACK) {
                _hear(SOUND_SHUT, root);
                lid.phase = AT_REST;
            }
        }
    }
}

/// spawnArg1: the lift's frame.
void _hatchTask(Task* task) {
    constexpr RoomScenery HATCH = {.place = {0, -790, -1530, 0}, .hiddenIn = CLOSE_UPS, .isLit = true};
    constexpr s8 BEFORE_LIFT = -1;
    GfxCoord& root = rootOf(task);
    const bool isNew = task->state == 0;
    sceneryRun(task, HATCH);
    if (isNew) {
        // With the lift's frame as its parent, HATCH.place counts from the lift, and the hatch
        // rises and turns with it.
        root.parent = static_cast<GfxCoord*>(task->spawnArg1.pointer);
        task->extra.tmd->otOffset = BEFORE_LIFT;
    }
    _moveLid(root);
    gfxRotMatrixX(&root.coord, _gHatch.lid.whole(), 1);
    root.composeStamp = 0;
}
TaskDesc _gHatchTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _hatchTask, &_gSaltreachFactoryModel093E4);

void _spawnHatch(Task* lift) {
    const bool isOpen = gameFlagGetNibble(GAME_FLAG_FACTORY_HATCH_OPEN) != 0;
    // A hatch left open stands open at once: isOpen agrees with the flag, so _moveLid finds
    // nothing to do and plays no sound.
    _gHatch = {.isOpen = isOpen, .lid = {.at = isOpen ? LID_OPEN_AT : 0}};
    if (Task* const hatch = taskSpawnFromTableOnDefaultList(&_gHatchTaskDesc, 0, &rootOf(lift), 0)) {
        taskReparent(lift, hatch);
    }
}

// --- Its task

void _liftTask(Task* task) {
    constexpr RoomScenery LIFT = {.place = {3660, 0, 6830, 0}, .hiddenIn = CLOSE_UPS, .isLit = true};
    GfxCoord& root = rootOf(task);
    const bool isNew = task->state == 0;
    sceneryRun(task, LIFT);
    if (isNew) {
        _spawnHatch(task);
    }
    _hearOrder();
    // Asked after _hearOrder, so that a new order counts, and before the two moves, so that the
    // frame in which the lift stops still places its walls where it has come to rest.
    const bool isMoving = !isLiftAtRest();
    _raise(root);
    _turn(root);
    _gLift.framesSinceOrder++;
    root.coord.t[1] = _gLift.height.whole();
    gfxRotMatrixY(&root.coord, _gLift.turn.whole(), 1);
    root.composeStamp = 0;
    if (isNew || isMoving) {
        _placeWalls(root.coord);
    }
}
TaskDesc _gLiftTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _liftTask, &_gSaltreachFactoryModel06604);

} // namespace

void factory::spawnLift() {
    const s32 position = _ordered();
    // Set before the task runs, so its first frame finds no new order: the lift stands where it
    // was left, without moving or sounding.
    _gLift = {.position = position,
              .height = {.at = position & LIFT_IS_RAISED ? RAISED_AT : 0},
              .turn = {.at = position & LIFT_IS_TURNED ? TURNED_BY : 0}};
    roomChildSpawn(_gLiftTaskDesc, 0, 0);
}

bool factory::isLiftAtRest() {
    // A flag just written counts as moving, though the lift has not run yet; otherwise the panel
    // could take the lift for finished before it has begun. A room without the lift's task counts
    // as at rest.
    return !roomChild(_liftTask) ||
           (_gLift.position == _ordered() && _gLift.height.phase == AT_REST && _gLift.turn.phase == AT_REST);
}

void factory::placeBarrier() {
    constexpr s16 WEST = 4464, EAST = 6500, SOUTH = 3949, NORTH = 4350, BELOW = 286, ABOVE = -3308;
    constexpr static SVECTOR NORMALS[] = {{0, 0, ONE, 0}, {0, 0, -ONE, 0}},
                             CORNERS[] = {{EAST, BELOW, NORTH, 0}, {EAST, ABOVE, NORTH, 0},
                                          {WEST, ABOVE, NORTH, 0}, {WEST, BELOW, NORTH, 0},
                                          {WEST, BELOW, SOUTH, 0}, {WEST, ABOVE, SOUTH, 0},
                                          {EAST, ABOVE, SOUTH, 0}, {EAST, BELOW, SOUTH, 0}};
    constexpr static WorldCollisionGridFace FACES[] = {{{1, 2, 0, 3}, 0, 0}, {{5, 6, 4, 7}, 1, 0}};
    constexpr GridPatch BARRIER = {.normals = NORMALS,
                                   .vertices = CORNERS,
                                   .faces = FACES,
                                   .normalCount = BARRIER_NORMALS,
                                   .vertexCount = BARRIER_CORNERS,
                                   .faceCount = BARRIER_FACES};
    constexpr s16 ASIDE = 2000;
    const bool isOpen = gameFlagGetNibble(GAME_FLAG_FACTORY_BARRIER_CLEARED) != 0;
    // Once cleared, the same box is shifted by 2000 along x, from 4464..6500 to 6464..8500, which
    // frees the way. It keeps its entries, so the lift's walls still follow after them.
    gridPatchApply(BARRIER, {isOpen ? ASIDE : s16{0}, 0, 0, 0});
}
