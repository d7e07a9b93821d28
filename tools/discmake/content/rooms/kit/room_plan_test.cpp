/*
 * Tests that what is made from room plans fits together once the game's own functions read it:
 * pictures against cameras, doors against walls and triggers, view boundaries against the places
 * where she can walk, and covering sprites against the scene. The fixture puts a room into the
 * collision grid with enter(), moves a body of her size with stand(), and the tests then read the
 * contacts, the triggers hit or the saved view. enter() has to come first, since stand() takes the
 * ground from the plan that it stores, and the grid points into members which it fills. The first
 * tests run over the rooms of the disc; those of Hall change a small made-up room to try single
 * rules of the plans.
 */
#include "discmake/content/rooms/kit/room_plan.h"

#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/ground/room_walk.h"
#include "discmake/content/rooms/kit/room_module.h"
#include "discmake/content/rooms/kit/views/cover_maker.h"
#include "discmake/content/tables/array_content.h"
#include "gameplay/areas/room.h"
#include "gameplay/areas/room_records.h"
#include "gameplay/collision/collision_fixture.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/views/view.h"
#include "main/memory/mem.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <set>
#include <stdexcept>
#include <tuple>

namespace {

// Since its radius is also its height, the sphere just touches the ground when its middle is BODY
// above it; heightAt() and the tests that place the body by hand count on this.
constexpr s32 BODY = 300; // the radius of her lowest body, and its height

/// The rooms of our disc, and each of them once more as it would be without a plan.
const std::vector<RoomPlan>& _allPlans() {
    // Made once and kept, since several tests go through the whole list and hold references to its
    // rooms.
    static const std::vector<RoomPlan> plans = [] {
        std::vector<RoomPlan> all = roomPlans();
        // Written plans come first in roomPlans(), so counting up to writtenPlans() reaches just
        // those. The rest of the list is not doubled, as nobody wrote a plan for it.
        for (size_t number = 0; number != writtenPlans(); number++) {
            const RoomPlan& room = roomPlans()[number];
            all.push_back(planByItself(room.stage, room.area));
            // The suffix tells the two versions apart in messages. It also keeps the bare plan
            // from matching _gAfterScenes and _gOnlyScenes, which compare the whole name.
            all.back().module += " by itself";
        }
        return all;
    }();
    return plans;
}

/// Each room of our disc, in the game's own records, with somebody of the heroine's size.
class RoomPlans : public CollisionTest {
protected:
    // The player's task gets zeroed or raw memory of a GameActor's size as its work, and is set
    // into the player's slot, so that game code which looks up the heroine finds this actor. Tests
    // set its previousPosition before a step.
    RoomPlans() {
        EXPECT_FALSE(roomPlans().empty());
        Task* const player = spawn(taskNoopCallback);
        player->work = memCalloc(sizeof(GameActor), false);
        gameSetTaskSlot(player, GAME_TASK_SLOT_PLAYER);
        actor = gameActorOf(player);
    }

    // Puts one state of a room into the collision world. The grid is left pointing at the members
    // `mesh` and `cells`, so these may not change until the next call, which replaces both and
    // empties the lists of bodies and triggers as well.
    void enter(const RoomPlan& room, u8 state = 1) {
        plan = planInState(room, state);
        mesh = roomMesh(plan);
        cells.clear();
        // The table holds offsets in bytes, while mesh.cells is counted in s16: an offset of 6 is
        // the element 3. Empty cells become null pointers.
        for (const u32 offset : mesh.table) {
            cells.push_back(offset == GRID_EMPTY ? nullptr : &mesh.cells[offset / sizeof(s16)]);
        }
        mesh.grid.viewCoord = &gGfxViewCoord;
        mesh.grid.normals = mesh.normals.data();
        mesh.grid.vertices = mesh.vertices.data();
        mesh.grid.faces = mesh.faces.data();
        mesh.grid.cellFaceIds = cells.data();
        // Made from the whole room and not from `plan`: the tables are those of all states, and
        // triggersOf() picks one of them by its key.
        tables = roomTables(room);
        worldCollisionResetListsAndGrid();
        // The active grid is set after the reset, which concerns the grid as well as the lists;
        // the body is linked after it for the same reason.
        gWorldCollisionActiveGrid = &mesh.grid;
        body.body.flags = WORLD_COLLISION_BODY_MOTION_SPHERE;
        worldCollisionLinkBody(WORLD_COLLISION_LIST_PLAYER_BODIES, &body.body);
        body.body.flags |= WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_TOUCHES_ACTIONS |
                           WORLD_COLLISION_BODY_CROSSES_VIEWS | WORLD_COLLISION_BODY_GRID_ENABLED;
    }

    const WorldCollisionRoomResources& firstState() const {
        return roomModule(plan.stage, plan.area)->states[0];
    }

