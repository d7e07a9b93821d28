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

constexpr GameTaskSlot PLAYER = GAME_TASK_SLOT_PLAYER, COMPANION = GAME_TASK_SLOT_COMPANION;

constexpr s32 COMPANION_TRACKS = 20;
CY_CLIP_FLAT("mine_mesa_animation_046D0", _gMineMesaAnimation046D0, KESRA_PARTS);
CY_CLIP_FLAT("mine_mesa_animation_0494C", _gMineMesaAnimation0494C, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_04B54", _gMineMesaAnimation04B54, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_04ED8", _gMineMesaAnimation04ED8, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_0515C", _gMineMesaAnimation0515C, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_06160", _gMineMesaAnimation06160, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_0645C", _gMineMesaAnimation0645C, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_065FC", _gMineMesaAnimation065FC, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_068E4", _gMineMesaAnimation068E4, COMPANION_TRACKS);
CY_CLIP_FLAT("mine_mesa_animation_06B9C", _gMineMesaAnimation06B9C, COMPANION_TRACKS);

constexpr s32 PATH_ROWS = 46;
SVECTOR _gMineMesaPlayerRunPath[PATH_ROWS]; // a place a frame
CY_ARRAY("mine_mesa_motion_06BC4", _gMineMesaPlayerRunPath);

/// As SceneClip counts them, from 47 on.
const AnimationSet* _gPlayerSets[] = {nullptr, &_gMineMesaAnimation046D0};
const AnimationSet* _gCompanionSets[] = {
    nullptr,
    &_gMineMesaAnimation0494C,
    &_gMineMesaAnimation04B54,
    &_gMineMesaAnimation04ED8,
    &_gMineMesaAnimation0515C,
    &_gMineMesaAnimation06160,
    &_gMineMesaAnimation0645C,
    nullptr,
    &_gMineMesaAnimation068E4,
    &_gMineMesaAnimation06B9C,
    &_gMineMesaAnimation065FC,
    &_gMineMesaAnimation068E4,
};

} // namespace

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

constexpr ActorTransform _gMineMesaPlayerBattleApproachTransform = {{8780, 0, 2700, 0}, {0, 785, 0, 0}},
                         _gMineMesaPlayerBattleSkipTransform = {{7670, 0, 2200, 0}, {0, 785, 0, 0}},
                         _gMineMesaCompanionBattleOpeningTransform = {{6320, 0, 1770, 0}, {}},
                         _gMineMesaCompanionBattleSceneTransform = {{6320, 0, 1770, 0}, {0, 1024, 0, 0}},
                         _gMineMesaCompanionBattleFinalTurnTransform = {{6320, 0, 1770, 0}, {0, -1024, 0, 0}};

constexpr HeadAim
    _gPlayerToCompanion = {.who = PLAYER, .whom = COMPANION, .yawLimit = 768, .pitchLimit = 512},
    _gCompanionToPlayer = {.who = COMPANION, .whom = PLAYER, .yawLimit = 768, .pitchLimit = 256},
    _gPlayerToCompanionAiming = {.who = PLAYER, .whom = COMPANION, .yawLimit = 768, .pitchLimit = 16};
constexpr s32 HEAD_TURN_FRAMES = 16;

constexpr ActorCommand _gMineMesaChaserLeapInCommand = chaserCommand(CHASER_LEAPS_IN);

constexpr s32 CAPTIONS_FIRST_TALK = 3, CAPTIONS_LATER_TALK = 4, CAPTIONS_FAREWELL = 5;
constexpr s32 VIEW_OF_FIRST_TALK = 7, VIEW_OF_FAREWELL = 6;
constexpr s32 SOUND_LEAVING = 0x54010003;
constexpr s32 END_AND_TAKE_AIM = 2; // GAME_ACTOR_MESSAGE_END_SCRIPTED

// --- What runs beside the scripts

