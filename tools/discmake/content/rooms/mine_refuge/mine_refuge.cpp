// The mine's refuge: a room of boards in the rock, and the one warm light down here. Somebody has left a
// bunk, a kettle, a telephone, and the panel from which the cables of the mine's doors lead.
#include "discmake/content/rooms/kit/looks/mine_timbers.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

constexpr float WEST = 650, EAST = 2850, SOUTH = -250, NORTH = 5100;
enum Wall : u32 { WALL_OF_GORGE = 3 };
constexpr s16 SURFACE_BOARDS = 1;
constexpr u8 ACTION_PANEL = 1;
constexpr u16 KIND_TELEPHONE = 0x808;
// The numbers serve addThings and also stand as `actionId` in the texts, so both have to use these
// names. They count on from 3, up to THING_ROUNDS = 7.
enum Thing : u8 { THING_TELEPHONE = 3, THING_PLUG, THING_OTHER_PLUG, THING_MEDICINE, THING_ROUNDS };
constexpr u8 THING_MORE_MEDICINE = 63, PLUG_BESIDE_MACHINE = 2; // in the forked tunnel
enum View : u8 { VIEW_DOOR = 2, VIEW_BUNK, VIEW_PANEL, VIEW_AT_PANEL, VIEW_CALL, VIEW_KETTLE };
// CAPTIONS has to stay last: it is the size the list gets, 16, which includes the unnamed place 0.
// A new caption goes in before it.
enum Caption : u8 {
    CAPTION_SAVES = 1,
    CAPTION_KETTLE,
    CAPTION_BUNK,
    CAPTION_BOX,
    CAPTION_SWITCH,
    CAPTION_SOCKET,
    CAPTION_WIRES,
    CAPTION_OUTPUTS,
    CAPTION_LABEL,
    CAPTION_BETTER_NOT,
    CAPTION_SHELF,
    CAPTION_DOOR_OPENS,
    CAPTION_TELEPHONE,
    CAPTION_CALL,
    CAPTION_POWER_LOST,
    CAPTIONS,
};

// The z of STOVE and SHELF is used by addLook too, so the spot before them moves along when they
// are moved that way.
constexpr PlanPoint TELEPHONE = {760, 2640}, STOVE = {2590, 1808}, SHELF = {2740, 2944}, BUNK = {1000, 4450},
                    TABLE = {860, 1250}, CRATE = {2560, 520}, CASE = {820, 3705};
constexpr float PANEL_Z = 4325;

constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(136, 100, 66), .other = color(74, 52, 36), .size = 260};
constexpr Finish FLOORBOARDS = {
    .pattern = Pattern::PLANKS, .color = color(112, 82, 56), .other = color(64, 46, 32), .size = 320};
constexpr Finish BLANKET = {.color = color(140, 48, 36)};
constexpr Finish LINEN = {.color = color(178, 166, 140)};
constexpr Finish ENAMEL = {.color = color(54, 92, 104), .gloss = 0.35f};
constexpr Finish EMBERS = {.pattern = Pattern::GLOW, .color = color(255, 120, 44)};
constexpr Finish STEEL = {.color = color(102, 106, 104), .gloss = 0.3f};
constexpr Finish DIAGRAM = {.color = color(22, 44, 34), .gloss = 0.2f};
constexpr Finish TINS = {
    .pattern = Pattern::CHEQUER, .color = color(156, 84, 50), .other = color(186, 170, 130), .size = 130};

