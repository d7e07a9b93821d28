// The observatory of the park island: a lobby with the lift, a passage, and a hall whose western wall is
// glass from the floor to the dome. It is dark until the dome opens.
#include "discmake/content/rooms/verdance_observatory/verdance_observatory.h"

#include "discmake/content/figures/kit/person.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/view_changes.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

using namespace observatory_plan;

// Builds the observatory as one room of full dome height, in which boxes hung from above make the
// lobby, passage and wings lower. State 1 is dark and state 2 bright: windows, lamps, dome glass
// and views exist for one or the other, so opening the dome is a change of state and not of room.
// _observatory sets the outline first, since walls are counted from it, and then calls the helpers
// for shape, light, views and places. The clips, saved games and sounds of the scenes follow after
// it.
constexpr PlanStates IS_DARK = inStates(1), IS_BRIGHT = inStates(2);
// Numbers of outline corners, counted from 0, at which the walls start. The passage pictures and
// the windows count the same way, so a corner put in or taken out means checking WINDOWS, IN_WINGS
// and the two walls in _hangPictures as well.
enum Wall : u32 { WALL_OF_NORTH_PROMENADE = 8, WALL_OF_LOBBY = 12, WALL_OF_SOUTH_PROMENADE = 18 };
constexpr u32 WINDOWS = 8; // the first walls

// Heights above the floor: the hall reaches 5600, the wings end at 3700, and lobby and passage at
// 3250.
constexpr float DOME = 5600, WING = 3700, LOW = 3250;

constexpr Finish STAR_MAP = {.pattern = Pattern::TILES,
                             .color = color(58, 72, 92),
                             .other = color(150, 132, 88),
                             .size = 1200,
                             .gloss = 0.34f};
constexpr Finish WALLS = {.pattern = Pattern::TILES,
                          .color = color(168, 178, 172),
                          .other = color(126, 140, 138),
                          .size = 900,
                          .gloss = 0.1f};
constexpr Finish WAINSCOT = {
    .pattern = Pattern::PANELS, .color = color(48, 84, 84), .other = color(34, 60, 62), .size = 700};
constexpr Finish CEILING = {
    .pattern = Pattern::PANELS, .color = color(74, 88, 100), .other = color(52, 62, 76), .size = 1500};
constexpr Finish STONE = {.pattern = Pattern::MARBLE,
                          .color = color(206, 206, 194),
                          .other = color(150, 152, 146),
                          .size = 1300,
                          .gloss = 0.15f};
constexpr Finish BRASS = {.color = color(168, 134, 74), .gloss = 0.4f};
constexpr Finish IRON = {.color = color(58, 66, 70), .gloss = 0.3f};
constexpr Finish GATE = {.pattern = Pattern::GRATING,
                         .color = color(66, 78, 82),
                         .other = color(136, 150, 152),
                         .size = 300,
                         .gloss = 0.25f};
constexpr Finish LEATHER = {.color = color(112, 62, 42), .gloss = 0.12f};
constexpr Finish FERNS = {
    .pattern = Pattern::DAMASK, .color = color(52, 104, 50), .other = color(104, 156, 76), .size = 130};
constexpr Finish LAMP = {.pattern = Pattern::GLOW, .color = color(214, 240, 232)};
constexpr Finish LENS = {.color = color(20, 30, 42), .gloss = 0.7f};
constexpr Finish OPEN_DOME = {.pattern = Pattern::GLOW, .color = color(255, 250, 226)};
constexpr Finish SHUT_DOME = {.color = color(34, 40, 52), .gloss = 0.2f};
constexpr Finish NIGHT = {
    .pattern = Pattern::PAINTING, .color = color(22, 34, 30), .other = color(28, 42, 66)};
constexpr Finish DAY = {
    .pattern = Pattern::PAINTING, .color = color(112, 146, 74), .other = color(190, 222, 236)};
constexpr Finish PLAN_OF_PARK = {
    .pattern = Pattern::PAINTING, .color = color(96, 124, 70), .other = color(150, 180, 190)};

