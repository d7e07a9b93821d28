// Gathers the saved games that plans, figures and creatures have registered.
#include "discmake/content/in_order.h"
#include "discmake/games/saved_games.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace {

struct Maker {
    std::string_view path;
    std::vector<SavedGame> (*make)();
};

// Built at the first call, because SavedGameContent objects in several files register during
// static initialisation, and the language leaves the order between files open.
std::vector<Maker>& _makers() {
    static std::vector<Maker> makers;
    return makers;
}

} // namespace

SavedGameContent::SavedGameContent(std::vector<SavedGame> (*make)(), const std::source_location& from) {
    insertInOrder(_makers(), {from.file_name(), make}, &Maker::path);
}

// The makers run once, at the first call; whatever registers after that is left out. The span
// stays valid, for the vector never changes.
std::span<const SavedGame> savedGames() {
    static const std::vector<SavedGame> games = [] {
        std::vector<SavedGame> all;
        for (const Maker& maker : _makers()) {
            std::ranges::move(maker.make(), std::back_inserter(all));
        }
        // A stable sort, so the games of one card keep the order in which their makers gave them.
        std::ranges::stable_sort(all, {}, &SavedGame::card);
        return all;
    }();
    return games;
}

SavedFlags flagsAfter(SavedFlags before, const SavedFlags& changes) {
    for (const StoryFlag& change : changes) {
        // Drops the old entry, so that a number stands only once: a flag at 1, changed to 2, is
        // left with 2 alone.
        std::erase_if(before, [&](const StoryFlag& flag) { return flag.number == change.number; });
        before.push_back(change);
    }
    return before;
}

SavedGame savedFight(const char* card, const char* name, const GameLocationKey& location, ItemId weapon) {
    return {
        .card = card, .name = name, .location = location, .weapon = weapon, .items = {INVENTORY_ITEM_STIM}};
}

SavedGame savedIslandFight(const char* card, const char* name, const GameLocationKey& location, ItemId weapon,
                           SavedFlags flags) {
    SavedGame game = savedFight(card, name, location, weapon);
    game.items.push_back(INVENTORY_ITEM_RECOVERY_3);
    game.flags = std::move(flags);
    return game;
}
