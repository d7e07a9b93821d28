// The observatory: a long hall without a roof, high above the city, with a telescope as long as a bus. Two
// escalators come up to it, from the forked road and from the promenade.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_patch.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/room_rides.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/room_cameras.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <array>

namespace {

// Builds the plan of one room and the records that go with it: ground, doors, cameras, creatures,
// captions, a film of the moving treads and the picture for the lamps' flares. _observatory passes
// a single RoomPlan through the _add functions, and later ones read what earlier ones left in it:
// the escalators copy the floor's surface, and the flares go through the lamps by index. Light and
// dark run through the whole plan, so lamps, views and flares must agree about which belongs to
// which state. The game's y grows downwards: records hold heights as negative numbers, with the
// hall's level taken off.
constexpr float FLOOR = 2989, WEST = -3300, EAST = 2700, SOUTH = -11900, NORTH = -400;

/// As bright as always, and while the bats are there.
enum View : u8 {
    // Views count from 1. The dark ones follow in the same order as the bright parts, four further
    // on: NORTH_PART is 2, DARK_NORTH is 6. The two rides have no dark twin.
    RIDE_UP = 1,
    NORTH_PART,
    MIDDLE,
    SOUTH_PART,
    RIDE_BACK,
    DARK_NORTH,
    DARK_MIDDLE,
    DARK_SOUTH
};
// For lamps that burn only in state 1. The dark views belong to state 2; a lamp that burns in both
// has an empty PlanStates instead.
constexpr PlanStates BY_LIGHT = inStates(1);

constexpr Finish STAR_MAP = {.pattern = Pattern::TILES,
                             .color = color(46, 54, 88),
                             .other = color(170, 140, 84),
                             .size = 1100,
                             .gloss = 0.3f};
constexpr Finish IRON = {.color = color(62, 66, 72), .gloss = 0.2f};
constexpr Finish TREAD = {.color = color(96, 100, 106), .gloss = 0.3f};

// --- The escalators

/// From its lower end, where the door is, up to the hall. The game's code has the places where rides end.
struct Escalator {
    // The middle line of the shaft, which reaches HALF_WIDTH to either side of it.
    float z;
    u8 entry, toArea, toEntry, view;
};
// With a half width of 1150 the shafts take up z from -2898 to -598 and from -11700 to -9400. Both
// lie between SOUTH and NORTH, and the wall between them is left for the columns. Entries 2 and 1
// are those of the doors; the rides arrive at 4 and 3.
constexpr Escalator FROM_FORKED_ROAD = {-1748, 2, area::MeridaneForkedRoad, 2, NORTH_PART},
                    FROM_PROMENADE = {-10550, 1, area::MeridanePromenade, 4, SOUTH_PART};
// So wide that whoever stands at its foot has most of the hall before her
constexpr float LOW_END = -6500, DEPTH = 1000, HALF_WIDTH = 1150;
constexpr float FOOT = -5400; // up to there one stands level before the door
// From one tread to the next, and so also the way after which the picture repeats.
constexpr float TREAD_LENGTH = 400;

// Height against the hall's floor: -1000 up to FOOT, 0 from WEST on, and a straight slope between.
// Halfway, at x = -4350, it gives -1000 * 1050 / 2100 = -500. Treads and ride paths both take
// their height from here, and the banks in _addEscalator must have the same shape.
constexpr float _heightAt(float x) {
    return x < FOOT ? -DEPTH : x < WEST ? -DEPTH * (WEST - x) / (WEST - FOOT) : 0;
}

// The wall is the number of the outline's side that closes the shaft at LOW_END, counted from the
// corner where it begins. It has to be changed when corners are added before it.
void _addEscalator(RoomPlan& room, const Escalator& escalator, u32 wall) {
    const float z = escalator.z;
    // Two banks make the ground: a level one before the door, then the slope. They meet at FOOT
    // with the same height, so there is no step between them.
    room.banks.push_back(
        {{LOW_END, z - HALF_WIDTH}, {FOOT, z + HALF_WIDTH}, -DEPTH, -DEPTH, IRON, room.floorSurface});
    room.banks.push_back(
        {{FOOT, z - HALF_WIDTH}, {WEST, z + HALF_WIDTH}, -DEPTH, 0, IRON, room.floorSurface});
    room.doors.push_back({.wall = wall,
                          .at = HALF_WIDTH,
                          .entry = escalator.entry,
                          .toArea = escalator.toArea,
                          .toEntry = escalator.toEntry,
                          .view = escalator.view,
                          .width = 1000});
    // Puts down five treads, with their middles at -5200, -4800, -4400, -4000 and -3600. They
    // don't block, for she walks on the bank beneath them.
    for (float x = FOOT + TREAD_LENGTH / 2; x < WEST; x += TREAD_LENGTH) {
        room.props.push_back(
            block(x, z, 110, 2 * HALF_WIDTH - 160, 70, TREAD, {.above = _heightAt(x) + 20, .blocks = false}));
    }
}

/// Its treads go up by one length in so many pictures, and then look as before.
constexpr s32 STEPS = 8;
// The 80 frames are ten full rounds of STEPS, so the movie ends where a round ends. FIRST_POINT
// and LAST_FRAME are places in the path: she stands still up to point 168 and has arrived at point
// 230.
constexpr s32 RIDE_FRAMES = 80, FIRST_POINT = 168, LAST_FRAME = 62;
// The way is 3100 long and takes 62 frames, 50 for each. The treads also go 400 / 8 = 50 in a
// picture, so her feet keep pace with them; change one of the two and she slides.
constexpr float RIDE_FROM = -6100, RIDE_TO = -3000;

// Shifts the treads along the slope, by 50 forward and about 24 up for each picture. The shift is
// counted from picture 0, so the room must come with its treads where _addEscalator put them:
// shifts made on the same plan would add up.
void _moveTreads(RoomPlan& room, s32 picture) {
    const float way = TREAD_LENGTH * static_cast<float>(picture) / STEPS;
    for (PlanProp& prop : room.props) {
        // Treads are known by their colour alone. Another prop in this colour would ride along.
        if (prop.solid.finish.color == TREAD.color) {
            prop.solid.middle = prop.solid.middle + Point{way, -way * DEPTH / (WEST - FOOT), 0};
        }
    }
}

// One point for each of 300 frames. The table holds z less codeAddsToZ, so that the sum is the
// middle of the escalator again: for the promenade -10550 - 200 = -10750.
std::vector<u8> _ridePath(const Escalator& escalator, float codeAddsToZ) {
    std::vector<SVECTOR> path(300);
    for (s32 i = 0; i != 300; i++) {
        // The clamp gives the standing still at both ends: points 0 to 168 are all frame 0, and
        // those from 230 on are all frame 62.
        const s32 frame = std::clamp(i - FIRST_POINT, 0, LAST_FRAME);
        const float x = RIDE_FROM + (RIDE_TO - RIDE_FROM) * static_cast<float>(frame) / LAST_FRAME;
        path[static_cast<size_t>(i)] = roomVector({x, -FLOOR - _heightAt(x), escalator.z - codeAddsToZ});
    }
    return discRecords(path);
}

void _addRides(RoomPlan& room) {
    // These entries are for arriving by escalator, each with the view in which its ride is filmed.
    // The yaw of 1024 is a quarter turn: she faces east, into the hall.
    room.entries = {{.number = 3, .at = {-2296, FROM_PROMENADE.z}, .yaw = 1024, .view = RIDE_BACK},
                    {.number = 4, .at = {-2408, FROM_FORKED_ROAD.z}, .yaw = 1024, .view = RIDE_UP}};
    const std::string paths = "rooms/meridane/observatory/";
    room.tables[paths + "forked_road_arrival_player_path"] = _ridePath(FROM_FORKED_ROAD, 0);
    room.tables[paths + "promenade_arrival_player_path"] = _ridePath(FROM_PROMENADE, 200);
    for (const std::string side : {"ForkedRoad", "Promenade"}) {
        addRideShakes(room, "room/meridane_observatory/gMeridaneObservatory" + side + "ArrivalVibration");
    }
}

// Each VIEW has a film of its own, made when its first picture is asked for and then kept, so
// later frames don't build it again.
template <u8 VIEW> std::vector<u16> _paintRide(s32 frame) {
    static const RoomFilm film("meridane_observatory_ride_" + std::to_string(VIEW), {1, 10, VIEW, STEPS},
                               _moveTreads);
    return film.picture(frame);
}
template <u8 VIEW>
const RoomMovieContent _gRide({.archive = 1,
                               .folder = 1001,
                               .view = VIEW,
                               .make =
                                   [] {
                                       return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, RIDE_FRAMES,
                                                          _paintRide<VIEW>, listenToEscalator};
                                   },
                               .isOfView = true});
