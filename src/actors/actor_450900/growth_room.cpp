// The growth room makes Yrel ill: after a while she cries out again and again, later it takes Kesra, too.
// They talk, and in the end they leave.
#include "actors/actor_800300/yrel.h"
#include "actors/park_scenes.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "gameplay/sounds/placed_sound.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/stream.h"
#include "main/memory/flag_values.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/talking_heads.h"
#include "shared/clips/scene_clips.h"
#include "shared/kit/creature_messages.h"
#include "stages/verdance/verdance_areas.h"
#include "vantic/os.h"

namespace {

// The numbers count up from 47 in the order of the rows, so a row put in between shifts the clips
// after it. Both lists start at 47, which does no harm because each is handed to its own actor.
SCENE_CLIPS(_gHers, PlayerClip, 47, "actor_450900", KESRA_PARTS, //
            (SHE_STANDS, _gGrowthRoomPlayerStandClip),           //
            (SHE_REACTS, _gGrowthRoomPlayerReactClip),           //
            (SHE_ASKS, _gGrowthRoomPlayerAskClip),               //
            (SHE_LISTENS, _gGrowthRoomPlayerListenClip),         //
            (SHE_EXPLAINS, _gGrowthRoomPlayerExplainClip),       //
            (SHE_NODS, _gGrowthRoomPlayerNodClip),               //
            (SHE_WALKS, _gGrowthRoomPlayerWalkClip));
SCENE_CLIPS(_gYrels, YrelClip, 47, "actor_450900", 19,    //
            (YREL_STANDS, _gGrowthRoomYrelStandClip),     //
            (YREL_STAGGERS, _gGrowthRoomYrelStaggerClip), //
            (YREL_RECOVERS, _gGrowthRoomYrelRecoverClip), //
            (YREL_ANSWERS, _gGrowthRoomYrelAnswerClip),   //
            (YREL_SHAKES_HER_HEAD, _gGrowthRoomYrelShakeHeadClip));

constexpr s32 YES = 11; // the variant key of her captions' choice

bool _gHasTalkedToYrel;

// Shared by the fits and the talks: both turn Kesra's head through _lookAtYrel, so whichever sets
// the mode last wins. The aim has to be started once, which _companionDistressTask does on its
// first run.
constexpr HeadAim _gToYrel = {.who = PLAYER, .whom = COMPANION, .yawLimit = 512, .pitchLimit = 512};

// --- Fits

constexpr s32 FIRST_FIT = 780, FIRST_OF_PLAYER = 1110, PERIOD = 210;

/// The state of those who fall ill.
enum Health : s32 { HEALTH_BEGINS, WELL, ILL, RECOVERS };

// Quiet means no caption, no running event and no paused actors. Both the start and the end of a
// fit depend on it, so that neither cuts into something the player is reading or watching.
bool _isQuiet() {
    return !capIsBusy() && !gGameSession->eventState && !gSceneCombatState.actorControl;
}
// Kesra's fits ask this, too: without a living Yrel in the room she doesn't fall ill either. Once
// the two have had their talk afterwards, no new fit begins for anyone.
bool _maySuffer() {
    return _isQuiet() && !_gHasTalkedToYrel && gameGetTaskSlot(COMPANION) &&
           gMcSaveData[0].state.companionHp > 0;
}

void _lookAtYrel(s32 mode) {
    headAimSet(_gToYrel, mode);
}

void _cryOut(GameTaskSlot who, s32 eitherSound) {
    const GfxCoord* const place = modelObjectFrameOf(gameGetTaskSlot(who));
    // The two variants of a cry have neighbouring numbers, and the random bit picks one:
    // 0x55170005 or 0x55170006 for Yrel, 0x55170003 or 0x55170004 for Kesra.
    sndEvtRequestScriptStart(eitherSound + (Vantic_Rand() & 1), worldCoordGetOriginAudioPan(place),
                             worldCoordGetOriginAudioDepth(place));
}

void _play(GameTaskSlot who, const AnimationBankCopyRequest& clips, s32 clip) {
    constexpr s32 BLEND_FRAMES = 8;
    // The bank index in the request is only a placeholder until the actor concerned has written
    // its own over it, so this has to happen before the request is sent.
    AnimationPlayRequest request = scriptRequest(clip, BLEND_FRAMES, true);
    if (who == PLAYER) {
        playerActorWriteWeaponAnimationBankIndex(&request.source.index);
    } else {
        companionWriteAnimationBankIndex(&request.source.index);
    }
    Task* const actor = gameGetTaskSlot(who);
    // The scene's clips have to be in the actor's bank before the play message asks for one of
    // them by number.
    taskMessageDispatch(actor, ANIMATION_MESSAGE_COPY_BANK_EXTENSION, taskMessageWord(&clips), 0);
    taskMessageDispatch(actor, ANIMATION_MESSAGE_PLAY, taskMessageWord(&request), 0);
}

/// Which frame of a fit this is; -1 before the first. Yrel counts her own fits from the same time on.
s32 _frameOfFit(s32 first) {
    const s32 frames = gMapVerdanceCompanionDistressTicks;
    // For Yrel, who starts at 780, tick 779 gives -1, 780 gives 0, 840 gives 60 and 990 gives 0
    // again.
    return frames < first ? -1 : (frames - first) % PERIOD;
}

/// Whether it is time for `task` to get over its fit. A scene takes over whoever is in one.
bool _getsOver(Task* task, s32 isOverAfter, s32 frame) {
    // This runs for every state, not just ILL. It also ends RECOVERS, so that the task doesn't
    // send END_SCRIPTED into the middle of a scene; the scene's script lets the actors go itself.
    if (gGameSession->eventState) {
        task->state = WELL;
    }
    // A fit lasts longer than planned while it isn't quiet. If that goes on into the next period,
    // the frame starts from 0 again and has to reach the limit once more.
    if (task->state != ILL || frame < isOverAfter || !_isQuiet()) {
        return false;
    }
    task->state = WELL;
    return true;
}

void _forget(Task*) {
    gMapVerdanceCompanionDistressTicks = 0;
}

// Keeps the room's clock and plays Yrel's fits by it. In the first one she staggers at tick 780,
// recovers from 840 and is free from 880; the next is due at 990.
void _companionDistressTask(Task* task) {
    constexpr s32 SOUND = 0x55170005, DAMAGE = 0x40010, RECOVERS_AFTER = 60, IS_FREE_AFTER = 100;
    constexpr s8 DEMONSTRATION = 11;
    if (task->state == HEALTH_BEGINS) {
        _forget(task);
        task->release = _forget; // elsewhere she is well
        _gHasTalkedToYrel = false;
        headAimStart(_gToYrel);
        task->state = WELL;
    }
    // The clock runs on during talks and pauses, too. A fit that falls into one is therefore
    // skipped and not put off: the next chance comes a whole period later.
    if (gMcSaveData[0].state.demoScene != DEMONSTRATION) {
        gMapVerdanceCompanionDistressTicks++;
    }
    const s32 frame = _frameOfFit(FIRST_FIT);
    // Frame 0 lasts a single tick while the clock runs, so a fit starts once per period at most.
    if (frame == 0 && _maySuffer()) {
        _cryOut(COMPANION, SOUND);
        _play(COMPANION, _gYrels, YREL_STAGGERS);
        taskMessageDispatch(gameGetTaskSlot(COMPANION), GAME_ACTOR_MESSAGE_APPLY_DAMAGE, DAMAGE, 0);
        _lookAtYrel(HEAD_AIM_TOWARDS);
        task->state = ILL;
    } else if (_getsOver(task, RECOVERS_AFTER, frame) && gameGetTaskSlot(COMPANION)) {
        _play(COMPANION, _gYrels, YREL_RECOVERS);
        _lookAtYrel(HEAD_AIM_AWAY);
        task->state = RECOVERS;
    } else if (task->state == RECOVERS && frame >= IS_FREE_AFTER && _isQuiet()) {
        taskMessageDispatch(gameGetTaskSlot(COMPANION), GAME_ACTOR_MESSAGE_END_SCRIPTED, 0, 0);
        task->state = WELL; // she follows Kesra again
    }
}

// Has no clock of its own but reads the one that _companionDistressTask advances, so it does
// nothing useful without that task. Kesra's first fit, from 1110 to 1180, lies between two of
// Yrel's: she is free again from 1090, and her next is due at 1200. As both have the same period,
// this stays so.
void _playerReactionTask(Task* task) {
    constexpr s32 SOUND = 0x55170003, IS_FREE_AFTER = 70;
    const s32 frame = _frameOfFit(FIRST_OF_PLAYER);
    if (frame == 0 && _maySuffer()) {
        _cryOut(PLAYER, SOUND);
        _play(PLAYER, _gHers, SHE_REACTS);
        task->state = ILL;
    } else if (_getsOver(task, IS_FREE_AFTER, frame)) {
        taskMessageDispatch(gameGetTaskSlot(PLAYER), GAME_ACTOR_MESSAGE_END_SCRIPTED, 0, 0);
    }
}

// --- Scripts

template <s32 CLIP> constexpr EvsCommand _yrel = he(CLIP);
// Contains the end of the script, so it has to be the last entry wherever it is used.
#define BOTH_ARE_FREE                                                                                        \
    scriptRun(_lookAtYrel, HEAD_AIM_AWAY), scriptLetGo(COMPANION), scriptLetGo(), scriptEnd()
#define THEY_TALK                                                                                            \
    scriptAddClips(PLAYER, &_gHers), scriptAddClips(COMPANION, &_gYrels),                                    \
        scriptRun(_lookAtYrel, HEAD_AIM_TOWARDS)

// At the other end than the way out.
constexpr ActorTransform _gPlayerComesIn = {{2200, 0, 8500, 0}, {0, 2048, 0, 0}},
                         _gYrelComesIn = {{2800, 0, 8800, 0}, {0, 2048, 0, 0}};

// clang-format off
template <s32 SEQUENCE> EvsCommand _gTalkScript[] = {
    scriptCaptions(SEQUENCE), THEY_TALK,
    she(SHE_ASKS), scriptPause(), _yrel<YREL_ANSWERS>, scriptPause(), she(SHE_NODS), scriptWait(20),
    BOTH_ARE_FREE,
};
// Started by _growthRoomActionTask after a yes. Unlike the shorter talks it gives the view back
// before it lets the two go.
EvsCommand _gSceneScript[] = {
    scriptCaptions(2), THEY_TALK, she(SHE_EXPLAINS), scriptPause(),
    _yrel<YREL_SHAKES_HER_HEAD>, scriptPause(), she(SHE_LISTENS), scriptPause(), _yrel<YREL_ANSWERS>,
    scriptPause(), she(SHE_NODS), scriptWait(20), scriptViewBack(), BOTH_ARE_FREE,
};
EvsCommand _gDepartureScript[] = {
    scriptFadeOut(30), scriptWait(30), scriptLeadsOn(), scriptWait(60), scriptEnd(),
};
// clang-format on

} // namespace

