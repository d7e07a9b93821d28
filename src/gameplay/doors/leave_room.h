// The way out of a room.
#pragma once

#include "main/saves/savedata.h"

/// The saved game's `demoScene` while a scene is shown by itself: the story doesn't go on from there.
constexpr s8 DEMO_SCENE_ALONE = 9;
bool sceneIsShownAlone();

enum RoomLeaving : s32 {
    ROOM_LEAVING_KEEPS_SOUNDS = 1, // until the other room is loaded
    ROOM_LEAVING_AFTER_BATTLE = 2, // the scene has already told that a battle was escaped
};
/// From the next frame on this room is given up and the other one loaded. Of `to` the area, the warp, the
/// room state and the stage count; stage 0 stays in this one. `how` adds up from RoomLeaving. Nobody leaves
/// while a scene is shown by itself.
void roomLeave(const GameLocationKey& to, s32 how = 0);
/// As roomLeave(), through a door: the foreground sprites stay those of the story so far.
void roomLeaveByDoor(const GameLocationKey& to);
