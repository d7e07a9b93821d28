// The doors of the first basement's corridors, before and after what the story changes about them.
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

// HANDLED alone doesn't tell whether she gets through. After a door's scene she does, at the
// transfer tunnel without current she stays. Only the area that leave() gives back tells the two
// apart.
constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};
using Sounds = std::vector<s32>;

// Each room below has its own class, which does no more than name the room's task. The two helpers
// ask the door first, then read the caption, and only then call leave(), which lets the scene run
// to its end.
class Corridors : public RoomRulesTest {
protected:
    explicit Corridors(TaskFunc room) : RoomRulesTest(room) {}

    /// A door that shows something once.
    void expectSceneOnce(u8 area, const char* caption, const Sounds& sounds) {
        SCOPED_TRACE(caption);
        // The first try plays the scene and uses it up, so this works once for each door in a
        // test. The sounds are compared as a list: one too many, or another order, fails as well.
        EXPECT_EQ(tryDoor(area), HANDLED);
        EXPECT_EQ(read(), caption);
        Sounds heard;
        EXPECT_EQ(leave(&heard).area, area);
        EXPECT_EQ(heard, sounds);
        EXPECT_EQ(tryDoor(area), OPEN);
    }
    void expectShut(u8 area, const char* caption, const Passage& answer = REFUSED) {
        SCOPED_TRACE(caption);
        EXPECT_EQ(tryDoor(area), answer);
        EXPECT_EQ(read(), caption);
        // Area 0 means that she went nowhere. This is checked for a HANDLED answer too, where the
        // room could have taken her through by itself.
        EXPECT_EQ(leave().area, 0);
    }
    static void setFlag(s32 flag, s32 value = 1) { gameFlagSetNibble(flag, value); }
};

class SouthWalkwayRules : public Corridors {
protected:
    SouthWalkwayRules() : Corridors(shelterB1SouthMaintenanceWalkwayRoomTask) {}
};
TEST_F(SouthWalkwayRules, BothDoorsPlayASceneOnce) {
    expectSceneOnce(area::ShelterB1ElevatorHall, "Caption 1", {0x540A0001});
    expectSceneOnce(area::ShelterB1Storeroom, "Caption 2", {0x540A0003});
}

class NorthWalkwayRules : public Corridors {
protected:
    NorthWalkwayRules() : Corridors(shelterB1NorthMaintenanceWalkwayRoomTask) {}
};
TEST_F(NorthWalkwayRules, BothDoorsPlayASceneOnce) {
    // Captions and sounds are those of the staged doors in the walkway's own file. A change to
    // that table has to be made here as well.
    expectSceneOnce(area::ShelterB1Storeroom, "Caption 3", {0x540C0001});
    expectSceneOnce(area::ShelterB1SleepingQuarters, "Caption 2", {0x540C0003});
}
TEST_F(NorthWalkwayRules, SheSpeaksOfTheStingerOnce) {
    // The variant must be set before the spawn, because the room's start reads it. The second
    // spawn finds the story flag of the first and stays silent.
    gGameSession->location.variant = 2;
    for (const std::string_view text : {"Caption 4", ""}) {
        spawn(shelterB1NorthMaintenanceWalkwayRoomTask);
        step(3);
        EXPECT_EQ(read(), text);
        leave();
    }
}

class StoreroomRules : public Corridors {
protected:
    StoreroomRules() : Corridors(shelterB1StoreroomTask) {}
};
TEST_F(StoreroomRules, ItsDoorsWaitForTheArmoryAndShutInTheLastChapter) {
    expectShut(area::ShelterB1Armory, "Caption 1");
    setFlag(GAME_FLAG_B1_ARMORY_STOREROOM_DOOR_UNLOCKED);
    // The island chapter stands for the time before the last one: all three doors are open. In the
    // last chapter only the two walkways shut, while the armory keeps to its own flag.
    setFlag(GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND);
    for (const u8 area : {area::ShelterB1Armory, area::ShelterB1NorthMaintenanceWalkway,
                          area::ShelterB1SouthMaintenanceWalkway}) {
        EXPECT_EQ(tryDoor(area), OPEN);
    }
    setFlag(GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT);
    EXPECT_EQ(tryDoor(area::ShelterB1Armory), OPEN);
    expectShut(area::ShelterB1NorthMaintenanceWalkway, "Caption 14");
    expectShut(area::ShelterB1SouthMaintenanceWalkway, "Caption 14");
}
TEST_F(StoreroomRules, SomethingAnswersFromTheLocker) {
    constexpr s32 LOCKER = 6, ANSWERS = 0x540B0009;
    // The event is started directly, without a door or an action. Here leave() only lets it play
    // out and collects what is heard; where she ends up is not asked.
    capSpawnEventIfIdle(LOCKER, 0);
    Sounds heard;
    leave(&heard);
    EXPECT_EQ(heard, Sounds{ANSWERS});
}

