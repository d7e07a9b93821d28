// The pods' upper station: two arms of a steel tunnel with lamps under its ceiling, a bend, and the shaft in
// which one pod hangs. The other stations' doors look the same, and so does the floor.
#include "discmake/content/rooms/shelter_b1_pod_access_tunnel/pod_access_tunnel_plan.h"

#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace basement;
using namespace pod_access_tunnel;

// x grows to the east and z to the north, so a southern wall has the smaller z. What is built here
// counts its height upwards from the floor, while the cameras in _addViews have it as negative y:
// 1800 up is -1800.
constexpr float WEST = 800, ARM_EAST = 2740, SOUTH = -6700, BEND_SOUTH = -2740, NORTH = -800, EAST = 7600;
// The shaft is a niche in the tunnel's southern side. EDGE lies 210 south of BEND_SOUTH, so a
// strip of floor is left inside the niche before the shaft begins.
constexpr float HALL_WEST = 4100, HALL_EAST = 5600, SHAFT_SOUTH = -4300, EDGE = -2950, CEILING = 2900;
constexpr PlanPoint POD = {4850, -3560}; // above the lower station's
// The line that the lamps, their housings and the eastern door share. The middle between the walls
// is (-2740 - 800) / 2 = -1770, 26 further south: take this one for what has to line up with the
// door.
constexpr float TUNNEL_Z = -1744;
enum Thing : u8 { THING_MEDICINE = 43, THING_ROUNDS = 45 };

constexpr Finish FLOOR = {.pattern = Pattern::GRATING,
                          .color = color(96, 104, 110),
                          .other = color(34, 40, 46),
                          .size = 420,
                          .gloss = 0.25f};
constexpr Finish WALL = {.pattern = Pattern::TILES,
                         .color = color(112, 126, 132),
                         .other = color(58, 70, 78),
                         .size = 1180,
                         .gloss = 0.15f};
constexpr Finish DARK = {.color = color(46, 52, 56)};
constexpr Finish BROWN_LEATHER = {.color = color(122, 74, 42), .gloss = 0.2f};
constexpr Finish RED_LEATHER = {.color = color(126, 46, 38), .gloss = 0.2f};
constexpr Finish STRAP = {.color = color(52, 36, 28), .gloss = 0.2f};

// --- What stands there

void _addTubes(RoomPlan& room) {
    // ABOVE is the middle of a tube, so half of THICK comes off to get its underside: 2726 - 32 =
    // 2694. Its top is at 2758, 12 below the housings.
    constexpr float THICK = 64, ABOVE = 2726;
    for (const float x : {1621.0f, 1859.0f}) {
        addBox(room, {x, -4716}, THICK, 1000, ABOVE - THICK / 2, THICK, WHITE_GLASS);
    }
    for (const float z : {-1860.0f, -1628.0f}) {
        addBox(room, {5573, z}, 1000, THICK, ABOVE - THICK / 2, THICK, WHITE_GLASS);
        addBox(room, {2762, z}, 1000, THICK, ABOVE - THICK / 2, THICK, WHITE_GLASS);
    }
    // The housings fill the space up to the ceiling, from 2770 to 2900. Each is centred on its
    // pair of tubes: (1621 + 1859) / 2 = 1740 here, and (-1860 - 1628) / 2 = -1744 for the other
    // two.
    addBox(room, {1740, -4716}, 520, 1180, 2770, CEILING - 2770, STEEL);
    addBox(room, {5573, TUNNEL_Z}, 1180, 520, 2770, CEILING - 2770, STEEL);
    addBox(room, {2762, TUNNEL_Z}, 1180, 520, 2770, CEILING - 2770, STEEL);
}