// --- What is lower than the dome: lobby, passage and both wings, with an arch before each

void _addCeilings(RoomPlan& room) {
    // Fills the space from the lower ceiling up to the dome's height; for the lobby that is a box
    // 2350 thick, from 3250 to 5600. The boxes reach about 100 past the outline in places, so no
    // gap shows along the walls.
    const auto add = [&room](float west, float east, float south, float north, float above) {
        addBox(room, {(west + east) / 2, (south + north) / 2}, east - west, north - south, above,
               DOME - above, CEILING);
    };
    add(8800, 15300, 10300, 13700, LOW);
    add(7100, 8800, 2930, 13700, LOW);
    add(5640, 7100, 2930, 5100, LOW);
    add(400, 5740, -300, 2580, WING);
    add(400, 5740, 13340, 16300, WING);
    // Each arch is 450 deep and closes the step between hall and wing: the southern one covers z
    // from 2580 to 3030, and the wing's lower ceiling ends at exactly 2580.
    for (const float z : {2805.0f, 13115.0f}) {
        addBox(room, {3100, z}, 5200, 450, 3000, DOME - 3000, STONE);
        addBox(room, {5470, z}, 340, 340, 0, 3000, STONE, true);
        addBox(room, {1420, z}, 340, 340, 0, 3000, STONE, true);
    }
}

void _addWindows(RoomPlan& room) {
    constexpr u32 IN_WINGS[] = {0, 1, 6, 7};
    for (u32 wall = 0; wall != WINDOWS; wall++) {
        // Reads the outline, so it must be set by now. The first wall is about 2046 long and gets
        // a window 1786 wide, with 130 left at both ends.
        const float length = planWall(room, wall).length;
        const bool isInWing = std::ranges::count(IN_WINGS, wall);
        // Night and day hang in the same place, and their states keep them from being seen
        // together.
        for (const PlanStates states : {IS_DARK, IS_BRIGHT}) {
            room.panels.push_back({.wall = wall,
                                   .at = length / 2,
                                   .above = 330,
                                   .width = length - 260,
                                   .height = isInWing ? 2900.0f : 4600.0f,
                                   .finish = states == IS_DARK ? NIGHT : DAY,
                                   .frame = 90,
                                   .frameFinish = BRASS,
                                   .states = states});
        }
    }
}

/// A projector in the middle of the hall, on a step that nobody climbs.
void _addProjector(RoomPlan& room) {
    constexpr PlanPoint AT = {4600, 8000};
    // This unseen block alone keeps people off, as the round parts are set not to block. It spans
    // x from 2800 to 5640, so it closes the way up to the eastern wall and reaches 400 further
    // west than the step one sees. Its ends at z = 6300 and 9700 are also where the hall's views
    // change.
    room.props.push_back(block(4220, AT.z, 2840, 3400, 1500, {}, {.isSeen = false}));
    addBox(room, {4420, AT.z}, 2440, 3400, 0, 50, BRASS);
    addBox(room, {4480, AT.z}, 2320, 3280, 50, 40, STONE);
    // Stands on the two layers of the step, 50 + 40 = 90, and ends at 420, where the brass ring
    // begins.
    room.props.push_back(pillar(AT.x, AT.z, 620, 330, IRON, {.above = 90, .blocks = false}));
    room.props.push_back(globe(AT.x, AT.z, 540, LENS, {.above = 560, .blocks = false}));
    room.props.push_back(pillar(AT.x, AT.z, 660, 60, BRASS, {.above = 420, .blocks = false}));
    for (const float side : {-1.0f, 1.0f}) {
        addBox(room, {5250, AT.z + side * 1150}, 420, 900, 90, 800, IRON);
        addBox(room, {5230, AT.z + side * 1150}, 380, 820, 890, 40, LENS);
    }
}

