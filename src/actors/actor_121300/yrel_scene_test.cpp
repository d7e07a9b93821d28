// Yrel under the lamps, as a player sees it.
#include "actors/actor_121300/actor_121300.h"
#include "gameplay/areas/area.h"
#include "main/memory/place_in.h"
#include "shared/kit/creature.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"

#include <algorithm>
#include <map>
#include <vector>

namespace {

class LampsPlayed : public PlayerTest {
protected:
    /// Where each one is, downwards.
    static std::map<const Task*, s32> pieces() {
        // Finds the pieces by what they are: children of the room's task that have a model. The
        // key is the task, so a piece can be followed from one frame to the next.
        std::map<const Task*, s32> places;
        const Task* const room = gameGetTaskSlot(GAME_TASK_SLOT_ROOM);
        for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            if (task->parent == room && task->bodyKind == TASK_BODY_MODEL) {
                places[task] = rootOf(task).coord.t[1];
            }
        }
        return places;
    }
    /// That of the fastest one, in a frame.
    s32 fall() {
        // A piece that is new in this frame counts as 0, and one that has gone is left out.
        const std::map<const Task*, s32> before = pieces();
        hold(0);
        s32 most = 0;
        for (const auto& [piece, place] : pieces()) {
            const auto was = before.find(piece);
            most = std::max(most, was == before.end() ? 0 : place - was->second);
        }
        return most;
    }
};

} // namespace

TEST_F(LampsPlayed, TheirGlassHangsInTheAirForAWhile) {
    // As many as burstLamp spawns for each lamp.
    constexpr size_t PIECES_EACH = 15;
    startProgram();
    newGame();
    enter(placeIn(STAGE_SALTREACH, area::SaltreachR08, {.view = 2}));
    ASSERT_TRUE(holdUntil(0, [] { return evsIsScriptRunning() != 0; }));
    for (s32 frame = 0; pieces().empty() && frame != 2000; frame++) {
        hold(frame % 30 ? 0 : PAD_CROSS); // she reads what Yrel says
    }
    std::vector<s32> falls;
    // The lamps need 36 frames to burst, so 45 take in the full speed at first, the last lamp and
    // some of the slow fall.
    for (s32 frame = 0; frame != 45; frame++) {
        falls.push_back(fall());
    }
    EXPECT_EQ(pieces().size(), PIECES_EACH * actor_121300::LAMPS);
    EXPECT_GT(std::ranges::max(falls), 40);
    const s32 slow = falls.back();
    // Both sides round down, as the debris does: a fastest fall of 57 becomes 5 at 10 percent, and
    // 17 at the 30 percent awaited below.
    EXPECT_EQ(slow, std::ranges::max(falls) / 10);
    EXPECT_GT(std::ranges::count(falls, slow), 15) << "they fall no faster";
    EXPECT_TRUE(holdUntil(
        0, [&] { return fall() == 3 * std::ranges::max(falls) / 10; }, 20));
}
