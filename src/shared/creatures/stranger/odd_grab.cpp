// How odd strangers seize her: they reach out, pull her in, strike, and let her go. Whatever takes one out of
// that, she is free, and it stands where it reached out: strangerUpdate() sees to both.
#include "gameplay/scripts/pad_script.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/creatures/stranger/odd.h"
#include "shared/kit/joints.h"
#include "shared/moves/senses.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace stranger {

namespace {

// Runs a grab as four states, each called once a frame until it names the next. oddReachOut() aims
// and tries to catch her; a miss leads back to the chase, a catch to oddPullHerIn(), then
// oddStrikeHer(), then oddLetHerGo(), which ends in a dodge or a notice. `isNew` marks a state's
// first frame, in which it starts its clip. stranger.hold carries the heroine's side through all
// of this, and her clips are numbered from 1 because slot 0 of their table is nullptr.
enum HeldClip : s32 { HELD_IS_PULLED = 1, HELD_IS_STRUCK, HELD_IS_RELEASED };

constexpr s32 PRESSES_TO_GET_FREE = 8;
constexpr u8 GRAB_PAUSE = 10;
// The one pose of the reaching clip in which she can be caught; after it the stranger only backs
// away.
constexpr s32 CATCH_POSE = 16;
constexpr s32 HOLDS_AT = 1000; // from her

/// Her clips carry her hips away from where she stands.
VECTOR3 _herHips() {
    constexpr s32 HIPS = 1;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // Without a player task there are no joints to ask, so the place where she stands has to do.
    return player ? jointPlace(partOf(player, HIPS)) : playerActorPlace();
}

// Takes the clip from the kind's own table, so a kind that grabs must have set `heldClips`.
void _play(StrangerWork& stranger, HeldClip clip) {
    stranger.hold.passesWalls = true;
    stranger.hold.play(stranger.kind->odd->heldClips, clip);
}

// The order matters: it is pushed off the walls first, so that the place kept in `grabsFrom` is
// clear of them and the turn is measured from where it really stands.
void _aim(Task* task, StrangerWork& stranger) {
    GfxCoord& root = rootOf(task);
    pushOffWalls(root, stranger.feet);
    stranger.grabsFrom = placeOf(root.coord);
    strangerFace(task, stranger, headingOf(root.coord) + turnTo(root, _herHips()));
    stranger.clips.look = stranger.clips.lookTarget = 0;
}

// seize() comes last in the condition because it takes hold of her; it must not run when she is
// out of reach or a script has her. The angle's limit still counts as a catch, the distance's
// limit doesn't. If anything fails, nothing changes, and the next frame in the same pose tries
// again.
void _tryCatch(const Task* task, StrangerWork& stranger) {
    const OddTraits& odd = *stranger.kind->odd;
    const GfxCoord& root = rootOf(task);
    const VECTOR3 hips = _herHips();
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (player && gameActorOf(player)->mode != GAME_ACTOR_MODE_SCRIPTED &&
        std::abs(turnTo(root, hips)) <= odd.catchAngle && groundDistanceTo(root, hips) < odd.catchWithin &&
        stranger.hold.seize(PRESSES_TO_GET_FREE)) {
        _play(stranger, HELD_IS_PULLED);
        stranger.become(STRANGER_PULLS_HER_IN);
    }
}

/// A little back from her, with its arms out.
void _keepDistance(Task* task, StrangerWork& stranger) {
    // Nearer than 1400 it slides back 10 units a frame, so it doesn't stand inside her after a
    // miss.
    constexpr s32 DISTANCE = 1400, STEP = 10;
    GfxCoord& root = rootOf(task);
    if (isSheWithin(root, DISTANCE)) {
        slideAwayFrom(root, playerActorPlace(), STEP);
    }
    strangerGiveWay(task, stranger);
}

/// Bends it over her.
void _bend(const Task* task) {
    // Of 4096 to the round, -128 is 11.25 degrees, given to the chest and to the neck alike. It
    // goes on top of the pose, so it has to come after strangerAnimate() in every frame.
    constexpr s32 PITCH = -128, NECK = STRANGER_CHEST + 1;
    for (const s32 part : {s32{STRANGER_CHEST}, NECK}) {
        GfxCoord& joint = partOf(task, part);
        gfxRotMatrixX(&joint.coord, PITCH, 0);
        joint.composeStamp = 0;
    }
}

/// She stays where she is, and they face each other.
void _standBeforeHer(Task* task, StrangerWork& stranger) {
    const VECTOR3 her = playerActorPlace();
    GfxCoord& root = rootOf(task);
    // The yaw runs from her to the stranger, so it stays on its side of her and just the distance
    // changes. If it stands 1300 off along z, the yaw is 0, rsin gives 0 and rcos 4096, and 4096 *
    // 1000 >> 12 puts it 1000 off. Its height stays as it was.
    const s32 yaw = ratan2(root.coord.t[0] - her.vx, root.coord.t[2] - her.vz);
    root.coord.t[0] = her.vx + (rsin(yaw) * HOLDS_AT >> 12);
    root.coord.t[2] = her.vz + (rcos(yaw) * HOLDS_AT >> 12);
    root.composeStamp = 0;
    stranger.hold.turnHer(yaw);
}

} // namespace

