// The golems' freezer: cells of ice in rows, a golem in each, and fog between them. One face isn't a golem's,
// and one cell stands open.
#include "discmake/content/rooms/shelter_b1_golem_freezer_1/golem_freezer.h"
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/drift_pictures.h"
#include "discmake/content/rooms/shelter_b1_walkways/first_basement.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/effects/effect_cells.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace first_basement;
using namespace golem_freezer_plan;

// The floor is a plain rectangle made of these and NORTH, which the header holds. Heights of props
// count upwards from the floor at 0, but the y of a view counts downwards, so a camera at -2400
// hangs 2400 above the floor.
constexpr float WEST = -400, EAST = 7250, SOUTH = -1050, HEIGHT = 3900;
constexpr float DOOR_Z = 10, ROW_Z = 1350;
constexpr PlanPoint TOBRIN = {1470, 1000}, OPEN_CELL = {880, 1210};
// The numbers follow the outline in addFreezer: wall 0 runs from its first point to the second,
// and so on round. A new corner there would shift them.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH };
enum View : u8 {
    VIEW_DOOR = 2,
    VIEW_TOBRIN,
    VIEW_NORTH_AISLE,
    VIEW_SOUTH_AISLE,
    VIEW_HIS_FACE,
    VIEW_HER_FACE,
    VIEW_BOTH,
};

enum InCell : u8 { GOLEM, WOMAN, NOBODY };

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(124, 146, 158),
                          .other = color(84, 102, 116),
                          .size = 900,
                          .gloss = 0.4f};
constexpr Finish WALLS = {.pattern = Pattern::PANELS,
                          .color = color(126, 146, 158),
                          .other = color(86, 104, 118),
                          .size = 1300,
                          .gloss = 0.15f};
constexpr Finish ICE = {.color = color(176, 208, 224), .gloss = 0.45f};
constexpr Finish DEEP_ICE = {.color = color(96, 138, 166), .gloss = 0.35f};
constexpr Finish FROZEN = {.color = color(74, 92, 92), .gloss = 0.2f};
constexpr Finish VISOR = {.pattern = Pattern::GLOW, .color = color(96, 44, 40)};
constexpr Finish SKIN = {.color = color(238, 208, 194)};
constexpr Finish LIPS = {.color = color(180, 104, 112)};
constexpr Finish LIDS = {.color = color(222, 188, 180)};
constexpr Finish LASHES = {.color = color(120, 88, 78)};
constexpr Finish HAIR = {.color = color(168, 124, 88)};
constexpr Finish AMBER = {.pattern = Pattern::GLOW, .color = color(250, 190, 110)};

/// A woman who sleeps. The control room's film ends right before it.
void _addSleeper(RoomPlan& room, PlanPoint at, float above, float front) {
    // Offsets count from the middle of her head, with y upwards. Only z is multiplied by front:
    // the face turns to the other side while x stays as it is, which doesn't show because the head
    // is the same left and right.
    const auto round = [&](Point middle, float radius, const Finish& finish) {
        room.props.push_back(globe(at.x + middle.x, at.z + front * middle.z, radius, finish,
                                   {.above = above + middle.y, .blocks = false}));
    };
    // A box is given by its bottom, a globe by its middle, so half the height comes off here. The
    // nose, 46 high around -22, starts at -45 and ends at 1.
    const auto flat = [&](Point middle, float width, float height, const Finish& finish) {
        constexpr float DEEP = 12;
        addBox(room, {at.x + middle.x, at.z + front * middle.z}, width, DEEP, above + middle.y - height / 2,
               height, finish);
    };
    // The globe of hair is larger than the head but sits 24 further back and 26 higher. In front
    // it ends at z 96, behind the skin's 112, while on top it reaches 146. So the face stays bare
    // under a full head of hair.
    round({0, 0, 0}, 112, SKIN);
    round({0, -58, 24}, 72, SKIN); // chin
    round({0, 26, -24}, 120, HAIR);
    for (const float side : {-1.0f, 1.0f}) { // falls over her ears
        round({side * 78, -10, -50}, 74, HAIR);
        round({side * 74, -90, -58}, 66, HAIR);
        round({side * 46, 74, 34}, 52, HAIR);
    }
    round({0, -140, -16}, 64, SKIN);   // neck
    flat({0, -22, 110}, 17, 46, LIDS); // nose
    flat({0, -66, 94}, 44, 10, LIPS);
    for (const float side : {-1.0f, 1.0f}) {
        // The lids bulge out of the head: at this spot its skin lies at z 104, and a lid reaches
        // 114. The lashes end at 116, so they stay visible in front of it.
        round({side * 40, 8, 87}, 27, LIDS);
        flat({side * 40, -4, 110}, 44, 6, LASHES);
        flat({side * 41, 40, 95}, 42, 6, HAIR);
    }
}

