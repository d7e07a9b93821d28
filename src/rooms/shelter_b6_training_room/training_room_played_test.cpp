// The training room as it is fought.
#include "actors/actor_105100/training_stinger.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/tour/fighter_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/places.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"

namespace {

using namespace actor_105100;

constexpr Post IN_SOUTH[] = {{1300, 1600}, {3700, 1600}, {3700, 3400}, {1300, 3400}};

class TrainingRoomPlayed : public Fighter {
protected:
    /// A grenade breaks its charge, and finds no shield afterwards.
    u16 trigger() const override {
        const Enemy* const foe = nearestEnemy();
        const bool isOpen = foe && foe->task->state == TASK_UPDATE && !workOf<Work>(foe->task).isShielded;
        return isOpen ? PAD_R2 : PAD_R1;
    }

    static bool areMachinesBroken() {
        return gameFlagGetNibble(GAME_FLAG_TRAINING_ROOM_PART_0_DOWN) &&
               gameFlagGetNibble(GAME_FLAG_TRAINING_ROOM_PART_1_DOWN);
    }
    /// She aims at one after the other.
    void breakMachines() {
        constexpr s32 TRIES = 120;
        for (s32 tries = 0; tries != TRIES && !areMachinesBroken(); tries++) {
            const WorldTargetNode* const target = actor().targetNode;
            const bool isAtMachine = target && actor().state == PLAYER_ACTOR_NORMAL_AIM_STATE &&
                                     enemyOfTargetNode(target) != nearestEnemy();
            hold(isAtMachine ? PAD_R1 : PAD_SQUARE, isAtMachine ? 6 : 2);
            hold(0, 3);
        }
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
    breakMachines();
    EXPECT_TRUE(areMachinesBroken());
    const bool isWon = winsFight() || winsFight(); // it takes long

    EXPECT_TRUE(isWon) << gPlayerStatus.hp << " hit points left, " << medicines.size() << " medicines, "
                       << (nearestEnemy() ? nearestEnemy()->hp : 0) << " of the stinger's, frame "
                       << framesPlayed;
    EXPECT_GE(hpLost, 30);
    EXPECT_TRUE(goOnUntil([] { return mayWalk() && gGameSession->location.area == area::ShelterB6Nursery; }));
}

} // namespace
