/*
 * Checks the rules of the cafeteria's room task without playing the room. The tests set the
 * story's nibbles and gProgress by hand, then try a door or an action and look at the passage, the
 * caption, the changed nibble or the scene task that was begun. Story and progress are shared
 * globals, so a test sets what it depends on before it asks. The scenes themselves never run here:
 * a begun one is found among the room task's children and killed.
 */
#include "stages/meridane/rooms/cafeteria/cafeteria.h"

#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task_children.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

using namespace cafeteria;

// OPEN leaves the variant at its default; cases that lead to another one spell it out.
constexpr Passage OPEN = {ROOM_VARIANT_TRANSITION_DIRECT}, SHUT = {ROOM_VARIANT_TRANSITION_REFUSED};

class Cafeteria : public RoomRulesTest {
protected:
    Cafeteria() : RoomRulesTest(meridaneCafeteriaRoomTask) {}

    /// Whether the room has begun this one of its tasks, which ends without having run.
    static bool begins(u8 action, s32 sceneTask) {
        // The scene is killed at once, so that a later call finds only what its own action began.
        // The pointer is merely tested after that, never followed.
        act(action);
        Task* const scene =
            taskChild(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), gMeridaneCafeteriaSceneTasks[sceneTask].callback);
        if (scene) {
            taskKill(scene);
        }
        return scene;
    }
};

TEST_F(Cafeteria, ItsDoorsFollowTheStory) {
    struct Case {
        s32 story;
        Progress progress;
        s32 patio;
        u16 area;
        u8 warp;
        Passage passage;
        std::string caption;
    };
    for (const Case& door : {
             // The first two differ only in the patio's progress, where 4 asks for variant 2. The
             // next ones keep it at 4 and let the fight and the story decide.
             Case{1, BEFORE_FIGHT, 0, area::MeridanePatio, 3, OPEN, ""},
             Case{1, BEFORE_FIGHT, 4, area::MeridanePatio, 3, {ROOM_VARIANT_TRANSITION_DIRECT, 2}, ""},
             Case{1, FIGHT_RUNS, 4, area::MeridanePatio, 3, SHUT, ""},
             Case{1, FIGHT_WON, 4, area::MeridanePatio, 3, SHUT, "Caption 6"},
             Case{2, FIGHT_WON, 4, area::MeridanePatio, 3, {ROOM_VARIANT_TRANSITION_DIRECT, 3}, ""},
             Case{2, BEFORE_FIGHT, 4, area::MeridaneHallway, 4, SHUT, "Caption 5"},
             Case{2, BEFORE_FIGHT, 4, area::MeridaneHallway, 2, OPEN, ""},
             Case{3, BEFORE_FIGHT, 4, area::MeridaneHallway, 4, OPEN, ""},
         }) {
        SCOPED_TRACE("to area " + std::to_string(door.area) + ", story " + std::to_string(door.story) +
                     ", progress " + std::to_string(door.progress));
        gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, door.story);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, door.patio);
        // Story, patio and progress are set anew for each case, so that none depends on the one
        // before.
        gProgress = door.progress;
        EXPECT_EQ(tryDoor(door.area, door.warp), door.passage);
        EXPECT_EQ(read(), door.caption);
    }
}

TEST_F(Cafeteria, LeavingLaterChangesTheFirstCall) {
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 2);
    // Only 3 changes, to 2; the other two pairs make sure that leaving does not touch the
    // remaining states.
    for (const auto& [before, after] : {std::pair{3, 2}, {1, 1}, {4, 4}}) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE, before);
        tryDoor(area::MeridanePatio, 3);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE), after);
    }
}

TEST_F(Cafeteria, TheFightComesOnceAndTheJournalAfterIt) {
    // These are action numbers, while the two below index the room's scene tasks: action 3 begins
    // scene 0, and action 0 begins scene 1.
    constexpr u8 JOURNAL = 0, FIGHT = 3;
    constexpr s32 BATTLE_SCENE = 0, FOLLOW_UP = 1;
    EXPECT_FALSE(begins(FIGHT, BATTLE_SCENE)) << "she has no key yet";
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 1);
    EXPECT_FALSE(begins(JOURNAL, FOLLOW_UP));
    EXPECT_TRUE(begins(FIGHT, BATTLE_SCENE));
    EXPECT_EQ(gProgress, FIGHT_RUNS);
    EXPECT_FALSE(begins(FIGHT, BATTLE_SCENE));
    EXPECT_FALSE(begins(JOURNAL, FOLLOW_UP)) << "it still lives";
    // Set by hand, since the battle scene was killed before it could run and nobody fights here.
    gProgress = FIGHT_WON;
    EXPECT_TRUE(begins(JOURNAL, FOLLOW_UP));
    EXPECT_FALSE(begins(FIGHT, BATTLE_SCENE));

    // gProgress still says that the fight is won, and the story is still at 1. A new room task
    // must take the progress back in its first step, or the fight would be missing from a loaded
    // game.
    spawn(meridaneCafeteriaRoomTask);
    step();
    EXPECT_TRUE(begins(FIGHT, BATTLE_SCENE)) << "another game, which was saved before it";
}

} // namespace
