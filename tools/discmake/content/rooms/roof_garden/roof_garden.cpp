// The roof garden above the sanctuary: beds and trees by night, a pergola in which something hangs, and a
// bomb at the parapet.
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_script.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/room_cameras.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/objectives.h"
#include "main/models/angles.h"
#include "shared/figures/figure.h"
#include "stages/meridane/meridane_areas.h"

namespace {

// The four edges of the roof, 5400 from west to east and 6700 from south to north. The outline,
// the door, the parapet and the bands across the way are all reckoned from them, while the
// furniture and cameras carry their own numbers and don't move along.
constexpr float WEST = -8700, EAST = -3300, SOUTH = -9400, NORTH = -2700;
// Counted upwards here, as all heights of furniture and lamps are. Where a y is written, as for
// figures, cameras and glows, up is negative, so this height becomes -3300 there.
constexpr float PERGOLA = 3300;            // its beams, above the floor
constexpr PlanPoint BOMB = {-4770, -3865}; // the game's code has its light
// The case, the card on it and the spot from which she looks at it all take this point.
// VIEW_CARD_KEY aims at the place with numbers of its own and has to be moved by hand, as
// VIEW_BOMB_NEAR has for the bomb.
constexpr PlanPoint CARD_KEY_AT = {-6300, -3200};
// Stands both in the caption that offers the card and in the object's flagIndex. The two have to
// stay the same number.
constexpr u8 CARD_KEY = 19;

// Numbered from 1 without a gap, because coversOf finds a view's sprites at its number less one.
enum View : u8 {
    VIEW_ALL = 1,
    VIEW_SOLDIER,
    VIEW_PERGOLA,
    VIEW_DOOR,
    VIEW_BOMB,
    VIEW_CARD_KEY,
    VIEW_BOMB_NEAR
};
// Number 3 is left out and no text is set for it. CAPTIONS comes to 7, the length the list needs
// for its highest number, 6.
enum Caption : u8 {
    CAPTION_PARAPET = 1,
    CAPTION_NOTHING_LEFT,
    CAPTION_BOMB = 4,
    CAPTION_TAKE,
    CAPTION_ARRIVAL,
    CAPTIONS
};

constexpr Finish PAVING = {.pattern = Pattern::TILES,
                           .color = color(126, 120, 108),
                           .other = color(60, 66, 56),
                           .size = 620,
                           .gloss = 0.2f};
constexpr Finish TOWER = {
    .pattern = Pattern::TILES, .color = color(144, 130, 108), .other = color(84, 74, 62), .size = 900};
constexpr Finish STEEL = {.color = color(70, 76, 78), .gloss = 0.35f};
constexpr Finish DANGER = {.color = color(176, 132, 30), .gloss = 0.15f};

// --- How it looks

void _furnish(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // A pergola over the way to the door
    for (const float x : {-7700.0f, -4100.0f}) {
        // Four posts, and on each pair of them a beam from -8450 to -5150, which juts out 350
        // beyond the posts' middles at both ends.
        for (const float z : {-5500.0f, -8100.0f}) {
            add(pillar(x, z, 120, PERGOLA, WHITE_MARBLE));
        }
        add(block(x, -6800, 220, 3300, 200, DARK_WOOD, {.above = PERGOLA, .blocks = false}));
    }
    // Six slats, from -8100 to -5600; the next would be at -5100, past the limit. They lie at
    // 3500, on top of beams that are 200 high, and like these they don't stand in her way.
    for (float z = -8100; z < -5400; z += 500) {
        add(block(-5900, z, 4100, 110, 150, DARK_WOOD, {.above = PERGOLA + 200, .blocks = false}));
    }
    // The last of the three hangs over the very point from which the worms drop in the ambush.
    for (const PlanPoint at : {PlanPoint{-6900, -7500}, {-4700, -5700}, {-5900, -6600}}) {
        add(globe(at.x, at.z, 520, FOLIAGE, {.above = PERGOLA + 420}));
    }
    // Beds with a tree each. They end at the pergola's posts: nobody hides between.
    for (const PlanPoint at : {PlanPoint{-8250, -6800}, {-3750, -6800}}) {
        // Between bed and wall 70 is left, too little for anyone to walk. Only the marble blocks
        // the way; the green on it is 60 narrower on each side and starts at 420, the marble's
        // height.
        add(block(at.x, at.z, 760, 2700, 420, WHITE_MARBLE));
        add(block(at.x, at.z, 640, 2580, 120, FOLIAGE, {.above = 420, .blocks = false}));
    }
    // The trunk starts at 430, inside the green, and ends at 2130. The crown is large enough to
    // swallow that end, so no gap shows between the two.
    for (const PlanPoint at : {PlanPoint{-8250, -6100}, {-3750, -7700}}) {
        add(pillar(at.x, at.z, 70, 1700, DARK_WOOD, {.above = 430, .blocks = false}));
        add(globe(at.x, at.z, 560, FOLIAGE, {.above = 2400}));
    }
    // What the soldiers couldn't carry away, and a case on which its card lies
    add(block(BOMB.x, BOMB.z, 520, 380, 180, STEEL));
    // This and the next sit on the casing, which is 180 high, so their .above follows its height.
    // The casing alone blocks the way.
    add(block(BOMB.x, BOMB.z - 80, 340, 60, 40, DANGER, {.above = 180, .blocks = false}));
    add(pillar(BOMB.x - 150, BOMB.z + 60, 70, 60, DANGER, {.above = 180, .blocks = false}));
    // Its height, 460, comes back as y = -460 of the card in _addCardKey. Change one without the
    // other and the card floats or sinks in.
    add(block(CARD_KEY_AT.x, CARD_KEY_AT.z, 560, 420, 460, STEEL));
}

/// In the order of the game's glows: two large ones at the door, one at the parapet, small ones in the beds.
void _addLamps(RoomPlan& room) {
    // All ten lamps share their reach and differ in place, height, power and size. A radius above
    // 0 also makes the lamp a thing that can hide her, and since this room's height is 0, a post
    // from the floor up to the lamp counts with it.
    const auto lamp = [&room](PlanPoint at, float above, float power, float radius) {
        room.lamps.push_back({.x = at.x,
                              .z = at.z,
                              .above = above,
                              .power = power,
                              .inner = 600,
                              .outer = 4200,
                              .radius = radius});
    };
    lamp({-6900, SOUTH + 200}, 2300, 1.6f, 110);
    lamp({-5100, SOUTH + 200}, 2300, 1.6f, 110);
    lamp({-7900, -3000}, 2300, 1.5f, 130);
    // Seven small ones, of which the last three stand along the northern edge. _addGlows writes
    // one row for each lamp in just this order, so a lamp put in between moves all rows after it.
    for (const PlanPoint at : {PlanPoint{-8250, -7350},
                               {-8250, -5600},
                               {-3750, -8200},
                               {-3750, -6400},
                               {-7000, -3050},
                               {-5600, -3050},
                               {-3600, -3200}}) {
        lamp(at, 620, 0.7f, 60);
    }
}

void _addViews(RoomPlan& room) {
    // Up is negative: VIEW_ALL looks down from 5200 above the floor. It and VIEW_CARD_KEY stand
    // outside the outline, beyond walls that are listed in openWalls.
    room.views = {
        {.number = VIEW_ALL, .from = {-9600, -5200, -2300}, .at = {-5900, -500, -6200}, .zoom = 190},
        {.number = VIEW_SOLDIER, .from = {-6150, -1600, -6700}, .at = {-6150, -900, -3800}, .zoom = 268},
        {.number = VIEW_PERGOLA, .from = {-5900, -2900, -2800}, .at = {-6000, -500, -7000}, .zoom = 165},
        {.number = VIEW_DOOR, .from = {-5900, -2900, -6200}, .at = {-6200, -500, -8900}, .zoom = 165},
        {.number = VIEW_BOMB, .from = {-3400, -2800, -5200}, .at = {-6150, 700, -3500}, .zoom = 175},
        {.number = VIEW_CARD_KEY, .from = {-7150, -1600, -2300}, .at = {-6300, -560, -3450}, .zoom = 230},
        {.number = VIEW_BOMB_NEAR, .from = {-4250, -950, -3000}, .at = {-4770, -170, -3865}, .zoom = 230},
    };
    // Both lines run from east to west, so their right side is the north. Walking north over -4900
    // turns VIEW_PERGOLA into VIEW_BOMB, and walking south over -7900 turns it into VIEW_DOOR. The
    // other four views show only when a script or a caption asks for them.
    room.boundaries = {
        {.from = {EAST, -4900}, .to = {WEST, -4900}, .left = VIEW_PERGOLA, .right = VIEW_BOMB},
        {.from = {EAST, -7900}, .to = {WEST, -7900}, .left = VIEW_DOOR, .right = VIEW_PERGOLA}};
}

// --- Who is here

/// In variants 1 and 7 they wait for her in the pergola; in 2 and 8 they have settled, among moths.
void _addFigures(RoomPlan& room) {
    constexpr u8 SWAT = 1, WORM = 2, MOTH = 3;
    constexpr u16 DROPS_IN = 11; // at one of four places, by the variant
    // Tables are found by their whole name, so its spelling counts: the placements have no
    // underscore before the g, the resources have one.
    const std::string list = "room/meridane_stage/gMeridaneStageRoofGarden",
                      kinds = "room/meridane_roof_garden/_gMeridaneRoofGarden";
    // Both kinds of worm go by the same entry id and differ in their file alone. That is why one
    // list of placements serves two variants.
    constexpr AreaResource CATERPILLARS = {.entryId = WORM, .fileNumber = 55, .fileGroupIndex = 1},
                           MAGGOTS = {.entryId = WORM, .fileNumber = 26, .fileGroupIndex = 1},
                           MOTHS = {.entryId = MOTH, .fileNumber = 7}, END = {.entryId = AREA_ENTRY_END};
    std::vector<AreaPlacement> ambush = {{.entryId = SWAT, .x = -5600, .z = -3700, .yaw = FACING_WEST}};
    // Four worms at one and the same point, up at the beams over the middle of the pergola. Only
    // .variant, 0 to 3, tells them apart and sends each to a place of its own.
    for (u8 spot = 0; spot != 4; spot++) {
        ambush.push_back({.entryId = WORM,
                          .variant = spot,
                          .mode = DROPS_IN,
                          .x = -5900,
                          .y = static_cast<s16>(-PERGOLA),
                          .z = -6600});
    }
    // The end mark has to be the last row, so it follows the loop. The settled list below carries
    // its own.
    ambush.push_back({.entryId = AREA_ENTRY_END});
    // Given for variant 1 only; the other ambush, variant 7, has no reward here.
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_STIM},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
                     .isForHardGames = true}};
    const std::vector<AreaPlacement> settled = {{.entryId = WORM, .x = -6900, .z = -7300, .yaw = 600},
                                                {.entryId = WORM, .x = -5300, .z = -6900, .yaw = 1100},
                                                {.entryId = WORM, .x = -4900, .z = -5700, .yaw = 2100},
                                                {.entryId = WORM, .x = -7100, .z = -4300, .yaw = 1700},
                                                {.entryId = MOTH, .x = -6900, .y = -1500, .z = -8500},
                                                {.entryId = MOTH, .x = -5100, .y = -1700, .z = -8300},
                                                {.entryId = MOTH, .x = -7700, .y = -1600, .z = -3700},
                                                {.entryId = AREA_ENTRY_END}};
    // The variants of a pair get the same placements and differ in the worms' file. The resources
    // name just the kinds that are placed: the soldier and worms here, worms and moths for the
    // settled ones.
    for (const auto& [variant, worms] : {std::pair{1, CATERPILLARS}, {7, MAGGOTS}}) {
        room.tables[list + "Variant" + std::to_string(variant) + "Placements"] = discRecords(ambush);
        room.tables[kinds + "Variant" + std::to_string(variant) + "Resources"] =
            discRecords<AreaResource>({{.entryId = SWAT}, worms, END});
    }
    for (const auto& [variant, worms] : {std::pair{2, CATERPILLARS}, {8, MAGGOTS}}) {
        room.tables[list + "Variant" + std::to_string(variant) + "Placements"] = discRecords(settled);
        room.tables[kinds + "Variant" + std::to_string(variant) + "Resources"] =
            discRecords<AreaResource>({worms, MOTHS, END});
    }
}

