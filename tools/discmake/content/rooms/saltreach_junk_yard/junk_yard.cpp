// The junk yard, by day and by night: a lane between heaps of wrecks and containers, from the garage's back
// door to the trailer coach.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/shapes.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/looks/sunlight.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <numbers>

namespace {

constexpr float WEST = -250, EAST = 22800, SOUTH = 0, NORTH = 4850;
// The first four follow the outline's corners in _room, and the coach's front is the inner wall
// after them. WALL_OF_GARAGE is the whole south side of the yard.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_OF_GARAGE, WALL_OF_COACH };
constexpr float GARAGE_DOOR_X = 5100;
constexpr float COACH_WEST = 19500, COACH_EAST = 22700, COACH_SOUTH = 250, COACH_NORTH = 2300;
constexpr float COACH_DOOR_X = 21640;
// WRECK places the car, the thing hidden in it and the spot from which it is looked at, so they
// move together. ROPE is where the rope lies, and its hook is placed relative to it.
constexpr PlanPoint ROPE = {900, 1150}, WRECK = {14300, 900};
constexpr float LEDGE = 1288; // onto which something drops by night
// The captions for the rope and the wreck name these numbers as actionId, and addThings gives them
// to the things themselves. A text with the wrong number would offer another thing.
constexpr u8 THING_ROPE = 26, THING_IN_WRECK = 28;

enum View : u8 {
    VIEW_DOOR = 1, // of the coach
    VIEW_CONTAINERS,
    VIEW_COACH,
    VIEW_LEDGE,
    VIEW_GARAGE,
    VIEW_BRASK,
    VIEW_BACK, // from the coach to the ledge
    VIEW_LANE,
};
// Where one view gives way to the next on the way east. The order has to stay rising, as _addViews
// pairs each line with the views on its two sides.
constexpr float GARAGE_ENDS = 5800, CONTAINERS_END = 10200, LANE_ENDS = 14100, LEDGE_ENDS = 18300;

enum Caption : u8 {
    CAPTION_OPENING = 1,
    CAPTION_DEPARTURE,
    CAPTION_FINISH,
    CAPTION_COACH_SHUT, // by night
    CAPTION_RETURN,
    CAPTION_ROPE,
    CAPTION_HEAPS,
    CAPTION_WRECK,
    CAPTION_WRECK_EMPTY,
    CAPTION_CRANE,
    CAPTION_WINDOW,
    CAPTION_ROPE_NOT_HERS,
    CAPTION_ENCOUNTER,
    CAPTIONS,
};

// --- What stands there

constexpr Finish SAND = {
    .pattern = Pattern::SAND, .color = color(168, 130, 88), .other = color(120, 90, 60), .size = 900};
constexpr Finish TIN = {
    .pattern = Pattern::PLANKS, .color = color(132, 120, 104), .other = color(92, 62, 44), .size = 160};
constexpr Finish RUST = {.color = color(122, 68, 40), .gloss = 0.05f};
constexpr Finish IRON = {.color = color(62, 56, 52), .gloss = 0.12f};
constexpr Finish HOLLOW = {.color = color(24, 22, 22)};
constexpr Finish SILVER = {.pattern = Pattern::PANELS,
                           .color = color(158, 162, 164),
                           .other = color(112, 116, 120),
                           .size = 1070,
                           .gloss = 0.35f};
constexpr Finish STRIPE = {.color = color(150, 60, 40), .gloss = 0.2f};
constexpr Finish RUBBER = {.color = color(28, 28, 30)};
constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(128, 96, 62), .other = color(70, 50, 34), .size = 200};
constexpr Finish PANE = {.color = color(44, 54, 60), .gloss = 0.5f};
constexpr Finish LIT_PANE = {.pattern = Pattern::GLOW, .color = color(255, 196, 108)};

