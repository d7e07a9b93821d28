// The two walkways around the shelter's operating room: bare concrete, pipes under the ceiling, and lamps at
// the feet of the walls. One mirrors the other.
#include "discmake/content/content.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/turn.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// Describes two walkways that mirror each other, and what a scene in the northern one needs.
// `_north` and `_south` each set an outline and doors and then call `_furnish`, which multiplies z
// by 1 or -1 to place the common lamps and finishes; their own views, boundaries, captions and
// rewards follow. Saved games start in either walkway, and each has its sounds. For the scene an
// eye is drawn by arithmetic and added to a file of the disc, and a sound is computed from the
// time.
constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(74, 78, 82),
                            .other = color(34, 36, 40),
                            .size = 420,
                            .gloss = 0.2f};
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(112, 116, 112), .other = color(84, 88, 86), .size = 1250};
constexpr Finish CEILING = {.color = color(60, 64, 66)};
constexpr Finish PIPE = {.color = color(120, 92, 62), .gloss = 0.3f};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(200, 206, 212)};
constexpr Finish RED_GLASS = {.pattern = Pattern::GLOW, .color = color(230, 60, 40)};
constexpr Finish STEEL_FRAME = {.color = color(60, 64, 70), .gloss = 0.2f};

constexpr float WEST = 720, EAST = 3260; // the walls of the long part

// Centred on x and z, and from 170 to 220 high. It blocks nobody, so it may stand out from the
// wall.
void _addTube(RoomPlan& room, float x, float z, float width, float depth) {
    room.props.push_back(block(x, z, width, depth, 50, TUBE, {.above = 170, .blocks = false}));
}

/// `side` is 1 in the north walkway, -1 in the south one.
void _furnish(RoomPlan& room, float side, float redLampZ) {
    // These are the north's values. In the south -2690 becomes 2690, and the tubes keep their
    // distance of 100 from the long walls.
    for (const float z : {-2690.0f, -10.0f, 2340.0f}) {
        _addTube(room, WEST + 100, z * side, 50, 800);
        _addTube(room, EAST - 100, z * side, 50, 800);
    }
    for (const float x : {290.0f, -2030.0f}) {
        _addTube(room, x, 5130 * side, 700, 50);
    }
    _addTube(room, 310, 2880 * side, 700, 50);
    // `redLampZ` isn't multiplied by `side`: the caller gives the final z, as the two lamps don't
    // mirror each other.
    room.props.push_back(
        block(WEST + 40, redLampZ, 80, 160, 160, RED_GLASS, {.above = 1200, .blocks = false}));
    // Centred on z 0, the pipes need no `side`. Their 9900 run from -4950 to 4950, inside both
    // outlines, which end at 5000 on one side and 5210 on the other.
    for (const float x : {WEST + 200, WEST + 420, EAST - 250}) {
        room.props.push_back(block(x, 0, 140, 9900, 140, PIPE, {.above = 2650, .blocks = false}));
    }
    // Replaces the whole list, so a lamp of one walkway alone has to be added after this call.
    room.lamps = {
        {.x = 2000, .z = -3900 * side, .power = 0.8f, .inner = 500, .outer = 4200, .radius = 0},
        {.x = 2000, .z = -1000 * side, .power = 0.8f, .inner = 500, .outer = 4200, .radius = 0},
        {.x = 2000, .z = 1700 * side, .power = 0.8f, .inner = 500, .outer = 4200, .radius = 0},
        {.x = 2000, .z = 4200 * side, .power = 0.8f, .inner = 500, .outer = 4200, .radius = 0},
        {.x = -1300, .z = 4000 * side, .power = 0.8f, .inner = 500, .outer = 4200, .radius = 0},
    };
    room.floor = GRATING;
    room.walls = CONCRETE;
    room.ceiling = CEILING;
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_METAL}};
    // The inner wall of the long part, which stands between it and the side arm. It must match the
    // outline's edge: z -5000 to 2800 in the north, 5000 to -2800 in the south.
    room.occluders = {{.from = {WEST, -5000 * side}, .to = {WEST, 2800 * side}}};
    // Reaches only doors already in the plan, so both callers set theirs first.
    for (PlanDoor& door : room.doors) {
        door.leaf = basement::STRIPED_DOOR;
        door.frame = STEEL_FRAME;
    }
}

