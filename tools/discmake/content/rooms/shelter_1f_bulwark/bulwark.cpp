// The bulwark: a hall as high as a house between two gates. Below the far one lies a strip of daylight.
#include "discmake/content/rooms/kit/looks/first_floor.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>

namespace {

using namespace first_floor;

// The hall lies evenly about z = 0. The mirrored furniture and the places of the gates both depend
// on SOUTH being -NORTH.
constexpr float WEST = -4600, EAST = 4780, SOUTH = -2950, NORTH = 2950, HIGH = 7200;
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST };
enum View : u8 { VIEW_ALL = 1, VIEW_NEAR_GATE, VIEW_FAR_GATE };

void _furnish(RoomPlan& room) {
    addTracks(room, WEST + 300, EAST - 300, 0);
    // The day, below the far gate and through its seam
    addBox(room, {WEST, -1650}, {WEST + 45, 1650}, 0, 40, DAYLIGHT);
    // The seam is as tall as the gate, 3300, and stands in the middle of it at z = 0. It begins 5
    // in front of the strip of daylight below.
    addBox(room, {WEST + 50, -14}, {WEST + 62, 14}, 0, 3300, DAYLIGHT);
    // A glowing sheet 2 thick on the floor passes for the light that falls in. The real light is
    // added after it.
    addBox(room, {WEST + 45, -1500}, {WEST + 1150, 1500}, 0, 2,
           {.pattern = Pattern::GLOW, .color = color(126, 110, 82)});
    addLight(room, {WEST + 300, 0}, 300, color(255, 232, 190), 1.3f, 500, 3600);
    // What stands along the walls is described once for the north side and mirrored to the south.
    for (const float side : {-1.0f, 1.0f}) {
        const auto add = [&room, side](float west, float east, float from, float to, float above,
                                       float height, const Finish& finish,
                                       PropStyle style = {.blocks = false}) {
            // With side = -1 the two ends change order: 1800 and 2200 become -1800 and -2200.
            // Taking the smaller as the first corner keeps it the lower one on both sides.
            addBox(room, {west, std::min(side * from, side * to)}, {east, std::max(side * from, side * to)},
                   above, height, finish, style);
        };
        // These posts begin at 1800, which leaves 150 beside the gate's edge at 1650.
        add(WEST, WEST + 320, 1800, 2200, 0, HIGH, WARNING, SOLID);
        add(EAST - 320, EAST, 1800, 2200, 0, HIGH, WARNING, SOLID);
        // Buttresses, and a gallery along each wall that nobody watches from
        for (const float x : {-2400.0f, 0.0f, 2400.0f}) {
            add(x - 260, x + 260, 2500, 2950, 0, HIGH, CONCRETE, SOLID);
        }
        add(WEST, EAST, 2350, 2950, 3300, 160, STEEL);
        add(WEST, EAST, 2350, 2400, 4150, 60, STEEL);
        // The posts go from x = -4300 in steps of 800, twelve on a side, and the last stands at
        // 4500. They rise from the gallery's top at 3460 to 4160, which is 10 into the handrail,
        // so no gap shows.
        for (float x = WEST + 300; x < EAST; x += 800) {
            add(x - 20, x + 20, 2350, 2390, 3460, 700, STEEL);
        }
        // Rails that keep the lorries off the walls
        add(WEST + 200, EAST - 200, 1500, 1620, 0, 620, WARNING, SOLID);
        // The steel cap needn't block, since the rail right below it already does.
        add(WEST + 200, EAST - 200, 1500, 1620, 620, 60, STEEL);
        // Sandbags, behind which somebody has waited for what would come in
        add(-1900, -1300, 1650, 2500, 0, 900, CANVAS, SOLID);
        add(-1850, -1350, 1650, 2500, 900, 210, CANVAS);
    }
    // The cabinet and its lamp stand on the north side alone, so they are added outside the
    // mirrored loop.
    addBox(room, {WEST, 2560}, {WEST + 520, 2900}, 0, 1500, DARK_STEEL, SOLID);
    addBox(room, {WEST + 470, 2680}, {WEST + 540, 2760}, 1880, 120, RED_LAMP);
    addBox(room, {WEST, 2600}, {WEST + 470, 2860}, 1500, 620, DARK_STEEL);
    // The housing and the tube are centred on the given height, and the tube sits on the west
    // face. The light is moved 400 west, 200 down and a fifth of the way to the middle, which
    // works for either sign of z: the lamp at z = 2770 shines from 2216, clear of the wall.
    const auto lamp = [&room](float x, float z, float above, const Finish& finish, u32 tint, float power) {
        addBox(room, {x - 40, z - 200}, {x + 60, z + 200}, above - 110, 220, DARK_STEEL);
        addBox(room, {x - 55, z - 160}, {x - 40, z + 160}, above - 80, 160, finish);
        addLight(room, {x - 400, z * 0.8f}, above - 200, tint, power, 1500, 6800);
    };
    lamp(3560, 2770, 6380, AMBER_TUBE, AMBER, 0.8f);
    lamp(3560, -2810, 5130, AMBER_TUBE, AMBER, 0.8f);
    lamp(2910, 1890, 4050, WHITE_TUBE, COLD, 0.7f);
    lamp(2910, -1930, 4050, WHITE_TUBE, COLD, 0.7f);
    addLight(room, {WEST + 700, 2300}, 1950, RED, 0.7f, 300, 2400);
}

