// The heroine in a mirror and on a polished floor: foot to foot, and with what she holds in the same hand.
#include "contact_sheet/room_shot.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/reflections/reflection.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

// Sets up the heroine before a mirror and on a polished floor, with the reflection's task spawned
// by hand in a bare room. Both builders return a shot whose setup is a lambda taking the room, and
// both write the location before they spawn the task. The mirror is shown with two weapons, to
// compare the hands.
ContactShot _mirror(const char* name, s16 weapon) {
    return roomShot(name, 4, [weapon](ContactRoom& room) {
        room.placePlayer(2000, 500, 1900);
        room.showPlayer();
        room.lookAt({2700, -800, 500, 0}, 3600);
        gMcSaveData[0].state.location.area = area::SaltreachMotelRoom6;
        taskSpawnFromTable(gSaltreachMotelRoom6ReflectionTaskDescs, 0, PLANAR_REFLECTION_MODE_PLANE, 0);
        // The reflection has already run for two steps when the weapon changes, so it must follow
        // the change instead of merely starting with the right weapon. The new number is stored
        // before the equipment is restored from it.
        room.step(2);
        gPlayerStatus.weapon = weapon;
        playerActorRestoreEquipment();
    });
}

ContactShot _floor(const char* name, const GameLocationKey& place) {
    // The place is captured by value, because the key passed in is a temporary that is gone once
    // the page is built.
    return roomShot(name, 4, [place](ContactRoom& room) {
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2600);
        room.showPlayer();
        // Session and save data get the same place, so code reading either one finds the
        // observatory.
        gMcSaveData[0].state.location = gGameSession->location = place;
        room.lookAt({ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z, 0}, 5400);
        taskSpawnFromTable(gVerdanceObservatoryReflectionTaskDescs, 0, PLANAR_REFLECTION_MODE_FLOOR, 0);
    });
}

const ContactPage _gReflections("reflections",
                                {
                                    _mirror("mirror", 1),
                                    _mirror("mirror, another weapon", 16),
                                    _floor("the observatory's floor", {.view = 6,
                                                                       .roomState = 2,
                                                                       .area = area::VerdanceObservatory,
                                                                       .stage = STAGE_VERDANCE,
                                                                       .warp = 1}),
                                });

} // namespace