RoomPlan _north() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB2NorthMaintenanceWalkway};
    room.spritesAt = {512, 256}; // the eye of a scene lies at the usual place
    room.outline = {{WEST, -5000}, {WEST, 2800}, {-2700, 2800}, {-2700, 5210}, {EAST, 5210}, {EAST, -5000}};
    // Wall n starts at corner n of the outline, and `at` is the distance from there. Wall 5 runs
    // west from EAST, so 3260 - 2050 = 1210 puts the door at x 2050; wall 1 runs west from WEST,
    // so 2580 gives x -1860. Another order of corners would move the doors.
    room.doors = {
        {.wall = 5,
         .at = EAST - 2050,
         .entry = 1,
         .toArea = area::ShelterB2OperatingRoom,
         .toEntry = 2,
         .view = 2},
        {.wall = 1,
         .at = WEST + 1860,
         .entry = 2,
         .toArea = area::ShelterB2BreedingRoom,
         .toEntry = 2,
         .view = 5},
    };
    _furnish(room, 1, 2310);
    // The card's reader, with a lamp above the other
    room.props.push_back(block(1107, -4970, 130, 70, 260, STEEL_FRAME, {.above = 1020, .blocks = false}));
    room.views = {
        {.number = 1, .from = {2900, -2400, -4700}, .at = {1500, -500, -1500}, .zoom = 190},
        {.number = 2, .from = {2000, -2350, -130}, .at = {1900, -700, -4600}, .zoom = 185},
        {.number = 3, .from = {2000, -2400, -4600}, .at = {1950, -800, 400}, .zoom = 230},
        // Low: the scene shows who hangs from the ceiling, and her beneath it.
        {.number = 4, .from = {2050, -1300, -600}, .at = {1950, -1500, 2300}, .zoom = 170},
        {.number = 5, .from = {3120, -2600, 5050}, .at = {-950, -100, 2400}, .zoom = 170},
        {.number = 6, .from = {1600, -1300, 3500}, .at = {-1500, -700, 4500}, .zoom = 190},
        {.number = 7, .from = {1700, -1500, -3700}, .at = {1450, -1150, -5000}, .zoom = 200},
        {.number = 8, .from = {2700, -1200, 3400}, .at = {800, -500, 2300}, .zoom = 200},
    };
    // Left and right are as seen going from `from` to `to`. The first two lines run east and have
    // north on their left; the third runs north and has the arm in the west on its left. So the
    // views follow as 2, 3, 4, 5 from the operating room to the arm.
    room.boundaries = {
        {.from = {WEST, -2300}, .to = {EAST, -2300}, .left = 3, .right = 2},
        {.from = {WEST, 1900}, .to = {EAST, 1900}, .left = 4, .right = 3},
        // Before the scene: it gives back the view in which it began, and leaves her in that of the ceiling.
        {.from = {600, 2800}, .to = {600, 5210}, .left = 5, .right = 4},
    };
    constexpr u16 SCENE = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON;
    // Covers x 864 to 3264 and z 2705 to 3405, nearly the whole width of the long part where the
    // arm joins it.
    room.actions = {
        {.middle = {2064, 3055}, .width = 2400, .depth = 700, .control = SCENE, .parameter0 = 1},
    };
    // The empty entry takes place 0, so that the captions count from 1.
    room.captions = {
        {},
        {.texts = {{.text = "It wants a card. The pod is the only way\non, then.",
                    .speaker = CAPTION_KESRA,
                    .view = 7}}},
        // Each cue lets the scene under the ceiling go on, which pauses nine times.
        {.texts = {{.text = "That noise ...", .speaker = CAPTION_KESRA, .cue = 1, .minFrames = 60},
                   {.text = "Above me?", .speaker = CAPTION_KESRA, .cue = 1, .minFrames = 60},
                   {.text = "", .cue = 1, .minFrames = 10}, // it strikes
                   {.text = "", .cue = 1, .minFrames = 30},
                   {.text = "", .cue = 1, .minFrames = 30}, // and drops
                   {.text = "What was that?", .speaker = CAPTION_KESRA, .cue = 1, .minFrames = 70},
                   {.text = "... fresh ... blood ...", .cue = 1, .minFrames = 80},
                   {.text = "It talks.", .speaker = CAPTION_KESRA, .cue = 1, .minFrames = 60},
                   {.text = "", .cue = 1, .minFrames = 10}}},
        {.texts = {{.text = "The card fits. The lamp turns blue.", .speaker = CAPTION_KESRA}}},
        {.texts = {{.text = "Something has clawed at this door.\nFrom within.", .speaker = CAPTION_KESRA}}},
    };
    room.hints = {{OBJECTIVE_B2_WALKWAY_SCENE_SEEN,
                   "The pod goes back up. There must be a way on\nbehind the sterilization room."}};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_PENICILLIN},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
                     .isForHardGames = true},
                    {.variant = 3,
                     .items = {INVENTORY_ITEM_9MM_HYDRA, INVENTORY_ITEM_COLA},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
                    richReward(21)};
    return room;
}
const RoomContent _gNorth(_north);

