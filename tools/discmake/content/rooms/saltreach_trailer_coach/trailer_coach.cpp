// The trailer coach, by day and by night: Dunmo's whole life in one long room. The telephone hangs at its
// western end, he stands at his bench, and behind him are the kitchen and his bed.
#include "discmake/content/figures/kit/person_gestures.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_publish.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Furnishes one long room for two stages and lets its owner talk there. _room makes what both
// stages share: outline, door, views, telephone and things; a short-lived Coach adds the furniture
// and picks tubes and window pictures by the time of day. _byDay and _byNight then add lights,
// captions, calls and hints, each with its own number for the view of the telephone. Keys inside a
// caption tie an answer to the line that follows it. Clips, sounds and two saved games for the
// same room stand at the end.
constexpr float EAST = 8300, SOUTH = -3244;
// In the order of the outline's sides: west, north, east, south. Each wall is measured from the
// corner where its side begins, so WALL_OF_DOOR counts from the west, WALL_OF_BENCH from the east,
// WALL_OF_BED from z 0 southwards and WALL_OF_TELEPHONE from SOUTH northwards.
enum Wall : u32 { WALL_OF_TELEPHONE, WALL_OF_DOOR, WALL_OF_BED, WALL_OF_BENCH };
// Places that are used more than once. DUNMO, for one, is where his unseen block stands and where
// the key lies by night, so the two move together.
constexpr PlanPoint ENTRY = {1579, -800}, DUNMO = {5350, -2150}, TELEPHONE = {0, -766}, BOX = {2500, -2900};
constexpr u8 THING_TELEPHONE = 48, THING_BOX = 60;
enum Command : u8 { COMMAND_TALK = 3, COMMAND_TELEPHONE = 14 };

// The numbers 8 and 10 are not here because they depend on the stage: the telephone's view is 10
// by day, when 8 is a view from afar, and 8 by night.
enum View : u8 {
    VIEW_WEST = 2,
    VIEW_MIDDLE,
    VIEW_EAST,
    VIEW_DOOR,
    VIEW_DUNMO,
    VIEW_BOTH = 7,
    VIEW_KESRA = 9,
};

// --- What stands there

constexpr Finish FLOOR = {.pattern = Pattern::PLANKS,
                          .color = color(122, 88, 58),
                          .other = color(74, 52, 36),
                          .size = 210,
                          .gloss = 0.1f};
constexpr Finish WALLS = {
    .pattern = Pattern::PANELS, .color = color(158, 128, 88), .other = color(120, 92, 60), .size = 1020};
constexpr Finish CEILING = {
    .pattern = Pattern::PANELS, .color = color(176, 168, 146), .other = color(136, 128, 108), .size = 1200};
constexpr Finish WOOD = {.color = color(104, 68, 42), .gloss = 0.12f};
constexpr Finish WORN = {
    .pattern = Pattern::PLANKS, .color = color(120, 90, 62), .other = color(66, 48, 34), .size = 180};
constexpr Finish STEEL = {.color = color(120, 124, 126), .gloss = 0.3f};
constexpr Finish DARK = {.color = color(36, 34, 36), .gloss = 0.15f};
constexpr Finish GREEN = {.color = color(74, 98, 84), .gloss = 0.1f};
constexpr Finish QUILT = {
    .pattern = Pattern::CHEQUER, .color = color(150, 70, 50), .other = color(196, 172, 130), .size = 220};
constexpr Finish LINEN = {.color = color(190, 182, 162)};
constexpr Finish RUG = {
    .pattern = Pattern::CARPET, .color = color(122, 52, 40), .other = color(196, 160, 100), .size = 700};
constexpr Finish PAPERS = {
    .pattern = Pattern::PLANKS, .color = color(196, 184, 152), .other = color(150, 132, 100), .size = 60};
constexpr Finish FACES = {
    .pattern = Pattern::PAINTING, .color = color(120, 96, 70), .other = color(206, 190, 160), .size = 240};
constexpr Finish BY_DAY = {
    .pattern = Pattern::PAINTING, .color = color(168, 128, 84), .other = color(188, 214, 236), .size = 600};
constexpr Finish BY_NIGHT = {
    .pattern = Pattern::PAINTING, .color = color(14, 14, 22), .other = color(32, 42, 80), .size = 600};
constexpr Finish DEAD_TUBE = {.color = color(206, 208, 204), .gloss = 0.2f};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(236, 240, 232)};
constexpr Finish SMALL_LAMP = {.pattern = Pattern::GLOW, .color = color(110, 220, 220)};

