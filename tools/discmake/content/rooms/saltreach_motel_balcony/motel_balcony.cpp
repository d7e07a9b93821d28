// The motel's balcony: a walkway that turns along the house, high above the yard in which the burner stands
// by night. What it breaks is in the pictures of the fight only as long as it is whole.
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/looks/sunlight.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_motel_rooms/motel_front.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "rooms/saltreach_motel_balcony/balcony_effects.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

namespace {

// Room state 1, the one in which _addRailings puts up the railings.
constexpr PlanStates BEFORE = inStates(1);

// --- The place. The game counts on all of it.

constexpr float WEST = -7100, WALKWAY_EAST = -5200, EAST = 600, HOUSE = 9200, NORTH = 11100, SOUTH = -9000;
constexpr float WALKWAY_SOUTH = -5100, PASSAGE_WEST = -13000, PASSAGE_SOUTH = 900, PASSAGE_NORTH = 3100;
// Heights in the plan count upwards from the boards, so YARD is negative. The game's own y counts
// downwards from the yard, which puts the boards at -3200 there; adding FLOOR to such a y turns it
// into one that starts at the boards.
constexpr float FLOOR = 3200, YARD = -3200; // the one as the game has it, the other below it
constexpr float DOORWAY = -7400, DOORWAY_SOUTH = 3785, DOORWAY_NORTH = 4835; // out of which she comes
constexpr s16 GROUND_CLASS = 4;

constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(112, 80, 54), .other = color(64, 44, 30), .size = 260};
constexpr Finish PLASTER = {
    .pattern = Pattern::PANELS, .color = color(142, 112, 84), .other = color(96, 74, 56), .size = 1100};
constexpr Finish DADO = {
    .pattern = Pattern::PLANKS, .color = color(96, 104, 92), .other = color(56, 60, 52), .size = 150};
constexpr Finish SAND = {
    .pattern = Pattern::TILES, .color = color(96, 80, 62), .other = color(78, 64, 50), .size = 900};
constexpr Finish RAILING = {
    .pattern = Pattern::PLANKS, .color = color(148, 104, 66), .other = color(70, 48, 32), .size = 130};

// --- What the burner breaks: a piece of the railing for each section, by the batches of the fight's pictures

enum FightPicture : u8 { ABOVE_YARD = 9, FROM_CORNER = 10, ALONG_WALKWAY = 14 };

// The railing's middle line. It runs along one axis, and from must hold the smaller coordinates,
// since _addRailing takes to minus from as the size. The three numbers are batches in the views of
// FightPicture.
struct Section {
    PlanPoint from, to;
    u8 aboveYard, fromCorner, alongWalkway; // 0 where it isn't seen
};
// The index of an entry is its section's number, so the order must stay. Batches count separately
// in each view: section 5 has batch 4 both from the corner and along the walkway.
constexpr Section _gSections[] = {
    {{-5200, 8300}, {-5200, 9200}, 6, 1, 0},   // 0, where it slams her down
    {{-5200, -2400}, {-5200, -600}, 13, 8, 0}, // 1, where it throws her
    {{-9000, 3050}, {-7200, 3050}, 11, 0, 5},  // 2, which burns
    {{-2000, HOUSE}, {0, HOUSE}, 4, 2, 0},     // 3 to 8, under its hand
    {{-5100, HOUSE}, {-2000, HOUSE}, 5, 3, 0}, {{-5200, 6000}, {-5200, 8300}, 7, 4, 4},
    {{-5200, 3000}, {-5200, 6000}, 9, 5, 3},   {{-5200, 0}, {-5200, 3000}, 10, 6, 2},
    {{-5200, -5000}, {-5200, -2500}, 0, 7, 1},
};

void _addRailing(RoomPlan& room, const Section& section, const PropStyle& style) {
    constexpr float HEIGHT = 820, THICK = 70;
    // Copied so that the caller's states or cover settings are kept, while blocking is turned off
    // for every railing.
    PropStyle where = style;
    where.blocks = false;
    // A section has no extent across its line, so that side is raised to THICK. Section 0 becomes
    // 70 wide and 900 deep, with its middle at z 8750.
    const float width = std::max(section.to.x - section.from.x, THICK),
                depth = std::max(section.to.z - section.from.z, THICK);
    room.props.push_back(block((section.from.x + section.to.x) / 2, (section.from.z + section.to.z) / 2,
                               width, depth, HEIGHT, RAILING, where));
}

