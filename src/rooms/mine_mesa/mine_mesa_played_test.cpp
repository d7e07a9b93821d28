// The mesa as it is played: the arrival, a talk, the first chaser, and the ten that come after it.
#include "gameplay/collision/collision.h"
#include "gameplay/combat/combat.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/mine_mesa/mesa_fixture.h"
#include "rooms/mine_mesa/mine_mesa.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

constexpr s32 LONG = 200;

class MineMesaPlayed : public MesaFighter<MesaTest> {
protected:
    void talk() {
        EXPECT_TRUE(goTo(7400, 2400));
        EXPECT_TRUE(turnTo(FACING_WEST));
        // The same spot serves both times: the first talk sets the flag, so the second press gets
        // the later dialogue. Each round waits for a scene to begin and then for it to be over.
        for (const char* const which : {"first", "later"}) {
            EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->eventState != 0; })) << which;
            EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << which;
        }
        EXPECT_TRUE(gameFlagGetNibble(GAME_FLAG_MINE_MESA_FIRST_TALK_SEEN));
    }

    void fightTheFirst() {
        EXPECT_FALSE(gameFlagGetNibble(GAME_FLAG_MINE_MESA_BATTLE_STARTED));
        EXPECT_TRUE(goTo(9500, 1700));
        // Not checked, because the battle's scene may begin on the way and keep her from arriving.
        goTo(11500, 2500);
        EXPECT_TRUE(gameFlagGetNibble(GAME_FLAG_MINE_MESA_BATTLE_STARTED));
        const WorldCollisionTrigger* const places = gMineMesaRoomCollisionResources->actionTriggers;
        EXPECT_TRUE(places[0].flags & WORLD_COLLISION_TRIGGER_ENABLED) << "the tunnel's door";
        EXPECT_FALSE(places[1].flags & WORLD_COLLISION_TRIGGER_ENABLED) << "it could begin once more";
        EXPECT_TRUE(fightUntil([] { return gameFlagGetNibble(GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD) != 0; }));
        EXPECT_TRUE(TestCompanion::task());
        // Both conditions are needed: the wave has to exist, and the scene in which he leaves has
        // to be over before he is looked for.
        EXPECT_TRUE(
            pressUntil(PAD_CROSS, [] { return mine_mesa::enemyWave() && !gGameSession->eventState; }));
        EXPECT_FALSE(TestCompanion::task()) << "he has left";
    }

    void fightTheOthers() {
        EXPECT_TRUE(fightUntil([] { return !mine_mesa::enemyWave(); }));
        // The first chaser and the ten of the wave, 75 each, make 825.
        EXPECT_EQ(gSceneCombatState.expReward, 11 * 75);
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";
    }

    void goIntoTheMine() {
        EXPECT_TRUE(goTo(9500, 1700));
        EXPECT_TRUE(goTo(2500, 1700));
        EXPECT_TRUE(goTo(900, 3560));
        goTo(100, 3560);
        EXPECT_TRUE(turnTo(FACING_WEST));
        // This press must already set the entrance flag; the presses after it take her through.
        press(PAD_CROSS);
        EXPECT_TRUE(gameFlagGetNibble(GAME_FLAG_MESA_TO_TUNNEL_ENTRANCE_SCENE));
        EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return isIn(area::MineTunnelEntrance); }));
    }
};

TEST_F(MineMesaPlayed, TheCompanionLeavesAndTenChasersCome) {
    // The order matters. Once the battle has started the room no longer answers a talk, and the
    // tunnel's door refuses her while a battle is active, so the talk comes first and the door
    // last.
    arrive();
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk, LONG)) << "the arrival has no end";
    EXPECT_EQ(gGameSession->location.view, 8);
    talk();
    fightTheFirst();
    fightTheOthers();
    goIntoTheMine();
}

} // namespace
