// The gas station by night. Somebody has lit the pumps' roof, and Kesra's car burns beside them.
#include "discmake/content/figures/kit/side_talk.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/looks/stage_looks.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_gas_station/gas_station_plan.h"
#include "discmake/content/rooms/saltreach_motel_rooms/motel_front.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/voices.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_publish.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

namespace {

using namespace gas_station_plan;

// The numbers are the pictures' own, hence the gaps; 20 is the highest, and _addViews sizes its
// tables by it. Names ending in LATER or AFTER_FIRE are second numbers for a view that already
// exists: _addViews copies the first view's camera and maps the first number to the second in
// state 3 or 4.
enum View : u8 {
    VIEW_CAR = 2,
    VIEW_YARD,
    VIEW_TOWN,
    VIEW_CAR_LATER,
    VIEW_STORE,
    VIEW_TALK, // nothing covers anybody there, or in the next one
    VIEW_OF_BOTH,
    VIEW_TOWN_AFTER_FIRE = 11,
    VIEW_PUMPS = 13,
    VIEW_IN_DARK, // the car from afar
    VIEW_PUMPS_LATER,
    VIEW_OF_TARGET = 17,
    VIEW_TOWN_LATER = 20,
};
// These are indices into room.captions. CAPTIONS is one past the last, 33, and _addCaptions makes
// the list that long, so a number skipped here stays in the list as an empty caption. A new
// caption has to stand before CAPTIONS.
enum Caption : u8 {
    CAPTION_WRECK = 3,
    CAPTION_STORE_SHUT = 7,
    CAPTION_STREET_BLOCKED,
    CAPTION_AFTER_FIGHT = 13,
    CAPTION_COMPANION,
    CAPTION_TELEPHONE = 17,
    CAPTION_PUMP,
    CAPTION_FILLS,
    CAPTION_FILLED,
    CAPTION_NOT_NOW,
    CAPTION_ENCOUNTER,
    CAPTION_CAR,
    CAPTION_CAR_LATER = 31,
    CAPTION_CAR_OPEN,
    CAPTIONS,
};
/// What places tell the room's code
enum Command : u8 { COMMAND_PUMP = 5, COMMAND_CAR = 23 };
// THING_GASOLINE is both the number of the thing at the pump and the actionId which the captions
// about filling carry, so the two must stay equal.
constexpr u8 THING_GASOLINE = 11, ACTION_COMPANION = 14;
// LATER and NOT_LATER split the four states between them without overlap. The wreck, its light and
// its caption use one, the whole car and its command the other, so a state never has both at CAR.
constexpr PlanStates BEFORE_FIRE = inStates(1, 2), LATER = inStates(4), NOT_LATER = inStates(1, 2, 3);
constexpr PlanPoint COMPANION = {13770, -298};

// --- What the night adds

constexpr Finish SOOT = {.pattern = Pattern::SAND, .color = color(40, 32, 30), .other = color(20, 16, 16)};
constexpr Finish IRON = {
    .pattern = Pattern::SAND, .color = color(96, 62, 44), .other = color(48, 38, 36), .size = 300};
constexpr Finish SHELL = {
    .pattern = Pattern::SAND, .color = color(84, 56, 46), .other = color(34, 28, 28), .size = 420};
constexpr Finish EMBERS = {.pattern = Pattern::GLOW, .color = color(255, 104, 32)};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(255, 250, 226)};
constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(136, 102, 70), .other = color(78, 56, 38), .size = 260};