void _addRailings(RoomPlan& room) {
    for (const Section& section : _gSections) {
        _addRailing(room, section, {.states = BEFORE});
    }
}
// One piece for each view in which a section has a batch, so that the views can be handled apart:
// the nine sections give 21 pieces. A batch of 0 adds nothing.
void _addBreakableRailings(RoomPlan& room) {
    for (const Section& section : _gSections) {
        const std::pair<u8, u8> covers[] = {{ABOVE_YARD, section.aboveYard},
                                            {FROM_CORNER, section.fromCorner},
                                            {ALONG_WALKWAY, section.alongWalkway}};
        for (const auto& [view, batch] : covers) {
            if (batch) {
                _addRailing(room, section, {.coverIn = view, .batch = batch});
            }
        }
    }
}

/// By night there is light in room 6, and in the loft.
void _addWindows(RoomPlan& room, bool isNight) {
    // ROOM_6 and LOFT are compared exactly with the positions in the motel's window lists. If a
    // window is moved there, its number must follow here, or it stays dark at night.
    constexpr float ABOVE = 900, ROOM_6 = 6500, LOFT = -700;
    for (const float z : motel::WINDOWS_WEST) {
        motel::putUpFrontWindow(room, {{WEST, z}, ABOVE, motel::FrontFaces::EAST, isNight && z == ROOM_6});
    }
    for (const float x : motel::WINDOWS_NORTH) {
        motel::putUpFrontWindow(room, {{x, NORTH}, ABOVE, motel::FrontFaces::SOUTH, isNight && x == LOFT});
    }
}

// --- Its pictures: those of the fight look at her past the burner's side, or over the yard at both

constexpr Point CORNER = {-6950, -6500, 10900}, OVER_CORNER = {-3300, -1750, 7400};
constexpr Point NORTH_END = {-3500, -7000, 9500}, OVER_MIDDLE = {-5150, -4300, 3700};
constexpr Point MIDDLE = {-5800, -6350, 5700}, OVER_SOUTH = {-4400, -3750, -2400};

/// Told as the game has them.
void _addView(RoomPlan& room, u8 number, Point from, Point at, s32 zoom = 190, u8 state = 1) {
    // From the game's heights to the plan's: CORNER has y -6500, which becomes -3300, that is 3300
    // above the boards.
    from.y += FLOOR;
    at.y += FLOOR;
    room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom, .state = state});
}

// Views 4 to 6 are drawn in state 1 by day and by night. The two of the passage take the state
// that the caller gives.
void _addViews(RoomPlan& room, u8 stateOfPassage) {
    _addView(room, 4, {-2500, -6600, 2000}, {-3400, -3700, 10000}, 250); // from above the yard
    _addView(room, 5, {-700, -8900, 5300}, {-7000, -3900, 5300}, 275);   // so that the door of room 6 is seen
    _addView(room, 6, MIDDLE, OVER_SOUTH, 165);
    _addView(room, 7, {-12600, -6000, 2900}, {-7600, -4000, 1900}, 190, stateOfPassage);
    _addView(room, 8, {-7300, -5900, 1100}, {-12000, -3500, 2300}, 190, stateOfPassage);
    // Left and right are meant as one goes from the first point to the second. The first line runs
    // east, so view 4 lies north of z 7600 and view 5 south of it. The lines chain the views from
    // 4 to 8, from the walkway's northern end down to the passage's far end.
    room.boundaries = {
        {.from = {WEST, 7600}, .to = {WALKWAY_EAST, 7600}, .left = 4, .right = 5},
        {.from = {WEST, 3155}, .to = {WALKWAY_EAST, 3155}, .left = 5, .right = 6},
        {.from = {WEST + 100, PASSAGE_NORTH}, .to = {WEST + 100, PASSAGE_SOUTH}, .left = 6, .right = 7},
        {.from = {-9900, PASSAGE_NORTH}, .to = {-9900, PASSAGE_SOUTH}, .left = 7, .right = 8},
    };
}

