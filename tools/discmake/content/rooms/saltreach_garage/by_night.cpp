// The garage by night: Dunmo's errand, his shop, and what Darro has to tell.
#include "discmake/content/figures/kit/side_talk.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_garage/garage_plan.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/games/saved_games.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>

namespace {

using namespace garage_plan;

// Describes the garage by night as one RoomPlan with two states: in state 1 the car is here with
// Dunmo under it, and in state 2 it is gone and sand lies at the open gate. _byNight starts from
// the common plan and calls the helpers for light, barriers, sand, cover and captions; the caption
// table must have its size before they write to it. Props, lights, places and views carry their
// states, so one plan serves both times. Beside the plan stand two saved games, the sound of the
// fuel being poured, and the clips for Dunmo and Kesra.
enum Action : u8 { ACTION_CAR = 1, ACTION_DARRO, ACTION_DUNMO = 6 };
// Both places lead to the same ACTION_DUNMO, one from the west and one from the south. The numbers
// are shared with the room's code, so they can't change here alone.
constexpr s32 PLACE_BESIDE_CAN = 3, PLACE_UNDER_CAR = 5; // the room's code switches them
// The values are positions in a caption table. 14 and 15 are filled in the table from _story and
// stay empty in the room's own; 17 and 18 have no name here and are written as CAPTION_DEPARTURE +
// 1 and + 2. CAPTIONS comes to 55, one past CAPTION_CAR.
enum Caption : u8 {
    CAPTION_NO_KEY = 6,
    CAPTION_NO_CAN,
    CAPTION_EMPTY_CAN,
    CAPTION_FUEL,
    CAPTION_SHOP,
    CAPTION_DARRO_BEGINS = 14, // both in a file of their own
    CAPTION_DARRO_ENDS,
    CAPTION_DEPARTURE, // and two more, for later visits
    CAPTION_CAR_LATER = 20,
    CAPTION_SHOP_LATER,
    CAPTION_CAR = 54,
    CAPTIONS,
};
constexpr CaptionSpeaker KESRA = CAPTION_KESRA, DUNMO = CAPTION_DUNMO, DARRO = CAPTION_DARRO;

// --- Dunmo

void _addErrand(RoomPlan& room) {
    // Within this function the name say means this lambda and not the kit's function. It replaces
    // the whole list of texts with one line by Dunmo, and it writes by position, so room.captions
    // must be resized before.
    const auto say = [&room](Caption command, std::string_view text) {
        room.captions[command].texts = {{.text = text, .speaker = DUNMO}};
    };
    say(CAPTION_NO_KEY, "The can is in the loft, and the loft's key in\nthe register. Begin in the lobby.");
    say(CAPTION_NO_CAN, "The can? Up in the motel's loft. Watch the\nglass over it.");
    say(CAPTION_EMPTY_CAN, "An empty can makes an empty car. The pump at\nthe gas station is full.");
    // Four entries without words stand between her line and his answer. The last entry turns to
    // the hall once he has finished.
    room.captions[CAPTION_FUEL].texts = {{.text = "Here. Full to the brim.", .speaker = KESRA},
                                         goesOn(34),
                                         goesOn(10, VIEW_DUNMO),
                                         goesOn(10),
                                         goesOn(110),
                                         line(DUNMO, "Give me the night. The hoses are older than\nyou."),
                                         line(DUNMO, "Your friend is in the saloon, your bed in\nroom 6."),
                                         goesOn(1, VIEW_HALL)};
    // The greeting has no key, and the two replies have keys 1 and 2. Both visits share the
    // replies, so only the greeting differs between CAPTION_SHOP and CAPTION_SHOP_LATER.
    const auto sell = [&room](Caption command, std::string_view greeting) {
        room.captions[command].texts = {
            {.text = greeting, .speaker = DUNMO},
            {.text = "Bring it back, if you can. If not, keep it.", .key = 1, .speaker = DUNMO},
            {.text = "Mind the dark corners.", .key = 2, .speaker = DUNMO}};
    };
    sell(CAPTION_SHOP, "While it runs through: I have things that go\nbang. Have a look.");
    sell(CAPTION_SHOP_LATER, "Back again? So is my stock.");
    room.captions[CAPTION_CAR].texts = {{.text = "A car, and not a drop in its tank.", .speaker = KESRA}};
    room.captions[CAPTION_CAR_LATER].texts = {
        {.text = "Four wheels and a windshield. It could leave\nthis town.", .speaker = KESRA}};
}

// --- Darro

CaptionCommand _departure(std::string_view first) {
    // These must equal the numbers in the brackets of the question below, because the answer picks
    // the texts by key. After "Not yet", which is 2, come the line with key NO and then the empty
    // one with key NO. Each answer needs its own pair, as the two lead to different ends.
    constexpr u8 YES = 1, NO = 2;
    return {
        .texts = {line(DARRO, first),
                  {.text = "Shall we leave?\n[1:Let's go.] [2:Not yet.]", .speaker = DARRO},
                  {.text = "Then get in. Don't look back.", .key = YES, .speaker = DARRO, .cue = CUE},
                  {.text = "", .key = YES, .cue = CUE, .minFrames = 1},
                  {.text = "I'm not going anywhere without you.", .key = NO, .speaker = DARRO, .cue = CUE},
                  {.text = "", .key = NO, .cue = CUE, .minFrames = 1}}};
}

/// A line for each gesture, and a movie between the two.
std::vector<CaptionCommand> _story() {
    // The size is 16, so that positions 14 and 15 exist and the numbers match the Caption enum.
    // Positions 0 to 13 stay empty.
    std::vector<CaptionCommand> file(CAPTION_DARRO_ENDS + 1);
    file[CAPTION_DARRO_BEGINS].texts = {
        goesOn(20, VIEW_WITH_DARRO),
        line(DARRO, "You never asked how I know this place.", VIEW_DARRO),
        line(KESRA, "I'm asking now. What are they, Darro? And\nwhat does it do to people?",
             VIEW_KESRA_WITH_DARRO),
        line(DARRO, "It's a virus. It rewrites whatever it gets\ninto, down to the bone.", VIEW_DARRO),
        line(DARRO, "Rats, bats, a dog once. Then volunteers.", VIEW_WITH_DARRO),
        line(DARRO, "There is a shelter below the old mine, six\nfloors deep. I stood guard at its door.",
             VIEW_DARRO),
        line(KESRA, "You stood guard?", VIEW_KESRA_WITH_DARRO),
        line(DARRO, "I counted who went in. I never had to count\nwho came out.", VIEW_DARRO),
        line(KESRA, "Why do you tell me tonight?", VIEW_KESRA_WITH_DARRO),
        line(DARRO, "Because tonight they walked through a town, and\nnobody called them back.",
             VIEW_WITH_DARRO),
        line(KESRA, "Then somebody has lost hold of them.", VIEW_KESRA_WITH_DARRO),
        goesOn(1),
    };
    file[CAPTION_DARRO_ENDS].texts = {
        goesOn(10, VIEW_KESRA), // the script hides him meanwhile
        line(KESRA, "All those tanks.", VIEW_KESRA),
        line(KESRA, "And you knew. You could have said a word!"),
        line(DARRO, "I said it twice. They gave me a medal, and\nanother post.", VIEW_DARRO),
        line(KESRA, "Then show me the way in.", VIEW_KESRA_WITH_DARRO),
        line(DARRO, "Dunmo's car makes it to the mine, he says. He\nis in his trailer now, and still sells.",
             VIEW_DARRO),
        goesOn(1, VIEW_JUNK_YARD_DOOR),
    };
    return file;
}

// --- The place

void _addLight(RoomPlan& room) {
    constexpr u32 TUBE = color(214, 222, 214);
    room.ambient = {0.05f, 0.055f, 0.065f};
    for (const PlanPoint at :
         {PlanPoint{1950, 5670}, {4034, 5670}, {1950, 2188}, {4034, 2188}, {6940, 2188}}) {
        // One list places both tube and light, so the two stay together. The light sits at 3150,
        // that is 85 below the glowing block.
        room.props.push_back(block(at.x, at.z, 70, 1057, 50, {.pattern = Pattern::GLOW, .color = TUBE},
                                   {.above = 3235, .blocks = false}));
        addLight(room, at, 3150, TUBE, 0.75f, 1500, 5200);
    }
    // Where the dog sleeps
    room.props.push_back(block(
        2850, 3250, 1250, 900, 24,
        {.pattern = Pattern::CARPET, .color = color(112, 52, 40), .other = color(176, 150, 106), .size = 500},
        {.blocks = false}));
    // Dunmo's lamp lies under the car's nose.
    constexpr PlanPoint LAMP = {6450, 5900};
    room.props.push_back(globe(LAMP.x, LAMP.z, 55, {.pattern = Pattern::GLOW, .color = color(255, 206, 130)},
                               {.above = 60, .blocks = false, .states = inStates(1)}));
    // The light needs the same states as the globe above. Otherwise it would go on shining on the
    // bare floor after the car has left.
    addLight(room, LAMP, 180, color(255, 206, 130), 0.9f, 500, 2600).states = inStates(1);
}

/// They have left the gate open, and the wind has come in.
void _addSand(RoomPlan& room) {
    // State 2 is the time after the car has left. Everything added in this function carries it, so
    // nothing of the sand shows or stands in the way in state 1.
    constexpr PlanStates LATER = inStates(2);
    constexpr Finish SAND = {
        .pattern = Pattern::SAND, .color = color(150, 118, 82), .other = color(112, 84, 56), .size = 260};
    // This panel is the open gate with the night behind it. Places on wall 2 count from the north
    // end, so NORTH - 5900 puts it at z = 5900, in line with the heaps.
    room.panels.push_back(
        {.wall = 2,
         .at = NORTH - 5900,
         .above = 0,
         .width = 2000,
         .height = 2700,
         .finish = {.pattern = Pattern::PAINTING, .color = color(16, 16, 24), .other = color(36, 46, 84)},
         .frame = 110,
         .frameFinish = {.color = color(40, 40, 42)},
         .states = LATER});
    // The higher, the nearer to the gate. Most of each heap lies under the floor.
    const struct {
        // The height is measured from the floor to the top, and wide is the radius of the circle
        // where the heap meets the floor. The height is a divisor below, so it must not be zero.
        float x, z, height, wide;
    } heaps[] = {{9350, 6350, 620, 900}, {9250, 5450, 540, 820}, {8750, 5950, 430, 860},
                 {8250, 6420, 330, 640}, {8200, 5500, 250, 560}, {7750, 6000, 210, 620},
                 {7350, 6380, 120, 420}, {7300, 5560, 130, 460}, {6900, 5980, 95, 430},
                 {6450, 6200, 50, 300},  {6500, 5620, 60, 330},  {6080, 5900, 36, 240}};
    // Thinner and thinner towards its edges
    constexpr Finish EDGES[] = {
        {.pattern = Pattern::SAND, .color = color(128, 115, 98), .other = color(92, 80, 66)},
        {.pattern = Pattern::SAND, .color = color(138, 116, 90), .other = color(104, 84, 62)}};
    for (const auto& heap : heaps) {
        // Two flat discs lie around each heap. For the first one, 900 wide, ring 0 gives 900 *
        // 1.16 + 60 = 1104 at height 3, and ring 1 gives 900 * 1.06 + 20 = 974 at height 5. The
        // smaller disc lies higher, so it shows on top of the larger, and both reach out beyond
        // the heap.
        for (const float ring : {0.0f, 1.0f}) {
            room.props.push_back(pillar(heap.x, heap.z, heap.wide * (1.16f - 0.1f * ring) + 60 - 40 * ring,
                                        3 + 2 * ring, EDGES[ring > 0], {.blocks = false, .states = LATER}));
        }
        // This is the globe whose cap has the wanted height and width at the floor. For 620 high
        // and 900 wide it is (810000 + 384400) / 1240, about 963. The middle then lies at 620 -
        // 963 = -343, below the floor, and the top comes out at exactly 620.
        const float radius = (heap.wide * heap.wide + heap.height * heap.height) / (2 * heap.height);
        room.props.push_back(globe(heap.x, heap.z, radius, SAND,
                                   {.above = heap.height - radius, .blocks = false, .states = LATER}));
    }
    // The heaps themselves block nothing. This one unseen block does it for them, from x = 5600 to
    // 9300.
    room.props.push_back(block(7450, 5950, 3700, 1850, 900, SAND,
                               {.isSeen = false, .states = LATER})); // so much keeps her off
}

/// Dunmo lies behind its flank, where nobody walks.
void _coverUnderCar(RoomPlan& room) {
    // Makes an unseen box from west to x = 9300 that covers what is behind it in one view. The top
    // stays at 920 whatever above is, because the height is 920 - above.
    const auto cover = [&room](u8 view, float west, float above) {
        room.props.push_back(block(
            (west + 9300) / 2, 5900, 9300 - west, 1650, 920 - above, {},
            {.above = above, .blocks = false, .isSeen = false, .coverIn = view, .states = inStates(1)}));
    };
    // These are the three views that get a copy without the car in _byNight. Another view that
    // shows the car would need its cover here and its copy there.
    for (const u8 view : {VIEW_HALL, VIEW_BENCH, VIEW_SOUTH}) {
        // The two boxes together follow the car's outline. From 5600 to 6000 the cover begins at
        // 320, which leaves the space under the nose open, and from 6000 on it reaches down to the
        // floor.
        cover(view, 5600, 320);
        cover(view, 6000, 0);
        room.props.push_back( // his head is behind the wheel
            block(6300, 5275, 700, 720, 680, {},
                  {.blocks = false, .isSeen = false, .coverIn = view, .states = inStates(1)}));
    }
}

void _addBarriers(RoomPlan& room) {
    // Gives a rectangle around the middle, 2 * aside wide and 2 * ahead deep. It has five points,
    // since the first must come again to close the line.
    const auto round = [](PlanPoint middle, float aside, float ahead) {
        const float west = middle.x - aside, east = middle.x + aside, south = middle.z - ahead,
                    north = middle.z + ahead;
        return std::vector<PlanPoint>{
            {west, south}, {east, south}, {east, north}, {west, north}, {west, south}};
    };
    // The barrier is lifted by this much later on, so it starts 132 below the floor and ends up
    // standing on it. The value must follow the one in the room's code.
    constexpr float RAISED = 132; // by the room's code
    addBarrier(room, "saltreach_night_garage_collision_02E10",
               {.line = round({0, 0}, 650, 260), .height = 1200, .above = -RAISED});
    // This one surrounds the very point where ACTION_DARRO has its place, so moving Darro means
    // changing both.
    addBarrier(room, "saltreach_night_garage_collision_02F48",
               {.line = round({1680, 6170}, 260, 260), .height = 2000});
}

RoomPlan _byNight() {
    constexpr PlanStates EARLY = inStates(1);
    RoomPlan room = begin(STAGE_SALTREACH_NIGHT);
    _addLight(room);
    _addBarriers(room);
    _addSand(room);
    _coverUnderCar(room);
    room.actions = {place({3850, 5100}, 1000, 1000, ACTION_DUNMO, FACING_EAST, PLACE_BESIDE_CAN),
                    place({4700, 5250}, 1600, 800, ACTION_DUNMO, FACING_NORTH, PLACE_UNDER_CAR),
                    place({6500, 4600}, 1500, 900, ACTION_CAR, FACING_NORTH),
                    place({1680, 6170}, 2000, 2000, ACTION_DARRO, FACING_THE_MIDDLE)};
    // This reaches the four places set just above. A place added after the loop would keep its
    // default states and remain when the car is gone.
    for (PlanAction& action : room.actions) {
        action.states = EARLY;
    }
    // The car leaves in the view that the day has of Dunmo. By night he and Kesra face one another.
    PlanView& dunmo = *std::ranges::find(room.views, u8{VIEW_DUNMO}, &PlanView::number);
    // The copy is taken before the line below gives VIEW_DUNMO its new camera, or else
    // VIEW_LEAVING would get the night's camera instead of the day's.
    PlanView leaving = dunmo;
    leaving.number = VIEW_LEAVING;
    dunmo = {.number = VIEW_DUNMO, .from = {5900, -1750, 2700}, .at = {5000, -1080, 4900}, .zoom = 240};
    room.views.push_back(leaving);
    // Without the car
    constexpr u8 HALL_LATER = 9, SOUTH_LATER = 10, BENCH_LATER = 12;
    for (const auto& [view, number] :
         {std::pair{VIEW_HALL, HALL_LATER}, {VIEW_SOUTH, SOUTH_LATER}, {VIEW_BENCH, BENCH_LATER}}) {
        // Each later view is a full copy with its own number and state 2, so the camera stays the
        // same and only the cover and the state differ. Being a copy, it isn't touched when
        // push_back moves the list.
        PlanView later = *std::ranges::find(room.views, view, &PlanView::number);
        later.number = number;
        later.state = 2;
        room.views.push_back(later);
    }
    // The first map is empty. The second exchanges views with their later copies: counted from 1,
    // its third entry gives HALL_LATER, which is 9, and its ninth gives VIEW_HALL. The bench and
    // the south view change places in the same way, and the other entries give their own number.
    room.viewMaps = {{},
                     {1, 2, HALL_LATER, BENCH_LATER, 5, 6, 7, 8, VIEW_HALL, VIEW_SOUTH, SOUTH_LATER,
                      VIEW_BENCH, 13, 14, 15}};
    // This has to come before _addErrand and the departures, which write by position and don't
    // make the table larger.
    room.captions.resize(CAPTIONS);
    _addErrand(room);
    // The three departures differ in their first line only. The question and both answers come
    // from _departure.
    room.captions[CAPTION_DEPARTURE] = _departure("What you need from here, take it now.");
    room.captions[CAPTION_DEPARTURE + 1] = _departure("The tank is full, and the road is empty.");
    room.captions[CAPTION_DEPARTURE + 2] = _departure("It won't get any lighter.");
    // Darro's story has a table of its own with its own place for letters. Its numbers 14 and 15
    // therefore mean something only in that file.
    room.captionFiles = {{.captions = _story(), .lettersAt = {384, 256}}};
    room.spritesAt = {448, 256};
    addThings(room, {{.number = 5,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = {8250, 1500},
                      .text = "A first-aid box. He has cut himself before.",
                      .reach = 600}});
    room.hints = {{OBJECTIVE_NIGHT_FUEL_BROUGHT,
                   "Dunmo needs the night. Darro is in the\nsaloon, your bed in room 6."}};
    // Variants 1 and 4 have rewards. The saved games below start in variants 2 and 3, which have
    // no entry here.
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 4,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gByNight(_byNight);

/// She brings the fuel; and Darro waits.
std::vector<SavedGame> _makeGames() {
    const SavedFlags night = flagsAfter(flagsAfterTower(), {{GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT},
                                                            GAME_FLAG_GARAGE_DUNMO_MET,
                                                            GAME_FLAG_WATER_TANK_SCENE_SEEN,
                                                            {GAME_FLAG_DRIVEWAY_PROGRESS, 2},
                                                            {GAME_FLAG_FACTORY_LAMP_PROGRESS, 2},
                                                            {GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, 2},
                                                            GAME_FLAG_BREEZEWAY_FACTORY_DOOR_UNLOCKED,
                                                            GAME_FLAG_MOTEL_LOBBY_DOOR_UNLOCKED,
                                                            GAME_FLAG_NIGHT_GARAGE_CAR_TEXT});
    // Both games start at the same place and differ in the variant alone.
    const auto at = [](u8 variant) {
        return placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGarage, {.variant = variant});
    };
    // The second game continues the first: the gasoline has given way to the truck key, and the
    // flags say that the fuel was brought and the night slept. Its flags are added to night, so a
    // change there reaches both games.
    return {{.card = "night",
             .name = "the garage: fuel for Dunmo",
             .location = at(2),
             .items = {INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY, INVENTORY_COLLECTION_ID_GASOLINE},
             .flags = night},
            {.card = "night",
             .name = "the garage: Darro waits",
             .location = at(3),
             .items = {INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY, INVENTORY_COLLECTION_ID_TRUCK_KEY},
             .flags = flagsAfter(night, {{GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS, 2},
                                         {GAME_FLAG_NIGHT_MOTEL_ROOM_6_SLEPT, 2},
                                         GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN,
                                         GAME_FLAG_BURNER_DEFEATED,
                                         {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_GARAGE}})}};
}
const SavedGameContent _gGames(_makeGames);

/// The tank is filled: a gurgle that rises, and the empty can falls.
double _listen(double seconds, bool isRight) {
    constexpr double POURS = 0.6, FALLS = 4.1;
    // The right ear hears the noise three thousandths of a second apart from the left, which gives
    // it width. The loudness goes by seconds and not by time, so both ears swell and fade
    // together.
    const double time = seconds + (isRight ? 0.003 : 0.0);
    double level = 0;
    if (seconds > POURS && seconds < FALLS - 0.4) {
        const double gulp =
            loudnessSince(seconds, POURS + 0.31 * static_cast<int>((seconds - POURS) / 0.31), 0.1);
        // The second value rises from 300 to about 700 over the 3.1 seconds, as in a tank that
        // fills. The fixed 0.1 keeps some of the flow between gulps.
        level += (0.1 + 0.2 * gulp) * noiseAt(time, 300 + 130 * (seconds - POURS));
    }
    level += 0.5 * noiseAt(time, 900) * loudnessSince(seconds, FALLS, 0.08);
    // The can strikes twice: the second knock comes 0.2 seconds after the first, duller and
    // weaker.
    return level + 0.3 * noiseAt(time, 240) * loudnessSince(seconds, FALLS + 0.2, 0.12);
}
const SceneSoundContent _gScene({STAGE_SALTREACH_NIGHT, area::SaltreachGarage, 3, 55, 6, _listen});

/// On his back with his head under the car: the game lays the figure down, feet first.
RecordArrays _lieUnderCar() {
    constexpr float OVER = 180; // his soles point away from the car
    // Only the head and the arms differ between the poses. The arms work against each other: with
    // reach 9 the right goes to 33 and the left to 21, and with -7 they go to 17 and 37.
    const auto at = [](float turned, float reach) {
        PersonPose pose = {.hips = {0, 550, 0}, .hipsTurn = {0, 0, OVER}};
        pose.head = {8, turned, 0};
        pose.right = {.forward = 24 + reach, .out = 16, .bend = 96};
        pose.left = {.forward = 30 - reach, .out = 16, .bend = 92};
        pose.rightFoot = {{-110, -960, -124}, OVER, OVER};
        pose.leftFoot = {{110, -1060, -124}, OVER, OVER};
        return pose;
    };
    // The four parts last 102 together. The clip loops, so the last pose is kept close to the
    // first, 3 of reach apart, to hide the joint.
    return withStillPart(
        personClip({{24, at(0, 0)}, {26, at(10, 9)}, {22, at(-6, -7)}, {30, at(0, 3)}}, CLIP_LOOPS));
}
/// The scene has both of them turn their backs to the car.
template <SideGesture GESTURE, s32 ASIDE> RecordArrays _turned() {
    // Gesture and angle are template arguments, so that what is left is a function without
    // parameters, which the table of clips can take by name.
    return sideTalk(GESTURE, ASIDE);
}
// Kesra and Dunmo face each other because their angles are 180 apart: 32 - 180 = -148. Change one
// and the other must follow. The car is another 50 beyond TO_KESRA, and fillTank gets both angles.
constexpr s32 TO_KESRA = -148, TO_CAR = -198, TO_DUNMO = 32;
// Dunmo's three clips have a still part, which _lieUnderCar adds by itself and the other two get
// here. Kesra's clip goes in without one.
const ClipContent _gClips[] = {
    {"_gSaltreachNightGarageDunmoLieUnderCarClip", _lieUnderCar},
    {"_gSaltreachNightGarageDunmoTalkClip",
     [] { return withStillPart(_turned<SideGesture::TALKS, TO_KESRA>()); }},
    {"_gSaltreachNightGarageDunmoFillTankClip", [] { return withStillPart(fillTank(TO_CAR, TO_KESRA)); }},
    {"_gSaltreachNightGaragePlayerWatchClip", _turned<SideGesture::STANDS, TO_DUNMO>},
};

} // namespace
