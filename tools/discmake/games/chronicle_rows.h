// For the lists of the chronicle: an event in a few words.
#pragma once

#include "discmake/games/chronicle.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/objectives.h"
#include "main/memory/stages.h"
#include "main/memory/story_flags.h"

#include <algorithm>
#include <array>

namespace chronicle_rows {

// Makes the chronicle's rows at compile time, so that a list reads as rooms and what happens in
// them. Fields that a kind doesn't use are 0, which matters because events are compared by all
// their fields. The lists can then be strung together with joined().
constexpr Stage MERIDANE = STAGE_MERIDANE, SALTREACH = STAGE_SALTREACH, NIGHT = STAGE_SALTREACH_NIGHT,
                SHELTER = STAGE_SHELTER, VERDANCE = STAGE_VERDANCE;

constexpr ChronicleEvent in(Stage stage, area::Area room) {
    return {CHRONICLE_ENTERS, stage, room, 0};
}
constexpr ChronicleEvent flag(s32 number, u8 value = 1) {
    return {CHRONICLE_FLAG, 0, static_cast<u16>(number), value};
}
constexpr ChronicleEvent gets(ItemId keyItem) {
    return {CHRONICLE_KEY, 0, static_cast<u16>(keyItem), 1};
}
constexpr ChronicleEvent loses(ItemId keyItem) {
    return {CHRONICLE_KEY, 0, static_cast<u16>(keyItem), 0};
}
constexpr ChronicleEvent variant(Stage stage, area::Area room, u8 value) {
    return {CHRONICLE_VARIANT, stage, room, value};
}
constexpr ChronicleEvent thing(Stage stage, u8 number, u8 state) {
    return {CHRONICLE_THING, stage, number, state};
}
constexpr ChronicleEvent sceneEvent(u8 value) {
    return {CHRONICLE_EVENT, 0, 0, value};
}

/// One list after another.
template <size_t... COUNTS> constexpr auto joined(const ChronicleEvent (&... parts)[COUNTS]) {
    std::array<ChronicleEvent, (COUNTS + ...)> all = {};
    // `end` moves on with each copy, and the fold goes from left to right. Lists of 3 and 2 events
    // give 5, with the second list from index 3 on.
    auto end = all.begin();
    ((end = std::ranges::copy(parts, end).out), ...);
    return all;
}

} // namespace chronicle_rows