/// Somebody runs below the walkway, and lamps shine there: the pictures of the fight have room for it.
constexpr u8 BELOW_WALKWAY = 4, BURNER_FAR_OFF = 5, BURNER_COMES = 6;
// The states whose pictures look under the boards. The passage, its posts and its lamps are tied
// to them and stay out of the ordinary views.
constexpr PlanStates SEEN_BELOW = inStates(BELOW_WALKWAY, BURNER_FAR_OFF, BURNER_COMES);
void _addPassageBelow(RoomPlan& room) {
    constexpr float THICK = 200, POSTS = WALKWAY_EAST - 120;
    // Digs the ground down to the yard and lays a slab in place of the floor that is lost. The
    // slab reaches from -200 to 0, so its top is level with the boards around it.
    const auto open = [&room](PlanPoint from, PlanPoint to) {
        room.shafts.push_back({.from = from,
                               .to = to,
                               .west = YARD,
                               .east = YARD,
                               .finish = SAND,
                               .surface = GROUND_CLASS,
                               .states = SEEN_BELOW});
        room.props.push_back(block((from.x + to.x) / 2, (from.z + to.z) / 2, to.x - from.x, to.z - from.z,
                                   THICK, BOARDS, {.above = -THICK, .blocks = false, .states = SEEN_BELOW}));
    };
    // Two rectangles make the walkway's L: the long arm in the west, and the northern one from
    // where the first ends to EAST.
    open({WEST, WALKWAY_SOUTH}, {WALKWAY_EAST, NORTH});
    open({WALKWAY_EAST, HOUSE}, {EAST, NORTH});
    const auto post = [&room](float x, float z) {
        room.props.push_back(block(x, z, 180, 180, -YARD - THICK, RAILING,
                                   {.above = YARD, .blocks = false, .states = SEEN_BELOW}));
    };
    // Five posts, at z -4700, -1300, 2100, 5500 and 8900. Each is 3000 high, from the yard to the
    // underside of the slab.
    for (float z = WALKWAY_SOUTH + 400; z < HOUSE; z += 3400) {
        post(POSTS, z);
    }
    post(-2600, HOUSE + 120);
    post(EAST - 180, HOUSE + 120);
    // The burner is taller than those whom the pictures cover by themselves.
    constexpr u8 IT_COMES = 19;
    // Unseen pieces that do nothing but cover in view 19, the view which _addViewsOfFight draws in
    // the state BURNER_COMES. Number and state must agree with that call.
    const auto cover = [&room](PlanPoint at, float width, float depth, float above, float height) {
        room.props.push_back(block(at.x, at.z, width, depth, height, {},
                                   {.above = above,
                                    .blocks = false,
                                    .isSeen = false,
                                    .coverIn = IT_COMES,
                                    .states = inStates(BURNER_COMES)}));
    };
    // The third post of the row, at z 2100. The piece is 10 thicker than the post, so it encloses
    // it; if the posts' spacing changes, this must change too.
    cover({POSTS, WALKWAY_SOUTH + 400 + 2 * 3400}, 190, 190, YARD, -YARD - THICK);
    // The slab from z -4000 to 4000, a little wider than the walkway and reaching 20 below the
    // boards' underside.
    cover({(WEST + WALKWAY_EAST) / 2, 0}, WALKWAY_EAST - WEST + 20, 8000, -THICK - 20, THICK + 20);
}

