// The terminal room: a dark hall, and stairs up to a gallery full of screens. A console stands along its
// northern wall, the maps shine from the eastern one, and a telephone hangs opposite.
#include "discmake/content/content.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/video_memory.h"
#include "discmake/content/rooms/shelter_r47/terminal_texts.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "rooms/shelter_r47/terminals.h"
#include "stages/shelter/memo.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace terminal_room;
using namespace terminal_texts;

// Builds the terminal room's plan from measures shared by its walls, furniture, cameras and action
// places, so that moving one wall carries along much of what stands at it. _terminalRoom first
// sets the shell, then lets the helpers add to the same plan, and fills in captions, things and
// hints last. x grows eastward and z northward, and heights count from the hall's floor, with the
// gallery at 1000. Global objects hand over the room, the letters of its telephone call, three
// saved games and the sounds.
constexpr float WEST = 5700, CORNER = 12300, EAST = 17200, SOUTH = 2300, HALL_NORTH = 5200, NORTH = 10500;
constexpr float GALLERY = 1000, STAIRS_SOUTH = 3400, STAIRS_NORTH = 5600, CEILING = 5000;
// A wall's number is that of the outline's corner at which it starts. Wall 1 runs from the second
// corner along the hall's north side, and wall 5 closes the outline along the south. Wall 0, in
// the west, has no name here. Corners added to the outline would shift these numbers.
enum Wall : u32 { WALL_OF_HALL = 1, WALL_OF_TELEPHONE, WALL_OF_CONSOLE, WALL_OF_MAPS, WALL_OF_DOOR };
constexpr float DOOR_X = 9700, MAPS_Z = 6800, DESK_Z = 10250;
constexpr PlanPoint TELEPHONE = {12440, 7430}, TOBRIN = {16000, 5910};
constexpr u8 THING_TELEPHONE = 23;
// Gaps between the numbers are intended. CAPTIONS is the size of the list, so 53 is the last index
// that can be used.
enum Caption : u8 {
    CAPTION_TELEPHONE = 1,
    CAPTION_SHELF,
    CAPTION_CHAIR,
    CAPTION_LAST_WORD = 8,
    CAPTION_MEMO = 42,
    CAPTIONS = 54,
};

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(72, 78, 86),
                          .other = color(34, 38, 44),
                          .size = 1100,
                          .gloss = 0.35f};
constexpr Finish WALLS = {
    .pattern = Pattern::PANELS, .color = color(78, 86, 94), .other = color(38, 44, 50), .size = 1500};
constexpr Finish STEPS = {.pattern = Pattern::GRATING,
                          .color = color(104, 110, 116),
                          .other = color(40, 46, 52),
                          .size = 275,
                          .gloss = 0.25f};
constexpr Finish STEEL = {.color = color(96, 104, 110), .gloss = 0.3f};
constexpr Finish DARK_STEEL = {.color = color(40, 46, 52), .gloss = 0.25f};
constexpr Finish RUBBER = {.color = color(24, 26, 28), .gloss = 0.1f};
constexpr Finish MAP_GLASS = {.pattern = Pattern::GLOW, .color = color(70, 176, 214)};
constexpr Finish SCREEN = {.pattern = Pattern::GLOW, .color = color(58, 150, 112)};
constexpr Finish AMBER = {.pattern = Pattern::GLOW, .color = color(236, 170, 70)};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(150, 176, 186)};

// --- What stands there

