// The promenade: a terrace between the tower's foot and the river, with lamps along the parapet and the
// sanctuary's portal half way. A lift comes down to it from the observatory.
#include "discmake/content/content.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/river_lights.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/room_placements.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_rides.h"
#include "discmake/content/rooms/kit/room_script.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/room_cameras.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/turn.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/items/item_ids.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <array>

namespace {

// The place of the caption in room.captions that the look at the basin asks for.
constexpr u8 COMMAND_LOOK = 5;

constexpr float WEST = -1700, EAST = 1900, SOUTH = -6200, NORTH = 6200;
constexpr float PORTAL_Z = 1500, CASCADE_Z = -4600;
constexpr float LIFT_X = 700, LIFT_Z = 4200; // the game's code lets her off at x 642
constexpr u8 VIEW_OF_RIDE = 10;
constexpr u8 CAPTION_AFTER_BATTLE = 10;

constexpr Finish WET_STONE = {.pattern = Pattern::TILES,
                              .color = color(112, 108, 104),
                              .other = color(48, 50, 54),
                              .size = 700,
                              .gloss = 0.45f};
constexpr Finish FACADE = {
    .pattern = Pattern::TILES, .color = color(150, 136, 112), .other = color(90, 80, 66), .size = 900};
constexpr Finish RIVER = {
    .pattern = Pattern::WATER, .color = color(22, 44, 62), .other = color(10, 22, 36), .gloss = 0.8f};
constexpr Finish FALLING_WATER = {
    .pattern = Pattern::WATER, .color = color(120, 168, 180), .other = color(60, 98, 116), .gloss = 0.4f};

/// On posts along the parapet, and on the wall.
constexpr std::array POST_LAMPS = {-5000.0f, -2600.0f, 0.0f, 2600.0f, 5000.0f};
constexpr float POST_X = WEST + 60, LAMP_ABOVE = 2200;

// The order matters: _addGlows takes the first five lamps for those on the posts and the next two
// for those beside the portal.
void _addLamps(RoomPlan& room) {
    for (const float z : POST_LAMPS) {
        room.lamps.push_back(
            {.x = POST_X, .z = z, .above = LAMP_ABOVE, .power = 1.5f, .inner = 700, .outer = 4200});
        room.props.push_back(pillar(POST_X, z, 110, 320, GREEN_MARBLE, {.blocks = false}));
    }
    for (const float side : {-1.0f, 1.0f}) {
        room.lamps.push_back({.x = EAST - 200,
                              .z = PORTAL_Z + side * 1250,
                              .above = 1900,
                              .color = color(255, 190, 120),
                              .power = 1.2f,
                              .inner = 400,
                              .outer = 3000,
                              .radius = 80});
        room.props.push_back(pillar(EAST - 200, PORTAL_Z + side * 1250, 150, 1700, GREEN_MARBLE));
    }
}

void _furnish(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // The river is 10000 wide around WEST - 5100, so its near edge lies 100 beyond the parapet.
    add(block(WEST - 5100, 0, 10000, 24000, 8, RIVER, {.blocks = false}));
    // Half columns and windows of the tower's foot
    for (const float z : {5300.0f, 3700.0f, -600.0f, -2300.0f, -3500.0f, -5700.0f}) {
        // What leans on the wall has its middle half its width from EAST, so that its back touches
        // the wall: 90 for a width of 180. Change both together.
        add(block(EAST - 90, z, 180, 420, 3600, WHITE_MARBLE));
        add(block(EAST - 130, z, 260, 560, 260, GREEN_MARBLE));
    }
    // The sanctuary's portal
    add(block(EAST - 110, PORTAL_Z, 220, 2300, 260, WHITE_MARBLE, {.above = 2500, .blocks = false}));
    add(block(EAST - 90, PORTAL_Z, 180, 1700, 240, GREEN_MARBLE, {.above = 2760, .blocks = false}));
    for (const float side : {-1.0f, 1.0f}) {
        add(block(EAST - 110, PORTAL_Z + side * 950, 220, 260, 2500, WHITE_MARBLE));
    }
    // Water runs down the wall into a basin
    add(block(EAST - 60, CASCADE_Z, 120, 1300, 2600, FALLING_WATER));
    add(block(EAST - 330, CASCADE_Z, 660, 1700, 380, GREEN_MARBLE));
    // The water is smaller than the basin, so that a rim shows around it. It reaches from 372 to
    // 392, and so lies just over the stone at 380 instead of inside it.
    add(block(EAST - 330, CASCADE_Z, 540, 1560, 20, FALLING_WATER, {.above = 372, .blocks = false}));
    // Benches look at the river; between them stand trees
    for (const float z : {3150.0f, -2400.0f}) {
        // The seat, and behind it the back. One of the things in _addCaptions lies on the bench at
        // z 3150 and has to move with it.
        add(block(EAST - 480, z, 420, 1100, 420, DARK_WOOD));
        add(block(EAST - 290, z, 60, 1100, 850, DARK_WOOD));
    }
    for (const float z : {5450.0f, -450.0f}) {
        constexpr float TRUNK = EAST - 420;
        add(block(EAST - 320, z, 640, 640, 480, WHITE_MARBLE));
        // The trunk begins at 480, the top of its tub.
        add(pillar(TRUNK, z, 70, 1500, DARK_WOOD, {.above = 480, .blocks = false}));
        add(globe(TRUNK, z, 520, FOLIAGE, {.above = 2250}));
        add(globe(TRUNK - 220, z + 240, 360, FOLIAGE, {.above = 1900}));
        add(globe(TRUNK - 40, z - 280, 380, FOLIAGE, {.above = 2600}));
    }
}

// --- Who and what is here

void _place(RoomPlan& room, s32 variant, const std::vector<PlacedKind>& kinds) {
    placeInCity(room, "meridane_promenade", "Promenade", variant, kinds);
}

void _addCreatures(RoomPlan& room) {
    // Shared by variants 2 and 8; variant 1 has the mossback alone. A negative y is above the
    // ground.
    const PlacedKind moths = {
        {.fileNumber = 7},
        {{.x = -1100, .y = -1500, .z = 100, .yaw = 2000}, {.x = -1100, .y = -1500, .z = -2500, .yaw = 1000}}};
    // A mossback by the water, on her way to the sanctuary
    _place(room, 1, {{{.fileNumber = 11, .fileGroupIndex = 2}, {{.x = -300, .z = 500, .yaw = 300}}}});
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_9MM_PB}, .forMedicineWheel = INVENTORY_ITEM_COLA}};
    _place(room, 2,
           {{{.fileNumber = 7, .fileGroupIndex = 1},
             {{.x = 300, .z = -1300, .yaw = 900},
              {.x = -600, .z = -3900, .yaw = 2700, .rowIndex = 3},
              {.x = 700, .z = -5200, .yaw = 3300, .rowIndex = 7}}},
            moths});
    _place(room, 8,
           {{{.fileNumber = 26},
             {{.x = -300, .z = 300, .yaw = 300},
              {.x = 500, .z = -1900, .yaw = 3700},
              {.x = -900, .z = -3700, .yaw = 500}}},
            moths});
}