/// Its open side looks to `front`: 1 is the north.
void _putUpCell(RoomPlan& room, PlanPoint at, float front, InCell who = GOLEM) {
    constexpr float HIGH = 2650, WALL = CELL_WALL;
    const bool isHuman = who == WOMAN;
    // Positive z is towards the open side, whichever way the cell looks. Without the factor, the
    // back wall of a cell that looks south would close its front.
    const auto add = [&](float x, float z, float width, float depth, float above, float height,
                         const Finish& finish) {
        addBox(room, {at.x + x, at.z + z * front}, width, depth, above, height, finish);
    };
    // An unseen block covers the full footprint, the open front included, so nobody walks in
    // between the walls. It is 20 narrower than CELL, and that gap stays between neighbours.
    room.props.push_back(block(at.x, at.z, CELL - 20, CELL_DEEP, HIGH, {}, {.isSeen = false}));
    add(0, -CELL_DEEP / 2 + 30, CELL - 20, 60, 0, HIGH, DEEP_ICE);
    for (const float side : {-1.0f, 1.0f}) {
        add(side * (CELL / 2 - WALL / 2 - 10), 0, WALL, CELL_DEEP, 0, HIGH, ICE);
        add(side * (CELL / 2 - 150), CELL_DEEP / 2 - 80, 150, 120, 0, 420 + 90 * side, ICE);
    }
    add(0, 0, CELL - 20, CELL_DEEP, 0, 140, ICE);
    add(0, 0, CELL - 20, CELL_DEEP, HIGH - 170, 170, DARK_STEEL);
    add(0, CELL_DEEP / 2 + 8, 300, 16, HIGH - 125, 70, CYAN_GLASS);
    // Icicles
    for (s32 i = 0; i != 4; i++) {
        // i * 3 % 4 gives 0, 3, 2, 1, so the lengths are 130, 400, 310 and 220: uneven, but the
        // same in each cell. Each icicle hangs from the underside of the top beam, at HIGH - 170 =
        // 2480.
        const float x = -270 + 170.0f * static_cast<float>(i),
                    length = 130 + 90.0f * static_cast<float>(i * 3 % 4);
        add(x, CELL_DEEP / 2 - 40, 34, 34, HIGH - 170 - length, length, ICE);
    }
    if (who == NOBODY) {
        return;
    }
    // Who stands in it: legs, arms, body, head
    const float tall = isHuman ? 0.82f : 1;
    const Finish& body = isHuman ? DEEP_ICE : FROZEN;
    // Only the radius is scaled in here; x, above and height must come in scaled already. Her arms
    // are given in finished numbers, yet their radius still shrinks, from 66 to 54.
    const auto limb = [&](float x, float radius, float above, float height) {
        room.props.push_back(pillar(at.x + x, at.z - 40 * front, radius * tall, height, body,
                                    {.above = above, .blocks = false}));
    };
    const auto joint = [&](float x, float radius, float above) {
        room.props.push_back(
            globe(at.x + x, at.z - 40 * front, radius, body, {.above = above, .blocks = false}));
    };
    for (const float side : {-1.0f, 1.0f}) {
        limb(side * 115 * tall, 95, 140, 960 * tall);
        if (isHuman) { // her shoulders slope down from the neck
            limb(side * 186, 66, 730, 640);
            joint(side * 172, 74, 1368);
            joint(side * 112, 82, 1384);
            joint(side * 52, 86, 1398);
        } else {
            limb(side * 270, 68, 860, 900);
            joint(side * 250, 120, 1740);
        }
    }
    limb(0, 190, 140 + 850 * tall, 420 * tall);
    // Her upper body runs from 140 + 984 = 1124 up to 1290, just where the next globe has its
    // middle. A golem's runs from 1340 to 1840 and overlaps the part below, which ends at 1410, so
    // neither figure has a gap.
    limb(0, isHuman ? 180 : 235, 140 + 1200 * tall, isHuman ? 166 : 500);
    const float head = isHuman ? 1635 : 1970;
    if (isHuman) {
        joint(0, 148, 1290);
        joint(0, 84, 1396);
        _addSleeper(room, {at.x, at.z - 20 * front}, head, front);
    } else {
        room.props.push_back(globe(at.x, at.z - 20 * front, 150, FROZEN, {.above = head, .blocks = false}));
        add(0, 105, 190, 50, head - 10, 40, VISOR);
    }
}

