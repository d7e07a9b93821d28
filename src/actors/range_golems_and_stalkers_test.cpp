// The range for golems and stalkers.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "actors/range_room_fixture.h"
#include "actors/range_visit_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "shared/creatures/cloaked_golem/cloaked_golem_fixture.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// The usual distances and 5000. It has to stand above _gRows, whose rows copy it while they are
// built; below, they would copy an empty list. With five sides, eight distances make a full round
// of 40 places instead of 35.
const std::vector<s32> FAR = {700, 1000, 1500, 2000, 2500, 3000, 4000, 5000};

// With aimFrames at 90, a strike of Knight or Bishop whose clip begins less than 90 frames after
// she was moved is left out. Designators have to follow the order of RangeRow's fields.
const RangeRow _gRows[] = {
    {.name = "PawnWithSword", .task = gActor02000PawnGolemTasks, .distances = FAR},
    {.name = "RookWithSword", .task = gActor02300RookGolemTasks, .distances = FAR},
    {.name = "PawnWithLauncher", .task = gActor05600PawnGolemTasks, .distances = FAR},
    {.name = "RookWithLauncher", .task = gActor05700RookGolemTasks, .distances = FAR},
    {.name = "Knight", .task = &gTestRoomKnight, .aimFrames = 90, .distances = FAR},
    {.name = "Bishop", .task = &gTestRoomBishop, .aimFrames = 90, .distances = FAR},
    {.name = "ZebraStalker", .task = &gActor400600ZebraStalkerTaskDesc, .grabs = {"StalkerZebraLeap"}},
};

class GolemsAndStalkers : public RangeRoom, public testing::WithParamInterface<RangeRow> {};

// Adds nothing of its own, but its name lets the filter for Range find these visits, too.
class RangeOfStalkers : public RangeVisit {};

} // namespace

TEST_F(RangeOfStalkers, Gray) {
    startProgramWithBothDiscs();
    newGame();
    // Set after newGame() and before enter(), so that the underpass already finds the event seen
    // when it starts.
    gameFlagSetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN, 1);
    enter(placeIn(STAGE_SALTREACH, area::SaltreachUnderpass, {.view = 2, .roomState = 3}));
    goTo(2600, -8500);
    measure({.name = "GrayStalker",
             .posts = {{16500, -1200}, {16500, -4500}, {16500, -8500}, {11000, -8500}, {5300, -8500}}});
}
TEST_F(RangeOfStalkers, Ivory) {
    begin(placeIn(STAGE_SHELTER, area::MineSecretPassage, {.view = 2}));
    // Four posts along the passage, nearly in one line, so it is mostly the distance that changes.
    measure({.name = "IvoryStalker", .posts = {{3500, 3300}, {7800, 3400}, {10800, 3400}, {13800, 3400}}});
}

TEST_P(GolemsAndStalkers, HitHerWhoStandsStill) {
    measure(GetParam());
}
INSTANTIATE_TEST_SUITE_P(Range, GolemsAndStalkers, testing::ValuesIn(_gRows),
                         [](const auto& row) { return std::string(row.param.name); });