void _addLobby(RoomPlan& room) {
    // The lift: a platform behind a gate
    addBox(room, {14500, 12000}, 1300, 1900, 0, 12, IRON);
    // The gate closes the eastern side of the platform, and the rails below close north and south,
    // so one gets on and off from the west.
    addBox(room, {15150, 12000}, 90, 1900, 0, 2300, GATE, true);
    addBox(room, {15150, 12000}, 200, 2300, 2300, 260, IRON);
    for (const float z : {10970.0f, 13030.0f}) {
        addBox(room, {14500, z}, 1300, 90, 0, 950, IRON, true);
    }
    // Where Darro will sit
    constexpr float SEAT = 11180;
    addBox(room, {10600, SEAT}, 2200, 380, 300, 130, LEATHER);
    for (const float x : {9700.0f, 11500.0f}) {
        addBox(room, {x, SEAT}, 130, 330, 0, 300, BRASS);
    }
    // Behind it, up to the wall
    addBox(room, {10600, 10695}, 2200, 590, 0, 380, STONE, true);
    addBox(room, {10600, 10695}, 2040, 430, 380, 230, FERNS);
    addBox(room, {9300, 13250}, 900, 500, 0, 950, WAINSCOT, true); // a desk, long left
    // Wall 12 starts at x = 7200, so 5500 along it is x = 12700, where observatory_texts.cpp puts
    // the look for this plan.
    room.panels.push_back({.wall = WALL_OF_LOBBY,
                           .at = 5500,
                           .above = 900,
                           .width = 1500,
                           .height = 950,
                           .finish = PLAN_OF_PARK,
                           .frameFinish = BRASS});
}

/// Planets, and what passes between them.
void _hangPictures(RoomPlan& room) {
    constexpr u32 WEST = 11, EAST = 15;
    constexpr Finish SKIES[] = {
        {.pattern = Pattern::MARBLE, .color = color(184, 120, 74), .other = color(96, 60, 44), .size = 380},
        {.pattern = Pattern::MARBLE,
         .color = color(70, 110, 160),
         .other = color(200, 214, 220),
         .size = 460},
        {.pattern = Pattern::MARBLE, .color = color(150, 140, 96), .other = color(92, 78, 60), .size = 300}};
    for (s32 i = 0; i != 3; i++) {
        const float at = 1500 + 2300 * static_cast<float>(i);
        for (const u32 wall : {WEST, EAST}) {
            room.panels.push_back({.wall = wall,
                                   .at = wall == WEST ? at : 7370 - at,
                                   .above = 1050,
                                   .width = 1300,
                                   .height = 900,
                                   .finish = SKIES[wall == WEST ? i : 2 - i],
                                   .frameFinish = BRASS});
        }
    }
}

// --- Light

