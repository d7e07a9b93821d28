// The scene that stands for a plan, and the cameras that see it.
#include "discmake/content/pictures/far_ground.h"
#include "discmake/content/rooms/kit/ground/room_ground.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float THICK = 300; // of walls, floors and ceilings

// Turns a plan into solids and lamps, the add methods pushing onto mSolids what they build. Plans
// tell heights upwards, but the scene's y runs downwards, so heights go in negated: a floor at 500
// lies at y = -500. A box is told by its middle, half its size each way and its turn about the
// upright. The plan is held by reference and must outlive the maker. As make() moves the solids
// out, a maker serves once.
class SceneMaker {
public:
    explicit SceneMaker(const RoomPlan& room) : mRoom(room) {}

    Scene make() {
        // A wild room gets neither ground nor walls here, but its banks, doors, panels, props and
        // lamps are still added.
        if (!mRoom.isWild) {
            addGround();
        }
        for (u32 wall = 0; wall != mRoom.outline.size() && !mRoom.isWild; wall++) {
            // Unseen is asked first, so a wall in both lists gets no parapet.
            if (std::ranges::count(mRoom.unseenWalls, wall)) {
                // In the desert the ground already goes on past the outline.
                if (!isInDesert()) {
                    addGroundBeyond(planWall(mRoom, wall));
                }
                if (mRoom.height > 0) {
                    addWall(lengthened(wall)); // mirrors show it
                }
            } else if (std::ranges::count(mRoom.openWalls, wall)) {
                addParapet(planWall(mRoom, wall));
            } else {
                addWall(lengthened(wall));
            }
        }
        for (const PlanBank& bank : mRoom.banks) {
            addBank(bank);
        }
        for (const PlanDoor& door : mRoom.doors) {
            addDoor(door);
        }
        for (const PlanPanel& panel : mRoom.panels) {
            addPanel(panel);
        }
        for (const PlanProp& prop : mRoom.props) {
            // Props of other batches stay out of the scene, even if they are seen.
            if (prop.isSeen && prop.batch == 0) {
                mSolids.push_back(prop.solid);
            }
        }
        std::vector<SceneLamp> lamps;
        for (const PlanLamp& lamp : mRoom.lamps) {
            const Point at = {lamp.x, -lamp.above, lamp.z};
            // At least 90, and at least a thirtieth of the inner reach: a radius of 40 with an
            // inner of 6000 gives 200. The ball below keeps the plan's own radius.
            const float radius = std::max({lamp.radius, 90.0f, lamp.inner / 30}); // the sun's is large
            lamps.push_back({at, lightOf(lamp.color) * lamp.power, lamp.inner, lamp.outer, radius});
            // Without a radius a lamp gives its light, but has no ball and no stem.
            if (lamp.radius > 0) {
                mSolids.push_back({SceneForm::BALL,
                                   at,
                                   {lamp.radius, lamp.radius, lamp.radius},
                                   0,
                                   {.pattern = Pattern::GLOW, .color = lamp.color}});
                addStem(at, lamp.radius);
            }
        }
        return {std::move(mSolids), std::move(lamps), mRoom.ambient,
                mRoom.height == 0 ? mRoom.sky : Sky::NONE};
    }

private:
    float ceiling() const { return mRoom.floorAt + mRoom.height; }