/// She walks backwards, so no clip's own steps lead her there.
void _mineMesaPlayerPathTask(Task* task) {
    s32& frame = task->extraState.value;
    Task* const player = gameGetTaskSlot(PLAYER);
    if (!player || frame == PATH_ROWS || !cyAssetBindingBytes(_gMineMesaPlayerRunPath)) {
        taskKill(task);
        return;
    }
    const SVECTOR& row = _gMineMesaPlayerRunPath[frame++];
    ActorTransform place = {{row.vx, row.vy, row.vz, 0}, _gMineMesaPlayerBattleApproachTransform.rot};
    if (gGameSession->evtSkipped) {
        place.pos.vx -= 100;
        place.pos.vz += 200;
        taskKill(task);
    }
    taskMessageDispatch(player, GAME_ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
}

/// Her last two steps.
void _mineMesaRunSoundCuesTask(Task* task) {
    constexpr s32 FIRST_STEP = 46, LAST_STEP = 56;
    constexpr s32 SOUND_LEFT = 0x10000039, SOUND_RIGHT = 0x1000003A;
    const s32 frame = ++task->extraState.value;
    if (frame == FIRST_STEP) {
        sndEvtRequestScriptStart(SOUND_LEFT, 0, 0);
    } else if (frame == LAST_STEP) {
        sndEvtRequestScriptStart(SOUND_RIGHT, 0, 0);
    }
    if (frame >= LAST_STEP || !gGameSession->eventState) {
        taskKill(task);
    }
}

TaskDesc _gPlayerPathTaskDesc = taskRow(TASK_PRIORITY_PROP, _mineMesaPlayerPathTask);
TaskDesc _gRunSoundCuesTaskDesc = taskRow(TASK_PRIORITY_PROP, _mineMesaRunSoundCuesTask);

// --- What the scripts call

void _mineMesaStartPlayerPath(s32) {
    roomChildSpawn(_gPlayerPathTaskDesc, 0, 0);
}
void _mineMesaStartRunSoundCues(s32) {
    roomChildSpawn(_gRunSoundCuesTaskDesc, 0, 0);
}

void _turnHeadsToEachOther(s32 mode) {
    headAimSet(_gPlayerToCompanion, mode);
    headAimSet(_gCompanionToPlayer, mode);
}
void _startHeadsToEachOther(s32) {
    headAimStart(_gPlayerToCompanion);
    headAimStart(_gCompanionToPlayer);
}

void _mineMesaStartPlayerHeadBlend(s32) {
    headAimStart(_gPlayerToCompanionAiming);
}
void _mineMesaSetPlayerHeadAimMode(s32 mode) {
    headAimSet(_gPlayerToCompanionAiming, mode);
}

void _mineMesaDismissCompanion(s32) {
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

EvsCommand _gMineMesaFirstCompanionDialogueScript[] = {
    scriptView(VIEW_OF_FIRST_TALK),
    scriptCall(_gTalkOpeningScript),
    scriptCaptions(CAPTIONS_FIRST_TALK),
    scriptCall(_gTalkScript),
    scriptViewBack(),
    scriptLetGo(),
    scriptEnd(),
};
EvsCommand _gMineMesaRepeatCompanionDialogueScript[] = {
    scriptCall(_gTalkOpeningScript),
    scriptCaptions(CAPTIONS_LATER_TALK),
    scriptCall(_gTalkScript),
    scriptLetGo(),
    scriptEnd(),
};

EvsCommand _gMineMesaRepeatCompanionDialogueSkipScript[] = {
    scriptCleanUp(),
    scriptRun(_turnHeadsToEachOther, HEAD_AIM_END),
    scriptCompanionPlays(&_gCompanionRestsAfterTalk),
    scriptLetGo(),
    scriptEnd(),
};
EvsCommand _gMineMesaFirstCompanionDialogueSkipScript[] = {
    scriptViewBack(),
    scriptJump(_gMineMesaRepeatCompanionDialogueSkipScript),
};

// --- The battle

EvsCommand _gMineMesaBeginBattleScript[] = {
    sceneTellActors(&_gMineMesaChaserLeapInCommand),
    scriptRun(sceneAcquireBattleRef),
    scriptRun(sceneEngageBattle),
    scriptWait(1),
    scriptEnd(),
};

EvsCommand _gMineMesaCompanionBattleScript[] = {
    scriptFadeOut(10),
    scriptWait(10),
    scriptNoEffects(),
    scriptLight(50),
    scriptAddClips(COMPANION, &gCompanionSceneClips),
    scriptAt(PLAYER, &_gMineMesaPlayerBattleApproachTransform),
    scriptPlayerPlays(&_gPlayerBacksUp),
    scriptAt(COMPANION, &_gMineMesaCompanionBattleOpeningTransform),
    scriptCompanionPlays(&_gCompanionListens),
    scriptView(VIEW_OF_FAREWELL),
    scriptFadeBack(10),
    scriptRun(_mineMesaStartPlayerPath),
    scriptRun(_mineMesaStartRunSoundCues),
    scriptCaptions(CAPTIONS_FAREWELL),
    scriptPause(),

    scriptPlayerPlays(&_gPlayerStops),
    scriptRun(_mineMesaStartPlayerHeadBlend),
    scriptRun(_mineMesaSetPlayerHeadAimMode, HEAD_AIM_TOWARDS),
    scriptPause(),
    scriptAt(COMPANION, &_gMineMesaCompanionBattleSceneTransform),
    scriptCompanionPlays(&_gCompanionRaisesHand),
    scriptPause(),
    scriptCompanionPlays(&_gCompanionPoints),
    scriptPause(),
    scriptCompanionPlays(&_gCompanionShakesHead),
    scriptPause(),
    scriptCompanionPlays(&_gCompanionNods),
    scriptPause(),
    scriptAt(COMPANION, &_gMineMesaCompanionBattleFinalTurnTransform),
    scriptCompanionPlays(&_gCompanionWalksOff),
    scriptSound(SOUND_LEAVING),
    scriptRun(_mineMesaSetPlayerHeadAimMode, HEAD_AIM_AWAY),
    scriptPause(),
    scriptRun(_mineMesaSetPlayerHeadAimMode, HEAD_AIM_END),

    scriptFadeOut(10),
    scriptWait(10),
    scriptRun(setSceneCollisionLowered, true),
    scriptRun(startEnemyWave),
    scriptLightBack(),
    scriptView(VIEW_AFTER_SCENES),
    scriptEndSkipping(),
    scriptRun(_mineMesaDismissCompanion),
    scriptFadeBack(30),
    scriptWait(33),
    scriptRun(sceneEngageBattle),
    scriptWait(1),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, END_AND_TAKE_AIM),
    scriptEnd(),
};

EvsCommand _gMineMesaCompanionBattleSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptNoEffects(), // Start may have come before the scene's own
    scriptRun(_mineMesaSetPlayerHeadAimMode, HEAD_AIM_END),
    scriptAt(PLAYER, &_gMineMesaPlayerBattleSkipTransform),
    scriptPlayerPlays(&_gPlayerStops),
    scriptRun(setSceneCollisionLowered, true),
    scriptRun(startEnemyWave),
    scriptLightBack(),
    scriptViewAnew(VIEW_AFTER_SCENES),
    scriptCleanUp(),
    scriptRun(_mineMesaDismissCompanion),
    scriptBlackBack(),
    scriptWait(33),
    scriptRun(sceneEngageBattle),
    scriptWait(1),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, END_AND_TAKE_AIM),
    scriptEnd(),
};

} // namespace

void mine_mesa::playFirstDialogue() {
    evsStartScriptWithSkip(_gMineMesaFirstCompanionDialogueScript, EVENT_SCRIPT_HUD_KEEP,
                           _gMineMesaFirstCompanionDialogueSkipScript);
}
void mine_mesa::playLaterDialogue() {
    evsStartScriptWithSkip(_gMineMesaRepeatCompanionDialogueScript, EVENT_SCRIPT_HUD_KEEP,
                           _gMineMesaRepeatCompanionDialogueSkipScript);
}
void mine_mesa::playBattleBegin() {
    evsStartScript(_gMineMesaBeginBattleScript, EVENT_SCRIPT_HUD_KEEP);
}
void mine_mesa::playCompanionBattle() {
    evsStartScriptWithSkip(_gMineMesaCompanionBattleScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gMineMesaCompanionBattleSkipScript);
}