void _light(RoomPlan& room) {
    constexpr u32 COLD = color(206, 234, 232), SUN = color(255, 246, 220), DUSK = color(120, 150, 196);
    // The first lamp is the lobby's and the only one with x above 8000, so it is stronger and
    // reaches 6200. The five in the passage lie at exactly 8000 and get 0.5 and 4000. None of them
    // is tied to a state.
    for (const PlanPoint at :
         {PlanPoint{12000, 12000}, {8000, 12000}, {8000, 10000}, {8000, 8000}, {8000, 6000}, {8000, 4000}}) {
        room.lamps.push_back({.x = at.x,
                              .z = at.z,
                              .above = 3000,
                              .color = COLD,
                              .power = at.x > 8000 ? 0.85f : 0.5f,
                              .inner = 900,
                              .outer = at.x > 8000 ? 6200.0f : 4000.0f});
    }
    addLight(room, {14300, 12000}, 2500, COLD, 0.4f, 700, 3600);
    addLight(room, {9700, 12000}, 2700, COLD, 0.4f, 700, 3600);
    for (const PlanPoint at :
         {PlanPoint{3600, 1500}, {2300, 4600}, {1200, 8000}, {2300, 11400}, {3600, 14500}}) {
        // addLight hands back the lamp it has just added, so the state is set on that one. Dusk
        // belongs to the dark hall, and the sun lamps below take its place in the bright state.
        addLight(room, at, 1900, DUSK, 0.42f, 900, 5600).states = IS_DARK;
    }
    for (const PlanPoint at : {PlanPoint{3600, 1500}, {3600, 14500}}) {
        // At 3300 these stay under the wings' ceiling of 3700. The hall's sun lamps hang at 5000,
        // which would be inside the boxes here.
        addLight(room, at, 3300, SUN, 0.9f, 1700, 6200).states = IS_BRIGHT;
    }
    for (const PlanPoint at : {PlanPoint{1600, 4700}, {1200, 8000}, {1600, 11300}}) {
        addLight(room, at, 5000, SUN, 0.85f, 3400, 9000).states = IS_BRIGHT;
    }
    // At the foot of the glass and of the wall
    constexpr PlanPoint LOW_LAMPS[] = {{4110, 360}, {2380, 1400}, {980, 3160},   {60, 5640},   {-240, 8000},
                                       {70, 10540}, {970, 12830}, {2380, 14590}, {4120, 15630}};
    for (const PlanPoint at : LOW_LAMPS) {
        room.props.push_back(globe(at.x, at.z, 46, LAMP, {.above = 70, .blocks = false}));
    }
    for (const float z : {3030.0f, 2580.0f, 30.0f, 12890.0f, 13340.0f, 15890.0f}) {
        room.props.push_back(globe(5620, z, 40, LAMP, {.above = 210, .blocks = false}));
    }
    // Where beams fall from
    constexpr PlanPoint EYES[] = {{512, 8192},  {1536, 8448}, {2560, 8192}, {3840, 9216}, {4096, 8448},
                                  {3840, 7424}, {768, 7936},  {1536, 7680}, {2816, 7936}};
    // Shut and open glass lie at the same places, one set for each state.
    for (const PlanStates states : {IS_DARK, IS_BRIGHT}) {
        const Finish& glass = states == IS_DARK ? SHUT_DOME : OPEN_DOME;
        for (const PlanPoint at : EYES) {
            room.props.push_back(
                pillar(at.x, at.z, 330, 60, glass, {.above = DOME - 50, .blocks = false, .states = states}));
        }
        for (const float z : {1536.0f, 13824.0f}) {
            room.props.push_back(
                pillar(4096, z, 700, 60, glass, {.above = WING - 30, .blocks = false, .states = states}));
        }
    }
}

// --- Views

