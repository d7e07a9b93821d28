// The road that forks below the observatory: a vaulted street, wide enough for everything that clings to its
// walls. Beside it an escalator leads up behind a gate.
#include "discmake/content/content.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/forked_road/forked_road_plan.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/room_placements.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_rides.h"
#include "discmake/content/rooms/kit/room_script.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "discmake/content/rooms/kit/views/room_cameras.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace forked_road_plan;

// Builds a vaulted street with a bay on its south side, and the film of the escalator that leads
// out of that bay. _road assembles the plan from helpers that add creatures by variant, an ambush,
// captions, the ride's path, the gate, the views and the lamps' glows. showEscalator reshapes a
// plan so that the moving stairs can be drawn, and _escalator keeps the one film that two still
// views and two movies draw on. The ride's path and the film's treads share STRIDE, and _addViews
// has to run before _addLampGlows. A leaf for two rooms' effects is registered at the end.
constexpr float WEST = ROAD_WEST, EAST = 4600, SOUTH = -2300, NORTH = 2300, VAULT = 3300;
// The bay before the escalator
constexpr float BAY_WEST = -3100, BAY_EAST = GATE.x, BAY_SOUTH = -3700;

// Unnumbered names count on: BAY is 5, RIDE_BACK 6 and RIDE_UP 7. The view map and the lamps'
// masks in this file depend on these values.
enum View : u8 { WEST_HALF = 1, BAY_OPEN = 4, BAY, RIDE_BACK, RIDE_UP, EAST_HALF = 11 };
// State 1 has the shutter down; 2 and 3 have it up. _addGate picks its panels by these sets, and
// _addViews gives a view map for each of the three states.
constexpr PlanStates GATE_SHUT = inStates(1), GATE_OPEN = inStates(2, 3);

constexpr Finish PAVING = {.pattern = Pattern::TILES,
                           .color = color(118, 112, 104),
                           .other = color(66, 66, 70),
                           .size = 800,
                           .gloss = 0.2f};
constexpr Finish STONE = {
    .pattern = Pattern::BRICKS, .color = color(136, 124, 108), .other = color(82, 76, 70), .size = 900};

// --- Who is here, by variant

void _place(RoomPlan& room, s32 variant, const std::vector<PlacedKind>& kinds) {
    // Supplies this room's two names, so the calls below give just a variant and its kinds. A kind
    // is a file followed by the places of those that use it.
    placeInCity(room, "meridane_forked_road", "ForkedRoad", variant, kinds);
}