// The picture is dark within a frame, and the two are moved before it comes back, so that nobody
// sees them jump.
EvsCommand gActor450900EntryScript[] = {
    scriptFadeOut(1),
    scriptAt(PLAYER, &_gPlayerComesIn),
    scriptAt(COMPANION, &_gYrelComesIn),
    scriptWait(1),
    scriptFadeBack(30),
    scriptWait(30),
    BOTH_ARE_FREE,
};
EvsCommand gActor450900EntrySkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptCleanUp(),
    scriptAt(PLAYER, &_gPlayerComesIn),
    scriptAt(COMPANION, &_gYrelComesIn),
    scriptBlackBack(),
    scriptWait(8),
    BOTH_ARE_FREE,
};

namespace {

// --- What the room asks for

void _end(Task* task) {
    // Shared by both question tasks, for a no as well as for the end of the scene. It undoes the
    // pause that _growthRoomActionTask sets; _departureTask sets none itself.
    playerActorSetScriptedControl(true);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    taskKill(task);
}

// Waits in three states: it pauses the actors and asks, reads the answer once the captions are
// idle, and stays alive through the scene so that it can release the actors when the event is
// over. Any key but YES counts as a no.
void _growthRoomActionTask(Task* task) {
    enum : s32 { BEGINS, ASKS, PLAYS };
    constexpr s32 QUESTION = 1;
    if (task->state == BEGINS) {
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
        capRunCommand(QUESTION, 0);
        task->state = ASKS;
    } else if (task->state == ASKS && !capIsBusy()) {
        if (capGetVariantKey() != YES) {
            _end(task);
            return;
        }
        // From here on actor450900StartCompanionConversation takes the AFTERWARDS branch, which is
        // the one that puts an end to the fits.
        gameFlagSetNibble(GAME_FLAG_GROWTH_ROOM_YREL_TALK_SEEN, 1);
        evsStartScript(_gSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
        task->state = PLAYS;
    } else if (task->state == PLAYS && !gGameSession->eventState) {
        _end(task);
    }
}

void _leave() {
    constexpr GameFlagValue FLAGS[] = {{GAME_FLAG_COMPANION_3_SCHEDULE, 0},
                                       {GAME_FLAG_SHELTER_PODS_OUT_OF_ORDER, 1},
                                       {GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED, 0},
                                       {GAME_FLAG_ALTAR_SWITCH_ON, 0},
                                       {GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED, 1},
                                       {GAME_FLAG_MAP_MARK_B2_CORRIDOR_ELEVATOR_HALL, 0},
                                       {GAME_FLAG_SHELTER_WATCHERS_DISABLED, 0},
                                       {GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0},
                                       {GAME_FLAG_STORY_DIALOGUE_INDEX, 8}};
    // The story flags and the view are set before the room is left, so that they already hold when
    // the next one is entered.
    gameFlagsSet(FLAGS);
    wantedView() = 0;
    roomLeave({.roomState = 1, .area = area::VerdanceGarden, .warp = 3});
    streamFinishScene();
}

void _departureTask(Task* task) {
    enum : s32 { BEGINS, ASKS, LEAVES };
    constexpr s32 QUESTION = 11;
    if (task->state == BEGINS) {
        capStartSequenceSlot(QUESTION, 1, 1);
        task->state = ASKS;
    } else if (task->state == ASKS && !capIsBusy()) {
        if (capGetVariantKey() != YES) {
            _end(task);
            return;
        }
        evsStartScript(_gDepartureScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
        task->state = LEAVES;
    } else if (task->state == LEAVES && gGameSession->eventState != 1) {
        _leave();
        taskKill(task);
    }
}

} // namespace

void actor450900StartCompanionConversation() {
    constexpr s32 EARLY = 13, LATE = 14, AFTERWARDS = 15, REPEATED = 12;
    if (!gameFlagGetNibble(GAME_FLAG_GROWTH_ROOM_YREL_TALK_SEEN)) {
        // At tick 779 she still gets the early talk, from 780 on the late one. Neither sets a
        // flag, so they can be repeated until the long scene has been seen.
        const bool isLate = gMapVerdanceCompanionDistressTicks >= FIRST_FIT;
        evsStartScript(isLate ? _gTalkScript<LATE> : _gTalkScript<EARLY>, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    } else if (!_gHasTalkedToYrel) {
        // This stops further fits through _maySuffer. It is forgotten when the room's task starts
        // anew, so the talk afterwards can then be had again.
        _gHasTalkedToYrel = true;
        evsStartScript(_gTalkScript<AFTERWARDS>, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    } else {
        capSpawnEventIfIdle(REPEATED, 1);
    }
}

void actor450900HandleDepartureTrigger() {
    constexpr s32 DOOR_Z = -1900, DEPARTURE = 4, SHE_IS_MISSING = 11;
    const Task* const yrel = gameGetTaskSlot(COMPANION);
    const bool hasFallen =
        gMcSaveData[0].state.companionHp <= 0; // nobody stays behind: Kesra takes her along
    // Yrel's task has to exist even if she has fallen. While she lives she must be beyond the door
    // line: at -2000 they may go, at -1900 or -1800 not yet.
    if (yrel && (hasFallen || modelObjectFrameOf(yrel)->coord.t[2] < DOOR_Z)) {
        taskSpawnFromTable(gActor450900Tasks, DEPARTURE, 0, 0);
    } else {
        capStartSequenceSlot(SHE_IS_MISSING, 1, 0);
    }
}

// Rows are spawned by number, here with DEPARTURE as 4 and elsewhere with 1 to 3, so their order
// has to stay. Row 0 ends itself on its first run.
TaskDesc gActor450900Tasks[] = {
    taskRow(TASK_PRIORITY_PROP, taskKill),
    taskRow(TASK_PRIORITY_PROP, _companionDistressTask),
    taskRow(TASK_PRIORITY_PROP, _playerReactionTask),
    taskRow(TASK_PRIORITY_CONTROLLER, _growthRoomActionTask),
    taskRow(TASK_PRIORITY_CONTROLLER, _departureTask),
    TASK_ROW_END,
};