/// From a hole of the ceiling
void _addCable(RoomPlan& room) {
    // None of these pieces blocks, as addPod closes the whole shaft with a block of its own.
    const auto add = [&room](float radius, float above, float height, const Finish& finish) {
        room.props.push_back(pillar(POD.x, POD.z, radius, height, finish, {.above = above, .blocks = false}));
    };
    // The hole is no gap in the ceiling but a dark disc, 14 thick, right under it.
    add(680, CEILING - 14, 14, RUBBER);
    // The cable starts where the top of the pod ends in addPod, 1990 + 160 = 2150. If the pod's
    // layers change, this has to follow.
    add(90, 2150, CEILING - 2150, DARK_STEEL);
}

/// It lies on its side, its handle to the south.
void _addSuitcase(RoomPlan& room, PlanPoint at, float width, float above, const Finish& leather) {
    constexpr float DEEP = 440, HIGH = 210;
    // Only the body passes true at the end; the straps and the handle leave that argument at its
    // default. The height `above` is that of whatever the case lies on.
    addBox(room, at, width, DEEP, above, HIGH, leather, true);
    for (const float side : {-0.3f, 0.3f}) {
        // A strap is 12 deeper and 6 higher than the case, so it stands out by 6 at the front, the
        // back and the top. With equal sizes its faces would fall together with those of the
        // leather.
        addBox(room, {at.x + side * width, at.z}, 44, DEEP + 12, above, HIGH + 6, STRAP);
    }
    // The handle is 44 deep and begins where the case ends, hence the extra 22 to its middle. It
    // sits at half the height: 105 - 20 = 85 above the underside.
    addBox(room, {at.x, at.z - DEEP / 2 - 22}, 170, 44, above + HIGH / 2 - 20, 40, STRAP);
}

// room.height must be set before this runs, since addPod takes the length of the pod's rails from
// it.
void _furnish(RoomPlan& room) {
    _addTubes(room);
    _addCable(room);
    addPod(room, {POD, HALL_WEST, HALL_EAST, SHAFT_SOUTH, EDGE});
    // Ribs, and pipes that go with the tunnel
    for (const float z : {-6200.0f, -3700.0f}) {
        for (const float x : {WEST + 60, ARM_EAST - 60}) {
            addBox(room, {x, z}, 120, 260, 0, CEILING, DARK_STEEL);
        }
        // The beam goes from wall to wall, so its middle is (800 + 2740) / 2 = 1770 and not the
        // 1740 of the lamps and the door.
        addBox(room, {1770, z}, ARM_EAST - WEST, 260, CEILING - 190, 190, DARK_STEEL);
    }
    for (const float x : {3700.0f, 6500.0f}) {
        addBox(room, {x, NORTH - 60}, 260, 120, 0, CEILING, DARK_STEEL);
        addBox(room, {x, TUNNEL_Z}, 260, NORTH - BEND_SOUTH, CEILING - 190, 190, DARK_STEEL);
    }
    // The two pipes run along the western and the northern wall and meet in the corner. Their top
    // is at 2650, so they pass below the beams, which begin at 2710.
    addBox(room, {1010, (SOUTH + NORTH) / 2}, 130, NORTH - SOUTH, 2520, 130, STEEL);
    addBox(room, {(WEST + EAST) / 2, NORTH - 200}, EAST - WEST, 130, 2520, 130, STEEL);
    // Luggage that never left
    _addSuitcase(room, {3300, NORTH - 250}, 680, 0, BROWN_LEATHER);
    // 210 is HIGH of _addSuitcase, which puts this case on top of the brown one. It spans 2990 to
    // 3550 and so stays within the lower one's 2960 to 3640.
    _addSuitcase(room, {3270, NORTH - 240}, 560, 210, RED_LEATHER);
    _addSuitcase(room, {4060, NORTH - 250}, 620, 0, RED_LEATHER);
    // Over the eastern door somebody has painted the floor's number.
    addBox(room, {EAST - 12, TUNNEL_Z}, 24, 760, 2330, 210, HAZARD);
}

