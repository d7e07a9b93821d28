// Tobrin, half frozen among the golems of the freezer: Kesra wakes him, and he tells what happened.
#include "actors/shelter_scenes.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "shared/clips/scene_clips.h"
#include "shared/figures/person_parts.h"
#include "shared/figures/walker.h"
#include "shared/scene/talk.h"

namespace {

// Plays four conversations with Tobrin as event scripts and sets up his figure. The scripts drive
// two figures: the heroine, through the clip set that each meeting adds to her, and Tobrin,
// through clip numbers in his own list. Control enters at actor160700StartMeetingScript, which
// hands the table of meetings and a progress nibble to talkGoOn.
// actor160700RestoreMeetingAnimation reads the same nibble to settle him in his resting clip. The
// task table at the end holds his body, which runs as a walker, and the glasses fixed to his head.
constexpr s32 PARTS = 20;
CY_MODEL("actor_160700", CY_actors_actor_160700_actor_160700_gTobrinBody, PARTS);
CY_MODEL("actor_160700", CY_actors_actor_160700_actor_160700_gTobrinGlasses, 1);
// Clips are counted from 1, as the numbers beside the rows show. TobrinClip and the clip numbers
// in _gTobrin point into this order, so a clip put in the middle shifts all that follow it.
CLIP_LIST(_gClips, "actor_160700", PARTS, //
          _gTobrinFreezerUnconsciousClip, _gTobrinFreezerComeToClip, _gTobrinFreezerRememberClip,
          _gTobrinFreezerExplainCaptureClip,
          _gTobrinFreezerFirstMeeting5Clip, // 5
          _gTobrinFreezerRestClip, _gTobrinFreezerReassureClip, _gTobrinFreezerFirstMeeting8Clip,
          _gTobrinFreezerSecondMeeting9Clip,
          _gTobrinFreezerSecondMeeting10Clip, // 10
          _gTobrinFreezerTalkClip, _gTobrinFreezerSecondMeeting12Clip, _gTobrinFreezerThankClip,
          _gTobrinFreezerSecondMeeting14Clip,
          _gTobrinFreezerSecondMeeting15Clip, // 15
          _gTobrinFreezerSecondMeeting16Clip, _gTobrinFreezerSecondMeeting17Clip, _gTobrinFreezerTalkEndClip,
          _gTobrinFreezerUrgeOnClip,
          _gTobrinFreezerUrgeOnEndClip, // 20
          _gTobrinFreezerSeeYouTopsideClip, _gTobrinFreezerShiverClip, _gTobrinFreezerLookAroundClip);
// Starts at 2 because clip 1, in which he lies unconscious, is not played by name here. From there
// the names run in step with _gClips: RESTS comes out as 6, the place of _gTobrinFreezerRestClip.
enum TobrinClip : s32 {
    COMES_TO = 2,
    REMEMBERS,
    EXPLAINS_CAPTURE,
    HAS_EXPLAINED,
    RESTS,
    REASSURES_HER,
    HAS_REASSURED_HER,
    BEGINS_TO_ANSWER,
    ANSWERS,
    TALKS,
    BEGINS_TO_THANK_HER,
    THANKS_HER,
    HAS_THANKED_HER,
    BEGINS_TO_TELL,
    TELLS,
    HAS_TOLD,
    HAS_TALKED,
    URGES_HER_ON,
    HAS_URGED_HER_ON,
    SAYS_SEE_YOU_TOPSIDE,
    SHIVERS,
    LOOKS_AROUND,
};
// The meeting scripts add this set to the player before they play one of its names. The skip
// script names none of them and so does without it.
SCENE_CLIPS(_gHers, PlayerClip, 47, "actor_160700", KESRA_PARTS,      //
            (SHE_RESTS, _gGolemFreezerPlayerStandClip),               //
            (SHE_KNEELS, _gGolemFreezerPlayerKneelClip),              //
            (SHE_CALLS_HIM, _gGolemFreezerPlayerCallClip),            //
            (SHE_ASKS, _gGolemFreezerPlayerAskClip),                  //
            (SHE_LISTENS, _gGolemFreezerPlayerListenClip),            //
            (SHE_NODS, _gGolemFreezerPlayerNodClip),                  //
            (SHE_ASKS_MORE, _gGolemFreezerPlayerAskMoreClip),         //
            (SHE_REPLIES, _gGolemFreezerPlayerReplyClip),             //
            (SHE_TALKS_1, _gGolemFreezerPlayerSecondTalk1Clip),       //
            (SHE_TALKS_2, _gGolemFreezerPlayerSecondTalk2Clip),       //
            (SHE_TALKS_3, _gGolemFreezerPlayerSecondTalk3Clip),       //
            (SHE_TALKS_4, _gGolemFreezerPlayerSecondTalk4Clip),       //
            (SHE_TALKS_5, _gGolemFreezerPlayerSecondTalk5Clip),       //
            (SHE_LOOKS_AROUND, _gGolemFreezerPlayerLookAroundClip),   //
            (SHE_SAYS_NO, _gGolemFreezerPlayerSayNoClip),             //
            (SHE_EXPLAINS, _gGolemFreezerPlayerExplainClip),          //
            (SHE_AGREES, _gGolemFreezerPlayerAgreeClip),              //
            (SHE_SHAKES_HER_HEAD, _gGolemFreezerPlayerShakeHeadClip), //
            (SHE_TURNS_AWAY, _gGolemFreezerPlayerTurnAwayClip));

// Row 1 is counted in gActor160700TobrinHallowayTasks, where row 0 is his body.
constexpr AttachedPart _gGlasses[] = {{.row = 1, .joint = PERSON_HEAD, .depth = 0, .isShown = true}};
constexpr WalkerSpec _gTobrin = {
    .clips = _gClips,
    .parts = _gGlasses,
    .partTasks = gActor160700TobrinHallowayTasks,
    .walkClips = {4},
    .steps = {12},
    .arrivalClip = 1,
    .shade = 192,
};

// --- The meetings

constexpr s32 TOBRIN = 0; // his placement
// Position first, then angles, with 4096 to a full turn: -853 is about -75 degrees and -739 about
// -65. The second place serves the later half of the second meeting, after the fade.
constexpr ActorTransform _gBesideHim = {{2250, 0, 790, 0}, {0, -853, 0, 0}},
                         _gNearer = {{2000, 0, 750, 0}, {0, -739, 0, 0}};

// Builds the command at compile time, so a script can list his clips as plain entries between
// hers.
constexpr EvsCommand _he(TobrinClip clip) {
    return scriptActorPlays(TOBRIN, scriptPose(clip));
}

// clang-format off
EvsCommand _gFirstMeeting[] = {
    scriptCaptions(3), scriptAddClips(PLAYER, &_gHers), sheIdles(), scriptPause(),
    scriptAt(PLAYER, &_gBesideHim), scriptHideWeapons(SCRIPT_PLAYERS), sheAtOnce(SHE_KNEELS), scriptWait(33),
    sheAtOnce(SHE_RESTS),
    scriptPause(), _he(COMES_TO), scriptPause(), _he(SHIVERS), scriptPause(), _he(LOOKS_AROUND),
    scriptPause(), sheAtOnce(SHE_CALLS_HIM), scriptPause(), sheAtOnce(SHE_ASKS), scriptWait(14),
    sheAtOnce(SHE_RESTS), scriptPause(), _he(REMEMBERS), scriptWait(70), sheAtOnce(SHE_LISTENS),
    scriptWait(23), sheAtOnce(SHE_NODS), scriptPause(), _he(EXPLAINS_CAPTURE), scriptPause(),
    _he(HAS_EXPLAINED), sheAtOnce(SHE_ASKS_MORE), scriptWait(18), _he(RESTS), scriptPause(),
    sheAtOnce(SHE_REPLIES), _he(REASSURES_HER), scriptWait(17), sheAtOnce(SHE_NODS), scriptPause(),
    _he(HAS_REASSURED_HER), scriptWait(19), _he(RESTS), scriptView(3), scriptRestoreWeapons(SCRIPT_PLAYERS),
    sheIdles(), scriptWait(3),
    scriptLetGo(), scriptEnd(),
};
// Shared by the first two meetings. The screen is black before anything is moved, so the jump to
// the final state is not seen. That state has to match what a meeting leaves behind: view 3,
// weapons restored, the heroine idle and Tobrin at rest. Whatever a meeting newly changes for good
// belongs here too.
EvsCommand _gSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptView(3),
    scriptAt(PLAYER, &_gBesideHim), scriptRestoreWeapons(SCRIPT_PLAYERS), sheIdles(), _he(RESTS),
    scriptBlackBack(),
    scriptWait(8), scriptLetGo(), scriptEnd(),
};
// His longer speeches come in three clips, a beginning, a middle and an end, with fixed waits to
// let the outer two play. Thanking her runs BEGINS_TO_THANK_HER, a wait of 17, THANKS_HER, later
// HAS_THANKED_HER, a wait of 20, then RESTS. Her move to _gNearer stands between the fade out and
// the fade back, which hides the jump.
EvsCommand _gSecondMeeting[] = {
    scriptCaptions(4), scriptAddClips(PLAYER, &_gHers), sheIdles(), scriptPause(),
    scriptAt(PLAYER, &_gBesideHim), scriptHideWeapons(SCRIPT_PLAYERS), sheAtOnce(SHE_NODS),
    _he(BEGINS_TO_ANSWER), scriptWait(30), _he(ANSWERS), scriptPause(), sheAtOnce(SHE_TALKS_1), scriptWait(24), _he(RESTS), scriptPause(), _he(TALKS),
    scriptPause(), sheAtOnce(SHE_TALKS_2), scriptPause(), _he(BEGINS_TO_THANK_HER), scriptWait(17),
    _he(THANKS_HER), scriptPause(), sheAtOnce(SHE_TALKS_3), scriptPause(), _he(HAS_THANKED_HER),
    scriptWait(20), _he(RESTS), scriptPause(), sheAtOnce(SHE_TALKS_4), scriptPause(), _he(BEGINS_TO_TELL),
    scriptWait(22), _he(TELLS), scriptPause(), sheAtOnce(SHE_TALKS_5), scriptPause(), _he(HAS_TOLD),
    scriptPause(),

    // Some time goes by.
    scriptFadeOut(60), scriptPause(), _he(RESTS),
    scriptAt(PLAYER, &_gNearer), scriptFadeBack(60), sheAtOnce(SHE_SAYS_NO), scriptPause(),
    _he(TALKS), scriptPause(), sheAtOnce(SHE_EXPLAINS), scriptPause(), _he(HAS_TALKED), scriptWait(20),
    _he(RESTS), sheAtOnce(SHE_LOOKS_AROUND), scriptPause(), sheAtOnce(SHE_AGREES), _he(REASSURES_HER),
    scriptPause(), _he(URGES_HER_ON), scriptPause(), sheAtOnce(SHE_SHAKES_HER_HEAD), _he(HAS_URGED_HER_ON),
    scriptWait(20), _he(RESTS), scriptPause(), sheAtOnce(SHE_TURNS_AWAY), _he(SAYS_SEE_YOU_TOPSIDE),
    scriptPause(), _he(RESTS), scriptView(3), scriptRestoreWeapons(SCRIPT_PLAYERS), sheIdles(), scriptWait(3),
    scriptLetGo(), scriptEnd(),
};
// Here she is neither moved nor are her weapons hidden, so there is nothing to put back at the
// end, and _gMeetings lists it without a skip script.
EvsCommand _gThirdMeeting[] = {
    scriptCaptions(5), scriptAddClips(PLAYER, &_gHers), scriptPlayerPlays(&gScriptRequest<1, 15>),
    _he(REASSURES_HER), scriptPause(), _he(URGES_HER_ON), scriptPause(), _he(HAS_URGED_HER_ON),
    scriptWait(20), _he(RESTS), scriptLetGo(), scriptEnd(),
};
// Built like the third meeting. HAS_TALKED gets its wait of 20 before RESTS, or his talking clip
// would be cut off short.
EvsCommand _gLastMeeting[] = {
    scriptCaptions(6), scriptAddClips(PLAYER, &_gHers), scriptPlayerPlays(&gScriptRequest<1, 15>), _he(TALKS),
    scriptPause(), _he(HAS_TALKED), scriptWait(20), _he(RESTS), scriptLetGo(), scriptEnd(),
};
// clang-format on

