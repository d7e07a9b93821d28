/*
 * Checks how fast a mixed-in clip ends and how far a head turns, on a model of three parts that is
 * built here and placed as a creature. The creature's only state allocates its work and plays
 * nothing, so the clips advance when a test steps the mixer. Both clips are the same still pose,
 * which leaves the count of frames and the turned joint to be measured.
 */
#include "shared/actor/mixer.h"

#include "gameplay/areas/room_fixture.h"
#include "main/models/model_fixture.h"
#include "main/tasks/task_rows.h"
#include "shared/actor/creature.h"
#include "shared/actor/joints.h"

#include <iterator>

namespace {

constexpr s32 PARTS = 3;
constexpr u8 HEAD = 2;

struct DancerWork {
    ModelLight light;
    ClipMixer<PARTS> clips;
};
void _dance(Enemy* enemy, Task* task) {
    if (!task->work) {
        enemyAllocWork<DancerWork>(enemy, task);
    }
}
constexpr EnemyTaskFunc _gDancerStates[] = {_dance};

// A clip of one pose, which lasts 24 frames.
constexpr AnimationRecord _gRecords[] = {{0, 1, 4}, {0, 24, 4}, {0, 0, 0xC5}};
constexpr u16 _gStarts[PARTS] = {};
constexpr u32 _gTurns[] = {0};
constexpr AnimationSet _gClip = {_gRecords, _gStarts, {nullptr, nullptr, nullptr, nullptr, _gTurns}};
// The main clip is started as number 0 and the flinch is mixed in as number 1, so both entries are
// needed.
constexpr const AnimationSet* _gClips[] = {&_gClip, &_gClip};

// Half of each clip for every part but the root. Part 1 must have a share, as the mixer tells the
// end of the flinch by it.
constexpr s16 _gMixed[] = {0, 2048, 2048};
constexpr TurnedJoint _gHead[] = {{.joint = HEAD, .divisor = 3, .times = 2}};

class Dancer : public RoomTest {
protected:
    Dancer() {
        placeCreature(&mRow);
        startRoom();
        step(2);
        traits.clips = const_cast<AnimationSet* const*>(_gClips);
        clips().start(traits, creature(), 0);
    }
    ClipMixer<PARTS>& clips() { return workOf<DancerWork>(creature()).clips; }
    s32 framesOfFlinch() {
        clips().mix(1);
        s32 frames = 0;
        // The cap ends the loop if the flinch never settles.
        for (; clips().isMixing && frames < 100; frames++) {
            clipMixerStep(clips(), traits);
        }
        return frames;
    }

    MixerSpec traits = {.mixed = _gMixed, .look = {.joints = _gHead, .limit = 1024, .rate = 256}};
    MadeModel mBody = madeFigure(PARTS, 0x606060);
    // Has to stay below mBody: members are initialised in the order of their declaration, and this
    // one uses the finished body.
    TaskDesc mRow = taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gDancerStates>, mBody.finish());
};

} // namespace

TEST_F(Dancer, FlinchesAtItsOwnPace) {
    const s32 slowly = framesOfFlinch();
    traits.mixedRate = 3 * ANIMATION_RATE_ONE;
    // Three times the rate takes a third of the frames, give or take 2 for whole frames.
    EXPECT_NEAR(framesOfFlinch(), slowly / 3, 2);
}

TEST_F(Dancer, TurnsItsHeadByItsShare) {
    clips().lookTarget = 3000; // farther than it can
    // At 256 a frame the limit of 1024 is reached after 4 frames and the target of 3000 after 12,
    // so 20 are enough for the head to rest at 1024 * 2 / 3 = 682.
    for (s32 frame = 0; frame < 20; frame++) {
        clipMixerStep(clips(), traits);
    }
    EXPECT_NEAR(headingOf(partOf(creature(), HEAD).coord), 1024 * 2 / 3, 4);
}
