// The car park, by day and by night: the motel with its balcony to the north, the saloon's back wall to the
// south. Its long ways stay free: something may come running there.
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/looks/sunlight.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/view_changes.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Builds one walled yard twice, for the day stage and the night stage, and hands the plans, a
// saved fight and the sounds to static content objects. _room makes what both share: outline and
// doors first, then motel, saloon, lot, views, texts and one thing to pick up. _byDay adds the
// sun, while _byNight adds lamps, a trigger strip across the yard, captions of its own and
// rewards. Doors and boards are placed from the same constants, so they move together. The caption
// list gets its size in _addTexts, and the night may fill slots by index only after that.
enum Caption : u8 {
    CAPTION_LOBBY_LOCKED = 1,
    CAPTION_SALOON_LOCKED,
    CAPTION_SALOON_OPENS,
    CAPTION_SIGN_BY_NIGHT, // the room answers
    CAPTION_SCAVENGERS,
    CAPTION_LOBBY_OPENS,
    CAPTION_CAR,
    CAPTION_VAN,
    CAPTION_SIGN,
    CAPTIONS,
};
enum View : u8 { VIEW_STREET = 2, VIEW_LOBBY, VIEW_TOILET, VIEW_STAIRS, VIEW_SALOON };
// The two cues carry the same numbers as the rows 9 and 10 in _makeSounds; change a number in both
// places or the caption loses its sound.
constexpr u8 CUE_CAR_DOOR = 9, CUE_BELL = 10, ACTION_SCAVENGERS = 1;

// --- The place

constexpr float WEST = -4200, EAST = 9300, SOUTH = -500, NORTH = 4400;
constexpr float LOBBY_X = 2400, TOILET_X = 5600, SALOON_X = 5300, STREET_Z = 1500;
// BALCONY is the underside of the slab, which is 130 thick, so its floor lies at 3080.
// BALCONY_SOUTH is its open edge, 800 out from the motel's wall, and the stairs reach 100 further
// south than that.
constexpr float STAIRS_WEST = 6900, STAIRS_SOUTH = 3500, BALCONY = 2950, BALCONY_SOUTH = 3600;
constexpr PlanPoint MAST = {300, 1550}, CAR = {7500, 300}, VAN = {-2600, 3850};
// These are places in a list: the four sides in the order of the outline's corners in _room, then
// the inner wall. Reordering the corners would put doors and windows on other walls.
enum Wall : u32 { WALL_OF_STREET, WALL_OF_MOTEL, WALL_EAST, WALL_OF_SALOON, WALL_OF_STAIRS };

constexpr Finish WOOD = {
    .pattern = Pattern::PLANKS, .color = color(136, 102, 68), .other = color(80, 58, 40), .size = 180};
constexpr Finish POST = {.color = color(126, 92, 62)};
constexpr Finish GREEN_PAINT = {
    .pattern = Pattern::PLANKS, .color = color(96, 124, 116), .other = color(60, 78, 74), .size = 150};
constexpr Finish RED_PAINT = {.color = color(164, 52, 36), .gloss = 0.15f};
constexpr Finish CREAM_PAINT = {.color = color(212, 196, 160)};
constexpr Finish GLASS = {.color = color(36, 44, 50), .gloss = 0.55f};
constexpr Finish STEEL = {.color = color(116, 116, 112), .gloss = 0.25f};
constexpr Finish CHALK = {.color = color(214, 204, 180)};
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(156, 146, 130), .other = color(110, 102, 90), .size = 1400};
constexpr Finish BIN = {.color = color(70, 92, 84), .gloss = 0.1f};

