/*
 * Runs what a room shows by itself. On a task's first turn it publishes the ids of the creature
 * effects that the room has and calls the room's start. In every frame it then sets whether feet
 * raise dust in the present view, draws the glows that this view shows and calls the room's
 * update. A table that the linker gathers from all modules tells which effects belong to a task.
 */
#include "rooms/kit/lights/room_effects.h"

#include "main/tasks/session.h"
#include "rooms/kit/views.h"

#include <algorithm>

// The linker gathers the rows of all modules between these two.
extern "C" {
extern const RoomEffectsRow __start_cy_room_effects[];
extern const RoomEffectsRow __stop_cy_room_effects[];
}

namespace {

CY_ROW("cy_room_effects", RoomEffectsRow) = {}; // without a row there is no section

/// Creatures find them there; 0 is none.
void _publish(s32 has) {
    // Ids outside `has` become 0, so nothing of an earlier room stays: 24, both water flags, sets
    // the two water ids and clears the other ten.
    const auto publish = [has](s32 effects, s32& id, s32 effect) { id = has & effects ? effect : 0; };
    publish(GOLEM_EFFECTS, gRoomEffectFlashId, EffectRow::roomVisualEffectsFlashTask);
    publish(GOLEM_EFFECTS, gRoomEffectTwinTrailId, EffectRow::roomVisualEffectsTwinTrailTask);
    publish(GOLEM_EFFECTS, gRoomEffectSparkBurstId, EffectRow::roomVisualEffectsSparkBurstTask);
    publish(FIREBALL_EFFECTS, gRoomEffectGlowDiscId, EffectRow::roomVisualEffectsGlowDiscTask);
    publish(FIREBALL_EFFECTS, gRoomEffectFlyingSparkId, EffectRow::roomVisualEffectsFlyingSparkTask);
    publish(FIREBALL_EFFECTS, gRoomEffectOrangeBurst2Id, EffectRow::roomVisualEffectsOrangeBurstTask);
    publish(HALO_EFFECTS, gRoomEffectMoteId, EffectRow::roomVisualEffectsMoteTask);
    publish(HALO_EFFECTS, gRoomEffectHaloId, EffectRow::roomVisualEffectsHaloTask);
    publish(HALO_EFFECTS, gRoomEffectOrangeBurstId, EffectRow::roomVisualEffectsOrangeBurstTask);
    publish(HALO_EFFECTS, gRoomEffectSparkEmitterId, EffectRow::roomVisualEffectsSparkEmitterTask);
    publish(WATER_RIPPLES, gRoomEffectWaterRippleId, EffectRow::waterRippleTask);
    publish(WATER_SPRAY, gRoomEffectWaterSprayId, EffectRow::waterDriftTask);
}

void _drawGlows(const RoomEffects& room) {
    const u8 view =
        room.glowViews == GLOWS_BY_VIEW_NUMBER ? gGameSession->location.view : viewGetMappedIndex();
    const bool isCancelled = gRoomEffectState->effectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN;
    for (s32 i = 0; i < room.glows.count; i++) {
        const GlowRow& glow = room.glows.first[i];
        // A row without a view of its own goes by the mask of its point, is hidden where the room
        // has no masks, and goes dark when effects are cancelled. Rows that name views ignore the
        // cancelling.
        const bool isFromDisc = glow.view == 0 && glow.views == 0;
        const bool isShown =
            isFromDisc ? !isCancelled && room.pointViews && hasView(room.pointViews[glow.point], view)
                       : glow.view == view || hasView(glow.views, view);
        if (isShown) {
            glowDraw(glow, room.points.first);
        }
    }
}

} // namespace

void roomEffectsRun(Task* task, const RoomEffects& room) {
    if (task->state == 0) {
        task->state = 1;
        // With `has` at 0 the ids keep their values.
        if (room.has) {
            _publish(room.has);
        }
        if (room.start) {
            room.start(task);
        }
    }
    gRoomEffectState->roomEffectMode =
        isViewIn(room.dustViews) ? ROOM_EFFECT_VIEW_ENABLED : ROOM_EFFECT_VIEW_DISABLED;
    _drawGlows(room);
    if (room.update) {
        room.update(task);
    }
}

const RoomEffects* roomEffectsOf(TaskFunc task) {
    // The empty row has a null task, which a null argument must not match.
    const RoomEffectsRow* const row =
        std::find_if(__start_cy_room_effects, __stop_cy_room_effects,
                     [task](const RoomEffectsRow& candidate) { return task && candidate.task == task; });
    return row == __stop_cy_room_effects ? nullptr : row->effects;
}
