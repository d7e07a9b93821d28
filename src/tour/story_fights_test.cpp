// The fights of the story, in its order: a simple player with what a first game has by then wins each of them
// within three tries. The great ones have tests of their own beside them. CY_SEED brings other luck.
#include "discmake/games/chronicle.h"
#include "discmake/games/saved_games.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/flow/view_pictures.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/areas.h"
#include "tour/luck_fixture.h"
#include "tour/room_fighter_fixture.h"

#include <string>
#include <sys/wait.h>
#include <unistd.h>

namespace {

using namespace area;

/// What she has found, bought and learned.
struct Outfit {
    // Item ids, not amounts: equip() gives 300 of the rounds and makes a list of ten of the
    // medicine.
    s32 weapon, rounds, armor, medicine;
    u8 healing, combustion; // levels
};
// clang-format off
constexpr Outfit IN_TOWER = {INVENTORY_ITEM_M93R, INVENTORY_ITEM_9MM_PB, INVENTORY_ITEM_LEATHER_JACKET, INVENTORY_ITEM_RECOVERY_1, 1, 0},
                 BY_DAY = {INVENTORY_ITEM_M93R, INVENTORY_ITEM_9MM_PB, INVENTORY_ITEM_PASGT_VEST, INVENTORY_ITEM_RECOVERY_1, 1, 0},
                 IN_HOUSE = {INVENTORY_ITEM_M93R, INVENTORY_ITEM_9MM_HYDRA, INVENTORY_ITEM_PASGT_VEST, INVENTORY_ITEM_RECOVERY_1, 1, 0}, // which lie there
                 BY_NIGHT = {INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_556_RIFLE_ROUND, INVENTORY_ITEM_PASGT_VEST, INVENTORY_ITEM_RECOVERY_1, 1, 0},
                 IN_SHELTER = {INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_556_RIFLE_ROUND, INVENTORY_ITEM_COMBAT_ARMOR, INVENTORY_ITEM_RECOVERY_2, 2, 1},
                 ON_ISLAND = {INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_556_RIFLE_ROUND, INVENTORY_ITEM_TACTICAL_ARMOR, INVENTORY_ITEM_RECOVERY_2, 2, 2};
// clang-format on
constexpr Outfit OUTFITS[] = {IN_TOWER,   IN_TOWER,  BY_DAY,   BY_NIGHT,
                              IN_SHELTER, ON_ISLAND, ON_ISLAND}; // by the story's chapter

// Sixteen posts, 3275 apart, on the sides of a square around the origin. They go round once, from
// the corner (6550, -6550) to (3275, -6550), which lies one step before the first: neighbours in
// the list are neighbours on the ground, and so are its two ends.
constexpr Post ROUND_PAD[] = {{6550, -6550},  {6550, -3275},  {6550, 0},  {6550, 3275},
                              {6550, 6550},   {3275, 6550},   {0, 6550},  {-3275, 6550},
                              {-6550, 6550},  {-6550, 3275},  {-6550, 0}, {-6550, -3275},
                              {-6550, -6550}, {-3275, -6550}, {0, -6550}, {3275, -6550}};

// One row of the table, and the parameter of both suites. Short rows fill name, room and way by
// their position, the longer ones name their members, which C++ wants in the order of declaration.
// So a new member goes behind these three and needs a default.
struct StoryFight {
    const char* name;
    GameLocationKey room;             // without a view: that of its entrance
    std::vector<Post> way = {};       // to where it begins; else she goes up to them
    // A span owns nothing: what it points to has to outlive the row, as the constant ROUND_PAD
    // does.
    std::span<const Post> posts = {}; // where the plan alone doesn't tell them
    s32 keepsAway = 1500;
    // Counted from her health when meet() is done. A row with 0 is left out of FightsThatHurt; the
    // test of winning doesn't look at it.
    s32 hurts = 0;     // at least, her who only stands there
    s32 worstBlow = 0; // with no more than that left she heals, too
    bool areSummoned = false;
    // Not owned either: it points to one of the constants above.
    const Outfit* outfit = nullptr; // else the chapter's
};
// GoogleTest finds this by the type of its argument, so it has to stand in the same namespace as
// StoryFight. Without it a failure would show the bare bytes of the row.
void PrintTo(const StoryFight& fight, std::ostream* out) {
    *out << fight.name;
}

constexpr s32 GRIP = 80; // of a cloaked golem: it kills who has lost half of her health

// Rows give these by position: {3, 2, 3} is warp 3, variant 2, room state 3. What is left out
// stays 1, so {3, 3} has room state 1, and no braces at all mean 1, 1, 1.
struct Entrance {
    u8 warp = 1, variant = 1, roomState = 1;
};
// The view 0 only holds the place until byEntrance() puts in the right one. The members go over by
// name because placeIn() has them in another order than Entrance.
constexpr GameLocationKey _in(Stage stage, Area room, const Entrance& by) {
    return placeIn(stage, room,
                   {.view = 0, .roomState = by.roomState, .warp = by.warp, .variant = by.variant});
}
constexpr GameLocationKey _tower(Area room, const Entrance& by = {}) {
    return _in(STAGE_MERIDANE, room, by);
}
constexpr GameLocationKey _day(Area room, const Entrance& by = {}) {
    return _in(STAGE_SALTREACH, room, by);
}
constexpr GameLocationKey _night(Area room, const Entrance& by = {}) {
    return _in(STAGE_SALTREACH_NIGHT, room, by);
}
constexpr GameLocationKey _shelter(Area room, const Entrance& by = {}) {
    return _in(STAGE_SHELTER, room, by);
}
// The stage is not to be told from the room's name: SixthCorridor, Gate and Airlock are rooms of
// the shelter by name, yet they belong to STAGE_VERDANCE here, while AccessTunnel is in
// STAGE_SHELTER.
constexpr GameLocationKey _island(Area room, const Entrance& by = {}) {
    return _in(STAGE_VERDANCE, room, by);
}

// clang-format off
const StoryFight _gFights[] = {
    {"SoldierOnPatio", _tower(MeridanePatio), {{-3250, 200}}},
    {.name = "Cafeteria", .room = _tower(MeridaneCafeteria), .way = {{-1900, 0}}, .hurts = 15},
    {"AmbushOnPatio", _tower(MeridanePatio, {3, 2, 3}), {{-1500, 200}}},
    {"ForkedRoad", _tower(MeridaneForkedRoad, {3, 3})},
    {"Fountain", _tower(MeridaneFountain, {3, 2})},
    {"Observatory", _tower(MeridaneObservatory, {4, 1})},
    {"Promenade", _tower(MeridanePromenade, {4, 1})},
    {"RoofGarden", _tower(MeridaneRoofGarden, {2, 1})},
    {"Hallway", _tower(MeridaneHallway)},
    {"HallwayAgain", _tower(MeridaneHallway, {3, 4})},
    {"FountainAgain", _tower(MeridaneFountain, {1, 7, 2})},
    {"PatioAgain", _tower(MeridanePatio, {3, 4, 3})},
    {"AmbushOnForkedRoad", _tower(MeridaneForkedRoad, {1, 4, 2}), {{-2000, 0}}},
    {"BatsInObservatory", _tower(MeridaneObservatory, {2, 3})},
    {"PromenadeAgain", _tower(MeridanePromenade, {1, 8, 2})},
    {"FireEscape", _tower(MeridaneFireEscape)},
    {.name = "Ostrane", .room = _tower(MeridaneHelicopterLandingPad), .way = {{3000, -6600}, {6600, -6500}, {6600, -3300}},
     .posts = ROUND_PAD, .keepsAway = 2500 /* as far as his sword reaches */, .hurts = 60},
    {"MainStreet", _day(SaltreachMainStreet), {{-2300, -3500}, {-2300, -1800}}},
    {"WaterTower", _day(SaltreachWaterTower), {{-700, -4498}}},
    {"Breezeway", _day(SaltreachBreezeway), {{16500, 1500}}},
    {"Garage", _day(SaltreachGarage, {2, 3})},
    {"UnderpassByDay", _day(SaltreachUnderpass, {1, 1, 3}), {{16500, -3800}}},
    {"BackStreet", _day(SaltreachBackStreet)},
    {.name = "DilapidatedHouse", .room = _day(SaltreachDilapidatedHouse), .way = {{-5000, -300}, {-4600, -2200}, {-3000, -2200}},
     .keepsAway = 2300 /* farther away it has to leap */, .hurts = 60, .outfit = &IN_HOUSE},
    {"BackStreetByNight", _night(SaltreachBackStreet, {3, 1})},
    {"UnderpassByNight", _night(SaltreachUnderpass, {2, 2, 3})},
    {"BurningCar", _night(SaltreachGasStation, {3, 1}), {{7500, -3000}, {9500, -3000}}},
    {"DrivewayByNight", _night(SaltreachDriveway)},
    {"JunkYard", _night(SaltreachJunkYard, {1, 1, 2}), {{14595, 2435}}},
    {"CarParkByNight", _night(SaltreachParkingLot, {1, 3}), {{-1200, 500}, {900, 500}}},
    {"GasStationAgain", _night(SaltreachGasStation, {2, 2, 2})},
    {"JunkYardAgain", _night(SaltreachJunkYard, {1, 4, 2})},
    {"DrivewayAgain", _night(SaltreachDriveway, {3, 3})},
    {"MainStreetBurns", _night(SaltreachMainStreet, {3, 3})},
    {"CarParkAgain", _night(SaltreachParkingLot, {5, 4, 2})},
    {"WaterTowerByNight", _night(SaltreachWaterTower, {2, 2})},
    {"JunkYardAtLast", _night(SaltreachJunkYard, {1, 2, 2})},
    {"WaterHole", _night(SaltreachWaterHole, {2, 2, 2})},
    {"GeneralStoreByNight", _night(SaltreachGeneralStore, {1, 3})},
    {"GarageByNight", _night(SaltreachGarage, {2, 1})},
    {"MinesEntrance", _shelter(MineTunnelEntrance)},
    {"MinesTunnel", _shelter(MineTunnel), {{13737, 1200}, {11500, 1500}}},
    {"SecretPassage", _shelter(MineSecretPassage)},
    {"FirstHall", _shelter(ShelterB1ElevatorHall)},
    {"SouthWalkway", _shelter(ShelterB1SouthMaintenanceWalkway)},
    {"Storeroom", _shelter(ShelterB1Storeroom)},
    {"NorthWalkway", _shelter(ShelterB1NorthMaintenanceWalkway)},
    {"SleepingQuarters", _shelter(ShelterB1SleepingQuarters)},
    {"MainCorridor", _shelter(ShelterB1MainCorridor, {5, 1})},
    {"PodsBelow", _shelter(ShelterB2PodAccessTunnel, {3, 1})},
    {"SecondCorridor", _shelter(ShelterB2MainCorridor, {6, 1})},
    {"BreedingRoom", _shelter(ShelterB2BreedingRoom)},
    {"BreedingRoomAgain", _shelter(ShelterB2BreedingRoom, {2, 2})},
    {"Reservoir", _shelter(ShelterB4Reservoir)},
    {"LowerSewer", _shelter(ShelterB4LowerSewer, {2, 2})},
    {"WaterSupply", _shelter(ShelterB4WaterSupply)},
    {"ThirdHall", _shelter(ShelterB3ElevatorHall, {2, 1})},
    {"SecondHall", _shelter(ShelterB2ElevatorHall, {2, 1})},
    {"SecondCorridorAgain", _shelter(ShelterB2MainCorridor, {1, 3})},
    {"BreedingRoomAtLast", _shelter(ShelterB2BreedingRoom, {1, 3})},
    {"SecondNorthWalkway", _shelter(ShelterB2NorthMaintenanceWalkway, {2, 3})},
    {"SepticTank", _shelter(ShelterB2SepticTank, {1, 3})},
    {"PodsBelowAgain", _shelter(ShelterB2PodAccessTunnel, {1, 3})},
    {.name = "IncineratorsWaves", .room = _shelter(ShelterB3GarbageIncinerator, {3, 2, 4}), .way = {{2500, -2500}}, .hurts = 40, .areSummoned = true},
    {"NorthPromenade", _island(VerdanceNorthPromenade), {{11200, 5000}}},
    {"Savanna", _island(VerdanceSavannaZone), {{600, -3900}}},
    {"SouthPromenade", _island(VerdanceSouthPromenade, {2, 4})},
    {"WoodsAgain", _island(VerdanceWoodlandPath, {2, 2}), {{3755, -2366}, {3442, 5625}}},
    {"Pavilion", _island(VerdancePavilion, {1, 3})},
    {"LakesBridge", _island(VerdanceBridge, {1, 3})},
    {"SubmarineTunnel", _island(VerdanceSubmarineTunnel, {2, 2})},
    {"ForestAgain", _island(VerdanceForestZone, {3, 3}), {{9033, -216}}},
    {"SixthCorridor", _island(ShelterB6Corridor)},
    {"SecondHallAgain", _shelter(ShelterB2ElevatorHall, {1, 3})},
    {"FirstHallAgain", _shelter(ShelterB1ElevatorHall, {3, 2})},
    {"SouthWalkwayAgain", _shelter(ShelterB1SouthMaintenanceWalkway, {1, 2})},
    {"StoreroomAgain", _shelter(ShelterB1Storeroom, {1, 2})},
    {"NorthWalkwayAgain", _shelter(ShelterB1NorthMaintenanceWalkway, {1, 3})},
    {"SleepingQuartersAgain", _shelter(ShelterB1SleepingQuarters, {1, 2})},
    {"MainCorridorAgain", _shelter(ShelterB1MainCorridor, {5, 2})},
    {"TransferTunnel", _shelter(ShelterB1TransferTunnel)},
    {"Gate", _island(Shelter1fVehicularAirlock)},
    {.name = "Airlock", .room = _island(Shelter1fAirlock, {2, 11}), .worstBlow = GRIP},
    {.name = "AccessTunnel", .room = _shelter(ShelterB1AccessTunnel, {2, 21}), .worstBlow = GRIP},
    {"PodsAbove", _shelter(ShelterB1PodAccessTunnel, {1, 21})},
    {"PodsBelowAtLast", _shelter(ShelterB2PodAccessTunnel, {3, 21, 2})},
};
// clang-format on

class StoryFights : public RoomFighter, public testing::WithParamInterface<StoryFight> {
protected:
    // GoogleTest knows the parameter before it makes the fixture, so it may be asked for here
    // already. The setting has to stand before meet() looks for enemies.
    StoryFights() { countsSummoned = GetParam().areSummoned; }
    // Taken back, so that the one row with summoned foes doesn't leave its setting to the test
    // that comes next.
    ~StoryFights() override { countsSummoned = false; }

