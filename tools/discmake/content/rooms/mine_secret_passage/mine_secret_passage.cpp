// The mine's secret passage: a bore through the rock that somebody has lined with concrete. It bends to the
// east, where a small car waits behind a gate. Before that an alcove lies aside, with a lamp and supplies.
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "stages/shelter/shelter_areas.h"

namespace {

// Builds the plan of an L-shaped room, two saved fights and a bank of four sounds. _passage lays
// out the shell, surfaces and doors, and hands the same RoomPlan by reference to the functions
// that add lamps, furniture, hidden cover, views and texts. The corner coordinates tie these
// together: outline, ribs, doors and view boundaries are reckoned from them, while many lamps have
// plain numbers and must be moved by hand. x grows to the east and z to the north; heights of
// props count up from the floor. The global content objects take over what the functions make.
constexpr float WEST = -100, BEND_EAST = 3100, EAST = 21000;
constexpr float SOUTH = 1900, BEND_NORTH = 4900, NORTH = 14700;
constexpr float ALCOVE_WEST = 16200, ALCOVE_EAST = 17900, ALCOVE_SOUTH = 100;
constexpr float CEILING = 2600; // stalkers hang from it
constexpr float CHANNEL_WEST = 17900, CHANNEL_NORTH = 2700, CHANNEL_DEPTH = 620;
// A wall has the index of the outline point it starts at: 1 runs from {WEST, NORTH} to {BEND_EAST,
// NORTH}, 4 from {EAST, BEND_NORTH} to {EAST, SOUTH}. A point put into the outline before them
// shifts these numbers.
enum Wall : u32 { WALL_OF_CAVERN = 1, WALL_OF_CAR = 4 };

// Indices into room.surfaces, counted from 0, so the order of that list in _passage must stay as
// it is.
constexpr s16 SURFACE_METAL = 2, SURFACE_STONE = 3;
// Indices into room.captions. CAPTIONS must stay last, as it gives the size: the texts here use 2
// to 5, so the list gets 6 places.
enum Caption : u8 { CAPTION_CAR = 2, CAPTION_FIRST_VISIT, CAPTION_CHANNEL, CAPTION_SCRATCHES, CAPTIONS };
constexpr u8 VIEW_ALCOVE = 1, VIEW_PANEL = 8;

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(98, 94, 88),
                          .other = color(60, 58, 56),
                          .size = 1500,
                          .gloss = 0.15f};
constexpr Finish ROCK = {
    .pattern = Pattern::ROCK, .color = color(112, 96, 82), .other = color(70, 60, 54), .size = 900};
constexpr Finish LINING = {
    .pattern = Pattern::TILES, .color = color(122, 124, 118), .other = color(82, 84, 82), .size = 1250};
constexpr Finish EDGE = {
    .pattern = Pattern::PLANKS, .color = color(190, 150, 50), .other = color(44, 44, 46), .size = 160};
constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(86, 98, 104),
                          .other = color(190, 150, 50),
                          .size = 1050,
                          .gloss = 0.25f};
constexpr Finish IRON = {.color = color(66, 66, 68), .gloss = 0.2f};
constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(74, 78, 82),
                            .other = color(34, 36, 40),
                            .size = 200,
                            .gloss = 0.2f};
constexpr Finish WATER = {.pattern = Pattern::WATER,
                          .color = color(26, 34, 36),
                          .other = color(52, 62, 62),
                          .size = 600,
                          .gloss = 0.7f};
constexpr Finish CABLE = {.color = color(34, 32, 32)};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(206, 212, 214)};
constexpr Finish AMBER = {.pattern = Pattern::GLOW, .color = color(240, 166, 84)};
constexpr Finish CYAN = {.pattern = Pattern::GLOW, .color = color(90, 200, 210)};
constexpr Finish BLANKET = {.color = color(70, 76, 58)};
constexpr Finish CRATE = {
    .pattern = Pattern::PLANKS, .color = color(112, 90, 62), .other = color(62, 48, 34), .size = 200};

// --- Its lamps hang where the game lets them glow.