    /// Read back as the game does it. None where the code holds them by itself.
    std::vector<WorldCollisionTrigger> triggersOf(const WorldCollisionTrigger* table) {
        // A key that the tables lack gives an empty list of bytes here, and so no triggers, rather
        // than a failure.
        const std::vector<u8>& bytes = tables[std::string(tableKey(table))];
        // Counted by the size of a record on the disc, which need not be that of the struct in
        // memory.
        std::vector<WorldCollisionTrigger> triggers(bytes.size() /
                                                    RoomRecord<WorldCollisionTrigger>::discBytes);
        roomTableConvert<WorldCollisionTrigger>(triggers.data(), bytes.data(),
                                                static_cast<u32>(triggers.size()), 0);
        return triggers;
    }

    /// Of her middle, where she touches no stairs: they rise under her on one side.
    s32 heightAt(float x, float z, float below = ANY_STOREY) const {
        // Takes the higher ground of the two places one radius to the west and the east. On stairs
        // that rise one in two to the east, with the ground 100 high under her middle, it is 250
        // high at x + 300, so the result is -250 - 300 = -550.
        const float ground =
            std::max(planGround(plan, {x - BODY, z}, below), planGround(plan, {x + BODY, z}, below));
        return -static_cast<s32>(std::lround(ground)) - BODY;
    }

    // Places her and lets the collision run once, so that body.used() and the hits on triggers
    // afterwards tell of this place alone. Old contacts are cleared first, or those of the last
    // place would still count. `below` chooses the storey, as in planGround().
    void stand(float x, float z, s32 yaw = 0, float below = ANY_STOREY) {
        worldCollisionClearContacts(body.contacts);
        // Both her direction of motion and her rotation follow the yaw: 0 points along z to the
        // north, 1024 along x to the east.
        body.motion.motionDirection = {static_cast<s16>(rsin(yaw)), 0, static_cast<s16>(rcos(yaw)), 0};
        gfxRotMatrixY(&body.coord.coord, yaw, 1);
        body.moveTo({static_cast<s32>(x), heightAt(x, z, below), static_cast<s32>(z), 0});
        worldCollisionUpdateTask(nullptr);
    }

    /// That a view shows.
    static u8 pictureOf(const RoomPlan& room, u8 state, u8 view) {
        // States and views count from 1, the lists from 0. A state without a list, or a view past
        // the end of its list, shows the picture of its own number. With {{}, {8, 3}}, view 2
        // shows picture 3 in state 2 and picture 2 in state 1.
        const bool isMapped = state <= room.viewMaps.size() && view <= room.viewMaps[state - 1u].size();
        return isMapped ? room.viewMaps[state - 1u][view - 1u] : view;
    }

