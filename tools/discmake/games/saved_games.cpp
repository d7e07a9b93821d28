// The saved games of the first chapter, and those that are for no place alone.
#include "discmake/games/saved_games.h"

#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/meridane/meridane_areas.h"

namespace {

/// By the cafeteria's door, with the rats to her left.
constexpr GameLocationKey HALLWAY = placeIn(STAGE_MERIDANE, area::MeridaneHallway, {.view = 2, .warp = 2});
/// By the forked road's door.
constexpr GameLocationKey OBSERVATORY =
    placeIn(STAGE_MERIDANE, area::MeridaneObservatory, {.view = 2, .warp = 2});
// The same door as OBSERVATORY, warp 2 and view 2, but with roomState 2 and variant 3. It goes
// with BOTH_LOCKS_OPEN; once that game is loaded, areaSyncLocationVariant must still leave variant
// 3, or the test reports another room or variant.
constexpr GameLocationKey OBSERVATORY_WITH_BATS =
    placeIn(STAGE_MERIDANE, area::MeridaneObservatory, {.view = 2, .roomState = 2, .warp = 2, .variant = 3});
/// By the promenade's door.
constexpr GameLocationKey BRIDGE = placeIn(STAGE_MERIDANE, area::MeridaneBridge, {.view = 7});
// Seen from the same view 7 as BRIDGE; roomState 2 sets it apart. It goes with
// GAME_FLAG_MERIDANE_BRIDGE_PROGRESS at 3, while the game at BRIDGE has 2.
constexpr GameLocationKey RAISED_BRIDGE =
    placeIn(STAGE_MERIDANE, area::MeridaneBridge, {.view = 7, .roomState = 2});
/// Where the telephone is.
constexpr GameLocationKey SQUARE = placeIn(STAGE_MERIDANE, area::MeridaneSquare, {.view = 3, .warp = 3});
/// Where the story begins.
constexpr GameLocationKey PLAZA = placeIn(STAGE_MERIDANE, area::MeridanePlaza);
/// In the lift, and where she goes from there.
constexpr GameLocationKey WEST_ELEVATOR_HALL =
    placeIn(STAGE_MERIDANE, area::MeridaneWestElevatorHall, {.view = 3});
// Warp 7 and view 9, where SQUARE has 3 and 3: this game starts with IN_TOWER, before the flag of
// the telephone's scene is set.
constexpr GameLocationKey SQUARE_AT_FIRST =
    placeIn(STAGE_MERIDANE, area::MeridaneSquare, {.view = 9, .warp = 7});
constexpr GameLocationKey EAST_ELEVATOR_HALL =
    placeIn(STAGE_MERIDANE, area::MeridaneEastElevatorHall, {.view = 4});

/// By the hallway's door.
constexpr GameLocationKey SECURITY_ROOM = placeIn(STAGE_MERIDANE, area::MeridaneSecurityRoom, {.view = 3});
/// By the bridge's door.
constexpr GameLocationKey FIRE_ESCAPE = placeIn(STAGE_MERIDANE, area::MeridaneFireEscape, {.view = 6});

/// At the top of the stairs.
constexpr GameLocationKey LANDING_PAD =
    placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 2});

/// By the patio's door.
constexpr GameLocationKey CAFETERIA =
    placeIn(STAGE_MERIDANE, area::MeridaneCafeteria, {.view = 2, .roomState = 4});

/// As she first comes in, through the patio's door.
constexpr GameLocationKey CAFETERIA_AT_FIRST = placeIn(STAGE_MERIDANE, area::MeridaneCafeteria, {.view = 2});
/// By the square's door.
constexpr GameLocationKey PATIO = placeIn(STAGE_MERIDANE, area::MeridanePatio);

/// By the cafeteria's.
constexpr GameLocationKey PATIO_LATER =
    placeIn(STAGE_MERIDANE, area::MeridanePatio, {.roomState = 3, .warp = 3, .variant = 2});

/// By the hallway's door.
constexpr GameLocationKey FOUNTAIN = placeIn(STAGE_MERIDANE, area::MeridaneFountain, {.variant = 2});
/// By the fountain's door.
constexpr GameLocationKey FORKED_ROAD = placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.variant = 3});

/// By the observatory's stairs.
constexpr GameLocationKey PROMENADE = placeIn(STAGE_MERIDANE, area::MeridanePromenade, {.view = 2});

