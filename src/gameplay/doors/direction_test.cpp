// Doors, stairs and the other actions, set off by standing there.
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "main/frame/display.h"

#include <string>

namespace {

constexpr s32 ARRIVAL = 0x52000021, DEPARTURE = 0x52000022, BLOCKED = 0x52000023;

/// What the room and the heroine were told, in order.
std::string _gTold;
s32 _gAnswer;
s32 _gFramesToTurn;

// Stands in for the room. It notes whether it was only asked or told to act, and gives the test's
// chosen answer to both. Request and reply must be one struct, since the door reads the place back
// from what it sent.
s32 _resolve(Task*, s32, TaskMessageWord request, TaskMessageWord reply) {
    auto& passage = *reinterpret_cast<RoomEventMsg*>(reply);
    EXPECT_EQ(request, reply);
    _gTold += passage.queryOnly ? "ask " : "do ";
    return _gAnswer;
}
// One handler for two messages whose argument differs: a pointer to the request for a room action,
// the bare number for a command.
s32 _noteRoom(Task*, s32 messageId, TaskMessageWord argument, TaskMessageWord) {
    if (messageId == DIRECTION_MESSAGE_ROOM_ACTION) {
        const auto& action = *reinterpret_cast<const DirectionActionRequest*>(argument);
        _gTold += "action" + std::to_string(action.actionId) + '/' + std::to_string(action.argument) + ' ';
    } else {
        _gTold += "command" + std::to_string(argument) + ' ';
    }
    return 0;
}
constexpr TaskMessageEntry ROOM_MESSAGES[] = {{ROOM_EVENT_MESSAGE_RESOLVE, _resolve},
                                              {DIRECTION_MESSAGE_ROOM_ACTION, _noteRoom},
                                              {ROOM_MESSAGE_COMMAND, _noteRoom},
                                              {TASK_MESSAGE_TABLE_END, nullptr}};

void _roomTask(Task* task) {
    task->msgTable = ROOM_MESSAGES;
    gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM);
}

s32 _turn(Task*, s32, TaskMessageWord transform, TaskMessageWord) {
    _gTold += "turn" + std::to_string(reinterpret_cast<const ActorTransform*>(transform)->rot.vy) + ' ';
    return 0;
}
s32 _climb(Task*, s32, TaskMessageWord argument, TaskMessageWord) {
    const auto& climb = *reinterpret_cast<const GameActorStairClimb*>(argument);
    _gTold += (climb.descend ? "down" : "up") + std::to_string(climb.stepCount) + ' ';
    return 0;
}
// Counts down with each question: 2 gives two frames of turning, and from the third question on
// she stands still.
s32 _isPending(Task*, s32, TaskMessageWord, TaskMessageWord) {
    return _gFramesToTurn-- > 0;
}
s32 _release(Task*, s32, TaskMessageWord, TaskMessageWord) {
    _gTold += "free ";
    return 0;
}
constexpr TaskMessageEntry PLAYER_MESSAGES[] = {{GAME_ACTOR_MESSAGE_TURN_TO_YAW, _turn},
                                                {GAME_ACTOR_MESSAGE_CLIMB_STAIRS, _climb},
                                                {GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING, _isPending},
                                                {GAME_ACTOR_MESSAGE_END_SCRIPTED, _release},
                                                {TASK_MESSAGE_TABLE_END, nullptr}};

class DirectionTest : public RoomTest {
protected:
    DirectionTest() {
        _gTold.clear();
        _gAnswer = ROOM_VARIANT_TRANSITION_DIRECT;
        _gFramesToTurn = 2;
        useRoomTask(_roomTask);
        leaveDrawingOut();
        startRoom(ROOM_FIRST, 2);
        step();
        // Set after startRoom(), so that from here on her turns and climbs are noted and not
        // carried out.
        player()->msgTable = PLAYER_MESSAGES;
        step(11); // nothing fires before
    }

    static WorldCollisionTrigger& trigger() { return *gWorldCollisionActionTriggerListHead; }

