// The incinerator's lift: a floor as wide as its pit. It comes up to whoever crosses, and sinks with what
// steps on it. Around it stand walls that nobody sees.
#include "gameplay/areas/area.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/frame/display.h"
#include "main/models/tmd.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/timed_caption.h"
#include "rooms/kit/things/scenery.h"
#include "rooms/shelter_b3_garbage_incinerator/garbage_incinerator.h"
#include "shared/kit/creature.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/scene_updates.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

using namespace garbage_incinerator;

namespace {

CY_MODEL_FLAT("shelter_b3_garbage_incinerator_model_081E4", _gShelterB3GarbageIncineratorModel081E4, 1);

// --- Walls

struct Wall {
    // The direction counts: swapping the two ends turns the wall's face to the other side.
    s16 fromX, fromZ, toX, toZ;
};
constexpr s32 WALLS = 6;

/// As the mesh has them: each keeps off whoever comes from its right.
template <s32 COUNT> struct WallFaces {
    SVECTOR normals[COUNT], corners[4 * COUNT];
    WorldCollisionGridFace faces[COUNT];

    constexpr WallFaces(const Wall (&walls)[COUNT], s16 top, s16 bottom) : normals(), corners(), faces() {
        constexpr s16 LETS_SIGHT_PASS = 1;
        for (s32 i = 0; i != COUNT; i++) {
            const auto& [fromX, fromZ, toX, toZ] = walls[i];
            // 4096 is a length of one. This holds for walls along an axis only; a slanting one
            // would get a normal that is too long. From (13000, -21000) to (13000, -15000) z grows
            // and x stays, so the normal is (4096, 0, 0) and faces east.
            const auto sign = [](s32 way) { return static_cast<s16>(((way > 0) - (way < 0)) * 4096); };
            normals[i] = {sign(toZ - fromZ), 0, sign(fromX - toX), 0};
            SVECTOR* const corner = &corners[4 * i];
            // Both upper corners come before both lower ones, each pair in the wall's direction.
            // The corners don't run around the face.
            corner[0] = {fromX, top, fromZ, 0};
            corner[1] = {toX, top, toZ, 0};
            corner[2] = {fromX, bottom, fromZ, 0};
            corner[3] = {toX, bottom, toZ, 0};
            // Corner and normal numbers start at this table's own first entry, wherever in the
            // patch it is put; countsFromItself in apply() goes with that.
            const auto first = static_cast<u16>(4 * i);
            faces[i] = {{first, static_cast<u16>(first + 1), static_cast<u16>(first + 2),
                         static_cast<u16>(first + 3)},
                        static_cast<u16>(i),
                        LETS_SIGHT_PASS};
        }
    }

    // `behind` is the number of walls that lie before these in the patch. A wall has one normal,
    // one face and four corners, so behind six walls these start at normal 6, face 6 and corner
    // 24.
    void apply(u8 behind = 0) const {
        gridPatchApply({.normals = normals,
                        .vertices = corners,
                        .faces = faces,
                        .firstNormal = behind,
                        .normalCount = COUNT,
                        .firstVertex = static_cast<u8>(4 * behind),
                        .vertexCount = 4 * COUNT,
                        .firstFace = behind,
                        .faceCount = COUNT,
                        .countsFromItself = true},
                       {});
    }
};

constexpr s16 NORTH = -15000, SOUTH = -21000;
/// Over the shut doors leads a way as wide as a car.
constexpr Wall _gBesideWay[WALLS] = {{13000, NORTH, 10000, NORTH}, {13000, SOUTH, 13000, NORTH},
                                     {10000, SOUTH, 13000, SOUTH}, {17000, NORTH, 15000, NORTH},
                                     {15000, NORTH, 15000, SOUTH}, {15000, SOUTH, 17000, SOUTH}};
// The first four are those beside the way. The last two run across the whole width at the northern
// and southern edge, facing outwards, so nobody walks into the open pit.
constexpr Wall _gAroundPit[WALLS] = {{13000, NORTH, 10000, NORTH}, {13000, SOUTH, 13000, NORTH},
                                     {10000, SOUTH, 13000, SOUTH}, {17000, NORTH, 15000, NORTH},
                                     {17000, NORTH, 10000, NORTH}, {10000, SOUTH, 17000, SOUTH}};
// The three sets have the same count and take the same place in the patch, so applying one
// replaces another completely. The last has its walls 1000 to 2000 below the floor, where they
// stop nobody.
constexpr WallFaces<WALLS> _gWayWalls(_gBesideWay, -400, 0), _gPitWalls(_gAroundPit, -400, 0),
    _gNoWalls(_gAroundPit, 1000, 2000);

/// The glutton's, which isn't there: below the floor.
constexpr Wall _gUnused[2] = {{13000, NORTH, 10000, NORTH}, {13000, NORTH, 10000, NORTH}};
constexpr WallFaces<2> _gUnusedWalls(_gUnused, 200, 1000);

// In the variant with the waves two more walls follow the six, and they are put below the floor
// too.
void _apply(const WallFaces<WALLS>& walls) {
    if (gGameSession->location.variant == VARIANT_WAVES) {
        _gUnusedWalls.apply(WALLS);
    }
    walls.apply();
}

// --- The lift

constexpr s32 DEEP = 3000, SUNK = 2000; // y grows downwards

// Also the index into STEPS in _liftTask, so both must keep the same order. A lift stands both
// before it is called and after it has come up.
enum LiftStep : u8 { STANDS, RISES, HAS_ARRIVED, SINKS, JOLTS, LIES_DEEP };
struct Lift {
    // The y of its model: 0 is level with the floor, more is deeper.
    s32 height;
    LiftStep step;
    u8 view; // in which it arrived
    s16 frames;
    VECTOR3 passenger; // where it stepped on
};
Lift _gLift;

/// Nothing without one.
void _carry(s32 height) {
    constexpr s16 LOOKS_SOUTH = 2048;
    // Only the height changes from call to call. The passenger keeps the spot where it stepped on
    // and is turned to face south each time.
    const ActorTransform place = {{_gLift.passenger.vx, height, _gLift.passenger.vz, 0},
                                  {0, LOOKS_SOUTH, 0, 0}};
    taskMessageDispatch(sceneFindPlacedActor(0), ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
}

// The last step overshoots, so the exact height is set here.
void _stop(s32 height, s32 motor, s32 stops) {
    constexpr s32 DIES_AWAY = 1;
    _gLift.height = height;
    sndEvtRequestScriptStop(motor, DIES_AWAY);
    sndEvtRequestScriptStart(stops);
}

// 1000 steps of 3 bring it from 3000 to 0, which isn't yet below 0; the next gives -3 and is set
// back to 0. Until then the walls around the pit stay, so they must not go before the lift has
// arrived.
void _rise() {
    constexpr s32 STEP = 3;
    _gLift.height -= STEP;
    if (_gLift.height < 0) {
        _stop(0, SOUND_LIFT_RISES, SOUND_LIFT_STOPS);
        gGameSession->incineratorDescentPhase = LIFT_IS_UP;
        _gNoWalls.apply();
        _gLift.view = gGameSession->location.view;
        _gLift.step = HAS_ARRIVED;
    }
}

/// Its picture is there with the next view.
void _waitForView() {
    // Until the view changes, the room keeps the state of the rising lift.
    if (gGameSession->location.view != _gLift.view) {
        setState(stateOf(LIFT_IS_UP, burns()));
        _gLift.step = STANDS;
    }
}

// From 0 the 134th step gives 2010, which is set back to 2000. A skipped scene ends the way at
// once in the view from above, but by the same branch, so the jolt and what follows it still come.
void _sink() {
    constexpr s32 STEP = 15;
    constexpr u8 VIEW_FROM_ABOVE = 40;
    const bool isCutShort = gGameSession->skipEventIntro && gGameSession->location.view == VIEW_FROM_ABOVE;
    _gLift.height += STEP;
    if (_gLift.height > SUNK || isCutShort) {
        _stop(SUNK, SOUND_LIFT_SINKS, SOUND_LIFT_JOLTS);
        _gLift.frames = 0;
        _gLift.step = JOLTS;
    }
    _carry(_gLift.height);
}

// For 15 frames the passenger is shaken 10 up and down while the lift's own height stays. The 16th
// frame puts it back exactly, and the 17th tells the session that the lift is down and changes the
// area.
void _jolt() {
    constexpr s16 FRAMES = 16;
    constexpr s32 WAY = 10;
    if (++_gLift.frames < FRAMES) {
        _carry(_gLift.height + (gDisplayState.animFrame & 1 ? WAY : -WAY));
    } else if (_gLift.frames == FRAMES) {
        _carry(_gLift.height);
    } else {
        gGameSession->incineratorDescentPhase = LIFT_IS_SUNK;
        areaApplySavedUpdates(gShelterB3GarbageIncineratorDescentAreaUpdates);
        _gLift.step = LIES_DEEP;
    }
}

/// What stands on it sinks on, out of the way of the doors.
void _lieDeep() {
    // Moves only while the doors shut and the scene's script runs. From 2000 it takes 165 steps,
    // the last cut off at 4300.
    constexpr s32 STEP = 14, BOTTOM = 4300;
    if (gGameSession->incineratorExitPhase == EXIT_SHUTS && evsIsScriptRunning()) {
        _gLift.height = std::min(_gLift.height + STEP, BOTTOM);
    }
}

void _liftTask(Task* task) {
    constexpr RoomScenery LIFT = {.place = {14000, 0, -18000, 0}, .isLit = true};
    constexpr s8 BELOW_ALL = 31;
    constexpr s32 SHALLOW = 300;
    constexpr ViewSet VIEWS_FROM_ABOVE = viewSet(14, 30, 33, 40);
    constexpr void (*STEPS[])() = {[] {}, _rise, _waitForView, _sink, _jolt, _lieDeep};
    // With the task gone, callLift() and sinkLift() find no lift and do nothing.
    if (gGameSession->incineratorExitPhase == EXIT_IS_SHUT) {
        taskKill(task);
        return;
    }
    sceneryRun(task, LIFT);
    task->extra.tmd->otOffset = BELOW_ALL;
    // A menu or a scene stops the movement, but the lift is still drawn and placed.
    if (!isHeld()) {
        STEPS[_gLift.step]();
    }
    if (_gLift.height > SHALLOW && !isViewIn(VIEWS_FROM_ABOVE)) {
        task->extra.tmd->flags = TMD_HIDDEN; // the pit's edge is before it
    }
    GfxCoord& root = rootOf(task);
    // The height goes straight into the coordinate, so the stamp is cleared for it to be composed
    // anew.
    root.coord.t[1] = _gLift.height;
    root.composeStamp = 0;
}
TaskDesc _gLiftTaskDesc =
    taskRowWithModel(TASK_PRIORITY_PROP, _liftTask, &_gShelterB3GarbageIncineratorModel081E4);

} // namespace

// Once the exit has begun to shut, there is no lift any more, only the walls beside the way over
// the doors. Otherwise a lift that waits starts at 3000 and one that has sunk at 2000, both with
// walls around the pit. A lift that is up stands at 0 and needs none.
void garbage_incinerator::bringLift() {
    if (gGameSession->incineratorExitPhase != EXIT_IS_OPEN) {
        shelterB3GarbageIncineratorSetExitCollisionWalls();
        return;
    }
    const u8 phase = gGameSession->incineratorDescentPhase;
    _gLift = {};
    if (phase == LIFT_WAITS || phase == LIFT_IS_SUNK) {
        _gLift.height = phase == LIFT_WAITS ? DEEP : SUNK;
        shelterB3GarbageIncineratorSetLiftCollisionWalls();
    }
    roomChildSpawn(_gLiftTaskDesc, 0, 0);
}

// A second pull does nothing, because the first has ended the waiting.
void garbage_incinerator::callLift() {
    constexpr s32 NOTICE_FRAMES = 60;
    if (gGameSession->incineratorDescentPhase != LIFT_WAITS || !roomChild(_liftTask)) {
        return;
    }
    sndEvtRequestScriptStart(SOUND_SWITCH);
    sndEvtRequestScriptStart(SOUND_LIFT_RISES);
    // The new phase is handed over by name, as the session still has the old one: state 2 without
    // fire, 5 with it.
    setState(stateOf(LIFT_RISES, burns()));
    timedCaptionShow(CAPTION_LIFT_COMES, 0, NOTICE_FRAMES);
    gGameSession->incineratorDescentPhase = LIFT_RISES;
    _gLift.step = RISES;
}

// The passenger's place is taken once, now, and holds for the whole way down. The session's phase
// changes only after the jolt.
void garbage_incinerator::sinkLift() {
    const Task* const passenger = sceneFindPlacedActor(0);
    if (!passenger || !roomChild(_liftTask)) {
        return;
    }
    sndEvtRequestScriptStart(SOUND_LIFT_SINKS);
    _gLift.passenger = placeOf(rootOf(passenger).coord);
    _gLift.step = SINKS;
}

// The other phases stay as they are. The index counts from zero, so it becomes 2 without fire and
// 5 with it.
void garbage_incinerator::settleLift() {
    GameSession& session = *gGameSession;
    if (session.incineratorDescentPhase == LIFT_RISES) {
        session.incineratorDescentPhase = LIFT_IS_UP;
        session.eventRoomIndex = static_cast<u8>(stateOf(LIFT_IS_UP, burns()) - 1);
    }
}

// --- For whoever fights and plays here

void shelterB3GarbageIncineratorSetExitCollisionWalls() {
    _apply(_gWayWalls);
}

void shelterB3GarbageIncineratorSetLiftCollisionWalls() {
    _apply(_gPitWalls);
}
