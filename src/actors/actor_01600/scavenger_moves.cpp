// How a scavenger hops about, notices somebody and attacks. Frames are those of its clips.
#include "actors/actor_01600/actor_01600.h"

#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "shared/moves/senses.h"

#include <algorithm>
#include <cstdlib>

namespace actor_01600 {

namespace {

// Holds the functions for each state of movement, in two circles. Asleep or roaming it looks
// about, turns and hops with its sight on; once it has noticed somebody, attack() switches the
// sight off and starts the approach, which leads to a grab, a lunge or a leap and back to
// attack(). roam() returns to the first circle when the way is blocked or a stun ends. The
// functions read the frame of the clip and set speed, climbSpeed and turn, while the root is moved
// along the ground afterwards by _live.
constexpr s16 TURN_FROM = 4, TURN_TO = 20;
constexpr s8 FAST = 20; // a clip's rate

// --- Turns

constexpr s32 TRACKS_BY = 32;

/// Over the frames in which its feet are off the ground.
void _beginTurn(Work& scavenger, s32 yaw) {
    // Frames 4 to 20 give 17 steps, enough for a sixteenth each: a yaw of 1024 turns by 64 and is
    // done in 16. The least rate is 32, so a yaw of 300 takes ten steps, the last one 12.
    const s32 rate = std::max(32, std::abs(yaw) / 16);
    scavenger.turn = {.left = static_cast<s16>(yaw), .rate = static_cast<s16>(rate), .isWanted = true};
}

bool _isIn(s16 frame, s16 from, s16 to) {
    return frame >= from && frame <= to;
}

/// Up and down again. True when it lands.
bool _fly(Work& scavenger, s16 rising, s16 falling) {
    if (!scavenger.isInAir) {
        return false;
    }
    // Its own pull on the way up and on the way down. From a climbSpeed of -150 at height 0, with
    // 20 and 15, it rises by 130, 110, 90 and so on to 490, and is down on the 15th step.
    scavenger.climbSpeed += scavenger.climbSpeed < 0 ? rising : falling;
    scavenger.jumpHeight += scavenger.climbSpeed;
    // Below zero is above the ground. It returns true in the one step in which it comes down, so a
    // caller can play the sound of landing.
    if (scavenger.jumpHeight < 0) {
        return false;
    }
    scavenger.land();
    return true;
}

void _bounce(Work& scavenger, s16 frame) {
    constexpr s16 TAKES_OFF = 6, JUMP = -80;
    if (frame == TAKES_OFF) {
        scavenger.jump(JUMP);
    } else {
        // The pull grows in mid-hop, so it hangs less on the way down.
        const s16 fall = frame < 12 ? 10 : 15;
        _fly(scavenger, fall, fall);
    }
}

void _notice(Work& scavenger) {
    if (worldCollisionCountContactsByKind(scavenger.sight.contacts, WORLD_COLLISION_KIND_PLAYER << 16)) {
        // Stays set until roam() clears it, even if the player leaves the cone.
        scavenger.hasNoticed = true;
    }
    // Emptied after each look, so the next one counts fresh contacts only.
    worldCollisionClearContacts(scavenger.sight.contacts);
}

/// Once it is down again.
bool _attacksNow(Work& scavenger) {
    // Looks before it asks whether it is in the air, so somebody seen in mid-hop is remembered
    // until it lands. After true the state has changed and the caller must do nothing more.
    _notice(scavenger);
    if (!scavenger.hasNoticed || scavenger.isInAir) {
        return false;
    }
    attack(scavenger);
    return true;
}

} // namespace

// The masked yaw in the work data and the matrix of the root are set together here; turning one
// alone would let them drift apart.
void face(const Task* task, Work& scavenger, s32 yaw) {
    scavenger.yaw = static_cast<s16>(yaw & YAW_MASK);
    faceYaw(rootOf(task), scavenger.yaw);
}

void turnStep(Task* task, Work& scavenger) {
    Turn& turn = scavenger.turn;
    // Without a wanted turn it follows the quarry by 32 a frame. A yaw of up to 32 is left alone,
    // or it would swing to and fro across the aim.
    if (!turn.isWanted) {
        const Quarry quarry = quarryOf(task, scavenger);
        if (quarry.task && std::abs(quarry.yaw) > TRACKS_BY) {
            face(task, scavenger, scavenger.yaw + (quarry.yaw > 0 ? TRACKS_BY : -TRACKS_BY));
        }
        return;
    }
    // The last step is cut to what is left: 100 at a rate of 64 goes 64, then 36. isWanted stays
    // set at 0, so it doesn't begin to follow the quarry in the same turn.
    const s32 step = std::clamp<s32>(turn.left, -turn.rate, turn.rate);
    turn.left = static_cast<s16>(turn.left - step);
    face(task, scavenger, scavenger.yaw + step);
}

void sidestep(GfxCoord& root, s32 distance) {
    // Moves along its own X axis. The matrix counts 4096 as one, hence the shift by 12.
    root.coord.t[0] += root.coord.m[0][0] * distance >> 12;
    root.coord.t[2] += root.coord.m[2][0] * distance >> 12;
    root.composeStamp = 0;
}

void enableSight(Work& scavenger, bool isOn) {
    constexpr s16 REACH = 4000;
    scavenger.sight.shape.ends[1].vz = REACH;
    // Drops what was seen before the change, or an old contact would count as a fresh sighting.
    worldCollisionClearContacts(scavenger.sight.contacts);
    setBodyOn(scavenger.sight.body, isOn);
}

void roam(Work& scavenger) {
    scavenger.become(LOOKS_ABOUT);
    // Forgets whom it has seen, otherwise the next look would go straight back to the attack.
    scavenger.hasNoticed = false;
    enableSight(scavenger, true);
    // Starts the search that lookAbout goes on with frame by frame.
    wayBegin(scavenger);
}

void engage() {
    // No battle is begun while an event runs.
    if (!gGameSession->eventState) {
        sceneEngageBattle();
    }
}

void attack(Work& scavenger) {
    engage();
    // Leaves nothing over from roaming: no jump, no half-done turn, no sight and no search.
    // Several states also call this just to start the approach again.
    scavenger.land();
    scavenger.turn = {};
    enableSight(scavenger, false);
    wayEnd(scavenger);
    scavenger.become(ADVANCES);
}

// --- It sleeps and roams. Replays count the random numbers: each is drawn only where it stands.

void sleep(Enemy*, Task*, Work& scavenger) {
    constexpr u8 WAKES_AT =
        SCENE_COMBAT_ACTION_NOISE | SCENE_COMBAT_ACTION_CY_CAST_OTHER | SCENE_COMBAT_ACTION_FOOTSTEP;
    if (_attacksNow(scavenger)) {
        return;
    }
    if (scavenger.mode == PLACE_HERE) {
        // Only one placed here listens. Hearing is kept, so a single short noise is enough to run
        // down the delay.
        scavenger.hasHeard |= hears(WAKES_AT) || gSceneCombatState.signals.parts.enemyAlert;
    }
    if (scavenger.hasHeard && --scavenger.delay <= 0) {
        scavenger.hasHeard = false;
        enableSight(scavenger, true);
        scavenger.become(WAKES);
    }
}

void wake(Enemy*, Task*, Work& scavenger) {
    // The look comes first, so somebody noticed on the last frame leads to an attack and not to
    // roaming.
    if (!_attacksNow(scavenger) && scavenger.rig.frame > 54) {
        roam(scavenger);
    }
}

void lookAbout(Enemy*, Task* task, Work& scavenger) {
    constexpr s32 HOPS_STRAIGHT = 512;
    if (_attacksNow(scavenger)) {
        return;
    }
    const Quarry quarry = quarryOf(task, scavenger);
    const WayAnswer answer = waySearch(scavenger, quarry);
    if (answer == WAY_FOUND) {
        const s32 yaw = scavenger.way.wanted;
        // The search may answer with a way round instead. Only a way that is the quarry's own
        // direction, within 512 or an eighth of a turn, is hopped without turning first.
        const bool goesToHer = yaw == quarry.yaw;
        wayEnd(scavenger);
        scavenger.hops = 0;
        if (goesToHer && std::abs(yaw) <= HOPS_STRAIGHT) {
            scavenger.turn = {};
            scavenger.become(HOPS);
        } else {
            // Before become(), which picks the left or right clip by the sign of the turn.
            _beginTurn(scavenger, yaw);
            scavenger.become(TURNS);
        }
    } else if (answer == WAY_BLOCKED || scavenger.rig.frame > 86) {
        // Both a blocked way and the end of the clip start a new search from the beginning.
        roam(scavenger);
    }
}

namespace {

bool _isRightTurn(const Work& scavenger) {
    return scavenger.rig.clip == CLIP_TURN_RIGHT;
}

/// True when it faces where it wanted to.
bool _turn(const Enemy* enemy, Task* task, Work& scavenger) {
    const s16 frame = scavenger.rig.frame;
    // Taken from the clip, because turn.left shrinks to 0 and loses its sign on the way.
    const bool isRight = _isRightTurn(scavenger);
    if (frame == 15) {
        scavengerSound(enemy, task, isRight ? SOUND_RIGHT_FEET : SOUND_LEFT_FEET);
    } else if (frame == (isRight ? 17 : 18)) {
        scavengerSound(enemy, task, isRight ? SOUND_LEFT_FEET : SOUND_RIGHT_FEET);
    }
    if (_isIn(frame, TURN_FROM, TURN_TO)) {
        turnStep(task, scavenger);
    }
    if (frame < 28) {
        return false;
    }
    if (scavenger.turn.left) {
        // Plays the same state again for the rest of the turn, with the clip that fits what is
        // left.
        scavenger.become(scavenger.state);
        return false;
    }
    return true;
}

} // namespace

void turnAbout(Enemy* enemy, Task* task, Work& scavenger) {
    if (_turn(enemy, task, scavenger)) {
        enableSight(scavenger, true);
        scavenger.become(HOPS);
    }
}

void hop(Enemy* enemy, Task* task, Work& scavenger) {
    const s16 frame = scavenger.rig.frame;
    // Only takes note. The first hop is finished in any case, and hopOn acts on it after the
    // landing.
    _notice(scavenger);
    scavenger.speed = 0;
    _bounce(scavenger, frame);
    if (_isIn(frame, 5, 20)) {
        scavenger.speed = frame < 12 ? 60 : 90;
        turnStep(task, scavenger);
    }
    if (frame == 20) {
        scavengerSound(enemy, task, SOUND_TAKES_OFF);
    } else if (frame > 20) {
        scavengerSound(enemy, task, SOUND_LANDS);
        scavenger.land();
        scavenger.hops++;
        // The first hop after this one plays its clip from the normal start.
        scavenger.hopBegins = 0;
        enableSight(scavenger, true);
        scavenger.become(HOPS_ON);
    }
}

void hopOn(Enemy* enemy, Task* task, Work& scavenger) {
    constexpr s16 EARLIER = -3;
    constexpr u8 HOPS_AT_ONCE = 2;
    // With hopBegins at -3 the count runs three ahead of the clip, so a repeated hop takes off at
    // clip frame 3 instead of 6.
    const s16 frame = static_cast<s16>(scavenger.rig.frame - scavenger.hopBegins);
    if (_attacksNow(scavenger)) {
        return;
    }
    scavenger.speed = 0;
    _bounce(scavenger, frame);
    if (_isIn(frame, 6, 21)) {
        scavenger.speed = frame <= 10 ? 90 : 60;
        turnStep(task, scavenger);
    }
    if (frame == 20) {
        scavengerSound(enemy, task, SOUND_TAKES_OFF);
    } else if (frame > 22) {
        scavengerSound(enemy, task, SOUND_LANDS);
        scavenger.land();
        scavenger.hopBegins = EARLIER;
        // Compares before it counts. hop leaves 1, the first pass makes it 2 and goes on, the
        // second finds 2 and stops: three hops in a row.
        scavenger.become(scavenger.hops++ >= HOPS_AT_ONCE ? STOPS : HOPS_ON);
    }
}

void stop(Enemy*, Task*, Work& scavenger) {
    if (!_attacksNow(scavenger) && scavenger.rig.frame > 10) {
        roam(scavenger);
    }
}

void startle(Enemy*, Task*, Work& scavenger) {
    if (scavenger.rig.frame > 40) {
        // A startled scavenger attacks without having seen anybody. If it is still in the air,
        // this is repeated until it lands.
        scavenger.hasNoticed = true;
        _attacksNow(scavenger);
    }
}

// --- It attacks

namespace {

/// A little farther to one side than to the other.
void _weave(const Task* task, s16 frame, s16 from, s16 to, s32 aside) {
    if (_isIn(frame, from, to)) {
        sidestep(rootOf(task), aside);
    }
}

bool _lungesAt(const Quarry& quarry) {
    return quarry.distance <= 2000 && std::abs(quarry.yaw) <= 512;
}

/// From its approach: it seizes whoever is near, and lunges at others. `feet` is when its feet are down.
void _choose(const Enemy* enemy, Task* task, Work& scavenger, const Quarry& quarry, bool isBlocked,
             s16 feet) {
    constexpr s32 TURNS_FROM = 768;
    constexpr s32 LEAPS_OF_100 = 20;
    if (!quarry.task) {
        return;
    }
    // Beyond 768 it turns first. Between 512 and 768 it may neither grab nor lunge, and goes on
    // with its approach.
    if (std::abs(quarry.yaw) > TURNS_FROM) {
        _beginTurn(scavenger, quarry.yaw);
        return scavenger.become(TURNS_TO_HER);
    }
    // Kept now, because become() below starts another clip.
    const s16 frame = scavenger.rig.frame;
    const bool grabs = mayGrab(task, quarry);
    if (!grabs && !_lungesAt(quarry)) {
        return;
    }
    // Tested only when somebody is in reach; until then the end of a step deals with a blocked
    // way.
    if (isBlocked) {
        return roam(scavenger);
    }
    if (grabs) {
        scavenger.become(SEIZES);
    } else {
        scavenger.hasBitten = false;
        // 0 to 19 of 100 make it leap, so one time in five. The number is drawn only when it
        // really attacks from here.
        scavenger.become(randomNext() % 100 >= LEAPS_OF_100 ? LUNGES : LEAPS);
    }
    // The feet came down in this step but their sounds were still to come, so both are played as
    // the clip breaks off.
    if (frame > feet) {
        scavengerSound(enemy, task, SOUND_RIGHT_FEET);
        scavengerSound(enemy, task, SOUND_LEFT_FEET);
    }
}

/// At the end of a step it looks whether it still gets anywhere.
void _stepOn(const Enemy* enemy, const Task* task, Work& scavenger, bool isBlocked) {
    scavengerSound(enemy, task, SOUND_LEFT_FEET);
    if (isBlocked) {
        roam(scavenger);
    } else {
        scavenger.become(ZIGZAGS);
    }
}

} // namespace

void advance(Enemy* enemy, Task* task, Work& scavenger) {
    const s16 frame = scavenger.rig.frame;
    const Quarry quarry = quarryOf(task, scavenger);
    const bool isBlocked = wayIsBlocked(scavenger, quarry);
    _weave(task, frame, 9, 17, 70);
    if (frame >= 17) {
        _stepOn(enemy, task, scavenger, isBlocked);
    }
    // _stepOn may have sent it roaming, and then no attack may be chosen over that.
    if (isAttack(scavenger.state)) {
        _choose(enemy, task, scavenger, quarry, isBlocked, 9);
    }
}

void zigzag(Enemy* enemy, Task* task, Work& scavenger) {
    const s16 frame = scavenger.rig.frame;
    const Quarry quarry = quarryOf(task, scavenger);
    const bool isBlocked = wayIsBlocked(scavenger, quarry);
    scavenger.speed = 30;
    // Eight frames of 90 one way, then nine of 70 the other: 720 against 630.
    _weave(task, frame, 8, 15, -90);
    _weave(task, frame, 26, 34, 70);
    if (frame == 18) {
        scavengerSound(enemy, task, SOUND_RIGHT_FEET);
    } else if (frame >= 34) {
        _stepOn(enemy, task, scavenger, isBlocked);
    }
    if (isAttack(scavenger.state)) {
        _choose(enemy, task, scavenger, quarry, isBlocked, 7);
    }
}

void turnToHer(Enemy* enemy, Task* task, Work& scavenger) {
    if (_turn(enemy, task, scavenger)) {
        // Drops the finished turn, so the approach follows the quarry again.
        attack(scavenger);
    }
}

void settle(Enemy* enemy, Task* task, Work& scavenger) {
    if (scavenger.rig.frame == 1) {
        scavengerSound(enemy, task, SOUND_RUSTLES);
    } else if (scavenger.rig.frame > 36) {
        attack(scavenger);
    }
}

namespace {

void _moveBite(Work& scavenger, s16 height, s16 ahead) {
    scavenger.bite.body.pos = {0, height, ahead, 0};
}

/// Its jaws are ahead of it as long as it rises.
void _lunge(Task* task, Work& scavenger, s16 frame) {
    if (frame == 8) {
        scavenger.jump(-150);
    } else {
        _fly(scavenger, 20, 15);
    }
    if (frame < 8) { // it still aims: its leap itself is too short to come round to who stands aside
        scavenger.speed = 0;
        turnStep(task, scavenger);
        return;
    }
    if (frame > 30 || scavenger.hasBitten) {
        // After a bite it keeps the speed it has; without one it stands still from frame 31 on.
        scavenger.speed = scavenger.hasBitten ? scavenger.speed : s16{0};
        return;
    }
    scavenger.speed = frame < 12 ? 300 : frame <= 23 ? 50 : 25;
    // The ball starts high and far ahead and is drawn in from frame 12 on.
    frame < 12 ? _moveBite(scavenger, -600, 600) : _moveBite(scavenger, -400, 400);
    turnStep(task, scavenger);
    if (frame == 9) {
        // The bite counts from frame 9 to 23. A scavenger that leaps into the room doesn't bite on
        // its way in.
        setBodyOn(scavenger.bite.body, !scavenger.entersLeaping);
    } else if (frame == 23) {
        setBodyOn(scavenger.bite.body, false);
    }
}

} // namespace

void lunge(Enemy* enemy, Task* task, Work& scavenger) {
    const s16 frame = scavenger.rig.frame;
    // Chosen anew each frame, so the clip runs faster in flight and goes back to its normal rate
    // after landing.
    scavenger.rig.setRate(scavenger.isInAir ? FAST : ANIMATION_RATE_ONE);
    _lunge(task, scavenger, frame);
    if (frame == 30) {
        scavengerSound(enemy, task, SOUND_LANDS);
        scavengerSound(enemy, task, SOUND_TAKES_OFF);
        scavenger.land();
    } else if (frame > 51) {
        // Read before the flags are cleared. One that has just come in settles first; the others
        // go back to the approach.
        const bool hasEntered = scavenger.entersLeaping;
        scavenger.entersLeaping = scavenger.hidesShadow = false;
        hasEntered ? scavenger.become(SETTLES) : attack(scavenger);
    }
}

void leap(Enemy*, Task* task, Work& scavenger) {
    const s16 frame = scavenger.rig.frame;
    // A near leap is a lunge up to frame 25 that ends in a hard landing. The far one jumps higher
    // and faster and has no steering or bite.
    if (!scavenger.leapsFar) {
        _lunge(task, scavenger, frame);
    } else if (frame >= 8) {
        frame == 8 ? scavenger.jump(-200) : static_cast<void>(_fly(scavenger, 20, 15));
        scavenger.speed = frame <= 11 ? 500 : frame <= 23 ? 70 : 50;
    }
    if (frame >= 25) {
        setBodyOn(scavenger.bite.body, false);
        scavenger.leapsFar = scavenger.entersLeaping = false;
        scavenger.become(LANDS);
    }
}

void landHard(Enemy* enemy, Task* task, Work& scavenger) {
    const s16 frame = scavenger.rig.frame;
    // The leap hands over in mid-air, so the fall is carried on here until it is down.
    _fly(scavenger, 20, 15);
    scavenger.speed = frame < 13 ? 60 : 0;
    if (frame == 11) {
        scavengerSound(enemy, task, SOUND_FALLS);
    } else if (frame > 39) {
        scavenger.land();
        scavenger.become(RISES);
    }
}

void getUp(Enemy* enemy, Task* task, Work& scavenger) {
    const s16 frame = scavenger.rig.frame;
    if (frame == 25) {
        scavengerSound(enemy, task, SOUND_TAKES_OFF);
    } else if (frame == 27) {
        scavengerSound(enemy, task, SOUND_LANDS);
    } else if (frame > 46) {
        // Gives the shadow back after a fall into the room had hidden it.
        scavenger.hidesShadow = false;
        attack(scavenger);
    }
}

// --- Something holds it up

void knockBack(Task* task, Work& scavenger) {
    // Judged by where the nearest quarry stands, not by the hit itself: within a quarter turn
    // ahead it falls backwards, otherwise it is thrown forward.
    const bool isHitFromAhead = std::abs(quarryOf(task, scavenger).yaw) < QUARTER_TURN;
    setBodyOn(scavenger.bite.body, false);
    // Takes some lift from a rising leap and hastens a fall.
    scavenger.climbSpeed += 20;
    scavenger.become(IS_KNOCKED_BACK);
    // Clip, speed and rate come after become(), which would set them back.
    scavenger.play(isHitFromAhead ? CLIP_STAGGER : CLIP_THROWN_FORWARD);
    scavenger.speed = isHitFromAhead ? -40 : 40;
    scavenger.rig.setRate(FAST);
}

void flyBack(Enemy* enemy, Task* task, Work& scavenger) {
    const s16 frame = scavenger.rig.frame;
    // The clip that knockBack chose is the only record of the direction.
    const bool isBackwards = scavenger.rig.clip == CLIP_STAGGER;
    const s16 speed = frame < 1 ? 500 : frame <= 18 ? 75 : 0;
    scavenger.speed = static_cast<s16>(isBackwards ? -speed : speed);
    if (_fly(scavenger, 15, 15)) {
        scavengerSound(enemy, task, SOUND_FALLS);
    }
    if (frame > 39) {
        scavenger.land();
        scavenger.become(RISES);
        // Replaces the clip that belongs to RISES by the one that fits the side it lies on.
        scavenger.play(isBackwards ? CLIP_RISE_BACK : CLIP_RISE_FORWARD);
    }
}

void stagger(Enemy*, Task*, Work& scavenger) {
    constexpr s16 SLIDES = 16, GETS_UP = 40, IS_UP = 90;
    // Counts its own frames, since the clip is changed on the way and begins at a faster rate. The
    // slide covers 16 steps of 60.
    const s16 frame = ++scavenger.timer;
    scavenger.speed = frame <= SLIDES ? -60 : 0;
    if (frame == GETS_UP) {
        scavenger.play(CLIP_RISE_BACK);
    } else if (frame > IS_UP) {
        roam(scavenger);
    }
}

void lieStunned(Enemy* enemy, Task*, Work& scavenger) {
    if (isStunOver(enemy)) {
        roam(scavenger);
    }
}

void lieFloored(Enemy* enemy, Task*, Work& scavenger) {
    constexpr s16 SHAKES_FROM = 43, IS_UP = 49;
    // The state has two parts told apart by the clip: lying until the stun is over, then getting
    // up.
    if (scavenger.rig.clip == CLIP_RISE_BACK) {
        if (scavenger.rig.frame > IS_UP) {
            roam(scavenger);
        }
        return;
    }
    // Two frames on, two off: 46 and 47 shake, 48 and 49 don't. The angle is 32, 64, 96 or 128.
    if (scavenger.rig.frame > SHAKES_FROM && scavenger.rig.frame & 2) {
        scavenger.twist.angles = {static_cast<s16>(32 + 32 * (randomNext() & 3)), 0, 0, 0};
    }
    if (isStunOver(enemy)) {
        scavenger.play(CLIP_RISE_BACK);
    }
}

} // namespace actor_01600
