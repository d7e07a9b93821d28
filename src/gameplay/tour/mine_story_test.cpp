// The mine, from the mesa where Darro stays behind to the shelter's first hall: once with all scenes watched,
// once with all skipped. Both times she comes to the same flags and things, all found on the way.
#include "gameplay/areas/area.h"
#include "gameplay/tour/guide_fixture.h"
#include "gameplay/tour/key_item_player_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "gameplay/tour/story_fixture.h"
#include "main/memory/places.h"
#include "rooms/kit/panel_pad_fixture.h"
#include "rooms/mine_mesa/mesa_fixture.h"
#include "rooms/mine_mesa/mine_mesa.h"

namespace {

using namespace area;

// Drives the game with pad input through the mine and checks flags, doors and belongings as it
// goes. MineWays holds what both fixtures need at the refuge's panel. MineStory hands its steps to
// playStory(); each later step starts in the room where the one before it left her, so they can't
// be reordered or run alone. MineCircuit leaves the story out: it moves the two plugs about,
// throws the switch, and walks a round from the refuge after each change to see that the doors
// agree with the power flags.
constexpr s32 BOARD = INVENTORY_COLLECTION_ID_OAK_BOARD, PLUG = INVENTORY_COLLECTION_ID_JUMPER_PLUG,
              OTHER_PLUG = INVENTORY_COLLECTION_ID_JUMPER_PLUG_KEY_12C;
constexpr PlanAction AT_EDGE = {.middle = {12000, 1550}, .width = 600, .depth = 600};

class MineWays : public MesaFighter<PanelPad<KeyItemUser<Guide<Reader<PlayerTest>>>>> {
protected:
    static s32 flag(s32 number) { return gameFlagGetNibble(number); }
    static bool has(s32 thing) { return inventoryHasCollectedBit(thing) != 0; }
    static bool isPanelOpen() { return gMcSaveData[0].state.location.view == 4; }

    static constexpr s32 FAR_SWITCH = 1; // in the cavern, a command

    // --- The refuge's panel

    static constexpr s32 SOCKETS[][2] = {{-77, -80}, {-64, -68}, {-77, -56}, {-64, -44}};
    // The order carries meaning: throwSwitch() hands the value to readOn() as the answer to give,
    // 0 for ON and 1 for OFF.
    enum Switch : s32 { ON, OFF };

