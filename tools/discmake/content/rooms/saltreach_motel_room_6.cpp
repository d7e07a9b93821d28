// Room 6 of the motel in the desert, by day and by night: a bed, a telephone beside a lamp, and a mirror that
// takes most of a wall.
#include "discmake/content/rooms/room_plan.h"
#include "gameplay/areas/room.h"

namespace {

constexpr u8 AREA_BALCONY = 29, AREA_WATER_TOWER = 20;
constexpr u8 TO_ROOM = 255; // parameter1: the room answers the command
// Numbers of captions, which an action may name as well: the bed's 6 is both the parameter of its
// action and the index given to _say, so the two have to agree.
enum Command : u8 { COMMAND_BED = 6, COMMAND_WINDOW = 11, COMMAND_DOOR = 13, COMMAND_TELEPHONE = 22 };

constexpr Finish BOARDS = {
    .pattern = Pattern::PANELS, .color = color(104, 74, 48), .other = color(70, 48, 32), .size = 620};
constexpr Finish WALLPAPER = {
    .pattern = Pattern::CARPET, .color = color(150, 128, 92), .other = color(128, 104, 74), .size = 700};
constexpr Finish CEILING = {.color = color(128, 118, 100)};
constexpr Finish OAK = {.color = color(92, 58, 34), .gloss = 0.12f};
constexpr Finish LINEN = {.color = color(176, 168, 150)};
constexpr Finish BLANKET = {.color = color(132, 60, 44)};
constexpr Finish BAKELITE = {.color = color(34, 30, 32), .gloss = 0.3f};
constexpr Finish LAMPSHADE = {.pattern = Pattern::GLOW, .color = color(120, 214, 214)};
constexpr Finish MIRROR = {.color = color(58, 62, 66), .gloss = 0.5f};

// The south wall is at z 0, so the room is 5071 wide and 5600 deep.
constexpr float WEST = -2400, EAST = 2671, NORTH = 5600; // the mirror's glass is at x 2616

// Puts a caption at its number and makes the list longer if need be; the places in between stay
// empty. The list does not shrink: after 17 it has 18 entries, and 16 can still be added. A
// caption that was there already is replaced. The number is a size_t because std::max wants both
// its arguments of one type.
void _say(RoomPlan& room, size_t command, CaptionCommand caption) {
    room.captions.resize(std::max(room.captions.size(), command + 1));
    room.captions[command] = std::move(caption);
}

// What the room is at any hour. Doors, lamps and the stage's own captions come from _byDay and
// _byNight, which also give the module and the collision that differ between the stages.
RoomPlan _room(u8 stage, const char* module, const char* collisionId) {
    RoomPlan room = {.stage = stage, .area = 30, .module = module, .collisionId = collisionId};
    // The walls are numbered from here: 0 is the west, 1 the north, 2 the east and 3 the south.
    // Places along them are measured from the corner where they begin, so the mirror on wall 2 is
    // at z 2000.
    room.outline = {{WEST, 0}, {WEST, NORTH}, {EAST, NORTH}, {EAST, 0}};
    room.floor = BOARDS;
    room.walls = WALLPAPER;
    room.ceiling = CEILING;
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}};
    room.panels = {
        {.wall = 2, .at = NORTH - 2000, .above = 150, .width = 3200, .height = 2100, .finish = MIRROR}};
    // The blanket is 40 wider and 20 higher than the bed beneath, or it would vanish in it. What
    // lies on the bed or stands on the table, whose top is at 620, does not block, since the piece
    // below does.
    room.props = {
        block(-1500, 4300, 1500, 2100, 420, LINEN),
        block(-1500, 4000, 1540, 1500, 440, BLANKET, {.blocks = false}),
        block(-1500, 5430, 1600, 120, 1050, OAK),
        block(550, 5250, 900, 520, 620, OAK),
        pillar(550, 5170, 40, 180, OAK, {.above = 620, .blocks = false}),
        globe(550, 5170, 130, LAMPSHADE, {.above = 850, .blocks = false}),
        block(250, 5150, 220, 170, 110, BAKELITE, {.above = 620, .blocks = false}),
    };
    // Four of the five cameras stand at x -4900, 2500 outside the west wall, and would see nothing
    // but its back.
    room.unseenWalls = {0};
    room.views = {
        {.number = 1, .from = {-4900, -2300, 1700}, .at = {600, -700, 1200}, .zoom = 190},
        {.number = 3, .from = {-4900, -2300, 3700}, .at = {400, -700, 4600}, .zoom = 190},
        {.number = 4, .from = {-4900, -2300, 5000}, .at = {400, -700, 4400}, .zoom = 190},
        {.number = 8, .from = {-4900, -2300, 3700}, .at = {800, -700, 2600}, .zoom = 190},
        {.number = 12, .from = {300, -1150, 4250}, .at = {420, -760, 5200}, .zoom = 230},
    };
    // Both lines run east, so left is the north. Going up the room from the doors she passes view
    // 1, then 8 from z 1900, then 3 from z 3500.
    room.boundaries = {
        {.from = {WEST, 1900}, .to = {EAST, 1900}, .left = 8, .right = 1},
        {.from = {WEST, 3500}, .to = {EAST, 3500}, .left = 3, .right = 8},
    };
    // She has to stand before the table and face 0, which is north, where the telephone is.
    room.actions = {{.middle = {350, 4700},
                     .width = 1000,
                     .depth = 700,
                     .control = DIRECTION_ACTION_CAPTION,
                     .parameter0 = COMMAND_TELEPHONE,
                     .parameter1 = TO_ROOM,
                     .facing = 0}};
    // No boundary leads to view 12, the close one of the telephone; the caption asks for it
    // itself.
    _say(room, 1, {.texts = {{.text = "The telephone rings.", .key = 99, .view = 12}}});
    // The calls of the story, by their numbers
    _say(room, 17, {.texts = {{.text = "Stay where you are until it is light.", .speaker = CAPTION_PELL}}});
    return room;
}

