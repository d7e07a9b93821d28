/*
 * Changes a room's state, its places for actions and its figures. The location stands in both the
 * save and the session, so the two are written together.
 */
#include "rooms/kit/room_state.h"

#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/collision/collision.h"
#include "main/tasks/session.h"

void roomSetNextState(s32 state) {
    // Marks nothing as dirty, so by itself it doesn't ask for the objects or the view to be
    // renewed.
    gMcSaveData[0].state.location.roomState = gGameSession->location.roomState = static_cast<u8>(state);
}

void roomSetState(u8 state, bool isSeenAtOnce) {
    GameSession& session = *gGameSession;
    roomSetNextState(state);
    session.roomObjsDirty = 1;
    // Or-ed, so that false doesn't take back a renewal already asked for.
    session.viewDirty |= isSeenAtOnce;
}

void roomShowState(s32 state) {
    roomSetState(static_cast<u8>(state), true);
}

void roomSetPlaceOn(u32 place, bool isOn) {
    const WorldCollisionRoomResources* const room = stageRoomCollision(gGameSession->location);
    // A room without collision or an unknown place is passed over.
    WorldCollisionTrigger* const found = room ? discElement(room->actionTriggers, place) : nullptr;
    if (!found) {
        return;
    }
    if (isOn) {
        found->flags |= WORLD_COLLISION_TRIGGER_ENABLED;
    } else {
        found->flags &= static_cast<u8>(~WORLD_COLLISION_TRIGGER_ENABLED);
        found->hit = 0; // she may stand there
    }
}

void roomPlaceFigures(u8 variant) {
    constexpr s32 AFRESH = 1;
    GameLocationKey& saved = gMcSaveData[0].state.location;
    // The variant has to be stored before both locations are synced and the figures spawned from
    // it.
    areaSetPlacementVariant(&saved, variant, AFRESH);
    areaSyncLocationVariant(&saved);
    areaSyncLocationVariant(&gGameSession->location);
    areaSpawnPlacements(&saved);
}
