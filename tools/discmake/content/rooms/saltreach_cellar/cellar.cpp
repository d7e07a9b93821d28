// The cellar below the back street, by day and by night: a long vault with what somebody has put by. The game
// has its lamps.
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Builds one cellar for both the day and the night stage; the night differs only in its rewards,
// and the day has a sound bank of its own. _room lays out an L of two parts, each with a view and
// a door, then calls _furnish for the props and _addTexts for the captions, and last adds the
// pistol and the lights. The furniture goes first because a text that comes with it takes the
// first caption. The pistol's number links the thing in the cabinet with the caption that hands it
// over.
constexpr float WEST = -250, CORNER = 6900, EAST = 9700, SOUTH = -1800, NORTH = 4300;
constexpr float VAULT_SOUTH = 900, VAULT_NORTH = 3500, CEILING = 2700, LAMP_ABOVE = 2330;
// Follows the corners of room.outline, wall by wall. By those corners the shelves with the tins
// stand along WALL_INNER, and WALL_OF_SHELVES is the north end of the eastern part.
enum Wall : u32 {
    WALL_OF_UNDERPASS,
    WALL_NORTH,
    WALL_OF_NICHE,
    WALL_OF_SHELVES,
    WALL_EAST,
    WALL_OF_STAIRS,
    WALL_INNER,
    WALL_SOUTH,
};
// The numbers have gaps; entries that are not filled stay empty. CAPTIONS has to remain last,
// because it is the size of the list.
enum Caption : u8 {
    CAPTION_TINS = 1,
    CAPTION_LAMPS,
    CAPTION_PISTOL_OWNED = 4,
    CAPTION_CABINET = 13, // the room answers
    CAPTION_PISTOL,
    CAPTIONS,
};
// Used three times: as the thing's number, as the object that CAPTION_PISTOL asks about, and as
// what its text hands over.
constexpr u8 THING_PISTOL = 40;

constexpr Finish STONES = {
    .pattern = Pattern::BRICKS, .color = color(136, 118, 98), .other = color(84, 76, 68), .size = 560};
constexpr Finish EARTH = {
    .pattern = Pattern::TILES, .color = color(110, 96, 80), .other = color(70, 62, 54), .size = 1100};
constexpr Finish BEAMS = {
    .pattern = Pattern::PLANKS, .color = color(104, 80, 56), .other = color(54, 40, 30), .size = 420};
constexpr Finish WOOD = {.color = color(112, 80, 52)};
constexpr Finish IRON = {.color = color(60, 58, 56), .gloss = 0.2f};
constexpr Finish TIN = {
    .pattern = Pattern::PLANKS, .color = color(178, 172, 156), .other = color(136, 60, 40), .size = 130};
constexpr Finish BULB = {.color = color(206, 200, 172), .gloss = 0.4f};
constexpr Finish GLASS = {.color = color(48, 62, 60), .gloss = 0.6f};
constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(96, 104, 100),
                          .other = color(60, 64, 62),
                          .size = 525,
                          .gloss = 0.2f};

// With a depth of 300 the cabinet's back is at 920, 20 before the vault's south wall.
constexpr PlanPoint CABINET = {3300, VAULT_SOUTH + 170};

