/*
 * Turns the rewards in the room plans into two tables for each stage, one for usual games and one
 * for hard ones. rewardTables gathers the rows in the order of the rooms and of their rewards, and
 * _row packs each of them. _addList then checks that the rows fit the game's own array and stores
 * them under its key.
 */
#include "discmake/content/rooms/kit/room_rewards.h"

#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/room_module.h"
#include "gameplay/combat/combat.h"
#include "port/assets/locations.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

namespace {

InventoryBattleReward _row(const RoomPlan& room, const PlanReward& reward) {
    // Stage, area and variant share one number: stage 2, area 3, variant 1 give 0x02030100, with
    // the lowest byte left zero.
    InventoryBattleReward row = {.areaLayoutKey = room.stage << 24 | room.area << 16 | reward.variant << 8};
    constexpr size_t FOR_MEDICINE_WHEEL = 3;
    if (reward.items.size() > FOR_MEDICINE_WHEEL) {
        throw std::length_error(room.module + ": a fight brings three things at most");
    }
    // With fewer than three items the places between keep their zeros, and the fourth is never
    // reached by the copy.
    std::ranges::copy(reward.items, row.items);
    row.items[FOR_MEDICINE_WHEEL] = static_cast<u16>(reward.forMedicineWheel);
    return row;
}

void _addList(RoomTables& tables, const InventoryBattleReward* list,
              const std::vector<InventoryBattleReward>& rows) {
    const std::string key(tableKey(list));
    // One record beyond the rewards has to stay free, so an array of 8 takes 7 at most.
    if (rows.size() + 1 > tableBytes(list) / sizeof *list) {
        throw std::length_error(key + " has no place for " + std::to_string(rows.size()) + " rewards");
    }
    tables[key] = discRecords(rows);
}

} // namespace

RoomTables rewardTables(std::span<const RoomPlan> rooms) {
    RoomTables tables;
    for (u8 stage = 1; stage <= LOCATION_STAGES; stage++) {
        std::vector<InventoryBattleReward> usual, hard;
        for (const RoomPlan& room : rooms) {
            for (const PlanReward& reward : room.rewards) {
                if (room.stage == stage) {
                    usual.push_back(_row(room, reward));
                    if (reward.isForHardGames) {
                        // A reward for hard games stands in both lists with the same row; without
                        // the flag a hard game has none.
                        hard.push_back(usual.back());
                    }
                }
            }
        }
        // This runs for stages without rewards too, which then get two tables made from empty
        // lists.
        _addList(tables, gInventoryBattleRewardLists[stage], usual);
        _addList(tables, gInventoryHardBattleRewardLists[stage], hard);
    }
    return tables;
}
