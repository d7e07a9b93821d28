// The bottom of the pod shaft: a square well of wet steel. Black water covers its ground, and a walkway
// crosses over it from corner to corner, on which she meets the flying boss. Far up is the only light.
#include "discmake/content/content.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/tones.h"
#include "discmake/content/turn.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/area.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// --- The place. The game counts on the heights, on both ends of the way across, and on where she comes in.

constexpr float WEST = 257, EAST = 15615, SOUTH = -127, NORTH = 14335, HIGH = 14000;
constexpr float WALKWAY = 4000, LANDING = 1998, DEEP = -1810;
constexpr float SHORE_EAST = 4200, SHORE_NORTH = 3000;       // of the shallow water
constexpr float STAIRS_WEST = WEST + 60, STAIRS_EAST = 2050; // a gap keeps them off the walls
constexpr float STAIRS_SOUTH = 2496, LANDING_SOUTH = 6500, LANDING_NORTH = 8250, STAIRS_NORTH = 12254;
constexpr PlanPoint MORE_MEDICINE = {WEST + 330, 1500}; // below the stairs
constexpr s16 SURFACE_WATER = 3, SURFACE_STEEL = 4;

enum View : u8 {
    VIEW_SOUTH_WEST = 1,
    VIEW_LANDING,
    VIEW_NORTH_WEST, // the end of the way across
    VIEW_WEST,
    VIEW_SOUTH,
    VIEW_BEHIND_HER, // before the dying boss
    VIEW_SOUTH_EAST, // the other end of the way across
    VIEW_BLACK,      // the water alone, for where the shaft ends
    VIEW_MIDDLE = 10,
    // Scenes
    VIEW_ARRIVAL,
    VIEW_WATER,
    VIEW_TENTACLE,
    VIEW_ABOVE,
    VIEW_HER_FACE,
    VIEW_RISES,
};

constexpr Finish BLACK_WATER = {.pattern = Pattern::WATER,
                                .color = color(15, 22, 30),
                                .other = color(46, 62, 78),
                                .size = 1300,
                                .gloss = 0.5f};
constexpr Finish DEEP_WATER = {.pattern = Pattern::WATER,
                               .color = color(5, 8, 12),
                               .other = color(20, 30, 42),
                               .size = 1700,
                               .gloss = 0.6f};
constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(124, 122, 116),
                            .other = color(36, 38, 42),
                            .size = 360,
                            .gloss = 0.25f};
constexpr Finish PLATES = {.pattern = Pattern::PANELS,
                           .color = color(64, 72, 82),
                           .other = color(34, 40, 48),
                           .size = 1800,
                           .gloss = 0.2f};
constexpr Finish CEILING = {
    .pattern = Pattern::PANELS, .color = color(44, 50, 60), .other = color(18, 22, 28), .size = 1800};
constexpr Finish RUST = {.color = color(104, 74, 52), .gloss = 0.1f};
constexpr Finish STEEL = {.color = color(96, 104, 114), .gloss = 0.35f};
constexpr Finish DAYLIGHT = {.pattern = Pattern::GLOW, .color = color(226, 240, 255)};
constexpr Finish LAMP = {.pattern = Pattern::GLOW, .color = color(255, 206, 140)};
constexpr Finish RED_CASE = {
    .pattern = Pattern::PANELS, .color = color(196, 200, 196), .other = color(170, 46, 40), .size = 340};
constexpr Finish CRATE = {
    .pattern = Pattern::PANELS, .color = color(84, 98, 66), .other = color(48, 56, 40), .size = 340};

PlanBank _storey(PlanPoint from, PlanPoint to) {
    return {.from = from,
            .to = to,
            .west = WALKWAY,
            .east = WALKWAY,
            .finish = GRATING,
            .surface = SURFACE_STEEL,
            .thick = 220};
}
PlanBank _solid(float south, float north, float low, float high) {
    return {.from = {STAIRS_WEST, south},
            .to = {STAIRS_EAST, north},
            .west = low,
            .east = high,
            .finish = GRATING,
            .surface = SURFACE_STEEL,
            .isNorthward = true};
}

