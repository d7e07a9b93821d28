// A freezer full of golems, and fog on its floor. Later Tobrin sits among them.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/scenes/scene.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/drift.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "shared/kit/creature.h"
#include "stages/shelter/shelter_rooms.h"
#include "vantic/libgte.h"

// --- Its tables

#define ROOM_NAME ShelterB1GolemFreezer1
// room_tables.h reads these names, so they must be defined before it is included.
#define ROOM_MODULE "shelter_b1_golem_freezer_1"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 7
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 6
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6) view(7) view(8)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

// --- Tobrin

constexpr u8 VARIANT_TOBRIN = 21;
constexpr s32 TOBRIN = 0; // his placement

bool _isTobrinHere() {
    return gGameSession->location.variant == VARIANT_TOBRIN;
}

/// She stops before him. Without him the wall lies far below whoever is there.
void _putWallBefore(const Task* somebody, bool isOutOfReach) {
    // The wall is 840 wide and 1700 high and stands 360 in front of the figure's root; up is
    // negative y.
    constexpr s16 WIDE = 420, HIGH = -1700, AHEAD = 360;
    constexpr s32 OUT_OF_REACH = 10000;
    static constexpr SVECTOR NORMALS[] = {{0, 0, ONE, 0}};
    static constexpr SVECTOR CORNERS[] = {
        {WIDE, HIGH, AHEAD, 0}, {-WIDE, HIGH, AHEAD, 0}, {WIDE, 0, AHEAD, 0}, {-WIDE, 0, AHEAD, 0}};
    static constexpr WorldCollisionGridFace FACES[] = {{{0, 1, 2, 3}, 0, 0}};
    // A copy, so that lowering the wall does not move the figure itself.
    MATRIX place = rootOf(somebody).coord;
    // Added to y, this sinks the wall: its top edge goes from 1700 above an upright figure's root
    // to 8300 below it.
    place.t[1] += isOutOfReach ? OUT_OF_REACH : 0;
    gridPatchApplyAround({.normals = NORMALS,
                          .vertices = CORNERS,
                          .faces = FACES,
                          .normalCount = 1,
                          .vertexCount = 4,
                          .faceCount = 1},
                         place);
}

// The wall is in reach only if the placed actor exists and the variant is his. Otherwise it goes
// far below him or the player, and with neither of them there nothing is applied.
void _begin(Task*) {
    if (_isTobrinHere()) {
        actor160700RestoreMeetingAnimation();
    }
    const Task* const tobrin = sceneFindPlacedActor(TOBRIN);
    if (const Task* const somebody = tobrin ? tobrin : gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        _putWallBefore(somebody, !tobrin || !_isTobrinHere());
    }
}

// Another action, or this one in another variant, passes without effect; the answer is 0 either
// way.
s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_TALK = 1;
    if (action.actionId == ACTION_TALK && _isTobrinHere()) {
        actor160700StartMeetingScript();
    }
    return 0;
}

constexpr RoomLogic _gRoom = {
    .doors = onMessage<openDoors<resolveInShelter>>, .action = onMessage<_act>, .start = _begin};

// --- Lamps, and where the fog rises

constexpr SVECTOR _gGlowPoints[] = {{385, -3495, 555, 0}, {7185, -2160, 10, 0}};
constexpr GlowRow _gLamps[] = {discLamp(viewSet(2, 5), 0, 512, 0x421), discLamp(viewSet(3), 1, 512, 0x421),
                               discLamp(viewSet(4), 1, 512, 0x210)};

/// On the floor: x and z
constexpr s16 _gFogOrigins[][2] = {{1000, 0},    {3000, 0},    {5000, 0},    {7000, 0},   {0, 1500},
                                   {2000, 1500}, {4000, 1500}, {6000, 1500}, {6500, 2500}};