void oddReachOut(Enemy* enemy, Task* task, StrangerWork& stranger) {
    ClipMixerState& clips = stranger.clips;
    if (stranger.isNew) {
        strangerAppear(enemy, task, stranger);
        clips.blendTo(ODD_REACHES);
        clips.rate = ANIMATION_RATE_ONE;
        strangerAnimate(enemy, task, stranger);
        stranger.grabPause = GRAB_PAUSE;
        // A first value, in case it is taken out of the grab before _aim() has run in the next
        // frame.
        stranger.grabsFrom = placeOf(rootOf(task).coord);
        stranger.dodges = stranger.timer = 0;
        return;
    }
    // Aims once, in the frame after the state began. From then on it doesn't follow her, so she
    // can still step out of its reach.
    if (stranger.timer++ == 0) {
        _aim(task, stranger);
    }
    strangerAnimate(enemy, task, stranger);
    const s32 pose = clipPose(clips.main.context);
    // The clip is asked for too, so that the end of one it was blended from doesn't count as a
    // miss.
    if (clips.main.clip == ODD_REACHES && clips.hasEnded()) {
        stranger.become(STRANGER_CHASES);
    } else if (pose == CATCH_POSE) {
        _tryCatch(task, stranger);
    } else if (pose > CATCH_POSE) {
        _keepDistance(task, stranger);
    }
}

// Her own clip was started by _tryCatch() already; here the stranger's begins, and it is set at
// its distance before it is animated.
void oddPullHerIn(Enemy* enemy, Task* task, StrangerWork& stranger) {
    if (stranger.isNew) {
        strangerAppear(enemy, task, stranger);
        stranger.clips.blendTo(ODD_PULLS);
        stranger.clips.rate = ANIMATION_RATE_ONE;
        _standBeforeHer(task, stranger);
        padScriptSpawnVariableMotorRamp(12, 8, 143);
    }
    strangerAnimate(enemy, task, stranger);
    _bend(task);
    if (stranger.clips.hasEnded()) {
        stranger.become(STRANGER_STRIKES_HER);
        strangerBleed(task);
    }
}

void oddStrikeHer(Enemy* enemy, Task* task, StrangerWork& stranger) {
    if (stranger.isNew) {
        // Unlike the reach and the release, this doesn't return after its first frame, so the blow
        // is animated and bent in the frame in which it hurts her.
        stranger.clips.restart(STRANGER_STRIKE);
        stranger.clips.rate = ANIMATION_RATE_ONE;
        _play(stranger, HELD_IS_STRUCK);
        stranger.hold.hurt(enemy, 0); // her death changes its state
        padScriptSpawnVariableMotorRamp(5, 255, 8);
    }
    strangerAnimate(enemy, task, stranger);
    _bend(task);
    if (stranger.clips.hasEnded()) {
        stranger.become(STRANGER_LETS_HER_GO);
        strangerBleed(task);
    }
}

void oddLetHerGo(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 BACKS_FROM = 16, BACKS_TO = 22;
    constexpr s16 STEP = -120;
    PlayerHold& hold = stranger.hold;
    if (stranger.isNew) {
        setGridOn(stranger.feet.body, true);
        stranger.clips.restart(STRANGER_STEP_BACK);
        stranger.clips.rate = ANIMATION_RATE_ONE;
        strangerAnimate(enemy, task, stranger);
        // If the blow killed her, she isn't made to play the release.
        if (gPlayerStatus.hp > 0) {
            _play(stranger, HELD_IS_RELEASED);
        }
        // Negative, so strangerStep() takes it backwards.
        stranger.speed = STEP;
        return;
    }
    // A clip that has just begun tells nothing yet.
    if (hold.isOn && hold.frames++ && !hold.isPlaying()) {
        // Her release ends by her own clip, whatever pose the stranger has reached.
        hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
    }
    const s32 pose = clipPose(stranger.clips.main.context);
    // It moves just in the poses in which the clip steps back, 16 to 22, both included.
    if (pose >= BACKS_FROM && pose <= BACKS_TO) {
        strangerStep(rootOf(task), stranger, stranger.speed);
        if (pushOffWalls(rootOf(task), stranger.feet)) {
            // Each frame that meets a wall halves the step, from -120 to -60 to -30, so it comes
            // to rest there instead of pushing on.
            stranger.speed /= 2;
        }
    }
    strangerAnimate(enemy, task, stranger);
    if (stranger.clips.hasEnded()) {
        // If she already aims at it and nothing blocks the sight, it dodges at once; otherwise it
        // has to notice her again.
        const bool isAimedAt = enemy->node.state.parts.targeted == 1 && !isSightBlocked(rootOf(task));
        stranger.become(isAimedAt ? STRANGER_DODGES : STRANGER_NOTICES);
    }
}

} // namespace stranger