// --- What happens

/// After the fight with the mossback
void _addScene(RoomPlan& room) {
    constexpr s32 STANDS = 1;
    const std::string scripts = "room/meridane_promenade/_gMeridanePromenadeBattleFollowup";
    // The script opens caption 10 and then holds as many pauses as that caption has texts. A text
    // added there needs a look at this list too.
    tellScript(room, scripts + "Script",
               {scriptCaptions(CAPTION_AFTER_BATTLE), kesraPlays(STANDS), scriptPause(), scriptPause(),
                scriptPause(), scriptLetGo(), scriptEnd()});
    // Ends with the same two steps as the full script, so the scene leaves off in the same way
    // whether it is watched or skipped.
    tellScript(room, scripts + "SkipScript", {scriptCleanUp(), scriptLetGo(), scriptEnd()});
}

void _addCaptions(RoomPlan& room) {
    const auto kesra = [](std::string_view text, u8 view = 0) {
        return CaptionCommand{.texts = {{.text = text, .speaker = CAPTION_KESRA, .view = view}}};
    };
    // A caption is found by its place in this list, counted from 0, so the empty ones must stay:
    // the bridge is 2, the basin 5 and 9, and the talk after the battle 10.
    room.captions = {
        {},
        {},
        kesra("The bridge is up. Somebody doesn't want\nto be followed.", 5),
        {},
        {},
        kesra("Water runs down the wall. Something\nshines in the basin."),
        {},
        {},
        {},
        kesra("Water runs down the wall, into an empty\nbasin."),
        {.texts = {{.text = "They come out of the river.", .speaker = CAPTION_KESRA, .cue = 1},
                   {.text = "Something fell into the water. Over there,\nbehind the bridge.",
                    .speaker = CAPTION_KESRA,
                    .cue = 10},
                   {.text = "", .cue = 2}}},
    };
    // Works before the basin while she faces the wall: 1024 is a quarter turn, towards greater x.
    room.actions = {{.middle = {EAST - 900, CASCADE_Z + 350},
                     .width = 900,
                     .depth = 900,
                     .control = DIRECTION_ACTION_CAPTION,
                     .parameter0 = COMMAND_LOOK,
                     .parameter1 = TO_ROOM,
                     .facing = 1024}};
    addThings(room, {{21,
                      INVENTORY_ITEM_FLARE,
                      {EAST - 330, CASCADE_Z - 600},
                      "It lies under a hand's breadth of\nwater.",
                      AREA_OBJECT_PRESENT,
                      900},
                     {22, INVENTORY_ITEM_STIM, {EAST - 480, 3150}, "Somebody has left a bag on the bench."}});
}

