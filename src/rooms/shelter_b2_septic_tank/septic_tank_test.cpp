// The septic tank, played: divers pass below her, and come up when she goes on, even if she has saved and
// begun anew in between.
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/shelter_b2_septic_tank/diver_fighter_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "tour/fighter_fixture.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class SepticTankRules : public RoomRulesTest {
protected:
    SepticTankRules() : RoomRulesTest(shelterB2SepticTankRoomTask) {}
};

// The corridor door is tried twice. At first its seen flag is clear, so the room handles the
// passage itself, plays the door's sound and still leads to warp 6 as asked. The second time the
// flag is set and the door simply opens.
TEST_F(SepticTankRules, OneDoorShowsSomethingOnce) {
    constexpr Passage OPEN = {}, HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};
    EXPECT_EQ(tryDoor(area::ShelterB2PodAccessTunnel), OPEN);
    EXPECT_EQ(tryDoor(area::ShelterB2MainCorridor, 6), HANDLED);
    std::vector<s32> heard;
    const GameLocationKey there = leave(&heard);
    EXPECT_EQ(there.area, area::ShelterB2MainCorridor);
    EXPECT_EQ(there.warp, 6);
    EXPECT_EQ(heard, (std::vector<s32>{0x54220001}));
    EXPECT_EQ(tryDoor(area::ShelterB2MainCorridor, 6), OPEN);
}

class SepticTank : public DiverFighter<Guide> {
protected:
    static s32 phase() { return gameFlagGetNibble(GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE); }
    static bool isScene() { return gGameSession->eventState != 0; }
    static bool isSaved(s32 before) { return gMcSaveData[0].state.saveCount != before; }

    /// At a telephone. Its first answer is always the one that loses nothing.
    bool save() {
        constexpr s32 TELEPHONE = 1;
        const s32 before = gMcSaveData[0].state.saveCount;
        if (!useCaption(TELEPHONE) || !goOnUntil([] { return gGameSession->uiOpen != 0; })) {
            return false;
        }
        // The save count tells when the game is written, however many questions come first. Each
        // round gives one answer and waits up to 60 frames; after 20 rounds the attempt has
        // failed.
        for (s32 answers = 0; answers != 20 && !isSaved(before); answers++) {
            press(PAD_UP);
            press(PAD_CROSS);
            holdUntil(
                0, [before] { return isSaved(before); }, 60);
        }
        return isSaved(before) && pressUntil(PAD_CIRCLE, mayWalk);
    }
    bool goesOnWithSavedGame() {
        startProgramWithBothDiscs();
        return pressUntil(PAD_CROSS, [] { return gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) != nullptr; });
    }
};

TEST_F(SepticTank, WhoTurnsBackAfterTheFirstSceneAndSavesMeetsTheDiversLater) {
    constexpr GameLocationKey REFUGE = placeIn(STAGE_SHELTER, area::MineRefuge, {.view = 2}),
                              TANK =
                                  placeIn(STAGE_SHELTER, area::ShelterB2SepticTank, {.view = 5, .warp = 2});
    ASSERT_TRUE(continueGame("the septic tank") && beFree());
    // The result isn't asserted, because the scene may stop her before she arrives. The same goes
    // for the walk to -6200 below.
    goTo(0, -2600);
    ASSERT_TRUE(holdUntil(0, isScene)) << "divers pass";
    ASSERT_TRUE(beFree());
    EXPECT_EQ(phase(), 1);
    EXPECT_FALSE(sceneIsBattleActive());
    ASSERT_TRUE(goThroughDoor(area::ShelterB2PodAccessTunnel));

    enter(REFUGE);
    ASSERT_TRUE(beFree() && save());
    // Wiped after saving, so that a phase of 1 further down can only have come from the save.
    gameFlagSetNibble(GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE, 0);
    ASSERT_TRUE(goesOnWithSavedGame() && beFree());
    EXPECT_EQ(gGameSession->location.area, area::MineRefuge);
    EXPECT_EQ(phase(), 1) << "that was saved";

    enter(TANK);
    ASSERT_TRUE(beFree());
    ASSERT_TRUE(goTo(0, -2600));
    // Thirty frames where the first scene would start. With phase 1 the room's update only arms
    // the second scene, which the walk to -6200 then sets off.
    hold(0, 30);
    EXPECT_FALSE(isScene()) << "she has seen them";
    goTo(0, -6200);
    ASSERT_TRUE(holdUntil(0, isScene)) << "they come up";
    // The battle is engaged while the script is still running, so the end of the scene is awaited
    // too; the phase becomes 2 only in the script's last steps.
    ASSERT_TRUE(goOnUntil([] { return sceneIsBattleActive() && !isScene(); }));
    ASSERT_TRUE(outliveDivers());
    EXPECT_EQ(phase(), 2);
    ASSERT_TRUE(goThroughDoor(area::ShelterB2MainCorridor));
}

class SepticTankFight : public Fighter {
protected:
    // Down the middle of the walk to -8800 and back to -7000, with x 0 between the two pools.
    static constexpr Post WALK[] = {{0, -5200}, {0, -7000}, {0, -8800}, {0, -7000}};

    SepticTankFight() {
        posts = WALK;
        keepsAway = 0; // they stay in the water
        listens = true;
        medicines = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3};
    }
};

TEST_F(SepticTankFight, TheDiversCanBeBeatenFromTheWalk) {
    ASSERT_TRUE(continueGame("the septic tank"));
    ASSERT_TRUE(holdUntil(0, mayWalk));
    // Skips the first scene. She must still stop at -2600 before going on: there the room's update
    // sees phase 1 and arms the second scene, without which the action at -6200 would do nothing.
    gameFlagSetNibble(GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE, 1);
    goTo(0, -2600);
    hold(0, 20);
    goTo(0, -6200);
    ASSERT_TRUE(goOnUntil(isInBattle));
    EXPECT_TRUE(winsFight());
}

} // namespace
