/*
 * Tests what the day and the night room answer, without walking her anywhere: flags, place and
 * variant are set by hand, an action, a command or a door is tried, and then flags, captions and
 * the event state are read back. By day the mechanism and the two scenes are followed through
 * their flags, across several visits. By night a table of variants, actions and ice counts is gone
 * through, with a new location set for each row and a leave at its end.
 */
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/saltreach_water_tank/water_tank.h"
#include "rooms/saltreach_water_tower/water_tower.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

class TankRoom : public RoomRulesTest {
protected:
    TankRoom() : RoomRulesTest(saltreachWaterTankRoomTask) {
        standAt({.view = 3, .area = area::SaltreachWaterTank, .stage = STAGE_SALTREACH});
    }
    static s32 mechanism() { return gameFlagGetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE); }
};

TEST_F(TankRoom, TheMechanismAsksUntilItIsLocked) {
    // The command, 14, serves as the index, so the list needs 15 entries; the others stay empty.
    std::vector<CaptionCommand> captions(water_tank::COMMAND_MECHANISM + 1u);
    captions[water_tank::COMMAND_MECHANISM] = {
        .texts = {{.text = "Well?\n[10:Yes][9:No]", .key = 0}, {.text = "Locked", .key = 1}}};
    load(captions);
    gameFlagSetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE, water_tower::BLOCK_IS_BACK);
    // The refusal comes first, since it leaves the block as it was and the question can be asked
    // again, while a yes locks the mechanism. A choice of 0 presses no direction, so the cross
    // takes the first answer.
    const struct {
        u16 choice;
        s32 state, isEvent;
    } answers[] = {{PAD_RIGHT, water_tower::BLOCK_IS_BACK, 0}, {0, water_tower::BLOCK_STAYS_OUT, 1}};
    for (const auto& answer : answers) {
        tell(ROOM_MESSAGE_COMMAND, water_tank::COMMAND_MECHANISM);
        step(2);
        EXPECT_EQ(gMcSaveData[0].state.location.view, 7);
        read();
        press(answer.choice);
        press(PAD_CROSS);
        step(3);
        EXPECT_EQ(mechanism(), answer.state);
        EXPECT_EQ(gGameSession->eventState, answer.isEvent) << "she sees the block slide out";
    }
    leave();
    // Starts from a view other than the question's 7, so that a change of view would show.
    gMcSaveData[0].state.location.view = 3;
    tell(ROOM_MESSAGE_COMMAND, water_tank::COMMAND_MECHANISM);
    step(2);
    EXPECT_EQ(read(), "Locked");
    EXPECT_EQ(gMcSaveData[0].state.location.view, 3) << "nothing is to be done there";
}

TEST_F(TankRoom, BothScenesComeOnce) {
    EXPECT_EQ(tryDoor(area::SaltreachWaterTower), Passage());
    act(1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BREEZEWAY_FACTORY_DOOR_PROGRESS), 1);
    leave();
    act(2);
    EXPECT_EQ(objectiveNow(), OBJECTIVE_WATER_TANK_REACHED);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 3);
    leave();
    // The scenes left 1 and 3 in these flags. With 4 and 5 set instead, a scene that came again
    // would show by writing its own value back.
    gameFlagSetNibble(GAME_FLAG_BREEZEWAY_FACTORY_DOOR_PROGRESS, 4);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 5);
    act(1);
    act(2);
    step(4);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BREEZEWAY_FACTORY_DOOR_PROGRESS), 4);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 5);
}

// --- By night

class TankRoomByNight : public RoomRulesTest {
protected:
    TankRoomByNight() : RoomRulesTest(saltreachNightWaterTankRoomTask) {}
};

TEST_F(TankRoomByNight, NobodyClimbsOrHelpsBeforeTheBattleIsWon) {
    constexpr u8 CLIMB_DOWN = 3, CLIMB_UP = 4, TOBRIN = 5, BATTLE = 10, ICE = 11, LATER = 12;
    // A battle lies ahead only in variant 10 with a count below 2: a count of 1 still bars the
    // ladder, and 2 frees it. In variant 12 the count does not matter for the ladder, and the
    // action on Tobrin does nothing.
    const struct {
        u8 variant, action;
        s32 bags;
        s32 isEvent;
        const char* text;
    } rows[] = {
        {BATTLE, CLIMB_DOWN, 0, 0, ""}, {BATTLE, CLIMB_UP, 1, 0, ""},
        {BATTLE, CLIMB_UP, 2, 1, ""},   {BATTLE, TOBRIN, 0, 0, "Caption 23"},
        {ICE, CLIMB_DOWN, 2, 1, ""},    {ICE, TOBRIN, 2, 0, "Caption 18"}, // without ice
        {LATER, CLIMB_UP, 0, 1, ""},    {LATER, TOBRIN, 5, 0, ""},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(testing::Message() << s32{row.variant} << ", action " << s32{row.action});
        gMcSaveData[0].state.location = {.view = 2,
                                         .area = area::SaltreachWaterTank,
                                         .stage = STAGE_SALTREACH_NIGHT,
                                         .variant = row.variant};
        gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS, row.bags);
        act(row.action);
        EXPECT_EQ(gGameSession->eventState, row.isEvent);
        step(3);
        EXPECT_EQ(read(), row.text);
        leave();
    }
    EXPECT_EQ(tryDoor(area::SaltreachWaterTower), Passage());
}

} // namespace