// --- Its lights

void _addGlows(RoomPlan& room) {
    // Bright ones on the posts, dim ones beside the portal; the room's code has no use for the others.
    constexpr s32 BRIGHT[] = {3, 4, 7, 8, 11};
    constexpr s32 DIM[] = {0, 1};
    std::vector<SVECTOR> lamps(12);
    std::vector<u16> views(12);
    // Gives one mask for each of room.lamps, by the same index, so the lamps must be in the room
    // before this runs.
    const std::vector<u16> seenIn = lampViews(room);
    const auto light = [&](s32 number, size_t which) {
        const PlanLamp& lamp = room.lamps[which];
        lamps[static_cast<size_t>(number)] = roomVector({lamp.x, -lamp.above, lamp.z});
        views[static_cast<size_t>(number)] = seenIn[which];
    };
    for (size_t i = 0; i != std::size(BRIGHT); i++) {
        light(BRIGHT[i], i);
    }
    for (size_t i = 0; i != std::size(DIM); i++) {
        // The lamps at the portal come right after those on the posts, so they are numbers 5 and 6
        // of the room.
        light(DIM[i], std::size(BRIGHT) + i);
    }
    const std::string tables = "room/meridane_promenade/_gMeridanePromenade";
    room.tables[tables + "LampGlowPositions"] = bytesOf(lamps);
    room.tables[tables + "LampGlowViewMasks"] = bytesOf(views);
    // Over the portal
    constexpr float OUT = EAST - 260;
    room.tables[tables + "GlowPositions"] =
        discRecords<SVECTOR>({{static_cast<s16>(OUT), -2880, static_cast<s16>(PORTAL_Z), 0},
                              {static_cast<s16>(OUT), -2640, static_cast<s16>(PORTAL_Z - 700), 0},
                              {static_cast<s16>(OUT), -2640, static_cast<s16>(PORTAL_Z + 700), 0}});
    room.tables[tables + "GroundGlowPosition"] =
        discRecords<SVECTOR>({{static_cast<s16>(EAST - 900), -4, static_cast<s16>(PORTAL_Z), 0}});
    // A view's bit is its number less one: the portal is in view 3 and the cascade in view 5.
    constexpr u16 VIEW_PORTAL = 1 << 2, VIEW_CASCADE = 1 << 4;
    room.tables[tables + "GlowViewMask"] = discRecords<u16>({VIEW_PORTAL});
    room.tables[tables + "DripViewMask"] = discRecords<u16>({VIEW_CASCADE});
}

