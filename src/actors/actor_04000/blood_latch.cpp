// How the blood suckler drinks: it leaps at the heroine's side and holds on until she has pressed enough
// buttons. Then it falls off and bursts; else it bursts on her.
#include "actors/actor_04000/actor_04000.h"

#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/pad_script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/joints.h"
#include "shared/moves/contact.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace actor_04000 {

namespace {

using namespace suckler;

CY_CLIP("actor_104000", _gSucklerBloodPlayerLeftLatchClip, KESRA_PARTS);
CY_CLIP("actor_104000", _gSucklerBloodPlayerLeftReleaseClip, KESRA_PARTS);
CY_CLIP("actor_104000", _gSucklerBloodPlayerRightLatchClip, KESRA_PARTS);
CY_CLIP("actor_104000", _gSucklerBloodPlayerRightReleaseClip, KESRA_PARTS);

// Indexes the two tables below, where slot 0 stays empty.
enum HeldClip : s32 { HELD_IS_BITTEN = 1, HELD_THROWS_IT_OFF };
/// She may outlive the suckler in them, so they aren't part of its memory.
AnimationSet* _gActor04000PlayerLeftLatchAnimationSets[KESRA_BANK_SETS] = {
    nullptr, &_gSucklerBloodPlayerLeftLatchClip, &_gSucklerBloodPlayerLeftReleaseClip};
AnimationSet* _gActor04000PlayerRightLatchAnimationSets[KESRA_BANK_SETS] = {
    nullptr, &_gSucklerBloodPlayerRightLatchClip, &_gSucklerBloodPlayerRightReleaseClip};

// The 41 frames of drinking hold six gulps, at 0, 8, 16, 24, 32 and 40.
constexpr s16 LEAP_FRAMES = 8, DRINK_FRAMES = 41, GULP_FRAMES = 8;
constexpr s32 LEAP_STEP = 50;
constexpr s32 CATCH_DISTANCE = 600, CATCH_ANGLE = 511;
constexpr s32 BODY_AHEAD = 600; // of its root, in the clip in which it leaps and drinks
constexpr s32 BESIDE_HER = 60;
constexpr s32 PRESSES_TO_GET_FREE = 12, MORE_THAN_SHE_CAN = 9999;
constexpr s16 MOST_MISSES = 3;
constexpr s32 DRIFT = 12;

/// At the side from which it has come, with its body at her hips.
void _takeHold(Task* task, Work& suckler) {
    GfxCoord& root = rootOf(task);
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const MATRIX& her = modelObjectFrameOf(player)->coord;
    // The side also picks her clips, so it has to be known before the root is moved.
    const bool isLeft = playerTurnTo(root) < 0;
    suckler.hold.passesWalls = true;
    suckler.hold.play(isLeft ? _gActor04000PlayerLeftLatchAnimationSets
                             : _gActor04000PlayerRightLatchAnimationSets,
                      HELD_IS_BITTEN);
    // A quarter turn from her heading. If she faces 0 and it comes from the left, the root goes
    // 660 to her negative x and faces back along 1024. Its body flies 600 ahead of the root and so
    // ends 60 beside her.
    const s32 side = headingOf(her) + (isLeft ? -1024 : 1024);
    placeAt(root.coord, her.t[0] + (rsin(side) * (BODY_AHEAD + BESIDE_HER) >> 12), her.t[1],
            her.t[2] + (rcos(side) * (BODY_AHEAD + BESIDE_HER) >> 12));
    faceYaw(root, side + 2048);
}

// Tries seize() last, so that no hold begins when she is too far away, too far to the side or in a
// script. The test for a missing player must stay first, as the others need her.
bool _catchesHer(Task* task, Work& suckler) {
    const GfxCoord& root = rootOf(task);
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player || gameActorOf(player)->mode == GAME_ACTOR_MODE_SCRIPTED ||
        groundDistanceToHer(root) >= CATCH_DISTANCE || std::abs(turnToHer(root)) > CATCH_ANGLE ||
        !suckler.hold.seize(PRESSES_TO_GET_FREE)) {
        return false;
    }
    _takeHold(task, suckler);
    return true;
}

/// Where its body is: its next clip begins there.
void _followBody(Task* task) {
    GfxCoord& root = rootOf(task);
    // Only x and z are taken over; the height of the root stays.
    const VECTOR3 body = jointPlace(partOf(task, SUCKLER_TRUNK));
    root.coord.t[0] = body.vx;
    root.coord.t[2] = body.vz;
    root.composeStamp = 0;
}

} // namespace

void letHerGo(Task* task) {
    workOf<Work>(task).hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
}

