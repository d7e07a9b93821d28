// Every way in which a course ends, played on our own disc: she is free afterwards, and can begin the next
// one.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "shared/scene/heroine.h"
#include "stages/meridane/rooms/brin_shooting_gallery/courses.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"
#include "tour/player_fixture.h"

namespace {

class CourseEnds : public PlayerTest {
protected:
    // The cast relies on `told` being the first member of Work, since brinShootingGalleryWork
    // returns the address of that member. It gives null when no course runs.
    static gallery_courses::Work* work() {
        return reinterpret_cast<gallery_courses::Work*>(brinShootingGalleryWork());
    }
    static bool isOver() { return !brinShootingGalleryWork(); }

    // The weapon must be carried before it can be equipped, and equipped and loaded before the
    // actor takes it over in the last step.
    void takeWeapon() {
        const InventoryItemRange* const carried = inventoryCarriedRange();
        inventoryGiveItem(carried, INVENTORY_ITEM_M93R, 1);
        inventoryGiveItem(carried, INVENTORY_ITEM_9MM_PB, 300);
        equipmentEquipCarriedWeapon(INVENTORY_ITEM_M93R);
        equipmentLoadWeaponConsumable(carried, INVENTORY_ITEM_M93R, INVENTORY_ITEM_9MM_PB,
                                      EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
        playerActorRestoreEquipment();
    }
    /// Where she stands in the courses in which she can't walk.
    static constexpr ActorTransform AT_RAIL = {{-7250, 0, 1700, 0}, {0, 1024, 0, 0}};
    static constexpr ActorTransform ON_RANGE = {{-4300, 0, 1700, 0}, {0, 1024, 0, 0}};
    static constexpr ActorTransform AT_DOOR = {{-9250, 0, 3800, 0}, {0, 3072, 0, 0}};

    /// All lessons have been given.
    void beginAgainstClock(s32 course, const ActorTransform& from = ON_RANGE, u8 view = GALLERY_RANGE_VIEW) {
        // She is placed first and given 20 frames to settle. The gallery's own count of courses
        // begins at 1, that of brinShootingGalleryStartCourse at 0, hence the `course + 1`.
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &from);
        gMcSaveData[0].state.location.view = view;
        hold(0, 20);
        ASSERT_TRUE(isOver());
        shootingGalleryTobrinBeginCourse(course + 1);
        brinShootingGalleryStartCourse(course);
        hold(0, 3);
        ASSERT_TRUE(work());
        // The skipped lessons would have let her go, so it is done by hand. Their other effects
        // are missing too: in the courses in which she stands still the menus remain held.
        gallery_courses::holdHer(*work(), false);
        work()->progress = {.lesson = static_cast<s16>(work()->course->lessons.size())};
    }
    /// Aims and fires; what she hits counts.
    bool shootsSomething() {
        const auto hasHit = [] {
            for (const u8 kills : brinShootingGalleryWork()->kills) {
                if (kills) {
                    return true;
                }
            }
            return false;
        };
        // At most 40 tries of 26 frames each: aim first, then fire while still aiming. It stops at
        // the first kill of any kind.
        for (s32 i = 0; i != 40 && !hasHit(); i++) {
            hold(PAD_SQUARE, 12);
            hold(PAD_SQUARE | PAD_R1, 14);
        }
        return hasHit();
    }
    // Checks one by one what a course may have taken from her: walking, the menus and the change
    // of powers. Results or captions still on the screen are first pressed away.
    void expectFree(const char* after) {
        SCOPED_TRACE(after);
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
        EXPECT_TRUE(isOver());
        EXPECT_FALSE(shootingGalleryTobrinIsTraining());
        EXPECT_EQ(gDisplayState.holdCount, 0);
        EXPECT_FALSE(gAttachmentState.flags & ATTACHMENT_FLAG_SWAP_LOCK);
    }
};

} // namespace

TEST_F(CourseEnds, LeaveHerFree) {
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.view = 8, .warp = 6}));
    takeWeapon();

    beginAgainstClock(1, AT_RAIL);
    EXPECT_TRUE(shootsSomething());
    // One frame left: the next one in which the actors run brings the clock to zero and the course
    // to its ending.
    work()->timeLeft = 1;
    EXPECT_TRUE(pressUntil(PAD_CROSS, isOver)) << "the results don't come";
    expectFree("its time");

    beginAgainstClock(0, AT_RAIL);
    work()->timeLeft = 1;
    EXPECT_TRUE(pressUntil(PAD_CROSS, isOver)) << "nor when she hasn't even aimed";
    expectFree("a nap");

    beginAgainstClock(0, AT_RAIL);
    hold(0, 30);
    press(PAD_SELECT);
    EXPECT_TRUE(capIsBusy()) << "nobody asks";
    // A second hold, which isn't the course's. The course may give back only its own, so exactly
    // one must remain when it is over.
    displayAcquireMenuHold();
    EXPECT_TRUE(pressUntil(PAD_CROSS, isOver) && pressUntil(PAD_CROSS, mayWalk));
    EXPECT_EQ(gDisplayState.holdCount, 1) << "it was somebody else's";
    displayReleaseMenuHold();
    expectFree("Select");

    beginAgainstClock(2);
    hold(0, 30);
    ASSERT_TRUE(goTo(-6350, 5000));
    ASSERT_TRUE(turnTo(3072));
    EXPECT_TRUE(holdUntil(PAD_UP, [] { return capIsBusy() != 0; })) << "nobody asks";
    EXPECT_TRUE(pressUntil(PAD_CROSS, isOver));
    expectFree("the back door");

    beginAgainstClock(4);
    hold(0, 30);
    // Course 4 is interrupted by a lethal hit, and its interruption holds her while the captions
    // are read; two frames are enough to see that.
    brinShootingGalleryWork()->lethalHit = 1;
    hold(0, 2);
    EXPECT_TRUE(gPlayerActorStateTickHeld) << "she goes on";
    EXPECT_TRUE(pressUntil(PAD_CROSS, isOver));
    expectFree("the last hit");

    // Course 3 sets no swap lock, so the wheel can be opened. The course is then cut off from
    // outside, without its ending, and only the release of its task undoes what it held. The next
    // course must still be able to begin.
    beginAgainstClock(3);
    EXPECT_TRUE(shootsSomething());
    EXPECT_TRUE(pressUntil(
        PAD_TRIANGLE, [] { return gAttachmentState.mode == ATTACHMENT_MODE_WHEEL_OPEN; }, 5));
    press(PAD_TRIANGLE);
    brinShootingGalleryEndCourse();
    shootingGalleryTobrinForgetTraining();

    beginAgainstClock(2, AT_DOOR, GALLERY_RETURN_VIEW);
    hold(0, 30);
    const auto isInHall = [] {
        constexpr s32 HALL_EAST = -10300;
        // The player's slot is looked at first because she may be absent while the rooms change,
        // and place() needs her.
        return gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) && place()[0] < HALL_EAST;
    };
    EXPECT_TRUE(pressUntil(PAD_CROSS, isInHall));
    expectFree("the door to the hall");
}
