// The round room of her dream: twelve bulbs hang over a stage, like a crown for whoever stands there. Behind
// it somebody has a desk, and watches.
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/drift_pictures.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/effects/effect_cells.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <iterator>

namespace {

// The room has two states: the bulbs are whole in the first and burst in the second. Props and
// lamps that name no state belong to both.
constexpr PlanStates LIT = inStates(1), BROKEN = inStates(2);
enum View : u8 { VIEW_ROOM = 2, VIEW_GIRL, VIEW_LAMPS, VIEW_DESK, VIEW_FACE };

constexpr PlanPoint MIDDLE = {5100, 2900}, MARK = {5140, 3010}; // the game counts on the second one
// A regular eight-sided room: CORNER is HALF times the tangent of 22.5 degrees, 2600 * 0.4142 =
// 1077, so straight and slanting walls are both about 2154 long. Change HALF, and CORNER has to
// follow.
constexpr float HALF = 2600, CORNER = 1077, HEIGHT = 2900;

constexpr Finish TILES = {.pattern = Pattern::TILES,
                          .color = color(120, 132, 136),
                          .other = color(74, 86, 92),
                          .size = 420,
                          .gloss = 0.25f};
constexpr Finish WHITE_TILES = {.pattern = Pattern::TILES,
                                .color = color(176, 190, 190),
                                .other = color(112, 126, 130),
                                .size = 260,
                                .gloss = 0.2f};
constexpr Finish STEEL = {.color = color(120, 126, 132), .gloss = 0.4f};
constexpr Finish WIRE = {.color = color(30, 32, 36)};
constexpr Finish BULB = {.pattern = Pattern::GLOW, .color = color(250, 250, 244)};
constexpr Finish SOCKET = {.color = color(58, 54, 50), .gloss = 0.2f};
constexpr Finish WALL_LAMP = {.pattern = Pattern::GLOW, .color = color(190, 214, 220)};
constexpr Finish WARNING = {.pattern = Pattern::GLOW, .color = color(220, 50, 40)};
constexpr Finish DARK_GLASS = {.color = color(20, 28, 34), .gloss = 0.7f};

/// In the order in which they burst. Only eleven can be taken out of the picture by themselves.
constexpr PlanPoint BULBS[] = {{4950, 2570}, {5170, 2570}, {5340, 2700}, {5410, 2900},
                               {5340, 3100}, {5170, 3230}, {4950, 3230}, {4770, 3100},
                               {4690, 2900}, {4770, 2700}, {4900, 2900}, {5200, 2900}};
constexpr size_t WITHOUT_PICTURE = 6;

// A bulb hangs in parts around ABOVE, none of which blocks anybody. The wire starts at 1810 and is
// 2900 - 1750 - 60 = 1090 long, so it ends at the ceiling, and follows HEIGHT by itself.
void _addBulbs(RoomPlan& room) {
    constexpr float ABOVE = 1750, RADIUS = 52;
    for (size_t i = 0; i != std::size(BULBS); i++) {
        const PlanPoint& at = BULBS[i];
        room.props.push_back(
            pillar(at.x, at.z, 9, HEIGHT - ABOVE - 60, WIRE, {.above = ABOVE + 60, .blocks = false}));
        room.props.push_back(pillar(at.x, at.z, 30, 70, SOCKET, {.above = ABOVE + 25, .blocks = false}));
        room.props.push_back(
            globe(at.x, at.z, RADIUS, BULB, {.above = ABOVE, .blocks = false, .states = LIT}));
        // The cover has the globe's place and size, but belongs to VIEW_LAMPS, which is set to
        // state 2, where the LIT globes are gone. Batches run from 1 to 11 without a hole: bulb 5
        // gets 6, bulb 6 is passed over, bulb 7 gets 7.
        if (i != WITHOUT_PICTURE) {
            const u8 batch = static_cast<u8>(i < WITHOUT_PICTURE ? i + 1 : i);
            room.props.push_back(
                globe(at.x, at.z, RADIUS, BULB,
                      {.above = ABOVE, .blocks = false, .coverIn = VIEW_LAMPS, .batch = batch}));
        }
    }
}

// Only the lower box is told to block. The narrower one on it starts at x = 7240 and leaves a
// strip of the top free from 7020 on, where the four warning lamps sit.
void _addDesk(RoomPlan& room) {
    addBox(room, {7250, 2900}, 460, 2300, 0, 860, STEEL, true);
    addBox(room, {7360, 2900}, 240, 2300, 860, 160, STEEL);
    // Their light is the game's.
    for (const float z : {2000.0f, 2600.0f, 3200.0f, 3800.0f}) {
        room.props.push_back(globe(7090, z, 30, WARNING, {.above = 880, .blocks = false}));
    }
    room.props.push_back(globe(7460, 2900, 70, WALL_LAMP, {.above = 2280, .blocks = false}));
    // A window behind it, and nobody to be seen in there
    room.panels.push_back({.wall = 4,
                           .at = CORNER,
                           .above = 1150,
                           .width = 1900,
                           .height = 1000,
                           .finish = DARK_GLASS,
                           .frameFinish = STEEL});
}

CaptionText _girl(std::string_view text, u8 view = 0) {
    return {.text = text, .cue = 1, .view = view};
}

RoomPlan _r08() {
    RoomPlan room = {.stage = STAGE_SALTREACH, .area = area::SaltreachR08};
    const auto corner = [](float x, float z) { return PlanPoint{MIDDLE.x + x, MIDDLE.z + z}; };
    // Walls are counted by the corner they start from: wall 4 runs from the fifth corner to the
    // sixth, the side behind the desk at x = 7700. Another order here would move the window to
    // another wall.
    room.outline = {corner(-HALF, -CORNER), corner(-HALF, CORNER), corner(-CORNER, HALF),
                    corner(CORNER, HALF),   corner(HALF, CORNER),  corner(HALF, -CORNER),
                    corner(CORNER, -HALF),  corner(-CORNER, -HALF)};
    room.height = HEIGHT;
    room.floor = TILES;
    room.walls = WHITE_TILES;
    room.ceiling = {.color = color(54, 62, 66)};
    room.ambient = {0.09f, 0.11f, 0.13f};
    // The entry is west of the stage, and a yaw of 1024, a quarter turn, faces east towards it.
    room.entries = {{.number = 1, .at = {3360, 2976}, .yaw = 1024, .view = VIEW_ROOM}};
    // Around MARK, not around MIDDLE, which is 40 and 110 units away: the stage has to be under
    // the spot that counts.
    room.props.push_back(pillar(MARK.x, MARK.z, 560, 140, STEEL));
    room.props.push_back(pillar(MARK.x, MARK.z, 500, 4, WHITE_TILES, {.above = 140, .blocks = false}));
    _addBulbs(room);
    _addDesk(room);
    for (const PlanPoint& at :
         {corner(-2370, -980), corner(-2370, 980), corner(-980, 2370), corner(980, 2370), corner(2370, 980),
          corner(2370, -980), corner(980, -2370), corner(-980, -2370)}) {
        room.props.push_back(globe(at.x, at.z, 70, WALL_LAMP, {.above = 2150, .blocks = false}));
    }
    // One lamp gives the light of all twelve bulbs. The assignment replaces the whole list, so it
    // has to stay before the calls of addLight.
    room.lamps = {{.x = MIDDLE.x,
                   .z = MIDDLE.z,
                   .above = 2100,
                   .color = color(236, 246, 250),
                   .power = 1.2f,
                   .inner = 1600,
                   .outer = 5200,
                   .radius = 0,
                   .states = LIT}};
    // With the bulbs gone
    for (const PlanPoint& at :
         {corner(-1500, -1500), corner(-1500, 1500), corner(1500, 1500), corner(1500, -1500)}) {
        // Without the state these four would also shine while the bulbs do.
        addLight(room, at, 2100, color(150, 190, 214), 0.55f, 900, 4200).states = BROKEN;
    }
    // In a view y points down: the eye of VIEW_ROOM at -2400 is 2400 above the floor, while props
    // count their height upwards.
    room.views = {
        {.number = VIEW_ROOM, .from = {2800, -2400, 1400}, .at = {5000, -750, 3000}, .zoom = 176},
        {.number = VIEW_GIRL, .from = {4100, -700, 4650}, .at = {5140, -1050, 3010}, .zoom = 215},
        {.number = VIEW_LAMPS,
         .from = {4200, -1350, 4250},
         .at = {5120, -1500, 2950},
         .zoom = 240,
         .state = 2},
        {.number = VIEW_DESK, .from = {4700, -1900, 900}, .at = {7300, -1050, 3050}, .zoom = 215},
        {.number = VIEW_FACE,
         .from = {4950, -1560, 4250},
         .at = {5140, -1500, 3010},
         .zoom = 250,
         .state = 2},
    };
    // Caption 0 stays empty, so that the talk is number 1. Its first text says nothing and holds
    // VIEW_ROOM for at least 40 frames. VIEW_LAMPS comes just before she says that it is quiet.
    room.captions = {
        {},
        {.texts = {{.text = "", .view = VIEW_ROOM, .minFrames = 40},
                   _girl("You hear them, too. They hum.", VIEW_GIRL),
                   {.text = "All day, and all night. Somebody sits\nthere and counts.", .view = VIEW_DESK},
                   goesOn(30, VIEW_GIRL),
                   goesOn(70, VIEW_LAMPS),
                   _girl("Now it is quiet."),
                   {.text = "Who are you?", .speaker = CAPTION_KESRA, .cue = 1, .view = VIEW_FACE},
                   _girl("You know me. Go now. There is a man who\nwaits until you wake."),
                   goesOn(20)}}};
    return room;
}
const RoomContent _gR08(_r08);

/// What rises around her: large and soft, and gone in a moment.
float _artGlimmer(const ArtPoint& at) {
    // Reading the spark at 1.7 times the distance draws it smaller: the point at 0.5 gets what
    // artSpark has at 0.85. The 0.7 dims the result.
    return 0.7f * artSpark({1.7f * at.x, 1.7f * at.y, at.time, at.cell});
}
const DiscContent _gPages([](DiscBuilder& discs) {
    addDriftPictures(discs, {.archive = 2, .folder = 801}, {.sparks = {3, 5, 6}},
                     [](TexelPage&, TexelPage& second) {
                         paintCells(second, {768, 0, 128, 48, 48, 10, 5}, _artGlimmer);
                     });
});

std::vector<SavedGame> _makeGames() {
    // An entry in the flags is either a flag with its value, such as the chapter, or a flag alone.
    // The view is the one that the room's entry has.
    return {{.card = "desert",
             .name = "the room of her dream",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachR08, {.view = VIEW_ROOM}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT},
                       {GAME_FLAG_STORY_CHAPTER, CHAPTER_DESERT},
                       GAME_FLAG_GAS_STATION_MAIN_STREET_BLOCKED,
                       GAME_FLAG_GENERAL_STORE_UNDERPASS_BLOCKED}}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
