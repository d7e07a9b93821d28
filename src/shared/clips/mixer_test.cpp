/*
 * Steps a ClipMixer on a made figure of three parts and checks how clips begin, blend, mix and
 * fade, and how the head turns. The creature's own state does no more than allocate its work; the
 * tests call clipMixerStep() themselves, so the mixer moves on just when they say. Its three clips
 * share the same data and differ by number alone. The traits are handed over at each step, so a
 * test may change them in between, except for the tracks, which start() takes.
 */
#include "shared/clips/mixer.h"

#include "gameplay/areas/room_fixture.h"
#include "main/models/model_fixture.h"
#include "main/tasks/task_rows.h"
#include "shared/kit/creature.h"
#include "shared/kit/joints.h"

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
AnimationSet* const _gClips[] = {const_cast<AnimationSet*>(&_gClip), const_cast<AnimationSet*>(&_gClip),
                                 const_cast<AnimationSet*>(&_gClip)};

// Part 1 needs a share here, as the mixer reads the end of the second clip from it.
constexpr s16 _gMixed[] = {0, 2048, 2048};
constexpr TurnedJoint _gHead[] = {{.joint = HEAD, .divisor = 3, .times = 2}};

class Dancer : public RoomTest {
protected:
    Dancer() {
        placeCreature(&mRow);
        startRoom();
        // The work must exist before clips() reaches into it, and the creature's task allocates it
        // when it first runs.
        step(2);
        traits.clips = _gClips;
        clips().start(traits, creature(), 0);
    }
    ClipMixer<PARTS>& clips() { return workOf<DancerWork>(creature()).clips; }
    s32 framesOfFlinch() {
        clips().mix(1);
        s32 frames = 0;
        // The bound of 100 frames ends the loop even if the second clip never does.
        for (; clips().isMixing && frames < 100; frames++) {
            clipMixerStep(clips(), traits);
        }
        return frames;
    }

    MixerSpec traits = {.mixed = _gMixed, .look = {.joints = _gHead, .limit = 1024, .rate = 256}};
    MadeModel mBody = madeFigure(PARTS, 0x606060);
    TaskDesc mRow = taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gDancerStates>, mBody.finish());
};

} // namespace

// Three times the rate should take a third of the frames; 2 frames are left for rounding and for
// the step that starts the clip.
TEST_F(Dancer, FlinchesAtItsOwnPace) {
    const s32 slowly = framesOfFlinch();
    traits.mixedRate = 3 * ANIMATION_RATE_ONE;
    EXPECT_NEAR(framesOfFlinch(), slowly / 3, 2);
}

TEST_F(Dancer, TurnsItsHeadByItsShare) {
    // At 256 a frame, 20 frames are more than enough to reach the limit of 1024. The head takes
    // two thirds of that, about 682.
    clips().lookTarget = 3000; // farther than it can
    for (s32 frame = 0; frame < 20; frame++) {
        clipMixerStep(clips(), traits);
    }
    EXPECT_NEAR(headingOf(partOf(creature(), HEAD).coord), 1024 * 2 / 3, 4);
}

/// From a row for any clip, unless one in front of it fits.
TEST_F(Dancer, BlendsAsTheFirstFittingRowSays) {
    // From 0 to 2 both rows fit and the first gives 3. From 1 to 2 the first row fails, so the
    // second gives 7.
    constexpr ClipBlend BLENDS[] = {{0, 2, 3}, {ANY_CLIP, 2, 7}};
    traits.blends = BLENDS;
    const auto framesTo = [this](s16 from, s16 to) {
        clips().restart(from);
        clipMixerStep(clips(), traits);
        clips().blendTo(to);
        clipMixerStep(clips(), traits);
        return clips().main.context.slots[1].timeSpan / ANIMATION_RATE_ONE;
    };
    EXPECT_EQ(framesTo(0, 2), 3);
    EXPECT_EQ(framesTo(1, 2), 7);
}

TEST_F(Dancer, ASecondClipComesAndGoesByAndBy) {
    traits.fade = 1024;
    clips().mix(1);
    clipMixerStep(clips(), traits);
    // The step that starts the second clip leaves the share alone; the fade adds its first 1024 in
    // the step after.
    EXPECT_EQ(clips().share, 0);
    clipMixerStep(clips(), traits);
    EXPECT_EQ(clips().share, 1024);
    // This mixes the clip in anew while 1024 of it still shows, so the fade goes on from there.
    // After the 24 frames of the clip it takes four more to go out.
    const s32 rest = framesOfFlinch();
    EXPECT_GT(rest, 24);
    EXPECT_LT(rest, 24 + 12);
    EXPECT_EQ(clips().share, 0);
}

/// A script may name any number.
TEST_F(Dancer, IgnoresAClipThatItDoesNotHave) {
    clips().restart(1);
    clipMixerStep(clips(), traits);
    // One just behind the last clip, one far behind, and a negative one. Both rigs are asked for
    // it, and clip 1 has to go on.
    for (const s16 missing : {3, 900, -5}) {
        clips().restart(missing);
        clips().mix(missing);
        clipMixerStep(clips(), traits);
        EXPECT_EQ(clips().main.playing, 1);
    }
}

TEST_F(Dancer, PartsMayFollowOtherTracks) {
    constexpr u8 TRACKS[PARTS] = {0, 0, 1};
    traits.tracks = TRACKS;
    // The constructor has started the mixer without tracks, so it is emptied and started again to
    // take them.
    clips() = {};
    clips().start(traits, creature(), 0);
    clipMixerStep(clips(), traits);
    // Track and joint are separate numbers: the head reads track 1 but still moves joint 2.
    EXPECT_EQ(clips().main.context.slots[HEAD].trackIndex, 1);
    EXPECT_EQ(clips().main.context.slots[HEAD].coordIndex, HEAD);
    EXPECT_EQ(clips().main.context.slots[1].sets, nullptr) << "no clip moves it";
}