/// Where the game has them shine: below the walkway, and over the yard's southern end.
void _addLampsBelow(RoomPlan& room) {
    constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(214, 218, 210)},
                     GLOBE = {.pattern = Pattern::GLOW, .color = color(255, 206, 140)},
                     SHADE = {.color = color(70, 66, 60)};
    // Gives each lamp's light the same colour and reach and ties it to the states from below, as
    // its fitting is.
    const auto shine = [&room](PlanPoint at, float above, float power) {
        addLight(room, at, above, color(255, 214, 160), power, 900, 4600).states = SEEN_BELOW;
    };
    // The tubes hang 330 below the boards. Each glowing box spans -360 to -300, and its shade
    // fills the gap from there to the slab's underside at -200. The light sits at -450, clear of
    // the box.
    constexpr float TUBES = -2870 + FLOOR, LONG = 1200;
    for (const auto& [at, isAlongX] : {std::pair{PlanPoint{-1530, 10010}, true},
                                       {PlanPoint{-6010, 2450}, false},
                                       {PlanPoint{-6010, -3545}, false}}) {
        const float width = isAlongX ? LONG : 80, depth = isAlongX ? 80 : LONG;
        addBox(room, at, width, depth, -TUBES - 30, 60, TUBE, false, 0, SEEN_BELOW);
        addBox(room, at, width + 50, depth + 50, -TUBES + 30, TUBES - 230, SHADE, false, 0, SEEN_BELOW);
        shine(at, -TUBES - 120, 0.8f);
    }
    // 1500 below the boards. Globe and light share the height.
    constexpr float GLOBES = -1700 + FLOOR;
    for (const PlanPoint at : {PlanPoint{-4140, 10930}, {-6910, 10650}, {-6910, 6660}, {-6910, -3150}}) {
        room.props.push_back(
            globe(at.x, at.z, 80, GLOBE, {.above = -GLOBES, .blocks = false, .states = SEEN_BELOW}));
        shine(at, -GLOBES, 0.6f);
    }
    constexpr PlanPoint OVER_YARD = {-300, -4355};
    constexpr PlanStates ALWAYS = 0;
    addBox(room, OVER_YARD, 70, 520, -10, 60, TUBE, false, 0, ALWAYS);
    // The arm spans z -5155 to -4055 above the tube. The pole of the next line stands at its
    // southern end and rises from the yard to 120, just past the arm's top at 110.
    addBox(room, {OVER_YARD.x, OVER_YARD.z - 250}, 50, 1100, 60, 50, SHADE, false, 0, ALWAYS);
    addBox(room, {OVER_YARD.x, OVER_YARD.z - 800}, 140, 140, YARD, 120 - YARD, RAILING, false, 0, ALWAYS);
}

/// The burner itself has no shadow but that of its arms, on the boards. Two scenes show its feet from afar:
/// there it would float, so their pictures have one where it stands.
void _addShadowOfBurner(RoomPlan& room, PlanPoint at, u8 state) {
    constexpr u32 RINGS = 9;
    constexpr float WIDEST = 2000, STEP = 130, THICK = 2;
    // Nine flat discs on one spot, each 130 smaller and 2 higher than the last, so that every ring
    // shows and the shadow darkens inwards. The shade goes from 91 down to 19. The ring is
    // unsigned: a twelfth would wrap the shade round to a huge number.
    for (u32 ring = 1; ring <= RINGS; ring++) {
        const auto inner = static_cast<float>(ring);
        Finish dark = SAND;
        dark.color = shaded(SAND.color, 100 - 9 * ring);
        dark.other = shaded(SAND.other, 100 - 9 * ring);
        room.props.push_back(pillar(at.x, at.z, WIDEST - STEP * inner, THICK * inner, dark,
                                    {.above = YARD, .blocks = false, .states = inStates(state)}));
    }
}

void _addViewsOfFight(RoomPlan& room) {
    // Views take the state BELOW_WALKWAY unless told otherwise, so that the passage and its lamps
    // are in them.
    const auto add = [&room](u8 number, Point from, Point at, s32 zoom = 190, u8 state = BELOW_WALKWAY) {
        _addView(room, number, from, at, zoom, state);
    };
    add(FROM_CORNER, CORNER, OVER_CORNER, 130);
    add(ABOVE_YARD, NORTH_END, OVER_MIDDLE, 170);
    add(ALONG_WALKWAY, MIDDLE, OVER_SOUTH, 165);
    // Its holds
    add(11, {-7600, -6100, 8400}, {-3500, -5000, 5500}, 230);
    add(12, {-6900, -5200, 300}, {-2600, -5000, 5600});
    add(20, {-3300, -5600, 9500}, {-6500, -3500, 10700});
    add(23, {-5500, -5400, -4600}, {-6600, -3500, -700});
    add(24, {-7400, -10500, 4600}, {-2500, -8700, 8600}, 230);
    // Its scenes
    add(16, {-6900, -5200, 8800}, {-6100, -3600, 0});
    // Close enough to lose its feet: it stands on the yard, not on the boards.
    add(17, {-5600, -4700, -900}, {-8000, -5600, -8900}, 255);
    // This view and 19 have states of their own because the shadow lies elsewhere in each. In a
    // shared state both shadows would be in both pictures.
    add(18, {300, -900, -600}, {-3600, -3600, -9500}, 170, BURNER_FAR_OFF);
    _addShadowOfBurner(room, {-5904, -10310}, BURNER_FAR_OFF);
    add(19, {-6900, -1100, 4700}, {-4000, -3600, -4500}, 170, BURNER_COMES);
    _addShadowOfBurner(room, {-1870, -4050}, BURNER_COMES);
    add(21, {-4900, -700, -700}, {-3800, -1000, 2200});
    add(22, {-5300, -4900, 1900}, {-7000, -3900, 4500});
    add(29, {-6700, -4900, 1300}, {-2900, -3000, -5200}, 170);
    add(36, {-6900, -4900, 8300}, {-1800, -4600, 4300}, 170);
    add(37, {-6950, -6300, 700}, {-2200, -3300, 4100}, 155);
    add(39, {-4300, -900, -300}, {-6000, -2700, 2700});
    // Maps each view number, less one, to the view shown for it. It starts with every view as
    // itself, up to 39, the highest number used here; then 4, 5 and 6 give way to the three views
    // with breakable railings. The walkway's boundaries can thus stay as they are in the fight.
    std::vector<u8> fight(39);
    std::iota(fight.begin(), fight.end(), u8{1});
    fight[4 - 1] = FROM_CORNER;
    fight[5 - 1] = ABOVE_YARD;
    fight[6 - 1] = ALONG_WALKWAY;
    room.viewMaps = {{}, fight, fight};
}