void _addViews(RoomPlan& room) {
    // These have names because two of them serve twice: HALL_MIDDLE also shows the dark window in
    // a scene, and HALL_ENTRY has a dark and a bright view with the same camera.
    constexpr PlanView HALL_SOUTH = {.from = {6500, -3400, 9900}, .at = {2900, -100, 4500}, .zoom = 290},
                       HALL_MIDDLE = {.from = {6600, -3300, 8000}, .at = {1300, -500, 8000}, .zoom = 260},
                       HALL_NORTH = {.from = {6500, -3400, 6100}, .at = {2900, -100, 11500}, .zoom = 290},
                       PASSAGE = {.from = {8200, -2700, 12200}, .at = {7950, -500, 7000}, .zoom = 280},
                       PASSAGE_END = {.from = {8300, -2700, 8700}, .at = {7900, -400, 4200}, .zoom = 240},
                       HALL_ENTRY = {.from = {2300, -2600, 6300}, .at = {6200, -500, 4000}, .zoom = 240};
    constexpr u8 BRIGHT = 2;
    // The view comes in by value, so number and state are written to a copy and the shared
    // constants stay as they are. Without a third argument the view belongs to the dark state.
    const auto add = [&room](View number, PlanView view, u8 state = 1) {
        view.number = number;
        view.state = state;
        room.views.push_back(view);
    };
    add(VIEW_BENCH, {.from = {12700, -2600, 13900}, .at = {10300, -500, 12000}, .zoom = 200});
    add(VIEW_CORNER, {.from = {7600, -2700, 4600}, .at = {7900, -700, 10900}, .zoom = 300});
    add(VIEW_PASSAGE, PASSAGE);
    add(VIEW_PASSAGE_END, PASSAGE_END);
    add(VIEW_HALL_ENTRY, HALL_ENTRY);
    // The hall's walking views exist only as bright ones. Whoever comes in from the passage has to
    // cross the LIGHT place first, which starts before the boundary to VIEW_HALL_SOUTH.
    add(VIEW_HALL_SOUTH, HALL_SOUTH, BRIGHT);
    add(VIEW_HALL_MIDDLE, HALL_MIDDLE, BRIGHT);
    add(VIEW_HALL_NORTH, HALL_NORTH, BRIGHT);
    add(VIEW_SOUTH_WING, {.from = {4700, -2700, 6300}, .at = {4200, -400, 1500}, .zoom = 240}, BRIGHT);
    add(VIEW_NORTH_WING, {.from = {4700, -2700, 9700}, .at = {4200, -400, 14500}, .zoom = 240}, BRIGHT);
    add(VIEW_LIFT, {.from = {9700, -2700, 10550}, .at = {13000, -500, 12000}, .zoom = 220});
    // Scenes
    add(VIEW_FALLEN, {.from = {8900, -1400, 11250}, .at = {10250, -830, 12380}, .zoom = 175});
    add(VIEW_FROM_LIFT, {.from = {14600, -1700, 10500}, .at = {11300, -800, 12300}, .zoom = 200});
    add(VIEW_DARK_HALL, {.from = {300, -2400, 8700}, .at = {4700, -500, 4100}, .zoom = 230});
    add(VIEW_DARK_WINDOW, HALL_MIDDLE);
    // What has daylight from then on
    add(VIEW_BRIGHT_HALL_ENTRY, HALL_ENTRY, BRIGHT);
    // The first map changes nothing. The second puts VIEW_BRIGHT_HALL_ENTRY in sixth place and
    // leaves the other numbers alone. No boundary below names the bright view, so this map is how
    // it comes into use. A new view has to be added to the list.
    room.viewMaps = {
        {}, {1, 2, 3, 4, 5, VIEW_BRIGHT_HALL_ENTRY, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21}};

    // The arguments after the line's position are its two ends and then the views on either side:
    // west before east here, north before south in changeViewAtZ.
    changeViewAtX(room, 11500, 10400, 13600, VIEW_BENCH, VIEW_LIFT);
    changeViewAtX(room, 8800, 10400, 13600, VIEW_CORNER, VIEW_BENCH);
    changeViewAtZ(room, 8600, 7200, 8800, VIEW_CORNER, VIEW_PASSAGE);
    changeViewAtZ(room, 5200, 7200, 8800, VIEW_PASSAGE, VIEW_PASSAGE_END);
    changeViewAtX(room, 7200, 3030, 5000, VIEW_HALL_ENTRY, VIEW_PASSAGE_END);
    changeViewAtX(room, 5640, 3030, 5000, VIEW_HALL_SOUTH, VIEW_HALL_ENTRY);
    changeViewAtZ(room, 2800, 1000, 5640, VIEW_HALL_SOUTH, VIEW_SOUTH_WING);
    // The line ends at x = 2850, just past the unseen block round the projector, which starts at
    // 2800. So the gap by the windows can't be passed without a change of view.
    changeViewAtZ(room, 6300, -500, 2850, VIEW_HALL_MIDDLE, VIEW_HALL_SOUTH);
    changeViewAtZ(room, 9700, -500, 2850, VIEW_HALL_NORTH, VIEW_HALL_MIDDLE);
    changeViewAtZ(room, 13120, 900, 5640, VIEW_NORTH_WING, VIEW_HALL_NORTH);
}

// --- Places where something happens