    /// As the story comes there for the first time; past all scenes.
    void meet(const StoryFight& fight) {
        skips = true;
        const GameLocationKey there = byEntrance(fight.room);
        startProgramWithBothDiscs();
        newGame();
        // Only the place is given; the story before it is looked up by that. The facts go into the
        // game that newGame() has just begun, and they have to be told before the next line, which
        // reads the chapter from the flags.
        std::ranges::for_each(storyBefore({.card = "", .name = "", .location = there}).facts, chronicleTell);
        // The chapter is the index, so it has to be 0 to 6: chapter 3 gives BY_NIGHT with its
        // rifle, 5 and 6 both give ON_ISLAND.
        equip(fight.outfit ? *fight.outfit : OUTFITS[gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER)]);
        // equip() has only queued the loading. These frames without a button let it go on before
        // her actor gets the equipment back.
        hold(0, 30); // her weapon's model and sounds
        playerActorRestoreEquipment();
        enter(there);
        // A battle alone isn't enough: while a script still runs she can't act, and without an
        // enemy there is nobody to fight. The waits and loops below ask this again and again,
        // since a fight may begin at any of these steps.
        const auto isFighting = [] { return isInBattle() && !evsIsScriptRunning() && nearestEnemy(); };
        // Some fights begin as she enters, before she may take a step. Then both loops below are
        // left out.
        ASSERT_TRUE(goOnUntil([=] { return mayWalk() || isFighting(); }));
        // Asked before each corner, so the rest of the way is dropped once they have noticed her.
        // Without a way nothing happens here.
        for (size_t corner = 0; corner != fight.way.size() && !isFighting(); corner++) {
            walkTo(fight.way[corner]);
        }
        // For foes who stand far off and haven't noticed her. While the nearest is more than 3000
        // away she goes up to within 1500 of it, then waits until she may walk again or is
        // attacked. The nearest is looked up anew each time, as it may be another by then. After
        // 20 steps she gives up, and the check below decides.
        constexpr s32 STEPS = 20, SEES_FROM = 3000;
        for (s32 steps = 0; steps != STEPS && !isFighting() && nearestEnemy() &&
                            groundDistanceToHer(rootOf(nearestEnemy()->task)) > SEES_FROM;
             steps++) {
            goNearer(nearestEnemy(), SEES_FROM / 2);
            goOnUntil([=] { return mayWalk() || isFighting(); });
        }
        // With a way the battle has to be on by now. Without one it is enough that there is an
        // enemy and that she may walk.
        const bool beginsThere = !fight.way.empty(); // else they may not have noticed her yet
        ASSERT_TRUE(goOnUntil([=] { return isFighting() || (!beginsThere && nearestEnemy() && mayWalk()); }))
            << situation();
    }