void _addCreatures(RoomPlan& room) {
    // Placement heights grow downwards, so the vault's underside is -3300 and a creature at y =
    // -1300 is 1300 above the paving.
    constexpr s16 CEILING = static_cast<s16>(-VAULT);
    _place(room, 2, {{{.fileNumber = 19, .fileGroupIndex = 2}, {{.x = 1700, .z = 900, .yaw = 2900}}}});
    // One at the other end, with its back to her. Whoever shoots at the rats calls it.
    _place(room, 3,
           {{{.fileNumber = 10, .fileGroupIndex = 3}, {{.x = 2100, .z = 300, .yaw = 1024}}},
            {{.fileNumber = 7, .fileGroupIndex = 2},
             {{.x = -3300, .z = -900, .yaw = 900}, {.x = -1100, .z = 900, .yaw = 2700}}}});
    // The two with modes 2 and 3 hang at CEILING; the other two leave out y and so start on the
    // ground. This is the variant that UNDER_VAULT names for the reward in _road.
    _place(room, 4,
           {{{.fileNumber = 55},
             {{.mode = 2, .x = -700, .y = CEILING, .z = 500, .yaw = 3072},
              {.mode = 3, .x = 1100, .y = CEILING, .z = -1100, .yaw = 2600},
              {.x = 2300, .z = 1300, .yaw = 2500},
              {.x = 3700, .z = -300, .yaw = 2900}}}});
    _place(room, 7,
           {{{.fileNumber = 20}, {{.x = 2100, .z = -300, .yaw = 3072}}},
            {{.fileNumber = 7, .fileGroupIndex = 1},
             {{.x = -1300, .z = 1500}, {.x = 300, .z = -1700}, {.x = 3500, .z = 1300}}}});
    // They wait behind the walls until the room calls them; the code has their places.
    _place(room, 8,
           {{{.fileNumber = 26},
             {{.variant = 0, .mode = 10, .x = -3000, .z = -600},
              {.variant = 1, .mode = 10, .x = -3000, .z = -1600},
              {.variant = 2, .mode = 10, .x = -2000, .z = -600},
              {.variant = 3, .mode = 10, .x = -2000, .z = -1600}}}});
    _place(room, 9, {{{.fileNumber = 18, .fileGroupIndex = 3}, {{.x = 1900, .z = -700, .yaw = 3072}}}});
    // The same file is listed twice as two kinds: the first group stands on the ground, while the
    // second is placed in the air, 1200 to 1600 up.
    _place(room, 10,
           {{{.fileNumber = 7},
             {{.x = -1900, .z = 1100, .yaw = 300},
              {.x = -700, .z = -1300, .yaw = 1700},
              {.x = 900, .z = 1700, .yaw = 2500},
              {.x = 2300, .z = -900, .yaw = 3900},
              {.x = 3700, .z = 500, .yaw = 1100}}},
            {{.fileNumber = 7},
             {{.x = -2300, .y = -1300, .z = -700},
              {.x = -300, .y = -1500, .z = 500},
              {.x = 1300, .y = -1200, .z = -1500},
              {.x = 2700, .y = -1400, .z = 1300},
              {.x = 3300, .y = -1600, .z = -1100},
              {.x = 4100, .y = -1300, .z = 1500}}}});
    // Some come out of the ground, one after the other.
    _place(room, 12,
           {{{.fileNumber = 25},
             {{.x = 3300, .z = 1100, .yaw = 2700},
              {.x = 3700, .z = -1300, .yaw = 3300},
              {.mode = 1, .x = -500, .z = 900, .yaw = 3072},
              {.mode = 2, .x = 300, .z = -1100, .yaw = 2900},
              {.mode = 2, .x = 1300, .z = 1500, .yaw = 2800},
              {.mode = 2, .x = 1900, .z = -500, .yaw = 3072}}}});
    _place(room, 13,
           {{{.fileNumber = 26},
             {{.mode = 2, .x = 100, .y = CEILING, .z = -700, .yaw = 3300},
              {.mode = 3, .x = 1500, .y = CEILING, .z = 900, .yaw = 2800},
              {.x = 2700, .z = -1500, .yaw = 3300},
              {.x = 3900, .z = 700, .yaw = 2700}}}});
    // In the air, under the vault, and on the south wall, with their faces to it.
    _place(room, 14,
           {{{.fileNumber = 37},
             {{.x = 700, .y = -1700, .z = 300},
              {.x = 2900, .y = -1900, .z = -900},
              {.mode = 1, .x = -300, .y = CEILING + 130, .z = 1300, .yaw = 900},
              {.mode = 1, .x = 2100, .y = CEILING + 130, .z = 1500, .yaw = 3300},
              {.mode = 2, .x = 1300, .y = -2300, .z = static_cast<s16>(SOUTH) + 290, .yaw = 2048},
              {.mode = 2, .x = 3300, .y = -1900, .z = static_cast<s16>(SOUTH) + 290, .yaw = 2048}}}});
    // One on the north wall, with its face to it, and one under the vault.
    _place(room, 15,
           {{{.fileNumber = 15},
             {{.x = 900, .y = -1900, .z = static_cast<s16>(NORTH), .yaw = 0},
              {.mode = 1, .x = 2500, .y = CEILING, .z = -300, .yaw = 3072}}}});
    // The three with mode 20 are at the vault's height and the three without a mode are on the
    // ground.
    _place(room, 16,
           {{{.fileNumber = 38},
             {{.x = -900, .z = 1100, .yaw = 900},
              {.x = 1100, .z = -1500, .yaw = 2300},
              {.x = 2900, .z = 700, .yaw = 3300},
              {.mode = 20, .x = 700, .y = CEILING, .z = 300},
              {.mode = 20, .x = 2100, .y = CEILING, .z = -900},
              {.mode = 20, .x = 3700, .y = CEILING, .z = 1100}}}});
    // These two come from one file but are written as two kinds with one place each, not as one
    // kind with two places.
    _place(room, 21,
           {{{.fileNumber = 46}, {{.x = 1100, .z = 700, .yaw = 3072}}},
            {{.fileNumber = 46}, {{.x = 2700, .z = -900, .yaw = 3072}}}});
    // A slouch and a creeping stranger. The other two kinds are of their files, and don't come.
    _place(room, 22,
           {{{.fileNumber = 70}, {{.x = 2700, .z = 900, .yaw = 3072}}},
            {{.fileNumber = 70}, {}},
            {{.fileNumber = 72, .fileGroupIndex = 1}, {{.x = 900, .z = -500, .yaw = 3072}}},
            {{.fileNumber = 72, .fileGroupIndex = 1}, {}}});
}

