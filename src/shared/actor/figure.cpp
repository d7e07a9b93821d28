// Walks a figure in a straight line: it faces the target, goes until it comes no closer, and turns as it
// shall stand.
#include "shared/actor/figure.h"

#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/light/lights.h"
#include "gameplay/models/coord_math.h"
#include "main/tasks/session.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr s32 WALK_BLEND_FRAMES = 5;
constexpr s16 STANDING_CLIP = 1;
constexpr s32 TURN_PER_FRAME = 64, HALF_TURN = 2048;
constexpr s16 RELEASE_FRAMES = 3; // the last pictures may still be drawn from the buffer
constexpr s32 HIPS = 1;
// Velocity and carry count in 65536ths of a unit.
constexpr s32 FRACTION_BITS = 16;

void _play(FigureWork& figure, s16 clip, s32 blendFrames) {
    const bool hasPlayed = figure.rig.request == CLIP_PLAYS;
    if (figure.traits->keepsClip && hasPlayed && figure.rig.clip == clip) {
        return;
    }
    // Blending needs a clip that has already begun; a first clip, or a blend of 0 frames, starts
    // afresh.
    if (blendFrames && hasPlayed) {
        figure.rig.blendTo(clip, blendFrames);
    } else {
        figure.rig.restart(clip);
    }
    // Begin turns the request into CLIP_PLAYS and sets up the slots that the tick then advances,
    // so the order matters.
    clipRigBegin(figure.rig);
    clipRigTick(figure.rig);
}

void _arrive(FigureWork& figure) {
    _play(figure, figure.walk.arrivalClip, WALK_BLEND_FRAMES);
}

// --- The steps of a walk

void _faceTarget(FigureWork& figure, GfxCoord& root) {
    const VECTOR& target = figure.walk.target;
    const VECTOR way = {target.vx - root.coord.t[0], target.vy - root.coord.t[1], target.vz - root.coord.t[2],
                        0};
    SVECTOR direction;
    VectorNormalS(&way, &direction);
    // Only the yaw is taken from the way: straight along +z gives 0, along +x 1024, a quarter of
    // 4096. The matrix is rebuilt from it, so any earlier tilt is gone.
    root.param.rot = {0, static_cast<s16>(ratan2(direction.vx, direction.vz)), 0, 0};
    RotMatrix(&root.param.rot, &root.coord);
    root.composeStamp = 0;
    figure.walk.step++;
}

void _setOut(FigureWork& figure, GfxCoord& root) {
    // Turned by the root's matrix, so _faceTarget must have run. A speed of 20 facing +x gives 20
    // * 65536 = 1310720 on x.
    const VECTOR ahead = {0, 0, figure.traits->walkSpeed << FRACTION_BITS, 0};
    ApplyMatrixLV(&root.coord, &ahead, &figure.walk.velocity);
    // As large as the gaps can be, so that the first look in _goOn counts as coming closer.
    figure.walk.gapX = figure.walk.gapZ = INT16_MAX;
    figure.walk.step++;
}

void _goOn(FigureWork& figure, GfxCoord& root) {
    FigureWalk& walk = figure.walk;
    const s16 gapX = static_cast<s16>(std::abs(root.coord.t[0] - walk.target.vx));
    const s16 gapZ = static_cast<s16>(std::abs(root.coord.t[2] - walk.target.vz));
    // Goes on while either axis still closes. With a speed of 20 and 30 units to go, the gaps are
    // 30, 10 and, past the target, 10 again: no closer, so the walk ends there. The figure isn't
    // put on the target itself.
    if (gapX < walk.gapX || gapZ < walk.gapZ) {
        walk.gapX = std::abs(gapX);
        walk.gapZ = std::abs(gapZ);
        return;
    }
    _arrive(figure);
    // _move runs in every frame, walk or not, so the speed has to be cleared for the figure to
    // stand.
    walk.velocity = {};
    walk.step++;
}

void _turnAsWanted(FigureWork& figure, GfxCoord& root) {
    SVECTOR angles;
    gfxExtractSmallestEuler(&angles, &root.coord);
    const s32 wanted = figure.walk.targetYaw, difference = wanted - angles.vy;
    // The last bit is taken in one go, so the yaw ends exact: a difference of 150 turns by 64, 64
    // and 22.
    if (std::abs(difference) <= TURN_PER_FRAME) {
        angles.vy = static_cast<s16>(wanted);
        _arrive(figure);
        // Step 0 has no function in the table, which ends the walk.
        figure.walk.step = 0;
    } else {
        angles.vy = static_cast<s16>(angles.vy + (difference < 0 ? -TURN_PER_FRAME : TURN_PER_FRAME));
    }
    RotMatrix(&angles, &root.coord);
    root.composeStamp = 0;
}

using WalkStep = void (*)(FigureWork&, GfxCoord&);
// Indexed by walk.step. The steps move on by adding one, so their order here is the order of the
// walk.
constexpr WalkStep _gWalkSteps[] = {nullptr, _faceTarget, _setOut, _goOn, _turnAsWanted};