void _addRows(RoomPlan& room, InCell human) {
    size_t number = 0;
    // Eight cells stand here, at 420, 1280 and so on up to 6440. HUMAN_X repeats this start and
    // step, so that cell 4 is at x 3860 in both places; change them together.
    for (float x = 420; x < 6900; x += CELL) {
        _putUpCell(room, {x, NORTH - CELL_DEEP / 2}, -1, number++ == HUMAN ? human : GOLEM);
    }
    for (float x = 420; x < 5900; x += CELL) {
        _putUpCell(room, {x, SOUTH + CELL_DEEP / 2}, 1);
    }
    // These three look south and turn their backs to the northern aisle. They reach from x 2880 to
    // 5440, and the boundaries in _addViews must end within that.
    for (const float x : {3300.0f, 3300 + CELL, 3300 + 2 * CELL}) {
        _putUpCell(room, {x, ROW_Z}, -1);
    }
}

/// Where Tobrin sits, its side lies on the floor. Behind it pumps keep the cold.
void _addOpenCell(RoomPlan& room) {
    constexpr float PUMPS_EAST = 1100, PUMPS_SOUTH = SOUTH + CELL_DEEP, PUMPS_NORTH = NORTH - CELL_DEEP,
                    HIGH = 400;
    const auto addPumps = [&room](float west, float east, float south, float north) {
        const PlanPoint middle = {(west + east) / 2, (south + north) / 2};
        addBox(room, middle, east - west, north - south, 0, HIGH, DEEP_ICE, true);
        addBox(room, middle, east - west - 60, north - south - 60, HIGH, 30, ICE);
    };
    // The slab of the open cell covers x 670 to 1090 and z 710 to 1710, and these edges keep 5
    // away from it. The three blocks of pumps then close it in on the west, south and north; the
    // east stays open towards Tobrin.
    const float west = OPEN_CELL.x - 215, south = OPEN_CELL.z - 505, north = OPEN_CELL.z + 505;
    addPumps(WEST, west, PUMPS_SOUTH, PUMPS_NORTH);
    addPumps(west, PUMPS_EAST, PUMPS_SOUTH, south);
    addPumps(west, PUMPS_EAST, north, PUMPS_NORTH);
    addBox(room, OPEN_CELL, 420, 1000, 0, 150, ICE, true);
    addBox(room, {OPEN_CELL.x - 150, OPEN_CELL.z}, 120, 1000, 150, 950, DEEP_ICE, true);
    addBox(room, {OPEN_CELL.x + 20, OPEN_CELL.z + 440}, 300, 110, 150, 900, ICE);
    addBox(room, {OPEN_CELL.x + 40, OPEN_CELL.z - 420}, 260, 130, 150, 420, ICE);
    room.props.push_back(
        block(OPEN_CELL.x + 620, OPEN_CELL.z + 560, 520, 260, 60, ICE, {.yaw = 400, .blocks = false}));
}

} // namespace

