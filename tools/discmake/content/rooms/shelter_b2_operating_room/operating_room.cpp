// The operating room: dark tables over a floor of lights, red lamps all around, and pictures of bones on a
// lit screen. In the west is the room where they washed, in the east the corridor to both walkways.
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace basement;

// The three parts, from the west, and the openings between them
constexpr float WEST = -600, WASH_EAST = 1700, HALL_WEST = 2330, HALL_EAST = 8540, CORRIDOR_WEST = 8880,
                EAST = 11640;
// South and north ends of the three parts. They differ, so each part has its own pair; the
// corridor is the longest, from 30 to 5955.
constexpr float WASH_SOUTH = 280, WASH_NORTH = 5320, HALL_SOUTH = 320, HALL_NORTH = 5260, SOUTH = 30,
                NORTH = 5955;
// South and north edges of the openings: the first two between wash room and hall, the others
// between hall and corridor. Outline, occluders, lintels and boundaries use them, so an opening
// moves as a whole.
constexpr float WASH_GAP_SOUTH = 1080, WASH_GAP_NORTH = 2150, GAP_SOUTH = 1600, GAP_NORTH = 2640;
constexpr float HEIGHT = 2970;

// Views, boundaries, doors and the saved game refer to these numbers; a new one belongs at the
// end.
enum View : u8 { VIEW_ALL = 1, VIEW_SOUTH, VIEW_NORTH, VIEW_WEST, VIEW_EAST, VIEW_BASINS, VIEW_WASH };
enum Thing : u8 { THING_CARD = 25, THING_MEDICINE, THING_ROUNDS };
enum Caption : u8 {
    CAPTION_SCALPELS = 1, // also what its north door would say without its card
    CAPTION_NORTH_DOOR,
    CAPTION_SOUTH_LOCKED,
    CAPTION_STRAPS,
    CAPTION_BONES,
    CAPTION_TRAY,
    CAPTION_NOTE,
    CAPTION_FLOOR,
    CAPTION_DRAWERS,
    CAPTIONS_OF_THINGS,
    CAPTION_TO_LABORATORY = 13,
    CAPTION_TO_SOUTH,
    CAPTION_BONES_LATER,
    CAPTION_STRAPS_LATER,
};

// Used for the furniture and for the places where she looks at it, so a table and its text move
// together.
constexpr PlanPoint TABLE_OF_STRAPS = {6420, 1230}, TABLE_WITH_TRAY = {4480, 1230};
// Middle of the lit screen, for its boxes, its light and its text.
constexpr float BONES_X = 3672;

constexpr Finish DARK_TILES = {.pattern = Pattern::TILES,
                               .color = color(66, 76, 78),
                               .other = color(30, 36, 38),
                               .size = 500,
                               .gloss = 0.3f};
constexpr Finish WALLS = {.pattern = Pattern::TILES,
                          .color = color(112, 122, 118),
                          .other = color(76, 86, 84),
                          .size = 420,
                          .gloss = 0.1f};
constexpr Finish CEILING = {.color = color(52, 56, 58)};
constexpr Finish LEATHER = {.color = color(38, 26, 26), .gloss = 0.22f};
constexpr Finish STRAP = {.color = color(150, 118, 76)};
constexpr Finish FILM = {.color = color(16, 26, 44), .gloss = 0.2f};
constexpr Finish BONE = {.pattern = Pattern::GLOW, .color = color(196, 216, 226)};
constexpr Finish DOOR = {.pattern = Pattern::PANELS,
                         .color = color(128, 138, 138),
                         .other = color(58, 96, 98),
                         .size = 525,
                         .gloss = 0.3f};

// --- The hall