// --- The lift on which she comes down

constexpr Finish PLATFORM = {.color = color(122, 104, 66), .gloss = 0.4f};
// The lift stands on the ground from frame 64 on, and the film holds that picture until its end.
constexpr s32 RIDE_FRAMES = 70, LAST_FRAME = 64;

constexpr float _liftHeight(s32 frame) {
    constexpr float A_FRAME = 42;
    // Falls evenly by 42 a frame: 2688 at frame 0, 42 at frame 63, and 0 from frame 64 on.
    return frame < LAST_FRAME ? static_cast<float>(LAST_FRAME - frame) * A_FRAME : 0;
}

void _addRide(RoomPlan& room) {
    constexpr s32 FIRST_POINT = 69;
    constexpr float CODE_ADDS_TO_Z = -200;
    std::vector<SVECTOR> path(300);
    for (s32 i = 0; i != 300; i++) {
        // The path is stored backwards: point 69 belongs to frame 0, at a height of 2688, and
        // point 5 to frame 64, on the ground. Points after 69 repeat the top. The z is stored as
        // 4400, so that it comes to 4200 once the code has added its -200.
        path[static_cast<size_t>(i)] =
            roomVector({LIFT_X, -_liftHeight(std::max(FIRST_POINT - i, 0)), LIFT_Z - CODE_ADDS_TO_Z});
    }
    room.tables["rooms/meridane/promenade/arrival_player_path"] = discRecords(path);
    addRideShakes(room, "room/meridane_promenade/_gMeridanePromenadeArrivalMovieVibration");
    // She stands on the middle of the platform, under the view that the ride was filmed from, so
    // the film can pass into the room without a jump.
    room.entries = {{.number = 4, .at = {LIFT_X, LIFT_Z}, .yaw = 3072, .view = VIEW_OF_RIDE}};
    room.props.push_back(pillar(LIFT_X, LIFT_Z, 600, 16, PLATFORM, {.blocks = false}));
    for (const float side : {-1.0f, 1.0f}) {
        room.props.push_back(pillar(LIFT_X, LIFT_Z + side * 640, 45, 5200, BRASS));
    }
}

// Lifts the platform by the whole height of that picture, not by a step, so it has to be given a
// room with the platform on the ground. The brass posts have another colour and stay.
void _moveLift(RoomPlan& room, s32 picture) {
    for (PlanProp& prop : room.props) {
        if (prop.solid.finish.color == PLATFORM.color) {
            prop.solid.middle.y -= _liftHeight(picture);
        }
    }
}

/// Its motor runs down as it comes to the ground, and the platform sets down.
double _listenToLift(double seconds, bool isRight) {
    constexpr double LANDS = double{LAST_FRAME} / MOVIE_FRAMES_PER_SECOND;
    // Only the tones use the shifted time; the loudness follows seconds, so both ears hear the
    // lift stop and land at one moment.
    const double time = seconds + (isRight ? 0.004 : 0.0);
    // The motor is at its full loudness until a third of a second before the landing, then fades
    // to nothing just as the blow begins.
    const double runs = std::clamp((LANDS - seconds) * 3, 0.0, 1.0),
                 blow = loudnessSince(seconds, LANDS, 0.08);
    return runs * (0.16 * std::sin(TURN * 74 * time + 0.8 * std::sin(TURN * 5 * time)) +
                   0.07 * std::sin(TURN * 296 * time) + 0.05 * noiseAt(time, 500)) +
           0.45 * blow * std::sin(TURN * 88 * time);
}

