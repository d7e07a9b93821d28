/*
 * Builds two small rooms in memory and hangs them into the game's own tables while a test lives,
 * so that the engine's code starts and changes areas without a disc. The constructor makes the
 * stage and a fresh save record; creatures and room tasks are then written into its arrays, and
 * entering a room makes the engine read them, which is why they come first. Each step runs a frame
 * and then carries out a requested change of room or view at once, from the location in the save
 * record. Tasks end before the game's tables return.
 */
#include "gameplay/areas/room_fixture.h"

#include "discmake/content/figures/kit/figure_kit.h"
#include "gameplay/areas/saved_slots.h"
#include "gameplay/collision/collision_fixture.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/light/lights.h"
#include "gameplay/views/view.h"
#include "main/flow/gameflow.h"
#include "main/flow/loading.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/models/figures_fixture.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/pads/pad.h"
#include "main/tasks/task_banks.h"

#include <algorithm>
#include <utility>

namespace {

constexpr s32 AREAS = 38, ROOM_STATES = 4; // scenes ask for those of their rooms
constexpr s16 WALL = 1500;
constexpr u8 FIRST_ENTRY = 3;

constexpr s16 _s16(s32 value) {
    return static_cast<s16>(value);
}

/// Upright, its top at WALL, `halfWidth` to both sides along x or along z.
WorldCollisionTrigger _upright(s32 x, s32 z, SVECTOR normal, s16 halfWidth) {
    // The plane stands across its normal: the door's, along z, gives corners at x -400 and 400. Y
    // grows downward, so -1500 is the top and 200 lies under the floor. The radius 400 + 1500 =
    // 1900 is more than the 1552 or so to the farthest corner.
    const s16 alongX = normal.vx ? 0 : halfWidth, alongZ = normal.vx ? halfWidth : 0;
    return {.origin = {_s16(x), 0, _s16(z), 0},
            .vertices = {{_s16(-alongX), -WALL, _s16(-alongZ), 0},
                         {alongX, -WALL, alongZ, 0},
                         {_s16(-alongX), 200, _s16(-alongZ), 0},
                         {alongX, 200, alongZ, 0}},
            .normal = normal,
            .facingNormal = normal,
            .radius = static_cast<u16>(halfWidth + WALL),
            .flags = WORLD_COLLISION_TRIGGER_LAST};
}

/// Looks down at the room's middle from `distance` away. A camera's place counts before its rotation.
ViewCamera _camera(s32 yaw, s32 distance) {
    ViewCamera camera = {.transform = {}, .screenDistance = 320};
    gfxRotMatrixX(&camera.transform, 250, 1);
    gfxRotMatrixY(&camera.transform, yaw, 0);
    const s32 middle[] = {ROOM_MIDDLE_X, -700, ROOM_MIDDLE_Z};
    for (s32 i = 0; i < 3; i++) {
        // Row 2 is the direction of sight, with 4096 as 1, and `t` is the camera's negated place.
        // Looking straight along z from 6500 away, t[2] is 6500 - 500 = 6000: the camera stands at
        // z -6000, 6500 before the middle.
        camera.transform.t[i] = camera.transform.m[2][i] * distance / 4096 - middle[i];
    }
    return camera;
}

/// Somebody asked for the session's reload, which needs a disc.
bool _isLeaving() {
    // The list's head is skipped. Running off the end leaves null, which the return turns into
    // false.
    const Task* task = gTaskDefaultList.next;
    while (task && task->callback != gameFlowReloadSessionTask) {
        task = task->node.next;
    }
    return task;
}

} // namespace

// --- The two areas

struct RoomTest::Stage {
    // Holds a reference to the game's variable and puts the old value back when it goes. A copy
    // would put it back a second time, so copying is deleted.
    template <typename Table> struct Replaced {
        Replaced(Table& table, Table with) : mTable(table), mBefore(std::exchange(table, with)) {}
        ~Replaced() { mTable = mBefore; }
        Replaced(const Replaced&) = delete;

        const Table& before() const { return mBefore; }

    private:
        Table &mTable, mBefore;
    };

