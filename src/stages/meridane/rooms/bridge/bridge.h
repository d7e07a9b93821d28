// What the bridge's files share, and what it tells those who swim beneath it.
#pragma once

#include "gameplay/scripts/script.h"
#include "vantic/gte_types.h"

namespace bridge {

/// By the numbers of their pictures.
enum View : u8 { VIEW_OVERVIEW = 6, VIEW_KEYPAD = 8, VIEW_MOVIE = 9, VIEW_ARRIVAL = 10 };

constexpr s32 BRIDGE_IS_RAISED = 3;

/// It raises the bridge. Three digits, four bits each: no two are the same, since a second press at once
/// doesn't count.
constexpr s32 CODE = 0x274;

/// She uses the keypad. With the right code the bridge rises: bridge_rises.cpp.
void useKeypad();
/// What hangs at the last door until she has tried it.
void showDoorAsItIs();

/// Tells the room's effects to let dust fall round the last door.
constexpr s32 MESSAGE_DUST = 3104;

// --- For the swimmers

constexpr ActorCommand CODE_IS_RIGHT = {.context = {.bytes = {1, 14}}, .command = 2};
constexpr ActorCommand MOVIE_BEGINS = {.context = {.bytes = {1, 11}}, .command = 1};
/// The frame of the movie in which the bridge rises.
extern u16 gMovieFrame;

} // namespace bridge

/// One swimmer. Its task's argument is the number of its placement.
extern TaskDesc gMeridaneBridgeSwimmerTaskDesc;
/// How high they are, by the movie's frame: vy.
extern SVECTOR gMeridaneBridgeMovieEnemyHeightPath[190];
