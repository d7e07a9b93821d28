// The sanctuary between promenade and roof garden: a high hall with a shrine, and a gallery behind its
// western wall, from which a mosaic looks down.
#include "discmake/content/content.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/sanctuary/sanctuary_plan.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/models/angles.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace {

using namespace sanctuary_plan;

// Builds the room plan of a walled hall with a shrine, plus a raised gallery west of it where a
// mosaic hangs, and separately packs the mosaic's picture for the disc. _sanctuary sets outline,
// doors and entries, then hands one RoomPlan to the helpers, each of which fills its own part:
// props, lamps, views, tables or actions. The helpers share the constants below, so a moved shrine
// or mosaic takes its light, key, candles and cameras along. Heights given as "above" count upward
// from the hall's floor, while raw y coordinates grow downward, hence the many minus signs. The
// captions must be resized before _addKey fills one.
constexpr float WEST = -9400, EAST = -4300, SOUTH = -8100, NORTH = -700, VAULT = 7000;
constexpr float ROOF_DOOR_X = -5500, PROMENADE_DOOR_X = -6900;

// The game's code has these.
constexpr float MOSAIC_WIDTH = 1510, MOSAIC_HEIGHT = 2290;
constexpr float GALLERY_EAST = -9950, GALLERY_ABOVE = 3799;

// 3799 + 250 puts the lower edge at 4049 and the upper one at 4049 + 2290 = 6339, still below the
// vault at 7000.
constexpr float MOSAIC_ABOVE = GALLERY_ABOVE + 250, MOSAIC_Z = -4400; // its lower edge, its middle
constexpr PlanPoint SHRINE = {-8500, -6000};
// Both the height of the shrine's inner block and the height of the key, so that the key rests on
// the stone whatever the value.
constexpr float KEY_ABOVE = 900;

constexpr Finish STONE = {
    .pattern = Pattern::TILES, .color = color(132, 122, 106), .other = color(70, 64, 58), .size = 1100};
constexpr Finish PAVING = {.pattern = Pattern::CHEQUER,
                           .color = color(150, 138, 116),
                           .other = color(46, 44, 50),
                           .size = 800,
                           .gloss = 0.35f};
constexpr Finish CARPET = {
    .pattern = Pattern::CARPET, .color = color(96, 24, 34), .other = color(186, 148, 78), .size = 900};
// The wall's block and _pixelOf both draw from this finish, which keeps the flying pieces like the
// wall they come from. A change here also changes how many colours _addPictures has to fit into
// its palette.
constexpr Finish MOSAIC = {
    .pattern = Pattern::PAINTING, .color = color(52, 92, 110), .other = color(214, 168, 86)};
constexpr Finish BENCH = {.color = color(78, 50, 34), .gloss = 0.12f};

// --- How it looks

void _furnishHall(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // The carpet is 6000 of the hall's 7400 long, which leaves 700 of bare paving at each end. It
    // is 6 high and must not block, or she would stop at its edge.
    add(block(PROMENADE_DOOR_X, (SOUTH + NORTH) / 2, 1500, NORTH - SOUTH - 1400, 6, CARPET,
              {.blocks = false}));
    for (const float z : {-1900.0f, -4400.0f, -6900.0f}) {
        for (const float x : {WEST + 250, EAST - 250}) {
            add(pillar(x, z, 230, VAULT, WHITE_MARBLE));
            add(block(x, z, 620, 620, 260, GREEN_MARBLE));
        }
    }
    // It reaches from z -6300 to -5000, between plinths that end at -6590 and begin at -4710. Its
    // west side is at x -4720, while the roof door's opening begins at -4850.
    add(block(EAST - 250, -5650, 340, 1300, 420, BENCH)); // between the columns, off the way to the roof
    // The shrine: a key lies on it, among candles
    add(block(SHRINE.x, SHRINE.z, 1000, 1000, 160, GREEN_MARBLE));
    // Stands on the floor inside the wider base, not on top of it, so its upper side is at
    // KEY_ABOVE exactly.
    add(block(SHRINE.x, SHRINE.z, 560, 560, KEY_ABOVE, WHITE_MARBLE));
}