/// As long as the wall, with a row of small screens and one large one.
void _addConsole(RoomPlan& room) {
    constexpr float MIDDLE = 14900;
    addBox(room, {MIDDLE, DESK_Z}, 3700, 500, GALLERY, 820, DARK_STEEL, true);
    // The pieces are stacked by their heights: a desk of 820 and a top of 40 make 860, where the
    // wall of screens and the buttons begin.
    addBox(room, {MIDDLE, DESK_Z - 60}, 3800, 620, GALLERY + 820, 40, STEEL);
    addBox(room, {MIDDLE, NORTH - 90}, 3700, 180, GALLERY + 860, 1150, RUBBER);
    // The screen is 14 deep and its middle lies 6 before the rubber wall's front. So it sits 1
    // deep in that wall and stands out 13, and the two faces never share a plane.
    addBox(room, {MIDDLE, NORTH - 186}, 1300, 14, GALLERY + 980, 860, SCREEN);
    // Two columns on each side of the large screen, with one small screen above another. Only the
    // upper ones in the west are amber.
    for (const float x : {-1500.0f, -1000.0f, 1000.0f, 1500.0f}) {
        addBox(room, {MIDDLE + x, NORTH - 186}, 400, 14, GALLERY + 1480, 330, x < 0 ? AMBER : SCREEN);
        addBox(room, {MIDDLE + x, NORTH - 186}, 400, 14, GALLERY + 1020, 330, SCREEN);
    }
    // The buttons run from 480 west of the middle to 480 east of it. The even ones are amber, so
    // both ends are.
    for (s32 i = 0; i != 5; i++) {
        addBox(room, {MIDDLE - 480 + 240 * static_cast<float>(i), DESK_Z - 220}, 90, 90, GALLERY + 860, 36,
               i % 2 ? STEEL : AMBER);
    }
    // A lamp over its end, and a chair that somebody has pushed back
    addBox(room, {13310, 10090}, 70, 70, 2250, 70, AMBER);
    // The arm rests on the lamp, at 2250 + 70, and reaches from the lamp's middle at 10090 just
    // into the north wall at 10500.
    addBox(room, {13310, 10300}, 30, 420, 2320, 30, DARK_STEEL);
    const PlanPoint chair = {13300, 9150};
    addBox(room, chair, 430, 430, GALLERY + 400, 70, RUBBER, true);
    addBox(room, chair, 70, 70, GALLERY, 400, STEEL);
    // The back stands at the seat's west edge and starts at 470, on top of the seat.
    addBox(room, {chair.x - 200, chair.z}, 50, 420, GALLERY + 470, 520, RUBBER);
}

void _addMaps(RoomPlan& room) {
    // Takes z in the room and turns it into the distance along the wall. The eastern wall starts
    // at its northern corner, so the large map at 6800 lies 3700 along it.
    const auto add = [&room](float at, float above, float width, float height, const Finish& finish) {
        room.panels.push_back({.wall = WALL_OF_MAPS,
                               .at = NORTH - at,
                               .above = above,
                               .width = width,
                               .height = height,
                               .finish = finish,
                               .frame = 50,
                               .frameFinish = DARK_STEEL,
                               .depth = 90});
    };
    add(MAPS_Z, GALLERY + 800, 1900, 1350, MAP_GLASS);
    add(MAPS_Z + 1500, GALLERY + 1100, 700, 900, SCREEN);
    addBox(room, {EAST - 210, 6520}, 70, 70, 2250, 70, TUBE);
    addBox(room, {EAST - 210, 6930}, 70, 70, 2385, 70, TUBE);
    // Tobrin's own terminal, at which he stands
    addBox(room, {TOBRIN.x, 6480}, 500, 160, GALLERY, 930, DARK_STEEL, true);
    addBox(room, {TOBRIN.x, 6440}, 560, 260, GALLERY + 930, 30, STEEL);
    addBox(room, {TOBRIN.x, 6540}, 460, 40, GALLERY + 960, 300, RUBBER);
    addBox(room, {TOBRIN.x, 6516}, 400, 10, GALLERY + 1000, 230, SCREEN);
    // The fifth point repeats the first and closes the line. It makes a box of 640 by 630 round
    // the place where Tobrin stands, raised to the gallery's floor.
    addBarrier(room, "actor_443500_tobrin_collision",
               {.line = {{15680, 6230}, {15680, 5600}, {16320, 5600}, {16320, 6230}, {15680, 6230}},
                .height = 1700,
                .above = GALLERY});
}

void _addTelephone(RoomPlan& room) {
    // These heights count from the hall's floor: 2180 is 1180 above the gallery, where the caller
    // stands. The box is 100 deep with its middle 50 from the wall, so its back lies flat against
    // it.
    addBox(room, {CORNER + 50, TELEPHONE.z}, 100, 420, 2180, 560, STEEL);
    addBox(room, {CORNER + 120, TELEPHONE.z - 110}, 60, 90, 2230, 400, RUBBER);
    addBox(room, {CORNER + 110, TELEPHONE.z}, 40, 60, 2450, 60, MAP_GLASS);
    addBox(room, {CORNER + 105, 7150}, 200, 50, 2600, 40, DARK_STEEL);
    addBox(room, {CORNER + 200, 7150}, 60, 60, 2530, 60, TUBE);
}

