// The underpass below the town, by day and by night: a tunnel that comes from the water hole and bends to the
// west, with a niche where a door leads to the cellar. At its western end rungs lead up into the store.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <numeric>

namespace {

// Plan coordinates: x grows to the east, z to the north. The eastern arm lies between INNER_EAST
// and EAST, 3000 wide, and runs from NORTH down to SOUTH; the western arm lies between SOUTH and
// INNER_NORTH, 3200 wide, and runs from WEST to the bend.
constexpr float WEST = -1700, INNER_EAST = 15000, EAST = 18000;
constexpr float SOUTH = -10200, INNER_NORTH = -7000, NORTH = -200;
// The niche cuts 1600 further south than SOUTH and is 2200 wide. Whatever stands along the
// southern wall of the western arm has to keep clear of this gap.
constexpr float NICHE_WEST = 4200, NICHE_EAST = 6400, NICHE_SOUTH = -11800;
// A wall bears the index of the corner in room.outline at which it starts: wall 3 runs from
// {INNER_EAST, NORTH} to {EAST, NORTH}. A corner put in or taken out shifts the walls after it, so
// these numbers and the panel's wall 1 must follow.
enum Wall : u32 { WALL_OF_STORE, WALL_OF_WATER_HOLE = 3, WALL_OF_CELLAR = 7 };

// The strip laid across the eastern arm by day hands this number over as its parameter0.
constexpr u8 ACTION_EVENT = 1;
enum Caption : u8 {
    CAPTION_LIGHT = 1, // the two switches, which the room answers
    CAPTION_CELLAR_LIGHT,
    CAPTION_NICHE,
    CAPTION_EVENT,
    CAPTION_RUNGS,
    CAPTION_WRITING,
    // The size of the caption list, not a caption. Names start at 1, so slot 0 exists but stays as
    // resize() leaves it.
    CAPTIONS,
};

// --- Its light

/// The states in which it shines, glimmers, or is that of the store's switch.
constexpr PlanStates LIT = inStates(1, 5), DIM = inStates(3, 6), GREEN = inStates(2, 4);

/// Where the game lets them flare, under the ceiling.
constexpr PlanPoint LAMPS[] = {{17800, -1500}, {15200, -6000}, {17800, -8700}, {13500, -7200},
                               {9300, -9800},  {6200, -10700}, {4850, -7200},  {500, -9700}};
// Index into LAMPS, counted from 0: {6200, -10700} is the one lamp south of SOUTH. A lamp inserted
// before it moves this number.
constexpr u32 LAMP_OF_NICHE = 5;
// Height of the bulbs above the floor. CEILING is also the room's height and that of the occluder,
// so the lamp rods and the full-height ribs end where the ceiling is.
constexpr float LAMP_ABOVE = 2480, CEILING = 3000;

/// Along the walls, each so long.
constexpr struct {
    // The middle of the tube, 70 off the wall it follows: 15070 is INNER_EAST + 70, and -11730 is
    // NICHE_SOUTH + 70. Lengthwise they fit between the ribs set up in _furnish, so moving either
    // means checking the other.
    PlanPoint at;
    bool isAlongX;
} TUBES[] = {
    {{15070, -3000}, false}, {{17930, -5600}, false}, {{16500, -10130}, true}, {{11400, -7070}, true},
    {{8300, -10130}, true},  {{5300, -11730}, true},  {{2700, -7070}, true},   {{-1000, -10130}, true},
};

constexpr Finish IRON = {.color = color(62, 58, 54), .gloss = 0.15f};
constexpr Finish GLASS = {.pattern = Pattern::GLOW, .color = color(255, 206, 132)};
constexpr Finish DIM_GLASS = {.pattern = Pattern::GLOW, .color = color(120, 84, 44)};
// Serves whichever kind of lighting is out: the bulbs in the green states, the tubes in the other
// four.
constexpr Finish DEAD_GLASS = {.color = color(70, 78, 74), .gloss = 0.3f};
constexpr Finish GREEN_GLASS = {.pattern = Pattern::GLOW, .color = color(120, 255, 150)};

// Lights and glass for all six states go into the plan at once, each marked with the states it
// belongs to. LIT, DIM and GREEN share no state, so in any one of the six just 8 of the 24 lights
// shine: the lamps in four states, the tubes in two.
void _addLight(RoomPlan& room) {
    room.ambient = {0.035f, 0.04f, 0.042f};
    const auto shine = [&room](PlanPoint at, float above, u32 tint, float power, float outer,
                               PlanStates states) {
        // The states are set on the light that addLight hands back. Leaving that out would drop
        // the link between a light and the glass that goes with it.
        addLight(room, at, above, tint, power, 700, outer).states = states;
    };
    constexpr u32 SODIUM = color(255, 204, 140);
    for (u32 i = 0; i != std::size(LAMPS); i++) {
        const PlanPoint at = LAMPS[i];
        const bool isOfNiche = i == LAMP_OF_NICHE;
        shine(at, LAMP_ABOVE, SODIUM, 1.3f, 5600, LIT);
        // A second light at the same spot, for the states where the first is out. The niche keeps
        // 0.9 of power where the other lamps drop to 0.5, so it remains the brightest place in the
        // dim tunnel.
        shine(at, LAMP_ABOVE, SODIUM, isOfNiche ? 0.9f : 0.5f, isOfNiche ? 3600 : 3300, DIM);
        // The rod from shade to ceiling: it starts at 2480 + 90 = 2570 and is 3000 - 2480 - 90 =
        // 430 long, which ends it at 3000.
        room.props.push_back(pillar(at.x, at.z, 26, CEILING - LAMP_ABOVE - 90, IRON,
                                    {.above = LAMP_ABOVE + 90, .blocks = false}));
        // The shade reaches from 2540 to 2580 and so overlaps the foot of the rod by 10, leaving
        // no gap between them.
        room.props.push_back(pillar(at.x, at.z, 130, 40, IRON, {.above = LAMP_ABOVE + 60, .blocks = false}));
        const auto bulb = [&](const Finish& finish, PlanStates states) {
            room.props.push_back(
                globe(at.x, at.z, 80, finish, {.above = LAMP_ABOVE, .blocks = false, .states = states}));
        };
        // Each lamp needs one globe per state, and no two in the same one, since they share a
        // place. The niche's bright glass covers LIT and DIM together, which is why the dim globe
        // below is left out for it.
        bulb(GLASS, isOfNiche ? static_cast<PlanStates>(LIT | DIM) : LIT);
        if (!isOfNiche) {
            bulb(DIM_GLASS, DIM);
        }
        bulb(DEAD_GLASS, GREEN);
    }
    for (const auto& [at, isAlongX] : TUBES) {
        // LONG goes along the wall and THICK across it; isAlongX decides which of them is the
        // width in x. A tube at x = 11400 thus reaches from 10750 to 12050.
        constexpr float LONG = 1300, THICK = 70, ABOVE = 2050;
        const auto tube = [&](const Finish& finish, PlanStates states) {
            room.props.push_back(block(at.x, at.z, isAlongX ? LONG : THICK, isAlongX ? THICK : LONG, 60,
                                       finish, {.above = ABOVE, .blocks = false, .states = states}));
        };
        tube(GREEN_GLASS, GREEN);
        // The same tube, dark, in the four states the green one leaves over, so the fitting never
        // vanishes from the wall.
        tube(DEAD_GLASS, static_cast<PlanStates>(LIT | DIM));
        shine(at, ABOVE, color(90, 255, 130), 0.85f, 5600, GREEN);
    }
}

// --- What stands there. The middle is free: that is where something crawls.

constexpr Finish ASPHALT = {.pattern = Pattern::TILES,
                            .color = color(92, 90, 86),
                            .other = color(62, 62, 62),
                            .size = 1600,
                            .gloss = 0.3f};
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(132, 126, 112), .other = color(92, 88, 78), .size = 1500};
constexpr Finish TILED = {.pattern = Pattern::TILES,
                          .color = color(122, 138, 126),
                          .other = color(70, 82, 76),
                          .size = 300,
                          .gloss = 0.25f};