    GameActor* actor;
    RoomPlan plan = {};
    RoomMesh mesh;
    std::vector<s16*> cells;
    RoomTables tables;
    MadeBody body{WORLD_COLLISION_BODY_MOTION_SPHERE, {}, BODY, 0x10001};
};

/// Whatever a pixel shows, the game draws a thing at that place on the same pixel.
TEST_F(RoomPlans, PicturesAndCamerasAgree) {
    for (const RoomPlan& room : _allPlans()) {
        const Scene scene = roomScene(room);
        for (const PlanView& view : room.views) {
            const ViewCamera camera = roomCamera(view);
            const Point ahead = unit(view.at - view.from);
            // From here on the camera is set up as the game does it, with its fixed-point matrix,
            // so that RotTransPers() below has the rounding of the game and not that of the
            // scene's floats.
            viewApplyCamera(&camera);
            actorRenderComposeCoord(&gGfxViewCoord);
            SetRotMatrix(&gGfxViewCoord.workm);
            SetTransMatrix(&gGfxViewCoord.workm);
            // Samples the picture in a coarse grid. The scene tells which place a pixel shows, and
            // projecting that place again has to lead back to the pixel.
            for (s32 x = 5; x < SCENERY_WIDTH; x += 31) {
                for (s32 y = 5; y < SCENERY_HEIGHT; y += 23) {
                    const Point seen =
                        scene.placeAt({camera.transform, static_cast<s32>(camera.screenDistance)}, x, y);
                    if (length(seen) > 20000 || dot(ahead, seen - view.from) < 600) {
                        continue; // the sky, or so near that whole units are too coarse
                    }
                    // Vertices are whole s16 numbers, so the place is rounded as a model's corner
                    // would be. That is why places nearer than 600 are left out above.
                    const SVECTOR place =
                        shortVector(std::lround(seen.x), std::lround(seen.y), std::lround(seen.z));
                    DVECTOR pixel;
                    s32 depthCue, flag;
                    RotTransPers(&place, &pixel, &depthCue, &flag);
                    // The projection counts from the middle of the picture, the samples from its
                    // upper left corner. One pixel of difference is allowed for the rounding.
                    ASSERT_NEAR(pixel.vx + SCENERY_WIDTH / 2, x, 1) << room.module << " " << int{view.number};
                    ASSERT_NEAR(pixel.vy + SCENERY_HEIGHT / 2, y, 1)
                        << room.module << " " << int{view.number};
                }
            }
        }
    }
}

TEST_F(RoomPlans, WhoComesInStandsBeforeTheDoorAndCanGoBack) {
    for (const RoomPlan& room : _allPlans()) {
        enter(room);
        std::vector<WorldCollisionTrigger> triggers = triggersOf(firstState().actionTriggers);
        for (const PlanDoor& door : room.doors) {
            // enter() has put in state 1, so a door that is only there in other states has no
            // trigger to find.
            if (!isInState(door.states, 1)) {
                continue;
            }
            SCOPED_TRACE(room.module + ", entry " + std::to_string(door.entry));
            const PlanWall wall = planWall(room, door.wall);
            // The second place is 260 from the wall, 40 less than her radius, so there she must
            // touch it. At 750 she has to stand free.
            const PlanPoint inside = wall.at(door.at, 750), atDoor = wall.at(door.at, BODY - 40);
            stand(inside.x, inside.z, wall.yaw());
            EXPECT_EQ(body.used(), 0) << "something is in her way";
            const s32 ground = -static_cast<s32>(planGround(room, inside));
            const VECTOR3 from = {static_cast<s32>(inside.x), ground - 700, static_cast<s32>(inside.z)};
            // 99 is no height that is expected here: it shows up in the comparison if the
            // projection finds no ground and leaves the point alone.
            VECTOR3 floor = {0, 99, 0};
            worldCollisionProjectGroundPoint(&from, &floor);
            EXPECT_EQ(floor.vy, ground);
            // Flipping the bit of 2048 is half a turn for yaws from 0 to 4095: 1024 becomes 3072.
            // So she faces the door here, and looked into the room before.
            stand(atDoor.x, atDoor.z, wall.yaw() ^ 2048);
            EXPECT_GT(body.used(), 0) << "the wall lets her through";

            // All of the room's action triggers are linked, not only that of this door, so a
            // trigger which lies over the door's and answers in its place is noticed too.
            for (WorldCollisionTrigger& trigger : triggers) {
                worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_ACTION, &trigger);
            }
            s16 control;
            u8 area = 0, entries = 0;
            stand(inside.x, inside.z, wall.yaw());
            EXPECT_EQ(worldCollisionReadActionHit(&control, &area, &entries), 0) << "she looks into the room";
            stand(inside.x, inside.z, wall.yaw() ^ 2048);
            const bool isFelt = worldCollisionReadActionHit(&control, &area, &entries) != 0;
            if (door.toArea == 0) { // it stays shut, or the room's code opens it
                EXPECT_FALSE(isFelt && (control & 0xFF) == DIRECTION_ACTION_WARP);
                // She is moved far outside the room before the list is cleared, so the next door
                // begins with nothing touched and no triggers linked.
                stand(20000, 20000);
                worldCollisionClearTriggerList(WORLD_COLLISION_TRIGGERS_ACTION);
                continue;
            }
            EXPECT_TRUE(isFelt);
            EXPECT_EQ(area, door.toArea);
            // Both entries share a byte, this door's in the upper four bits and the one it leads
            // to in the lower: entry 2 that leads to entry 3 gives 0x23. Neither may be above 15.
            EXPECT_EQ(entries, door.entry << 4 | door.toEntry);
            stand(20000, 20000);
            worldCollisionClearTriggerList(WORLD_COLLISION_TRIGGERS_ACTION);
        }
    }
}

/// Her climb onto the fountain ends at a place that the game's code knows.
TEST_F(RoomPlans, TheFountainsRimHoldsHer) {
    const auto fountain = std::ranges::find(roomPlans(), "meridane_fountain", &RoomPlan::module);
    ASSERT_NE(fountain, roomPlans().end());
    enter(*fountain);
    // Looks down from 800 above the floor's zero. The rim has to be at -200, as y grows downwards,
    // and the body then stands on it without touching anything.
    const VECTOR3 from = {2599, -800, -6054};
    VECTOR3 rim = {};
    worldCollisionProjectGroundPoint(&from, &rim);
    EXPECT_EQ(rim.vy, -200);
    body.moveTo({2599, -200 - BODY, -6054, 0});
    worldCollisionUpdateTask(nullptr);
    EXPECT_EQ(body.used(), 0);
}

/// Places and views that scenes leave her with.
constexpr struct {
    std::string_view module;
    // Compared exactly with the places of a room's entries: an entry at the same place is passed
    // over, and she begins with the view given here in place of the entry's own.
    PlanPoint at;
    s32 view;
} _gAfterScenes[] = {{"mine_mesa", {9550, 1700}, 8},
                     {"mine_mesa", {7670, 2200}, 8},
                     {"meridane_square", {-2700, 2500}, 13},
                     {"meridane_patio", {-3900, 300}, 2},
                     {"meridane_forked_road", {-400, -3000}, 5},
                     {"meridane_promenade", {700, 4200}, 2},
                     {"meridane_observatory", {-2408, -1748}, 2},
                     {"meridane_observatory", {-2296, -10550}, 4},
                     {"brin_shooting_gallery", {-8300, 1300}, 8},
                     {"shelter_b3_incinerator_control_room", {-5333, 2984}, 5}};

