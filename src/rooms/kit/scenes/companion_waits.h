// Her companion as a room finds him when it begins: at a place of his own, in the pose of one of his clips.
#pragma once

#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"

inline void companionWaits(const ActorTransform& where, s32 clip) {
    Task* const companion = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    AnimationPlayRequest pose = scriptRequest(clip, 0, false);
    companionWriteAnimationBankIndex(&pose.source.index);
    taskMessageDispatch(companion, GAME_ACTOR_MESSAGE_PLACE, taskMessageWord(&where), 0);
    taskMessageDispatch(companion, ANIMATION_MESSAGE_PLAY, taskMessageWord(&pose), 0);
}
