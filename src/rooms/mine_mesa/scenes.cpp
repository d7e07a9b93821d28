// The mesa's talks with the companion, the first chaser's leap, and the scene after its death: more of them
// come, and he leaves.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/heroine_clips.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "port/assets/assets.h"
#include "rooms/kit/scenes/talking_heads.h"
#include "rooms/mine_mesa/mine_mesa.h"
#include "rooms/mine_mesa/scene_figures.h"
#include "shared/scene/room_child.h"

#include <iterator>

using namespace mine_mesa;

namespace {

constexpr s32 COMPANION_TRACKS = 20;
CY_CLIP_FLAT("mine_mesa_animation_046D0", _gLooksRoundClip, KESRA_PARTS);
CY_CLIP_FLAT("mine_mesa_animation_0494C", _gTakesAimClip, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_04B54", _gRaisesHandClip, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_04ED8", _gPointsClip, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_0515C", _gNodsClip, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_06160", _gWalksOffClip, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_0645C", _gShakesHeadClip, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_065FC", _gListensClip, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_068E4", _gRestsClip, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_06B9C", _gTalksClip, COMPANION_TRACKS);

constexpr s32 PATH_ROWS = 46;
SVECTOR _gPath[PATH_ROWS]; // a place a frame
CY_ARRAY("mine_mesa_motion_06BC4", _gPath);

/// As SceneClip counts them, from 47 on.
const AnimationSet* _gPlayerSets[] = {nullptr, &_gLooksRoundClip};
// The index is the clip's number less 47, so COMPANION_TALKS, 56, finds entry 9. The order must
// follow SceneClip. Numbers 47 and 54 have no clip here, and 55 and 58 share the resting one.
const AnimationSet* _gCompanionSets[] = {
    nullptr,           &_gTakesAimClip, &_gRaisesHandClip, &_gPointsClip, &_gNodsClip,    &_gWalksOffClip,
    &_gShakesHeadClip, nullptr,         &_gRestsClip,      &_gTalksClip,  &_gListensClip, &_gRestsClip,
};

} // namespace

// constinit has both requests ready before any dynamic initialiser runs, and std::size keeps their
// counts in step with the tables above.
constinit const AnimationBankCopyRequest mine_mesa::gPlayerSceneClips = {_gPlayerSets,
                                                                         std::size(_gPlayerSets)},
                                         mine_mesa::gCompanionSceneClips = {_gCompanionSets,
                                                                            std::size(_gCompanionSets)};

