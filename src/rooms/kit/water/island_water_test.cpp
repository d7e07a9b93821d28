// The island's water, view by view: the rows and columns in which its strips lie.
#include "rooms/kit/water/island_water.h"

#include "gameplay/combat/combat.h"
#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/models/coord.h"
#include "main/tasks/session.h"
#include "stages/areas.h"
#include "vantic/libgte.h"

#include <map>

namespace {

// The code of a textured quad, 0x2C, with the bit that leaves its texture unshaded. It tells the
// water's strips from other things drawn.
constexpr u8 RAW_TEXTURE = 0x2D;

/// From the screen's middle.
struct Columns {
    s32 left, right;

    // Lets whole lists of columns be compared at once in expectRows.
    bool operator==(const Columns&) const = default;
};
// The whole width of a picture of 320 columns.
constexpr Columns FULL = {-160, 160};

/// The same in all rows from one to the other, both included.
struct Rows {
    s32 first, last;
    std::vector<Columns> columns;
};

class IslandWater : public FrameTest {
protected:
    IslandWater() {
        // The view and the projection are global, so each test sets them itself. The distance of
        // 320 goes to the geometry library and to the display's state alike.
        gfxResetView();
        SetGeomScreen(320);
        gDisplayState.screenDistance = 320;
        // The waves move only while the actors run, save in views that move in scenes too.
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    }

