/*
 * Checks that the soldier smokes only after the command and stops once his draw flags are cleared.
 * The smoke is not looked at directly: a frame that changes the random state counts as a puff, so
 * nothing else in the room may draw numbers.
 */
#include "actors/shelter_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/memory/random.h"
#include "main/models/model_object.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "shared/figures/walker.h"

namespace {

class GuardedRoom : public RoomTest {
protected:
    GuardedRoom() { placeCreature(&gActor160600PlacedActorTask); }
    void start() {
        startRoom();
        step(2);
    }
    static void show(s32 flags) { taskMessageDispatch(creature(), ACTOR_MESSAGE_SET_MODEL_DRAW, flags, 0); }
    /// Draws two numbers a puff.
    s32 puffs(s32 frames) {
        s32 count = 0;
        while (frames-- > 0) {
            const u32 before = gRandomLcgState;
            step();
            count += gRandomLcgState != before;
        }
        return count;
    }
};

} // namespace

TEST_F(GuardedRoom, HeSmokesWhileHeIsSeen) {
    start();
    // Also shows that the room by itself leaves the random state alone, without which the later
    // counts would mean nothing.
    EXPECT_EQ(puffs(6), 0);
    const ActorCommand smoke = {.context = {}, .command = 1};
    taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&smoke), 0);
    EXPECT_GE(puffs(8), 4);
    show(0);
    step(60); // the last puffs are gone
    EXPECT_EQ(puffs(6), 0);
}
