// The whole story in one game: it begins with "New Game", and whatever she needs on the way she has found.
// Two courses go on with a second game, as far as the first one's fire escape.
//
// Where a late step fails, the way to it needn't be played each time. CY_KEEP_CARDS=FOLDER keeps what she
// saves, a card for each telephone (FOLDER/2-27 is that of stage 2, area 27). CY_STORY_CARD=FOLDER/2-27 with
// CY_STORY_STEP="the rope, and a death" goes on from there. The program itself plays these cards, too.
#include "tour/chronicler_fixture.h"
#include "tour/deep_chapter.h"
#include "tour/desert_day_chapter.h"
#include "tour/desert_night_chapter.h"
#include "tour/endings_chapter.h"
#include "tour/fire_chapter.h"
#include "tour/flight_chapter.h"
#include "tour/gallery_chapter.h"
#include "tour/island_chapter.h"
#include "tour/laboratory_chapter.h"
#include "tour/mine_chapter.h"
#include "tour/pods_chapter.h"
#include "tour/return_chapter.h"
#include "tour/shaft_chapter.h"
#include "tour/surface_chapter.h"
#include "tour/tower_chapter.h"

#include <cstdlib>

namespace {

struct Course {
    const char* name;
    StoryWay way;
    s32 ending;
    StoryNight night;
    bool skips;
    s32 nextMode = -1;                                        // of a second game
    std::span<const ChronicleEvent> (*chronicle)() = nullptr; // that saved games are made from
};
constexpr Course _gCourses[] = {
    {"DarroWatched", WAY_WITH_DARRO, 1, NIGHT_AS_USUAL, false, -1, chronicleWithDarro},
    {"DarroSkipped", WAY_WITH_DARRO, 1, NIGHT_DUNMO_FIRST, true, 1},
    {"MemoWatched", WAY_WITH_TOBRIN, 2, NIGHT_BURNER_GETS_AWAY, false},
    {"MemoSkipped", WAY_WITH_TOBRIN, 2, NIGHT_AS_USUAL, true, 0},
    {"FreezerWatched", WAY_WITH_TOBRIN, 3, NIGHT_DUNMO_FIRST, false, -1, chronicleWithTobrin},
    {"FreezerSkipped", WAY_WITH_TOBRIN, 3, NIGHT_BURNER_GETS_AWAY, true},
};
void PrintTo(const Course& course, std::ostream* out) {
    *out << course.name;
}

class WholeGame : public GalleryChapter,
                  public TowerChapter,
                  public FlightChapter,
                  public DesertDayChapter,
                  public DesertNightChapter,
                  public MineChapter,
                  public PodsChapter,
                  public FireChapter,
                  public LaboratoryChapter,
                  public IslandChapter,
                  public DeepChapter,
                  public ReturnChapter,
                  public SurfaceChapter,
                  public ShaftChapter,
                  public EndingsChapter,
                  public testing::WithParamInterface<Course> {
protected:
    WholeGame() {
        way = GetParam().way;
        ending = GetParam().ending;
        night = GetParam().night;
        skips = GetParam().skips;
        if (GetParam().chronicle) {
            chroniclerBegin();
        }
        startProgramWithBothDiscs();
        if (const char* const card = std::getenv("CY_STORY_CARD")) {
            continueFrom(card);
        }
    }
};

} // namespace

TEST_P(WholeGame, LeadsToTheCredits) {
    struct Chapter {
        const char* name;
        void (WholeGame::*play)();
    };
    constexpr Chapter GALLERY = {"the gallery", &WholeGame::GalleryChapter::play},
                      TOWER = {"the tower", &WholeGame::TowerChapter::play};
    const auto play = [this](const Chapter& chapter) {
        SCOPED_TRACE(chapter.name);
        (this->*chapter.play)();
    };
    for (const Chapter& chapter : {GALLERY,
                                   TOWER,
                                   {"the flight", &WholeGame::FlightChapter::play},
                                   {"the desert by day", &WholeGame::DesertDayChapter::play},
                                   {"the desert by night", &WholeGame::DesertNightChapter::play},
                                   {"the mine", &WholeGame::MineChapter::play},
                                   {"the pods", &WholeGame::PodsChapter::play},
                                   {"the fire", &WholeGame::FireChapter::play},
                                   {"the laboratory", &WholeGame::LaboratoryChapter::play},
                                   {"the island", &WholeGame::IslandChapter::playIsland},
                                   {"the sixth basement", &WholeGame::DeepChapter::play},
                                   {"the way back", &WholeGame::IslandChapter::playWayBack},
                                   {"the return", &WholeGame::ReturnChapter::play},
                                   {"the surface", &WholeGame::SurfaceChapter::play},
                                   {"the shaft", &WholeGame::ShaftChapter::play},
                                   {"the endings", &WholeGame::EndingsChapter::play}}) {
        ASSERT_NO_FATAL_FAILURE(play(chapter));
    }
    if (GetParam().chronicle && !std::getenv("CY_STORY_CARD")) {
        expectChronicle(GetParam().chronicle());
    }
    mode = GetParam().nextMode;
    if (mode >= 0) {
        SCOPED_TRACE("the second game");
        ASSERT_NO_FATAL_FAILURE(play(GALLERY));
        play(TOWER);
    }
}
INSTANTIATE_TEST_SUITE_P(All, WholeGame, testing::ValuesIn(_gCourses),
                         [](const testing::TestParamInfo<Course>& course) { return course.param.name; });
