// Yrel's lift: a car of bare steel with a window to the shaft, whose lamps pass upwards as it sinks.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

namespace {

// The car is a square of 3400 around the origin, so every place in it can be given from the
// middle.
constexpr float HALF = 1700, HEIGHT = 2700;
// Counted from 0 along the outline: from {HALF, HALF} to {HALF, -HALF}, the east side.
constexpr u32 WALL_OF_CORRIDOR = 2;
constexpr u8 VIEW_OF_RIDE = 2;

constexpr Finish FLOOR = {.pattern = Pattern::GRATING,
                          .color = color(92, 98, 100),
                          .other = color(46, 52, 56),
                          .size = 560,
                          .gloss = 0.25f};
constexpr Finish WALLS = {.pattern = Pattern::PANELS,
                          .color = color(112, 120, 122),
                          .other = color(66, 76, 80),
                          .size = 850,
                          .gloss = 0.2f};
constexpr Finish CEILING = {.color = color(58, 64, 66)};
constexpr Finish STEEL = {.color = color(140, 148, 150), .gloss = 0.3f};
constexpr Finish SHAFT = {.color = color(14, 17, 20), .gloss = 0.35f};
// _sink knows the lamps by this colour alone. Another prop in the same colour would rise with
// them.
constexpr Finish PASSING = {.pattern = Pattern::GLOW, .color = color(250, 214, 120)};

// --- What passes behind the window

constexpr float WINDOW_BELOW = 420, WINDOW_HIGH = 1900;
constexpr s32 PICTURES = 10, FRAMES = 240;

// The shift is worked out from the picture's number but taken off the height the prop has now. So
// the plan must come with its lamps where _lift put them, or the shifts would add up.
void _sink(RoomPlan& room, s32 picture) {
    for (PlanProp& prop : room.props) {
        if (prop.solid.finish.color == PASSING.color) {
            // Less y is higher up. Each picture lifts the lamps by 1900 * 0.96 / 10 = 182.4, so in
            // picture 9 they have risen 1641.6 and stand at about 2072, still below the window's
            // upper edge at 2320.
            prop.solid.middle.y -= WINDOW_HIGH * 0.96f * static_cast<float>(picture) / PICTURES;
        }
    }
}
/// Slower before it stops.
const RoomMovieContent
    _gRide({.archive = STAGE_VERDANCE,
            .folder = area::VerdanceYrelElevator * 100 + 1,
            .view = VIEW_OF_RIDE,
            .make =
                [] {
                    return MovieSource{
                        SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES,
                        [](s32 frame) {
                            // Static, so that the film is built at the first frame and serves all
                            // the others.
                            static const RoomFilm film(
                                "verdance_yrel_elevator_ride",
                                {STAGE_VERDANCE, area::VerdanceYrelElevator, VIEW_OF_RIDE, PICTURES}, _sink);
                            // Up to here each frame moves the film on by one, then only every
                            // third does. Frame 180 still gives 180, so there is no jump, and the
                            // last one, 239, gives 180 + 59 / 3 = 199.
                            constexpr s32 SLOWS = 180;
                            return film.picture(frame < SLOWS ? frame : SLOWS + (frame - SLOWS) / 3);
                        },
                        nullptr};
                },
            .isOfView = true});

RoomPlan _lift() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceYrelElevator};
    room.outline = {{-HALF, -HALF}, {-HALF, HALF}, {HALF, HALF}, {HALF, -HALF}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = CEILING;
    room.ambient = {0.12f, 0.13f, 0.14f};
    room.steps = STEPS_ON_METAL;
    // The order in depth makes the window: this pane lies against the wall, the lamps just before
    // it, and the bars stand out furthest, up to 60 from the wall.
    room.props.push_back(
        block(0, HALF - 10, 2300, 20, WINDOW_HIGH, SHAFT, {.above = WINDOW_BELOW, .blocks = false}));
    // The bars reach 40 beyond the pane above and below and cover its side edges.
    for (const float x : {-1190.0f, 0.0f, 1190.0f}) {
        room.props.push_back(block(x, HALF - 30, 70, 60, WINDOW_HIGH + 80, STEEL,
                                   {.above = WINDOW_BELOW - 40, .blocks = false}));
    }
    // Each lamp fits between two bars: the right one goes from x 250 to 950, the bars' edges are
    // at 35 and 1155.
    for (const float x : {-600.0f, 600.0f}) {
        room.props.push_back(
            block(x, HALF - 24, 700, 10, 60, PASSING, {.above = WINDOW_BELOW + 10, .blocks = false}));
    }
    addLight(room, {0, 0}, 2400, color(226, 234, 236), 0.7f, 1300, 5200);
    room.views = {
        {.number = VIEW_OF_RIDE, .from = {-900, -2000, -5300}, .at = {100, -900, 1700}, .zoom = 330}};
    // Whoever comes from the tunnel arrives by this door, as entry 1, yet it leads on to the
    // shelter's corridor and not back.
    room.doors = {{.wall = WALL_OF_CORRIDOR,
                   .at = HALF,
                   .entry = 1,
                   .toArea = area::ShelterB6Corridor,
                   .toEntry = 1,
                   .view = VIEW_OF_RIDE,
                   .leaf = STEEL,
                   .frame = STEEL}};
    say(room, 1, "It still goes down.");
    return room;
}
const RoomContent _gLift(_lift);

std::vector<SavedGame> _makeGames() {
    // This game begins in the car itself, so the flags for both plants and the lift are given
    // along with it.
    return {{.card = "deep",
             .name = "Yrel's lift",
             .location = placeIn(STAGE_VERDANCE, area::VerdanceYrelElevator, {.view = VIEW_OF_RIDE}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_2},
             .flags = {GAME_FLAG_POWER_PLANT_1_CLEARED, GAME_FLAG_POWER_PLANT_2_CLEARED,
                       GAME_FLAG_YREL_ACCESS_TUNNEL_ELEVATOR_ENABLED}}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
