/*
 * Puts two chasers into one fixture room and speaks to them by task message, as a room or a script
 * would. The tests check that a command counts only with the chaser's own key, that commands move,
 * place and hide it, and that a script's request shows it and plays a clip. Results are read from
 * the model's flags, the clip mixer, the effect count and the sounds started, so the room has to
 * be stepped between a message and most checks.
 */
#include "actors/actor_323000/scene_chaser.h"

#include "actors/town_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scripts/script.h"
#include "gameplay/scripts/script_rows.h"
#include "main/models/model_object.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"

#include <algorithm>

namespace {

using namespace actor_323000;

class SceneChaser : public RoomTest {
protected:
    // The order of placement gives the numbers that the tests use: 0 for the main street, 1 for
    // the breezeway.
    SceneChaser() {
        placeCreature(&gActor323000DesertChaserTaskDesc);
        placeCreature(&gActor323400DesertChaserTaskDesc, {.x = ROOM_WEST + 700, .z = ROOM_MIDDLE_Z});
        startRoom();
        step(2);
    }
    static s32 tell(s32 number, u16 key, u16 command) {
        const ActorCommand message = {.context = {.key = key}, .command = command};
        return taskMessageDispatch(creature(number), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&message),
                                   0);
    }
    static u16 flags(s32 number) { return creature(number)->extra.tmd->flags; }
    static s16 clip(s32 number) { return workOf<SceneChaserWork>(creature(number)).clips.main.playing; }
    // Counts from 1, so a sound in the very next step gives 1. After 59 silent steps it gives -1,
    // which no test expects. The room stays at the frame where the sound was heard.
    s32 framesUntilHeard(s32 sound) {
        for (s32 frame = 1; frame < 60; frame++) {
            step();
            if (std::ranges::count(soundsStarted, sound)) {
                return frame;
            }
        }
        return -1;
    }
};

constexpr s32 MAIN_STREET = 0, BREEZEWAY = 1;

} // namespace

TEST_F(SceneChaser, MovesWhenItsOwnRoomTellsIt) {
    EXPECT_TRUE(flags(MAIN_STREET) & TMD_HIDDEN);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    tell(MAIN_STREET, 0x1602, 3);
    step();
    EXPECT_TRUE(flags(MAIN_STREET) & TMD_HIDDEN) << "that was for the other one";

    tell(MAIN_STREET, 0x0202, 3);
    // Taken after the command but before any step, so that the dust of the move counts as a rise.
    const s16 effects = gRoomEffectState->effectCount;
    EXPECT_EQ(framesUntilHeard(0x4001000D), 33);
    EXPECT_EQ(clip(MAIN_STREET), 14);
    EXPECT_GT(gRoomEffectState->effectCount, effects) << "it lands in dust, whatever the view says";
    tell(MAIN_STREET, 0x0202, 2);
    step();
    EXPECT_TRUE(flags(MAIN_STREET) & TMD_HIDDEN);
}

TEST_F(SceneChaser, EntersTheBreezewayFromOnePlace) {
    tell(BREEZEWAY, 0x1602, 1);
    EXPECT_EQ(modelObjectFrameOf(creature(BREEZEWAY))->coord.t[0], 17200);
    EXPECT_EQ(framesUntilHeard(0x4001010E), 11) << "with the voice of its placement";
    tell(BREEZEWAY, 0x1602, 3);
    step();
    EXPECT_EQ(clip(BREEZEWAY), 13);
}

TEST_F(SceneChaser, PlaysWhatAScriptAsksFor) {
    const AnimationPlayRequest* const lunge = scriptPose(CHASER_LUNGE);
    taskMessageDispatch(creature(), ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(lunge), 0);
    step(12);
    EXPECT_EQ(clip(MAIN_STREET), CHASER_LUNGE);
    EXPECT_FALSE(flags(MAIN_STREET) & TMD_HIDDEN);
    const s32 pose = clipPose(workOf<SceneChaserWork>(creature()).clips.main.context);
    // The same request again: a pose below the one reached after 12 steps shows that the clip
    // restarted instead of running on.
    taskMessageDispatch(creature(), ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(lunge), 0);
    step();
    EXPECT_LT(clipPose(workOf<SceneChaserWork>(creature()).clips.main.context), pose) << "anew";
}
