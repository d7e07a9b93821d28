// The shelter's longest corridor: a walkway between four deep basins, doors at its ends and to the east, and
// two lifts in niches to the west.
#include "discmake/content/rooms/room_plan.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"

namespace {

// North is the greater z and east the greater x. The outline, basins, lamps and view boundaries
// below are all laid out against these four walls.
constexpr float WEST = -3260, EAST = 3600, SOUTH = -19080, NORTH = 200;
constexpr float NICHE = -5900;
// Measured upwards from the floor, so negative is below it: the water is 3450 deep. The points of
// the views count the other way, and there a negative y is above the floor.
constexpr float WATER = -150, BOTTOM = -3600;

constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(86, 92, 94),
                            .other = color(36, 40, 42),
                            .size = 420,
                            .gloss = 0.2f};
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(104, 112, 108), .other = color(76, 84, 82), .size = 1400};
constexpr Finish SLIME = {
    .pattern = Pattern::TILES, .color = color(54, 76, 66), .other = color(30, 46, 42), .size = 1400};
constexpr Finish CEILING = {.color = color(48, 54, 56)};
constexpr Finish DEEP = {
    .pattern = Pattern::WATER, .color = color(24, 58, 62), .other = color(10, 30, 38), .gloss = 0.3f};
constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(92, 100, 108),
                          .other = color(190, 150, 50),
                          .size = 1050,
                          .gloss = 0.25f};
constexpr Finish RAIL = {.color = color(150, 122, 50), .gloss = 0.2f};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(206, 222, 220)};

// Sinks one rectangular basin into the floor and puts a low rail along its four sides. West must
// be less than east and south less than north, as the sizes of the rails are their differences.
void _addBasin(RoomPlan& room, float west, float east, float south, float north) {
    // An index into room.surfaces, which _corridor fills: 1 is WaterSurface, which lets probes
    // pass and takes no shots. Reordering that list would give the basins another surface.
    constexpr s16 SURFACE_OF_WATER = 1;
    room.banks.push_back({{west, south}, {east, north}, BOTTOM, BOTTOM, DEEP, SURFACE_OF_WATER});
    // The edge itself keeps her away.
    for (const float x : {west - 40, east + 40}) {
        room.props.push_back(block(x, (south + north) / 2, 70, north - south, 110, RAIL, {.blocks = false}));
    }
    for (const float z : {south - 40, north + 40}) {
        room.props.push_back(block((west + east) / 2, z, east - west, 70, 110, RAIL, {.blocks = false}));
    }
}

/// All look one of these ways, as water asks.
enum Looks : s8 { NORTH_EAST = 1, SOUTH_WEST = -1 };
// Puts the camera equally far from the middle along x and z, so it looks diagonally, and 0.9 of
// that distance up. View 2 has its middle at (170, -17500) and is 4300 away: looking north-east,
// it stands at (-4130, -3870, -21800), beyond the west and south walls.
PlanView _view(u8 number, PlanPoint middle, Looks to, float away) {
    const float back = -away * static_cast<float>(to);
    return {.number = number,
            .from = {middle.x + back, -0.9f * away, middle.z + back},
            .at = {middle.x, -100, middle.z},
            .zoom = 200};
}

