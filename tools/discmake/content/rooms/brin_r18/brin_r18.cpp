// The agency's office: a desk before a wide window, and those who brief her.
#include "discmake/content/content.h"
#include "discmake/content/pictures/kept_streams.h"
#include "discmake/content/rooms/kit/agency_talks.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_script.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/texts/typed_letters.h"
#include "discmake/content/turn.h"
#include "gameplay/areas/area.h"
#include "main/models/angles.h"
#include "stages/meridane/meridane_areas.h"

#include <array>
#include <cmath>

namespace {

// West to east is 6000 units and south to north 6200, with z growing northward. The desk, the
// chair, the people, the lamps and the cameras are placed in these same coordinates, and each
// camera's eye has to stay inside these bounds.
constexpr float WEST = -8300, EAST = -2300, SOUTH = -600, NORTH = 5600;
constexpr PlanPoint DESK = {-5270, 2960}, CORVEY_AT = {-6250, 2100}, ORSK_AT = {-4150, 2150},
                    KESRA_AT = {-5300, 1000};
// Corvey stands west of Kesra and Orsk east of her, so these yaws turn both men inward, toward her
// spot.
constexpr s32 TO_SOUTH_EAST = 1500, TO_SOUTH_WEST = 2600;

constexpr s32 ORSK = 0, CORVEY = 1; // by placement

// Scripts, the entry in _office and the records in _addViews meet only through these numbers, so a
// new view needs its record there as well.
enum View : u8 {
    VIEW_WINDOW = 1, // before the words are typed
    VIEW_DESK,       // melts in
    VIEW_ALL,
    VIEW_KESRA,
    VIEW_CORVEY,
    VIEW_BOTH_MEN,
    VIEW_ORSK,
    VIEW_FILE,
    VIEW_OVER_DESK,
    VIEW_LAST,
};
// Captions count from 1, so CAPTIONS comes to 6 and serves as the size of room.captions, with slot
// 0 left unused.
enum Caption : u8 { CAPTION_INTRO = 1, CAPTION_FILE, CAPTION_READ, CAPTION_MAP, CAPTION_LEAVE, CAPTIONS };

constexpr Finish CARPET = {
    .pattern = Pattern::CARPET, .color = color(74, 82, 92), .other = color(48, 54, 62)};
constexpr Finish WALL = {.color = color(172, 168, 156)};
constexpr Finish BLIND = {.color = color(120, 116, 108)};

// --- How it looks

constexpr u32 NORTH_WALL = 1;
// The window's middle lies halfway along the 6000-unit north wall, at x = -5300, where the window
// cameras also aim. It reaches 2100 to either side and from 700 up to 2500 above the floor, where
// the blind begins.
constexpr float WINDOW_AT = 3000, WINDOW_ABOVE = 700, WINDOW_WIDTH = 4200, WINDOW_HEIGHT = 1800;

constexpr Finish _light(u32 color) {
    return {.pattern = Pattern::GLOW, .color = color};
}

/// Each layer lies on the one before.
void _addSilhouette(RoomPlan& room, float at, float width, float height, const Finish& finish, float depth) {
    // The position counts from the window's middle, and all shapes stand on its lower edge. A
    // greater depth lies in front: sky 10 to 15, far towers 25, near ones 35, the window bars 60.
    room.panels.push_back({.wall = NORTH_WALL,
                           .at = WINDOW_AT + at,
                           .above = WINDOW_ABOVE,
                           .width = width,
                           .height = height,
                           .finish = finish,
                           .frame = 0,
                           .depth = depth});
}

/// The sky, from the horizon up, before it the city in the haze.
void _addMorning(RoomPlan& room) {
    // The first colour belongs to the horizon and the last to the top of the sky.
    constexpr Finish SKY[] = {_light(color(176, 146, 104)), _light(color(172, 146, 122)),
                              _light(color(150, 138, 132)), _light(color(122, 128, 140)),
                              _light(color(100, 116, 140)), _light(color(84, 106, 138))};
    constexpr Finish FAR = _light(color(104, 96, 100)), NEAR = _light(color(54, 56, 70));
    // Pairs of width and height, read from left to right for the far row.
    constexpr float TOWERS[][2] = {{240, 620}, {180, 980}, {300, 500},  {150, 1240}, {260, 760}, {200, 430},
                                   {230, 900}, {170, 660}, {280, 1060}, {210, 540},  {190, 820}};
    constexpr float SKY_DEPTH = 15, FAR_DEPTH = 25, NEAR_DEPTH = 35;
    float top = WINDOW_HEIGHT;
    // The bands are not stacked but nested, each starting at the window's lower edge. Band 5 is
    // 1800 high at depth 10, band 4 is 1500 high at depth 11, and so on to band 0, 300 high at
    // depth 15, so each shows only its top 300 units. The test comes before the decrement, so the
    // unsigned counter still reaches 0 inside the body and the loop ends there.
    for (size_t band = std::size(SKY); band-- > 0;) { // the lower ones cover the rest
        _addSilhouette(room, 0, WINDOW_WIDTH, top, SKY[band], SKY_DEPTH - static_cast<float>(band));
        top -= WINDOW_HEIGHT / std::size(SKY);
    }
    float at = -WINDOW_WIDTH / 2;
    for (const auto& [width, height] : TOWERS) {
        // Half a width before drawing and half after keep the position at a tower's centre. The
        // first tower starts at -2100 and is centred at -1980; after it and the gap of 160 the
        // next one starts at -1700. The eleven end at 1910, with 2100 the window's edge, so there
        // is no room for another.
        at += width / 2;
        _addSilhouette(room, at, width, height, FAR, FAR_DEPTH);
        // The same list gives the near row, mirrored, wider and lower: the first tower comes back
        // at +1980, 312 wide and 341 high.
        _addSilhouette(room, -at, width * 1.3f, height * 0.55f, NEAR, NEAR_DEPTH);
        at += width / 2 + 160;
    }
    constexpr float MULLION = 50, MULLION_DEPTH = 60;
    // The fractions put bars at the window's two edges and at 714 to either side of its middle,
    // which makes three nearly equal panes.
    for (const float side : {-0.5f, -0.17f, 0.17f, 0.5f}) {
        _addSilhouette(room, side * WINDOW_WIDTH, MULLION, WINDOW_HEIGHT, DARK_WOOD, MULLION_DEPTH);
    }
    // Daylight comes from a point in the middle of the window's width, 600 units in from the north
    // wall.
    addLight(room, {-5300, 5000}, 1700, color(214, 222, 240), 0.8f, 1200, 5600);
}

void _furnish(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // The top is 60 thick and starts at 660, the height of the two pedestals under it, so its
    // surface is at 720. Whatever lies on the desk uses that height.
    add(block(DESK.x, DESK.z, 2100, 900, 60, WALNUT, {.above = 660}));
    add(block(DESK.x - 800, DESK.z, 420, 780, 660, DARK_WOOD));
    add(block(DESK.x + 800, DESK.z, 420, 780, 660, DARK_WOOD));
    // This front board closes the side toward Kesra and leaves a gap of 100 above the floor,
    // ending at 660 under the top.
    add(block(DESK.x, DESK.z - 380, 1300, 40, 560, DARK_WOOD, {.above = 100}));
    // Small things on the desk do not block by themselves, as they lie wholly within the outline
    // of the top.
    add(block(DESK.x + 640, DESK.z + 120, 320, 240, 40, CREAM, {.above = 720, .blocks = false}));
    add(pillar(DESK.x + 860, DESK.z + 240, 70, 90, BRASS, {.above = 720, .blocks = false}));
    // The chair behind it
    add(block(-5270, 4550, 620, 120, 900, DARK_WOOD, {.above = 350}));
    // The seat and back of the chair have their own numbers, so moving DESK leaves the chair where
    // it is.
    add(block(-5270, 4280, 620, 560, 100, DARK_WOOD, {.above = 400}));
    // Walls are numbered by the edges of the outline in _office: 0 is west, 1 north, 2 east.
    putUp(room, Furniture::CABINET, {.wall = 0, .at = 4200});
    putUp(room, Furniture::SHELF, {.wall = 2, .at = 1400});
    putUp(room, Furniture::PLANT, PlaceAnywhere{{-7800, 5100}});
    putUp(room, Furniture::PLANT, PlaceAnywhere{{-2800, 5100}});
    // This assignment replaces the whole list, so panels added one by one have to come after it.
    room.panels = {
        {.wall = NORTH_WALL,
         .at = WINDOW_AT,
         .above = WINDOW_ABOVE + WINDOW_HEIGHT,
         .width = WINDOW_WIDTH + 100,
         .height = 180,
         .finish = BLIND},
        {.wall = 2,
         .at = 3600,
         .above = 1200,
         .width = 1300,
         .height = 800,
         .finish = {.pattern = Pattern::PAINTING,
                    .color = color(150, 120, 80),
                    .other = color(120, 150, 180)}},
    };
    room.lamps = {
        {.x = -5300, .z = 2500, .power = 1.0f, .inner = 900, .outer = 5200, .radius = 90},
        {.x = -7200, .z = 900, .power = 0.6f, .inner = 600, .outer = 4200, .radius = 80},
        {.x = -3300, .z = 900, .power = 0.6f, .inner = 600, .outer = 4200, .radius = 80},
    };
    // Has to follow the assignment to room.panels above, which would otherwise throw away the sky,
    // the towers and the window bars.
    _addMorning(room);
}

// The middle coordinate grows downward, so heights above the floor are negative here, unlike in
// the furniture. VIEW_DESK aims at -700, close to the desk's surface at 720, and VIEW_WINDOW looks
// level at -1500.
void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_WINDOW, .from = {-5300, -1500, 2600}, .at = {-5300, -1500, 5600}, .zoom = 260},
        {.number = VIEW_DESK, .from = {-4700, -1550, 1500}, .at = {-5300, -700, 3000}, .zoom = 240},
        {.number = VIEW_ALL, .from = {-7300, -1750, -300}, .at = {-5050, -850, 2100}, .zoom = 240},
        {.number = VIEW_KESRA, .from = {-5150, -1600, 2650}, .at = {-5300, -1300, 1000}, .zoom = 330},
        {.number = VIEW_CORVEY, .from = {-5560, -1500, 1330}, .at = {-6250, -1320, 2100}, .zoom = 215},
        {.number = VIEW_BOTH_MEN, .from = {-5250, -1500, -350}, .at = {-5250, -1050, 2100}, .zoom = 270},
        {.number = VIEW_ORSK, .from = {-4950, -1450, 1380}, .at = {-4150, -1350, 2150}, .zoom = 220},
        {.number = VIEW_FILE, .from = {-5950, -1450, 1750}, .at = {-5280, -1080, 1000}, .zoom = 280},
        {.number = VIEW_OVER_DESK, .from = {-4300, -1750, 3900}, .at = {-5300, -900, 1300}, .zoom = 240},
        {.number = VIEW_LAST, .from = {-3100, -1900, -250}, .at = {-5300, -850, 2000}, .zoom = 240},
    };
}

