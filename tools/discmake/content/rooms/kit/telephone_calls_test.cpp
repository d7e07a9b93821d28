/*
 * Checks the calls from two sides. The fixture plays a stage's list by the room's rules and reads
 * what is said first, so that each call listed as due is heard, and sounds different when she
 * calls again. The other test goes through the plans of the rooms, knows telephones by their
 * ringing text, and compares their lists with what telephoneCalls() gives for the stage.
 */
#include "discmake/content/rooms/kit/telephone_calls.h"

#include "discmake/content/rooms/kit/room_plan.h"
#include "main/memory/gameflags.h"
#include "main/memory/stages.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/kit/services/call.h"

#include <algorithm>

namespace {

constexpr s32 SAVES = 4;
constexpr RoomLogic _gRoom = {};
constexpr RoomCutsceneRec _gCall = {.capSlot = ROOM_CALL_OF_THE_STORY, .skipScene = 1};

class TelephoneCalls : public RoomRulesTest {
protected:
    TelephoneCalls() : RoomRulesTest([](Task* task) { roomRun(task, _gRoom); }) {}

    /// What is said first.
    std::string call(CallsOf stage, s32 number) {
        load(telephoneCalls(stage, {.view = 1, .saves = SAVES}));
        gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, number);
        roomCall(_gCall, SAVES);
        step(8);
        const std::string text = read();
        leave(); // she reads on
        return text;
    }
};

TEST_F(TelephoneCalls, NoneIsSilentThatTheStoryMakesDue) {
    // Kept by hand beside the tables: a call added there is played here only once its number is
    // added, too. The shelter has no 2 and no 13.
    const struct {
        CallsOf stage;
        std::vector<s32> due;
    } stages[] = {{CallsOf::TOWER, {0, 1, 2, 3, 4, 5, 6, 7}},
                  {CallsOf::DESERT, {0, 1, 2, 3, 4}},
                  {CallsOf::DESERT_NIGHT, {0, 1}},
                  {CallsOf::SHELTER, {0, 1, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 14, 15}}};
    for (const auto& [stage, due] : stages) {
        for (const s32 number : due) {
            SCOPED_TRACE(testing::Message() << "stage " << static_cast<s32>(stage) << ", call " << number);
            // Reset before the first call alone: the second has to find the count that the first
            // left, or both would say the same.
            gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
            const std::string first = call(stage, number);
            EXPECT_NE(first, "");
            const std::string again = call(stage, number);
            EXPECT_NE(again, "");
            EXPECT_NE(again, first) << "she has heard it";
        }
    }
}

/// A file with a text for the ringing is that of a telephone.
TEST(RoomsWithTelephones, SayAllCallsOfTheirStage) {
    constexpr size_t RINGS = 1, FIRST_CALL = 16;
    s32 telephones = 0;
    for (const RoomPlan& room : roomPlans()) {
        for (const PlanCaptionFile& file : room.captionFiles) {
            const auto isRinging = [](const CaptionText& text) { return text.key == CALL_IS_RINGING; };
            // The size is asked first, as a shorter list has no element 1 to look into.
            if (file.captions.size() <= RINGS ||
                !std::ranges::any_of(file.captions[RINGS].texts, isRinging)) {
                continue;
            }
            SCOPED_TRACE(testing::Message() << "stage " << s32{room.stage} << ", area " << s32{room.area});
            // Compares addresses, so `file` must stay a reference into the list; a copy would
            // never be the first.
            const bool isLater = &file != room.captionFiles.data(); // chapters of the shelter
            const CallsOf stage = room.stage == STAGE_MERIDANE                      ? CallsOf::TOWER
                                  : room.stage == STAGE_SALTREACH                   ? CallsOf::DESERT
                                  : room.stage == STAGE_SALTREACH_NIGHT && !isLater ? CallsOf::DESERT_NIGHT
                                                                                    : CallsOf::SHELTER;
            // An empty place will do, since only commands from 16 on are compared.
            const std::vector<CaptionCommand> calls = telephoneCalls(stage, {});
            // Ends the test on a mismatch, since the loop below indexes both lists with one
            // number.
            ASSERT_EQ(file.captions.size(), calls.size());
            for (size_t call = FIRST_CALL; call != calls.size(); call++) {
                EXPECT_EQ(file.captions[call].texts.empty(), calls[call].texts.empty()) << call;
            }
            telephones++;
        }
    }
    // Without it the test would pass even if no telephone were recognised.
    EXPECT_GE(telephones, 7);
}

} // namespace
