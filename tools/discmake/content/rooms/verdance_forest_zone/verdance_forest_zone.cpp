// The forest: a way of earth under high trees, to a clearing from which one way leads to the pyramid, and one
// down to the tunnel.
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/looks/island_woods.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

#include <array>

namespace {

using namespace island_woods;
using island_park::put;

// Lays out a wood with a long way and a clearing, and offers a leaf image, two clips, two saved
// games and the sounds with it. _forest fills one RoomPlan in steps: outline, ground, views and
// their changes, gates, trees, then captions and trigger strips from two helpers. WAY, CLEARING
// and the two change lines feed several of these steps, so moving one number moves them together.
// Nothing here calls the builders; the constants at namespace scope hand them over.
constexpr Field WAY = {-5200, 10000, -1400, 1400}, CLEARING = {-9600, -5200, -2700, 1400};
constexpr float FIRST_CHANGE = 5000, SECOND_CHANGE = -700;
// A wall has the number of the corner in room.outline where it starts, and a gate's .at is
// measured from that corner. Wall 0 runs north from z -2700, so 2050 is z -650; wall 5 runs west
// from x -5200, so 2100 is x -7300. Inserting a corner shifts the numbers after it.
enum Wall : u32 { WALL_OF_PATH, WALL_OF_PROMENADE = 2, WALL_OF_TUNNEL = 5 };
enum View : u8 { VIEW_FACE = 1, VIEW_EAST, VIEW_AMBUSH, VIEW_WEST, VIEW_CLEARING, VIEW_TREETOPS };
enum Caption : u8 { CAPTION_AMBUSH = 1, CAPTION_TO_PATH, CAPTION_PYRAMID, CAPTION_TUNNEL, CAPTIONS };
constexpr s16 SURFACE_GROUND = 2;
constexpr PlanPoint SIGN_PYRAMID = {-9250, 900}, SIGN_TUNNEL = {-5550, -2350};

constexpr Finish FLOOR = {
    .pattern = Pattern::LEAVES, .color = color(98, 98, 54), .other = color(52, 54, 30), .size = 520};
constexpr Finish EARTH = {.pattern = Pattern::SAND, .color = color(140, 116, 82), .other = color(98, 80, 56)};

// The board reaches from 1180 to 1410, just under the top of its post. Yaw 1024 is a quarter turn,
// so the pyramid's board runs from south to north.
void _addSign(RoomPlan& room, PlanPoint at, s32 yaw) {
    room.props.push_back(pillar(at.x, at.z, 55, 1500, island_park::WOOD));
    room.props.push_back(
        block(at.x, at.z, 760, 60, 230, island_park::WOOD, {.above = 1180, .yaw = yaw, .blocks = false}));
}

// Strips that act when she walks in, without a button. Their depth is the whole field from south
// to north, 2800 on the way and 4100 in the clearing, so she can't pass beside one.
void _addAmbushes(RoomPlan& room) {
    const auto add = [&room](u8 number, float x, float width, const Field& across) {
        room.actions.push_back({.middle = {x, (across.south + across.north) / 2},
                                .width = width,
                                .depth = across.north - across.south,
                                .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                                .parameter0 = number});
    };
    // Numbered as she meets them coming from the east. Strip 1 begins at x 4550, after the view
    // has changed at 5000.
    add(1, 4300, 500, WAY);
    add(2, 1500, 400, WAY);
    add(3, -2300, 400, WAY);
    add(4, -5000, 300, WAY);
    add(5, -8450, 300, CLEARING);
}

void _addTexts(RoomPlan& room) {
    room.captions.resize(CAPTIONS);
    // She listens; it rustles; something falls; it roars, and the fight begins.
    say(room, CAPTION_AMBUSH,
        {kesraSays("No birds. Not one.", {.cue = 1, .view = VIEW_FACE, .minFrames = 50}),
         silence(2, 40, VIEW_TREETOPS), silence(3, 200, VIEW_TREETOPS), silence(4, 60, VIEW_TREETOPS),
         silence(5, 20, VIEW_TREETOPS)});
    say(room, CAPTION_TO_PATH, "It gets greener and darker. I can hear\nwater.");
    say(room, CAPTION_PYRAMID, "\"Pyramid. Altar.\" And below it, scratched\nin: \"Not alone.\"");
    say(room, CAPTION_TUNNEL, "\"Submarine tunnel. Garden.\"");
    _addSign(room, SIGN_PYRAMID, 1024);
    _addSign(room, SIGN_TUNNEL, 0);
    addLook(room, {SIGN_PYRAMID.x + 300, SIGN_PYRAMID.z - 100}, 800, 700, CAPTION_PYRAMID);
    addLook(room, {SIGN_TUNNEL.x - 300, SIGN_TUNNEL.z + 100}, 800, 700, CAPTION_TUNNEL);
}

RoomPlan _forest() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceForestZone};
    room.outline = {{CLEARING.west, CLEARING.south}, {CLEARING.west, CLEARING.north},
                    {WAY.east, WAY.north},           {WAY.east, WAY.south},
                    {CLEARING.east, WAY.south},      {CLEARING.east, CLEARING.south}};
    begin(room, "room/verdance_forest_zone/_gVerdanceForestZone");
    room.ambient = {0.3f, 0.34f, 0.26f};
    room.floorSurface = SURFACE_GROUND;
    room.footsteps = {{"GroundFootstepSounds", STEPS_ON_SAND}};
    // The top of this slab is at height 0, and the two fields of earth end 3 higher; at one height
    // their faces would fight for the same pixels.
    put(room, {-30000, 30000, -26000, 26000}, -300, 300, FLOOR);
    put(room, WAY, 0, 3, EARTH);
    put(room, CLEARING, 0, 3, EARTH);
    // Pairs a view with its ground. The first four cover the walkable ground without a gap; the
    // last two lie inside VIEW_AMBUSH's stretch and come up here through the ambush caption. In
    // these points y falls going up, unlike heights given to put: VIEW_TREETOPS looks from -1300
    // up to -1550.
    Land land(
        room,
        {{{.number = VIEW_EAST, .from = {2524, -2000, 1320}, .at = {6820, -189, -486}, .zoom = 317},
          {{FIRST_CHANGE, WAY.east, WAY.south, WAY.north}}},
         {{.number = VIEW_AMBUSH, .from = {7656, -2000, 1475}, .at = {3332, -302, -375}, .zoom = 320},
          {{SECOND_CHANGE, FIRST_CHANGE, WAY.south, WAY.north}}},
         {{.number = VIEW_WEST, .from = {-7750, -2300, 0}, .at = {-3156, -326, 0}, .zoom = 320},
          {{WAY.west, SECOND_CHANGE, WAY.south, WAY.north}}},
         {{.number = VIEW_CLEARING, .from = {-750, -2000, -650}, .at = {-5621, -870, -650}, .zoom = 320},
          {CLEARING}},
         {{.number = VIEW_TREETOPS, .from = {5300, -1300, -700}, .at = {0, -1550, -100}, .zoom = 230},
          {{-600, 3200, -900, 700}}},
         {{.number = VIEW_FACE, .from = {1350, -1400, 350}, .at = {2950, -1080, -130}, .zoom = 250},
          {{1350, 3200, -900, 700}}}});
    // The line is drawn from south to north, so west is on its left; drawn the other way, the two
    // views would swap.
    const auto change = [&room](float x, View west, View east) {
        room.boundaries.push_back(
            {.from = {x, WAY.south}, .to = {x, WAY.north}, .left = west, .right = east});
    };
    change(FIRST_CHANGE, VIEW_AMBUSH, VIEW_EAST);
    change(SECOND_CHANGE, VIEW_WEST, VIEW_AMBUSH);
    change(WAY.west, VIEW_CLEARING, VIEW_WEST);
    // .entry is this gate's number for arrivals and .toEntry the one used in the other room, so
    // both rooms must agree. .view has to be the view of the ground behind the gate.
    land.putGate({.wall = WALL_OF_PROMENADE,
                  .at = 1400,
                  .entry = 1,
                  .toArea = area::VerdanceNorthPromenade,
                  .toEntry = 2,
                  .view = VIEW_EAST});
    land.putGate({.wall = WALL_OF_PATH,
                  .at = 2050,
                  .entry = 2,
                  .toArea = area::VerdanceWoodlandPath,
                  .toEntry = 1,
                  .view = VIEW_CLEARING});
    land.putGate({.wall = WALL_OF_TUNNEL,
                  .at = 2100,
                  .entry = 3,
                  .toArea = area::VerdanceSubmarineTunnel,
                  .toEntry = 1,
                  .view = VIEW_CLEARING});
    land.grow({.apart = 520,
               .from = 420,
               .to = 2600,
               .radius = 230,
               .top = 6000,
               .crown = 0,
               .plant = plantHighTree});
    land.grow({.apart = 600,
               .from = 2600,
               .to = 7000,
               .radius = 230,
               .top = 6000,
               .crown = 0,
               .plant = plantHighTree});
    land.grow({.apart = 700, .from = 420, .to = 1600, .radius = 560, .top = 700, .plant = plantBush});
    land.softenEdges(FLOOR);
    _addTexts(room);
    _addAmbushes(room);
    room.rewards = {{.variant = 1, .items = {INVENTORY_ITEM_RECOVERY_2}},
                    {.variant = 2, .items = {INVENTORY_ITEM_BUCKSHOT}},
                    {.variant = 3,
                     .items = {INVENTORY_ITEM_556_RIFLE_ROUND},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gForest(_forest);

// --- A leaf, for the forest and the path

void _addLeaf(DiscBuilder& discs) {
    constexpr u16 ROWS_FROM = 40, ROWS = 8;
    constexpr std::string_view LEAF[] = {".....oo.", "...oooo.", "..ooo#o.", ".ooo#oo.",
                                         ".oo#ooo.", ".o#ooo..", ".#oo....", "#......."};
    constexpr u8 COLORS[] = {0, 1, 2};
    // Five bits for a colour, red lowest: GREEN is red 7, green 14, blue 3. Entry 0 stays 0, so
    // the leaf gets no square around it.
    constexpr u16 GREEN = 3 << 10 | 14 << 5 | 7, VEIN = 7 << 10 | 20 << 5 | 13;
    TexelPage page;
    page.draw(0, ROWS_FROM, LEAF, ".o#", COLORS);
    for (const u8 room : {area::VerdanceForestZone, area::VerdanceWoodlandPath}) {
        // The folder is the area's number times 100, plus 1: area 7 would give 701. Both rooms get
        // a copy of their own.
        const DiscPlace file = {.archive = STAGE_VERDANCE, .folder = room * 100 + 1};
        discs.addChunk(file, page.rowsChunk(704, ROWS_FROM, ROWS));
        discs.addChunk(file, clutChunk(0x4390, std::array<u16, 16>{0, GREEN, VEIN}));
    }
}
const DiscContent _gLeaf(_addLeaf);

// --- Her first visit

/// She looks up into the trees.
RecordArrays _listens() {
    PersonPose looks = {.chest = {-4, 14, 0}, .head = {-22, 26, 0}}, other = looks;
    other.chest.y = -12;
    other.head = {-26, -24, 0};
    // The number in a key counts from the key before, and two equal poses in a row hold her still:
    // 18 to look up, 30 held, 20 to turn, 40 held, 108 together.
    return personClip({{0, {}}, {18, looks}, {30, looks}, {20, other}, {40, other}}, CLIP_HOLDS);
}
RecordArrays _startsBack() {
    PersonPose starts = {
        .hips = {0, 40, -110}, .waist = {-10, 0, 0}, .chest = {-12, 0, 0}, .head = {-10, 0, 0}};
    starts.right = {.forward = 50, .out = 24, .bend = 60};
    starts.left = {.forward = 60, .out = 20, .bend = 66};
    return personClip({{0, {}}, {7, starts}, {30, starts}}, CLIP_HOLDS);
}
const ClipContent _gClips[] = {{"verdance_forest_zone_animation_04364", _listens},
                               {"verdance_forest_zone_animation_047D4", _startsBack}};

std::vector<SavedGame> _makeGames() {
    const auto make = [](const char* name, u8 variant, SavedFlags flags) {
        return savedIslandFight(
            "woods", name,
            placeIn(STAGE_VERDANCE, area::VerdanceForestZone, {.view = VIEW_EAST, .variant = variant}),
            INVENTORY_ITEM_MP5A5, std::move(flags));
    };
    // Both start in the same place; variant 2 and the flag put the second game after the scene of
    // the ambush.
    return {make("the forest", 1, {}), make("the forest: they wait", 2, {GAME_FLAG_FOREST_AMBUSH_SEEN})};
}
const SavedGameContent _gGames(_makeGames);

/// The way to the path; leaves in the wind; what falls out of a tree: it rustles in the treetop, lands, and
/// roars; a twig.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    const Sound wind = at(36, roar(900, 1.6f));
    // A sound goes by the number beside it, not by its place in the list: 4 and 5 are left out
    // here.
    return roomSounds(STAGE_VERDANCE, area::VerdanceForestZone,
                      {{3, whoosh(1900, 700, 500) + later(500, clang(380, 420))},
                       {6, wind},
                       {7, repeated(5, 90, whoosh(2600, 900, 160))},
                       {8, thud(40, 620) + whoosh(2200, 400, 500)},
                       {9, growl(70, 900) + later(200, scream(220, 420, 900))},
                       {10, clack(1500) + later(160, whoosh(2800, 1700, 260))}});
});

} // namespace
