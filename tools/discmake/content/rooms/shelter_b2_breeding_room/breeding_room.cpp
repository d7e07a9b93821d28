// The breeding room: a long hall with a passage to the east, and two bays beside it. Glasses stand in rows,
// and one beside the way has burst. Each part has a stretch that is straight enough for a golem's charge.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"

#include <cmath>
#include <iterator>

namespace {

using namespace basement;

// The hall runs from SOUTH to NORTH. The passage leaves it at PASSAGE_SOUTH and goes east, and the
// bays open from its south side, so that number is the inner corner of the hall as well as the
// mouth of both bays.
constexpr float HALL_WEST = 400, HALL_EAST = 3600, SOUTH = -2900, PASSAGE_SOUTH = 3300, NORTH = 5900;

enum View : u8 {
    VIEW_ALL = 1,
    VIEW_DOOR,
    VIEW_HALL,
    VIEW_CORNER,
    VIEW_PASSAGE,
    VIEW_NORTH_DOOR,
    VIEW_WEST_BAY,
    VIEW_EAST_BAY,
    VIEW_GLASSES,
    VIEW_BURST,
};
// Stands for the log in three places that have to agree: the thing, the action of its caption and
// the first object in the head of that caption.
constexpr u8 THING_LOG = 24;
enum Caption : u8 {
    CAPTION_GLASSES = 1,
    CAPTION_TRAIL,
    CAPTION_CRADLES,
    CAPTION_KNOCKS, // and is answered
    CAPTION_LOG,
    CAPTION_BURST = 22, // later looks
};

constexpr PlanPoint BURST = {1150, -1560}, LOG = {2100, -2600};

// --- What stands there

/// On one foot along the eastern wall: nobody gets between them.
void _addGlasses(RoomPlan& room) {
    constexpr float FOOT = 330, DEEP = 720, FROM = -2500, TO = 2950;
    const PlanPoint middle = {HALL_EAST - DEEP / 2, (FROM + TO) / 2};
    addBox(room, middle, DEEP, TO - FROM, 0, FOOT, DARK_STEEL, true);
    addBox(room, {middle.x - DEEP / 2 - 6, middle.z}, 12, TO - FROM - 200, 120, 60, GREEN_GLASS);
    for (s32 i = 0; i != 6; i++) {
        // Six glasses 910 apart on top of the foot, from z -2050 to 2500: 450 stays free at either
        // end, as 2 * 450 + 5 * 910 = 5450. The fourth, at z 680, gets false like the burst one in
        // _addBurst.
        putUpHatchery(room, {HALL_EAST - 350, FROM + 450 + 910.0f * static_cast<float>(i)}, FOOT, i != 3);
    }
    addBox(room, {HALL_EAST - 120, middle.z}, 160, TO - FROM, 1960, 120, STEEL);
}

/// What has left it went to the north, and to the door there.
void _addBurst(RoomPlan& room) {
    putUpHatchery(room, BURST, 0, false);
    // This glass stands on the floor, without the foot that keeps people away from the others, so
    // it has an unseen block of its own.
    room.props.push_back(block(BURST.x, BURST.z, 640, 640, 900, {}, {.isSeen = false}));
    constexpr Finish SLIME = {.color = color(46, 78, 44), .gloss = 0.6f};
    constexpr PlanPoint TRAIL[] = {{1250, -1150}, {1450, 300},  {1750, 1700}, {1600, 3000},  {2300, 4200},
                                   {4000, 4500},  {6000, 4300}, {8200, 4700}, {10300, 4500}, {11900, 6200}};
    constexpr float STEP = 190, RADII[] = {190, 90, 140, 60, 170, 110, 75};
    // Counts on across the stretches, so that sizes and swerves do not start anew at each bend.
    // Nothing is random: the trail comes out the same each time.
    size_t drop = 0;
    for (size_t i = 1; i != std::size(TRAIL); i++) {
        const PlanPoint from = TRAIL[i - 1], to = TRAIL[i];
        const float length = std::hypot(to.x - from.x, to.z - from.z);
        // The body has already raised `drop`, so the step adds the radius of the pool just laid.
        // On the first stretch, 1464 long, pools of radius 90, 140, 60, 170 and 110 lie at 0, 280,
        // 610, 860 and 1220; 1520 is past the end. A stretch of no length gets none, so `share`
        // never divides by 0.
        for (float at = 0; at < length; at += STEP + RADII[drop % std::size(RADII)]) {
            const float share = at / length, aside = 60 * std::sin(2.4f * static_cast<float>(drop));
            room.props.push_back(pillar(from.x + (to.x - from.x) * share + aside,
                                        from.z + (to.z - from.z) * share - aside,
                                        RADII[++drop % std::size(RADII)], 3, SLIME, {.blocks = false}));
        }
    }
}

void _addLamps(RoomPlan& room) {
    for (const float z : {90.0f, 1890.0f, 3140.0f, 4760.0f}) {
        for (const float x : {1410.0f, 2650.0f}) {
            hangLamp(room, {x, z}, 2350, WHITE_GLASS);
        }
    }
    for (const float x : {4340.0f, 6780.0f, 9190.0f, 11510.0f}) {
        for (const float z : {3830.0f, 5060.0f}) {
            hangLamp(room, {x, z}, 2350, WHITE_GLASS);
        }
    }
    for (const PlanPoint at :
         {PlanPoint{1210, -1890}, {2450, -1890}, {1400, 620}, {2650, 620}, {3450, -2000}}) {
        hangLamp(room, at, 2350, WHITE_GLASS);
    }
    addTube(room, {880, SOUTH + 160}, {2410, SOUTH + 160}, 2450, WHITE_GLASS, TubeOn::CEILING);
    addTube(room, {-260, -1360}, {-260, -660}, 2240, GREEN_GLASS, TubeOn::CEILING);
    addTube(room, {7470, 5560}, {8200, 5560}, 2160, WHITE_GLASS, TubeOn::CEILING);
    addTube(room, {8990, 5560}, {9720, 5560}, 2160, WHITE_GLASS, TubeOn::CEILING);
    constexpr u32 COLD = color(214, 236, 226), GREEN = color(96, 220, 120);
    // Lights are placed apart from the lamps, not one to each: three down the hall and two in the
    // passage, then singly the east end, the two bays and the front of the glasses.
    for (const PlanPoint at :
         {PlanPoint{2000, -1700}, {2000, 900}, {2000, 4000}, {5600, 4450}, {9000, 4450}}) {
        addLight(room, at, 2300, COLD, 0.75f, 900, 4600);
    }
    addLight(room, {12000, 4700}, 2300, COLD, 0.75f, 900, 4200);
    addLight(room, {7100, 1300}, 2200, GREEN, 0.7f, 700, 4000);
    addLight(room, {11500, 1400}, 2200, color(236, 190, 110), 0.7f, 700, 4200);
    addLight(room, {2750, 300}, 900, GREEN, 0.55f, 500, 3600);
}

void _furnish(RoomPlan& room) {
    _addGlasses(room);
    _addBurst(room);
    _addLamps(room);
    // Where the log lies
    addBox(room, {LOG.x, SOUTH + 260}, 1300, 520, 790, 60, ENAMEL, true);
    // The top put in just before is 60 thick from 790 up, so the book lies at 850. This base is 70
    // narrower at both sides and at the front.
    addBox(room, {LOG.x, SOUTH + 240}, 1160, 420, 0, 790, STEEL);
    addBox(room, {LOG.x - 430, SOUTH + 220}, 170, 170, 850, 240,
           {.color = color(84, 120, 116), .gloss = 0.4f});
    // Beside the ways on which the golems charge
    putUp(room, Furniture::CONSOLE, {.wall = 12, .at = 1800}, "The screens count down to hatching.");
    // Wall 8 starts at z 5900, so 4200 along it is z 1700, in the east bay; the console is at z
    // 1500 in the west bay.
    putUp(room, Furniture::TANK, {.wall = 8, .at = 4200}, "It looks at me.");
    putUp(room, Furniture::CABINET, {.wall = 3, .at = 6300}, "Tins with a beak on the label. Feed.");
    // Cradles of steel in the west bay
    for (s32 i = 0; i != 3; i++) {
        // At z -20, 400 and 820, with 90 between one cradle and the next, as each is 330 deep.
        // They stand 50 from the east wall of the bay.
        const PlanPoint at = {8270, -20 + 420.0f * static_cast<float>(i)};
        addBox(room, at, 560, 330, 520, 190, STEEL, true);
        addBox(room, at, 480, 250, 650, 66, {.color = color(170, 164, 140)});
        addBox(room, at, 60, 60, 0, 520, DARK_STEEL);
    }
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_ALL, .from = {700, -2150, 5500}, .at = {2400, -600, 600}, .zoom = 190},
        {.number = VIEW_DOOR, .from = {2220, -1900, 1910}, .at = {1820, -80, -1740}, .zoom = 174},
        {.number = VIEW_HALL, .from = {700, -2150, 5600}, .at = {1220, -750, 620}, .zoom = 230},
        {.number = VIEW_CORNER, .from = {800, -2150, 700}, .at = {2500, -900, 4300}, .zoom = 220},
        {.number = VIEW_PASSAGE, .from = {10400, -2150, 4450}, .at = {6500, -850, 4600}, .zoom = 250},
        {.number = VIEW_NORTH_DOOR, .from = {5500, -2150, 4450}, .at = {10500, -900, 5060}, .zoom = 300},
        {.number = VIEW_WEST_BAY, .from = {5950, -2150, 5600}, .at = {7200, -800, 1800}, .zoom = 240},
        {.number = VIEW_EAST_BAY, .from = {10150, -2150, 5600}, .at = {11500, -800, 1800}, .zoom = 240},
        {.number = VIEW_GLASSES, .from = {2250, -1600, 2100}, .at = {3250, -850, -100}, .zoom = 210},
        {.number = VIEW_BURST, .from = {2700, -1950, -2780}, .at = {1330, -800, -1320}, .zoom = 220},
    };
    // Left and right are those of someone going from `from` to `to`: the first line runs east, so
    // the hall is on its left, to the north. The last two lines are exactly as wide as the mouths
    // of the bays, and north of them the view stays the one that the passage has there.
    room.boundaries = {
        {.from = {HALL_WEST, -300}, .to = {HALL_EAST, -300}, .left = VIEW_HALL, .right = VIEW_DOOR},
        {.from = {HALL_WEST, 2600}, .to = {HALL_EAST, 2600}, .left = VIEW_CORNER, .right = VIEW_HALL},
        {.from = {4700, PASSAGE_SOUTH}, .to = {4700, NORTH}, .left = VIEW_CORNER, .right = VIEW_PASSAGE},
        {.from = {8600, PASSAGE_SOUTH}, .to = {8600, NORTH}, .left = VIEW_PASSAGE, .right = VIEW_NORTH_DOOR},
        {.from = {5700, PASSAGE_SOUTH},
         .to = {8600, PASSAGE_SOUTH},
         .left = VIEW_PASSAGE,
         .right = VIEW_WEST_BAY},
        {.from = {9900, PASSAGE_SOUTH},
         .to = {13100, PASSAGE_SOUTH},
         .left = VIEW_NORTH_DOOR,
         .right = VIEW_EAST_BAY},
    };
}