/// Lamps in a shaft below the floor, under bars on which she walks.
void _addFloorLights(RoomPlan& room) {
    // The lamps hang 200 below the floor in shafts 270 deep, so they stay clear of the bars above.
    constexpr float DEEP = 270, WIDE = 330, LAMP_BELOW = 200, BAR_EVERY = 190;
    // The middle of each row and its west end. The northern row starts further east, at 5000; all
    // three end at EAST_END.
    constexpr struct { float z, west; } ROWS[] = {{3525, 5000}, {2925, 3120}, {2310, 3120}};
    constexpr float LAMPS[] = {3360, 3880, 4600, 5235, 5855, 6475, 7100}, EAST_END = 7330;
    for (const auto& [z, west] : ROWS) {
        room.shafts.push_back({.from = {west, z - WIDE / 2},
                               .to = {EAST_END, z + WIDE / 2},
                               .west = -DEEP,
                               .east = -DEEP,
                               .finish = DARK_STEEL,
                               .surface = 0});
        for (const float x : LAMPS) {
            // Skips lamps that would lie west of the shaft. The row from 5000 keeps four of the
            // seven, 5235 to 7100; the other two rows keep them all.
            if (x > west) {
                // They must not block, since she walks across the bars above them.
                room.props.push_back(globe(x, z, 66, WHITE_GLASS, {.above = -LAMP_BELOW, .blocks = false}));
            }
        }
        // From 3120 this gives 23 bars, the last at 7300; from 5000 it gives 13, the last at 7280.
        for (float x = west; x <= EAST_END; x += BAR_EVERY) {
            // 40 longer than the shaft is wide, so each end rests 20 on the floor. The top is at
            // 2, just above the tiles.
            addBox(room, {x, z}, 34, WIDE + 40, -14, 16, STEEL);
        }
    }
}

/// Its head in the south
void _addTable(RoomPlan& room, PlanPoint at) {
    // Built upwards, each part on the one before: foot to 640, top to 700, leather to 810, and the
    // headrest from there to 880. Changing one height means changing those above it.
    addBox(room, at, 340, 460, 0, 640, DARK_STEEL);
    addBox(room, at, 700, 1700, 640, 60, STEEL, true);
    addBox(room, at, 640, 1660, 700, 110, LEATHER);
    addBox(room, {at.x, at.z - 660}, 420, 260, 810, 70, LEATHER);
    for (const float z : {-380.0f, 60.0f, 520.0f}) {
        // The straps start at 805, 5 inside the leather, and are 20 wider than it, so they seem to
        // lie tight around it.
        addBox(room, {at.x, at.z + z}, 660, 90, 805, 16, STRAP);
    }
}

/// Lit from behind: a chest with too many ribs, and a hand.
void _addBones(RoomPlan& room) {
    // Just in front of the south wall. The layers are set from here, each a little further into
    // the hall than the one behind.
    const float z = HALL_SOUTH + 12;
    addBox(room, {BONES_X, z}, 1480, 40, 940, 880, DARK_STEEL);
    addBox(room, {BONES_X, z + 22}, 1385, 16, 995, 770, WHITE_GLASS);
    // Film and bones share one middle at z + 30, so their depth decides what is in front: the
    // screen ends at z + 30, film of depth 8 at z + 34, bones of depth 14 at z + 37. With equal
    // depths their faces would coincide.
    const auto add = [&](float x, float width, float depth, float above, float height, const Finish& finish) {
        addBox(room, {x, z + 30}, width, depth, above, height, finish);
    };
    add(BONES_X + 330, 560, 8, 1050, 660, FILM);
    add(BONES_X - 340, 560, 8, 1050, 660, FILM);
    add(BONES_X + 330, 34, 14, 1090, 580, BONE);
    for (s32 rib = 0; rib != 9; rib++) {
        const float side = static_cast<float>(rib) * 58;
        // The middle rib, number 4, is the widest with 430. The width falls with the square of the
        // distance from it, down to 366 at the lowest and the highest, which gives the chest its
        // curve.
        add(BONES_X + 330, 430 - 4.0f * static_cast<float>((rib - 4) * (rib - 4)), 14, 1120 + side, 18, BONE);
    }
    for (s32 finger = 0; finger != 6; finger++) {
        const float x = BONES_X - 540 + 78.0f * static_cast<float>(finger);
        // Six fingers, 78 apart. The remainder by 3 makes their lengths 210, 250, 290 and the same
        // again, all from one height.
        add(x, 26, 14, 1330, 210 + 40.0f * static_cast<float>(finger % 3), BONE);
    }
    // The palm ends at 1300, 30 below the fingers, so a dark joint stays between them.
    add(BONES_X - 345, 330, 14, 1130, 170, BONE);
}

