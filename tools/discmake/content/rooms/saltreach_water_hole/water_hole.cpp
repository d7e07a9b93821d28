// The water hole under the desert town, by day and by night: two channels that meet in a bend, with a bank at
// either end. The water stands a little above her knees; the game draws its surface over these pictures.
#include "discmake/content/figures/kit/side_talk.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// COMMAND_HATCH is an index into room.captions. The night puts its talks into 1 and 3 around it,
// so it can't move without them.
constexpr u8 COMMAND_HATCH = 2, VIEW_PARTING = 10;

// The north channel runs from WEST to BEND_EAST, the south one from BEND_WEST to EAST. They share
// the stretch from 10000 to 12000, and there the wall between them at MIDDLE is open.
constexpr float WEST = 2300, BEND_WEST = 10000, BEND_EAST = 12000, EAST = 24700;
constexpr float NORTH = 0, MIDDLE = -2000, SOUTH = -4000;
// The banks rise 60 above the water. STAIRS is the length of a flight, not its height.
constexpr float WATER = 420, BANK = 480, STAIRS = 1000;

constexpr Finish GROUND = {
    .pattern = Pattern::WATER, .color = color(92, 122, 112), .other = color(34, 66, 70), .gloss = 0.28f};
constexpr Finish MASONRY = {
    .pattern = Pattern::BRICKS, .color = color(128, 112, 90), .other = color(70, 62, 52), .size = 420};
constexpr Finish SLIME = {
    .pattern = Pattern::BRICKS, .color = color(66, 82, 58), .other = color(34, 46, 36), .size = 420};
constexpr Finish CONCRETE = {.color = color(104, 98, 88)};
constexpr Finish STONE = {
    .pattern = Pattern::TILES, .color = color(124, 114, 98), .other = color(72, 66, 56), .size = 500};
constexpr Finish GLASS = {.color = color(206, 214, 212), .gloss = 0.2f};
constexpr Finish ROPE = {.color = color(150, 138, 112)};
constexpr Finish RUST = {.color = color(116, 66, 40), .gloss = 0.1f};
constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(86, 92, 94),
                          .other = color(52, 56, 58),
                          .size = 450,
                          .gloss = 0.2f};

/// A tube of light in its frame, and the switch below it. `out` is the way from the wall.
void _addSwitch(RoomPlan& room, float x, float wall, float out) {
    // `from` counts from the wall into the channel, and `out` gives the direction: -1 for a wall
    // on the north side, 1 for one on the south. So one set of numbers serves both sides.
    const auto add = [&](float from, float width, float depth, float above, float height, Finish finish) {
        room.props.push_back(
            block(x, wall + out * from, width, depth, height, finish, {.above = above, .blocks = false}));
    };
    // The frame is 60 deep and flat against the wall. The tubes reach out to 110 and 95, so they
    // show in front of it.
    add(30, 1160, 60, 1700, 190, RUST);
    add(85, 1000, 50, 1810, 50, GLASS);
    add(70, 1000, 50, 1725, 50, GLASS);
    add(35, 170, 70, 1050, 260, STEEL);
}

/// The way up: a dark shaft, and in it the rope.
void _addShaft(RoomPlan& room) {
    constexpr float WIDE = 1050, HIGH = 2100, Z = MIDDLE - 1000;
    // A piece starts at the east wall and reaches `out` into the room, since its middle is half of
    // that away. A larger `out` therefore covers a smaller one: the rope, at 150, hangs before the
    // dark slab, at 112.
    const auto add = [&room](float out, float width, float height, const Finish& finish) {
        room.props.push_back(
            block(EAST - out / 2, Z, out, width, height, finish, {.above = BANK, .blocks = false}));
    };
    add(112, WIDE, HIGH, {.color = color(10, 9, 8)});
    add(150, 40, HIGH, ROPE);
    // There are 24 strands, 90 apart; the last starts at 480 + 23 * 90 = 2550 and ends below the
    // top of the shaft, 2580. They reach 154 into the room and are 44 wide, a little more than the
    // rope, so they show on it.
    for (float above = BANK; above < BANK + HIGH; above += 90) { // its strands
        room.props.push_back(block(EAST - 76, Z, 156, 44, 12, RUST, {.above = above, .blocks = false}));
    }
}

