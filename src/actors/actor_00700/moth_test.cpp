#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "main/models/model_object.h"

namespace {

class Moth : public RoomTest {
protected:
    /// Two of them at the height of her head, in opposite corners.
    Moth() {
        placeCreature(&gActor300700MothTaskDesc, {.x = ROOM_MIDDLE_X, .y = -500, .z = ROOM_MIDDLE_Z});
        placeCreature(&gActor300700MothTaskDesc,
                      {.x = ROOM_EAST - 600, .y = -500, .z = ROOM_NORTH - 600, .rowIndex = 7});
        startRoom();
        placePlayer(ROOM_WEST + 400, ROOM_SOUTH + 400);
        step(2);
    }
    static const MATRIX& place(s32 number) { return modelObjectFrameOf(creature(number))->coord; }
};

} // namespace

TEST_F(Moth, FluttersNearItsPlace) {
    s32 moved = 0;
    for (s32 frame = 0; frame < 600; frame++) {
        step();
        const s32 x = place(0).t[0] - ROOM_MIDDLE_X, z = place(0).t[2] - ROOM_MIDDLE_Z;
        moved = std::max({moved, std::abs(x), std::abs(z)});
    }
    EXPECT_GT(moved, 60);
    EXPECT_LT(moved, 232);
    EXPECT_FALSE(sceneIsBattleActive());
}

TEST_F(Moth, BurstsAtATouchAndCallsTheOthers) {
    placePlayer(place(0).t[0], place(0).t[2]);
    const s32 before = place(1).t[0];
    const s16 hp = gPlayerStatus.hp;
    step(40);
    EXPECT_LT(gPlayerStatus.hp, hp);
    EXPECT_TRUE(sceneIsBattleActive());
    EXPECT_EQ(gSceneCombatState.bpReward, 18);
    step(40);
    EXPECT_EQ(creature(0), nullptr);
    EXPECT_LT(place(1).t[0], before - 200) << "the other one comes for her";
}

/// The weakest attack kills it, even while the soldier who goes with her feels his way past it.
TEST_F(Moth, DiesOfAnyHit) {
    hitCreature(0x60000, 1);
    step();
    EXPECT_GT(enemy(1)->hp, 0);
    hitCreature(0x60000, 1);
    hitCreature(0x21300, 1); // no damage at all
    step(2);
    EXPECT_EQ(enemy(1)->hp, 0);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    step(70);
    EXPECT_EQ(creature(1), nullptr);
}