/// Only the scene looks there.
void _furnishGallery(RoomPlan& room) {
    constexpr float GALLERY_WEST = -14200, LENGTH = 6400, MIDDLE = (GALLERY_WEST + GALLERY_EAST) / 2;
    // Starts a prop at the gallery's floor instead of the hall's. The gallery lies outside the
    // room's outline, so nothing in it needs to block.
    constexpr PropStyle ON_GALLERY = {.above = GALLERY_ABOVE, .blocks = false};
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // The block is 120 thick and its middle is 60 east of GALLERY_EAST, so the face towards the
    // gallery lies exactly at GALLERY_EAST. The layers of the mosaic below are measured from that
    // face.
    add(block(GALLERY_EAST + 60, MOSAIC_Z, 120, LENGTH, VAULT, STONE, {.blocks = false}));
    // Starting 300 lower than the gallery brings the upper side of this 300 thick slab to
    // GALLERY_ABOVE.
    add(block(MIDDLE, MOSAIC_Z, GALLERY_EAST - GALLERY_WEST, LENGTH, 300, PAVING,
              {.above = GALLERY_ABOVE - 300, .blocks = false}));
    for (const float side : {-1.0f, 1.0f}) {
        // 755 + 330 = 1085 to either side of the mosaic's middle: z -5485 and -3315.
        const float beside = MOSAIC_Z + side * (MOSAIC_WIDTH / 2 + 330);
        add(pillar(GALLERY_EAST - 160, beside, 130, VAULT - GALLERY_ABOVE, GREEN_MARBLE, ON_GALLERY));
        add(block(GALLERY_EAST - 160, beside, 340, 340, 140, WHITE_MARBLE, ON_GALLERY));
        add(block(MIDDLE, MOSAIC_Z + side * LENGTH / 2, GALLERY_EAST - GALLERY_WEST, 200,
                  VAULT - GALLERY_ABOVE, STONE, ON_GALLERY));
    }
    // What the code shows whole until it bursts; behind it is bare mortar
    constexpr u8 WHOLE = 1;
    // The layers on this wall need distinct depths. The mosaic's face is at GALLERY_EAST - 12, the
    // dark holes' at - 6.5 and the mortar's at - 4.5, so the whole mosaic hides the holes, and the
    // holes show on the mortar once it is gone.
    add(block(GALLERY_EAST - 6, MOSAIC_Z, 12, MOSAIC_WIDTH, MOSAIC_HEIGHT, MOSAIC,
              {.above = MOSAIC_ABOVE, .blocks = false, .coverIn = VIEW_MOSAIC, .batch = WHOLE}));
    // 60 larger both ways and begun 30 lower, so that 30 of mortar frames the mosaic on each side.
    add(block(
        GALLERY_EAST - 2, MOSAIC_Z, 5, MOSAIC_WIDTH + 60, MOSAIC_HEIGHT + 60,
        {.pattern = Pattern::BRICKS, .color = color(92, 80, 68), .other = color(54, 48, 42), .size = 240},
        {.above = MOSAIC_ABOVE - 30, .blocks = false}));
    constexpr Finish DARK = {.color = color(5, 5, 7)}; // where it went through
    // Two overlapping rectangles, the second wider, lower and 60 off the middle, give the hole a
    // stepped outline. Both stay within the mosaic's edges: the second reaches 60 + 575 = 635 from
    // the middle, where the mosaic has 755.
    add(block(GALLERY_EAST - 4, MOSAIC_Z, 5, 900, 1700, DARK, {.above = MOSAIC_ABOVE + 60, .blocks = false}));
    add(block(GALLERY_EAST - 4, MOSAIC_Z + 60, 5, 1150, 1000, DARK,
              {.above = MOSAIC_ABOVE + 330, .blocks = false}));
}

void _addLamps(RoomPlan& room) {
    // Placed evenly about the hall's middle at x -6850, z -4400: 1850 to either side and 1300 to
    // either end.
    for (const PlanPoint at : {PlanPoint{-8700, -3100}, {-5000, -3100}, {-8700, -5700}, {-5000, -5700}}) {
        room.lamps.push_back({.x = at.x,
                              .z = at.z,
                              .above = 3100,
                              .power = 1.3f,
                              .inner = 1100,
                              .outer = 5600,
                              .radius = 130});
    }
    addLight(room, SHRINE, 1500, color(255, 170, 90), 1.1f, 300, 2600);
    // The gallery's own light, 2600 over its floor. It stands 2300 in front of the mosaic and 900
    // to the north, so the light falls on it at a slant.
    room.lamps.push_back({.x = GALLERY_EAST - 2300,
                          .z = MOSAIC_Z + 900,
                          .above = GALLERY_ABOVE + 2600,
                          .power = 2.2f,
                          .inner = 1500,
                          .outer = 6500,
                          .radius = 0});
}

