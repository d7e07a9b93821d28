// Writes a plan's tables as the game's modules bind them, in the disc's records. The room's code knows its
// tables by address, whatever the disc calls them; those that it doesn't bind stay as they are.
#include "discmake/content/all_cores.h"
#include "discmake/content/pictures/film.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/ground/room_walk.h"
#include "discmake/content/rooms/kit/room_module.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/views/room_sprites.h"
#include "gameplay/areas/room.h"
#include "main/models/angles.h"
#include "port/assets/asset_records.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numeric>
#include <stdexcept>

namespace {

// The trigger's middle lies half of this from the wall and reaches half of it either way, so it
// covers 0 to 900.
constexpr float DOOR_REACH = 900; // how far into the room a door is felt
constexpr float CORNER = 300;     // as far as she feels a boundary behind her

/// Kinds of a trigger's test: what it takes besides standing there.
enum TriggerKind : u8 { STANDS_THERE = 1, LOOKS_AGAINST_NORMAL = 2, LOOKS_AT_MIDDLE = 4 };

/// Four corners from the middle on, of which 0, 1, 3, 2 go round.
WorldCollisionTrigger _trigger(Point middle, Point side, Point down, Point normal) {
    // The corners are relative to the origin, and `side` and `down` are half the quad's extent.
    // The radius is therefore half its diagonal: a side of 300 and a down of 400 at right angles
    // give 500. It has to fit in 16 bits.
    return {.origin = roomVector(middle),
            .vertices = {roomVector(side * -1 - down), roomVector(side - down), roomVector(down - side),
                         roomVector(side + down)},
            .normal = roomVector(normal * ONE),
            .radius = static_cast<u16>(length(side + down))};
}

/// Lies a little above the floor, so that her lowest body reaches through it.
WorldCollisionTrigger _onFloor(Point middle, Point side, Point ahead, s32 facing) {
    // Height is negative y, so taking 16 away lifts the quad. A facing of zero or more is a yaw;
    // the negative ones are special values.
    WorldCollisionTrigger trigger = _trigger(middle - Point{0, 16, 0}, side, ahead, {0, 1, 0});
    if (facing >= 0) {
        const float turn = yawRadians(facing);
        // The normal points against her look. At yaw 0 she looks along +z, and the normal is 0, 0,
        // -1 before it is scaled by ONE.
        trigger.facingNormal = roomVector(Point{-std::sin(turn), 0, -std::cos(turn)} * ONE);
        trigger.flags = LOOKS_AGAINST_NORMAL;
    } else {
        trigger.flags = facing == FACING_THE_MIDDLE ? LOOKS_AT_MIDDLE : STANDS_THERE;
    }
    return trigger;
}

// Turns a planned place into a row of the warp table. planGround gives heights upwards, hence the
// minus. The companion starts on her own spot, and addWaysIn then moves him in x and z, so that he
// keeps her height.
DirectionWarpEntry _entry(const RoomPlan& room, const PlanEntry& entry) {
    const auto whole = [](float value) { return static_cast<s32>(std::lround(value)); };
    const ActorSpawnTransform place = {entry.yaw, whole(entry.at.x),
                                       whole(-planGround(room, entry.at, entry.below)), whole(entry.at.z)};
    return {.player = place, .companion = place, .initialView = entry.view};
}

/// Where who comes with her stands: beside her if he can go there, else behind her.
PlanPoint _besideHer(const RoomPlan& room, const PlanEntry& entry) {
    constexpr float PACE = 200; // as far apart as the places are that a way may lead to
    // Tried in this order, so the first that can be reached wins: level with her, then behind, and
    // at last ahead.
    constexpr PlanPoint PLACES[] = {
        {600, 0},     {-600, 0}, {600, -400}, {-600, -400}, {400, -500},
        {-400, -500}, {0, -700}, {600, 400},  {-600, 400}}; // to the right, and ahead
    const GroundPlace she = {entry.at, planGround(room, entry.at, entry.below)};
    const float turn = yawRadians(entry.yaw), sine = std::sin(turn), cosine = std::cos(turn);
    for (const auto& [right, ahead] : PLACES) {
        // Turns the offset by her yaw. At yaw 0, 600 to the right is x + 600; after a quarter
        // turn, with sine 1 and cosine 0, it is z - 600.
        const PlanPoint at = {entry.at.x + right * cosine + ahead * sine,
                              entry.at.z - right * sine + ahead * cosine};
        const std::vector<PlanPoint> way =
            wayInto({.middle = at, .width = PACE, .depth = PACE}, room, 1, she);
        // A way of a single point is taken as a straight step from her to him. With none, or with
        // a way that has turns in it, the next place is tried; if all fail, he shares her spot.
        if (way.size() == 1) {
            return way[0];
        }
    }
    return entry.at;
}

// Makes the trigger that leads out through a door. It lies on the floor before the wall, and she
// has to look at the wall: wall.yaw() looks into the room, and flipping 0x800 turns it half round,
// 0x400 to 0xC00.
WorldCollisionTrigger _atDoor(const RoomPlan& room, const PlanDoor& door) {
    const PlanWall wall = planWall(room, door.wall);
    const PlanPoint middle = wall.at(door.at, DOOR_REACH / 2);
    const Point side = Point{wall.along.x, 0, wall.along.z} * (door.width / 2);
    const Point ahead = Point{wall.inward.x, 0, wall.inward.z} * (DOOR_REACH / 2);
    WorldCollisionTrigger trigger = _onFloor({middle.x, -planGround(room, middle, door.below), middle.z},
                                             side, ahead, wall.yaw() ^ 0x800);
    trigger.control = DIRECTION_ACTION_WARP | (door.isShutInBattle ? DIRECTION_CONTROL_OUTSIDE_BATTLE : 0);
    trigger.parameter0 = door.toArea;
    // Two numbers share the byte: entry 2 leading to entry 5 is 0x25. Both have to stay below 16,
    // or they run into each other or are cut off.
    trigger.parameter1 = static_cast<u8>(door.entry << 4 | door.toEntry);
    return trigger;
}

// Gives the row, growing the list when it is too short and filling the gap with `filler`: row 3 of
// an empty list makes four rows. The reference holds until the list grows again. Callers that
// count from 1 pass number - 1, so 0 is no valid number there.
template <typename Element>
Element& _row(std::vector<Element>& rows, size_t row, const Element& filler = {}) {
    rows.resize(std::max(rows.size(), row + 1), filler);
    return rows[row];
}

// Builds the tables of one plan under the keys that the room's module binds. The plan is held by
// reference and has to outlive the maker, and a module has to exist for its stage and area. make
// moves the result out, so a maker serves once.
class TableMaker {
public:
    explicit TableMaker(const RoomPlan& room) : mRoom(room), mModule(*roomModule(room.stage, room.area)) {}

