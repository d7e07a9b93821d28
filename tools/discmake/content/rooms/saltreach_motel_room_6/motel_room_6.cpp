// Room 6 of the motel in the desert, by day and by night: a bed, a telephone beside a lamp, and a mirror that
// takes most of a wall.
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_motel_rooms/motel_look.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Each number serves twice: an action or a look sends it, and _say files the caption under it.
enum Command : u8 { COMMAND_BED = 6, COMMAND_WINDOW = 11, COMMAND_DOOR = 13, COMMAND_TELEPHONE = 22 };
constexpr u8 ACTION_SOMEBODY = 0; // of the room by day
constexpr u16 KIND_TELEPHONE = 0x807;
// THING_TELEPHONE goes both to addThings and to the calls, which name the thing they belong to.
// VIEW_CALL has to be the number of the close view in _room.
constexpr u8 THING_ROUNDS = 41, THING_TELEPHONE = 49, VIEW_CALL = 12;
// Both are on top of something: the telephone on the table that reaches from x 100 to 1000, the
// rounds on the crate of _addRounds.
constexpr PlanPoint TELEPHONE = {270, 5160}, ROUNDS = {2200, 330};

constexpr Finish BOARDS = {
    .pattern = Pattern::PANELS, .color = color(104, 74, 48), .other = color(70, 48, 32), .size = 620};
constexpr Finish WALLPAPER = {
    .pattern = Pattern::DAMASK, .color = color(156, 134, 98), .other = color(130, 104, 74), .size = 560};
constexpr Finish DADO = {
    .pattern = Pattern::PANELS, .color = color(96, 62, 38), .other = color(70, 46, 30), .size = 700};
constexpr Finish CEILING = {.color = color(128, 118, 100)};
constexpr Finish OAK = {.color = color(92, 58, 34), .gloss = 0.12f};
constexpr Finish LINEN = {.color = color(176, 168, 150)};
constexpr Finish PILLOW = {.color = color(212, 206, 190)};
constexpr Finish BLANKET = {.color = color(132, 60, 44)};
constexpr Finish LAMPSHADE = {.pattern = Pattern::GLOW, .color = color(120, 214, 214)};
constexpr Finish DESERT_BY_DAY = {
    .pattern = Pattern::PAINTING, .color = color(150, 108, 66), .other = color(168, 204, 236)};
constexpr Finish DESERT_BY_NIGHT = {
    .pattern = Pattern::PAINTING, .color = color(16, 16, 24), .other = color(36, 46, 84)};
constexpr Finish MIRROR = {.pattern = Pattern::MIRROR, .color = color(58, 62, 66), .gloss = 0.75f};

constexpr float WEST = -2400, EAST = 2671, NORTH = 5600; // the mirror's glass is at x 2616
// A doorway between bed and telephone leads into the bathroom behind.
constexpr float BATH_WEST = -700, BATH_EAST = 1500, BATH_SOUTH = 6150, BATH_NORTH = 7700, DOORWAY_EAST = 50;
// The outline in _room has ten corners, and wall n starts at corner n. The bathroom takes up walls
// 2 to 5 and the doorway's east side is 6, so the window's piece of the north wall is 7. A corner
// added or removed there shifts the numbers after it.
enum Wall : u32 { WALL_OF_BASIN = 2, WALL_OF_WINDOW = 7, WALL_OF_MIRROR, WALL_OF_DOORS };
// These are x in the room, not distances along a wall. The window's wall starts at DOORWAY_EAST,
// which makes 1700 - 50 = 1650; the wall of the doors starts at EAST, which makes 2671 - 1371 =
// 1300.
constexpr float WINDOW_X = 1700, TOWER_DOOR_X = 1371;

// Where the code puts her and Darro as they find one another: each before a piece of the room, somewhere
// else.
enum SceneView : u8 { VIEW_HER = 6, VIEW_HIM };
// Both lie outside the outline, she to the south-east and he to the south of it.
constexpr PlanPoint SHE_STANDS = {6330, -4900}, HE_STANDS = {800, -2750};
// The height of the floor under each of them. The pieces are so far above the room, and from one
// another, that no camera of one has the other in its picture. Cameras need the sign turned:
// -UNDER_HER - 1650 is 1650 above her floor.
constexpr float UNDER_HER = 3200, UNDER_HIM = 12000;

