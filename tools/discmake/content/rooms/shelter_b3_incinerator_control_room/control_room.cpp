// The incinerator's control room: warm light on old consoles, and behind a pane the fire. From here a
// corridor leads to the stairs of the sewer.
#include "discmake/chunks.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/rooms/shelter_b4_lower_sewer/sewer_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace basement;

// Lays out the control room as one plan: an outline with a corridor to the east, and in it lamps,
// furniture, views, texts, a door, entries and things. _room fills in the plain fields first, then
// lets the _add functions and _furnish add to the same plan, and returns it through _gRoom. Saved
// games and a sound bank for the same area follow. Positions are x and z, with north at the
// greater z; heights in the plan's boxes count upward from the floor, but in the views upward is
// negative.
constexpr float WEST = -7085, EAST = -3930, SOUTH = -3770, NORTH = 3620, HEIGHT = 2800;
constexpr float CORRIDOR_SOUTH = -3500, CORRIDOR_NORTH = -1930, CORRIDOR_EAST = 3300, STAIRS = 1300,
                STAIRS_DEPTH = 1000;
// A wall's number is its place in room.outline, beginning with the edge from the first corner to
// the second. WALL_CORNER is the short piece of 270 between the corridor's south side and the
// room's. A corner added to the outline shifts the numbers after it.
enum Wall : u32 {
    WALL_WEST,
    WALL_NORTH,
    WALL_EAST,
    WALL_CORRIDOR_NORTH,
    WALL_CORRIDOR_EAST,
    WALL_CORRIDOR_SOUTH,
    WALL_CORNER,
    WALL_SOUTH
};
// VIEW_ARRIVAL and VIEW_CALL border on no boundary in _addViews, so walking about doesn't lead to
// them: an entry and the telephone ask for them.
enum View : u8 { VIEW_CORRIDOR = 3, VIEW_SOUTH, VIEW_NORTH, VIEW_ARRIVAL, VIEW_CALL = 8 };
// Indices into room.surfaces, where 0 is the silent one.
enum Surface : s16 { SURFACE_FLOOR = 1, SURFACE_METAL, SURFACE_STAIRS };
enum Thing : u8 { THING_TELEPHONE = 21, THING_MEDICINE };
constexpr u16 KIND_TELEPHONE = 0x80C;
// The panel, the glow in it, its light and the look at it all take their place from FIRE_DOOR_X,
// so the door moves as a whole.
constexpr float FIRE_DOOR_X = -5507, HALL_DOOR_X = -6048;
constexpr PlanPoint TELEPHONE = {-4439, -1751}, CABINET = {-6900, -2450};

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(112, 98, 82),
                          .other = color(68, 58, 50),
                          .size = 900,
                          .gloss = 0.25f};
constexpr Finish WALLS = {
    .pattern = Pattern::TILES, .color = color(146, 128, 104), .other = color(104, 88, 72), .size = 1200};
constexpr Finish GREEN_PAINT = {.color = color(66, 84, 74), .gloss = 0.15f};
constexpr Finish CEILING = {.color = color(82, 74, 64)};
constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(96, 90, 82),
                            .other = color(34, 32, 30),
                            .size = 400,
                            .gloss = 0.2f};
constexpr Finish FIRE = {.pattern = Pattern::GLOW, .color = color(255, 138, 44)};
constexpr Finish EMBERS = {.pattern = Pattern::GLOW, .color = color(214, 78, 26)};
constexpr Finish AMBER = {.pattern = Pattern::GLOW, .color = color(240, 180, 96)};