/// Pipes run along the walls, and arches of stone carry the vault. They end above the water: the game would
/// draw its surface over their feet.
void _addMasonry(RoomPlan& room) {
    // Takes the two ends and works out middle and length. A pipe is 110 thick with its middle 90
    // from the wall, which leaves a gap of 35 behind it.
    const auto addPipe = [&](float from, float to, float z, float above) {
        room.props.push_back(
            block((from + to) / 2, z, to - from, 110, 110, RUST, {.above = above, .blocks = false}));
    };
    addPipe(WEST, BEND_EAST, NORTH - 90, 2350);
    addPipe(WEST, 9300, MIDDLE + 90, 2150);
    addPipe(BEND_WEST, EAST, SOUTH + 90, 2350);
    addPipe(BEND_EAST, EAST, MIDDLE - 90, 2480);
    // `south` and `north` are the channel's walls at this x. For the south wall `side` is 1 and
    // pushes the leg north, for the north wall -1 and pushes it south, so both stand inside the
    // channel.
    const auto addArch = [&](float x, float south, float north) {
        constexpr float FOOT = 900;
        for (const float side : {1.0f, -1.0f}) {
            const float wall = side > 0 ? south : north;
            room.props.push_back(
                block(x, wall + side * 70, 340, 140, 2900 - FOOT, STONE, {.above = FOOT, .blocks = false}));
            // A smaller stone under the leg, from 730 to 900. Its lower edge is still 310 above
            // the water.
            room.props.push_back(
                block(x, wall + side * 40, 240, 80, 170, STONE, {.above = FOOT - 170, .blocks = false}));
        }
        room.props.push_back(
            block(x, (south + north) / 2, 340, north - south, 260, STONE, {.above = 2640, .blocks = false}));
    };
    // The first list is for the north channel, the second for the south one. No arch stands in the
    // bend between 10000 and 12000, where one side has no wall.
    for (const float x : {5300.0f, 8200.0f}) {
        addArch(x, MIDDLE, NORTH);
    }
    for (const float x : {14000.0f, 16900.0f, 20900.0f}) {
        addArch(x, SOUTH, MIDDLE);
    }
}

RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachWaterHole};
    // The walls are numbered by their first corner, and doors and panels use these numbers: 0 is
    // the west end, 4 the east end, and 6 the wall at BEND_WEST. A corner added in the middle
    // shifts all walls after it.
    room.outline = {{WEST, MIDDLE}, {WEST, NORTH}, {BEND_EAST, NORTH}, {BEND_EAST, MIDDLE},
                    {EAST, MIDDLE}, {EAST, SOUTH}, {BEND_WEST, SOUTH}, {BEND_WEST, MIDDLE}};
    room.floor = GROUND;
    room.walls = MASONRY;
    room.ceiling = CONCRETE;
    // The slime ends 50 above the water, but 10 below the top of the banks, so it doesn't show
    // where she stands dry.
    room.wainscot = 470;
    room.wainscotFinish = SLIME;
    // The order matters: DRY below is the index of BankSurface in this list.
    room.surfaces = {{.name = "SilentSurface"}, {.name = "WaterSurface"}, {.name = "BankSurface"}};
    room.footsteps = {{"WaterFootstepSounds", STEPS_IN_WATER}, {"BankFootstepSounds", STEPS_ON_STONE}};
    // The stairs come out of the water where its surface ends.
    constexpr s16 DRY = 2;
    // A flight falls 480 over 1000, so it meets the water, 60 down, after 125. That puts the edges
    // of the water at 3875 + 125 = 4000 and 23125 - 125 = 23000. If WATER, BANK or STAIRS changes,
    // these two have to be worked out again.
    constexpr float WEST_BANK = 3875, EAST_BANK = 23125;
    // Two corners, then the height at the first and at the second. The west flight goes from BANK
    // to 0 and the east one from 0 to BANK, because both are written from west to east.
    room.banks = {
        {{WEST, MIDDLE}, {WEST_BANK, NORTH}, BANK, BANK, STONE, DRY},
        {{WEST_BANK, MIDDLE}, {WEST_BANK + STAIRS, NORTH}, BANK, 0, STONE, DRY},
        {{EAST_BANK - STAIRS, SOUTH}, {EAST_BANK, MIDDLE}, 0, BANK, STONE, DRY},
        {{EAST_BANK, SOUTH}, {EAST, MIDDLE}, BANK, BANK, STONE, DRY},
    };
    // Both doors are in the middle of a channel's end, 1000 along a wall of 2000. The one in the
    // east has no leaf: _addShaft draws the way up over it, at the same z of -3000. Each names the
    // view whose stretch it opens into.
    room.doors = {
        {.wall = 4,
         .at = 1000,
         .entry = 1,
         .toArea = area::SaltreachDriveway,
         .toEntry = 2,
         .view = 8,
         .frame = STONE},
        {.wall = 0,
         .at = 1000,
         .entry = 2,
         .toArea = area::SaltreachUnderpass,
         .toEntry = 1,
         .view = 1,
         .leaf = STEEL},
    };
    // The hatch to the shelter
    room.panels = {{.wall = 6,
                    .at = 1000,
                    .above = 120,
                    .width = 1000,
                    .height = 1000,
                    .finish = STEEL,
                    .frame = 110,
                    .frameFinish = RUST}};
    // The three places return in _light, where a lamp hangs 420 out from the same wall. Move a
    // switch and its lamp together.
    _addSwitch(room, 10000, NORTH, -1);
    _addSwitch(room, 14800, SOUTH, 1);
    _addSwitch(room, 18800, MIDDLE, -1);
    _addMasonry(room);
    _addShaft(room);
    // The game draws both pools in every view, also behind walls: no camera looks at a wall with water behind
    // it. Some stand behind walls themselves, which their pictures leave out. All look to the south-west or
    // the north-east, as water asks.
    room.views = {
        {.number = 1, .from = {7400, -2350, -600}, .at = {2900, -500, -1150}, .zoom = 220},
        {.number = 3, .from = {13200, -2450, -700}, .at = {7000, 310, -1100}, .zoom = 260},
        {.number = 4, .from = {9900, -2500, -3100}, .at = {12200, -700, -1600}, .zoom = 140},
        {.number = 5, .from = {13500, -2450, -1350}, .at = {10050, 200, -4200}, .zoom = 180},
        {.number = 6, .from = {10050, -2450, -3250}, .at = {13450, -350, -2950}, .zoom = 220},
        {.number = 7, .from = {14900, -2400, -3450}, .at = {19900, -200, -2800}, .zoom = 220},
        {.number = 8, .from = {19300, -2350, -3400}, .at = {23700, -500, -2850}, .zoom = 220},
    };
    // Six borders divide the way into seven stretches, passed in the order 1, 3, 4, 5, 6, 7, 8. In
    // the bend the border runs from west to east at z -2300, so the hatch at z -3000 falls to view
    // 5.
    room.boundaries = {
        {.from = {5600, MIDDLE}, .to = {5600, NORTH}, .left = 1, .right = 3},
        {.from = {10200, MIDDLE}, .to = {10200, NORTH}, .left = 3, .right = 4},
        {.from = {BEND_WEST, -2300}, .to = {BEND_EAST, -2300}, .left = 4, .right = 5},
        {.from = {11800, SOUTH}, .to = {11800, MIDDLE}, .left = 5, .right = 6},
        {.from = {16800, SOUTH}, .to = {16800, MIDDLE}, .left = 6, .right = 7},
        {.from = {21200, SOUTH}, .to = {21200, MIDDLE}, .left = 7, .right = 8},
    };
    // She stands 550 from the hatch's wall and has to face it. The hatch itself is the panel on
    // wall 6, whose middle is at the same z.
    room.actions = {{.middle = {10550, -3000},
                     .width = 1000,
                     .depth = 1000,
                     .control = DIRECTION_ACTION_CAPTION,
                     .parameter0 = COMMAND_HATCH,
                     .parameter1 = TO_ROOM,
                     .facing = 3072}};
    // Two empty captions come first, so that the hatch's text lands at COMMAND_HATCH.
    room.captions = {{},
                     {},
                     {.texts = {{.text = "A hatch. With all this water before it,\nit won't open.",
                                 .speaker = CAPTION_KESRA}}}};
    return room;
}