/// Square plates lead from corner to corner.
constexpr PlanPoint CENTRE = {8000, 6800};
constexpr float PLATE = 1050; // half a side, and the way to the next one
constexpr s32 LAST_PLATE = 3; // from the middle
PlanPoint _plate(s32 number) {
    const float way = PLATE * static_cast<float>(number);
    return {CENTRE.x + way, CENTRE.z - way};
}

void _addGround(RoomPlan& room) {
    room.banks = {
        {.from = {SHORE_EAST, SHORE_NORTH},
         .to = {EAST, NORTH},
         .west = DEEP,
         .east = DEEP,
         .finish = DEEP_WATER,
         .surface = SURFACE_WATER},
        _solid(STAIRS_SOUTH, LANDING_SOUTH, 0, LANDING),
        _solid(LANDING_SOUTH, LANDING_NORTH, LANDING, LANDING),
        _solid(LANDING_NORTH, STAIRS_NORTH, LANDING, WALKWAY),
        // Both ends
        _storey({STAIRS_WEST, STAIRS_NORTH}, {4300, NORTH - 60}),
        _storey({2110, 10900}, {4300, STAIRS_NORTH}),
        _storey({11700, SOUTH + 60}, {EAST - 60, 2600}),
    };
    for (s32 plate = -LAST_PLATE; plate <= LAST_PLATE; plate++) {
        const auto [x, z] = _plate(plate);
        room.banks.push_back(_storey({x - PLATE, z - PLATE}, {x + PLATE, z + PLATE}));
    }
}

// --- What stands there

void _addSteel(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // A ring round the well, out of reach, and the pipes that feed the pod
    for (const float above : {WALKWAY - 200, 8600.0f}) {
        add(block((SHORE_EAST + EAST) / 2 + 400, NORTH - 260, EAST - SHORE_EAST - 800, 520, 200, STEEL,
                  {.above = above, .blocks = false}));
        add(block(EAST - 260, (SHORE_NORTH + NORTH) / 2 + 100, 520, NORTH - SHORE_NORTH - 400, 200, STEEL,
                  {.above = above, .blocks = false}));
    }
    for (const float x : {5600.0f, 8400.0f, 11200.0f, 14000.0f}) {
        add(pillar(x, NORTH - 180, 150, HIGH, RUST, {.above = DEEP, .blocks = false}));
    }
    for (const float z : {4600.0f, 7200.0f, 9800.0f, 12400.0f}) {
        add(pillar(EAST - 180, z, 150, HIGH, RUST, {.above = DEEP, .blocks = false}));
    }
    // One sees a single grating with straight edges in place of them.
    constexpr float SLANTED = 1.4142f;
    add(block(CENTRE.x, CENTRE.z, 2 * SLANTED * PLATE * LAST_PLATE, 2 * SLANTED * PLATE, 222, GRATING,
              {.above = WALKWAY - 220, .yaw = 512, .blocks = false}));
    // Struts hold the plates
    for (const s32 plate : {-LAST_PLATE, LAST_PLATE}) {
        const auto [x, z] = _plate(plate);
        add(pillar(x, z, 130, WALKWAY - 220 - DEEP, STEEL, {.above = DEEP, .blocks = false}));
    }
    // Yrel hangs on it in a scene.
    add(pillar(4440, 6960, 26, HIGH - 11300, STEEL, {.above = 11300, .blocks = false}));
    // Where one looks up to: the shaft's mouth
    add(pillar(8256, 6883, 1500, 60, DAYLIGHT, {.above = HIGH - 80, .blocks = false}));
    add(block(STAIRS_WEST + 260, 7900, 420, 560, 520, CRATE, {.above = LANDING, .blocks = false}));
    add(block(STAIRS_WEST + 260, 6850, 420, 560, 420, RED_CASE, {.above = LANDING, .blocks = false}));
    add(block(MORE_MEDICINE.x, MORE_MEDICINE.z, 420, 560, 420, RED_CASE));
    // Behind the stairs nobody would see her.
    for (const bool isSeen : {true, false}) { // a low one is enough to stop her
        add(block((STAIRS_EAST + SHORE_EAST) / 2, 7600, SHORE_EAST - STAIRS_EAST, 70, isSeen ? 1200 : 470,
                  GRATING, {.blocks = !isSeen, .isSeen = isSeen}));
    }
}

