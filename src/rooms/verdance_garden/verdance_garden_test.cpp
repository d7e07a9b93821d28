/*
 * Drives the garden's room task through the fixture: each test sets story flags or saved variants,
 * sends a door request or command, and checks the reply, the caption text or the saved slots.
 * Flags and saved slots outlive a single command, so a test that tries several cases puts back the
 * values it depends on before each one. The last test spawns the ambience task as well and counts
 * frames until sounds start.
 */
#include "gameplay/areas/area.h"
#include "gameplay/areas/saved_slots.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sndscript.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

void verdanceGardenAmbienceTask(Task* task);

namespace {

class Garden : public RoomRulesTest {
protected:
    Garden() : RoomRulesTest(verdanceGardenRoomTask) {
        gGameSession->location = {
            .view = 2, .area = area::VerdanceGarden, .stage = STAGE_VERDANCE, .variant = 1};
    }

    // Returns what the command makes the room say. The caption is closed with the cross button and
    // given four frames to go, so that the next command in the same test starts with no text open.
    std::string lookAt(s32 command) {
        tell(ROOM_MESSAGE_COMMAND, command);
        const std::string said = read();
        press(PAD_CROSS);
        step(4);
        return said;
    }
    static s32 variantOf(u8 area) { return areaSavedSlot(STAGE_VERDANCE, area)->variant; }
};

TEST_F(Garden, TheSubstationOpensWithTheAltarsFirstOrder) {
    // The bridge is tried while the altar's flag is still unset, which shows that the refusal
    // below belongs to the substation and not to the garden's doors as a whole.
    EXPECT_EQ(tryDoor(area::VerdanceBridge, 2), Passage());
    EXPECT_EQ(tryDoor(area::VerdanceSubstation), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
    EXPECT_EQ(read(), "Caption 1");
    press(PAD_CROSS);
    step(4);
    gameFlagSetNibble(GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED, 1);
    EXPECT_EQ(tryDoor(area::VerdanceSubstation), Passage());
}

/// What she says depends on what she knows by then.
TEST_F(Garden, SheUnderstandsItLater) {
    constexpr s32 SHORE = 4, FANS = 5, LIGHT = 7;
    const struct {
        s32 flag, command;
        const char *before, *after;
    } ROWS[] = {
        {GAME_FLAG_VERDANCE_LATER_TEXTS, SHORE, "Caption 4", "Caption 6"},
        {GAME_FLAG_B6_NURSERY_PROGRESS, FANS, "Caption 5", "Caption 10"},
        {GAME_FLAG_B6_NURSERY_PROGRESS, LIGHT, "Caption 7", "Caption 9"},
    };
    for (const auto& row : ROWS) {
        // The second and third rows use the same flag, and the second leaves it at 1, so each row
        // has to begin by clearing it.
        gameFlagSetNibble(row.flag, 0);
        EXPECT_EQ(lookAt(row.command), row.before);
        gameFlagSetNibble(row.flag, 1);
        EXPECT_EQ(lookAt(row.command), row.after);
    }
}

TEST_F(Garden, SomethingComesAshoreOnce) {
    constexpr s32 SHORE = 4;
    constexpr u8 CHANGED = 2;
    // Both variants go back to 1 before every look. Otherwise a 2 left by one call would pass for
    // the result of the next.
    const auto lookBack = [&](s32 order, s32 done) {
        for (const u8 area : {area::VerdanceForestZone, area::VerdanceBridge}) {
            areaSavedSlot(STAGE_VERDANCE, area)->variant = 1;
        }
        gameFlagSetNibble(GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED, order);
        gameFlagSetNibble(GAME_FLAG_GARDEN_COMMAND_4_DONE, done);
        lookAt(SHORE);
        EXPECT_EQ(variantOf(area::VerdanceForestZone), variantOf(area::VerdanceBridge));
        return variantOf(area::VerdanceBridge);
    };
    EXPECT_EQ(lookBack(1, 0), 1) << "the altar has brought others";
    EXPECT_EQ(lookBack(0, 1), 1);
    EXPECT_EQ(lookBack(0, 0), CHANGED);
    // The last lookBack wrote 0 into this flag before looking, so a set flag can only come from
    // the look itself.
    EXPECT_TRUE(gameFlagGetNibble(GAME_FLAG_GARDEN_COMMAND_4_DONE));
}

/// A new view is heard a moment after it is seen, and some only go on with what another one has begun.
TEST_F(Garden, TheSubstationIsHeardFromWhereItIsNear) {
    constexpr u8 RED_LIGHT = 3, WALK = 5;
    const auto framesUntilHeard = [&](u8 view) {
        // Twenty frames without a sound count as silence and give 0. Otherwise the result is the
        // frame, counted from 1 after the change of view, in which both sounds start together.
        constexpr s32 LONG = 20;
        gGameSession->location.view = view;
        for (s32 frame = 1; frame <= LONG; frame++) {
            step();
            if (!soundsStarted.empty()) {
                EXPECT_EQ(soundsStarted.size(), 2u);
                return frame;
            }
        }
        return 0;
    };
    spawn(verdanceGardenAmbienceTask);
    // The order of these three matters. The red light's view is silent before the walk has started
    // anything, the walk starts the sounds in its fifth frame, and going back to the red light
    // starts nothing new.
    EXPECT_EQ(framesUntilHeard(RED_LIGHT), 0);
    EXPECT_EQ(framesUntilHeard(WALK), 5);
    EXPECT_EQ(framesUntilHeard(RED_LIGHT), 0) << "it goes on, more quietly";
}

} // namespace
