// The lobby by night as it is played: the register, and the telephone afterwards.
#include "gameplay/areas/area.h"
#include "gameplay/areas/saved_slots.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"

namespace {

// Plays the register with the pad alone. The points below are the middles of the keys laid out in
// register.cpp: key 1 has its corner at (-48, -6) and measures 20 by 22, which gives (-38, 5). If
// the keys move there, these have to move as well.
class LobbyPlayed : public PanelPad<PlayerTest> {
protected:
    struct Key {
        s32 x, y;
    };
    static constexpr Key ONE = {-38, 5}, NINE = {18, -51}, FIVE = {-10, -23}, EIGHT = {-10, -51},
                         CLEAR = {18, 33}, ENTER = {67, 61};

    static u8 view() { return gMcSaveData[0].state.location.view; }
    static bool isOpened() { return gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_LOBBY_REGISTER_OPENED); }
    // True only if she reached the desk and the view turned to 6, the one with the keys. The
    // button is pressed even after a failed walk, but then the wait is left out.
    bool openRegister() {
        const bool isThere = goTo(3150, 2740) && turnTo(FACING_EAST);
        press(PAD_CROSS);
        return isThere && holdUntil(0, [] { return view() == 6; });
    }
    void type(std::initializer_list<Key> keys) {
        for (const auto& [x, y] : keys) {
            EXPECT_TRUE(point(x, y));
            press(PAD_CROSS);
        }
    }
};

TEST_F(LobbyPlayed, TheRegisterOpensForItsCode) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLobby, {.view = 2}));
    ASSERT_TRUE(openRegister());
    // Until she has examined the register no key types anything, so this first choice could land
    // on any of them.
    ASSERT_TRUE(choose(ONE.x, ONE.y)) << "she only looks at it";
    EXPECT_TRUE(readOn());
    // The right code, but typed while the register is off. Only Clear switches it on, so neither
    // the digits nor Enter have an effect.
    type({ONE, NINE, FIVE, EIGHT, ENTER});
    EXPECT_FALSE(isOpened()) << "it is off";
    // Clear switches it on, and then 1985 is typed: the right digits and the right length in the
    // wrong order.
    type({CLEAR, ONE, NINE, EIGHT, FIVE, ENTER});
    EXPECT_FALSE(isOpened());
    hold(0, 10);
    EXPECT_TRUE(pressUntil(PAD_CIRCLE, mayWalk)) << "she may leave it";

    // A second visit starts from the beginning: she has to examine it and press Clear again before
    // the code counts.
    ASSERT_TRUE(openRegister());
    ASSERT_TRUE(choose(ONE.x, ONE.y));
    EXPECT_TRUE(readOn());
    type({CLEAR, ONE, NINE, FIVE, EIGHT, ENTER});
    EXPECT_TRUE(holdUntil(0, isOpened));
    // View 7 shows the open drawer. Once its caption has been read the panel closes and leaves her
    // in view 4.
    EXPECT_EQ(view(), 7);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_EQ(view(), 4);
    EXPECT_TRUE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY));
    EXPECT_EQ(objectiveNow(), OBJECTIVE_NIGHT_MASTER_KEY_TAKEN);
    // Variant 2 comes from the register's town changes, which shows that they were saved for an
    // area she isn't in.
    EXPECT_EQ(areaSavedSlot(STAGE_SALTREACH_NIGHT, area::SaltreachGasStation)->variant, 2)
        << "others wait where she goes for fuel";
    // With the flag set, the same action gives only the drawer's caption and no keys.
    press(PAD_CROSS);
    EXPECT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; })) << "an empty drawer";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));

    ASSERT_TRUE(goTo(3000, 1750) && goTo(4430, 1750) && turnTo(FACING_NORTH));
    press(PAD_CROSS);
    EXPECT_TRUE(readOn()) << "a first look";
    hold(0, 20);
    press(PAD_CROSS);
    // The first use was only a look. This second one makes the call, which has view 5 to itself.
    EXPECT_TRUE(holdUntil(0, [] { return view() == 5; }));
    EXPECT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }));
}

} // namespace