// Sets up what stands in the hall and closes the wall above its two openings. The light itself
// comes from _addLights, whose positions have to follow the lamps placed here.
void _furnishHall(RoomPlan& room) {
    _addFloorLights(room);
    for (const PlanPoint table : {TABLE_OF_STRAPS, TABLE_WITH_TRAY}) {
        _addTable(room, table);
    }
    const PlanPoint tray = {TABLE_WITH_TRAY.x, TABLE_WITH_TRAY.z + 250};
    // Lies 2 above the leather, and its top at 832 hides the strap that crosses under it, which
    // ends at 821.
    addBox(room, tray, 380, 520, 812, 20, STEEL);
    for (s32 i = 0; i != 6; i++) {
        // Six instruments, 76 apart, from 190 south to 190 north of the tray's middle.
        addBox(room, {tray.x, tray.z - 190 + 76.0f * static_cast<float>(i)}, 280, 16, 832, 12, ENAMEL);
    }
    _addBones(room);
    // Scalpels behind glass
    const PlanPoint cabinet = {7700, HALL_SOUTH + 170};
    addBox(room, cabinet, 1500, 340, 0, 900, ENAMEL, true);
    // The glass is 20 smaller on each side than base and lid, so it sits back between them.
    addBox(room, cabinet, 1460, 300, 900, 750, {.color = color(70, 94, 96), .gloss = 0.45f});
    addBox(room, cabinet, 1500, 340, 1650, 60, ENAMEL);
    // Two rows of four along the long sides; the loops below add three at each end, fourteen in
    // all.
    for (const float z : {960.0f, 4640.0f}) {
        for (const float x : {3885.0f, 4865.0f, 5845.0f, 6825.0f}) {
            hangLamp(room, {x, z}, 2245, RED_GLASS);
        }
    }
    for (const float x : {2560.0f, 8140.0f}) {
        for (const float z : {3670.0f, 2800.0f, 1930.0f}) {
            hangLamp(room, {x, z}, 2245, RED_GLASS);
        }
    }
    // Over the openings, with a tube on each
    const auto close = [&room](float west, float east, float south, float north, float above) {
        // Fills the wall from the given height to the ceiling. The outline leaves the openings
        // free over their full height, so without this they would have no top.
        addBox(room, {(west + east) / 2, (south + north) / 2}, east - west, north - south, above,
               HEIGHT - above, WALLS);
    };
    // Both blocks stop 40 short of the hall. The tubes at HALL_WEST - 20 and HALL_EAST + 20 sit in
    // the recess this leaves.
    close(WASH_EAST, HALL_WEST - 40, WASH_GAP_SOUTH, WASH_GAP_NORTH, 1930);
    close(HALL_EAST + 40, CORRIDOR_WEST, GAP_SOUTH, GAP_NORTH, 1930);
    addTube(room, {WASH_EAST - 10, 1810}, {WASH_EAST - 10, 1425}, 2130, WHITE_GLASS);
    addTube(room, {HALL_WEST - 20, 1625}, {HALL_WEST - 20, 1390}, 1980, RED_GLASS);
    addTube(room, {1875, WASH_GAP_SOUTH + 10}, {2115, WASH_GAP_SOUTH + 10}, 1825, WHITE_GLASS);
    addTube(room, {HALL_EAST + 20, 2310}, {HALL_EAST + 20, 1925}, 1980, WHITE_GLASS);
}

// --- Beside it