namespace {

constexpr AnimationPlayRequest _gPlayerBacksUp = scriptRequest(PLAYER_ANIMATION_AIM_BACKWARD, 20, true),
                               _gPlayerStops = scriptRequest(PLAYER_ANIMATION_AIM_IDLE, 20, true),
                               _gCompanionTalks = scriptRequest(COMPANION_TALKS, 20, false),
                               _gCompanionRestsAfterTalk =
                                   scriptRequest(COMPANION_RESTS_AFTER_TALK, 20, false),
                               _gCompanionListens = scriptRequest(COMPANION_LISTENS, 0, true),
                               _gCompanionRaisesHand = scriptRequest(COMPANION_RAISES_HAND, 0, true),
                               _gCompanionPoints = scriptRequest(COMPANION_POINTS, 0, true),
                               _gCompanionShakesHead = scriptRequest(COMPANION_SHAKES_HEAD, 0, true),
                               _gCompanionNods = scriptRequest(COMPANION_NODS, 0, true),
                               _gCompanionWalksOff = scriptRequest(COMPANION_WALKS_OFF, 0, true);

// Angles count 4096 to a full turn, so his two turns of 1024 and -1024 face opposite ways on the
// same spot. _gSheHasBackedUp serves the skipped farewell only. In the watched one _pathTask leads
// her, and she ends at a slightly different z.
constexpr ActorTransform _gSheBacksUp = {{8780, 0, 2700, 0}, {0, 785, 0, 0}},
                         _gSheHasBackedUp = {{7670, 0, 2200, 0}, {0, 785, 0, 0}},
                         _gHeStands = {{6320, 0, 1770, 0}, {}},
                         _gHeTurnsToHer = {{6320, 0, 1770, 0}, {0, 1024, 0, 0}},
                         _gHeTurnsAway = {{6320, 0, 1770, 0}, {0, -1024, 0, 0}};

// In 4096ths of a turn, a yaw limit of 768 is 67.5 degrees. While she aims, her pitch limit is 16,
// about 1.4 degrees, instead of 512, or 45 degrees, so her head turns sideways but hardly tilts.
constexpr HeadAim
    _gPlayerToCompanion = {.who = PLAYER, .whom = COMPANION, .yawLimit = 768, .pitchLimit = 512},
    _gCompanionToPlayer = {.who = COMPANION, .whom = PLAYER, .yawLimit = 768, .pitchLimit = 256},
    _gPlayerToCompanionAiming = {.who = PLAYER, .whom = COMPANION, .yawLimit = 768, .pitchLimit = 16};
constexpr s32 HEAD_TURN_FRAMES = 16;

constexpr ActorCommand _gLeapIn = chaserCommand(CHASER_LEAPS_IN);

constexpr s32 CAPTIONS_FIRST_TALK = 3, CAPTIONS_LATER_TALK = 4, CAPTIONS_FAREWELL = 5;
constexpr s32 VIEW_OF_FIRST_TALK = 7, VIEW_OF_FAREWELL = 6;
constexpr s32 SOUND_LEAVING = 0x54010003;
// The farewell passes this with scriptLetGo, watched or skipped, and she is then found in
// PLAYER_ANIMATION_AIM_IDLE. The talks let go without it.
constexpr s32 END_AND_TAKE_AIM = 2; // GAME_ACTOR_MESSAGE_END_SCRIPTED

// --- What runs beside the scripts

/// She walks backwards, so no clip's own steps lead her there.
void _pathTask(Task* task) {
    // Counts the rows already used, so the task needs no state of its own outside its record.
    s32& frame = task->extraState.value;
    Task* const player = gameGetTaskSlot(PLAYER);
    // Ends after the last row, and also without a player or when the path has no data. She then
    // stays where the script has put her.
    if (!player || frame == PATH_ROWS || !cyAssetBindingBytes(_gPath)) {
        taskKill(task);
        return;
    }
    const SVECTOR& row = _gPath[frame++];
    ActorTransform place = {{row.vx, row.vy, row.vz, 0}, _gSheBacksUp.rot};
    // On a skip she gets one last, shifted place and the task ends. If it went on, its remaining
    // rows would pull her away again from _gSheHasBackedUp, which _gFarewellSkipScript sets after
    // only a few frames.
    if (gGameSession->evtSkipped) {
        place.pos.vx -= 100;
        place.pos.vz += 200;
        taskKill(task);
    }
    taskMessageDispatch(player, GAME_ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
}

/// Her last two steps.
void _stepsTask(Task* task) {
    // The count goes up before it is compared, so the first run is frame 1. Started together with
    // _pathTask, the first sound falls on the run that uses the last of the 46 rows, and the
    // second comes ten frames later.
    constexpr s32 FIRST_STEP = 46, LAST_STEP = 56;
    constexpr s32 SOUND_LEFT = 0x10000039, SOUND_RIGHT = 0x1000003A;
    const s32 frame = ++task->extraState.value;
    if (frame == FIRST_STEP) {
        sndEvtRequestScriptStart(SOUND_LEFT);
    } else if (frame == LAST_STEP) {
        sndEvtRequestScriptStart(SOUND_RIGHT);
    }
    // The check of eventState ends the task with the event, so no step is heard after a scene that
    // was cut short.
    if (frame >= LAST_STEP || !gGameSession->eventState) {
        taskKill(task);
    }
}

TaskDesc _gPathTaskDesc = taskRow(TASK_PRIORITY_PROP, _pathTask);
TaskDesc _gStepsTaskDesc = taskRow(TASK_PRIORITY_PROP, _stepsTask);

// --- What the scripts call

void _startPath() {
    roomChildSpawn(_gPathTaskDesc, 0, 0);
}
void _startSteps() {
    roomChildSpawn(_gStepsTaskDesc, 0, 0);
}

// Both heads get the same mode, so they turn, look away and end together.
void _turnHeadsToEachOther(s32 mode) {
    headAimSet(_gPlayerToCompanion, mode);
    headAimSet(_gCompanionToPlayer, mode);
}
void _startHeadsToEachOther() {
    headAimStart(_gPlayerToCompanion);
    headAimStart(_gCompanionToPlayer);
}

void _startHerHead() {
    headAimStart(_gPlayerToCompanionAiming);
}
void _turnHerHead(s32 mode) {
    headAimSet(_gPlayerToCompanionAiming, mode);
}

// Flag, save data and the companion himself change together, so that none of them still speaks of
// him afterwards. If the flag is already 0, nothing is touched. Both ways through the farewell
// call this.
void _dismissCompanion() {
    if (!gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE)) {
        return;
    }
    gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, 0);
    gMcSaveData[0].state.companionType = COMPANION_NONE;
    companionLeave();
}