RoomPlan _south() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB2SouthMaintenanceWalkway};
    room.outline = {{-2950, -5210}, {-2950, -2800}, {WEST, -2800}, {WEST, 5000}, {EAST, 5000}, {EAST, -5210}};
    // This outline starts at the arm's far end, so walls have other numbers than in the north.
    // Wall 0 runs north from z -5210, and 1264 gives -3946; wall 3 runs east from WEST, and 1280
    // gives x 2000.
    room.doors = {
        {.wall = 0, .at = 1264, .entry = 1, .toArea = area::ShelterB2ElevatorHall, .toEntry = 3, .view = 2},
        {.wall = 3,
         .at = 2000 - WEST,
         .entry = 2,
         .toArea = area::ShelterB2OperatingRoom,
         .toEntry = 1,
         .view = 5},
    };
    _furnish(room, -1, -2117);
    // Covers x -2500 to -1560 along the arm's inner wall. In the north its mirror image would lie
    // across the door at x -1860, so it isn't in `_furnish`.
    _addTube(room, -2030, -2880, 940, 50);
    // Has to follow `_furnish`, which would otherwise overwrite it.
    room.lamps.push_back({.x = 400, .z = -4000, .power = 0.6f, .inner = 500, .outer = 3600, .radius = 0});
    room.views = {
        {.number = 1, .from = {2900, -2400, 4700}, .at = {1500, -500, 1500}, .zoom = 190},
        {.number = 2, .from = {2900, -2500, -4600}, .at = {-1160, -500, -3475}, .zoom = 200},
        {.number = 3, .from = {-700, -2500, -4000}, .at = {2600, -600, -4000}, .zoom = 190},
        {.number = 4, .from = {2000, -2400, -4900}, .at = {1950, -800, 0}, .zoom = 230},
        {.number = 5, .from = {2000, -2300, -100}, .at = {1900, -700, 4600}, .zoom = 178},
    };
    room.boundaries = {
        {.from = {900, -5210}, .to = {900, -2800}, .left = 2, .right = 3},
        {.from = {WEST, -2700}, .to = {EAST, -2700}, .left = 4, .right = 3},
        {.from = {WEST, 2300}, .to = {EAST, 2300}, .left = 5, .right = 4},
    };
    room.captions = {
        {},
        {.texts = {{.text = "It isn't locked from this side.", .speaker = CAPTION_KESRA}}},
        {.texts = {{.text = "Back to the lift.", .speaker = CAPTION_KESRA}}},
    };
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 2,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true},
        richReward(21)};
    return room;
}
const RoomContent _gSouth(_south);

