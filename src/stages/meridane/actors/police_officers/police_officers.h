// The plaza's two officers, as the plaza's scenes reach them.
#pragma once

#include "main/tasks/task_types.h"
#include "shared/scene/scene_task.h"

/// The entryId of their placements.
enum PoliceOfficer : u8 { POLICE_OFFICER_ROOKIE = 108, POLICE_OFFICER_SERGEANT = 109 };

/// Null where he isn't placed.
Task* policeOfficer(PoliceOfficer who);

enum PoliceOfficersMessage : s32 {
    POLICE_OFFICERS_MESSAGE_STOP_CONTROLLER = 2002,
    POLICE_OFFICERS_MESSAGE_SET_CULLED_BODY = 2007, // PoliceOfficersBody
};
enum PoliceOfficersBody : s32 {
    POLICE_OFFICERS_CULLED_BODY_SERGEANT = 0,
    POLICE_OFFICERS_CULLED_BODY_ROOKIE = 1,
    POLICE_OFFICERS_CULLED_BODY_FREEZE = 3, // stays as he is, and isn't lit anew
};

/// The source of an animation's request: who plays it.
enum PoliceOfficersSource : s32 {
    POLICE_OFFICERS_ANIMATION_PLAYER = 0,
    POLICE_OFFICERS_FOLLOW_UP_ROOKIE = 1,
    POLICE_OFFICERS_FOLLOW_UP_SERGEANT = 2,
};

constexpr s32 POLICE_ROOKIE_ANIMATION_WATCH_KESRA_ENTER = 8;
constexpr s32 POLICE_SCENE_PLAYER_ANIMATION_LOOK_AT_WRECK = 11;
/// The heroine's clips in these scenes.
extern SceneClips gPoliceOfficersPlayerAnimSets;

extern TaskDesc gPoliceOfficersRookieTaskDescriptors[3], gPoliceOfficersSergeantTaskDescriptors[3];