    RoomTables make() {
        // States that share a table have that of the first one.
        for (size_t state = mModule.states.size(); state-- != 0;) {
            // Counting down makes state 0 write last, and a later write to a key replaces the
            // earlier one. States count from 1 in the plan, from 0 in the module.
            addState(planInState(mRoom, static_cast<u8>(state + 1)), state);
        }
        addWaysIn();
        addViews();
        addSprites();
        addSurfaces();
        // These come last, so that bytes which the plan gives outright win over those derived
        // above under the same key.
        for (const auto& [key, bytes] : mRoom.tables) {
            mTables[key] = bytes;
        }
        return std::move(mTables);
    }

private:
    // Stores records under the key of the game's table. A table without a key is passed over. The
    // size of the game's array sets the limit: 96 bytes take four records of 24, and a fifth
    // throws. Fewer are fine, as _find fills the rest when the array is asked for.
    template <typename Record> void add(const void* table, const std::vector<Record>& records) {
        const std::string_view key = tableKey(table);
        if (key.empty()) {
            return;
        }
        const size_t most = tableBytes(table) / sizeof(Record);
        if (records.size() > most) {
            throw std::length_error(mRoom.module + ": the plan has " + std::to_string(records.size()) +
                                    " rows for " + std::string(key) + ", the room's code " +
                                    std::to_string(most));
        }
        mTables[std::string(key)] = discRecords(records);
    }

