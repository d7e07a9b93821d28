/*
 * Places the garbage in a test room and drives it as the room would, by messages alone, then reads
 * back its height and its hidden flag. One test follows a whole rise up to the bobbing at the top,
 * the other covers and uncovers the model through the scene's control of its actors.
 */
#include "actors/bosses.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/scripts/script.h"
#include "main/models/model_object.h"
#include "main/models/tmd.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "shared/kit/creature_messages.h"

namespace {

class RisingGarbage : public RoomTest {
protected:
    RisingGarbage() {
        placeCreature(&gActor341700PropTaskDesc);
        startRoom();
        step(3);
    }
    // Another key makes an order that is meant for someone else.
    static void command(u16 what, u16 key = 0x2704) {
        const ActorCommand order = {.context = {.key = key}, .command = what};
        taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order), 0);
    }
    static void show(u32 mode) { taskMessageDispatch(creature(), ACTOR_MESSAGE_SET_MODEL_DRAW, mode, 0); }
    static bool isSeen() { return !(creature()->extra.tmd->flags & TMD_HIDDEN); }
    static s32 height() { return modelObjectFrameOf(creature())->coord.t[1]; }
};

TEST_F(RisingGarbage, ComesUpOnItsRoomsWordAndStaysThere) {
    EXPECT_FALSE(isSeen());
    EXPECT_EQ(gSceneCombatState.battleRefs, 0) << "nobody can fight it";
    show(ACTOR_DRAW_SHOW);
    command(1, 0x2C00);
    step(5);
    // The order had a foreign key, so the thing is still at the height where it was placed.
    EXPECT_EQ(height(), 0);
    command(1);
    step(5);
    // The rise has begun at its lowest point, and the first heave comes only at frame 11.
    EXPECT_EQ(height(), 1800);
    ASSERT_GE(framesUntil(1000, [] { return height() <= 200; }), 300);
    for (s32 frame = 0; frame != 400; frame++) {
        step();
        // At the top it still swings by some hundreds, so the height may be anything from 0 to
        // 400.
        ASSERT_NEAR(height(), 200, 200);
    }
    EXPECT_TRUE(isSeen());
    command(0);
    step(2);
    EXPECT_FALSE(isSeen());
}

TEST_F(RisingGarbage, IsSeenAgainWhenTheSceneGivesItsActorsBack) {
    // A model that was hidden before the scene took over must stay hidden afterwards.
    for (const bool wasSeen : {true, false}) {
        show(wasSeen ? ACTOR_DRAW_SHOW : ACTOR_DRAW_HIDE);
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_HIDDEN;
        step(3);
        EXPECT_FALSE(isSeen());
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
        step(2);
        EXPECT_EQ(isSeen(), wasSeen);
    }
}

} // namespace