// What glows and what gives light are separate lists here: the props are the tubes and globes one
// sees, room.lamps the light they seem to cast. Nothing ties them together, so whoever moves a
// tube must move its lamp too. All the props leave blocks off, as they hang or stand out of reach.
void _addLamps(RoomPlan& room) {
    const auto tube = [&room](float x, float z, float length, float above) {
        room.props.push_back(block(x, z, length, 60, 50, TUBE, {.above = above, .blocks = false}));
    };
    // The tubes are 50 high, so from 3300 they reach 3350, exactly the underside of the pumps'
    // roof as Yard::addPumps builds it.
    constexpr float ROOF = 3300;
    tube(12320, 310, 1440, ROOF);
    tube(13980, 320, 1300, ROOF);
    tube(3015, -170, 710, 2310);
    // The motel's: over the way to the main street, beside it, and on the balcony
    constexpr Finish GLOBE = {.pattern = Pattern::GLOW, .color = color(255, 214, 160)};
    room.props.push_back(block(WEST + 40, -3545, 80, 1210, 60, TUBE, {.above = 2840, .blocks = false}));
    // An iron cap for the tube above which it sits: the tube runs from 2840 to 2900, and the cap
    // begins at 2900. It is wider and longer, so its edge shows around the light.
    room.props.push_back(block(WEST + 40, -3545, 110, 1260, 40, IRON, {.above = 2900, .blocks = false}));
    room.props.push_back(globe(WEST + 80, -3390, 75, GLOBE, {.above = 1750, .blocks = false}));
    room.props.push_back(block(WEST + 40, -3390, 80, 30, 30, IRON, {.above = 1830, .blocks = false}));
    room.props.push_back(globe(WEST + 80, -3390, 75, GLOBE, {.above = 4610, .blocks = false}));
    // This pole begins at 3100, inside the balcony's floor, which _addBalcony lays from 3000 to
    // 3120. So no gap shows at its foot.
    room.props.push_back(pillar(WEST + 80, -3390, 22, 1460, IRON, {.above = 3100, .blocks = false}));
    // One hangs on a rope over the yard.
    room.props.push_back(block(-300, -4355, 60, 510, 50, TUBE, {.above = 3195, .blocks = false}));
    room.props.push_back(block(-300, -4355, 90, 560, 36, IRON, {.above = 3245, .blocks = false}));
    room.props.push_back(block(-300, -5000, 24, 8200, 24, IRON, {.above = 3290, .blocks = false}));
    // Two hang on a rope from the store to the pumps' roof.
    room.props.push_back(block(8250, -400, 5300, 24, 24, IRON, {.above = 4440, .blocks = false}));
    const u32 white = color(255, 240, 206), red = color(255, 120, 60);
    // Seven white lamps burn in every state, and the red one over the car goes out with the fire,
    // in state 4. The pair at x 9000 and 6300 belongs to the rope just above, which is 5300 long
    // around 8250: it runs from 5600, the store's corner, to 10900, the west edge of the pumps'
    // roof.
    room.lamps = {
        {.x = 12300, .z = -100, .above = 3000, .color = white, .power = 1.0f, .outer = 7000, .radius = 0},
        {.x = 14000, .z = -100, .above = 3000, .color = white, .power = 1.0f, .outer = 7000, .radius = 0},
        {.x = 3015, .z = -500, .above = 2250, .color = white, .power = 0.8f, .outer = 5200, .radius = 0},
        {.x = 9000, .z = -700, .above = 4300, .color = white, .power = 0.6f, .outer = 7500, .radius = 0},
        {.x = 6300, .z = -700, .above = 4300, .color = white, .power = 0.6f, .outer = 7500, .radius = 0},
        {.x = -5700, .z = -3500, .above = 2870, .color = white, .power = 0.8f, .outer = 6000, .radius = 0},
        {.x = -300, .z = -4350, .above = 3220, .color = white, .power = 0.6f, .outer = 5500, .radius = 0},
        {.x = CAR.x,
         .z = CAR.z,
         .above = 1900,
         .color = red,
         .power = 1.1f,
         .outer = 5500,
         .radius = 0,
         .states = NOT_LATER},
    };
}

