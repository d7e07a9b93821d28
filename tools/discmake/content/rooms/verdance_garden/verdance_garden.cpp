// The garden between the lake and the substation: gravel walks between hedges, a pond, a red light, and a
// wall in which two fans turn.
#include "discmake/chunks.h"
#include "discmake/content/content.h"
#include "discmake/content/rooms/kit/looks/island_park.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/view_changes.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

#include <array>
#include <cmath>

namespace {

using namespace island_park;

// Builds a garden on L-shaped ground around a pond, with a substation's wall along its east side,
// and adds a fan image, two saved games and the sounds. _garden sets the outline first, then
// helpers add ground, hedges, buildings, views and texts to the same RoomPlan. The edges named
// here are shared: the gap in the hedge, the bed beside it and the gate's place in its wall all
// follow from GATE_X. Nothing here calls the builders; the constants at namespace scope hand them
// over.
constexpr float WEST = -9000, EAST = 1950, SOUTH = -20000, NORTH = -11500;
// Where the walkable ground ends beside the pond. POND itself begins 200 farther west and 400
// farther north, which leaves room for its marble rim of 130.
constexpr float POND_EAST = -4500, POND_SOUTH = -13700;
constexpr Field POND = {-10600, -4700, -13300, -10900};
constexpr float GATE_X = -2000;
// The wall's face stands 90 behind EAST, so the fan frames and the overhanging roof edge stay
// outside the walkable ground.
constexpr float WALL = 2040; // the substation's
constexpr PlanPoint RED_LIGHT = {-6360, -18980};

enum Wall : u32 { WALL_OF_BRIDGE = 3, WALL_OF_SUBSTATION = 4 };
enum View : u8 { VIEW_FACES = 1, VIEW_POND, VIEW_LIGHT, VIEW_FANS, VIEW_WALK, VIEW_WEST, VIEW_EAST };
// The numbers 3 and 8 are left free, so the values are set by hand where a gap ends. CAPTIONS
// follows the last one and gives the size of the list.
enum Caption : u8 {
    CAPTION_SHUT = 1,
    CAPTION_SHE_RUNS,
    CAPTION_SHORE = 4,
    CAPTION_FANS,
    CAPTION_SHORE_LATER,
    CAPTION_LIGHT,
    CAPTION_LIGHT_AFTER_NURSERY = 9,
    CAPTION_FANS_AFTER_NURSERY,
    CAPTIONS,
};

constexpr Finish GRAVEL = {
    .pattern = Pattern::SAND, .color = color(214, 200, 170), .other = color(160, 148, 122)};
constexpr Finish STATION = {
    .pattern = Pattern::PANELS, .color = color(146, 150, 138), .other = color(96, 104, 100), .size = 1500};
constexpr Finish STEEL = {
    .pattern = Pattern::PANELS, .color = color(104, 118, 118), .other = color(70, 84, 86), .size = 750};
constexpr Finish SHAFT = {.color = color(18, 22, 22)};
constexpr Finish SIGN = {.pattern = Pattern::GLOW, .color = color(150, 226, 200)};
constexpr Finish RED_GLASS = {.color = color(150, 30, 24), .gloss = 0.4f};

// Turns the field into the middle and size that block wants: {-8000, -6600, -16400, -15300}
// becomes 1400 by 1100 around (-7300, -15850). The hedges along the edge lie outside the outline
// and keep blocks false; beds stand in the walks and pass true.
void _hedge(RoomPlan& room, const Field& at, float height = 1350, bool blocks = false) {
    room.props.push_back(block((at.west + at.east) / 2, (at.south + at.north) / 2, at.east - at.west,
                               at.north - at.south, height, HEDGE, {.blocks = blocks}));
}

void _addGround(RoomPlan& room) {
    constexpr float DEEP = 1500, THIN = 4;
    // Four pieces of grass leave a hole for the pond, since one slab would cover it. Their top is
    // at -20, so the gravel, whose top is at 0, shows where both lie.
    put(room, {-26000, POND.west, -40000, 8000}, -DEEP, DEEP - 20, GRASS);
    put(room, {POND.west, 26000, -40000, POND.south}, -DEEP, DEEP - 20, GRASS);
    put(room, {POND.east, 26000, POND.south, 8000}, -DEEP, DEEP - 20, GRASS);
    put(room, {POND.west, POND.east, POND.north, 8000}, -DEEP, DEEP - 20, GRASS);
    put(room, {WEST, EAST, SOUTH, POND_SOUTH}, -DEEP, DEEP, GRAVEL);
    put(room, {POND_EAST, EAST, POND_SOUTH, NORTH}, -DEEP, DEEP, GRAVEL);
    // The pond, with steps down into it
    put(room, POND, -DEEP, 60, MASONRY);
    put(room, POND, WATER - THIN, THIN,
        {.pattern = PATTERN_LAKE,
         .color = color(44, 104, 92),
         .other = color(64, 130, 100),
         .size = 1500,
         .gloss = 0.45f});
    for (s32 step = 0; step != 5; step++) {
        const float in = 300 * static_cast<float>(step);
        // A step starts at the bottom and ends at -640 - 170 * step, so the tops are -640, -810,
        // -980, -1150 and -1320. A sixth would end at -1490, under the pond's floor at -1440, and
        // not be seen.
        put(room, {-9000, -6600, POND.south + in, POND.south + in + 300}, -DEEP,
            DEEP - 640 - 170 * static_cast<float>(step), MARBLE);
    }
    growLilies(room, {-7600, -5100, -13000, -11600}, 24);
    // The south rim runs on 130 past the pond, which closes the corner with the east rim.
    put(room, {POND.west, POND.east + 130, POND.south - 130, POND.south}, -DEEP, DEEP + 60, MARBLE);
    put(room, {POND.east, POND.east + 130, POND.south, POND.north}, -DEEP, DEEP + 60, MARBLE);
}

/// Beds in the middle of the walks, and hedges where they end.
void _addHedges(RoomPlan& room) {
    _hedge(room, {WEST - 700, WEST, SOUTH, POND_SOUTH});
    _hedge(room, {WEST - 700, EAST, SOUTH - 700, SOUTH});
    // This hedge and the next leave a gap of 1700 around GATE_X, for a gate 1500 wide and its
    // frame.
    _hedge(room, {POND_EAST - 200, GATE_X - 850, NORTH, NORTH + 700});
    _hedge(room, {GATE_X + 850, EAST, NORTH, NORTH + 700});
    for (const Field& bed : {Field{-8000, -6600, -16400, -15300}, Field{-3900, -2700, -18900, -17300},
                             Field{0, 1000, -14600, -13400}, Field{POND_EAST, GATE_X - 900, -12450, NORTH}}) {
        _hedge(room, bed, 420, true);
        // The flowers fill the bed 160 in from its edge and stand 140 above the hedge of 420,
        // which hides their sides.
        put(room, {bed.west + 160, bed.east - 160, bed.south + 160, bed.north - 160}, 0, 560, BLOSSOM);
    }
    for (const PlanPoint at : {PlanPoint{-11500, -18000},
                               {-10900, -15600},
                               {-7000, -21900},
                               {-3500, -22300},
                               {-11800, -11200},
                               {-7700, -10500},
                               {-300, -9900}}) {
        plantTree(room, at, 3900, at.x < -11000 || at.x > -1000 ? BLOSSOM : HEDGE);
    }
    room.props.push_back(block(-1700, -19500, 1500, 420, 440, MARBLE)); // a bench
}

void _addSubstation(RoomPlan& room) {
    put(room, {WALL, 9000, SOUTH - 900, NORTH + 300}, 0, 3300, STATION);
    put(room, {WALL - 60, 9000, SOUTH - 900, NORTH + 300}, 3300, 260, STEEL);
    constexpr float FAN_ABOVE = 1980, REACH = 330;
    // The shaft is 50 smaller than its steel frame on each side, and its face stands 4 farther
    // out, or the frame would cover it. Both are centred 1980 up, where the turning fan belongs.
    for (const float z : {-15510.0f, -19500.0f}) {
        put(room, {WALL - 22, WALL, z - REACH, z + REACH}, FAN_ABOVE - REACH, 2 * REACH, STEEL);
        put(room, {WALL - 26, WALL, z - REACH + 50, z + REACH - 50}, FAN_ABOVE - REACH + 50, 2 * REACH - 100,
            SHAFT);
    }
    // Hangs over the substation's door, which is at z -17500 too; the two have to be moved
    // together.
    room.props.push_back(globe(WALL - 40, -17500, 130, SIGN, {.above = 2600, .blocks = false}));
    for (const auto& [z, height] : {std::pair{-20900.0f, 1780.0f}, {-22600.0f, 2080.0f}}) {
        room.props.push_back(pillar(1000, z, 330, height, MASONRY, {.blocks = false}));
        room.props.push_back(pillar(1000, z, 370, 140, IRON, {.above = height - 240, .blocks = false}));
    }
    room.props.push_back(pillar(RED_LIGHT.x, RED_LIGHT.z, 60, 1300, IRON));
    room.props.push_back(globe(RED_LIGHT.x, RED_LIGHT.z, 90, RED_GLASS, {.above = 1370, .blocks = false}));
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_FACES, .from = {-8100, -1600, -16250}, .at = {-7530, -1050, -17800}, .zoom = 250},
        // Its pond begins where the game begins to bend it.
        {.number = VIEW_POND, .from = {-9418, -3010, -13965}, .at = {-3240, 1762, -15713}, .zoom = 230},
        {.number = VIEW_LIGHT, .from = {-3000, -2809, -18700}, .at = {-5344, -1045, -18072}, .zoom = 200},
        {.number = VIEW_FANS, .from = {-5000, -2700, -17300}, .at = {1900, -900, -17700}, .zoom = 200},
        {.number = VIEW_WALK, .from = {-900, -2800, -14000}, .at = {-4100, -200, -17900}, .zoom = 200},
        {.number = VIEW_WEST, .from = {-3300, -2800, -17300}, .at = {-7600, -200, -14900}, .zoom = 200},
        {.number = VIEW_EAST, .from = {-3700, -2800, -16600}, .at = {400, -200, -13400}, .zoom = 200},
    };
    // Six parts: LIGHT, WALK and FANS in the south, WEST, POND and EAST in the north. The seven
    // lines below have to meet, or she could enter a part and keep the old view. The line at
    // WEST_PART stops at POND_SOUTH because the ground ends there. VIEW_FACES has no part and is
    // used by a caption.
    constexpr float WEST_PART = -5300, EAST_PART = -1500, SOUTH_PART = -15900;
    const auto addEastward = [&room](float west, float east, View left, View right) {
        changeViewAtZ(room, SOUTH_PART, west, east, left, right);
    };
    changeViewAtX(room, WEST_PART, SOUTH, SOUTH_PART, VIEW_LIGHT, VIEW_WALK);
    changeViewAtX(room, WEST_PART, SOUTH_PART, POND_SOUTH, VIEW_WEST, VIEW_POND);
    changeViewAtX(room, EAST_PART, SOUTH, SOUTH_PART, VIEW_WALK, VIEW_FANS);
    changeViewAtX(room, EAST_PART, SOUTH_PART, NORTH, VIEW_POND, VIEW_EAST);
    addEastward(WEST, WEST_PART, VIEW_WEST, VIEW_LIGHT);
    addEastward(WEST_PART, EAST_PART, VIEW_POND, VIEW_WALK);
    addEastward(EAST_PART, EAST, VIEW_EAST, VIEW_FANS);
}