void _addFigures(RoomPlan& room) {
    // These ids tie a placement to its resource record. They are not the numbers that scripts use:
    // those follow the order of the placements, so Orsk's has to stay first for ORSK to be 0 and
    // CORVEY 1. Both tables close with AREA_ENTRY_END.
    constexpr u8 ORSKS = 1, CORVEYS = 2;
    room.tables["room/meridane_stage/gMeridaneStageBrinR18Placements"] =
        discRecords<AreaPlacement>({{.entryId = ORSKS,
                                     .x = static_cast<s16>(ORSK_AT.x),
                                     .z = static_cast<s16>(ORSK_AT.z),
                                     .yaw = TO_SOUTH_WEST},
                                    {.entryId = CORVEYS,
                                     .x = static_cast<s16>(CORVEY_AT.x),
                                     .z = static_cast<s16>(CORVEY_AT.z),
                                     .yaw = TO_SOUTH_EAST},
                                    {.entryId = AREA_ENTRY_END}});
    room.tables["room/brin_r18/_gBrinR18BriefingActorResources"] =
        discRecords<AreaResource>({{.entryId = ORSKS}, {.entryId = CORVEYS}, {.entryId = AREA_ENTRY_END}});
}

// --- What happens

/// From 48 on they are the office's own.
enum KesraClip : s32 { STANDS = 1, LISTENS = 48 };
// Each thing shown has its own command to put it away. A scene that shows one puts it away before
// it ends, and so does the script that skips that scene.
enum CorveysHand : u16 { SHOWS_FILE, PUTS_FILE_AWAY, SHOWS_LAPTOP, PUTS_LAPTOP_AWAY };
constexpr s32 HELD_FILE = 0;