/// Ring by ring, towards the car.
void _blackenSand(RoomPlan& room) {
    // Each ring is a whole flat disc, not a hoop. The radius falls from 2840 to 1820 while the
    // height grows from about 2.3 to 8, so every smaller disc lies on top of the one before and
    // leaves a strip 60 wide of it in sight.
    constexpr u32 RINGS = 18;
    for (u32 ring = 1; ring <= RINGS; ring++) {
        // Mixes sand and soot one byte at a time, so that no channel spills into the next. A
        // channel with 180 in the sand and 40 in the soot gives (180 * 9 + 40 * 9) / 18 = 110 at
        // ring 9, and pure soot at ring 18. The division comes before the shift.
        const auto blackened = [ring](u32 sand, u32 soot) {
            u32 tint = 0;
            for (const u32 channel : {0, 8, 16}) {
                const u32 clean = sand >> channel & 255, black = soot >> channel & 255;
                tint |= (clean * (RINGS - ring) + black * ring) / RINGS << channel;
            }
            return tint;
        };
        // Read afresh from the room's look for each ring, so every mix starts from clean sand.
        // Carrying the last ring's color along would darken the ground much faster than ring by
        // ring. Pattern and size stay those of the floor, which hides the edge.
        Finish ground = lookOf(room).floor;
        ground.color = blackened(ground.color, SOOT.color);
        ground.other = blackened(ground.other, SOOT.other);
        room.props.push_back(pillar(CAR.x, CAR.z, 2900 - 60 * static_cast<float>(ring),
                                    2 + static_cast<float>(ring) / 3, ground,
                                    {.blocks = false, .states = NOT_LATER}));
    }
}

/// What the fire has left: a shell without windows, and the engine under no hood.
void _addWreck(RoomPlan& room) {
    // Takes offsets from the middle of the car, so the whole wreck moves with CAR. Positive z is
    // the engine's end.
    const auto add = [&room](PlanPoint from, float width, float depth, float above, float height,
                             const Finish& finish) {
        room.props.push_back(block(CAR.x + from.x, CAR.z + from.z, width, depth, height, finish,
                                   {.above = above, .blocks = false, .states = NOT_LATER}));
    };
    // One unseen box stands in the way for the whole wreck, while the iron and shell pieces leave
    // blocks off. Its depth of 3700 reaches 1850 either way from the middle, just past the
    // bodywork, which ends at 1820 behind and 1800 in front.
    room.props.push_back(block(CAR.x, CAR.z, 1650, 3700, 1300, SOOT, {.isSeen = false, .states = NOT_LATER}));
    _blackenSand(room);
    constexpr float SIDE = 750, WHEELS = 1150;
    add({}, 1500, 3500, 150, 110, IRON);
    add({0, 1250}, 760, 620, 260, 420, IRON); // the engine
    // The engine block runs from 260 to 680, and the embers lie on it from there. Change its
    // height and this figure has to follow.
    add({0, 1250}, 420, 300, 680, 12, EMBERS);
    motel::putUpFlames(room, {CAR.x, CAR.z + 1250}, 660, 620, NOT_LATER);
    // The last measure comes from the seat's own x, so that the three fires differ: 395 at -330,
    // 700 at 280 and 590 at 60.
    for (const PlanPoint seat : {PlanPoint{-330, -620}, {280, -420}, {60, -900}}) {
        motel::putUpFlames(room, {CAR.x + seat.x, CAR.z + seat.z}, 250, 560 + seat.x / 2, NOT_LATER);
    }
    add({0, -425}, 1500, 2270, 1340, 60, SHELL); // the roof
    add({0, -1560}, 1450, 520, 260, 480, SHELL);
    for (const float side : {-SIDE, SIDE}) {
        for (const float z : {-WHEELS, WHEELS}) {
            room.props.push_back(globe(CAR.x + side * 0.8f, CAR.z + z, 310, SOOT,
                                       {.above = 300, .blocks = false, .states = NOT_LATER}));
        }
        add({side, -500}, 70, 2300, 260, 330, SHELL); // the doors
        add({side * 0.93f, 1250}, 130, 1100, 330, 330, SHELL);
        // Three posts a side, from 260 up to 1310, where the rails begin. The side rail is 2210
        // long around -425 and so ends at -1530 and 680, flush with the outer faces of the first
        // and last post. The roof starts at 1340, sunk 20 into the rails, which end at 1360.
        for (const float z : {-1500.0f, -450.0f, 650.0f}) {
            add({side, z}, 60, 60, 260, 1050, IRON);
        }
        add({side, -425}, 60, 2210, 1310, 50, IRON);
        add({side / 2, 100}, 480, 70, 260, 560, IRON); // a seat
    }
    for (const float z : {-1500.0f, 650.0f}) {
        add({0, z}, 2 * SIDE, 60, 1310, 50, IRON);
    }
}

