// Creatures of one kind that bring sounds of their own, each in the same order.
#pragma once

#include "shared/kit/creature.h"

/// `sounds` of its work is the first one.
template <typename Work> void kindSound(const Enemy* enemy, s32 sound) {
    enemySound(enemy, workOf<Work>(enemy->task).sounds + sound, rootOf(enemy->task));
}
