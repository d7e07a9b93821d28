// The burner sweeps its arm along the walkway, drags her to the house and slams her down.
#include "actors/actor_403100/actor_403100.h"

#include "gameplay/scripts/pad_script.h"
#include "main/tasks/session.h"

namespace actor_403100 {

namespace {

// Angles count 4096 to a full turn: -1024 is a quarter turn back, 2048 a half turn.
constexpr s32 TO_WALKWAY = -1024, TO_STREET = 2048; // where it turns, and she
constexpr u8 VIEW_SLAMMED = 20, VIEW_AFTER = 4;

void _begin(Enemy*, Task*, Work& burner) {
    if (isInterrupted(burner)) {
        return;
    }
    burner.walk = WALK_STOPS;
    burner.aim = AIM_AS_CLIP;
    // _reach() seizes her on either of these, so a touch left from an earlier attack would catch
    // her at once.
    burner.isTouched = burner.isForearmTouched = false;
    restart(burner, CLIP_GRAB, 12);
    nextStep(burner);
}

// her is read at the start of each frame by _watchHer(), so way is added to where she stood then.
void _moveHer(const Work& burner, s32 way) {
    placeHer({burner.her.vx, burner.her.vy, burner.her.vz + way}, TO_STREET);
}

void _reach(Enemy* enemy, Task* task, Work& burner) {
    constexpr s32 FIRST = 52, LAST = 73, HEARD = 68, PULL = 3000;
    // Takes a quarter of what is left in each frame: 1024 away, it turns by 256, then by 192.
    burner.yaw = static_cast<s16>(burner.yaw + (yawDifference(burner.yaw, TO_WALKWAY) >> 2));
    const s32 frame = ++burner.frame;
    // In these 22 frames it reaches and can't be interrupted; before and after them it can.
    if (frame >= FIRST && frame <= LAST) {
        reachForHer(task, burner);
    } else if (isInterrupted(burner)) {
        return;
    }
    if (frame == HEARD) {
        sound(enemy, task, SOUND_SEIZES, HAND);
    }
    if ((burner.isTouched || burner.isForearmTouched) && seizeHer(burner, HELD_IS_DRAGGED)) {
        _moveHer(burner, PULL);
        gGameSession->suppressViewTriggers = 1;
        nextStep(burner);
    } else if (burner.hasEnded) {
        become(burner, FIGHT_APPROACHES);
    }
}

void _drag(Enemy* enemy, Task*, Work& burner) {
    constexpr VECTOR3 BEFORE_HOUSE = {-6440, -3196, 10710};
    constexpr s32 PULLS = 5, PULL = 1000, HOUSE = 7000;
    const s32 frame = burner.frame++;
    if (frame == 0) {
        padScriptSpawnVariableMotorRamp(12, 255, 128);
        herSound(SOUND_SHE_CRIES);
    }
    if (frame < PULLS) {
        _moveHer(burner, PULL);
    }
    // Ends the pulling at the house, or after five pulls at the latest. Seized at z 2400, she is
    // moved to 5400 by _reach(), then to 6400 and 7400, and the third frame here finds her past
    // 7000.
    if (frame <= PULLS && burner.her.vz < HOUSE) {
        return;
    }
    setView(VIEW_SLAMMED);
    const bool isFatal = burner.hold.hurt(enemy, ATTACK_DRAG);
    placeHer(BEFORE_HOUSE, TO_STREET);
    if (isFatal) {
        letHerDie(burner, HELD_DIES_THROWN);
    } else {
        burner.hold.playWithoutPresses(gActor403100PlayerAnimationSets, HELD_IS_THROWN);
    }
    nextStep(burner);
}

void _wait(Enemy* enemy, Task*, Work& burner) {
    constexpr s32 SECTION = 0, BREAKS = 10, LANDS = 11, GETS_UP = 28, CRIES = 32, NOTICED = 50;
    const s32 frame = ++burner.frame;
    if (frame == BREAKS) {
        breakSection(burner, SECTION);
    } else if (frame == LANDS) {
        herSound(SOUND_SHE_LANDS);
        quake(burner, 18, 18);
    } else if (frame == GETS_UP) {
        herSound(SOUND_SHE_GETS_UP);
    } else if (frame == CRIES && burner.isDead) {
        herSound(SOUND_SHE_DIES);
    }
    if (burner.isDead) {
        // Holds the game over back until frame 50, so that her fall and her cry at 32 are seen
        // first.
        gGameSession->suppressDeathChecks = frame < NOTICED;
    } else if (frame > 1 && !burner.hold.isPlaying()) {
        // If the burner has no hp left, the view stays, since its last scene follows.
        letGo(burner, enemy->hp > 0 ? VIEW_AFTER : VIEW_SLAMMED);
        become(burner, FIGHT_APPROACHES);
    }
}

constexpr Step* _gActor403100GrabAndDragSteps[] = {_begin, _reach, _drag, _wait};

} // namespace

void drag(Enemy* enemy, Task* task, Work& burner) {
    runSteps<_gActor403100GrabAndDragSteps>(enemy, task, burner);
}

} // namespace actor_403100
