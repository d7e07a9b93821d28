// The training room as it is fought.
#include "actors/actor_105100/training_stinger.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/places.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "rooms/shelter_b6_corridor/machine_breaker_fixture.h"

namespace {

using namespace actor_105100;

constexpr Post IN_SOUTH[] = {{1300, 1600}, {3700, 1600}, {3700, 3400}, {1300, 3400}};

class TrainingRoomPlayed : public MachineBreaker {
protected:
    /// A grenade breaks its charge, and finds no shield afterwards.
    u16 trigger() const override {
        const Enemy* const foe = nearestEnemy();
        const bool isOpen = foe && foe->task->state == TASK_UPDATE && !workOf<Work>(foe->task).isShielded;
        return isOpen ? PAD_R2 : PAD_R1;
    }
};

/// What follows leads her to the nursery.
TEST_F(TrainingRoomPlayed, ItsStingerIsBeaten) {
    ASSERT_TRUE(continueGame("the training room"));
    gRandomLcgState = 1;
    posts = IN_SOUTH;
    ASSERT_TRUE(goTo(1600, 3100)); // where beams pass her by
    medicines = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3,
                 INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3};
    EXPECT_TRUE(breakMachines(GAME_FLAG_TRAINING_ROOM_PART_0_DOWN, 2));
    const bool isWon = winsFight() || winsFight(); // it takes long

    EXPECT_TRUE(isWon) << gPlayerStatus.hp << " hit points left, " << medicines.size() << " medicines, "
                       << (nearestEnemy() ? nearestEnemy()->hp : 0) << " of the stinger's, frame "
                       << framesPlayed;
    EXPECT_GE(hpLost, 30);
    EXPECT_TRUE(goOnUntil([] { return isIn(area::ShelterB6Nursery); }));
}

} // namespace