void _addTexts(RoomPlan& room) {
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_SHUT, "No lock. The sign above it is the altar's,\nbehind the pyramid.");
    say(room, CAPTION_SHE_RUNS,
        {silence(1, 10), silence(0, 90),
         CaptionText{.text = "So bright... It's calling. Can't you hear it?",
                     .speaker = CAPTION_YREL,
                     .cue = 2,
                     .view = VIEW_FACES},
         CaptionText{
             .text = "No... no! Not in my head!", .speaker = CAPTION_YREL, .cue = 3, .view = VIEW_FACES},
         silence(4, 45, VIEW_FACES), kesraSays("Yrel! Wait!", {.cue = 5, .view = VIEW_WALK}),
         kesraSays("She's running for the bridge.", {.cue = 6})});
    say(room, CAPTION_SHORE, "There, on the bridge! Something climbs out\nof the water.");
    say(room, CAPTION_FANS, "Two fans, and one of them scrapes. So there\nis power behind this wall.");
    say(room, CAPTION_SHORE_LATER, "The lake lies still again.");
    say(room, CAPTION_LIGHT, "A warning light. It has warned for years,\nand nobody came.");
    say(room, CAPTION_LIGHT_AFTER_NURSERY, "Now I know what it warned of.");
    say(room, CAPTION_FANS_AFTER_NURSERY, "They blow the air down to the children.\nI couldn't have known.");
    // The number after the caption is the way she faces: 0 north to the bridge, 1024 east to the
    // fans, 2048 south to the light. The later versions of these texts have no look of their own
    // here.
    addLook(room, {-3500, -13000}, 1500, 900, CAPTION_SHORE, 0, TO_ROOM);
    addLook(room, {EAST - 500, -15500}, 900, 1300, CAPTION_FANS, 1024, TO_ROOM);
    addLook(room, {RED_LIGHT.x, RED_LIGHT.z + 750}, 1300, 900, CAPTION_LIGHT, 2048, TO_ROOM);
}

