// What a creature that holds the heroine or her companion asks of them.
#include "shared/grips/hold.h"

#include "gameplay/collision/collision.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/models/model_object.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/moves/steering.h"

namespace {

// The receiver gets the address of the request, not a copy, so the request has to live until the
// dispatch returns.
template <typename Request> s32 _ask(const PlayerHold& hold, s32 message, const Request& request) {
    return taskMessageDispatch(hold.whom(), message, taskMessageWord(&request), 0);
}
s32 _tell(const PlayerHold& hold, s32 message, s32 argument) {
    return taskMessageDispatch(hold.whom(), message, argument, 0);
}

// Her health is in the player status, his in the first save slot's state. Asking the wrong one
// would let a dead companion be played with, or refuse a living one.
bool _lives(const PlayerHold& hold) {
    return (hold.isOnCompanion ? gMcSaveData[0].state.companionHp : gPlayerStatus.hp) > 0;
}

/// In one step, perhaps out of the picture.
template <typename Move> void _carry(const PlayerHold& hold, Move move) {
    const Task* const whom = hold.whom();
    // The collision follows the heroine alone. With a companion, or with nobody there, the move is
    // simply made.
    if (!whom || hold.isOnCompanion) {
        return move();
    }
    // The old place has to be read before the move, which changes the same frame.
    const VECTOR3 before = placeOf(modelObjectFrameOf(whom)->coord);
    move();
    worldCollisionFollowAcrossViews(before, placeOf(modelObjectFrameOf(whom)->coord));
}

// Fills in the request that stays in the hold, so that a later seize() or a restart of the clip
// finds it there. `passesWalls` is read here, which is why it has to be set before a clip and has
// no effect on one that plays already.
void _play(PlayerHold& hold, s32 message, AnimationSet** clips, s32 number, s32 blendFrames) {
    hold.clip.source.sets = clips;
    hold.clip.animationId = number;
    hold.clip.blend = blendFrames ? ANIMATION_BLEND_INTERPOLATE : ANIMATION_BLEND_RESET;
    hold.clip.blendFrames = blendFrames;
    hold.clip.enableWorldCollision = !hold.passesWalls;
    hold.frames = 0;
    hold.isOn = true;
    _ask(hold, message, hold.clip);
}

} // namespace

Task* PlayerHold::whom() const {
    return gameGetTaskSlot(isOnCompanion ? GAME_TASK_SLOT_COMPANION : GAME_TASK_SLOT_PLAYER);
}

// Any answer but 0 is a refusal, and then `isOn` stays as it was. The request carries whatever
// clip the hold has at this moment, which may be an empty one: she can be seized first and given a
// clip afterwards.
bool PlayerHold::seize(s32 pressesToGetFree) {
    const GameActorButtonPressHold request = {.animation = clip, .pressCount = pressesToGetFree};
    if (!whom() || _ask(*this, GAME_ACTOR_MESSAGE_AWAIT_BUTTON_PRESSES, request)) {
        return false;
    }
    isOn = true;
    return true;
}

void PlayerHold::place(const VECTOR3& at, s32 yaw) const {
    const ActorTransform place = {{at.vx, at.vy, at.vz, 0}, {0, static_cast<s16>(yaw), 0, 0}};
    _carry(*this, [&] { _ask(*this, GAME_ACTOR_MESSAGE_PLACE, place); });
}

// Goes through place() with her present position, so pitch and roll become 0. Somebody must be
// there, as the frame is read at once.
void PlayerHold::turnHer(s32 yaw) const {
    const s32* const t = modelObjectFrameOf(whom())->coord.t;
    place({t[0], t[1], t[2]}, yaw);
}

void PlayerHold::play(AnimationSet** clips, s32 number, s32 blendFrames) {
    // A companion takes the heroine's message for the end of a scene, and has no buttons to press.
    _play(*this, isOnCompanion ? ANIMATION_MESSAGE_INSTALL_AND_PLAY : ANIMATION_MESSAGE_REPLACE_AND_PLAY,
          clips, number, blendFrames);
}

// The check for life comes before _play(), which would set `isOn` even for the dead. play() has no
// such check, so a victim who died in the grip can still be given a clip.
bool PlayerHold::playWithoutPresses(AnimationSet** clips, s32 number, s32 blendFrames) {
    if (!whom() || !_lives(*this)) {
        return false;
    }
    _play(*this, ANIMATION_MESSAGE_INSTALL_AND_PLAY, clips, number, blendFrames);
    return true;
}

bool PlayerHold::hurt(const Enemy* enemy, s32 attackRow) const {
    return hurt(damagePackEnemyAttackKey(enemy, attackRow));
}

// Only the answer 1 means death; a hit that she survives gives false, like one that does nothing.
bool PlayerHold::hurt(s32 attackKey) const {
    return _tell(*this, GAME_ACTOR_MESSAGE_APPLY_DAMAGE, attackKey) == 1;
}

// Nothing but the hit happens unless it kills. Then each field that isn't 0 replaces the session's
// value: {.fadeFrames = 70} changes the fade and leaves the restart delay and the cry alone.
bool PlayerHold::hurtInGrip(const Enemy* enemy, s32 attackRow, const HeldDeath& death) const {
    if (!hurt(enemy, attackRow)) {
        return false;
    }
    gGameSession->deathFadeFrames = death.fadeFrames ? death.fadeFrames : gGameSession->deathFadeFrames;
    gGameSession->deathRestartDelay =
        death.restartDelay ? death.restartDelay : gGameSession->deathRestartDelay;
    gGameSession->deathSoundCountdown = death.cryFrames ? death.cryFrames : gGameSession->deathSoundCountdown;
    // Comes after the hit, so that this state stands in place of what the hit has set, and she
    // stays in the grip's clips.
    gameActorOf(whom())->state = PLAYER_ACTOR_SCRIPTED_ATTACK_STATE;
    return true;
}

bool PlayerHold::move() const {
    return _ask(*this, GAME_ACTOR_MESSAGE_MOVE_BY, push) == 1;
}

bool PlayerHold::isPlaying() const {
    return _tell(*this, ANIMATION_MESSAGE_IS_PLAYING, 0) != 0;
}

// May be called at any time and more than once: without a hold no message is sent. For the dead
// the hold is dropped, but they aren't told, or they would get up.
void PlayerHold::end(PlayerActorEndScripted how) {
    if (isOn && _lives(*this)) {
        _carry(*this, [&] { _tell(*this, GAME_ACTOR_MESSAGE_END_SCRIPTED, how); });
    }
    isOn = false;
}

AnimationSet** playerWeaponClips() {
    s32 bank;
    playerActorWriteWeaponAnimationBankIndex(&bank);
    return gPlayerActorWeaponAnimationBanks[bank];
}
