// The submarine gallery: a round hall under the sea, with a pool in its middle, where the sea diver is
// fought.
#include "rooms/verdance_submarine_gallery/submarine_gallery.h"

#include "actors/beasts.h"
#include "gameplay/combat/combat.h"
#include "main/frame/blend_mode.h"
#include "main/frame/ordering_tables.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/water/island_water.h"
#include "rooms/kit/who_is_there.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"
#include "vantic/libgte.h"

#include <algorithm>

// --- Its tables

#define ROOM_NAME VerdanceSubmarineGallery
#define ROOM_MODULE "verdance_submarine_gallery"
#define ROOM_MESH "04DDC"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 9
#define ROOM_ACTION_TRIGGERS 9
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) silent(WaterSurface, 3) heard(FloorSurface, FootstepSounds, 4)
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 3 // Medicine and rounds
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here

constexpr u8 VARIANT_AFTER_FIGHT = 4;

// The pool's own variant 1 lists two entries, and each needs its row in the resources below, even
// the one that is absent.
auto _gSeaDiverPlacements = placements(
    {{.entryId = 4, .variant = 1}, // absent: this only brings the file of those that the other one sends
     {.entryId = 61}});
auto _gVariant1Resources = resources({{.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks},
                                      {.entryId = 61,
                                       .fileNumber = 61,
                                       .fileGroupIndex = 1,
                                       .taskTable = gActor206100SeaDiverTaskDescriptors}});
/// Some come in later, or instead of it.
constexpr AreaPlacement _bogDiver(u16 round, s16 x, s16 z) {
    // The round goes into the bits from 4 upwards and the low bits hold 1, so round 1 gives 1 << 4
    // | 1 = 17. The shift yields an int, which braces would refuse to narrow to u16 without the
    // cast.
    return {.entryId = 4, .mode = static_cast<u16>(round << 4 | 1), .x = x, .y = 6500, .z = z};
}
// The two start on opposite sides of the pool and swim different rounds. Variants 2, 3 and 11
// share this list.
auto _gBogDiverPlacements = placements({_bogDiver(0, 1000, 0), _bogDiver(1, -1000, 0)});
auto _gBogDiverResources = resources({{.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks}});

// --- Where divers swim, in the pool

constexpr SVECTOR SOUTH = {0, 1500, -1000, 0}, NORTH = {0, 1500, 1000, 0}, EAST = {1000, 1500, 0, 0},
                  WEST = {-1000, 1500, 0, 0};
// All three are the same circle of east, west, north and south, run through twice and begun at a
// different point. At each step they name three different places: first east, south and north,
// then west, east and south. Divers that keep in step on different rounds therefore do not head
// for the same spot.
constexpr SVECTOR _gRounds[][DIVER_WAYPOINTS] = {
    {EAST, WEST, NORTH, SOUTH, EAST, WEST, NORTH, SOUTH},
    {SOUTH, EAST, WEST, NORTH, SOUTH, EAST, WEST, NORTH},
    {NORTH, SOUTH, EAST, WEST, NORTH, SOUTH, EAST, WEST},
};

// --- The red disc

void _addWedge(const SVECTOR& from, const SVECTOR& to) {
    // Draws one slice of the disc, from the middle to two points on its rim. It projects with
    // whatever matrices are loaded in the GTE, so _drawRedDisc has to set them first.
    constexpr SVECTOR MIDDLE = {0, 5300, 0, 0};
    // Added to the depth that RotTransPers3 returns, 384 in all, so that the disc is sorted behind
    // things at the same distance.
    constexpr s32 FARTHER = 24 * 16;
    DVECTOR places[3];
    s32 depthCue, flag;
    const s32 depth =
        RotTransPers3(&MIDDLE, &from, &to, &places[0], &places[1], &places[2], &depthCue, &flag) + FARTHER;
    // The top bit of the GTE flag is set when the projection overflowed, and makes the value
    // negative. The wedge is then left out, before any primitive memory is taken for it.
    if (flag < 0) {
        return;
    }
    POLY_G3* const wedge = allocPrim<POLY_G3>();
    SetPolyG3(wedge);
    // Red in the middle and black at both rim points. Under additive blending black adds nothing,
    // so the disc fades out towards its edge without a visible border.
    wedge->r0 = 255, wedge->g0 = wedge->b0 = 0;
    wedge->r1 = wedge->g1 = wedge->b1 = 0;
    wedge->r2 = wedge->g2 = wedge->b2 = 0;
    wedge->x0 = places[0].vx, wedge->y0 = places[0].vy;
    wedge->x1 = places[1].vx, wedge->y1 = places[1].vy;
    wedge->x2 = places[2].vx, wedge->y2 = places[2].vy;
    addPrim(otEntryAtDepth(depth), wedge);
    gpuSetPrimitiveBlendMode(wedge, BLEND_ADD, depth);
}