// Files a caption under its number in the list it is given. The list grows when the number is
// beyond its end and is otherwise left as long as it was, so the order of the calls does not
// matter: _byDay files 8 before 7. A second caption under one number replaces the first.
void _say(std::vector<CaptionCommand>& file, size_t command, CaptionCommand caption) {
    file.resize(std::max(file.size(), command + 1));
    file[command] = std::move(caption);
}

// The room as both stages know it; the stage brings the picture behind the window. Doors, lamps,
// things and captions are left to _byDay and _byNight.
RoomPlan _room(u8 stage, const Finish& desert) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachMotelRoom6};
    // The corners go round by way of the bathroom: from the north wall at x -700 up to z 7700,
    // back down to 6150 and through the doorway, which is open from x -700 to 50.
    room.outline = {{WEST, 0},
                    {WEST, NORTH},
                    {BATH_WEST, NORTH},
                    {BATH_WEST, BATH_NORTH},
                    {BATH_EAST, BATH_NORTH},
                    {BATH_EAST, BATH_SOUTH},
                    {DOORWAY_EAST, BATH_SOUTH},
                    {DOORWAY_EAST, NORTH},
                    {EAST, NORTH},
                    {EAST, 0}};
    room.floor = BOARDS;
    room.walls = WALLPAPER;
    // The two pieces outside the room repeat this height of 520 as a number, so that their walls
    // match. Change them together.
    room.wainscot = 520;
    room.wainscotFinish = DADO;
    room.ceiling = CEILING;
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_BOARDS}};
    room.panels = {{.wall = WALL_OF_MIRROR,
                    .at = NORTH - 2000,
                    .above = 150,
                    .width = 3200,
                    .height = 2100,
                    .finish = MIRROR},
                   {.wall = WALL_OF_WINDOW,
                    .at = WINDOW_X - DOORWAY_EAST,
                    .above = 900,
                    .width = 1100,
                    .height = 1200,
                    .finish = desert}};
    // Each layer of the bed is a little higher than the one below so that it shows: the mattress
    // 420, the blanket 440, the fold of the sheet 450. The lower pillows lie at 420, the upper
    // ones at 420 + 80 = 500. The mattress blocks, so the rest need not.
    room.props = {
        block(-1500, 4300, 1500, 2100, 420, LINEN),
        block(-1500, 4000, 1540, 1500, 440, BLANKET, {.blocks = false}),
        block(-1500, 4690, 1550, 220, 450, LINEN, {.blocks = false}), // the sheet is turned down
        block(-1870, 5120, 620, 360, 80, PILLOW, {.above = 420, .blocks = false}),
        block(-1870, 5130, 520, 260, 45, PILLOW, {.above = 500, .blocks = false}),
        block(-1130, 5120, 620, 360, 80, PILLOW, {.above = 420, .blocks = false}),
        block(-1130, 5130, 520, 260, 45, PILLOW, {.above = 500, .blocks = false}),
        block(-1500, 5430, 1600, 120, 1050, OAK),
        block(550, 5250, 900, 520, 620, OAK),
        pillar(550, 5170, 30, 180, OAK, {.above = 620, .blocks = false}),
        globe(550, 5170, 80, LAMPSHADE, {.above = 850, .blocks = false}),
    };
    constexpr float BASIN_Z = 7100;
    // The last number is the basin's distance along its wall, which starts at z 5600: 7100 - 5600
    // = 1500.
    motel::furnishBathroom(room,
                           {BATH_WEST, BATH_EAST, BATH_SOUTH, BATH_NORTH, WALL_OF_BASIN, BASIN_Z - NORTH});
    // Views 1 and 8 look in from x -4900, outside the west wall, which would hide the room from
    // them. The other cameras stand inside.
    room.unseenWalls = {0};
    // The mirror shows her in views 1 and 8 alone: the others look past it.
    room.views = {
        {.number = 1, .from = {-4900, -2300, 1700}, .at = {600, -700, 1200}, .zoom = 190},
        {.number = 3, .from = {2400, -2450, 500}, .at = {-720, -700, 4410}, .zoom = 190},
        {.number = 4, .from = {-600, -1700, 2600}, .at = {800, -700, 5000}, .zoom = 190},
        {.number = 5, .from = {1380, -2600, 7580}, .at = {-250, -700, 6500}, .zoom = 160},
        {.number = 8, .from = {-4900, -2300, 3700}, .at = {800, -700, 2600}, .zoom = 190},
        {.number = 12, .from = {180, -1200, 4480}, .at = {380, -730, 5200}, .zoom = 230},
    };
    // The lines run east, with the north on the left. The first two part the room into views 1, 8
    // and 3 from south to north; the third lies at the bathroom's end of the doorway and changes
    // to view 5 there.
    room.boundaries = {
        {.from = {WEST, 1900}, .to = {EAST, 1900}, .left = 8, .right = 1},
        {.from = {WEST, 3500}, .to = {EAST, 3500}, .left = 3, .right = 8},
        {.from = {BATH_WEST, BATH_SOUTH}, .to = {DOORWAY_EAST, BATH_SOUTH}, .left = 5, .right = 3},
    };
    // Turned by 2048, half of the full 4096, it faces south, toward her as she comes to the table.
    putUpTelephone(room, {.at = TELEPHONE, .yaw = 2048, .on = TelephoneOn::DESK}, COMMAND_TELEPHONE);
    return room;
}