void _addHall(RoomPlan& room) {
    // Ribs, and a rail beside the stairs
    for (const float x : {WEST + 90, 8000.0f, 10900.0f}) {
        addBox(room, {x, HALL_NORTH - 90}, 220, 180, 0, CEILING, DARK_STEEL);
    }
    // The rail stands on the hall's side of the corner, at floor level, while the stairs behind it
    // climb. At its northern end they have reached about 818, which leaves 432 of its 1250 above
    // the steps.
    addBox(room, {CORNER - 40, (STAIRS_SOUTH + HALL_NORTH) / 2}, 80, HALL_NORTH - STAIRS_SOUTH, 0, 1250,
           STEEL, true);
    // Files that nobody needs any more
    const PlanPoint shelf = {6500, HALL_NORTH - 200};
    addBox(room, shelf, 1100, 380, 0, 1500, DARK_STEEL, true);
    for (const float above : {180.0f, 620.0f, 1060.0f}) {
        // The files stand out 10 from the shelf's front, so that they show.
        addBox(room, {shelf.x, shelf.z - 180}, 1000, 40, above, 330,
               {.pattern = Pattern::PLANKS,
                .color = color(150, 140, 116),
                .other = color(70, 60, 52),
                .size = 90});
    }
    for (const float z : {6120.0f, 7040.0f, 8130.0f, 9190.0f, 10290.0f}) {
        // Tube, housing and rod are stacked: 4310 + 40, then 4350 + 60, and the rod fills what is
        // left up to the ceiling. A new ceiling height changes the rod alone.
        addBox(room, {14510, z}, 420, 90, 4310, 40, TUBE);
        addBox(room, {14510, z}, 500, 130, 4350, 60, DARK_STEEL);
        addBox(room, {14510, z}, 24, 24, 4410, CEILING - 4410, DARK_STEEL);
    }
}

void _addLights(RoomPlan& room) {
    constexpr u32 COLD = color(150, 190, 214), MAPS = color(92, 196, 236), GREEN = color(110, 220, 160);
    addLight(room, {7400, 3600}, 3300, COLD, 0.75f, 1200, 5200);
    addLight(room, {10600, 3400}, 3100, COLD, 0.75f, 1200, 5200);
    // Lamps for whoever comes in when all others are off
    for (const float x : {7300.0f, 10900.0f}) {
        addBox(room, {x, SOUTH + 40}, 380, 80, 2420, 70, AMBER);
        // The light stands 460 further into the hall than its lamp, clear of the wall.
        addLight(room, {x, SOUTH + 500}, 2300, color(255, 190, 110), 0.5f, 300, 2900);
    }
    addLight(room, {14600, 3500}, 3600, COLD, 0.5f, 1200, 5000);
    addLight(room, {14510, 6300}, 4100, COLD, 0.55f, 1200, 4600);
    addLight(room, {14510, 8800}, 4100, COLD, 0.5f, 1200, 4600);
    // This light and the next give the glow of the maps and of the console's screens, in colours
    // near to theirs. They stand out in the room, 700 and 800 from the walls.
    addLight(room, {EAST - 700, MAPS_Z}, 2500, MAPS, 0.95f, 800, 4600);
    addLight(room, {14900, NORTH - 800}, 2400, GREEN, 0.7f, 600, 3400);
    addLight(room, {CORNER + 500, TELEPHONE.z}, 2700, COLD, 0.6f, 400, 2600);
}