// Nothing else names these two, and a template that isn't named makes no object. Without these
// lines there would be no ride movies.
template const RoomMovieContent _gRide<RIDE_UP>;
template const RoomMovieContent _gRide<RIDE_BACK>;

// --- The hall

constexpr PlanPoint TELESCOPE = {-2450, -6150}, BENCH = {EAST - 320, -8400};

/// Over her head, from the south up to the north. It stands by the western wall: whoever passes is seen
/// before it.
void _addTelescope(RoomPlan& room) {
    // The tube is a row of globes. Along runs from -4 to 7 in thirds, which sets their middles
    // about 81 apart, much less than a radius, so they melt into one another.
    constexpr s32 PIECES = 34;
    constexpr float X = TELESCOPE.x, Z = TELESCOPE.z;
    room.props.push_back(pillar(X, Z, 620, 180, GREEN_MARBLE));
    room.props.push_back(pillar(X, Z, 230, 1750, IRON));
    for (s32 i = 0; i < PIECES; i++) {
        const float along = static_cast<float>(i) / 3 - 4;
        // The first five globes, up to along = -2.67, are the thin end. From there the tube widens
        // from 201 to 257 at the top.
        const float radius = along < -2.5f ? 130 : 215 + 6 * along;
        room.props.push_back(globe(X + along * 60, Z + along * 170, radius, BRASS,
                                   {.above = 2050 + along * 165, .blocks = false}));
    }
}