// The start of each script's name; "IntroScript" and the rest are joined to it. It and the
// commands below are globals that _office uses, so they stay above _gOffice, as globals in one
// source file are initialised in the order they are written.
const std::string OFFICE = "room/brin_r18/_gBrinR18";
const EvsCommand CLEAN_UP = scriptCleanUp(), SHOW_ORSK = scriptActorShown(ORSK, 1),
                 SHOW_CORVEY = scriptActorShown(CORVEY, 1);

ToldCommand _corvey(CorveysHand what) {
    return actorObeys(CORVEY, {.context = {.bytes = {1, area::BrinR18}}, .command = what});
}
// The same spot and facing as the room's entry, so a scene finds her in front of the cameras
// wherever she has walked since.
ToldCommand _sheStands() {
    return kesraStandsAt(KESRA_AT, FACING_NORTH);
}

/// Words are typed over the window, which melts into the desk.
void _addIntro(RoomPlan& room) {
    constexpr s32 WORDS_FRAMES = 130;
    tellScript(room, OFFICE + "IntroScript",
               {calls(),
                scriptView(VIEW_WINDOW),
                calls(),
                calls(),
                SHOW_ORSK,
                SHOW_CORVEY,
                calls(),
                kesraLearns(11),
                kesraPlays(STANDS, 0),
                scriptHideWeapons(SCRIPT_PLAYERS),
                scriptWait(20),
                calls(),
                scriptWait(WORDS_FRAMES),
                calls(),
                scriptWait(0), // the picture has to be drawn once more
                scriptView(VIEW_DESK),
                scriptWait(50),
                scriptCaptions(CAPTION_INTRO),
                _sheStands(),
                scriptPause(),
                scriptView(VIEW_ALL),
                kesraPlays(LISTENS),
                actorPlays(CORVEY, 1),
                actorPlays(ORSK, 1),
                calls(),
                scriptPause(),
                scriptView(VIEW_ORSK),
                scriptPause(),
                scriptView(VIEW_KESRA),
                kesraPlays(LISTENS + 1),
                scriptPause(),
                actorPlays(CORVEY, 2),
                scriptView(VIEW_CORVEY),
                actorPlays(CORVEY, 3),
                scriptPause(),
                _corvey(SHOWS_FILE),
                scriptView(VIEW_BOTH_MEN),
                scriptPause(),
                _corvey(PUTS_FILE_AWAY),
                actorPlays(CORVEY, 1),
                actorPlays(ORSK, 1),
                scriptEnd()});
    // The intro can be cut off at any step, so this brings about its end by itself: both men are
    // shown, the weapons hidden and the file put away, whether or not it was out.
    tellScript(room, OFFICE + "SkipIntroScript",
               {CLEAN_UP, SHOW_ORSK, calls(), _corvey(PUTS_FILE_AWAY), SHOW_CORVEY,
                scriptHideWeapons(SCRIPT_PLAYERS), scriptEnd()});
}

