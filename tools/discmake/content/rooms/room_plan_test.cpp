/*
 * Checks the finished plans against the game's own code for collision, views and projection, each
 * room a second time as it comes out without its maker. The fixture holds one room at a time:
 * enter() turns a plan into a collision mesh and tables and links a body, stand() puts that body
 * somewhere, and the tests read what it touches and which triggers it hits. Since enter() empties
 * the game's lists, a test links its triggers after it. Two tests do without the body and compare
 * the drawn scene with the cameras and with the sprites that cover her.
 */
#include "discmake/content/rooms/room_plan.h"

#include "discmake/content/pictures/scenery.h"
#include "discmake/content/rooms/room_covers.h"
#include "discmake/content/rooms/room_mesh.h"
#include "discmake/content/rooms/room_module.h"
#include "discmake/content/rooms/room_sprites.h"
#include "discmake/content/tables/array_content.h"
#include "gameplay/areas/room_tables.h"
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
#include <tuple>

namespace {

constexpr s32 BODY = 300; // the radius of her lowest body, and its height

/// The rooms of our disc, and each of them once more as it would be without a plan.
const std::vector<RoomPlan>& _allPlans() {
    static const std::vector<RoomPlan> plans = [] {
        std::vector<RoomPlan> all = roomPlans();
        for (const RoomPlan& room : roomPlans()) {
            all.push_back(planByItself(room.stage, room.area));
            // Tells the two apart in messages, and keeps this copy from matching where a room is
            // looked up by its module, as with _gAfterScenes.
            all.back().module += " by itself";
        }
        return all;
    }();
    return plans;
}

/// Each room of our disc, in the game's own records, with somebody of the heroine's size.
class RoomPlans : public CollisionTest {
protected:
    RoomPlans() {
        // Without any rooms the loops of the tests would run over nothing and pass.
        EXPECT_FALSE(roomPlans().empty());
        Task* const player = spawn(taskNoopCallback);
        player->work = memCalloc(sizeof(GameActor), false);
        gameSetTaskSlot(player, GAME_TASK_SLOT_PLAYER);
        actor = gameActorOf(player);
    }

    void enter(const RoomPlan& room) {
        plan = &room;
        // The grid below gets pointers into mesh and cells, so both have to be filled first and
        // then left alone until the next room.
        mesh = roomMesh(room);
        cells.clear();
        for (const u32 offset : mesh.table) {
            // Offsets count bytes, while cells are s16: an offset of 24 is element 12.
            cells.push_back(offset == GRID_EMPTY ? nullptr : &mesh.cells[offset / sizeof(s16)]);
        }
        mesh.grid.viewCoord = &gGfxViewCoord;
        mesh.grid.normals = mesh.normals.data();
        mesh.grid.vertices = mesh.vertices.data();
        mesh.grid.faces = mesh.faces.data();
        mesh.grid.cellFaceIds = cells.data();
        tables = roomTables(room);
        // Drops what the room before had linked. The plain assignment to the flags below likewise
        // clears those the body still has from there.
        worldCollisionResetListsAndGrid();
        gWorldCollisionActiveGrid = &mesh.grid;
        body.body.flags = WORLD_COLLISION_BODY_MOTION_SPHERE;
        worldCollisionLinkBody(WORLD_COLLISION_LIST_PLAYER_BODIES, &body.body);
        body.body.flags |= WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_TOUCHES_ACTIONS |
                           WORLD_COLLISION_BODY_CROSSES_VIEWS | WORLD_COLLISION_BODY_GRID_ENABLED;
    }

    /// The table with this ending, read back as the game does it.
    template <typename Record> std::vector<Record> table(const std::string& ending) {
        for (const auto& [key, bytes] : tables) {
            if (key.ends_with(ending)) {
                // The bytes are laid out as on the disc, where a record can have another size than
                // in memory, so the count comes from discBytes.
                std::vector<Record> records(bytes.size() / RoomRecord<Record>::discBytes);
                roomTableConvert<Record>(records.data(), bytes.data(), static_cast<u32>(records.size()), 0);
                return records;
            }
        }
        // Notes the failure without stopping, and the test goes on with an empty list.
        ADD_FAILURE() << "no " << ending;
        return {};
    }

    /// Where she touches no stairs: they rise under her on one side.
    s32 heightAt(float x, float z) const {
        // Banks rise along x only, so asking at both her sides in x is enough, and the higher one
        // counts. The result is the middle of the sphere, one radius up: over ground of 150 it is
        // -450.
        const float ground = std::max(planGround(*plan, {x - BODY, z}), planGround(*plan, {x + BODY, z}));
        return -static_cast<s32>(std::lround(ground)) - BODY;
    }

