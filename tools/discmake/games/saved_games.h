// The saved games that come with our discs. Each is one row of the list in saved_games.cpp; the engine makes
// the files.
#pragma once

#include "gameplay/items/item_ids.h"
#include "main/saves/savedata.h"

#include <span>
#include <string>
#include <vector>

/// A flag of the story. Values above 15 take the flag behind it, too.
struct StoryFlag {
    s32 number, value;

    constexpr StoryFlag(s32 flag, s32 itsValue = 1) : number(flag), value(itsValue) {}
};

struct SavedGame {
    /// The folder beside the disc images whose `card0` has it. What a card has no room for lies on further
    /// ones: "story_2", "story_3".
    std::string card;
    std::string name;

    GameLocationKey location; // she starts at its warp
    ItemId weapon = INVENTORY_ITEM_M93R;
    std::vector<ItemId> items = {};    // beside the weapon with its loads, which are full
    std::vector<StoryFlag> flags = {}; // {108, {273, 2}}; 76, 75 and 77 bring a companion
    s8 companionVariant = 0;           // the soldier's weapon, from 1 to 4
    u8 powers = 3;                     // the level of them all

    s32 exp = 0, bp = 0;
    bool isCleared = false; // the next game begins with it
};
std::span<const SavedGame> savedGames();
/// Where the file of a game from this list lies, from their common folder on.
std::string savedGamePath(const SavedGame& saved);

// The engine makes them from what the first disc in `discs` holds, and then goes on with the last one.

/// Writes them all into `folder`, with a list of them.
[[nodiscard]] bool savedGamesWrite(const std::string& discs, const std::string& folder, std::string& error);
/// Puts the one of this name alone on the card in `folder`.
[[nodiscard]] bool savedGameInsert(const std::string& discs, const std::string& name,
                                   const std::string& folder);
