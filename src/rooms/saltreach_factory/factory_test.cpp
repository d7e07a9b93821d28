/*
 * Runs the factory's entry task in the room test fixture and checks how its doors, switches, lift
 * and hatch answer as story flags change. A test sets flags, sends a door request, an action or a
 * room command, steps some frames, and reads back flags, captions, sounds or the passage granted.
 * The night's fixture starts another task in the same place, so both can be held to the same
 * rules. Within a test the flags carry over from step to step, so the order of its lines matters.
 */
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/saltreach_factory/factory.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

using namespace factory;

// OPEN is a Passage left at its defaults, so it differs from a door that opens on another state,
// as {.roomState = 2} does below.
constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};

class Factory : public RoomRulesTest {
protected:
    explicit Factory(u8 stage = STAGE_SALTREACH, TaskFunc task = saltreachFactoryEntryTask)
        : RoomRulesTest(task) {
        standAt({.view = 9, .area = area::SaltreachFactory, .stage = stage});
    }

    /// She is asked, and gives the first answer or the second.
    void answer(bool isFirst) {
        read();
        // The first answer is the one chosen at the start, so Cross alone gives it; Right moves to
        // the second.
        if (!isFirst) {
            press(PAD_RIGHT);
        }
        press(PAD_CROSS);
        step(4);
    }
    static s32 flag(s32 number) { return gameFlagGetNibble(number); }
};
class FactoryByNight : public Factory {
protected:
    FactoryByNight() : Factory(STAGE_SALTREACH_NIGHT, saltreachNightFactoryEntryTask) {}
};

TEST_F(Factory, ItsDoorsWaitForTheStory) {
    for (const auto& [lamp, passage] :
         {std::pair{LAMP_IS_DARK, REFUSED}, {LAMP_IS_RED, REFUSED}, {LAMP_IS_GREEN, OPEN}}) {
        gameFlagSetNibble(GAME_FLAG_FACTORY_LAMP_PROGRESS, lamp);
        EXPECT_EQ(tryDoor(area::SaltreachGarage), passage) << "lamp " << lamp;
    }
    EXPECT_EQ(tryDoor(area::SaltreachBreezeway), REFUSED);
    EXPECT_EQ(read(), "Caption 13");
    gameFlagSetNibble(GAME_FLAG_BREEZEWAY_FACTORY_DOOR_UNLOCKED, 1);
    EXPECT_EQ(tryDoor(area::SaltreachBreezeway), OPEN);
    EXPECT_EQ(tryDoor(area::SaltreachDriveway), OPEN);
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_PROGRESS, 2);
    EXPECT_EQ(tryDoor(area::SaltreachDriveway), (Passage{.roomState = 2}));
}

// The first try is HANDLED: the room itself takes her through, with two sounds in this order. The
// test does not touch the flag again, so the last OPEN shows that the passage has undone the lock.
TEST_F(Factory, TheDrivewaysDoorIsUnboltedForGood) {
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_FACTORY_DOOR_LOCKED, 1);
    EXPECT_EQ(tryDoor(area::SaltreachDriveway), HANDLED);
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::SaltreachDriveway);
    EXPECT_EQ(heard, (std::vector<s32>{0x52170013, 0x52170003}));
    EXPECT_EQ(tryDoor(area::SaltreachDriveway), OPEN);
}

TEST_F(FactoryByNight, ItsDoorsAreThoseOfTheDay) {
    EXPECT_EQ(tryDoor(area::SaltreachGarage), REFUSED);
    gameFlagSetNibble(GAME_FLAG_FACTORY_LAMP_PROGRESS, LAMP_IS_GREEN);
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, 4);
    EXPECT_EQ(tryDoor(area::SaltreachGarage), (Passage{.roomState = 2}));
    gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1);
    EXPECT_EQ(tryDoor(area::SaltreachDriveway), (Passage{.roomState = 2}));
}

TEST_F(Factory, AnotherLookAtTheSwitchTakesNoLightBack) {
    const CaptionCommand question = {
        .texts = {{.text = "Well?\n[3:Pull][4:Leave]"}, {.text = "On", .key = 2}}};
    // Captions go by their place in the list: the question stands at 3 and at 5, counted from 0,
    // and the others are empty.
    load({{}, {}, {}, question, {}, question});
    const auto use = [this](Command place, bool isPulled) {
        tell(ROOM_MESSAGE_COMMAND, place);
        step(3);
        answer(isPulled);
        press(PAD_CROSS);
        press(PAD_CROSS);
        step(6);
        EXPECT_FALSE(gGameSession->eventState);
    };
    use(COMMAND_POWER, false);
    EXPECT_EQ(flag(GAME_FLAG_FACTORY_POWER_ON), 0);
    use(COMMAND_POWER, true);
    EXPECT_EQ(flag(GAME_FLAG_FACTORY_POWER_ON), 1);
    EXPECT_EQ(flag(GAME_FLAG_FACTORY_LAMP_PROGRESS), LAMP_IS_RED);
    use(COMMAND_LEVER, true);
    EXPECT_EQ(flag(GAME_FLAG_FACTORY_LAMP_PROGRESS), LAMP_IS_GREEN);
    // If a second pull set the lamp back to red, the garage door would refuse her, as
    // ItsDoorsWaitForTheStory shows.
    use(COMMAND_POWER, true);
    EXPECT_EQ(flag(GAME_FLAG_FACTORY_LAMP_PROGRESS), LAMP_IS_GREEN) << "the garage would be shut";
}

TEST_F(Factory, TheHatchIsReachedFromOnePosition) {
    // Two bits, raised and turned, give these four values. The hatch opens at the turned bit
    // alone, so turned and down, and has to be shut again before the next round.
    for (const s32 position : {0, 1, 2, 3}) {
        gameFlagSetNibble(GAME_FLAG_FACTORY_LIFT_POSITION, position);
        tell(ROOM_MESSAGE_COMMAND, COMMAND_HATCH);
        step(2);
        EXPECT_EQ(flag(GAME_FLAG_FACTORY_HATCH_OPEN), position == LIFT_IS_TURNED) << position;
        leave(); // until it is shut
        EXPECT_EQ(flag(GAME_FLAG_FACTORY_HATCH_OPEN), 0);
    }
}

TEST_F(Factory, SheHearsTheHammeringOnce) {
    act(1);
    EXPECT_EQ(read(), "Caption 11");
    EXPECT_EQ(objectiveNow(), OBJECTIVE_FACTORY_LOOKED_AT);
    press(PAD_CROSS);
    step(4);
    act(1);
    step(4);
    EXPECT_FALSE(capIsBusy());
}

} // namespace
