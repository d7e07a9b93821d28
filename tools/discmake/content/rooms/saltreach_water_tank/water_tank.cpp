// The water tank: a deck high above the town, where somebody has lived for a while. The mechanism that opens
// the court below stands on a machine house.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/shapes.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_water_tank/water_tank_plan.h"
#include "discmake/content/rooms/saltreach_water_tower/tower_court.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// The values travel as parameter0 of the room's actions, so whatever answers them has to count in
// the same order. By night 3 and 4 have changed places.
enum Action : u8 { ACTION_SHOT = 1, ACTION_DARRO, ACTION_CLIMB_UP, ACTION_CLIMB_DOWN };
// CAPTION_DRUM is 6, then the number shared with the night follows, and CAPTIONS is one more than
// that. TANK_CAPTION_MECHANISM therefore has to stay above 6: a lower one would clash with a
// caption here and make the list too short.
enum Caption : u8 {
    CAPTION_SHOT = 2,
    CAPTION_MEETING,
    CAPTION_TOWN,
    CAPTION_BED,
    CAPTION_DRUM,
    CAPTION_MECHANISM = TANK_CAPTION_MECHANISM,
    CAPTIONS,
};
// --- What is said

CaptionText _says(CaptionSpeaker who, std::string_view text, u8 view = 0) {
    // Lines of a scene get cue 1 through this helper. The captions for looking at something are
    // written out below and leave the cue at its default.
    return {.text = text, .speaker = who, .cue = 1, .view = view};
}
// A caption without words that stays for at least the given frames. It serves to hold a view or to
// change to another while nobody speaks.
CaptionText _silence(u8 view, u8 frames) {
    return {.text = "", .cue = 1, .view = view, .minFrames = frames};
}

void _addTexts(RoomPlan& room) {
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_SHOT,
        {_says(CAPTION_KESRA, "Somebody has been here today."), _silence(0, 10),
         _says(CAPTION_KESRA, "A rifle. And whoever has it doesn't miss\nby chance."), _silence(0, 1)});
    // The view goes from Darro to the railing and the town, then back to him for 40 frames so that
    // the two have time to return. The last, wordless caption leaves on VIEW_SOUTH after a single
    // frame. One of her lines is written out and not passed through _says, so it has no cue.
    say(room, CAPTION_MEETING,
        {_says(CAPTION_DARRO, "Well, well. The lady from room 6.", VIEW_DARRO),
         _says(CAPTION_KESRA, "You shot at me."), //
         _says(CAPTION_DARRO, "At a bottle. I was afraid to hit you."),
         _says(CAPTION_DARRO, "My apologies. What comes up here has\nclaws, as a rule."),
         _says(CAPTION_DARRO, "You hunt them. Has Brin sent you?"),
         _says(CAPTION_KESRA, "And who has sent you?"),
         _says(CAPTION_DARRO, "A client. I look for people who got lost.\nCome, from here one sees it all."),
         _says(CAPTION_DARRO, "The main street. Nobody has walked there\nfor a week.", VIEW_RAILING),
         _says(CAPTION_DARRO,
               "That is the garage. Dunmo lives in the junk\nyard behind it, and knows the desert.",
               VIEW_TOWN),
         _silence(VIEW_DARRO, 40), // they come back
         {.text = "He doesn't let me through.", .speaker = CAPTION_KESRA},
         _says(CAPTION_DARRO, "Then come from the other side. The breezeway\nbelow us leads to the factory."),
         _says(CAPTION_DARRO,
               "The switch on the machine house opens the\ncourt for good. Whoever finds something\n"
               "tells the other?"),
         _says(CAPTION_KESRA, "If you call out first, next time."),
         _silence(VIEW_SOUTH, 1)});
    say(room, CAPTION_TOWN,
        {{.text = "The garage, the junk yard behind it, and the\nfactory on the left.",
          .speaker = CAPTION_KESRA,
          .view = VIEW_TOWN}});
    say(room, CAPTION_BED,
        {{.text = "A bedroll, and cartridges in a row. He has\ntime.", .speaker = CAPTION_KESRA}});
    say(room, CAPTION_DRUM,
        {kesraSays("A drum on a hook, and rain water below it.\nOne could live on that.")});
    // Two captions share the number and are told apart by their key: 0 asks, 1 only says that it
    // is locked. The night has just the second, with the same words.
    say(room, CAPTION_MECHANISM,
        {{.text = "It moves the block in the court. And here\none can lock it.\n"
                  "[10:Open it for good] [9:Not yet]",
          .key = 0,
          .speaker = CAPTION_KESRA},
         {.text = "It is locked. The block stays out.", .key = 1, .speaker = CAPTION_KESRA}});
}