// The ambient light is about a twentieth, so what no lamp reaches is nearly black. Three cold
// lights belong to the tubes and hang 294 below them (2694 - 2400); the fourth is for the pod. The
// weaker warm ones are near the two doors.
void _addLights(RoomPlan& room) {
    constexpr u32 COLD = color(206, 232, 240), WARM = color(255, 214, 160);
    room.ambient = {0.05f, 0.058f, 0.066f};
    addLight(room, {1740, -5900}, 1900, WARM, 0.55f, 700, 3000);
    addLight(room, {1740, -4716}, 2400, COLD, 0.85f, 1100, 4000);
    addLight(room, {2300, -1744}, 2400, COLD, 0.8f, 1100, 4000);
    addLight(room, {5573, -1744}, 2400, COLD, 0.85f, 1100, 4000);
    addLight(room, {4850, -2800}, 2300, COLD, 0.7f, 700, 3000);
    addLight(room, {7100, -1744}, 1700, WARM, 0.5f, 600, 2600);
}

void _addViews(RoomPlan& room) {
    // On foot one gets only VIEW_DOOR, VIEW_BEND, VIEW_PODS and VIEW_EAST, by the boundaries
    // below. VIEW_POD is asked for by captions, and the last four by visionTexts. vision.cpp also
    // looks up VIEW_SHAFT in this list and takes for granted that it is there.
    room.views = {
        {.number = VIEW_DOOR, .from = {950, -1800, -1000}, .at = {1850, -1000, -5200}, .zoom = 250},
        {.number = VIEW_BEND, .from = {6030, -2400, -530}, .at = {2990, -650, -2070}, .zoom = 214},
        {.number = VIEW_PODS, .from = {1900, -2300, -1000}, .at = {5435, -800, -2505}, .zoom = 170},
        {.number = VIEW_POD, .from = {5450, -1650, -1300}, .at = {4800, -950, -3200}, .zoom = 220},
        {.number = VIEW_EAST, .from = {3900, -2350, -2500}, .at = {7300, -700, -1600}, .zoom = 220},
        {.number = VIEW_SHE, .from = {2450, -1300, -3900}, .at = {1700, -1000, -5500}, .zoom = 260},
        {.number = VIEW_TUNNEL, .from = {1200, -1250, -6300}, .at = {1800, -1000, -1700}, .zoom = 260},
        {.number = VIEW_GIRL, .from = {1300, -1250, -5100}, .at = {1750, -1050, -3300}, .zoom = 240},
        {.number = VIEW_SHAFT, .from = {7300, -1150, -1744}, .at = {3620, -1150, -1744}, .zoom = 230},
    };
    // Left and right are meant as seen when going from `from` to `to`. The first line runs east,
    // so its left is the bend in the north; the other two run north, so their left is the west.
    // Each reaches from wall to wall, or one could walk round it and keep the wrong picture.
    room.boundaries = {
        {.from = {WEST, -3200}, .to = {ARM_EAST, -3200}, .left = VIEW_BEND, .right = VIEW_DOOR},
        {.from = {3900, BEND_SOUTH}, .to = {3900, NORTH}, .left = VIEW_BEND, .right = VIEW_PODS},
        {.from = {6000, BEND_SOUTH}, .to = {6000, NORTH}, .left = VIEW_PODS, .right = VIEW_EAST},
    };
    // This is the eastern wall of the southern arm. From VIEW_BEND's camera at (6030, -530) the
    // line to somebody at (1740, -5900) crosses x = 2740 at about z = -4650, which is within this
    // wall, so that person is hidden.
    room.occluders = {{.from = {ARM_EAST, BEND_SOUTH}, .to = {ARM_EAST, SOUTH}}};
}

// --- What is said, and what lies there

