#include "gameplay/items/starter_inventory.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/models/model_object.h"
#include "main/flow/room_hooks.h"
#include "main/models/gfx.h"

#include <tuple>

namespace {

class StarterInventory : public RoomTest {};

TEST_F(StarterInventory, ANewGameKeepsTheVariantItWasStartedWith) {
    GameLocationKey& start = gMcSaveData[0].state.location;
    start = {.view = 1, .roomState = 1, .area = ROOM_SECOND, .stage = ROOM_STAGE, .variant = 3};
    playerSeedNewGameStatus();
    areaSyncLocationVariant(&start); // as the loading does
    EXPECT_EQ(start.variant, 3);
    EXPECT_EQ(gPlayerStatus.resourceVariant, PLAYER_ACTOR_RESOURCE_MERIDANE);

    start = {.area = 20, .stage = 1};
    playerSeedNewGameStatus();
    EXPECT_EQ(gPlayerStatus.resourceVariant, PLAYER_ACTOR_RESOURCE_TRAINING);
}

TEST_F(StarterInventory, ASaveNotesWhereSheStandsAndWhatSheEarned) {
    startRoom();
    placePlayer(321, -654);
    gfxRotMatrixY(&modelObjectFrameOf(player())->coord, 3000, 1);
    gPlayerStatus.exp = 1234;
    gPlayerStatus.bp = 567;
    playerCaptureSaveState();
    const PlayerPosition& place = gPlayerStatus.pos;
    EXPECT_EQ(std::tuple(place.x, place.y, place.z), std::tuple(321, 0, -654));
    EXPECT_NEAR(place.yaw, 3000 - 4096, 2);
    EXPECT_EQ(gMcSaveData[0].state.playerExp, 1234);
    EXPECT_EQ(gMcSaveData[0].state.playerBp, 567);
}

} // namespace
