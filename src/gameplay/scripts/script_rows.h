// Writes a scene's script as one tells it:
//
//     EvsCommand gMeetingScript[] = {
//         scriptCaptions(11), scriptFadeOut(1), scriptPause(),
//         sheAtOnce(SITS), scriptActorPlays(0, scriptClip(3)), scriptFadeBack(60), she(GETS_UP),
//         scriptTellPlayer(GAME_ACTOR_MESSAGE_END_SCRIPTED), scriptEnd(),
//     };
//
// Actors are named by their placement's number, and what no placement spawned by a number of its own, from 16
// on: the low byte of its record's `placeKey`.
#pragma once

#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task.h"

#include <cstddef>

struct ActorMotionWalkAnim;
struct ActorTransform;
struct GameActorMoveAnim;

/// Whom a row tells: Kesra, and who goes with her.
constexpr GameTaskSlot PLAYER = GAME_TASK_SLOT_PLAYER, COMPANION = GAME_TASK_SLOT_COMPANION;

constexpr s32 SCRIPT_SLOT_ONLY = -1; // the task in the slot itself, no actor of the scene

enum ScriptWhose : s32 { SCRIPT_PLAYERS, SCRIPT_COMPANIONS, SCRIPT_BOTH };

/// For what a message carries: scripts only read it.
template <typename Record> constexpr EvsOperand scriptRecord(const Record* record) {
    return {static_cast<void*>(const_cast<Record*>(record))};
}

/// The clip blends out of the pose before it, or begins at once without frames for that. Where she
/// `meetsWalls`, they stop the player meanwhile.
constexpr AnimationPlayRequest scriptRequest(s32 clip, s32 blendFrames, bool meetsWalls) {
    return {.source = {},
            .animationId = clip,
            .blend = blendFrames ? ANIMATION_BLEND_INTERPOLATE : ANIMATION_BLEND_RESET,
            .blendFrames = blendFrames,
            .enableWorldCollision = meetsWalls};
}

/// As scriptRequest(), out of another of the actor's banks.
constexpr AnimationPlayRequest scriptBankRequest(s32 bank, s32 clip, s32 blendFrames) {
    AnimationPlayRequest request = scriptRequest(clip, blendFrames, false);
    request.source.index = bank;
    return request;
}

/// What scriptPose() and scriptClip() don't give: scriptPlayerPlays(&gScriptRequest<57, 10, true>).
template <s32 CLIP, s32 BLEND_FRAMES = 0, bool MEETS_WALLS = false>
inline constexpr AnimationPlayRequest gScriptRequest = scriptRequest(CLIP, BLEND_FRAMES, MEETS_WALLS);

struct ScriptClips {
    AnimationPlayRequest byNumber[96];

    constexpr explicit ScriptClips(s32 blendFrames) : byNumber() {
        for (s32 i = 0; i < 96; i++) {
            byNumber[i] = scriptRequest(i, blendFrames, false);
        }
    }
};
inline constexpr ScriptClips gScriptPoses{0};
inline constexpr ScriptClips gScriptClips{8};
/// A clip by its number, which begins at once: when nobody sees the change.
constexpr const AnimationPlayRequest* scriptPose(s32 clip) {
    return &gScriptPoses.byNumber[clip];
}
/// A clip by its number, which blends out of the pose before it.
constexpr const AnimationPlayRequest* scriptClip(s32 clip) {
    return &gScriptClips.byNumber[clip];
}