/// Where the game lets them shine by night: three pairs below the ceiling, one below the kitchen's cupboards.
constexpr float TUBES[] = {2600, 5000, 7400};
// TUBE_ABOVE also serves _byNight, which hangs its lamps 150 below it; the ceiling is at 2480.
// CUPBOARD is the level around which the kitchen is built: its tubes start 10 under it, the
// cupboards 30 above it.
constexpr float TUBE_ABOVE = 2313, TUBE_LONG = 1130, CUPBOARD = 1883;

// Puts the furniture into a plan it does not own: it keeps a reference, so the plan has to outlive
// it. Each step appends props or panels, so build is meant for one call per plan; a second would
// put everything there twice.
class Coach {
public:
    Coach(RoomPlan& room, bool isNight) : mRoom(room), mIsNight(isNight) {}

    void build() {
        addTubes();
        addBench();
        addKitchen();
        addBed();
        addCorners();
        addWindows();
    }

private:
    void addTubes() {
        const Finish& tube = mIsNight ? TUBE : DEAD_TUBE;
        for (const float x : TUBES) {
            for (const float z : {-710.0f, -2535.0f}) {
                // Three pairs make six fittings. The housing begins 25 above TUBE_ABOVE and the
                // tubes end 20 above it, at 2333, so they hang 5 clear of it, one to each side of
                // its middle.
                addBox(mRoom, {x, z}, TUBE_LONG + 60, 240, TUBE_ABOVE + 25, 50, STEEL);
                addBox(mRoom, {x, z + 53}, TUBE_LONG, 40, TUBE_ABOVE - 20, 40, tube);
                addBox(mRoom, {x, z - 53}, TUBE_LONG, 40, TUBE_ABOVE - 20, 40, tube);
            }
        }
        for (const float x : {6497.0f, 7487.0f}) {
            // Two tubes of 950 in a row, from 6022 to 7962, with 40 between them. Their tops reach
            // 1913, just where the cupboards begin.
            addBox(mRoom, {x, -600}, 950, 110, CUPBOARD - 10, 40, tube);
        }
    }

    /// He lives behind it, and from it.
    void addBench() {
        addBox(mRoom, {5400, SOUTH + 330}, 2500, 620, 0, 880, WORN, true);
        addBox(mRoom, {4700, SOUTH + 300}, 420, 300, 880, 90, DARK);
        addBox(mRoom, {5250, SOUTH + 330}, 900, 120, 880, 70, STEEL, false, 120);
        addBox(mRoom, {6150, SOUTH + 300}, 460, 380, 880, 330, GREEN);
        // Guns on the wall, and one place is empty
        addBox(mRoom, {5400, SOUTH + 30}, 2300, 40, 1250, 900, WOOD);
        // The step between guns is 220, and 1810 is left out: that is the empty place.
        for (const float above : {1370.0f, 1590.0f, 2030.0f}) {
            // The higher a gun hangs, the further east it lies: at 1370 the shift is (1370 - 1600)
            // / 3, about -77, at 2030 it is 143. Barrel and stock take the same shift and so stay
            // together.
            addBox(mRoom, {5300 + (above - 1600) / 3, SOUTH + 70}, 1250, 50, above, 60, DARK);
            addBox(mRoom, {4650 + (above - 1600) / 3, SOUTH + 70}, 330, 45, above - 40, 110, WOOD);
        }
        // Nobody walks through him.
        mRoom.props.push_back(block(DUNMO.x, DUNMO.z, 520, 520, 1600, WOOD, {.isSeen = false}));
        addBox(mRoom, {4467, -1843}, 900, 760, 0, 14, RUG); // the dog's
    }

    void addKitchen() {
        addBox(mRoom, {6990, -300}, 2050, 590, 0, 880, GREEN, true);
        // 880 and 50 make 930, the level on which the dark plate and the three steel tins stand.
        addBox(mRoom, {6990, -310}, 2110, 640, 880, 50, STEEL);
        addBox(mRoom, {6990, -280}, 2050, 540, CUPBOARD + 30, 430, GREEN);
        addBox(mRoom, {6400, -300}, 420, 380, 930, 40, DARK);
        for (const float x : {7300.0f, 7470.0f, 7620.0f}) {
            mRoom.props.push_back(pillar(x, -260, 55, 190, STEEL, {.above = 930, .blocks = false}));
        }
    }

