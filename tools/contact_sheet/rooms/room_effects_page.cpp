// The effects that rooms have for their creatures, and the shapes of the glows on their lamps.
#include "contact_sheet/room_shot.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/water/water.h"

namespace {

// Shows room effects and glow shapes in a bare room, one per shot, without playing the game. Most
// effect shots first run a task that calls roomEffectsRun, step the room, and then spawn the
// effect by an id. Things that must be drawn or moved each frame, such as the sword, the pool and
// the glows, get small tasks of their own. Those tasks receive only a Task, so what they need lies
// in globals, set before the task is spawned. Y grows downwards, so this point is 700 above the
// floor.
constexpr SVECTOR MIDDLE = {ROOM_MIDDLE_X, -700, ROOM_MIDDLE_Z, 0};

/// All effects that a room can have for its creatures.
constexpr RoomEffects ROOM = {.has = GOLEM_EFFECTS | FIREBALL_EFFECTS | HALO_EFFECTS | WATER_EFFECTS};

void _publishEffects(Task* task) {
    roomEffectsRun(task, ROOM);
}

void _spawnTask(TaskFunc function) {
    TaskDesc row = taskRow(TASK_PRIORITY_CONTROLLER, function);
    taskSpawnFromTable(&row, 0, 0, 0);
}

// The step after the spawn gives the publishing task its first run before the caller uses an
// effect's id, so this must come before effectSpawn.
void _prepare(ContactRoom& room, s32 distance) {
    room.lookAt(MIDDLE, distance);
    _spawnTask(_publishEffects);
    room.step();
}

// The id is captured by reference and everything else by value. The page is built at program
// start, but the id is read only when the setup runs, after _prepare; a copy would keep the early
// value. Pass the global id itself, since a temporary would be gone by then.
ContactShot _effect(const char* name, s32 frame, const s32& id, s32 argument, s32 distance = 3000) {
    return roomShot(name, frame, [=, &id](ContactRoom& room) {
        _prepare(room, distance);
        effectSpawn(id, nullptr, argument, &MIDDLE);
    });
}

GfxCoord _gSword;

/// Its hilt stays in the middle of the room.
void _swingSword(Task* task) {
    // The state counts the runs, so the blade turns by 130 each time: 1500 at state 0, 1630 at
    // state 1, 1760 at state 2.
    gfxRotMatrixZ(&_gSword.coord, 1500 + 130 * task->state++, 1);
    _gSword.composeStamp = 0;
}

ContactShot _sword(const char* name, s32 frame) {
    return roomShot(name, frame, [](ContactRoom& room) {
        _prepare(room, 3400);
        // Both sword shots share this coordinate, so each starts it afresh. Its matrix is all zero
        // until _swingSword first runs.
        _gSword = {.coord = {.m = {}, .t = {MIDDLE.vx, MIDDLE.vy, MIDDLE.vz}}, .parent = &gGfxViewCoord};
        _spawnTask(_swingSword);
        // Lets the sword get its first rotation before the trail is hung on it.
        room.step();
        effectSpawn(gRoomEffectTwinTrailId | EFFECT_WITHOUT_LIMIT, &_gSword, 0, nullptr);
    });
}

/// Beside the heroine, from whom its sparks come.
ContactShot _glowDisc(const char* name, s32 frame, s32 shade, s32 state) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        room.placePlayer(ROOM_MIDDLE_X + 700, ROOM_MIDDLE_Z, 2600);
        room.showPlayer();
        _prepare(room, 3400);
        // Static, because the effect is given its address and goes on running after this setup has
        // returned. It is assigned separately, so that each shot starts from the same hand; 4096
        // on the diagonal stands for one, which makes the matrix an identity.
        static GfxCoord hand;
        hand = {.coord = {.m = {{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, .t = {-200, -1000, MIDDLE.vz}},
                .parent = &gGfxViewCoord};
        Task* const disc = effectSpawn(gRoomEffectGlowDiscId, &hand, shade, nullptr)->task;
        // The disc runs for 40 steps first, and then its state is written directly, so that the
        // shot's frame falls in the wanted phase without waiting for the effect to get there.
        room.step(40);
        disc->state = state;
    });
}

