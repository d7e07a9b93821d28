/*
 * Checks that showing Corvey brings up his sleeve and left hand but neither held model, then shows
 * and hides those two by command. Both hang from the same joint, so the test tells them apart only
 * by their order among his children.
 */
#include "actors/tower_scenes.h"
#include "shared/figures/figure_fixture.h"
#include "shared/figures/person_parts.h"

class Corvey : public FigureTest {};

TEST_F(Corvey, HoldsWhatACommandGivesHim) {
    constexpr s32 SLEEVE = 9;
    placeCreature(gActor213000AldoCorveyTaskDescriptors);
    startRoom();
    step(2);
    EXPECT_FALSE(isSeen(creature()));
    show(ACTOR_DRAW_SHOW);
    step();
    EXPECT_TRUE(isPartSeen(SLEEVE) && isPartSeen(PERSON_LEFT_HAND));
    EXPECT_EQ(attachedPartOn(creature(), SLEEVE)->extra.tmd->coords[2].parent, &partOf(creature(), 11));

    // Both hang from one hand.
    const auto held = [] {
        // One bit for each model on the right hand, so 3 means both are seen. The children form a
        // ring: the walk ends on returning to the first, and the break covers a ring with no such
        // model.
        s32 seen = 0, bit = 1;
        const Task* const first = creature()->firstChild;
        for (const Task* part = first; bit == 1 || part != first; part = part->nextSibling) {
            if (part->spawnArg1.value == PERSON_RIGHT_HAND) {
                seen |= isSeen(part) ? bit : 0;
                bit <<= 1;
            } else if (bit == 1 && part->nextSibling == first) {
                break;
            }
        }
        return seen;
    };
    EXPECT_EQ(held(), 0);
    command(0);
    // Either 1 or 2, depending on the order of the children; 3 - file is then the other model's
    // bit.
    const s32 file = held();
    command(2);
    EXPECT_EQ(held(), 3);
    command(1);
    EXPECT_EQ(held(), 3 - file);
    command(3);
    command(7); // nothing
    EXPECT_EQ(held(), 0);
}