// --- Where something happens

void _addActions(RoomPlan& room) {
    // For places that act as soon as she walks in. No facing is set, so it doesn't matter from
    // where she comes.
    const auto strip = [&room](PlanPoint middle, float width, float depth, Action action) {
        room.actions.push_back({.middle = middle,
                                .width = width,
                                .depth = depth,
                                .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                                .parameter0 = action});
    };
    // Both lie right across her way to the ladder, and away from where she looks at something: whoever stands
    // on them can't use anything.
    strip({2500, 1100}, 3000, 500, ACTION_SHOT);
    // It covers x 1300 to 2100 and z -3750 to -750. The deck ends at z -3700 here, so nobody slips
    // past at that end.
    strip({1700, -2250}, 800, 3000, ACTION_DARRO);
    addTankActions(room, {.foot = ACTION_CLIMB_UP, .top = ACTION_CLIMB_DOWN});
    constexpr s32 NORTH = 0;
    // The same place as by night, where another text stands under its own CAPTION_BED. Move both
    // together with the bedroll.
    addLook(room, {BED.x - 200, BED.z - 700}, 1000, 600, CAPTION_BED, NORTH);
    addLook(room, {2300, -2600}, 900, 700, CAPTION_TOWN, 1536);
    // The drum hangs at (3000, -1240) over a trough of radius 460. The area reaches 950 to either
    // side in x, so there is room to stand beside the trough and still be within it.
    addLook(room, {2900, -1240}, 1900, 1700, CAPTION_DRUM);
}

// --- By day

/// The two ways along which Darro leads her
void _addWays(RoomPlan& room) {
    // 52 places, 32 apart. The first is the start itself, so the last lies 51 * 32 = 1632 from it.
    constexpr s32 STEPS = 52, PACE = 32;
    const auto way = [](PlanPoint from, s32 x, s32 z) {
        std::vector<SVECTOR> places;
        for (s32 step = 0; step != STEPS; step++) {
            // Heights count downwards in these records, so the deck, which is TOWN_BELOW above the
            // town, becomes a negative y. x and z are factors of the pace: 1, 0 or -1 for a way
            // along an axis.
            places.push_back(shortVector(static_cast<s32>(from.x) + x * PACE * step, -TOWN_BELOW,
                                         static_cast<s32>(from.z) + z * PACE * step));
        }
        return discRecords(places);
    };
    // The beginning that both table names share. The full names are joined from it, so it has to
    // be spelled just as the tables are called.
    const std::string key = "room/saltreach_water_tank/_gSaltreachWaterTankPlayer";
    // Runs from z -650 to -2282 while x stays at -2250.
    room.tables[key + "FirstLegPositions"] = way({-2250, -650}, 0, -1);
    // Runs from x -900 to 732 while z stays at -2750.
    room.tables[key + "SecondLegPositions"] = way({-900, -2750}, 1, 0);
}

/// One lamp shines beside the mechanism once it has been used, another in the court until then.
void _addLamps(RoomPlan& room) {
    constexpr u8 BATCH_USED = 3, BATCH_SHUT = 1;
    constexpr Finish GREEN = {.pattern = Pattern::GLOW, .color = color(110, 240, 140)},
                     RED = {.pattern = Pattern::GLOW, .color = color(240, 60, 40)};
    // It sits on the dark pane that addHouse puts on the mechanism. The pane is 250 wide and 170
    // high, the lamp 210 and 130, which leaves a rim of 20 all round. Its middle is 15 further
    // forward, so it isn't swallowed by the pane. Move both together.
    room.props.push_back(
        block(MECHANISM.x - 210, MECHANISM.z - 150, 210, 40, 130, GREEN,
              {.above = HOUSE_HEIGHT + 940, .blocks = false, .coverIn = VIEW_ROOF, .batch = BATCH_USED}));
    // Beside the gap, where the block comes out
    room.props.push_back(
        globe(3360, -1250, 110, RED,
              {.above = 2230 - TOWN_BELOW, .blocks = false, .coverIn = VIEW_COURT, .batch = BATCH_SHUT}));
    coverCourtsBlock(room, VIEW_COURT, TOWN_BELOW);
}