constexpr EvsCommand scriptRun(void (*function)(s32), s32 argument = 0) {
    return {EVENT_SCRIPT_OPCODE_CALLBACK, function, argument};
}
constexpr EvsCommand scriptRun(void (*function)()) {
    return {EVENT_SCRIPT_OPCODE_CALLBACK, function};
}
/// Ends what she casts or chooses, and all effects of the room.
void scriptEndEffects();
constexpr EvsCommand scriptNoEffects() {
    return scriptRun(scriptEndEffects);
}
/// Tells the saved game how far the scene is.
void scriptSetSceneEvent(s32 event);
constexpr EvsCommand scriptSceneEvent(s32 event) {
    return scriptRun(scriptSetSceneEvent, event);
}
/// She does nothing by herself while she is held.
void scriptSetHerHeld(s32 isHeld);
constexpr EvsCommand scriptHoldHer(s32 isHeld) {
    return scriptRun(scriptSetHerHeld, isHeld);
}
/// Adds to the session's flow flags, such as GAME_SESSION_FLOW_KEEP_AREA_MUSIC.
void scriptAddFlowFlags(s32 flags);
/// Whether the view's picture is loaded anew, even when it is there already.
void scriptSetViewDirty(s32 isDirty);
/// For scriptCaptionFile(), and for scripts that choose the file as they run.
void scriptUseCaptionFile(s32 fileAndLetters);
constexpr s32 scriptFileAndLetters(s32 file, s32 lettersX, s32 lettersY) {
    return file << 24 | lettersX << 12 | lettersY;
}

constexpr EvsCommand scriptTell(GameTaskSlot slot, s32 message, EvsOperand first = 0, EvsOperand second = 0) {
    return {EVENT_SCRIPT_OPCODE_SEND_MESSAGE, slot, SCRIPT_SLOT_ONLY, message, first, second};
}
constexpr EvsCommand scriptTellPlayer(s32 message, EvsOperand first = 0, EvsOperand second = 0) {
    return scriptTell(GAME_TASK_SLOT_PLAYER, message, first, second);
}
constexpr EvsCommand scriptTellActor(s32 number, s32 message, EvsOperand first = 0, EvsOperand second = 0) {
    constexpr s32 PLACEMENTS = 16, NOT_PLACED = -1;
    return {EVENT_SCRIPT_OPCODE_SEND_MESSAGE,
            number < PLACEMENTS ? s32{GAME_TASK_SLOT_SCENE} : NOT_PLACED,
            number,
            message,
            first,
            second};
}

// --- Captions

constexpr EvsCommand scriptCaptions(s32 sequence) {
    return scriptTell(GAME_TASK_SLOT_CAP_CONTROL, CAP_CONTROL_MESSAGE_START, sequence);
}
/// Waits until the captions reach their next cue.
constexpr EvsCommand scriptPause() {
    return {EVENT_SCRIPT_OPCODE_WAIT_CAP_CUE};
}
/// Takes the captions from another of the room's files, whose letters lie at this place of video memory. The
/// scene ends with scriptCaptionFileBack().
constexpr EvsCommand scriptCaptionFile(s32 file, s32 lettersX, s32 lettersY) {
    return scriptRun(scriptUseCaptionFile, scriptFileAndLetters(file, lettersX, lettersY));
}
constexpr EvsCommand scriptCaptionFileBack() {
    return scriptRun(scriptUseCaptionFile, 0);
}

// --- The heroine, and her companion: `who` is GAME_TASK_SLOT_PLAYER or GAME_TASK_SLOT_COMPANION