/// Iron that only flashes show
void _addLitIron(RoomPlan& room) {
    // Each piece repeats one from _addWreck, 10 wider and deeper and a little higher, so that its
    // faces lie just outside the dull iron and do not fight with it. The engine is 770 by 630 over
    // 760 by 620. Whoever changes the engine or the seat at x 375 there must change it here.
    constexpr Finish LIT = {.pattern = Pattern::GLOW, .color = color(104, 118, 158)};
    constexpr u8 BATCH_ENGINE = 8, BATCH_SEATS = 9;
    const auto add = [&room](PlanPoint from, float width, float depth, float above, float height, u8 batch) {
        // Drawn as covers for VIEW_IN_DARK, not as part of the picture. Engine and seat have
        // batches of their own, so that they can be told apart.
        room.props.push_back(block(
            CAR.x + from.x, CAR.z + from.z, width, depth, height, LIT,
            {.above = above, .blocks = false, .coverIn = VIEW_IN_DARK, .batch = batch, .states = NOT_LATER}));
    };
    add({0, 1250}, 770, 630, 262, 425, BATCH_ENGINE);
    add({375, 100}, 490, 80, 262, 565, BATCH_SEATS);
}

/// The end of the motel's balcony, over the way to the main street, and the post that carries it
void _addBalcony(RoomPlan& room) {
    constexpr float ABOVE = 3000, DEPTH = 900;
    constexpr u8 BATCH = 6;
    // The style comes by value, because blocks is switched off in it before use, whatever the
    // caller has asked for.
    const auto add = [&room](float x, float z, float width, float depth, float height, PropStyle style) {
        style.blocks = false;
        room.props.push_back(block(x, z, width, depth, height, BOARDS, style));
    };
    add(WEST + DEPTH / 2, -4250, DEPTH, 1900, 120, {.above = ABOVE});
    const auto post = [&add](const PropStyle& style) { add(WEST + DEPTH, -5100, 170, 170, ABOVE, style); };
    // In states 1 and 2 the post is an ordinary prop. In states 3 and 4 the town is seen through
    // views 11 and 20, and there the post is a cover instead, with the same batch in both. A
    // further state with its own view of the town would need a further line.
    post({.states = BEFORE_FIRE});
    post({.coverIn = VIEW_TOWN_AFTER_FIRE, .batch = BATCH});
    post({.coverIn = VIEW_TOWN_LATER, .batch = BATCH});
}

// --- Pictures