/// Where Ostrane strikes, and where she is called afterwards.
constexpr GameLocationKey SANCTUARY =
    placeIn(STAGE_MERIDANE, area::MeridaneSanctuary, {.view = 2, .warp = 3});
// The game here has ORSK_HAS_CALLED, with the sanctuary's route progress at 5; the one in
// SANCTUARY has ON_PROMENADE, where it is still 4.
constexpr GameLocationKey ROOF_GARDEN =
    placeIn(STAGE_MERIDANE, area::MeridaneRoofGarden, {.view = 5, .warp = 2});

/// Where a new game goes on, and where the office's door leads.
constexpr GameLocationKey CAR_PARK = placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 6});
// The same area as CAR_PARK at a later time, with its own view, roomState, warp and variant.
// TOWER_OVER with prizes on top has the flags for this one, GALLERY_KNOWN with prizes those for
// CAR_PARK.
constexpr GameLocationKey CAR_PARK_AFTER_TOWER =
    placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 5, .roomState = 3, .warp = 3, .variant = 2});

/// By the car park's door, and where a new game begins.
constexpr GameLocationKey GALLERY = placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.view = 3});
// The cleared game begins here, by warp 7. The two gallery games that have flags use GALLERY
// instead, with view 3 and no warp named.
constexpr GameLocationKey GALLERY_AT_FIRST = placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.warp = 7});

/// With others than usual.
constexpr GameLocationKey _variant(GameLocationKey location, u8 variant) {
    // The location is a copy, so the constant handed in stays as it is. View, warp and roomState
    // are kept: _variant(FORKED_ROAD, 8) turns variant 3 into 8 and nothing else. The test wants
    // the same variant back after the game is loaded.
    location.variant = variant;
    return location;
}

/// Where a ride ends.
constexpr GameLocationKey _byWarp(GameLocationKey location, u8 warp, u8 view) {
    // The warp comes before the view here, unlike in the places above, and as both are u8 the
    // compiler won't notice a swap. _byWarp(OBSERVATORY, 4, 1) starts at warp 4 with view 1;
    // roomState and variant stay those of OBSERVATORY.
    location.warp = warp;
    location.view = view;
    return location;
}

// The braces make a list of one flag, not a list of that length, and the flag gets StoryFlag's
// default value 1. The four games with Darro share this list and differ in companionVariant, from
// 1 to 4.
const SavedFlags DARRO = {GAME_FLAG_COMPANION_1_SCHEDULE};

// Here a chain begins: the lists below add to it step by step, and a flag that is named again
// takes its new value. They are built in the order in which they stand, so a list has to come
// after the one it starts from. A flag without a value beside it is 1.
const SavedFlags IN_TOWER = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_TOWER},
                             GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS,
                             GAME_FLAG_STORY_DIALOGUE_INDEX};
// The dialogue index goes from 1 to 2, and the telephone's flag is added at 1. The chapter and the
// patio's progress are carried over from IN_TOWER.
const SavedFlags TELEPHONE_HEARD = flagsAfter(
    IN_TOWER, {GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN, {GAME_FLAG_STORY_DIALOGUE_INDEX, 2}});
// The patio's progress jumps from 1 to 4 and stays there for the rest of the chain. The
// cafeteria's door starts at 1, which the next list raises to 3.
const SavedFlags SOLDIER_FOUND = flagsAfter(TELEPHONE_HEARD, {{GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 4},
                                                              GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE});
// The cafeteria's route starts at 1, its door goes from 1 to 3 and the dialogue index from 2 to 3.
// The game at CAFETERIA_AT_FIRST begins with these.
const SavedFlags HAS_CAFETERIA_KEY =
    flagsAfter(SOLDIER_FOUND, {GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS,
                               {GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 3},
                               {GAME_FLAG_STORY_DIALOGUE_INDEX, 3}});
// The route goes from 1 to 2 and the dialogue index from 3 to 4, while the call state appears with
// 1. PATIO_LATER, with its variant 2, belongs to this moment.
const SavedFlags CAFETERIA_OVER =
    flagsAfter(HAS_CAFETERIA_KEY, {{GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 2},
                                   GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE,
                                   {GAME_FLAG_STORY_DIALOGUE_INDEX, 4}});
