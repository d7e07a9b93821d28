// Walks what the engine's tables name, filled from our own disc: rooms and creatures need no tests of their
// own for it.
#include "discmake/shared_disc_fixture.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/room.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/combat/combat.h"
#include "gameplay/views/view.h"
#include "main/frame/frame_fixture.h"
#include "main/tasks/messages.h"
#include "port/assets/asset_records.h"
#include "port/assets/assets.h"
#include "port/assets/locations.h"
#include "port/disc/disc.h"

#include <cstdio>
#include <set>
#include <string>
#include <string_view>

// These overloads stand in the global namespace, like the row types, so that argument-dependent
// lookup can find them from inside templates such as discList, too.
static bool isListEnd(const SpriteBatch& batch) {
    return batch.firstSprite == 0xFFFF;
}
static bool isListEnd(const TaskDesc& row) {
    return row.header.fields.flags == TASK_DESC_END;
}
static bool isListEnd(const TaskMessageEntry& row) {
    return row.messageId == TASK_MESSAGE_TABLE_END;
}

namespace {

/// Lists in the code have no known size: none is longer.
constexpr u32 ROWS_MAX = 300;

// The checks share mPlace, the place being walked, which both the lookups and the messages read.
// Each check has to set its part of it before it calls expect.
class AllTables : public FrameTest {
protected:
    /// Gives the number of problems, which it tells on the error output.
    s32 walk() {
        for (u32 stage = 1; stage <= LOCATION_STAGES; stage++) {
            // Starts each stage with area 0, which marks the messages about lists that belong to
            // the whole stage. The reward and room task tables are indexed by the stage itself,
            // areaCounts and the warp entries by stage - 1.
            mPlace = {.view = 1, .roomState = 1, .area = 0, .stage = static_cast<u8>(stage), .warp = 1};
            checkEnd(gInventoryBattleRewardLists[stage], "rewards");
            checkEnd(gInventoryHardBattleRewardLists[stage], "hard rewards");
            checkRoomTasks(_gObjectTaskStageRoomTables[stage]);
            const u32 areas =
                gDirectionAreaWarpEntriesByStage[stage - 1] ? tables().areaCounts[stage - 1] : 0;
            for (u32 area = 1; area <= areas; area++) {
                mPlace.area = static_cast<u8>(area);
                checkArea();
            }
        }
        // Runs after all stages, so its messages carry the last place walked and not the place of
        // the table they name.
        checkThings();
        return mProblems;
    }

private:
    static const CyLocationTables& tables() { return *cyLocationGameTables(); }

    // Counts a problem and goes on, so that one run tells all of them.
    void expect(bool isRight, const std::string& problem) {
        if (!isRight) {
            std::fprintf(stderr, "stage %d, area %d, room state %d: %s\n", mPlace.stage, mPlace.area,
                         mPlace.roomState, problem.c_str());
            mProblems++;
        }
    }

    // Looks for the end within the known size or ROWS_MAX rows, whichever is less. Row types that
    // have an isListLast are searched with it, the others with isListEnd. A null list passes. An
    // end at index 2 gives length 2 and passes, while 300 rows without one give length 300, equal
    // to count, and fail.
    template <typename Row> void checkEnd(Row* rows, const std::string& name) {
        const u32 count = std::min(discArrayCount(rows, sizeof(Row)), ROWS_MAX);
        u32 length = 0;
        if constexpr (requires { isListLast(*rows); }) {
            while (length < count && !isListLast(rows[length])) {
                length++;
            }
        } else {
            while (length < count && !isListEnd(rows[length])) {
                length++;
            }
        }
        expect(!rows || length < count, name + " without an end");
    }

    /// Each room begins, and its answers end.
    void checkRoomTasks(TaskDesc* rows) {
        checkEnd(rows, "room tasks");
        for (const TaskDesc& row : discList(rows)) {
            if (row.callback) {
                const std::string number = std::to_string(row.data.value);
                Task* const room = spawn(row.callback);
                // One step lets the task run; by then it must have entered itself in the room slot
                // and set its msgTable.
                step();
                expect(gameGetTaskSlot(GAME_TASK_SLOT_ROOM) == room, number + " doesn't listen");
                expect(room->msgTable, number + " has no answers");
                checkEnd(room->msgTable, "answers of " + number);
                // Clears the tasks and slots before the next row, so that no earlier room can
                // answer for it. The room pointer isn't used after this.
                taskResetDefaultList(); // with the scenes that it began
                gameClearTaskSlots();
            }
        }
    }

    void checkArea() {
        // checkRoom's loop left the last state of the previous area here, and the messages and
        // lookups below read it.
        mPlace.roomState = 1;
        CyLocationReport found;
        const s32 status = cyLocationCheck(&tables(), mPlace.stage, mPlace.area, 1, 1, &found);
        // An unused area is left out altogether, with its creatures and things.
        if (status == LOCATION_UNUSED_AREA) {
            return;
        }
        expect(status == LOCATION_VALID, "no way in");
        for (u32 state = 1; state <= found.roomStates; state++) {
            mPlace.roomState = static_cast<u8>(state);
            checkRoom(found.warps);
        }
        checkActors();
        const AreaObjectRoom* const things = stageObjectRoom(mPlace.stage, mPlace.area);
        if (things && things->spawns) {
            checkEnd(things->places.list, "places of things");
            checkEnd(things->spawns, "models of things");
        }
    }