// --- What happens

const std::string ROAD = "room/meridane_forked_road/_gMeridaneForkedRoad";

/// She turns about when they come.
void _addAmbush(RoomPlan& room) {
    constexpr s32 TURNS_ABOUT = 49, HER_CLIPS = 3;
    // Walking into the area is enough, as the control asks for no button. It covers x -2950 to
    // -2050 and z -1950 to 650, the stretch around the four places of variant 8.
    room.actions.push_back({.middle = {-2500, -650},
                            .width = 900,
                            .depth = 2600,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = 1});
    // Her clips are learned before one of them is played. END_SCRIPTED goes to the player as the
    // last step before the script ends, so that she doesn't stay under its control.
    tellScript(room, "room/meridane_forked_road/gMeridaneForkedRoadAmbushScript",
               {kesraLearns(HER_CLIPS), kesraPlays(TURNS_ABOUT), calls(), scriptWait(45), calls(),
                scriptTellPlayer(GAME_ACTOR_MESSAGE_END_SCRIPTED), scriptEnd()});
}

// Shared by the plant in _road and the flare in _addCaptions, so the thing is always found in the
// pot at the east end.
constexpr PlanPoint PLANTER = {3700, SOUTH + 330};

void _addCaptions(RoomPlan& room) {
    // Three commands are written below, numbers 0 to 2, and the resize adds 3 and 4. Anything of
    // this file's own has to come after those.
    constexpr size_t COMMANDS = 5; // the last two are the code's, for a thing that has a text of its own here
    const auto kesra = [](std::string_view text, u8 key = 0) {
        return CaptionText{.text = text, .key = key, .speaker = CAPTION_KESRA};
    };
    room.captions = {
        {},
        {.texts = {kesra("The shutter doesn't move. Not yet."),
                   kesra("The shutter isn't locked any more.", 3)}},
        {.texts = {kesra(
             "The gate to the observatory. It has no\npower. The security room may give it some.")}},
    };
    room.captions.resize(COMMANDS);
    // Command 1 has two texts, one with key 0 and one with key 3, and is marked as the room's
    // kind. The others keep the default kind.
    room.captions[1].head.kind = CAP_COMMAND_ROOM;
    constexpr float SIGN_X = -700;
    // Taken after the resize, so the sign gets number 5. Taken earlier it would be 3, one of the
    // two slots that belong to the code.
    const size_t sign = room.captions.size();
    // Wall 1 starts at the west corner, so subtracting WEST turns the sign's x into a distance
    // along the wall.
    room.panels.push_back({.wall = 1,
                           .at = SIGN_X - WEST,
                           .above = 1150,
                           .width = 1000,
                           .height = 700,
                           .finish = {.pattern = Pattern::PANELS,
                                      .color = color(188, 182, 164),
                                      .other = color(60, 70, 84),
                                      .size = 330}});
    say(room, sign, "\"You are here.\" Somebody has crossed it out,\nand drawn an arrow: up.");
    // The area is 900 deep around z = 1850 and therefore reaches right up to the north wall at
    // 2300.
    addLook(room, {SIGN_X, NORTH - 450}, 1300, 900, static_cast<u8>(sign), FACING_NORTH);
    addThings(room, {{24, INVENTORY_ITEM_FLARE, PLANTER, "Somebody has hidden it in the plant."}});
}

// --- The escalator, which one sees when she rides on it

constexpr float RIDE_Z = GATE.z, RIDE_FROM = -300; // the game's code adds where she steps on
// The stairs climb 0.45 for each unit along and level out at 1450. STRIDE is how far the treads
// move from one picture to the next, and also the distance between two points of her path.
constexpr float STRIDE = 30, TREAD = 240, SLOPE = 0.45f, TOP = 1450;
// 240 / 30 = 8 pictures carry the treads on by one whole tread, after which they look as they did
// at first. TREAD must stay a multiple of STRIDE, or the loop would jump.
constexpr s32 STEPS = static_cast<s32>(TREAD / STRIDE);

