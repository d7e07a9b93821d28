// The heroine in the test room, armed, with two posts to aim at. Tests of weapons begin here:
//
//     class P08 : public AimTest {
//     protected:
//         P08() : AimTest(INVENTORY_ITEM_P08) {}
//     };
//
//     TEST_F(P08, FiresOnce) {
//         start(8);
//         aim();
//         hold(PAD_R1, 1);
//         hold(0, 60);
//         EXPECT_EQ(rounds(), 7);
//     }
#pragma once

#include "gameplay/areas/room_fixture.h"
#include "gameplay/items/item_ids.h"
#include "main/pads/pad.h"

struct StartedSound {
    s32 id;
    s32 frame;
};

class AimTest : public RoomTest {
protected:
    /// She carries the weapon, and a stack of what it loads first.
    explicit AimTest(ItemId weapon = INVENTORY_ITEM_M93R);

    /// In the middle of the room with so many rounds loaded. The first post is to the east, the second south.
    void start(s32 rounds);
    /// Holds buttons for some frames, and notes what comes of it.
    void hold(u16 buttons, s32 frames);
    void aim();

    /// In the first load.
    static s32 rounds();
    s32 bullets() const { return mBullets; }
    std::vector<s32> soundIds() const;

    s32 frame = 0;
    std::vector<StartedSound> sounds;
    std::vector<s32> hits; // the keys of what hit the first post

private:
    ItemId mWeapon;
    s32 mBullets;
};