// What day and night share. Both callers start from it and add sky, light, views and further
// texts.
RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachMotelBalcony};
    // Wall n runs from point n to the next one, counted from 0, and the doors and unseen walls
    // below refer to these numbers. A point put in between shifts all that follow.
    room.outline = {{WEST, SOUTH},
                    {WEST, PASSAGE_SOUTH},
                    {PASSAGE_WEST, PASSAGE_SOUTH},
                    {PASSAGE_WEST, PASSAGE_NORTH},
                    {WEST, PASSAGE_NORTH},
                    {WEST, DOORWAY_SOUTH},
                    {DOORWAY, DOORWAY_SOUTH},
                    {DOORWAY, DOORWAY_NORTH},
                    {WEST, DOORWAY_NORTH},
                    {WEST, NORTH},
                    {EAST, NORTH},
                    {EAST, SOUTH}};
    room.level = FLOOR;
    room.height = 0;
    room.floor = BOARDS;
    room.steps = STEPS_ON_BOARDS;
    room.walls = PLASTER;
    room.wainscot = 640;
    room.wainscotFinish = DADO;
    // The sides towards the open yard, east and south.
    room.unseenWalls = {10, 11};
    // Two rectangles sink the ground to the yard and leave the L of the walkway standing at its
    // own height. The second fills the corner south of the walkway's end.
    room.banks = {
        {{WALKWAY_EAST, SOUTH}, {EAST, HOUSE}, YARD, YARD, SAND, GROUND_CLASS},
        {{WEST, SOUTH}, {WALKWAY_EAST, WALKWAY_SOUTH}, YARD, YARD, SAND, GROUND_CLASS},
    };
    // The place of a door is measured along its wall from the wall's first point. Wall 6 is the
    // back of the doorway, 1050 long, so 525 is its middle; on wall 8, 3300 from z 4835 gives z
    // 8135.
    room.doors = {
        {.wall = 6, .at = 525, .entry = 1, .toArea = area::SaltreachMotelRoom6, .toEntry = 1, .view = 5},
        {.wall = 8, .at = 3300, .entry = 2, .toArea = area::SaltreachMotelRoom5, .toEntry = 1, .view = 4},
        {.wall = 9, .at = 4200, .entry = 3, .toArea = area::SaltreachMotelLoft, .toEntry = 1, .view = 4},
        {.wall = 2, .at = 1100, .entry = 4, .toArea = area::SaltreachParkingLot, .toEntry = 5, .view = 8},
    };
    _addWindows(room, stage == STAGE_SALTREACH_NIGHT);
    _addRailings(room);
    say(room, 2, "The loft. Locked, and nobody answers.");
    say(room, 4, "Room 5. Locked, and not the one I want.");
    say(room, 6, "Number 6: this is mine.");
    return room;
}

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    room.sky = Sky::DESERT_DAY;
    room.ambient = {0.42f, 0.41f, 0.4f};
    addSunInPictures(room, {9000, -5000}, 32000);
    _addViews(room, 1);
    // Caption 3 has two texts, and the flag of the garage in its head chooses between them.
    room.captions[3].head = {.kind = CAP_COMMAND_BY_FLAG, .flagLow = GAME_FLAG_GARAGE_DUNMO_MET};
    say(room, 3,
        {kesraSays("Number 6. Locked. Somewhere in this town\nsomebody hammers: I will ask him."),
         kesraSays("Number 6. Dunmo has the key, in his\ngarage.", {.key = 1})});
    return room;
}
const RoomContent _gByDay(_byDay);

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    room.sky = Sky::DESERT_NIGHT;
    // Must come after _room, which fills the list: a door added later would stay open in battle.
    for (PlanDoor& door : room.doors) {
        door.isShutInBattle = true; // the burner wouldn't come back
    }
    // In front of room 6: z 4310 is the middle of the doorway, and x lies 450 out from the wall.
    // Numbers 1 to 4 belong to the doors.
    room.entries = {{.number = 5, .at = {-6650, 4310}, .yaw = 1024, .view = 5}}; // out of her dream
    room.ambient = {0.16f, 0.15f, 0.19f};
    // Where the game has them shine: beside her door, at the walkway's ends, and in the passage
    for (const PlanPoint at :
         {PlanPoint{-6930, 5150}, {-6930, 3870}, {-6930, -3150}, {-3150, 10920}, {-10200, 2920}}) {
        constexpr u32 LIGHT = color(255, 190, 120);
        constexpr float ABOVE = 1650;
        // The three lamps at x -6930 hang on the west wall, 170 out from it, and face east; the
        // other two hang on walls that face south. A lamp moved along x needs this test changed
        // with it.
        motel::putUpFrontLamp(room, at, ABOVE,
                              at.x == -6930 ? motel::FrontFaces::EAST : motel::FrontFaces::SOUTH,
                              {.pattern = Pattern::GLOW, .color = LIGHT});
        room.lamps.push_back({.x = at.x,
                              .z = at.z,
                              .above = ABOVE,
                              .color = LIGHT,
                              .power = 0.95f,
                              .inner = 1500,
                              .outer = 8000,
                              .radius = 0});
    }
    // A tube shines over the yard, on an arm.
    constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(206, 214, 220)};
    // The arm reaches from the walkway's edge at z 9200 out to 8300, with its underside at -60.
    // The tube's top is at -60 as well, so it hangs directly beneath.
    room.props.push_back(block(-160, 8750, 50, 900, 50, RAILING, {.above = -60, .blocks = false}));
    room.props.push_back(block(-160, 8420, 70, 420, 60, TUBE, {.above = -120, .blocks = false}));
    // The fire's
    constexpr PlanStates FIGHT = inStates(2) | SEEN_BELOW;
    addLight(room, {-900, 900}, 1200, color(255, 120, 50), 1.2f, 3400, 14000).states = FIGHT;
    _addPassageBelow(room);
    _addLampsBelow(room);
    _addBreakableRailings(room);
    _addViews(room, 2);
    _addViewsOfFight(room);
    say(room, 2, "The loft is locked. The lobby should have\na key to it.");
    say(room, 3, "Room 6. It is locked.");
    say(room, 4, "Room 5 is locked. The lobby should have a\nkey to it.");
    say(room, 5, "The master key fits.");
    say(room, 7, "The master key fits here, too.");
    room.hints = {
        {OBJECTIVE_NIGHT_BURNER_MET, "Darro waits in the garage. The saloon's\nkitchen has a way there."}};
    room.rewards = {
        {.variant = 2,
         .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RINGERS_SOLUTION, INVENTORY_ITEM_GRENADE_ROUND},
         .forMedicineWheel = INVENTORY_ITEM_PROTEIN_CAPSULE,
         .isForHardGames = true}};
    return room;
}
const RoomContent _gByNight(_byNight);

