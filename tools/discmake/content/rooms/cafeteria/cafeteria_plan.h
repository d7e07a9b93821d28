// What the cafeteria's plan, its scenes and its movie share. The game has its floor 300 higher than others.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "gameplay/areas/area.h"
#include "main/models/angles.h"

namespace cafeteria_plan {

constexpr float LEVEL = 300;
constexpr s16 FLOOR = -300;
constexpr s32 TO_WEST = FACING_WEST - FULL_TURN;

enum View : u8 {
    VIEW_WEST = 2,
    VIEW_EAST = 3,
    VIEW_FLIGHT = 7,
    VIEW_GRILL = 9,
    VIEW_JOURNAL = 12,
    VIEW_TALK
};

/// By placement
enum Placement : s32 { STRANGER, WOMAN, ORSK };
constexpr PlanPoint WOMAN_AT = {1750, 3050}, STRANGER_FIGHTS = {2700, 300}, JOURNAL_AT = {-2600, 1800};

/// Among the stage's things
constexpr u8 JOURNAL = 3, STIM = 4;

enum Caption : u8 {
    CAPTION_TAKE_JOURNAL = 3,
    CAPTION_HALLWAY_SHUT = 5,
    CAPTION_STAY,
    CAPTION_STIM,
    CAPTION_COUNTER = 9,
    CAPTION_OPENING,
    CAPTION_FIGHT_IS_OVER,
    CAPTION_FOLLOW_UP,
    CAPTION_SHAKING,
    CAPTIONS,
};

/// Where one walks and what stands there.
void addGround(RoomPlan& room);
void addScenes(RoomPlan& room);

} // namespace cafeteria_plan