constexpr Finish ROUGH = {
    .pattern = Pattern::TILES, .color = color(96, 92, 84), .other = color(66, 64, 60), .size = 2400};
constexpr Finish PUDDLE = {.pattern = Pattern::WATER,
                           .color = color(44, 50, 50),
                           .other = color(70, 78, 76),
                           .size = 600,
                           .gloss = 0.8f};
constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(96, 104, 100),
                          .other = color(60, 64, 62),
                          .size = 525,
                          .gloss = 0.2f};
constexpr Finish RUST = {.color = color(116, 66, 40), .gloss = 0.1f};
constexpr Finish SHAFT = {.color = color(14, 14, 16)};
constexpr Finish BOX = {.color = color(150, 52, 36), .gloss = 0.2f};
constexpr Finish LEVER = {.color = color(206, 198, 170), .gloss = 0.2f};
constexpr Finish WRITING = {
    .pattern = Pattern::PAINTING, .color = color(122, 60, 44), .other = color(150, 142, 122), .size = 700};
constexpr Finish CRATE = {
    .pattern = Pattern::PLANKS, .color = color(120, 92, 60), .other = color(66, 50, 34), .size = 200};

// Both are the middle of a box 80 deep, so 40 off the wall puts its back against it. The props,
// the places to stand and the views all refer to these spots; the cameras have their numbers
// written out and don't move along.
constexpr PlanPoint SWITCH = {EAST - 40, -2300}, CELLAR_SWITCH = {NICHE_WEST + 40, -11150};
constexpr PlanPoint ROUNDS = {NICHE_EAST - 220, -11500}, MEDICINE = {NICHE_EAST - 60, -10650};

