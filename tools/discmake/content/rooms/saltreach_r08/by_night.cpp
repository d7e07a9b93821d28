// The corridor of her second dream. Yrel stands in it, and all of its doors open.
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b1_main_corridor/main_corridor_plan.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/turn.h"
#include "discmake/games/saved_games.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace main_corridor_plan;

// Stages a scene without a fight: a hall with six gates, eight camera places, one long caption
// that cuts between them, and a soundtrack worked out from formulas. _r08 builds the room on the
// shared corridor plan, and _makeGames offers a saved game that starts in it. The caption keeps
// time by frames and _listen by seconds, with nothing tying the two together, so retiming one
// means checking the other by eye and ear.
enum View : u8 {
    OF_ENTRY = 2,  // the low way in, and who comes out of it
    OF_HALL,       // from the south-west
    OF_NORTH_GATE, // and who comes out of that
    OF_ENTRY_CLOSE,
    OF_YREL,
    OF_WEST_GATE,
    OF_EAST_GATE, // with the hall behind it
    OF_HANDS,
};

// Each of her lines carries cue 1. The view stays 0 unless a line names a shot, and frames is a
// u8, so no line can ask for more than 255.
CaptionText _yrel(std::string_view text, u8 frames, u8 view = 0) {
    return {.text = text, .speaker = CAPTION_YREL, .cue = 1, .view = view, .minFrames = frames};
}

RoomPlan _r08() {
    RoomPlan room = hall(STAGE_SALTREACH_NIGHT, area::SaltreachR08);
    // The order here is the order of the doors in the room's list, so add a gate at the end if
    // anything counts on a door's place.
    for (const Gate which :
         {Gate::SOUTH, Gate::WEST_SOUTH, Gate::WEST_NORTH, Gate::NORTH, Gate::EAST_NORTH, Gate::EAST_SOUTH}) {
        room.doors.push_back(gate(which));
    }
    room.entries = {{.number = 1, .at = {0, -13800}, .yaw = 0, .view = OF_HALL}};
    room.views = {
        {.number = OF_ENTRY, .from = {420, -1750, -13700}, .at = {-60, -950, -17600}, .zoom = 230},
        {.number = OF_HALL, .from = {-1500, -1500, -13500}, .at = {450, -1500, -8800}, .zoom = 200},
        {.number = OF_NORTH_GATE, .from = {-700, -1500, -7400}, .at = {150, -1350, -2300}, .zoom = 230},
        {.number = OF_ENTRY_CLOSE, .from = {-380, -650, -13900}, .at = {40, -1150, -16400}, .zoom = 220},
        {.number = OF_YREL, .from = {850, -1450, -9900}, .at = {60, -1180, -11460}, .zoom = 230},
        {.number = OF_WEST_GATE, .from = {1500, -1500, -10900}, .at = {-2500, -1050, -9900}, .zoom = 215},
        {.number = OF_EAST_GATE, .from = {-1700, -1600, -12200}, .at = {1500, -1350, -8800}, .zoom = 200},
        {.number = OF_HANDS, .from = {-950, -1250, -12000}, .at = {-150, -1050, -10000}, .zoom = 235},
    };
    // Two empty captions come first so that the scene gets number 2. Its frame counts add up to
    // 1400; a longer pause early on pushes back each cut and line after it.
    room.captions = {{},
                     {},
                     {.texts = {
                          {.text = "", .view = OF_HALL, .minFrames = 20},
                          goesOn(10),
                          goesOn(60),
                          goesOn(100),
                          _yrel("You aren't here.", 50),
                          goesOn(45, OF_YREL),
                          _yrel("You're asleep, in room six.", 90),
                          goesOn(50),
                          goesOn(40),
                          // Behind her
                          goesOn(60, OF_ENTRY),
                          goesOn(20),
                          goesOn(80, OF_ENTRY_CLOSE),
                          _yrel("They know that I called you.", 75, OF_HALL),
                          goesOn(40),
                          goesOn(50, OF_WEST_GATE),
                          goesOn(80),
                          goesOn(80, OF_EAST_GATE),
                          _yrel("Every door. All of them.", 95, OF_NORTH_GATE),
                          _yrel("Don't be afraid. I'm not.", 70, OF_HANDS),
                          _yrel("Now wake up, Kesra. It burns outside your\ndoor.", 95),
                          goesOn(60),
                          goesOn(60),
                          goesOn(60),
                          goesOn(10),
                      }}};
    return room;
}
const RoomContent _gR08(_r08);

std::vector<SavedGame> _makeGames() {
    return {{.card = "night",
             .name = "the corridor of her dream",
             .location = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachR08, {.view = OF_HALL}),
             .flags = flagsAfter(flagsAfterTower(),
                                 {{GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT},
                                  {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_GAS_STATION},
                                  GAME_FLAG_NIGHT_GAS_STATION_ENTERED,
                                  {GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, 2},
                                  GAME_FLAG_GENERAL_STORE_DOOR_UNLOCKED,
                                  {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_NIGHT_FUEL_BROUGHT}})}};
}
const SavedGameContent _gGames(_makeGames);

/// Lamps that hum, heavy steps that come nearer, and at last a tone that takes everything with it
double _listen(double seconds, bool isRight) {
    constexpr double FIRST_STEP = 17, GLOW = 36;
    // One ear hears the hum, the noise and the last tone 6 milliseconds ahead, which makes them
    // wide. The steps use seconds instead and stay in the middle.
    const double time = seconds + (isRight ? 0.006 : 0.0);
    double sound =
        0.05 * std::sin(TURN * 100 * time) + 0.02 * std::sin(TURN * 200.6 * time) + 0.03 * noiseAt(time, 90);
    // Adds up the steps begun so far, one each 0.62 seconds from 17 up to 36, 31 in all. Their
    // strength grows from 0.3 to its full 1.0 after 9.8 seconds, so the first at full weight falls
    // at 26.92. Each starts its wave at zero, without a click.
    for (double step = FIRST_STEP; step < GLOW && step <= seconds; step += 0.62) {
        sound += 0.3 * std::min(1.0, (step - FIRST_STEP) / 14 + 0.3) * loudnessSince(seconds, step, 0.05) *
                 std::sin(TURN * 54 * (seconds - step));
    }
    // Rises from 0 at 36 seconds to 1 at 40. Over that time hum and steps sink to 0.3 of their
    // loudness while the tone swells to 0.2. The tone holds until 42 and is gone at 45, leaving
    // the faint hum.
    const double glow = std::clamp((seconds - GLOW) / 4, 0.0, 1.0);
    return sound * (1 - 0.7 * glow) + 0.2 * glow *
                                          std::sin(TURN * 660 * time + 2 * std::sin(TURN * 3 * time)) *
                                          std::clamp((GLOW + 9 - seconds) / 3, 0.0, 1.0);
}
const SceneSoundContent _gScene({STAGE_SALTREACH_NIGHT, area::SaltreachR08, 3, 57, 48, _listen});

} // namespace
