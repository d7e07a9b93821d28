// What ails the heroine: the bits of gPlayerStatus.statusFlags.
#pragma once

#include "main/saves/savedata.h"

constexpr u8 PLAYER_STATUS_DARKNESS = 0x01;
constexpr u8 PLAYER_STATUS_PARALYSIS = 0x02;
constexpr u8 PLAYER_STATUS_POISON = 0x04;
constexpr u8 PLAYER_STATUS_SILENCE = 0x10;
constexpr u8 PLAYER_STATE_TIMED_EFFECT_20 = 0x20;
constexpr u8 PLAYER_STATUS_CONFUSION = 0x40;
constexpr u8 PLAYER_STATUS_BERSERKER = 0x80;
constexpr u8 PLAYER_STATUS_ALL_EFFECTS = 0xFF;

/// Her powers are a level better then, but she pays for them with her health.
inline bool playerIsBerserk() {
    return gPlayerStatus.statusFlags & PLAYER_STATUS_BERSERKER;
}