enum Caption : u8 {
    // The values are indices into room.captions, as the line that sets a head below shows, so a
    // new one belongs at the end.
    CAPTION_RIDE = 1,
    CAPTION_VISION,
    CAPTION_R47_SHUT,
    CAPTION_DARRO_WAITS,
    CAPTION_POD_IS_DEAD,
    CAPTION_TO_STERILIZATION,
    CAPTION_AFTER_GANTRY,
    CAPTION_NO_WAY_BACK,
    CAPTION_TO_GANTRY,
    CAPTION_POD,
    CAPTION_LUGGAGE,
};

void _addTexts(RoomPlan& room) {
    constexpr u8 CUE_CONFIRM = 6;
    // The numbers in brackets are the answers, and a text with .key belongs to the answer of that
    // number. Here 10 has one; staying, 11, has none.
    say(room, CAPTION_RIDE,
        {kesraSays("The pod. Its plate says \"Second basement\".\n[10:Ride down][11:Stay]",
                   {.view = VIEW_POD}),
         {.text = "The door opens by itself.", .key = 10, .cue = CUE_CONFIRM}});
    say(room, CAPTION_VISION, visionTexts());
    say(room, CAPTION_R47_SHUT, "Locked. Somebody in the laboratory below could\nopen it.");
    say(room, CAPTION_DARRO_WAITS, "Darro waits below. I won't go without him.");
    // With the answer that marks the map
    say(room, CAPTION_POD_IS_DEAD,
        {kesraSays("Dark, and its cable hangs loose. That one goes\nnowhere.", {.key = 1})});
    // This has to come after say, which makes the entry that is changed here.
    room.captions[CAPTION_POD_IS_DEAD].head = {.kind = CAP_COMMAND_BY_FLAG,
                                               .flagLow = GAME_FLAG_SHELTER_PODS_OUT_OF_ORDER};
    say(room, CAPTION_TO_STERILIZATION, "It smells of chlorine. Like a swimming bath\nwithout water.");
    say(room, CAPTION_AFTER_GANTRY,
        {kesraSays("Whatever came up with the pod struck Darro\ndown, and has taken Yrel with it.",
                   {.cue = 1}),
         kesraSays("There is only one way: down. To the second door."), goesOn(20)});
    say(room, CAPTION_NO_WAY_BACK, "Only the pod is left, and the second door below.");
    say(room, CAPTION_TO_GANTRY,
        {kesraSays("From up there I won't get back to a telephone.\nGo?\n[10:Go][11:Not yet]")});
    say(room, CAPTION_POD,
        {kesraSays("A pod, for two. There's a lever in it, and a\nplate: \"Second basement\".",
                   {.view = VIEW_POD}),
         kesraSays("So that is how they went down.")});
    say(room, CAPTION_LUGGAGE, "Suitcases, with names. Nobody came for them.");
    // The area begins at z = -2520 - 410 = -2930, just north of the block that closes the shaft at
    // EDGE, so she can stand in it. Entry 3 at z = -2350 lies inside: whoever comes up with the
    // pod can take it again at once.
    addLook(room, {POD.x, EDGE + 430}, 900, 820, CAPTION_RIDE, FACING_SOUTH, TO_ROOM);
    // It ends at x = 2650 + 300 = 2950, 10 before the brown case, so she looks at the luggage from
    // the west.
    addLook(room, {2650, NORTH - 500}, 600, 800, CAPTION_LUGGAGE, FACING_EAST);
    addThings(room, {{.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = {3300, NORTH - 700},
                      .text = "On top of a suitcase: something for the way.",
                      .reach = 420},
                     {.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = {3920, NORTH - 660},
                      .text = "Rounds, between two shirts.",
                      .reach = 340}});
}