    void addBed() {
        addBox(mRoom, {7640, SOUTH + 620}, 1250, 1180, 0, 420, WOOD, true);
        // The frame ends at 420 and the quilt at 570, where the pillow starts, near the eastern
        // wall.
        addBox(mRoom, {7660, SOUTH + 620}, 1200, 1120, 420, 150, QUILT);
        addBox(mRoom, {8090, SOUTH + 620}, 340, 800, 570, 120, LINEN);
        addBox(mRoom, {8230, -1450}, 120, 700, 0, 1900, WOOD, true); // where he hangs his coats
        addBox(mRoom, {8170, -1450}, 80, 460, 620, 1100, DARK);
    }

    void addCorners() {
        // Below the telephone he keeps what he owes to others.
        mRoom.props.push_back(globe(163, -766, 45, SMALL_LAMP, {.above = 1532, .blocks = false}));
        addBox(mRoom, {100, -766}, 130, 40, 1560, 40, STEEL);
        addBox(mRoom, {300, SOUTH + 480}, 560, 900, 0, 1350, WOOD, true);
        addBox(mRoom, {300, SOUTH + 480}, 500, 840, 1350, 60, PAPERS);
        // Unseen, like the block for him: it keeps people from walking through the box, whose
        // thing _room adds at the same place.
        mRoom.props.push_back(block(BOX.x, BOX.z, 620, 420, 230, STEEL, {.isSeen = false}));
        addBox(mRoom, {3450, -330}, 1700, 600, 0, 420, QUILT, true);
        // The back ends at 900, so the window above it, which has the same x of 3450 and starts at
        // 1180, stays free.
        addBox(mRoom, {3450, -80}, 1700, 150, 0, 900, QUILT, true);
        addBox(mRoom, {2650, -1750}, 1700, 1100, 0, 12, RUG);
        // Faces: those who were here when the trucks still came
        for (s32 i = 0; i != 7; i++) {
            // Seven frames, 330 apart, from 900 to 2880. The level goes in threes and the size in
            // twos, so the pattern repeats after six: frame 4 is at x 2220, hangs at 1490 and is
            // 210 high.
            const float x = 900 + 330 * static_cast<float>(i);
            addBox(mRoom, {x, SOUTH + 8}, 230, 16, 1400 + 90 * static_cast<float>(i % 3),
                   i % 2 ? 300.0f : 210.0f, FACES);
        }
    }

    void addWindows() {
        const Finish& view = mIsNight ? BY_NIGHT : BY_DAY;
        const auto pane = [&](Wall wall, float at) {
            mRoom.panels.push_back({.wall = wall,
                                    .at = at,
                                    .above = 1180,
                                    .width = 860,
                                    .height = 640,
                                    .finish = view,
                                    .frameFinish = STEEL});
        };
        pane(WALL_OF_DOOR, 3450);
        pane(WALL_OF_DOOR, 5100);
        // This wall is measured from its eastern corner, so x 7500 becomes 8300 - 7500 = 800.
        pane(WALL_OF_BENCH, EAST - 7500);
        pane(WALL_OF_BED, 900);
        pane(WALL_OF_TELEPHONE, 1400);
    }

    RoomPlan& mRoom;
    // Read by addTubes and addWindows; the rest of the furniture is the same in both stages.
    bool mIsNight;
};

// --- What is said, and where something happens

constexpr CaptionSpeaker KESRA = CAPTION_KESRA, HE = CAPTION_DUNMO;

/// After an answer.
CaptionText _echo(u8 key) {
    // An empty text that lasts one frame and carries a cue. The key is the number before the colon
    // in the answer, so [12:Talk] belongs to _echo(12). The day's two menus offer the same
    // numbers, 11 and 12, and so share two echoes.
    return {.text = "", .key = key, .cue = 1, .minFrames = 1};
}

/// In a scene.
void _tell(RoomPlan& room, size_t command, std::vector<CaptionText> texts) {
    say(room, command, told(std::move(texts)));
}