/// Rooms in which nobody walks: each view shows a cut of a scene.
constexpr std::string_view _gOnlyScenes[] = {"brin_r18",
                                             "shelter_b1_pod_service_gantry",
                                             "shelter_b2_elevator",
                                             "saltreach_r08",
                                             "saltreach_night_r08",
                                             "verdance_r26",
                                             "verdance_r31",
                                             "shelter_r36",
                                             "shelter_r49"};

/// Whether the camera shows all that lies between her knees and her head.
bool _isSeen(const ViewCamera& camera, s32 x, s32 ground, s32 z) {
    constexpr s32 KNEES = 450, HEAD = 1500;
    return std::ranges::all_of(std::array{KNEES, HEAD}, [&](s32 height) {
        // The translation is added before the matrix turns the point, so it is the camera's place
        // with its signs turned.
        const s32 from[] = {x + camera.transform.t[0], ground - height + camera.transform.t[1],
                            z + camera.transform.t[2]};
        // The matrix is in fixed point, but its scale cancels out, since each result is used only
        // as a ratio to the depth or for its sign.
        const auto along = [&](s32 row) {
            const s16* const m = camera.transform.m[row];
            return static_cast<double>(m[0]) * from[0] + static_cast<double>(m[1]) * from[1] +
                   static_cast<double>(m[2]) * from[2];
        };
        // The quotient is made before the depth is tested. That does no harm with doubles, as a
        // depth of 0 or less is refused in the next line whatever the scale is.
        const double scale = camera.screenDistance / along(2);
        return along(2) > 0 && std::abs(along(0) * scale) < SCENERY_WIDTH / 2 &&
               std::abs(along(1) * scale) < SCENERY_HEIGHT / 2;
    });
}

/// From each open door and entry, and from where scenes leave her, she walks wherever there is room, and the
/// views change as she crosses their boundaries: she stays in the picture all the way. Where a film goes with
/// her, that has a test of its own.
TEST_F(RoomPlans, WhereverSheWalksSheIsSeen) {
    constexpr s32 STEP = 200;
    std::vector<std::pair<const RoomPlan*, u8>> rooms; // in each of their states
    for (const RoomPlan& room : _allPlans()) {
        // A room comes once for each state that its module has, since walls, props and boundaries
        // may differ between them.
        for (size_t state = 1; state <= roomModule(room.stage, room.area)->states.size(); state++) {
            if (!room.isFilmed && !std::ranges::count(_gOnlyScenes, room.module)) {
                rooms.push_back({&room, static_cast<u8>(state)});
            }
        }
    }
    for (const auto& [whole, state] : rooms) {
        enter(*whole, state);
        // Refers to the member that enter() has just filled, so it holds only what is there in
        // this state.
        const RoomPlan& room = plan;
        std::vector<WorldCollisionTrigger> boundaries =
            triggersOf(roomModule(room.stage, room.area)->states[state - 1u].viewBoundaryTriggers);
        for (WorldCollisionTrigger& boundary : boundaries) {
            worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_VIEW_BOUNDARY, &boundary);
        }
        // By the number of the view, not of the picture: where the state's map shows another
        // picture for a view, the camera is that picture's. If the plan has no view of that
        // number, the view's own camera stays.
        std::map<s32, ViewCamera> cameras;
        for (const PlanView& view : room.views) {
            const auto shown =
                std::ranges::find(room.views, pictureOf(room, state, view.number), &PlanView::number);
            cameras[view.number] = roomCamera(shown == room.views.end() ? view : *shown);
        }
        using Place = std::tuple<s32, s32, s32, s32>; // x, z, ground, view
        std::vector<Place> waiting;
        std::set<Place> seen;
        const auto beginAt = [&](PlanPoint at, float below, s32 view) {
            waiting.push_back({static_cast<s32>(at.x), static_cast<s32>(at.z),
                               static_cast<s32>(planGround(room, at, below)), view});
        };
        for (const PlanDoor& door : room.doors) {
            // Nobody comes in by a door with entry 0. Others begin 750 into the room, where the
            // test of the doors stands her.
            if (door.entry) {
                beginAt(planWall(room, door.wall).at(door.at, 750), door.below, door.view);
            }
        }
        const auto isSceneAt = [&room](PlanPoint at) {
            return std::ranges::any_of(_gAfterScenes, [&](const auto& scene) {
                return room.module == scene.module && scene.at == at;
            });
        };
        for (const PlanEntry& entry : room.entries) {
            if (!isSceneAt(entry.at)) {
                beginAt(entry.at, entry.below, entry.view);
            }
        }
        for (const auto& [module, at, view] : _gAfterScenes) {
            if (room.module == module) {
                beginAt(at, ANY_STOREY, view);
            }
        }
        // Searches all places that can be reached, the last one found first. `seen` ends it: a
        // place that has been visited with the same ground and view is not followed again.
        while (!waiting.empty()) {
            const auto [x, z, ground, view] = waiting.back();
            waiting.pop_back();
            if (!seen.insert({x, z, ground, view}).second) {
                continue;
            }
            // The plan's ground is counted upwards, but _isSeen() wants the game's y, which grows
            // downwards.
            EXPECT_TRUE(_isSeen(cameras[view], x, -ground, z))
                << room.module << ", state " << int{state} << ": nobody sees her at " << x << ", " << z
                << " in view " << view;

            constexpr s32 WAYS[4][3] = {{0, STEP, 0}, {STEP, 0, 1024}, {0, -STEP, 2048}, {-STEP, 0, 3072}};
            for (const auto& [east, north, yaw] : WAYS) {
                const float nextX = static_cast<float>(x + east), nextZ = static_cast<float>(z + north);
                // Only ground less than STEP above where she stands counts for the next step. On a
                // floor at 0 the limit is 200, so a gallery at 2400 isn't taken for the ground
                // under her, while a stair that rises 100 per step is.
                const float below = static_cast<float>(ground + STEP);
                // Set anew for each way, in both places where the game keeps it: the ways branch,
                // and the step before may have left another view behind.
                gMcSaveData[0].state.location.view = gGameSession->location.view = static_cast<u8>(view);
                actor->previousPosition = {x, heightAt(static_cast<float>(x), static_cast<float>(z), below),
                                           z};
                stand(nextX, nextZ, yaw, below);
                worldCollisionConsumeViewBoundaryHits();
                // Where she touches something there is no room for her. Such a step is dropped
                // together with any change of view that it caused.
                if (body.used() == 0) {
                    waiting.push_back({x + east, z + north,
                                       static_cast<s32>(planGround(room, {nextX, nextZ}, below)),
                                       gMcSaveData[0].state.location.view});
                }
            }
        }
        // With a start that is blocked on all sides, or none at all, hardly a place would be
        // tested. At 200 a step, 100 places are only about 4 square metres.
        EXPECT_GT(seen.size(), 100u) << room.module;
    }
}

