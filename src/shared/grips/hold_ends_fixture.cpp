/*
 * Runs one seizure after another and ends each in a different way, first those of the caller, then
 * the common ones. After each it checks that the heroine is free, has her weapon's clips back and
 * can walk, and that the creature is gone or still there as the entry says. Leaving the room comes
 * last, outside the list.
 */
#include "shared/grips/hold_ends_fixture.h"

#include "gameplay/scenes/enemy.h"
#include "main/pads/pad.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/grips/hold.h"
#include "shared/moves/steering.h"

namespace {

void _removeAll(HoldEndsTest&) {
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_EXIT_PLACED_ACTORS, 0, 0);
}

} // namespace

void HoldEndsTest::endInEachWay(const std::function<void()>& seize, std::vector<End> ends) {
    ends.push_back(
        {"she presses enough buttons", [this](HoldEndsTest&) { struggle(pressesToGetFree); }, false});
    ends.push_back({"a script removes it", [](HoldEndsTest&) { enemyDestroy(enemy(), creature()); }, true});
    ends.push_back({"a script removes all", _removeAll, true});
    for (const End& end : ends) {
        SCOPED_TRACE(end.name);
        seize();
        ASSERT_FALSE(isFree());
        end.happens(*this);
        // A negative count means that she wasn't free within 250 frames.
        EXPECT_GE(framesUntil(250, isFree), 0);
        EXPECT_EQ(actor().animationSets, playerWeaponClips());
        if (sceneIsBattleActive()) { // else she puts her weapon away first
            const VECTOR3 place = playerActorPlace();
            gGameSession->padHeld = PAD_UP;
            step(20);
            gGameSession->padHeld = 0;
            EXPECT_GT(distanceBetween(place, playerActorPlace()), 200) << "she can't walk";
        }
        // Works both ways: a creature that should stay has to be there through all 200 frames.
        EXPECT_EQ(framesUntil(200, [] { return !creature(); }) >= 0, end.isGone);
    }
    // Once she has left there is no walk or creature to check, so only her freedom counts.
    seize();
    leaveBy();
    step(30);
    EXPECT_TRUE(isFree()) << "she leaves the room";
}
