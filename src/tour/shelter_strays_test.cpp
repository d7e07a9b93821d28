// Who strays from the way through mine and shelter: she can go on after each step at the mine's circuit, the
// car doesn't come to somebody who hasn't read the note, and a dog begs.
#include "gameplay/areas/area.h"
#include "gameplay/areas/saved_slots.h"
#include "main/memory/place_in.h"
#include "rooms/kit/key_items.h"
#include "stages/areas.h"
#include "tour/mine_chapter.h"
#include "tour/story_player.h"

#include <utility>

using namespace area;

// --- The mine's circuit

namespace {

// Tries doors, panels and scenes away from the main way, in the mine, in the parking and outside.
// Each fixture continues a saved game and changes flags or placements to reach the moment it
// needs, and some clear the rooms of enemies first. The circuit's test is a table of steps at one
// panel, where every row starts from the plugs and the switch as the row before left them. After
// each row she walks round the doors, so flags and doors are checked against each other.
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
    // A closed door has to refuse her: one that opens too early fails the test just as one that
    // stays shut too long.
    Outcome goOrBeRefused(u8 area, bool isOpen) { return isOpen ? goThroughDoor(area) : isShut(area); }

    /// From the refuge by each door of the last three rooms, and back.
    void goRound() {
        const bool hasCavern = flag(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED) != 0;
        // Only state 1 lets her through. The states 2 and 3 that the rows expect still count as
        // closed.
        const bool hasPassage = flag(GAME_FLAG_MINE_SECRET_PASSAGE_STATE) == FAR_DOOR_OPEN;
        ASSERT_TRUE(goBy({MineGorge, MineTunnel, MineGorge}));
        ASSERT_TRUE(goOrBeRefused(MineCavern, hasCavern));
        // The passage is reached through the cavern, so without the cavern's door it can't be
        // tried at all, even when its own state has changed.
        if (hasCavern) {
            ASSERT_TRUE(goOrBeRefused(MineSecretPassage, hasPassage));
            // If the passage was shut she never left the cavern, and there is nothing to come back
            // from.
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
        // The row before may have left the current on, and the plugs are moved only with it off.
        if (flag(GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON)) {
            ASSERT_TRUE(throwSwitch(OFF));
        }
        // A 0 skips the move. Pulling comes before filling, so a row could carry one plug from
        // socket to socket.
        ASSERT_TRUE(!row.from || empty(row.from, row.plug));
        ASSERT_TRUE(!row.to || fill(row.to, row.plug));
        if (row.isSwitchedOn) {
            ASSERT_TRUE(throwSwitch(ON));
            hold(0, 240); // the current arrives
            ASSERT_TRUE(readOn());
        }
        ASSERT_TRUE(shutPanel());
        EXPECT_EQ(flag(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED), row.cavern);
        EXPECT_EQ(flag(GAME_FLAG_MINE_SECRET_PASSAGE_STATE), row.passage);
        ASSERT_NO_FATAL_FAILURE(goRound());
    }
    // Starts in the refuge and needs power on the cavern's door, since she goes through it. It
    // ends in the refuge, ready for the next row.
    void pullFarSwitch() {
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
    // The second plug is simply given to her; the row "where two wires meet" takes it from her
    // bag.
    inventorySetCollectedBit(OTHER_PLUG);
    ASSERT_NO_FATAL_FAILURE(goRound());
    for (const AtPanel& row : {AtPanel{"she takes the plug", 4, 0, PLUG, false, 0, 0},
                               {"she puts it elsewhere", 0, 2, PLUG, false, 0, 0},
                               {"she throws the switch", 0, 0, 0, true, 1, 2}}) {
        ASSERT_NO_FATAL_FAILURE(work(row));
    }
    ASSERT_NO_FATAL_FAILURE(pullFarSwitch());
    // The switch was pulled with the passage in state 2. Below it is pulled in state 3, and then
    // the far door opens.
    EXPECT_EQ(flag(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED), 0) << "the fuse has blown";
    // PLUG is still in socket 2 from the rows above. The second row takes it out and the third
    // puts it into 1, while OTHER_PLUG stays in 4 throughout.
    for (const AtPanel& row : {AtPanel{"where two wires meet", 0, 4, OTHER_PLUG, true, 0, 0},
                               {"the far door alone", 2, 0, PLUG, true, 0, 3},
                               {"and the cavern's", 0, 1, PLUG, true, 1, 3}}) {
        ASSERT_NO_FATAL_FAILURE(work(row));
    }
    ASSERT_NO_FATAL_FAILURE(pullFarSwitch());
    EXPECT_EQ(flag(GAME_FLAG_MINE_SECRET_PASSAGE_STATE), FAR_DOOR_OPEN);
    ASSERT_TRUE(useAction(1) && beFree());
    EXPECT_FALSE(isPanelOpen()) << "she could shut herself in";
}

// --- The car in the parking

namespace {

class StraysInParking : public virtual StoryPlayer {
protected:
    StraysInParking() { skips = true; }

    enum Command : s32 { PANEL = 1 };
    // Judged by the view alone, so it must be asked after the view has had time to change.
    static bool isPanelOpen() { return gMcSaveData[0].state.location.view == 21; }

    /// This is about doors and a panel.
    static void sendAllAway() {
        for (const u8 area :
             {ShelterB1ElevatorHall, ShelterB1SouthMaintenanceWalkway, ShelterB1Storeroom,
              ShelterB1NorthMaintenanceWalkway, ShelterB1SleepingQuarters, ShelterB1MainCorridor,
              ShelterB1TransferTunnel, ShelterB1AccessTunnel, ShelterB1UndergroundParking}) {
            const GameLocationKey place = {.area = area, .stage = STAGE_SHELTER};
            areaSetPlacementVariant(&place, NOBODY, 1);
        }
    }
    static constexpr u8 NOBODY = 5;

    /// By the lift, out of the sixth basement.
    void comeBack() {
        storyGoOnFrom(STORY_IN_SHELTER);
        // These come after the general state of the story, so they have the last word where both
        // set the same flag.
        storyGoOnFrom({{GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED, 1},
                       {GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                       {GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED, 1},
                       {GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 1},
                       {GAME_FLAG_B6_NURSERY_PROGRESS, 2},
                       {GAME_FLAG_STORY_DIALOGUE_INDEX, 8}});
        sendAllAway();
        // Entered last, when flags and placements are ready. The variant is given again here, so
        // the hall is empty like the others.
        enter(placeIn(STAGE_SHELTER, ShelterB1ElevatorHall, {.view = 5, .warp = 3, .variant = NOBODY}));
        ASSERT_TRUE(beFree());
    }
};

} // namespace

/// By the armory, past the note, and to a panel that nobody can read.
TEST_F(StraysInParking, ItsPanelStaysShutWithoutTheNote) {
    ASSERT_TRUE(continueGame("the first basement's hall"));
    ASSERT_NO_FATAL_FAILURE(comeBack());
    ASSERT_TRUE(goBy({ShelterB1MainCorridor, ShelterB1Armory, ShelterB1Storeroom,
                      ShelterB1NorthMaintenanceWalkway, ShelterB1SleepingQuarters, ShelterB1MainCorridor,
                      ShelterB1TransferTunnel, ShelterB1AccessTunnel, ShelterB1UndergroundParking}));
    ASSERT_TRUE(useCaption(PANEL));
    // Time for the panel to open if it were going to; asked at once, the next check would prove
    // nothing.
    hold(0, 120);
    EXPECT_FALSE(isPanelOpen());
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gGameSession->location.roomState, 1);
}

// --- Outside

namespace {

class SurfaceWays : public virtual StoryPlayer {
protected:
    static constexpr s32 BEAR = INVENTORY_COLLECTION_ID_TEDDY_BEAR;

    /// Beside the dog, where he takes something.
    static PlanAction besideDog(float x, float z) {
        return {.middle = {4224 + x, 5209 + z}, .width = 200, .depth = 200};
    }
};

} // namespace

// --- Who waits outside, and who has moved in below, as she arrives in the tent

namespace {

struct TentArrival : SurfaceWays {
    TentArrival() { skips = true; }
};

TEST_F(TentArrival, TheMemoBringsPell) {
    constexpr struct {
        s32 memo, gameMode, friendOutside, freezer, powerPlant, call;
    } CASES[] = {{0, 0, 2, 22, 11, 10}, {1, 1, 1, 21, 17, 11}};
    ASSERT_TRUE(continueGame("the tent's telephone"));
    for (const auto& [memo, gameMode, friendOutside, freezer, powerPlant, call] : CASES) {
        gMcSaveData[0].state.gameMode = static_cast<u8>(gameMode);
        // One loaded game serves both cases, so the arrival is marked as not yet seen, or the
        // second round would begin with the flag of the first.
        gameFlagSetNibble(GAME_FLAG_SHELTER_1F_TENT_ARRIVED, 0);
        gameFlagSetNibble(GAME_FLAG_MEMO_CALL_MADE, memo);
        enter({.view = 2,
               .roomState = 1,
               .area = Shelter1fTent,
               .stage = STAGE_VERDANCE,
               .warp = 1,
               .variant = 1});
        // The arrival has to be over before the slots are read, as they are expected to show what
        // it has changed.
        ASSERT_TRUE(beFree());
        EXPECT_EQ(areaSavedSlot(STAGE_VERDANCE, Shelter1fHeliport)->variant, friendOutside);
        EXPECT_EQ(areaSavedSlot(STAGE_SHELTER, ShelterB1GolemFreezer1)->variant, freezer);
        EXPECT_EQ(areaSavedSlot(STAGE_VERDANCE, VerdancePowerPlant2)->variant, powerPlant);
        EXPECT_EQ(flag(GAME_FLAG_STORY_DIALOGUE_INDEX), call);
    }
}

} // namespace

// --- The dog by himself

namespace {

class BraskBegs : public SurfaceWays {
protected:
    BraskBegs() { skips = true; }
};

TEST_F(BraskBegs, SheWalksRoundHimUntilHeHasHisBear) {
    // These lie on either side of the limit: at 800 the bear can be offered, at 1400 it can't.
    constexpr s32 BESIDE = 800, STEP_AWAY = 1400;
    ASSERT_TRUE(continueGame("the heliport"));
    ASSERT_TRUE(beFree());
    // One pair for each side of him. Only the first names its type, which the rest of the list
    // takes over.
    for (const auto& [x, z] : {std::pair{-1, 0}, {0, 1}, {1, 0}, {0, -1}}) {
        const auto reach = [&](s32 away) {
            return walkInto(besideDog(static_cast<float>(x * away), static_cast<float>(z * away)));
        };
        // Stepping away first makes the spot vanish before it is looked for again, so each side is
        // tested by itself.
        ASSERT_TRUE(reach(STEP_AWAY));
        EXPECT_FALSE(keyItemSpot()) << "a step too far, " << x << ", " << z;
        ASSERT_TRUE(reach(BESIDE));
        EXPECT_TRUE(keyItemSpot()) << "beside him, " << x << ", " << z;
        EXPECT_FALSE(goTo(4224, 5209)) << "through the dog";
    }
    // The loop has left her beside him on the last side, where the bear can be used.
    useKeyItem(BEAR);
    ASSERT_TRUE(beFree());
    EXPECT_EQ(flag(GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE), 2);
    // The same point that she couldn't reach from any side in the loop, so he must really have
    // left it.
    EXPECT_TRUE(goTo(4224, 5209)) << "he has gone ahead";
}

} // namespace
