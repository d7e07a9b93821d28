// The incinerator as it is played: she fights her way through the waves, from the west to the far south.
#include "actors/strangers.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/place_in.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/kit/creature.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

#include <map>
#include <set>
#include <string>

namespace {

/// Looks at the battle in each frame.
struct Watcher {
    // Keyed by the high half of the slot task's spawnArg1. The set keeps the addresses of the
    // tasks seen under that number, so looking at one task in many frames still counts once.
    std::map<s32, std::set<const Task*>> slots; // by number
    s32 mostAtOnce;
    // Empty as long as nobody has been off the floor; a later sighting overwrites an earlier one.
    std::string outside; // who, and where
};
Watcher _gSeen;

// Null once the battle's task is gone, which is how the fights below know that it is over.
Task* _battle() {
    return roomChild(gActor342400EncounterTaskDescs[0].callback);
}

// The siblings may form a ring, so the walk ends when the next one is the first again, or at null.
// Without a parent it visits nobody.
template <typename Visit> void _visitChildren(const Task* parent, Visit visit) {
    const Task* const first = parent ? parent->firstChild : nullptr;
    for (const Task* task = first; task; task = task->nextSibling == first ? nullptr : task->nextSibling) {
        visit(task);
    }
}
// Whoever has no hit points left is passed over, so a creature that is still falling isn't struck
// or counted again.
template <typename Visit> void _visitCreatures(Visit visit) {
    _visitChildren(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), [&visit](const Task* task) {
        if (Enemy* const enemy = enemyOf(task); enemy->workType == ENEMY_WORK_PLACED && enemy->hp > 0) {
            visit(*enemy);
        }
    });
}

// The floor is bent: north of z -5300 it begins at x 0, south of that at x 11200. Two niches widen
// it eastwards. At (5000, -6000) the western limit is 11200, so that is outside; at (17280,
// -14300) the niche raises the eastern limit from 16900 to 17700, so that is inside.
bool _isOnFloor(const s32* at) {
    constexpr s32 EAST = 16900, NICHE_EAST = 17700, NORTH = 300, INNER_WEST = 11200, INNER_SOUTH = -5300,
                  SOUTH = -26000;
    const bool isInNiche = (at[2] > -14750 && at[2] < -13200) || (at[2] > -22800 && at[2] < -21250);
    return at[0] <= (isInNiche ? NICHE_EAST : EAST) && at[2] <= NORTH &&
           at[0] >= (at[2] < INNER_SOUTH ? INNER_WEST : 0) && at[2] >= SOUTH;
}

void _watch(Task*) {
    // Heights grow downwards, so whoever is 200 or more above the floor is still in the air and
    // isn't judged.
    constexpr s32 LANDED = -200;
    s32 living = 0;
    _visitChildren(_battle(), [&living](const Task* slot) {
        _gSeen.slots[slot->spawnArg1.halves.high].insert(slot);
        living++;
    });
    // Counted per frame from the battle's living children; without a battle the count is 0 and the
    // maximum stays.
    _gSeen.mostAtOnce = std::max(_gSeen.mostAtOnce, living);
    _visitCreatures([](const Enemy& enemy) {
        const s32* const at = rootOf(enemy.task).coord.t;
        if (at[1] > LANDED && !_isOnFloor(at)) {
            _gSeen.outside = std::to_string(enemy.hpMax) + " hit points at " + std::to_string(at[0]) + ", " +
                             std::to_string(at[1]) + ", " + std::to_string(at[2]);
        }
    });
}
TaskDesc _gWatcher = taskRow(TASK_PRIORITY_PROP, _watch);

class IncineratorPlayed : public PlayerTest {
protected:
    // The watcher's record outlives a test, so each one starts with an empty one.
    IncineratorPlayed() { _gSeen = {}; }

