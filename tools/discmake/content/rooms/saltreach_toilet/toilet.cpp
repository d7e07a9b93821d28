// The toilet at the car park, by day and by night: a hall with a stall at its end, and beside it a room with
// basins. By day somebody sobs in the stall, and who comes near meets her.
#include "rooms/saltreach_toilet/toilet.h"
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_motel_rooms/motel_look.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "rooms/saltreach_toilet/morph.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cstring>
#include <numeric>

namespace {

using namespace motel;

// --- The place. The game counts on where she comes in, on the stall's middle and on both lamps.

constexpr float WEST = -2600, SOUTH = -2000, NORTH = 2403, EAST = 1300, DOOR_X = -1660;
// The wall between the two rooms is 140 thick and has one opening, from z -450 to 450. The outline
// in _room runs round it, which is what makes two rooms of a single polygon.
constexpr float WALL_WEST = -900, WALL_EAST = -760, PASSAGE = 450; // to either side of the middle
// The partition's line, and the ends of the gap in it: 1000 wide, with its middle at x -1650.
// _furnish fills in both sides of the gap, and by day a barrier closes it.
constexpr float STALL = -700, STALL_WEST = -2150, STALL_EAST = -1150;
// Numbers of sides in the outline of _room, counted from 0 at its first corner: 1 is the hall's
// northern end, 2 the hall's side of the dividing wall north of the passage, 6 the eastern wall. A
// corner put in before them would shift them.
enum Wall : u32 { WALL_OF_DOOR = 1, WALL_OF_HALL = 2, WALL_OF_BASINS = 6 };
enum View : u8 { HALL = 2, AT_STALL, SOUTH_LAMP, NORTH_LAMP, IN_STALL, WOMAN = 10, STRANGER };
constexpr u8 ACTION_AMBUSH = 1, CUE_TAP = 5;

constexpr Finish TILED = {
    .pattern = Pattern::TILES, .color = color(150, 166, 152), .other = color(92, 100, 88), .size = 260};
constexpr Finish FLOOR = {
    .pattern = Pattern::CHEQUER, .color = color(150, 142, 126), .other = color(74, 78, 76), .size = 420};
constexpr Finish PARTITION = {
    .pattern = Pattern::PANELS, .color = color(96, 120, 108), .other = color(58, 74, 66), .size = 1500};
constexpr Finish STAIN = {
    .pattern = Pattern::WATER, .color = color(64, 58, 44), .other = color(92, 84, 62), .gloss = 0.5f};

void _furnish(RoomPlan& room) {
    const auto add = [&room](float x, float z, float width, float depth, float height, const Finish& finish,
                             PropStyle style = {}) {
        room.props.push_back(block(x, z, width, depth, height, finish, style));
    };
    // The stall has lost its door.
    constexpr float HIGH = 1900;
    // From the western wall to the gap, 450 wide; the next piece goes from the gap to the dividing
    // wall, 250 wide.
    add((WEST + STALL_WEST) / 2, STALL, STALL_WEST - WEST, 50, HIGH, PARTITION);
    add((STALL_EAST + WALL_WEST) / 2, STALL, WALL_WEST - STALL_EAST, 50, HIGH, PARTITION);
    add(-2330, -1750, 380, 420, 400, CHINA);
    add(-2330, -1920, 460, 160, 760, CHINA, {.blocks = false});
    // Basins, and what is left of their mirrors
    for (const float z : {-900.0f, 300.0f, 1500.0f}) {
        // Foot and basin meet at 690, and the basin's back touches the eastern wall, since its
        // middle lies half its width of 440 away.
        add(EAST - 220, z, 440, 620, 170, CHINA, {.above = 690});
        room.props.push_back(pillar(EAST - 220, z, 80, 690, CHINA));
        add(EAST - 330, z, 160, 40, 40, STEEL, {.above = 960, .blocks = false});
    }
    // Counted from the north corner, these are z 1503 and 303, above the basins at 1500 and 300;
    // the one at -900 has no glass above it.
    for (const float at : {900.0f, 2100.0f}) {
        room.panels.push_back({.wall = WALL_OF_BASINS,
                               .at = at,
                               .above = 1200,
                               .width = 620,
                               .height = 700,
                               .finish = GLASS,
                               .frameFinish = STEEL});
    }
    // A bin lies on its side, and water has run out of the stall.
    add(-400, 2150, 420, 320, 300, STEEL);
    // Flat discs, 5 high, which overlap before the gap. They do not block, or a puddle would bar
    // the way to the stall.
    room.props.push_back(pillar(-1750, -250, 380, 5, STAIN, {.blocks = false}));
    room.props.push_back(pillar(-1500, 60, 230, 5, STAIN, {.blocks = false}));
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = HALL, .from = {-1935, -1324, -1389}, .at = {317, -343, 5026}, .zoom = 187},
        {.number = AT_STALL, .from = {-2226, -1945, 2225}, .at = {-549, 69, -1144}, .zoom = 188},
        {.number = SOUTH_LAMP, .from = {373, -2150, -2900}, .at = {56, -380, -186}, .zoom = 230},
        {.number = NORTH_LAMP, .from = {-620, -2800, -1700}, .at = {450, -600, 1200}, .zoom = 200},
        {.number = IN_STALL, .from = {-1788, -1894, 1343}, .at = {-609, 526, -2696}, .zoom = 202},
    };
    constexpr float MIDDLE = (WALL_WEST + WALL_EAST) / 2, HALL_ENDS = 650;
    // Four lines part the floor into five fields, one for each view. Left is the north where a
    // line runs east, and the west where it runs north. So HALL holds north of z 650, AT_STALL
    // from there to the partition, and IN_STALL beyond it.
    room.boundaries = {
        {.from = {WEST, HALL_ENDS}, .to = {WALL_WEST, HALL_ENDS}, .left = HALL, .right = AT_STALL},
        {.from = {WEST, STALL}, .to = {WALL_WEST, STALL}, .left = AT_STALL, .right = IN_STALL},
        {.from = {MIDDLE, -PASSAGE}, .to = {MIDDLE, PASSAGE}, .left = AT_STALL, .right = SOUTH_LAMP},
        {.from = {WALL_EAST, PASSAGE}, .to = {EAST, PASSAGE}, .left = NORTH_LAMP, .right = SOUTH_LAMP},
    };
}

