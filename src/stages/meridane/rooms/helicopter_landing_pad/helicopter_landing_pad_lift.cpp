// The lift that comes down to the landing pad once Ostrane is beaten, and what can be picked up there.
#include "gameplay/areas/room_records.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/things/placed_thing.h"
#include "rooms/kit/views.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"
#include "stages/meridane/meridane_rooms.h"

// Moves a lift between a lower stop and the stop at the pad, and shows a pickup's model until it
// is taken. A message to play an animation reaches _run through the message table; it puts the
// lift at one end and writes a speed and a frame count into LiftWork. The lift's task then moves
// it one step a frame until the count is used up. The table is set only after the work has been
// allocated, because _run writes to that work.
CY_MODEL_KEYED("model/meridane_helicopter_landing_pad/_gMeridaneHelicopterLandingPadLiftModel",
               gMeridaneHelicopterLandingPadLiftModel, 1);
CY_MODEL_KEYED("model/meridane_helicopter_landing_pad/_gMeridaneHelicopterLandingPadAmmunitionPickupModel",
               gMeridaneHelicopterLandingPadAmmunitionPickupModel, 1);

namespace {

ROOM_TABLE_OF("meridane_helicopter_landing_pad", ActorTransform,
              _gMeridaneHelicopterLandingPadLiftLowerStopPlacement);
ROOM_TABLE_OF("meridane_helicopter_landing_pad", ActorTransform,
              _gMeridaneHelicopterLandingPadLiftPadStopPlacement);

struct LiftWork {
    s16 speed; // upwards below 0
    s16 framesLeft;
};

s32 _run(Task* task, const AnimationPlayRequest& request) {
    enum : s32 { RISES, DESCENDS, WAITS_BELOW };
    // A run covers 25 * 120 = 3000 units and ends because the count runs out, not because the
    // other stop is reached. Changing either number moves the place where the lift halts.
    constexpr s16 SPEED = 25, FRAMES = 120;
    const ActorTransform &below = _gMeridaneHelicopterLandingPadLiftLowerStopPlacement,
                         &above = _gMeridaneHelicopterLandingPadLiftPadStopPlacement;
    LiftWork& lift = workOf<LiftWork>(task);
    switch (request.animationId) {
    // Each run starts by placing the lift at its end, so an order given in the middle of another
    // run starts afresh. An unknown id changes nothing.
    case RISES:
        actorMsgPlaceEuler(task, below);
        lift = {-SPEED, FRAMES};
        break;
    case DESCENDS:
        actorMsgPlaceEuler(task, above);
        lift = {SPEED, FRAMES};
        break;
    case WAITS_BELOW:
        actorMsgPlaceEuler(task, below);
        // A count of 0 is enough to stop it, since the speed is used only while frames are left.
        lift.framesLeft = 0;
        break;
    }
    return 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_run>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceEuler>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// It has the same light everywhere.
MATRIX _gLight = {.m = {{0, -4096, 0}, {-4096, 0, 0}, {0, 0, -4096}}, .t = {}};
// All entries are alike, so red, green and blue get equal shares and the light is grey, at half of
// 4096, the fixed-point one.
MATRIX _gColors = {.m = {{2048, 2048, 2048}, {2048, 2048, 2048}, {2048, 2048, 2048}}, .t = {}};

} // namespace

void meridaneHelicopterLandingPadLiftTask(Task* task) {
    constexpr ViewSet SEEN_IN = viewSet(1, 10, 11, 18, 22);
    constexpr s16 FARTHER = 8;
    TmdObject& model = *task->extra.tmd;
    if (task->state == 0) {
        // Without its work the lift stays in state 0, with no message table and no movement.
        if (!enemyAllocWork<LiftWork>(enemyOf(task), task)) {
            return;
        }
        model.otOffset = FARTHER;
        // The model keeps pointers to these matrices, so they have to outlive this call.
        model.lightMtx = &_gLight;
        model.colorMtx = &_gColors;
        task->msgTable = _gMessages;
        task->state = 1;
    }
    LiftWork& lift = workOf<LiftWork>(task);
    if (lift.framesLeft > 0) {
        lift.framesLeft--;
        rootOf(task).coord.t[1] += lift.speed;
        // The translation was changed by hand; clearing the stamp has the matrix composed again,
        // or the lift would be drawn where it was.
        rootOf(task).composeStamp = 0;
    }
    // Only the drawing depends on the view: a hidden lift keeps moving and is in the right place
    // when it is seen again.
    model.flags = static_cast<u16>(isViewIn(SEEN_IN) ? model.flags & ~TMD_HIDDEN : model.flags | TMD_HIDDEN);
}

void meridaneHelicopterLandingPadPickupModelTask(Task* task) {
    showThing(task, !isThingTaken(task));
}