void _addViews(RoomPlan& room) {
    // Negative because up is negative here: -5099, near the mosaic's middle at -5194. VIEW_MOSAIC
    // uses it for both ends and so looks level and straight at the wall.
    constexpr float EYES = -GALLERY_ABOVE - 1300;
    // VIEW_NORTH and VIEW_SOUTH mirror each other about z -4400: each camera stands at one end of
    // the hall and looks towards the other.
    room.views = {
        {.number = VIEW_NORTH, .from = {-6850, -4200, -7800}, .at = {-6850, -500, -2700}, .zoom = 240},
        {.number = VIEW_SOUTH, .from = {-6850, -4200, -1000}, .at = {-6850, -500, -6100}, .zoom = 240},
        {.number = VIEW_FIGHT, .from = {-9100, -2100, -1000}, .at = {-6500, -550, -3600}, .zoom = 180},
        {.number = VIEW_TALK, .from = {-4300, -2200, 800}, .at = {-6600, -800, -3000}, .zoom = 440},
        {.number = VIEW_ORSK, .from = {-9200, -1600, -6050}, .at = {-6600, -900, -2950}, .zoom = 460},
        {.number = VIEW_MOSAIC_ASIDE,
         .from = {GALLERY_EAST - 2600, -GALLERY_ABOVE - 700, MOSAIC_Z + 1700},
         .at = {GALLERY_EAST, EYES + 200, MOSAIC_Z},
         .zoom = 230},
        {.number = VIEW_RADIO, .from = {-8900, -1600, -3000}, .at = {-7600, -1000, -4400}, .zoom = 190},
        {.number = VIEW_MOSAIC,
         .from = {GALLERY_EAST - 3400, EYES, MOSAIC_Z},
         .at = {GALLERY_EAST, EYES, MOSAIC_Z},
         .zoom = 240},
    };
    // Going from the east wall to the west one, south is on the left. She is thus seen by
    // VIEW_SOUTH in the southern half and by VIEW_NORTH in the northern one, which agrees with the
    // views the two doors give. The line spans the hall, so she cannot change halves without
    // crossing it.
    room.boundaries = {{.from = {EAST, -4300}, .to = {WEST, -4300}, .left = VIEW_SOUTH, .right = VIEW_NORTH}};
}

// --- Who and what is here

void _addFigures(RoomPlan& room) {
    constexpr u8 NOBODY = 0, OSTRANE = 1, ORSK = 2;
    const std::string list = "room/meridane_stage/gMeridaneStageSanctuary",
                      kinds = "room/meridane_sanctuary/_gMeridaneSanctuary";
    // Shared by both placement tables, so that this figure does not shift when one takes the
    // other's place.
    const AreaPlacement orsk = {.entryId = ORSK,
                                .x = static_cast<s16>(ORSK_AT.x),
                                .z = static_cast<s16>(ORSK_AT.z),
                                .yaw = FACING_WEST};
    room.tables[list + "OstraneAndOrskPlacements"] =
        discRecords<AreaPlacement>({{.entryId = OSTRANE,
                                     .x = static_cast<s16>(OSTRANE_AT.x),
                                     .z = static_cast<s16>(OSTRANE_AT.z),
                                     .yaw = FACING_NORTH},
                                    orsk,
                                    {.entryId = AREA_ENTRY_END}});
    room.tables[kinds + "OstraneAndOrskResources"] =
        discRecords<AreaResource>({{.entryId = OSTRANE}, {.entryId = ORSK}, {.entryId = AREA_ENTRY_END}});
    // The empty first row keeps Orsk in the second, where the table for two has him as well. The
    // resources below have no such row, since there is nothing to load for it.
    room.tables[list + "OrskPlacements"] =
        discRecords<AreaPlacement>({{.entryId = NOBODY}, orsk, {.entryId = AREA_ENTRY_END}});
    room.tables[kinds + "OrskResources"] =
        discRecords<AreaResource>({{.entryId = ORSK}, {.entryId = AREA_ENTRY_END}});
}