struct Drawn {
    s32 wrong = 0, all = 0;
};
/// How often a part of her is drawn over what hides it, or the other way round.
Drawn _drawnWrong(const PlanView& view, const Scene& scene, const std::vector<RoomSprite>& sprites,
                  const std::vector<GroundPlace>& places) {
    // THICK is how much nearer the scene must be before it counts as hiding her, so that a surface
    // close to her doesn't. Sprites have their depth in units of 4: a depth of 500 covers what is
    // farther away than 2000.
    constexpr float THICK = 150, OT_UNITS = 4;
    Drawn drawn;
    const ViewCamera camera = roomCamera(view);
    // With y growing downwards, down crossed with ahead is right: (0, 1, 0) and north (0, 0, 1)
    // give (1, 0, 0), the east. Ahead crossed with right then points down the picture.
    const Point ahead = unit(view.at - view.from), right = unit(cross({0, 1, 0}, ahead));
    for (const auto& [place, ground] : places) {
        for (const float height : {60.0f, 300.0f, 900.0f, 1500.0f}) {
            const Point way = Point{place.x, -ground - height, place.z} - view.from;
            // With a zoom of 230, a point 2300 ahead has a scale of 0.1: if it lies 300 to the
            // right, it is 30 pixels to the right of the middle.
            const float depth = dot(way, ahead), scale = static_cast<float>(view.zoom) / depth;
            const s32 x = SCENERY_WIDTH / 2 + static_cast<s32>(std::floor(dot(way, right) * scale));
            const s32 y =
                SCENERY_HEIGHT / 2 + static_cast<s32>(std::floor(dot(way, cross(ahead, right)) * scale));
            if (depth < 0 || x < 0 || y < 0 || x >= SCENERY_WIDTH || y >= SCENERY_HEIGHT) {
                continue;
            }
            const Point seen = scene.placeAt({camera.transform, view.zoom}, x, y);
            // What the scene itself shows on this pixel is compared by its depth along the
            // camera's direction, not by its distance, since sprites are sorted by depth as well.
            const bool isHidden = dot(seen - view.from, ahead) < depth - THICK;
            // A pixel is covered if any sprite of the scene has it set in its shape, row by row,
            // and lies nearer than she does. Batches that the room's code shows and hides are left
            // out, since the picture of the scene lacks their things too.
            const bool isCovered = std::ranges::any_of(sprites, [&](const RoomSprite& sprite) {
                const s32 u = x - sprite.x, v = y - sprite.y;
                const bool isInScene = sprite.batch == 0 || sprite.batch == PICTURE_COVER;
                return isInScene && u >= 0 && v >= 0 && u < sprite.source.w && v < sprite.source.h &&
                       sprite.shape[static_cast<size_t>(v * sprite.source.w + u)] &&
                       static_cast<float>(sprite.source.depth) * OT_UNITS < depth;
            });
            drawn.wrong += isHidden != isCovered;
            drawn.all++;
        }
    }
    return drawn;
}