void _furnish(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // For things that are only looked at: raised by so much and not in her way.
    const auto seen = [](float above) { return PropStyle{.above = above, .blocks = false}; };
    // Pipes along the walls' upper edge, and ribs that carry the ceiling
    add(block((WEST + INNER_EAST) / 2, INNER_NORTH - 70, INNER_EAST - WEST, 120, 120, RUST, seen(2700)));
    add(block(EAST - 70, (SOUTH + NORTH) / 2, 120, NORTH - SOUTH, 120, RUST, seen(2720)));
    for (const float x : {700.0f, 7200.0f, 10400.0f, 12600.0f}) {
        add(block(x, INNER_NORTH - 60, 420, 120, 2700, CONCRETE));
        // Ribs without a pipe above go right up to the ceiling. None of the four x values falls
        // between 4200 and 6400, where the southern wall opens into the niche.
        add(block(x, SOUTH + 60, 420, 120, 3000, CONCRETE));
    }
    for (const float z : {-3900.0f, -6800.0f}) {
        add(block(EAST - 60, z, 120, 420, 2700, CONCRETE));
        add(block(INNER_EAST + 60, z, 120, 420, 3000, CONCRETE));
    }
    // A puddle is a disc with a longer box through it. For the first, the disc is 900 across and
    // the box 1500 by 630, so the box sticks out 300 on either side. Their heights of 6 and 5 keep
    // the two surfaces from lying in one plane and flickering. The first entry spells out its
    // tuple so that the list has a type.
    for (const auto& [at, width, depth] : {std::tuple{PlanPoint{16900, -4700}, 1500.0f, 900.0f},
                                           {PlanPoint{12300, -9300}, 1900.0f, 800.0f},
                                           {PlanPoint{3000, -8000}, 1700.0f, 1000.0f},
                                           {PlanPoint{7900, -7900}, 1000.0f, 600.0f}}) {
        add(pillar(at.x, at.z, depth / 2, 6, PUDDLE, seen(0)));
        add(block(at.x, at.z, width, depth * 0.7f, 5, PUDDLE, seen(0)));
    }
    // The rungs into the store, in their shaft
    for (s32 rung = 0; rung != 8; rung++) {
        // Eight rungs from 300 up to 300 + 7 * 330 = 2610. Their z of -8600 is also the middle of
        // the store's door, and 640 fits within its width of 900.
        add(block(WEST + 70, -8600, 60, 640, 40, RUST, seen(300 + 330 * static_cast<float>(rung))));
    }
    // The switches
    const auto addSwitch = [&](PlanPoint at, float out) {
        // `out` points from the wall into the room along x: -1 for the switch on the eastern wall,
        // 1 for the one on the niche's western wall. It brings the lever out in front of the box.
        add(block(at.x, at.z, 80, 320, 420, BOX, seen(1050)));
        add(block(at.x + out * 60, at.z, 90, 50, 160, LEVER, seen(1200)));
    };
    addSwitch(SWITCH, -1);
    addSwitch(CELLAR_SWITCH, 1);
    // Somebody has kept his things where nothing reaches him
    add(block(ROUNDS.x, ROUNDS.z, 380, 500, 520, CRATE));
    add(block(ROUNDS.x, ROUNDS.z, 230, 250, 130, STEEL, seen(520)));
    add(block(MEDICINE.x, MEDICINE.z, 120, 420, 460, LEVER, seen(1000)));
    // The two bars of the cross on the cabinet. Taking off half the height centres both on 1230,
    // the middle of a cabinet that reaches from 1000 to 1460. They stand 8 proud of its face;
    // flush with it they would flicker.
    for (const auto& [deep, high] : {std::pair{70.0f, 230.0f}, {230.0f, 70.0f}}) {
        add(block(MEDICINE.x - 63, MEDICINE.z, 10, deep, high, BOX, seen(1230 - high / 2)));
    }
}

