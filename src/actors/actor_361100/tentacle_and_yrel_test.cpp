/*
 * Sends each figure its strokes and compares how far it has gone with velocity times frames, then
 * sends a number past both tables and expects both to be gone. For the tentacle's second stroke,
 * -11166326 / 65536 is -170.38, and 27 frames of that make -4600. Each way is measured from where
 * the figure then stands, so nothing is placed in between.
 */
#include "actors/shelter_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/scripts/script_rows.h"
#include "main/models/model_object.h"
#include "main/tasks/messages.h"
#include "shared/moves/steering.h"

namespace {

class PodFigures : public RoomTest {
protected:
    PodFigures() {
        placeCreature(&gActor361100TentacleTaskDesc);
        placeCreature(&gActor361100YrelTaskDesc);
        startRoom();
        step(2);
    }
    static void command(s32 who, u16 number) {
        // `_obey` looks at the number alone, not at the context.
        const ActorCommand words = {.context = {.bytes = {4, 22}}, .command = number};
        taskMessageDispatch(creature(who), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&words), 0);
    }
};

TEST_F(PodFigures, AreMovedByStrokesAndLeave) {
    // The longest stroke lasts 160 frames, so 200 also show that each one stops.
    constexpr s32 TENTACLE = 0, YREL = 1, LONGER_THAN_ANY = 200;
    constexpr struct {
        s32 who;
        u16 number;
        VECTOR3 moved;
    } STROKES[] = {{TENTACLE, 1, {-239, -8289, 302}},
                   {TENTACLE, 2, {-1402, -4600, 768}},
                   {TENTACLE, 3, {1446, 6793, -4436}},
                   {YREL, 1, {0, 450, 0}}};
    for (const auto& [who, number, moved] : STROKES) {
        SCOPED_TRACE(testing::Message() << who << ", stroke " << number);
        const VECTOR3 from = placeOf(modelObjectFrameOf(creature(who))->coord);
        command(who, number);
        step(LONGER_THAN_ANY);
        const VECTOR3 to = placeOf(modelObjectFrameOf(creature(who))->coord);
        EXPECT_NEAR(to.vx - from.vx, moved.vx, 1);
        EXPECT_NEAR(to.vy - from.vy, moved.vy, 1);
        EXPECT_NEAR(to.vz - from.vz, moved.vz, 1);
    }
    command(TENTACLE, 65535);
    command(YREL, 65535);
    step(10);
    EXPECT_EQ(creature(TENTACLE), nullptr);
    EXPECT_EQ(creature(YREL), nullptr);
}

} // namespace