constexpr EvsCommand scriptAt(GameTaskSlot who, const ActorTransform* where) {
    return scriptTell(who, GAME_ACTOR_MESSAGE_PLACE, scriptRecord(where));
}
/// The scene goes on meanwhile: scriptWaitFor() waits until they are there.
constexpr EvsCommand scriptWalkTo(GameTaskSlot who, const ActorTransform* where,
                                  const GameActorMoveAnim* clips = nullptr) {
    return scriptTell(who, GAME_ACTOR_MESSAGE_MOVE_TO, scriptRecord(where), scriptRecord(clips));
}
constexpr EvsCommand scriptRunTo(GameTaskSlot who, const ActorTransform* where,
                                 const GameActorMoveAnim* clips = nullptr) {
    return scriptTell(who, GAME_ACTOR_MESSAGE_RUN_TO, scriptRecord(where), scriptRecord(clips));
}
/// They turn on the spot, to the yaw that `where` has.
constexpr EvsCommand scriptTurnTo(GameTaskSlot who, const ActorTransform* where) {
    return scriptTell(who, GAME_ACTOR_MESSAGE_TURN_TO_YAW, scriptRecord(where));
}
constexpr EvsCommand scriptWaitFor(GameTaskSlot who) {
    return {EVENT_SCRIPT_OPCODE_WAIT_ACTOR_ACTION, who};
}
constexpr EvsCommand scriptWaitForClip(GameTaskSlot who) {
    return {EVENT_SCRIPT_OPCODE_WAIT_ANIMATION, who};
}
constexpr EvsCommand scriptShow(GameTaskSlot who) {
    return scriptTell(who, GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, 1);
}
/// Hides them until another view is loaded: without one, scriptShow() brings back the hands alone.
constexpr EvsCommand scriptHide(GameTaskSlot who) {
    return scriptTell(who, GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, 2);
}
constexpr EvsCommand scriptHideBriefly(GameTaskSlot who) {
    return scriptTell(who, GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, 0);
}
/// Gives them clips of the scene, which follow the 47 that each of them has anyway.
constexpr EvsCommand scriptAddClips(GameTaskSlot who, const AnimationBankCopyRequest* clips) {
    return scriptTell(who, ANIMATION_MESSAGE_COPY_BANK_EXTENSION, scriptRecord(clips));
}
/// A list that begins with a null, for scriptAddClips(). Its first clip gets the number 48, in some
/// scenes 47.
template <size_t COUNT>
constexpr AnimationBankCopyRequest scriptClipBank(AnimationSet* const (&clips)[COUNT], s32 first = 48) {
    const s32 left = 48 - first; // the null before the clips has a number, too
    return {const_cast<const AnimationSet**>(clips + left), static_cast<s32>(COUNT) - left};
}
/// The scene is done with them. `how` is what GAME_ACTOR_MESSAGE_END_SCRIPTED makes of it.
constexpr EvsCommand scriptLetGo(GameTaskSlot who = GAME_TASK_SLOT_PLAYER, s32 how = 0) {
    return scriptTell(who, GAME_ACTOR_MESSAGE_END_SCRIPTED, how);
}

/// Plays one of the clips that she has with the weapon in her hand.
constexpr EvsCommand scriptPlayerPlays(const AnimationPlayRequest* request) {
    return {EVENT_SCRIPT_OPCODE_PLAY_WEAPON_ANIMATION, GAME_TASK_SLOT_PLAYER, 0, ANIMATION_MESSAGE_PLAY,
            request};
}
constexpr EvsCommand scriptCompanionPlays(const AnimationPlayRequest* request) {
    return {EVENT_SCRIPT_OPCODE_PLAY_WEAPON_ANIMATION, GAME_TASK_SLOT_COMPANION, 0, ANIMATION_MESSAGE_PLAY,
            request};
}
/// What most scenes are made of: she, or her companion, goes over to a clip.
constexpr EvsCommand she(s32 clip) {
    return scriptPlayerPlays(scriptClip(clip));
}
constexpr EvsCommand he(s32 clip) {
    return scriptCompanionPlays(scriptClip(clip));
}
/// As she(), when nobody sees the change.
constexpr EvsCommand sheAtOnce(s32 clip) {
    return scriptPlayerPlays(scriptPose(clip));
}
constexpr EvsCommand heAtOnce(s32 clip) {
    return scriptCompanionPlays(scriptPose(clip));
}
/// As she stands by herself, with her weapon: she goes over to it, or does so at once.
constexpr s32 SCRIPT_CLIP_IDLES = 1;
constexpr EvsCommand sheGoesIdle() {
    return she(SCRIPT_CLIP_IDLES);
}
constexpr EvsCommand sheIdles() {
    return sheAtOnce(SCRIPT_CLIP_IDLES);
}

