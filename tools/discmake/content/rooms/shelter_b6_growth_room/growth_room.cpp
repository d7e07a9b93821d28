// The growth room: a long hall with a glass at each side, row after row. They get taller toward the far end,
// where the last one is small and open, and beside it is the way out. Fog comes from a recess in the west.
#include "discmake/content/content.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/view_changes.h"
#include "discmake/content/rooms/shelter_b6_nursery/nursery_plan.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/verdance/verdance_areas.h"

namespace {

constexpr float WIDE = 5000, SOUTH = -4300, NORTH = 10000, HEIGHT = 3700;
constexpr float ROW_WEST = 500, ROW_EAST = WIDE - 500, FIRST_ROW = 8000, ROW_TO_ROW = 1900;
constexpr s32 ROWS = 6;
// The 5 is ROWS - 1 written out, which gives z = 8000 - 5 * 1900 = -1500. _addRows leaves out the
// tall glass where row == ROWS - 1, so with another ROWS and the same 5 the small glass would land
// among the others and leave a gap at the end.
constexpr PlanPoint LAST_GLASS = {ROW_EAST, FIRST_ROW - 5 * ROW_TO_ROW};

constexpr float RECESS_SOUTH = 2950, RECESS_NORTH = 5250, RECESS_WEST = -1050;

enum Wall : u32 { WALL_RECESS = 2, WALL_NORTH = 5, WALL_EAST, WALL_SOUTH };
/// The last two are shown while they talk: the smallest glass, and the way out.
enum View : u8 { VIEW_WAY_IN = 2, VIEW_ROWS, VIEW_FAR_ROWS, VIEW_EXIT, VIEW_LAST_GLASS, VIEW_LIFT };

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(76, 92, 90),
                          .other = color(46, 58, 58),
                          .size = 620,
                          .gloss = 0.28f};
constexpr Finish WALLS = {.pattern = Pattern::PANELS,
                          .color = color(92, 108, 106),
                          .other = color(54, 68, 68),
                          .size = 1250,
                          .gloss = 0.12f};
constexpr Finish CEILING = {.color = color(40, 50, 50)};
constexpr Finish STEEL = {.color = color(122, 134, 134), .gloss = 0.3f};
constexpr Finish DARK_STEEL = {.color = color(50, 58, 60), .gloss = 0.2f};
constexpr Finish BROTH = {.pattern = Pattern::GLOW, .color = color(48, 126, 104)};
constexpr Finish EMPTY_GLASS = {.color = color(96, 130, 128), .gloss = 0.5f};
constexpr Finish SHADE = {.color = color(22, 50, 44)};
constexpr Finish CYAN_LAMP = {.pattern = Pattern::GLOW, .color = color(90, 224, 220)};
constexpr Finish WHITE_LAMP = {.pattern = Pattern::GLOW, .color = color(232, 236, 230)};
constexpr Finish YELLOW_LAMP = {.pattern = Pattern::GLOW, .color = color(232, 214, 70)};
constexpr Finish RED_LAMP = {.pattern = Pattern::GLOW, .color = color(226, 60, 44)};
constexpr Finish GRATING = {
    .pattern = Pattern::GRATING, .color = color(30, 36, 38), .other = color(96, 108, 108), .size = 160};

void _put(RoomPlan& room, PlanPoint at, float radius, float above, float height, const Finish& finish,
          bool blocks = false) {
    room.props.push_back(pillar(at.x, at.z, radius, height, finish, {.above = above, .blocks = blocks}));
}

/// On a foot, and hung from the ceiling by its pipe. Whatever grew in there is a shade.
void _addGlass(RoomPlan& room, PlanPoint at, float height) {
    // Four pillars stand on one another: foot, broth, lid, pipe. The pipe takes what is left to
    // the ceiling: for a height of 620 that is 3700 - 320 - 620 - 220 = 2540, for 1920 it is 1240.
    // A height of 3160 or more would leave it nothing.
    constexpr float FOOT = 320, LID = 220;
    _put(room, at, 430, 0, FOOT, DARK_STEEL, true);
    _put(room, at, 360, FOOT, height, BROTH);
    _put(room, at, 430, FOOT + height, LID, STEEL);
    _put(room, at, 90, FOOT + height + LID, HEIGHT - FOOT - height - LID, DARK_STEEL);
    // +1 for the west row and -1 for the east one, so that the shade is on the side toward the
    // aisle, where she walks. The head grows with the glass: 620 * 0.13 is about 81, 1920 * 0.13
    // about 250.
    const float way = at.x < WIDE / 2 ? 1.0f : -1.0f, head = height * 0.13f;
    // The broth is a pillar of radius 360 and would cover a shape wholly inside it. The head's
    // centre is set back from 362 by 0.6 of its radius, so 0.4 of it, plus 2, bulges out: about 34
    // for a head of 81.
    room.props.push_back(globe(at.x + way * (362 - head * 0.6f), at.z, head, SHADE,
                               {.above = FOOT + height * 0.66f, .blocks = false}));
    room.props.push_back(block(at.x + way * 340, at.z, 60, height * 0.2f, height * 0.52f, SHADE,
                               {.above = FOOT + height * 0.06f, .blocks = false}));
}