constexpr std::array COLUMNS = {-3100.0f, -5300.0f, -7500.0f, -9300.0f};

/// When the bats come, only two of them are left.
void _addLamps(RoomPlan& room) {
    // Pushes a western and an eastern lamp for each column, eight in all. _addFlares takes the
    // first eight lamps of the room, so no other lamp may come before them.
    for (size_t i = 0; i != COLUMNS.size(); i++) {
        const auto lamp = [&](float x, bool staysOn) {
            room.lamps.push_back({.x = x,
                                  .z = COLUMNS[i],
                                  .above = 2300,
                                  .power = 1.3f,
                                  .states = staysOn ? PlanStates{} : BY_LIGHT});
        };
        // In the wall: bats fly along it to the escalators.
        room.props.push_back(pillar(WEST - 50, COLUMNS[i], 190, 2900, WHITE_MARBLE, {.blocks = false}));
        // Of the lamps that stay on, this one is in the west at the second column and the other in
        // the east at the third. The dark hall thus has one on either side.
        lamp(WEST + 400, i == 1);
        // Those in the east stand before the cameras: posts on their stumps carry the lamps.
        room.props.push_back(pillar(EAST - 260, COLUMNS[i], 190, 520, WHITE_MARBLE));
        lamp(EAST - 590, i == 2);
    }
    // It hangs over the very middle of the hall, halfway between the walls both ways.
    addLight(room, {-300, -6150}, 3400, color(120, 140, 200), 0.35f, 2600, 9000); // the moon
}

void _furnish(RoomPlan& room) {
    _addTelescope(room);
    _addLamps(room);
    // Where one may sit and wait for the night
    for (const float z : {-4200.0f, BENCH.z}) {
        room.props.push_back(block(BENCH.x, z, 420, 1700, 430, WALNUT));
    }
}

void _addViews(RoomPlan& room) {
    const auto ride = [&room](u8 number, const Escalator& escalator) {
        room.views.push_back({.number = number,
                              .from = {1900, -2100, escalator.z + 900},
                              .at = {-4300, 250, escalator.z - 100},
                              .zoom = 260});
    };
    // Adds the same camera twice, under two numbers and in two states. Bright and dark picture
    // therefore fit each other exactly, and the view can change without a jump.
    const auto part = [&room](u8 number, u8 darkOne, float z) {
        const PlanView view = {
            .number = number, .from = {7600, -4700, z}, .at = {-1300, -300, z}, .zoom = 470};
        room.views.push_back(view);
        room.views.push_back(view);
        room.views.back().number = darkOne;
        room.views.back().state = 2;
    };
    ride(RIDE_UP, FROM_FORKED_ROAD);
    part(NORTH_PART, DARK_NORTH, -2350);
    part(MIDDLE, DARK_MIDDLE, -6150);
    part(SOUTH_PART, DARK_SOUTH, -9950);
    ride(RIDE_BACK, FROM_PROMENADE);
    // The first map is empty. In the second, place n - 1 has the view that stands in for view n:
    // NORTH_PART, 2, becomes DARK_NORTH, and the rides stay as they are. The order must follow the
    // View enum.
    room.viewMaps = {{}, {RIDE_UP, DARK_NORTH, DARK_MIDDLE, DARK_SOUTH, RIDE_BACK}};
    // The lines lie halfway between the cameras: -4250 between -2350 and -6150, -8050 between
    // -6150 and -9950. Left and right are those of someone going from EAST to WEST, so left is
    // south.
    room.boundaries = {{.from = {EAST, -4250}, .to = {WEST, -4250}, .left = MIDDLE, .right = NORTH_PART},
                       {.from = {EAST, -8050}, .to = {WEST, -8050}, .left = SOUTH_PART, .right = MIDDLE}};
}