// --- What happens

constexpr s32 SOLDIER = 0;
/// From 47 on they are the room's own; in the ambush these are others.
enum KesraClip : s32 { STANDS = 1, CLIMBS_UP = 47, TALKS, TURNS_TO_GO, TURNS_ROUND = 49 };
enum SoldierClip : s32 { LISTENS = 1, ANSWERS, LOOKS_UP, TALKS_TO_RADIO, GOES };
enum SceneSound : s32 { SOUNDS_OF_CLIMBING, SOUNDS_OF_LEAVING, SOUNDS_END };
// The arrival begins and ends here, its skip script puts her here, and entry 2 does too. She
// therefore stands in the same place however the scene is left.
constexpr PlanPoint ARRIVES = {-7500, -3900};

const std::string ROOF_GARDEN = "room/meridane_roof_garden/_gMeridaneRoofGarden";

void _addScenes(RoomPlan& room) {
    // How long the script waits after starting the climb and the turn. A clip of another length
    // needs another number, or the cut to the next view comes too early or too late.
    constexpr s32 CLIMB = 115, TURN = 100; // frames
    // Her weapons are hidden first and given back near the end. kesraLearns has to come before
    // CLIMBS_UP, since clips from 47 on are the room's own. The eight pauses go with the cues 1 to
    // 8 in CAPTION_ARRIVAL, so a line with a new cue needs a pause here as well. The soldier is
    // shown only after the cut to his view, and hidden before the cut away.
    tellScript(room, ROOF_GARDEN + "ArrivalScript",
               {scriptCaptions(CAPTION_ARRIVAL),
                scriptHideWeapons(SCRIPT_PLAYERS),
                scriptView(VIEW_ALL),
                kesraLearns(3),
                kesraStandsAt(ARRIVES, FACING_EAST),
                kesraPlays(CLIMBS_UP),
                calls(SOUNDS_OF_CLIMBING),
                scriptWait(CLIMB),
                scriptView(VIEW_SOLDIER),
                scriptActorShown(SOLDIER, ACTOR_DRAW_SHOW),
                kesraPlays(TALKS),
                scriptPause(),
                leftOut(), // he stands there already
                actorPlays(SOLDIER, LISTENS, 0),
                scriptPause(),
                actorPlays(SOLDIER, ANSWERS),
                scriptPause(),
                actorPlays(SOLDIER, LOOKS_UP),
                scriptPause(),
                actorPlays(SOLDIER, TALKS_TO_RADIO),
                scriptPause(),
                actorPlays(SOLDIER, GOES),
                scriptPause(),
                scriptPause(),
                scriptPause(),
                scriptActorShown(SOLDIER, ACTOR_DRAW_HIDE),
                scriptView(VIEW_BOMB),
                kesraPlays(TURNS_TO_GO),
                calls(SOUNDS_OF_LEAVING),
                scriptWait(TURN),
                kesraPlays(STANDS),
                scriptRestoreWeapons(SCRIPT_PLAYERS),
                kesraStandsAt(ARRIVES, FACING_EAST),
                scriptLetGo(),
                scriptEnd()});
    // Leaves everything as the whole scene would: weapons back, VIEW_BOMB, Kesra standing at
    // ARRIVES, the soldier hidden. Whatever the arrival changes for good has to be set here too.
    tellScript(room, ROOF_GARDEN + "ArrivalSkipScript",
               {scriptCleanUp(), scriptRestoreWeapons(SCRIPT_PLAYERS), scriptView(VIEW_BOMB),
                kesraStandsAt(ARRIVES, FACING_EAST), kesraPlays(STANDS), actorPlays(SOLDIER, LISTENS, 0),
                scriptActorShown(SOLDIER, ACTOR_DRAW_HIDE), calls(SOUNDS_END), scriptLetGo(), scriptEnd()});
    // Learns the clips again before playing one of them, as clip numbers from 47 on mean others in
    // the ambush. After 24 frames she stands, and only then is control let go.
    tellScript(room, ROOF_GARDEN + "MaggotCaterpillarEntranceScript",
               {kesraLearns(3), kesraPlays(TURNS_ROUND), calls(), scriptWait(24), kesraPlays(STANDS), calls(),
                scriptLetGo(), scriptEnd()});
}

