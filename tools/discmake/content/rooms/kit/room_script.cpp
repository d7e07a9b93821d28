/*
 * Fits a scene's told commands into the command array that the room's code has for it. tellScript
 * looks the array up by key, hands the rows to a ScriptTeller in order and lets it finish.
 * Pointers in the code's array decide where rows that bring data may stand, and also which tables
 * that data goes to. Whatever doesn't fit throws, and the script's own table is stored only at the
 * end.
 */
#include "discmake/content/rooms/kit/room_script.h"

#include "discmake/content/rooms/kit/room_module.h"
#include "port/assets/asset_records.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

const CyAssetBinding* _bindingOf(std::string_view key) {
    const auto bindings = cyAssetBindings();
    // Bindings without a key are passed over first, because a null key can't be compared as text.
    const auto found = std::ranges::find_if(
        bindings, [key](const CyAssetBinding& row) { return row.key && key == row.key; });
    return found == bindings.end() ? nullptr : &*found;
}

/// Puts the rows of one script where the room's code has room for them.
class ScriptTeller {
public:
    ScriptTeller(RoomPlan& room, const std::string& key) : mRoom(room), mKey(key) {
        const CyAssetBinding* const binding = _bindingOf(key);
        if (!binding) {
            throw std::logic_error(key + ": no module has this script");
        }
        mCode = {static_cast<const EvsCommand*>(binding->dst), binding->records};
        // Every place starts as an empty command, so those that no row takes do nothing in
        // particular to the order of the others.
        mTold.resize(mCode.size(), {EVENT_SCRIPT_OPCODE_NONE});
    }

    void tell(const ToldCommand& row) {
        // Only a row that brings something may skip places. If the code has pointers at 0 and 4,
        // then a bringing row, a plain one and another bringing one land at 0, 1 and 4, and 2 and
        // 3 stay empty.
        while (row.bringsSomething && mNext != mCode.size() && !hasPointer(mCode[mNext])) {
            mNext++;
        }
        // The end is tested first, so that the array isn't read beyond it. A plain row fails here
        // when the next place has a pointer.
        if (mNext == mCode.size() || hasPointer(mCode[mNext]) != row.bringsSomething) {
            fail(row.bringsSomething ? "the code has no more pointers" : "too many rows before this one");
        }
        const EvsCommand& code = mCode[mNext];
        // These three commands have their pointers in operands 0 and 1, all others in 3 and 4. The
        // check below compares that with the code's place; an opcode of zero passes it, as it has
        // no layout to compare.
        const bool isFirst = row.command.opcode == EVENT_SCRIPT_OPCODE_CALLBACK ||
                             row.command.opcode == EVENT_SCRIPT_OPCODE_SELECT_SCENE ||
                             row.command.opcode == EVENT_SCRIPT_OPCODE_START_VIBRATION;
        if (row.bringsSomething && row.command.opcode && isFirst != isPointer(code.operand0)) {
            fail("the code's pointer is for another command");
        }
        fill(isFirst ? code.operand0.storage : code.operand3.storage, row.brought);
        fill(isFirst ? code.operand1.storage : code.operand4.storage, row.alsoBrought);
        // The row is stored as told, without the code's pointers, which served only to find the
        // place and the tables.
        mTold[mNext++] = row.command;
    }

    // Has to follow the last row: it makes sure that no pointer is left over, and only then stores
    // the script.
    void end() {
        while (mNext != mCode.size() && !hasPointer(mCode[mNext])) {
            mNext++;
        }
        if (mNext != mCode.size()) {
            fail("nothing is told for the code's pointer");
        }
        mRoom.tables[mKey] = discRecords(mTold);
    }

private:
    /// Once a disc has been loaded its numbers stand beside the code's pointers; they have 32 bits.
    static bool isPointer(const EvsOperand& operand) { return operand.whole >> 32; }
    static bool hasPointer(const EvsCommand& command) {
        return isPointer(command.operand0) || isPointer(command.operand3) || isPointer(command.operand4);
    }

    [[noreturn]] void fail(const std::string& fault) const {
        throw std::logic_error(mKey + ", command " + std::to_string(mNext) + ": " + fault);
    }

    /// Several commands may bring the same.
    void fill(const void* table, const std::vector<u8>& bytes) {
        if (bytes.empty()) {
            return;
        }
        const std::string key(tableKey(table));
        const CyAssetBinding* const binding = _bindingOf(key);
        // A converted table is measured by its records as the disc has them, not by its size in
        // memory. Without a binding the size is 0, which never matches, since empty data has
        // already returned.
        const size_t size = !binding           ? 0
                            : binding->convert ? size_t{binding->records} * binding->recordBytes
                                               : binding->size;
        if (size != bytes.size()) {
            fail("the code's pointer leads to something else: " + key);
        }
        // try_emplace keeps an entry that is already there, so the same bytes may come again,
        // while different ones fail.
        if (mRoom.tables.try_emplace(key, bytes).first->second != bytes) {
            fail("told twice, and differently: " + key);
        }
    }

    RoomPlan& mRoom;
    // Only a reference, so the key must outlive the teller, as it does in tellScript.
    const std::string& mKey;
    std::span<const EvsCommand> mCode;
    std::vector<EvsCommand> mTold;
    size_t mNext = 0;
};

} // namespace

ActorTransform sceneStand(PlanPoint at, s32 yaw) {
    // Rounds to the nearest whole number, halves away from zero: 2.5 becomes 3 and -2.5 becomes
    // -3.
    const auto whole = [](float value) { return static_cast<s32>(std::lround(value)); };
    return {{whole(at.x), 0, whole(at.z), 0}, {0, static_cast<s16>(yaw), 0, 0}};
}

// If a row fails, tables that earlier rows brought are already in the room's plan, but the script
// itself isn't.
void tellScript(RoomPlan& room, const std::string& key, const std::vector<ToldCommand>& rows) {
    ScriptTeller teller(room, key);
    for (const ToldCommand& row : rows) {
        teller.tell(row);
    }
    teller.end();
}
