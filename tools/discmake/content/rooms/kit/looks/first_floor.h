// What the shelter's first floor is made of: concrete for cars, steel gates, and what the army has brought.
#pragma once

#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/games/saved_games.h"
#include "main/memory/stages.h"
#include "main/memory/story_flags.h"

namespace first_floor {

// In a patterned finish `color` and `other` are the two tones; a finish without `.pattern`,
// `.size` or `.gloss` keeps the defaults of Finish.
constexpr Finish CONCRETE_FLOOR = {.pattern = Pattern::TILES,
                                   .color = color(104, 102, 96),
                                   .other = color(70, 70, 68),
                                   .size = 1900,
                                   .gloss = 0.18f};
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(128, 124, 112), .other = color(96, 94, 86), .size = 1450};
constexpr Finish CEILING = {.color = color(70, 72, 72)};
constexpr Finish ORANGE_PAINT = {.color = color(184, 104, 44), .gloss = 0.12f};
constexpr Finish STEEL = {.color = color(104, 110, 114), .gloss = 0.3f};
constexpr Finish DARK_STEEL = {.color = color(54, 58, 62), .gloss = 0.25f};
constexpr Finish GATE = {.pattern = Pattern::PANELS,
                         .color = color(112, 118, 118),
                         .other = color(74, 80, 82),
                         .size = 900,
                         .gloss = 0.25f};
// Yellow against near black, with a `size` of 150 where the floor's tiles have 1900, so the change
// of tone is narrow.
constexpr Finish WARNING = {
    .pattern = Pattern::PLANKS, .color = color(206, 160, 48), .other = color(36, 36, 38), .size = 150};
constexpr Finish WHITE_PAINT = {.color = color(196, 194, 182)};
constexpr Finish YELLOW_PAINT = {.color = color(200, 156, 48)};
constexpr Finish RUBBER = {.color = color(58, 58, 56)};
// The tubes, the lamp and the daylight share Pattern::GLOW, which sets them apart from the painted
// finishes above.
constexpr Finish AMBER_TUBE = {.pattern = Pattern::GLOW, .color = color(255, 190, 104)};
constexpr Finish WHITE_TUBE = {.pattern = Pattern::GLOW, .color = color(224, 232, 226)};
constexpr Finish RED_LAMP = {.pattern = Pattern::GLOW, .color = color(240, 62, 44)};
constexpr Finish DAYLIGHT = {.pattern = Pattern::GLOW, .color = color(255, 236, 198)};
constexpr Finish OLIVE = {.color = color(92, 98, 66), .gloss = 0.08f};
constexpr Finish CRATE = {
    .pattern = Pattern::PLANKS, .color = color(112, 104, 70), .other = color(72, 66, 44), .size = 230};
constexpr Finish CANVAS = {.color = color(160, 148, 108)};

// Plain colours, not finishes. AMBER and RED are a little paler than the glowing things of that
// name: (255, 196, 120) against (255, 190, 104) for AMBER_TUBE.
constexpr u32 AMBER = color(255, 196, 120), COLD = color(214, 228, 230), RED = color(255, 84, 60);

/// Where cars drive, from its south-western corner to its north-eastern one. Its walls count from the west
/// on.
inline RoomPlan hallForCars(u8 area, PlanPoint from, PlanPoint to, float height) {
    // The corners run from `from` along z first: from (0, 0) to (10000, 6000) they are (0, 0), (0,
    // 6000), (10000, 6000) and (10000, 0), so wall 0 lies at x = 0. Swapping `from` and `to`, or
    // the order of the corners, would renumber the walls that doors and panels refer to.
    return {.stage = STAGE_VERDANCE,
            .area = area,
            .outline = {from, {from.x, to.z}, to, {to.x, from.z}},
            .height = height,
            .floor = CONCRETE_FLOOR,
            .walls = CONCRETE,
            .ceiling = CEILING,
            .wainscot = 700,
            .wainscotFinish = ORANGE_PAINT,
            .floorSurface = 1,
            .ambient = {0.09f, 0.075f, 0.055f}};
}

constexpr PropStyle SOLID = {.blocks = true};

/// Two tracks that cars have left along x.
inline void addTracks(RoomPlan& room, float from, float to, float z) {
    // Each strip is 220 wide and 3 high, its middle 620 from `z`: for z = 1000 they cover 270 to
    // 490 and 1510 to 1730. `from` should be the smaller x.
    for (const float side : {-620.0f, 620.0f}) {
        addBox(room, {from, z + side - 110}, {to, z + side + 110}, 0, 3, RUBBER);
    }
}
/// A tube under the ceiling, as the room's code lights it.
inline void addTube(RoomPlan& room, float from, float to, float z, float above,
                    const Finish& finish = AMBER_TUBE) {
    // The tube is 90 wide and 60 high, starting at `above`.
    addBox(room, {from, z - 45}, {to, z + 45}, above, 60, finish);
    // The casing begins where the tube ends and reaches 60 beyond it at both ends: with `above` at
    // 3000 the tube fills 3000 to 3060 and the casing 3060 to 3130. A ceiling needs 130 over
    // `above` to hold both.
    addBox(room, {from - 60, z - 90}, {to + 60, z + 90}, above + 60, 70, DARK_STEEL);
}

/// She has just come up, for the first time.
inline SavedGame savedOnArrival(const char* name, const GameLocationKey& location, ItemId thing,
                                const SavedFlags& more = {}) {
    // `thing` comes second in the bag, after the recovery item. `more` is handed to flagsAfter
    // beside the flags that are common to these saves, so a caller names just what differs.
    return {.card = "surface",
            .name = name,
            .location = location,
            .weapon = INVENTORY_ITEM_M4A1_RIFLE,
            .items = {INVENTORY_ITEM_RECOVERY_3, thing},
            .flags = flagsAfter({{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                                 {GAME_FLAG_UNDERGROUND_PARKING_STATE, 2},
                                 {GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS, 2},
                                 GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED,
                                 GAME_FLAG_BURNER_DEFEATED},
                                more)};
}

} // namespace first_floor