RoomPlan _corridor() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB2MainCorridor};
    // The corners run from the south-west up the west side, into both niches and out again, then
    // along the north wall and down the east. The last corner joins the first as the south wall.
    room.outline = {{WEST, SOUTH}, {WEST, -10700}, {NICHE, -10700}, {NICHE, -9100},
                    {WEST, -9100}, {WEST, -2800},  {NICHE, -2800},  {NICHE, -900},
                    {WEST, -900},  {WEST, NORTH},  {EAST, NORTH},   {EAST, SOUTH}};
    room.height = 4800;
    room.floor = GRATING;
    room.walls = CONCRETE;
    room.wainscot = 500;
    room.wainscotFinish = SLIME;
    room.ceiling = CEILING;
    room.surfaces = {{.name = "SilentSurface"},
                     {.name = "WaterSurface", .letsProbesPass = true, .takesShots = false},
                     {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_METAL}};
    // The two pairs leave a walkway 1700 wide between x = -800 and 900, and a crossing 2300 wide
    // between z = -11100 and -8800, onto which the southern niche opens.
    for (const auto& [south, north] : {std::pair(-15500.0f, -11100.0f), std::pair(-8800.0f, -3200.0f)}) {
        _addBasin(room, -2400, -800, south, north);
        _addBasin(room, 900, 2400, south, north);
    }
    // Each view named here must be one of the numbers in room.views.
    room.doors = {
        {.entry = 1, .toArea = area::ShelterB2ElevatorHall, .toEntry = 1, .view = 2, .leaf = STEEL},
        {.entry = 3, .toArea = area::ShelterB2Laboratory, .toEntry = 1, .view = 5, .leaf = STEEL},
        {.entry = 5, .toArea = area::ShelterB2BreedingRoom, .toEntry = 1, .view = 9, .leaf = STEEL},
        {.entry = 6, .toArea = area::ShelterB2SepticTank, .toEntry = 1, .view = 7, .leaf = STEEL},
    };
    for (const float z : {-17500.0f, -13300.0f, -10000.0f, -6000.0f, -1500.0f}) {
        // On the floor: half of the walls are left out of each picture.
        for (const float x : {WEST + 90, EAST - 90}) {
            room.props.push_back(block(x, z + 1500, 60, 1200, 60, TUBE, {.blocks = false}));
        }
        // Neighbouring lamps are at most 4500 apart, well within the outer reach of 7000, so their
        // light overlaps along the whole corridor.
        room.lamps.push_back({.x = 100,
                              .z = z,
                              .above = 2900,
                              .color = color(206, 226, 222),
                              .power = 1.0f,
                              .inner = 1800,
                              .outer = 7000,
                              .radius = 0});
    }
    // One lamp for each niche, as those of the corridor hang at x = 100.
    for (const float z : {-9900.0f, -1900.0f}) {
        room.lamps.push_back(
            {.x = -4900, .z = z, .above = 2300, .power = 0.8f, .inner = 900, .outer = 3600, .radius = 0});
    }
    // The cameras stand behind the walls, which their pictures leave out.
    room.views = {
        _view(2, {170, -17500}, NORTH_EAST, 4300),
        _view(3, {170, -13650}, NORTH_EAST, 4600),
        _view(5, {100, -9850}, NORTH_EAST, 4500),
        _view(6, {170, -5800}, SOUTH_WEST, 4700),
        _view(7, {-1400, -1550}, SOUTH_WEST, 3500),
        _view(9, {2150, -1550}, NORTH_EAST, 3200),
        {.number = 10, .from = {-1500, -2700, -9500}, .at = {-4300, -500, -10000}, .zoom = 190},
        {.number = 11, .from = {-1500, -2700, -1450}, .at = {-4300, -500, -1950}, .zoom = 190},
    };
    // Left and right are seen by someone going from the first point to the second. Going east
    // along z = -15900, north is on the left, so view 3 lies there and view 2 to the south. The
    // line at z = -3300 is split at x = 700 because views 7 and 9 share the north end. The niches'
    // lines lie 200 inside their mouths, so view 10 or 11 begins only after a step in.
    room.boundaries = {
        {.from = {WEST, -15900}, .to = {EAST, -15900}, .left = 3, .right = 2},
        {.from = {WEST, -11400}, .to = {EAST, -11400}, .left = 5, .right = 3},
        {.from = {WEST, -8300}, .to = {EAST, -8300}, .left = 6, .right = 5},
        {.from = {WEST, -3300}, .to = {700, -3300}, .left = 7, .right = 6},
        {.from = {700, -3300}, .to = {EAST, -3300}, .left = 9, .right = 6},
        {.from = {700, -3300}, .to = {700, NORTH}, .left = 7, .right = 9},
        {.from = {WEST - 200, -10700}, .to = {WEST - 200, -9100}, .left = 10, .right = 5},
        {.from = {WEST - 200, -2800}, .to = {WEST - 200, -900}, .left = 11, .right = 7},
    };
    // The same height for all four basins, 150 below the floor.
    room.water = {.height = WATER, .light = 0.8f};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_BUCKSHOT, INVENTORY_ITEM_COLA},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
                    {.variant = 11,
                     .items = {INVENTORY_ITEM_RECOVERY_3},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true}};
    return room;
}
// Takes the function, not a finished plan; nothing else here calls _corridor.
const RoomContent _gCorridor(_corridor);

std::vector<SavedGame> _makeGames() {
    // The fight is placed in view 2, at the south end, so that number must survive any change to
    // the views.
    return {savedFight("vermin", "divers in the main corridor",
                       placeIn(STAGE_SHELTER, area::ShelterB2MainCorridor, {.view = 2}),
                       INVENTORY_ITEM_M4A1_RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
