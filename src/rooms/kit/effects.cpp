/*
 * Drives a room's effects from a single task. Its first frame copies the room's effect ids into
 * globals and calls `start`. Each frame, the first included, then sets the dust mode for the
 * current view, draws the glows whose row names that view, and calls `update` last.
 */
#include "rooms/kit/effects.h"

#include "main/tasks/session.h"
#include "rooms/kit/views.h"

namespace {

// Zeros are copied too, so an effect that this room lacks loses any id set before. A room without
// `ids` leaves all of them as they were.
void _publish(const RoomEffectIds& ids) {
    gRoomEffectFlashId = ids.flash;
    gRoomEffectTwinTrailId = ids.twinTrail;
    gRoomEffectSparkBurstId = ids.sparkBurst;
    gRoomEffectGlowDiscId = ids.glowDisc;
    gRoomEffectFlyingSparkId = ids.flyingSpark;
    gRoomEffectOrangeBurst2Id = ids.flyingBurst;
    gRoomEffectMoteId = ids.mote;
    gRoomEffectHaloId = ids.halo;
    gRoomEffectOrangeBurstId = ids.orangeBurst;
    gRoomEffectSparkEmitterId = ids.sparkEmitter;
    gRoomEffectWaterRippleId = ids.waterRipple;
    gRoomEffectWaterSprayId = ids.waterSpray;
}

} // namespace

void roomEffectsRun(Task* task, const RoomEffects& room) {
    if (task->state == 0) {
        task->state = 1;
        if (room.ids) {
            _publish(*room.ids);
        }
        if (room.start) {
            room.start(task);
        }
    }
    gRoomEffectState->roomEffectMode =
        isViewIn(room.dustViews) ? ROOM_EFFECT_VIEW_ENABLED : ROOM_EFFECT_VIEW_DISABLED;
    const u8 view =
        room.glowViews == GLOWS_BY_VIEW_NUMBER ? gGameSession->location.view : viewGetMappedIndex();
    for (s32 i = 0; i < room.glows.count; i++) {
        if (room.glows.first[i].view == view) {
            glowDraw(room.glows.first[i], room.points);
        }
    }
    if (room.update) {
        room.update(task);
    }
}
