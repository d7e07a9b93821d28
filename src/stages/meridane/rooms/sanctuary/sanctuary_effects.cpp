// What the sanctuary shows by itself: twelve flames round the red key. Its scene bursts the mosaic.
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/room_effects.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/sanctuary/sanctuary.h"

namespace {

using namespace sanctuary;

constexpr u8 FLAMES = 12;
SVECTOR _gMeridaneSanctuaryFlamePositions[FLAMES];
u16 _gMeridaneSanctuaryFlameViewMasks[FLAMES]; // the lowest bit is view 1
ROOM_TABLE("meridane_sanctuary", _gMeridaneSanctuaryFlamePositions);
ROOM_TABLE("meridane_sanctuary", _gMeridaneSanctuaryFlameViewMasks);

/// The first six are the glow around the others.
constexpr GlowRow _flame(u8 number) {
    const bool isGlow = number < 6;
    return {.shape = GLOW_CLIPPED_FLARE,
            .point = number,
            .texture = static_cast<u8>(isGlow ? 2 : 0),
            .scale = static_cast<s16>(isGlow ? 640 : 160),
            .level = static_cast<u8>(isGlow ? 16 : 96),
            .flicker = static_cast<u8>(isGlow ? 8 : 16)};
}

constexpr TaskMessageEntry _gRoomEffectMessages[] = {
    {MOSAIC_MESSAGE_START, onMessage<burstMosaic>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _start(Task* task) {
    task->msgTable = _gRoomEffectMessages;
    gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM_EFFECT);
    gMosaicIsCleared = false;
}

/// The flames burn on when all other effects end.
void _update(Task*) {
    constexpr u8 VIEW_MOSAIC = 16, VIEW_BELOW_MOSAIC = 12;
    const u8 view = gGameSession->location.view;
    for (u8 flame = 0; flame != FLAMES; flame++) {
        if (hasView(_gMeridaneSanctuaryFlameViewMasks[flame], view)) {
            glowDraw(_flame(flame), _gMeridaneSanctuaryFlamePositions);
        }
    }
    gMosaicIsCleared = view == VIEW_MOSAIC || (view == VIEW_BELOW_MOSAIC && gMosaicIsCleared);
}

constexpr RoomEffects _gSanctuary = {.start = _start, .update = _update};

} // namespace

void meridaneSanctuaryRoomEffectTask(Task* task) {
    roomEffectsRun(task, _gSanctuary);
}
