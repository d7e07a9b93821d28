// What the flying boss does besides fighting: it reels from hits, turns pale and recovers, comes up in its
// scene, and dies.
#include "actors/actor_303600/actor_303600.h"
#include "actors/actor_403600/flying_boss.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/scripts/pad_script.h"
#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/frame/screen_overlay.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "rooms/shelter_b2_pod_bottom/pod_bottom.h"
#include "shared/hits/pieces.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_403600 {

namespace {

// Fills the `modes` table with functions that each carry the boss forward by one call. None of
// them waits; progress lives in the boss, as a clip frame, a countdown, `step` or `weakness`, and
// the reeling, stunned and recovering modes end by going back to the fight through fightOn. A
// weakened boss is marked in `weakness`, which later picks the branch taken in recovery. The
// `whiteout` level is shared as well: recharging and dying raise it, the end of recovery and the
// pose lower it.
void _whiten(Boss& boss, s32 change) {
    const u32 white = static_cast<u32>(boss.whiteout);
    fadeDrawOverlay(white, white, white, BLEND_ADD);
    // The overlay is drawn before the change, so a new level shows on the next call. The clamp
    // lets _die wait for exactly 255: steps of 2 from 0 reach 254, and the next one stops at 255
    // instead of 256.
    boss.whiteout = static_cast<s16>(std::clamp(boss.whiteout + change, 0, 255));
}

// --- Hits

/// It reels, backwards at first.
void _reel(Boss& boss, s16 frame) {
    constexpr s16 REELS_FOR = 14, SPEED = -10, IS_OVER = 39;
    boss.passesWalls = false;
    boss.isDiving = true;
    boss.climb = 0;
    // Frames up to 14 move it at -10, and from frame 15 it stands still until frame 39 ends the
    // reeling.
    boss.speed = frame <= REELS_FOR ? SPEED : s16{0};
    if (frame >= IS_OVER) {
        fightOn(boss);
    }
}

void _stagger(Enemy*, Task*, Boss& boss) {
    // A hit may break into a drain, so its pad script, sound and distortion are ended before the
    // reeling.
    stopDraining(boss);
    _reel(boss, boss.play(CLIP_STAGGERS));
}

void _hangStunned(Enemy*, Task*, Boss& boss) {
    constexpr s16 IS_AWAKE = 17;
    stopDraining(boss);
    boss.halt();
    // The clip itself tells the two halves apart. Once `stunFrames` has run out, the waking clip
    // replaces the stunned one, so the next call takes the other branch.
    if (boss.plays(CLIP_IS_STUNNED)) {
        if (--boss.stunFrames <= 0) {
            boss.play(CLIP_WAKES);
        }
    } else if (boss.play(CLIP_WAKES) >= IS_AWAKE) {
        fightOn(boss);
    }
}

void _freeze(Enemy*, Task*, Boss& boss) {
    stopDraining(boss);
    boss.halt();
    // With `stunFrames` at 30, 29 calls stay frozen and the 30th fights on. That call returns
    // early, so the clip rate is not set to 0 again after fightOn.
    if (--boss.stunFrames <= 0) {
        fightOn(boss);
        return;
    }
    boss.clipRate = 0;
    flyerHover(boss, 9, 8);
}

// The frame in each entry is 1, the same clip frame at which _weaken hands them to throwPieces.
constexpr BodyPiece _gPieces[] = {
    {.frame = 1, .model = &gShelterB2PodBottomModel0A2A0, .joint = MIDDLE},
    {.frame = 1, .model = &gShelterB2PodBottomModel0A68C, .joint = MIDDLE},
    {.frame = 1, .model = &gShelterB2PodBottomModel0AA08, .joint = MIDDLE},
    {.frame = 1, .model = &gShelterB2PodBottomModel0AE48, .joint = MIDDLE},
};

void _weaken(Enemy*, Task* task, Boss& boss) {
    constexpr PieceTextures TEXTURES = {.page = -15, .clut = 2};
    constexpr SVECTOR BELOW = {0, 100, 0, 0};
    stopDraining(boss);
    boss.sweep = 0;
    // _recover reads this and goes through the whole recharge before it lets the boss fight.
    boss.weakness = IS_WEAK;
    const s16 frame = boss.play(CLIP_STAGGERS);
    if (frame == 1 || frame == 4 || frame == 6) {
        flyerEffect(task, EFFECT_CRITICAL_HIT, 3, MIDDLE, &BELOW);
    }
    if (frame == 1) {
        wear(SKIN_PALE);
        throwPieces(task, _gPieces, EFFECT_BURST_BODY_PART_BANK8, frame, TEXTURES);
        flyerEffect(task, EFFECT_030, 2048);
    }
    // The frame already read is passed on, so the clip is played once a call.
    _reel(boss, frame);
}

// --- It recovers: it charges until the picture is white, and has its colours back behind that.

void _gatherStrength(Enemy* enemy, Task* task, Boss& boss) {
    constexpr s16 IS_HEARD = 46, BURSTS = 50, HAS_COLORS = 60, IS_OVER = 70;
    const s16 frame = boss.play(CLIP_RECHARGES);
    if (frame >= BURSTS) {
        // From 0, 17 calls of 15 reach 255. At one clip frame a call that is frame 66, before the
        // clip is left at 70.
        _whiten(boss, 15);
    }
    if (frame % 4 == 3) {
        flyerEffect(task, EFFECT_HIT_PUFF, 0x12800);
    }
    // Up to frame 46 this holds at 15 and 31 alone, then on every call, so the flashes crowd
    // together towards the burst.
    if (frame > IS_HEARD || frame % 16 == 15) {
        shelterB2PodBottomSpawnJointFlash(task);
    }
    if (frame == IS_HEARD) {
        flyerSound(enemy, boss, SOUND_RECHARGES);
    } else if (frame == BURSTS) {
        flyerSound(enemy, boss, SOUND_BURSTS);
        flyerEffect(task, EFFECT_SHELTER_B2_POD_BOTTOM_CHARGE_BURST, 30);
    } else if (frame == HAS_COLORS) {
        wear(SKIN_NORMAL);
    } else if (frame >= IS_OVER) {
        sndEvtRequestScriptStop(SOUND_RECHARGES, 20);
        reset(boss);
        // Written after reset, so this value stands whatever reset does to the field. It sends
        // _recover into its second half.
        boss.weakness = REGAINS_STRENGTH;
    }
}

void _recover(Enemy* enemy, Task* task, Boss& boss) {
    constexpr s16 IS_SILENT = 10, IS_OVER = 30;
    boss.halt();
    if (boss.weakness == IS_WEAK) {
        _gatherStrength(enemy, task, boss);
        return;
    }
    const s16 frame = boss.play(CLIP_IS_RECHARGED);
    // From 255 the white is gone after seven calls, long before frame 30.
    _whiten(boss, -40);
    if (frame == IS_SILENT) {
        sndEvtRequestScriptStop(SOUND_RECHARGES, 20);
    } else if (frame >= IS_OVER) {
        fightOn(boss);
    }
}

// --- Scenes

void _wait(Enemy*, Task*, Boss& boss) {
    flyerPlace(boss, {6510, 430, 5680}); // below the water
}

void _pose(Enemy*, Task*, Boss& boss) {
    constexpr s16 BRIGHT = 8000;
    _whiten(boss, -30);
    boss.halt();
    boss.glow = BRIGHT;
}

void _brighten(Enemy*, Task*, Boss& boss) {
    boss.halt();
    // The cap is applied before the cast, so the sum can't wrap to a negative glow. From the 8000
    // of _pose it takes 248 calls to reach it.
    boss.glow = static_cast<s16>(std::min(boss.glow + 100, 0x7FFF));
}

constexpr s16 SWING = 25, SWING_TURNS = 3;

/// Slower and slower, a little to and fro, and then the other way.
void _swing(s16& speed, s16& turns) {
    // A speed of 0 also comes through here and becomes -1, which is what makes the small movement
    // at the turning point.
    if (speed != -1 && speed != 1) {
        speed = static_cast<s16>(speed < 0 ? speed + 1 : speed - 1);
        return;
    }
    const bool goesUp = speed < 0;
    // From -25 with three turns the speeds run to -1, then 1, 0, -1, and then 25. The way back
    // mirrors this, so the steps of a full swing add up to 0 and the height doesn't drift.
    if (--turns > 0) {
        speed = goesUp ? 1 : 0;
    } else {
        turns = SWING_TURNS;
        speed = goesUp ? SWING : s16{-SWING};
    }
}

/// It rises out of the water, then hovers up and down before her.
void _ascend(Enemy*, Task* task, Boss& boss) {
    constexpr s32 HEIGHT = -7010;
    constexpr s16 SLOWEST = -30, PUFFS_EACH = 20;
    enum : s16 { RISES, HOVERS_BEFORE_CLIP, HOVERS };
    constexpr s32 LARGE = 3072;
    s32& height = boss.frame.coord.t[1];
    if (boss.step == RISES) {
        height += boss.speed;
        if (gDisplayState.animFrame % 2 == 0) {
            // Up is negative, so this slows the climb: -40 becomes -38, but it never gets slower
            // than -30. That keeps it moving until it reaches the height.
            boss.speed = std::min<s16>(boss.speed + 2, SLOWEST);
        }
        flyerEffect(task, EFFECT_SHELTER_B2_POD_BOTTOM_RISING_SPRITE, LARGE, LEFT_LIMB);
        flyerEffect(task, EFFECT_SHELTER_B2_POD_BOTTOM_RISING_SPRITE, LARGE, RIGHT_LIMB);
        if (height <= HEIGHT) {
            boss.startCounting();
            // While it hovers, `pause` holds the vertical speed and `counter` the turns left, both
            // for _swing.
            boss.pause = -SWING;
            boss.counter = SWING_TURNS;
            boss.step = HOVERS_BEFORE_CLIP;
        }
        return;
    }
    if (boss.rig.frame % 2) {
        height += boss.pause;
        _swing(boss.pause, boss.counter);
    }
    if (++boss.timer >= PUFFS_EACH) {
        boss.timer = 0;
        // Goes from the middle straight to part 12 and on to the last part, leaving out those
        // between.
        for (s32 part = MIDDLE; part != PARTS; part = part == MIDDLE ? 12 : part + 1) {
            flyerEffect(task, EFFECT_SMOKE_PUFF, 0x34C00, static_cast<Part>(part));
            flyerEffect(task, EFFECT_SHELTER_B2_POD_BOTTOM_RISING_SPRITE, LARGE, static_cast<Part>(part));
        }
    }
    constexpr s16 WAITS_FOR = 199;
    if (boss.step == HOVERS) {
        boss.play(CLIP_HOVERS);
    } else if (boss.rig.frame > WAITS_FOR) {
        boss.startCounting();
        boss.step = HOVERS;
    }
}

/// All gets white. Behind it the scene begins in which it falls down the shaft.
void _die(Enemy*, Task*, Boss& boss) {
    constexpr s16 WHITE = 255;
    constexpr FsFileLoadKey FILE = {.fileIdHundreds = 36, .fileGroup = 30}; // 303600
    constexpr CdCmdFileLoadArgs HOW = {.fileIdHundreds = FILE.fileIdHundreds};
    enum : s16 { BEGINS, WHITENS, LOADS, IS_GONE };
    _whiten(boss, 2);
    switch (boss.step) {
    case BEGINS:
        padInputChangeSuppression(PAD_INPUT_SUPPRESSION_SET, PAD_INPUT_SUPPRESS_GAMEPLAY);
        boss.sweep = 0;
        gPlayerStatus.statusFlags = 0;
        boss.step = WHITENS;
        return;
    case WHITENS:
        // The file is asked for only behind a fully white picture, and once, because the step
        // moves on with it.
        if (boss.whiteout == WHITE) {
            cdCmdEnqueue(CD_CMD_LOAD_FILE, &FILE, &HOW);
            boss.step = LOADS;
        }
        return;
    case LOADS:
        // The cutscene task is spawned, and the pad given back, only when the queue has finished
        // the load. After that no case matches and just the whitening goes on.
        if (cdCmdIsIdle()) {
            taskSpawnFromTable(gActor303600CutsceneFadeTaskDescriptors, 0, 0, 0);
            padInputChangeSuppression(PAD_INPUT_SUPPRESSION_CLEAR, PAD_INPUT_SUPPRESS_GAMEPLAY);
            boss.step = IS_GONE;
        }
        return;
    }
}

// Indexed by `boss.action`, so the order here has to follow the action values.
constexpr BossFunc* _gActions[ACTIONS] = {choose, recharge, restRecharged, slam,  fire,
                                          swoop,  rush,     summon,        drain, swipe};
void _fight(Enemy* enemy, Task* task, Boss& boss) {
    _gActions[boss.action](enemy, task, boss);
}

} // namespace

// A new mode needs its entry at the matching place; a list that is too short still compiles and
// leaves null pointers at its end.
BossFunc* const modes[MODES] = {_wait,    _fight, _stagger,  _hangStunned, _freeze, _weaken,
                                _recover, _pose,  _brighten, _ascend,      _die};

// May be called on every frame and without a drain going on, as the modes above do. The pad script
// is halted without naming one, so others stop too.
void stopDraining(Boss& boss) {
    padScriptHalt();
    sndEvtRequestScriptStop(SOUND_DRAINS, 1);
    boss.distortion = 0;
}

} // namespace actor_403600
