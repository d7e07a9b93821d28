// The garage by day: how Kesra meets Dunmo, what he lends her, and what he sees to.
#include "discmake/content/content.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_garage/garage_plan.h"
#include "discmake/games/saved_games.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

using namespace garage_plan;

// Describes the garage by day as one RoomPlan and supplies two saved games that start in it.
// _byDay takes the common plan from begin, adds windows, lights, a barrier, places to act and
// things, and has _addTexts fill the caption table. Action and Caption numbers join the places to
// what happens and is said there. The saved games stack their story flags, the second upon the
// first. The content objects receive functions that build these, not the finished data.
enum Action : u8 { ACTION_DUNMO = 1, ACTION_CAR };
// The values are positions in room.captions, and CAPTIONS, here 23, is the size of that table.
// Numbers left out, such as 9 to 15, keep an empty caption, so a new entry must not shift the ones
// after it.
enum Caption : u8 {
    CAPTION_MEETING = 1,
    CAPTION_FIRST_TALK,
    CAPTION_SECOND_TALK,
    CAPTION_LATER_TALK,
    CAPTION_CAR,
    CAPTION_REFUSAL,
    CAPTION_GATE,
    CAPTION_STORES,
    CAPTION_TOOLS = 16,
    CAPTION_GONE_HOME = 19,
    CAPTION_WRENCH = 22,
    CAPTIONS,
};
// These numbers tie a thing to its captions. THING_WRENCH stands in addThings and twice in
// CAPTION_WRENCH, and the three uses must agree.
constexpr u8 THING_ROOM_KEY = 3, THING_WRENCH = 4, THING_MEDICINE = 5;

/// Before whoever listens to the script moves.
CaptionText _firstLine(CaptionSpeaker who, std::string_view text, u8 view = 0) {
    // Sets text, speaker and view and leaves the other fields at their defaults. Talks open with
    // it and go on with line.
    return {.text = text, .speaker = who, .view = view};
}

/// A line for each gesture.
std::vector<CaptionText> _meeting() {
    // The order is part of the scene: a line put in or taken out moves the later ones to other
    // gestures. The entries from goesOn carry no words, but they count in that order too.
    constexpr CaptionSpeaker KESRA = CAPTION_KESRA, DUNMO = CAPTION_DUNMO;
    return {
        line(KESRA, "Hello? I heard a hammer.", VIEW_KESRA),
        goesOn(60, VIEW_DUNMO),
        line(DUNMO, "That is near enough.", VIEW_BOTH),
        line(DUNMO, "Two arms, one head. I have seen them get\nthat right before.", VIEW_DUNMO),
        line(KESRA, "Don't shoot! They never say please.", VIEW_KESRA),
        line(DUNMO, "One of them said good morning.", VIEW_DUNMO),
        line(KESRA, "Kesra, from Brin. We hunt them. Look at\nthe badge.", VIEW_KESRA),
        line(DUNMO, "Number 27. They wouldn't make that up.", VIEW_DUNMO),
        goesOn(30, VIEW_KESRA),
        line(DUNMO, "Dunmo Hesket. I keep things running that\nshould have stopped long ago.", VIEW_BOTH),
        line(KESRA, "And where is everybody else?", VIEW_KESRA),
        line(DUNMO, "Half of them left. The other half changed.", VIEW_DUNMO),
        line(KESRA, "What is behind that door?", VIEW_KESRA),
        line(DUNMO, "My yard, and my bed. You stay out of both.", VIEW_DUNMO),
        line(KESRA, "Then I need a place to start from.", VIEW_KESRA),
        line(DUNMO, "The motel. Somebody walks about there, and\nit isn't the owner.", VIEW_DUNMO),
        line(DUNMO, "Take room 6. Nobody will ask for money.", VIEW_BOTH),
        line(DUNMO, "The key hangs here beside me.", VIEW_DUNMO),
        line(KESRA, "Thank you. And do point that thing at\nsomebody else.", VIEW_KESRA),
        goesOn(1),
    };
}

