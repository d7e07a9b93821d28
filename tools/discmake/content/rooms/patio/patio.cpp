// The patio between square, cafeteria and fountain: a court under the night sky, where a soldier has fallen.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_patch.h"
#include "discmake/content/pictures/texel_page.h"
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
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "shared/figures/figure.h"
#include "stages/meridane/meridane_areas.h"

#include <array>

namespace {

// Builds the patio's plan and the records for it: five variants of figures, four scenes, captions,
// and the glow of the lamps. Scenes are lists of rows that name actors by their place in a
// variant's placements, so the two have to be changed together. Captions and scripts are tied as
// well: the captions of a scene carry as many cues as its script has pauses. A second script for
// each scene is for skipping it, and puts the figures where the scene would have left them. _patio
// calls the parts in turn, the glows after the lamps and views they depend on.
constexpr float WEST = -9000, EAST = 600, SOUTH = -3800, NORTH = 2600;
// A full turn is 4096, so this is the same direction as the yaw of 3072 in the placements.
constexpr s32 TO_WEST = -1024;

// By placement. In the ambush the first two leap down, the others wait for the fight.
constexpr s32 SOLDIER = 0, STRANGER = 1;
// These are rows of Variant2Placements, while SOLDIER and STRANGER are rows of Variant1Placements.
// Number 0 is therefore the soldier in one variant and a leaper in the other; a row put in between
// would make the scripts move the wrong figure.
constexpr s32 LEAPER_1 = 0, LEAPER_2 = 1, FIGHTER_1 = 2, FIGHTER_2 = 3;

constexpr PlanPoint SOLDIER_AT = {-7750, 900}; // her head turns to him there
// The middle of the kiosk. With a depth of 500 it reaches from z = 2100 back to the northern wall.
constexpr PlanPoint KIOSK_AT = {-6900, 2350};

// The first two are the views of play, which the doors and the boundary name. The other three are
// chosen by scripts alone.
enum View : u8 { VIEW_EAST = 1, VIEW_WEST = 2, VIEW_STRANGER = 14, VIEW_TALK = 15, VIEW_SOLDIER = 16 };
// The numbers are places in room.captions. Nothing is said under 0 and 5 to 7, and CAPTIONS comes
// out as 13, the size of the list.
enum Caption : u8 {
    CAPTION_KIOSK = 1,
    CAPTION_SOLDIER,
    CAPTION_CAFETERIA,
    CAPTION_FOUNTAIN,
    CAPTION_NOT_BACK = 8,
    CAPTION_OPENING,
    CAPTION_FOLLOW_UP,
    CAPTION_DOOR,
    CAPTION_AMBUSH,
    CAPTIONS,
};

constexpr Finish PAVING = {.pattern = Pattern::TILES,
                           .color = color(122, 112, 100),
                           .other = color(54, 50, 50),
                           .size = 640,
                           .gloss = 0.3f};
constexpr Finish FACADE = {
    .pattern = Pattern::TILES, .color = color(144, 130, 108), .other = color(84, 74, 62), .size = 900};
constexpr Finish IRON = {.color = color(48, 52, 50), .gloss = 0.3f};

// --- How it looks

/// Three lamps on posts with motes round them, four on the walls, and a row of small ones along the beds.
void _addLamps(RoomPlan& room) {
    // The order of the calls is the order in which _addGlows writes the lamps, and the room's code
    // counts them that way. A new lamp in between shifts the numbers of those after it.
    const auto lamp = [&room](float x, float z, float above, float power, float radius) {
        room.lamps.push_back(
            {.x = x, .z = z, .above = above, .power = power, .inner = 600, .outer = 4200, .radius = radius});
    };
    for (const PlanPoint at : {PlanPoint{-5400, -2900}, {-4300, 1900}, {-1000, -2900}}) {
        // The two posts in the south carry their lamps higher, at 2950. They are nearer to the
        // cameras of play, which look in from the south.
        lamp(at.x, at.z, at.z < 0 ? 2950 : 2300, 1.6f, 150);
        room.props.push_back(pillar(at.x, at.z, 120, 340, GREEN_MARBLE));
    }
    for (const PlanPoint at : {PlanPoint{-8850, 1500}, {-8850, -1900}, {450, 900}, {450, -2200}}) {
        lamp(at.x, at.z, 2100, 0.9f, 90);
    }
    // Seven lamps, 1150 apart, from x = -8100 to -1200.
    for (s32 number = 0; number != 7; number++) {
        lamp(-8100 + 1150 * static_cast<float>(number), 2250, 520, 0.35f, 55);
    }
}

void _furnish(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // Everything stands at a wall: who runs at her runs against what stands between them.
    // Beds: the soldier leans on the one with the tree. Those in the south only have bushes, or their trees
    // would hide the fight.
    for (const PlanPoint at : {PlanPoint{-8350, 900}, {-6500, -3050}, {-2600, -3050}}) {
        // The z in the list is where the plants stand, and for the bed in the north not its
        // middle. That one is 2450 long and is pushed against the wall, from 150 to 2600, so its
        // tree is off the middle. The southern ones reach from -3800 to -2300, also up to their
        // wall.
        const float length = at.z > 0 ? 2450 : 1500, z = at.z > 0 ? NORTH - length / 2 : at.z;
        add(block(at.x, z, 900, length, 430, WHITE_MARBLE));
        // The green begins at 420, a little below the rim at 430, so that no gap shows between
        // them. It doesn't block, since the bed beneath it does.
        add(block(at.x, z, 760, length - 140, 90, FOLIAGE, {.above = 420, .blocks = false}));
        if (at.z > 0) {
            // The trunk starts on top of the bed, at 430, and ends at 2130, within reach of the
            // crown.
            add(pillar(at.x, at.z, 75, 1700, DARK_WOOD, {.above = 430, .blocks = false}));
            add(globe(at.x, at.z, 620, FOLIAGE, {.above = 2450}));
            add(globe(at.x + 260, at.z - 330, 430, FOLIAGE, {.above = 2050}));
        } else {
            // The two bushes are set to either side of the middle, and differ in size and height
            // so that they don't look like a pair.
            add(globe(at.x - 60, at.z + 330, 300, FOLIAGE, {.above = 560}));
            add(globe(at.x + 60, at.z - 300, 250, FOLIAGE, {.above = 540}));
        }
    }
    // Where the soldier lies
    constexpr Finish BLOOD = {.color = color(44, 14, 14), .gloss = 0.3f};
    // Only 3 high and without blocking: she walks over it.
    add(pillar(SOLDIER_AT.x + 60, SOLDIER_AT.z - 40, 430, 3, BLOOD, {.blocks = false}));
    add(pillar(SOLDIER_AT.x + 420, SOLDIER_AT.z - 260, 190, 3, BLOOD, {.blocks = false}));
    // Tables of the cafeteria
    for (const PlanPoint at : {PlanPoint{-5220, 2200}, {150, 2200}, {-4400, -3400}}) {
        // Foot and top are only to be seen. What she runs against is the unseen block below.
        add(pillar(at.x, at.z, 60, 700, IRON, {.blocks = false}));
        add(pillar(at.x, at.z, 420, 40, WHITE_MARBLE, {.above = 700, .blocks = false}));
        // As high as foot and top together, 700 + 40. It keeps her away from the whole table, not
        // just from its thin foot.
        add(block(at.x, at.z, 700, 700, 740, IRON, {.isSeen = false}));
        // The chair stands on the side of the open court: south of the tables by the northern
        // wall, north of the one by the southern wall.
        add(block(at.x + 80, at.z > 0 ? at.z - 620 : at.z + 620, 330, 330, 430, IRON));
    }
    // A kiosk, shut
    add(block(KIOSK_AT.x, KIOSK_AT.z, 1500, 500, 2100, WALNUT));
    // The shutter is 40 deep and its middle lies 270 before the kiosk's, so its back touches the
    // front of the kiosk at z = 2100.
    add(block(KIOSK_AT.x, KIOSK_AT.z - 270, 1300, 40, 900, IRON, {.above = 950, .blocks = false}));
}

void _addViews(RoomPlan& room) {
    // East and west are one camera moved by 4500 along the court, with the same height, tilt and
    // zoom, so the change between them looks like a step to the side.
    room.views = {
        {.number = VIEW_EAST, .from = {-1950, -4300, -8200}, .at = {-1950, -500, -200}, .zoom = 285},
        {.number = VIEW_WEST, .from = {-6450, -4300, -8200}, .at = {-6450, -500, -200}, .zoom = 285},
        {.number = VIEW_STRANGER, .from = {-8300, -1900, -900}, .at = {-4600, -600, 300}, .zoom = 210},
        {.number = VIEW_TALK, .from = {-7100, -1350, -1750}, .at = {-7150, -780, 850}, .zoom = 270},
        {.number = VIEW_SOLDIER, .from = {-6500, -1050, 1750}, .at = {-7750, -330, 900}, .zoom = 260},
    };
    // OPENING_END is at x = -3900, on the western side, which fits the VIEW_WEST that the opening
    // ends with. If the line moved past it, the view would not be that of the place where she
    // stands.
    constexpr float BOUNDARY = -3600; // the opening leaves her west of it
    room.boundaries = {
        {.from = {BOUNDARY, SOUTH}, .to = {BOUNDARY, NORTH}, .left = VIEW_WEST, .right = VIEW_EAST}};
}

// --- Who is here. Variant 3 has rats and moths, as has every place that was left alone.

void _addFigures(RoomPlan& room) {
    constexpr u8 RAT = 1, MOTH = 2, SWAT = 3, LEAPER = 4, GRINNING = 5, ODD = 6;
    constexpr s16 RATS_FILE = 7;
    // Variants 1 and 2 both have this stranger, and share the one resource.
    const AreaResource GRINNING_KIND = {.entryId = GRINNING, .fileNumber = 19};
    const std::string list = "room/meridane_stage/gMeridaneStagePatio",
                      kinds = "room/meridane_patio/_gMeridanePatio";
    // The soldier has to come first and the stranger second, as SOLDIER and STRANGER say. Each
    // list of placements closes with AREA_ENTRY_END.
    room.tables[list + "Variant1Placements"] =
        discRecords<AreaPlacement>({{.entryId = SWAT, .x = -7750, .z = 900, .yaw = FACING_EAST},
                                    {.entryId = GRINNING, .x = -6700, .z = 300, .yaw = FACING_EAST},
                                    {.entryId = AREA_ENTRY_END}});
    // One resource for each kind of figure in the placements, found by entryId. The order need not
    // be the same: here the stranger comes first.
    room.tables[kinds + "Variant1ActorResources"] =
        discRecords<AreaResource>({GRINNING_KIND, {.entryId = SWAT}, {.entryId = AREA_ENTRY_END}});
    // Two leapers, then two fighters. They are different figures in different places, and the
    // ambush exchanges one pair for the other. The fighters' places are those of FIGHTS_1 and
    // FIGHTS_2 in _addAmbush.
    room.tables[list + "Variant2Placements"] =
        discRecords<AreaPlacement>({{.entryId = LEAPER, .x = -3000, .z = 2000},
                                    {.entryId = LEAPER, .x = -600, .z = 2000},
                                    {.entryId = GRINNING, .x = -3300, .z = 200, .yaw = FACING_EAST},
                                    {.entryId = GRINNING, .x = -200, .z = -700, .yaw = 3072},
                                    {.entryId = AREA_ENTRY_END}});
    room.tables[kinds + "Variant2ActorResources"] =
        discRecords<AreaResource>({{.entryId = LEAPER}, GRINNING_KIND, {.entryId = AREA_ENTRY_END}});
    room.tables[list + "Variant3Placements"] =
        discRecords<AreaPlacement>({{.entryId = RAT, .x = -7000, .z = -800, .yaw = 900},
                                    {.entryId = RAT, .x = -5100, .z = -2600, .yaw = 2700},
                                    {.entryId = MOTH, .x = -4300, .y = -1500, .z = 1500},
                                    {.entryId = AREA_ENTRY_END}});
    // Rats and moths come out of the same file here, under two ids.
    room.tables[kinds + "Variant3ActorResources"] =
        discRecords<AreaResource>({{.entryId = RAT, .fileNumber = RATS_FILE},
                                   {.entryId = MOTH, .fileNumber = RATS_FILE},
                                   {.entryId = AREA_ENTRY_END}});
    // Two odd strangers, first with moths between them, then alone: one on its round from the corner, one on
    // its round by the kiosk. Neither is near a door.
    const AreaPlacement inCorner = {.entryId = ODD, .x = 200, .z = -3300, .yaw = 3072},
                        byKiosk = {.entryId = ODD, .x = -6700, .z = 1500, .yaw = 2048};
    const AreaResource ODD_KIND = {.entryId = ODD, .fileNumber = 10, .fileGroupIndex = 3};
    room.tables[list + "Variant4Placements"] =
        discRecords<AreaPlacement>({{.entryId = MOTH, .x = -5300, .y = -1500, .z = 700},
                                    {.entryId = MOTH, .x = -4300, .y = -1300, .z = -900},
                                    inCorner,
                                    byKiosk,
                                    {.entryId = AREA_ENTRY_END}});
    // The moths come without rats in this variant, and with a fileGroupIndex of 2, unlike in
    // variant 3.
    room.tables[kinds + "Variant4ActorResources"] =
        discRecords<AreaResource>({{.entryId = MOTH, .fileNumber = RATS_FILE, .fileGroupIndex = 2},
                                   ODD_KIND,
                                   {.entryId = AREA_ENTRY_END}});
    room.tables[list + "Variant5Placements"] =
        discRecords<AreaPlacement>({inCorner, byKiosk, {.entryId = AREA_ENTRY_END}});
    room.tables[kinds + "Variant5ActorResources"] =
        discRecords<AreaResource>({ODD_KIND, {.entryId = AREA_ENTRY_END}});
}

// --- What happens

/// What the soldier and the strangers obey.
constexpr ActorCommand _command(u16 number) {
    // Only the number differs from command to command; the context is the same for the soldier and
    // the strangers.
    return {.context = {.bytes = {1, 3}}, .command = number};
}
// For the soldier and the stranger of variant 1. What a number means depends on who gets it: the 1
// of LIES is also the 1 of HEAD_TO_HER.
constexpr ActorCommand LIES = _command(1), WARNS = _command(2), SLUMPS = _command(3), RESTS = _command(4);
// For the leapers of the ambush. They use 0 to 2, two of which the soldier knows as LIES and
// WARNS, so these must not be sent to him.
constexpr ActorCommand HEAD_FREE = _command(0), HEAD_TO_HER = _command(1), TELLS_PLACE = _command(2);

// Given to calls() by the follow-up alone. It shares its numbers with ActorControl: 1 is AIM_RESTS
// there and ACTORS_STAND at the cafeteria's door.
enum HeadAim : s32 { AIM_RESTS = 1, AIM_AT_SOLDIER, AIM_LEAVES_HIM };
enum ActorControl : s32 { ACTORS_RUN, ACTORS_STAND };
/// From 47 on they are the room's own.
enum KesraClip : s32 { STANDS = 1, AIMS = 9, LISTENS = 48, TALKS, LOOKS_ROUND, ARRIVES, STANDS_UP };

EvsCommand _hide(s32 actor) {
    return scriptActorShown(actor, ACTOR_DRAW_HIDE);
}
// Rows that several scripts share. SHE_ARRIVES holds the script until the player's own task is
// done, which is how a script waits for the end of a walk.
const EvsCommand SHE_IS_FREE = scriptLetGo(), CLEAN_UP = scriptCleanUp(),
                 SHE_ARRIVES = scriptWaitFor(GAME_TASK_SLOT_PLAYER);

// Where a scene leaves her. The scene and its skip script both use these, so that she stands in
// the same spot whether or not one watched it.
constexpr PlanPoint OPENING_END = {-3900, 300}, STRANGER_AT = {-6700, 300}, FOLLOW_UP_END = {-6300, 700};
// Begins the names of the room's tables and scripts. It is made at start, as are the shared rows
// above, and must stay above _gPatio: objects of one file are made in the order in which they are
// written.
const std::string PATIO = "room/meridane_patio/_gMeridanePatio";

/// Its screams bring her here; then it comes at her.
void _addOpening(RoomPlan& room) {
    // Stranger and soldier are given their places and commands before they are shown, so neither
    // is seen jumping there. The four pauses go with the cues 1 to 4 of CAPTION_OPENING. At the
    // end she and the stranger face each other along z = 300, 1700 apart, and only then is she let
    // go.
    tellScript(room, PATIO + "OpeningScript",
               {
                   scriptCaptions(CAPTION_OPENING),
                   kesraPlays(STANDS),
                   scriptView(VIEW_SOLDIER),
                   scriptPause(),
                   actorObeys(STRANGER, LIES),
                   actorStandsAt(STRANGER, STRANGER_AT, TO_WEST),
                   actorStandsAt(SOLDIER, SOLDIER_AT, FACING_EAST),
                   actorObeys(SOLDIER, LIES),
                   scriptShowActor(SOLDIER),
                   scriptShowActor(STRANGER),
                   scriptPause(),
                   scriptView(VIEW_STRANGER),
                   scriptPause(),
                   scriptPause(),
                   actorStandsAt(SOLDIER, SOLDIER_AT, FACING_EAST),
                   actorObeys(SOLDIER, RESTS),
                   kesraStandsAt(OPENING_END, TO_WEST),
                   actorStandsAt(STRANGER, {-5600, 300}, FACING_EAST),
                   scriptView(VIEW_WEST),
                   SHE_IS_FREE,
                   scriptEnd(),
               });
    // Cleans up first, then sets everything the scene would have brought about. Both figures are
    // shown here too, since one may skip before the scene has shown them. The places and the view
    // have to be kept the same as at the end of the script above.
    tellScript(room, PATIO + "OpeningSkipScript",
               {
                   CLEAN_UP,
                   kesraPlays(STANDS, 8),
                   actorStandsAt(SOLDIER, SOLDIER_AT, FACING_EAST),
                   actorObeys(SOLDIER, RESTS),
                   kesraStandsAt(OPENING_END, TO_WEST),
                   actorStandsAt(STRANGER, {-5600, 300}, FACING_EAST),
                   scriptShowActor(SOLDIER),
                   scriptShowActor(STRANGER),
                   scriptView(VIEW_WEST),
                   SHE_IS_FREE,
                   scriptEnd(),
               });
}

void _addFollowUp(RoomPlan& room) {
    // Hides the change of places in the dark: the wait is as long as the fade, 10 here and 20 at
    // the end, so nothing moves while one can still see it. She walks already when the picture
    // comes back. Once she has arrived she is set on the exact spot. Eight pauses go with the
    // eight cues of its captions. The weapons put away at the start have to come back before she
    // is let go.
    tellScript(room, PATIO + "FollowUpScript",
               {
                   kesraPlays(STANDS),
                   scriptFadeOut(10),
                   scriptWait(10),
                   scriptHideWeapons(SCRIPT_PLAYERS),
                   kesraLearns(6),
                   scriptView(VIEW_TALK),
                   calls(AIM_AT_SOLDIER),
                   actorStandsAt(SOLDIER, SOLDIER_AT, FACING_EAST),
                   actorObeys(SOLDIER, RESTS),
                   kesraStandsAt({-5400, 500}, TO_WEST),
                   kesraWalksTo({-6500, 800}),
                   scriptFadeBack(10),
                   SHE_ARRIVES,
                   scriptCaptions(CAPTION_FOLLOW_UP),
                   scriptPause(),
                   actorObeys(SOLDIER, WARNS),
                   kesraStandsAt({-6500, 800}, TO_WEST),
                   kesraPlays(ARRIVES),
                   scriptPause(),
                   kesraPlays(LISTENS),
                   scriptPause(),
                   kesraPlays(TALKS),
                   scriptPause(),
                   kesraPlays(LOOKS_ROUND),
                   scriptPause(),
                   scriptPause(),
                   actorObeys(SOLDIER, SLUMPS),
                   scriptView(VIEW_SOLDIER),
                   scriptPause(),
                   scriptPause(),
                   calls(AIM_LEAVES_HIM),
                   calls(),
                   scriptFadeOut(20),
                   scriptWait(20),
                   kesraStandsAt(FOLLOW_UP_END, FACING_EAST),
                   actorStandsAt(SOLDIER, SOLDIER_AT, FACING_EAST),
                   scriptRestoreWeapons(SCRIPT_PLAYERS),
                   calls(AIM_RESTS),
                   kesraPlays(STANDS_UP),
                   scriptView(VIEW_WEST),
                   scriptFadeBack(20),
                   scriptWait(20),
                   SHE_IS_FREE,
                   scriptEnd(),
               });
    // The weapons come back here as well, since the scene may be broken off while they are hidden.
    // AIM_RESTS ends the turning of her head to the soldier, which would otherwise last beyond the
    // scene.
    tellScript(room, PATIO + "FollowUpSkipScript",
               {
                   CLEAN_UP,
                   scriptRestoreWeapons(SCRIPT_PLAYERS),
                   kesraPlays(STANDS),
                   kesraStandsAt(FOLLOW_UP_END, FACING_EAST),
                   calls(),
                   scriptShowActor(SOLDIER),
                   scriptView(VIEW_WEST),
                   calls(AIM_RESTS),
                   SHE_IS_FREE,
                   scriptEnd(),
               });
}

void _addCafeteriaDoor(RoomPlan& room) {
    // The actors are made to stand only after a wait of 60, and run again before she is free. The
    // two pauses go with the cues 1 and 2 of CAPTION_DOOR.
    tellScript(room, PATIO + "CafeteriaDoorScript",
               {
                   kesraPlays(STANDS),
                   scriptCaptions(CAPTION_DOOR),
                   leftOut(),
                   scriptWait(60),
                   calls(ACTORS_STAND),
                   scriptPause(),
                   scriptPause(),
                   calls(ACTORS_RUN),
                   SHE_IS_FREE,
                   scriptEnd(),
               });
    // ACTORS_RUN is given whether or not the scene had come to ACTORS_STAND. So a skip at any
    // moment can't leave them standing.
    tellScript(room, PATIO + "CafeteriaDoorSkipScript",
               {CLEAN_UP, kesraPlays(STANDS), SHE_IS_FREE, calls(ACTORS_RUN), scriptEnd()});
}

/// Two leap from the roof, and two more come out of the dark.
void _addAmbush(RoomPlan& room) {
    // The fighters' places in variant 2, and her way: she runs south from z = 700. The walk is
    // told to go to -300, while the skip script sets her at -207, 93 short of it.
    constexpr PlanPoint FIGHTS_1 = {-3300, 200}, FIGHTS_2 = {-200, -700}, RUNS_TO = {-1700, -300},
                        STOPS_AT = {-1700, -207}; // a step before it
    // Clip 6 is the leap, and 8 is what follows on it.
    constexpr ActorMotionWalkAnim LEAPS = {.animationId = 6, .nextAnimId = 8};
    // The message to walk brings two records: the stand, and in alsoBrought the clips to use for
    // it. The script gives the place where the leaper already is, so the row is there for the clip
    // and not for the way.
    const auto leaps = [&LEAPS](s32 actor, PlanPoint from, s32 yaw) {
        ToldCommand row = bringing(scriptTellActor(actor, ACTOR_MESSAGE_WALK_TO), sceneStand(from, yaw));
        row.alsoBrought = discRecords<ActorMotionWalkAnim>({LEAPS});
        return row;
    };
    // The leapers are placed, posed and told to watch her while still unseen, and each is shown
    // right before its leap. When she has arrived and aims, they are hidden and the fighters
    // appear, who stay for the fight. Three pauses go with the cues 1 to 3 of CAPTION_AMBUSH.
    tellScript(room, PATIO + "AmbushScript",
               {
                   kesraLearns(5),
                   scriptCaptions(CAPTION_AMBUSH),
                   kesraStandsAt({-1700, 700}, 2048),
                   scriptView(VIEW_EAST),
                   actorStandsAt(LEAPER_1, {-3000, 2000}, FACING_EAST),
                   actorStandsAt(LEAPER_2, {-600, 2000}, 2048),
                   actorPlays(LEAPER_1, 1, 0),
                   actorPlays(LEAPER_2, 1, 0),
                   scriptPause(),
                   kesraWalksTo(RUNS_TO),
                   actorObeys(LEAPER_1, HEAD_TO_HER),
                   actorObeys(LEAPER_2, HEAD_TO_HER),
                   scriptShowActor(LEAPER_1),
                   leaps(LEAPER_1, {-3000, 2000}, FACING_EAST),
                   scriptShowActor(LEAPER_2),
                   leaps(LEAPER_2, {-600, 2000}, 2048),
                   actorObeys(LEAPER_1, HEAD_FREE),
                   actorObeys(LEAPER_2, HEAD_FREE),
                   SHE_ARRIVES,
                   kesraPlays(AIMS),
                   scriptPause(),
                   calls(),
                   scriptPause(),
                   calls(true),
                   _hide(LEAPER_1),
                   _hide(LEAPER_2),
                   scriptShowActor(FIGHTER_1),
                   scriptShowActor(FIGHTER_2),
                   actorStandsAt(FIGHTER_1, FIGHTS_1, FACING_EAST),
                   actorStandsAt(FIGHTER_2, FIGHTS_2, TO_WEST),
                   SHE_IS_FREE,
                   actorObeys(LEAPER_1, TELLS_PLACE),
                   actorObeys(LEAPER_2, TELLS_PLACE),
                   scriptEnd(),
               });
    // Makes the exchange of leapers for fighters at once. Leapers are hidden even if they were
    // never shown, and the fighters get the same places as in the scene. She has to be set down
    // here, facing north to the roof, since her run may have been cut short.
    tellScript(room, PATIO + "AmbushSkipScript",
               {
                   calls(false),
                   CLEAN_UP,
                   _hide(LEAPER_1),
                   _hide(LEAPER_2),
                   scriptShowActor(FIGHTER_1),
                   scriptShowActor(FIGHTER_2),
                   actorStandsAt(FIGHTER_1, FIGHTS_1, FACING_EAST),
                   actorStandsAt(FIGHTER_2, FIGHTS_2, TO_WEST),
                   kesraStandsAt(STOPS_AT, 0),
                   kesraPlays(AIMS),
                   scriptView(VIEW_EAST),
                   calls(true),
                   SHE_IS_FREE,
                   scriptEnd(),
               });
}

void _addActions(RoomPlan& room) {
    // The caption's number goes to the room's own code, by TO_ROOM.
    const auto look = [&room](PlanPoint at, Caption command) {
        addLook(room, at, 1300, 1300, command, FACING_THE_MIDDLE, TO_ROOM);
    };
    // At the front of the kiosk. Its middle lies within the block, where she can't get.
    look({KIOSK_AT.x, 2100}, CAPTION_KIOSK);
    look(SOLDIER_AT, CAPTION_SOLDIER);
    // From wall to wall, so that she can't pass by.
    const auto scene = [&room](float from, float to, u8 number) {
        // Covers the whole depth of the court, 6400 with its middle at z = -600, between two
        // values of x. It needs no button: stepping in is enough.
        room.actions.push_back({.middle = {(from + to) / 2, (SOUTH + NORTH) / 2},
                                .width = to - from,
                                .depth = NORTH - SOUTH,
                                .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                                .parameter0 = number});
    };
    // The three strips don't overlap; between this one and the next there is a gap of 100. The
    // next one covers OPENING_END, so she stands in it when the opening is over.
    scene(-3600, -2900, 0);
    scene(-7000, -3700, 1);
    scene(-2000, -700, 2);
}

void _addCaptions(RoomPlan& room) {
    const auto kesra = [](std::string_view text, u8 cue = 0) {
        return CaptionText{.text = text, .speaker = CAPTION_KESRA, .cue = cue};
    };
    const auto soldier = [](std::string_view text, u8 cue = 0) {
        return CaptionText{.text = text, .cue = cue};
    };
    /// Only for the scene, which goes on.
    const auto over = [](u8 cue) { return CaptionText{.text = "", .cue = cue}; };
    // Has to come before the captions are reached by number, as the cafeteria's is below.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_KIOSK, {kesra("Shut. The paper promises a quiet night.")});
    say(room, CAPTION_SOLDIER, {kesra("He is breathing. Hold on.")});
    // By the flag: tried for the first time, tried again, and with the key
    CaptionText again = kesra("Still locked. I need a key. Somebody in the\neast hall may have one."),
                question = kesra("Use the key?\n[2:Yes] [3:No]");
    // The key is the value of the flag at which a text is meant. The first text keeps the default
    // and is for a door not tried yet, 1 is for the next tries, and 2 asks about the key.
    again.key = 1;
    question.key = 2;
    say(room, CAPTION_CAFETERIA,
        {kesra("\"Parthenon\", the cafeteria. It's locked. The\nsoldiers in the east hall may have a key."),
         again, question});
    // This makes the three texts a choice by the flag. Without it they would be no different from
    // the lines of a talk, which follow one another.
    room.captions[CAPTION_CAFETERIA].head = {.kind = CAP_COMMAND_BY_FLAG,
                                             .flagLow = GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE};
    say(room, CAPTION_FOUNTAIN,
        {kesra("The shutter is down. The security room must\nhave a switch for it.")});
    say(room, CAPTION_NOT_BACK, {kesra("Nobody is left in there.")});
    // Cues 1 to 4, one for each scriptPause of the opening. The last has no text and only lets the
    // script go on. Whoever adds a cue here must add a pause there.
    say(room, CAPTION_OPENING,
        {soldier("Stay back! It isn't ...", 1), kesra("Get away from him!", 2), kesra("It has seen me.", 3),
         over(4)});
    CaptionText slumped = over(8); // until one has seen it
    slumped.minFrames = 40;
    // The cues skip 5, and the line before \"Not any more.\" has none, so she asks without a new
    // step in the scene. That leaves eight, as many as the script has pauses.
    say(room, CAPTION_FOLLOW_UP,
        {kesra("Don't move. Who did this?", 1), soldier("They look like us. Then they ... smile.", 2),
         kesra("How many?", 3), soldier("In the cafeteria. Don't open that door.", 4),
         kesra("There are people in there?"), soldier("Not any more.", 6), kesra("Hey. Hey!", 7), slumped,
         over(9)});
    say(room, CAPTION_DOOR, {kesra("No. I have seen enough of it.", 1), over(2)});
    say(room, CAPTION_AMBUSH, {kesra("They came off the roof!", 1), kesra("Two of them!", 2), over(3)});
}

// --- The pictures of its lamps, on the room's own page of effects

/// The lamps' places as the room's code counts them, and from where each is seen.
void _addGlows(RoomPlan& room) {
    // Keeps the order of _addLamps: three on posts, four on walls, seven small ones. Fourteen
    // records in all, in both tables.
    std::vector<SVECTOR> places;
    for (const PlanLamp& lamp : room.lamps) {
        places.push_back(roomVector({lamp.x, -lamp.above, lamp.z}));
    }
    // The patio has no level of its own, so the height alone makes y: a lamp at 2100 is written as
    // -2100.
    room.tables[PATIO + "LightAnchors"] = bytesOf(places);
    // One mask for each lamp, in the order of the places above. It needs the views, so _addViews
    // must have run.
    room.tables[PATIO + "LightViewMasks"] = bytesOf(lampViews(room));
}

void _addPictures(DiscBuilder& discs) {
    constexpr DiscPlace PATIO_FILE = {.archive = 1, .folder = 301, .file = 0};
    constexpr s32 SIDE = 40, PICTURES = 3;
    EffectPatch page(SIDE * PICTURES, SIDE);
    for (s32 picture = 0; picture != PICTURES; picture++) {
        // The same glow is painted three times side by side. What tells the pictures apart is the
        // palette each is drawn with.
        page.paint(SIDE * picture, 0, SIDE, 0, artGlow);
    }
    discs.addChunk(PATIO_FILE, page.chunk(704, 0));

    // What is left of each channel, of 8
    constexpr s32 TINTS[PICTURES][3] = {{8, 7, 5}, {8, 5, 2}, {6, 7, 8}};
    // One palette of 16 for each tint, one after the other: colours 16 to 31 belong to the second.
    std::array<u16, PICTURES* 16> colors = {};
    for (size_t i = 0; i != colors.size(); i++) {
        // Runs from 0 to 30 in steps of 2, which stays within the 5 bits a channel has.
        const s32 level = static_cast<s32>(i % 16) * 2;
        // For colour 31, the strongest of the second palette, the level is 30: red keeps 30, green
        // gets 30 * 5 / 8 = 18 and blue 30 * 2 / 8 = 7, an orange.
        const auto bits = [&](s32 channel) { return level * TINTS[i / 16][channel] / 8; };
        // Blue is in the highest bits and red in the lowest. Level 0 stays 0 without TRANSLUCENT,
        // for the PlayStation leaves out a texel of colour 0, and the corners round the glow stay
        // clear.
        colors[i] = static_cast<u16>(level ? TRANSLUCENT | bits(2) << 10 | bits(1) << 5 | bits(0) : 0);
    }
    discs.addChunk(PATIO_FILE, paletteChunk(0, 270, PICTURES * 16, 1, colors));
}
const DiscContent _gPictures(_addPictures);

RoomPlan _patio() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridanePatio};
    // Wall 0 is the western one, 1 the northern, 2 the eastern and 3 the southern. Doors and their
    // places depend on this order.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = 0;
    room.floor = PAVING;
    room.walls = FACADE;
    room.wainscot = 900;
    room.wainscotFinish = GREEN_MARBLE;
    room.ambient = {0.05f, 0.06f, 0.11f};
    // A door's place is counted along its wall from the corner where that begins. The cafeteria's,
    // 6500 along the northern wall, is at x = -9000 + 6500 = -2500, east of the boundary, and so
    // has VIEW_EAST. The fountain's is in the western wall and has VIEW_WEST.
    room.doors = {
        {.wall = 2,
         .at = 3200,
         .entry = 1,
         .toArea = area::MeridaneSquare,
         .toEntry = 1,
         .view = VIEW_EAST,
         .width = 1300},
        {.wall = 1,
         .at = 6500,
         .entry = 3,
         .toArea = area::MeridaneCafeteria,
         .toEntry = 1,
         .view = VIEW_EAST,
         .width = 1500},
        {.wall = 0,
         .at = 1600,
         .entry = 2,
         .toArea = area::MeridaneFountain,
         .toEntry = 2,
         .view = VIEW_WEST,
         .width = 1300,
         .leaf = ROLLING_SHUTTER,
         .frame = SHUTTER_FRAME},
    };
    _addLamps(room);
    _furnish(room);
    _addViews(room);
    _addFigures(room);
    _addActions(room);
    _addCaptions(room);
    // Must come after the lamps and the views, since it writes from where each lamp is seen.
    _addGlows(room);
    // What the soldier had on him, and what the guards left on the roof
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_RECOVERY_1}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 2,
         .items = {INVENTORY_ITEM_9MM_PB, INVENTORY_ITEM_RECOVERY_1},
         .forMedicineWheel = INVENTORY_ITEM_COLA}};
    // Command 0, the same record as HEAD_FREE; here it is a table of its own, for the room's code
    // to send.
    room.tables[PATIO + "HideStrangerCommand"] = discRecords<ActorCommand>({_command(0)});
    _addOpening(room);
    _addFollowUp(room);
    _addCafeteriaDoor(room);
    _addAmbush(room);
    return room;
}
// Takes the function and not a finished plan. It stays at the end of the file, below the strings
// and rows that _patio uses.
const RoomContent _gPatio(_patio);

} // namespace