void _addLamps(RoomPlan& room) {
    constexpr u32 WARM = color(255, 214, 160), ORANGE = color(255, 140, 60);
    // Pairs of tubes, one above the other, at two places along each long wall: eight in all. Tubes
    // and lights are given separately, so a lamp that is moved needs its light moved too.
    for (const float wall : {EAST - 37, WEST + 36}) {
        for (const float z : {-424.0f, 1924.0f}) {
            for (const float above : {562.0f, 680.0f}) {
                addTube(room, {wall, z - 354}, {wall, z + 354}, above, WHITE_GLASS);
            }
        }
    }
    addTube(room, {-5786, NORTH - 61}, {-5228, NORTH - 61}, 2150, AMBER);
    addTube(room, {-1543, -2753}, {-365, -2753}, 2132, WHITE_GLASS, TubeOn::CEILING);
    addTube(room, {-1543, -2677}, {-365, -2677}, 2042, WHITE_GLASS);
    addLight(room, {-5500, 1900}, 2400, WARM, 0.9f, 1200, 4800);
    addLight(room, {-5500, -500}, 2400, WARM, 0.9f, 1200, 4800);
    addLight(room, {-5500, -2900}, 2400, WARM, 0.7f, 900, 3800);
    addLight(room, {FIRE_DOOR_X, NORTH - 500}, 1500, ORANGE, 0.9f, 500, 3000);
    addLight(room, {WEST + 500, 750}, 1300, ORANGE, 0.9f, 500, 3200);
    addLight(room, {-950, -2715}, 2000, WARM, 0.8f, 900, 4400);
    addLight(room, {2200, -2715}, 1500, color(150, 190, 160), 0.5f, 600, 3000);
    addLight(room, {TELEPHONE.x - 200, TELEPHONE.z}, 1500, color(120, 220, 220), 0.4f, 200, 1500);
}