    /// A room that has things tells it in its stage's list of rooms, too.
    void checkThings() {
        // Gathers the addresses that the areas lead to, then asks of each binding whose key ends
        // in ObjectPlaces whether its destination is among them. The comparison is by address, so
        // equal contents elsewhere don't count.
        std::set<const void*> known;
        for (u32 stage = 1; stage <= LOCATION_STAGES; stage++) {
            for (u32 area = 1; area <= tables().areaCounts[stage - 1]; area++) {
                if (const AreaObjectRoom* const things = stageObjectRoom(stage, area)) {
                    known.insert({things->places.list, things->spawns});
                }
            }
        }
        for (const CyAssetBinding& table : cyAssetBindings()) {
            if (table.key && std::string_view(table.key).ends_with("ObjectPlaces")) {
                expect(known.contains(table.dst), std::string("nobody finds ") + table.key);
            }
        }
    }

    void checkRoom(u32 warps) {
        const WorldCollisionRoomResources* const room = stageRoomCollision(mPlace);
        expect(room && room->grid, "no floor");
        expect(stageRoomLighting(mPlace), "no light");
        if (room) {
            checkEnd(room->actionTriggers, "triggers");
            checkEnd(room->viewBoundaryTriggers, "view boundaries");
            for (const WorldCollisionTrigger& trigger : discList(room->actionTriggers)) {
                // The action is the low byte of control; the bits above it don't matter here.
                if ((trigger.control & 0xFF) == WORLD_COLLISION_ACTION_WARP) {
                    checkDoor(trigger, warps);
                }
            }
        }
        const s32 views = stageViewCount(mPlace);
        // Without this a room with no views would pass, since the loop below would not run at all.
        expect(views > 0, "no view");
        for (s32 view = 1; view <= views; view++) {
            // Cameras and sprites are looked up by the mapped picture, while the messages name the
            // view as counted from 1.
            const u8 picture = stageMappedView(mPlace, static_cast<u32>(view));
            expect(stageViewCamera(mPlace, picture), "no camera for view " + std::to_string(view));
            const SpriteView* const sprites = stageSpriteView(mPlace, picture, 1);
            expect(sprites, "no sprites for view " + std::to_string(view));
            if (sprites) {
                checkEnd(sprites->batches, "sprites of view " + std::to_string(view));
            }
        }
    }

    void checkDoor(const WorldCollisionTrigger& door, u32 warps) {
        // Two entries share parameter1: the high nibble is the one on this side, the low nibble
        // the one behind the door. 0x23 stands for entry 2 here and entry 3 there. parameter0 is
        // the area, in the same stage.
        const u32 here = door.parameter1 >> 4, there = door.parameter1 & 15;
        expect(here >= 1 && here <= warps, "a door at the unknown entry " + std::to_string(here));
        CyLocationReport found;
        const s32 status = cyLocationCheck(&tables(), mPlace.stage, door.parameter0, 1, there, &found);
        char reason[256];
        cyLocationDescribe(&found, mPlace.stage, door.parameter0, 1, there, reason, sizeof reason);
        // Doors into debug rooms and unused areas are accepted; any other status is reported with
        // the description made above.
        expect(status == LOCATION_VALID || status == LOCATION_DEBUG_ROOM || status == LOCATION_UNUSED_AREA,
               std::string("a door leads to ") + reason);
    }

    void checkActors() {
        const AreaRecord* const record = stageAreaRecord(mPlace.stage, mPlace.area);
        // An area without a record has no variants and passes.
        const u32 variants = record ? discArrayCount(record->variants, sizeof(AreaVariant)) : 0;
        for (u32 i = 0; i < variants; i++) {
            const AreaVariant& variant = record->variants[i];
            const std::string of = " of variant " + std::to_string(i);
            // A variant without placements is skipped together with its resources.
            if (!variant.placements) {
                continue;
            }
            checkEnd(variant.placements, "placements" + of);
            checkEnd(variant.resources, "resources" + of);
            for (const AreaPlacement& place : discList(variant.placements)) {
                const bool isFree = place.entryId == 0; // only keeps the numbers of those behind it
                expect(isFree || areaFindResource(variant, place.entryId), "nobody to place in a row" + of);
            }
            // A resource may lack task rows, but one that has them must yield a task.
            for (const AreaResource& resource : discList(variant.resources)) {
                expect(!resource.taskTable.rows || areaTaskOf(resource), "a creature without a task" + of);
            }
        }
    }

    GameLocationKey mPlace = {};
    s32 mProblems = 0;
};

/// In a process of its own: the other tests find the tables empty.
[[noreturn]] void _leave(s32 problems) {
    // _exit runs no exit handlers and flushes no streams, so the messages are flushed by hand. The
    // count is folded into 0 or 1 because an exit status keeps only its low eight bits: 256
    // problems would look like none.
    std::fflush(stderr);
    _exit(problems != 0);
}

// Gives a negative number when the disc can't be opened; the caller then leaves with 1 and doesn't
// walk.
s32 _fillTables() {
    CyDisc* const disc = cyDiscOpen((ownDisc() + "/disc1.cue").c_str());
    const s32 filled = disc ? cyAssetsLoad(disc) : -1;
    cyDiscClose(disc);
    return filled;
}

TEST_F(AllTables, AreWholeOnOurDisc) {
    // The fast style forks and runs the statement at once in the child, which inherits the fixture
    // as already set up. The tables are filled in the child's memory only, so the parent's stay as
    // they were.
    GTEST_FLAG_SET(death_test_style, "fast");
    EXPECT_EXIT(_leave(_fillTables() < 0 ? 1 : walk()), testing::ExitedWithCode(0), "");
}

} // namespace
