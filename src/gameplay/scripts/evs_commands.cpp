// What each command of an event script does.
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/evs_interpreter.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

#include <cstdio>
#include <iterator>

using namespace evs;

namespace {

/// A command that is being carried out. Most let the next one follow at once.
struct Call {
    Task* task;
    Interpreter& work;
    const EvsCommand& command;
    Flow flow = FLOW_ON;

    // These read an operand as a 32-bit number. The same operand can hold a pointer instead, which
    // the commands take through its other members.
    s32 value0() const { return command.operand0.value; }
    s32 value1() const { return command.operand1.value; }
    s32 value2() const { return command.operand2.value; }
};

/// Null also for a slot that the session doesn't have: scripts may come from a damaged disc.
Task* _taskIn(s32 slot) {
    // The bound comes from the array itself, and both ends are checked before the lookup.
    const bool isSlot = slot >= 0 && slot < std::ssize(gGameSession->ptrSlots);
    return isSlot ? gameGetTaskSlot(slot) : nullptr;
}

// Keeps a row in the table for the opcode that asks for nothing, so that each row's index still
// equals its opcode.
void _doNothing(Call&) {}

// --- Order

void _waitFrames(Call& call) {
    // The count is used up by _waits from the next frame on. With 3, three more frames pass and
    // the commands go on in the fourth after this one. With 0 the script still rests until the
    // next frame.
    call.work.waitFrames = call.value0();
    call.flow = FLOW_PAUSE;
}

void _waitForCue(Call& call) {
    // Only the flag is set here. _waits then holds the script frame after frame until the flag is
    // gone, and because FLOW_PAUSE has already stepped on, the script resumes with the command
    // behind this one.
    gCapControlFlags |= CAP_CONTROL_WAIT_FOR_CUE;
    call.flow = FLOW_PAUSE;
}

// Puts the question once a frame. While the answer isn't 0, FLOW_AGAIN leaves the script on this
// same command; with 0 the next command follows in the same frame. The slot is looked up anew each
// time, so the answer is that of whoever is in it now.
void _waitWhile(Call& call, s32 question) {
    if (taskMessageDispatch(_taskIn(call.value0()), question, 0, 0)) {
        call.flow = FLOW_AGAIN;
    }
}
void _waitForAnimation(Call& call) {
    _waitWhile(call, ANIMATION_MESSAGE_IS_PLAYING);
}
void _waitForAction(Call& call) {
    _waitWhile(call, GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING);
}

void _jump(Call& call) {
    // The next command is already set here. FLOW_JUMPED keeps _runCommands from stepping over it,
    // which FLOW_ON would do.
    call.work.command = firstCommand(call.command.operand0.commands);
    call.flow = FLOW_JUMPED;
}

void _callScript(Call& call) {
    // CALL_DEPTH calls may be open at once, that is eight. A ninth ends the script instead of
    // writing behind returnStack.
    if (call.work.returnDepth == CALL_DEPTH) {
        std::fprintf(stderr, "event script calls nest too deeply; the script ends\n");
        call.flow = FLOW_END;
        return;
    }
    // The place to come back to is the command behind the call. It has to be noted before _jump,
    // which overwrites work.command.
    call.work.returnStack[call.work.returnDepth++] = call.work.command + 1;
    _jump(call);
}

void _return(Call& call) {
    if (call.work.returnDepth == 0) {
        std::fprintf(stderr, "event script returns from no call; the script ends\n");
        call.flow = FLOW_END;
        return;
    }
    // Takes the latest entry, the reverse of the increment in _callScript. It already points
    // behind the call, so no further step may follow.
    call.work.command = call.work.returnStack[--call.work.returnDepth];
    call.flow = FLOW_JUMPED;
}

/// Whatever the function takes, a number or a pointer, arrives in the same register.
void _callBack(Call& call) {
    // Null means that there is nothing to call. A number in the pointer's place never gets here,
    // because the row's POINTER_0 makes runCommand pass over the command.
    if (call.command.operand0.callbackPointer) {
        call.command.operand0.callbackPointer(call.command.operand1.storage);
    }
}

void _setEventState(Call& call) {
    // Only the low byte is kept. evsStartScriptWithSkip sets this state to 1 and the script's end
    // sets it to 0, whatever a script has written in between.
    gGameSession->eventState = static_cast<u8>(call.value0());
}
void _setSkipTarget(Call& call) {
    // Only remembered here: _skips jumps to it when the player presses START. Null means that the
    // script can't be skipped from now on.
    gSession.skipTarget = call.command.operand0.commands;
}
void _setSkipKeepsSound(Call& call) {
    // Anything but 0 makes _skips leave out its request to stop the sounds.
    gSession.skipKeepsSound = static_cast<u8>(call.value0());
}

// --- Actors

constexpr s32 ANY_OTHER_CHILD = -1, NO_PLACEMENT = -1;

// Turns the two numbers of a message command into a task. The scene's slot is special, as the
// second number then picks one of its placed actors; -1 as the slot asks the scene for another
// child; any other slot is taken directly and ignores the placement.
Task* _findReceiver(s32 slot, s32 placement) {
    Task* const scene = gameGetTaskSlot(GAME_TASK_SLOT_SCENE);
    if (slot == ANY_OTHER_CHILD) {
        Task* child = nullptr;
        // The scene answers by writing through the address of child, which stays null if nothing
        // is written.
        taskMessageDispatch(scene, SCENE_MESSAGE_FIND_OTHER_CHILD, placement, taskMessageWord(&child));
        return child;
    }
    if (slot == GAME_TASK_SLOT_SCENE) {
        return placement == NO_PLACEMENT ? scene : sceneFindPlacedActor(placement);
    }
    return _taskIn(slot);
}

/// On a damaged disc a number may stand where a pointer belongs. The disc's have 32 bits, and most linkers
/// put the program above all of those.
bool _isNumber(const EvsOperand& operand) {
    // MINUS_ONE is 0xFFFFFFFF, a -1 of 32 bits that was widened without its sign. It counts as a
    // number wherever the program lies. 0 never does, since it stands for no pointer.
    constexpr s64 NUMBERS_END = 1LL << 32, MINUS_ONE = NUMBERS_END - 1, LOWEST_PLACE = 0x10000;
    // The address of gSession shows where the program lies. If that is above 32 bits, 0x80012345
    // counts as a number; if not, it could be a real address, and besides -1 only values below
    // 0x10000 are refused.
    const bool isAbove = reinterpret_cast<s64>(&gSession) >= NUMBERS_END;
    return operand.whole == MINUS_ONE ||
           (operand.whole != 0 && operand.whole < (isAbove ? NUMBERS_END : LOWEST_PLACE));
}

/// Whether this is a clip of the heroine's and her companions' banks, of which a scene may have added some.
bool _isInBank(s32 clip) {
    return clip >= 0 && clip < KESRA_BANK_SETS;
}

/// Whether she and her companions have the clips that come with the message.
bool _hasClips(s32 message, const EvsOperand& record, const EvsOperand& clips) {
    // Reads the record without a check of its own, so _sendMessage has to rule out null and
    // numbers first. That holds as long as the messages whose record is read here are also listed
    // in _carriesRecord.
    switch (message) {
    case ANIMATION_MESSAGE_PLAY: {
        const s32 bank = record.animation->source.index;
        return _isInBank(record.animation->animationId) && bank >= 0 &&
               bank < PLAYER_ACTOR_WEAPON_ANIMATION_BANKS;
    }
    case GAME_ACTOR_MESSAGE_MOVE_TO:
    case GAME_ACTOR_MESSAGE_RUN_TO: {
        const auto* const walk = static_cast<const GameActorMoveAnim*>(clips.storage);
        // A walk may come without clips. If there are some, the number check must precede the two
        // ids, which are read through the pointer.
        return !walk ||
               (!_isNumber(clips) && _isInBank(walk->approachAnimId) && _isInBank(walk->arrivalAnimId));
    }
    default:
        return true;
    }
}

/// Whoever gets one of these looks at once at what it carries.
bool _carriesRecord(s32 message) {
    switch (message) {
    case ANIMATION_MESSAGE_PLAY:
    case ANIMATION_MESSAGE_INSTALL_AND_PLAY:
    case ANIMATION_MESSAGE_REPLACE_AND_PLAY:
    case ANIMATION_MESSAGE_COPY_BANK_EXTENSION:
    case GAME_ACTOR_MESSAGE_PLACE:
    case GAME_ACTOR_MESSAGE_TURN_TO_YAW:
    case GAME_ACTOR_MESSAGE_CLIMB_STAIRS:
    case GAME_ACTOR_MESSAGE_MOVE_TO:
    case GAME_ACTOR_MESSAGE_WALK_STEPS:
    case GAME_ACTOR_MESSAGE_AWAIT_BUTTON_PRESSES:
    case GAME_ACTOR_MESSAGE_RUN_TO:
    case GAME_ACTOR_MESSAGE_MOVE_BY:
    case ACTOR_MESSAGE_PLAY_ANIMATION:
    case ACTOR_MESSAGE_PLACE:
    case ACTOR_MESSAGE_WALK_TO:
    case ACTOR_COMMAND_MESSAGE_APPLY:
        return true;
    // For all other messages operand 3 may be a plain number or nothing at all, so it goes out
    // unchecked.
    default:
        return false;
    }
}

void _sendMessage(Call& call) {
    // The command's row marks no operand as a pointer, because only the message tells whether
    // operand 3 is one. The check that runCommand makes for other commands is therefore made here.
    const EvsOperand& record = call.command.operand3;
    if (_carriesRecord(call.value2()) && (!record.storage || _isNumber(record))) {
        return;
    }
    if (!_hasClips(call.value2(), record, call.command.operand4)) {
        return;
    }
    // Operands 3 and 4 go out whole, since each may be a number or a pointer, depending on the
    // message.
    taskMessageDispatch(_findReceiver(call.value0(), call.value1()), call.value2(),
                        call.command.operand3.whole, call.command.operand4.whole);
}

void _playWeaponAnimation(Call& call) {
    const AnimationPlayRequest* const wanted = call.command.operand3.animation;
    // Null and clips outside the banks drop the command silently. Numbers in the pointer's place
    // have been refused by runCommand, through POINTER_3.
    if (!wanted || !_isInBank(wanted->animationId)) {
        return;
    }
    // The bank depends on the weapon in hand and is filled in now, so it goes into a copy and the
    // script's own data stays as it was. The copy exists until this function returns.
    AnimationPlayRequest request = *wanted;
    // Any slot but the player's is treated as the companion's.
    if (call.value0() == GAME_TASK_SLOT_PLAYER) {
        playerActorWriteWeaponAnimationBankIndex(&request.source.index);
    } else {
        companionWriteAnimationBankIndex(&request.source.index);
    }
    taskMessageDispatch(_taskIn(call.value0()), call.value2(), taskMessageWord(&request),
                        call.command.operand4.whole);
}

// Each test below only excludes the other one's number, so any further value, such as 2, means
// both.
constexpr s32 ONLY_PLAYER = 0, ONLY_COMPANION = 1;

void _restoreWeapons(Call& call) {
    // Acts only after _hideWeapons has set the flag, and clears it, so that a second restore does
    // nothing.
    if (call.value0() != ONLY_COMPANION && gSession.restoresPlayerEquipment) {
        // This is the weapon that evsStartScriptWithSkip noted when the script was started, not
        // the one held when the weapons were hidden.
        gPlayerStatus.weapon = static_cast<u8>(gSession.savedPlayerWeapon);
        playerActorRestoreEquipment();
        gSession.restoresPlayerEquipment = 0;
    }
    if (call.value0() != ONLY_PLAYER && gSession.restoresCompanionEquipment) {
        companionRestoreEquipment();
        gSession.restoresCompanionEquipment = 0;
    }
}

void _hideWeapons(Call& call) {
    if (call.value0() != ONLY_COMPANION) {
        gSession.restoresPlayerEquipment = 1;
        playerActorRemoveEquipment();
        playerActorSetScriptedControl(0);
    }
    if (call.value0() != ONLY_PLAYER) {
        // The flag is set even if the companion's slot is empty; only the removal itself needs her
        // task.
        gSession.restoresCompanionEquipment = 1;
        if (Task* const companion = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) {
            companionRemoveEquipment(companion);
            companionSetScriptedControl(0);
        }
    }
}

void _startVibration(Call& call) {
    // Either operand may be null, but not a number: the row marks both as pointers.
    padScriptSpawn(call.command.operand0.padCommands, call.command.operand1.vibrationSegments);
}

// --- Views and light

void _setView(Call& call) {
    // wantedView gives a reference, so the assignment changes the view itself. Only the low byte
    // counts.
    wantedView() = static_cast<u8>(call.value0());
}
void _setDirtyView(Call& call) {
    // Marks the view as dirty even when the number stays the same, which _setView alone doesn't
    // do.
    gGameSession->viewDirty = 1;
    _setView(call);
}
void _saveView(Call&) {
    // Replaces the view that evsStartScriptWithSkip saved at the start. Without this command
    // _restoreView goes back to that first one.
    gSession.savedView = wantedView();
}
void _restoreView(Call&) {
    wantedView() = gSession.savedView;
}
void _setDirectViewIds(Call& call) {
    // Holds for this script only, as both its beginning and its end set it back to 0.
    gCapUseDirectViewIndex = static_cast<u8>(call.value0());
}

void _rebuildModelBuffers(Call&) {
    gpuResetAndInvalidateModelBuffers();
    tmdResetAuxHeapAndRestoreBuffers();
}

s16 _level(s32 operand) {
    // Sixteen times the operand: 128 becomes 2048 and 255 becomes 4080. Operands up to 2047 fit
    // into the result.
    return static_cast<s16>(operand << 4);
}

void _setAmbientColor(Call& call) {
    // Static, so that the address handed over below stays valid after the command is done. The
    // next command of this kind refills the same colour.
    static SVECTOR color;
    color = {_level(call.value0()), _level(call.value1()), _level(call.value2()), 0};
    worldCoordSetAmbientColorOverride(&color);
}
void _clearAmbientColor(Call&) {
    worldCoordSetAmbientColorOverride(nullptr);
}

void _setLightScale(Call& call) {
    static SVECTOR scale;
    const s16 level = _level(call.value0());
    scale = {level, level, level, 0};
    // 0 takes the override away instead of scaling the light down to nothing. With 128 all three
    // channels get 2048.
    worldCoordSetLightColorScaleOverride(call.value0() ? &scale : nullptr);
}

// --- Fades

constexpr s32 FADE_FRAMES = 7;

// A fade's task gets the address of its record, and the commands steer the running fade by writing
// into it. There is one record for each kind, so two fades of the same kind would share their
// state.
ScreenFade _gPrimaryFade, _gSecondaryFade;
Task* _gFramebufferBlendTask;

Task* _spawnFade(ScreenFade& fade, s32 blend, s32 frames, s32 argument) {
    // The record is filled before the task starts and replaces whatever an earlier fade left, its
    // final phase included. A length of 0 means FADE_FRAMES, so 0 gives 7 frames and 20 gives 20.
    fade = {static_cast<u8>(blend), SCREEN_FADE_RUNNING, static_cast<s16>(frames ? frames : FADE_FRAMES)};
    // Through watch the interpreter's pointer to the fade is cleared when the task ends by itself,
    // so the commands can take a pointer that isn't null for a living task.
    return watch(taskSpawn(TASK_BANK_OBJECT, OBJECT_TASK_SCREEN_FADE, argument, &fade));
}

void _startFlash(Call& call) {
    // A flash shares its place with the primary fade: while it is known there, _startPrimaryFade
    // starts nothing, and _cancelPrimaryFade ends the flash.
    call.work.primaryEffectTask =
        watch(taskSpawn(TASK_BANK_OBJECT, OBJECT_TASK_FADE_PULSE, call.value0(), call.value1()));
}
void _cancelPrimaryFade(Call& call) {
    if (call.work.primaryEffectTask) {
        taskKill(call.work.primaryEffectTask);
        call.work.primaryEffectTask = nullptr;
    }
}
void _startPrimaryFade(Call& call) {
    if (!call.work.primaryEffectTask) {
        call.work.primaryEffectTask = _spawnFade(_gPrimaryFade, call.value0(), call.value1(), 0);
    }
}
void _returnPrimaryFade(Call&) {
    // Only changes the phase in the record. If no fade is running this has no lasting effect,
    // since _spawnFade sets the phase anew.
    _gPrimaryFade.phase = SCREEN_FADE_RETURNING;
}

void _startSecondaryFade(Call& call) {
    // Unlike the primary one, a secondary fade that is done makes room for the next even while its
    // task is still known.
    if (!call.work.secondaryFadeTask || _gSecondaryFade.phase == SCREEN_FADE_DONE) {
        call.work.secondaryFadeTask =
            _spawnFade(_gSecondaryFade, call.value0(), call.value1(), call.value2());
    }
}
void _returnSecondaryFade(Call& call) {
    _gSecondaryFade.phase = SCREEN_FADE_RETURNING;
    // 0 keeps the length with which the fade was started.
    if (call.value0()) {
        _gSecondaryFade.rampFrames = static_cast<s16>(call.value0());
    }
}
void _cancelSecondaryFade(Call& call) {
    // A reference, so that the last line clears the interpreter's own field. A fade that is done
    // is only forgotten, not killed.
    Task*& fade = call.work.secondaryFadeTask;
    if (fade && _gSecondaryFade.phase != SCREEN_FADE_DONE) {
        taskKill(fade);
    }
    fade = nullptr;
}

void _setFramebufferBlend(Call& call) {
    if (!call.value0()) {
        endFramebufferBlend();
    } else if (!_gFramebufferBlendTask) {
        _gFramebufferBlendTask = watch(taskSpawn(TASK_BANK_OBJECT, OBJECT_TASK_BLEND_PREVIOUS_FRAME, 0, 0));
    }
}

void _shakeScreen(Call& call) {
    // Packs two numbers into one: evsScreenShakeTask takes the low 8 bits as frames and the rest
    // as amplitude. An amplitude of 3 over 20 frames gives 788. More than 255 frames would spill
    // into the amplitude.
    taskSpawn(TASK_BANK_SCRIPT, SCRIPT_TASK_SCREEN_SHAKE, 0, call.value0() << 8 | call.value1());
}

// --- Sound and music

void _startSoundWith(Call& call, decltype(sndEvtRequestScriptStart) start) {
    start(call.value0(), static_cast<u8>(call.value1()), static_cast<u8>(call.value2()));
    // Notes the level at which the sound starts, because a later _fadeSoundAttenuation glides from
    // there.
    setSoundAttenuation(static_cast<u16>(call.value2()));
}
void _startSound(Call& call) {
    _startSoundWith(call, sndEvtRequestScriptStart);
}
void _startStageSound(Call& call) {
    _startSoundWith(call, sndEvtRequestStageScriptStart);
}
void _stopSound(Call& call) {
    sndEvtRequestScriptStop(call.value0(), static_cast<s16>(call.value1()));
}

void _startAreaMusic(Call& call) {
    // Only the first request counts. _stopAreaMusic leaves the flag as it is, so a stop doesn't
    // allow another start within the same script.
    if (!gSession.areaMusicStarted) {
        stageMusicRequestAreaStart(static_cast<s16>(call.value0()));
        gSession.areaMusicStarted = 1;
    }
}
void _stopAreaMusic(Call& call) {
    stageMusicRequestAreaStop(static_cast<s16>(call.value0()));
}

void _requestSceneMusic(Call& call) {
    // Once for each started script: evsStartScriptWithSkip sets the flag back to 0.
    if (gSession.sceneMusicRequested) {
        return;
    }
    gMcSaveData[0].state.sceneEvent = static_cast<s8>(call.value0());
    gSession.sceneMusicRequested = 1;
    gStageMusicParams = {static_cast<u16>(call.value1()), static_cast<u16>(call.value2())};
    // Set before the loading task exists, since _waitForMusic holds the script for as long as this
    // is 0.
    gStageMusicLoadState = 0;
    taskSpawnFromTable(gStageMusicTaskDesc, 0, 0, 0);
}
void _waitForMusic(Call& call) {
    if (gStageMusicLoadState == 0) {
        call.flow = FLOW_AGAIN;
    }
}

void _fadeMusicVolume(Call& call) {
    fadeMusicVolume(static_cast<u16>(call.value0()), static_cast<u16>(call.value1()));
}
void _fadeSoundAttenuation(Call& call) {
    fadeSoundAttenuation(call.value0(), static_cast<u16>(call.value1()), static_cast<u16>(call.value2()));
}

// --- Captions and streamed scenes

void _restoreHud(Call&) {
    capTell(CAP_CONTROL_MESSAGE_SHOW_HUD_ABORT);
}

void _selectScene(Call& call) {
    // The key is also kept globally, as _skips cancels the scene only if one is selected here.
    // Null takes the selection back.
    gEvsSelectedSceneKey = call.command.operand0.sceneKey;
    capTell(CAP_CONTROL_MESSAGE_SELECT_SCENE, taskMessageWord(gEvsSelectedSceneKey));
    // Once set it stays set, even if null is selected later, so that the script's end still
    // finishes the stream.
    gSession.sceneWasSelected |= gEvsSelectedSceneKey != nullptr;
}
void _playScene(Call&) {
    cdCmdEnqueueScenePlayback();
}
void _startSceneAudio(Call&) {
    cdCmdStageSceneAudioStart();
}
void _finishScene(Call&) {
    streamFinishScene();
}

void _cleanUpScene(Call& call) {
    // Only a script that hid the HUD when it began gets it shown again here.
    if (call.task->spawnArg1.value == EVENT_SCRIPT_HUD_HIDE_RESTORE) {
        capTell(CAP_CONTROL_MESSAGE_SHOW_HUD);
    }
    call.task->spawnArg1 = EVENT_SCRIPT_HUD_KEEP; // the script's end must not show it again
    capAbortPlayback();
    playerActorSetDrawMode(1);
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), GAME_ACTOR_MESSAGE_SET_TEXTURE_SEQUENCE, 0,
                        0);
    // The script's end calls this, too. The second call finds no task and does nothing.
    endFramebufferBlend();
    _cancelSecondaryFade(call);
}