// Tint is the one thing that varies, so containers, wrecks and ledge share the same dark second
// colour and grain.
constexpr Finish _paint(u32 tint) {
    return {
        .pattern = Pattern::PLANKS, .color = tint, .other = color(64, 48, 40), .size = 190, .gloss = 0.05f};
}
constexpr u32 PAINTS[] = {color(126, 62, 44), color(74, 94, 104), color(134, 110, 62), color(88, 100, 76),
                          color(112, 104, 96)};

// Turns the list of things into props of one plan. It keeps a reference to that plan, so it must
// not outlive it: _room uses it as a temporary and drops it after build(). Day and night differ
// here just in the sheet over the ledge and the panes of the coach.
class Yard {
public:
    Yard(RoomPlan& room, bool isNight) : mRoom(room), mIsNight(isNight) {}

    void build() {
        addGarage();
        addContainers();
        addHeaps();
        addLedge();
        fillNook();
        addCoach();
        addSmallThings();
    }

private:
    // Without a style the block also stands in her way. What is merely to be looked at gets its
    // style from seen(), which turns that off.
    void add(PlanPoint at, float width, float depth, float height, const Finish& finish,
             PropStyle style = {}) {
        mRoom.props.push_back(block(at.x, at.z, width, depth, height, finish, style));
    }
    /// In the picture only.
    static PropStyle seen(float above, s32 yaw = 0) { return {.above = above, .yaw = yaw, .blocks = false}; }

    /// A car without wheels and glass.
    void addWreck(PlanPoint at, s32 yaw, float above, u32 tint) {
        // From below: a body of 520, a dark cabin up to 950 and a roof that ends at 1010 above the
        // given height.
        const Finish paint = _paint(tint);
        add(at, 1650, 3600, 520, paint, seen(above, yaw));
        add(at, 1400, 1500, 430, HOLLOW, seen(above + 520, yaw));
        add(at, 1480, 1580, 60, paint, seen(above + 950, yaw));
        for (const float ahead : {-760.0f, 760.0f}) {
            // A yaw of 2048 is half a turn. The two end pieces have to be carried round the car's
            // middle by hand, because the yaw in their style turns each about itself: at 1024 the
            // sine is 1 and they lie 760 to either side along x.
            const float turn = static_cast<float>(yaw) * std::numbers::pi_v<float> / 2048;
            add({at.x + ahead * std::sin(turn), at.z + ahead * std::cos(turn)}, 1480, 70, 430, paint,
                seen(above + 520, yaw));
        }
    }

    void addGarage() {
        // With its middle at -1800 and a depth of 3600 the front lies exactly on z 0, the yard's
        // south wall, where the door is. The roof above it reaches 150 into the lane.
        add({4900, -1800}, 5600, 3600, 3200, TIN, seen(0));
        add({4900, -1700}, 5800, 3700, 160, RUST, seen(3200));
        add({7050, 30}, 900, 60, 900, PANE, seen(1100));
        // The arm of the lamp beside the door
        add({4021, 175}, 60, 420, 50, IRON, seen(2610));
    }

    /// Two rows, with nothing but wall to the lane.
    void addContainers() {
        const struct {
            float from, to, above;
            u32 paint;
        } rows[] = {{7900, 13700, 0, 0}, {8300, 12600, 2600, 2}};
        // The upper row rests on the lower one, so its 2600 is the height of a container. Each row
        // takes two neighbouring paints, which means its number must stay below the last index of
        // PAINTS.
        for (const auto& [from, to, above, paint] : rows) {
            const float middle = (from + to) / 2, wide = to - from;
            // The middle lies half a depth behind the wall's line, so the face is flush with it:
            // -1250 + 1250 = 0. That is why these needn't block, as the wall already does.
            add({middle, SOUTH - 1250}, wide, 2500, 2600, _paint(PAINTS[paint]), seen(above));
            add({middle + 300, NORTH + 1250}, wide, 2500, 2600, _paint(PAINTS[paint + 1]), seen(above));
        }
    }