void _addViews(RoomPlan& room) {
    // Heights are negative upward here, unlike those of the boxes. The gallery's camera at -3700
    // is 2700 above the gallery's floor, which would be -1000.
    room.views = {
        {.number = 1, .from = {14750, -4300, 2600}, .at = {14750, -1200, 8000}, .zoom = 200},
        {.number = VIEW_DOOR, .from = {14600, -2700, 3000}, .at = {9000, -400, 3700}, .zoom = 270},
        {.number = VIEW_STAIRS, .from = {8900, -2600, 2900}, .at = {14500, -300, 3700}, .zoom = 270},
        {.number = VIEW_LANDING, .from = {14750, -3700, 9800}, .at = {14750, -1000, 5600}, .zoom = 230},
        {.number = VIEW_GALLERY, .from = {14750, -3700, 3500}, .at = {14750, -1300, 8000}, .zoom = 230},
        {.number = VIEW_DARRO, .from = {8650, -1700, 5000}, .at = {7150, -850, 4050}, .zoom = 165},
        {.number = VIEW_OF_DARRO, .from = {7000, -1500, 4770}, .at = {7620, -1260, 4110}, .zoom = 200},
        {.number = VIEW_OF_KESRA, .from = {7450, -1450, 4790}, .at = {6830, -1230, 4160}, .zoom = 200},
        {.number = VIEW_TALK, .from = {13500, -2450, 7150}, .at = {16400, -1800, 7110}, .zoom = 235},
        {.number = VIEW_BEFORE_MAPS, .from = {15300, -2500, 8700}, .at = {16195, -1950, 6365}, .zoom = 240},
        {.number = VIEW_TOBRIN, .from = {13000, -2600, 10000}, .at = {15400, -1700, 8400}, .zoom = 220},
        {.number = VIEW_CALL, .from = {13700, -2650, 7900}, .at = {12400, -2450, 7380}, .zoom = 250},
    };
    constexpr float HALL_EAST = 11800, ON_STAIRS = 5000, ON_GALLERY = 6500;
    // Left and right are seen when looking from the first point to the second. The first line runs
    // north, so the door's view lies west of it. The other two run east, and what is further north
    // is on their left. Swapping the ends of a line would swap its views.
    room.boundaries = {
        {.from = {HALL_EAST, SOUTH}, .to = {HALL_EAST, HALL_NORTH}, .left = VIEW_DOOR, .right = VIEW_STAIRS},
        {.from = {CORNER, ON_STAIRS}, .to = {EAST, ON_STAIRS}, .left = VIEW_LANDING, .right = VIEW_STAIRS},
        {.from = {CORNER, ON_GALLERY},
         .to = {EAST, ON_GALLERY},
         .left = VIEW_GALLERY,
         .right = VIEW_LANDING}};
}

// --- Where something happens

void _addPlaces(RoomPlan& room) {
    // Places with this value need no button. Tobrin, the maps and the console are given the room's
    // action without it.
    constexpr u16 BY_ITSELF = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON;
    const auto add = [&room](u8 action, PlanPoint at, float width, float depth, u16 control, s32 facing,
                             float above) -> PlanAction& {
        // The returned reference points into the list of actions and may be lost when the next one
        // is added. It is good for setting a number at once, not for keeping.
        return room.actions.emplace_back(PlanAction{.middle = at,
                                                    .width = width,
                                                    .depth = depth,
                                                    .control = control,
                                                    .parameter0 = action,
                                                    .facing = facing,
                                                    .above = above});
    };
    add(ACTION_DARRO, {DOOR_X, 3700}, 3400, 900, BY_ITSELF, FACING_ANYWHERE, 0).number = 3;
    // It reaches from 2350 to 5150, nearly the whole depth of the hall, so nobody gets from the
    // door to the stairs without crossing it.
    add(ACTION_SOUND, {11000, 3750}, 900, 2800, BY_ITSELF, FACING_ANYWHERE, 0);
    // As wide as the gallery, and from 5650 to 6150 just behind the last step at 5600. Whoever
    // comes up must pass through it.
    add(ACTION_TOUR, {(CORNER + EAST) / 2, 5900}, EAST - CORNER, 500, BY_ITSELF, FACING_ANYWHERE, GALLERY)
        .number = 4;
    // It ends at 15650, just before the western side of Tobrin's barrier at 15680, so she can
    // stand in it and face him.
    add(ACTION_TOBRIN, {15250, TOBRIN.z}, 800, 800, DIRECTION_ACTION_ROOM, FACING_EAST, GALLERY);
    add(ACTION_MAPS, {16650, MAPS_Z + 250}, 900, 900, DIRECTION_ACTION_ROOM, FACING_EAST, GALLERY);
    // Its northern edge at 10000 is the front of the desk.
    add(ACTION_CONSOLE, {14900, 9600}, 2200, 800, DIRECTION_ACTION_ROOM, FACING_NORTH, GALLERY);
    // The height is set afterwards, on the returned action. Places down in the hall leave it as it
    // is.
    addLook(room, {TELEPHONE.x + 500, TELEPHONE.z}, 900, 900, CAPTION_TELEPHONE, FACING_WEST, TO_ROOM).above =
        GALLERY;
    addLook(room, {13000, 2900}, 1000, 900, CAPTION_LAST_WORD, FACING_ANYWHERE, TO_ROOM).number = 12;
    addLook(room, {6500, 4600}, 1100, 600, CAPTION_SHELF, FACING_NORTH);
    addLook(room, {13300, 8650}, 700, 500, CAPTION_CHAIR, FACING_NORTH).above = GALLERY;
}

