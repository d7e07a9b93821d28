// The light above the square's telephone, which flashes faster while it rings, and the heroine's reflections.
#include "gameplay/effects/effect_cells.h"
#include "main/frame/display.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/reflection.h"
#include "rooms/kit/views.h"
#include "shared/actor/on_message.h"
#include "stages/meridane/rooms.h"

namespace {

s32 _gMeridaneSquareTelephoneLightMode; // 0 slow, 1 fast

/// The argument of a light.
enum TelephoneLight : u32 {
    LIGHT_SPEED = 1, // 0 to 255
    LIGHT_SIZE = 1 << 8,
    LIGHT_IS_CYAN = 1 << 16, // and not red
    LIGHT_HAS_RAYS = 1 << 28,
    LIGHT_IS_DISC = 1u << 31, // and not a diamond
};

struct TelephoneView {
    u32 views;
    SVECTOR place;
    u32 slow, fast;
};
constexpr TelephoneView _gTelephoneViews[] = {
    {.views = viewSet(4, 6, 7, 10),
     .place = {6570, -3990, 2270, 0},
     .slow = LIGHT_IS_CYAN + 14 * LIGHT_SIZE + 8 * LIGHT_SPEED,
     .fast = LIGHT_HAS_RAYS + LIGHT_IS_CYAN + 16 * LIGHT_SIZE + 32 * LIGHT_SPEED},
    {.views = viewSet(14),
     .place = {6354, -4107, 2219, 0},
     .slow = LIGHT_HAS_RAYS + LIGHT_IS_CYAN + 6 * LIGHT_SIZE + 8 * LIGHT_SPEED,
     .fast = LIGHT_HAS_RAYS + LIGHT_IS_CYAN + 8 * LIGHT_SIZE + 32 * LIGHT_SPEED},
    {.views = viewSet(9),
     .place = {6570, -3990, 2280, 0},
     .slow = LIGHT_IS_DISC + LIGHT_IS_CYAN + 3 * LIGHT_SIZE + 8 * LIGHT_SPEED,
     .fast = LIGHT_IS_DISC + LIGHT_IS_CYAN + 4 * LIGHT_SIZE + 32 * LIGHT_SPEED},
};

s32 _meridaneSquareSetTelephoneLightMode(s32 mode) {
    _gMeridaneSquareTelephoneLightMode = mode;
    return 0;
}

constexpr TaskMessageEntry _gMeridaneSquareRoomEffectMessages[] = {
    {MERIDANE_SQUARE_MESSAGE_SET_TELEPHONE_LIGHT_MODE, onMessage<_meridaneSquareSetTelephoneLightMode>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _start(Task* task) {
    task->msgTable = _gMeridaneSquareRoomEffectMessages;
    gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM_EFFECT);
    _gMeridaneSquareTelephoneLightMode = 0;
    for (s32 reflection = 0; reflection < 2; reflection++) {
        taskSpawn(TASK_BANK_OBJECT, OBJECT_TASK_PLAYER_REFLECTION, reflection, 0);
    }
}

void _lightTelephone(Task* task) {
    for (const TelephoneView& telephone : _gTelephoneViews) {
        if (isViewIn(telephone.views)) {
            effectSpawn(EffectRow::meridaneSquareTelephoneLightTask, effectCoordOf(task),
                        _gMeridaneSquareTelephoneLightMode ? telephone.fast : telephone.slow,
                        &telephone.place);
        }
    }
}

constexpr RoomEffects _gMeridaneSquareEffects = {.start = _start, .update = _lightTelephone};

} // namespace

void meridaneSquareRoomEffectTask(Task* task) {
    roomEffectsRun(task, _gMeridaneSquareEffects);
}

/// In the windows; the pavement shows her nowhere.
void meridaneSquarePlayerReflectionTask(Task* task) {
    planarReflectionRun(task);
}

/// Lives for one frame.
void meridaneSquareTelephoneLightTask(Task* task) {
    constexpr s32 NEAREST = 17;
    constexpr s32 DIAMOND_RADIUS = 512, DISC_SCALE = 24; // for each step of its size
    const GfxCoord* const frame = effectCoordOf(task);
    const u32 light = task->spawnArg1.unsignedValue;
    const s32 size = light / LIGHT_SIZE & 255;
    // It grows brighter and darker again in 256 steps.
    const u32 phase = light * gDisplayState.animFrame & 255;
    const u8 level = static_cast<u8>(2 * (phase < 128 ? phase : 255 - phase));
    const u8 cyan[3] = {0, level, level}, red[3] = {level, 0, 0};
    const u8* const rgb = light & LIGHT_IS_CYAN ? cyan : red;
    EffectPoint centre;
    effectProject(frame, &centre);
    if (--centre.depth >= NEAREST) {
        if (light & LIGHT_IS_DISC) {
            glowAddRays(centre, DISC_SCALE * size, rgb, 1024);
        } else {
            glowAddDiamond(centre, DIAMOND_RADIUS * size / centre.depth, rgb, light & LIGHT_HAS_RAYS);
        }
    }
    effectKillTask(effectWorkOf(task), task);
}
