// The gantry over the pod: a grating between two walls of pipes, high under a dark ceiling, and the light of
// the pod behind it. Nobody walks here: its views are those of two scenes.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_resources.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/drift_pictures.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/turn.h"
#include "discmake/games/saved_games.h"
#include "gameplay/effects/effect_cells.h"
#include "main/memory/place_in.h"
#include "stages/shelter/shelter_areas.h"

#include <cmath>

namespace {

constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(92, 98, 104),
                            .other = color(30, 34, 40),
                            .size = 420,
                            .gloss = 0.25f};
constexpr Finish PLATES = {
    .pattern = Pattern::PANELS, .color = color(78, 86, 94), .other = color(54, 60, 68), .size = 1500};
constexpr Finish CEILING = {.color = color(34, 36, 42)};
constexpr Finish PIPE = {.color = color(120, 96, 70), .gloss = 0.3f};
constexpr Finish RAIL = {.color = color(168, 140, 52), .gloss = 0.2f};
constexpr Finish POD = {.color = color(146, 152, 160), .gloss = 0.45f};
// The glow is also the mark by which _changeRings finds the rings: no other prop may have this
// pattern, or the film would switch it off and on as well.
constexpr Finish POD_LIGHT = {.pattern = Pattern::GLOW, .color = color(120, 206, 226)};

constexpr float WEST = -3600, EAST = 12600, SOUTH = 500, NORTH = 7000;
// With its radius of 760 the pod reaches from z = 5440 to 6960, behind the rail at 4950 and 40
// short of the northern wall.
constexpr float POD_X = 8200, POD_Z = 6200;

/// Named after the first cut that each one shows.
const std::vector<PlanView> VIEWS = {
    {.number = 1, .from = {10300, -1650, 4250}, .at = {7900, -1150, 3760}, .zoom = 250}, // without Darro
    {.number = 2, .from = {6500, -1500, 4850}, .at = {8400, -1050, 3450}, .zoom = 225},
    {.number = 3, .from = {8300, -1450, 2700}, .at = {6400, -1150, 3350}, .zoom = 250},
    {.number = 4, .from = {5900, -1650, 4800}, .at = {8300, -1050, 3250}, .zoom = 235},
    {.number = 6, .from = {6000, -1600, 4880}, .at = {8250, -1050, 3350}, .zoom = 250},
    {.number = 7, .from = {7200, -1350, 4000}, .at = {5400, -1100, 3350}, .zoom = 250},
    {.number = 14, .from = {6600, -1650, 850}, .at = {7100, -950, 3200}, .zoom = 190},
    {.number = 15, .from = {6100, -1600, 4700}, .at = {8400, -1050, 3400}, .zoom = 220},
    {.number = 22, .from = {4700, -1700, 4700}, .at = {7300, -1050, 3550}, .zoom = 220},
    {.number = 25, .from = {5300, -900, 1500}, .at = {7800, -1800, 3950}, .zoom = 180},
    {.number = 26, .from = {5700, -1650, 900}, .at = {7600, -1000, 3250}, .zoom = 200},
    {.number = 27, .from = {9000, -900, 1500}, .at = {6950, -1650, 3650}, .zoom = 190},
    {.number = 28, .from = {4400, -1700, 1900}, .at = {7300, -850, 3150}, .zoom = 300},
    {.number = 29, .from = {6500, -1500, 2300}, .at = {5000, -350, 3200}, .zoom = 240},
    {.number = 33, .from = {6950, -1350, 4200}, .at = {8450, -900, 2850}, .zoom = 200},
    {.number = 34, .from = {7500, -1500, 2500}, .at = {3000, -1050, 3000}, .zoom = 500},
    // From here the light is behind him.
    {.number = 35, .from = {9300, -1400, 2000}, .at = {6600, -500, 2950}, .zoom = 260},
    {.number = 36, .from = {1500, -1700, 900}, .at = {-900, -900, 3200}, .zoom = 200},
    {.number = 43, .from = {2500, -2400, 1000}, .at = {7600, -900, 3900}, .zoom = 190},
};

// --- What is said. Each text, also an empty one, lets the scene go on, which begins what it shows.

constexpr u8 CUE = 1, PLACED = 4; // frames until a new picture has its figures