// --- Views. Three pictures of each: its number is that of the lit one.

constexpr u8 VIEW_STALKER = 1, VIEW_SWITCH = 8, VIEW_CEILING = 9, VIEW_CELLAR_SWITCH = 10, VIEW_KESRA = 11,
             VIEWS = 11;

/// Those in which she fights also show the ceiling.
void _addViews(RoomPlan& room) {
    // Heights count downwards here: -2250 is 2250 above the floor, unlike the `above` of the
    // props. The entries must stay in the order of their numbers, because the copies below are
    // numbered by position and the written number is overwritten.
    const PlanView lit[VIEWS] = {
        {.number = VIEW_STALKER, .from = {16300, -1000, -6300}, .at = {16500, -2250, -8700}, .zoom = 230},
        {.number = 2, .from = {17650, -2150, -7550}, .at = {16300, -1050, -2800}, .zoom = 225},
        {.number = 3, .from = {17650, -2150, -2550}, .at = {16150, -960, -7700}, .zoom = 235},
        {.number = 4, .from = {6400, -2150, -9850}, .at = {12300, -810, -8500}, .zoom = 255},
        {.number = 5, .from = {11700, -2150, -7350}, .at = {4900, -610, -8650}, .zoom = 255},
        {.number = 6, .from = {4650, -2600, -8350}, .at = {5450, -600, -11200}, .zoom = 200},
        {.number = 7, .from = {5500, -2150, -7400}, .at = {-300, -830, -8800}, .zoom = 225},
        {.number = VIEW_SWITCH, .from = {16200, -2000, -3700}, .at = {17900, -1100, -2300}, .zoom = 230},
        {.number = VIEW_CEILING, .from = {12500, -900, -9700}, .at = {16500, -2350, -9050}, .zoom = 220},
        {.number = VIEW_CELLAR_SWITCH,
         .from = {5900, -2000, -10300},
         .at = {4250, -1100, -11150},
         .zoom = 230},
        {.number = VIEW_KESRA, .from = {15800, -1500, -5700}, .at = {16650, -1050, -3000}, .zoom = 230},
    };
    // One map per state, state 1 at index 0. All six must exist before the loop writes to them by
    // index.
    room.viewMaps = {{}, {}, {}, {}, {}, {}};
    for (const auto& [state, others] : {std::pair{u8{1}, 5}, {u8{3}, 6}, {u8{2}, 4}}) {
        // The game looks a caption's picture up in all of it: nowhere is one of another light.
        const u8 first = static_cast<u8>(room.views.size() + 1);
        // 33 slots, all on the first picture of this light; the first 11 are then counted up. For
        // state 3 `first` is 12, so slot 7, which is view 8, holds 19, while the slots from 11 on
        // keep 12.
        std::vector<u8> map(3 * VIEWS, first);
        std::iota(map.begin(), map.begin() + VIEWS, first);
        // States of the same light share one map and one set of pictures: 1 with 5, 3 with 6, 2
        // with 4. These pairs have to match LIT, DIM and GREEN.
        room.viewMaps[state - 1u] = room.viewMaps[static_cast<size_t>(others) - 1] = map;
        for (PlanView view : lit) {
            // Numbers run on across the three passes: 1 to 11 lit, 12 to 22 dim, 23 to 33 green.
            // The lit pass has to come first, since doors, boundaries and captions use the numbers
            // 1 to 11.
            view.number = static_cast<u8>(room.views.size() + 1);
            view.state = state;
            room.views.push_back(view);
        }
    }
    // Left and right are those of someone going from `from` to `to`. The first line runs east, so
    // view 2 lies to the north of it and view 3 to the south. The lines together split the floor
    // among views 2 to 7; the others appear in captions only.
    room.boundaries = {
        {.from = {INNER_EAST, -5100}, .to = {EAST, -5100}, .left = 2, .right = 3},
        {.from = {INNER_EAST, SOUTH}, .to = {INNER_EAST, INNER_NORTH}, .left = 4, .right = 3},
        {.from = {9000, SOUTH}, .to = {9000, INNER_NORTH}, .left = 5, .right = 4},
        {.from = {2900, SOUTH}, .to = {2900, INNER_NORTH}, .left = 7, .right = 5},
        {.from = {NICHE_WEST, SOUTH}, .to = {NICHE_EAST, SOUTH}, .left = 5, .right = 6},
    };
}