    // All that the tables of one area point to. make() links members to each other by address, so
    // an Area has to stay where it was made.
    struct Area {
        MadeMesh mesh;
        WorldCollisionTrigger door, boundary;
        WorldCollisionRoomResources collision[ROOM_STATES];
        DirectionWarpEntry warps[2];
        WorldCoordPointLight light;
        WorldCoordRoomLights lights;
        WorldCoordRoomAmbientEntry ambient[3];
        WorldCoordRoomLighting lighting[ROOM_STATES];
        WorldCollisionSurfaceProperties* surfacesByClass[8];
        // One more than the creatures, so that an end entry still follows the sixteenth.
        AreaPlacement placements[ROOM_CREATURES + 1];
        AreaResource resources[ROOM_CREATURES + 1];
        AreaVariant variants[2];
    };

    MadeFigures figures;
    MadeModel heroine = madeModel(figureContent("gKesraBody1"));
    WorldCollisionSurfaceProperties surfaces[8] = {};
    WorldCollisionFootstepSounds steps = {.walk = 0x52000011, .run = 0x52000012, .scriptedJump = 0x52000013};
    ViewCamera cameras[2] = {_camera(900, 6500), _camera(3000, 7000)};
    s16 viewCounts[ROOM_STATES] = {2, 2, 2, 2};
    u8 viewMap[64]; // scenes ask for views of their rooms
    u8* viewMaps[ROOM_STATES] = {viewMap, viewMap, viewMap, viewMap};
    SpriteView sprites[64] = {};
    // Rows for the two areas and the end. Until useRoomTask() fills the first two, the table is
    // empty.
    TaskDesc roomTasks[3] = {TASK_ROW_END, TASK_ROW_END, TASK_ROW_END};
    Area areas[2] = {};

    // By area - 1, the records by area
    WorldCollisionRoomResources* collisionByArea[AREAS] = {};
    DirectionWarpEntry* warpsByArea[AREAS] = {};
    WorldCoordRoomLighting* lightingByArea[AREAS] = {};
    WorldCollisionSurfaceProperties** surfacesByArea[AREAS] = {};
    s16* viewCountsByArea[AREAS] = {};
    u8** viewMapsByArea[AREAS] = {};
    ViewCamera* camerasByArea[AREAS] = {};
    SpriteView* spritesByArea[AREAS] = {};
    AreaRecord records[AREAS + 1] = {};

    WorldCollisionStageResources collisionTable = {collisionByArea};
    ViewCountTable viewCountTable = {viewCountsByArea};
    ViewIndexTable viewIndexTable = {viewMapsByArea};
    ViewCameraTable cameraTable = {camerasByArea};
    SpriteAreaTable spriteTable = {spritesByArea};

    // These come after everything they point to. Members are destroyed in reverse order, so the
    // game's pointers are back before the arrays go.
    Replaced<WorldCollisionStageResources*> r1{gWorldCollisionStageResources[ROOM_STAGE - 1],
                                               &collisionTable};
    Replaced<DirectionWarpEntry**> r2{gDirectionAreaWarpEntriesByStage[ROOM_STAGE - 1], warpsByArea};
    Replaced<WorldCoordRoomLighting**> r3{gWorldCoordRoomLightingTables[ROOM_STAGE - 1], lightingByArea};
    Replaced<WorldCollisionSurfaceProperties***> r4{gWorldCollisionSurfacePropertiesTables[ROOM_STAGE - 1],
                                                    surfacesByArea};
    Replaced<ViewCountTable*> r5{gViewCountTables[ROOM_STAGE - 1], &viewCountTable};
    Replaced<ViewIndexTable*> r6{gViewIndexTables[ROOM_STAGE - 1], &viewIndexTable};
    Replaced<ViewCameraTable*> r7{gViewCameraTables[ROOM_STAGE - 1], &cameraTable};
    Replaced<SpriteAreaTable*> r8{gSpriteAreaTables[ROOM_STAGE - 1], &spriteTable};
    Replaced<AreaRecord*> r9{gAreaRecordsByStage[ROOM_STAGE], records};
    Replaced<TaskDesc*> r10{_gObjectTaskStageRoomTables[ROOM_STAGE], roomTasks};

    Replaced<TmdSource*> r11{gTaskBank7Descs.rows[PLAYER_TASK_BODY + 1].data.model, heroine.finish()};

