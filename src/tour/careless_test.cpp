// Somebody goes on with a saved game and presses anything at any time. Whatever comes of it, she is never
// stuck. CY_SEED=7 ./test -R Carelessly has other ideas than CY_SEED=8.
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "rooms/shelter_r47/terminal_pad_fixture.h"
#include "tour/careless_fixture.h"

#include <cctype>
#include <iterator>
#include <string>

namespace {

constexpr s32 FRAMES = 6000;

// Made by hand in _play and not by the test framework, which is why TestBody is empty: play() does
// the work.
class CarelessPlayer : public Careless<TerminalPad<PanelPad<PlayerTest>>> {
public:
    // The default seed is fixed, so a run without a told seed draws the same numbers each time.
    CarelessPlayer() : Careless(toldSeed(std::mt19937::default_seed)) {}

    void play(const char* savedGame) {
        envSet("CY2_START_LOCATION", "1,7,1,1,1,1"); // she may begin a new game, too
        ASSERT_TRUE(continueGame(savedGame));
        playCarelessly(FRAMES);
        EXPECT_TRUE(getsAway()) << "in area " << +gGameSession->location.area << " of stage "
                                << +gGameSession->location.stage;
    }

private:
    void TestBody() override {}

    static bool isThere() { return gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) != nullptr; }
    // Being able to walk isn't the only good end. Standing with the weapon raised counts too, as
    // long as no menu is open, no event runs and capIsBusy() says no.
    static bool isFree() {
        const bool isArmed = isThere() && actor().mode == GAME_ACTOR_MODE_NORMAL &&
                             actor().state == PLAYER_ACTOR_NORMAL_AIM_STATE;
        return mayWalk() || (isArmed && !gGameSession->uiOpen && !gGameSession->eventState && !capIsBusy());
    }
    /// Tobrin keeps her in the terminal room until he has shown her everything.
    bool looksWhereTobrinPoints() {
        constexpr s32 AT_CONSOLE = 2, AT_MAPS = 4;
        // Only steps 2 and 4 of the tour ask for something at the terminal: one of rows 1 to 3, or
        // turning it on. At any other step this does nothing and gives false, and getsAway()
        // presses a button instead.
        const s32 tour = gameFlagGetNibble(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS);
        return isPointerThere() &&
               ((tour == AT_CONSOLE && chooseRow(1 + chance(3))) || (tour == AT_MAPS && turnOn()));
    }
    /// Out of menus and scenes, or through the title after her death.
    bool getsAway() {
        // Both lists need the same length. The reference below is bound to one or the other, which
        // works only while they are arrays of one type. Circle and down stand twice to be drawn
        // more often.
        constexpr u16 FROM_MENUS[] = {PAD_CIRCLE, PAD_CIRCLE, PAD_CROSS, PAD_TRIANGLE, PAD_RIGHT},
                      FROM_TITLE[] = {PAD_START, PAD_CROSS, PAD_CIRCLE, PAD_DOWN, PAD_DOWN};
        // Each try waits 10 to 69 frames after its button, so that a menu or scene can react
        // before isFree() is asked again. After 300 tries she counts as stuck.
        for (s32 tries = 0; tries != 300 && !isFree(); tries++) {
            // Chosen anew in each try, because she can die, or come back through the title, while
            // the loop runs.
            const auto& buttons = isThere() ? FROM_MENUS : FROM_TITLE;
            if (!looksWhereTobrinPoints()) {
                press(buttons[random() % std::size(buttons)]);
            }
            hold(0, 10 + chance(60));
        }
        // Asked once more, since the loop also ends when the tries are used up, and the last of
        // them may have freed her.
        return isFree();
    }
};

/// In a process of its own: nobody knows what is left of the title and the settings.
[[noreturn]] void _play(const char* savedGame) {
    // The player is a temporary, so it is destroyed at the end of this line, before the process
    // ends.
    CarelessPlayer().play(savedGame);
    endPlayedProcess();
}

class SavedGamePlayed : public testing::TestWithParam<const char*> {};

TEST_P(SavedGamePlayed, CarelesslyGoesOn) {
    // The fast style forks and plays on in the child at once, where the threadsafe one would start
    // the program again. The parent's globals stay as they were, so one saved game can't disturb
    // the next.
    GTEST_FLAG_SET(death_test_style, "fast");
    // The parent sees only how the child ends: anything but exit code 0, a crash included, fails
    // this saved game.
    EXPECT_EXIT(_play(GetParam()), testing::ExitedWithCode(0), "");
}

INSTANTIATE_TEST_SUITE_P(
    All, SavedGamePlayed,
    testing::Values(
        "Brask", "Yrel", "elevator hall", "north walkway, with the card", "south walkway", "motel by day",
        "motel by night", "water hole by day", "water hole by night", "mine mesa", "the water tower: a run",
        "the first basement's hall", "the second basement's hall", "the lift: Darro",
        "the mine's secret passage", "mine cavern", "the forked tunnel", "the gorge: the board", "the refuge",
        "a rook golem in the cafeteria", "blood sucklers in the observatory", "bats at the forked road",
        "scavengers on the mesa", "the car park, where prizes wait", "the car park after the tower",
        "the gallery, with all courses", "the gas station", "the plaza before the tower",
        "Ostrane on the landing pad", "the factory", "the dilapidated house", "the junk yard",
        "the junk yard by night", "the trailer coach by night", "the saloon by night",
        "the gas station: a car burns", "the general store", "the warehouse, with a wrench",
        "the car park: scavengers", "the lobby's cash register", "the garage: Dunmo",
        "the garage: fuel for Dunmo", "the garage: Darro waits", "the driveway: bats", "the driveway: a rope",
        "the submarine gallery", "the training room", "the first power plant", "the second power plant",
        "the driveway: Brask", "the incinerator's waves", "the incinerator", "the incinerator's glutton",
        "the dumping hole", "the dumping hole's glutton", "the reservoir", "the upper sewer",
        "the water supply", "the lift's lowest hall", "the sixth basement", "the nursery", "the growth room",
        "Yrel's access tunnel", "the boss chamber", "the pod bottom", "the heliport", "golems at the gate",
        "the guardroom", "the laboratory: the code is known", "the terminal room: Tobrin",
        "the terminal room: Darro", "the terminal room: a memo", "the septic tank",
        "the first basement's main corridor", "the golems' freezer", "the sterilization room: the trap",
        "the sterilization room: a soldier", "the pods: a girl", "the pods: to the gantry",
        "the underground parking", "the parking: it rings", "the savanna", "the shrine", "the forest",
        "the woodland path", "the submarine tunnel: Yrel", "the observatory", "the pyramid", "the altar"),
    [](const auto& game) {
        // Test names may hold only letters, digits and underscores, so \"the lift: Darro\" becomes
        // theliftDarro. Two games that differ only in spaces or punctuation would get the same
        // name, which the framework refuses.
        std::string name = game.param;
        // The cast matters: isalnum is undefined for a negative char.
        std::erase_if(name, [](char letter) { return !std::isalnum(static_cast<u8>(letter)); });
        return name;
    });

} // namespace
