// The heroine aims, fires and reloads, as the pad asks.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"

namespace {

// Plays the pistol through the pad and checks what comes of it: the sounds with their frames, the
// hits, the rounds left and the heroine's state. Each test starts with a number of rounds in the
// magazine, aims, then holds buttons for so many frames, with 0 for none. Sounds and hits pile up
// over a test unless it clears them.
constexpr s32 SHOT = 0x20020004, CLICK = 0x20020001, MAGAZINE_OUT = 0x20020002, MAGAZINE_IN = 0x20020003;

class M93r : public AimTest {
protected:
    // The frames at which a shot was heard, in order, so differences between them are the pauses
    // between shots.
    std::vector<s32> shots() const {
        std::vector<s32> frames;
        for (const auto& [id, at] : sounds) {
            if (id == SHOT) {
                frames.push_back(at);
            }
        }
        return frames;
    }
};

TEST_F(M93r, FiresThreeRoundsOrOneAndHits) {
    start(15);
    aim();
    hold(PAD_R1, 1);
    hold(0, 60);
    ASSERT_EQ(shots().size(), 3u);
    EXPECT_EQ(shots()[1] - shots()[0], 2);
    EXPECT_EQ(shots()[2] - shots()[1], 2);
    EXPECT_EQ(rounds(), 12);
    EXPECT_EQ(hits, std::vector<s32>(3, 0x24201)) << "the second of its two attacks, with plain bullets";
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);

    hits.clear();
    hold(PAD_R2, 1);
    hold(0, 60);
    // The sounds were not cleared, so this is the burst of three and the single round together,
    // while the hits below are those of the single round alone.
    EXPECT_EQ(shots().size(), 4u);
    EXPECT_EQ(rounds(), 11);
    EXPECT_EQ(hits, std::vector<s32>{0x20201});
}

TEST_F(M93r, AHeldButtonFiresAgainAfterAPause) {
    start(15);
    aim();
    hold(PAD_R1, 60);
    const std::vector<s32> frames = shots();
    ASSERT_GE(frames.size(), 6u);
    // Ten frames of recovery, ten until the next attack, and the way to the first shot.
    EXPECT_NEAR(frames[3] - frames[2], 24, 2);
}

TEST_F(M93r, ReloadsWhenItIsEmpty) {
    start(5);
    aim();
    hold(PAD_R1, 70);
    // Three rounds and then the two that are left.
    EXPECT_EQ(shots().size(), 5u) << "the second burst ends early";
    EXPECT_EQ(rounds(), 0);
    EXPECT_EQ(sounds.size(), 5u) << "a held button asks for nothing new";

    // The button has to be let go for a frame, so that the next press counts as a new one.
    hold(0, 1);
    hold(PAD_R1, 1);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_RELOAD_STATE);
    hold(0, 4);
    hold(PAD_CROSS, 1);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE) << "she can think better of it";
    EXPECT_EQ(rounds(), 0);

    hold(0, 10);
    // The reload that was broken off may have been heard already; only the one that follows is to
    // be compared.
    sounds.clear();
    hold(PAD_R1, 1);
    hold(0, 90);
    EXPECT_EQ(soundIds(), (std::vector<s32>{MAGAZINE_OUT, MAGAZINE_IN}));
    EXPECT_EQ(rounds(), equipmentGetWeaponLoadCapacity(INVENTORY_ITEM_M93R, 0));
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
}

TEST_F(M93r, ClicksWhenNothingIsLeft) {
    start(0);
    // The spare bullets go as well, or pulling the trigger would start a reload instead of a
    // click.
    inventoryConsumeFirstStack(inventoryCarriedRange(), bullets(), 50);
    aim();
    hold(PAD_R1, 40);
    EXPECT_EQ(soundIds(), std::vector<s32>{CLICK});
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
}

TEST_F(M93r, TheBattlesEndLowersIt) {
    start(9);
    aim();
    // As the heads-up display does it.
    playerActorEnterReload(player(), 0, PLAYER_ACTOR_RELOAD_BATTLE_END);
    // Unlike the reload she starts herself, this one is not broken off by the button: both sounds
    // of the magazine are still expected below.
    hold(PAD_CROSS, 1);
    // Stops after 120 frames at the latest, and the check of the phase that follows tells a
    // timeout from success.
    for (s32 i = 0; i < 120 && actor().statePhase != 1000; i++) {
        hold(0, 1);
    }
    EXPECT_EQ(actor().statePhase, 1000);
    EXPECT_EQ(soundIds(), (std::vector<s32>{MAGAZINE_OUT, MAGAZINE_IN}));
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_IDLE;
    playerActorExitAim(player());
    EXPECT_EQ(actor().targetNode, nullptr);
    hold(0, 40);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE);
}

} // namespace