    void addGround() {
        // Begins inside out, so that the first corner sets all four sides.
        PlanArea around = {1e9f, -1e9f, 1e9f, -1e9f};
        for (const PlanPoint corner : mRoom.outline) {
            around = {std::min(around.west, corner.x), std::max(around.east, corner.x),
                      std::min(around.south, corner.z), std::max(around.north, corner.z)};
        }
        // Outside the desert the floor goes on behind the walls. In the desert it stops at the
        // outline if a yard lies below, and the plain starts there at the yard's height. Without a
        // yard the floor is widened first, so that the plain starts where it ends, level with it
        // and in its colours.
        if (!isInDesert()) {
            around = withEdges(around);
        } else if (const PlanBank* const yard = yardBelow(around)) {
            addPlain(around, -yard->west, yard->finish);
        } else {
            around = widened(around);
            addPlain(around, -mRoom.floorAt, mRoom.floor);
        }
        // The floor must be thick enough to close the sides of the deepest pit. With the floor at
        // 0 and a pit at -500 the slabs are 800 thick and end 300 below the pit's ground.
        float deep = 0;
        for (const PlanBank& pit : planPits(mRoom)) {
            deep = std::max(deep, mRoom.floorAt - std::min(pit.west, pit.east));
        }
        for (const PlanArea& piece : withoutPits(mRoom, around)) {
            addSlab(piece, -mRoom.floorAt, THICK + deep, mRoom.floor);
        }
        // The underside is the ceiling the room sees: at a height of 3000 the slab goes from y =
        // -3300 down to -3000. Pits cut no holes in it.
        if (mRoom.height > 0) {
            addSlab(around, -ceiling() - THICK, THICK, mRoom.ceiling, SceneCutaway::FROM_ABOVE);
        }
    }

    bool isInDesert() const {
        return mRoom.height == 0 && (mRoom.sky == Sky::DESERT_DAY || mRoom.sky == Sky::DESERT_DUSK ||
                                     mRoom.sky == Sky::DESERT_NIGHT);
    }

    /// Of an upper storey: where the room ends, the yard goes on.
    const PlanBank* yardBelow(const PlanArea& area) const {
        // A yard is a level bank without a thickness, lower than the floor, that ends at the
        // area's east side or begins at its south side. The sides are compared exactly, so both
        // must be written with the same numbers. The first match counts.
        const auto yard = std::ranges::find_if(mRoom.banks, [&](const PlanBank& bank) {
            return bank.thick == 0 && bank.west == bank.east && bank.west < mRoom.floorAt &&
                   (bank.to.x == area.east || bank.from.z == area.south);
        });
        return yard == mRoom.banks.end() ? nullptr : &*yard;
    }

    /// As far as the walls' shadows reach.
    static PlanArea widened(const PlanArea& area) {
        constexpr float SHADOWS = 6000;
        return {area.west - SHADOWS, area.east + SHADOWS, area.south - SHADOWS, area.north + SHADOWS};
    }

    void addPlain(const PlanArea& hole, float top, const Finish& ground) {
        const Finish sand = {.pattern = PATTERN_PLAIN, .color = ground.color, .other = ground.other};
        // The west and east pieces run the whole way from south to north, the other two only fill
        // the hole's width. So they meet without overlapping, and no two tops lie in the same
        // place.
        for (const PlanArea& piece : {PlanArea{-FAR_GROUND, hole.west, -FAR_GROUND, FAR_GROUND},
                                      {hole.east, FAR_GROUND, -FAR_GROUND, FAR_GROUND},
                                      {hole.west, hole.east, -FAR_GROUND, hole.south},
                                      {hole.west, hole.east, hole.north, FAR_GROUND}}) {
            addSlab(piece, top, THICK, sand);
        }
    }

    /// Nothing lies behind a parapet, which stands on the ground's edge.
    PlanArea withEdges(const PlanArea& area) const {
        PlanArea around = {area.west - BEYOND, area.east + BEYOND, area.south - BEYOND, area.north + BEYOND};
        for (const u32 number : mRoom.openWalls) {
            const PlanWall wall = planWall(mRoom, number);
            // Counts a wall only if it lies on the area's outermost line and faces squarely in
            // from it. An open west wall at x = 0 has an inward of 1, so the ground ends at -60
            // instead of -1200. One such wall sets the whole side.
            const auto end = [](float& side, float edge, float at, float inward) {
                if (at == edge && std::abs(inward) > 0.9f) {
                    side = edge - inward * PARAPET;
                }
            };
            // A wall that faces east or west has the same x all along, so its start is enough. The
            // wrong sign becomes 0, which `end` passes over.
            end(around.west, area.west, wall.from.x, std::max(wall.inward.x, 0.0f));
            end(around.east, area.east, wall.from.x, std::min(wall.inward.x, 0.0f));
            end(around.south, area.south, wall.from.z, std::max(wall.inward.z, 0.0f));
            end(around.north, area.north, wall.from.z, std::min(wall.inward.z, 0.0f));
        }
        return around;
    }