/// Its rooms' doors open onto the balcony, which one sees from below.
void _addMotel(RoomPlan& room) {
    constexpr float STAIRS_EAST = 9200;
    const float middle = (WEST + STAIRS_WEST) / 2;
    addBox(room, {middle, (BALCONY_SOUTH + NORTH) / 2}, STAIRS_WEST - WEST, NORTH - BALCONY_SOUTH, BALCONY,
           130, WOOD);
    // The two rails share their middle and length, at 930 and at 500 over the slab's underside.
    // The upper posts end at 3900, inside the top rail, which runs from 3880 to 3950.
    addBox(room, {middle, BALCONY_SOUTH + 40}, STAIRS_WEST - WEST, 60, BALCONY + 930, 70, POST);
    addBox(room, {middle, BALCONY_SOUTH + 40}, STAIRS_WEST - WEST, 40, BALCONY + 500, 50, POST);
    // The gaps are uneven because the doors need them: the lobby at 2400 lies between 1300 and
    // 3500, the toilet at 5600 between 4600 and 6700. Check both when moving a post.
    for (const float x : {-3900.0f, -2100.0f, -300.0f, 1300.0f, 3500.0f, 4600.0f, 6700.0f}) {
        addBox(room, {x, BALCONY_SOUTH + 90}, 130, 130, 0, BALCONY, POST, true);
        addBox(room, {x, BALCONY_SOUTH + 40}, 80, 80, BALCONY + 130, 820, POST);
    }
    // A step up before the doors
    addBox(room, {middle, NORTH - 330}, STAIRS_WEST - WEST, 660, 0, 12, CONCRETE);
    // The motel's wall starts at its west end, so a place along it is x - WEST: the window at
    // -2900 comes to 1300. With a width of 1000 they leave both doors clear; the one at 4000 spans
    // 3500 to 4500.
    for (const float x : {-2900.0f, -500.0f, 900.0f, 4000.0f}) {
        room.panels.push_back({.wall = WALL_OF_MOTEL,
                               .at = x - WEST,
                               .above = 850,
                               .width = 1000,
                               .height = 1100,
                               .finish = GLASS,
                               .frameFinish = WOOD});
    }
    addBox(room, {LOBBY_X, NORTH - 60}, 1900, 90, 2230, 380, RED_PAINT);
    // Stands 25 proud of the red board behind it: the board's face is at NORTH - 105, this one's
    // at NORTH - 130. At equal depth the two faces would fight for the same place.
    addBox(room, {LOBBY_X, NORTH - 115}, 1500, 30, 2370, 90, CREAM_PAINT);
    // The stairs
    constexpr s32 STEPS = 12;
    const float length = (STAIRS_EAST - STAIRS_WEST) / STEPS;
    // Each step is a slab of its own, not a column down to the ground. One is about 192 long and
    // 246 high; the last starts at about 2704 and ends level with BALCONY. The extra 20 of length
    // makes neighbours overlap, so no slit shows between them.
    for (s32 step = 0; step != STEPS; step++) {
        const float x = STAIRS_WEST + length * (static_cast<float>(step) + 0.5f);
        addBox(room, {x, (STAIRS_SOUTH + NORTH) / 2}, length + 20, NORTH - STAIRS_SOUTH,
               BALCONY / STEPS * static_cast<float>(step), BALCONY / STEPS, WOOD);
    }
    addBox(room, {(STAIRS_WEST + STAIRS_EAST) / 2, (STAIRS_SOUTH + NORTH) / 2}, STAIRS_EAST - STAIRS_WEST,
           NORTH - STAIRS_SOUTH, 0, BALCONY, {}, false);
    // Overwrites the last prop in the list with an unseen block over the whole flight, 1600 high.
    // It relies on the call just before it: a prop pushed in between would be the one that is
    // lost.
    room.props.back() = block((STAIRS_WEST + STAIRS_EAST) / 2, (STAIRS_SOUTH + NORTH) / 2,
                              STAIRS_EAST - STAIRS_WEST, NORTH - STAIRS_SOUTH, 1600, {}, {.isSeen = false});
    for (s32 post = 0; post != 5; post++) {
        const float x = STAIRS_WEST + 60 + 540 * static_cast<float>(post);
        // The foot of each post follows the slope of the stairs, 2950 up over 2300 along: the
        // first, 60 in, stands at about 77 and the last, 2220 in, at about 2847.
        addBox(room, {x, STAIRS_SOUTH + 40}, 70, 70,
               (x - STAIRS_WEST) * BALCONY / (STAIRS_EAST - STAIRS_WEST), 1150, POST);
    }
}

