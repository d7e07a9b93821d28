// The dilapidated house by night: the moon falls in through three windows, and on a chair that somebody has
// put there.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "discmake/content/rooms/saltreach_dilapidated_house/dilapidated_house_plan.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/voices.h"
#include "discmake/content/turn.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace house_plan;

// Picture numbers for the talk. They go round the plan's own 2, 3 and 5, because both sets end up
// in one list of views. FROM_WINDOW follows on from OF_KESRA and so is 9.
enum SceneView : u8 {
    OF_CHAIR = 4,
    OUT_OF_WINDOW = 6,
    OF_BOTH = 7,
    OF_KESRA = 8,
    FROM_WINDOW,
    OF_DARRO = 11
};
// These are places in room.captions: CAPTION_WINDOW becomes 2, CAPTION_BOLT 12 and CAPTIONS 13,
// the size the list needs.
enum Caption : u8 { CAPTION_CHAIR = 1, CAPTION_WINDOW, CAPTION_TALK = 11, CAPTION_BOLT, CAPTIONS };

// The chair and the look at it take this spot from here, but the picture OF_CHAIR repeats its x
// and z as plain numbers and has to be moved by hand.
constexpr PlanPoint CHAIR = {-330, -950}; // the game has him sit there
constexpr s32 CHAIR_YAW = 3345;

// _letDayGo() ends on these values. It reads the light and both sky colours from here but reaches
// the power of 0.85 by its own 1.2 - 0.35, so another power has to be entered there as well.
constexpr Weather NIGHT = {
    .sky = {.pattern = Pattern::PAINTING, .color = color(34, 38, 58), .other = color(58, 76, 122)},
    .light = color(146, 176, 236),
    .power = 0.85f,
    .ambient = {0.045f, 0.052f, 0.08f}};

// --- What is said

CaptionText _darro(std::string_view text, u8 frames, u8 view = OF_DARRO) {
    return darroSaysOnCue(text, frames, view);
}

void _addTexts(RoomPlan& room) {
    // Sized before say() fills it: the highest number is 12, so there are 13 places, of which 0
    // and 3 to 10 stay empty.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_CHAIR, {kesra("He sat here for two hours, and watched the\ndoor.")});
    say(room, CAPTION_WINDOW, {kesra("A red light, far down the street. That is\nthe gas station.")});
    say(room, CAPTION_BOLT, {kesra("The bolt is on this side. The back street,\nat last.")});
    // The spoken lines here give their frames, so kesra() puts CUE on hers; the looks above leave
    // frames out and get cue 0. The minimums add up to 2070 frames.
    say(room, CAPTION_TALK,
        {
            {.text = "", .view = OF_BOTH, .minFrames = 45},
            kesra("Don't move!", 50, OF_KESRA),
            _darro("I haven't, for two hours. You were asleep.", 95, OF_CHAIR),
            kesra("Darro. The lamps ...", 65, OF_KESRA),
            _darro("There are no lamps in here. Only the\nmoon.", 95, OF_BOTH),
            kesra("There was a golem. It was in my head.", 90, OF_KESRA),
            _darro("It lies outside. Burnt, from within.", 90, FROM_WINDOW),
            kesra("I had no fire with me.", 70, OF_KESRA),
            kesra("I don't want to talk about it.", 75),
            _darro("Then I will. My client has a daughter. She\nis twelve.", 105, FROM_WINDOW),
            kesra("With long, white hair.", 75, OF_KESRA),
            _darro("I never showed you her picture.", 85),
            kesra("I saw her. In a round room, full of light.", 95, OF_KESRA),
            _darro("Three years I have looked for her. All\nroads end in this desert.", 105, OF_BOTH),
            _darro("There is a mine in the hills. Trucks go in\nat night, and none comes out.", 110),
            _darro("Under it lies a shelter, as large as a town.\nThe army built and forgot it.", 110),
            _darro("Somebody has remembered it.", 75),
            kesra("And the people of Saltreach?", 75, OF_KESRA),
            _darro("Some went in there. What came out is what\nyou shoot at.", 110),
            kesra("Then we go there, too.", 75, OF_KESRA),
            _darro("Not on foot. Dunmo has a car.", 95),
            _darro("Look: somebody has lit the gas station.", 95, OUT_OF_WINDOW),
            kesra("Nobody was there today.", 70, OF_KESRA),
            _darro("The cellar leads there, from the back\nstreet. I'm coming with you.", 105),
            {.text = "", .cue = CUE, .minFrames = 10},
        });
}