    void addState(const RoomPlan& here, size_t state) {
        const WorldCollisionRoomResources& tables = mModule.states[state];
        addMesh(here, tables.grid);
        addActions(here, tables.actionTriggers);
        addBoundaries(here, tables.viewBoundaryTriggers);
        addOccluders(here, tables.occluders);
        // Without lighting in the module the table is null, and addLights leaves at once.
        addLights(here, mModule.lighting ? mModule.lighting[state].lights : nullptr);
    }

    void addMesh(const RoomPlan& here, const WorldCollisionGrid* grid) {
        const RoomMesh mesh = roomMesh(here);
        // The position in this list is the index that cyRecordArrayKey gets below, so the order
        // has to match the arrays of the grid's binding.
        const std::vector<u8> arrays[] = {bytesOf(mesh.normals), bytesOf(mesh.vertices), bytesOf(mesh.faces),
                                          bytesOf(mesh.cells), bytesOf(mesh.table)};
        add(grid, std::vector{mesh.grid});
        for (const CyRecordBinding& record : cyRecordBindings()) {
            // Tested against the record in the loop's condition, so that bindings of other grids
            // write nothing.
            for (u32 i = 0; record.record == grid && i != std::size(arrays); i++) {
                mTables[cyRecordArrayKey(record, i)] = arrays[i];
            }
        }
    }

    /// One on which she is heard sounds as the plan says; a plan may tell more of each.
    void addSurfaces() {
        for (u32 number = 0; mModule.surfaces && number != SURFACE_CLASSES; number++) {
            const WorldCollisionSurfaceProperties* const surface = mModule.surfaces[number];
            // The plan names a surface by the end of its key, and the first that fits wins. One
            // that the plan doesn't name gets the defaults of PlanSurface.
            const auto told = std::ranges::find_if(mRoom.surfaces, [surface](const PlanSurface& candidate) {
                return tableKey(surface).ends_with(candidate.name);
            });
            const PlanSurface properties = told == mRoom.surfaces.end() ? PlanSurface() : *told;
            add(surface,
                std::vector<WorldCollisionSurfaceProperties>{{.probePassThrough = properties.letsProbesPass,
                                                              .weaponImpactEnabled = properties.takesShots}});
            if (surface && surface->footstepSounds) {
                const auto steps =
                    std::ranges::find_if(mRoom.footsteps, [surface](const PlanFootsteps& candidate) {
                        return tableKey(surface->footstepSounds).ends_with(candidate.name);
                    });
                // Footsteps are matched by the end of their own key, apart from the surface's;
                // without a match the room's common steps are used.
                add(surface->footstepSounds,
                    std::vector{steps == mRoom.footsteps.end() ? mRoom.steps : steps->sounds});
            }
        }
    }