/// Wherever she is, in each view and each state of each room: what is nearer to the camera covers her, and
/// nothing else does. A thin edge may be wrong.
TEST_F(RoomPlans, WhatStandsBeforeHerCoversHer) {
    for (const RoomPlan& room : _allPlans()) {
        if (room.isFilmed) {
            continue;
        }
        // Lives as long as the room's loop, and its sprites are kept by picture: several states or
        // views may show the same one, and need not have it searched again.
        CoverSearch search(room);
        std::map<u8, std::vector<RoomSprite>> sprites; // by picture
        // A module without states is still tested once, as state 1.
        const size_t states = std::max<size_t>(roomModule(room.stage, room.area)->states.size(), 1);
        for (u8 state = 1; state <= states; state++) {
            for (const auto& [number, places] : walkedPlaces(room, state)) {
                const u8 picture = pictureOf(room, state, number);
                const auto view = std::ranges::find(room.views, picture, &PlanView::number);
                if (view == room.views.end()) {
                    continue;
                }
                if (!sprites.contains(picture)) {
                    sprites[picture] = search.sprites(*view);
                }
                const Drawn count = _drawnWrong(*view, search.scenes().of(*view), sprites[picture], places);
                // One in 25 may be wrong, rounded down: 40 of 1000, but none of 24.
                EXPECT_LE(count.wrong, count.all / 25)
                    << room.module << ", state " << int{state} << ", picture " << int{picture} << ": "
                    << count.wrong << " of " << count.all;
            }
        }
    }
}

// --- A made-up hall in the promenade's place, whose code has two states with a mesh each

struct Hall : RoomPlans {
    // Starts from a real room, so that stage and area lead to a module with its states and tables.
    // The outline goes round clockwise as seen from above, which makes wall 0 the western one,
    // with the door in its middle. The camera stands 900 outside that wall and looks east. Lists
    // that would refer to the old outline are emptied.
    Hall() {
        hall = *std::ranges::find(roomPlans(), "meridane_promenade", &RoomPlan::module);
        hall.module += "_as_a_hall"; // what is kept of the room itself stays
        hall.outline = {{0, 0}, {0, 6000}, {9000, 6000}, {9000, 0}};
        hall.doors = {{.wall = 0, .at = 3000, .entry = 1, .toArea = 7, .toEntry = 1}};
        hall.views = {{.number = VIEW, .from = {-900, -2400, 3000}, .at = {6000, -600, 3000}}};
        hall.lamps.resize(1);
        hall.props.clear();
        hall.boundaries.clear();
        hall.actions.clear();
        hall.tables.clear();
        hall.openWalls.clear();
        hall.unseenWalls.clear();
    }

    static constexpr u8 VIEW = 8;
    RoomPlan hall;
};

TEST_F(Hall, EachStateHasItsOwnPlacesAndWalls) {
    hall.actions = {
        {.middle = {4000, 2000}, .width = 500, .depth = 700, .control = 5, .states = inStates(2)}};
    hall.props = {block(6000, 3000, 800, 900, 1000, {}, {.states = inStates(2)})};
    hall.viewMaps = {{}, {VIEW, 3}};
    const RoomTables all = roomTables(hall);
    const RoomModule& module = *roomModule(hall.stage, hall.area);
    const auto bytesOfTable = [&all](const void* table) { return all.at(std::string(tableKey(table))); };
    // The block exists only in state 2, so the two grids can't be alike. Were the states mixed up
    // or ignored, both would have the same bytes.
    EXPECT_NE(bytesOfTable(module.states[0].grid), bytesOfTable(module.states[1].grid));
    EXPECT_EQ(planInState(hall, 1).actions.size(), 0u);
    EXPECT_EQ(planInState(hall, 2).actions.size(), 1u);
    EXPECT_EQ(bytesOfTable(module.viewMaps[1]), (std::vector<u8>{VIEW, 3}));
    EXPECT_LT(roomMesh(planInState(hall, 1)).faces.size(), roomMesh(planInState(hall, 2)).faces.size());
}

/// The rest of the mesh stays where it is.
TEST_F(Hall, FacesThatTheCodeMovesComeFirstWithCornersOfTheirOwn) {
    const std::vector<Point> corners = {
        {0, 0, 0}, {0, 0, 6000}, {300, 0, 0}, {300, 0, 6000}}; // two are the room's
    // Keeps face 0 and vertices 0 and 1 free for the code. The moved face therefore has to be face
    // 1, with its four corners at 2 to 5, and everything else begins behind them.
    hall.patch = {.normals = 1, .vertices = 2, .faces = 1};
    hall.movedFaces = {{.corners = corners, .out = {0, -1, 0}, .surface = 3}};
    const RoomMesh moved = roomMesh(hall);
    for (size_t i = 0; i != corners.size(); i++) {
        EXPECT_EQ(moved.faces[1].vertexIndices[i], 2 + i);
        EXPECT_EQ(moved.vertices[2 + i].vx, corners[i].x);
        EXPECT_EQ(moved.vertices[2 + i].vz, corners[i].z);
    }
    // No other face may use the moved corners, though two of them lie exactly on corners of the
    // room: if they were shared, moving the face would pull the floor or a wall along.
    for (size_t face = 2; face != moved.faces.size(); face++) {
        EXPECT_GE(std::ranges::min(moved.faces[face].vertexIndices), 6);
    }
}

