// What both sewers and the reservoir of the fourth basement are made of. Doors and pipes have the colour of
// their way: yellow to the lift, blue to the reservoir, green up.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/games/saved_games.h"
#include "main/memory/story_flags.h"

namespace sewer {

/// The ledges lie so high over the ground of channels and basin.
constexpr float LEDGE = 2000;
/// How long the steps are that lead down there.
constexpr float STEPS = 3570;

constexpr u32 YELLOW = color(206, 160, 42), BLUE = color(52, 104, 186), GREEN = color(60, 146, 84),
              RED = color(160, 62, 44);

constexpr Finish BRICKS = {.pattern = Pattern::BRICKS,
                           .color = color(112, 112, 96),
                           .other = color(62, 66, 58),
                           .size = 560,
                           .gloss = 0.1f};
constexpr Finish CONCRETE = {.pattern = Pattern::TILES,
                             .color = color(122, 122, 110),
                             .other = color(74, 76, 70),
                             .size = 1400,
                             .gloss = 0.08f};
constexpr Finish SLUDGE = {.pattern = Pattern::TILES,
                           .color = color(54, 90, 92),
                           .other = color(32, 60, 62),
                           .size = 1900,
                           .gloss = 0.25f};
constexpr Finish STEPS_OF_STONE = {.pattern = Pattern::PLANKS,
                                   .color = color(116, 116, 102),
                                   .other = color(56, 58, 52),
                                   .size = 340,
                                   .gloss = 0.1f};
constexpr Finish VAULT = {
    .pattern = Pattern::BRICKS, .color = color(82, 82, 74), .other = color(50, 52, 48), .size = 560};
constexpr Finish SLIME = {.color = color(60, 74, 46), .gloss = 0.3f};
constexpr Finish HOLE = {.color = color(10, 12, 12)};
constexpr Finish RUST = {.color = color(116, 74, 48), .gloss = 0.12f};

constexpr u32 YELLOW_LIGHT = color(255, 214, 120), BLUE_LIGHT = color(120, 170, 255),
              GREEN_LIGHT = color(130, 240, 160), RED_LIGHT = color(255, 150, 110);

constexpr Finish painted(u32 tint) {
    return {.color = tint, .gloss = 0.25f};
}
constexpr PlanDoor door(u32 wall, float at, u8 entry, u8 toArea, u8 toEntry, u8 view, u32 tint) {
    return {.wall = wall,
            .at = at,
            .entry = entry,
            .toArea = toArea,
            .toEntry = toEntry,
            .view = view,
            .leaf = {.pattern = Pattern::PANELS,
                     .color = tint,
                     .other = color(58, 62, 62),
                     .size = 1050,
                     .gloss = 0.2f},
            .frame = basement::DARK_STEEL};
}

/// Along the foot of a wall, to be seen from above. The second one lies over the first.
inline void addPipe(RoomPlan& room, PlanPoint from, PlanPoint to, u32 tint, s32 number = 1) {
    constexpr float THICK = 170, STEP = 250, CLAMPS = 1900;
    const bool isAlongX = from.z == to.z;
    const float length = isAlongX ? to.x - from.x : to.z - from.z, above = STEP * static_cast<float>(number);
    const auto add = [&](float at, float part, float thick, const Finish& finish) {
        addBox(room, {isAlongX ? from.x + at : from.x, isAlongX ? from.z : from.z + at},
               isAlongX ? part : thick, isAlongX ? thick : part, above - thick / 2, thick, finish);
    };
    add(length / 2, length, THICK, painted(tint));
    for (float at = 300; at < length; at += CLAMPS) {
        add(at, 110, THICK + 50, basement::DARK_STEEL);
    }
}

/// The light over a door, in its colour.
inline void lightDoor(RoomPlan& room, const PlanDoor& door, u32 tint) {
    const PlanPoint before = planWall(room, door.wall).at(door.at, 500);
    addLight(room, before, 2250, tint, 0.9f, 500, 3000);
}

/// Out of the fire and on the way to the lift, with Darro.
inline SavedGame savedWithDarro(const char* name, const GameLocationKey& location,
                                const SavedFlags& more = {}) {
    return {.card = "sewers",
            .name = name,
            .location = location,
            .weapon = INVENTORY_ITEM_M4A1_RIFLE,
            .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_2},
            .flags = flagsAfter({{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                                 {GAME_FLAG_STORY_DIALOGUE_INDEX, 1},
                                 GAME_FLAG_BURNER_DEFEATED,
                                 {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_LIFT_AND_SEWERS_AFTER_BURNER}},
                                more)};
}

} // namespace sewer