// Every spoken line gets the cue here, so none can be added that leaves the scene standing.
CaptionText _says(CaptionSpeaker speaker, std::string_view text, u8 frames) {
    return {.text = text, .speaker = speaker, .cue = CUE, .minFrames = frames};
}
// The frames are the least time that a line stays. The usual value differs by speaker, 75 here, 65
// for Darro and 60 for Kesra; longer or slower lines bring their own.
CaptionText _ostrane(std::string_view text, u8 frames = 75) {
    return _says(CAPTION_OSTRANE, text, frames);
}
CaptionText _darro(std::string_view text, u8 frames = 65) {
    return _says(CAPTION_DARRO, text, frames);
}
CaptionText _kesra(std::string_view text, u8 frames = 60) {
    return _says(CAPTION_KESRA, text, frames);
}

// Command 0 stays empty and the scene is command 1. All four scenes go through here, so each is
// found under the same number in its own set.
std::vector<CaptionCommand> _only(std::vector<CaptionText> texts) {
    return {{}, {.texts = std::move(texts)}};
}

// A cut is a step of its own: goesOn(PLACED, view) changes the picture and waits 4 frames, and
// only then does somebody speak or move. Steps without a view stay with the last one. As the steps
// are counted off by their cues, one more or less would shift what begins with the later ones.
std::vector<CaptionCommand> _talk() {
    return _only({
        goesOn(60, 1),
        goesOn(70), // the chains come down
        goesOn(PLACED, 1),
        goesOn(40),
        _ostrane("Look up, girl. They know you."),
        goesOn(40),
        goesOn(PLACED, 3),
        _kesra("He has her under the hooks."),
        goesOn(PLACED, 4),
        _darro("That is far enough."),
        goesOn(40),
        _ostrane("The man with the pistol. You are late."),
        _ostrane("Who let you in?"),
        _ostrane("No. Don't tell me."),
        goesOn(PLACED, 3),
        _kesra("Darro? What is he doing here?"),
        goesOn(PLACED, 6),
        _darro("We had an agreement."),
        _ostrane("You bring the woman,\nand you have the girl."),
        _ostrane("There she stands, behind me."),
        _darro("I see her."),
        _ostrane("Then do it."),
        _ostrane("She won't shoot you. She never could."),
        _ostrane("Could you, Kesra?"),
        goesOn(40),
        _ostrane("The chains take who is left over."),
        goesOn(PLACED, 7),
        _kesra("Darro ..."),
        goesOn(PLACED, 6),
        goesOn(40),
        _ostrane("One shot. Then you both go home."),
        _ostrane("You and the child."),
        goesOn(30),
        goesOn(PLACED, 3),
        _kesra("He is lying to you!"),
        goesOn(PLACED, 4),
        _ostrane("Am I?"),
        goesOn(PLACED, 6),
        _darro("I know what he is."),
        goesOn(30),
        goesOn(PLACED, 3),
        goesOn(40),
        goesOn(PLACED, 4),
        _ostrane("Well?"),
        goesOn(40), // Darro looks round to her
        goesOn(30),
        goesOn(36), // it gets dark
        goesOn(10),
    });
}

// It is seen from 14, where the two face each other, with cuts to 15 for Ostrane's words and one
// to 7 before the shot. Each time it comes back to 14, so that view must show where all of them
// stand.
std::vector<CaptionCommand> _shot() {
    return _only({
        goesOn(115, 14), // he walks in
        goesOn(40),
        _kesra("You are with him?"),
        _darro("Put it down, Kesra."),
        _darro("I mean it."),
        goesOn(40),
        goesOn(PLACED, 15),
        _ostrane("Don't talk to her."),
        goesOn(PLACED, 14),
        goesOn(40),
        _darro("It's you or the girl."),
        _kesra("There is another way."),
        goesOn(100), // he aims
        _darro("Not for us."),
        _kesra("Look at me."),
        _darro("I do."),
        goesOn(40),
        goesOn(PLACED, 15),
        goesOn(40),
        _ostrane("Now."),
        goesOn(30),
        goesOn(PLACED, 14),
        goesOn(40), // she steps back
        _kesra("Darro!"),
        goesOn(PLACED, 7),
        goesOn(30),
        goesOn(PLACED, 14),
        goesOn(110), // and is hit
        goesOn(10),
        goesOn(10),
    });
}

