// Saved games carry the story on: what bars the next doors is behind her, and she goes through them.
#include "gameplay/areas/area.h"
#include "gameplay/tour/desert_night_chapter.h"
#include "rooms/verdance_yrel_access_tunnel/machines_fixture.h"

using namespace area;

namespace {

// One row makes one test: savedGame is the name handed to continueGame, and rooms are walked in
// the order written, each reached from the one before it.
struct SavedStory {
    const char* savedGame;
    std::initializer_list<u8> rooms; // that she comes to from there
};
// The lists are bound to this array at namespace scope and live as long as it does, so the copies
// that ValuesIn takes stay valid. Lists built inside a function would dangle.
constexpr SavedStory _gStories[] = {
    {"the fire escape", {MeridaneBridge, MeridaneFireEscape, MeridaneHelicopterLandingPad}},
    {"the burner at the motel", {SaltreachParkingLot, SaltreachSaloonGR, SaltreachGRKitchen}},
    {"mine mesa", {MineTunnelEntrance, MineTunnel}},
    {"out of the fire", {ShelterB4LowerSewer, ShelterB3ElevatorHall}},
    {"Yrel's access tunnel", {VerdanceYrelElevator}},
    {"the garden: Yrel", {VerdanceBridge, VerdancePavilion, VerdanceSubmarineTunnel}},
};
void PrintTo(const SavedStory& story, std::ostream* out) {
    *out << story.savedGame;
}

class SavedStoryPlayed : public DesertNightChapter,
                         public TunnelMachineBreaker,
                         public testing::WithParamInterface<SavedStory> {
protected:
    SavedStoryPlayed() { skips = true; }

    /// What has her at first.
    void winRoom() {
        // A fight ends this wait too, because the burner and the machines are dealt with below,
        // before beFree has to succeed.
        ASSERT_TRUE(goOnUntil([] { return mayWalk() || isInBattle(); }));
        if (isAt(SaltreachMotelBalcony)) {
            shootBurner();
        } else if (isAt(VerdanceYrelAccessTunnel)) {
            breakMachines();
        }
        ASSERT_TRUE(beFree());
    }
};

} // namespace

TEST_P(SavedStoryPlayed, GoesOnThroughTheNextDoors) {
    ASSERT_TRUE(continueGame(GetParam().savedGame));
    // An ASSERT in winRoom returns from winRoom alone; this wrapper is what ends the test before
    // goBy.
    ASSERT_NO_FATAL_FAILURE(winRoom());
    EXPECT_TRUE(goBy(GetParam().rooms));
}
INSTANTIATE_TEST_SUITE_P(All, SavedStoryPlayed, testing::ValuesIn(_gStories),
                         [](const testing::TestParamInfo<SavedStory>& story) {
                             // Test names may hold only letters, digits and underscores, so just
                             // the letters stay: "Yrel's access tunnel" becomes
                             // "Yrelsaccesstunnel". Two rows must not share the same letters.
                             std::string name;
                             std::ranges::copy_if(std::string_view(story.param.savedGame),
                                                  std::back_inserter(name), isalpha);
                             return name;
                         });