/// Three views meet in the middle, and one lies in a corner of another. Whoever goes past there, the view is
/// that of where she is.
TEST_F(Hall, NobodySlipsBetweenTheEndsOfBoundaries) {
    enum View : u8 { SOUTH = 1, NORTH, WEST };
    static constexpr PlanPoint MIDDLE = {4500, 3000};
    constexpr float STEP = 64, FAR = 1000;
    const PlanBoundary across = {.from = MIDDLE, .to = {9000, MIDDLE.z}, .left = NORTH, .right = SOUTH};
    // A boundary from south to north has the west on its left, so WEST is the same for all of them
    // and only the eastern side is chosen.
    const auto upwards = [&](float from, float to, View east) {
        return PlanBoundary{.from = {MIDDLE.x, from}, .to = {MIDDLE.x, to}, .left = WEST, .right = east};
    };
    struct Row {
        std::vector<PlanBoundary> boundaries;
        View south; // of the middle, in the east
    };
    // In the first row three boundaries end in the middle. In the second only two do, round the
    // north-eastern corner, so that what lies south of them in the east belongs to WEST as well.
    const Row rows[] = {{{upwards(0, MIDDLE.z, SOUTH), upwards(MIDDLE.z, 6000, NORTH), across}, SOUTH},
                        {{upwards(MIDDLE.z, 6000, NORTH),
                          {.from = MIDDLE, .to = {9000, MIDDLE.z}, .left = NORTH, .right = WEST}},
                         WEST}};
    for (const auto& [boundaries, south] : rows) {
        hall.boundaries = boundaries;
        enter(hall);
        std::vector<WorldCollisionTrigger> triggers = triggersOf(firstState().viewBoundaryTriggers);
        for (WorldCollisionTrigger& trigger : triggers) {
            worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_VIEW_BOUNDARY, &trigger);
        }
        // Tells by the quadrant alone which view belongs to a place; the boundaries have to lead
        // to the same answer by being crossed.
        const auto viewAt = [south = south](PlanPoint at) {
            return at.x < MIDDLE.x ? WEST : at.z < MIDDLE.z ? south : NORTH;
        };
        u8& view = gMcSaveData[0].state.location.view;
        // 64 directions, set off by half a step so that none runs exactly along a boundary: those
        // lie at multiples of 1024.
        for (s32 yaw = 32; yaw < 4096; yaw += 64) {
            // Thirteen parallel ways for each direction, from 90 to the left of the middle to 90
            // to the right. The shift is at a right angle to the way: going north, `past` moves
            // her to the east.
            for (float past = -90; past <= 90; past += 15) {
                const float turn = yawRadians(yaw), east = std::sin(turn), north = std::cos(turn);
                const auto placeAt = [&](float way) {
                    return PlanPoint{MIDDLE.x + way * east + past * north,
                                     MIDDLE.z + way * north - past * east};
                };
                view = viewAt(placeAt(-FAR));
                for (float way = -FAR; way < FAR; way += STEP) {
                    const PlanPoint from = placeAt(way - STEP), to = placeAt(way);
                    // Each step begins with the view that the last one left, in the session as in
                    // the saved state, which `view` refers to.
                    gGameSession->location.view = view;
                    actor->previousPosition = {static_cast<s32>(from.x), heightAt(from.x, from.z),
                                               static_cast<s32>(from.z)};
                    stand(to.x, to.z, yaw);
                    worldCollisionConsumeViewBoundaryHits();
                }
                EXPECT_EQ(view, viewAt(placeAt(FAR))) << "yaw " << yaw << ", " << past << " past the middle";
            }
        }
    }
}

TEST_F(Hall, MoreThanTheCodeHasRoomForFailsTheBuild) {
    hall.actions.assign(60, {.middle = {4000, 2000}, .width = 500, .depth = 700, .control = 5});
    EXPECT_THROW(roomTables(hall), std::length_error);
}

/// The game takes it for a wall.
TEST_F(Hall, TooSteepASlopeFailsTheBuild) {
    // The tangent of 30 degrees is about 0.577, so the two lie closely on either side: over 2000
    // the bank rises 1140 at about 29.7 degrees, or 1180 at about 30.5.
    constexpr float LENGTH = 2000, FLAT = 0.57f, STEEP = 0.59f;
    hall.banks = {{.from = {2000, 1000}, .to = {2000 + LENGTH, 3000}, .west = 0, .east = FLAT * LENGTH}};
    EXPECT_NO_THROW(roomMesh(hall));
    hall.banks[0].east = STEEP * LENGTH;
    EXPECT_THROW(roomMesh(hall), std::invalid_argument);
}

