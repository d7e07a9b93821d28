// The fights of the story: a simple player who keeps her distance and heals in time wins each of them.
#include "gameplay/combat/combat.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/areas.h"
#include "tour/fighter_fixture.h"

namespace {

constexpr Post ON_PATIO[] = {{-300, -350}, {-2000, 0}, {-4300, 0}, {-6800, -350}};
constexpr Post IN_CAFETERIA[] = {{0, 1200}, {2800, 1200}, {2800, -700}, {0, -700}};
constexpr Post AT_FOUNTAIN[] = {{400, -2500}, {5000, -2500}, {5000, -3900}, {400, -3900}};
constexpr Post IN_HALLWAY[] = {{-4300, 0}, {-1500, 0}, {1500, 0}, {4000, 0}};
constexpr Post ON_ROAD[] = {{-3500, 1500}, {3500, 1500}, {3500, -900}, {-3500, -900}};
constexpr Post IN_OBSERVATORY[] = {{-2000, -2000}, {700, -2300}, {700, -4800}, {-2000, -4800}};
constexpr Post BEHIND_TELESCOPE[] = {{-2000, -8000}, {700, -8000}, {700, -10500}, {-2000, -10500}};
constexpr Post ON_PROMENADE[] = {{-700, 5000}, {-700, 2000}, {-700, -1000}, {-700, -4000}};
constexpr Post ON_ROOF[] = {{-6000, -8500}, {-6600, -6500}, {-7800, -4700}, {-5700, -4700}, {-5500, -6500}};
constexpr Post ON_STAIRS[] = {{-65, 1350}, {3000, 1350}};
constexpr Post ROUND_PAD[] = {{6550, -6550},  {6550, -3275},  {6550, 0},  {6550, 3275},
                              {6550, 6550},   {3275, 6550},   {0, 6550},  {-3275, 6550},
                              {-6550, 6550},  {-6550, 3275},  {-6550, 0}, {-6550, -3275},
                              {-6550, -6550}, {-3275, -6550}, {0, -6550}, {3275, -6550}};
constexpr Post IN_INCINERATOR[] = {{1500, -2500}, {4500, -2500}, {7500, -2500}};
constexpr Post AMONG_ROSES[] = {{11200, 1500}, {11200, 5000}, {11200, 8500}, {11200, 11000}};
constexpr Post IN_SAVANNA[] = {{0, -1000}, {600, -3900}, {2600, -6200}};
// The desert
constexpr Post ON_MAIN_STREET[] = {{-800, -3000}, {-800, 500},   {-800, 4000}, {-800, 7500},
                                   {-4300, 7500}, {-4300, 4000}, {-4300, 500}, {-4300, -3000}};
constexpr Post IN_HOUSE[] = {{-2800, 700}, {-2800, -2200}, {-600, -2200},
                             {900, -2200}, {900, 700},     {-600, 700}};
constexpr Post IN_UNDERPASS[] = {{16500, -1500}, {16500, -4500}, {16500, -8600}, {12000, -8600},
                                 {8000, -8600},  {12000, -8600}, {16500, -8600}, {16500, -4500}};
constexpr Post AT_PUMPS[] = {{7000, -4500},  {10000, -4500}, {12500, -4800},
                             {12000, -1800}, {9000, -1800},  {6500, -2000}};
constexpr Post IN_CAR_PARK[] = {{-3200, 900}, {-1200, 500}, {1500, 500}, {5000, 500},
                                {5200, 3000}, {2500, 3000}, {-700, 3000}};

struct StoryFight {
    const char* name;
    GameLocationKey room;
    std::span<const Post> posts;
    std::vector<Post> way; // to where it begins, when they aren't there yet
    std::vector<std::pair<s32, s32>> flags;
    s32 keepsAway = 1500;
    s32 hurts = 0;             // at least, her who only stands there
    const char* kit = nullptr; // the saved game that has what she carries by then
    bool areSummoned = false;
};
void PrintTo(const StoryFight& fight, std::ostream* out) {
    *out << fight.name;
}
constexpr GameLocationKey _in(area::Area area, const PlaceInRoom& place = {}) {
    return placeIn(STAGE_MERIDANE, area, place);
}
constexpr GameLocationKey _onIsland(area::Area area, const PlaceInRoom& place = {}) {
    return placeIn(STAGE_VERDANCE, area, place);
}
constexpr const char* ISLAND_KIT = "the garden";
const StoryFight _gFights[] = {
    {.name = "SoldierOnPatio",
     .room = _in(area::MeridanePatio),
     .posts = ON_PATIO,
     .way = {{-3250, 200}},
     .flags = {{GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 1}}},
    {.name = "Cafeteria",
     .room = _in(area::MeridaneCafeteria, {.view = 2}),
     .posts = IN_CAFETERIA,
     .way = {{-1900, 0}},
     .flags = {{GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 1}},
     .hurts = 15},
    {.name = "AmbushOnPatio",
     .room = _in(area::MeridanePatio, {.roomState = 3, .warp = 3, .variant = 2}),
     .posts = ON_PATIO,
     .way = {{-1500, 200}},
     .flags = {{GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 2},
               {GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 4},
               {GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 3}}},
    {.name = "ForkedRoad",
     .room = _in(area::MeridaneForkedRoad, {.warp = 3, .variant = 3}),
     .posts = ON_ROAD},
    {.name = "Fountain",
     .room = _in(area::MeridaneFountain, {.view = 5, .warp = 3, .variant = 2}),
     .posts = AT_FOUNTAIN},
    {.name = "Hallway", .room = _in(area::MeridaneHallway), .posts = IN_HALLWAY},
    {.name = "Observatory",
     .room = _in(area::MeridaneObservatory, {.view = 2, .warp = 4}),
     .posts = IN_OBSERVATORY},
    {.name = "Promenade",
     .room = _in(area::MeridanePromenade, {.view = 2, .warp = 4}),
     .posts = ON_PROMENADE},
    {.name = "RoofGarden",
     .room = _in(area::MeridaneRoofGarden, {.warp = 2}),
     .posts = ON_ROOF,
     .way = {{-5900, -5200}, {-5900, -6600}},
     .flags = {{GAME_FLAG_MERIDANE_ROOF_GARDEN_ENEMY_DROP_STATE, 1},
               {GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT, 1}}},
    {.name = "FountainAgain",
     .room = _in(area::MeridaneFountain, {.roomState = 2, .variant = 7}),
     .posts = AT_FOUNTAIN},
    {.name = "PatioAgain",
     .room = _in(area::MeridanePatio, {.roomState = 3, .warp = 3, .variant = 4}),
     .posts = ON_PATIO,
     .flags = {{GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 4}}},
    {.name = "AmbushOnForkedRoad",
     .room = _in(area::MeridaneForkedRoad, {.roomState = 2, .variant = 4}),
     .posts = ON_ROAD,
     .way = {{-2000, 0}},
     .flags = {{GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 3}}},
    {.name = "BatsInObservatory",
     .room = _in(area::MeridaneObservatory, {.view = 3, .warp = 2, .variant = 3}),
     .posts = BEHIND_TELESCOPE},
    {.name = "PromenadeAgain",
     .room = _in(area::MeridanePromenade, {.view = 2, .roomState = 2, .variant = 8}),
     .posts = ON_PROMENADE},
    {.name = "FireEscape", .room = _in(area::MeridaneFireEscape, {.view = 6}), .posts = ON_STAIRS},
    {.name = "Ostrane",
     .room = _in(area::MeridaneHelicopterLandingPad, {.view = 2}),
     .posts = ROUND_PAD,
     .way = {{3000, -6600}, {6600, -6500}, {6600, -3300}},
     .keepsAway = 2500, // as far as his sword reaches
     .hurts = 60},
    {.name = "IncineratorsWaves",
     .room = placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator,
                     {.view = 2, .roomState = 4, .warp = 3, .variant = 2}),
     .posts = IN_INCINERATOR,
     .way = {{2500, -2500}},
     .hurts = 40,
     .areSummoned = true},
    {.name = "NorthPromenade",
     .room = _onIsland(area::VerdanceNorthPromenade, {.view = 2}),
     .posts = AMONG_ROSES,
     .way = {{11200, 5000}},
     .kit = ISLAND_KIT},
    {.name = "Savanna",
     .room = _onIsland(area::VerdanceSavannaZone, {.view = 2}),
     .posts = IN_SAVANNA,
     .way = {{600, -3900}},
     .kit = ISLAND_KIT},
    {.name = "MainStreet",
     .room = placeIn(STAGE_SALTREACH, area::SaltreachMainStreet, {.view = 2}),
     .posts = ON_MAIN_STREET,
     .way = {{-2300, -3500}, {-2300, -1800}}},
    {.name = "UnderpassByDay",
     .room = placeIn(STAGE_SALTREACH, area::SaltreachUnderpass, {.view = 2, .roomState = 5}),
     .posts = IN_UNDERPASS,
     .way = {{16500, -3800}},
     .flags = {{GAME_FLAG_UNDERPASS_SWITCH_1, 1}},
     .keepsAway = 1100},
    {.name = "DilapidatedHouse",
     .room = placeIn(STAGE_SALTREACH, area::SaltreachDilapidatedHouse, {.view = 2}),
     .posts = IN_HOUSE,
     .way = {{-5000, -300}, {-4600, -2200}, {-3000, -2200}},
     .keepsAway = 2300, // farther away it has to leap
     .hurts = 60,
     .kit = "the dilapidated house"},
    {.name = "BurningCar",
     .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGasStation, {.view = 3, .warp = 3}),
     .posts = AT_PUMPS,
     .way = {{7500, -3000}, {9500, -3000}},
     .flags = {{GAME_FLAG_STORY_CHAPTER, 3}, {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT}}},
    {.name = "CarParkByNight",
     .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachParkingLot, {.view = 2, .variant = 3}),
     .posts = IN_CAR_PARK,
     .way = {{-1200, 500}, {900, 500}},
     .flags = {{GAME_FLAG_STORY_CHAPTER, 3}}},
};