void _addSaloon(RoomPlan& room) {
    addBox(room, {SALOON_X, SOUTH + 70}, 2600, 120, 2350, 560, GREEN_PAINT);
    addBox(room, {SALOON_X, SOUTH + 140}, 2000, 30, 2560, 130, CREAM_PAINT);
    // The saloon's wall runs from east to west, so places along it count from EAST: x = 3300
    // becomes 6000. Using x - WEST here, as on the motel's side, would mirror the windows.
    for (const float x : {3300.0f, 1200.0f}) {
        room.panels.push_back({.wall = WALL_OF_SALOON,
                               .at = EAST - x,
                               .above = 1200,
                               .width = 900,
                               .height = 700,
                               .finish = GLASS,
                               .frameFinish = WOOD});
    }
    addBox(room, {300, SOUTH + 320}, 900, 520, 0, 980, BIN, true);
    addBox(room, {300, SOUTH + 320}, 940, 560, 980, 60, STEEL);
    addBox(room, {3550, SOUTH + 320}, 900, 560, 0, 420, WOOD, true);
}

/// Lines for cars that don't come, a lamp, a sign.
void _addLot(RoomPlan& room) {
    putUpCar(room, {.at = CAR, .yaw = 1024, .paint = color(82, 104, 112)});
    // Turned 60 further than the car, so that the two don't stand quite parallel.
    putUpCar(room, {.at = VAN, .yaw = 1024 + 60, .paint = color(176, 150, 96)});
    // Six lines, 1150 apart, from x = -3300 to 2450. Each runs from z = 2250 to 3750 and is only 5
    // high.
    for (s32 line = 0; line != 6; line++) {
        addBox(room, {-3300 + 1150 * static_cast<float>(line), 3000}, 70, 1500, 0, 5, CHALK);
    }
    room.props.push_back(pillar(MAST.x, MAST.z, 60, 3600, STEEL));
    room.props.push_back(pillar(MAST.x, MAST.z, 170, 240, CONCRETE));
    // The mast's arm reaches 650 to either side, from z = 900 to 2200. The night's lantern at z =
    // 2150 hangs under its northern end, 50 below the arm, so the two must move together.
    addBox(room, {MAST.x, MAST.z}, 150, 1300, 3560, 70, STEEL);
    addBox(room, {WEST + 500, 150}, 110, 110, 0, 2500, POST, true);
    addBox(room, {WEST + 500, 150}, 70, 1300, 1750, 620, CREAM_PAINT);
    // The red bars stand out 15 from the board's west face, the side towards the street door; from
    // the east the board is bare.
    addBox(room, {WEST + 460, 150}, 20, 1100, 1900, 140, RED_PAINT);
    addBox(room, {WEST + 460, 150}, 20, 800, 2130, 90, RED_PAINT);
}

// --- Views