// --- Who is here, by variant

void _place(RoomPlan& room, s32 variant, bool isStages, const AreaResource& kind,
            std::vector<AreaPlacement> placements) {
    // The placements go to a table of the stage or of the room, as isStages says; the resources go
    // to the room's own in either case.
    const std::string name = "Variant" + std::to_string(variant);
    const std::string own = "room/meridane_observatory/_gMeridaneObservatory";
    const std::string list = isStages ? "room/meridane_stage/gMeridaneStageObservatory" : own;
    for (AreaPlacement& placement : placements) {
        // Callers leave out entryId and give y from the hall's floor. A y of 0 becomes -2989, and
        // the lowest bat's -5100 becomes -8089.
        placement.entryId = static_cast<u8>(kind.entryId);
        placement.y = static_cast<s16>(placement.y - FLOOR);
    }
    // The end mark comes after the loop, which would otherwise give it the creature's id and leave
    // the list without an end.
    placements.push_back({.entryId = AREA_ENTRY_END});
    room.tables[list + name + "Placements"] = discRecords(placements);
    room.tables[own + name + "Resources"] = discRecords<AreaResource>({kind, {.entryId = AREA_ENTRY_END}});
}

void _addCreatures(RoomPlan& room) {
    constexpr u8 STRANGER = 1, BAT = 37, SUCKLER = 40;
    constexpr u8 SLEEPS = 4;
    _place(room, 1, true, {.entryId = STRANGER, .fileNumber = 19, .fileGroupIndex = 2},
           {{.x = 1300, .z = -4100, .yaw = 3072},
            {.variant = SLEEPS, .mode = 2, .x = -2300, .z = -7300, .yaw = 700}});
    _place(room, 10, true, {.entryId = STRANGER, .fileNumber = 13, .fileGroupIndex = 3},
           {{.x = 900, .z = -4700, .yaw = 3072}});
    _place(room, 11, false, {.entryId = STRANGER, .fileNumber = 10, .fileGroupIndex = 3},
           {{.x = 900, .z = -6300, .yaw = 3072}});
    _place(room, 14, false, {.entryId = SUCKLER, .fileNumber = 40},
           {{.x = -300, .z = -3700, .yaw = 900}, {.variant = 1, .x = 1700, .z = -2300, .yaw = 2700}});
    // They hang far above the hall, and swoop down to the telescope.
    constexpr u16 SWOOPS = 30;
    std::vector<AreaPlacement> bats;
    for (s16 i = 0; i != 9; i++) {
        // Three rows of three: x is -900, 400 or 1700 and z is -9900, -8750 or -7600. Each bat
        // hangs 130 higher than the one before, from 5100 up to 6140, so no two share a height.
        bats.push_back({.mode = SWOOPS,
                        .x = static_cast<s16>(-900 + 1300 * (i % 3)),
                        .y = static_cast<s16>(-5100 - 130 * i),
                        .z = static_cast<s16>(-9900 + 1150 * (i / 3))});
    }
    _place(room, 3, true, {.entryId = BAT, .fileNumber = 37}, bats);
    room.rewards = {{.variant = 1, .items = {INVENTORY_ITEM_9MM_PB}, .forMedicineWheel = INVENTORY_ITEM_COLA},
                    {.variant = 3,
                     .items = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_MP_BOOST_1},
                     .forMedicineWheel = INVENTORY_ITEM_RECOVERY_2,
                     .isForHardGames = true}};
    constexpr u8 AMBUSH = 1;
    // A strip from wall to wall, from z = -7950 to -7450, that needs no button. Nobody can cross
    // the hall without stepping on it.
    room.actions = {{.middle = {(WEST + EAST) / 2, -7700},
                     .width = EAST - WEST,
                     .depth = 500,
                     .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                     .parameter0 = AMBUSH}};
}

// --- What she sees and finds

