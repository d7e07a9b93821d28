// The heroine charges the hypervelocity, thinks better of it, or fires.
#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"

namespace {

// Plays the attack through the aim fixture by holding the button for a set number of frames, then
// checks sounds, spent rounds, hits and the bodies in the world. Each test begins with stand(),
// which equips and aims first, and only then clears the records and notes the count of rounds.
constexpr s32 SECOND_STAGE = 0x20160002, FIRST_CHARGE = 0x20160003, CANCEL = 0x20160004, CHARGE = 0x20160005,
              DISCHARGE = 0x20160006, SHOT = 0x20160007;
constexpr s32 ROUND_KEY = 0x2161A;

class Hypervelocity : public AimTest {
protected:
    Hypervelocity() : AimTest(INVENTORY_ITEM_HYPERVELOCITY) {}

    void stand() {
        start(0);
        equipmentInitializeWeaponSupplies();
        playerActorRestoreEquipment();
        aim();
        sounds.clear();
        hits.clear();
        charges = rounds();
    }
    /// How many rounds are under way.
    static s32 flying() {
        s32 count = 0;
        for (const WorldCollisionBody* body = gWorldCollisionPlayerAttackListHead; body; body = body->next) {
            // A round that has met a wall has unlinked its body, so it no longer counts here
            // although its light still shrinks.
            count += body->key == ROUND_KEY;
        }
        return count;
    }

    s32 charges = 0;
};

TEST_F(Hypervelocity, FiresInTheNinetiethFrame) {
    stand();
    hold(PAD_R1, 90);
    EXPECT_EQ(soundIds(), (std::vector<s32>{FIRST_CHARGE, CHARGE, SECOND_STAGE, DISCHARGE, SHOT}));
    // The first frame already counts as charging, so frame 60 is 59 after the first sound and
    // frame 90 is 89 after it.
    EXPECT_EQ(sounds[2].frame - sounds[0].frame, 59);
    EXPECT_EQ(sounds.back().frame - sounds[0].frame, 89);
    EXPECT_EQ(rounds(), charges - 1);
    EXPECT_EQ(flying(), 1);

    const s32 x = playerActorRoot(player()).coord.t[0];
    // Long enough for the 21 frames of recoil, with all 18 pushes.
    hold(0, 22);
    EXPECT_LT(playerActorRoot(player()).coord.t[0], x - 1000) << "driven back";
    ASSERT_FALSE(hits.empty());
    EXPECT_EQ(hits[0], ROUND_KEY);
    hold(0, 60);
    EXPECT_EQ(flying(), 0);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
}

TEST_F(Hypervelocity, ReleasedAFrameEarlierItRests) {
    stand();
    hold(PAD_R1, 89);
    // The release is seen in the 90th frame, ahead of the count, so neither shot nor round
    // follows.
    hold(0, 60);
    EXPECT_EQ(sounds.back().id, CANCEL);
    EXPECT_EQ(rounds(), charges);
    EXPECT_EQ(flying(), 0);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
    EXPECT_EQ(hits.size(), 0u);
}

TEST_F(Hypervelocity, WallsEndItsRound) {
    stand();
    // The east wall is three frames away.
    hold(PAD_R1, 90);
    s32 frames = 0;
    // The cap of 30 keeps the loop finite. By age alone the round would last about 20 frames, so
    // fewer than 6 shows that the wall ended it.
    while (flying() && frames < 30) {
        hold(0, 1);
        frames++;
    }
    EXPECT_LT(frames, 6);
}

TEST_F(Hypervelocity, TheWeaponMayGoWhileItCharges) {
    stand();
    hold(PAD_R1, 70);
    // The discharge has 20 frames to go here. The glow finds no weapon and goes idle, so holding
    // on brings out no round.
    taskCallExit(actor().equipmentTasks[1]);
    hold(PAD_R1, 30);
    EXPECT_EQ(flying(), 0);
}

} // namespace