void _addActions(RoomPlan& room) {
    // ACTION_UNDER and COMMAND_CARD_KEY are both 2 but travel differently: the actions as
    // parameter0 of the bands across the way, the commands through addLook.
    constexpr u8 ACTION_NEAR = 1, ACTION_UNDER = 2, COMMAND_CARD_KEY = 2, COMMAND_BOMB = 4;
    const auto look = [&room](PlanPoint at, u8 command) {
        addLook(room, at, 1700, 1700, command, FACING_THE_MIDDLE, TO_ROOM);
    };
    look(BOMB, COMMAND_BOMB);
    look(CARD_KEY_AT, COMMAND_CARD_KEY);
    // Reaches from -3500 to -2700, right up to the northern edge. It shows its caption directly,
    // where the bomb and the case go through the room's code.
    room.actions.push_back({.middle = {-7300, NORTH - 400},
                            .width = 1500,
                            .depth = 800,
                            .control = DIRECTION_ACTION_CAPTION,
                            .parameter0 = CAPTION_PARAPET,
                            .parameter1 = CAP_EVENT_PAUSE_ACTORS,
                            .facing = 0});
    // From side to side, so that she can't pass by
    for (const auto& [action, z] : {std::pair{ACTION_NEAR, -5500.0f}, {ACTION_UNDER, -6500.0f}}) {
        // Each band is 5400 wide around x = -6000 and works without a button. Coming from ARRIVES
        // she crosses the one at -5500 first, then the one at -6500, almost beneath the spot where
        // the worms hang.
        room.actions.push_back({.middle = {(WEST + EAST) / 2, z},
                                .width = EAST - WEST,
                                .depth = 500,
                                .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                                .parameter0 = action});
    }
}