void _addViews(RoomPlan& room) {
    // The yard begins nearer to the store than by day, and the car's view nearer to the yard.
    const auto turn = [&room](View number, const Point& at, s32 zoom) {
        // The view must already be in the list, for the result of the search is used as it is.
        // yard() puts it there, so _addViews has to run after yard(). Only the aim and the zoom
        // change; the camera stays where it stands by day.
        PlanView& view = *std::ranges::find(room.views, u8{number}, &PlanView::number);
        view.at = at;
        view.zoom = zoom;
    };
    turn(VIEW_YARD, {9750, -300, -3560}, 192);
    // These four serve the captions' scenes. No boundary leads into them, so walking about never
    // brings them up.
    const std::vector<PlanView> views = {
        {.number = VIEW_TALK, .from = {14500, -1650, -4300}, .at = {12250, -1120, -2800}, .zoom = 240},
        {.number = VIEW_IN_DARK, .from = {20600, -1500, -4700}, .at = {14500, -1150, -2000}, .zoom = 250},
        {.number = VIEW_OF_BOTH, .from = {9300, -1600, -4700}, .at = {7500, -1080, -2900}, .zoom = 230},
        {.number = VIEW_OF_TARGET, .from = {12500, -1650, -4650}, .at = {15600, -800, -2800}, .zoom = 240},
    };
    room.views.insert(room.views.end(), views.begin(), views.end());
    // A table that maps every number from 1 to 20 to itself: entry 0 holds 1, entry 19 holds 20.
    // States 3 and 4 each start from such a copy, while 1 and 2 get an empty map.
    std::vector<u8> pictures(VIEW_TOWN_LATER);
    std::iota(pictures.begin(), pictures.end(), u8{1});
    room.viewMaps = {{}, {}, pictures, pictures};
    // Copies a view under a second number for one state, then redirects the first number there.
    // change(VIEW_TOWN, VIEW_TOWN_AFTER_FIRE, 3) sets viewMaps[2][3] to 11, as states and numbers
    // count from 1. The maps must therefore be filled before. The view is held by value, since
    // push_back may move the list.
    const auto change = [&room](View number, View later, u8 state) {
        PlanView view = *std::ranges::find(room.views, u8{number}, &PlanView::number);
        view.number = later;
        view.state = state;
        room.views.push_back(view);
        room.viewMaps[state - 1][number - 1] = later;
    };
    change(VIEW_TOWN, VIEW_TOWN_AFTER_FIRE, 3);
    change(VIEW_TOWN, VIEW_TOWN_LATER, 4);
    change(VIEW_CAR, VIEW_CAR_LATER, 4);
    change(VIEW_PUMPS, VIEW_PUMPS_LATER, 4);
}

// --- What is said

constexpr u8 CUE = 1;

// A line that waits for its cue, for scenes that go along with movement. A view of 0 names no
// picture of its own. _thought is the plain counterpart, without cue, for what she remarks on when
// she looks at something.
CaptionText _kesra(std::string_view text, u8 frames = 0, u8 view = 0) {
    return {.text = text, .speaker = CAPTION_KESRA, .cue = CUE, .view = view, .minFrames = frames};
}
CaptionText _thought(std::string_view text, u8 key = 0) {
    return {.text = text, .key = key, .speaker = CAPTION_KESRA};
}

void _addCaptions(RoomPlan& room) {
    // Must come before any say(), which fills places by number, and before the things are added,
    // as their captions go behind these. The first of theirs thus gets 33.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_WRECK, {_thought("My car. They have burnt it to the ground.")});
    say(room, CAPTION_STORE_SHUT, {_thought("Locked.")});
    say(room, CAPTION_STREET_BLOCKED, {_thought("Not that way. Something waits there.")});
    say(room, CAPTION_NOT_NOW, {_thought("Not now!")});
    say(room, CAPTION_TELEPHONE,
        {{.text = "It still works. I had better write down what\nI know.",
          .speaker = CAPTION_KESRA,
          .actionId = THING_TELEPHONE}});
    say(room, CAPTION_PUMP,
        {_thought("Somebody has switched it on. It would fill a\ncan in a minute."),
         _thought("The can is full.", 1)});
    // CAPTION_FILLS is the scene with its cues and CAPTION_FILLED the single line. Both carry
    // THING_GASOLINE, the first in a last step without words, so that the thing comes after she
    // has spoken.
    say(room, CAPTION_FILLS,
        {goesOn(),
         _kesra("Twenty liters. Nobody strike a match."),
         {.text = "", .cue = CUE, .actionId = THING_GASOLINE}});
    say(room, CAPTION_FILLED,
        {{.text = "Twenty liters.", .speaker = CAPTION_KESRA, .actionId = THING_GASOLINE}});
    say(room, CAPTION_CAR, {_thought("Somebody has left a car here. Locked.")});
    say(room, CAPTION_CAR_OPEN, {_thought("The key turns. The engine doesn't.")});
    say(room, CAPTION_CAR_LATER, {_thought("It won't start. Not for me.")});

    // The views carry the story here: from the store to the fire in the dark, to both of them, to
    // the target, and back to the dark when more come. VIEW_IN_DARK is also the one in which the
    // lit iron is drawn.
    say(room, CAPTION_ENCOUNTER,
        {{.text = "", .view = VIEW_STORE, .minFrames = 50},
         _kesra("Something burns there.", 60, VIEW_IN_DARK),
         goesOn(100),
         darroSaysOnCue("Stand still. I have it.", 90, VIEW_OF_BOTH),
         goesOn(100, VIEW_OF_TARGET),
         goesOn(45),
         darroSaysOnCue("There are more!", 50, VIEW_IN_DARK),
         goesOn(5)});
    say(room, CAPTION_AFTER_FIGHT,
        {_kesra("That was my car.", 0, VIEW_IN_DARK), darroSaysOnCue("They hate whatever has a lamp on it."),
         _kesra("Then I need another one.", 0, VIEW_TALK),
         darroSaysOnCue("Dunmo's, as I said. He sleeps in his junk\nyard."),
         darroSaysOnCue("I'll keep the road, so that nothing follows\nyou."),
         darroSaysOnCue("The telephone beside the store still works,\nif you "
                        "want to tell somebody."),
         _kesra("I'll tell them that you say hello."), goesOn()});
    say(room, CAPTION_COMPANION,
        {darroSaysOnCue("Nothing has come past me. Go and see the\nold man."), goesOn()});
}