    // An ASSERT in meet() leaves only meet(), so its failure has to be passed on here, else she
    // would fight in a room that she hasn't reached. A lost fight is noted with EXPECT, and the
    // function returns as after a won one.
    void fightOnce() {
        ASSERT_NO_FATAL_FAILURE(meet(GetParam()));
        posts = GetParam().posts;
        keepsAway = GetParam().keepsAway;
        worstBlow = GetParam().worstBlow;
        EXPECT_TRUE(winsFight()) << medicines.size() << " medicines left, " << enemies().size() << " foes, "
                                 << situation();
    }

private:
    // An entry with the warp's number comes first, then a door that has this number as its entry,
    // and if the plan knows neither, view 1. The room is a copy: the table keeps its view 0.
    static GameLocationKey byEntrance(GameLocationKey room) {
        const RoomPlan& plan = roomPlanOf(room.stage, room.area);
        const auto door = std::ranges::find(plan.doors, room.warp, &PlanDoor::entry);
        const auto entry = std::ranges::find(plan.entries, room.warp, &PlanEntry::number);
        room.view = entry != plan.entries.end() ? entry->view : door != plan.doors.end() ? door->view : u8{1};
        return room;
    }
    // The order counts. The equipment comes off her actor and the bag is emptied, then the status
    // forgets weapon and armor, so that it names nothing she no longer carries. Only what has been
    // given can be equipped from the bag, and only then can the weapon be loaded from the rounds
    // there. meet() gives her actor the equipment back later.
    void equip(const Outfit& outfit) {
        constexpr s32 ROUNDS = 300, MEDICINES = 10;
        playerActorRemoveEquipment();
        inventoryClearItems(inventoryCarriedRange());
        gPlayerStatus.weapon = gPlayerStatus.armor = 0;
        inventoryGiveItem(inventoryCarriedRange(), outfit.armor, 1);
        inventoryGiveItem(inventoryCarriedRange(), outfit.weapon, 1);
        inventoryGiveItem(inventoryCarriedRange(), outfit.rounds, ROUNDS);
        equipmentEquipCarriedArmor(outfit.armor);
        equipmentEquipCarriedWeapon(outfit.weapon);
        equipmentLoadWeaponConsumable(inventoryCarriedRange(), outfit.weapon, outfit.rounds,
                                      EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
        loadingEnqueueEquippedWeaponResources();
        // This points into the game's own table, so the two levels are changed in place; the
        // others stay as the story before has left them.
        u8* const levels = attachmentGetLearnedLevels();
        levels[ATTACHMENT_INDEX_HEALING] = outfit.healing;
        levels[ATTACHMENT_INDEX_COMBUSTION] = outfit.combustion;
        // First the new maximum, then the filling: the other way round she would be filled up to
        // the old one.
        equipmentRecalculateMaxMp();
        equipmentRestoreHpMp();
        // Lists of the fixture: unlike weapon, armor and rounds, neither these nor the medicines
        // are put into her bag here. A lost fight tells how many medicines are left.
        remedies = {INVENTORY_ITEM_STIM,       INVENTORY_ITEM_STIM,       INVENTORY_ITEM_PENICILLIN,
                    INVENTORY_ITEM_PENICILLIN, INVENTORY_ITEM_MP_BOOST_1, INVENTORY_ITEM_MP_BOOST_1};
        medicines.assign(MEDICINES, outfit.medicine);
    }
};
// A suite of its own, because GoogleTest runs each test of a suite with every parameter of that
// suite: in StoryFights the test below would also get the rows without hurts.
class FightsThatHurt : public StoryFights {};

// Leaves four of the rows: Cafeteria with 15, Ostrane and DilapidatedHouse with 60 each,
// IncineratorsWaves with 40.
std::vector<StoryFight> _fightsThatHurt() {
    std::vector<StoryFight> fights(std::begin(_gFights), std::end(_gFights));
    std::erase_if(fights, [](const StoryFight& fight) { return fight.hurts == 0; });
    return fights;
}
// GoogleTest wants letters, digits and underscores here, and no name twice in a suite. So a room
// that comes again needs another name, like FountainAgain.
std::string _nameOf(const testing::TestParamInfo<StoryFight>& fight) {
    return fight.param.name;
}

} // namespace

