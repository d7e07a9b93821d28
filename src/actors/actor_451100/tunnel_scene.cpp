// The submarine tunnel: the Ostrane golem has caught Yrel, and takes her away before Kesra's eyes.
#include "actors/park_scenes.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/story_flags.h"
#include "shared/clips/scene_clips.h"
#include "shared/figures/person_parts.h"
#include "shared/figures/yrel_walker.h"
#include "shared/scene/scene_figure.h"

namespace {

// --- Yrel makes no sound

constexpr s32 FIRST_OWN = 20;
// Her model and all her clips are declared with the same number of parts, which Walker<YREL_PARTS>
// relies on in the task row below.
CY_MODEL("actor_451100", _gYrelBody, YREL_PARTS);
CY_CLIP("actor_451100", _gYrelWalkBackwardClip, YREL_PARTS);
CY_CLIP("actor_451100", _gYrelTurnClip, YREL_PARTS);
CY_CLIP("actor_451100", _gYrelIdleClip, YREL_PARTS);
CY_CLIP("actor_451100", _gYrelWalkSlowlyClip, YREL_PARTS);
CY_CLIP("actor_451100", _gYrelYrelWalkClip, YREL_PARTS);
CY_CLIP("actor_451100", _gSubmarineTunnelYrelHeldClip, YREL_PARTS);
CY_CLIP("actor_451100", _gSubmarineTunnelYrelCallKesraClip, YREL_PARTS);
// Clips are looked up by number, and the used numbers have gaps. A constexpr constructor can fill
// single places of the array and still leave a constant that the walker's specification can be
// built from.
struct YrelClips {
    AnimationSet* byNumber[37];

    // byNumber() sets all 37 places to null first, so a number without a clip here is null and not
    // left undefined.
    constexpr YrelClips() : byNumber() {
        byNumber[2] = &_gYrelWalkBackwardClip;
        byNumber[3] = &_gYrelTurnClip;
        byNumber[13] = &_gYrelIdleClip;
        byNumber[14] = &_gYrelWalkSlowlyClip;
        byNumber[15] = &_gYrelYrelWalkClip;
        // The two scene clips land on 20 and 21. YrelClip counts from the same constant, so both
        // have to be changed together.
        byNumber[FIRST_OWN] = &_gSubmarineTunnelYrelHeldClip;
        byNumber[FIRST_OWN + 1] = &_gSubmarineTunnelYrelCallKesraClip;
    }
};
constexpr YrelClips _gYrelClips;
enum YrelClip : s32 { YREL_IS_HELD = FIRST_OWN, YREL_CALLS };

// Adds a handler for the command message, which goes to walkerTurn, to the answers that walkers
// share.
constexpr auto _gYrelMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<walkerTurn>}}, WALKER_ANSWERS);
// Takes the common walker of Yrel and replaces two things, her messages and the clip she begins
// with; the rest stays as yrelWalker made it. It has to be constexpr because the result is a
// template argument of walkerTask.
constexpr WalkerSpec _quiet(WalkerSpec yrel) {
    yrel.messages = _gYrelMessages;
    yrel.firstClip = YREL_IS_HELD;
    return yrel;
}
constexpr WalkerSpec _gYrel = _quiet(yrelWalker(_gYrelClips.byNumber));

// --- The golem carries a radio

constexpr s32 GOLEM_PARTS = 19;
CY_MODEL("actor_451100", _gGolemOstraneBodySaltreach, GOLEM_PARTS);
CY_MODEL("actor_451100", _gGolemOstraneRadio, 1);
CY_CLIP("actor_451100", _gGolemIdleClip, GOLEM_PARTS);
CY_CLIP("actor_451100", _gGolemOstraneBodyAnim02Clip, GOLEM_PARTS);
CY_CLIP("actor_451100", _gGolemOstraneStanceEnterClip, GOLEM_PARTS);
CY_CLIP("actor_451100", _gGolemWalkClip, GOLEM_PARTS);
// Five of the 18 places are given, and the language sets the others to null. Place 0 is null on
// purpose of the numbering: the golem's clips count from 1.
AnimationSet* const _gGolemClips[18] = {nullptr, &_gGolemIdleClip, &_gGolemOstraneBodyAnim02Clip,
                                        &_gGolemOstraneStanceEnterClip, &_gGolemWalkClip};
// GOLEM_POINTS becomes 2 by counting on. Clip 3 is in the table but has no name here, which is why
// GOLEM_WALKS needs its number.
enum GolemClip : s32 { GOLEM_STANDS = 1, GOLEM_POINTS, GOLEM_WALKS = 4 };

