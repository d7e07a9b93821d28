// What the training room's stinger does by itself: three times it calls fireballs or beams, then it charges a
// strike that nobody can run away from. Whoever hurts it enough meanwhile breaks the charge. And how it dies.
#include "actors/actor_105100/training_stinger.h"
#include "actors/bosses.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/scripts/pad_script.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"
#include "rooms/shelter_b6_training_room/training_room.h"
#include "shared/clips/clip_table.h"
#include "shared/clips/cues.h"
#include "shared/hits/death.h"

#include <algorithm>

namespace actor_105100 {

namespace {

// The names in the first column come back as CLIP_ constants; _gClips goes to the rig in
// beginClips() and _gBlendFrames to rig.step(). Many waits below compare with frames of these
// clips, so exchanging a clip can shift or skip sounds, the strike and the ends of steps.
CREATURE_CLIPS("actor_105100", PARTS,                      //
               (IDLE, _gStingerIdleClip, 8),               //
               (RAISE_SHIELD, _gStingerTurnClip, 4),       //
               (CAST, _gStingerChargeClip, 4),             //
               (STRIKE, _gStingerReleaseClip, 0),          //
               (STRIKE_END, _gStingerRecoverClip, 0),      //
               (STAGGER, _gStingerStaggerClip, 2),         //
               (DIE, _gStingerPuppetDeathClip, 2),         //
               (STUNNED, _gStingerStunnedClip, 2),         //
               (STUNNED_END, _gStingerStunRecoverClip, 0), //
               (CAST_END, _gStingerPuppetChargeEndClip, 0));

// Steps count within one action and mean something else in each. enter() writes a plain 0, so
// FIRST_STEP has to stay 0. dieOn() uses the same field, which is why _fall() sets it back.
enum Step : s16 { FIRST_STEP, SECOND_STEP, THIRD_STEP, FOURTH_STEP };

constexpr s16 SHIELD_PAUSE = 30;
constexpr s16 CAST_END_FRAMES = 26;

// The kept id carries the bits of placeKey from 12 up, moved to bit 8: with 0x3000, SOUND_GATHERS
// 0x40330004 is kept as 0x40330304. Only one id fits, so a loop that still plays has to be stopped
// before another starts, or stopLoop() can't reach it any more.
void _startLoop(const Enemy* enemy, const Task* task, Work& stinger, s32 sound) {
    stinger.loop = sound | enemy->placeKey >> 12 << 8;
    enemySound(enemy, sound, rootOf(task));
}

void _openRing(const Task* task, Work& stinger, s32 effect, s32 frames, const SVECTOR& at) {
    stinger.ring = effectKeep(effectSpawn(effect | EFFECT_WITHOUT_LIMIT, &rootOf(task), frames, &at));
}

/// Puts its strike where she stands, for one frame.
void _aimStrike(const Task* task, Work& stinger, bool isOn) {
    // Without her in her slot the body stays off even when isOn is set. Whenever it is off it
    // hangs on the stinger's own root again, so it doesn't go on pointing into her task.
    const Task* const player = isOn ? gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) : nullptr;
    stinger.strike.body.coord = &rootOf(player ? player : task);
    setBodyOn(stinger.strike.body, player);
}

/// Whatever it was doing.
void _breakOff(const Task* task, Work& stinger) {
    stinger.isCharging = false;
    stinger.call = NO_CALL;
    stopLoop(stinger);
    endRing(stinger);
    _aimStrike(task, stinger, false);
    // breakCharge() has set the pause to 0 so that the shield comes up at once, and that must not
    // be overwritten here. After other interruptions the shield waits 30 frames.
    if (!stinger.isChargeBroken) {
        stinger.shieldPause = SHIELD_PAUSE;
    }
}

void _restAgain(Work& stinger) {
    stinger.rig.clip = CLIP_IDLE;
    stinger.enter(RESTS);
    stinger.timer = randomNext() & 63;
}

// --- It rests, and chooses

/// Out of 16.
constexpr s32 FIREBALLS_CHANCE = 5, PAIR_CHANCE = 4, TRIPLE_CHANCE = 5;
constexpr s16 CALLS_BEFORE_CHARGE = 3;

// Calls count up to 3, then it charges and begins again from 0. After a broken charge one call is
// made without being counted, even when calls is already 3; the flag is dropped here, so the one
// after that counts again.
void _choose(Work& stinger) {
    if (!stinger.isChargeBroken && stinger.calls >= CALLS_BEFORE_CHARGE) {
        stinger.calls = 0;
        stinger.enter(CHARGES);
        return;
    }
    stinger.calls += !stinger.isChargeBroken;
    stinger.isChargeBroken = false;
    stinger.enter((randomNext() & 15) < FIREBALLS_CHANCE ? CALLS_FIREBALLS : CALLS_BEAMS);
}

void _rest(Enemy* enemy, Task*, Work& stinger) {
    constexpr u8 BATTLE_MUSIC = 10;
    if (enemy->hp < enemy->hpMax) {
        gSceneCombatState.pairedEnemySignals |= SCENE_COMBAT_PAIRED_HEAL_REQUEST;
    }
    // The countdown stands to the right of &&, so it runs only in the idle phase of the battle,
    // and only in frames in which it rests.
    if (gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_IDLE &&
        --stinger.untilBattle <= 0) {
        sceneEngageBattle();
        gStageCountdownMusicEntry = BATTLE_MUSIC;
    }
    if (!stinger.isShielded && stinger.shieldPause == 0) {
        stinger.enter(RAISES_SHIELD);
    } else if (--stinger.timer <= 0) {
        stinger.timer = 0;
        _choose(stinger);
    }
}

// Blows that land in these 60 frames still meet it unshielded: the flag rises at the end, and not
// at all if another action cuts in.
void _raiseShield(Enemy*, Task*, Work& stinger) {
    constexpr s16 FRAMES = 60;
    if (stinger.step == FIRST_STEP) {
        stinger.rig.clip = CLIP_RAISE_SHIELD;
        stinger.timer = FRAMES;
        stinger.step = SECOND_STEP;
    } else if (--stinger.timer <= 0) {
        // timer is 0 or less by now and enter() leaves it alone, so the next _rest() chooses at
        // once instead of resting again.
        stinger.isShielded = true;
        stinger.rig.clip = CLIP_IDLE;
        stinger.enter(RESTS);
    }
}

// --- It calls fireballs: they gather over its head, and dive at her together

void _gatherFireballs(Enemy* enemy, const Task* task, Work& stinger) {
    constexpr s16 FIRST_AT = 88, MOST = 4, LEAVE_BEFORE_END = 15;
    const s16 frame = stinger.rig.frame;
    if (frame == FIRST_AT) {
        _startLoop(enemy, task, stinger, SOUND_GATHERS);
    }
    // nextFireball is counted only from frame 88 on. It starts at 0, so the first fireball comes
    // in that very frame and the next ones 15 to 30 frames apart. Four need 45 to 90 frames; when
    // the call turns to FIREBALLS_LEAVE sooner, the others don't come.
    if (frame >= FIRST_AT && --stinger.nextFireball <= 0 && stinger.called < MOST &&
        stinger.call == FIREBALLS_GATHER) {
        enemySpawnFromTable(gActor105100TaskDescriptors, ROW_FIREBALL, 0, enemy);
        stinger.called++;
        stinger.nextFireball = static_cast<s16>(15 + (randomNext() & 15));
    }
    // timer began at 158 to 189. From 158 the 144th count leaves 14, which is below 15 and sends
    // them off before the cast ends.
    if (--stinger.timer < LEAVE_BEFORE_END) {
        stinger.call = FIREBALLS_LEAVE;
    }
    if (stinger.timer <= 0) {
        stinger.rig.clip = CLIP_CAST_END;
        stinger.step = THIRD_STEP;
    }
}

void _callFireballs(Enemy* enemy, Task* task, Work& stinger) {
    if (stinger.step == FIRST_STEP) {
        stinger.rig.clip = CLIP_CAST;
        stinger.call = FIREBALLS_GATHER;
        stinger.called = stinger.nextFireball = 0;
        stinger.timer = static_cast<s16>(158 + (randomNext() & 31));
        stinger.step = SECOND_STEP;
    } else if (stinger.step == SECOND_STEP) {
        _gatherFireballs(enemy, task, stinger);
    } else if (stinger.rig.frame >= CAST_END_FRAMES) {
        stinger.call = NO_CALL;
        stopLoop(stinger);
        _restAgain(stinger);
    }
}

// --- It opens a ring, from which beams sweep the floor

BeamPattern _drawPattern() {
    // 0 to 3 make a pair, 4 to 8 three, 9 to 15 the seeker: 4, 5 and 7 out of 16.
    const s32 lot = randomNext() & 15;
    return lot < PAIR_CHANCE ? BEAM_PAIR : lot < PAIR_CHANCE + TRIPLE_CHANCE ? BEAM_TRIPLE : BEAM_SEEKER;
}

void _drawBeams(Enemy* enemy, const Task* task, Work& stinger) {
    constexpr s16 RING_AT = 30, BEAMS_AT = 90;
    constexpr SVECTOR ABOVE = {0, -1750, 800, 0};
    if (stinger.rig.frame == RING_AT) {
        _openRing(task, stinger, EFFECT_SHELTER_B6_TRAINING_SUMMON_RING, BEAMS_AT - RING_AT, ABOVE);
        enemySound(enemy, SOUND_RING_OPENS, rootOf(task));
    }
    // Runs once, since the step changes with it. called isn't raised here as it is for fireballs:
    // the next step ends the call when it reads 0, so the beams have to be counted by then.
    if (stinger.rig.frame >= BEAMS_AT) {
        const BeamCount& count = BEAM_COUNTS[stinger.pattern];
        for (s32 beam = 0; beam != count.beams; beam++) {
            enemySpawnFromTable(gActor105100TaskDescriptors, ROW_BEAM, 0, enemy);
        }
        _startLoop(enemy, task, stinger, SOUND_BEAMS);
        stinger.timer = count.frames;
        stinger.step = THIRD_STEP;
    }
}

void _callBeams(Enemy* enemy, Task* task, Work& stinger) {
    switch (stinger.step) {
    case FIRST_STEP:
        stinger.rig.clip = CLIP_CAST;
        stinger.pattern = _drawPattern();
        stinger.call = BEAMS_SWEEP;
        stinger.called = 0;
        stinger.step = SECOND_STEP;
        break;
    case SECOND_STEP:
        _drawBeams(enemy, task, stinger);
        break;
    case THIRD_STEP:
        // Ends early when no beam is left, so it doesn't go on casting over an empty floor.
        if (--stinger.timer <= 0 || stinger.called == 0) {
            stinger.rig.clip = CLIP_CAST_END;
            stopLoop(stinger);
            stinger.step = FOURTH_STEP;
        }
        break;
    default:
        if (stinger.rig.frame >= CAST_END_FRAMES) {
            stinger.call = NO_CALL;
            endRing(stinger);
            _restAgain(stinger);
        }
    }
}

// --- Without its shield it charges, and strikes her wherever she is

constexpr s16 CHARGE_FRAMES = 188, STRIKES_AT = 12;

// Dropping the shield opens it to blows for the whole charge. It is _rest() that has it raised
// again, so not before the charge is over or broken. The ring is given 188 + 10 = 198 frames,
// longer than the charge itself.
void _beginCharge(const Enemy* enemy, const Task* task, Work& stinger) {
    constexpr SVECTOR AHEAD = {0, -1750, 500, 0};
    stinger.rig.clip = CLIP_CAST;
    stinger.isShielded = false;
    stinger.shieldPause = SHIELD_PAUSE;
    stinger.isCharging = true;
    stinger.timer = CHARGE_FRAMES;
    _openRing(task, stinger, EFFECT_SHELTER_B6_TRAINING_CHARGE_RING, CHARGE_FRAMES + 10, AHEAD);
    _startLoop(enemy, task, stinger, SOUND_CHARGES);
}

/// True when it is full.
bool _chargeOn(const Enemy* enemy, const Task* task, Work& stinger) {
    constexpr s16 IS_NEARLY_FULL = 90;
    if (--stinger.timer == IS_NEARLY_FULL) {
        enemySound(enemy, SOUND_IS_CHARGED, rootOf(task));
    }
    return stinger.timer <= 0;
}

void _strikeOn(const Task* task, Work& stinger) {
    constexpr s16 ENDS_AT = 27;
    // _aimStrike() runs in each frame of this step but is on only at frame 12; the next call takes
    // the body off again. Without that the strike would stay on her for longer than its one frame.
    const bool strikes = stinger.rig.frame == STRIKES_AT;
    _aimStrike(task, stinger, strikes);
    if (strikes) {
        stinger.ring = {}; // its light still fades
        padScriptSpawnVariableMotorRamp(15, 255, 128);
    }
    if (stinger.rig.frame >= ENDS_AT) {
        stinger.rig.clip = CLIP_STRIKE_END;
        stinger.step = FOURTH_STEP;
    }
}

void _charge(Enemy* enemy, Task* task, Work& stinger) {
    constexpr s16 RECOVERS_FOR = 28;
    switch (stinger.step) {
    case FIRST_STEP:
        _beginCharge(enemy, task, stinger);
        stinger.step = SECOND_STEP;
        break;
    case SECOND_STEP:
        if (_chargeOn(enemy, task, stinger)) {
            stinger.rig.clip = CLIP_STRIKE;
            stopLoop(stinger);
            enemySound(enemy, SOUND_STRIKES, rootOf(task));
            padScriptSpawnVariableMotorRamp(15, 8, 255);
            stinger.step = THIRD_STEP;
        }
        break;
    case THIRD_STEP:
        _strikeOn(task, stinger);
        break;
    default:
        // Until here breakCharge() still works, even during the strike. From now on, while it
        // recovers, it does nothing.
        stinger.isCharging = false;
        if (stinger.rig.frame >= RECOVERS_FOR) {
            _restAgain(stinger);
        }
    }
}

// --- It is stunned, staggers, or is beaten

void _holdStill(Enemy* enemy, Task* task, Work& stinger) {
    constexpr s16 GETS_UP_FOR = 11;
    if (stinger.step == FIRST_STEP) {
        // Has to come before _breakOff(), which clears isCharging: in the other order
        // breakCharge() would find no charge, the shield would wait 30 frames and the next call
        // would count.
        breakCharge(stinger);
        _breakOff(task, stinger);
        stinger.rig.clip = CLIP_STUNNED;
        stinger.step = SECOND_STEP;
    } else if (stinger.step == SECOND_STEP) {
        if (isStunOver(enemy)) {
            stinger.rig.clip = CLIP_STUNNED_END;
            stinger.step = THIRD_STEP;
        }
    } else if (stinger.rig.frame >= GETS_UP_FOR) {
        stinger.rig.clip = CLIP_IDLE;
        stinger.enter(RESTS);
    }
}

void _stagger(Enemy*, Task* task, Work& stinger) {
    constexpr s16 FRAMES = 29;
    if (stinger.step == FIRST_STEP) {
        _breakOff(task, stinger);
        stinger.rig.clip = CLIP_STAGGER;
        stinger.step = SECOND_STEP;
    } else if (stinger.rig.frame >= FRAMES) {
        stinger.rig.clip = CLIP_IDLE;
        stinger.enter(RESTS);
    }
}

/// It doesn't die with her.
void _fall(Enemy* enemy, Task* task, Work& stinger) {
    // Her death comes first when both fall: its hp goes back to 1, it staggers, and its task stays
    // out of TASK_DEATH.
    if (gPlayerStatus.hp <= 0) {
        enemy->hp = 1;
        stinger.enter(STAGGERS);
        return;
    }
    _breakOff(task, stinger);
    stinger.step = FIRST_STEP;
    task->state = TASK_DEATH;
}

using ActionFunc = void(Enemy*, Task*, Work&);
// In the order of Action, because act() uses the action as an index without a check. A new action
// needs its entry at the same place; a missing one would be a null pointer.
constexpr ActionFunc* _gActions[ACTIONS] = {_rest,        _callFireballs, _callBeams, _charge,
                                            _raiseShield, _holdStill,     _stagger,   _fall};

} // namespace