// --- What happens and what is said

/// Seen from near by: captions name pictures, and only one of the three is a view's own. The picture that
/// comes back afterwards shows what the switch has done.
CaptionCommand _askAtSwitch(u8 flag, u8 view, std::string_view whenOff, std::string_view whenOn) {
    // THROWN is the answer numbered 10 in the texts, so the two must agree. CUE_SWITCH is the row
    // that _makeSounds fills.
    constexpr u8 THROWN = 10, CUE_SWITCH = 2;
    CaptionCommand caption = {.head = {.kind = CAP_COMMAND_BY_FLAG, .flagLow = flag}};
    for (const auto& [key, text] : {std::pair{u8{0}, whenOff}, {u8{1}, whenOn}}) {
        // Names the same view in each light, 11 apart: 8, 19 and 30 for the tunnel's switch, 10,
        // 21 and 32 for the cellar's. These entries carry no text; the question follows them under
        // the same key.
        for (u8 picture = view; picture <= 3 * VIEWS; picture += VIEWS) {
            caption.texts.push_back({.text = "", .key = key, .view = picture});
        }
        caption.texts.push_back({.text = text, .key = key});
    }
    // Only the answer 10 has an entry of its own, with the sound and no words. Leaving the switch
    // alone, answer 9, has none.
    caption.texts.push_back({.text = "", .key = THROWN, .cue = CUE_SWITCH, .minFrames = 8});
    return caption;
}

void _addCaptions(RoomPlan& room) {
    // Makes room for every caption first, as the lines below assign by index.
    room.captions.resize(CAPTIONS);
    room.captions[CAPTION_LIGHT] = _askAtSwitch(GAME_FLAG_UNDERPASS_SWITCH_1, VIEW_SWITCH,
                                                "\"Tunnel\". It is off.\n[10:Throw it] [9:Leave it]",
                                                "\"Tunnel\". It is on.\n[10:Throw it] [9:Leave it]");
    room.captions[CAPTION_CELLAR_LIGHT] = _askAtSwitch(GAME_FLAG_UNDERPASS_SWITCH_2, VIEW_CELLAR_SWITCH,
                                                       "\"Cellar\". It is off.\n[10:Throw it] [9:Leave it]",
                                                       "\"Cellar\". It is on.\n[10:Throw it] [9:Leave it]");
    say(room, CAPTION_NICHE, {kesraSays("Whatever hangs from the ceiling won't fit\nin here.")});
    // The pictures go back and forth between her and the ceiling, 11, 9, 11, 9, and end on view 1
    // just before she says what she has understood.
    say(room, CAPTION_EVENT,
        {kesraSays("Water drips somewhere. Or is that\nsomebody knocking?", {.view = VIEW_KESRA}),
         silence(3, 130, VIEW_CEILING), silence(4, 70, VIEW_KESRA), silence(0, 60, VIEW_CEILING),
         silence(5, 50, VIEW_STALKER), kesraSays("On the ceiling. All the time."), silence(6, 1)});
    say(room, CAPTION_RUNGS, {kesraSays("Rungs, and a hatch above them. That must\nbe the store.")});
    say(room, CAPTION_WRITING, {kesraSays("\"Keep out of the dark.\" The paint has\nrun.")});
}

