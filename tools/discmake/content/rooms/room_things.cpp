/*
 * Turns things into parts of a room's plan: each gets a place record, a square trigger and a
 * caption, tied together by the thing's number and the caption's index. Triggers and captions are
 * appended, while the places go out together as one table under the key of the room's own list.
 */
#include "discmake/content/rooms/room_things.h"

#include "discmake/content/rooms/room_module.h"
#include "discmake/content/rooms/room_records.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"

#include <stdexcept>

void addThings(RoomPlan& plan, const std::vector<PlanThing>& things) {
    std::vector<AreaObjectPlace> places;
    for (const PlanThing& thing : things) {
        // Heights count downwards in the record: 300 above the ground becomes y = -300.
        places.push_back({.flagIndex = thing.number,
                          .kind = thing.kind,
                          .state = thing.state,
                          .x = static_cast<s16>(thing.at.x),
                          .y = static_cast<s16>(-thing.above),
                          .z = static_cast<s16>(thing.at.z),
                          .yaw = static_cast<u16>(thing.yaw)});
        // Takes the index that the caption below is about to get, so the trigger has to be added
        // before it.
        plan.actions.push_back({.middle = thing.at,
                                .width = 2 * thing.reach,
                                .depth = 2 * thing.reach,
                                .control = DIRECTION_ACTION_CAPTION,
                                .parameter0 = static_cast<u8>(plan.captions.size()),
                                .parameter1 = CAP_EVENT_ACTION_CAPTURE,
                                .facing = FACING_THE_MIDDLE});
        // Nobody asks for what is gone.
        plan.captions.push_back(
            {.head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = thing.number, .objectCount = 1},
             .texts = {{.text = thing.text, .key = 1, .actionId = thing.number}}});
    }
    const std::string_view key = tableKey(gAreaObjectStages[plan.stage].rooms[plan.area].places.list);
    if (key.empty()) {
        throw std::invalid_argument("stage " + std::to_string(plan.stage) + ", area " +
                                    std::to_string(plan.area) + ": the room's code has no places for things");
    }
    // Replaces the whole table, so one call must bring all things of the room.
    plan.tables[std::string(key)] = discRecords(places);
}