/// Over the whole floor, its crest in the middle.
constexpr WaterSurface _gPool[] = {{.x = ROOM_WEST,
                                    .z = ROOM_SOUTH,
                                    .width = ROOM_EAST - ROOM_WEST,
                                    .depth = ROOM_NORTH - ROOM_SOUTH,
                                    .strips = 32,
                                    .bands = 2}};
constexpr WaterLook _gPoolLook = {.bands = {{{128, 0, 0}, {32, 32, 32}}, {{32, 32, 32}, {128, 0, 0}}},
                                  .swing = 64};
// Shared by the pool's drawing and by the effects upon it, so ripples and drops start level with
// the surface, 420 above the floor.
constexpr s16 POOL_Y = -420;

// The state goes up with every draw and is passed on as the water's time, so the surface moves
// from frame to frame.
void _drawPool(Task* task) {
    waterDraw(_gPool, _gPoolLook, POOL_Y, task->state++);
}

ContactShot _water(const char* name, s32 frame, const s32& id, s32 argument, s32 distance) {
    return roomShot(name, frame, [=, &id](ContactRoom& room) {
        constexpr SVECTOR SURFACE = {ROOM_MIDDLE_X, POOL_Y, ROOM_MIDDLE_Z, 0};
        _prepare(room, distance);
        // The pool's task is spawned before the effect, and it is drawn in all four water shots.
        _spawnTask(_drawPool);
        effectSpawn(id, nullptr, argument, &SURFACE);
    });
}

// A name's frame and argument belong together. The flash has argument 24 and is shown at 12 while
// swelling, at 24 as it ends, at 25 with its tint, and at 28 while fading. The halo's argument
// keeps 20 in its low half, and the upper half picks the colour: 0 orange, 1 blue, 2 rose, so blue
// is 65536 + 20 = 65556.
const ContactPage _gRoomEffects(
    "room effects",
    {
        _effect("flash swells", 12, gRoomEffectFlashId, 24),
        _effect("flash, at its end", 24, gRoomEffectFlashId, 24),
        _effect("flash, the tint", 25, gRoomEffectFlashId, 24),
        _effect("flash fades", 28, gRoomEffectFlashId, 24),
        _sword("twin trail begins", 4),
        _sword("twin trail", 12),
        _effect("spark burst, ring", 4, gRoomEffectSparkBurstId, 0),
        _effect("spark burst, smoke", 7, gRoomEffectSparkBurstId, 1),
        _glowDisc("glow disc charges", 1, 0, ROOM_VISUAL_EFFECTS_GLOW_DISC_GROW),
        _glowDisc("glow disc flickers", 2, 1, ROOM_VISUAL_EFFECTS_GLOW_DISC_FLICKER),
        _glowDisc("glow disc is released", 5, 1, ROOM_VISUAL_EFFECTS_GLOW_DISC_RELEASE),
        _effect("flying burst", 5, gRoomEffectOrangeBurst2Id, 0),
        _effect("orange burst, later", 13, gRoomEffectOrangeBurstId, 0),
        _effect("halo swells, orange", 14, gRoomEffectHaloId, 20),
        _effect("halo fades, blue", 25, gRoomEffectHaloId, 1 << 16 | 20, 4000),
        _effect("halo fades, rose", 30, gRoomEffectHaloId, 2 << 16 | 20, 4000),
        _effect("spark emitter", 20, gRoomEffectSparkEmitterId, 0, 5000),
        _effect("mote", 9, gRoomEffectMoteId, 0x30080401, 1500),
        _effect("mote rises", 9, gRoomEffectMoteId, 0x30081404, 1500),
        _water("water's surface", 9, gRoomEffectWaterRippleId, 0, 5000),
        _water("ripple", 14, gRoomEffectWaterRippleId, 64, 2400),
        _water("drops", 7, gRoomEffectWaterSprayId, waterSpray(384, 2, 32, WATER_LAUNCH_SPRAY), 2400),
        _water("spray", 7, gRoomEffectWaterSprayId,
               waterSpray(384, 2, 0, WATER_LAUNCH_NONE | WATER_IS_UPRIGHT), 2400),
    });

// --- The glows

GlowRow _gGlow;
// Two points at different heights and depths, so that one shot shows the shape at two distances.
constexpr SVECTOR _gGlowPoints[] = {{ROOM_MIDDLE_X - 500, -500, ROOM_MIDDLE_Z, 0},
                                    {ROOM_MIDDLE_X + 500, -900, ROOM_MIDDLE_Z + 400, 0}};