    void addSlab(const PlanArea& area, float top, float thick, const Finish& finish,
                 SceneCutaway cutaway = SceneCutaway::NEVER) {
        // `top` is a y, and the slab hangs down from it: y grows downwards, so half the thickness
        // is added to find the middle.
        mSolids.push_back({SceneForm::BOX,
                           {(area.west + area.east) / 2, top + thick / 2, (area.south + area.north) / 2},
                           {(area.east - area.west) / 2, thick / 2, (area.north - area.south) / 2},
                           0,
                           finish,
                           cutaway});
    }

    /// A box on the wall, `depth` in front of it and some way into it.
    void addOnWall(const PlanWall& wall, float at, float above, float width, float height, float depth,
                   const Finish& finish) {
        constexpr float INTO = 40;
        // The box goes from 40 behind the wall's face to `depth` in front of it, so no gap shows
        // between them. For a depth of 22 the middle is at -9 and half the thickness is 31.
        const PlanPoint middle = wall.at(at, (depth - INTO) / 2);
        mSolids.push_back({SceneForm::BOX,
                           {middle.x, -above - height / 2, middle.z},
                           {width / 2, height / 2, (depth + INTO) / 2},
                           yawRadians(wall.yaw()),
                           finish,
                           SceneCutaway::FROM_BEHIND});
    }

    /// Goes on beyond the corners where the room ends: a camera behind one wall sees the others' ends.
    PlanWall lengthened(u32 number) const {
        const u32 count = static_cast<u32>(mRoom.outline.size());
        PlanWall wall = planWall(mRoom, number);
        // The room ends at a corner if the neighbour runs to this wall's inner side. At a corner
        // that juts into the room it runs the other way, and a longer wall would stick out into
        // the floor.
        const auto endsRoom = [&wall](const PlanWall& next, float side) {
            return (next.along.x * wall.inward.x + next.along.z * wall.inward.z) * side > 0;
        };
        if (endsRoom(planWall(mRoom, (number + 1) % count), 1)) {
            wall.length += BEYOND;
        }
        // The start moves back before the length grows, so the far end stays where it is. Adding
        // the count before taking 1 keeps wall 0 from wrapping below zero.
        if (endsRoom(planWall(mRoom, (number + count - 1) % count), -1)) {
            wall.from = wall.at(-BEYOND);
            wall.length += BEYOND;
        }
        return wall;
    }

    void addWall(const PlanWall& wall) {
        const float height = mRoom.height > 0 ? mRoom.height : OUTDOOR_WALL;
        // The wall lies wholly behind its line, so the outline is its inner face.
        const PlanPoint middle = wall.at(wall.length / 2, -THICK / 2);
        mSolids.push_back({SceneForm::BOX,
                           {middle.x, -mRoom.floorAt - height / 2, middle.z},
                           {wall.length / 2, height / 2, THICK / 2},
                           yawRadians(wall.yaw()),
                           mRoom.walls,
                           SceneCutaway::FROM_BEHIND});
        if (mRoom.wainscot > 0) {
            const Finish& finish = mRoom.wainscotFinish;
            Finish rail = finish;
            rail.pattern = Pattern::PLAIN;
            const float floor = mRoom.floorAt;
            // The panelling stands out by 22, the rail on top of it by 45 and the skirting by 40.
            // The skirting shares the panelling's foot and shows because it is deeper.
            addOnWall(wall, wall.length / 2, floor, wall.length, mRoom.wainscot, 22, finish);
            addOnWall(wall, wall.length / 2, floor + mRoom.wainscot, wall.length, 50, 45, rail);
            addOnWall(wall, wall.length / 2, floor, wall.length, 130, 40, rail);
        }
        if (mRoom.height > 0) {
            addOnWall(wall, wall.length / 2, ceiling() - 170, wall.length, 170, 90, mRoom.ceiling);
        }
    }