// --- The table

enum : u8 { POINTER_0 = 1, POINTER_1 = 2, POINTER_3 = 8 };

// Rows that leave out the last value have 0 there, which means that runCommand checks none of
// their operands.
struct Row {
    EventScriptOpcode opcode;
    void (*run)(Call&);
    u8 pointers; // which operands are none or a pointer
};

// The opcode is the index, so a new command needs its row exactly at its number.
// EVENT_SCRIPT_OPCODE_END has none, because _runCommands deals with it before runCommand is
// called.
constexpr Row _gCommands[] = {
    {EVENT_SCRIPT_OPCODE_NONE, _doNothing},
    {EVENT_SCRIPT_OPCODE_SEND_MESSAGE, _sendMessage},
    {EVENT_SCRIPT_OPCODE_START_FLASH, _startFlash},
    {EVENT_SCRIPT_OPCODE_SET_VIEW, _setView},
    {EVENT_SCRIPT_OPCODE_WAIT_FRAMES, _waitFrames},
    {EVENT_SCRIPT_OPCODE_CANCEL_PRIMARY_FADE, _cancelPrimaryFade},
    {EVENT_SCRIPT_OPCODE_RESTORE_HUD, _restoreHud},
    {EVENT_SCRIPT_OPCODE_SET_EVENT_STATE, _setEventState},
    {EVENT_SCRIPT_OPCODE_WAIT_ANIMATION, _waitForAnimation},
    {EVENT_SCRIPT_OPCODE_WAIT_CAP_CUE, _waitForCue},
    {EVENT_SCRIPT_OPCODE_PLAY_WEAPON_ANIMATION, _playWeaponAnimation, POINTER_3},
    {EVENT_SCRIPT_OPCODE_RESTORE_VIEW, _restoreView},
    {EVENT_SCRIPT_OPCODE_SELECT_SCENE, _selectScene, POINTER_0},
    {EVENT_SCRIPT_OPCODE_CALLBACK, _callBack, POINTER_0},
    {EVENT_SCRIPT_OPCODE_START_VIBRATION, _startVibration, POINTER_0 | POINTER_1},
    {EVENT_SCRIPT_OPCODE_START_SOUND, _startSound},
    {EVENT_SCRIPT_OPCODE_STOP_SOUND, _stopSound},
    {EVENT_SCRIPT_OPCODE_SET_FRAMEBUFFER_BLEND, _setFramebufferBlend},
    {EVENT_SCRIPT_OPCODE_START_AREA_MUSIC, _startAreaMusic},
    {EVENT_SCRIPT_OPCODE_STOP_AREA_MUSIC, _stopAreaMusic},
    {EVENT_SCRIPT_OPCODE_REQUEST_SCENE_MUSIC, _requestSceneMusic},
    {EVENT_SCRIPT_OPCODE_WAIT_MUSIC_LOAD, _waitForMusic},
    {EVENT_SCRIPT_OPCODE_SHAKE_SCREEN, _shakeScreen},
    {EVENT_SCRIPT_OPCODE_CLEANUP_SCENE, _cleanUpScene},
    {EVENT_SCRIPT_OPCODE_START_PRIMARY_FADE, _startPrimaryFade},
    {EVENT_SCRIPT_OPCODE_RETURN_PRIMARY_FADE, _returnPrimaryFade},
    {EVENT_SCRIPT_OPCODE_FADE_VOLUME, _fadeMusicVolume},
    {EVENT_SCRIPT_OPCODE_FADE_SOUND_ATTENUATION, _fadeSoundAttenuation},
    {EVENT_SCRIPT_OPCODE_REBUILD_TMD_BUFFERS, _rebuildModelBuffers},
    {EVENT_SCRIPT_OPCODE_WAIT_ACTOR_ACTION, _waitForAction},
    {EVENT_SCRIPT_OPCODE_PLAY_SCENE_AUDIO, _playScene},
    {EVENT_SCRIPT_OPCODE_START_SCENE_AUDIO, _startSceneAudio},
    {EVENT_SCRIPT_OPCODE_SET_AMBIENT_RGB, _setAmbientColor},
    {EVENT_SCRIPT_OPCODE_CLEAR_AMBIENT_RGB, _clearAmbientColor},
    {EVENT_SCRIPT_OPCODE_FINISH_SCENE_STREAM, _finishScene},
    {EVENT_SCRIPT_OPCODE_START_SECONDARY_FADE, _startSecondaryFade},
    {EVENT_SCRIPT_OPCODE_RETURN_SECONDARY_FADE, _returnSecondaryFade},
    {EVENT_SCRIPT_OPCODE_CANCEL_SECONDARY_FADE, _cancelSecondaryFade},
    {EVENT_SCRIPT_OPCODE_RESTORE_WEAPONS, _restoreWeapons},
    {EVENT_SCRIPT_OPCODE_HIDE_WEAPONS, _hideWeapons},
    {EVENT_SCRIPT_OPCODE_SET_LIGHT_SCALE, _setLightScale},
    {EVENT_SCRIPT_OPCODE_SET_CAP_DIRECT_VIEW_IDS, _setDirectViewIds},
    {EVENT_SCRIPT_OPCODE_START_STAGE_SOUND, _startStageSound},
    {EVENT_SCRIPT_OPCODE_JUMP, _jump, POINTER_0},
    {EVENT_SCRIPT_OPCODE_CALL_SCRIPT, _callScript, POINTER_0},
    {EVENT_SCRIPT_OPCODE_RETURN, _return},
    {EVENT_SCRIPT_OPCODE_SET_SKIP_TARGET, _setSkipTarget, POINTER_0},
    {EVENT_SCRIPT_OPCODE_SET_SKIP_KEEP_SOUND, _setSkipKeepsSound},
    {EVENT_SCRIPT_OPCODE_SET_DIRTY_VIEW, _setDirtyView},
    {EVENT_SCRIPT_OPCODE_SAVE_VIEW, _saveView},
};