    /// Like ribs against the sky. Each lies a little aside of the one below it.
    void addHeaps() {
        // Yaws near 1024, a quarter turn, lay the cars lengthwise along the lane's long sides.
        // Those near 0 do the same at its two ends.
        const struct {
            PlanPoint at;
            s32 yaw;
            s32 high;
        } heaps[] = {{{600, NORTH + 1100}, 900, 4},    {{3300, NORTH + 1000}, 1150, 3},
                     {{5900, NORTH + 1100}, 980, 5},   {{15900, NORTH + 1100}, 1100, 4},
                     {{18600, NORTH + 1000}, 960, 5},  {{21400, NORTH + 1100}, 1040, 3},
                     {{600, SOUTH - 1100}, 1100, 3},   {{15000, SOUTH - 1150}, 980, 3},
                     {{18700, SOUTH - 1250}, 1090, 4}, {{WEST - 1200, 1500}, 60, 4},
                     {{WEST - 1200, 4000}, 120, 3},    {{EAST + 1200, 3900}, 90, 4},
                     {{EAST + 1300, 900}, 30, 3}};
        u32 lot = 3;
        for (const auto& [at, yaw, high] : heaps) {
            // The cars are stacked 940 apart, but each is 1010 high, so it sinks 70 into the one
            // below and no gap shows between them.
            for (s32 i = 0; i != high; i++) {
                lot = lot * 5 + 1;
                const float aside = static_cast<float>(lot % 5) * 110 - 220;
                addWreck({at.x + aside, at.z - aside / 3}, yaw + static_cast<s32>(lot % 7) * 34 - 100,
                         static_cast<float>(i) * 940, PAINTS[lot % std::size(PAINTS)]);
            }
        }
    }

    void addLedge() {
        // This block stands in her way, as nothing marks it as seen only. It covers x 16350 to
        // 18250 and z 175 to 2325, and its top is the height that the strip, the crane and the
        // sheet build upon.
        add({17300, 1250}, 1900, 2150, LEDGE, _paint(PAINTS[1]));
        add({17300, 2330}, 1900, 20, 60, RUST, seen(LEDGE - 60));
        // A crane stands on it, with a lamp at its top.
        add({18200, 1335}, 130, 130, 4600 - LEDGE, IRON, seen(LEDGE));
        add({17200, 1335}, 2300, 110, 130, IRON, seen(4600));
        // The cable hangs from the jib's underside at 4600 down to 3100, and the weight below it
        // reaches up to 3110, so the two overlap by 10.
        add({16200, 1335}, 30, 30, 1500, IRON, seen(3100));
        add({16200, 1335}, 340, 340, 160, RUST, seen(2950));
        // A sheet of tin hangs over its edge. By night the room's code takes it away.
        constexpr u8 BATCH_OVER_LEDGE = 5;
        // The sheet spans 788 to 1408, from below the ledge's top at 1288 to above it, and hangs a
        // little before its face.
        PropStyle sheet = seen(LEDGE - 500);
        // By day it is an ordinary prop. By night it is tied to VIEW_BACK and gets a batch of its
        // own, so that it can be taken away without the rest of the picture.
        if (mIsNight) {
            sheet.coverIn = VIEW_BACK;
            sheet.batch = BATCH_OVER_LEDGE;
        }
        add({17900, 2380}, 900, 30, 620, TIN, sheet);
    }

    /// Between the ledge and the coach nobody would see her.
    void fillNook() {
        // The gap between ledge and coach runs from x 18250 to 19500. A block 1240 wide around
        // 18875 leaves 5 on either side, too little to enter. The wreck on top begins at the
        // block's height and is for the eye.
        constexpr PlanPoint NOOK = {18875, 1100};
        add(NOOK, 1240, 2180, 420, RUST);
        addWreck({NOOK.x, NOOK.z - 500}, 60, 420, PAINTS[3]);
    }

