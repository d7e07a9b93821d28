// The pod's lower station: a tunnel of steel whose floor is a grating over lamps, a bend, and a hall where
// the pod stands in its shaft. In the second state the door in the east has lost its bolts.
#include "discmake/content/rooms/shelter_b1_pod_access_tunnel/pod_access_tunnel_plan.h"

#include "discmake/content/content.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/drift_pictures.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <utility>

namespace {

using namespace basement;

// z grows to the north, so SOUTH is the smallest number. Both arms of the tunnel are equally wide:
// 2740 - 800 and -800 + 2740 both give 1940. Tubes, lamps and cameras have plain numbers instead
// of these names, so they must be moved by hand when a wall moves.
constexpr float WEST = 800, EAST = 2740, SOUTH = -10900, NORTH = -800, BEND_SOUTH = -2740;
// The shaft takes the hall's southern part, from EDGE down to SHAFT_SOUTH, 1390 long. It starts 20
// south of BEND_SOUTH, just past the line of the passage's south wall.
constexpr float HALL_WEST = 4300, HALL_EAST = 5950, SHAFT_SOUTH = -4150, EDGE = -2760;
constexpr PlanPoint POD = {4850, -3380};
// The middle of the eastern door. Its beams, jambs and the strip of glass above are all placed
// from here and move together.
constexpr float DOOR_Z = -1700;

// The order counts, since the lists in room.viewMaps hold some of these as bare numbers: from 2
// they run up to VIEW_HALL_LATER, which is 7.
enum View : u8 {
    VIEW_SOUTH = 2,
    VIEW_BEND,
    VIEW_HALL,
    VIEW_POD,
    // The same, in the second state
    VIEW_BEND_LATER,
    VIEW_HALL_LATER,
};
enum Thing : u8 { THING_MEDICINE = 56, THING_ROUNDS };
// The two exclude each other. What changes between the states is therefore put down twice, once
// with each.
constexpr PlanStates BOLTED = inStates(1), OPEN = inStates(2);

constexpr Finish FLOOR = {.pattern = Pattern::PANELS,
                          .color = color(92, 98, 102),
                          .other = color(58, 62, 66),
                          .size = 460,
                          .gloss = 0.25f};
constexpr Finish WALL = {
    .pattern = Pattern::TILES, .color = color(124, 134, 138), .other = color(84, 92, 98), .size = 1100};
constexpr Finish TEAL = {.color = color(40, 78, 88), .gloss = 0.2f};
constexpr Finish CEILING = {.color = color(46, 52, 56)};
// Much paler than the floor above it, so the trenches look lit from within, though _addLights sets
// no lamp below the floor.
constexpr Finish LIT_SHAFT = {.color = color(166, 182, 186)};
using pod_access_tunnel::HAZARD;

// --- The lamps under the floor. One walks on the bars over them.

void _addTrench(RoomPlan& room, PlanPoint from, PlanPoint to) {
    // West and east get the same depth, which makes the bottom level. The tubes must stay between
    // it and the underside of the bars, at -40.
    constexpr float DEEP = -560, STEP = 330, BAR = 46;
    room.shafts.push_back(
        {.from = from, .to = to, .west = DEEP, .east = DEEP, .finish = LIT_SHAFT, .surface = 4});
    // The longer side decides which way the trench runs. The bars across it and the one along it
    // both follow from this.
    const bool isAlongZ = to.z - from.z > to.x - from.x;
    const PlanPoint middle = {(from.x + to.x) / 2, (from.z + to.z) / 2};
    const float length = isAlongZ ? to.z - from.z : to.x - from.x;
    // The first bar lies half a step in, so that none sits on the trench's end. A trench of 3210
    // gets ten, at 165, 495 and so on to 3135, with 75 left over.
    for (float at = STEP / 2; at < length; at += STEP) {
        const PlanPoint place =
            isAlongZ ? PlanPoint{middle.x, from.z + at} : PlanPoint{from.x + at, middle.z};
        // It starts 40 below the floor and is 40 high, so its top is flush with the floor.
        addBox(room, place, isAlongZ ? to.x - from.x : BAR, isAlongZ ? BAR : to.z - from.z, -40, 40,
               DARK_STEEL);
    }
    // One bar along the middle halves the opening: of a width of 270 it leaves two gaps of 112.
    addBox(room, middle, isAlongZ ? BAR : length, isAlongZ ? length : BAR, -40, 40, DARK_STEEL);
}

void _addTubes(RoomPlan& room) {
    constexpr struct {
        float from, to;
    } ALONG[] = {{-10710, -9710}, {-9105, -8105}, {-7300, -6300},
                 {-5660, -4660},  {-3960, -2960}, {-2300, -1300}};
    // A tube is given as a line, so one of its two differences is zero and THICK stands in for it.
    // The depth means the tube's middle: with 200 the glass reaches from -228 to -172.
    const auto add = [&room](PlanPoint from, PlanPoint to, float below) {
        const PlanPoint middle = {(from.x + to.x) / 2, (from.z + to.z) / 2};
        constexpr float THICK = 56;
        addBox(room, middle, std::max(to.x - from.x, THICK), std::max(to.z - from.z, THICK),
               -below - THICK / 2, THICK, WHITE_GLASS);
    };
    // Each trench has two rows, the upper one nearer to the wall. The lower is set 100 aside, so
    // the upper does not hide it from straight above.
    for (const auto& [x, below] : {std::pair(920.0f, 200.0f), {1020, 410}, {2623, 200}, {2523, 410}}) {
        for (const auto& [from, to] : ALONG) {
            // The western trench runs the whole way north and takes all six lengths. The eastern
            // one ends at the bend: the length up to -2960 still passes, the one up to -1300 does
            // not, as it would lie under the plain floor of the passage.
            if (x < 2000 || to < BEND_SOUTH) {
                add({x, from}, {x, to}, below);
            }
        }
    }
    for (const auto& [z, below] : {std::pair(-923.0f, 200.0f), {-1023, 410}}) {
        add({1250, z}, {2250, z}, below);
        add({3150, z}, {4150, z}, below);
    }
    // This trench lies along the passage's south wall, so here the upper tube is the southern one.
    add({3150, -2620}, {4150, -2620}, 200);
    add({3150, -2520}, {4150, -2520}, 410);
}

// --- The pod, and what stands around

void _addPod(RoomPlan& room) {
    pod_access_tunnel::addPod(room, {POD, HALL_WEST, HALL_EAST, SHAFT_SOUTH, EDGE});
    // Its desk
    addBox(room, {5700, EDGE + 60}, 300, 220, 0, 1000, DARK_STEEL, true);
    // It rests on the desk, whose top is at 1000. Only the desk itself is passed true.
    addBox(room, {5700, EDGE + 70}, 250, 180, 1000, 40, CYAN_GLASS);
}

/// Two beams lie across it. Later they are gone, and it is red.
void _addEasternDoor(RoomPlan& room) {
    // The x is the same for all parts: 5795 to 5925, which leaves 25 to the wall. None of them
    // blocks, so taking the beams away in the second state changes the picture and not where she
    // can walk.
    const auto add = [&room](float z, float depth, float above, float height, const Finish& finish,
                             PlanStates states) {
        room.props.push_back(block(HALL_EAST - 90, z, 130, depth, height, finish,
                                   {.above = above, .blocks = false, .states = states}));
    };
    // Each beam reaches from z -2550 to -850, far enough to end at the jambs on both sides. They
    // leave a gap of 600 between them, from 750 to 1350.
    for (const float above : {560.0f, 1350.0f}) {
        add(DOOR_Z, 1700, above, 190, HAZARD, BOLTED);
    }
    add(DOOR_Z - 900, 130, 300, 1600, DARK_STEEL, 0);
    add(DOOR_Z + 780, 130, 300, 1600, DARK_STEEL, 0);
    // The same strip twice in the same place. This works because no state has both; sharing a
    // state, they would cover each other.
    add(DOOR_Z, 900, 2320, 90, WHITE_GLASS, BOLTED);
    add(DOOR_Z, 900, 2320, 90, RED_GLASS, OPEN);
}

void _furnish(RoomPlan& room) {
    // The four trenches meet edge to edge and do not overlap: this one ends at x 1090, where the
    // third begins, and the second ends at EAST - 20, where the fourth begins. Whoever widens one
    // must move its neighbour, and the tubes too.
    _addTrench(room, {WEST + 20, SOUTH + 60}, {1090, NORTH - 20});
    _addTrench(room, {2450, SOUTH + 60}, {EAST - 20, BEND_SOUTH + 290});
    _addTrench(room, {1090, -1090}, {HALL_WEST, NORTH - 20});
    _addTrench(room, {EAST - 20, BEND_SOUTH + 20}, {HALL_WEST, -2450});
    _addTubes(room);
    _addPod(room);
    _addEasternDoor(room);
    // Ribs, and pipes that go with the tunnel
    for (float z = SOUTH + 900; z < BEND_SOUTH - 200; z += 1640) {
        for (const float x : {WEST + 60, EAST - 60}) {
            addBox(room, {x, z}, 120, 260, 0, room.height, DARK_STEEL);
        }
        // Its top touches the ceiling whatever the height is. The loop gives five such frames,
        // from z -10000 to -3440; the next, at -1800, would stand in the open bend.
        addBox(room, {(WEST + EAST) / 2, z}, EAST - WEST, 260, room.height - 190, 190, DARK_STEEL);
    }
    for (const float x : {1250.0f, 1480.0f, 2330.0f}) {
        addBox(room, {x, (SOUTH + BEND_SOUTH) / 2}, 130, BEND_SOUTH - SOUTH, 2560, 130, STEEL);
    }
    // Of the three pipes only the one at 1250 goes on past the bend, up to the north wall.
    addBox(room, {1250, (BEND_SOUTH + NORTH) / 2}, 130, NORTH - BEND_SOUTH, 2560, 130, STEEL);
    addBox(room, {3520, NORTH - 200}, 4400, 130, 2560, 130, STEEL);
    addBox(room, {4600, NORTH - 260}, 560, 440, 0, 430, SUPPLY_CRATE, true);
    addBox(room, {5640, NORTH - 230}, 440, 380, 0, 620, SUPPLY_CRATE, true);
}

void _addLights(RoomPlan& room) {
    constexpr u32 COLD = color(206, 232, 240), WARM = color(255, 214, 160);
    // They stand in the middle of the tunnel, at most 2900 apart, and reach 4500, so the light of
    // each runs into that of the next.
    for (const float z : {-9600.0f, -6700.0f, -3900.0f}) {
        addLight(room, {1770, z}, 620, COLD, 0.95f, 1300, 4500);
    }
    addLight(room, {2000, -1700}, 620, COLD, 0.8f, 1100, 3900);
    addLight(room, {4300, -1700}, 2300, WARM, 0.85f, 1100, 4000);
    addLight(room, {4850, -2700}, 2500, COLD, 0.9f, 900, 3400);
}

// In a view's points the middle number is the height, and it grows downward: a camera at -2480
// hangs above the floor. Boxes and lamps count their heights upward.
void _addViews(RoomPlan& room) {
    // The hall is seen with the corner round which others come.
    const PlanView
        bend = {.number = VIEW_BEND, .from = {1250, -2480, -6500}, .at = {1946, -340, -1549}, .zoom = 300},
        hall = {.number = VIEW_HALL, .from = {1000, -2430, -1050}, .at = {4190, -789, -2538}, .zoom = 230};
    // Takes the view by value, so the first state's view stays as it is and the later one keeps
    // its camera exactly.
    const auto later = [](PlanView view, View number) {
        view.number = number;
        view.state = 2;
        return view;
    };
    room.views = {
        {.number = VIEW_SOUTH, .from = {2000, -2480, -1700}, .at = {1780, -460, -6700}, .zoom = 300},
        bend,
        hall,
        {.number = VIEW_POD, .from = {5650, -1650, -1150}, .at = {4800, -950, -3200}, .zoom = 220},
        later(bend, VIEW_BEND_LATER),
        later(hall, VIEW_HALL_LATER)};
    // The second list trades 3 with 6 and 4 with 7. Boundaries and doors can thus name the first
    // state's views alone: VIEW_HALL, 4, becomes VIEW_HALL_LATER. Each number still occurs once.
    room.viewMaps = {{1, 2, 3, 4, 5, 6, 7}, {1, 2, VIEW_BEND_LATER, VIEW_HALL_LATER, 5, 3, 4}};
    // Round the corner she aims at nobody.
    room.occluders = {{.from = {EAST, BEND_SOUTH}, .to = {EAST, SOUTH}}};
    // Left and right are meant as one goes from the first point to the second. Eastward along z
    // -4200 the left is north, where VIEW_BEND looks; northward along x 2800 the right is the
    // hall.
    room.boundaries = {
        {.from = {WEST, -4200}, .to = {EAST, -4200}, .left = VIEW_BEND, .right = VIEW_SOUTH},
        {.from = {2800, BEND_SOUTH}, .to = {2800, NORTH}, .left = VIEW_BEND, .right = VIEW_HALL},
    };
}

// --- What is said, and what lies there

enum Caption : u8 {
    CAPTION_RIDE = 1,
    CAPTION_R48_SHUT,
    CAPTION_POD_IS_DEAD,
    CAPTION_NO_WAY_BACK,
    CAPTION_TO_SEPTIC_TANK,
    CAPTION_R48_SHUT_LATER,
    CAPTION_LAMPS,
    CAPTION_RAILS,
};

void _addTexts(RoomPlan& room) {
    constexpr u8 CUE_CONFIRM = 4;
    // The text with key 10 belongs to the answer of that number. Answer 11 has no text, and so no
    // cue either.
    say(room, CAPTION_RIDE,
        {kesraSays("The pod. Its plate says \"First basement\".\n[10:Ride up][11:Stay]", {.view = VIEW_POD}),
         {.text = "The door opens by itself.", .key = 10, .cue = CUE_CONFIRM}});
    say(room, CAPTION_R48_SHUT, "Beams as thick as my leg. Not to keep me out,\nI think.");
    // With the answer that marks the map
    say(room, CAPTION_POD_IS_DEAD, {kesraSays("Dark, and cold. The pod goes nowhere.", {.key = 1})});
    // Must follow the call above, for it changes the head of the caption which that call fills in.
    room.captions[CAPTION_POD_IS_DEAD].head = {.kind = CAP_COMMAND_BY_FLAG,
                                               .flagLow = GAME_FLAG_SHELTER_PODS_OUT_OF_ORDER};
    say(room, CAPTION_NO_WAY_BACK, "No. What I came for is behind the other door.");
    say(room, CAPTION_TO_SEPTIC_TANK, "Drops on the handle, and they are brown.");
    say(room, CAPTION_R48_SHUT_LATER, "Something leans against it, from within.");
    say(room, CAPTION_LAMPS, "Lamps under the floor. Whoever walks here can be\nseen from below.");
    say(room, CAPTION_RAILS, "Three marks for the pod: up, here, and one\nfurther down.");
    // Both lie on the floor in front of the crates, which block: the first crate's front is at z
    // -1280 and the medicine at -1440. A deeper crate would swallow them.
    addThings(room, {{.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = {4480, NORTH - 640},
                      .text = "Somebody has packed for a long way.",
                      .reach = 300},
                     {.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = {5660, NORTH - 560},
                      .text = "Rounds. The crate has been dropped.",
                      .reach = 280}});
    // The shaft is south of this spot, hence the facing. It ends at x 5300 and the one for the
    // rails starts at 5350, so the two never compete.
    addLook(room, {POD.x, EDGE + 520}, 900, 620, CAPTION_RIDE, FACING_SOUTH, TO_ROOM);
    addLook(room, {5600, EDGE + 520}, 500, 500, CAPTION_RAILS, FACING_SOUTH);
    addLook(room, {1400, -1500}, 800, 800, CAPTION_LAMPS);
}

RoomPlan _tunnel() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB2PodAccessTunnel};
    // Goes round clockwise from the south-western corner, with the shaft inside it. The corner at
    // HALL_WEST and BEND_SOUTH is where the passage opens into the hall.
    room.outline = {{WEST, SOUTH},
                    {WEST, NORTH},
                    {HALL_EAST, NORTH},
                    {HALL_EAST, SHAFT_SOUTH},
                    {HALL_WEST, SHAFT_SOUTH},
                    {HALL_WEST, BEND_SOUTH},
                    {EAST, BEND_SOUTH},
                    {EAST, SOUTH}};
    room.floor = FLOOR;
    room.walls = WALL;
    room.wainscot = 620;
    room.wainscotFinish = TEAL;
    room.ceiling = CEILING;
    room.isClimbed = true; // by watchers
    room.steps = STEPS_ON_METAL;
    room.doors = {steelFramed(1, area::ShelterB2SepticTank, 2, VIEW_SOUTH, STRIPED_DOOR),
                  steelFramed(2, area::ShelterR48, 1, VIEW_HALL, STRIPED_DOOR)};
    // The ribs and their cross beams read room.height while they are made, so a height of the
    // room's own would have to be set before this call.
    _furnish(room);
    _addLights(room);
    _addViews(room);
    _addTexts(room);
    // Chosen by variant: 1 and 3 are those in which the first and the last of the saved games
    // below begin.
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_BUCKSHOT, INVENTORY_ITEM_PENICILLIN},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 3, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        richReward(21)};
    return room;
}
const RoomContent _gTunnel(_tunnel);

