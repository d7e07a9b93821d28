// Yrel, Darro and the golem Ostrane: bodies whose clips follow one another by themselves.
#include "actors/actor_560800/actor_560800.h"
#include "actors/shelter_scenes.h"
#include "main/models/gfx.h"
#include "main/tasks/task_children.h"
#include "shared/figures/person_parts.h"
#include "shared/scene/scene_task.h"
#include "vantic/libgpu.h"

#include <algorithm>

using namespace actor_560800;

namespace {

// --- Their models are those of other modules.

constexpr s32 PARTS = CAST_PARTS - 1;
CY_MODEL_KEYED("model/actor_205200/_gYrelMaskedBody", _gMaskedYrelInChains, PARTS);
// It has as many parts as the masked body, so both can play the same clips.
CY_MODEL_KEYED("model/actor_121300/_gYrelBody", _gYrelOutOfChains, PARTS);
CY_MODEL_KEYED("model/actor_120400/_gDarroBody", _gDarroAtChains, CAST_PARTS);
CY_MODEL_KEYED("model/actor_120400/_gDarroHandLeft2", _gDarroGunHandAtChains, 1);
CY_MODEL_KEYED("model/actor_120400/_gDarroHandRight", _gDarroFreeHandAtChains, 1);
CY_MODEL_KEYED("model/actor_160900/_gDarroP229", _gDarroGunAtChains, 1);
CY_MODEL_KEYED("model/actor_150400/_gGolemOstraneBodySaltreach", _gOstraneAtChains, PARTS);
CY_MODEL_KEYED("model/actor_521100/_gGolemOstraneGunblade", _gOstraneGunbladeAtChains, 1);

// The place in the list, counted from 1, is the low byte of the CastClip: YREL_HANGS is 1 and the
// first entry. A clip added to one of the two has to be added to the other at the same place.
CLIP_LIST(_gYrelClips, "actor_560800", PARTS, //
          _gChainsYrelHangClip, _gChainsYrelLookUpClip, _gChainsYrelStandClip, _gChainsYrelWaitClip,
          _gChainsYrelCallClip, // 5
          _gChainsYrelKneelClip);

// DARRO_SHOOTS_GOLEM is 1 << 8 | 15, or 0x10F, and so the fifteenth entry here.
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

// The numbers have to stay below 256, as the member begins at the next bit.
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
    // Both have to be clips of the same member. _play keeps the low byte alone, so another
    // member's clip would turn into whichever of his own has that number.
    CastClip clip, next;
    // With 0 the link waits for the end of the clip.
    s16 after = 0;
};
// The first entry for a clip is the one that counts, so each clip stands here once. Links can form
// a row: OSTRANE_LOOKS_ROUND leads to OSTRANE_SHOWS_YREL and then to OSTRANE_STANDS_BEFORE_DARRO,
// which has no link and stays until the script asks for something else.
constexpr ClipLink _gLinks[] = {
    {DARRO_LOOKS_UP, DARRO_WAITS},
    {DARRO_LOOKS_ASIDE, DARRO_LISTENS},
    {DARRO_TALKS, DARRO_NODS, 100},
    {DARRO_NODS, DARRO_RESTS},
    {DARRO_AIMS_AT_GOLEM, DARRO_AIMS},
    {DARRO_TELLS, DARRO_SHOWS, 40},
    {DARRO_SHOWS, DARRO_RESTS},
    {DARRO_REFUSES, DARRO_RESTS},
    {DARRO_OFFERS, DARRO_RESTS},
    {DARRO_TURNS_TO_YREL, DARRO_THANKS, 60},
    {DARRO_THANKS, DARRO_RESTS},

    {OSTRANE_POINTS_AT_YREL, OSTRANE_WAITS_BY_YREL},
    {OSTRANE_LOOKS_AT_DARRO, OSTRANE_FACES_DARRO},
    {OSTRANE_NODS, OSTRANE_LISTENS},
    {OSTRANE_REFUSES, OSTRANE_WATCHES_DARRO},
    {OSTRANE_TELLS, OSTRANE_HEARS},
    {OSTRANE_OFFERS, OSTRANE_HEARS},
    {OSTRANE_ORDERS, OSTRANE_STANDS_BY_YREL},
    {OSTRANE_LOOKS_AWAY, OSTRANE_AGREES},
    {OSTRANE_AGREES, OSTRANE_STANDS_BY_YREL},
    {OSTRANE_HALTS_DARRO, OSTRANE_OFFERS},
    {OSTRANE_RAISES_HANDS, OSTRANE_RESTS_BY_YREL},
    {OSTRANE_LOWERS_HANDS, OSTRANE_HEARS},
    {OSTRANE_POINTS_AT_DARRO, OSTRANE_OFFERS},
    {OSTRANE_LOOKS_ROUND, OSTRANE_SHOWS_YREL},
    {OSTRANE_SHOWS_YREL, OSTRANE_STANDS_BEFORE_DARRO},
    {OSTRANE_KNEELS, OSTRANE_STANDS_UP},
};