// viewOfCall must be a number that the list of views below does not hold, and that the caller
// gives to no other view: 10 by day, 8 by night.
RoomPlan _room(u8 stage, u8 viewOfCall) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachTrailerCoach};
    const bool isNight = stage == STAGE_SALTREACH_NIGHT;
    room.outline = {{0, SOUTH}, {0, 0}, {EAST, 0}, {EAST, SOUTH}};
    room.height = 2480;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.wainscot = 620;
    room.wainscotFinish = WOOD;
    room.ceiling = CEILING;
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_BOARDS}};
    room.doors = {{.wall = WALL_OF_DOOR,
                   .at = ENTRY.x,
                   .entry = 1,
                   .toArea = area::SaltreachJunkYard,
                   .toEntry = 2,
                   .view = VIEW_WEST,
                   .mapFlagId = GAME_FLAG_MAP_MARK_TRAILER_COACH,
                   .width = 900}};
    // A temporary: it is gone after this line, and what it built stays in room. An assignment to
    // props or panels after this would throw the furniture away; appending is fine.
    Coach(room, isNight).build();
    room.views = {
        {.number = VIEW_WEST, .from = {4700, -2200, -2900}, .at = {900, -620, -1250}, .zoom = 190},
        {.number = VIEW_MIDDLE, .from = {1500, -2200, -2950}, .at = {5000, -650, -1450}, .zoom = 190},
        {.number = VIEW_EAST, .from = {4300, -2200, -350}, .at = {7300, -650, -1850}, .zoom = 190},
        {.number = VIEW_DOOR, .from = {3900, -1650, -2850}, .at = {1300, -950, -700}, .zoom = 220},
        {.number = VIEW_DUNMO, .from = {4750, -1500, -850}, .at = {5400, -1330, -2150}, .zoom = 260},
        {.number = VIEW_BOTH, .from = {5550, -1700, -330}, .at = {4800, -1050, -1750}, .zoom = 190},
        {.number = VIEW_KESRA, .from = {4600, -1600, -2700}, .at = {4150, -1300, -1350}, .zoom = 260},
        {.number = viewOfCall, .from = {1500, -1650, -1450}, .at = {60, -1180, -720}, .zoom = 240},
    };
    // Three fields, split at x 2900 and 6000. Left is the west, since both lines run north. The
    // views of the talks and of the telephone have no field of their own.
    room.boundaries = {
        {.from = {2900, SOUTH}, .to = {2900, 0}, .left = VIEW_WEST, .right = VIEW_MIDDLE},
        {.from = {6000, SOUTH}, .to = {6000, 0}, .left = VIEW_MIDDLE, .right = VIEW_EAST},
    };
    putUpTelephone(room, {.at = TELEPHONE, .yaw = 1024}, COMMAND_TELEPHONE);
    addLook(room, {4450, -1500}, 1700, 1700, COMMAND_TALK, 1250, TO_ROOM);
    addLook(room, {1900, -2700}, 900, 900, 10, 2048);
    addLook(room, {7000, -1150}, 1300, 1300, 11, 0);
    say(room, 10, {{.text = "Faces, a whole wall of them. The last one\nis a dog.", .speaker = KESRA}});
    say(room, 11, {{.text = "Three tins, one plate, one spoon.", .speaker = KESRA}});
    // The telephone's number given here is the one that the calls of both stages pass on as their
    // thing.
    addThings(room, {{THING_TELEPHONE, 0x806, TELEPHONE},
                     {.number = THING_BOX,
                      .kind = 0x704,
                      .at = BOX,
                      .text = "A box. \"Yours as long as you pay\", it says.",
                      .yaw = 2048}});
    return room;
}

// --- By day