void _furnish(RoomPlan& room) {
    // The pane in the western wall, as thick as a hand is long: behind it the furnace
    constexpr float PANE_Z = 750;
    // The last two numbers are where a box begins above the floor and how tall it is: the pane
    // goes from 950 to 1730, exactly between the two crossbars below.
    addBox(room, {WEST + 20, PANE_Z}, 40, 1300, 950, 780, EMBERS);
    // The bright patches reach 46 out from the wall and the embers only 40. With their faces at
    // the same depth, the two would fight for the same pixels.
    addBox(room, {WEST + 24, PANE_Z - 260}, 44, 420, 950, 520, FIRE);
    addBox(room, {WEST + 24, PANE_Z + 300}, 44, 360, 950, 390, FIRE);
    for (const float bar : {-690.0f, 0.0f, 690.0f}) {
        addBox(room, {WEST + 50, PANE_Z + bar}, 100, 90, 900, 880, DARK_STEEL);
    }
    // 1470 wide, from the outer side of the first bar to that of the last: twice 690, and 90 for
    // the bars themselves.
    addBox(room, {WEST + 50, PANE_Z}, 100, 1470, 860, 90, DARK_STEEL);
    addBox(room, {WEST + 50, PANE_Z}, 100, 1470, 1730, 90, DARK_STEEL);
    // A small one in the door, too
    addBox(room, {FIRE_DOOR_X, NORTH - 70}, 420, 30, 1250, 380, FIRE);
    // Consoles below the pane, and across it
    addBox(room, {WEST + 290, PANE_Z}, 560, 1350, 0, 760, GREEN_PAINT, true);
    addBox(room, {WEST + 330, PANE_Z}, 420, 1200, 760, 40, STEEL);
    addBox(room, {EAST - 290, PANE_Z}, 560, 1300, 0, 760, GREEN_PAINT, true);
    addBox(room, {EAST - 330, PANE_Z}, 420, 1150, 760, 40, STEEL);
    addBox(room, {EAST - 60, PANE_Z}, 120, 1200, 1000, 900, DARK_STEEL);
    for (const float z : {-380.0f, 0.0f, 380.0f}) {
        // The screens stand 9 out of the dark panel behind them, whose face is at EAST - 120. The
        // middle one glows like the furnace.
        addBox(room, {EAST - 124, PANE_Z + z}, 10, 260, 1180, 200, z == 0 ? EMBERS : AMBER);
        // Begins at 800, the top of the steel plate: 760 and its 40.
        addBox(room, {WEST + 420, PANE_Z + z}, 60, 60, 800, 26, RED_GLASS);
    }
    // The telephone's desk, a chair that has been pushed aside, and first aid
    addBox(room, {TELEPHONE.x + 130, TELEPHONE.z}, 640, 360, 0, 980, GREEN_PAINT, true);
    addBox(room, {-5200, 300}, 420, 420, 380, 60, RUBBER, true);
    addBox(room, {-5200, 300}, 70, 70, 0, 380, DARK_STEEL);
    addBox(room, CABINET, 340, 620, 0, 1100, ENAMEL, true);
    // With the next box this makes a red cross: both have their middle at a height of 670 and
    // begin at the cabinet's front, 170 from its middle.
    addBox(room, {CABINET.x + 175, CABINET.z}, 10, 220, 640, 60, RED_GLASS);
    addBox(room, {CABINET.x + 175, CABINET.z}, 10, 60, 560, 220, RED_GLASS);
    // The yellow pipe leads down the stairs, and round to the lift.
    sewer::addPipe(room, {EAST, CORRIDOR_SOUTH + 110}, {STAIRS + 700, CORRIDOR_SOUTH + 110}, sewer::YELLOW);
    // Darkness at the foot of the stairs. It begins at their depth, not at the floor, and its 1150
    // just fill the space between the two posts, whose inner sides are 575 from the middle. The
    // -2715 here and elsewhere is the middle of the corridor, written out.
    addBox(room, {CORRIDOR_EAST - 20, -2715}, 40, 1150, -STAIRS_DEPTH, 2150, sewer::HOLE);
    for (const float side : {-620.0f, 620.0f}) {
        addBox(room, {CORRIDOR_EAST - 40, -2715 + side}, 80, 90, -STAIRS_DEPTH, 2200, DARK_STEEL);
    }
    for (const float x : {-2600.0f, 500.0f}) {
        // Beams under the corridor's ceiling: 2520 and 280 make HEIGHT.
        addBox(room, {x, (CORRIDOR_SOUTH + CORRIDOR_NORTH) / 2}, 260, CORRIDOR_NORTH - CORRIDOR_SOUTH, 2520,
               280, WALLS);
    }
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_CORRIDOR, .from = {-7080, -2650, -2410}, .at = {380, 970, -2420}, .zoom = 329},
        {.number = VIEW_SOUTH, .from = {-6850, -2300, 2300}, .at = {-5500, -800, -2200}, .zoom = 240},
        {.number = VIEW_NORTH, .from = {-5860, -1990, -2770}, .at = {-5880, 360, 2620}, .zoom = 264},
        {.number = VIEW_ARRIVAL, .from = {-6250, -1750, -1100}, .at = {-5350, -780, 2100}, .zoom = 235},
        {.number = VIEW_CALL,
         .from = {-5500, -1600, -1350},
         .at = {TELEPHONE.x, -1060, TELEPHONE.z},
         .zoom = 270},
    };
    // Left and right are as seen going from `from` to `to`. Eastward along z = 0 the north is on
    // the left, so it gets VIEW_NORTH; northward across the corridor's mouth the room is on the
    // left. Swapping the ends of a line swaps its views.
    room.boundaries = {{.from = {WEST, 0}, .to = {EAST, 0}, .left = VIEW_NORTH, .right = VIEW_SOUTH},
                       {.from = {EAST, CORRIDOR_SOUTH},
                        .to = {EAST, CORRIDOR_NORTH},
                        .left = VIEW_SOUTH,
                        .right = VIEW_CORRIDOR}};
}

// --- What is said

enum Caption : u8 {
    // The numbers are fixed where the room's code relies on them, and 2 is left free.
    CAPTION_TELEPHONE = 1, // the room's code answers it
    CAPTION_BARRED = 3,
    CAPTION_STAIRS,
    CAPTION_FIRE,
    CAPTION_FIRST_LOOK,
    CAPTION_SAVES,
    CAPTION_WITH_DARRO,
    CAPTION_ALONE,
};

