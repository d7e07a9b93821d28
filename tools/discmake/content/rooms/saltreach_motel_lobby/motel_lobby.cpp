// The motel's lobby: a counter with a cash register and a telephone, and behind it the keys on their hooks.
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_motel_rooms/motel_look.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_publish.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

using namespace motel;

// The room is a square. On the plan x grows to the east and z to the north, both from the
// south-west corner.
constexpr float SIDE = 5600;
// The first three are edges on the plan, but COUNTER is a height: that of the finished top, board
// included.
constexpr float COUNTER_WEST = 3600, COUNTER_SOUTH = 2150, COUNTER_NORTH = 3150, COUNTER = 1000;
// The telephone and the register stand on the counter's long arm, between z 2150 and 3150. The
// photograph stands on the narrow leg: x 3680 is the middle of its 160 from 3600 on.
constexpr PlanPoint TELEPHONE = {4430, 2380}, REGISTER = {3880, 2740}, PHOTOGRAPH = {3680, 3850};
// The order is that of the outline's edges in _lobby(): from its first corner north along the west
// wall, then round by north and east. Changing one without the other puts doors, windows and
// furniture on wrong walls.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH };
// CALL comes to 5. The register's pictures are views 6 and 7 of the same area and repeat the 5 as
// a constant of their own, so these numbers can't be shifted here alone.
enum View : u8 { SOUTH = 2, NORTH, AT_COUNTER, CALL };

// These are also the indices into room.captions. FIRST_LOOK has to stay the highest, because
// _lobby() sizes the captions by it.
enum Command : u8 { COMMAND_TELEPHONE = 3, SAVES, DRAWER = 8, EXAMINED, FIRST_LOOK };
constexpr u8 ACTION_REGISTER = 1;
constexpr u8 THING_TELEPHONE = 47, THING_KEY = 29;
constexpr u16 KIND_TELEPHONE = 0x805;

/// One guest has hers.
void _hangUpKeys(RoomPlan& room) {
    // The hooks hang from x 3990 to 5320. WALL lies 70 before the north wall, so that keys and
    // tags stand out from the panel.
    constexpr float FIRST = 3990, STEP = 190, ABOVE = 1650, WALL = SIDE - 70;
    constexpr s32 HOOKS = 8, MISSING = 5;
    constexpr Finish BRASS = {.color = color(206, 168, 84), .gloss = 0.4f},
                     TAG = {.color = color(150, 42, 34)};
    // The panel's middle is that of the row, 3990 + 190 * 7 / 2 = 4655, and its width of 1640
    // leaves a margin beyond the outer hooks.
    room.panels.push_back({.wall = WALL_NORTH,
                           .at = FIRST + STEP * (HOOKS - 1) / 2,
                           .above = 1250,
                           .width = STEP * HOOKS + 120,
                           .height = 720,
                           .finish = OAK});
    for (s32 i = 0; i != HOOKS; i++) {
        const float x = FIRST + STEP * static_cast<float>(i);
        // The height above the floor is that of a part's lower edge, so the three parts meet: tag
        // from 1420 to 1630, key to 1800, hook to 1850.
        const auto hang = [&](float width, float above, float height, const Finish& finish) {
            room.props.push_back(
                block(x, WALL, width, 40, height, finish, {.above = above, .blocks = false}));
        };
        hang(50, ABOVE + 150, 50, STEEL);
        // Counted from 0, so 5 is the sixth hook, which stays bare. The caption in _lobby() speaks
        // of eight hooks, seven keys and number 6, and has to change along with HOOKS and MISSING.
        if (i != MISSING) {
            hang(46, ABOVE - 20, 170, BRASS);
            hang(110, ABOVE - 230, 210, TAG);
        }
    }
}