// Takes the plan of the house and adds the night's own things to it. Wall 3 is measured from EAST
// westwards, so the glow at EAST + 190 stands at x = -190, within the last window, which reaches
// from x = -500 to 500.
RoomPlan _house() {
    RoomPlan room = house_plan::room(STAGE_SALTREACH_NIGHT, NIGHT);
    // Number 2 is free because the plan's doors bring entries 1 and 3. At x = -1400 she stands
    // between WALL and EAST_ROOM, the stretch that belongs to VIEW_MIDDLE.
    room.entries = {{.number = 2, .at = {-1400, -2200}, .yaw = 3072, .view = VIEW_MIDDLE}};
    addChair(room, CHAIR, CHAIR_YAW);
    // The gas station's roof, small and red behind the last window
    room.panels.push_back({.wall = 3,
                           .at = EAST + 190,
                           .above = 1480,
                           .width = 70,
                           .height = 14,
                           .finish = {.pattern = Pattern::GLOW, .color = color(255, 92, 60)},
                           .frame = 0,
                           .depth = 60});
    const std::vector<PlanView> views = {
        {.number = OF_CHAIR, .from = {330, -1250, -220}, .at = {-330, -930, -950}, .zoom = 220},
        {.number = OUT_OF_WINDOW, .from = {-520, -1650, -2150}, .at = {-130, -1560, -3030}, .zoom = 240},
        {.number = OF_BOTH, .from = {1450, -2150, 900}, .at = {200, -850, -1500}, .zoom = 195},
        {.number = OF_KESRA, .from = {170, -1420, -780}, .at = {935, -1250, -1425}, .zoom = 222},
        {.number = FROM_WINDOW, .from = {-260, -1560, -2960}, .at = {330, -1130, -1900}, .zoom = 190},
        {.number = OF_DARRO, .from = {480, -1450, -1130}, .at = {110, -1140, -2300}, .zoom = 215},
    };
    // Appended, not assigned: the plan's boundaries still lead to its three walking views.
    room.views.insert(room.views.end(), views.begin(), views.end());
    const auto look = [&room](PlanPoint at, float size, Caption caption, s32 facing) {
        addLook(room, at, size, size, caption, facing).control |= DIRECTION_CONTROL_OUTSIDE_BATTLE;
    };
    // The area has to be larger than the chair, which blocks 420 by 420 around the same point;
    // otherwise she could not get into it.
    look(CHAIR, 1300, CAPTION_CHAIR, FACING_THE_MIDDLE);
    look({0, -2650}, 1000, CAPTION_WINDOW, 2048);
    _addTexts(room);
    room.hints = {{OBJECTIVE_NIGHT_DARRO_JOINED,
                   "Somebody has lit the gas station. The\ncellar in the back street leads there."}};
    return room;
}
const RoomContent _gHouse(_house);

std::vector<SavedGame> _makeGames() {
    // Entry 3 is the door from the back street, and VIEW_EAST is the view which that door starts
    // with.
    return {{.card = "night",
             .name = "the house: Darro's story",
             .location = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachDilapidatedHouse,
                                 {.view = VIEW_EAST, .warp = 3}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_ITEM_SP12, INVENTORY_ITEM_RECOVERY_2},
             .flags = flagsAfter(flagsAfterTower(), {{GAME_FLAG_STORY_CHAPTER, CHAPTER_DESERT},
                                                     {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT},
                                                     {GAME_FLAG_COMPANION_2_SCHEDULE, 6},
                                                     GAME_FLAG_GAS_STATION_MAIN_STREET_BLOCKED,
                                                     GAME_FLAG_GENERAL_STORE_UNDERPASS_BLOCKED,
                                                     GAME_FLAG_NIGHT_SALOON_CUTSCENE_SEEN,
                                                     {GAME_FLAG_NIGHT_SALOON_TALK_PROGRESS, 2}})}};
}
const SavedGameContent _gGames(_makeGames);

