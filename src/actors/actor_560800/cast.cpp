// Yrel, Darro and the golem Ostrane: bodies whose clips follow one another by themselves.
#include "actors/actor_560800/actor_560800.h"
#include "actors/shelter_scenes.h"
#include "main/models/gfx.h"
#include "main/tasks/task_children.h"
#include "shared/scene/scene_task.h"
#include "vantic/libgpu.h"

#include <algorithm>

using namespace actor_560800;

namespace {

// --- Their models are those of other modules.

constexpr s32 PARTS = CAST_PARTS - 1;
CY_MODEL_KEYED("model/actor_205200/_gYrelMaskedBody", _gMaskedYrelInChains, PARTS);
CY_MODEL_KEYED("model/actor_121300/_gYrelBody", _gYrelOutOfChains, PARTS);
CY_MODEL_KEYED("model/actor_120400/_gDarroBody", _gDarroAtChains, CAST_PARTS);
CY_MODEL_KEYED("model/actor_120400/_gDarroHandLeft2", _gDarroGunHandAtChains, 1);
CY_MODEL_KEYED("model/actor_120400/_gDarroHandRight", _gDarroFreeHandAtChains, 1);
CY_MODEL_KEYED("model/actor_160900/_gDarroP229", _gDarroGunAtChains, 1);
CY_MODEL_KEYED("model/actor_150400/_gGolemOstraneBodySaltreach", _gOstraneAtChains, PARTS);
CY_MODEL_KEYED("model/actor_521100/_gGolemOstraneGunblade", _gOstraneGunbladeAtChains, 1);

CLIP_LIST(_gYrelClips, "actor_560800", PARTS, //
          _gChainsYrelHangClip, _gChainsYrelLookUpClip, _gChainsYrelStandClip, _gChainsYrelWaitClip,
          _gChainsYrelCallClip, // 5
          _gChainsYrelKneelClip);

CLIP_LIST(_gDarroClips, "actor_560800", CAST_PARTS, //
          _gChainsDarroStandClip, _gChainsDarroLookUpClip, _gChainsDarroWaitClip, _gChainsDarroLookAsideClip,
          _gChainsDarroListenClip, // 5
          _gChainsDarroTalkClip, _gChainsDarroNodClip, _gChainsDarroAimAtHerClip, _gChainsDarroHearClip,
          _gChainsDarroShakeHeadClip, // 10
          _gChainsDarroLookAtHerClip, _gChainsDarroAnswerClip, _gChainsDarroAimAtGolemClip,
          _gChainsDarroAimClip, _gChainsDarroShootGolemClip, // 15
          _gChainsDarroCallClip, _gChainsDarroKneelClip, _gChainsDarroStandUpClip, _gChainsDarroHaltClip,
          _gChainsDarroPointClip, // 20
          _gChainsDarroAimLongClip, _gChainsDarroAgreeClip, _gChainsDarroExplainClip, _gChainsDarroWalkInClip,
          _gChainsDarroRestClip, // 25
          _gChainsDarroTellClip, _gChainsDarroShowClip, _gChainsDarroRefuseClip, _gChainsDarroAskClip,
          _gChainsDarroAimUpClip, // 30
          _gChainsDarroFireClip, _gChainsDarroOfferClip, _gChainsDarroTurnToYrelClip, _gChainsDarroThankClip);

CLIP_LIST(_gOstraneClips, "actor_560800", PARTS, //
          _gChainsGolemStandBeforeYrelClip, _gChainsGolemGuardYrelClip, _gChainsGolemPointAtYrelClip,
          _gChainsGolemWaitByYrelClip, _gChainsGolemWaitForDarroClip, // 5
          _gChainsGolemLookAtDarroClip, _gChainsGolemFaceDarroClip, _gChainsGolemNodToDarroClip,
          _gChainsGolemListenToDarroClip, _gChainsGolemTalkToDarroClip, // 10
          _gChainsGolemAskDarroClip, _gChainsGolemRefuseDarroClip, _gChainsGolemWatchDarroClip,
          _gChainsGolemTellDarroClip, _gChainsGolemHearDarroClip, // 15
          _gChainsGolemOfferDarroClip, _gChainsGolemAnswerDarroClip, _gChainsGolemOrderDarroClip,
          _gChainsGolemStandByYrelClip, _gChainsGolemSayToDarroClip, // 20
          _gChainsGolemQuestionDarroClip, _gChainsGolemLookAwayFromDarroClip, _gChainsGolemAgreeWithDarroClip,
          _gChainsGolemTalkAboutYrelClip, _gChainsGolemHaltDarroClip, // 25
          _gChainsGolemRaiseHandsOverYrelClip, _gChainsGolemRestByYrelClip, _gChainsGolemLowerHandsByYrelClip,
          _gChainsGolemPointAtDarroClip,
          _gChainsGolemLookRoundForDarroClip, // 30
          _gChainsGolemShowYrelClip, _gChainsGolemStandBeforeDarroClip, _gChainsGolemHitByDarroReactClip,
          _gChainsGolemKneelBeforeDarroClip, _gChainsGolemStandUpByYrelClip, // 35
          _gChainsGolemLookForYrelClip, _gChainsGolemStandWithoutYrelClip, _gChainsGolemHaltWithoutYrelClip,
          _gChainsGolemLookUpWithoutYrelClip, _gChainsGolemHandsUpWithoutYrelClip, // 40
          _gChainsGolemTalkOverYrelClip, _gChainsGolemAimAtDarroClip, _gChainsGolemConversationAboutYrelClip);

/// When a clip is over, or after so many frames.
struct ClipLink {
    s16 clip, next;
    s16 after = 0;
};
constexpr ClipLink _gDarroLinks[] = {
    {2, 3},   {4, 5},   {6, 7, 100}, {7, 25},      {13, 14}, {26, 27, 40},
    {27, 25}, {28, 25}, {32, 25},    {33, 34, 60}, {34, 25},
};
constexpr ClipLink _gOstraneLinks[] = {
    {3, 4},   {6, 7},   {8, 9},   {12, 13}, {14, 15}, {16, 15}, {18, 19}, {22, 23},
    {23, 19}, {25, 16}, {26, 27}, {28, 15}, {29, 16}, {30, 31}, {31, 32}, {34, 35},
};

// --- What they carry, and where the room's placement shifts their textures

constexpr s32 HAND = 8, FREE_HAND = 12;
enum Row : u8 {
    ROW_SCENE,
    ROW_PLACEMENT,
    ROW_MASKED_YREL,
    ROW_YREL,
    ROW_DARRO,
    ROW_OSTRANE,
    ROW_GUN_HAND,
    ROW_FREE_HAND,
    ROW_GUN,
    ROW_GUNBLADE,
};
constexpr AttachedPart _gDarroParts[] = {
    {.row = ROW_GUN_HAND, .joint = HAND, .depth = 0},
    {.row = ROW_FREE_HAND, .joint = FREE_HAND, .depth = 0},
    {.row = ROW_GUN, .joint = HAND, .depth = 0, .hasOwnTextures = true},
};
constexpr AttachedPart _gOstraneParts[] = {{.row = ROW_GUNBLADE, .joint = HAND, .depth = 0}};

constexpr s16 SHADOW = 384;
constexpr FigureSpec _gYrel = {
    .clips = _gYrelClips, .shadowSize = SHADOW, .startsHidden = true, .isLitAlways = true};
constexpr FigureSpec _gDarro = {.clips = _gDarroClips,
                                .parts = _gDarroParts,
                                .partTasks = gActor560800CutsceneTaskDescriptors,
                                .shadowSize = SHADOW,
                                .startsHidden = true,
                                .isLitAlways = true};
constexpr FigureSpec _gOstrane = {.clips = _gOstraneClips,
                                  .parts = _gOstraneParts,
                                  .partTasks = gActor560800CutsceneTaskDescriptors,
                                  .shadowSize = SHADOW,
                                  .startsHidden = true,
                                  .isLitAlways = true};

// --- Each frame

bool _hasEnded(const ClipRig& rig) {
    const std::span slots(rig.context.slots + 1, static_cast<size_t>(rig.context.partCount) - 1);
    return std::ranges::all_of(slots, [](const AnimationSlot& slot) {
        return (slot.status.fields.flags & ANIMATION_SLOT_SETTLED) != 0;
    });
}

void _play(CastWork& cast, s16 clip, s32 blendFrames) {
    cast.clipFrames = 0;
    blendFrames ? cast.rig.blendTo(clip, blendFrames) : cast.rig.restart(clip);
    clipRigBegin(cast.rig);
}

void _goOn(CastWork& cast, std::span<const ClipLink> links) {
    constexpr s32 BLEND_FRAMES = 10;
    const auto link = std::ranges::find(links, cast.rig.clip, &ClipLink::clip);
    if (link != links.end() && (link->after ? cast.clipFrames++ >= link->after : _hasEnded(cast.rig))) {
        _play(cast, link->next, BLEND_FRAMES);
    }
}

/// On top of the clip, which has just posed them anew.
void _turnParts(const Task* task, const CastWork& cast) {
    constexpr s32 WAIST = 2, HEAD = 4;
    MATRIX& head = partOf(task, HEAD).coord;
    gfxRotMatrixY(&head, cast.headYaw, 0);
    gfxRotMatrixX(&head, cast.headPitch, 0);
    gfxRotMatrixZ(&partOf(task, WAIST).coord, cast.waistRoll, 0);
}

/// Who is hidden stands still.
template <const auto& LINKS> void _update(Task* task) {
    CastWork& cast = workOf<CastWork>(task);
    if (task->extra.tmd->flags & TMD_HIDDEN) {
        return;
    }
    figureMove(task);
    if (cast.clipRate) {
        _goOn(cast, LINKS);
    }
    _turnParts(task, cast);
    figureShow(task);
}

template <u8 ENTRY> void _begin(Task* task) {
    constexpr s16 FIRST_CLIP = 1;
    rootOf(task).parent = &gGfxViewCoord;
    sceneShiftTextures(task, ENTRY);
    CastWork& cast = workOf<CastWork>(task);
    cast.clipRate = ANIMATION_RATE_ONE;
    _play(cast, FIRST_CLIP, 0);
}

constexpr ClipLink _gYrelLinks[] = {{0, 0}};
constexpr u8 ENTRY_OSTRANE = 34, ENTRY_DARRO = 101, ENTRY_YREL = 131;

/// The second body is there from its first frame on.
void _beginYrel(Task* task) {
    constexpr s16 STANDS = 3;
    _begin<ENTRY_YREL>(task);
    if (task->spawnArg1.value == ROW_YREL) {
        actorMsgPlaceYawPitchRoll(task, gYrelUnmaskedPlace);
        figureSetDrawMode(task, ACTOR_DRAW_SHOW);
        _play(workOf<CastWork>(task), STANDS, 0);
    }
}

constexpr TaskFunc _gTasks[MEMBERS] = {
    figureTask<CastWork, _gYrel, _update<_gYrelLinks>, _beginYrel>,
    figureTask<CastWork, _gDarro, _update<_gDarroLinks>, _begin<ENTRY_DARRO>>,
    figureTask<CastWork, _gOstrane, _update<_gOstraneLinks>, _begin<ENTRY_OSTRANE>>,
};

void _spawn(Task* scene, Row row) {
    if (Task* const task = taskSpawnFromTable(gActor560800CutsceneTaskDescriptors, row, row, 0)) {
        taskReparent(scene, task);
    }
}

} // namespace