void lunges(Enemy* enemy, Task* task) {
    Work& suckler = workOf<Work>(task);
    if (suckler.isNew) {
        sceneEngageBattle();
        suckler.rate = ANIMATION_RATE_ONE;
        suckler.timer = 0;
        return sucklerTakeUp(enemy, task, CLIP_LUNGE);
    }
    sucklerAnimate(suckler);
    // The first frame only starts the clip, so the count gets to 8 in the ninth. That single frame
    // decides, after a last step of 50, whether it drinks or has missed.
    if (++suckler.timer == LEAP_FRAMES) {
        stepForward(rootOf(task), LEAP_STEP);
        suckler.become(_catchesHer(task, suckler) ? DRINKS : RECOVERS);
    }
}

void drinks(Enemy* enemy, Task* task) {
    Work& suckler = workOf<Work>(task);
    if (suckler.isNew) {
        suckler.timer = 0;
    }
    sucklerAnimate(suckler);
    // Comes before the count goes up, so the first gulp falls in the very first frame.
    if (suckler.timer % GULP_FRAMES == 0) {
        padScriptSpawnVariableMotorRamp(3, 255, 8);
        suckler.hold.hurt(enemy, ATTACK_DRINK); // her death changes its state
    }
    if (++suckler.timer == DRINK_FRAMES) {
        // Takes hold again with a number of presses she can't reach. If that works it swells while
        // still on her, else it is thrown off.
        suckler.become(suckler.hold.seize(MORE_THAN_SHE_CAN) ? s16{SUCKLER_SWELLS} : s16{IS_THROWN_OFF});
    }
}

void recovers(Enemy* enemy, Task* task) {
    Work& suckler = workOf<Work>(task);
    if (suckler.isNew) {
        // Counted once for each miss, as only the first frame gets here.
        suckler.missedLunges++;
        sucklerTakeUp(enemy, task, CLIP_RECOVER);
        return setLockable(enemy, false);
    }
    sucklerAnimate(suckler);
    if (suckler.hasEnded()) {
        suckler.become(SUCKLER_CHASES);
    }
    // Stands after the end of the clip, so it wins if both apply. The fourth miss makes it swell
    // in the second frame of this state, without waiting for the clip.
    if (suckler.missedLunges > MOST_MISSES) {
        suckler.become(SUCKLER_SWELLS);
    }
}

void isThrownOff(Enemy* enemy, Task* task) {
    Work& suckler = workOf<Work>(task);
    PlayerHold& hold = suckler.hold;
    if (suckler.isNew && hold.isOn) {
        // Plays from the tables that _takeHold() chose, so she throws it off on the side where it
        // hangs.
        hold.play(hold.clip.source.sets, HELD_THROWS_IT_OFF);
    }
    sucklerSwellsIn(enemy, task, CLIP_LET_GO);
    // Drifts only until it goes off. The walls come after the slide, to correct where that has put
    // it.
    if (suckler.timer < SUCKLER_GOES_OFF) {
        slideAwayFrom(rootOf(task), playerActorPlace(), DRIFT);
        pushOffWalls(rootOf(task), suckler.grid);
    }
}

// Runs after the state's own function, so a change made there is seen in the same frame while
// isNew is still set.
void watchHold(Enemy*, Task* task) {
    Work& suckler = workOf<Work>(task);
    PlayerHold& hold = suckler.hold;
    const bool isBursting = suckler.state == SUCKLER_SWELLS || suckler.state == IS_THROWN_OFF;
    if (hold.isOn) {
        // While it drinks, the root lies 600 behind the body. Without this, the clip of swelling
        // or dying would start back there. Being thrown off isn't among them, and leaves the root
        // where it is.
        if (suckler.isNew && (suckler.state == SUCKLER_SWELLS || suckler.state == SUCKLER_DIES)) {
            _followBody(task);
        }
        // Drinking and the time before the burst are all that may keep her; any other state, dying
        // included, frees her here.
        const bool holds = suckler.state == DRINKS || (isBursting && suckler.timer < SUCKLER_GOES_OFF);
        // A clip that has just begun tells nothing yet.
        if (!holds || (hold.frames++ && !hold.isPlaying())) {
            letHerGo(task);
        }
    }
    // Also catches a hold that ended elsewhere, so it never goes on drinking without one.
    if (!hold.isOn && suckler.state == DRINKS) {
        suckler.become(IS_THROWN_OFF);
    }
}

// Changes only the state. The hold itself may last until the burst goes off, or until her clip
// ends, as watchHold() sees to that. A suckler that isn't drinking ignores the message but answers
// the same.
s32 releaseHold(Task* task) {
    Work& suckler = workOf<Work>(task);
    if (suckler.state == DRINKS) {
        suckler.become(IS_THROWN_OFF);
    }
    return 1;
}

void freeFromAll(Task*) {
    // Goes through the scene to the actors; a suckler answers it with releaseHold(). The one that
    // bursts has already left DRINKS and isn't changed by it.
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_BROADCAST_TO_ACTORS, 0,
                        ACTOR_MESSAGE_RELEASE_HOLD);
}

} // namespace actor_04000