void _addRows(RoomPlan& room) {
    // Row 0 is the northernmost, with glasses of 620. From there a row stands 1900 further south
    // and is 260 taller than the one before, up to 620 + 5 * 260 = 1920, which stands in the west
    // alone.
    for (s32 row = 0; row != ROWS; row++) {
        const float z = FIRST_ROW - ROW_TO_ROW * static_cast<float>(row);
        for (const float x : {ROW_WEST, ROW_EAST}) {
            // Comparing floats with == holds here, since LAST_GLASS.x and the second x are the
            // same constant, ROW_EAST.
            const bool isLast = x == LAST_GLASS.x && row == ROWS - 1;
            if (!isLast) {
                _addGlass(room, {x, z}, 620 + 260 * static_cast<float>(row));
            }
            const float lamp = x < WIDE / 2 ? x + 430 : x - 430;
            room.props.push_back(
                block(lamp, z, 30, 90, 60, isLast ? RED_LAMP : CYAN_LAMP, {.above = 160, .blocks = false}));
            addLight(room, {x < WIDE / 2 ? x + 900 : x - 900, z}, 1100, color(80, 214, 190), 0.42f, 500,
                     2700);
        }
    }
    // Small, open and dry
    _put(room, LAST_GLASS, 430, 0, 320, DARK_STEEL, true);
    _put(room, LAST_GLASS, 360, 320, 60, EMPTY_GLASS);
    // A pane on the wall's side, from x = 4720 to 4780, in place of a full column: toward the
    // aisle the glass is open. It ends at 1380 and the lid hangs at 2300, with 920 of air between
    // them.
    room.props.push_back(
        block(LAST_GLASS.x + 250, LAST_GLASS.z, 60, 520, 1000, EMPTY_GLASS, {.above = 380, .blocks = false}));
    _put(room, {LAST_GLASS.x, LAST_GLASS.z}, 430, 2300, 200, STEEL);
    _put(room, {LAST_GLASS.x, LAST_GLASS.z}, 90, 2500, HEIGHT - 2500, DARK_STEEL);
}

/// Whatever makes the fog fills the recess up to the gratings.
void _addRecess(RoomPlan& room) {
    // The block is 900 deep, from the back at -1050 to -150. Its top at 1000 is below the
    // gratings, which begin at 1120, so they stay in sight.
    constexpr float HIGH = 1000, DEEP = -RECESS_WEST - 150;
    room.props.push_back(block(RECESS_WEST + DEEP / 2, (RECESS_SOUTH + RECESS_NORTH) / 2, DEEP,
                               RECESS_NORTH - RECESS_SOUTH, HIGH, DARK_STEEL));
    for (const float z : {3700.0f, 4700.0f}) {
        room.panels.push_back({.wall = WALL_RECESS,
                               .at = z - RECESS_SOUTH,
                               .above = 1120,
                               .width = 620,
                               .height = 560,
                               .finish = GRATING,
                               .frame = 60,
                               .frameFinish = STEEL});
        room.props.push_back(block(-190, z, 20, 560, 40, CYAN_LAMP, {.above = 860, .blocks = false}));
    }
    addLight(room, {-350, 4100}, 2300, color(80, 214, 190), 0.4f, 500, 2400);
}