void _addLamps(RoomPlan& room) {
    constexpr u32 COLD = color(178, 208, 236), WARM = color(255, 200, 136);
    const auto add = [&room](PlanPoint at, float above, u32 tint, float power, float inner, float outer) {
        addLight(room, at, above, tint, power, inner, outer);
    };
    add({8256, 6883}, 9000, COLD, 1.1f, 5000, 15000);
    const struct {
        PlanPoint at;
        float above;
    } lamps[] = {{{WEST + 80, 7375}, 4200},       {{WEST + 80, 13300}, 6200},
                 {{13800, SOUTH + 80}, 6200},     {{6900, SOUTH + 80}, 2400},
                 {{WEST + 80, 1400}, 2400},       {{SHORE_EAST - 900, NORTH - 80}, 2300},
                 {{EAST - 900, SOUTH + 80}, 2300}};
    for (const auto& [at, above] : lamps) {
        add(at, above, WARM, 0.85f, 1800, 7000);
        room.props.push_back(globe(at.x, at.z, 110, LAMP, {.above = above, .blocks = false}));
    }
}

// --- Views

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_SOUTH_WEST, .from = {7300, -2700, 5900}, .at = {2300, -500, 1100}, .zoom = 250},
        // From beyond the walls: she and the boss before her
        {.number = VIEW_LANDING, .from = {-5000, -4000, 7900}, .at = {8200, -4600, 7000}, .zoom = 240},
        {.number = VIEW_NORTH_WEST, .from = {-3900, -6000, 19100}, .at = {7600, -2400, 7600}, .zoom = 240},
        {.number = VIEW_WEST, .from = {7600, -2800, 6900}, .at = {2300, -1000, 4300}, .zoom = 250},
        {.number = VIEW_SOUTH, .from = {8000, -2900, 6200}, .at = {8100, -700, 1300}, .zoom = 210},
        {.number = VIEW_BEHIND_HER, .from = {9350, -4600, 6950}, .at = {7500, -5800, 6640}, .zoom = 205},
        {.number = VIEW_SOUTH_EAST, .from = {19500, -5900, -5100}, .at = {8900, -2400, 6200}, .zoom = 240},
        {.number = VIEW_BLACK, .from = {12400, 900, 9400}, .at = {12500, 1800, 9500}, .zoom = 300},
        {.number = VIEW_MIDDLE, .from = {11600, -6300, 11100}, .at = {7900, -4300, 6700}, .zoom = 220},
        // It is mostly water, which the game bends below its first third.
        {.number = VIEW_ARRIVAL, .from = {3300, -2900, 800}, .at = {9400, -2700, 5000}, .zoom = 250},
        {.number = VIEW_WATER, .from = {9300, -1500, 8400}, .at = {7000, 1500, 5800}, .zoom = 210},
        {.number = VIEW_TENTACLE, .from = {12800, -2200, 2600}, .at = {6200, -5200, 8200}, .zoom = 180},
        {.number = VIEW_ABOVE, .from = {7700, -9000, 6600}, .at = {4500, -12500, 7000}, .zoom = 470},
        {.number = VIEW_HER_FACE, .from = {5100, -4950, 6300}, .at = {8400, -4750, 6650}, .zoom = 240},
        {.number = VIEW_RISES, .from = {11100, -5300, 8250}, .at = {6900, -5200, 6250}, .zoom = 210},
    };
    const auto across = [](PlanPoint from, PlanPoint to, u8 left, u8 right) {
        return PlanBoundary{.from = from, .to = to, .left = left, .right = right};
    };
    constexpr float MIDDLE_NORTH = 10100, MIDDLE_SOUTH = 5200;
    room.boundaries = {
        // On the stairs, and beside them
        across({STAIRS_WEST, MIDDLE_NORTH}, {STAIRS_EAST, MIDDLE_NORTH}, VIEW_NORTH_WEST, VIEW_LANDING),
        across({STAIRS_EAST, 7500}, {SHORE_EAST, 7500}, VIEW_NORTH_WEST, VIEW_WEST),
        across({STAIRS_WEST, MIDDLE_SOUTH}, {STAIRS_EAST, MIDDLE_SOUTH}, VIEW_LANDING, VIEW_WEST),
        across({WEST, 2400}, {SHORE_EAST, 2400}, VIEW_WEST, VIEW_SOUTH_WEST),
        across({SHORE_EAST, 2400}, {SHORE_EAST, SHORE_NORTH}, VIEW_WEST, VIEW_SOUTH_WEST),
        // Through the shallow water, and not on the way across, above it
        across({5200, SOUTH}, {5200, SHORE_NORTH}, VIEW_SOUTH_WEST, VIEW_SOUTH),
        {.from = {10900, SOUTH},
         .to = {10900, SHORE_NORTH},
         .left = VIEW_SOUTH,
         .right = VIEW_SOUTH_EAST,
         .below = LANDING},
        // On the way across, so far from both shores that nobody below feels them
        across({4500, 8300}, {6700, 10500}, VIEW_NORTH_WEST, VIEW_MIDDLE),
        across({9400, 3300}, {11600, 5500}, VIEW_MIDDLE, VIEW_SOUTH_EAST),
    };
}