    void addGroundBeyond(const PlanWall& wall) {
        constexpr float WIDE = 3000;
        const PlanPoint middle = wall.at(wall.length / 2, -WIDE / 2);
        // The strip's top is 1 below the floor, so that it doesn't share a plane with the floor
        // where that reaches behind the wall. It runs 3000 past each end of the wall.
        mSolids.push_back({SceneForm::BOX,
                           {middle.x, THICK / 2 + 1 - mRoom.floorAt, middle.z},
                           {wall.length / 2 + WIDE, THICK / 2, WIDE / 2},
                           yawRadians(wall.yaw()),
                           mRoom.floor});
    }

    void addParapet(const PlanWall& wall) {
        addOnWall(wall, wall.length / 2, mRoom.floorAt, wall.length, 760, PARAPET, mRoom.walls);
        addOnWall(wall, wall.length / 2, mRoom.floorAt + 760, wall.length, 110, 110, mRoom.wainscotFinish);
    }

    /// What a lamp hangs from, or stands on.
    void addStem(Point lamp, float radius) {
        constexpr Finish METAL = {.color = color(120, 92, 50), .gloss = 0.3f};
        // Under a ceiling the stem runs from there down to the lamp, outdoors from the lamp down
        // to the floor. A tenth of the radius stays inside the ball, so they join. With a ceiling
        // at 3000 and a lamp of radius 100 at 2400, it goes from y = -3000 to -2490.
        const float from = mRoom.height > 0 ? -ceiling() : lamp.y + radius * 0.9f;
        const float to = mRoom.height > 0 ? lamp.y - radius * 0.9f : -mRoom.floorAt;
        mSolids.push_back({SceneForm::CYLINDER,
                           {lamp.x, (from + to) / 2, lamp.z},
                           {mRoom.height > 0 ? 12.0f : 45.0f, (to - from) / 2, 0},
                           0,
                           METAL});
    }

    /// Each step reaches down to the floor, to the pit's ground, or as far as a storey is thick.
    void addBank(const PlanBank& bank) {
        constexpr float STEP = 60, BAR = 90, APART = 200;
        const float length = bank.isNorthward ? bank.to.z - bank.from.z : bank.to.x - bank.from.x;
        // A slope becomes level steps of about 60 each: a rise of 600 gives 10. A level bank is
        // one piece, unless its bars, about 200 apart, ask for more.
        const s32 steps = std::max({1, static_cast<s32>(std::abs(bank.east - bank.west) / STEP),
                                    bank.hasBars ? static_cast<s32>(length / APART) : 0});
        for (s32 step = 0; step != steps; step++) {
            // Neighbours reckon their common edge from the same number, so no crack opens between
            // them.
            const auto share = [&](float from, float to, s32 number) {
                return from + (to - from) * static_cast<float>(number) / static_cast<float>(steps);
            };
            PlanArea area = {bank.from.x, bank.to.x, bank.from.z, bank.to.z};
            if (bank.isNorthward) {
                area.south = share(bank.from.z, bank.to.z, step);
                area.north = share(bank.from.z, bank.to.z, step + 1);
            } else {
                area.west = share(bank.from.x, bank.to.x, step);
                area.east = share(bank.from.x, bank.to.x, step + 1);
            }
            // Each step is level at the height the slope has in its middle.
            const float height =
                bankHeight(bank, {(area.west + area.east) / 2, (area.south + area.north) / 2});
            // A step at 500 over a floor at 0 is 500 thick. One at -400 would get a negative
            // thickness, so it takes 300 instead.
            const float thick = bank.thick > 0
                                    ? bank.thick
                                    : std::max(height - mRoom.floorAt, height < mRoom.floorAt ? THICK : 0);
            if (!bank.hasBars) {
                addSlab(area, -height, thick, bank.finish);
                continue;
            }
            // With bars a step is one bar across its start and a rail along each side, open in
            // between. Steps of 200 leave gaps of 110.
            PlanArea bar = area, edge = area;
            (bank.isNorthward ? bar.north : bar.east) = (bank.isNorthward ? bar.south : bar.west) + BAR;
            addSlab(bar, -height, BAR, bank.finish);
            (bank.isNorthward ? edge.east : edge.north) = (bank.isNorthward ? edge.west : edge.south) + BAR;
            addSlab(edge, -height, thick, bank.finish);
            // Starts again from the whole step, as the first rail has cut `edge` down to its own
            // side.
            edge = area;
            (bank.isNorthward ? edge.west : edge.south) = (bank.isNorthward ? edge.east : edge.north) - BAR;
            addSlab(edge, -height, thick, bank.finish);
        }
    }

