// The dilapidated house by day: what lies there before the fight, its scenes, and what is said.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_dilapidated_house/dilapidated_house_plan.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/tones.h"
#include "discmake/content/tables/array_content.h"
#include "discmake/content/turn.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace {

using namespace house_plan;

// Turns the shared plan of the house into its daytime room and adds two saved games and the sound
// of two scenes. _house takes the plan, then adds views for the scenes, actions, captions, the
// folding of the wings and supplies. Walking into the strip before the gap starts the encounter.
// The scenes are captions whose lines each have a length in frames and often a view, while their
// sound is computed from seconds alone; nothing ties the two together, so a change of one has to
// be carried over to the other.
constexpr u8 ACTION_ENCOUNTER = 1;
/// Those of the scenes alone
enum SceneView : u8 {
    OF_ROOM = 7,
    OF_KESRA = 9,
    OVER_WOMAN,
    OF_WOMAN = 12,
    OF_GOLEM = 14,
    BEHIND_KESRA = 17,
    ON_FLOOR = 20
};
enum Caption : u8 {
    CAPTION_FLOOR = 1,
    CAPTION_RUBBLE,
    CAPTION_WINDOW,
    CAPTION_INTRO = 9,
    CAPTION_CLOSING,
    CAPTION_BOLTED = 19,
    CAPTION_NOT_NOW,
    CAPTIONS,
};

constexpr Weather DAY = {
    .sky = {.pattern = Pattern::PAINTING, .color = color(178, 134, 84), .other = color(190, 216, 236)},
    .light = color(255, 232, 190),
    .power = 1.15f,
    .ambient = {0.1f, 0.09f, 0.08f}};

// --- What is said. In the scenes each text has its time, and begins what it shows.

CaptionText _ostrane(std::string_view text, u8 frames, u8 view = OF_GOLEM) {
    // The length is a u8, so one line lasts 255 frames at most; a longer pause needs a second
    // line.
    return {.text = text, .speaker = CAPTION_OSTRANE, .cue = CUE, .view = view, .minFrames = frames};
}
// Names no speaker, so she stays unnamed on the screen.
CaptionText _woman(std::string_view text, u8 frames) {
    return {.text = text, .cue = CUE, .view = OF_WOMAN, .minFrames = frames};
}
/// Only takes its time.
CaptionText _silence(u8 frames) {
    // Sets neither cue nor view: the picture stays as it is.
    return {.text = "", .minFrames = frames};
}

void _addTexts(RoomPlan& room) {
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_FLOOR, {kesra("Somebody has swept the floor. In a ruin.")});
    say(room, CAPTION_RUBBLE, {kesra("The roof came down long ago. The dust on\nit is fresh.")});
    say(room, CAPTION_WINDOW, {kesra("Nothing but sand, all the way to the hills.")});
    say(room, CAPTION_BOLTED,
        {kesra("Bolted, and the bolt is warm from the sun.\nThe street must be behind it.")});
    say(room, CAPTION_NOT_NOW,
        {kesra("Not with him at my back! He shields his\nfront, but not while he swings.")});
    // If each line holds just its frames, the first seven make 489, which is 16.3 seconds at 30 a
    // second, and the first blow in _listenToIntro comes at 16.4. A longer line before it would
    // pull picture and sound apart.
    say(room, CAPTION_INTRO,
        {
            _silence(34),
            goesOn(50, VIEW_WEST),
            goesOn(60, OF_ROOM),
            _woman("You took your time. I kept it clean for\nyou.", 95),
            kesra("For me? Who are you? Where are all the\nothers?", 95, OF_KESRA),
            kesra("Come here, into the light. Slowly.", 75),
            _woman("Listen. Now it wants me, too.", 80),
            goesOn(28, OVER_WOMAN),
            goesOn(34),
            kesra("No!", 34, OF_KESRA),
            _ostrane("She was a good door. You came in.", 90, OVER_WOMAN),
            goesOn(44),
            kesra("You fell with the tower!", 70, OF_KESRA),
            _ostrane("I got up again. That is what I am for.", 95),
            _ostrane("What are you for, Kesra? Let us see.", 95),
            goesOn(125, OVER_WOMAN),
        });
    // Counted in the same way, 317 frames or 10.6 seconds pass before she asks about the noise,
    // and the hum has been growing since second 8. The view of the floor begins at frame 967, 32.2
    // seconds, shortly before the last blow at 32.8.
    say(room, CAPTION_CLOSING,
        {
            _silence(27),
            kesra("Stay down. It is over.", 75, BEHIND_KESRA),
            goesOn(60, OF_GOLEM),
            _ostrane("Over? You don't even know what you\ncarry.", 95),
            goesOn(60, OF_KESRA),
            kesra("What is ... that noise?", 100, OF_KESRA),
            _silence(110),
            goesOn(70, OF_KESRA),
            goesOn(70, BEHIND_KESRA),
            goesOn(150, OF_KESRA),
            goesOn(150, OF_ROOM),
            goesOn(110, ON_FLOOR),
            goesOn(10),
        });
}