RoomPlan _room(u8 stage) {
    // The plan comes with the motel's own settings: what is assigned below replaces them, while
    // what is pushed back adds to them.
    RoomPlan room = motel::room(stage, area::SaltreachToilet, 0);
    room.outline = {{WEST, SOUTH},        {WEST, NORTH},         {WALL_WEST, NORTH},    {WALL_WEST, PASSAGE},
                    {WALL_EAST, PASSAGE}, {WALL_EAST, NORTH},    {EAST, NORTH},         {EAST, SOUTH},
                    {WALL_EAST, SOUTH},   {WALL_EAST, -PASSAGE}, {WALL_WEST, -PASSAGE}, {WALL_WEST, SOUTH}};
    room.height = 3250; // room enough for what hangs there by night
    room.floor = FLOOR;
    room.steps = STEPS_ON_STONE;
    room.walls = TILED;
    room.wainscot = 0;
    const s32 sounds = stage == STAGE_SALTREACH ? 0x52100000 : 0x53100000;
    // Measured from the hall's northwestern corner: -1660 + 2600 = 940.
    room.doors = {{.wall = WALL_OF_DOOR,
                   .at = DOOR_X - WEST,
                   .entry = 1,
                   .toArea = area::SaltreachParkingLot,
                   .toEntry = 3,
                   .view = HALL,
                   .mapFlagId = GAME_FLAG_MAP_MARK_TOILET,
                   .departureSound = sounds + 1,
                   .arrivalSound = sounds + 2,
                   .blockedSound = 0}};
    _furnish(room);
    _addViews(room);
    constexpr Lamp LAMPS[] = {{{0, -1900, -850}, LampOn::CEILING}, {{0, -1830, 1140}, LampOn::CEILING}};
    putUpLamps(room, LAMPS);
    // The caption's number is the size before the push, so this call has to come before the next
    // statement; after it the spot would point one past the new caption.
    addLook(room, {650, 300}, 700, 900, static_cast<u8>(room.captions.size()), 1024);
    room.captions.push_back({.texts = {{.text = "It runs brown at first, then not at all.",
                                        .speaker = CAPTION_KESRA,
                                        .cue = CUE_TAP}}});
    constexpr u8 ON_BASIN = 59;
    addThings(room, {{.number = ON_BASIN,
                      .kind = INVENTORY_ITEM_STIM,
                      .at = {850, -900},
                      .text = "A syringe, still sealed.",
                      .reach = 500}});
    return room;
}

// --- By day