// --- The scene's actors

constexpr EvsCommand scriptActorPlays(s32 place, const AnimationPlayRequest* request) {
    return scriptTellActor(place, ACTOR_MESSAGE_PLAY_ANIMATION, request);
}
constexpr EvsCommand scriptActorAt(s32 place, const ActorTransform* where) {
    return scriptTellActor(place, ACTOR_MESSAGE_PLACE, scriptRecord(where));
}
constexpr EvsCommand scriptActorWalksTo(s32 place, const ActorTransform* where,
                                        const ActorMotionWalkAnim* clips = nullptr) {
    return scriptTellActor(place, ACTOR_MESSAGE_WALK_TO, scriptRecord(where), scriptRecord(clips));
}
/// An ActorDrawMode. The two below are what most scenes need.
constexpr EvsCommand scriptActorShown(s32 place, u32 drawMode) {
    return scriptTellActor(place, ACTOR_MESSAGE_SET_MODEL_DRAW, drawMode);
}
constexpr EvsCommand scriptShowActor(s32 place) {
    return scriptActorShown(place, 1);
}
constexpr EvsCommand scriptHideActor(s32 place) {
    return scriptActorShown(place, 0);
}
/// What an actor makes of a command is its own: scriptCommand(2, &gScriptCommand<4, 22, 7>).
template <u8 STAGE, u8 AREA, u16 COMMAND>
inline constexpr ActorCommand gScriptCommand = {.context = {.bytes = {STAGE, AREA}}, .command = COMMAND};
constexpr EvsCommand scriptCommand(s32 place, const ActorCommand* command) {
    return scriptTellActor(place, ACTOR_COMMAND_MESSAGE_APPLY, scriptRecord(command));
}

// --- Picture and light

/// Darkens the picture and the figures until all is black.
constexpr EvsCommand scriptFadeOut(s32 frames) {
    return {EVENT_SCRIPT_OPCODE_START_SECONDARY_FADE, SCREEN_FADE_SUBTRACT, frames};
}
constexpr EvsCommand scriptFadeBack(s32 frames) {
    return {EVENT_SCRIPT_OPCODE_RETURN_SECONDARY_FADE, frames};
}
/// As scriptFadeOut(), but until all is white.
constexpr EvsCommand scriptFadeToWhite(s32 frames) {
    return {EVENT_SCRIPT_OPCODE_START_SECONDARY_FADE, SCREEN_FADE_ADD, frames};
}
/// The picture is back at once.
constexpr EvsCommand scriptFadeEnd() {
    return {EVENT_SCRIPT_OPCODE_CANCEL_SECONDARY_FADE};
}
constexpr EvsCommand scriptView(s32 view) {
    return {EVENT_SCRIPT_OPCODE_SET_VIEW, view};
}
/// As scriptView(), but the picture is loaded anew even when it is there already.
constexpr EvsCommand scriptViewAnew(s32 view) {
    return {EVENT_SCRIPT_OPCODE_SET_DIRTY_VIEW, view};
}
/// Shows the view of the scene's beginning again.
constexpr EvsCommand scriptViewBack() {
    return {EVENT_SCRIPT_OPCODE_RESTORE_VIEW};
}
/// 256 is white. This light takes the place of the room's own until scriptLightBack().
constexpr EvsCommand scriptLight(s32 red, s32 green, s32 blue) {
    return {EVENT_SCRIPT_OPCODE_SET_AMBIENT_RGB, red, green, blue};
}
constexpr EvsCommand scriptLight(s32 level) {
    return scriptLight(level, level, level);
}
constexpr EvsCommand scriptLightBack() {
    return {EVENT_SCRIPT_OPCODE_CLEAR_AMBIENT_RGB};
}
/// Each picture shines through the next ones.
constexpr EvsCommand scriptBlendPictures(bool isOn) {
    return {EVENT_SCRIPT_OPCODE_SET_FRAMEBUFFER_BLEND, isOn};
}

