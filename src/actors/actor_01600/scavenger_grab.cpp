// A scavenger on the heroine, or on her companion: it bites until she shakes it off. Only one of them does so
// at a time.
#include "actors/actor_01600/actor_01600.h"

#include "gameplay/combat/damage.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/sounds/placed_sound.h"
#include "port/assets/asset_rows.h"
#include "shared/companion/darro_voice.h"

#include <algorithm>
#include <cstdlib>

namespace actor_01600 {

namespace {

// Carries a grab from the run-up through the biting to the release. seize runs at the quarry and
// _take tests again at the moment of contact, since the quarry may have moved since mayGrab said
// yes. holdOn then bites on a timer and decides at the end of each clip whether to go on, and
// letGo springs away. They share scavenger.hold, which other scavengers look at to keep a second
// one off, so leaving a hold has to go through endGrab.
CY_CLIP("actor_101600", _gScavengerCompanionGrabHoldClip, KESRA_PARTS);
CY_CLIP("actor_101600", _gScavengerPlayerGrabHoldClip, KESRA_PARTS);
CY_CLIP("actor_101600", _gScavengerPlayerGrabReleaseClip, KESRA_PARTS);

// Starts at 1 because entry 0 of the bank below is null; the values are indexes into it.
enum HeldClip : s32 { HELD_COMPANION = 1, HELD_HEROINE, HELD_GETS_FREE };
AnimationSet* _gActor01600GrabTargetAnimationSets[KESRA_BANK_SETS] = {
    nullptr, &_gScavengerCompanionGrabHoldClip, &_gScavengerPlayerGrabHoldClip,
    &_gScavengerPlayerGrabReleaseClip};

constexpr s32 SOUND_SHE_IS_HELD = 6;
constexpr s32 PRESSES_TO_GET_FREE = 5;
// The count starts at 2 and a pass of the clip, 48 frames, has room for two bites. After the first
// pass it is 4, below 5, so the clip runs again; after the second it is 6 and she gets free.
constexpr u8 FIRST_BITES = 2, ENOUGH_BITES = 5;
constexpr s16 BITE_PAUSE = 20;

// Somebody in scripted mode, which includes being held, can't be seized.
bool _isFree(const Task* actor) {
    return gameActorOf(actor)->mode != GAME_ACTOR_MODE_SCRIPTED;
}
bool _isTaken(const Task* task) {
    return anyOther(task, [](const Work& other) { return other.hold.isOn; });
}

/// Close to whom it holds, wherever it has seized them.
void _cling(Task* task, const Work& scavenger) {
    constexpr s32 DISTANCE = 420, RATE = 60;
    if (const Task* const held = scavenger.hold.whom()) {
        GfxCoord& root = rootOf(task);
        const VECTOR3 place = placeOf(inRoom(rootOf(held)));
        // A negative amount pulls closer. At a distance of 500 the difference is -80, cut to -60;
        // at 440 the next step is -20 and it sits at 420.
        slideAwayFrom(root, place, std::clamp(DISTANCE - groundDistanceTo(root, place), -RATE, RATE));
    }
}

void _soundHeld(const Enemy* enemy, const Task* task, const Work& scavenger) {
    if (scavenger.hold.isOnCompanion) {
        worldCoordPlaySound(&rootOf(task), darroGroan());
    } else {
        scavengerSound(enemy, task, SOUND_SHE_IS_HELD);
    }
}

/// False when they slip away.
bool _take(const Enemy* enemy, Task* task, Work& scavenger) {
    // A quarter turn to either side, much wider than the 256 of mayGrab, because the quarry may
    // step aside during the run-up.
    constexpr s32 REACH = 1000, AHEAD = 1024;
    const Quarry quarry = quarryOf(task, scavenger);
    if (!quarry.task || !_isFree(quarry.task) || _isTaken(task) || std::abs(quarry.yaw) > AHEAD ||
        quarry.distance >= REACH) {
        return false;
    }
    PlayerHold& hold = scavenger.hold;
    // Starts from a fresh hold. quarryOf has just set isAfterCompanion for the same quarry, so the
    // two agree.
    hold = {.isOnCompanion = scavenger.isAfterCompanion};
    if (!hold.seize(PRESSES_TO_GET_FREE)) {
        return false;
    }
    hold.turnHer(yawTo(rootOf(quarry.task), placeOf(rootOf(task).coord)));
    scavenger.bites = FIRST_BITES;
    scavenger.timer = 0;
    scavengerSound(enemy, task, SOUND_BITES);
    // The first bite may kill. It still returns true, or seize would send the scavenger on to
    // LANDS over the state set here.
    if (hold.hurt(enemy, ATTACK_HOLD)) {
        endGrab(scavenger);
        scavenger.become(SETTLES);
        return true;
    }
    hold.play(_gActor01600GrabTargetAnimationSets, hold.isOnCompanion ? HELD_COMPANION : HELD_HEROINE);
    _soundHeld(enemy, task, scavenger);
    // Starts the delayed glide of the target in _stepTarget.
    scavenger.target.timer = 1;
    scavenger.become(HOLDS);
    return true;
}

void _bite(const Enemy* enemy, Task* task, Work& scavenger) {
    constexpr s32 SPLATTER_OF = 4097;
    constexpr SVECTOR MOUTH = {0, 50, 0, 0};
    scavenger.bites++;
    effectSpawnHit(damageGetPlayerAttackEffectId(SPLATTER_OF), &partOf(task, BODY), &MOUTH,
                   &scavenger.hits.effect);
    scavengerSound(enemy, task, SOUND_BITES);
    // The companion is hurt once, in _take; the later bites only show and sound.
    if (!scavenger.hold.isOnCompanion) {
        padScriptSpawnVariableMotorRamp(10, 128, 128);
        if (scavenger.hold.hurt(enemy, ATTACK_HOLD)) {
            endGrab(scavenger);
            scavenger.become(SETTLES);
        }
    }
}

} // namespace

// With nobody about the distance is INT32_MAX, so the first test fails and _isFree isn't called
// with a null task.
bool mayGrab(const Task* task, const Quarry& quarry) {
    constexpr s32 REACH = 1000, AHEAD = 256, HEIGHT = 400;
    return quarry.distance <= REACH && std::abs(quarry.yaw) <= AHEAD && std::abs(quarry.height) <= HEIGHT &&
           _isFree(quarry.task) && !_isTaken(task);
}

// Stagger, stun, death and release of the task call this without asking whether a hold is on.
void endGrab(Work& scavenger) {
    scavenger.hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
}

void seize(Enemy* enemy, Task* task, Work& scavenger) {
    constexpr s16 RUNS = 13, TAKES = 17;
    const s16 frame = scavenger.rig.frame;
    // An empty turn makes turnStep follow the quarry by small steps instead of finishing an old
    // turn.
    scavenger.turn = {};
    turnStep(task, scavenger);
    sidestep(rootOf(task), 10);
    scavenger.speed = frame < RUNS ? 0 : 90;
    // From frame 18 on. Either outcome changes the state, so the attempt is made once.
    if (frame > TAKES && !_take(enemy, task, scavenger)) {
        scavenger.become(LANDS);
    }
}

void holdOn(Enemy* enemy, Task* task, Work& scavenger) {
    constexpr s16 LAST_FRAME = 48;
    _cling(task, scavenger);
    if (++scavenger.timer % BITE_PAUSE == 0) {
        _bite(enemy, task, scavenger);
    }
    // A deadly bite has already chosen another state, which the choices below mustn't overwrite.
    if (scavenger.state != HOLDS || scavenger.rig.frame <= LAST_FRAME) {
        return;
    }
    PlayerHold& hold = scavenger.hold;
    // The companion is let go after a single pass, whatever the number of bites.
    if (hold.isOnCompanion) {
        scavenger.become(LETS_GO);
    } else if (scavenger.bites < ENOUGH_BITES) {
        scavenger.become(HOLDS);
    } else if (hold.playWithoutPresses(_gActor01600GrabTargetAnimationSets, HELD_GETS_FREE, 1)) {
        scavenger.become(LETS_GO);
    } else { // she is dead
        endGrab(scavenger);
        scavenger.become(SETTLES);
    }
}

void letGo(Enemy* enemy, Task* task, Work& scavenger) {
    constexpr s16 THROWN = 16, IS_FREE = 44, LANDS_AT = 33, ENDS = 55;
    const s16 frame = scavenger.rig.frame;
    if (frame < THROWN) {
        _cling(task, scavenger);
    }
    // It clings until frame 15, shoots back by 300 on frames 16 and 17, then by 100 up to 28 and
    // by 40 up to 35.
    scavenger.speed = frame < THROWN ? 0 : frame < 18 ? -300 : frame <= 28 ? -100 : frame <= 35 ? -40 : 0;
    if (frame == 19) {
        scavengerSound(enemy, task, SOUND_LETS_GO);
        if (!scavenger.hold.isOnCompanion) {
            padScriptSpawnVariableMotorRamp(10, 208, 208);
        }
    } else if (frame == LANDS_AT) {
        scavengerSound(enemy, task, SOUND_TAKES_OFF);
        scavengerSound(enemy, task, SOUND_LANDS);
    } else if (frame == IS_FREE) {
        endGrab(scavenger);
    } else if (frame > ENDS) {
        scavenger.become(SETTLES);
    }
}

} // namespace actor_01600
