// Rooms and scripts lead a companion as they lead the heroine; afterwards he goes back to his own clips.
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/saves/savedata.h"

namespace {

constexpr s32 REFUSED = 1;

// The word carries the address of a record that belongs to the sender, who must pass the very type
// that the handler names.
template <typename Record> const Record& _requestOf(TaskMessageWord word) {
    return *reinterpret_cast<const Record*>(word);
}

// Ends what he was doing before a script takes over: the phase starts from 0, walking and turning
// stop, and aim, hit and attack are dropped so that they don't go on under the script.
void _enter(Task* task, PlayerActorScriptedState state) {
    GameActor& actor = *gameActorOf(task);
    actor.mode = GAME_ACTOR_MODE_SCRIPTED;
    actor.state = state;
    actor.statePhase = 0;
    actor.movementSign = actor.turnSign = 0;
    playerActorClearAimPose(actor);
    actor.hitRegion = 0;
    playerActorDisarmWeaponBody(actor);
    playerActorResetWeaponAttack(task, companionWeapon());
}

/// The heroine's own answer, which takes the button from her that she has just pressed, and stops an attack
/// with her weapon, not with his.
template <auto ANSWER>
s32 _asHeroine(Task* task, s32 messageId, TaskMessageWord firstArg, TaskMessageWord secondArg) {
    // The heroine's functions work on her global status too, so the button is kept here and put
    // back after the call.
    const auto pressed = gPlayerStatus.interactionPressed;
    const s32 result = ANSWER(task, messageId, firstArg, secondArg);
    gPlayerStatus.interactionPressed = pressed;
    // An answer may leave him out of the scripted mode, as it does when he lies fallen; then his
    // weapon is left alone.
    if (gameActorOf(task)->mode == GAME_ACTOR_MODE_SCRIPTED) {
        playerActorResetWeaponAttack(task, companionWeapon());
    }
    return result;
}

} // namespace

s32 companionPlayScriptedAnimation(Task* task, s32, TaskMessageWord word, TaskMessageWord) {
    const auto& request = _requestOf<AnimationPlayRequest>(word);
    _enter(task, PLAYER_ACTOR_SCRIPTED_ANIMATION_STATE);
    GameActor& actor = *gameActorOf(task);
    const s32 index = request.source.index;
    AnimationSet** const sets = companionAnimationBank(index);
    // The context is set up again only for another bank, and before the request is played, because
    // the clip is looked up in the new sets.
    if (sets != actor.animationSets) {
        actor.animationSets = sets;
        actor.animationBankIndex = static_cast<u16>(index);
        playerActorInitAnimationContext(task);
    }
    playerActorPlayRequest(task, request);
    return 0;
}

s32 companionInstallScriptedAnimation(Task* task, s32 messageId, TaskMessageWord request,
                                      TaskMessageWord unused) {
    return _asHeroine<playerActorInstallScriptedAnimation>(task, messageId, request, unused);
}

s32 companionTurnToYaw(Task* task, s32 messageId, TaskMessageWord place, TaskMessageWord unused) {
    return _asHeroine<playerActorTurnToYaw>(task, messageId, place, unused);
}

s32 companionMoveTo(Task* task, s32 messageId, TaskMessageWord place, TaskMessageWord clips) {
    return _asHeroine<playerActorMoveTo>(task, messageId, place, clips);
}

s32 companionRunTo(Task* task, s32 messageId, TaskMessageWord place, TaskMessageWord clips) {
    // Goal and clips are prepared as for walking; a run differs in the state that is set
    // afterwards.
    companionMoveTo(task, messageId, place, clips);
    gameActorOf(task)->state = PLAYER_ACTOR_SCRIPTED_RUN_TO_STATE;
    return 0;
}

s32 companionMoveBy(Task* task, s32 messageId, TaskMessageWord push, TaskMessageWord unused) {
    return _asHeroine<playerActorMoveBy>(task, messageId, push, unused);
}

s32 companionAwaitButtonPresses(Task* task, s32, TaskMessageWord word, TaskMessageWord) {
    GameActor& actor = *gameActorOf(task);
    // Refused before anything is changed: he is still recovering from a hit or has no health left.
    if (actor.recoveryTicks || gMcSaveData[0].state.companionHp < 1) {
        return REFUSED;
    }
    _enter(task, PLAYER_ACTOR_SCRIPTED_PRESS_HOLD_STATE);
    // This state uses the timer for a number of presses, not for time.
    actor.stateTimer = _requestOf<GameActorButtonPressHold>(word).pressCount;
    actor.actionValue = 0;
    return 0;
}

// The order matters: the root first moves to where the clip has carried the body, then that place
// becomes the previous position, then his own clips and the idle state come back, and the body is
// settled on the root last.
s32 companionEndScriptedMotion(Task* task, s32, TaskMessageWord, TaskMessageWord) {
    GameActor& actor = *gameActorOf(task);
    playerActorTakeRootToBody(task);
    const s32* const place = playerActorRoot(task).coord.t;
    actor.previousPosition = {place[0], place[1], place[2]};
    // Kept before the native animation is set up, since that may exchange the sets; the idle state
    // is told whether it did.
    AnimationSet** const before = actor.animationSets;
    companionInitNativeAnimation(task);
    actor.animationRate = ANIMATION_RATE_ONE;
    actor.pendingCollisionUpdates = PLAYER_ACTOR_WORLD_COLLISION_ENABLE;
    actor.stateAux = 0;
    actor.scriptedMotionPending = 0; // he may not have arrived
    companionEnterIdle(task, actor.animationSets != before);
    playerActorSettleBodyOnRoot(task);
    return 0;
}

// The scene's clips go into the bank that belongs to him now, not into one that the sender names.
// Without a bank the answer is REFUSED, which is 1, while a copy that succeeds answers 0.
s32 animationCopyCompanionBankExtension(Task*, s32, TaskMessageWord word, TaskMessageWord) {
    s32 index;
    companionWriteAnimationBankIndex(&index);
    AnimationSet** const bank = companionAnimationBank(index);
    return bank ? playerActorCopyBankExtension(bank, _requestOf<AnimationBankCopyRequest>(word)) : REFUSED;
}