/// She looks to the north-west: behind her are the bed, and the window.
void _addHerCorner(RoomPlan& room) {
    constexpr float BEHIND = 1150, WIDE = 5200, HIGH = 2700;
    // The inner corner of the two walls, at (7480, -6050), south-east of her. What hangs on the
    // walls is placed from it, what stands on the floor mostly from her.
    const PlanPoint corner = {SHE_STANDS.x + BEHIND, SHE_STANDS.z - BEHIND};
    addBox(room, SHE_STANDS, WIDE, WIDE, UNDER_HER - 60, 60, BOARDS);
    // The walls are 100 thick with their middle 50 beyond the corner, so that their inner faces
    // meet in it exactly.
    addBox(room, {corner.x + 50, SHE_STANDS.z}, 100, WIDE, UNDER_HER, HIGH, WALLPAPER);
    addBox(room, {SHE_STANDS.x, corner.z - 50}, WIDE, 100, UNDER_HER, HIGH, WALLPAPER);
    // The dado stands 30 out of the wall, or the wallpaper would cover it.
    addBox(room, {corner.x - 10, SHE_STANDS.z}, 40, WIDE, UNDER_HER, 520, DADO);
    addBox(room, {SHE_STANDS.x, corner.z + 10}, WIDE, 40, UNDER_HER, 520, DADO);
    // The window is two boxes: an oak one, and before it the painted desert, 15 nearer to her. The
    // painting is smaller by 70 on each side, which leaves the oak to be seen as a frame.
    addBox(room, {corner.x - 15, SHE_STANDS.z + 500}, 50, 1140, UNDER_HER + 860, 1280, OAK);
    addBox(room, {corner.x - 45, SHE_STANDS.z + 500}, 20, 1000, UNDER_HER + 930, 1140, DESERT_BY_DAY);
    addBox(room, {SHE_STANDS.x - 550, corner.z + 560}, 1900, 1050, UNDER_HER, 420, LINEN);
    addBox(room, {SHE_STANDS.x - 900, corner.z + 560}, 1300, 1090, UNDER_HER, 440, BLANKET);
    // The camera stands to the north-west of her and looks back at her, which puts the corner with
    // window and bed behind her. It aims at 1150 above the floor, from 1650.
    room.views.push_back({.number = VIEW_HER,
                          .from = {SHE_STANDS.x - 1350, -UNDER_HER - 1650, SHE_STANDS.z + 1650},
                          .at = {SHE_STANDS.x, -UNDER_HER - 1150, SHE_STANDS.z},
                          .zoom = 240});
}
/// He stands in the open door to the balcony.
void _addHisDoor(RoomPlan& room) {
    // The wall is made of pieces around a gap, because a box cannot have a hole: one on either
    // side and a lintel over the door.
    constexpr float BEHIND = 420, DOOR = 1050, DOOR_HIGH = 2150, SIDE = 1800, HIGH = 2700;
    const float wall = HE_STANDS.z + BEHIND;
    addBox(room, HE_STANDS, 5000, 5000, UNDER_HIM - 60, 60, BOARDS);
    for (const float side : {-1.0f, 1.0f}) {
        // Half the door and half the side piece away from him, 1425, so each piece starts 525 from
        // the middle and a gap of 1050 is left.
        const float middle = HE_STANDS.x + side * (DOOR + SIDE) / 2;
        addBox(room, {middle, wall}, SIDE, 100, UNDER_HIM, HIGH, WALLPAPER);
        addBox(room, {middle, wall - 60}, SIDE, 40, UNDER_HIM, 520, DADO);
        // The posts overlap the edge of the wall by 5 and stand out before it, which hides the
        // joint.
        addBox(room, {HE_STANDS.x + side * (DOOR / 2 + 50), wall - 40}, 110, 140, UNDER_HIM, DOOR_HIGH, OAK);
    }
    addBox(room, {HE_STANDS.x, wall}, DOOR, 100, UNDER_HIM + DOOR_HIGH, HIGH - DOOR_HIGH, WALLPAPER);
    addBox(room, {HE_STANDS.x, wall - 40}, DOOR + 210, 140, UNDER_HIM + DOOR_HIGH, 110, OAK);
    // The desert behind the open door, 1500 beyond the wall. It is wider than the door, so that
    // the slanting look of the camera does not run past its edge.
    addBox(room, {HE_STANDS.x, wall + 1500}, 4000, 60, UNDER_HIM, HIGH, DESERT_BY_DAY);
    // He is seen from the south and a little from the east, with the door behind him.
    room.views.push_back({.number = VIEW_HIM,
                          .from = {HE_STANDS.x + 500, -UNDER_HIM - 1600, HE_STANDS.z - 2300},
                          .at = {HE_STANDS.x, -UNDER_HIM - 1150, HE_STANDS.z},
                          .zoom = 250});
}

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH, DESERT_BY_DAY);
    room.doors = {
        {.wall = WALL_OF_DOORS,
         .at = 3300,
         .entry = 1,
         .toArea = area::SaltreachMotelBalcony,
         .toEntry = 1,
         .view = 1},
        {.wall = WALL_OF_DOORS,
         .at = EAST - TOWER_DOOR_X,
         .entry = 2,
         .toArea = area::SaltreachWaterTower,
         .toEntry = 1,
         .view = 1},
    };
    // Half way into the room she finds that somebody has been here.
    room.actions.push_back({.middle = {0, 2500},
                            .width = EAST - WEST,
                            .depth = 400,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = ACTION_SOMEBODY});
    addThings(room, {{THING_TELEPHONE, KIND_TELEPHONE, TELEPHONE}});
    room.ambient = {0.42f, 0.41f, 0.4f};
    // The second lamp is the daylight from the window: 500 before it and 1500 high, the middle of
    // a window that reaches from 900 to 2100. The third is the shade's, in its colour.
    room.lamps = {{.x = 0, .z = 1300, .color = color(255, 236, 200), .power = 1.0f},
                  {.x = WINDOW_X,
                   .z = NORTH - 500,
                   .above = 1500,
                   .color = color(232, 236, 240),
                   .power = 1.5f,
                   .inner = 1500,
                   .outer = 7000,
                   .radius = 0},
                  {.x = 550,
                   .z = 5000,
                   .above = 1000,
                   .color = color(120, 214, 214),
                   .power = 0.4f,
                   .inner = 200,
                   .outer = 1800,
                   .radius = 0}};
    room.captionFiles = {{.captions = telephoneCalls(
                              CallsOf::DESERT, {.view = VIEW_CALL, .saves = 4, .thing = THING_TELEPHONE})}};
    // Somebody has been here. It grows dark after she has called, and again before he goes. The darkness ends
    // by itself after 32 frames: her view has to grow light before that.
    constexpr u8 CUE = 1, AT_ONCE = 2, UNTIL_MOVIE = 30, UNTIL_HE_IS_GONE = 27, VIEW_BATH = 5;
    // Lines of talk and silences carry the same cue, so the steps of the scene are told apart by
    // their order and not by their cue.
    const auto told = [](CaptionSpeaker speaker, std::string_view text, u8 view) {
        return CaptionText{.text = text, .speaker = speaker, .cue = CUE, .view = view};
    };
    const auto silence = [](u8 frames, u8 view = 0) {
        return CaptionText{.text = "", .cue = CUE, .view = view, .minFrames = frames};
    };
    // The scene goes from her to him and then to the bathroom. Before each change a silence holds
    // the old view while it grows dark, 30 frames on her and 27 on him, and a short one of 2
    // frames opens the new view before anybody speaks there.
    _say(room.captions, 8,
         {.texts = {told(CAPTION_KESRA, "A bed, freshly made. And it is still warm.", VIEW_HER),
                    told(CAPTION_KESRA, "Who is there?", VIEW_HER), silence(UNTIL_MOVIE, VIEW_HER),
                    silence(AT_ONCE, VIEW_HIM),
                    told(CAPTION_DARRO, "Easy. Nobody shoots a man who makes beds.", VIEW_HIM),
                    silence(UNTIL_HE_IS_GONE, VIEW_HIM), silence(AT_ONCE, VIEW_BATH),
                    silence(AT_ONCE, VIEW_BATH),
                    told(CAPTION_KESRA, "Gone. And somebody walks in the water\ntower.", VIEW_BATH),
                    silence(AT_ONCE, VIEW_BATH)}});
    _say(room.captions, 7,
         {.texts = {{.text = "The door to the water tower. It sticks.\nOnce more, with the shoulder.",
                     .speaker = CAPTION_KESRA}}});
    // These two make the views 6 and 7 which caption 8 asks for. Without them the scene would have
    // no cameras, and nothing would stand where she and Darro are put.
    _addHerCorner(room);
    _addHisDoor(room);
    room.hints = {{OBJECTIVE_MOTEL_ROOM_6_OPENED, "A second door leads from room 6 to the\nwater tower."},
                  {OBJECTIVE_MOTEL_ROOM_6_DARRO_SEEN,
                   "Somebody went up into the tank. Room 6 has\na door to the water tower."}};
    return room;
}
const RoomContent _gByDay(_byDay);