// --- What flies and burns, on the room's two pages of effects

using Tint = u16 (*)(s32 level); // of 15

// Runs from dark red to pale yellow: level 1 gives 8, 0, 0 and level 15 gives 31, 25, 10. A
// channel has five bits. Red would pass 31 from level 13 on and spill into green, hence the limit;
// green and blue are kept from going below zero.
u16 _fire(s32 level) {
    const s32 red = std::min(31, 6 + level * 2), green = std::max(0, level * 2 - 5),
              blue = std::max(0, level * 2 - 20);
    return static_cast<u16>(TRANSLUCENT | red | green << 5 | blue << 10);
}
// An even grey at SHARE tenths of the level, rounded down. With 8, level 15 gives 12 in each
// channel.
template <s32 SHARE> u16 _smoke(s32 level) {
    const s32 grey = level * SHARE / 10;
    return static_cast<u16>(TRANSLUCENT | grey | grey << 5 | grey << 10);
}
// Leaves out the TRANSLUCENT bit that fire and smoke set. Level 15 gives 17, 11, 6, a brown.
u16 _wood(s32 level) {
    return static_cast<u16>((2 + level) | (1 + level * 2 / 3) << 5 | (1 + level / 3) << 10);
}

void _addFire(DiscBuilder& discs) {
    using namespace saltreach_motel_balcony;
    constexpr DiscPlace FILE = {.archive = 3, .folder = 2901, .file = 0};
    // Each page is sent under the number of one of its sheets, the flames' and the puffs'. The
    // other cells painted on it must belong to the same page.
    TexelPage first, second;
    paintCells(first, DEBRIS_CELLS[0], artChip);
    paintCells(first, FLAME_CELLS, artFlame);
    paintCells(second, DEBRIS_CELLS[1], artChip);
    paintCells(second, DEBRIS_CELLS[2], artChip);
    paintCells(second, SPARK_CELLS, artSpark);
    paintCells(second, PUFF_CELLS, artPuff);
    // The room's lamps lie above them.
    constexpr u16 BELOW_LAMPS = 40, ROWS = 54, END = 256;
    // Four strips of 54 rows, from 40 to 256, leave the lamps' rows untouched. The loop ends on an
    // exact match, so ROWS must divide the 216 rows evenly.
    for (u16 row = BELOW_LAMPS; row != END; row += ROWS) {
        discs.addChunk(FILE, first.rowsChunk(static_cast<u16>(FLAME_CELLS.page), row, ROWS));
    }
    discs.addChunk(FILE, second.chunk(PUFF_CELLS.page, 0));

    // Writes the same 16 colours to a run of palettes, one for each cell or kind of piece. Entry 0
    // stays zero, since the tints begin at level 1.
    const auto color = [&discs, FILE](s32 palette, s32 count, Tint tint) {
        std::array<u16, 16> colors = {};
        for (s32 level = 1; level != 16; level++) {
            colors[static_cast<size_t>(level)] = tint(level);
        }
        for (s32 i = 0; i != count; i++) {
            discs.addChunk(FILE, clutChunk(static_cast<u16>(palette + i), colors));
        }
    };
    color(FLAME_PALETTE, FLAME_CELLS.count, _fire);
    color(DEBRIS_PALETTE, std::size(DEBRIS_CELLS), _wood);
    color(SPARK_PALETTE, 1, _fire);
    // Three sets of puff palettes, each darker than the one before: their brightest greys are 12,
    // 9 and 6.
    color(puffPalette(0, 0), PUFF_CELLS.count, _smoke<8>);
    color(puffPalette(1, 0), PUFF_CELLS.count, _smoke<6>);
    color(puffPalette(2, 0), PUFF_CELLS.count, _smoke<4>);
}
const DiscContent _gFire(_addFire);