/// Each cue lets the scene go on, which pauses seven times.
void _addArrival(RoomPlan& room) {
    // Lines made with `she` and `he` carry a cue; `out` and Darro's line about Saltreach don't, so
    // the scene doesn't wait for these.
    const auto she = [](std::string_view text) { return kesraSays(text, {.cue = 1}); };
    const auto he = [](std::string_view text) {
        return CaptionText{.text = text, .speaker = CAPTION_DARRO, .cue = 1};
    };
    const CaptionText out = kesraSays("Out. Behind me everything burns.");
    // Five spoken cues and two from goesOn make the seven. A line added with a cue, or taken away,
    // must be balanced by a goesOn, or scene and talk get out of step.
    say(room, CAPTION_WITH_DARRO,
        {goesOn(10),
         out,
         he("I saw it through the pane. I had given you up."),
         she("And the pack on the mesa?"),
         he("Gone. It has cost me some bandages. I'm all\nright."),
         he("The lift is barred from its side. But below\nus lies a reservoir, full to the brim."),
         {.text = "All that water must run off somewhere.\nPerhaps to Saltreach.", .speaker = CAPTION_DARRO},
         she("Then we go down."),
         goesOn(4)});
    // Without Darro there are only three spoken cues, so four goesOn fill the places where he
    // would speak.
    say(room, CAPTION_ALONE,
        {goesOn(10), out, she("The door to the lift is barred from the other\nside."),
         she("But stairs lead down, and it smells of water."), goesOn(20),
         she("It must run off somewhere. Perhaps to\nSaltreach."), goesOn(10), goesOn(4)});
}

void _addTexts(RoomPlan& room) {
    say(room, CAPTION_BARRED, "Barred from the other side. The sewer leads\nround, along the yellow pipe.");
    say(room, CAPTION_STAIRS, "It has become loud down there. The ledges will\nbe dry, I hope.");
    say(room, CAPTION_FIRE, "The pane is as thick as my hand is long, and\nhot. There's no way back.");
    say(room, CAPTION_FIRST_LOOK, "A telephone, and it hums. From here I can call.");
    _addArrival(room);
    room.captionFiles = {
        {.captions = telephoneCalls(CallsOf::SHELTER,
                                    {.view = VIEW_CALL, .saves = CAPTION_SAVES, .thing = THING_TELEPHONE})}};
    addLook(room, {FIRE_DOOR_X, 3100}, 1300, 900, CAPTION_FIRE, 0);
    // Unlike the look at the fire, this one is limited to certain states of the room.
    addLook(room, {720, -2720}, 700, 1300, CAPTION_STAIRS, 1024).states = inStates(2);
}