void _addActions(RoomPlan& room) {
    // The place to stand is a square of 1000 in front of a switch. TO_ROOM passes the answer on to
    // the room, which the writing further down does not need.
    const auto atSwitch = [&room](PlanPoint at, Caption caption, s32 facing) {
        addLook(room, at, 1000, 1000, caption, facing, TO_ROOM);
    };
    // Facing goes in quarter turns of 1024 from north: 0 for the writing on the northern wall,
    // 1024 for the switch in the east, 3072 for the one in the west.
    atSwitch({SWITCH.x - 500, SWITCH.z}, CAPTION_LIGHT, 1024);
    atSwitch({CELLAR_SWITCH.x + 450, CELLAR_SWITCH.z}, CAPTION_CELLAR_LIGHT, 3072);
    addLook(room, {11500, INNER_NORTH - 500}, 1200, 1200, CAPTION_WRITING, 0);
}

// Everything day and night have in common. The stage is the only difference at this point; _byDay
// and _byNight add their own afterwards.
RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachUnderpass};
    // The corners in order, starting in the south-west. Walls, and with them doors and panels, are
    // counted by this order.
    room.outline = {{WEST, SOUTH},
                    {WEST, INNER_NORTH},
                    {INNER_EAST, INNER_NORTH},
                    {INNER_EAST, NORTH},
                    {EAST, NORTH},
                    {EAST, SOUTH},
                    {NICHE_EAST, SOUTH},
                    {NICHE_EAST, NICHE_SOUTH},
                    {NICHE_WEST, NICHE_SOUTH},
                    {NICHE_WEST, SOUTH}};
    room.level = 1000;
    room.height = CEILING;
    room.isClimbed = true;
    room.floor = ASPHALT;
    room.walls = CONCRETE;
    room.wainscot = 1300;
    room.wainscotFinish = TILED;
    room.ceiling = ROUGH;
    // `at` is the distance along the wall from its first corner: 1500 is the middle of the 3000 to
    // the water hole, 1100 that of the niche's 2200, and -8600 - SOUTH = 1600 that of the 3200 at
    // the western end. Each `view` is the one whose part of the floor the door opens onto.
    room.doors = {
        {.wall = WALL_OF_WATER_HOLE,
         .at = 1500,
         .entry = 1,
         .toArea = area::SaltreachWaterHole,
         .toEntry = 2,
         .view = 2,
         .leaf = STEEL},
        {.wall = WALL_OF_CELLAR,
         .at = 1100,
         .entry = 2,
         .toArea = area::SaltreachCellar,
         .toEntry = 1,
         .view = 6,
         .leaf = STEEL},
        {.wall = WALL_OF_STORE,
         .at = -8600 - SOUTH,
         .entry = 3,
         .toArea = area::SaltreachGeneralStore,
         .toEntry = 2,
         .view = 7,
         .width = 900,
         .height = 2900,
         .leaf = SHAFT,
         .frame = IRON},
    };
    // The writing's middle is at x = 11500, given as 13200 from the western corner. _addActions
    // uses the same x for the place to read it, so both move together.
    room.panels = {{.wall = 1,
                    .at = 11500 - WEST,
                    .above = 1450,
                    .width = 1500,
                    .height = 700,
                    .finish = WRITING,
                    .frame = 0,
                    .depth = 8}};
    // From one arm into the other
    room.occluders = {{{INNER_EAST, INNER_NORTH}, {INNER_EAST - 3500, INNER_NORTH + 3500}, CEILING}};
    _addLight(room);
    _furnish(room);
    _addViews(room);
    _addCaptions(room);
    _addActions(room);
    // Both things are picked up at x = 5980, west of the crate and the cabinet rather than inside
    // them.
    addThings(room, {{.number = 50,
                      .kind = INVENTORY_ITEM_9MM_HYDRA,
                      .at = {ROUNDS.x - 200, ROUNDS.z},
                      .text = "Rounds. Somebody has sat it out in here.",
                      .reach = 420},
                     {.number = 51,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = {MEDICINE.x - 360, MEDICINE.z},
                      .text = "Medicine, behind a red cross.",
                      .reach = 420}});
    return room;
}