// The room's height must be set before, since the stovepipe and the cables are measured up to the
// ceiling. A box gets the height of its underside and then its own, so things are stacked by
// adding: the bunk's boards end at 330, where the linen begins.
void _furnish(RoomPlan& room) {
    addBox(room, BUNK, 680, 1240, 0, 330, BOARDS, true);
    addBox(room, BUNK, 640, 1200, 330, 90, LINEN);
    // Wider than the boards by 5 on each side, and with its top at 440, 20 over the linen, so that
    // it covers both.
    addBox(room, {BUNK.x, BUNK.z - 160}, 690, 860, 345, 95, BLANKET);
    addBox(room, {BUNK.x, BUNK.z + 470}, 480, 220, 420, 80, LINEN);
    // The stove, its pipe, and the kettle
    addBox(room, STOVE, 440, 480, 90, 560, mine::IRON, true);
    // The stove's west face is at x = 2370 and this plate goes from 2364 to 2372. Six of it stand
    // out; flush with the iron it would flicker or be hidden.
    addBox(room, {STOVE.x - 222, STOVE.z}, 8, 260, 210, 90, EMBERS);
    // 650 is the stove's top, 90 + 560. The pipe takes up the rest to the ceiling, 1750 in a room
    // 2400 high.
    room.props.push_back(pillar(STOVE.x + 130, STOVE.z + 130, 60, room.height - 650, mine::IRON,
                                {.above = 650, .blocks = false}));
    room.props.push_back(
        pillar(STOVE.x - 60, STOVE.z - 60, 105, 170, ENAMEL, {.above = 650, .blocks = false}));
    // The lid's knob: its lowest point is at 816, a little inside the kettle, which ends at 820.
    room.props.push_back(globe(STOVE.x - 60, STOVE.z - 60, 34, ENAMEL, {.above = 850, .blocks = false}));
    addBox(room, {STOVE.x - 60, STOVE.z - 200}, 34, 110, 740, 34, ENAMEL);
    // A shelf with tins
    for (const float above : {850.0f, 1250.0f}) {
        addBox(room, SHELF, 200, 900, above, 40, BOARDS);
        addBox(room, {SHELF.x + 20, SHELF.z - 120}, 110, 520, above + 40, 150, TINS);
    }
    // The telephone's table, one for whoever is hurt, a crate, and a case at the bunk's foot
    addBox(room, {TELEPHONE.x + 60, TELEPHONE.z}, 340, 620, 0, 620, BOARDS, true);
    addBox(room, TABLE, 400, 640, 0, 560, BOARDS, true);
    addBox(room, {TABLE.x, TABLE.z}, 250, 330, 560, 130, LINEN);
    addBox(room, {TABLE.x, TABLE.z}, 60, 200, 690, 4, BLANKET);
    addBox(room, CRATE, 480, 520, 0, 460, mine::TIMBER, true);
    addBox(room, CRATE, 250, 320, 460, 120, STEEL);
    addBox(room, CASE, 320, 230, 0, 190, LINEN);
    addBox(room, CASE, 200, 60, 190, 4, BLANKET);
    // The panel, and the cables that lead from it to the mine's doors
    addBox(room, {EAST - 50, PANEL_Z}, 100, 760, 820, 900, STEEL);
    // The steel's face is at EAST - 100. The diagram stands out 13 before it and the red piece
    // beside it 25, so neither is lost in the panel.
    addBox(room, {EAST - 106, PANEL_Z - 70}, 14, 520, 900, 700, DIAGRAM);
    addBox(room, {EAST - 112, PANEL_Z + 290}, 26, 60, 1000, 210, BLANKET);
    // 1720 is the panel's upper end, 820 + 900, and the cables go on from there to the ceiling.
    addBox(room, {EAST - 30, PANEL_Z + 230}, 40, 60, 1720, room.height - 1720, mine::HOLE);
    addBox(room, {EAST - 30, PANEL_Z + 130}, 40, 60, 1720, room.height - 1720, mine::HOLE);
    addBox(room, {EAST - 30, (SOUTH + PANEL_Z) / 2}, 40, PANEL_Z - SOUTH, room.height - 150, 60, mine::HOLE);
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = 1, .from = {1150, -2250, 5500}, .at = {1800, -500, 1400}, .zoom = 180},
        {.number = VIEW_DOOR, .from = {1150, -2250, 5500}, .at = {1850, -620, 700}, .zoom = 215},
        {.number = VIEW_BUNK, .from = {1150, -2250, -650}, .at = {1850, -620, 4100}, .zoom = 215},
        // Painted; from here the panel's light falls on its lamp.
        {.number = VIEW_PANEL, .from = {231, -609, 3108}, .at = {2731, -609, 3108}, .zoom = 230},
        {.number = VIEW_AT_PANEL, .from = {1150, -1500, 4080}, .at = {2731, -1261, PANEL_Z}, .zoom = 230},
        {.number = VIEW_CALL, .from = {1800, -1350, 2250}, .at = {769, -760, 2640}, .zoom = 250},
        {.number = VIEW_KETTLE, .from = {1500, -1900, 3300}, .at = {2450, -700, 1700}, .zoom = 260},
    };
    // Drawn from west to east, so north is on its left. In the north half the camera in the south
    // looks toward the bunk, and in the south half the one in the north looks toward the door.
    // Other views, such as VIEW_KETTLE, are asked for by a caption.
    room.boundaries = {{.from = {WEST, 2900}, .to = {EAST, 2900}, .left = VIEW_BUNK, .right = VIEW_DOOR}};
}

