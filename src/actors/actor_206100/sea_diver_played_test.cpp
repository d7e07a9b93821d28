// The sea diver in its hall: it sends the small ones, comes in, and can be beaten.
#include "actors/actor_206100/sea_diver.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/verdance_submarine_gallery/submarine_gallery.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/fighter_fixture.h"

namespace {

using namespace actor_206100;

// Eight posts about 3000 from the middle, an eighth of a turn apart.
constexpr Post ROUND_POOL[] = {{0, 3000},  {2120, 2120},   {3000, 0},  {2120, -2120},
                               {0, -3000}, {-2120, -2120}, {-3000, 0}, {-2120, 2120}};

class SeaDiverPlayed : public Fighter {
protected:
    // Set for the life of one test and cleared after it, so that the next fixture doesn't find it
    // on.
    SeaDiverPlayed() { countsSummoned = true; }
    ~SeaDiverPlayed() override { countsSummoned = false; }

    // A failed ASSERT leaves only this helper, not the test that called it, which then runs on
    // into its own checks.
    void begin() { ASSERT_TRUE(continueGame("the submarine gallery")); }
    // The diver is told from the small ones by its 2000 hit points alone, so a change to that
    // number has to be made here too.
    static bool isBoss(const Enemy* enemy) { return enemy->hpMax == 2000; }
    static Enemy* boss() {
        for (Enemy* const enemy : enemies()) {
            if (isBoss(enemy)) {
                return enemy;
            }
        }
        return nullptr;
    }
    static std::vector<Enemy*> bogDivers() {
        std::vector<Enemy*> all = enemies();
        std::erase_if(all, isBoss);
        return all;
    }
    static bool isFree() { return actor().mode == GAME_ACTOR_MODE_NORMAL; }
    // Needs the diver to be there: boss() gives null once it is gone, and that isn't checked here.
    static const Work& diver() { return workOf<Work>(boss()->task); }
    /// As soon as each has come.
    void killBogDivers() {
        // The condition does the work: each time it is asked, it takes the hit points of those
        // that have come, until the diver itself is in the fight.
        const auto killsOne = [] {
            for (Enemy* const enemy : bogDivers()) {
                enemy->hp = enemy->hp > 1 ? s16{0} : enemy->hp; // at 1 it isn't there yet
            }
            return boss()->task->state == FIGHTS;
        };
        ASSERT_TRUE(holdUntil(0, killsOne, 2000));
    }
};

TEST_F(SeaDiverPlayed, IsBeatenRoundThePool) {
    begin();
    posts = ROUND_POOL;
    medicines = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3};
    EXPECT_TRUE(winsFight()) << gPlayerStatus.hp << " hit points left, " << medicines.size() << " medicines, "
                             << (boss() ? boss()->hp : 0) << " of the diver's";
    // A win alone isn't enough: the fight must also have cost her at least 20 hit points.
    EXPECT_GE(hpLost, 20);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SEA_DIVER_DEFEATED), 1);
}

/// One that has gone otherwise than by dying is made up for.
TEST_F(SeaDiverPlayed, ComesInAfterTheFifth) {
    begin();
    ASSERT_TRUE(holdUntil(0, [] { return bogDivers().size() == 2; }));
    Enemy* const lost = bogDivers()[0];
    // Taken out without dying, so it can't count as killed. The diver has to send another for the
    // count to reach five all the same.
    sceneReleaseBattleRef(lost->task, 0);
    enemyDestroy(lost, lost->task);
    killBogDivers();
    EXPECT_EQ(diver().killed, 5);
    EXPECT_EQ(gVerdanceSubmarineGallerySeaDiverAwaitingArrival, 1);
    mayBeUnseen = true; // it has the picture for itself
    // The order matters: first she loses control, then the diver reaches its attack, and within
    // five frames of that she is free again.
    EXPECT_TRUE(holdUntil(0, [] { return !isFree(); }));
    EXPECT_TRUE(holdUntil(0, [] { return diver().phase == ATTACKS; }));
    EXPECT_TRUE(holdUntil(0, isFree, 5));
    EXPECT_EQ(gVerdanceSubmarineGallerySeaDiverAwaitingArrival, 0);
    mayBeUnseen = false;

    boss()->hp = 0;
    EXPECT_TRUE(holdUntil(
        0, [] { return gameFlagGetNibble(GAME_FLAG_SEA_DIVER_DEFEATED) == 1; }, 10));
    EXPECT_TRUE(goOnUntil([] { return mayWalk() && gGameSession->location.variant == 4; }));
    hold(0, 60);
    // Coming back in variant 4, after the victory, must find the room without enemies.
    enter(placeIn(STAGE_VERDANCE, area::VerdanceSubmarineGallery, {.view = 4, .variant = 4}));
    EXPECT_TRUE(enemies().empty());
}

/// Its shots fly to where she was.
TEST_F(SeaDiverPlayed, HitsHerLessWhileSheRuns) {
    begin();
    killBogDivers();
    mayBeUnseen = true;
    ASSERT_TRUE(holdUntil(0, [] { return diver().phase == ATTACKS; }));
    mayBeUnseen = false;
    const auto isOver = [] { return diver().phase != ATTACKS; };
    // Gives her 999 hit points, repeats the action for as long as the attack lasts and returns
    // what she lost. It measures nothing unless the attack is already on, so both calls wait for
    // that phase first.
    const auto lossIn = [&](auto doesWhat) {
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
        while (!isOver()) {
            doesWhat();
        }
        hold(0, 20); // the last ones are still in the air
        return 999 - gPlayerStatus.hp;
    };
    const s32 standing = lossIn([this] { hold(0); });
    // The first measurement ends with the diver out of its attack, so the second needs a new one.
    ASSERT_TRUE(holdUntil(
        0, [] { return diver().phase == ATTACKS; }, 2000));
    size_t post = 0;
    const s32 running = lossIn([&] {
        const Post& next = ROUND_POOL[post++ % std::size(ROUND_POOL)];
        goTo(next.x, next.z, PAD_CIRCLE, 400);
    });
    // 26 is the power of one shot. Running may cost at most half of what standing did, rounded
    // down: 26 if standing cost 52.
    EXPECT_GE(standing, 26);
    EXPECT_LE(running, standing / 2);
}

/// Whoever takes it away in the middle of its entrance leaves her free.
TEST_F(SeaDiverPlayed, LetsHerGoWhenItIsRemoved) {
    begin();
    killBogDivers();
    mayBeUnseen = true;
    // A step within the entrance at which she is still held, as the next check confirms.
    ASSERT_TRUE(holdUntil(0, [] { return diver().step == 4; }));
    EXPECT_FALSE(isFree());
    enemyDestroy(boss(), boss()->task);
    EXPECT_TRUE(holdUntil(0, isFree, 5));
    EXPECT_TRUE(goTo(3000, 0));
}

} // namespace