void _addPlaces(RoomPlan& room) {
    constexpr u8 ARRIVAL = 1, LIGHT = 2, DARRO = 3, RETURN = 4, LIFT = 10;
    constexpr s32 EAST = 1024;
    // Returns the action inside the list so that the caller can fill in more. Finish with it
    // before the next add, which may move the list's contents. The cast is needed because | gives
    // an int, which braces refuse to narrow.
    const auto add = [&room](u8 action, PlanPoint middle, float width, float depth,
                             u16 more = 0) -> PlanAction& {
        return room.actions.emplace_back(PlanAction{.middle = middle,
                                                    .width = width,
                                                    .depth = depth,
                                                    .control = static_cast<u16>(DIRECTION_ACTION_ROOM | more),
                                                    .parameter0 = action});
    };
    // Covers the lobby's whole width, z from 10400 to 13600, and needs no button, so nobody leaves
    // the lift without setting it off.
    add(ARRIVAL, {12900, 12000}, 500, 3200, DIRECTION_CONTROL_WITHOUT_BUTTON);
    // 1970 is the full width of the opening, from z = 3030 to 5000, so it can't be walked round.
    add(LIGHT, {6300, 4015}, 900, 1970, DIRECTION_CONTROL_WITHOUT_BUTTON);
    // Lies under the arch of the south wing, with the same depth of 450.
    add(RETURN, {3400, 2805}, 4400, 450, DIRECTION_CONTROL_WITHOUT_BUTTON);
    add(DARRO, {9750, 11700}, 1900, 1300).facing = FACING_THE_MIDDLE;
    // Unlike the first three, the lift and Darro wait for the button. The lift also asks her to
    // face east, towards the gate, and takes the area it leads to as its second parameter.
    PlanAction& lift = add(LIFT, {14600, 12000}, 1000, 1600);
    lift.parameter1 = area::ShelterB2MainCorridor;
    lift.facing = EAST;
}

RoomPlan _observatory() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceObservatory};
    // Nineteen corners; the first eight walls are the curve of glass from south to north. The
    // order decides the wall numbers used throughout this file.
    room.outline = {{4040, 200},   {2290, 1260}, {850, 3060},   {-100, 5580},   {-400, 8000},
                    {-90, 10560},  {850, 12930}, {2290, 14730}, {4040, 15790},  {5640, 16050},
                    {5640, 5000},  {7200, 5000}, {7200, 13600}, {15200, 13600}, {15200, 10400},
                    {8800, 10400}, {8800, 3030}, {5640, 3030},  {5640, -60}};
    room.height = DOME;
    room.floor = STAR_MAP;
    room.walls = WALLS;
    room.ceiling = CEILING;
    room.wainscot = 300;
    room.wainscotFinish = WAINSCOT;
    room.ambient = {0.05f, 0.058f, 0.07f};
    _addCeilings(room);
    _addWindows(room);
    _addProjector(room);
    _addLobby(room);
    _hangPictures(room);
    _light(room);
    _addViews(room);
    _addPlaces(room);
    addTexts(room);
    // Number 1 is the lift. The doors below bring entries 2 and 3 with them, so a new entry needs
    // another number.
    room.entries = {{.number = 1, .at = {14300, 12000}, .yaw = 3072, .view = VIEW_LIFT}};
    room.doors = {{.wall = WALL_OF_NORTH_PROMENADE,
                   .at = 810,
                   .entry = 2,
                   .toArea = area::VerdanceNorthPromenade,
                   .toEntry = 1,
                   .view = VIEW_NORTH_WING,
                   .leaf = WAINSCOT,
                   .frame = BRASS},
                  {.wall = WALL_OF_SOUTH_PROMENADE,
                   .at = 810,
                   .entry = 3,
                   .toArea = area::VerdanceSouthPromenade,
                   .toEntry = 1,
                   .view = VIEW_SOUTH_WING,
                   .leaf = WAINSCOT,
                   .frame = BRASS}};
    // Round Darro, who sits: so wide that he doesn't touch it. The code puts it a little behind him.
    constexpr float HALF = 380, BEHIND = 200;
    // A square around Darro's own position, from -180 to 580 in depth. The first corner comes
    // again at the end because the line doesn't close by itself. It reaches from 1200 below his
    // position to 1800 above it.
    addBarrier(room, "verdance_observatory_collision_03E50",
               {.line = {{-HALF, BEHIND - HALF},
                         {HALF, BEHIND - HALF},
                         {HALF, BEHIND + HALF},
                         {-HALF, BEHIND + HALF},
                         {-HALF, BEHIND - HALF}},
                .height = 3000,
                .above = -1200});
    room.spritesAt = {832, 0}; // the windows' pictures lie at the usual place
    room.spritesWidth = 128;
    return room;
}
const RoomContent _gObservatory(_observatory);