    void addWaysIn() {
        // At 750 from the wall she arrives within the 900 of the door's own trigger, but with the
        // opposite yaw to the one that the trigger is made for.
        constexpr float BEFORE_DOOR = 750, BESIDE = 600;
        std::vector<DirectionWarpEntry> entries;
        for (const PlanDoor& door : mRoom.doors) {
            // Entry 0 stands for a door through which nobody comes in, and it would have no row,
            // since rows are number - 1.
            if (door.entry) {
                const PlanWall wall = planWall(mRoom, door.wall);
                DirectionWarpEntry& entry = _row(entries, door.entry - 1u);
                entry = _entry(mRoom, {.number = door.entry,
                                       .at = wall.at(door.at, BEFORE_DOOR),
                                       .yaw = wall.yaw(),
                                       .view = door.view,
                                       .below = door.below});
                // The companion arrives 600 further along the wall. No ways are searched here,
                // unlike for the entries below.
                const PlanPoint companion = wall.at(door.at + BESIDE, BEFORE_DOOR);
                entry.companion.x = static_cast<s32>(std::lround(companion.x));
                entry.companion.z = static_cast<s32>(std::lround(companion.z));
                entry.arrivalSound = door.arrivalSound;
                entry.departureSound = door.departureSound;
                entry.blockedSound = door.blockedSound;
                entry.flags = door.flags;
                entry.mapFlagId = door.mapFlagId;
            }
        }
        // Runs after the doors, so an entry with a door's number replaces that row whole, with its
        // sounds and flags.
        for (const PlanEntry& entry : mRoom.entries) {
            DirectionWarpEntry& made = _row(entries, entry.number - 1u);
            made = _entry(mRoom, entry);
            const auto [x, z] = _besideHer(mRoom, entry);
            made.companion.x = static_cast<s32>(std::lround(x));
            made.companion.z = static_cast<s32>(std::lround(z));
        }
        // Fills up to the size of the game's table. The new rows have view 0, as have those that
        // _row left between numbers, and the loop knows gaps by that. With entries 1 and 3 in a
        // table of four, numbers 2 and 4 become copies of entry 1. An entry needs a view other
        // than 0 to be kept.
        entries.resize(std::max(entries.size(), mModule.waysIn.size()));
        for (DirectionWarpEntry& entry : entries) {
            if (entry.initialView == 0) {
                entry = entries[0]; // a number without a place of its own
            }
        }
        add(mModule.waysIn.data(), entries);
    }

    // Doors come first, then the plan's actions. An action with a number of zero or more has to
    // stand on exactly that row, because the room's code looks there; the others take the next row
    // that nobody has claimed.
    void addActions(const RoomPlan& here, const WorldCollisionTrigger* table) {
        constexpr u16 NOTHING = 255;
        WorldCollisionTrigger none = {};
        none.control = NOTHING;
        std::vector<WorldCollisionTrigger> actions;
        const auto leaveCounted = [&] { // those on whose rows the room's code counts
            // While the next row is claimed by a numbered action, an idle one holds its place.
            // With action 1 claimed and two doors, the doors get rows 0 and 2, and row 1 is
            // written further down.
            while (std::ranges::count(here.actions, static_cast<s32>(actions.size()), &PlanAction::number)) {
                actions.push_back(none);
            }
        };
        for (const PlanDoor& door : here.doors) {
            leaveCounted();
            if (door.toArea) {
                actions.push_back(_atDoor(here, door));
            }
        }
        for (const PlanAction& action : here.actions) {
            if (action.number >= 0) {
                // May reach beyond the end: number 5 after two rows leaves rows 2 to 4 idle.
                // Actions without a number that follow are appended behind it.
                _row(actions, static_cast<size_t>(action.number), none) = roomTrigger(action);
            } else {
                leaveCounted();
                actions.push_back(roomTrigger(action));
            }
        }
        if (actions.empty()) {
            actions.push_back(none); // a trigger of zeros would be a door
        }
        addTriggers(table, actions);
    }

