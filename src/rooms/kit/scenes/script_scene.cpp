/*
 * Serves scenes with two routines that share no state: one marks a sprite batch of the current
 * room as hidden or shown, the other asks the player's task to play her idle clip.
 */
#include "rooms/kit/scenes/script_scene.h"

#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/views/view.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"

void sceneHideSprite(s32 view, s32 batch, bool isHidden) {
    const GameSession& session = *gGameSession;
    SpriteView* const sprites =
        stageSpriteView(session.location, static_cast<u32>(view), session.spriteVariant);
    // Either lookup may come up empty, for the view or for the batch in it; then nothing is
    // changed.
    SpriteBatch* const found = sprites ? discElement(sprites->batches, static_cast<u32>(batch)) : nullptr;
    if (found) {
        found->hidden = isHidden;
    }
}

void scenePlayerStands(s32 blendFrames) {
    AnimationPlayRequest request = {.source = {},
                                    .animationId = PLAYER_ANIMATION_IDLE,
                                    .blend =
                                        blendFrames ? ANIMATION_BLEND_INTERPOLATE : ANIMATION_BLEND_RESET,
                                    .blendFrames = blendFrames};
    // The bank has to be filled in before the message goes out, which carries the request's
    // address.
    playerActorWriteWeaponAnimationBankIndex(&request.source.index);
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), ANIMATION_MESSAGE_PLAY,
                        taskMessageWord(&request), 0);
}