void _addViews(RoomPlan& room) {
    // The middle number of a point is its height, counted downwards, so -2800 is 2800 above the
    // ground. VIEW_SALOON looks south from below the balcony, whose underside is at 2950, and
    // would sit in the slab if raised by much more than 150.
    room.views = {
        {.number = VIEW_STREET, .from = {-5239, -1320, 2416}, .at = {-2510, -799, 1285}, .zoom = 230},
        {.number = VIEW_LOBBY, .from = {5003, -1660, 422}, .at = {2484, -733, 1670}, .zoom = 180},
        {.number = VIEW_TOILET, .from = {2327, -2673, -219}, .at = {4252, -910, 1258}, .zoom = 230},
        {.number = VIEW_STAIRS, .from = {9541, -2027, 1293}, .at = {7616, -451, 2771}, .zoom = 160},
        {.number = VIEW_SALOON, .from = {3800, -2800, 3800}, .at = {5000, -750, -100}, .zoom = 161},
    };
    // The borders cut the yard into fields. West of -500 is VIEW_STREET, then VIEW_LOBBY up to
    // 3400. Beyond that z = 1900 parts north from south: VIEW_SALOON to 5950 in the south,
    // VIEW_TOILET to 6450 in the north, VIEW_STAIRS east of both. The ranges must meet end to end,
    // or one could cross a gap and keep the wrong view.
    constexpr float LOBBY_ENDS = 3400, STAIRS_BEGIN = 5950, MIDDLE = 1900;
    changeViewAtX(room, -500, SOUTH, NORTH, VIEW_STREET, VIEW_LOBBY);
    changeViewAtX(room, LOBBY_ENDS, SOUTH, MIDDLE, VIEW_LOBBY, VIEW_SALOON);
    changeViewAtX(room, LOBBY_ENDS, MIDDLE, NORTH, VIEW_LOBBY, VIEW_TOILET);
    changeViewAtX(room, STAIRS_BEGIN, SOUTH, MIDDLE, VIEW_SALOON, VIEW_STAIRS);
    changeViewAtX(room, 6450, MIDDLE, NORTH, VIEW_TOILET, VIEW_STAIRS);
    // Needed because the stairs' view begins 500 further west in the south than in the north.
    // Between 5950 and 6450 one passes from one to the other by crossing MIDDLE, where no border
    // along x would notice.
    changeViewAtZ(room, MIDDLE, STAIRS_BEGIN, 6450, VIEW_TOILET, VIEW_STAIRS);
    changeViewAtZ(room, MIDDLE, LOBBY_ENDS, STAIRS_BEGIN, VIEW_TOILET, VIEW_SALOON);
}

// --- What is said

void _addTexts(RoomPlan& room) {
    // Makes a slot for each number up to CAPTIONS, slot 0 included. The night's two slots stay
    // empty by day, and _byNight writes to them by index, so this must have run before.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_LOBBY_LOCKED,
        {kesraSays("The motel's lobby. Locked. There is a bell.", {.cue = CUE_BELL}),
         kesraSays("No vacancy, I suppose.")});
    say(room, CAPTION_SALOON_LOCKED, {kesraSays("The saloon. Somebody has bolted it from\nwithin.")});
    say(room, CAPTION_SALOON_OPENS, {kesraSays("The saloon's key turns.")});
    say(room, CAPTION_CAR,
        {kesraSays("It isn't locked. The key is in it, and\nthe battery is dead.", {.cue = CUE_CAR_DOOR})});
    say(room, CAPTION_LOBBY_OPENS, {kesraSays("The lobby's key. In we go.")});
    say(room, CAPTION_VAN, {kesraSays("Two children's seats in the back. I don't\nwant to know.")});
    say(room, CAPTION_SIGN, {kesraSays("\"Guests only.\" Then I am a guest.")});
    addLook(room, CAR, 5100, 3000, CAPTION_CAR);
    addLook(room, VAN, 5100, 3000, CAPTION_VAN);
    addLook(room, {WEST + 500, 150}, 1500, 2200, CAPTION_SIGN);
    if (room.stage == STAGE_SALTREACH_NIGHT) {
        // Changes the action of the look added last, which has to be the sign's. A look added
        // after the sign would get the night's answer in its place.
        room.actions.back().parameter0 = CAPTION_SIGN_BY_NIGHT;
        room.actions.back().parameter1 = TO_ROOM;
    }
}

RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachParkingLot};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    // Runs south from the motel's wall for 900. As the first inner wall it follows the four sides
    // in the count, which makes it WALL_OF_STAIRS.
    room.innerWalls = {{{STAIRS_WEST, NORTH}, {STAIRS_WEST, STAIRS_SOUTH}}};
    room.height = 0;
    // A door's place is measured from the start of its wall: the street's door is 2000 from the
    // south corner, the lobby's 6600 from the west, the saloon's 4000 from the east. The stairs'
    // door sits halfway along its wall and leaves 120 free on either side.
    room.doors = {{.wall = WALL_OF_STREET,
                   .at = STREET_Z - SOUTH,
                   .entry = 1,
                   .toArea = area::SaltreachMainStreet,
                   .toEntry = 2,
                   .view = VIEW_STREET},
                  {.wall = WALL_OF_MOTEL,
                   .at = LOBBY_X - WEST,
                   .entry = 2,
                   .toArea = area::SaltreachMotelLobby,
                   .toEntry = 1,
                   .view = VIEW_LOBBY},
                  {.wall = WALL_OF_MOTEL,
                   .at = TOILET_X - WEST,
                   .entry = 3,
                   .toArea = area::SaltreachToilet,
                   .toEntry = 1,
                   .view = VIEW_TOILET,
                   .mapFlagId = GAME_FLAG_MAP_MARK_TOILET,
                   .leaf = GREEN_PAINT},
                  {.wall = WALL_OF_SALOON,
                   .at = EAST - SALOON_X,
                   .entry = 4,
                   .toArea = area::SaltreachSaloonGR,
                   .toEntry = 1,
                   .view = VIEW_SALOON},
                  {.wall = WALL_OF_STAIRS,
                   .at = (NORTH - STAIRS_SOUTH) / 2,
                   .entry = 5,
                   .toArea = area::SaltreachMotelBalcony,
                   .toEntry = 4,
                   .view = VIEW_TOILET,
                   .width = NORTH - STAIRS_SOUTH - 240,
                   .height = 900,
                   .leaf = WOOD,
                   .frame = POST}};
    _addMotel(room);
    _addSaloon(room);
    _addLot(room);
    _addViews(room);
    _addTexts(room);
    addThings(room, {{.number = 17,
                      .kind = INVENTORY_ITEM_COLA,
                      .at = {VAN.x + 2500, VAN.z},
                      .text = "A cola, warm as tea.",
                      .reach = 500}});
    return room;
}

RoomPlan _byDay() {
    // The shared plan has to be finished first, since the sun is added to a room that already has
    // its walls, props and views.
    RoomPlan room = _room(STAGE_SALTREACH);
    addSunInPictures(room, {9000, -5000}, 32000);
    return room;
}
const RoomContent _gByDay(_byDay);

// --- By night

struct Lamp {
    PlanPoint at;
    float above;
    bool isLantern;
};
/// Where the game lets them flare: under the balcony, at the stairs, on the mast, beside the saloon, at the
/// end.
constexpr Lamp LAMPS[] = {{{-3300, 3640}, 2620, false}, {{-200, 3640}, 2620, false},
                          {{4450, 3640}, 2620, false},  {{8500, 3420}, 2300, false},
                          {{300, 2150}, 3510, true},    {{6820, 3440}, 2500, true},
                          {{9150, 900}, 2300, true}};
// The same x as the toilet's door, and 60 out from the motel's wall, so the tube hangs over that
// door.
constexpr PlanPoint TUBE = {5600, 4340};
constexpr float TUBE_ABOVE = 2480, TUBE_LENGTH = 1400;