struct Bulb {
    PlanPoint at;
    float above;
};
constexpr Bulb ON_WALLS[] = {{{-60, 8770}, 2130},  {{3080, 8770}, 2130}, {{-60, 5300}, 2130},
                             {{3080, 5300}, 2130}, {{3520, 4880}, 2130}, {{7740, 4880}, 2130},
                             {{3520, 2010}, 2130}, {{7740, 2010}, 2130}};
constexpr Bulb UNDER_CEILING[] = {
    {{14920, 4090}, 2570}, {{16670, 4090}, 2570}, {{14920, 2340}, 2570}, {{16670, 2340}, 2570}};
constexpr Bulb IN_CHANNEL[] = {{{18550, 1950}, -310}, {{20660, 1950}, -310}};

// A lamp is made of two things that know nothing of each other: a glowing prop that is seen, and a
// light that brightens the room. Whoever moves a lamp has to change both. The eight globes on the
// walls share four lights, and the four under the ceiling share two.
void _addLamps(RoomPlan& room) {
    room.ambient = {0.045f, 0.047f, 0.052f};
    constexpr u32 WARM = color(255, 196, 120), WHITE = color(224, 234, 232);
    const auto shine = [&room](float x, float z, float above, u32 tint, float power, float outer) {
        addLight(room, {x, z}, above, tint, power, 600, outer);
    };
    const auto hang = [&room](const Bulb& bulb, float radius, const Finish& finish) {
        room.props.push_back(
            globe(bulb.at.x, bulb.at.z, radius, finish, {.above = bulb.above, .blocks = false}));
    };
    for (const Bulb& bulb : ON_WALLS) {
        hang(bulb, 75, AMBER);
    }
    // Two that hang opposite each other light one place.
    shine(1500, 8770, 2100, WARM, 0.95f, 5000);
    // The globes at {-60, 5300} and {3080, 5300} have their middle at x 1510, so one light at 1500
    // stands for both. Likewise z 2010 and 4880 lead to the 3450 of the next two lights.
    shine(1500, 5300, 2100, WARM, 0.9f, 4600);
    shine(3520, 3450, 2100, WARM, 0.85f, 4600);
    shine(7740, 3450, 2100, WARM, 0.95f, 5200);
    for (const Bulb& bulb : UNDER_CEILING) {
        hang(bulb, 110, TUBE);
    }
    shine(14920, 3200, 2300, WHITE, 1.0f, 5400);
    shine(16670, 3200, 2300, WHITE, 0.9f, 4600);
    for (const Bulb& bulb : IN_CHANNEL) {
        hang(bulb, 70, AMBER);
        shine(bulb.at.x, bulb.at.z + 150, bulb.above + 100, WARM, 0.7f, 2200);
    }
    const auto tube = [&room](float from, float to, float z, float above, const Finish& finish) {
        room.props.push_back(
            block((from + to) / 2, z, to - from, 50, 50, finish, {.above = above - 25, .blocks = false}));
    };
    tube(670, 1010, SOUTH + 30, 1780, TUBE);
    tube(18710, 19170, 4270, 2390, TUBE);
    tube(20060, 20510, 4270, 2390, TUBE);
    tube(20240, 20480, BEND_NORTH - 190, 990, CYAN);
    shine(18940, 4000, 2300, WHITE, 0.7f, 3600);
    shine(20300, 3900, 2300, WHITE, 0.9f, 3600);
    room.props.push_back(block(698, 10550, 50, 370, 50, TUBE, {.above = CEILING - 50, .blocks = false}));
    // Over the cavern's door, and in the alcove
    room.props.push_back(block(1400, NORTH - 70, 660, 60, 60, TUBE, {.above = 2380, .blocks = false}));
    shine(1400, 13600, 2350, WHITE, 0.9f, 4600);
    room.props.push_back(globe(17050, 700, 80, AMBER, {.above = 2150, .blocks = false}));
    // The cable starts at the top of the globe, 2150 + 80 = 2230, and its length of 370 ends at
    // the ceiling of 2600.
    room.props.push_back(pillar(17050, 700, 18, 370, CABLE, {.above = 2230, .blocks = false}));
    shine(17050, 700, 2100, WARM, 1.0f, 3600);
}

// --- What stands there. Creatures need the middle, and the ceiling.

constexpr PlanPoint ROUNDS = {17560, 950}, BED = {16520, 650};

