// She plays the shooting gallery: for its tests, and for the story that begins there.
#pragma once

#include "gameplay/combat/hits_fixture.h"
#include "gameplay/scenes/enemy.h"
#include "gameplay/scripts/cap_player.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery.h"
#include "tour/story_player.h"

/// Each board that can be hit is, and falls.
inline void shootBoards() {
    // Nothing falls in here. The hit is only entered in the first contact record of each enemy, as
    // if a shot had landed, and shows its effect in the frames that follow. Targets without
    // records or not open to aiming are passed over.
    constexpr s32 FATAL_HIT = 0x21318;
    for (WorldTargetNode* node = gWorldTargetListHead; node; node = node->next) {
        Enemy* const enemy = enemyOfTargetNode(node);
        if (enemy->recs && !(node->state.parts.flags & WORLD_TARGET_NOT_LOCKABLE)) {
            enemy->recs[0].flags = WORLD_COLLISION_CONTACT_USED;
            enemy->recs[0].key = FATAL_HIT;
        }
    }
}

class GalleryPlayer : public virtual StoryPlayer {
protected:
    // Numbers of caption commands. ASKS_TO_LEAVE is the host's question at the doors.
    enum Question : s32 {
        ASKS_WHETHER = 2,
        ASKS_LEVEL = 11,
        ASKS_TO_LEAVE = 20,
        ASKS_FIRST = 21, // who comes to him; ASKS_AGAIN once the program has seen a course
        ASKS_AGAIN = 28
    };

    // The command is a template argument so that isAsked<...> can be handed over as a plain
    // condition. A busy caption is not enough: it must be the one of this command.
    template <s32 COMMAND> static bool isAsked() {
        return capIsBusy() &&
               reinterpret_cast<CapCommandHead*>(gCapSelectedSequence) == capFindCommand(COMMAND);
    }
    static bool isInMenu() { return gGameSession->uiOpen; }
    // Between x of -10300 and -10000 she is in neither room, so a wait for one of them can't end
    // halfway through the door.
    static bool isInHall() { return mayWalk() && place()[0] < -10300; }
    static bool isInRange() { return mayWalk() && place()[0] > -10000; }

    /// The answer's number, from 0.
    void answer(s32 number) {
        // The answer is chosen by steps to the right from the first one: number 2 is Right twice,
        // then Cross.
        constexpr s32 READING = 90;
        hold(0, READING);
        for (s32 i = 0; i != number; i++) {
            press(PAD_RIGHT);
        }
        press(PAD_CROSS);
    }
    void openDoor(s32 x, s32 z, s32 yaw) {
        ASSERT_TRUE(goTo(x, z)) << "from " << place()[0] << ", " << place()[2];
        ASSERT_TRUE(turnTo(yaw));
        press(PAD_CROSS);
    }
    void goToHall() {
        openDoor(-9350, 3800, FACING_WEST);
        ASSERT_TRUE(goOnUntil(isInHall));
    }

    void chooseSong() {
        ASSERT_TRUE(goOnUntil(isInMenu));
        hold(0, 30);
        press(PAD_CROSS);
        hold(0, 60);
        press(gPadCancelButtonMask);
        ASSERT_TRUE(holdUntil(0, [] { return !isInMenu(); }));
    }
    void chooseWeapon() {
        ASSERT_TRUE(goOnUntil(isInMenu));
        hold(0, 30);
        press(PAD_CROSS);
        ASSERT_TRUE(goOnUntil(isAsked<ASKS_LEVEL>));
    }
    /// From 0 on.
    void chooseCourse(s32 course) {
        answer(course);
        // The choice only counts once the course's task exists, which can take some frames after
        // the button.
        ASSERT_TRUE(goOnUntil([] { return brinShootingGalleryWork() != nullptr; }));
        EXPECT_EQ(brinShootingGalleryWork()->course, course);
    }
};