TEST_F(Hall, WhatTheCodeHidesIsInItsOwnBatchAndInNoPicture) {
    const PropStyle shown = {.coverIn = VIEW};
    hall.props = {block(3000, 2500, 500, 400, 900, {}, shown)};
    // Taken before the second block is added, so it is the measure for the picture below: a thing
    // with a batch of its own may not change a pixel of it.
    const std::vector<u16> without = RoomScenes(hall).photograph(hall.views[0]);
    hall.props.push_back(block(5000, 3600, 700, 300, 1100, {}, {.coverIn = VIEW, .batch = 3}));
    RoomScenes scenes(hall);
    EXPECT_EQ(scenes.photograph(hall.views[0]), without);
    // Asked for batch 3, the scene has the thing in it, which shows that it stands within the
    // camera's sight and the comparison before means something.
    EXPECT_NE(scenes.photograph(hall.views[0], 3), without);

    const std::vector<RoomSprite> sprites = roomSprites(hall);
    ASSERT_EQ(sprites.size(), 2u);
    const std::vector<SpriteBatch> batches = spriteBatches(sprites);
    // Batches are found by their number, so there are four of them up to number 3, though 1 and 2
    // have no sprites here. The sprites lie in the order of their batches, which is why batch 3
    // begins with sprite 1.
    ASSERT_EQ(batches.size(), 4u);
    EXPECT_EQ(batches[0].spriteCount, 1);
    EXPECT_EQ(batches[3].firstSprite, 1);
    EXPECT_EQ(batches[3].spriteCount, 1);
    const std::vector<u16> page = scenes.spritePage(hall.views[0], without, sprites);
    const SpriteSource& thing = sprites[1].source;
    // The middle of the sprite in the page, which is stored row by row: down by v0 and half the
    // height, across by u0 and half the width. A pixel of 0 there would mean that nothing was
    // drawn.
    const size_t middle =
        (thing.v0 + size_t(thing.h) / 2) * SPRITE_PAGE_WIDTH + thing.u0 + size_t(thing.w) / 2;
    EXPECT_NE(page[middle], 0);
}

/// A pit with stairs in the south-west, a gorge under a board in the north, a gallery in the east.
TEST_F(Hall, NobodyFallsFromOneHeightToAnother) {
    // With the floor at 700 and not 0, heights that are wrongly counted from the floor show up:
    // the pit is at 100, the gorge at -1300 and the gallery at 3100.
    constexpr float FLOOR = 700, PIT = FLOOR - 600, GORGE = FLOOR - 2000, GALLERY = FLOOR + 2400;
    constexpr Finish STONE = {};
    // The stairs rise from 100 to 700 over 1200, twice as long as high. The pit joins their lower
    // end at x = 2000. The board is as high as the floor and reaches 200 past the gorge on both
    // sides.
    hall.banks = {
        {{2000, 1500}, {3200, 3000}, PIT, FLOOR, STONE, 2},
        {{1000, 1500}, {2000, 3000}, PIT, PIT, STONE, 3},
        {{4100, 3600}, {5300, 6000}, GORGE, GORGE, STONE, 4},
        {.from = {3900, 4300}, .to = {5500, 5200}, .west = FLOOR, .east = FLOOR, .surface = 5, .thick = 90},
        {.from = {6000, 0},
         .to = {9000, 6000},
         .west = GALLERY,
         .east = GALLERY,
         .surface = 6,
         .thick = 200}};
    // Says that the heights are already the game's own, as those of the banks above are.
    hall.floorAt = FLOOR;
    enter(hall);
    struct Row {
        PlanPoint at;
        float height;
        bool isHeld;
        const char* where;
    };
    // Her radius of 300 decides what is held: 200 from the edge of the pit, the gorge or the
    // gallery she must touch something, and so must she 100 from the board's edge. At the board's
    // western end she must not, since it goes on level with the floor.
    constexpr Row ROWS[] = {{{3900, 2250}, FLOOR, false, "before the stairs"},
                            {{1500, 3200}, FLOOR, true, "over the pit's edge"},
                            {{1500, 2250}, PIT, false, "in the pit"},
                            {{1500, 2800}, PIT, true, "through the pit's wall"},
                            {{4100, 4750}, FLOOR, false, "onto the board"},
                            {{4700, 4750}, FLOOR, false, "on the board"},
                            {{4700, 5100}, FLOOR, true, "off the board"},
                            {{3900, 3900}, FLOOR, true, "into the gorge"},
                            {{6000, 3000}, FLOOR, false, "under the gallery"},
                            {{7000, 3000}, GALLERY, false, "on the gallery"},
                            {{6200, 3000}, GALLERY, true, "off the gallery"}};
    for (const auto& [at, height, isHeld, where] : ROWS) {
        // Starts only 500 above the height that is expected, so the right storey is found: under
        // the gallery that is 1200, well below its 3100.
        const VECTOR3 above = {static_cast<s32>(at.x), static_cast<s32>(-height) - 500,
                               static_cast<s32>(at.z)};
        VECTOR3 ground = {0, 9999, 0};
        worldCollisionProjectGroundPoint(&above, &ground);
        EXPECT_EQ(ground.vy, -height) << where;
        worldCollisionClearContacts(body.contacts);
        // Stands on the expected height and not on what was found, so a wrong ground doesn't also
        // shift the test of what holds her.
        body.moveTo({above.vx, static_cast<s32>(-height) - BODY, above.vz, 0});
        worldCollisionUpdateTask(nullptr);
        EXPECT_EQ(body.used() != 0, isHeld) << where;
    }
}

} // namespace