RoomPlan _tunnel() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1PodAccessTunnel};
    // A wall has the number of the corner where it begins, and the last one leads back to the
    // first corner. The doors name their walls by these numbers, so a corner put in between moves
    // them.
    room.outline = {{WEST, SOUTH},
                    {WEST, NORTH},
                    {EAST, NORTH},
                    {EAST, BEND_SOUTH},
                    {HALL_EAST, BEND_SOUTH},
                    {HALL_EAST, SHAFT_SOUTH},
                    {HALL_WEST, SHAFT_SOUTH},
                    {HALL_WEST, BEND_SOUTH},
                    {ARM_EAST, BEND_SOUTH},
                    {ARM_EAST, SOUTH}};
    room.height = CEILING;
    room.floor = FLOOR;
    room.walls = WALL;
    room.ceiling = DARK;
    room.isClimbed = true; // by watchers
    room.steps = STEPS_ON_METAL;
    // `at` is the distance from the wall's first corner, not a coordinate.
    const auto door = [](u32 wall, float at, u8 entry, u8 area, u8 toEntry, u8 view) {
        return PlanDoor{.wall = wall,
                        .at = at,
                        .entry = entry,
                        .toArea = area,
                        .toEntry = toEntry,
                        .view = view,
                        .leaf = STRIPED_DOOR,
                        .frame = DARK_STEEL};
    };
    // Wall 9 runs west from ARM_EAST, so 2740 - 1740 = 1000 along it is x = 1740. Wall 2 runs
    // south from NORTH, so -800 + 1744 = 944 along it is TUNNEL_Z.
    room.doors = {door(9, ARM_EAST - 1740, 1, area::ShelterB1SterilizationRoom, 2, VIEW_DOOR),
                  door(2, NORTH - TUNNEL_Z, 2, area::ShelterR47, 1, VIEW_EAST)};
    // This goes by place in the list: the second door, to R47, must stay the second.
    room.doors[1].mapFlagId = GAME_FLAG_MAP_MARK_B2_LABORATORY;
    // The pod's own entry, which has no door. Its view must be the one that the boundaries give
    // for x = 4850, between 3900 and 6000.
    room.entries = {{.number = 3, .at = {POD.x, -2350}, .yaw = 0, .view = VIEW_PODS}};
    _furnish(room);
    _addLights(room);
    _addViews(room);
    _addTexts(room);
    room.spritesAt = {320, 256};
    room.hints = {
        {OBJECTIVE_B1_POD_TUNNEL_REACHED, "A girl lives down here. The pod goes to the\nsecond basement."},
        {OBJECTIVE_POD_GANTRY_SEEN, "Only the pod is left, and the second door\nbelow."}};
    // Variant 3 is the one that the saved fight below loads.
    room.rewards = {{.variant = 3,
                     .items = {INVENTORY_ITEM_PENICILLIN, INVENTORY_ITEM_RECOVERY_1},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
                    {.variant = 4,
                     .items = {INVENTORY_ITEM_BUCKSHOT, INVENTORY_ITEM_PENICILLIN},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
                    richReward(7)};
    return room;
}
const RoomContent _gTunnel(_tunnel);

// --- Saved games: before the vision, before the gantry, and back from there

std::vector<SavedGame> _makeGames() {
    constexpr ItemId RIFLE = INVENTORY_ITEM_M4A1_RIFLE;
    const auto tunnel = [](const PlaceInRoom& where) {
        return placeIn(STAGE_SHELTER, area::ShelterB1PodAccessTunnel, where);
    };
    // Both games around the gantry build on these flags. The first game leaves out the entry
    // scene's flag, so that the vision is still to come.
    const SavedFlags last = flagsAfter(flagsAfterTower(), {{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                                                           GAME_FLAG_B1_POD_TUNNEL_ENTRY_SCENE_SEEN,
                                                           GAME_FLAG_B1_POD_TUNNEL_RIDE_EXPLAINED,
                                                           GAME_FLAG_B1_POD_TUNNEL_TO_STERILIZATION_SCENE,
                                                           GAME_FLAG_STERILIZATION_TRAP_TRIGGERED,
                                                           GAME_FLAG_STERILIZATION_TRAP_ESCAPED});
    const auto saved = [](const char* name, const GameLocationKey& at, SavedFlags flags) {
        return SavedGame{.card = "sterile",
                         .name = name,
                         .location = at,
                         .weapon = RIFLE,
                         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_3},
                         .flags = std::move(flags)};
    };
    // The third game is the second with the gantry's progress added. Its warp 2 and VIEW_EAST go
    // together, as the eastern door is entry 2.
    return {saved("the pods: a girl", tunnel({.view = VIEW_DOOR}),
                  {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}, GAME_FLAG_STERILIZATION_COMMAND_19_SEEN}),
            saved("the pods: to the gantry", tunnel({.view = VIEW_DOOR, .variant = 5}), last),
            saved("the pods: back from the gantry", tunnel({.view = VIEW_EAST, .warp = 2, .variant = 5}),
                  flagsAfter(last, {{GAME_FLAG_POD_GANTRY_PROGRESS, 1}})),
            savedFight("vermin", "a mossback by the pods", tunnel({.view = VIEW_DOOR, .variant = 3}), RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

/// Both doors, of which one is locked; the pod up to the gantry, and down; it comes.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // `later` decides the order: in 4 and 6 the thud comes first and the rush of air follows at
    // 240, in 5 the thud comes at 860 and ends the ride.
    return roomSounds(STAGE_SHELTER, area::ShelterB1PodAccessTunnel,
                      {{1, steelDoorOpens()},
                       {2, steelDoorCloses()},
                       {3, beeps(220, 2, 160)},
                       {4, thud(90, 160) + later(240, whoosh(110, 760, 1700))},
                       {5, whoosh(110, 520, 900) + later(860, thud(80, 240))},
                       {6, thud(90, 160) + later(240, whoosh(520, 110, 1500))}});
});

} // namespace

