// What happens when she comes into the pods' tunnel for the first time, and how pods go.
#pragma once

#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"

namespace pod_access_tunnel {

/// `question` and `isDead` are captions of the room where the pod stands.
struct PodRide {
    s32 question, isDead;
    RoomDeparture way;
};
/// For a task, in each frame: asks her, and takes her there. Where no pod goes it says so, and the map shows
/// it from then on.
void ridePod(Task* task, const PodRide& ride);

constexpr AreaResource WATCHER = {.entryId = 21, .fileNumber = 21, .taskTable = &gActor02100WatcherTaskDesc};
constexpr AreaResource ROOK_GOLEM = {.entryId = 23, .fileNumber = 23, .taskTable = gActor02300RookGolemTasks};
/// Hangs high up on a wall.
constexpr AreaPlacement watcher(s16 x, s16 z, s16 yaw) {
    return {.entryId = 21, .variant = 3, .x = x, .y = -2200, .z = z, .yaw = yaw};
}

/// She sees a girl who isn't there.
void playVision();

} // namespace pod_access_tunnel
