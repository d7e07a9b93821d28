// Heads that turn to each other while people talk:
//
//     constexpr HeadAim _gToCompanion = {.who = GAME_TASK_SLOT_PLAYER, .whom = GAME_TASK_SLOT_COMPANION,
//                                        .yawLimit = 768, .pitchLimit = 512};
//
//     headAimStart(_gToCompanion);
//     headAimSet(_gToCompanion, HEAD_AIM_TOWARDS);
#pragma once

#include "main/tasks/task.h"

#include <span>

enum HeadAimMode : s32 { HEAD_AIM_AWAY = 0, HEAD_AIM_TOWARDS = 1, HEAD_AIM_END = -1 };

struct HeadAim {
    GameTaskSlot who, whom; // who: the player or the companion
    s8 placement;           // with `whom` GAME_TASK_SLOT_SCENE: whose, by the number of the placement
    s16 yawLimit, pitchLimit;
    /// By the numbers of the clips that a scene adds to hers: 1 where the head turns, whatever the mode.
    std::span<const u8> ownClips = {};
};

/// The record has to outlive the aim. The head stays with its clip until headAimSet(). Ends by itself when
/// one of them has gone. Each head has one: it takes the place of the last.
void headAimStart(const HeadAim& aim);
/// Any other mode ends it. Nothing when it isn't there.
void headAimSet(const HeadAim& aim, s32 mode);