constexpr TalkScript _gMeetings[] = {
    {_gFirstMeeting, _gSkipScript},
    {_gSecondMeeting, _gSkipScript},
    {_gThirdMeeting},
    {_gLastMeeting},
};

} // namespace

void actor160700StartMeetingScript() {
    // Zero means that no meeting has counted yet. The test has to come before talkGoOn, which
    // receives the same flag.
    if (!gameFlagGetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS)) {
        gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
        gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 12);
    }
    talkGoOn(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, _gMeetings);
}

// Before the first meeting this leaves him in the clip he started with, since COMES_TO is what
// wakes him. Later it gives him the pose in which the meetings end and from which the next one
// goes on. He may not be placed at all, hence the test of the task.
void actor160700RestoreMeetingAnimation() {
    Task* const tobrin = sceneFindPlacedActor(TOBRIN);
    if (tobrin && gameFlagGetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS)) {
        walkerPlay(tobrin, *scriptPose(RESTS));
    }
}

// The order of the rows matters: _gGlasses refers to the second by number. The walker is sized
// with PARTS, which must agree with the body model and the clip list.
TaskDesc gActor160700TobrinHallowayTasks[] = {
    taskRowWithModel(TASK_PRIORITY_CREATURE, walkerTask<Walker<PARTS>, _gTobrin>,
                     &CY_actors_actor_160700_actor_160700_gTobrinBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay,
                     &CY_actors_actor_160700_actor_160700_gTobrinGlasses),
    TASK_ROW_END,
};