void _furnish(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    const auto seen = [](float above) { return PropStyle{.above = above, .blocks = false}; };
    // Cables from lamp to lamp, and ribs of concrete
    add(block(WEST + 30, 8000, 40, 12600, 50, CABLE, seen(2290)));
    add(block(9800, BEND_NORTH - 30, 13300, 40, 50, CABLE, seen(2290)));
    for (const float z : {6700.0f, 10600.0f, 12600.0f}) {
        add(block(WEST + 70, z, 140, 420, CEILING, LINING));
        add(block(BEND_EAST - 70, z, 140, 420, CEILING, LINING));
    }
    for (const float x : {5800.0f, 10000.0f, 12300.0f, 18200.0f}) {
        add(block(x, BEND_NORTH - 70, 420, 140, CEILING, LINING));
        // The rib at x 18200 gets no partner in the south: the channel runs there, and a rib that
        // starts at height 0 would hang over the water.
        if (x < ALCOVE_WEST) {
            add(block(x, SOUTH + 70, 420, 140, CEILING, LINING));
        }
    }
    // Water runs off in the channel beside the platform.
    add(block((CHANNEL_WEST + EAST) / 2, (SOUTH + CHANNEL_NORTH) / 2, EAST - CHANNEL_WEST,
              CHANNEL_NORTH - SOUTH, 30, WATER, seen(-CHANNEL_DEPTH + 60)));
    add(block((CHANNEL_WEST + EAST) / 2, CHANNEL_NORTH + 60, EAST - CHANNEL_WEST, 120, 6, EDGE, seen(0)));
    // The panel by which the car is called
    add(block(20360, BEND_NORTH - 90, 420, 180, 900, IRON));
    // Somebody has slept here, out of whatever reaches down from the ceiling
    add(block(BED.x, BED.z, 620, 1000, 210, BLANKET));
    add(block(BED.x, BED.z + 330, 230, 170, 130, IRON, seen(210)));
    add(block(ROUNDS.x, ROUNDS.z, 560, 620, 480, CRATE));
    add(block(ROUNDS.x, ROUNDS.z + 60, 250, 190, 130, STEEL, seen(480)));
}

// --- Views

/// Whoever hangs from the ceiling round the corner is behind this wall. Figures on the floor are covered
/// without it. It is cut into short pieces, since each counts as far away as its middle.
void _coverCeilingBehindBend(RoomPlan& room) {
    constexpr u8 VIEW = 3;
    // The pieces reach from 1500 up to 2590, just short of the ceiling. THICK is centred on the
    // wall, so 160 of it stand in the bore and take in the ribs, which stand out by 140.
    constexpr float END = 9220, PIECE = 360, FROM = 1500, THICK = 320; // with the ribs
    // The middles run from 5080 to 9040 in steps of 360, which makes twelve pieces. 12 * 360 =
    // 4320 fills exactly the way from 4900 to END; with lengths that don't divide evenly, the last
    // piece overshoots END or leaves a gap before it.
    for (float z = BEND_NORTH + PIECE / 2; z < END; z += PIECE) {
        room.props.push_back(block(BEND_EAST, z, THICK, PIECE, CEILING - 10 - FROM, {},
                                   {.above = FROM, .blocks = false, .isSeen = false, .coverIn = VIEW}));
    }
}

