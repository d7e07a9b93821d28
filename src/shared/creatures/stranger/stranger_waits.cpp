// How strangers wait for her: they lie in a corner, sleep where a script has laid them, or stand and stare.
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "shared/creatures/stranger/stranger.h"
#include "shared/kit/joints.h"
#include "shared/moves/senses.h"

#include <algorithm>

namespace stranger {

namespace {

/// On the patio.
constexpr s32 SOUND_SLEEPER = 0x51030008;

// The kind's own distance wins when it has one. Zero stands for none, and then the tuning's
// noticing distance is used.
bool _wakes(const Task* task, const StrangerWork& stranger) {
    const s32 own = stranger.kind->wakesWithin;
    return isSheWithin(rootOf(task), own ? own : stranger.tuning.noticesWithin);
}

/// Now and then it stirs.
void _stir(Enemy* enemy, Task* task, StrangerWork& stranger) {
    ClipMixerState& clips = stranger.clips;
    strangerAnimate(enemy, task, stranger);
    // Tested after the first strangerAnimate(), so the flags are those of this frame. The coin is
    // tossed only when the lurking clip has looped, so about every second loop leads to a stir,
    // and the end of the stir leads back.
    const bool stirs = clips.main.clip == STRANGER_LURK && clips.hasLooped() && randomNext() & 1;
    if (stirs || (clips.main.clip == STRANGER_STIR && clips.hasEnded())) {
        clips.blendTo(stirs ? STRANGER_STIR : STRANGER_LURK);
        strangerAnimate(enemy, task, stranger);
    }
}

} // namespace

void strangerLurk(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s16 ALERT_FRAMES = 2400;
    if (stranger.isNew) {
        strangerAppear(enemy, task, stranger);
        setGridOn(stranger.feet.body, false);
        stranger.clips.blendTo(STRANGER_LURK);
        stranger.clips.rate = stranger.pace;
        // Counts the frames of full alertness. Once it has passed ALERT_FRAMES it stays there, and
        // from then on about one frame in 16 is skipped whole: no look, no listening, no
        // animation.
        stranger.timer = 1;
    } else if (stranger.timer <= ALERT_FRAMES) {
        stranger.timer++;
    } else if ((randomNext() & 15) == 0) {
        return; // it nods off
    }
    if (_wakes(task, stranger) || hears(stranger.kind->wokenBy)) {
        stranger.become(STRANGER_NOTICES);
    }
    _stir(enemy, task, stranger);
}

// Has the shape of the kind's `dream` hook, which strangerSleep() calls only when the pose
// changes. Called that way, it bleeds once on reaching the pose, not in each frame that the pose
// lasts.
void strangerDream(const Task* task, s32 pose) {
    constexpr s32 BLEEDS_POSE = 4;
    if (pose == BLEEDS_POSE) {
        strangerBleed(task);
    }
}

void strangerWakeUp(const Enemy* enemy) {
    // Moves the number above the low 12 bits of the key up to bit 8 of the sound. With a key of
    // 0x3005 the voice is 0x300, and 0x51030308 is stopped besides the plain sound. Number 0 would
    // only name the plain one again.
    const s32 voice = enemy->placeKey >> 12 << 8;
    sndEvtRequestScriptStop(SOUND_SLEEPER, 1);
    if (voice) {
        sndEvtRequestScriptStop(SOUND_SLEEPER | voice, 1);
    }
}

void strangerSleep(Enemy* enemy, Task* task, StrangerWork& stranger) {
    const StrangerKind& kind = *stranger.kind;
    if (stranger.isNew) {
        strangerAppear(enemy, task, stranger);
        stranger.clips.restart(STRANGER_SLEEP);
        stranger.clips.rate = ANIMATION_RATE_ONE;
        stranger.clips.look = stranger.clips.lookTarget = 0;
        // Here `counter` holds the last pose seen. Starting at 0, it keeps pose 0 from counting as
        // a change in the first frame.
        stranger.counter = 0;
        if (kind.moans) {
            enemySound(enemy, SOUND_SLEEPER, rootOf(task));
        }
    }
    strangerAnimate(enemy, task, stranger);
    const s16 pose = static_cast<s16>(clipPose(stranger.clips.main.context));
    if (pose != stranger.counter) {
        // Called without a test for null, so a kind that sleeps must have a `dream`.
        kind.dream(task, pose);
        stranger.counter = pose;
    }
    if (_wakes(task, stranger)) {
        strangerMeetHer(task, stranger);
    }
    // Asked apart from her distance and after it, so a noise has the last word on what comes next.
    if (hears(kind.wokenBy)) {
        stranger.become(STRANGER_NOTICES);
    }
}

/// Only its head follows her.
void strangerStare(Enemy* enemy, Task* task, StrangerWork& stranger) {
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, stranger.kind->staresIn);
        setGridOn(stranger.feet.body, false);
        strangerAnimate(enemy, task, stranger);
        // Leaves before hasEnded() is asked, so the clip just taken up gets its first frame.
        return;
    }
    if (stranger.clips.hasEnded()) {
        stranger.become(STRANGER_CHASES);
    }
    strangerTurnToHer(task, stranger, 0);
    strangerAnimate(enemy, task, stranger);
}

/// Nothing but its head moves. Whoever grabs does so when it has found her.
void strangerWatch(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 LOOK_RATE = 40;
    ClipMixerState& clips = stranger.clips;
    if (stranger.isNew) {
        strangerAppear(enemy, task, stranger);
        setLockable(enemy, false);
        setGridOn(stranger.feet.body, false);
        clips.rate = ANIMATION_RATE_ONE;
        clips.isMixing = false;
        clips.look = clips.lookTarget = 0;
    }
    const s32 turn = turnToHer(rootOf(task));
    // The look moves by 40 a frame at most, and by less at the end, so it can meet `turn` exactly.
    // From 0 towards 100 it goes 40, 80, 100.
    clips.lookTarget =
        static_cast<s16>(clips.lookTarget + std::clamp(turn - clips.lookTarget, -LOOK_RATE, LOOK_RATE));
    // A kind without `mayGrab` never attacks from here. The others are asked only in frames in
    // which the look has caught up with her.
    if (clips.lookTarget == turn && stranger.kind->mayGrab && stranger.kind->mayGrab(task, stranger)) {
        stranger.become(STRANGER_ATTACKS);
    }
    rootOf(task).composeStamp = 0;
    clips.restart(STRANGER_WATCH); // it holds its first pose
    strangerAnimate(enemy, task, stranger);
    strangerCoolDown(stranger);
}

} // namespace stranger