// Level up to x = 300, then rising: x = 1300 gives 450. The clamp holds the top from about x =
// 3522 on. Path, treads and handrails all use it, so they keep to one slope.
constexpr float _heightAt(float x) {
    return std::clamp((x - 300) * SLOPE, 0.0f, TOP);
}

void _addRide(RoomPlan& room) {
    std::vector<SVECTOR> path(300);
    for (size_t i = 0; i != path.size(); i++) {
        const float x = RIDE_FROM + STRIDE * static_cast<float>(i);
        // The height is negated because y grows downwards in the room's vectors. Point 0 is at x =
        // -300 and point 299 at 8670, so the list goes on far beyond the 130 frames of the ride
        // up.
        path[i] = roomVector({x, -_heightAt(x), RIDE_Z});
    }
    room.tables["rooms/meridane/forked_road/movie_player_path"] = discRecords(path);
    addRideShakes(room, ROAD + "OutboundMovieVibration");
    addRideShakes(room, ROAD + "ReturnMovieVibration");
    // She comes back at x = -400, a little west of where the path starts, facing west and away
    // from the stairs.
    room.entries = {{.number = 2, .at = {-400, RIDE_Z}, .yaw = 3072, .view = RIDE_BACK}};
}

} // namespace

// Opens up the gate wall and builds the stairs behind it, as they stand in the given picture. It
// changes the plan it is given, taking away the gate's door and panels, so it is meant for a plan
// that serves the film. It is defined outside the unnamed namespace because it belongs to
// forked_road_plan.
void forked_road_plan::showEscalator(RoomPlan& room, s32 picture) {
    constexpr float END = 4300;
    constexpr Finish IRON = {.color = color(52, 56, 62), .gloss = 0.3f},
                     EDGE = {.color = color(196, 164, 60), .gloss = 0.2f};
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    std::erase_if(room.doors, [](const PlanDoor& door) { return door.wall == GATE_WALL; });
    std::erase_if(room.panels, [](const PlanPanel& panel) { return panel.wall == GATE_WALL; });
    // Both ends of the gate wall move east together, which turns the bay into a long hall for the
    // stairs. GATE_WALL must be the edge between the two BAY_EAST corners for this to hold.
    room.outline[GATE_WALL].x = room.outline[GATE_WALL + 1].x = END;
    // With the corners moved, the street's south side is open from BAY_EAST to END. This block
    // closes it again, up to the vault, so the street and the hall stay apart.
    add(block((BAY_EAST + END) / 2, SOUTH + 30, END - BAY_EAST, 60, VAULT, STONE));
    add(block(END, RIDE_Z, 120, 1100, 2000, LAMPLIGHT, {.above = TOP}));
    // Each picture moves the row on by 240 / 8 = 30: picture 0 starts at x = -240, picture 1 at
    // -210 and picture 7 at -30.
    for (float x = RIDE_FROM + 60 + TREAD * static_cast<float>(picture) / STEPS; x < END; x += TREAD) {
        const float height = _heightAt(x) + 12;
        add(block(x, RIDE_Z, TREAD, 900, height, IRON));
        // A bright strip 24 wide along the tread's lower, western edge, laid on top of it. It
        // moves with the tread and makes the motion visible.
        add(block(x - TREAD / 2 + 12, RIDE_Z, 24, 900, 8, EDGE, {.above = height}));
    }
    // The sides don't depend on the picture, so they stand still while the treads move. They are
    // made of pieces half a tread long, which follow the slope in finer steps.
    for (float x = RIDE_FROM + 200; x < END; x += TREAD / 2) {
        for (const float side : {-1.0f, 1.0f}) {
            // The treads are 900 wide and end 450 from the middle. A side 110 thick centred at 510
            // begins at 455, just clear of them.
            add(block(x, RIDE_Z + side * 510, TREAD / 2, 110, _heightAt(x) + 820, WALNUT));
            add(block(x, RIDE_Z + side * 510, TREAD / 2, 150, 60, BRASS, {.above = _heightAt(x) + 820}));
        }
    }
}