// --- Darro stumbles past where she will stand, and comes down on a knee. He looks up at her from there.

RecordArrays _breakDown() {
    constexpr float AHEAD = 1150, TURN = -62; // towards her
    // Turns a foot's offset with the hips and moves it to where he falls, so the feet stay under
    // the turned body. The right foot's {110, 190} becomes about {-116, 1336}.
    const auto placed = [](float x, float z) {
        const float sine = std::sin(radians(TURN)), cosine = std::cos(radians(TURN));
        return Point{x * cosine + z * sine, 0, AHEAD + z * cosine - x * sine};
    };
    constexpr PersonPose STANDS = {.right = {.out = 6, .bend = 12}, .left = {.out = 6, .bend = 12}};
    // Side is 1 or -1 and swaps the leading foot as well as the lean. At 380 the right foot is
    // ahead at 580 and the left at 180; at 800 the left is at 1000 and the right at 600. So the
    // right foot hardly moves while the left swings past it.
    const auto reels = [](float ahead, float side) {
        return PersonPose{.hips = {40 * side, 50, ahead},
                          .waist = {-16, 0, 6 * side},
                          .head = {-16, 0, 0},
                          .right = {.forward = 20, .out = 30, .bend = 60},
                          .left = {.forward = 40, .out = 24, .bend = 90},
                          .rightFoot = {{110, 0, ahead + 200 * side}, side > 0 ? 0.0f : -20.0f, 8},
                          .leftFoot = {{-110, 0, ahead - 200 * side}, side > 0 ? -20.0f : 0.0f, 8}};
    };
    const PersonPose falls = {.hips = {0, 440, AHEAD},
                              .hipsTurn = {0, TURN, 0},
                              .waist = {-30, 0, 4},
                              .chest = {-16, 0, 0},
                              .head = {-18, 0, 0},
                              .right = {.forward = 60, .out = 8, .bend = 40},
                              .left = {.forward = -8, .out = 16, .bend = 112}, // at his ribs
                              .rightFoot = {placed(110, 190), 0, 8 + TURN},
                              .leftFoot = {placed(-110, -200), -40, 8 - TURN}};
    // Starts from the fallen pose so that hips, arms and feet stay put and only the upper body
    // moves.
    PersonPose looksUp = falls;
    looksUp.waist = {-12, -6, 0};
    looksUp.chest = {-4, -8, 0};
    looksUp.head = {16, -24, 0};
    return withStillPart(personClip(
        {{0, STANDS}, {10, reels(380, 1)}, {10, reels(800, -1)}, {12, falls}, {26, falls}, {18, looksUp}},
        CLIP_HOLDS));
}
const ClipContent _gBreakDown("_gObservatoryDarroCrouchClip", _breakDown);

// --- She bends over him, to her right, and looks at him as he speaks

constexpr PersonPose _looksDown(float bent) {
    // The bend is spread over waist, chest and head, and the arms follow: 11 gives -11, -11, -17
    // and an arm bend of 29. The turn to her right stays the same at every bend, so clips can join
    // without her looking away.
    return {.waist = {-bent, 0, 0},
            .chest = {-bent, -5, 0},
            .head = {-6 - bent, -14, 0},
            .right = {.out = 8, .bend = 18 + bent},
            .left = {.out = 8, .bend = 18 + bent}};
}
constexpr PersonPose SEES_HIM = _looksDown(0), BENDS = _looksDown(11);