void _furnish(RoomPlan& room) {
    // The same four points as the lights in _room, which have to move with them. They lie on the
    // middle lines of the two parts: z 2200 between 900 and 3500, x 8300 between 6900 and 9700.
    for (const PlanPoint at : {PlanPoint{2000, 2200}, {5000, 2200}, {8300, 3190}, {8300, 200}}) {
        // The cord fills the 370 between the bulb's height and the ceiling.
        room.props.push_back(
            pillar(at.x, at.z, 14, CEILING - LAMP_ABOVE, IRON, {.above = LAMP_ABOVE, .blocks = false}));
        room.props.push_back(pillar(at.x, at.z, 130, 40, IRON, {.above = LAMP_ABOVE + 60, .blocks = false}));
        room.props.push_back(globe(at.x, at.z, 70, BULB, {.above = LAMP_ABOVE, .blocks = false}));
    }
    // The beams are 230 high and end flush with the ceiling. Their underside at 2470 stays above
    // the lampshades, which end at 2430.
    for (const float x : {600.0f, 3500.0f, 6500.0f}) {
        addBox(room, {x, (VAULT_SOUTH + VAULT_NORTH) / 2}, 240, VAULT_NORTH - VAULT_SOUTH, CEILING - 230, 230,
               WOOD);
    }
    for (const float z : {-900.0f, 1700.0f}) {
        addBox(room, {(CORNER + EAST) / 2, z}, EAST - CORNER, 240, CEILING - 230, 230, WOOD);
    }
    // Tins in rows, as high as she is
    const PlanPoint shelves[] = {{CORNER + 190, -900}, {CORNER + 190, 300}};
    // Each shelf is 1200 long with its side boards, so the two meet at z -300 and the second ends
    // at 900, just at the vault's corner. A longer board would make them cut into each other.
    for (const PlanPoint at : shelves) {
        constexpr float LONG = 1150, DEEP = 360;
        addBox(room, at, DEEP, LONG, 0, 60, WOOD, true);
        for (s32 board = 0; board != 4; board++) {
            // Boards at 60, 540, 1020 and 1500. The rows of tins get shorter upwards, 990, 860 and
            // 730, and shift a little to one side, so the stock looks used; the top board stays
            // empty.
            const float above = 60 + 480 * static_cast<float>(board), less = 130 * static_cast<float>(board);
            addBox(room, at, DEEP, LONG, above, 40, WOOD);
            if (board != 3) {
                addBox(room, {at.x + 10, at.z - less / 3}, 260, LONG - 160 - less, above + 40, 300, TIN);
            }
        }
        for (const float side : {-LONG / 2, LONG / 2}) {
            addBox(room, {at.x, at.z + side}, DEEP, 50, 0, 1900, WOOD);
        }
    }
    // The cabinet, with its card
    addBox(room, CABINET, 1000, 300, 700, 900, WOOD);
    // The glass stands 8 out of the cabinet's front at 1220, and the strip after it 10 farther.
    // Flush faces would lie in one plane and flicker.
    addBox(room, {CABINET.x, CABINET.z + 152}, 860, 12, 780, 740, GLASS);
    addBox(room, {CABINET.x, CABINET.z + 162}, 900, 12, 1130, 40, IRON);
    addBox(room, {CABINET.x, CABINET.z}, 900, 300, 0, 700, WOOD, true);
    // The cameras look in from behind two of the walls: what hangs over them goes on.
    addBox(room, {5000, 1250}, 20000, 16000, CEILING + 5, 60, BEAMS);
    putUp(room, Furniture::BARRELS, {.wall = WALL_NORTH, .at = 700});
    putUp(room, Furniture::CRATES, {.wall = WALL_EAST, .at = 700}, "Candles, matches, water. For how long?");
    putUp(room, Furniture::BARRELS, {.wall = WALL_SOUTH, .at = 6300});
}