void _addTexts(RoomPlan& room) {
    constexpr CaptionSpeaker KESRA = CAPTION_KESRA, DUNMO = CAPTION_DUNMO;
    // The table gets its full size first, because CAPTION_WRENCH is written straight to position
    // 22 below.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_MEETING, _meeting());
    say(room, CAPTION_FIRST_TALK,
        {_firstLine(KESRA, "What happened to this town?"),
         line(DUNMO, "Men from the mine came and bought rounds.\nThen nobody came from there."), goesOn(1)});
    say(room, CAPTION_SECOND_TALK,
        {_firstLine(KESRA, "Have you seen somebody at the water tower?"),
         line(DUNMO, "Heard. Steps in an empty tank. Room 6 has\na door to it."), goesOn(1)});
    say(room, CAPTION_LATER_TALK,
        {_firstLine(KESRA, "Number 6, then."), line(DUNMO, "On the balcony. And lock the door behind\nyou."),
         goesOn(1)});
    say(room, CAPTION_CAR,
        {_firstLine(DUNMO, "Hands off the car!"), line(KESRA, "Does it run?"),
         line(DUNMO, "It would, if it had anything to drink."), goesOn(1)});
    say(room, CAPTION_REFUSAL,
        {_firstLine(DUNMO, "Not there. I sleep behind that door.", VIEW_DUNMO),
         line(KESRA, "I only want a look.", VIEW_JUNK_YARD_DOOR), goesOn(1)});
    say(room, CAPTION_GATE, {_firstLine(KESRA, "Chained, and the sand lies high outside.")});
    say(room, CAPTION_STORES, {_firstLine(KESRA, "Spare parts for cars that nobody builds\nany more.")});
    say(room, CAPTION_TOOLS,
        {_firstLine(KESRA, "Each tool has its outline on the wall. He\nwould miss any of them.")});
    say(room, CAPTION_GONE_HOME, {_firstLine(KESRA, "Gone home, and the door to the junk yard\nis open.")});
    // One object gives the key two cases: without a key the cabinet is empty, and with key 1 the
    // wrench still hangs there. That second text also carries the wrench's number as its action,
    // so that reading it leads to taking it.
    room.captions[CAPTION_WRENCH] = {
        .head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_WRENCH, .objectCount = 1},
        .texts = {{.text = "Nothing else in the red cabinet.", .speaker = KESRA},
                  {.text = "A wrench in the red cabinet, as long as my\narm. That will turn it.",
                   .key = 1,
                   .speaker = KESRA,
                   .actionId = THING_WRENCH}}};
}

