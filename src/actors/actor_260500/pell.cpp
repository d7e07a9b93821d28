// Pell at the heliport, while Orsk is elsewhere: five talks, the last of which she repeats.
#include "actors/park_scenes.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/story_flags.h"
#include "shared/figures/walker.h"
#include "shared/scene/talk.h"

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_260500", _gPellBody2, PARTS);
CLIP_LIST(_gClips, "actor_260500", PARTS, //
          _gShelter1fHeliportPellOpening1Clip, _gShelter1fHeliportPellWalkClip,
          _gShelter1fHeliportPellTurnClip, _gShelter1fHeliportPellRestClip,
          _gShelter1fHeliportPellOpening2Clip, // 5
          _gShelter1fHeliportPellTalkStartClip, _gShelter1fHeliportPellTalkContinueClip,
          _gShelter1fHeliportPellOpening3Clip, _gShelter1fHeliportPellOpening4Clip,
          _gShelter1fHeliportPellOpening5Clip, // 10
          _gShelter1fHeliportPellOpening6Clip, _gShelter1fHeliportPellOpening7Clip,
          _gShelter1fHeliportPellIdleClip, _gShelter1fHeliportPellSecondWalkStartClip,
          _gShelter1fHeliportPellSecondWalkClip, // 15
          _gShelter1fHeliportPellOpening8Clip, _gShelter1fHeliportPellSecondTalkClip,
          _gShelter1fHeliportPellThirdTalkClip, _gShelter1fHeliportPellFourthTalk1Clip,
          _gShelter1fHeliportPellFourthTalk2Clip, // 20
          _gShelter1fHeliportPellFourthTalk3Clip, _gShelter1fHeliportPellRepeatTalkClip,
          _gShelter1fHeliportPellOpening9Clip, _gShelter1fHeliportPellAnim24Clip);
/// What she says at first takes a clip each.
enum PellClip : s16 {
    // Counted from 1 in the order of _gClips, up to SAYS_9 as the twenty-third; the twenty-fourth
    // clip has no name here. The numbers in the names follow the talk and not the list, so SAYS_8
    // is 16 while SAYS_9 is 23.
    SAYS_1 = 1,
    WALKS,
    TURNS,
    RESTS,
    SAYS_2,
    BEGINS_TO_TALK,
    TALKS,
    SAYS_3,
    SAYS_4,
    SAYS_5,
    SAYS_6,
    SAYS_7,
    IDLES,
    SETS_OUT,
    WALKS_SLOWLY,
    SAYS_8,
    TELLS,
    TELLS_MORE,
    SAYS_LAST_1,
    SAYS_LAST_2,
    SAYS_GOODBYE,
    REPEATS_HERSELF,
    SAYS_9,
};

// She has nothing in her hand, so a command can go straight to walkerTurn(), and the rest is left
// to the shared answers.
constexpr auto _gMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<walkerTurn>}}, WALKER_ANSWERS);
// The first clip has to be named, as clip 1 is the first thing she says and not her rest. The walk
// clips and the steps go together by position: WALKS with 60, SETS_OUT with -15 and WALKS_SLOWLY
// with 25. Whoever adds or moves a walk clip must do the same with its step.
constexpr WalkerSpec _gPell = {
    .clips = _gClips,
    .messages = _gMessages,
    .firstClip = RESTS,
    .walkClips = {WALKS, SETS_OUT, WALKS_SLOWLY},
    .turnClip = TURNS,
    .steps = {60, -15, 25},
    .arrivalClip = IDLES,
    .shade = 192,
};

// --- The talks