void _addActions(RoomPlan& room) {
    // What parameter0 means depends on parameter1: with TO_ROOM, the default, it is a command or
    // action for the room's code, otherwise a caption's number.
    const auto add = [&room](PlanPoint at, float width, float depth, u16 control, u8 parameter0,
                             u8 parameter1 = TO_ROOM, PlanStates states = 0) {
        room.actions.push_back({.middle = at,
                                .width = width,
                                .depth = depth,
                                .control = control,
                                .parameter0 = parameter0,
                                .parameter1 = parameter1,
                                .facing = FACING_THE_MIDDLE,
                                .states = states});
    };
    constexpr u16 LOOK = DIRECTION_ACTION_CAPTION | DIRECTION_CONTROL_OUTSIDE_BATTLE;
    add(COMPANION, 1700, 1700, DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_OUTSIDE_BATTLE, ACTION_COMPANION);
    add({PUMPS.x - 750, PUMPS.z}, 1900, 3000, LOOK, COMMAND_PUMP);
    // The same rectangle twice, with states that exclude each other. The wreck shows its caption
    // directly; the whole car sends COMMAND_CAR instead, so that the room's code can choose
    // between the captions for locked, open and later.
    add(CAR, 3400, 5200, LOOK, CAPTION_WRECK, CAP_EVENT_ACTION_CAPTURE, NOT_LATER);
    add(CAR, 3400, 5200, LOOK, COMMAND_CAR, TO_ROOM, LATER);
    // Here the can is filled.
    room.actions.push_back({.middle = {PUMPS.x - 750, PUMPS.z},
                            .width = 2400,
                            .depth = 3400,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = TO_ROOM,
                            .parameter1 = TO_ROOM});
}

// --- The way of Darro's red spot over the car, by frame. x is odd while it is dark.

std::vector<u8> _spotsWay() {
    constexpr s32 FRAMES = 100;
    constexpr float TURN = 2 * std::numbers::pi_v<float>;
    std::vector<SVECTOR> way;
    for (s32 frame = 0; frame != FRAMES; frame++) {
        const float share = static_cast<float>(frame) / FRAMES;
        // Lit in frames 0 to 2 and again in 7 and 8 of every 34, a double blink. Over the 100
        // frames that makes 15 lit ones.
        const bool isLit = frame % 34 < 3 || (frame % 34 > 6 && frame % 34 < 9);
        const s32 x = std::lround(900 * std::sin(TURN * 1.25f * share) - 200 * share);
        // Clearing the lowest bit makes x even, also below zero, and leaves that bit free for the
        // dark mark, at the cost of one unit at most. Frame 20 has x = 900 - 40 = 860 and is dark,
        // so the record is 861, 403, 80.
        way.push_back(shortVector((x & ~1) | (isLit ? 0 : 1),
                                  std::lround(250 + 260 * std::sin(TURN * 2 * share)),
                                  std::lround(260 * std::cos(TURN * share))));
    }
    return discRecords(way);
}

