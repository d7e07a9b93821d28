// The bat on the heroine: it bites six times, unless she shakes it off.
#include "actors/actor_03700/actor_03700.h"

#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/pad_script.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"

namespace actor_03700 {

namespace {

CY_CLIP("actor_103700", _gBatPlayerGrabbedClip, KESRA_PARTS);
CY_CLIP("actor_103700", _gBatPlayerReleaseClip, KESRA_PARTS);

enum HeldClip : s32 { HELD_IS_BITTEN = 1, HELD_IS_FREE };
// By HeldClip, so the two clips must stay at 1 and 2.
AnimationSet* _gActor03700PlayerHoldAnimationSets[KESRA_BANK_SETS] = {nullptr, &_gBatPlayerGrabbedClip,
                                                                      &_gBatPlayerReleaseClip};

constexpr s32 PRESSES_TO_GET_FREE = 8;
constexpr s16 BITES = 6, BITE_PAUSE = 20;

enum BiteStep : s16 { BITE_BITES, BITE_BACKS_OFF, BITE_COMES_BACK };

void _bleed(Task* task, BatWork& bat) {
    effectSpawnHit(EFFECT_HIT_KIND_PUFF, &rootOf(task), nullptr, &bat.blood);
}

void _bite(const Enemy* enemy, Task* task, BatWork& bat) {
    _bleed(task, bat);
    padScriptSpawnVariableMotorRamp(5, 192, 8);
    enemySound(enemy, BAT_SOUND_BITES, rootOf(task));
    bat.step = BITE_BACKS_OFF;
    bat.timer = BITE_PAUSE;
    // The sixth bite replaces the step set just above. The flag keeps chasing bats from latching
    // on until batEndHold clears it.
    if (++bat.bites == BITES) {
        bat.become(BAT_LEAVES_HER);
        gSceneCombatState.actor03700Flags |= BATS_KEEP_OFF;
    }
    // Comes last, because an action or step set after it would overwrite what _releaseHold chose
    // on her death.
    bat.hold.hurt(enemy, 0); // her death changes its action
}

} // namespace

// If there is no player, she is in a scripted mode or the hold is refused, she bleeds once,
// without the damage of a bite, and the bat retreats.
void batLatch(Task* task, BatWork& bat) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const bool isFree = player && gameActorOf(player)->mode != GAME_ACTOR_MODE_SCRIPTED;
    if (isFree && bat.hold.seize(PRESSES_TO_GET_FREE)) {
        bat.hold.play(_gActor03700PlayerHoldAnimationSets, HELD_IS_BITTEN);
        bat.become(BAT_BITES);
    } else {
        _bleed(task, bat);
        bat.become(BAT_RETREATS);
    }
}

// Between bites the bat really flies: 20 frames backwards at 20 units, about 400 in all, then
// towards her again until they touch. This only sets speed and target; batFly moves it afterwards.
void bite(Enemy* enemy, Task* task, BatWork& bat) {
    GfxCoord& root = rootOf(task);
    switch (bat.step) {
    case BITE_BITES:
        _bite(enemy, task, bat);
        break;
    case BITE_BACKS_OFF:
        bat.gait.speed = -20;
        if (--bat.timer <= 0) {
            bat.step = BITE_COMES_BACK;
        }
        break;
    case BITE_COMES_BACK:
        batAimAtHer(bat, 1023);
        bat.gait.speed = batDiveSpeed();
        batSetTurnRate(enemy, bat);
        if (bat.touchesHer) {
            bat.step = BITE_BITES;
        }
        break;
    }
    batBob(root, bat, 1, 14);
    batBeatWings(enemy, root, bat);
}

void batBeginLeaving(const Enemy* enemy, const GfxCoord& root, BatWork& bat) {
    if (bat.hold.playWithoutPresses(_gActor03700PlayerHoldAnimationSets, HELD_IS_FREE)) {
        enemySound(enemy, BAT_SOUND_SHE_IS_FREE, root);
    }
}

// A bat that holds nobody is done at once. Otherwise this ends the hold itself as soon as her clip
// is over, so callers needn't.
bool batHasLeftHer(BatWork& bat) {
    // A clip that has just begun tells nothing yet.
    if (bat.hold.isOn && (bat.hold.frames++ == 0 || bat.hold.isPlaying())) {
        return false;
    }
    batEndHold(bat);
    return true;
}

// Without a hold it does nothing, so _release may call it however the bat ended. It also leaves
// BATS_KEEP_OFF alone then, which another bat may have set.
void batEndHold(BatWork& bat) {
    if (bat.hold.isOn) {
        bat.hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
        gSceneCombatState.actor03700Flags &= static_cast<u8>(~BATS_KEEP_OFF);
    }
}

void leaveHer(Enemy* enemy, Task* task, BatWork& bat) {
    enum Step : s16 { LETS_GO, WAITS };
    GfxCoord& root = rootOf(task);
    if (bat.step == LETS_GO) {
        batBeginLeaving(enemy, root, bat);
        bat.step = WAITS;
    } else if (batHasLeftHer(bat)) {
        bat.become(BAT_RETREATS);
    }
    // Asked again because the action may just have become a retreat. A bat that is driven off runs
    // through here too, but neither bobs nor beats its wings.
    if (bat.action == BAT_LEAVES_HER) {
        batBob(root, bat, 1, 14);
        batBeatWings(enemy, root, bat);
    }
}

} // namespace actor_03700