    Outcome openPanel() {
        enum Action { AT_PANEL = 1 };
        if (const Outcome isThere = useAction(AT_PANEL); !isThere) {
            return isThere;
        }
        // Bounded by the 150 rounds of goOnUntil(), so a panel that never comes up ends in a
        // message and not in a hang.
        if (!goOnUntil(isPanelOpen)) {
            return testing::AssertionFailure() << "the panel stays shut";
        }
        hold(0, 60);
        return testing::AssertionSuccess();
    }
    bool shutPanel() { return pressUntil(PAD_CIRCLE, mayWalk); }
    bool throwSwitch(Switch answer) { return choose(-112, 40) && readOn(answer); }
    bool fill(s32 socket, s32 plug) {
        // Sockets count from 1, which leaves 0 free for "none" in AtPanel; socket 4 is SOCKETS[3],
        // at (-64, -44). The plug must also have left her bag, or it counts as not fitted.
        return useKey(SOCKETS[socket - 1][0], SOCKETS[socket - 1][1], plug) && !has(plug);
    }
    /// Until a door opens.
    bool seeCurrentArrive() {
        // Presses nothing until something is told, so it suits only a wiring that gives a door
        // power. With any other the wait runs out and the step fails.
        return holdUntil(0, [] { return capIsBusy() != 0; }) && readOn();
    }
    bool empty(s32 socket, s32 plug) {
        // Having the plug isn't enough: the caption must be over as well, or the next choose()
        // would come while it still shows.
        return choose(SOCKETS[socket - 1][0], SOCKETS[socket - 1][1]) &&
               pressUntil(PAD_CROSS, [plug] { return has(plug) && !capIsBusy(); });
    }
};

class MineStory : public MineWays, public testing::WithParamInterface<bool> {
protected:
    // GoogleTest sets the parameter before it builds the fixture, so GetParam() already works
    // here, and the choice holds from the first step on.
    MineStory() { skips = GetParam(); }

public: // its steps
    // The steps are public because the body of TEST_P belongs to a derived class, where
    // &MineStory::leaveMesa would not compile for a protected member.
    void leaveMesa() {
        ASSERT_TRUE(continueGame("mine mesa"));
        storyGoOnFrom(STORY_ON_MESA);
        ASSERT_TRUE(beFree());
        EXPECT_TRUE(goTo(9500, 1700));
        // Whether she arrives isn't asked: the fight may stop her on the way, and the flag awaited
        // next is what counts.
        goTo(11500, 2500);
        ASSERT_TRUE(fightUntil([] { return flag(GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD) != 0; }));
        // Waits for the wave to have begun. Without this, the condition of the next fightUntil()
        // could be met before the first enemy of the wave is there, and she would leave in the
        // middle of it.
        ASSERT_TRUE(goOnUntil([] { return mine_mesa::enemyWave() && !gGameSession->eventState; }));
        ASSERT_TRUE(fightUntil([] { return !mine_mesa::enemyWave(); }) && beFree());
        EXPECT_TRUE(goTo(9500, 1700));
        ASSERT_TRUE(goThroughDoor(MineTunnelEntrance));
        EXPECT_EQ(flag(GAME_FLAG_COMPANION_1_SCHEDULE), 0) << "Darro stays behind";
    }
    void lookAcross() {
        enum Caption { EDGE = 1 };
        ASSERT_TRUE(goThroughDoor(MineTunnel));
        ASSERT_TRUE(goThroughDoor(MineGorge));
        EXPECT_EQ(flag(GAME_FLAG_MINE_TUNNEL_EVENT_SEEN), 1);
        EXPECT_FALSE(tryDoor(MineRefuge)) << "it lies on the other side";
        ASSERT_TRUE(useCaption(EDGE) && beAlone());
        EXPECT_EQ(flag(GAME_FLAG_MINE_GORGE_CUTSCENE_SEEN), 1);
        EXPECT_EQ(flag(GAME_FLAG_MINE_GORGE_LOOKED_ACROSS), 1);
    }
    void fetchBoard() {
        enum Action { SWITCH = 1 };
        enum Caption { AT_BOARD = 2 };
        ASSERT_TRUE(goBy({MineTunnel, MineTunnelEntrance, MineForkedTunnel}));
        ASSERT_TRUE(useAction(SWITCH) && beFree());
        ASSERT_TRUE(useCaption(AT_BOARD));
        ASSERT_TRUE(goOnUntil([] { return has(BOARD); }) && beFree());
        // Not needed until powerBothDoors(), where two sockets must be filled at once.
        ASSERT_TRUE(take(OTHER_PLUG));
    }
    void layBoard() {
        ASSERT_TRUE(goBy({MineTunnelEntrance, MineTunnel, MineGorge}));
        ASSERT_TRUE(walkInto(AT_EDGE));
        useKeyItem(BOARD);
        ASSERT_TRUE(beFree());
        EXPECT_FALSE(has(BOARD));
        EXPECT_TRUE(isShut(MineCavern)) << "without power";
    }
    void powerDoor() {
        enum Caption { TELEPHONE = 1 };
        ASSERT_TRUE(goThroughDoor(MineRefuge));
        ASSERT_TRUE(openPanel());
        // The circuit starts with the plug in socket 4. Moved to socket 2, it gives power to the
        // cavern's door.
        ASSERT_TRUE(empty(4, PLUG));
        ASSERT_TRUE(fill(2, PLUG));
        ASSERT_TRUE(throwSwitch(ON) && seeCurrentArrive());
        EXPECT_EQ(flag(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED), 1);
        ASSERT_TRUE(shutPanel());
        ASSERT_TRUE(useCaption(TELEPHONE) && beFree());
        ASSERT_TRUE(goThroughDoor(MineGorge));
    }
    void beatBeast() {
        constexpr s32 TIMES = 20, BEATEN_TWICE = 2;
        ASSERT_TRUE(goThroughDoor(MineCavern));
        // One beAlone() may not bring the progress to 2, so it is repeated, at most 20 times.
        // Running out of rounds is no failure in itself; the check of the flag after the loop
        // reports it.
        for (s32 times = 0; times != TIMES && flag(GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS) != BEATEN_TWICE;
             times++) {
            ASSERT_TRUE(beAlone());
        }
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS), BEATEN_TWICE);
        EXPECT_TRUE(isShut(MineSecretPassage));
    }
    void blowFuse() {
        // With a plug in socket 2 alone, this switch blows the fuse and takes the power from the
        // cavern's door, too. She can still leave the cavern, but not come back in.
        ASSERT_TRUE(useCaption(FAR_SWITCH) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_MINE_POWER_PANEL_STAGE), 2);
        ASSERT_TRUE(goThroughDoor(MineGorge));
        EXPECT_TRUE(isShut(MineCavern)) << "that door is dead, too";
    }
    void powerBothDoors() {
        ASSERT_TRUE(goThroughDoor(MineRefuge));
        ASSERT_TRUE(openPanel());
        ASSERT_TRUE(empty(2, PLUG));
        // Socket 1 feeds the cavern's door and socket 4 the far one, so both plugs are used up.
        // Only with this wiring does the far switch bring the passage's state to 1.
        ASSERT_TRUE(fill(1, PLUG) && fill(4, OTHER_PLUG));
        ASSERT_TRUE(throwSwitch(ON) && seeCurrentArrive());
        ASSERT_TRUE(shutPanel());
        ASSERT_TRUE(goBy({MineGorge, MineCavern}));
        ASSERT_TRUE(useCaption(FAR_SWITCH) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_MINE_SECRET_PASSAGE_STATE), 1);
    }
    void takeCar() {
        ASSERT_TRUE(goThroughDoor(MineSecretPassage) && beAlone());
        ASSERT_TRUE(goThroughDoor(ShelterB1ElevatorHall));
    }
    void compare() {
        EXPECT_EQ(storyFlags(), STORY_IN_SHELTER);
        // Board and plugs must be gone: the one lies across the gorge, the others are in the
        // panel. The vectors are compared in order, so a change in how storyKeys() sorts would
        // fail here as well.
        EXPECT_EQ(storyKeys(), (std::vector<s32>{INVENTORY_COLLECTION_ID_BRIN_BADGE}));
        EXPECT_EQ(storyThings(),
                  (std::vector<s32>{INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_STIM, INVENTORY_ITEM_MP_BOOST_2,
                                    INVENTORY_ITEM_FLARE, INVENTORY_ITEM_GPS, INVENTORY_ITEM_TACTICAL_ARMOR,
                                    INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_556_RIFLE_ROUND,
                                    INVENTORY_ITEM_PARALIZER, INVENTORY_ITEM_FLASHBOMB}));
    }
};

} // namespace

