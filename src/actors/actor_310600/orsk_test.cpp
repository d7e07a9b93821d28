// Orsk in the cafeteria, and what the stranger hears of his shots.
#include "actors/tower_scenes.h"
#include "gameplay/effects/effect.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "shared/figures/figure_fixture.h"

namespace {

// Global because the message handler gets nothing but the command; it outlasts a test, so the
// fixture empties it.
std::vector<s32> _gHeard; // the stranger's commands
s32 _hear(const ActorCommand& command) {
    _gHeard.push_back(command.command);
    return 0;
}
constexpr TaskMessageEntry _gStrangerMessages[] = {{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_hear>},
                                                   {TASK_MESSAGE_TABLE_END, nullptr}};
TaskDesc _gStranger =
    taskRow(TASK_PRIORITY_CREATURE, [](Task* task) { task->msgTable = _gStrangerMessages; });

constexpr s32 ORSK = 1; // his placement
constexpr s32 SHOOTS = 1, ARRIVES = 2, RELOADS = 3;

class CafeteriaOrsk : public FigureTest {
protected:
    CafeteriaOrsk() {
        _gHeard.clear();
        // The stranger must come first: Orsk sends his commands to placement 0.
        placeCreature(&_gStranger);
        placeCreature(gActor310600OrskFenwrightTasks, {.x = -400, .z = 700});
        startRoom();
        step(2);
        show(ACTOR_DRAW_SHOW, ORSK);
    }
    /// The frames after which the stranger heard something.
    std::vector<s32> shots(s32 frames) {
        std::vector<s32> heard;
        for (s32 frame = 1; frame <= frames; frame++) {
            // Comparing sizes notes the frame once, even if several commands came in it. Frames
            // count from 1.
            const size_t before = _gHeard.size();
            step();
            if (_gHeard.size() != before) {
                heard.push_back(frame);
            }
        }
        return heard;
    }
};

} // namespace

TEST_F(CafeteriaOrsk, ShootsFiveTimesAndThenTheStrangerGoesDown) {
    // Each frame is one more than the cue frame in the actor, 74 giving 75, because the first
    // update still handles cue frame 0. The sixth command is 7, the fall, and not a shot.
    const std::vector<s32> FRAMES = {75, 96, 118, 138, 160, 224}, COMMANDS = {6, 6, 6, 6, 6, 7};
    play(SHOOTS, ORSK);
    EXPECT_EQ(shots(100), (std::vector<s32>{75, 96}));
    play(SHOOTS, ORSK); // changes nothing
    // The third shot stays at frame 118 of the volley, which is 18 after the first hundred. Had
    // the second request restarted the clip, it would come at 75.
    EXPECT_EQ(shots(200).front(), 118 - 100);
    EXPECT_EQ(_gHeard, COMMANDS);

    // Another volley counts anew.
    _gHeard.clear();
    play(ARRIVES, ORSK);
    // A hundred frames pass the first two shot frames, so this shows that the cues depend on the
    // clip and not just on the counter.
    EXPECT_TRUE(shots(100).empty());
    play(SHOOTS, ORSK);
    EXPECT_EQ(shots(300), FRAMES);
    EXPECT_EQ(_gHeard, COMMANDS);
}

TEST_F(CafeteriaOrsk, DropsCasingsWhenHeReloads) {
    const auto effects = [] { return gRoomEffectState->effectCount; };
    play(RELOADS, ORSK);
    // Twenty updates handle cue frames 0 to 19. Frame 20, at which the casings drop, comes in the
    // next two steps.
    step(20);
    const s32 before = effects();
    step(2);
    EXPECT_GT(effects(), before);
}

/// Only whoever is seen can be touched.
TEST_F(CafeteriaOrsk, IsTouchedWhileHeIsSeen) {
    const WorldCollisionBody* body = gWorldCollisionEnemyBodyListHead;
    // The key is the one that Orsk gives his body when he links it.
    while (body && body->key != 0x30000) {
        body = body->next;
    }
    ASSERT_TRUE(body);
    // Releasing comes right after showing, so it is seen to switch the body off by itself.
    for (const u32 mode : {ACTOR_DRAW_HIDE, ACTOR_DRAW_SHOW, ACTOR_DRAW_RELEASE, ACTOR_DRAW_SHOW_AS_IT_IS}) {
        EXPECT_EQ(show(mode, ORSK), 0);
        EXPECT_EQ((body->flags & WORLD_COLLISION_BODY_PAIR_ENABLED) != 0,
                  mode == ACTOR_DRAW_SHOW || mode == ACTOR_DRAW_SHOW_AS_IT_IS)
            << mode;
    }
    // An unaccepted mode is answered with 1.
    EXPECT_EQ(show(4, ORSK), 1);
}

TEST_F(CafeteriaOrsk, WalksAndThenStandsStill) {
    constexpr ActorTransform THERE = {{900, 0, 700, 0}, {}};
    play(ARRIVES, ORSK);
    tell(ACTOR_MESSAGE_WALK_TO, taskMessageWord(&THERE), 0, ORSK);
    // He has 1300 to go, from x = -400 to 900, and must have arrived by then.
    step(60);
    const MATRIX& place = rootOf(creature(ORSK)).coord;
    EXPECT_NEAR(place.t[0], THERE.pos.vx, 64);
    const GfxCoord& shin = partOf(creature(ORSK), 15);
    const MATRIX before = shin.coord;
    step(7);
    // The joint keeps its turn over seven more frames, so the walking clip is frozen and not just
    // walking on the spot.
    EXPECT_EQ(shin.coord.m[1][1], before.m[1][1]);
    EXPECT_TRUE(_gHeard.empty());
}
