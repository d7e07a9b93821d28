// Event scripts: scenes that the rooms write as rows of commands. One runs at a time.
#pragma once

#include "gameplay/animation/animation_types.h"
#include "gameplay/scripts/pad_script.h"
#include "main/tasks/task_types.h"

struct EvsCommand;

struct EvsSceneKey {
    u16 group, streamId, subId;
};

enum AnimationBlend : s32 { ANIMATION_BLEND_RESET = 0, ANIMATION_BLEND_INTERPOLATE = 1 };

/// What ANIMATION_MESSAGE_PLAY carries.
struct AnimationPlayRequest {
    union {
        s32 index; // of the actor's bank
        AnimationSet** sets;
    } source;
    s32 animationId;
    s32 blend;
    s32 blendFrames;
    s32 enableWorldCollision;
};

/// What ANIMATION_MESSAGE_COPY_BANK_EXTENSION carries: sets that follow the actor's own.
struct AnimationBankCopyRequest {
    const AnimationSet** sets;
    s32 count;
};

/// What ACTOR_COMMAND_MESSAGE_APPLY carries.
struct ActorCommand {
    union {
        u16 key;
        u8 bytes[2];
    } context;
    u16 command;
};
static_assert(sizeof(ActorCommand) == 4);

using CapTextUpdateCallback = void (*)(s32 x, s32 y, const u16* text, s32 revealIndex, s32 advanced);

/// A command's operand: which member counts depends on the opcode.
union EvsOperand {
    s32 value;
    s64 whole;
    void* storage;
    EvsCommand* commands;
    const AnimationPlayRequest* animation;
    const EvsSceneKey* sceneKey;
    PadScriptCmd* padCommands;
    PadScriptVibrationSegment* vibrationSegments;
    void (*callback)(s32);
    void (*callbackPointer)(void*);
    void (*callbackNoArg)();
    void (*callbackS8)(s8);
    void (*callbackU8)(u8);
    void (*callbackS16)(s16);
    void (*callbackU16)(u16);
    void (*callbackU32)(u32);
    s32 (*callbackResult)(s32);
    void (*callbackSetText)(CapTextUpdateCallback);
    CapTextUpdateCallback captionText;

    constexpr EvsOperand() : whole(0) {}
    constexpr EvsOperand(s32 number) : whole(number) {}
    constexpr EvsOperand(u32 number) : whole(static_cast<s32>(number)) {}
    constexpr EvsOperand(decltype(nullptr)) : whole(0) {}
    constexpr EvsOperand(EvsCommand* script) : commands(script) {}
    constexpr EvsOperand(const AnimationPlayRequest* request) : animation(request) {}
    constexpr EvsOperand(const EvsSceneKey* key) : sceneKey(key) {}
    constexpr EvsOperand(PadScriptCmd* script) : padCommands(script) {}
    constexpr EvsOperand(PadScriptVibrationSegment* segments) : vibrationSegments(segments) {}
    constexpr EvsOperand(void* record) : storage(record) {}
    constexpr EvsOperand(void (*function)(s32)) : callback(function) {}
    constexpr EvsOperand(void (*function)(void*)) : callbackPointer(function) {}
    constexpr EvsOperand(void (*function)()) : callbackNoArg(function) {}
    constexpr EvsOperand(void (*function)(s8)) : callbackS8(function) {}
    constexpr EvsOperand(void (*function)(u8)) : callbackU8(function) {}
    constexpr EvsOperand(void (*function)(s16)) : callbackS16(function) {}
    constexpr EvsOperand(void (*function)(u16)) : callbackU16(function) {}
    constexpr EvsOperand(void (*function)(u32)) : callbackU32(function) {}
    constexpr EvsOperand(s32 (*function)(s32)) : callbackResult(function) {}
    constexpr EvsOperand(void (*function)(CapTextUpdateCallback)) : callbackSetText(function) {}
    constexpr EvsOperand(CapTextUpdateCallback function) : captionText(function) {}
};
static_assert(sizeof(EvsOperand) == 8);

struct EvsCommand {
    s32 opcode; // EventScriptOpcode
    EvsOperand operand0, operand1, operand2, operand3, operand4;
};
static_assert(sizeof(EvsCommand) == 48);