// The row is an index into gActor451100PairWalkTaskDescs, where row 1 holds the radio's model. If
// the rows there change places, this number has to follow.
constexpr AttachedPart _gRadio[] = {
    {.row = 1, .joint = PERSON_RIGHT_HAND, .depth = 0, .hasOwnTextures = true}};
// All steps are 17, so his pace is the same whichever of them is used.
constexpr WalkerSpec _gGolem = {
    .clips = _gGolemClips,
    .parts = _gRadio,
    .partTasks = gActor451100PairWalkTaskDescs,
    .walkClips = {GOLEM_WALKS},
    .steps = {17, 17, 17},
    .otherStep = 17,
    .arrivalClip = GOLEM_STANDS,
};

/// Whoever comes later finds nobody.
constexpr auto _leave = sceneFigureLeaves<GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS, 2>;

// --- The scenes: everybody stands where the room has placed him.

constexpr s32 YREL = 0, GOLEM = 1;                    // their placements
constexpr s32 CAPTIONS_ENTRY = 2, CAPTIONS_SCENE = 3; // the first are for the diver

SCENE_CLIPS(_gHers, PlayerClip, 48, "actor_451100", KESRA_PARTS,     //
            (SHE_STANDS, _gSubmarineTunnelPlayerStandClip),          //
            (SHE_LOOKS_ROUND, _gSubmarineTunnelPlayerLookRoundClip), //
            (SHE_CALLS, _gSubmarineTunnelPlayerCallYrelClip),        //
            (SHE_KNEELS, _gSubmarineTunnelPlayerKneelClip));

} // namespace

// clang-format off
EvsCommand gActor451100SubmarineTunnelEntryScript[] = {
    scriptAddClips(PLAYER, &_gHers), scriptCaptions(CAPTIONS_ENTRY), she(SHE_LOOKS_ROUND), scriptPause(),
    she(SHE_STANDS), scriptWait(8), scriptLetGo(), scriptEnd(),
};
// The clips are added first because the lines after it play them by number. The two figures are
// shown and posed before the first pause, and YREL and GOLEM are the room's placement indices, not
// clip or row numbers.
EvsCommand gActor451100SubmarineTunnelSceneScript[] = {
    scriptAddClips(PLAYER, &_gHers), scriptCaptions(CAPTIONS_SCENE), scriptHideWeapons(SCRIPT_PLAYERS),
    she(SHE_STANDS), scriptShowActor(YREL), scriptShowActor(GOLEM),
    scriptActorPlays(YREL, scriptPose(YREL_IS_HELD)), scriptActorPlays(GOLEM, scriptPose(GOLEM_STANDS)),
    scriptPause(), scriptActorPlays(YREL, scriptClip(YREL_CALLS)), scriptPause(), she(SHE_CALLS),
    scriptPause(), scriptActorPlays(GOLEM, scriptClip(GOLEM_POINTS)), scriptPause(),

    // When the picture is back they have gone.
    scriptFadeOut(30), scriptWait(30), scriptHideActor(YREL), scriptHideActor(GOLEM), she(SHE_KNEELS),
    scriptFadeBack(30), scriptPause(), scriptViewBack(),
    scriptRestoreWeapons(SCRIPT_PLAYERS), sheGoesIdle(), scriptWait(8), scriptLetGo(),
    scriptEnd(),
};
// A skip can come at any point of the scene, so everything it leaves behind is set again under
// black: both figures hidden, the weapons restored, Kesra idle and the view given back. What is
// added to the end of the scene usually belongs here, too.
EvsCommand gActor451100SubmarineTunnelSceneSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptHideActor(YREL), scriptHideActor(GOLEM),
    scriptRestoreWeapons(SCRIPT_PLAYERS), sheIdles(), scriptViewBack(), scriptBlackBack(),
    scriptWait(8), scriptLetGo(), scriptEnd(),
};
// clang-format on

TaskDesc gActor451100QuietWalkTaskDesc = taskRowWithModel(
    TASK_PRIORITY_PROP, walkerTask<Walker<YREL_PARTS>, _gYrel, walkerUpdate, _leave>, &_gYrelBody);
// Row 0 is the golem and row 1 the radio in his hand, which _gRadio names by that number. Both
// figures' walkers share _leave, so the scene's progress flag rules them alike.
TaskDesc gActor451100PairWalkTaskDescs[] = {
    taskRowWithModel(TASK_PRIORITY_CREATURE, walkerTask<Walker<GOLEM_PARTS>, _gGolem, walkerUpdate, _leave>,
                     &_gGolemOstraneBodySaltreach),
    taskRowWithModel(TASK_PRIORITY_CREATURE, attachedPartStay, &_gGolemOstraneRadio),
    TASK_ROW_END,
};