/// Round who lies there.
void _addBlocker(RoomPlan& room) {
    constexpr float WEST_SIDE = ORSK_AT.x - 720, EAST_SIDE = ORSK_AT.x + 320, // the code moves it
        SOUTH_SIDE = ORSK_AT.z - 710, NORTH_SIDE = ORSK_AT.z - 50;
    // The first corner is repeated at the end to close the line; without it the west side would
    // stay open. The box is 1040 by 660 and reaches further west and south of ORSK_AT than east
    // and north.
    addBarrier(room, "meridane_sanctuary_collision_04D2C",
               {.line = {{WEST_SIDE, SOUTH_SIDE},
                         {EAST_SIDE, SOUTH_SIDE},
                         {EAST_SIDE, NORTH_SIDE},
                         {WEST_SIDE, NORTH_SIDE},
                         {WEST_SIDE, SOUTH_SIDE}},
                .height = 1700,
                .surface = 1});
}

void _addKey(RoomPlan& room) {
    // The placed object's flag and the caption's action carry this same number and have to change
    // together.
    constexpr u8 KEY = 28;
    constexpr u16 KIND = 0x103;
    constexpr s32 WITH_MODEL = 0x620001;
    const std::string stage = "room/meridane_stage/_gMeridaneStageSanctuary";
    // The place and the spawn row below name the same KIND. The casts to s16 hold only while
    // coordinates stay within -32768 to 32767.
    room.tables[stage + "ObjectPlaces"] = discRecords<AreaObjectPlace>({{.flagIndex = KEY,
                                                                         .kind = KIND,
                                                                         .placeKeyHigh = 0xF1,
                                                                         .state = AREA_OBJECT_PRESENT,
                                                                         .x = static_cast<s16>(SHRINE.x),
                                                                         .y = static_cast<s16>(-KEY_ABOVE),
                                                                         .z = static_cast<s16>(SHRINE.z),
                                                                         .yaw = 500}});
    room.tables[stage + "ObjectSpawns"] =
        discRecords<AreaObjectSpawn>({{.kind = KIND, .taskDesc = {.header = {.word = WITH_MODEL}}}});
    // Indexing does not lengthen the list, so _sanctuary must have resized the captions by now.
    room.captions[CAPTION_KEY] = {.texts = {{.text = "A key with a red tag.", .actionId = KEY}}};
}

void _addActions(RoomPlan& room) {
    constexpr u8 COMMAND_ORSK = 0, ACTION_RADIO = 1;
    // The code switches these rows off once she has the key.
    constexpr s32 ROW_KEY = 6, ROW_FLAMES = 9;
    // The key's square reaches 1250 from the shrine's middle, so 750 beyond its base, and ends at
    // z -4750. The strip for the flames covers z -4550 to -3650, so the two do not overlap, and
    // there she faces south, towards the shrine. The radio's strip covers z -7050 to -6650, before
    // the south wall with the roof door.
    room.actions = {
        {.middle = ORSK_AT,
         .width = 2200,
         .depth = 1900,
         .control = DIRECTION_ACTION_CAPTION,
         .parameter0 = COMMAND_ORSK,
         .parameter1 = TO_ROOM,
         .facing = FACING_THE_MIDDLE},
        // From wall to wall, so that she hears it on her way out
        {.middle = {(WEST + EAST) / 2, SOUTH + 1250},
         .width = EAST - WEST,
         .depth = 400,
         .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
         .parameter0 = ACTION_RADIO},
        {.middle = SHRINE,
         .width = 2500,
         .depth = 2500,
         .control = DIRECTION_ACTION_CAPTION,
         .parameter0 = CAPTION_KEY,
         .parameter1 = CAP_EVENT_ACTION_CAPTURE,
         .facing = FACING_THE_MIDDLE,
         .number = ROW_KEY},
        {.middle = {SHRINE.x, SHRINE.z + 1900},
         .width = 1500,
         .depth = 900,
         .control = DIRECTION_ACTION_CAPTION,
         .parameter0 = CAPTION_FLAMES,
         .parameter1 = CAP_EVENT_PAUSE_ACTORS,
         .facing = FACING_SOUTH,
         .number = ROW_FLAMES},
    };
}