void _move(FigureWalk& walk, GfxCoord& root) {
    const s32 velocity[] = {walk.velocity.vx, walk.velocity.vy, walk.velocity.vz};
    for (s32 i = 0; i < 3; i++) {
        // Whole units go to the root, the rest waits in carry, which stays from 0 to 65535. At
        // -1.5 units a frame the shift rounds down to -2 and leaves a half; the next frame moves
        // -1 and leaves nothing, -3 in two frames.
        walk.carry[i] += velocity[i];
        root.coord.t[i] += walk.carry[i] >> FRACTION_BITS;
        walk.carry[i] &= (1 << FRACTION_BITS) - 1;
    }
    root.composeStamp = 0;
}

} // namespace

void figureMove(Task* task) {
    FigureWork& figure = workOf<FigureWork>(task);
    if (const WalkStep step = _gWalkSteps[figure.walk.step]) {
        step(figure, rootOf(task));
    }
    // After the step, so a velocity from _setOut already moves the figure in the same frame, and
    // one cleared by _goOn no longer does.
    _move(figure.walk, rootOf(task));
    if (figure.rig.request == CLIP_PLAYS) {
        clipRigTick(figure.rig);
    }
    // Runs only after ACTOR_DRAW_RELEASE: 3 goes to 2, 1 and 0, and the buffer is freed once, in
    // the third frame.
    if (figure.releaseIn > 0 && --figure.releaseIn == 0) {
        tmdFreePrimitiveBuffer(task->extra.tmd);
    }
}

void figureShow(const Task* task) {
    const FigureSpec& traits = *workOf<FigureWork>(task).traits;
    TmdObject& model = *task->extra.tmd;
    GfxCoord& hips = partOf(task, HIPS);
    // Composes the hips after figureMove has changed the root; shadow and light below both use the
    // result.
    hips.composeStamp = 0;
    actorRenderComposeCoord(&hips);
    if (VECTOR3 ground = placeOf(hips.workm);
        !(model.flags & TMD_HIDDEN) && worldCollisionProjectGroundPoint(&ground, &ground)) {
        effectDrawGroundShadow(&ground, traits.shadowSize, gRoomEffectState->groundShadowShade);
    }
    // Until then the model keeps the lighting it has.
    if (gGameSession->viewReady || traits.isLitAlways) {
        const VECTOR place = {hips.workm.t[0], hips.workm.t[1], hips.workm.t[2], 0};
        worldCoordSetModelLighting(&model, &place, 0, 3);
    }
}

void figureUpdate(Task* task) {
    figureMove(task);
    figureShow(task);
}

s32 figurePlay(Task* task, const AnimationPlayRequest& request) {
    _play(workOf<FigureWork>(task), static_cast<s16>(request.animationId),
          request.blend ? request.blendFrames : 0);
    return 0;
}

s32 figureWalkTo(Task* task, const ActorTransform& place, const ActorMotionWalkAnim* clips) {
    FigureWork& figure = workOf<FigureWork>(task);
    FigureWalk& walk = figure.walk;
    // Starts again at _faceTarget, also in the middle of another walk.
    walk.step = 1;
    walk.target = place.pos;
    // The angles that a rotation gives back lie within half a turn to either side.
    const s32 yaw = place.rot.vy;
    // _turnAsWanted subtracts the angles without wrapping, so both must lie in the same range:
    // 3072 is the heading that a matrix gives back as -1024.
    walk.targetYaw = static_cast<s16>(std::abs(yaw) > HALF_TURN ? yawDifference(0, yaw) : yaw);
    walk.arrivalClip = clips ? clips->nextAnimId : STANDING_CLIP;
    _play(figure, static_cast<s16>(clips ? clips->animationId : figure.traits->walkClip), WALK_BLEND_FRAMES);
    return 0;
}

s32 figureSetDrawMode(Task* task, u32 mode) {
    TmdObject& model = *task->extra.tmd;
    s16& releaseIn = workOf<FigureWork>(task).releaseIn;
    switch (mode) {
    case ACTOR_DRAW_HIDE:
        // Hidden, but the buffer is kept, unlike with a release.
        model.flags = static_cast<u16>((model.flags | TMD_HIDDEN) & ~TMD_NO_BUFFER);
        return 0;
    case ACTOR_DRAW_SHOW:
        model.flags &= static_cast<u16>(~(TMD_HIDDEN | TMD_NO_BUFFER));
        tmdAllocPrimitiveBuffer(&model);
        // Calls off a pending release; otherwise figureMove would soon free the buffer that is now
        // in use.
        releaseIn = 0;
        return 0;
    case ACTOR_DRAW_RELEASE:
        model.flags |= TMD_HIDDEN | TMD_NO_BUFFER;
        releaseIn = RELEASE_FRAMES;
        return 0;
    case ACTOR_DRAW_SHOW_AS_IT_IS:
        // Shows the model without asking for a buffer.
        model.flags = static_cast<u16>((model.flags & ~TMD_HIDDEN) | TMD_NO_BUFFER);
        releaseIn = 0;
        return 0;
    default:
        // An unknown mode changes nothing and is reported as 1.
        return 1;
    }
}