// --- What is said. Each pause of a scene has a text, if an empty one.

constexpr u8 PLACED = 4; // frames until a new picture has its figures

CaptionText _says(CaptionSpeaker speaker, std::string_view text, u8 frames, u8 view = 0) {
    return {.text = text, .speaker = speaker, .cue = 1, .view = view, .minFrames = frames};
}

void _addTexts(RoomPlan& room) {
    room.captions.resize(3);
    say(room, 1,
        {goesOn(40, VIEW_RISES), goesOn(PLACED),
         _says(CAPTION_KESRA, "That was for Yrel.", 80, VIEW_BEHIND_HER), goesOn(90, VIEW_RISES),
         goesOn(40, VIEW_BLACK), goesOn(90), goesOn(PLACED), goesOn(250),
         silence(0, 251), // the next cue ends the sound
         goesOn(PLACED), goesOn(120), goesOn(20)});
    say(room, 2,
        {silence(0, 60), _says(CAPTION_KESRA, "Yrel!", 50, VIEW_HER_FACE), goesOn(110, VIEW_HER_FACE),
         _says(CAPTION_YREL, "Kesra? It is so cold here.", 90, VIEW_ABOVE),
         _says(CAPTION_YREL, "Don't come nearer. It listens.", 90),
         _says(CAPTION_KESRA, "Hold on to something!", 70, VIEW_HER_FACE), goesOn(60, VIEW_TENTACLE),
         goesOn(50), goesOn(40), goesOn(34, VIEW_WATER), _says(CAPTION_YREL, "Kesra!", 120, VIEW_WATER),
         _says(CAPTION_KESRA, "No! Let her go!", 110, VIEW_HER_FACE), goesOn(60),
         _says(CAPTION_KESRA, "It will come up again, and hang there.\nThat's my moment.", 120,
               VIEW_HER_FACE),
         goesOn(110, VIEW_RISES), goesOn(60)});
}

RoomPlan _podBottom() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB2PodBottom};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = HIGH;
    room.floor = BLACK_WATER;
    room.walls = PLATES;
    room.ceiling = CEILING;
    room.floorSurface = SURFACE_WATER;
    room.ambient = {0.06f, 0.075f, 0.1f};
    room.surfaces = {{.name = "SilentSurface"}, {.name = "WaterSurface"}, {.name = "FloorSurface"}};
    room.footsteps = {{"MetalSteps", STEPS_ON_METAL}, {"WaterSteps", STEPS_IN_WATER}};
    _addGround(room);
    _addSteel(room);
    _addLamps(room);
    _addViews(room);
    _addTexts(room);
    room.entries = {{.number = 1, .at = {1542, 7374}, .yaw = 1024, .view = VIEW_LANDING}};
    // The way here has no telephone, and Oskvar has cost her a lot.
    constexpr u8 ROUNDS = 44, MEDICINE = 62, ANOTHER_MEDICINE = 37;
    const size_t first = room.actions.size();
    addThings(room, {{.number = ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = {STAIRS_WEST + 500, 7800},
                      .text = "Rounds, more than I can carry.",
                      .state = AREA_OBJECT_SUPPLY,
                      .reach = 650,
                      .above = LANDING},
                     {.number = MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {STAIRS_WEST + 500, 6850},
                      .text = "A box with a red cross. It is heavy.",
                      .reach = 650,
                      .above = LANDING}});
    for (size_t action = first; action != room.actions.size(); action++) {
        room.actions[action].above = LANDING;
    }
    addThings(room, {{.number = ANOTHER_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = MORE_MEDICINE,
                      .text = "Another red cross. It has come down with\nthe water."}});
    // The boss's texture lies where others keep what covers figures.
    room.spritesAt = {768, 0};
    room.spritesWidth = 128;
    return room;
}
const RoomContent _gPodBottom(_podBottom);