void beginClips(const Task* task, Work& stinger) {
    stinger.rig.start(_gClips, task, CLIP_IDLE);
}

void stepClips(const Enemy* enemy, const Task* task, Work& stinger) {
    stinger.rig.step(_gBlendFrames);
    playFloorCues(enemy, task, {.cue1 = SOUND_STEP_2, .cue2 = SOUND_STEP_1}, stinger.rig.context,
                  stinger.stepMarks);
}

void act(Enemy* enemy, Task* task, Work& stinger) {
    _gActions[stinger.action](enemy, task, stinger);
}

void breakCharge(Work& stinger) {
    if (stinger.isCharging) {
        stinger.isCharging = false;
        stinger.isChargeBroken = true;
        stinger.shieldPause = 0;
    }
}

void endRing(Work& stinger) {
    if (const EffectWork* const ring = effectIfAlive(stinger.ring)) {
        ring->task->state = TRAINING_ROOM_RING_ENDS;
    }
    stinger.ring = {};
}

void stopLoop(Work& stinger) {
    if (stinger.loop) {
        sndEvtRequestScriptStop(stinger.loop, 1);
        stinger.loop = 0;
    }
}

// --- It dies: it stands, sinks to its knees, falls, burns and is gone

namespace {

void _fade(Task* task, Work& stinger) {
    constexpr s16 IS_TRANSLUCENT = 10, FALLS = 31;
    // Counts from 0, set in dieOn(): translucent at 10, falling at 31. The rewards are released
    // once, because the step changes in the same frame.
    stinger.timer++;
    if (stinger.timer == IS_TRANSLUCENT) {
        stinger.look = TMD_SEMI_TRANSPARENT;
    } else if (stinger.timer == FALLS) {
        stinger.rig.clip = CLIP_DIE;
        sceneReleaseBattleRefWithRewards(task, 0);
        stinger.owesEvent = true;
        stinger.step = THIRD_STEP;
    }
}

/// Scenes begin with it: she has to be free, and no menu may be open or asked for.
void _tellRoom(Work& stinger) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const bool isFree = player && gameActorOf(player)->mode != GAME_ACTOR_MODE_SCRIPTED;
    // _collapse() asks again in each frame until all of this holds. The debt is cleared before the
    // message goes out, so it is sent once.
    if (stinger.owesEvent && isFree && gAttachmentState.mode != ATTACHMENT_MODE_WHEEL_OPEN &&
        !gDisplayState.pendingMode) {
        stinger.owesEvent = false;
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, 0, 0);
    }
}