// --- The talks

EvsCommand _gTalkOpeningScript[] = {
    scriptRun(playerActorSetScriptedControl, false),
    scriptAddClips(COMPANION, &gCompanionSceneClips),
    scriptRun(_startHeadsToEachOther),
    scriptRun(_turnHeadsToEachOther, HEAD_AIM_TOWARDS),
    scriptReturn(),
};
// Runs after _gTalkOpeningScript, which has added the clips and started the head aims used here.
// The heads first turn away, then get HEAD_TURN_FRAMES for it, and only then is the aim ended.
EvsCommand _gTalkScript[] = {
    scriptPause(),
    scriptCompanionPlays(&_gCompanionTalks),
    scriptPause(),
    scriptRun(_turnHeadsToEachOther, HEAD_AIM_AWAY),
    scriptCompanionPlays(&_gCompanionRestsAfterTalk),
    scriptWait(HEAD_TURN_FRAMES),
    scriptRun(_turnHeadsToEachOther, HEAD_AIM_END),
    scriptReturn(),
};

// Unlike the later talk, this one changes the view, so it has to give it back before she is let
// go. Its skip script does the same.
EvsCommand _gFirstTalkScript[] = {
    scriptView(VIEW_OF_FIRST_TALK),
    scriptCall(_gTalkOpeningScript),
    scriptCaptions(CAPTIONS_FIRST_TALK),
    scriptCall(_gTalkScript),
    scriptViewBack(),
    scriptLetGo(),
    scriptEnd(),
};
EvsCommand _gLaterTalkScript[] = {
    scriptCall(_gTalkOpeningScript),
    scriptCaptions(CAPTIONS_LATER_TALK),
    scriptCall(_gTalkScript),
    scriptLetGo(),
    scriptEnd(),
};

// Ends what the opening and the talk have begun: the heads' aim, his talking clip and the hold on
// the player. It touches no view, because the later talk changes none.
EvsCommand _gLaterTalkSkipScript[] = {
    scriptCleanUp(),
    scriptRun(_turnHeadsToEachOther, HEAD_AIM_END),
    scriptCompanionPlays(&_gCompanionRestsAfterTalk),
    scriptLetGo(),
    scriptEnd(),
};
// Gives back the view and leaves the rest to the later talk's skip script, so a change there
// applies to both talks.
EvsCommand _gFirstTalkSkipScript[] = {
    scriptViewBack(),
    scriptJump(_gLaterTalkSkipScript),
};

// --- The battle

EvsCommand _gBeginBattleScript[] = {
    sceneTellActors(&_gLeapIn),
    scriptRun(sceneAcquireBattleRef),
    scriptRun(sceneEngageBattle),
    scriptWait(1),
    scriptEnd(),
};