// Runs while compiling, so a row that is missing or in the wrong place stops the build instead of
// running the wrong command.
consteval bool _areInOrder() {
    for (size_t i = 0; i != std::size(_gCommands); i++) {
        if (_gCommands[i].opcode != static_cast<s32>(i)) {
            return false;
        }
    }
    // The loop alone wouldn't notice rows missing at the end. A new last opcode has to replace
    // this one here and in runCommand.
    return std::size(_gCommands) == EVENT_SCRIPT_OPCODE_SAVE_VIEW + 1;
}
static_assert(_areInOrder());

void _forget(Task*& known, const Task* task) {
    if (known == task) {
        known = nullptr;
    }
}

// The release function of every watched task. It doesn't know which script started the task, so it
// looks through all interpreters on the default list, where evsStartScriptWithSkip puts them.
void _forgetTask(Task* ended) {
    _forget(_gFramebufferBlendTask, ended);
    for (Task* task = gTaskDefaultList.next; task; task = task->node.next) {
        // An interpreter whose first frame is yet to come has no work and knows no tasks.
        if (task->callback == evsInterpreterTask && task->work) {
            Interpreter& work = *static_cast<Interpreter*>(task->work);
            _forget(work.primaryEffectTask, ended);
            _forget(work.secondaryFadeTask, ended);
        }
    }
}

} // namespace