// Doors, views and texts are left to the caller. The outline, finishes and ambient light are
// overwritten, but props are appended, so this wants a fresh plan: a second call would put up each
// cell twice.
void golem_freezer_plan::addFreezer(RoomPlan& room, bool hasHuman) {
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = {.color = color(66, 80, 92)};
    room.ambient = {0.07f, 0.09f, 0.11f};
    // Without her the fifth cell stays in its place, empty; no golem takes it over.
    _addRows(room, hasHuman ? WOMAN : NOBODY);
    _addOpenCell(room);
    addBox(room, {6610, SOUTH + 210}, 1280, 420, 0, 430, DEEP_ICE, true); // under a camera
    // Pipes with frost on them, and both amber lamps
    for (const float z : {300.0f, 700.0f, 2350.0f}) {
        addBox(room, {(WEST + EAST) / 2, z}, EAST - WEST, 190, 3300, 190, ICE);
    }
    // Each amber lamp is two things: a globe that glows and a light that shines. This one's light
    // hangs 195 lower and 145 further north, the door's 435 further into the room. To move a lamp,
    // move both.
    room.props.push_back(globe(385, 555, 70, AMBER, {.above = 3495, .blocks = false}));
    room.props.push_back(globe(EAST - 65, DOOR_Z, 60, AMBER, {.above = 2160, .blocks = false}));
    constexpr u32 ICY = color(186, 222, 244), WARM = color(255, 196, 128);
    addLight(room, {385, 700}, 3300, WARM, 0.7f, 900, 4200);
    addLight(room, {EAST - 500, DOOR_Z}, 2100, WARM, 0.7f, 400, 3000);
    addLight(room, {2300, 300}, 3000, ICY, 0.8f, 900, 4600);
    addLight(room, {4700, 300}, 3000, ICY, 0.8f, 900, 4600);
    addLight(room, {2300, 2200}, 3000, ICY, 0.75f, 900, 4200);
    addLight(room, {5200, 2200}, 3000, ICY, 0.75f, 900, 4200);
}

namespace {

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = 1, .from = {7050, -2400, 700}, .at = {2500, -500, 500}, .zoom = 200},
        {.number = VIEW_DOOR, .from = {6700, -3000, -700}, .at = {6750, -1300, 578}, .zoom = 193},
        {.number = VIEW_TOBRIN, .from = {-350, -2200, -350}, .at = {1975, -500, 1000}, .zoom = 243},
        {.number = VIEW_NORTH_AISLE, .from = {1000, -1900, 2000}, .at = {4250, -500, 1992}, .zoom = 295},
        {.number = VIEW_SOUTH_AISLE, .from = {7100, -1700, 300}, .at = {5150, -900, 275}, .zoom = 282},
        {.number = VIEW_HIS_FACE, .from = {2050, -900, 1400}, .at = {1460, -775, 1000}, .zoom = 255},
        {.number = VIEW_HER_FACE, .from = {1000, -1200, 1680}, .at = {2200, -1270, 780}, .zoom = 240},
        {.number = VIEW_BOTH, .from = {3050, -1500, 2150}, .at = {1850, -950, 880}, .zoom = 205},
    };
    // Both end inside the middle row: who walks round it crosses them.
    constexpr PlanPoint ROW_WEST = {2950, ROW_Z}, ROW_EAST = {5380, ROW_Z};
    constexpr float AISLES_WEST = 2950, AISLES_EAST = 5750;
    // Left and right are meant as one walks along the line. Going north from the southern wall to
    // the row, Tobrin's end is on the left, in the west. VIEW_HIS_FACE, VIEW_HER_FACE and
    // VIEW_BOTH are in no boundary; the captions call them up.
    room.boundaries = {
        {.from = {AISLES_WEST, SOUTH}, .to = ROW_WEST, .left = VIEW_TOBRIN, .right = VIEW_SOUTH_AISLE},
        {.from = ROW_WEST, .to = {AISLES_WEST, NORTH}, .left = VIEW_TOBRIN, .right = VIEW_NORTH_AISLE},
        {.from = {AISLES_EAST, SOUTH}, .to = ROW_EAST, .left = VIEW_SOUTH_AISLE, .right = VIEW_DOOR},
        {.from = ROW_EAST, .to = {AISLES_EAST, NORTH}, .left = VIEW_NORTH_AISLE, .right = VIEW_DOOR},
    };
}