void _drawRedDisc(s32 radius) {
    // The loop below ends only when the angle equals FULL_TURN exactly, so the step must divide a
    // full turn without remainder.
    constexpr s32 STEP = FULL_TURN / 32;
    const auto rim = [radius](s32 angle) {
        // rsin and rcos give 4096 for one, hence the shift by 12. With a radius of 1920, angle 0
        // gives x 0 and z 1920, and a quarter turn gives x 1920 and z 0. The height is that of
        // MIDDLE in _addWedge, which keeps the disc flat.
        return SVECTOR{static_cast<s16>(radius * rsin(angle) >> 12), 5300,
                       static_cast<s16>(radius * rcos(angle) >> 12), 0};
    };
    // The stamp is cleared before the view coordinate is composed, and the matrices are loaded
    // only after that, because workm holds the composed result.
    gGfxViewCoord.composeStamp = 0;
    actorRenderComposeCoord(&gGfxViewCoord);
    SetRotMatrix(&gGfxViewCoord.workm);
    SetTransMatrix(&gGfxViewCoord.workm);
    for (s32 angle = 0; angle != FULL_TURN; angle += STEP) {
        _addWedge(rim(angle), rim(angle + STEP));
    }
}

/// killCountdown: its radius.
void _redDiscTask(Task* task) {
    constexpr s16 GROWTH = 16, LARGEST = 1920;
    GameLocationKey& here = gGameSession->location;
    // A reference into the task, so the radius survives from one run to the next.
    s16& radius = task->killCountdown;
    if (task->state == 0) {
        // On a later visit the disc is there at full size from the start. During the fight it
        // begins at nothing and grows.
        radius = here.variant == VARIANT_AFTER_FIGHT ? LARGEST : s16{0};
        task->state = 1;
    }
    // Without a player task the disc is neither drawn nor enlarged, but the starting radius has
    // already been set.
    if (!gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        return;
    }
    // Here the room passes into its state after the fight, which _lookAt and _start go by. The
    // radius does not jump, since the variant is looked at for it only in state 0.
    if (gGameSession->battleResetPending) {
        here.variant = VARIANT_AFTER_FIGHT;
    }
    // Growth comes before drawing, so a new disc is first seen with radius 16 and reaches 1920
    // after 120 runs. From then on 1936 is cut back to 1920 each time. The sum is an int, so min
    // needs its type spelled out.
    radius = std::min<s16>(radius + GROWTH, LARGEST);
    _drawRedDisc(radius);
}

// --- Messages

enum Command : s32 { COMMAND_POOL = 2, COMMAND_GLASS };
// The values are the numbers of the room's captions, so their order and the jump to 9 must match
// the texts.
enum Caption : s32 {
    CAPTION_SENDS_OTHERS = 2,
    CAPTION_GLASS_IN_FIGHT,
    CAPTION_COMES_UP,
    CAPTION_GLASS_AFTER_FIGHT,
    CAPTION_GLASS,
    CAPTION_GO_UP = 9,
};

/// She may flee from the fight.
constexpr WayOut _gLift = {.caption = CAPTION_GO_UP, .sound = 0x551E0001};

// The stage's resolver fills in the reply for whichever door is asked for. Only the way to the
// island is then held back: the request is refused, and wayOutAsk receives the reply so that it
// knows where to lead her once she agrees.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInVerdance(request, reply);
    if (request.areaId != area::VerdanceIsland) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    // A mere query gets the same refusal, but must not put the question on the screen.
    if (!request.queryOnly) {
        wayOutAsk(_gLift, reply);
    }
    return ROOM_VARIANT_TRANSITION_REFUSED;
}

