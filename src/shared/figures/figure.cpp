// Walks a figure in a straight line: it faces the target, goes until it comes no closer, and turns as it
// shall stand.
#include "shared/figures/figure.h"

#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/light/lights.h"
#include "main/models/angles.h"
#include "main/models/coord_math.h"
#include "main/tasks/session.h"
#include "shared/figures/figure_eyes.h"
#include "vantic/libgte.h"

#include <cstdlib>
#include <iterator>
#include <utility>

namespace {

constexpr s32 WALK_BLEND_FRAMES = 5;
constexpr s16 STANDING_CLIP = 1;
constexpr s16 RELEASE_FRAMES = 3; // the last pictures may still be drawn from the buffer
constexpr s32 FRACTION_BITS = 16;

// Clip 0 and numbers past the table are refused, and what plays goes on. Blending needs a clip
// that already plays; otherwise the new one starts at once. The figure's own `blendFrames`, if it
// has any, replace the caller's number, but a caller's 0 still means no blending.
bool _play(FigureWork& figure, s32 clip, s32 blendFrames, s32 source = 0) {
    const FigureSpec& traits = *figure.traits;
    if (clip <= 0 || clip >= std::ssize(traits.clips)) {
        return false;
    }
    const bool hasPlayed = figure.rig.request == CLIP_PLAYS;
    // The source is stored in any case, so the same clip from another source isn't taken for the
    // one that plays.
    const bool isSameSource = std::exchange(figure.source, source) == source;
    if (traits.keepsClip && hasPlayed && isSameSource && figure.rig.clip == clip) {
        return true;
    }
    if (blendFrames && hasPlayed) {
        figure.rig.blendTo(static_cast<s16>(clip), traits.blendFrames ? traits.blendFrames : blendFrames);
    } else {
        figure.rig.restart(static_cast<s16>(clip));
        // Only a fresh start resets the rate; a blend keeps the one in use.
        figure.clipRate = ANIMATION_RATE_ONE;
    }
    clipRigBegin(figure.rig);
    clipRigTick(figure.rig, figure.clipRate);
    return true;
}

const FigurePace& _paceOf(const FigureWork& figure) {
    return figure.traits->paces[figure.walk.pace];
}

// --- The steps of a walk

enum WalkStep : s8 { WALK_NONE, WALK_FACES_TARGET, WALK_SETS_OUT, WALK_GOES_ON, WALK_TURNS };

// The matrix is built from the yaw alone, so any tilt is lost.
void _face(GfxCoord& root, s32 yaw) {
    root.param.rot = {0, static_cast<s16>(yaw), 0, 0};
    RotMatrix(&root.param.rot, &root.coord);
    root.composeStamp = 0;
}

/// True while it still turns on the spot, with a clip of its own.
bool _turnsFirst(FigureWork& figure, GfxCoord& root, s32 yaw) {
    const FigurePace& pace = _paceOf(figure);
    const s32 rate = figure.traits->turn.rate, now = ratan2(root.coord.m[0][2], root.coord.m[2][2]);
    const s32 difference = yawDifference(now, yaw);
    if (!pace.turningClip) {
        return false;
    }
    // Within one step of the goal the walking clip begins, and `_faceTarget` sets the exact yaw in
    // the same frame.
    if (std::abs(difference) <= rate) {
        _play(figure, pace.clip, WALK_BLEND_FRAMES);
        return false;
    }
    // Asked for once; otherwise the clip would begin again in each frame of the turn.
    if (figure.rig.clip != pace.turningClip) {
        _play(figure, pace.turningClip, WALK_BLEND_FRAMES);
    }
    _face(root, now + (difference < 0 ? -rate : rate));
    return true;
}

void _faceTarget(FigureWork& figure, GfxCoord& root) {
    const VECTOR& target = figure.walk.target;
    const VECTOR way = {target.vx - root.coord.t[0], target.vy - root.coord.t[1], target.vz - root.coord.t[2],
                        0};
    SVECTOR direction;
    VectorNormalS(&way, &direction);
    // With a negative speed it walks backwards, so it has to turn its back to the target.
    const s32 yaw = ratan2(direction.vx, direction.vz) + (_paceOf(figure).speed < 0 ? HALF_TURN - 1 : 0);
    if (!_turnsFirst(figure, root, yaw)) {
        _face(root, yaw);
        figure.walk.step++;
    }
}

void _setOut(FigureWork& figure, GfxCoord& root) {
    // Straight ahead in its own space; the matrix, just turned to the target, makes this the
    // velocity in the room. It stays the same for the whole walk, so a pace chosen on the way
    // counts from the next one.
    const VECTOR ahead = {0, 0, _paceOf(figure).speed, 0};
    ApplyMatrixLV(&root.coord, &ahead, &figure.walk.velocity);
    // The largest value, so that the first look in `_goOn` finds it closer.
    figure.walk.gapX = figure.walk.gapZ = INT16_MAX;
    figure.walk.step++;
}

void _goOn(FigureWork& figure, GfxCoord& root) {
    FigureWalk& walk = figure.walk;
    const s16 gapX = static_cast<s16>(std::abs(root.coord.t[0] - walk.target.vx));
    const s16 gapZ = static_cast<s16>(std::abs(root.coord.t[2] - walk.target.vz));
    // It goes on while either gap shrinks and stops once neither does, which is after it has
    // passed the target. Setting out 50 away at 30 a frame, it reads gaps of 20, 10 and 40, and
    // the 40 ends the walk; it isn't moved back.
    if (gapX < walk.gapX || gapZ < walk.gapZ) {
        walk.gapX = std::abs(gapX);
        walk.gapZ = std::abs(gapZ);
        return;
    }
    _play(figure, walk.arrivalClip, WALK_BLEND_FRAMES);
    walk.velocity = {};
    // A figure with no turning rate keeps the heading it walked in, and the wanted yaw is ignored.
    walk.step = figure.traits->turn.rate ? WALK_TURNS : WALK_NONE;
}

void _turnAsWanted(FigureWork& figure, GfxCoord& root) {
    const FigureTurn& turn = figure.traits->turn;
    SVECTOR angles;
    // Unlike `_face` this keeps the other two angles and changes only the yaw.
    gfxExtractSmallestEuler(&angles, &root.coord);
    const s32 wanted = figure.walk.targetYaw, difference = yawDifference(angles.vy, wanted);
    // The last bit is set exactly; steps of the full rate would swing to and fro around the goal.
    if (std::abs(difference) <= turn.rate) {
        angles.vy = static_cast<s16>(wanted);
        _play(figure, turn.clip ? turn.clip : figure.walk.arrivalClip, turn.blendFrames);
        figure.walk.step = WALK_NONE;
    } else {
        angles.vy = static_cast<s16>(angles.vy + (difference < 0 ? -turn.rate : turn.rate));
    }
    RotMatrix(&angles, &root.coord);
    root.composeStamp = 0;
}

using WalkFunc = void (*)(FigureWork&, GfxCoord&);
// Indexed by `WalkStep`, so both must keep the same order. The steps move on by adding 1, which
// also relies on it.
constexpr WalkFunc _gWalkSteps[] = {nullptr, _faceTarget, _setOut, _goOn, _turnAsWanted};

void _move(FigureWalk& walk, GfxCoord& root) {
    const s32 velocity[] = {walk.velocity.vx, walk.velocity.vy, walk.velocity.vz};
    for (s32 i = 0; i < 3; i++) {
        // Velocities have 16 bits of fraction, and what is left of a unit waits for the next
        // frame. At 0x18000, one and a half, it moves 1, then 2. At -0x8000 it moves -1, then 0:
        // the shift rounds down, and the mask keeps the positive rest.
        walk.carry[i] += velocity[i];
        root.coord.t[i] += walk.carry[i] >> FRACTION_BITS;
        walk.carry[i] &= (1 << FRACTION_BITS) - 1;
    }
    root.composeStamp = 0;
}

} // namespace