class StoryFights : public Fighter, public testing::WithParamInterface<StoryFight> {
protected:
    StoryFights() { countsSummoned = GetParam().areSummoned; }
    ~StoryFights() override { countsSummoned = false; }

    /// What lies on her way to the tower's top.
    void equip() {
        constexpr s32 ROUNDS = 300;
        inventoryGiveItem(inventoryCarriedRange(), INVENTORY_ITEM_TACTICAL_ARMOR, 1);
        equipmentEquipCarriedArmor(INVENTORY_ITEM_TACTICAL_ARMOR);
        inventoryGiveItem(inventoryCarriedRange(), INVENTORY_ITEM_9MM_PB, ROUNDS);
        medicines = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_RECOVERY_2,
                     INVENTORY_ITEM_RECOVERY_2};
        equipmentRestoreHpMp();
    }
    /// However it begins: past all scenes.
    void meet(const StoryFight& fight) {
        skips = true;
        if (fight.kit) {
            ASSERT_TRUE(continueGame(fight.kit));
            medicines = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_3,
                         INVENTORY_ITEM_RECOVERY_3};
        } else {
            startProgramWithBothDiscs();
            newGame();
            equip();
        }
        for (const auto& [flag, value] : fight.flags) {
            gameFlagSetNibble(flag, value);
        }
        enter(fight.room);
        ASSERT_TRUE(goOnUntil([] { return mayWalk() || sceneIsBattleActive(); }));
        for (const auto& [x, z] : fight.way) {
            goTo(x, z);
        }
        ASSERT_TRUE(goOnUntil(
            [&fight] { return !evsIsScriptRunning() && (sceneIsBattleActive() || fight.way.empty()); }));
        ASSERT_TRUE(nearestEnemy());
    }
};
class FightsThatHurt : public StoryFights {};

