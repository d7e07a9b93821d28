/*
 * Checks which actors a room places and what the saved game keeps of them, by placing creatures,
 * starting the room and reading back both the enemies and the saved entries. One test runs through
 * whole visits: a fight leaves poses and flags, and the next start of the room obeys or discards
 * them. Others write the flags and the pose list directly, to reach a full list or one combination
 * of flags. The last two cover the list of files that a room needs and the saved slots of a
 * stage's last areas.
 */
#include "gameplay/areas/area.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/areas/saved_slots.h"
#include "main/disc/file_feed.h"
#include "main/flow/room_hooks.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/tasks/task_rows.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <tuple>

namespace {

TaskDesc _gStatueTasks[] = {TASK_ROW_END, taskRowWithCoord(TASK_PRIORITY_CREATURE, taskNoopCallback)};
constexpr u8 STATUE = 1; // its row

class Areas : public RoomTest {
protected:
    static GameLocationKey here(u8 variant = 1) {
        return {.view = 1, .roomState = 1, .area = ROOM_FIRST, .stage = ROOM_STAGE, .variant = variant};
    }
    static AreaSavedState& saved() { return *areaSavedSlot(ROOM_STAGE, ROOM_FIRST); }
    static AreaSavedEnemyPose (&poses())[32] { return gMcSaveData[0].state.enemyPoses; }
};

TEST_F(Areas, EachPlacementStandsWhereItsVariantSays) {
    placeCreature(_gStatueTasks, {.variant = 3, .mode = 0x8005, .x = 400, .y = -70, .z = 900, .yaw = 512},
                  STATUE);
    // Has no task table and places nobody, yet it takes index 1, so the next placement's key holds
    // 2.
    placeCreature(nullptr, {}); // nobody
    placeCreature(_gStatueTasks, {.x = -200, .z = 7}, STATUE);
    startRoom();
    ASSERT_TRUE(creature(0) && creature(2));
    EXPECT_EQ(creature(1), nullptr);
    EXPECT_EQ(creature(0)->spawnArg1.value, 0x38005);
    EXPECT_EQ(enemy(2)->placeKey, 2 << 12 | ROOM_STAGE << 8 | ROOM_FIRST);
    EXPECT_EQ(enemy(0)->place->yaw, 512);
    const MATRIX& place = modelObjectFrameOf(creature(0))->coord;
    EXPECT_EQ(std::tuple(place.t[0], place.t[1], place.t[2]), std::tuple(400, -70, 900));
    MATRIX turned = {};
    gfxRotMatrixY(&turned, 512, 1);
    EXPECT_EQ(place.m[0][2], turned.m[0][2]);
}

/// On a damaged disc, say.
TEST_F(Areas, ARowThatItsTableLacksPlacesNobody) {
    static TaskDesc tasks[] = {taskRow(TASK_PRIORITY_CREATURE, taskNoopCallback),
                               taskRow(TASK_PRIORITY_CREATURE, taskNoopCallback)};
    placeCreature(tasks);
    placeCreature(tasks);
    startRoom();
    ASSERT_TRUE(creature(0) && creature(1));
    areaGetVariant(&gGameSession->location)->resources[0].taskIndex = 1; // it has one row
    startRoom();
    EXPECT_EQ(creature(0), nullptr);
    EXPECT_TRUE(creature(1));
}

/// A corpse stays after a victory; after an escape, or when the story moves on, everybody is there again.
TEST_F(Areas, AClearedRoomStaysCleared) {
    placeCreature(_gStatueTasks, {.x = 400}, STATUE);
    placeCreature(_gStatueTasks, {.x = 900}, STATUE);
    startRoom();
    EXPECT_EQ(saved().variant, 1);

    // Plays a battle without fighting: entering marks the map and asks for a purge, enemy 1 is
    // moved, turned and saved, and only a victory withdraws the purge.
    const auto fight = [this](bool isWon) {
        areaSetCurrentMapMark();
        EXPECT_TRUE(saved().spawnFlags & AREA_SPAWN_MAP_MARK);
        enemy(1)->spawnState = 5;
        GfxCoord& frame = *modelObjectFrameOf(creature(1));
        frame.coord.t[0] = -1234;
        frame.param.rot = {0, 1024, 0, 0};
        RotMatrix_gte(&frame.param.rot, &frame.coord);
        areaSaveEnemyPose(enemy(1));
        if (isWon) {
            areaRememberVictory(gGameSession->location);
        }
    };
    // The purge request still stands, so the pose is dropped and spawnState is 0 again.
    fight(false);
    startRoom();
    EXPECT_TRUE(creature(0) && creature(1)) << "after an escape";
    EXPECT_EQ(enemy(1)->spawnState, 0);

    fight(true);
    // The visit in between starts another room, to show that the flag and the pose outlast it.
    for (s32 visit = 0; visit < 3; visit++) {
        startRoom(visit == 1 ? ROOM_SECOND : ROOM_FIRST);
        if (visit == 1) {
            continue;
        }
        EXPECT_EQ(creature(0), nullptr);
        ASSERT_TRUE(creature(1));
        EXPECT_EQ(enemy(1)->spawnState, 5);
        const GfxCoord& frame = *modelObjectFrameOf(creature(1));
        EXPECT_EQ(frame.coord.t[0], -1234);
        EXPECT_EQ(frame.param.rot.vy, 1024);
    }
    // Its key is in the list already, so entry 1 must remain free.
    areaSaveEnemyPose(enemy(1));
    EXPECT_EQ(poses()[1].resumeState, 0) << "it was saved already";

    // 0x20 needs an odd gameMode, so the first row is passed over until gameMode is 3. The second,
    // with a policy of 1, names no kind and applies both times.
    const AreaApplyRec story[] = {{ROOM_STAGE, ROOM_FIRST, 1, 0x20}, // of another kind of game
                                  {ROOM_STAGE, ROOM_SECOND, 4, 1},
                                  {255, 0, 0, 0}};
    areaApplySavedUpdates(story);
    EXPECT_EQ(areaSavedSlot(ROOM_STAGE, ROOM_SECOND)->variant, 4);
    EXPECT_TRUE(areaIsSavedPoseRestoreEnabled(&gGameSession->location));
    gMcSaveData[0].state.gameMode = 3;
    areaApplySavedUpdates(story);
    EXPECT_FALSE(saved().spawnFlags & AREA_SPAWN_MAP_MARK);
    startRoom();
    EXPECT_TRUE(creature(0) && creature(1));
}

TEST_F(Areas, AChangeOfVariantForgetsPosesOnlyWhenItMust) {
    // Each row holds the state before, the call's arguments and the state after. In the first,
    // flags 0x7 lose the purge and restore bits and leave 0x4, while the poses stay because
    // resetMode is 0. In the last, variant 0 turns into 1, which purges in spite of that
    // resetMode.
    constexpr struct {
        s8 before;
        u8 flags;
        s32 variant, resetMode;
        s8 after;
        u8 flagsAfter;
        bool keepsPoses;
    } ROWS[] = {
        {2, 0x7, 5, 0, 5, 0x4, true},  {2, 0x3, 2, -1, 2, 0x2, true}, {2, 0x2, 3, -1, 3, 0x0, false},
        {2, 0x6, 2, 1, 2, 0x4, false}, {2, 0x0, 0, 0, 1, 0x0, false},
    };
    for (const auto& row : ROWS) {
        SCOPED_TRACE(&row - ROWS);
        saved() = {row.before, row.flags};
        poses()[0] = {.resumeState = 1, .placeKey = ROOM_STAGE << 8 | ROOM_FIRST};
        poses()[1] = {.resumeState = 7, .placeKey = 0x399};
        const GameLocationKey area = here();
        areaSetPlacementVariant(&area, row.variant, row.resetMode);
        EXPECT_EQ(saved().variant, row.after);
        EXPECT_EQ(saved().spawnFlags, row.flagsAfter);
        // After a purge the other area's pose has moved from entry 1 to 0; otherwise it is still
        // in 1.
        EXPECT_EQ(poses()[!row.keepsPoses ? 0 : 1].resumeState, 7);
        EXPECT_EQ(poses()[1].resumeState, row.keepsPoses ? 7 : 0);
    }
}

TEST_F(Areas, AFullListForgetsTheOldestPoseOfAnotherArea) {
    placeCreature(_gStatueTasks, {}, STATUE);
    startRoom();
    // Placement 3 of this room, while the enemy to be saved is placement 0, so its key isn't found
    // and it needs an entry.
    constexpr u16 HERE = 0x3000 | ROOM_STAGE << 8 | ROOM_FIRST;
    std::ranges::fill(poses(), AreaSavedEnemyPose{.resumeState = 1, .placeKey = HERE});
    // Only entries 4 and 9 are of other areas: the older one goes, the other moves from 9 to 8.
    poses()[4].placeKey = 0x317;
    poses()[9].placeKey = 0x318;
    areaSaveEnemyPose(enemy());
    EXPECT_EQ(poses()[8].placeKey, 0x318);
    EXPECT_EQ(poses()[31].placeKey, enemy()->placeKey);
}

/// Both rats read the same file. The moth's textures lie elsewhere. A scene's actor comes later, but its file
/// with the room; a creature that isn't placed stays away.
TEST_F(Areas, ListsTheFilesOfItsCreaturesOnce) {
    constexpr struct {
        s16 number;
        AreaPlacement how;
    } CREATURES[] = {{7, {.texturePageOffset = 2, .clutRowOffset = 5}},
                     {7, {.texturePageOffset = 2, .clutRowOffset = 5}},
                     {7, {.fileIdLow = 1, .texturePageOffset = 3}},
                     {481, {}},
                     {0, {}}}; // needs none
    for (const auto& creature : CREATURES) {
        placeCreature(_gStatueTasks, creature.how, STATUE);
    }
    startRoom();
    AreaResource* const resources = areaGetVariant(&gGameSession->location)->resources;
    for (s32 i = 0; i < 5; i++) {
        resources[i].fileGroupIndex = i == 3 ? 4 : 2;
        resources[i].fileNumber = CREATURES[i].number;
    }
    // Id 101 is the first of the scenes' own, so its file is listed with no placement; 71 is below
    // that and nothing places it.
    resources[5] = {.entryId = 101, .fileNumber = 429, .taskIndex = STATUE, .taskTable = _gStatueTasks};
    resources[6] = {.entryId = 71, .fileNumber = 430, .taskIndex = STATUE, .taskTable = _gStatueTasks};
    gPlayerStatus.resourceVariant = gPlayerStatus.weapon = 0;
    FileFeed feed = {};
    areaListFiles(feed);
    const auto idOf = [](const FsFileLoadKey& key) {
        return key.fileGroup * 10000 + key.fileIdHundreds * 100 + key.fileIndex;
    };
    // Two creatures share an entry and the one without a file number gives none, so five creatures
    // and the scene make four.
    ASSERT_EQ(feed.count, 4);
    EXPECT_EQ(idOf(feed.files[0].key), 300700);
    EXPECT_EQ(feed.files[0].args.imageXPageOffset, 2);
    EXPECT_EQ(feed.files[0].args.imageYOffset, 5);
    EXPECT_EQ(idOf(feed.files[1].key), 300701);
    EXPECT_EQ(idOf(feed.files[2].key), 548100);
    EXPECT_EQ(idOf(feed.files[3].key), 142900);
}

TEST(AreaSlots, TheLastAreasOfAStageHaveAPlaceOfTheirOwn) {
    EXPECT_EQ(areaSavedSlot(1, 18), &gGameFlagMeridaneBanks[0].areas[17].state);
    EXPECT_EQ(areaSavedSlot(1, 19), &gGameFlagMeridaneBanks[0].tail.state);
    EXPECT_EQ(areaSavedSlot(1, 20), nullptr);
    EXPECT_EQ(areaSavedSlot(2, 38), &gGameFlagSaltreachNightBanks[0].tail.state);
    // Stage 3 shares its slot for area 5 with stage 2, but area 37 has none there, although stage
    // 2 goes on to 38.
    EXPECT_EQ(areaSavedSlot(3, 5), areaSavedSlot(2, 5));
    EXPECT_EQ(areaSavedSlot(3, 37), nullptr);
    EXPECT_EQ(areaSavedSlot(4, 49), &gGameFlagMineShelterBanks[0].tail.state);
    EXPECT_EQ(areaSavedSlot(5, 33), &gGameFlagVerdanceBanks[0].tail.state);
}

} // namespace