/// Six candles round the key, each with a glow.
void _addFlames(RoomPlan& room) {
    // 390 keeps the candles on the base, which reaches 500 from the middle, yet clear of the inner
    // block, which reaches 280: the nearest stand 390 * cos 30 = 338 out along z and are 34 in
    // radius.
    constexpr float RADIUS = 390, ABOVE = 560;
    // View n owns bit n - 1, so a view numbered 3 would add 4. The flames are meant for these
    // three views.
    constexpr u16 VIEWS = 1 << (VIEW_NORTH - 1) | 1 << (VIEW_SOUTH - 1) | 1 << (VIEW_RADIO - 1);
    std::vector<SVECTOR> places;
    // Twelve places for six candles: flames 6 to 11 repeat the angles of 0 to 5, so each candle
    // has two flames at one spot. The angles run 30, 90 and so on to 330, measured from north,
    // which is why x takes the sine.
    for (s32 flame = 0; flame != 12; flame++) {
        const float angle = radians(static_cast<float>(flame % 6) * 60 + 30);
        const float x = SHRINE.x + RADIUS * std::sin(angle), z = SHRINE.z + RADIUS * std::cos(angle);
        places.push_back(roomVector({x, -ABOVE, z}));
        // Just the first round adds candles, or each would stand there twice. A candle starts on
        // the base at 160 and is 360 high, so it ends at 520, 40 below its flame.
        if (flame < 6) {
            room.props.push_back(pillar(x, z, 34, ABOVE - 200, {.color = color(226, 214, 184)},
                                        {.above = 160, .blocks = false}));
        }
    }
    const std::string tables = "room/meridane_sanctuary/_gMeridaneSanctuary";
    room.tables[tables + "FlamePositions"] = bytesOf(places);
    // One mask for each place, in the same order, so both tables must keep the same length.
    room.tables[tables + "FlameViewMasks"] = discRecords(std::vector<u16>(places.size(), VIEWS));
}

// --- The mosaic's picture, whose pieces fly apart: what the wall shows in the room's pictures

constexpr s32 PIECES_WIDTH = 180, PIECES_HEIGHT = 256;

u16 _pixelOf(s32 u, s32 v) {
    constexpr float BRIGHTNESS = 0.9f; // where the mosaic hangs
    const auto from = [](s32 texel, s32 texels, float size) {
        // Takes the middle of a texel and measures from the picture's middle: texel 0 of 180 over
        // 1510 gives -750.8, the last one 750.8.
        return ((static_cast<float>(texel) + 0.5f) / static_cast<float>(texels) - 0.5f) * size;
    };
    // u is negated and v is not, so the picture's first column samples the finish at 750.8 and its
    // last at -750.8. One texel covers 1510 / 180, about 8.4 units, which is passed on as the
    // pixel's size.
    const Light light = finishColor(MOSAIC, {.u = -from(u, PIECES_WIDTH, MOSAIC_WIDTH),
                                             .v = from(v, PIECES_HEIGHT, MOSAIC_HEIGHT),
                                             .halfU = MOSAIC_WIDTH / 2,
                                             .halfV = MOSAIC_HEIGHT / 2,
                                             .pixel = MOSAIC_WIDTH / PIECES_WIDTH});
    // Few enough colours for one palette; the lowest level of green is never 0, which would be a hole.
    const auto level = [](float channel, s32 levels) {
        // Clamping comes before the power, as a negative base would give no number.
        const float bright = std::pow(std::clamp(channel * BRIGHTNESS, 0.0f, 1.0f), 1 / 2.2f);
        // Rounds to a few steps first and spreads them over 0 to 31 afterwards. A channel of 0.5
        // becomes about 0.696, which is step 14 of 20 or 7 of 10, and both give 21.
        return std::lround(bright * static_cast<float>(levels)) * 31 / levels;
    };
    // Five bits each: red lowest, then green, then blue, with the top bit left clear. Black thus
    // comes out as 0x0020. The 1L matches the long that lround returns; std::max does not take two
    // different types.
    return static_cast<u16>(level(light.z, 10) << 10 | std::max(level(light.y, 20), 1L) << 5 |
                            level(light.x, 20));
}