// --- What is said

void _addPanelTexts(RoomPlan& room) {
    say(room, CAPTION_BOX, "A fuse box, older than I am. The cables go\ninto the rock.");
    say(room, CAPTION_SWITCH, {kesraSays("The main switch.\n[11:Switch it on]    [21:Switch it off]")});
    // `key` tells the texts apart. Those with 2 and 5 have the same words but name different plugs
    // in `actionId`, so they can't be made into one.
    say(room, CAPTION_SOCKET,
        {kesraSays("An empty socket. Each door wants a plug of\nits own."),
         kesraSays("Not with the power on.", {.key = 1}),
         kesraSays("A plug with two pins. It comes out.", {.key = 2, .actionId = THING_PLUG}),
         kesraSays("Not with the power on.", {.key = 3}),
         kesraSays("There is one in it already.", {.key = 4}),
         kesraSays("A plug with two pins. It comes out.", {.key = 5, .actionId = THING_OTHER_PLUG})});
    say(room, CAPTION_WIRES, "Where two wires meet, neither of them gets\nany farther.");
    say(room, CAPTION_OUTPUTS, "Two lamps: the cavern's door, and one that\nisn't on any map.");
    say(room, CAPTION_LABEL, "\"Off before you change a plug.\" Somebody\nhas signed it with a burnt thumb.");
    room.captions[CAPTION_BETTER_NOT].texts = {
        kesraSays("Both doors have power. I'd rather not touch\nit again.", {.view = VIEW_AT_PANEL})};
    // The panel's stage flag chooses the text, so the keys have to follow its values.
    room.captions[CAPTION_DOOR_OPENS] = {
        .head = {.kind = CAP_COMMAND_BY_FLAG, .flagLow = GAME_FLAG_MINE_POWER_PANEL_STAGE},
        .texts = {kesraSays("That was the door. Before I go in there, I\nshould call.", {.key = 1}),
                  kesraSays("The cavern's door again. Now for the lever\nin there.", {.key = 2})}};
    // Here an object decides, number 2, which belongs to the forked tunnel. The text with key 1 is
    // the one that reminds her of it.
    room.captions[CAPTION_POWER_LOST] = {
        .head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = PLUG_BESIDE_MACHINE, .objectCount = 1},
        .texts = {kesraSays("The fuse has changed the wiring. Two doors\nnow, and each wants a plug."),
                  kesraSays("The fuse has changed the wiring. Two doors\n"
                            "now, and each wants a plug. Another lay\nbeside the machine.",
                            {.key = 1})}};
}

// room.captions must have its full size before this is called, because places in it are filled by
// number.
void _addCalls(RoomPlan& room) {
    constexpr u8 RINGS = 1, CALL_IN_MINE = 16 + 15;
    const std::vector<CaptionCommand> calls =
        telephoneCalls(CallsOf::SHELTER, {.view = VIEW_CALL, .saves = 5, .thing = THING_TELEPHONE});
    room.captionFiles = {{.captions = calls}};
    say(room, CAPTION_SAVES,
        {kesraSays("I had better write down what I know.", {.actionId = THING_TELEPHONE})});
    say(room, CAPTION_TELEPHONE,
        {kesraSays("A telephone, and it hums. Shall I call\nPell?\n[5:Call]    [6:Not now]")});
    // `call` is the room's own copy; the constant list it comes from stays as it was. Nothing may
    // resize room.captions while `call` is in use, or the reference would no longer be valid.
    CaptionCommand& call = room.captions[CAPTION_CALL] = calls[CALL_IN_MINE];
    // Puts the texts of number 1 behind those of number 31, so that one caption holds both in this
    // order.
    call.texts.insert(call.texts.end(), calls[RINGS].texts.begin(), calls[RINGS].texts.end());
}