// On one animation frame in four, nine patches are tried, one near each origin.
void _raiseFog(Task*) {
    constexpr s32 EVERY = 4, LOOK = 0x85400;
    if (gDisplayState.animFrame % EVERY) {
        return;
    }
    for (const auto& [x, z] : _gFogOrigins) {
        // The radius runs from 64 to 1024 in steps of 64, and a full turn is 4096. Radius 512 at
        // angle 1024 gives an offset of 0 in x and 512 in z, since the sine there is 4096 and the
        // shift by 12 divides by that.
        const s32 angle = randomNext() & 0xFFF, radius = (randomNext() & 0x3C0) + 64;
        const s32 height = randomNext() & 255;
        const SVECTOR at =
            shortVector(x + (radius * rcos(angle) >> 12), -height, z + (radius * rsin(angle) >> 12));
        // Added and not ORed, because LOOK already has bit 12 set: a random 0x1000 turns 0x85400
        // into 0x86400, where an OR would leave it as it was.
        const s32 look = static_cast<s32>(randomNext() & 0x10FF) + LOOK;
        if (EffectWork* const fog =
                effectSpawn(EffectRow::shelterB1GolemFreezer1FloorMistTask, nullptr, look, &at)) {
            fog->field_C = nullptr; // `at` goes
        }
    }
}

constexpr RoomEffects _gEffects = {.glows = _gLamps, .points = _gGlowPoints, .update = _raiseFog};

// --- A patch of it

constexpr EffectStrip FOG = {704, 0, 128, 48, 48, 10, 5};
constexpr u16 FOG_PALETTE = 0x43D0;

void _drawFog(const Task* task) {
    constexpr s32 NEAREST = 64;
    constexpr u8 DIM[] = {0x50, 0x50, 0x50};
    const EffectWork& fog = *effectWorkOf(task);
    EffectPoint centre;
    // The near limit also keeps the division below from a depth of zero. At depth 1000 a patch is
    // drawn twice as large as at 2000.
    if (effectProject(effectCoordOf(task), &centre) && centre.depth > NEAREST) {
        const EffectCell cell = effectCell(FOG, fog.index, FOG_PALETTE, BLEND_ADD);
        effectAddSprite(centre, fog.scale * cell.span / centre.depth, fog.angle, cell, DIM);
    }
}

// --- Who is here, by variant

constexpr u8 ENTRY_TOBRIN = 104;
// Being the sole entry he is placement 0, the number that _begin looks up.
auto _gTobrinPlacements = placements({{.entryId = ENTRY_TOBRIN, .x = 1470, .z = 1000, .yaw = 1195}});
auto _gTobrinResources =
    resources({{.entryId = ENTRY_TOBRIN, .fileNumber = 607, .taskTable = gActor160700TobrinHallowayTasks}});

} // namespace

ROOM_LOGIC(shelterB1GolemFreezer1RoomTask, _gRoom);

ROOM_EFFECTS(shelterB1GolemFreezer1AmbientEffectsTask, _gEffects);

/// Its argument is that of all that drifts, and its way is always along the floor.
void shelterB1GolemFreezer1FloorMistTask(Task* task) {
    constexpr u32 WAY_SHIFT = 24, PACE_BITS = 3;
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& fog = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    // First turn only. The way has to be in the argument before driftBegin, which is handed just
    // the task and the pace bits.
    if (task->state == 0) {
        task->state = 1;
        task->spawnArg1 = task->spawnArg1.unsignedValue | DRIFT_LEVEL << WAY_SHIFT;
        driftBegin(task, PACE_BITS);
    }
    _drawFog(task);
    // On a turn without movement the patch is still drawn but neither drifts nor ages, so it hangs
    // where it is.
    if (turn != EFFECT_TURN_MOVES) {
        return;
    }
    effectMoveBy(frame, fog.move);
    // The index steps once per period, and drawing comes earlier in the turn, so a cell past the
    // strip is not drawn. From age 0 and index 0, a period of 3 with 5 cells would end at age 15.
    // The period must not be 0.
    if (++fog.age % fog.period == 0 && ++fog.index == FOG.count) {
        effectKillTask(&fog, task);
    }
}

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1GolemFreezer1AreaVariants, {1, gNobody, gNoFiles},
              {21, _gTobrinPlacements, _gTobrinResources}, {22, gNobody, gNoFiles});