    void stand(float x, float z, s32 yaw = 0) {
        // Cleared first, so that used() afterwards tells of this place alone.
        worldCollisionClearContacts(body.contacts);
        body.motion.motionDirection = {static_cast<s16>(rsin(yaw)), 0, static_cast<s16>(rcos(yaw)), 0};
        gfxRotMatrixY(&body.coord.coord, yaw, 1);
        body.moveTo({static_cast<s32>(x), heightAt(x, z), static_cast<s32>(z), 0});
        worldCollisionUpdateTask(nullptr);
    }

    GameActor* actor;
    const RoomPlan* plan = nullptr;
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
            viewApplyCamera(&camera);
            actorRenderComposeCoord(&gGfxViewCoord);
            SetRotMatrix(&gGfxViewCoord.workm);
            SetTransMatrix(&gGfxViewCoord.workm);
            for (s32 x = 5; x < SCENERY_WIDTH; x += 31) {
                for (s32 y = 5; y < SCENERY_HEIGHT; y += 23) {
                    const Point seen =
                        scene.placeAt({camera.transform, static_cast<s32>(camera.screenDistance)}, x, y);
                    // The limit also makes sure that the coordinates fit into the 16 bits of an
                    // SVECTOR, since none of them can exceed the length.
                    if (length(seen) > 20000) {
                        continue; // the sky
                    }
                    const SVECTOR place = {static_cast<s16>(std::lround(seen.x)),
                                           static_cast<s16>(std::lround(seen.y)),
                                           static_cast<s16>(std::lround(seen.z)), 0};
                    DVECTOR pixel;
                    s32 depthCue, flag;
                    RotTransPers(&place, &pixel, &depthCue, &flag);
                    // The projection counts from the middle of the picture. A pixel of difference
                    // is allowed, as the place was rounded to whole units.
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
        std::vector<WorldCollisionTrigger> triggers = table<WorldCollisionTrigger>("ActionTriggers");
        for (const PlanDoor& door : room.doors) {
            SCOPED_TRACE(room.module + ", entry " + std::to_string(door.entry));
            const PlanWall wall = planWall(room, door.wall);
            // At 750 the sphere of 300 is well clear of the wall. At 260 it reaches 40 into it and
            // has to touch.
            const PlanPoint inside = wall.at(door.at, 750), atDoor = wall.at(door.at, BODY - 40);
            stand(inside.x, inside.z, wall.yaw());
            EXPECT_EQ(body.used(), 0) << "something is in her way";
            const s32 ground = -static_cast<s32>(planGround(room, inside));
            const VECTOR3 from = {static_cast<s32>(inside.x), ground - 700, static_cast<s32>(inside.z)};
            // 99 lies below the ground, so the check also fails if the projection leaves the value
            // as it is.
            VECTOR3 floor = {0, 99, 0};
            worldCollisionProjectGroundPoint(&from, &floor);
            EXPECT_EQ(floor.vy, ground);
            // Flipping this bit is half a turn that stays within 0 to 4095: 3072 becomes 1024.
            stand(atDoor.x, atDoor.z, wall.yaw() ^ 2048);
            EXPECT_GT(body.used(), 0) << "the wall lets her through";

            for (WorldCollisionTrigger& trigger : triggers) {
                worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_ACTION, &trigger);
            }
            s16 control;
            u8 area = 0, entries = 0;
            stand(inside.x, inside.z, wall.yaw());
            // Being near the door must not be enough: the trigger has to answer only when she
            // faces it.
            EXPECT_EQ(worldCollisionReadActionHit(&control, &area, &entries), 0) << "she looks into the room";
            stand(inside.x, inside.z, wall.yaw() ^ 2048);
            EXPECT_EQ(worldCollisionReadActionHit(&control, &area, &entries), 1);
            EXPECT_EQ(area, door.toArea);
            // Two entries share the byte, her own door in the upper half: from entry 2 to entry 3
            // it is 0x23. Neither can be above 15.
            EXPECT_EQ(entries, door.entry << 4 | door.toEntry);
            stand(20000, 20000);
            // The next door links the same records again, so they must not stay in the list.
            worldCollisionClearTriggerList(WORLD_COLLISION_TRIGGERS_ACTION);
        }
    }
}

/// Her climb onto the fountain ends at a place that the game's code knows.
TEST_F(RoomPlans, TheFountainsRimHoldsHer) {
    const auto fountain = std::ranges::find(roomPlans(), "meridane_fountain", &RoomPlan::module);
    ASSERT_NE(fountain, roomPlans().end());
    enter(*fountain);
    const VECTOR3 from = {2599, -800, -6054};
    VECTOR3 rim = {};
    worldCollisionProjectGroundPoint(&from, &rim);
    // The rim is 200 above the ground. Her sphere then rests one radius higher, with its middle at
    // -500, and may touch nothing there.
    EXPECT_EQ(rim.vy, -200);
    body.moveTo({2599, -200 - BODY, -6054, 0});
    worldCollisionUpdateTask(nullptr);
    EXPECT_EQ(body.used(), 0);
}

/// Places and views that scenes leave her with.
constexpr struct {
    std::string_view module;
    PlanPoint at;
    s32 view;
} _gAfterScenes[] = {{"mine_mesa", {9550, 1700}, 8}, {"mine_mesa", {7670, 2200}, 8}};

/// Whether the camera shows all that lies between her knees and her head.
bool _isSeen(const ViewCamera& camera, s32 x, s32 ground, s32 z) {
    constexpr s32 KNEES = 450, HEAD = 1500;
    return std::ranges::all_of(std::array{KNEES, HEAD}, [&](s32 height) {
        // The translation comes before the rotation, as roomCamera leaves it unrotated.
        const s32 from[] = {x + camera.transform.t[0], ground - height + camera.transform.t[1],
                            z + camera.transform.t[2]};
        const auto along = [&](s32 row) {
            const s16* const m = camera.transform.m[row];
            return static_cast<double>(m[0]) * from[0] + static_cast<double>(m[1]) * from[1] +
                   static_cast<double>(m[2]) * from[2];
        };
        // The matrix has 4096 for 1 in all its rows, which cancels out when this is multiplied by
        // another row. The test of along(2) below rejects points behind the camera, which would
        // otherwise be mirrored into the picture.
        const double scale = camera.screenDistance / along(2);
        return along(2) > 0 && std::abs(along(0) * scale) < SCENERY_WIDTH / 2 &&
               std::abs(along(1) * scale) < SCENERY_HEIGHT / 2;
    });
}

/// From each entry, and from where scenes leave her, she walks wherever there is room, and the views change
/// as she crosses their boundaries: she stays in the picture all the way.
TEST_F(RoomPlans, WhereverSheWalksSheIsSeen) {
    constexpr s32 STEP = 200;
    for (const RoomPlan& room : _allPlans()) {
        enter(room);
        std::vector<WorldCollisionTrigger> boundaries = table<WorldCollisionTrigger>("ViewBoundaryTriggers");
        for (WorldCollisionTrigger& boundary : boundaries) {
            worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_VIEW_BOUNDARY, &boundary);
        }
        std::map<s32, ViewCamera> cameras;
        for (const PlanView& view : room.views) {
            cameras[view.number] = roomCamera(view);
        }
        using Place = std::tuple<s32, s32, s32>; // x, z, view
        // Works off what can be reached, the latest first. The view is part of a state, because
        // she can be at the same place with different views, depending on which boundaries she
        // crossed.
        std::vector<Place> waiting;
        std::set<Place> seen;
        const auto beginAt = [&waiting](PlanPoint at, s32 view) {
            waiting.push_back({static_cast<s32>(at.x), static_cast<s32>(at.z), view});
        };
        for (const PlanDoor& door : room.doors) {
            beginAt(planWall(room, door.wall).at(door.at, 750), door.view);
        }
        for (const PlanEntry& entry : room.entries) {
            beginAt(entry.at, entry.view);
        }
        for (const auto& [module, at, view] : _gAfterScenes) {
            if (room.module == module) {
                beginAt(at, view);
            }
        }
        while (!waiting.empty()) {
            const auto [x, z, view] = waiting.back();
            waiting.pop_back();
            // Examines each state once. Without this she would walk back and forth forever.
            if (!seen.insert({x, z, view}).second) {
                continue;
            }
            const float ground = planGround(room, {static_cast<float>(x), static_cast<float>(z)});
            EXPECT_TRUE(_isSeen(cameras[view], x, static_cast<s32>(-ground), z))
                << room.module << ": nobody sees her at " << x << ", " << z << " in view " << view;

            constexpr s32 WAYS[4][3] = {{0, STEP, 0}, {STEP, 0, 1024}, {0, -STEP, 2048}, {-STEP, 0, 3072}};
            for (const auto& [east, north, yaw] : WAYS) {
                // The step before may have changed the view, so each of the four begins again with
                // the view and the place of this state. The yaw in the table fits the way she
                // goes: 1024 for +x, 2048 for -z.
                gMcSaveData[0].state.location.view = gGameSession->location.view = static_cast<u8>(view);
                actor->previousPosition = {x, heightAt(static_cast<float>(x), static_cast<float>(z)), z};
                stand(static_cast<float>(x + east), static_cast<float>(z + north), yaw);
                worldCollisionConsumeViewBoundaryHits();
                // A step that touches something isn't taken, and the view it may have led to is
                // dropped with it.
                if (body.used() == 0) {
                    waiting.push_back({x + east, z + north, gMcSaveData[0].state.location.view});
                }
            }
        }
        // If she were stuck where she begins, the search would end at once with hardly anything
        // checked. Each count is of places with their views, not of places alone.
        EXPECT_GT(seen.size(), 100u) << room.module;
    }
}