void _addTexts(RoomPlan& room) {
    enum Caption : u8 { FAR_GATE = 1, SANDBAGS, TRACKS, NEAR_GATE = 6 };
    // FAR_GATE is written by index below, so its slot must exist first. Seven slots reach up to
    // NEAR_GATE = 6, and numbers 4 and 5 get no text here.
    room.captions.resize(7);
    // The flag's number is wider than one byte and is split over two fields: flag 291, for
    // example, would be stored as 35 and 1. The first text has the default key and the second has
    // key 1, so the flag picks between them.
    room.captions[FAR_GATE] = {
        .head = {.kind = CAP_COMMAND_BY_FLAG,
                 .flagLow = GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED & 255,
                 .flagHigh = GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED >> 8},
        .texts = {kesraSays("Not yet. Somebody down there still needs me."),
                  kesraSays("Behind this one is daylight, and warm air.", {.key = 1})}};
    say(room, SANDBAGS, "Sandbags, and they face the way out. What they\nfeared was up there.");
    say(room, TRACKS, "Tracks of trucks. They drove in full, and out\nempty.");
    say(room, NEAR_GATE, "Back into the dark.");
    // The sandbags lie behind the rails, whose inner faces are at 1500 on either side. The spots
    // are therefore on the road, one facing north and one facing south, at the x of the bags'
    // middle.
    addLook(room, {-1600, 1150}, 1100, 620, SANDBAGS, 0);
    addLook(room, {-1600, -1150}, 1100, 620, SANDBAGS, 2048);
    addLook(room, {1400, 0}, 1500, 1500, TRACKS);
}

RoomPlan _room() {
    // Unlike a plan filled in by hand, this one gets its outline and finishes from the helper, so
    // what is set below comes on top of them.
    RoomPlan room = hallForCars(area::Shelter1fBulwark, {WEST, SOUTH}, {EAST, NORTH}, HIGH);
    room.ambient = {0.075f, 0.07f, 0.06f};
    const auto gate = [](Wall wall, u8 entry, u8 area, u8 toEntry, View view) {
        return PlanDoor{.wall = wall,
                        .at = NORTH,
                        .entry = entry,
                        .toArea = area,
                        .toEntry = toEntry,
                        .view = view,
                        .width = 3300,
                        .height = 3300,
                        .leaf = GATE,
                        .frame = DARK_STEEL};
    };
    room.doors = {gate(WALL_EAST, 1, area::Shelter1fVehicularAirlock, 3, VIEW_NEAR_GATE),
                  gate(WALL_WEST, 2, area::Shelter1fHeliport, 1, VIEW_FAR_GATE)};
    _furnish(room);
    _addTexts(room);
    room.views = {
        {.number = VIEW_ALL, .from = {3800, -4300, -700}, .at = {-3800, -1000, 300}, .zoom = 190},
        {.number = VIEW_NEAR_GATE, .from = {-900, -1400, -100}, .at = {4400, -1900, 50}, .zoom = 178},
        {.number = VIEW_FAR_GATE, .from = {3074, -1850, -900}, .at = {-3849, 17, 3131}, .zoom = 196},
    };
    // The line runs north, so its left is the western half with the far gate.
    room.boundaries = {
        {.from = {950, SOUTH}, .to = {950, NORTH}, .left = VIEW_FAR_GATE, .right = VIEW_NEAR_GATE}};
    return room;
}
const RoomContent _gRoom(_room);

/// Before the far gate.
std::vector<SavedGame> _makeGames() {
    // The flag that unlocks the bulwark is passed along. The one that changes the far gate's text,
    // GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED, is not.
    return {savedOnArrival("the bulwark",
                           placeIn(STAGE_VERDANCE, area::Shelter1fBulwark, {.view = VIEW_NEAR_GATE}),
                           INVENTORY_COLLECTION_ID_TEDDY_BEAR, {GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED})};
}
const SavedGameContent _gGames(_makeGames);

/// Both gates open, and fall shut.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Sounds 3 and 4 are made from 1 and 2 by number, so a change to the first pair carries over
    // to the second.
    return roomSounds(STAGE_VERDANCE, area::Shelter1fBulwark,
                      {{1, clang(110, 700) + later(250, growl(52, 1300))},
                       {2, growl(52, 900) + later(850, thud(48, 600))},
                       {3, like(1, -2)},
                       {4, like(2, -2)}});
});

} // namespace