CY_CLIP("actor_260500", _gShelter1fHeliportPlayerPellOpening1Clip, KESRA_PARTS);
CY_CLIP("actor_260500", _gShelter1fHeliportPlayerPellOpening2Clip, KESRA_PARTS);
CY_CLIP("actor_260500", _gShelter1fHeliportPlayerPellOpening3Clip, KESRA_PARTS);
CY_CLIP("actor_260500", _gShelter1fHeliportPlayerPellOpening4Clip, KESRA_PARTS);
CY_CLIP("actor_260500", _gKesraConverseClip, KESRA_PARTS);
CY_CLIP("actor_260500", CY_actors_actor_260500_actor_260500_gKesraIntroduceHerselfClip, KESRA_PARTS);
CY_CLIP("actor_260500", CY_actors_actor_260500_actor_260500_gKesraStandClip, KESRA_PARTS);
CY_CLIP("actor_260500", CY_actors_actor_260500_actor_260500_gKesraOnMyWayClip, KESRA_PARTS);
// The first entry is clip 47. The order is that of the clip numbers and not of the talk: the
// second opening clip stands fourth and is therefore 50. The two nulls hold the places of 51 and
// 52, so that _gKesraConverseClip comes out as 53.
AnimationSet* const _gPlayerClips[] = {
    &_gShelter1fHeliportPlayerPellOpening1Clip,
    &_gShelter1fHeliportPlayerPellOpening3Clip,
    &_gShelter1fHeliportPlayerPellOpening4Clip,
    &_gShelter1fHeliportPlayerPellOpening2Clip,
    nullptr,
    nullptr,
    &_gKesraConverseClip,
    &CY_actors_actor_260500_actor_260500_gKesraIntroduceHerselfClip,
    &CY_actors_actor_260500_actor_260500_gKesraStandClip,
    &CY_actors_actor_260500_actor_260500_gKesraOnMyWayClip,
};
constexpr AnimationBankCopyRequest _gHers = scriptClipBank(_gPlayerClips);
// Each number is 47 plus the index in _gPlayerClips, so index 7 is SHE_INTRODUCES_HERSELF, 54.
// Numbers 51 and 52 have no clip here and must not be played.
enum PlayerClip : s32 {
    SHE_ASKS = 47,
    SHE_WONDERS,
    SHE_TELLS,
    SHE_ANSWERS,
    SHE_CONVERSES = 53,
    SHE_INTRODUCES_HERSELF,
    SHE_STANDS,
    SHE_GOES,
};

// The order in which the room places its actors. The scripts and
// actor260500RestoreHeliportPlacement() both go by it.
constexpr s32 PELL = 0, SOLDIER = 1; // their placements

// Three places along one line, 6640, 6730 and 6910 deep, so that she can be moved as the view
// changes. All face the player: -2048 is half a turn, and -2161 is 113 more.
constexpr ActorTransform _gPellsPlace = {{860, 0, 6730, 0}, {0, -2161, 0, 0}},
                         _gPellFarther = {{860, 0, 6910, 0}, {0, -2048, 0, 0}},
                         _gPellNearer = {{860, 0, 6640, 0}, {0, -2161, 0, 0}};
// She is moved between these as the view changes, and each of them faces Pell to within 227, about
// twenty degrees. The empty rotation of the last one means yaw 0.
constexpr ActorTransform _gPlayerComes = {{920, 0, 6000, 0}, {0, -113, 0, 0}},
                         _gPlayerFarther = {{1210, 0, 5610, 0}, {0, -227, 0, 0}},
                         _gPlayerBesideHer = {{1010, 0, 5840, 0}, {0, -113, 0, 0}},
                         _gPlayersPlace = {{860, 0, 6180, 0}, {}};

