/*
 * Checks the map menu by what it asks of the disc and what it adds to the drawing. MapMenu swaps
 * the stages' tables for small ones of its own, so that a test fills in just the rows it needs and
 * then reads discWork, the drawn primitives or the panels' results. Tests with several cases reset
 * the saved data and close their map before the next one. MapInTheGame instead runs the whole
 * program and compares video memory before and after the map has been open.
 */
#include "gameplay/menus/map_menu.h"

#include "gameplay/areas/area.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/menus/map_stages.h"
#include "gameplay/menus/menu_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/stages.h"
#include "main/memory/story_flags.h"
#include "main/models/tmd_packets.h"
#include "main/saves/savedata.h"
#include "tour/player_fixture.h"

namespace {

// Enough for the highest area number used here, 35, which also lies beyond the first 32 visited
// bits.
constexpr s32 ROWS = 64;

/// On tables of its own, in place of the stages'.
class MapMenu : public MenuTest {
protected:
    MapMenu() {
        // Keeps the map from saving the texture strip on opening and from writing it back on
        // closing.
        gDisplayState.keepGraphics = 1;
        mcResetSaveData();
        for (s32 stage = 0; stage != MENU_MAP_STAGES; stage++) {
            // The old pointers are kept before they are replaced. All stages get the same tables,
            // so a case can name any stage without rows of its own.
            before[stage] = {gMenuMapAreaTables[stage], gMenuMapAreaNameTables[stage],
                             gMenuMapAreaShapeTables[stage], gMenuMapIconTables[stage]};
            gMenuMapAreaTables[stage] = areas;
            gMenuMapAreaNameTables[stage] = names;
            gMenuMapAreaShapeTables[stage] = shapes;
            gMenuMapIconTables[stage] = icons;
        }
        // Zeroed rows would mean page 0 and a pair with area 0, so the fields get their values for
        // nothing.
        for (s32 area = 0; area != ROWS; area++) {
            areas[area].page = MENU_MAP_AREA_NOT_SHOWN;
            shapes[area].pairedArea = MENU_MAP_NO_PAIR;
        }
    }
    ~MapMenu() override {
        for (s32 stage = 0; stage != MENU_MAP_STAGES; stage++) {
            gMenuMapAreaTables[stage] = before[stage].areas;
            gMenuMapAreaNameTables[stage] = before[stage].names;
            gMenuMapAreaShapeTables[stage] = before[stage].shapes;
            gMenuMapIconTables[stage] = before[stage].icons;
        }
        // It may point at a matrix that lived inside a test.
        gHostPlayerCoordMtx = nullptr;
        mcResetSaveData();
    }

    void visit(s32 stage, s32 area) {
        // Areas count from 1 and each word holds 32 of them: area 35 is bit 2 of word 1. The
        // unsigned shift also allows bit 31.
        gGameFlagStageHeaders[stage]->visitedAreas[(area - 1) / 32] |=
            static_cast<s32>(1u << (area - 1) % 32);
    }
    UiObject* openMap(u8 stage, u8 area) {
        // The place must be set first, since opening chooses the page from it.
        gGameSession->location = {.area = area, .stage = stage};
        return open(gMenuMapPanelDesc);
    }
    /// Those of this colour table in line 257.
    std::vector<SPRT> marks(u16 clutX) const {
        std::vector<SPRT> found;
        for (const DrawnPrim& prim : drawn) {
            const SPRT& sprite = *reinterpret_cast<const SPRT*>(prim.prim);
            // The mask drops the two low bits of the code, which switch blending and shading, and
            // leaves the kind: a textured sprite of free size. The colour table tells the marks
            // apart.
            if ((sprite.code & 0xFC) == 0x64 && sprite.clut == GetClut(clutX, 257)) {
                found.push_back(sprite);
            }
        }
        return found;
    }