    /// Each of them falls as if shot, wherever it is: this is about who comes.
    void fellAll() {
        // The clock is wound up again with her hit points on each call, so that neither a blow nor
        // the time ends a long fight.
        constexpr s32 CLOCK = 8850;
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        gGameSession->sceneClock = CLOCK;
        // Only the hit is planted here. The creature's own code has to take it, which is what the
        // hold afterwards gives it time for.
        _visitCreatures([](Enemy& enemy) {
            enemy.hp = 1;
            enemy.recs->flags |= WORLD_COLLISION_CONTACT_USED;
            enemy.recs->key = hits::SHOT;
        });
        hold(0, 20);
    }
    // Ends when that many different slots have been seen, when the battle is gone, or after 400
    // tries. The slot seen last may still have somebody living in it.
    void fightFrom(s32 x, s32 z, size_t slots) {
        constexpr s32 TRIES = 400;
        goTo(x, z);
        for (s32 i = 0; i != TRIES && _battle() && _gSeen.slots.size() < slots; i++) {
            fellAll();
        }
    }
    /// Whoever leaps at her meanwhile does no harm.
    void callLift() {
        // From 3000 deep at 3 a frame the lift is level after 1000 frames and stops in the next,
        // so 1010 leaves a little room.
        constexpr s32 RISES_FOR = 1010, IS_UP = 2;
        goTo(17280, -14300);
        // Asking also heals her, so the wait itself keeps her alive.
        const auto isUp = [] {
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            return gGameSession->incineratorDescentPhase == IS_UP;
        };
        EXPECT_TRUE(holdUntil(0, isUp, RISES_FOR));
    }
};

TEST_F(IncineratorPlayed, SeventeenTimesSomebodyComesAndThenNobody) {
    constexpr size_t SLOTS = 17;
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator,
                    {.view = 2, .roomState = 4, .warp = 3, .variant = 2}));
    ASSERT_TRUE(_battle());
    roomChildSpawn(_gWatcher, 0, 0);
    fightFrom(4000, -2500, 6);
    fightFrom(9500, -2500, 9);
    fightFrom(14000, -4000, 12);
    fightFrom(14000, -12000, 15);
    callLift();
    // An eighteenth slot can't come if the count is right, so this fight runs until the battle's
    // task is gone.
    fightFrom(14000, -22000, SLOTS + 1);

    ASSERT_FALSE(_battle());
    EXPECT_EQ(_gSeen.slots.size(), SLOTS);
    // A second task under the same number would mean that a slot was filled twice.
    for (const auto& [number, tasks] : _gSeen.slots) {
        EXPECT_EQ(tasks.size(), 1u) << "slot " << number;
    }
    EXPECT_EQ(_gSeen.mostAtOnce, 3);
    EXPECT_EQ(_gSeen.outside, "");
    EXPECT_EQ(gGameSession->spawnPhase[1], 2);
    EXPECT_TRUE(holdUntil(0, [] { return !sceneIsBattleActive(); }));
    const auto hasRead = [] {
        return mayWalk() && inventoryFindLastCarriedItemRow(INVENTORY_ITEM_RECOVERY_3);
    };
    EXPECT_TRUE(pressUntil(PAD_CROSS, hasRead)) << "what the victory brought";

    // She goes away and comes back to the same variant: a battle that is won must not begin again.
    enter(placeIn(STAGE_SHELTER, area::MineCavern, {.view = 2, .variant = 2}));
    enter(placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator,
                  {.view = 2, .roomState = 4, .warp = 3, .variant = 2}));
    hold(0, 200);
    EXPECT_FALSE(_battle());
    EXPECT_FALSE(sceneIsBattleActive());
    s32 creatures = 0;
    _visitCreatures([&creatures](const Enemy&) { creatures++; });
    EXPECT_EQ(creatures, 0);
}

/// Wherever she stands; elsewhere she is safe.
TEST_F(IncineratorPlayed, BurnsWithHerWhenTheTimeIsOver) {
    // Differs from the place the game starts in by room state 4, the first of those that burn.
    constexpr GameLocationKey BURNING = placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator,
                                                {.view = 2, .roomState = 4, .warp = 3, .variant = 3});
    constexpr s32 BURNS_FOR = 500;
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator, {.view = 2, .warp = 3, .variant = 3}));
    const auto isDead = [] { return gPlayerStatus.hp <= 0; };
    gGameSession->sceneClock = 60;
    enter(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 7, .warp = 4}));
    // In the hall the clock has to stand still at 60 while she lives on.
    EXPECT_FALSE(holdUntil(0, isDead, BURNS_FOR));
    EXPECT_EQ(gGameSession->sceneClock, 60);
    enter(BURNING);
    EXPECT_TRUE(goTo(1800, -2500));
    EXPECT_TRUE(holdUntil(0, isDead, BURNS_FOR));
    EXPECT_TRUE(holdUntil(0, [] { return gGameSession->restartMode != 0; }));
}

} // namespace