/// Each try is a game of its own, with other luck.
TEST_P(StoryFights, AreWonWithinThreeTries) {
    constexpr u32 TRIES = 3;
    // The tries count up from here: 1, 2 and 3 if nothing is told, 7, 8 and 9 with CY_SEED=7.
    const u32 luck = toldSeed(1);
    for (u32 tried = 0; tried != TRIES; tried++) {
        // The program is started only in the child. So each try begins in a process where no game
        // has run yet, and nothing of a lost one is left in the game's globals.
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            envSet("CY_SEED", std::to_string(luck + tried).c_str());
            fightOnce();
            // Reached after a failed ASSERT in fightOnce(), too. The child has to end here, else
            // it would go on with the loop and fork tries of its own.
            endPlayedProcess();
        }
        int status = -1;
        // Zero means that the child has ended by itself with code 0. A crash or a signal gives
        // another status and so counts as a lost try, after which the next one is played.
        if (waitpid(child, &status, 0) == child && status == 0) {
            return;
        }
    }
    // Failures in the children are counted in the children alone. This one is what makes the test
    // fail here, and only after the third try.
    ADD_FAILURE() << "she has lost each time";
}
INSTANTIATE_TEST_SUITE_P(All, StoryFights, testing::ValuesIn(_gFights), _nameOf);

TEST_P(FightsThatHurt, HerWhoOnlyStandsThere) {
    constexpr s32 FRAMES = 5400; // who has lost her from sight takes its time
    ASSERT_NO_FATAL_FAILURE(meet(GetParam()));
    // Reckoned after meet(), which has filled her health and may have cost her some on the way.
    // With 100 left and hurts at 15 the wait ends at 85 or below; she presses nothing meanwhile.
    const s32 left = gPlayerStatus.hp - GetParam().hurts;
    EXPECT_TRUE(holdUntil(
        0, [left] { return gPlayerStatus.hp <= left; }, FRAMES));
}
INSTANTIATE_TEST_SUITE_P(All, FightsThatHurt, testing::ValuesIn(_fightsThatHurt()), _nameOf);