RoomPlan _garden() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceGarden};
    room.outline = {{WEST, SOUTH},      {WEST, POND_SOUTH}, {POND_EAST, POND_SOUTH},
                    {POND_EAST, NORTH}, {EAST, NORTH},      {EAST, SOUTH}};
    begin(room, "verdance_garden", "VerdanceGarden");
    // Has to follow begin, which puts in the surface that is renamed here.
    room.surfaces.back().name = "GravelSurface";
    room.footsteps = {{"GravelFootstepSounds", STEPS_ON_SAND}};
    _addGround(room);
    _addHedges(room);
    _addSubstation(room);
    // .at counts from the corner where the wall starts. The bridge's wall starts at POND_EAST, so
    // 2500 gives x -2000; the substation's starts at NORTH and runs south, so 6000 gives z -17500.
    room.doors = {{.wall = WALL_OF_BRIDGE,
                   .at = GATE_X - POND_EAST,
                   .entry = 1,
                   .toArea = area::VerdanceBridge,
                   .toEntry = 2,
                   .view = VIEW_POND,
                   .width = 1500,
                   .leaf = GATE,
                   .frame = MARBLE},
                  {.wall = WALL_OF_SUBSTATION,
                   .at = NORTH + 17500,
                   .entry = 2,
                   .toArea = area::VerdanceSubstation,
                   .toEntry = 1,
                   .view = VIEW_FANS,
                   .mapFlagId = GAME_FLAG_MAP_MARK_GARDEN_SUBSTATION,
                   .width = 1400,
                   .leaf = STEEL,
                   .frame = IRON}};
    // Numbered after the two doors' entries. The spot is west of -5300 and south of -15900, so its
    // view must be VIEW_LIGHT; the second saved game starts here through .warp = 3.
    room.entries = {{.number = 3, .at = {-7700, -18100}, .yaw = 400, .view = VIEW_LIGHT}};
    _addViews(room);
    _addTexts(room);
    room.rewards = {{.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND}}};
    room.hints = {{OBJECTIVE_GARDEN_REACHED, "Yrel ran off towards the bridge. Follow her."}};
    return room;
}
const RoomContent _gGarden(_garden);