// Two steps have to come early: the height before _furnish, and the captions' resize before the
// first text is put in.
RoomPlan _refuge() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::MineRefuge};
    // The walls are counted from 0 in the order of these corners: west, north, east, and then the
    // south one, which is WALL_OF_GORGE = 3.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = 2400;
    room.floorSurface = SURFACE_BOARDS;
    room.footsteps = {{"FootstepSounds", STEPS_ON_BOARDS}};
    room.floor = FLOORBOARDS;
    room.walls = room.ceiling = BOARDS;
    room.ambient = {0.13f, 0.1f, 0.075f};
    // The south wall starts at the east corner, and the door's place is counted from there: x =
    // 1504 becomes 1346.
    room.doors = {{.wall = WALL_OF_GORGE,
                   .at = EAST - 1504,
                   .entry = 1,
                   .toArea = area::MineGorge,
                   .toEntry = 2,
                   .view = VIEW_DOOR,
                   .leaf = mine::TIMBER,
                   .frame = mine::TIMBER}};
    room.spritesAt = {448, 256}; // the panel's pictures lie before them
    _furnish(room);
    mine::hangLantern(room, {1910, 990}, 1850);
    addLight(room, {1700, 4000}, 2000, color(255, 206, 140), 0.8f, 900, 4200);
    // The glow of the stove. The light is 220 before the stove's west face, in the open room and
    // not inside the iron.
    addLight(room, {2150, STOVE.z}, 400, color(255, 130, 60), 0.6f, 200, 1900);
    _addViews(room);
    // Makes the places that the steps below fill by number; without it they would write past the
    // end of the list.
    room.captions.resize(CAPTIONS);
    _addPanelTexts(room);
    _addCalls(room);
    room.captions[CAPTION_KETTLE].texts = {
        kesraSays("The kettle is still warm. Whoever lives here\nhas just gone out.",
                  {.cue = 12, .view = VIEW_KETTLE})};
    say(room, CAPTION_BUNK, "It creaks. I could sleep here for a week.\nTomorrow.");
    say(room, CAPTION_SHELF, "Beans, peaches, beans. Enough for one, for\nyears.");
    putUpTelephone(room, {.at = TELEPHONE, .yaw = 1024, .on = TelephoneOn::DESK}, CAPTION_SAVES);
    // Covers x from 1918 to 2818 and z from 3707 to 4807, close up to the panel. 1024 is a quarter
    // turn from north, so she has to face east.
    room.actions.push_back({.middle = {2368, 4257},
                            .width = 900,
                            .depth = 1100,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = ACTION_PANEL,
                            .facing = 1024});
    // 3072 is west, where the bunk is; the stove and the shelf are on the other side and take
    // 1024.
    addLook(room, {1500, 4300}, 600, 900, CAPTION_BUNK, 3072);
    addLook(room, {2150, STOVE.z}, 700, 700, CAPTION_KETTLE, 1024);
    addLook(room, {2350, SHELF.z}, 800, 800, CAPTION_SHELF, 1024);
    // The medicine and the rounds have their points on the free floor, because the furniture they
    // belong to blocks the way. The table's side is at x = 1060 and the medicine at 1250, so she
    // can get well within its reach of 420.
    addThings(room, {{THING_TELEPHONE, KIND_TELEPHONE, TELEPHONE},
                     // Where they are in the panel they are shown by it alone.
                     {.number = THING_PLUG,
                      .kind = INVENTORY_COLLECTION_ID_JUMPER_PLUG,
                      .at = {2368, PANEL_Z},
                      .state = 0},
                     {.number = THING_OTHER_PLUG,
                      .kind = INVENTORY_COLLECTION_ID_JUMPER_PLUG_KEY_12C,
                      .at = {2368, PANEL_Z},
                      .state = 0},
                     {.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {1250, TABLE.z},
                      .text = "Bandages, and something stronger.",
                      .reach = 420},
                     {.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = {2150, CRATE.z},
                      .text = "Rounds, and a note: \"It hides under the\n"
                              "roof. Whoever stands still is dead.\"",
                      .reach = 420},
                     {.number = THING_MORE_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {1200, 3500},
                      .text = "More bandages than one man needs.",
                      .reach = 350}});
    return room;
}
const RoomContent _gRefuge(_refuge);