void _addLaptop(RoomPlan& room) {
    // Nobody speaks here, so there are no pauses for captions, only waits of 20, 10 and 30 frames.
    tellScript(room, OFFICE + "PlacePropScript",
               {_sheStands(), kesraLearns(11), kesraPlays(STANDS, 0), scriptView(VIEW_DESK), scriptWait(20),
                calls(), scriptWait(10), calls(), scriptWait(30), scriptEnd()});
    tellScript(room, OFFICE + "SkipPlacePropScript", {CLEAN_UP, calls(), calls(), scriptEnd()});
}

void _addFile(RoomPlan& room) {
    // Six pauses for six texts again. The laptop comes out after the fourth, with Orsk's line, and
    // goes away after the sixth, when the last spoken line is over. In this scene, as in the
    // others, kesraLearns comes before her first clip.
    tellScript(room, OFFICE + "FirstHeldModelScript",
               {scriptCaptions(CAPTION_FILE),
                calls(HELD_FILE),
                _sheStands(),
                kesraLearns(11),
                scriptView(VIEW_FILE),
                kesraPlays(50),
                actorPlays(CORVEY, 1),
                actorPlays(ORSK, 1),
                scriptPause(),
                scriptView(VIEW_CORVEY),
                kesraPlays(51),
                actorPlays(CORVEY, 4),
                actorPlays(ORSK, 2),
                scriptPause(),
                actorPlays(CORVEY, 5),
                scriptPause(),
                kesraPlays(52),
                scriptView(VIEW_KESRA),
                kesraPlays(53),
                actorPlays(CORVEY, 6),
                actorPlays(ORSK, 3),
                scriptPause(),
                _corvey(SHOWS_LAPTOP),
                calls(),
                scriptView(VIEW_ORSK),
                scriptPause(),
                scriptView(VIEW_BOTH_MEN),
                scriptPause(),
                calls(HELD_FILE),
                _corvey(PUTS_LAPTOP_AWAY),
                actorPlays(CORVEY, 1),
                actorPlays(ORSK, 1),
                scriptEnd()});
    // Puts the laptop away even if the scene was cut before it came out, and makes the closing
    // HELD_FILE call of the full scene.
    tellScript(room, OFFICE + "SkipFirstHeldModelScript",
               {CLEAN_UP, calls(), calls(HELD_FILE), _corvey(PUTS_LAPTOP_AWAY), scriptEnd()});
}