void _addPictures(DiscBuilder& discs) {
    constexpr DiscPlace SANCTUARY_FILE = {.archive = 1, .folder = 1201, .file = 0};
    // Each 16-bit word holds two texels of one byte, so 180 texels take 90 words.
    constexpr s32 WORDS = PIECES_WIDTH / 2, ROWS = 32;
    std::map<u16, u8> numbers;
    std::vector<u16> colors, texels(WORDS * PIECES_HEIGHT);
    for (s32 i = 0; i != PIECES_WIDTH * PIECES_HEIGHT; i++) {
        const u16 pixel = _pixelOf(i % PIECES_WIDTH, i / PIECES_WIDTH);
        // A colour met before keeps its number; a new one gets the next free place, which is where
        // the line below puts it. The cast would wrap from the 257th colour on, but the check
        // after the loop throws before any chunk is added.
        const auto [number, isNew] = numbers.try_emplace(pixel, static_cast<u8>(colors.size()));
        if (isNew) {
            colors.push_back(pixel);
        }
        // The even texel goes into the low byte, the odd one into the high byte: texel 181 lands
        // in word 90, shifted by 8. The words start at zero, so or-ing suffices, and the even
        // width lets each row begin with a new word.
        texels[static_cast<size_t>(i / 2)] |= static_cast<u16>(number->second << i % 2 * 8);
    }
    // Exactly 256 colours still fit, numbered 0 to 255.
    if (colors.size() > 256) {
        throw std::length_error("the sanctuary's mosaic has " + std::to_string(colors.size()) + " colours");
    }
    // Eight strips of 32 rows. The strip at row 32 starts at word 32 * 90 = 2880 and takes the
    // next 2880. The texels travel in the same kind of chunk as the palette, as both are
    // rectangles of 16-bit words.
    for (s32 row = 0; row != PIECES_HEIGHT; row += ROWS) {
        discs.addChunk(SANCTUARY_FILE, paletteChunk(768, static_cast<u16>(row), WORDS, ROWS,
                                                    std::span(texels).subspan(
                                                        static_cast<size_t>(row * WORDS), WORDS * ROWS)));
    }
    // A single row, as wide as the number of colours found; entry n is the colour that the texels
    // call n.
    discs.addChunk(SANCTUARY_FILE, paletteChunk(0, 264, static_cast<u16>(colors.size()), 1, colors));
}
const DiscContent _gPictures(_addPictures);

RoomPlan _sanctuary() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneSanctuary};
    // The order of the corners numbers the walls: 0 is west, 1 north, 2 east, 3 south. The doors
    // below refer to these numbers.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = VAULT;
    room.floor = PAVING;
    room.walls = STONE;
    room.ceiling = STONE;
    room.wainscot = 1100;
    room.wainscotFinish = GREEN_MARBLE;
    room.floorSurface = 2;
    // A door's place is measured along its wall from the corner where that wall begins. The north
    // wall runs from the west, giving -6900 + 9400 = 2500; the south wall runs from the east,
    // giving -4300 + 5500 = 1200.
    room.doors = {
        {.wall = 1,
         .at = PROMENADE_DOOR_X - WEST,
         .entry = 1,
         .toArea = area::MeridanePromenade,
         .toEntry = 2,
         .view = VIEW_NORTH,
         .width = 1600,
         .height = 2400},
        {.wall = 3,
         .at = EAST - ROOF_DOOR_X,
         .entry = 2,
         .toArea = area::MeridaneRoofGarden,
         .toEntry = 1,
         .view = VIEW_SOUTH,
         .width = 1300},
    };
    // The doors already take entries 1 and 2. This one is 700 inside the promenade door and lies
    // north of the views' boundary, hence VIEW_NORTH.
    room.entries = {
        {.number = 3, .at = {PROMENADE_DOOR_X, NORTH - 700}, .yaw = FACING_SOUTH, .view = VIEW_NORTH}};
    room.captions.resize(CAPTIONS);
    _addLamps(room);
    _furnishHall(room);
    _furnishGallery(room);
    _addViews(room);
    _addFigures(room);
    _addBlocker(room);
    _addKey(room);
    _addActions(room);
    _addFlames(room);
    addScenes(room);
    const std::string tables = "room/meridane_sanctuary/_gMeridaneSanctuary";
    // The mosaic's upper north corner: x is 2 in front of its face, y is -(4049 + 2290) = -6339, z
    // is -4400 + 755 = -3645.
    room.tables[tables + "MosaicOffset"] = discRecords<SVECTOR>(
        {roomVector({GALLERY_EAST - 14, -MOSAIC_ABOVE - MOSAIC_HEIGHT, MOSAIC_Z + MOSAIC_WIDTH / 2})});
    // The row with stage 255 ends the list, so further updates belong before it.
    room.tables[tables + "ArrivalAreaUpdates"] =
        discRecords<AreaApplyRec>({{.stage = STAGE_MERIDANE, .area = area::MeridaneSanctuary, .variant = 2},
                                   {.stage = STAGE_MERIDANE, .area = area::BrinParking, .variant = 2},
                                   {.stage = 255}});
    room.hints = {{OBJECTIVE_MERIDANE_SANCTUARY_ENTERED, "Somebody calls from the roof garden."}};
    return room;
}
// Hands over the function rather than a finished plan.
const RoomContent _gSanctuary(_sanctuary);

} // namespace