RoomPlan _gasStation() {
    // yard() has to come first: the helpers below look up its views and add to its lists. Here the
    // store's view ends at 7000, short of where the pumps' view begins, which gives the plan one
    // more boundary.
    RoomPlan room = yard(STAGE_SALTREACH_NIGHT, {.car = VIEW_CAR,
                                                 .yard = VIEW_YARD,
                                                 .store = VIEW_STORE,
                                                 .town = VIEW_TOWN,
                                                 .pumps = VIEW_PUMPS,
                                                 .storeEnds = 7000,
                                                 .yardEnds = 11900});
    room.sky = Sky::DESERT_NIGHT;
    room.ambient = {0.05f, 0.056f, 0.085f};
    // Number 1 is free for this entry because the doors made by yard() take 2 and 3.
    room.entries = {{.number = 1, .at = {14158, -4900}, .yaw = 3072, .view = VIEW_CAR}};
    _addLamps(room);
    _addWreck(room);
    _addLitIron(room);
    putUpCar(room, {.at = CAR, .yaw = 2048, .paint = color(70, 92, 84), .states = LATER});
    _addBalcony(room);
    _addViews(room);
    _addCaptions(room);
    _addActions(room);
    std::vector<PlanThing> lying =
        things(INVENTORY_ITEM_9MM_HYDRA, "Hollow rounds, more than I can carry. START\nloads them.");
    // Lies in the middle of the area where the can is filled, and is added to the same list as the
    // things of the day so that one call places them all.
    lying.push_back({.number = THING_GASOLINE,
                     .kind = INVENTORY_COLLECTION_ID_GASOLINE,
                     .at = {PUMPS.x - 750, PUMPS.z},
                     .state = AREA_OBJECT_PRESENT | AREA_OBJECT_PLACE_PROMPT});
    addThings(room, lying);
    room.tables["saltreach_night_gas_station_motion_0AFC0"] = _spotsWay();
    constexpr float HALF = 320;
    // A square 640 wide around Darro's place, closed by naming the first corner again at the end.
    // His action reaches 530 beyond it on each side, so she can speak to him without getting
    // through.
    addBarrier(room, "saltreach_night_gas_station_collision_0B300",
               {.line = {{COMPANION.x - HALF, COMPANION.z - HALF},
                         {COMPANION.x + HALF, COMPANION.z - HALF},
                         {COMPANION.x + HALF, COMPANION.z + HALF},
                         {COMPANION.x - HALF, COMPANION.z + HALF},
                         {COMPANION.x - HALF, COMPANION.z - HALF}},
                .height = 1800});
    room.hints = {{OBJECTIVE_NIGHT_GAS_STATION_REACHED,
                   "Darro keeps the road. The old man in the\njunk yard mends cars."},
                  {OBJECTIVE_NIGHT_FUEL_CAN_FILLED, "The can is full. Dunmo waits for it in his\ngarage."}};
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_9MM_PB, INVENTORY_ITEM_RECOVERY_1},
         .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 3, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gGasStation(_gasStation);

// --- Side by side they look at what is left of her car, and turn to each other as they talk.

template <SideGesture GESTURE> RecordArrays _hers() {
    constexpr float TO_DARRO = -88;
    return sideTalk(GESTURE, TO_DARRO);
}
template <SideGesture GESTURE> RecordArrays _his() {
    constexpr float TO_KESRA = 89;
    return withStillPart(sideTalk(GESTURE, TO_KESRA));
}
const ClipContent _gClips[] = {
    {"_gNightStationPlayerTalkClip", _hers<SideGesture::EXPLAINS>},
    {"_gNightStationPlayerNodClip", _hers<SideGesture::NODS>},
    {"_gNightStationDarroRestClip", _his<SideGesture::STANDS>},
    {"_gNightStationDarroTalkClip", _his<SideGesture::TALKS>},
    {"_gNightStationDarroExplainClip", _his<SideGesture::EXPLAINS>},
    {"_gNightStationDarroPointClip", _his<SideGesture::POINTS>},
    {"_gNightStationDarroNodClip", _his<SideGesture::NODS>},
};