void _furnishWashRoom(RoomPlan& room) {
    addTube(room, {-150, WASH_NORTH - 20}, {460, WASH_NORTH - 20}, 1820, WHITE_GLASS);
    // The two ceiling tubes are centred at x = 540, where _addLights puts the wash room's lights.
    // Move them together.
    addTube(room, {360, 3825}, {720, 3825}, 2245, WHITE_GLASS, TubeOn::CEILING);
    addTube(room, {360, 1345}, {720, 1345}, 2245, WHITE_GLASS, TubeOn::CEILING);
    addTube(room, {390, WASH_SOUTH + 15}, {690, WASH_SOUTH + 15}, 2160, WHITE_GLASS);
    // A trough to wash in
    addBox(room, {WEST + 190, 3300}, 380, 1500, 560, 250, STEEL, true);
    // The base is 100 shorter than the trough at each end and carries it at 560.
    addBox(room, {WEST + 190, 3300}, 380, 1300, 0, 560, ENAMEL);
    for (const float z : {2800.0f, 3300.0f, 3800.0f}) {
        addBox(room, {WEST + 60, z}, 60, 60, 810, 260, STEEL);
        // The spout ends at 1070, level with the top of its pipe, and reaches out over the trough.
        addBox(room, {WEST + 130, z}, 190, 50, 1030, 40, STEEL);
    }
    // Lockers; in one hangs a coat
    for (const float x : {550.0f, 1010.0f, 1470.0f}) {
        addBox(room, {x, WASH_NORTH - 230}, 440, 440, 60, 1800, ENAMEL, true);
        addBox(room, {x, WASH_NORTH - 455}, 280, 12, 1480, 40, DARK_STEEL);
    }
    // Hangs at the front of the middle locker, the same x = 1010 at which the card lies in
    // _addTexts.
    addBox(room, {1010, WASH_NORTH - 460}, 300, 30, 500, 900, {.color = color(214, 220, 212)});
    // The desk with the note
    addBox(room, {WEST + 220, 1100}, 440, 900, 660, 50, ENAMEL, true);
    addBox(room, {WEST + 220, 1430}, 380, 200, 0, 660, DARK_STEEL);
    addBox(room, {WEST + 220, 770}, 380, 200, 0, 660, DARK_STEEL);
    // The desk ends at 710; the note starts 2 higher, so the two faces do not coincide.
    addBox(room, {WEST + 230, 1080}, 230, 170, 712, 6, {.color = color(236, 214, 110)});
    addBox(room, {WEST + 130, 1360}, 150, 150, 710, 210, {.color = color(86, 112, 116), .gloss = 0.4f});
    addBox(room, {WEST + 130, 1360}, 220, 220, 920, 90, WHITE_GLASS);
}

void _furnishCorridor(RoomPlan& room) {
    addTube(room, {9990, NORTH - 15}, {10375, NORTH - 15}, 2300, WHITE_GLASS);
    addTube(room, {10145, SOUTH + 15}, {10525, SOUTH + 15}, 2300, WHITE_GLASS);
    // The same tubes on both long walls. At 2720 they clear the opening to the hall, whose top is
    // at 1930.
    for (const float x : {CORRIDOR_WEST + 35, EAST - 40}) {
        for (const auto& [from, to] : {std::pair(4090.0f, 3605.0f), std::pair(2125.0f, 1640.0f)}) {
            addTube(room, {x, from}, {x, to}, 2720, WHITE_GLASS);
        }
    }
    // Drawers as long as a bed
    for (s32 row = 0; row != 3; row++) {
        // Three by three, with 40 between neighbours both ways: 740 wide every 780, 560 high every
        // 600.
        for (s32 column = 0; column != 3; column++) {
            const PlanPoint at = {EAST - 90, 620 + 780.0f * static_cast<float>(column)};
            const float above = 90 + 600.0f * static_cast<float>(row);
            // The last argument is true for the bottom row alone; the rows above stand over the
            // same ground.
            addBox(room, at, 180, 740, above, 560, STEEL, row == 0);
            addBox(room, {at.x - 100, at.z}, 30, 240, above + 260, 40, DARK_STEEL);
        }
    }
    // Somebody was to be brought on it.
    const PlanPoint bed = {EAST - 380, 4500};
    addBox(room, bed, 640, 1900, 620, 60, STEEL, true);
    addBox(room, bed, 600, 1860, 680, 90, {.color = color(160, 170, 160)});
    // A cover over part of the mattress, which ends at 770; it starts at 772 to stay visible on
    // top.
    addBox(room, {bed.x, bed.z + 200}, 610, 1100, 772, 20, {.color = color(96, 26, 24)});
    for (const float z : {-800.0f, 800.0f}) {
        addBox(room, {bed.x, bed.z + z}, 520, 50, 0, 620, DARK_STEEL);
    }
}

