// The saved games that come with our discs; the engine makes the files. Whoever has a plan, a figure or a
// creature worth to begin with registers them in that file:
//
//     const SavedGameContent _gGames([] {
//         return std::vector<SavedGame>{{.card = "desert", .name = "the saloon", .location = SALOON}};
//     });
//
// saved_games.cpp has those of the first chapter, and those that are for no place alone.
#pragma once

#include "gameplay/items/item_ids.h"
#include "main/saves/savedata.h"

#include <source_location>
#include <span>
#include <string>
#include <vector>

/// A flag of the story. Values above 15 take the flag behind it, too.
struct StoryFlag {
    s32 number, value;

    constexpr StoryFlag(s32 flag, s32 itsValue = 1) : number(flag), value(itsValue) {}
};

/// What has happened by then.
using SavedFlags = std::vector<StoryFlag>;
/// With what comes on top.
SavedFlags flagsAfter(SavedFlags before, const SavedFlags& changes);
/// When she leaves for the desert.
const SavedFlags& flagsAfterTower();

struct SavedGame {
    /// The folder beside the disc images whose `card0` has it. What a card has no room for lies on further
    /// ones: "story_2", "story_3".
    std::string card;
    std::string name;

    GameLocationKey location; // she starts at its warp
    ItemId weapon = INVENTORY_ITEM_M93R;
    std::vector<ItemId> items = {}; // beside the weapon with its loads, which are full
    SavedFlags flags = {};          // GAME_FLAG_COMPANION_1_SCHEDULE and its like bring one
    s8 companionVariant = 0;        // the soldier's weapon, from 1 to 4
    u8 powers = 3;                  // the level of them all

    s32 exp = 0, bp = 0;
    bool isCleared = false; // the next game begins with it
    /// Each with the variant that the story has given it by then.
    std::vector<GameLocationKey> changedRooms = {};
};
/// With creatures, and a stim against what they do to her.
SavedGame savedFight(const char* card, const char* name, const GameLocationKey& location, ItemId weapon);
/// On the island, where her ways are longer: with medicine, too.
SavedGame savedIslandFight(const char* card, const char* name, const GameLocationKey& location, ItemId weapon,
                           SavedFlags flags = {});

struct SavedGameContent {
    explicit SavedGameContent(std::vector<SavedGame> (*make)(),
                              const std::source_location& from = std::source_location::current());
};
/// Card after card.
std::span<const SavedGame> savedGames();
/// Where the file of a game from this list lies, from their common folder on.
std::string savedGamePath(const SavedGame& saved);

// The engine makes them from what the first disc in `discs` holds, and then goes on with the last one.

/// Writes them all into `folder`, with a list of them.
[[nodiscard]] bool savedGamesWrite(const std::string& discs, const std::string& folder, std::string& error);
/// Puts the one of this name alone on the card in `folder`.
[[nodiscard]] bool savedGameInsert(const std::string& discs, const std::string& name,
                                   const std::string& folder);
