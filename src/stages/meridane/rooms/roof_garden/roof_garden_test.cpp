/*
 * Runs the roof garden's room task in a fixture and checks what it leaves behind in story flags,
 * object states, started sounds and combat control. The fixture puts the session and the first
 * save into variant 1 of the room, and each test then sends it actions, commands, views or door
 * requests. State carries over from step to step within a test, so the order of the calls is part
 * of what is checked.
 */
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

constexpr s32 CARD_KEY = 19;

class RoofGarden : public RoomRulesTest {
protected:
    RoofGarden() : RoomRulesTest(meridaneRoofGardenRoomTask) {
        gMcSaveData[0].state.location = gGameSession->location = {
            .area = area::MeridaneRoofGarden, .stage = STAGE_MERIDANE, .warp = 1, .variant = 1};
    }
    // The session is global and outlives the test, so its location is emptied for the next one.
    ~RoofGarden() override { gGameSession->location = {}; }

    // The first step's sounds are copied before the second step, which must start none: a sound
    // that starts again while the view stays the same fails here.
    std::vector<s32> hearIn(u8 view) {
        gGameSession->location.view = view;
        step();
        const std::vector<s32> heard = soundsStarted;
        step();
        EXPECT_TRUE(soundsStarted.empty()) << "again in view " << s32{view};
        return heard;
    }
};

TEST_F(RoofGarden, TheAmbushNeedsBothPlacesInTheirOrder) {
    constexpr u8 NEAR = 1, UNDER = 2;
    const auto ambushAfter = [](u8 action) {
        act(action);
        return gameFlagGetNibble(GAME_FLAG_MERIDANE_ROOF_GARDEN_ENEMY_DROP_STATE);
    };
    EXPECT_EQ(ambushAfter(UNDER), 0);
    gGameSession->location.variant = 2;
    EXPECT_EQ(ambushAfter(NEAR), 0) << "nobody hangs there";
    // Variant 7 has the figure's tasks, as variant 1 does. From here the state climbs from 0 to 1
    // to 2, and going back to the first place does not lower it.
    gGameSession->location.variant = 7;
    EXPECT_EQ(ambushAfter(NEAR), 1);
    EXPECT_EQ(ambushAfter(UNDER), 2);
    EXPECT_EQ(ambushAfter(NEAR), 2);
}

TEST_F(RoofGarden, CreaturesGoOnWhenThereIsNothingToRead) {
    constexpr s32 BOMB = 4;
    tell(ROOM_MESSAGE_COMMAND, BOMB);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_PAUSED);
    EXPECT_EQ(gPlayerActorStateTickHeld, 1);
    EXPECT_EQ(read(), "Caption 4");
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 6);
    leave();
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
    load({});
    tell(ROOM_MESSAGE_COMMAND, BOMB);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
}

TEST_F(RoofGarden, TheBombHumsOnceTheNearerItIsSeen) {
    const std::vector<s32> hums = {0x510D0005}, nothing;
    EXPECT_EQ(hearIn(3), nothing);
    EXPECT_EQ(hearIn(5), hums);
    EXPECT_EQ(hearIn(7), nothing) << "only louder";
    // Leaving for view 3 ends the hum, so view 7 has to start it anew, which it did not when she
    // came from view 5.
    EXPECT_EQ(hearIn(3), nothing);
    EXPECT_EQ(hearIn(7), hums);
}

TEST_F(RoofGarden, WhoComesByTheDoorAloneMissesTheCard) {
    areaSetCurrentObjectState(CARD_KEY, AREA_OBJECT_PRESENT);
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, 1);
    EXPECT_EQ(tryDoor(area::MeridaneSanctuary), Passage{});
    EXPECT_EQ(areaGetCurrentObjectState(CARD_KEY), AREA_OBJECT_PRESENT);
    // State 1 above left the card alone. From 0 the same door marks it taken and moves the state
    // to 2.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, 0);
    EXPECT_EQ(tryDoor(area::MeridaneSanctuary), Passage{});
    EXPECT_EQ(areaGetCurrentObjectState(CARD_KEY), AREA_OBJECT_TAKEN);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE), 2);
}

} // namespace