void actor_560800::castBegin(Task* scene) {
    for (const Row row : {ROW_MASKED_YREL, ROW_DARRO, ROW_OSTRANE}) {
        _spawn(scene, row);
    }
}

void actor_560800::castLoseShadow(Member who) {
    static constexpr FigureSpec WITHOUT_SHADOW = {.isLitAlways = true};
    if (const Task* const member = castMember(who)) {
        workOf<CastWork>(member).traits =
            &WITHOUT_SHADOW; // of his traits only those for each frame count yet
    }
}

Task* actor_560800::castMember(Member who) {
    Task* const member = taskChild(sceneConductor(), _gTasks[who]);
    return member && member->work ? member : nullptr;
}

void actor_560800::castPlay(Member who, s16 clip, s32 blendFrames, s8 rate) {
    if (const Task* const member = castMember(who)) {
        CastWork& cast = workOf<CastWork>(member);
        if (!blendFrames) {
            cast.clipRate = rate;
        }
        _play(cast, clip, blendFrames);
    }
}

void actor_560800::castFreeze(Member who, bool isFrozen) {
    if (const Task* const member = castMember(who)) {
        workOf<CastWork>(member).clipRate = isFrozen ? 0 : ANIMATION_RATE_ONE;
    }
}

void actor_560800::castUnmaskYrel() {
    Task* const scene = sceneConductor();
    if (Task* const masked = taskChild(scene, _gTasks[YREL])) {
        taskKill(masked);
    }
    if (scene) {
        _spawn(scene, ROW_YREL);
    }
}

TaskDesc gActor560800CutsceneTaskDescriptors[] = {
    taskRow(TASK_PRIORITY_PROP, actor560800SceneTask),
    taskRow(TASK_PRIORITY_PROP, taskKill), // the room's placements only tell of textures
    figureRow(_gTasks[YREL], &_gMaskedYrelInChains),
    figureRow(_gTasks[YREL], &_gYrelOutOfChains),
    figureRow(_gTasks[DARRO], &_gDarroAtChains),
    figureRow(_gTasks[OSTRANE], &_gOstraneAtChains),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDarroGunHandAtChains),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDarroFreeHandAtChains),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDarroGunAtChains),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gOstraneGunbladeAtChains),
    TASK_ROW_END,
};