// --- The burner's fingers, as one sees them from within its fist: two pieces of a page with a byte a texel

struct Finger {
    float fromX, fromY, toX, toY, thick; // on the screen, from its middle
};
// The order decides what lies in front: _fingerAt takes the first finger that covers a point.
constexpr Finger _gFingers[] = {
    {-150, 150, -74, 4, 34}, {-96, 160, -12, 44, 32}, {-20, 170, 66, 82, 30}, {60, 180, 138, 108, 26}};

/// Of 15 levels; 0 beside them.
u8 _fingerAt(float x, float y) {
    for (const Finger& finger : _gFingers) {
        // The nearest point on the finger's middle line, as a share of its length. Holding it
        // between 0 and 1 rounds off both ends. The two ends of a finger must differ, or this
        // divides by zero.
        const float wayX = finger.toX - finger.fromX, wayY = finger.toY - finger.fromY;
        const float along =
            std::clamp(((x - finger.fromX) * wayX + (y - finger.fromY) * wayY) / (wayX * wayX + wayY * wayY),
                       0.0f, 1.0f);
        const float aside =
            std::hypot(x - finger.fromX - along * wayX, y - finger.fromY - along * wayY) / finger.thick;
        // Shaded like a round bar: 14 on the middle line, 8 at 0.8 of the thickness, and at least
        // 1 at the rim, so that no part of a finger turns into the 0 beside it. The crease halves
        // the shade in a narrow band at 0.62 of the length.
        if (aside < 1) {
            const float crease = std::abs(along - 0.62f) < 0.02f ? 0.5f : 1.0f;
            return static_cast<u8>(1 + 13 * std::sqrt(1 - aside * aside) * crease);
        }
    }
    return 0;
}