// --- Sound

constexpr EvsCommand scriptSound(s32 sound, s32 pan = 0, s32 attenuation = 0) {
    return {EVENT_SCRIPT_OPCODE_START_SOUND, sound, pan, attenuation};
}
/// The sound dies away in so many frames.
constexpr EvsCommand scriptSoundStop(s32 sound, s32 frames) {
    return {EVENT_SCRIPT_OPCODE_STOP_SOUND, sound, frames};
}
/// Begins the music that the room's table chooses.
constexpr EvsCommand scriptMusic(s32 fadeFrames) {
    return {EVENT_SCRIPT_OPCODE_START_AREA_MUSIC, fadeFrames};
}
constexpr EvsCommand scriptMusicStop(s32 fadeFrames) {
    return {EVENT_SCRIPT_OPCODE_STOP_AREA_MUSIC, fadeFrames};
}
constexpr EvsCommand scriptRumble(PadScriptCmd* commands, PadScriptVibrationSegment* segments) {
    return {EVENT_SCRIPT_OPCODE_START_VIBRATION, commands, segments};
}

// --- Weapons

constexpr EvsCommand scriptHideWeapons(ScriptWhose whose) {
    return {EVENT_SCRIPT_OPCODE_HIDE_WEAPONS, whose};
}
constexpr EvsCommand scriptRestoreWeapons(ScriptWhose whose) {
    return {EVENT_SCRIPT_OPCODE_RESTORE_WEAPONS, whose};
}

// --- Order

/// The next row runs so many frames later, and one.
constexpr EvsCommand scriptWait(s32 frames) {
    return {EVENT_SCRIPT_OPCODE_WAIT_FRAMES, frames};
}
constexpr EvsCommand scriptCall(EvsCommand* script) {
    return {EVENT_SCRIPT_OPCODE_CALL_SCRIPT, script};
}
constexpr EvsCommand scriptReturn() {
    return {EVENT_SCRIPT_OPCODE_RETURN};
}
constexpr EvsCommand scriptJump(EvsCommand* script) {
    return {EVENT_SCRIPT_OPCODE_JUMP, script};
}
constexpr EvsCommand scriptEnd() {
    return {EVENT_SCRIPT_OPCODE_END};
}
/// The scene's own task leads on to another room: it waits for an `eventState` of 2. Whoever waited for the
/// script's end would see this room again.
constexpr EvsCommand scriptLeadsOn() {
    return {EVENT_SCRIPT_OPCODE_SET_EVENT_STATE, 2};
}

// --- What Start does. A script to which it skips begins with scriptBlack() and scriptWait(8), closes the
// scene with scriptCleanUp(), leaves everything as the scene does, and comes back with scriptBlackBack().

constexpr EvsCommand scriptBlack() {
    return {EVENT_SCRIPT_OPCODE_START_PRIMARY_FADE, SCREEN_FADE_SUBTRACT, 0};
}
constexpr EvsCommand scriptBlackBack() {
    return {EVENT_SCRIPT_OPCODE_RETURN_PRIMARY_FADE};
}
/// Ends captions, fades and blends of the scene that was skipped.
constexpr EvsCommand scriptCleanUp() {
    return {EVENT_SCRIPT_OPCODE_CLEANUP_SCENE};
}
/// Start does nothing from here on.
constexpr EvsCommand scriptEndSkipping() {
    return {EVENT_SCRIPT_OPCODE_SET_SKIP_TARGET, nullptr};
}
/// Sounds that run when Start is pressed go on.
constexpr EvsCommand scriptSkipKeepsSound() {
    return {EVENT_SCRIPT_OPCODE_SET_SKIP_KEEP_SOUND, 1};
}
