// The heroine strikes with the tonfa baton, once or twice.
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_weapon.h"

namespace {

// The last digits are the numbers in TonfaBatonSound, 1 to 4.
constexpr s32 FIRST_SWING = 0x20130001, COMBO_SWING = 0x20130002, FIRST_CONTACT = 0x20130003,
              COMBO_CONTACT = 0x20130004;
constexpr s32 FIRST_KEY = 0x21317, COMBO_KEY = 0x25315;

class TonfaBaton : public AimTest {
protected:
    TonfaBaton() : AimTest(INVENTORY_ITEM_TONFA_BATON) {}

    /// The keys of the blows that hit; she runs into the post herself, too.
    std::vector<s32> blows() const {
        std::vector<s32> keys = hits;
        // The upper half of a key is the kind of the body that hit, so this drops whatever isn't a
        // player's attack.
        std::erase_if(keys, [](s32 key) { return key >> 16 != WORLD_COLLISION_KIND_PLAYER_ATTACK; });
        return keys;
    }
    /// Before the first post, at arm's length.
    void stand() {
        start(0);
        placePlayer(ROOM_MIDDLE_X + 500, ROOM_MIDDLE_Z, 1024);
        aim();
        // Forgets what getting into place and aiming have caused, so that the tests see the attack
        // alone.
        sounds.clear();
        hits.clear();
    }
};

TEST_F(TonfaBaton, StrikesOnceAndReturns) {
    stand();
    hold(PAD_R1, 1);
    // Still the same press: holding the button on must not count as asking for a second blow.
    hold(PAD_R1, 4);
    hold(0, 1);
    hold(PAD_R2, 1); // too early: she is still winding up
    hold(0, 80);
    EXPECT_EQ(soundIds(), (std::vector<s32>{FIRST_SWING, FIRST_CONTACT}));
    ASSERT_FALSE(blows().empty());
    EXPECT_EQ(blows().back(), FIRST_KEY);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
}

TEST_F(TonfaBaton, ASecondPressStrikesAgain) {
    stand();
    hold(PAD_R1, 1);
    // Long enough for the wind-up of eight frames to pass, short enough for the press to come
    // before the first clip ends.
    hold(0, 14);
    hold(PAD_R1, 1);
    hold(0, 80);
    EXPECT_EQ(soundIds(), (std::vector<s32>{FIRST_SWING, FIRST_CONTACT, COMBO_SWING, COMBO_CONTACT}));
    ASSERT_FALSE(blows().empty());
    // How many hits a blow makes is left open; just the first and the last key are compared.
    EXPECT_EQ(blows().front(), FIRST_KEY);
    EXPECT_EQ(blows().back(), COMBO_KEY);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
}

TEST_F(TonfaBaton, SwingsForwardsWhileItStrikes) {
    stand();
    // A reference, so each check below sees the angle of the moment.
    const s16& angle = playerActorRoot(actor().equipmentTasks[1]).param.rot.vz;
    EXPECT_EQ(angle, 0);
    hold(PAD_R1, 1);
    hold(0, 15);
    EXPECT_EQ(angle, 5 * 448) << "a bit more than half a turn";
    hold(0, 60);
    EXPECT_EQ(angle, 5 * 448 - 9 * 256) << "and about back";
}

} // namespace