    MenuMapArea areas[ROWS] = {};
    MenuMapAreaName names[ROWS] = {};
    MenuMapAreaShape shapes[ROWS] = {};
    MenuMapIcon icons[4] = {};

private:
    struct Tables {
        MenuMapArea* areas;
        MenuMapAreaName* names;
        MenuMapAreaShape* shapes;
        MenuMapIcon* icons;
    } before[MENU_MAP_STAGES];
};

// Places her 5 pixels right of and 7 below the area's origin on page 2, turns her, then looks at
// another page.
TEST_F(MapMenu, ShowsWhereSheIsAndLooks) {
    GameActor actor = {};
    MATRIX place = {};
    Task* const player = spawn([](Task*) {});
    player->work = &actor;
    gameSetTaskSlot(player, GAME_TASK_SLOT_PLAYER);
    gHostPlayerCoordMtx = &place;
    gPlayerStatus.coordMtxRef = 1;
    // World origin x and z, their place on the page, the two scales and the page.
    areas[1] = {294, -3482, 4, 47, 300, 300, 2};
    place.t[0] = 294 + 5 * 300;
    place.t[2] = -3482 - 7 * 300;
    openMap(2, 1);
    struct Case {
        s16 heading;
        u8 u;
    };
    // 300 is nearer to the first eighth than to none, and 4000 is close enough to a full turn to
    // show the first picture again.
    for (const Case& c : {Case{0, 64}, Case{300, 80}, Case{1024, 96}, Case{4000, 64}}) {
        actor.rotation.vy = c.heading;
        step();
        const std::vector<SPRT> cursor = marks(0);
        ASSERT_EQ(cursor.size(), 1u);
        EXPECT_EQ(cursor[0].u0, c.u);
        // The 8 is half a mark, from its middle to its corner.
        EXPECT_EQ(cursor[0].x0, 4 + 5 - 8);
        EXPECT_EQ(cursor[0].y0, 47 + 7 - 8 + 1) << "the panel's middle is one pixel below the screen's";
    }
    // Her area lies on page 2, so the cursor must vanish here.
    gMenuMapSelectedPage = 1;
    step();
    EXPECT_TRUE(marks(0).empty());
    // The actor is a local variable, so the task must let go of it before the test ends.
    player->work = nullptr;
}

TEST_F(MapMenu, LoadsThePagesThatCanBeReached) {
    struct Case {
        const char* what;
        u8 stage, page; // of area 7, where she is
        s32 flag, value;
        s32 visited; // area 35 lies on page 3
        u16 button;
        u8 first, then; // files; 0 for none
    };
    // Both the first file and the one after the button are checked. With area 35 visited, page 3
    // can be reached and page 2 is passed over; with the map in hand, page 2 comes first. The last
    // case has no page for her area and so opens page 1.
    constexpr Case CASES[] = {
        {"nobody was there", STAGE_SALTREACH, 1, 0, 0, 0, PAD_RIGHT, 1, 0},
        {"she was there", STAGE_SALTREACH, 1, 0, 0, 35, PAD_RIGHT, 1, 3},
        {"she has the map", STAGE_SALTREACH, 1, GAME_FLAG_SALTREACH_MAP_KNOWN, 1, 0, PAD_RIGHT, 1, 2},
        {"back, the nearest", STAGE_SALTREACH, 3, GAME_FLAG_SALTREACH_MAP_KNOWN, 1, 0, PAD_LEFT, 3, 2},
        {"by night she knows the day's places", STAGE_SALTREACH_NIGHT, 1, 0, 0, 35, PAD_RIGHT, 1, 3},
        {"the reservoir is full", STAGE_SHELTER, 6, 0, 0, 0, PAD_RIGHT, 7, 0},
        {"the reservoir is empty", STAGE_SHELTER, 6, GAME_FLAG_B4_RESERVOIR_EVENT_DONE, 1, 0, PAD_RIGHT, 6,
         0},
        {"the altar is open", STAGE_VERDANCE, 1, GAME_FLAG_ALTAR_SWITCH_ON, 1, 0, PAD_RIGHT, 4, 0},
        {"the island's map has one page at a time", STAGE_VERDANCE, 1, GAME_FLAG_VERDANCE_MAP_PAGE_3_KNOWN, 1,
         35, PAD_RIGHT, 1, 0},
        {"not on the map", STAGE_SALTREACH, 0, 0, 0, 0, PAD_RIGHT, 1, 0},
    };
    for (const Case& c : CASES) {
        SCOPED_TRACE(c.what);
        mcResetSaveData();
        areas[7].page = c.page ? c.page : MENU_MAP_AREA_NOT_SHOWN;
        areas[35].page = 3;
        gameFlagSetNibbleIfPresent(c.flag, c.value);
        if (c.visited) {
            // The night stage shares the day's record, so the visit is written there.
            visit(c.stage == STAGE_SALTREACH_NIGHT ? s32{STAGE_SALTREACH} : s32{c.stage}, c.visited);
        }
        gGameSession->location = {.area = 7, .stage = c.stage};
        UiObject* const map = uiSpawnObject(&gMenuMapPanelDesc, 0, 1, 1, nullptr);
        step();
        ASSERT_EQ(discWork.size(), 1u);
        EXPECT_EQ(discWork[0].fileIndex, c.first);
        EXPECT_EQ(discWork[0].fileGroup, 3);
        EXPECT_EQ(discWork[0].args.file.fileIdHundreds, c.stage);
        step(OPENING_FRAMES);
        press(c.button);
        // No new request means that the page did not turn, which counts as 0.
        EXPECT_EQ(discWork.empty() ? 0 : discWork[0].fileIndex, c.then);
        // Each case opens a map of its own, so this one must be gone before the next.
        uiStartTreeClosing(map, map->owner);
        step(OPENING_FRAMES);
    }
}

TEST_F(MapMenu, TellsWhatSheKnowsByTheRoomsColors) {
    // One square of 100 units
    SVECTOR corners[] = {{0, 100, 0, 0}, {100, 100, 0, 0}, {0, 0, 0, 0}, {100, 0, 0, 0}};
    // The vertex references are byte offsets, two to a word: 0, 8, 16 and 24 for four vertices of
    // 8 bytes.
    u32 stream[] = {68, 0, 1 << 16 | 3, 8 << 16, 24 << 16 | 16, 0, TMD_STREAM_GROUP_END, TMD_STREAM_END};
    TmdSource outline = {.verts = corners, .stream = stream};
    // The last two are columns of the marks' colour tables, not areas. The pair's visited bit lies
    // in the second word.
    constexpr u8 AREA = 7, PAIR = 33, TELEPHONE = 16, OBJECTIVE = 64;
    shapes[AREA] = {&outline, 1, PAIR};
    icons[0] = {.page = 1, .area = AREA, .kind = MENU_MAP_ICON_TELEPHONE, .condition = 0, .x = 20, .y = 30};
    // Condition 5 is the objective's number, which the cases meet or miss with 5 and 4.
    icons[1] = {.page = 1, .area = AREA, .kind = MENU_MAP_ICON_OBJECTIVE, .condition = 5, .x = 40, .y = 50};
    // As the quad holds them, with blue in the high byte. NOTHING stays when no outline was drawn.
    constexpr u32 HATCHED = 0x808080, DIM = 0x202020, RED = 0x4040FF, NOTHING = 0;
    struct Case {
        const char* what;
        s32 visited, objective, marked;
        u32 color;
        size_t telephones, objectives;
    };
    // An objective dims an unknown area instead of hiding it, but does not bring out the
    // telephone. Danger turns an area red only if it has been visited.
    constexpr Case CASES[] = {
        {"unknown", 0, 4, 0, HATCHED, 0, 0},  {"to be looked for", 0, 5, 0, DIM, 0, 1},
        {"seen", AREA, 4, 0, NOTHING, 1, 0},  {"seen from next door", PAIR, 5, 0, NOTHING, 1, 1},
        {"in danger", AREA, 4, 1, RED, 1, 0}, {"in danger, unknown", 0, 4, 1, HATCHED, 0, 0},
    };
    for (const Case& c : CASES) {
        SCOPED_TRACE(c.what);
        mcResetSaveData();
        objectiveSet(c.objective);
        if (c.visited) {
            visit(1, c.visited);
        }
        // She stands in area 2, so that area 7 is known only through the case's own visits.
        UiObject* const map = openMap(1, 2);
        // Set after opening, which rebuilds these bits and would wipe it out. Area 7 is bit 6.
        gMenuMapMarkedAreaBits[0] = c.marked << (AREA - 1);
        step();
        u32 color = NOTHING;
        for (const DrawnPrim& prim : drawn) {
            const POLY_FT4& quad = *reinterpret_cast<const POLY_FT4*>(prim.prim);
            // The code without its two low bits is a flat textured quad. The width singles out the
            // outline, since the page's picture is 254 pixels wide.
            if ((quad.code & 0xFC) == 0x2C && quad.x1 - quad.x0 == 51) { // 100 units at 2107 / 4096
                color = quad.r0 | static_cast<u32>(quad.g0) << 8 | static_cast<u32>(quad.b0) << 16;
            }
        }
        EXPECT_EQ(color, c.color);
        EXPECT_EQ(marks(TELEPHONE).size(), c.telephones);
        EXPECT_EQ(marks(OBJECTIVE).size(), c.objectives);
        uiStartTreeClosing(map, map->owner);
        step(OPENING_FRAMES);
    }
}

// Circle closes just the hint, while Start closes the hint and the map behind it.
TEST_F(MapMenu, AHintTellsTheAreasNameAndClosesFirst) {
    // Names are stored from 0, so area 7 has row 6.
    std::snprintf(names[6].text, sizeof names[6].text, "Gas station");
    objectiveSet(OBJECTIVE_SALTREACH_REACHED);
    UiObject* const map = openMap(2, 7);
    press(PAD_TRIANGLE);
    ASSERT_EQ(discWork.size(), 1u);
    EXPECT_EQ(discWork[0].args.file.fileIdHundreds, 8);
    // The hint's file has the number of the objective set above.
    EXPECT_EQ(discWork[0].fileIndex, 9);
    // The map has no control while the hint is open, so its buttons do not answer.
    EXPECT_EQ(map->panel.control, 0);
    EXPECT_NE(read(2 * OPENING_FRAMES).find("Gas station"), std::string::npos);
    press(PAD_CIRCLE);
    step(2);
    EXPECT_EQ(map->panel.control, 1);
    // No result yet: the map itself must still be open.
    EXPECT_EQ(map->result, 0);

    step(OPENING_FRAMES);
    press(PAD_TRIANGLE);
    step(2 * OPENING_FRAMES);
    press(PAD_START);
    // The cancel climbs from the hint to the map, which may take a few frames.
    for (s32 frames = 0; frames != 3 && !map->result; frames++) {
        step();
    }
    EXPECT_EQ(map->result, UI_RESULT_CANCELLED);
}

/// In the whole program, on our own disc.
class MapInTheGame : public PlayerTest {
protected:
    static std::vector<u16> strip() {
        std::vector<u16> texels(128 * 256);
        const RECT place = {MENU_MAP_TEXTURE_STRIP_X_PIXELS, 0, 128, 256};
        StoreImage(&place, texels.data());
        // The copy must be finished before the texels are compared.
        DrawSync(0);
        return texels;
    }
};

TEST_F(MapInTheGame, SelectShowsItAndTheRoomsTexturesComeBack) {
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneFountain));
    std::vector<u16> own(128 * 256);
    for (size_t i = 0; i != own.size(); i++) {
        // Neighbouring texels differ, so a strip that came back shifted or in part would show.
        own[i] = static_cast<u16>(i * 7 + 1);
    }
    const RECT place = {MENU_MAP_TEXTURE_STRIP_X_PIXELS, 0, 128, 256};
    LoadImage(&place, own.data());
    holdUntil(0, [] { return gDisplayState.holdState >= 0; });
    press(PAD_SELECT);
    ASSERT_TRUE(holdUntil(0, [] { return gGameSession->uiOpen != 0; }));
    // Leaves the page time to load over the strip; the next check relies on it.
    hold(0, 60);
    EXPECT_NE(strip(), own);
    EXPECT_EQ(gMenuMapSelectedPage, 1);
    press(PAD_SELECT);
    // The strip comes back only at the end of closing, so the comparison waits until the display
    // has been given up.
    ASSERT_TRUE(holdUntil(0, [] { return !gDisplayState.displayOwner; }));
    EXPECT_EQ(strip(), own);
}

} // namespace