    // Makes two upright quads of a boundary, one for each direction of crossing, with the view she
    // leaves and the view she gets as parameters.
    void addBoundaries(const RoomPlan& here, const WorldCollisionTrigger* table) {
        std::vector<WorldCollisionTrigger> triggers;
        for (const PlanBoundary& boundary : here.boundaries) {
            const auto [low, high] = groundAlong(here, boundary);
            constexpr float SUNK = 200, HEAD = 1600;
            // Half the quad's height. With ground from 0 to 100 it is 950 and the middle lies at y
            // = -750, so the quad spans y from 200 to -1700: 200 below the lowest ground and 1600
            // above the highest.
            const float up = (high - low + SUNK + HEAD) / 2;
            const Point from = {boundary.from.x, SUNK - low - up, boundary.from.z};
            const Point to = {boundary.to.x, from.y, boundary.to.z};
            const Point half = (to - from) * 0.5f;
            // Left as seen when going from `from` to `to`: along +z it is -x.
            const Point along = unit(half), toLeft = {-along.z, 0, along.x};
            const auto crossing = [&](Point normal, u8 before, u8 after) {
                // Lengthens one end by CORNER if isCorner agrees, else by nothing. The two
                // directions are asked apart, so their quads may differ in length.
                const auto longer = [&](PlanPoint end, Point out) {
                    return out *
                           (isCorner(here, {end, low}, out, normal * -1, before, after) ? CORNER : 0.0f);
                };
                // The middle is taken anew from the moved ends. A boundary of 1000 with one corner
                // becomes 1300 long, and its middle shifts by 150.
                const Point first = from + longer(boundary.from, along * -1),
                            last = to + longer(boundary.to, along), side = (last - first) * 0.5f;
                WorldCollisionTrigger trigger = _trigger(first + side, side, {0, up, 0}, normal);
                trigger.parameter0 = before;
                trigger.parameter1 = after;
                triggers.push_back(trigger);
            };
            // She crosses against the normal, so the quad whose normal points left is for the way
            // from left to right.
            crossing(toLeft, boundary.left, boundary.right);
            crossing(toLeft * -1, boundary.right, boundary.left);
        }
        addTriggers(table, triggers);
    }

    /// Where boundaries meet, somebody could slip between their ends and keep the old view. So each goes on a
    /// little for who comes to a view that also lies beyond its end. `ahead` leads into that view.
    static bool isCorner(const RoomPlan& here, const GroundPlace& end, Point out, Point ahead, u8 before,
                         u8 after) {
        constexpr float NEAR = 50;
        // A place measured from the boundary's end: outwards along its line, onwards into the new
        // view. The ground stays that of the end.
        const auto at = [&](float outwards, float onwards) {
            const Point place = out * outwards + ahead * onwards;
            return GroundPlace{{end.at.x + place.x, end.at.z + place.z}, end.ground};
        };
        // Plays a walk through the plan. It starts 50 short of the end and 50 into the new view,
        // as if she had just crossed.
        GroundPlace place = at(-NEAR, NEAR);
        u8 view = after;
        // Goes on from the last place with the last view, so the order of the calls below is the
        // path itself.
        const auto walk = [&](const GroundPlace& to) {
            view = viewAfter(here, place, to.at, view);
            place = to;
            return view;
        };
        // Beyond the end the new view has to last, both near the line and 300 into it; otherwise a
        // longer quad would bring a view that doesn't belong there.
        if (walk(at(CORNER, NEAR)) != after || walk(at(CORNER, CORNER)) != after) {
            return false;
        }
        walk(at(CORNER, -NEAR)); // round the end, and back to where she came from
        // This path goes round the boundary's end and doesn't cross it, so the old view must have
        // come back by other means. Then the longer end fits in with its neighbours.
        return walk(at(-NEAR, -NEAR)) == before;
    }

    /// The lowest and the highest ground on which she crosses it.
    static std::pair<float, float> groundAlong(const RoomPlan& here, const PlanBoundary& boundary) {
        // Takes 33 samples with both ends among them, which is one in every 100 on a boundary of
        // 3200.
        constexpr s32 STEPS = 32;
        float low = 1e9f, high = -1e9f;
        for (s32 step = 0; step <= STEPS; step++) {
            const float share = static_cast<float>(step) / STEPS;
            const PlanPoint from = boundary.from, to = boundary.to;
            const PlanPoint at = {from.x + (to.x - from.x) * share, from.z + (to.z - from.z) * share};
            const float ground = planGround(here, at, boundary.below);
            // For a boundary on any storey the low end is asked for at the room's floor, while the
            // high one keeps the storey's answer. The quad then spans everything between them.
            low = std::min(low, boundary.below == ANY_STOREY ? planGround(here, at, here.floorAt) : ground);
            high = std::max(high, ground);
        }
        return {low, high};
    }