TEST_P(MineStory, LeadsFromTheMesaToTheShelter) {
    playStory<MineStory>(*this, {{"the mesa", &MineStory::leaveMesa},
                                 {"the gorge", &MineStory::lookAcross},
                                 {"the forked tunnel", &MineStory::fetchBoard},
                                 {"the board", &MineStory::layBoard},
                                 {"the refuge", &MineStory::powerDoor},
                                 {"the cavern", &MineStory::beatBeast},
                                 {"the far door", &MineStory::blowFuse},
                                 {"the second wiring", &MineStory::powerBothDoors},
                                 {"the passage", &MineStory::takeCar},
                                 {"flags and things", &MineStory::compare}});
}
INSTANTIATE_TEST_SUITE_P(All, MineStory, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});

// --- The circuit by itself

namespace {

class MineCircuit : public MineWays {
protected:
    MineCircuit() { skips = true; }

    /// Nobody is there any more: this is about doors.
    static void sendAllAway() {
        constexpr s32 NOBODY = 5;
        for (const u8 area : {MineTunnel, MineGorge, MineCavern, MineSecretPassage}) {
            const GameLocationKey place = {.area = area, .stage = STAGE_SHELTER};
            areaSetPlacementVariant(&place, NOBODY, 1);
        }
    }
    // Tests a door in either state: an open one must let her through, a dead one must refuse her.
    Outcome goOrBeRefused(u8 area, bool isOpen) { return isOpen ? goThroughDoor(area) : isShut(area); }