// --- The movie: the day goes out of the house.

constexpr s32 PICTURES = 5 * MOVIE_FRAMES_PER_SECOND;

// Repaints a plan for one picture on the way from dusk to NIGHT. It needs a freshly built plan:
// the lamps are moved on from where they stand, so a second call for the same room would move them
// again.
void _letDayGo(RoomPlan& room, s32 picture) {
    // Divided by PICTURES - 1, so that the last picture gets exactly 1 and with it the full
    // colours of the night.
    const float night = static_cast<float>(picture) / (PICTURES - 1);
    const auto mix = [night](u32 day, u32 dark) {
        // The shift binds tighter than the &, so this takes out one byte. The lowest byte goes to
        // color() first, which relies on color() packing its first argument there. Half way, 255
        // and 146 give 200.5, cut to 200.
        const auto channel = [=](u32 shift) {
            const float from = static_cast<float>(day >> shift & 255),
                        to = static_cast<float>(dark >> shift & 255);
            return static_cast<u32>(from + (to - from) * night);
        };
        return color(channel(0), channel(8), channel(16));
    };
    for (PlanLamp& lamp : room.lamps) {
        lamp.color = mix(color(255, 150, 84), NIGHT.light);
        lamp.power = 1.2f - 0.35f * night;
        // The last window's lamp comes from x = 800 and ends at -300, its place in the plan.
        lamp.x += 1100 * (1 - night); // the sun is low
    }
    for (PlanPanel& panel : room.panels) {
        // The pattern singles out the windows; the brick patches and the red roof are in the same
        // list and keep their colours.
        if (panel.finish.pattern == Pattern::PAINTING) {
            panel.finish.color = mix(color(150, 84, 56), NIGHT.sky.color);
            panel.finish.other = mix(color(244, 150, 96), NIGHT.sky.other);
        }
    }
}
std::vector<u16> _paintMovie(s32 frame) {
    static const RoomFilm film("saltreach_night_house_movie",
                               {.stage = STAGE_SALTREACH_NIGHT,
                                .area = area::SaltreachDilapidatedHouse,
                                .view = VIEW_MIDDLE,
                                .pictures = PICTURES},
                               _letDayGo);
    return film.picture(frame);
}

// --- What is heard: the wind, and crickets when the sun has gone

double _night(double seconds, bool isRight) {
    const double time = seconds + (isRight ? 0.013 : 0.0);
    // The slow wave lets the crickets through while it is above 0.35, some 0.43 seconds at a time,
    // and the wave of 17 a second cuts that into about seven chirps. Both are held at 0 from
    // below, since two negative halves would multiply into a sound.
    const double chirp =
        std::max(std::sin(TURN * 0.9 * time) - 0.35, 0.0) * std::max(std::sin(TURN * 17 * time), 0.0);
    return (0.09 + 0.055 * std::sin(TURN * 0.11 * time)) * noiseAt(time, 210) +
           0.08 * chirp * std::sin(TURN * (isRight ? 3900 : 4300) * time);
}
double _listenToDusk(double seconds, bool isRight) {
    // Begins at a fifth and is at full strength after 3.2 of the 5 seconds, so the talk, which
    // uses _night() directly, goes on at the level where the movie stops.
    return _night(seconds, isRight) * std::min(1.0, 0.2 + seconds / 4);
}
const RoomMovieContent
    _gMovie({3, 901, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, PICTURES, _paintMovie, _listenToDusk};
             }});
const SceneSoundContent _gTalk({STAGE_SALTREACH_NIGHT, area::SaltreachDilapidatedHouse, 3, 50, 72, _night});

/// The bolt, and the door
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(
        STAGE_SALTREACH_NIGHT, area::SaltreachDilapidatedHouse,
        {{1, clack(260) + later(200, growl(120, 400))}, {5, clang(520, 60) + later(140, clack(480))}});
});

} // namespace
