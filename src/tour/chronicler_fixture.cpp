/*
 * Records a played story as a list of events and compares it with the list for the saved games.
 * chroniclerBegin hooks _look into the played frames. When the heroine is in another room, _look
 * compares the state with that at the last change of room, adds the differences to _gEvents and
 * then the entry itself. expectChronicle groups both lists by room, sorts each group and shows the
 * rows that only one of them has. The record lives in file globals, so chroniclerBegin has to come
 * before the play and expectChronicle after it.
 */
#include "tour/chronicler_fixture.h"

#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/stages.h"
#include "main/tasks/session.h"
#include "tour/played_frame_fixture.h"
#include "tour/story_fixture.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <string>

namespace {

constexpr s32 AREAS = 64, THING_BITS = 2;

std::vector<ChronicleEvent> _gEvents, _gKnown;
// The room last entered, as _roomOf numbers it; 0 until the first one.
s32 _gRoom;

// One number for stage and area, unique while areas stay below 64: stage 2, area 5 gives 133.
s32 _roomOf(const GameLocationKey& place) {
    return place.stage * AREAS + place.area;
}

/// Boxes, medicine and rounds are left to whoever plays: what counts are key items. By night the town has
/// some of its own, with their states among those of the day.
bool _isOfStory(Stage stage, s32 thing) {
    // Only Saltreach has a second list to search. For the other stages the same list is read
    // twice, which changes nothing.
    for (const Stage places : {stage, stage == STAGE_SALTREACH ? STAGE_SALTREACH_NIGHT : stage}) {
        for (const AreaObjectRoom& room : discList(gAreaObjectStages[places].rooms)) {
            for (const AreaObjectPlace& place : discList(room.places.list)) {
                if (place.flagIndex == thing && place.kind >> 8 == 1 && place.kind != TAKEN_BY_CHANCE) {
                    return true;
                }
            }
        }
    }
    return false;
}

/// All that isn't as in a new game, or has been otherwise.
std::vector<ChronicleEvent> _now() {
    std::vector<ChronicleEvent> all;
    const auto add = [&all](ChronicleKind kind, s32 stage, s32 number, s32 value) {
        all.push_back({kind, static_cast<u8>(stage), static_cast<u16>(number), static_cast<u8>(value)});
    };
    for (const auto& [flag, value] : storyFlags()) {
        add(CHRONICLE_FLAG, 0, flag, value);
    }
    for (const s32 key : storyKeys()) {
        add(CHRONICLE_KEY, 0, key, 1);
    }
    for (const Stage stage : {STAGE_MERIDANE, STAGE_SALTREACH, STAGE_SHELTER, STAGE_VERDANCE}) {
        for (s32 area = 1; area != AREAS; area++) {
            const AreaRecord* const record = stageAreaRecord(stage, static_cast<u32>(area));
            // Variants 0 and 1 both count as the beginning and are left out. _writeChanges relies
            // on that when a variant disappears from the list.
            if (record && record->savedState && record->savedState->variant > 1) {
                add(CHRONICLE_VARIANT, stage, area, record->savedState->variant);
            }
        }
        const u32(&states)[4] = gGameFlagStageHeaders[stage]->objectStates;
        for (s32 thing = 0; thing != AREA_OBJECTS_PER_STAGE; thing++) {
            if (_isOfStory(stage, thing)) {
                // Each word holds 16 states of two bits. Thing 37 is in word 2, shifted down by 5
                // * 2 = 10 bits. A state of 0 is listed too, so things don't drop out of the list
                // as flags and keys can.
                add(CHRONICLE_THING, stage, thing, states[thing / 16] >> thing % 16 * THING_BITS & 3);
            }
        }
    }
    add(CHRONICLE_EVENT, 0, 0, gMcSaveData[0].state.sceneEvent);
    return all;
}

void _writeChanges() {
    const std::vector<ChronicleEvent> now = _now();
    const auto findIn = [](const std::vector<ChronicleEvent>& all, const ChronicleEvent& event) {
        return std::ranges::find_if(all, [&event](const auto& other) { return other.isAbout(event); });
    };
    // What was known and is no longer listed has gone back to its beginning: 1 for a variant, 0
    // for the rest, which for a key reads as lost. The loop takes copies, because the value is
    // changed before it is stored.
    for (ChronicleEvent event : _gKnown) {
        if (findIn(now, event) == now.end()) {
            event.value = event.kind == CHRONICLE_VARIANT;
            _gEvents.push_back(event);
        }
    }
    for (const ChronicleEvent& event : now) {
        if (const auto before = findIn(_gKnown, event); before == _gKnown.end() || *before != event) {
            _gEvents.push_back(event);
        }
    }
    _gKnown = now;
}

// Runs after each played frame but acts only on a change of room. What is set and undone within
// one stay therefore leaves no trace, and what happens in the last room is missing until she
// leaves it.
void _look() {
    const GameLocationKey& here = gGameSession->location;
    if (!here.area || _roomOf(here) == _gRoom) {
        return;
    }
    if (!_gRoom) {
        _gKnown = _now(); // a new game
    }
    _gRoom = _roomOf(here);
    // Before the entry is added, so that the changes stand under the room she has just left.
    _writeChanges();
    _gEvents.push_back({CHRONICLE_ENTERS, here.stage, here.area, 0});
}

// --- The comparison

/// As the list has it, but with numbers for most names.
std::string _rowOf(const ChronicleEvent& event) {
    static constexpr const char* STAGES[] = {"", "MERIDANE", "SALTREACH", "NIGHT", "SHELTER", "VERDANCE"};
    const std::string number = std::to_string(event.number), value = ", " + std::to_string(event.value);
    const std::string place = STAGES[event.stage] + (", " + number);
    switch (event.kind) {
    case CHRONICLE_ENTERS:
        return "in(" + place + "),";
    case CHRONICLE_FLAG:
        return "flag(" + number + value + "),";
    case CHRONICLE_KEY:
        return (event.value ? "gets(" : "loses(") + number + "),";
    case CHRONICLE_VARIANT:
        return "variant(" + place + value + "),";
    case CHRONICLE_THING:
        return "thing(" + place + value + "),";
    case CHRONICLE_EVENT:
        return "sceneEvent(" + std::to_string(event.value) + "),";
    }
    return "";
}

struct Happening {
    ChronicleEvent room, event;
    bool operator==(const Happening&) const = default;
};
using Happenings = std::vector<Happening>;

/// What happens in which room. It doesn't matter what comes first there, nor where she only passes.
Happenings _whatHappens(std::span<const ChronicleEvent> events) {
    Happenings all;
    ChronicleEvent room = {};
    for (const ChronicleEvent& event : events) {
        if (event.kind == CHRONICLE_ENTERS) {
            room = event;
        } else {
            all.push_back({room, event});
        }
    }
    // Sorts each run of rows with the same room. A room where nothing happened has left no row, so
    // two visits with only such rooms between them become one run.
    for (auto visit = all.begin(); visit != all.end();) {
        const auto next =
            std::find_if(visit, all.end(), [visit](const auto& other) { return other.room != visit->room; });
        std::ranges::sort(visit, next, {}, &Happening::event);
        visit = next;
    }
    return all;
}

/// The rows that one list has and the other doesn't, room after room.
std::string _differences(const Happenings& listed, const Happenings& played) {
    const size_t width = played.size() + 1;
    // Entry i * width + k is the length of the longest common sequence of listed from i and played
    // from k. The extra row and column stay 0, so that looking one further needs no check. Filling
    // from the end lets the rows be told from the start.
    std::vector<u16> common((listed.size() + 1) * width); // rows from there on
    for (size_t i = listed.size(); i-- != 0;) {
        for (size_t k = played.size(); k-- != 0;) {
            common[i * width + k] = listed[i] == played[k]
                                        ? static_cast<u16>(common[(i + 1) * width + k + 1] + 1)
                                        : std::max(common[(i + 1) * width + k], common[i * width + k + 1]);
        }
    }
    std::string text;
    ChronicleEvent room = {};
    const auto tell = [&text, &room](const char* sign, const Happening& row) {
        if (row.room != room) {
            room = row.room;
            text += "  " + _rowOf(room) + '\n';
        }
        text += sign + _rowOf(row.event) + '\n';
    };
    // Equal rows are passed over; otherwise it goes where more common rows remain, and a tie tells
    // the listed row first. With A B C listed and A C played, A matches, B is told with a minus as
    // 1 >= 0, and C matches.
    for (size_t i = 0, k = 0; i != listed.size() || k != played.size();) {
        if (i != listed.size() && k != played.size() && listed[i] == played[k]) {
            i++, k++;
        } else if (k == played.size() ||
                   (i != listed.size() && common[(i + 1) * width + k] >= common[i * width + k + 1])) {
            tell("-     ", listed[i++]);
        } else {
            tell("+     ", played[k++]);
        }
    }
    return text;
}

} // namespace

void chroniclerBegin() {
    // _gKnown needs no clearing: with _gRoom at 0, the first room replaces it.
    _gEvents.clear();
    _gRoom = 0;
    gAfterPlayedFrame = _look;
}

void expectChronicle(std::span<const ChronicleEvent> told) {
    // The told list must not be empty. Its first event is sought with its value, and whatever was
    // played before it is ignored. If it was never played, nothing is left to compare and all that
    // is told shows up as missing.
    const auto begin = std::ranges::find(_gEvents, told.front());
    const std::string differences = _differences(_whatHappens(told), _whatHappens({begin, _gEvents.end()}));
    EXPECT_TRUE(differences.empty())
        << differences
        << "The saved games' story isn't the one that is played. Where that is meant, take these rows out of "
           "tools/discmake/games/chronicle_with_*.cpp (-) or write them there (+), with the names of their "
           "numbers: rooms in stages/*/rooms.def, flags in story_flags.h, items in items.def. What happens "
           "before the ways part stands in the first list alone.";
}