    /// From the refuge by each door of the last three rooms, and back.
    void goRound() {
        // Must be called in the refuge, and ends there. What to expect is read from the flags, so
        // the round proves that doors and flags agree, not that the flags are right; work()
        // compares those beforehand. With cavern 1 and passage 2, for instance, she enters the
        // cavern, is refused at the passage, and turns back.
        const bool hasCavern = flag(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED) != 0;
        const bool hasPassage = flag(GAME_FLAG_MINE_SECRET_PASSAGE_STATE) == FAR_DOOR_OPEN;
        ASSERT_TRUE(goBy({MineGorge, MineTunnel, MineGorge}));
        ASSERT_TRUE(goOrBeRefused(MineCavern, hasCavern));
        if (hasCavern) {
            ASSERT_TRUE(goOrBeRefused(MineSecretPassage, hasPassage));
            ASSERT_TRUE(!hasPassage || goThroughDoor(MineCavern));
            ASSERT_TRUE(goThroughDoor(MineGorge));
        }
        ASSERT_TRUE(goThroughDoor(MineRefuge));
    }
    /// What she does at the panel, and what then has power.
    struct AtPanel {
        const char* step;
        s32 from, to; // sockets, 0 for her bag
        s32 plug;
        bool isSwitchedOn;
        s32 cavern, passage; // GAME_FLAG_MINE_SECRET_PASSAGE_STATE
    };
    void work(const AtPanel& row) {
        SCOPED_TRACE(row.step);
        ASSERT_TRUE(openPanel());
        // Plugs are moved with the switch off, so a row may follow one that left it on.
        if (flag(GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON)) {
            ASSERT_TRUE(throwSwitch(OFF));
        }
        ASSERT_TRUE(!row.from || empty(row.from, row.plug));
        ASSERT_TRUE(!row.to || fill(row.to, row.plug));
        if (row.isSwitchedOn) {
            ASSERT_TRUE(throwSwitch(ON));
            // A fixed wait in place of seeCurrentArrive(), because a row may throw the switch and
            // expect no door to open, as "where two wires meet" does.
            hold(0, 240); // the current arrives
            ASSERT_TRUE(readOn());
        }
        ASSERT_TRUE(shutPanel());
        EXPECT_EQ(flag(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED), row.cavern);
        EXPECT_EQ(flag(GAME_FLAG_MINE_SECRET_PASSAGE_STATE), row.passage);
        ASSERT_NO_FATAL_FAILURE(goRound());
    }
    void pullFarSwitch() {
        // The cavern's door must have power when this is called. The way back works even if the
        // switch has just cut it.
        ASSERT_TRUE(goBy({MineGorge, MineCavern}));
        ASSERT_TRUE(useCaption(FAR_SWITCH) && beFree());
        ASSERT_TRUE(goBy({MineGorge, MineRefuge}));
        ASSERT_NO_FATAL_FAILURE(goRound());
    }

    static constexpr s32 FAR_DOOR_OPEN = 1;
};

} // namespace

TEST_F(MineCircuit, SheCanGoOnAfterEachStep) {
    ASSERT_TRUE(continueGame("the refuge"));
    sendAllAway();
    gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_INTRO_SEEN, 1);
    gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS, 2);
    inventorySetCollectedBit(OTHER_PLUG);
    ASSERT_NO_FATAL_FAILURE(goRound());
    // The first row names its type, since bare braces give the compiler nothing to deduce it from.
    // The plug goes from socket 4 to her bag, then to socket 2; doors stay dead until the switch
    // is thrown, which gives cavern 1 and passage 2.
    for (const AtPanel& row : {AtPanel{"she takes the plug", 4, 0, PLUG, false, 0, 0},
                               {"she puts it elsewhere", 0, 2, PLUG, false, 0, 0},
                               {"she throws the switch", 0, 0, 0, true, 1, 2}}) {
        ASSERT_NO_FATAL_FAILURE(work(row));
    }
    ASSERT_NO_FATAL_FAILURE(pullFarSwitch());
    EXPECT_EQ(flag(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED), 0) << "the fuse has blown";
    // The first plug is still in socket 2. With the other in 4, nothing has power; with 2 emptied,
    // the passage's state is 3; with the first plug in 1, the cavern's door joins in.
    for (const AtPanel& row : {AtPanel{"where two wires meet", 0, 4, OTHER_PLUG, true, 0, 0},
                               {"the far door alone", 2, 0, PLUG, true, 0, 3},
                               {"and the cavern's", 0, 1, PLUG, true, 1, 3}}) {
        ASSERT_NO_FATAL_FAILURE(work(row));
    }
    ASSERT_NO_FATAL_FAILURE(pullFarSwitch());
    EXPECT_EQ(flag(GAME_FLAG_MINE_SECRET_PASSAGE_STATE), FAR_DOOR_OPEN);
    // The same action that openPanel() uses. Now that both doors work it must no longer bring up
    // the panel.
    ASSERT_TRUE(useAction(1) && beFree());
    EXPECT_FALSE(isPanelOpen()) << "she could shut herself in";
}