void _light(RoomPlan& room) {
    constexpr u32 BULB = color(255, 206, 140), LANTERN = color(255, 226, 180),
                  TUBE_LIGHT = color(220, 226, 230);
    for (const Lamp& lamp : LAMPS) {
        const u32 tint = lamp.isLantern ? LANTERN : BULB;
        // The light sits 60 below the height given for its globe. A lantern gets 0.95 and 6200
        // where a bulb gets 0.7 and 4400.
        addLight(room, lamp.at, lamp.above - 60, tint, lamp.isLantern ? 0.95f : 0.7f, 900,
                 lamp.isLantern ? 6200 : 4400);
        room.props.push_back(globe(lamp.at.x, lamp.at.z, lamp.isLantern ? 100 : 70,
                                   {.pattern = Pattern::GLOW, .color = tint},
                                   {.above = lamp.above, .blocks = false}));
    }
    addLight(room, TUBE, TUBE_ABOVE - 60, TUBE_LIGHT, 0.7f, 900, 4400);
    addBox(room, TUBE, TUBE_LENGTH, 60, TUBE_ABOVE - 30, 60, {.pattern = Pattern::GLOW, .color = TUBE_LIGHT});
    // A bracket for the easternmost lamp: it runs from x = 9180 to the wall at 9300, just over the
    // lamp's side.
    addBox(room, {9240, 900}, 120, 60, 2300, 40, STEEL);
}

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    _light(room);
    // Right across her way from the street
    room.actions.push_back({.middle = {400, (SOUTH + NORTH) / 2},
                            .width = 500,
                            .depth = NORTH - SOUTH,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = ACTION_SCAVENGERS});
    say(room, CAPTION_LOBBY_LOCKED,
        {kesraSays("The motel's lobby. Locked. Dunmo should\nknow who has the key.", {.cue = CUE_BELL})});
    room.captions[CAPTION_SIGN_BY_NIGHT].texts = {kesraSays("\"Guests only.\" They haven't read it.")};
    // Two cues in one caption: 1 comes with the spoken line, 2 with an entry of its own that lasts
    // at least 10 frames.
    room.captions[CAPTION_SCAVENGERS].texts = {kesraSays("Behind the fence. And on the roof.", {.cue = 1}),
                                               {.text = "", .cue = 2, .minFrames = 10}};
    // Each entry belongs to one variant of the room. The saved fight below starts in variant 3,
    // the one with two items.
    room.rewards = {
        {.variant = 2, .items = {INVENTORY_ITEM_9MM_PB}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 3,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
         .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 4, .items = {INVENTORY_ITEM_RECOVERY_2}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 7,
         .items = {INVENTORY_ITEM_RECOVERY_3},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true}};
    return room;
}
const RoomContent _gByNight(_byNight);

std::vector<SavedGame> _makeGames() {
    SavedGame scavengers =
        savedFight("night", "the car park: scavengers",
                   placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachParkingLot, {.view = 2, .variant = 3}),
                   INVENTORY_ITEM_M4A1_RIFLE);
    scavengers.items.push_back(INVENTORY_COLLECTION_ID_LOBBY_KEY);
    // Starts from the flags as they stand after the tower and sets the chapter on top, so a change
    // to the tower's flags reaches this game too.
    scavengers.flags = flagsAfter(flagsAfterTower(), {{GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT}});
    return {scavengers};
}
const SavedGameContent _gGames(_makeGames);

/// A door that falls shut, the lobby's bell, a lock.
SoundRows _makeSounds() {
    using namespace sounds;
    // Rows 9 and 10 answer CUE_CAR_DOOR and CUE_BELL. In row 9 the growl starts at 260 and the
    // thud at 700, both counted from the clack.
    return {{7, at(80, thud(120, 240)) + later(60, clack(360))},
            {9, clack(420) + later(260, at(70, growl(190, 260))) + later(700, thud(110, 180))},
            {10, chime(1560, 900)},
            {11, clack(520) + later(170, clack(440))}};
}
const SoundBankContent _gSoundsByDay([] {
    return roomSounds(STAGE_SALTREACH, area::SaltreachParkingLot, _makeSounds());
});
const SoundBankContent _gSoundsByNight([] {
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachParkingLot, _makeSounds());
});

} // namespace