/// The menu opens when the last word is said.
void _addReading(RoomPlan& room) {
    // The first pause ends as Corvey begins to speak and the second with the closing silence,
    // after his line. Without the second, the call would come while he is still talking.
    tellScript(room, OFFICE + "OpenKeyItemsScript",
               {scriptCaptions(CAPTION_READ), kesraLearns(11), _sheStands(), scriptView(VIEW_OVER_DESK),
                kesraPlays(57), actorPlays(CORVEY, 1), actorPlays(ORSK, 1), scriptPause(), scriptPause(),
                calls(), scriptEnd()});
    tellScript(room, OFFICE + "SaltreachMapReminderScript",
               {scriptCaptions(CAPTION_MAP), kesraLearns(11), _sheStands(), scriptView(VIEW_CORVEY),
                leftOut(), kesraPlays(57), actorPlays(CORVEY, 10), actorPlays(ORSK, 8), scriptPause(),
                scriptPause(), calls(), scriptEnd()});
}

void _addDeparture(RoomPlan& room) {
    // Each spoken text gets its own picture: Kesra, Orsk, Kesra, Corvey and then the last view.
    // The sixth pause ends with the closing silence, so the fade starts once her last line is
    // over. The wait of 30 matches the length of the fade and holds back the final call.
    tellScript(room, OFFICE + "DepartureScript",
               {scriptCaptions(CAPTION_LEAVE),
                scriptView(VIEW_OVER_DESK),
                calls(HELD_FILE),
                _sheStands(),
                kesraLearns(11),
                kesraPlays(54),
                scriptPause(),
                scriptView(VIEW_KESRA),
                actorPlays(CORVEY, 1),
                actorPlays(ORSK, 1),
                leftOut(),
                scriptPause(),
                scriptView(VIEW_ORSK),
                leftOut(),
                kesraPlays(55),
                actorPlays(CORVEY, 7),
                actorPlays(ORSK, 4),
                scriptPause(),
                actorPlays(ORSK, 5),
                scriptView(VIEW_KESRA),
                actorPlays(CORVEY, 8),
                scriptPause(),
                actorPlays(ORSK, 6),
                scriptView(VIEW_CORVEY),
                kesraPlays(56),
                actorPlays(CORVEY, 9),
                actorPlays(ORSK, 7),
                scriptPause(),
                scriptView(VIEW_LAST),
                scriptPause(),
                scriptFadeOut(30),
                calls(HELD_FILE),
                actorPlays(CORVEY, 1),
                actorPlays(ORSK, 1),
                scriptWait(30),
                leftOut(),
                calls(),
                scriptEnd()});
    // Goes straight to the commands that close the full scene.
    tellScript(room, OFFICE + "SkipDepartureScript", {leftOut(), calls(), scriptEnd()});
}

void _addCaptions(RoomPlan& room) {
    // A text's cue releases one scriptPause as that text comes up, so a list needs as many texts
    // as its script has pauses, silence included. With one text too few the script would be left
    // waiting at its last pause; with one too many, pictures and words would drift apart.
    const auto say = [&room](Caption command, std::vector<CaptionText> texts) {
        for (CaptionText& text : texts) {
            text.cue = 1; // each lets its scene go on
        }
        room.captions[command].texts = std::move(texts);
    };
    using agency_talks::kesra;
    const auto orsk = [](std::string_view text) {
        return CaptionText{.text = text, .speaker = CAPTION_ORSK};
    };
    // No speaker is set, so his lines keep the default of CaptionText, while Orsk's name theirs.
    const auto corvey = [](std::string_view text) { return CaptionText{.text = text}; };
    // Ends each list below. Its cue marks the end of the last spoken line, which the script's
    // final pause waits for.
    const CaptionText silence = {.text = ""};
    // Has to come before the first say, which indexes the list without making room.
    room.captions.resize(CAPTIONS);
    say(CAPTION_INTRO, {corvey("Orsk, you should be in bed, with that\nback."), orsk("I can stand."),
                        kesra("You didn't call me in to talk about his\nback."),
                        corvey("No. This came in while you were on that\nroof."),
                        corvey("A town in the desert. They call it\nSaltreach."), silence});
    say(CAPTION_FILE, {corvey("The file is yours. Have a look at it."),
                       corvey("People vanish there. What comes back isn't\nthem."), kesra("As in the tower."),
                       orsk("As in the tower. Somebody sends them."),
                       corvey("And these are from the same place."), silence});
    say(CAPTION_READ, {corvey("Go on, look through your papers. We have\ntime."), silence});
    say(CAPTION_MAP, {corvey("The map, please. You will need it more\nthan the rest."), silence});
    say(CAPTION_LEAVE, {kesra("One road in, and the same one out."), orsk("So don't lose the car."),
                        kesra("Who goes with me?"), corvey("Nobody. Officially there is no town."),
                        kesra("I'm on my way."), silence});
}