void _addTexts(RoomPlan& room) {
    // Keeps what _furnish has put in front, the text of the crates.
    room.captions.resize(CAPTIONS);
    const auto kesra = [](std::string_view text, u8 key = 0, u8 cue = 0) {
        return CaptionText{.text = text, .key = key, .speaker = CAPTION_KESRA, .cue = cue};
    };
    constexpr u8 CREAKS = 3;
    room.captions[CAPTION_TINS].texts = {kesra("Beans for years. Somebody knew that\nsomething would come.")};
    room.captions[CAPTION_LAMPS].texts = {kesra("The lamps down here hang from a switch in\nthe underpass.")};
    room.captions[CAPTION_PISTOL_OWNED].texts = {kesra("Empty. I have got what was in it.")};
    // The count of looks is kept in a game flag, and key 0 and key 1 are its first two values. The
    // flag's number does not fit one byte and is split: 300 would become 44 and 1.
    room.captions[CAPTION_CABINET] = {
        .head = {.kind = CAP_COMMAND_COUNTED,
                 .flags = CAP_COMMAND_COUNTS_IN_FLAG,
                 .maximum = 2,
                 .flagLow = GAME_FLAG_CELLAR_P08_TEXT_COUNT & 255,
                 .flagHigh = GAME_FLAG_CELLAR_P08_TEXT_COUNT >> 8},
        .texts = {
            kesra("An old pistol behind glass. \"P08, 1917.\nDo not touch.\" And a bolt without a key."),
            kesra("Rust. It moves, if I pull long enough.", 1)}};
    // The key tells whether the pistol is still there: 1 while it is, 0 once it is gone. Only the
    // text with key 1 hands it over.
    room.captions[CAPTION_PISTOL] = {
        .head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_PISTOL, .objectCount = 1},
        .texts = {kesra("Empty.", 0),
                  {.text = "The glass swings open.", .key = 1, .cue = CREAKS, .actionId = THING_PISTOL}}};
    // Centered on z -300, where the two shelves meet, so one place serves both.
    addLook(room, {CORNER + 700, -300}, 700, 2300, CAPTION_TINS, 3072);
    addLook(room, {CABINET.x, CABINET.z + 550}, 1100, 700, CAPTION_CABINET, 2048, TO_ROOM);
    addLook(room, {2000, 2200}, 900, 900, CAPTION_LAMPS, FACING_ANYWHERE);
}

RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachCellar};
    room.outline = {{WEST, VAULT_SOUTH}, {WEST, VAULT_NORTH}, {CORNER, VAULT_NORTH}, {CORNER, NORTH},
                    {EAST, NORTH},       {EAST, SOUTH},       {CORNER, SOUTH},       {CORNER, VAULT_SOUTH}};
    room.height = CEILING;
    room.floor = EARTH;
    room.walls = STONES;
    room.ceiling = BEAMS;
    room.doors = {{.wall = WALL_OF_UNDERPASS,
                   .at = 1300,
                   .entry = 1,
                   .toArea = area::SaltreachUnderpass,
                   .toEntry = 2,
                   .view = 2,
                   .leaf = STEEL},
                  {.wall = WALL_OF_STAIRS,
                   .at = 1400,
                   .entry = 2,
                   .toArea = area::SaltreachBackStreet,
                   .toEntry = 1,
                   .view = 3,
                   .leaf = WOOD}};
    room.views = {
        // From behind the outer walls, so that each shows all of its part
        {.number = 2, .from = {3250, -2550, 8700}, .at = {3250, -900, 2200}, .zoom = 235},
        {.number = 3, .from = {14300, -2550, 1250}, .at = {8100, -1150, 1250}, .zoom = 240},
    };
    // Runs across the open side between the two parts. The door to the underpass lies left of it
    // and that to the stairs right of it, in keeping with the views given with the doors.
    room.boundaries = {{.from = {CORNER, VAULT_SOUTH}, .to = {CORNER, VAULT_NORTH}, .left = 2, .right = 3}};
    _furnish(room);
    _addTexts(room);
    addThings(room, {{.number = THING_PISTOL, .kind = INVENTORY_ITEM_P08, .at = CABINET}});
    room.ambient = {0.2f, 0.185f, 0.16f};
    // Hung at LAMP_ABOVE like the bulbs. No sky is set down here, so these four and the faint
    // ambient are all the light, by day as well.
    for (const PlanPoint at : {PlanPoint{2000, 2200}, {5000, 2200}, {8300, 3190}, {8300, 200}}) {
        addLight(room, at, LAMP_ABOVE, color(255, 214, 156), 0.95f, 700, 4200);
    }
    return room;
}

RoomPlan _byDay() {
    return _room(STAGE_SALTREACH);
}
const RoomContent _gByDay(_byDay);

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    room.rewards = {{.variant = 3,
                     .items = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gByNight(_byNight);

// Registered for the day stage alone.
const SoundBankContent _gSoundsByDay([] {
    using namespace sounds;
    return roomSounds(STAGE_SALTREACH, area::SaltreachCellar,
                      {{3, growl(240, 300) + later(220, click(900))}});
});

} // namespace