const RoomMovieContent
    _gRide({.archive = 1,
            .folder = 1101,
            .view = VIEW_OF_RIDE,
            .make =
                [] {
                    return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, RIDE_FRAMES,
                                       [](s32 frame) {
                                           // Made when the first picture is asked for and kept
                                           // after that. It holds 65 pictures, 0 to 64; the frames
                                           // after those get the last one again.
                                           static const RoomFilm film("meridane_promenade_ride",
                                                                      {1, 11, VIEW_OF_RIDE, LAST_FRAME + 1},
                                                                      _moveLift);
                                           return film.picture(std::min(frame, LAST_FRAME));
                                       },
                                       _listenToLift};
                },
            .isOfView = true});

RoomPlan _promenade() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridanePromenade};
    // The walls are numbered from 0 between one corner and the next: 0 is the parapet by the
    // river, 1 the north, 2 the tower's side and 3 the south. The doors and the open wall use
    // these numbers.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = 0;
    room.floor = WET_STONE;
    room.walls = FACADE;
    room.wainscot = 900;
    room.wainscotFinish = GREEN_MARBLE;
    // Three of the cameras stand out over the river and look in through this side.
    room.openWalls = {0};
    // A door's place is measured from the first corner of its wall. Wall 2 starts at NORTH, so
    // NORTH - PORTAL_Z = 4700 puts the door in the middle of the portal; 1800 on walls 1 and 3 is
    // x 100 on both, half way across.
    room.doors = {
        {.wall = 1,
         .at = 1800,
         .entry = 1,
         .toArea = area::MeridaneObservatory,
         .toEntry = 3,
         .view = 2,
         .width = 1300},
        {.wall = 2,
         .at = NORTH - PORTAL_Z,
         .entry = 2,
         .toArea = area::MeridaneSanctuary,
         .toEntry = 1,
         .view = 3,
         .width = 1600,
         .height = 2400},
        {.wall = 3,
         .at = 1800,
         .entry = 3,
         .toArea = area::MeridaneBridge,
         .toEntry = 1,
         .view = 5,
         .width = 1300},
    };
    _addLamps(room);
    _furnish(room);
    room.views = {
        {.number = 2, .from = {-4200, -2000, 3900}, .at = {1500, -900, 3700}, .zoom = 185},
        {.number = 3, .from = {-4300, -1900, 1500}, .at = {1900, -900, 1500}, .zoom = 190},
        {.number = 4, .from = {1600, -2900, -4200}, .at = {-700, -400, -1000}, .zoom = 180},
        {.number = 5, .from = {-4200, -2000, -3900}, .at = {1500, -900, -3700}, .zoom = 185},
        {.number = VIEW_OF_RIDE, .from = {-1300, -900, 900}, .at = {600, -1500, 4200}, .zoom = 170},
    };
    // Each line runs from the wall to the river, so its left is the south and its right the north.
    // Views 2 to 5 thus follow each other southwards, changing at z 3000, 0 and -3000; the view of
    // each door has to match the part it opens into.
    room.boundaries = {
        {.from = {EAST, 3000}, .to = {WEST, 3000}, .left = 3, .right = 2},
        {.from = {EAST, 0}, .to = {WEST, 0}, .left = 4, .right = 3},
        {.from = {EAST, -3000}, .to = {WEST, -3000}, .left = 5, .right = 4},
    };
    _addCaptions(room);
    _addCreatures(room);
    _addScene(room);
    _addRide(room);
    // Comes after the lamps and the views, because it reads from the finished room which views
    // show each lamp.
    _addGlows(room);
    return room;
}
const RoomContent _gPromenade(_promenade);

const DiscContent _gLights([](DiscBuilder& discs) {
    // The same archive and folder as the film of the ride, so the two must not take the same file
    // in it.
    addRiverLights(discs, {.archive = 1, .folder = 1101, .file = 0});
});

} // namespace