RoomPlan _byDay() {
    RoomPlan room = tankPlan(STAGE_SALTREACH);
    // This sets room.lamps anew and drops what was in the list, so a light of the room's own has
    // to be added after it. _addLamps adds only glowing props.
    addSun(room);
    _addTexts(room);
    _addActions(room);
    _addWays(room);
    _addLamps(room);
    constexpr u16 KIND_SALOON_KEY = INVENTORY_COLLECTION_ID_SALOON_KEY;
    // The key lies at the crate that addCamp builds around KEY_AT. The medicine stands 100 before
    // the middle of its box, whose front is at 80, so it isn't inside the box. Crate and box are
    // built by day only, like these things.
    addThings(room, {{.number = 8,
                      .kind = KIND_SALOON_KEY,
                      .at = KEY_AT,
                      .text = "A key with a brass tag: \"Saloon\".",
                      .reach = 700},
                     {.number = 9,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = {MEDICINE.x, MEDICINE.z + 100},
                      .text = "Medicine.",
                      .reach = 450}});
    room.hints = {
        {OBJECTIVE_WATER_TANK_REACHED,
         "Dunmo lives behind his garage. Get into the\nfactory by the breezeway, below the tower."}};
    return room;
}
const RoomContent _gByDay(_byDay);

// --- What hangs there, and what is heard

Figure _drum() {
    constexpr u32 PAINT = metal(176, 70, 46), BAND = metal(206, 196, 170), VANE = metal(120, 116, 108);
    // The shell is a row of rings along y: radius 165 at the ends, 180 in the middle. The first
    // and last rings have radius 0 and close the ends. The band has radius 185 and so stands out
    // by 5, or it would vanish in the shell. Four vanes sit a quarter turn apart.
    Solid drum = joined({tube({{{0, -230, 0}, 0, 0},
                               {{0, -230, 0}, 165, 165},
                               {{0, -80, 0}, 180, 180},
                               {{0, 80, 0}, 180, 180},
                               {{0, 230, 0}, 165, 165},
                               {{0, 230, 0}, 0, 0}},
                              PAINT, {.sides = 12}),
                         tube({{{0, -45, 0}, 185, 185}, {{0, 45, 0}, 185, 185}}, BAND, {.sides = 12}),
                         box({0, 0, 215}, {10, 130, 45}, VANE), box({0, 0, -215}, {10, 130, 45}, VANE),
                         box({215, 0, 0}, {45, 130, 10}, VANE), box({-215, 0, 0}, {45, 130, 10}, VANE)});
    return {{0, {}, std::move(drum)}};
}
// Two names, one maker: a change to _drum shows under both.
const FigureContent _gThings[] = {{"_gSaltreachWaterTankSaltreachNightWaterTankModel00FF8", _drum},
                                  {"_gSaltreachNightWaterTankModel00FF8", _drum}};

/// The block grinds out; the lever; a shot, and glass; a motor; the wind, in three places.
const SoundBankContent _gSoundsByDay([] {
    using namespace sounds;
    // The number before each sound is its place in the bank. Where two sounds are added, the one
    // in later() starts after the other, as the clang of number 4 follows its clack. Number 17
    // refers to 9 and describes no sound of its own, so 9 has to stay in the list.
    return roomSounds(STAGE_SALTREACH, area::SaltreachWaterTank,
                      {{2, growl(70, 1850)},
                       {4, clack(420) + later(160, clang(200, 300))},
                       {6, at(120, shot(1.1f))},
                       {7, later(60, chime(2300, 160)) + later(60, clack(1900))},
                       {8, clang(150, 400) + later(300, growl(58, 1550))},
                       {9, at(36, roar(260, 1.2f))},
                       {17, at(32, like(9, -5))},
                       {18, at(42, roar(420, 1.6f))}});
});

std::vector<SavedGame> _makeGames() {
    // Starts before the meeting: the objective is the one from the motel, the mechanism stands at
    // 1, and no flag says that a scene up here has been seen. The night's game differs in the last
    // two and names a variant.
    return {{.card = "desert",
             .name = "the water tank",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachWaterTank),
             .flags = flagsAfter(flagsAfterTower(),
                                 {{GAME_FLAG_WATER_TOWER_PROGRESS, 2},
                                  {GAME_FLAG_WATER_TOWER_MECHANISM_STATE, 1},
                                  {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_MOTEL_ROOM_6_DARRO_SEEN}})}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
