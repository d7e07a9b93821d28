// Rows that most plans have: a place where she looks at something, what she says to it, a light.
//
//     say(room, CAPTION_WASHING, "Stiff as boards. It has hung here for\ndays.");
//     addLook(room, {1300, 1800}, 700, 1800, CAPTION_WASHING);
//     addLight(room, {1500, 11000}, 7000, MOON, 0.45f, 9000, 16000);
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "gameplay/scripts/cap_player.h"

/// Stands in place of CAP_EVENT_ACTION_CAPTURE: the room's code answers the command.
constexpr u8 TO_ROOM = 255;
/// Both parameters of a place where the room's code takes key items.
constexpr u8 KEY_ITEM_SPOT = 255;

/// `with` has the text's other fields: `kesraSays("Locked.", {.cue = CUE_BELL})`.
CaptionText kesraSays(std::string_view text, CaptionText with = {});
/// Nobody speaks, and the scene goes on with the cue.
CaptionText silence(u8 cue, u8 minFrames, u8 view = 0);
/// As silence(), with the first cue: for scenes that need no other.
CaptionText goesOn(u8 minFrames = 0, u8 view = 0);

void say(RoomPlan& room, size_t command, std::vector<CaptionText> texts);
/// Kesra does.
void say(RoomPlan& room, size_t command, std::string_view text);

/// She looks at something there, `width` along x and `depth` along z, but not in a fight, unless the room's
/// code answers. What a plan tells besides, such as `.states`, goes into the row that comes back.
PlanAction& addLook(RoomPlan& room, PlanPoint at, float width, float depth, u8 command,
                    s32 facing = FACING_THE_MIDDLE, u8 answer = CAP_EVENT_ACTION_CAPTURE);

/// Adds a light without a globe: what shines stands among the props, or outside.
PlanLamp& addLight(RoomPlan& room, PlanPoint at, float above, u32 tint, float power, float inner,
                   float outer);

/// A thing of one piece, whose lower end is `above` the floor. Only what `blocks` keeps her away.
void addBox(RoomPlan& room, PlanPoint at, float width, float depth, float above, float height,
            const Finish& finish, bool blocks = false, s32 yaw = 0, PlanStates states = 0);
/// The same from its south-western corner to its north-eastern one.
void addBox(RoomPlan& room, PlanPoint from, PlanPoint to, float above, float height, const Finish& finish,
            PropStyle style = {.blocks = false});