    /// What she sets off there, and which sounds it makes.
    std::string standAtDoor(s32 frames = 5) {
        // The sounds start afresh with each call, but _gTold keeps growing, so a second call in a
        // test expects the earlier words too.
        sounds.clear();
        placePlayer(ROOM_DOOR_X, ROOM_NORTH - 400);
        for (s32 i = 0; i < frames; i++) {
            step();
            sounds.insert(sounds.end(), soundsStarted.begin(), soundsStarted.end());
        }
        return _gTold;
    }

    std::vector<s32> sounds;
};

TEST_F(DirectionTest, AnOpenDoorIsGoneThroughAfterTheTurn) {
    // Frame 1 asks and begins the turn, frames 2 and 3 use up the two pending answers, so the
    // fourth goes through.
    EXPECT_EQ(standAtDoor(3), "ask turn3072 ");
    EXPECT_EQ(gGameSession->location.area, ROOM_FIRST);
    EXPECT_TRUE(gDirectionActionActive && gGameSession->dirActionBusy);
    // roomLeave() would set this to 1; a door has to keep it.
    gDisplayState.spriteVariant = 5;
    EXPECT_EQ(standAtDoor(1), "ask turn3072 do ");
    EXPECT_EQ(sounds, (std::vector<s32>{DEPARTURE, ARRIVAL}));
    EXPECT_EQ(gGameSession->location.area, ROOM_SECOND);
    EXPECT_EQ(gGameSession->location.warp, 2);
    EXPECT_EQ(gDisplayState.spriteVariant, 5);
    EXPECT_FALSE(gDirectionActionActive || gGameSession->dirActionBusy);
}

TEST_F(DirectionTest, AnEventThatBeginsMeanwhileComesFirst) {
    standAtDoor(2);
    // One of the two pending answers is used up by now. The event halts the step, so the eight
    // frames neither end the turn nor open the door; the other answer is used up afterwards.
    gGameSession->eventState = 1;
    EXPECT_EQ(standAtDoor(8), "ask turn3072 ");
    gGameSession->eventState = 0;
    EXPECT_EQ(standAtDoor(4), "ask turn3072 do ");
}

TEST_F(DirectionTest, AShutDoorSaysSoAndLetsHerGo) {
    struct {
        s32 answer;
        u8 destination;
        u8 battle;
        const char* told;
        std::vector<s32> sounds;
    } const cases[] = {
        {ROOM_VARIANT_TRANSITION_REFUSED,
         ROOM_SECOND,
         SCENE_COMBAT_BATTLE_IDLE,
         "ask turn3072 do free ",
         {BLOCKED}},
        {ROOM_VARIANT_TRANSITION_REFUSED, ROOM_SECOND, SCENE_COMBAT_BATTLE_ENGAGED, "ask do ", {BLOCKED}},
        {ROOM_VARIANT_TRANSITION_HANDLED, ROOM_SECOND, SCENE_COMBAT_BATTLE_IDLE, "ask do ", {}},
        // The room would let her through, but there is nothing behind the door.
        {ROOM_VARIANT_TRANSITION_DIRECT, 77, SCENE_COMBAT_BATTLE_IDLE, "ask turn3072 free ", {BLOCKED}},
    };
    // In peace a refusal waits for the turn, then ends it with "free"; in a battle she never
    // turns, so there is nothing to end. Area 77 stays shut without a "do", because the room has
    // already agreed and only the place is missing.
    for (const auto& [answer, destination, battle, told, heard] : cases) {
        _gTold.clear();
        _gAnswer = answer;
        _gFramesToTurn = 2;
        gSceneCombatState.signals.parts.battlePhase = battle;
        trigger().parameter0 = destination;
        // The shot of the last case leaves 3 of the 10 updates, which would delay this one. Within
        // the eight frames they also keep the door from firing twice.
        gDirectionInteractionRearmUpdates = 0;
        EXPECT_EQ(standAtDoor(8), told);
        EXPECT_EQ(sounds, heard) << told;
        EXPECT_EQ(gGameSession->location.area, ROOM_FIRST);
        EXPECT_FALSE(gDirectionActionActive);
    }
}

