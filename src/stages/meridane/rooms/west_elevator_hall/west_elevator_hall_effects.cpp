// The west elevator hall's lights: red ones far off in the city, and the lamp over the lift, which goes on
// when she comes out of it. Floor and panes mirror her.
#include "gameplay/animation/texture_upload.h"
#include "gameplay/effects/effect_cells.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/model_textures.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/reflections/reflection.h"
#include "rooms/kit/reflections/reflection_places.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/west_elevator_hall/west_elevator_hall.h"
#include "vantic/libgte.h"

namespace {

// The lamp's glow is drawn in this view only, and the lighting task ends as soon as the session
// shows another.
constexpr u8 VIEW_OF_LIFT = 5;

// --- The lamp's picture has a palette of its own, which is dark until a script lights it.

constexpr s32 COLORS = 256, ROW = 16;
// The lit colours stay as the disc gives them and the blended ones are what is uploaded, so every
// step starts from the full colours and not from the last step's result.
u16 _gBayLitClut[COLORS], _gBayBlendedClut[COLORS];
CY_ARRAY("rooms/meridane/west_elevator_hall/bay_lit_palette", _gBayLitClut);
constexpr GpuImageUpload _gBayClutUploads[] = {
    {.destination = {0, 270, COLORS, 1}, .pixels = _gBayBlendedClut}, {.operation = 255}};

// Mixes the lit palette with black, 16 colours at a time, and uploads it once all 256 are done.
// Weight 0 leaves it dark, 2048 is halfway, ONE gives the full colours.
void _lightBay(s32 weight) {
    constexpr u16 DARK[ROW] = {};
    for (s32 i = 0; i != COLORS; i += ROW) {
        gpuBlendRgb555ClutRow(_gBayLitClut + i, DARK, weight, _gBayBlendedClut + i);
    }
    gpuUploadImages(_gBayClutUploads);
}

SVECTOR _gMeridaneWestElevatorHallBayLightPosition;
ROOM_TABLE("meridane_west_elevator_hall", _gMeridaneWestElevatorHallBayLightPosition);

void _drawBayLight(Task*) {
    constexpr EffectCell LIGHT = {.page = 0xAB, .clut = 0x4380, .span = 103}; // of 8 bits, and adds
    constexpr s32 SIZE = 256, NEAREST = 17;
    EffectPoint at;
    if (gGameSession->location.view != VIEW_OF_LIFT) {
        return;
    }
    actorRenderComposeCoord(&gGfxViewCoord);
    effectProject(gGfxViewCoord.workm, &_gMeridaneWestElevatorHallBayLightPosition, &at);
    // The size falls with the distance: at a depth of 103 it is 256, at 206 it is 128. The lower
    // bound also keeps the division away from zero.
    if (--at.depth >= NEAREST) {
        effectAddUprightSprite(at, SIZE * LIGHT.span / at.depth, LIGHT, nullptr);
    }
}

// --- What the hall shows by itself

SVECTOR _gBeaconPlaces[] = {{}, {-6144, -1264, -1536, 0}, {-6144, -1264, -704, 0}};
CY_ARRAY("room/meridane_west_elevator_hall/_gMeridaneWestElevatorHallFirstBeaconPosition", _gBeaconPlaces[0]);
// `point` counts into _gBeaconPlaces, so the two tables must be changed together.
constexpr GlowRow _gBeacons[] = {
    {.view = 2, .shape = GLOW_BEACON, .point = 0, .scale = 384, .pulse = 4},
    {.view = 2, .shape = GLOW_BEACON, .point = 1, .scale = 128, .pulse = 3},
    {.view = 2, .shape = GLOW_BEACON, .point = 2, .scale = 128, .pulse = 3},
};

s32 _startBayLighting() {
    effectSpawn(EffectRow::meridaneWestElevatorHallBayLightingTask, nullptr, 0, nullptr);
    return 0;
}
constexpr TaskMessageEntry _gMessages[] = {
    {west_elevator_hall::MESSAGE_LIGHT_BAY, onMessage<_startBayLighting>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// Puts the message table on the task and the task into the room's effect slot, so that
// MESSAGE_LIGHT_BAY can reach it and spawn the lighting task.
void _start(Task* task) {
    task->msgTable = _gMessages;
    gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM_EFFECT);
    planarReflectionsSpawn();
}
constexpr RoomEffects _gEffects = {
    .glows = _gBeacons, .points = _gBeaconPlaces, .start = _start, .update = _drawBayLight};

// --- On the floor and in the panes

constexpr MirrorPlace _gPanes[] = {
    {.views = viewSet(2), .normal = {-4096, 0, 0, 0}, .point = {-5400, 0, 0, 0}},
    {.views = viewSet(3), .normal = {100, 0, -900, 0}, .point = {0, 0, -1600, 0}},
    {.views = viewSet(4),
     .normal = {-4096, 0, 0, 0},
     .point = {5700, 0, 0, 0},
     .window = {-20, 20, -120, 120}},
};
// The floor mirrors her in every view but 5, the lift's, while each pane belongs to one view.
constexpr RoomReflections _gReflections = {.mirrors = _gPanes, .floor = {.hiddenIn = viewSet(5)}};
ROOM_REFLECTIONS(STAGE_MERIDANE, area::MeridaneWestElevatorHall, _gReflections);

} // namespace

ROOM_EFFECTS(meridaneWestElevatorHallViewEffectsTask, _gEffects);

void meridaneWestElevatorHallPlayerReflectionTask(Task* task) {
    planarReflectionRun(task);
}

/// Until the lift is out of sight.
void meridaneWestElevatorHallBayLightingTask(Task* task) {
    // Half of ONE: the lamp is half lit on the task's first run and fully on its second.
    constexpr s16 STEP = 2048;
    EffectWork& lighting = *effectWorkOf(task);
    // The effect's scale and angle serve as weight and flag here. Both must be 0 when the task
    // starts.
    s16 &weight = lighting.scale, &isLit = lighting.angle;
    if (!isLit) {
        weight = static_cast<s16>(weight + STEP);
        // The test is for equality: with a STEP that does not divide ONE the weight would pass it
        // by and go on growing.
        isLit = weight == ONE;
        _lightBay(weight);
    }
    // The palette in video memory outlives the task, so it is made dark again before the task
    // ends.
    if (gGameSession->location.view != VIEW_OF_LIFT) {
        _lightBay(0);
        effectKillTask(&lighting, task);
    }
}

/// A band of the picture trembles, line by line. For one frame.
void meridaneWestElevatorHallScanlineDistortionTask(Task* task) {
    constexpr s32 SECOND_BUFFER = 272, TOP = 80, LINES = 82, ENTRY = 114;
    constexpr s16 LEFT = 80, WIDTH = 120;
    constexpr u32 RESTLESS = 128; // frames of 256
    const s32 time = static_cast<s32>(gDisplayState.animFrame);
    for (s32 line = 0; line != LINES; line++) {
        // In the restless half each line gets a random divisor of its own, from 192 to 255, which
        // makes the edge ragged; otherwise it is 256 and the wave is smooth.
        const s32 calm = gDisplayState.animFrame & RESTLESS ? (randomNext() | 0xC0) & 0xFF : 256;
        // The wave is 128 lines long and comes round once in 256 frames. With rcos from -4096 to
        // 4096 and a divisor of 256, the strip is taken from between 72 and 104.
        const s32 from = (2048 - rcos(32 * line + 16 * time)) / calm + LEFT;
        const s16 y = static_cast<s16>(gDisplayState.drawBuffer * SECOND_BUFFER + TOP + line);
        const RECT strip = {static_cast<s16>(from), y, WIDTH, 1};
        DR_MOVE* const move = allocPrim<DR_MOVE>();
        SetDrawMove(move, &strip, LEFT, y);
        addPrim(otEntry(ENTRY), move);
    }
    effectKillTask(effectWorkOf(task), task);
}