void _addThings(RoomPlan& room) {
    constexpr u8 CAPTION_TELESCOPE = 1, BAG = 23;
    say(room, CAPTION_TELESCOPE, "It looks at a star that has a number, and no\nname yet.");
    addLook(room, TELESCOPE, 2600, 2200, CAPTION_TELESCOPE);
    constexpr Finish LEATHER = {.color = color(104, 58, 34), .gloss = 0.15f};
    // It stands at 430, the height of the bench. Its place is the one given to the thing she picks
    // up below; move them together.
    addBox(room, {BENCH.x, BENCH.z + 500}, 240, 420, 430, 280, LEATHER);
    // The clasp. The bag reaches 120 to the west of its middle, so 125 sets this just outside its
    // face.
    addBox(room, {BENCH.x - 125, BENCH.z + 500}, 20, 90, 560, 70, BRASS);
    addThings(room, {{BAG,
                      INVENTORY_ITEM_RECOVERY_1,
                      {BENCH.x, BENCH.z + 500},
                      "A guide's bag: a map of the sky, and\nplasters.",
                      AREA_OBJECT_PRESENT,
                      1000}});
}

/// One on each lamp.
void _addFlares(RoomPlan& room) {
    // In these masks bit n stands for view n, which is why seenIn is shifted up by one below.
    // Lamps with states of their own lose bits 6 to 8; the two that stay on keep them.
    constexpr u16 IN_THE_DARK = 1 << DARK_NORTH | 1 << DARK_MIDDLE | 1 << DARK_SOUTH;
    const std::vector<u16> seenIn = lampViews(room);
    std::vector<SVECTOR> places(8);
    std::vector<u16> views(8);
    for (size_t i = 0; i != places.size(); i++) {
        const PlanLamp& lamp = room.lamps[i];
        places[i] = roomVector({lamp.x, -lamp.above - FLOOR, lamp.z});
        // The code counts the views from 0.
        views[i] = static_cast<u16>(seenIn[i] << 1 & ~(lamp.states ? IN_THE_DARK : 0));
    }
    const std::string flares = "room/meridane_observatory/_gMeridaneObservatoryLensFlare";
    room.tables[flares + "Anchors"] = discRecords(places);
    room.tables[flares + "ViewMasks"] = discRecords(views);
}

RoomPlan _observatory() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneObservatory};
    constexpr float UP = FROM_FORKED_ROAD.z, BACK = FROM_PROMENADE.z, W = HALF_WIDTH;
    // Goes round from the south-western corner, first north along the western wall and into both
    // shafts. Side 2 is the lower end of the promenade's shaft and side 6 that of the forked
    // road's.
    room.outline = {{WEST, SOUTH},    {WEST, BACK - W}, {LOW_END, BACK - W}, {LOW_END, BACK + W},
                    {WEST, BACK + W}, {WEST, UP - W},   {LOW_END, UP - W},   {LOW_END, UP + W},
                    {WEST, UP + W},   {WEST, NORTH},    {EAST, NORTH},       {EAST, SOUTH}};
    room.level = FLOOR;
    room.height = 0;
    room.floor = STAR_MAP;
    room.walls = CREAM;
    room.wainscot = 1100;
    room.wainscotFinish = WALNUT;
    // Must be set before the escalators are added, since they copy it into their banks.
    room.floorSurface = 1;
    _addEscalator(room, FROM_PROMENADE, 2);
    _addEscalator(room, FROM_FORKED_ROAD, 6);
    _addRides(room);
    _furnish(room);
    _addViews(room);
    _addCreatures(room);
    _addThings(room);
    // Comes after the lamps and the views, from which it is worked out.
    _addFlares(room);
    return room;
}
const RoomContent _gObservatory(_observatory);

// --- The flare's picture, in two palettes

void _addPictures(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 1, .folder = 1001, .file = 0};
    EffectPatch flare(32, 32);
    flare.paint(0, 0, 32, 0, artFlare);
    discs.addChunk(FILE, flare.chunk(704, 160));
    std::array<u16, 2 * 16> colors = {};
    for (size_t i = 0; i != colors.size(); i++) {
        // The two palettes differ in brightness only: the strongest colour has level 18 in the
        // first and 21 in the second, of 31 at most.
        const s32 level = static_cast<s32>(i % 16) * (i < 16 ? 12 : 14) / 10;
        colors[i] =
            static_cast<u16>(level ? TRANSLUCENT | level * 5 / 8 << 10 | level * 7 / 8 << 5 | level : 0);
    }
    // Two palettes of 16 side by side in one row. Red has the full level, green 7/8 and blue 5/8
    // of it, a warm white. The first colour of each is 0, which the PlayStation doesn't draw.
    discs.addChunk(FILE, paletteChunk(224, 271, 2 * 16, 1, colors));
}
const DiscContent _gPictures(_addPictures);

} // namespace