// `figure.traits` must be set before this, as everything here is read from it.
void figureBegin(Task* task, FigureWork& figure, AnimationSlot* slots, u8 (*poses)[16]) {
    const FigureSpec& traits = *figure.traits;
    clipRigBind(figure.rig, traits.clips.data(), task, slots, poses);
    if (traits.startsHidden) {
        task->extra.tmd->flags |= TMD_HIDDEN;
    }
    for (const AttachedPart& part : traits.parts) {
        attachPart(task, traits.partTasks, part);
    }
    task->msgTable = traits.messages;
    task->state = 1;
}

void figureMove(Task* task) {
    FigureWork& figure = workOf<FigureWork>(task);
    // The step comes before the move, so a velocity that it sets or clears counts in the same
    // frame.
    if (const WalkFunc step = _gWalkSteps[figure.walk.step]) {
        step(figure, rootOf(task));
    }
    _move(figure.walk, rootOf(task));
    if (figure.rig.request == CLIP_PLAYS) {
        clipRigTick(figure.rig, figure.clipRate);
    }
    // Counts down only while the figure is updated; at 0 nothing is pending.
    if (figure.releaseIn > 0 && --figure.releaseIn == 0) {
        tmdFreePrimitiveBuffer(task->extra.tmd);
    }
}