void _putUpCounter(RoomPlan& room) {
    constexpr float THICK = 160, TOP = 60, OVER = 50;
    constexpr Finish ENAMEL = {.color = color(74, 92, 84), .gloss = 0.25f},
                     GLASS_PLATE = {.color = color(16, 26, 20), .gloss = 0.5f},
                     PHOTO = {.pattern = Pattern::PAINTING,
                              .color = color(150, 126, 92),
                              .other = color(206, 192, 160)};
    const auto add = [&room](float west, float east, float south, float north) {
        const float x = (west + east) / 2, z = (south + north) / 2;
        room.props.push_back(block(x, z, east - west, north - south, COUNTER - TOP, DADO));
        // The board lies on the body, from 940 to 1000, and juts out by 50 on each side. It is set
        // not to block, so the body alone decides where one can walk.
        room.props.push_back(block(x, z, east - west + 2 * OVER, north - south + 2 * OVER, TOP, OAK,
                                   {.above = COUNTER - TOP, .blocks = false}));
    };
    // The long arm reaches the east wall and the leg goes on from it to the north wall. Together
    // they close off the corner with the keys, which is why the keys are looked at from the west
    // side.
    add(COUNTER_WEST, SIDE, COUNTER_SOUTH, COUNTER_NORTH);
    add(COUNTER_WEST, COUNTER_WEST + THICK, COUNTER_NORTH, SIDE);
    // Heights given to this one count from the counter's top, not from the floor.
    const auto lay = [&room](PlanPoint at, float width, float depth, float above, float height,
                             const Finish& finish) {
        room.props.push_back(
            block(at.x, at.z, width, depth, height, finish, {.above = COUNTER + above, .blocks = false}));
    };
    // The register is stacked upwards: base to 110, body to 200, and the display's housing to 310,
    // set back to the east.
    lay(REGISTER, 420, 440, 0, 110, STEEL);
    lay({REGISTER.x + 30, REGISTER.z}, 330, 400, 110, 90, ENAMEL);
    lay({REGISTER.x + 110, REGISTER.z}, 140, 380, 200, 110, ENAMEL);
    // The housing's west face is at x 3920 and the glass begins at 3910, so it shows on the side
    // where the player stands.
    lay({REGISTER.x + 36, REGISTER.z}, 12, 320, 225, 60, GLASS_PLATE);
    lay(PHOTOGRAPH, 40, 380, 0, 290, OAK);
    // The picture lies just before the frame's west face. It is 60 smaller in depth and height and
    // begins 30 up, which leaves a rim of 30 all round.
    lay({PHOTOGRAPH.x - 24, PHOTOGRAPH.z}, 10, 320, 30, 230, PHOTO);
    // A bell, and the guests' book
    constexpr Finish PAPER = {.color = color(196, 186, 160)};
    // Not put down by lay(), so its height has to include COUNTER itself.
    room.props.push_back(globe(4980, 2380, 60, {.color = color(214, 182, 96), .gloss = 0.6f},
                               {.above = COUNTER + 10, .blocks = false}));
    lay({5250, 2460}, 420, 300, 0, 24, PAPER);
}

// What day and night have in common. Each of them adds its own things and captions to the returned
// plan.
RoomPlan _lobby(u8 stage) {
    RoomPlan room = motel::room(stage, area::SaltreachMotelLobby, color(126, 104, 74));
    room.outline = {{0, 0}, {0, SIDE}, {SIDE, SIDE}, {SIDE, 0}};
    // Has to come before captions are set by index, since an index does not make the list grow.
    room.captions.resize(FIRST_LOOK + 1); // those before it are the night's
    // Places on a wall are measured along the outline, which runs from east to west here: SIDE -
    // 2400 is x 2400. The window in this wall is given in the same way.
    room.doors = {{.wall = WALL_SOUTH,
                   .at = SIDE - 2400,
                   .entry = 1,
                   .toArea = area::SaltreachParkingLot,
                   .toEntry = 2,
                   .view = SOUTH}};
    _putUpCounter(room);
    _hangUpKeys(room);
    putUpTelephone(room, {.at = TELEPHONE, .yaw = 2048, .on = TelephoneOn::DESK, .above = COUNTER},
                   COMMAND_TELEPHONE);
    putUp(room, Furniture::SOFA, {.wall = WALL_WEST, .at = 4200});
    putUp(room, Furniture::PLANT, {{420, 1700}});
    putUp(room, Furniture::SHELF, {.wall = WALL_NORTH, .at = 2100});
    putUpWindow(room, WALL_SOUTH, SIDE - 4300);
    putUpWindow(room, WALL_WEST, 850);
    constexpr Lamp LAMPS[] = {{{4500, -2570, 1500}, LampOn::CEILING},
                              {{1500, -2570, 1500}, LampOn::CEILING},
                              {{1500, -2570, 4500}, LampOn::CEILING}};
    putUpLamps(room, LAMPS);
    // Heights in views and lamps are negative upwards, unlike the heights of props.
    room.views = {
        {.number = SOUTH, .from = {2760, -2509, 5371}, .at = {2803, -607, 292}, .zoom = 225},
        {.number = NORTH, .from = {2429, -2295, 272}, .at = {2384, -618, 5335}, .zoom = 230},
        {.number = AT_COUNTER, .from = {1596, -2738, 5430}, .at = {1841, -570, 3278}, .zoom = 210},
    };
    constexpr float TO_COUNTER = 1850, TO_NORTH = 3500;
    // Both lines run eastwards, so left is north: up to z 1850 one sees SOUTH, up to 3500
    // AT_COUNTER, and beyond it NORTH. The second line ends at the counter's leg, as nobody walks
    // behind it.
    room.boundaries = {
        {.from = {0, TO_COUNTER}, .to = {SIDE, TO_COUNTER}, .left = AT_COUNTER, .right = SOUTH},
        {.from = {0, TO_NORTH}, .to = {COUNTER_WEST, TO_NORTH}, .left = NORTH, .right = AT_COUNTER},
    };
    look(room, {3150, PHOTOGRAPH.z}, 330, "\"Opened in 1958.\" A man with a new tie\nbefore a new motel.",
         FACING_EAST);
    look(room, {3150, 4700}, 400, "Eight hooks, seven keys. Number 6 has a\nguest.", FACING_EAST);
    return room;
}