RoomPlan _terminalRoom() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterR47};
    // The corners go round clockwise as seen from above, beginning in the southwest. The hall is
    // 2900 deep, and the part with stairs and gallery 8200.
    room.outline = {{WEST, SOUTH},   {WEST, HALL_NORTH}, {CORNER, HALL_NORTH},
                    {CORNER, NORTH}, {EAST, NORTH},      {EAST, SOUTH}};
    room.height = CEILING;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = {.color = color(22, 26, 30)};
    room.ambient = {0.045f, 0.055f, 0.07f};
    // The stairs climb 1000 over a length of 2200. The second bank has the same height at both
    // sides, which makes it the level gallery. They share the edge at STAIRS_NORTH, so there is no
    // gap or step between them.
    room.banks = {{.from = {CORNER, STAIRS_SOUTH},
                   .to = {EAST, STAIRS_NORTH},
                   .west = 0,
                   .east = GALLERY,
                   .finish = STEPS,
                   .surface = room.floorSurface,
                   .isNorthward = true},
                  {.from = {CORNER, STAIRS_NORTH},
                   .to = {EAST, NORTH},
                   .west = GALLERY,
                   .east = GALLERY,
                   .finish = FLOOR,
                   .surface = room.floorSurface}};
    room.doors = {{.wall = WALL_OF_DOOR,
                   .at = EAST - DOOR_X,
                   .entry = 1,
                   .toArea = area::ShelterB1PodAccessTunnel,
                   .toEntry = 2,
                   .view = VIEW_DOOR,
                   .leaf = STEEL,
                   .frame = DARK_STEEL}};
    room.spritesAt = {384, 256}; // between the letters of its scenes
    room.spritesWidth = 192;
    _addConsole(room);
    _addMaps(room);
    _addTelephone(room);
    _addHall(room);
    _addLights(room);
    _addViews(room);
    // The list needs its full size first, because the texts below are put in by number.
    room.captions.resize(CAPTIONS);
    terminal_texts::addTexts(room);
    say(room, CAPTION_SHELF, "Who slept where, and with which light on. Year\nby year.");
    say(room, CAPTION_CHAIR, "Worn down on one side. He must have looked at\nthe maps all day.");
    say(room, CAPTION_MEMO,
        {kesraSays("A memo, with Tobrin's name on it. I should\nread it before I telephone.",
                   {.actionId = THING_TOBRINS_MEMO}),
         kesraSays("He hears me take it, and types on.")});
    room.captionFiles = {terminal_texts::tobrinsTexts(),
                         terminal_texts::darrosTexts(),
                         {.captions = telephoneCalls(
                              CallsOf::SHELTER, {.view = VIEW_CALL, .saves = 10, .thing = THING_TELEPHONE})}};
    _addPlaces(room);
    // Telephone and memo share one point on the gallery. They are told apart by number and kind.
    addThings(room, {{.number = THING_TELEPHONE, .kind = 0x80D, .at = TELEPHONE, .above = GALLERY},
                     {.number = THING_TOBRINS_MEMO,
                      .kind = INVENTORY_COLLECTION_ID_TOBRIN_MEMO,
                      .at = TELEPHONE,
                      .state = 0,
                      .above = GALLERY}});
    room.hints = {
        {OBJECTIVE_TERMINAL_ROOM_DARRO_MET,
         "Two switches in the terminal room: one for the\nplatform to the island, one for the way home."},
        {OBJECTIVE_TERMINAL_ROOM_TOBRIN_MET,
         "The platform to the island has power. Before\nthat, the first switch in the terminal room."}};
    return room;
}
const RoomContent _gTerminalRoom(_terminalRoom);