/// What maggots spray
const DiscContent _gPages([](DiscBuilder& discs) {
    addDriftPictures(discs, {.archive = 4, .folder = 3501});
});

// Doors have the numbers 1 and 2, so warp 3 is neither of them. The view is the first state's even
// for room state 2, as the view maps trade it.
constexpr GameLocationKey _atPod(u8 variant = 1, u8 roomState = 1) {
    return placeIn(STAGE_SHELTER, area::ShelterB2PodAccessTunnel,
                   {.view = VIEW_HALL, .roomState = roomState, .warp = 3, .variant = variant});
}
/// She has just come down. And for the last time, when all is over but what waits here.
std::vector<SavedGame> _makeGames() {
    constexpr ItemId RIFLE = INVENTORY_ITEM_M4A1_RIFLE;
    // The second game alone begins in room state 2, where the beams are gone and the strip is red.
    // Its flags are laid over those that flagsAfterTower gives.
    return {{.card = "basement",
             .name = "the pod's lower station",
             .location = _atPod(),
             .weapon = RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_STIM},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                       {GAME_FLAG_STORY_DIALOGUE_INDEX, 1},
                       GAME_FLAG_B1_POD_TUNNEL_ENTRY_SCENE_SEEN,
                       GAME_FLAG_B1_POD_TUNNEL_RIDE_EXPLAINED}},
            {.card = "basement",
             .name = "the pod's lower station: the last way down",
             .location = _atPod(5, 2),
             .weapon = RIFLE,
             .items = {INVENTORY_COLLECTION_ID_HASKELS_CARD, INVENTORY_ITEM_RECOVERY_3,
                       INVENTORY_ITEM_RECOVERY_3},
             .flags = flagsAfter(flagsAfterTower(), {{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                                                     GAME_FLAG_B2_POD_TUNNEL_R48_DOOR_UNLOCKED,
                                                     {GAME_FLAG_POD_GANTRY_PROGRESS, 2}})},
            savedFight("vermin", "maggots by the pod", _atPod(3), RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

/// Both doors, of which one is barred; the pod goes, and it comes.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The two sounds of the pod mirror each other: 4 is a thud and then a whoosh from 110 to 520,
    // 5 a whoosh from 520 to 110 with its thud near the end. Sound 6 is made from sound 1, so a
    // change to that one changes both.
    return roomSounds(STAGE_SHELTER, area::ShelterB2PodAccessTunnel,
                      {{1, steelDoorOpens()},
                       {2, steelDoorCloses()},
                       {3, clang(110, 500)},
                       {4, thud(90, 160) + later(240, whoosh(110, 520, 1500))},
                       {5, whoosh(520, 110, 900) + later(860, thud(80, 240))},
                       {6, like(1, -4)}});
});

} // namespace