/// A fan of 64 by 64 texels, in front of its shaft: nothing is drawn where a texel is 0.
void _addFan(DiscBuilder& discs) {
    constexpr s32 SIDE = 64, BLADES = 5;
    constexpr DiscPlace FILE = {.archive = STAGE_VERDANCE, .folder = area::VerdanceGarden * 100 + 1};
    std::vector<u16> words(SIDE * SIDE / 2);
    for (s32 y = 0; y != SIDE; y++) {
        for (s32 x = 0; x != SIDE; x++) {
            const float across = static_cast<float>(x) - 31.5f, down = static_cast<float>(y) - 31.5f;
            const float radius = std::hypot(across, down);
            // Counts blades around the hub; the part after the point tells how far into a blade
            // the texel is. The radius adds to the angle, which bends the blades. At x 47, y 31
            // the radius is 15.5 and turn 5.27, so blade is 0.27 and level 4 + 4 = 8.
            const float turn = (std::atan2(down, across) / radians(360) + 1 + radius / 260) * BLADES;
            const float blade = turn - std::floor(turn);
            const bool isHub = radius<7, isRim = radius> 28.5f && radius < 31.5f;
            // The order matters: the rim wins where it overlaps the blades, between 28.5 and 29.
            // Blades get 4 to 13, and the gaps and corners stay 0, so the shaft shows through.
            const s32 level = isHub                          ? 15
                              : isRim                        ? 9
                              : radius < 29 && blade < 0.58f ? 4 + static_cast<s32>(blade * 16)
                                                             : 0;
            // Two texels share a word, the even x in the low byte. The word is only added to,
            // which works because the vector starts out as zeros.
            words[static_cast<size_t>(y * SIDE + x) / 2] |= static_cast<u16>(level << (x & 1) * 8);
        }
    }
    std::array<u16, 256> colors = {};
    for (u16 level = 1; level != 16; level++) {
        // Level 1 gives 4 and level 15 gives 25, within the 31 that five bits hold. Entry 0 is
        // skipped to stay clear.
        const u16 grey = static_cast<u16>(3 + level * 3 / 2);
        colors[level] = static_cast<u16>(grey | grey << 5 | grey << 10);
    }
    // The width is counted in words, so 64 texels are 32.
    discs.addChunk(FILE, paletteChunk(768, 0, SIDE / 2, SIDE, words));
    discs.addChunk(FILE, paletteChunk(0, 271, 256, 1, colors));
}
const DiscContent _gFan(_addFan);