/// The game asks for this file. All that it would bring is there already.
const DiscContent _gFile([](DiscBuilder& discs) { discs.needCommonFile(303600); });

std::vector<SavedGame> _makeGames() {
    const auto game = [](const char* name, u8 variant) {
        return SavedGame{
            .card = "last",
            .name = name,
            .location =
                placeIn(STAGE_SHELTER, area::ShelterB2PodBottom, {.view = VIEW_LANDING, .variant = variant}),
            .weapon = INVENTORY_ITEM_M249,
            .items = {INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_HYPERVELOCITY, INVENTORY_ITEM_RECOVERY_3,
                      INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_MP_BOOST_2},
            .flags = flagsAfterTower()};
    };
    return {game("the pod bottom", 1), game("the pod bottom: the fight", 2)};
}
const SavedGameContent _gGames(_makeGames);

/// Water drips into the well, and something breathes in it.
double _listen(double seconds, bool isRight) {
    const double time = seconds + (isRight ? 0.005 : 0.0);
    const double breath = std::max(0.0, std::sin(TURN * seconds / 5.2));
    double level = 0.09 * std::sin(TURN * 41 * time) + 0.12 * breath * noiseAt(time, 130);
    for (const double drop : {0.4, 1.9, 2.3, 4.7, 6.1, 8.8}) {
        level += 0.1 * std::sin(TURN * 1180 * time) * loudnessSince(std::fmod(seconds, 9.3), drop, 0.03);
    }
    return level;
}

/// The boss cries out and bursts into white. What is left of it falls, and the light that meets it hums.
double _listenToFall(double seconds, bool isRight) {
    constexpr double WHITE = 4.2, FALLS = 7.3, ENDS = 29;
    constexpr double LIGHT[] = {73.4, 146.8, 220, 370, 440};
    const double time = seconds + (isRight ? 0.009 : 0.0);
    const double cry = std::sin(std::numbers::pi * std::min(seconds / (WHITE + 1.6), 1.0));
    double level =
        cry * (0.34 * std::sin(glidingPhase(time, 165, 58, WHITE) + 3 * std::sin(TURN * 27 * time)) +
               0.22 * noiseAt(time, 240));
    level += 0.7 * noiseAt(time, 80) * loudnessSince(seconds, WHITE, 0.8);
    const double fall = std::clamp((seconds - WHITE) / (FALLS - WHITE), 0.0, 1.0) *
                        std::clamp((ENDS - seconds) / 6, 0.0, 1.0);
    level += 0.14 * fall * noiseAt(time, 420 - 9 * seconds);
    for (const double pitch : LIGHT) {
        const double swell = 0.6 + 0.4 * std::sin(TURN * seconds * pitch / 1900);
        level += 0.075 * fall * swell *
                 (std::sin(TURN * pitch * time) + 0.5 * std::sin(TURN * pitch * 1.004 * time + 1));
    }
    return level;
}
const SceneSoundContent _gScenes[] = {
    SceneSoundContent({STAGE_SHELTER, area::ShelterB2PodBottom, 6, 11, 60, _listen, 21}),
    SceneSoundContent({STAGE_SHELTER, area::ShelterB2PodBottom, 6, 12, 30, _listenToFall})};

} // namespace
