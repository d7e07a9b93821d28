// The two strangers that leap down onto the patio: they look for Kesra, turn, leap where a script sends them
// and face her. Others take their places for the fight.
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/models/coord_math.h"
#include "main/sound/sound.h"
#include "shared/figures/figure.h"
#include "shared/kit/joints.h"
#include "shared/moves/steering.h"
#include "stages/meridane/actors/tower_figures.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

namespace {

constexpr s32 PARTS = 19, NECK = 3, HEAD = 5;
CY_MODEL("actor_101900", _gStrangerGrinningBody, PARTS);
CLIP_LIST(_gBodyAnimSets, "patio_leaping_strangers", PARTS, //
          _gStrangerReactClip, _gStrangerOddBWalkClip, _gStrangerOddBRunClip, _gStrangerStrikeClip,
          _gMeridanePatioStrangerWait1Clip, // 5
          _gStrangerLeapCrouchClip, _gStrangerLeapStartClip, _gMeridanePatioStrangerLandClip);
enum StrangerClip : s32 { REACTS = 1, WALKS = 2 };

// The steps of a leap in their order. A script's order starts it at LEAP_TURNS, _leap takes it
// from step to step, and it ends at LEAP_NONE when the stranger faces her.
enum LeapStep : s8 { LEAP_NONE, LEAP_TURNS, LEAP_SETS_OFF, LEAP_FLIES, LEAP_FACES_HER };

struct LeaperWork : Figure<PARTS> {
    s16 launchYaw, lookWeight; // of her, for its head: 4096 is all
    u8 landingClip;
    LeapStep step;
    bool isAirborne, looksAtHer;
};

void _play(Task* task, s32 clip) {
    constexpr s32 BLEND_FRAMES = 5;
    figurePlay(task,
               {.animationId = clip, .blend = ANIMATION_BLEND_INTERPOLATE, .blendFrames = BLEND_FRAMES});
}

// --- It leaps.

/// True when it faces that way.
bool _turnTo(GfxCoord& root, s32 yaw) {
    constexpr s32 TURN_PER_FRAME = 64;
    SVECTOR angles;
    gfxExtractSmallestEuler(&angles, &root.coord);
    const s32 turn = yawDifference(angles.vy, yaw);
    // The last piece of the turn is set to the exact yaw, so he can't swing to and fro around it.
    // At 64 a frame a half turn of 2048 takes 32 frames, the last of which finds 64 left and ends
    // it.
    const bool isThere = std::abs(turn) <= TURN_PER_FRAME;
    angles.vy = static_cast<s16>(isThere ? yaw : angles.vy + (turn < 0 ? -TURN_PER_FRAME : TURN_PER_FRAME));
    RotMatrix(&angles, &root.coord);
    root.composeStamp = 0;
    return isThere;
}

void _setOff(LeaperWork& stranger, const GfxCoord& root) {
    // The velocity is given in his own frame, upward (Y grows downward) and forward. Turning it by
    // his root makes forward the way he faces, so the turn must be over before he sets off.
    constexpr VECTOR LAUNCH = {0, -128 * FIGURE_STEP, 64 * FIGURE_STEP, 0};
    ApplyMatrixLV(&root.coord, &LAUNCH, &stranger.walk.velocity);
    stranger.isAirborne = true;
    stranger.step = LEAP_FLIES;
}

void _land(Task* task, LeaperWork& stranger) {
    constexpr s32 GROUND = -48, SOUND = 0x400A000B;
    // Heights above the ground are negative: at -100 he still flies, at -40 he lands. The limit is
    // counted from height 0 and not from the place where he set off.
    if (rootOf(task).coord.t[1] < GROUND) {
        return;
    }
    _play(task, stranger.landingClip);
    const GfxCoord& root = rootOf(task);
    worldCoordPlaySound(&root, SOUND);
    // Speed and airborne flag must go together. With the flag left on, _update would go on adding
    // gravity to a stranger who stands.
    stranger.walk.velocity = {};
    stranger.isAirborne = false;
    stranger.step = LEAP_FACES_HER;
}

void _leap(Task* task, LeaperWork& stranger) {
    GfxCoord& root = rootOf(task);
    switch (stranger.step) {
    case LEAP_NONE:
        break;
    case LEAP_TURNS:
        if (_turnTo(root, stranger.launchYaw)) {
            // This replaces the clip that the script gave for the turn. He sets off one frame
            // later, in the next step.
            _play(task, WALKS);
            stranger.isAirborne = false;
            stranger.step = LEAP_SETS_OFF;
        }
        break;
    case LEAP_SETS_OFF:
        _setOff(stranger, root);
        break;
    case LEAP_FLIES:
        _land(task, stranger);
        break;
    case LEAP_FACES_HER:
        // Her direction is worked out anew in each frame, so he follows her if she moves while he
        // turns.
        if (_turnTo(root, yawTo(root, playerActorPlace()))) {
            stranger.step = LEAP_NONE;
        }
        break;
    }
}

// Answers the order to walk with a leap. Only the yaw of the place is used: how far he gets
// follows from LAUNCH and gravity, so a script has to put him at the right spot beforehand.
// Without clips he walks for the turn and plays REACTS when he lands.
s32 _beginLeap(Task* task, const ActorTransform& launch, const ActorMotionWalkAnim* clips) {
    LeaperWork& stranger = workOf<LeaperWork>(task);
    // The difference from 0 brings the yaw into the signed range that fits an s16.
    stranger.launchYaw = static_cast<s16>(yawDifference(0, launch.rot.vy));
    stranger.landingClip = clips ? clips->nextAnimId : static_cast<u8>(REACTS);
    _play(task, clips ? clips->animationId : WALKS);
    // An order during a leap changes the yaw and both clips but doesn't begin the steps again.
    if (stranger.step == LEAP_NONE) {
        stranger.step = LEAP_TURNS;
    }
    return 0;
}

// --- It looks at her: mostly with its head, a little with its neck.

void _look(Task* task, LeaperWork& stranger) {
    constexpr s32 ALL = 4096, RISES = 64, FALLS = 128;
    // He takes 64 frames to look at her fully and 32 to look away.
    const s32 weight = stranger.lookWeight + (stranger.looksAtHer ? RISES : -FALLS);
    stranger.lookWeight = static_cast<s16>(std::clamp(weight, 0, ALL));
    // With her 800 to the side and half the weight, 2048, the turn is 400: the neck gets 50 of it
    // and the head 250.
    const s32 turn = turnToHer(rootOf(task)) * stranger.lookWeight / ALL;
    turnJointInRoom(partOf(task, NECK), turn / 8);
    turnJointInRoom(partOf(task, HEAD), turn * 5 / 8);
}

/// 0: its head is its clips' again; 1: it looks at her; others tell where it stands.
s32 _obey(Task* task, const ActorCommand& command) {
    if (command.command <= 1) {
        workOf<LeaperWork>(task).looksAtHer = command.command;
        return 0;
    }
    const MATRIX& root = rootOf(task).coord;
    SVECTOR angles;
    gfxExtractSmallestEuler(&angles, &root);
    std::printf("%s=(%d,%d,%d)\n", "pos", root.t[0], root.t[1], root.t[2]);
    std::printf("%s=(%d,%d,%d)\n", "rot", angles.vx, angles.vy, angles.vz);
    return 0;
}

// --- Its task

void _update(Task* task) {
    constexpr s32 GRAVITY = 18 * FIGURE_STEP;
    LeaperWork& stranger = workOf<LeaperWork>(task);
    // The leap comes before the move, so a velocity set or cleared in it counts in the same frame.
    // Gravity is added after the move, so the first frame of flight has the full launch speed. In
    // units of FIGURE_STEP the -128 has become -2 after seven frames and 16 after eight, when he
    // begins to fall.
    _leap(task, stranger);
    figureMove(task);
    stranger.walk.velocity.vy += stranger.isAirborne ? GRAVITY : 0;
    figureShow(task);
    _look(task, stranger);
}

constexpr auto _gMessages = messageTable(
    {{ACTOR_MESSAGE_WALK_TO, onMessage<_beginLeap>}, {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>}},
    FIGURE_ANSWERS);
constexpr FigureSpec _gStranger = {
    .clips = _gBodyAnimSets,
    .messages = _gMessages,
    .startsHidden = true,
    .keepsClip = true,
};

} // namespace

TaskDesc gPatioLeapingStrangersTaskDesc =
    figureRow(figureTask<LeaperWork, _gStranger, _update>, &_gStrangerGrinningBody);
