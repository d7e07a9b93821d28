// The dumping hole as it is played: how she comes in, and its way out.
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

namespace {

// Plays the room with the whole program running, by pad presses and walking, and looks at the
// outcome only through session, flags and tasks.
class DumpingHolePlayed : public PlayerTest {
protected:
    /// More come than placements have numbers for.
    static std::vector<Enemy*> living() {
        std::vector<Enemy*> all;
        Task* const first = gameGetTaskSlot(GAME_TASK_SLOT_SCENE)->firstChild;
        // The siblings form a ring, so the walk ends when the next one is the first again; without
        // that test it would never stop. An empty list ends it at once.
        for (Task* child = first; child; child = child->nextSibling == first ? nullptr : child->nextSibling) {
            // Tasks that are no creatures give null and are passed over, as are creatures whose hp
            // has run out.
            if (Enemy* const enemy = enemyOf(child); enemy && enemy->hp > 0) {
                all.push_back(enemy);
            }
        }
        return all;
    }
};

TEST_F(DumpingHolePlayed, ItsWallIsTheWayOut) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::ShelterB3DumpingHole, {.view = 30, .variant = 10}));
    goTo(18900, -5950);
    press(PAD_CROSS);
    EXPECT_TRUE(holdUntil(0, capIsBusy, 60)) << "it is shut";
    // The caption has to be dismissed before she can walk; only then does it mean something that
    // she is still in the same room.
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_TRUE(isAt(area::ShelterB3DumpingHole));
    // Nothing but the flag changes between the two attempts, so it alone must be what lets her
    // through.
    gameFlagSetNibble(GAME_FLAG_DUMPING_HOLE_EXIT_OPEN, 1);
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return isAt(area::ShelterB3GarbageIncinerator); }));
}

/// Sixteen times somebody climbs out of the walls, and never more than three at a time.
TEST_F(DumpingHolePlayed, CreaturesComeWhileItBurns) {
    // 9000 ticks for five minutes makes 30 a second. Three places with up to two creatures each
    // give the limit of 6.
    constexpr s32 FIVE_MINUTES = 9000, MOST = 6; // one place may have two
    startProgramWithBothDiscs();
    newGame();
    gGameSession->sceneClock = FIVE_MINUTES;
    enter(placeIn(STAGE_SHELTER, area::ShelterB3DumpingHole,
                  {.view = 30, .roomState = 2, .warp = 1, .variant = 2}));
    ASSERT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    // Nobody may come while she still stands at the way in; the battle begins only after she has
    // walked into the hall.
    EXPECT_TRUE(living().empty());
    goTo(13600, -5950);
    ASSERT_TRUE(holdUntil(0, [] { return sceneIsBattleActive() != 0; }));
    s32 frames = 0;
    EXPECT_TRUE(holdUntil(
        0,
        [&] {
            // Her hp is filled up again each time round, so that she outlives a battle in which
            // she does nothing.
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            const std::vector<Enemy*> there = living();
            EXPECT_LE(there.size(), MOST);
            for (Enemy* const enemy : there) {
                // The count goes up once for each living creature, not once a frame, and every
                // 120th count kills. A lone creature falls after 120 frames, while with three
                // about one falls every 40.
                enemy->hp = ++frames % 120 ? enemy->hp : s16{0};
            }
            return gGameSession->spawnPhase[0] == 2;
        },
        7000));
    EXPECT_GT(gGameSession->sceneClock, 0);
}

} // namespace