void _addCaptions(RoomPlan& room) {
    const auto kesra = [](std::string_view text, u8 cue = 0, u8 view = 0) {
        return CaptionText{.text = text, .speaker = CAPTION_KESRA, .cue = cue, .view = view};
    };
    const auto soldier = [](std::string_view text, u8 cue) { return CaptionText{.text = text, .cue = cue}; };
    // Comes before the first say, so that each number up to 6 has its place. Numbers 0 and 3 stay
    // empty.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_PARAPET, {kesra("The river, and a bridge across it. Half\nof it stands upright.")});
    say(room, CAPTION_NOTHING_LEFT, {kesra("A case of the special unit. Empty.")});
    say(room, CAPTION_BOMB,
        {kesra("It hums. Whoever built this didn't want\nit to be found.", 0, VIEW_BOMB_NEAR),
         kesra("I should tell somebody.")});
    say(room, CAPTION_TAKE, {{.text = "A card. \"Armory\".", .view = VIEW_CARD_KEY, .actionId = CARD_KEY}});
    // Cues rise by one from line to line. The last line has no text and is there for its cue
    // alone, the eighth, which the script's last pause needs.
    say(room, CAPTION_ARRIVAL,
        {kesra("You called?", 1),
         soldier("Thank God. They're all gone, all of them.", 2),
         kesra("What is that thing?", 3),
         soldier("A bomb. We found it, and then something\nfound us.", 4),
         soldier("Nobody answers down there.", 5),
         kesra("Get out of here. Take the stairs.", 6),
         soldier("Don't walk under the trees.", 7),
         {.text = "", .cue = 8}});
}

