// The flash of a battery's shot goes with the weapon, lights the room and is soon over.
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/equipment.h"
#include "gameplay/light/lights.h"
#include "main/tasks/task.h"

namespace {

class BatteryShot : public AimTest {
protected:
    BatteryShot() : AimTest(INVENTORY_ITEM_P229) {}

    static const Task* flash() {
        // The flash is known by its callback, looked up in the effect bank. Released tasks may
        // still be in the list and are passed over.
        const TaskFunc callback = taskGetDesc(TASK_BANK_EFFECT, 0x40)->callback;
        for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            if (task->callback == callback && task->bodyKind != TASK_BODY_RELEASED) {
                return task;
            }
        }
        return nullptr;
    }
};

TEST_F(BatteryShot, FlashesAtTheMuzzle) {
    start(3);
    equipmentInitializeWeaponSupplies();
    aim();
    hold(PAD_R2, 1);
    // Starts above the largest s16, so the first scale passes and each later one has to be smaller
    // than the last.
    s32 frames = 0, lit = 0, size = 1 << 15;
    for (s32 i = 0; i < 30; i++) {
        hold(0, 1);
        lit += gWorldCoordTransientPointLights[0].framesLeft > 0;
        if (const Task* const task = flash()) {
            frames++;
            // The flash hangs on the weapon's root, and so moves with it.
            EXPECT_EQ(effectCoordOf(task)->parent, &playerActorRoot(actor().equipmentTasks[1]));
            EXPECT_LT(effectWorkOf(task)->scale, size);
            size = effectWorkOf(task)->scale;
        }
    }
    // In its seventh frame it ends.
    EXPECT_EQ(frames, 6);
    // The light is counted apart from the flash, as it burns for fewer frames.
    EXPECT_GE(lit, 3);
    EXPECT_EQ(gWorldCoordTransientPointLights[0].framesLeft, 0);
    // The battery leaves the three rounds untouched.
    EXPECT_EQ(rounds(), 3);
}

} // namespace