// --- What is said. Caption 3 and on are the talks with Tobrin.

enum Caption : u8 {
    CAPTION_GOLEMS = 1,
    CAPTION_FACE,
    CAPTION_FIRST,
    CAPTION_SECOND,
    CAPTION_THIRD,
    CAPTION_AGAIN
};

CaptionText _tobrin(std::string_view text, u8 view = 0) {
    return spoken(CAPTION_TOBRIN, text, view);
}

void _addTexts(RoomPlan& room) {
    say(room, CAPTION_GOLEMS, "Golems, in rows. Their visors still glow a little.");
    say(room, CAPTION_FACE, "This one has no visor. It has eyelashes.");
    say(room, CAPTION_FIRST,
        told({kesraSays("That one breathes.", {.view = VIEW_BOTH}), kesraSays("Tobrin. Tobrin!"),
              quiet(60, VIEW_HIS_FACE), _tobrin("Cold ..."), _tobrin("Are they still asleep?"),
              kesraSays("They're frozen. So were you, nearly.", {.view = VIEW_HER_FACE}),
              kesraSays("Who put you in here?"),
              _tobrin("A man with good manners. I had found his\nlist.", VIEW_HIS_FACE),
              _tobrin("Each of these has a name on it, Kesra. People's\nnames."),
              kesraSays("Can you walk?", {.view = VIEW_HER_FACE}),
              _tobrin("Not yet. Look round. I'm good at waiting.", VIEW_BOTH)}));
    say(room, CAPTION_SECOND,
        told({kesraSays("Your hands are warmer.", {.view = VIEW_BOTH}),
              _tobrin("You came back. Nobody comes back down here."),
              kesraSays("What is on that list?", {.view = VIEW_HER_FACE}),
              _tobrin("Forty names. \"Volunteers\", it says.", VIEW_HIS_FACE),
              kesraSays("Were they?", {.view = VIEW_HER_FACE}),
              _tobrin("Nobody volunteers for this.", VIEW_HIS_FACE),
              kesraSays("And the girl? Is she on it?", {.view = VIEW_HER_FACE}),
              _tobrin("Right on top. All the others are for her sake.", VIEW_HIS_FACE),
              kesraSays("I saw this place in a dream. She was in it.", {.view = VIEW_HER_FACE}),
              _tobrin("Then she trusts you. I wouldn't waste that.", VIEW_HIS_FACE),
              kesraSays("I don't mean to.", {.view = VIEW_HER_FACE}),
              _tobrin("Sit down for a minute.\nYou look worse than I do.", VIEW_BOTH),
              quiet(75),
              kesraSays("You've slept."),
              _tobrin("I was in a garden. It was warm there.", VIEW_HIS_FACE),
              kesraSays("There is a car. It goes up from the car park.", {.view = VIEW_HER_FACE}),
              _tobrin("Take it. My legs are still somewhere else.", VIEW_HIS_FACE),
              _tobrin("They'll come back. It hurts already."),
              _tobrin("Go, before somebody counts us."),
              kesraSays("I'll leave the door open.", {.view = VIEW_HER_FACE}),
              _tobrin("See you topside, Kesra.", VIEW_BOTH)}));
    say(room, CAPTION_THIRD,
        told({_tobrin("It gets warmer. I can move two toes."), _tobrin("Go on. I'll follow.")}));
    say(room, CAPTION_AGAIN, told({_tobrin("Three toes. Go!")}));
    // The place is 350 in front of the woman's cell and moves along with HUMAN. The last number is
    // the way to face: 0 is north, 2048 half a turn, to the south.
    addLook(room, {HUMAN_X, NORTH - CELL_DEEP - 350}, 700, 600, CAPTION_FACE, 0);
    addLook(room, {3300 + CELL, 650}, 1500, 600, CAPTION_GOLEMS, 0);
    addLook(room, {3300, SOUTH + CELL_DEEP + 330}, 1700, 560, CAPTION_GOLEMS, 2048);
}