    void addCoach() {
        constexpr float ABOVE = 380, HIGH = 2050;
        const PlanPoint middle = {(COACH_WEST + COACH_EAST) / 2, (COACH_SOUTH + COACH_NORTH) / 2};
        // The 20 taken off keep the body behind the inner wall at z 2300: its front ends at 2290.
        // The stripe is 16 deeper and ends at 2298, so it stands out from the body and still stays
        // behind the wall's line.
        const float wide = COACH_EAST - COACH_WEST, deep = COACH_NORTH - COACH_SOUTH - 20;
        add(middle, wide, deep, HIGH, SILVER, {.above = ABOVE});
        add(middle, wide + 20, deep + 16, 170, STRIPE, seen(1150));
        add(middle, wide - 260, deep - 260, 110, SILVER, seen(ABOVE + HIGH));
        // Most of each wheel is behind its flank.
        add(middle, wide - 120, deep - 90, ABOVE, RUBBER);
        for (const float x : {COACH_WEST + 620, COACH_WEST + 1420}) {
            constexpr float HUB = 240;
            mRoom.props.push_back(globe(x, COACH_NORTH - 440, 500, RUBBER, {.above = HUB, .blocks = false}));
            mRoom.props.push_back(globe(x, COACH_NORTH - 80, 160, IRON, {.above = HUB, .blocks = false}));
        }
        // Both finishes are constants of the file, so the reference stays valid.
        const Finish& pane = mIsNight ? LIT_PANE : PANE;
        for (const float x : {COACH_WEST + 550, COACH_WEST + 1250}) {
            // The pane is 40 deep and its frame 36, so the pane stands 2 in front of it and isn't
            // swallowed. The frame is larger by 40 on every side.
            add({x, COACH_NORTH}, 460, 40, 430, pane, seen(1450));
            add({x, COACH_NORTH}, 540, 36, 510, STRIPE, seen(1410));
        }
        // The lamp on its roof stands on an arm.
        add({21108, 968}, 50, 50, 2451 - ABOVE - HIGH + 20, IRON, seen(ABOVE + HIGH));
        add({COACH_DOOR_X, COACH_NORTH + 330}, 1000, 560, 60, BOARDS, seen(0));
        // A flap below the door, for somebody small
        add({COACH_DOOR_X, COACH_NORTH + 62}, 420, 20, 420, RUBBER, seen(60));
    }

    void addSmallThings() {
        // The hook of the rope
        add({ROPE.x - 520, ROPE.z - 120}, 120, 120, 1500, BOARDS);
        add({ROPE.x - 420, ROPE.z - 120}, 260, 60, 60, IRON, seen(1300));
        putUpCar(mRoom, {.at = WRECK, .yaw = 1080, .paint = PAINTS[2]});
        for (const PlanPoint at : {PlanPoint{2700, 4480}, {3260, 4560}, {13900, 4480}, {19150, 4500}}) {
            mRoom.props.push_back(pillar(at.x, at.z, 270, 820, RUST));
        }
        // A stack's height follows from its number of tyres at 220 each, so 660 for three and 440
        // for two.
        for (const auto& [at, rounds] : {std::pair{PlanPoint{7450, 480}, 3}, {PlanPoint{8100, 420}, 2}}) {
            mRoom.props.push_back(pillar(at.x, at.z, 330, 220 * static_cast<float>(rounds), RUBBER));
        }
    }

    RoomPlan& mRoom;
    bool mIsNight;
};

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_DOOR, .from = {20300, -1700, 4500}, .at = {21600, -700, 2500}, .zoom = 210},
        {.number = VIEW_CONTAINERS, .from = {3414, -2122, 449}, .at = {6821, -712, 2376}, .zoom = 262},
        {.number = VIEW_COACH, .from = {16000, -2750, 4300}, .at = {20400, -600, 3000}, .zoom = 205},
        {.number = VIEW_LEDGE, .from = {11070, -2700, 3650}, .at = {13470, -930, 3330}, .zoom = 230},
        {.number = VIEW_GARAGE, .from = {9831, -3639, 1025}, .at = {4241, -271, 2800}, .zoom = 280},
        {.number = VIEW_BRASK, .from = {6400, -2000, 1450}, .at = {8350, -250, 2520}, .zoom = 230},
        {.number = VIEW_BACK, .from = {20200, -2600, 4500}, .at = {16200, -900, 1900}, .zoom = 220},
        {.number = VIEW_LANE, .from = {7710, -2100, 444}, .at = {12409, -169, 3105}, .zoom = 262},
    };
    // The line runs from south to north, so its left is the west. It crosses the whole lane, and
    // nobody can pass it without the view changing.
    const auto across = [&room](float x, View west, View east) {
        room.boundaries.push_back({.from = {x, SOUTH}, .to = {x, NORTH}, .left = west, .right = east});
    };
    across(GARAGE_ENDS, VIEW_GARAGE, VIEW_CONTAINERS);
    across(CONTAINERS_END, VIEW_CONTAINERS, VIEW_LANE);
    across(LANE_ENDS, VIEW_LANE, VIEW_LEDGE);
    across(LEDGE_ENDS, VIEW_LEDGE, VIEW_COACH);
}

