// The gas station by day: a shut store with a telephone beside its door, and the car that has brought Kesra.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/looks/sunlight.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "discmake/content/rooms/saltreach_gas_station/gas_station_plan.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/turn.h"
#include "discmake/games/saved_games.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "stages/saltreach/saltreach_areas.h"

#include <cmath>

namespace {

using namespace gas_station_plan;

// The first five numbers are handed to yard(), the rest are added in _gasStation. The saved game
// below names VIEW_CAR by its bare number.
enum View : u8 {
    VIEW_CAR = 2,
    VIEW_STORE,
    VIEW_TOWN,
    VIEW_PUMPS,
    VIEW_YARD,
    VIEW_CALL = 8,
    VIEW_ROAD, // of the movie
    VIEW_KESRA,
};
enum Caption : u8 {
    CAPTION_CAR = 3,
    CAPTION_PUMPS,
    CAPTION_STORE_SHUT = 7,
    CAPTION_STREET_BLOCKED,
    CAPTION_FIRST_LOOK = 11,
    // Seven steps. The view goes to the car at the third and to Kesra at the fourth, and the last
    // returns to the car, where entry 1 begins.
    CAPTION_ARRIVAL,
    CAPTIONS = 16, // things follow, and the code has a sound for who has read 15
};

// --- What is said

void _addCaptions(RoomPlan& room) {
    // Must come before the captions are filled in and before things are added behind them. Numbers
    // without a say() keep an empty caption.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_CAR, {kesraSays("The engine is still ticking. It won't get\nany further today.")});
    say(room, CAPTION_PUMPS, {kesraSays("Switched off, both of them.")});
    say(room, CAPTION_STORE_SHUT,
        {kesraSays("The general store. Bolted from inside, and\nno light anywhere.")});
    say(room, CAPTION_STREET_BLOCKED, {kesraSays("I can't get through there.")});
    say(room, CAPTION_FIRST_LOOK, {kesraSays("A telephone in the middle of nowhere.\nAnd it works.")});
    // The motor in the dark, it stops, she gets out, walks, looks round and turns.
    say(room, CAPTION_ARRIVAL,
        {goesOn(40), goesOn(30), goesOn(50, VIEW_CAR), goesOn(50, VIEW_KESRA),
         kesraSays("Saltreach. Where is everybody?", {.cue = 1}), goesOn(60), goesOn(10, VIEW_CAR)});

    // The calls get a caption file of their own and leave the numbers above alone.
    room.captionFiles = {{.captions = telephoneCalls(
                              CallsOf::DESERT, {.view = VIEW_CALL, .saves = 2, .thing = THING_TELEPHONE})}};
}

void _addActions(RoomPlan& room) {
    // Wider than the car, so that one can look while standing beside it. The movie counts 900 to
    // each side and 2000 to each end as the car; this leaves 800 and 600 more.
    addLook(room, CAR, 3400, 5200, CAPTION_CAR);
    addLook(room, PUMPS, 3600, 2000, CAPTION_PUMPS);
}

RoomPlan _gasStation() {
    RoomPlan room = yard(STAGE_SALTREACH, {.car = VIEW_CAR,
                                           .yard = VIEW_YARD,
                                           .store = VIEW_STORE,
                                           .town = VIEW_TOWN,
                                           .pumps = VIEW_PUMPS,
                                           .storeEnds = 8300,
                                           .yardEnds = 12300});
    const std::vector<PlanView> views = {
        {.number = VIEW_CALL, .from = {3700, -1450, -1500}, .at = {4420, -1120, -100}, .zoom = 240},
        {.number = VIEW_ROAD, .from = {11900, -1500, -1100}, .at = {15000, -900, -4700}, .zoom = 190},
        {.number = VIEW_KESRA, .from = {12500, -1500, -4300}, .at = {14500, -900, -2300}, .zoom = 240},
    };
    // Added behind the others; assigning the list would drop the views that are there already.
    room.views.insert(room.views.end(), views.begin(), views.end());
    room.entries = {{.number = 1, .at = {14158, -2380}, .yaw = 3072, .view = VIEW_CAR}};
    // Its nose to the north. The movie moves whatever stands here.
    putUpCar(room, {.at = CAR, .paint = color(126, 44, 34)});
    // Before addThings, because the captions of things follow the sixteen set here.
    _addCaptions(room);
    _addActions(room);
    addThings(room, things(INVENTORY_ITEM_9MM_PB,
                           "Rounds, more than I can carry. When one kind\nis used up, START loads another."));
    addSunOnFigures(room, "room/saltreach_gas_station/_gSaltreachGasStation", {-1800, -3000, -2200},
                    {1500, 2500, 1000});
    addSunInPictures(room, {-4000, -20000}, 26000);
    room.hints = {{OBJECTIVE_SALTREACH_REACHED, "Somebody must live here. Follow the smoke."}};
    room.rewards = {{.variant = 9, .items = {INVENTORY_ITEM_9MM_PB}, .forMedicineWheel = INVENTORY_ITEM_COLA},
                    {.variant = 10,
                     .items = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gGasStation(_gasStation);

// --- The movie: the car comes in from the road.

constexpr s32 PICTURES = 6 * MOVIE_FRAMES_PER_SECOND;

void _driveIn(RoomPlan& room, s32 picture) {
    // DESERT is half the side of the slab below. Its upper face is at -60 + 40 = -20, just under
    // the yard's own ground, so the two don't meet in one plane.
    constexpr float WAY = 15000, DESERT = 60000;
    // The yard's ground ends where nobody walks, but the road doesn't.
    room.props.push_back(
        block(CAR.x, CAR.z, 2 * DESERT, 2 * DESERT, 40, room.floor, {.above = -60, .blocks = false}));
    // Falls from 1 at the first picture to exactly 0 at the last, so the car ends where the room
    // itself has it and nothing jumps when the game takes over. This needs more than one picture.
    const float left = 1 - static_cast<float>(picture) / (PICTURES - 1);
    for (PlanProp& prop : room.props) {
        Point& at = prop.solid.middle;
        if (std::abs(at.x - CAR.x) < 900 && std::abs(at.z - CAR.z) < 2000) {
            // Squared, so the car brakes: it starts 15000 to the south and has only 3750 left
            // halfway through. As a full distance from its place, it counts on a car that hasn't
            // been moved.
            at.z -= WAY * left * left;
        }
    }
}
std::vector<u16> _paintMovie(s32 frame) {
    // Set up at the first call; later frames ask the same film.
    static const RoomFilm film("saltreach_gas_station_movie",
                               {.stage = STAGE_SALTREACH,
                                .area = area::SaltreachGasStation,
                                .view = VIEW_ROAD,
                                .pictures = PICTURES},
                               _driveIn);
    return film.picture(frame);
}
double _listen(double seconds, bool isRight) {
    // Grows louder from 0.15 and is full after 4.25 seconds, before the car stands still.
    const double near = std::min(1.0, 0.15 + seconds / 5), time = seconds + (isRight ? 0.004 : 0.0);
    // The square lowers the pitch by 4.4 turns a second each second, from 58 to about 32 at the
    // end, as the car slows down.
    return 0.25 * near * std::sin(TURN * (58 * time - 2.2 * time * time) + 1.4 * std::sin(TURN * 29 * time));
}
const RoomMovieContent
    _gMovie({2, 101, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, PICTURES, _paintMovie, _listen};
             }});

/// The telephone is taken up and laid down, rings, and is hung up; the car runs, stops, and its door shuts.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The numbers follow the order told above: 5, 7, 8 and 16 are the telephone, 17 and 18 the
    // car, 19 its door. `+` lays sounds over each other and later() starts one behind the first,
    // so 5 is a click with a clack after it.
    return roomSounds(STAGE_SALTREACH, area::SaltreachGasStation,
                      {{5, click(1300) + later(120, clack(700))},
                       {7, clack(650)},
                       {8, at(80, repeated(14, 55, clang(1750, 70)))},
                       {16, click(1500)},
                       {17, at(80, growl(46, 1500))},
                       {18, growl(52, 700) + later(650, breath(900, 350))},
                       {19, clack(300) + thud(90, 260)}});
});

std::vector<SavedGame> _makeGames() {
    // Starts in view 2, which is VIEW_CAR; renumber the views and this has to follow.
    return {{.card = "desert",
             .name = "the gas station",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachGasStation, {.view = 2}),
             .flags = flagsAfterTower()}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