// --- Saved games

std::vector<SavedGame> _makeGames() {
    // What both games share. Darro's schedule is left out, as the two set it differently.
    const SavedFlags night = flagsAfter(flagsAfterTower(), {{GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT},
                                                            {GAME_FLAG_COMPANION_2_SCHEDULE, 6},
                                                            GAME_FLAG_GENERAL_STORE_DOOR_UNLOCKED,
                                                            GAME_FLAG_NIGHT_SALOON_CUTSCENE_SEEN,
                                                            {GAME_FLAG_NIGHT_SALOON_TALK_PROGRESS, 2}});
    // Takes variant, warp, view, in another order than the place's fields. All three are u8, so a
    // swap would compile. The warps used below are entries of this room: 3 is the store's door, 1
    // the entry by the car.
    const auto at = [](u8 variant, u8 warp, u8 view) {
        return placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGasStation,
                       {.view = view, .warp = warp, .variant = variant});
    };
    return {{.card = "night",
             .name = "the gas station: a car burns",
             .location = at(1, 3, VIEW_STORE),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_ITEM_SP12, INVENTORY_ITEM_RECOVERY_2},
             .flags = flagsAfter(night, {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT},
                                         GAME_FLAG_GAS_STATION_MAIN_STREET_BLOCKED,
                                         GAME_FLAG_GENERAL_STORE_UNDERPASS_BLOCKED})},
            {.card = "night",
             .name = "the gas station: the can",
             .location = at(4, 1, VIEW_CAR),
             .items = {INVENTORY_COLLECTION_ID_JERRY_CAN},
             .flags = flagsAfter(night, {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_GAS_STATION},
                                         {GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, 2},
                                         GAME_FLAG_NIGHT_GAS_STATION_ENTERED,
                                         {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_NIGHT_FUEL_CAN_TAKEN}})}};
}
const SavedGameContent _gGames(_makeGames);

// --- What is heard: the fire crackles, a shot, and the others

double _listen(double seconds, bool isRight) {
    constexpr double TURN = 2 * std::numbers::pi, SHOT = 13.6;
    // The right ear hears the same noise 9 milliseconds ahead, which gives the sound width. The
    // shot's loudness goes by seconds instead, so it breaks out in both ears at once.
    const double time = seconds + (isRight ? 0.009 : 0.0);
    // The product of two slow noises must pass 0.25 to be heard: 0.8 * 0.7 leaves 0.31, 0.5 * 0.4
    // leaves nothing. That turns an even hiss into bursts with silence between.
    const double crackle = std::max(noiseAt(time, 19) * noiseAt(time + 5, 7) - 0.25, 0.0);
    // Only the upper half of a slow wave counts, so a howl swells and fades for about 2.4 seconds
    // and then rests as long; one begins at 3.5. The inner sine makes the 320 tone waver between
    // 300 and 340, five times a second.
    const double howl = std::max(std::sin(TURN * 0.21 * (time - 3.5)), 0.0) * 0.06 *
                        std::sin(TURN * 320 * time + 4 * std::sin(TURN * 5 * time));
    return 0.05 * noiseAt(time, 160) + 0.35 * crackle * noiseAt(time, 1900) + howl +
           0.7 * loudnessSince(seconds, SHOT, 0.09) * noiseAt(time, 900);
}
const SceneSoundContent _gEncounter({STAGE_SALTREACH_NIGHT, area::SaltreachGasStation, 3, 51, 18, _listen});

/// The pump, which runs, gurgles and stops
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachGasStation,
                      {{12, clack(200) + later(200, growl(90, 1200)) + later(1450, clack(260))}});
});

} // namespace