void _addWalls(RoomPlan& room) {
    // The window by which they come in
    room.panels.push_back({.wall = WALL_NORTH,
                           .at = WIDE / 2,
                           .above = 850,
                           .width = 1500,
                           .height = 1450,
                           .finish = {.color = color(14, 16, 18)},
                           .frame = 90,
                           .frameFinish = STEEL});
    room.doors = {{.wall = WALL_SOUTH,
                   .at = WIDE / 2,
                   .entry = 0,
                   .view = VIEW_EXIT,
                   .leaf = STEEL,
                   .frame = DARK_STEEL}};
    room.panels.push_back({.wall = WALL_SOUTH,
                           .at = WIDE / 2,
                           .above = 2330,
                           .width = 700,
                           .height = 130,
                           .finish = WHITE_LAMP,
                           .frame = 0});
    // The south wall runs from east to west, so its .at counts from the corner at WIDE: 5000 -
    // 3260 = 1740 puts the small lamp at x = 3260, 760 east of the door's middle.
    room.panels.push_back({.wall = WALL_SOUTH,
                           .at = WIDE - 3260,
                           .above = 1140,
                           .width = 100,
                           .height = 100,
                           .finish = YELLOW_LAMP,
                           .frame = 40,
                           .frameFinish = STEEL});
}

/// Where she walks, all look to the far end: the way out has a white lamp.
void _addViews(RoomPlan& room) {
    const auto add = [&room](View number, Point from, Point at, s32 zoom = 225) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom});
    };
    // Heights are negative in these points, though props and panels count theirs upward: -3300 is
    // 400 below the ceiling at 3700.
    add(VIEW_WAY_IN, {3300, -3300, 12300}, {2350, -700, 6900});
    add(VIEW_ROWS, {1700, -3200, 8800}, {2650, -700, 3400});
    add(VIEW_FAR_ROWS, {3300, -3200, 5400}, {2350, -700, 0});
    add(VIEW_EXIT, {1900, -3100, 2300}, {2600, -600, -2900});
    // From beside the glass: she looks at it, and so does Yrel, who has followed her.
    add(VIEW_LAST_GLASS, {4900, -1800, -550}, {3630, -950, -1345}, 190);
    add(VIEW_LIFT, {1300, -1900, -1000}, {2750, -1000, -4100});
    // The first view is for the greater z, the second for the smaller. These three lines span the
    // whole width, so she can't walk past one without the change. The entry at z = 8500 is north
    // of them all and so has to name VIEW_WAY_IN.
    changeViewAtZ(room, 6300, 0, WIDE, VIEW_WAY_IN, VIEW_ROWS);
    changeViewAtZ(room, 2900, 0, WIDE, VIEW_ROWS, VIEW_FAR_ROWS);
    changeViewAtZ(room, -300, 0, WIDE, VIEW_FAR_ROWS, VIEW_EXIT);
}

// --- What is said, and where

void _addPlaces(RoomPlan& room) {
    // YREL and EXIT are parameters of room actions. LAST and GLASS go to addLook and equal the
    // captions LAST_GLASS_SEEN and GLASS in _addTexts. That enum counts on from EXIT = 11 to GLASS
    // = 16, so a caption put in between must change the 16 here as well.
    constexpr u8 YREL = 1, EXIT = 2, LAST = 1, GLASS = 16;
    // The code moves the first one along with Yrel.
    room.actions.push_back({.middle = {2800, 8600},
                            .width = 1300,
                            .depth = 1300,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = YREL,
                            .facing = FACING_THE_MIDDLE,
                            .number = 0});
    room.actions.push_back({.middle = {WIDE / 2, -3750},
                            .width = 1500,
                            .depth = 900,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = EXIT,
                            .facing = FACING_SOUTH});
    addLook(room, {LAST_GLASS.x - 750, LAST_GLASS.z}, 700, 900, LAST, FACING_EAST, TO_ROOM);
    // Of the full glasses just four can be looked at, those at z = 6100 and z = 2300. The place to
    // stand reaches from 400 to 1100 off the middle of the glass, so it begins at the rim of the
    // foot.
    for (const float z : {FIRST_ROW - ROW_TO_ROW, FIRST_ROW - 3 * ROW_TO_ROW}) {
        addLook(room, {ROW_WEST + 750, z}, 700, 900, GLASS, FACING_WEST, TO_ROOM);
        addLook(room, {ROW_EAST - 750, z}, 700, 900, GLASS, FACING_EAST, TO_ROOM);
    }
}