// `tubes` is the power of the three lamps at the switches, whose colour is the same by day and
// night. `tint` and `power` are for the other five, which are strongest at the two ends: by day
// 0.95 there, and 0.95 * 0.6 = 0.57 in the bend.
void _light(RoomPlan& room, u32 tint, float power, float tubes) {
    const auto add = [&](float x, float z, float above, u32 lampTint, float lampPower) {
        addLight(room, {x, z}, above, lampTint, lampPower, 900, 5600);
    };
    constexpr u32 TUBE = color(220, 236, 232);
    add(10000, -420, 1700, TUBE, tubes);
    add(14800, -3580, 1700, TUBE, tubes);
    add(18800, -2420, 1700, TUBE, tubes);
    add(3000, -1000, 2500, tint, power);
    add(6300, -1000, 2600, tint, power * 0.7f);
    add(11200, -3000, 2600, tint, power * 0.6f);
    add(22000, -3000, 2600, tint, power * 0.7f);
    add(24100, -3000, 2500, tint, power);
}

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    room.ambient = {0.11f, 0.1f, 0.085f};
    _light(room, color(255, 226, 178), 0.95f, 1.0f);
    room.water = {.height = WATER};
    return room;
}
const RoomContent _gByDay(_byDay);

/// Each text is a cue for their gestures; the last one has none left.
void _addParting(RoomPlan& room) {
    constexpr u8 CUE = 1;
    const auto kesra = [](std::string_view text) {
        return CaptionText{.text = text, .speaker = CAPTION_KESRA, .cue = CUE};
    };
    const auto darro = [](std::string_view text) {
        return CaptionText{.text = text, .speaker = CAPTION_DARRO, .cue = CUE};
    };
    const CaptionText over = {.text = "", .cue = CUE};
    // _room leaves three captions; this adds a fourth and keeps the hatch's at 2.
    room.captions.resize(4);
    // The first text is written out because the helpers above set no view. It turns to
    // VIEW_PARTING, and the texts after it name no other.
    room.captions[1] = {
        .texts = {{.text = "Sand. I never thought I would miss it.",
                   .speaker = CAPTION_DARRO,
                   .cue = CUE,
                   .view = VIEW_PARTING},
                  kesra("You aren't coming back down with me."),
                  darro("Not this way. Dunmo is alone up here,\nand he is too stubborn to hide."),
                  darro("I'll see that he is safe. Then I'll find\nanother way in."),
                  darro("Did you hear that? Something came down on\nthe water tank."),
                  kesra("I heard it. I'll go and look."),
                  darro("Let Brask lead you. He has the better nose."),
                  kesra("Take care, Darro."),
                  over}};
    room.captions[3] = {
        .texts = {{.text = "Something came down on the water tank. Go\nand look. I'll see to Dunmo.",
                   .speaker = CAPTION_DARRO,
                   .cue = CUE,
                   .view = VIEW_PARTING},
                  kesra("Then we part here."),
                  over}};
}

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    room.ambient = {0.035f, 0.045f, 0.06f};
    _light(room, color(150, 180, 230), 0.5f, 0.6f);
    // Entry 3 is no door but a spot in the bend. The saved games with Darro begin here, by their
    // warp of 3, and view 5 is the one whose stretch holds the spot.
    room.entries = {{.number = 3, .at = {11000, -3000}, .yaw = 1024, .view = 5}};
    _addParting(room);
    // _room has set the list of views, so from here on they may only be added. None of the three
    // new ones has a border; she doesn't get into them by walking.
    room.views.push_back(
        {.number = VIEW_PARTING, .from = {13300, -1850, -2850}, .at = {10950, -1000, -3340}, .zoom = 230});
    // Where something walks along the wall: from the west, and from the east
    room.views.push_back(
        {.number = 9, .from = {13250, -2400, -3650}, .at = {16200, -800, -2500}, .zoom = 200});
    room.views.push_back(
        {.number = 11, .from = {20000, -2400, -2350}, .at = {16800, -800, -3500}, .zoom = 200});
    // Two strips across the whole width of the south channel, 300 long. They need no button, so
    // walking in is enough. The parameter tells the sides apart: 1 at 13400 for one coming from
    // the west, 2 at 20200 for one from the east.
    for (const u8 arrival : {u8{1}, u8{2}}) {
        room.actions.push_back({.middle = {arrival == 1 ? 13400.0f : 20200.0f, -3000},
                                .width = 300,
                                .depth = 2000,
                                .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                                .parameter0 = arrival});
    }
    // Without its water the ground takes shots.
    const std::string dryGround = "room/saltreach_night_water_hole/_gSaltreachNightWaterHoleShelterRouteOpen";
    // The loop completes two table names, one ending in Classes1And4Surface and one in
    // Class2Surface, and gives both the same single record.
    for (const char* const classes : {"Classes1And4", "Class2"}) {
        room.tables[dryGround + classes + "Surface"] =
            discRecords<WorldCollisionSurfaceProperties>({{.weaponImpactEnabled = true}});
    }
    // The height must be the same as by day, since _room has built banks and stairs for it.
    room.water = {.height = WATER, .light = 0.6f};
    room.hints = {
        {OBJECTIVE_WATER_HOLE_DARRO_PARTED,
         "Something fell on the water tank. After that,\nthe shelter's lift, and a card by its doors."}};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
                     .isForHardGames = true}};
    return room;
}
const RoomContent _gByNight(_byNight);

