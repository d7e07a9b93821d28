/*
 * Spawns Orsk away from the origin and checks that he still starts there, visible, and that
 * placing him moves him and undoes an earlier hiding.
 */
#include "actors/tower_scenes.h"
#include "main/frame/frame_fixture.h"
#include "shared/figures/figure_fixture.h"
#include "vantic/libgpu.h"

class SanctuaryOrsk : public FigureTest {};

TEST_F(SanctuaryOrsk, LiesAtTheOriginUntilHeIsPlaced) {
    placeCreature(&gActor210700OrskFenwrightTaskDesc, {.x = 300, .z = 400});
    startRoom();
    step(2);
    const MATRIX& root = rootOf(creature()).coord;
    EXPECT_TRUE(isSeen(creature()));
    EXPECT_EQ(root.t[0], 0);
    show(ACTOR_DRAW_HIDE);
    place({{250, 0, 650, 0}, {}});
    EXPECT_TRUE(isSeen(creature())) << "whoever places him shows him";
    EXPECT_EQ(root.t[2], 650);
}
