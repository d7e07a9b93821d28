// How scripts, captions and rooms take the heroine and her companion in hand.
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/script_rows.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"

#include <cstddef>

namespace {

// With `resume` set the actor only gets the end message, and `writeBankIndex` isn't called.
// Otherwise it plays the standing clip from the bank that `writeBankIndex` gives.
void _setScriptedControl(Task* actor, s32 resume, void (*writeBankIndex)(s32*)) {
    if (resume) {
        taskMessageDispatch(actor, GAME_ACTOR_MESSAGE_END_SCRIPTED, 0, 0);
        return;
    }
    constexpr s32 STANDS = 1;
    // A copy, since the bank index is written over and the script's own row must keep its value.
    AnimationPlayRequest request = *scriptClip(STANDS);
    writeBankIndex(&request.source.index);
    taskMessageDispatch(actor, ANIMATION_MESSAGE_PLAY, taskMessageWord(&request), 0);
}

/// The banks of a character or companion begin at a number of their own; numbers count from 1.
template <size_t COUNT> s32 _bankBase(const u16 (&bases)[COUNT], s32 number) {
    // With three bases, numbers 1 to 3 read entries 0 to 2, while 0 or 4 gives 0 and leaves the
    // caller with the weapon or variant alone.
    return number >= 1 && number <= static_cast<s32>(COUNT) ? bases[number - 1] : 0;
}

} // namespace

void playerActorSetScriptedControl(s32 resume) {
    _setScriptedControl(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), resume,
                        playerActorWriteWeaponAnimationBankIndex);
}

void companionSetScriptedControl(s32 resume) {
    _setScriptedControl(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION), resume, companionWriteAnimationBankIndex);
}

// Caption events hide her with 0 and show her again with 1.
void playerActorSetDrawMode(s32 drawMode) {
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, drawMode,
                        0);
}

void companionSetDrawMode(s32 drawMode) {
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION), GAME_ACTOR_MESSAGE_SET_MODEL_DRAW,
                        drawMode, 0);
}

// The weapon counts on from the character's base: weapon 3 on a base of 20 gives bank 23.
void playerActorWriteWeaponAnimationBankIndex(s32* out) {
    *out = gPlayerStatus.weapon +
           _bankBase(gPlayerActorWeaponAnimationBankBases, gMcSaveData[0].state.characterId);
}

void companionWriteAnimationBankIndex(s32* out) {
    const McSaveState& state = gMcSaveData[0].state;
    *out = state.companionVariant + _bankBase(gCompanionAnimationBankBases, state.companionType);
}

void playerActorPlayArmed(s32 clip, s32 blendFrames) {
    AnimationPlayRequest request = scriptRequest(clip, blendFrames, false);
    // Must follow scriptRequest(), to replace the bank index it filled in with that of the weapon
    // in hand.
    playerActorWriteWeaponAnimationBankIndex(&request.source.index);
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), ANIMATION_MESSAGE_PLAY,
                        taskMessageWord(&request), 0);
}
