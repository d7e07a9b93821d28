// The mine, from the mesa where Darro stays behind to the shelter's first hall.
#pragma once

#include "gameplay/areas/area.h"
#include "rooms/mine_mesa/mine_mesa.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/story_player.h"

/// What she does in the mine whenever it has to be done.
class MineWays : public virtual StoryPlayer {
protected:
    // The two plugs have ids of their own, so fill() and empty() must be told which one is meant:
    // they look for just that one among her things.
    static constexpr s32 BOARD = INVENTORY_COLLECTION_ID_OAK_BOARD,
                         PLUG = INVENTORY_COLLECTION_ID_JUMPER_PLUG,
                         OTHER_PLUG = INVENTORY_COLLECTION_ID_JUMPER_PLUG_KEY_12C;
    // Only the view is compared, not the area, so this means something only while she is in the
    // refuge.
    static bool isPanelOpen() { return gMcSaveData[0].state.location.view == 4; }

    static constexpr s32 FAR_SWITCH = 1; // in the cavern, a command

    // --- The refuge's panel

    static constexpr s32 SOCKETS[][2] = {{-77, -80}, {-64, -68}, {-77, -56}, {-64, -44}};
    // Handed to readOn() as the answer to what the switch asks, so the values count: 0 for on, 1
    // for off.
    enum Switch : s32 { ON, OFF };

    // Hands on the failure of useAction() as it is, so that its own message reaches the ASSERT of
    // the step. Success means that view 4 has come and sixty more frames have passed without a
    // button.
    Outcome openPanel() {
        enum Action { AT_PANEL = 1 };
        if (const Outcome isThere = useAction(AT_PANEL); !isThere) {
            return isThere;
        }
        if (!goOnUntil(isPanelOpen)) {
            return testing::AssertionFailure() << "the panel stays shut";
        }
        hold(0, 60);
        return testing::AssertionSuccess();
    }
    bool shutPanel() { return pressUntil(PAD_CIRCLE, mayWalk); }
    bool throwSwitch(Switch answer) { return choose(-112, 40) && readOn(answer); }
    // Sockets count from 1 to 4, the table from 0: socket 4 is SOCKETS[3], at -64, -44. The plug
    // must be gone from her things afterwards, else the socket hasn't taken it.
    bool fill(s32 socket, s32 plug) {
        return useKey(SOCKETS[socket - 1][0], SOCKETS[socket - 1][1], plug) && !has(plug);
    }
    /// Waits until the current has opened a door, and reads what is said to it.
    bool seeCurrentArrive() {
        return holdUntil(0, [] { return capIsBusy() != 0; }) && readOn();
    }
    // The reverse of fill(). Cross is pressed until she has the plug and nobody speaks any more,
    // so that the next choice on the panel doesn't meet a message.
    bool empty(s32 socket, s32 plug) {
        return choose(SOCKETS[socket - 1][0], SOCKETS[socket - 1][1]) &&
               pressUntil(PAD_CROSS, [plug] { return has(plug) && !capIsBusy(); });
    }
};

