// What the shelter's lift says and sounds like in each of its halls, and the doors of the upper ones.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/sounds/sound_shapes.h"

#include <vector>

constexpr Finish LIFT_LEAVES = {.pattern = Pattern::PANELS,
                                .color = color(138, 142, 146),
                                .other = color(92, 96, 102),
                                .size = 700,
                                .gloss = 0.4f};
constexpr Finish HALL_DOOR = {.pattern = Pattern::PANELS,
                              .color = color(86, 98, 104),
                              .other = color(190, 150, 50),
                              .size = 1050,
                              .gloss = 0.25f};

/// The cue is the hall's sound of the lift.
inline std::vector<CaptionText> liftFloors(u8 cue) {
    return {{.text = "To which floor?\n[11:Basement 1][12:Basement 2]\n[13:Basement 3][14:Stay here]"},
            {.text = "First basement.", .key = 11, .cue = cue},
            {.text = "Second basement.", .key = 12, .cue = cue},
            {.text = "Third basement.", .key = 13, .cue = cue}};
}
inline Sound liftGoes() {
    using namespace sounds;
    return chime(880, 300) + later(450, whoosh(90, 150, 1150)) + later(1600, thud(65, 250));
}