namespace {

// The film is made at the first call and then shared. Being local to the function, it can't be
// used before it exists, whatever order the file's global objects are set up in.
const RoomFilm& _escalator() {
    static const RoomFilm film("meridane_forked_road_ride", {1, 9, RIDE_UP, STEPS}, showEscalator);
    return film;
}
// The stills before and after the ride are both picture 0, the one the ride up begins with, so the
// change from still to movie isn't seen. RIDE_BACK can borrow the film of RIDE_UP because
// _addViews gives both the same camera.
const PaintedView _gBeforeRide(1, 9, RIDE_UP, [] { return _escalator().picture(0); });
const PaintedView _gAfterRide(1, 9, RIDE_BACK, [] { return _escalator().picture(0); });

// At 30 a frame, the last of 130 frames is at -300 + 129 * 30 = 3570, just past the point near
// 3522 where the stairs level out.
constexpr s32 FRAMES_UP = 130, FRAMES_BACK = 60;
const RoomMovieContent _gRideUp({.archive = 1, .folder = 901, .view = RIDE_UP, .make = [] {
                                     return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES_UP,
                                                        [](s32 frame) { return _escalator().picture(frame); },
                                                        listenToEscalator};
                                 }});
const RoomMovieContent _gRideBack({.archive = 1,
                                   .folder = 901,
                                   .view = RIDE_BACK,
                                   .make =
                                       [] {
                                           return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES_BACK,
                                                              [](s32 frame) {
                                                                  // Counting down makes the treads run backwards. The
                                                                  // start, 8 * 60 = 480, is a whole number of loops
                                                                  // and so in phase with picture 0, and the last frame
                                                                  // asks for 421, so the number never falls below
                                                                  // zero.
                                                                  return _escalator().picture(
                                                                      STEPS * FRAMES_BACK - frame);
                                                              },
                                                              listenToEscalator};
                                       },
                                   .isOfView = true});

// --- How it looks

/// A shutter hangs before the escalator until its lock is released. Then one sees the treads, which lead up
/// to a light.
void _addGate(RoomPlan& room) {
    // AT is the middle of the gate wall, 700 from its start, the same place _road gives the door.
    constexpr float AT = (SOUTH - BAY_SOUTH) / 2, WIDTH = GATE_WIDE, HEIGHT = 2100, LEAF = 56;
    constexpr Finish DARK = {.pattern = Pattern::GLOW, .color = color(16, 15, 16)},
                     IRON = {.pattern = Pattern::GLOW, .color = color(40, 42, 46)},
                     EDGE = {.pattern = Pattern::GLOW, .color = color(120, 98, 34)},
                     RAIL = {.pattern = Pattern::GLOW, .color = color(62, 40, 26)};
    // Counts up by one with every panel, so that panels which overlap don't lie in the same plane.
    // The order of the calls below is thus the order of the layers: the dark ground first, then
    // what is seen against it.
    float depth = LEAF;
    const auto add = [&](float aside, float above, float width, float height, const Finish& finish,
                         PlanStates states = GATE_OPEN) {
        room.panels.push_back({.wall = GATE_WALL,
                               .at = AT + aside,
                               .above = above,
                               .width = width,
                               .height = height,
                               .finish = finish,
                               .frame = 0,
                               .depth = depth++,
                               .states = states});
    };
    add(0, 0, WIDTH, HEIGHT, ROLLING_SHUTTER, GATE_SHUT);
    add(0, 0, WIDTH, HEIGHT, DARK);
    // What remains of the raised shutter: a strip 190 high along the gate's upper edge.
    add(0, HEIGHT - 190, WIDTH, 190, ROLLING_SHUTTER);
    constexpr s32 TREADS = 13;
    float above = 0;
    for (s32 tread = 0; tread != TREADS; tread++) { // each a little farther away
        // Drawn on a flat wall, the stairs get their depth from shrinking by a tenth each time:
        // 150 high and 900 wide, then 135 and 810, then 121.5 and 729.
        const float near = std::pow(0.9f, static_cast<float>(tread)), height = 150 * near, width = 900 * near;
        add(0, above, width, height, IRON);
        add(0, above + height * 0.8f, width, height * 0.2f, EDGE);
        for (const float side : {-0.5f, 0.5f}) {
            // The rail's middle is half the tread plus half the rail from the centre, 495 for the
            // first, so its inner edge meets the tread's edge at 450.
            add(side * (width + 90 * near), above, 90 * near, height + 330 * near, RAIL);
        }
        above += height;
    }
    // The thirteen treads add up to about 1119, and the light stands on the last. That tread is
    // about 254 wide, close to the light's 260.
    add(0, above, 260, 400, LAMPLIGHT);
}

