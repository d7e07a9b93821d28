// Who is at the door as soon as the last creature has fallen still gets what the victory brings.
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "main/memory/place_in.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/question.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

namespace {

class VictoryPlayed : public PlayerTest {
protected:
    void beginBattle() {
        mayBeUnseen = true;
        startProgram();
        newGame();
        // Plenty of health, so that standing still in the battle doesn't end the test early.
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
        EXPECT_TRUE(goTo(300, 0));
        EXPECT_TRUE(holdUntil(PAD_SQUARE, [] { return sceneIsBattleActive() != 0; }));
        hold(0, 60);
    }
    // Puts her there by message instead of walking, so that she can be at the door right after the
    // last shot; the second message releases her for the button.
    static void placeAtDoor() {
        const ActorTransform place = {{-4500, 0, 0, 0}, {0, 3072, 0, 0}};
        Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
        taskMessageDispatch(player, GAME_ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
        taskMessageDispatch(player, GAME_ACTOR_MESSAGE_END_SCRIPTED, 0, 0);
    }
    static bool isWon() {
        return gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_FINISHED;
    }
    static bool hasLeft() { return isIn(area::MeridaneFountain); }
};

TEST_F(VictoryPlayed, IsToldBeforeADoorOpens) {
    beginBattle();
    const s32 exp = gPlayerStatus.exp;
    EXPECT_TRUE(shootAll());
    EXPECT_TRUE(holdUntil(0, isWon));
    placeAtDoor();
    // The presses are refused while the victory is still to be told, so arriving in the next room
    // means it has been.
    EXPECT_TRUE(pressUntil(PAD_CROSS, hasLeft));
    EXPECT_GT(gPlayerStatus.exp, exp);
    EXPECT_TRUE(goTo(5000, -2600));
    EXPECT_TRUE(goTo(5900, -2600, 0));
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return isIn(area::MeridaneHallway); }));
    EXPECT_TRUE(enemies().empty());
}

/// Somebody else has felled it.
TEST_F(VictoryPlayed, IsToldWhenItComesWhileSheTurnsToTheDoor) {
    beginBattle();
    const s32 exp = gPlayerStatus.exp;
    placeAtDoor();
    // The door's action must already run, or the check before firing would catch the victory and
    // not the one after the turn.
    EXPECT_TRUE(holdUntil(PAD_CROSS, [] { return gGameSession->dirActionBusy != 0; }));
    // A set reward makes the sum below exact, whatever creature is there.
    gSceneCombatState.expReward = 7;
    // As many releases as the battle needs; the last one wins it.
    while (!isWon()) {
        sceneReleaseBattleRef(nullptr, 0);
    }
    // The victory has ended the first action, so the door needs another press.
    EXPECT_TRUE(pressUntil(PAD_CROSS, hasLeft));
    EXPECT_EQ(gPlayerStatus.exp, exp + 7);
}

/// None of them waits at its beginning until it is told: she may be on her way already.
TEST_F(VictoryPlayed, IsToldOnTheWayOutWhereThatIsNoDoor) {
    constexpr GameLocationKey HALL = placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 2});
    constexpr u8 WALKWAY = area::ShelterB2SouthMaintenanceWalkway;
    constexpr struct {
        const char* name;
        // Plain function pointers: the lambdas capture nothing, as WALKWAY is a constant.
        void (*leave)();
    } WAYS[] = {
        {"stairs", [] { roomLeaveByDoor({.roomState = 1, .area = WALKWAY, .warp = 1}); }},
        {"a scene of the room",
         [] {
             roomDepart({.stage = STAGE_SHELTER, .area = WALKWAY, .warp = 1, .roomState = 1, .facing = 1024});
         }},
        {"a question",
         [] {
             static constexpr WayOut CAR = {.caption = 5, .pauseFrames = 3};
             wayOutAsk(CAR, {.areaId = WALKWAY, .warp = 1, .roomState = 1});
         }},
    };
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 2}));
    for (const auto& [name, leave] : WAYS) {
        SCOPED_TRACE(name);
        const s32 exp = gPlayerStatus.exp;
        // Sends the placed actors away, so that the one reference set by hand decides the battle.
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_EXIT_PLACED_ACTORS, 0, 0);
        gSceneCombatState.battleRefs = 1; // as if one were left
        sceneEngageBattle();
        hold(0, 120);
        gSceneCombatState.expReward = 7;
        sceneReleaseBattleRef(nullptr, 0);
        hold(0, 5);
        EXPECT_TRUE(isWon());
        leave();
        // The presses serve whatever waits for the button on the way. Arriving isn't enough: she
        // must be free to walk again before the reward is compared.
        EXPECT_TRUE(
            pressUntil(PAD_CROSS, [] { return gGameSession->location.area == WALKWAY && mayWalk(); }));
        EXPECT_EQ(gPlayerStatus.exp, exp + 7);
        // Back to the start, since each way must leave from the same hall.
        enter(HALL);
        ASSERT_TRUE(holdUntil(0, mayWalk));
    }
}

} // namespace
