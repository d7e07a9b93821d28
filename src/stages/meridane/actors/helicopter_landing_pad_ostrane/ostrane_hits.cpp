// What hits do to Ostrane. Each begins with a step in which he takes up its clip.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/sound/sound.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane_steps.h"

namespace landing_pad_ostrane {

namespace {

/// How long he waits afterwards.
constexpr Choices WAITS_AFTER_HIT = {15, 15, 15, 15, 25, 25, 25, 25, 35, 35, 35, 35, 45, 45, 45, 45};
// A frame of CLIP_STUN_ENDS, the clip with which both stun and shockLong finish.
constexpr s16 STUN_CLIP_ENDS = 59;

/// Gives whether the reaction has just begun.
bool _begins(Work& ostrane, Clip clip) {
    // A hit leaves the old clip in place, and rig.step runs only after the state function, so in
    // this first call the frame still belongs to the clip before. That is why the callers don't
    // judge the frame until the next call.
    if (ostrane.step != 0) {
        return false;
    }
    ostrane.speed = 0;
    go(ostrane, 1, clip);
    return true;
}

void _goOn(const Enemy* enemy, Work& ostrane) {
    // Here a hit that took his last hp is settled: flinch, recoil and both shocks play out before
    // he dies.
    if (enemy->hp > 0) {
        waitFor(ostrane, WAITS_AFTER_HIT);
    } else {
        become(ostrane, DIES, CLIP_DEATH);
    }
}

/// Sparks leap over him, at any height.
void _spark(const Task* task, Work& ostrane) {
    constexpr s32 SIZE = 256, HIGHEST = 1664, HEIGHTS = 0x2FF;
    constexpr s16 MOVES_SOUND_EVERY = 3;
    GfxCoord& root = rootOf(task);
    if (ostrane.rig.frame & 1) {
        // The masked number is at most 767, so a spark appears between -1664 and -897 from his
        // root, and only in odd frames.
        const SVECTOR above = {0, static_cast<s16>((randomNext() & HEIGHTS) - HIGHEST), 0, 0};
        effectSpawn(EFFECT_FLASH_BURST, &root, SIZE, &above);
    }
    // In every third frame the loop's pan and depth are brought up to where he is now.
    if (++ostrane.timer >= MOVES_SOUND_EVERY && ostrane.shockLoop) {
        ostrane.timer = 0;
        sndEvtRequestScriptMix(ostrane.shockLoop, worldCoordGetOriginAudioPan(&root),
                               worldCoordGetOriginAudioDepth(&root));
    }
}

bool _beginsShock(const Enemy* enemy, const Task* task, Work& ostrane, Clip clip) {
    if (!_begins(ostrane, clip)) {
        return false;
    }
    ostrane.timer = 0;
    startLoop(enemy, task, ostrane.shockLoop, SOUND_SHOCK_LOOP);
    return true;
}

} // namespace

void stun(Enemy* enemy, Task*, Work& ostrane) {
    if (ostrane.step == STUN_LASTS) {
        ostrane.speed = 0;
        ostrane.rig.clip = CLIP_STUNNED;
        if (isStunOver(enemy)) {
            go(ostrane, STUN_ENDS, CLIP_STUN_ENDS);
        }
    } else if (ostrane.rig.frame >= STUN_CLIP_ENDS) {
        // hp isn't asked here as in _goOn: a hit that kills him has already put him into another
        // state.
        waitFor(ostrane, WAITS_AFTER_HIT);
    }
}

void flinch(Enemy* enemy, Task*, Work& ostrane) {
    constexpr s16 ENDS = 80;
    if (!_begins(ostrane, CLIP_FLINCH) && ostrane.rig.frame >= ENDS) {
        _goOn(enemy, ostrane);
    }
}

void recoil(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 ENDS = 83, FAST = -44, SLOW = -30;
    const s16 frame = ostrane.rig.frame;
    if (_begins(ostrane, CLIP_RECOIL)) {
        enemySound(enemy, SOUND_RECOIL, rootOf(task));
        return;
    }
    // The speed is negative, so he slides back along his lap; isBetween takes both ends.
    // canStepBack is asked in each frame and needs 200 behind him: a step of 44 from there leaves
    // 156, so he can't slip back over the corner.
    ostrane.speed = !canStepBack(ostrane)      ? s16{0}
                    : isBetween(frame, 3, 12)  ? FAST
                    : isBetween(frame, 18, 38) ? SLOW
                                               : s16{0};
    if (frame >= ENDS) {
        _goOn(enemy, ostrane);
    }
}

void shock(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 STAGGERS = 71, STANDS = 77, ENDS = 81, SPEED = -83;
    if (_beginsShock(enemy, task, ostrane, CLIP_SHOCK)) {
        return;
    }
    _spark(task, ostrane);
    const bool staggers = isBetween(ostrane.rig.frame, STAGGERS, STANDS) && canStepBack(ostrane);
    ostrane.speed = staggers ? SPEED : s16{0};
    if (ostrane.rig.frame >= ENDS) {
        stopLoop(ostrane.shockLoop);
        _goOn(enemy, ostrane);
    }
}

void shockLong(Enemy* enemy, Task* task, Work& ostrane) {
    // SHOCK_LASTS must stay 1, the step that _begins sets. He sparks until frame 30 of
    // CLIP_STUNNED, then gets up with the clip that ends a stun.
    enum : s16 { SHOCK_BEGINS, SHOCK_LASTS, SHOCK_ENDS };
    constexpr s16 LASTS = 30;
    if (_beginsShock(enemy, task, ostrane, CLIP_STUNNED)) {
        return;
    }
    if (ostrane.step == SHOCK_LASTS) {
        _spark(task, ostrane);
        if (ostrane.rig.frame >= LASTS) {
            stopLoop(ostrane.shockLoop);
            go(ostrane, SHOCK_ENDS, CLIP_STUN_ENDS);
        }
    } else if (ostrane.rig.frame >= STUN_CLIP_ENDS) {
        _goOn(enemy, ostrane);
    }
}

/// Should she die as well, he gets up again.
void die(Enemy* enemy, Task* task, Work& ostrane) {
    constexpr s16 FALLS = 112;
    if (gPlayerStatus.hp < 1) {
        // He goes back to his patrol, so he needs some hp again first.
        enemy->hp = 1;
        waitFor(ostrane, WAITS_AFTER_HIT);
        return;
    }
    if (ostrane.flame != FLAME_OFF) {
        ostrane.flame = FLAME_DIES;
    }
    ostrane.flameFrames = 0;
    ostrane.speed = 0;
    stopLoops(ostrane);
    // die runs in each frame, after fight has set WORLD_TARGET_HIDE_HP again, so this has to be
    // repeated. isBeaten, too, is set from the first frame on, long before he lands at frame 112.
    enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
    soundAt(enemy, task, ostrane, FALLS, SOUND_HEAVY);
    gAttachmentState.flags &= ATTACHMENT_FLAG_INTERRUPT;
    ostrane.isBeaten = true;
}

} // namespace landing_pad_ostrane