// --- Pictures

void _addViews(RoomPlan& room) {
    const std::vector<PlanView> views = {
        {.number = OF_ROOM, .from = {-3750, -2250, 1250}, .at = {-100, -700, -1600}, .zoom = 190},
        {.number = OF_KESRA, .from = {-1500, -1450, -1500}, .at = {-2630, -1180, -1900}, .zoom = 220},
        {.number = OF_WOMAN, .from = {-2150, -1350, -950}, .at = {-550, -1050, -1500}, .zoom = 225},
        {.number = OF_GOLEM, .from = {-1900, -620, -2400}, .at = {-100, -1200, -1480}, .zoom = 200},
        {.number = OVER_WOMAN, .from = {-1950, -1900, -2880}, .at = {-480, -780, -1600}, .zoom = 182},
        {.number = ON_FLOOR, .from = {-2150, -2450, -2700}, .at = {-2650, 0, -1880}, .zoom = 250},
        {.number = BEHIND_KESRA, .from = {-3850, -1950, -900}, .at = {-2350, -1150, -1950}, .zoom = 205},
    };
    // Appended, not assigned: the plan's own views are still needed, for the entry and for parts
    // of the scenes.
    room.views.insert(room.views.end(), views.begin(), views.end());
}

void _addActions(RoomPlan& room) {
    // addLook gives back the action that it has added, so the flag can be set on it in place. It
    // keeps the looks from answering in the middle of the fight.
    const auto look = [&room](PlanPoint at, float width, float depth, Caption caption, s32 facing) {
        addLook(room, at, width, depth, caption, facing).control |= DIRECTION_CONTROL_OUTSIDE_BATTLE;
    };
    // An assignment, which drops whatever was in the list; the looks have to come after it. The
    // strip covers x -3450 to -2950 and the full depth from SOUTH to GAP_NORTH, and it needs no
    // button.
    room.actions = {{.middle = {-3200, (SOUTH + GAP_NORTH) / 2},
                     .width = 500,
                     .depth = GAP_NORTH - SOUTH,
                     .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                     .parameter0 = ACTION_ENCOUNTER}};
    look({-5000, -2550}, 1100, 700, CAPTION_WINDOW, 2048);
    look({-5500, 700}, 900, 700, CAPTION_FLOOR, 0);
}

// --- Her wings fold to where they begin

void _addWings(RoomPlan& room) {
    // The table has a fixed length of 32 corners, whatever the figure has.
    constexpr s32 FOLDED = 32;
    constexpr float LEFT_OF_THEM = 0.12f;
    // The wings are read from the finished figure, so a change to their shape carries over to the
    // folding by itself.
    const std::vector<u8> bytes = figureContent("saltreach_dilapidated_house_model_08794")[2];
    std::vector<SVECTOR> unfolded(bytes.size() / sizeof(SVECTOR));
    // Copied, since a buffer of bytes must not simply be read as SVECTORs.
    std::memcpy(unfolded.data(), bytes.data(), unfolded.size() * sizeof(SVECTOR));
    std::vector<SVECTOR> deltas;
    for (const SVECTOR& corner : unfolded) {
        // Each wing folds to its own side; a corner with x 0 counts as the positive one.
        const SVECTOR root = {static_cast<s16>(corner.vx < 0 ? -76 : 76), -150, -84, 0};
        const auto way = [](s16 from, s16 to) {
            // Covers 88 percent of the way, so the folded wing keeps a little of its shape and
            // does not shrink to a point. A corner at x -476 has 400 to go to -76, moves by 352
            // and ends at -124.
            return static_cast<s16>(static_cast<float>(to - from) * (1 - LEFT_OF_THEM));
        };
        deltas.push_back({way(corner.vx, root.vx), way(corner.vy, root.vy), way(corner.vz, root.vz), 0});
    }
    // Further corners are cut off, and missing ones are filled with zeros, which means no
    // movement.
    deltas.resize(FOLDED);
    room.tables["saltreach_dilapidated_house_morph_08FDC"] = bytesOf(deltas);
}

RoomPlan _house() {
    // Everything below changes this copy, so the plan itself stays as it is for others.
    RoomPlan room = house_plan::room(STAGE_SALTREACH, DAY);
    room.entries = {{.number = 2, .at = {-1400, -2200}, .yaw = 3072, .view = VIEW_MIDDLE}};
    addChair(room, {1250, 1350}, 300);
    _addViews(room);
    _addActions(room);
    _addTexts(room);
    _addWings(room);
    // Whoever expects her has provided for the fight.
    addThings(room, {{.number = 35,
                      .kind = INVENTORY_ITEM_9MM_HYDRA,
                      .at = {-4550, 1050},
                      .text = "Rounds, in a row, like a set table.",
                      .state = AREA_OBJECT_SUPPLY,
                      .reach = 420},
                     {.number = 36,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {-5850, -2250},
                      .text = "Medicine. Somebody thinks that I'll need it.",
                      .reach = 420}});
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_MP_BOOST_2},
                     .forMedicineWheel = INVENTORY_ITEM_RINGERS_SOLUTION,
                     .isForHardGames = true}};
    return room;
}
const RoomContent _gHouse(_house);