    void addFrame(const PlanWall& wall, float at, float above, float width, float height, float frame,
                  float depth, const Finish& finish) {
        // The posts stand outside the opening: for a width of 900 and a frame of 120 their middles
        // are 510 to either side. The piece above covers both posts. Nothing goes below.
        for (const float side : {-1.0f, 1.0f}) {
            addOnWall(wall, at + side * (width + frame) / 2, above, frame, height, depth, finish);
        }
        addOnWall(wall, at, above + height, width + 2 * frame, frame, depth + 6, finish);
    }

    /// It is grey or painted, in a frame that is neither brass nor wood.
    static bool isOfSteel(const PlanDoor& door) {
        constexpr float POLISHED = 0.2f, GREY = 0.06f;
        // Only the first and last parts of the light are compared, so green has no say.
        const auto isGrey = [](const Finish& finish) {
            const Light light = lightOf(finish.color);
            return std::abs(light.x - light.z) < GREY;
        };
        const bool isPlate = door.leaf.pattern == Pattern::PANELS || door.leaf.pattern == Pattern::PLAIN;
        // A grey leaf may have a coloured frame if that is dull. A leaf of another colour needs a
        // grey frame, which may shine.
        const bool isInWarningPaint = isGrey(door.leaf) && door.frame.gloss < POLISHED;
        return isPlate && door.leaf.gloss >= POLISHED && (isGrey(door.frame) || isInWarningPaint);
    }

    /// One smooth plate with a stripe in its other colour, and on a door a bar to pull it open.
    void addSteelLeaf(const PlanWall& wall, const PlanDoor& door, float ground, float thick) {
        constexpr float STRIPE = 0.56f, BAR = 0.4f; // as high as that share of it
        constexpr float WIDEST_PULLED = 1200;       // gates and lifts open by themselves
        constexpr Finish GREY = {.color = color(96, 100, 104), .gloss = 0.4f};
        Finish plate = door.leaf, stripe = door.leaf;
        plate.pattern = stripe.pattern = Pattern::PLAIN;
        stripe.color = door.leaf.other;
        // Plate, stripe and bar stand out further in turn, so each shows before the last. On a
        // door 2000 high the stripe begins at 1120 and the bar goes from 800 to 1320, across it.
        addOnWall(wall, door.at, ground, door.width, door.height, thick, plate);
        addOnWall(wall, door.at, ground + door.height * STRIPE, door.width, 90, thick + 4, stripe);
        if (door.width <= WIDEST_PULLED) {
            addOnWall(wall, door.at + door.width * 0.34f, ground + door.height * BAR, 50, 520, thick + 60,
                      GREY);
        }
    }

