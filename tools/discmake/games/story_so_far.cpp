// Finds the moment of the story in which a saved game begins.
#include "discmake/games/chronicle.h"
#include "discmake/games/saved_games.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/stages.h"
#include "main/memory/story_flags.h"

#include <algorithm>
#include <iterator>

namespace {

s32 _valueOf(const std::vector<ChronicleEvent>& facts, ChronicleKind kind, u8 stage, s32 number,
             s32 atFirst) {
    const ChronicleEvent wanted = {kind, stage, static_cast<u16>(number), 0};
    const auto fact = std::ranges::find_if(facts, [&](const auto& one) { return one.isAbout(wanted); });
    return fact == facts.end() ? atFirst : fact->value;
}

u8 _stageOfVariants(u8 stage) {
    return stage == STAGE_SALTREACH_NIGHT ? u8{STAGE_SALTREACH} : stage;
}

s32 _countDifferences(const std::vector<ChronicleEvent>& facts, const SavedGame& saved) {
    const GameLocationKey& at = saved.location;
    // A room that no fact mentions has variant 1. The night's rooms are looked up under
    // STAGE_SALTREACH.
    const s32 variant = _valueOf(facts, CHRONICLE_VARIANT, _stageOfVariants(at.stage), at.area, 1);
    const auto hasFlag = [&facts](const StoryFlag& flag) {
        return _valueOf(facts, CHRONICLE_FLAG, 0, flag.number, 0) == flag.value;
    };
    const auto isLacking = [&facts](ItemId item) {
        return item >= ITEM_FIRST_KEY_ITEM && !_valueOf(facts, CHRONICLE_KEY, 0, item, 0);
    };
    // Each mismatch counts one: a wrong variant, one of three flags with another value and one
    // missing key make 1 + (3 - 2) + 1 = 3.
    return (variant != at.variant) +
           static_cast<s32>(std::ssize(saved.flags) - std::ranges::count_if(saved.flags, hasFlag) +
                            std::ranges::count_if(saved.items, isLacking));
}

// Overwrites what is known about the same thing, because _valueOf takes the first match and would
// otherwise return the old value.
void _remember(std::vector<ChronicleEvent>& facts, const ChronicleEvent& event) {
    const auto before = std::ranges::find_if(facts, [&](const auto& fact) { return fact.isAbout(event); });
    if (before == facts.end()) {
        facts.push_back(event);
    } else {
        *before = event;
    }
}

std::vector<ChronicleEvent> _eventOf(const std::vector<ChronicleEvent>& facts) {
    std::vector<ChronicleEvent> only;
    std::ranges::copy_if(facts, std::back_inserter(only),
                         [](const auto& fact) { return fact.kind == CHRONICLE_EVENT; });
    return only;
}

} // namespace

// Walks through Darro's story, then through Tobrin's from the fork on, and keeps the facts from
// before the entry into the room that differs least. At a tie the earlier one stays, so Darro's
// wins over Tobrin's.
StorySoFar storyBefore(const SavedGame& saved) {
    StorySoFar best = {.facts = {}, .hasRoom = false, .differences = 0};
    std::vector<ChronicleEvent> facts, untilFork;
    const auto goOn = [&](const ChronicleEvent& event) {
        const bool isHere = event.kind == CHRONICLE_ENTERS && event.stage == saved.location.stage &&
                            event.number == saved.location.area;
        if (const s32 differences = isHere ? _countDifferences(facts, saved) : 0;
            isHere && (!best.hasRoom || differences < best.differences)) {
            best = {.facts = facts, .hasRoom = true, .differences = differences};
        }
        // As long as the room hasn't been found, each entry into its stage replaces the fallback,
        // which keeps only events. If the stage is never entered, the facts stay empty.
        if (event.kind == CHRONICLE_ENTERS && event.stage == saved.location.stage && !best.hasRoom) {
            best.facts = _eventOf(facts); // for the stage's songs
        }
        _remember(facts, event);
    };
    const std::span<const ChronicleEvent> withTobrin = chronicleWithTobrin();
    for (const ChronicleEvent& event : chronicleWithDarro()) {
        // Copied before goOn() adds the event, since Tobrin's story begins with that same event
        // and adds it itself. Tobrin's chronicle must not be empty, for front() needs an element.
        if (untilFork.empty() && event == withTobrin.front()) {
            untilFork = facts;
        }
        goOn(event);
    }
    facts = untilFork;
    std::ranges::for_each(withTobrin, goOn);
    return best;
}