// Clips, places and view are set behind the first fade, so no one is seen jumping. The path and
// step tasks then run beside the captions. Behind the second fade the wave starts, the view
// changes and the companion goes. The battle is engaged only after the picture is back: a fade of
// 30 frames, then a wait of 33. Whatever here outlasts the scene needs its counterpart in
// _gFarewellSkipScript.
EvsCommand _gFarewellScript[] = {
    scriptFadeOut(10),
    scriptWait(10),
    scriptNoEffects(),
    scriptLight(50),
    scriptAddClips(COMPANION, &gCompanionSceneClips),
    scriptAt(PLAYER, &_gSheBacksUp),
    scriptPlayerPlays(&_gPlayerBacksUp),
    scriptAt(COMPANION, &_gHeStands),
    scriptCompanionPlays(&_gCompanionListens),
    scriptView(VIEW_OF_FAREWELL),
    scriptFadeBack(10),
    scriptRun(_startPath),
    scriptRun(_startSteps),
    scriptCaptions(CAPTIONS_FAREWELL),
    scriptPause(),

    scriptPlayerPlays(&_gPlayerStops),
    scriptRun(_startHerHead),
    scriptRun(_turnHerHead, HEAD_AIM_TOWARDS),
    scriptPause(),
    scriptAt(COMPANION, &_gHeTurnsToHer),
    scriptCompanionPlays(&_gCompanionRaisesHand),
    scriptPause(),
    scriptCompanionPlays(&_gCompanionPoints),
    scriptPause(),
    scriptCompanionPlays(&_gCompanionShakesHead),
    scriptPause(),
    scriptCompanionPlays(&_gCompanionNods),
    scriptPause(),
    scriptAt(COMPANION, &_gHeTurnsAway),
    scriptCompanionPlays(&_gCompanionWalksOff),
    scriptSound(SOUND_LEAVING),
    scriptRun(_turnHerHead, HEAD_AIM_AWAY),
    scriptPause(),
    scriptRun(_turnHerHead, HEAD_AIM_END),

    scriptFadeOut(10),
    scriptWait(10),
    scriptRun(setSceneCollisionLowered, true),
    scriptRun(startEnemyWave),
    scriptLightBack(),
    scriptView(VIEW_AFTER_SCENES),
    scriptEndSkipping(),
    scriptRun(_dismissCompanion),
    scriptFadeBack(30),
    scriptWait(33),
    scriptRun(sceneEngageBattle),
    scriptWait(1),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, END_AND_TAKE_AIM),
    scriptEnd(),
};

// Brings about in the dark what the watched farewell leaves behind: her place and aiming pose, the
// lowered collision, the wave, the view, the companion's departure and the engaged battle. It may
// be entered at any point before scriptEndSkipping, so it relies on none of those steps having
// been done. The test enters it after 8, 40 and 300 frames.
EvsCommand _gFarewellSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptNoEffects(), // Start may have come before the scene's own
    scriptRun(_turnHerHead, HEAD_AIM_END),
    scriptAt(PLAYER, &_gSheHasBackedUp),
    scriptPlayerPlays(&_gPlayerStops),
    scriptRun(setSceneCollisionLowered, true),
    scriptRun(startEnemyWave),
    scriptLightBack(),
    scriptViewAnew(VIEW_AFTER_SCENES),
    scriptCleanUp(),
    scriptRun(_dismissCompanion),
    scriptBlackBack(),
    scriptWait(33),
    scriptRun(sceneEngageBattle),
    scriptWait(1),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, END_AND_TAKE_AIM),
    scriptEnd(),
};

} // namespace

void mine_mesa::playFirstDialogue() {
    evsStartScriptWithSkip(_gFirstTalkScript, EVENT_SCRIPT_HUD_KEEP, _gFirstTalkSkipScript);
}
void mine_mesa::playLaterDialogue() {
    evsStartScriptWithSkip(_gLaterTalkScript, EVENT_SCRIPT_HUD_KEEP, _gLaterTalkSkipScript);
}
// Has no skip script: the chaser is told to leap in, the battle reference is taken and the battle
// engaged, with just one frame of waiting.
void mine_mesa::playBattleBegin() {
    evsStartScript(_gBeginBattleScript, EVENT_SCRIPT_HUD_KEEP);
}
// The only one of these scenes that hides the HUD. It has to be visible again afterwards, on the
// skipped way too.
void mine_mesa::playCompanionBattle() {
    evsStartScriptWithSkip(_gFarewellScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gFarewellSkipScript);
}