bool _isOnWall(const RoomPlan& room, Point at) {
    constexpr float THICK = 50; // with a wainscot
    for (u32 number = 0; number != room.outline.size(); number++) {
        const PlanWall wall = planWall(room, number);
        const PlanPoint way = {at.x - wall.from.x, at.z - wall.from.z};
        // The distance from the line through the wall, which runs on past both corners. It is
        // taken without its sign, so places just behind the wall count too.
        if (std::abs(way.x * wall.inward.x + way.z * wall.inward.z) < THICK) {
            return true;
        }
    }
    return false;
}

/// Wherever she is, no furniture between her and the camera lies behind her in the picture, and none behind
/// her is drawn over her. A thin edge may be wrong.
TEST_F(RoomPlans, WhatStandsBeforeHerCoversHer) {
    for (const RoomPlan& room : _allPlans()) {
        const Scene scene = roomScene(room);
        const std::vector<RoomSprite> sprites = roomSprites(room);
        const RoomModule& module = *roomModule(room.stage, room.area);
        std::map<u8, std::vector<PlanPoint>> places = walkedPlaces(room);
        s32 wrong = 0, all = 0;
        for (const PlanView& view : room.views) {
            // Views count from 1, the module's list from 0.
            if (tableRows(module.sprites[view.number - 1].sources).empty()) {
                continue; // nothing can cover her there
            }
            const ViewCamera camera = roomCamera(view);
            // The same axes as in roomCamera, but without rounding to 4096ths, to find the pixel
            // on which a point of her body falls.
            const Point ahead = unit(view.at - view.from), right = unit(cross({0, 1, 0}, ahead));
            for (const PlanPoint place : places[view.number]) {
                for (const float height : {300.0f, 900.0f, 1500.0f}) {
                    const Point way = Point{place.x, -planGround(room, place) - height, place.z} - view.from;
                    const float depth = dot(way, ahead), scale = static_cast<float>(view.zoom) / depth;
                    const s32 x = SCENERY_WIDTH / 2 + static_cast<s32>(std::floor(dot(way, right) * scale));
                    const s32 y = SCENERY_HEIGHT / 2 +
                                  static_cast<s32>(std::floor(dot(way, cross(ahead, right)) * scale));
                    if (depth < 0 || x < 0 || y < 0 || x >= SCENERY_WIDTH || y >= SCENERY_HEIGHT) {
                        continue;
                    }
                    const Point seen =
                        scene.placeAt({camera.transform, static_cast<s32>(camera.screenDistance)}, x, y);
                    // Something in the scene has to be nearer than she is by more than 100. With
                    // her at 3000, a surface at 2950 doesn't hide her and one at 2800 does.
                    const bool isHidden = length(seen - view.from) < length(way) - 100;
                    if (isHidden && _isOnWall(room, seen)) {
                        continue; // a matter of the cameras
                    }
                    const bool isCovered = std::ranges::any_of(sprites, [&](const RoomSprite& sprite) {
                        const s32 u = x - sprite.x, v = y - sprite.y;
                        // The pixel must lie in the sprite's rectangle and be set in its shape,
                        // which is stored row by row. Sprite depths count in fours: 500 stands for
                        // 2000, so the sprite covers her at 2100 but not at 1900.
                        return sprite.view == view.number && u >= 0 && v >= 0 && u < sprite.source.w &&
                               v < sprite.source.h &&
                               sprite.shape[static_cast<size_t>(v * sprite.source.w + u)] &&
                               static_cast<float>(sprite.source.depth) * 4 < depth;
                    });
                    // Counts both mistakes, a cover that is missing and one that is drawn over her
                    // without reason.
                    wrong += isHidden != isCovered;
                    all++;
                }
            }
        }
        // Of 2000 points 40 may be wrong. With fewer than 50 the division gives 0 and all have to
        // be right.
        EXPECT_LE(wrong, all / 50) << room.module;
    }
}

} // namespace