void _addFingers(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 3, .folder = 2901, .file = 0};
    constexpr u16 X = 896, WORDS = 128, ROWS = 256, PALETTE_Y = 255;
    // Places on the page in texels, then on the screen from its middle. The pieces meet at screen
    // x 8. On the page the second ends at row 184, where the first begins; they must not overlap,
    // because the texels are merged into the words with an or.
    constexpr struct {
        s32 u, v, width, height, x, y;
    } PIECES[] = {{104, 184, 152, 65, 8, 56}, {88, 0, 168, 184, -160, -64}};
    std::vector<u16> words(size_t{WORDS} * ROWS);
    for (const auto& piece : PIECES) {
        for (s32 y = 0; y != piece.height; y++) {
            for (s32 x = 0; x != piece.width; x++) {
                const s32 u = piece.u + x,
                          level = _fingerAt(static_cast<float>(piece.x + x), static_cast<float>(piece.y + y));
                // Two texels share a word, the even one in the low byte. For u 105 and v 184 this
                // is word 23604, high byte.
                words[static_cast<size_t>((piece.v + y) * WORDS + u / 2)] |=
                    static_cast<u16>(level << u % 2 * 8);
            }
        }
    }
    // The texels have a byte each, but _fingerAt stays below 15, so 16 colours are enough.
    std::array<u16, 16> colors = {};
    for (s32 level = 1; level != 16; level++) {
        colors[static_cast<size_t>(level)] =
            static_cast<u16>((1 + level * 2 / 3) | (1 + level / 2) << 5 | (1 + level / 3) << 10);
    }
    discs.addChunk(FILE, imageChunk(X, 0, WORDS, ROWS, words));
    discs.addChunk(FILE, paletteChunk(0, PALETTE_Y, 16, 1, colors));
}
const DiscContent _gFingersPicture(_addFingers);

// Starts in room state 2 with view 5, the one that shows the door of room 6, so the fire already
// lights the yard. The variant is the one for which _byNight lists a reward.
std::vector<SavedGame> _makeGames() {
    return {{.card = "story",
             .name = "the burner at the motel",
             .location = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony,
                                 {.view = 5, .roomState = 2, .variant = 2}),
             .weapon = INVENTORY_ITEM_M4A1_GRENADE,
             .items = {INVENTORY_ITEM_STIM, INVENTORY_ITEM_PENICILLIN},
             .flags = {{GAME_FLAG_NIGHT_MOTEL_ROOM_6_SLEPT, 2}},
             .powers = 1}};
}
const SavedGameContent _gGames(_makeGames);

// --- A key turns, doors open, it creaks; by night she cries for the last time.

std::vector<SoundBankRow> _soundsOf(u8 stage, bool isNight) {
    using namespace sounds;
    // A number and its noise. The plus lays two noises over each other, and later holds the second
    // back, so that a lock is heard before its door creaks.
    SoundRows rows = {{1, clack(420) + later(120, growl(110, 600))},
                      {8, growl(150, 500)},
                      {9, clack(260) + later(200, growl(120, 400))},
                      {10, click(1100) + later(160, clack(620))}};
    // The cry has a row in the night's bank alone; by day number 11 is absent.
    if (isNight) {
        rows.push_back({11, scream(980, 380, 1100)});
    }
    return roomSounds(stage, area::SaltreachMotelBalcony, rows);
}
// One bank for each stage, both for the same area and from the same rows, so a change to a door's
// noise reaches day and night together.
const SoundBankContent _gSoundsByDay([] { return _soundsOf(STAGE_SALTREACH, false); }),
    _gSoundsByNight([] { return _soundsOf(STAGE_SALTREACH_NIGHT, true); });

} // namespace