/// Once she has slept there is no way back to any.
void _addRounds(RoomPlan& room) {
    // The crate and its lid, which is 30 wider both ways and ends at the same height of 460. The
    // lid need not block, as the crate does.
    room.props.push_back(block(ROUNDS.x, ROUNDS.z, 760, 520, 460, OAK));
    room.props.push_back(block(ROUNDS.x, ROUNDS.z, 790, 550, 60, DADO, {.above = 400, .blocks = false}));
    addThings(room, {{.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_9MM_HYDRA,
                      .at = ROUNDS,
                      .state = AREA_OBJECT_SUPPLY}});
    // The caption for the bolted door also names the thing: its actionId must be the number given
    // to addThings just above, or the text would not belong to the rounds.
    _say(room.captions, COMMAND_DOOR,
         {.texts = {{.text = "It is bolted. \"For bad nights. Dunmo\", says\nthe crate beside it.",
                     .speaker = CAPTION_KESRA,
                     .actionId = THING_ROUNDS}}});
}

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT, DESERT_BY_NIGHT);
    room.doors = {{.wall = WALL_OF_DOORS,
                   .at = 3300,
                   .entry = 1,
                   .toArea = area::SaltreachMotelBalcony,
                   .toEntry = 1,
                   .view = 1}};
    // What leads to the water tower by day
    room.panels.push_back({.wall = WALL_OF_DOORS,
                           .at = EAST - TOWER_DOOR_X,
                           .above = 0,
                           .width = 1050,
                           .height = 2100,
                           .finish = PlanDoor().leaf,
                           .frame = 120});
    // By day number 2 is the door of the water tower. By night she arrives under it beside the
    // bed, facing east with the bed behind her; the saved game of the night uses the same number
    // and view.
    room.entries = {{.number = 2, .at = {-300, 3900}, .yaw = 1024, .view = 3}};
    addThings(room, {{THING_TELEPHONE, KIND_TELEPHONE, TELEPHONE}});
    room.lamps = {{.x = 0, .z = 1300, .color = color(255, 190, 120), .power = 0.6f},
                  {.x = 0, .z = 4000, .color = color(255, 190, 120), .power = 0.6f},
                  {.x = 550,
                   .z = 5000,
                   .above = 1000,
                   .color = color(120, 214, 214),
                   .power = 0.6f,
                   .inner = 200,
                   .outer = 1800,
                   .radius = 0}};
    // The three looks face what they tell of: 3072 is west to the bed, 0 north to the window, 2048
    // south to the door. Their captions are filed below under the same numbers, the door's by
    // _addRounds.
    addLook(room, {-450, 4100}, 700, 1800, COMMAND_BED, 3072, TO_ROOM);
    addLook(room, {WINDOW_X, NORTH - 450}, 1100, 700, COMMAND_WINDOW, 0, TO_ROOM);
    // Wide enough for two things: it reaches from x 821 to 2621 and so takes in the bolted door at
    // 1371 and the crate with the rounds at 2200, which share one caption.
    addLook(room, {TOWER_DOOR_X + 350, 550}, 1800, 1100, COMMAND_DOOR, 2048, TO_ROOM);
    // She may come back to it from the shelter.
    constexpr CallPlace CALLS = {.view = VIEW_CALL, .saves = 2, .thing = THING_TELEPHONE};
    // Two files of calls for one telephone, the night's own first and the shelter's second. Both
    // use the same view and thing, so they take the same CALLS.
    room.captionFiles = {{.captions = telephoneCalls(CallsOf::DESERT_NIGHT, CALLS), .lettersAt = {896, 0}},
                         {.captions = telephoneCalls(CallsOf::SHELTER, CALLS)}};
    _say(room.captions, COMMAND_BED,
         {.texts = {{.text = "A bed. First Dunmo gets his fuel.", .speaker = CAPTION_KESRA}}});
    _say(room.captions, COMMAND_WINDOW,
         {.texts = {{.text = "Nobody is out there.", .speaker = CAPTION_KESRA}}});
    // By day there is no caption 16 in this list; the question belongs to the night. Its answers
    // have the numbers 10 and 11.
    _say(room.captions, 16,
         {.texts = {{.text = "Sleep until the morning? I had better load\neverything first, and call "
                             "Pell.\n[10:Yes] [11:No]",
                     .speaker = CAPTION_KESRA}}});
    _say(room.captions, 19, {.texts = {{.text = "The door is hot.", .speaker = CAPTION_KESRA}}});
    _say(room.captions, 20,
         {.texts = {{.text = "Something burns. This is no time for bed.", .speaker = CAPTION_KESRA}}});
    _say(room.captions, 21,
         {.texts = {{.text = "There is light on the balcony.", .speaker = CAPTION_KESRA}}});
    _addRounds(room);
    return room;
}
const RoomContent _gByNight(_byNight);