    Stage() {
        // Must come before the loop below: it copies all 38 areas and would write over the two
        // made ones.
        keepOtherRooms();
        std::ranges::fill(viewMap, 1);
        // Entry 1 holds 2 and the other 63 hold 1, so that no view in the map leads past the two
        // cameras.
        viewMap[1] = 2;
        for (u8 i = 0; i < 8; i++) {
            surfaces[i] = {.weaponImpactEnabled = 1, .footstepSounds = &steps};
        }
        for (u8 i = 0; i < 2; i++) {
            make(areas[i], static_cast<u8>(ROOM_SECOND - i));
            // Area 35 has index 34 in the tables by area - 1, but 35 in the records, hence the + 1
            // there.
            const u32 number = ROOM_FIRST - 1u + i;
            collisionByArea[number] = areas[i].collision;
            warpsByArea[number] = areas[i].warps;
            lightingByArea[number] = areas[i].lighting;
            surfacesByArea[number] = areas[i].surfacesByClass;
            viewCountsByArea[number] = viewCounts;
            viewMapsByArea[number] = viewMaps;
            camerasByArea[number] = cameras;
            spritesByArea[number] = sprites;
            records[number + 1] = {areas[i].variants, areaSavedSlot(ROOM_STAGE, number + 1)};
        }
    }

    /// The stage's own are as in the game.
    void keepOtherRooms() {
        // The game's variables point to the made tables by now, so the originals are reached
        // through before(). Only pointers and records are copied; what they point to is still the
        // game's.
        std::copy_n(r1.before()->areaRooms, AREAS, collisionByArea);
        std::copy_n(r2.before(), AREAS, warpsByArea);
        std::copy_n(r3.before(), AREAS, lightingByArea);
        std::copy_n(r4.before(), AREAS, surfacesByArea);
        std::copy_n(r5.before()->viewCounts, AREAS, viewCountsByArea);
        std::copy_n(r6.before()->viewMaps, AREAS, viewMapsByArea);
        std::copy_n(r7.before()->cameras, AREAS, camerasByArea);
        std::copy_n(r8.before()->areaViews, AREAS, spritesByArea);
        std::copy_n(r9.before(), AREAS + 1, records);
    }

    void make(Area& area, u8 otherArea) {
        constexpr s16 WIDTH = ROOM_EAST - ROOM_WEST, DEPTH = ROOM_NORTH - ROOM_SOUTH;
        constexpr SVECTOR EAST = {WIDTH, 0, 0, 0}, NORTH = {0, 0, DEPTH, 0}, DOWN = {0, WALL, 0, 0};
        // The order of the two edges decides which way a face is turned. Here the cross product of
        // first and second points out of the room for all five faces; exchanging the edges of one
        // would turn it round.
        area.mesh.add({ROOM_WEST, 0, ROOM_SOUTH, 0}, NORTH, EAST, 1);
        area.mesh.add({ROOM_WEST, -WALL, ROOM_SOUTH, 0}, NORTH, DOWN, 2);
        area.mesh.add({ROOM_EAST, -WALL, ROOM_SOUTH, 0}, DOWN, NORTH, 2);
        area.mesh.add({ROOM_WEST, -WALL, ROOM_SOUTH, 0}, DOWN, EAST, 2);
        area.mesh.add({ROOM_WEST, -WALL, ROOM_NORTH, 0}, EAST, DOWN, 2);

        area.door = _upright(ROOM_DOOR_X, ROOM_NORTH - 150, {0, 0, 4096, 0}, 400);
        area.door.control = DIRECTION_ACTION_WARP | DIRECTION_CONTROL_WITHOUT_BUTTON;
        area.door.parameter0 = otherArea;
        // The upper half is the warp to which the door belongs, the lower the one where it leads:
        // 18 is warp 1 here and warp 2 there. leaveBy() takes it apart again.
        area.door.parameter1 = 1 << 4 | 2;
        area.boundary = _upright(ROOM_MIDDLE_X + 900, ROOM_MIDDLE_Z, {-4096, 0, 0, 0}, 1700);
        area.boundary.parameter0 = 1;
        area.boundary.parameter1 = 2;
        // The mesh is finished once, for the first room state. The other three use the same grid
        // and have null in the door's place.
        area.collision[0] = {area.mesh.finish(), &area.boundary, &area.door, nullptr};
        std::fill(std::begin(area.collision) + 1, std::end(area.collision),
                  WorldCollisionRoomResources{&area.mesh.grid, &area.boundary, nullptr, nullptr});

        // The first warp is in the middle, the second before the door.
        area.warps[0] = {.player = {1024, ROOM_WEST + 700, 0, ROOM_MIDDLE_Z},
                         .companion = {1024, ROOM_WEST + 700, 0, ROOM_MIDDLE_Z - 600},
                         .arrivalSound = 0x52000021,
                         .departureSound = 0x52000022,
                         .blockedSound = 0x52000023,
                         .initialView = 1,
                         .mapFlagId = 31};
        // Only the player's place and the view differ; the sounds, the map flag and the
        // companion's place stay those of the first warp.
        area.warps[1] = area.warps[0];
        area.warps[1].player = {2048, ROOM_DOOR_X, 0, ROOM_NORTH - 900};
        area.warps[1].initialView = 2;

        area.light.head.transform.coord = unturnedAt(ROOM_MIDDLE_X - 900, -1300, ROOM_MIDDLE_Z - 700);
        area.light.head.transform.param.light.attenuation = 4096;
        area.light.head.color = {3600, 3300, 2900, 0};
        area.light.inner = 900;
        area.light.outer = 6000;
        area.lights = {.pointLightCount = 1, .pointLights = &area.light};
        // The first entry carries just the count; the colours for the two views follow it.
        area.ambient[0].viewCount = 2;
        area.ambient[1].color = {1100, 1150, 1300, 1180};
        area.ambient[2].color = {900, 950, 1100, 980};
        std::ranges::fill(area.lighting, WorldCoordRoomLighting{&area.lights, area.ambient});
        for (s32 i = 0; i < 8; i++) {
            area.surfacesByClass[i] = &surfaces[i];
        }

        // With end entries everywhere the area starts without creatures. placeCreature() fills
        // from the front, so an end is always left behind the last one.
        std::ranges::fill(area.placements, AreaPlacement{.entryId = AREA_ENTRY_END});
        std::ranges::fill(area.resources, AreaResource{.entryId = AREA_ENTRY_END});
        area.variants[1] = {area.placements, area.resources};
    }
};