/// The game's code has three kinds of them: bright, dim and faint ones.
void _addLampGlows(RoomPlan& room) {
    // View n has bit n - 1, so these are bits 5 and 6. They are cleared from each mask below,
    // which keeps the glows out of the two views of the ride.
    constexpr u16 OF_RIDES = 1 << (RIDE_BACK - 1) | 1 << (RIDE_UP - 1);
    // Slot i of this list says where lamp i of the plan goes in the game's tables; lamp 2, for
    // one, goes to place 4. It follows the order in which _road adds its six lamps, so adding or
    // moving a lamp there means changing this too.
    constexpr size_t NUMBERS[] = {0, 1, 4, 2, 5, 12};
    // Fourteen places are written though six lamps fill them. The rest keep a mask of 0 and so
    // belong to no view.
    std::vector<SVECTOR> places(14);
    std::vector<u16> views(14);
    const std::vector<u16> seenIn = lampViews(room);
    for (size_t i = 0; i != std::size(NUMBERS); i++) {
        const PlanLamp& lamp = room.lamps[i];
        places[NUMBERS[i]] = roomVector({lamp.x, -lamp.above, lamp.z});
        views[NUMBERS[i]] = static_cast<u16>(seenIn[i] & ~OF_RIDES);
    }
    room.tables[ROAD + "WallLampPositions"] = discRecords(places);
    room.tables[ROAD + "WallLampViewMasks"] = discRecords(views);
}

void _addViews(RoomPlan& room) {
    const PlanView bay = {
        .number = BAY, .from = {-4000, -2700, 100}, .at = {-1450, -600, RIDE_Z}, .zoom = 175};
    const PlanView ride = {
        .number = RIDE_UP, .from = {-2950, -2600, RIDE_Z + 150}, .at = {600, -800, RIDE_Z}, .zoom = 175};
    // Each half of the street is seen from the other: the camera of WEST_HALF stands at x = 2300
    // and that of EAST_HALF at -2100.
    room.views = {
        {.number = WEST_HALF, .from = {2300, -2600, -1560}, .at = {-1000, -700, -300}, .zoom = 215},
        {.number = EAST_HALF, .from = {-2100, -3050, 2100}, .at = {2400, -500, -200}, .zoom = 175},
        bay,
        ride,
        ride,
    };
    // The ride's view is in the list twice with one camera. This copy gets the other number, which
    // must happen before another view is added, since back() is the last one.
    room.views.back().number = RIDE_BACK;
    room.views.push_back(bay);
    room.views.back().number = BAY_OPEN;
    // The same camera as BAY, but taken in state 2, when the shutter is up.
    room.views.back().state = 2;
    // The place in the list is the view asked for, counted from 1, and the value is the one shown.
    // Place 5, BAY, holds BAY_OPEN and the others hold themselves. State 1 has an empty map and
    // keeps its views.
    const std::vector<u8> open = {1, 2, 3, 4, BAY_OPEN, 6, 7, 8, 9, 10, 11, 12};
    room.viewMaps = {{}, open, open};
    // Seen along the line from its first end, left and right are the two sides. The first runs
    // north, with the west on its left; the second runs east, with the street on its left and the
    // bay on its right.
    room.boundaries = {
        {.from = {0, SOUTH}, .to = {0, NORTH}, .left = WEST_HALF, .right = EAST_HALF},
        {.from = {BAY_WEST, SOUTH}, .to = {BAY_EAST, SOUTH}, .left = WEST_HALF, .right = BAY},
    };
}

