// How the Ostrane golem seizes her: it lifts her up and squeezes, and throws her away in the end, or kills
// her. With both of them nearly dead she frees one hand, and fires into its face.
#include "actors/actor_521100/actor_521100.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/pad_script.h"
#include "main/models/angles.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/kit/joints.h"

#include <algorithm>
#include <cstdlib>

namespace actor_521100 {

namespace {

// --- Her clips. In all of them she is turned as the golem is: what faces it, faces backwards.

CLIP_EACH(CLIP_LIST_BIND, "actor_521100", KESRA_PARTS, //
          gGolemOstranePlayerSeizeFrontClip, gGolemOstranePlayerHoldFrontClip,
          gGolemOstranePlayerCounterFinishClip, gGolemOstranePlayerCounterClip,
          gGolemOstranePlayerSeizeBackClip, gGolemOstranePlayerHoldBackClip,
          gGolemOstranePlayerThrowFrontClip, gGolemOstranePlayerThrowBackClip,
          gGolemOstranePlayerReleasedClip, gGolemOstranePlayerKillFrontClip, gGolemPlayerGrabKillClip)

enum HeldClip : s32 {
    // The numbers are indexes into the table below, where 0, 1 and 8 are empty. HELD_DRAWS is
    // played before HELD_FIRES, though its number is higher.
    HELD_IS_SEIZED = 2,
    HELD_HANGS,
    HELD_FIRES,
    HELD_DRAWS,
    HELD_IS_SEIZED_FROM_BEHIND,
    HELD_HANGS_FROM_BEHIND,
    HELD_IS_THROWN = 9,
    HELD_IS_THROWN_FROM_BEHIND,
    HELD_GETS_UP,
    HELD_IS_KILLED,
    HELD_IS_KILLED_FROM_BEHIND,
};
AnimationSet* _gActor521100GrabPlayerAnimationSets[KESRA_BANK_SETS] = {
    nullptr,
    nullptr,
    &gGolemOstranePlayerSeizeFrontClip,
    &gGolemOstranePlayerHoldFrontClip,
    &gGolemOstranePlayerCounterFinishClip,
    &gGolemOstranePlayerCounterClip,
    &gGolemOstranePlayerSeizeBackClip,
    &gGolemOstranePlayerHoldBackClip,
    nullptr,
    &gGolemOstranePlayerThrowFrontClip,
    &gGolemOstranePlayerThrowBackClip,
    &gGolemOstranePlayerReleasedClip,
    &gGolemOstranePlayerKillFrontClip,
    &gGolemPlayerGrabKillClip,
};

// holdsFromAhead must be set before the first call, so _seize works it out just before it plays
// anything.
void _play(Work& golem, HeldClip fromAhead, HeldClip fromBehind) {
    golem.hold.play(_gActor521100GrabPlayerAnimationSets, golem.holdsFromAhead ? fromAhead : fromBehind);
}

// Seizing leads to holding. From there it goes to throwing, after which the golem approaches her
// again, or to firing and then burning, or to killing, which runGrab doesn't leave while she is
// there.
enum GrabStep : s16 { GRAB_SEIZES, GRAB_HOLDS, GRAB_THROWS, GRAB_SHE_FIRES, GRAB_BURNS, GRAB_KILLS };

// --- Where she is meanwhile

constexpr s32 HOLDS_AHEAD = 1250;

/// A point beside a place, along the golem's own axes.
VECTOR3 _beside(const GfxCoord& root, const VECTOR3& from, s32 aside, s32 ahead) {
    // The matrix holds 4096 for 1. With the golem turned by a quarter, m[0][2] is 4096 and m[2][2]
    // is 0, so 1250 ahead adds 1250 to x and nothing to z. The height stays as it was.
    const auto& m = root.coord.m;
    return {from.vx + (m[0][0] * aside + m[0][2] * ahead) / 4096, from.vy,
            from.vz + (m[2][0] * aside + m[2][2] * ahead) / 4096};
}

/// Step by step to where it holds her, and turned to it or away from it, whichever is nearer.
void _pullIn(const GfxCoord& root, Work& golem, bool isLast) {
    constexpr s32 STEP = 50, TURN = 100;
    const VECTOR3 her = playerActorPlace();
    VECTOR3 place = _beside(root, placeOf(root.coord), 0, HOLDS_AHEAD);
    place.vy = her.vy;
    // The last step takes her the rest of the way, however far that is, and gives her the golem's
    // own yaw, which her clips count on.
    if (isLast) {
        golem.hold.place(place, golem.gait.yaw);
        return;
    }
    const s32 distance = distanceBetween(her, place);
    // Nearer than 50 she is put right on the spot, which also keeps the division from a distance
    // of 0. From 200 away she moves a quarter of the way.
    if (distance >= STEP) {
        place.vx = her.vx + (place.vx - her.vx) * STEP / distance;
        place.vz = her.vz + (place.vz - her.vz) * STEP / distance;
    }
    const s32 heading = headingOf(rootOf(golem.hold.whom()).coord);
    const bool facesIt = std::abs(yawDifference(heading, golem.gait.yaw)) >= QUARTER_TURN;
    golem.hold.place(place, turnedYaw(heading, golem.gait.yaw + (facesIt ? HALF_TURN : 0), TURN));
}

// Multiplies the two forward axes on the ground: below 0 they point against each other, so the two
// face opposite ways. At exactly a right angle the sum is 0 and counts as from behind.
bool _facesHer(const GfxCoord& root, const GfxCoord& her) {
    return root.coord.m[0][2] * her.coord.m[0][2] + root.coord.m[2][2] * her.coord.m[2][2] < 0;
}

// --- It has her

void _seize(const Enemy* enemy, const Task* task, Work& golem) {
    constexpr s16 PULLS = 4, IS_HEARD = 10, HAS_HER_NOW = 12, LIFTS = 43;
    constexpr s32 SOUND_GRIP = 6;
    const s16 frame = golem.rig.frame;
    if (frame == HAS_HER_NOW) {
        // This must be asked before _pullIn below, which in the same frame turns her the golem's
        // way; afterwards she would always seem to be held from behind.
        golem.holdsFromAhead = _facesHer(rootOf(task), rootOf(golem.hold.whom()));
        _play(golem, HELD_IS_SEIZED, HELD_IS_SEIZED_FROM_BEHIND);
    } else if (frame == IS_HEARD) {
        enemySound(enemy, SOUND_GRIP, rootOf(task));
    } else if (frame >= LIFTS) {
        golem.step = GRAB_HOLDS;
        golem.rig.clip = CLIP_HOLD;
        // With the timer at 0 the first squeeze is due on the very next frame.
        golem.timer = golem.heldFrames = 0;
        _play(golem, HELD_HANGS, HELD_HANGS_FROM_BEHIND);
    }
    if (frame >= PULLS && frame <= HAS_HER_NOW) {
        _pullIn(rootOf(task), golem, frame == HAS_HER_NOW);
    }
}

void _throw(Work& golem) {
    golem.step = GRAB_THROWS;
    golem.rig.clip = CLIP_THROW;
    golem.hasGotFree = false;
    _play(golem, HELD_IS_THROWN, HELD_IS_THROWN_FROM_BEHIND);
}

/// Hurts her from time to time. False when it kills her now.
bool _squeeze(const Enemy* enemy, Work& golem) {
    constexpr s16 SQUEEZES_EVERY = 32;
    if (golem.timer == 2) {
        padScriptSpawnVariableMotorRamp(5, 192, 128);
    }
    // A due squeeze finds 1 or less here. Her hp are looked at only then, so she is killed in
    // place of a squeeze and not between two.
    if (golem.timer-- > 1) {
        return true;
    }
    if (gPlayerStatus.hp <= golem::golemFatalHp()) {
        return false;
    }
    golem.timer = SQUEEZES_EVERY;
    golem.hold.hurt(enemy, ATTACK_SQUEEZE);
    return true;
}

void _hold(const Enemy* enemy, Work& golem) {
    constexpr s16 MOST_FRAMES = 151, SHE_IS_DESPERATE = 60;
    if (!_squeeze(enemy, golem)) {
        golem.step = GRAB_KILLS;
        golem.rig.clip = CLIP_KILL;
        golem.fist = golem::GRIP_CLOSES;
        _play(golem, HELD_IS_KILLED, HELD_IS_KILLED_FROM_BEHIND);
    } else if (golem.hasGotFree && gPlayerStatus.hp <= SHE_IS_DESPERATE && enemy->hp <= enemy->hpMax / 3 &&
               golem.holdsFromAhead) {
        // She needs all of these: buttons pressed, 60 hp or fewer, the golem at a third or less
        // (366 of 1100), and to be held from ahead. If one of the others is lacking, pressing the
        // buttons only gets her thrown sooner.
        golem.step = GRAB_SHE_FIRES;
        golem.hasGotFree = false;
        // The clip stays CLIP_HOLD, so the frame is set back by hand; _takeFire counts to 32 from
        // here.
        golem.rig.frame = 0; // it still holds her
        _play(golem, HELD_DRAWS, HELD_DRAWS);
    } else if (golem.hasGotFree || ++golem.heldFrames >= MOST_FRAMES) {
        _throw(golem);
    }
}

// --- She flies

/// She flies sideways until a frame of the golem's clip.
struct Flight {
    // until is the first frame that no longer counts, and step is how far she moves in each frame
    // before it.
    s16 until, step;
};
// The rows must be sorted by until and end with LIES, as _stepOf takes the first that is greater
// than the frame. From ahead, frame 33 takes the row of 34 and moves her 350, not the row of 33
// with 160.
constexpr Flight _gFlights[] = {{2, -5},   {5, -10},  {9, -5},   {11, -7},  {13, -40}, {14, -35},
                                {17, -33}, {23, -48}, {29, -23}, {31, 115}, {33, 160}, {34, 350},
                                {38, 175}, {57, 26},  {61, 36},  {69, 0}},
                 _gFlightsFromBehind[] = {{2, -5},   {5, -10},  {9, -5},  {12, -33}, {14, -65}, {17, -40},
                                          {23, -48}, {28, -24}, {30, 40}, {33, 170}, {34, 290}, {36, 220},
                                          {38, 135}, {43, 60},  {52, 33}, {57, 2},   {69, 0}};
constexpr s16 LIES = 69;

// It reads the row found without asking whether there is one, so the frame must be below 69;
// _letGo sees to that.
template <size_t COUNT> s32 _stepOf(const Flight (&flights)[COUNT], s16 frame) {
    return std::ranges::find_if(flights, [frame](const Flight& flight) { return frame < flight.until; })
        ->step;
}

void _fly(const Task* task, Work& golem, s16 frame) {
    constexpr s16 LANDS = 35;
    constexpr s32 CHEST = 3, DUST = static_cast<s32>(0x80003400);
    const s32 step = golem.holdsFromAhead ? _stepOf(_gFlights, frame) : _stepOf(_gFlightsFromBehind, frame);
    golem.hold.place(_beside(rootOf(task), playerActorPlace(), step, 0), golem.gait.yaw);
    if (frame == LANDS) {
        for (s32 i = 0; i != 3; i++) {
            effectSpawn(EFFECT_DUST_PUFF, &partOf(golem.hold.whom(), CHEST), DUST, nullptr);
        }
    }
}

void _letGo(const Enemy* enemy, const Task* task, Work& golem) {
    constexpr s16 SHAKES = 34, IS_HEARD = 37, STANDS = 95, MAY_WALK = 111, LAST = 164;
    constexpr s16 BACKS_OFF = -16;
    const s16 frame = golem.rig.frame;
    if (frame == SHAKES) {
        padScriptSpawnVariableMotorRamp(15, 255, 128);
    } else if (frame == IS_HEARD) {
        enemySound(enemy, SOUND_THROW, rootOf(task));
    }
    golem.gait.speed = frame < STANDS ? BACKS_OFF : s16{0};
    if (golem.hold.isOn && golem.hold.whom()) {
        if (frame < LIES) {
            _fly(task, golem, frame);
        } else if (frame == LIES) {
            _play(golem, HELD_GETS_UP, HELD_GETS_UP);
        } else if (frame == MAY_WALK) {
            // Her clips have her turned as the golem is, so she gets half a turn more when they
            // are nearly over: 1024 becomes 3072.
            golem.hold.turnHer(golem.gait.yaw ^ HALF_TURN);
        }
        // From frame 111 on she is free as soon as her clip is over, and at 164 even if it is not.
        if (frame >= LAST || (frame >= MAY_WALK && !golem.hold.isPlaying())) {
            golem.hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
        }
    }
    if (frame >= LAST) {
        approach(golem);
    }
}

// --- She fires into its face

void _takeFire(Enemy* enemy, const Task* task, Work& golem) {
    constexpr s16 FIRES = 32, FALLS = 15, IS_DEAD = 100;
    constexpr s32 LEFT_HAND = 12;
    const s16 frame = golem.rig.frame;
    if (golem.step == GRAB_SHE_FIRES) {
        if (frame == FIRES) {
            effectSpawn(EFFECT_DILAPIDATED_HOUSE_FIRE_BLAST, &partOf(golem.hold.whom(), LEFT_HAND), 0,
                        nullptr);
            enemySound(enemy, SOUND_FIRE, rootOf(task));
            golem.step = GRAB_BURNS;
            golem.rig.clip = CLIP_DIES_IN_FIRE;
            _play(golem, HELD_FIRES, HELD_FIRES);
        }
    } else if (frame == FALLS) {
        enemySound(enemy, SOUND_DIES_IN_FIRE, rootOf(task));
    } else if (frame == IS_DEAD) {
        // _fight finds this on the next frame and, if she lives, marks the golem as beaten. The
        // hold isn't ended here.
        enemy->hp = 0;
    }
}

} // namespace

bool trySeize(Work& golem) {
    constexpr s32 BEFORE_IT = 1024, FACES_HER = 32, REACH = 1250;
    constexpr s16 TURN = 80;
    constexpr s32 PRESSES_TO_GET_FREE = 25;
    const Task* const heroine = golem.hold.whom();
    const s32 turn = golem.gait.turnLeft();
    if (!heroine || turn >= BEFORE_IT || golem.distance >= REACH || golem.meetsWall ||
        gPlayerStatus.hp <= 0) {
        return false;
    }
    // The turn rate is set even when it can't seize her yet, so that it turns towards her between
    // calls until less than 32 is left.
    golem.gait.turnRate = TURN;
    // hold.seize comes last, as it already takes her when it succeeds; the checks before it must
    // have passed by then.
    if (turn >= FACES_HER || gameActorOf(heroine)->mode == GAME_ACTOR_MODE_SCRIPTED ||
        !golem.hold.seize(PRESSES_TO_GET_FREE)) {
        return false;
    }
    // A release from an earlier hold must not count for this one.
    golem.hasGotFree = false;
    golem.gait.stand();
    golem.rig.clip = CLIP_SEIZE;
    golem.become(HAS_HER, GRAB_SEIZES);
    padScriptSpawnVariableMotorRamp(10, 255, 128);
    return true;
}

void runGrab(Enemy* enemy, Task* task, Work& golem) {
    if (!golem.hold.whom()) {
        approach(golem);
        return;
    }
    switch (golem.step) {
    case GRAB_SEIZES:
        return _seize(enemy, task, golem);
    case GRAB_HOLDS:
        return _hold(enemy, golem);
    case GRAB_THROWS:
        return _letGo(enemy, task, golem);
    case GRAB_SHE_FIRES:
    case GRAB_BURNS:
        return _takeFire(enemy, task, golem);
    case GRAB_KILLS:
        return golem::golemCloseFist(golem.fist, golem.hold, golem.rig.frame);
    }
}

} // namespace actor_521100
