// What the story changes on the way, in the order in which a player meets it: room after room, and what
// happens there. A saved game that begins in one of them has all of it behind her that leads there.
//
// The whole game's tests play the story, and compare it with this list (tour/whole_game_test.cpp).
#pragma once

#include "main/saves/savedata.h"

#include <compare>
#include <span>
#include <vector>

struct SavedGame;

enum ChronicleKind : u8 {
    CHRONICLE_ENTERS,  // the room `number`; what follows happens there
    CHRONICLE_FLAG,    // `number` becomes `value`
    CHRONICLE_KEY,     // the key item `number`: 1 when she gets it, 0 when she loses it
    CHRONICLE_VARIANT, // of the room `number`; the town has the same by day and by night
    CHRONICLE_THING,   // `number` of the stage's things: an AreaObjectState
    CHRONICLE_EVENT,   // the story's `value`, by which rooms have their songs
};
struct ChronicleEvent {
    ChronicleKind kind;
    u8 stage; // 0 where it means nothing
    u16 number;
    u8 value;

    auto operator<=>(const ChronicleEvent&) const = default;
    bool isAbout(const ChronicleEvent& other) const {
        return kind == other.kind && stage == other.stage && number == other.number;
    }
};

// By whom she trusts in the shelter. The first list is the whole story; the second begins where the ways
// part, with the room where the first one has her for the first time. What both have alike stands in
// chronicle_of_both.h.
std::span<const ChronicleEvent> chronicleWithDarro();
std::span<const ChronicleEvent> chronicleWithTobrin();

/// What is so as a saved game begins.
struct StorySoFar {
    std::vector<ChronicleEvent> facts; // the last one about each thing; without a room only the story's event
    bool hasRoom;                      // the story leads there
    s32 differences;                   // what the saved game wants otherwise
};
/// When the story comes to its room, and things are there as nearly as possible as it wants them.
StorySoFar storyBefore(const SavedGame& saved);
/// To the game that is played, as if it had happened there.
void chronicleTell(const ChronicleEvent& fact);
