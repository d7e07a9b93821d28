// Who flees from a stalker by a door finds it again, far from that door. And our saved games have what it
// takes to beat zebra stalkers where they live; the others' fights stand beside them.
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/fighter_fixture.h"

#include <cctype>

namespace {

// Plays stalker fights through the whole game, in two suites that run once for each row of their
// tables. StalkerFights starts a new game, enters a room by each of its doors, flees by the same
// door and comes in again, and then checks how many stalkers there are and how far off.
// ZebraFights continues a saved game, walks to where the stalkers wake, waits for the battle and
// fights it from a list of posts. Both work through the Fighter fixture, which holds the buttons
// and knows where the heroine stands.
struct StalkerFight {
    const char* name;
    GameLocationKey room;
    std::vector<u8> ways; // in, and out again
    size_t stalkers = 1;
    std::vector<s32> flags = {};
};
void PrintTo(const StalkerFight& fight, std::ostream* out) {
    *out << fight.name;
}

const StalkerFight _gFights[] = {
    {.name = "UnderpassByDay",
     .room = placeIn(STAGE_SALTREACH, area::SaltreachUnderpass, {.view = 2, .roomState = 3}),
     .ways = {1, 2, 3},
     .flags = {GAME_FLAG_UNDERPASS_EVENT_SEEN}},
    {.name = "UnderpassByNight",
     .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachUnderpass, {.view = 2, .roomState = 3}),
     .ways = {1, 2, 3},
     .flags = {GAME_FLAG_UNDERPASS_EVENT_SEEN}},
    {.name = "WaterHole",
     .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole),
     .ways = {1, 2},
     .flags = {GAME_FLAG_NIGHT_WATER_HOLE_STALKER_SEEN}},
    {.name = "ElevatorHall",
     .room = placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.variant = 2}),
     .ways = {1, 2, 4},
     .stalkers = 2,
     .flags = {GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED}},
    {.name = "WaterTower",
     .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterTower, {.variant = 2}),
     .ways = {2, 3, 4},
     .stalkers = 3,
     .flags = {GAME_FLAG_KITCHEN_WATER_TOWER_DOOR_UNLOCKED}},
    {.name = "SecretPassage",
     .room = placeIn(STAGE_SHELTER, area::MineSecretPassage, {.view = 2}),
     .ways = {1, 2},
     .flags = {GAME_FLAG_MINE_SECRET_PASSAGE_INTRO_SEEN}},
};

class StalkerFights : public Fighter, public testing::WithParamInterface<StalkerFight> {
protected:
    // Gives INT32_MAX when there are no enemies, which passes for far away, so a test has to check
    // their number as well.
    static s32 nearest() {
        s32 distance = INT32_MAX;
        for (const Enemy* const enemy : enemies()) {
            distance = std::min(distance, groundDistanceTo(rootOf(enemy->task), {place()[0], 0, place()[2]}));
        }
        return distance;
    }
    void comeIn(u8 way) {
        GameLocationKey room = GetParam().room;
        room.warp = way;
        enter(room);
        // Half of the 4096 units in a full turn: if she comes in facing 1024, the door is at 3072.
        // It is read before any frames pass, while she still faces straight away from the door.
        mBack = actor().rotation.vy + 2048;
        hold(0, 20);
    }
    /// The door is behind her. Another room shows its first view.
    bool flees() {
        // Ten presses that each wait up to 110 frames make 1100 frames at most before the flight
        // counts as failed.
        constexpr s32 PRESSES = 10, LOADS_FRAMES = 110;
        sceneEngageBattle();
        hold(0, 10);
        pressUntil(PAD_CROSS, [] { return !capIsBusy(); }); // what she says of the niche
        press(PAD_CIRCLE);
        bool isAway = false;
        // While a door's question holds her she can't turn, so isHeld() is asked first and
        // turnTo() is left out. If she is free but can't be turned to the door, the loop ends and
        // the flight fails.
        for (s32 i = 0; i != PRESSES && !isAway && (isHeld() || turnTo(mBack)); i++) {
            press(PAD_CROSS);
            isAway = holdUntil(
                0, [] { return gGameSession->viewReady != 0; }, LOADS_FRAMES);
        }
        return isAway;
    }

private:
    /// A door asks, or lets her through.
    static bool isHeld() { return actor().mode == GAME_ACTOR_MODE_SCRIPTED; }