/// The card lies on the case.
void _addCardKey(RoomPlan& room) {
    constexpr u16 KIND = 0x105;
    constexpr s32 WITH_MODEL = 0x620001;
    const std::string stage = "room/meridane_stage/_gMeridaneStageRoofGarden";
    // The object's place and its spawn below find each other by KIND, so both rows must carry the
    // same. The card lies at the middle of the case, at the height of its top.
    room.tables[stage + "ObjectPlaces"] = discRecords<AreaObjectPlace>({{.flagIndex = CARD_KEY,
                                                                         .kind = KIND,
                                                                         .placeKeyHigh = 0xF1,
                                                                         .state = AREA_OBJECT_PRESENT,
                                                                         .x = static_cast<s16>(CARD_KEY_AT.x),
                                                                         .y = -460,
                                                                         .z = static_cast<s16>(CARD_KEY_AT.z),
                                                                         .yaw = 300}});
    room.tables[stage + "ObjectSpawns"] =
        discRecords<AreaObjectSpawn>({{.kind = KIND, .taskDesc = {.header = {.word = WITH_MODEL}}}});
}

void _addGlows(RoomPlan& room) {
    // One row for each lamp, in the order of room.lamps, with the height turned negative: a lamp
    // 2300 above the floor gets y = -2300. The masks must follow the same order, as a row there
    // belongs to the same row here.
    std::vector<SVECTOR> places;
    for (const PlanLamp& lamp : room.lamps) {
        places.push_back(roomVector({lamp.x, -lamp.above, lamp.z}));
    }
    room.tables[ROOF_GARDEN + "LightOffsets"] = bytesOf(places);
    room.tables[ROOF_GARDEN + "LightViewMasks"] = bytesOf(lampViews(room));
}