// --- What is said, and where something happens

void _addTexts(RoomPlan& room) {
    // say() and the direct entries below store by number, so the size must be set first. The plans
    // for day and night then fill in the captions that differ.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_HEAPS,
        {kesraSays("Cars, three floors high. Every one of them\ncame here on its own wheels.")});
    say(room, CAPTION_CRANE, {kesraSays("A crane without a motor. He must turn it\nby hand.")});
    say(room, CAPTION_WRECK_EMPTY, {kesraSays("Nothing more below the seat.")});
    // Key 0 is the text before the night's cutscene on the main street has been seen, and key 1
    // the one after it. Both offer the same thing, so the tin can be taken either way.
    room.captions[CAPTION_WRECK] = {
        .head = {.kind = CAP_COMMAND_BY_FLAG, .flagLow = GAME_FLAG_NIGHT_MAIN_STREET_CUTSCENE_SEEN},
        .texts = {{.text = "A tin below the seat. Somebody wanted to\ncome back for it.",
                   .speaker = CAPTION_KESRA,
                   .actionId = THING_IN_WRECK},
                  {.text = "\"For the big one\", Dunmo has written on a\ntin below the seat.",
                   .key = 1,
                   .speaker = CAPTION_KESRA,
                   .actionId = THING_IN_WRECK}}};
}

/// From one side of the lane to the other: nobody comes by without it.
void _addStrip(RoomPlan& room, float x, u8 action) {
    // The strip reaches 250 to either side of x, so one at 6900 begins at 6650. It works by being
    // stepped on, without a button.
    room.actions.push_back({.middle = {x, (SOUTH + NORTH) / 2},
                            .width = 500,
                            .depth = NORTH - SOUTH,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = action});
}

RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachJunkYard};
    const bool isNight = stage == STAGE_SALTREACH_NIGHT;
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = 0;
    room.sky = isNight ? Sky::DESERT_NIGHT : Sky::DESERT_DAY;
    room.floor = SAND;
    // The coach's front isn't in this list. The four outer walls are, and behind them stand the
    // garage, the containers and the heaps.
    room.unseenWalls = {WALL_WEST, WALL_NORTH, WALL_EAST, WALL_OF_GARAGE};
    // The coach's front runs from east to west, so its door is measured from the east end: 22700 -
    // 21640 = 1060. The garage's wall runs the same way, which gives 22800 - 5100 = 17700.
    room.innerWalls = {{{COACH_EAST, COACH_NORTH}, {COACH_WEST, COACH_NORTH}}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_SAND}};
    room.doors = {{.wall = WALL_OF_GARAGE,
                   .at = EAST - GARAGE_DOOR_X,
                   .entry = 1,
                   .toArea = area::SaltreachGarage,
                   .toEntry = 2,
                   .view = VIEW_GARAGE},
                  {.wall = WALL_OF_COACH,
                   .at = COACH_EAST - COACH_DOOR_X,
                   .entry = 2,
                   .toArea = area::SaltreachTrailerCoach,
                   .toEntry = 1,
                   .view = VIEW_COACH,
                   .width = 900,
                   .leaf = STRIPE,
                   .frame = SILVER}};
    Yard(room, isNight).build();
    _addViews(room);
    _addTexts(room);
    // This spot and the one at the rope go to the room's own code. The heaps and the crane have
    // nothing to take or to decide and simply show their caption.
    addLook(room, WRECK, 3800, 3800, CAPTION_WRECK, FACING_THE_MIDDLE, TO_ROOM);
    addLook(room, {ROPE.x + 200, ROPE.z + 100}, 1500, 1500, CAPTION_ROPE, FACING_THE_MIDDLE, TO_ROOM);
    addLook(room, {2900, 4500}, 1800, 1800, CAPTION_HEAPS);
    addLook(room, {17300, 2300}, 1800, 1800, CAPTION_CRANE);
    addThings(room, {{THING_IN_WRECK, INVENTORY_ITEM_RECOVERY_3, WRECK}});
    return room;
}

