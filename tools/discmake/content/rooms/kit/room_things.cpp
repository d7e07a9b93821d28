/*
 * Puts the things that lie about in rooms into the tables of places and checks their numbers.
 * addThings works on one plan: it appends the rows and, for a thing with a text, an action and a
 * caption that point at each other. joinThings runs later over the tables of all rooms. It first
 * reads every stage back, which refuses numbers that are too high or taken twice, and then makes
 * the town by day and by night agree.
 */
#include "discmake/content/rooms/kit/room_things.h"

#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/room_module.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/stages.h"
#include "port/assets/locations.h"

#include <cstring>
#include <map>
#include <set>
#include <stdexcept>

namespace {

/// The room's table of places; empty when its code has none.
std::string _keyOf(u8 stage, u8 area) {
    // Stages and areas index these tables directly, from 1, unlike areaCounts, which is read at
    // stage - 1. A stage may have no rooms here.
    const AreaObjectRoom* const rooms = gAreaObjectStages[stage].rooms;
    return std::string(rooms ? tableKey(rooms[area].places.list) : std::string_view());
}

// Adds behind what the table holds, so several calls for one room add up. The table is made if it
// isn't there yet.
void _append(RoomTables& tables, const std::string& key, const std::vector<AreaObjectPlace>& places) {
    const std::vector<u8> bytes = discRecords(places);
    std::vector<u8>& table = tables[key];
    table.insert(table.end(), bytes.begin(), bytes.end());
}

std::vector<AreaObjectPlace> _placesIn(u8 stage, u8 area, const RoomTables& tables) {
    const auto table = tables.find(_keyOf(stage, area));
    std::vector<AreaObjectPlace> places;
    if (table != tables.end()) {
        // Reads the rows back from bytes. A table that no plan fills gives no places. The rows are
        // copied, because the bytes promise no alignment.
        places.resize(table->second.size() / sizeof(AreaObjectPlace));
        std::memcpy(places.data(), table->second.data(), places.size() * sizeof(AreaObjectPlace));
    }
    return places;
}

/// For a message. By day and by night the town's things are numbered together.
std::string _freeNumber(u8 stage, const RoomTables& tables) {
    std::vector<u8> stages = {stage};
    if (stage == STAGE_SALTREACH || stage == STAGE_SALTREACH_NIGHT) {
        stages = {STAGE_SALTREACH, STAGE_SALTREACH_NIGHT};
    }
    std::set<s32> taken;
    for (const u8 each : stages) {
        for (u8 area = 1; area <= cyLocationGameTables()->areaCounts[each - 1]; area++) {
            for (const AreaObjectPlace& place : _placesIn(each, area, tables)) {
                taken.insert(place.flagIndex);
            }
        }
    }
    // Finds the lowest number that isn't taken, from 1 on: with 1, 2 and 4 taken it is 3.
    s32 free = 1;
    while (taken.contains(free)) {
        free++;
    }
    return free < AREA_OBJECTS_PER_STAGE ? "number " + std::to_string(free) + " is free"
                                         : "no number is free";
}

/// The things of a stage, by number.
struct FoundThing {
    u8 area;
    u16 state;
};
using StageThings = std::map<u16, FoundThing>;

// Gathers a stage's things from all its areas. It throws at the first number that is too high or
// comes twice, even within one area, so whoever gets the result can rely on one place for each
// number.
StageThings _thingsOf(u8 stage, const RoomTables& tables) {
    StageThings things;
    for (u8 area = 1; area <= cyLocationGameTables()->areaCounts[stage - 1]; area++) {
        for (const AreaObjectPlace& place : _placesIn(stage, area, tables)) {
            if (place.flagIndex >= AREA_OBJECTS_PER_STAGE) {
                throw std::invalid_argument("stage " + std::to_string(stage) + ", area " +
                                            std::to_string(area) + ": thing " +
                                            std::to_string(place.flagIndex) + " can't be saved");
            }
            // When the number is taken, emplace changes nothing and `other` is the earlier thing,
            // whose area the message names.
            const auto [other, isNew] = things.emplace(place.flagIndex, FoundThing{area, place.state});
            if (!isNew) {
                throw std::invalid_argument("stage " + std::to_string(stage) + " has thing " +
                                            std::to_string(place.flagIndex) + " in area " +
                                            std::to_string(other->second.area) + " and in area " +
                                            std::to_string(area) + "; " + _freeNumber(stage, tables));
            }
        }
    }
    return things;
}

/// Of the day's rooms, the one with the most rows left.
std::string _roomiest(const RoomTables& tables) {
    std::string best;
    size_t most = 0;
    for (u8 area = 1; area <= cyLocationGameTables()->areaCounts[STAGE_SALTREACH - 1]; area++) {
        const std::string key = _keyOf(STAGE_SALTREACH, area);
        if (key.empty()) {
            continue;
        }
        const auto table = tables.find(key);
        // Counts one row more than is filled, to keep a place for the end mark. A table of 10 rows
        // with 6 filled has 3 left; with 9 filled it has none and is passed over.
        const size_t used = (table == tables.end() ? 0 : table->second.size()) + sizeof(AreaObjectPlace),
                     size = tableBytes(gAreaObjectStages[STAGE_SALTREACH].rooms[area].places.list);
        // The first comparison keeps the unsigned difference from wrapping. Of rooms with equally
        // much left, the lowest area wins.
        if (size > used && size - used > most) {
            most = size - used;
            best = key;
        }
    }
    return best;
}

} // namespace