// --- What is said

void _addTexts(RoomPlan& room) {
    // Row 7 of _gSounds below; the two have to change together.
    constexpr u8 CUE_DRIPS = 7;
    say(room, CAPTION_GLASSES, "They sleep, if that is sleep. Each has a number\nand a smile.");
    say(room, CAPTION_TRAIL, "Slime, and it is fresh. It leads to the north.");
    say(room, CAPTION_CRADLES, "Cradles, of steel, with rounded corners.");
    say(room, CAPTION_KNOCKS, "I could knock on the glass. Only once.");
    addThings(room, {{.number = THING_LOG,
                      .kind = INVENTORY_COLLECTION_ID_BREEDING_LOG,
                      .at = LOG,
                      .above = 850,
                      .yaw = 1536}});
    say(room, CAPTION_LOG, {{.text = "A log about whoever was bred here.", .key = 1, .actionId = THING_LOG}});
    // Comes after `say`, which puts in the caption that gets this head.
    room.captions[CAPTION_LOG].head = {
        .kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_LOG, .objectCount = 1};
    addLook(room, {LOG.x, -2120}, 660, 660, CAPTION_LOG, FACING_SOUTH);
    say(room, CAPTION_BURST,
        {kesraSays("Empty. I don't want to meet what was in it.", {.view = VIEW_BURST})});
    // A list of its own, numbered apart from the captions above: entry 0 is left empty, so the
    // three lines are its number 1, although CAPTION_GLASSES is 1 in the room. The first line
    // shows the glasses and starts the drips, the second shows the burst glass, and the third
    // names no view.
    room.captionFiles = {
        {.captions = {{},
                      {.texts = {kesraSays("Glasses, as in a fishmonger's. They breathe.",
                                           {.cue = CUE_DRIPS, .view = VIEW_GLASSES}),
                                 kesraSays("And this one has burst. From within.", {.view = VIEW_BURST}),
                                 kesraSays("Something has hatched. It is still wet.")}}},
         .lettersAt = {320, 256}}};
    // Takes her facing anywhere, as the burst glass stands free in the hall. The glasses and
    // cradles stand along eastern walls, so their looks want her to face east.
    addLook(room, {1712, -1216}, 1336, 1068, CAPTION_BURST, FACING_ANYWHERE, TO_ROOM);
    addLook(room, {2550, 700}, 500, 1800, CAPTION_GLASSES, FACING_EAST);
    addLook(room, {2550, 2350}, 500, 900, CAPTION_KNOCKS, FACING_EAST);
    addLook(room, {4600, 4500}, 1200, 700, CAPTION_TRAIL);
    addLook(room, {7600, 400}, 700, 1300, CAPTION_CRADLES, FACING_EAST);
}