    void addDoor(const PlanDoor& door) {
        constexpr float LEAF = 48, FRAME = 120, RAIL = 0.36f; // the share of the lower panel
        const PlanWall wall = planWall(mRoom, door.wall);
        // Asks for the ground 1 in front of the wall, inside the room and not on its outline, so a
        // door on a bank stands at the bank's height.
        const float ground = planGround(mRoom, wall.at(door.at, 1), door.below), rail = door.height * RAIL;
        addFrame(wall, door.at, ground, door.width, door.height, FRAME, 105, door.frame);
        if (isOfSteel(door)) {
            addSteelLeaf(wall, door, ground, LEAF);
            return;
        }
        // Two boxes make the leaf: at a height of 2000 the lower is 720 high and the upper 1280.
        addOnWall(wall, door.at, ground, door.width, rail, LEAF, door.leaf);
        addOnWall(wall, door.at, ground + rail, door.width, door.height - rail, LEAF, door.leaf);
        addOnWall(wall, door.at + door.width * 0.06f, ground + door.height * 0.45f, 50, 80, LEAF + 60,
                  {.color = color(214, 176, 96), .gloss = 0.5f});
    }

    void addPanel(const PlanPanel& panel) {
        const PlanWall wall = planWall(mRoom, panel.wall);
        // Panels are measured from the room's floor, not from a bank before the wall as doors are.
        const float above = mRoom.floorAt + panel.above;
        addOnWall(wall, panel.at, above, panel.width, panel.height, panel.depth, panel.finish);
        if (panel.frame > 0) {
            addFrame(wall, panel.at, above, panel.width, panel.height, panel.frame, panel.depth + 40,
                     panel.frameFinish);
            // addFrame leaves the bottom open for doors. A panel's frame is closed here by a sill
            // that stands out 20 further than the posts.
            addOnWall(wall, panel.at, above - panel.frame, panel.width + 2 * panel.frame, panel.frame,
                      panel.depth + 60, panel.frameFinish);
        }
    }

    static constexpr float OUTDOOR_WALL = 3600;
    static constexpr float BEYOND = 1200;
    static constexpr float PARAPET = 60; // how thick it is

    const RoomPlan& mRoom;
    std::vector<SceneSolid> mSolids;
};

} // namespace

ViewCamera roomCamera(const PlanView& view) {
    // The view must not look straight up or down: `ahead` would be parallel to the upright, and
    // their cross product has no direction. Looking along +z, right is +x and the second row is
    // +y, which is down.
    const Point ahead = unit(view.at - view.from), right = unit(cross({0, 1, 0}, ahead));
    const Point rows[] = {right, cross(ahead, right), ahead};
    ViewCamera camera = {.transform = {}, .screenDistance = static_cast<u32>(view.zoom)};
    const auto whole = [](float value) { return static_cast<s32>(std::lround(value)); };
    for (s32 row = 0; row != 3; row++) {
        // 4096 stands for 1, so parts of unit vectors fit an s16. They are rounded, as a cast
        // alone would cut them towards zero.
        camera.transform.m[row][0] = static_cast<s16>(whole(rows[row].x * 4096));
        camera.transform.m[row][1] = static_cast<s16>(whole(rows[row].y * 4096));
        camera.transform.m[row][2] = static_cast<s16>(whole(rows[row].z * 4096));
    }
    // Negated, because the world is moved so that the camera comes to lie at its origin.
    placeAt(camera.transform, -whole(view.from.x), -whole(view.from.y), -whole(view.from.z));
    return camera;
}

Scene roomScene(const RoomPlan& room) {
    // The shafts join the banks in a copy, so the caller's plan stays as it is and the maker
    // treats both alike, also when it looks for pits. The copy lives until make() is done.
    RoomPlan seen = room;
    seen.banks.insert(seen.banks.end(), room.shafts.begin(), room.shafts.end());
    return SceneMaker(seen).make();
}