// Things without a text get a place and nothing else. The room has to have a table of places:
// without one this throws, even for an empty list.
void addThings(RoomPlan& plan, const std::vector<PlanThing>& things) {
    std::vector<AreaObjectPlace> places;
    for (const PlanThing& thing : things) {
        places.push_back({.flagIndex = thing.number,
                          .kind = thing.kind,
                          .state = thing.state,
                          .x = static_cast<s16>(thing.at.x),
                          .y = static_cast<s16>(-thing.above),
                          .z = static_cast<s16>(thing.at.z),
                          .yaw = static_cast<u16>(thing.yaw)});
        if (!thing.text) {
            continue;
        }
        // The trigger reaches `reach` from the thing to each side, as roomTrigger halves the
        // measures again. parameter0 is the index of the caption pushed next, so the action has to
        // be made before it. It is a byte, which limits a plan to 256 captions that things can
        // use.
        plan.actions.push_back({.middle = thing.at,
                                .width = 2 * thing.reach,
                                .depth = 2 * thing.reach,
                                .control = DIRECTION_ACTION_CAPTION,
                                .parameter0 = static_cast<u8>(plan.captions.size()),
                                .parameter1 = CAP_EVENT_ACTION_CAPTURE,
                                .facing = FACING_THE_MIDDLE});
        // Nobody asks for what is gone.
        plan.captions.push_back(
            {.head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = thing.number, .objectCount = 1},
             .texts = {{.text = thing.text, .key = 1, .actionId = thing.number}}});
    }
    const std::string key = _keyOf(plan.stage, plan.area);
    if (key.empty()) {
        throw std::invalid_argument("stage " + std::to_string(plan.stage) + ", area " +
                                    std::to_string(plan.area) + ": the room's code has no places for things");
    }
    _append(plan.tables, key, places);
}

// Needs the finished tables of all rooms and adds rows to some of them. Throws when numbers clash
// or no row is left.
void joinThings(RoomTables& tables) {
    std::map<u8, StageThings> stages;
    for (u8 stage = 1; stage <= LOCATION_STAGES; stage++) {
        // Reading a stage is also its check, so this goes over all stages, though just two are
        // used below.
        stages[stage] = _thingsOf(stage, tables);
    }
    const StageThings& byDay = stages[STAGE_SALTREACH];
    for (const auto& [number, thing] : stages[STAGE_SALTREACH_NIGHT]) {
        const auto same = byDay.find(number);
        // Day and night share their numbers, so the same number has to mean a thing in the same
        // area.
        if (same != byDay.end() && same->second.area != thing.area) {
            throw std::invalid_argument(
                "thing " + std::to_string(number) + " lies in area " + std::to_string(same->second.area) +
                " of the town by day, and in area " + std::to_string(thing.area) + " by night");
        }
        if (same == byDay.end()) {
            // A thing that only the night has gets a row by day too, with its number and state.
            // The room is chosen anew each time, because the row appended before has changed what
            // is left.
            const std::string key = _roomiest(tables);
            if (key.empty()) {
                throw std::length_error("no room of the town by day has a row left for thing " +
                                        std::to_string(number) + ", which only the night has");
            }
            _append(tables, key,
                    {{.flagIndex = number, .state = thing.state}}); // without a kind nobody sees it
        }
    }
}