RoomTest::RoomTest() : mStage(std::make_unique<Stage>()) {
    gMcSaveData[0] = {};
    gMcSaveData[0].state.characterId = 1;
    gGameFlagSaltreachBanks[0] = {};
    gGameFlagNibbleBanks[0] = {};
    gPlayerStatus = {
        .hp = 100, .hpMax = 110, .mp = 40, .mpMax = 50, .weapon = 2, .armor = 1, .resourceVariant = 1};
    gfxResetView();
}

RoomTest::~RoomTest() {
    // Tasks end while the made tables are still in place, since mStage is destroyed only after
    // this body. The globals are then cleared so that nothing is carried into the next test.
    gameFlowEndTasks();
    worldCollisionResetListsAndGrid();
    worldTargetResetAreaTracking();
    gfxResetView();
    gMcSaveData[0] = {};
    gGameFlagSaltreachBanks[0] = {};
    gGameFlagNibbleBanks[0] = {};
    gPlayerStatus = {};
    *gGameSession = {};
}

void RoomTest::placeCreature(TaskDesc* tasks, AreaPlacement how, u8 row) {
    ASSERT_LT(mCreatures, ROOM_CREATURES);
    how.entryId = how.entryId ? how.entryId : static_cast<u8>(FIRST_ENTRY + mCreatures);
    // Both at 0 mean the middle, so a creature can't be put at the exact origin; with one of them
    // set, the place is kept as given.
    if (!how.x && !how.z) {
        how.x = ROOM_MIDDLE_X;
        how.z = ROOM_MIDDLE_Z;
    }
    Stage::Area& area = mStage->areas[0];
    area.placements[mCreatures] = how;
    // The table's length is not known here, so it is given as just long enough to reach the row:
    // row 2 makes 3.
    area.resources[mCreatures++] = {.entryId = how.entryId, .taskIndex = row, .taskTable = {tasks, row + 1u}};
}

void RoomTest::useRoomTask(TaskFunc task) {
    for (s32 i = 0; i < 2; i++) {
        mStage->roomTasks[i] = taskRow(TASK_PRIORITY_CONTROLLER, task);
        // The numbers are 23500 and 23600, by which the rows belong to areas 35 and 36.
        mStage->roomTasks[i].data.value = ROOM_STAGE * 10000 + (ROOM_FIRST + i) * 100;
    }
}

void RoomTest::startRoom(u8 area, u8 warp) {
    enter({.view = 1, .roomState = 1, .area = area, .stage = ROOM_STAGE, .warp = warp, .variant = 1});
}