/// The stranger's head, each of its corners on its way to the woman's: where she has one on the same side.
void _addMorph(RoomPlan& room) {
    constexpr size_t DELTAS_MAX = 325;
    constexpr u32 STRANGERS_HEAD = 6;
    // Holds a figure's corners as one long row, part after part, with the length of each part in
    // counts. With counts of 8, 5 and 12, part 2 starts at 13 and has 12 corners.
    struct Model {
        std::vector<u32> counts;
        std::vector<SVECTOR> corners;

        // The span looks into corners and owns nothing, so it is good as long as the Model lives.
        std::span<const SVECTOR> part(u32 number) const {
            return std::span(corners).subspan(first(number), counts.at(number));
        }
        size_t first(u32 number) const {
            return std::accumulate(counts.begin(), counts.begin() + number, 0u);
        }
    };
    const auto model = [](std::string_view name) {
        const RecordArrays arrays = figureContent(name);
        Model read;
        read.counts.resize(arrays.at(CY_MODEL_PART_VERTS).size() / sizeof(u32));
        read.corners.resize(arrays.at(CY_MODEL_VERTS).size() / sizeof(SVECTOR));
        std::memcpy(read.counts.data(), arrays[CY_MODEL_PART_VERTS].data(), read.counts.size() * sizeof(u32));
        std::memcpy(read.corners.data(), arrays[CY_MODEL_VERTS].data(),
                    read.corners.size() * sizeof(SVECTOR));
        return read;
    };
    const Model stranger = model("_gStrangerLesserBody"), woman = model("_gZelkWoman1Body");
    const std::span<const SVECTOR> hers = woman.part(PERSON_HEAD);
    constexpr float MIDDLE = -120; // of both heads, above the neck
    // Direction from the head's middle, without the distance, so that heads of different size can
    // be compared.
    const auto side = [](const SVECTOR& corner) {
        return unit(Point{static_cast<float>(corner.vx), corner.vy - MIDDLE, static_cast<float>(corner.vz)});
    };
    std::vector<SVECTOR> deltas;
    // One delta for each corner, in the order of the stranger's corners; a delta's place in the
    // list is what tells whose it is.
    for (const SVECTOR& its : stranger.part(STRANGERS_HEAD)) {
        const Point way = side(its);
        // The dot product of two unit directions is largest where they agree most: 1 for the same
        // way, 0 for a right angle, -1 for the opposite. The first wins a tie, several corners may
        // share one target, and her head must have at least one corner for there to be a result.
        const SVECTOR& to = *std::ranges::max_element(hers, {}, [&](const SVECTOR& corner) {
            const Point other = side(corner);
            return way.x * other.x + way.y * other.y + way.z * other.z;
        });
        deltas.push_back(shortVector(to.vx - its.vx, to.vy - its.vy, to.vz - its.vz));
    }
    // The smaller number is taken because a plain resize would fill a shorter list up to 325 with
    // zero deltas. deltaCount below is read after this cut, so the two agree.
    deltas.resize(std::min(deltas.size(), DELTAS_MAX));
    room.tables["saltreach_toilet_morph_053C0"] = bytesOf(deltas);
    // Says where the deltas belong: they begin at the head's first corner, counted through the
    // whole body, and savedVertexCount counts the corners of the whole body, not of the head.
    room.tables["room/saltreach_toilet/gSaltreachToiletLesserStrangerMorph"] =
        discRecords(std::vector<ModelMorph>{{.savedVertexCount = static_cast<s16>(stranger.corners.size()),
                                             .firstVertex = static_cast<s16>(stranger.first(STRANGERS_HEAD)),
                                             .deltaCount = static_cast<s16>(deltas.size())}});
}

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    room.ambient = {0.22f, 0.23f, 0.21f};
    // What comes in below the roof
    for (const PlanPoint at : {PlanPoint{-1750, 1700}, {-1750, -300}, {300, 1500}, {300, -1000}}) {
        // Two lamps for the hall at x -1750 and two for the basins at 300, hung at 2900 below a
        // ceiling of 3250.
        addLight(room, at, 2900, color(232, 236, 214), 0.6f, 900, 4600);
    }
    room.views.push_back(
        {.number = WOMAN, .from = {-2500, -1350, -950}, .at = {-1600, -1050, -1280}, .zoom = 215});
    room.views.push_back(
        {.number = STRANGER, .from = {-2350, -900, -800}, .at = {-1450, -1150, -1450}, .zoom = 200});
    // Spans the gap from end to end, 60 before the partition's line and so clear of its northern
    // face, which lies 25 from that line.
    addBarrier(room, "saltreach_toilet_collision_02D54",
               {.line = {{STALL_EAST, STALL + 60}, {STALL_WEST, STALL + 60}}});
    // As wide as the hall and from z 600 to 1000. That is between the door in the north and both
    // the passage and the stall, so nobody walks to either without crossing it.
    room.actions.push_back({.middle = {(WEST + WALL_WEST) / 2, 800},
                            .width = WALL_WEST - WEST,
                            .depth = 400,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = ACTION_AMBUSH});
    _addMorph(room);
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_9MM_HYDRA},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gByDay(_byDay);

// Sets no light of its own, so ambient and lamps stay as _room leaves them. The two close views,
// the barrier, the ambush and the morph belong to the day.
RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gByNight(_byNight);

