#include "actors/actors.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"

class Garage : public RoomTest {};

/// The room has no answer for her there.
TEST_F(Garage, DunmoHearsWhatSheSaysToHim) {
    constexpr u8 BEFORE_HIM = 1, BESIDE_HIM = 2, ELSEWHERE = 3;
    placeCreature(gActor120300TaskDescriptors);
    gameFlagSetNibble(GAME_FLAG_GARAGE_DUNMO_MET, 1);
    startRoom();
    step(2);
    WorldCollisionTrigger& trigger = *gWorldCollisionActionTriggerListHead;
    trigger.control = DIRECTION_ACTION_ROOM;
    const auto speak = [&](u8 place) {
        trigger.parameter0 = place;
        placePlayer(ROOM_DOOR_X, ROOM_NORTH - 400);
        step(2);
        EXPECT_FALSE(evsIsScriptRunning()) << "she says nothing";
        gGameSession->padHeld = PAD_CIRCLE;
        step();
        gGameSession->padHeld = 0;
        step();
        const bool isAnswered = evsIsScriptRunning();
        EXPECT_GE(framesUntil(600, [] { return !evsIsScriptRunning(); }), 0);
        step(10);
        return isAnswered;
    };
    EXPECT_FALSE(speak(ELSEWHERE));
    EXPECT_TRUE(speak(BEFORE_HIM));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_6_UNLOCKED), 1);
    EXPECT_TRUE(speak(BESIDE_HIM));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_6_UNLOCKED), 1) << "only a remark";
    mcResetSaveData();
}
