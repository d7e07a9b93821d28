// What laboratory, operating room and breeding room of the second basement are fitted with: tubes, lamps, and
// whatever is made of boxes.
#pragma once

#include "discmake/content/rooms/kit/usual_rows.h"

namespace basement {

constexpr Finish STEEL = {.color = color(128, 136, 138), .gloss = 0.3f};
constexpr Finish DARK_STEEL = {.color = color(52, 58, 62), .gloss = 0.2f};
constexpr Finish ENAMEL = {.color = color(186, 194, 188), .gloss = 0.25f};
constexpr Finish RUBBER = {.color = color(30, 32, 34), .gloss = 0.1f};
constexpr Finish PAPER = {.color = color(206, 200, 178)};
constexpr Finish WHITE_GLASS = {.pattern = Pattern::GLOW, .color = color(226, 236, 232)};
constexpr Finish RED_GLASS = {.pattern = Pattern::GLOW, .color = color(236, 52, 34)};
constexpr Finish GREEN_GLASS = {.pattern = Pattern::GLOW, .color = color(84, 206, 96)};
constexpr Finish BLUE_GLASS = {.pattern = Pattern::GLOW, .color = color(74, 130, 226)};
constexpr Finish CYAN_GLASS = {.pattern = Pattern::GLOW, .color = color(86, 220, 226)};
constexpr Finish BROTH = {.pattern = Pattern::GLOW, .color = color(60, 138, 84)};

/// Most doors of the basements
constexpr Finish STRIPED_DOOR = {.pattern = Pattern::PANELS,
                                 .color = color(92, 100, 108),
                                 .other = color(190, 150, 50),
                                 .size = 1050,
                                 .gloss = 0.25f};
constexpr Finish SUPPLY_CRATE = {
    .pattern = Pattern::PLANKS, .color = color(92, 98, 70), .other = color(60, 66, 46), .size = 210};

/// It stands where the way in is that the room's code has.
constexpr PlanDoor steelFramed(u8 entry, u8 toArea, u8 toEntry, u8 view, const Finish& leaf) {
    return {.entry = entry,
            .toArea = toArea,
            .toEntry = toEntry,
            .view = view,
            .leaf = leaf,
            .frame = DARK_STEEL};
}

/// From one end to the other, which lie on a line along x or z. It is on the wall, or hangs from the ceiling.
enum class TubeOn : u8 { WALL, CEILING };
void addTube(RoomPlan& room, PlanPoint from, PlanPoint to, float above, const Finish& glass,
             TubeOn on = TubeOn::WALL);
/// A round one on a rod.
void hangLamp(RoomPlan& room, PlanPoint at, float above, const Finish& glass);

/// A glass as tall as a man, on a foot. Without broth it has burst.
void putUpHatchery(RoomPlan& room, PlanPoint at, float foot, bool isWhole);

} // namespace basement
