// How strangers end: hidden by a script, burnt where they lie, or in pieces, while their legs may walk on.
#include "gameplay/effects/effect.h"
#include "gameplay/light/lights.h"
#include "shared/actor/joints.h"
#include "shared/creatures/stranger/stranger.h"

namespace stranger {

namespace {

constexpr s32 COLOR_BURNING = 1, COLOR_CHARRED = 2;

/// However it has died, the battle gets its reward once.
void _pay(Task* task, StrangerWork& stranger) {
    if (!stranger.isPaid) {
        stranger.isPaid = true;
        sceneReleaseBattleRefWithRewards(task, 0);
    }
}

/// By the frame. The scene may have shown or hidden it meanwhile.
u16 _flagsOf(s16 frame) {
    constexpr s16 TRANSLUCENT_FRAME = 48, GONE_FRAME = 64;
    return frame >= GONE_FRAME ? TMD_HIDDEN : frame >= TRANSLUCENT_FRAME ? TMD_SEMI_TRANSPARENT : u16{0};
}

/// A frame of its fire, in which it sinks.
void _burn(Enemy* enemy, Task* task, StrangerWork& stranger, s32 fireSize) {
    constexpr s16 PAYS_FRAME = 25, FIRE_FRAME = 30, CHARRED_FRAME = 42;
    constexpr s32 SINKS_FROM = 20;
    const s16 frame = stranger.timer;
    if (frame == PAYS_FRAME) {
        _pay(task, stranger);
    } else if (frame == FIRE_FRAME) {
        worldCoordSetActorColorMode(enemy, COLOR_BURNING);
        effectSpawn(EFFECT_CORPSE_BURN, &partOf(task, STRANGER_CHEST), fireSize, nullptr);
    } else if (frame == CHARRED_FRAME) {
        worldCoordSetActorColorMode(enemy, COLOR_CHARRED);
    }
    task->extra.tmd->flags = _flagsOf(frame);
    if (frame > PAYS_FRAME) {
        const StrangerKind& kind = *stranger.kind;
        GfxCoord& root = rootOf(task);
        strangerFace(task, stranger, headingOf(root.coord));
        root.coord.m[1][1] = static_cast<s16>(kind.scale - kind.sinksBy * (frame - SINKS_FROM));
    }
}

void _dropOut(Enemy* enemy, StrangerWork& stranger) {
    strangerSetLockable(enemy, false);
    setBodyOn(stranger.strike.body, false);
    stranger.clips.lookTarget = 0;
}

void _burst(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 LOOK = 0x10300;
    static constexpr SVECTOR AT = {100, 0, 0, 0};
    _dropOut(enemy, stranger);
    stranger.body.body.radius = stranger.kind->body.radius;
    effectSpawn(EFFECT_030, &partOf(task, STRANGER_HIPS), LOOK, &AT);
}

} // namespace

void strangerHide(Enemy* enemy, Task* task, StrangerWork& stranger) {
    if (stranger.isNew) {
        _dropOut(enemy, stranger);
        setGridOn(stranger.feet.body, false);
        task->extra.tmd->flags |= TMD_HIDDEN;
        if (enemy->hp <= 0) {
            _pay(task, stranger); // a script may hide one that just falls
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
        stranger.timer++;
        _burn(enemy, task, stranger, FIRE_SIZE);
    }
}

void strangerBurst(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s16 LAST_FRAME = 61;
    if (stranger.isNew) {
        _burst(enemy, task, stranger);
        setGridOn(stranger.feet.body, false);
        task->extra.tmd->flags = TMD_HIDDEN;
        stranger.timer = 0;
        _pay(task, stranger);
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
    constexpr s32 STEP = 10;
    ClipMixerState& clips = stranger.clips;
    if (stranger.timer > WALKS_FRAMES && clips.hasLooped()) {
        clips.restart(STRANGER_COLLAPSE);
        clips.rate = ANIMATION_RATE_ONE;
        clips.isMixing = false;
    }
    stepForward(rootOf(task), STEP);
    pushOffWalls(rootOf(task), stranger.feet);
    throwPieces(task, stranger.kind->upperPieces, EFFECT_BURST_BODY_PART_BANK10, stranger.timer);
}

/// All that its chest carries.
void _hideUpperBody(const Task* task) {
    for (s32 part = STRANGER_CHEST; part < STRANGER_UPPER_END; part++) {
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
    stranger.timer++;
    if (clips.main.clip == STRANGER_WALK) {
        _walkOn(task, stranger);
    } else if (!clips.hasEnded()) {
        stranger.timer = 0;
    } else {
        _burn(enemy, task, stranger, FIRE_SIZE);
        if (stranger.timer == LAST_FRAME) {
            stranger.become(STRANGER_IS_HIDDEN);
        }
    }
    strangerAnimate(enemy, task, stranger);
    _hideUpperBody(task);
}

} // namespace stranger