std::vector<SavedGame> _makeGames() {
    SavedGame byDay = savedFight("desert", "somebody sobs in the toilet",
                                 placeIn(STAGE_SALTREACH, area::SaltreachToilet, {.view = HALL}),
                                 INVENTORY_ITEM_M4A1_RIFLE);
    byDay.flags = flagsAfterTower();
    return {byDay};
}
const SavedGameContent _gGames(_makeGames);

// --- What sprays out of her, beside the room's flares

void _addPuffs(DiscBuilder& discs) {
    using toilet::PUFF_CELLS, toilet::PUFF_PALETTE;
    constexpr DiscPlace FILE = {.archive = 2, .folder = 1601, .file = 0};
    TexelPage page;
    paintCells(page, PUFF_CELLS, artPuff);
    discs.addChunk(FILE, page.rowsChunk(PUFF_CELLS.page, PUFF_CELLS.v, PUFF_CELLS.height));
    std::array<u16, 16> colors = {};
    // Starts at 1 so that entry 0 keeps the value 0, which the PlayStation does not draw: around
    // the puff one sees what is behind it.
    for (size_t level = 1; level != colors.size(); level++) {
        // Five bits each for red, green and blue, from the lowest up. Level 15 gives 19, 15 and 7;
        // the highest red, 19, still fits below 32 and does not spill into the green.
        colors[level] = static_cast<u16>((level + 4) | level << 5 | level / 2 << 10);
    }
    discs.addChunk(FILE, clutChunk(PUFF_PALETTE, colors));
}
const DiscContent _gPuffs(_addPuffs);

// --- Sounds: the door, the tap, and who is in there

SoundRows _makeSounds() {
    using namespace sounds;
    // Number 6 has to stay last, because the night replaces the last row and not the row with that
    // number.
    return {{1, clack(360) + later(90, growl(150, 380))},
            {2, thud(120, 220) + later(60, clack(300))},
            {5, at(70, growl(90, 260) + later(240, whoosh(900, 500, 900)))},
            {6, at(66, scream(560, 430, 420) + later(620, scream(520, 400, 520)))}};
}
const SoundBankContent _gSoundsByDay([] {
    return roomSounds(STAGE_SALTREACH, area::SaltreachToilet, _makeSounds());
});
/// The sixth is what falls onto the tiles.
const SoundBankContent _gSoundsByNight([] {
    using namespace sounds;
    SoundRows rows = _makeSounds();
    rows.back() = {6, squelch(260, 160) + thud(150, 120)};
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachToilet, rows);
});

/// Her sobs go over into something else.
double _listen(double seconds, bool isRight) {
    // The right ear gets the noise 3 ms further on, while the loudness follows the unshifted time.
    // Both ears thus swell and fade together, and just the grain of the noise differs.
    const double time = seconds + (isRight ? 0.003 : 0.0);
    double level = 0;
    for (const double sob : {0.1, 0.9, 1.5}) {
        level += 0.25 * noiseAt(time, 460) * loudnessSince(seconds, sob, 0.16);
    }
    for (const double crack : {2.1, 2.5, 2.8, 3.0, 3.3}) {
        level += 0.4 * noiseAt(time, 1500) * loudnessSince(seconds, crack, 0.04);
    }
    return level + 0.5 * noiseAt(time, 110) * loudnessSince(seconds, 3.9, 0.8);
}
const SceneSoundContent _gScene({STAGE_SALTREACH, area::SaltreachToilet, 2, 33, 7, _listen});

// --- What she does meanwhile

constexpr PersonPose UPRIGHT = {.right = {.out = 8, .bend = 26}, .left = {.out = 8, .bend = 22}};
RecordArrays _listens() {
    // Starts from UPRIGHT, so what is not set stays upright. The left arm, however, is assigned as
    // a whole: members left out there take their defaults and not those of UPRIGHT.
    PersonPose ahead = UPRIGHT;
    ahead.waist = {10, 0, 0};
    ahead.head = {4, -14, 8};
    ahead.left = {.forward = 34, .out = 14, .bend = 60};
    // Frames 22 and 40 have the same pose: she leans over until 22 and then listens without
    // moving.
    return personClip({{0, UPRIGHT}, {22, ahead}, {40, ahead}}, CLIP_HOLDS);
}
RecordArrays _shrinksBack() {
    PersonPose back = UPRIGHT;
    back.hips = {0, 30, -110};
    back.waist = {-12, 0, 0};
    back.right = {.forward = 40, .out = 12, .bend = 84};
    back.left = {.forward = 52, .out = 20, .bend = 70};
    back.rightFoot = {{90, 0, -190}, -8, 10};
    return personClip({{0, UPRIGHT}, {12, back}, {40, back}}, CLIP_HOLDS);
}
const ClipContent _gClips[] = {{"saltreach_toilet_animation_03054", _listens},
                               {"saltreach_toilet_animation_035A4", _shrinksBack}};

} // namespace
