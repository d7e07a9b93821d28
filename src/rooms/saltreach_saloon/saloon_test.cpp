/*
 * Drives the saloon's two room tasks directly with door requests, commands and actions, and reads
 * back passages, sounds, captions and flags. Both fixtures stand in the same area and differ only
 * in the stage and the task they hand to the base. Within a test the order of steps counts, since
 * each step meets the flags that the earlier ones left.
 */
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

#include <algorithm>

namespace {

class Saloon : public RoomRulesTest {
protected:
    Saloon(u8 stage, TaskFunc task) : RoomRulesTest(task) {
        standAt({.view = 3,
                 .roomState = 1,
                 .area = area::SaltreachSaloonGR,
                 .stage = stage,
                 .warp = 1,
                 .variant = 1});
    }
};

class SaloonByDay : public Saloon {
protected:
    SaloonByDay() : Saloon(STAGE_SALTREACH, saltreachSaloonGRRoomTask) {}
};

TEST_F(SaloonByDay, TheCarParksDoorOpensFromHereForGood) {
    EXPECT_EQ(tryDoor(area::SaltreachGRKitchen), Passage());
    // The room handles the first passage itself. Once she has left this way the flag is 1, and the
    // same door answers with a plain Passage, as the kitchen's does.
    EXPECT_EQ(tryDoor(area::SaltreachParkingLot), (Passage{ROOM_VARIANT_TRANSITION_HANDLED}));
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::SaltreachParkingLot);
    for (const s32 sound : {0x52120005, 0x52120003}) {
        EXPECT_TRUE(std::ranges::count(heard, sound)) << std::hex << sound;
    }
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SALOON_PARKING_LOT_DOOR_UNLOCKED), 1);
    EXPECT_EQ(tryDoor(area::SaltreachParkingLot), Passage());
}

class SaloonByNight : public Saloon {
protected:
    SaloonByNight() : Saloon(STAGE_SALTREACH_NIGHT, saltreachNightSaloonGRRoomTask) {}
};

TEST_F(SaloonByNight, DarroTellsLessEachTime) {
    enum { TALK = 8, FOLLOW_UP = 10 };
    // Waits up to 60 frames for a text, so a command that says nothing gives an empty string. Then
    // it presses on until script and captions are both done; otherwise the next command would meet
    // a talk still running.
    const auto ask = [this](s32 command) {
        constexpr s32 FRAMES = 60;
        tell(ROOM_MESSAGE_COMMAND, command);
        for (s32 frame = 0; frame != FRAMES && shownText().empty(); frame++) {
            step();
        }
        const std::string text = read();
        while (evsIsScriptRunning() || capIsBusy()) {
            press(PAD_CROSS);
            step();
        }
        step(2);
        return text;
    };
    // The follow-up says 17 before and after the talks, while the talk itself moves from 15 to 16.
    EXPECT_EQ(ask(FOLLOW_UP), "Caption 17");
    EXPECT_EQ(ask(TALK), "Caption 15");
    EXPECT_EQ(ask(TALK), "Caption 16");
    EXPECT_EQ(ask(FOLLOW_UP), "Caption 17");
    gameFlagSetNibble(GAME_FLAG_NIGHT_SALOON_TALK_PROGRESS, 2); // he has left
    EXPECT_EQ(ask(TALK), "");
    EXPECT_EQ(ask(FOLLOW_UP), "");
}

TEST_F(SaloonByNight, TheyComeOnce) {
    enum { NOISE = 1, AMBUSH };
    // Variant 1 goes first and must leave the flag at 0. After variant 2 has set it to 1, that
    // could no longer be seen.
    for (const u8 variant : {u8{1}, u8{2}}) {
        gGameSession->location.variant = variant;
        act(NOISE);
        act(AMBUSH);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_SALOON_AMBUSH_SEEN), variant == 2);
    }
}

} // namespace
