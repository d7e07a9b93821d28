// A stranger in the test room: it stands in the south with its back to the heroine, who looks at it.
#pragma once

#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/combat/object_fields.h"
#include "main/tasks/messages.h"
#include "main/tasks/task_fixture.h"
#include "shared/creatures/stranger/stranger.h"
#include "shared/kit/joints.h"

namespace stranger {

class StrangerTest : public RoomTest {
protected:
    explicit StrangerTest(TaskDesc& kind, u8 variant = 0) {
        placeCreature(&kind, {.variant = variant, .x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 600, .yaw = 2048});
        begin();
    }
    /// Anew, when it is there already.
    void begin() {
        startRoom(ROOM_SECOND);
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, 2048);
        step(5);
    }

    static StrangerWork& stranger() { return workOf<StrangerWork>(creature()); }
    static GfxCoord& root() { return *modelObjectFrameOf(creature()); }
    void becomes(s16 state) {
        stranger().restart(state);
        step();
    }
    s32 framesUntilIt(s16 state, s32 most = 300) {
        return framesUntil(most, [state] { return stranger().state == state; });
    }

    static s32 tell(s32 message, TaskMessageWord what) {
        return taskMessageDispatch(creature(), message, what, 0);
    }
    static s32 command(u16 key, u16 number) {
        const ActorCommand order = {.context = {.key = key}, .command = number};
        return tell(ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order));
    }
    /// From so far ahead of it; below 0 from behind.
    void hitFrom(s32 ahead, s32 attack) {
        stranger().hitCooldown = 0;
        hitCreature(attack);
        const MATRIX& place = root().workm;
        enemy()->recs->point = {static_cast<s16>(place.t[0] + (place.m[0][2] * ahead >> 12)), 0,
                                static_cast<s16>(place.t[2] + (place.m[2][2] * ahead >> 12)), 0};
        step();
    }
};

} // namespace stranger
