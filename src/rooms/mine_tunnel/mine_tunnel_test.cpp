// The rules of the mine's entrance and its tunnel.
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

class MineEntrance : public RoomRulesTest {
protected:
    MineEntrance() : RoomRulesTest(mineTunnelEntranceRoomTask) {}
};
class MineTunnel : public RoomRulesTest {
protected:
    MineTunnel() : RoomRulesTest(mineTunnelRoomTask) {}
    // The combat state is global and outlives the room, so a wave sent here would still be seen by
    // the next test.
    ~MineTunnel() override { gSceneCombatState.actor01600Wave = 0; }
};

TEST_F(MineEntrance, LeadsOnAndBringsTheMinesMusic) {
    for (const u16 area : {area::MineMesa, area::MineForkedTunnel, area::MineTunnel}) {
        EXPECT_EQ(tryDoor(area), Passage{}) << area;
    }
    s8& event = gMcSaveData[0].state.sceneEvent;
    // Only 9 is moved on, to 10. The values on either side of it must stay as they are.
    for (const auto& [before, after] : {std::pair{8, 8}, {9, 10}, {10, 10}}) {
        event = static_cast<s8>(before);
        step();
        EXPECT_EQ(event, after);
    }
    // The saved state is global too and is put back for the tests that follow.
    event = 0;
}

TEST_F(MineTunnel, LeadsToTheGorgeAsItIs) {
    EXPECT_EQ(tryDoor(area::MineTunnelEntrance), Passage{});
    EXPECT_EQ(tryDoor(area::MineGorge), Passage{});
    // With the board laid, the same door leads to the gorge in its room state 2.
    gameFlagSetNibble(GAME_FLAG_MINE_GORGE_BOARD_LAID, 1);
    EXPECT_EQ(tryDoor(area::MineGorge), (Passage{.roomState = 2}));
}

TEST_F(MineTunnel, ScavengersComeOnceInTheirVariant) {
    // Each of the first three rows breaks one condition of _act: the wrong variant, then a flag of
    // 1, then of 2. The row that does send them comes last, since the wave stays set afterwards
    // and would spoil the others.
    for (const auto& [variant, seen, comes] :
         {std::tuple{2, 0, false}, {1, 1, false}, {1, 2, false}, {1, 0, true}}) {
        SCOPED_TRACE(testing::Message() << "variant " << variant << ", seen " << seen);
        gGameSession->location.variant = static_cast<u8>(variant);
        gameFlagSetNibble(GAME_FLAG_MINE_TUNNEL_EVENT_SEEN, seen);
        act(1);
        // Gives the script time to reach the row that sends the scavengers.
        step(2);
        EXPECT_EQ(gSceneCombatState.actor01600Wave != 0, comes);
    }
    // The last row began with 0, so this 1 was written by _act.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_TUNNEL_EVENT_SEEN), 1);
}

TEST_F(MineTunnel, ItsBurrowsAreEmptyLater) {
    // 1 is still below the threshold of 2, so the text changes only with the third pair.
    for (const auto& [progress, text] : {std::pair{0, "Caption 2"}, {1, "Caption 2"}, {2, "Caption 3"}}) {
        gameFlagSetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS, progress);
        tell(ROOM_MESSAGE_COMMAND, 2);
        EXPECT_EQ(read(), text);
        // Ends the caption, so that the next round reads its own.
        leave();
    }
}

} // namespace