// --- By day

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    addSunOnFigures(room, "room/saltreach_junk_yard/_gSaltreachJunkYard", {-1500, -3200, 1600},
                    {1500, 2500, -1000});
    addSunInPictures(room, {-2000, 18000}, 30000);
    room.ambient = {0.42f, 0.41f, 0.4f};
    // The night's strip uses 3, so the three numbers stay distinct across both plans.
    enum { ACTION_OPENING = 1, ACTION_AT_COACH };
    _addStrip(room, 6900, ACTION_OPENING);
    _addStrip(room, 19000, ACTION_AT_COACH);
    // VIEW_BRASK lies in no boundary, so the caption has to ask for it. The last line returns to
    // VIEW_CONTAINERS, the view that belongs to x 6900, where the strip lies.
    say(room, CAPTION_OPENING,
        told({kesraSays("A dog, and he isn't chained.", {.view = VIEW_BRASK}), quiet(30),
              kesraSays("Easy. I only want to talk to somebody."),
              kesraSays("He wants me to come along.", {.view = VIEW_CONTAINERS})}));
    say(room, CAPTION_DEPARTURE,
        told({quiet(20, VIEW_DOOR), kesraSays("So this is where you live."), quiet(20),
              kesraSays("A flap, just for him. I'll take the door.")}));
    say(room, CAPTION_FINISH,
        told({kesraSays("A trailer coach. Somebody is in there.", {.view = VIEW_DOOR}), quiet(30),
              kesraSays("He goes first, of course. After him, then.")}));
    // It ends in VIEW_COACH, the view of everything east of LEDGE_ENDS, so the picture is right
    // when she can walk again.
    say(room, CAPTION_RETURN,
        told({quiet(30, VIEW_DOOR), kesraSays("You have listened, haven't you?"),
              kesraSays("The rope. He knows where it hangs.", {.view = VIEW_COACH})}));
    // The key tells whether the rope is still there: 1 offers it, and 0 is the line for the empty
    // hook. The objects it asks about are the single one numbered THING_ROPE.
    room.captions[CAPTION_ROPE] = {
        .head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_ROPE, .objectCount = 1},
        .texts = {kesraSays("An empty hook. He had only one rope, and I\nhave taken it."),
                  {.text = "Dunmo's rope, of steel. It would hold a\ntruck.",
                   .key = 1,
                   .speaker = CAPTION_KESRA,
                   .actionId = THING_ROPE}}};
    say(room, CAPTION_ROPE_NOT_HERS, {kesraSays("Dunmo's rope. I had better ask him.")});
    // The rope is added here and not in _room, because by night there is none to take.
    addThings(room, {{.number = THING_ROPE, .kind = INVENTORY_COLLECTION_ID_WIRE_ROPE, .at = ROPE}});
    return room;
}
const RoomContent _gByDay(_byDay);

// --- By night

