/*
 * Tells whether a placed thing has been taken, and shows or hides its model through the model's
 * flags.
 */
#include "rooms/kit/things/placed_thing.h"

#include "gameplay/items/placed_objects.h"
#include "gameplay/scenes/enemy.h"
#include "main/models/tmd.h"

bool isThingTaken(const Task* model) {
    constexpr u16 NUMBER = 0xFF; // of the place's key
    // Only the key's low byte counts: 0x0312 asks for object 0x12.
    return areaGetCurrentObjectState(enemyOf(model)->placeKey & NUMBER) == AREA_OBJECT_TAKEN;
}

void showThing(Task* model, bool isShown) {
    if (model->bodyKind == TASK_BODY_MODEL) { // the disc may have none
        model->extra.tmd->flags = isShown ? TMD_FLAGGED : TMD_HIDDEN;
    }
}