// Commands other than these two are passed over, and the answer is 0 in each case.
s32 _lookAt(s32 command) {
    if (command == COMMAND_POOL) {
        captionSay(gVerdanceSubmarineGallerySeaDiverAwaitingArrival ? CAPTION_SENDS_OTHERS : CAPTION_COMES_UP,
                   CAPTION_STOPS_NOBODY);
    } else if (command == COMMAND_GLASS) {
        const bool isAfterFight = gGameSession->location.variant == VARIANT_AFTER_FIGHT;
        // The variant is tested before the battle, so after the fight the glass gives caption 5
        // whatever the battle state. In variant 1 it gives 3 during a battle and 6 otherwise.
        captionSay(isAfterFight            ? CAPTION_GLASS_AFTER_FIGHT
                   : sceneIsBattleActive() ? CAPTION_GLASS_IN_FIGHT
                                           : CAPTION_GLASS,
                   CAPTION_STOPS_NOBODY);
    }
    return 0;
}

// Variant 4 has no row in ROOM_VARIANTS below, so no diver is placed there. The room itself has to
// spawn the disc that was left behind.
void _start(Task*) {
    if (gGameSession->location.variant == VARIANT_AFTER_FIGHT) {
        taskSpawnFromTable(gVerdanceSubmarineGalleryRedDiscTaskDesc, 0, 0, nullptr);
    }
}

constexpr RoomLogic _gRoom = {
    .doors = onMessage<_resolveDoor>, .command = onMessage<_lookAt>, .start = _start};

// --- Two rings of lamps, tubes between the panes, and a square lamp that flickers

constexpr s16 LAMP_Y = 4800;
// The first 16 points are the lamps, in pairs of outer and inner ring. The last 16 are the tubes,
// in pairs of an end at y 2800 and one at y 3200. The glow rows refer to points by their position,
// so an insertion would shift those after it.
constexpr SVECTOR _gGlowPoints[] = {
    {-640, LAMP_Y, 3240, 0},  {-500, LAMP_Y, 2500, 0},  {1840, LAMP_Y, 2740, 0},   {1420, LAMP_Y, 2130, 0},
    {3240, LAMP_Y, 640, 0},   {2500, LAMP_Y, 500, 0},   {2750, LAMP_Y, -1830, 0},  {2120, LAMP_Y, -1420, 0},
    {640, LAMP_Y, -3240, 0},  {500, LAMP_Y, -2500, 0},  {-1830, LAMP_Y, -2750, 0}, {-1420, LAMP_Y, -2120, 0},
    {-3240, LAMP_Y, -640, 0}, {-2500, LAMP_Y, -500, 0}, {-2740, LAMP_Y, 1830, 0},  {-2120, LAMP_Y, 1420, 0},
    {-760, 2800, 3820, 0},    {-760, 3200, 3820, 0},    {2170, 2800, 3250, 0},     {2170, 3200, 3250, 0},
    {3830, 2800, 760, 0},     {3830, 3200, 760, 0},     {3250, 2800, -2170, 0},    {3250, 3200, -2170, 0},
    {770, 2800, -3830, 0},    {770, 3200, -3830, 0},    {-2170, 2800, -3250, 0},   {-2170, 3200, -3250, 0},
    {-3830, 2800, -760, 0},   {-3830, 3200, -760, 0},   {-3250, 2800, 2170, 0},    {-3250, 3200, 2170, 0},
};
constexpr s16 BEFORE_THE_WALL = 64;
constexpr GlowRow _lamp(u8 point, ViewSet views) {
    return {.views = views,
            .shape = GLOW_DISC,
            .point = point,
            .scale = 512,
            .color = 0x444,
            .nearer = BEFORE_THE_WALL};
}
/// From this end of a tube to the next one in the list.
constexpr GlowRow _tube(u8 end, ViewSet views) {
    // Tube ends are counted from 0 after the 16 lamp points. _tube(0) is thus point 16, and runs
    // to point 17 straight below it. _tube(5) runs from 21, the lower end of one tube, to 22, the
    // upper end of the next.
    constexpr u8 FIRST = 16;
    return {.views = views,
            .shape = GLOW_CAPSULE,
            .point = static_cast<u8>(FIRST + end),
            .scale = 512,
            .color = 0x444,
            .nearer = BEFORE_THE_WALL};
}
constexpr GlowRow _gGlows[] = {
    _tube(0, viewSet(2)),     _tube(2, viewSet(2, 5)),  _tube(4, viewSet(2, 5)),
    _tube(5, viewSet(5)), // the light leaps from one to the next
    _tube(6, viewSet(4, 6)),  _tube(8, viewSet(4, 6)),  _tube(10, viewSet(4, 6)),
    _tube(12, viewSet(3)),    _lamp(0, viewSet(2, 3)),  _lamp(1, viewSet(2, 3)),
    _lamp(2, viewSet(2)),     _lamp(8, viewSet(4)),     _lamp(9, viewSet(4)),
    _lamp(10, viewSet(3, 4)), _lamp(11, viewSet(3, 4)), _lamp(12, viewSet(3)),
    _lamp(13, viewSet(3)),    _lamp(14, viewSet(3)),    _lamp(15, viewSet(2, 3)),
};