/// Where the game lets them shine.
void _addLamps(RoomPlan& room) {
    constexpr u32 LAMP = color(255, 202, 132), MOON = color(140, 168, 228);
    // This draws the glowing globe and gives no light. Each bulb needs an addLight of its own
    // beside it.
    const auto bulb = [&room](PlanPoint at, float above) {
        room.props.push_back(globe(at.x, at.z, 95, {.pattern = Pattern::GLOW, .color = LAMP},
                                   {.above = above, .blocks = false}));
    };
    // Here the light sits in the bulb itself. The post stands 60 further north and ends just below
    // the bulb's height, and it doesn't block her.
    for (const PlanPoint at : {PlanPoint{-46, 4605}, {10122, 4897}, {22683, 4106}}) {
        bulb(at, 2914);
        room.props.push_back(pillar(at.x, at.z + 60, 45, 2900, IRON, {.blocks = false}));
        addLight(room, at, 2914, LAMP, 0.95f, 900, 6200);
    }
    bulb({18200, 1335}, 4530);
    // The crane's light isn't at its bulb: it is moved 600 west and 1265 north, out over the lane.
    addLight(room, {17600, 2600}, 4400, LAMP, 0.9f, 900, 7400);
    bulb({21108, 968}, 2451);
    // The bulb is above the roof, behind the coach's front at z 2300. The light is placed at z
    // 2900 instead, where it falls on the ground before the door.
    addLight(room, {21300, 2900}, 2451, color(255, 160, 96), 0.7f, 900, 3600);
    room.props.push_back(block(4021, 210, 60, 320, 50,
                               {.pattern = Pattern::GLOW, .color = color(222, 228, 232)},
                               {.above = 2480, .blocks = false}));
    addLight(room, {4300, 600}, 2500, color(222, 228, 232), 0.8f, 900, 5200);
    // Three dim lights 6000 apart stand for the moon. They hang at 5200, higher than the crane,
    // and have nothing to show for themselves in the picture.
    addLight(room, {2000, 2500}, 5200, MOON, 0.35f, 900, 9000);
    addLight(room, {8000, 2200}, 5200, MOON, 0.45f, 900, 9000);
    addLight(room, {14000, 2600}, 5200, MOON, 0.45f, 900, 9000);
}

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    room.ambient = {0.05f, 0.058f, 0.09f};
    _addLamps(room);
    constexpr u8 ACTION_ENCOUNTER = 3;
    // The strip covers x 14350 to 14850, just past LANE_ENDS, so VIEW_LEDGE is already up when she
    // steps on it and the ledge is still ahead of her.
    _addStrip(room, 14600, ACTION_ENCOUNTER);
    say(room, CAPTION_COACH_SHUT, {kesraSays("\"In the garage\", says a note. He has left\nthe light on.")});
    // By day the same number holds a caption that looks for the rope. By night a plain line is
    // enough, and the spot laid in _room serves both.
    say(room, CAPTION_ROPE, {kesraSays("An empty hook. His rope still hangs over\nthe driveway.")});
    say(room, CAPTION_ROPE_NOT_HERS, {kesraSays("A hook, and no rope on it.")});
    say(room, CAPTION_WINDOW, {kesraSays("Light. He is still up.")});
    // The long pause is spent in VIEW_BACK, the same view to which the sheet over the ledge is
    // tied.
    say(room, CAPTION_ENCOUNTER,
        told({kesraSays("The crane swings. There is no wind."), quiet(90, VIEW_BACK), quiet(1)}));
    // The spot's middle, x 20400, is halfway between the coach's two windows at 20050 and 20750.
    addLook(room, {COACH_WEST + 900, COACH_NORTH + 500}, 1000, 1000, CAPTION_WINDOW);
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_9MM_HYDRA},
                     .forMedicineWheel = INVENTORY_ITEM_COLA},
                    {.variant = 2,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_COLA},
                    {.variant = 4, .items = {INVENTORY_ITEM_RECOVERY_3}}};
    return room;
}
const RoomContent _gByNight(_byNight);

/// It comes down on the container, then on the ground; and the wind.
const SoundBankContent _gSoundsByNight([] {
    using namespace sounds;
    return roomSounds(
        STAGE_SALTREACH_NIGHT, area::SaltreachJunkYard,
        {{9, clang(120, 500) + later(30, thud(60, 300))}, {10, thud(55, 420)}, {11, roar(340, 1.5f)}});
});