std::vector<StoryFight> _fightsThatHurt() {
    std::vector<StoryFight> fights(std::begin(_gFights), std::end(_gFights));
    std::erase_if(fights, [](const StoryFight& fight) { return fight.hurts == 0; });
    return fights;
}
std::string _nameOf(const testing::TestParamInfo<StoryFight>& fight) {
    return fight.param.name;
}

} // namespace

TEST_P(StoryFights, AreWonBySomebodyWhoKeepsHerDistance) {
    ASSERT_NO_FATAL_FAILURE(meet(GetParam()));
    posts = GetParam().posts;
    keepsAway = GetParam().keepsAway;
    EXPECT_TRUE(winsFight()) << gPlayerStatus.hp << " hit points left, " << medicines.size() << " medicines, "
                             << enemies().size() << " foes";
}
INSTANTIATE_TEST_SUITE_P(All, StoryFights, testing::ValuesIn(_gFights), _nameOf);

TEST_P(FightsThatHurt, HerWhoOnlyStandsThere) {
    constexpr s32 FRAMES = 5400; // who has lost her from sight takes its time
    ASSERT_NO_FATAL_FAILURE(meet(GetParam()));
    const s32 left = gPlayerStatus.hp - GetParam().hurts;
    EXPECT_TRUE(holdUntil(
        0, [left] { return gPlayerStatus.hp <= left; }, FRAMES));
}
INSTANTIATE_TEST_SUITE_P(All, FightsThatHurt, testing::ValuesIn(_fightsThatHurt()), _nameOf);