RoomPlan _roofGarden() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneRoofGarden};
    // The order of the corners numbers the walls: 0 is the west, 1 the north, 2 the east and 3 the
    // south, where the door is.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = 0;
    room.floor = PAVING;
    room.walls = TOWER;
    room.wainscotFinish = GREEN_MARBLE;
    room.openWalls = {0, 1, 2};
    room.ambient = {0.05f, 0.06f, 0.1f};
    room.floorSurface = 1;
    // Counted along wall 3, which begins at the eastern corner and runs west. EAST + 6000 is 2700,
    // half of the wall's 5400, so the door is at x = -6000, midway between its two lamps.
    room.doors = {{.wall = 3,
                   .at = EAST + 6000,
                   .entry = 1,
                   .toArea = area::MeridaneSanctuary,
                   .toEntry = 2,
                   .view = VIEW_DOOR,
                   .width = 1300}};
    // Its view has to fit the boundaries: z = -3900 lies north of the line at -4900, where
    // VIEW_BOMB shows.
    room.entries = {{.number = 2, .at = ARRIVES, .yaw = FACING_EAST, .view = VIEW_BOMB}};
    // Lamps and views come before _addGlows, which makes its tables from the room as it is by
    // then. Called earlier, it would write no rows.
    _addLamps(room);
    _furnish(room);
    _addViews(room);
    _addFigures(room);
    _addScenes(room);
    _addActions(room);
    _addCaptions(room);
    _addCardKey(room);
    _addGlows(room);
    room.hints = {{OBJECTIVE_MERIDANE_BOMB_REPORTED,
                   "The landing pad lies beyond the bridge, and\nthe bridge wants a code."}};
    return room;
}
const RoomContent _gRoofGarden(_roofGarden);

} // namespace