// Where Darro and Kesra talk at the end, he speaks in 28 and she in 29, and some of the cuts only
// hold a look without words.
std::vector<CaptionCommand> _rescue() {
    return _only({
        goesOn(70, 14),
        goesOn(PLACED, 22),
        _ostrane("Good. Leave the pistol here."),
        goesOn(30),
        _darro("There is one thing more."),
        goesOn(PLACED, 2),
        _ostrane("What would that be?"),
        goesOn(PLACED, 22),
        goesOn(50),
        goesOn(60), // he shoots the golem
        goesOn(PLACED, 25),
        goesOn(100), // the carrier comes down
        goesOn(32),  // four shots, a chain each
        goesOn(32),
        goesOn(32),
        goesOn(50),
        goesOn(30),
        goesOn(54),
        goesOn(PLACED, 26),
        goesOn(50),
        _ostrane("You will ... pay for ..."),
        goesOn(PLACED, 27),
        goesOn(50),
        goesOn(40),
        goesOn(40),
        goesOn(150), // it takes him
        goesOn(54),
        goesOn(PLACED, 28),
        goesOn(50),
        _darro("A rib, no more. I know where to aim."),
        goesOn(PLACED, 29),
        _kesra("You could have ... told me."),
        goesOn(PLACED, 28),
        _darro("He hears all that you hear."),
        goesOn(PLACED, 29),
        goesOn(40),
        goesOn(PLACED, 28),
        goesOn(40),
        _says(CAPTION_YREL, "Kesra!", 70),
        _says(CAPTION_YREL, "She is bleeding.", 60),
        goesOn(PLACED, 33),
        _darro("Stay with her. I'll go and see to the pod."),
        goesOn(30),
        goesOn(130), // it gets dark, slowly
        goesOn(10),
    });
}

// Its views 34 and 36 are also those by which the room is walked, and 36 is the entry's.
std::vector<CaptionCommand> _above() {
    return _only({
        goesOn(10, 34),
        goesOn(90), // light comes
        goesOn(50),
        _kesra("I must have fainted. Yrel? Darro?", 80),
        goesOn(130, 35), // there he lies, and she runs to him
        _kesra("No."),
        _kesra("Darro!"),
        _kesra("Get up. Please."),
        _darro("It came up the shaft. It has Yrel. Down ...", 110),
        goesOn(50),
        goesOn(40),
        goesOn(60, 36), // she walks off
        goesOn(60),
        goesOn(110, 35), // his hand moves
        goesOn(10),
    });
}

// --- The room