void _addTexts(RoomPlan& room) {
    enum Caption : u8 {
        LAST_GLASS_SEEN = 1,
        TALK,
        EXIT = 11,
        YREL_AGAIN,
        YREL_EARLY,
        YREL_ILL,
        YREL_AFTERWARDS,
        GLASS,
        GLASS_LATER,
    };
    // The page of EXIT that offers the lift has this key, the refusal has the default of 0. Unlike
    // LAST_GLASS_SEEN, EXIT gets no head here that picks a page by a flag.
    constexpr u8 IS_OPEN = 1;
    const auto she = [](std::string_view text, u8 key = 0, u8 view = 0) {
        return CaptionText{.text = text, .key = key, .speaker = CAPTION_KESRA, .view = view};
    };
    const auto yrel = [](std::string_view text) { return spoken(CAPTION_YREL, text); };
    say(room, LAST_GLASS_SEEN,
        {she("The last one is small, and open.\n[11:Ask Yrel about it]    [12:Go on]"),
         she("This was hers. It has the size of a child.", 1)});
    // The flag picks the page: until the talk about the glass has been seen it is key 0 with the
    // offer to ask, afterwards key 1.
    room.captions[LAST_GLASS_SEEN].head = {.kind = CAP_COMMAND_BY_FLAG,
                                           .flagLow = GAME_FLAG_GROWTH_ROOM_YREL_TALK_SEEN};
    say(room, TALK,
        told({she("Were you in there, Yrel?", 0, VIEW_LAST_GLASS), yrel("Not any more. It got too small."),
              she("And the others?"), yrel("They got taller. Nobody asked them, either.")}));
    say(room, EXIT,
        {she("Not without Yrel. She can't run as I do."),
         she("A lift. It smells of grass up there.\n[11:Go up with Yrel]    [12:Stay]", IS_OPEN, VIEW_LIFT)});
    say(room, YREL_AGAIN, {yrel("Can we go?")});
    say(room, YREL_EARLY,
        told({she("The air is bad here. To the far end, and stay\nnear me."),
              yrel("I know the way. I never wanted to.")}));
    say(room, YREL_ILL,
        told({she("Yrel! Hold on. To the far end, quickly."), yrel("It burns. It always does.")}));
    say(room, YREL_AFTERWARDS, told({she("You'll see a real garden."), yrel("With a sun that has a face?")}));
    say(room, GLASS, "Something floats in there. It has fingers.");
    say(room, GLASS_LATER, "They would all have had my face.");
    room.hints = {
        {OBJECTIVE_B6_GROWTH_ROOM_REACHED,
         "The growth room's air makes Yrel ill. Stay near\nher, and leave with her at the far end."}};
}

RoomPlan _growthRoom() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::ShelterB6GrowthRoom};
    room.outline = {{0, SOUTH},
                    {0, RECESS_SOUTH},
                    {RECESS_WEST, RECESS_SOUTH},
                    {RECESS_WEST, RECESS_NORTH},
                    {0, RECESS_NORTH},
                    {0, NORTH},
                    {WIDE, NORTH},
                    {WIDE, SOUTH}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = CEILING;
    room.ambient = {0.075f, 0.095f, 0.09f};
    _addRecess(room);
    _addWalls(room);
    _addRows(room);
    _addViews(room);
    _addPlaces(room);
    _addTexts(room);
    // The nursery's door leads to entry 1 of this area, so the number has to stay.
    room.entries = {{.number = 1, .at = {2200, 8500}, .yaw = 2048, .view = VIEW_WAY_IN}};
    return room;
}
const RoomContent _gGrowthRoom(_growthRoom);

const DiscContent _gFog([](DiscBuilder& discs) {
    nursery_plan::addDust(discs, area::ShelterB6GrowthRoom, {5, 5, 4});
});

/// The bad air takes Kesra's breath, and Yrel cries out: two sounds each, as chance will have it.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_VERDANCE, area::ShelterB6GrowthRoom,
                      {{3, breath(520, 260) + later(330, breath(480, 300))},
                       {4, scream(430, 330, 260) + later(300, breath(500, 240))},
                       {5, scream(980, 620, 420)},
                       {6, scream(900, 520, 560)}});
});

std::vector<SavedGame> _makeGames() {
    // It starts where the nursery is over: the nursery's own game sets neither its progress nor
    // its talk count. A flag in braces comes with a value, the others are just named.
    return {{.card = "nursery",
             .name = "the growth room",
             .location = placeIn(STAGE_VERDANCE, area::ShelterB6GrowthRoom, {.view = VIEW_WAY_IN}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_3},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                       GAME_FLAG_COMPANION_3_SCHEDULE,
                       {GAME_FLAG_B6_NURSERY_PROGRESS, 2},
                       GAME_FLAG_B6_NURSERY_TALK_COUNT}}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