class MainCorridorRules : public Corridors {
protected:
    MainCorridorRules() : Corridors(shelterB1MainCorridorRoomTask) {}
};
TEST_F(MainCorridorRules, FourDoorsPlayASceneOnce) {
    constexpr s32 DOOR = 0x540F0001;
    expectSceneOnce(area::ShelterB1Armory, "Caption 3", {DOOR});
    expectSceneOnce(area::ShelterB1SleepingQuarters, "Caption 4", {DOOR});
    expectSceneOnce(area::ShelterB1SterilizationRoom, "Caption 6", {DOOR});
    expectSceneOnce(area::ShelterB1ControlRoomAccessTunnel, "Caption 7", {DOOR});
    expectSceneOnce(area::ShelterB1ElevatorHall, "Caption 2", {DOOR});
}
TEST_F(MainCorridorRules, TheTransferTunnelNeedsCurrent) {
    expectShut(area::ShelterB1TransferTunnel, "Caption 1", HANDLED);
    // A door without current must not use up its scene. Were the flag set here, caption 8 would be
    // missing when the door first opens.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B1_CORRIDOR_TO_TRANSFER_SCENE), 0);
    setFlag(GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED);
    expectSceneOnce(area::ShelterB1TransferTunnel, "Caption 8", {0x540F0001});
}
TEST_F(MainCorridorRules, TheLiftHallIsBlockedInTheLastChapter) {
    setFlag(GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT);
    // The last chapter goes before the door's flag, whatever that says. With 0 the door's own
    // scene must not play instead of caption 5, and in both cases the flag has to stay as it was.
    for (const s32 wasOpened : {0, 1}) {
        setFlag(GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED, wasOpened);
        expectShut(area::ShelterB1ElevatorHall, "Caption 5");
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED), wasOpened);
    }
}

class ControlRoomRules : public Corridors {
protected:
    ControlRoomRules() : Corridors(shelterB1ControlRoomRoomTask) {}
};
TEST_F(ControlRoomRules, TheAccessTunnelIsBoltedFromItsOwnSide) {
    expectShut(area::ShelterB1AccessTunnel, "Caption 1");
    setFlag(GAME_FLAG_B1_CONTROL_ROOM_TUNNEL_DOOR_UNLOCKED);
    EXPECT_EQ(tryDoor(area::ShelterB1AccessTunnel), OPEN);
    EXPECT_EQ(tryDoor(area::ShelterB1ControlRoomAccessTunnel), OPEN);
}
TEST_F(ControlRoomRules, WhatSheSaysDependsOnTheStory) {
    struct Case {
        s32 command;
        const char *before, *later;
    };
    // The caption is read before leave(), which ends it, so that the next command starts with
    // nothing on the screen.
    const auto say = [this](s32 command) {
        tell(ROOM_MESSAGE_COMMAND, command);
        const std::string text = read();
        leave();
        return text;
    };
    // Command 9 has nothing to say at first, hence the empty text.
    constexpr Case CASES[] = {{3, "Caption 3", "Caption 6"},
                              {4, "Caption 4", "Caption 7"},
                              {5, "Caption 5", "Caption 8"},
                              {9, "", "Caption 9"}};
    for (const Case& c : CASES) {
        EXPECT_EQ(say(c.command), c.before);
    }
    // Both flags change together between the two rounds, so the test doesn't tell which of them a
    // line depends on.
    setFlag(GAME_FLAG_CONTROL_ROOM_RETURN_TAKEN);
    setFlag(GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT);
    for (const Case& c : CASES) {
        EXPECT_EQ(say(c.command), c.later);
    }
}

class AccessTunnelRules : public Corridors {
protected:
    AccessTunnelRules() : Corridors(shelterB1AccessTunnelRoomTask) {}
};
TEST_F(AccessTunnelRules, TheFreezerWaitsForTheScene) {
    expectShut(area::ShelterB1GolemFreezer1, "Caption 1");
    setFlag(GAME_FLAG_CONTROL_ROOM_GOLEM_SCENE_SEEN);
    EXPECT_EQ(tryDoor(area::ShelterB1GolemFreezer1), OPEN);
    expectSceneOnce(area::ShelterB1UndergroundParking, "Caption 4", {0x54130005});
    // The first use draws the bolt and takes her through: two sounds, in this order. From then on
    // the door is simply open. The control room's side of it is tried in ControlRoomRules.
    EXPECT_EQ(tryDoor(area::ShelterB1ControlRoom), HANDLED) << "its bolt is on this side";
    Sounds heard;
    EXPECT_EQ(leave(&heard).area, area::ShelterB1ControlRoom);
    EXPECT_EQ(heard, (Sounds{0x54130009, 0x54130001}));
    EXPECT_EQ(tryDoor(area::ShelterB1ControlRoom), OPEN);
}
TEST_F(AccessTunnelRules, WhoeverGoesOnAfterATalkLeavesTobrin) {
    constexpr s32 TALK = GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS;
    struct Case {
        u8 area;
        s32 progress, later;
    };
    // Without this the freezer's door would be shut and the first case would never get through it.
    setFlag(GAME_FLAG_CONTROL_ROOM_GOLEM_SCENE_SEEN);
    // Progress 1 and 3 become 4 when she goes on by another door. 0 and 5 stay what they are, and
    // the way to the freezer leaves the 2 alone.
    for (const Case& c : {Case{area::ShelterB1GolemFreezer1, 2, 2}, Case{area::ShelterB1TransferTunnel, 0, 0},
                          Case{area::ShelterB1TransferTunnel, 1, 4}, Case{area::ShelterB1ControlRoom, 3, 4},
                          Case{area::ShelterB1TransferTunnel, 5, 5}}) {
        SCOPED_TRACE(c.progress);
        setFlag(TALK, c.progress);
        tryDoor(c.area); // fails when the query alone changes a flag
        // Read before leave(), so the change has to come with the passage itself and not with what
        // plays after it.
        EXPECT_EQ(gameFlagGetNibble(TALK), c.later);
        leave();
    }
}

} // namespace