void _addLights(RoomPlan& room) {
    constexpr u32 RED = color(255, 66, 42), COLD = color(208, 232, 236);
    // Four red lights near the corners stand for the fourteen red lamps of the hall.
    for (const PlanPoint at : {PlanPoint{3400, 1100}, {3400, 4500}, {7200, 1100}, {7200, 4500}}) {
        addLight(room, at, 2100, RED, 0.85f, 900, 4600);
    }
    // Two weak lights low over the floor take the part of the lamps in the shafts, which have no
    // light of their own here.
    addLight(room, {4000, 2620}, 420, COLD, 0.5f, 400, 2600);
    addLight(room, {6300, 2800}, 420, COLD, 0.5f, 400, 2600);
    // 1380 is the middle of the lit screen, which reaches from 995 to 1765.
    addLight(room, {BONES_X, HALL_SOUTH + 500}, 1380, COLD, 0.6f, 500, 2600);
    for (const PlanPoint at : {PlanPoint{540, 3825}, {540, 1345}}) {
        addLight(room, at, 2150, COLD, 0.75f, 800, 3600);
    }
    for (const PlanPoint at : {PlanPoint{10250, 1200}, {10250, 3000}, {10250, 4700}}) {
        addLight(room, at, 2600, COLD, 0.7f, 800, 3800);
    }
}

void _addViews(RoomPlan& room) {
    // As in every point here, a negative middle number is above the floor, so the cameras stay
    // below the ceiling at 2970.
    room.views = {
        {.number = VIEW_ALL, .from = {8300, -2050, 2900}, .at = {4000, -900, 2300}, .zoom = 190},
        {.number = VIEW_SOUTH, .from = {10250, -2500, 5050}, .at = {10250, -900, 1450}, .zoom = 220},
        {.number = VIEW_NORTH, .from = {10250, -2650, 650}, .at = {10250, -900, 4550}, .zoom = 160},
        {.number = VIEW_WEST, .from = {8380, -2130, 5100}, .at = {4200, -800, 2500}, .zoom = 240},
        {.number = VIEW_EAST, .from = {2490, -2130, 5100}, .at = {6700, -800, 2500}, .zoom = 240},
        {.number = VIEW_BASINS, .from = {1250, -2000, 500}, .at = {-300, -600, 3900}, .zoom = 190},
        {.number = VIEW_WASH, .from = {-750, -2550, 3950}, .at = {1170, -460, 2110}, .zoom = 202},
    };
    // The left side is the one to the left of someone going from .from to .to: north for lines
    // that run east, west for those that run north. The lines at 2015 and 8710 lie halfway through
    // the openings. VIEW_ALL is on none of them, so walking does not lead to it.
    room.boundaries = {
        {.from = {WEST, 2700}, .to = {WASH_EAST, 2700}, .left = VIEW_BASINS, .right = VIEW_WASH},
        {.from = {2015, WASH_GAP_SOUTH}, .to = {2015, WASH_GAP_NORTH}, .left = VIEW_WASH, .right = VIEW_WEST},
        {.from = {5400, HALL_SOUTH}, .to = {5400, HALL_NORTH}, .left = VIEW_WEST, .right = VIEW_EAST},
        {.from = {8710, GAP_SOUTH}, .to = {8710, GAP_NORTH}, .left = VIEW_EAST, .right = VIEW_SOUTH},
        {.from = {CORRIDOR_WEST, 3000}, .to = {EAST, 3000}, .left = VIEW_NORTH, .right = VIEW_SOUTH},
    };
}

// --- What is said

