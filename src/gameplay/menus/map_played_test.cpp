// The map as it is played: she goes through rooms of each stage, tries a door, and looks at the page.
#include "discmake/content/rooms/kit/map_marks.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/saved_slots.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/stages.h"
#include "stages/areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"
#include "vantic/libgpu.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr s32 WIDTH = 320, MIDDLE_X = 160, MIDDLE_Y = 121; // of the screen, and the page's on it

class MapPlayed : public Guide {
protected:
    MapPlayed() { watch(); }

    bool look() {
        if (!beFree()) {
            return false;
        }
        hold(0, 30); // as she comes in, a press doesn't count
        press(PAD_SELECT);
        const bool isOpen = holdUntil(0, [] { return gGameSession->uiOpen != 0; });
        hold(0, 60); // the page is read, and the panel opens
        mPage = shown();
        hold(0, 16);
        mLater = shown();
        return isOpen;
    }
    bool lookUp() {
        press(PAD_SELECT);
        return holdUntil(0, [] { return !gGameSession->uiOpen && mayWalk(); });
    }

    static const MapRoom& roomOf(u8 area) {
        return *std::ranges::find_if(mapRooms(), [area](const MapRoom& room) {
            return room.stage == gGameSession->location.stage && room.area == area;
        });
    }
    /// Hatching goes on along lines that fall to the left; nothing that a room has does so everywhere.
    bool isHidden(u8 area) const {
        const std::vector<MapPixel> outline = mapOutline(roomOf(area));
        s32 pixels = 0, others = 0;
        forEachPixel([&](MapPixel at) {
            constexpr float OFF_WALLS = -2;
            if (mapDistance(outline, at) < OFF_WALLS) {
                pixels++;
                others += pixel(mPage, at) != pixel(mPage, {at.x - 1, at.y + 1});
            }
        });
        EXPECT_GT(pixels, 20) << mapAreaName(gGameSession->location.stage, area);
        return others == 0;
    }
    /// Of all its pixels together, but for her arrow: what is in danger is seen through a red glass.
    bool isRed(u8 area) const {
        const std::vector<MapPixel> outline = mapOutline(roomOf(area));
        s32 red = 0, blue = 0;
        forEachPixel([&](MapPixel at) {
            if (mapDistance(outline, at) < 0 && pixel(mPage, at) == pixel(mLater, at)) {
                red += pixel(mPage, at) & 31;
                blue += pixel(mPage, at) >> 10 & 31;
            }
        });
        return red > 2 * blue;
    }
    /// Whether its picture is there, by the colour that no other has. Stars and her arrow twinkle instead.
    bool hasMark(u8 area, u8 kind, u16 condition = 0) const {
        constexpr s16 COLORS_OF_MARKS[] = {32, 16, 64, 48}; // by kind, in line 257
        const auto mark = std::ranges::find_if(mapMarks(), [=](const PageMark& candidate) {
            return candidate.stage == gGameSession->location.stage && candidate.area == area &&
                   candidate.mark.kind == kind && candidate.mark.condition == condition;
        });
        if (mark == mapMarks().end()) {
            ADD_FAILURE() << "the map has no place for it";
            return false;
        }
        u16 colors[16];
        const RECT line = {COLORS_OF_MARKS[kind], 257, 16, 1};
        StoreImage(&line, colors);
        DrawSync(0);
        const MapBox box = mark->box();
        s32 found = 0;
        forEachPixel([&](MapPixel at) {
            if (at.x >= box.low.x && at.x < box.high.x && at.y >= box.low.y && at.y < box.high.y) {
                constexpr size_t BODY = 2;
                found += kind == MENU_MAP_ICON_OBJECTIVE ? pixel(mPage, at) != pixel(mLater, at)
                                                         : pixel(mPage, at) == colors[BODY];
            }
        });
        return found > 10;
    }
    /// Her arrow is the only thing that twinkles on a page without a star.
    MapPixel arrow() const {
        MapPixel sum = {};
        float pixels = 0;
        forEachPixel([&](MapPixel at) {
            if (pixel(mPage, at) != pixel(mLater, at)) {
                sum = {sum.x + at.x, sum.y + at.y};
                pixels++;
            }
        });
        EXPECT_GT(pixels, 20);
        return {sum.x / pixels, sum.y / pixels};
    }

private:
    template <typename Visit> static void forEachPixel(Visit visit) {
        for (float y = MAP_CORNER.y; y != MAP_OTHER_CORNER.y; y++) {
            for (float x = MAP_CORNER.x; x != MAP_OTHER_CORNER.x; x++) {
                visit({x, y});
            }
        }
    }
    static u16 pixel(const std::vector<u16>& picture, MapPixel at) {
        return picture[static_cast<size_t>((MIDDLE_Y + std::lround(at.y)) * WIDTH + MIDDLE_X +
                                           std::lround(at.x))] &
               0x7FFF;
    }

    std::vector<u16> mPage, mLater;
};

/// A room with a door that the story keeps shut, then one with a telephone. On each of their pages there is a
/// room that she never saw; on the second one, her goal.
struct Walk {
    GameLocationKey shut;
    u8 shutTo;
    u16 flag;
    u8 unseen;
    GameLocationKey telephone;
    u8 alsoUnseen;
    Objective goal;
    u8 goalArea;
};
void PrintTo(const Walk& walk, std::ostream* out) {
    *out << "stage " << +walk.shut.stage;
}