    /// Each hides only what lies on one side of it from the other.
    void addOccluders(const RoomPlan& here, const WorldCollisionOccluder* table) {
        std::vector<WorldCollisionOccluder> occluders;
        for (const PlanOccluder& occluder : here.occluders) {
            const Point from = {occluder.from.x, -here.floorAt, occluder.from.z};
            const Point to = {occluder.to.x, -here.floorAt, occluder.to.z};
            // The quad stands on the room's floor. For a height of 2000 its middle lies 1000 above
            // it, and `up` is that half height.
            const Point side = (to - from) * 0.5f, up = {0, -occluder.height / 2, 0};
            const Point out = unit({side.z, 0, -side.x});
            // Two quads in the same place with opposite normals, so an occluder takes two rows of
            // the table.
            for (const Point normal : {out, out * -1}) {
                const WorldCollisionTrigger quad = _trigger(from + side + up, side, up * -1, normal);
                WorldCollisionOccluder& made = occluders.emplace_back();
                made.origin = quad.origin;
                std::ranges::copy(quad.vertices, made.vertices);
                made.normal = quad.normal;
                made.radius = quad.radius;
            }
        }
        // The last row carries the end mark. The max keeps an empty list from wrapping below 0 and
        // gives it one row, which holds nothing but the mark.
        _row(occluders, std::max<size_t>(occluders.size(), 1) - 1).flags = WORLD_COLLISION_TRIGGER_LAST;
        add(table, occluders);
    }

    void addTriggers(const WorldCollisionTrigger* table, std::vector<WorldCollisionTrigger>& triggers) {
        // Added with `|=`, since the last trigger may already hold its kind from _onFloor.
        _row(triggers, std::max<size_t>(triggers.size(), 1) - 1).flags |= WORLD_COLLISION_TRIGGER_LAST;
        add(table, triggers);
    }

    /// Numbers without a view of their own have the first one's camera.
    void addViews() {
        std::vector<ViewCamera> cameras;
        for (const PlanView& view : mRoom.views) {
            // View numbers count from 1. The plan needs at least one view, whose camera stands in
            // for the gaps.
            _row(cameras, view.number - 1u, roomCamera(mRoom.views[0])) = roomCamera(view);
        }
        // Counted before the list is filled up, so that the spare rows aren't part of it. Views 1
        // to 3 in a table of eight cameras give a count of 3. It is the highest number, whether or
        // not there are gaps below it.
        const s16 count = static_cast<s16>(cameras.size());
        cameras.resize(std::max(cameras.size(), mModule.cameras.size()), roomCamera(mRoom.views[0]));
        add(mModule.cameras.data(), cameras);
        std::vector<s16> counts;
        for (size_t state = 0; mModule.viewMaps && state != mModule.states.size(); state++) {
            // By default position i shows view i + 1, over the whole length of the game's map. A
            // map in the plan replaces this, and then its own length is the state's count.
            std::vector<u8> map(tableBytes(mModule.viewMaps[state]));
            std::iota(map.begin(), map.end(), u8{1});
            counts.push_back(count);
            if (state < mRoom.viewMaps.size() && !mRoom.viewMaps[state].empty()) {
                map = mRoom.viewMaps[state];
                counts.back() = static_cast<s16>(map.size());
            }
            add(mModule.viewMaps[state], map);
        }
        add(mModule.viewCounts, counts);
    }