/// Darro has come in at her right hand.
template <SideGesture GESTURE> RecordArrays _hers() {
    // _his turns by the opposite angle, so the two look at each other.
    constexpr float TO_DARRO = 90;
    return sideTalk(GESTURE, TO_DARRO);
}
// The gesture is a template argument because the table below wants functions that take none:
// _his<SideGesture::NODS> is such a function by itself.
template <SideGesture GESTURE> RecordArrays _his() {
    constexpr float TO_KESRA = -90;
    return withStillPart(sideTalk(GESTURE, TO_KESRA));
}
const ClipContent _gClips[] = {
    {"_gSaltreachNightWaterHolePlayerAskClip", _hers<SideGesture::TALKS>},
    {"_gSaltreachNightWaterHolePlayerListenClip", _hers<SideGesture::STANDS>},
    {"_gSaltreachNightWaterHolePlayerAnswerClip", _hers<SideGesture::EXPLAINS>},
    {"_gSaltreachNightWaterHolePlayerNodClip", _hers<SideGesture::NODS>},
    {"_gSaltreachNightWaterHoleDarroTalkClip", _his<SideGesture::TALKS>},
    {"_gSaltreachNightWaterHoleDarroPointClip", _his<SideGesture::POINTS>},
    {"_gSaltreachNightWaterHoleDarroExplainClip", _his<SideGesture::EXPLAINS>},
    {"_gSaltreachNightWaterHoleDarroNodClip", _his<SideGesture::NODS>},
};

/// By the driveway's door, and where she and Darro have come from the tank.
std::vector<SavedGame> _makeGames() {
    constexpr GameLocationKey WITH_DARRO =
        placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, {.warp = 3, .variant = 10});
    // Both games with Darro share these flags; the first adds one more to them by flagsAfter.
    const SavedFlags parting = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_SEWERS_AND_WATER_HOLE},
                                GAME_FLAG_UNDERPASS_SWITCH_1};
    return {{.card = "story",
             .name = "water hole by day",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachWaterHole, {.view = 8}),
             .flags = {GAME_FLAG_UNDERPASS_SWITCH_1}},
            {.card = "story",
             .name = "water hole by night",
             .location = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, {.view = 8}),
             .flags = {GAME_FLAG_UNDERPASS_SWITCH_1}},
            {.card = "soldier",
             .name = "Darro leaves her at the water hole",
             .location = WITH_DARRO,
             .flags = flagsAfter(parting, {GAME_FLAG_BURNER_DEFEATED})},
            {.card = "soldier",
             .name = "he leaves her after the burner",
             .location = WITH_DARRO,
             .flags = parting}};
}
const SavedGameContent _gGames(_makeGames);

/// The hatch doesn't open; by night it does, once the water is gone.
const SoundBankContent _gSoundsByDay([] {
    using namespace sounds;
    return roomSounds(STAGE_SALTREACH, area::SaltreachWaterHole,
                      {{4, clang(140, 500) + later(180, growl(80, 400))}, {5, splash(300)}});
});
// Sound 4, the hatch that stays shut, is the same as by day and has to be changed in both banks.
// The splash, 5, is the day's alone, and the opening hatch, 7, the night's.
const SoundBankContent _gSoundsByNight([] {
    using namespace sounds;
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole,
                      {{4, clang(140, 500) + later(180, growl(80, 400))},
                       {7, clang(180, 600) + later(300, whoosh(300, 900, 700))}});
});

} // namespace