void _drawGlow(Task*) {
    for (s32 i = 0; i < 3; i++) { // one alone is faint
        glowDraw(_gGlow, _gGlowPoints);
    }
}

// The row is captured by value, since the one passed in is a temporary of the page's list. It is
// copied to _gGlow when the setup runs, before the task that reads it is spawned; setting it
// earlier would leave only the last row.
ContactShot _glow(const char* name, const GlowRow& glow) {
    return roomShot(name, 4, [=](ContactRoom& room) {
        room.lookAt(MIDDLE, 2400);
        _gGlow = glow;
        _spawnTask(_drawGlow);
    });
}

/// A window in the north wall and its patch on the floor.
constexpr SVECTOR _gWindow[] = {{0, -1300, ROOM_NORTH, 0},  {700, -1300, ROOM_NORTH, 0},
                                {700, -700, ROOM_NORTH, 0}, {0, -700, ROOM_NORTH, 0},
                                {-300, 0, 400, 0},          {500, 0, 400, 0},
                                {500, 0, 1100, 0},          {-300, 0, 1100, 0}};

// Draws the prism between two sets of four corners, listed in the same order: corner 0 of the
// window belongs to corner 4 on the floor, and so on. The window's top edge at -1300 thus meets
// the patch at z 400, and its lower edge at -700 meets it at z 1100. Reordering one set alone
// would twist the prism.
void _drawWindow(Task*) {
    for (s32 i = 0; i < 3; i++) {
        glowDrawPrism(&gGfxViewCoord, _gWindow);
    }
}

const ContactPage
    _gGlows("glow shapes",
            {
                _glow("flare 0", {.shape = GLOW_FLARE, .texture = 0, .scale = 768}),
                _glow("flare 1", {.shape = GLOW_FLARE, .texture = 1, .scale = 768}),
                _glow("clipped flare 2", {.shape = GLOW_CLIPPED_FLARE, .texture = 2, .scale = 768}),
                _glow("shaft", {.shape = GLOW_SHAFT, .scale = 256}),
                _glow("capsule 0x421", {.shape = GLOW_CAPSULE, .scale = 384, .color = 0x421}),
                _glow("grey capsule", {.shape = GLOW_GREY_CAPSULE, .scale = 384, .angle = 2348}),
                _glow("dim capsule", {.shape = GLOW_DIM_CAPSULE, .scale = 512, .angle = 2348}),
                _glow("beam 0x210", {.shape = GLOW_BEAM, .scale = 512, .angle = 2348, .color = 0x210}),
                _glow("disc 0x040", {.shape = GLOW_DISC, .scale = 640, .color = 0x040}),
                _glow("factor disc 0x011", {.shape = GLOW_FACTOR_DISC, .scale = 768, .color = 0x011}),
                _glow("red disc", {.shape = GLOW_RED_DISC, .scale = 512}),
                _glow("tinted disc 0xC40", {.shape = GLOW_TINTED_DISC, .scale = 512, .color = 0xC40}),
                _glow("tinted disc 0x04C", {.shape = GLOW_TINTED_DISC, .scale = 512, .color = 0x04C}),
                _glow("pulsing disc", {.shape = GLOW_PULSING_DISC, .scale = 256, .pulse = 96}),
                _glow("diamond", {.shape = GLOW_DIAMOND, .scale = 512, .pulse = 96}),
                _glow("star", {.shape = GLOW_STAR, .scale = 512, .pulse = 96}),
                _glow("beacon", {.shape = GLOW_BEACON, .scale = 512, .pulse = 25}),
                _glow("signal 0x0FF", {.shape = GLOW_SIGNAL, .scale = 512, .pulse = 25, .color = 0x0FF}),
                _glow("signal star", {.shape = GLOW_SIGNAL_STAR, .scale = 512, .pulse = 25}),
                _glow("signal disc", {.shape = GLOW_SIGNAL_DISC, .scale = 256, .pulse = 25}),
                roomShot("prism of a window", 4,
                         [](ContactRoom& room) {
                             // Aimed between the window and its patch and from further off than
                             // the other glows, so that both ends of the prism are in the picture.
                             room.lookAt({200, -500, ROOM_MIDDLE_Z + 500, 0}, 3600);
                             _spawnTask(_drawWindow);
                         }),
            });

} // namespace