    s32 mBack = 0;
};

struct ZebraFight {
    const char* savedGame;
    std::vector<Post> posts;
    Post to; // where they wake
};
void PrintTo(const ZebraFight& fight, std::ostream* out) {
    *out << fight.savedGame;
}
// Each list of posts ends one stretch away from where it begins, so it can be walked round and
// round. The hall goes from -9000 to 9000 and back to -6000; the water tower's eight posts make a
// ring.
const ZebraFight _gZebraFights[] = {
    {"the first basement's hall",
     {{-9000, 0},
      {-6000, 0},
      {-3000, 0},
      {0, 0},
      {3000, 0},
      {6000, 0},
      {9000, 0},
      {6000, 0},
      {3000, 0},
      {0, 0},
      {-3000, 0},
      {-6000, 0}},
     {-3000, 0}},
    {"water hole by night",
     {{23000, -3000},
      {19500, -3000},
      {16000, -3000},
      {12500, -3000},
      {11000, -1000},
      {8000, -1000},
      {5000, -1000},
      {8000, -1000},
      {11000, -1000},
      {12500, -3000},
      {16000, -3000},
      {19500, -3000}},
     {15000, -3000}},
    {"the water tower by night",
     {{-4300, -4600},
      {0, -4600},
      {4400, -4600},
      {4400, 0},
      {4400, 4100},
      {0, 4100},
      {-4300, 4100},
      {-4300, 0}},
     {-1500, -4600}},
};
class ZebraFights : public Fighter, public testing::WithParamInterface<ZebraFight> {};

} // namespace

TEST_P(StalkerFights, GoOnAfterAFlight) {
    startProgramWithBothDiscs();
    newGame();
    // These events and doors must count as done before she enters, as the game has only just
    // begun.
    for (const s32 flag : GetParam().flags) {
        gameFlagSetNibble(flag, 1);
    }
    // The ways share one game, so a later one meets whatever the earlier ones left behind. The
    // trace names the way in a failure's message.
    for (const u8 way : GetParam().ways) {
        SCOPED_TRACE(testing::Message() << "way " << int{way});
        comeIn(way);
        EXPECT_TRUE(flees());
        // She comes back by the door she fled through, so a stalker that had followed her there
        // would stand close by.
        comeIn(way);
        EXPECT_EQ(enemies().size(), GetParam().stalkers);
        // The count above has to hold for this to mean anything, as an empty room would pass it.
        EXPECT_GT(nearest(), 2500);
    }
}
INSTANTIATE_TEST_SUITE_P(All, StalkerFights, testing::ValuesIn(_gFights),
                         [](const auto& fight) { return std::string(fight.param.name); });

TEST_P(ZebraFights, AreWonWithWhatTheSavedGameHas) {
    // Stops here if the game can't be loaded, since the rest would run in no game at all.
    ASSERT_TRUE(continueGame(GetParam().savedGame));
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    goTo(GetParam().to.x, GetParam().to.z);
    // The battle can begin while a script still runs, and she can't fight until that is over.
    EXPECT_TRUE(holdUntil(0, [] { return sceneIsBattleActive() && !evsIsScriptRunning(); }));
    posts = GetParam().posts;
    medicines = {INVENTORY_ITEM_RECOVERY_3};
    EXPECT_TRUE(winsFight()) << gPlayerStatus.hp << " hit points left, " << enemies().size() << " foes";
}
INSTANTIATE_TEST_SUITE_P(All, ZebraFights, testing::ValuesIn(_gZebraFights), [](const auto& fight) {
    std::string name = fight.param.savedGame;
    // Test names take no spaces or apostrophes: "the first basement's hall" becomes
    // "thefirstbasementshall". The cast is there because isalnum() is undefined for a negative
    // char.
    std::erase_if(name, [](char letter) { return !std::isalnum(static_cast<u8>(letter)); });
    return name;
});
