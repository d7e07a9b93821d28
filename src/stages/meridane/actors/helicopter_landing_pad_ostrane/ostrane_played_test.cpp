// The fight with Ostrane as it is played on the landing pad: he bars her way, and falls to her shots.
#include "gameplay/items/equipment.h"
#include "gameplay/scenes/scene.h"
#include "main/models/angles.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "shared/scene/heroine.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane.h"
#include "stages/meridane/meridane_rooms.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

#include <algorithm>

namespace {

using namespace landing_pad_ostrane;

class OstranePlayed : public Reader {
protected:
    OstranePlayed() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 2}));
        EXPECT_TRUE(holdUntil(0, mayWalk));
    }
    // The phase is a global and would otherwise carry over into the next test.
    ~OstranePlayed() override { landing_pad::gPhase = landing_pad::WAITS; }

    /// As after his scene.
    static void beginFight() {
        for (const s32 what : {OSTRANE_APPEARS, OSTRANE_FIGHTS}) {
            taskMessageDispatch(body(), OSTRANE_MESSAGE_ACTIVATE, what, 0);
        }
        sceneEngageBattle();
    }
    // He is looked up anew each time, so this gives null once he is gone; ostrane() needs him to
    // be there.
    static Task* body() { return sceneFindPlacedActor(0); }
    static Work& ostrane() { return workOf<Work>(body()); }
};

} // namespace

TEST_F(OstranePlayed, BarsHerWayUntilHeIsGone) {
    const WorldCollisionGrid& mesh = *gMeridaneHelicopterLandingPadCollisionRoomResources[0].grid;
    constexpr s32 HIS_CORNERS = 16;
    beginFight();
    // Lap 9000 lies on side 0, so _advance puts him at x -6600 + 9000 = 2400, as asserted below.
    // The long timer keeps him in PATROL_WAITS, where his speed is 0.
    ostrane().lap = 9000; // to her east
    become(ostrane(), PATROLS, CLIP_STANDS);
    ostrane().timer = 20000;
    hold(0, 5);
    ASSERT_EQ(rootOf(body()).coord.t[0], 2400);
    ASSERT_TRUE(turnTo(FACING_EAST));
    hold(PAD_UP | PAD_CIRCLE, 150);
    EXPECT_GT(place()[0], 1000);
    EXPECT_LT(place()[0], 2400);
    taskCallExit(body());
    hold(PAD_UP | PAD_CIRCLE, 60);
    EXPECT_GT(place()[0], 2800);
    // The first 16 corners of the room's mesh are his walls; once he is gone, they must all lie at
    // 0.
    EXPECT_TRUE(std::all_of(mesh.vertices, mesh.vertices + HIS_CORNERS,
                            [](const SVECTOR& corner) { return !(corner.vx | corner.vy | corner.vz); }));
}

TEST_F(OstranePlayed, FallsToHerShots) {
    landing_pad::gPhase = landing_pad::FIGHT_IS_ON;
    beginFight();
    enemyOf(body())->hp = 400;
    for (s32 bursts = 0; bursts != 300 && !ostrane().isBeaten; bursts++) {
        // Her hp and rounds are refilled before each burst, so that the outcome hangs on his hp
        // alone; if she died, die would have him get up again. The limit of 300 keeps the loop
        // from running forever.
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        equipmentGetWeaponLoad(heldWeapon())->primaryQty = 20;
        hold(PAD_SQUARE, 8);
        hold(PAD_R1, 12);
    }
    ASSERT_TRUE(ostrane().isBeaten);
    EXPECT_TRUE(holdUntil(0, [] { return landing_pad::gPhase == landing_pad::FIGHT_IS_OVER; }));
    EXPECT_TRUE(goOnUntil([] { return mayWalk() && !sceneIsBattleActive(); }));
    EXPECT_TRUE(body()->extra.tmd->flags & TMD_HIDDEN) << "nothing of him is left";
}

TEST_F(OstranePlayed, EndsHerAtTheEndOfHisWay) {
    constexpr ActorTransform BEFORE_HIM = {{-6600, 0, -1100, 0}, {}};
    mayBeUnseen = true;
    beginFight();
    // 46300 is past LAST_BLOW_AT, 46200, so he goes to KILLS when his wait ends. He stands at x
    // -6600, z 6600 - 6700 = -100, and she is placed 1000 ahead of him.
    ostrane().lap = 46300;
    become(ostrane(), PATROLS, CLIP_STANDS);
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &BEFORE_HIM);
    EXPECT_TRUE(holdUntil(0, [] { return gPlayerStatus.hp <= 0; }));
    EXPECT_TRUE(holdUntil(0, [] { return !body(); })) << "the game is over";
    hold(0, 120);
}