    void addSprites() {
        const std::vector<RoomSprite> sprites = roomSprites(mRoom);
        // Takes runs of sprites with the same view. Those of one view have to follow each other in
        // the list, since a second run would replace the tables of the first.
        for (auto first = sprites.begin(); first != sprites.end();) {
            const auto end = std::find_if(first, sprites.end(), [view = first->view](const RoomSprite& next) {
                return next.view != view;
            });
            const SpriteView& tables = mModule.sprites[first->view - 1];
            std::vector<SpriteSource> sources;
            std::ranges::transform(first, end, std::back_inserter(sources), &RoomSprite::source);
            add(tables.sources, sources);
            add(tables.batches, spriteBatches({first, end}));
            first = end;
        }
    }

    /// The light that reaches figures everywhere: the engine has one for rooms that tell none.
    Light ambientShare() const {
        constexpr float USUAL = 0.25f;
        const Light& light = mRoom.ambient;
        // addLights is the one caller, and it has left already if the module has no lighting, so
        // state 0 can be read. Its ambient table decides for all states: the plan's ambient light
        // counts only if the plan gives that table's bytes.
        const bool isTold = mModule.lighting[0].ambientTable &&
                            mRoom.tables.contains(tableKey(mModule.lighting[0].ambientTable));
        return isTold ? Light{developedShare(light.x), developedShare(light.y), developedShare(light.z)}
                      : Light{USUAL, USUAL, USUAL};
    }

    void addLights(const RoomPlan& here, const WorldCoordRoomLights* table) {
        if (!table) {
            return;
        }
        const Light ambient = ambientShare();
        std::vector<WorldCoordPointLight> lights;
        for (const PlanLamp& lamp : here.lamps) {
            WorldCoordPointLight light = {.inner = static_cast<s32>(lamp.inner),
                                          .outer = static_cast<s32>(lamp.outer)};
            const SVECTOR at = roomVector({lamp.x, -lamp.above, lamp.z});
            // No turn, just a place: the identity matrix with the lamp's position, whose height is
            // negated as elsewhere.
            light.head.transform.coord = {.m = {{ONE, 0, 0}, {0, ONE, 0}, {0, 0, ONE}},
                                          .t = {at.vx, at.vy, at.vz}};
            light.head.transform.param.light.attenuation = ONE;
            // In its full light figures are as bright as the room's picture is there.
            const auto level = [](float full, float share) {
                // The ambient share reaches figures anyway, so it is taken off the lamp. Where the
                // picture is at 0.75 and the share is 0.25, the lamp gives half of ONE. A lamp
                // darker than the share gives 0, never a negative color.
                return static_cast<s16>(std::max(developedShare(full) - share, 0.0f) * ONE);
            };
            const Light full = lightOf(lamp.color) * lamp.power + mRoom.ambient;
            light.head.color = {level(full.x, ambient.x), level(full.y, ambient.y), level(full.z, ambient.z),
                                0};
            lights.push_back(light);
        }
        add(table->pointLights, lights);
        // The count has to agree with the rows just written. States run from last to first, so
        // where they share both tables, rows and count come from the same state.
        add(table, std::vector<WorldCoordRoomLights>{{.pointLightCount = static_cast<s32>(lights.size())}});
    }

    static constexpr u32 SURFACE_CLASSES = 8;