RoomPlan _breedingRoom() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB2BreedingRoom};
    // Corner n begins wall n, counted from 0, and doors and furniture are placed by wall and
    // distance from that corner: wall 5 starts at x 11400, so the north door, 534 along it, is at
    // x 11934. A corner put in or taken out shifts the walls after it, and they have to be
    // renumbered here and in _furnish.
    room.outline = {{-400, -1500},
                    {-400, -300},
                    {HALL_WEST, -300},
                    {HALL_WEST, NORTH},
                    {11400, NORTH},
                    {11400, 6460},
                    {12500, 6460},
                    {12500, NORTH},
                    {13100, NORTH},
                    {13100, -300},
                    {9900, -300},
                    {9900, PASSAGE_SOUTH},
                    {8600, PASSAGE_SOUTH},
                    {8600, -300},
                    {5700, -300},
                    {5700, PASSAGE_SOUTH},
                    {HALL_EAST, PASSAGE_SOUTH},
                    {HALL_EAST, SOUTH},
                    {HALL_WEST, SOUTH},
                    {HALL_WEST, -1500}};
    room.doors = {{.wall = 0,
                   .at = 600,
                   .entry = 1,
                   .toArea = area::ShelterB2MainCorridor,
                   .toEntry = 5,
                   .view = VIEW_DOOR},
                  {.wall = 5,
                   .at = 534,
                   .entry = 2,
                   .toArea = area::ShelterB2NorthMaintenanceWalkway,
                   .toEntry = 2,
                   .view = VIEW_NORTH_DOOR}};
    room.height = 3150;
    // Through the blocks of wall beside the bays, from the corners round which she looks into them
    room.occluders = {{.from = {HALL_EAST, SOUTH}, .to = {5700, PASSAGE_SOUTH}},
                      {.from = {8600, -300}, .to = {9900, PASSAGE_SOUTH}}};
    // Letters, what maggots spray and what a golem's cloak shows take the usual places.
    room.spritesAt = {768, 0};
    room.spritesWidth = 192;
    _addTexts(room);
    _furnish(room);
    _addViews(room);
    room.hints = {
        {OBJECTIVE_B2_BREEDING_ROOM_REACHED, "Something has hatched here. It left by the\nnorth walkway."}};
    // Fills PlanReward by position, so the order of its fields matters: variant, items, the item
    // for the medicine wheel, and whether the row is for hard games.
    const auto reward = [](u8 variant, std::vector<ItemId> items, ItemId forWheel, bool isForHardGames) {
        return PlanReward{variant, std::move(items), forWheel, isForHardGames};
    };
    room.rewards = {
        reward(1, {INVENTORY_ITEM_BUCKSHOT}, INVENTORY_ITEM_COLA, false),
        reward(2, {INVENTORY_ITEM_PENICILLIN, INVENTORY_ITEM_BUCKSHOT}, INVENTORY_ITEM_COLA, false),
        reward(3, {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND}, INVENTORY_ITEM_MP_BOOST_1,
               true),
        reward(4, {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND}, INVENTORY_ITEM_MP_BOOST_1,
               true),
        reward(7, {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_556_RIFLE_ROUND}, INVENTORY_ITEM_MP_BOOST_2,
               true),
        reward(11, {INVENTORY_ITEM_RECOVERY_2}, INVENTORY_ITEM_MP_BOOST_1, false),
        reward(21, {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RINGERS_SOLUTION}, INVENTORY_ITEM_MP_BOOST_2,
               true)};
    return room;
}
const RoomContent _gBreedingRoom(_breedingRoom);