constexpr GameLocationKey _room(Stage stage, area::Area area, u8 warp = 1) {
    constexpr u8 NOBODY = 99;
    return placeIn(stage, area, {.warp = warp, .variant = NOBODY});
}
constexpr Walk _gWalks[] = {
    {.shut = _room(STAGE_MERIDANE, area::MeridaneForkedRoad),
     .shutTo = area::MeridaneObservatory,
     .flag = GAME_FLAG_MAP_MARK_MERIDANE_OBSERVATORY,
     .unseen = area::MeridaneObservatory,
     .telephone = _room(STAGE_MERIDANE, area::MeridaneSquare, 2),
     .alsoUnseen = area::MeridaneSanctuary,
     .goal = OBJECTIVE_MERIDANE_CALL_MADE,
     .goalArea = area::MeridaneSecurityRoom},
    {.shut = _room(STAGE_SALTREACH, area::SaltreachBackStreet),
     .shutTo = area::SaltreachDilapidatedHouse,
     .flag = GAME_FLAG_MAP_MARK_BACK_STREET_HOUSE,
     .unseen = area::SaltreachDilapidatedHouse,
     .telephone = _room(STAGE_SALTREACH, area::SaltreachGasStation, 2),
     .alsoUnseen = area::SaltreachSaloonGR,
     .goal = OBJECTIVE_FACTORY_LOOKED_AT,
     .goalArea = area::SaltreachGarage},
    {.shut = _room(STAGE_SALTREACH_NIGHT, area::SaltreachBackStreet),
     .shutTo = area::SaltreachDilapidatedHouse,
     .flag = GAME_FLAG_MAP_MARK_BACK_STREET_HOUSE,
     .unseen = area::SaltreachWarehouse,
     .telephone = _room(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLobby),
     .alsoUnseen = area::SaltreachToilet,
     .goal = OBJECTIVE_NIGHT_MASTER_KEY_TAKEN,
     .goalArea = area::SaltreachMotelLoft},
    {.shut = _room(STAGE_SHELTER, area::ShelterB1ElevatorHall),
     .shutTo = area::ShelterB2Elevator,
     .flag = GAME_FLAG_MAP_MARK_SHELTER_1BB,
     .unseen = area::ShelterB1MainCorridor,
     .telephone = _room(STAGE_SHELTER, area::ShelterB1SterilizationRoom),
     .alsoUnseen = area::ShelterB1Storeroom,
     .goal = OBJECTIVE_B1_ELEVATOR_HALL_REACHED,
     .goalArea = area::ShelterB1PodAccessTunnel},
    {.shut = _room(STAGE_VERDANCE, area::VerdanceNorthPromenade),
     .shutTo = area::VerdanceForestZone,
     .flag = GAME_FLAG_MAP_MARK_NORTH_PROMENADE_FOREST,
     .unseen = area::VerdanceGarden,
     .telephone = _room(STAGE_VERDANCE, area::Shelter1fTent),
     .alsoUnseen = area::Shelter1fBulwark,
     .goal = OBJECTIVE_TENT_REACHED,
     .goalArea = area::Shelter1fParkingGarage},
};

class MapOfStage : public MapPlayed, public testing::WithParamInterface<Walk> {};

TEST_P(MapOfStage, TellsWhatSheHasFound) {
    constexpr Objective NO_STAR = Objective(26);
    const Walk& walk = GetParam();
    mayMissRoomSounds = true;
    startProgramWithBothDiscs();
    newGame();
    gameFlagSetNibble(GAME_FLAG_SHELTER_1F_TENT_ARRIVED, 1);

    ASSERT_TRUE(arrive(walk.shut));
    objectiveSet(NO_STAR);
    ASSERT_TRUE(look());
    EXPECT_FALSE(isHidden(walk.shut.area) || isRed(walk.shut.area));
    EXPECT_TRUE(isHidden(walk.unseen));
    EXPECT_FALSE(hasMark(walk.shut.area, MAP_MARK_OF_DOOR, walk.flag)) << "she hasn't tried it yet";
    constexpr float HALF_ARROW = 6;
    EXPECT_LT(mapDistance(mapOutline(roomOf(walk.shut.area)), arrow()), HALF_ARROW);
    ASSERT_TRUE(lookUp());

    ASSERT_TRUE(isShut(walk.shutTo));
    ASSERT_TRUE(arrive(walk.shut)); // at another door: her arrow covers what is where she stands
    areaSetCurrentMapMark();
    ASSERT_TRUE(look());
    EXPECT_TRUE(hasMark(walk.shut.area, MAP_MARK_OF_DOOR, walk.flag));
    EXPECT_TRUE(isRed(walk.shut.area)) << "somebody is left there";
    ASSERT_TRUE(lookUp());

    ASSERT_TRUE(arrive(walk.telephone));
    objectiveSet(walk.goal);
    ASSERT_TRUE(look());
    EXPECT_TRUE(hasMark(walk.telephone.area, MENU_MAP_ICON_TELEPHONE));
    EXPECT_TRUE(hasMark(walk.goalArea, MENU_MAP_ICON_OBJECTIVE, walk.goal));
    EXPECT_FALSE(isHidden(walk.goalArea)) << "she may see where to go";
    EXPECT_TRUE(isHidden(walk.alsoUnseen));
}

INSTANTIATE_TEST_SUITE_P(Stages, MapOfStage, testing::ValuesIn(_gWalks));

} // namespace