    const RoomPlan& mRoom;
    const RoomModule& mModule;
    RoomTables mTables;
};

// --- All rooms' tables together, made when the first one is asked for

const RoomTables& _allTables() {
    // Made once, under the lock that the language gives a local static. If a plan throws, nothing
    // is kept, and the next call starts again.
    static const RoomTables tables = [] {
        const std::vector<RoomPlan>& rooms = roomPlans();
        std::vector<RoomTables> tablesOf(rooms.size());
        // A room writes to its own slot and nowhere else, so the calls need no lock and may end in
        // any order.
        onAllCores(rooms.size(), [&](size_t i) { tablesOf[i] = roomTables(rooms[i]); });
        RoomTables all;
        for (RoomTables& room : tablesOf) {
            // merge keeps what is already there. A table that two rooms share therefore comes from
            // the earlier plan, whichever was finished first.
            all.merge(room);
        }
        all.merge(rewardTables(roomPlans()));
        // Comes after all merges, since it compares things across rooms and stages.
        joinThings(all);
        return all;
    }();
    return tables;
}

/// The bytes that the game's array takes from the disc, 0 for the arrays behind a mesh, which have any size.
size_t _sizeOf(std::string_view key) {
    static const std::map<std::string_view, size_t> sizes = [] {
        std::map<std::string_view, size_t> all;
        for (const CyAssetBinding& row : cyAssetBindings()) {
            if (row.key && !row.aux) {
                // Converted arrays are measured in records: 10 of 24 bytes give 240. The first
                // binding of a key counts. The keys are views, so the bindings' strings have to
                // stay alive.
                all.emplace(row.key, row.convert ? size_t{row.records} * row.recordBytes : row.size);
            }
        }
        return all;
    }();
    const auto found = sizes.find(key);
    return found == sizes.end() ? 0 : found->second;
}

/// The rest of a list is end marks, and so is a list that no plan fills. Null for what is no list.
const std::vector<u8>* _endMarkOf(std::string_view key) {
    struct ListEnd {
        std::string_view ending;
        std::vector<u8> row;
    };
    static const std::vector<u8> allBits = {0xFF};
    // The first ending that fits wins. "CollisionResources" also ends in "Resources", so it has to
    // stand before it; its empty row makes the function answer null, and such a table isn't ended
    // like a list.
    static const ListEnd ends[] = {
        {"CollisionResources", {}},  {"Resources", discRecords<AreaResource>({{.entryId = AREA_ENTRY_END}})},
        {"Placements", allBits},     {"ObjectPlaces", allBits},
        {"ObjectSpawns", allBits},   {"SpriteBatches", allBits},
        {"BattleRewards", allBits},  {"Script", allBits},
        {"SpriteBatches1", allBits}, {"SpriteBatches2", allBits},
    };
    const auto end =
        std::ranges::find_if(ends, [key](const ListEnd& row) { return key.ends_with(row.ending); });
    return key.starts_with("room/") && end != std::end(ends) && !end->row.empty() ? &end->row : nullptr;
}

// Answers a key with a maker of its bytes, or with null when no plan fills it and it is no list.
// Known bytes are filled up to the size that the game takes, lists with end marks and the others
// with zeros.
ArrayMaker _find(std::string_view key) {
    const auto found = _allTables().find(key);
    const bool isKnown = found != _allTables().end();
    const std::vector<u8>* const end = _endMarkOf(key);
    if (!isKnown && !end) {
        return nullptr;
    }
    std::vector<u8> bytes = isKnown ? found->second : std::vector<u8>();
    const size_t size = _sizeOf(key);
    for (size_t i = bytes.size(); i < size; i++) {
        // The place within the mark follows from i, counted from the array's start. With marks of
        // 12 bytes, byte 24 begins a new one, so a list has to consist of whole rows.
        bytes.push_back(end ? (*end)[i % end->size()] : 0);
    }
    // The maker owns its bytes and hands out a copy at each call.
    return [bytes = std::move(bytes)] { return bytes; };
}
const ArrayContents _gTables(_find);

} // namespace

// Width and depth are whole measures and the quad wants halves. _onFloor has already set the flags
// from the action's facing, so they aren't touched here.
WorldCollisionTrigger roomTrigger(const PlanAction& action) {
    WorldCollisionTrigger trigger =
        _onFloor({action.middle.x, -action.above, action.middle.z}, {action.width / 2, 0, 0},
                 {0, 0, action.depth / 2}, action.facing);
    trigger.control = action.control;
    trigger.parameter0 = action.parameter0;
    trigger.parameter1 = action.parameter1;
    return trigger;
}

RoomTables roomTables(const RoomPlan& room) {
    return TableMaker(room).make();
}