RoomPlan _byDay() {
    RoomPlan room = _lobby(STAGE_SALTREACH);
    // The thing lies at the same point as the telephone put up in _lobby(), and its number is the
    // actionId of the caption below.
    addThings(room, {{.number = THING_TELEPHONE, .kind = KIND_TELEPHONE, .at = TELEPHONE}});
    room.captions[COMMAND_TELEPHONE].texts = {
        kesraSays("It works. Somebody still pays for it.", {.actionId = THING_TELEPHONE})};
    return room;
}
const RoomContent _gByDay(_byDay);

RoomPlan _byNight() {
    RoomPlan room = _lobby(STAGE_SALTREACH_NIGHT);
    // No boundary leads to this view; the calls switch to it through CALLS. By day there are no
    // calls, and so no such view.
    room.views.push_back(
        {.number = CALL, .from = {4340, -1620, 1700}, .at = {4540, -1110, 2420}, .zoom = 230});
    // Reaches from x 2820 to 3580, just short of the counter's edge at 3600, and is centred on the
    // register's z.
    room.actions.push_back({.middle = {3200, REGISTER.z},
                            .width = 760,
                            .depth = 900,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = ACTION_REGISTER,
                            .facing = 1024});
    // The choice hangs on one object, the key: the text with key 1 finds it, the other one speaks
    // of the drawer without it. THING_KEY therefore has to match the thing added below.
    room.captions[DRAWER] = {
        .head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_KEY, .objectCount = 1},
        .texts = {{.text = "No money. A single key: it opens every\nroom of the motel.",
                   .key = 1,
                   .speaker = CAPTION_KESRA,
                   .actionId = THING_KEY},
                  kesraSays("An empty drawer.")}};
    room.captions[EXAMINED].texts = {
        kesraSays("It is switched off. The C beside the zeros\nturns it on."),
        kesraSays("Then four digits, I suppose. People take\nwhat they can remember.")};
    room.captions[FIRST_LOOK].texts = {kesraSays("A telephone. I could tell Pell that I am\nstill alive.")};
    constexpr CallPlace CALLS = {.view = CALL, .saves = SAVES, .thing = THING_TELEPHONE};
    // The letters of the desert's calls lie at 896, 0 in video memory, where the register's digits
    // go too. If this place moves, PAGE_X in register_pictures.cpp has to move with it.
    room.captionFiles = {{.captions = telephoneCalls(CallsOf::DESERT_NIGHT, CALLS), .lettersAt = {896, 0}},
                         {.captions = telephoneCalls(CallsOf::SHELTER, CALLS)}};
    addThings(room, {{.number = THING_TELEPHONE, .kind = KIND_TELEPHONE, .at = TELEPHONE},
                     {.number = THING_KEY,
                      .kind = INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY,
                      .at = REGISTER,
                      .state = AREA_OBJECT_PRESENT | AREA_OBJECT_PLACE_PROMPT}});
    room.hints = {{OBJECTIVE_NIGHT_MASTER_KEY_TAKEN,
                   "The master key opens the loft, up on the\nbalcony. Dunmo's can stands there."}};
    return room;
}
const RoomContent _gByNight(_byNight);

std::vector<SavedGame> _makeGames() {
    // Starts from the flags after the tower and sets the night's on top. The lobby's door is
    // already unlocked, and the master key is not among the items, as it is to be found here.
    return {{.card = "night",
             .name = "the lobby's cash register",
             .location = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLobby, {.view = SOUTH}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_COLLECTION_ID_LOBBY_KEY},
             .flags = flagsAfter(flagsAfterTower(), {{GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT},
                                                     GAME_FLAG_MOTEL_LOBBY_DOOR_UNLOCKED,
                                                     {GAME_FLAG_CURRENT_OBJECTIVE,
                                                      OBJECTIVE_NIGHT_TRAILER_COACH_STORY_HEARD}})}};
}
const SavedGameContent _gGames(_makeGames);

/// The telephone is taken up and laid down, rings, and somebody answers; the register's keys, its drawer, and
/// what it says to a wrong code.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Parts joined by + belong to one sound, and later() holds a part back: number 8 is a chime,
    // then a clack at 90 and a thud at 160, for the drawer.
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLobby,
                      {{3, click(1300)},
                       {4, clack(650)},
                       {5, at(80, repeated(14, 55, clang(1750, 70)))},
                       {6, click(1300) + later(120, clack(700))},
                       {7, clack(1500)},
                       {8, chime(2100, 500) + later(90, clack(420)) + later(160, thud(170, 140))},
                       {9, repeated(2, 130, thud(210, 90))},
                       {10, clack(900)}});
});

} // namespace