RoomPlan _byDay() {
    RoomPlan room = begin(STAGE_SALTREACH);
    // The sun through the windows in the south
    constexpr Finish PANE = {.pattern = Pattern::GLOW, .color = color(214, 196, 156)};
    room.ambient = {0.2f, 0.19f, 0.18f};
    for (const float x : {1500.0f, 4600.0f, 7400.0f}) {
        room.panels.push_back({.wall = 3,
                               .at = EAST - x,
                               .above = 2250,
                               .width = 1500,
                               .height = 620,
                               .finish = PANE,
                               .frame = 70});
        addLight(room, {x, SOUTH + 700}, 2500, color(255, 232, 190), 0.95f, 1600, 6800);
    }
    for (const PlanPoint at : {PlanPoint{1700, 5600}, {4300, 5700}, {7600, 4600}}) {
        addLight(room, at, 3000, color(226, 226, 214), 0.5f, 1100, 5000);
    }
    // He stands behind the bench, and she before him.
    addBarrier(
        room, "actor_120300_collision_0EB88",
        {.line = {{4400, 4700}, {5000, 4700}, {5000, 5300}, {4400, 5300}, {4400, 4700}}, .height = 2000});
    // Dunmo is spoken to from the west side of his square, hence FACING_EAST. The car lies to the
    // north of its place.
    room.actions = {place({3850, 5150}, 1000, 900, ACTION_DUNMO, FACING_EAST, 0),
                    place({5800, 4600}, 1400, 900, ACTION_CAR, FACING_NORTH)};
    addLook(room, {3500, 6250}, 2200, 700, CAPTION_TOOLS, FACING_NORTH, TO_ROOM);
    addLook(room, {3100, 1300}, 1700, 700, CAPTION_STORES, FACING_SOUTH);
    addLook(room, {9100, 4800}, 900, 600, CAPTION_GATE, FACING_EAST);
    _addTexts(room);
    // The key and the medicine bring their own text and reach. The wrench has neither, since
    // CAPTION_WRENCH does the talking for it.
    addThings(room,
              {{.number = THING_ROOM_KEY,
                .kind = INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY,
                .at = {3780, 4150},
                .text = "Motel keys. One says 6.",
                .reach = 520},
               {.number = THING_WRENCH, .kind = INVENTORY_COLLECTION_ID_MONKEY_WRENCH, .at = {4210, 6800}},
               {.number = THING_MEDICINE,
                .kind = INVENTORY_ITEM_RECOVERY_2,
                .at = {8250, 1500},
                .text = "A first-aid box. He has cut himself before.",
                .reach = 600}});
    // The hint repeats where the key hangs and which room it opens, so it has to change along with
    // the key's place and the meeting's words.
    room.hints = {
        {OBJECTIVE_GARAGE_DUNMO_MET, "Dunmo lends you room 6 at the motel. The\nkey hangs beside him."}};
    return room;
}
const RoomContent _gByDay(_byDay);

/// Here chasers ask for a file of their own; ours need nothing from it.
const DiscContent _gChasersFile([](DiscBuilder& discs) {
    // The chunk holds nothing, but it has to exist for the request to find a file under these
    // numbers.
    discs.addChunk({.archive = 2, .folder = 2401, .file = 49}, {ChunkType::TEXT, {}});
});

/// Before she meets him, and when she comes for the wrench.
std::vector<SavedGame> _makeGames() {
    // A bare flag is simply set, and one in braces gets the value beside it, here 2 for the lamp.
    const SavedFlags factory = {GAME_FLAG_FACTORY_POWER_ON, {GAME_FLAG_FACTORY_LAMP_PROGRESS, 2}};
    const SavedFlags later = {GAME_FLAG_GARAGE_DUNMO_MET,
                              GAME_FLAG_MOTEL_ROOM_6_UNLOCKED,
                              GAME_FLAG_WATER_TANK_SCENE_SEEN,
                              GAME_FLAG_GARAGE_JUNK_YARD_DOOR_PASSED,
                              GAME_FLAG_FACTORY_BARRIER_CLEARED,
                              {GAME_FLAG_JUNK_YARD_PROGRESS, 2},
                              {GAME_FLAG_TRAILER_COACH_PROGRESS, 2},
                              {GAME_FLAG_DRIVEWAY_PROGRESS, 2},
                              GAME_FLAG_TRAILER_COACH_WRENCH_TOLD};
    // The flags build up in story order: the tower, then the factory. The second game adds later
    // on top, so a change to factory reaches both games.
    const SavedFlags desert = flagsAfter(flagsAfterTower(), factory);
    // Both games share the card "desert", and their names tell them apart. The first uses the
    // ordinary way in, while the second names a view, a warp and a variant, because she arrives by
    // the junk yard door.
    return {{.card = "desert",
             .name = "the garage: Dunmo",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachGarage),
             .flags = desert},
            {.card = "desert",
             .name = "the garage: a wrench",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachGarage,
                                 {.view = VIEW_JUNK_YARD_DOOR, .warp = 2, .variant = 3}),
             .flags = flagsAfter(desert, later)}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
