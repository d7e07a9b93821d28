/*
 * Short ways to fill a RoomPlan. The caption helpers build a single text, say() puts texts at a
 * given command number, and the others append a row with its usual fields set to the plan's
 * actions, lamps or props.
 */
#include "discmake/content/rooms/kit/usual_rows.h"

#include "gameplay/areas/room.h"

#include <algorithm>

// Whatever text and speaker `with` brings are overwritten.
CaptionText kesraSays(std::string_view text, CaptionText with) {
    with.text = text;
    with.speaker = CAPTION_KESRA;
    return with;
}

CaptionText silence(u8 cue, u8 minFrames, u8 view) {
    return {.text = "", .cue = cue, .view = view, .minFrames = minFrames};
}

CaptionText goesOn(u8 minFrames, u8 view) {
    return silence(1, minFrames, view);
}

void say(RoomPlan& room, size_t command, std::vector<CaptionText> texts) {
    // Command 5 in an empty plan makes six, of which 0 to 4 stay empty. Only the texts are
    // replaced below, so other fields set before are kept.
    room.captions.resize(std::max(room.captions.size(), command + 1));
    room.captions[command].texts = std::move(texts);
}

void say(RoomPlan& room, size_t command, std::string_view text) {
    say(room, command, std::vector{kesraSays(text)});
}

// The reference points into room.actions: finish the row before adding another, which may move the
// list.
PlanAction& addLook(RoomPlan& room, PlanPoint at, float width, float depth, u8 command, s32 facing,
                    u8 answer) {
    // READS adds the condition that keeps the place quiet in a fight; commands for the room's code
    // go without it.
    constexpr u16 ASKS_ROOM = DIRECTION_ACTION_CAPTION, READS = ASKS_ROOM | DIRECTION_CONTROL_OUTSIDE_BATTLE;
    return room.actions.emplace_back(PlanAction{.middle = at,
                                                .width = width,
                                                .depth = depth,
                                                .control = answer == TO_ROOM ? ASKS_ROOM : READS,
                                                .parameter0 = command,
                                                .parameter1 = answer,
                                                .facing = facing});
}

PlanLamp& addLight(RoomPlan& room, PlanPoint at, float above, u32 tint, float power, float inner,
                   float outer) {
    return room.lamps.emplace_back(PlanLamp{.x = at.x,
                                            .z = at.z,
                                            .above = above,
                                            .color = tint,
                                            .power = power,
                                            .inner = inner,
                                            .outer = outer,
                                            .radius = 0});
}

void addBox(RoomPlan& room, PlanPoint at, float width, float depth, float above, float height,
            const Finish& finish, bool blocks, s32 yaw, PlanStates states) {
    room.props.push_back(block(at.x, at.z, width, depth, height, finish,
                               {.above = above, .yaw = yaw, .blocks = blocks, .states = states}));
}
void addBox(RoomPlan& room, PlanPoint from, PlanPoint to, float above, float height, const Finish& finish,
            PropStyle style) {
    style.above = above;
    // From {1000, 2000} to {1400, 2600} the middle is {1200, 2300} and the size 400 by 600. `to`
    // needs the larger x and z, or sizes turn negative.
    room.props.push_back(
        block((from.x + to.x) / 2, (from.z + to.z) / 2, to.x - from.x, to.z - from.z, height, finish, style));
}
