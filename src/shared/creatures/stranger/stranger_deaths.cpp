// How strangers end: hidden by a script, burnt where they lie, or in pieces, while their legs may walk on.
#include "gameplay/effects/effect.h"
#include "shared/creatures/stranger/stranger.h"
#include "shared/hits/death.h"
#include "shared/kit/joints.h"

namespace stranger {

namespace {

/// A frame of its fire, in which it sinks.
void _burn(Enemy* enemy, Task* task, StrangerWork& stranger, s32 fireSize) {
    // All three marks are compared with stranger.timer, which the calling state must raise by
    // exactly one a frame. The pay hangs on an equality with 25, so a jump past that number would
    // skip it.
    constexpr s16 PAYS_FRAME = 25, FIRE_FRAME = 30, GONE_FRAME = 64;
    constexpr s32 SINKS_FROM = 20;
    const s16 frame = stranger.timer;
    if (frame == PAYS_FRAME) {
        strangerPay(task, stranger);
    }
    // Its chest lies on the ground by then.
    burnCorpse(enemy, task, frame, {FIRE_FRAME, GONE_FRAME, fireSize, STRANGER_CHEST});
    if (frame > PAYS_FRAME) {
        const StrangerKind& kind = *stranger.kind;
        GfxCoord& root = rootOf(task);
        strangerFace(task, stranger, headingOf(root.coord));
        // The height is worked out from the frame number, not from the last height, so errors
        // can't add up. It begins after frame 25 but measures from 20: the first sinking frame,
        // 26, already takes off six times sinksBy.
        root.coord.m[1][1] = static_cast<s16>(kind.scale - kind.sinksBy * (frame - SINKS_FROM));
    }
}

void _dropOut(Enemy* enemy, StrangerWork& stranger) {
    setLockable(enemy, false);
    setBodyOn(stranger.strike.body, false);
    stranger.clips.lookTarget = 0;
}

void _burst(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 LOOK = 0x10300;
    static constexpr SVECTOR AT = {100, 0, 0, 0};
    _dropOut(enemy, stranger);
    // Dodging and circling set this radius to narrowRadius. A death in the middle of either would
    // otherwise keep the narrow one.
    stranger.body.body.radius = stranger.kind->body.radius;
    effectSpawn(EFFECT_030, &partOf(task, STRANGER_HIPS), LOOK, &AT);
}

} // namespace

// May be called from several states and more than once: isPaid lets the battle reference go a
// single time. While the hold is on, nothing happens and isPaid stays false, so a later call can
// still pay.
void strangerPay(Task* task, StrangerWork& stranger) {
    if (!stranger.isPaid && !stranger.hold.isOn) {
        stranger.isPaid = true;
        sceneReleaseBattleRefWithRewards(task, 0);
    }
}

void strangerHide(Enemy* enemy, Task* task, StrangerWork& stranger) {
    if (stranger.isNew) {
        _dropOut(enemy, stranger);
        setGridOn(stranger.feet.body, false);
        task->extra.tmd->flags |= TMD_HIDDEN;
        if (stranger.isDead) {
            strangerPay(task, stranger); // a script may hide one that just falls
        }
    }
}

void strangerBurn(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 FIRE_SIZE = 3;
    constexpr s16 LAST_FRAME = 1024;
    if (stranger.isNew) {
        _dropOut(enemy, stranger);
        setGridOn(stranger.feet.body, false);
        task->extra.tmd->flags = 0;
        stranger.timer = 1;
    } else if (stranger.timer <= LAST_FRAME) {
        // The count stops at 1025, which keeps the s16 timer from overflowing however long this
        // state lasts.
        stranger.timer++;
        _burn(enemy, task, stranger, FIRE_SIZE);
    }
}

// Unlike a burning one, it pays on its first frame. The timer is set to 0 and raised in the same
// call, so throwPieces sees 1 to 61 without a gap.
void strangerBurst(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s16 LAST_FRAME = 61;
    if (stranger.isNew) {
        _burst(enemy, task, stranger);
        setGridOn(stranger.feet.body, false);
        task->extra.tmd->flags = TMD_HIDDEN;
        stranger.timer = 0;
        strangerPay(task, stranger);
    }
    stranger.timer++;
    throwPieces(task, stranger.kind->pieces, EFFECT_BURST_BODY_PART_BANK10, stranger.timer);
    if (stranger.timer == LAST_FRAME) {
        stranger.become(STRANGER_IS_HIDDEN);
    }
}

namespace {

void _walkOn(Task* task, StrangerWork& stranger) {
    constexpr s16 WALKS_FRAMES = 15;
    ClipMixerState& clips = stranger.clips;
    // It collapses at the end of a walk loop, and not before frame 16, so the stride isn't cut in
    // the middle.
    if (stranger.timer > WALKS_FRAMES && clips.hasLooped()) {
        clips.restart(STRANGER_COLLAPSE);
        clips.rate = ANIMATION_RATE_ONE;
        clips.isMixing = false;
    }
    strangerStep(rootOf(task), stranger, stranger.kind->walkStep);
    strangerLeaveWalls(task, stranger);
    throwPieces(task, stranger.kind->upperPieces, EFFECT_BURST_BODY_PART_BANK10, stranger.timer);
}

/// All that its chest carries.
void _hideUpperBody(const Task* task, s32 end) {
    // Zeroed matrices shrink the parts to nothing while their offsets stay. `end` itself is not
    // hidden.
    for (s32 part = STRANGER_CHEST; part < end; part++) {
        GfxCoord& joint = partOf(task, part);
        for (s16(&row)[3] : joint.coord.m) {
            row[0] = row[1] = row[2] = 0;
        }
        joint.composeStamp = 0;
    }
}

} // namespace

void strangerLegsWalkOn(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 FIRE_SIZE = 2;
    constexpr s16 LAST_FRAME = 64;
    ClipMixerState& clips = stranger.clips;
    if (stranger.isNew) {
        _burst(enemy, task, stranger);
        setGridOn(stranger.feet.body, true);
        clips.blendTo(STRANGER_WALK);
        clips.rate = ANIMATION_RATE_ONE;
        stranger.timer = 0;
    }
    // One timer serves three phases: it counts the frames of walking, is held at 0 during the
    // collapse, then counts the frames of fire.
    stranger.timer++;
    if (clips.main.clip == STRANGER_WALK) {
        _walkOn(task, stranger);
    } else if (!clips.hasEnded()) {
        // Held at 0 so that the first frame of _burn is 1. Left over from the walk, the count
        // could already be past the frames that pay and that end the state.
        stranger.timer = 0;
    } else {
        _burn(enemy, task, stranger, FIRE_SIZE);
        if (stranger.timer == LAST_FRAME) {
            stranger.become(STRANGER_IS_HIDDEN);
        }
    }
    strangerAnimate(enemy, task, stranger);
    // Must follow strangerAnimate, in every frame, or the clip's pose would bring the upper body
    // back.
    _hideUpperBody(task, stranger.kind->upperEnd);
}

} // namespace stranger