/// The maps' pictures take the place of the call's letters, so its view brings them anew.
const SharedPlace _gLettersOrMaps({STAGE_SHELTER, area::ShelterR47, {960, 0, 64, 256}});
const DiscContent _gLettersOfCall([](DiscBuilder& discs) {
    for (Chunk& chunk : captionGraphics(960, 0)) {
        // The letters go to the same place as the page of signs in each map's file. Without this
        // copy in the call's view, a call made after a look at the maps would show pieces of
        // signs.
        if (chunk.type == ChunkType::IMAGE) { // nobody else wants its colours
            discs.addChunk(
                {.archive = STAGE_SHELTER, .folder = area::ShelterR47 * 100 + 1, .file = VIEW_CALL},
                std::move(chunk));
        }
    }
});

// --- Saved games: Tobrin waits there, Darro comes along, and the memo lies there

std::vector<SavedGame> _makeGames() {
    const SavedFlags before = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                               {GAME_FLAG_STORY_DIALOGUE_INDEX, 3},
                               GAME_FLAG_B1_POD_TUNNEL_R47_DOOR_UNLOCKED};
    // Each game lays its own flags over the common ones, and a later value replaces an earlier
    // one. So the game with the memo can start from the shelter's chapter and still end up in the
    // island's.
    const auto saved = [&before](const char* name, u8 variant, const SavedFlags& flags) {
        return SavedGame{
            .card = "terminals",
            .name = name,
            .location = placeIn(STAGE_SHELTER, area::ShelterR47, {.view = VIEW_DOOR, .variant = variant}),
            .weapon = INVENTORY_ITEM_M4A1_RIFLE,
            .items = {INVENTORY_ITEM_RECOVERY_3},
            .flags = flagsAfter(before, flags)};
    };
    // The variant goes with who is there: 1 in both games with Tobrin, 2 in the one with Darro.
    return {saved("the terminal room: Tobrin", 1, {GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND}),
            saved("the terminal room: Darro", 2,
                  {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_TERMINAL_ROOM}, GAME_FLAG_SHELTER_DARRO_PROGRESS}),
            saved("the terminal room: a memo", 1,
                  {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                   GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND,
                   {GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 5},
                   GAME_FLAG_TERMINAL_ROOM_TELEPHONE_USED,
                   GAME_FLAG_POWER_PLANT_2_CLEARED,
                   {GAME_FLAG_B6_NURSERY_PROGRESS, 2}})};
}
const SavedGameContent _gGames(_makeGames);

/// Tobrin types; a screen comes on, a page turns, a map has no data; he shows her round; the room, and two
/// who come; the telephone; the hall; a lock.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The first number in each pair is the sound's own, and gaps are allowed. Sounds made with
    // like borrow from another number in this list: 6 and 17 from 5, 9 from 8, 15 from 12, and 16
    // from 7. A change to one of those four changes its borrowers too.
    return roomSounds(STAGE_SHELTER, area::ShelterR47,
                      {{1, at(50, hum(180, 2))},
                       {3, zap(500, 1400, 180)},
                       {4, whoosh(900, 400, 240)},
                       {5, at(60, beeps(330, 2, 180))},
                       {6, like(5, 12)},
                       {7, at(45, hum(70, 0.5f))},
                       {8, repeated(3, 420, clack(760))},
                       {9, like(8, 3)},
                       {12, click(1300)},
                       {13, at(80, repeated(14, 55, clang(1750, 70)))},
                       {14, click(1300) + later(120, clack(700))},
                       {15, like(12, -9)},
                       {16, like(7, 5, 60)},
                       {17, like(5, 7)}});
});

} // namespace