RoomPlan _gantry() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1PodServiceGantry};
    // The walls are numbered from the first corner on: 0 is the western one, then north, east and
    // south.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = 6500;
    room.floor = GRATING;
    room.walls = PLATES;
    room.ceiling = CEILING;
    room.ambient = {0.05f, 0.06f, 0.075f};
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_METAL}};
    // She is brought and taken away. The tunnel's own doors lead elsewhere.
    room.doors = {{.wall = 0, .at = 3200 - SOUTH, .entry = 0}};
    // It stands at x = -2850, west of the first boundary, so its view has to be 36.
    room.entries = {{.number = 1, .at = {WEST + 750, 3200}, .yaw = 1024, .view = 36}};
    // Both lines run north, so left is the west: 36 up to x = 1000, 34 from there to 4300, and 43
    // beyond. They reach from wall to wall, so no way leads round them.
    room.boundaries = {
        {.from = {1000, SOUTH}, .to = {1000, NORTH}, .left = 36, .right = 34},
        {.from = {4300, SOUTH}, .to = {4300, NORTH}, .left = 34, .right = 43},
    };
    // The pod, with rings of light, behind a rail
    room.props = {pillar(POD_X, POD_Z, 760, 6400, POD)};
    // The rings are 30 wider than the pod, or they would be hidden inside it. _changeRings tells
    // them apart by their heights alone.
    for (const float above : {700.0f, 2100.0f, 3500.0f, 4900.0f}) {
        room.props.push_back(pillar(POD_X, POD_Z, 790, 90, POD_LIGHT, {.above = above, .blocks = false}));
    }
    // Of what stands here, only the pod and this rail aren't told not to block. The rail goes from
    // one end of the room to the other, so it parts the walk from the pod.
    room.props.push_back(block((WEST + EAST) / 2, 4950, EAST - WEST, 50, 60, RAIL, {.above = 950}));
    // From -2900 to 12100 in steps of 1500, which makes eleven rounds; the next would be 13600,
    // beyond the eastern wall.
    for (float x = WEST + 700; x < EAST; x += 1500) {
        // A post is as high as the rail's underside, 950, and has the same depth, so the two join.
        room.props.push_back(block(x, 4950, 50, 50, 950, RAIL, {.blocks = false}));
        room.props.push_back(block(x, NORTH - 150, 190, 190, 6500, PIPE, {.blocks = false}));
        // Shifted by 260 against the northern pipes, so that the two rows don't stand exactly
        // opposite each other.
        room.props.push_back(block(x + 260, SOUTH + 120, 160, 160, 6500, PIPE, {.blocks = false}));
    }
    for (const float z : {1500.0f, 4300.0f}) {
        // Two long pipes overhead, from 5600 to 5900, which leaves 600 up to the ceiling.
        room.props.push_back(
            block((WEST + EAST) / 2, z, EAST - WEST, 260, 300, PIPE, {.above = 5600, .blocks = false}));
    }
    constexpr u32 COLD = color(190, 224, 240), WARM = color(255, 208, 150);
    // Cold and warm lamps take turns along x: warm at 5300, cold and strongest at 8300 in front of
    // the pod, warm at 11200. The cold one at 0 is for the western end, where views 35 and 36
    // look.
    room.lamps = {
        {.x = 8300,
         .z = 3400,
         .above = 4200,
         .color = COLD,
         .power = 1.2f,
         .inner = 1500,
         .outer = 7500,
         .radius = 0},
        {.x = 5300,
         .z = 2600,
         .above = 3400,
         .color = WARM,
         .power = 0.9f,
         .inner = 900,
         .outer = 5500,
         .radius = 0},
        {.x = 0,
         .z = 3000,
         .above = 3600,
         .color = COLD,
         .power = 0.9f,
         .inner = 900,
         .outer = 6500,
         .radius = 0},
        {.x = 11200,
         .z = 2800,
         .above = 3400,
         .color = WARM,
         .power = 0.8f,
         .inner = 900,
         .outer = 5500,
         .radius = 0},
    };
    room.views = VIEWS;
    constexpr PlanTexels LETTERS = {384, 0};
    // The first scene is the room's own set of captions. The other three are files, all with their
    // letters at the same place, so in this list they differ by their order: shot, rescue, and
    // what she finds above.
    room.captions = _talk();
    room.captionFiles = {{_shot(), LETTERS}, {_rescue(), LETTERS}, {_above(), LETTERS}};
    return room;
}
const RoomContent _gGantry(_gantry);

// --- Its pages of effects: drops, clouds and sparks

void _paintSpray(TexelPage& first, TexelPage& second) {
    paintCells(first, {704, 0, 0, 56, 56, 8, 4}, artSpray);
    paintCells(second, {768, 0, 224, 32, 32, 8, 8}, artSplash);
}

void _addPages(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 4, .folder = 2301, .file = 0};
    constexpr u16 SPRAY = 0x4393;
    // The painter is handed over as a function, and addDriftPictures gives it the two pages to
    // fill.
    addDriftPictures(discs, FILE, {}, _paintSpray);
    // The spray's shades have a little more blue than green and more green than red: cold water,
    // not grey. Compare the equal parts in _greys.
    discs.addChunk(FILE, clutChunk(SPRAY, tintedShades({6, 7, 8})));
    // The second scene's own file, of which ours needs nothing.
    discs.needCommonFile(160900);
}
const DiscContent _gPages(_addPages);

/// Our figures have the same textures all the time: these are greys that nobody looks at.
Chunk _greys() {
    constexpr u16 X = 224, Y = 245;
    // Sixteen colours with equal parts of red, green and blue, hence greys.
    return paletteChunk(X, Y, 16, 1, tintedShades({8, 8, 8}));
}
// Two resources that differ only in one number. Both come from _greys and so go to the same place
// with the same content: whichever is loaded last changes nothing.
const RoomResourceContent _gHerTextures({4, 23, 35, _greys}), _gYrelsTextures({4, 23, 36, _greys});

// --- Its movie: the pod's rings go out, one by one, and its light comes back from below.

constexpr s32 PICTURES = 48;