void _addTalks(RoomPlan& room) {
    // Each spoken line names its view: the camera goes to whoever speaks, and VIEW_BOTH now and
    // then shows the two together. A 0, as in caption 7, is none of the room's views.
    _tell(room, 1,
          {quiet(50, VIEW_DOOR), spoken(KESRA, "Hello? Your dog has brought me.", VIEW_DOOR),
           spoken(KESRA, "Dunmo. You could have told me in the\ngarage.", VIEW_KESRA),
           spoken(HE, "In the garage I tell people what I tell\npeople.", VIEW_DUNMO),
           spoken(KESRA, "And here?", VIEW_KESRA),
           spoken(HE, "Here I ask him. He never brings anybody.", VIEW_BOTH),
           spoken(KESRA, "I have seen who lives in your tank.", VIEW_KESRA),
           spoken(HE, "Well, ask.", VIEW_DUNMO)});
    // First he looks up; then comes what she wants.
    say(room, COMMAND_TALK,
        {{.text = "Dunmo?", .speaker = KESRA},
         {.text = "", .cue = 1, .minFrames = 1},
         {.text = "What do you want to know?\n[12:What happened here?] [11:What do you sell?]",
          .key = 1,
          .speaker = HE},
         {.text = "You again. Talk, or trade?\n[12:Talk] [11:Trade]", .key = 2, .speaker = HE},
         _echo(11),
         _echo(12)});
    _tell(room, 4, {{.text = "All of it used, all of it oiled.", .speaker = HE}});
    // His directions are the ones that the hint in _byDay sums up: the rope, the steep way, and
    // the dog who knows it. Change both together.
    _tell(room, 5,
          {spoken(KESRA, "Where are they all?", VIEW_KESRA),
           spoken(HE, "Gone. First the men in white came, with\ntrucks, and paid for everything.", VIEW_BOTH),
           spoken(HE, "They dug. Below the water hole, below the\nwhole town.", VIEW_DUNMO),
           spoken(HE, "One summer the trucks stopped. What they\nhad brought did not.", VIEW_DUNMO),
           spoken(KESRA, "And you stayed.", VIEW_KESRA),
           spoken(HE, "Somebody has to close the doors.", VIEW_BOTH),
           spoken(HE, "In the warehouse stands a machine of\ntheirs. Nobody ever turned it on.", VIEW_DUNMO),
           spoken(KESRA, "How do I get there?", VIEW_KESRA),
           spoken(HE, "Down the steep way in the driveway, by the\nwater hole, and up through the cellar.",
                  VIEW_DUNMO),
           spoken(HE, "My rope hangs in the yard. Take it. Brask\nshows you where.", VIEW_DUNMO),
           spoken(KESRA, "A rope, a hole and a cellar. Thank you.", VIEW_KESRA)});
    _tell(room, 6,
          {spoken(KESRA, "Was Brask always yours?", VIEW_KESRA),
           spoken(HE, "He was a girl's, at the motel. Nine years\nold. She called him Captain.", VIEW_BOTH),
           spoken(HE, "One morning he scratched at my door,\nalone.", VIEW_DUNMO),
           spoken(HE, "So now you know why I don't talk much.", VIEW_DUNMO)});
    _tell(room, 7, {spoken(HE, "Brask knows the way, and I know no more.", 0)});
    _tell(room, 27,
          {spoken(KESRA, "That machine in the warehouse is stuck. A\nnut as big as my fist.", VIEW_KESRA),
           spoken(HE, "Then you need the big wrench.", VIEW_DUNMO),
           spoken(KESRA, "You have one?", VIEW_KESRA),
           spoken(HE, "In the garage, in the red cabinet.", VIEW_DUNMO),
           spoken(HE, "Call somebody before you go in there. And\ntake more than a pistol with you.",
                  VIEW_DUNMO)});
    // The short form of caption 27, for when she asks again; it has to name the same garage and
    // the same red cabinet.
    _tell(room, 28, {spoken(HE, "The wrench? In the garage, in the red\ncabinet.", 0)});
    say(room, 29,
        {{.text = "A telephone. \"Five minutes, then you\nwash up\", says the note on it.",
          .speaker = KESRA}});
}

RoomPlan _byDay() {
    constexpr u8 VIEW_FROM_AFAR = 8, VIEW_CALL = 10;
    RoomPlan room = _room(STAGE_SALTREACH, VIEW_CALL);
    // Number 2 is the entry that both saved games name as their warp; the door has number 1.
    room.entries = {{.number = 2, .at = ENTRY, .yaw = 2048, .view = VIEW_WEST}};
    room.views.push_back(
        {.number = VIEW_FROM_AFAR, .from = {8100, -2200, -1000}, .at = {3000, -700, -1500}, .zoom = 200});
    room.ambient = {0.3f, 0.29f, 0.27f};
    constexpr u32 SUN = color(255, 236, 204);
    // The x of the two windows in the northern wall. The lamps at 7500 and 450 below stand before
    // the windows of the southern and the western wall, so whoever moves a pane in addWindows has
    // to move its lamp here.
    for (const float x : {3450.0f, 5100.0f}) {
        addLight(room, {x, -420}, 1500, SUN, 0.8f, 700, 3900);
    }
    addLight(room, {7500, SOUTH + 500}, 1500, SUN, 0.7f, 700, 3600);
    addLight(room, {7900, -1500}, 1500, SUN, 0.4f, 700, 3000);
    addLight(room, {450, -1900}, 1500, SUN, 0.6f, 700, 3400);
    addLight(room, {1800, -1700}, 2100, color(255, 222, 176), 0.35f, 700, 3600);
    addLight(room, {5300, -1700}, 2100, color(255, 222, 176), 0.35f, 700, 3600);
    _addTalks(room);
    room.captionFiles = {{.captions = telephoneCalls(
                              CallsOf::DESERT, {.view = VIEW_CALL, .saves = 3, .thing = THING_TELEPHONE})}};
    room.hints = {{OBJECTIVE_TRAILER_COACH_STORY_HEARD,
                   "A rope from the junk yard, then the steep\nway in the driveway. Brask knows it."}};
    return room;
}
const RoomContent _gByDay(_byDay);