// By day the plan also gets a strip across the eastern arm. It is as wide as the arm, 3000, and
// needs no button, so nobody gets from the water hole's door to the bend without crossing it.
RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    // Right across her way: who could walk past would leave something hanging there
    room.actions.push_back({.middle = {(INNER_EAST + EAST) / 2, -3600},
                            .width = EAST - INNER_EAST,
                            .depth = 400,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = ACTION_EVENT});
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_9MM_HYDRA},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
                     .isForHardGames = true}};
    return room;
}
// Takes the function, not a finished plan. Nothing else here mentions the object: it does its work
// by being constructed, as do the other content objects below.
const RoomContent _gByDay(_byDay);

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    // Variants 1 and 2 are marked for hard games, variant 3 is not.
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true},
        {.variant = 2,
         .items = {INVENTORY_ITEM_RECOVERY_3},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
         .isForHardGames = true},
        {.variant = 3, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gByNight(_byNight);

std::vector<SavedGame> _makeGames() {
    // Both games start in a lit state, 5 by day and 1 by night, with the tunnel's switch on to
    // match. View 2 is the one at the water hole's door.
    SavedGame byDay =
        savedFight("stalkers", "the underpass by day",
                   placeIn(STAGE_SALTREACH, area::SaltreachUnderpass, {.view = 2, .roomState = 5}),
                   INVENTORY_ITEM_M4A1_RIFLE);
    byDay.flags = {GAME_FLAG_UNDERPASS_SWITCH_1};
    SavedGame byNight =
        savedFight("stalkers", "the underpass by night, with Darro",
                   placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachUnderpass, {.view = 2, .roomState = 1}),
                   INVENTORY_ITEM_M4A1_RIFLE);
    // At night the event counts as seen, while by day its flag is left out. The last entry sets a
    // value instead of just a flag.
    byNight.flags = {GAME_FLAG_UNDERPASS_SWITCH_1,
                     GAME_FLAG_UNDERPASS_EVENT_SEEN,
                     {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT}};
    return {byDay, byNight};
}
const SavedGameContent _gGames(_makeGames);

/// A lever that falls home, and a hum that answers it.
SoundRows _makeSounds() {
    using namespace sounds;
    // Row 2 is what CUE_SWITCH asks for. The clang is mixed in 120 after the clack, and both
    // stages get the same rows.
    return {{2, clack(520) + later(120, clang(160, 260))}};
}
const SoundBankContent _gSoundsByDay([] {
    return roomSounds(STAGE_SALTREACH, area::SaltreachUnderpass, _makeSounds());
});
const SoundBankContent _gSoundsByNight([] {
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachUnderpass, _makeSounds());
});

// --- What she does in the scene

/// Over her shoulder, with her feet where they are.
RecordArrays _lookBack() {
    constexpr PersonPose AHEAD = {.right = {.out = 8, .bend = 26}, .left = {.out = 8, .bend = 22}};
    // Starts as a copy, so whatever isn't set below, such as the left side, stays as in AHEAD and
    // doesn't move between the keys.
    PersonPose back = AHEAD;
    back.hipsTurn = {0, 22, 0};
    back.waist = {2, 24, 0};
    back.chest = {0, 30, 0};
    back.head = {4, 48, 0};
    back.right = {.forward = 30, .out = 12, .bend = 70};
    // Turned by 18, then the same pose again at 60: the repeated key is what makes her hold the
    // look.
    return personClip({{0, AHEAD}, {18, back}, {60, back}}, CLIP_HOLDS);
}
/// Forwards again, and up.
RecordArrays _lookUp() {
    constexpr PersonPose UP = {.hips = {0, 60, -30},
                               .waist = {8, 0, 0},
                               .chest = {8, -6, 0},
                               .head = {22, 4, 0},
                               .right = {.forward = 44, .out = 10, .bend = 60},
                               .left = {.forward = 30, .out = 14, .bend = 56},
                               .rightFoot = {{110, 0, -120}, -10, 12}};
    // The first key repeats the numbers of AHEAD in _lookBack, so both clips start from the same
    // stance; change one and the other has to follow. She is up at 26 and holds it until 40.
    return personClip(
        {{0, {.right = {.out = 8, .bend = 26}, .left = {.out = 8, .bend = 22}}}, {26, UP}, {40, UP}},
        CLIP_HOLDS);
}
// The names are plain strings that the compiler can't check against anything, so a misspelt one
// still builds.
const ClipContent _gClips[] = {{"_gSaltreachUnderpassPlayerLookBackClip", _lookBack},
                               {"_gSaltreachUnderpassPlayerTurnClip", _lookUp}};

} // namespace