// It expects a plan with all rings lit. A ring that is out has the pod's finish and no glow any
// more, so a second call on the same plan would pass it over and never light it again.
void _changeRings(RoomPlan& room, s32 picture) {
    for (PlanProp& prop : room.props) {
        if (prop.solid.finish.pattern != Pattern::GLOW) {
            continue;
        }
        // y points down, hence the minus. The rings' middles are at 745, 2145, 3545 and 4945, 45
        // above the heights given in _gantry.
        const float height = -prop.solid.middle.y, time = static_cast<float>(picture) / PICTURES;
        // A limit sinks from 6000 to 0 in the first half and rises again in the second; rings
        // below it are lit. The top ring is still lit in picture 4 (limit 5000) and out in 5
        // (4750). In picture 24 the limit is 0 and all are dark. The lowest comes back in 27, at
        // 750, and by the last picture, at 5750, all four burn.
        const bool isLit = time < 0.5f ? height < 6000 * (1 - 2 * time) : height < 6000 * (2 * time - 1);
        prop.solid.finish = isLit ? POD_LIGHT : POD;
    }
}
std::vector<u16> _paintMovie(s32 frame) {
    // Being static, the film is made at the first call and kept for the others, which only ask for
    // their picture.
    static const RoomFilm film(
        "pod_service_gantry_movie",
        {.stage = STAGE_SHELTER, .area = area::ShelterB1PodServiceGantry, .view = 43, .pictures = PICTURES},
        _changeRings);
    return film.picture(frame);
}
/// A hum that sinks, and comes back.
double _listenToPod(double seconds, bool isRight) {
    // The double makes this a division with a fraction; whole numbers would cut the length to full
    // seconds.
    constexpr double LENGTH = PICTURES / double{MOVIE_FRAMES_PER_SECOND};
    // 1 at the start, 0 in the middle and 1 at the end, so the hum is silent just when all rings
    // are dark.
    const double swell = std::abs(1 - 2 * seconds / LENGTH), time = seconds + (isRight ? 0.004 : 0.0);
    // The sine inside the second tone shifts its phase to and fro, which makes it waver. The two
    // add up to at most 1.5, so the whole stays within 0.45.
    return 0.3 * swell *
           (std::sin(TURN * 62 * time) + 0.5 * std::sin(TURN * 125 * time + std::sin(9 * time)));
}
const RoomMovieContent
    _gMovie({4, 2301, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, PICTURES, _paintMovie, _listenToPod};
             }});

std::vector<SavedGame> _makeGames() {
    // Neither flags nor a place in the room are given, just the room.
    return {{.card = "story",
             .name = "the chains over the pod",
             .location = placeIn(STAGE_SHELTER, area::ShelterB1PodServiceGantry)}};
}
const SavedGameContent _gGames(_makeGames);

/// The hall over the pod hums, and chains strike against one another.
double _listen(double seconds, bool isRight) {
    const double time = seconds + (isRight ? 0.004 : 0.0);
    // 98.7 isn't quite twice 49, so the two tones drift against each other 0.7 times a second and
    // the hum never stands quite still.
    double level = 0.1 * std::sin(TURN * 49 * time) + 0.04 * std::sin(TURN * 98.7 * time);
    // The seconds at which chains strike, in a round of 10: the one at 1.3 is heard again at 11.3.
    // A value of 10 or more would never come. The same number sets the pitch, from 900 + 130 * 1.3
    // = 1069 up to 1953, so no two strikes sound alike.
    for (const double chain : {1.3, 1.5, 2.2, 4.1, 4.2, 4.6, 7.0, 7.9, 8.1}) {
        level += 0.07 * noiseAt(time, 900 + 130 * chain) * loudnessSince(std::fmod(seconds, 10), chain, 0.05);
    }
    return level;
}
// All scenes have the same sound and differ in length and numbers; 11 is the first scene's subId.
constexpr SceneSound _scene(u16 id, double seconds, u16 subId = 11) {
    return {STAGE_SHELTER, area::ShelterB1PodServiceGantry, 6, id, seconds, _listen, subId};
}
// Both lengths, 60 and 30 seconds, hold whole rounds of the chains and whole turns of both tones
// (98.7 * 30 = 2961), so the hum's end fits its beginning. Another length should keep to that.
const SceneSoundContent _gScenes[] = {
    SceneSoundContent(_scene(8, 60)), SceneSoundContent(_scene(8, 60, 21)),
    SceneSoundContent(_scene(8, 60, 31)),
    SceneSoundContent(_scene(9, 30))}; // the last one is Darro's above the pod

} // namespace