    // The place must be set before the first step, since the task picks its rows by it. Nothing is
    // drawn until the caller steps.
    Task* begin(u8 area, u8 view, TaskFunc water = waterRefractionTask) {
        gGameSession->location = {.view = view, .area = area, .stage = STAGE_VERDANCE};
        return spawn(water);
    }
    /// What is drawn, with what touches in the middle of the screen joined.
    std::map<s32, std::vector<Columns>> strips() {
        std::map<s32, std::vector<Columns>> rows;
        for (const DrawnPrim& found : drawn) {
            const auto* const strip = reinterpret_cast<const POLY_FT4*>(found.prim);
            // The code is checked first, because only then are the other fields those of such a
            // quad. Strips without width show nothing and are passed over.
            if (strip->code == RAW_TEXTURE && strip->x0 != strip->x1) {
                // Heights count from the screen's middle: y0 of -38 is row 82.
                rows[strip->y0 + 120].push_back({strip->x0, strip->x1});
            }
        }
        for (auto& [row, columns] : rows) {
            std::ranges::sort(columns, {}, &Columns::left);
            for (size_t i = 1; i < columns.size();) {
                // Only pieces that meet at column 0 are joined: -160..0 and 0..160 become
                // -160..160. Strips that meet elsewhere, such as at 116, are parts of their own
                // and stay apart. After a join i stays where it is, since the next piece has moved
                // up to it.
                if (columns[i - 1].right == columns[i].left && columns[i].left == 0) {
                    columns[i - 1].right = columns[i].right;
                    columns.erase(columns.begin() + static_cast<std::ptrdiff_t>(i));
                } else {
                    i++;
                }
            }
        }
        return rows;
    }
    // The parts must not share rows, because each row is counted once and compared with all its
    // strips together.
    void expectRows(const std::vector<Rows>& expected) {
        const auto rows = strips();
        s32 count = 0;
        for (const Rows& part : expected) {
            for (s32 row = part.first; row <= part.last; row++, count++) {
                const auto found = rows.find(row);
                // This leaves only expectRows; the caller goes on with its next view.
                ASSERT_NE(found, rows.end()) << "row " << row;
                EXPECT_EQ(found->second, part.columns) << "row " << row;
            }
        }
        // Finds rows drawn beyond those expected. With an empty list it demands that nothing is
        // drawn at all.
        EXPECT_EQ(rows.size(), static_cast<size_t>(count));
    }
};

void PrintTo(const Columns& columns, std::ostream* out) {
    *out << columns.left << ".." << columns.right;
}

// The expected rows are those of the tables with the last one included: a rowEnd of 125 gives 124
// here, and no rowEnd gives 239. Where two parts share rows, those rows stand apart with both
// strips, from left to right. The last two cases have no water: a view that is not in its area's
// table, and an area without a table.
TEST_F(IslandWater, LiesWhereEachViewHasIt) {
    using namespace area;
    // Two strips of the pavilion that several of its rows have in common.
    const Columns west = {-160, -89}, east = {87, 160};
    const struct {
        u8 area;
        std::vector<u8> views;
        std::vector<Rows> rows;
    } WATERS[] = {
        {VerdancePavilion, {2, 4}, {{82, 124, {FULL}}, {125, 178, {west, {60, 160}}}, {179, 239, {west}}}},
        {VerdancePavilion, {3, 5}, {{76, 130, {FULL}}, {131, 182, {{-160, -105}, east}}, {183, 239, {east}}}},
        {VerdancePavilion, {6}, {{99, 239, {FULL}}}},
        {VerdancePavilion, {7}, {{53, 65, {{-9, 160}}}, {66, 76, {{-106, 160}}}, {77, 239, {FULL}}}},
        {VerdanceIsland,
         {2},
         {{119, 161, {{116, 160}}}, {162, 168, {{-160, 116}, {116, 160}}}, {169, 239, {FULL}}}},
        {VerdanceIsland,
         {3},
         {{76, 104, {{82, 160}}}, {105, 111, {{-160, 82}, {82, 160}}}, {112, 239, {FULL}}}},
        {VerdanceIsland,
         {4},
         {{1, 66, {FULL}}, {67, 192, {{-160, -87}, {93, 160}}}, {193, 239, {{-160, -87}, {42, 160}}}}},
        {VerdanceGarden, {2}, {{132, 239, {{-160, -85}}}}},
        {VerdanceBridge,
         {2},
         {{127, 159, {{-160, -125}}}, {160, 166, {{-160, -125}, {-125, 160}}}, {167, 239, {FULL}}}},
        {VerdanceBridge,
         {3},
         {{74, 104, {{-160, -75}}}, {105, 111, {{-160, -75}, {-75, 160}}}, {112, 239, {FULL}}}},
        {VerdanceBridge,
         {4},
         {{1, 116, {{-51, 160}}}, {117, 123, {{-160, -51}, {-51, 160}}}, {124, 239, {FULL}}}},
        {VerdanceBridge,
         {5},
         {{102, 107, {{-160, 34}}}, {108, 114, {{-160, 34}, {34, 160}}}, {115, 239, {FULL}}}},
        {VerdanceBridge,
         {6},
         {{147, 161, {{-160, 28}}}, {162, 168, {{-160, 28}, {28, 160}}}, {169, 239, {FULL}}}},
        {VerdanceWoodlandPath, {6}, {{165, 239, {FULL}}}},
        {VerdanceWoodlandPath, {7}, {{164, 239, {FULL}}}},
        {VerdanceSubmarineGallery, {2}, {{169, 199, {{59, 160}}}, {200, 223, {{93, 160}}}}},
        {VerdanceSubmarineGallery, {3}, {{1, 73, {{-79, 79}}}, {74, 93, {{-58, 62}}}}},
        {VerdanceSubmarineGallery, {4}, {{169, 199, {{-160, -59}}}, {200, 223, {{-160, -93}}}}},
        {VerdanceSubmarineGallery,
         {5},
         {{161, 172, {{-138, 138}}}, {173, 179, {{-138, 138}, {116, 160}}}, {180, 239, {FULL}}}},
        {VerdancePavilion, {1}, {}},
        {VerdanceSubstation, {2}, {}},
    };
    for (const auto& water : WATERS) {
        for (const u8 view : water.views) {
            SCOPED_TRACE(testing::Message() << "area " << s32{water.area} << ", view " << s32{view});
            // A new task for each view, killed and stepped once more before the next, so that one
            // view's water does not count for another.
            Task* const task = begin(water.area, view);
            step();
            expectRows(water.rows);
            taskKill(task);
            step();
        }
    }
}

/// A wave of its own for each visit, which stands still while a scene holds the actors.
TEST_F(IslandWater, StandsStillInScenes) {
    const struct {
        u8 area, view;
        // How far the wave moves in one frame of a scene: 0 where it stands still, 32 where the
        // view has movesInScenes.
        s16 inScenes;
    } ROWS[] = {
        {area::VerdancePavilion, 2, 0}, {area::VerdancePavilion, 6, 32}, {area::VerdanceBridge, 2, 0}};
    for (const auto& row : ROWS) {
        SCOPED_TRACE(testing::Message() << "area " << s32{row.area} << ", view " << s32{row.view});
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
        Task* const water = begin(row.area, row.view);
        step();
        // The water keeps its wave's place in killCountdown, so that is where its movement can be
        // read.
        const s16 first = water->killCountdown;
        step();
        // Cast back to s16, so that the step stays 32 even where the count wraps: from 32760 to
        // -32744 is -65504, which is 32 in 16 bits.
        EXPECT_EQ(static_cast<s16>(water->killCountdown - first), 32);
        gSceneCombatState.actorControl = 1;
        const s16 held = water->killCountdown;
        step();
        EXPECT_EQ(static_cast<s16>(water->killCountdown - held), row.inScenes);
        // No table has view 20. The wave must stand still there although the actors run again.
        gGameSession->location.view = 20;
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
        const s16 unseen = water->killCountdown;
        step();
        EXPECT_EQ(water->killCountdown, unseen);
        taskKill(water);
        step();
    }
}

// The bands have their own task and tables. View 5 of the gallery shows how two bands overlap:
// rows 34 to 73 and 46 to 83 become three groups, and the middle one has both strips. View 6 of
// the tunnel and view 3 of the gallery have no bands, so nothing may be drawn.
TEST_F(IslandWater, LiesFarAboveTheTunnel) {
    const struct {
        u8 area, view;
        std::vector<Rows> rows;
    } ROWS[] = {
        {area::VerdanceSubmarineTunnel, 2, {{1, 62, {FULL}}}},
        {area::VerdanceSubmarineTunnel, 4, {{1, 72, {FULL}}}},
        {area::VerdanceSubmarineTunnel, 6, {}},
        {area::VerdanceSubmarineTunnel, 8, {{1, 113, {FULL}}}},
        {area::VerdanceSubmarineTunnel, 9, {{1, 68, {FULL}}}},
        {area::VerdanceSubmarineGallery, 2, {{1, 63, {{-160, -80}}}}},
        {area::VerdanceSubmarineGallery, 3, {}},
        {area::VerdanceSubmarineGallery, 4, {{59, 84, {{-160, -103}}}}},
        {area::VerdanceSubmarineGallery,
         5,
         {{34, 45, {{-160, -78}}}, {46, 73, {{-160, -78}, {1, 85}}}, {74, 83, {{1, 85}}}}},
    };
    for (const auto& row : ROWS) {
        SCOPED_TRACE(testing::Message() << "area " << s32{row.area} << ", view " << s32{row.view});
        // Only the band task runs, so the gallery's pool does not appear among the rows.
        Task* const task = begin(row.area, row.view, waterDistortBandTask);
        step();
        expectRows(row.rows);
        taskKill(task);
        step();
    }
}

} // namespace
