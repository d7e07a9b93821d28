// Writes a scene's script as one tells it:
//
//     EvsCommand gMeetingScript[] = {
//         scriptCaptions(11), scriptFadeOut(1), scriptPause(),
//         scriptPlayerPlays(scriptPose(1)), scriptActorPlays(0, scriptClip(3)), scriptFadeBack(60),
//         scriptTellPlayer(GAME_ACTOR_MESSAGE_END_SCRIPTED), scriptEnd(),
//     };
//
// Actors are named by their placement's number.
#pragma once

#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task.h"

struct ActorTransform;

constexpr s32 SCRIPT_SLOT_ONLY = -1; // the task in the slot itself, no actor of the scene

enum ScriptWhose : s32 { SCRIPT_PLAYERS, SCRIPT_COMPANIONS, SCRIPT_BOTH };

/// For what a message carries: scripts only read it.
template <typename Record> constexpr EvsOperand scriptRecord(const Record* record) {
    return {static_cast<void*>(const_cast<Record*>(record))};
}

/// Out of the pose before it, or at once without frames to blend. Walls stop the player meanwhile, or don't.
constexpr AnimationPlayRequest scriptRequest(s32 clip, s32 blendFrames, bool meetsWalls) {
    return {.source = {},
            .animationId = clip,
            .blend = blendFrames ? ANIMATION_BLEND_INTERPOLATE : ANIMATION_BLEND_RESET,
            .blendFrames = blendFrames,
            .enableWorldCollision = meetsWalls};
}

/// For those that the two below don't give: scriptPlayerPlays(&gScriptRequest<57, 10, true>).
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
/// A clip by its number, at once: when nobody sees the change.
constexpr const AnimationPlayRequest* scriptPose(s32 clip) {
    return &gScriptPoses.byNumber[clip];
}
/// Out of the pose before it.
constexpr const AnimationPlayRequest* scriptClip(s32 clip) {
    return &gScriptClips.byNumber[clip];
}

constexpr EvsCommand scriptTell(GameTaskSlot slot, s32 message, EvsOperand first = 0, EvsOperand second = 0) {
    return {EVENT_SCRIPT_OPCODE_SEND_MESSAGE, slot, SCRIPT_SLOT_ONLY, message, first, second};
}
constexpr EvsCommand scriptTellPlayer(s32 message, EvsOperand first = 0, EvsOperand second = 0) {
    return scriptTell(GAME_TASK_SLOT_PLAYER, message, first, second);
}
constexpr EvsCommand scriptTellActor(s32 place, s32 message, EvsOperand first = 0, EvsOperand second = 0) {
    return {EVENT_SCRIPT_OPCODE_SEND_MESSAGE, GAME_TASK_SLOT_SCENE, place, message, first, second};
}
constexpr EvsCommand scriptCaptions(s32 sequence) {
    return scriptTell(GAME_TASK_SLOT_CAP_CONTROL, CAP_CONTROL_MESSAGE_START, sequence);
}

/// Out of the clips that she has with the weapon in her hand.
constexpr EvsCommand scriptPlayerPlays(const AnimationPlayRequest* request) {
    return {EVENT_SCRIPT_OPCODE_PLAY_WEAPON_ANIMATION, GAME_TASK_SLOT_PLAYER, 0, ANIMATION_MESSAGE_PLAY,
            request};
}
constexpr EvsCommand scriptCompanionPlays(const AnimationPlayRequest* request) {
    return {EVENT_SCRIPT_OPCODE_PLAY_WEAPON_ANIMATION, GAME_TASK_SLOT_COMPANION, 0, ANIMATION_MESSAGE_PLAY,
            request};
}
constexpr EvsCommand scriptActorPlays(s32 place, const AnimationPlayRequest* request) {
    return scriptTellActor(place, ACTOR_MESSAGE_PLAY_ANIMATION, request);
}
constexpr EvsCommand scriptPlayerAt(const ActorTransform* where) {
    return scriptTellPlayer(GAME_ACTOR_MESSAGE_PLACE, scriptRecord(where));
}
constexpr EvsCommand scriptActorAt(s32 place, const ActorTransform* where) {
    return scriptTellActor(place, ACTOR_MESSAGE_PLACE, scriptRecord(where));
}
/// An ActorDrawMode.
constexpr EvsCommand scriptActorShown(s32 place, u32 drawMode) {
    return scriptTellActor(place, ACTOR_MESSAGE_SET_MODEL_DRAW, drawMode);
}
/// What an actor makes of a command is its own: scriptCommand(2, &gScriptCommand<4, 22, 7>).
template <u8 STAGE, u8 AREA, u16 COMMAND>
inline constexpr ActorCommand gScriptCommand = {.context = {.bytes = {STAGE, AREA}}, .command = COMMAND};
constexpr EvsCommand scriptCommand(s32 place, const ActorCommand* command) {
    return scriptTellActor(place, ACTOR_COMMAND_MESSAGE_APPLY, scriptRecord(command));
}

/// Until the captions reach their next cue.
constexpr EvsCommand scriptPause() {
    return {EVENT_SCRIPT_OPCODE_WAIT_CAP_CUE};
}
constexpr EvsCommand scriptWait(s32 frames) {
    return {EVENT_SCRIPT_OPCODE_WAIT_FRAMES, frames};
}
constexpr EvsCommand scriptSound(s32 sound) {
    return {EVENT_SCRIPT_OPCODE_START_SOUND, sound, 0, 0};
}
/// To black, over the picture and the figures.
constexpr EvsCommand scriptFadeOut(s32 frames) {
    return {EVENT_SCRIPT_OPCODE_START_SECONDARY_FADE, SCREEN_FADE_SUBTRACT, frames};
}
constexpr EvsCommand scriptFadeBack(s32 frames) {
    return {EVENT_SCRIPT_OPCODE_RETURN_SECONDARY_FADE, frames};
}
constexpr EvsCommand scriptView(s32 view) {
    return {EVENT_SCRIPT_OPCODE_SET_VIEW, view};
}
/// Start does nothing from here on.
constexpr EvsCommand scriptEndSkipping() {
    return {EVENT_SCRIPT_OPCODE_SET_SKIP_TARGET, nullptr};
}
constexpr EvsCommand scriptHideWeapons(ScriptWhose whose) {
    return {EVENT_SCRIPT_OPCODE_HIDE_WEAPONS, whose};
}
constexpr EvsCommand scriptRestoreWeapons(ScriptWhose whose) {
    return {EVENT_SCRIPT_OPCODE_RESTORE_WEAPONS, whose};
}
constexpr EvsCommand scriptCall(EvsCommand* script) {
    return {EVENT_SCRIPT_OPCODE_CALL_SCRIPT, script};
}
constexpr EvsCommand scriptReturn() {
    return {EVENT_SCRIPT_OPCODE_RETURN};
}
constexpr EvsCommand scriptRun(void (*function)(s32), s32 argument = 0) {
    return {EVENT_SCRIPT_OPCODE_CALLBACK, function, argument};
}
constexpr EvsCommand scriptEnd() {
    return {EVENT_SCRIPT_OPCODE_END};
}