// --- By night

constexpr u8 THING_KEY = 63, THING_ON_HOOK = 34;

void _addNightTalks(RoomPlan& room) {
    _tell(room, 8,
          {quiet(50, VIEW_DOOR), spoken(HE, "Shut the door! Light draws them.", VIEW_DUNMO),
           spoken(KESRA, "What are they?", VIEW_KESRA),
           spoken(HE, "Guests. They come when the sun has gone,\nand never pay.", VIEW_BOTH),
           spoken(KESRA, "I have to get out of this town.", VIEW_KESRA),
           spoken(HE, "So do I. Ask me about my car.", VIEW_DUNMO)});
    // The keys of the answers are not caption numbers: 13 is the car, which he tells of in caption
    // 12, and 12 is the soldier, whom caption 11 is about. Each answer in the menu has its echo
    // below.
    say(room, 9,
        {{.text = "Dunmo?", .speaker = KESRA},
         {.text = "", .cue = 1, .minFrames = 1},
         {.text = "What is it?\n[13:Your car] [11:Trade]\n[12:The soldier] [14:Nothing]",
          .key = 1,
          .speaker = HE},
         _echo(11),
         _echo(12),
         _echo(13),
         _echo(14)});
    _tell(room, 10,
          {{.text = "Take what you can carry.", .speaker = HE},
           {.text = ""},
           spoken(HE, "Bring some of it back.")});
    _tell(room, 11,
          {spoken(HE, "Darro? He came with nine others, and asked\nfor the mine.", VIEW_DUNMO),
           spoken(HE, "A week later he came back up. Nobody asks\nhim about the nine.", VIEW_BOTH)});
    // Two of his lines are written out instead of made by spoken, since they carry a cue, and the
    // last one also the key as its actionId.
    _tell(room, 12,
          {spoken(KESRA, "You have a car, and you are still here?", VIEW_KESRA),
           spoken(HE, "It is dry. The pump at the gas station is\nfull.", VIEW_DUNMO),
           spoken(HE, "But my can stands in the motel's loft, and\nthe loft is locked.", VIEW_BOTH),
           spoken(KESRA, "Who has the key?", VIEW_KESRA),
           {.text = "Nobody. It lies in the register, down in\nthe lobby.",
            .speaker = HE,
            .cue = 99,
            .view = VIEW_DUNMO},
           spoken(HE, "Your soldier watches the road meanwhile.\nLet him, he is good at it.", VIEW_DUNMO),
           {.text = "This opens the lobby.",
            .speaker = HE,
            .cue = 1,
            .view = VIEW_DUNMO,
            .actionId = THING_KEY}});
    _tell(room, 13,
          {spoken(HE, "The lobby, the register, the loft, the can.", VIEW_DUNMO),
           spoken(HE, "Then the pump. Then me, in my garage.", VIEW_DUNMO)});
    // Another way to the key: the same actionId as at the end of caption 12, with the whole errand
    // in one text.
    _tell(room, 17,
          {{.text = "This opens the lobby. The loft's key lies in\nthe register, my can in the loft.",
            .speaker = HE,
            .actionId = THING_KEY}});
    // Number 23 is written by index below, so it has to exist first; 26 also covers 24 and 25. The
    // size must stay above the highest number set before, or resize would cut that caption off.
    room.captions.resize(26);
    // The head names one object. The text with key 1 goes with the armor hanging there, the one
    // without a key with the bare hook.
    room.captions[23] = {
        .head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_ON_HOOK, .objectCount = 1},
        .texts = {{.text = "\"For her who killed it\", says a note on the\nhook.",
                   .key = 1,
                   .speaker = KESRA,
                   .actionId = THING_ON_HOOK},
                  {.text = "A hook beside the coats, and nothing on it.", .speaker = KESRA}}};
    _tell(room, 24,
          {{.text = "Kesra! I have kept the good things for\nyou.", .speaker = HE},
           {.text = ""},
           spoken(HE, "Brask asks about you. In his way.")});
    _tell(
        room, 25,
        {spoken(HE, "It fell. I heard it from here.", VIEW_DUNMO),
         spoken(HE, "That thing has had my hens, my fence and\ntwo good trucks.", VIEW_DUNMO),
         spoken(KESRA, "It won't come back.", VIEW_KESRA),
         spoken(HE, "Look at the hook over there. To the main\nstreet go by the kitchen: the driveway burns.",
                VIEW_BOTH)});
}

