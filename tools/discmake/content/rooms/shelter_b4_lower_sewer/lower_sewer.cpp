// The lower sewer: a long vault of brick with a channel, a ledge along it, and pipes that tell where its
// doors lead. Steps go down into the channel as long as it is dry.
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b4_lower_sewer/sewer_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

#include <utility>

namespace {

using namespace sewer;
using namespace basement;

// Lays out the lower sewer as one plan, with a saved game and the door sounds beside it. _sewer
// sets the shell, cuts the channel into the floor with banks, hangs the doors and lights them, and
// then lets the _add functions put ribs, pipes, lamps, views and texts into the same plan. The
// ledge is at height 0 and the channel's floor at -LEDGE; WATER lies between them and is shared by
// the tide mark and the water itself. North is at the greater z and east at the greater x.
constexpr float WEST = -16200, EAST = 15000, SOUTH = -2000, NORTH = 2900, HEIGHT = 3150;
constexpr float CHANNEL_WEST = -13000, CHANNEL_EAST = 13000, NARROW_NORTH = 1450;
constexpr float STEPS_WEST = -10900, STEPS_EAST = STEPS_WEST + STEPS;
constexpr float WATER = -300;
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH };
constexpr float CONTROL_ROOM_Z = -1000, HALL_Z = -900, RESERVOIR_X = 14050, UPPER_SEWER_X = 1600;
constexpr u8 THING_ROUNDS = 34;

/// Along the channel, each with a foot on the ledge; they end above all that is seen beyond them.
void _addVault(RoomPlan& room) {
    constexpr float RIB = 320, UNDER = 2880;
    // Nine ribs, from -14800 to 14800.
    for (float x = -14800; x < EAST; x += 3700) {
        addBox(room, {x, (SOUTH + NORTH) / 2}, RIB, NORTH - SOUTH, UNDER, HEIGHT - UNDER, CONCRETE);
        addBox(room, {x, SOUTH + 45}, RIB, 90, 0, UNDER, CONCRETE);
        // East of STEPS_WEST the channel reaches the north wall, so there the foot begins on its
        // floor and is taller by LEDGE, which keeps its top at UNDER. The test is not on
        // CHANNEL_WEST, because the channel's western end is narrow and leaves the ledge standing
        // along the wall: the rib at -11100 still has its foot at 0.
        addBox(room, {x, NORTH - 45}, RIB, 90, x < STEPS_WEST || x > CHANNEL_EAST ? 0 : -LEDGE,
               UNDER + (x < STEPS_WEST || x > CHANNEL_EAST ? 0 : LEDGE), CONCRETE);
    }
    // What once ran into it
    for (const float x : {-4900.0f, -1200.0f, 4900.0f, 9700.0f}) {
        // Each mouth goes from -1250 to -350, so it lies wholly below the water once that stands
        // at -300. Slime and bars come further out of the wall than the darkness, or they would
        // vanish in it.
        addBox(room, {x, NORTH - 20}, 900, 40, -1250, 900, HOLE);
        addBox(room, {x, NORTH - 30}, 380, 60, -LEDGE, 800, SLIME);
        for (const float bar : {-300.0f, -100.0f, 100.0f, 300.0f}) {
            addBox(room, {x + bar, NORTH - 50}, 50, 50, -1250, 900, RUST);
        }
    }
    // A tide mark, as high as the water will stand
    addBox(room, {0, 12}, 2 * CHANNEL_EAST, 24, WATER - 60, 60, SLIME);
}

void _addPipes(RoomPlan& room) {
    // BESIDE_DOOR keeps the pipes clear of a doorway: yellow breaks off at 800 and goes on at
    // 2400, with the door to the upper sewer in between at 1600.
    constexpr float OFF = 110, BESIDE_DOOR = 800;
    // Yellow from the stairs of the control room all along to the lift, blue to the reservoir, green up
    addPipe(room, {WEST, SOUTH + OFF}, {UPPER_SEWER_X - BESIDE_DOOR, SOUTH + OFF}, YELLOW);
    addPipe(room, {UPPER_SEWER_X + BESIDE_DOOR, SOUTH + OFF}, {EAST, SOUTH + OFF}, YELLOW);
    addPipe(room, {EAST - OFF, CONTROL_ROOM_Z + BESIDE_DOOR}, {EAST - OFF, NORTH}, BLUE);
    // The same line as the second yellow piece. Besides the color, only the last argument tells
    // them apart, so without it both pipes would lie in one place.
    addPipe(room, {UPPER_SEWER_X + BESIDE_DOOR, SOUTH + OFF}, {EAST, SOUTH + OFF}, GREEN, 2);
}

