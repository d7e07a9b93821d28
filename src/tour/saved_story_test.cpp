// Saved games carry the story on: what bars the next doors is behind her, and she goes through them.
#include "gameplay/areas/area.h"
#include "rooms/verdance_yrel_access_tunnel/machines_fixture.h"
#include "stages/areas.h"
#include "tour/desert_night_chapter.h"
#include "tour/mine_chapter.h"
#include "tour/tower_chapter.h"

using namespace area;

namespace {

// Continues one saved game for each row of STORIES, wins the fight or does the task that bars the
// way, and walks through the rooms that follow. The chapters it inherits from supply those tasks
// as methods, and a row points to the one it needs. Every row runs as a test of its own.
class StoryGoesOn : public TowerChapter,
                    public DesertNightChapter,
                    public MineChapter,
                    public TunnelMachineBreaker {
public:
    struct Story {
        const char* savedGame;
        // The list doesn't own its rooms. Copies of a Story made for the tests still point to the
        // arrays behind STORIES, which live as long as the program.
        std::initializer_list<u8> rooms;          // that she comes to from there
        void (StoryGoesOn::*winRoom)() = nullptr; // before that
    };
    // Only declared here, since the default of winRoom can't be used before the class is complete.
    // The 6 must match the rows below.
    static const Story STORIES[6];

protected:
    StoryGoesOn() { skips = true; }
};
constexpr StoryGoesOn::Story StoryGoesOn::STORIES[] = {
    {"the fire escape",
     {MeridaneBridge, MeridaneFireEscape, MeridaneHelicopterLandingPad},
     &StoryGoesOn::clearStairs},
    {"the burner at the motel",
     {SaltreachParkingLot, SaltreachSaloonGR, SaltreachGRKitchen},
     &StoryGoesOn::shootBurner},
    {"mine mesa", {MineTunnel, MineGorge}, &StoryGoesOn::leaveMesa},
    {"out of the fire", {ShelterB4LowerSewer, ShelterB3ElevatorHall}},
    {"Yrel's access tunnel", {VerdanceYrelElevator}, &StoryGoesOn::breakMachines},
    {"the garden: Yrel", {VerdanceBridge, VerdancePavilion, VerdanceSubmarineTunnel}},
};
void PrintTo(const StoryGoesOn::Story& story, std::ostream* out) {
    *out << story.savedGame;
}

class SavedStoryPlayed : public StoryGoesOn, public testing::WithParamInterface<StoryGoesOn::Story> {};

} // namespace

TEST_P(SavedStoryPlayed, GoesOnThroughTheNextDoors) {
    const auto& [savedGame, rooms, winRoom] = GetParam();
    ASSERT_TRUE(continueGame(savedGame));
    hold(0, 30); // a scene may be about to begin
    // Some games go on straight into a fight, where she may not walk yet, so a battle ends the
    // wait too.
    ASSERT_TRUE(goOnUntil([] { return mayWalk() || isInBattle(); }));
    if (winRoom) {
        ASSERT_NO_FATAL_FAILURE((this->*winRoom)());
    }
    ASSERT_TRUE(beFree());
    EXPECT_TRUE(goBy(rooms));
}
INSTANTIATE_TEST_SUITE_P(All, SavedStoryPlayed, testing::ValuesIn(StoryGoesOn::STORIES),
                         [](const testing::TestParamInfo<StoryGoesOn::Story>& story) {
                             std::string name;
                             // Test names may not hold spaces or punctuation, so only letters
                             // stay: "the garden: Yrel" becomes "thegardenYrel". Two rows must not
                             // come out alike.
                             std::ranges::copy_if(std::string_view(story.param.savedGame),
                                                  std::back_inserter(name), isalpha);
                             return name;
                         });