RoomPlan _freezer() {
    constexpr u8 ACTION_TALK = 1;
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1GolemFreezer1};
    // This goes first: the door below is placed by a wall's number and a distance along that wall,
    // and both refer to the outline that is set here.
    golem_freezer_plan::addFreezer(room);
    room.patch = {.normals = 1, .vertices = 4, .faces = 1}; // before Tobrin
    // The eastern wall begins at its northern corner, so the distance along it is 3300 - 10 =
    // 3290.
    room.doors = {steelDoor(room, {.wall = WALL_EAST,
                                   .at = NORTH - DOOR_Z,
                                   .entry = 1,
                                   .toArea = area::ShelterB1AccessTunnel,
                                   .toEntry = 3,
                                   .view = VIEW_DOOR})};
    _addViews(room);
    _addTexts(room);
    // The middle lies 420 east and 150 south of Tobrin. 3072 would be due west; 3243 is 15 degrees
    // further round to the north, so one faces roughly towards him.
    room.actions.push_back({.middle = {TOBRIN.x + 420, TOBRIN.z - 150},
                            .width = 1100,
                            .depth = 1100,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = ACTION_TALK,
                            .facing = 3243});
    return room;
}
const RoomContent _gFreezer(_freezer);

/// The fog's ten pictures. Tobrin's file brings nothing, but the game asks for it.
const DiscContent _gPages([](DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 4, .folder = 2101, .file = 0};
    constexpr EffectStrip FOG = {704, 0, 128, 48, 48, 10, 5};
    constexpr u16 FOG_PALETTE = 0x43D0;
    TexelPage page;
    // The page must be painted before its chunk is taken. The palette goes into the same file as a
    // chunk of its own.
    paintCells(page, FOG, artSmoke);
    discs.addChunk(FILE, page.chunk(FOG.page, 0));
    discs.addChunk(FILE, clutChunk(FOG_PALETTE, tintedShades({1, 2, 2})));
});

/// With Tobrin, and after he has gone
std::vector<SavedGame> _makeGames() {
    // Takes only the name and the variant. The chapter, flags, rifle and place are fixed in here,
    // so another game of this room is one more call in the list below.
    const auto saved = [](const char* name, u8 variant) {
        return SavedGame{.card = "corridors",
                         .name = name,
                         .location = placeIn(STAGE_SHELTER, area::ShelterB1GolemFreezer1,
                                             {.view = VIEW_DOOR, .variant = variant}),
                         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                         .items = {INVENTORY_ITEM_RECOVERY_2},
                         .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                                   GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED,
                                   GAME_FLAG_CONTROL_ROOM_GOLEM_SCENE_SEEN}};
    };
    return {saved("the golems' freezer", 21)};
}
const SavedGameContent _gGames(_makeGames);

const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_SHELTER, area::ShelterB1GolemFreezer1,
                      {{DOOR_OPENS, steelDoorOpens() + whoosh(1800, 700, 900)},
                       {DOOR_SHUTS, steelDoorCloses()},
                       {DOOR_LOCKED, clang(130, 420)}});
});

} // namespace