TEST_F(DirectionTest, FiresOnlyWhenItMay) {
    _gAnswer = ROOM_VARIANT_TRANSITION_HANDLED;
    gPlayerActorStateTickHeld = 1; // else she reads the button herself
    gPlayerStatus.interactionPressed = 0;
    // Without DIRECTION_CONTROL_WITHOUT_BUTTON the button decides; each block below spoils a
    // single condition and mends it before the next.
    trigger().control = DIRECTION_ACTION_WARP;
    EXPECT_EQ(standAtDoor(), "") << "without the button";
    gPlayerStatus.interactionPressed = 1;
    gGameSession->eventState = 1;
    EXPECT_EQ(standAtDoor(), "") << "during an event";
    gGameSession->eventState = 0;
    gDisplayState.pendingMode = 65;
    EXPECT_EQ(standAtDoor(1), "") << "under a menu that opens";
    gDisplayState.pendingMode = 0;
    gAttachmentState.mode = ATTACHMENT_MODE_ARMED;
    EXPECT_EQ(standAtDoor(), "") << "as she begins to cast";
    gAttachmentState.mode = ATTACHMENT_MODE_IDLE;
    trigger().control = DIRECTION_ACTION_WARP | DIRECTION_CONTROL_OUTSIDE_BATTLE;
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_ENGAGED;
    EXPECT_EQ(standAtDoor(), "") << "in a battle";
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_IDLE;
    EXPECT_EQ(standAtDoor(), "ask do ");
    // The wait was set to 10 in the first of the five frames, so 6 are left here and 1 after this
    // call. The next call spends that one and fires in its second frame.
    EXPECT_EQ(standAtDoor(), "ask do ") << "at once again";
    EXPECT_EQ(standAtDoor(10), "ask do ask do ");
    placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
    // Thirty frames outlast the wait, so a hit left over from the door would fire here.
    step(30);
    EXPECT_EQ(_gTold, "ask do ask do ") << "after she has left";
}

TEST_F(DirectionTest, RoomsHearOfTheirOwnActions) {
    for (const auto& [control, parameter0, parameter1, told] :
         {std::tuple{DIRECTION_ACTION_ROOM, 7, 9, "action7/9 "},
          {DIRECTION_ACTION_CAPTION, 4, 255, "command4 "},
          {DIRECTION_ACTION_NONE, 4, 255, ""}}) {
        _gTold.clear();
        // Five frames with a wait of 10 let each action fire once; zero here keeps the wait from
        // swallowing the next case.
        gDirectionInteractionRearmUpdates = 0;
        trigger().control = control | DIRECTION_CONTROL_WITHOUT_BUTTON;
        trigger().parameter0 = static_cast<u8>(parameter0);
        trigger().parameter1 = static_cast<u8>(parameter1);
        EXPECT_EQ(standAtDoor(), told);
    }
}

TEST_F(DirectionTest, StairsEndAtADoorThatOpensByItself) {
    WorldCollisionTrigger& stairs = trigger();
    const WorldCollisionTrigger door = stairs;
    stairs.control = DIRECTION_ACTION_STAIR | 0x100 | DIRECTION_CONTROL_WITHOUT_BUTTON;
    stairs.parameter0 = 21;
    // Past the table of flights, so the steps keep the surface they have.
    stairs.parameter1 = 64;
    // Far more than the four frames below, so the climb is still going on when the door is
    // touched.
    _gFramesToTurn = 100;
    _gAnswer = ROOM_VARIANT_TRANSITION_REFUSED; // nobody asks for it
    EXPECT_EQ(standAtDoor(3), "down21 ");
    stairs.control = door.control;
    stairs.parameter0 = door.parameter0;
    stairs.parameter1 = door.parameter1;
    // The wait of the stairs still runs, but the stair step looks for the door itself. It skips
    // the question and the turn, and the refusal counts for nothing.
    EXPECT_EQ(standAtDoor(1), "down21 do ");
    EXPECT_EQ(gGameSession->location.area, ROOM_SECOND);
}

} // namespace