void _addTexts(RoomPlan& room) {
    // Fills the captions first, then sets the things to take and the places to look, which refer
    // to captions by number.
    say(room, CAPTION_SCALPELS, "Knives behind glass. The shortest is as long\nas my arm.");
    say(room, CAPTION_NORTH_DOOR, "It opens from within.");
    say(room, CAPTION_SOUTH_LOCKED, "No handle on this side. Whoever comes from\nthe lift can open it.");
    say(room, CAPTION_STRAPS, "Straps for two arms, two legs, and something\nelse.");
    say(room, CAPTION_BONES, "A chest, and a hand. Too many ribs. Too many\nfingers.");
    say(room, CAPTION_TRAY, "All of it clean, and in a row. They meant to\ngo on tomorrow.");
    // The note speaks in its own words, so its line goes without kesraSays; her remark is a second
    // line.
    say(room, CAPTION_NOTE,
        {{.text = "\"Laboratory, the keyboard. They have changed\nthe code again: R7KT2WQN5H. Eat this when "
                  "you\nknow it.\""},
         kesraSays("Nobody was hungry.")});
    say(room, CAPTION_FLOOR, "Light from below. So that nothing has a\nshadow to hide in.");
    say(room, CAPTION_DRAWERS, "Drawers, as long as a bed. The labels have a\ndate, and no name.");
    // The things lie in front of their furniture, where she can stand, and reach covers the rest.
    // The rounds, for example, are at x = 10700, while the bed begins at 10940.
    addThings(
        room,
        {{.number = THING_CARD,
          .kind = INVENTORY_COLLECTION_ID_STILLERS_CARD,
          .at = {1010, 4600},
          .text = "A doctor's coat. There is a card in its\npocket: \"Stiller. Lift hall, south walkway.\"",
          .reach = 400},
         {.number = THING_MEDICINE,
          .kind = INVENTORY_ITEM_RECOVERY_3,
          .at = {100, 3300},
          .text = "Soap, bandages, and something against pain.",
          .reach = 420},
         {.number = THING_ROUNDS,
          .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
          .at = {10700, 4500},
          .text = "Rounds, below the sheet. So he was armed.",
          .reach = 420}});
    // These four have no addLook below; they are just laid down here under their numbers.
    say(room, CAPTION_TO_LABORATORY, "\"Laboratory\". The plate has been wiped, again\nand again.");
    say(room, CAPTION_TO_SOUTH, "The lamp is blue now. That way leads to the\nlift.");
    say(room, CAPTION_BONES_LATER, "I know this hand. It has held mine.");
    say(room, CAPTION_STRAPS_LATER, "They fit a child.");

    // The area is the floor before the cabinet, which ends at z = 660, and she must face it.
    addLook(room, {7700, 1000}, 1400, 700, CAPTION_SCALPELS, FACING_SOUTH);
    addLook(room, {WEST + 850, 1100}, 700, 900, CAPTION_NOTE, FACING_WEST);
    // The straps and the bones are the two looks with a second, later text, and the two that pass
    // TO_ROOM.
    addLook(room, TABLE_OF_STRAPS, 1500, 2500, CAPTION_STRAPS, FACING_THE_MIDDLE, TO_ROOM);
    // Overlaps the area of the tray between x = 3780 and 4422. The direction she faces is what
    // tells the bones apart there.
    addLook(room, {BONES_X, 800}, 1500, 800, CAPTION_BONES, FACING_SOUTH, TO_ROOM);
    addLook(room, TABLE_WITH_TRAY, 1400, 2500, CAPTION_TRAY);
    // Begins at z = 2600, north of the tables' areas, which end at 2480, so they do not compete
    // with it.
    addLook(room, {6100, 2950}, 1500, 700, CAPTION_FLOOR);
    addLook(room, {EAST - 560, 1400}, 700, 2200, CAPTION_DRAWERS, FACING_EAST);
}

