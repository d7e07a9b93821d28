// What a creature that holds the heroine asks of her.
#include "shared/actor/hold.h"

#include "gameplay/combat/damage.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/models/model_object.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"

namespace {

constexpr s32 END_AND_KEEP_HER_PLACE = 2;

// The word is made from the address of the request. Those of seize() and turnHer() are locals, so
// whoever gets the message must take what it needs during the dispatch.
template <typename Request> s32 _ask(s32 message, const Request& request) {
    return taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), message, taskMessageWord(&request), 0);
}
s32 _tell(s32 message, s32 argument) {
    return taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), message, argument, 0);
}

} // namespace

bool PlayerHold::seize(s32 pressesToGetFree) {
    const GameActorButtonPressHold request = {.animation = clip, .pressCount = pressesToGetFree};
    // Any answer but 0 is a refusal. isOn stays as it was then, so a failed seize() alone gives
    // end() nothing to undo.
    if (!gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) || _ask(GAME_ACTOR_MESSAGE_AWAIT_BUTTON_PRESSES, request)) {
        return false;
    }
    isOn = true;
    return true;
}

void PlayerHold::turnHer(s32 yaw) const {
    // Her own position goes back to her unchanged, so only the yaw is new; pitch and roll become
    // 0. Her task has to exist here, as her frame is read from it.
    const s32* const t = modelObjectFrameOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER))->coord.t;
    const ActorTransform place = {{t[0], t[1], t[2], 0}, {0, static_cast<s16>(yaw), 0, 0}};
    _ask(GAME_ACTOR_MESSAGE_PLACE, place);
}

void PlayerHold::play(AnimationSet** clips, s32 number, s32 blendFrames) {
    clip.source.sets = clips;
    clip.animationId = number;
    clip.blend = blendFrames ? ANIMATION_BLEND_INTERPOLATE : ANIMATION_BLEND_RESET;
    clip.blendFrames = blendFrames;
    clip.enableWorldCollision = 1;
    frames = 0;
    // Set here too, so that end() frees her even if a creature plays a clip on her without
    // seize().
    isOn = true;
    _ask(ANIMATION_MESSAGE_REPLACE_AND_PLAY, clip);
}

bool PlayerHold::hurt(const Enemy* enemy, s32 attackRow) const {
    return hurt(damagePackEnemyAttackKey(enemy, attackRow));
}

bool PlayerHold::hurt(s32 attackKey) const {
    return _tell(GAME_ACTOR_MESSAGE_APPLY_DAMAGE, attackKey) == 1;
}

bool PlayerHold::move() const {
    return _ask(GAME_ACTOR_MESSAGE_MOVE_BY, push) == 1;
}

bool PlayerHold::isPlaying() const {
    return _tell(ANIMATION_MESSAGE_IS_PLAYING, 0) != 0;
}

void PlayerHold::end() {
    // Nothing is sent to a dead heroine, but isOn is cleared in either case, so a second end()
    // does nothing.
    if (isOn && gPlayerStatus.hp > 0) {
        _tell(GAME_ACTOR_MESSAGE_END_SCRIPTED, END_AND_KEEP_HER_PLACE);
    }
    isOn = false;
}

AnimationSet** playerWeaponClips() {
    s32 bank;
    // Looked up at each call: a table that was fetched earlier stays that of the weapon she had
    // then.
    playerActorWriteWeaponAnimationBankIndex(&bank);
    return gPlayerActorWeaponAnimationBanks[bank];
}