/// Low enough to show the ceiling, too.
void _addViews(RoomPlan& room) {
    // Heights are negative upwards here, other than for props: -1900 is 1900 over the floor and
    // 700 under the ceiling. The list is assigned, so views added earlier would be lost. No
    // boundary leads to VIEW_PANEL; the caption of the car asks for it.
    room.views = {
        {.number = VIEW_ALCOVE, .from = {16350, -2350, 4500}, .at = {17150, -300, 900}, .zoom = 215},
        {.number = 2, .from = {1500, -1900, 6550}, .at = {1450, -760, 12250}, .zoom = 235},
        {.number = 3, .from = {1500, -1900, 11450}, .at = {1450, -750, 5700}, .zoom = 225},
        {.number = 4, .from = {14350, -1900, 4600}, .at = {8100, -620, 3250}, .zoom = 262},
        {.number = 5, .from = {9450, -1900, 2250}, .at = {15700, -630, 3500}, .zoom = 255},
        {.number = 6, .from = {15450, -1900, 4550}, .at = {19700, -1000, 3100}, .zoom = 205},
        {.number = 7, .from = {8350, -1900, 4550}, .at = {1900, -580, 3050}, .zoom = 255},
        {.number = VIEW_PANEL, .from = {18900, -1750, 3300}, .at = {20700, -950, 4250}, .zoom = 210},
    };
    // Seen in the direction of its line, left and right name the view on that side. The first line
    // runs east at z 9000, so view 2 holds north of it and view 3 south of it. The way from the
    // cavern to the car gives 2, 3, 7, 4, 5, 6, and neighbouring lines must agree on the view
    // between them.
    room.boundaries = {
        {.from = {WEST, 9000}, .to = {BEND_EAST, 9000}, .left = 2, .right = 3},
        {.from = {WEST, BEND_NORTH}, .to = {BEND_EAST, BEND_NORTH}, .left = 3, .right = 7},
        {.from = {5900, SOUTH}, .to = {5900, BEND_NORTH}, .left = 7, .right = 4},
        {.from = {11900, SOUTH}, .to = {11900, BEND_NORTH}, .left = 4, .right = 5},
        {.from = {17950, SOUTH}, .to = {17950, BEND_NORTH}, .left = 5, .right = 6},
        {.from = {ALCOVE_WEST, SOUTH}, .to = {ALCOVE_EAST, SOUTH}, .left = 5, .right = VIEW_ALCOVE},
    };
}

// --- What is said

void _addTexts(RoomPlan& room) {
    constexpr u8 CUE_FIRST_VISIT = 3;
    // Must come before say(), which writes by index and would otherwise reach past the end of the
    // list.
    room.captions.resize(CAPTIONS);
    const auto say = [&room](Caption command, CaptionText text) {
        text.speaker = CAPTION_KESRA;
        room.captions[command].texts.push_back(text);
    };
    say(CAPTION_CAR,
        {.text = "A car on a rail, and it has power.\n[10:Get in] [11:Not yet]", .view = VIEW_PANEL});
    say(CAPTION_FIRST_VISIT, {.text = "No miner has built this. And something\nscrapes along the ceiling.",
                              .cue = CUE_FIRST_VISIT});
    say(CAPTION_FIRST_VISIT,
        {.text =
             "Scratched into the wall: \"If it bites, you go\nstiff. Press anything, again and again!\""});
    say(CAPTION_CHANNEL, {.text = "Water, and it comes from far away."});
    say(CAPTION_SCRATCHES, {.text = "Scratches, up the wall and over the\nceiling."});
    const auto look = [&room](PlanPoint at, float reach, Caption caption, s32 facing) {
        addLook(room, at, 2 * reach, 2 * reach, caption, facing);
    };
    look({19600, CHANNEL_NORTH + 450}, 450, CAPTION_CHANNEL, 2048);
    look({450, 3000}, 550, CAPTION_SCRATCHES, 3072);
}