/// Before the first wiring, and before the second one, when the cavern's beast is dead.
std::vector<SavedGame> _makeGames() {
    // The second game is built on this list too, through flagsAfter, so a flag put in here turns
    // up in both.
    const SavedFlags first = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                              {GAME_FLAG_STORY_DIALOGUE_INDEX, 15},
                              GAME_FLAG_MINE_TUNNEL_EVENT_SEEN,
                              GAME_FLAG_MINE_GORGE_CUTSCENE_SEEN,
                              GAME_FLAG_MINE_GORGE_LOOKED_ACROSS,
                              GAME_FLAG_MINE_FORKED_TUNNEL_SWITCH_USED,
                              GAME_FLAG_MINE_GORGE_BOARD_LAID};
    // Holds what the two games have in common. `items` is taken by value, so one more can be added
    // behind those handed in without touching the caller's list.
    const auto saved = [](const char* name, std::vector<ItemId> items, SavedFlags flags) {
        items.push_back(INVENTORY_ITEM_RECOVERY_2);
        return SavedGame{.card = "mine",
                         .name = name,
                         .location = placeIn(STAGE_SHELTER, area::MineRefuge, {.view = VIEW_DOOR}),
                         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                         .items = std::move(items),
                         .flags = std::move(flags)};
    };
    SavedGame second = saved("the refuge: two doors", {INVENTORY_COLLECTION_ID_JUMPER_PLUG_KEY_12C},
                             flagsAfter(first, {{GAME_FLAG_MINE_POWER_PANEL_STAGE, 2},
                                                {GAME_FLAG_MINE_POWER_PANEL_SOCKET_1 + 1, 1},
                                                GAME_FLAG_MINE_POWER_PANEL_PLUG_TAKEN,
                                                {GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS, 2},
                                                {GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED, 15},
                                                GAME_FLAG_MINE_CAVERN_INTRO_SEEN,
                                                GAME_FLAG_MINE_REFUGE_SCENE_STATE}));
    // Set afterwards, as `saved` takes no changed rooms. The first game leaves the cavern as it
    // is.
    second.changedRooms = {placeIn(STAGE_SHELTER, area::MineCavern, {.variant = 4})};
    return {saved("the refuge", {}, first), second};
}
const SavedGameContent _gGames(_makeGames);

/// The door; the telephone; the panel's door, its switch, the current, a plug; the kettle, the bunk, a far
/// door that opens, and one more ring.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Made once and put under both 4 and 15, so that the two rings stay alike.
    const Sound ring = at(80, repeated(14, 55, clang(1750, 70)));
    // The number before each sound is its name elsewhere: the kettle's caption has 12 as its cue.
    // Whoever renumbers the list has to change that as well.
    return roomSounds(STAGE_SHELTER, area::MineRefuge,
                      {{1, growl(210, 320) + later(230, clack(420))},
                       {2, thud(110, 220) + later(110, clack(340))},
                       {3, click(1300)},
                       {4, ring},
                       {5, click(1300) + later(120, clack(700))},
                       {6, clack(650)},
                       {7, growl(420, 220) + later(160, clack(820))},
                       {8, clang(380, 160)},
                       {9, clack(260) + thud(80, 200)},
                       {10, hum(110, 6)},
                       {11, clack(940)},
                       {12, whoosh(1500, 2100, 900)},
                       {13, growl(240, 420)},
                       {14, later(300, clang(95, 900)) + thud(42, 900)},
                       {15, ring}});
});

} // namespace