RoomPlan _road() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneForkedRoad};
    // Wall n starts at corner n, and the distances of doors and panels count from there. The four
    // corners of the bay come after the street's, so walls 0 to 2 are the street's west, north and
    // east.
    room.outline = {{WEST, SOUTH},     {WEST, NORTH},         {EAST, NORTH},         {EAST, SOUTH},
                    {BAY_EAST, SOUTH}, {BAY_EAST, BAY_SOUTH}, {BAY_WEST, BAY_SOUTH}, {BAY_WEST, SOUTH}};
    room.height = VAULT;
    room.isClimbed = true;
    room.floor = PAVING;
    room.walls = STONE;
    room.ceiling = STONE;
    room.doors = {
        {.wall = 0,
         .at = NORTH,
         .entry = 1,
         .toArea = area::MeridaneFountain,
         .toEntry = 3,
         .view = WEST_HALF,
         .width = 1500,
         .leaf = ROLLING_SHUTTER,
         .frame = SHUTTER_FRAME},
        {.wall = 1,
         .at = -2500 - WEST,
         .entry = 3,
         .toArea = area::MeridaneSquare,
         .toEntry = 3,
         .view = WEST_HALF,
         .width = 1500},
        {.wall = GATE_WALL,
         .at = (SOUTH - BAY_SOUTH) / 2,
         .entry = 5,
         .toArea = area::MeridaneObservatory,
         .toEntry = 2,
         .view = BAY,
         .mapFlagId = GAME_FLAG_MAP_MARK_MERIDANE_OBSERVATORY,
         .blockedSound = 0, // the ride begins
         .width = GATE_WIDE,
         .leaf = SHUTTER_FRAME,
         .frame = SHUTTER_FRAME},
    };
    // The order of these five lamps, and of the bay's lamp after them, is what _addLampGlows
    // relies on.
    for (const PlanPoint at :
         {PlanPoint{-4000, 1500}, {4000, 1500}, {-3500, -1950}, {300, -1950}, {2700, -1950}}) {
        room.lamps.push_back({.x = at.x, .z = at.z, .above = 2100, .power = 1.4f});
    }
    room.lamps.push_back({.x = BAY_EAST - 200, .z = BAY_SOUTH + 250, .above = 2400, .power = 1.2f});
    // The plant's middle is at 820 and its radius is 330, so it reaches down to 490 and sits a
    // little inside the pot, which is 520 high.
    for (const float x : {-3700.0f, PLANTER.x}) {
        room.props.push_back(pillar(x, PLANTER.z, 230, 520, GREEN_MARBLE));
        room.props.push_back(globe(x, PLANTER.z, 330, FOLIAGE, {.above = 820}));
    }
    _addCreatures(room);
    // Must stay the number that _addCreatures gives to the variant with two creatures hanging from
    // the vault.
    constexpr u8 UNDER_VAULT = 4;
    room.rewards = {{.variant = UNDER_VAULT,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_9MM_HYDRA},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
                     .isForHardGames = true}};
    _addAmbush(room);
    _addCaptions(room);
    _addRide(room);
    _addGate(room);
    _addViews(room);
    // Comes last because it asks which views see each lamp, and so needs both the lamps and the
    // views to be in place.
    _addLampGlows(room);
    return room;
}
const RoomContent _gRoad(_road);

// --- A leaf, on the own page of effects of each room that has trees

void _addLeaf(DiscBuilder& discs) {
    // Both rooms get their own copy of the drawing and of its colors, as the leaf goes to the page
    // of effects that each room loads for itself.
    constexpr DiscPlace ROOMS[] = {{.archive = 1, .folder = 901}, {.archive = 1, .folder = 1301}};
    constexpr std::string_view LEAF[] = {".....oo.", "...oooo.", "..ooo#o.", ".ooo#oo.",
                                         ".oo#ooo.", ".o#ooo..", ".#oo....", "#......."};
    constexpr u8 COLORS[] = {0, 1, 2};
    TexelPage page;
    // The signs \".o#\" stand for colors 0, 1 and 2 in that order. The leaf is drawn at row 232
    // and is 8 rows high, the same rows that rowsChunk cuts out below.
    page.draw(0, 232, LEAF, ".o#", COLORS);
    // Colors have five bits for each part, with blue highest and red lowest. Entry 0 of the
    // palette stays 0, which the PlayStation leaves undrawn, so the leaf has no box around it.
    constexpr u16 GREEN = 4 << 10 | 17 << 5 | 8, VEIN = 9 << 10 | 23 << 5 | 15;
    for (const DiscPlace& room : ROOMS) {
        discs.addChunk(room, page.rowsChunk(704, 232, 8));
        discs.addChunk(room, clutChunk(0x4390, std::array<u16, 16>{0, GREEN, VEIN}));
    }
}
const DiscContent _gLeaf(_addLeaf);

} // namespace