Task* evs::watch(Task* task) {
    // Null passes through, so the result of a spawn can be wrapped without a check.
    if (task) {
        task->release = _forgetTask;
    }
    return task;
}

void evs::endFramebufferBlend() {
    if (_gFramebufferBlendTask) {
        taskCallExit(_gFramebufferBlendTask);
        // Clearing the pointer makes further calls harmless and lets _setFramebufferBlend start a
        // new blend.
        _gFramebufferBlendTask = nullptr;
    }
}

Flow evs::runCommand(Task* task, Interpreter& work, const EvsCommand& command) {
    // Has to come before the table is indexed. An unknown opcode counts as done, and the script
    // goes on with the next command.
    if (command.opcode < 0 || command.opcode > EVENT_SCRIPT_OPCODE_SAVE_VIEW) {
        return FLOW_ON;
    }
    const Row& row = _gCommands[command.opcode];
    // Each marked operand may be null or a pointer. A number there skips the whole command: a jump
    // to one isn't taken, and the command behind it follows.
    if ((row.pointers & POINTER_0 && _isNumber(command.operand0)) ||
        (row.pointers & POINTER_1 && _isNumber(command.operand1)) ||
        (row.pointers & POINTER_3 && _isNumber(command.operand3))) {
        return FLOW_ON;
    }
    Call call = {task, work, command};
    row.run(call);
    return call.flow;
}