void _addLamps(RoomPlan& room) {
    constexpr float ABOVE = 3090, NORTHERN = 2290, SOUTHERN = -1290;
    constexpr std::pair<float, float> NORTH_ROW[] = {{-15170, -13970}, {-11150, -9950}, {-7780, -6580},
                                                     {-4250, -3050},   {-780, -420},    {2730, 3930},
                                                     {6730, 7930},     {10730, 11930}},
                                      SOUTH_ROW[] = {{10730, 11930}, {6730, 7930},   {2730, 3930},
                                                     {-780, 420},    {-4250, -3050}, {-7780, -6580}};
    // The western end of the dark tube in NORTH_ROW. It is compared exactly, which works because
    // both are the same number; if that tube moves, this must move with it.
    constexpr float BROKEN = 2730;
    for (const auto& [west, east] : NORTH_ROW) {
        addTube(room, {west, NORTHERN}, {east, NORTHERN}, ABOVE, west == BROKEN ? ENAMEL : WHITE_GLASS,
                TubeOn::CEILING);
        // One light for each place along the vault, near the middle between the rows. At the
        // broken tube it is weaker and moves over to the southern row, whose tube at the same x
        // still burns.
        addLight(room, {(west + east) / 2, west == BROKEN ? SOUTHERN : 400}, 2700, color(214, 230, 204),
                 west == BROKEN ? 0.7f : 1.15f, 2300, 7000);
    }
    // Tubes only: the lights of the loop above already stand for both rows.
    for (const auto& [west, east] : SOUTH_ROW) {
        addTube(room, {west, SOUTHERN}, {east, SOUTHERN}, ABOVE, WHITE_GLASS, TubeOn::CEILING);
    }
    // Low on the channel's western end, 100 above the height the water will have.
    addTube(room, {CHANNEL_WEST + 70, 370}, {CHANNEL_WEST + 70, 1130}, -200, WHITE_GLASS);
    addLight(room, {CHANNEL_WEST + 700, 750}, -500, color(214, 230, 204), 0.9f, 600, 3600);
}

/// All look to the north-east or the south-west, as water asks.
void _addViews(RoomPlan& room) {
    room.views = {
        {.number = 2, .from = {5770, -2170, 270}, .at = {13680, 820, 340}, .zoom = 329},
        {.number = 3, .from = {1480, -1930, 280}, .at = {9080, 720, 350}, .zoom = 330},
        {.number = 4, .from = {1670, -2070, 460}, .at = {-5200, 730, 280}, .zoom = 330},
        {.number = 5, .from = {-7110, -2730, 570}, .at = {-13830, 380, 490}, .zoom = 330},
        {.number = 7, .from = {-3020, -1930, 280}, .at = {4580, 720, 350}, .zoom = 330},
        {.number = 8, .from = {5870, -2070, 460}, .at = {-1000, 730, 280}, .zoom = 330},
        {.number = 9, .from = {-2700, -1480, 1000}, .at = {-9800, 440, 150}, .zoom = 330},
    };
    const auto across = [](float x, u8 west, u8 east) {
        return PlanBoundary{.from = {x, SOUTH}, .to = {x, NORTH}, .left = west, .right = east};
    };
    // From west to east; each line's eastern view is the western one of the next, so every stretch
    // has a single view. At x = 0, between -2900 and 1500, it is 8. A view changed in one line
    // must be changed in its neighbour.
    room.boundaries = {across(-11900, 5, 9), across(-7300, 9, 4), across(-2900, 4, 8),
                       across(1500, 8, 7),   across(5900, 7, 3),  across(10300, 3, 2)};
}

// --- What is said

enum Caption : u8 { CAPTION_CHANNEL = 1, CAPTION_INFLOW, CAPTION_COLORS };

void _addTexts(RoomPlan& room) {
    say(room, CAPTION_CHANNEL,
        {kesraSays(
             "A channel for a river, and not a drop in it.\nThe mark on its wall is as high as my knees."),
         kesraSays("Black water, up to the mark. It runs off to\nthe west.", {.key = 1})});
    // The flag chooses between the two texts above: the dry channel until the reservoir's event is
    // done, then the one with key 1.
    room.captions[CAPTION_CHANNEL].head = {.kind = CAP_COMMAND_BY_FLAG,
                                           .flagLow = GAME_FLAG_B4_RESERVOIR_EVENT_DONE};
    say(room, CAPTION_INFLOW, "Scratches on the bars. Something has tried\nthem, from inside.");
    say(room, CAPTION_COLORS,
        "Somebody was afraid to get lost: yellow to the\nlift, blue to the reservoir, green up.");
    addLook(room, {-3000, -350}, 3000, 600, CAPTION_CHANNEL, 0);
    addLook(room, {14300, -200}, 1200, 700, CAPTION_COLORS, 1024);
    // Down in the channel, before the easternmost of the mouths in _addVault, and therefore at the
    // height of its floor.
    addLook(room, {9700, 2350}, 1500, 900, CAPTION_INFLOW, 0).above = -LEDGE;
}