RoomPlan _room() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB3IncineratorControlRoom};
    // Runs from the south-western corner up the west side and round. Places on a wall are measured
    // from the corner where its edge begins, so on the north wall they count from WEST, but on the
    // south wall from EAST.
    room.outline = {{WEST, SOUTH},
                    {WEST, NORTH},
                    {EAST, NORTH},
                    {EAST, CORRIDOR_NORTH},
                    {CORRIDOR_EAST, CORRIDOR_NORTH},
                    {CORRIDOR_EAST, CORRIDOR_SOUTH},
                    {EAST, CORRIDOR_SOUTH},
                    {EAST, SOUTH}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.floorSurface = SURFACE_FLOOR;
    room.walls = WALLS;
    room.wainscot = 500;
    room.wainscotFinish = GREEN_PAINT;
    room.ceiling = CEILING;
    room.ambient = {0.1f, 0.085f, 0.07f};
    // In the order of Surface, with the silent one first. A surface put in between would give the
    // floors the wrong sound.
    room.surfaces = {{.name = "SilentSurface"},
                     {.name = "FloorSurface"},
                     {.name = "MetalSurface"},
                     {.name = "StairSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE},
                      {"MetalFootstepSounds", STEPS_ON_METAL},
                      {"StairFootstepSounds", STEPS_ON_METAL}};
    // The floor falls from 0 at x = 1300 to -1000 at x = 3300, half as steep as a right angle's
    // half: 1 down for every 2 along.
    room.banks = {{{STAIRS, CORRIDOR_SOUTH},
                   {CORRIDOR_EAST, CORRIDOR_NORTH},
                   0,
                   -STAIRS_DEPTH,
                   GRATING,
                   SURFACE_STAIRS}};
    // On the south wall, EAST - HALL_DOOR_X gives 2118, counted westward from the corner.
    room.doors = {sewer::door(WALL_SOUTH, EAST - HALL_DOOR_X, 3, area::ShelterB3ElevatorHall, 1, VIEW_SOUTH,
                              sewer::YELLOW)};
    // The way out of the fire, shut for good
    room.panels = {{.wall = WALL_NORTH,
                    .at = FIRE_DOOR_X - WEST,
                    .above = 0,
                    .width = 1050,
                    .height = 2100,
                    .finish = {.pattern = Pattern::PANELS,
                               .color = sewer::RED,
                               .other = color(58, 62, 62),
                               .size = 1050},
                    .frame = 120,
                    .frameFinish = DARK_STEEL}};
    // Yaw 0 looks north, 1024 east, 2048 south and 3072 west, so each entry has its back to the
    // way she came. Entry 4 is at the same spot as 1 and differs only in its view, which is the
    // one for the arrival scene.
    room.entries = {{.number = 1, .at = {-5333, 2984}, .yaw = 2048, .view = VIEW_NORTH},
                    {.number = 2, .at = {820, -2540}, .yaw = 3072, .view = VIEW_CORRIDOR},
                    {.number = 4, .at = {-5333, 2984}, .yaw = 2048, .view = VIEW_ARRIVAL}};
    _addLamps(room);
    _furnish(room);
    _addViews(room);
    _addTexts(room);
    // Down the stairs one is in the sewer.
    room.actions.push_back({.middle = {2700, -2715},
                            .width = 1200,
                            .depth = CORRIDOR_NORTH - CORRIDOR_SOUTH,
                            .control = DIRECTION_ACTION_WARP | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = area::ShelterB4LowerSewer,
                            .parameter1 = 2 << 4 | 1,
                            .above = -STAIRS_DEPTH / 2});
    // 980 is the height of the desk that _furnish puts below it; the two must change together.
    putUpTelephone(room, {.at = TELEPHONE, .yaw = 3072, .on = TelephoneOn::DESK, .above = 980},
                   CAPTION_TELEPHONE);
    // The bandages lie 130 in front of the cabinet, not inside it, where its box would be in the
    // way.
    addThings(room, {{THING_TELEPHONE, KIND_TELEPHONE, TELEPHONE},
                     {.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {CABINET.x + 300, CABINET.z},
                      .text = "What Darro has left of the bandages.",
                      .reach = 620}});
    room.hints = {{OBJECTIVE_B3_INCINERATOR_ESCAPED,
                   "The sewer leads round to the lift. A look at\nthe reservoir first may be worth it."}};
    return room;
}
const RoomContent _gRoom(_room);

/// Out of the fire, and at the telephone.
std::vector<SavedGame> _makeGames() {
    // The first game begins at entry 4 as the arrival does; the second has the flag of the
    // telephone's first use set, so that it is past that.
    const auto at = [](u8 warp, u8 view) {
        return placeIn(STAGE_SHELTER, area::ShelterB3IncineratorControlRoom, {.view = view, .warp = warp});
    };
    return {sewer::savedWithDarro("out of the fire", at(4, VIEW_ARRIVAL)),
            sewer::savedWithDarro("the control room", at(1, VIEW_NORTH),
                                  {GAME_FLAG_INCINERATOR_CONTROL_FIRST_USE})};
}
const SavedGameContent _gGames(_makeGames);

/// The telephone, its doors, and one ring more.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // One ring is a quick row of fourteen strokes on the same bell.
    const Sound ring = at(80, repeated(14, 55, clang(1750, 70)));
    // 8 and 9 are made from 6 and 2, so whoever changes the closing door or the ring changes these
    // as well.
    return roomSounds(STAGE_SHELTER, area::ShelterB3IncineratorControlRoom,
                      {{1, click(1300)},
                       {2, ring},
                       {3, click(1300) + later(120, clack(700))},
                       {4, clack(650)},
                       {5, steelDoorOpens()},
                       {6, steelDoorCloses()},
                       {7, clang(180, 300) + later(160, clang(150, 260))},
                       {8, like(6, -4)},
                       {9, like(2)}});
});

} // namespace