RoomPlan _passage() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::MineSecretPassage};
    room.outline = {{WEST, SOUTH},
                    {WEST, NORTH},
                    {BEND_EAST, NORTH},
                    {BEND_EAST, BEND_NORTH},
                    {EAST, BEND_NORTH},
                    {EAST, SOUTH},
                    {ALCOVE_EAST, SOUTH},
                    {ALCOVE_EAST, ALCOVE_SOUTH},
                    {ALCOVE_WEST, ALCOVE_SOUTH},
                    {ALCOVE_WEST, SOUTH}};
    room.height = CEILING;
    room.isClimbed = true;
    room.floor = FLOOR;
    room.floorSurface = SURFACE_STONE;
    room.walls = ROCK;
    room.wainscot = 700;
    room.wainscotFinish = LINING;
    room.ceiling = ROCK;
    room.surfaces = {{.name = "SolidSurface"},
                     {.name = "OpenSurface", .letsProbesPass = true},
                     {.name = "MetalSurface"},
                     {.name = "StoneSurface"}};
    room.footsteps = {{"MetalFootstepSounds", {0x10000015, 0x10000017, 0x10000015}},
                      {"StoneFootstepSounds", {0x10000041, 0x10000043, 0x10000041}}};
    // A bank gives a rectangle its own floor height: the channel lies 620 deep, and before the car
    // a grating stands 8 higher than the stone. The grating stops 260 short of the north wall and
    // so leaves out the car's panel, which is 180 deep.
    room.banks = {
        {{CHANNEL_WEST, SOUTH}, {EAST, CHANNEL_NORTH}, -CHANNEL_DEPTH, -CHANNEL_DEPTH, LINING, SURFACE_STONE},
        {{19700, CHANNEL_NORTH + 120}, {EAST, BEND_NORTH - 260}, 8, 8, GRATING, SURFACE_METAL}};
    // The value of at is the way from the wall's first corner to the middle of the door. The
    // cavern's wall starts at WEST, so 1400 - WEST = 1500 puts the door at x 1400. The car's wall
    // runs south from BEND_NORTH, and 1100 puts its door at z 3800. The view must be the one that
    // the boundaries give at the door: 2 north of z 9000, 6 east of x 17950.
    room.doors = {{.wall = WALL_OF_CAVERN,
                   .at = 1400 - WEST,
                   .entry = 1,
                   .toArea = area::MineCavern,
                   .toEntry = 2,
                   .view = 2,
                   .leaf = STEEL,
                   .frame = IRON},
                  {.wall = WALL_OF_CAR,
                   .at = BEND_NORTH - 3800,
                   .entry = 2,
                   .toArea = area::ShelterB1ElevatorHall,
                   .toEntry = 1,
                   .view = 6,
                   .width = 1500,
                   .leaf = STEEL,
                   .frame = IRON}};
    // The rock in the inner corner of the bend, which lies outside the outline: x 3100 to 6600, z
    // 4900 to 8400, up to the ceiling.
    room.occluders = {{{BEND_EAST, BEND_NORTH}, {BEND_EAST + 3500, BEND_NORTH + 3500}, CEILING}};
    _addLamps(room);
    _furnish(room);
    _coverCeilingBehindBend(room);
    _addViews(room);
    _addTexts(room);
    // Both follow the props of _furnish through ROUNDS and BED. They lie 1040 apart, and their
    // reaches of 600 and 430 come to 1030, so the two don't overlap. The medicine lies 30 past the
    // end of the bed, which stops at z 1150.
    addThings(room, {{.number = 60,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = {ROUNDS.x, ROUNDS.z + 200},
                      .text = "Rounds. Somebody was ready for company.",
                      .reach = 600},
                     {.number = 61,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = {BED.x, BED.z + 530},
                      .text = "Medicine. Whoever slept here kept away\nfrom the bend.",
                      .reach = 430}});
    room.rewards = {
        richReward(1),
        {.variant = 2,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 3, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gPassage(_passage);

/// The ivory stalker, and the zebra stalkers in the hall to which the car leads.
std::vector<SavedGame> _makeGames() {
    SavedGame passage =
        savedFight("stalkers", "the mine's secret passage",
                   placeIn(STAGE_SHELTER, area::MineSecretPassage, {.view = 2}), INVENTORY_ITEM_M4A1_RIFLE);
    passage.items = {INVENTORY_ITEM_STIM, INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_2,
                     INVENTORY_ITEM_RECOVERY_2};
    return {passage,
            savedFight("stalkers", "the first basement's hall",
                       placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 9, .variant = 2}),
                       INVENTORY_ITEM_SP12)};
}
const SavedGameContent _gGames(_makeGames);

/// The steel door opens and shuts; the car sets off, and comes to rest.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The last sound mirrors the third: the whoosh climbs from 240 to 900 when the car sets off
    // and falls from 900 to 240 when it arrives. The delay of the last clang equals the final
    // number of its whoosh, 900, so the two should be changed together.
    return roomSounds(STAGE_SHELTER, area::MineSecretPassage,
                      {{1, clack(420) + later(150, growl(160, 500))},
                       {2, thud(85, 280) + later(160, clang(210, 260))},
                       {3, clang(190, 240) + later(260, whoosh(240, 900, 1500))},
                       {4, whoosh(900, 240, 900) + later(900, clang(170, 320))}});
});

} // namespace