// --- What they carry, and where the room's placement shifts their textures

enum Row : u8 {
    // The rows are indices into gActor560800CutsceneTaskDescriptors and have to keep its order.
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
// Hands and gun are models of their own that follow a joint of the body. The gun shares its joint
// with the hand that holds it.
constexpr AttachedPart _gDarroParts[] = {
    {.row = ROW_GUN_HAND, .joint = PERSON_RIGHT_HAND, .depth = 0},
    {.row = ROW_FREE_HAND, .joint = PERSON_LEFT_HAND, .depth = 0},
    {.row = ROW_GUN, .joint = PERSON_RIGHT_HAND, .depth = 0, .hasOwnTextures = true},
};
constexpr AttachedPart _gOstraneParts[] = {{.row = ROW_GUNBLADE, .joint = PERSON_RIGHT_HAND, .depth = 0}};

constexpr s16 SHADOW = 384;
// It serves both of her bodies. The second one is hidden at first as well, until _beginYrel shows
// it.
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
    // Slot 0 is left out, so for Darro's 20 parts the slots 1 to 19 have to be settled. The part
    // count must be at least 1, or the size would wrap round.
    const std::span slots(rig.context.slots + 1, static_cast<size_t>(rig.context.partCount) - 1);
    return std::ranges::all_of(slots, [](const AnimationSlot& slot) {
        return (slot.status.fields.flags & ANIMATION_SLOT_SETTLED) != 0;
    });
}

void _play(CastWork& cast, CastClip clip, s32 blendFrames) {
    const s16 number = clip & 0xFF;
    // Timed links count from here, whether the script or another link began the clip.
    cast.clipFrames = 0;
    // Without frames to blend, the clip starts over at once instead of passing from the present
    // pose into its own.
    blendFrames ? cast.rig.blendTo(number, blendFrames) : cast.rig.restart(number);
    clipRigBegin(cast.rig);
}

void _goOn(CastWork& cast, Member who) {
    constexpr s32 BLEND_FRAMES = 10;
    // Puts the member back above the clip's number, as the rig knows the low byte alone.
    const auto link = std::ranges::find(_gLinks, who << 8 | cast.rig.clip, &ClipLink::clip);
    // The count is compared before it goes up: with 100, the first call sees 0 and the 101st call
    // goes on. It is kept for timed links alone.
    if (link != std::end(_gLinks) && (link->after ? cast.clipFrames++ >= link->after : _hasEnded(cast.rig))) {
        _play(cast, link->next, BLEND_FRAMES);
    }
}

/// On top of the clip, which has just posed them anew.
void _turnParts(const Task* task, const CastWork& cast) {
    // The angles are whole turns away from the clip's pose and not steps, so they stay in force
    // until they are changed. Yaw comes before pitch, and swapping them would give another pose.
    MATRIX& head = partOf(task, PERSON_HEAD).coord;
    gfxRotMatrixY(&head, cast.headYaw, 0);
    gfxRotMatrixX(&head, cast.headPitch, 0);
    gfxRotMatrixZ(&partOf(task, PERSON_WAIST).coord, cast.waistRoll, 0);
}

/// Who is hidden stands still.
template <Member WHO> void _update(Task* task) {
    CastWork& cast = workOf<CastWork>(task);
    // The clip and its link wait too, so a clip asked for while he is hidden still begins with its
    // first frame once he is shown.
    if (task->extra.tmd->flags & TMD_HIDDEN) {
        return;
    }
    // The order matters: the clip poses the parts, a link may then begin the next clip, the turns
    // are added to the pose, and the finished figure is shown last.
    figureMove(task);
    // A frozen member has rate 0. His links stop with him, but his head is still turned and he is
    // still drawn.
    if (cast.clipRate) {
        _goOn(cast, WHO);
    }
    _turnParts(task, cast);
    figureShow(task);
}