RoomPlan _sewer() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB4LowerSewer};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.level = LEDGE;
    room.height = HEIGHT;
    room.floor = CONCRETE;
    room.walls = BRICKS;
    room.ceiling = VAULT;
    room.ambient = {0.11f, 0.125f, 0.105f};
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}};
    constexpr s16 GROUND = 4;
    // Four pieces that touch but don't overlap: the steps, falling eastward from the ledge to the
    // channel's floor, and the floor west of, beside and east of them. Whatever no bank covers
    // stays ledge. The steps must end at STEPS_EAST at the height of the sludge, or there would be
    // a sill.
    room.banks = {
        {{STEPS_WEST, NARROW_NORTH}, {STEPS_EAST, NORTH}, 0, -LEDGE, STEPS_OF_STONE, GROUND},
        {{CHANNEL_WEST, 0}, {STEPS_WEST, NARROW_NORTH}, -LEDGE, -LEDGE, SLUDGE, GROUND},
        {{STEPS_WEST, 0}, {STEPS_EAST, NARROW_NORTH}, -LEDGE, -LEDGE, SLUDGE, GROUND},
        {{STEPS_EAST, 0}, {CHANNEL_EAST, NORTH}, -LEDGE, -LEDGE, SLUDGE, GROUND},
    };
    // Stands 60 west of the top step and over the whole width of the steps, so it closes the way
    // down from the ledge.
    addBarrier(room, "shelter_b4_lower_sewer_collision_steps_barrier",
               {.line = {{STEPS_WEST - 60, NORTH}, {STEPS_WEST - 60, NARROW_NORTH}},
                .height = 1700,
                .above = LEDGE - 100});
    // The order matters: the map flag and the lamps below find their doors by index, not by
    // number, which is one higher. Places count from the corner where a wall's edge begins, so on
    // the east wall from NORTH (3900) and on the south wall from EAST (13400).
    room.doors = {
        door(WALL_EAST, NORTH - CONTROL_ROOM_Z, 1, area::ShelterB3IncineratorControlRoom, 2, 2, RED),
        door(WALL_NORTH, RESERVOIR_X - WEST, 2, area::ShelterB4Reservoir, 1, 2, BLUE),
        door(WALL_WEST, HALL_Z - SOUTH, 3, area::ShelterB3ElevatorHall, 2, 5, YELLOW),
        door(WALL_SOUTH, EAST - UPPER_SEWER_X, 4, area::ShelterB4UpperSewer, 1, 7, GREEN)};
    room.doors[0].mapFlagId = GAME_FLAG_MAP_MARK_RESERVOIR_1BF;
    // By reference, as a copy of the door would take the sounds and be thrown away.
    for (PlanDoor& door : room.doors) {
        door.departureSound = 0x542B0001;
        door.arrivalSound = 0x542B0002;
    }
    // Lamps in the colors of the doors, in the same order. Only the first pair names its type,
    // from which the others get theirs.
    for (const auto& [number, tint] :
         {std::pair{0u, RED_LIGHT}, {1u, BLUE_LIGHT}, {2u, YELLOW_LIGHT}, {3u, GREEN_LIGHT}}) {
        lightDoor(room, room.doors[number], tint);
    }
    _addVault(room);
    _addPipes(room);
    _addLamps(room);
    _addViews(room);
    _addTexts(room);
    // The crate below the rounds: it has the same place as THING_ROUNDS, so the two move together.
    addBox(room, {-15900, 1900}, 560, 620, 0, 420, RUST, true);
    addThings(room, {{.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = {-15900, 1900},
                      .text = "A crate of rounds, and dry. Somebody wanted to\ncome back for it.",
                      .reach = 900}});
    room.water = {.height = WATER, .light = 0.85f};
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true},
        {.variant = 2, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 3,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 11, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gSewer(_sewer);

/// With Darro, before she has seen lift or reservoir.
std::vector<SavedGame> _makeGames() {
    // View 2 is that of the eastern end, where the door from the control room is.
    return {
        savedWithDarro("the lower sewer", placeIn(STAGE_SHELTER, area::ShelterB4LowerSewer, {.view = 2}))};
}
const SavedGameContent _gGames(_makeGames);

/// Its doors
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_SHELTER, area::ShelterB4LowerSewer,
                      {{1, steelDoorOpens()}, {2, steelDoorCloses()}});
});

} // namespace