void pod_access_tunnel::addPod(RoomPlan& room, const PodShaft& shaft) {
    const auto& [pod, west, east, south, edge] = shaft;
    // `pod` is a name from the structured binding; `at` gives the lambda a copy of its own.
    const auto add = [&room, at = pod](float radius, float above, float height, const Finish& finish) {
        room.props.push_back(pillar(at.x, at.z, radius, height, finish, {.above = above, .blocks = false}));
    };
    // Five layers, each beginning where the one below ends: 30, 190, 810, 1570, 1990, and the top
    // at 2150.
    add(560, 30, 160, DARK_STEEL);
    add(600, 190, 620, POD_WHITE);
    add(590, 810, 760, POD_GLASS);
    add(600, 1570, 420, POD_WHITE);
    add(420, 1990, 160, POD_WHITE);
    // The door faces north. Frame, leaf and light reach 615, 622 and 634 from the pod's middle,
    // each a little further than the last and all beyond the hull's 600, so that none is swallowed
    // by what is behind it.
    addBox(room, {pod.x, pod.z + 585}, 560, 60, 120, 1720, POD_WHITE);
    addBox(room, {pod.x, pod.z + 612}, 470, 20, 160, 1620, STRIPED_DOOR);
    addBox(room, {pod.x, pod.z + 626}, 300, 16, 1840, 50, GREEN_GLASS);
    // Rails lead up
    for (const float x : {-640.0f, 640.0f}) {
        addBox(room, {pod.x + x, pod.z - 420}, 90, 120, 0, room.height, STEEL);
        // The strip of light is 25 further north than its rail, on the side that one sees from the
        // tunnel.
        addBox(room, {pod.x + x, pod.z - 350}, 40, 30, 0, room.height, CYAN_GLASS);
    }
    addBox(room, {(west + east) / 2, edge + 30}, east - west, 150, 0, 6, HAZARD);
    // An unseen block over the full width of the shaft, from its southern end to the edge. It
    // keeps her out, so the pieces of the pod needn't block by themselves.
    room.props.push_back(
        block((west + east) / 2, (south + edge) / 2, east - west, edge - south, 900, {}, {.isSeen = false}));
}