// The steps build on each other. The wiring is done twice: powerDoor() brings current to one door
// with one plug, blowFuse() ends that, and powerBothDoors() needs both plugs, the second of which
// fetchBoard() has brought long before.
class MineChapter : public MineWays {
public:
    void play() {
        beforeChapter = StoryState::now();
        playStory<MineChapter>(*this, {{"the mesa", &MineChapter::leaveMesa},
                                       {"the gorge", &MineChapter::lookAcross},
                                       {"the forked tunnel", &MineChapter::fetchBoard},
                                       {"the board", &MineChapter::layBoard},
                                       {"the refuge", &MineChapter::powerDoor},
                                       {"the cavern", &MineChapter::beatBeast},
                                       {"the far door", &MineChapter::blowFuse},
                                       {"the second wiring", &MineChapter::powerBothDoors},
                                       {"the passage", &MineChapter::takeCar},
                                       {"flags and things", &MineChapter::compare}});
    }

protected:
    void leaveMesa() {
        ASSERT_TRUE(beFree());
        EXPECT_TRUE(goTo(9500, 1700));
        // Whether she gets there isn't checked: the next line waits for the first chaser's death,
        // not for a place.
        goTo(11500, 2500);
        ASSERT_TRUE(fightUntil([] { return flag(GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD) != 0; }));
        // The wave has to be seen coming before its end is awaited. Without this line,
        // `!enemyWave()` below could be true at once, before anybody has come.
        ASSERT_TRUE(goOnUntil([] { return mine_mesa::enemyWave() && !gGameSession->eventState; }));
        ASSERT_TRUE(fightUntil([] { return !mine_mesa::enemyWave(); }) && beFree());
        EXPECT_TRUE(goTo(9500, 1700));
        ASSERT_TRUE(goThroughDoor(area::MineTunnelEntrance));
        EXPECT_EQ(flag(GAME_FLAG_COMPANION_1_SCHEDULE), 0) << "Darro stays behind";
    }

private: // its steps
    void lookAcross() {
        enum Caption { EDGE = 1 };
        ASSERT_TRUE(goThroughDoor(area::MineTunnel));
        ASSERT_TRUE(goThroughDoor(area::MineGorge));
        EXPECT_EQ(flag(GAME_FLAG_MINE_TUNNEL_EVENT_SEEN), 1);
        // Has to be tried before layBoard(); after that step powerDoor() enters by this very door.
        EXPECT_FALSE(tryDoor(area::MineRefuge)) << "it lies on the other side";
        ASSERT_TRUE(useCaption(EDGE) && beAlone());
        EXPECT_EQ(flag(GAME_FLAG_MINE_GORGE_CUTSCENE_SEEN), 1);
        EXPECT_EQ(flag(GAME_FLAG_MINE_GORGE_LOOKED_ACROSS), 1);
    }
    void fetchBoard() {
        enum Action { SWITCH = 1 };
        enum Caption { AT_BOARD = 2 };
        ASSERT_TRUE(goBy({area::MineTunnel, area::MineTunnelEntrance, area::MineForkedTunnel}));
        ASSERT_TRUE(useAction(SWITCH) && beFree());
        ASSERT_TRUE(useCaption(AT_BOARD));
        ASSERT_TRUE(goOnUntil([] { return has(BOARD); }) && beFree());
        ASSERT_TRUE(take(OTHER_PLUG));
    }
    void layBoard() {
        constexpr PlanAction AT_EDGE = {.middle = {12000, 1550}, .width = 600, .depth = 600};
        ASSERT_TRUE(goBy({area::MineTunnelEntrance, area::MineTunnel, area::MineGorge}));
        ASSERT_TRUE(walkInto(AT_EDGE));
        // Gives no result, so has(BOARD) below tells whether the board was really used up.
        useKeyItem(BOARD);
        ASSERT_TRUE(beFree());
        EXPECT_FALSE(has(BOARD));
        EXPECT_TRUE(isShut(area::MineCavern)) << "without power";
    }
    void powerDoor() {
        enum Caption { TELEPHONE = 1 };
        ASSERT_TRUE(goThroughDoor(area::MineRefuge));
        ASSERT_TRUE(openPanel());
        // The plug sits in socket 4 at first. It has to come out before it can go into socket 2,
        // as she has no other of its kind.
        ASSERT_TRUE(empty(4, PLUG));
        ASSERT_TRUE(fill(2, PLUG));
        ASSERT_TRUE(throwSwitch(ON) && seeCurrentArrive());
        EXPECT_EQ(flag(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED), 1);
        ASSERT_TRUE(shutPanel());
        ASSERT_TRUE(useCaption(TELEPHONE) && beFree());
        ASSERT_TRUE(goThroughDoor(area::MineGorge));
    }
    void beatBeast() {
        constexpr s32 TIMES = 20, BEATEN_TWICE = 2;
        ASSERT_TRUE(goThroughDoor(area::MineCavern));
        // Asks for progress 2 before each round and gives up after twenty. Either way the loop
        // ends quietly, which is why the progress is checked again below.
        for (s32 times = 0; times != TIMES && flag(GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS) != BEATEN_TWICE;
             times++) {
            ASSERT_TRUE(beAlone());
        }
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS), BEATEN_TWICE);
        EXPECT_TRUE(isShut(area::MineSecretPassage));
    }
    void blowFuse() {
        // The same switch is used again in powerBothDoors(). Here, with one door wired, it brings
        // the panel to stage 2; there, with both wired, it opens the passage.
        ASSERT_TRUE(useCaption(FAR_SWITCH) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_MINE_POWER_PANEL_STAGE), 2);
        ASSERT_TRUE(goThroughDoor(area::MineGorge));
        EXPECT_TRUE(isShut(area::MineCavern)) << "that door is dead, too";
    }
    void powerBothDoors() {
        ASSERT_TRUE(goThroughDoor(area::MineRefuge));
        ASSERT_TRUE(openPanel());
        // The first plug is still in socket 2, where powerDoor() has put it. It moves to 1, and
        // the other plug takes 4, which has been empty since then.
        ASSERT_TRUE(empty(2, PLUG));
        ASSERT_TRUE(fill(1, PLUG) && fill(4, OTHER_PLUG));
        ASSERT_TRUE(throwSwitch(ON) && seeCurrentArrive());
        ASSERT_TRUE(shutPanel());
        ASSERT_TRUE(goBy({area::MineGorge, area::MineCavern}));
        ASSERT_TRUE(useCaption(FAR_SWITCH) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_MINE_SECRET_PASSAGE_STATE), 1);
    }
    void takeCar() {
        ASSERT_TRUE(goThroughDoor(area::MineSecretPassage) && beAlone());
        ASSERT_TRUE(goThroughDoor(area::ShelterB1ElevatorHall));
    }
    void compare() {
        EXPECT_EQ(storyChanges(beforeChapter.flags), STORY_THROUGH_MINE);
        // Board and plugs have come and gone, so her keys must be the same as before the chapter,
        // in the same order.
        EXPECT_EQ(storyKeys(), beforeChapter.keys);
    }
};