// The clips join end to end: the first stops in BENDS, where the second begins, and that one ends
// in SEES_HIM, with which the third starts. A change to either pose has to keep this. The last one
// loops with a bend of only 2, and its first 30 lead back from the end to the start.
const ClipContent _gHerClips[] = {
    {"_gObservatoryPlayerCrouchClip",
     [] {
         return personClip({{0, SEES_HIM}, {16, BENDS}, {30, BENDS}}, CLIP_HOLDS);
     }},
    {"_gObservatoryPlayerCallDarroClip",
     [] {
         return personClip({{0, BENDS}, {40, BENDS}, {30, SEES_HIM}}, CLIP_HOLDS);
     }},
    {"_gObservatoryPlayerListenClip",
     [] {
         return personClip({{30, SEES_HIM}, {34, _looksDown(2)}}, CLIP_LOOPS);
     }},
};

// --- She comes up with Darro, or alone; and she comes back when both power plants run

std::vector<SavedGame> _makeGames() {
    // The base for the other two games, which are copies with changes. Here Darro comes along, so
    // both his flags and a companion variant are set.
    SavedGame game = {.card = "observatory",
                      .name = "the observatory",
                      .location = placeIn(STAGE_VERDANCE, area::VerdanceObservatory, {.view = VIEW_LIFT}),
                      .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                      .items = {INVENTORY_ITEM_RECOVERY_3},
                      .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                                {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_OBSERVATORY},
                                {GAME_FLAG_SHELTER_DARRO_PROGRESS, 2},
                                {GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS, 1},
                                {GAME_FLAG_B2_CORRIDOR_PLATFORM_USED, 1}},
                      .companionVariant = 2};
    SavedGame alone = game;
    alone.name = "the observatory: alone";
    // Replaces the whole list, because Darro's flags must not stay behind; the chapter and the
    // lift's flags are therefore given again.
    alone.flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                   GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND,
                   {GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS, 1},
                   {GAME_FLAG_B2_CORRIDOR_PLATFORM_USED, 1}};
    alone.companionVariant = 0;
    SavedGame last = alone;
    last.name = "the observatory: the last lift";
    // State 2 is the bright one that windows, lamps and views ask for. The flags of the earlier
    // scenes are added below, so that this game starts after them.
    last.location.roomState = 2;
    last.location.variant = 2;
    last.flags.insert(last.flags.end(),
                      {GAME_FLAG_OBSERVATORY_COMPANION_SCENE_SEEN, GAME_FLAG_OBSERVATORY_LIGHT_SCENE_SEEN,
                       GAME_FLAG_POWER_PLANT_1_CLEARED, GAME_FLAG_POWER_PLANT_2_CLEARED,
                       GAME_FLAG_OBSERVATORY_ROOM_SCENE_SEEN});
    return {game, alone, last};
}
const SavedGameContent _gGames(_makeGames);

/// The lift comes and goes; the dome opens; her steps in an empty hall; the way down; a man falls; far off, a
/// gate.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Each sound carries its own number, and 6 is left out, so a place in the list is not a
    // number. A plus sign lays sounds over one another, and later moves one back: in the first,
    // the clang starts 650 after the growl, shortly before the growl's 700 are over.
    return roomSounds(STAGE_VERDANCE, area::VerdanceObservatory,
                      {{1, growl(70, 700) + later(650, clang(180, 420))},
                       {2, at(60, thud(90, 160) + later(420, thud(80, 160)))},
                       {3, clack(260) + later(240, growl(58, 1300)) + later(500, at(64, chime(880, 1100)))},
                       {4, at(52, repeated(4, 330, thud(150, 90)))},
                       {5, clang(170, 380) + later(330, growl(64, 900))},
                       {7, later(420, thud(70, 300)) + later(560, thud(110, 160))},
                       {8, at(70, whoosh(900, 300, 420)) + faster(0.9f, flames(450))},
                       {9, later(300, clang(90, 800)) + later(600, growl(60, 500))}});
});

} // namespace