enum EventScriptOpcode : s32 {
    EVENT_SCRIPT_OPCODE_END = -1,
    EVENT_SCRIPT_OPCODE_NONE = 0,
    EVENT_SCRIPT_OPCODE_SEND_MESSAGE = 1, // slot, placed actor or -1, message, two arguments
    EVENT_SCRIPT_OPCODE_START_FLASH = 2,
    EVENT_SCRIPT_OPCODE_SET_VIEW = 3,
    EVENT_SCRIPT_OPCODE_WAIT_FRAMES = 4,
    EVENT_SCRIPT_OPCODE_CANCEL_PRIMARY_FADE = 5,
    EVENT_SCRIPT_OPCODE_RESTORE_HUD = 6,
    EVENT_SCRIPT_OPCODE_SET_EVENT_STATE = 7,
    EVENT_SCRIPT_OPCODE_WAIT_ANIMATION = 8, // slot
    EVENT_SCRIPT_OPCODE_WAIT_CAP_CUE = 9,
    EVENT_SCRIPT_OPCODE_PLAY_WEAPON_ANIMATION = 10, // slot, unused, message, request, argument
    EVENT_SCRIPT_OPCODE_RESTORE_VIEW = 11,
    EVENT_SCRIPT_OPCODE_SELECT_SCENE = 12,
    EVENT_SCRIPT_OPCODE_CALLBACK = 13, // function, argument
    EVENT_SCRIPT_OPCODE_START_VIBRATION = 14,
    EVENT_SCRIPT_OPCODE_START_SOUND = 15, // sound, pan, attenuation
    EVENT_SCRIPT_OPCODE_STOP_SOUND = 16,
    EVENT_SCRIPT_OPCODE_SET_FRAMEBUFFER_BLEND = 17,
    EVENT_SCRIPT_OPCODE_START_AREA_MUSIC = 18,
    EVENT_SCRIPT_OPCODE_STOP_AREA_MUSIC = 19,
    EVENT_SCRIPT_OPCODE_REQUEST_SCENE_MUSIC = 20,
    EVENT_SCRIPT_OPCODE_WAIT_MUSIC_LOAD = 21,
    EVENT_SCRIPT_OPCODE_SHAKE_SCREEN = 22,
    EVENT_SCRIPT_OPCODE_CLEANUP_SCENE = 23,
    EVENT_SCRIPT_OPCODE_START_PRIMARY_FADE = 24, // blend, frames
    EVENT_SCRIPT_OPCODE_RETURN_PRIMARY_FADE = 25,
    EVENT_SCRIPT_OPCODE_FADE_VOLUME = 26,
    EVENT_SCRIPT_OPCODE_FADE_SOUND_ATTENUATION = 27,
    EVENT_SCRIPT_OPCODE_REBUILD_TMD_BUFFERS = 28,
    EVENT_SCRIPT_OPCODE_WAIT_ACTOR_ACTION = 29, // slot
    EVENT_SCRIPT_OPCODE_PLAY_SCENE_AUDIO = 30,
    EVENT_SCRIPT_OPCODE_START_SCENE_AUDIO = 31,
    EVENT_SCRIPT_OPCODE_SET_AMBIENT_RGB = 32,
    EVENT_SCRIPT_OPCODE_CLEAR_AMBIENT_RGB = 33,
    EVENT_SCRIPT_OPCODE_FINISH_SCENE_STREAM = 34,
    EVENT_SCRIPT_OPCODE_START_SECONDARY_FADE = 35,
    EVENT_SCRIPT_OPCODE_RETURN_SECONDARY_FADE = 36,
    EVENT_SCRIPT_OPCODE_CANCEL_SECONDARY_FADE = 37,
    EVENT_SCRIPT_OPCODE_RESTORE_WEAPONS = 38, // 0 the player, 1 the companion, 2 both
    EVENT_SCRIPT_OPCODE_HIDE_WEAPONS = 39,
    EVENT_SCRIPT_OPCODE_SET_LIGHT_SCALE = 40,
    EVENT_SCRIPT_OPCODE_SET_CAP_DIRECT_VIEW_IDS = 41,
    EVENT_SCRIPT_OPCODE_START_STAGE_SOUND = 42,
    EVENT_SCRIPT_OPCODE_JUMP = 43,
    EVENT_SCRIPT_OPCODE_CALL_SCRIPT = 44,
    EVENT_SCRIPT_OPCODE_RETURN = 45,
    EVENT_SCRIPT_OPCODE_SET_SKIP_TARGET = 46,
    EVENT_SCRIPT_OPCODE_SET_SKIP_KEEP_SOUND = 47,
    EVENT_SCRIPT_OPCODE_SET_DIRTY_VIEW = 48,
    EVENT_SCRIPT_OPCODE_SAVE_VIEW = 49,
};

/// Whether the HUD is hidden as long as the script runs.
enum EventScriptHudMode : s32 { EVENT_SCRIPT_HUD_HIDE_RESTORE = 0, EVENT_SCRIPT_HUD_KEEP = 1 };
Task* evsStartScript(EvsCommand* script, s32 hudMode);
/// Start jumps to `skipScript`.
Task* evsStartScriptWithSkip(EvsCommand* script, s32 hudMode, EvsCommand* skipScript);
/// As most scenes begin: the HUD is hidden as long as they run.
inline Task* evsPlayScene(EvsCommand* script, EvsCommand* skipScript = nullptr) {
    return evsStartScriptWithSkip(script, EVENT_SCRIPT_HUD_HIDE_RESTORE, skipScript);
}
bool evsIsScriptRunning();
extern u8 gEvsPlaybackPaused;
extern const EvsSceneKey* gEvsSelectedSceneKey;

enum ScreenFadeBlend : u8 { SCREEN_FADE_SUBTRACT = 0, SCREEN_FADE_ADD = 1 };
enum ScreenFadePhase : u8 {
    SCREEN_FADE_RUNNING = 0,
    SCREEN_FADE_RETURNING = 1, // written by the owner
    SCREEN_FADE_DONE = 2,      // written by the fade, which is over
};
/// What OBJECT_TASK_SCREEN_FADE gets as its second argument. It has to outlive the task.
struct ScreenFade {
    u8 blend;
    u8 phase;
    s16 rampFrames;
};
static_assert(sizeof(ScreenFade) == 4);

// What scripts and rooms do with the player and her companion. `resume` 0 takes the control away.
void playerActorSetScriptedControl(s32 resume);
void companionSetScriptedControl(s32 resume);
void playerActorSetDrawMode(s32 drawMode);
void companionSetDrawMode(s32 drawMode);
void playerActorWriteWeaponAnimationBankIndex(s32* out);
void companionWriteAnimationBankIndex(s32* out);
/// One of the clips that she has with the weapon in her hand.
void playerActorPlayArmed(s32 clip, s32 blendFrames);