void RoomTest::enter(const GameLocationKey& location) {
    gMcSaveData[0].state.location = location;
    // The old room's tasks end while the session still has their location; the new room's runtime
    // starts only after it has changed.
    gameFlowEndTasks();
    gGameSession->location = location;
    gGameSession->spriteVariant = 1;
    areaStartRoomRuntime();
    sceneResetCombatState();
    viewApplyCurrentCamera();
    // Done at each entry, because leaveDrawingOut() only sets a flag. Called after startRoom(), it
    // takes effect with the next room.
    if (!mIsDrawn) {
        taskCallExitForPriority(&gTaskDefaultList, VIEW_DRAW_PRIORITY);
    }
}

void RoomTest::step(s32 frames) {
    while (frames-- > 0) {
        FrameTest::step();
        // A view change below raises this at the end of a step, so the tasks see it during the
        // next frame, after which it is cleared here.
        gGameSession->viewReady = 0;
        // A copy, as enter() writes to the save record from which this comes. A reload is looked
        // for first, since entering applies the new view as well.
        const GameLocationKey next = gMcSaveData[0].state.location;
        if (_isLeaving()) {
            enter(next);
        } else if (next.view != gGameSession->location.view) {
            gGameSession->location.view = next.view;
            viewApplyCurrentCamera();
            gGameSession->viewReady = 1;
        }
    }
}

Task* RoomTest::creature(s32 number) {
    const Enemy* const record = enemy(number);
    return record ? record->task : nullptr;
}

Enemy* RoomTest::enemy(s32 number) {
    const GameLocationKey& here = gGameSession->location;
    // Creature 2 in area 35 has the key 2 << 12 | 2 << 8 | 35 = 0x2223. Four bits are left for the
    // number, so 0 to 15 fit, as many as ROOM_CREATURES. The area is the current one: after a
    // change of room, the creatures of the first are not found.
    return sceneFindEnemyByPlaceKey(static_cast<u16>(number << 12 | here.stage << 8 | here.area));
}

void RoomTest::hitCreature(s32 key, s32 number) {
    Enemy* const hit = enemy(number);
    ASSERT_TRUE(hit && hit->recs) << "nobody to hit";
    WorldCollisionContact* contact = hit->recs;
    // Takes the first free contact. When all are in use the search stops at the last, which is
    // overwritten.
    while (contact->flags & WORLD_COLLISION_CONTACT_USED &&
           !(contact->flags & WORLD_COLLISION_CONTACT_LAST)) {
        contact++;
    }
    // Adds to the flags instead of setting them, because the mark of the last contact has to stay
    // or a search would run past the array.
    contact->flags |= WORLD_COLLISION_CONTACT_USED;
    contact->key = key;
}

Task* RoomTest::player() {
    return gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
}

GameActor& RoomTest::actor() {
    return *gameActorOf(player());
}

void RoomTest::placePlayer(s32 x, s32 z, s32 yaw) {
    GfxCoord& root = *modelObjectFrameOf(player());
    gfxRotMatrixY(&root.coord, yaw, 1);
    placeAt(root.coord, x, 0, z);
    root.composeStamp = 0;
    actorRenderComposeCoord(&root);
    // The angle is kept twice, in the matrix and in the actor. Both are set, or she would stand
    // one way and be reckoned as facing another.
    actor().rotation.vy = _s16(yaw);
}

void RoomTest::struggle(s32 presses) {
    for (; presses > 0; presses--) {
        // Held for one frame and released for the next, so that each press is a new one: 10
        // presses take 20 frames.
        gGameSession->padHeld = PAD_CROSS;
        step();
        gGameSession->padHeld = 0;
        step();
    }
}

void RoomTest::leaveBy(u8 warp) {
    const WorldCollisionTrigger& door = mStage->areas[gGameSession->location.area - ROOM_FIRST].door;
    // With the door's 18 only warp 1 passes, and the way leads to warp 2 of the other area. Any
    // other warp fails the test and leaves her where she is.
    ASSERT_EQ(door.parameter1 >> 4, warp) << "no door belongs to this warp";
    startRoom(door.parameter0, door.parameter1 & 15);
}

s32 RoomTest::sendRoom(s32 messageId, TaskMessageWord first, TaskMessageWord second) {
    return taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), messageId, first, second);
}

WorldCollisionSurfaceProperties* RoomTest::surfaces() {
    return mStage->surfaces;
}