// Two ways to the same spot: one with the story's flags and a chosen set of items, the other a
// plain fight as savedFight makes it.
std::vector<SavedGame> _makeGames() {
    constexpr GameLocationKey HERE =
        placeIn(STAGE_SALTREACH, area::SaltreachDilapidatedHouse, {.view = VIEW_WEST});
    SavedGame story = {.card = "desert",
                       .name = "the dilapidated house",
                       .location = HERE,
                       .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                       .items = {INVENTORY_ITEM_SP12, INVENTORY_ITEM_RECOVERY_2}};
    story.flags = flagsAfter(flagsAfterTower(), {GAME_FLAG_GARAGE_DUNMO_MET,
                                                 GAME_FLAG_MOTEL_ROOM_6_UNLOCKED,
                                                 GAME_FLAG_WATER_TANK_SCENE_SEEN,
                                                 GAME_FLAG_GARAGE_JUNK_YARD_DOOR_PASSED,
                                                 GAME_FLAG_FACTORY_BARRIER_CLEARED,
                                                 {GAME_FLAG_TRAILER_COACH_PROGRESS, 2},
                                                 {GAME_FLAG_DRIVEWAY_PROGRESS, 2},
                                                 GAME_FLAG_WAREHOUSE_MACHINE_SEEN,
                                                 GAME_FLAG_WAREHOUSE_EVENT_SEEN});
    return {story, savedFight("creatures", "the Ostrane golem in the dilapidated house", HERE,
                              INVENTORY_ITEM_M4A1_RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

// --- What is heard in the scenes

double _wind(double seconds, bool isRight) {
    // The right ear hears the noise a hundredth of a second ahead. That small difference makes the
    // wind wide instead of sitting in the middle.
    const double time = seconds + (isRight ? 0.01 : 0.0);
    // The strength swings between 0.015 and 0.075, about once in 7.7 seconds.
    return (0.045 + 0.03 * std::sin(TURN * 0.13 * time)) * noiseAt(time, 240);
}
double _blow(double seconds, double at, double pitch, double half) {
    // The noise gets a third of the tone's time to fade: first a crack, then the low tone alone.
    return 0.55 * std::sin(TURN * pitch * seconds) * loudnessSince(seconds, at, half) +
           0.3 * noiseAt(seconds, 700) * loudnessSince(seconds, at, half / 3);
}
// Depends on nothing but the time and the ear, so the moments may be asked for in any order. Only
// the wind differs between the ears; steps and blows are the same in both.
double _listenToIntro(double seconds, bool isRight) {
    double level = _wind(seconds, isRight);
    // Four steps, at 3, 3.58, 4.16 and 4.74 seconds; the next would fall after 5.
    for (double step = 3; step < 5; step += 0.58) { // the woman's
        level += 0.12 * noiseAt(seconds, 900) * loudnessSince(seconds, step, 0.03);
    }
    level += _blow(seconds, 16.4, 60, 0.2) + _blow(seconds, 17.4, 210, 0.08);
    for (const double step : {21.9, 22.7}) {
        level += _blow(seconds, step, 44, 0.16);
    }
    return level;
}
/// A hum that grows until nothing else is heard, and light that sings.
double _listenToClosing(double seconds, bool isRight) {
    const double time = seconds + (isRight ? 0.004 : 0.0);
    // Grows from 0 at second 8 to full at 16, half of it at 12, and breaks off at 22.2.
    const double hum = std::clamp((seconds - 8) / 8, 0.0, 1.0) * (seconds < 22.2 ? 1 : 0);
    // The product of two ramps: up from 21.8 to 22.8, down from 27 to 28. It begins 0.4 seconds
    // before the hum breaks off, so no hole opens between them.
    const double light = std::clamp(seconds - 21.8, 0.0, 1.0) * std::clamp(28 - seconds, 0.0, 1.0);
    double level = _wind(seconds, isRight);
    // Before second 8 the hum is 0, so the negative time given to the glide is never heard. The
    // inner sine, at half of the starting pitch of 66, roughens the tone.
    level += 0.22 * hum * std::sin(glidingPhase(time - 8, 66, 86, 8) + 3 * std::sin(TURN * 33 * time));
    // A ground tone, its fifth and its octave, all wavering together about five times a second.
    for (const double tone : {523.3, 784.0, 1046.5}) {
        level += 0.07 * light * std::sin(TURN * tone * time + 2 * std::sin(TURN * 5.1 * time));
    }
    return level + _blow(seconds, 8.1, 50, 0.5) + _blow(seconds, 32.8, 52, 0.25);
}
const SceneSoundContent _gIntro({STAGE_SALTREACH, area::SaltreachDilapidatedHouse, 2, 11, 38,
                                 _listenToIntro}),
    _gClosing({STAGE_SALTREACH, area::SaltreachDilapidatedHouse, 2, 12, 37, _listenToClosing});

} // namespace