// Starts from an empty plan, so whatever the room has is set here or in the functions it calls.
// Those take the plan by reference and add to it.
RoomPlan _operatingRoom() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB2OperatingRoom};
    // One line around all three parts, clockwise as seen with north on top. The openings are
    // narrow necks in it, 1070 and 1040 wide, so no separate rooms have to be joined.
    room.outline = {{WEST, WASH_SOUTH},
                    {WEST, WASH_NORTH},
                    {WASH_EAST, WASH_NORTH},
                    {WASH_EAST, WASH_GAP_NORTH},
                    {HALL_WEST, WASH_GAP_NORTH},
                    {HALL_WEST, HALL_NORTH},
                    {HALL_EAST, HALL_NORTH},
                    {HALL_EAST, GAP_NORTH},
                    {CORRIDOR_WEST, GAP_NORTH},
                    {CORRIDOR_WEST, NORTH},
                    {EAST, NORTH},
                    {EAST, SOUTH},
                    {CORRIDOR_WEST, SOUTH},
                    {CORRIDOR_WEST, GAP_SOUTH},
                    {HALL_EAST, GAP_SOUTH},
                    {HALL_EAST, HALL_SOUTH},
                    {HALL_WEST, HALL_SOUTH},
                    {HALL_WEST, WASH_GAP_SOUTH},
                    {WASH_EAST, WASH_GAP_SOUTH},
                    {WASH_EAST, WASH_SOUTH}};
    room.height = HEIGHT;
    room.floor = DARK_TILES;
    room.walls = WALLS;
    room.ceiling = CEILING;
    // Very little light without a source, so the red lamps and the lit screen carry the hall.
    room.ambient = {0.05f, 0.05f, 0.06f};
    // Each door has its number first and, near the end, the view it belongs to. That view must be
    // the one the boundaries give at that spot, or the picture would not fit her place.
    room.doors = {steelFramed(1, area::ShelterB2SouthMaintenanceWalkway, 2, VIEW_SOUTH, DOOR),
                  steelFramed(2, area::ShelterB2NorthMaintenanceWalkway, 1, VIEW_NORTH, DOOR),
                  steelFramed(3, area::ShelterB2Laboratory, 2, VIEW_WASH, DOOR)};
    // On both sides of the openings
    room.occluders = {{.from = {HALL_WEST, HALL_SOUTH}, .to = {HALL_WEST, WASH_GAP_SOUTH}},
                      {.from = {HALL_WEST, WASH_GAP_NORTH}, .to = {HALL_WEST, HALL_NORTH}},
                      {.from = {CORRIDOR_WEST, SOUTH}, .to = {CORRIDOR_WEST, GAP_SOUTH}},
                      {.from = {CORRIDOR_WEST, GAP_NORTH}, .to = {CORRIDOR_WEST, NORTH}}};
    _furnishHall(room);
    _furnishWashRoom(room);
    _furnishCorridor(room);
    _addLights(room);
    _addViews(room);
    _addTexts(room);
    // One entry for each variant. The first is marked for hard games; the last, number 11, comes
    // from a shared helper.
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true},
        {.variant = 2, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 3, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        richReward(11)};
    return room;
}
const RoomContent _gOperatingRoom(_operatingRoom);

/// She has come by the lift, and through the north walkway with the card.
std::vector<SavedGame> _makeGames() {
    // Starts with .warp = 2 and VIEW_NORTH, which are the number and the view of the door to the
    // north walkway. The flags have to fit that way in, among them the one for the unlocked north
    // door.
    return {
        {.card = "basement",
         .name = "the operating room",
         .location = placeIn(STAGE_SHELTER, area::ShelterB2OperatingRoom, {.view = VIEW_NORTH, .warp = 2}),
         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
         .items = {INVENTORY_COLLECTION_ID_HASKELS_CARD, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_STIM},
         .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                   {GAME_FLAG_STORY_DIALOGUE_INDEX, 1},
                   GAME_FLAG_BREEDING_ROOM_FIRST_SCENE_SEEN,
                   GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN,
                   GAME_FLAG_B2_NORTH_WALKWAY_TO_BREEDING_SCENE,
                   GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED}}};
}
const SavedGameContent _gGames(_makeGames);

/// Its doors, of which the laboratory's slides; a lock; and a door that says no.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Sounds go in pairs, opening and closing: 1 and 2, 3 and 4, 5 and 6. The sliding door's two
    // sweeps mirror each other, 500 to 1300 and back, each with a thud behind it.
    return roomSounds(STAGE_SHELTER, area::ShelterB2OperatingRoom,
                      {{1, steelDoorOpens()},
                       {2, steelDoorCloses()},
                       {3, steelDoorOpens()},
                       {4, steelDoorCloses()},
                       {5, whoosh(500, 1300, 420) + later(380, thud(120, 120))},
                       {6, whoosh(1300, 500, 420) + later(380, thud(100, 160))},
                       {7, beeps(1500, 2, 130) + later(300, clack(420))},
                       {8, beeps(220, 2, 160)}});
});

} // namespace