// Three of her clips blend in from the one before, and the others are set as a pose at once.
// BEGINS_TO_TALK and TALKS follow on from several different clips, and the blend hides the change.
// A new clip is a pose unless it is named here.
constexpr EvsCommand _pell(PellClip clip) {
    const bool blends = clip == BEGINS_TO_TALK || clip == TALKS || clip == SAYS_GOODBYE;
    return scriptActorPlays(PELL, blends ? scriptClip(clip) : scriptPose(clip));
}
// Only SHE_STANDS and SHE_GOES, 55 and 56, blend; 47 to 54 are set as a pose. So she cuts into
// what she says and eases back to standing.
constexpr EvsCommand _she(PlayerClip clip) {
    return scriptPlayerPlays(clip >= SHE_STANDS ? scriptClip(clip) : scriptPose(clip));
}
// clang-format off
EvsCommand _gFirstTalk[] = {
    scriptSkipKeepsSound(), scriptCaptionFile(2, 832, 0), scriptCaptions(1), sheIdles(), scriptPause(),
    scriptLight(100), scriptAddClips(PLAYER, &_gHers), scriptAt(PLAYER, &_gPlayerComes),
    scriptActorAt(PELL, &_gPellsPlace), scriptHideActor(SOLDIER), scriptShowActor(PELL),
    scriptHideBriefly(PLAYER), _she(SHE_STANDS), scriptHideWeapons(SCRIPT_PLAYERS), _pell(SAYS_1),
    scriptPause(),

    _she(SHE_STANDS), scriptActorAt(PELL, &_gPellFarther), scriptShow(PLAYER), _pell(WALKS), scriptPause(),
    _pell(TURNS), scriptWait(22), _pell(RESTS), scriptPause(), _she(SHE_CONVERSES), scriptWait(62),
    _she(SHE_STANDS), scriptPause(), _pell(SAYS_2), scriptWait(40), _pell(BEGINS_TO_TALK), scriptPause(),
    scriptAt(PLAYER, &_gPlayerFarther), scriptHideActor(PELL), scriptPause(),
    scriptActorAt(PELL, &_gPellNearer), scriptAt(PLAYER, &_gPlayerBesideHer), scriptShowActor(PELL),
    scriptPause(), _pell(TALKS), _she(SHE_INTRODUCES_HERSELF), scriptWait(34), _she(SHE_STANDS),
    scriptPause(), _pell(BEGINS_TO_TALK), scriptWait(100), _pell(TALKS), scriptPause(), _pell(SAYS_3),
    scriptWait(25), _pell(SAYS_4), scriptPause(), _pell(SAYS_5), scriptPause(), _she(SHE_CONVERSES),
    scriptPause(), _she(SHE_ASKS), scriptPause(), _she(SHE_ANSWERS), scriptWait(28), _she(SHE_STANDS),
    scriptPause(), _pell(SAYS_6), scriptPause(),

    scriptActorAt(PELL, &_gPellsPlace), scriptHideBriefly(PLAYER), _pell(SAYS_7), scriptPause(),
    scriptAt(PLAYER, &_gPlayerFarther), scriptShow(PLAYER), scriptHideActor(PELL), _she(SHE_WONDERS),
    scriptPause(), _she(SHE_STANDS), scriptPause(),
    scriptActorAt(PELL, &_gPellsPlace), scriptHideBriefly(PLAYER), scriptShowActor(PELL), _pell(IDLES),
    scriptPause(), scriptShow(PLAYER), scriptActorAt(PELL, &_gPellFarther), scriptAt(PLAYER, &_gPlayerComes),
    _she(SHE_STANDS), _pell(SETS_OUT), scriptWait(25), _pell(WALKS_SLOWLY), scriptPause(), _she(SHE_TELLS),
    scriptWait(62), _she(SHE_STANDS), scriptPause(), _pell(SAYS_8), scriptWait(20), _pell(SAYS_9),
    scriptPause(),

    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptLightBack(), scriptView(4),
    scriptActorAt(PELL, &_gPellsPlace), _pell(RESTS), scriptAt(PLAYER, &_gPlayersPlace), sheIdles(),
    scriptShowActor(SOLDIER), scriptWait(3), scriptCaptionFileBack(), scriptLetGo(), scriptEnd(),
};
// Does the work of the end of the first talk, whatever point the skip came at: the view, the
// weapons, the light, the places of both and the soldier. Both are shown again, as the talk hides
// now one and now the other. The moves are made while the screen is black.
EvsCommand _gFirstTalkSkipped[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptView(4), scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptLightBack(), scriptShow(PLAYER), sheIdles(), scriptShowActor(PELL),
    scriptActorAt(PELL, &_gPellsPlace), _pell(RESTS), scriptAt(PLAYER, &_gPlayersPlace),
    scriptShowActor(SOLDIER), scriptBlackBack(), scriptWait(8), scriptCaptionFileBack(), scriptLetGo(),
    scriptEnd(),
};
// From here on the talks leave the caption file alone, and their numbers 2 to 5 count in the one
// that the first talk puts back. She goes to her rest only after the player's answer, and then
// three frames pass before the player is let go.
EvsCommand _gSecondTalk[] = {
    scriptAddClips(PLAYER, &_gHers), scriptCaptions(2), _she(SHE_STANDS), _pell(BEGINS_TO_TALK),
    scriptPause(), scriptWait(60), _pell(TALKS), scriptPause(), _pell(TELLS), scriptPause(),
    _she(SHE_CONVERSES), scriptPause(), _pell(RESTS), scriptWait(3), scriptLetGo(), scriptEnd(),
};
// The same course as the second talk, with a clip of its own in the middle. Here TALKS takes over
// 60 frames after BEGINS_TO_TALK, without a pause in between.
EvsCommand _gThirdTalk[] = {
    scriptAddClips(PLAYER, &_gHers), scriptCaptions(3), _she(SHE_STANDS), _pell(BEGINS_TO_TALK),
    scriptWait(60), _pell(TALKS), scriptPause(), _pell(TELLS_MORE), scriptPause(), _she(SHE_CONVERSES),
    scriptPause(), _pell(RESTS), scriptWait(3), scriptLetGo(), scriptEnd(),
};
// She speaks twice, with the player's reaction in between. The goodbye begins 20 frames after
// SHE_GOES, so the two overlap; it is one of the clips that blend, and eases out of SAYS_LAST_2.
EvsCommand _gFourthTalk[] = {
    scriptAddClips(PLAYER, &_gHers), scriptCaptions(4), _she(SHE_STANDS), _pell(BEGINS_TO_TALK),
    scriptWait(60), _pell(TALKS), scriptPause(), _pell(SAYS_LAST_1), scriptPause(), _she(SHE_WONDERS),
    scriptPause(), _she(SHE_STANDS), _pell(SAYS_LAST_2), scriptPause(), _she(SHE_GOES), scriptWait(20),
    _pell(SAYS_GOODBYE), scriptPause(), _pell(RESTS), scriptWait(3), scriptLetGo(), scriptEnd(),
};
// Played each time she is asked once the other four are over, so it has to end as it began, with
// her at rest.
EvsCommand _gLastTalk[] = {
    scriptAddClips(PLAYER, &_gHers), scriptCaptions(5), _she(SHE_STANDS), _pell(REPEATS_HERSELF),
    scriptPause(), _pell(RESTS), scriptWait(3), scriptLetGo(), scriptEnd(),
};
// clang-format on

constexpr TalkScript _gTalks[] = {
    {_gFirstTalk, _gFirstTalkSkipped}, {_gSecondTalk}, {_gThirdTalk}, {_gFourthTalk}, {_gLastTalk},
};

} // namespace

// Orsk's talks count in the same flag, GAME_FLAG_HELIPORT_TALK_PROGRESS, though he has a table of
// his own. Both tables have five talks, so a given progress means the same step in either; a
// change to one must keep to that.
void actor260500StartHeliportConversation() {
    talkGoOn(GAME_FLAG_HELIPORT_TALK_PROGRESS, _gTalks);
}

// Puts her where the first talk leaves her, and does nothing if she is not in the room. The place
// is the one that both endings of that talk use, so she stands alike either way.
void actor260500RestoreHeliportPlacement() {
    if (Task* const pell = sceneFindPlacedActor(PELL)) {
        walkerPlace(pell, _gPellsPlace);
    }
}

// One row is enough, as no part is attached to her; Orsk needs a list for the gun in his hand.
TaskDesc gActor260500PellTask =
    taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<Walker<PARTS>, _gPell>, &_gPellBody2);