std::vector<SavedGame> _makeGames() {
    SavedGame game = {.card = "lake",
                      .name = "the garden",
                      .location = placeIn(STAGE_VERDANCE, area::VerdanceGarden, {.view = VIEW_POND}),
                      .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                      .items = {INVENTORY_ITEM_RECOVERY_3}};
    // A copy, so the weapon and items carry over, and later changes to game above this line reach
    // both.
    SavedGame yrel = game;
    yrel.card = "yrel";
    yrel.name = "the garden: Yrel";
    yrel.location =
        placeIn(STAGE_VERDANCE, area::VerdanceGarden, {.view = VIEW_LIGHT, .warp = 3, .variant = 2});
    yrel.flags = {GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED, {GAME_FLAG_B6_NURSERY_PROGRESS, 2}};
    return {game, yrel};
}
const SavedGameContent _gGames(_makeGames);

/// Behind the wall something hums, and the fans turn. A flash, and what rings after it.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    Sound fans = at(34, repeated(6, 260, whoosh(180, 240, 240)));
    fans.loops = true;
    return roomSounds(STAGE_VERDANCE, area::VerdanceGarden,
                      {{3, at(38, hum(62, 1.5f))},
                       {4, fans},
                       {7, whoosh(400, 2900, 900) + chime(1400, 1300)},
                       {8, at(60, chime(1400, 1800)) + later(300, at(40, chime(1180, 1500)))}});
});

} // namespace