RoomPlan _byNight() {
    constexpr u8 VIEW_CALL = 8;
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT, VIEW_CALL);
    // Two ways in that differ by number alone: place, yaw and view are the same.
    room.entries = {{.number = 2, .at = ENTRY, .yaw = 2048, .view = VIEW_WEST},
                    {.number = 3, .at = ENTRY, .yaw = 2048, .view = VIEW_WEST}};
    room.ambient = {0.16f, 0.155f, 0.14f};
    for (const float x : TUBES) {
        for (const float z : {-710.0f, -2535.0f}) {
            // Six lamps below the six fittings of addTubes, at 2313 - 150 = 2163. The two z are
            // written out in both places and have to agree. The kitchen's tubes glow but get no
            // lamp here.
            addLight(room, {x, z}, TUBE_ABOVE - 150, color(236, 232, 212), 0.42f, 700, 3600);
        }
    }
    _addNightTalks(room);
    // Shares the z of -1450 with the coats and the armor, and leads to caption 23, which
    // _addNightTalks has filled in just before.
    addLook(room, {7700, -1450}, 840, 840, 23, 1024, TO_ROOM);
    // The key starts as present and the armor as taken, so the hook is bare until something
    // changes the armor's state.
    addThings(room, {{.number = THING_KEY,
                      .kind = INVENTORY_COLLECTION_ID_LOBBY_KEY,
                      .at = DUNMO,
                      .state = AREA_OBJECT_PRESENT | AREA_OBJECT_PLACE_PROMPT},
                     {.number = THING_ON_HOOK,
                      .kind = INVENTORY_ITEM_COMBAT_ARMOR,
                      .at = {8100, -1450},
                      .state = AREA_OBJECT_TAKEN}});
    constexpr CallPlace CALLS = {.view = VIEW_CALL, .saves = 3, .thing = THING_TELEPHONE};
    // First the desert's calls by night, then the shelter's. Both use the same view and thing, and
    // just the first sets lettersAt.
    room.captionFiles = {{.captions = telephoneCalls(CallsOf::DESERT_NIGHT, CALLS), .lettersAt = {896, 0}},
                         {.captions = telephoneCalls(CallsOf::SHELTER, CALLS)}};
    room.hints = {{OBJECTIVE_NIGHT_TRAILER_COACH_STORY_HEARD,
                   "The lobby's register has a key to the loft.\nThere stands a can, for the pump."},
                  {OBJECTIVE_NIGHT_TRAILER_COACH_AGAIN,
                   "Dunmo heard it, too. Something fell on the\nwater tank. Follow Brask."}};
    return room;
}
const RoomContent _gByNight(_byNight);

// --- What the two do while they talk

using namespace gestures;

// Wraps a gesture so that the result is again a plain function without arguments, which can stand
// in the table below like the gestures themselves. The gesture is the template's argument, so it
// is fixed at compile time.
template <RecordArrays (*MAKE)()> RecordArrays _his() {
    return withStillPart(MAKE());
}
// His ten clips go through _his, while her eight take the gestures as they are. explain and point
// serve him twice, under two names each.
const ClipContent _gClips[] = {
    {"_gSaltreachTrailerCoachDunmoAnim01Clip", _his<explain>},
    {"_gSaltreachTrailerCoachDunmoAnim02Clip", _his<talk>},
    {"_gSaltreachTrailerCoachDunmoAnim03Clip", _his<nod>},
    {"_gSaltreachTrailerCoachDunmoAnim04Clip", _his<shakeHead>},
    {"_gSaltreachTrailerCoachDunmoIdleClip", _his<stand>},
    {"_gSaltreachTrailerCoachDunmoAnim06Clip", _his<point>},
    {"_gSaltreachTrailerCoachDunmoAnim07Clip", _his<listen>},
    {"_gSaltreachTrailerCoachDunmoAnim08Clip", _his<explain>},
    {"_gSaltreachTrailerCoachDunmoAnim09Clip", _his<point>},
    {"_gSaltreachTrailerCoachDunmoAnim10Clip", _his<halt>},
    {"gSaltreachTrailerCoachPlayerEvent47Clip", stand},
    {"gSaltreachTrailerCoachPlayerEvent48Clip", talk},
    {"gSaltreachTrailerCoachPlayerEvent49Clip", explain},
    {"gSaltreachTrailerCoachPlayerEvent50Clip", nod},
    {"gSaltreachTrailerCoachPlayerConversationClip", listen},
    {"gSaltreachTrailerCoachPlayerEvent52Clip", lookRound},
    {"gSaltreachTrailerCoachPlayerEvent53Clip", shakeHead},
    {"gSaltreachTrailerCoachPlayerEvent54Clip", restAndLook},
};
const FigureContent _gBox("gSaltreachTrailerCoachItemBoxModel", [] { return figureNamed("_gItemBoxModel"); });