void _collapse(const Enemy* enemy, const Task* task, Work& stinger) {
    constexpr s16 KNEELS = 11, LIES = 40, BURNS = 54;
    constexpr s32 FIRE_SIZE = 5;
    constexpr SVECTOR AHEAD = {0, 0, 150, 0};
    _tellRoom(stinger);
    if (stinger.rig.frame == KNEELS) {
        enemySound(enemy, SOUND_DIES, rootOf(task));
        padScriptSpawnVariableMotorRamp(10, 255, 64);
    } else if (stinger.rig.frame == LIES) {
        enemySound(enemy, SOUND_COLLAPSES, rootOf(task));
        padScriptSpawnVariableMotorRamp(15, 255, 128);
    } else if (stinger.rig.frame == BURNS) {
        effectSpawn(EFFECT_CORPSE_BURN, &partOf(task, CHEST), FIRE_SIZE, &AHEAD);
    }
    // Both have to be done, the clip at frame 54 or later and the event told. While she isn't free
    // it keeps lying there, since its own task still owes the message.
    if (stinger.rig.frame >= BURNS && !stinger.owesEvent) {
        stinger.standing = rootOf(task).coord;
        stinger.height = 4096;
        stinger.timer = 0;
        stinger.step = FOURTH_STEP;
    }
}

} // namespace

bool dieOn(Enemy* enemy, Task* task, Work& stinger) {
    constexpr s16 SINKS_FOR = 60;
    switch (stinger.step) {
    case FIRST_STEP:
        // Unpaid, because _fade() releases the rewards later, when it falls. The rig isn't stepped
        // in this first frame.
        creatureFall(enemy, task, stinger, {.isUnpaid = true});
        stinger.rig.clip = CLIP_IDLE;
        stinger.timer = 0;
        stinger.step = SECOND_STEP;
        return true;
    case SECOND_STEP:
        _fade(task, stinger);
        break;
    case THIRD_STEP:
        _collapse(enemy, task, stinger);
        break;
    default:
        // This step returns before rig.step(), so the pose is frozen during the 60 frames in which
        // it sinks.
        sinkFlat(rootOf(task), stinger.standing, stinger.height);
        if (++stinger.timer == SINKS_FOR) {
            // After this the Work may no longer be used, hence false: the caller has to leave
            // stinger alone.
            enemyDestroy(enemy, task);
            return false;
        }
        return true;
    }
    stinger.rig.step(_gBlendFrames);
    return true;
}

} // namespace actor_105100