/// Brask leads her to Dunmo; and something drops onto the containers.
std::vector<SavedGame> _makeGames() {
    // What both games have behind them. Each then lays its own flags on top, so something that
    // holds for both belongs here.
    const SavedFlags town = {GAME_FLAG_MAIN_STREET_SCENE_SEEN,
                             GAME_FLAG_GARAGE_DUNMO_MET,
                             GAME_FLAG_MOTEL_ROOM_6_UNLOCKED,
                             {GAME_FLAG_WATER_TOWER_PROGRESS, 2},
                             {GAME_FLAG_WATER_TOWER_MECHANISM_STATE, 3},
                             GAME_FLAG_WATER_TANK_SCENE_SEEN,
                             GAME_FLAG_KITCHEN_WATER_TOWER_DOOR_UNLOCKED,
                             GAME_FLAG_SALOON_PARKING_LOT_DOOR_UNLOCKED,
                             GAME_FLAG_BREEZEWAY_FACTORY_DOOR_UNLOCKED,
                             GAME_FLAG_FACTORY_BARRIER_CLEARED,
                             GAME_FLAG_FACTORY_POWER_ON,
                             {GAME_FLAG_FACTORY_LAMP_PROGRESS, 2},
                             GAME_FLAG_GARAGE_JUNK_YARD_DOOR_PASSED};
    const SavedFlags withBrask = {{GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_JUNK_YARD},
                                  {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_BREEZEWAY_FACTORY_DOOR_OPENED}};
    const SavedFlags night = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT},
                              {GAME_FLAG_JUNK_YARD_PROGRESS, 2},
                              {GAME_FLAG_TRAILER_COACH_PROGRESS, 2},
                              {GAME_FLAG_DRIVEWAY_PROGRESS, 2}};
    // This one starts as variant 1 of the night room, the variant that the first entry of the
    // night's rewards is for.
    SavedGame stalkers = savedFight(
        "night", "the junk yard by night",
        placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachJunkYard, {.view = VIEW_GARAGE, .variant = 1}),
        INVENTORY_ITEM_M4A1_RIFLE);
    // The layers go from early to late: the tower, the town, then the night with its chapter and
    // progress.
    stalkers.flags = flagsAfter(flagsAfter(flagsAfterTower(), town), night);
    return {{.card = "desert",
             .name = "the junk yard",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachJunkYard, {.view = VIEW_GARAGE}),
             .flags = flagsAfter(flagsAfter(flagsAfterTower(), town), withBrask)},
            stalkers};
}
const SavedGameContent _gGames(_makeGames);

/// A coil, as it has been thrown down.
Figure _rope() {
    constexpr u32 STEEL = metal(142, 138, 130), HOOK = metal(96, 78, 60);
    // The hook comes first and the rings are joined to it one after the other, so everything ends
    // up as a single solid.
    Solid coil = limb({260, -24, 40}, {430, -14, 210}, 20, 26, HOOK, 5);
    constexpr s32 SIDES = 10;
    for (s32 turn = 0; turn != 3; turn++) {
        // Each turn is 26 narrower and lies 44 higher than the one before, since y points down:
        // radii 250, 224 and 198 at -26, -70 and -114.
        const float radius = 250 - 26 * static_cast<float>(turn), y = -26 - 44 * static_cast<float>(turn);
        const auto at = [&](s32 side) {
            const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(side) / SIDES;
            return Point{radius * std::cos(angle), y, radius * std::sin(angle)};
        };
        // Each ring is ten straight pieces of 36 degrees. The last one asks for at(10), which is a
        // full turn and so the place of at(0), and this closes the ring.
        for (s32 side = 0; side != SIDES; side++) {
            coil = joined({coil, limb(at(side), at(side + 1), 25, 25, STEEL, 4)});
        }
    }
    return {{0, {}, coil}};
}
const FigureContent _gRope("_gSaltreachJunkYardWireRopeModel", _rope);

} // namespace