/// The log: a thick book with a red back.
const FigureContent _gLog("shelter_b2_breeding_room_model_02E04", [] {
    const u32 COVER = cloth(84, 92, 52), BACK = cloth(150, 40, 30), PAGES = cloth(206, 200, 170);
    // Sizes count from the middle of a box, so the pages, 26 either way from -36, reach from -62
    // to -10 and sink 1 into both covers, which leaves no slit. The covers stand out 8 beyond the
    // pages. The lowest point is at -1, so the book rests on its origin: y counts downwards, as in
    // the views.
    return Figure{{0,
                   {},
                   joined({box({0, -36, 0}, {118, 26, 158}, PAGES), box({0, -66, 0}, {126, 5, 166}, COVER),
                           box({0, -6, 0}, {126, 5, 166}, COVER), box({-124, -36, 0}, {8, 34, 166}, BACK)})}};
});

// Saved games begin in the view of entry 1, the door from the main corridor. Variants 7 and 21,
// used for the fights, have their rewards above.
constexpr GameLocationKey _with(u8 variant) {
    return placeIn(STAGE_SHELTER, area::ShelterB2BreedingRoom, {.view = VIEW_DOOR, .variant = variant});
}
std::vector<SavedGame> _makeGames() {
    constexpr ItemId RIFLE = INVENTORY_ITEM_M4A1_RIFLE;
    return {{.card = "basement",
             .name = "the breeding room",
             .location = _with(1),
             .weapon = RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_2},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                       {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_B1_POD_TUNNEL_REACHED}}},
            savedFight("creatures", "a golem knight in the breeding room", _with(7), RIFLE),
            savedFight("creatures", "a golem bishop in the breeding room", _with(21), RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

/// Both doors; something drips; and whoever knocks is answered.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Rows 3 and 4 are a door opening and shutting again, so 3 is not the locked sound that it is
    // in the first basement. Row 7 is CUE_DRIPS. In row 8 the two knocks are 260 apart, and the
    // five quicker thuds that answer come in at 900, after both.
    return roomSounds(STAGE_SHELTER, area::ShelterB2BreedingRoom,
                      {{1, steelDoorOpens()},
                       {2, steelDoorCloses()},
                       {3, steelDoorOpens()},
                       {4, steelDoorCloses()},
                       {7, repeated(4, 420, squelch(520, 90))},
                       {8, repeated(2, 260, thud(190, 90)) + later(900, repeated(5, 120, thud(230, 70)))}});
});

} // namespace