void figureShow(const Task* task) {
    const FigureSpec& traits = *workOf<FigureWork>(task).traits;
    TmdObject& model = *task->extra.tmd;
    GfxCoord& middle = partOf(task, traits.middle);
    // Composed anew first, because the shadow and the light both take their place from this part.
    middle.composeStamp = 0;
    actorRenderComposeCoord(&middle);
    // A hidden figure casts no shadow unless its traits keep it, and a size of 0 means none at
    // all.
    const bool hasShadow = traits.shadowSize && (traits.keepsShadow || !(model.flags & TMD_HIDDEN));
    if (VECTOR3 ground = placeOf(middle.workm);
        hasShadow && worldCollisionProjectGroundPoint(&ground, &ground)) {
        effectDrawGroundShadow(&ground, traits.shadowSize, gRoomEffectState->groundShadowShade);
    }
    if (gGameSession->viewReady || traits.isLitAlways) {
        lightModelAt(&model, middle);
    }
}

// Moved first, so that shadow and light belong to this frame's place.
void figureUpdate(Task* task) {
    figureMove(task);
    figureShow(task);
    FigureWork& figure = workOf<FigureWork>(task);
    if (FigureEyes* const eyes = figure.traits->eyes) {
        figureBlink(task, *eyes, figure.blink);
    }
}

s32 figureSetEyesMode(Task* task, s32 mode) {
    FigureWork& figure = workOf<FigureWork>(task);
    return figure.traits->eyes ? figureSetEyes(task, *figure.traits->eyes, figure.blink, mode) : 0;
}

s32 figurePlay(Task* task, const AnimationPlayRequest& request) {
    const s32 blendFrames = request.blend ? request.blendFrames : 0;
    // 0 when the clip plays, -1 when there is no such clip.
    return _play(workOf<FigureWork>(task), request.animationId, blendFrames, request.source.index) ? 0 : -1;
}

s32 figureWalkTo(Task* task, const ActorTransform& place, const ActorMotionWalkAnim* clips) {
    FigureWork& figure = workOf<FigureWork>(task);
    FigureWalk& walk = figure.walk;
    // A new order replaces a walk under way and begins again with facing the target.
    walk.step = WALK_FACES_TARGET;
    walk.target = place.pos;
    walk.targetYaw = place.rot.vy;
    walk.arrivalClip = clips ? clips->nextAnimId : STANDING_CLIP;
    _play(figure, clips ? clips->animationId : _paceOf(figure).clip, WALK_BLEND_FRAMES);
    return 0;
}

void figureTurnTo(Task* task, s32 yaw, s16 turningClip, s16 standingClip) {
    FigureWork& figure = workOf<FigureWork>(task);
    figure.walk.step = WALK_TURNS;
    // `figureMove` applies the velocity in every step, so what is left of a walk would let it
    // slide while it turns.
    figure.walk.velocity = {};
    figure.walk.targetYaw = static_cast<s16>(yaw);
    figure.walk.arrivalClip = standingClip;
    _play(figure, turningClip, figure.traits->turn.blendFrames);
}

s32 figureChoosePace(Task* task, const ActorCommand& command) {
    // Commands 1 and 2 choose paces 0 and 1; others change nothing.
    if (command.command == 1 || command.command == 2) {
        workOf<FigureWork>(task).walk.pace = static_cast<u8>(command.command - 1);
    }
    return 0;
}

s32 figureSetDrawMode(Task* task, u32 mode) {
    TmdObject& model = *task->extra.tmd;
    s16& releaseIn = workOf<FigureWork>(task).releaseIn;
    switch (mode) {
    case ACTOR_DRAW_HIDE:
        // Hidden, but the buffer stays, unlike with a release.
        model.flags = static_cast<u16>((model.flags | TMD_HIDDEN) & ~TMD_NO_BUFFER);
        return 0;
    case ACTOR_DRAW_SHOW:
        model.flags &= static_cast<u16>(~(TMD_HIDDEN | TMD_NO_BUFFER));
        tmdAllocPrimitiveBuffer(&model);
        // Calls off a release that is still counting; otherwise the buffer would be freed under a
        // visible model.
        releaseIn = 0;
        return 0;
    case ACTOR_DRAW_RELEASE:
        model.flags |= TMD_HIDDEN | TMD_NO_BUFFER;
        // The model is hidden at once, but `figureMove` frees the buffer only in its third frame
        // from now.
        releaseIn = RELEASE_FRAMES;
        return 0;
    case ACTOR_DRAW_SHOW_AS_IT_IS:
        model.flags = static_cast<u16>((model.flags & ~TMD_HIDDEN) | TMD_NO_BUFFER);
        releaseIn = 0;
        return 0;
    default:
        return 1;
    }
}