void _drawSquareLamp(Task* effects) {
    constexpr u8 VIEW_OF_LAMP = 2;
    constexpr s16 LAMP = 2110, END = 3400;
    // Four corners at the lamp's height, then the same four in the same order at END, so that
    // corner n and corner n + 4 form an upright edge of the prism.
    constexpr SVECTOR CORNERS[] = {{820, LAMP, 3780, 0}, {1610, LAMP, 3500, 0}, {1340, LAMP, 2710, 0},
                                   {540, LAMP, 2990, 0}, {820, END, 3780, 0},   {1610, END, 3500, 0},
                                   {1340, END, 2710, 0}, {540, END, 2990, 0}};
    if (viewGetMappedIndex() == VIEW_OF_LAMP) {
        GfxCoord* const room = effectCoordOf(effects);
        // The room's coordinate must be composed before the prism is drawn with it.
        actorRenderComposeCoord(room);
        glowDrawPrism(room, CORNERS, PRISM_DAYLIGHT);
    }
}

constexpr RoomEffects _gEffects = {
    .has = WATER_EFFECTS, .glows = _gGlows, .points = _gGlowPoints, .update = _drawSquareLamp};

} // namespace

ROOM_LOGIC(verdanceSubmarineGalleryMessageTask, _gRoom);

ROOM_EFFECTS(verdanceSubmarineGalleryDrawViewGlowsTask, _gEffects);

// The diver's code shares this through the header. It starts at 0, which _lookAt takes to mean
// that the diver has already come in.
s16 gVerdanceSubmarineGallerySeaDiverAwaitingArrival;
// The last row puts this room into the variant without divers, so that a later visit finds the
// fight over. Stage 255 ends the list.
const AreaApplyRec gVerdanceSubmarineGallerySeaDiverDefeatAreaUpdates[] = {
    {STAGE_VERDANCE, area::VerdanceSubmarineTunnel, 4},
    {STAGE_VERDANCE, area::VerdanceIsland, 4},
    {STAGE_VERDANCE, area::VerdanceSubmarineGallery, VARIANT_AFTER_FIGHT},
    {.stage = 255}};
TaskDesc gVerdanceSubmarineGalleryRedDiscTaskDesc[] = {
    taskRowWithCoord(TASK_PRIORITY_CREATURE, _redDiscTask)};

TaskDesc gVerdanceSubmarineGalleryWaterTaskDescriptors[] = {WATER_REFRACTION_ROW, WATER_DISTORT_BAND_ROW};

// The lamps at 4800 are above this height, and the red disc at 5300 lies 300 below it, because y
// grows downwards.
s16 gVerdanceSubmarineGalleryDiverWaterY = 5000;
// Four slots for three rounds, so the last slot repeats the first round.
DiverRounds gVerdanceSubmarineGalleryDiverPatrolRings = {_gRounds[0], _gRounds[1], _gRounds[2], _gRounds[0]};
// Slot 0 is left empty, which puts the four spots at 1 to 4. The entry with DIVER_SPOTS_END in its
// pad closes the list and is no place itself.
const SVECTOR gVerdanceSubmarineGalleryDiverSurfaceSpots[] = {{},    EAST,  WEST,
                                                              NORTH, SOUTH, {.pad = DIVER_SPOTS_END}};

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceSubmarineGalleryAreaVariants, {1, _gSeaDiverPlacements, _gVariant1Resources},
              {2, _gBogDiverPlacements, _gBogDiverResources}, {3, _gBogDiverPlacements, _gBogDiverResources},
              {11, _gBogDiverPlacements, _gBogDiverResources});
