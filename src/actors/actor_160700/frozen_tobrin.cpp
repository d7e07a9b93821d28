// Tobrin, half frozen among the golems of the freezer: Kesra wakes him, and he tells what happened.
#include "actors/shelter_scenes.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "shared/figures/walker.h"
#include "shared/scene/talk.h"

namespace {

constexpr s32 PARTS = 20;
CY_MODEL("actor_160700", CY_actors_actor_160700_actor_160700_gTobrinBody, PARTS);
CY_MODEL("actor_160700", CY_actors_actor_160700_actor_160700_gTobrinGlasses, 1);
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
enum TobrinClip : s32 {
    COMES_TO = 2,
    REMEMBERS,
    EXPLAINS_CAPTURE,
    RESTS = 6,
    REASSURES_HER,
    TALKS = 11,
    THANKS_HER = 13,
    HAS_TALKED = 18,
    URGES_HER_ON,
    HAS_URGED_HER_ON,
    SAYS_SEE_YOU_TOPSIDE,
    SHIVERS,
    LOOKS_AROUND,
};
CLIP_LIST(_gPlayerClips, "actor_160700", KESRA_PARTS, //
          _gGolemFreezerPlayerStandClip, _gGolemFreezerPlayerKneelClip, _gGolemFreezerPlayerCallClip,
          _gGolemFreezerPlayerAskClip,
          _gGolemFreezerPlayerListenClip, // 5
          _gGolemFreezerPlayerNodClip, _gGolemFreezerPlayerAskMoreClip, _gGolemFreezerPlayerReplyClip,
          _gGolemFreezerPlayerSecondTalk1Clip,
          _gGolemFreezerPlayerSecondTalk2Clip, // 10
          _gGolemFreezerPlayerSecondTalk3Clip, _gGolemFreezerPlayerSecondTalk4Clip,
          _gGolemFreezerPlayerSecondTalk5Clip, _gGolemFreezerPlayerLookAroundClip,
          _gGolemFreezerPlayerSayNoClip, // 15
          _gGolemFreezerPlayerExplainClip, _gGolemFreezerPlayerAgreeClip, _gGolemFreezerPlayerShakeHeadClip,
          _gGolemFreezerPlayerTurnAwayClip);
constexpr AnimationBankCopyRequest _gHers = scriptClipBank(_gPlayerClips, 47);

constexpr AttachedPart _gGlasses[] = {{.row = 1, .joint = 4, .depth = 0, .isShown = true}};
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

constexpr GameTaskSlot PLAYER = GAME_TASK_SLOT_PLAYER;
constexpr s32 TOBRIN = 0; // his placement
constexpr ActorTransform _gActor160700PlayerMeetingTransform = {{2250, 0, 790, 0}, {0, -853, 0, 0}},
                         _gActor160700PlayerSecondMeetingTransform = {{2000, 0, 750, 0}, {0, -739, 0, 0}};

constexpr EvsCommand _he(s32 clip) {
    return scriptActorPlays(TOBRIN, scriptPose(clip));
}

// clang-format off
EvsCommand _gActor160700FirstMeetingScript[] = {
    scriptCaptions(3), scriptAddClips(PLAYER, &_gHers), sheAtOnce(1), scriptPause(),
    scriptAt(PLAYER, &_gActor160700PlayerMeetingTransform), sheAtOnce(48), scriptWait(33), sheAtOnce(47), scriptPause(),
    _he(COMES_TO), scriptPause(), _he(SHIVERS), scriptPause(), _he(LOOKS_AROUND), scriptPause(),
    sheAtOnce(49), scriptPause(), sheAtOnce(50), scriptWait(14), sheAtOnce(47), scriptPause(),
    _he(REMEMBERS), scriptWait(70), sheAtOnce(51), scriptWait(23), sheAtOnce(52), scriptPause(),
    _he(EXPLAINS_CAPTURE), scriptPause(), _he(5), sheAtOnce(53), scriptWait(18), _he(RESTS), scriptPause(),
    sheAtOnce(54), _he(REASSURES_HER), scriptWait(17), sheAtOnce(52), scriptPause(), _he(8), scriptWait(19), _he(RESTS),
    scriptView(3), sheAtOnce(1), scriptWait(3), scriptLetGo(), scriptEnd(),
};
EvsCommand _gActor160700MeetingSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptView(3),
    scriptAt(PLAYER, &_gActor160700PlayerMeetingTransform), sheAtOnce(1), _he(RESTS), scriptBlackBack(),
    scriptWait(8), scriptLetGo(), scriptEnd(),
};
EvsCommand _gActor160700SecondMeetingScript[] = {
    scriptCaptions(4), scriptAddClips(PLAYER, &_gHers), sheAtOnce(1), scriptPause(),
    scriptAt(PLAYER, &_gActor160700PlayerMeetingTransform), sheAtOnce(52), _he(9), scriptWait(30), _he(10),
    scriptPause(), sheAtOnce(55), scriptWait(24), _he(RESTS), scriptPause(), _he(TALKS), scriptPause(),
    sheAtOnce(56), scriptPause(), _he(12), scriptWait(17), _he(THANKS_HER), scriptPause(), sheAtOnce(57), scriptPause(),
    _he(14), scriptWait(20), _he(RESTS), scriptPause(), sheAtOnce(58), scriptPause(), _he(15), scriptWait(22),
    _he(16), scriptPause(), sheAtOnce(59), scriptPause(), _he(17), scriptPause(),

    // Some time goes by.
    scriptFadeOut(60), scriptPause(), _he(RESTS),
    scriptAt(PLAYER, &_gActor160700PlayerSecondMeetingTransform), scriptFadeBack(60), sheAtOnce(61), scriptPause(),
    _he(TALKS), scriptPause(), sheAtOnce(62), scriptPause(), _he(HAS_TALKED), scriptWait(20), _he(RESTS), sheAtOnce(60),
    scriptPause(), sheAtOnce(63), _he(REASSURES_HER), scriptPause(), _he(URGES_HER_ON), scriptPause(), sheAtOnce(64),
    _he(HAS_URGED_HER_ON), scriptWait(20), _he(RESTS), scriptPause(), sheAtOnce(65), _he(SAYS_SEE_YOU_TOPSIDE),
    scriptPause(), _he(RESTS), scriptView(3), sheAtOnce(1), scriptWait(3), scriptLetGo(), scriptEnd(),
};
EvsCommand _gActor160700ThirdMeetingScript[] = {
    scriptCaptions(5), scriptAddClips(PLAYER, &_gHers), scriptPlayerPlays(&gScriptRequest<1, 15>),
    _he(REASSURES_HER), scriptPause(), _he(URGES_HER_ON), scriptPause(), _he(HAS_URGED_HER_ON),
    scriptWait(20), _he(RESTS), scriptLetGo(), scriptEnd(),
};
EvsCommand _gActor160700RepeatMeetingScript[] = {
    scriptCaptions(6), scriptAddClips(PLAYER, &_gHers), scriptPlayerPlays(&gScriptRequest<1, 15>), _he(TALKS),
    scriptPause(), _he(HAS_TALKED), scriptWait(20), _he(RESTS), scriptLetGo(), scriptEnd(),
};
// clang-format on

constexpr TalkScript _gMeetings[] = {
    {_gActor160700FirstMeetingScript, _gActor160700MeetingSkipScript},
    {_gActor160700SecondMeetingScript, _gActor160700MeetingSkipScript},
    {_gActor160700ThirdMeetingScript},
    {_gActor160700RepeatMeetingScript},
};

} // namespace

void actor160700StartMeetingScript() {
    if (!gameFlagGetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS)) {
        gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
        gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 12);
    }
    talkGoOn(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, _gMeetings);
}

void actor160700RestoreMeetingAnimation() {
    Task* const tobrin = sceneFindPlacedActor(TOBRIN);
    if (tobrin && gameFlagGetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS)) {
        walkerPlay(tobrin, *scriptPose(RESTS));
    }
}

TaskDesc gActor160700TobrinHallowayTasks[] = {
    taskRowWithModel(TASK_PRIORITY_CREATURE, walkerTask<Walker<PARTS>, _gTobrin>,
                     &CY_actors_actor_160700_actor_160700_gTobrinBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay,
                     &CY_actors_actor_160700_actor_160700_gTobrinGlasses),
    TASK_ROW_END,
};