/// By the door from the breeding room, with the operating room at the far end, and by the door from the lift.
constexpr GameLocationKey _inNorth(u8 variant = 1) {
    // View 5 and warp 2 repeat what the door to the breeding room says in `_north`; a change there
    // is needed here too.
    return placeIn(STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway,
                   {.view = 5, .warp = 2, .variant = variant});
}
constexpr GameLocationKey _inSouth(u8 variant = 1) {
    return placeIn(STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway, {.view = 2, .variant = variant});
}
std::vector<SavedGame> _makeGames() {
    constexpr ItemId RIFLE = INVENTORY_ITEM_M4A1_RIFLE;
    return {{.card = "story", .name = "north walkway", .location = _inNorth()},
            {.card = "story",
             .name = "north walkway, with the card",
             .location = _inNorth(),
             .items = {INVENTORY_COLLECTION_ID_HASKELS_CARD}},
            {.card = "story", .name = "south walkway", .location = _inSouth()},
            savedFight("creatures", "pawn golems in the north walkway", _inNorth(21), RIFLE),
            savedFight("creatures", "slouches in the north walkway", _inNorth(3), RIFLE),
            savedFight("creatures", "mad chasers in the north walkway", _inNorth(11), RIFLE),
            savedFight("creatures", "a rook golem in the south walkway", _inSouth(21), RIFLE),
            savedFight("vermin", "brute mossbacks in the south walkway", _inSouth(2), RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

/// When it has gone, two eyes look out of the ceiling: the scene's file brings one.
void _addEye(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 0, .file = 341300};
    // Glow levels run from 0 to GLOWS. More than 15 won't do: red would be 16 * 2 + 1 = 33, which
    // no longer fits into its five bits.
    constexpr s32 SIDE = 14, GLOWS = 15;
    // Two pixels of a byte each share a word, hence 7 words in each of 14 rows. They must start at
    // zero, because the loop only sets bits.
    std::array<u16, SIDE / 2 * SIDE> words = {};
    for (s32 i = 0; i != SIDE * SIDE; i++) {
        // x runs from -7 to 6 and y from -6 to 7. `slit` is small within a narrow upright ellipse,
        // which makes the pupil: at the centre the glow is 1 * 0.2, level 3. At x 2, y 2 the slit
        // no longer darkens, and 1.4 - 2.83 / 5 = 0.83 gives level 12. From a distance of 7 on
        // there is no glow.
        const double x = i % SIDE - 7, y = i / SIDE - 6, slit = std::hypot(x / 1.2, y / 5);
        const double glow = std::clamp(1.4 - std::hypot(x, y) / 5, 0.0, 1.0) * std::clamp(slit, 0.2, 1.0);
        // The even pixel goes into the low byte, the odd one into the high byte: a level of 12 at
        // i = 1 adds 12 << 8 to word 0.
        words[static_cast<size_t>(i / 2)] |= static_cast<u16>(static_cast<s32>(GLOWS * glow) << i % 2 * 8);
    }
    std::array<u16, GLOWS + 1> colors = {};
    for (u16 level = 1; level <= GLOWS; level++) {
        // Five bits for each colour, red lowest. Level 15 gives red 31, green 22 and blue 5, so
        // the glow turns from dark red to orange. Level 0 is skipped and stays 0.
        colors[level] = static_cast<u16>((level * 2 + 1) | (level * 3 / 2) << 5 | level / 3 << 10);
    }
    // The width counts words, not pixels, hence SIDE / 2.
    discs.addChunk(FILE, paletteChunk(465, 465, SIDE / 2, SIDE, words));
    discs.addChunk(FILE, paletteChunk(0, 248, GLOWS + 1, 1, colors));
}
const DiscContent _gEye(_addEye);

/// The doors, and the lock of the operating room. In the north what hangs there is heard first, and a locked
/// door says no.
const SoundBankContent _gSoundsInSouth([] {
    using namespace sounds;
    // Numbers hold for one area only: the lock is 5 here but 3 in the north, where 5 closes a
    // door.
    return roomSounds(
        STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway,
        {{1, steelDoorOpens()}, {2, steelDoorCloses()}, {5, beeps(1500, 2, 130) + later(300, clack(420))}});
});
const SoundBankContent _gSoundsInNorth([] {
    using namespace sounds;
    return roomSounds(STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway,
                      {{1, steelDoorOpens()},
                       {2, steelDoorCloses()},
                       {3, beeps(1500, 2, 130) + later(300, clack(420))},
                       {4, steelDoorOpens()},
                       {5, steelDoorCloses()},
                       {6, growl(140, 700)},
                       {7, beeps(220, 2, 160)}});
});

/// What hangs under the ceiling strikes, and then it breathes.
double _listen(double seconds, bool isRight) {
    // The right ear runs 2 milliseconds ahead in noise and tone. Loudness and breath go by
    // `seconds`, so they swell in both ears at once.
    const double time = seconds + (isRight ? 0.002 : 0.0);
    // One cycle takes 1 / 0.45, about 2.2 seconds; cutting off the negative half leaves a breath
    // of 1.1 seconds and a pause as long. Since breath counts only after the first second, just
    // the end of the first one is heard, and the next starts at 2.2.
    const double breath = std::max(std::sin(TURN * 0.45 * seconds), 0.0);
    return 0.5 * noiseAt(time, 420) * loudnessSince(seconds, 0.1, 0.08) +
           0.4 * std::sin(TURN * 70 * time) * loudnessSince(seconds, 0.15, 0.12) +
           (seconds > 1 ? 0.16 * breath * noiseAt(time, 160) : 0.0);
}
const SceneSoundContent _gScene({STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway, 4, 13, 9, _listen});

} // namespace
