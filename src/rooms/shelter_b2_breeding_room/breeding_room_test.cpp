// The breeding room: her first look at what has hatched, and the log.
#include "gameplay/items/item_ids.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scenes/enemy.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/models/tmd.h"
#include "main/sound/sound.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// The room keeps its own constant in an unnamed namespace, so the number is repeated here and must
// be changed in both places.
constexpr s32 COMMAND_LOOK = 22;

class BreedingRoomRules : public RoomRulesTest {
protected:
    BreedingRoomRules() : RoomRulesTest(shelterB2BreedingRoomRoomTask) {}
};

// One goal is the one the room replaces, the other must come through unchanged. The flag is
// cleared on each turn because the first look sets it; without that, the second goal would meet
// only the later remark.
TEST_F(BreedingRoomRules, OnlyWhoLooksForItGetsOnWithHerGoal) {
    for (const s32 goal : {OBJECTIVE_B1_POD_TUNNEL_REACHED, OBJECTIVE_ELEVATOR_DARRO_PARTED}) {
        gameFlagSetNibble(GAME_FLAG_BREEDING_ROOM_FIRST_SCENE_SEEN, 0);
        objectiveSet(goal);
        tell(ROOM_MESSAGE_COMMAND, COMMAND_LOOK);
        EXPECT_EQ(objectiveNow(),
                  goal == OBJECTIVE_B1_POD_TUNNEL_REACHED ? OBJECTIVE_B2_BREEDING_ROOM_REACHED : goal);
        leave();
        // The flag is now 1, so the same command leads to the remark and no scene.
        tell(ROOM_MESSAGE_COMMAND, COMMAND_LOOK);
        EXPECT_EQ(read(), "Caption 22");
    }
}

class BreedingRoom : public Guide {
protected:
    BreedingRoom() {
        startProgramWithBothDiscs();
        // The room's variants have no row 5, so no resident can disturb the scene.
        newGame(placeIn(STAGE_SHELTER, area::ShelterB2BreedingRoom,
                        {.view = 2, .variant = 5})); // nobody is there
    }
    // True only if the log's task is found and its model isn't hidden; the pointer stays null when
    // the search finds nothing.
    static bool isLogSeen() {
        const Task* log = nullptr;
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_FIND_OTHER_CHILD, 24,
                            taskMessageWord(&log));
        return log && !(log->extra.tmd->flags & TMD_HIDDEN);
    }
};

TEST_F(BreedingRoom, SheLooksAndTakesTheLog) {
    objectiveSet(OBJECTIVE_B1_POD_TUNNEL_REACHED);
    ASSERT_TRUE(useCaption(COMMAND_LOOK));
    // This is the sound of cue 7, so it also shows that the scene's cues reach the room.
    EXPECT_TRUE(holdUntil(0, [] { return sndScriptHasActiveId(0x54200007); })) << "it drips";
    ASSERT_TRUE(beFree());
    EXPECT_EQ(objectiveNow(), OBJECTIVE_B2_BREEDING_ROOM_REACHED);
    EXPECT_TRUE(isLogSeen());
    ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_BREEDING_LOG));
    EXPECT_FALSE(isLogSeen());
    ASSERT_TRUE(useCaption(4));
    // Cue 104 comes when text 4 is over, so the button has to be pressed to get through the text
    // first.
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return sndScriptHasActiveId(0x54200008); })) << "it knocks, too";
    EXPECT_TRUE(beFree());
}

} // namespace