RoomPlan _byDay() {
    RoomPlan room = _room(2, "saltreach_motel_room_6", "02A1C");
    // The south wall starts in the east, so 3300 is at x -629 and 1300 at x 1371.
    room.doors = {
        {.wall = 3, .at = 3300, .entry = 1, .toArea = AREA_BALCONY, .toEntry = 1, .view = 1},
        {.wall = 3, .at = 1300, .entry = 2, .toArea = AREA_WATER_TOWER, .toEntry = 1, .view = 1},
    };
    room.ambient = {0.2f, 0.19f, 0.16f};
    // The third lamp is the light of the shade: it has the same colour as LAMPSHADE and hangs 170
    // before the globe. Its radii keep it to that end of the room.
    room.lamps = {{.x = 0, .z = 1300, .color = color(255, 236, 200), .power = 1.0f},
                  {.x = 0, .z = 4000, .color = color(255, 236, 200), .power = 1.0f},
                  {.x = 550,
                   .z = 5000,
                   .above = 1000,
                   .color = color(120, 214, 214),
                   .power = 0.4f,
                   .inner = 200,
                   .outer = 1800,
                   .radius = 0}};
    _say(room, 4,
         {.texts = {{.text = "I had better look around while it is\nlight.", .speaker = CAPTION_KESRA}}});
    _say(room, 7,
         {.texts = {{.text = "The water tower? Not before I know who\nelse is in town.",
                     .speaker = CAPTION_KESRA}}});
    // By night the same number holds the question whether to sleep. The stages share numbers, not
    // texts.
    _say(room, 16,
         {.texts = {{.text = "Any news from the desert?", .speaker = CAPTION_PELL},
                    {.text = "Sand, and a bed.", .speaker = CAPTION_KESRA}}});
    return room;
}
const RoomContent _gByDay(_byDay);

RoomPlan _byNight() {
    RoomPlan room = _room(3, "saltreach_night_motel_room_6", "02B40");
    // By night the second door is gone.
    room.doors = {{.wall = 3, .at = 3300, .entry = 1, .toArea = AREA_BALCONY, .toEntry = 1, .view = 1}};
    // Number 2 is the water tower's door by day. Here it is a place beside the bed, with her back
    // to it: a yaw of 1024 looks to the east, in the view 3 that covers this end.
    room.entries = {{.number = 2, .at = {-300, 3900}, .yaw = 1024, .view = 3}};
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
    // The strip along the bed's east side, from x -800 to -100. Facing 3072 is west, toward the
    // bed.
    room.actions.push_back({.middle = {-450, 4100},
                            .width = 700,
                            .depth = 1800,
                            .control = DIRECTION_ACTION_CAPTION,
                            .parameter0 = COMMAND_BED,
                            .parameter1 = TO_ROOM,
                            .facing = 3072});
    _say(room, 2, {.texts = {{.text = "He is right. I need some sleep.", .speaker = CAPTION_KESRA}}});
    _say(room, COMMAND_BED, {.texts = {{.text = "A bed. Not now.", .speaker = CAPTION_KESRA}}});
    _say(room, COMMAND_WINDOW, {.texts = {{.text = "Nobody is out there.", .speaker = CAPTION_KESRA}}});
    _say(room, COMMAND_DOOR, {.texts = {{.text = "It is bolted.", .speaker = CAPTION_KESRA}}});
    _say(room, 16,
         {.texts = {{.text = "Sleep until the morning?\n[10:Yes] [11:No]", .speaker = CAPTION_KESRA}}});
    _say(room, 19, {.texts = {{.text = "The door is hot.", .speaker = CAPTION_KESRA}}});
    _say(room, 20,
         {.texts = {{.text = "Something burns. This is no time for bed.", .speaker = CAPTION_KESRA}}});
    _say(room, 21, {.texts = {{.text = "There is light on the balcony.", .speaker = CAPTION_KESRA}}});
    return room;
}
const RoomContent _gByNight(_byNight);

} // namespace
