// The stranger that grows out of the woman: in her shape at first, with a neck that is still short, it melts
// into its own and turns its head.
#include "actors/actor_323300/actor_323300.h"

#include "gameplay/light/lights.h"
#include "main/models/angles.h"
#include "main/models/coord_math.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/clips/clip_rig.h"
#include "shared/kit/creature.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstring>

namespace {

constexpr s32 PARTS = 19;
CLIP_LIST(_gClips, "actor_323300", PARTS, //
          _gSaltreachToiletStrangerTransformClip, _gStrangerReactClip, _gStrangerOddAlertClip);

/// Her shape for 64 frames, then it melts for as many, then the head turns.
constexpr s32 CLOCK_AT_FIRST = 3 * ONE, CLOCK_PER_FRAME = 64;
constexpr s32 CHEST = 2, NECK = 3, HEAD = 5; // the neck's parts lie between NECK and HEAD
constexpr s32 NECK_PARTS = HEAD - NECK + 1;
constexpr s32 SHORTENED = 819; // what is left of a part's length

struct StrangerWork {
    ModelLight light;
    ClipRig rig;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    s32 clock;
    /// The neck's parts as they would be at their full length: what hangs on them isn't squashed.
    GfxCoord unscaled[NECK_PARTS];
    s32 lengths[NECK_PARTS]; // at rest
};

// --- Its shape

void _copyShape(const Task* task, bool isSaved) {
    const TmdSource& source = *task->extra.tmd->source;
    const ModelMorph& morph = gSaltreachToiletLesserStrangerMorph;
    const auto copy = [isSaved](SVECTOR* model, SVECTOR* saved, s32 count) {
        std::copy_n(isSaved ? model : saved, count, isSaved ? saved : model);
    };
    copy(source.verts, morph.savedVertices, morph.savedVertexCount);
    if (morph.targetNormals) {
        copy(source.normals, morph.savedNormals, morph.normalCount);
    }
}

/// With a share of ONE she is the woman, with 0 the stranger.
void _shape(const Task* task, s32 share) {
    const TmdSource& source = *task->extra.tmd->source;
    task->extra.tmd->shading.word = static_cast<u32>(share);
    const ModelMorph& morph = gSaltreachToiletLesserStrangerMorph;
    SVECTOR* const vertices = source.verts + morph.firstVertex;
    std::copy_n(morph.savedVertices + morph.firstVertex, morph.deltaCount, vertices);
    gteMIMefunc(vertices, morph.vertexDeltas, morph.deltaCount, share);
    for (s32 i = 0; morph.targetNormals && i < morph.normalCount; i++) {
        const SVECTOR &hers = morph.targetNormals[i], &its = morph.savedNormals[i];
        const auto between = [share](s32 a, s32 b) {
            return static_cast<s16>((a * share + b * (ONE - share)) / ONE);
        };
        source.normals[i] = {between(hers.vx, its.vx), between(hers.vy, its.vy), between(hers.vz, its.vz), 0};
    }
}

// --- Its neck and head

/// As the room sees it, about the upright and then about the room's x.
void _turnJoint(GfxCoord& joint, s32 angle) {
    MATRIX turned, parent, back;
    SVECTOR unused;
    gfxComposeNodeWorldTransform(&joint, &turned, &unused);
    RotMatrixY(angle, &turned);
    RotMatrixX(angle / 2, &turned);
    gfxComposeNodeWorldTransform(joint.parent, &parent, &unused);
    TransposeMatrix(&parent, &back);
    MulMatrix0(&back, &turned, &parent);
    MatrixNormal(&parent, &parent);
    std::memcpy(joint.coord.m, parent.m, sizeof parent.m);
    joint.composeStamp = 0;
}

void _stretchNeck(const Task* task, StrangerWork& stranger, s32 share) {
    constexpr VECTOR SQUASHED = {ONE, SHORTENED, ONE, 0};
    for (s32 i = 0; i != NECK_PARTS; i++) {
        GfxCoord& part = partOf(task, NECK + i);
        if (i > 0) {
            part.parent = &stranger.unscaled[i - 1];
            part.coord.t[1] = stranger.lengths[i] - stranger.lengths[i] * 4 / 5 * share / ONE;
        }
        part.composeStamp = 0;
        stranger.unscaled[i] = part;
        if (i != NECK_PARTS - 1) {
            ScaleMatrix(&part.coord, &SQUASHED);
        }
    }
    GfxCoord& next = partOf(task, HEAD + 1);
    next.parent = &stranger.unscaled[NECK_PARTS - 1];
    next.composeStamp = 0;
}

// --- Its task

/// The model belongs to the next stranger, too.
void _release(Task* task) {
    _copyShape(task, false);
    creatureRelease<StrangerWork>(task);
}

void _begin(Task* task) {
    StrangerWork* const stranger = enemyAllocWork<StrangerWork>(nullptr, task);
    if (!stranger) {
        return;
    }
    TmdObject& model = *task->extra.tmd;
    model.texturePageOffset = 0;
    model.clutRowOffset = model.layerTexturePageOffset = 2;
    model.layerClutRowOffset = 4;
    model.flags = 0;
    _copyShape(task, true);
    task->release = _release;
    clipRigBind(stranger->rig, _gClips, task, stranger->slots, stranger->poses);
    stranger->rig.restart(1);
    clipRigBegin(stranger->rig);
    clipRigTick(stranger->rig);
    for (s32 i = 0; i != NECK_PARTS; i++) {
        stranger->lengths[i] = partOf(task, NECK + i).coord.t[1];
    }
    stranger->clock = CLOCK_AT_FIRST;
    _shape(task, ONE - 1);
    tmdBuildBufferHalf(&model);
    tmdBuildBufferHalf(&model);
    lightModelAt(task->extra.tmd, partOf(task, 1));
    task->state = 1;
}

void _update(Task* task) {
    StrangerWork& stranger = workOf<StrangerWork>(task);
    clipRigTick(stranger.rig);
    const s32 share = std::clamp(stranger.clock - ONE, 0, ONE - 1);
    _shape(task, share);
    if (stranger.clock < ONE) {
        const s32 turn = (ONE - stranger.clock) / 4;
        _turnJoint(partOf(task, HEAD), turn * 2 / 3);
        _turnJoint(partOf(task, CHEST), turn / 2);
    }
    _stretchNeck(task, stranger, share);
    lightModelAt(task->extra.tmd, partOf(task, HEAD + 1));
    stranger.clock = std::max(stranger.clock - CLOCK_PER_FRAME, 0);
}

} // namespace

void actor_323300::strangerTask(Task* task) {
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        task->state == 0 ? _begin(task) : _update(task);
    }
}
