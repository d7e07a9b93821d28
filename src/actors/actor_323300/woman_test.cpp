/*
 * Drives the woman by the commands of her scene and checks her turn, the stranger's growth and
 * removal, and her absence once the ambush was seen. The stranger is looked up as her child, and
 * its progress is read from the shading word, which holds its share of her shape.
 */
#include "actors/actor_323300/actor_323300.h"
#include "actors/town_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/messages.h"
#include "main/tasks/task_children.h"
#include "shared/figures/figure.h"
#include "vantic/libgte.h"

namespace {

constexpr u16 SHOWS = 0, GROWS = 10, STRANGER_GOES = 11, TURNS = 12;

class ToiletWoman : public RoomTest {
protected:
    ToiletWoman() { placeCreature(gActor323300WomanStrangerTaskDescriptors); }
    // Apart from the constructor, so that a test can set story flags before her task first runs.
    void start() {
        startRoom();
        step(2);
    }
    static void command(u16 number, const ActorTransform* place = nullptr) {
        const ActorCommand command = {.context = {}, .command = number};
        taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command),
                            taskMessageWord(place));
    }
    static Task* stranger() { return taskChild(creature(), actor_323300::strangerTask); }
};

} // namespace

TEST_F(ToiletWoman, TurnsRoundAndStands) {
    start();
    command(SHOWS);
    const ActorTransform wanted = {{}, {0, 512, 0, 0}};
    command(TURNS, &wanted);
    EXPECT_EQ(workOf<FigureWork>(creature()).rig.clip, 2);
    // From the stall's yaw of -1024 to 512 are 1536 units; at 64 a frame that takes 24 frames,
    // with 2 to spare.
    step((512 + 1024) / 64 + 2);
    EXPECT_EQ(workOf<FigureWork>(creature()).rig.clip, 3);
    EXPECT_NEAR(ratan2(rootOf(creature()).coord.m[0][2], rootOf(creature()).coord.m[2][2]), 512, 2);
}

/// It melts out of her shape within 128 frames, and leaves the model as it was whenever it ends.
TEST_F(ToiletWoman, GrowsIntoAStranger) {
    start();
    command(GROWS);
    ASSERT_TRUE(stranger());
    EXPECT_EQ(rootOf(stranger()).coord.t[0], rootOf(creature()).coord.t[0]);
    step(60);
    // The clock starts at 12288 and loses 64 a frame, so the share stays at its top of 4095 for
    // the first 64 frames.
    EXPECT_EQ(stranger()->extra.tmd->shading.word, 4095);
    step(36);
    // After 96 frames the clock is at 6144, and less 4096 that leaves 2048. The tolerance of 130
    // allows for two frames' difference.
    EXPECT_NEAR(stranger()->extra.tmd->shading.word, 2048, 130);
    step(36);
    EXPECT_EQ(stranger()->extra.tmd->shading.word, 0);
    command(STRANGER_GOES);
    EXPECT_EQ(stranger(), nullptr);
    command(STRANGER_GOES); // the skip script says it again
    EXPECT_EQ(stranger(), nullptr);
    step(5);
}

TEST_F(ToiletWoman, HasGoneOnceTheSceneWasSeen) {
    gameFlagSetNibble(GAME_FLAG_TOILET_AMBUSH_SEEN, 1);
    start();
    EXPECT_EQ(creature(), nullptr);
}