/// Before the mirror, and beside the bed.
std::vector<SavedGame> _makeGames() {
    // A shorter name for the flag that both games set; the one by night adds a second flag to it.
    constexpr StoryFlag FUEL_BROUGHT = GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS;
    // The first game leaves the place in the room to placeIn. The second asks for view 3 and warp
    // 2, which fit the entry beside the bed in _byNight.
    return {{.card = "story",
             .name = "motel by day",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachMotelRoom6),
             .items = {INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_TONFA_BATON},
             .flags = {FUEL_BROUGHT}},
            {.card = "story",
             .name = "motel by night",
             .location = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom6, {.view = 3, .warp = 2}),
             .items = {INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_TONFA_BATON},
             .flags = {FUEL_BROUGHT, GAME_FLAG_STORY_DIALOGUE_INDEX}}};
}
const SavedGameContent _gGames(_makeGames);

/// Somebody is in the room; the telephone clicks, rings, is taken up and laid down. At night somebody knocks,
/// too.
SoundRows _makeSounds() {
    using namespace sounds;
    // The numbers are the room's own and are the same in both stages. Where a sound has two parts
    // the second is set off by later: in 7 the clack comes 520 after the growl begins. The ringing
    // in 9 is fourteen strokes 55 apart from 80 on, the last at 80 + 13 * 55 = 795, and the
    // knocking in 12 is three thuds 240 apart.
    return {{7, growl(150, 420) + later(520, clack(360))},
            {8, click(1300)},
            {9, at(80, repeated(14, 55, clang(1750, 70)))},
            {10, click(1300) + later(120, clack(700))},
            {11, clack(650)},
            {12, repeated(3, 240, thud(150, 110))}};
}
// A bank belongs to one stage, so the same rows are given out twice, here and for the night. The
// day has the knocking as well, and a change in _makeSounds is heard in both.
const SoundBankContent _gSoundsByDay([] {
    return roomSounds(STAGE_SALTREACH, area::SaltreachMotelRoom6, _makeSounds());
});
const SoundBankContent _gSoundsByNight([] {
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom6, _makeSounds());
});

} // namespace