// Runs once for a new figure, when its work is already there. The first clip has nothing to blend
// from, hence the 0.
template <CastClip CLIP, u8 ENTRY> void _begin(Task* task) {
    rootOf(task).parent = &gGfxViewCoord;
    sceneShiftTextures(task, ENTRY);
    CastWork& cast = workOf<CastWork>(task);
    cast.clipRate = ANIMATION_RATE_ONE;
    _play(cast, CLIP, 0);
}

constexpr u8 ENTRY_OSTRANE = 34, ENTRY_DARRO = 101, ENTRY_YREL = 131;

/// The second body is there from its first frame on.
void _beginYrel(Task* task) {
    _begin<YREL_HANGS, ENTRY_YREL>(task);
    // Both bodies run the same task, and the row that _spawn hands over as an argument tells them
    // apart. The second takes its place, is shown, and replaces YREL_HANGS, which _begin has just
    // started, with YREL_STANDS.
    if (task->spawnArg1.value == ROW_YREL) {
        actorMsgPlaceYawPitchRoll(task, gYrelUnmaskedPlace);
        figureSetDrawMode(task, ACTOR_DRAW_SHOW);
        _play(workOf<CastWork>(task), YREL_STANDS, 0);
    }
}

// Indexed by Member. The functions are also what castMember searches for, so each member needs one
// that differs from the others.
constexpr TaskFunc _gTasks[MEMBERS] = {
    figureTask<CastWork, _gYrel, _update<YREL>, _beginYrel>,
    figureTask<CastWork, _gDarro, _update<DARRO>, _begin<DARRO_STANDS, ENTRY_DARRO>>,
    figureTask<CastWork, _gOstrane, _update<OSTRANE>, _begin<OSTRANE_STANDS_BEFORE_YREL, ENTRY_OSTRANE>>,
};

void _spawn(Task* scene, Row row) {
    // The row is given twice: once to choose the descriptor, once as the argument that _beginYrel
    // reads.
    if (Task* const task = taskSpawnFromTable(gActor560800CutsceneTaskDescriptors, row, row, 0)) {
        // As a child of the scene the figure can be found by castMember.
        taskReparent(scene, task);
    }
}

} // namespace

// Yrel starts with her masked body. The other one is spawned by castUnmaskYrel.
void actor_560800::castBegin(Task* scene) {
    for (const Row row : {ROW_MASKED_YREL, ROW_DARRO, ROW_OSTRANE}) {
        _spawn(scene, row);
    }
}

void actor_560800::castLoseShadow(Member who) {
    // Static, because the figure keeps the pointer after this call. It has to name isLitAlways
    // again, since these traits replace the old ones as a whole.
    static constexpr FigureSpec WITHOUT_SHADOW = {.isLitAlways = true};
    if (const Task* const member = castMember(who)) {
        workOf<CastWork>(member).traits =
            &WITHOUT_SHADOW; // of his traits only those for each frame count yet
    }
}

Task* actor_560800::castMember(Member who) {
    // A figure whose work isn't there yet counts as missing, so callers can use workOf on the
    // result without a check of their own.
    Task* const member = taskChild(sceneConductor(), _gTasks[who]);
    return member && member->work ? member : nullptr;
}

void actor_560800::castPlay(CastClip clip, s32 blendFrames, s8 rate) {
    // The clip itself says whose it is: 0x10F >> 8 is 1, DARRO.
    if (const Task* const member = castMember(static_cast<Member>(clip >> 8))) {
        CastWork& cast = workOf<CastWork>(member);
        // A clip that is blended to keeps the present rate, so a frozen member stays frozen
        // through it.
        if (!blendFrames) {
            cast.clipRate = rate;
        }
        _play(cast, clip, blendFrames);
    }
}

void actor_560800::castFreeze(Member who, bool isFrozen) {
    if (const Task* const member = castMember(who)) {
        // Letting go sets the usual rate, whatever rate castPlay had given before.
        workOf<CastWork>(member).clipRate = isFrozen ? 0 : ANIMATION_RATE_ONE;
    }
}

void actor_560800::castUnmaskYrel() {
    Task* const scene = sceneConductor();
    // The old body has to go first. Both have the same task function, and with two of them
    // castMember could find the wrong one. taskChild also finds a body that has no work yet, which
    // castMember would pass over.
    if (Task* const masked = taskChild(scene, _gTasks[YREL])) {
        taskKill(masked);
    }
    if (scene) {
        _spawn(scene, ROW_YREL);
    }
}

// In the order of Row, which _spawn and the attached parts use as the index: a new line in between
// shifts all that follow.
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