// A single flag parts this from CAFETERIA_OVER. The call from the square begins with it, in
// variant 2 of SQUARE.
const SavedFlags AMBUSH_OVER = flagsAfter(CAFETERIA_OVER, {GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN});
// The route is now 3, and the call state leaps from 1 to 4. The dialogue index isn't touched: it
// remains 4 until SANCTUARY_SEEN.
const SavedFlags HAS_TELEPHONED = flagsAfter(AMBUSH_OVER, {{GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 3},
                                                           {GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE, 4}});
// Both the fountain and the security room with the blue key begin with this list, so a change here
// moves the two of them.
const SavedFlags ROAD_PASSED = flagsAfter(HAS_TELEPHONED, {GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED});
// The route goes from 3 to 5, the sanctuary's progress starts at 2 and the panel's keys at 1.
// ON_PROMENADE and SANCTUARY_SEEN both branch off from here.
const SavedFlags ESCALATOR_RUNS = flagsAfter(ROAD_PASSED, {{GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 5},
                                                           {GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 2},
                                                           GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS});
// A side branch, since SANCTUARY_SEEN starts from ESCALATOR_RUNS and not from here. Nothing is
// lost by that: the one flag changed here, to 4, is set to 5 there anyway.
const SavedFlags ON_PROMENADE =
    flagsAfter(ESCALATOR_RUNS, {{GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 4}});
// The sanctuary's progress goes from 2 to 5, the bridge's starts at 2 and the dialogue index goes
// from 4 to 5. The panel's keys are still 1, so the game with caterpillars on the forked road adds
// its own 3.
const SavedFlags SANCTUARY_SEEN =
    flagsAfter(ESCALATOR_RUNS, {{GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 5},
                                {GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 2},
                                {GAME_FLAG_STORY_DIALOGUE_INDEX, 5}});
// Two flags are added at 1 and none is changed, so the bridge's progress is still 2 and the
// panel's keys are still 1 when the roof garden's game begins.
const SavedFlags ORSK_HAS_CALLED =
    flagsAfter(SANCTUARY_SEEN, {GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE,
                                GAME_FLAG_MERIDANE_OBSERVATORY_FORKED_ROAD_RIDE_SEEN});
// The end of the chain: the bridge goes from 2 to 3, the panel's keys from 1 to 3, and one flag is
// added. The fire escape and the landing pad share it.
const SavedFlags BRIDGE_PASSED =
    flagsAfter(ORSK_HAS_CALLED, {{GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 3},
                                 {GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 3},
                                 GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT});
// Written out in full instead of derived, so a change in the chain above doesn't reach it. Its
// values are those of SANCTUARY_SEEN, without the dialogue index, the ambush, the fountain's road
// and the bridge's progress. The ride up to the observatory puts the sanctuary's progress back
// from 5 to 3.
const SavedFlags SHORT_CUT_OPEN = {
    {GAME_FLAG_STORY_CHAPTER, CHAPTER_TOWER},         {GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 5},
    {GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 5}, {GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 3},
    {GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 4},  GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS,
    {GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE, 4},     GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN};
// The bridge's progress is added at 2, and the panel's keys go from 1 to 3. The game at the last
// door takes the bridge on to 3 by itself.
const SavedFlags BOTH_LOCKS_OPEN =
    flagsAfter(SHORT_CUT_OPEN,
               {{GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 2}, {GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 3}});

// Counted from the first prize's flag: that one, + 1, + 2. The games give it the value 2, which
// fits into one flag and leaves the next prize's alone.
constexpr s32 THIRD_PRIZE = GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST + 2;
// Both scenes of the gallery are behind her. The game where Tobrin telephones lists the intro's
// flag alone, so the control room's scene is not yet marked as seen.
const SavedFlags GALLERY_KNOWN = {GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN,
                                  GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN};
/// Without what the desert changes at once.
const SavedFlags TOWER_BEHIND_HER =
    flagsAfter(GALLERY_KNOWN, {{GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 5},
                               {GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 5},
                               {GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 3},
                               GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT});
// Adds the two flags that TOWER_BEHIND_HER leaves out, the chapter and the dialogue index, here 7.
// Whoever starts from flagsAfterTower() gets neither of them.
const SavedFlags TOWER_OVER = flagsAfter(
    TOWER_BEHIND_HER, {{GAME_FLAG_STORY_CHAPTER, CHAPTER_TOWER}, {GAME_FLAG_STORY_DIALOGUE_INDEX, 7}});