// --- Its letters and its sound

void _addLetters(DiscBuilder& discs) {
    // The folder is the area's number times 100 plus 1, so an area 18 would give 1801. The letters
    // and their palette go into this same file, and the sound below uses the same number.
    constexpr DiscPlace FILE = {.archive = 1, .folder = area::BrinR18 * 100 + 1, .file = 0};
    discs.addChunk(FILE, typedLetters(704, 48));
    constexpr u16 OPAQUE_BLACK = 0x8000, WHITE = 0x7FFF;
    // On the PlayStation a colour of plain 0 is not drawn, so black needs its top bit set to be
    // seen. The order counts, since pixels name colours by position; the 13 entries not given are
    // 0 and stay transparent.
    constexpr std::array<u16, 16> COLORS = {0, WHITE, OPAQUE_BLACK};
    discs.addChunk(FILE, paletteChunk(16, 260, 16, 1, COLORS));
}
const DiscContent _gLetters(_addLetters);

/// Air from a vent, and a clock.
double _listen(double seconds, bool isRight) {
    // The right ear hears the tones 4 ms late, which gives the sound width. The tick's place
    // within its second uses the undelayed time, so both ears get the stroke at the same moment.
    const double time = seconds + (isRight ? 0.004 : 0.0), tick = seconds - std::floor(seconds);
    // A 140 Hz tone whose phase is swung widely at 53 and 17.3 Hz, which smears it into a rush
    // instead of a clear note.
    const double air =
        std::sin(TURN * 140 * time + 9 * std::sin(TURN * 53 * time) + 6 * std::sin(TURN * 17.3 * time));
    // The stroke is a 1900 Hz tone that starts anew each second and halves every 6 ms: after 30 ms
    // a thirty-second is left. The two parts together never pass 0.17, far from clipping at 1.
    return 0.05 * air + 0.12 * std::sin(TURN * 1900 * time) * std::exp2(-tick / 0.006);
}
void _addSound(DiscBuilder& discs) {
    constexpr double SECONDS = 24;
    constexpr u32 SILENT_SECTORS = 64; // as far as the drive looks for more
    SectorRun sound = keptSound("meridane_r18_sound", SECONDS, _listen);
    // The empty sectors have to be part of the run before it is handed to the disc.
    sound.addEmpty(SILENT_SECTORS);
    discs.addStream(1, area::BrinR18 * 100 + 1, {.kind = 2, .group = 1, .id = 30, .subId = 11}, sound);
}
const DiscContent _gSound(_addSound);

RoomPlan _office() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::BrinR18};
    // The order of the corners numbers the walls, so starting elsewhere or going round the other
    // way would move the window, the cabinet, the shelf and the painting to other walls.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.floor = CARPET;
    room.walls = WALL;
    room.ceiling = CREAM;
    room.wainscot = 900;
    room.wainscotFinish = WALNUT;
    // She arrives with the view that the intro opens on, so the picture does not jump when the
    // script starts.
    room.entries = {{.number = 1, .at = KESRA_AT, .yaw = FACING_NORTH, .view = VIEW_WINDOW}};
    _furnish(room);
    _addViews(room);
    _addFigures(room);
    _addCaptions(room);
    _addIntro(room);
    _addLaptop(room);
    _addFile(room);
    _addReading(room);
    _addDeparture(room);
    return room;
}
const RoomContent _gOffice(_office);

} // namespace
