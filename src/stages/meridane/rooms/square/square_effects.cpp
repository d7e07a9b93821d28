// The light above the square's telephone, which flashes faster while it rings, and the heroine's reflections.
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/reflections/reflection.h"
#include "rooms/kit/reflections/reflection_places.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

// Outlives the task, since it is static: the message handler writes it, and the task reads it anew
// on each run. Any value but 0 counts as fast.
s32 _gLightMode; // 0 slow, 1 fast

// --- The telephone's light, as near as each view shows it

constexpr SVECTOR _gLightPlaces[] = {{6570, -3990, 2270, 0}, {6354, -4107, 2219, 0}, {6570, -3990, 2280, 0}};

// Fills a row with the one color that both speeds share. The point is an index into _gLightPlaces,
// so it must stay below 3.
constexpr GlowRow _light(ViewSet views, GlowShape shape, u8 point, s16 scale, s16 pulse) {
    return {.views = views, .shape = shape, .point = point, .scale = scale, .pulse = pulse, .color = 0x0FF};
}
constexpr ViewSet VIEWS_FROM_AFAR = viewSet(4, 6, 7, 10);
// A view without a row, such as 5, shows no glow. Views 4, 6, 7 and 10 share point 0, while 14 and
// 9 each have a point of their own.
constexpr GlowRow _gSlowLight[] = {_light(VIEWS_FROM_AFAR, GLOW_SIGNAL, 0, 224, 8),
                                   _light(viewSet(14), GLOW_SIGNAL_STAR, 1, 96, 8),
                                   _light(viewSet(9), GLOW_SIGNAL_DISC, 2, 72, 8)};
// The same views and points as the slow rows, with a pulse of 32 instead of 8 and a larger scale.
// From afar the shape changes as well, from the plain signal to the star.
constexpr GlowRow _gFastLight[] = {_light(VIEWS_FROM_AFAR, GLOW_SIGNAL_STAR, 0, 256, 32),
                                   _light(viewSet(14), GLOW_SIGNAL_STAR, 1, 128, 32),
                                   _light(viewSet(9), GLOW_SIGNAL_DISC, 2, 96, 32)};

// --- The task

s32 _setLightMode(s32 mode) {
    _gLightMode = mode;
    return 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {MERIDANE_SQUARE_MESSAGE_SET_TELEPHONE_LIGHT_MODE, onMessage<_setLightMode>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// Taking the room effect slot is what lets the telephone's task reach this one with its message.
// The mode goes back to 0 because it would otherwise keep its value from an earlier visit.
void _start(Task* task) {
    task->msgTable = _gMessages;
    gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM_EFFECT);
    _gLightMode = 0;
    planarReflectionsSpawn();
}

// --- In the windows; the pavement shows her nowhere

constexpr MirrorPlace _gWindows[] = {
    {.views = viewSet(6),
     .normal = {-4096, 0, 0, 0},
     .point = {6900, 0, 0, 0},
     .window = {0, 100, -120, 120}},
    {.views = viewSet(7, 8), .normal = {0, 0, 4096, 0}, .point = {0, 0, 5300, 0}},
};
constexpr RoomReflections _gReflections = {
    .mirrors = _gWindows, .floor = {.hiddenIn = ALL_VIEWS}, .withoutPicture = viewSet(9, 15)};
ROOM_REFLECTIONS(STAGE_MERIDANE, area::MeridaneSquare, _gReflections);

} // namespace

// Both sets name the same _start and the same points, so switching between them in mid-run changes
// the glow rows and nothing else.
void meridaneSquareRoomEffectTask(Task* task) {
    constexpr RoomEffects QUIET = {.glows = _gSlowLight, .points = _gLightPlaces, .start = _start};
    constexpr RoomEffects RINGS = {.glows = _gFastLight, .points = _gLightPlaces, .start = _start};
    roomEffectsRun(task, _gLightMode ? RINGS : QUIET);
}

void meridaneSquarePlayerReflectionTask(Task* task) {
    planarReflectionRun(task);
}