/// It ticks until his story is told.
Sound _clock() {
    constexpr float EVERY = 700; // ms
    Sound clock = sounds::click(900);
    // A silent layer as long as the pause: the click alone would end far sooner, and looping it
    // would rattle. With 700 ms of nothing beside it, the loop ticks once in 700 ms.
    clock.layers.push_back({.of = {Timbre::TONE, 100, 100, EVERY}, .level = 0});
    clock.volume = 60;
    clock.loops = true;
    return clock;
}

/// The door; a telephone that rings, is taken up and laid down; the clock of his story, and its end; a lid.
SoundRows _makeSounds() {
    using namespace sounds;
    // Number 14 is made from number 13, so a change to that chime changes both. Numbers may be
    // left out, as 8 to 10 are.
    return {{1, clack(420) + later(180, thud(130, 160))},
            {2, thud(120, 200) + later(120, clack(500))},
            {3, click(1300)},
            {4, at(80, repeated(14, 55, clang(1750, 70)))},
            {5, clack(650)},
            {6, click(1300) + later(120, clack(700))},
            {7, _clock()},
            {11, clack(520) + later(90, clang(240, 200))},
            {12, thud(110, 140) + later(40, clack(450))},
            {13, chime(330, 900)},
            {14, like(13, -4)}};
}
// Both stages get the same rows, but each needs a bank under its own stage.
const SoundBankContent _gSoundsByDay([] {
    return roomSounds(STAGE_SALTREACH, area::SaltreachTrailerCoach, _makeSounds());
});
const SoundBankContent _gSoundsByNight([] {
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachTrailerCoach, _makeSounds());
});

/// He tells why he lives there; and he has a car.
std::vector<SavedGame> _makeGames() {
    const SavedFlags byDay = {GAME_FLAG_GARAGE_DUNMO_MET,
                              GAME_FLAG_MOTEL_ROOM_6_UNLOCKED,
                              GAME_FLAG_WATER_TANK_SCENE_SEEN,
                              GAME_FLAG_FACTORY_BARRIER_CLEARED,
                              GAME_FLAG_FACTORY_POWER_ON,
                              {GAME_FLAG_FACTORY_LAMP_PROGRESS, 2},
                              GAME_FLAG_GARAGE_JUNK_YARD_DOOR_PASSED,
                              {GAME_FLAG_JUNK_YARD_PROGRESS, 2}};
    const SavedFlags withBrask = {GAME_FLAG_TRAILER_COACH_PROGRESS,
                                  {GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_TRAILER_COACH}};
    const SavedFlags night = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT},
                              {GAME_FLAG_TRAILER_COACH_PROGRESS, 2},
                              {GAME_FLAG_DRIVEWAY_PROGRESS, 2},
                              GAME_FLAG_NIGHT_TRAILER_COACH_FIRST_ENTRY,
                              {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT}};
    // Both games build on this: what holds after the tower, and then what the day has brought up
    // to here. The night adds its flags to it and not to withBrask, so it sets the coach's
    // progress itself, to 2.
    const SavedFlags before = flagsAfter(flagsAfterTower(), byDay);
    return {{.card = "desert",
             .name = "the trailer coach",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachTrailerCoach,
                                 {.view = VIEW_WEST, .warp = 2, .variant = 1}),
             .flags = flagsAfter(before, withBrask)},
            {.card = "night",
             .name = "the trailer coach by night",
             .location = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachTrailerCoach,
                                 {.view = VIEW_WEST, .warp = 2, .variant = 1}),
             .flags = flagsAfter(before, night)}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
