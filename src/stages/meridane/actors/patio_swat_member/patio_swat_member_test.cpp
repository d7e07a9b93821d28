/*
 * Checks when the patio's soldier is seen, when he groans, and that he leaves the list of targets.
 * The fixture places him and steps two frames, enough for his first update to hide him. Orders go
 * to him as messages, and groans() calls his task once by hand and counts the sounds it started.
 */
#include "actors/tower_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/targets.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/view.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"

#include <algorithm>

namespace {

class FallenSoldier : public RoomTest {
protected:
    FallenSoldier() {
        placeCreature(&gPatioSwatMemberTaskDesc);
        startRoom();
        step(2);
    }
    static bool isHidden() { return creature()->extra.tmd->flags & TMD_HIDDEN; }
    static void obey(u16 number) {
        // The context bytes are stage 1 and area 3, the key he listens to. The draw message
        // follows because a command alone doesn't show him.
        const ActorCommand command = {.context = {.bytes = {1, 3}}, .command = number};
        taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command), 0);
        taskMessageDispatch(creature(), ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
    }
    /// The test room has no such view, so he alone has his frame in it.
    bool groans(u8 view = 16) {
        // The view is changed in the map itself for one call and then put back to 1, so the rest
        // of the room isn't run with it.
        u8& shown = gViewIndexTables[ROOM_STAGE - 1]->viewMaps[ROOM_FIRST - 1][0][0];
        gGameSession->viewReady = 1;
        shown = view;
        soundsStarted.clear();
        creature()->callback(creature());
        shown = 1;
        return std::ranges::count(soundsStarted, 0x51030008);
    }
};

TEST_F(FallenSoldier, IsSeenOnceACommandHasComeAndGroansInHisOwnView) {
    EXPECT_TRUE(isHidden());
    obey(1);
    EXPECT_FALSE(groans(2));
    EXPECT_FALSE(isHidden());
    EXPECT_TRUE(groans());
    EXPECT_TRUE(groans()) << "in every frame";
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    EXPECT_FALSE(groans());
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    // The view is his again and nothing is paused, so the silence here comes from the command.
    obey(2);
    EXPECT_FALSE(groans());
}

TEST_F(FallenSoldier, IsNoTargetOnceHeHasGone) {
    ASSERT_EQ(gWorldTargetListHead, &enemyOf(creature())->node);
    taskCallExit(creature());
    step(2);
    EXPECT_EQ(gWorldTargetListHead, nullptr) << "the next one to leave would write into his memory";
}

} // namespace