// These become names of folders, and savedGames() sorts by them as text, so "creatures" comes
// before "weapons" whatever the order here. The 26 games under WEAPONS are more than the 15 that
// the test allows on one card, so they go on in "weapons_2".
constexpr const char *WEAPONS = "weapons", *STORY = "story", *SOLDIER = "soldier", *CREATURES = "creatures",
                     *VERMIN = "vermin", *TOWER = "tower", *ROADS = "roads", *HEADQUARTERS = "headquarters";

// clang-format off
const SavedGame _gSavedGames[] = {
    {WEAPONS, "M93R", HALLWAY, INVENTORY_ITEM_M93R},
    {WEAPONS, "P08", HALLWAY, INVENTORY_ITEM_P08},
    {WEAPONS, "P08 with the snail drum", HALLWAY, INVENTORY_ITEM_P08_SNAIL_MAGAZINE},
    {WEAPONS, "M950", HALLWAY, INVENTORY_ITEM_M950},
    {WEAPONS, "P229", HALLWAY, INVENTORY_ITEM_P229},
    {WEAPONS, "Mongoose", HALLWAY, INVENTORY_ITEM_MONGOOSE},
    {WEAPONS, "grenade pistol", HALLWAY, INVENTORY_ITEM_GRENADE_PISTOL},
    {WEAPONS, "MM1", HALLWAY, INVENTORY_ITEM_MM1},
    {WEAPONS, "PA3", HALLWAY, INVENTORY_ITEM_PA3},
    {WEAPONS, "SP12", HALLWAY, INVENTORY_ITEM_SP12},
    {WEAPONS, "AS12", HALLWAY, INVENTORY_ITEM_AS12},
    {WEAPONS, "M249", HALLWAY, INVENTORY_ITEM_M249},
    {WEAPONS, "MP5A5", HALLWAY, INVENTORY_ITEM_MP5A5},
    {WEAPONS, "MP5A5 +1", HALLWAY, INVENTORY_ITEM_MP5A5_PLUS_1},
    {WEAPONS, "MP5A5 +2", HALLWAY, INVENTORY_ITEM_MP5A5_PLUS_2},
    {WEAPONS, "M4A1", HALLWAY, INVENTORY_ITEM_M4A1_RIFLE},
    {WEAPONS, "M4A1 +1", HALLWAY, INVENTORY_ITEM_M4A1_PLUS_1},
    {WEAPONS, "M4A1 +2", HALLWAY, INVENTORY_ITEM_M4A1_PLUS_2},
    {WEAPONS, "M4A1 with the hammer", HALLWAY, INVENTORY_ITEM_M4A1_HAMMER},
    {WEAPONS, "M4A1 with the bayonet", HALLWAY, INVENTORY_ITEM_M4A1_BAYONET},
    {WEAPONS, "M4A1 with the launcher", HALLWAY, INVENTORY_ITEM_M4A1_GRENADE},
    {WEAPONS, "M4A1 with the pyke", HALLWAY, INVENTORY_ITEM_M4A1_PYKE},
    {WEAPONS, "M4A1 with the javelin", HALLWAY, INVENTORY_ITEM_M4A1_JAVELIN},
    {WEAPONS, "tonfa baton", HALLWAY, INVENTORY_ITEM_TONFA_BATON},
    {WEAPONS, "gunblade", HALLWAY, INVENTORY_ITEM_GUNBLADE},
    {WEAPONS, "hypervelocity", HALLWAY, INVENTORY_ITEM_HYPERVELOCITY},
    {.card = SOLDIER, .name = "Darro with his P229", .location = HALLWAY, .flags = DARRO, .companionVariant = 1},
    {.card = SOLDIER, .name = "Darro with his MM1", .location = HALLWAY, .flags = DARRO, .companionVariant = 2},
    {.card = SOLDIER, .name = "Darro with his M950", .location = HALLWAY, .flags = DARRO, .companionVariant = 3},
    {.card = SOLDIER, .name = "Darro with his M4A1", .location = HALLWAY, .flags = DARRO, .companionVariant = 4},
    {.card = SOLDIER, .name = "Brask", .location = HALLWAY, .flags = {{GAME_FLAG_COMPANION_2_SCHEDULE, 2}}},
    {.card = SOLDIER, .name = "Yrel", .location = HALLWAY, .flags = {GAME_FLAG_COMPANION_3_SCHEDULE}},
    {.card = STORY, .name = "10,000 EXP, to be spent", .location = HALLWAY,
     .items = {INVENTORY_ITEM_TONFA_BATON, INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_RIFLE_CLIP_HOLDER,
               INVENTORY_ITEM_BELT_POUCH, INVENTORY_ITEM_STIM, INVENTORY_ITEM_PENICILLIN},
     .powers = 1, .exp = 10000, .bp = 10000},
    {.card = STORY, .name = "an odd stranger lies in the lounge", .location = _variant(HALLWAY, 2),
     .items = {INVENTORY_ITEM_SP12}},
    {.card = STORY, .name = "an odd stranger among rats", .location = _variant(HALLWAY, 4),
     .items = {INVENTORY_ITEM_SP12}},
    {.card = STORY, .name = "a cleared game", .location = GALLERY_AT_FIRST, .exp = 70000, .bp = 5000, .isCleared = true},
    {.card = HEADQUARTERS, .name = "the gallery, where Tobrin telephones", .location = GALLERY, .flags = {GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN}},
    {.card = HEADQUARTERS, .name = "the gallery, with all courses", .location = GALLERY, .flags = GALLERY_KNOWN},
    {.card = TOWER, .name = "the plaza before the tower", .location = PLAZA},
    {.card = TOWER, .name = "west elevator hall", .location = WEST_ELEVATOR_HALL},
    {.card = TOWER, .name = "the square, where a telephone rings", .location = SQUARE_AT_FIRST,
     .flags = IN_TOWER},
    {.card = TOWER, .name = "a soldier on the patio", .location = PATIO, .flags = TELEPHONE_HEARD},
    {.card = TOWER, .name = "east elevator hall", .location = EAST_ELEVATOR_HALL,
     .flags = SOLDIER_FOUND},
    {.card = TOWER, .name = "the cafeteria", .location = CAFETERIA_AT_FIRST,
     .flags = HAS_CAFETERIA_KEY},
    {.card = TOWER, .name = "the patio, where two leap down", .location = PATIO_LATER,
     .flags = CAFETERIA_OVER},
    {.card = TOWER, .name = "a call from the square", .location = _variant(SQUARE, 2),
     .flags = AMBUSH_OVER},
    {.card = TOWER, .name = "the security room, with the blue key", .location = SECURITY_ROOM,
     .items = {INVENTORY_COLLECTION_ID_BLUE_KEY},
     .flags = ROAD_PASSED},
    {.card = TOWER, .name = "the security room, with the red key", .location = SECURITY_ROOM,
     .items = {INVENTORY_COLLECTION_ID_RED_KEY},
     .flags = SANCTUARY_SEEN},
    {.card = TOWER, .name = "the fire escape", .location = FIRE_ESCAPE, .weapon = INVENTORY_ITEM_M4A1_RIFLE,
     .items = {INVENTORY_ITEM_STIM},
     .flags = BRIDGE_PASSED},
    {.card = TOWER, .name = "a ride up to the observatory", .location = _byWarp(OBSERVATORY, 4, 1),
     .flags = flagsAfter(SHORT_CUT_OPEN, {{GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 3}})},
    {.card = TOWER, .name = "a ride back to the observatory", .location = _byWarp(OBSERVATORY, 3, 5),
     .flags = SHORT_CUT_OPEN},
    {.card = TOWER, .name = "bats over the observatory", .location = OBSERVATORY_WITH_BATS, .items = {INVENTORY_ITEM_SP12},
     .flags = BOTH_LOCKS_OPEN},
    {.card = TOWER, .name = "the bridge lies in the water", .location = BRIDGE, .items = {INVENTORY_ITEM_SP12},
     .flags = BOTH_LOCKS_OPEN},
    {.card = TOWER, .name = "the last door", .location = RAISED_BRIDGE, .items = {INVENTORY_ITEM_SP12},
     .flags = flagsAfter(BOTH_LOCKS_OPEN, {{GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 3}})},
    {.card = ROADS, .name = "the forked road, after the call", .location = FORKED_ROAD,
     .flags = HAS_TELEPHONED},
    {.card = ROADS, .name = "the fountain", .location = FOUNTAIN,
     .flags = ROAD_PASSED},
    {.card = ROADS, .name = "the escalator to the observatory", .location = FORKED_ROAD,
     .flags = ESCALATOR_RUNS},
    {.card = ROADS, .name = "a mossback on the promenade", .location = PROMENADE,
     .weapon = INVENTORY_ITEM_M4A1_RIFLE, .items = {INVENTORY_ITEM_STIM},
     .flags = ON_PROMENADE},
    {.card = ROADS, .name = "caterpillars leap into the forked road", .location = _variant(FORKED_ROAD, 8),
     .weapon = INVENTORY_ITEM_M4A1_RIFLE, .items = {INVENTORY_ITEM_STIM},
     .flags = flagsAfter(SANCTUARY_SEEN, {{GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 3}})},
    {.card = ROADS, .name = "Ostrane in the sanctuary", .location = SANCTUARY,
     .flags = ON_PROMENADE},
    {.card = ROADS, .name = "a call from the roof garden", .location = ROOF_GARDEN,
     .weapon = INVENTORY_ITEM_M4A1_RIFLE, .items = {INVENTORY_ITEM_STIM},
     .flags = ORSK_HAS_CALLED},
    {.card = ROADS, .name = "Ostrane on the landing pad", .location = LANDING_PAD,
     .weapon = INVENTORY_ITEM_M4A1_GRENADE, .items = {INVENTORY_ITEM_STIM, INVENTORY_ITEM_PENICILLIN},
     .flags = BRIDGE_PASSED,
     .powers = 1},
    {.card = ROADS, .name = "the car park, where prizes wait", .location = CAR_PARK,
     .flags = flagsAfter(GALLERY_KNOWN, {{GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST, 2}, {THIRD_PRIZE, 2}}), .bp = 5000},
    {.card = ROADS, .name = "the car park after the tower", .location = CAR_PARK_AFTER_TOWER,
     .flags = flagsAfter(TOWER_OVER, {{GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST, 2},
                                   {GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_LAST, 2}}),
     .bp = 5000},
    {.card = CREATURES, .name = "grinning strangers", .location = OBSERVATORY, .items = {INVENTORY_ITEM_SP12}},
    savedFight(CREATURES, "a horned stranger in the observatory", _variant(OBSERVATORY, 10), INVENTORY_ITEM_M4A1_RIFLE),
    savedFight(CREATURES, "a second odd stranger in the observatory", _variant(OBSERVATORY, 11), INVENTORY_ITEM_M4A1_RIFLE),
    savedFight(CREATURES, "a rook golem in the cafeteria", _variant(CAFETERIA, 7), INVENTORY_ITEM_M4A1_RIFLE),
    savedFight(CREATURES, "bone sucklers in the cafeteria", _variant(CAFETERIA, 5), INVENTORY_ITEM_M93R),
    savedFight(CREATURES, "blood sucklers in the observatory", _variant(OBSERVATORY, 14), INVENTORY_ITEM_M93R),
    savedFight(CREATURES, "mind sucklers at the forked road", _variant(FORKED_ROAD, 15), INVENTORY_ITEM_SP12),
    savedFight(CREATURES, "a sucklerceph at the forked road", _variant(FORKED_ROAD, 21), INVENTORY_ITEM_M93R),
    savedFight(VERMIN, "caterpillars at the forked road", _variant(FORKED_ROAD, 4), INVENTORY_ITEM_M93R),
    savedFight(VERMIN, "maggots at the forked road", _variant(FORKED_ROAD, 13), INVENTORY_ITEM_M93R),
    savedFight(VERMIN, "scorpions at the forked road", _variant(FORKED_ROAD, 12), INVENTORY_ITEM_M4A1_RIFLE),
    savedFight(VERMIN, "bats at the forked road", _variant(FORKED_ROAD, 14), INVENTORY_ITEM_SP12),
    savedFight(VERMIN, "black beetles at the forked road", _variant(FORKED_ROAD, 16), INVENTORY_ITEM_SP12),
    savedFight(VERMIN, "mossbacks at the fountain", _variant(FOUNTAIN, 2), INVENTORY_ITEM_M4A1_RIFLE),
};
// clang-format on

std::vector<SavedGame> _makeGames() {
    // The table is const, so this copies it. savedGames() then moves the games out of the copy,
    // and the table stays whole.
    return {std::begin(_gSavedGames), std::end(_gSavedGames)};
}
// Only the function is handed over here. It runs at the first call of savedGames(), when the flags
// and the table above are complete, provided that nobody calls that during static initialisation.
const SavedGameContent _gGames(_makeGames);

} // namespace

// The reference lasts as long as the program, but the list behind it is built during this file's
// static initialisation. Call it from within a maker function: a constant in another file may be
// initialised earlier and would read a list that isn't built yet.
const SavedFlags& flagsAfterTower() {
    return TOWER_BEHIND_HER;
}
